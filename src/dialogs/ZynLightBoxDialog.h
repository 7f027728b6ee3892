#pragma once
// A dialog inside the main window: a dark glass covers the frame, the rest of it can't be used, and the dialog stands
// on the glass without a frame of its own, in the middle or at one edge. It slides or grows in and out.

#include <memory>
#include <vector>

#include "core/ZynAnimationController.h"
#include "dialogs/ZynDialog.h"

class CZynLightBoxDialog;
class CZynRibbonBar;

// The glass. It deletes itself.
class CZynLightBoxOverlay : public CWnd
{
public:
    CZynLightBoxOverlay(CZynLightBoxDialog* dialog, BOOL wholeWindow) : m_pDialog(dialog), m_bWholeWindow(wholeWindow)
    {
    }

    BOOL Create(CWnd* parentWnd); // in whose frame it lies where no other is active; FALSE: there is none
    void Reposition();
    void SetOpacity(int opacity);
    void Forget() { m_pDialog = nullptr; }

    CFrameWnd* GetFrame() const;
    CRect m_rectDialog = CRect(0, 0, 0, 0); // in its own coordinates

protected:
    void PostNcDestroy() override { delete this; }
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnDestroy();
    DECLARE_MESSAGE_MAP()

private:
    CZynRibbonBar* GetRibbonCaption() const;
    void DisableSiblings();

    CZynLightBoxDialog* m_pDialog;
    BOOL m_bWholeWindow;
    HWND m_hwndFrame = nullptr;
    std::vector<HWND> m_arDisabled;
    std::vector<HWND> m_arHidden; // floating panes
};

class CZynLightBoxDialog : public CZynDialog
{
    DECLARE_DYNAMIC(CZynLightBoxDialog)

public:
    enum Caption { NoCaption, AutomaticCaption, SmallCaption, LargeCaption = 4 };
    enum Position { Center, LeftEdge, RightEdge, TopEdge, BottomEdge };
    enum AnimationKind { NoAnimation, AutomaticAnimation, Grow, Slide };
    static constexpr COLORREF ThemeColor = UnsetColor;

    struct LIGHTBOXPARAMS {
        int nCaption = AutomaticCaption;
        COLORREF clrCaption = ThemeColor;
        COLORREF clrBorder = ThemeColor; // -1: no border
        COLORREF clrOverlay = RGB(50, 50, 50);
        int nOpacity = 100; // of 255
        BOOL bShadow = TRUE;
        int nPosition = Center;
        BOOL bCloseOnOverlayClick = TRUE;
        int nOpenAnimation = AutomaticAnimation;
        int nOpenTransition = CZynAnimationController::AccelerateDecelerate;
        double dOpenDuration = 0.2; // in seconds
        int nCloseAnimation = AutomaticAnimation;
        int nCloseTransition = CZynAnimationController::AccelerateDecelerate;
        double dCloseDuration = 0.2;
        BOOL bWholeWindow = FALSE; // the glass covers the frame's caption, too
        int nReserved = 0;
    };

    // Without a template an empty dialog of the library.
    explicit CZynLightBoxDialog(UINT idTemplate = 0, CWnd* parentWnd = nullptr, const LIGHTBOXPARAMS* params = nullptr);
    ~CZynLightBoxDialog() override;

    INT_PTR DoModal() override;    // IDCANCEL where the main window is no frame
    virtual BOOL CreateLightBox(); // it deletes itself with its window
    BOOL EndLightBox(int result, BOOL noAnimation = FALSE);

    BOOL IsLightBox() override { return TRUE; }
    static CZynLightBoxDialog* GetActiveLightBox(const CFrameWnd* frame); // null: none covers it

    // --- For derived boxes
    virtual void UpdateLayout(BOOL redrawOverlay);
    virtual void OnScroll(UINT code, int pos, BOOL horz);
    virtual void ScrollBy(int dx, int dy);
    virtual void StartClosing(); // returns when it is out of sight
    virtual BOOL IsIdle() const { return !m_Animation.IsRunning(); }
    virtual int GetCaptionHeight();
    virtual void DrawCaption(CDC* dc, CRect captionRect, CRect closeRect, CFont* textFont);
    virtual void DrawCloseButton(CDC* dc, CRect rect, BOOL pressed, BOOL hot);
    virtual void CalcDialogRect(CRect& result, const CRect& area, const CSize& size);

    const LIGHTBOXPARAMS& GetParams() const { return m_params; }
    double GetClosingProgress() const { return m_bClosing ? m_Animation.GetValue() : 1; }

    BOOL PreTranslateMessage(MSG* msg) override;

protected:
    void SetContentSize(CSize size) { m_sizeContent = size; } // before it is shown
    void End(int result);                                     // a modeless box is gone then
    void OnOK() override;
    void OnCancel() override;
    void PostNcDestroy() override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    class Animation : public CZynAnimationController
    {
    public:
        explicit Animation(CZynLightBoxDialog& dialog) : m_dialog(dialog) {}
        void OnAnimationValueChanged(double, double newValue) override { m_dialog.OnAnimate(newValue); }
        void OnAnimationFinished() override { m_dialog.OnAnimated(); }

    private:
        CZynLightBoxDialog& m_dialog;
    };

    BOOL Open(BOOL modal);
    void Prepare();
    void DestroyOverlay();
    int ResolveAnimation(int kind) const;
    void OnAnimate(double progress);
    void OnAnimated();
    CRect GetFrameWidths() const; // of border and caption
    CRect GetCloseRect() const;   // from the window's corner
    COLORREF GetBorderColor() const;
    void UpdateScrollBars(const CSize& size);
    void PaintFrame();
    LRESULT HitTest(CPoint screenPoint) const;
    BOOL OnCloseButtonMessage(UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT OnScaled(WPARAM wParam, LPARAM lParam);

    LIGHTBOXPARAMS m_params;
    UINT m_nTemplate;
    CZynLightBoxOverlay* m_pOverlay = nullptr;
    HWND m_hwndOverlay = nullptr;
    Animation m_Animation;
    int m_nAnimationKind = NoAnimation;
    BOOL m_bClosing = FALSE;
    BOOL m_bModal = FALSE;
    BOOL m_bPrepared = FALSE;
    CSize m_sizeContent = CSize(0, 0); // with caption and border
    CSize m_sizeAnimated = CSize(-1, -1);
    CSize m_sizeOffset = CSize(0, 0);
    CPoint m_ptScroll = CPoint(0, 0);
    DWORD m_dwScrollStyles = 0;
    CString m_strCaption;
    int m_nCaptionHeight = 0;
    BOOL m_bCloseButton = FALSE;
    BOOL m_bCloseHot = FALSE;
    BOOL m_bClosePressed = FALSE;
};
