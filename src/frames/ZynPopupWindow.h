#pragma once
// A desktop alert: a small window in a corner of the screen that tells something and goes by itself. Its body is a
// dialog. It is made with `new` and deletes itself; who opens it hears of its end by ZYLM_ON_CLOSEPOPUPWINDOW.

#include <memory>

#include "controls/LightButton.h"

class CZynDropShadowWnd;
class CZynPopupDlg;
class CZynPopupWindow;

// What an alert without a dialog of its own shows.
struct CZynPopupWindowParams {
    HICON hIcon = nullptr; // stays the caller's
    CString strHeader;     // may hold links
    CString strText;
    CString strLink;
    UINT nLinkId = 0;
    BOOL bLinkIsCommand = FALSE; // the owner gets a command; else the link opens its own text as an address
    int nVertMargin = 10;
    int nHorzMargin = 10;
};

class CZynPopupWindowButton : public LightButton<CZynButton>
{
public:
    void OnDraw(CDC* dc, CRect rect, UINT state) override;

    int m_nGlyph = 0;

private:
    BOOL LeavesFocus() const override;
    CZynPopupWindow* GetPopupWindow();

    CZynPopupWindow* m_pPopupWindow = nullptr;
};

class CZynPopupWindow : public CWnd
{
    DECLARE_DYNCREATE(CZynPopupWindow)

public:
    enum VisualStyle { ThemeStyle, DarkStyle, LightStyle, GrayStyle, ToolTipStyle, CustomStyle = 999 };
    enum PointerPosition {
        NoPointer,
        PointerLeft,
        PointerRight,
        PointerTopLeft,
        PointerTop,
        PointerTopRight,
        PointerBottomLeft,
        PointerBottom,
        PointerBottomRight
    };
    enum Animation { NoAnimation, Unfold, Slide, Fade, SystemAnimation = 999 };

    CZynPopupWindow();
    ~CZynPopupWindow() override;

    // At (-1, -1) it stands in the lower right corner of the screen, at (-2, -2) in the middle of its owner. The value
    // is the dialog's. FALSE: there is no alert, and the object is gone.
    virtual BOOL Create(CWnd* owner, const CZynPopupWindowParams& params, HMENU menu = nullptr, int x = -1, int y = -1,
                        LPARAM value = 0);
    virtual BOOL CreateWithDialog(CWnd* owner, UINT dialogId, HMENU menu = nullptr, int x = -1, int y = -1,
                                  CRuntimeClass* dialogClass = nullptr, LPARAM value = 0);

    // --- Before it is created
    void SetVisualStyle(int style);
    // -1 for an accent or a button's colours: made from the others. Without background and text the theme's are used.
    void SetCustomColors(COLORREF backColor, COLORREF accentColor, COLORREF textColor, COLORREF buttonBorderColor,
                         COLORREF linkColor, COLORREF hotLinkColor, COLORREF pressedButtonColor);
    void SetPointer(int position, int size = -1, int distance = 0); // its tip is where the alert was asked to be

    int m_nCornerRadius = 0;
    BOOL m_bTopmost = TRUE;
    BOOL m_bSmallCaption = TRUE; // a strip without a title
    BOOL m_bGrip = TRUE;         // on it
    BOOL m_bLargeCaption = FALSE;
    BOOL m_bCloseButton = TRUE;
    BOOL m_bPinButton = FALSE;
    int m_nAutoCloseTime = 3000; // in milliseconds; 0: it stays
    BYTE m_nTransparency = 255;  // while the mouse is elsewhere; 255: none
    int m_nAnimation = SystemAnimation;
    UINT m_nAnimationTick = 30;
    BOOL m_bShadow = FALSE;
    BOOL m_bCloseOnOwnerMove = FALSE;

    // --- What it is now
    static CZynPopupWindow* GetLastPopupWindow(); // null while there is none
    CZynPopupDlg* GetDialog() const { return m_pDialog.get(); }
    int GetPointerPosition() const { return m_nPointerPosition; }
    int GetPointerSize() const { return m_nPointerSize; }
    BOOL IsThemed() const;                           // it has no colours of its own
    CRect GetCaptionGround(CRect captionRect) const; // with what lies under the pointer
    COLORREF GetCustomCaptionColor() const { return m_clrBack; }
    BOOL IsPinned() const { return m_bPinned; }
    BOOL IsShown() const { return m_bShown; }
    BOOL IsClosing() const { return m_bClosing; }
    void Close();                          // with its animation
    void ResizeToDialog(CSize dialogSize); // its content has changed
    void MoveTo(CPoint screenPoint);       // also while it fades in
    void OnDialogScaled();                 // to another resolution
    BOOL ProcessButton(HWND hwndButton);   // FALSE: it is none of the alert's
    void SendLinkCommand(UINT id);
    void StartDrag();

    // --- For derived alerts
    virtual CSize GetDialogSize();
    virtual void OnBeforeShow() {}
    virtual void OnDraw(CDC* dc);
    virtual BOOL OnDrawButtonBorder(CDC* dc, CZynPopupWindowButton* button, CRect rect); // FALSE: the theme does
    virtual BOOL OnFillButton(CDC* dc, CZynPopupWindowButton* button, CRect rect);       // FALSE: the theme does
    virtual BOOL OnFillDialogBackground(CDC* dc, CRect rect);                            // FALSE: the theme does
    virtual COLORREF GetAccentColor();
    virtual COLORREF GetTextColor(BOOL caption = FALSE);
    virtual COLORREF GetLinkColor(BOOL hot = FALSE);
    virtual int GetCaptionHeight();
    virtual BOOL OnCloseButton() { return TRUE; } // FALSE: it stays open

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    void PostNcDestroy() override { delete this; }

    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg void OnPaint();
    afx_msg void OnDestroy();
    afx_msg void OnClose();
    afx_msg void OnWindowPosChanged(WINDOWPOS* pos);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEraseChildBackground(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetTraits(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    enum Timer : UINT_PTR { AutoCloseTimer = 1, AnimationTimer, HoverTimer, OwnerTimer };
    enum Button { CloseButton, PinButton, MenuButton, ButtonCount };

    CWnd* GetAlertOwner() const { return ::IsWindow(m_hwndOwner) ? CWnd::FromHandle(m_hwndOwner) : nullptr; }
    BOOL CreateCommon(const CZynPopupWindowParams* params, int x, int y, LPARAM value);
    BOOL CreateDialogWindow(const CZynPopupWindowParams* params);
    BOOL CreateButtons();
    void PlaceButtons();
    void PlaceDialog();
    CSize GetButtonSize();
    CSize FitDialogSize(CSize size); // with room for the buttons
    CRect GetWorkArea(int x, int y) const;
    CSize CalcWindowSize() const;
    CPoint CalcPosition(int x, int y, const CRect& workRect) const;
    CRect GetBodyRect() const;
    BOOL CalcPointer(POINT points[3]) const;
    void UpdateRegion();
    void UpdateMetrics();

    int GetEffectiveAnimation() const;
    BOOL StartAnimation(BOOL show); // FALSE: it is done at once
    void StepAnimation();
    void StopAnimation();
    void TakePicture();
    void ShowAnimatedPart();
    void SetAlpha(int alpha);
    void UpdateAlpha() { SetAlpha(m_bHovered ? 255 : m_nTransparency); }
    void StartAutoClose();
    void UpdateHover();
    void EndDrag();
    void ShowMenu();

    HWND m_hwndOwner = nullptr;
    HMENU m_hMenu = nullptr;
    std::unique_ptr<CZynPopupDlg> m_pDialog;
    UINT m_nDialogId = 0; // 0: it is made from the parameters

    int m_nStyle = ThemeStyle;
    COLORREF m_clrBack = NoColor; // -1, here and below: the theme's
    COLORREF m_clrAccent = NoColor;
    COLORREF m_clrText = NoColor;
    COLORREF m_clrButtonBorder = NoColor;
    COLORREF m_clrLink = NoColor;
    COLORREF m_clrHotLink = NoColor;
    COLORREF m_clrPressedButton = NoColor;
    int m_nPointerPosition = NoPointer;
    int m_nPointerSize = 0;
    BOOL m_bDefaultPointerSize = TRUE;
    int m_nPointerDistance = 0;

    CZynPopupWindowButton m_Buttons[ButtonCount];
    BOOL m_bButtonsInCaption = FALSE;
    int m_nCaptionHeight = 0;
    int m_nDpi = 96;
    CSize m_sizeDialog = CSize(0, 0);
    CRect m_rectWindow = CRect(0, 0, 0, 0); // whole, whatever part of it the animation shows
    BOOL m_bRTL = FALSE;

    BOOL m_bShown = FALSE;
    BOOL m_bClosing = FALSE;
    BOOL m_bHovered = FALSE;
    BOOL m_bPinned = FALSE;
    BOOL m_bMenuOpen = FALSE;
    BOOL m_bDragging = FALSE;
    CPoint m_ptDrag = CPoint(0, 0);
    CRect m_rectOwner = CRect(0, 0, 0, 0);

    int m_nRunningAnimation = NoAnimation;
    BOOL m_bAnchoredLeft = FALSE;
    BOOL m_bAnchoredTop = FALSE;
    BOOL m_bSlideVertical = TRUE;
    CSize m_sizeStep = CSize(0, 0);
    CSize m_sizeAnimated = CSize(0, 0);
    int m_nFadePercent = 100;
    ULONGLONG m_nLastStep = 0;
    CBitmap m_bmpPicture; // what the animation shows parts of
    std::unique_ptr<CZynDropShadowWnd> m_pShadow;
};
