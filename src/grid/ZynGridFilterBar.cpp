// The fields of the filter bar. Not built yet.

#include "grid/ZynGridFilterBar.h"

#include "grid/ZynGridCtrl.h"

BEGIN_MESSAGE_MAP(CZynGridFilterEdit, CZynEdit)
ON_CONTROL_REFLECT_EX(EN_CHANGE, &CZynGridFilterEdit::OnChange)
ON_WM_SETFOCUS()
ON_WM_GETDLGCODE()
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(CZynGridClearFiltersButton, CZynButton)
ON_WM_CREATE()
END_MESSAGE_MAP()

BOOL CZynGridFilterEdit::PreTranslateMessage(MSG* msg)
{
    return CZynEdit::PreTranslateMessage(msg);
}

BOOL CZynGridFilterEdit::OnChange()
{
    return BOOL(Default());
}

void CZynGridFilterEdit::OnSetFocus(CWnd* oldWnd)
{
    Default();
}

UINT CZynGridFilterEdit::OnGetDlgCode()
{
    return UINT(Default());
}

void CZynGridClearFiltersButton::OnDraw(CDC* dc, CRect rect, UINT state) {}

int CZynGridClearFiltersButton::OnCreate(LPCREATESTRUCT createStruct)
{
    return int(Default());
}
