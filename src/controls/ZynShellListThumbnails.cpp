// Small pictures in the place of icons. One thread of the program makes them, one after the other.
#include <atomic>

#include "controls/ZynShellList.h"
#include "core/ZynSystemInfo.h"
#include "theme/ZynVisualManager.h"

extern const UINT ZYNM_PREPARE_THUMBNAIL;
const UINT ZYNM_PREPARE_THUMBNAIL = RegisterWindowMessageW(u"ZYNM_PREPARE_THUMBNAIL");

namespace
{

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

void CZynShellList::EnableThumbnails(BOOL bEnable)
{
    m_bThumbnails = bEnable;
    if (!m_hWnd)
        return;
    ClearThumbnails();
    RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
}

void CZynShellList::ClearThumbnails()
{
    m_nGeneration++;
    m_PendingThumbnails.clear();
    for (auto& [nItem, thumbnail] : m_Thumbnails) {
        if (thumbnail.m_hBitmap)
            ::DeleteObject(thumbnail.m_hBitmap);
    }
    m_Thumbnails.clear();
}

BOOL CZynShellList::IsCustomDrawnImage(int nItem)
{
    if (!m_bThumbnails || (GetStyle() & (LVS_TYPEMASK | LVS_AUTOARRANGE)) != (LVS_ICON | LVS_AUTOARRANGE) ||
        !GetShellServices() || !GetShellServices()->m_pfnCreateItemFromIDList)
        return FALSE;
    if (auto found = m_Thumbnails.find(nItem); found != m_Thumbnails.end())
        return found->second.m_hBitmap != nullptr;
    if (m_PendingThumbnails.contains(nItem))
        return FALSE;
    CRect rectClient, rectItem;
    GetClientRect(rectClient);
    CZynShellItemInfo* pInfo = GetItemInfo(nItem);
    if (pInfo && pInfo->m_pidlAbsolute && GetItemRect(nItem, rectItem, LVIR_BOUNDS) &&
        rectItem.bottom > rectClient.top && rectItem.top < rectClient.bottom)
        RequestThumbnail(nItem, pInfo->m_pidlAbsolute.get());
    return FALSE;
}

void CZynShellList::RequestThumbnail(int nItem, LPCITEMIDLIST pidl)
{
    CZynShellServices* pServices = GetShellServices();
    if (m_bWorkerRuns) {
        m_PendingThumbnails[nItem].reset(pServices->CopyItem(pidl));
        return;
    }
    if (isWorkerRunning.exchange(true))
        return; // another list's: the item asks again when it is next painted
    auto* pRequest = new ThumbnailRequest{m_hWnd,        m_sizeThumbnail, CZynItemPtr(pServices->CopyItem(pidl)), nItem,
                                          m_nGeneration, nullptr,         pServices->m_pfnCreateItemFromIDList};
    m_PendingThumbnails[nItem]; // it isn't asked for twice
    m_bWorkerRuns = ::_beginthread(&ThumbnailWorker, 0, pRequest) != UINT_PTR(-1);
    if (!m_bWorkerRuns) {
        delete pRequest;
        m_PendingThumbnails.erase(nItem);
        isWorkerRunning = false;
    }
}

void CZynShellList::ThumbnailWorker(void* pParameter)
{
    std::unique_ptr<ThumbnailRequest> pRequest(static_cast<ThumbnailRequest*>(pParameter));
    HWND hwnd = pRequest->m_hwnd;
    BOOL bInitialized = SUCCEEDED(::CoInitialize(nullptr));
    while (bInitialized && pRequest->m_size.cx > 0 && pRequest->m_pidl && ::IsWindow(hwnd)) {
        CComPtr<IShellItemImageFactory> pFactory;
        pRequest->m_hBitmap = nullptr;
        if (SUCCEEDED(pRequest->m_pfnCreateItem(pRequest->m_pidl.get(), IID_IShellItemImageFactory,
                                                reinterpret_cast<void**>(&pFactory))))
            pFactory->GetImage(pRequest->m_size, SIIGBF_THUMBNAILONLY, &pRequest->m_hBitmap);
        LRESULT lStop = ::IsWindow(hwnd) ? ::SendMessageW(hwnd, ZYNM_PREPARE_THUMBNAIL, WPARAM(pRequest->m_nItem),
                                                          LPARAM(pRequest.get()))
                                         : 1;
        if (pRequest->m_hBitmap) // nobody took it
            ::DeleteObject(std::exchange(pRequest->m_hBitmap, nullptr));
        if (lStop)
            break;
    }
    if (bInitialized)
        ::CoUninitialize();
    isWorkerRunning = false;
    if (::IsWindow(hwnd))
        ::SendMessageW(hwnd, ZYNM_PREPARE_THUMBNAIL, 0, 0);
}

LRESULT CZynShellList::OnPrepareThumbnail(WPARAM wParam, LPARAM lParam)
{
    auto* pRequest = reinterpret_cast<ThumbnailRequest*>(lParam);
    if (!pRequest) {
        m_bWorkerRuns = FALSE;
        if (!m_PendingThumbnails.empty()) { // they came while it was ending: they ask again
            m_PendingThumbnails.clear();
            Invalidate();
        }
        return 0;
    }
    int nItem = int(wParam);
    if (pRequest->m_nGeneration == m_nGeneration) {
        m_PendingThumbnails.erase(nItem);
        Thumbnail& thumbnail = m_Thumbnails[nItem];
        thumbnail.m_hBitmap = std::exchange(pRequest->m_hBitmap, nullptr);
        BITMAP bitmap{};
        if (thumbnail.m_hBitmap && ::GetObjectW(thumbnail.m_hBitmap, sizeof bitmap, &bitmap)) {
            thumbnail.m_size = CSize(bitmap.bmWidth, std::abs(bitmap.bmHeight));
            auto* pPixels = static_cast<DWORD*>(bitmap.bmBits);
            for (int i = 0; pPixels && i < thumbnail.m_size.cx * thumbnail.m_size.cy; i++) {
                DWORD dwPixel = pPixels[i], dwAlpha = dwPixel >> 24;
                pPixels[i] = dwAlpha << 24 | (dwPixel >> 16 & 255) * dwAlpha / 255 << 16 |
                             (dwPixel >> 8 & 255) * dwAlpha / 255 << 8 | (dwPixel & 255) * dwAlpha / 255;
            }
            CRect rect;
            if (GetItemRect(nItem, rect, LVIR_BOUNDS))
                RedrawWindow(rect, nullptr, RDW_ERASE | RDW_INVALIDATE);
        }
    }
    // Those without a list were asked for already.
    std::erase_if(m_PendingThumbnails, [](const auto& pending) { return !pending.second; });
    if (m_PendingThumbnails.empty())
        return 1;
    auto next = m_PendingThumbnails.begin();
    pRequest->m_nItem = next->first;
    pRequest->m_pidl = std::move(next->second);
    pRequest->m_nGeneration = m_nGeneration;
    next->second.reset();
    return 0;
}

void CZynShellList::OnDrawItemImage(CDC* pDC, int nItem, CRect rect)
{
    HBRUSH hBrush = m_bVisualManagerStyle ? CZynVisualManager::GetInstance()->GetListCtrlBackBrush(this)
                                          : HBRUSH(SystemInfo().m_brWindow.GetSafeHandle());
    ::FillRect(pDC->GetSafeHdc(), rect, hBrush);
    auto found = m_Thumbnails.find(nItem);
    if (found == m_Thumbnails.end() || !found->second.m_hBitmap)
        return;
    CSize size = found->second.m_size;
    CDC dcPicture;
    dcPicture.CreateCompatibleDC(pDC);
    HGDIOBJ hOld = ::SelectObject(dcPicture.GetSafeHdc(), found->second.m_hBitmap);
    CZynShellItemInfo* pInfo = GetItemInfo(nItem);
    BOOL bGhosted = m_nEnumFlags & SHCONTF_INCLUDEHIDDEN && pInfo && pInfo->m_ulAttributes & SFGAO_GHOSTED;
    BLENDFUNCTION blend{AC_SRC_OVER, 0, BYTE(bGhosted ? 127 : 255), AC_SRC_ALPHA};
    pDC->AlphaBlend(rect.left + (rect.Width() - size.cx) / 2, rect.top + (rect.Height() - size.cy) / 2, size.cx,
                    size.cy, &dcPicture, 0, 0, size.cx, size.cy, blend);
    ::SelectObject(dcPicture.GetSafeHdc(), hOld);
}
