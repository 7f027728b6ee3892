// What screen readers are told of a visual object.

#include "visual/ZynBaseVisualObject.h"

HRESULT CZynBaseVisualObject::get_accParent(IDispatch** parent)
{
    return CZynBaseAccessibleObject::get_accParent(parent);
}

HRESULT CZynBaseVisualObject::get_accName(VARIANT child, BSTR* name)
{
    return CZynBaseAccessibleObject::get_accName(child, name);
}

HRESULT CZynBaseVisualObject::get_accValue(VARIANT child, BSTR* value)
{
    return CZynBaseAccessibleObject::get_accValue(child, value);
}

HRESULT CZynBaseVisualObject::get_accDescription(VARIANT child, BSTR* description)
{
    return CZynBaseAccessibleObject::get_accDescription(child, description);
}

HRESULT CZynBaseVisualObject::get_accRole(VARIANT child, VARIANT* role)
{
    return CZynBaseAccessibleObject::get_accRole(child, role);
}

HRESULT CZynBaseVisualObject::get_accState(VARIANT child, VARIANT* state)
{
    return CZynBaseAccessibleObject::get_accState(child, state);
}

HRESULT CZynBaseVisualObject::get_accDefaultAction(VARIANT child, BSTR* action)
{
    return CZynBaseAccessibleObject::get_accDefaultAction(child, action);
}

HRESULT CZynBaseVisualObject::accLocation(LONG*, LONG*, LONG*, LONG*, VARIANT)
{
    return S_FALSE;
}

HRESULT CZynBaseVisualObject::accHitTest(LONG, LONG, VARIANT*)
{
    return S_FALSE;
}
