/*
 * Declares a button stripped of its behaviour: it takes no clicks, isn't a tab stop and stays out
 * of searches and command lists, while sizes and drawing follow the text alone.
 */
#pragma once
#include "ribbon/ZynRibbonButton.h"

// Text that does nothing: on a panel, or as the heading of items in a menu or a gallery.
class CZynRibbonLabel : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonLabel)

public:
    // Regular and Bold must stay 0 and 1, because IsBold returns them as a BOOL.
    enum BoldMode { Regular, Bold, AutoBold };

    explicit CZynRibbonLabel(LPCTSTR text = nullptr, BOOL multiLine = FALSE, UINT id = 0);

    void SetBoldMode(int mode) { m_nBoldMode = mode; }
    BOOL IsBold() const;

    // Large and small sizes are the medium one, so the label looks the same however far its panel
    // is reduced.
    CSize GetLargeSize(CDC* dc) override { return GetMediumSize(dc); }
    CSize GetSmallSize(CDC* dc) override { return GetMediumSize(dc); }
    CSize CalcMediumSize(CDC* dc) override;
    void MeasureText(CDC* dc) override;
    void OnDraw(CDC* dc) override;
    BOOL IsTabStop() const override { return FALSE; }
    BOOL CanBeAddedToQAT() const override { return FALSE; }
    BOOL CanBeCustomized() const override { return FALSE; }
    BOOL UsesCaptionTextColor() const override { return FALSE; }
    CString GetToolTipText() override // its text is always seen
    {
        // A tooltip appears only if one was set explicitly.
        return m_strToolTip.IsEmpty() ? CString() : CZynRibbonButton::GetToolTipText();
    }
    int AddToCommandsList(CZynRibbonCommandsListBox*, BOOL) override { return -1; }
    void FindByText(const CString&, CZynRibbonElementArray&) override {}
    BOOL BuildSearchResults(const CStringArray&, CZynRibbonElementArray&, int, BOOL, BOOL) override { return FALSE; }
    int CollectForCustomize(CZynRibbonElementArray& elements, int kind) override;
    BOOL OnMouseButtonUp(CPoint) override { return FALSE; }
    BOOL OnMouseDblClk(CPoint) override { return FALSE; }
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    BOOL m_bIsPaletteGroup = FALSE; // the caption of a group of icons
    int m_nIndent = 0;              // in blanks
    int m_nBoldMode = AutoBold;

protected:
    CString GetShownText(); // translated

private:
    BOOL HasPanelLook() const;
    // The constructor's multiLine argument is kept in m_bAlwaysLarge. A heading in a menu stays on
    // one line even if it is set.
    BOOL IsMultiLine() const { return m_bAlwaysLarge && HasPanelLook(); }
};
