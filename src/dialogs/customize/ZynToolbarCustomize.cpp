#include "dialogs/customize/ZynToolbarCustomize.h"

#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/LibraryText.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynContextMenuManager.h"
#include "core/ZynKeyboardManager.h"
#include "core/ZynMessages.h"
#include "core/ZynMouseManager.h"
#include "core/ZynResourceScope.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynUserToolsManager.h"
#include "core/ZynWorkspace.h"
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

CZynToolbarCustomize::CZynToolbarCustomize(CFrameWnd* pFrame, BOOL bAutoSetFromMenus, UINT nFlags,
                                           const CList<CRuntimeClass*, CRuntimeClass*>* pCustomPages)
    : CZynPropertySheet(u"", pFrame), m_pFrame(pFrame), m_hWndFrame(AfxGetSafeHwnd(pFrame)), m_nFlags(nFlags),
      m_Catalogue(pFrame, (nFlags & KeepAmpersands) != 0)
{
    CZynPropertySheet::SetThemedLook(SystemInfo().m_bThemedDialogs, TRUE);
    if (nFlags & Resizable) {
        EnableControlsLayout(TRUE, nullptr, TRUE, FALSE);
        m_Support.m_bSavePlacement = (nFlags & SavePlacement) != 0;
    }
    if (nFlags & DisableOtherFrames)
        CZynFrameSupport::EnableFrames(pFrame, FALSE);
    if (!CZynVisualManager::GetInstance()->AllowsClassicMenuOptions())
        m_nFlags &= ~UINT(ShowLook2000);
    for (POSITION pos = pCustomPages ? pCustomPages->GetHeadPosition() : nullptr; pos;)
        if (auto* page = DYNAMIC_DOWNCAST(CPropertyPage, pCustomPages->GetNext(pos)->CreateObject()))
            m_CustomPages.emplace_back(page);

    const CZynResourceScope scope;
    const CZynFrameSupport* support = CZynFrameSupport::Of(pFrame);
    const BOOL hasMenuBar = support && support->GetMenuBar();
    m_pCustomizePage = std::make_unique<CZynCustomizePage>();
    m_pToolbarsPage = std::make_unique<CZynToolbarsPage>(pFrame);
    m_pKeyboardPage = std::make_unique<CZynKeyboardPage>(pFrame, bAutoSetFromMenus);
    m_pMenuPage = std::make_unique<CZynMenuPage>(pFrame, bAutoSetFromMenus);
    m_pMousePage = std::make_unique<CZynMousePage>();
    m_pOptionsPage = std::make_unique<CZynOptionsPage>(hasMenuBar);
    AddPage(m_pCustomizePage.get());
    AddPage(m_pToolbarsPage.get());
    if (!(nFlags & NoTools) && GetUserToolsManager()) {
        m_pToolsPage = std::make_unique<CZynToolsPage>();
        AddPage(m_pToolsPage.get());
    }
    if (GetKeyboardManager() && pFrame->GetDefaultAccelerator())
        AddPage(m_pKeyboardPage.get());
    if (GetContextMenuManager() || hasMenuBar)
        AddPage(m_pMenuPage.get());
    if (GetMouseManager())
        AddPage(m_pMousePage.get());
    for (const auto& page : m_CustomPages)
        AddPage(page.get());
    AddPage(m_pOptionsPage.get());

    CString title;
    title.LoadString(IDS_CUSTOMIZE);
    SetTitle(title);
    m_Catalogue.m_bGroupByMenu = bAutoSetFromMenus;
    if (bAutoSetFromMenus)
        m_Catalogue.AddFrameCommands();
}

CZynToolbarCustomize::~CZynToolbarCustomize()
{
    // The pages go before the window that holds theirs.
    m_bInDestructor = TRUE;
    if (m_hWnd)
        DestroyWindow();
    if (m_nFlags & DisableOtherFrames)
        CZynFrameSupport::EnableFrames(m_pFrame, TRUE);
}

CZynToolbarCustomize* CZynToolbarCustomize::GetOpenSheet()
{
    return DYNAMIC_DOWNCAST(CZynToolbarCustomize, CZynToolBar::m_pCustomizeSheet);
}

// --- Commands

LPCTSTR CZynToolbarCustomize::GetCommandName(UINT nId) const
{
    const CZynToolbarButton* button = m_Catalogue.FindCommand(nId);
    return button ? LPCTSTR(button->m_strText) : nullptr;
}

namespace
{

template <class Control>
void FillCategories(const CCommandCatalogue& catalogue, Control& control, BOOL bAddEmpty)
{
    for (const auto& category : catalogue.GetCategories())
        if (bAddEmpty ||
            std::ranges::any_of(category->buttons, [](const auto& button) { return button->HasCommand(); }))
            control.SetItemData(control.AddString(category->name), DWORD_PTR(category.get()));
}

}

void CZynToolbarCustomize::FillCategoriesComboBox(CComboBox& combo, BOOL bAddEmpty) const
{
    FillCategories(m_Catalogue, combo, bAddEmpty);
}

void CZynToolbarCustomize::FillCategoriesListBox(CListBox& list, BOOL bAddEmpty) const
{
    FillCategories(m_Catalogue, list, bAddEmpty);
}

void CZynToolbarCustomize::FillCommandsList(CListBox& list) const
{
    list.ResetContent();
    const CCommandCatalogue::Category& all = m_Catalogue.GetAllCommands();
    for (const auto& button : all.buttons)
        if (button->HasCommand())
            list.SetItemData(list.AddString(m_Catalogue.GetButtonName(all, *button)), button->m_nID);
}

void CZynToolbarCustomize::EnableUserDefinedToolbars(BOOL bEnable)
{
    m_pToolbarsPage->EnableUserDefinedToolbars(bEnable);
}

BOOL CZynToolbarCustomize::EditButtonImage(CWnd* pParent, CBitmap* pBitmap, int nBitsPerPixel)
{
    return CZynImageEditDlg(pBitmap, pParent, nBitsPerPixel).DoModal() == IDOK;
}

void CZynToolbarCustomize::OnShowToolBar(CZynToolBar* pBar, BOOL bShow)
{
    m_pToolbarsPage->OnShowToolBar(pBar, bShow);
}

// --- The frame while users arrange it

BOOL CZynToolbarCustomize::Create()
{
    {
        const CZynResourceScope scope;
        const DWORD exStyle = CZynCommonTools::IsWindowRTL(m_pFrame) ? WS_EX_LAYOUTRTL : 0;
        if (!CZynPropertySheet::Create(m_pFrame, DWORD(-1), exStyle))
            return FALSE;
    }
    SetFrameCustMode(TRUE);
    return TRUE;
}

void CZynToolbarCustomize::SetFrameCustMode(BOOL bOn)
{
    if (!::IsWindow(m_hWndFrame))
        return;
    CWaitCursor wait;
    std::vector<HWND> children;
    for (HWND child = ::GetWindow(m_hWndFrame, GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT))
        if (!IsOfClass(CWnd::FromHandlePermanent(child),
                       {"CDockBar", "CZynDockBar", "CZynOutlookBar", "CReBar", "CZynReBar", "CZynToolBar"}))
            children.push_back(child);
    const CZynFrameSupport* support = CZynFrameSupport::Of(m_pFrame);
    if (const CZynDockManager* docking = support ? support->GetDockManager() : nullptr)
        for (POSITION pos = docking->GetMiniFrames().GetHeadPosition(); pos;) {
            auto* frame = static_cast<CZynMiniFrameWnd*>(docking->GetMiniFrames().GetNext(pos));
            if (!IsOfClass(frame->GetControlBar(), "CZynBaseToolBar"))
                children.push_back(frame->GetSafeHwnd());
        }
    for (HWND child : children)
        ::EnableWindow(child, !bOn);
    const BOOL isLocked = ::LockWindowUpdate(m_hWndFrame);
    CZynToolBar::SetCustomizeMode(bOn);
    ::SendMessageW(m_hWndFrame, ZYLTOOLBAR_CUSTOMIZE, WPARAM(bOn), 0);
    if (isLocked)
        ::LockWindowUpdate(nullptr);
    if (!bOn && ::IsWindow(m_hWndFrame))
        if (CView* view = m_pFrame->GetActiveView())
            view->PostMessage(WM_SETFOCUS);
}

// --- The window

int CZynToolbarCustomize::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynPropertySheet::OnCreate(lpCreateStruct) == -1)
        return -1;
    if (m_nFlags & ContextHelp)
        ModifyStyleEx(0, WS_EX_CONTEXTHELP);
    CZynToolBar::m_pCustomizeSheet = this;
    return 0;
}

// A sheet that stays beside the program's windows has no buttons; this one gets a row with Close and Help.
BOOL CZynToolbarCustomize::OnInitDialog()
{
    const BOOL result = CZynPropertySheet::OnInitDialog();
    CWnd* close = GetDlgItem(IDCANCEL);
    CRect button;
    close->GetWindowRect(button);
    if (IsModeless())
        ResetLayoutSize(button.Height() + m_rectMargins.top);
    close->SetWindowText(LoadLibraryText(IDS_ZYN_PANE_CLOSE));
    close->EnableWindow();
    close->ShowWindow(SW_SHOWNA);
    for (const UINT id : {UINT(IDOK), ID_APPLY_NOW})
        GetDlgItem(int(id))->ShowWindow(SW_HIDE);
    SendMessage(DM_SETDEFID, IDCANCEL);

    CWnd* help = GetDlgItem(IDHELP);
    const BOOL hasHelp = !(m_nFlags & NoHelpButton);
    if (help) {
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
    const int margin = m_rectMargins.top, y = client.bottom - margin - rect.Height();
    close->SetWindowPos(nullptr, client.right - m_rectMargins.right - rect.Width(), y, 0, 0,
                        SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    if (help)
        help->SetWindowPos(nullptr, m_rectMargins.left, y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynToolbarCustomize::OnSize(UINT nType, int cx, int cy)
{
    CZynPropertySheet::OnSize(nType, cx, cy);
    if (IsInitialized())
        PlaceCloseAndHelpButtons();
}

// --- Closing it

BOOL CZynToolbarCustomize::CanClose()
{
    if (!m_pToolsPage || !GetUserToolsManager() || CheckToolsValidity(GetUserToolsManager()->GetUserTools()))
        return TRUE;
    SetActivePage(m_pToolsPage.get());
    return FALSE;
}

void CZynToolbarCustomize::OnClose()
{
    if (CanClose())
        EndDialog(IDCANCEL);
}

BOOL CZynToolbarCustomize::OnCommand(WPARAM wParam, LPARAM lParam)
{
    switch (LOWORD(wParam)) {
    case IDCANCEL: OnClose(); return TRUE;
    case IDHELP: AskForHelp(); return TRUE;
    }
    return CZynPropertySheet::OnCommand(wParam, lParam);
}

void CZynToolbarCustomize::PostNcDestroy()
{
    if (CZynToolBar::m_pCustomizeSheet == this)
        CZynToolBar::m_pCustomizeSheet = nullptr;
    if (IsModeless())
        SetFrameCustMode(FALSE);
    CZynPropertySheet::PostNcDestroy();
    if (IsModeless() && !m_bInDestructor)
        delete this;
}

// --- Help

void CZynToolbarCustomize::AskForHelp()
{
    if (::IsWindow(m_hWndFrame))
        ::SendMessageW(m_hWndFrame, ZYLTOOLBAR_CUSTOMIZEHELP, WPARAM(GetActiveIndex()), LPARAM(this));
}

BOOL CZynToolbarCustomize::OnHelpInfo(HELPINFO* pHelpInfo)
{
    if ((m_nFlags & ContextHelp) && pHelpInfo && pHelpInfo->iContextType == HELPINFO_WINDOW)
        WinHelp(DWORD_PTR(pHelpInfo->iCtrlId) + 0x41000, 8); // in a small window beside the control
    else
        AskForHelp();
    return TRUE;
}

void CZynToolbarCustomize::OnContextMenu(CWnd* pWnd, CPoint)
{
    if (!(m_nFlags & ContextHelp) || !GetWorkspace())
        return;
    static const std::vector<DWORD> ids = [] {
        constexpr DWORD Ranges[][2] = {{16601, 16603}, {16611, 16617}, {16621, 16626},
                                       {16631, 16634}, {16641, 16647}, {16651, 16657}};
        std::vector<DWORD> pairs;
        for (const auto& range : Ranges)
            for (DWORD id = range[0]; id <= range[1]; id++)
                pairs.insert(pairs.end(), {id, id + 0x41000});
        pairs.insert(pairs.end(), {0, 0});
        return pairs;
    }();
    GetWorkspace()->OnAppContextHelp(pWnd, ids.data());
}
