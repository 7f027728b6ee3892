// Copies of ribbon elements, the lists in which users choose among them, and what screen readers are told.

#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "grid/ZynGridCtrl.h"
#include "ribbon/RibbonAccess.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonCommandsListBox.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT FirstRecentFile = 0xE110, LastRecentFile = 0xE11F;

BOOL IsInPrintPreview(const CZynBaseRibbonElement& element)
{
    const CZynRibbonBar* bar = element.m_pParentCategory ? element.GetOwnerRibbonBar() : nullptr;
    return bar && bar->GetPrintPreviewCategory() == element.m_pParentCategory;
}

}

// --- Copies

void CZynBaseRibbonElement::CopyFrom(const CZynBaseRibbonElement& other)
{
    m_nID = other.m_nID;
    m_dwData = other.m_dwData;
    m_strText = other.m_strText;
    m_strKeys = other.m_strKeys;
    m_strMenuKeys = other.m_strMenuKeys;
    m_strToolTip = other.m_strToolTip;
    m_strDescription = other.m_strDescription;
    m_bLoadToolTip = other.m_bLoadToolTip;
    m_bShortcutInToolTip = other.m_bShortcutInToolTip;
    m_bReplaceShortcutText = other.m_bReplaceShortcutText;
    m_bAlwaysDescription = other.m_bAlwaysDescription;

    m_pParentCategory = other.m_pParentCategory;
    m_pParentGroup = other.m_pParentGroup;
    m_pFontBar = other.m_pFontBar;
    m_pCommandTarget = other.m_pCommandTarget;

    m_nCopyKind = other.m_nCopyKind;
    m_bMainPanelElement = other.m_bMainPanelElement;
    m_bMainPanelImage = other.m_bMainPanelImage;
    m_bInMenu = other.m_bInMenu;
    m_bOnTop = other.m_bOnTop;
    m_bTextOnRight = other.m_bTextOnRight;
    m_bAlwaysLarge = other.m_bAlwaysLarge;
    m_bVisible = other.m_bVisible;
    m_nStyle = other.m_nStyle;
    m_nCheckStyle = other.m_nCheckStyle;
    m_sizePadding = other.m_sizePadding;
    if (m_nID > 0xFEFF) // has no update handler that would tell
        m_bChecked = other.m_bChecked;

    m_nApplicationModes = other.m_nApplicationModes;
    m_nSimplifiedType = other.m_nSimplifiedType;
    m_bHideInFullMode = other.m_bHideInFullMode;
    m_bSimplified = other.m_bSimplified;
    m_bHideInBackstage = other.m_bHideInBackstage;

    m_bCustom = other.m_bCustom;
    m_nCustomValue = other.m_nCustomValue;
    m_bNoOriginal = other.m_bNoOriginal;
    m_bUserTool = other.m_bUserTool;

    CString name;
    if (const_cast<CZynBaseRibbonElement&>(other).CZynBaseAccessibleObject::GetAccTestingName(name))
        SetAccTestingName(name);
}

void CZynBaseRibbonElement::CopyMissingFrom(const CZynBaseRibbonElement& other)
{
    if (m_nID == 0)
        m_nID = other.m_nID;
    if (m_dwData == 0)
        m_dwData = other.m_dwData;
    for (auto text : {&CZynBaseRibbonElement::m_strText, &CZynBaseRibbonElement::m_strKeys,
                      &CZynBaseRibbonElement::m_strToolTip, &CZynBaseRibbonElement::m_strDescription})
        if ((this->*text).IsEmpty())
            this->*text = other.*text;
    m_pParentCategory = other.m_pParentCategory;
    m_pParentGroup = other.m_pParentGroup;
    m_nSimplifiedType = other.m_nSimplifiedType;
    m_bHideInFullMode = other.m_bHideInFullMode;
}

void CZynBaseRibbonElement::SetOriginal(CZynBaseRibbonElement* element)
{
    while (CZynBaseRibbonElement* earlier = element ? element->GetOriginal() : nullptr)
        element = earlier;
    m_original = element && element != this && !element->m_bNoOriginal ? element : nullptr;
}

CZynBaseRibbonElement* CZynBaseRibbonElement::CreateCopy() const
{
    auto* copy = DYNAMIC_DOWNCAST(CZynBaseRibbonElement, GetRuntimeClass()->CreateObject());
    if (copy)
        copy->CopyFrom(*this);
    return copy;
}

CZynBaseRibbonElement* CZynBaseRibbonElement::CreateQATCopy()
{
    CZynBaseRibbonElement* copy = CreateCopy();
    if (!copy)
        return nullptr;
    copy->SetOriginal(this);
    copy->m_nCopyKind = QATCopy;
    copy->m_bMainPanelElement = FALSE;
    copy->m_bAlwaysDescription = FALSE;
    if (copy->m_strText.IsEmpty())
        copy->m_strText = m_strToolTip;
    if (const CZynRibbonBar* bar = GetOwnerRibbonBar(); !m_bSimplified && bar && bar->IsSimplifiedMode())
        copy->SetSimplifiedMode(TRUE);
    CZynCommonTools::RemoveAmpersands(copy->m_strText, FALSE);
    return copy;
}

CZynBaseRibbonElement* CZynBaseRibbonElement::CreateCustomCopy()
{
    CZynBaseRibbonElement* copy = CreateCopy();
    if (!copy)
        return nullptr;
    copy->m_pParentGroup = nullptr;
    copy->m_bInMenu = FALSE;
    copy->m_bMainPanelElement = FALSE;
    copy->m_bAlwaysDescription = FALSE;
    if (const CZynRibbonPanel* panel = GetParentPanel(); !panel || panel->IsMainPanel() || panel->GetIndex(this) < 0)
        copy->m_bTextOnRight = FALSE; // the menu has put it there
    if (copy->m_strText.IsEmpty())
        copy->m_strText = m_strToolTip;
    return copy;
}

// --- Customization

BOOL CZynBaseRibbonElement::CanBeAddedToQAT() const
{
    return HasCommand() && !IsReservedCommand(m_nID) && !m_bUserTool && !IsInPrintPreview(*this);
}

BOOL CZynBaseRibbonElement::CanBeCustomized() const
{
    return m_nID != 0 && !IsReservedCommand(m_nID) && !m_bUserTool && !IsInPrintPreview(*this);
}

BOOL CZynBaseRibbonElement::HasCustomizableID() const
{
    return m_nID != 0 && !IsReservedCommand(m_nID) && !m_bUserTool;
}

BOOL CZynBaseRibbonElement::AddToQAT(CZynRibbonQuickAccessToolbar* toolbar)
{
    toolbar->AddCommand(this);
    return TRUE;
}

void CZynBaseRibbonElement::AddCommandToList(CZynCommandIdList& commands)
{
    if (HasCommand() && !commands.Find(m_nID))
        commands.AddTail(m_nID);
}

CString CZynBaseRibbonElement::GetListLabel()
{
    UpdateTooltipInfo();
    CString label = m_strToolTip.IsEmpty() ? m_strText : m_strToolTip;
    if (const CZynRibbonPanel* panel = label.IsEmpty() ? GetParentPanel() : nullptr)
        label = panel->GetDisplayName(); // what its launch button opens has often no other
    ReplaceShortcutText(label);
    CZynCommonTools::RemoveAmpersands(label);
    return label;
}

int CZynBaseRibbonElement::AddToCommandsList(CZynRibbonCommandsListBox* list, BOOL)
{
    if (!HasCommand() || (m_nID >= FirstRecentFile && m_nID <= LastRecentFile) || m_bUserTool ||
        IsHiddenByCustomization() || IsInPrintPreview(*this))
        return -1;
    for (int i = 0; i < list->GetCount(); i++) {
        const CZynBaseRibbonElement* other = list->GetElement(i);
        if (other && other->m_nID == m_nID && (list->m_bOnePerCommand || !other->HasMenu() || HasMenu()))
            return -1;
    }
    const CString label = GetListLabel();
    const int selected = list->GetStyle() & LBS_SORT ? -1 : list->GetCurSel();
    const int index = selected >= 0 ? list->InsertString(selected + 1, label) : list->AddString(label);
    if (index >= 0)
        list->SetItemData(index, DWORD_PTR(this));
    return index;
}

CZynGridRow* CZynBaseRibbonElement::AddToTree(CZynGridCtrl* grid, CZynGridRow* parentRow)
{
    if (!HasCommand() || (m_nID >= FirstRecentFile && m_nID <= LastRecentFile) || m_bUserTool ||
        IsHiddenByCustomization() || IsInPrintPreview(*this))
        return nullptr;
    CZynGridRow* row = grid->CreateRow(1);
    row->SetData(DWORD_PTR(static_cast<CObject*>(this)));
    row->GetItem(0)->SetValue(COleVariant(GetListLabel()), FALSE);
    if (parentRow)
        parentRow->AddSubItem(row, FALSE);
    else
        grid->AddRow(row, FALSE);
    return row;
}

UINT CZynBaseRibbonElement::GetListTextFormat() const
{
    return DT_SINGLELINE | DT_VCENTER | (m_bListPrefixes ? 0 : UINT(DT_NOPREFIX));
}

void CZynBaseRibbonElement::DrawInCustomizeList(CDC* dc, const CString& text, CRect rect, int imageWidth, BOOL)
{
    CZynValueScope disabled(m_bDisabled, m_bListDisabledLook);
    if (m_bListMarker)
        Theme().DrawDropTriangle(dc, CRect(rect.left, rect.top, rect.left + imageWidth, rect.bottom), m_bDisabled);
    rect.left += imageWidth;
    rect.DeflateRect(Scale(3), 0);
    dc->DrawText(text, rect, GetListTextFormat());
}

void CZynBaseRibbonElement::ApplyCustomRecord(const CString& text, int value)
{
    SetText(text);
    m_nCustomValue = value;
}

// --- Screen readers

BOOL CZynBaseRibbonElement::GetAccTestingName(CString& name)
{
    if (CZynBaseRibbonElement* original = GetOriginal())
        return original->GetAccTestingName(name);
    return CZynBaseAccessibleObject::GetAccTestingName(name);
}

BOOL CZynBaseRibbonElement::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    data = CZynAccessibilityData();
    auto shown = [this](CString text, BOOL description = FALSE) {
        ReplaceShortcutText(text, description, TRUE);
        CZynCommonTools::RemoveAmpersands(text);
        text.Trim();
        return text;
    };
    if (!GetAccTestingName(data.m_strName))
        data.m_strName = shown(m_strText.IsEmpty() ? IsSeparator() ? CString(u"Separator") : m_strToolTip : m_strText);
    data.m_nRole = IsSeparator() ? ROLE_SYSTEM_SEPARATOR : IsMenuMode() ? ROLE_SYSTEM_MENUITEM : ROLE_SYSTEM_PUSHBUTTON;
    if (!IsSeparator())
        data.m_strDefaultAction = IsMenuMode() ? u"Execute" : u"Press";
    data.m_strDescription = shown(GetDescription(), TRUE);
    data.m_strHelp = data.m_strDescription.IsEmpty() ? shown(m_strToolTip) : data.m_strDescription;

    if (m_rect.IsRectEmpty() || (IsSeparator() && !m_bVisible)) {
        data.m_nState = STATE_SYSTEM_INVISIBLE;
    } else if (!IsSeparator()) {
        if (IsDisabled())
            data.m_nState |= STATE_SYSTEM_UNAVAILABLE;
        if (IsChecked())
            data.m_nState |= STATE_SYSTEM_CHECKED;
        if (!IsCaptionButton()) {
            data.m_nState |= STATE_SYSTEM_FOCUSABLE;
            if (IsPressed() || IsHighlighted() || IsFocused())
                data.m_nState |= STATE_SYSTEM_FOCUSED;
        }
    }
    data.m_rect = m_rect;
    if (CWnd* host = GetParentWnd(); AfxGetSafeHwnd(host))
        host->ClientToScreen(data.m_rect);
    else if (AfxGetSafeHwnd(parent))
        parent->ClientToScreen(data.m_rect);

    const CString keys = CanAutoAssignKey() && !GetDefaultKey().IsEmpty() ? GetDefaultKey() : m_strKeys;
    if (!keys.IsEmpty()) {
        data.m_strKeyboardShortcut = u"Alt, ";
        if (m_pParentCategory && !m_pParentCategory->GetTab().m_rect.IsRectEmpty())
            data.m_strKeyboardShortcut += m_pParentCategory->GetName() + u", ";
        data.m_strKeyboardShortcut += keys;
    }
    return TRUE;
}

HRESULT CZynBaseRibbonElement::get_accParent(IDispatch** parent)
{
    if (!parent)
        return E_INVALIDARG;
    *parent = nullptr;
    const BOOL onBar =
        m_bCaptionElement || m_bOnStatusBar || m_bTabRowElement || IsCaptionButton() || IsBackstageCloseButton();
    return onBar ? ribbon::AnswerWindow(AfxGetSafeHwnd(m_pRibbonBar), parent) : S_FALSE;
}

HRESULT CZynBaseRibbonElement::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (!left || !top || !width || !height)
        return E_INVALIDARG;
    if (child.vt != VT_I4 || m_rect.IsRectEmpty())
        return S_FALSE;
    if (child.lVal > 0) {
        if (!OnSetAccData(child.lVal))
            return S_FALSE;
        *left = m_accData.m_rect.left;
        *top = m_accData.m_rect.top;
        *width = m_accData.m_rect.Width();
        *height = m_accData.m_rect.Height();
        return S_OK;
    }
    CWnd* host = AfxGetSafeHwnd(m_pRibbonBar) ? m_pRibbonBar : GetParentWnd();
    return ribbon::AnswerLocation(host, m_rect, left, top, width, height);
}

// Elements beside the tabs know their neighbours; others are children of what holds them.
HRESULT CZynBaseRibbonElement::accNavigate(LONG direction, VARIANT start, VARIANT* end)
{
    if (!end)
        return E_INVALIDARG;
    end->vt = VT_EMPTY;
    const BOOL back = direction == NAVDIR_LEFT || direction == NAVDIR_PREVIOUS;
    const BOOL forward = direction == NAVDIR_RIGHT || direction == NAVDIR_NEXT;
    if (!m_bTabRowElement || !m_pParentGroup || start.vt != VT_I4 || (!back && !forward))
        return S_FALSE;
    CZynBaseAccessibleObject* next = m_pParentGroup->GetButton(m_pParentGroup->IndexOf(this) + (forward ? 1 : -1));
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (!next && forward && bar)
        next = bar->GetActiveCategory();
    return ribbon::AnswerObject(next, end);
}

HRESULT CZynBaseRibbonElement::accHitTest(LONG, LONG, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    child->vt = VT_EMPTY;
    if (!AfxGetSafeHwnd(m_pRibbonBar))
        return S_FALSE;
    child->vt = VT_I4;
    child->lVal = CHILDID_SELF;
    return S_OK;
}

HRESULT CZynBaseRibbonElement::accDoDefaultAction(VARIANT)
{
    DoDefaultAction();
    return S_OK;
}
