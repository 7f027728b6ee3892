#include <cstring>

#include "platform/mfc/State.h"
#include "platform/system/Modules.h"

IMPLEMENT_DYNAMIC(CFormView, CScrollView)

BEGIN_MESSAGE_MAP(CFormView, CScrollView)
ON_WM_CREATE()
ON_WM_SETFOCUS()
ON_MESSAGE(WM_INITDIALOG, &CFormView::HandleInitDialog)
END_MESSAGE_MAP()

BOOL CFormView::Create(LPCTSTR className, LPCTSTR windowName, DWORD requestedStyle, const RECT& rect, CWnd* parentWnd,
                       UINT id, CCreateContext* context)
{
    // What PreCreateWindow makes of the wanted style is laid over the template's own.
    CREATESTRUCT cs{};
    cs.style = LONG(requestedStyle);
    if (!PreCreateWindow(cs))
        return FALSE;
    m_pCreateContext = context; // OnCreate finds it here: dialogs are made without parameters
    BOOL created = CreateDlg(m_lpszTemplateName, parentWnd);
    if (!created) {
        m_pCreateContext = nullptr;
        return FALSE;
    }
    m_pCreateContext = nullptr;

    ModifyStyle(WS_BORDER | WS_CAPTION, DWORD(cs.style) & (WS_BORDER | WS_CAPTION));
    ModifyStyleEx(WS_EX_CLIENTEDGE, cs.dwExStyle & WS_EX_CLIENTEDGE);
    SetDlgCtrlID(int(id));
    CRect own;
    GetWindowRect(&own);
    SetScrollSizes(MM_TEXT, own.Size());
    if (!ExecuteDlgInit(m_lpszTemplateName))
        return FALSE;
    SetWindowPos(nullptr, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top,
                 SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
    if (requestedStyle & WS_VISIBLE)
        ShowWindow(SW_NORMAL);
    return TRUE;
}

int CFormView::OnCreate(LPCREATESTRUCT lpcs)
{
    lpcs->lpCreateParams = m_pCreateContext;
    return CScrollView::OnCreate(lpcs);
}

LRESULT CFormView::HandleInitDialog(WPARAM wParam, LPARAM lParam)
{
    return Default();
}

void CFormView::OnInitialUpdate()
{
    UpdateData(FALSE);
    CScrollView::OnInitialUpdate();
}

BOOL CFormView::PreTranslateMessage(MSG* msg)
{
    SaveFocusControl(); // a ribbon or a menu bar may take the focus next, and the view stays active
    if (CView::PreTranslateMessage(msg))
        return TRUE;
    CFrameWnd* top = GetTopLevelFrame();
    if (top && top->m_bHelpMode)
        return FALSE;
    // The frames' accelerators go before the keys of the form.
    for (CFrameWnd* frame = GetParentFrame(); frame; frame = frame->GetParentFrame())
        if (frame->PreTranslateMessage(msg))
            return TRUE;
    return ::IsWindow(m_hWnd) && PreTranslateInput(msg);
}

// --- The control with the focus gets it back with the view.

BOOL CFormView::SaveFocusControl()
{
    HWND focus = ::GetFocus();
    if (!focus || !::IsChild(m_hWnd, focus))
        return FALSE;
    m_hWndFocus = focus;
    return TRUE;
}

void CFormView::OnActivateView(BOOL activate, CView* activateView, CView* deactiveView)
{
    if (!activate)
        SaveFocusControl();
    CScrollView::OnActivateView(activate, activateView, deactiveView);
}

void CFormView::OnActivateFrame(UINT state, CFrameWnd* frameWnd)
{
    if (state == UINT(WA_INACTIVE))
        SaveFocusControl();
}

void CFormView::OnSetFocus(CWnd* oldWnd)
{
    const auto style = ::GetWindowLongPtrW(m_hWndFocus, GWL_STYLE);
    if (!::IsChild(m_hWnd, m_hWndFocus) || !(style & WS_VISIBLE) || (style & WS_DISABLED)) {
        m_hWndFocus = nullptr;
        CScrollView::OnSetFocus(oldWnd); // the dialog's procedure finds the first control
        return;
    }
    ::SetFocus(m_hWndFocus);
}
