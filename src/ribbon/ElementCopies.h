#pragma once
// What an element shows changes on the quick access toolbar, too.

#include <vector>

#include "ribbon/ZynRibbonBar.h"

namespace ribbon
{

// Visits the copies that stand on the ribbon bar, and those in open popups where they show it without another layout.
template <class Element, class Visit>
void ForEachCopy(const Element& original, Visit visit, BOOL withPopups = FALSE)
{
    const CZynRibbonBar* bar =
        original.HasCommand() && !original.GetOriginal() ? original.GetOwnerRibbonBar() : nullptr;
    if (!bar)
        return;
    CZynRibbonBar::Elements elements;
    bar->CollectByID(original.GetID(), elements, withPopups);
    std::vector<WeakRef<Element>> copies; // one may go while another is told
    for (INT_PTR i = 0; i < elements.GetSize(); ++i)
        if (auto* copy = dynamic_cast<Element*>(elements[i]); copy && copy->GetOriginal() == &original)
            copies.emplace_back(copy);
    for (const WeakRef<Element>& copy : copies)
        if (copy)
            visit(*copy.Get());
}

// The text after a slider or a progress bar, as its value.
template <class Element>
void SetSecondLabelOfCopies(const Element& original, LPCTSTR text, BOOL setsWidth)
{
    const auto set = [=](Element& copy) {
        copy.SetSecondLabel(text, setsWidth);
        copy.Redraw();
    };
    ForEachCopy(original, set, TRUE);
}

}
