#pragma once
// Looks saved one for each colour theme of a container. Whoever keeps such a list also keeps the present look and the
// index of the one that it came from, -1 for none.

#include <vector>

#include "platform/platform.h"

template <class Look>
struct CZynStateList {
    BOOL Has(int index) const { return index >= 0 && index < int(looks.size()); }

    // A copy of one look at the end; of the first where `from` is none. An empty list begins with the present look.
    int Add(int from, const Look& present)
    {
        if (looks.empty())
            looks.push_back(present);
        looks.push_back(Look(looks[Has(from) ? from : 0]));
        return int(looks.size()) - 1;
    }

    // Not the current one. Whoever keeps a later index takes one off it.
    BOOL Remove(int index, int current)
    {
        if (!Has(index) || index == current)
            return FALSE;
        looks.erase(looks.begin() + index);
        return TRUE;
    }

    void SetCount(int count, const Look& present)
    {
        if (count > 0)
            looks.resize(count, present);
    }

    // Puts the look at `index` into `present`. While a container is edited, what it held goes into its place first.
    BOOL Select(int index, int current, Look& present, BOOL saveFirst)
    {
        if (!Has(index))
            return FALSE;
        if (index == current)
            return TRUE;
        if (saveFirst)
            Save(current, present);
        present = looks[index];
        return TRUE;
    }

    void Save(int current, const Look& present)
    {
        if (Has(current))
            looks[current] = present;
    }

    std::vector<Look> looks;
};
