// How the user gets from page to page: tabs, buttons, tree and list.

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "dialogs/ZynPropertySheet.h"
#include "drawing/ZynGdiPainter.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynPropSheetCategory, CObject)
IMPLEMENT_DYNAMIC(CZynPropertySheetNavPane, CZynOutlookBarPane)
IMPLEMENT_DYNAMIC(CZynPropertySheetTabWnd, CZynTabWnd)

// --- Making it

CWnd* CZynPropertySheet::GetNavigationWnd()
{
    // The first of the four windows that has a handle is the navigation, so at most one may exist
    // at a time. Null means that there is none, as in a wizard or with the library's own tabs.
    for (CWnd* window : {static_cast<CWnd*>(&m_wndTabs), static_cast<CWnd*>(&m_wndPane), static_cast<CWnd*>(&m_wndTree),
                         static_cast<CWnd*>(&m_wndList)})
        if (window->GetSafeHwnd())
            return window;
    return nullptr;
}

CWnd* CZynPropertySheet::CreateNavigationControl()
{
    if (IsWizard()) {
        if (m_nLook == LookHeaderWizard)
            PlaceBackButton();
        return nullptr;
    }
    const CRect empty(0, 0, 0, 0);
    if (HasTabWnd()) {
        const auto style = m_nLook == LookOneNoteTabs      ? CZynTabWnd::OneNote
                           : m_nLook == LookSlidingBoxTabs ? CZynTabWnd::SlidingBox
                           : m_nLook == LookDots           ? CZynTabWnd::Dots
                           : m_nLook == LookUnderlinedTabs ? CZynTabWnd::Underline
                           : m_bAltTabStyle                ? CZynTabWnd::Tabs3DScrolled
                                                           : CZynTabWnd::Tabs3D;
        m_wndTabs.Create(style, empty, this, NavTabs, m_nLook == LookDots ? CZynTabWnd::Bottom : CZynTabWnd::Top);
        m_wndTabs.m_bDialogColors = !m_Support.IsThemedLook();
        m_wndTabs.AutoHideScrollButtons();
    } else if (m_nLook == LookButtons) {
        m_wndPane.RemoveAllButtons(); // of the time before
        m_wndPane.EnableOwnImages();
        m_wndPane.SetFlatMode(CZynOutlookBarPane::Flat); // the active page's whole button is marked
        m_wndPane.Create(this, WS_CHILD | WS_VISIBLE | CBRS_TOP, NavPane, 0);
        m_wndPane.SetOwner(this);
    } else if (m_nLook == LookTree) {
        m_wndTree.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_BORDER | TVS_TRACKSELECT | TVS_SHOWSELALWAYS |
                             TVS_LINESATROOT | TVS_HASLINES | TVS_HASBUTTONS,
                         empty, this, NavTree);
        m_wndTree.SetFont(GetFont());
    } else if (m_nLook == LookList) {
        CreateListNavigation();
    }
    ThemeNavigation();
    ApplyIcons();
    CWnd* navigation = GetNavigationWnd();
    if (!navigation)
        return nullptr;

    // The pages lie above it, so that they come first for the Tab key, too.
    navigation->ModifyStyle(0, WS_CLIPSIBLINGS | WS_GROUP);
    navigation->SetWindowPos(&wndBottom, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    // The library's tab control is hidden but stays alive, because GetPageLabel still reads the
    // pages' names from it. Without WS_TABSTOP the Tab key passes it by.
    GetTabControl()->ShowWindow(SW_HIDE);
    GetTabControl()->ModifyStyle(WS_TABSTOP, 0);
    // Categories have to be in the tree before the pages, as AddPageToNavigation hangs a page
    // below its category's m_hTreeItem.
    if (m_wndTree.GetSafeHwnd())
        for (const auto& category : m_Categories)
            InsertCategory(*category);
    for (int i = 0; m_hWnd && i < GetPageCount(); i++)
        AddPageToNavigation(i);
    m_bDrawPageFrame = HasSideNavigation() && !IsChildSheet() && !m_bInBackstage && m_Support.IsThemedLook();
    return navigation;
}

// Beside pages in the system's colours it has them, too, unless these are dark.
void CZynPropertySheet::ThemeNavigation()
{
    m_wndPane.m_bVisualManagerStyle = m_wndTree.m_bVisualManagerStyle = m_wndList.m_bVisualManagerStyle =
        IsNavigationThemed();
}

void CZynPropertySheet::CreateListNavigation()
{
    if (m_wndList.GetSafeHwnd())
        return;
    m_wndList.m_bPropertySheetList = TRUE;
    m_wndList.m_bBackstageMode = m_bInBackstage;
    ThemeNavigation();
    m_wndList.Create(WS_CHILD | WS_VISIBLE | WS_VSCROLL | WS_TABSTOP | LBS_NOINTEGRALHEIGHT | LBS_HASSTRINGS |
                         LBS_OWNERDRAWFIXED | LBS_NOTIFY | (IsChildSheet() ? 0 : WS_BORDER),
                     CRect(0, 0, 0, 0), this, NavList);
    if (m_Icons.GetSafeHandle())
        m_wndList.SetImageList(m_Icons.GetSafeHandle());
    UpdateFonts();
}

void CZynPropertySheet::UpdateFonts()
{
    m_fontList.DeleteObject();
    if (!m_wndList.GetSafeHwnd())
        return;
    CFont* font = &CZynCommonTools::GetDpiMetrics(this)->m_fontRegular;
    if (m_Support.IsThemedLook() && Theme().UsePropertySheetFlatNav()) {
        LOGFONT larger{};
        font->GetLogFont(&larger);
        // The cast cuts off the fraction and the sign is kept, so a height of -13 becomes -16.25
        // and then -16.
        larger.lfHeight = int(larger.lfHeight * 1.25);
        m_fontList.CreateFontIndirect(&larger);
        font = &m_fontList;
    }
    m_wndList.SetFont(font);
}

CString CZynPropertySheet::GetPageLabel(int page) const
{
    char16_t text[256] = {};
    TCITEM item{};
    item.mask = TCIF_TEXT;
    item.pszText = text;
    item.cchTextMax = 255;
    GetTabControl()->GetItem(page, &item);
    CString label = text;
    if (m_Support.IsTranslated())
        GetUILanguageManager()->TranslateString(label, CZynUILanguageManager::DialogCaption, GetPage(page));
    if (m_wndTree.GetSafeHwnd() || m_wndList.GetSafeHwnd())
        CZynCommonTools::RemoveAmpersands(label); // no keys lead to their lines
    return label;
}

int CZynPropertySheet::GetPageIcon(int pageIndex) const
{
    const auto* page = DYNAMIC_DOWNCAST(CZynPropertyPage, GetPage(pageIndex));
    // A page without an icon number takes the image at its own index, so images in page order need
    // no further setting: page 2 with m_nIcon -1 gets image 2.
    return page && page->m_nIcon >= 0 ? page->m_nIcon : pageIndex;
}

void CZynPropertySheet::AddPageToNavigation(int pageIndex, int position)
{
    CPropertyPage* page = GetPage(pageIndex);
    auto* own = DYNAMIC_DOWNCAST(CZynPropertyPage, page);
    const CString label = GetPageLabel(pageIndex);
    const int icon = m_Icons.GetSafeHandle() ? GetPageIcon(pageIndex) : -1;
    if (m_wndTabs.GetSafeHwnd()) {
        m_wndTabs.AddPage(label, position, icon, own ? own->GetIcon() : nullptr);
    } else if (m_wndPane.GetSafeHwnd()) {
        // ImageList_GetIcon makes a new icon, which has to be destroyed here once the button is
        // added. If it fails, for instance because the index lies beyond the list, the button gets
        // only its label.
        HICON image = icon >= 0 ? ::ImageList_GetIcon(m_Icons.GetSafeHandle(), icon, ILD_NORMAL) : nullptr;
        if (image)
            m_wndPane.AddButton(image, label, UINT(pageIndex + 1), position, TRUE);
        else
            m_wndPane.AddButton(label, UINT(pageIndex + 1), -1, position);
        ::DestroyIcon(image);
    } else if (m_wndTree.GetSafeHwnd()) {
        HTREEITEM parent = own && own->m_pCategory ? own->m_pCategory->m_hTreeItem : TVI_ROOT;
        // I_IMAGECALLBACK makes the tree ask OnTreeGetDispInfo whenever it needs the image, so the
        // image can follow the active page. The pointer is stored as a CObject because the
        // handlers cast it back to exactly that type.
        HTREEITEM item =
            m_wndTree.InsertItem(TVIF_TEXT | TVIF_IMAGE | TVIF_SELECTEDIMAGE | TVIF_PARAM, label, I_IMAGECALLBACK,
                                 I_IMAGECALLBACK, 0, 0, LPARAM(static_cast<CObject*>(page)), parent, TVI_LAST);
        if (own)
            own->m_hTreeItem = item;
    } else if (m_wndList.GetSafeHwnd()) {
        for (const Group& group : m_Groups)
            if (group.firstPage == pageIndex)
                m_wndList.AddCaption(group.caption);
        const int item = position < 0 ? m_wndList.AddString(label) : m_wndList.InsertString(position, label);
        m_wndList.SetItemData(item, DWORD_PTR(page));
        if (own && own->m_nBadgeNumber > 0)
            m_wndList.SetItemBadge(item, own->m_nBadgeNumber, own->m_clrBadge, FALSE);
        if (own && own->GetIcon())
            m_wndList.SetItemIcon(item, own->GetIcon());
        else if (icon >= 0)
            m_wndList.SetItemImage(item, icon);
    }
}

// Takes the widest label with what stands beside it, then adds the extras of the look, in pixels.
// In the tree at 96 DPI, a label of 80 in a category within another gives 80 + 2 * 20, then 50 and
// 20 are added: 190.
int CZynPropertySheet::CalcNavigationWidth()
{
    CClientDC dc(this);
    CFont* regular = &CZynCommonTools::GetDpiMetrics(this)->m_fontRegular;
    CFont* old = dc.SelectObject(m_fontList.GetSafeHandle() ? &m_fontList : regular);
    auto scaled = [this](int value) { return CZynCommonTools::ScaleByDpi(value, this); };
    int width = 0;
    for (int i = 0; i < GetPageCount(); i++) {
        auto* page = DYNAMIC_DOWNCAST(CZynPropertyPage, GetPage(i));
        int beside = 0;
        if (m_nLook == LookTree) {
            for (auto* category = page ? page->m_pCategory : nullptr; category; category = category->m_pParent)
                beside += scaled(20);
        } else if (m_nLook == LookList && page && page->m_nBadgeNumber > 0) {
            const int side = dc.GetTextExtent(u"0").cy + 8; // as the list proposes
            beside = GetPageBadgeSize(page, CSize(side, side)).cx;
        }
        width = std::max(width, int(dc.GetTextExtent(GetPageLabel(i)).cx) + beside);
    }
    if (m_nLook == LookTree)
        width += scaled(50);
    int iconWidth = 0, iconHeight = 0;
    if (m_Icons.GetSafeHandle() && m_nLook != LookTree) {
        ::ImageList_GetIconSize(m_Icons.GetSafeHandle(), &iconWidth, &iconHeight);
        iconWidth += scaled(10);
        // Buttons have to hold the wider of label and icon, the list needs both side by side. With
        // a label of 60 and an icon of 32 + 10, that makes 60 for buttons and 102 for the list.
        width = m_nLook == LookButtons ? std::max(width, iconWidth) : width + iconWidth;
    }
    // Group captions are compared with the whole width, icon included, and not added to it, as
    // each has a row to itself.
    dc.SelectObject(&CZynCommonTools::GetDpiMetrics(this)->m_fontLarge);
    for (const Group& group : m_Groups)
        width = std::max(width, int(dc.GetTextExtent(group.caption).cx));
    dc.SelectObject(old);
    if (m_nLook == LookList && !m_bInBackstage && m_wndList.GetSafeHwnd()) { // beside short pages it scrolls
        int height = 0;
        for (int i = 0; i < m_wndList.GetCount(); i++)
            height += m_wndList.GetItemHeight(i);
        if (height > m_sizePage.cy)
            width += CZynCommonTools::GetSystemMetricsForDpi(SM_CXVSCROLL, CZynCommonTools::GetDpiForWindow(this));
    }
    return width + scaled(m_bInBackstage ? 82 : 20);
}

int CZynPropertySheet::GetNavigationWidth() const
{
    return HasSideNavigation() ? m_nNavWidth : 0;
}

// --- Icons and badges

BOOL CZynPropertySheet::SetIconsList(HIMAGELIST imageList, BOOL autoScale)
{
    // With autoScale the copy goes to m_UnscaledIcons and ScaleIcons derives m_Icons from it,
    // otherwise m_Icons is the copy. Both are emptied first, so the given list must not be one of
    // them. Null leaves them empty and returns FALSE.
    m_Icons.DeleteImageList();
    m_UnscaledIcons.DeleteImageList();
    if (!imageList)
        return FALSE;
    (autoScale ? m_UnscaledIcons : m_Icons).Create(CImageList::FromHandle(imageList));
    ScaleIcons();
    if (m_hWnd) {
        ApplyIcons();
        Invalidate();
    }
    return m_Icons.GetSafeHandle() != nullptr;
}

BOOL CZynPropertySheet::SetIconsList(UINT resourceId, int imageWidth, COLORREF transparentColor, BOOL autoScale,
                                     BOOL invertForDark)
{
    CZynImageStrip strip;
    strip.m_sizeImage = CSize(imageWidth, imageWidth);
    strip.m_clrTransparent = transparentColor;
    // Failing here or in the export keeps the icons in use, since the other overload, which
    // deletes them, is not reached.
    if (!strip.Load(resourceId) || strip.GetCount() == 0)
        return FALSE;
    if (invertForDark && Theme().IsDarkTheme())
        strip.InvertLightness();
    CImageList list;
    return strip.ExportToImageList(list) && SetIconsList(list.GetSafeHandle(), autoScale);
}

void CZynPropertySheet::ScaleIcons()
{
    if (!m_UnscaledIcons.GetSafeHandle())
        return;
    // Starts from the unscaled images each time, so changes of resolution do not add up: images of
    // 16 become 24 at 150 % and then 32 at 200 %, made from 16 and not from 24.
    CZynImageStrip strip;
    strip.CreateFromImageList(m_UnscaledIcons);
    strip.Scale(CZynCommonTools::GetDpiScale(this));
    m_Icons.DeleteImageList();
    strip.ExportToImageList(m_Icons);
}

void CZynPropertySheet::ApplyIcons()
{
    if (!m_Icons.GetSafeHandle())
        return;
    if (m_wndTabs.GetSafeHwnd()) {
        m_wndTabs.SetImageList(m_Icons.GetSafeHandle());
        m_wndTabs.RecalcTabsHeight();
        m_wndTabs.RecalcLayout();
    } else if (m_wndTree.GetSafeHwnd()) {
        m_wndTree.SetImageList(&m_Icons, TVSIL_NORMAL);
    } else if (m_wndList.GetSafeHwnd()) {
        m_wndList.SetImageList(m_Icons.GetSafeHandle());
    } else if (!HasSideNavigation() && !IsWizard()) {
        GetTabControl()->SetImageList(&m_Icons);
        for (int i = 0; i < GetPageCount(); i++) {
            TCITEM item{};
            item.mask = TCIF_IMAGE;
            item.iImage = GetPageIcon(i);
            GetTabControl()->SetItem(i, &item);
        }
    }
}

void CZynPropertySheet::UpdatePageBadge(CZynPropertyPage* page, int number, COLORREF color)
{
    // The page keeps the badge, so one set before the navigation exists is not lost:
    // AddPageToNavigation reads it for the list. OnDrawButtonBadge reads it at each drawing, so
    // the pane only needs to be redrawn. The page must not be null.
    page->m_nBadgeNumber = number;
    page->m_clrBadge = color;
    if (m_wndList.GetSafeHwnd())
        m_wndList.SetItemBadge(FindPageInList(page), number, color);
    else if (m_wndPane.GetSafeHwnd())
        m_wndPane.InvalidateButton(GetPageIndex(page));
}

void CZynPropertySheet::OnDrawPageBadge(CDC* dc, CZynPropertyPage*, CRect rect, int number, COLORREF color)
{
    Theme().DrawBadge(dc, rect, number, color);
}

// --- From page to page

BOOL CZynPropertySheet::GoToPage(int page)
{
    // Tabs, buttons, list and tree come through here. The active page counts as success, so
    // choosing it again changes nothing. Turning a page runs code of the pages and can even end
    // the sheet, so a caller has to check the window before it touches a member afterwards.
    if (page == GetActiveIndex())
        return TRUE;
    if (AreTransitionsAllowed())
        return SetActivePageWithTransition(page);
    CWaitCursor wait;
    return SetActivePage(page);
}

BOOL CZynPropertySheet::ActivateAdjacentPage(CPropertyPage* page, BOOL next)
{
    return SetActivePageWithTransition(GetPageIndex(page) + (next ? 1 : -1));
}

// Looks for the pointer that AddPageToNavigation stored, as captions shift the rows: with a
// caption above page 0 and one above page 2, page 2 stands in row 4. Returns -1 if the page has no
// row.
int CZynPropertySheet::FindPageInList(const CPropertyPage* page)
{
    for (int i = 0; i < m_wndList.GetCount(); i++)
        if (!m_wndList.IsCaptionItem(i) && m_wndList.GetItemData(i) == DWORD_PTR(page))
            return i;
    return -1;
}

// Brings the navigation in line with a page that has become active, whichever way it was chosen.
// While m_bSuppressSync is set, the navigation stays as it is.
void CZynPropertySheet::OnActivatePage(CPropertyPage* pageObject)
{
    if (m_bSuppressSync || !m_bInitialized)
        return;
    const int index = GetPageIndex(pageObject);
    const CZynWindowGuard guard(this); // the frame hears of a new tab
    if (m_wndTabs.GetSafeHwnd())
        m_wndTabs.ShowActiveTab(index);
    if (!guard.IsAlive())
        return;
    if (m_wndList.GetSafeHwnd())
        m_wndList.SetCurSel(FindPageInList(pageObject));
    // Posted, so that OnSyncNavigation asks for the active page only after the code running now
    // has returned.
    if (m_wndPane.GetSafeHwnd() || m_wndList.GetSafeHwnd())
        PostMessage(SyncNavigationMessage);
    // While m_bInTreeSelect is set, OnTreeSelChanged ignores the notification that SelectItem
    // causes, which would otherwise lead back to GoToPage. If the change began in the tree, that
    // handler selects the item itself and this part is skipped.
    if (auto* page = DYNAMIC_DOWNCAST(CZynPropertyPage, pageObject);
        page && page->m_hTreeItem && m_wndTree.GetSafeHwnd() && !m_bInTreeSelect) {
        CZynValueScope selecting(m_bInTreeSelect, TRUE);
        m_wndTree.SelectItem(page->m_hTreeItem);
        m_wndTree.EnsureVisible(page->m_hTreeItem);
    }
    if (IsWizard())
        PostRedrawButtons();
}

LRESULT CZynPropertySheet::OnSyncNavigation(WPARAM, LPARAM)
{
    if (m_wndPane.GetSafeHwnd()) {
        for (int i = 0; i < m_wndPane.GetCount(); i++)
            m_wndPane.SetButtonStyle(i, i == GetActiveIndex() ? UINT(CZynToolbarButton::Checked) : 0);
        m_wndPane.EnsureVisible(GetActiveIndex());
        m_wndPane.Invalidate();
    }
    if (m_wndList.GetSafeHwnd())
        m_wndList.Invalidate();
    return 0;
}

void CZynPropertySheet::OnSelectListItem()
{
    const int item = m_wndList.GetCurSel();
    // A caption reached with the keys is left to the list. If the list has captured the mouse, the
    // caption was clicked: page becomes -1 and the selection returns to the row of the active
    // page.
    if (m_wndList.IsCaptionItem(item) && ::GetCapture() != m_wndList.m_hWnd)
        return; // the list itself steps over it
    const int page = item < 0 || m_wndList.IsCaptionItem(item)
                         ? -1
                         : GetPageIndex(reinterpret_cast<CPropertyPage*>(m_wndList.GetItemData(item)));
    // The handle is copied because GoToPage may end the sheet, after which m_hWnd cannot be read.
    // If the page being left refuses, the selection goes back to it.
    const HWND window = m_hWnd;
    if (page < 0 || !GoToPage(page))
        if (::IsWindow(window))
            m_wndList.SetCurSel(FindPageInList(GetActivePage()));
    if (::IsWindow(window))
        m_wndList.Invalidate();
}

// --- The tree

CZynPropSheetCategory* CZynPropertySheet::AddTreeCategory(LPCTSTR name, int icon, int selectedIcon,
                                                          CZynPropSheetCategory* parent)
{
    // The unique_ptr keeps a category at its address when the vector grows, so the returned
    // pointer and the m_pParent of inner categories stay valid. Without a tree the category is
    // only recorded, and CreateNavigationControl inserts it later.
    auto category = std::make_unique<CZynPropSheetCategory>(name, icon, selectedIcon, parent);
    auto& siblings = parent ? parent->m_SubCategories : m_Categories;
    siblings.push_back(std::move(category));
    if (m_wndTree.GetSafeHwnd())
        InsertCategory(*siblings.back());
    return siblings.back().get();
}

void CZynPropertySheet::AddPageToTree(CZynPropSheetCategory* category, CZynPropertyPage* page, int icon,
                                      int selectedIcon)
{
    // Set before AddPage, as AddPageToNavigation takes the category and icon from the page. A null
    // category puts it at the root.
    page->m_pCategory = category;
    page->m_nIcon = icon;
    page->m_nSelectedIcon = selectedIcon;
    if (category)
        category->m_Pages.push_back(page);
    AddPage(page);
}

void CZynPropertySheet::InsertCategory(CZynPropSheetCategory& category)
{
    // A category gets its handle before its subcategories go in, since they need it as their
    // parent. CreateNavigationControl adds the pages after this, so they follow the subcategories.
    category.m_hTreeItem =
        m_wndTree.InsertItem(TVIF_TEXT | TVIF_IMAGE | TVIF_SELECTEDIMAGE | TVIF_PARAM, category.m_strName,
                             I_IMAGECALLBACK, I_IMAGECALLBACK, 0, 0, LPARAM(static_cast<CObject*>(&category)),
                             category.m_pParent ? category.m_pParent->m_hTreeItem : TVI_ROOT, TVI_LAST);
    for (const auto& inner : category.m_SubCategories)
        InsertCategory(*inner);
}

BOOL CZynPropertySheet::RemoveTreeItem(CZynPropertyPage* page)
{
    if (!page || GetPageIndex(page) < 0)
        return FALSE;
    if (page->m_hTreeItem && m_wndTree.GetSafeHwnd()) {
        // Deleting the selected item makes the tree select another one; the flag keeps
        // OnTreeSelChanged from turning the page because of that.
        CZynValueScope selecting(m_bInTreeSelect, TRUE);
        m_wndTree.DeleteItem(page->m_hTreeItem);
    }
    // OnTreeSelChanged stores the last item in each category up to the root, so each of them has
    // to forget it, or its next selection would read a deleted item. The page's own handle is
    // needed for the comparison and is cleared only afterwards.
    for (auto* category = page->m_pCategory; category; category = category->m_pParent)
        if (category->m_hLastSelected == page->m_hTreeItem)
            category->m_hLastSelected = nullptr;
    if (page->m_pCategory)
        std::erase(page->m_pCategory->m_Pages, page);
    page->m_hTreeItem = nullptr;
    page->m_pCategory = nullptr;
    return TRUE;
}

void CZynPropertySheet::OnTreeSelChanged(NMHDR* nmhdr, LRESULT* result)
{
    *result = 0;
    const HTREEITEM item = reinterpret_cast<const NMTREEVIEW*>(nmhdr)->itemNew.hItem;
    if (m_bInTreeSelect || !item || !m_bInitialized)
        return;
    CZynValueScope selecting(m_bInTreeSelect, TRUE);
    auto objectOf = [this](HTREEITEM item) { return reinterpret_cast<CObject*>(m_wndTree.GetItemData(item)); };
    // A category stands for the page that was seen last in it, or its first one.
    auto* target = DYNAMIC_DOWNCAST(CPropertyPage, objectOf(item));
    auto* category = DYNAMIC_DOWNCAST(CZynPropSheetCategory, objectOf(item));
    if (category && category->m_hLastSelected)
        target = DYNAMIC_DOWNCAST(CPropertyPage, objectOf(category->m_hLastSelected));
    // Without a remembered page the way leads through the first subcategory of each level to the
    // innermost, whose first page is taken. If A holds B and a page of its own, A leads to the
    // first page of B. If B has none, target stays null and the tree returns to the active page.
    while (!target && category) {
        if (category->m_SubCategories.empty()) {
            target = category->m_Pages.empty() ? nullptr : category->m_Pages.front();
            break;
        }
        category = category->m_SubCategories.front().get();
    }
    const HWND window = m_hWnd;
    const BOOL isDone = target && GoToPage(GetPageIndex(target));
    if (!::IsWindow(window))
        return;
    // Asked anew instead of using target: after a refusal the old page is still active, and
    // SelectItem below moves the selection back to it.
    auto* page = DYNAMIC_DOWNCAST(CZynPropertyPage, GetActivePage());
    if (!page || !page->m_hTreeItem)
        return;
    if (isDone)
        for (auto* parent = page->m_pCategory; parent; parent = parent->m_pParent) {
            parent->m_hLastSelected = page->m_hTreeItem;
            m_wndTree.Expand(parent->m_hTreeItem, TVE_EXPAND);
        }
    m_wndTree.SelectItem(page->m_hTreeItem);
    m_wndTree.Invalidate();
}

void CZynPropertySheet::OnTreeGetDispInfo(NMHDR* nmhdr, LRESULT* result)
{
    *result = 0;
    TVITEM& item = reinterpret_cast<NMTVDISPINFO*>(nmhdr)->item;
    auto* object = reinterpret_cast<CObject*>(m_wndTree.GetItemData(item.hItem));
    int image = -1;
    if (auto* page = DYNAMIC_DOWNCAST(CZynPropertyPage, object)) {
        // The second picture belongs to the active page, not to the item the tree has selected, so
        // both questions below get the same answer. A negative m_nSelectedIcon falls back to
        // m_nIcon.
        image = page == GetActivePage() && page->m_nSelectedIcon >= 0 ? page->m_nSelectedIcon : page->m_nIcon;
    } else if (auto* category = DYNAMIC_DOWNCAST(CZynPropSheetCategory, object)) {
        const BOOL isOpen = (m_wndTree.GetItemState(item.hItem, TVIS_EXPANDED) & TVIS_EXPANDED) != 0;
        image = isOpen && category->m_nSelectedIcon >= 0 ? category->m_nSelectedIcon : category->m_nIcon;
    }
    if (item.mask & TVIF_IMAGE)
        item.iImage = image;
    if (item.mask & TVIF_SELECTEDIMAGE)
        item.iSelectedImage = image;
}

// --- Tabs

void CZynPropertySheetTabWnd::AddPage(LPCTSTR label, int position, int image, HICON icon)
{
    CZynValueScope following(m_bFollowing, TRUE);
    if (!m_wndPlace.GetSafeHwnd())
        m_wndPlace.Create(AfxRegisterWndClass(0), nullptr, WS_CHILD, CRect(0, 0, 0, 0), this, 1);
    const int tab = InsertTab(&m_wndPlace, label, position < 0 ? GetTabsNum() : position, image, FALSE);
    if (icon)
        SetTabHicon(tab, icon);
}

void CZynPropertySheetTabWnd::ShowActiveTab(int index)
{
    const CZynWindowGuard guard(this); // its owner hears of the tab
    const CZynWindowValueScope following(this, m_bFollowing, TRUE);
    // The base class is called directly and with m_bFollowing set, so neither this call nor a
    // SetActiveTab made within it asks the sheet for the page again.
    CZynTabWnd::SetActiveTab(index);
    if (guard.IsAlive())
        m_wndPlace.ShowWindow(SW_HIDE); // the page fills it
}

// The page lies where the tabs leave room for it, whatever makes them higher or lower.
void CZynPropertySheetTabWnd::RecalcLayout()
{
    CZynTabWnd::RecalcLayout();
    if (m_sheet.m_bInitialized)
        m_sheet.PlaceActivePage();
}

BOOL CZynPropertySheetTabWnd::SetActiveTab(int index)
{
    // A click arrives here with the flag unset and goes to the sheet. Once the page is active,
    // OnActivatePage calls ShowActiveTab, which moves the tab with the flag set. If the page being
    // left refuses, the tab stays where it was.
    if (m_bFollowing)
        return CZynTabWnd::SetActiveTab(index);
    return m_sheet.GoToPage(index); // which comes back for the tab
}

// --- Buttons

BOOL CZynPropertySheetNavPane::OnButtonClicked(CZynToolbarButton* button)
{
    // The button is not marked here: that follows in OnSyncNavigation once the page is active, so
    // after a refusal the old mark stays.
    m_sheet.GoToPage(ButtonToIndex(button));
    return TRUE;
}

CZynPropertyPage* CZynPropertySheetNavList::GetPage(int index)
{
    // Pages not derived from CZynPropertyPage give null as well, so overrides of OnDrawPageBadge
    // and GetPageBadgeSize have to expect a null page.
    return IsCaptionItem(index)
               ? nullptr
               : DYNAMIC_DOWNCAST(CZynPropertyPage, reinterpret_cast<CPropertyPage*>(GetItemData(index)));
}

void CZynPropertySheetNavList::DrawItemBadge(CDC* dc, CRect rect, int index, int number, COLORREF color)
{
    m_sheet.OnDrawPageBadge(dc, GetPage(index), rect, number, color);
}

CSize CZynPropertySheetNavList::GetItemBadgeSize(CSize size, int index, int, CSize)
{
    return m_sheet.GetPageBadgeSize(GetPage(index), size);
}

BOOL CZynPropertySheetNavPane::OnDrawButtonImage(CDC* dc, CZynOutlookButton* button, CRect imageRect)
{
    return m_sheet.OnDrawNavigationButtonImage(dc, ButtonToIndex(button), imageRect);
}

BOOL CZynPropertySheetNavPane::OnDrawButtonBadge(CDC* dc, CZynOutlookButton* button, CRect imageRect)
{
    auto* page = DYNAMIC_DOWNCAST(CZynPropertyPage, m_sheet.GetPage(ButtonToIndex(button)));
    if (!page || page->m_nBadgeNumber <= 0)
        return FALSE;
    const BOOL hasImage = !imageRect.IsRectEmpty(); // else it stands in the button's corner, beside the name
    const CRect around = hasImage ? imageRect : button->GetRect();
    const CSize proposed = Theme().GetBadgeSize(around.Size());
    CRect place = CZynCommonTools::AlignRect(around, m_sheet.GetPageBadgeSize(page, proposed),
                                             CZynCommonTools::AlignRight, CZynCommonTools::AlignNear);
    // A badge of 16 by 16 moves 8 to the right and 4 up.
    if (hasImage)
        place.OffsetRect(place.Width() / 2, -place.Height() / 4); // over the image's corner, not over the image
    m_sheet.OnDrawPageBadge(dc, page, place, page->m_nBadgeNumber, page->m_clrBadge);
    return TRUE;
}
