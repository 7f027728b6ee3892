// Two hundred icons of one strip, as toolbars draw them, beside the toolkit drawing the same.

#include <QGuiApplication>
#include <QImage>
#include <QPainter>

#include "Pairs.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynImageStrip.h"
#include "drawing/ZynSelectors.h"
#include "resources/drawing/Ids.h"

namespace
{

// Twenty columns and ten rows give a target of 400 by 200 pixels. A Gap of 20 leaves four pixels
// between icons of 16, so none overlaps its neighbour: icon 23 stands in column 3 of row 1, at
// (60, 20).
constexpr int Count = 200, Side = 16, Columns = 20, Gap = 20;
constexpr CSize Area(Columns* Gap, Count / Columns * Gap);

// The standard icons over and over, as bitmaps.
HBITMAP MakeIcons()
{
    CZynImageStrip pictures, icons;
    pictures.m_sizeImage = icons.m_sizeImage = CSize(Side, Side);
    pictures.Load(IDR_STANDARD_ICONS);
    // The index wraps round, so the strip gets Count icons however few the resource holds.
    // GetCount must not be zero here, as it is the divisor.
    for (int i = 0; i < Count; ++i)
        icons.AddImage(CZynBitmapRef(pictures.ExtractBitmap(i % pictures.GetCount())));
    return icons.DetachBitmap();
}

class Ours
{
public:
    // The order of the members matters: m_dc is built on m_target, so the bitmap has to be
    // declared first.
    Ours() : m_target(CZynGdiPainter::CreateDIB32(Area)), m_dc(m_target)
    {
        m_icons.SetBitmap(MakeIcons(), CSize(Side, Side));
        m_dc.FillSolidRect(CRect(CPoint(0, 0), Area), RGB(240, 240, 240));
    }

    void Draw(BOOL isDisabled)
    {
        CZynImageDrawState ds;
        // One PrepareDraw and one EndDraw enclose all the icons, so their cost is spread over 200
        // of them.
        m_icons.PrepareDraw(ds);
        for (int i = 0; i < Count; ++i)
            m_icons.Draw(&m_dc, i % Columns * Gap, i / Columns * Gap, i, FALSE, isDisabled);
        m_icons.EndDraw(ds);
    }

private:
    CZynBitmapRef m_target;
    CZynBitmapDC m_dc;
    CZynImageStrip m_icons;
};

class Peer
{
public:
    Peer() : m_target(Area.cx, Area.cy, QImage::Format_ARGB32_Premultiplied)
    {
        m_target.fill(QColor(240, 240, 240));
        const CZynBitmapRef icons(MakeIcons());
        BITMAP record{};
        ::GetObjectW(icons, sizeof record, &record);
        // The image first only refers to the bitmap's bits. As they are passed as const, mirroring
        // works on a copy, which m_icons keeps after the bitmap has gone at the end of this
        // constructor.
        m_icons = QImage(static_cast<const uchar*>(record.bmBits), record.bmWidth, Side,
                         QImage::Format_ARGB32_Premultiplied)
                      .mirrored(); // bitmaps stand on their heads
    }

    void Draw(bool isDisabled)
    {
        QPainter painter(&m_target);
        if (isDisabled)
            painter.setOpacity(0.5);
        for (int i = 0; i < Count; ++i)
            painter.drawImage(i % Columns * Gap, i / Columns * Gap, m_icons, i * Side, 0, Side, Side);
    }

private:
    QImage m_target, m_icons;
};

}

int main(int argc, char** argv)
{
    QGuiApplication application(argc, argv);
    Ours ours;
    Peer peer;
    bench::Pair(
        "Icons200", [&] { ours.Draw(FALSE); }, [&] { peer.Draw(false); });
    bench::Pair(
        "Icons200Disabled", [&] { ours.Draw(TRUE); }, [&] { peer.Draw(true); });
    bench::RunAll(argc, argv);
    return 0;
}
