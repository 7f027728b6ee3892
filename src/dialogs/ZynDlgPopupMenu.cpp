#include "dialogs/ZynDlgPopupMenu.h"

#include <algorithm>
#include <utility>

#include "core/ZynCommonTools.h"
#include "dialogs/ZynPopupDlg.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynDlgPopupMenu, CZynPopupMenu)

BEGIN_MESSAGE_MAP(CZynDlgPopupMenu, CZynPopupMenu)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_CLOSE()
ON_WM_ENABLE()
ON_WM_KEYDOWN()
ON_MESSAGE(MakeRoom, &CZynDlgPopupMenu::OnMakeRoom)
END_MESSAGE_MAP()

CZynDlgPopupMenu::CZynDlgPopupMenu(CZynDlgPopupOwner* owner, CRuntimeClass* dialogClass, UINT dialogId)
    : m_pOwner(owner), m_nDialogId(dialogId)
{
    m_bNoAnimation = TRUE; // the dialog can be used at once
    CObject* object = dialogClass ? dialogClass->CreateObject() : nullptr;
    m_pDialog.reset(DYNAMIC_DOWNCAST(CZynDialog, object));
    if (!m_pDialog)
        delete object;
    else if (auto* popupDlg = DYNAMIC_DOWNCAST(CZynPopupDlg, object))
        popupDlg->m_pPopupOwner = owner;
}

CZynDlgPopupMenu::CZynDlgPopupMenu(CZynEdit* owner, CRuntimeClass* dialogClass, UINT dialogId)
    : CZynDlgPopupMenu(new CZynDlgPopupOwnerEdit(owner), dialogClass, dialogId)
{
}

CZynDlgPopupMenu::CZynDlgPopupMenu(CZynMenuButton* owner, CRuntimeClass* dialogClass, UINT dialogId)
    : CZynDlgPopupMenu(new CZynDlgPopupOwnerMenuButton(owner), dialogClass, dialogId)
{
}

CZynDlgPopupMenu::CZynDlgPopupMenu(CZynRibbonButton* owner, CRuntimeClass* dialogClass, UINT dialogId)
    : CZynDlgPopupMenu(new CZynDlgPopupOwnerRibbonButton(owner), dialogClass, dialogId)
{
}

CZynDlgPopupMenu::~CZynDlgPopupMenu() = default;

int CZynDlgPopupMenu::OnCreate(LPCREATESTRUCT createStruct)
{
    if (!m_pDialog || CZynPopupMenu::OnCreate(createStruct) == -1)
        return -1;
    if (!CZynPopupDlg::CreateInside(*m_pDialog, m_nDialogId, this))
        return -1;
    m_pDialog->SetFont(CZynCommonTools::GetRegularFont(this));
    CRect rect;
    m_pDialog->GetWindowRect(rect);
    CSize size = rect.Size();
    if (CZynControlsLayout* layout = m_pDialog->GetDialogSupport()->GetControlsLayout()) {
        const CSize minSize = layout->GetMinSize();
        size = CSize(std::max(size.cx, minSize.cx), std::max(size.cy, minSize.cy));
    }
    m_wndDialogBar.m_size = size;
    if (m_bResizable)
        EnableResize(size + CSize(2 * GetBorderSize(), 2 * GetBorderSize()));
    m_wndDialogBar.ShowWindow(SW_HIDE);
    RecalcLayout();
    m_pDialog->ShowWindow(SW_SHOWNOACTIVATE);
    return 0;
}

void CZynDlgPopupMenu::OnDestroy()
{
    if (m_pOwner)
        m_pOwner->OnClosePopup();
    if (auto* popupDlg = DYNAMIC_DOWNCAST(CZynPopupDlg, m_pDialog.get()))
        popupDlg->m_pPopupOwner = nullptr;
    m_pOwner.reset();
    if (m_pDialog && m_pDialog->m_hWnd)
        m_pDialog->DestroyWindow();
    CZynPopupMenu::OnDestroy();
}

// While its dialog asks something, what is clicked there doesn't close it: the question would go with it.
void CZynDlgPopupMenu::OnClose()
{
    if (IsWindowEnabled())
        CZynPopupMenu::OnClose();
}

// It stands above all other windows, so it makes room for the question. Hidden, it would lose the focus and close.
void CZynDlgPopupMenu::OnEnable(BOOL enable)
{
    CZynPopupMenu::OnEnable(enable);
    if (!enable) {
        m_hwndFocus = ::GetFocus();
        PostMessage(MakeRoom); // the question takes its place from here
        return;
    }
    if (std::exchange(m_bAside, FALSE))
        MoveTo(m_place);
    if (::GetActiveWindow() && ::IsChild(m_hWnd, m_hwndFocus))
        ::SetFocus(m_hwndFocus);
}

LRESULT CZynDlgPopupMenu::OnMakeRoom(WPARAM, LPARAM)
{
    if (IsWindowEnabled() || m_bAside)
        return 0;
    CRect rect;
    GetWindowRect(rect);
    m_place = rect.TopLeft();
    m_bAside = TRUE;
    MoveTo(CPoint(-32000, -32000));
    return 0;
}

void CZynDlgPopupMenu::MoveTo(CPoint place)
{
    SetWindowPos(nullptr, place.x, place.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

// The focus stays with whoever opened it, until the mouse, these keys or typing lead into the dialog.
void CZynDlgPopupMenu::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    const BOOL types = ::GetKeyState(VK_CONTROL) >= 0 && ::MapVirtualKeyW(character, MAPVK_VK_TO_CHAR) > u' ';
    const BOOL leads = types || character == VK_TAB || character == VK_DOWN;
    CWnd* first = leads ? m_pDialog->GetNextDlgTabItem(nullptr) : nullptr;
    if (!first)
        return CZynPopupMenu::OnKeyDown(character, repCnt, flags);
    m_pDialog->GotoDlgCtrl(first);
    const MSG key{::GetFocus(), WM_KEYDOWN, character, MAKELPARAM(repCnt, flags)};
    if (!types || !key.hwnd)
        return;
    ::TranslateMessage(&key);
    ::DispatchMessageW(&key);
}

// The dialog stands where the items would.
void CZynDlgPopupMenu::RecalcLayout(BOOL notify)
{
    CZynPopupMenu::RecalcLayout(notify);
    if (!m_pDialog || !m_pDialog->m_hWnd || !m_wndDialogBar.m_hWnd)
        return;
    CRect rect;
    m_wndDialogBar.GetWindowRect(rect);
    ScreenToClient(rect);
    m_wndDialogBar.ShowWindow(SW_HIDE);
    m_pDialog->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
}

CWnd* CZynDlgPopupMenu::GetOwnerItemRect(CRect& rect) const
{
    CWnd* window = m_pOwner ? m_pOwner->GetRect(rect) : nullptr;
    if (!window)
        return CZynPopupMenu::GetOwnerItemRect(rect);
    window->ClientToScreen(rect);
    return window;
}

BOOL CZynDlgPopupMenu::HasChildDropDown() const
{
    HWND hwnd = ::GetFocus();
    if (!m_pDialog || !m_pDialog->m_hWnd || !::IsChild(m_pDialog->m_hWnd, hwnd))
        return FALSE;
    for (; hwnd != m_pDialog->m_hWnd; hwnd = ::GetParent(hwnd)) // the edit inside a combo box may have it
        if (CZynCommonTools::IsWindowClass(CWnd::FromHandle(hwnd), u"COMBOBOX"))
            return ::SendMessageW(hwnd, CB_GETDROPPEDSTATE, 0, 0) != 0;
    return FALSE;
}

// It goes on with the dialog's ground.
void CZynDlgPopupMenu::DrawResizeBar(CDC* dc, const CRect& rect, int gripperStyle)
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    if (m_pDialog && theme->FillDialogBackground(dc, m_pDialog.get(), rect))
        theme->DrawMenuResizeGripper(dc, rect, gripperStyle, SystemInfo().m_clrBarShadow);
    else
        CZynPopupMenu::DrawResizeBar(dc, rect, gripperStyle);
}
