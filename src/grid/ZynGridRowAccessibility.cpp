#include "grid/ZynGridCtrl.h"

HRESULT CZynGridRow::get_accParent(IDispatch** parent)
{
    return CZynBaseAccessibleObject::get_accParent(parent);
}

HRESULT CZynGridRow::get_accChildCount(LONG* count)
{
    return CZynBaseAccessibleObject::get_accChildCount(count);
}

HRESULT CZynGridRow::get_accChild(VARIANT child, IDispatch** ppChild)
{
    return CZynBaseAccessibleObject::get_accChild(child, ppChild);
}

HRESULT CZynGridRow::get_accName(VARIANT child, BSTR* name)
{
    return CZynBaseAccessibleObject::get_accName(child, name);
}

HRESULT CZynGridRow::get_accValue(VARIANT child, BSTR* value)
{
    return CZynBaseAccessibleObject::get_accValue(child, value);
}

HRESULT CZynGridRow::get_accDescription(VARIANT child, BSTR* description)
{
    return CZynBaseAccessibleObject::get_accDescription(child, description);
}

HRESULT CZynGridRow::get_accRole(VARIANT child, VARIANT* role)
{
    return CZynBaseAccessibleObject::get_accRole(child, role);
}

HRESULT CZynGridRow::get_accState(VARIANT child, VARIANT* state)
{
    return CZynBaseAccessibleObject::get_accState(child, state);
}

HRESULT CZynGridRow::get_accDefaultAction(VARIANT child, BSTR* action)
{
    return CZynBaseAccessibleObject::get_accDefaultAction(child, action);
}

HRESULT CZynGridRow::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    return CZynBaseAccessibleObject::accLocation(left, top, width, height, child);
}

HRESULT CZynGridRow::accHitTest(LONG x, LONG y, VARIANT* child)
{
    return CZynBaseAccessibleObject::accHitTest(x, y, child);
}

CWnd* CZynGridRow::GetParentWnd() const
{
    return nullptr;
}

BOOL CZynGridRow::OnSetAccData(LONG child)
{
    return FALSE;
}

BOOL CZynGridRow::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    return FALSE;
}

void CZynGridRow::ChangeDescendants(int count) {}
