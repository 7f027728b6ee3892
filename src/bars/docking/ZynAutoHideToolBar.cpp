#include "bars/docking/ZynAutoHideToolBar.h"

#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynAutoHideButton.h"
#include "bars/docking/ZynAutoHideDockBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynMemoryDC.h"

namespace
{

constexpr UINT_PTR HoverTimer = 1;
constexpr UINT WM_POSTEDREDRAW = WM_USER + 1001;

} // namespace

IMPLEMENT_DYNCREATE(CZynAutoHideToolBar, CZynControlBar)

BEGIN_MESSAGE_MAP(CZynAutoHideToolBar, CZynControlBar)
ON_WM_MOUSEMOVE()
ON_MESSAGE(WM_MOUSELEAVE, &CZynAutoHideToolBar::OnMouseLeave)
ON_WM_LBUTTONDOWN()
ON_WM_TIMER()
ON_WM_NCDESTROY()
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynAutoHideToolBar::OnChangeVisualManager)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynAutoHideToolBar::OnDpiChangedAfterParent)
ON_MESSAGE(WM_POSTEDREDRAW, &CZynAutoHideToolBar::OnPostedRedraw)
END_MESSAGE_MAP()

CZynAutoHideToolBar::~CZynAutoHideToolBar()
{
    RemoveAllButtons();
}

CZynAutoHideButton* CZynAutoHideToolBar::AddAutoHideButton(CZynDockingControlBar* pane, DWORD alignment)
{
    if (!pane)
        return nullptr;
    CObject* object = (m_pButtonClass ? m_pButtonClass : RUNTIME_CLASS(CZynAutoHideButton))->CreateObject();
    auto* button = dynamic_cast<CZynAutoHideButton*>(object);
    if (!button || !button->Create(this, pane, alignment)) {
        delete object;
        return nullptr;
    }
    if (m_lstButtons.IsEmpty()) {
        CRect rect;
        GetWindowRect(rect);
        const CSize size = rect.Size() + button->CalcSize(FALSE);
        SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
    }
    m_lstButtons.AddTail(button);
    return button;
}

BOOL CZynAutoHideToolBar::RemoveAutoHideButton(CZynDockingControlBar* pane)
{
    KillHoverTimer();
    CZynAutoHideButton* button = FindButton(pane);
    if (!button)
        return FALSE;
    if (m_pHotButton == button)
        m_pHotButton = nullptr;
    m_lstButtons.RemoveAt(m_lstButtons.Find(button));
    delete button;
    if (!m_lstButtons.IsEmpty()) {
        CalcSize(!IsHorizontal());
        Invalidate();
        return TRUE;
    }
    if (CZynDockBar* dockBar = GetParentDockBar()) {
        dockBar->RemoveControlBar(this);
        CRect rect;
        dockBar->GetClientRect(rect);
        dockBar->RepositionBars(rect);
    }
    DestroyWindow();
    return TRUE;
}

BOOL CZynAutoHideToolBar::ShowAutoHideButton(CZynDockingControlBar* pane, BOOL show)
{
    CZynAutoHideButton* button = FindButton(pane);
    if (!button)
        return FALSE;
    button->ShowButton(show);
    UpdateVisibility();
    return TRUE;
}

void CZynAutoHideToolBar::RemoveAllButtons()
{
    for (auto* button : ObjectsOf<CZynAutoHideButton>(m_lstButtons)) {
        if (button->m_pPane)
            button->m_pPane->SetAutoHideButton(nullptr, nullptr);
        delete button;
    }
    m_lstButtons.RemoveAll();
    m_pHotButton = nullptr;
}

void CZynAutoHideToolBar::UpdateVisibility()
{
    const BOOL show = GetVisibleButtonCount() > 0;
    if (show && IsVisible())
        return;
    if (CZynDockBar* dockBar = GetParentDockBar())
        dockBar->ShowBarInRow(this, show, FALSE);
}

int CZynAutoHideToolBar::GetVisibleButtonCount() const
{
    int count = 0;
    for (auto* button : ObjectsOf<CZynAutoHideButton>(m_lstButtons))
        count += button->IsVisible() ? 1 : 0;
    return count;
}

CZynAutoHideButton* CZynAutoHideToolBar::FindButton(const CZynDockingControlBar* pane) const
{
    for (auto* button : ObjectsOf<CZynAutoHideButton>(m_lstButtons))
        if (button->m_pPane == pane)
            return button;
    return nullptr;
}

CZynAutoHideButton* CZynAutoHideToolBar::ButtonFromPoint(CPoint point, int& index) const
{
    const std::vector<CZynAutoHideButton*> buttons = ObjectsOf<CZynAutoHideButton>(m_lstButtons);
    // Highlighted buttons lie on top of their neighbours.
    for (bool highlightedOnly : {true, false}) {
        for (size_t i = 0; i < buttons.size(); ++i) {
            CZynAutoHideButton* button = buttons[i];
            if (!button->IsVisible() || (highlightedOnly && !button->IsHighlighted()) ||
                !button->m_rect.PtInRect(point))
                continue;
            index = int(i);
            return button;
        }
    }
    index = -1;
    return nullptr;
}

CZynAutoHideButton* CZynAutoHideToolBar::GetButtonByIndex(int index) const
{
    const POSITION pos = index > 0 ? m_lstButtons.FindIndex(index - 1) : nullptr;
    return pos ? static_cast<CZynAutoHideButton*>(m_lstButtons.GetAt(pos)) : nullptr;
}

CZynDockingControlBar* CZynAutoHideToolBar::GetFirstPane() const
{
    const CZynAutoHideButton* button = GetButtonByIndex(1);
    return button ? button->m_pPane : nullptr;
}

void CZynAutoHideToolBar::SetButtonsAlignment(DWORD alignment)
{
    for (auto* button : ObjectsOf<CZynAutoHideButton>(m_lstButtons))
        button->m_dwAlignment = alignment;
}

CSize CZynAutoHideToolBar::CalcSize(BOOL)
{
    // One after another; the strip ends with the last.
    CSize size(0, 0);
    for (auto* button : ObjectsOf<CZynAutoHideButton>(m_lstButtons)) {
        const CSize buttonSize = button->CalcSize(m_bRecalcSizes);
        const CPoint point = button->IsHorizontal() ? CPoint(size.cx, 0) : CPoint(0, size.cy);
        button->m_rect = CRect(point, buttonSize);
        if (!button->IsVisible())
            continue;
        size = button->IsHorizontal() ? CSize(size.cx + buttonSize.cx, std::max(size.cy, buttonSize.cy))
                                      : CSize(std::max(size.cx, buttonSize.cx), size.cy + buttonSize.cy);
    }
    m_bRecalcSizes = FALSE;
    SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
    return size;
}

CSize CZynAutoHideToolBar::CalcFixedLayout(BOOL, BOOL)
{
    CRect rect;
    GetWindowRect(rect);
    return rect.Size();
}

void CZynAutoHideToolBar::DoPaint(CDC* dc)
{
    CZynMemoryDC memory(*dc, this);
    CDC* memoryDC = &memory.GetDC();
    CZynControlBar::DoPaint(memoryDC);
    CZynAutoHideButton* last = nullptr;
    for (auto* button : ObjectsOf<CZynAutoHideButton>(m_lstButtons)) {
        if (button->IsHighlighted())
            last = button;
        else if (button->IsVisible())
            button->OnDraw(memoryDC);
    }
    if (last && last->IsVisible())
        last->OnDraw(memoryDC);
}

void CZynAutoHideToolBar::SetGroupFlag(BOOL active)
{
    CZynControlBar::SetGroupFlag(active);
    CZynDockBar* dockBar = GetParentDockBar();
    if (!active || !dockBar)
        return;
    // Of a group, only the active strip shows its text.
    if (CZynDockBarRow* row = GetDockBarRow()) {
        CObList group;
        row->GetBarGroup(this, group);
        for (auto* bar : ObjectsOf<CZynControlBar>(group))
            if (bar != this)
                bar->SetGroupFlag(FALSE);
    }
    dockBar->RepositionBars(CRect(0, 0, 0, 0));
}

void CZynAutoHideToolBar::OnMouseMove(UINT flags, CPoint point)
{
    int index;
    CZynAutoHideButton* button = ButtonFromPoint(point, index);
    if (!m_bTrackingLeave)
        m_bTrackingLeave = CZynCommonTools::TrackMouseLeave(this);
    if (!button || m_bShowPending)
        return;
    if (button->m_pPane && !button->m_pPane->IsSlidOut()) {
        KillHoverTimer();
        if (!IsShowOnClick()) {
            m_bShowPending = TRUE;
            m_nHoverTimer = SetTimer(HoverTimer, m_nHoverDelay, nullptr);
        }
    }
    SetHotButton(button);
}

LRESULT CZynAutoHideToolBar::OnMouseLeave(WPARAM, LPARAM)
{
    SetHotButton(nullptr);
    m_bTrackingLeave = FALSE;
    return 0;
}

void CZynAutoHideToolBar::OnTimer(UINT_PTR idEvent)
{
    if (idEvent == HoverTimer) {
        CPoint point;
        ::GetCursorPos(&point);
        ScreenToClient(&point);
        int index;
        CZynAutoHideButton* button = ButtonFromPoint(point, index);
        const BOOL pending = m_bShowPending;
        KillHoverTimer();
        if (pending && button && button->m_pPane && !button->m_pPane->IsSlidOut())
            button->ShowPane(TRUE);
    }
    CZynControlBar::OnTimer(idEvent);
}

void CZynAutoHideToolBar::OnLButtonDown(UINT flags, CPoint point)
{
    int index;
    CZynAutoHideButton* button = ButtonFromPoint(point, index);
    const CZynWindowGuard guard(this);
    if (button && button->m_pPane) {
        const HWND hwndPane = AfxGetSafeHwnd(button->m_pPane);
        const BOOL hidden = !button->m_pPane->IsSlidOut();
        if (hidden || IsShowOnClick()) {
            KillHoverTimer();
            button->ShowPane(hidden);
        }
        if (::IsWindow(hwndPane))
            ::SetFocus(hwndPane);
    }
    if (guard.IsAlive())
        CZynControlBar::OnLButtonDown(flags, point);
}

void CZynAutoHideToolBar::KillHoverTimer()
{
    if (m_nHoverTimer && m_hWnd)
        KillTimer(m_nHoverTimer);
    m_nHoverTimer = 0;
    m_bShowPending = FALSE;
}

void CZynAutoHideToolBar::SetHotButton(CZynAutoHideButton* button)
{
    if (m_pHotButton == button)
        return;
    if (m_pHotButton)
        m_pHotButton->HighlightButton(FALSE);
    m_pHotButton = button;
    if (m_pHotButton)
        m_pHotButton->HighlightButton(TRUE);
    Invalidate();
}

BOOL CZynAutoHideToolBar::IsShowOnClick() const
{
    const CZynDockManager* dockManager = CZynCommonTools::GetDockManager(GetDockSiteFrameWnd());
    return dockManager && dockManager->m_bShowOnClick;
}

void CZynAutoHideToolBar::OnNcDestroy()
{
    KillHoverTimer();
    CZynControlBar::OnNcDestroy();
    delete this;
}

LRESULT CZynAutoHideToolBar::OnChangeVisualManager(WPARAM, LPARAM)
{
    m_bRecalcSizes = TRUE;
    PostMessage(WM_POSTEDREDRAW);
    return 0;
}

LRESULT CZynAutoHideToolBar::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    m_bRecalcSizes = TRUE;
    PostMessage(WM_POSTEDREDRAW);
    return result;
}

LRESULT CZynAutoHideToolBar::OnPostedRedraw(WPARAM, LPARAM)
{
    CalcSize(!IsHorizontal());
    if (CZynDockBar* dockBar = GetParentDockBar())
        dockBar->RecalcFrameLayout(); // the strip is as wide as its buttons
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE);
    return 0;
}

BOOL CZynAutoHideToolBar::OnSetAccData(long val)
{
    m_accData = {};
    CZynAutoHideButton* button = GetButtonByIndex(int(val));
    return button && button->GetAccessibilityData(val, m_accData);
}

LONG CZynAutoHideToolBar::GetAccChildCount()
{
    return LONG(m_lstButtons.GetCount());
}

HRESULT CZynAutoHideToolBar::get_accRole(VARIANT child, VARIANT* role)
{
    if (!role || child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return CZynControlBar::get_accRole(child, role);
    role->vt = VT_I4;
    role->lVal = ROLE_SYSTEM_TOOLBAR;
    return S_OK;
}

HRESULT CZynAutoHideToolBar::get_accState(VARIANT child, VARIANT* state)
{
    if (!state || child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return CZynControlBar::get_accState(child, state);
    state->vt = VT_I4;
    state->lVal = IsVisible() ? 0 : STATE_SYSTEM_INVISIBLE;
    return S_OK;
}

HRESULT CZynAutoHideToolBar::HitTestAccChild(CPoint point, VARIANT* child)
{
    int index;
    child->vt = VT_I4;
    child->lVal = ButtonFromPoint(point, index) ? index + 1 : CHILDID_SELF;
    if (child->lVal != CHILDID_SELF)
        OnSetAccData(child->lVal);
    return S_OK;
}
