/*
 * Keeps a group of ribbon elements and its two companions, the button drawn in their place while
 * the panel is collapsed and the launch button, and passes layout, state, searches, mouse and
 * painting on to them. The panel owns its elements and discards them when it goes. Mouse work runs
 * through one highlighted element: Highlight chooses it by hit test, and MouseButtonDown and
 * MouseButtonUp act on it. Handlers called on the way may delete elements or the panel itself, so
 * weak references are tested after them. A panel stands in a category, in a popup, or as a copy of
 * another.
 */
#include "ribbon/ZynRibbonPanel.h"

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ElementLoop.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonPaletteButton.h"
#include "ribbon/ZynRibbonPanelMenu.h"
#include "ribbon/ZynRibbonSeparator.h"
#include "ribbon/ZynRibbonUserChanges.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonPanel, CZynBaseAccessibleObject)

CZynRibbonPanel::CZynRibbonPanel(LPCTSTR name, HICON icon, BOOL autoDestroyIcon) : m_btnDefault(this)
{
    m_btnDefault.m_hSmallIcon = icon;
    m_btnDefault.m_bDestroyIcons = autoDestroyIcon;
    CommonConstruct(name);
}

CZynRibbonPanel::CZynRibbonPanel(LPCTSTR name, CZynImageStrip* images, int imageIndex) : m_btnDefault(this)
{
    m_btnDefault.m_pImages = images;
    m_btnDefault.m_nSmallImage = imageIndex;
    CommonConstruct(name);
}

// Wraps a gallery: the panel gets no name, and DoPaint leaves the drawing to DrawPaletteParts
// instead of going through the elements.
CZynRibbonPanel::CZynRibbonPanel(CZynRibbonPaletteButton* gallery) : m_pGallery(gallery), m_btnDefault(this)
{
    CommonConstruct(nullptr);
}

void CZynRibbonPanel::CommonConstruct(LPCTSTR name)
{
    m_btnLaunch.m_pPanel = this;
    SetName(name);
    // A panel made while a workspace loads takes no number and leaves the counter where it was.
    if (!CZynCommonTools::IsWorkspaceLoadingState())
        SetDefaultButtonId();
}

CZynRibbonPanel::~CZynRibbonPanel()
{
    // The popup is closed first, while the element that it hangs from still exists. The class is
    // named because overrides in derived classes are no longer reached from a destructor.
    if (CZynBaseRibbonElement* dropped = CZynRibbonPanel::GetDroppedDown())
        dropped->ClosePopupMenu();
    CZynRibbonPanel::RemoveAll();
}

int CZynRibbonPanel::Scale(int value) const
{
    return CZynCommonTools::ScaleByDpi(value, GetParentWnd());
}

// --- Names and identity

void CZynRibbonPanel::SetName(LPCTSTR name)
{
    m_strName = name ? name : u"";
    // The name may carry its keys after a line break: "Font\nZF" breaks at 4, so the keys become
    // "ZF" and the name "Font". The keys are cut out first, since the next step drops them.
    // Without a break the keys stay as they were.
    if (const int end = m_strName.Find(u'\n'); end >= 0) {
        m_btnDefault.SetKeys(m_strName.Mid(end + 1));
        m_strName = m_strName.Left(end);
    }
    m_btnDefault.SetText(m_strName);
}

// Some of these numbers mean commands of the docking menu.
int CZynRibbonPanel::GetNextDefaultButtonId()
{
    // The numbers run downwards. After -101 has been given out the counter stands at -102, so the
    // next call jumps to -110 and leaves -111 behind.
    if (m_nNextDefaultButtonId >= -109 && m_nNextDefaultButtonId <= -102)
        m_nNextDefaultButtonId = -110;
    return m_nNextDefaultButtonId--;
}

void CZynRibbonPanel::SetDefaultButtonId()
{
    // Stored unsigned, so -110 is kept as 4294967186; ApplyCustomPanel casts it back before it
    // compares.
    m_btnDefault.m_nID = UINT(GetNextDefaultButtonId());
}

CString CZynRibbonPanel::GetDisplayName(BOOL) const
{
    CString name = m_strName;
    // Only the local copy goes through the customization and then the translation; m_strName stays
    // as it was set.
    if (const CZynRibbonBar* bar = GetRibbonBar())
        bar->GetCustomization().GetPanelName(this, name);
    GetUILanguageManager()->TranslateString(name, CZynUILanguageManager::RibbonPanel,
                                            const_cast<CZynRibbonPanel*>(this));
    return name;
}

void CZynRibbonPanel::EnableLaunchButton(UINT id, LPCTSTR keys, LPCTSTR toolTip, LPCTSTR description)
{
    m_btnLaunch.SetID(id);
    m_btnLaunch.SetKeys(keys);
    // A description counts only together with a tool tip. Without one, texts set earlier stay and
    // m_bLoadToolTip is not touched.
    if (toolTip) {
        m_btnLaunch.SetToolTipText(toolTip);
        m_btnLaunch.SetDescription(description);
        m_btnLaunch.m_bLoadToolTip = FALSE;
    }
}

// --- Elements

void CZynRibbonPanel::UpdateAlignment()
{
    int others = 0;
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        others += !item->CanShareRowAlignment();
    // One element that cannot share a row's alignment is put up with; from the second on the panel
    // is no longer aligned by column, unless that is demanded.
    m_bAlignByColumn = m_bAlwaysAlignByColumn || others < 2;
}

// On FALSE nothing has been changed and the element is still the caller's; on TRUE the panel owns
// it. An index of -1 appends.
BOOL CZynRibbonPanel::Insert(CZynBaseRibbonElement* element, int index)
{
    if (index == -1)
        index = GetCount();
    if (!element || index < 0 || index > GetCount() || Contains(element))
        return FALSE;
    // An element held by two panels would be destroyed by both. The category asked is the
    // element's own, which may be another than this panel's.
    if (const CZynRibbonCategory* category = element->m_pParentCategory;
        category && category->FindPanelWithElement(element))
        return FALSE; // that panel owns it
    element->SetParentCategory(m_pParentCategory);
    m_arElements.InsertAt(index, element);
    element->m_bFillMode = m_bFillMode;
    element->SetSimplifiedMode(m_bSimplified);
    if (m_btnDefault.m_sizePadding != CSize(0, 0)) // that of the others; a popup's elements bring their own
        element->SetPadding(m_btnDefault.m_sizePadding);
    if (m_bCustom)
        element->SetCustom();
    // This list holds pointers derived from the elements, so insertion and removal both empty it.
    m_arKeyboardOrder.RemoveAll();
    UpdateAlignment();
    return TRUE;
}

BOOL CZynRibbonPanel::AddSeparator(BOOL visible)
{
    return InsertSeparator(GetCount(), visible);
}

BOOL CZynRibbonPanel::InsertSeparator(int index, BOOL visible)
{
    if (index < 0 || index > GetCount())
        return FALSE;
    // The class is named so that the Insert of a derived panel, if it has one, is passed by.
    return CZynRibbonPanel::Insert(new CZynRibbonSeparator(IsMainPanel() || IsBackstageViewPanel(), visible), index);
}

BOOL CZynRibbonPanel::RemoveAt(int index, BOOL destroy)
{
    // GetElement gives null for an index out of range, which serves as the range check here.
    CZynBaseRibbonElement* element = GetElement(index);
    if (!element)
        return FALSE;
    // The highlight may be on something inside the element, so Find is asked instead of comparing
    // the pointers.
    if (m_pHighlighted && element->Find(m_pHighlighted))
        m_pHighlighted = nullptr;
    m_arElements.RemoveAt(index);
    m_arKeyboardOrder.RemoveAll();
    // At this point the element has left the list but still exists, so whoever is told sees the
    // panel without it and can still let go of it.
    AnnounceRemoval();
    // Without destroy the element lives on and is the caller's to delete.
    if (destroy)
        ribbon::Discard(element);
    UpdateAlignment();
    return TRUE;
}

void CZynRibbonPanel::RemoveAll()
{
    m_pHighlighted = nullptr;
    m_arKeyboardOrder.RemoveAll();
    // The value that UpdateAlignment gives for a panel without elements.
    m_bAlignByColumn = TRUE;
    if (m_arElements.IsEmpty())
        return;
    AnnounceRemoval();
    // The list is emptied before the first element is discarded, so that code which comes back to
    // the panel meanwhile finds no element that is half gone.
    CZynRibbonElementArray elements;
    elements.Copy(m_arElements);
    m_arElements.RemoveAll();
    for (CZynBaseRibbonElement* item : Each(elements))
        ribbon::Discard(item);
}

// What a popup shows is its own affair: it may fill itself during the press that opens it.
void CZynRibbonPanel::AnnounceRemoval() const
{
    if (m_pParentMenu || !m_pParentCategory || !m_pParentCategory->StandsOnRibbon(this))
        return;
    m_pParentCategory->GetRibbonBar()->OnElementsChanged();
}

// Cuts the ties and deletes nothing: elements and both companions are told to do the same. From
// then on GetParentWnd and GetRibbonBar answer null.
void CZynRibbonPanel::GiveUp()
{
    EmptyReferences();
    m_pParentCategory = nullptr;
    m_pParentMenu = nullptr;
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->GiveUp();
    m_btnDefault.GiveUp();
    m_btnLaunch.GiveUp();
}

CZynBaseRibbonElement* CZynRibbonPanel::GetElement(int index) const
{
    return index >= 0 && index < GetCount() ? m_arElements[index] : nullptr;
}

// Counts only what stands directly in the panel, whereas Contains also looks inside the elements
// and knows the two companion buttons.
int CZynRibbonPanel::GetIndex(const CZynBaseRibbonElement* element) const
{
    for (int i = 0; i < GetCount(); i++)
        if (m_arElements[i] == element)
            return i;
    return -1;
}

BOOL CZynRibbonPanel::Contains(const CZynBaseRibbonElement* element) const
{
    if (element == &m_btnDefault || element == &m_btnLaunch)
        return TRUE;
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (item->Find(element))
            return TRUE;
    return FALSE;
}

// --- Properties

void CZynRibbonPanel::SetAlwaysAlignByColumn(BOOL on)
{
    m_bAlwaysAlignByColumn = on;
    UpdateAlignment();
}

void CZynRibbonPanel::SetNeverCollapse(BOOL on)
{
    m_bNeverCollapse = on;
    // The wishes never to collapse and always to collapse exclude each other; the one set last
    // clears the other.
    if (on)
        m_bAlwaysCollapsed = FALSE;
    // Called for its effect: it takes the wish back at once if an element present cannot be laid
    // out compactly.
    IsNeverCollapsed();
}

void CZynRibbonPanel::SetAlwaysCollapsed(BOOL on)
{
    m_bAlwaysCollapsed = on;
    if (on)
        m_bNeverCollapse = FALSE;
    IsNeverCollapsed();
}

// More than a getter: an element without a compact layout clears m_bNeverCollapse, and removing
// that element later does not bring it back. The check covers the elements present at the time, so
// it has to be repeated after insertions.
BOOL CZynRibbonPanel::IsNeverCollapsed()
{
    if (m_bNeverCollapse)
        for (CZynBaseRibbonElement* item : Each(m_arElements))
            if (!item->CanUsePanelCompactLayout())
                m_bNeverCollapse = FALSE;
    return m_bNeverCollapse;
}

void CZynRibbonPanel::ForceCollapse()
{
    if (!IsNeverCollapsed() && !m_bSimplified)
        m_bCollapseAtNextLayout = TRUE;
    // Moves to the last of the measured widths, index 2 of three, or 0 while none are measured.
    // This happens even where the collapse itself is refused.
    m_nWidthIndex = std::max(int(m_arWidths.GetSize()) - 1, 0);
}

void CZynRibbonPanel::SetParentCategory(CZynRibbonCategory* category)
{
    m_pParentCategory = category;
    m_btnDefault.SetParentCategory(category);
    m_btnLaunch.SetParentCategory(category);
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->SetParentCategory(category);
}

void CZynRibbonPanel::SetParentMenu(CZynRibbonPanelMenuBar* menuBar)
{
    m_pParentMenu = menuBar;
    m_btnDefault.SetParentMenu(menuBar);
    m_btnLaunch.SetParentMenu(menuBar);
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->SetParentMenu(menuBar);
}

CZynBaseRibbonElement* CZynRibbonPanel::GetParentMenuOwner() const
{
    const CZynPopupMenu* menu = AfxGetSafeHwnd(m_pParentMenu) ? m_pParentMenu->GetPopupMenu() : nullptr;
    return menu ? menu->GetParentRibbonElement() : nullptr;
}

CZynRibbonBar* CZynRibbonPanel::GetRibbonBar() const
{
    // The category comes first; a panel whose category is missing or has no bar finds one through
    // its popup.
    if (CZynRibbonBar* bar = m_pParentCategory ? m_pParentCategory->GetRibbonBar() : nullptr)
        return bar;
    return m_pParentMenu ? m_pParentMenu->GetRibbonBar() : nullptr;
}

void CZynRibbonPanel::SetPadding(CSize padding)
{
    // The default button also serves as the panel's memory of the padding: Insert reads it there
    // for later elements, and CopyFrom for copies.
    m_btnDefault.SetPadding(padding);
    m_btnLaunch.SetPadding(padding);
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->SetPadding(padding);
}

void CZynRibbonPanel::SetSimplifiedMode(BOOL on)
{
    m_bSimplified = on;
    m_btnDefault.SetSimplifiedMode(on);
    m_btnLaunch.SetSimplifiedMode(on);
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->SetSimplifiedMode(on);
}

void CZynRibbonPanel::SetCustom()
{
    // The flag is kept so that Insert can mark elements that come later; nothing here takes the
    // mark back.
    m_bCustom = TRUE;
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->SetCustom();
}

BOOL CZynRibbonPanel::IsHiddenInAppMode() const
{
    if (!m_pParentCategory)
        return FALSE;
    if (m_pParentCategory->IsHiddenInAppMode())
        return TRUE;
    const CZynRibbonBar* bar = m_pParentCategory->GetRibbonBar();
    // The modes are bits, and one in common is enough to show the panel: with modes 6 it is
    // visible in mode 2, as 6 & 2 is 2, and hidden in mode 1, as 6 & 1 is 0. Without a bar it is
    // not hidden.
    return bar && (bar->GetApplicationModes() & m_nApplicationModes) == 0;
}

// Copies follow the bar of the panel that they were made of.
DWORD CZynRibbonPanel::GetTopLevelFlags() const
{
    const CZynRibbonPanel* panel = this;
    // A copy may have been made of a copy, so the chain is followed to its first panel. If that
    // one has no bar the result is 0.
    while (panel->m_pCopiedFrom)
        panel = panel->m_pCopiedFrom;
    const CZynRibbonBar* bar = panel->m_pParentCategory ? panel->m_pParentCategory->GetRibbonBar() : nullptr;
    return bar && !bar->IsFlatAccessibility();
}

BOOL CZynRibbonPanel::IsTabStyleMainButton() const
{
    return m_pParentCategory && m_pParentCategory->IsTabStyleMainButton();
}

BOOL CZynRibbonPanel::HasLaunchButton() const
{
    // In simplified mode the bar decides whether launch buttons are shown at all, and having no
    // bar to ask counts as no.
    const CZynRibbonBar* bar = m_bSimplified ? m_btnLaunch.GetOwnerRibbonBar() : nullptr;
    if (m_bSimplified && !(bar && bar->m_bSimplifiedLaunchButtons))
        return FALSE;
    return m_btnLaunch.HasCommand() && !CZynToolBar::IsHiddenCommand(m_btnLaunch.m_nID) &&
           !m_btnLaunch.IsHiddenByCustomization();
}

// --- Copies

void CZynRibbonPanel::CopyFrom(const CZynRibbonPanel& other)
{
    m_strName = other.m_strName;
    m_btnDefault.SetText(m_strName);
    if (CString name; const_cast<CZynRibbonPanel&>(other).CZynBaseAccessibleObject::GetAccTestingName(name))
        SetAccTestingName(name);
    SetPadding(other.m_btnDefault.m_sizePadding);
    m_nApplicationModes = other.m_nApplicationModes;
    m_nExtraIndex = other.m_nExtraIndex;
    m_bCustom = other.m_bCustom;
    m_bPending = other.m_bPending;
    m_bRemoved = other.m_bRemoved;
    m_pParentCategory = other.m_pParentCategory;
    m_nHorzMargin = other.m_nHorzMargin;
    m_nVertMargin = other.m_nVertMargin;
    m_bCaptionShown = other.m_bCaptionShown;
    m_bAlwaysAlignByColumn = other.m_bAlwaysAlignByColumn;
    m_bCenterColumnVert = other.m_bCenterColumnVert;
    m_bJustifyColumns = other.m_bJustifyColumns;
    m_nMaxRows = other.m_nMaxRows;
    m_bPreserveElementOrder = other.m_bPreserveElementOrder;
    m_bNeverCollapse = other.m_bNeverCollapse;
    m_bSizeReductionAllowed = other.m_bSizeReductionAllowed;
    m_bAlwaysCollapsed = other.m_bAlwaysCollapsed;
    m_bSpaceActivates = other.m_bSpaceActivates;
    m_bFillMode = other.m_bFillMode;
    m_bSimplified = other.m_bSimplified;
    m_arWidths.Append(other.m_arWidths);
    m_nContentHeight = other.m_nContentHeight;

    for (int i = 0; i < other.GetCount(); i++) {
        CZynBaseRibbonElement* copy = other.m_arElements[i]->CreateCopy();
        if (!copy)
            continue;
        // The link is how FindByOriginal gets from an element to its copy. Positions are no guide,
        // since an element that yields no copy is left out and those after it move up.
        copy->SetOriginal(other.m_arElements[i]);
        m_arElements.Add(copy);
    }
    m_btnLaunch.CopyFrom(other.m_btnLaunch);
    m_btnLaunch.SetOriginal(const_cast<CZynRibbonLaunchButton*>(&other.m_btnLaunch));
    // Set after the copying, so that the launch button answers to this panel whatever the copying
    // has brought along.
    m_btnLaunch.m_pPanel = this;
    m_arKeyboardOrder.RemoveAll();
    UpdateAlignment();
}

CZynRibbonPanel* CZynRibbonPanel::CreateCategoryCopy(CZynRibbonCategory* category)
{
    // Made through the runtime class, so that a derived panel yields one of its own kind. A class
    // that cannot be created that way gives null.
    auto* copy = DYNAMIC_DOWNCAST(CZynRibbonPanel, GetRuntimeClass()->CreateObject());
    if (!copy)
        return nullptr;
    copy->CopyFrom(*this);
    // CopyFrom has taken these over from the source; the copy starts as neither.
    copy->m_bPending = copy->m_bRemoved = FALSE;
    copy->m_pCopiedFrom = this;
    // CopyFrom brings only the name and padding of this button. The rest comes here, and the
    // button must then be pointed at the copy.
    copy->m_btnDefault.CopyFrom(m_btnDefault);
    copy->m_btnDefault.m_pPanel = copy;
    copy->m_bMenuMode = FALSE;
    // Runs backwards because RemoveAt closes the gap: going upwards, the element after a removed
    // one would be skipped.
    for (int i = copy->GetCount() - 1; i >= 0; i--)
        if (copy->m_arElements[i]->m_nID == CZynBaseRibbonElement::WindowListCommand)
            copy->RemoveAt(i);
    copy->SetSimplifiedMode(m_bSimplified);
    // CopyFrom left the source's category in the panel. Set at the end, the new one reaches the
    // panel, its companions and the elements that remain.
    copy->SetParentCategory(category);
    return copy;
}

// The commands of a panel that copies another one are that one's.
void CZynRibbonPanel::ApplyCustomPanel(CZynRibbonBar* bar, const CZynRibbonCustomPanel& record)
{
    if (m_strName != record.m_strName)
        SetName(record.m_strName);
    if (record.IsCopy())
        return;
    if (!bar->FindByID(record.m_nDefaultButton, FALSE, TRUE)) { // the program may have got more groups since
        m_btnDefault.m_nID = record.m_nDefaultButton;
        // Moves the counter below a restored number: standing at -120, it goes to -151 for a
        // stored -150 and stays for a stored -115. Positive commands never move it, and neither do
        // numbers from -65535 downwards.
        if (const int id = int(record.m_nDefaultButton); id > -0xFFFF) // those that come later have others
            m_nNextDefaultButtonId = std::min(m_nNextDefaultButtonId, id - 1);
    }
    const size_t count = record.m_elements.size();
    // The live elements are compared in order first and kept if all match, because rebuilding
    // destroys them and with them whatever the program has set on them. Unequal counts end the
    // comparison before an index can run past the end.
    BOOL same = size_t(GetCount()) == count;
    for (size_t i = 0; same && i < count; ++i)
        same = record.m_elements[i].IsShownBy(m_arElements[INT_PTR(i)]);
    if (same)
        return;
    RemoveAll();
    // A record that yields no element is skipped. The panel then holds fewer elements than the
    // record, so the next call finds a difference and rebuilds it again.
    for (const CZynRibbonCustomElement& element : record.m_elements)
        if (CZynBaseRibbonElement* live = element.CreateElement(bar))
            Add(live);
    if (m_pParentCategory)
        m_pParentCategory->ResetPanelsLayout();
}

// --- Search

CZynBaseRibbonElement* CZynRibbonPanel::FindByID(UINT id, BOOL nonCustom, BOOL skipHiddenInSimplified)
{
    for (CZynBaseRibbonElement* item : Each(m_arElements)) {
        CZynBaseRibbonElement* found = nonCustom ? item->FindByIDNonCustom(id) : item->FindByID(id);
        if (!found)
            continue;
        // An element hidden in the present mode does not end the search, since the same command
        // may stand further on in a form that is shown.
        const BOOL hidden = m_bSimplified ? found->m_nSimplifiedType == CZynBaseRibbonElement::SimplifiedHidden
                                          : found->m_bHideInFullMode;
        if (!skipHiddenInSimplified || !hidden)
            return found;
    }
    // The companions come last, so an element with the same command wins over them. They are not
    // tested for being hidden.
    if (CZynBaseRibbonElement* found = m_btnLaunch.FindByID(id))
        return found;
    return m_btnDefault.m_nID == id ? &m_btnDefault : nullptr;
}

CZynBaseRibbonElement* CZynRibbonPanel::FindByData(DWORD_PTR data)
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (CZynBaseRibbonElement* found = item->FindByData(data))
            return found;
    return nullptr;
}

// In a copied panel, finds the counterpart of an element of the source through the links that
// CopyFrom has set.
CZynBaseRibbonElement* CZynRibbonPanel::FindByOriginal(const CZynBaseRibbonElement* element)
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (CZynBaseRibbonElement* found = item->FindByOriginal(element))
            return found;
    return m_btnLaunch.FindByOriginal(element);
}

void CZynRibbonPanel::GetElements(CZynRibbonElementArray& elements, BOOL subItems)
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (subItems)
            item->CollectElements(elements);
        else
            elements.Add(item);
    if (!IsMainPanel())
        elements.Add(&m_btnDefault);
    if (m_btnLaunch.HasCommand())
        elements.Add(&m_btnLaunch);
}

void CZynRibbonPanel::AddCommandsToList(CZynCommandIdList& commands)
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->AddCommandToList(commands);
    m_btnDefault.AddCommandToList(commands);
    m_btnLaunch.AddCommandToList(commands);
}

void CZynRibbonPanel::CollectByID(UINT id, CZynRibbonElementArray& elements)
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->CollectByID(id, elements);
    m_btnDefault.CollectByID(id, elements);
    m_btnLaunch.CollectByID(id, elements);
}

void CZynRibbonPanel::FindByText(const CString& text, CZynRibbonElementArray& elements)
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->FindByText(text, elements);
    if (IsMainPanel() || IsBackstageViewPanel() || m_bSimplified)
        return;
    m_btnDefault.FindByText(text, elements);
    m_btnLaunch.FindByText(text, elements);
}

BOOL CZynRibbonPanel::BuildSearchResults(const CStringArray& words, CZynRibbonElementArray& results, int maximum,
                                         BOOL inDescriptions, BOOL allWords)
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (item->BuildSearchResults(words, results, maximum, inDescriptions, allWords))
            return TRUE;
    return !IsMainPanel() && !IsBackstageViewPanel() &&
           m_btnLaunch.BuildSearchResults(words, results, maximum, inDescriptions, allWords);
}

void CZynRibbonPanel::CollectVisible(CZynRibbonElementArray& elements, BOOL companions)
{
    const CZynRibbonElementArray& source = InKeyboardOrder();
    for (int i = 0; i < source.GetSize(); i++)
        source[i]->CollectVisible(elements);
    // Only the last element of the array is asked for a backstage page, whatever the keyboard
    // order. What the page shows comes after the panel's elements and before the two buttons.
    if (companions && !m_arElements.IsEmpty())
        if (CZynBaseRibbonElement* page = m_arElements[GetCount() - 1]->GetBackstagePage())
            page->CollectVisible(elements);
    m_btnDefault.CollectVisible(elements);
    m_btnLaunch.CollectVisible(elements);
}

CZynBaseRibbonElement* CZynRibbonPanel::GetPressed() const
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (CZynBaseRibbonElement* found = item->GetPressed())
            return found;
    return nullptr;
}

CZynBaseRibbonElement* CZynRibbonPanel::GetDroppedDown()
{
    if (m_btnDefault.IsDroppedDown())
        return &m_btnDefault;
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (CZynBaseRibbonElement* found = item->GetDroppedDown())
            return found;
    return nullptr;
}

CZynBaseRibbonElement* CZynRibbonPanel::GetFocused()
{
    // The default button counts only while the panel is collapsed, as it is not drawn in its place
    // otherwise.
    if (IsCollapsed() && m_btnDefault.IsFocused())
        return &m_btnDefault;
    if (m_btnLaunch.IsFocused())
        return &m_btnLaunch;
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (CZynBaseRibbonElement* found = item->GetFocused())
            return found;
    return nullptr;
}

CZynBaseRibbonElement* CZynRibbonPanel::GetFirstVisibleElement() const
{
    if (!m_arKeyboardOrder.IsEmpty())
        return m_arKeyboardOrder[0]->GetFirstVisible(TRUE);
    // Without a keyboard order the elements are taken as they stand; an empty rectangle marks one
    // that the layout has given no place.
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (!item->m_rect.IsRectEmpty())
            return item->GetFirstVisible(TRUE);
    return nullptr;
}

CZynBaseRibbonElement* CZynRibbonPanel::GetLastVisibleElement() const
{
    if (!m_arKeyboardOrder.IsEmpty())
        return m_arKeyboardOrder[m_arKeyboardOrder.GetSize() - 1]->GetLastVisible(TRUE);
    for (int i = GetCount() - 1; i >= 0; i--)
        if (!m_arElements[i]->m_rect.IsRectEmpty())
            return m_arElements[i]->GetLastVisible(TRUE);
    return nullptr;
}

// --- For all elements

void CZynRibbonPanel::OnUpdateCmdUI(CZynRibbonCmdUI* cmdUI, CCmdTarget* target, BOOL disableIfNoHandler)
{
    const WeakRef<CZynRibbonPanel> self(this); // handlers may rebuild the ribbon
    // The panel is tested before its count is read, and the count is read anew in each round,
    // because a handler may shorten the list.
    for (int i = 0; self && i < GetCount(); i++)
        m_arElements[i]->OnUpdateCmdUI(cmdUI, target, disableIfNoHandler);
    if (self)
        m_btnLaunch.OnUpdateCmdUI(cmdUI, target, disableIfNoHandler);
}

BOOL CZynRibbonPanel::QueryCustomDraw(CDC* dc)
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (item->QueryCustomDraw(dc))
            return TRUE;
    return FALSE;
}

void CZynRibbonPanel::ResetCachedSizes()
{
    // An empty list of widths is what makes ShowPopup measure again.
    m_arWidths.RemoveAll();
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->ResetCachedSizes();
    m_btnDefault.ResetCachedSizes();
}

void CZynRibbonPanel::OnAfterChangeRect(CDC* dc)
{
    for (CZynBaseRibbonElement* item : Each(m_arElements)) {
        // A hosted window is not covered by the panel's painting, so it has to be hidden when its
        // element has no place.
        item->ShowChildWindows(!item->m_rect.IsRectEmpty());
        item->OnRectChanged(dc);
    }
    m_btnDefault.OnRectChanged(dc);
    m_btnLaunch.OnRectChanged(dc);
}

void CZynRibbonPanel::ShowChildWindows(BOOL show)
{
    // Showing brings back only the windows of elements that have a place; hiding applies to all.
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->ShowChildWindows(show && !item->m_rect.IsRectEmpty());
}

void CZynRibbonPanel::ResetChildWindows()
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->ResetChildWindows();
}

void CZynRibbonPanel::UpdateChildWindowState()
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->UpdateChildWindowState();
}

void CZynRibbonPanel::DestroyChildWindows()
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->DestroyChildWindows();
}

void CZynRibbonPanel::HideChildWindowsInRect(const CRect& rect)
{
    for (CZynBaseRibbonElement* item : Each(m_arElements)) {
        CWnd* window = item->GetHostedWindow();
        CWnd* parent = AfxGetSafeHwnd(window) ? window->GetParent() : nullptr;
        if (!parent)
            continue;
        CRect place;
        window->GetWindowRect(place);
        // The rectangle given is in coordinates of the hosted window's parent, so the window's
        // place is converted from the screen. Any overlap hides it: at the same height, a window
        // from 10 to 60 goes for a rectangle that starts at 50, but not for one that starts at 60.
        parent->ScreenToClient(place);
        if (CRect common; common.IntersectRect(place, rect))
            window->ShowWindow(SW_HIDE);
    }
}

void CZynRibbonPanel::OnFontChanged()
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->OnFontChanged();
    m_btnDefault.OnFontChanged();
    // Sizes measured with the old font no longer hold, so the widths go as well.
    ResetCachedSizes();
}

void CZynRibbonPanel::OnChangeDPI(UINT oldDpi, UINT newDpi)
{
    // Reset first, so that EnsureMargins does not go by the values of the old resolution.
    m_nHorzMargin = m_nVertMargin = -1;
    EnsureMargins();
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->OnChangeDPI(oldDpi, newDpi);
    m_btnDefault.OnChangeDPI(oldDpi, newDpi);
    m_btnLaunch.OnChangeDPI(oldDpi, newDpi);
    ResetCachedSizes();
}

void CZynRibbonPanel::OnChangeVisualManager()
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->OnChangeVisualManager();
    m_btnDefault.OnChangeVisualManager();
    m_btnLaunch.OnChangeVisualManager();
}

void CZynRibbonPanel::UpdateShortcutText()
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->UpdateShortcutText();
    m_btnDefault.UpdateShortcutText();
    m_btnLaunch.UpdateShortcutText();
}

void CZynRibbonPanel::SetShownInMenu(BOOL on)
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->SetShownInMenu(on);
}

void CZynRibbonPanel::ReleaseCachedImages()
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->ReleaseCachedImages();
    m_btnDefault.ReleaseCachedImages();
}

// --- Popup

CZynPopupMenu* CZynRibbonPanel::ShowPopup(CZynRibbonDefaultPanelButton* button)
{
    // The popup opens below the button given, which need not be the panel's own; without one the
    // default button serves.
    if (!button)
        button = &m_btnDefault;
    CWnd* host = button->GetParentWnd();
    CZynRibbonBar* bar = button->GetOwnerRibbonBar();
    if (!AfxGetSafeHwnd(host) || !AfxGetSafeHwnd(bar))
        return nullptr;
    // Widths are missing before the first layout and after ResetCachedSizes. They are measured
    // with the bar's font, and the former font goes back before the device context ends.
    if (m_arWidths.IsEmpty()) {
        CClientDC dc(bar);
        CFont* before = dc.SelectObject(bar->GetFont());
        RecalcWidths(&dc, bar->GetCategoryHeight());
        dc.SelectObject(before);
    }
    CRect rect = button->GetRect();
    host->ClientToScreen(rect);
    auto* menu = new CZynRibbonPanelMenu(this);
    // The popup may close again while it is being created, so the object is held until its window
    // has been tested. One that was shown but is already closed gives null as well.
    CZynPopupMenu::KeepAlive keep(menu);
    // The button knows its popup before the window exists, so code that runs during the creation
    // already finds it dropped down.
    button->SetDroppedDown(menu);
    const BOOL rightToLeft = CZynCommonTools::IsWindowRTL(host);
    CWnd* owner = bar->GetOwnerWindow();
    const BOOL shown =
        menu->Create(AfxGetSafeHwnd(owner) ? owner : bar, rightToLeft ? rect.right : rect.left, rect.bottom, nullptr);
    return shown && AfxGetSafeHwnd(menu) ? menu : nullptr;
}

// --- Mouse

CWnd* CZynRibbonPanel::GetParentWnd() const
{
    // A panel in a popup may keep its category, so the popup is asked first; redrawing must reach
    // the window that really shows the panel.
    if (m_pParentMenu)
        return m_pParentMenu;
    return m_pParentCategory ? m_pParentCategory->GetParentWnd() : nullptr;
}

CZynBaseRibbonElement* CZynRibbonPanel::HitTest(CPoint point, BOOL checkCaption)
{
    if (m_btnDefault.m_rect.PtInRect(point))
        return &m_btnDefault;
    if (m_btnLaunch.m_rect.PtInRect(point))
        return &m_btnLaunch;
    for (CZynBaseRibbonElement* item : Each(m_arElements)) {
        // The element that contains the point answers for its inside, and its answer is final even
        // if it is null.
        if (item->m_rect.PtInRect(point))
            return item->HitTest(point);
        if (CZynBaseRibbonElement* page = item->GetBackstagePage(); page && page->m_rect.PtInRect(point))
            return page->HitTest(point);
    }
    // Where the caller asks for it, the caption stands for the default button.
    return checkCaption && m_rectCaption.PtInRect(point) ? &m_btnDefault : nullptr;
}

int CZynRibbonPanel::HitTestIndex(CPoint point) const
{
    for (int i = 0; i < GetCount(); i++)
        if (m_arElements[i]->m_rect.PtInRect(point))
            return i;
    return -1;
}

// Paints at once instead of waiting for the next paint message. Null is allowed, so callers can
// pass a weak reference that a handler may have emptied.
void CZynRibbonPanel::RedrawElement(CZynBaseRibbonElement* element)
{
    CWnd* host = GetParentWnd();
    if (!element || element->m_rect.IsRectEmpty() || !AfxGetSafeHwnd(host))
        return;
    host->InvalidateRect(element->m_rect);
    host->UpdateWindow();
}

void CZynRibbonPanel::Highlight(BOOL on, CPoint point)
{
    // When the whole panel is going to be redrawn at the end, the steps between leave out
    // redrawing single elements.
    const BOOL redrawPanel = m_bHot != on && (m_nPopupRowMode || Theme().ShowRibbonPanelHighlight());
    if (!on || GetKeyState(VK_LBUTTON) >= 0) // what the press has opened may have seen the button go up
        m_bMouseDown = FALSE;
    m_bHot = on;

    // The program hears of items under the mouse, and may remove them.
    const WeakRef<CZynRibbonPanel> self(this);
    const WeakRef<CZynBaseRibbonElement> target = on ? HitTest(point) : nullptr;
    // While the mouse button is held, only the pressed element hears of movements. In a menu all
    // do, as the highlight follows the mouse there even during a press.
    if (target && (!m_bMouseDown || target->IsPressed() || m_bMenuMode))
        target->OnMouseMoveOver(point);
    if (!self)
        return;

    // Read after OnMouseMoveOver, which may have changed the highlight. The element may be deleted
    // further down; the pointer is only compared, never followed.
    const CZynBaseRibbonElement* before = m_pHighlighted;
    BOOL passFocus = FALSE;
    if (m_pHighlighted && target != m_pHighlighted) {
        if (CZynRibbonBar* bar = target ? GetRibbonBar() : nullptr)
            bar->HideToolTip();
        if (m_pParentMenu)
            m_pParentMenu->PopTooltip();
        // The member is emptied before OnHighlight runs, so that code which comes back to the
        // panel does not find the old element still highlighted.
        const WeakRef<CZynBaseRibbonElement> old = std::exchange(m_pHighlighted, nullptr);
        old->m_bHighlighted = FALSE;
        old->OnHighlight(FALSE);
        // In menus and on backstage pages the focus travels with the highlight: it is taken from
        // the old element here and handed to the new one below.
        if (self && (m_bMenuMode || IsBackstageViewPanel()) && old && old->IsFocused()) {
            old->m_bFocused = FALSE;
            old->OnSetFocus(FALSE);
            passFocus = TRUE;
        }
        if (!self)
            return;
        if (!redrawPanel)
            RedrawElement(old);
    }
    // A held button keeps other elements from lighting up outside menus: dragging off the pressed
    // element leaves none highlighted, and coming back highlights it again.
    if (target && (m_bMenuMode || !m_bMouseDown || target->IsPressed())) {
        m_pHighlighted = target;
        if (!target->m_bHighlighted) {
            target->m_bHighlighted = TRUE;
            target->OnHighlight(TRUE);
            if (!self)
                return;
            if (target)
                target->m_bFocused = target->m_bFocused || passFocus;
            if (!redrawPanel)
                RedrawElement(target);
        }
    }
    if (CWnd* host = GetParentWnd(); redrawPanel && AfxGetSafeHwnd(host))
        host->RedrawWindow(m_rect, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
    if (m_pParentMenu && before != m_pHighlighted) {
        // The popup hears of the highlight only when it has changed. The first notice may do away
        // with the panel or its popup, so both are tested before the second.
        m_pParentMenu->NotifyHighlightToMenu(m_pHighlighted);
        if (self && m_pParentMenu)
            m_pParentMenu->OnChangeHighlighted(m_pHighlighted);
    }
}

CZynBaseRibbonElement* CZynRibbonPanel::MouseButtonDown(CPoint point)
{
    m_bMouseDown = TRUE;
    CZynBaseRibbonElement* element = m_pHighlighted;
    if (!element)
        return nullptr;
    const auto* button = DYNAMIC_DOWNCAST(CZynRibbonButton, element);
    // An element with a menu is marked as pressed only if the point is in its command part;
    // elsewhere the reaction is left to its OnMouseButtonDown.
    if ((!element->HasMenu() && !element->HasMenuArea()) || (button && button->m_rectCommand.PtInRect(point))) {
        element->m_bPressed = TRUE;
        RedrawElement(element);
    }
    // The window's handle is taken beforehand, since the panel may be gone after the press. The
    // highlight is read again for the result, as the press may have moved it.
    const HWND host = AfxGetSafeHwnd(GetParentWnd());
    const WeakRef<CZynRibbonPanel> self(this);
    element->OnMouseButtonDown(point);
    return IsWindow(host) && self ? m_pHighlighted.Get() : nullptr;
}

// A click may delete the panel with its popup, or rebuild the ribbon.
void CZynRibbonPanel::MouseButtonUp(CPoint point)
{
    m_bMouseDown = FALSE;
    const WeakRef<CZynBaseRibbonElement> element = m_pHighlighted;
    if (!element)
        return;
    const HWND host = AfxGetSafeHwnd(GetParentWnd());
    // Remembered because the handler may clear the pressed state itself, and the element must be
    // redrawn as released in that case too.
    const BOOL wasPressed = element->IsPressed();
    const WeakRef<CZynRibbonPanel> self(this);
    element->OnMouseButtonUp(point);
    if (!self || !element || !IsWindow(host))
        return;
    if (wasPressed || element->IsPressed()) {
        element->m_bPressed = FALSE;
        RedrawElement(element);
    }
    // The click may have moved the highlight to another element, which then needs redrawing as
    // well.
    if (m_pHighlighted && m_pHighlighted != element)
        RedrawElement(m_pHighlighted);
}

// Goes further than Highlight with FALSE: the press is taken away too, the focus goes in every
// mode, and the popup is not told.
void CZynRibbonPanel::ClearHighlight()
{
    const WeakRef<CZynRibbonPanel> self(this);
    m_bMouseDown = FALSE;
    if (const WeakRef<CZynBaseRibbonElement> old = std::exchange(m_pHighlighted, nullptr)) {
        old->m_bHighlighted = old->m_bFocused = old->m_bPressed = FALSE;
        old->OnHighlight(FALSE);
        if (!self)
            return;
        RedrawElement(old);
    }
    // A panel that was not hot looks the same as before apart from the element redrawn above, so
    // the whole of it is left alone.
    if (!std::exchange(m_bHot, FALSE))
        return;
    if (CWnd* host = GetParentWnd(); AfxGetSafeHwnd(host))
        host->RedrawWindow(m_rect, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

void CZynRibbonPanel::SetFocused(CZynBaseRibbonElement* element)
{
    const WeakRef<CZynRibbonPanel> self(this);
    // Null only takes the focus away. The new element is held weakly too, because OnHighlight of
    // the old one may delete it.
    const WeakRef<CZynBaseRibbonElement> next(element), old = GetFocused();
    if (old && old != next) {
        old->m_bFocused = old->m_bHighlighted = FALSE;
        if (m_pHighlighted == old)
            m_pHighlighted = nullptr;
        old->OnHighlight(FALSE);
        if (!self)
            return;
        RedrawElement(old);
    }
    if (!next)
        return;
    next->m_bHighlighted = next->m_bFocused = TRUE;
    // Highlight and focus are kept on the same element, so a press that follows acts on the one
    // that has the focus.
    m_pHighlighted = next;
    next->OnHighlight(TRUE);
    if (self)
        RedrawElement(next);
}

// --- Drawing

void CZynRibbonPanel::DoPaint(CDC* dc)
{
    CRect clip, common;
    dc->GetClipBox(clip);
    if (m_rect.IsRectEmpty() || !common.IntersectRect(clip, m_rect))
        return;
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    const COLORREF before = dc->GetTextColor();
    // Only a panel that has a category and no gallery gets its background and text colour from the
    // theme; others use the colour of bar text.
    const COLORREF text = !m_pParentCategory || m_pGallery ? SystemInfo().m_clrBarText
                                                           : look->DrawRibbonPanel(dc, this, m_rect, m_rectCaption);
    // An element may leave another text colour behind, so this runs again before each one is
    // drawn. NoColor stands for the colour that the device context came with.
    auto restoreText = [&] { dc->SetTextColor(text == NoColor ? before : text); };
    if (!m_rectCaption.IsRectEmpty() && common.IntersectRect(clip, m_rectCaption))
        look->DrawRibbonPanelCaption(dc, this, m_rectCaption);
    if (common.IntersectRect(clip, m_btnLaunch.m_rect))
        m_btnLaunch.OnDraw(dc);
    restoreText();

    // A collapsed panel shows its default button alone; whatever rectangles the elements have are
    // not looked at.
    if (IsCollapsed()) {
        m_btnDefault.OnDraw(dc);
        dc->SetTextColor(before);
        return;
    }
    if (m_pGallery) {
        DrawPaletteParts(dc);
        dc->SetTextColor(before);
        return;
    }
    if (m_bLargeMenuItems && m_pParentMenu)
        look->DrawBarBackground(dc, m_pParentMenu, m_rect, m_rect, FALSE);

    // Flat themes tell groups in a row apart by lines.
    const BOOL lines = look->IsRibbonPanelFlat() && !m_bSimplified;
    CRect line(0, 0, 0, 0);
    int lineRow = -1;
    for (int i = 0; i < GetCount(); i++) {
        CZynBaseRibbonElement* item = m_arElements[i];
        // The line kept from the group before is drawn only once the next element proves to be in
        // the same row, so the last group of a row gets none. Nor does one close to the panel's
        // edge: with Scale(10) at 10 and the panel ending at 200, a line ending at 192 is left out
        // and one at 185 is drawn.
        if (!line.IsRectEmpty() && item->m_nRow == lineRow && m_rect.right - line.right > Scale(10))
            look->DrawRibbonPanelSeparator(dc, this, line);
        line.SetRectEmpty();
        if (common.IntersectRect(clip, item->m_rect)) {
            restoreText();
            // In a menu, the element whose popup is open is drawn as highlighted while no other
            // is. The change lasts only for this drawing.
            const BOOL open = m_bMenuMode && item->IsDroppedDown() && !m_pHighlighted;
            CZynValueScope highlighted(item->m_bHighlighted, open ? TRUE : item->m_bHighlighted);
            item->OnDraw(dc);
        }
        const auto* group = lines ? DYNAMIC_DOWNCAST(CZynRibbonButtonsGroup, item) : nullptr;
        // Only noted here and drawn in the next round, when the row of the element that follows is
        // known.
        if (group && group->NeedsSeparatorAfter() && !item->m_rect.IsRectEmpty()) {
            line = CRect(item->m_rect.right, item->m_rect.top, item->m_rect.right + look->GetRibbonGroupInset(),
                         item->m_rect.bottom);
            lineRow = item->m_nRow;
        }
    }
    dc->SetTextColor(before);
}
