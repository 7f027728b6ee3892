/*
 * Lays out a container's visual objects with a base class that keeps its items by window handle.
 * An object's pointer travels as an HWND and must come back through ObjectOf before it is used.
 * The calculation runs in whole pixels without zoom, so rectangles are divided by the container's
 * scale ratio on the way in and multiplied by it on the way out.
 */
#include "visual/ZynVisualContainerLayout.h"

#include <algorithm>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "visual/ZynBaseVisualObject.h"
#include "visual/ZynVisualContainer.h"

namespace
{

// The items are kept by a handle; here it stands for an object.
HWND KeyOf(const CZynBaseVisualObject* object)
{
    return reinterpret_cast<HWND>(const_cast<CZynBaseVisualObject*>(object));
}

CRect ToPixels(const CZynRect& rect, const CZynSize& zoom)
{
    // Each edge is rounded by itself: with a zoom of 2, edges at 15 and 40 become 8 and 20.
    return {int(std::lround(rect.left / zoom.cx)), int(std::lround(rect.top / zoom.cy)),
            int(std::lround(rect.right / zoom.cx)), int(std::lround(rect.bottom / zoom.cy))};
}

}

CZynVisualContainerLayout::CZynVisualContainerLayout(CZynVisualContainer* container) : m_pContainer(container)
{
    // GetOwnerDPI reads m_pContainer, which the initializer has set by now.
    m_nCreationDpi = m_nDpi = CZynVisualContainerLayout::GetOwnerDPI();
}

BOOL CZynVisualContainerLayout::AddObject(CZynBaseVisualObject* object, int moveType, int sizeType,
                                          const POINT* movePercent, const POINT* sizePercent)
{
    if (!object || object->m_pContainer != m_pContainer)
        return FALSE;
    Item item;
    item.hWnd = KeyOf(object);
    item.moveType = moveType;
    item.sizeType = sizeType;
    if (movePercent)
        item.movePercent = *movePercent;
    if (sizePercent)
        item.sizePercent = *sizePercent;
    return InsertItem(item);
}

void CZynVisualContainerLayout::RemoveObject(CZynBaseVisualObject* object)
{
    RemoveItem(KeyOf(object));
}

void CZynVisualContainerLayout::UpdateObject(CZynBaseVisualObject* object)
{
    if (Item* item = FindItem(KeyOf(object)))
        PrepareItem(*item);
}

CZynBaseVisualObject* CZynVisualContainerLayout::ObjectOf(HWND key) const
{
    auto* object = reinterpret_cast<CZynBaseVisualObject*>(key);
    // A key left over from an object that has gone is not in the container's list and gives null.
    return m_pContainer->IndexOf(object) >= 0 ? object : nullptr;
}

UINT CZynVisualContainerLayout::GetOwnerDPI() const
{
    const CWnd* owner = m_pContainer->m_pOwnerWnd;
    return AfxGetSafeHwnd(owner) ? CZynCommonTools::GetDpiForWindow(owner) : CZynCommonTools::GetSystemDpi();
}

// Objects never get nearer to one another than in the smallest size.
void CZynVisualContainerLayout::GetHostRect(CRect& rect)
{
    rect = m_pContainer->m_rect;
    // A container 300 wide with a least width of 400 is laid out as if it were 400 wide.
    const CSize least = GetMinSize();
    rect.right = std::max<LONG>(rect.right, rect.left + least.cx);
    rect.bottom = std::max<LONG>(rect.bottom, rect.top + least.cy);
}

// Without the zoom, which the layout doesn't know.
CRect CZynVisualContainerLayout::GetItemWindowRect(HWND key)
{
    const CZynBaseVisualObject* object = ObjectOf(key);
    return object ? ToPixels(object->m_rect, m_pContainer->m_szScaleRatio) : CRect(0, 0, 0, 0);
}

void CZynVisualContainerLayout::AdjustLayout()
{
    if (!IsEnabled() || m_pContainer->m_rect.Size().IsEmpty())
        return;
    // The braces below fill a CZynRect as left, right, top, bottom, unlike a CRect.
    const CZynSize zoom = m_pContainer->m_szScaleRatio;
    for (const Item& item : GetItems()) {
        // An object at 10.4 reads as pixel 10; if the layout also says 10, SetRect isn't called
        // and the .4 survives.
        CRect rect;
        CZynBaseVisualObject* object = ObjectOf(item.hWnd);
        // Both flags together say that the item neither moves nor changes its size.
        if (!object || CalcItemRect(item, rect) == (SWP_NOSIZE | SWP_NOMOVE))
            continue;
        // Parts of pixels stay where nothing moves.
        if (rect != GetItemWindowRect(item.hWnd))
            object->SetRect({rect.left * zoom.cx, rect.right * zoom.cx, rect.top * zoom.cy, rect.bottom * zoom.cy});
    }
}
