#include "grid/ZynGridCtrl.h"

void CZynGridItem::Serialize(CArchive& archive) {}

void CZynGridItem::ReadFromArchive(CArchive& archive, BOOL skip) {}

void CZynGridItem::WriteToArchive(CArchive& archive) {}
