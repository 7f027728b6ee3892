/*
 * Runs a bar that shows its pages in an outlook tab window, which OnCreate makes as a child. Font
 * and navigation pane may be set before that; they are remembered and applied on creation. Pages
 * that the user adds live in a list that owns them, beside their tabs in the tab window. Saving
 * writes their ids and titles into one block and their buttons under each page's own id, and
 * loading makes the pages again from that block. The docking methods differ for bars that can
 * float and those that can't.
 */
#include "menus/ZynOutlookBar.h"

#include <set>

#include "app/ZynWorkspace.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynRegistry.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynMemoryDC.h"
#include "menus/ZynOutlookWnd.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynOutlookBarDockingPane, CZynDockingCBWrapper, VERSIONABLE_SCHEMA | 2)

CZynOutlookBarDockingPane::CZynOutlookBarDockingPane()
{
    m_pTabbedBarClass = RUNTIME_CLASS(CZynOutlookBar);
    m_bAutoDelete = TRUE;
}

IMPLEMENT_SERIAL(CZynOutlookBar, CZynBaseTabbedBar, 1)

BEGIN_MESSAGE_MAP(CZynOutlookBar, CZynBaseTabbedBar)
ON_WM_CREATE()
ON_WM_PAINT()
END_MESSAGE_MAP()

CZynOutlookBar::CZynOutlookBar()
{
    m_bVisualManagerStyle = TRUE;
}

// The list owns the user's pages, and no one else deletes them except RemoveCustomPage, which
// takes them off the list first.
CZynOutlookBar::~CZynOutlookBar()
{
    while (!m_lstCustomPages.IsEmpty())
        delete m_lstCustomPages.RemoveHead();
}

BOOL CZynOutlookBar::Create(LPCTSTR caption, CWnd* parentWnd, const RECT& rect, UINT id, DWORD style, DWORD options,
                            DWORD exStyle)
{
    m_strBarName = caption;
    if (!CreateEx(exStyle, caption, parentWnd, rect, FALSE, id, style, ZYN_TABS_OUTLOOK, options))
        return FALSE;
    CZynDockManager* dockManager = CZynCommonTools::GetDockManager(parentWnd);
    // A resizable bar is docked at once. Another one is just made known to the dock manager, if
    // there is one.
    if (options & ZYN_BAR_RESIZE) {
        EnableDocking(CBRS_ALIGN_ANY);
        if (dockManager)
            dockManager->DockControlBar(this);
    } else if (dockManager) {
        dockManager->AddControlBar(this);
    }
    return TRUE;
}

int CZynOutlookBar::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynBaseTabbedBar::OnCreate(createStruct) == -1)
        return -1;
    auto tabs = std::make_unique<CZynOutlookWnd>();
    tabs->m_bWrapWindows = TRUE;
    tabs->m_pWrapperClass = RUNTIME_CLASS(CZynOutlookBarDockingPane);
    // The pointer owns the tab window until its creation has succeeded. On failure it is deleted
    // here, and -1 makes the bar's own creation fail.
    if (!tabs->Create(CRect(0, 0, createStruct->cx, createStruct->cy), this, 101))
        return -1;
    m_pTabWnd = tabs.release();
    if (m_pCaptionFont)
        SetCaptionFont(m_pCaptionFont);
    if (CanFloat())
        m_pTabWnd->SetSingleTabHidden(TRUE);
    if (m_bNavigationPane)
        GetOutlookWnd()->UpdateNavigationPane();
    return 0;
}

CZynOutlookWnd* CZynOutlookBar::GetOutlookWnd() const
{
    return static_cast<CZynOutlookWnd*>(m_pTabWnd);
}

// Without an active page, or with one that is no control bar, nothing forbids the focus.
BOOL CZynOutlookBar::CanFocus() const
{
    const CZynOutlookWnd* tabs = GetOutlookWnd();
    const auto* page = dynamic_cast<CZynBaseControlBar*>(tabs ? tabs->GetActiveWnd() : nullptr);
    return !page || page->CanFocus();
}

// Only the pointer is kept, so the font must outlive its use here. Before the tab window exists
// nothing is sent, and OnCreate calls this again.
void CZynOutlookBar::SetCaptionFont(CFont* font)
{
    m_pCaptionFont = font;
    if (AfxGetSafeHwnd(m_pTabWnd)) // the buttons are as high as it needs
        m_pTabWnd->SendMessage(WM_SETFONT, WPARAM(font ? font->GetSafeHandle() : nullptr), TRUE);
}

void CZynOutlookBar::EnableNavigationPane(BOOL enable, BOOL toolBarOnly)
{
    // Expanding comes before the flag changes, so a collapsed pane is opened while it still counts
    // as one.
    if (!enable && m_pTabWnd)
        GetOutlookWnd()->ExpandOrCollapse(TRUE);
    m_bNavigationPane = enable;
    m_bToolBarOnly = toolBarOnly;
    if (m_pTabWnd)
        GetOutlookWnd()->UpdateNavigationPane();
}

void CZynOutlookBar::OnPaint()
{
    CPaintDC paintDC(this);
    CZynMemoryDC memoryDC(paintDC, this);
    CRect rect;
    GetClientRect(rect);
    Theme().DrawBarBackground(&memoryDC.GetDC(), this, rect, rect);
}

// --- Docking

void CZynOutlookBar::GetTabArea(CRect& topRect, CRect& bottomRect) const
{
    // Both stay empty for a floating kind of bar that has no tab window yet.
    topRect.SetRectEmpty();
    bottomRect.SetRectEmpty();
    if (CanFloat()) {
        if (m_pTabWnd)
            m_pTabWnd->GetTabArea(topRect, bottomRect);
    } else {
        // A bar that can't float offers its whole client area, in screen coordinates, so a page
        // may be dropped anywhere on it.
        GetClientRect(topRect);
        ClientToScreen(topRect);
    }
}

// A navigation pane takes nothing. A bar that can't float takes outlook pages, their wrappers and
// outlook bars; one that can takes any docking bar, but only while it is docked or in a multi mini
// frame.
BOOL CZynOutlookBar::CanAcceptBar(CZynBaseControlBar* bar) const
{
    if (!bar || m_bNavigationPane)
        return FALSE;
    if (!CanFloat())
        return bar->IsKindOf(RUNTIME_CLASS(CZynOutlookBarDockingPane)) ||
               bar->IsKindOf(RUNTIME_CLASS(CZynOutlookBarPane)) || bar->IsKindOf(RUNTIME_CLASS(CZynOutlookBar));
    return bar->IsKindOf(RUNTIME_CLASS(CZynDockingControlBar)) && (IsDocked() || IsInMultiMiniFrame());
}

int CZynOutlookBar::SmartDockingHitTest(CPoint point, int sensitivity)
{
    // A bar without visible pages has no tabs to aim at, so the whole of it counts as one.
    if (GetVisibleTabsNum() == 0 || HitTest(point, TRUE) == HTCAPTION)
        return SmartHitTab;
    CRect topRect, bottomRect;
    GetTabArea(topRect, bottomRect);
    // The zones grow towards the middle of the bar: a top area that ends at 30 reaches to 40 with
    // a sensitivity of 10.
    if (!topRect.IsRectEmpty())
        topRect.bottom += sensitivity;
    if (!bottomRect.IsRectEmpty())
        bottomRect.top -= sensitivity;
    if (topRect.PtInRect(point) || bottomRect.PtInRect(point))
        return SmartHitTab;
    int hit = CZynBaseTabbedBar::SmartDockingHitTest(point, sensitivity);
    // Beside a bar that can't float nothing may dock, so a hit on its side becomes none.
    return hit == SmartHitSide && !CanFloat() ? SmartHitNone : hit;
}

// The last page can't be pulled out, or an empty bar would remain.
BOOL CZynOutlookBar::DetachControlBar(CWnd* bar, int tab, int method, BOOL hide)
{
    return GetTabsNum() >= 2 && CZynBaseTabbedBar::DetachControlBar(bar, tab, method, hide);
}

void CZynOutlookBar::GetTabCaption(CString& label, CString& toolTip, HICON& icon, BOOL& destroyIcon)
{
    CZynBaseTabbedBar::GetTabCaption(label, toolTip, icon, destroyIcon);
    if (!m_strBarName.IsEmpty())
        label = m_strBarName;
}

COLORREF CZynOutlookBar::GetCaptionVisualState(int state) const
{
    return m_bVisualManagerStyle ? CZynBaseTabbedBar::GetCaptionVisualState(state) : SystemInfo().m_clrBarShadow;
}

// --- Pages of the user

CZynOutlookBarPane* CZynOutlookBar::FindCustomPage(int id) const
{
    // A page whose window is gone has no id to compare and is skipped.
    for (POSITION pos = m_lstCustomPages.GetHeadPosition(); pos;) {
        auto* page = static_cast<CZynOutlookBarPane*>(m_lstCustomPages.GetNext(pos));
        if (AfxGetSafeHwnd(page) && page->GetDlgCtrlID() == id)
            return page;
    }
    return nullptr;
}

// Takes the lowest free id of the range and returns null when all are in use. If the first two are
// taken, the page gets the third.
CZynOutlookBarPane* CZynOutlookBar::AddCustomPage(LPCTSTR title)
{
    // Their buttons are stored by the id, so that no other bar may have it either.
    std::set<int> taken;
    CZynToolBar::ForEachToolBar([&taken](CZynToolBar& bar) { taken.insert(bar.GetDlgCtrlID()); });
    for (int id = FirstCustomPageId; id < FirstCustomPageId + CustomPageIds; id++)
        if (!taken.contains(id) && !FindCustomPage(id))
            return CreateCustomPage(id, title, nullptr, FALSE);
    return nullptr;
}

BOOL CZynOutlookBar::RemoveCustomPage(CZynOutlookBarPane* page)
{
    // Only pages of this list may be deleted here; for any other nothing happens.
    POSITION pos = m_lstCustomPages.Find(page);
    if (!pos)
        return FALSE;
    m_lstCustomPages.RemoveAt(pos);
    // Asked now, because the page is deleted before the wrapper's turn comes.
    CWnd* wrapper = page->GetParent();
    RemoveControlBar(page);
    page->DestroyWindow();
    delete page;
    // The wrapper may be gone along with its page. Without one the parent is another window, which
    // must stay.
    if (AfxGetSafeHwnd(wrapper) && wrapper->IsKindOf(RUNTIME_CLASS(CZynOutlookBarDockingPane)))
        wrapper->DestroyWindow();
    return TRUE;
}

// Returns null if there is no tab window or the page can't be created. Until the end the local
// pointer owns the page; then the list does.
CZynOutlookBarPane* CZynOutlookBar::CreateCustomPage(int id, LPCTSTR title, LPCTSTR profileName, BOOL load)
{
    auto page = std::make_unique<CZynOutlookBarPane>();
    page->m_bLocked = FALSE; // its buttons are the user's, and stored
    if (!m_pTabWnd || !page->Create(this, CZynOutlookBarPane::Style, UINT(id), 0))
        return nullptr;
    page->SetOwner(GetOwner() ? GetOwner() : GetParent());
    page->SetWindowText(title);
    // Page id serves as index and as id, just as SaveState passes it. The buttons are there before
    // the page gets its tab.
    if (load)
        page->LoadState(profileName, id, UINT(id));
    m_lstCustomPages.AddTail(page.get());
    m_pTabWnd->AddTab(page.get(), title, -1, TRUE);
    return page.release();
}

CString CZynOutlookBar::GetPageTitle(CZynOutlookBarPane& page) const
{
    // A page in a wrapper has its title there, where the user may have changed it.
    int tab = m_pTabWnd ? m_pTabWnd->GetTabFromHwnd(page.m_hWnd) : -1;
    // If the tab holds the page itself there is no wrapper. Otherwise, also when no tab is found,
    // the parent has the title.
    CWnd* titled = tab != -1 && m_pTabWnd->GetTabWndRaw(tab) == &page ? &page : page.GetParent();
    CString title;
    titled->GetWindowText(title);
    return title;
}

// --- State

static constexpr LPCTSTR ExpandedWidthValue = u"ZynOutlookExpandedWidth";

// SaveState and LoadState must build the same key. An index of -1 means the bar's own control id.
// Index 5 without an id ends in ZynOutlookBar-5; with id 26 it ends in sZynOutlookBar-51a, the id
// in hexadecimal right behind the index.
CString CZynOutlookBar::GetCustomPagesKey(LPCTSTR profileName, int index, UINT id) const
{
    CString path = GetRegistryPath(u"ZynOutlookBars", profileName), key;
    if (index == -1)
        index = GetDlgCtrlID();
    if (id == UINT(-1))
        key.Format(u"%sZynOutlookBar-%d", LPCTSTR(path), index);
    else
        key.Format(u"%ssZynOutlookBar-%d%x", LPCTSTR(path), index, id); // as it has always been stored
    return key;
}

// The block holds the number of pages, an id and a title for each, and the number of page buttons.
// LoadState reads in this order, so a new field would have to respect older data.
BOOL CZynOutlookBar::SaveState(LPCTSTR profileName, int index, UINT id)
{
    CZynBaseTabbedBar::SaveState(profileName, index, id);
    CMemFile file;
    try {
        CArchive ar(&file, CArchive::store);
        ar << int(m_lstCustomPages.GetCount());
        for (POSITION pos = m_lstCustomPages.GetHeadPosition(); pos;) {
            auto* page = static_cast<CZynOutlookBarPane*>(m_lstCustomPages.GetNext(pos));
            int pageId = page->GetDlgCtrlID();
            page->SaveState(profileName, pageId, UINT(pageId));
            ar << pageId << GetPageTitle(*page);
        }
        // Where all pages have a button, those of the next version get one, too.
        const int wanted = m_pTabWnd ? GetOutlookWnd()->GetWantedPageButtons() : -1;
        // With 4 visible pages a wanted number of 3 is stored as it is, while 4 or more becomes
        // -1, for no limit.
        ar << (m_pTabWnd && wanted < m_pTabWnd->GetVisibleTabsNum() ? wanted : -1);
        ar.Close();
    } catch (CException* exception) {
        exception->Delete();
        return FALSE;
    }
    CString key = GetCustomPagesKey(profileName, index, id);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    // The length is read first, since Detach leaves the file empty. The detached buffer comes from
    // malloc and is released with free.
    UINT size = UINT(file.GetLength());
    std::unique_ptr<BYTE, decltype(&free)> data(file.Detach(), &free);
    return registry.CreateKey(key) && registry.Write(u"ZynOutlookCustomPages", data.get(), size) &&
           (!m_pTabWnd || registry.Write(ExpandedWidthValue, GetOutlookWnd()->GetExpandedWidth()));
}

// The base class's state is loaded in any case; FALSE tells that the block with the pages is
// missing or damaged.
BOOL CZynOutlookBar::LoadState(LPCTSTR profileName, int index, UINT id)
{
    CZynBaseTabbedBar::LoadState(profileName, index, id);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    BYTE* read = nullptr;
    UINT size = 0;
    if (!registry.Open(GetCustomPagesKey(profileName, index, id)) ||
        !registry.Read(u"ZynOutlookCustomPages", &read, &size))
        return FALSE;
    if (int width; m_pTabWnd && registry.ValueExists(ExpandedWidthValue) && registry.Read(ExpandedWidthValue, width))
        GetOutlookWnd()->SetExpandedWidth(width);
    // The memory file only borrows this array, which is declared outside the try and so outlives
    // it.
    std::unique_ptr<BYTE[]> data(read);
    try {
        CMemFile file(data.get(), size);
        CArchive ar(&file, CArchive::load);
        int count = 0;
        for (ar >> count; count > 0; count--) {
            int pageId = 0;
            CString title;
            ar >> pageId >> title;
            // The state is loaded again when full screen ends; the pages are still there then.
            if (CZynOutlookBarPane* page = FindCustomPage(pageId))
                page->LoadState(profileName, pageId, UINT(pageId));
            else
                CreateCustomPage(pageId, title, profileName, TRUE);
        }
        // Other versions stored no number here.
        int version = GetWorkspace() ? GetWorkspace()->GetDataVersion() : 0;
        // Reading a number that isn't there would run past the end and throw, and the whole load
        // would count as failed. Without a workspace the version is 0, and the number is left
        // unread.
        if (version >= 0x60710 && version != 0x70000) {
            int wanted = -1;
            ar >> wanted;
            if (m_pTabWnd)
                GetOutlookWnd()->SetWantedPageButtons(wanted);
        }
    } catch (CException* exception) {
        exception->Delete(); // the pages up to the damage stay
        return FALSE;
    }
    return TRUE;
}
