/*
 * Keeps the content and settings of a docking pane whose pages hold groups of tasks, and adapts it
 * to theme, resolution, language and font. The pane owns pages and groups, and a group owns its
 * tasks; callers get plain pointers that last until the matching removal. Content changes end in
 * UpdateLayout at once or in PostLayout, which gathers several into one message. ForgetTask and
 * ForgetGroup have to run before an object leaves its list, since focus, tooltip, animation and
 * hosted windows are still tied to it. Serialize carries margins, active page, page names and
 * caption between sessions.
 */
#include "menus/ZynTasksPane.h"

#include <algorithm>

#include "app/ZynWorkspace.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynRegistry.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynImageStrip.h"
#include "menus/ZynTasksPaneNavigation.h"
#include "resources/bars/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynTasksPane, CZynDockingControlBar, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynTasksPane, CZynDockingControlBar)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_SETTINGCHANGE()
ON_WM_SETCURSOR()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_CANCELMODE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEWHEEL()
ON_WM_VSCROLL()
ON_WM_TIMER()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_MESSAGE(WM_SETFONT, &CZynTasksPane::OnSetFont)
ON_MESSAGE(WM_SETTEXT, &CZynTasksPane::OnSetText)
ON_MESSAGE(PostedLayout, &CZynTasksPane::OnPostedLayout)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynTasksPane::OnDpiChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynTasksPane::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynTasksPane::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &CZynTasksPane::OnChangeLanguage)
ON_REGISTERED_MESSAGE(ZYLM_ONCHANGE_ACTIVE_TAB, &CZynTasksPane::OnChangeActiveTab)
ON_REGISTERED_MESSAGE(ZYLM_ON_ERASE_COMPACT_SCROLLBAR, &CZynTasksPane::OnEraseCompactScrollBar)
ON_REGISTERED_MESSAGE(ZYLM_ONGETGESTURECONFIG, &CZynTasksPane::OnGetGestureConfig)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynTasksPane::OnNeedTipText)
ON_COMMAND(IDOK, &CZynTasksPane::OnOK)
ON_COMMAND(IDCANCEL, &CZynTasksPane::OnCancel)
ON_COMMAND_RANGE(IDS_ZYN_BACK, IDS_ZYN_OTHER_PAGES, &CZynTasksPane::OnNavigate)
ON_UPDATE_COMMAND_UI_RANGE(IDS_ZYN_BACK, IDS_ZYN_OTHER_PAGES, &CZynTasksPane::OnUpdateNavigate)
ON_UPDATE_COMMAND_UI_RANGE(FirstPageItem, FirstPageItem + 999, &CZynTasksPane::OnUpdateNavigate)
END_MESSAGE_MAP()

CZynTasksPane::CZynTasksPane() = default;

// The back pointers are cleared before the lists release their objects, so a page or group that
// outlives the pane finds null there instead of a dead window.
CZynTasksPane::~CZynTasksPane()
{
    CZynTooltipFactory::DeleteToolTip(m_pTaskToolTip);
    for (const auto& group : m_groups) // a screen reader may keep them
        group->m_pPane = nullptr;
    for (const auto& page : m_pages)
        page->m_pPane = nullptr;
}

BOOL CZynTasksPane::PreCreateWindow(CREATESTRUCT& cs)
{
    // Painting the pane's ground must not run over the tabs, toolbar, scroll bar and hosted
    // windows that are its children.
    cs.style |= WS_CLIPCHILDREN;
    return CZynDockingControlBar::PreCreateWindow(cs);
}

int CZynTasksPane::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynDockingControlBar::OnCreate(createStruct) == -1)
        return -1;
    // The starting point for OnDpiChangedAfterParent, which scales window heights by the ratio of
    // the new value to this one.
    m_nDpi = CZynCommonTools::GetDpiForWindow(this);
    m_strCaption = createStruct->lpszName;
    if (m_strCaption.IsEmpty())
        m_strCaption.LoadString(IDS_ZYN_TASKS_PANE);
    // Pages added before the window was made are kept. Without them the pane gets page 0 here,
    // named after the caption for the time being.
    const BOOL isUnnamed = m_pages.empty();
    if (isUnnamed)
        AddPage(m_strCaption);
    if (!CreateNavigation() || !m_scrollBar.Create(SBS_VERT | WS_CHILD, CRect(0, 0, 0, 0), this, 1))
        return -1;
    for (int i = 0; i < 2; ++i) {
        m_scrollButtons[i] = std::make_unique<CZynTasksPaneScrollButton>(*this, i == 0);
        m_scrollButtons[i]->Create(u"", WS_CHILD | WS_CLIPSIBLINGS, CRect(0, 0, 0, 0), this, UINT(-1));
    }
    // EnableTaskToolTips only notes its flags while there is no window, so the tooltip itself is
    // made now.
    if (m_bToolTips)
        EnableTaskToolTips(TRUE, m_bOwnToolTipsOnly);
    UpdateCaption();
    // Set last: UpdateCaption sets the window's text, and OnSetText would use the flag up on that
    // instead of on the text the program sets later.
    m_bPageAwaitsName = isUnnamed;
    return 0;
}

void CZynTasksPane::OnDestroy()
{
    // The animation calls back into the pane at each step, so it ends before the things it works
    // on go away.
    m_animation.Stop();
    m_pAnimatedGroup = nullptr;
    KillTimer(ScrollTimer);
    // Hosted windows belong to the application; the pane hides them and leaves their destruction
    // out of its own code.
    for (const auto& group : m_groups)
        HideWindows(group.get());
    CZynTooltipFactory::DeleteToolTip(m_pTaskToolTip);
    if (AfxGetSafeHwnd(m_pTabs.get()))
        m_pTabs->DestroyWindow(); // while it still hears of it: it has tooltips of its own
    m_pTabs.reset();
    m_pToolBar.reset();
    // A posted layout message dies with the window. If the flag stayed set, PostLayout would post
    // nothing for a window made later.
    m_bLayoutPosted = FALSE;
    for (auto& button : m_scrollButtons)
        button.reset();
    CZynDockingControlBar::OnDestroy();
}

// --- Pages, groups and tasks

int CZynTasksPane::AddPage(LPCTSTR name)
{
    m_pages.emplace_back(new CZynTaskPage);
    m_pages.back()->m_pPane = this;
    m_pages.back()->m_strName = name;
    // The first page becomes the active one: the history is then just page 0, at position 0. Later
    // pages leave history and position alone.
    if (m_history.empty()) {
        m_history.push_back(0);
        m_nPosition = 0;
    }
    UpdateNavigationState();
    SyncTabs();
    UpdateCaption();
    // The index of the new page: 0 for a page added before the window is made to a pane without
    // pages, 1 for the first one added after OnCreate has made its own.
    return int(m_pages.size()) - 1;
}

void CZynTasksPane::SetPageName(int page, LPCTSTR name)
{
    if (page < 0 || page >= GetPageCount())
        return;
    m_pages[page]->m_strName = name;
    // A name given on purpose wins over the window's text, which OnSetText would otherwise still
    // copy to page 0.
    if (page == 0)
        m_bPageAwaitsName = FALSE;
    UpdateNavigationState();
    SyncTabs();
    UpdateCaption();
}

// Returns null for a page that does not exist. The group goes to the end of one list shared by the
// pages, and m_pPage tells where it belongs. The icon stays the caller's and has to live as long
// as the group shows it.
CZynTaskGroup* CZynTasksPane::AddGroup(int page, LPCTSTR caption, BOOL special, HICON icon)
{
    if (page < 0 || page >= GetPageCount())
        return nullptr;
    m_groups.emplace_back(new CZynTaskGroup);
    CZynTaskGroup& group = *m_groups.back();
    group.m_pPane = this;
    group.m_pPage = m_pages[page].get();
    group.m_strName = caption;
    group.m_bSpecial = special;
    group.m_hIcon = icon;
    if (icon)
        group.m_sizeIcon = CZynCommonTools::GetIconSize(icon);
    UpdateLayout(TRUE, TRUE);
    return &group;
}

// Shared start of the Add methods. A null group gives null, which they pass on, so the result of a
// failed AddGroup can be handed in. Tasks are held by pointer, so earlier ones keep their address
// when the list grows.
static CZynTaskItem* AddTo(CZynTaskGroup* group, LPCTSTR text, int image)
{
    if (!group)
        return nullptr;
    group->m_tasks.emplace_back(new CZynTaskItem);
    CZynTaskItem* task = group->m_tasks.back().get();
    task->m_pGroup = group;
    task->m_strName = text;
    task->m_nIcon = image;
    return task;
}

CZynTaskItem* CZynTasksPane::AddTask(CZynTaskGroup* group, LPCTSTR text, int image, UINT command, DWORD_PTR data)
{
    CZynTaskItem* task = AddTo(group, text, image);
    if (!task)
        return nullptr;
    task->m_nCommand = command;
    task->m_dwData = data;
    // The command has to be set by now, because the tooltip id is taken from it unless a derived
    // pane chooses another. The tool starts with an empty rectangle, and UpdateToolTipRects gives
    // it a place once the task has one.
    if (AfxGetSafeHwnd(m_pTaskToolTip) && GetTaskToolTipId(task))
        m_pTaskToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, CRect(0, 0, 0, 0), GetTaskToolTipId(task));
    // Gives the focus back when a program rebuilds a group. If the task at index 2 had it before
    // RemoveAllTasks, m_nAwaitedTask is 2, and the third entry added makes size - 1 equal 2 and
    // takes the focus. Labels, separators and windows count as entries, but just this method
    // checks for the match.
    if (group == m_pFocusedGroup && int(group->m_tasks.size()) - 1 == m_nAwaitedTask) {
        m_pFocusedTask = task;
        m_pFocusedGroup = nullptr;
        m_nAwaitedTask = -1;
    }
    PostLayout();
    return task;
}

// The command stays 0, which marks a label: OnClickTask sends nothing for it, and by default it
// has no tooltip.
CZynTaskItem* CZynTasksPane::AddLabel(CZynTaskGroup* group, LPCTSTR text, int image, BOOL bold)
{
    CZynTaskItem* task = AddTo(group, text, image);
    if (task) {
        task->m_bBold = bold;
        PostLayout();
    }
    return task;
}

CZynTaskItem* CZynTasksPane::AddSeparator(CZynTaskGroup* group)
{
    CZynTaskItem* task = AddTo(group, u"", -1);
    if (task) {
        task->m_bSeparator = TRUE;
        PostLayout();
    }
    return task;
}

// The pane keeps the handle without owning the window. The height is in pixels at the pane's
// present resolution and is scaled when that changes.
CZynTaskItem* CZynTasksPane::AddWindow(CZynTaskGroup* group, HWND window, int height, int width, int align)
{
    CZynTaskItem* task = AddTo(group, u"", -1);
    if (task) {
        task->m_hWnd = window;
        task->m_nWndHeight = height;
        task->m_nWndWidth = width;
        task->m_nWndAlign = align;
        PostLayout();
    }
    return task;
}

void CZynTasksPane::AddRecentFiles(CZynTaskGroup* group, CRecentFileList& files, int maximum)
{
    // The command follows the place in the file list, not the count of tasks added. If entry 0 is
    // skipped, the first task gets ID_FILE_MRU_FILE1 + 1 and still stands for files[1]; maximum
    // limits what is added, not what is looked at.
    for (int i = 0, added = 0; i < files.GetSize() && added < maximum; ++i) {
        CString title;
        if (!GetRecentFileTitle(files, i, title))
            continue;
        title.Replace(u"&", u"&&"); // it marks no key
        // The task shows the title alone, so the tooltip carries the whole entry and tells files
        // of the same name apart.
        if (CZynTaskItem* task = AddTask(group, title, -1, ID_FILE_MRU_FILE1 + i))
            task->m_strToolTip = files[i];
        ++added;
    }
}

BOOL CZynTasksPane::GetRecentFileTitle(CRecentFileList& files, int index, CString& title) const
{
    WCHAR text[MAX_PATH];
    // GetFileTitleW returns 0 on success, a negative number for an invalid name and a positive one
    // when the buffer is too small; the last two both leave the file out.
    if (files[index].IsEmpty() || ::GetFileTitleW(files[index], text, MAX_PATH) != 0)
        return FALSE;
    title = text;
    return TRUE;
}

// Cuts the pane's ties to a task that is about to go. It has to run while the task is still in its
// group, as its index is looked up there.
void CZynTasksPane::ForgetTask(const CZynTaskItem* task)
{
    // GetTaskLocation writes the index straight into m_nAwaitedTask; the group's number is not
    // needed. The focus then rests on the group until AddTask fills that place again.
    if (int group; task == m_pFocusedTask && GetTaskLocation(task, group, m_nAwaitedTask)) {
        m_pFocusedGroup = task->m_pGroup;
        m_pFocusedTask = nullptr;
    }
    if (::IsWindow(task->m_hWnd))
        ::ShowWindow(task->m_hWnd, SW_HIDE);
    if (AfxGetSafeHwnd(m_pTaskToolTip) && GetTaskToolTipId(task))
        m_pTaskToolTip->DelTool(this, GetTaskToolTipId(task));
}

void CZynTasksPane::ForgetGroup(const CZynTaskGroup* group)
{
    for (const auto& task : group->m_tasks)
        ForgetTask(task.get());
    // m_pAnimatedGroup is a plain pointer, so it has to be dropped before the group is released,
    // and no further step may come for it.
    if (m_pAnimatedGroup == group) {
        m_animation.Stop();
        m_pAnimatedGroup = nullptr;
        m_nAnimatedHeight = 0;
    }
}

void CZynTasksPane::RemoveTask(CZynTaskItem* task)
{
    if (!task || !task->m_pGroup)
        return;
    ForgetTask(task);
    // The list owns the task, so the caller's pointer must not be used after this.
    std::erase_if(task->m_pGroup->m_tasks, [task](const auto& each) { return each.get() == task; });
    UpdateLayout(TRUE, TRUE);
}

// Empties the group but keeps it, along with its caption and collapsed state. Each index noted by
// ForgetTask is the original one, because the list is cleared only after the loop.
void CZynTasksPane::RemoveAllTasks(CZynTaskGroup* group)
{
    if (!group)
        return;
    for (const auto& task : group->m_tasks)
        ForgetTask(task.get());
    group->m_tasks.clear();
    UpdateLayout(TRUE, TRUE);
}

void CZynTasksPane::RemoveGroup(CZynTaskGroup* group)
{
    if (!group)
        return;
    ForgetGroup(group);
    // Has to come before the erase, which may delete the group; a group that is still held
    // elsewhere then knows that it has no pane.
    group->m_pPane = nullptr;
    std::erase_if(m_groups, [group](const auto& each) { return each.get() == group; });
    UpdateLayout(TRUE, TRUE);
}

BOOL CZynTasksPane::SetImages(UINT resourceId, int width, COLORREF transparentColor)
{
    // The arguments are kept so that LoadImages can start again from the resource when theme or
    // resolution changes.
    m_nImages = resourceId;
    m_nImageWidth = width;
    m_clrImagesTransparent = transparentColor;
    return LoadImages();
}

// Some themes have dark panes beside light toolbars.
static BOOL IsGroundDark(CWnd* pane)
{
    // Lets the theme paint a small sample and reads its middle pixel, as the ground may be a
    // gradient or picture rather than one known colour. It counts as dark when white stands out
    // from it more than black. If the sample can't be made, the answer is FALSE and the pictures
    // stay as they are.
    CClientDC window(pane);
    CDC memory;
    CBitmap bitmap;
    if (!memory.CreateCompatibleDC(&window) || !bitmap.CreateCompatibleBitmap(&window, 9, 9))
        return FALSE;
    CBitmap* before = memory.SelectObject(&bitmap);
    Theme().FillTasksPaneBackground(&memory, CRect(0, 0, 9, 9));
    const COLORREF ground = memory.GetPixel(4, 4);
    // The bitmap is destroyed before the DC, and GDI does not delete a bitmap that is still
    // selected.
    memory.SelectObject(before);
    return GetContrast(ground, RGB(255, 255, 255)) > GetContrast(ground, RGB(0, 0, 0));
}

BOOL CZynTasksPane::LoadImages()
{
    CZynImageStrip strip;
    strip.m_sizeImage = CSize(m_nImageWidth, m_nImageWidth);
    strip.m_clrTransparent = m_clrImagesTransparent;
    strip.m_nThemeKind = CZynToolBar::GetImages().m_images.m_nThemeKind; // on dark themes they look as on toolbars
    // The old pictures go first, so after a failed load the pane has none and an icon size of 0,
    // not pictures of the former theme.
    m_disabledImages.reset();
    m_images.DeleteImageList();
    m_sizeIcon = CSize(0, 0);
    if (!strip.Load(m_nImages))
        return FALSE;
    if (strip.m_nThemeKind != 0 && !strip.IsDarkLook(TRUE) && IsGroundDark(this))
        strip.InvertLightness();
    strip.Scale(CZynCommonTools::GetDpiScale(this), FALSE);
    if (!strip.ExportToImageList(m_images))
        return FALSE;
    // Taken after scaling, so it is the size as drawn and not the width given to SetImages.
    m_sizeIcon = strip.GetImageSize();
    m_disabledImages = std::make_unique<CImageList>();
    // The strip itself is turned grey, so the coloured list had to be exported before. If this
    // fails there is just no disabled list, and the load still counts as done.
    if (!strip.ConvertToGrayScale() || !strip.ExportToImageList(*m_disabledImages))
        m_disabledImages.reset();
    UpdateLayout(TRUE, TRUE);
    return TRUE;
}

CZynTaskGroup* CZynTasksPane::GetGroup(int index) const
{
    return index >= 0 && index < int(m_groups.size()) ? m_groups[index].get() : nullptr;
}

// Compares addresses without reading the group, and sets index to -1 if it is not in the list.
BOOL CZynTasksPane::GetGroupLocation(const CZynTaskGroup* group, int& index) const
{
    const auto found = std::ranges::find(m_groups, group, [](const auto& each) { return each.get(); });
    index = found == m_groups.end() ? -1 : int(found - m_groups.begin());
    return index >= 0;
}

CZynTaskItem* CZynTasksPane::GetTask(int group, int task) const
{
    const CZynTaskGroup* owner = GetGroup(group);
    return owner && task >= 0 && task < int(owner->m_tasks.size()) ? owner->m_tasks[task].get() : nullptr;
}

// On FALSE the index means nothing: it is untouched for a null task or an unlisted group, and
// equals the number of tasks if the group does not hold the task.
BOOL CZynTasksPane::GetTaskLocation(const CZynTaskItem* task, int& group, int& index) const
{
    if (!task || !GetGroupLocation(task->m_pGroup, group))
        return FALSE;
    const auto& tasks = task->m_pGroup->m_tasks;
    index = int(std::ranges::find(tasks, task, [](const auto& each) { return each.get(); }) - tasks.begin());
    return index < int(tasks.size());
}

BOOL CZynTasksPane::GetTaskLocation(HWND window, int& group, int& task) const
{
    for (const auto& owner : m_groups)
        for (const auto& each : owner->m_tasks)
            if (window && each->m_hWnd == window)
                return GetTaskLocation(each.get(), group, task);
    return FALSE;
}

// Looks through the groups of all pages and takes the first match. Tasks that have no tooltip
// share the id 0, so it is no use as a key.
CZynTaskItem* CZynTasksPane::FindTaskByToolTipId(UINT id) const
{
    for (const auto& group : m_groups)
        for (const auto& task : group->m_tasks)
            if (GetTaskToolTipId(task.get()) == id)
                return task.get();
    return nullptr;
}

std::vector<CZynTaskGroup*> CZynTasksPane::GetActiveGroups() const
{
    std::vector<CZynTaskGroup*> groups;
    const int active = GetActivePage();
    // Without an active page the first test fails and the list stays empty, and m_pages is not
    // read with a negative index.
    for (const auto& group : m_groups)
        if (active >= 0 && group->m_pPage == m_pages[active].get())
            groups.push_back(group.get());
    return groups;
}

void CZynTasksPane::HideWindows(const CZynTaskGroup* group)
{
    for (const auto& task : group->m_tasks)
        if (::IsWindow(task->m_hWnd))
            ::ShowWindow(task->m_hWnd, SW_HIDE);
}

BOOL CZynTasksPane::IsHostedWindow(HWND window) const
{
    for (const auto& group : m_groups)
        for (const auto& task : group->m_tasks)
            if (IsWithin(task->m_hWnd, window))
                return TRUE;
    return FALSE;
}

// The default for a click. The command is posted, not sent, so it runs after the click has been
// dealt with and may remove the very task that was clicked. The positions and data are there for
// derived panes.
void CZynTasksPane::OnClickTask(int, int, UINT command, DWORD_PTR)
{
    CWnd* owner = GetOwner() ? GetOwner() : GetParent();
    if (command && owner)
        owner->PostMessage(WM_COMMAND, command);
}

// --- Settings

void CZynTasksPane::SetHeader(HWND window)
{
    m_hwndHeader = window;
    UpdateLayout(TRUE, TRUE);
}

void CZynTasksPane::SetFooter(HWND window)
{
    m_hwndFooter = window;
    UpdateLayout(TRUE, TRUE);
}

void CZynTasksPane::EnableScrollButtons(BOOL enable)
{
    m_bScrollAreas = enable;
    m_nOffset = 0;
    UpdateLayout(TRUE, TRUE);
}

LRESULT CZynTasksPane::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    // The base class goes first, as MakeFonts works from m_hFont.
    const LRESULT result = CZynDockingControlBar::OnSetFont(wParam, lParam);
    MakeFonts();
    UpdateLayout(TRUE, TRUE);
    return result;
}

// Makes the three variants of the pane's own font. Without such a font they stay empty, and the
// getters fall back on the common fonts. The old ones are deleted first because a CFont that still
// holds a font can't take another.
void CZynTasksPane::MakeFonts()
{
    for (CFont& font : m_fonts)
        font.DeleteObject();
    LOGFONT look{};
    if (!m_hFont || !::GetObjectW(m_hFont, sizeof look, &look))
        return;
    m_fonts[0].CreateFontIndirect(&look);
    // A copy, so that the underlined font made from look afterwards is not bold as well.
    LOGFONT bold = look;
    bold.lfWeight = FW_BOLD;
    m_fonts[1].CreateFontIndirect(&bold);
    look.lfUnderline = TRUE;
    m_fonts[2].CreateFontIndirect(&look);
}

CFont* CZynTasksPane::GetRegularFont() const
{
    return m_fonts[0].GetSafeHandle() ? const_cast<CFont*>(&m_fonts[0]) : CZynCommonTools::GetRegularFont(this);
}

CFont* CZynTasksPane::GetBoldFont() const
{
    return m_fonts[1].GetSafeHandle() ? const_cast<CFont*>(&m_fonts[1]) : CZynCommonTools::GetBoldFont(this);
}

CFont* CZynTasksPane::GetUnderlineFont() const
{
    return m_fonts[2].GetSafeHandle() ? const_cast<CFont*>(&m_fonts[2]) : CZynCommonTools::GetUnderlineFont(this);
}

// MFC's scroll functions ask this for the control to work on, so calls such as SetScrollInfo on
// the pane reach m_scrollBar and not a scroll bar of the window's frame.
CScrollBar* CZynTasksPane::GetScrollBarCtrl(int bar) const
{
    return bar == SB_VERT && m_scrollBar.GetSafeHwnd() ? const_cast<CZynScrollBar*>(&m_scrollBar)
                                                       : CZynDockingControlBar::GetScrollBarCtrl(bar);
}

// --- Caption

void CZynTasksPane::SetCaption(LPCTSTR text)
{
    m_strCaption = text;
    UpdateCaption();
}

// A pane with one page is called like that.
void CZynTasksPane::UpdateCaption()
{
    if (!GetSafeHwnd() || IsToolBoxStyle() || GetActivePage() < 0)
        return;
    const CString caption = m_strCaption; // the window's text changes it
    const CString page = m_pages[GetActivePage()]->m_strName;
    // With one page "Tools" and the caption "Pane" the title reads "Tools". Once a second page is
    // added, or a navigation toolbar is wanted, it reads "Pane".
    const BOOL isPageNamed = !m_bNavigationToolBar && !NeedsNavigationToolBar() && GetPageCount() == 1;
    SetWindowText(isPageNamed ? page : caption);
    // OnSetText has just stored the shown text. Without this line the page's name would replace
    // the caption, be saved by Serialize and stay in the title when more pages come.
    m_strCaption = caption;
    if (m_pToolBar)
        m_pToolBar->SetPageMenuButtonText(page);
    // A floating pane has its caption drawn by the mini frame, so that is the window whose frame
    // has to be refreshed.
    CWnd* frame = IsFloating() && GetParentMiniFrame(TRUE) ? static_cast<CWnd*>(GetParentMiniFrame(TRUE)) : this;
    ::SetWindowPos(frame->m_hWnd, nullptr, 0, 0, 0, 0,
                   SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
}

LRESULT CZynTasksPane::OnSetText(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = CZynDockingControlBar::OnSetText(wParam, lParam);
    m_strCaption = reinterpret_cast<LPCTSTR>(lParam);
    // The exchange runs before the test for an empty text, so the first text ends the waiting even
    // if it is empty. Later texts change the caption and leave the page's name alone.
    if (std::exchange(m_bPageAwaitsName, FALSE) && !m_strCaption.IsEmpty())
        m_pages.front()->m_strName = m_strCaption; // the pane gets its text after it was made
    return result;
}

void CZynTasksPane::ShowCommandPrompt(UINT command)
{
    // UINT(-1) stands for no command and brings the idle message back to the status bar.
    if (CWnd* owner = GetOwner() ? GetOwner() : GetParent())
        owner->SendMessage(WM_SETMESSAGESTRING, command == UINT(-1) ? AFX_IDS_IDLEMESSAGE : command);
}

// --- Tooltips

void CZynTasksPane::EnableTaskToolTips(BOOL enable, BOOL ownTextsOnly)
{
    m_bToolTips = enable;
    m_bOwnToolTipsOnly = ownTextsOnly;
    if (!GetSafeHwnd())
        return;
    // The tooltip is always built anew, so calling this again with the same flags refreshes it.
    // Tasks with the id 0 get no tool.
    CZynTooltipFactory::DeleteToolTip(m_pTaskToolTip);
    if (!enable || !CZynTooltipFactory::CreateToolTip(m_pTaskToolTip, this, CZynTooltipFactory::Controls))
        return;
    for (const auto& group : m_groups)
        for (const auto& task : group->m_tasks)
            if (const UINT id = GetTaskToolTipId(task.get()))
                m_pTaskToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, task->m_rect, id);
}

void CZynTasksPane::UpdateToolTipRects()
{
    if (!AfxGetSafeHwnd(m_pTaskToolTip))
        return;
    const int active = GetActivePage();
    for (const auto& group : m_groups) {
        for (const auto& task : group->m_tasks) {
            const UINT id = GetTaskToolTipId(task.get());
            if (!id)
                continue;
            // The rectangle stays empty for tasks of other pages and for hosted windows, so their
            // tools never answer. For the rest it is cut to the visible area: a task from 90 to
            // 110 in an area that ends at 100 answers from 90 to 100.
            CRect rect(0, 0, 0, 0);
            if (active >= 0 && group->m_pPage == m_pages[active].get() && !task->m_hWnd)
                rect.IntersectRect(task->m_rect, m_rectTasks);
            m_pTaskToolTip->SetToolRect(this, id, rect);
        }
    }
}

BOOL CZynTasksPane::OnNeedTipText(UINT id, NMHDR* header, LRESULT* result)
{
    // Requests from other tooltips, such as those of child controls, are the base class's
    // business.
    if (!AfxGetSafeHwnd(m_pTaskToolTip) || header->hwndFrom != m_pTaskToolTip->m_hWnd)
        return CZynDockingControlBar::OnNeedTipText(id, header, result);
    static CString text; // the tooltip reads it after this call
    CString description;
    text.Empty();
    if (const CZynTaskItem* task = FindTaskByToolTipId(UINT(header->idFrom))) {
        text = task->m_strToolTip;
        description = task->m_strDescription;
    }
    if (text.IsEmpty()) {
        // Without a text of its own the task uses the string resource of its command. If that is
        // ruled out or missing, the request counts as handled and the tip stays without text.
        if (m_bOwnToolTipsOnly || !text.LoadString(UINT(header->idFrom)))
            return TRUE;
        // MFC command strings hold the prompt, a line break and the short tip. "Opens a
        // file\nOpen" gives the description "Opens a file" and the text "Open"; a string without a
        // break is the text as a whole.
        if (const int end = text.Find(u'\n'); end >= 0) {
            description = text.Left(end);
            text = text.Mid(end + 1);
        }
    }
    GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::TaskItem);
    GetUILanguageManager()->TranslateString(description, CZynUILanguageManager::MessageString);
    if (auto* tip = DYNAMIC_DOWNCAST(CZynToolTipCtrl, m_pTaskToolTip))
        tip->SetDescription(description);
    reinterpret_cast<NMTTDISPINFO*>(header)->lpszText = const_cast<LPTSTR>(LPCTSTR(text));
    return TRUE;
}

// Translates a copy. m_strName keeps the text as the program gave it, so a change of language
// starts from the original again.
CString CZynTaskGroup::GetShownName() const
{
    CString name = m_strName;
    GetUILanguageManager()->TranslateString(name, CZynUILanguageManager::TaskGroup);
    return name;
}

CString CZynTaskItem::GetShownName() const
{
    CString name = m_strName;
    GetUILanguageManager()->TranslateString(name, CZynUILanguageManager::TaskItem);
    return name;
}

LRESULT CZynTasksPane::OnUpdateToolTips(WPARAM wParam, LPARAM lParam)
{
    // wParam is a set of bits for kinds of tooltips; the pane's own is rebuilt only if its kind is
    // among them.
    if (m_bToolTips && (wParam & CZynTooltipFactory::Controls))
        EnableTaskToolTips(TRUE, m_bOwnToolTipsOnly);
    return CZynDockingControlBar::OnUpdateToolTips(wParam, lParam);
}

// --- What changes around it

void CZynTasksPane::OnSize(UINT type, int cx, int cy)
{
    CZynDockingControlBar::OnSize(type, cx, cy);
    UpdateLayout(TRUE, TRUE);
}

void CZynTasksPane::OnSettingChange(UINT flags, LPCTSTR section)
{
    CZynDockingControlBar::OnSettingChange(flags, section);
    UpdateLayout(TRUE, TRUE);
}

void CZynTasksPane::PostLayout()
{
    // Ten AddTask calls in a row post one message. The window is tested first, so that the flag is
    // not set when nothing could be posted.
    if (GetSafeHwnd() && !std::exchange(m_bLayoutPosted, TRUE))
        PostMessage(PostedLayout);
}

LRESULT CZynTasksPane::OnPostedLayout(WPARAM, LPARAM)
{
    // Cleared before the layout, so that a change made during it can post another one.
    m_bLayoutPosted = FALSE;
    LayOutPosted();
    return 0;
}

LRESULT CZynTasksPane::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    CZynDockingControlBar::OnChangeVisualManager(wParam, lParam);
    // Hosted windows are the application's and may be gone already, hence the test before each
    // message.
    for (const auto& group : m_groups)
        for (const auto& task : group->m_tasks)
            if (::IsWindow(task->m_hWnd))
                ::SendMessageW(task->m_hWnd, ZYLM_CHANGEVISUALMANAGER, wParam, lParam);
    if (m_bMonochromeImages)
        LoadNavigationImages();
    // Whether the pictures are inverted depends on the theme's kind and on its ground, so they are
    // loaded from the resource again.
    if (m_nImages)
        LoadImages();
    UpdateLayout(TRUE, TRUE);
    if (m_pToolBar)
        m_pToolBar->LayoutButtons(); // they have another padding
    return 0;
}

LRESULT CZynTasksPane::OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam)
{
    CZynDockingControlBar::OnDpiChangedAfterParent(wParam, lParam);
    const UINT dpi = CZynCommonTools::GetDpiForWindow(this);
    // Scales the heights given to AddWindow: 60 pixels at 96 dpi become MulDiv(60, 144, 96) = 90
    // at 144. Exchanging m_nDpi first means that a repeated message at the same resolution changes
    // nothing.
    if (const UINT before = std::exchange(m_nDpi, dpi); before != dpi)
        for (const auto& group : m_groups)
            for (const auto& task : group->m_tasks)
                task->m_nWndHeight = MulDiv(task->m_nWndHeight, int(dpi), int(before));
    if (m_nImages)
        LoadImages();
    // Windows sends this message from parent to child, so hosted windows have yet to get theirs.
    // The posted layout runs after they have adapted.
    PostLayout();
    return 0;
}

LRESULT CZynTasksPane::OnChangeLanguage(WPARAM wParam, LPARAM lParam)
{
    OnRedrawFrame(wParam, lParam); // with the caption
    SyncTabs();
    if (m_pToolBar)
        m_pToolBar->Fill();
    UpdateLayout(TRUE, TRUE);
    return 0;
}

int CZynTasksPane::GetDockingMode() const
{
    // Replaces any mode that contains the outline bit by immediate docking and passes other modes
    // on unchanged.
    const int mode = CZynDockingControlBar::GetDockingMode();
    return mode & ZYN_DOCKING_OUTLINE ? int(ZYN_DOCKING_IMMEDIATE) : mode;
}

CZynMiniFrameWnd* CZynTasksPane::CreateDefaultMiniFrame(CRect rect)
{
    // Chosen before the base class makes the frame, and anew each time, because the bar's style
    // may have changed since it last floated.
    m_pMiniFrameClass = GetBarStyle() & CBRS_FLOAT_MULTI ? RUNTIME_CLASS(CZynMultiMiniFrameWnd)
                                                         : RUNTIME_CLASS(CZynTaskPaneMiniFrameWnd);
    return CZynDockingControlBar::CreateDefaultMiniFrame(rect);
}

// --- State

static constexpr LPCTSTR StateSection = u"ZynTasksPanes", StateName = u"ZynTasksPane", StateValue = u"Settings";

BOOL CZynTasksPane::SaveState(LPCTSTR profileName, int index, UINT id)
{
    BOOL isSaved;
    {
        CZynRegistryHolder holder;
        CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
        isSaved = registry.CreateKey(GetStateKey(StateSection, StateName, profileName, index, id)) &&
                  registry.Write(StateValue, *this);
    }
    // The base class is called first, so its part is saved even if the pane's own part failed; the
    // result is TRUE only if both worked.
    return CZynDockingControlBar::SaveState(profileName, index, id) && isSaved;
}

BOOL CZynTasksPane::LoadState(LPCTSTR profileName, int index, UINT id)
{
    {
        CZynRegistryHolder holder;
        CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
        // With nothing stored the pane keeps what it has, and the base class does not load its
        // part either.
        if (!registry.Open(GetStateKey(StateSection, StateName, profileName, index, id)) ||
            !registry.ValueExists(StateValue))
            return FALSE;
        registry.Read(StateValue, *this); // what is damaged leaves the pane as it is
    }
    return CZynDockingControlBar::LoadState(profileName, index, id);
}

void CZynTasksPane::Serialize(CArchive& archive)
{
    CZynDockingControlBar::Serialize(archive);
    // This table is the stored format, used for writing and reading alike. Moving, adding or
    // removing an entry would shift what is read from data saved before. Task height and task
    // spacing are not stored.
    int* const metrics[] = {&m_nVertMargin,         &m_nHorzMargin,        &m_nGroupSpacing,
                            &m_nGroupCaptionHeight, &m_nCaptionHorzOffset, &m_nCaptionVertOffset,
                            &m_nTaskHorzOffset,     &m_nIconGap,           &m_nGroupInset};
    CStringArray names;
    if (archive.IsStoring()) {
        for (const int* metric : metrics)
            archive << *metric;
        archive << GetActivePage();
        for (const auto& page : m_pages)
            names.Add(page->m_strName);
        names.Serialize(archive);
        archive << m_strCaption;
        return;
    }
    // Without a workspace the data counts as the newest, so the caption is expected in it too.
    const int version = GetWorkspace() ? GetWorkspace()->GetDataVersion() : INT_MAX;
    // For these versions just the base class's part is read, and the pane's own settings stay as
    // they are.
    if (version <= 0x6020F || version == 0x70000)
        return;
    // All or nothing: what is cut off leaves the pane as it is.
    int values[std::size(metrics)], page = 0;
    // CArchive throws when the data ends early, so everything is read into locals first and the
    // members are set only after the last read.
    for (int& value : values)
        archive >> value;
    archive >> page;
    names.Serialize(archive);
    CString caption = m_strCaption;
    // Data up to this version holds no caption; the present one is then kept.
    if (version > 0x604FF)
        archive >> caption;
    // -1 means the theme's value, so it is the lowest one allowed. A stored -7 becomes -1, and
    // 5000 becomes 1000.
    for (size_t i = 0; i < std::size(metrics); ++i)
        *metrics[i] = std::clamp(values[i], -1, 1000);
    // Pages are made by the program and not by the stored state. If their number has changed, the
    // stored names can't be matched to them and are dropped.
    if (names.GetSize() == GetPageCount())
        for (int i = 0; i < GetPageCount(); ++i)
            m_pages[i]->m_strName = names[i];
    // A stored page 3 in a pane that now has two pages leads to page 0.
    SetActivePage(page >= 0 && page < GetPageCount() ? page : 0);
    m_nOffset = 0;
    // Has to be set before UpdateCaption, which puts it or the page's name into the title.
    m_strCaption = caption;
    UpdateNavigationState();
    SyncTabs();
    UpdateCaption();
    UpdateLayout(TRUE, TRUE);
}
