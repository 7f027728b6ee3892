/*
 * Turns live tabs, groups and elements into records that can be stored, and makes live ones from
 * them again. The constructors copy from the ribbon, the Fields methods name what is read or
 * written, and the Create methods build new objects, with tabs handing on to their groups. A group
 * is recorded either with its elements or, if it is a copy of another group, by the key and names
 * of that one.
 */
#include "ribbon/customize/ZynRibbonCustomItems.h"

#include <algorithm>

#include "core/TagFields.h"
#include "core/ZynCommonTools.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonUserChanges.h"

namespace
{

template <class Item, class Matches>
Item* FindItem(std::vector<Item>& items, Matches matches)
{
    // The first match counts. The pointer leads into the vector and holds only until items are
    // added or removed.
    const auto found = std::ranges::find_if(items, matches);
    return found == items.end() ? nullptr : &*found;
}

// Names of the user's are literal, texts of elements have mnemonics.
CString GetElementText(CString name)
{
    // With the setting on, "R&D" becomes "R&&D", which is drawn with one ampersand and no
    // underlined letter.
    if (CZynCommonTools::m_bStripMnemonics)
        name.Replace(u"&", u"&&");
    return name;
}
}

// --- Elements

CZynRibbonCustomElement::CZynRibbonCustomElement(const CZynBaseRibbonElement* element)
    : m_nCommand(element->GetID()), m_strName(element->GetText()), m_nImage(element->m_nCustomValue)
{
    CZynCommonTools::RemoveAmpersands(m_strName);
}

void CZynRibbonCustomElement::Fields(TagFields& fields)
{
    fields.UInt(u"ID", m_nCommand);
    fields.Text(u"TEXT", m_strName);
    fields.Text(u"PROGRAM_TEXT", m_strProgramName);
    fields.Int(u"IMAGE", m_nImage, -1);
}

CZynBaseRibbonElement* CZynRibbonCustomElement::CreateElement(CZynRibbonBar* bar) const
{
    // The result is null when the command is 0, the bar finds no such element or that one gives no
    // copy; callers have to expect this.
    CZynBaseRibbonElement* source = m_nCommand ? bar->FindOriginal(m_nCommand) : nullptr;
    CZynBaseRibbonElement* copy = source ? source->CreateCustomCopy() : nullptr;
    if (copy)
        copy->ApplyCustomRecord(GetElementText(m_strName), m_nImage);
    return copy;
}

BOOL CZynRibbonCustomElement::IsShownBy(const CZynBaseRibbonElement* element) const
{
    // The text is escaped as in CreateElement; comparing with the stored "R&D" itself would miss
    // the "R&&D" that the element carries.
    return element->GetID() == m_nCommand && element->GetText() == GetElementText(m_strName) &&
           element->m_nCustomValue == m_nImage;
}

// --- Panels

CZynRibbonCustomPanel::CZynRibbonCustomPanel(const CZynRibbonPanel* panel, int index)
    : m_nDefaultButton(const_cast<CZynRibbonPanel*>(panel)->GetDefaultButton().GetID()), m_nID(panel->m_nExtraIndex),
      m_strName(panel->GetName()), m_nIndex(index)
{
    if (const CZynRibbonCategory* category = panel->GetParentCategory(); category && !category->m_bCustom)
        m_strTab = category->GetName();
    // Names go along with the key, since the program's tabs and groups may have other numbers
    // later and the key alone would then lead elsewhere.
    if (const CZynRibbonPanel* original = panel->m_pCopiedFrom) {
        m_nOriginalKey = CZynRibbonUserChanges::GetPanelKey(original);
        m_strOriginalPanel = original->GetName();
        if (const CZynRibbonCategory* category = original->GetParentCategory())
            m_strOriginalTab = category->GetName();
    }
    for (int i = 0; i < panel->GetCount() && !IsCopy(); ++i)
        m_elements.emplace_back(panel->GetElement(i));
}

void CZynRibbonCustomPanel::Fields(TagFields& fields)
{
    // The field is unsigned: a key of -1 passes as 4294967295, the default given below, and the
    // cast after it brings -1 back. That assignment is also what takes over a key that was read.
    UINT original = UINT(m_nOriginalKey);
    fields.UInt(u"ID", m_nDefaultButton);
    fields.Int(u"KEY", m_nID);
    fields.Text(u"TEXT", m_strName);
    fields.Int(u"INDEX", m_nIndex, -1);
    fields.UInt(u"ORIGINAL", original, UINT(-1));
    m_nOriginalKey = int(original);
    fields.Block(u"HOME", [this](TagFields& home) {
        home.Text(u"TAB", m_strTab);
        home.Text(u"ORIGINAL_TAB", m_strOriginalTab);
        home.Text(u"ORIGINAL_GROUP", m_strOriginalPanel);
    });
    if (!IsCopy())
        fields.Items(
            u"ELEMENTS", u"ELEMENT", m_elements,
            [](TagFields& block, CZynRibbonCustomElement& element) { element.Fields(block); }, FALSE);
}

CZynRibbonPanel* CZynRibbonCustomPanel::CreatePanel(CZynRibbonBar* bar, CZynRibbonCategory* category) const
{
    if (IsCopy()) {
        // The key holds two 16-bit numbers: 0x00030007 is looked up as 7 and 3. Without the
        // original there is no copy, and the result is null.
        CZynRibbonPanel* original = bar->FindPanelByKey(m_nOriginalKey & 0xFFFF, m_nOriginalKey >> 16);
        CZynRibbonPanel* copy = original ? original->CreateCategoryCopy(category) : nullptr;
        if (copy)
            copy->m_nExtraIndex = m_nID;
        return copy;
    }
    auto* panel = new CZynRibbonPanel;
    panel->SetParentCategory(category);
    panel->SetSimplifiedMode(bar->IsSimplifiedMode());
    panel->m_nExtraIndex = m_nID;
    panel->SetCustom();
    panel->ApplyCustomPanel(bar, *this);
    return panel;
}

CZynRibbonCustomElement* CZynRibbonCustomPanel::FindElement(UINT command)
{
    return FindItem(m_elements, [command](const auto& element) { return element.m_nCommand == command; });
}

BOOL CZynRibbonCustomPanel::RemoveElement(UINT command)
{
    const CZynRibbonCustomElement* element = FindElement(command);
    // The distance from data() is the index. Just the first element with this command goes, and
    // pointers to it and to later ones are no longer valid.
    if (element)
        m_elements.erase(m_elements.begin() + (element - m_elements.data()));
    return element != nullptr;
}

// --- Categories

CZynRibbonCustomCategory::CZynRibbonCustomCategory(const CZynRibbonCategory* category)
    : m_nID(category->m_nID), m_strName(category->GetName()), m_nContextID(category->m_nContextID)
{
    for (int i = 0; i < category->GetPanelCount(); ++i)
        m_panels.emplace_back(category->GetPanel(i), i);
}

void CZynRibbonCustomCategory::Fields(TagFields& fields)
{
    fields.UInt(u"CONTEXT", m_nContextID);
    fields.Int(u"KEY", m_nID);
    fields.Text(u"TEXT", m_strName);
    fields.Items(
        u"PANELS", u"PANEL", m_panels, [](TagFields& block, CZynRibbonCustomPanel& panel) { panel.Fields(block); },
        FALSE);
}

CZynRibbonCategory* CZynRibbonCustomCategory::CreateCategory(CZynRibbonBar* bar) const
{
    auto* category = new CZynRibbonCategory(bar, m_strName);
    category->m_nID = m_nID;
    category->m_bCustom = TRUE;
    category->SetContext(m_nContextID);
    // This comes last, as the panels are made for a category that already has its number, custom
    // mark and context.
    for (const CZynRibbonCustomPanel& record : m_panels)
        category->InsertCustomPanel(record.CreatePanel(bar, category));
    return category;
}

CZynRibbonCustomPanel* CZynRibbonCustomCategory::FindPanel(int id)
{
    // Compares the group's own number, not the key that also holds its tab's.
    return FindItem(m_panels, [id](const auto& panel) { return panel.m_nID == id; });
}
