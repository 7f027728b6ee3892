#include <iterator>

#include "core/ZynDpiMetrics.h"
#include "core/ZynThemeAnswers.h"
#include "drawing/ZynImageStrip.h"
#include "resources/drawing/Ids.h"
#include "svg/ZynSVGImage.h"

namespace
{

void Destroy(HICON& icon)
{
    if (icon)
        DestroyIcon(icon);
    icon = nullptr;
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

HICON CZynDpiMetrics::GetBuiltInIcon(std::array<HICON, 3>& icons, UINT largeId, UINT smallId, int size)
{
    if (size < Small || size > Medium)
        return nullptr;
    const CSize sizes[] = {m_sizeSmallIcon, m_sizeLargeIcon, m_sizeMediumIcon};
    HICON& icon = icons[size_t(size)];
    CZynSVGImage picture;
    if (!icon && picture.LoadById(size == Small ? smallId : largeId)) {
        picture.ReplaceColor(RGB(0, 0, 0), CZynThemeAnswers::Current().GetBarTextColor());
        icon = picture.ExtractIcon(sizes[size]);
    }
    return icon;
}

HICON CZynDpiMetrics::GetLinkIcon(int size)
{
    return GetBuiltInIcon(m_iconsLink, IDR_LINK, IDR_LINK_SMALL, size);
}

HICON CZynDpiMetrics::GetUserIcon(int size)
{
    return GetBuiltInIcon(m_iconsUser, IDR_USER, IDR_USER_SMALL, size);
}

HICON CZynDpiMetrics::GetToolIcon(int size)
{
    return GetBuiltInIcon(m_iconsTool, IDR_TOOL, IDR_TOOL_SMALL, size);
}

HICON CZynDpiMetrics::GetStandardIcon(UINT_PTR id, BOOL large)
{
    constexpr struct {
        UINT_PTR id;
        int image;
    } Icons[] = {{32513, 1}, {32514, 6}, {32515, 4}, {32516, 5}, {32518, 2}};
    for (size_t i = 0; i < std::size(Icons); ++i) {
        if (Icons[i].id != id)
            continue;
        HICON& icon = m_iconsStandard[large ? 1 : 0][i];
        if (!icon) {
            CZynImageStrip strip;
            strip.m_sizeImage = large ? m_sizeLargeIcon : m_sizeSmallIcon;
            strip.Load(IDR_STANDARD_ICONS);
            icon = strip.ExtractIcon(Icons[i].image);
        }
        return icon;
    }
    return nullptr;
}

void CZynDpiMetrics::ReleaseIcons(BOOL keepSearchIcons)
{
    for (auto* iconList : {&m_iconsLink, &m_iconsUser, &m_iconsTool})
        for (HICON& icon : *iconList)
            Destroy(icon);
    for (auto& icons : m_iconsStandard)
        for (HICON& icon : icons)
            Destroy(icon);
    for (IconPair* pair : {&m_iconsSearch, &m_iconsSearchThemed}) {
        if (keepSearchIcons && pair == &m_iconsSearch)
            continue;
        Destroy(pair->enabled);
        Destroy(pair->disabled);
    }
}

void CZynDpiMetrics::ReleaseCursors()
{
    if (!m_bSystemSizingCursors) {
        DestroyCursor(m_hcurSizingHorz);
        DestroyCursor(m_hcurSizingVert);
    }
    for (HCURSOR cursor : {m_hcurTabDrag, m_hcurTabDragOutside, m_hcurMargin, m_hcurMagnify})
        DestroyCursor(cursor);
    m_hcurSizingHorz = m_hcurSizingVert = m_hcurHand = m_hcurSizeAll = nullptr;
    m_hcurTabDrag = m_hcurTabDragOutside = m_hcurMargin = m_hcurMagnify = nullptr;
    m_bSystemSizingCursors = FALSE;
}
