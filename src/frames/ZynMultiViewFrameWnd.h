#pragma once
// A frame that owns several views of its document and shows one of them at a time.

#include <memory>
#include <vector>

#include "frames/ZynFrameWnd.h"

struct CZynMultiViewEntry {
    int m_nIndex = -1;       // its place in the list
    int m_nLinkedExtra = -1; // the extra view that belongs to it
    CString m_strName;
    CRuntimeClass* m_pViewClass = nullptr; // null: this view can't be made
    int m_nData = 0;
};

// What the frame can show. A derived list may say that a view is not available: back and forward pass over it.
class CZynMultiViewList
{
public:
    virtual ~CZynMultiViewList() = default;
    virtual BOOL IsExtraViewAvailable(int index) const { return index >= 0 && index < int(m_arExtra.size()); }
    virtual BOOL IsViewAvailable(int index) const { return index >= 0 && index < int(m_arViews.size()); }

    CZynMultiViewEntry& AddView(LPCTSTR name, CRuntimeClass* viewClass);
    CZynMultiViewEntry& AddExtraView(LPCTSTR name, CRuntimeClass* viewClass);
    const CZynMultiViewEntry* GetEntry(int index) const;

    BOOL m_bLazyCreation = TRUE; // a view is made when it is first wanted
    std::unique_ptr<CZynMultiViewEntry> m_pDefault;
    std::vector<CZynMultiViewEntry> m_arExtra;
    std::vector<CZynMultiViewEntry> m_arViews;
};

class CZynMultiViewFrameWnd : public CZynFrameWnd
{
    DECLARE_DYNAMIC(CZynMultiViewFrameWnd)

public:
    CZynMultiViewFrameWnd() = default;

    void SelectView(int index); // nothing before OnViewsCreated: m_nActive chooses the first one
    void SelectExtraView(int index);
    void SelectDefaultView();
    void GoBack() { Step(-1); }
    void GoForward() { Step(1); }
    BOOL CanGoBack() const { return m_bCanGoBack; }
    BOOL CanGoForward() const { return m_bCanGoForward; }

    // They make the view when it is wanted for the first time; null when it can't be made.
    CWnd* GetView(int index);
    CWnd* GetExtraView(int index);
    CWnd* GetDefaultView() const { return m_pDefaultView; }
    int GetActiveViewIndex() const { return m_nActive; } // -1: none of the list
    int GetExtraViewIndex() const { return m_nExtra; }

    void RecalcLayout(BOOL notify = TRUE) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo) override;
    void GetWindowList(std::vector<CZynWindowListEntry>& list) override;
    void ActivateListedWindow(HWND window) override;

protected:
    virtual void OnDefaultViewSelected() {}
    virtual void OnExtraViewSelected(int index) {}
    virtual void OnActiveViewChanged(int index) {}
    virtual void OnBeforeCreateView(int index, CWnd* view) {}
    virtual void OnAfterCreateView(int index, CWnd* view) {}
    virtual void OnCreateViewFailed(int index, BOOL extra) {} // its object is gone
    virtual void OnViewsCreated() {}
    virtual CZynMultiViewList* GetViewList() = 0;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnParentNotify(UINT message, LPARAM lParam);
    afx_msg LRESULT OnViewSwitched(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnCreateViews(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    int m_nExtra = -1;
    int m_nActive = -1; // a derived frame may choose the first view in its constructor
    int m_nPrevious = -1;
    BOOL m_bHistoryEnabled = FALSE; // ID_PREV_PANE and ID_NEXT_PANE go back and forward
    BOOL m_bHasLinkedExtra = FALSE;

private:
    enum { ViewSwitched = WM_USER + 101, CreateViews = WM_USER + 102 };

    CView* MakeView(BOOL extra, int index); // -1: the default view
    int CountViews(BOOL extra);
    CWnd* GetOrMake(BOOL extra, int index);
    int AdoptFirstView();
    BOOL Select(BOOL extra, int index);
    BOOL IsEmpty() const; // the program has destroyed the view that was shown
    void SwapViews(CView* fresh);
    void Step(int direction);

    CView* m_pDefaultView = nullptr;
    std::vector<CWnd*> m_arExtraViews; // null until made; the windows delete themselves with the frame
    std::vector<CWnd*> m_arViews;
    CCreateContext m_Context;
    BOOL m_bCanGoBack = FALSE;
    BOOL m_bCanGoForward = FALSE;
};
