/*
 * Declares a gauge that lays a text over a filled and outlined shape, with an optional second sign
 * that has its own brush and font ratio. The brushes for text, fill and outline lie together in
 * m_colors, which callers read and replace as a whole and which is also handed to m_colorStates.
 * Painting is split into virtual steps for the shape, the text and the choice of brush, so a
 * derived gauge can replace one of them alone.
 */
#pragma once
// A text on a shape, with a smaller sign behind it if wanted: captions, units, the figures inside a ring.

#include "visual/gauges/ZynStaticGaugeImpl.h"

// Empty brushes of the highlighted and the pressed look leave it as the one before.
struct CZynTextGaugeColors {
    // These start empty, unlike the text brush below, which starts black.
    CZynBrush fill, outline;
    CZynBrush text{CZynColor(0, 0, 0)};
    CZynBrush textHighlighted, textPressed, fillHighlighted, fillPressed, outlineHighlighted, outlinePressed;
};

class CZynTextGaugeImpl : public CZynStaticGaugeImpl
{
    DECLARE_DYNCREATE(CZynTextGaugeImpl)

public:
    // With every argument defaulted this is also the default constructor, which DECLARE_DYNCREATE
    // needs to make the gauge from its runtime class.
    explicit CZynTextGaugeImpl(LPCTSTR text = nullptr, const CZynColor& color = CZynColor(0, 0, 0),
                               CZynVisualContainer* container = nullptr);
    CZynTextGaugeImpl(LPCTSTR text, const CZynBrush& brush, CZynVisualContainer* container = nullptr);

    void SetText(const CString& text, const CZynColor& color = {}, BOOL redraw = FALSE); // an empty colour: as before
    // The brush has no default, so a call with the text alone goes to the colour overload above.
    void SetText(const CString& text, const CZynBrush& brush, BOOL redraw = FALSE);
    // Gives the text as it was set; GetShownText is the one for display.
    const CString& GetText() const { return m_strText; }
    void SetTextBrush(const CZynBrush& brush);
    // The ratio is that of the fonts.
    void SetTrailingSign(const CString& sign, double ratio = 0.5, BOOL alignBaselines = TRUE,
                         const CZynBrush& brush = {}, BOOL redraw = FALSE);
    const CString& GetTrailingSign() const { return m_strSign; }
    double GetTrailingSignRatio() const { return m_dblSignRatio; }
    // Fills the caller's own struct, so changes to it count only once they are passed to
    // SetColors.
    void GetColors(CZynTextGaugeColors& colors) const { colors = m_colors; }
    void SetColors(const CZynTextGaugeColors& colors);

    // LooksCount sizes m_shapeEffects, so a new look has to go before it.
    enum Look { Regular, Highlighted, Pressed, LooksCount };
    void SetShapeEffect(const CZynVisualEffect& effect, int look, BOOL redraw = FALSE);
    // The look is used as an index without a check: it must be Regular, Highlighted or Pressed.
    const CZynVisualEffect& GetShapeEffect(int look) const { return m_shapeEffects[look]; }

    // Only the main text counts: a gauge with a trailing sign but no text is empty.
    virtual BOOL IsEmpty() const { return m_strText.IsEmpty(); } // draws nothing
    enum Part { TextPart, FillPart, OutlinePart };
    virtual CZynBrush GetDefaultBrush(int part) const; // the theme's
    virtual CZynBrush GetCurrentBrush(int part) const; // of the present look
    virtual void OnDrawShape(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& fill,
                             const CZynBrush& outline);
    virtual void OnDrawText(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& brush,
                            const CZynTextFormat& format);

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    CZynSize GetDefaultSize(CZynGraphicsManager* manager, CZynGaugeImpl* host) override;
    CZynSize GetContentSize(CZynGraphicsManager* manager) override;
    CString GetGaugeName() const override { return m_strText; }
    void ResetTextFormat() override;
    void OnFillBrushChanged() override;
    // Copies the base's outline brush into the colours, so that both hold the same one.
    void OnOutlineBrushChanged() override { m_colors.outline = m_brOutline; }
    void EnableVisualManagerColors(BOOL enable, BOOL recursive = TRUE) override;
    void OnChangeVisualManager() override;
    void CopyFrom(const CZynBaseVisualObject& other) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    CZynTextGaugeColors m_colors;
    // Must stay below m_colors: members are built in the order of declaration, and this one takes
    // m_colors when it is built.
    CZynGaugeColorStatesOf<CZynTextGaugeColors> m_colorStates{m_colors};
    BOOL m_bFillFromTheme = FALSE; // the next theme may replace it

protected:
    // The gauge keeps ownership; the pointer is good only as long as the gauge lives.
    CZynGaugeColorStates* GetColorStates() override { return &m_colorStates; }
    void OnColorsChanged() override;
    Look GetLook() const;
    CString GetShownText() const; // translated
    BOOL IsOnPaper() const;

private:
    void Construct(CZynVisualContainer* container);
    void TakeThemeColors();
    CZynTextFormat GetSignFormat() const;
    double GetSignWidth(CZynGraphicsManager* manager) const; // with the gap before it
    CZynSize Measure(CZynGraphicsManager* manager, double maxWidth) const;

    CString m_strText;
    CString m_strSign;
    CZynBrush m_brSign;
    double m_dblSignRatio = 0.5;
    BOOL m_bAlignBaselines = TRUE;
    CZynVisualEffect m_shapeEffects[LooksCount];
    BOOL m_bVisualManagerColors = FALSE;
};
