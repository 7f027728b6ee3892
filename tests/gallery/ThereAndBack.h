#pragma once
// What is changed and changed back must look as it did, and a full repaint must change nothing. So a program tells by
// itself, without any expected picture, where state was set once and kept, where a layout doesn't find back, and where
// the screen is stale.

#include <string>
#include <vector>

#include "support/Picture.h"

namespace gallery
{

class ThereAndBack
{
public:
    // With a folder for pictures, both of what came back otherwise are left there.
    ThereAndBack(std::string page, std::string pictures);

    // One step of the next way. Called with the program at rest, and again once it has come to rest after that. False:
    // all ways have been gone, the next call begins anew.
    bool GoOn();
    // What was changed isn't changed back yet: all may be hidden or disabled.
    bool IsAway() const { return m_leg == Return; }
    bool HasFaults() const { return m_faults > 0; }
    // All ways were gone at least once, and nothing came back otherwise.
    bool IsSound() const { return m_isComplete && !HasFaults(); }

private:
    enum Leg { Start, Settle, Look, Leave, Return, Compare };

    void CompareWith(const test::Picture& after);

    const std::string m_page, m_pictures;
    size_t m_way = 0;
    Leg m_leg = Start;
    bool m_isComplete = false;
    int m_faults = 0;
    test::Picture m_still, m_before; // what differs between them moves by itself: carets, clocks, animations
    HWND m_focus = nullptr;
    std::vector<LRESULT> m_scrolled;
};

}
