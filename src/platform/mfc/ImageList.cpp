/*
 * Keeps image list handles and their objects in step through m_imageLists, a table in the thread
 * state. Attach frees the list held before and enters the new one, Detach takes the entry out, and
 * DeleteImageList destroys what Detach returns. FromHandle finds or makes an object for a bare
 * handle.
 */
#include "platform/mfc/ImageList.h"

#include "platform/mfc/State.h"
#include "platform/system/Modules.h"

IMPLEMENT_DYNCREATE(CImageList, CObject)

CImageList* CImageList::FromHandle(HIMAGELIST imageList)
{
    CImageList* list = AfxGetThreadState()->m_imageLists.FindOrMake(imageList, [] { return new CImageList; });
    if (list)
        list->m_hImageList = imageList; // also again, after GetImageList()->Detach()
    return list;
}

// Only looks the handle up and makes no temporary object for it.
CImageList* CImageList::FromHandlePermanent(HIMAGELIST imageList)
{
    return AfxGetThreadState()->m_imageLists.Permanent(imageList);
}

void CImageList::DeleteTempMap()
{
    // Temporary objects borrow their list; with the handle cleared, their destructor has nothing
    // to destroy.
    AfxGetThreadState()->m_imageLists.DeleteTemporaries([](CImageList& list) { list.m_hImageList = nullptr; });
}

BOOL CImageList::Create(LPCTSTR bitmapID, int cx, int grow, COLORREF crMask)
{
    HINSTANCE module = AfxFindResourceHandle(bitmapID, RT_BITMAP);
    return Attach(::ImageList_LoadImageW(module, bitmapID, cx, grow, crMask, IMAGE_BITMAP, 0));
}

// A null handle returns FALSE and keeps the present list.
BOOL CImageList::Attach(HIMAGELIST imageList)
{
    if (!imageList)
        return FALSE;
    // Before the field changes, as the old list is found through it.
    if (m_hImageList)
        DeleteImageList();
    m_hImageList = imageList;
    AfxGetThreadState()->m_imageLists.Attach(imageList, this);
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
    // Size and list are filled in here, in the caller's structure; what it held there is
    // overwritten.
    pimldp->cbSize = sizeof(IMAGELISTDRAWPARAMS);
    pimldp->himl = m_hImageList;
    return ::ImageList_DrawIndirect(pimldp);
}

BOOL CImageList::DrawIndirect(CDC* dc, int image, POINT pt, SIZE sz, POINT originPoint, UINT fStyle, DWORD rop,
                              COLORREF rgbBack, COLORREF rgbFore, DWORD fState, DWORD Frame, COLORREF crEffect)
{
    IMAGELISTDRAWPARAMS draw{};
    draw.i = image;
    draw.hdcDst = dc->m_hDC;
    draw.x = pt.x;
    draw.y = pt.y;
    draw.cx = sz.cx;
    draw.cy = sz.cy;
    draw.xBitmap = originPoint.x;
    draw.yBitmap = originPoint.y;
    draw.fStyle = fStyle;
    draw.dwRop = rop;
    draw.rgbBk = rgbBack;
    draw.rgbFg = rgbFore;
    draw.fState = fState;
    draw.Frame = Frame;
    draw.crEffect = crEffect;
    return DrawIndirect(&draw);
}

// The point counts from the corner of the whole window, not of its client area. Drawing there
// stays locked until DragLeave.
BOOL CImageList::DragEnter(CWnd* wndLock, CPoint point)
{
    return ::ImageList_DragEnter(AfxGetSafeHwnd(wndLock), point.x, point.y);
}

BOOL CImageList::DragLeave(CWnd* wndLock)
{
    return ::ImageList_DragLeave(AfxGetSafeHwnd(wndLock));
}
