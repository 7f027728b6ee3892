#pragma once
#include <vector>

// Where the items of a list went in another one, which may sort them.
class ItemPlaces
{
public:
    void Add(int place) // of the next item
    {
        if (place < int(m_places.size())) {
            for (int& before : m_places)
                before += before >= place;
        }
        m_places.push_back(place);
    }
    int Of(int item) const { return item >= 0 && item < int(m_places.size()) ? m_places[size_t(item)] : item; }

private:
    std::vector<int> m_places;
};
