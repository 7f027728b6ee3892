/*
 * Each selector changes a device context in its constructor, keeps what was there before, and puts
 * it back in its destructor. A member still at its initial value marks a thing that was not
 * changed, and the destructor leaves that alone. They hold only a pointer to the context, so it
 * has to outlive them, and nested ones have to end in reverse order.
 */
#include "drawing/ZynSelectors.h"

#include "core/ZynCommonTools.h"

CZynPenSelector::CZynPenSelector(CDC& dc, COLORREF clr, int width, int style) : m_pDC(&dc)
{
    if (m_pen.CreatePen(style, width, clr))
        m_pOldPen = dc.SelectObject(&m_pen);
}

CZynPenSelector::CZynPenSelector(CDC& dc, CPen* pen) : m_pDC(&dc)
{
    if (pen && pen->GetSafeHandle())
        m_pOldPen = dc.SelectObject(pen);
}

// The old pen goes back before m_pen is destroyed, as GDI does not delete a pen that is still
// selected.
CZynPenSelector::~CZynPenSelector()
{
    if (m_pOldPen)
        m_pDC->SelectObject(m_pOldPen);
}

CZynBrushSelector::CZynBrushSelector(CDC& dc, COLORREF clr) : m_pDC(&dc)
{
    if (m_brush.CreateSolidBrush(clr))
        m_pOldBrush = dc.SelectObject(&m_brush);
}

// The current brush has to be read before the stock one replaces it.
CZynBrushSelector::CZynBrushSelector(CDC& dc) : m_pDC(&dc), m_pOldBrush(dc.GetCurrentBrush())
{
    dc.SelectStockObject(NULL_BRUSH);
}

CZynBrushSelector::~CZynBrushSelector()
{
    if (m_pOldBrush)
        m_pDC->SelectObject(m_pOldBrush);
}

CZynFontSelector::CZynFontSelector(CDC& dc, CFont* font, COLORREF textColor, BOOL transparent) : m_pDC(&dc)
{
    if (!font)
        font = CZynCommonTools::GetRegularFont(CWnd::FromHandle(::WindowFromDC(dc.GetSafeHdc())), TRUE);
    Select(font, textColor, transparent);
}

CZynFontSelector::CZynFontSelector(CDC& dc, const LOGFONT& lf, COLORREF textColor, BOOL transparent) : m_pDC(&dc)
{
    m_font.CreateFontIndirect(&lf);
    Select(&m_font, textColor, transparent);
}

// Both constructors end here. A font without a handle is skipped, but colour and mode are still
// set.
void CZynFontSelector::Select(CFont* font, COLORREF textColor, BOOL transparent)
{
    if (font && font->GetSafeHandle())
        m_pOldFont = m_pDC->SelectObject(font);
    if (textColor != NoColor)
        m_clrOldText = m_pDC->SetTextColor(textColor);
    if (transparent)
        m_nOldBkMode = m_pDC->SetBkMode(TRANSPARENT);
}

CZynFontSelector::~CZynFontSelector()
{
    if (m_pOldFont)
        m_pDC->SelectObject(m_pOldFont);
    if (m_clrOldText != NoColor)
        m_pDC->SetTextColor(m_clrOldText);
    // -1 is no background mode, so it can stand for "not changed".
    if (m_nOldBkMode != -1)
        m_pDC->SetBkMode(m_nOldBkMode);
}

// Either value leaves a colour alone; the destructor tests only NoColor, with which the old
// colours start.
static bool IsNoColor(COLORREF clr)
{
    return clr == NoColor || clr == UnsetColor;
}

CZynTextColorSelector::CZynTextColorSelector(CDC& dc, COLORREF textColor, COLORREF bkColor) : m_pDC(&dc)
{
    if (!IsNoColor(textColor))
        m_clrOldText = dc.SetTextColor(textColor);
    if (!IsNoColor(bkColor))
        m_clrOldBk = dc.SetBkColor(bkColor);
}

CZynTextColorSelector::~CZynTextColorSelector()
{
    if (m_clrOldText != NoColor)
        m_pDC->SetTextColor(m_clrOldText);
    if (m_clrOldBk != NoColor)
        m_pDC->SetBkColor(m_clrOldBk);
}
