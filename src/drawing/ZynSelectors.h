#pragma once
// Pens, brushes, fonts and text colours for the length of a scope. Colours of -1 change nothing.
//     CZynPenSelector pen(dc, clrBorder);
//     CZynFontSelector font(dc, nullptr, textColor);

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
    CZynFontSelector(CDC& dc, CFont* font = nullptr, COLORREF textColor = COLORREF(-1), BOOL transparent = TRUE);
    CZynFontSelector(CDC& dc, const LOGFONT& lf, COLORREF textColor = COLORREF(-1), BOOL transparent = TRUE);
    ~CZynFontSelector();
    CZynFontSelector(const CZynFontSelector&) = delete;

private:
    void Select(CFont* font, COLORREF textColor, BOOL transparent);

    CDC* m_pDC;
    CFont* m_pOldFont = nullptr;
    CFont m_font;
    COLORREF m_clrOldText = COLORREF(-1);
    int m_nOldBkMode = -1;
};

class CZynTextColorSelector
{
public:
    CZynTextColorSelector(CDC& dc, COLORREF textColor, COLORREF bkColor = COLORREF(-1));
    ~CZynTextColorSelector();
    CZynTextColorSelector(const CZynTextColorSelector&) = delete;

private:
    CDC* m_pDC;
    COLORREF m_clrOldText = COLORREF(-1);
    COLORREF m_clrOldBk = COLORREF(-1);
};
