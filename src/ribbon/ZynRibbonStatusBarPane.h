#pragma once
#include "core/ZynAnimationController.h"
#include "drawing/ZynImageStrip.h"
#include "ribbon/ZynRibbonButton.h"

// A text on the ribbon's status bar, with an image or an animation. Static panes only show; others are buttons.
class CZynRibbonStatusBarPane : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonStatusBarPane)

public:
    CZynRibbonStatusBarPane();
    // The pane is as wide as the almost largest text, whatever it shows.
    CZynRibbonStatusBarPane(UINT id, LPCTSTR text, BOOL isStatic = FALSE, HICON icon = nullptr,
                            LPCTSTR almostLargeText = nullptr, BOOL alphaIcon = FALSE);
    ~CZynRibbonStatusBarPane() override;

    void SetAlmostLargeText(LPCTSTR text) { m_strAlmostLargeText = text ? text : u""; }
    void SetTextAlign(int align) { m_nTextAlign = align; } // TA_LEFT, TA_CENTER, TA_RIGHT
    void SetAnimationImages(const CZynImageStrip& images);
    void StartAnimation(UINT interval = 500); // milliseconds from image to image
    void StopAnimation();
    BOOL IsAnimated() const { return m_animation.IsRunning(); }

    CString GetToolTipText() override;
    CSize GetMediumSize(CDC* dc) override;
    BOOL CanBeSmall() override { return FALSE; }
    BOOL CanBeMedium() override { return TRUE; }
    BOOL CanBeLarge() override { return FALSE; }
    BOOL CanBeStretched() override { return TRUE; }
    BOOL IsTabStop() const override { return !m_bStatic; }
    void MeasureText(CDC* dc) override;
    void OnDraw(CDC* dc) override;
    void OnChangeDPI(UINT oldDpi, UINT newDpi) override;
    int DrawElementText(CDC* dc, const CString& text, CRect rect, UINT format, COLORREF color = NoColor) override;
    BOOL HasTooltipImage() const override { return m_animationImages.GetCount() == 0; }
    COLORREF OnFillBackground(CDC* dc) override;
    void OnDrawBorder(CDC*) override {}
    BOOL DrawsEnabledWhenDisabled() const override { return m_bStatic; }
    int GetTextImageGap() override { return m_sizeMargin.cx / 2; }
    void SetMargins(CSize) override { m_sizeMargin = CSize(9, 0); }
    void ResetChildWindows() override { m_animationImages.Mirror(); }
    void CopyFrom(const CZynBaseRibbonElement& other) override;

    BOOL m_bStatic = TRUE;
    BOOL m_bExtended = FALSE; // stands in the area on the right

protected:
    virtual void OnAnimationStopped() {}

private:
    class Animation : public CZynAnimationController
    {
    public:
        explicit Animation(CZynRibbonStatusBarPane& pane) : m_pane(pane) {}
        void OnAnimationValueChanged(double, double) override { m_pane.ShowNextFrame(); }

    private:
        CZynRibbonStatusBarPane& m_pane;
    };

    void ShowNextFrame();
    CZynImageStrip* GetImages() const; // the status bar's, or those of the animation
    int GetFrame() const;
    CSize GetShownImageSize() const;

    CString m_strAlmostLargeText;
    int m_nTextAlign = TA_LEFT;
    BOOL m_bTruncated = FALSE;
    CZynImageStrip m_animationImages;
    Animation m_animation{*this};
    int m_nFrame = -1; // -1: it rests
};
