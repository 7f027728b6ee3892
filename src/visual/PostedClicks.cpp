/*
 * Posts clicks as messages whose lParam is the bare element pointer, and pulls them out of the
 * queue when the element goes. Clicked() remembers which elements were posted, so the queue is
 * searched only for those.
 */
#include "visual/PostedClicks.h"

#include <set>
#include <vector>

#include "visual/ZynBaseVisualObject.h"

namespace
{

// Elements that a message may still name. Few are ever clicked, and most elements go without a search.
std::set<const CObject*>& Clicked()
{
    // Never deleted, so elements destroyed while the program exits still find the set.
    static auto* clicked = new std::set<const CObject*>;
    return *clicked;
}

}

void PostClick(const CZynBaseVisualObject& object, UINT message, CObject* element)
{
    CWnd* target = AfxGetSafeHwnd(object.m_pOwnerWnd) ? object.m_pOwnerWnd->GetOwner() : nullptr;
    if (AfxGetSafeHwnd(target) && target->PostMessage(message, WPARAM(object.m_nId), LPARAM(element)))
        Clicked().insert(element);
}

void TakeBackClicks(UINT message, const CObject* element)
{
    if (Clicked().erase(element))
        TakeBackPosted(message, LPARAM(element));
}

void TakeBackPosted(UINT message, LPARAM lParam)
{
    std::vector<MSG> others;
    MSG posted;
    // PeekMessage can't filter by lParam, so all of them come out. Reposting inside this loop
    // would fetch the same ones forever.
    while (::PeekMessageW(&posted, nullptr, message, message, PM_REMOVE)) {
        if (posted.lParam != lParam)
            others.push_back(posted);
    }
    for (const MSG& other : others)
        ::PostMessageW(other.hwnd, other.message, other.wParam, other.lParam);
}
