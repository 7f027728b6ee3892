/*
 * Changes the place of one key by shifting those behind it, so that the others keep their order.
 * Keys without a place and hidden ones are left out of each shift. Insert runs PlaceNewOnes first,
 * so that its shift reaches the other visible keys.
 */
#include "ribbon/RibbonPlaces.h"

#include <algorithm>

int RibbonPlaces::Get(int key) const
{
    const auto found = m_byKey.find(key);
    return found == m_byKey.end() ? None : found->second;
}

void RibbonPlaces::Shift(const Keys& keys, int from, int step)
{
    for (int key : keys)
        if (const int place = Get(key); place >= from && place != None && place != Hidden)
            m_byKey[key] = place + step;
}

void RibbonPlaces::Move(const Keys& keys, int key, int place)
{
    const int old = Get(key);
    if (old == None || old == Hidden || place < 0 || place == Hidden || place == old)
        return;
    // Closing the gap comes first, so the place counts without the key: with A, B, C at 0, 1, 2,
    // moving A to 2 gives B 0, C 1, A 2.
    Shift(keys, old + 1, -1);
    Shift(keys, place, 1);
    m_byKey[key] = place;
}

void RibbonPlaces::Insert(Keys keys, int key, int place)
{
    std::erase(keys, key);
    PlaceNewOnes(keys);
    Shift(keys, place, 1);
    m_byKey[key] = place;
}

void RibbonPlaces::Remove(const Keys& keys, int key)
{
    if (const int place = Get(key); place != None && place != Hidden)
        Shift(keys, place + 1, -1);
    m_byKey.erase(key);
}

void RibbonPlaces::Hide(const Keys& keys, int key)
{
    Remove(keys, key);
    m_byKey[key] = Hidden;
}

void RibbonPlaces::PlaceNewOnes(const Keys& keys)
{
    int next = 0;
    for (int key : keys) {
        if (Get(key) == None) {
            // With 1 at 0 and 3 at 1, a new 2 gets place 1 and 3 goes on to 2.
            Shift(keys, next, 1);
            m_byKey[key] = next;
        }
        if (const int place = Get(key); place != Hidden)
            next = place + 1;
    }
}

void RibbonPlaces::ForgetProgramOrder(const Keys& keys)
{
    int last = None;
    for (int key : keys) {
        const int place = Get(key);
        if (place == None || place == Hidden)
            continue;
        // One place out of order means a real change, and then all are kept.
        if (place <= last)
            return;
        last = place;
    }
    std::erase_if(m_byKey, [&](const auto& item) {
        return item.second != Hidden && std::ranges::find(keys, item.first) != keys.end();
    });
}
