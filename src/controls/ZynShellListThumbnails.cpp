// Small pictures in the place of icons. One thread of the program makes them, one after the other.
#include <atomic>

#include "controls/ZynShellList.h"
#include "core/ZynSystemInfo.h"
#include "theme/ZynVisualManager.h"

extern const UINT ZYNM_PREPARE_THUMBNAIL;
const UINT ZYNM_PREPARE_THUMBNAIL = RegisterWindowMessageW(u"ZYNM_PREPARE_THUMBNAIL");

namespace
{

// Shared by all lists of the program. RequestThumbnail claims it with exchange, and the worker
// gives it back at its end, or RequestThumbnail does when no thread could be started.
std::atomic<bool> isWorkerRunning = false;

}

// The worker's. The list reads the picture and writes the next item while the worker waits for it.
struct CZynShellList::ThumbnailRequest {
    HWND m_hwnd;
    CSize m_size;
    CZynItemPtr m_pidl;
    int m_nItem;
    int m_nGeneration;
    HBITMAP m_hBitmap = nullptr;
    decltype(&::SHCreateItemFromIDList) m_pfnCreateItem;
};

void CZynShellList::EnableThumbnails(BOOL enable)
{
    m_bThumbnails = enable;
    if (!m_hWnd)
        return;
    ClearThumbnails();
    RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
}

void CZynShellList::ClearThumbnails()
{
    // A picture still in the making carries the old number, so OnPrepareThumbnail won't store it
    // under an index that may now belong to another item.
    m_nGeneration++;
    m_PendingThumbnails.clear();
    for (auto& [nItem, thumbnail] : m_Thumbnails) {
        if (thumbnail.m_hBitmap)
            ::DeleteObject(thumbnail.m_hBitmap);
    }
    m_Thumbnails.clear();
}

// TRUE once a picture is stored. Until then the item keeps its icon, and asking is what sets off
// the request. A stored null bitmap means it was tried in vain, so it isn't tried again.
BOOL CZynShellList::IsCustomDrawnImage(int item)
{
    if (!m_bThumbnails || (GetStyle() & (LVS_TYPEMASK | LVS_AUTOARRANGE)) != (LVS_ICON | LVS_AUTOARRANGE) ||
        !GetShellServices() || !GetShellServices()->m_pfnCreateItemFromIDList)
        return FALSE;
    if (auto found = m_Thumbnails.find(item); found != m_Thumbnails.end())
        return found->second.m_hBitmap != nullptr;
    if (m_PendingThumbnails.contains(item))
        return FALSE;
    CRect clientRect, itemRect;
    GetClientRect(clientRect);
    CZynShellItemInfo* info = GetItemInfo(item);
    if (info && info->m_pidlAbsolute && GetItemRect(item, itemRect, LVIR_BOUNDS) && itemRect.bottom > clientRect.top &&
        itemRect.top < clientRect.bottom)
        RequestThumbnail(item, info->m_pidlAbsolute.get());
    return FALSE;
}

void CZynShellList::RequestThumbnail(int item, LPCITEMIDLIST pidl)
{
    CZynShellServices* services = GetShellServices();
    if (m_bWorkerRuns) {
        m_PendingThumbnails[item].reset(services->CopyItem(pidl));
        return;
    }
    if (isWorkerRunning.exchange(true))
        return; // another list's: the item asks again when it is next painted
    auto* request = new ThumbnailRequest{m_hWnd,        m_sizeThumbnail, CZynItemPtr(services->CopyItem(pidl)), item,
                                         m_nGeneration, nullptr,         services->m_pfnCreateItemFromIDList};
    m_PendingThumbnails[item]; // it isn't asked for twice
    // The worker's messages are handled when this thread next looks for messages, so the flag is
    // set before the first can arrive. Without a thread the request is still ours, and all three
    // marks are taken back.
    m_bWorkerRuns = ::_beginthread(&ThumbnailWorker, 0, request) != UINT_PTR(-1);
    if (!m_bWorkerRuns) {
        delete request;
        m_PendingThumbnails.erase(item);
        isWorkerRunning = false;
    }
}

void CZynShellList::ThumbnailWorker(void* parameter)
{
    std::unique_ptr<ThumbnailRequest> request(static_cast<ThumbnailRequest*>(parameter));
    HWND hwnd = request->m_hwnd;
    BOOL initialized = SUCCEEDED(::CoInitialize(nullptr));
    while (initialized && request->m_size.cx > 0 && request->m_pidl && ::IsWindow(hwnd)) {
        CComPtr<IShellItemImageFactory> factory;
        request->m_hBitmap = nullptr;
        if (SUCCEEDED(request->m_pfnCreateItem(request->m_pidl.get(), IID_IShellItemImageFactory,
                                               reinterpret_cast<void**>(&factory))))
            factory->GetImage(request->m_size, SIIGBF_THUMBNAILONLY, &request->m_hBitmap);
        // The call returns only when the list has answered, so both threads use the request in
        // turn and need no lock.
        LRESULT lStop = ::IsWindow(hwnd) ? ::SendMessageW(hwnd, ZYNM_PREPARE_THUMBNAIL, WPARAM(request->m_nItem),
                                                          LPARAM(request.get()))
                                         : 1;
        if (request->m_hBitmap) // nobody took it
            ::DeleteObject(std::exchange(request->m_hBitmap, nullptr));
        if (lStop)
            break;
    }
    if (initialized)
        ::CoUninitialize();
    // Cleared before the last message, because that may make the list paint and ask again, and a
    // flag still set would turn the new request away.
    isWorkerRunning = false;
    if (::IsWindow(hwnd))
        ::SendMessageW(hwnd, ZYNM_PREPARE_THUMBNAIL, 0, 0);
}

LRESULT CZynShellList::OnPrepareThumbnail(WPARAM wParam, LPARAM lParam)
{
    auto* request = reinterpret_cast<ThumbnailRequest*>(lParam);
    if (!request) {
        m_bWorkerRuns = FALSE;
        if (!m_PendingThumbnails.empty()) { // they came while it was ending: they ask again
            m_PendingThumbnails.clear();
            Invalidate();
        }
        return 0;
    }
    int item = int(wParam);
    if (request->m_nGeneration == m_nGeneration) {
        m_PendingThumbnails.erase(item);
        Thumbnail& thumbnail = m_Thumbnails[item];
        // The list owns the bitmap from here. The null left in the request keeps the worker from
        // deleting it.
        thumbnail.m_hBitmap = std::exchange(request->m_hBitmap, nullptr);
        BITMAP bitmap{};
        if (thumbnail.m_hBitmap && ::GetObjectW(thumbnail.m_hBitmap, sizeof bitmap, &bitmap)) {
            thumbnail.m_size = CSize(bitmap.bmWidth, std::abs(bitmap.bmHeight));
            auto* pixels = static_cast<DWORD*>(bitmap.bmBits);
            for (int i = 0; pixels && i < thumbnail.m_size.cx * thumbnail.m_size.cy; i++) {
                // AlphaBlend wants colours already multiplied by their alpha. 0x80FF4000 has alpha
                // 128: red 255 becomes 128, green 64 becomes 32, blue stays 0, which gives
                // 0x80802000.
                DWORD pixel = pixels[i], alpha = pixel >> 24;
                pixels[i] = alpha << 24 | (pixel >> 16 & 255) * alpha / 255 << 16 |
                            (pixel >> 8 & 255) * alpha / 255 << 8 | (pixel & 255) * alpha / 255;
            }
            CRect rect;
            if (GetItemRect(item, rect, LVIR_BOUNDS))
                RedrawWindow(rect, nullptr, RDW_ERASE | RDW_INVALIDATE);
        }
    }
    // Those without a list were asked for already.
    std::erase_if(m_PendingThumbnails, [](const auto& pending) { return !pending.second; });
    // Nonzero ends the worker's loop. Its closing message then resets m_bWorkerRuns.
    if (m_PendingThumbnails.empty())
        return 1;
    auto next = m_PendingThumbnails.begin();
    // The same request goes out again with the present size and generation. Its entry stays in the
    // map with a null item list, which marks it as under way, so IsCustomDrawnImage doesn't ask
    // for it a second time.
    request->m_nItem = next->first;
    request->m_pidl = std::move(next->second);
    request->m_nGeneration = m_nGeneration;
    request->m_size = m_sizeThumbnail;
    next->second.reset();
    return 0;
}

void CZynShellList::OnDrawItemImage(CDC* dc, int item, CRect rect)
{
    // The ground is painted first, since the picture may be smaller than the rectangle or partly
    // transparent.
    HBRUSH brush =
        m_bVisualManagerStyle ? Theme().GetListCtrlBackBrush(this) : HBRUSH(SystemInfo().m_brWindow.GetSafeHandle());
    ::FillRect(dc->GetSafeHdc(), rect, brush);
    auto found = m_Thumbnails.find(item);
    if (found == m_Thumbnails.end() || !found->second.m_hBitmap)
        return;
    CSize size = found->second.m_size;
    CDC pictureDC;
    pictureDC.CreateCompatibleDC(dc);
    HGDIOBJ old = ::SelectObject(pictureDC.GetSafeHdc(), found->second.m_hBitmap);
    CZynShellItemInfo* info = GetItemInfo(item);
    BOOL ghosted = m_nEnumFlags & SHCONTF_INCLUDEHIDDEN && info && info->m_ulAttributes & SFGAO_GHOSTED;
    BLENDFUNCTION blend{AC_SRC_OVER, 0, BYTE(ghosted ? 127 : 255), AC_SRC_ALPHA};
    // Centred at its own size: a picture 60 wide in a rectangle 100 wide starts 20 from the left.
    dc->AlphaBlend(rect.left + (rect.Width() - size.cx) / 2, rect.top + (rect.Height() - size.cy) / 2, size.cx, size.cy,
                   &pictureDC, 0, 0, size.cx, size.cy, blend);
    ::SelectObject(pictureDC.GetSafeHdc(), old);
}
