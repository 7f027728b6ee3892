#include "grid/ZynGridAccessible.h"

#include "grid/ZynGridCtrl.h"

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
