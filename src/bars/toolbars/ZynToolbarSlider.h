/*
 * Declares a toolbar button that holds a slider window, and the slider control that reports back
 * to it. The button contains its control by value and the control keeps a reference to the button,
 * through which it passes on moves and asks for the label's text. Range, position and look live in
 * the button, so they outlast the window, which is replaced when the parent changes.
 */
#pragma once
#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynSliderCtrl.h"
#include "drawing/NoColor.h"

class CZynToolbarSlider;

class CZynToolbarSliderCtrl : public CZynSliderCtrl
{
public:
    // The button must outlive the control, which keeps a plain reference to it. inDialog is set
    // for the slider made by CreateContentControl.
    explicit CZynToolbarSliderCtrl(CZynToolbarSlider& button, BOOL inDialog = FALSE)
        : m_button(button), m_bInDialog(inDialog)
    {
    }

    BOOL IsDisabled() override;
    // In a dialog a move stays local until the result is applied.
    BOOL ForwardsPosChange() override { return !m_bInDialog; }
    void OnPosChanged(int oldPos, int newPos) override;
    void FormatLabel(int value, CString& str) override;

private:
    CZynToolbarSlider& m_button;
    const BOOL m_bInDialog;
};

// A slider on a toolbar, upright where the bar is. All sliders of the command show the same value; the frame gets the
// command when the user moves one.
class CZynToolbarSlider : public CZynToolbarButton
{
    DECLARE_SERIAL(CZynToolbarSlider)

public:
    // The defaults also make this the constructor without arguments that DECLARE_SERIAL needs to
    // create objects from an archive.
    explicit CZynToolbarSlider(UINT id = 0, int image = NoImage, DWORD style = 0, int width = 0);
    ~CZynToolbarSlider() override;

    void SetRange(int min, int max);
    void SetPos(int pos, BOOL notify = TRUE);
    int GetPos() const { return m_nPos; }
    int GetRangeMin() const { return m_nMin; }
    int GetRangeMax() const { return m_nMax; }
    // An override fills text and returns TRUE to replace the number in the label.
    virtual BOOL FormatValue(int value, CString& text) const { return FALSE; } // FALSE: as a number

    // --- As the slider control has them
    void SetZoomButtons(BOOL show = TRUE, UINT repeatDelay = 200, int step = 0);
    void SetFillMode(BOOL fill = TRUE, COLORREF fillColor = NoColor);
    void SetReversed(UINT flags);
    void ShowValue(BOOL show = TRUE);
    CZynSliderCtrl& GetSliderCtrl() { return m_wndSlider; }

    void Serialize(CArchive& archive) override;
    COleVariant GetValue() const override { return COleVariant(LONG(m_nPos)); }
    void CopyFrom(const CZynToolbarButton& other) override;
    void SetStyle(UINT style) override;
    CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz) override;
    void OnMove() override;
    void OnSize(int width) override;
    void OnShow(BOOL show) override;
    // OnSize changes the width alone, which is the slider's length just while it lies flat.
    BOOL CanBeStretched() const override { return m_bHorz; }
    BOOL OnDpiChanged(UINT oldDpi, UINT newDpi) override;
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customize = FALSE,
                BOOL highlight = FALSE, BOOL border = TRUE, BOOL grayDisabled = TRUE) override;
    int OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected) override;
    BOOL HasBorder() const override { return FALSE; }
    void OnChangeParentWnd(CWnd* parent) override;
    HWND GetHwnd() const override { return m_wndSlider.GetSafeHwnd(); }
    BOOL IsWindowHidden() const override { return !GetHwnd() || !m_wndSlider.IsWindowVisible(); }
    BOOL AddToolTip(CWnd* bar, int tool, CToolTipCtrl* tip, LPCTSTR text) override;
    BOOL FillAccessibilityData(CWnd* window, CZynAccessibilityData& data) override;
    void SaveToXML(CZynXmlElement& element) override;
    void LoadFromXML(const CZynXmlElement& element) override;
    CString GetXMLText() const override;
    BOOL HasContentDialog() const override { return TRUE; }
    CSize GetContentSize() override;
    CWnd* CreateContentControl(CWnd* dialog, const CRect& rect) override;
    BOOL ApplyContentResult(CWnd* control) override;

    // --- For all of them
    static inline int m_nDefaultWidth = 150;
    // Unscaled; the constructor and OnDpiChanged scale it into m_nHeight.
    static inline int m_nDefaultHeight = 27;
    static inline BOOL m_bCenter = FALSE; // in the row's height

private:
    // Kept together so that CopyFrom takes it over in one assignment and ApplyTo can give it to
    // either slider.
    struct Look {
        BOOL m_bZoomButtons = FALSE;
        UINT m_nZoomRepeatDelay = 200;
        int m_nZoomStep = 0;
        BOOL m_bFill = FALSE;
        COLORREF m_clrFill = NoColor;
        UINT m_nReversed = 0;
        BOOL m_bShowValue = FALSE;
    };

    int ScaleByParent(int value) const;
    void ApplyTo(CZynSliderCtrl& slider, BOOL showValue) const;
    void ApplyLook();
    void TakeRange(int min, int max);
    void TakePos(int pos);
    void ShowSlider(BOOL show);
    void Place();

    CZynToolbarSliderCtrl m_wndSlider{*this};
    // The length along the bar, which is the height when upright; unscaled if m_bNormalizeDpi is
    // set.
    int m_nWidth;
    DWORD m_dwStyle;
    int m_nMin = 0;
    int m_nMax = 100;
    int m_nPos = 0;
    // Across the bar, in scaled pixels. It isn't stored in streams or XML, as it follows from the
    // default and the DPI.
    int m_nHeight;
    Look m_look;
};
