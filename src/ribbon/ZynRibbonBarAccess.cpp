// What screen readers see: the parts of the bar, each an object with children of its own. A flat bar answers with one
// list of all visible elements instead.
#include "core/ZynSystemInfo.h"
#include "ribbon/RibbonAccess.h"
#include "ribbon/RibbonBarParts.h"

namespace
{

// In OnSetAccData, 500001 stands for the first visible element and 500003 for the third. The base
// lies far above the numbers of the bar's own parts, which start at 1, so the two kinds of number
// can be told apart.
constexpr LONG FirstFocusChild = 500001; // with the focus, elements are known by their place in the flat list

}

// The order in which parts are added here is their numbering: GetAccChildElement, GetAccChildCount
// and accNavigate all count along this list. It is rebuilt on every call, so a number holds only
// as long as the same parts are shown. The pointers stay owned by the bar's members.
std::vector<CZynBaseAccessibleObject*> CZynRibbonBar::GetAccChildren() const
{
    std::vector<CZynBaseAccessibleObject*> children;
    // An empty rectangle counts as hidden, and null is allowed, so optional parts can be passed
    // unchecked. Parts added by a direct push_back skip this test.
    auto addShown = [&children](CZynBaseRibbonElement* element) {
        if (element && !element->GetRect().IsRectEmpty())
            children.push_back(element);
    };
    auto addItems = [&](const CZynRibbonButtonsGroup& group) {
        for (int i = 0; i < group.GetCount(); ++i)
            addShown(group.GetButton(i));
    };
    auto addCaptionButtons = [&] {
        for (const auto& button : m_captionButtons)
            addShown(button.get());
    };
    // While the backstage view is open, the tabs and panels of the bar are left out of the list
    // altogether.
    if (m_bBackstageMode) {
        children.push_back(m_pBackstageCloseButton.get());
        addCaptionButtons();
        return children;
    }
    if (IsFrameCaptionBar()) {
        addShown(m_pCaptionMDITabs);
    } else {
        addShown(m_pMainButton);
        addShown(m_pQAT.get());
        addItems(*m_pTabElements);
        children.push_back(m_pTabs.get());
        Categories list;
        GetCategoriesInOrder(list);
        for (INT_PTR i = 0; i < list.GetSize(); ++i) {
            CZynRibbonContextCaption* context = list[i]->m_pContextCaption;
            // Several categories can share one context caption. The search keeps it from being
            // listed, and numbered, once for each of them.
            if (context && IsCategoryShown(list[i]) && std::ranges::find(children, context) == children.end())
                children.push_back(context);
        }
        if (m_pActiveCategory && !IsMinimized() && IsCategoryShown(m_pActiveCategory))
            children.push_back(m_pActiveCategory);
        addItems(*m_pCaptionElements);
    }
    if (IsSearchBoxInCaption())
        addShown(m_pSearchBox);
    // The caption buttons come before the extra elements in an ordinary bar, but after them in a
    // frame caption bar.
    if (!IsFrameCaptionBar())
        addCaptionButtons();
    for (INT_PTR i = 0; i < m_arExtraElements.GetSize(); ++i)
        addShown(m_arExtraElements[i]);
    if (IsFrameCaptionBar())
        addCaptionButtons();
    return children;
}

CZynBaseAccessibleObject* CZynRibbonBar::GetAccChildElement(int index)
{
    // Numbers start at 1 because 0 is CHILDID_SELF, the bar itself. With five parts, 5 gives the
    // last one, while 0 and 6 give null.
    std::vector<CZynBaseAccessibleObject*> children = GetAccChildren();
    return index >= 1 && index <= int(children.size()) ? children[size_t(index - 1)] : nullptr;
}

// The first match wins, so the order of the tests decides where rectangles overlap. The result is
// a part of the bar, not always the innermost element: a hit on any category tab answers with
// m_pTabs as a whole.
CZynBaseAccessibleObject* CZynRibbonBar::AccHitTestElement(CPoint point)
{
    auto holds = [point](const CZynBaseRibbonElement* element) {
        return element && element->GetRect().PtInRect(point);
    };
    if (m_bBackstageMode)
        return holds(m_pBackstageCloseButton.get()) ? m_pBackstageCloseButton.get() : nullptr;
    if (holds(m_pQAT.get()))
        return m_pQAT.get();
    if (holds(m_pMainButton))
        return m_pMainButton;
    for (int i = 0; i < GetCategoryCount(); ++i)
        if (holds(&m_arCategories[i]->GetTab()))
            return m_pTabs.get();
    if (GetContextCaptionsMode())
        for (const auto& caption : m_contextCaptions)
            if (holds(caption.get()))
                return caption.get();
    if (m_pActiveCategory && !IsMinimized() && m_pActiveCategory->GetRect().PtInRect(point))
        return m_pActiveCategory;
    for (const CZynRibbonButtonsGroup* group : {m_pTabElements.get(), m_pCaptionElements.get()})
        for (int i = 0; i < group->GetCount(); ++i)
            if (holds(group->GetButton(i)))
                return group->GetButton(i);
    if (holds(m_pSearchBox))
        return m_pSearchBox;
    for (const auto& button : m_captionButtons)
        if (holds(button.get()))
            return button.get();
    for (INT_PTR i = 0; i < m_arExtraElements.GetSize(); ++i)
        if (holds(m_arExtraElements[i]))
            return m_arExtraElements[i];
    // The document tabs are not returned as one part like the others; their own HitTest decides
    // what lies under the point.
    return holds(m_pCaptionMDITabs) ? m_pCaptionMDITabs->HitTest(point) : nullptr;
}

BOOL CZynRibbonBar::OnSetAccData(long child)
{
    // The reset matters because get_accName and accLocation ignore the result of this method.
    // Without it, an unknown child would be described with the data of the one asked for before.
    m_accData = CZynAccessibilityData();
    BOOL place = child >= FirstFocusChild;
    // Focus numbers go to the flat list even when the bar shows separate parts, since
    // NotifyAccFocus counts along that list in both modes.
    if (!IsFlatAccessibility() && !place) {
        CZynBaseAccessibleObject* part = GetAccChildElement(child);
        return part && part->SetAccData(this, m_accData);
    }
    Elements elements;
    CollectVisible(elements);
    // Both kinds of number become an index from 0: 3 in a flat bar and 500003 both give 2.
    // CHILDID_SELF gives -1 and is turned down by the range check.
    LONG index = child - (place ? FirstFocusChild : 1);
    return index >= 0 && index < elements.GetSize() && elements[index]->SetAccData(this, m_accData);
}

LONG CZynRibbonBar::GetAccChildCount()
{
    if (!IsFlatAccessibility())
        return LONG(GetAccChildren().size());
    Elements elements;
    CollectVisible(elements);
    return LONG(elements.GetSize());
}

HRESULT CZynRibbonBar::get_accChild(VARIANT child, IDispatch** object)
{
    if (!object || child.vt != VT_I4)
        return E_INVALIDARG;
    *object = nullptr;
    // S_FALSE tells the client that the child has no object of its own, so it goes on asking the
    // bar about it by number.
    return IsFlatAccessibility() ? S_FALSE : ribbon::AnswerObject(GetAccChildElement(child.lVal), object);
}

HRESULT CZynRibbonBar::get_accName(VARIANT child, BSTR* name)
{
    if (!name)
        return E_INVALIDARG;
    if (child.vt == VT_I4 && child.lVal != CHILDID_SELF) {
        OnSetAccData(child.lVal);
        return AnswerUnlessEmpty(name, m_accData.m_strName);
    }
    CString text;
    (IsFrameCaptionBar() ? GetParent() : this)->GetWindowText(text);
    // A window without text gets a single blank, so the name handed out is never an empty string.
    return Answer(name, text.IsEmpty() ? CString(u" ") : text);
}

HRESULT CZynRibbonBar::get_accRole(VARIANT child, VARIANT* role)
{
    if (!role)
        return E_INVALIDARG;
    if (child.vt == VT_I4 && child.lVal != CHILDID_SELF)
        return CZynControlBar::get_accRole(child, role);
    return Answer(role, IsFrameCaptionBar() ? ROLE_SYSTEM_TITLEBAR : ROLE_SYSTEM_TOOLBAR);
}

HRESULT CZynRibbonBar::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (IsFlatAccessibility())
        return CZynControlBar::accLocation(left, top, width, height, child);
    if (!left || !top || !width || !height)
        return E_INVALIDARG;
    CRect rect;
    if (child.vt == VT_I4 && child.lVal != CHILDID_SELF) {
        OnSetAccData(child.lVal);
        // Screen coordinates are expected here, as GetWindowRect gives them for the bar itself.
        // The rectangle filled in by SetAccData is passed on without conversion.
        rect = m_accData.m_rect;
    } else {
        GetWindowRect(rect);
    }
    *left = rect.left;
    *top = rect.top;
    *width = rect.Width();
    *height = rect.Height();
    return S_OK;
}

// Moving means counting: with five children, next from 4 gives 5, and next from 5 gives 6, which
// is out of range and answers S_FALSE. Directions without a case, such as up and down, leave the
// target at 0 and end the same way.
HRESULT CZynRibbonBar::accNavigate(LONG direction, VARIANT start, VARIANT* end)
{
    if (!end || start.vt != VT_I4)
        return E_INVALIDARG;
    end->vt = VT_EMPTY;
    LONG count = GetAccChildCount(), from = start.lVal, to = 0;
    switch (direction) {
    case NAVDIR_LEFT:
    case NAVDIR_PREVIOUS: to = from - 1; break;
    case NAVDIR_RIGHT:
    case NAVDIR_NEXT: to = from + 1; break;
    // Only the bar has a first and last child at this level. For any other start, 0 forces
    // S_FALSE.
    case NAVDIR_FIRSTCHILD: to = from == CHILDID_SELF ? 1 : 0; break;
    case NAVDIR_LASTCHILD: to = from == CHILDID_SELF ? count : 0; break;
    }
    return to >= 1 && to <= count ? Answer(end, to) : S_FALSE;
}

HRESULT CZynRibbonBar::HitTestAccChild(CPoint point, VARIANT* child)
{
    if (!IsFlatAccessibility()) {
        CZynBaseAccessibleObject* part = AccHitTestElement(point);
        // The part must both fill in m_accData and be handed out as an object. If either fails,
        // the hit counts as one on the bar itself.
        if (part && part->SetAccData(this, m_accData) && ribbon::AnswerObject(part, child) == S_OK)
            return S_OK;
        return Answer(child, CHILDID_SELF);
    }
    Elements elements;
    CollectVisible(elements);
    for (int i = 0; i < int(elements.GetSize()); ++i) {
        if (!elements[i]->GetRect().PtInRect(point))
            continue;
        elements[i]->SetAccData(this, m_accData);
        // The loop counts from 0 and child numbers from 1, so the element at index 2 is reported
        // as child 3.
        return Answer(child, i + 1);
    }
    return Answer(child, CHILDID_SELF);
}

HRESULT CZynRibbonBar::accDoDefaultAction(VARIANT child)
{
    // The bar acts only for the children of a flat list. Otherwise the parts are objects that are
    // asked directly.
    if (!IsFlatAccessibility() || child.vt != VT_I4)
        return S_FALSE;
    Elements elements;
    CollectVisible(elements);
    if (child.lVal < 1 || child.lVal > elements.GetSize())
        return S_FALSE;
    elements[child.lVal - 1]->DoDefaultAction();
    return S_OK;
}

// The event carries only a number, which the client sends back in later queries. It therefore has
// to come from the same CollectVisible order that OnSetAccData uses. An element that is not
// visible raises no event.
void CZynRibbonBar::NotifyAccFocus(CZynBaseRibbonElement* element)
{
    if (!SystemInfo().m_bAccessibilitySupport || !GetSafeHwnd())
        return;
    Elements elements;
    CollectVisible(elements);
    for (int i = 0; i < int(elements.GetSize()); ++i) {
        if (elements[i] != element)
            continue;
        element->SetAccData(this, m_accData);
        // The third visible element is announced as 3 in a flat bar and as 500003 otherwise, where
        // a plain 3 would mean the third part.
        LONG child = i + (IsFlatAccessibility() ? 1 : FirstFocusChild);
        SystemInfo().NotifyWinEvent(EVENT_OBJECT_FOCUS, m_hWnd, OBJID_CLIENT, child);
        return;
    }
}
