/*
 * Answers what kind of window or button a theme is drawing, and paints small shapes with plain
 * fills. The painting helpers put the background colour of the device context back, since the MFC
 * calls they use change it. The letter of the information sign is built from them.
 */
#include "theme/DrawTools.h"

#include <cstring>

#include "bars/toolbars/ZynToolbarButton.h"
#include "drawing/NoColor.h"

namespace theme
{

bool IsInFrame(const CWnd* bar)
{
    // GetParent needs a window handle, so a bar without one counts as having no parent.
    const CWnd* parent = bar && bar->GetSafeHwnd() ? bar->GetParent() : nullptr;
    return IsOfClass(parent, "CZynDockBar") || IsOfClass(parent, "CFrameWnd");
}

bool IsToolBox(const CWnd* bar)
{
    return IsOfClass(bar, {"CZynToolBoxPage", "CZynToolBox", "CZynToolBoxEx"});
}

bool IsInMenu(const CObject* button)
{
    const auto* own = dynamic_cast<const CZynToolbarButton*>(button);
    return own && IsOfClass(own->m_pWndParent, "CZynPopupMenuBar");
}

bool IsOnMenuBar(const CZynToolbarButton* button)
{
    return IsOfClass(button, "CZynToolbarMenuButton") && IsOfClass(button->m_pWndParent, "CZynMenuBar");
}

void Frame(CDC* dc, const CRect& rect, COLORREF topLeft, COLORREF bottomRight)
{
    COLORREF background = dc->GetBkColor();
    dc->Draw3dRect(rect, topLeft, bottomRight);
    dc->SetBkColor(background);
}

void Fill(CDC* dc, const CRect& rect, COLORREF color)
{
    COLORREF background = dc->GetBkColor();
    dc->FillSolidRect(rect, color);
    dc->SetBkColor(background);
}

COLORREF BrushColor(HBRUSH brush)
{
    LOGBRUSH data{};
    // Hatched, pattern and hollow brushes have no single colour and end here too.
    if (!brush || ::GetObjectW(brush, sizeof(data), &data) == 0 || data.lbStyle != BS_SOLID)
        return NoColor;
    return data.lbColor;
}

void DrawInformationLetter(CDC* dc, const CRect& circle, COLORREF color)
{
    // A circle 28 high gives a unit of 2: the dot covers 6 to 10 from the top, the stem 12 to 22.
    // Up to a height of 10 only the dot is drawn.
    int unit = std::max(1, circle.Height() / 14), dot = circle.top + circle.Height() * 3 / 14;
    int x = circle.left + (circle.Width() - unit) / 2, stem = dot + 3 * unit;
    Fill(dc, CRect(x, dot, x + unit, dot + 2 * unit), color);
    if (circle.Height() > 10)
        Fill(dc, CRect(x, stem, x + unit, circle.bottom - circle.Height() * 3 / 14), color);
}

}
