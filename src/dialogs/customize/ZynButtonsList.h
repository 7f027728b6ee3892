/*
 * A push button control put to use as a list: it paints itself through DrawItem and has its own
 * handlers for mouse, wheel, keys and scrolling. It keeps bare pointers to its buttons, and two
 * more for the selected and the hot one. Cell size, columns and scroll range are stored next to a
 * flag that tells whether they still hold.
 */
#pragma once
// Toolbar buttons in a grid that scrolls, one of them selected. The parent hears of a new selection by WM_COMMAND with
// the list's id, and of a double click by BN_DOUBLECLICKED.

#include <memory>
#include <vector>

#include "platform/platform.h"

class CZynImageStrip;
class CZynScrollBar;
class CZynToolbarButton;

class CZynButtonsList : public CButton
{
    DECLARE_DYNAMIC(CZynButtonsList)

public:
    explicit CZynButtonsList(BOOL scaleForDpi = FALSE);
    // CZynScrollBar is incomplete in this header and unique_ptr needs the full type to delete it,
    // so the destructor has to be defined where that class is known.
    ~CZynButtonsList() override;

    void SetImages(CZynImageStrip* images);    // what the buttons draw; removes them
    // Only the pointer is stored, so a button must not be deleted while it is listed.
    void AddButton(CZynToolbarButton* button); // stays the caller's
    void RemoveButtons();
    CZynToolbarButton* HitTest(CPoint point) const;
    void SelectButton(CZynToolbarButton* button);
    BOOL SelectImage(int image); // below 0: none
    CZynToolbarButton* GetSelectedButton() const { return m_pSelected; }
    void EnableDrag(BOOL enable = TRUE) { m_bDrag = enable; }

    void DrawItem(LPDRAWITEMSTRUCT draw) override;
    CScrollBar* GetScrollBarCtrl(int bar) const override;

protected:
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    // Nothing is passed on to CButton, whose own handling of a release would report a click.
    afx_msg void OnLButtonUp(UINT flags, CPoint point) {}
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg LRESULT OnMouseLeave(WPARAM, LPARAM);
    afx_msg void OnCancelMode();
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint point);
    afx_msg void OnVScroll(UINT code, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg UINT OnGetDlgCode();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnSysColorChange();
    afx_msg HBRUSH OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor);
    afx_msg LRESULT OnEraseScrollBar(WPARAM, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM, LPARAM);
    DECLARE_MESSAGE_MAP()

private:
    void UpdateCellSize();
    CSize GetShownImageSize() const;
    void RecalcLayout();
    void PlaceScrollBar(int width);
    CRect GetShownRect(const CZynToolbarButton& button) const;
    void RedrawButton(const CZynToolbarButton* button);
    void SetHotButton(CZynToolbarButton* button);
    void ScrollTo(int offset);
    void EnsureVisible(const CZynToolbarButton& button);
    void EraseBackground(CDC* dc, const CRect& rect);
    void DrawButton(CDC* dc, CZynToolbarButton& button);

    std::vector<CZynToolbarButton*> m_Buttons;
    CZynImageStrip* m_pImages = nullptr;
    CSize m_sizeCell = CSize(0, 0);
    int m_nColumns = 0;
    // Null while nothing is selected, so callers of GetSelectedButton have to test it.
    CZynToolbarButton* m_pSelected = nullptr;
    CZynToolbarButton* m_pHot = nullptr;
    int m_nOffset = 0; // scrolled away, in pixels
    int m_nMaxOffset = 0;
    int m_nPageRows = 0;
    BOOL m_bLayoutValid = FALSE;
    BOOL m_bDrag = FALSE;
    BOOL m_bTracking = FALSE;
    // Both looks are const: they are fixed by the constructor and hold as long as the list lives.
    const BOOL m_bScaleForDpi;
    const BOOL m_bThemed;
    std::unique_ptr<CZynScrollBar> m_pScrollBar;
};
