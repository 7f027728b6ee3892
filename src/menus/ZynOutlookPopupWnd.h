#pragma once
#include "frames/ZynDropShadowWnd.h"

class CZynOutlookWnd;

// Shows the page of a collapsed navigation pane beside it, until the user turns elsewhere. It is made with `new` and
// deletes itself.
class CZynOutlookPopupWnd : public CWnd
{
public:
    CZynOutlookPopupWnd(CZynOutlookWnd& owner, CWnd& page) : m_pOwner(&owner), m_page(page) {}

    BOOL Create(const CRect& rect); // on the screen
    void Close();                   // the page goes home at once, the window soon

protected:
    BOOL PreTranslateMessage(MSG* msg) override;
    void PostNcDestroy() override;

    afx_msg int OnCreate(LPCREATESTRUCT create);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnMove(int x, int y);
    afx_msg void OnNcPaint();
    afx_msg void OnCancelMode();
    afx_msg void OnActivate(UINT state, CWnd* other, BOOL minimized);
    afx_msg void OnActivateApp(BOOL active, DWORD thread);
    afx_msg void OnDestroy();
    DECLARE_MESSAGE_MAP()

private:
    void GiveBackPage();

    CZynOutlookWnd* m_pOwner;
    CWnd& m_page;
    HWND m_hwndPage = nullptr; // while it is here
    HWND m_hwndOldParent = nullptr;
    CZynDropShadowWnd m_shadow{this};
};
