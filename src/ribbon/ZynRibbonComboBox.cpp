#include "ribbon/ZynRibbonComboBox.h"

#include <algorithm>

#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "controls/ZynCalculatorPopup.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/Rects.h"
#include "menus/ZynDropDownList.h"
#include "resources/controls/Ids.h"
#include "ribbon/HostedWindows.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonEditCtrl.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonComboBox, CZynRibbonEdit)

namespace
{

constexpr int UsualWidth = 108, UsualDropDownHeight = 150;

}

// The list of a box, which asks it how items look.
class CZynRibbonComboList : public CZynDropDownList
{
public:
    explicit CZynRibbonComboList(CZynRibbonComboBox& combo) : CZynDropDownList(&combo), m_combo(&combo) {}

    void DrawItem(CDC* dc, CZynToolbarMenuButton* item, BOOL highlighted) override
    {
        CZynRibbonComboBox* combo = m_combo;
        const int index = CommandToIndex(item->m_nID);
        if (!combo || index < 0) {
            CZynDropDownList::DrawItem(dc, item, highlighted);
            return;
        }
        const COLORREF before = dc->GetTextColor();
        if (highlighted && !combo->UsesThemedBar()) {
            dc->FillSolidRect(item->GetRect(), SystemInfo().m_clrHilite);
            dc->SetTextColor(SystemInfo().m_clrTextHilite);
        }
        if (!combo->OnDrawDropListItem(dc, index, item, highlighted))
            CZynDropDownList::DrawItem(dc, item, highlighted);
        dc->SetTextColor(before);
    }

    CSize MeasureItem(CDC* dc, CZynToolbarMenuButton* item, int width, int height) override
    {
        CSize size = CZynDropDownList::MeasureItem(dc, item, width, height);
        const int index = CommandToIndex(item->m_nID);
        return m_combo && index >= 0 ? m_combo->OnMeasureDropListItem(dc, index, size) : size;
    }

    void OnChooseItem(UINT command) override
    {
        if (const int index = CommandToIndex(command); m_combo && index >= 0)
            m_combo->SelectItem(index);
    }

    void OnChangeHot(int hot) override
    {
        CZynDropDownList::OnChangeHot(hot);
        if (m_combo)
            m_combo->NotifyHighlightListItem(GetCurSel());
    }

private:
    WeakRef<CZynRibbonComboBox> m_combo;
};

// What the calculator finds becomes the text.
class CZynRibbonCalculatorOwner : public CZynCalculatorOwner
{
public:
    explicit CZynRibbonCalculatorOwner(CZynRibbonComboBox& combo) : m_combo(&combo), m_strBefore(combo.m_strEditText) {}

    void TakeResult(const CString& result) override
    {
        if (m_combo)
            m_combo->SetEditText(result);
    }
    void OnUserCommand(CZynCalculator* calculator, UINT command) override
    {
        if (m_combo)
            m_combo->OnCalculatorCommand(calculator, command);
    }
    void OnClosed() override
    {
        if (m_combo)
            m_combo->OnSetFocus(TRUE);
        if (m_combo && m_combo->m_pEdit)
            m_combo->m_pEdit->KeepText(m_strBefore); // of the result the program doesn't know yet
    }

private:
    WeakRef<CZynRibbonComboBox> m_combo;
    const CString m_strBefore;
};

CZynRibbonComboBox::CZynRibbonComboBox(UINT id, BOOL hasEditBox, int width, LPCTSTR text, int smallImage, int sortOrder,
                                       int simplifiedType, BOOL hideInFullMode)
    : CZynRibbonEdit(id, width == -1 ? UsualWidth : width, text, smallImage, simplifiedType, hideInFullMode),
      m_bEditBox(hasEditBox), m_nSortOrder(sortOrder),
      m_nDropDownHeight(CZynCommonTools::ScaleByDpi(UsualDropDownHeight, nullptr))
{
}

// --- Items

int CZynRibbonComboBox::RowToItem(int row) const
{
    int item = row;
    for (const Separator& separator : m_separators) { // in the order of their places
        if (separator.index == item)
            return -1;
        if (separator.index < item)
            item--;
    }
    return item;
}

int CZynRibbonComboBox::ToItem(int index, BOOL row) const
{
    const int count = GetCount(); // they may be looked up only now, and with them what is selected
    const int item = index == -1 ? m_nSelection : row ? RowToItem(index) : index;
    return item >= 0 && item < count ? item : -1;
}

void CZynRibbonComboBox::InsertAt(int index, LPCTSTR text, DWORD_PTR data)
{
    m_items.insert(m_items.begin() + index, {text, data});
    if (m_nSelection >= index)
        m_nSelection++;
}

int CZynRibbonComboBox::AddItem(LPCTSTR text, DWORD_PTR data)
{
    const int count = GetCount();
    if (!CanAdd(text))
        return count - 1;
    auto place = m_items.end();
    if (m_nSortOrder != Unsorted)
        place = std::partition_point(m_items.begin(), m_items.end(), [this, text](const Item& item) {
            const int order = CompareItems(item.text, text);
            return m_nSortOrder == Ascending ? order <= 0 : order >= 0;
        });
    InsertAt(int(place - m_items.begin()), text, data);
    return count;
}

int CZynRibbonComboBox::InsertItem(int index, LPCTSTR text, DWORD_PTR data)
{
    if (index < 0 || index >= GetCount())
        return AddItem(text, data);
    if (CanAdd(text)) {
        InsertAt(index, text, data);
        for (Separator& separator : m_separators)
            separator.index += separator.index >= index;
    }
    return GetCount() - 1;
}

int CZynRibbonComboBox::InsertLabeledSeparator(int index, LPCTSTR label)
{
    if (m_nSortOrder != Unsorted)
        return -1;
    index = index < 0 ? GetCount() : std::min(index, GetCount());
    const auto behind = std::upper_bound(m_separators.begin(), m_separators.end(), index,
                                         [](int place, const Separator& other) { return place < other.index; });
    m_separators.insert(behind, {index, label ? label : u""});
    return index;
}

BOOL CZynRibbonComboBox::DeleteItem(int index, BOOL row)
{
    const int item = index < 0 ? -1 : ToItem(index, row);
    if (item < 0)
        return FALSE;
    m_items.erase(m_items.begin() + item);
    std::erase_if(m_separators, [item](const Separator& separator) { return separator.index == item; });
    for (Separator& separator : m_separators)
        separator.index -= separator.index > item;
    if (m_nSelection == item)
        SelectItemByIndex(std::min(item, GetCount() - 1));
    else if (m_nSelection > item)
        m_nSelection--;
    return TRUE;
}

void CZynRibbonComboBox::RemoveAllItems()
{
    LookUpItems(); // or they would come back
    m_items.clear();
    m_separators.clear();
    m_nSelection = -1;
    SetEditText(u"");
}

int CZynRibbonComboBox::FindItem(LPCTSTR text, BOOL translated) const
{
    const CString sought(text);
    // Lengths first: long lists look for each item that they get.
    auto isSought = [&sought](const CString& item) {
        return item.GetLength() == sought.GetLength() && sought.CompareNoCase(item) == 0;
    };
    const std::vector<Item>& items = GetItems();
    for (size_t i = 0; i < items.size(); i++)
        if (isSought(items[i].text) || (translated && isSought(Translated(items[i].text))))
            return int(i);
    return -1;
}

LPCTSTR CZynRibbonComboBox::GetItem(int index, BOOL row) const
{
    const int item = ToItem(index, row);
    return item < 0 ? nullptr : LPCTSTR(m_items[size_t(item)].text);
}

DWORD_PTR CZynRibbonComboBox::GetItemData(int index, BOOL row) const
{
    const int item = ToItem(index, row);
    return item < 0 ? 0 : m_items[size_t(item)].data;
}

int CZynRibbonComboBox::CompareItems(LPCTSTR a, LPCTSTR b) const
{
    return CString(a).CompareNoCase(b);
}

CString CZynRibbonComboBox::Translated(const CString& item) const
{
    CString text = item;
    if (TranslatesItems())
        GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::ControlValue,
                                                const_cast<CZynRibbonComboBox*>(this));
    return text;
}

CString CZynRibbonComboBox::GetShownText(const CString& text) const
{
    return Translated(text);
}

// The texts of another language
void CZynRibbonComboBox::UpdateShortcutText()
{
    CZynRibbonEdit::UpdateShortcutText();
    if (m_pEdit && m_nSelection >= 0)
        m_pEdit->ReplaceText(GetShownText(m_strEditText));
}

// --- The choice

void CZynRibbonComboBox::ShowSelection(int index)
{
    TakeText(index < 0 ? CString() : m_items[size_t(index)].text);
    m_nSelection = index; // of equal texts it is this one
    Redraw();
}

BOOL CZynRibbonComboBox::SelectItemByIndex(int index, BOOL row)
{
    const int item = index < 0 ? -1 : ToItem(index, row);
    if (index >= 0 && item < 0)
        return FALSE;
    ShowSelection(item);
    ForEachTwin([this, item](CZynRibbonEdit& edit) {
        auto* combo = DYNAMIC_DOWNCAST(CZynRibbonComboBox, &edit);
        if (combo && item >= combo->GetCount() && combo->GetOriginal() == this)
            combo->TakeItems(*this);
        if (!combo || item >= combo->GetCount())
            return;
        combo->m_nLastChange = m_nLastChange;
        combo->ShowSelection(item);
    });
    return TRUE;
}

void CZynRibbonComboBox::SelectItem(int index)
{
    const WeakRef<CZynRibbonComboBox> self(this);
    m_nLastChange = ListChoice;
    if (!SelectItemByIndex(index))
        return;
    SendCommand(TRUE);
    if (self && (m_pEdit || IsInPopup()))
        LeaveEdit();
    else if (CZynRibbonBar* bar = self ? GetOwnerRibbonBar() : nullptr; bar && CWnd::GetFocus() == bar)
        ribbon::GiveFocusBack(bar); // the key tips have led here
}

BOOL CZynRibbonComboBox::OnEditChange()
{
    m_nSelection = FindItem(m_strEditText, TRUE);
    if (auto* list = DYNAMIC_DOWNCAST(CZynDropDownList, GetPopupMenu()); AfxGetSafeHwnd(list))
        list->SetCurSel(m_nSelection);
    return FALSE;
}

int CZynRibbonComboBox::FindAutoCompleteItem(const CString& typed, CString& result)
{
    for (int i = 0; i < GetCount() && !typed.IsEmpty(); i++) {
        const CString text = Translated(m_items[size_t(i)].text);
        if (text.Left(typed.GetLength()).CompareNoCase(typed) == 0) {
            result = text;
            return i;
        }
    }
    return -1;
}

COleVariant CZynRibbonComboBox::GetValueAsVariant(VARTYPE type)
{
    if (HasEditBox() || type == VT_BSTR)
        return CZynRibbonEdit::GetValueAsVariant(type);
    VARIANT result{};
    COleVariant index(LONG(m_nSelection), VT_I4);
    return SUCCEEDED(VariantChangeType(&result, index, 0, type)) ? COleVariant(result) : COleVariant();
}

// --- What drops down

BOOL CZynRibbonComboBox::OnMouseButtonDown(CPoint point)
{
    if (HasEditBox() && !m_rectMenu.PtInRect(point))
        return CZynRibbonEdit::OnMouseButtonDown(point);
    const BOOL wasDropped = IsDroppedDown();
    const WeakRef<CZynRibbonComboBox> self(this);
    CZynBaseRibbonElement::OnMouseButtonDown(point);
    if (self && !wasDropped)
        DropDown();
    return TRUE;
}

BOOL CZynRibbonComboBox::ShowPopupMenu()
{
    const WeakRef<CZynRibbonComboBox> self(this);
    DropDown();
    return self && IsDroppedDown();
}

void CZynRibbonComboBox::TakeItems(const CZynBaseRibbonElement& source)
{
    const auto* combo = DYNAMIC_DOWNCAST(CZynRibbonComboBox, &source);
    if (!combo)
        return;
    m_items = combo->GetItems();
    m_separators = combo->m_separators;
    m_nSelection = FindItem(m_strEditText, TRUE);
}

void CZynRibbonComboBox::DropDown()
{
    if (IsDisabled() || (m_pEdit && !m_pEdit->IsWindowVisible()) || !AfxGetSafeHwnd(GetParentWnd()))
        return;
    if (CZynPopupMenu* open = CZynPopupMenu::GetActiveMenu();
        open && open != (m_pParentMenu ? m_pParentMenu->GetPopupMenu() : nullptr)) {
        open->SendMessage(WM_CLOSE);
        return;
    }
    const WeakRef<CZynRibbonComboBox> self(this);
    CZynBaseRibbonElement::ShowPopupMenu(); // the program may fill the list now
    if (!self)
        return;
    if (m_nPopupDialog)
        CZynRibbonEdit::ShowPopupMenu();
    else if (m_bCalculator)
        ShowCalculator();
    else
        ShowList();
}

void CZynRibbonComboBox::ShowList()
{
    CWnd* host = GetParentWnd();
    auto* list = new CZynRibbonComboList(*this);
    CZynPopupMenu::KeepAlive keep(list);
    auto separator = m_separators.begin();
    auto addSeparators = [&](int index) {
        for (; separator != m_separators.end() && separator->index == index; ++separator)
            if (separator->label.IsEmpty())
                list->AddSeparator();
            else
                list->AddLabel(separator->label);
    };
    for (int i = 0; i < GetCount(); i++) {
        addSeparators(i);
        list->AddString(Translated(m_items[size_t(i)].text));
    }
    addSeparators(GetCount());

    CRect box = GetBoxRect();
    list->SetCurSel(m_nSelection);
    list->SetMaxHeight(m_nDropDownHeight);
    list->SetWidth(box.Width());
    if (m_bResizable)
        list->EnableVertResize(2 * CZynCommonTools::GetTextHeight(host));
    host->ClientToScreen(box);
    const WeakRef<CZynRibbonComboBox> self(this);
    if (m_pEdit)
        OnSetFocus(TRUE);
    if (!self)
        return;
    SetDroppedDown(list);
    list->Track(CPoint(CZynCommonTools::IsWindowRTL(host) ? box.right : box.left, box.bottom), host);
}

void CZynRibbonComboBox::ShowCalculator()
{
    CWnd* host = GetParentWnd();
    auto* popup = new CZynCalculatorPopup(std::make_unique<CZynRibbonCalculatorOwner>(*this),
                                          CZynCalculator::ParseValue(m_strEditText));
    CZynPopupMenu::KeepAlive keep(popup);
    CZynCalculator& calculator = popup->GetCalculator();
    calculator.SetUserCommands(m_calculatorTexts);
    calculator.SetExtendedCommands(m_calculatorCommands);
    if (!m_strCalculatorFormat.IsEmpty())
        calculator.SetFormat(m_strCalculatorFormat);
    CRect box = GetBoxRect();
    host->ClientToScreen(box);
    SetDroppedDown(popup);
    if (!popup->Create(host, box.left, box.bottom, nullptr, TRUE))
        return;
    if (calculator.m_hWnd)
        calculator.SetFocus();
}

void CZynRibbonComboBox::EnableCalculator(BOOL enable, const CStringList* texts, const CZynCommandIdList* commands,
                                          LPCTSTR format)
{
    if (!HasEditBox())
        return;
    m_bCalculator = enable;
    m_calculatorTexts.RemoveAll();
    m_calculatorCommands.RemoveAll();
    if (!enable)
        return;
    for (POSITION pos = texts ? texts->GetHeadPosition() : nullptr; pos;)
        m_calculatorTexts.AddTail(texts->GetNext(pos));
    for (POSITION pos = commands ? commands->GetHeadPosition() : nullptr; pos;)
        m_calculatorCommands.AddTail(commands->GetNext(pos));
    if (format)
        m_strCalculatorFormat = format;
    if (m_buttonImages.GetCount() == 0) {
        m_buttonImages.EnableRTLMirror(FALSE);
        m_buttonImages.m_sizeImage = CSize(16, 16);
        m_buttonImages.m_nThemeKind = ZYN_IMAGES_CONTROLS;
        m_buttonImages.Load(IDR_EDIT_BUTTONS);
    }
}

// --- Drawing

int CZynRibbonComboBox::GetDropButtonWidth()
{
    return Scale(18);
}

void CZynRibbonComboBox::DrawBoxContent(CDC* dc)
{
    if (!m_strEditText.IsEmpty())
        DrawBoxText(dc, Translated(m_strEditText),
                    Theme().GetRibbonComboTextColor(this, m_bHighlighted, IsDisabled(), FALSE));
    else if (!IsDroppedDown())
        CZynRibbonEdit::DrawBoxContent(dc);
}

void CZynRibbonComboBox::DrawDropButton(CDC* dc)
{
    const CRect button = Shrunk(m_rectMenu, 1);
    if (m_bCalculator) {
        m_buttonImages.DrawEx(dc, button, EditButtonCalculator, CZynImageStrip::AlignCenter,
                              CZynImageStrip::AlignCenter, CRect(0, 0, 0, 0), IsDisabled() ? 127 : 255);
        return;
    }
    const BOOL hot = !IsDisabled() && (IsMenuAreaHighlighted() || IsFocused() || (IsHighlighted() && !HasEditBox()));
    Theme().DrawRibbonComboDropButton(dc, this, button, IsDisabled(), IsDroppedDown(), hot);
}

BOOL CZynRibbonComboBox::UsesThemedBar() const
{
    return m_nSelectionBar == DefaultBar ? Theme().UseThemedComboDropDown(nullptr) : m_nSelectionBar == ThemedBar;
}

// --- Copies and screen readers

void CZynRibbonComboBox::OnChangeDPI(UINT oldDpi, UINT newDpi)
{
    CZynRibbonEdit::OnChangeDPI(oldDpi, newDpi);
    m_nDropDownHeight = CZynCommonTools::ScaleByDpiRatio(m_nDropDownHeight, oldDpi, newDpi);
}

void CZynRibbonComboBox::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonEdit::CopyFrom(other);
    const auto* combo = DYNAMIC_DOWNCAST(CZynRibbonComboBox, &other);
    if (!combo)
        return;
    m_items = combo->m_items;
    m_separators = combo->m_separators;
    m_nSelection = combo->m_nSelection;
    m_bEditBox = combo->m_bEditBox;
    m_nSortOrder = combo->m_nSortOrder;
    m_bDuplicates = combo->m_bDuplicates;
    m_nDropDownHeight = combo->m_nDropDownHeight;
    m_bResizable = combo->m_bResizable;
    m_nSelectionBar = combo->m_nSelectionBar;
    if (combo->m_bCalculator)
        EnableCalculator(TRUE, &combo->m_calculatorTexts, &combo->m_calculatorCommands, combo->m_strCalculatorFormat);
}

BOOL CZynRibbonComboBox::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynRibbonEdit::SetAccData(parent, data);
    data.m_nRole = ROLE_SYSTEM_COMBOBOX;
    if (!HasEditBox())
        data.m_nState |= STATE_SYSTEM_READONLY;
    return TRUE;
}
