#pragma once
// Random hands: an impatient user without a plan, who clicks, drags, types, turns the wheel and sizes windows on a
// desktop in memory. The clock is moved by hand, so a seed always does the same.

#include <functional>

namespace gallery
{

struct Hands {
    unsigned seed = 0;
    long acts = 0;
    bool isBackAndForth = false; // now and then what is changed and changed back must look as it did
    bool isHiding = false;       // now and then the program hides or disables the control where the user is
    int patience = 0; // in one of so many notices an owner destroys, empties, hides... who tells it; 0: never
    std::string ways; // a file: instead, an owner destroys once on each way through the code that tells it something
    std::string page;
    std::string pictures; // the folder for those that differ
};

// Plays with what `run` shows, in a process of its own: `run` returns when it is closed, true if it can be opened
// again. A crash, a program that no longer comes back to its user, or keys that reach nobody print the last acts. The
// result is an exit code.
int PlayAtRandom(const Hands& hands, const std::function<bool()>& run);

// Where files can't be kept out of harm's way, nobody plays.
constexpr int CantConfine = 4;

}
