// Code editor and planner.

#include "editor/ZynEditCtrl.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager.h"

using Painter = CZynGdiPainter;
using namespace theme;

// --- Code editor

COLORREF CZynVisualManager::GetEditorSelectionBackColor(CZynEditCtrl*, BOOL focused)
{
    return m_clrEditorSelection[focused ? 0 : 2];
}

COLORREF CZynVisualManager::GetEditorSelectionTextColor(CZynEditCtrl*, BOOL focused)
{
    return m_clrEditorSelection[focused ? 1 : 3];
}

HBRUSH CZynVisualManager::GetEditorBackBrush(CZynEditCtrl*)
{
    return HBRUSH(SystemInfo().m_brWindow.GetSafeHandle());
}

COLORREF CZynVisualManager::GetEditorTextColor(CZynEditCtrl*)
{
    return ::GetSysColor(COLOR_WINDOWTEXT);
}

COLORREF CZynVisualManager::GetEditorDimTextColor(CZynEditCtrl*)
{
    return IsHighContrast() ? SystemInfo().m_clrBarText : RGB(128, 128, 128);
}

COLORREF CZynVisualManager::GetEditorCurrentLineColor(CZynEditCtrl*)
{
    return IsHighContrast() ? SystemInfo().m_clrBarText : RGB(232, 232, 232);
}

COLORREF CZynVisualManager::GetEditorCurrentLineBorderColor(CZynEditCtrl* editor)
{
    if (IsHighContrast())
        return SystemInfo().m_clrBarFace;
    const COLORREF frame = GetEditorCurrentLineColor(editor);
    return Painter::IsDarkColor(frame) ? Painter::DarkerColor(frame, 0.2) : Painter::LighterColor(frame, 0.06);
}

COLORREF CZynVisualManager::GetEditorCurrentLineFrameColor(CZynEditCtrl*)
{
    return GetSeparatorAccentColor(nullptr);
}

void CZynVisualManager::FillEditorOutlineArea(CDC* dc, CZynEditCtrl*, CRect rect)
{
    Fill(dc, rect, IsHighContrast() ? SystemInfo().m_clrBarFace : SystemInfo().m_clrBarLight);
}

void CZynVisualManager::DrawEditorGutter(CDC* dc, CZynEditCtrl* editor, CRect rect)
{
    editor->DrawBookmark(dc, rect, FALSE);
}

// --- Planner

COLORREF CZynVisualManager::DrawPlannerDayCaption(CDC* dc, CZynPlannerView*, CRect rect, BOOL today, BOOL selected,
                                                  BOOL noBorder, BOOL)
{
    CZynSystemInfo& info = SystemInfo();
    const BOOL contrast = IsHighContrastMode();
    COLORREF text = today || !contrast ? info.m_clrBtnText : info.m_clrWindowText;
    rect.DeflateRect(1, 1);
    if (selected && !today) {
        dc->FillRect(rect, &info.m_brHilite);
        text = info.m_clrTextHilite;
    } else {
        dc->FillRect(rect, today ? &info.m_brLight : contrast ? &info.m_brWindow : &info.m_brBtnFace);
    }
    if (!noBorder)
        Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1,
             contrast ? GetPlannerLineColor(nullptr)
             : today  ? info.m_clrBarShadow
                      : info.m_clrBtnShadow);
    return text;
}

void CZynVisualManager::DrawPlannerCaptionText(CDC* dc, CZynPlannerView*, CRect rect, const CString& text,
                                               COLORREF color, int alignment, BOOL highlighted)
{
    enum { Left, Centre, Right };
    if (highlighted) {
        CRect box = rect;
        box.DeflateRect(1, 1);
        const int width = std::min(dc->GetTextExtent(text).cx + 4, LONG(box.Width()));
        const int room = box.Width() - width;
        box.left += alignment == Left ? 0 : alignment == Centre ? room / 2 : room;
        box.right = box.left + width;
        dc->FillRect(box, &SystemInfo().m_brHilite);
        color = SystemInfo().m_clrTextHilite;
    }
    rect.DeflateRect(2, 0);
    const COLORREF before = dc->SetTextColor(color);
    const UINT format = alignment == Left ? DT_LEFT : alignment == Centre ? DT_CENTER : DT_RIGHT;
    dc->DrawText(text, rect, format | DT_SINGLELINE | DT_VCENTER);
    dc->SetTextColor(before);
}

void CZynVisualManager::DrawPlannerTimeCell(CDC* dc, CZynPlannerView*, CRect rect, BOOL working)
{
    dc->FillRect(rect, working || IsHighContrastMode() ? &SystemInfo().m_brWindow : &SystemInfo().m_brBtnFace);
}

void CZynVisualManager::GetPlannerCellColors(CZynPlannerView*, BOOL, BOOL, DWORD, COLORREF&, COLORREF&, COLORREF&,
                                             COLORREF&, COLORREF&)
{
}

COLORREF CZynVisualManager::GetAppointmentBackColor(CZynPlannerView*, CZynAppointment*)
{
    return SystemInfo().m_clrBarWindow;
}

COLORREF CZynVisualManager::GetAppointmentColor(CZynPlannerView*, BOOL, BOOL, DWORD)
{
    return 0xFF000000;
}

COLORREF CZynVisualManager::GetPlannerFrameColor(CZynPlannerView*, BOOL, BOOL)
{
    return m_clrPlannerLine;
}

COLORREF CZynVisualManager::DrawPlannerDayHeader(CDC* dc, CZynPlannerView*, CRect rect, COLORREF& line)
{
    CZynSystemInfo& info = SystemInfo();
    const BOOL contrast = IsHighContrastMode();
    dc->FillRect(rect, contrast ? &info.m_brWindow : &info.m_brBtnFace);
    line = contrast ? info.m_clrWindowFrame : info.m_clrBtnShadow;
    return contrast ? info.m_clrWindowText : info.m_clrBtnText;
}

void CZynVisualManager::DrawPlannerHeaderBackground(CDC* dc, CZynPlannerView* view, CRect rect, COLORREF& line)
{
    dc->FillRect(rect, &SystemInfo().m_brWindow);
    line = GetPlannerLineColor(view);
}

void CZynVisualManager::DrawPlannerViewMarker(CDC* dc, CZynPlannerView*, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brActiveCaption);
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, SystemInfo().m_clrHilite);
}

void CZynVisualManager::FillPlannerBackground(CDC* dc, CZynPlannerView*, CRect rect)
{
    dc->FillRect(rect, IsHighContrastMode() ? &SystemInfo().m_brWindow : &SystemInfo().m_brBtnFace);
}

COLORREF CZynVisualManager::GetPlannerBackColor(CZynPlannerView*)
{
    return m_clrPlannerHighlight;
}

void CZynVisualManager::DrawPlannerHeader(CDC* dc, CZynPlannerView* view, CRect rect)
{
    CZynSystemInfo& info = SystemInfo();
    if (IsHighContrastMode()) {
        dc->FillRect(rect, &info.m_brWindow);
        Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, GetPlannerLineColor(view));
    } else {
        dc->FillRect(rect, &info.m_brBtnFace);
        Frame(dc, rect, info.m_clrBtnHilite, info.m_clrBtnShadow);
    }
}

void CZynVisualManager::DrawPlannerHeaderPane(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (IsHighContrastMode())
        Line(dc, rect.right - 1, rect.top, rect.right - 1, rect.bottom, GetPlannerLineColor(view));
    else
        Frame(dc, rect, SystemInfo().m_clrBtnShadow, SystemInfo().m_clrBtnHilite);
}

void CZynVisualManager::DrawPlannerResourceHeader(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (IsHighContrastMode())
        DrawPlannerHeader(dc, view, rect);
    else
        Fill(dc, rect, SystemInfo().m_clrBtnShadow);
}

void CZynVisualManager::DrawPlannerSelection(CDC* dc, CZynPlannerView*, CRect rect, BOOL, BOOL selected)
{
    if (selected)
        dc->FillRect(rect, IsHighContrastMode() ? &SystemInfo().m_brHilite : &SystemInfo().m_brWindow);
}

COLORREF CZynVisualManager::GetPlannerSelectionColor(CZynPlannerView*)
{
    return SystemInfo().m_clrHilite;
}

COLORREF CZynVisualManager::GetPlannerLineColor(CZynPlannerView*)
{
    return SystemInfo().m_clrWindowFrame;
}
