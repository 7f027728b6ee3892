#pragma once
#include "bars/ZynDockingControlBar.h"

// A docking pane around a window that is none.
class CZynDockingCBWrapper : public CZynDockingControlBar
{
    DECLARE_SERIAL(CZynDockingCBWrapper)

public:
    // The window becomes the pane's child and fills it; its object stays the caller's.
    virtual BOOL SetWrappedWindow(CWnd* window);
    CWnd* GetWrappedWindow() const { return m_pWrappedWnd; }

    BOOL m_bAutoDelete = FALSE; // the object goes with its window, and that with the wrapped one

    BOOL LoadState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1)) override;
    BOOL SaveState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1)) override;

protected:
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnParentNotify(UINT message, LPARAM lParam);
    void PostNcDestroy() override;
    DECLARE_MESSAGE_MAP()

    DWORD m_dwEnabledAlignmentInitial = CBRS_ALIGN_ANY;
    CWnd* m_pWrappedWnd = nullptr;
};
