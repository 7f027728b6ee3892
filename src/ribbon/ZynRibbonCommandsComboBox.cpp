/*
 * Searches the ribbon's commands as the user types and offers the matches in a menu under the box.
 * Each change of text is split into words and searched; an open menu that already lists the same
 * results stays, otherwise it is closed and rebuilt with whatever the frame adds. Results are held
 * by weak references, while elements made for the search or added by the frame are owned and
 * discarded with the results. Closing a menu or sending a message can destroy the box itself, so
 * code that goes on afterwards first checks that it still exists.
 */
#include "ribbon/ZynRibbonCommandsComboBox.h"

#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "drawing/ReadableColor.h"
#include "frames/ZynLibraryFrame.h"
#include "resources/drawing/Ids.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/Discard.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonSeparator.h"
#include "svg/ZynSVGImage.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonCommandsComboBox, CZynRibbonEdit)
IMPLEMENT_DYNAMIC(CZynCommandsMenu, CZynRibbonPanelMenu)

// --- The menu

CZynCommandsMenu::CZynCommandsMenu(CZynRibbonCommandsComboBox& box, const CZynRibbonElementArray& elements)
    : CZynRibbonPanelMenu(box.GetOwnerRibbonBar(), elements, 0, TRUE), m_box(&box)
{
    m_wndRibbonBar.m_bDropDown = m_wndRibbonBar.m_bAllItemsAreMenu = TRUE; // all texts in one column
    m_wndRibbonBar.m_bContextMenuAllowed = FALSE;
    const CZynRibbonPanel* panel = m_wndRibbonBar.GetPanel();
    for (int i = 0; i < panel->GetCount(); i++) {
        CZynBaseRibbonElement* item = panel->GetElement(i);
        item->m_bInMenu = item->m_bListRow = TRUE;
        item->m_bMainPanelElement = FALSE; // those of the file menu and the backstage view stand wider apart there
        item->SetHighlightSearchText(TRUE);
        // A mark inside a word, as in "Sa&ve", would otherwise split the text in which the search
        // words are highlighted.
        CZynCommonTools::RemoveAmpersands(item->m_strText);
    }
}

CZynCommandsMenu::~CZynCommandsMenu()
{
    // The words are static, shared by all popup menus, and would outlast this one.
    CZynPopupMenu::SetHighlightWords(CStringArray(), UnsetColor, UnsetColor);
}

// --- The box

CZynRibbonCommandsComboBox::CZynRibbonCommandsComboBox(UINT id, LPCTSTR prompt, int width) : CZynRibbonEdit(id, width)
{
    SetSearchPrompt(prompt);
}

CZynRibbonCommandsComboBox::~CZynRibbonCommandsComboBox()
{
    ClearResults();
}

void CZynRibbonCommandsComboBox::SetDisplay(int mode, int iconStyle)
{
    m_nDisplay = mode;
    m_nIconStyle = iconStyle;
    // The picture depends on both settings; an empty strip makes DrawSearchIcon load it again.
    m_icon.Clear();
}

BOOL CZynRibbonCommandsComboBox::CloseResultsMenu()
{
    const WeakRef<CZynRibbonCommandsComboBox> self(this);
    ClosePopupMenu();
    // The weak reference is tested first, because GetPopupMenu must not be called on a box that
    // went with its menu.
    return !self || !AfxGetSafeHwnd(GetPopupMenu());
}

void CZynRibbonCommandsComboBox::DiscardAll(CZynRibbonElementArray& elements)
{
    for (int i = 0; i < elements.GetSize(); i++)
        ribbon::Discard(elements[i]);
    // Leaves no dangling pointers behind, and a second call finds nothing to discard.
    elements.RemoveAll();
}

BOOL CZynRibbonCommandsComboBox::ClearResults()
{
    const WeakRef<CZynRibbonCommandsComboBox> self(this);
    m_results.clear();
    // The menu goes before the owned items, since it shows them. If the box went too, its
    // destructor has come through here and discarded them already.
    CloseResultsMenu();
    if (self)
        DiscardAll(m_arOwnItems);
    return self != nullptr;
}

// --- The search

BOOL CZynRibbonCommandsComboBox::OnEditChange()
{
    // The same text again needs no new search. Empty text is let through, so that the results are
    // cleared below.
    const CString previous = std::exchange(m_strSearched, m_strEditText);
    if (!m_strSearched.IsEmpty() && m_strSearched == previous)
        return FALSE;
    CStringArray words;
    CString word;
    // Repeated blanks give empty parts, which are skipped: " Copy  Paste" becomes "copy" and
    // "paste".
    for (int i = 0; AfxExtractSubString(word, m_strSearched, i, u' '); i++)
        if (!word.IsEmpty())
            words.Add(word.MakeLower());
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (words.IsEmpty() || !bar) {
        ClearResults();
        return FALSE;
    }
    bar->HideToolTip();
    CZynRibbonElementArray results;
    Search(words, results);
    HighlightWords(words);
    // Keeping the menu avoids closing and reopening it at each letter; it is only repainted, for
    // the new highlighting. The frame is not asked for additions on this path, which
    // m_bAlwaysRebuild rules out.
    if (!bar->GetCommandSearchOptions().m_bAlwaysRebuild && IsShown(results)) {
        // These were made for this search and nothing has taken them over. Those of a full ribbon
        // belong to it and must stay.
        if (bar->IsFrameCaptionBar())
            DiscardAll(results);
        GetPopupMenu()->GetMenuBar()->Invalidate();
        return FALSE;
    }
    ShowResults(results, previous);
    return FALSE;
}

// A ribbon that is only a caption has no commands: what its frame finds are new elements, which the caller owns.
void CZynRibbonCommandsComboBox::Search(const CStringArray& words, CZynRibbonElementArray& results) const
{
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    // The limit is handed to the search, before the filtering below, so the list can end up
    // shorter.
    const int maximum = bar->GetCommandSearchOptions().m_nMaxResults;
    const BOOL areNew = bar->IsFrameCaptionBar();
    CZynRibbonElementArray found;
    if (!areNew)
        bar->BuildSearchResults(words, found, maximum);
    else if (CZynLibraryFrame* frame = CZynLibraryFrame::Of(bar->GetFrame()))
        frame->SearchCommands(words, found, maximum);
    for (int i = 0; i < found.GetSize(); i++) {
        CZynBaseRibbonElement* element = found[i];
        if (areNew)
            element->SetParentRibbonBar(bar);
        bool isListed = !element->IsHiddenByCustomization() && bar->IsSearchResultAllowed(element);
        // One entry for each command id, the first found: ids 10, 20, 10 leave the first two. A
        // rejected element is discarded if it was new, as nothing else would hold it.
        for (int n = 0; isListed && n < results.GetSize(); n++)
            isListed = results[n]->GetID() != element->GetID();
        if (isListed)
            results.Add(element);
        else if (areNew)
            ribbon::Discard(element);
    }
}

void CZynRibbonCommandsComboBox::HighlightWords(const CStringArray& words) const
{
    const CZynRibbonSearchOptions& options = GetOwnerRibbonBar()->GetCommandSearchOptions();
    // With NoColor as the highlight, the menu is given no words at all.
    if (options.m_clrHighlight != NoColor)
        CZynPopupMenu::SetHighlightWords(words, options.m_clrHighlightText, options.m_clrHighlight);
}

BOOL CZynRibbonCommandsComboBox::IsShown(const CZynRibbonElementArray& results) const
{
    if (!AfxGetSafeHwnd(GetPopupMenu()) || results.GetSize() != INT_PTR(m_results.size()))
        return FALSE;
    const BOOL areNew = GetOwnerRibbonBar()->IsFrameCaptionBar();
    for (INT_PTR i = 0; i < results.GetSize(); i++) {
        const CZynBaseRibbonElement* before = m_results[size_t(i)];
        // Elements of a full ribbon are compared by address. In a caption bar each search makes
        // new ones, so equal id and text count as the same there. A result destroyed meanwhile
        // reads as null and forces a rebuild.
        if (before != results[i] &&
            !(areNew && before && before->GetID() == results[i]->GetID() && before->GetText() == results[i]->GetText()))
            return FALSE;
    }
    return TRUE;
}

void CZynRibbonCommandsComboBox::ShowResults(const CZynRibbonElementArray& results, const CString& previousText)
{
    if (!ClearResults())
        return;
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    for (INT_PTR i = 0; i < results.GetSize(); i++) {
        // Weak, because the frame's handler below may destroy commands. Those found for a caption
        // bar are also entered as owned.
        m_results.emplace_back(results[i]);
        if (bar->IsFrameCaptionBar())
            m_arOwnItems.Add(results[i]);
    }
    CZynRibbonSearchItems own{m_strSearched, previousText, {}};
    const WeakRef<CZynRibbonCommandsComboBox> self(this);
    // The frame adds its elements to the struct during this call; its handler may also remove
    // commands, or the box itself.
    if (CWnd* frame = AfxGetSafeHwnd(bar) ? bar->GetParent() : nullptr)
        frame->SendMessage(ZYLM_ON_GET_RIBBON_COMMANDS_MENU_CUSTOM_ITEMS, 0, LPARAM(&own));
    // The additions have not yet passed to the box, so they are discarded here.
    if (!self) {
        DiscardAll(own.m_elements);
        return;
    }
    CZynRibbonElementArray items; // the frame may have removed some
    for (CZynBaseRibbonElement* result : m_results)
        if (result)
            items.Add(result);
    // The separator stands only between two groups: 3 commands and 2 additions make 6 rows, while
    // additions alone get none. Put in front of the additions, it becomes owned along with them.
    if (!own.m_elements.IsEmpty() && !items.IsEmpty())
        own.m_elements.InsertAt(0, new CZynRibbonSeparator(TRUE));
    for (INT_PTR i = 0; i < own.m_elements.GetSize(); i++) {
        own.m_elements[i]->SetParentRibbonBar(bar);
        m_arOwnItems.Add(own.m_elements[i]);
        items.Add(own.m_elements[i]);
    }
    // The bar's window may have gone while the frame was handling the message.
    if (items.IsEmpty() || !AfxGetSafeHwnd(bar))
        return;

    auto* menu = new CZynCommandsMenu(*this, items);
    // The menu may close while it is being created, yet its handle is read afterwards.
    CZynPopupMenu::KeepAlive keep(menu);
    CRect box = GetBoxRect();
    if (bar->GetCommandSearchOptions().m_bFixedWidth)
        menu->GetPanelMenuBar().m_nMinItemWidth = box.Width();
    bar->ClientToScreen(box);
    SetDroppedDown(menu);
    // In a right-to-left window the menu starts from the right edge of the box.
    const int x = CZynCommonTools::IsWindowRTL(bar) ? box.right : box.left;
    if (menu->Create(bar->GetOwnerWindow(), x, box.bottom + 1, nullptr) && menu->m_hWnd)
        menu->SendMessage(WM_KEYDOWN, VK_DOWN); // Enter takes the first
}

void CZynRibbonCommandsComboBox::OnEditKillFocus()
{
    // Stops if the box is gone. Otherwise the last search is forgotten, so that typing the same
    // text later searches again.
    if (!ClearResults())
        return;
    m_strSearched.Empty();
    TakeText(CString());
}

// The menu gets the keys that choose; all others belong to the text. What has opened from one of the results, or for
// one of their items, comes first.
BOOL CZynRibbonCommandsComboBox::OnProcessKey(UINT key)
{
    CZynPopupMenu* results = GetPopupMenu();
    // The active menu can be one opened from a result; without one, the keys go to the results.
    CZynPopupMenu* menu = AfxGetSafeHwnd(results) ? CZynPopupMenu::GetActiveMenu() : nullptr;
    if (!menu)
        menu = results;
    const BOOL isOpen = AfxGetSafeHwnd(menu) != nullptr;
    switch (key) {
    case VK_LEFT:
    case VK_RIGHT:
    case VK_ESCAPE:
        // With just the results open, these keys stay with the text, so Left moves the caret. Once
        // a further menu is open, they go to that menu.
        if (!isOpen || menu == results)
            return FALSE;
        [[fallthrough]];
    case VK_RETURN:
    case VK_UP:
    case VK_DOWN:
    case VK_PRIOR:
    case VK_NEXT:
        if (isOpen) {
            // The key may close the menu, Enter above all, while its handler is still running.
            CZynPopupMenu::KeepAlive keep(menu);
            menu->SendMessage(WM_KEYDOWN, key);
        }
        // Taken even when no menu is open, so these keys do not reach the text.
        return TRUE;
    }
    return FALSE;
}

// --- Look

// In the colour of the prompt beside it, so that it is seen on every ground.
void CZynRibbonCommandsComboBox::DrawSearchIcon(CDC* dc, CRect rect)
{
    // Comes first, because the theme may set m_clrIcon here.
    Theme().PrepareRibbonSearchIcon(GetOwnerRibbonBar(), this);
    const COLORREF color = ReadableColor(dc, rect, m_clrIcon, IsDisabled() ? DisabledContrast : ReadableContrast);
    // Recolouring replaces the source colour in the loaded picture, so another colour needs a
    // fresh copy. While the colour stays the same, the loaded one is reused.
    if (m_icon.GetCount() == 0 || m_clrIconLoaded != color) {
        // Without a style of its own, the plain box takes the theme's icon, and the box in a
        // caption and the button take the coloured one.
        const int style = m_nIconStyle != IconOfPlace ? m_nIconStyle
                          : m_nDisplay == Box         ? int(IconOfTheme)
                                                      : ColoredIcon;
        m_icon.Clear();
        m_icon.m_sizeImage = CSize(16, 16);
        if (!m_icon.Load(style == IconOfTheme ? IDR_SEARCH_BLACK : IDR_SEARCH) || !m_icon.GetSVG(0))
            return;
        m_icon.GetSVG(0)->ReplaceColor(style == IconOfTheme ? RGB(0, 0, 0) : RGB(89, 115, 157), color);
        m_clrIconLoaded = color;
    }
    // The icon stays square and shrinks to fit: with 16 wanted in a space of 20 by 12, it is 12
    // wide and starts 4 from the left.
    const int side = std::min({Scale(16), rect.Width(), rect.Height()});
    CZynImageDrawState state;
    if (m_icon.PrepareDraw(state, CSize(side, side))) {
        m_icon.Draw(dc, rect.left + (rect.Width() - side) / 2, rect.top + (rect.Height() - side) / 2, 0);
        m_icon.EndDraw(state);
    }
}

BOOL CZynRibbonCommandsComboBox::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynRibbonEdit::SetAccData(parent, data);
    data.m_strName = LoadTranslatedText(IDS_ZYN_SEARCH_BOX);
    // An empty box reports its prompt as the value, so a screen reader has something to say.
    if (data.m_strValue.IsEmpty())
        data.m_strValue = GetSearchPrompt();
    return TRUE;
}
