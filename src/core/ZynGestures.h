#pragma once
// Gestures of fingers on the screen. This system reports none: configurations are kept for their owners, and no
// gesture ever reaches a handler.

#include <array>

#include "platform/platform.h"

enum GestureId : DWORD {
    GID_BEGIN = 1,
    GID_END = 2,
    GID_ZOOM = 3,
    GID_PAN = 4,
    GID_ROTATE = 5,
    GID_TWOFINGERTAP = 6,
    GID_PRESSANDTAP = 7
};
enum GesturePanOption : DWORD {
    GC_PAN = 1,
    GC_PAN_WITH_SINGLE_FINGER_VERTICALLY = 2,
    GC_PAN_WITH_SINGLE_FINGER_HORIZONTALLY = 4,
    GC_PAN_WITH_GUTTER = 8,
    GC_PAN_WITH_INERTIA = 16
};

// The gestures that a window wants.
class CZynGestureConfig : public CObject
{
public:
    CZynGestureConfig();

    BOOL Modify(DWORD dwId, DWORD dwWanted, DWORD dwBlocked);
    BOOL EnableZoom(BOOL bEnable) { return Modify(GID_ZOOM, bEnable ? 1 : 0, bEnable ? 0 : 1); }
    BOOL EnableRotate(BOOL bEnable) { return Modify(GID_ROTATE, bEnable ? 1 : 0, bEnable ? 0 : 1); }
    BOOL EnableTwoFingerTap(BOOL bEnable) { return Modify(GID_TWOFINGERTAP, bEnable ? 1 : 0, bEnable ? 0 : 1); }
    BOOL EnablePressAndTap(BOOL bEnable) { return Modify(GID_PRESSANDTAP, bEnable ? 1 : 0, bEnable ? 0 : 1); }
    BOOL EnablePan(BOOL bEnable, DWORD dwOptions = GC_PAN);

    struct Entry {
        DWORD dwID;
        DWORD dwWant;
        DWORD dwBlock;
    };
    const std::array<Entry, 5>& GetEntries() const { return m_entries; }

private:
    std::array<Entry, 5> m_entries;
};

class CZynGestureApi
{
public:
    static BOOL SetGestureConfig(HWND, CZynGestureConfig&, BOOL = FALSE) { return FALSE; }
    static BOOL IsLegacyGestureWindow(HWND) { return FALSE; }
};

// What a window does with gestures. TRUE means that it was handled.
class CZynGestureHandler
{
public:
    virtual ~CZynGestureHandler() = default;

    virtual void OnGestureBegin() {}
    virtual void OnGestureEnd() {}
    virtual BOOL OnGestureZoom(const CPoint& pt, double dblZoomFactor) { return FALSE; }
    virtual BOOL OnGesturePan(const CPoint& ptFrom, const CPoint& ptTo, CSize& sizeOverPan) { return FALSE; }
    virtual BOOL OnGestureRotate(const CPoint& pt, double dblAngle) { return FALSE; }
    virtual BOOL OnGestureTwoFingerTap(const CPoint& pt) { return FALSE; }
    virtual BOOL OnGesturePressAndTap(const CPoint& pt, long lDelta) { return FALSE; }
};
