#include "grid/ZynGridRowCache.h"

#include "grid/ZynGridCtrl.h"

BOOL CZynGridRowCache::Find(int index, CZynGridRow*& row)
{
    return FALSE;
}

BOOL CZynGridRowCache::Insert(int index, CZynGridRow* row)
{
    return FALSE;
}

void CZynGridRowCache::Clear(int index) {}

void CZynGridRowCache::Trim() {}

void CZynGridRowCache::Release(Slot& slot) {}
