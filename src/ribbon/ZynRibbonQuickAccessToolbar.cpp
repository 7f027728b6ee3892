/*
 * Fills the quick access toolbar with copies of ribbon elements, lays them out and describes them
 * to screen readers. The customize button is the last element throughout, and much of the code
 * relies on that. After each layout, the commands that got no room are handed to that button,
 * which offers them in a popup. That list holds pointers to the elements, so it has to be renewed
 * whenever a command is removed, as do the key tips, which go by position.
 */
#include "ribbon/ZynRibbonQuickAccessToolbar.h"

#include "core/AccessibleChildren.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/RibbonAccess.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonContextCaption.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "ribbon/ZynRibbonSeparator.h"
#include "ribbon/ZynRibbonTabsGroup.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonQuickAccessToolbar, CZynRibbonButtonsGroup)

namespace
{

constexpr int ButtonGap = 6; // between the commands and the customize button

} // namespace

// --- Commands

CZynRibbonQuickAccessCustomizeButton* CZynRibbonQuickAccessToolbar::GetCustomizeButton() const
{
    // Null if the last element is of another class. The callers check for that, as a toolbar
    // needn't have been filled yet.
    return DYNAMIC_DOWNCAST(CZynRibbonQuickAccessCustomizeButton, GetButton(GetCount() - 1));
}

BOOL CZynRibbonQuickAccessToolbar::IsCustomizeButton(const CZynBaseRibbonElement* element) const
{
    return element && element->IsKindOf(RUNTIME_CLASS(CZynRibbonQuickAccessCustomizeButton));
}

// Brings a new customize button each time, while RebuildCommands keeps the one that is there.
void CZynRibbonQuickAccessToolbar::SetCommands(CZynRibbonBar* bar, const CZynCommandIdList& commands, LPCTSTR toolTip)
{
    auto* button = new CZynRibbonQuickAccessCustomizeButton;
    button->SetToolTipText(toolTip);
    ReplaceCommands(bar, commands, button);
}

void CZynRibbonQuickAccessToolbar::RebuildCommands(const CZynCommandIdList& commands)
{
    ReplaceCommands(m_pRibbonBar, commands, nullptr);
}

void CZynRibbonQuickAccessToolbar::ReplaceCommands(CZynRibbonBar* bar, const CZynCommandIdList& commands,
                                                   CZynRibbonQuickAccessCustomizeButton* customizeButton)
{
    // Only the first commands set this way become the default; later calls and RebuildCommands
    // leave it alone. It is decided before the loop, as the state is no longer empty after the
    // first command.
    const BOOL record = customizeButton && m_defaultState.IsEmpty();
    if (!customizeButton) {
        customizeButton = GetCustomizeButton();
        if (!customizeButton)
            return;
        // Taken out of the list first, so that RemoveAll doesn't take it along with the commands.
        m_arItems.RemoveAt(GetCount() - 1);
    }
    // The list points to elements that RemoveAll is about to take away.
    customizeButton->m_arHiddenCommands.RemoveAll();
    // The list may be the toolbar's own answer, but never one of its members.
    RemoveAll();
    m_pRibbonBar = bar;

    for (POSITION position = commands.GetHeadPosition(); position;) {
        const UINT id = commands.GetNext(position);
        // Zero stands for a separator, here as in GetCommands, so a list can be read from the
        // toolbar and set again.
        if (id == 0) {
            auto* separator = new CZynRibbonSeparator(TRUE);
            separator->m_nCopyKind = QATCopy;
            separator->SetParentRibbonBar(bar);
            AddButton(separator);
            continue;
        }
        // Those that the user put into groups may go with them.
        CZynBaseRibbonElement* element = bar ? bar->FindByID(id, TRUE, TRUE, TRUE) : nullptr;
        if (!element && bar)
            element = bar->FindOriginal(id);
        CZynBaseRibbonElement* copy = element ? element->CreateQATCopy() : nullptr;
        // Commands that the bar doesn't know, or that allow no copy, are left out silently. They
        // don't enter the default state either, and neither do separators.
        if (!copy)
            continue;
        copy->SetParentRibbonBar(bar);
        copy->SetPadding(m_sizePadding); // panels may have another
        AddButton(copy);
        if (record)
            m_defaultState.AddCommand(id);
    }
    customizeButton->SetParentRibbonBar(bar);
    // Has to come last, since GetCustomizeButton looks for it there.
    AddButton(customizeButton);
    UpdateKeys();
}

// Compares the elements with the list one by one, skipping commands that the bar can't find. If 9
// is unknown, the list 5, 0, 9 matches a toolbar with command 5 and a separator. An element whose
// original is gone counts as a difference.
BOOL CZynRibbonQuickAccessToolbar::ShowsCommands(const CZynCommandIdList& commands) const
{
    int next = 0;
    for (POSITION position = commands.GetHeadPosition(); position;) {
        const UINT id = commands.GetNext(position);
        if (id != 0 && !m_pRibbonBar->FindOriginal(id))
            continue;
        const CZynBaseRibbonElement* item = next < GetCommandCount() ? m_arItems[next++] : nullptr;
        if (!item || (id == 0 ? !item->IsSeparator() : item->GetQATCommandID() != id || !item->GetOriginal()))
            return FALSE;
    }
    // Elements left over at the end of the toolbar are a difference too.
    return next == GetCommandCount();
}

void CZynRibbonQuickAccessToolbar::GetCommands(CZynCommandIdList& commands) const
{
    commands.RemoveAll();
    for (int i = 0; i < GetCount(); ++i)
        if (const UINT id = m_arItems[i]->GetQATCommandID(); m_arItems[i]->IsSeparator())
            commands.AddTail(UINT(0));
        else if (id != 0)
            commands.AddTail(id);
}

void CZynRibbonQuickAccessToolbar::GetDefaultCommands(CZynCommandIdList& commands) const
{
    commands.RemoveAll();
    for (int i = 0; i < m_defaultState.m_arCommands.GetSize(); ++i)
        if (m_defaultState.m_arVisible[i])
            commands.AddTail(m_defaultState.m_arCommands[i]);
}

void CZynRibbonQuickAccessToolbar::AddCommand(CZynBaseRibbonElement* element, int index)
{
    CZynBaseRibbonElement* copy = element->CreateQATCopy();
    if (!copy)
        return;
    copy->SetParentRibbonBar(m_pRibbonBar);
    copy->SetPadding(m_sizePadding);
    // The toolbar is being shown in a menu, so the new element has to join the state that the
    // others there already have.
    if (m_bShownInMenu) {
        copy->DestroyChildWindows();
        copy->SetShownInMenu(TRUE);
        copy->SetParentMenu(m_pParentMenu);
    }
    // With three commands and the customize button, -1 and 4 both become 3, so nothing can end up
    // behind that button.
    if (index < 0 || index >= GetCount())
        index = GetCommandCount(); // in front of the customize button
    AddButton(copy, index);
    UpdateKeys();
}

void CZynRibbonQuickAccessToolbar::RemoveCommand(const CZynBaseRibbonElement* element)
{
    // Compares command IDs and not pointers, so the original can be passed as well as its copy.
    // Only the first match is removed.
    for (int i = 0; i < GetCommandCount(); ++i)
        if (m_arItems[i]->GetQATCommandID() == element->GetQATCommandID()) {
            RemoveButton(i);
            // The hidden commands may still include the element just removed.
            UpdateHiddenCommands();
            UpdateKeys();
            return;
        }
}

void CZynRibbonQuickAccessToolbar::RemovePanelButton(const CZynRibbonPanel* panel)
{
    // Runs backwards, as removing an element shifts those behind it, which have been visited by
    // then.
    for (int i = GetCommandCount() - 1; i >= 0; --i)
        if (const auto* button = DYNAMIC_DOWNCAST(CZynRibbonDefaultPanelButton, m_arItems[i]);
            button && button->m_pPanel == panel) {
            RemoveButton(i);
            UpdateHiddenCommands();
            UpdateKeys();
        }
}

int CZynRibbonQuickAccessToolbar::RemoveCategoryCommands(const CZynRibbonCategory* category)
{
    int removed = 0;
    for (int i = GetCommandCount() - 1; i >= 0; --i)
        if (const CZynBaseRibbonElement* original = m_arItems[i]->GetOriginal();
            original && original->m_pParentCategory == category) {
            RemoveButton(i);
            ++removed;
        }
    // Once for all removed commands, and not at all if there were none.
    if (removed) {
        UpdateHiddenCommands();
        UpdateKeys();
    }
    return removed;
}

BOOL CZynRibbonQuickAccessToolbar::HasCommand(UINT id) const
{
    for (int i = 0; i < GetCommandCount(); ++i)
        if (m_arItems[i]->GetQATCommandID() == id)
            return TRUE;
    return FALSE;
}

// 1 to 9, then 09 down to 01, then 0a to 0z; what comes after that has none.
void CZynRibbonQuickAccessToolbar::UpdateKeys()
{
    for (int i = 0; i < GetCommandCount(); ++i) {
        // The 10th gets 19 - 10 = 9, thus 09, the 18th 01, the 19th 0a and the 44th 0z. Separators
        // use up a place as well. From the 45th on the empty text also clears a key from an
        // earlier position.
        const int place = i + 1;
        CString keys;
        if (place < 10)
            keys.Format(u"%d", place);
        else if (place < 19)
            keys.Format(u"0%d", 19 - place);
        else if (place < 45)
            keys.Format(u"0%c", u'a' + place - 19);
        m_arItems[i]->SetKeys(keys);
    }
}

void CZynRibbonQuickAccessToolbar::UpdateShortcutText()
{
    CZynRibbonButtonsGroup::UpdateShortcutText();
    if (CZynRibbonQuickAccessCustomizeButton* button = GetCustomizeButton()) {
        CString toolTip;
        GetUILanguageManager()->LoadString(IDS_ZYN_CUSTOMIZE_QAT, toolTip, u"Customize Quick Access Toolbar");
        button->SetToolTipText(toolTip);
    }
}

// --- Layout

int CZynRibbonQuickAccessToolbar::GetCommandsWidth() const
{
    const CZynBaseRibbonElement* last = GetButton(GetCount() - 1);
    // Includes the customize button, as that is the last element.
    return last ? last->GetRect().right - m_rect.left : 0;
}

BOOL CZynRibbonQuickAccessToolbar::IsInCaption() const
{
    return m_pRibbonBar && m_pRibbonBar->IsQuickAccessToolbarOnTop() && m_pRibbonBar->ReplacesFrameCaption();
}

CSize CZynRibbonQuickAccessToolbar::GetLargeSize(CDC* dc)
{
    const CZynDpiContextScope resolution(m_pRibbonBar);
    const BOOL labels = m_pRibbonBar && m_pRibbonBar->HasQuickAccessToolbarLabels();
    // The kind of copy decides whether the text is shown, so it is set before the base class
    // measures the elements. Commands without a text stay plain copies.
    for (int i = 0; i < GetCommandCount(); ++i)
        m_arItems[i]->m_nCopyKind = labels && !m_arItems[i]->GetText().IsEmpty() ? LabeledQATCopy : QATCopy;

    CSize size = CZynRibbonButtonsGroup::GetLargeSize(dc);
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    if (IsInCaption() && GetCommandCount() > 0)
        size.cx += std::max(ButtonGap, theme->GetQatLeftOffset());
    if (size.cy > 0 && !m_bSimplified)
        size.cy += theme->GetQatButtonSpacing(IsInCaption());
    return size;
}

void CZynRibbonQuickAccessToolbar::OnRectChanged(CDC* dc)
{
    {
        // In a width of 200 with an offset of 10, the commands are laid out in 190 and the
        // customize button then moves into the last 10. The narrowed rectangle is in force only
        // within this block, as PlaceCustomizeButton compares with the full one.
        CRect room = m_rect; // without that into which the customize button moves
        room.right = std::max(room.left, room.right - GetCustomizeButtonOffset());
        CZynValueScope<CRect> commands(m_rect, room);
        CZynRibbonButtonsGroup::OnRectChanged(dc);
    }
    UpdateHiddenCommands();
    m_rectCommands = m_rect;
    if (CZynRibbonQuickAccessCustomizeButton* button = GetCustomizeButton()) {
        // Read before the button is moved, so the gap in front of it doesn't count as part of the
        // commands.
        m_rectCommands.right = button->GetRect().left;
        if (GetCommandCount() > 0)
            PlaceCustomizeButton(dc);
    }
}

// An empty rectangle is the sign that the layout had no room for a command. Those hidden by
// customization are left out, and separators would be of no use in the popup.
void CZynRibbonQuickAccessToolbar::UpdateHiddenCommands()
{
    CZynRibbonQuickAccessCustomizeButton* button = GetCustomizeButton();
    if (!button)
        return;
    button->m_arHiddenCommands.RemoveAll();
    for (int i = 0; i < GetCommandCount(); ++i) {
        CZynBaseRibbonElement* item = m_arItems[i];
        if (item->GetRect().IsRectEmpty() && !item->IsHiddenByCustomization() && item->CanBeAddedToQAT() &&
            !item->IsSeparator())
            button->m_arHiddenCommands.Add(item);
    }
    // Otherwise its click opens the popup and the menu for customizing would be out of reach. It
    // is added last and only if there is something to show, as the button tells its role by
    // whether the list is empty.
    if (!button->m_arHiddenCommands.IsEmpty() && !m_bShownInMenu)
        button->m_arHiddenCommands.Add(button); // the way to its own menu
}

// The theme may keep it apart from the commands.
int CZynRibbonQuickAccessToolbar::GetCustomizeButtonOffset() const
{
    // IsInCaption is false without a bar, so the bar can be used after it.
    const BOOL apart = IsInCaption() && GetCommandCount() > 0 && !m_pRibbonBar->IsTabStyleMainButton();
    return apart ? Theme().GetQatLeftOffset() : 0;
}

void CZynRibbonQuickAccessToolbar::PlaceCustomizeButton(CDC* dc)
{
    CZynRibbonQuickAccessCustomizeButton* button = GetCustomizeButton();
    CRect rect = button->GetRect();
    if (rect.IsRectEmpty())
        return;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    if (IsInCaption()) {
        rect.OffsetRect(GetCustomizeButtonOffset(), 0);
        if (theme->GetQatExtraOffset() > 0) {
            rect.top -= 2;
            rect.bottom -= 1;
        }
    } else {
        // Moves only if it stays within the toolbar. With the toolbar ending at 200, a button that
        // ends at 190 moves to 196, while one that ends at 195 stays.
        if (rect.right < m_rect.right - ButtonGap)
            rect.OffsetRect(ButtonGap, 0);
        ++rect.bottom;
    }
    button->SetRect(rect);
    button->OnRectChanged(dc);
}

// --- Screen readers: its children are the elements that can be seen

CZynBaseRibbonElement* CZynRibbonQuickAccessToolbar::GetVisibleItem(LONG child) const
{
    // Children are numbered from 1, in the order of the elements visible right now. The list is
    // made anew for each question, so a number holds only until the layout changes.
    CZynRibbonElementArray elements;
    const_cast<CZynRibbonQuickAccessToolbar*>(this)->CollectVisible(elements);
    return child >= 1 && child <= elements.GetSize() ? elements[child - 1] : nullptr;
}

HRESULT CZynRibbonQuickAccessToolbar::get_accParent(IDispatch** parent)
{
    return parent ? ribbon::AnswerWindow(AfxGetSafeHwnd(m_pRibbonBar), parent) : E_INVALIDARG;
}

LONG CZynRibbonQuickAccessToolbar::GetAccChildCount()
{
    CZynRibbonElementArray elements;
    CollectVisible(elements);
    return LONG(elements.GetSize());
}

HRESULT CZynRibbonQuickAccessToolbar::get_accChild(VARIANT child, IDispatch** childObject)
{
    if (!childObject || child.vt != VT_I4)
        return E_INVALIDARG;
    *childObject = nullptr;
    // Only flat accessibility hands out objects. Otherwise S_FALSE with a null object tells the
    // client to go on asking this object with the child's number.
    if (!m_pRibbonBar || !m_pRibbonBar->IsFlatAccessibility())
        return S_FALSE;
    return ribbon::AnswerObject(GetVisibleItem(child.lVal), childObject);
}

HRESULT CZynRibbonQuickAccessToolbar::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (!left || !top || !width || !height || child.vt != VT_I4)
        return E_INVALIDARG;
    // CHILDID_SELF is zero and asks for the toolbar itself. A number without an element gets
    // S_FALSE.
    const CZynBaseRibbonElement* item = child.lVal == CHILDID_SELF ? this : GetVisibleItem(child.lVal);
    return item ? ribbon::AnswerLocation(GetParentWnd(), item->GetRect(), left, top, width, height) : S_FALSE;
}

HRESULT CZynRibbonQuickAccessToolbar::accNavigate(LONG direction, VARIANT start, VARIANT* end)
{
    if (!end || start.vt != VT_I4)
        return E_INVALIDARG;
    end->vt = VT_EMPTY;
    if (!AfxGetSafeHwnd(m_pRibbonBar))
        return S_FALSE;
    // From the toolbar itself one gets to its neighbours in the ribbon: back to the main button,
    // forward to the first visible context caption or, if there is none, to the tabs. Other moves
    // go to StepToChild.
    if (start.lVal == CHILDID_SELF && (direction == NAVDIR_LEFT || direction == NAVDIR_PREVIOUS))
        return ribbon::AnswerObject(m_pRibbonBar->GetMainButton(), end);
    if (start.lVal == CHILDID_SELF && (direction == NAVDIR_RIGHT || direction == NAVDIR_NEXT)) {
        for (int i = 0; i < m_pRibbonBar->GetCategoryCount(); ++i)
            if (CZynRibbonContextCaption* context = m_pRibbonBar->GetCategory(i)->m_pContextCaption;
                context && !context->GetRect().IsRectEmpty())
                return ribbon::AnswerObject(context, end);
        return ribbon::AnswerObject(&m_pRibbonBar->GetTabsGroup(), end);
    }
    return StepToChild(direction, start.lVal, GetAccChildCount(), end);
}

HRESULT CZynRibbonQuickAccessToolbar::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    child->vt = VT_EMPTY;
    if (!AfxGetSafeHwnd(m_pRibbonBar))
        return S_FALSE;
    CPoint point(x, y);
    // Screen readers pass screen coordinates, but the elements' rectangles are relative to the
    // bar.
    m_pRibbonBar->ScreenToClient(&point);
    CZynRibbonElementArray elements;
    CollectVisible(elements);
    for (int i = 0; i < elements.GetSize(); ++i) {
        if (!elements[i]->GetRect().PtInRect(point))
            continue;
        if (m_pRibbonBar->IsFlatAccessibility())
            return ribbon::AnswerObject(elements[i], child);
        child->vt = VT_I4;
        // The same numbering as in GetVisibleItem, which starts at 1.
        child->lVal = i + 1;
        return S_OK;
    }
    child->vt = VT_I4;
    // A point that meets no element is answered with the toolbar itself.
    child->lVal = CHILDID_SELF;
    return S_OK;
}

HRESULT CZynRibbonQuickAccessToolbar::accDoDefaultAction(VARIANT child)
{
    if (child.vt != VT_I4)
        return E_INVALIDARG;
    if (child.lVal == CHILDID_SELF)
        return S_FALSE;
    CZynBaseRibbonElement* item = GetVisibleItem(child.lVal);
    if (!item)
        return E_INVALIDARG;
    item->DoDefaultAction();
    return S_OK;
}

BOOL CZynRibbonQuickAccessToolbar::OnSetAccData(LONG child)
{
    // Reset first, so that a child that isn't found leaves no data of the one asked for before.
    m_accData = CZynAccessibilityData();
    CZynBaseRibbonElement* item = AfxGetSafeHwnd(m_pRibbonBar) ? GetVisibleItem(child) : nullptr;
    return item && item->SetAccData(m_pRibbonBar, m_accData);
}

BOOL CZynRibbonQuickAccessToolbar::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynRibbonButtonsGroup::SetAccData(parent, data);
    // A name meant for tests takes precedence. Otherwise it is the toolbar's own text, or a fixed
    // one if that is empty.
    if (!GetAccTestingName(data.m_strName)) {
        data.m_strName = m_strText.IsEmpty() ? CString(u"Quick Access Toolbar") : m_strText;
        ReplaceShortcutText(data.m_strName, FALSE, TRUE);
    }
    data.m_strValue = data.m_strName;
    data.m_nRole = ROLE_SYSTEM_TOOLBAR;
    data.m_nState = m_rect.IsRectEmpty() ? STATE_SYSTEM_INVISIBLE : 0;
    return TRUE;
}
