/*
 * Runs the sheet in which users customize toolbars, menus, keys, the mouse and tools, while the
 * frame beside it is in customize mode. The constructor builds the pages and fills a catalogue of
 * commands, from which category and command lists are filled. Create opens the window and then
 * switches the frame's mode on; PostNcDestroy switches it off and deletes a modeless sheet.
 * Between OnCreate and PostNcDestroy a static pointer of the toolbar class lets GetOpenSheet find
 * the sheet. Close and Escape pass through CanClose, which refuses while the user tools are
 * invalid.
 */
#include "dialogs/customize/ZynToolbarCustomize.h"

#include "app/ZynContextMenuManager.h"
#include "app/ZynKeyboardManager.h"
#include "app/ZynMouseManager.h"
#include "app/ZynUserToolsManager.h"
#include "app/ZynWorkspace.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/TranslatedText.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynResourceScope.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynWindowGuard.h"
#include "dialogs/ZynDialog.h"
#include "dialogs/customize/ZynCustomizePage.h"
#include "dialogs/customize/ZynImageEditDlg.h"
#include "dialogs/customize/ZynKeyboardPage.h"
#include "dialogs/customize/ZynMenuPage.h"
#include "dialogs/customize/ZynMousePage.h"
#include "dialogs/customize/ZynOptionsPage.h"
#include "dialogs/customize/ZynToolbarsPage.h"
#include "dialogs/customize/ZynToolsPage.h"
#include "drawing/ZynGlyphImages.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynLibraryFrame.h"
#include "frames/ZynMDIFrameWnd.h"
#include "platform/mfc/DialogItem.h"
#include "resources/bars/Ids.h"
#include "resources/customize/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynToolbarCustomize, CZynPropertySheet)

BEGIN_MESSAGE_MAP(CZynToolbarCustomize, CZynPropertySheet)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_CLOSE()
ON_WM_HELPINFO()
ON_WM_CONTEXTMENU()
END_MESSAGE_MAP()

CZynToolbarCustomize::CZynToolbarCustomize(CFrameWnd* frame, BOOL autoSetFromMenus, UINT flags,
                                           const CList<CRuntimeClass*, CRuntimeClass*>* customPages)
    : CZynPropertySheet(u"", frame), m_pFrame(frame), m_hWndFrame(AfxGetSafeHwnd(frame)), m_nFlags(flags),
      m_Catalogue(frame, (flags & KeepAmpersands) != 0)
{
    m_Support.FollowTheme();
    if (flags & Resizable) {
        EnableControlsLayout(TRUE, nullptr, TRUE, FALSE);
        m_Support.m_bSavePlacement = (flags & SavePlacement) != 0;
    }
    if (flags & DisableOtherFrames)
        CZynFrameSupport::EnableFrames(frame, FALSE);
    // Taken out of the stored flags, not the parameter, because the stored ones outlast the
    // constructor.
    if (!Theme().AllowsClassicMenuOptions())
        m_nFlags &= ~UINT(ShowLook2000);
    // Custom pages come as runtime classes; the sheet creates the objects and owns them. Without a
    // list the loop doesn't run.
    for (POSITION pos = customPages ? customPages->GetHeadPosition() : nullptr; pos;)
        if (auto* page = DYNAMIC_DOWNCAST(CPropertyPage, customPages->GetNext(pos)->CreateObject()))
            m_CustomPages.emplace_back(page);

    const CZynResourceScope scope;
    const CZynFrameSupport* support = CZynFrameSupport::Of(frame);
    const BOOL hasMenuBar = support && support->GetMenuBar();
    // The sheet owns the pages through these pointers, while AddPage gets plain ones. Pages made
    // here aren't always added: the conditions below decide which ones users see.
    m_pCustomizePage = std::make_unique<CZynCustomizePage>();
    m_pToolbarsPage = std::make_unique<CZynToolbarsPage>(frame);
    m_pKeyboardPage = std::make_unique<CZynKeyboardPage>(frame, autoSetFromMenus);
    m_pMenuPage = std::make_unique<CZynMenuPage>(frame, autoSetFromMenus);
    m_pMousePage = std::make_unique<CZynMousePage>();
    m_pOptionsPage = std::make_unique<CZynOptionsPage>(hasMenuBar);
    AddPage(m_pCustomizePage.get());
    AddPage(m_pToolbarsPage.get());
    // Without this page m_pToolsPage stays null, and CanClose then has nothing to check.
    if (!(flags & NoTools) && GetUserToolsManager()) {
        m_pToolsPage = std::make_unique<CZynToolsPage>();
        AddPage(m_pToolsPage.get());
    }
    // Keys can be assigned only if there is a keyboard manager and the frame has an accelerator
    // table.
    if (GetKeyboardManager() && frame->GetDefaultAccelerator())
        AddPage(m_pKeyboardPage.get());
    if (GetContextMenuManager() || hasMenuBar)
        AddPage(m_pMenuPage.get());
    if (GetMouseManager())
        AddPage(m_pMousePage.get());
    for (const auto& page : m_CustomPages)
        AddPage(page.get());
    AddPage(m_pOptionsPage.get());

    SetTitle(LoadTranslatedText(IDS_CUSTOMIZE));
    // The grouping and the excluded command are set before the calls below fill the catalogue.
    m_Catalogue.m_bGroupByMenu = autoSetFromMenus;
    if (CZynLibraryFrame* library = CZynLibraryFrame::Of(frame))
        m_Catalogue.m_nExcludedId = library->GetDockManager()->GetCustomizeCommand();
    if (autoSetFromMenus)
        m_Catalogue.AddFrameMenus();
    m_Catalogue.AddToolbarCommands();
}

CZynToolbarCustomize::~CZynToolbarCustomize()
{
    // The pages go before the window that holds theirs.
    m_bInDestructor = TRUE;
    // Destroying the window leads to PostNcDestroy, which would delete a modeless sheet a second
    // time if m_bInDestructor weren't set.
    if (m_hWnd)
        DestroyWindow();
    // Undoes what the constructor did to the other frames.
    if (m_nFlags & DisableOtherFrames)
        CZynFrameSupport::EnableFrames(m_pFrame, TRUE);
}

CZynToolbarCustomize* CZynToolbarCustomize::GetOpenSheet()
{
    // Null if no sheet is open or if the registered window is of another class.
    return DYNAMIC_DOWNCAST(CZynToolbarCustomize, CZynToolBar::m_pCustomizeSheet);
}

// --- Commands

LPCTSTR CZynToolbarCustomize::GetCommandName(UINT id) const
{
    // The text belongs to the button in the catalogue, so the pointer must not be kept longer than
    // that button. An unknown id gives null.
    const CZynToolbarButton* button = m_Catalogue.FindCommand(id);
    return button ? LPCTSTR(button->m_strText) : nullptr;
}

namespace
{

// A template, because CComboBox and CListBox have AddString and SetItemData but no common base
// class that declares them.
template <class Control>
void FillCategories(const CCommandCatalogue& catalogue, Control& control, BOOL addEmpty)
{
    // Without addEmpty, a category is left out if none of its buttons has a command. The item data
    // point to categories that the catalogue owns, so the control must not use them after the
    // sheet is gone.
    for (const auto& category : catalogue.GetCategories())
        if (addEmpty || std::ranges::any_of(category->buttons, [](const auto& button) { return button->HasCommand(); }))
            control.SetItemData(control.AddString(category->name), DWORD_PTR(category.get()));
}

}

void CZynToolbarCustomize::FillCategoriesComboBox(CComboBox& combo, BOOL addEmpty) const
{
    FillCategories(m_Catalogue, combo, addEmpty);
}

void CZynToolbarCustomize::FillCategoriesListBox(CListBox& list, BOOL addEmpty) const
{
    FillCategories(m_Catalogue, list, addEmpty);
}

void CZynToolbarCustomize::FillCommandsList(CListBox& list) const
{
    list.ResetContent();
    const CCommandCatalogue::Category& all = m_Catalogue.GetAllCommands();
    // Buttons without a command are left out. The item data is the command id, which the mouse
    // page reads back when users pick an entry.
    for (const auto& button : all.buttons)
        if (button->HasCommand())
            list.SetItemData(list.AddString(m_Catalogue.GetButtonName(all, *button)), button->m_nID);
}

void CZynToolbarCustomize::EnableUserDefinedToolbars(BOOL enable)
{
    m_pToolbarsPage->EnableUserDefinedToolbars(enable);
}

BOOL CZynToolbarCustomize::EditButtonImage(CWnd* parent, CBitmap* bitmap, int bitsPerPixel)
{
    // Waits until the dialog closes; FALSE means that the user didn't confirm with OK.
    return CZynImageEditDlg(bitmap, parent, bitsPerPixel).DoModal() == IDOK;
}

void CZynToolbarCustomize::OnShowToolBar(CZynToolBar* bar, BOOL show)
{
    m_pToolbarsPage->OnShowToolBar(bar, show);
}

// --- The frame while users arrange it

BOOL CZynToolbarCustomize::Create()
{
    // Remembered before the sheet opens, so that SetFrameCustMode can bring this frame to the
    // front again at the end.
    m_hWndDetached = AfxGetSafeHwnd(CZynMDIFrameWnd::GetLastActiveDetachedFrame());
    {
        const CZynResourceScope scope;
        const DWORD exStyle = CZynCommonTools::IsWindowRTL(m_pFrame) ? WS_EX_LAYOUTRTL : 0;
        // A style of -1 asks for the default style of a sheet. The layout is mirrored if the frame
        // reads from right to left.
        if (!CZynPropertySheet::Create(m_pFrame, DWORD(-1), exStyle))
            return FALSE;
    }
    // Comes only after the window exists, so a failed Create leaves the frame usable as before.
    SetFrameCustMode(TRUE);
    return TRUE;
}

void CZynToolbarCustomize::SetFrameCustMode(BOOL on)
{
    // Tests the stored handle, not the frame object, because the frame may be gone by the time the
    // sheet closes.
    if (!::IsWindow(m_hWndFrame))
        return;
    CWaitCursor wait;
    // Child windows other than the listed bars are collected here to be disabled: users can then
    // drag buttons on the toolbars but can't work in a view meanwhile.
    std::vector<HWND> children;
    for (HWND child = ::GetWindow(m_hWndFrame, GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT))
        if (!IsOfClass(CWnd::FromHandlePermanent(child),
                       {"CDockBar", "CZynDockBar", "CZynOutlookBar", "CReBar", "CZynReBar", "CZynToolBar"}))
            children.push_back(child);
    const CZynFrameSupport* support = CZynFrameSupport::Of(m_pFrame);
    // Floating windows aren't children of the frame, so they are gathered separately; those that
    // hold a toolbar stay enabled.
    if (const CZynDockManager* docking = support ? support->GetDockManager() : nullptr)
        for (POSITION pos = docking->GetMiniFrames().GetHeadPosition(); pos;) {
            auto* frame = static_cast<CZynMiniFrameWnd*>(docking->GetMiniFrames().GetNext(pos));
            if (!IsOfClass(frame->GetControlBar(), "CZynBaseToolBar"))
                children.push_back(frame->GetSafeHwnd());
        }
    for (HWND child : children)
        ::EnableWindow(child, !on);
    // Keeps the frame from being drawn in between. Windows allows one locked window at a time, so
    // the call can fail, and the lock is released below only if it was obtained here.
    const BOOL isLocked = ::LockWindowUpdate(m_hWndFrame);
    CZynToolBar::SetCustomizeMode(on);
    ::SendMessageW(m_hWndFrame, ZYLTOOLBAR_CUSTOMIZE, WPARAM(on), 0);
    if (isLocked)
        ::LockWindowUpdate(nullptr);
    // Tested again, because the frame has just handled a message and may have been destroyed by
    // it.
    if (on || !::IsWindow(m_hWndFrame))
        return;
    // What was selected or dragged last has left its prompt, and Alt the underlines.
    ::PostMessageW(m_hWndFrame, WM_SETMESSAGESTRING, AFX_IDS_IDLEMESSAGE, 0);
    // If the system itself shows the underlines at all times, they stay.
    if (CZynSystemInfo& info = SystemInfo(); info.m_bShowKeyboardCues && !info.m_bSystemKeyboardCues) {
        info.m_bShowKeyboardCues = FALSE;
        CZynToolBar::RedrawMnemonicButtons();
    }
    // The frame has got the focus while its view was disabled; now it can hand it on.
    if (::GetFocus() == m_hWndFrame)
        ::SendMessageW(m_hWndFrame, WM_SETFOCUS, 0, 0);
    // With no detached frame the handle is null, IsWindowVisible returns FALSE and nothing is
    // brought forward.
    if (::IsWindowVisible(m_hWndDetached))
        ::SetForegroundWindow(m_hWndDetached);
}

// --- The window

int CZynToolbarCustomize::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynPropertySheet::OnCreate(createStruct) == -1)
        return -1;
    // Adds the question mark to the title bar, with which users point at a control; the answer is
    // given in OnHelpInfo.
    if (m_nFlags & ContextHelp)
        ModifyStyleEx(0, WS_EX_CONTEXTHELP);
    // Registered this early so that the sheet can be found while OnInitDialog runs. PostNcDestroy
    // takes the pointer away.
    CZynToolBar::m_pCustomizeSheet = this;
    return 0;
}

// A sheet that stays beside the program's windows has no buttons; this one gets a row with Close and Help.
BOOL CZynToolbarCustomize::OnInitDialog()
{
    // Watches whether the sheet survives the base class call; if it doesn't, no member or control
    // may be touched.
    const CZynWindowGuard guard(this);
    const BOOL result = CZynPropertySheet::OnInitDialog();
    if (!guard.IsAlive())
        return result;
    CWnd* close = GetDlgItem(IDCANCEL);
    CRect button;
    close->GetWindowRect(button);
    // A modeless sheet gets no room for buttons by default, so a row is added: with a button 23
    // high and a top margin of 7, the height passed is 30.
    if (IsModeless())
        ResetLayoutSize(button.Height() + m_rectMargins.top);
    close->SetWindowText(LoadTranslatedText(IDS_ZYN_PANE_CLOSE));
    close->EnableWindow();
    close->ShowWindow(SW_SHOWNA);
    for (const UINT id : {UINT(IDOK), ID_APPLY_NOW})
        DialogItem(*this, int(id)).ShowWindow(SW_HIDE);
    // Makes Close the default button, so that Enter doesn't go to the hidden OK.
    SendMessage(DM_SETDEFID, IDCANCEL);

    CWnd* help = GetDlgItem(IDHELP);
    const BOOL hasHelp = !(m_nFlags & NoHelpButton);
    if (help) {
        // Subclassed only if no object is attached to the button yet, since MFC allows one object
        // per window.
        if (hasHelp && !CWnd::FromHandlePermanent(help->m_hWnd)) {
            m_btnHelp.SubclassWindow(help->m_hWnd);
            help = &m_btnHelp;
        }
        if (auto* image = DYNAMIC_DOWNCAST(CZynButton, help)) {
            CString text;
            GetUILanguageManager()->LoadString(IDS_CUSTOMIZE_HELP, text, u"Help");
            image->SetWindowText(text);
            image->SetShowText(FALSE, FALSE);
            image->SetStdImage(CZynGlyphImages::Help);
            // Uses the height of Close for both sides, which makes Help a square that fits into
            // the same row.
            image->SetWindowPos(nullptr, 0, 0, button.Height(), button.Height(),
                                SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
        }
        help->EnableWindow(hasHelp);
        help->ShowWindow(hasHelp ? SW_SHOWNA : SW_HIDE);
    }
    PlaceCloseAndHelpButtons();
    return result;
}

void CZynToolbarCustomize::PlaceCloseAndHelpButtons()
{
    CWnd *close = GetDlgItem(IDCANCEL), *help = GetDlgItem(IDHELP);
    if (!close)
        return;
    CRect client, rect;
    GetClientRect(client);
    close->GetWindowRect(rect);
    // With a client area of 400 by 300, margins of 7 and a Close button of 75 by 23, y is 300 - 7
    // - 23 = 270 and Close starts at 400 - 7 - 75 = 318. Help gets the same y at the left margin.
    const int margin = m_rectMargins.top, y = client.bottom - margin - rect.Height();
    close->SetWindowPos(nullptr, client.right - m_rectMargins.right - rect.Width(), y, 0, 0,
                        SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    if (help)
        help->SetWindowPos(nullptr, m_rectMargins.left, y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynToolbarCustomize::OnSize(UINT type, int cx, int cy)
{
    CZynPropertySheet::OnSize(type, cx, cy);
    // Size messages can arrive before the sheet is set up, when the buttons aren't ready to be
    // placed.
    if (IsInitialized())
        PlaceCloseAndHelpButtons();
}

// --- Closing it

BOOL CZynToolbarCustomize::CanClose()
{
    // Closing is held up only when the tools page was added, the manager exists and its tools fail
    // the check.
    if (!m_pToolsPage || !GetUserToolsManager() || CheckToolsValidity(GetUserToolsManager()->GetUserTools()))
        return TRUE;
    // Brings up the page on which users can correct the tools.
    SetActivePage(m_pToolsPage.get());
    return FALSE;
}

void CZynToolbarCustomize::OnClose()
{
    // For a modeless sheet this destroys the window, and PostNcDestroy then deletes the object, so
    // nothing may use a member after it.
    if (CanClose())
        EndDialog(IDCANCEL);
}

BOOL CZynToolbarCustomize::OnCommand(WPARAM wParam, LPARAM lParam)
{
    switch (LOWORD(wParam)) {
    // Escape arrives as IDCANCEL like the Close button. Handling it here keeps the base class from
    // ending the sheet without asking CanClose.
    case IDCANCEL: OnClose(); return TRUE;
    case IDHELP: AskForHelp(); return TRUE;
    }
    return CZynPropertySheet::OnCommand(wParam, lParam);
}

void CZynToolbarCustomize::PostNcDestroy()
{
    // Compared first, so that a pointer to another sheet isn't cleared.
    if (CZynToolBar::m_pCustomizeSheet == this)
        CZynToolBar::m_pCustomizeSheet = nullptr;
    // Follows the clearing of the pointer, so GetOpenSheet no longer returns this sheet while the
    // frame leaves customize mode.
    if (IsModeless())
        SetFrameCustMode(FALSE);
    CZynPropertySheet::PostNcDestroy();
    // A modeless sheet has to be created with new, as it deletes itself here. If the destructor is
    // what destroyed the window, the deletion is already under way.
    if (IsModeless() && !m_bInDestructor)
        delete this;
}

// --- Help

void CZynToolbarCustomize::AskForHelp()
{
    // The frame gives the help: it receives the index of the active page and the sheet itself.
    if (::IsWindow(m_hWndFrame))
        ::SendMessageW(m_hWndFrame, ZYLTOOLBAR_CUSTOMIZEHELP, WPARAM(GetActiveIndex()), LPARAM(this));
}

BOOL CZynToolbarCustomize::OnHelpInfo(HELPINFO* helpInfo)
{
    // The help id is the control's id plus 0x41000: control 16601 gives 16601 + 266240 = 282841.
    // OnContextMenu builds its table with the same offset, and the two must agree.
    if ((m_nFlags & ContextHelp) && helpInfo && helpInfo->iContextType == HELPINFO_WINDOW)
        WinHelp(DWORD_PTR(helpInfo->iCtrlId) + 0x41000, 8); // in a small window beside the control
    else
        AskForHelp();
    return TRUE;
}

void CZynToolbarCustomize::OnContextMenu(CWnd* window, CPoint)
{
    if (!(m_nFlags & ContextHelp) || !GetWorkspace())
        return;
    // Built at the first use and then kept, so the pointer passed below stays valid after the
    // call. It holds pairs of control id and help id.
    static const std::vector<DWORD> ids = [] {
        // Both ends of a range count: the first gives three pairs, for 16601, 16602 and 16603.
        constexpr DWORD Ranges[][2] = {{16601, 16603}, {16611, 16617}, {16621, 16626},
                                       {16631, 16634}, {16641, 16647}, {16651, 16657}};
        std::vector<DWORD> pairs;
        for (const auto& range : Ranges)
            for (DWORD id = range[0]; id <= range[1]; id++)
                pairs.insert(pairs.end(), {id, id + 0x41000});
        // Two zeros end the table; there is no length that goes with the pointer, so a reader
        // needs them to stop.
        pairs.insert(pairs.end(), {0, 0});
        return pairs;
    }();
    GetWorkspace()->OnAppContextHelp(window, ids.data());
}
