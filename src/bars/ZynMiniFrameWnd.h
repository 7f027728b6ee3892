#pragma once
#include "platform/platform.h"

class CZynBaseControlBar;

// The frame of a floating bar.
class CZynMiniFrameWnd : public CWnd
{
    DECLARE_DYNAMIC(CZynMiniFrameWnd)

public:
    enum DockKind { DockNone, DockAtBar, DockAsTab };

    CZynBaseControlBar* GetFirstBar() const { return m_pFirstBar; }
    DockKind GetPendingDock() const { return m_pendingDock; } // what a release of the mouse would do now

    CZynBaseControlBar* m_pFirstBar = nullptr;
    DockKind m_pendingDock = DockNone;
};
