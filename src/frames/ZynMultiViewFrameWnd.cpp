#include "frames/ZynMultiViewFrameWnd.h"

#include <algorithm>
#include <utility>

#include "bars/docking/ZynDockManager.h"
#include "core/ZynWindowGuard.h"

// --- What can be shown

CZynMultiViewEntry& CZynMultiViewList::AddView(LPCTSTR name, CRuntimeClass* viewClass)
{
    m_arViews.push_back({int(m_arViews.size()), -1, name, viewClass, 0});
    return m_arViews.back();
}

CZynMultiViewEntry& CZynMultiViewList::AddExtraView(LPCTSTR name, CRuntimeClass* viewClass)
{
    m_arExtra.push_back({int(m_arExtra.size()), -1, name, viewClass, 0});
    return m_arExtra.back();
}

const CZynMultiViewEntry* CZynMultiViewList::GetEntry(int index) const
{
    return index >= 0 && index < int(m_arViews.size()) ? &m_arViews[size_t(index)] : nullptr;
}

// --- The frame

namespace
{

// The active view may stand on a tab of the one that is shown, or in a docking pane.
CView* GetShownView(CFrameWnd& frame)
{
    CView* active = frame.GetActiveView();
    CWnd* const pane = frame.GetDlgItem(AFX_IDW_PANE_FIRST);
    if (!active || !pane)
        return nullptr;
    auto* shown = DYNAMIC_DOWNCAST(CView, pane);
    return shown ? shown : active;
}

}

IMPLEMENT_DYNAMIC(CZynMultiViewFrameWnd, CZynFrameWnd)

BEGIN_MESSAGE_MAP(CZynMultiViewFrameWnd, CZynFrameWnd)
ON_WM_CREATE()
ON_WM_PARENTNOTIFY()
ON_MESSAGE(ViewSwitched, &CZynMultiViewFrameWnd::OnViewSwitched)
ON_MESSAGE(CreateViews, &CZynMultiViewFrameWnd::OnCreateViews)
END_MESSAGE_MAP()

int CZynMultiViewFrameWnd::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynFrameWnd::OnCreate(createStruct) == -1)
        return -1;
    if (createStruct->lpCreateParams)
        m_Context = *static_cast<CCreateContext*>(createStruct->lpCreateParams);
    PostMessage(CreateViews); // once the first view is active
    return 0;
}

// A view that its program destroys is made anew when it is wanted again.
void CZynMultiViewFrameWnd::OnParentNotify(UINT message, LPARAM lParam)
{
    if (LOWORD(message) == WM_DESTROY) {
        const CWnd* gone = CWnd::FromHandlePermanent(HWND(lParam));
        if (gone && gone == m_pDefaultView)
            m_pDefaultView = nullptr;
        for (std::vector<CWnd*>* views : {&m_arViews, &m_arExtraViews})
            std::ranges::replace_if(
                *views, [&](const CWnd* view) { return view == gone; }, nullptr);
    }
    Default();
}

LRESULT CZynMultiViewFrameWnd::OnCreateViews(WPARAM, LPARAM)
{
    CZynMultiViewList* list = GetViewList();
    if (!list)
        return 0;
    if (list->m_pDefault)
        m_pDefaultView = MakeView(FALSE, -1);
    m_arExtraViews.assign(list->m_arExtra.size(), nullptr);
    m_arViews.assign(list->m_arViews.size(), nullptr);
    int adopted = AdoptFirstView();
    if (!list->m_bLazyCreation) {
        for (int i = 0; i < int(m_arExtraViews.size()) && GetOrMake(TRUE, i); i++)
            ;
        for (int i = 0; i < int(m_arViews.size()) && GetOrMake(FALSE, i); i++)
            ;
    }
    OnViewsCreated();
    int start = std::exchange(m_nActive, -1), extra = std::exchange(m_nExtra, -1);
    if (start >= 0)
        SelectView(start);
    else if (extra >= 0)
        SelectExtraView(extra);
    else
        SelectDefaultView();
    if (m_nActive < 0 && m_nExtra < 0 && adopted >= 0 && GetShownView(*this) == m_arViews[size_t(adopted)])
        SelectView(adopted);
    return 0;
}

// The view that came with the document is one of the list when it is of its class.
int CZynMultiViewFrameWnd::AdoptFirstView()
{
    CView* first = GetShownView(*this);
    const CZynMultiViewList* list = GetViewList();
    for (size_t i = 0; first && i < m_arViews.size(); i++) {
        if (list->m_arViews[i].m_pViewClass == first->GetRuntimeClass()) {
            m_arViews[i] = first;
            return int(i);
        }
    }
    return -1;
}

CView* CZynMultiViewFrameWnd::MakeView(BOOL extra, int index)
{
    CZynMultiViewList* list = GetViewList();
    const CZynMultiViewEntry* entry = index == -1 ? list->m_pDefault.get()
                                      : extra     ? &list->m_arExtra[size_t(index)]
                                                  : &list->m_arViews[size_t(index)];
    if (!entry || !entry->m_pViewClass || !entry->m_pViewClass->IsDerivedFrom(RUNTIME_CLASS(CView)))
        return nullptr;
    CWaitCursor wait;
    auto* view = static_cast<CView*>(entry->m_pViewClass->CreateObject());
    if (!view)
        return nullptr;
    HWND frame = m_hWnd;
    OnBeforeCreateView(index, view);
    if (!view->Create(nullptr, u"", WS_CHILD | WS_BORDER, CRect(0, 0, 0, 0), this, 0, &m_Context)) {
        OnCreateViewFailed(index, extra);
        return nullptr;
    }
    OnAfterCreateView(index, view);
    HWND handle = view->m_hWnd;
    view->OnInitialUpdate();
    if (::IsWindow(handle))
        view->SendMessageToDescendants(WM_INITIALUPDATE, 0, 0, TRUE, TRUE); // views on its tabs, as at the start
    if (!::IsWindow(frame) || !::IsWindow(handle))
        return nullptr;
    if (extra || index != 0)
        view->ShowWindow(SW_HIDE);
    return view;
}

// The list may have grown since the first view was made.
int CZynMultiViewFrameWnd::CountViews(BOOL extra)
{
    if (m_arViews.empty() && m_arExtraViews.empty())
        return 0;
    const CZynMultiViewList* list = GetViewList();
    std::vector<CWnd*>& views = extra ? m_arExtraViews : m_arViews;
    views.resize(std::max(views.size(), (extra ? list->m_arExtra : list->m_arViews).size()));
    return int(views.size());
}

CWnd* CZynMultiViewFrameWnd::GetOrMake(BOOL extra, int index)
{
    if (index < 0 || index >= CountViews(extra))
        return nullptr;
    std::vector<CWnd*>& views = extra ? m_arExtraViews : m_arViews;
    if (!views[size_t(index)]) {
        const CZynWindowGuard guard(this);
        CWnd* const made = MakeView(extra, index);
        if (!guard.IsAlive())
            return nullptr;
        views[size_t(index)] = made;
    }
    return views[size_t(index)];
}

CWnd* CZynMultiViewFrameWnd::GetView(int index)
{
    return GetOrMake(FALSE, index);
}

CWnd* CZynMultiViewFrameWnd::GetExtraView(int index)
{
    return GetOrMake(TRUE, index);
}

BOOL CZynMultiViewFrameWnd::IsEmpty() const
{
    return !m_bInDestroy && !GetDlgItem(AFX_IDW_PANE_FIRST);
}

// The view that is shown bears the id of the frame's pane.
void CZynMultiViewFrameWnd::SwapViews(CView* fresh)
{
    if (IsPrintPreview() && m_lpfnCloseProc)
        m_lpfnCloseProc(this); // it bears the id as long, and gives it back
    CView* old = GetShownView(*this);
    if (fresh == old || (!old && !IsEmpty()))
        return;
    int id = fresh->GetDlgCtrlID();
    fresh->SetDlgCtrlID(old ? old->GetDlgCtrlID() : int(AFX_IDW_PANE_FIRST));
    const CZynWindowGuard guard(fresh); // its owner may close it as it is drawn
    if (old) {
        old->SetDlgCtrlID(id);
        CRect place;
        old->GetWindowRect(&place);
        ScreenToClient(&place);
        fresh->SetWindowPos(nullptr, place.left, place.top, place.Width(), place.Height(),
                            SWP_NOZORDER | SWP_NOACTIVATE);
        old->ShowWindow(SW_HIDE);
    } else {
        RecalcLayout();
        if (!guard.IsAlive())
            return;
    }
    fresh->ShowWindow(SW_SHOW);
    fresh->UpdateWindow(); // whole, before the focus has single parts of it drawn
    if (guard.IsAlive())
        SetActiveView(fresh, TRUE);
}

BOOL CZynMultiViewFrameWnd::Select(BOOL extra, int index)
{
    const CZynWindowGuard guard(this);
    auto* view = DYNAMIC_DOWNCAST(CView, GetOrMake(extra, index));
    if (!guard.IsAlive())
        return FALSE;
    int selected = extra ? m_nExtra : m_nActive;
    CView* const shown = GetShownView(*this);
    if (!view || (!shown && !IsEmpty()) || (view == shown && selected == index))
        return FALSE;
    m_nPrevious = m_nActive;
    m_nActive = extra ? -1 : index;
    m_nExtra = extra ? index : -1;
    SwapViews(view);
    if (!guard.IsAlive())
        return FALSE;

    CZynMultiViewList* list = GetViewList();
    auto isAvailable = [&](int i) { return extra ? list->IsExtraViewAvailable(i) : list->IsViewAvailable(i); };
    m_bCanGoBack = m_bCanGoForward = FALSE;
    for (int i = 0; i < CountViews(extra); i++) {
        if (i != index && isAvailable(i))
            (i < index ? m_bCanGoBack : m_bCanGoForward) = TRUE;
    }
    return TRUE;
}

void CZynMultiViewFrameWnd::SelectView(int index)
{
    if (!Select(FALSE, index))
        return;
    OnActiveViewChanged(index);
    const CZynMultiViewEntry* entry = GetViewList()->GetEntry(index);
    m_bHasLinkedExtra = !m_arExtraViews.empty() && entry && entry->m_nLinkedExtra >= 0;
    RecalcLayout(TRUE);
    PostMessage(ViewSwitched);
}

void CZynMultiViewFrameWnd::SelectExtraView(int index)
{
    if (!Select(TRUE, index))
        return;
    m_bHasLinkedExtra = m_pDefaultView != nullptr;
    OnExtraViewSelected(index);
    PostMessage(ViewSwitched);
}

void CZynMultiViewFrameWnd::SelectDefaultView()
{
    CView* const shown = GetShownView(*this);
    if (!m_pDefaultView || (!shown && !IsEmpty()) || m_pDefaultView == shown)
        return;
    m_nPrevious = m_nActive;
    m_nActive = m_nExtra = -1;
    SwapViews(m_pDefaultView);
    m_bCanGoBack = m_bCanGoForward = m_bHasLinkedExtra = FALSE;
    OnDefaultViewSelected();
    PostMessage(ViewSwitched);
}

void CZynMultiViewFrameWnd::Step(int direction)
{
    BOOL extra = m_nExtra >= 0;
    CZynMultiViewList* list = GetViewList();
    int count = CountViews(extra);
    int index = extra ? m_nExtra : m_nActive;
    if (index < 0)
        return;
    do
        index += direction;
    while (index >= 0 && index < count && !(extra ? list->IsExtraViewAvailable(index) : list->IsViewAvailable(index)));
    if (extra)
        SelectExtraView(index);
    else
        SelectView(index);
}

LRESULT CZynMultiViewFrameWnd::OnViewSwitched(WPARAM, LPARAM)
{
    HWND frame = m_hWnd;
    RecalcLayout(TRUE);
    ::RedrawWindow(frame, nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE);
    return 0;
}

void CZynMultiViewFrameWnd::RecalcLayout(BOOL notify)
{
    HWND frame = m_hWnd;
    CZynFrameWnd::RecalcLayout(notify);
    if (FromHandlePermanent(frame) != this || m_bInDestroy || GetDockManager()->IsPrintPreview())
        return;
    auto show = [](CWnd* view, BOOL visible) {
        if (AfxGetSafeHwnd(view) && view->IsWindowVisible() != visible)
            view->ShowWindow(visible ? SW_SHOW : SW_HIDE);
    };
    show(m_pDefaultView, m_nActive < 0 && m_nExtra < 0);
    for (int i = 0; i < int(m_arExtraViews.size()); i++)
        show(m_arExtraViews[size_t(i)], i == m_nExtra);
    for (int i = 0; i < int(m_arViews.size()); i++)
        show(m_arViews[size_t(i)], i == m_nActive);
}

BOOL CZynMultiViewFrameWnd::OnCommand(WPARAM wParam, LPARAM lParam)
{
    UINT command = LOWORD(wParam);
    if (m_bHistoryEnabled && command == ID_PREV_PANE && m_bCanGoBack) {
        GoBack();
        return TRUE;
    }
    if (m_bHistoryEnabled && command == ID_NEXT_PANE && m_bCanGoForward) {
        GoForward();
        return TRUE;
    }
    return CZynFrameWnd::OnCommand(wParam, lParam);
}

BOOL CZynMultiViewFrameWnd::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo)
{
    if (m_bHistoryEnabled && code == CN_UPDATE_COMMAND_UI && (id == ID_PREV_PANE || id == ID_NEXT_PANE)) {
        static_cast<CCmdUI*>(extra)->Enable(id == ID_PREV_PANE ? m_bCanGoBack : m_bCanGoForward);
        return TRUE;
    }
    return CZynFrameWnd::OnCmdMsg(id, code, extra, handlerInfo);
}

// The active view comes first, then the one before it.
void CZynMultiViewFrameWnd::GetWindowList(std::vector<CZynWindowListEntry>& list)
{
    auto add = [&](int index) {
        const CZynMultiViewEntry* entry = GetViewList()->GetEntry(index);
        if (entry && index < int(m_arViews.size()) && AfxGetSafeHwnd(m_arViews[size_t(index)]))
            list.push_back({m_arViews[size_t(index)]->m_hWnd, entry->m_strName, CString(), nullptr, 0});
    };
    add(m_nActive);
    if (m_nPrevious != m_nActive)
        add(m_nPrevious);
    for (int i = 0; i < int(m_arViews.size()); i++) {
        if (i != m_nActive && i != m_nPrevious)
            add(i);
    }
}

void CZynMultiViewFrameWnd::ActivateListedWindow(HWND window)
{
    for (int i = 0; i < int(m_arViews.size()); i++) {
        if (AfxGetSafeHwnd(m_arViews[size_t(i)]) == window)
            SelectView(i);
    }
}
