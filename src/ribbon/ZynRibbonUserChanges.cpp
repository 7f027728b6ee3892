/*
 * Records what the user has changed in the ribbon: hidden and renamed tabs and panels, their
 * order, and the tabs, panels and elements the user made. The records are read from and written to
 * text, and the ribbon asks them for names, visibility and order when it lays itself out. A tab is
 * known by its ID, a panel by a key made of its own number and its tab's ID; what has no valid
 * number can't be recorded. Changes of order need the keys of the whole row, which GetTabKeys and
 * GetPanelKeys gather, including waiting keys that are known from the places alone. Most edits
 * touch only the records, but moving a panel or an element to another parent moves the live object
 * as well.
 */
#include "ribbon/ZynRibbonUserChanges.h"

#include <algorithm>

#include "core/ZynTagParser.h"
#include "core/ZynValueScope.h"
#include "ribbon/RibbonVersions.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"

namespace
{

using PanelData = CZynRibbonPanelDataInfo;

constexpr int NoKey = CZynRibbonPartChanges::NoKey;

// The tab of the print preview isn't the user's to change.
BOOL IsInternal(const CZynRibbonCategory* category)
{
    // A tab that belongs to no bar counts as an ordinary one.
    const CZynRibbonBar* bar = category->GetRibbonBar();
    return bar && bar->GetPrintPreviewCategory() == category;
}

void AddWaiting(const RibbonPlaces& places, int category, RibbonPlaces::Keys& keys)
{
    // Category 0 takes the waiting keys of all, as for tabs, whose keys are plain IDs. Hidden
    // places are left out, and a key already in the list isn't added twice.
    for (const auto& [key, place] : places.m_byKey)
        if (CZynRibbonUserChanges::IsWaiting(key) && place != RibbonPlaces::Hidden &&
            (category == 0 || PanelData::GetCategory(key) == category) && std::ranges::find(keys, key) == keys.end())
            keys.push_back(key);
}

// The places of the others may only repeat the program's own order, but what waits keeps its own among them.
void ForgetProgramOrder(RibbonPlaces& places, const RibbonPlaces::Keys& keys)
{
    if (std::ranges::none_of(keys, CZynRibbonUserChanges::IsWaiting))
        places.ForgetProgramOrder(keys);
}

}

// --- As a whole

BOOL CZynRibbonUserChanges::Load(const CString& text, CZynRibbonBar* bar)
{
    // Read into a local first, so that a bad text or a refusal by the bar leaves the present
    // changes as they were. Without a bar, only the reading decides.
    CZynRibbonCustomizationInfo data;
    if (!data.Read(text) || (bar && !bar->CanLoadCustomization(data)))
        return FALSE;
    data.RenumberOwn();
    m_data = std::move(data);
    // The loaded data brings its own version stamp; this keeps StampVersion from overwriting it.
    m_bStamped = TRUE;
    return TRUE;
}

BOOL CZynRibbonUserChanges::Save(CString& text, BOOL formatted) const
{
    // The parser's setting is shared by all its users, so it is changed for this call only.
    const CZynValueScope<BOOL> layout(CZynTagParser::m_bFormatTags, formatted);
    text.Empty();
    m_data.Write(text);
    return !text.IsEmpty();
}

void CZynRibbonUserChanges::CopyFrom(const CZynRibbonUserChanges& other)
{
    // The stamp tells which version these changes belong to and isn't taken over with the other's
    // content.
    const UINT stamp = m_data.m_nVersionStamp;
    m_data = other.m_data;
    m_data.m_nVersionStamp = stamp;
}

void CZynRibbonUserChanges::RemoveAll()
{
    // What the user made stays in the records; ClearAll still goes through the panels after this
    // call and then drops them too.
    m_data.m_categories.Forget();
    m_data.m_panels.Forget();
}

void CZynRibbonUserChanges::ClearAll(CZynRibbonBar* bar)
{
    RemoveAll();
    // The live panels are found through the keys of the records, so they have to be marked before
    // the records are cleared. Without a bar there is nothing to mark.
    for (const auto& [key, record] : m_data.m_panels.m_custom)
        if (CZynRibbonPanel* panel =
                bar ? bar->FindPanelByKey(PanelData::GetCategory(key), PanelData::GetPanel(key)) : nullptr)
            panel->m_bRemoved = TRUE;
    m_data.m_categories.m_custom.clear();
    m_data.m_panels.m_custom.clear();
}

void CZynRibbonUserChanges::StampVersion(CZynRibbonBar* bar)
{
    // The bar's version is taken only the first time; after Load, Apply or an earlier call the
    // stamp stays.
    if (!std::exchange(m_bStamped, TRUE))
        m_data.m_nVersionStamp = UINT(bar->GetVersionStamp());
    NoteProgramParts(m_data, *bar);

    for (int i = 0; i < bar->GetCategoryCount(); ++i) {
        const CZynRibbonCategory* category = bar->GetCategory(i);
        BOOL hasOwnPanel = category->m_bCustom;
        for (int k = 0; k < category->GetPanelCount(); ++k)
            hasOwnPanel = hasOwnPanel || category->GetPanel(k)->IsMadeByUser();
        // Where the user has added a panel, or made the tab, the places also say where that part
        // stands among the others, so they are kept.
        if (!hasOwnPanel)
            ForgetProgramOrder(m_data.m_panels.m_places, GetPanelKeys(category));
    }
    // One tab made by the user is enough to keep the order of all tabs, for the same reason.
    if (m_data.m_categories.m_custom.empty())
        ForgetProgramOrder(m_data.m_categories.m_places, GetTabKeys(bar));
}

void CZynRibbonUserChanges::FollowNames(const CZynRibbonBar* bar)
{
    FollowProgramParts(m_data, *bar);
}

void CZynRibbonUserChanges::Apply(CZynRibbonBar* bar)
{
    bar->ApplyCustomization(*this);
    // Set only after the bar has applied the changes, so until then they still carry the version
    // they were made with.
    m_data.m_nVersionStamp = UINT(bar->GetVersionStamp());
    m_bStamped = TRUE;
    NoteProgramParts(m_data, *bar);
}

// --- For the ribbon

BOOL CZynRibbonUserChanges::IsWaiting(int key)
{
    // One waiting part is enough: a panel waits when its own number or that of its tab lies in the
    // upper range.
    return PanelData::GetPanel(key) >= FirstWaitingID || PanelData::GetCategory(key) >= FirstWaitingID;
}

int CZynRibbonUserChanges::GetPanelKey(const CZynRibbonPanel* panel, const CZynRibbonCategory* category)
{
    // The caller may name the tab when the panel's own parent isn't the one that is meant.
    if (!category)
        category = panel->GetParentCategory();
    // Panel numbers start at 1, but a tab ID of 0 is accepted here. Panels of such a tab can be
    // recorded although the tab itself, which needs an ID above 0, can't.
    if (panel->m_nExtraIndex <= 0 || !category || category->m_nID < 0)
        return NoKey;
    return PanelData::MakeKey(panel->m_nExtraIndex, category->m_nID);
}

BOOL CZynRibbonUserChanges::IsCategoryHidden(const CZynRibbonCategory* category) const
{
    return category->m_nID > 0 && m_data.m_categories.IsHidden(category->m_nID);
}

BOOL CZynRibbonUserChanges::IsPanelHidden(const CZynRibbonPanel* panel, const CZynRibbonCategory* category) const
{
    const int key = GetPanelKey(panel, category);
    return key != NoKey && m_data.m_panels.IsHidden(key);
}

BOOL CZynRibbonUserChanges::GetCategoryName(const CZynRibbonCategory* category, CString& name) const
{
    if (category->m_nID <= 0)
        return FALSE;
    const CZynRibbonCustomCategory* record = FindCustomCategory(category->m_nID);
    // The record of a tab that the user made holds its name and wins over the list of names. If
    // neither has one, the caller's string stays untouched.
    const CString* own = record ? &record->m_strName : m_data.m_categories.FindName(category->m_nID);
    if (own)
        name = *own;
    return own != nullptr;
}

BOOL CZynRibbonUserChanges::GetPanelName(const CZynRibbonPanel* panel, CString& name) const
{
    const CZynRibbonCustomPanel* record = FindCustomPanel(panel);
    const CString* own = record ? &record->m_strName : nullptr;
    if (const int key = GetPanelKey(panel); !own && key != NoKey)
        own = m_data.m_panels.FindName(key);
    if (own)
        name = *own;
    return own != nullptr;
}

UINT CZynRibbonUserChanges::GetCategoryContext(const CZynRibbonCategory* category) const
{
    const CZynRibbonCustomCategory* record = FindCustomCategory(category->m_nID);
    return record ? record->m_nContextID : category->m_nContextID;
}

// Ordinary tabs first, then those of each context.
void CZynRibbonUserChanges::GetSortedCategories(const Categories& all, Categories& list)
{
    // New tabs get their places before the sort reads them.
    m_data.m_categories.m_places.PlaceNewOnes(GetTabKeys(all));
    std::vector<CZynRibbonCategory*> sorted;
    for (INT_PTR i = 0; i < all.GetSize(); ++i)
        if (!IsInternal(all[i]))
            sorted.push_back(all[i]);
    // Sorted by context, then by place: (0, 1), (7, 0), (0, 0) become (0, 0), (0, 1), (7, 0). Tabs
    // with equal pairs keep the order in which they came.
    std::ranges::stable_sort(sorted, {}, [this](const CZynRibbonCategory* category) {
        return std::pair(category->m_nContextID, GetCategoryOrder(category));
    });
    // Emptied only after everything has been read, so both parameters may be the same array.
    list.RemoveAll();
    for (CZynRibbonCategory* category : sorted)
        list.Add(category);
}

void CZynRibbonUserChanges::GetSortedPanels(const Panels& all, Panels& list)
{
    std::vector<CZynRibbonPanel*> sorted;
    for (INT_PTR i = 0; i < all.GetSize(); ++i) {
        sorted.push_back(all[i]);
        // A hidden panel is marked before PlaceNewOnes runs, so that it isn't treated as new and
        // given an ordinary place.
        if (IsPanelHidden(all[i]))
            m_data.m_panels.m_places.m_byKey[GetPanelKey(all[i])] = RibbonPlaces::Hidden;
    }
    // The first panel stands for all, so the array must hold the panels of one tab. An empty array
    // gives no keys.
    m_data.m_panels.m_places.PlaceNewOnes(GetPanelKeys(all.IsEmpty() ? nullptr : all[0]->GetParentCategory()));
    std::ranges::stable_sort(sorted, {}, [this](const CZynRibbonPanel* panel) { return GetPanelOrder(panel); });
    list.RemoveAll();
    for (CZynRibbonPanel* panel : sorted)
        list.Add(panel);
}

RibbonPlaces::Keys CZynRibbonUserChanges::GetTabKeys(const Categories& categories) const
{
    RibbonPlaces::Keys keys;
    // Tabs without an ID above 0 and the print preview can't be moved, so they have no part in the
    // order.
    for (INT_PTR i = 0; i < categories.GetSize(); ++i)
        if (categories[i]->m_nID > 0 && !IsInternal(categories[i]))
            keys.push_back(categories[i]->m_nID);
    AddWaiting(m_data.m_categories.m_places, 0, keys);
    return keys;
}

RibbonPlaces::Keys CZynRibbonUserChanges::GetTabKeys(const CZynRibbonBar* bar) const
{
    Categories all;
    // Without a bar only the waiting keys remain.
    for (int i = 0; bar && i < bar->GetCategoryCount(); ++i)
        all.Add(bar->GetCategory(i));
    return GetTabKeys(all);
}

RibbonPlaces::Keys CZynRibbonUserChanges::GetPanelKeys(const CZynRibbonCategory* category) const
{
    RibbonPlaces::Keys keys;
    for (int i = 0; category && i < category->GetPanelCount(); ++i)
        if (const int key = GetPanelKey(category->GetPanel(i), category); key != NoKey)
            keys.push_back(key);
    if (category && category->m_nID > 0)
        AddWaiting(m_data.m_panels.m_places, category->m_nID, keys);
    return keys;
}

int CZynRibbonUserChanges::GetCategoryOrder(const CZynRibbonCategory* category) const
{
    return category->m_nID > 0 ? m_data.m_categories.m_places.Get(category->m_nID) : RibbonPlaces::None;
}

int CZynRibbonUserChanges::GetPanelOrder(const CZynRibbonPanel* panel) const
{
    const int key = GetPanelKey(panel);
    return key != NoKey ? m_data.m_panels.m_places.Get(key) : RibbonPlaces::None;
}

// --- Records

CZynRibbonCustomCategory* CZynRibbonUserChanges::FindCustomCategory(int id) const
{
    // Lets the const queries and the edits share one search. The pointer leads into a vector and
    // is good only until a record is added or removed.
    auto& records = const_cast<std::vector<CZynRibbonCustomCategory>&>(m_data.m_categories.m_custom);
    const auto found = std::ranges::find(records, id, &CZynRibbonCustomCategory::m_nID);
    return found == records.end() ? nullptr : &*found;
}

CZynRibbonCustomPanel* CZynRibbonUserChanges::FindCustomPanel(int categoryID, int panelID) const
{
    // A panel on a tab that the user made is kept inside that tab's record; one on a program tab
    // is kept in the map under its key.
    if (CZynRibbonCustomCategory* category = FindCustomCategory(categoryID))
        if (CZynRibbonCustomPanel* panel = category->FindPanel(panelID))
            return panel;
    auto& records = const_cast<std::map<int, CZynRibbonCustomPanel>&>(m_data.m_panels.m_custom);
    const auto found = records.find(PanelData::MakeKey(panelID, categoryID));
    return found == records.end() ? nullptr : &found->second;
}

CZynRibbonCustomPanel* CZynRibbonUserChanges::FindCustomPanel(const CZynRibbonPanel* panel) const
{
    const CZynRibbonCategory* category = panel->GetParentCategory();
    return panel->IsMadeByUser() && category ? FindCustomPanel(category->m_nID, panel->m_nExtraIndex) : nullptr;
}

CZynRibbonCustomPanel* CZynRibbonUserChanges::FindCustomPanelByKey(int panelID) const
{
    if (panelID < 1)
        return nullptr;
    // Compares the panel's own number alone and returns the first match, with panels on program
    // tabs searched before those on the user's tabs.
    for (auto& [key, panel] : const_cast<std::map<int, CZynRibbonCustomPanel>&>(m_data.m_panels.m_custom))
        if (panel.m_nID == panelID)
            return &panel;
    for (const CZynRibbonCustomCategory& category : m_data.m_categories.m_custom)
        if (CZynRibbonCustomPanel* panel = const_cast<CZynRibbonCustomCategory&>(category).FindPanel(panelID))
            return panel;
    return nullptr;
}

CZynRibbonCustomElement* CZynRibbonUserChanges::FindCustomElement(const CZynBaseRibbonElement* element) const
{
    const CZynRibbonPanel* panel = element->GetParentPanel();
    CZynRibbonCustomPanel* record = panel && panel->m_bCustom ? FindCustomPanel(panel) : nullptr;
    return record ? record->FindElement(element->GetID()) : nullptr;
}

int CZynRibbonUserChanges::GetElementImage(const CZynBaseRibbonElement* element) const
{
    const CZynRibbonCustomElement* record = FindCustomElement(element);
    return record ? record->m_nImage : -1;
}

BOOL CZynRibbonUserChanges::GetElementName(const CZynBaseRibbonElement* element, CString& name) const
{
    const CZynRibbonCustomElement* record = FindCustomElement(element);
    if (record)
        name = record->m_strName;
    return record != nullptr;
}

void CZynRibbonUserChanges::GetCustomElements(const CZynRibbonPanel* panel, CZynRibbonElementArray& list)
{
    const CZynRibbonCustomPanel* record = FindCustomPanel(panel);
    // Follows the order of the records, not that of the live panel; commands without a live
    // element are passed over.
    for (size_t i = 0; record && i < record->m_elements.size(); ++i)
        if (CZynBaseRibbonElement* element =
                const_cast<CZynRibbonPanel*>(panel)->FindByID(record->m_elements[i].m_nCommand))
            list.Add(element);
}

// --- Edits

void CZynRibbonUserChanges::ShowCategory(const CZynRibbonCategory* category, BOOL show)
{
    // Leaving when the state is already right also keeps an ID from being listed as hidden twice.
    if (category->m_nID <= 0 || IsCategoryHidden(category) == !show)
        return;
    if (show)
        std::erase(m_data.m_categories.m_hidden, category->m_nID);
    else
        m_data.m_categories.m_hidden.push_back(category->m_nID);
}

void CZynRibbonUserChanges::ShowPanel(const CZynRibbonPanel* panel, BOOL show, const CZynRibbonCategory* category)
{
    const int key = GetPanelKey(panel, category);
    if (key == NoKey || IsPanelHidden(panel, category) == !show)
        return;
    PanelData& panels = m_data.m_panels;
    if (show) {
        std::erase(panels.m_hidden, key);
        panels.m_places.m_byKey.erase(key); // it gets its own back with the next layout
        return;
    }
    panels.m_hidden.push_back(key);
    // Hiding is noted twice, in the list that IsPanelHidden asks and in the places that the order
    // comes from; showing has to undo both.
    panels.m_places.Hide(GetPanelKeys(category ? category : panel->GetParentCategory()), key);
}

void CZynRibbonUserChanges::SetCategoryName(const CZynRibbonCategory* category, const CString& name)
{
    // The name goes where GetCategoryName looks first: into the record for a tab of the user's,
    // else under the ID.
    if (CZynRibbonCustomCategory* record = FindCustomCategory(category->m_nID))
        record->m_strName = name;
    else if (category->m_nID > 0)
        m_data.m_categories.m_names[category->m_nID] = name;
}

void CZynRibbonUserChanges::SetPanelName(const CZynRibbonPanel* panel, const CString& name)
{
    if (CZynRibbonCustomPanel* record = FindCustomPanel(panel))
        record->m_strName = name;
    else if (const int key = GetPanelKey(panel); key != NoKey)
        m_data.m_panels.m_names[key] = name;
}

void CZynRibbonUserChanges::SetCategoryOrder(const CZynRibbonCategory* category, int place)
{
    if (category->m_nID > 0)
        m_data.m_categories.m_places.Move(GetTabKeys(category->GetRibbonBar()), category->m_nID, place);
}

void CZynRibbonUserChanges::SetPanelOrder(const CZynRibbonPanel* panel, int place)
{
    if (const int key = GetPanelKey(panel); key != NoKey)
        m_data.m_panels.m_places.Move(GetPanelKeys(panel->GetParentCategory()), key, place);
}

void CZynRibbonUserChanges::AddCustomCategory(const CZynRibbonCategory* category, int place, UINT contextID)
{
    if (category->m_nID <= 0)
        return;
    m_data.m_categories.m_custom.emplace_back(category).m_nContextID = contextID;
    m_data.m_categories.m_places.Insert(GetTabKeys(category->GetRibbonBar()), category->m_nID, place);
}

void CZynRibbonUserChanges::RemoveCustomCategory(const CZynRibbonCategory* category)
{
    if (!FindCustomCategory(category->m_nID))
        return;
    m_data.m_categories.m_places.Remove(GetTabKeys(category->GetRibbonBar()), category->m_nID);
    std::erase(m_data.m_categories.m_hidden, category->m_nID);
    // The panels' places, names and hidden marks are kept apart from the tab's record and would
    // outlast it, and come back if the ID were used again.
    for (int key : GetPanelKeys(category)) {
        m_data.m_panels.m_places.m_byKey.erase(key);
        m_data.m_panels.m_names.erase(key);
        std::erase(m_data.m_panels.m_hidden, key);
    }
    // Last, because the records of the panels on this tab go with it.
    std::erase_if(m_data.m_categories.m_custom, [category](const auto& item) { return item.m_nID == category->m_nID; });
}

// Groups of a tab that the user made are kept with it, others under their key.
void CZynRibbonUserChanges::StorePanelRecord(const CZynRibbonPanel* panel, CZynRibbonCustomPanel record, int index)
{
    // The panel must already stand on its tab: both the place of storage and the key come from its
    // parent.
    const CZynRibbonCategory* tab = panel->GetParentCategory();
    record.m_strTab = tab->m_bCustom ? CString() : tab->GetName();
    CZynRibbonCustomCategory* category = FindCustomCategory(tab->m_nID);
    if (!category) {
        // A record already under this key is replaced.
        m_data.m_panels.m_custom.insert_or_assign(GetPanelKey(panel), std::move(record));
        return;
    }
    auto& panels = category->m_panels;
    // A negative index or one past the end appends: with three panels, -1 and 7 both give 3, and 1
    // inserts before the second.
    const size_t place = index < 0 ? panels.size() : std::min(size_t(index), panels.size());
    panels.insert(panels.begin() + ptrdiff_t(place), std::move(record));
}

void CZynRibbonUserChanges::TakePanelRecord(int key, CZynRibbonCustomPanel& record)
{
    if (CZynRibbonCustomCategory* category = FindCustomCategory(PanelData::GetCategory(key)))
        if (const CZynRibbonCustomPanel* found = category->FindPanel(PanelData::GetPanel(key))) {
            // Copied before the erase, which makes the pointer invalid. If neither store has the
            // key, the caller's record stays as it was.
            record = *found;
            category->m_panels.erase(category->m_panels.begin() + (found - category->m_panels.data()));
            return;
        }
    if (auto found = m_data.m_panels.m_custom.extract(key))
        record = std::move(found.mapped());
}

void CZynRibbonUserChanges::AddCustomPanel(const CZynRibbonPanel* panel, int place)
{
    const int key = GetPanelKey(panel);
    if (key == NoKey)
        return;
    StorePanelRecord(panel, CZynRibbonCustomPanel(panel, place), place);
    // A hidden mark left under the same key would make the new panel invisible.
    std::erase(m_data.m_panels.m_hidden, key);
    m_data.m_panels.m_places.Insert(GetPanelKeys(panel->GetParentCategory()), key, place);
}

void CZynRibbonUserChanges::RemoveCustomPanel(const CZynRibbonPanel* panel)
{
    const int key = GetPanelKey(panel);
    if (key == NoKey || !FindCustomPanel(panel))
        return;
    m_data.m_panels.m_places.Remove(GetPanelKeys(panel->GetParentCategory()), key);
    std::erase(m_data.m_panels.m_hidden, key);
    // Taken only to remove it from whichever store holds it; the record ends with this method.
    CZynRibbonCustomPanel record;
    TakePanelRecord(key, record);
}

// The live panel moves, too; whoever cancels has the bar apply the changes that it knows.
BOOL CZynRibbonUserChanges::MovePanelToCategory(CZynRibbonPanel* panel, CZynRibbonCategory* target, BOOL first)
{
    CZynRibbonCategory* source = panel->GetParentCategory();
    if (!source || source == target || !FindCustomPanel(panel) ||
        target->FindPanelByID(panel->m_nExtraIndex)) // a copy keeps the number of its original
        return FALSE;
    // Everything that depends on the old parent, the key, the record and the place, is dealt with
    // before the live panel leaves it.
    const int oldKey = GetPanelKey(panel);
    RibbonPlaces& places = m_data.m_panels.m_places;
    CZynRibbonCustomPanel record;
    TakePanelRecord(oldKey, record);
    places.Remove(GetPanelKeys(source), oldKey);
    // FALSE keeps the panel alive, as it is inserted into the target below.
    source->RemovePanel(source->GetPanelIndex(panel), FALSE);

    int place = 0;
    const std::vector<int> others = GetPanelKeys(target);
    places.PlaceNewOnes(others);
    // Finds the place after the last visible panel: places 0, 1 and 4 give 5. Hidden ones don't
    // count, and with first it stays 0.
    for (int key : others)
        if (const int other = places.Get(key); !first && other != RibbonPlaces::Hidden)
            place = std::max(place, other + 1);
    // From here on the panel has its new parent, which GetPanelKey and StorePanelRecord rely on.
    target->InsertCustomPanel(panel, first ? 0 : -1);
    places.Insert(others, GetPanelKey(panel), place);
    StorePanelRecord(panel, std::move(record), first ? 0 : -1);
    return TRUE;
}

CZynRibbonCustomElement* CZynRibbonUserChanges::AddCustomElement(const CZynRibbonPanel* panel,
                                                                 const CZynBaseRibbonElement* element)
{
    CZynRibbonCustomPanel* record = panel->m_bCustom ? FindCustomPanel(panel) : nullptr;
    if (!record)
        return nullptr;
    // A command stands only once in a panel's record; adding it again returns the entry that is
    // there, with its name and image.
    if (CZynRibbonCustomElement* known = record->FindElement(element->GetID()))
        return known;
    return &record->m_elements.emplace_back(element);
}

void CZynRibbonUserChanges::RemoveCustomElement(const CZynBaseRibbonElement* element)
{
    const CZynRibbonPanel* panel = element->GetParentPanel();
    // Only the record is changed; the live element stays on its panel.
    if (CZynRibbonCustomPanel* record = panel ? FindCustomPanel(panel) : nullptr)
        record->RemoveElement(element->GetID());
}

void CZynRibbonUserChanges::SetElementName(const CZynBaseRibbonElement* element, const CString& name)
{
    if (CZynRibbonCustomElement* record = FindCustomElement(element))
        record->m_strName = name;
}

void CZynRibbonUserChanges::SetElementImage(const CZynBaseRibbonElement* element, int image)
{
    if (CZynRibbonCustomElement* record = FindCustomElement(element))
        record->m_nImage = image;
}

BOOL CZynRibbonUserChanges::MoveElement(const CZynBaseRibbonElement* element, int step)
{
    if (step == 0)
        return TRUE;
    const CZynRibbonCustomElement* record = FindCustomElement(element);
    if (!record)
        return FALSE;
    // Can't be null, since the record above was found through the same panel.
    std::vector<CZynRibbonCustomElement>& elements = FindCustomPanel(element->GetParentPanel())->m_elements;
    const int from = int(record - elements.data());
    // Computed in 64 bits, so a huge step can't overflow. In a list of four, index 1 with step 10
    // ends at 3 and with step -5 at 0.
    const int to = int(std::clamp<LONGLONG>(LONGLONG(from) + step, 0, LONGLONG(elements.size()) - 1));
    const auto at = [&elements](int index) { return elements.begin() + index; };
    // The elements in between close up by one: in A B C D, moving 1 to 3 gives A C D B, and moving
    // 3 to 1 gives A D B C. Equal positions change nothing.
    if (from < to)
        std::rotate(at(from), at(from + 1), at(to + 1));
    else
        std::rotate(at(to), at(from), at(from + 1));
    return TRUE;
}

BOOL CZynRibbonUserChanges::MoveElementToPanel(CZynBaseRibbonElement* element, CZynRibbonPanel* target, BOOL first)
{
    const CZynRibbonCustomElement* found = FindCustomElement(element);
    CZynRibbonCustomPanel* to = target->m_bCustom ? FindCustomPanel(target) : nullptr;
    CZynRibbonPanel* source = element->GetParentPanel();
    if (!found || !to || source == target || to->FindElement(element->GetID()))
        return FALSE;
    // A copy, because removing the element from its old list makes the pointer invalid. The
    // target's record isn't affected, as only the source's list of elements shrinks.
    const CZynRibbonCustomElement record = *found;
    FindCustomPanel(source)->RemoveElement(record.m_nCommand);
    to->m_elements.insert(first ? to->m_elements.begin() : to->m_elements.end(), record);
    // FALSE keeps the element alive for the target, which takes it next.
    if (const int index = source->GetIndex(element); index >= 0)
        source->RemoveAt(index, FALSE);
    return target->Insert(element, first ? 0 : -1);
}
