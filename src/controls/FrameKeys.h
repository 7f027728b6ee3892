#pragma once
#include <utility>

#include "platform/platform.h"

// The accelerators of a frame, put away while the user types in one of its edits: those keys are letters there.
class FrameKeys
{
public:
    void PutAway(const CWnd& edit)
    {
        CFrameWnd* frame = edit.GetTopLevelFrame();
        if (!frame || !frame->m_hAccelTable)
            return;
        m_frame = frame->m_hWnd;
        m_table = std::exchange(frame->m_hAccelTable, nullptr);
    }

    void BringBack()
    {
        auto* frame = DYNAMIC_DOWNCAST(CFrameWnd, CWnd::FromHandlePermanent(std::exchange(m_frame, nullptr)));
        if (frame && !frame->m_hAccelTable)
            frame->m_hAccelTable = m_table;
        m_table = nullptr;
    }

private:
    HWND m_frame = nullptr;
    HACCEL m_table = nullptr;
};
