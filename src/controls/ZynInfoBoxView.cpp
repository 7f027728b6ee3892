/*
 * Fills a view with one note and uses the same routine for screen and paper. OnDraw passes
 * OnDrawInfoBox a memory DC and the client area, OnPrint passes the printer's DC and page area.
 * Drawing also settles where the link lies, so the cursor and click handlers answer for the note
 * as it was last drawn.
 */
#include "controls/ZynInfoBoxView.h"

#include "core/ZynCommonTools.h"
#include "drawing/ZynMemoryDC.h"
#include "frames/ZynPrintPreviewView.h"
#include "frames/ZynPrintSettings.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynInfoBoxView, CView)

BEGIN_MESSAGE_MAP(CZynInfoBoxView, CView)
ON_WM_NCPAINT()
ON_WM_ERASEBKGND()
ON_WM_SETCURSOR()
ON_WM_LBUTTONUP()
ON_COMMAND(ID_FILE_PRINT, &CZynInfoBoxView::OnFilePrint)
ON_COMMAND(ID_FILE_PRINT_DIRECT, &CZynInfoBoxView::OnFilePrint)
ON_COMMAND(ID_FILE_PRINT_PREVIEW, &CZynInfoBoxView::OnFilePrintPreview)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynInfoBoxView::OnDpiChanged)
END_MESSAGE_MAP()

CZynInfoBoxView::CZynInfoBoxView() : m_Box(this)
{
    m_strCaption.LoadString(AFX_IDS_APP_TITLE);
}

void CZynInfoBoxView::SetHorzMargin(int margin, BOOL redraw)
{
    m_nHorzMargin = margin;
    if (redraw && GetSafeHwnd())
        RedrawWindow();
}

void CZynInfoBoxView::OnDraw(CDC* dc)
{
    CRect client;
    GetClientRect(client);
    CZynMemoryDC buffer(*dc, this);
    OnDrawInfoBox(&buffer.GetDC(), client);
}

BOOL CZynInfoBoxView::OnPreparePrinting(CPrintInfo* info)
{
    // The note is one block without page breaks, so the print dialog is told of a single page.
    info->SetMaxPage(1);
    return PrepareViewPrinting(this, info);
}

void CZynInfoBoxView::OnPrint(CDC* dc, CPrintInfo* info)
{
    OnDrawInfoBox(dc, info->m_rectDraw);
}

void CZynInfoBoxView::OnFilePrintPreview()
{
    RunPrintPreview(this);
}

void CZynInfoBoxView::OnDrawInfoBox(CDC* dc, CRect rect)
{
    constexpr int information = 5;
    BOOL printing = dc->IsPrinting();
    COLORREF back = printing                                     ? RGB(255, 255, 255)
                    : m_clrBackground == CZynInfoBoxImpl::Themed ? Theme().GetViewBackColor(this)
                                                                 : m_clrBackground;
    dc->FillSolidRect(rect, back);
    m_Box.m_bThemeColors = !printing;
    m_Box.m_nImage = information;
    // The background is filled by now, but the texts are not yet read, so an override can still
    // change them for this drawing.
    OnBeforeDrawInfoBox();
    CString told; // by screen readers
    GetWindowText(told);
    // Comparing first spares a WM_SETTEXT at each repaint, and printing leaves the window's text
    // alone.
    if (const CString text = m_strCaption + u"\r\n" + m_strBody; told != text && !printing)
        SetWindowText(text);
    int margin = CZynCommonTools::ScaleByDpi(m_nHorzMargin, this);
    rect.DeflateRect(margin, 0);
    CRect box;
    m_Box.DoDraw(box, dc, rect, m_strBody, m_strCaption);
}

BOOL CZynInfoBoxView::PreTranslateMessage(MSG* msg)
{
    // The message map has no entry for WM_MOUSELEAVE, so the box hears of it here, on its way out
    // of the message queue.
    if (msg->message == WM_MOUSELEAVE)
        m_Box.OnMouseLeave();
    return CView::PreTranslateMessage(msg);
}

void CZynInfoBoxView::OnNcPaint()
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    if (!theme->DrawViewBorder(this))
        theme->DrawControlNcBorder(this);
}

BOOL CZynInfoBoxView::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    return m_Box.OnSetCursor() || CView::OnSetCursor(window, hitTest, message);
}

void CZynInfoBoxView::OnLButtonUp(UINT flags, CPoint point)
{
    if (m_Box.GetLinkRect().PtInRect(point))
        OnClickLink(point);
    else
        CView::OnLButtonUp(flags, point);
}

LRESULT CZynInfoBoxView::OnDpiChanged(WPARAM, LPARAM)
{
    LRESULT result = Default();
    m_Box.ResetFonts();
    Invalidate();
    return result;
}
