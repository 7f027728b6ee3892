/*
 * Wraps the ImageList functions of the common controls in a class that holds one handle,
 * m_hImageList. The Create overloads pass a new list to Attach, and the destructor destroys
 * whatever is still held. Images are named by their index, and methods that add images return the
 * new index or -1. A drag runs from BeginDrag over DragEnter, DragMove and DragLeave to EndDrag.
 */
#pragma once
// Image lists as objects that own their handle.

#include "platform/gdi/ImageLists.h"
#include "platform/mfc/Dc.h"

class CImageList : public CObject
{
    DECLARE_DYNCREATE(CImageList)

public:
    CImageList() = default;
    ~CImageList() override { DeleteImageList(); }
    // A copy would share the handle, and both destructors would destroy it.
    CImageList(const CImageList&) = delete;
    CImageList& operator=(const CImageList&) = delete;

    static CImageList* FromHandle(HIMAGELIST imageList);
    static CImageList* FromHandlePermanent(HIMAGELIST imageList);
    static void DeleteTempMap();

    operator HIMAGELIST() const { return m_hImageList; }
    HIMAGELIST GetSafeHandle() const { return m_hImageList; }

    BOOL Create(int cx, int cy, UINT flags, int initial, int grow)
    {
        return Attach(::ImageList_Create(cx, cy, flags, initial, grow));
    }
    BOOL Create(UINT bitmapID, int cx, int grow, COLORREF crMask)
    {
        return Create(MAKEINTRESOURCEW(bitmapID), cx, grow, crMask);
    }
    BOOL Create(LPCTSTR bitmapID, int cx, int grow, COLORREF crMask);
    // Makes a full copy of the other list, so the two objects own separate lists and can end in
    // either order.
    BOOL Create(CImageList* imageList) { return Attach(::ImageList_Duplicate(imageList->m_hImageList)); }
    BOOL Attach(HIMAGELIST imageList);
    HIMAGELIST Detach();
    BOOL DeleteImageList();

    int GetImageCount() const { return ::ImageList_GetImageCount(m_hImageList); }
    // Images gained by growing have no defined contents until Replace fills them.
    BOOL SetImageCount(UINT newCount) { return ::ImageList_SetImageCount(m_hImageList, newCount); }
    BOOL GetImageInfo(int image, IMAGEINFO* imageInfo) const
    {
        return ::ImageList_GetImageInfo(m_hImageList, image, imageInfo);
    }
    COLORREF SetBkColor(COLORREF cr) { return ::ImageList_SetBkColor(m_hImageList, cr); }
    COLORREF GetBkColor() const { return ::ImageList_GetBkColor(m_hImageList); }

    // The list copies the pixels, so both bitmaps stay with the caller. The mask may be null, the
    // image may not.
    int Add(CBitmap* pbmImage, CBitmap* pbmMask)
    {
        return ::ImageList_Add(m_hImageList, *pbmImage, pbmMask ? HBITMAP(*pbmMask) : nullptr);
    }
    // Pixels of the colour crMask become transparent. The call also turns them black in the source
    // bitmap, so don't count on that bitmap afterwards.
    int Add(CBitmap* pbmImage, COLORREF crMask) { return ::ImageList_AddMasked(m_hImageList, *pbmImage, crMask); }
    // The list copies the icon; the caller still has to destroy its own.
    int Add(HICON icon) { return ::ImageList_AddIcon(m_hImageList, icon); }
    // Images behind the removed one move down by one index. -1 removes all of them.
    BOOL Remove(int image) { return ::ImageList_Remove(m_hImageList, image); }
    BOOL Replace(int image, CBitmap* pbmImage, CBitmap* pbmMask)
    {
        return ::ImageList_Replace(m_hImageList, image, *pbmImage, pbmMask ? HBITMAP(*pbmMask) : nullptr);
    }
    int Replace(int image, HICON icon) { return ::ImageList_ReplaceIcon(m_hImageList, image, icon); }
    // Makes a new icon, which the caller must destroy.
    HICON ExtractIcon(int image) { return ::ImageList_ExtractIcon(nullptr, m_hImageList, image); }
    // ILCF_MOVE copies the source image over the destination; ILCF_SWAP exchanges the two.
    BOOL Copy(int dst, int src, UINT flags = ILCF_MOVE)
    {
        return ::ImageList_Copy(m_hImageList, dst, m_hImageList, src, flags);
    }
    BOOL Copy(int dst, CImageList* src, int srcIndex, UINT flags = ILCF_MOVE)
    {
        return ::ImageList_Copy(m_hImageList, dst, src->m_hImageList, srcIndex, flags);
    }
    // The overlay number counts from 1. A drawing style picks it through INDEXTOOVERLAYMASK.
    BOOL SetOverlayImage(int image, int overlay) { return ::ImageList_SetOverlayImage(m_hImageList, image, overlay); }

    BOOL Draw(CDC* dc, int image, POINT pt, UINT style)
    {
        return ::ImageList_Draw(m_hImageList, image, dc->m_hDC, pt.x, pt.y, style);
    }
    // A size of 0 by 0 draws the whole image.
    BOOL DrawEx(CDC* dc, int image, POINT pt, SIZE sz, COLORREF bkColor, COLORREF fgColor, UINT style)
    {
        return ::ImageList_DrawEx(m_hImageList, image, dc->m_hDC, pt.x, pt.y, sz.cx, sz.cy, bkColor, fgColor, style);
    }
    BOOL DrawIndirect(IMAGELISTDRAWPARAMS* pimldp);
    BOOL DrawIndirect(CDC* dc, int image, POINT pt, SIZE sz, POINT originPoint, UINT fStyle = ILD_NORMAL,
                      DWORD rop = SRCCOPY, COLORREF rgbBack = CLR_DEFAULT, COLORREF rgbFore = CLR_DEFAULT,
                      DWORD fState = ILS_NORMAL, DWORD Frame = 0, COLORREF crEffect = CLR_DEFAULT);

    BOOL BeginDrag(int image, CPoint hotSpotPoint)
    {
        return ::ImageList_BeginDrag(m_hImageList, image, hotSpotPoint.x, hotSpotPoint.y);
    }
    // Static, like the other drag calls without a list, as only one drag image exists at a time.
    static void EndDrag() { ::ImageList_EndDrag(); }
    static BOOL DragMove(CPoint pt) { return ::ImageList_DragMove(pt.x, pt.y); }
    static BOOL DragShowNolock(BOOL show) { return ::ImageList_DragShowNolock(show); }
    BOOL SetDragCursorImage(int drag, CPoint hotSpotPoint)
    {
        return ::ImageList_SetDragCursorImage(m_hImageList, drag, hotSpotPoint.x, hotSpotPoint.y);
    }
    static BOOL DragEnter(CWnd* wndLock, CPoint point);
    static BOOL DragLeave(CWnd* wndLock);
    // The list belongs to the drag operation, so the object returned is normally a temporary one
    // and shouldn't be kept.
    static CImageList* GetDragImage(LPPOINT point, LPPOINT pointHotSpot)
    {
        return FromHandle(::ImageList_GetDragImage(point, pointHotSpot));
    }

    HIMAGELIST m_hImageList = nullptr;
};
