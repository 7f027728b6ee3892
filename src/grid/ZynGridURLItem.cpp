#include "grid/ZynGridURLItem.h"

#include "grid/ZynGridCtrl.h"

IMPLEMENT_SERIAL(CZynGridURLItem, CZynGridItem, VERSIONABLE_SCHEMA | 1)

CZynGridURLItem::CZynGridURLItem() : CZynGridItem(COleVariant(u"")) {}

void CZynGridURLItem::SetURL(LPCTSTR address) {}
