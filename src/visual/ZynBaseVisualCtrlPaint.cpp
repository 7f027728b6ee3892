// How a visual control paints: on the screen, into a layer of its own, in its frame.

#include "core/FramePlaces.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "visual/PaintedBitmap.h"
#include "visual/ZynBaseVisualCtrl.h"

// --- The graphics manager

CZynGraphicsManager* CZynBaseVisualCtrl::GetGraphicsManager()
{
    // Made at first need, with the alpha mode of that moment. RedrawLayered drops it when the mode
    // changes, so that this makes another.
    if (!m_manager)
        m_manager.reset(CreateGraphicsManager(m_bAlphaMode));
    return m_manager.get();
}

void CZynBaseVisualCtrl::SetGraphicsManager(int kind, const CZynGraphicsManagerParams* params)
{
    m_manager.reset(CZynGraphicsManager::CreateManager(kind, TRUE, params));
    SetObjectDirty(TRUE);
}

// UpdateLayeredWindow blends colours that are already multiplied by their alpha, so a layer needs
// a manager that draws them so. Without alpha the manager gets no parameters.
CZynGraphicsManager* CZynBaseVisualCtrl::CreateGraphicsManager(BOOL alpha)
{
    CZynGraphicsManagerParams params;
    params.premultipliedAlpha = TRUE;
    return CZynGraphicsManager::CreateManager(ZynGraphicsDefault, TRUE, alpha ? &params : nullptr);
}

// --- The client area

void CZynBaseVisualCtrl::OnPaint()
{
    PrepareObject(); // it may want another frame
    CZynPaintDC dc(this);
    CRect clip;
    if (dc.GetClipBox(clip) == NULLREGION || clip.IsRectEmpty())
        return;
    CZynMemoryDC buffer(dc, clip);
    // A dirty object may have changed anywhere, so it is drawn whole: ApplyClipRect takes an empty
    // rectangle for no clipping.
    DoPaint(&buffer.GetDC(), IsObjectDirty() ? CRect() : clip);
}

void CZynBaseVisualCtrl::DoPaint(CDC* dc, const CRect& clip)
{
    CZynDpiContextScope dpi(this);
    // While this is set, OnPrintClient leaves its message to the default handling. A request to
    // print that comes during the painting thus doesn't start another one.
    CZynValueScope painting(SystemInfo().m_bPaintingHost, TRUE);
    CZynValueScope alpha(SystemInfo().m_nDrawWithAlpha, int(m_bAlphaMode));

    const CZynRect client = GetClientArea();
    OnFillBackground(dc, client);
    CZynGraphicsManager* manager = GetGraphicsManager();
    if (!manager)
        return;
    // An object that was given no place yet fills the client area. FALSE, because asking for a
    // redraw while painting would bring the next paint message.
    if (GetObjectBounds().Size().IsEmpty())
        SetObjectRect(client, FALSE);
    manager->m_isRightToLeft = CZynCommonTools::IsWindowRTL(this);
    manager->BindDCAndRect(dc, client);
    if (!manager->BeginDraw())
        return;
    CRect area = clip;
    const BOOL clipped = ApplyClipRect(area);
    DrawObject(manager, area);
    if (clipped)
        manager->ReleaseClip();
    manager->EndDraw();
    manager->BindDC(nullptr);
}

// An empty rectangle is replaced by the object's bounds, and FALSE tells DoPaint that there is no
// clip to release.
BOOL CZynBaseVisualCtrl::ApplyClipRect(CRect& clip)
{
    if (clip.IsRectEmpty()) {
        clip = GetObjectBounds();
        return FALSE;
    }
    GetGraphicsManager()->SetClipRect(clip);
    return TRUE;
}

void CZynBaseVisualCtrl::OnFillBackground(CDC* dc, const CRect& rect)
{
    // The bar colour goes first, so the buffer is covered even where the parent draws nothing.
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    CZynCommonTools::DrawParentBackground(this, dc);
}

// Draws the whole object into a 32-bit bitmap and gives that to the system as the window's
// content. Each pixel's own alpha is combined with m_nLayerAlpha.
void CZynBaseVisualCtrl::RedrawLayered()
{
    CRect client;
    GetClientRect(client);
    CDC dc;
    if (client.IsRectEmpty() || !dc.CreateCompatibleDC(nullptr))
        return;
    CBitmap bitmap;
    if (!bitmap.Attach(CZynGdiPainter::CreateDIB32(client.Size())))
        return;
    // A manager made without alpha is of no use for a layer. It is dropped here, and
    // GetGraphicsManager makes the right one; the control then stays in alpha mode.
    if (!m_bAlphaMode) {
        m_bAlphaMode = TRUE;
        m_manager = nullptr;
    }
    CBitmap* old = dc.SelectObject(&bitmap);
    CZynDpiContextScope dpi(this);
    SetObjectRect(client, FALSE);
    if (CZynGraphicsManager* manager = GetGraphicsManager()) {
        manager->m_isRightToLeft = CZynCommonTools::IsWindowRTL(this);
        manager->BindDCAndRect(&dc, client);
        if (manager->BeginDraw()) {
            DrawObject(manager, client);
            manager->EndDraw();
        }
        manager->BindDC(nullptr);
    }
    CPoint origin;
    CSize size = client.Size();
    BLENDFUNCTION blend{AC_SRC_OVER, 0, BYTE(m_nLayerAlpha), AC_SRC_ALPHA};
    // The position is null, so the window stays where it is and just its size and content are set.
    SystemInfo().UpdateLayeredWindow(m_hWnd, nullptr, nullptr, &size, dc, &origin, 0, &blend, ULW_ALPHA);
    // A bitmap can't be deleted while it is selected, and it goes at the end of this method.
    dc.SelectObject(old);
}

LRESULT CZynBaseVisualCtrl::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (!(lParam & PRF_CLIENT) || SystemInfo().m_bPaintingHost)
        return Default();
    DoPaint(CDC::FromHandle(HDC(wParam)), CRect());
    return 0;
}

// --- The frame: margins in which what is shown draws too. Without them it is the system's.

BOOL CZynBaseVisualCtrl::HasNcArea()
{
    CZynRect margins;
    GetNcMargins(margins);
    return margins != CZynRect();
}

void CZynBaseVisualCtrl::OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* params)
{
    CZynRect margins;
    GetNcMargins(margins);
    // The rectangle comes in as that of the window and goes out as the client area. A window from
    // 100 to 400 across with margins of 2 gets a client area from 102 to 398.
    params->rgrc[0].left += int(margins.left);
    params->rgrc[0].top += int(margins.top);
    params->rgrc[0].right -= int(margins.right);
    params->rgrc[0].bottom -= int(margins.bottom);
    if (margins == CZynRect()) // else a border of the system's would lie unpainted between them and the client area
        CStatic::OnNcCalcSize(calcValidRects, params);
}

// Without sizing edges: a press there is one on what is drawn there.
LRESULT CZynBaseVisualCtrl::OnNcHitTest(CPoint point)
{
    ScreenToClient(&point);
    return CRect(GetClientArea()).PtInRect(point) ? HTCLIENT : HTBORDER;
}

void CZynBaseVisualCtrl::OnNcPaint()
{
    if (!HasNcArea()) {
        Default();
        return;
    }
    CZynWindowDC dc(this);
    // DrawNc draws over the rectangle of the whole window; without this it would cover the client
    // area.
    dc.ExcludeClipRect(ClientInFrame(*this));
    DrawNc(&dc);
}

void CZynBaseVisualCtrl::DrawNc(CDC* dc)
{
    CZynGraphicsManager* manager = GetGraphicsManager();
    if (!manager)
        return;
    CRect window;
    GetWindowRect(window);
    // A window DC counts from the window's own corner, not from that of the screen.
    window.OffsetRect(-window.left, -window.top);
    // Set anew each time, because the client area is drawn with the same manager and may have left
    // it mirrored.
    manager->m_isRightToLeft = FALSE;
    manager->BindDCAndRect(dc, window);
    if (manager->BeginDraw()) {
        DrawNcArea(manager, window);
        manager->EndDraw();
    }
    manager->BindDC(nullptr);
}

// --- Paper

BOOL CZynBaseVisualCtrl::PrintDocument()
{
    CPrintInfo info;
    // It is one page, so there are no pages or selection to choose from.
    info.m_pPD->m_pd.Flags |= PD_NOSELECTION | PD_NOPAGENUMS | PD_HIDEPRINTTOFILE;
    CWinApp* app = AfxGetApp();
    CDC printer;
    // The handle is taken out of the dialog's data, so the printer DC is its one owner and deletes
    // it.
    if (!app || app->DoPrintDialog(info.m_pPD) != IDOK || !printer.Attach(std::exchange(info.m_pPD->m_pd.hDC, nullptr)))
        return FALSE;
    printer.m_bPrinting = TRUE;
    CString title;
    title.LoadString(AFX_IDS_APP_TITLE);
    const DOCINFO document{sizeof document, title, nullptr, nullptr, 0};
    if (::StartDocW(printer, &document) <= 0) {
        ::AbortDoc(printer);
        return FALSE;
    }
    info.m_rectDraw.SetRect(0, 0, printer.GetDeviceCaps(HORZRES), printer.GetDeviceCaps(VERTRES));
    // The job is ended properly only if the page was started, drawn and finished. A failure at one
    // of these steps skips the rest and discards the job.
    if (::StartPage(printer) > 0 && DoPrint(&printer, &info) && ::EndPage(printer) > 0)
        return ::EndDoc(printer) > 0;
    ::AbortDoc(printer);
    return FALSE;
}

BOOL CZynBaseVisualCtrl::DoPrint(CDC* dc, CPrintInfo* info)
{
    // Without a DC the user is asked for a printer, and PrintDocument calls this method again with
    // its DC.
    if (!dc)
        return PrintDocument();
    CZynGraphicsManager* manager = GetGraphicsManager();
    const CZynSize size = GetPrintSize();
    if (!manager || size.cx < 1 || size.cy < 1)
        return FALSE;
    const CRect page = info ? info->m_rectDraw : CRect(0, 0, dc->GetDeviceCaps(HORZRES), dc->GetDeviceCaps(VERTRES));
    // The smaller ratio keeps the proportions and fits both ways. A size of 200 by 100 on a page
    // of 4000 by 3000 gives 20, not 30, and so a picture of 4000 by 2000 in the upper left corner.
    const double scale = std::min(page.Width() / size.cx, page.Height() / size.cy);
    const CRect place(page.TopLeft(), CSize(int(size.cx * scale), int(size.cy * scale)));
    // Something very flat may shrink to nothing: 1000 by 1 at a scale of 0.4 has no whole pixel of
    // height.
    if (place.IsRectEmpty())
        return FALSE;
    CZynDpiContextScope dpi(this);
    manager->m_isRightToLeft = CZynCommonTools::IsWindowRTL(this);
    if (m_bPrintAsBitmap) {
        // The picture is painted in its natural size and enlarged or reduced afterwards.
        const CSize pixels(int(size.cx), int(size.cy));
        CBitmap picture;
        CDC memory;
        if (!picture.Attach(PaintBitmap(manager, pixels, [&] { DrawForPrint(manager); })))
            return FALSE;
        memory.CreateCompatibleDC(nullptr);
        CBitmap* old = memory.SelectObject(&picture);
        const int mode = dc->SetStretchBltMode(HALFTONE);
        dc->StretchBlt(place.left, place.top, place.Width(), place.Height(), &memory, 0, 0, pixels.cx, pixels.cy,
                       SRCCOPY);
        dc->SetStretchBltMode(mode);
        memory.SelectObject(old);
        return TRUE;
    }
    const BOOL isDrawn = PaintPage(manager, dc, place, scale, [&] { DrawForPrint(manager); });
    if (!isDrawn)
        dc->TextOut(page.left, page.top, u"Out of memory");
    return isDrawn;
}
