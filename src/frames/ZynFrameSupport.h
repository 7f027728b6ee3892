#pragma once
#include "platform/platform.h"

// What all frames of the library share: here, how the workspace keeps and restores them.
class CZynFrameSupport
{
public:
    explicit CZynFrameSupport(CFrameWnd* frame) : m_pFrame(frame) {}
    virtual ~CZynFrameSupport() = default;

    CFrameWnd* GetFrame() const { return m_pFrame; }

    // Called once the frame's own state is read, and before it is written.
    virtual void LoadBars(LPCTSTR profileName) {}
    virtual void SaveBars(LPCTSTR profileName) {}
    void StoreWindowPlacement();

private:
    CFrameWnd* m_pFrame;
};
