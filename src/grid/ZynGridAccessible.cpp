#include "grid/ZynGridAccessible.h"

#include "grid/ZynGridCtrl.h"

HRESULT GiveAccessible(CZynBaseAccessibleObject* object, IDispatch** dispatch)
{
    IUnknown* unknown = object ? object->GetInterface(&IID_IAccessible) : nullptr;
    *dispatch = static_cast<IAccessible*>(unknown);
    if (!unknown)
        return S_FALSE;
    unknown->AddRef();
    return S_OK;
}

HRESULT GiveAccessible(CZynBaseAccessibleObject* object, VARIANT* child)
{
    child->vt = VT_EMPTY;
    child->pdispVal = nullptr;
    const HRESULT result = GiveAccessible(object, &child->pdispVal);
    if (result == S_OK)
        child->vt = VT_DISPATCH;
    return result;
}

IMPLEMENT_DYNAMIC(CZynGridAccGroupByBox, CZynBaseAccessibleObject)
IMPLEMENT_DYNAMIC(CZynGridAccFilterBar, CZynBaseAccessibleObject)

HRESULT CZynGridAccPart::get_accParent(IDispatch** parent)
{
    return CZynBaseAccessibleObject::get_accParent(parent);
}

CWnd* CZynGridAccPart::GetParentWnd() const
{
    return nullptr;
}
