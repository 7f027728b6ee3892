#pragma once
#include "platform/platform.h"
// A page of the themed property sheet. It takes its look from the sheet; the rest is done by its support object.

#include "core/ZynDialogHost.h"
#include "core/ZynGestures.h"
#include "dialogs/ZynDialogSupport.h"

class CZynPropSheetCategory;
class CZynPropertySheet;

class CZynPropertyPage : public CPropertyPage, public CZynGestureHandler, public CZynDialogHost
{
    DECLARE_DYNCREATE(CZynPropertyPage)

public:
    CZynPropertyPage() : m_Support(this) {}
    explicit CZynPropertyPage(UINT nIDTemplate, UINT nIDCaption = 0)
        : CPropertyPage(nIDTemplate, nIDCaption), m_Support(this)
    {
    }
    ~CZynPropertyPage() override;

    void SetThemedLook(BOOL bOn = TRUE, const CList<int, int>* pExcludedIds = nullptr);
    void EnableTranslation(BOOL bOn = TRUE, const CList<int, int>* pExcludedIds = nullptr);
    void EnableControlsLayout(BOOL bOn = TRUE, CRuntimeClass* pLayoutClass = nullptr, BOOL bResourceLayout = TRUE);
    void SetIcon(HICON hIcon); // for the sheet's list and tabs; keeps it and destroys it
    HICON GetIcon() const { return m_hIcon; }
    // Before the page is shown; nothing below 1.
    void SetBadgeNumber(int nNumber);
    void SetBackstageImage(CZynImageStrip* pImage, const CRect& rect); // stays the caller's

    virtual BOOL IsThemedLook() { return m_Support.IsThemedLook(); }
    virtual void UpdateSizeGrip() { m_Support.UpdateSizeGrip(); }
    virtual BOOL IsThemedBySheet();
    virtual BOOL IsClipChildren();
    virtual void OnReservedHook() {}

    CZynDialogSupport* GetDialogSupport() override { return &m_Support; }
    CFont* GetHostFont(int nKind, const CString& strFace) override { return m_Support.GetDerivedFont(nKind, strFace); }
    BOOL GetLookOption() override { return IsThemedBySheet(); }

    BOOL OnInitDialog() override;
    BOOL OnSetActive() override;
    BOOL OnKillActive() override;
    BOOL OnApply() override;
    BOOL PreTranslateMessage(MSG* pMsg) override;

    CZynPropSheetCategory* m_pCategory = nullptr; // in the tree
    int m_nIcon = -1;                             // in the sheet's images; -1: the page's index
    int m_nSelectedIcon = -1;                     // while it is active, in the tree
    HTREEITEM m_hTreeItem = nullptr;
    int m_nBadgeNumber = 0;
    COLORREF m_clrBadge = 0xFF000000; // this: the theme's

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* pResult) override;

    void OnGestureBegin() override;
    void OnGestureEnd() override;
    BOOL OnGesturePan(const CPoint& ptFrom, const CPoint& ptTo, CSize& sizeOverPan) override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg HBRUSH OnCtlColor(CDC* pDC, CWnd* pWnd, UINT nCtlColor);
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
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
