#pragma once
// The rows that a grid in virtual mode has asked for last, in pages. They are the cache's.

#include <list>
#include <vector>

#include "platform/platform.h"

class CZynGridRow;

class CZynGridRowCache
{
public:
    static constexpr int PageSize = 150;
    static constexpr int PageLimit = 5;

    ~CZynGridRowCache() { Clear(); }

    BOOL Find(int index, CZynGridRow*& row); // FALSE: not asked for yet; a null row: the owner has refused
    BOOL Insert(int index, CZynGridRow* row);
    void Clear(int index = -1); // -1: all

    // Every row there is; null where the owner has refused.
    template <class Function>
    void ForEach(Function function) const
    {
        for (const Page& page : m_pages)
            for (const Slot& slot : page.slots)
                if (slot.row)
                    function(slot.row);
    }
    int GetPageCount() const { return int(m_pages.size()); }

private:
    struct Slot {
        CZynGridRow* row = nullptr;
        bool asked = false;
    };
    struct Page {
        int first;
        std::vector<Slot> slots;
        bool used;
    };

    void Trim();
    static void Release(Slot& slot);

    std::list<Page> m_pages; // the newest first
};
