#include "dialogs/customize/CustomizePageBase.h"

#include "core/ZynResourceScope.h"
#include "dialogs/ZynMessageBox.h"
#include "dialogs/customize/ZynToolbarCustomize.h"

CCustomizePageBase::CCustomizePageBase(UINT nIDTemplate) : CZynPropertyPage(nIDTemplate) {}

CZynToolbarCustomize* CCustomizePageBase::GetCustomizeSheet() const
{
    return DYNAMIC_DOWNCAST(CZynToolbarCustomize, GetParentSheet());
}

CString CCustomizePageBase::GetCommandDescription(UINT nCommand) const
{
    CString text;
    const CZynToolbarCustomize* sheet = GetCustomizeSheet();
    if (nCommand != 0 && nCommand != UINT(-1) && sheet && sheet->GetParentFrame())
        sheet->GetParentFrame()->GetMessageString(nCommand, text);
    return text;
}

BOOL CCustomizePageBase::Ask(const CString& strQuestion)
{
    constexpr UINT style = MB_YESNO | MB_ICONQUESTION;
    CString title;
    GetParent()->GetWindowText(title);
    return (IsThemedLook() ? ShowMessageBox(m_hWnd, strQuestion, title, style)
                           : MessageBox(strQuestion, title, style)) == IDYES;
}

void CCustomizePageBase::Anchor(std::initializer_list<UINT> ids, int nMoveType, int nSizeType, CPoint ptMove,
                                CPoint ptSize)
{
    if (auto* layout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_Support.GetControlsLayout()))
        for (const UINT id : ids)
            layout->AddControlByID(id, nMoveType, nSizeType, &ptMove, &ptSize);
}

void CCustomizePageBase::ShowControls(std::initializer_list<UINT> ids, BOOL bShow)
{
    for (const UINT id : ids)
        if (CWnd* control = GetDlgItem(int(id))) {
            control->ShowWindow(bShow ? SW_SHOWNA : SW_HIDE);
            control->EnableWindow(bShow);
        }
}
