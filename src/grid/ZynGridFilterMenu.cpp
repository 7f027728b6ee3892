// The menu in the header by which rows are filtered. Not built yet.

#include "grid/ZynGridFilterMenu.h"

#include "grid/ZynGridCtrl.h"

BEGIN_MESSAGE_MAP(CZynFilterListDialog, CZynDialog)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(CZynBaseFilterPopupMenu, CZynPopupMenu)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_WINDOWPOSCHANGING()
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

CZynFilterListDialog::CZynFilterListDialog(UINT command, const CStringList* values, CWnd* parent) : m_nCommand(command)
{
}

CZynBaseFilterPopupMenu::CZynBaseFilterPopupMenu(UINT command, const CStringList* values) : m_dialog(command, values) {}

CZynGridFilterPopupMenu::CZynGridFilterPopupMenu(UINT command, const CStringList* values, CZynGridFilterParams* params,
                                                 CZynGridCtrl* grid)
    : CZynBaseFilterPopupMenu(command, values), m_pParams(params), m_hwndGrid(grid->GetSafeHwnd())
{
}

CZynGridFilterParams* CZynGridFilterParamsMap::GetParams(int column) const
{
    return nullptr;
}

CZynGridFilterParams* CZynGridFilterParamsMap::SetParams(int column, std::unique_ptr<CZynGridFilterParams> params)
{
    return nullptr;
}

CZynGridFilterParams* CZynGridFilterParamsProvider::GetColumnParams(int column)
{
    return nullptr;
}

BOOL CZynGridFilterParamsProvider::FilterRow(CZynGridRow* row, const CZynGridFilterParams* params)
{
    return FALSE;
}

BOOL CZynFilterListDialog::PreTranslateMessage(MSG* msg)
{
    return CZynDialog::PreTranslateMessage(msg);
}

void CZynFilterListDialog::DoDataExchange(CDataExchange* exchange) {}

BOOL CZynFilterListDialog::OnInitDialog()
{
    return CZynDialog::OnInitDialog();
}

void CZynFilterListDialog::OnOK() {}

void CZynFilterListDialog::OnCancel() {}

void CZynFilterListDialog::OnChangeSearch()
{
    Default();
}

void CZynFilterListDialog::OnChangeCheck()
{
    Default();
}

void CZynFilterListDialog::FillList() {}

void CZynFilterListDialog::UpdateOK() {}

void CZynBaseFilterPopupMenu::SendCommand(CWnd* target, UINT command) {}

void CZynBaseFilterPopupMenu::RecalcLayout(BOOL notify)
{
    CZynPopupMenu::RecalcLayout(notify);
}

int CZynBaseFilterPopupMenu::OnCreate(LPCREATESTRUCT createStruct)
{
    return int(Default());
}

void CZynBaseFilterPopupMenu::OnDestroy()
{
    Default();
}

void CZynBaseFilterPopupMenu::OnWindowPosChanging(WINDOWPOS* pos)
{
    Default();
}

void CZynBaseFilterPopupMenu::OnKeyDown(UINT key, UINT repeat, UINT flags)
{
    Default();
}

BOOL CZynGridFilterPopupMenu::IsAllSelected()
{
    return FALSE;
}

void CZynGridFilterPopupMenu::SetAllSelected(BOOL all) {}

BOOL CZynGridFilterPopupMenu::IsValueChecked(LPCTSTR value)
{
    return FALSE;
}

void CZynGridFilterPopupMenu::AddCheckedValue(LPCTSTR value) {}

void CZynGridFilterPopupMenu::SendCommand(CWnd* target, UINT command) {}
