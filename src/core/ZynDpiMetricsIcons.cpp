#include <iterator>

#include "core/ZynDpiMetrics.h"
#include "drawing/ZynImageStrip.h"
#include "resources/drawing/Ids.h"
#include "svg/ZynSVGImage.h"
#include "theme/ZynVisualManager.h"

namespace
{

void Destroy(HICON& hIcon)
{
    if (hIcon)
        DestroyIcon(hIcon);
    hIcon = nullptr;
}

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

HICON CZynDpiMetrics::GetBuiltInIcon(std::array<HICON, 3>& icons, UINT nLargeId, UINT nSmallId, int nSize)
{
    if (nSize < Small || nSize > Medium)
        return nullptr;
    const CSize sizes[] = {m_sizeSmallIcon, m_sizeLargeIcon, m_sizeMediumIcon};
    HICON& hIcon = icons[size_t(nSize)];
    CZynSVGImage picture;
    if (!hIcon && picture.LoadById(nSize == Small ? nSmallId : nLargeId)) {
        picture.ReplaceColor(RGB(0, 0, 0), CZynVisualManager::GetInstance()->GetBarTextColor());
        hIcon = picture.ExtractIcon(sizes[nSize]);
    }
    return hIcon;
}

HICON CZynDpiMetrics::GetLinkIcon(int nSize)
{
    return GetBuiltInIcon(m_iconsLink, IDR_LINK, IDR_LINK_SMALL, nSize);
}

HICON CZynDpiMetrics::GetUserIcon(int nSize)
{
    return GetBuiltInIcon(m_iconsUser, IDR_USER, IDR_USER_SMALL, nSize);
}

HICON CZynDpiMetrics::GetToolIcon(int nSize)
{
    return GetBuiltInIcon(m_iconsTool, IDR_TOOL, IDR_TOOL_SMALL, nSize);
}

HICON CZynDpiMetrics::GetStandardIcon(UINT_PTR nId, BOOL bLarge)
{
    constexpr struct {
        UINT_PTR nId;
        int nImage;
    } Icons[] = {{32513, 1}, {32514, 6}, {32515, 4}, {32516, 5}, {32518, 2}};
    for (size_t i = 0; i < std::size(Icons); ++i) {
        if (Icons[i].nId != nId)
            continue;
        HICON& hIcon = m_iconsStandard[bLarge ? 1 : 0][i];
        if (!hIcon) {
            CZynImageStrip strip;
            strip.m_sizeImage = bLarge ? m_sizeLargeIcon : m_sizeSmallIcon;
            strip.Load(IDR_STANDARD_ICONS);
            hIcon = strip.ExtractIcon(Icons[i].nImage);
        }
        return hIcon;
    }
    return nullptr;
}

void CZynDpiMetrics::ReleaseIcons(BOOL bKeepSearchIcons)
{
    for (auto* pIcons : {&m_iconsLink, &m_iconsUser, &m_iconsTool})
        for (HICON& hIcon : *pIcons)
            Destroy(hIcon);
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
