#pragma once
// The theme's border of a control that the system draws otherwise. Nothing happens to controls without a border.

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "drawing/NoColor.h"
#include "drawing/ZynGdiPainter.h"
#include "theme/ZynVisualManager.h"

inline void PaintControlBorder(CWnd* control) // after the system's WM_NCPAINT
{
    if (CZynCommonTools::GetBorderType(control) > 0)
        Theme().DrawControlNcBorder(control);
}

// The border of an edit that has its own colours. Within it is the ground's.
inline void DrawColoredBorder(CDC* dc, CRect rect, CWnd* control, COLORREF color, COLORREF ground, BOOL isThemed)
{
    if (ground == NoColor)
        ground = isThemed ? SystemInfo().m_clrBarFace : SystemInfo().m_clrWindow;
    CZynGdiPainter painter(*dc);
    painter.DrawRect(rect, NoColor, color);
    for (int lines = Theme().GetNcBorderWidth(control); lines > 0; --lines) {
        rect.DeflateRect(1, 1);
        painter.DrawRect(rect, NoColor, ground);
    }
}

// After the system's WM_PRINT, with what that was asked for.
inline void PrintControlBorder(CWnd* control, WPARAM dc, LPARAM parts, BOOL alpha = CZynGdiPainter::m_bAlphaCorrect)
{
    if (!(parts & PRF_NONCLIENT) || CZynCommonTools::GetBorderType(control) <= 0)
        return;
    CRect rect;
    control->GetWindowRect(rect);
    rect.OffsetRect(-rect.TopLeft());
    Theme().DrawControlBorder(CDC::FromHandle(HDC(dc)), rect, control, alpha);
}

// For WM_CTLCOLOREDIT of a control in which labels are written anew. Null: the system's field, which is light.
inline HBRUSH ColorDarkLabelField(HDC dc, CWnd* control)
{
    const HBRUSH ground = Theme().GetEditBackBrush(control);
    LOGBRUSH brush{};
    if (!ground || !::GetObjectW(ground, sizeof brush, &brush) || !CZynGdiPainter::IsDarkColor(brush.lbColor))
        return nullptr;
    ::SetBkColor(dc, brush.lbColor);
    ::SetTextColor(dc, Theme().GetEditTextColor(control));
    return ground;
}
