/*
 * Runs one page of the ribbon: it owns the panels and some elements kept beside them in
 * m_arHidden, and passes painting, mouse input, command updates, searches and changes of font or
 * DPI on to them. A point is offered to the minimize button and the scroll buttons before the
 * panel beneath it. The page stands on the bar or, with m_pPopup set, in a popup, which then is
 * the host for coordinates and repainting. Adding or removing panels resets the layout caches.
 * Calls that can reach the program's handlers hold a weak reference to the category, because it
 * may be gone when they return.
 */
#include "ribbon/ZynRibbonCategory.h"

#include <utility>

#include "app/ZynWorkspace.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ElementLoop.h"
#include "ribbon/HostedWindows.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonLabel.h"
#include "ribbon/ZynRibbonMinimizeButton.h"
#include "ribbon/ZynRibbonPanelMenu.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"
#include "ribbon/ZynRibbonUserChanges.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonCategory, CZynBaseAccessibleObject)

CZynRibbonCategory::CZynRibbonCategory()
{
    CommonInit();
}

CZynRibbonCategory::CZynRibbonCategory(CZynRibbonBar* bar, LPCTSTR name, UINT smallImages, UINT largeImages,
                                       CSize smallSize, CSize largeSize, UINT mediumImages, CSize mediumSize)
{
    CommonInit(bar, name, smallImages, largeImages, smallSize, largeSize, mediumImages, mediumSize);
}

// Makes a custom category. The flag decides in InsertPanel which keys its panels get and that they
// become custom too.
CZynRibbonCategory::CZynRibbonCategory(CZynRibbonBar* bar)
{
    CommonInit(bar);
    m_bCustom = TRUE;
}

// The category owns its panels, the hidden elements, the minimize button and the labels of the
// last menu of more commands. A panel taken out by RemovePanel without destroy is no longer in the
// array and belongs to the caller.
CZynRibbonCategory::~CZynRibbonCategory()
{
    for (int i = 0; i < m_arPanels.GetSize(); ++i)
        ribbon::Discard(m_arPanels[i]);
    for (int i = 0; i < m_arHidden.GetSize(); ++i)
        ribbon::Discard(m_arHidden[i]);
    ribbon::Discard(m_pMinimizeButton);
    DeleteMoreCommandsLabels();
}

void CZynRibbonCategory::GiveUp()
{
    // Cuts the category loose from the bar and the popup and passes this on to what it holds; the
    // arrays stay filled for the destructor. With m_pRibbonBar null, SetActive, ExpandRibbon,
    // ShowAsPopup and ShowMoreCommandsMenu return at once.
    EmptyReferences();
    m_pRibbonBar = nullptr;
    m_pPopup = nullptr;
    for (int i = 0; i < m_arPanels.GetSize(); ++i)
        m_arPanels[i]->GiveUp();
    for (const CZynRibbonElementArray* elements : {&m_arHidden, &m_arMoreCommandsLabels})
        for (CZynBaseRibbonElement* element : Each(*elements))
            element->GiveUp();
    // The list type is written out because the pointers are of different classes. The minimize
    // button may be null.
    for (CZynBaseRibbonElement* button :
         std::initializer_list<CZynBaseRibbonElement*>{&m_tab, &m_btnScrollLeft, &m_btnScrollRight, m_pMinimizeButton})
        if (button)
            button->GiveUp();
}

void CZynRibbonCategory::CommonInit(CZynRibbonBar* bar, LPCTSTR name, UINT smallImages, UINT largeImages,
                                    CSize smallSize, CSize largeSize, UINT mediumImages, CSize mediumSize)
{
    m_pRibbonBar = bar;
    // Read before panels are added, since AdoptPanel hands this mode on to each of them.
    m_bSimplified = bar && bar->IsSimplifiedMode();
    m_nSmallImagesID = smallImages;

    SetName(name);
    for (Images& images : m_images)
        for (CZynImageStrip* strip : {&images.m_normal, &images.m_disabled, &images.m_tinted}) {
            // Only strips that are still empty are set to scale, hence before LoadImages fills
            // them.
            if (strip->GetCount() == 0)
                strip->EnableAutoScale();
            strip->EnableRTLMirror(FALSE);
        }
    LoadImages(SmallImages, smallImages, smallSize, CSize(16, 16));
    LoadImages(LargeImages, largeImages, largeSize, CSize(32, 32));
    LoadImages(MediumImages, mediumImages, mediumSize, CSize(20, 20));

    m_tab.SetParentCategory(this);
    m_btnScrollLeft.SetParentCategory(this);
    m_btnScrollRight.SetParentCategory(this);
    // Hands the present direction to the two scroll buttons, which have their own copy of it.
    SetVertical(m_bVertical);
}

void CZynRibbonCategory::SetVertical(BOOL vertical)
{
    m_bVertical = vertical;
    m_btnScrollLeft.m_bVertical = vertical;
    m_btnScrollRight.m_bVertical = vertical;
}

CWnd* CZynRibbonCategory::GetParentWnd() const
{
    return m_pRibbonBar;
}

// --- Name

// "name\nkeys", or the keys behind ampersands.
void CZynRibbonCategory::SetName(LPCTSTR name)
{
    // "Pa&ge &Layout" gives the name "Page Layout" and the keys "gL". In "&Home\nZ" the part
    // behind the line break wins: the name is "Home" and the keys are "Z", not "H". An ampersand
    // at the very end adds nothing.
    CString text = name, keys;
    m_strName.Empty();
    const int separator = text.Find(u'\n');
    const CString ownKeys = separator < 0 ? CString() : text.Mid(separator + 1);
    if (separator >= 0)
        text = text.Left(separator);
    for (int i = 0; i < text.GetLength(); ++i) {
        if (text[i] != u'&')
            m_strName += text[i];
        else if (i + 1 < text.GetLength() && text[i + 1] != u'&')
            keys += text[i + 1];
    }
    SetKeys(separator < 0 ? keys : ownKeys);
}

CString CZynRibbonCategory::GetDisplayName(BOOL upper, BOOL withoutCustomization) const
{
    CString name = m_strName;
    // The user's own name for the category replaces the built-in one, unless the caller asks for
    // the name without customization.
    if (!withoutCustomization && m_pRibbonBar)
        m_pRibbonBar->GetCustomization().GetCategoryName(this, name);
    // An empty name comes back as one blank, so callers do not get an empty text.
    if (name.IsEmpty())
        return u" ";
    // Translated before it is put in capitals, so the lookup gets the name as it was written.
    GetUILanguageManager()->TranslateString(name, CZynUILanguageManager::RibbonCategory, m_pRibbonBar);
    if (upper && Theme().IsMenuBarTextUpperCase())
        name.MakeUpper();
    return name;
}

// --- Panels

CZynRibbonPanel* CZynRibbonCategory::AddPanel(LPCTSTR name, HICON icon, CRuntimeClass* runtimeClass,
                                              BOOL autoDestroyIcon, int index)
{
    CZynRibbonPanel* panel = nullptr;
    if (!runtimeClass)
        panel = new CZynRibbonPanel(name, icon, autoDestroyIcon);
    else {
        // Created without arguments, so name and icon are set afterwards. An object that is no
        // panel is deleted, and the caller gets null.
        CObject* object = runtimeClass->CreateObject();
        panel = DYNAMIC_DOWNCAST(CZynRibbonPanel, object);
        if (!panel) {
            delete object;
            return nullptr;
        }
        panel->SetName(name);
        panel->GetDefaultButton().m_hSmallIcon = icon;
        panel->GetDefaultButton().m_bDestroyIcons = autoDestroyIcon;
    }
    InsertPanel(panel, index);
    return panel;
}

CZynRibbonPanel* CZynRibbonCategory::AddPanel(LPCTSTR name, CZynImageStrip* images, int imageIndex, int index)
{
    CZynRibbonPanel* panel = new CZynRibbonPanel(name, images, imageIndex);
    InsertPanel(panel, index);
    return panel;
}

void CZynRibbonCategory::AdoptPanel(CZynRibbonPanel* panel, int index)
{
    // An index outside the range means the end: with three panels, -1 and 7 both become 3.
    if (index < 0 || index > GetPanelCount())
        index = GetPanelCount();
    m_arPanels.InsertAt(index, panel);
    panel->SetParentCategory(this);
    // The panel takes over the category's present state, as it missed the calls that set it for
    // the others.
    panel->SetSimplifiedMode(m_bSimplified);
    if (m_tab.m_sizePadding != CSize(0, 0))
        panel->SetPadding(m_tab.m_sizePadding);
    ResetLayoutCaches();
}

void CZynRibbonCategory::InsertPanel(CZynRibbonPanel* panel, int index, BOOL assignID)
{
    // A panel still held by its category is refused, or two places would own and delete it. One
    // taken out by RemovePanel still has its old parent, but that no longer contains it, so it is
    // accepted.
    if (!panel || (panel->GetParentCategory() && panel->GetParentCategory()->ContainsPanel(panel)))
        return;
    // Custom categories draw from a separate series of keys, so their panels do not use up keys of
    // the built-in ones.
    if (assignID && m_pRibbonBar)
        panel->m_nExtraIndex = m_bCustom ? m_pRibbonBar->AllocCustomKey() : m_pRibbonBar->AllocPanelKey();
    AdoptPanel(panel, index);
    if (CZynWorkspace::IsLoading())
        panel->SetDefaultButtonId();
    if (m_bCustom)
        panel->SetCustom();
}

void CZynRibbonCategory::InsertCustomPanel(CZynRibbonPanel* panel, int index)
{
    if (!panel)
        return;
    // A panel that already has a key keeps it; -1 stands for none. Unlike InsertPanel, this
    // neither looks for a panel inserted twice nor marks it as custom.
    if (panel->m_nExtraIndex == -1 && m_pRibbonBar)
        panel->m_nExtraIndex = m_pRibbonBar->AllocCustomKey();
    AdoptPanel(panel, index);
}

BOOL CZynRibbonCategory::RemovePanel(int index, BOOL destroy)
{
    CZynRibbonPanel* panel = GetPanel(index);
    if (!panel)
        return FALSE;
    // Asked while the panel is still in the array, because StandsOnRibbon looks for it there. The
    // quick access button goes only with a panel that is destroyed; one that is just taken out
    // lives on, and so may its button.
    if (StandsOnRibbon(panel)) {
        if (destroy)
            m_pRibbonBar->GetQuickAccessToolbar().RemovePanelButton(panel);
        m_pRibbonBar->OnElementsChanged();
    }
    m_arPanels.RemoveAt(index);
    ResetLayoutCaches();
    // Discarded last, when neither the array nor the caches refer to it. Without destroy the
    // caller has to keep the pointer, as nothing here holds it any more.
    if (destroy)
        ribbon::Discard(panel);
    return TRUE;
}

BOOL CZynRibbonCategory::StandsOnRibbon(const CZynRibbonPanel* panel) const
{
    // A custom category counts only when the bar lists it, and a page in a popup does not count at
    // all.
    return m_pRibbonBar && !m_pPopup && ContainsPanel(panel) &&
           (!m_bCustom || m_pRibbonBar->GetCategoryIndex(this) >= 0);
}

CZynRibbonPanel* CZynRibbonCategory::GetPanel(int index) const
{
    return index >= 0 && index < GetPanelCount() ? m_arPanels[index] : nullptr;
}

int CZynRibbonCategory::GetPanelIndex(const CZynRibbonPanel* panel) const
{
    for (int i = 0; i < GetPanelCount(); ++i)
        if (m_arPanels[i] == panel)
            return i;
    return -1;
}

CZynRibbonPanel* CZynRibbonCategory::FindPanelWithElement(const CZynBaseRibbonElement* element) const
{
    for (int i = 0; i < GetPanelCount(); ++i)
        if (m_arPanels[i]->Contains(element))
            return m_arPanels[i];
    return nullptr;
}

CZynRibbonPanel* CZynRibbonCategory::FindPanelCopiedFrom(const CZynRibbonPanel* panel) const
{
    // Copies marked as removed are passed over, so the search goes on to a later copy of the same
    // panel.
    for (int i = 0; i < GetPanelCount(); ++i)
        if (m_arPanels[i]->m_pCopiedFrom == panel && !m_arPanels[i]->m_bRemoved)
            return m_arPanels[i];
    return nullptr;
}

CZynRibbonPanel* CZynRibbonCategory::FindPanelByID(int id) const
{
    for (int i = 0; i < GetPanelCount(); ++i)
        if (m_arPanels[i]->m_nExtraIndex == id)
            return m_arPanels[i];
    return nullptr;
}

CZynRibbonPanel* CZynRibbonCategory::GetMainPanel() const
{
    // Null as soon as there is a second panel, even if the first is a main panel.
    return GetPanelCount() == 1 && m_arPanels[0]->IsMainPanel() ? m_arPanels[0] : nullptr;
}

void CZynRibbonCategory::GetVisiblePanels(Panels& panels) const
{
    panels.RemoveAll();
    for (int i = 0; i < GetPanelCount(); ++i)
        if (!m_arPanels[i]->IsHiddenInAppMode())
            panels.Add(m_arPanels[i]);
}

void CZynRibbonCategory::GetPanelsInOrder(Panels& panels) const
{
    panels.RemoveAll();
    // The result is a copy in either case; m_arPanels keeps its own order, to which the panel
    // indexes refer.
    if (m_bOwnPanelOrder || !m_pRibbonBar || !m_pRibbonBar->IsCustomizationEnabled())
        panels.Copy(m_arPanels);
    else
        m_pRibbonBar->GetCustomization().GetSortedPanels(m_arPanels, panels);
}

BOOL CZynRibbonCategory::IsPanelHidden(const CZynRibbonPanel* panel) const
{
    // Hidden by the user, still pending, or not meant for the present application mode: one of
    // these is enough. The panel must not be null.
    return (m_pRibbonBar && m_pRibbonBar->GetCustomization().IsPanelHidden(panel, this)) || panel->m_bPending ||
           panel->IsHiddenInAppMode();
}

void CZynRibbonCategory::AddHidden(CZynBaseRibbonElement* element)
{
    element->SetParentCategory(this);
    element->SetSimplifiedMode(m_bSimplified);
    m_arHidden.Add(element);
}

// --- Search

CZynBaseRibbonElement* CZynRibbonCategory::FindByID(UINT id, BOOL panelsOnly, BOOL nonCustom,
                                                    BOOL skipHiddenInMode) const
{
    // Hidden elements are searched first and win over a panel's element with the same ID.
    // nonCustom applies to the panels alone.
    for (int i = 0; !panelsOnly && i < m_arHidden.GetSize(); ++i)
        if (CZynBaseRibbonElement* found = m_arHidden[i]->FindByID(id)) {
            // Each mode has its own mark: in simplified mode the simplified type counts, otherwise
            // the flag for the full mode. An element that is passed over does not end the search.
            const BOOL hidden = m_bSimplified ? found->m_nSimplifiedType == CZynBaseRibbonElement::SimplifiedHidden
                                              : found->m_bHideInFullMode;
            if (!skipHiddenInMode || !hidden)
                return found;
        }
    for (int i = 0; i < GetPanelCount(); ++i)
        if (CZynBaseRibbonElement* found = m_arPanels[i]->FindByID(id, nonCustom, skipHiddenInMode))
            return found;
    return nullptr;
}

void CZynRibbonCategory::GetElementsByID(UINT id, CZynRibbonElementArray& elements) const
{
    // Adds to the array without emptying it, so results of several categories can be gathered in
    // one. GetElements below starts from an empty array instead.
    for (int i = 0; i < GetPanelCount(); ++i)
        m_arPanels[i]->CollectByID(id, elements);
    for (int i = 0; i < m_arHidden.GetSize(); ++i)
        m_arHidden[i]->CollectByID(id, elements);
}

void CZynRibbonCategory::GetElements(CZynRibbonElementArray& elements) const
{
    elements.RemoveAll();
    for (int i = 0; i < GetPanelCount(); ++i)
        m_arPanels[i]->GetElements(elements);
    for (int i = 0; i < m_arHidden.GetSize(); ++i)
        m_arHidden[i]->CollectElements(elements);
}

void CZynRibbonCategory::FindByText(const CString& text, CZynRibbonElementArray& elements) const
{
    for (int i = 0; i < GetPanelCount(); ++i)
        m_arPanels[i]->FindByText(text, elements);
    for (int i = 0; i < m_arHidden.GetSize(); ++i)
        m_arHidden[i]->FindByText(text, elements);
}

BOOL CZynRibbonCategory::BuildSearchResults(const CStringArray& words, CZynRibbonElementArray& results, int maximum,
                                            BOOL inDescriptions, BOOL allWords)
{
    // The first TRUE ends the search and is passed on, so the hidden elements are not asked after
    // a panel has reported it.
    for (int i = 0; i < GetPanelCount(); ++i)
        if (m_arPanels[i]->BuildSearchResults(words, results, maximum, inDescriptions, allWords))
            return TRUE;
    for (int i = 0; i < m_arHidden.GetSize(); ++i)
        if (m_arHidden[i]->BuildSearchResults(words, results, maximum, inDescriptions, allWords))
            return TRUE;
    return FALSE;
}

void CZynRibbonCategory::CollectCommandIDs(CZynCommandIdList& commands, BOOL skipPanels, BOOL includeCustom) const
{
    // skipPanels leaves out the panels only; the hidden elements are listed in any case, custom
    // ones if includeCustom is set.
    for (int i = 0; !skipPanels && i < GetPanelCount(); ++i)
        if (includeCustom || !m_arPanels[i]->m_bCustom)
            m_arPanels[i]->AddCommandsToList(commands);
    for (int i = 0; i < m_arHidden.GetSize(); ++i)
        if (includeCustom || !m_arHidden[i]->m_bCustom)
            m_arHidden[i]->AddCommandToList(commands);
}

CZynBaseRibbonElement* CZynRibbonCategory::GetDroppedDown() const
{
    for (int i = 0; i < GetPanelCount(); ++i)
        if (CZynBaseRibbonElement* element = m_arPanels[i]->GetDroppedDown())
            return element;
    // The right scroll button also carries the menu of more commands, so it can be the one dropped
    // down. The cast is needed because it is a member of a const object.
    return m_btnScrollRight.IsDroppedDown() ? const_cast<CZynRibbonCategoryScroll*>(&m_btnScrollRight) : nullptr;
}

CZynBaseRibbonElement* CZynRibbonCategory::GetFocused() const
{
    for (int i = 0; i < GetPanelCount(); ++i)
        if (CZynBaseRibbonElement* element = m_arPanels[i]->GetFocused())
            return element;
    if (m_pMinimizeButton && m_pMinimizeButton->IsFocused())
        return m_pMinimizeButton;
    auto& moreCommands = const_cast<CZynRibbonCategoryScroll&>(m_btnScrollRight);
    // The right scroll button can have the focus only in simplified mode, where it opens more
    // commands.
    return m_bSimplified ? moreCommands.GetFocused() : nullptr;
}

CRect CZynRibbonCategory::GetMinimizeColumn() const
{
    // A page from 0 to 1000 with a column of 24 gives 976 to 1000. With a width of 0 the rectangle
    // is empty and holds no point.
    CRect rect = m_rect;
    rect.left = rect.right - m_nMinimizeWidth;
    return rect;
}

CZynRibbonPanel* CZynRibbonCategory::GetPanelFromPoint(CPoint point) const
{
    for (int i = 0; i < GetPanelCount(); ++i)
        if (m_arPanels[i]->GetRect().PtInRect(point))
            return m_arPanels[i];
    return nullptr;
}

CZynBaseRibbonElement* CZynRibbonCategory::HitTest(CPoint point, BOOL checkPanelCaption) const
{
    // The order matters: the rest of the minimize button's column is dead space even if a panel
    // reaches under it, and the scroll buttons cover the panels beneath them.
    if (m_pMinimizeButton && m_pMinimizeButton->GetRect().PtInRect(point))
        return m_pMinimizeButton;
    if (GetMinimizeColumn().PtInRect(point))
        return nullptr;
    for (const CZynRibbonCategoryScroll* button : {&m_btnScrollLeft, &m_btnScrollRight})
        if (button->GetRect().PtInRect(point))
            return const_cast<CZynRibbonCategoryScroll*>(button);
    CZynRibbonPanel* panel = GetPanelFromPoint(point);
    return panel ? panel->HitTest(point, checkPanelCaption) : nullptr;
}

// --- State

BOOL CZynRibbonCategory::IsHiddenInAppMode() const
{
    // One common bit is enough to be shown: mode 2 shows a category with the modes 6 and hides one
    // with 1. Without a bar it is not hidden.
    return m_pRibbonBar && !(m_pRibbonBar->GetApplicationModes() & m_nApplicationModes);
}

BOOL CZynRibbonCategory::IsTabStyleMainButton() const
{
    return m_pRibbonBar && m_pRibbonBar->IsTabStyleMainButton();
}

CZynBaseRibbonElement* CZynRibbonCategory::GetParentMenuOwner() const
{
    const CZynPopupMenu* menu = m_pPopup ? m_pPopup->GetPopupMenu() : nullptr;
    return menu ? menu->GetParentRibbonElement() : nullptr;
}

void CZynRibbonCategory::SetActive(BOOL active)
{
    if (m_bActive == active || !m_pRibbonBar)
        return;
    // On a minimized bar the flag alone changes. The page is not on view there, so its child
    // windows stay as they are and the activation time is not touched.
    m_bActive = active;
    if (m_pRibbonBar->IsMinimized())
        return;
    ShowChildWindows(active);
    if (m_pMinimizeButton)
        m_pMinimizeButton->SetMinimized(FALSE);
    m_nActivationTime = active ? LONGLONG(GetTickCount64()) : -1;
}

void CZynRibbonCategory::ExpandRibbon(BOOL expand, BOOL updateButton)
{
    if (!m_pRibbonBar)
        return;
    // The state comes first, so that the frame's layout already finds it. With updateButton FALSE
    // the look of the minimize button is left to the caller.
    m_pRibbonBar->SetMinimizedState(!expand);
    ShowChildWindows(expand);
    m_pRibbonBar->RecalcFrameLayout();
    if (updateButton && m_pMinimizeButton)
        m_pMinimizeButton->SetMinimized(!expand);
}

void CZynRibbonCategory::ShowAsPopup(int left, int top, int right, int bottom)
{
    // Only a minimized ribbon shows its page this way, and not a second time while the tab's menu
    // is open.
    if (!m_pRibbonBar || !m_pRibbonBar->IsMinimized() || AfxGetSafeHwnd(m_tab.GetPopupMenu()))
        return;
    auto* menu = new CZynRibbonPanelMenu(this, right - left, bottom - top);
    // Tab and menu are tied together before Create, so the menu knows its owner when it appears.
    // In a right-to-left window it starts from the right edge.
    menu->SetParentRibbonElement(&m_tab);
    m_tab.SetDroppedDown(menu);
    menu->Create(m_pRibbonBar, CZynCommonTools::IsWindowRTL(m_pRibbonBar) ? right : left, top, nullptr);
}

void CZynRibbonCategory::DeleteMoreCommandsLabels()
{
    for (int i = 0; i < m_arMoreCommandsLabels.GetSize(); ++i)
        ribbon::Discard(m_arMoreCommandsLabels[i]);
    m_arMoreCommandsLabels.RemoveAll();
}

BOOL CZynRibbonCategory::ShowMoreCommandsMenu(CPoint point)
{
    if (!m_pRibbonBar)
        return FALSE;
    // Labels of the previous menu go now and not when it closes, so at most one set of them
    // exists.
    DeleteMoreCommandsLabels();

    CZynRibbonElementArray commands;
    Panels panels;
    GetPanelsInOrder(panels);
    for (int i = 0; i < panels.GetSize(); ++i) {
        CZynRibbonElementArray hidden;
        // A panel that is hidden, or has nothing left out in simplified mode, gets no heading.
        if (IsPanelHidden(panels[i]) || panels[i]->GetHiddenSimplifiedItems(hidden) == 0)
            continue;
        // The menu's list refers to the label after this method has returned, so the category
        // keeps it. Each label stands before its panel's commands, such as Font, Bold, Italic.
        auto* label = new CZynRibbonLabel(panels[i]->GetDisplayName());
        m_arMoreCommandsLabels.Add(label);
        commands.Add(label);
        commands.Append(hidden);
    }
    if (commands.IsEmpty())
        return FALSE;

    // The point is in the coordinates of the window the page stands on, which may be the popup.
    CWnd* host = m_pPopup ? static_cast<CWnd*>(m_pPopup) : m_pRibbonBar;
    host->ClientToScreen(&point);
    auto* menu = new CZynRibbonPanelMenu(m_pRibbonBar, commands, CZynBaseRibbonElement::NoRow, TRUE);
    CZynRibbonPanelMenuBar& bar = menu->GetPanelMenuBar();
    bar.m_bOpenOnClick = FALSE;
    bar.m_bDropDown = TRUE;
    bar.m_bAllItemsAreMenu = TRUE;
    menu->SetParentRibbonElement(&m_btnScrollRight);
    m_btnScrollRight.SetDroppedDown(menu);
    menu->Create(m_pRibbonBar->GetOwnerWindow(), point.x, point.y, nullptr);
    return TRUE;
}

// --- Drawing

void CZynRibbonCategory::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    Theme().DrawRibbonCategoryBackground(dc, this, m_rect);

    // The clipping below holds for the panels only. It is undone before the scroll and minimize
    // buttons are drawn, as they stand in the margins it cuts off.
    const int state = dc->SaveDC();
    if (CanScroll(TRUE) || CanScroll(FALSE)) {
        const int horz = Scale(SystemInfo().m_nRibbonHorzMargin);
        CRect rect = m_rect;
        // A page 1000 wide with a margin of 5 and a minimize column of 24 lets the panels draw
        // from 5 to 971.
        rect.DeflateRect(horz, Theme().GetRibbonTabsIndent(), horz + m_nMinimizeWidth,
                         Scale(SystemInfo().m_nRibbonBottomMargin));
        if (!rect.IsRectEmpty())
            dc->IntersectClipRect(rect);
    }
    for (int i = 0; i < GetPanelCount(); ++i)
        m_arPanels[i]->DoPaint(dc);
    dc->RestoreDC(state);

    m_btnScrollLeft.OnDraw(dc);
    m_btnScrollRight.OnDraw(dc);
    if (m_pMinimizeButton)
        m_pMinimizeButton->OnDraw(dc);
}

// --- Mouse

// What is highlighted is told to the program.
CZynRibbonPanel* CZynRibbonCategory::HighlightPanel(CZynRibbonPanel* target, CPoint point)
{
    // Moves the highlight to the target, or away from every panel if that is null, and returns the
    // panel that was hot before. Handlers may delete the category or a panel during Highlight, so
    // each is held weakly and tested again after the calls.
    const WeakRef<CZynRibbonCategory> self(this);
    const WeakRef<CZynRibbonPanel> panel(target);
    WeakRef<CZynRibbonPanel> before;
    for (int i = 0; self && i < GetPanelCount(); ++i)
        if (m_arPanels[i]->IsHot()) {
            before = m_arPanels[i];
            if (before != panel)
                before->Highlight(FALSE, point);
        }
    if (panel)
        panel->Highlight(TRUE, point);
    // From here on members are used, so a category that is gone has to leave first.
    if (!self)
        return nullptr;
    // Painted at once, and only when the highlight really changed panels.
    if (panel != before)
        if (CWnd* host = m_pPopup ? static_cast<CWnd*>(m_pPopup) : m_pRibbonBar; host->GetSafeHwnd())
            host->UpdateWindow();
    return before;
}

CZynRibbonPanel* CZynRibbonCategory::OnMouseMove(CPoint point)
{
    if (m_pMinimizeButton)
        m_pMinimizeButton->OnMouseMoveOver(point);
    m_btnScrollLeft.OnMouseMoveOver(point);
    m_btnScrollRight.OnMouseMoveOver(point);
    // Over the minimize column or a scroll button no panel may stay hot, though one can lie
    // beneath.
    if (GetMinimizeColumn().PtInRect(point) || m_btnScrollLeft.IsHighlighted() || m_btnScrollRight.IsHighlighted())
        return HighlightPanel(nullptr, point);
    return HighlightPanel(GetPanelFromPoint(point), point);
}

CZynBaseRibbonElement* CZynRibbonCategory::OnLButtonDown(CPoint point)
{
    CZynBaseRibbonElement* element = HitTest(point);
    // Without the null test, a miss would match a minimize button that does not exist. The press
    // only marks the button; the click follows in OnLButtonUp.
    if (element && element == m_pMinimizeButton) {
        element->m_bPressed = TRUE;
        element->Redraw();
        return element;
    }
    if (element == &m_btnScrollLeft || element == &m_btnScrollRight) {
        // Scroll buttons act on the press itself. The second HitTest is needed because scrolling
        // can move or hide the button under the mouse.
        element->OnRepeatTick();
        return HitTest(point) == element ? element : nullptr; // it is gone at the end
    }
    CZynRibbonPanel* panel = GetMinimizeColumn().PtInRect(point) ? nullptr : GetPanelFromPoint(point);
    if (!panel)
        return nullptr;
    return panel->MouseButtonDown(point);
}

void CZynRibbonCategory::OnLButtonUp(CPoint point)
{
    if (m_pMinimizeButton && (m_pMinimizeButton->m_bHighlighted || m_pMinimizeButton->m_bPressed)) {
        // A click needs both flags: pressed on the button and released over it. Dragging off it
        // and letting go just clears them and goes on to the panel.
        if (m_pMinimizeButton->m_bHighlighted && m_pMinimizeButton->m_bPressed) {
            m_pMinimizeButton->OnClick(point);
            CZynPopupMenu::CloseAllMenus(); // the ribbon stands on one, when it was minimized
            // Nothing of the category is touched after the menus are closed, since it may have
            // stood on one of them.
            return;
        }
        m_pMinimizeButton->m_bHighlighted = m_pMinimizeButton->m_bPressed = FALSE;
        m_pMinimizeButton->Redraw();
    }
    m_btnScrollLeft.m_bHighlighted = FALSE;
    m_btnScrollRight.m_bHighlighted = FALSE;
    if (CZynRibbonPanel* panel = GetPanelFromPoint(point))
        panel->MouseButtonUp(point);
}

void CZynRibbonCategory::OnCancelMode()
{
    // Taking the highlight away can reach the program, which may delete the category, so each
    // round of the loop tests it.
    const WeakRef<CZynRibbonCategory> self(this);
    for (int i = 0; self && i < GetPanelCount(); ++i)
        m_arPanels[i]->ClearHighlight();
    if (!self)
        return;
    for (CZynBaseRibbonElement* button :
         std::initializer_list<CZynBaseRibbonElement*>{m_pMinimizeButton, &m_btnScrollLeft, &m_btnScrollRight})
        if (button && std::exchange(button->m_bHighlighted, FALSE))
            button->Redraw();
}

// --- For all panels and elements

void CZynRibbonCategory::OnUpdateCmdUI(CZynRibbonCmdUI* cmdUI, CCmdTarget* target, BOOL disableIfNoHandler)
{
    const WeakRef<CZynRibbonCategory> self(this); // handlers may rebuild the ribbon
    for (int i = 0; self && i < GetPanelCount(); ++i)
        m_arPanels[i]->OnUpdateCmdUI(cmdUI, target, disableIfNoHandler);
}

BOOL CZynRibbonCategory::NotifyControlCommand(BOOL, int, WPARAM, LPARAM lParam)
{
    CZynRibbonElementArray elements;
    // lParam is the control's window handle and is 0 for commands from menus or accelerators. The
    // list then stays empty and no window can be found.
    if (lParam)
        GetVisibleElements(elements);
    return ribbon::HoldsWindow(elements, HWND(lParam));
}

void CZynRibbonCategory::ShowChildWindows(BOOL show)
{
    // Only the panels are asked; elements in m_arHidden have no place on the page where a window
    // could show.
    for (int i = 0; i < GetPanelCount(); ++i)
        m_arPanels[i]->ShowChildWindows(show);
}

void CZynRibbonCategory::ResetChildWindows()
{
    // No real width equals -1, so the next layout cannot take the width for unchanged.
    m_nLastWidth = -1;
    for (int i = 0; i < GetPanelCount(); ++i)
        m_arPanels[i]->ResetChildWindows();
    for (int i = 0; i < m_arHidden.GetSize(); ++i)
        m_arHidden[i]->ResetChildWindows();
}

void CZynRibbonCategory::UpdateChildWindowState()
{
    for (int i = 0; i < GetPanelCount(); ++i)
        m_arPanels[i]->UpdateChildWindowState();
    for (int i = 0; i < m_arHidden.GetSize(); ++i)
        m_arHidden[i]->UpdateChildWindowState();
}

void CZynRibbonCategory::OnFontChanged()
{
    for (int i = 0; i < GetPanelCount(); ++i)
        m_arPanels[i]->OnFontChanged();
    ResetLayoutCaches();
}

void CZynRibbonCategory::OnChangeDPI(UINT oldDpi, UINT newDpi)
{
    for (int i = 0; i < GetPanelCount(); ++i)
        m_arPanels[i]->OnChangeDPI(oldDpi, newDpi);
    for (int i = 0; i < m_arHidden.GetSize(); ++i)
        m_arHidden[i]->OnChangeDPI(oldDpi, newDpi);
    if (m_pMinimizeButton)
        m_pMinimizeButton->OnChangeDPI(oldDpi, newDpi);
    // Comes last, since the cached sizes were measured for the old DPI and everything above has
    // changed by now.
    ResetLayoutCaches();
}

void CZynRibbonCategory::OnChangeVisualManager()
{
    for (int i = 0; i < GetPanelCount(); ++i)
        m_arPanels[i]->OnChangeVisualManager();
    for (int i = 0; i < m_arHidden.GetSize(); ++i)
        m_arHidden[i]->OnChangeVisualManager();
}

void CZynRibbonCategory::UpdateShortcutText()
{
    for (int i = 0; i < GetPanelCount(); ++i)
        m_arPanels[i]->UpdateShortcutText();
    for (int i = 0; i < m_arHidden.GetSize(); ++i)
        m_arHidden[i]->UpdateShortcutText();
}

void CZynRibbonCategory::SetPadding(CSize padding)
{
    // The tab also serves as the memory of the padding: AdoptPanel reads it there for panels that
    // are added later.
    m_tab.SetPadding(padding);
    for (int i = 0; i < GetPanelCount(); ++i)
        m_arPanels[i]->SetPadding(padding);
    for (int i = 0; i < m_arHidden.GetSize(); ++i)
        m_arHidden[i]->SetPadding(padding);
}
