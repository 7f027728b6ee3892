#include "grid/ZynGridPopupDlgItem.h"

#include "grid/ZynGridCtrl.h"

IMPLEMENT_SERIAL(CZynGridPopupDlgItem, CZynGridItem, VERSIONABLE_SCHEMA | 1)

CZynGridPopupDlgItem::CZynGridPopupDlgItem() : CZynGridItem(COleVariant(u"")) {}

void CZynGridPopupDlgItem::SetDialog(CRuntimeClass* dialogClass, UINT templateId, LPARAM lParam, BOOL sizing,
                                     BOOL rightAlign)
{
}
