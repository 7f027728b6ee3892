#pragma once
// Gestures of fingers on the screen. Where the system has no functions for them, nothing here does anything.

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

enum GestureFlag : DWORD { GF_BEGIN = 1, GF_INERTIA = 2, GF_END = 4 };

struct HGESTUREINFO__;
using HGESTUREINFO = HGESTUREINFO__*;

struct POINTS {
    SHORT x, y;
};

struct GESTUREINFO {
    UINT cbSize;
    DWORD dwFlags; // GF_
    DWORD dwID;    // GID_
    HWND hwndTarget;
    POINTS ptsLocation; // on the screen
    DWORD dwInstanceID;
    DWORD dwSequenceID;
    ULONGLONG ullArguments; // distance, angle or offset, by the gesture
    UINT cbExtraArgs;
};

// The gestures that a window wants.
class CZynGestureConfig : public CObject
{
public:
    CZynGestureConfig();

    BOOL Modify(DWORD id, DWORD wanted, DWORD blocked);
    BOOL EnableZoom(BOOL enable) { return Modify(GID_ZOOM, enable ? 1 : 0, enable ? 0 : 1); }
    BOOL EnableRotate(BOOL enable) { return Modify(GID_ROTATE, enable ? 1 : 0, enable ? 0 : 1); }
    BOOL EnableTwoFingerTap(BOOL enable) { return Modify(GID_TWOFINGERTAP, enable ? 1 : 0, enable ? 0 : 1); }
    BOOL EnablePressAndTap(BOOL enable) { return Modify(GID_PRESSANDTAP, enable ? 1 : 0, enable ? 0 : 1); }
    BOOL EnablePan(BOOL enable, DWORD options = GC_PAN);

    struct Entry {
        DWORD dwID;
        DWORD dwWant;
        DWORD dwBlock;
    };
    const std::array<Entry, 5>& GetEntries() const { return m_entries; }

private:
    std::array<Entry, 5> m_entries;
};

// The system's functions, as far as it has them.
class CZynGestureApi
{
public:
    static BOOL GetGestureInfo(HGESTUREINFO gesture, GESTUREINFO* info);
    static void CloseGestureInfoHandle(HGESTUREINFO gesture);
    // Gestures of a legacy window are left to the system, which turns them into mouse messages.
    static BOOL SetGestureConfig(HWND window, const CZynGestureConfig& config, BOOL legacy = FALSE);
    static BOOL IsLegacyGestureWindow(HWND window);
    static void BeginPanningFeedback(HWND window);
    static void EndPanningFeedback(HWND window);
    static void UpdatePanningFeedback(HWND window, int x, int y, BOOL inertia);
};

// What a window does with gestures. TRUE means that it was handled. Points are in client coordinates.
class CZynGestureHandler
{
public:
    virtual ~CZynGestureHandler() = default;

    virtual void OnGestureBegin() {}
    virtual void OnGestureEnd() {}
    virtual BOOL OnGestureZoom(const CPoint& pt, double zoomFactor) { return FALSE; }
    virtual BOOL OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize) { return FALSE; }
    virtual BOOL OnGestureRotate(const CPoint& pt, double angle) { return FALSE; }
    virtual BOOL OnGestureTwoFingerTap(const CPoint& pt) { return FALSE; }
    virtual BOOL OnGesturePressAndTap(const CPoint& pt, long delta) { return FALSE; }

    // Decodes WM_GESTURE; TRUE when the message is to go on to the system.
    BOOL ProcessGestureEvent(CWnd* window, WPARAM wParam, LPARAM lParam);

private:
    BOOL Handle(CWnd* window, const GESTUREINFO& info, const CPoint& point);

    // Of the last message of a gesture.
    CPoint m_ptGesture = CPoint(-1, -1);
    ULONGLONG m_ullArgument = 0;
};
