// Keys and clicks of a dialog: menus that were opened from it, mnemonics of translated texts, edit keys.

#include "app/MenuKey.h"
#include "app/ZynContextMenuManager.h"
#include "app/ZynKeyboardManager.h"
#include "app/ZynUserToolsManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "controls/TurnedByWheel.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynDialogHost.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "dialogs/ZynDialogSupport.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"

// The menu that was opened from a dialog, and that dialog's support. There is one at a time.
struct CZynDialogSupport::MenuState {
    HWND hWndMenu = nullptr;
    CZynDialogSupport* pSupport = nullptr;
    HHOOK hHook = nullptr;

    static MenuState& Get()
    {
        static MenuState state;
        return state;
    }
};

CZynPopupMenu* CZynDialogSupport::GetActiveMenu()
{
    auto* menu = DYNAMIC_DOWNCAST(CZynPopupMenu, CWnd::FromHandlePermanent(MenuState::Get().hWndMenu));
    return menu && menu->IsWindowEnabled() ? menu : nullptr; // else the dialog in it asks something
}

BOOL CZynDialogSupport::OwnsActiveMenu() const
{
    return MenuState::Get().pSupport == this;
}

void CZynDialogSupport::SetActiveMenu(CZynPopupMenu* menu)
{
    MenuState& state = MenuState::Get();
    state.hWndMenu = AfxGetSafeHwnd(menu);
    if (menu) {
        state.pSupport = this;
        if (!state.hHook)
            state.hHook = ::SetWindowsHookExW(WH_MOUSE, MouseHookProc, nullptr, ::GetCurrentThreadId());
    } else {
        if (state.hHook)
            ::UnhookWindowsHookEx(state.hHook);
        state.hHook = nullptr;
        state.pSupport = nullptr;
    }
}

// Clicks beside the dialog close its menu as well.
LRESULT CALLBACK CZynDialogSupport::MouseHookProc(int code, WPARAM wParam, LPARAM lParam)
{
    const MenuState state = MenuState::Get();
    switch (code == HC_ACTION ? wParam : 0) {
    case WM_NCLBUTTONDOWN:
    case WM_NCRBUTTONDOWN:
    case WM_NCMBUTTONDOWN:
    case WM_LBUTTONDOWN:
    case WM_RBUTTONDOWN:
    case WM_MBUTTONDOWN:
        if (state.pSupport && state.pSupport->m_pOwner->GetSafeHwnd()) {
            CPoint point;
            ::GetCursorPos(&point);
            CRect window;
            state.pSupport->m_pOwner->GetWindowRect(window);
            if (!window.PtInRect(point))
                state.pSupport->ProcessMouseClick(point, 0);
        }
    }
    return ::CallNextHookEx(state.hHook, code, wParam, lParam);
}

BOOL CZynDialogSupport::ProcessMouseClick(CPoint screenPoint, UINT message)
{
    CZynPopupMenu* menu = GetActiveMenu();
    const HWND owner = m_pOwner->GetSafeHwnd();
    if (menu && !CWnd::GetCapture()) {
        switch (menu->HitTest(screenPoint)) {
        case CZynPopupMenu::HitItems: return FALSE;
        case CZynPopupMenu::HitRightShadow:
        case CZynPopupMenu::HitBottomShadow:
            menu->SendMessage(WM_CLOSE);
            ::SetFocus(owner);
            return TRUE;
        case CZynPopupMenu::HitOutside: {
            // A click on another menu of the chain is that menu's.
            for (CZynPopupMenu* parent = menu->GetParentPopupMenu(); parent; parent = parent->GetParentPopupMenu())
                if (parent->HitTest(screenPoint) == CZynPopupMenu::HitItems)
                    return FALSE;
            // The button that opened the menu closes it by itself.
            CRect button;
            CWnd* buttonOwner = menu->GetOwnerItemRect(button);
            if (buttonOwner && button.PtInRect(screenPoint))
                return FALSE;
            menu->SendMessage(WM_CLOSE);
            const BOOL passes =
                ::IsWindow(owner) && IsOfClass(CWnd::FromHandlePermanent(::GetFocus()), "CZynBaseToolBar");
            if (passes)
                ::SetFocus(owner);
            break;
        }
        }
    }
    if (!::IsWindow(owner))
        return TRUE;
    return (message == WM_NCLBUTTONDOWN || message == WM_NCLBUTTONUP) &&
           ProcessNcClick(screenPoint, message == WM_NCLBUTTONUP);
}

BOOL CZynDialogSupport::ProcessMouseMove(CPoint screenPoint)
{
    if (m_bBackstageMode)
        if (CWnd* parent = m_pOwner->GetParent())
            parent->SendMessage(WM_MOUSEMOVE, 0, -1);
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    if (!menu || menu == m_pOwner->GetParent())
        return FALSE;
    CRect window;
    menu->GetWindowRect(window);
    if (window.PtInRect(screenPoint))
        return FALSE;
    CRect button;
    menu->GetOwnerItemRect(button);
    CZynToolBar* bar = menu->GetParentToolBar();
    if (bar)
        bar->GetWindowRect(window);
    return !bar || !window.PtInRect(screenPoint);
}

BOOL CZynDialogSupport::ScrollsOver(HWND window) const
{
    return (m_pOwner->GetStyle() & WS_VSCROLL) && IsTurnedByWheel(window, m_pOwner->m_hWnd);
}

static CFrameWnd* GetFrameAround(CWnd* dialog)
{
    CWnd* top = CWnd::FromHandlePermanent(::GetAncestor(dialog->m_hWnd, GA_ROOT));
    if (DYNAMIC_DOWNCAST(CZynPopupMenu, top)) // a command would close it, with its values
        return nullptr;
    const BOOL isInFrame = top && (top->IsFrameWnd() || IsOfClass(top, "CZynMiniFrameWnd")); // that of a floating pane
    CFrameWnd* frame = isInFrame ? dialog->GetTopLevelFrame() : nullptr;
    return frame && frame->IsWindowEnabled() ? frame : nullptr;
}

// Alt and F10 lead from a dialog in a pane or view to the frame's menu. Letters come to the frame when no field has
// them; until then it only hears that a key was pressed. Views hand on all keys themselves.
static BOOL TranslateAltKey(CWnd* dialog, MSG msg)
{
    const bool isPart = CZynDialogHost::Of(dialog->GetParent()) && !dialog->GetParent()->IsKindOf(RUNTIME_CLASS(CView));
    CZynFrameSupport* frame =
        isPart || dialog->IsKindOf(RUNTIME_CLASS(CView)) ? nullptr : CZynFrameSupport::Of(GetFrameAround(dialog));
    if (!frame)
        return FALSE;
    if (msg.wParam != VK_MENU && msg.wParam != VK_F10)
        msg.wParam = 0;
    BOOL goesOn = TRUE;
    return frame->PreTranslateMessage(&msg, goesOn);
}

// Whoever fills in a form that is the document presses the keys of its menus; those for editing are the fields'.
static bool IsKeyOfDocument(CWnd* dialog, UINT key, BYTE keys, UINT command)
{
    if (!IsMenuKey(key, keys, command))
        return false;
    CWnd* parent = dialog->GetParent();
    while (parent && !parent->IsFrameWnd() && !parent->IsKindOf(RUNTIME_CLASS(CView)))
        parent = parent->GetParent();
    return parent && !parent->IsFrameWnd();
}

// A dialog in a pane has the keys for itself. Those that save or lead to the next pane are the frame's there, too.
static BOOL TranslateFrameKey(CWnd* dialog, const MSG& msg)
{
    CFrameWnd* frame = GetFrameAround(dialog);
    if (!frame)
        return FALSE;
    const BYTE keys = GetPressedModifiers();
    const UINT command = CZynKeyboardManager::FindCommandByKey(WORD(msg.wParam), keys, frame);
    if (!command || (command != ID_FILE_SAVE && command != ID_NEXT_PANE && command != ID_PREV_PANE &&
                     !IsKeyOfDocument(dialog, UINT(msg.wParam), keys, command)))
        return FALSE;
    frame->SendMessage(WM_COMMAND, MAKEWPARAM(command, 1));
    return TRUE;
}

// Also those of the dialog that this one is a page of, as they can be pressed from here.
static void UnderlineLetters(CWnd* dialog)
{
    while ((dialog->GetStyle() & WS_CHILD) && CZynDialogHost::Of(dialog->GetParent()))
        dialog = dialog->GetParent();
    dialog->SendMessageToDescendants(ZYLM_ONCHANGEUNDERLINE, 1, 1, TRUE, FALSE);
}

BOOL CZynDialogSupport::PreTranslateMessage(MSG* msg)
{
    const UINT message = msg->message;
    if (message == UINT(WM_MOUSEWHEEL) && ScrollsOver(msg->hwnd)) {
        m_pOwner->SendMessage(WM_MOUSEWHEEL, msg->wParam, msg->lParam);
        return TRUE;
    }
    if (m_pInfoToolTip && m_pInfoToolTip->GetSafeHwnd() && !m_mapInfoTips.empty() && message >= WM_MOUSEFIRST &&
        message <= WM_MBUTTONUP) {
        if (message == WM_MOUSEMOVE) {
            CPoint point(msg->lParam);
            ::MapWindowPoints(msg->hwnd, m_pOwner->m_hWnd, &point, 1);
            const HWND hot = HitTestInfoTip(point);
            if (std::exchange(m_hWndHotTip, hot) != hot)
                m_pInfoToolTip->Pop();
        }
        m_pInfoToolTip->RelayEvent(msg);
    }
    if (IsOwnerDrawnFrame())
        m_Buttons.RelayToolTip(msg);

    CZynPopupMenu* menu = GetActiveMenu();
    CPoint cursor;
    ::GetCursorPos(&cursor);
    // A dialog that has dropped from a field has its keys for itself.
    const BOOL isInMenu = CZynCommonTools::IsInActivePopupMenu(m_pOwner);
    const auto leadsToMenu = [&] { return !menu && IsChild() && !m_bBackstageMode && TranslateAltKey(m_pOwner, *msg); };
    switch (message) {
    case WM_CONTEXTMENU:
    case WM_SYSKEYDOWN:
        if ((menu || isInMenu) && msg->wParam == VK_MENU && message == WM_SYSKEYDOWN) {
            if (isInMenu)
                UnderlineLetters(m_pOwner);
            else
                menu->SendMessage(WM_CLOSE);
            return TRUE;
        }
        UnderlineLetters(m_pOwner);
        if (message != WM_SYSKEYDOWN)
            return FALSE;
        return (::GetKeyState(VK_MENU) < 0 && ProcessMnemonic(UINT(msg->wParam))) || leadsToMenu();
    case WM_SYSKEYUP: return menu || isInMenu || leadsToMenu();
    case WM_KEYUP: return msg->wParam == VK_MENU && leadsToMenu(); // another key was pressed with it
    case WM_KEYDOWN:
        if (menu && menu->IsWindowVisible() && !isInMenu && !IsOfClass(menu, "CZynCalculatorPopup")) {
            menu->SendMessage(WM_KEYDOWN, msg->wParam, msg->lParam);
            return TRUE;
        }
        // Inside a frame, its open menu has the keys before they lead from control to control.
        if (CZynLibraryFrame* frame =
                !menu && IsChild() && CZynPopupMenu::GetActiveMenu() ? CZynLibraryFrame::Around(m_pOwner) : nullptr;
            frame && frame->GetFrameSupport()->ProcessKeyboard(UINT(msg->wParam)))
            return TRUE;
        return ProcessEditKey(UINT(msg->wParam)) || ProcessBackstageKey(*msg) ||
               (!menu && IsChild() && TranslateFrameKey(m_pOwner, *msg));
    case WM_NCRBUTTONUP:
        if ((msg->wParam == HTCAPTION || msg->wParam == HTSYSMENU) && msg->hwnd == m_pOwner->m_hWnd &&
            IsOwnerDrawnFrame() && (m_pOwner->GetStyle() & WS_SYSMENU)) {
            ShowSystemMenu(m_pOwner, cursor);
            return TRUE;
        }
        return FALSE;
    case WM_NCLBUTTONDOWN:
    case WM_NCRBUTTONDOWN:
    case WM_NCMBUTTONDOWN:
    case WM_LBUTTONDOWN:
    case WM_RBUTTONDOWN:
    case WM_MBUTTONDOWN:
        // The frame's own buttons get their click through the window's procedure.
        return (menu && ProcessMouseClick(cursor, 0)) || !::IsWindow(msg->hwnd);
    case WM_MOUSEMOVE: return menu && ProcessMouseMove(cursor);
    case WM_MOUSEWHEEL:
        if (!menu)
            return SystemInfo().m_bRedirectWheel && CZynCommonTools::RouteMouseWheel(msg->wParam, msg->lParam);
        if (IsOfClass(menu, "CZynDlgPopupMenu")) {
            // What lies under the mouse in it may scroll.
            const HWND target = ::WindowFromPoint(cursor);
            if (target && ::IsChild(menu->m_hWnd, target))
                ::SendMessageW(target, WM_MOUSEWHEEL, msg->wParam, msg->lParam);
        } else if (menu->IsScrollable()) {
            menu->SendMessage(WM_MOUSEWHEEL, msg->wParam, msg->lParam);
        }
        return TRUE;
    }
    return FALSE;
}

BOOL CZynDialogSupport::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (HIWORD(wParam) != 1 || lParam)
        return FALSE;
    CZynToolBar::AddCommandUsage(LOWORD(wParam));
    if (CZynUserToolsManager* tools = GetUserToolsManager(); tools && tools->InvokeTool(LOWORD(wParam)))
        return TRUE;
    CZynPopupMenu* menu = GetActiveMenu();
    if (!menu || menu == m_pOwner->GetParent())
        return FALSE;
    menu->SendMessage(WM_KEYDOWN, VK_ESCAPE);
    return TRUE;
}

// The system knows the mnemonics of the texts as they stand in the resource; these are of the translated ones.
BOOL CZynDialogSupport::ProcessMnemonic(UINT key)
{
    const UINT typed = ::MapVirtualKeyW(key, MAPVK_VK_TO_CHAR) & 0xFFFF;
    if (!m_bTranslation || !typed)
        return FALSE;
    for (HWND child = ::GetWindow(m_pOwner->m_hWnd, GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT)) {
        CWnd* control = CWnd::FromHandle(child);
        const bool isStatic = CZynCommonTools::IsWindowClass(control, u"Static");
        if (!(control->GetStyle() & WS_VISIBLE) || (!isStatic && !CZynCommonTools::IsWindowClass(control, u"Button")))
            continue;
        CString text;
        control->GetWindowText(text);
        GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::ControlValue);
        const CString mnemonic = CString(CZynCommonTools::GetMnemonicChar(text)).MakeUpper();
        if (mnemonic.IsEmpty() || mnemonic != CString(TCHAR(typed)).MakeUpper())
            continue;
        if (!control->IsWindowEnabled())
            return FALSE;
        if (isStatic || (control->SendMessage(WM_GETDLGCODE) & DLGC_STATIC)) {
            m_pOwner->SendMessage(WM_NEXTDLGCTL, WPARAM(child), TRUE);
            m_pOwner->SendMessage(WM_NEXTDLGCTL, 0, 0);
        } else {
            control->SendMessage(BM_CLICK);
        }
        return TRUE;
    }
    return FALSE;
}

// Around a page of the backstage view, Escape closes the view, and Home leads back to its commands.
BOOL CZynDialogSupport::ProcessBackstageKey(const MSG& msg)
{
    const BOOL leaves = msg.wParam == VK_ESCAPE;
    if ((!leaves && msg.wParam != VK_HOME) || CZynPopupMenu::GetActiveMenu())
        return FALSE;
    CWnd* view = m_pOwner; // which may lie deep in the page
    while (view && (view->GetStyle() & WS_CHILD) && !IsOfClass(view, "CZynRibbonBackstageView"))
        view = view->GetParent();
    if (!IsOfClass(view, "CZynRibbonBackstageView"))
        return FALSE;
    // An open list closes first; in a text, Home goes to the beginning.
    const LRESULT wants = ::SendMessageW(msg.hwnd, WM_GETDLGCODE, msg.wParam, LPARAM(&msg));
    if (wants & (leaves ? DLGC_WANTMESSAGE : DLGC_WANTMESSAGE | DLGC_HASSETSEL))
        return FALSE;
    const HWND window = view->m_hWnd;
    ::SetFocus(leaves ? AfxGetSafeHwnd(view->GetTopLevelFrame()) : window);
    if (leaves && ::IsWindow(window))
        ::SendMessageW(window, WM_CLOSE, 0, 0);
    return TRUE;
}

BOOL CZynDialogSupport::ProcessEditKey(UINT key)
{
    CWnd* focus = CWnd::GetFocus();
    if (!IsChild() || !focus || !CZynCommonTools::IsWindowClass(focus, u"Edit"))
        return FALSE;
    CWnd* control = focus->GetParent();
    if (CZynCommonTools::IsWindowClass(control, u"ComboBox")) { // whose field it is
        if (key == 'Z' && !focus->SendMessage(EM_CANUNDO))
            return FALSE; // what was chosen from the list is for the document to undo
        control = control->GetParent();
    }
    if (control != m_pOwner)
        return FALSE;
    return CZynCommonTools::ProcessEditKey(focus, key, !(focus->GetStyle() & ES_READONLY));
}
