/*
 * Keeps rows by index in pages of neighbouring slots that never overlap. Find answers from a slot,
 * and after a miss Insert fills one, adding a page at the front if no page covers the index. Trim
 * then drops pages beyond the limit, sparing those used lately. A stored row belongs to the cache
 * until its slot is released.
 */
#include "grid/ZynGridRowCache.h"

#include <algorithm>
#include <climits>

#include "grid/ZynGridCtrl.h"

BOOL CZynGridRowCache::Find(int index, CZynGridRow*& row)
{
    row = nullptr;
    for (Page& page : m_pages) {
        if (index < page.first || index >= page.first + int(page.slots.size()))
            continue;
        const Slot& slot = page.slots[size_t(index - page.first)];
        if (!slot.asked)
            return FALSE;
        page.used = true;
        row = slot.row;
        return TRUE;
    }
    return FALSE;
}

BOOL CZynGridRowCache::Insert(int index, CZynGridRow* row)
{
    if (index < 0)
        return FALSE;
    // A new page ends where others begin; most rows are asked for one after the other.
    int first = std::max(0, index - PageSize + 1);
    int end = INT_MAX;
    for (Page& page : m_pages) {
        const int pageEnd = page.first + int(page.slots.size());
        if (index >= pageEnd) {
            first = std::max(first, pageEnd);
        } else if (index < page.first) {
            end = std::min(end, page.first);
        } else {
            Slot& slot = page.slots[size_t(index - page.first)];
            // Putting the same row in again must not release it, as the slot goes on pointing to
            // it.
            if (slot.row != row)
                Release(slot);
            slot = {row, true};
            page.used = true;
            return TRUE;
        }
    }
    Page page{first, {}, true};
    // In an empty cache index 400 gives a page for 251 to 400. Index 401 then starts behind it and
    // gets 401 to 550, so reading on fills whole pages.
    page.slots.resize(size_t(std::min(PageSize, end - first)));
    page.slots[size_t(index - first)] = {row, true};
    m_pages.push_front(std::move(page));
    Trim();
    return TRUE;
}

// The oldest page goes, unless it was read since the last time.
void CZynGridRowCache::Trim()
{
    while (int(m_pages.size()) > PageLimit) {
        // A used page loses its mark and moves to the front. Each such round clears a mark, so the
        // loop ends even if all pages were used.
        if (std::exchange(m_pages.back().used, false)) {
            m_pages.splice(m_pages.begin(), m_pages, std::prev(m_pages.end()));
            continue;
        }
        Page page = std::move(m_pages.back());
        m_pages.pop_back();
        for (Slot& slot : page.slots)
            Release(slot);
    }
}

void CZynGridRowCache::Clear(int index)
{
    if (index >= 0) {
        for (Page& page : m_pages)
            if (index >= page.first && index < page.first + int(page.slots.size()))
                Release(page.slots[size_t(index - page.first)]);
        return;
    }
    for (std::list<Page> pages = std::move(m_pages); Page & page : pages)
        for (Slot& slot : page.slots)
            Release(slot);
    m_pages.clear();
}

void CZynGridRowCache::Release(Slot& slot)
{
    CZynGridRow* row = std::exchange(slot.row, nullptr);
    // The slot counts as not asked again, so the next Find returns FALSE instead of reporting a
    // refusal.
    slot.asked = false;
    if (!row)
        return;
    if (CZynGridCtrl* grid = row->GetGrid())
        grid->ReleaseRow(row);
    else
        CZynBaseAccessibleObject::ReleaseAccessibleObject(row);
}
