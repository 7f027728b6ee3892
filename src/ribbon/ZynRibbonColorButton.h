#pragma once
// Shows the colour that its command applies, and drops a gallery of others.

#include "ribbon/ZynRibbonPaletteButton.h"

class CZynRibbonColorButton : public CZynRibbonPaletteButton
{
    DECLARE_DYNCREATE(CZynRibbonColorButton)

public:
    // The colour NoColor is the automatic one.
    explicit CZynRibbonColorButton(UINT id = 0, LPCTSTR text = nullptr, BOOL simpleLook = FALSE, int smallImage = -1,
                                   int largeImage = -1, COLORREF color = NoColor);

    void SetColor(COLORREF color) { m_clrColor = color; } // of all buttons of the command
    COLORREF GetColor() const { return m_clrColor; }
    COLORREF GetColorByIndex(int index) const { return NoColor; }
    void EnableAutomaticButton(LPCTSTR label, COLORREF color, BOOL enable = TRUE, LPCTSTR toolTip = nullptr,
                               BOOL onTop = TRUE, BOOL border = FALSE)
    {
    }
    void EnableOtherButton(LPCTSTR label, LPCTSTR toolTip = nullptr) {}
    void SetPalette(CPalette* palette) {}
    void SetColorBoxSize(CSize size) {}
    void SetDocumentColors(LPCTSTR caption) {}
    void SetCompareColor(COLORREF color) {}
    void SetShadeRanges(const CArray<DWORD, DWORD>& ranges) {}
    void LockGroups() {}

    virtual BOOL OnDrawColorBox(CDC* dc, CRect rect, COLORREF color, BOOL hot, BOOL selected, BOOL noTop, BOOL noBottom)
    {
        return FALSE;
    }
    // 0: cancelled, 1: chosen, 2: ask with the dialog
    virtual int GetColorFromUser(COLORREF initial, COLORREF& color, CWnd* parent) { return 2; }

private:
    COLORREF m_clrColor;
};

// "Automatic" or "Other colours" beside the cells.
class CZynRibbonColorMenuButton : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonColorMenuButton)
};
