#pragma once
// A page of the themed property sheet. It takes its look from the sheet; the rest is done by its support object.

#include "core/ZynDialogHost.h"
#include "core/ZynGestures.h"
#include "dialogs/ZynDialogSupport.h"
#include "platform/platform.h"

class CZynPropSheetCategory;
class CZynPropertySheet;

class CZynPropertyPage : public CPropertyPage, public CZynGestureHandler, public CZynDialogHost
{
    DECLARE_DYNCREATE(CZynPropertyPage)

public:
    CZynPropertyPage() : m_Support(this) {}
    explicit CZynPropertyPage(UINT idTemplate, UINT idCaption = 0)
        : CPropertyPage(idTemplate, idCaption), m_Support(this)
    {
    }
    ~CZynPropertyPage() override;

    void SetThemedLook(BOOL on = TRUE, const CList<int, int>* excludedIds = nullptr);
    void EnableTranslation(BOOL on = TRUE, const CList<int, int>* excludedIds = nullptr);
    void EnableControlsLayout(BOOL on = TRUE, CRuntimeClass* layoutClass = nullptr, BOOL resourceLayout = TRUE);
    void SetIcon(HICON icon); // for the sheet's list and tabs; keeps it and destroys it
    HICON GetIcon() const { return m_hIcon; }
    // Before the page is shown; nothing below 1.
    void SetBadgeNumber(int number);
    void SetBackstageImage(CZynImageStrip* image, const CRect& rect); // stays the caller's

    virtual BOOL IsThemedLook() { return m_Support.IsThemedLook(); }
    virtual void UpdateSizeGrip() { m_Support.UpdateSizeGrip(); }
    virtual BOOL IsThemedBySheet();
    virtual BOOL IsClipChildren();
    virtual void OnReservedHook() {}

    CZynDialogSupport* GetDialogSupport() override { return &m_Support; }
    CFont* GetHostFont(int kind, const CString& face) override { return m_Support.GetDerivedFont(kind, face); }
    BOOL GetLookOption() override { return IsThemedBySheet(); }

    BOOL OnInitDialog() override;
    BOOL OnSetActive() override;
    BOOL OnKillActive() override;
    BOOL OnApply() override;
    BOOL PreTranslateMessage(MSG* msg) override;

    CZynPropSheetCategory* m_pCategory = nullptr; // in the tree
    int m_nIcon = -1;                             // in the sheet's images; -1: the page's index
    int m_nSelectedIcon = -1;                     // while it is active, in the tree
    HTREEITEM m_hTreeItem = nullptr;
    int m_nBadgeNumber = 0;
    COLORREF m_clrBadge = UnsetColor; // this: the theme's

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;

    void OnGestureBegin() override;
    void OnGestureEnd() override;
    BOOL OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg BOOL OnEraseBkgnd(CDC* paintDC);
    afx_msg HBRUSH OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg LRESULT OnRedrawHeader(WPARAM, LPARAM);
    afx_msg LRESULT OnGesture(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    CZynPropertySheet* GetSheet() const; // null inside a sheet of another kind

    CZynDialogSupport m_Support;

private:
    CRect CalcHeaderRect() const;
    int GetHeaderOffset() const; // by which the controls are lower

    BOOL m_bHasHeader = FALSE; // the sheet has a strip above its pages
    CRect m_rectHeader = CRect(0, 0, 0, 0);
    CZynImageStrip* m_pBackImage = nullptr; // in backstage mode
    CRect m_rectBackImage = CRect(0, 0, 0, 0);
    HICON m_hIcon = nullptr;
};
