#pragma once
// Pens, brushes, fonts and text colours for the length of a scope. Colours of -1 change nothing.
//     CZynPenSelector pen(dc, clrBorder);
//     CZynFontSelector font(dc, nullptr, textColor);

#include "drawing/NoColor.h"
#include "platform/platform.h"

// A device context in memory that draws on a bitmap, or reads it.
class CZynBitmapDC : public CDC
{
public:
    explicit CZynBitmapDC(HBITMAP bitmap)
    {
        CreateCompatibleDC(nullptr);
        m_hOldBitmap = ::SelectObject(m_hDC, bitmap);
    }
    ~CZynBitmapDC() override { ::SelectObject(m_hDC, m_hOldBitmap); }

    BOOL IsValid() const { return m_hOldBitmap != nullptr; }

private:
    HGDIOBJ m_hOldBitmap;
};

class CZynPenSelector
{
public:
    CZynPenSelector(CDC& dc, COLORREF clr, int width = 1, int style = PS_SOLID);
    CZynPenSelector(CDC& dc, CPen* pen); // nothing for a pen without a handle
    ~CZynPenSelector();
    CZynPenSelector(const CZynPenSelector&) = delete;

private:
    CDC* m_pDC;
    CPen* m_pOldPen = nullptr;
    CPen m_pen;
};

class CZynBrushSelector
{
public:
    CZynBrushSelector(CDC& dc, COLORREF clr);
    explicit CZynBrushSelector(CDC& dc); // no filling
    ~CZynBrushSelector();
    CZynBrushSelector(const CZynBrushSelector&) = delete;

private:
    CDC* m_pDC;
    CBrush* m_pOldBrush = nullptr;
    CBrush m_brush;
};

class CZynFontSelector
{
public:
    // Without a font: the regular one for the window that is drawn on.
    CZynFontSelector(CDC& dc, CFont* font = nullptr, COLORREF textColor = NoColor, BOOL transparent = TRUE);
    CZynFontSelector(CDC& dc, const LOGFONT& lf, COLORREF textColor = NoColor, BOOL transparent = TRUE);
    ~CZynFontSelector();
    CZynFontSelector(const CZynFontSelector&) = delete;

private:
    void Select(CFont* font, COLORREF textColor, BOOL transparent);

    CDC* m_pDC;
    CFont* m_pOldFont = nullptr;
    CFont m_font;
    COLORREF m_clrOldText = NoColor;
    int m_nOldBkMode = -1;
};

class CZynTextColorSelector
{
public:
    CZynTextColorSelector(CDC& dc, COLORREF textColor, COLORREF bkColor = NoColor);
    ~CZynTextColorSelector();
    CZynTextColorSelector(const CZynTextColorSelector&) = delete;

private:
    CDC* m_pDC;
    COLORREF m_clrOldText = NoColor;
    COLORREF m_clrOldBk = NoColor;
};

// Everything that is selected into a device context, its colours, modes, origin and clip, for the length of a scope.
class SavedDC
{
public:
    explicit SavedDC(CDC* dc) : m_pDC(dc), m_nState(dc->SaveDC()) {}
    ~SavedDC() { m_pDC->RestoreDC(m_nState); }
    SavedDC(const SavedDC&) = delete;

private:
    CDC* m_pDC;
    int m_nState;
};
