#include <iterator>

#include "core/ZynDpiMetrics.h"

namespace
{

void Destroy(HICON& hIcon)
{
    if (hIcon)
        DestroyIcon(hIcon);
    hIcon = nullptr;
}

}

HICON CZynDpiMetrics::LoadBuiltInIcon(UINT nId, CSize size)
{
    LPCWSTR lpszName = MAKEINTRESOURCEW(nId);
    return HICON(
        LoadImageW(AfxFindResourceHandle(lpszName, RT_GROUP_ICON), lpszName, IMAGE_ICON, size.cx, size.cy, LR_SHARED));
}

HCURSOR CZynDpiMetrics::GetHandCursor()
{
    constexpr UINT HandCursor = 16919;
    if (!m_hcurHand)
        m_hcurHand = LoadCursorW(nullptr, IDC_HAND);
    if (!m_hcurHand)
        m_hcurHand = LoadCursorW(AfxFindResourceHandle(MAKEINTRESOURCEW(HandCursor), RT_GROUP_CURSOR),
                                 MAKEINTRESOURCEW(HandCursor));
    return m_hcurHand;
}

HICON CZynDpiMetrics::GetBuiltInIcon(std::array<HICON, 3>& icons, UINT nId, int nSize)
{
    if (nSize < Small || nSize > Medium)
        return nullptr;
    const CSize sizes[] = {m_sizeSmallIcon, m_sizeLargeIcon, m_sizeMediumIcon};
    HICON& hIcon = icons[size_t(nSize)];
    if (!hIcon)
        hIcon = LoadBuiltInIcon(nId, sizes[nSize]);
    return hIcon;
}

HICON CZynDpiMetrics::GetLinkIcon(int nSize)
{
    return GetBuiltInIcon(m_iconsLink, 17100, nSize);
}

HICON CZynDpiMetrics::GetUserIcon(int nSize)
{
    return GetBuiltInIcon(m_iconsUser, 17493, nSize);
}

HICON CZynDpiMetrics::GetToolIcon(int nSize)
{
    return GetBuiltInIcon(m_iconsTool, 16931, nSize);
}

HICON CZynDpiMetrics::GetStandardIcon(UINT_PTR nId, BOOL bLarge)
{
    const LPCWSTR names[] = {IDI_ERROR, IDI_QUESTION, IDI_WARNING, IDI_INFORMATION, IDI_SHIELD};
    for (size_t i = 0; i < std::size(names); ++i) {
        if (names[i] != MAKEINTRESOURCEW(nId))
            continue;
        HICON& hIcon = m_iconsStandard[bLarge ? 1 : 0][i];
        CSize size = bLarge ? m_sizeLargeIcon : m_sizeSmallIcon;
        if (!hIcon)
            hIcon = HICON(LoadImageW(nullptr, names[i], IMAGE_ICON, size.cx, size.cy, 0));
        return hIcon;
    }
    return nullptr;
}

void CZynDpiMetrics::ReleaseIcons(BOOL bKeepSearchIcons)
{
    // Shared icons belong to their module.
    m_iconsLink = m_iconsUser = m_iconsTool = {};
    for (auto& icons : m_iconsStandard)
        for (HICON& hIcon : icons)
            Destroy(hIcon);
    for (IconPair* pPair : {&m_iconsSearch, &m_iconsSearchThemed}) {
        if (bKeepSearchIcons && pPair == &m_iconsSearch)
            continue;
        Destroy(pPair->enabled);
        Destroy(pPair->disabled);
    }
}

void CZynDpiMetrics::ReleaseCursors()
{
    if (!m_bSystemSizingCursors) {
        DestroyCursor(m_hcurSizingHorz);
        DestroyCursor(m_hcurSizingVert);
    }
    for (HCURSOR hCursor : {m_hcurTabDrag, m_hcurTabDragOutside, m_hcurMargin, m_hcurMagnify})
        DestroyCursor(hCursor);
    m_hcurSizingHorz = m_hcurSizingVert = m_hcurHand = m_hcurSizeAll = nullptr;
    m_hcurTabDrag = m_hcurTabDragOutside = m_hcurMargin = m_hcurMagnify = nullptr;
    m_bSystemSizingCursors = FALSE;
}
