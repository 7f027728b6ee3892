#include <cstring>

#include "platform/mfc/State.h"
#include "platform/system/Modules.h"

IMPLEMENT_DYNAMIC(CFormView, CScrollView)

BEGIN_MESSAGE_MAP(CFormView, CScrollView)
ON_WM_CREATE()
ON_WM_SETFOCUS()
ON_MESSAGE(WM_INITDIALOG, &CFormView::HandleInitDialog)
END_MESSAGE_MAP()

BOOL CFormView::Create(LPCTSTR lpszClassName, LPCTSTR lpszWindowName, DWORD dwRequestedStyle, const RECT& rect,
                       CWnd* pParentWnd, UINT nID, CCreateContext* pContext)
{
    // What PreCreateWindow makes of the wanted style is laid over the template's own.
    CREATESTRUCT cs{};
    cs.style = LONG(dwRequestedStyle);
    if (!PreCreateWindow(cs))
        return FALSE;
    m_pCreateContext = pContext; // OnCreate finds it here: dialogs are made without parameters
    BOOL created = CreateDlg(m_lpszTemplateName, pParentWnd);
    if (!created) {
        m_pCreateContext = nullptr;
        return FALSE;
    }
    m_pCreateContext = nullptr;

    ModifyStyle(WS_BORDER | WS_CAPTION, DWORD(cs.style) & (WS_BORDER | WS_CAPTION));
    ModifyStyleEx(WS_EX_CLIENTEDGE, cs.dwExStyle & WS_EX_CLIENTEDGE);
    SetDlgCtrlID(int(nID));
    CRect own;
    GetWindowRect(&own);
    SetScrollSizes(MM_TEXT, own.Size());
    if (!ExecuteDlgInit(m_lpszTemplateName))
        return FALSE;
    SetWindowPos(nullptr, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top,
                 SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
    if (dwRequestedStyle & WS_VISIBLE)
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

BOOL CFormView::PreTranslateMessage(MSG* pMsg)
{
    if (CView::PreTranslateMessage(pMsg))
        return TRUE;
    CFrameWnd* top = GetTopLevelFrame();
    if (top && top->m_bHelpMode)
        return FALSE;
    // The frames' accelerators go before the keys of the form.
    for (CFrameWnd* frame = GetParentFrame(); frame; frame = frame->GetParentFrame())
        if (frame->PreTranslateMessage(pMsg))
            return TRUE;
    return ::IsWindow(m_hWnd) && PreTranslateInput(pMsg);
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

void CFormView::OnActivateView(BOOL bActivate, CView* pActivateView, CView* pDeactiveView)
{
    if (!bActivate)
        SaveFocusControl();
    CScrollView::OnActivateView(bActivate, pActivateView, pDeactiveView);
}

void CFormView::OnActivateFrame(UINT nState, CFrameWnd* pFrameWnd)
{
    if (nState == UINT(WA_INACTIVE))
        SaveFocusControl();
}

void CFormView::OnSetFocus(CWnd* pOldWnd)
{
    if (!::IsWindow(m_hWndFocus) || !::IsChild(m_hWnd, m_hWndFocus)) {
        m_hWndFocus = nullptr;
        CScrollView::OnSetFocus(pOldWnd); // the dialog's procedure finds the first control
        return;
    }
    ::SetFocus(m_hWndFocus);
}
