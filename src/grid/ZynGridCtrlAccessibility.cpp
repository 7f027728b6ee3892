#include "grid/ZynGridCtrl.h"

BOOL CZynGridCtrl::OnSetAccData(long child)
{
    return CZynWnd::OnSetAccData(child);
}

HRESULT CZynGridCtrl::get_accChildCount(LONG* count)
{
    return CZynWnd::get_accChildCount(count);
}

HRESULT CZynGridCtrl::get_accChild(VARIANT child, IDispatch** ppChild)
{
    return CZynWnd::get_accChild(child, ppChild);
}

HRESULT CZynGridCtrl::get_accName(VARIANT child, BSTR* name)
{
    return CZynWnd::get_accName(child, name);
}

HRESULT CZynGridCtrl::get_accValue(VARIANT child, BSTR* value)
{
    return CZynWnd::get_accValue(child, value);
}

HRESULT CZynGridCtrl::get_accDescription(VARIANT child, BSTR* description)
{
    return CZynWnd::get_accDescription(child, description);
}

HRESULT CZynGridCtrl::get_accRole(VARIANT child, VARIANT* role)
{
    return CZynWnd::get_accRole(child, role);
}

HRESULT CZynGridCtrl::get_accState(VARIANT child, VARIANT* state)
{
    return CZynWnd::get_accState(child, state);
}

HRESULT CZynGridCtrl::get_accDefaultAction(VARIANT child, BSTR* action)
{
    return CZynWnd::get_accDefaultAction(child, action);
}

HRESULT CZynGridCtrl::accSelect(LONG flags, VARIANT child)
{
    return CZynWnd::accSelect(flags, child);
}

HRESULT CZynGridCtrl::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    return CZynWnd::accLocation(left, top, width, height, child);
}

HRESULT CZynGridCtrl::accHitTest(LONG x, LONG y, VARIANT* child)
{
    return CZynWnd::accHitTest(x, y, child);
}

HRESULT CZynGridCtrl::accDoDefaultAction(VARIANT child)
{
    return CZynWnd::accDoDefaultAction(child);
}

void CZynGridCtrl::SetSelectAllAccData(CZynAccessibilityData& data) {}

CZynBaseAccessibleObject* CZynGridCtrl::GetAccChild(int number, int& kind)
{
    return nullptr;
}

CZynBaseAccessibleObject* CZynGridCtrl::GetAccFilterBar()
{
    return nullptr;
}

CZynBaseAccessibleObject* CZynGridCtrl::GetAccGroupByBox()
{
    return nullptr;
}

void CZynGridCtrl::NotifyAccFocus(CZynGridRow* row, CZynGridItem* item) {}
