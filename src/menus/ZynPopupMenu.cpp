/*
 * Runs one popup menu window and its place in the chain of open menus. Create makes the window,
 * whose OnCreate builds a menu bar inside it and has InitMenuBar fill it, make it active and lay
 * it out. A menu finds its parent through the button or ribbon element that it hangs from, while
 * the static m_pActiveMenu names the menu that TranslateInput hands keys to. CloseMenu passes that
 * role back before the window goes, and OnDestroy cuts the links. Since many calls here can close
 * the menu, methods hold a KeepAlive and test m_hWnd again.
 */
#include "menus/ZynPopupMenu.h"

#include "app/ZynUserToolsManager.h"
#include "bars/toolbars/MenuKeys.h"
#include "core/KeyAsShown.h"
#include "core/MenuSounds.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynDialogSupport.h"
#include "dialogs/customize/ZynMenuPage.h"
#include "drawing/ZynGlyphImages.h"
#include "frames/ZynDropShadowWnd.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/HighlightWords.h"
#include "menus/OpensMenu.h"
#include "menus/ZynMenuCache.h"
#include "platform/user/CaretComposition.h"
#include "ribbon/ZynRibbonFloaty.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynPopupMenu, CMiniFrameWnd, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynPopupMenu, CMiniFrameWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_CLOSE()
ON_WM_SIZE()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_MOUSEACTIVATE()
ON_WM_KEYDOWN()
ON_WM_TIMER()
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_SETCURSOR()
ON_WM_VSCROLL()
ON_WM_MOUSEWHEEL()
ON_WM_NCHITTEST()
ON_WM_NCLBUTTONDOWN()
ON_WM_WINDOWPOSCHANGED()
ON_WM_ACTIVATEAPP()
ON_REGISTERED_MESSAGE(ZYLM_ON_ERASE_COMPACT_SCROLLBAR, &CZynPopupMenu::OnEraseScrollBar)
ON_REGISTERED_MESSAGE(ZYLM_GET_ROUNDED_CORNERS_BORDER_COLOR, &CZynPopupMenu::OnGetBorderColor)
END_MESSAGE_MAP()

CZynPopupMenu::CZynPopupMenu()
{
    // Remote sessions get no animation. A shadow needs more than 256 colours and is left out while
    // menus are being customized.
    if (SystemInfo().m_bRemoteSession)
        m_nAnimationType = NoAnimation;
    if (m_bShadows && !CZynToolBar::m_bCustomizeMode && SystemInfo().m_nBitsPerPixel > 8)
        m_nShadow = Theme().m_nMenuShadowDepth;
}

CZynPopupMenu::CZynPopupMenu(CObject* customizationOwner, LPCTSTR caption) : CZynPopupMenu()
{
    // With an owner set, Create gives the window a caption and a system menu.
    m_pCustomizationOwner = customizationOwner;
    m_strCustomizationCaption = caption;
}

CZynPopupMenu::~CZynPopupMenu()
{
    // The static pointer must not outlive the object. The handle is destroyed only if it belongs
    // to this menu and is still a menu.
    if (m_pActiveMenu == this)
        m_pActiveMenu = nullptr;
    if (m_bOwnsMenu && IsMenu(m_hMenu))
        DestroyMenu(m_hMenu);
}

static CZynDialogSupport* GetDialogIn(HWND menu)
{
    CZynDialogSupport* dialog = nullptr;
    // Stops at the first child window that has dialog support. Null means that this is an ordinary
    // menu.
    for (HWND child = ::GetWindow(menu, GW_CHILD); child && !dialog; child = ::GetWindow(child, GW_HWNDNEXT))
        dialog = CZynCommonTools::GetDialogSupport(CWnd::FromHandlePermanent(child));
    return dialog;
}

LRESULT CZynPopupMenu::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Handling a message can end in closing the menu; the object has to last until the call
    // returns.
    KeepAlive keep(this);
    if (message == WM_DPICHANGED && !CZynToolBar::m_bCustomizeMode && !InCommand()) {
        m_bClosing |= m_bTracking; // it was measured for the old resolution
        // Posted rather than sent, so that the present message is finished before the window goes.
        PostMessage(WM_CLOSE);
    }
    // Windows uses the lowest four bits of a system command itself, so they are masked off before
    // comparing.
    if (message == WM_SYSCOMMAND && (wParam & 0xFFF0) == SC_KEYMENU && GetDialogIn(m_hWnd))
        return 0; // a letter with Alt that the dialog doesn't know would give the frame the focus
    return CMiniFrameWnd::WindowProc(message, wParam, lParam);
}

void CZynPopupMenu::PostNcDestroy()
{
    KeepAlive keep(this);
    // The base class would delete the object here, while callers further up may still be using it
    // under a KeepAlive. So it is only marked as gone.
    m_bGone = TRUE;
}

// --- Making it

// The menu with a dialog in which the control stands.
static CZynPopupMenu* GetDialogAround(const CWnd* control)
{
    CZynPopupMenu* active = CZynPopupMenu::GetActiveMenu();
    const BOOL isAround = active && (active == control || CZynCommonTools::IsInActivePopupMenu(control));
    return isAround && GetDialogIn(active->m_hWnd) ? active : nullptr;
}

// Returns FALSE also when the menu was closed while it was being made, so the caller must not rely
// on its window then.
BOOL CZynPopupMenu::Create(CWnd* window, int x, int y, HMENU menu, BOOL locked, BOOL ownMessage)
{
    KeepAlive keep(this);
    PlayMenuSound(MenuSoundPopup);
    m_hMenu = menu;
    // Both coordinates at -1 ask for a default place: 5 pixels inside the window's client area, or
    // the corner of the screen without a window.
    if (x == -1 && y == -1) {
        CPoint point(0, 0);
        if (AfxGetSafeHwnd(window)) {
            point = CPoint(5, 5);
            window->ClientToScreen(&point);
        }
        x = point.x, y = point.y;
    }
    m_ptLocation = m_ptInitialLocation = CPoint(x, y);

    CZynPopupMenu* parentMenu = GetParentPopupMenu();
    DWORD parentExStyle = parentMenu ? parentMenu->GetExStyle() : AfxGetSafeHwnd(window) ? window->GetExStyle() : 0;
    // A field of a mirrored dialog isn't mirrored itself, only its text begins at the right.
    if (const CWnd* host = !parentMenu && parentExStyle & WS_EX_RTLREADING ? window->GetParent() : nullptr)
        parentExStyle |= host->GetExStyle() & WS_EX_LAYOUTRTL;
    if (parentExStyle & (WS_EX_LAYOUTRTL | WS_EX_RTLREADING))
        m_bNoAnimation = TRUE;
    // Settled before the window exists, because OnCreate reads m_bAnimationFinished to decide
    // whether the bar is visible at once.
    const int animation = m_bNoAnimation || CZynToolBar::m_bCustomizeMode ? int(NoAnimation) : GetEffectiveAnimation();
    m_bAnimationFinished = animation == NoAnimation;

    if (parentMenu) {
        m_bTracking = parentMenu->m_bTracking;
        m_hwndMessage = parentMenu->m_hwndMessage;
        m_bFlipped = parentMenu->m_bFlipped;
        parentMenu->RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ALLCHILDREN); // this one's shadow falls on it
    }
    // Comes after the values taken from the parent menu, so that a window given for this menu
    // replaces the inherited one.
    if (ownMessage)
        m_hwndMessage = AfxGetSafeHwnd(window);
    m_hwndDialog = AfxGetSafeHwnd(GetDialogAround(window));

    DWORD exStyle = 0;
    if (SystemInfo().m_bRTL || (parentExStyle & WS_EX_LAYOUTRTL))
        exStyle |= WS_EX_LAYOUTRTL;
    if (m_bTopmost && !CZynToolBar::m_bCustomizeMode)
        exStyle |= WS_EX_TOPMOST;
    // The frame looks active while a field in here has the focus.
    const DWORD style = WS_POPUP | (m_pCustomizationOwner ? WS_CAPTION | WS_SYSMENU : MFS_SYNCACTIVE);
    // The popup belongs to the owner of the window that opens it, and to that window itself if it
    // has no owner.
    CWnd* parent = AfxGetSafeHwnd(window) ? window->GetOwner() : nullptr;
    if (!parent)
        parent = window;
    LPCTSTR runtimeClass = AfxRegisterWndClass(CS_SAVEBITS, LoadCursorW(nullptr, IDC_ARROW), HBRUSH(COLOR_BTNFACE + 1));
    // Created without any size at its location; the layout in InitMenuBar, reached through
    // OnCreate, gives it one. The handle is tested as well, as the menu can be closed meanwhile.
    if (!CMiniFrameWnd::CreateEx(exStyle, runtimeClass, m_strCustomizationCaption, style, CRect(x, y, x, y), parent) ||
        !m_hWnd)
        return FALSE;

    // Possible only now that the size is known. A menu 200 wide asked for at 500 starts at 500 -
    // 199 = 301, so that its last pixel lies on 500.
    if (m_bRightAlign) {
        m_ptLocation.x -= m_sizeFinal.cx - 1;
        RecalcLayout();
    }
    if (animation != NoAnimation)
        StartAnimation(animation);
    CheckShadowInsideParent(FALSE);
    // The steps before this can end the menu, so the handle is tested before the window is shown.
    if (!m_hWnd)
        return FALSE;
    // Shown without activation, which leaves the focus where it was.
    SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
    if (m_hWnd && CZynToolBar::m_bCustomizeMode)
        GetMenuBar()->UpdateWindow();
    return m_hWnd != nullptr;
}

int CZynPopupMenu::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CMiniFrameWnd::OnCreate(createStruct) == -1)
        return -1;
    CZynDpiContextScope scope(this);
    m_nScrollButtonHeight = CZynGlyphImages::GetSize().cy + 2 * GetBorderSize();

    CZynPopupMenuBar* bar = GetMenuBar();
    bar->m_bTrackingMenu = m_bTracking;
    if (m_pParentButton && m_pParentButton->m_bPaletteMode) {
        bar->m_bPaletteMode = bar->m_bNoImageColumn = TRUE;
        bar->m_nPaletteRows = m_pParentButton->m_nPaletteRows;
    }
    DWORD style =
        WS_CHILD | CBRS_ALIGN_TOP | CBRS_BORDER_BOTTOM | CBRS_HIDE_INPLACE | CBRS_GRIPPER | CBRS_TOOLTIPS | CBRS_FLYBY;
    // With an animation ahead, the bar starts out hidden.
    if (m_bAnimationFinished)
        style |= WS_VISIBLE;
    if (!bar->Create(this, style, 1))
        return -1;

    // When the system shapes the corners, the library's own shadow is switched off and the items
    // get an inner margin.
    if (SystemInfo().SetWindowCornerType(m_hWnd, GetCornerType())) {
        m_nShadow = 0;
        m_bSystemCorners = TRUE;
        bar->m_nInnerMargin = CZynCommonTools::ScaleByDpi(4, this);
    }
    // The parent's limit is taken over before it is handed to the bar below.
    if (CZynPopupMenu* parentMenu = GetParentPopupMenu())
        m_nMaxWidth = parentMenu->m_nMaxWidth;
    bar->m_nMaxWidth = m_nMaxWidth;
    // The bar's own minimum is never lowered; without one for this menu the comparison is with -1.
    bar->m_nMinWidth = std::max(bar->m_nMinWidth, m_nMinWidth > 0 ? m_nMinWidth : -1);
    bar->SetOwner(GetParent());
    // Menus of the ribbon and floating ones get their shadow as a separate window. The depth is
    // set to 0 afterwards, so that a second shadow isn't drawn; for this the block must follow the
    // corners, which may have cancelled the shadow.
    if (m_nShadow && (m_pRibbonElement || IsFloaty())) {
        m_pShadowWnd = std::make_unique<CZynDropShadowWnd>(this);
        m_pShadowWnd->m_nDepth = std::abs(m_nShadow);
        m_pShadowWnd->Create();
        m_nShadow = 0;
    }
    // A result of -1 makes Windows destroy the window and the creation in Create fail.
    return InitMenuBar() ? 0 : -1;
}

int CZynPopupMenu::GetCornerType() const
{
    return SystemInfo().m_nMenuCornerType;
}

BOOL CZynPopupMenu::InitMenuBar()
{
    CZynPopupMenuBar* bar = GetMenuBar();
    const BOOL customize = CZynToolBar::m_bCustomizeMode;
    // Only a menu without a parent button may come from the cache; if it isn't there, it is
    // imported like the others.
    if (m_hMenu && (m_pParentButton || !GetMenuCache().LoadMenuBar(m_hMenu, *bar))) {
        // The short form needs all of these: nobody has asked for every command, the feature is
        // on, the button hides rare commands, and there are records of use to choose by.
        const BOOL showAll =
            m_bShowAllCommands || !m_bRecentlyUsedMenus || !IsRecentlyUsedOnly() || !CZynToolBar::HasCommandUsage();
        if (!bar->ImportFromMenu(m_hMenu, showAll))
            return FALSE;
        // If the short form leaves no item at all, everything is imported, rather than showing an
        // empty menu.
        if (bar->GetCount() == 0 && !bar->m_bAllShown && !bar->ImportFromMenu(m_hMenu, TRUE)) // nothing is used often
            return FALSE;
    }
    // While customizing, the placeholders stay. SaveState writes the items back to the button, and
    // the files and tools of the moment would be stored with them.
    if (!customize) {
        InsertRecentFiles();
        InsertUserTools();
    }
    UpdateCommandUI();
    // The library frame may refuse the menu, and activating it may close it; in both cases
    // creation has failed.
    if (!ActivatePopupMenu(GetMenuFrame(), this) || !m_hWnd)
        return FALSE;
    // Follows the activation, which may append the button that shows all commands and so change
    // the height.
    RecalcLayout();
    return TRUE;
}

// The placeholder of recent files becomes the files; without any it goes, and so does a separator that it would leave.
void CZynPopupMenu::InsertRecentFiles()
{
    CZynPopupMenuBar* bar = GetMenuBar();
    int index = 0;
    for (; index < bar->GetCount(); ++index) {
        CZynToolbarButton* button = bar->GetButton(index);
        // The id alone isn't enough, since the first real file has the same one.
        if (button->m_nID == ID_FILE_MRU_FILE1 && button->m_strText == u"Recent File")
            break;
    }
    if (index == bar->GetCount())
        return;
    auto* app = dynamic_cast<CWinApp*>(AfxGetApp());
    CRecentFileList* files = app ? app->m_pRecentFileList : nullptr;

    auto* placeholder = bar->GetButton(index);
    int shown = 0, insert = index;
    if (files) {
        TCHAR folder[MAX_PATH + 1] = {};
        GetCurrentDirectoryW(MAX_PATH, folder);
        CString folderPath(folder);
        CZynCommonTools::AppendBackslash(folderPath);
        for (int i = 0; i < files->GetSize(); ++i) {
            CString name, text;
            // Entries without a name are skipped. Files in the current folder can be shown without
            // their path, for which the folder needs its closing backslash.
            if (!files->GetDisplayName(name, i, folderPath, folderPath.GetLength()) || name.IsEmpty())
                continue;
            // Doubled, so that an ampersand in a file name is shown and doesn't mark a mnemonic.
            name.Replace(u"&", u"&&");
            ++shown;
            // The first file becomes "&1 name", the tenth "&0 name" as 10 % 10 is 0, and later
            // ones have no digit.
            if (shown <= 10)
                text.Format(u"&%d %s", shown % 10, LPCTSTR(name));
            else
                text = name;
            // The id follows the place in the list, not the digit shown: if the second entry is
            // skipped, the third has the digit 2 but the id of the third. Files go in behind the
            // placeholder, which is still there; with it at 3 they start at 4 and move to 3 when
            // it is removed.
            bar->InsertButton(CZynToolbarMenuButton(UINT(ID_FILE_MRU_FILE1 + i), nullptr, -1, text), ++insert);
        }
    }
    const BOOL separated = index > 0 && bar->GetButton(index - 1)->IsSeparator();
    placeholder->m_nID = 0; // so that nothing else finds it
    bar->RemoveButton(index);
    if (!shown && separated && index < bar->GetCount() && bar->GetButton(index)->IsSeparator())
        bar->RemoveButton(index);
}

// The tools take the place of the command that stands for them, between separators.
void CZynPopupMenu::InsertUserTools()
{
    const CZynUserToolsManager* manager = GetUserToolsManager();
    CZynPopupMenuBar* bar = GetMenuBar();
    int index = manager && manager->m_uiCmdToolsEntry ? bar->CommandToIndex(manager->m_uiCmdToolsEntry) : -1;
    if (index < 0)
        return;
    // Asked before the removal, after which the answer would be lost.
    const BOOL isLast = index == bar->GetCount() - 1;
    // The command may be in the menu several times. The tools go where its first occurrence was,
    // the others only disappear.
    for (int other = index; other >= 0; other = bar->CommandToIndex(manager->m_uiCmdToolsEntry))
        bar->RemoveButton(other);
    index = std::min(index, bar->GetCount()); // a separator above the last item went with it
    int insert = index;
    // Both ends of the menu count as separators, so that none is put at the very top or bottom.
    const auto isSeparator = [=](int at) {
        return at < 0 || at >= bar->GetCount() || bar->GetButton(at)->IsSeparator();
    };
    for (const CZynUserTool* tool : ObjectsOf<CZynUserTool>(manager->GetUserTools())) {
        // True only for the first tool, as the insertion point then moves on. Between items A and
        // B, two tools give A, separator, tool, tool, separator, B.
        if (insert == index && !isSeparator(index - 1))
            bar->InsertSeparator(insert++);
        const int image = GetCmdImage(tool->m_uiCmdId, TRUE);
        bar->InsertButton(CZynToolbarMenuButton(tool->m_uiCmdId, nullptr, image, tool->m_strLabel, image >= 0),
                          insert++);
    }
    if (insert > index && !isLast && !isSeparator(insert))
        bar->InsertSeparator(insert);
    if (insert == index && isSeparator(index - 1) && index < bar->GetCount() && isSeparator(index))
        bar->RemoveButton(index); // without tools, two separators would meet, or one begin the menu
}

void CZynPopupMenu::UpdateCommandUI()
{
    CFrameWnd* frame = GetMenuFrame();
    // With a message window this menu is the target itself, and its OnCmdMsg passes the question
    // on to that window.
    CFrameWnd* target = GetMessageWnd() ? this : frame;
    if (target && !m_bTracking && !IsListMode())
        GetMenuBar()->OnUpdateCmdUI(target, frame && frame->m_bAutoMenuEnable);
}

// --- The chain of menus and the frame

// An open menu has the old fonts and sizes; opened again it fits.
static const CZynRecordListener fontsChanged(CZynRecordListener::FontsChanged, [] {
    if (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu())
        menu->PostMessage(WM_CLOSE);
});

CZynPopupMenu* CZynPopupMenu::GetActiveMenu()
{
    // A menu can still be noted here without having a window; it doesn't count as open.
    return AfxGetSafeHwnd(m_pActiveMenu) ? m_pActiveMenu : nullptr;
}

// A menu hanging from a button in an ordinary toolbar, or from nothing, has no parent and is the
// top of its chain.
CZynPopupMenu* CZynPopupMenu::GetParentPopupMenu() const
{
    if (m_pRibbonElement)
        return AfxGetSafeHwnd(m_pRibbonElement->m_pParentMenu) ? m_pRibbonElement->m_pParentMenu->GetPopupMenu()
                                                               : nullptr;
    auto* bar = m_pParentButton ? DYNAMIC_DOWNCAST(CZynPopupMenuBar, m_pParentButton->m_pWndParent) : nullptr;
    return bar ? bar->GetPopupMenu() : nullptr;
}

CZynToolBar* CZynPopupMenu::GetParentToolBar() const
{
    return m_pParentButton ? DYNAMIC_DOWNCAST(CZynToolBar, m_pParentButton->m_pWndParent) : nullptr;
}

// The rectangle is in screen coordinates. If the result is null, it hasn't been touched.
CWnd* CZynPopupMenu::GetOwnerItemRect(CRect& rect) const
{
    if (CWnd* host = m_pRibbonElement ? m_pRibbonElement->GetParentWnd() : nullptr; AfxGetSafeHwnd(host)) {
        rect = m_pRibbonElement->GetRect();
        host->ClientToScreen(rect);
        return host;
    }
    if (!m_pParentButton || !AfxGetSafeHwnd(m_pParentButton->m_pWndParent))
        return nullptr;
    rect = m_pParentButton->GetRect();
    m_pParentButton->m_pWndParent->ClientToScreen(rect);
    return m_pParentButton->m_pWndParent;
}

CZynPopupMenu* CZynPopupMenu::FindMenuWithCompanionWnd()
{
    const CZynRibbonFloaty* floaty = CZynRibbonFloaty::GetCurrent(); // only the ribbon's mini toolbar accompanies menus
    CZynPopupMenu* menu = floaty && floaty->IsWithContextMenu() ? GetActiveMenu() : nullptr;
    // Climbs to the top of the chain. If the mini toolbar itself is there, no menu is left for it
    // to accompany.
    while (CZynPopupMenu* parent = menu ? menu->GetParentPopupMenu() : nullptr)
        menu = parent;
    return menu == floaty ? nullptr : menu;
}

CFrameWnd* CZynPopupMenu::GetMenuFrame() const
{
    // The frame noted as active comes first, even if the menu's parent belongs to another one.
    if (SystemInfo().m_pActiveFrame)
        return SystemInfo().m_pActiveFrame;
    CWnd* parent = m_hWnd ? GetParent() : nullptr;
    return parent ? parent->GetTopLevelFrame() : nullptr;
}

CZynLibraryFrame* CZynPopupMenu::GetLibraryFrame() const
{
    return CZynLibraryFrame::Of(GetMenuFrame());
}

CWnd* CZynPopupMenu::GetMenuOwner() const
{
    // The menu's own message window comes first, then the frame, and at last the parent, which
    // needs a window here.
    if (CWnd* window = GetMessageWnd())
        return window;
    if (CFrameWnd* frame = GetMenuFrame())
        return frame;
    return m_hWnd ? GetParent() : nullptr;
}

// Dialogs that can show menus must know which one is open.
void CZynPopupMenu::SetDialogActiveMenu(CZynPopupMenu* menu, BOOL open)
{
    // A menu that closes after another has become active must not take that one's entry away.
    if (!open && GetActiveMenu() != menu)
        return;
    // The dialog is looked for from the nearest place to the farthest: the message window, the
    // window's parent, the dialog in a surrounding menu and the main window. The first one found
    // is told.
    CZynDialogSupport* dialog = CZynCommonTools::GetDialogSupport(menu->GetMessageWnd());
    if (!dialog) // that of the control which opened it
        dialog = CZynCommonTools::GetDialogSupport(menu->GetParent());
    if (!dialog)
        dialog = GetDialogIn(menu->m_hwndDialog);
    if (!dialog)
        dialog = CZynCommonTools::GetDialogSupport(AfxGetMainWnd());
    if (dialog)
        dialog->SetActiveMenu(open ? menu : nullptr);
}

// A null menu means that none is active any more. FALSE means that the library frame refused the
// menu, which is then closed as well.
BOOL CZynPopupMenu::ActivatePopupMenu(CFrameWnd* frame, CZynPopupMenu* menu)
{
    KeepAlive keep(menu);
    if (menu)
        SetDialogActiveMenu(menu, TRUE);
    CZynLibraryFrame* libraryFrame = CZynLibraryFrame::Of(frame);
    if (libraryFrame && !libraryFrame->ShowPopupMenu(menu)) {
        // A menu already closing is on its way out, and closing it again would start the same
        // steps twice.
        if (menu && !menu->m_bClosing)
            menu->CloseMenu();
        return FALSE;
    }
    // Set only after the frame has agreed, so a refused menu is never noted as active.
    m_pActiveMenu = menu;
    platform::SetMenuKeysTest(&AreKeysForMenu);
    if (!menu)
        return TRUE;
    CZynPopupMenuBar* bar = menu->GetMenuBar();
    // A menu becomes active again whenever a submenu closes, so the last item is examined to avoid
    // adding the button twice.
    if (menu->m_pParentButton && !bar->m_bAllShown && bar->GetCount() > 0 &&
        !DYNAMIC_DOWNCAST(CZynShowAllButton, bar->GetButton(bar->GetCount() - 1)))
        bar->InsertButton(CZynShowAllButton());
    return TRUE;
}

// --- Its end

void CZynPopupMenu::CloseMenu(BOOL setFocusToBar)
{
    // Does nothing without a window, so a second call does no harm.
    if (!m_hWnd)
        return;
    KeepAlive keep(this);
    // Set before the activation below, where ActivatePopupMenu checks it and so won't call back
    // into this method.
    m_bClosing = TRUE;
    SaveState();
    CFrameWnd* frame = GetMenuFrame();
    if (CZynPopupMenu* parentMenu = GetParentPopupMenu()) {
        // Otherwise OnDestroy would take the parent along. Only this one closes, and the parent is
        // active before the window goes.
        m_bCloseParent = FALSE;
        ActivatePopupMenu(frame, parentMenu);
    } else {
        CZynToolBar* bar = GetParentToolBar();
        ActivatePopupMenu(frame, nullptr);
        SetDialogActiveMenu(this, FALSE);
        if (setFocusToBar && AfxGetSafeHwnd(bar) && (bar->CanFocus() || IsOfClass(bar, "CZynMenuBar")))
            FocusBar(*bar);
    }
    // Tested again, because activation and a change of focus can already have destroyed the
    // window. Sent, so that it is gone on return.
    if (m_hWnd)
        SendMessage(WM_CLOSE);
}

void CZynPopupMenu::OnClose()
{
    DestroyWindow();
}

void CZynPopupMenu::OnDestroy()
{
    const BOOL customize = CZynToolBar::m_bCustomizeMode;
    if (auto* page = DYNAMIC_DOWNCAST(CZynMenuPage, m_pCustomizationOwner))
        page->OnContextMenuClosed();
    StopScrolling();
    KillTimer(TimerAnimation);
    if (m_pShadowWnd && m_pShadowWnd->m_hWnd)
        m_pShadowWnd->DestroyWindow();
    if (m_pTearOffTip) {
        m_pTearOffTip->DestroyWindow();
        // The member is cleared before the object is deleted, so nothing finds the old pointer.
        delete std::exchange(m_pTearOffTip, nullptr);
    }
    // Parent and toolbar are both found through the button or element, whose links are cut further
    // down; they have to be read first.
    CZynPopupMenu* parentMenu = GetParentPopupMenu();
    CZynToolBar* toolBar = GetParentToolBar();
    if (CZynPopupMenuBar* bar = GetMenuBar(); bar->m_nHighlighted >= 0 && !IsListMode() && !customize)
        bar->ShowCommandMessageString(0); // not what the last item says
    // This stays true when the menu goes without CloseMenu, for instance after a command was
    // chosen. A floating parent stays open.
    const BOOL closesParent = parentMenu && m_bCloseParent && !customize && !parentMenu->IsFloaty();
    // The handle is kept in place of the pointer, as the parent may be destroyed before the end of
    // this method.
    const HWND parentWindow = AfxGetSafeHwnd(parentMenu);

    SaveState();
    SetDialogActiveMenu(this, FALSE);
    if (CZynLibraryFrame* frame = GetLibraryFrame())
        frame->OnClosePopupMenu(this);
    // The parent takes over unless it is about to close as well. Another menu that has been opened
    // meanwhile is left alone.
    if (m_pActiveMenu == this || !GetActiveMenu())
        m_pActiveMenu = closesParent ? nullptr : parentMenu;
    if (::IsWindowVisible(m_hwndDialog) && !GetActiveMenu()) // the user goes on in it
        ActivatePopupMenu(GetMenuFrame(), static_cast<CZynPopupMenu*>(CWnd::FromHandlePermanent(m_hwndDialog)));
    // Taken out of the member before the button is told, so that the redraw no longer finds a way
    // from the button to this menu or back.
    if (CZynToolbarMenuButton* button = std::exchange(m_pParentButton, nullptr)) {
        button->m_pPopupMenu = nullptr;
        button->m_bOpenNotHighlighted = FALSE;
        button->RedrawWithShadow();
    }
    // The element may already have another menu open, which must not be reported as closed.
    if (CZynBaseRibbonElement* element = std::exchange(m_pRibbonElement, nullptr);
        element && element->GetPopupMenu() == this)
        element->SetDroppedDown(nullptr);
    if (!parentMenu) {
        m_bShowAllCommands = FALSE;
        // The toolbar stays active if another of its menus has been opened in the meantime, or if
        // it has the focus.
        if (!customize && !GetActiveMenu() && AfxGetSafeHwnd(toolBar) && GetFocus() != toolBar)
            toolBar->Deactivate();
    }
    CMiniFrameWnd::OnDestroy();
    // The whole chain is gone before the chosen command runs.
    if (closesParent && ::IsWindow(parentWindow))
        ::SendMessageW(parentWindow, WM_CLOSE, 0, 0);
}

void CZynPopupMenu::SetShadowAlpha(BYTE alpha)
{
    // The animation's full opacity corresponds to the usual one of a menu's shadow: 255 gives
    // exactly MenuAlpha, 0 an invisible shadow.
    if (m_pShadowWnd && m_pShadowWnd->m_hWnd)
        m_pShadowWnd->SetAlpha(BYTE(alpha * CZynDropShadowWnd::MenuAlpha / 255));
}

void CZynPopupMenu::OnActivateApp(BOOL active, DWORD threadID)
{
    CMiniFrameWnd::OnActivateApp(active, threadID);
    if (active || CZynToolBar::m_bCustomizeMode || InCommand())
        return;
    // Another application has come to the front. The close is posted, so that Windows can finish
    // the switch first.
    m_bClosing |= m_bTracking;
    PostMessage(WM_CLOSE);
}

// What the user arranged in the menu goes back to the button that it belongs to.
void CZynPopupMenu::SaveState()
{
    if (!CZynToolBar::m_bCustomizeMode || !m_pParentButton || m_pParentButton->m_bLocked)
        return;
    // The exported menu is only a carrier: the button reads it, then it is destroyed here.
    HMENU menu = GetMenuBar()->ExportToMenu();
    m_pParentButton->CreateFromMenu(menu);
    DestroyMenu(menu);
    // The parent's menu contains this one, so every level up to the top has to be written again
    // after the change.
    if (CZynPopupMenu* parentMenu = GetParentPopupMenu())
        parentMenu->SaveState();
}

void CZynPopupMenu::CloseAllSubMenus()
{
    CZynPopupMenuBar* bar = GetMenuBar();
    for (int i = 0; i < bar->GetCount(); ++i)
        if (CZynToolbarButton* button = bar->GetButton(i); button->IsDroppedDown())
            button->OnCancelMode();
}

// --- Items

int CZynPopupMenu::InsertItem(const CZynToolbarMenuButton& button, int index)
{
    return GetMenuBar()->InsertButton(button, index);
}

int CZynPopupMenu::InsertSeparator(int index)
{
    return GetMenuBar()->InsertSeparator(index);
}

BOOL CZynPopupMenu::RemoveItem(int index)
{
    const CZynPopupMenu* const active = GetActiveMenu();
    if (!GetMenuBar()->RemoveButton(index))
        return FALSE;
    // A closed submenu may have left no menu active, although this one is still open and needs the
    // keys.
    if (active && !GetActiveMenu() && m_hWnd) // its submenu was open
        ActivatePopupMenu(GetMenuFrame(), this);
    return TRUE;
}

void CZynPopupMenu::RemoveAllItems()
{
    GetMenuBar()->RemoveAllButtons();
}

int CZynPopupMenu::GetMenuItemCount() const
{
    return GetMenuBar()->GetCount();
}

CZynToolbarMenuButton* CZynPopupMenu::GetMenuItem(int index) const
{
    // Null for a separator or a button of another class, so callers have to test the result.
    return DYNAMIC_DOWNCAST(CZynToolbarMenuButton, GetMenuBar()->GetButton(index));
}

CZynToolbarMenuButton* CZynPopupMenu::FindSubItemByCommand(UINT id) const
{
    for (int i = 0; i < GetMenuItemCount(); ++i)
        if (CZynToolbarMenuButton* item = GetMenuItem(i); item && item->m_nID == id)
            return item;
    return nullptr;
}

CZynToolbarMenuButton* CZynPopupMenu::GetHighlightedMenuButton() const
{
    return GetMenuItem(GetMenuBar()->m_nHighlighted);
}

BOOL CZynPopupMenu::IsRecentlyUsedOnly() const
{
    return m_pParentButton && m_pParentButton->HidesRareCommands();
}

int CZynPopupMenu::GetMenuItemHeight() const
{
    return const_cast<CZynPopupMenu*>(this)->GetMenuBar()->GetRowHeight();
}

int CZynPopupMenu::GetBorderSize() const
{
    return Theme().GetPopupMenuBorderSize();
}

// Works for menus opened by a button. The same window is hidden, filled again with all commands
// and shown in its new size.
void CZynPopupMenu::ShowAllCommands()
{
    if (!m_pParentButton || !m_hWnd)
        return;
    KeepAlive keep(this);
    GetMenuBar()->SetHighlightedButton(-1);
    // Must be set before InitMenuBar, which reads it to decide on the short form.
    m_bShowAllCommands = TRUE;
    PlayMenuSound(MenuSoundPopup);
    ShowWindow(SW_HIDE);
    DropShadowBitmaps();
    // The first place may have been corrected for the size of the short menu, so the layout starts
    // again from the one that was asked for.
    m_ptLocation = m_ptInitialLocation;
    // Activation in there can close the menu, and then there is nothing left to show.
    if (!InitMenuBar() || !m_hWnd)
        return;
    if (m_bScrollable) {
        UpdateBarLayout();
        UpdateScrollBar();
    }
    CheckShadowInsideParent(TRUE);
    ShowWindow(SW_SHOWNOACTIVATE);
    if (m_pParentButton)
        m_pParentButton->Redraw();
}

// --- Keys, which the frame hands over

void CZynPopupMenu::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    CZynPopupMenuBar* bar = GetMenuBar();
    const BOOL customize = CZynToolBar::m_bCustomizeMode;
    character = KeyAsShown(*this, character);
    CZynToolBar* toolBar = GetParentToolBar();
    const BOOL subMenu = GetParentPopupMenu() != nullptr;

    switch (character) {
    // Closes one level only, as CloseMenu keeps the parent open, and may give the focus back to
    // the toolbar.
    case VK_ESCAPE: CloseMenu(TRUE); return;

    case VK_LEFT:
        if (subMenu)
            CloseMenu();
        else if (toolBar)
            toolBar->OpenPrevMenu();
        return;

    case VK_RIGHT: {
        // A submenu opened by key is there at once, as it gets a key right below. The setting
        // returns when this case is left.
        CZynValueScope atOnce(m_nAnimationType, int(NoAnimation));
        CZynToolbarMenuButton* item = GetHighlightedMenuButton();
        if (item && !item->IsDisabled() && (OpensMenu(*item) || item->m_nID == 0)) {
            // A submenu that is already open isn't opened again; in both cases Home goes to it and
            // selects an item.
            if (item->m_pPopupMenu || item->OpenPopupMenu(bar))
                if (AfxGetSafeHwnd(item->m_pPopupMenu))
                    item->m_pPopupMenu->SendMessage(WM_KEYDOWN, VK_HOME);
            return;
        }
        // Nothing to open here, so the menu beside the top one on the toolbar follows, even from
        // deep in a submenu.
        if (subMenu)
            GetParentPopupMenu()->MoveToNextMenu();
        else
            MoveToNextMenu();
        return;
    }

    case VK_DOWN:
        // Ctrl with Down shows the hidden commands; if there are none, the key moves the selection
        // like the others below.
        if (GetKeyState(VK_CONTROL) < 0 && !bar->m_bAllShown) {
            ShowAllCommands();
            return;
        }
        [[fallthrough]];
    case VK_HOME:
    case VK_UP:
    case VK_END:
    case VK_PRIOR:
    case VK_NEXT:
    case VK_TAB:
        if (customize || !bar->OnKey(character))
            return;
        KeepSelectionVisible(character);
        if (IsListMode()) {
            // Marks the notice as caused by the menu itself for as long as OnChangeHot runs.
            CZynValueScope changing(m_bInHotChange, TRUE);
            OnChangeHot(bar->m_nHighlighted);
        }
        return;

    case VK_RETURN:
        if (!customize)
            bar->OnKey(character);
        return;

    default:
        // The key may have run an item and closed the menu, hence the test before the base class
        // gets it.
        if (!bar->OnKey(character) && m_hWnd)
            CMiniFrameWnd::OnKeyDown(character, repCnt, flags);
    }
}

void CZynPopupMenu::MoveToNextMenu()
{
    // Only the top menu hangs from a toolbar. Without one, as in a context menu, nothing happens.
    CZynPopupMenu* top = this;
    while (top->GetParentPopupMenu())
        top = top->GetParentPopupMenu();
    if (CZynToolBar* toolBar = top->GetParentToolBar())
        toolBar->OpenNextMenu();
}

// Sees messages before they reach their window. TRUE means that the message is used up and must
// not be passed on.
BOOL CZynPopupMenu::TranslateInput(const MSG& msg)
{
    CZynPopupMenu* active = GetActiveMenu();
    if (!active || CZynToolBar::m_bCustomizeMode)
        return FALSE;
    switch (msg.message) {
    case WM_SYSKEYDOWN:
    case WM_KEYDOWN:
        // Alt and F10 leave the menus; other keys go to the active menu, whichever window has the
        // focus.
        if (msg.wParam == VK_MENU || msg.wParam == VK_F10)
            CloseAllMenus(CWnd::FromHandle(msg.hwnd));
        else
            active->SendMessage(WM_KEYDOWN, msg.wParam, msg.lParam);
        return TRUE;
    case WM_MOUSEWHEEL: active->SendMessage(WM_MOUSEWHEEL, msg.wParam, msg.lParam); return TRUE;
    case WM_LBUTTONDOWN:
    case WM_RBUTTONDOWN:
    case WM_MBUTTONDOWN:
    case WM_NCLBUTTONDOWN:
    case WM_NCRBUTTONDOWN:
    case WM_NCMBUTTONDOWN:
    case WM_LBUTTONDBLCLK: // whose first press has opened the menu
    case WM_RBUTTONDBLCLK:
    case WM_MBUTTONDBLCLK:
    case WM_NCLBUTTONDBLCLK:
    case WM_NCRBUTTONDBLCLK:
    case WM_NCMBUTTONDBLCLK:
        // A press on any menu of the chain is left to that menu, so a click on a parent doesn't
        // close everything.
        for (CZynPopupMenu* menu = active; menu; menu = menu->GetParentPopupMenu())
            if (int hit = menu->HitTest(msg.pt); hit == HitItems || hit == HitLogo || hit == HitTearOffBar)
                return FALSE;
        CloseAllMenus(CWnd::FromHandle(msg.hwnd));
        // A left press outside only closes the menus and doesn't also act on what lies under it.
        // Presses of other buttons go on to their window.
        return msg.message == WM_LBUTTONDOWN || msg.message == WM_LBUTTONDBLCLK;
    default: return FALSE;
    }
}

void CZynPopupMenu::CloseAllMenus(const CWnd* opener)
{
    CZynPopupMenu* top = GetActiveMenu();
    while (top && top->GetParentPopupMenu())
        top = top->GetParentPopupMenu();
    // A control in a menu's dialog may close menus that lie above that dialog, but not the one it
    // stands in.
    if (!top || top == GetDialogAround(opener))
        return;
    // Read in advance, because the menu may be gone after CloseMenu.
    const HWND dialog = top->m_hwndDialog;
    top->CloseMenu();
    // Closing has made the menu with the dialog active again. It is closed next, unless the opener
    // stands in it.
    if (dialog && AfxGetSafeHwnd(GetActiveMenu()) == dialog)
        CloseAllMenus(opener);
}

void CZynPopupMenu::CloseForQuestion()
{
    CZynPopupMenu* menu = GetActiveMenu();
    // A menu whose dialog has the focus is asking the question itself and has to stay open.
    const BOOL asks = IsOfClass(menu, "CZynDlgPopupMenu") && ::IsChild(menu->m_hWnd, ::GetFocus()); // the dialog in it
    if (menu && !asks && !CZynToolBar::m_bCustomizeMode)
        menu->SendMessage(WM_CLOSE);
}

// --- Commands and notices

BOOL CZynPopupMenu::PostCommandToMessageWnd(UINT command)
{
    CWnd* window = GetMessageWnd();
    // Numbers from 0xF000 up to 0xF1EF, such as 0xF060 for SC_CLOSE, are system commands and need
    // their own message. Posted, so that the command runs after the present message. FALSE if
    // there is no message window.
    return window && window->PostMessage(command >= 0xF000 && command < 0xF1F0 ? WM_SYSCOMMAND : WM_COMMAND, command);
}

BOOL CZynPopupMenu::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo)
{
    if (CMiniFrameWnd::OnCmdMsg(id, code, extra, handlerInfo))
        return TRUE;
    // What the menu and its base don't handle goes to the message window; UpdateCommandUI relies
    // on this to learn the state of the items.
    CWnd* window = GetMessageWnd();
    return window && window->OnCmdMsg(id, code, extra, handlerInfo);
}

LRESULT CZynPopupMenu::OnEraseScrollBar(WPARAM, LPARAM lParam)
{
    auto* info = reinterpret_cast<const CZynScrollBarDrawInfo*>(lParam);
    if (!GetMenuBar()->m_hWnd || !info)
        return FALSE;
    Theme().DrawBarBackground(info->pDC, GetMenuBar(), info->rect, info->rect);
    return TRUE;
}

LRESULT CZynPopupMenu::OnGetBorderColor(WPARAM, LPARAM)
{
    return SystemInfo().m_bHighContrast || SystemInfo().m_bHighContrastLight;
}

// --- Words that a search emphasizes

void CZynPopupMenu::SetHighlightWords(const CStringArray& words, COLORREF textColor, COLORREF backColor)
{
    m_arHighlightWords.Copy(words);
    m_clrHighlightText = textColor;
    m_clrHighlightBack = backColor;
}

int CZynPopupMenu::DrawTextWithHighlight(CDC* dc, const CString& text, CRect rect, UINT format)
{
    const BOOL highlights = HasHighlightWords() && !SystemInfo().IsHighContrastMode();
    int length = 0;
    // In high contrast no words are emphasized, as their colours could clash with the scheme.
    const int start = highlights ? FindHighlightWord(text, m_arHighlightWords, length) : -1;
    if (start >= 0) {
        CZynVisualManager* manager = CZynVisualManager::GetInstance();
        const COLORREF textColor =
            m_clrHighlightText == UnsetColor ? manager->GetFindHighlightColor(FALSE) : m_clrHighlightText;
        const COLORREF backColor =
            m_clrHighlightBack == UnsetColor ? manager->GetFindHighlightColor(TRUE) : m_clrHighlightBack;
        // A result of 0 means that nothing was drawn, and the text is then drawn plainly below.
        if (int height =
                CZynCommonTools::DrawTextWithHighlight(dc, text, rect, format, start, length, backColor, textColor))
            return height;
    }
    return dc->DrawText(text, rect, format);
}

// --- Screen readers

HRESULT CZynPopupMenu::get_accName(VARIANT child, BSTR* name)
{
    if (!name)
        return E_INVALIDARG;
    // Items are named by the bar; this method names only the menu as a whole.
    if (child.vt == VT_I4 && child.lVal != CHILDID_SELF)
        return static_cast<CZynWnd*>(GetMenuBar())->get_accName(child, name);
    CString shownName = m_pParentButton ? m_pParentButton->m_strText : CString();
    // What follows the tab is the shortcut. "&Open\tCtrl+O" is cut to "&Open", translated with its
    // ampersand and read out as "Open".
    if (int tab = shownName.Find(u'\t'); tab >= 0)
        shownName = shownName.Left(tab);
    GetUILanguageManager()->TranslateString(shownName, CZynUILanguageManager::CommandLabel);
    shownName.Remove(u'&');
    if (shownName.IsEmpty())
        shownName = u"PopupMenu";
    *name = shownName.AllocSysString();
    return S_OK;
}

HRESULT CZynPopupMenu::get_accParent(IDispatch** parent)
{
    if (!parent)
        return E_INVALIDARG;
    *parent = nullptr;
    CWnd* parentWnd = m_hWnd ? GetParent() : nullptr;
    return parentWnd
               ? AccessibleObjectFromWindow(parentWnd->m_hWnd, 0, IID_IAccessible, reinterpret_cast<void**>(parent))
               : S_FALSE;
}

HRESULT CZynPopupMenu::get_accChildCount(LONG* count)
{
    if (!count)
        return E_INVALIDARG;
    *count = AfxGetSafeHwnd(GetMenuBar()) ? 1 : 0;
    return *count ? S_OK : S_FALSE;
}

HRESULT CZynPopupMenu::get_accChild(VARIANT child, IDispatch** childObject)
{
    if (!childObject)
        return E_INVALIDARG;
    *childObject = nullptr;
    // The bar is handed out only when asked for by the id of the client area; other ids yield
    // S_FALSE.
    if (child.vt != VT_I4 || child.lVal != OBJID_CLIENT || !AfxGetSafeHwnd(GetMenuBar()))
        return S_FALSE;
    return AccessibleObjectFromWindow(GetMenuBar()->m_hWnd, DWORD(OBJID_CLIENT), IID_IAccessible,
                                      reinterpret_cast<void**>(childObject));
}

HRESULT CZynPopupMenu::get_accRole(VARIANT, VARIANT* role)
{
    if (!role)
        return E_INVALIDARG;
    role->vt = VT_I4;
    role->lVal = ROLE_SYSTEM_MENUPOPUP;
    return S_OK;
}

HRESULT CZynPopupMenu::get_accState(VARIANT, VARIANT* state)
{
    if (!state)
        return E_INVALIDARG;
    state->vt = VT_I4;
    state->lVal = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_FOCUSED;
    return S_OK;
}
