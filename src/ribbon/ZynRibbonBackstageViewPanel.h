#pragma once
#include "dialogs/ZynPageTransitionManager.h"
#include "ribbon/ZynRibbonMainPanel.h"

class CZynRibbonBackstageViewItemForm;

// The content of the backstage view: commands on the left, and beside them the
// page of the selected one.
class CZynRibbonBackstageViewPanel : public CZynRibbonMainPanel
{
    DECLARE_DYNCREATE(CZynRibbonBackstageViewPanel)

public:
    CZynRibbonBackstageViewPanel() : m_transition(*this) { m_bMenuMode = FALSE; }

    // Places count the commands that have a page; -1: none.
    int GetSelectedIndex() const;
    int FindFormIndex(CRuntimeClass* dialogClass, BOOL derived = TRUE) const;
    CZynBaseRibbonElement* GetSelected() const { return m_selected; }
    BOOL FocusPage();

    // --- As a panel
    BOOL IsBackstageViewPanel() const override { return TRUE; }
    int GetMenuElementCount() const override { return GetCount(); }
    BOOL Insert(CZynBaseRibbonElement* element, int index) override;
    BOOL Add(CZynBaseRibbonElement* element) override; // above those at the bottom
    BOOL AddSeparator(BOOL visible = TRUE) override;
    void CopyFrom(const CZynRibbonPanel& other) override;
    BOOL SelectElement(CZynBaseRibbonElement* command) override; // and shows its page
    void LayOutElements(CDC* dc, const CRect& rect) override;
    void DoPaint(CDC* dc) override;
    CZynBaseRibbonElement* MouseButtonDown(CPoint point) override;
    BOOL OnKey(UINT key) override;

private:
    class Transition : public CZynPageTransitionManager
    {
    public:
        explicit Transition(CZynRibbonBackstageViewPanel& panel) : m_panel(panel) {}
        void OnPageTransitionFinished() override;
        const CRect& GetRect() const { return m_rectTransition; }

    private:
        CZynRibbonBackstageViewPanel& m_panel;
    };

    static CZynRibbonBackstageViewItemForm* GetPage(const CZynBaseRibbonElement* command); // null: none
    CZynBaseRibbonElement* FindByMnemonic(UINT key) const;                                 // null: none
    void SelectFirstPage();
    void MarkSelected(CZynBaseRibbonElement* command);
    void PlacePage();
    void PlaceScrollBars();
    static int PlaceScrollBar(CScrollBar& bar, const CRect& rect, int content, int page, int position);
    void HidePage(CZynBaseRibbonElement* command);
    BOOL StartTransition(CZynBaseRibbonElement* from, CZynBaseRibbonElement* to);

    Transition m_transition;
    WeakRef<CZynBaseRibbonElement> m_selected; // the command whose page is shown
    CSize m_sizePage = CSize(0, 0);            // as the page wants it
    CRect m_rectInner = CRect(0, 0, 0, 0);     // beside the scroll bars
    BOOL m_bPlacingScrollBars = FALSE;
    BOOL m_bAnimate = FALSE; // only what the mouse selects
};
