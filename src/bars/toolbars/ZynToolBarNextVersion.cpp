/*
 * Brings a toolbar whose arrangement came back from the registry up to date with the buttons,
 * texts and fields that the program defines now. The main rule compares three states, last, now
 * and stored: where the stored one still equals the last, it takes what holds now, and otherwise
 * the change made to it stays. NextVersion copies the program's buttons when constructed, and its
 * Merge then works through definitions, arrangement, images, fields and names in an order that
 * matters. The Save functions write what a later run reads as its last state.
 * MergeWithOriginalButtons does the like for the buttons of the resource, and FollowLanguage
 * renames buttons that still bear their command's name.
 */
#include <algorithm>
#include <map>
#include <memory>
#include <set>
#include <vector>

#include "bars/toolbars/ButtonList.h"
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/NextVersion.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "core/ZynRegistry.h"
#include "core/ZynUILanguageManager.h"

// --- Texts

namespace
{
// Takes the text by value, so the caller's own keeps its ampersands. Every one is removed, so
// "&Open" and "O&pen" both become "Open" and compare as equal.
CString WithoutMnemonic(CString text)
{
    text.Remove(u'&');
    return text;
}

// What reads as the program named it last is named as now; what the user wrote stays.
void FollowText(CString& text, const CString& last, const CString& now)
{
    // An exact match takes the new text as it is. A match but for the mnemonic takes the new one
    // in the stored form: with last "&Open" and now "&Load", a stored "Open" becomes "Load", while
    // "O&pen" becomes "&Load".
    if (text == last)
        text = now;
    else if (WithoutMnemonic(text) == WithoutMnemonic(last))
        text = text.Find(u'&') < 0 ? WithoutMnemonic(now) : now;
}

// Those of a menu's items, too, where it holds the same.
void FollowTexts(CZynToolbarButton& stored, const CZynToolbarButton& last, const CZynToolbarButton& now)
{
    FollowText(stored.m_strText, last.m_strText, now.m_strText);
    const auto* menu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, &stored);
    const auto* lastMenu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, &last);
    const auto* menuNow = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, &now);
    // The items are paired by position below, so both the stored menu and the new one must compare
    // equal to the last. Otherwise a text would land on the wrong item.
    if (!menu || !lastMenu || !menuNow || !menu->CompareWith(*lastMenu) || !menuNow->CompareWith(*lastMenu))
        return;
    POSITION pos = menu->GetItems().GetHeadPosition(), posLast = lastMenu->GetItems().GetHeadPosition();
    for (POSITION posNow = menuNow->GetItems().GetHeadPosition(); pos && posLast && posNow;)
        FollowTexts(*static_cast<CZynToolbarButton*>(menu->GetItems().GetNext(pos)),
                    *static_cast<CZynToolbarButton*>(lastMenu->GetItems().GetNext(posLast)),
                    *static_cast<CZynToolbarButton*>(menuNow->GetItems().GetNext(posNow)));
}

// Of the bar's own buttons the text, or else their label; others have been taken from the program's menus.
CString GetCommandName(const CZynToolBar& bar, UINT command)
{
    CString name;
    const CZynToolbarButton* own = FindCommand(bar.m_OrigResetButtons, command);
    // A text that differs from the command name was given to this definition on purpose and wins
    // over any label. If they are equal, the text is only a label from before, perhaps in another
    // language, and the name is looked up afresh.
    if (own && own->m_strText != own->m_strCommandName)
        return own->m_strText;
    // The frame's default menu is asked only if the bar has no definition of its own for the
    // command, and only once the bar has a window.
    if (const CFrameWnd* frame = !own && bar.GetSafeHwnd() ? bar.GetTopLevelFrame() : nullptr) {
        char16_t text[256]{};
        ::GetMenuStringW(frame->m_hMenuDefault, command, text, int(std::size(text)), MF_BYCOMMAND);
        // Cuts off the shortcut behind the tab, so "&Save\tCtrl+S" gives "&Save". The mnemonic
        // stays, and callers that don't want it remove it.
        name = CString(text).SpanExcluding(u"\t");
    }
    // The result may still be empty if there is no tip either. FollowCommandNames and
    // FollowLanguage then leave the button's text alone.
    if (name.IsEmpty())
        bar.GetCommandTip(command, name);
    else
        GetUILanguageManager()->TranslateString(name, CZynUILanguageManager::CommandLabel);
    return name;
}
}

void SaveCommandNames(const CZynToolBar& bar, CZynRegistry& registry)
{
    CStringArray names;
    for (const auto* button : ObjectsOf<CZynToolbarButton>(bar.m_Buttons)) {
        if (!button->HasCommand() || button->m_strText.IsEmpty())
            continue;
        CString name;
        // An entry is the number, a blank and the name, such as "101 &Save as". FollowCommandNames
        // cuts at the first blank, so the name may have blanks of its own.
        name.Format(u"%u ", button->m_nID);
        names.Add(name + GetCommandName(bar, button->m_nID));
    }
    registry.Write(u"CommandNames", names);
}

// Compares the names written by SaveCommandNames with those of now. It relies on GetCommandName
// reading the current definitions, so they must be in place before it is called.
static void FollowCommandNames(CZynToolBar& bar, CZynRegistry& registry)
{
    CStringArray names;
    registry.Read(u"CommandNames", names);
    for (INT_PTR i = 0; i < names.GetSize(); i++) {
        const UINT command = UINT(_wtoi(names[i]));
        const CString last = names[i].Mid(names[i].Find(u' ') + 1), now = GetCommandName(bar, command);
        if (now.IsEmpty())
            continue;
        // A command may stand on the bar several times. The search goes on behind each find until
        // the index is negative.
        for (int k = bar.CommandToIndex(command); k >= 0; k = bar.CommandToIndex(command, k + 1)) {
            CZynToolbarButton& button = *bar.GetButton(k);
            FollowText(button.m_strText, last, now);
            // Marks the text as the plain command name again, which is how FollowLanguage
            // recognizes the buttons that it may rename.
            if (button.m_strText == WithoutMnemonic(now))
                button.m_strCommandName = button.m_strText;
        }
    }
}

void FollowLanguage(CZynToolBar& bar)
{
    for (const CObList* buttons : {&bar.m_OrigResetButtons, &bar.m_Buttons}) { // the first may come back
        for (auto* button : ObjectsOf<CZynToolbarButton>(*buttons)) {
            // A text other than the command name was set by the program or the user and is no
            // label, so it stays in its language.
            if (!button->HasCommand() || button->m_strText.IsEmpty() || button->m_strText != button->m_strCommandName)
                continue;
            if (const CString now = WithoutMnemonic(GetCommandName(bar, button->m_nID)); !now.IsEmpty())
                button->m_strText = button->m_strCommandName = now;
        }
    }
}

// --- Menus and fields

namespace
{
// Lists and menus.
BOOL OfferTheSame(const CZynToolbarButton& one, const CZynToolbarButton& other)
{
    const auto* combo = DYNAMIC_DOWNCAST(CZynToolbarComboBoxButton, &one);
    const auto* otherCombo = DYNAMIC_DOWNCAST(CZynToolbarComboBoxButton, &other);
    if (combo && otherCombo) {
        // Lists are the same if they have equal items in equal order. What is selected or typed in
        // doesn't count.
        BOOL same = combo->GetCount() == otherCombo->GetCount();
        for (int i = 0; same && i < combo->GetCount(); i++)
            same = CString(combo->GetItem(i)) == otherCombo->GetItem(i);
        return same;
    }
    const auto* menu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, &one);
    const auto* otherMenu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, &other);
    // Two buttons that are not both lists or both menus have nothing to compare, so this also says
    // TRUE for a list and a plain button. UpdateButton compares the classes itself.
    if (!menu || !otherMenu)
        return TRUE;
    if (!menu->CompareWith(*otherMenu))
        return FALSE;
    // CompareWith alone doesn't decide: the texts must agree too, at each level of submenus. A
    // menu that is merely in another language therefore counts as offering something else.
    for (POSITION pos = menu->GetItems().GetHeadPosition(), at = otherMenu->GetItems().GetHeadPosition(); pos && at;) {
        const auto* item = static_cast<CZynToolbarButton*>(menu->GetItems().GetNext(pos));
        const auto* otherItem = static_cast<CZynToolbarButton*>(otherMenu->GetItems().GetNext(at));
        if (item->m_strText != otherItem->m_strText || !OfferTheSame(*item, *otherItem))
            return FALSE;
    }
    return TRUE;
}

// A command is found by its number, whatever its text. An item without one needs the same text as
// well, as its number alone doesn't tell it from others. The first match is returned, or null.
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
    // Each item of the last version gets an entry, null if it has no partner, so MergeMenu can use
    // at() for any of them. This pass must be complete before the next, so that items found by
    // number or text are taken before any are paired by content.
    for (const CZynToolbarButton* item : itemsLast)
        taken.insert(pairs[item] = FindItem(now, *item));
    for (const CZynToolbarButton* item : itemsLast) {
        for (const CZynToolbarButton* itemNow : ObjectsOf<CZynToolbarButton>(now.GetItems())) {
            // Successful insertion into the set shows that the new item is still free. Two
            // submenus with equal content thus don't end up with the same partner.
            if (!pairs[item] && !item->HasCommand() && item->CompareWith(*itemNow) && taken.insert(itemNow).second)
                pairs[item] = itemNow;
        }
    }
    return pairs;
}

// A menu that the user has arranged stays so, but gets the items that are new, and loses those that are gone.
void MergeMenu(CZynToolbarMenuButton& stored, const CZynToolbarMenuButton& last, const CZynToolbarMenuButton& now)
{
    // The new content is built here from copies while the stored menu stays whole, because the
    // search for new items further down still reads it.
    CObList items;
    const auto pairs = PairItems(last, now);
    for (POSITION pos = stored.GetItems().GetHeadPosition(); pos;) {
        const auto* item = static_cast<CZynToolbarButton*>(stored.GetItems().GetNext(pos));
        const CZynToolbarButton* itemLast = FindItem(last, *item);
        const CZynToolbarButton* itemNow = itemLast ? pairs.at(itemLast) : FindItem(now, *item);
        // An item that the last version had and this one lacks is dropped. One that the last
        // version didn't know is the user's own and is kept. Behind this check a known itemLast
        // therefore means that itemNow isn't null.
        auto copy = itemLast && !itemNow ? nullptr : Copy(*item);
        if (!copy)
            continue;
        if (itemLast)
            FollowText(copy->m_strText, itemLast->m_strText, itemNow->m_strText);
        auto* menu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, copy.get());
        const auto* menuLast = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, itemLast);
        const auto* menuNow = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, itemNow);
        // Goes down into the copy, not into the stored item, so a submenu arranged by the user is
        // merged by the same rules.
        if (menu && menuLast && menuNow)
            MergeMenu(*menu, *menuLast, *menuNow);
        items.AddTail(copy.release());
    }
    int index = 0;
    for (POSITION pos = now.GetItems().GetHeadPosition(); pos; index++) {
        const auto* item = static_cast<CZynToolbarButton*>(now.GetItems().GetNext(pos));
        const BOOL wasThere = std::ranges::any_of(pairs, [item](const auto& pair) { return pair.second == item; });
        // An item is new only if it has no partner, the last version lacked it and the stored menu
        // doesn't hold it. One that the user deleted is found in the last version and so stays
        // away.
        auto copy = wasThere || FindItem(last, *item) || FindItem(stored, *item) ? nullptr : Copy(*item);
        if (!copy)
            continue;
        // The place is the item's index in the program's own menu, with skipped items counted. If
        // the program has A, B, New, C and the user has C, A, B, then New has index 2 and the
        // result is C, A, New, B. Past the end it is appended.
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
void UpdateButton(CZynToolBar& bar, int index, const CZynToolbarButton& last, const CZynToolbarButton& now)
{
    CZynToolbarButton* stored = bar.GetButton(index);
    const BOOL offersOther = !OfferTheSame(last, now);
    // Nothing is done if the stored button is of another kind than the new one, or if the program
    // changed neither offer, text nor the two flags of the look since the last run.
    if (stored->GetRuntimeClass() != now.GetRuntimeClass() ||
        (!offersOther && last.m_strText == now.m_strText && last.m_bText == now.m_bText &&
         last.m_bImage == now.m_bImage))
        return;
    // Must be found out before FollowTexts runs, since that may rename the very items that are
    // compared here. If the stored button still offers just what the last one did, it can be
    // replaced whole.
    const BOOL isReplaced = offersOther && OfferTheSame(*stored, last);
    const BOOL hadLook = stored->m_bText == last.m_bText && stored->m_bImage == last.m_bImage;
    FollowTexts(*stored, last, now);
    // The new flags are taken only if the user left the old ones as they were, and only where both
    // buttons have an image, so that none is switched to an image that it lacks.
    if (hadLook && !stored->m_bUserButton && stored->GetImage() >= 0 && now.GetImage() >= 0) {
        stored->m_bText = now.m_bText;
        stored->m_bImage = now.m_bImage;
    }
    // The casts hold because OfferTheSame denies only for two lists or two menus, and the new
    // button is of the stored one's class, here a menu. So the last one is a menu too.
    if (auto* menu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, stored); menu && offersOther && !isReplaced)
        MergeMenu(*menu, static_cast<const CZynToolbarMenuButton&>(last),
                  static_cast<const CZynToolbarMenuButton&>(now));
    std::unique_ptr<CZynToolbarButton> button = isReplaced ? Copy(now) : nullptr;
    if (!button)
        return;
    CopyLook(*stored, *button);
    if (auto* combo = DYNAMIC_DOWNCAST(CZynToolbarComboBoxButton, button.get())) {
        const CString text = static_cast<CZynToolbarComboBoxButton*>(stored)->GetCurrentText();
        // The user's text stays selected if the new list has it, and otherwise remains as typed
        // text where the field can be edited. CBS_DROPDOWNLIST is 3 and CBS_DROPDOWN is 2, so a
        // plain bit test would also hit editable fields; the whole value has to be compared.
        if (!combo->SelectItem(text) && (combo->m_dwStyle & CBS_DROPDOWNLIST) != CBS_DROPDOWNLIST)
            combo->SetText(text);
    }
    // The new button goes in first, so a failure leaves the stored one in place and the copy is
    // freed here. On success the old button has moved to index + 1.
    if (bar.InsertButtonObject(button.get(), index) < 0)
        return;
    button.release();
    bar.RemoveButton(index + 1);
}

BOOL IsOfSameClass(const CZynToolbarButton& last, const CZynToolbarButton& now)
{
    return last.m_nStyle & StandIn ? !now.IsSerializable() : last.GetRuntimeClass() == now.GetRuntimeClass();
}

// Definitions give way to those of now with the same commands, which leave their list. A bar's buttons follow them.
void TakeDefinitions(CObList& definitions, CObList& now, CZynToolBar* bar = nullptr)
{
    for (POSITION pos = definitions.GetHeadPosition(); pos;) {
        // GetNext moves pos on, so the place of this definition is kept for SetAt.
        const POSITION place = pos;
        auto* last = static_cast<CZynToolbarButton*>(definitions.GetNext(pos));
        CZynToolbarButton* button = FindCommand(now, last->m_nID);
        if (!button)
            continue;
        // UpdateButton needs both definitions, so the bar's buttons are brought up to date before
        // the old definition is deleted.
        if (bar && IsOfSameClass(*last, *button))
            for (int i = bar->CommandToIndex(last->m_nID); i >= 0; i = bar->CommandToIndex(last->m_nID, i + 1))
                UpdateButton(*bar, i, *last, *button);
        // The pointer itself changes lists. It has to leave this one first, or two lists would own
        // the same button.
        now.RemoveAt(now.Find(button));
        definitions.SetAt(place, button);
        delete last;
    }
    // What can't be stored is found again among the definitions, on whichever bar it stands by then.
    for (auto* button : ObjectsOf<CZynToolbarButton>(now)) {
        if (button->IsSerializable() || !button->HasCommand())
            continue;
        // The list may shrink during the loop, as ObjectsOf has given a vector of the pointers
        // beforehand.
        now.RemoveAt(now.Find(button));
        definitions.AddTail(button);
    }
}

// Where this version of the program has a field, an older one may have had a button or another field, and a new one
// came as a plain button. Where the last version had it too, the user wants the plain button.
void RestoreFields(CZynToolBar& bar, const CObList& now, const CObList& last)
{
    for (const auto* field : ObjectsOf<CZynToolbarButton>(now)) {
        const CZynToolbarButton* stored = bar.FindButton(field->m_nID);
        const CZynToolbarButton* lastField = FindCommand(last, field->m_nID);
        // Nothing is to be restored if the bar lacks the command, if the program has just a plain
        // button for it, or if the last version already had the same kind of field.
        BOOL isRight = !stored || !field->HasCommand() ||
                       field->GetRuntimeClass() == RUNTIME_CLASS(CZynToolbarButton) ||
                       (lastField && IsOfSameClass(*lastField, *field));
        // One button of the right class among those of the command is enough to leave the bar as
        // it is.
        for (int i = bar.CommandToIndex(field->m_nID); i >= 0 && !isRight; i = bar.CommandToIndex(field->m_nID, i + 1))
            isRight = bar.GetButton(i)->GetRuntimeClass() == field->GetRuntimeClass();
        if (auto copy = isRight ? nullptr : Copy(*field)) {
            // A field that stands in for a hidden button stays hidden.
            copy->m_bVisible = stored->m_bVisible;
            bar.ReplaceButton(field->m_nID, *copy);
        }
    }
}
}

// --- The buttons of the resource

namespace
{
// Of a command, or of a menu that opens; those have no number of their own, but items and a text.
CZynToolbarButton* FindStored(const CZynToolBar& bar, const CZynToolbarButton& last)
{
    CZynToolbarButton* best = nullptr;
    // Likeness runs from 0 to 3: equal content counts 2 and equal text 1, so content outweighs
    // text. A command starts at -1, so its number alone will do. A menu starts at 0 and needs at
    // least one of the two. On a tie the first button stays.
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
    // Separators, which have number 0, all count as the same; commands go by number, and menus
    // must also compare equal. Texts are not looked at here, so a renamed command still matches.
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
    // Both the length and the order must agree, so a single moved separator already counts as the
    // user's arrangement.
    return std::ranges::equal(GetArrangedButtons(bar), ObjectsOf<CZynToolbarButton>(defined),
                              [](const auto* one, const auto* other) { return IsSameItem(*one, *other); });
}

void TakeOrder(CZynToolBar& bar, const CObList& defined)
{
    std::vector<CZynToolbarButton*> buttons = GetArrangedButtons(bar);
    std::vector<int> missing; // separators
    int count = 0;
    // Only the list is emptied; the buttons live on in the vector. Each pointer must be put back
    // below, or the button would be lost to the bar.
    bar.m_Buttons.RemoveAll();
    for (const auto* wanted : ObjectsOf<CZynToolbarButton>(defined)) {
        const auto found = std::ranges::find_if(buttons, [&](auto* button) { return IsSameItem(*button, *wanted); });
        if (found != buttons.end()) {
            bar.m_Buttons.AddTail(*found);
            buttons.erase(found);
        } else if (wanted->m_nID == 0) {
            // Notes the final index, with this separator itself counted. For A, separator, B,
            // separator, C and a bar with just A, B, C this notes 1 and 3; inserting in that order
            // gives the wanted row.
            missing.push_back(count);
        } else {
            // A command that the bar lacks takes up no place, so count keeps matching the real
            // index.
            continue;
        }
        count++;
    }
    // What the definition doesn't name goes behind the rest. Surplus separators are put back as
    // well, since RemoveButton needs them at an index of the bar.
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
}

// --- The buttons of the program's code

static constexpr LPCTSTR ProgramItems = u"ProgramItems";

namespace
{
// Menus, which have no command, are known by their items, or else by their text.
CZynToolbarButton* Find(const std::vector<CZynToolbarButton*>& buttons, const CZynToolbarButton& wanted)
{
    auto found = std::ranges::find_if(buttons, [&](const auto* button) { return IsSameItem(*button, wanted); });
    // The text helps where a menu's items have changed. Commands are excluded, as their number has
    // already decided, and an empty text would match unrelated items.
    if (found == buttons.end() && !wanted.HasCommand() && !wanted.m_strText.IsEmpty())
        found = std::ranges::find_if(buttons, [&](const auto* button) {
            return button->m_nID == wanted.m_nID && button->m_strText == wanted.m_strText;
        });
    return found == buttons.end() ? nullptr : *found;
}
}

// Gives the buttons together with those that FollowProgramButtons took off the bar. The pointers
// remain the property of their lists.
std::vector<CZynToolbarButton*> WithAbsentButtons(const CZynToolBar& bar, const CObList& buttons, bool withRemoved)
{
    std::vector<CZynToolbarButton*> all = ObjectsOf<CZynToolbarButton>(buttons);
    // Each place was noted after the earlier removals, so they are undone from the last to the
    // first. If B and then C were taken from A, B, C, D, both have place 1: C goes back first,
    // giving A, C, D, then B, giving A, B, C, D.
    for (auto absent = bar.m_AbsentButtons.rbegin(); absent != bar.m_AbsentButtons.rend(); ++absent) {
        const auto& [place, button] = *absent;
        if ((place < 0 && !withRemoved) || Find(GetArrangedButtons(bar), *button))
            continue; // the user has put it there since then
        // A negative place means that the user had already removed the button. It is appended, and
        // only if the caller asks for such buttons.
        const size_t index = place < 0 ? all.size() : std::min(size_t(place), all.size());
        all.insert(all.begin() + std::ptrdiff_t(index), button.get());
    }
    return all;
}

CZynToolbarButton* FindReturned(const CZynToolBar& bar, const CZynToolbarButton& button)
{
    if (!button.m_nID || !bar.IsRestoredFromRegistry())
        return nullptr;
    std::vector<CZynToolbarButton*> returned = GetArrangedButtons(bar);
    // Merge sets this mark, so a button that was added after it is not taken for one that came
    // back.
    std::erase_if(returned, [](const auto* each) { return !each->m_bReturned; });
    return Find(returned, button);
}

void SaveProgramButtons(const CZynToolBar& bar, CZynRegistry& registry)
{
    ButtonList items;
    // Absent buttons are written too, even those the user had removed. If the program adds one
    // again later, FollowProgramButtons finds it in the last list and doesn't insert it as new.
    for (const auto* button : WithAbsentButtons(bar, bar.m_ProgramButtons, true)) {
        // The number is enough to recognize a command. What can't be copied or stored is also
        // written as a bare number, without an image.
        auto menu = button->HasCommand() || !button->IsSerializable() ? nullptr : Copy(*button); // known by its items
        items.m_buttons.AddTail(menu ? menu.release()
                                     : new CZynToolbarButton(button->m_nID, CZynToolbarButton::NoImage));
    }
    if (!items.m_buttons.IsEmpty())
        registry.Write(ProgramItems, items.m_buttons);
}

static void FollowProgramButtons(CZynToolBar& bar, CZynRegistry& registry)
{
    ButtonList stored;
    bar.m_AbsentButtons.clear();
    const auto now = ObjectsOf<CZynToolbarButton>(bar.m_ProgramButtons);
    if (now.empty() || !registry.Read(ProgramItems, stored.m_buttons, RUNTIME_CLASS(CZynToolbarButton)))
        return;
    const auto last = ObjectsOf<CZynToolbarButton>(stored.m_buttons);
    // Asked before anything below changes the bar, which would then no longer match the stored
    // list.
    const bool isAsDefined = IsAsDefined(bar, stored.m_buttons);
    for (const auto* button : now) { // those of commands follow their definitions
        const auto* before = button->m_nID && !button->HasCommand() ? Find(last, *button) : nullptr;
        // The bar is searched for the last version's menu, not the new one, because its items are
        // still those of the last run.
        if (auto* own = before ? Find(GetArrangedButtons(bar), *before) : nullptr)
            UpdateButton(bar, bar.ButtonToIndex(own), *before, *button);
    }
    // The same buttons in the same order leave nothing to add, remove or move. The menus above had
    // to come first, since their texts may differ even so.
    if (std::ranges::equal(last, now, [](const auto* one, const auto* other) { return IsSameItem(*one, *other); }))
        return;
    for (const auto* button : last) {
        if (!button->m_nID || Find(now, *button))
            continue;
        const auto* own = Find(GetArrangedButtons(bar), *button);
        const int place = own ? bar.ButtonToIndex(own) : -1;
        // The copy is made before the removal, and from the user's own button where there is one,
        // so that the arrangement within it is kept.
        if (auto copy = Copy(own ? *own : *button))
            bar.m_AbsentButtons.emplace_back(place, std::move(copy));
        bar.RemoveButton(place);
    }
    int place = 0; // behind the neighbour that it has in the program's own order
    for (const auto* button : now) {
        // With A, New, B in the program and B, A on the bar, A is at index 1, so New goes to 2 and
        // the bar becomes B, A, New. If a neighbour is missing from the bar, place still points
        // behind the one before it, or to the start.
        if (button->m_nID && !Find(last, *button) && !Find(GetArrangedButtons(bar), *button))
            bar.InsertButton(*button, place);
        if (const auto* own = button->m_nID ? Find(GetArrangedButtons(bar), *button) : nullptr)
            place = bar.ButtonToIndex(own) + 1;
    }
    if (isAsDefined)
        TakeOrder(bar, bar.m_ProgramButtons);
}

// What was added to the resource since the last run comes into the user's buttons, what was taken out of it goes.
BOOL CZynToolBar::MergeWithOriginalButtons(const CObList& stored)
{
    const auto last = ObjectsOf<CZynToolbarButton>(stored), now = ObjectsOf<CZynToolbarButton>(m_OrigButtons);
    const auto isSame = [](const auto* one, const auto* other) { return one->CompareWith(*other) != FALSE; };
    const auto find = [&](const auto& buttons, const auto* wanted) {
        return std::ranges::find_if(buttons, [&](const auto* button) { return isSame(button, wanted); });
    };
    const bool isAsDefined = IsAsDefined(*this, stored);
    m_bMergeChanged = !std::ranges::equal(last, now, isSame);
    // Each stored entry serves one new button and is then erased. Without that, two menus with the
    // same commands would both take the name of the first.
    auto unnamed = last;
    for (const auto* button : now) {
        const auto found = find(unnamed, button);
        if (button->m_nID == 0 || found == unnamed.end())
            continue;
        if (CZynToolbarButton* own = FindStored(*this, **found))
            FollowTexts(*own, **found, *button);
        unnamed.erase(found); // the next one with the same commands has another name
    }
    for (const auto* button : last) {
        if (find(now, button) != now.end())
            continue;
        // A separator gets here only if the new resource has none at all, since all of them
        // compare alike. Each one of the last list then takes the first one off the bar.
        RemoveButton(button->m_nID ? ButtonToIndex(FindStored(*this, *button)) : CommandToIndex(0));
        if (m_bAddOrRemoveButtons)
            RemoveResetItem(button->m_nID);
    }

    std::unique_ptr<CZynToolBar> defined; // the bar as its XML describes it, for buttons that are more than a command
    for (size_t i = 0; i < now.size(); i++) {
        const auto* button = now[i];
        if (find(last, button) != last.end() || (button->HasCommand() && FindButton(button->m_nID)))
            continue; // the user has put it there
        // The index is kept in front of the customize button, which is to stay last. With 6
        // buttons, that one included, the limit is 5, so a new button 8 goes to 5 and pushes it to
        // the end.
        const int at = std::min(int(i), GetCount() - (m_pCustomizeButton ? 1 : 0));
        if (button->m_nID == 0) {
            InsertSeparator(at);
            continue;
        }
        // Built only when the first added button needs it, and kept until the loop ends, because
        // added may point into it. Its lock and image offset are set before loading.
        if (!defined) {
            defined = std::make_unique<CZynToolBar>();
            defined->m_bLocked = m_bLocked;
            defined->m_nImageOffset = m_nImageOffset;
            defined->LoadOriginalXml(m_nResourceId);
        }
        // Lookup leaves the value alone if the command has no image, so NoImage holds then.
        int image = CZynToolbarButton::NoImage;
        m_mapDefaultImages.Lookup(button->m_nID, image);
        const CZynToolbarButton plain(button->m_nID, image, nullptr, FALSE, m_bLocked);
        const CZynToolbarButton* added = defined->FindButton(button->m_nID);
        CZynToolbarMenuButton item(button->m_nID, nullptr, image, button->m_strText);
        item.m_bImage = item.GetImage() >= 0;
        // The XML's button comes first. Without one, an entry that has no text is a plain command;
        // one with a text is used as it is if it is a menu, or else as a menu button made from its
        // number and text.
        if (!added && button->m_strText.IsEmpty())
            added = &plain;
        else if (!added) // it belongs to a menu
            added = button->IsKindOf(RUNTIME_CLASS(CZynToolbarMenuButton)) ? button : &item;
        InsertButton(*added, at);
        if (m_bAddOrRemoveButtons)
            InsertResetItem(*added, at);
    }
    // The new order is taken over only if the user had arranged nothing; otherwise the additions
    // stay where the loop has put them.
    if (isAsDefined && m_bMergeChanged)
        TakeOrder(*this, m_OrigButtons);
    return m_bMergeChanged;
}

// --- One after the other

namespace
{
// Those without a command have nothing by which they would be found again.
void CopyCommands(const CObList& buttons, CObList& copies)
{
    // The copies are appended to what the target list already holds, and a button that can't be
    // copied is left out.
    for (const auto* button : ObjectsOf<CZynToolbarButton>(buttons))
        if (auto copy = button->HasCommand() ? Copy(*button) : nullptr)
            copies.AddTail(copy.release());
}
}

NextVersion::NextVersion(CZynToolBar& bar) : m_bar(bar), m_isFirst(!bar.IsRestoredFromRegistry())
{
    // Merge needs these later for images and fields, by which time the bar holds what was loaded.
    CopyCommands(bar.m_Buttons, m_program.m_buttons);
    const CFrameWnd* frame = m_isFirst && bar.GetSafeHwnd() ? bar.GetParentFrame() : nullptr;
    if (!frame || frame->IsWindowVisible()) // they may be the user's
        return;
    // A list apart from m_program, because TakeDefinitions takes buttons out of the one it is
    // given.
    ButtonList now; // it may have gone on after the reset
    CopyCommands(bar.m_Buttons, now.m_buttons);
    const BOOL isMerged = !bar.m_bLocked && !IsOfClass(&bar, "CZynMenuBar"); // menus are taken whole
    if (bar.m_OrigResetButtons.IsEmpty() && isMerged)                        // code has filled the bar
        CopyCommands(bar.m_Buttons, bar.m_OrigResetButtons);
    TakeDefinitions(bar.m_OrigResetButtons, now.m_buttons);
    // Built anew each time, so that nothing doubles. For a menu bar or a locked bar the list stays
    // empty, which makes FollowProgramButtons return at once. Unlike CopyCommands this also keeps
    // menus and separators, as order counts here.
    DeleteAll(bar.m_ProgramButtons);
    for (const auto* button : ObjectsOf<CZynToolbarButton>(bar.m_Buttons))
        if (auto copy = isMerged && button != bar.m_pCustomizeButton ? Copy(*button) : nullptr)
            bar.m_ProgramButtons.AddTail(copy.release());
}

void NextVersion::Merge(CZynRegistry& registry, bool withArrangement)
{
    ButtonList definitions;
    // The current definitions step aside so that the stored ones can be loaded in their place and
    // compared with them. If none were stored, they go back, and the list here is empty for the
    // steps below.
    MoveButtons(m_bar.m_OrigResetButtons, definitions.m_buttons);
    m_bar.LoadResetState(registry);
    if (m_bar.m_OrigResetButtons.IsEmpty())
        MoveButtons(definitions.m_buttons, m_bar.m_OrigResetButtons);
    if (withArrangement) {
        m_bar.LoadLastOriginalState(registry);
        FollowProgramButtons(m_bar, registry);
    }
    for (auto* button : ObjectsOf<CZynToolbarButton>(m_bar.m_Buttons)) {
        const CZynToolbarButton* own = button->HasCommand() ? FindCommand(m_program.m_buttons, button->m_nID) : nullptr;
        // Images that the user chose, on either side, are left alone.
        if (own && own->m_nImage >= 0 && !own->m_bUserButton && !button->m_bUserButton)
            button->m_nImage = own->m_nImage; // another bar may have another one for the command
    }
    // Has to come before TakeDefinitions, which overwrites the last definitions that are compared
    // here. On the first load the program's own buttons serve as the model; later the bar's may
    // already be the user's, so the definitions do.
    RestoreFields(m_bar, m_isFirst ? m_program.m_buttons : definitions.m_buttons, m_bar.m_OrigResetButtons);
    TakeDefinitions(m_bar.m_OrigResetButtons, definitions.m_buttons, &m_bar);
    // Comes after TakeDefinitions, so that GetCommandName reads the texts of now and not those of
    // the last run.
    FollowCommandNames(m_bar, registry);
    // Comes last, so that buttons inserted or replaced above carry the mark for FindReturned as
    // well. Those of a menu bar don't get it.
    for (auto* button : ObjectsOf<CZynToolbarButton>(m_bar.m_Buttons))
        button->m_bReturned = !IsOfClass(&m_bar, "CZynMenuBar");
}
