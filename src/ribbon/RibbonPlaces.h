#pragma once
// The order that a user gave to tabs, or to the groups of a tab: the place of each by its number. The keys that go with
// a call are the numbers of all that are there now, in the program's own order.

#include <map>
#include <vector>

class RibbonPlaces
{
public:
    using Keys = std::vector<int>;

    enum : int {
        None = -1,
        Hidden = 9999 // behind all others, whatever moves
    };

    int Get(int key) const;
    void Move(const Keys& keys, int key, int place);
    void Insert(Keys keys, int key, int place);
    void Remove(const Keys& keys, int key);
    void Hide(const Keys& keys, int key);

    // New ones stand behind the neighbour that they have in the program's own order. The others keep their place.
    void PlaceNewOnes(const Keys& keys);

    // Places that only repeat the program's own order would hold against that of its next version.
    void ForgetProgramOrder(const Keys& keys);

    std::map<int, int> m_byKey;

private:
    void Shift(const Keys& keys, int from, int step); // those from that place on
};
