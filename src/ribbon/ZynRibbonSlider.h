#pragma once
// A number that is chosen by a thumb on a channel, by the keyboard, or by the two buttons at its ends. All sliders of a
// command show the same position; the frame gets the command with each change that the user makes.

#include "ribbon/SideLabels.h"
#include "ribbon/ZynRibbonButton.h"

class CZynRibbonSlider;

// Plus or minus. It shows itself and has a tooltip; the slider does the work.
class CZynRibbonSliderZoomButton : public CZynRibbonButton
{
public:
    CZynRibbonSliderZoomButton(CZynRibbonSlider& slider, BOOL minus) : m_slider(slider), m_bMinus(minus)
    {
        m_bKeepAlive = TRUE; // a member
    }

    void OnDraw(CDC* dc) override;
    CWnd* GetParentWnd() const override;
    BOOL IsInsideCategory() const override;
    BOOL IsRepeatButton(int* delay = nullptr) const override { return TRUE; }
    BOOL OnRepeatTick() override;
    BOOL OnMouseButtonDown(CPoint point) override;
    BOOL OnMouseButtonUp(CPoint point) override;
    void OnMouseMoveOver(CPoint point) override;

private:
    CZynRibbonSlider& m_slider;
    const BOOL m_bMinus;
};

class CZynRibbonSlider : public CZynBaseRibbonElement
{
    DECLARE_DYNCREATE(CZynRibbonSlider)

public:
    enum Style { Vertical = 2, ThumbPointsUp = 4, ThumbPointsDown = 8 }; // the thumb's shape is up to the theme

    // The width is its length at 96 DPI.
    explicit CZynRibbonSlider(UINT id = 0, int width = 100, int style = 0, int simplifiedType = SimplifiedImage,
                              BOOL hideInFullMode = FALSE);

    void SetRange(int minimum, int maximum);
    void SetPos(int position, BOOL redraw = TRUE); // of all sliders of the command; sends nothing
    int GetPos() const { return m_nPos; }
    void SetPageSize(int size) { m_nPageSize = std::max(size, 1); } // of the buttons and the page keys
    void SetZoomButtons(BOOL show, LPCTSTR zoomInTip = nullptr, LPCTSTR zoomOutTip = nullptr);
    // With setsWidth the label keeps the width of this text.
    void SetSecondLabel(LPCTSTR text, BOOL setsWidth = FALSE);
    void SetChannelColor(BOOL use, COLORREF color) { m_clrChannel = use ? color : NoColor; } // up to the thumb
    COLORREF GetChannelColor() const { return m_clrChannel; }
    CRect GetChannelFillRect() const; // empty without such a colour
    BOOL IsVertical() const { return (m_nStyle & Vertical) && !m_bSimplified && !IsQATCopy(); }

    virtual void OnPosChanged(int oldPosition, int newPosition) {}

    COleVariant GetValueAsVariant(VARTYPE type) override;
    CSize GetLargeSize(CDC* dc) override;
    void OnRectChanged(CDC* dc) override;
    void OnFontChanged() override { m_labels.OnFontChanged(); }
    void OnDraw(CDC* dc) override;
    BOOL IsFullHeight() const override { return IsVertical(); }
    BOOL StretchesToGroupHeight() const override { return IsVertical(); }
    BOOL IsPushLike() const override { return FALSE; }
    BOOL CanBeCustomized() const override { return FALSE; }
    BOOL BuildSearchResults(const CStringArray&, CZynRibbonElementArray&, int, BOOL, BOOL) override { return FALSE; }

    CZynBaseRibbonElement* HitTest(CPoint point) override;
    CZynBaseRibbonElement* Find(const CZynBaseRibbonElement* element) override;
    CZynBaseRibbonElement* GetPressed() override;
    CZynBaseRibbonElement* GetHighlighted() override;
    BOOL IsRepeatButton(int* delay = nullptr) const override
    {
        return m_nPressedPart == PlusButton || m_nPressedPart == MinusButton;
    }
    BOOL IsDragged() const override { return m_nPressedPart == Thumb && IsPressed(); }
    BOOL OnRepeatTick() override;
    BOOL OnMouseButtonDown(CPoint point) override;
    BOOL OnMouseButtonUp(CPoint point) override;
    void OnMouseMoveOver(CPoint point) override;
    void OnHighlight(BOOL on) override;
    BOOL OnProcessKey(UINT key) override;
    CRect GetKeyTipRect(CDC* dc, BOOL menu) override;
    BOOL OnKeyTipPressed(BOOL menu) override;

    void CopyFrom(const CZynBaseRibbonElement& other) override;
    void DrawInCustomizeList(CDC* dc, const CString& text, CRect rect, int imageWidth, BOOL selected = FALSE) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

private:
    enum Part { NoPart = -1, Thumb, Channel, PlusButton, MinusButton };

    void StorePos(int position, BOOL redraw);
    void NotifyCommand();
    void Choose(int position); // by the user
    Part PartAt(CPoint point) const;
    int GetThumbLength() const;
    void PlaceThumb();
    int PosFromPoint(CPoint point) const;
    void DrawZoomButton(CDC* dc, CZynRibbonSliderZoomButton& button, const CRect& rect, BOOL minus);

    int m_nMin = 0;
    int m_nMax = 100;
    int m_nPos = 0;
    int m_nPageSize = 10;
    int m_nWidth;
    BOOL m_bZoomButtons = FALSE;
    COLORREF m_clrChannel = NoColor;
    SideLabels m_labels;
    CZynRibbonSliderZoomButton m_btnMinus{*this, TRUE};
    CZynRibbonSliderZoomButton m_btnPlus{*this, FALSE};

    CRect m_rectMinus = CRect(0, 0, 0, 0);
    CRect m_rectPlus = CRect(0, 0, 0, 0);
    CRect m_rectChannel = CRect(0, 0, 0, 0); // where the middle of the thumb runs
    CRect m_rectThumb = CRect(0, 0, 0, 0);
    int m_nHotPart = NoPart;
    int m_nPressedPart = NoPart;
    CPoint m_ptLast;  // of a drag
    CSize m_sizeGrab; // from the middle of the thumb to where it was taken
};
