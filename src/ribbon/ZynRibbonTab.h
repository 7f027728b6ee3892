#pragma once
#include "core/ZynAnimationController.h"
#include "ribbon/ZynBaseRibbonElement.h"

// The tab of a category. The ribbon bar gives it its place.
class CZynRibbonTab : public CZynBaseRibbonElement
{
    DECLARE_DYNCREATE(CZynRibbonTab)

public:
    CZynRibbonTab();

    CZynRibbonCategory* GetCategory() const { return m_pParentCategory; }
    // How far the highlight has come, from 0 to 1.
    double GetHighlightValue() const { return m_animation.GetValue(); }

    CString GetToolTipText() override;
    CSize GetLargeSize(CDC* dc) override { return CSize(0, 0); }
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    void OnDraw(CDC* dc) override;
    void Redraw() override;
    CRect GetKeyTipRect(CDC* dc, BOOL menu) override;
    BOOL OnKeyTipPressed(BOOL menu) override;
    BOOL IsInsideCategory() const override { return FALSE; }
    BOOL OnMouseButtonDown(CPoint point) override;
    BOOL OnMouseDblClk(CPoint point) override; // minimizes the ribbon, and restores it
    void OnHighlight(BOOL on) override;
    BOOL DoDefaultAction(BOOL post = TRUE) override;

    HRESULT get_accParent(IDispatch** parent) override;
    HRESULT get_accDefaultAction(VARIANT child, BSTR* action) override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accNavigate(LONG direction, VARIANT start, VARIANT* end) override;
    HRESULT accHitTest(LONG, LONG, VARIANT*) override { return S_FALSE; }
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    BOOL m_bTruncated = FALSE;       // narrower than its text, which the tooltip then shows
    COLORREF m_clrContext = NoColor; // of the context that the category belongs to
    int m_nFullWidth = 0;            // that it has where there is room
    int m_nTextWidth = 0;            // as drawn last

private:
    class HighlightAnimation : public CZynAnimationController
    {
    public:
        explicit HighlightAnimation(CZynRibbonTab& tab) : m_tab(tab) {}
        void OnAnimationValueChanged(double, double) override { m_tab.Redraw(); }

    private:
        CZynRibbonTab& m_tab;
    };

    CFont* GetTabFont(CDC* dc, BOOL active);
    CRect GetTextRect(CDC* dc, const CString& text) const;

    HighlightAnimation m_animation{*this};
};
