/*
 * Gives the customization pages common help with messages, command descriptions, window placement
 * and layout. The methods reach the sheet through the page's parent, and GetCustomizeSheet gives
 * null when that is of another class.
 */
#include "dialogs/customize/CustomizePageBase.h"

#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "dialogs/ZynMessageBox.h"
#include "dialogs/customize/ZynToolbarCustomize.h"

CCustomizePageBase::CCustomizePageBase(UINT idTemplate) : CZynPropertyPage(idTemplate) {}

CZynToolbarCustomize* CCustomizePageBase::GetCustomizeSheet() const
{
    return DYNAMIC_DOWNCAST(CZynToolbarCustomize, GetParentSheet());
}

// Stays empty for separators and popups, whose ids are 0 and UINT(-1), and when there is no sheet
// or frame to ask.
CString CCustomizePageBase::GetCommandDescription(UINT command) const
{
    CString text;
    const CZynToolbarCustomize* sheet = GetCustomizeSheet();
    if (command != 0 && command != UINT(-1) && sheet && sheet->GetParentFrame())
        sheet->GetParentFrame()->GetMessageString(command, text);
    return text;
}

// Takes its title from the parent window, so the page must already have one.
int CCustomizePageBase::ShowMessage(const CString& text, UINT style)
{
    CString title;
    GetParent()->GetWindowText(title);
    return IsThemedLook() ? ShowMessageBox(m_hWnd, text, title, style) : MessageBox(text, title, style);
}

// The dialog would cover the toolbar or menu with the next click, when it is to be filled.
void CCustomizePageBase::PlaceBesideSheet(CWnd& window) const
{
    CRect covered, place, common;
    ::GetWindowRect(::GetAncestor(m_hWnd, GA_ROOT), covered);
    window.GetWindowRect(place);
    if (!common.IntersectRect(covered, place))
        return;
    // Tries the right side, then the left. With the sheet from 100 to 600, a gap of 8 and a window
    // 300 wide, left is 608; on a screen 800 wide that does not fit, and -208 on the other side
    // does not either, so the window stays where it is.
    const CRect screen = CZynCommonTools::GetMonitorRectFromRect(covered, TRUE);
    const int gap = CZynCommonTools::ScaleByDpi(8, &window);
    int left = covered.right + gap;
    if (left + place.Width() > screen.right)
        left = covered.left - gap - place.Width();
    if (left >= screen.left)
        window.SetWindowPos(nullptr, left, place.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CCustomizePageBase::Anchor(std::initializer_list<UINT> ids, int moveType, int sizeType, CPoint movePoint,
                                CPoint sizePoint)
{
    // With another kind of layout, or none, the call does nothing.
    if (auto* layout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_Support.GetControlsLayout()))
        for (const UINT id : ids)
            layout->AddControlByID(id, moveType, sizeType, &movePoint, &sizePoint);
}

void CCustomizePageBase::ShowControls(std::initializer_list<UINT> ids, BOOL show)
{
    for (const UINT id : ids)
        if (CWnd* control = GetDlgItem(int(id))) {
            // SW_SHOWNA shows the control without activating it.
            control->ShowWindow(show ? SW_SHOWNA : SW_HIDE);
            control->EnableWindow(show);
        }
}
