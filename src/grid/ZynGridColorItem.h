/*
 * Declares a cell whose value is a colour, edited as hex digits or picked from a palette window.
 * The item owns its settings and palette colours but refers to the open window by handle alone.
 * Choices come back through CZynGridCtrl, which is a friend because it resets the popup handle and
 * button state when the palette closes.
 */
#pragma once
// A colour: a box with it, its six digits, and a palette that drops from the button.

#include "drawing/NoColor.h"
#include "grid/ZynGridItem.h"

class CZynGridColorItem : public CZynGridItem
{
    DECLARE_SERIAL(CZynGridColorItem)

public:
    CZynGridColorItem() : CZynGridColorItem(NoColor) {}
    explicit CZynGridColorItem(COLORREF color);
    ~CZynGridColorItem() override;

    COLORREF GetColor() const { return m_color; }
    void SetColor(COLORREF color); // -1: automatic. Tells nobody
    void SetPalette(const CArray<COLORREF, COLORREF>& colors, int columnCount = 5);
    void EnableAutomaticButton(LPCTSTR text, COLORREF automaticColor); // an empty text: no button
    void EnableOtherButton(LPCTSTR text, BOOL systemDialog = FALSE);

    // Override it to draw the box in the cell, or the cells of the palette when inPopup is set.
    // TRUE means that it is drawn; FALSE leaves it to the default drawing.
    virtual BOOL OnDrawColorBox(CDC* dc, CRect rect, COLORREF color, BOOL automatic, BOOL state, BOOL inPopup)
    {
        return FALSE;
    }

    CString FormatItem() override;
    void SetValue(const COleVariant& value, BOOL redraw = TRUE) override;
    void CopyFrom(const CZynGridItem& source) override;
    BOOL IsAllowEdit() override { return FALSE; }
    BOOL CanSpillText() override { return FALSE; }
    BOOL ResetValue(BOOL redraw) override { return FALSE; }

    void OnDrawValue(CDC* dc, CRect rect) override;
    void OnDrawImage(CDC* dc, CRect& rect) override; // the box
    void OnPrintValue(CDC* dc, CRect rect) override;
    CRect GetTooltipRect() override;

    BOOL OnClickValue(CPoint point) override; // opens the palette
    void CalcEditRects(CRect& editRect, CRect& spinRect) override;
    CEdit* NewInPlaceEdit() override;
    // No combo box: the palette takes its place.
    CComboBox* CreateCombo(CWnd* grid, CRect rect) override { return nullptr; }
    BOOL OnUpdateValue() override;
    BOOL OnEditKey(UINT key) override;
    BOOL OnKillFocus(CWnd* newFocus) override;
    BOOL OnEditKillFocus() override;
    BOOL OnEndEdit() override;

    void ReadFromArchive(CArchive& archive, BOOL skip) override;
    void WriteToArchive(CArchive& archive) override;

protected:
    friend class CZynGridCtrl;
    // The window can go without the item hearing of it, when another item is current, so the
    // stored handle is checked at each use.
    HWND GetPopup() const { return ::IsWindow(m_hwndPopup) ? m_hwndPopup : nullptr; }
    void DrawBox(CDC* dc, const CRect& box);

    COLORREF m_color = NoColor;
    COLORREF m_clrAutomatic = 0;
    CString m_strAutomatic;
    BOOL m_bSystemDialog = FALSE;
    CString m_strOther;
    HWND m_hwndPopup = nullptr;
    CArray<COLORREF, COLORREF> m_palette;
    int m_nPaletteColumns = 5;
    // Up while the value is drawn or printed, and read by FormatItem.
    BOOL m_bDrawingAutomatic = FALSE;
};
