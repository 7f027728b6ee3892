/*
 * Converts a user's changes to a ribbon into tagged text and back, and moves these changes to
 * other numbers. The same field functions serve both directions, since the TagFields they get
 * either reads or writes, so a field added there is both stored and loaded. Read fills this object
 * in place, while Write hands over a copy because those functions take their data as changeable.
 * RenumberOwn renumbers what the user made and then passes the old and new keys to Renumber, so
 * that hidden parts, places and names follow.
 */
#include "ribbon/customize/ZynRibbonCustomizationInfo.h"

#include <algorithm>

#include "core/TagFields.h"
#include "ribbon/ZynRibbonUserChanges.h"

namespace
{

constexpr int Unwritten = -111111;

using KeyField = void (*)(TagFields& fields, LPCWSTR name, int& key);

void CategoryKey(TagFields& fields, LPCWSTR name, int& key)
{
    fields.Int(name, key, Unwritten);
}

// A key is negative as an int if the panel's number has its top bit set: panel 0x8001 in category
// 2 gives 0x80010002, stored as 2147549186. The casts keep the bits, so reading gives the same key
// again.
void PanelKey(TagFields& fields, LPCWSTR name, int& key) // stored without a sign
{
    UINT value = UINT(key);
    fields.UInt(name, value, UINT(-1));
    key = int(value);
}

void Place(TagFields& fields, int& place)
{
    fields.Int(u"VALUE", place, Unwritten, 0, RibbonPlaces::Hidden);
}

void Name(TagFields& fields, CString& name)
{
    fields.Text(u"VALUE", name);
}

// A list should be empty before it is read, because keys are appended to what it holds. Texts that
// are no unsigned number are left out.
void KeyList(TagFields& fields, LPCWSTR name, std::vector<int>& keys)
{
    fields.Block(name, [&keys](TagFields& block) {
        CStringArray texts;
        for (int key : keys) {
            CString text;
            text.Format(u"%u", UINT(key));
            texts.Add(text);
        }
        block.Texts(u"ITEM", texts);
        if (!block.IsReading())
            return;
        for (INT_PTR i = 0; i < texts.GetSize(); ++i)
            if (UINT key = 0; CZynTagParser::ParseUInt(texts[i], key))
                keys.push_back(int(key));
    });
}

// Of several items with one key the last counts.
template <class Value, class ValueFields>
void Map(TagFields& fields, LPCWSTR name, std::map<int, Value>& map, KeyField keyField, ValueFields valueFields)
{
    using Item = std::pair<int, Value>;
    // The map's own pairs have constant keys, so the items go through a vector of pairs whose key
    // can be read into.
    std::vector<Item> items(map.begin(), map.end());
    fields.Items(
        name, u"ITEM", items,
        [&](TagFields& block, Item& item) {
            keyField(block, u"KEY_MAP", item.first);
            valueFields(block, item.second);
        },
        FALSE, Item());
    if (fields.IsReading())
        for (Item& item : items)
            map.insert_or_assign(item.first, std::move(item.second));
}

}

BOOL CZynRibbonPartChanges::IsHidden(int key) const
{
    return std::ranges::find(m_hidden, key) != m_hidden.end();
}

// The pointer leads into m_names and is good only until that entry goes or the map is replaced, as
// Forget and Renumber do.
const CString* CZynRibbonPartChanges::FindName(int key) const
{
    const auto found = m_names.find(key);
    return found == m_names.end() ? nullptr : &found->second;
}

// m_programNames stays, since it tells whose numbers these are and is no change of the user's.
void CZynRibbonPartChanges::Forget()
{
    m_hidden.clear();
    m_places.m_byKey.clear();
    m_names.clear();
}

void CZynRibbonPartChanges::Renumber(const std::function<int(int)>& getKey)
{
    std::ranges::transform(m_hidden, m_hidden.begin(), getKey);
    std::erase(m_hidden, NoKey);
    // A new map is filled so that exchanged keys can't meet: with 5 to 6 and 6 to 5, renaming in
    // place would let one entry overwrite the other.
    const auto renumber = [&getKey](auto& map) {
        std::remove_reference_t<decltype(map)> now;
        for (auto& [key, value] : map)
            if (const int newKey = getKey(key); newKey != NoKey)
                now.insert_or_assign(newKey, std::move(value));
        map = std::move(now);
    };
    renumber(m_places.m_byKey);
    renumber(m_names);
}

void CZynRibbonCategoryDataInfo::Fields(TagFields& fields)
{
    KeyList(fields, u"HIDDEN", m_hidden);
    Map(fields, u"INDEX", m_places.m_byKey, CategoryKey, Place);
    Map(fields, u"NAMES", m_names, CategoryKey, Name);
    Map(fields, u"PROGRAM_NAMES", m_programNames, CategoryKey, Name);
    fields.Items(
        u"CUSTOM", u"CATEGORY", m_custom,
        [](TagFields& block, CZynRibbonCustomCategory& category) { category.Fields(block); }, FALSE);
}

void CZynRibbonPanelDataInfo::Fields(TagFields& fields)
{
    KeyList(fields, u"HIDDEN", m_hidden);
    Map(fields, u"INDEX", m_places.m_byKey, PanelKey, Place);
    Map(fields, u"NAMES", m_names, PanelKey, Name);
    Map(fields, u"PROGRAM_NAMES", m_programNames, PanelKey, Name);
    Map(fields, u"PROGRAM_COMMANDS", m_programCommands, PanelKey, Name);
    Map(fields, u"CUSTOM", m_custom, PanelKey, [](TagFields& block, CZynRibbonCustomPanel& panel) {
        block.Block(u"PANEL", [&panel](TagFields& inner) { panel.Fields(inner); });
    });
}

BOOL CZynRibbonCustomizationInfo::Read(const CString& text)
{
    BOOL known = FALSE;
    const BOOL whole = TagFields::Read(text, [&](TagFields& document) {
        document.Block(u"ZYN_RIBBON_CUSTOMIZATION", [&](TagFields& root) {
            root.Block(u"HEADER", [&](TagFields& header) {
                // Only the header's callback sets this, so a text counts as known by its header
                // and not by the data that it has.
                known = TRUE;
                header.UInt(u"VERSION", m_nVersion);
                header.UInt(u"VERSION_STAMP", m_nVersionStamp);
            });
            root.Block(u"DATA_CATEGORY", [this](TagFields& block) { m_categories.Fields(block); });
            root.Block(u"DATA_PANEL", [this](TagFields& block) { m_panels.Fields(block); });
        });
    });
    std::erase_if(m_panels.m_custom, [](const auto& item) { return item.second.m_nID <= 0; }); // none was there
    // The number is 0 by default, so a tab for which none was read goes too, along with its
    // panels.
    std::erase_if(m_categories.m_custom, [](const auto& category) { return category.m_nID <= 0; });
    return known && whole;
}

void CZynRibbonCustomizationInfo::Write(CString& text) const
{
    CZynRibbonCustomizationInfo data = *this; // lists of fields read and write
    TagFields::Write(text, [&data](TagFields& document) {
        document.Block(u"ZYN_RIBBON_CUSTOMIZATION", [&data](TagFields& root) {
            root.Block(u"HEADER", [&data](TagFields& header) {
                header.UInt(u"VERSION", data.m_nVersion);
                header.UInt(u"VERSION_STAMP", data.m_nVersionStamp);
            });
            root.Block(u"DATA_CATEGORY", [&data](TagFields& block) { data.m_categories.Fields(block); });
            root.Block(u"DATA_PANEL", [&data](TagFields& block) { data.m_panels.Fields(block); });
        });
    });
}

// Tabs and groups share one set, and copies add the number of the panel that they copy, so
// RenumberOwn gives none of these to another item.
std::set<int> CZynRibbonCustomizationInfo::GetOwnNumbers() const
{
    std::set<int> numbers;
    for (const CZynRibbonCustomCategory& category : m_categories.m_custom) {
        numbers.insert(category.m_nID);
        for (const CZynRibbonCustomPanel& panel : category.m_panels)
            numbers.insert(panel.m_nID);
    }
    for (const auto& [key, panel] : m_panels.m_custom)
        numbers.insert(panel.m_nID);
    return numbers;
}

// Example, with F for FirstCustomID and F and F + 1 still free: tab 3 with group 7 becomes tab F
// with group F + 1. So categories maps 3 to F, and panels maps MakeKey(7, 3) to MakeKey(F + 1, F).
void CZynRibbonCustomizationInfo::RenumberOwn()
{
    std::set<int> used = GetOwnNumbers();
    int next = CZynRibbonUserChanges::FirstCustomID;
    const auto renumber = [&used, &next](int& id) {
        if (id >= CZynRibbonUserChanges::FirstCustomID && id <= CZynRibbonUserChanges::LastCustomID)
            return;
        // The insertion fails for a number that is taken, so the loop ends with one that is both
        // free and now reserved.
        while (!used.insert(next).second)
            ++next;
        id = next;
    };
    std::map<int, int> categories, panels; // the numbers before and after
    // Even a copy, which keeps its number, gets a new key if its tab was renumbered.
    const auto renumberPanel = [&](CZynRibbonCustomPanel& panel, int oldKey, int category) {
        if (!panel.IsCopy()) // else it has that of the other one
            renumber(panel.m_nID);
        return panels[oldKey] = CZynRibbonPanelDataInfo::MakeKey(panel.m_nID, category);
    };
    for (CZynRibbonCustomCategory& category : m_categories.m_custom) {
        // Kept because the old keys of its panels contain it, and m_nID is already the new one
        // when they are made.
        const int oldID = category.m_nID;
        renumber(category.m_nID);
        categories[oldID] = category.m_nID;
        for (CZynRibbonCustomPanel& panel : category.m_panels)
            renumberPanel(panel, CZynRibbonPanelDataInfo::MakeKey(panel.m_nID, oldID), category.m_nID);
    }
    std::map<int, CZynRibbonCustomPanel> ownPanels;
    for (auto& [key, panel] : m_panels.m_custom) {
        // These panels are in tabs of the program, so the category's half of the key stays and
        // only the panel's half can change.
        const int newKey = renumberPanel(panel, key, CZynRibbonPanelDataInfo::GetCategory(key));
        ownPanels.insert_or_assign(newKey, std::move(panel));
    }
    m_panels.m_custom = std::move(ownPanels);

    // A key that was not renumbered comes back as it is; NoKey would make Renumber drop the
    // change. The returned function only refers to the map, which must outlive it.
    const auto follow = [](const std::map<int, int>& keys) {
        return [&keys](int key) {
            const auto found = keys.find(key);
            return found == keys.end() ? key : found->second;
        };
    };
    m_categories.Renumber(follow(categories));
    m_panels.Renumber(follow(panels));
}
