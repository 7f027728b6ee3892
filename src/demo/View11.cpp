/*
 * Paints an area of 1000 by 1000 pixels that scrolls, with ground, text, border and scroll bars in
 * the colours of the theme.
 */
#include "demo/View11.h"

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynSelectors.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CView11, CZynScrollView)

BEGIN_MESSAGE_MAP(CView11, CZynScrollView)
ON_WM_ERASEBKGND()
ON_WM_NCPAINT()
END_MESSAGE_MAP()

void CView11::OnInitialUpdate()
{
    CZynScrollView::OnInitialUpdate();
    SetScrollSizes(MM_TEXT, CSize(1000, 1000));
}

void CView11::OnDraw(CDC* paintDC)
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    CRect client;
    GetClientRect(client);
    // Drawing uses scrolled coordinates: 200 pixels down, the client area starts at 200, and the
    // buffer has to cover that part.
    paintDC->DPtoLP(client);
    CZynMemoryDC buffer(*paintDC, client);
    CDC* dc = &buffer.GetDC();
    dc->FillSolidRect(client, theme->GetViewBackColor(this));
    CZynFontSelector font(*dc, CZynCommonTools::GetLargeFont(this), theme->GetViewTextColor(this));
    dc->TextOut(130, 30, u"This is a scroll view");
}

void CView11::OnNcPaint()
{
    // If the theme draws no border, Windows draws its own.
    if (!Theme().DrawViewBorder(this))
        Default();
}

BOOL CView11::OnFillScrollBarArea(CDC* dc, CRect rect, BOOL, COLORREF* thumb)
{
    dc->FillSolidRect(rect, Theme().GetViewBackColor(this));
    // Callers may pass null when they need no thumb colour.
    if (thumb)
        *thumb = SystemInfo().m_clrBarShadow;
    return TRUE;
}
