/*
 * Keeps a map from theme numbers to classes, filled by constructing ThemeRegistry objects. Looking
 * up a theme also runs its prepare function.
 */
#include "theme/ThemeRegistry.h"

#include <map>

namespace
{

struct Entry {
    CRuntimeClass* themeClass;
    void (*prepare)(int theme);
};

std::map<int, Entry>& Entries()
{
    // Created at the first call, so static objects in other source files can enter themselves in
    // whatever order they are initialised.
    static std::map<int, Entry> entries;
    return entries;
}

}

ThemeRegistry::ThemeRegistry(int theme, CRuntimeClass* themeClass, void (*prepare)(int theme))
{
    // A second entry for a number replaces the first.
    Entries()[theme] = {themeClass, prepare};
}

CRuntimeClass* ThemeRegistry::Prepare(int theme)
{
    auto entry = Entries().find(theme);
    if (entry == Entries().end())
        return nullptr;
    if (entry->second.prepare)
        entry->second.prepare(theme);
    return entry->second.themeClass;
}

CRuntimeClass* ThemeRegistry::Best()
{
    constexpr int Shaded = 3; // the flat theme before it comes nearer to those of today
    auto last = Entries().rbegin();
    // The highest number wins, except 3 when a lower one exists: 1, 2 and 3 give 2, while 3 alone
    // gives 3.
    if (last != Entries().rend() && last->first == Shaded && std::next(last) != Entries().rend())
        ++last;
    return last == Entries().rend() ? nullptr : Prepare(last->first);
}
