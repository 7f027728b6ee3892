// A panel under the keyboard, and what screen readers are told of it.

#include <algorithm>

#include "app/LettersOfKey.h"
#include "core/AccessibleChildren.h"
#include "core/ZynCommonTools.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ElementLoop.h"
#include "ribbon/HostedWindows.h"
#include "ribbon/RibbonAccess.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonPaletteIcon.h"
#include "ribbon/ZynRibbonPanelMenu.h"

// --- Keyboard

CZynBaseRibbonElement* CZynRibbonPanel::GetFirstTabStop()
{
    // On a backstage page an element counts only if its rectangle overlaps that of the panel; one
    // that lies wholly outside is passed over. Other panels take the first stop found, wherever it
    // lies.
    for (CZynBaseRibbonElement* item : Each(InKeyboardOrder()))
        if (CZynBaseRibbonElement* found = item->GetFirstTabStop())
            if (CRect common; !IsBackstageViewPanel() || common.IntersectRect(m_rect, found->m_rect))
                return found;
    return nullptr;
}

CZynBaseRibbonElement* CZynRibbonPanel::GetLastTabStop()
{
    // Walks the order of GetFirstTabStop from its end, with the same backstage test. An empty
    // array starts the loop at -1 and gives null.
    const CZynRibbonElementArray& items = InKeyboardOrder();
    for (int i = int(items.GetSize()) - 1; i >= 0; i--)
        if (CZynBaseRibbonElement* found = items[i]->GetLastTabStop())
            if (CRect common; !IsBackstageViewPanel() || common.IntersectRect(m_rect, found->m_rect))
                return found;
    return nullptr;
}

// The element to which an arrow or Tab leads.
CZynBaseRibbonElement* CZynRibbonPanel::FindKeyTarget(UINT key)
{
    // Without a highlighted element, a gallery starts at its first checked item that has a
    // rectangle. The test of current keeps later checked items from replacing it.
    CZynBaseRibbonElement* current = m_pHighlighted;
    for (CZynBaseRibbonElement* item : Each(m_arElements)) // in a gallery the way begins at what is selected
        if (!current && m_pGallery && item->IsChecked() && !item->GetRect().IsRectEmpty())
            current = item;
    if (!current)
        return key == VK_TAB || key == VK_RIGHT || key == VK_DOWN ? GetFirstTabStop() : GetLastTabStop();
    CZynRibbonElementArray visible, candidates;
    CollectVisible(visible, key != VK_UP && key != VK_DOWN);
    CRect bounds = m_rect;
    // The rows of a gallery that are scrolled away lie behind its menu items: icons lead to icons first.
    const auto isIcon = [](CZynBaseRibbonElement* item) {
        return item->IsKindOf(RUNTIME_CLASS(CZynRibbonPaletteIcon));
    };
    // Arrow keys in a gallery take two passes: first the elements of the same kind as the current
    // one, then the others. From a palette icon that means icons before menu items, from a menu
    // item the reverse. Tab keeps the plain order of the visible elements.
    const BOOL sorted = m_pGallery && key != VK_TAB;
    for (int pass = 0; pass < (sorted ? 2 : 1); pass++)
        for (int i = 0; i < visible.GetSize(); i++) {
            CZynBaseRibbonElement* item = visible[i];
            if (!item->IsTabStop() || (m_bListRowsOnly && !item->m_bListRow) || // headings don't bar the way
                (sorted && (isIcon(item) == isIcon(current)) != (pass == 0)))
                continue;
            candidates.Add(item);
            // Items of a gallery can lie outside m_rect, so the bounds for the search grow to hold
            // each candidate.
            if (m_pGallery)
                bounds |= item->m_rect;
        }
    int scroll = 0;
    CZynBaseRibbonElement* target =
        CZynRibbonBar::FindNextFocusElement(key, candidates, bounds, current, FALSE, FALSE, scroll, FALSE);
    // A menu wraps round when the search finds nothing: Down, or Tab with Shift up, goes on at the
    // first stop. With m_bListRowsOnly the target stays null and OnKey reports the key as unused.
    const BOOL forth = key == VK_DOWN || (key == VK_TAB && GetKeyState(VK_SHIFT) >= 0);
    if (!target && m_bMenuMode && !m_bListRowsOnly)
        target = forth ? GetFirstTabStop() : GetLastTabStop();
    return target;
}

CZynBaseRibbonElement* CZynRibbonPanel::FindMnemonic(UINT key, BOOL& run, BOOL& handled)
{
    if (!CZynKeyboardManager::IsCharacterKey(key))
        return nullptr;
    const UINT ch = CZynKeyboardManager::TranslateKeyToChar(key);
    // A key may stand for several letters, so the mnemonic is compared with all of them; OnMenuKey
    // gets only the one translated character.
    const auto letters = LettersOfKey(key);
    for (CZynBaseRibbonElement* item : Each(m_arElements)) {
        // An element that stands before the match may take the character itself. The search then
        // ends without a target, and handled makes OnKey return TRUE at once.
        if (item->OnMenuKey(ch)) {
            handled = TRUE;
            return nullptr;
        }
        CString text = item->m_strText;
        // Works on a copy of the label, so the element's own text stays as it is.
        item->ReplaceShortcutText(text);
        const UINT mnemonic = CZynCommonTools::GetMnemonicChar(text);
        if (!mnemonic || !std::ranges::count(letters, mnemonic) || item->m_rect.IsRectEmpty())
            continue;
        // A disabled match ends the search, so a later element with the same letter doesn't run in
        // its place.
        if (item->IsDisabled())
            return nullptr;
        run = TRUE;
        return item;
    }
    return nullptr;
}

void CZynRibbonPanel::ScrollMenuTo(CZynBaseRibbonElement* target)
{
    CZynPopupMenu* menu = AfxGetSafeHwnd(m_pParentMenu) ? m_pParentMenu->GetPopupMenu() : nullptr;
    if (!menu || !menu->IsScrollable())
        return;
    CRect client;
    m_pParentMenu->GetClientRect(client);
    // Each step needs a new layout, because the loops below test the target's rectangle, which
    // would otherwise stay where it was.
    auto step = [&](int rows) {
        m_pParentMenu->m_nFirstRow += rows;
        m_pParentMenu->LayoutButtons();
    };
    // Down comes first, then up: a target higher than the client area ends with its top edge in
    // view, as far as the menu can scroll.
    while (target->m_rect.bottom > client.bottom && menu->IsScrollDownAvailable())
        step(1);
    while (target->m_rect.top < client.top && menu->IsScrollUpAvailable())
        step(-1);
    m_pParentMenu->Invalidate();
}

void CZynRibbonPanel::MoveHighlight(CZynBaseRibbonElement* element)
{
    CZynRibbonBar* bar = GetRibbonBar();
    // The handlers called below can run commands that destroy elements or this panel. Both are
    // therefore held weakly and tested again before they are used after such calls.
    const WeakRef<CZynRibbonPanel> self(this);
    const WeakRef<CZynBaseRibbonElement> target(element);
    if (const WeakRef<CZynBaseRibbonElement> old = m_pHighlighted; old && old != target) {
        if (m_bMenuMode && m_pParentMenu && bar && bar->GetKeyTipLevel() >= 0)
            bar->HideKeyTips();
        if (!self)
            return;
        // Cleared before the old element is told, so code that runs from its handlers finds
        // nothing highlighted here.
        m_pHighlighted = nullptr;
        if (old) {
            old->m_bHighlighted = old->m_bFocused = FALSE;
            old->OnHighlight(FALSE);
        }
        if (old)
            old->OnSetFocus(FALSE); // an edit may run its command
        if (old)
            old->Redraw();
        if (!self || !target)
            return;
    }
    // Screen readers get the element's place among the visible ones, counted from 1, as
    // get_accChild and OnSetAccData expect it: visible[2] is announced as child 3. The number 0
    // would mean the panel itself.
    if (SystemInfo().m_bAccessibilitySupport && AfxGetSafeHwnd(m_pParentMenu)) {
        CZynRibbonElementArray visible;
        CollectVisible(visible, TRUE);
        for (int i = 0; i < visible.GetSize(); i++)
            if (visible[i] == target)
                SystemInfo().NotifyWinEvent(EVENT_OBJECT_FOCUS, m_pParentMenu->m_hWnd, OBJID_CLIENT, i + 1);
    }
    m_pHighlighted = target;
    target->OnHighlight(TRUE);
    if (!self || !target)
        return;
    EnsurePaletteIconVisible(target, TRUE);
    // Set after OnHighlight and before OnSetFocus, so a focus handler already sees the element as
    // highlighted.
    target->m_bHighlighted = target->m_bFocused = TRUE;
    target->OnSetFocus(TRUE);
    if (!self || !target)
        return;
    ScrollMenuTo(target);
    target->Redraw();
    if (m_pParentMenu)
        m_pParentMenu->NotifyHighlightToMenu(target);
    // The calls above may have ended the panel, so self is tested once more before its owner is
    // sought.
    if (CZynBaseRibbonElement* owner = self ? GetParentMenuOwner() : nullptr)
        owner->OnHighlightMenuItem(m_pParentMenu, target);
}

// Its first item is chosen then.
static BOOL OpenMenuByKey(const WeakRef<CZynBaseRibbonElement>& element)
{
    // Opening the menu may destroy the element, hence the weak reference and the second test. Home
    // is sent, not posted, so the item is chosen before this returns; in a panel that works as a
    // menu, OnKey turns it into GetFirstTabStop.
    const BOOL open = element->ShowPopupMenu() && element && AfxGetSafeHwnd(element->GetPopupMenu());
    if (open)
        element->GetPopupMenu()->SendMessage(WM_KEYDOWN, VK_HOME);
    return open;
}

BOOL CZynRibbonPanel::RunHighlighted()
{
    // Every path returns TRUE: the key counts as used even if the highlighted element is no button
    // or is disabled.
    const WeakRef<CZynRibbonButton> button = DYNAMIC_DOWNCAST(CZynRibbonButton, m_pHighlighted);
    if (!button)
        return TRUE;
    if (m_pParentMenu)
        m_pParentMenu->KillOpenTimer();
    // Asked before the disabled state, so a disabled button with a menu still gets its
    // ShowPopupMenu call.
    if (button->HasMenu()) {
        OpenMenuByKey(button.Get());
        return TRUE;
    }
    if (button->IsDisabled())
        return TRUE;
    CZynRibbonBar* bar = GetRibbonBar();
    if (bar && bar->GetKeyTipLevel() >= 0)
        bar->HideKeyTips();
    if (!button)
        return TRUE;
    // The bar is remembered and the menu marked before the click, since afterwards neither can be
    // reached through the panel.
    const WeakRef<CZynRibbonBar> host(bar);
    if (m_pParentMenu)
        m_pParentMenu->m_bClosedByKeyboard = TRUE;
    button->OnClick(button->m_rect.TopLeft()); // the panel may be gone now
    ribbon::GiveFocusBack(host);
    return TRUE;
}

static CZynBaseRibbonElement* FindEdited(CZynRibbonPanel& panel)
{
    // GetFocus is null when no window of this thread has the focus. Without the test of focus, an
    // element that hosts no window would then match, as its handle is null too.
    const HWND focus = ::GetFocus();
    CZynRibbonElementArray visible;
    panel.CollectVisible(visible, TRUE);
    for (CZynBaseRibbonElement* item : Each(visible))
        if (focus && AfxGetSafeHwnd(item->GetHostedWindow()) == focus)
            return item;
    return nullptr;
}

BOOL CZynRibbonPanel::OnKey(UINT key)
{
    // TRUE means that the key is used up, or that the panel is gone and nothing more may be done
    // with it. A focused field comes first, then an open drop-down, then the highlighted element's
    // own handling, and only then the panel's navigation.
    if (m_arElements.IsEmpty())
        return FALSE;
    const WeakRef<CZynRibbonPanel> self(this);
    // From a field that was clicked, Tab leads to the next one, wherever the mouse is now.
    if (CZynBaseRibbonElement* edited = key == VK_TAB ? FindEdited(*this) : nullptr; edited && edited != m_pHighlighted)
        MoveHighlight(edited);
    if (!self)
        return TRUE;
    if (CZynBaseRibbonElement* dropped = key == VK_TAB ? GetDroppedDown() : nullptr;
        dropped && dropped->HasEditableText())
        dropped->ClosePopupMenu();
    // The order of the tests matters: closing the drop-down may have ended the panel, so self
    // comes before m_pHighlighted, and it is asked again because OnProcessKey can run a command.
    if (!self || (m_pHighlighted && m_pHighlighted->OnProcessKey(key)) || !self)
        return TRUE;

    CZynBaseRibbonElement* target = nullptr;
    BOOL run = FALSE, handled = FALSE;
    switch (key) {
    // Without m_bSpaceActivates there is neither a target nor a run, and the key is reported as
    // unused.
    case VK_SPACE: run = m_bSpaceActivates; break;
    case VK_RETURN: run = TRUE; break;
    case VK_HOME:
    case VK_END:
        if (m_bMenuMode)
            target = key == VK_HOME ? GetFirstTabStop() : GetLastTabStop();
        break;
    case VK_RIGHT:
        // In a menu, Right on an item with a submenu never moves to a neighbour, even if the
        // submenu is open already.
        if (m_bMenuMode && m_pHighlighted && m_pHighlighted->HasMenu()) {
            if (!m_pHighlighted->IsDroppedDown())
                OpenMenuByKey(m_pHighlighted.Get());
            return TRUE;
        }
        target = FindKeyTarget(key);
        break;
    case VK_LEFT:
        // Left closes a menu that has a parent menu. In a top menu, or on an element that keeps
        // its checked look, it moves like the other arrows.
        if (CZynPopupMenu* menu =
                m_bMenuMode && AfxGetSafeHwnd(m_pParentMenu) ? m_pParentMenu->GetPopupMenu() : nullptr;
            menu && menu->GetParentPopupMenu() && !(m_pHighlighted && m_pHighlighted->KeepsCheckedLookInMenu())) {
            menu->CloseMenu();
            return TRUE;
        }
        target = FindKeyTarget(key);
        break;
    case VK_TAB:
    case VK_UP:
    case VK_DOWN: target = FindKeyTarget(key); break;
    default:
        // Other keys are tried as mnemonics, in menus alone.
        if (m_bMenuMode)
            target = FindMnemonic(key, run, handled);
        if (handled)
            return TRUE;
    }
    // RunHighlighted works on m_pHighlighted, so the target of a mnemonic has to be highlighted
    // before it can run.
    if (target)
        MoveHighlight(target);
    if (!self)
        return TRUE;
    if (run && m_pHighlighted)
        return RunHighlighted();
    return target != nullptr;
}

// --- Screen readers. The children are the visible elements, from left to right.

BOOL CZynRibbonPanel::GetAccTestingName(CString& name)
{
    // A copy answers with the name of its source, so a name set on the original holds for its
    // copies as well.
    return m_pCopiedFrom ? m_pCopiedFrom->GetAccTestingName(name) : CZynBaseAccessibleObject::GetAccTestingName(name);
}

void CZynRibbonPanel::SetAccTestingName(const CString& name)
{
    CZynBaseAccessibleObject::SetAccTestingName(name);
    // The default button takes the panel's place when that collapses, and so carries the same
    // name.
    m_btnDefault.SetAccTestingName(name);
}

HRESULT CZynRibbonPanel::get_accParent(IDispatch** parent)
{
    if (!parent)
        return E_INVALIDARG;
    return ribbon::AnswerObject(m_pParentCategory, parent) == S_OK ? S_OK : E_INVALIDARG;
}

LONG CZynRibbonPanel::GetAccChildCount()
{
    // Collected with the same arguments as in the methods that take a child number, so valid
    // numbers run from 1 to this count.
    CZynRibbonElementArray visible;
    CollectVisible(visible, TRUE);
    return LONG(visible.GetSize());
}

HRESULT CZynRibbonPanel::get_accChild(VARIANT child, IDispatch** childObject)
{
    if (!childObject || child.vt != VT_I4)
        return E_INVALIDARG;
    *childObject = nullptr;
    // S_FALSE with a null object tells the client that the child has no object of its own and is
    // to be asked about through the panel, by its number.
    if (!(GetTopLevelFlags() & 1))
        return S_FALSE;
    CZynRibbonElementArray visible;
    CollectVisible(visible, TRUE);
    return child.lVal >= 1 && child.lVal <= visible.GetSize()
               ? ribbon::AnswerObject(visible[child.lVal - 1], childObject)
               : S_FALSE;
}

HRESULT CZynRibbonPanel::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (!left || !top || !width || !height || child.vt != VT_I4)
        return E_INVALIDARG;
    if (child.lVal == CHILDID_SELF)
        return ribbon::AnswerLocation(GetParentWnd(), m_rect, left, top, width, height);
    // Fills m_accData for this child, which replaces the data of the child asked about before. On
    // failure the output values stay unwritten.
    if (!OnSetAccData(child.lVal))
        return S_FALSE;
    *left = m_accData.m_rect.left;
    *top = m_accData.m_rect.top;
    *width = m_accData.m_rect.Width();
    *height = m_accData.m_rect.Height();
    return S_OK;
}

CZynRibbonPanel* CZynRibbonPanel::GetSibling(int step) const
{
    // A panel without a category has the index -1, and so no sibling.
    const int index = m_pParentCategory ? m_pParentCategory->GetPanelIndex(this) : -1;
    return index < 0 ? nullptr : m_pParentCategory->GetPanel(index + step);
}

HRESULT CZynRibbonPanel::accNavigate(LONG direction, VARIANT start, VARIANT* end)
{
    if (!end || start.vt != VT_I4)
        return E_INVALIDARG;
    // From the panel itself, left and right lead to the neighbouring panels. Other directions, and
    // each start from a child, move among the children.
    if (start.lVal == CHILDID_SELF && (direction == NAVDIR_LEFT || direction == NAVDIR_PREVIOUS))
        return ribbon::AnswerObject(GetSibling(-1), end);
    if (start.lVal == CHILDID_SELF && (direction == NAVDIR_RIGHT || direction == NAVDIR_NEXT))
        return ribbon::AnswerObject(GetSibling(1), end);
    return StepToChild(direction, start.lVal, GetAccChildCount(), end);
}

HRESULT CZynRibbonPanel::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    child->vt = VT_I4;
    // The panel is the answer until an element is hit, so a point between elements also gives
    // S_OK, with CHILDID_SELF.
    child->lVal = CHILDID_SELF;
    CWnd* host = GetParentWnd();
    if (!AfxGetSafeHwnd(host))
        return S_FALSE;
    CPoint point(x, y);
    host->ScreenToClient(&point);
    CZynRibbonElementArray visible;
    CollectVisible(visible, TRUE);
    for (int i = 0; i < visible.GetSize(); i++) {
        if (!visible[i]->m_rect.PtInRect(point))
            continue;
        visible[i]->SetAccData(host, m_accData);
        if ((GetTopLevelFlags() & 1) && ribbon::AnswerObject(visible[i], child) == S_OK)
            return S_OK;
        // Written again, since the failed attempt to hand out an object may have changed it. The
        // element is then named by its number.
        child->vt = VT_I4;
        child->lVal = i + 1;
        return S_OK;
    }
    return S_OK;
}

HRESULT CZynRibbonPanel::accDoDefaultAction(VARIANT child)
{
    if (child.vt != VT_I4)
        return E_INVALIDARG;
    CZynRibbonElementArray visible;
    CollectVisible(visible, TRUE);
    // CHILDID_SELF is 0 and ends here too: the panel has no action of its own.
    if (child.lVal < 1 || child.lVal > visible.GetSize())
        return S_FALSE;
    visible[child.lVal - 1]->DoDefaultAction();
    return S_OK;
}

BOOL CZynRibbonPanel::OnSetAccData(LONG child)
{
    // Cleared first, so that a failure leaves nothing of an earlier child behind.
    m_accData = CZynAccessibilityData();
    CWnd* host = GetParentWnd();
    CZynRibbonElementArray visible;
    CollectVisible(visible, TRUE);
    return child >= 1 && child <= visible.GetSize() && AfxGetSafeHwnd(host) &&
           visible[child - 1]->SetAccData(host, m_accData);
}

BOOL CZynRibbonPanel::SetAccData(CWnd*, CZynAccessibilityData& data)
{
    data = CZynAccessibilityData();
    // A name set for testing goes before the displayed one.
    if (!GetAccTestingName(data.m_strName))
        data.m_strName = GetDisplayName(TRUE);
    data.m_nRole = ROLE_SYSTEM_TOOLBAR;
    data.m_strDescription = u"Group";
    data.m_rect = m_rect;
    // m_rect is in client coordinates, and stays so in the data if there is no window to convert
    // it.
    if (CWnd* host = GetParentWnd(); AfxGetSafeHwnd(host))
        host->ClientToScreen(data.m_rect);
    return TRUE;
}
