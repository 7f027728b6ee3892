#include "grid/ZynGridCtrl.h"

HRESULT CZynGridItem::get_accParent(IDispatch** parent)
{
    return CZynBaseAccessibleObject::get_accParent(parent);
}

HRESULT CZynGridItem::get_accChildCount(LONG* count)
{
    return CZynBaseAccessibleObject::get_accChildCount(count);
}

HRESULT CZynGridItem::get_accName(VARIANT child, BSTR* name)
{
    return CZynBaseAccessibleObject::get_accName(child, name);
}

HRESULT CZynGridItem::get_accValue(VARIANT child, BSTR* value)
{
    return CZynBaseAccessibleObject::get_accValue(child, value);
}

HRESULT CZynGridItem::get_accRole(VARIANT child, VARIANT* role)
{
    return CZynBaseAccessibleObject::get_accRole(child, role);
}

HRESULT CZynGridItem::get_accState(VARIANT child, VARIANT* state)
{
    return CZynBaseAccessibleObject::get_accState(child, state);
}

HRESULT CZynGridItem::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    return CZynBaseAccessibleObject::accLocation(left, top, width, height, child);
}

HRESULT CZynGridItem::accHitTest(LONG x, LONG y, VARIANT* child)
{
    return CZynBaseAccessibleObject::accHitTest(x, y, child);
}

CWnd* CZynGridItem::GetParentWnd() const
{
    return nullptr;
}

BOOL CZynGridItem::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    return FALSE;
}
