#include "grid/ZynGridSelection.h"

CZynGridSelection::Change CZynGridSelection::Apply(const Space& space, CZynGridItemID id, DWORD flags, BOOL wholeRows)
{
    return {};
}

BOOL CZynGridSelection::Contains(const Space& space, CZynGridItemID id) const
{
    return FALSE;
}

void CZynGridSelection::Clear() {}

void CZynGridSelection::OnInsertColumn(int column) {}
