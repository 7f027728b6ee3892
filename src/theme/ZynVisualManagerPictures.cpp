// What is drawn from pictures: switches, badges, rounded frames.

#include <algorithm>

#include "core/ZynCommandManager.h"
#include "drawing/ZynControlRenderer.h"
#include "graphics/ZynBrush.h"
#include "resources/drawing/Ids.h"
#include "svg/ZynSVGImage.h"
#include "theme/ControlColors.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager.h"

using namespace theme;

namespace
{

constexpr COLORREF Black = RGB(0, 0, 0), White = RGB(255, 255, 255);

// Badges at 96 DPI.
constexpr int LargeBadge = 18;
constexpr int SmallBadge = 13;
constexpr COLORREF BadgeColor = RGB(209, 52, 56); // as in the picture

// A picture in the colour and resolution that were asked for last.
template <class Picture>
struct Colored : Picture {
    // Together with scale this is the key of the cached picture. UnsetColor is stored like any
    // other value, so a picture without a special colour is found again too.
    COLORREF color;
    double scale;
};

// The cached picture of that number. `make` fills it when it isn't there in that colour.
template <class Picture, class Make>
Picture& GetColored(std::unique_ptr<CObject>& slot, COLORREF color, Make make)
{
    // The cast is unchecked, so a slot must be used with one Picture type throughout.
    auto* picture = static_cast<Colored<Picture>*>(slot.get());
    const double scale = CZynCommonTools::GetDpiScale(&CWnd::wndTop);
    if (!picture || picture->color != color || picture->scale != scale) {
        // This destroys the previous picture in the slot. A reference returned earlier stays valid
        // until the same slot is asked for in another colour or at another DPI scale.
        slot = std::make_unique<Colored<Picture>>();
        picture = static_cast<Colored<Picture>*>(slot.get());
        // Colour and scale are noted before make runs, so a picture that fails to load counts as
        // cached and isn't loaded again at each drawing.
        picture->color = color;
        picture->scale = scale;
        make(*picture);
    }
    return *picture;
}

}

void CZynVisualManager::DrawToggleSwitch(CDC* dc, CRect rect, BOOL on, BOOL hot, BOOL, BOOL enabled, COLORREF onColor,
                                         COLORREF offColor)
{
    const UINT id = on ? IDR_SWITCH_ON : IDR_SWITCH_OFF;
    const COLORREF color = on ? onColor : offColor;
    // On and off have separate slots, so switches in both states don't push each other out. Hot
    // and disabled aren't part of the key because they change just the last argument of DrawEx.
    auto& images = GetColored<CZynImageStrip>(m_pictures[id], color, [&](CZynImageStrip& strip) {
        strip.m_sizeImage = CSize(34, 14);
        strip.Load(id);
        const CZynSwitchColors colors(TRUE, nullptr, TRUE);
        const auto own = [&](int index) {
            return color == UnsetColor ? colors.brushes[size_t(index)].GetColor().ToCOLORREF() : color;
        };
        CZynSVGImage* picture = strip.GetSVG(0);
        if (picture && on) {
            picture->ReplaceColor(Black, own(CZynSwitchColors::FillOn));
        } else if (picture && !SystemInfo().IsHighContrastMode()) {
            // An off switch needs two replacements, white for the inside and black for the
            // outline, which is adjusted against that inside. In high contrast the picture keeps
            // its own colours.
            const COLORREF fill = colors.brushes[CZynSwitchColors::FillOff].GetColor().ToCOLORREF();
            picture->ReplaceColor(White, fill);
            picture->ReplaceColor(Black, ReadableColor(own(CZynSwitchColors::TrackOutline), fill, DisabledContrast));
        }
    });
    images.DrawEx(dc, rect, 0, CZynImageStrip::AlignStretch, CZynImageStrip::AlignStretch, CRect(0, 0, 0, 0),
                  !enabled ? 150
                  : hot    ? 220
                           : 255);
}

CSize CZynVisualManager::GetBadgeSize(CSize available)
{
    const int large = Scale(LargeBadge);
    // The large badge needs more than one and a half times its side in both directions, compared
    // in integers. At 96 DPI that is 54 < 2 * available: 28 gives 18, while 27 gives 13.
    const int side = 3 * large < 2 * available.cx && 3 * large < 2 * available.cy ? large : Scale(SmallBadge);
    return CSize(side, side);
}

void CZynVisualManager::DrawBadge(CDC* dc, CRect rect, int number, COLORREF color)
{
    if (number < 1 || rect.IsRectEmpty())
        return;
    // Most badges have the usual colour, and some theirs.
    const UINT key = color == UnsetColor ? IDR_BADGE : ~IDR_BADGE;
    // All explicit colours share the second slot, so a change between them rebuilds that picture
    // but leaves the usual one alone.
    auto& badge = GetColored<CZynControlRenderer>(m_pictures[key], color, [&](CZynControlRenderer& renderer) {
        renderer.Create(CZynRendererSpec(IDR_BADGE, CRect(0, 0, 15, 15), CRect(3, 3, 3, 3)));
        CZynSVGImage* picture = renderer.m_Images.GetSVG(0);
        if (picture && color != UnsetColor)
            picture->ReplaceColor(BadgeColor, color);
        renderer.Scale(CZynCommonTools::GetDpiScale(&CWnd::wndTop));
    });
    badge.FollowLayout(*dc);
    badge.Draw(dc, rect);

    if (number == INT_MAX) // only says that there is something
        return;
    const bool isWide = rect.Width() > rect.Height();
    CString text;
    // Up to 99 is written out in any shape. With m_nHighestBadge at 999, 250 appears as a number
    // in a wide badge and as dots in a square one.
    if (number <= 99 || (isWide && number <= GetCommandManager()->m_nHighestBadge))
        text.Format(u"%d", number);
    else
        text = u"...";

    const SavedDC saved(dc);
    LOGFONT record{};
    CZynCommonTools::GetDefaultGuiBoldFont(nullptr)->GetLogFont(&record);
    const int room = rect.Height() * 2 / 3;
    // The sign of lfHeight varies, hence abs; a negative value asks for character height. A badge
    // 18 high has room for 12, one 13 high for 8, and a smaller default font stays as it is.
    record.lfHeight = -std::min(std::abs(record.lfHeight), LONG(room));
    CFont font;
    font.CreateFontIndirect(&record);
    dc->SelectObject(&font);
    dc->SetBkMode(TRANSPARENT);
    // UnsetColor is ruled out first since it isn't a colour whose lightness can be judged; the
    // usual badge gets white text.
    dc->SetTextColor(color != UnsetColor && CZynGdiPainter::IsLightColor(color) ? Black : White);
    dc->DrawText(text, rect, DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOCLIP);
}

void CZynVisualManager::DrawRoundedBoxFrame(CDC* dc, CRect rect)
{
    // Returning here also keeps the picture from being loaded.
    if (SystemInfo().m_bIsWindows8OrLater)
        return;
    GetColored<CZynControlRenderer>(m_pictures[IDR_ROUNDED_FRAME], UnsetColor, [](CZynControlRenderer& renderer) {
        // Corners of 7 in a picture of 15 leave one pixel in the middle to stretch.
        renderer.Create(CZynRendererSpec(IDR_ROUNDED_FRAME, CRect(0, 0, 15, 15), CRect(7, 7, 7, 7)));
    }).Draw(dc, rect);
}
