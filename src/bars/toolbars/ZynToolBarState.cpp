// What a toolbar remembers from one run of the program to the next.
#include <algorithm>
#include <map>
#include <memory>
#include <set>
#include <utility>
#include <vector>

#include "app/ZynWorkspace.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "core/ZynRegistry.h"
#include "core/ZynResourceScope.h"
#include "core/ZynUILanguageManager.h"
#include "frames/ZynLibraryFrame.h"
#include "resources/bars/Ids.h"

namespace
{
void DeleteAll(CObList& buttons)
{
    while (!buttons.IsEmpty())
        delete buttons.RemoveHead();
}

void MoveButtons(CObList& from, CObList& to)
{
    while (!from.IsEmpty())
        to.AddTail(from.RemoveHead());
}

// Buttons that are not handed on.
struct ButtonList {
    ~ButtonList() { DeleteAll(m_buttons); }
    CObList m_buttons;
};

// Null for a class that can't be made by name.
std::unique_ptr<CZynToolbarButton> Copy(const CZynToolbarButton& button)
{
    std::unique_ptr<CZynToolbarButton> copy(
        static_cast<CZynToolbarButton*>(const_cast<CRuntimeClass*>(button.GetRuntimeClass())->CreateObject()));
    if (copy)
        copy->CopyFrom(button);
    return copy;
}

// Where a class can't be stored, a plain button is, as the command finds the program's own button again. This style
// tells it from one that the user put there.
constexpr UINT StandIn = 0x40000000;

CZynToolbarButton* GetStandIn(CZynToolbarButton* button, ButtonList& standIns)
{
    if (button->IsSerializable() || !button->HasCommand())
        return button;
    auto* standIn = new CZynToolbarButton;
    standIn->CopyFrom(*button);
    standIn->m_nStyle |= StandIn;
    standIns.m_buttons.AddTail(standIn);
    return standIn;
}

CZynToolbarButton* FindCommand(const CObList& buttons, UINT command)
{
    for (POSITION pos = buttons.GetHeadPosition(); pos;) {
        auto* button = static_cast<CZynToolbarButton*>(buttons.GetNext(pos));
        if (button->m_nID == command)
            return button;
    }
    return nullptr;
}

// The user may have moved it from another bar, or this one may hold what other settings made of it.
std::unique_ptr<CZynToolbarButton> MakeOwnButton(const CZynToolBar& bar, UINT command)
{
    std::vector<const CObList*> places = {&bar.m_Buttons, &bar.m_OrigResetButtons};
    for (POSITION pos = CZynToolBar::GetAllToolbars().GetHeadPosition(); pos;) {
        const auto* other = static_cast<CZynToolBar*>(CZynToolBar::GetAllToolbars().GetNext(pos));
        places.insert(places.end(), {&other->m_Buttons, &other->m_OrigResetButtons});
    }
    for (const CObList* buttons : places) {
        const CZynToolbarButton* button = FindCommand(*buttons, command);
        if (auto copy = button && !button->IsSerializable() ? Copy(*button) : nullptr)
            return copy;
    }
    return nullptr;
}

// What the user chose for a button.
void CopyLook(const CZynToolbarButton& from, CZynToolbarButton& to)
{
    to.m_strText = from.m_strText;
    to.m_bVisible = from.m_bVisible;
    if (from.GetImage() < 0) // it may draw itself
        return;
    to.m_bText = from.m_bText;
    to.m_bImage = from.m_bImage;
    to.m_bUserButton = from.m_bUserButton;
    to.m_nUserImage = from.m_nUserImage;
    if (to.m_nImage < 0)
        to.m_nImage = from.m_nImage;
}

// Those without a command have nothing by which they would be found again.
void CopyButtons(const CObList& buttons, CObList& copies, BOOL fieldsOnly = FALSE)
{
    for (POSITION pos = buttons.GetHeadPosition(); pos;) {
        const auto* button = static_cast<CZynToolbarButton*>(buttons.GetNext(pos));
        const BOOL isWanted = !fieldsOnly || button->GetRuntimeClass() != RUNTIME_CLASS(CZynToolbarButton);
        if (auto copy = isWanted && button->HasCommand() ? Copy(*button) : nullptr)
            copies.AddTail(copy.release());
    }
}

BOOL IsOfSameClass(const CZynToolbarButton& last, const CZynToolbarButton& now)
{
    return last.m_nStyle & StandIn ? !now.IsSerializable() : last.GetRuntimeClass() == now.GetRuntimeClass();
}

// Where this version of the program has a field, an older one may have had a button or another field, and a new one
// came as a plain button. Where the last version had it too, the user wants the plain button.
void RestoreFields(CZynToolBar& bar, const CObList& fields, const CObList& last)
{
    for (POSITION pos = fields.GetHeadPosition(); pos;) {
        auto* field = static_cast<CZynToolbarButton*>(fields.GetNext(pos));
        const CZynToolbarButton* stored = bar.FindButton(field->m_nID);
        const CZynToolbarButton* lastField = FindCommand(last, field->m_nID);
        BOOL isRight = !stored || (lastField && IsOfSameClass(*lastField, *field));
        for (int i = bar.CommandToIndex(field->m_nID); i >= 0 && !isRight; i = bar.CommandToIndex(field->m_nID, i + 1))
            isRight = bar.GetButton(i)->GetRuntimeClass() == field->GetRuntimeClass();
        if (isRight)
            continue;
        field->m_bVisible = stored->m_bVisible;
        bar.ReplaceButton(field->m_nID, *field);
    }
}

// Lists and menus.
BOOL OfferTheSame(const CZynToolbarButton& one, const CZynToolbarButton& other)
{
    const auto* combo = DYNAMIC_DOWNCAST(CZynToolbarComboBoxButton, &one);
    const auto* otherCombo = DYNAMIC_DOWNCAST(CZynToolbarComboBoxButton, &other);
    if (combo && otherCombo) {
        BOOL same = combo->GetCount() == otherCombo->GetCount();
        for (int i = 0; same && i < combo->GetCount(); i++)
            same = CString(combo->GetItem(i)) == otherCombo->GetItem(i);
        return same;
    }
    const auto* menu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, &one);
    const auto* otherMenu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, &other);
    if (!menu || !otherMenu)
        return TRUE;
    if (!menu->CompareWith(*otherMenu))
        return FALSE;
    for (POSITION pos = menu->GetItems().GetHeadPosition(), at = otherMenu->GetItems().GetHeadPosition(); pos && at;) {
        const auto* item = static_cast<CZynToolbarButton*>(menu->GetItems().GetNext(pos));
        const auto* otherItem = static_cast<CZynToolbarButton*>(otherMenu->GetItems().GetNext(at));
        if (item->m_strText != otherItem->m_strText || !OfferTheSame(*item, *otherItem))
            return FALSE;
    }
    return TRUE;
}

// Items that the user hasn't renamed are named as in this version of the program, or in its present language.
void TakeTexts(CZynToolbarButton& stored, const CZynToolbarButton& last, const CZynToolbarButton& now)
{
    if (stored.m_strText == last.m_strText)
        stored.m_strText = now.m_strText;
    const auto* menu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, &stored);
    const auto* lastMenu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, &last);
    const auto* menuNow = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, &now);
    if (!menu || !lastMenu || !menuNow || !menu->CompareWith(*lastMenu) || !menuNow->CompareWith(*lastMenu))
        return;
    POSITION pos = menu->GetItems().GetHeadPosition(), posLast = lastMenu->GetItems().GetHeadPosition();
    for (POSITION posNow = menuNow->GetItems().GetHeadPosition(); pos && posLast && posNow;)
        TakeTexts(*static_cast<CZynToolbarButton*>(menu->GetItems().GetNext(pos)),
                  *static_cast<CZynToolbarButton*>(lastMenu->GetItems().GetNext(posLast)),
                  *static_cast<CZynToolbarButton*>(menuNow->GetItems().GetNext(posNow)));
}

const CZynToolbarButton* FindItem(const CZynToolbarMenuButton& menu, const CZynToolbarButton& wanted)
{
    for (POSITION pos = menu.GetItems().GetHeadPosition(); pos;) {
        const auto* item = static_cast<CZynToolbarButton*>(menu.GetItems().GetNext(pos));
        if (item->m_nID == wanted.m_nID && (item->HasCommand() || item->m_strText == wanted.m_strText))
            return item;
    }
    return nullptr;
}

// From the items of the last version to those of now. Submenus, which have no command, may be named in another
// language, but hold the same.
std::map<const CZynToolbarButton*, const CZynToolbarButton*> PairItems(const CZynToolbarMenuButton& last,
                                                                       const CZynToolbarMenuButton& now)
{
    std::map<const CZynToolbarButton*, const CZynToolbarButton*> pairs;
    std::set<const CZynToolbarButton*> taken;
    const auto itemsLast = ObjectsOf<CZynToolbarButton>(last.GetItems());
    for (const CZynToolbarButton* item : itemsLast)
        taken.insert(pairs[item] = FindItem(now, *item));
    for (const CZynToolbarButton* item : itemsLast) {
        for (const CZynToolbarButton* itemNow : ObjectsOf<CZynToolbarButton>(now.GetItems())) {
            if (!pairs[item] && !item->HasCommand() && item->CompareWith(*itemNow) && taken.insert(itemNow).second)
                pairs[item] = itemNow;
        }
    }
    return pairs;
}

// A menu that the user has arranged stays so, but gets the items that are new, and loses those that are gone.
void MergeMenu(CZynToolbarMenuButton& stored, const CZynToolbarMenuButton& last, const CZynToolbarMenuButton& now)
{
    CObList items;
    const auto pairs = PairItems(last, now);
    for (POSITION pos = stored.GetItems().GetHeadPosition(); pos;) {
        const auto* item = static_cast<CZynToolbarButton*>(stored.GetItems().GetNext(pos));
        const CZynToolbarButton* itemLast = FindItem(last, *item);
        const CZynToolbarButton* itemNow = itemLast ? pairs.at(itemLast) : FindItem(now, *item);
        auto copy = itemLast && !itemNow ? nullptr : Copy(*item);
        if (!copy)
            continue;
        if (itemLast && copy->m_strText == itemLast->m_strText)
            copy->m_strText = itemNow->m_strText;
        auto* menu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, copy.get());
        const auto* menuLast = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, itemLast);
        const auto* menuNow = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, itemNow);
        if (menu && menuLast && menuNow)
            MergeMenu(*menu, *menuLast, *menuNow);
        items.AddTail(copy.release());
    }
    int index = 0;
    for (POSITION pos = now.GetItems().GetHeadPosition(); pos; index++) {
        const auto* item = static_cast<CZynToolbarButton*>(now.GetItems().GetNext(pos));
        const BOOL wasThere = std::ranges::any_of(pairs, [item](const auto& pair) { return pair.second == item; });
        auto copy = wasThere || FindItem(last, *item) || FindItem(stored, *item) ? nullptr : Copy(*item);
        if (!copy)
            continue;
        if (const POSITION place = items.FindIndex(index))
            items.InsertBefore(place, copy.release());
        else
            items.AddTail(copy.release());
    }
    stored.RemoveAllItems();
    while (!items.IsEmpty())
        stored.AddItem(static_cast<CZynToolbarButton*>(items.RemoveHead()));
}

// Texts, and what lists and menus offer, are stored, as they may have been changed while the program ran. Where they
// had not, and this version of the program has others, or another language, those hold.
void UpdateButtons(CZynToolBar& bar, const CZynToolbarButton& last, const CZynToolbarButton& now)
{
    const BOOL offersOther = !OfferTheSame(last, now);
    if (!offersOther && last.m_strText == now.m_strText && last.m_bText == now.m_bText && last.m_bImage == now.m_bImage)
        return;
    for (int i = bar.CommandToIndex(now.m_nID); i >= 0; i = bar.CommandToIndex(now.m_nID, i + 1)) {
        CZynToolbarButton* stored = bar.GetButton(i);
        if (stored->GetRuntimeClass() != now.GetRuntimeClass())
            continue;
        const BOOL isReplaced = offersOther && OfferTheSame(*stored, last);
        const BOOL hadLook = stored->m_bText == last.m_bText && stored->m_bImage == last.m_bImage;
        TakeTexts(*stored, last, now);
        if (hadLook && !stored->m_bUserButton && stored->GetImage() >= 0 && now.GetImage() >= 0) {
            stored->m_bText = now.m_bText;
            stored->m_bImage = now.m_bImage;
        }
        if (auto* menu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, stored); menu && offersOther && !isReplaced)
            MergeMenu(*menu, static_cast<const CZynToolbarMenuButton&>(last),
                      static_cast<const CZynToolbarMenuButton&>(now));
        std::unique_ptr<CZynToolbarButton> button = isReplaced ? Copy(now) : nullptr;
        if (!button)
            continue;
        CopyLook(*stored, *button);
        if (auto* combo = DYNAMIC_DOWNCAST(CZynToolbarComboBoxButton, button.get())) {
            const CString text = static_cast<CZynToolbarComboBoxButton*>(stored)->GetCurrentText();
            if (!combo->SelectItem(text) && (combo->m_dwStyle & CBS_DROPDOWNLIST) != CBS_DROPDOWNLIST)
                combo->SetText(text);
        }
        if (bar.InsertButtonObject(button.get(), i) < 0)
            continue;
        button.release();
        bar.RemoveButton(i + 1);
    }
}

// Buttons of a list give way to others of the same commands.
void TakeDefinitions(CObList& list, CObList& others, CZynToolBar* updated = nullptr)
{
    for (POSITION pos = list.GetHeadPosition(); pos;) {
        const POSITION place = pos;
        auto* last = static_cast<CZynToolbarButton*>(list.GetNext(pos));
        CZynToolbarButton* now = FindCommand(others, last->m_nID);
        if (!now)
            continue;
        if (updated && IsOfSameClass(*last, *now))
            UpdateButtons(*updated, *last, *now);
        others.RemoveAt(others.Find(now));
        list.SetAt(place, now);
        delete last;
    }
}

// What can't be stored is found again among the definitions, on whichever bar it stands by then.
void KeepOwnButtons(CObList& from, CObList& definitions)
{
    for (POSITION pos = from.GetHeadPosition(); pos;) {
        const POSITION place = pos;
        auto* button = static_cast<CZynToolbarButton*>(from.GetNext(pos));
        if (button->IsSerializable() || !button->HasCommand())
            continue;
        from.RemoveAt(place);
        definitions.AddTail(button);
    }
}

// Of a command, or of a menu that opens; those have no number of their own, but items and a text.
CZynToolbarButton* FindStored(const CZynToolBar& bar, const CZynToolbarButton& last)
{
    CZynToolbarButton* best = nullptr;
    int bestLikeness = last.HasCommand() ? -1 : 0;
    for (POSITION pos = bar.m_Buttons.GetHeadPosition(); pos;) {
        auto* button = static_cast<CZynToolbarButton*>(bar.m_Buttons.GetNext(pos));
        if (button->m_nID != last.m_nID)
            continue;
        const int likeness = (button->CompareWith(last) ? 2 : 0) + (button->m_strText == last.m_strText ? 1 : 0);
        if (likeness > bestLikeness) {
            best = button;
            bestLikeness = likeness;
        }
    }
    return best;
}

bool IsSameItem(const CZynToolbarButton& one, const CZynToolbarButton& other)
{
    return one.m_nID == other.m_nID && (one.HasCommand() || one.m_nID == 0 || one.CompareWith(other));
}

// The customize button belongs to neither.
std::vector<CZynToolbarButton*> GetArrangedButtons(const CZynToolBar& bar)
{
    std::vector<CZynToolbarButton*> buttons = ObjectsOf<CZynToolbarButton>(bar.m_Buttons);
    std::erase(buttons, bar.m_pCustomizeButton);
    return buttons;
}

// The user has added, removed and moved nothing.
bool IsAsDefined(const CZynToolBar& bar, const CObList& defined)
{
    return std::ranges::equal(GetArrangedButtons(bar), ObjectsOf<CZynToolbarButton>(defined),
                              [](const auto* one, const auto* other) { return IsSameItem(*one, *other); });
}

void TakeOrder(CZynToolBar& bar, const CObList& defined)
{
    std::vector<CZynToolbarButton*> buttons = GetArrangedButtons(bar);
    std::vector<int> missing; // separators
    int count = 0;
    bar.m_Buttons.RemoveAll();
    for (const auto* wanted : ObjectsOf<CZynToolbarButton>(defined)) {
        const auto found = std::ranges::find_if(buttons, [&](auto* button) { return IsSameItem(*button, *wanted); });
        if (found != buttons.end()) {
            bar.m_Buttons.AddTail(*found);
            buttons.erase(found);
        } else if (wanted->m_nID == 0) {
            missing.push_back(count);
        } else {
            continue;
        }
        count++;
    }
    for (CZynToolbarButton* button : buttons)
        bar.m_Buttons.AddTail(button);
    if (bar.m_pCustomizeButton)
        bar.m_Buttons.AddTail(bar.m_pCustomizeButton);
    for (CZynToolbarButton* button : buttons)
        if (button->m_nID == 0)
            bar.RemoveButton(bar.ButtonToIndex(button));
    for (int index : missing)
        bar.InsertSeparator(index);
}

// As the menus of the program name it, from where users take it; with its mnemonic.
CString GetCommandName(const CZynToolBar& bar, UINT command)
{
    char16_t text[256]{};
    if (const CFrameWnd* frame = bar.GetSafeHwnd() ? bar.GetTopLevelFrame() : nullptr)
        ::GetMenuStringW(frame->m_hMenuDefault, command, text, int(std::size(text)), MF_BYCOMMAND);
    const CString name = CString(text).SpanExcluding(u"\t");
    return name.IsEmpty() ? CZynCommonTools::LoadTooltipText(command) : name;
}

CString WithoutMnemonic(CString text)
{
    text.Remove(u'&');
    return text;
}

void SaveCommandNames(const CZynToolBar& bar, CZynRegistry& registry)
{
    CStringArray names;
    for (POSITION pos = bar.m_Buttons.GetHeadPosition(); pos;) {
        const auto* button = static_cast<CZynToolbarButton*>(bar.m_Buttons.GetNext(pos));
        if (!button->HasCommand() || button->m_strText.IsEmpty())
            continue;
        CString name;
        name.Format(u"%u ", button->m_nID);
        names.Add(name + GetCommandName(bar, button->m_nID));
    }
    registry.Write(u"CommandNames", names);
}

// The program may speak another language now. Names that the user gave stay, and those of buttons that the program put
// on the bar itself.
void FollowCommandNames(CZynToolBar& bar, CZynRegistry& registry, const std::set<UINT>& program)
{
    CStringArray names;
    registry.Read(u"CommandNames", names);
    for (INT_PTR i = 0; i < names.GetSize(); i++) {
        const UINT command = UINT(_wtoi(names[i]));
        const CString last = names[i].Mid(names[i].Find(u' ') + 1), now = GetCommandName(bar, command);
        if (now.IsEmpty() || now == last || program.contains(command))
            continue;
        for (int k = bar.CommandToIndex(command); k >= 0; k = bar.CommandToIndex(command, k + 1)) {
            CString& text = bar.GetButton(k)->m_strText;
            if (WithoutMnemonic(text) == WithoutMnemonic(last))
                text = text.Find(u'&') < 0 ? WithoutMnemonic(now) : now;
        }
    }
}

constexpr LPCTSTR StateName = u"ZylToolBar", ButtonsValue = u"Buttons";

bool KeepsOriginalItems()
{
    const CZynWorkspace* workspace = GetWorkspace();
    return workspace && workspace->m_bResourceSmartUpdate;
}
}

// A broken stream throws and leaves the bar as it was.
void CZynToolBar::Serialize(CArchive& archive)
{
    CZynBaseToolBar::Serialize(archive);
    if (m_bLocked)
        return;
    if (archive.IsStoring()) {
        CObList stored;
        ButtonList standIns;
        for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) {
            if (auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos)); button->CanBeDragged())
                stored.AddTail(GetStandIn(button, standIns));
        }
        // Labels that nobody has written are those of the next run's language.
        std::vector<std::pair<CZynToolbarButton*, CString>> labels;
        for (POSITION pos = m_bTextLabels ? stored.GetHeadPosition() : nullptr; pos;) {
            auto* button = static_cast<CZynToolbarButton*>(stored.GetNext(pos));
            CString label;
            if (!button->m_bText && FindCommand(m_OrigButtons, button->m_nID) && GetCommandTip(button->m_nID, label) &&
                button->m_strText == label)
                labels.emplace_back(button, std::exchange(button->m_strText, CString()));
        }
        stored.Serialize(archive);
        for (auto& [button, label] : labels)
            button->m_strText = label;
        CString name;
        if (GetSafeHwnd())
            GetWindowText(name);
        archive << m_bTextLabels << name << m_nMRUWidth;
        return;
    }

    constexpr int versionWithLength = 0x60200;
    ButtonList read;
    BOOL textLabels;
    CString name;
    int length = m_nMRUWidth;
    CZynToolbarButton::ReadList(archive, read.m_buttons);
    archive >> textLabels >> name;
    const CZynWorkspace* workspace = GetWorkspace();
    if (!workspace || workspace->GetDataVersion() == -1 || workspace->GetDataVersion() >= versionWithLength)
        archive >> length;

    for (POSITION pos = read.m_buttons.GetHeadPosition(); pos;) {
        const POSITION place = pos;
        auto* button = static_cast<CZynToolbarButton*>(read.m_buttons.GetNext(pos));
        const CZynToolbarButton* program = button->HasCommand() ? FindButton(button->m_nID) : nullptr;
        if (button->m_nStyle & StandIn) {
            if (auto own = MakeOwnButton(*this, button->m_nID)) { // else maybe in the next run
                button->m_nStyle &= ~StandIn;
                CopyLook(*button, *own);
                read.m_buttons.SetAt(place, own.get());
                delete std::exchange(button, own.release());
            }
        }
        // Another bar may have another image for the command.
        if (program && !program->m_bUserButton && !button->m_bUserButton && program->m_nImage >= 0)
            button->m_nImage = program->m_nImage;
        button->m_nStyle &= ~(CZynToolbarButton::Checked | CZynToolbarButton::Pressed);
        // That all of it opens the menu isn't stored, but the program's own button knows.
        const auto* own = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, FindButton(button->m_nID));
        if (auto* menu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button); menu && own && own->m_bMenuOnly)
            menu->SetMenuOnly();
    }
    ReplaceButtons(read.m_buttons);
    if (AllowShowTextLabels())
        m_bTextLabels = textLabels;
    m_nMRUWidth = length;
    if (GetSafeHwnd())
        SetWindowText(name);
    for (POSITION pos = m_Options.m_bAllowNonPermittedCommands ? nullptr : m_lstNonPermittedCommands.GetHeadPosition();
         pos;)
        RemoveButton(CommandToIndex(m_lstNonPermittedCommands.GetNext(pos)));
    LayoutButtons();
}

// The bar takes the buttons over and keeps its customize button.
void CZynToolBar::ReplaceButtons(CObList& buttons)
{
    std::unique_ptr<CCustomizeButton> customize = CopyCustomizeButton();
    RemoveAllButtons();
    while (!buttons.IsEmpty()) {
        auto* button = static_cast<CZynToolbarButton*>(buttons.RemoveHead());
        m_Buttons.AddTail(button);
        button->OnChangeParentWnd(this);
    }
    RestoreCustomizeButton(std::move(customize));
}

// --- The registry

BOOL CZynToolBar::SaveState(LPCTSTR profile, int index, UINT id)
{
    BOOL isSaved = FALSE;
    {
        CZynRegistryHolder holder;
        CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
        if (registry.CreateKey(GetStateKey(ZYN_CONTROL_BARS_SECTION, StateName, profile, index, id))) {
            if (GetSafeHwnd()) {
                CString name;
                GetWindowText(name);
                registry.Write(u"Name", LPCTSTR(name));
            }
            isSaved = registry.Write(ButtonsValue, *this);
            if (isSaved && KeepsOriginalItems())
                SaveOriginalState(registry);
            SaveResetState(registry);
            SaveCommandNames(*this, registry);
        }
    }
    return CZynBaseToolBar::SaveState(profile, index, id) && isSaved;
}

BOOL CZynToolBar::LoadState(LPCTSTR profile, int index, UINT id)
{
    // What the program has made, before buttons of the user take its place. It may have gone on after a reset, but once
    // its frame is seen the buttons may be the user's.
    ButtonList fields, definitions;
    const CFrameWnd* frame = GetSafeHwnd() ? GetTopLevelFrame() : nullptr;
    if (!IsRestoredFromRegistry() && frame && !frame->IsWindowVisible()) {
        CopyButtons(m_Buttons, definitions.m_buttons);
        TakeDefinitions(m_OrigResetButtons, definitions.m_buttons);
        KeepOwnButtons(definitions.m_buttons, m_OrigResetButtons);
        DeleteAll(definitions.m_buttons);
    }
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (!registry.Open(GetStateKey(ZYN_CONTROL_BARS_SECTION, StateName, profile, index, id)) ||
        !registry.ValueExists(ButtonsValue))
        return FALSE;
    CopyButtons(IsRestoredFromRegistry() ? m_OrigResetButtons : m_Buttons, fields.m_buttons, TRUE);
    std::set<UINT> program;
    std::map<UINT, int> images; // another bar may have another one for the command
    for (const auto* button : ObjectsOf<CZynToolbarButton>(m_Buttons)) {
        program.insert(button->m_nID);
        if (button->HasCommand() && button->m_nImage >= 0)
            images[button->m_nID] = button->m_nImage;
    }
    BOOL isWhole = registry.Read(ButtonsValue, *this);
    if (!isWhole && CanReset())
        RestoreOriginalState();
    MoveButtons(m_OrigResetButtons, definitions.m_buttons);
    LoadResetState(registry);
    if (m_OrigResetButtons.IsEmpty())
        MoveButtons(definitions.m_buttons, m_OrigResetButtons);
    if (isWhole && KeepsOriginalItems())
        LoadLastOriginalState(registry);
    for (auto* button : ObjectsOf<CZynToolbarButton>(m_Buttons))
        if (const auto own = images.find(button->m_nID); own != images.end() && button->m_nImage >= 0)
            button->m_nImage = own->second;
    RestoreFields(*this, fields.m_buttons, m_OrigResetButtons);
    TakeDefinitions(m_OrigResetButtons, definitions.m_buttons, this);
    KeepOwnButtons(definitions.m_buttons, m_OrigResetButtons);
    FollowCommandNames(*this, registry, program);
    isWhole = CZynBaseToolBar::LoadState(profile, index, id) && isWhole;
    if (!GetSafeHwnd())
        return isWhole;
    AdjustSizeImmediate();
    if (CZynDockBarRow* row = GetDockBarRow(); row && GetParentDockBar()) {
        const CSize barSize = CalcFixedLayout(FALSE, IsHorizontal());
        GetParentDockBar()->ResizeRow(row, IsHorizontal() ? barSize.cy : barSize.cx);
    }
    return isWhole;
}

BOOL CZynToolBar::RemoveStateFromRegistry(LPCTSTR profile, int index, UINT id)
{
    CZynRegistryHolder holder;
    return holder.GetRegistry(FALSE, FALSE)
        .DeleteKey(GetStateKey(ZYN_CONTROL_BARS_SECTION, StateName, profile, index, id));
}

// --- Buttons as they were defined

BOOL CZynToolBar::SaveOriginalState(CZynRegistry& registry)
{
    return !m_OrigButtons.IsEmpty() && registry.Write(u"OriginalItems", m_OrigButtons);
}

BOOL CZynToolBar::LoadLastOriginalState(CZynRegistry& registry)
{
    ButtonList stored;
    return registry.Read(u"OriginalItems", stored.m_buttons, RUNTIME_CLASS(CZynToolbarButton)) &&
           MergeWithOriginalButtons(stored.m_buttons);
}

void CZynToolBar::SaveResetState(CZynRegistry& registry)
{
    CObList stored;
    ButtonList standIns;
    for (POSITION pos = m_OrigResetButtons.GetHeadPosition(); pos;)
        stored.AddTail(GetStandIn(static_cast<CZynToolbarButton*>(m_OrigResetButtons.GetNext(pos)), standIns));
    if (!stored.IsEmpty())
        registry.Write(u"OrigResetItems", stored);
}

BOOL CZynToolBar::LoadResetState(CZynRegistry& registry)
{
    ButtonList stored;
    if (registry.Read(u"OrigResetItems", stored.m_buttons, RUNTIME_CLASS(CZynToolbarButton)) &&
        !stored.m_buttons.IsEmpty()) {
        DeleteAll(m_OrigResetButtons);
        while (!stored.m_buttons.IsEmpty())
            m_OrigResetButtons.AddTail(stored.m_buttons.RemoveHead());
    }
    return TRUE;
}

int CZynToolBar::InsertResetItem(const CZynToolbarButton& button, int index)
{
    const int count = int(m_OrigResetButtons.GetCount());
    auto* copy = index > count ? nullptr : static_cast<CZynToolbarButton*>(button.GetRuntimeClass()->CreateObject());
    if (!copy)
        return -1;
    copy->CopyFrom(button);
    if (const POSITION pos = index < 0 ? nullptr : m_OrigResetButtons.FindIndex(index)) {
        m_OrigResetButtons.InsertBefore(pos, copy);
        return index;
    }
    m_OrigResetButtons.AddTail(copy);
    return count;
}

BOOL CZynToolBar::RemoveResetItem(UINT command)
{
    for (POSITION pos = m_OrigResetButtons.GetHeadPosition(); pos;) {
        const POSITION at = pos;
        auto* button = static_cast<CZynToolbarButton*>(m_OrigResetButtons.GetNext(pos));
        if (button->m_nID != command)
            continue;
        m_OrigResetButtons.RemoveAt(at);
        delete button;
        return TRUE;
    }
    return FALSE;
}

// What was added to the resource since the last run comes into the user's buttons, what was taken out of it goes.
BOOL CZynToolBar::MergeWithOriginalButtons(const CObList& stored)
{
    auto has = [](const CObList& buttons, const CZynToolbarButton& wanted) {
        for (POSITION pos = buttons.GetHeadPosition(); pos;) {
            if (static_cast<CZynToolbarButton*>(buttons.GetNext(pos))->CompareWith(wanted))
                return true;
        }
        return false;
    };
    const bool isAsDefined = IsAsDefined(*this, stored);
    m_bMergeChanged = stored.GetCount() != m_OrigButtons.GetCount();
    for (POSITION pos = stored.GetHeadPosition(), own = m_OrigButtons.GetHeadPosition(); pos && own;) {
        const auto* button = static_cast<CZynToolbarButton*>(stored.GetNext(pos));
        if (!button->CompareWith(*static_cast<CZynToolbarButton*>(m_OrigButtons.GetNext(own))))
            m_bMergeChanged = TRUE;
    }
    CObList unnamed;
    for (POSITION pos = stored.GetHeadPosition(); pos;)
        unnamed.AddTail(stored.GetNext(pos));
    for (POSITION pos = m_OrigButtons.GetHeadPosition(); pos;) {
        const auto* now = static_cast<CZynToolbarButton*>(m_OrigButtons.GetNext(pos));
        for (POSITION posLast = now->m_nID ? unnamed.GetHeadPosition() : nullptr; posLast;) {
            const POSITION place = posLast;
            const auto* last = static_cast<CZynToolbarButton*>(unnamed.GetNext(posLast));
            if (!last->CompareWith(*now))
                continue;
            if (CZynToolbarButton* button = FindStored(*this, *last))
                TakeTexts(*button, *last, *now);
            unnamed.RemoveAt(place); // the next one with the same commands has another name
            break;
        }
    }
    for (POSITION pos = stored.GetHeadPosition(); pos;) {
        const auto* button = static_cast<CZynToolbarButton*>(stored.GetNext(pos));
        if (has(m_OrigButtons, *button))
            continue;
        RemoveButton(button->m_nID ? ButtonToIndex(FindStored(*this, *button)) : CommandToIndex(0));
        if (m_bAddOrRemoveButtons)
            RemoveResetItem(button->m_nID);
    }

    std::unique_ptr<CZynToolBar> defined; // the bar as its XML describes it, for buttons that are more than a command
    int index = 0;
    for (POSITION pos = m_OrigButtons.GetHeadPosition(); pos; index++) {
        const auto* button = static_cast<CZynToolbarButton*>(m_OrigButtons.GetNext(pos));
        if (has(stored, *button) || (button->HasCommand() && FindButton(button->m_nID))) // the user has put it there
            continue;
        const int at = std::min(index, GetCount() - (m_pCustomizeButton ? 1 : 0));
        if (button->m_nID == 0) {
            InsertSeparator(at);
            continue;
        }
        if (!defined) {
            defined = std::make_unique<CZynToolBar>();
            defined->m_bLocked = m_bLocked;
            defined->m_nImageOffset = m_nImageOffset;
            defined->LoadOriginalXml(m_nResourceId);
        }
        int image = CZynToolbarButton::NoImage;
        m_mapDefaultImages.Lookup(button->m_nID, image);
        const CZynToolbarButton plain(button->m_nID, image, nullptr, FALSE, m_bLocked);
        const CZynToolbarButton* added = defined->FindButton(button->m_nID);
        CZynToolbarMenuButton item(button->m_nID, nullptr, image, button->m_strText);
        item.m_bImage = item.GetImage() >= 0;
        if (!added && button->m_strText.IsEmpty())
            added = &plain;
        else if (!added) // it belongs to a menu
            added = button->IsKindOf(RUNTIME_CLASS(CZynToolbarMenuButton)) ? button : &item;
        InsertButton(*added, at);
        if (m_bAddOrRemoveButtons)
            InsertResetItem(*added, at);
    }
    if (isAsDefined && m_bMergeChanged)
        TakeOrder(*this, m_OrigButtons);
    return m_bMergeChanged;
}

BOOL CZynToolBar::ResetAllImages()
{
    if (m_bLocked)
        return TRUE;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;)
        static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos))->ResetImageToDefault();
    if (IsFloating())
        AdjustSizeImmediate();
    return TRUE;
}

BOOL CZynToolBar::RestoreOriginalState()
{
    if (!CanReset())
        return FALSE;
    const BOOL isLoaded = LoadToolBar(m_nResourceId, 0, 0, m_bLocked);
    if (!GetSafeHwnd())
        return isLoaded;
    const HWND hwnd = m_hWnd;
    AdjustSizeImmediate();
    if (!::IsWindow(hwnd))
        return isLoaded;
    FitToFixedLayout();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME);
    NotifyFrameOfChange();
    return isLoaded;
}

void CZynToolBar::NotifyFrameOfChange()
{
    CZynLibraryFrame* frame = m_bLocked ? nullptr : CZynLibraryFrame::Around(this);
    if (frame && CZynCommonTools::IsWorkspaceLoadingState())
        frame->OnToolbarChanged(this);
}

LRESULT CZynToolBar::OnPromptReset(WPARAM, LPARAM)
{
    CString name, text;
    GetWindowText(name);
    name.Trim();
    {
        CZynResourceScope scope;
        if (name.IsEmpty())
            name.LoadString(IDS_ZYN_UNTITLED_TOOLBAR);
        else
            GetUILanguageManager()->TranslateString(name, CZynUILanguageManager::ControlBar, this);
        CString format;
        format.LoadString(IDS_ZYN_RESET_TOOLBAR);
        text.Format(format, LPCTSTR(name));
    }
    if (MessageBox(text, nullptr, MB_YESNO | MB_ICONWARNING) == IDYES)
        RestoreOriginalState();
    return 0;
}
