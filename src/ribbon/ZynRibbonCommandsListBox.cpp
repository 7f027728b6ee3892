/*
 * Lists ribbon commands in a list box, with the address of the element as the data of each item.
 * The filling methods all lead to FillFromElements, which empties the list, filters the elements
 * and lets each accepted one add itself. UpdateItemTexts then enters the commands in m_listed,
 * where a weak reference shows whether an element still exists. Code that adds commands must
 * therefore end with UpdateItemTexts: until then GetElement takes the item data for a live
 * pointer.
 */
#include "ribbon/ZynRibbonCommandsListBox.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "ribbon/ElementLoop.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonSeparator.h"

CZynRibbonCommandsListBox::CZynRibbonCommandsListBox(CZynRibbonBar* bar, BOOL separator, int imageSource,
                                                     BOOL onePerCommand)
    : m_bOnePerCommand(onePerCommand), m_pRibbonBar(bar), m_nImageSource(imageSource),
      m_pSeparator(separator ? new CZynRibbonSeparator(TRUE, TRUE) : nullptr)
{
}

CZynRibbonCommandsListBox::~CZynRibbonCommandsListBox() = default;

// --- Filling

void CZynRibbonCommandsListBox::FillFromCategory(CZynRibbonCategory* category, BOOL skipPanelButtons)
{
    CZynRibbonElementArray elements;
    if (category)
        category->GetElements(elements);
    // Without a category the array is empty, and this call just clears the list. The category's
    // own separators are skipped, as the list offers its one separator at the end.
    FillFromElements(elements, TRUE, TRUE, skipPanelButtons);
    if (category && m_pSeparator) {
        SetCurSel(-1); // behind the others
        // Needs no entry in m_listed: the list owns this separator, so its address stays valid as
        // long as the list does.
        m_pSeparator->AddToCommandsList(this, FALSE);
        SetCurSel(0);
    }
}

BOOL CZynRibbonCommandsListBox::Accepts(const CZynBaseRibbonElement* element, BOOL subItems) const
{
    // Each flag that is set has to be met. A group passes the toolbar and key filters because its
    // members are listed in its place. For custom panels, an element that cannot be customized
    // still passes if its sub items are listed too.
    const BOOL group = element->IsKindOf(RUNTIME_CLASS(CZynRibbonButtonsGroup)); // lists its own
    if (m_bQATOnly && !element->CanBeAddedToQAT() && !group)
        return FALSE;
    if (m_bCustomPanelOnly && !element->CanBeCustomized() && !(subItems && element->HasSubItems()))
        return FALSE;
    return !m_bKeysOnly || group || element->HasCustomizableID();
}

void CZynRibbonCommandsListBox::FillFromElements(const CZynRibbonElementArray& elements, BOOL subItems,
                                                 BOOL skipSeparators, BOOL skipPanelButtons)
{
    ResetContent();
    // Must go with the content: the keys are addresses, and a new element at the address of a
    // destroyed one would find the old entry, which insert does not replace.
    m_listed.clear();
    for (CZynBaseRibbonElement* element : Each(elements))
        if (!(skipSeparators && element->IsSeparator()) &&
            !(skipPanelButtons && element->IsKindOf(RUNTIME_CLASS(CZynRibbonDefaultPanelButton))) &&
            (element->IsSeparator() || Accepts(element, subItems)))
            element->AddToCommandsList(this, subItems);
    if (GetCount() > 0)
        SetCurSel(0);
    UpdateItemTexts();
}

void CZynRibbonCommandsListBox::FillFromCommandList(const CZynCommandIdList& commands, BOOL subItems,
                                                    BOOL skipPanelButtons)
{
    CZynRibbonElementArray elements;
    for (POSITION position = commands.GetHeadPosition(); position;) {
        const UINT id = commands.GetNext(position);
        // An id of 0 stands for the separator. The commands 5, 0, 7 give three elements if one is
        // offered and two if not, as the null pointer is dropped below. The same object can thus
        // appear in several rows. Ids that find no element are left out.
        CZynBaseRibbonElement* element = id ? m_pRibbonBar->FindOriginal(id) : m_pSeparator.get();
        if (element && (!m_bCustomPanelOnly || element->IsSeparator() || element->CanBeCustomized()))
            elements.Add(element);
    }
    FillFromElements(elements, subItems, FALSE, skipPanelButtons);
}

BOOL CZynRibbonCommandsListBox::AddElement(CZynBaseRibbonElement* element, BOOL select, BOOL subItems)
{
    // A command can be in the list once, judged by its id, while separators may repeat.
    if (!element->IsSeparator() && FindCommand(element->GetID()) >= 0)
        return FALSE;
    const int index = element->AddToCommandsList(this, subItems);
    UpdateItemTexts();
    if (select && index >= 0)
        SetCurSel(index);
    return index >= 0;
}

void CZynRibbonCommandsListBox::MoveSelected(int step)
{
    // Without a selection, or at either end, nothing moves.
    const int from = GetCurSel(), to = from + step;
    if (from < 0 || to < 0 || to >= GetCount())
        return;
    CString text;
    GetText(from, text);
    const DWORD_PTR data = GetItemData(from);
    DeleteString(UINT(from));
    // The target index holds in both directions, although the removal shifts the rows: moving A
    // down in A, B, C leaves B, C, and inserting at 1 gives B, A, C. The data has to be attached
    // again, as it went with the deleted row.
    SetItemData(InsertString(to, text), data);
    SetCurSel(to);
    // Rows have changed places, so their tooltips are set again by index.
    UpdateItemTexts();
}

// --- Items

CZynBaseRibbonElement* CZynRibbonCommandsListBox::GetElement(int index)
{
    if (index < 0 || index >= GetCount())
        return nullptr;
    const DWORD_PTR data = GetItemData(index);
    const auto listed = m_listed.find(data);
    // A registered item is read through its weak reference, which gives null once the element is
    // destroyed. Data that is not registered, such as that of a separator, is itself the pointer.
    return listed == m_listed.end() ? reinterpret_cast<CZynBaseRibbonElement*>(data) : listed->second.element.Get();
}

UINT CZynRibbonCommandsListBox::GetCommand(int index)
{
    // The id was stored when the item was registered, so it can still be read after the element is
    // gone.
    const auto listed = m_listed.find(GetItemData(index));
    return listed == m_listed.end() ? 0 : listed->second.command;
}

int CZynRibbonCommandsListBox::FindCommand(UINT id)
{
    // Items whose element is gone are passed over, so their ids are not found.
    for (int i = 0; i < GetCount(); ++i)
        if (const CZynBaseRibbonElement* element = GetElement(i); element && element->GetID() == id)
            return i;
    return -1;
}

void CZynRibbonCommandsListBox::UpdateItemTexts()
{
    for (int i = 0; i < GetCount(); ++i) {
        CZynBaseRibbonElement* element = GetElement(i);
        if (!element || element->IsSeparator())
            continue;
        // Insert leaves an existing entry as it is, so repeated calls do no harm. It has to happen
        // while the element is known to exist.
        m_listed.insert({GetItemData(i), {element, element->GetQATCommandID()}});
        CString text = element->GetToolTipText();
        // Trim changes the text in place, so a tooltip of nothing but blanks also falls back to
        // the element's text.
        if (text.Trim().IsEmpty())
            text = element->GetText();
        element->ReplaceShortcutText(text);
        CString place;
        if (const CZynRibbonCategory* category = element->m_pParentCategory) {
            CString context;
            // The place is built from the outside in, for example "Table Tools | Layout | Merge |
            // Split Cells". The context is left out where there is none, and so is the panel for a
            // category with a main panel.
            if (m_pRibbonBar->GetContextName(category->m_nContextID, context) && !context.IsEmpty())
                place = context + u" | ";
            place += category->GetDisplayName() + u" | ";
            if (const CZynRibbonPanel* panel = category->GetMainPanel() ? nullptr : element->GetParentPanel())
                place += panel->GetDisplayName() + u" | ";
        }
        text = place + text;
        CZynCommonTools::RemoveAmpersands(text);
        SetItemToolTip(i, text.Trim());
    }
}

// --- Drawing

int CZynRibbonCommandsListBox::CalcItemHeight()
{
    const BOOL simplified = m_pRibbonBar->IsSimplifiedMode();
    // At 96 DPI an image row is at least 16 + 4 = 20 pixels high, or 24 + 4 = 28 in simplified
    // mode. The base class's height wins if it is greater.
    const int image = m_bTextOnly ? 0 : CZynCommonTools::ScaleByDpi(simplified ? 24 : 16, this);
    const int height = std::max(CZynListBox::CalcItemHeight(), image + CZynCommonTools::ScaleByDpi(4, this));
    return simplified && !m_bTextOnly ? std::max(height, CZynCommonTools::ScaleByDpi(24, this)) : height;
}

void CZynRibbonCommandsListBox::DrawItemContent(CDC* dc, CRect rect, int index)
{
    CZynBaseRibbonElement* element = GetElement(index);
    CString text;
    GetText(index, text);
    const int mode = dc->SetBkMode(TRANSPARENT);
    // A row whose element has been destroyed still shows its text, which the list box holds
    // itself.
    if (m_bTextOnly || !element) {
        rect.DeflateRect(CZynCommonTools::ScaleByDpi(6, this), 0);
        dc->DrawText(text, rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
    } else {
        const CZynDpiContextScope resolution(this);
        // The element is lent to this list for drawing, so its own image source is replaced just
        // for this block.
        const CZynValueScope source(element->m_nImageSource, m_nImageSource);
        rect.left += CZynCommonTools::ScaleByDpi(3, this); // behind the mark of the selected one
        const int image = CZynCommonTools::ScaleByDpi(m_pRibbonBar->IsSimplifiedMode() ? 20 : 16, this) + 4;
        // Light text on the selected row means that its background is dark.
        const BOOL onDark = index == GetCurSel() && CZynGdiPainter::IsLightColor(dc->GetTextColor());
        element->DrawInCustomizeList(dc, text, rect, image, onDark);
    }
    dc->SetBkMode(mode);
}
