#include "drawing/ZynSelectors.h"

#include "core/ZynCommonTools.h"

CZynPenSelector::CZynPenSelector(CDC& dc, COLORREF clr, int nWidth, int nStyle) : m_pDC(&dc)
{
    if (m_pen.CreatePen(nStyle, nWidth, clr))
        m_pOldPen = dc.SelectObject(&m_pen);
}

CZynPenSelector::CZynPenSelector(CDC& dc, CPen* pPen) : m_pDC(&dc)
{
    if (pPen && pPen->GetSafeHandle())
        m_pOldPen = dc.SelectObject(pPen);
}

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

CZynBrushSelector::CZynBrushSelector(CDC& dc) : m_pDC(&dc), m_pOldBrush(dc.GetCurrentBrush())
{
    dc.SelectStockObject(NULL_BRUSH);
}

CZynBrushSelector::~CZynBrushSelector()
{
    if (m_pOldBrush)
        m_pDC->SelectObject(m_pOldBrush);
}

CZynFontSelector::CZynFontSelector(CDC& dc, CFont* pFont, COLORREF clrText, BOOL bTransparent) : m_pDC(&dc)
{
    if (!pFont)
        pFont = CZynCommonTools::GetRegularFont(CWnd::FromHandle(::WindowFromDC(dc.GetSafeHdc())), TRUE);
    Select(pFont, clrText, bTransparent);
}

CZynFontSelector::CZynFontSelector(CDC& dc, const LOGFONT& lf, COLORREF clrText, BOOL bTransparent) : m_pDC(&dc)
{
    m_font.CreateFontIndirect(&lf);
    Select(&m_font, clrText, bTransparent);
}

void CZynFontSelector::Select(CFont* pFont, COLORREF clrText, BOOL bTransparent)
{
    if (pFont && pFont->GetSafeHandle())
        m_pOldFont = m_pDC->SelectObject(pFont);
    if (clrText != COLORREF(-1))
        m_clrOldText = m_pDC->SetTextColor(clrText);
    if (bTransparent)
        m_nOldBkMode = m_pDC->SetBkMode(TRANSPARENT);
}

CZynFontSelector::~CZynFontSelector()
{
    if (m_pOldFont)
        m_pDC->SelectObject(m_pOldFont);
    if (m_clrOldText != COLORREF(-1))
        m_pDC->SetTextColor(m_clrOldText);
    if (m_nOldBkMode != -1)
        m_pDC->SetBkMode(m_nOldBkMode);
}

static bool IsNoColor(COLORREF clr)
{
    return clr == COLORREF(-1) || clr == 0xFF000000;
}

CZynTextColorSelector::CZynTextColorSelector(CDC& dc, COLORREF clrText, COLORREF clrBk) : m_pDC(&dc)
{
    if (!IsNoColor(clrText))
        m_clrOldText = dc.SetTextColor(clrText);
    if (!IsNoColor(clrBk))
        m_clrOldBk = dc.SetBkColor(clrBk);
}

CZynTextColorSelector::~CZynTextColorSelector()
{
    if (m_clrOldText != COLORREF(-1))
        m_pDC->SetTextColor(m_clrOldText);
    if (m_clrOldBk != COLORREF(-1))
        m_pDC->SetBkColor(m_clrOldBk);
}
