#include "platform/mfc/ImageList.h"

#include "platform/mfc/State.h"
#include "platform/system/Modules.h"

IMPLEMENT_DYNCREATE(CImageList, CObject)

CImageList* CImageList::FromHandle(HIMAGELIST hImageList)
{
    return AfxGetThreadState()->m_imageLists.FindOrMake(hImageList, [=] {
        auto* list = new CImageList;
        list->m_hImageList = hImageList;
        return list;
    });
}

CImageList* CImageList::FromHandlePermanent(HIMAGELIST hImageList)
{
    return AfxGetThreadState()->m_imageLists.Permanent(hImageList);
}

void CImageList::DeleteTempMap()
{
    AfxGetThreadState()->m_imageLists.DeleteTemporaries([](CImageList& list) { list.m_hImageList = nullptr; });
}

BOOL CImageList::Create(LPCTSTR lpszBitmapID, int cx, int nGrow, COLORREF crMask)
{
    HINSTANCE module = AfxFindResourceHandle(lpszBitmapID, RT_BITMAP);
    return Attach(::ImageList_LoadImageW(module, lpszBitmapID, cx, nGrow, crMask, IMAGE_BITMAP, 0));
}

BOOL CImageList::Attach(HIMAGELIST hImageList)
{
    if (!hImageList)
        return FALSE;
    if (m_hImageList)
        DeleteImageList();
    m_hImageList = hImageList;
    AfxGetThreadState()->m_imageLists.Attach(hImageList, this);
    return TRUE;
}

HIMAGELIST CImageList::Detach()
{
    HIMAGELIST list = m_hImageList;
    if (list)
        AfxGetThreadState()->m_imageLists.Detach(list);
    m_hImageList = nullptr;
    return list;
}

BOOL CImageList::DeleteImageList()
{
    return m_hImageList && ::ImageList_Destroy(Detach());
}

BOOL CImageList::DrawIndirect(IMAGELISTDRAWPARAMS* pimldp)
{
    pimldp->cbSize = sizeof(IMAGELISTDRAWPARAMS);
    pimldp->himl = m_hImageList;
    return ::ImageList_DrawIndirect(pimldp);
}

BOOL CImageList::DrawIndirect(CDC* pDC, int nImage, POINT pt, SIZE sz, POINT ptOrigin, UINT fStyle, DWORD dwRop,
                              COLORREF rgbBack, COLORREF rgbFore, DWORD fState, DWORD Frame, COLORREF crEffect)
{
    IMAGELISTDRAWPARAMS draw{};
    draw.i = nImage;
    draw.hdcDst = pDC->m_hDC;
    draw.x = pt.x;
    draw.y = pt.y;
    draw.cx = sz.cx;
    draw.cy = sz.cy;
    draw.xBitmap = ptOrigin.x;
    draw.yBitmap = ptOrigin.y;
    draw.fStyle = fStyle;
    draw.dwRop = dwRop;
    draw.rgbBk = rgbBack;
    draw.rgbFg = rgbFore;
    draw.fState = fState;
    draw.Frame = Frame;
    draw.crEffect = crEffect;
    return DrawIndirect(&draw);
}

BOOL CImageList::DragEnter(CWnd* pWndLock, CPoint point)
{
    return ::ImageList_DragEnter(AfxGetSafeHwnd(pWndLock), point.x, point.y);
}

BOOL CImageList::DragLeave(CWnd* pWndLock)
{
    return ::ImageList_DragLeave(AfxGetSafeHwnd(pWndLock));
}
