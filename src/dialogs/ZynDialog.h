/*
 * Declares a dialog that joins CDialog with the host interface through which other code reaches
 * its support object. Many public methods only forward to m_Support, while the footer band and the
 * background brush belong to the dialog itself. Derived classes change its behaviour through small
 * virtual functions, such as those for the scroll offset and the footer. Options for the template
 * and the mouse capture have to be set before the dialog is opened, as they are read on the way
 * there.
 */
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
    // The support object gets the pointer while there is no window yet, so settings made this
    // early are stored and applied in OnInitDialog.
    CZynDialog() : m_Support(this) {}
    explicit CZynDialog(UINT idTemplate, CWnd* parentWnd = nullptr) : CDialog(idTemplate, parentWnd), m_Support(this) {}
    explicit CZynDialog(LPCTSTR templateName, CWnd* parentWnd = nullptr)
        : CDialog(templateName, parentWnd), m_Support(this)
    {
    }

    using CDialog::Create;
    BOOL Create(UINT idTemplate, CWnd* parentWnd = nullptr) override;
    INT_PTR DoModal() override;

    // For controls with these ids the look stays the system's.
    void SetThemedLook(BOOL on = TRUE, BOOL caption = FALSE, const CList<int, int>* excludedIds = nullptr);
    void EnableControlsLayout(BOOL enable = TRUE, CRuntimeClass* layoutClass = nullptr, BOOL sizeGrip = TRUE,
                              BOOL resourceLayout = TRUE);
    void SetBackgroundColor(COLORREF clr, BOOL redraw = TRUE); // -1: the usual one
    void SetControlInfoTip(CWnd* control, LPCTSTR text, int placement = CZynInfoTip::Top, BOOL redraw = FALSE,
                           int image = CZynInfoTip::CustomImage, BOOL clickable = FALSE,
                           CPoint offsetPoint = CPoint(0, 0))
    {
        m_Support.SetControlInfoTip(control, text, placement, redraw, image, clickable, offsetPoint);
    }
    void EnableDragClientArea(BOOL enable = TRUE) { m_Support.EnableDragClientArea(enable); }
    void EnableGroupBoxDrawing(BOOL enable); // not for boxes on a tab control
    // In client coordinates, measured for the dpi that the window has at the time of the call.
    void SetFooterArea(const CRect& rect, BOOL redraw = TRUE);
    const CRect& GetFooterArea() const { return m_rectFooter; }
    BOOL FillBackground(CDC* dc, CRect rect);
    BOOL DrawNcAreaFor(CRect rect) { return m_Support.DrawNcArea(rect, 0); }

    // The object is a member, so the pointer is good for as long as the dialog lives.
    CZynDialogSupport* GetDialogSupport() override { return &m_Support; }
    CFont* GetHostFont(int kind, const CString& face) override { return m_Support.GetDerivedFont(kind, face); }

    virtual void UpdateSizeGrip() { m_Support.UpdateSizeGrip(); }
    virtual void OnBeforeExpand() {}
    virtual void OnAfterExpand() {}
    virtual void SetMainWindowRTL(BOOL rtl);
    BOOL IsLightBox() override { return FALSE; }
    BOOL RestorePlacement(const WINDOWPLACEMENT* placement) override { return m_Support.SetPlacement(placement); }
    // Called after the support object's image and before the footer, but not for a dialog with the
    // system's plain background.
    virtual void DrawBackgroundImage(CDC* dc, CRect rect) {}
    virtual int GetDecorationWidth() { return 0; }
    BOOL GetFrameOption() override { return SystemInfo().m_bDialogsKeepSystemBorders; }
    BOOL GetLookOption() override { return m_bThemeLists; }
    // Adds the band's height at the bottom: a rectangle ending at 400 ends at 440 with a band of
    // 40. A negative height counts as 0.
    void AdjustLayoutRect(CRect& rect) override { rect.bottom += std::max(0, m_rectFooter.Height()); }
    virtual BOOL HasFooterArea() { return !m_rectFooter.IsRectEmpty(); }
    virtual void SetActiveMenu(CZynPopupMenu* menu) { m_Support.SetActiveMenu(menu); }
    // A derived class that scrolls gives its position here, and OnEraseBkgnd moves the background
    // image by it.
    virtual void GetScrollOffset(CPoint& point) { point = CPoint(0, 0); }

    // One value for the whole program. The support object reads it as it takes over a control, so
    // it should be set before dialogs open.
    static inline BOOL m_bThemeLists = FALSE; // combo and list boxes of all dialogs are drawn by the theme

    BOOL m_bPreferLibraryResources = FALSE; // the template is looked for in the library first
    BOOL m_bCancelCapture = FALSE;          // what holds the mouse lets go when the dialog opens

    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL ContinueModal() override;

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    void PreInitDialog() override;
    BOOL OnInitDialog() override;
    void OnOK() override;
    void OnCancel() override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg HBRUSH OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnStyleChanged(int styleType, LPSTYLESTRUCT styleStruct);
    afx_msg void OnSysColorChange();
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    DECLARE_MESSAGE_MAP()

    CZynDialogSupport m_Support;

private:
    BOOL IsPart() const;

    // Without a handle there is no colour of its own, and the theme or the system fills the
    // background.
    CBrush m_brBackground;
    void ScaleFooterArea();

    CRect m_rectFooter = CRect(0, 0, 0, 0); // the band at the bottom that carries buttons
    UINT m_nFooterDpi = 0;                  // it was measured for
    // The state at the last size message that was passed to the base, so that leaving it can be
    // noticed.
    BOOL m_bMaximized = FALSE;
    // Held only from Create or DoModal until PreInitDialog.
    std::unique_ptr<CZynResourceScope> m_pResourceScope;
};
