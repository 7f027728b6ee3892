#pragma once
// The themed dialog. Nearly all of it is done by its support object.

#include "core/ZynDialogHost.h"
#include "core/ZynResourceScope.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ZynDialogSupport.h"

class CZynPopupMenu;

class CZynDialog : public CDialog, public CZynDialogHost
{
    DECLARE_DYNAMIC(CZynDialog)

public:
    CZynDialog() : m_Support(this) {}
    explicit CZynDialog(UINT nIDTemplate, CWnd* pParentWnd = nullptr)
        : CDialog(nIDTemplate, pParentWnd), m_Support(this)
    {
    }
    explicit CZynDialog(LPCTSTR lpszTemplateName, CWnd* pParentWnd = nullptr)
        : CDialog(lpszTemplateName, pParentWnd), m_Support(this)
    {
    }

    using CDialog::Create;
    BOOL Create(UINT nIDTemplate, CWnd* pParentWnd = nullptr) override;
    INT_PTR DoModal() override;

    // For controls with these ids the look stays the system's.
    void SetThemedLook(BOOL bOn = TRUE, BOOL bCaption = FALSE, const CList<int, int>* pExcludedIds = nullptr);
    void EnableControlsLayout(BOOL bEnable = TRUE, CRuntimeClass* pLayoutClass = nullptr, BOOL bSizeGrip = TRUE,
                              BOOL bResourceLayout = TRUE);
    void SetBackgroundColor(COLORREF clr, BOOL bRedraw = TRUE); // -1: the usual one
    void SetControlInfoTip(CWnd* pControl, LPCTSTR lpszText, int nPlacement = CZynInfoTip::Top, BOOL bRedraw = FALSE,
                           int nImage = CZynInfoTip::CustomImage, BOOL bClickable = FALSE,
                           CPoint ptOffset = CPoint(0, 0))
    {
        m_Support.SetControlInfoTip(pControl, lpszText, nPlacement, bRedraw, nImage, bClickable, ptOffset);
    }
    void EnableDragClientArea(BOOL bEnable = TRUE) { m_Support.EnableDragClientArea(bEnable); }
    void EnableGroupBoxDrawing(BOOL bEnable);
    void SetFooterArea(const CRect& rect, BOOL bRedraw = TRUE);
    const CRect& GetFooterArea() const { return m_rectFooter; }
    BOOL FillBackground(CDC* pDC, CRect rect);
    BOOL DrawNcAreaFor(CRect rect) { return m_Support.DrawNcArea(rect, 0); }

    CZynDialogSupport* GetDialogSupport() override { return &m_Support; }
    CFont* GetHostFont(int nKind, const CString& strFace) override { return m_Support.GetDerivedFont(nKind, strFace); }

    virtual void UpdateSizeGrip() { m_Support.UpdateSizeGrip(); }
    virtual void OnBeforeExpand() {}
    virtual void OnAfterExpand() {}
    virtual void SetMainWindowRTL(BOOL bRTL);
    BOOL IsLightBox() override { return FALSE; }
    BOOL RestorePlacement(const WINDOWPLACEMENT* pPlacement) override { return m_Support.SetPlacement(pPlacement); }
    virtual void DrawBackgroundImage(CDC* pDC, CRect rect) {}
    virtual int GetDecorationWidth() { return 0; }
    BOOL GetFrameOption() override { return SystemInfo().m_bDialogsKeepSystemBorders; }
    BOOL GetLookOption() override { return m_bThemeLists; }
    void AdjustLayoutRect(CRect& rect) override { rect.bottom += std::max(0, m_rectFooter.Height()); }
    virtual BOOL HasFooterArea() { return !m_rectFooter.IsRectEmpty(); }
    virtual void SetActiveMenu(CZynPopupMenu* pMenu) { m_Support.SetActiveMenu(pMenu); }
    virtual void GetScrollOffset(CPoint& point) { point = CPoint(0, 0); }

    static inline BOOL m_bThemeLists = FALSE; // combo and list boxes of all dialogs are drawn by the theme

    BOOL m_bPreferLibraryResources = FALSE; // the template is looked for in the library first
    BOOL m_bCancelCapture = FALSE;          // what holds the mouse lets go when the dialog opens

    BOOL PreTranslateMessage(MSG* pMsg) override;
    BOOL ContinueModal() override;

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    void PreInitDialog() override;
    BOOL OnInitDialog() override;
    void OnOK() override;
    void OnCancel() override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg HBRUSH OnCtlColor(CDC* pDC, CWnd* pWnd, UINT nCtlColor);
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnStyleChanged(int nStyleType, LPSTYLESTRUCT lpStyleStruct);
    afx_msg void OnSysColorChange();
    afx_msg void OnSettingChange(UINT uFlags, LPCTSTR lpszSection);
    DECLARE_MESSAGE_MAP()

    CZynDialogSupport m_Support;

private:
    CBrush m_brBackground;
    CRect m_rectFooter = CRect(0, 0, 0, 0); // the band at the bottom that carries buttons
    BOOL m_bMaximized = FALSE;
    std::unique_ptr<CZynResourceScope> m_pResourceScope;
};
