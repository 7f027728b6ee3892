#include "dialogs/customize/CustomizePageBase.h"

#include "core/ZynResourceScope.h"
#include "dialogs/ZynMessageBox.h"
#include "dialogs/customize/ZynToolbarCustomize.h"

CCustomizePageBase::CCustomizePageBase(UINT idTemplate) : CZynPropertyPage(idTemplate) {}

CZynToolbarCustomize* CCustomizePageBase::GetCustomizeSheet() const
{
    return DYNAMIC_DOWNCAST(CZynToolbarCustomize, GetParentSheet());
}

CString CCustomizePageBase::GetCommandDescription(UINT command) const
{
    CString text;
    const CZynToolbarCustomize* sheet = GetCustomizeSheet();
    if (command != 0 && command != UINT(-1) && sheet && sheet->GetParentFrame())
        sheet->GetParentFrame()->GetMessageString(command, text);
    return text;
}

int CCustomizePageBase::ShowMessage(const CString& text, UINT style)
{
    CString title;
    GetParent()->GetWindowText(title);
    return IsThemedLook() ? ShowMessageBox(m_hWnd, text, title, style) : MessageBox(text, title, style);
}

void CCustomizePageBase::Anchor(std::initializer_list<UINT> ids, int moveType, int sizeType, CPoint movePoint,
                                CPoint sizePoint)
{
    if (auto* layout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_Support.GetControlsLayout()))
        for (const UINT id : ids)
            layout->AddControlByID(id, moveType, sizeType, &movePoint, &sizePoint);
}

void CCustomizePageBase::ShowControls(std::initializer_list<UINT> ids, BOOL show)
{
    for (const UINT id : ids)
        if (CWnd* control = GetDlgItem(int(id))) {
            control->ShowWindow(show ? SW_SHOWNA : SW_HIDE);
            control->EnableWindow(show);
        }
}
