#include "core/ZynGestures.h"

CZynGestureConfig::CZynGestureConfig()
    : m_entries{
          {{GID_ZOOM, 1, 0}, {GID_PAN, 0, 0}, {GID_ROTATE, 1, 0}, {GID_TWOFINGERTAP, 1, 0}, {GID_PRESSANDTAP, 1, 0}}}
{
    EnableRotate(FALSE);
    EnablePan(TRUE, GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA);
}

BOOL CZynGestureConfig::Modify(DWORD dwId, DWORD dwWanted, DWORD dwBlocked)
{
    for (Entry& entry : m_entries)
        if (entry.dwID == dwId) {
            entry.dwWant = (entry.dwWant | dwWanted) & ~dwBlocked;
            entry.dwBlock = (entry.dwBlock | dwBlocked) & ~dwWanted;
            return TRUE;
        }
    return FALSE;
}

BOOL CZynGestureConfig::EnablePan(BOOL bEnable, DWORD dwOptions)
{
    constexpr DWORD All = GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_SINGLE_FINGER_HORIZONTALLY |
                          GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA;
    const DWORD dwWanted = !bEnable ? 0 : (dwOptions & GC_PAN) ? All : dwOptions & All;
    return Modify(GID_PAN, dwWanted, All & ~dwWanted);
}
