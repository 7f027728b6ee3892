/*
 * Declares the ribbon's check box and, derived from it, the radio button. Both share the
 * measuring, the placing of the text and the three-valued state; the radio button replaces the
 * marks and what screen readers are told.
 */
#pragma once
// A mark or a switch beside a text. A click runs the command; whether it is checked, its update says.

#include "ribbon/ZynRibbonButton.h"

class CZynRibbonCheckBox : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonCheckBox)

public:
    enum CheckStyle { Mark, Switch };
    // These values are what m_bChecked holds, and Unchecked must stay zero for plain tests of that
    // flag to work.
    enum CheckState { Unchecked, Checked, Indeterminate };

    explicit CZynRibbonCheckBox(UINT id = 0, LPCTSTR text = nullptr, int style = Mark, BOOL markOnLeft = TRUE,
                                int simplifiedType = SimplifiedImage, BOOL hideInFullMode = FALSE);

    void SetCheckStyle(int style) { m_nCheckStyle = style; }
    void SetMarkOnLeft(BOOL on) { m_bMarkOnLeft = on; }

    COleVariant GetValueAsVariant(VARTYPE type) override;
    // Large and small sizes are the medium one, so the element has a single layout.
    CSize GetLargeSize(CDC* dc) override { return GetMediumSize(dc); }
    CSize GetSmallSize(CDC* dc) override { return GetMediumSize(dc); }
    CSize CalcMediumSize(CDC* dc) override;
    void OnDraw(CDC* dc) override;
    void DrawInCustomizeList(CDC* dc, const CString& text, CRect rect, int imageWidth, BOOL selected = FALSE) override;
    BOOL DrawMenuImage(CDC*, CRect) override { return FALSE; }
    BOOL UsesCaptionTextColor() const override { return FALSE; }
    BOOL StretchesToGroupHeight() const override { return FALSE; }
    BOOL IsPushLike() const override { return FALSE; }
    BOOL HasTooltipImage() const override { return FALSE; }
    BOOL AlwaysShowsText() const override { return TRUE; }
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

protected:
    virtual void DrawCheckMark(CDC* dc, CRect rect);
    virtual void DrawMenuCheckMark(CDC* dc, CRect rect); // as menus and lists show it

    // The BOOL carries three values, so compare with the enumerators; a test against TRUE would
    // miss Indeterminate.
    int GetCheckState() const { return m_bChecked; }
    BOOL IsHot() const { return (IsHighlighted() || IsFocused()) && !IsDisabled(); }

private:
    // CalcMediumSize and OnDraw must decide by the same test, or an element would be measured in
    // one layout and drawn in another.
    BOOL IsMenuItem() const { return m_bInMenu && !IsQATCopy() && !IsCompact() && !m_bLargeLayout; } // like others
    CSize GetMarkSize() const;
    COLORREF GetTextColor() const;

    BOOL m_bMarkOnLeft = TRUE;
};

// It does not clear other buttons of its group when one is chosen; its update has to set each
// state.
class CZynRibbonRadioButton : public CZynRibbonCheckBox
{
    DECLARE_DYNCREATE(CZynRibbonRadioButton)

public:
    explicit CZynRibbonRadioButton(UINT id = 0, LPCTSTR text = nullptr, BOOL markOnLeft = TRUE)
        : CZynRibbonCheckBox(id, text, Mark, markOnLeft)
    {
    }

    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

protected:
    void DrawCheckMark(CDC* dc, CRect rect) override;
    void DrawMenuCheckMark(CDC* dc, CRect rect) override;
};
