#pragma once
// One cell of a gallery: an item, or one of the icons at its right edge that scroll it and drop it down. All that it
// shows is the gallery's.

#include "ribbon/ZynRibbonButton.h"

class CZynRibbonPaletteButton;

class CZynRibbonPaletteIcon : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonPaletteIcon)

public:
    enum Navigation { RowUp = -1, RowDown = -2, More = -3 }; // in place of the item's index
    enum Neighbour { ToLeft, ToRight, Above, Below };

    explicit CZynRibbonPaletteIcon(CZynRibbonPaletteButton* gallery = nullptr, int index = 0);

    // In a popup it is that on the ribbon; null once it is gone.
    CZynRibbonPaletteButton* GetGallery() const { return m_gallery; }
    int GetIndex() const { return m_nIndex; }
    int GetImage() const { return m_nImage; } // in the strip of the gallery
    void SetImage(int image) { m_nImage = image; }
    BOOL IsNavigationIcon() const { return m_nIndex < 0; }
    BOOL IsRowUpIcon() const { return m_nIndex == RowUp; }
    BOOL IsMoreIcon() const { return m_nIndex == More; }

    // Of its check box, in all galleries of the command
    void SetCheckState(BOOL checked, BOOL redraw = TRUE);
    BOOL GetCheckState() const { return m_bCheckState; }
    void SetOwnCheckState(BOOL checked) { m_bCheckState = checked; }
    const CRect& GetCheckBoxRect() const { return m_rectCheckBox; } // empty: it has none

    virtual CString GetItemText() const;
    virtual CString GetItemAccName() const;

    CWnd* GetParentWnd() const override;
    CZynRibbonPanel* GetParentPanel() const override;
    CString GetToolTipText() override;
    CString GetDescription() const override;
    CSize GetLargeSize(CDC* dc) override;
    CSize GetMediumSize(CDC* dc) override { return GetLargeSize(dc); }
    CSize GetSmallSize(CDC* dc) override { return GetLargeSize(dc); }
    BOOL CanBeLarge() override { return TRUE; }
    BOOL CanBeSmall() override { return FALSE; }
    BOOL CanBeStretched() override { return FALSE; }
    void OnRectChanged(CDC* dc) override;
    void OnDraw(CDC* dc) override;
    void OnHighlight(BOOL on) override;
    LRESULT NotifyHighlightListItem(int index) override; // what it has dropped closes; the frame knows the gallery
    void OnClick(CPoint point) override;
    BOOL OnMouseButtonDown(CPoint point) override;
    BOOL OnMouseButtonUp(CPoint point) override;
    BOOL OnMouseDblClk(CPoint) override { return FALSE; } // two presses
    BOOL OnProcessKey(UINT key) override;
    BOOL IsRepeatButton(int* delay = nullptr) const override { return m_nIndex == RowUp || m_nIndex == RowDown; }
    BOOL OnRepeatTick() override;
    BOOL HasMenu() const override { return FALSE; }
    BOOL HasTooltipImage() const override { return FALSE; }
    BOOL KeepsCheckedLookInMenu() const override;
    BOOL IsGalleryScrollButton() const override { return IsNavigationIcon(); }
    CRect GetKeyTipRect(CDC* dc, BOOL menu) override;
    BOOL OnKeyTipPressed(BOOL menu) override;

    void CopyFrom(const CZynBaseRibbonElement& other) override;
    BOOL CanBeAddedToQAT() const override { return TRUE; } // the gallery is
    UINT GetQATCommandID() const override;
    BOOL AddToQAT(CZynRibbonQuickAccessToolbar* toolbar) override;
    BOOL CanBeCustomized() const override { return FALSE; }
    int AddToCommandsList(CZynRibbonCommandsListBox* list, BOOL deep) override;
    void FindByText(const CString&, CZynRibbonElementArray&) override {}
    BOOL BuildSearchResults(const CStringArray&, CZynRibbonElementArray&, int, BOOL, BOOL) override { return FALSE; }
    BOOL IsHiddenByCustomization() const override { return FALSE; }
    void OnUpdateCmdUI(CZynRibbonCmdUI*, CCmdTarget*, BOOL) override {}
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    WeakRef<CZynRibbonPaletteIcon> m_neighbours[4]; // in a popup
    BOOL m_edges[4] = {};                           // no icon stands on that side; in the order of the neighbours

private:
    void DrawNavigation(CDC* dc);
    void DrawLabel(CDC* dc, CRect rect, COLORREF color);
    void PlaceCheckBox();

    static inline CPoint m_ptClosed{-1, -1}; // where the mouse was when a gallery's list closed

    WeakRef<CZynRibbonPaletteButton> m_gallery;
    int m_nIndex;
    int m_nImage;
    BOOL m_bCheckState = FALSE;
    CRect m_rectCheckBox = CRect(0, 0, 0, 0);
};
