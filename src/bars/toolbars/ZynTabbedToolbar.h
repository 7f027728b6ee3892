#pragma once
#include <memory>

#include "bars/toolbars/ZynToolBar.h"

class CZynTabWnd;

// A toolbar of tabs, each with a bar of its own. It is as large as the largest of them and always lies across its
// frame.
class CZynTabbedToolbar : public CZynToolBar
{
    DECLARE_SERIAL(CZynTabbedToolbar)

public:
    CZynTabbedToolbar();
    ~CZynTabbedToolbar() override;

    BOOL Create(CWnd* parent, DWORD style = WS_CHILD | WS_VISIBLE | CBRS_TOP, UINT id = AFX_IDW_TOOLBAR) override
    {
        return Create(parent, style, id, ZYN_BAR_ALL);
    }
    virtual BOOL Create(CWnd* parent, DWORD style, UINT id, DWORD options); // ZYN_BAR_ bits
    // The bar stays the caller's; its title is the label.
    virtual BOOL AddTab(CZynBaseControlBar* bar, BOOL show = TRUE, BOOL activate = TRUE, BOOL detachable = TRUE);
    virtual CZynTabWnd* GetTabWnd() const { return m_pTabWnd.get(); }

    void AdjustLayout() override; // after a bar in it has another size
    CSize CalcLayout(DWORD mode, int length = -1) override;
    CSize GetPopupBarSize(BOOL vertical) override { return GetTabWndSize(); }
    void EnableDocking(DWORD alignment) override;
    void OnChangeVisualManager() override;
    // Also which tabs are hidden, and the active one.
    BOOL LoadState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1)) override;
    BOOL SaveState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1)) override;

protected:
    afx_msg int OnCreate(LPCREATESTRUCT create);
    afx_msg void OnNcDestroy();
    afx_msg LRESULT OnDPIChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeActiveTab(WPARAM, LPARAM) { return 0; }
    afx_msg LRESULT OnResetToolBar(WPARAM id, LPARAM bar);
    DECLARE_MESSAGE_MAP()

private:
    CSize GetLargestBarSize() const;
    CSize GetTabWndSize() const;

    std::unique_ptr<CZynTabWnd> m_pTabWnd;
};
