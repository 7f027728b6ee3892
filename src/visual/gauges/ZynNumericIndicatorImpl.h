/*
 * Shows a double as a row of cells, each drawn as text or as a segment digit. GetCellsOf turns a
 * value into cells from left to right, and DrawCell takes one cell with its rectangle, so a
 * derived class can replace either step. The value is read from data object 0, while m_dblPending
 * takes its place as long as that object's animation runs. Settings sit in fields behind getters,
 * and Change marks the gauge dirty after one of them is altered.
 */
#pragma once
// A number in a row of cells, as measuring instruments show it: as text or in segments.

#include "theme/ControlColors.h"
#include "visual/gauges/ZynGaugeImpl.h"
#include "visual/gauges/ZynSegmentRenderer.h"

class CZynNumericIndicatorImpl : public CZynGaugeImpl
{
    DECLARE_DYNCREATE(CZynNumericIndicatorImpl)

public:
    // IsDigital tests for DigitalStyle alone, so another value counts as text.
    enum Style { TextStyle, DigitalStyle };
    // Both hexadecimal formats rule out a decimal point, whatever the decimals are; see
    // IsPointShown.
    enum Format { FixedPoint, Exponent, Hexadecimal32, Hexadecimal64 };
    enum State { Normal, Error, Off, NotReady };
    enum Alignment { AlignNear, AlignCenter, AlignFar, AlignSpread };

    // Both parameters have defaults, so this is also the default constructor that
    // DECLARE_DYNCREATE needs to create the object by its class.
    explicit CZynNumericIndicatorImpl(int style = TextStyle, CZynVisualContainer* container = nullptr);

    // The time is in milliseconds.
    virtual BOOL SetIndicatorValue(double value, BOOL redraw = TRUE, UINT animationTime = 0, int animationType = 1);
    virtual void SetStyle(int style, BOOL visualManagerColors = FALSE);
    int GetStyle() const { return m_nStyle; }
    void SetDigitType(int type); // of CZynSegmentRenderer
    int GetDigitType() const { return m_nDigitType; }
    void SetFormat(int format);
    int GetFormat() const { return m_nFormat; }
    virtual void SetState(int state);
    int GetState() const { return m_nState; }
    void SetCells(int cells);
    int GetCells() const { return m_nCells; }
    void SetDecimals(int decimals);
    int GetDecimals() const { return m_nDecimals; }
    void SetSeparatorWidth(int width);
    int GetSeparatorWidth() const;
    void SetSign(BOOL sign); // else the absolute value is shown
    BOOL IsSign() const { return m_bSign; }
    void SetDecimalPoint(BOOL point);
    BOOL IsDecimalPoint() const { return m_bDecimalPoint; }
    void SetLeadingZeros(BOOL zeros);
    BOOL IsLeadingZeros() const { return m_bLeadingZeros; }
    void SetInvisibleSegments(BOOL draw); // faintly
    BOOL IsInvisibleSegments() const { return m_bInvisibleSegments; }
    void SetAlignHorz(int alignment);
    int GetAlignHorz() const { return m_nAlignHorz; }
    void SetAlignVert(int alignment);
    int GetAlignVert() const { return m_nAlignVert; }
    void SetTextFormatAutoSize(BOOL autoSize); // as large as the cells are
    BOOL IsTextFormatAutoSize() const { return m_bKeepFontSize; }
    void SetColors(const CZynNumericIndicatorColors& colors);
    // The reference is to the live member: it shows later colour changes and must not outlive the
    // gauge.
    const CZynNumericIndicatorColors& GetColors() const { return m_colors; }
    void ResetColors(BOOL visualManagerColors, BOOL redraw);

    virtual CString FormatValue(double value) const;

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    CZynSize GetDefaultSize(CZynGraphicsManager* manager, CZynGaugeImpl* host) override;
    CString GetGaugeName() const override { return u"NumericIndicator"; }
    BOOL HasStaticPart() const override { return FALSE; }
    void SetTextFormat(const CZynTextFormat& format) override;
    void ResetTextFormat() override;
    void SetDirty(BOOL dirty, BOOL redraw = FALSE) override;
    // Passes FALSE for the redraw, so the caller has to see to repainting; recursive has no effect
    // here.
    void EnableVisualManagerColors(BOOL enable, BOOL recursive = TRUE) override { ResetColors(enable, FALSE); }
    void OnChangeVisualManager() override;
    void OnAnimationFinished(CZynVisualDataObject* data) override;
    void CopyFrom(const CZynBaseVisualObject& other) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    BOOL IsTracking() const override { return m_bPressed; }
    BOOL OnMouseDown(int button, const CZynPoint& point) override;
    void OnMouseUp(int button, const CZynPoint& point) override;
    // Left empty on purpose of the interface: moving the mouse does not change m_bPressed.
    void OnMouseMove(const CZynPoint& point) override {}
    void OnMouseLeave() override;
    BOOL OnSetCursor(const CZynPoint& point) override;

    CZynNumericIndicatorColors m_colors;
    // Built from m_colors. Members are initialised in the order of their declaration, so m_colors
    // must stay above this line.
    CZynGaugeColorStatesOf<CZynNumericIndicatorColors> m_colorStates{m_colors};

protected:
    // Points to a member, so the gauge keeps ownership and the caller must not delete it.
    CZynGaugeColorStates* GetColorStates() override { return &m_colorStates; }

    enum CellKind { Digit, Decimal, Point, Sign, Separator, Marker };
    // A default cell is an empty digit without a point.
    struct Cell {
        char16_t character = 0; // 0: empty
        CellKind kind = Digit;
        BOOL hasPoint = FALSE; // behind a segment digit, in the same cell
    };
    // From left to right.
    virtual std::vector<Cell> GetCellsOf(double value) const;
    virtual void DrawCell(CZynGraphicsManager* manager, const Cell& cell, const CZynRect& rect, double opacity);
    BOOL IsDigital() const { return m_nStyle == DigitalStyle; }
    BOOL IsHexadecimal() const { return m_nFormat == Hexadecimal32 || m_nFormat == Hexadecimal64; }
    // All three conditions must hold. With the initial settings, FixedPoint and 1 decimal, the
    // result is still FALSE, because m_bDecimalPoint starts as FALSE.
    BOOL IsPointShown() const { return !IsHexadecimal() && m_nDecimals > 0 && m_bDecimalPoint; }
    CZynBrush GetCellBrush(int kind) const;
    // Virtual, unlike IsPointShown, so a derived class can reserve room for a point by a rule of
    // its own.
    virtual BOOL NeedsPointRoom() const { return IsPointShown(); }
    // During a change data value 0 is not used and m_dblPending answers instead, so callers
    // needn't tell the two cases apart.
    double GetShownTarget() const { return IsChanging() ? m_dblPending : GetDataValue(0); }
    // Reads the first data object without a check, so m_arData must hold at least one.
    BOOL IsChanging() const { return m_arData[0]->GetAnimation().IsRunning(); }

    // The renderer's type is set in its constructor and has no setter, so another digit type takes
    // a new renderer. m_nDigitType repeats the type for GetDigitType, and the two must agree, as
    // their initial values do.
    CZynSegmentRenderer m_renderer{CZynSegmentRenderer::SevenSegments};
    BOOL m_bSeparatorsInDigitalStyle = TRUE;
    BOOL m_bInvisibleSegments = FALSE;
    int m_nAlignHorz = AlignSpread;

private:
    std::vector<Cell> GetErrorCells() const;
    std::vector<CZynRect> LayOutCells(const std::vector<Cell>& cells, std::vector<CZynRect>& gaps) const;
    void UpdateFontSize();
    // Without an argument this marks the gauge dirty but asks for no redraw, which suits several
    // changes in a row.
    void Change(BOOL redraw = FALSE) { SetDirty(TRUE, redraw); }

    int m_nCells = 7;
    int m_nDecimals = 1;
    int m_nSeparatorWidth = 1;
    BOOL m_bSign = FALSE;
    BOOL m_bDecimalPoint = FALSE;
    BOOL m_bLeadingZeros = TRUE;
    int m_nStyle = TextStyle;
    int m_nDigitType = CZynSegmentRenderer::SevenSegments;
    int m_nFormat = FixedPoint;
    int m_nState = Normal;
    int m_nAlignVert = AlignCenter;
    // GetShownTarget reads this only while IsChanging is true; at rest its content doesn't matter
    // there.
    double m_dblPending = 0; // while digits change
    BOOL m_bPressed = FALSE;
};
