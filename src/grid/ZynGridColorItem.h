#pragma once
// A colour: a box with it, its six digits, and a palette that drops from the button.

#include "grid/ZynGridItem.h"

class CZynPopupMenu;

class CZynGridColorItem : public CZynGridItem
{
    DECLARE_SERIAL(CZynGridColorItem)

public:
    CZynGridColorItem() : CZynGridColorItem(COLORREF(-1)) {}
    explicit CZynGridColorItem(COLORREF color);

    COLORREF GetColor() const { return m_color; }
    void SetColor(COLORREF color); // -1: automatic. Tells nobody
    void SetPalette(const CArray<COLORREF, COLORREF>& colors, int columnCount = 5);
    void EnableAutomaticButton(LPCTSTR text, COLORREF automaticColor); // an empty text: no button
    void EnableOtherButton(LPCTSTR text, BOOL systemDialog = FALSE);

    virtual BOOL OnDrawColorBox(CDC* dc, CRect rect, COLORREF color, BOOL automatic, BOOL state, BOOL inPopup)
    {
        return FALSE;
    }

    BOOL IsAllowEdit() override { return FALSE; }
    BOOL CanSpillText() override { return FALSE; }
    BOOL ResetValue(BOOL redraw) override { return FALSE; }

protected:
    COLORREF m_color = COLORREF(-1);
    COLORREF m_clrAutomatic = 0;
    CString m_strAutomatic;
    BOOL m_bSystemDialog = FALSE;
    CString m_strOther;
    CZynPopupMenu* m_pPopup = nullptr; // while it is open; deletes itself
    CArray<COLORREF, COLORREF> m_palette;
    int m_nPaletteColumns = 5;
    BOOL m_bDrawingAutomatic = FALSE;
};
