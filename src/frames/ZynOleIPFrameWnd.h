#pragma once
// The frame of a document that is edited in place, inside the window of another program or frame. While it is active,
// menus, toolbars and dialogs of the library belong to it and not to the window around it.

#include "frames/ZynFrameBase.h"

class CZynOleIPFrameWnd : public CZynFrameBase<CFrameWnd>
{
    DECLARE_DYNCREATE(CZynOleIPFrameWnd)

public:
    CZynOleIPFrameWnd() = default;
    static CFrameWnd* GetActiveInPlaceFrame();

protected:
    afx_msg void OnActivate(UINT state, CWnd* other, BOOL minimized);
    afx_msg void OnDestroy();
    DECLARE_MESSAGE_MAP()

private:
    void TakeRole();
    void HandRoleBack();

    HWND m_hwndPreviousFrame = nullptr; // was the active one before
};

// The same for documents that own the whole of their frame.
class CZynOleDocIPFrameWnd : public CZynOleIPFrameWnd
{
    DECLARE_DYNCREATE(CZynOleDocIPFrameWnd)
};
