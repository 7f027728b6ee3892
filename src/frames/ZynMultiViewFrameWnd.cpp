#include "frames/ZynMultiViewFrameWnd.h"

#include <utility>

#include "bars/docking/ZynDockManager.h"

// --- What can be shown

CZynMultiViewEntry& CZynMultiViewList::AddView(LPCTSTR lpszName, CRuntimeClass* pViewClass)
{
    m_arViews.push_back({int(m_arViews.size()), -1, lpszName, pViewClass, 0});
    return m_arViews.back();
}

CZynMultiViewEntry& CZynMultiViewList::AddExtraView(LPCTSTR lpszName, CRuntimeClass* pViewClass)
{
    m_arExtra.push_back({int(m_arExtra.size()), -1, lpszName, pViewClass, 0});
    return m_arExtra.back();
}

const CZynMultiViewEntry* CZynMultiViewList::GetEntry(int nIndex) const
{
    return nIndex >= 0 && nIndex < int(m_arViews.size()) ? &m_arViews[size_t(nIndex)] : nullptr;
}

// --- The frame

IMPLEMENT_DYNAMIC(CZynMultiViewFrameWnd, CZynFrameWnd)

BEGIN_MESSAGE_MAP(CZynMultiViewFrameWnd, CZynFrameWnd)
ON_WM_CREATE()
ON_MESSAGE(ViewSwitched, &CZynMultiViewFrameWnd::OnViewSwitched)
ON_MESSAGE(CreateViews, &CZynMultiViewFrameWnd::OnCreateViews)
END_MESSAGE_MAP()

int CZynMultiViewFrameWnd::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynFrameWnd::OnCreate(lpCreateStruct) == -1)
        return -1;
    if (lpCreateStruct->lpCreateParams)
        m_Context = *static_cast<CCreateContext*>(lpCreateStruct->lpCreateParams);
    PostMessage(CreateViews); // once the first view is active
    return 0;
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
        for (int i = 0; i < int(m_arViews.size()); i++) {
            if (!GetOrMake(FALSE, i))
                return 0;
        }
    }
    OnViewsCreated();
    int start = std::exchange(m_nActive, -1), extra = std::exchange(m_nExtra, -1);
    if (start >= 0)
        SelectView(start);
    else if (extra >= 0)
        SelectExtraView(extra);
    else
        SelectDefaultView();
    if (m_nActive < 0 && m_nExtra < 0 && adopted >= 0 && GetActiveView() == m_arViews[size_t(adopted)])
        SelectView(adopted);
    return 0;
}

// The view that came with the document is one of the list when it is of its class.
int CZynMultiViewFrameWnd::AdoptFirstView()
{
    CView* first = GetActiveView();
    const CZynMultiViewList* list = GetViewList();
    for (size_t i = 0; first && i < m_arViews.size(); i++) {
        if (list->m_arViews[i].m_pViewClass == first->GetRuntimeClass()) {
            m_arViews[i] = first;
            return int(i);
        }
    }
    return -1;
}

CView* CZynMultiViewFrameWnd::MakeView(BOOL bExtra, int nIndex)
{
    CZynMultiViewList* list = GetViewList();
    const CZynMultiViewEntry* entry = nIndex == -1 ? list->m_pDefault.get()
                                      : bExtra     ? &list->m_arExtra[size_t(nIndex)]
                                                   : &list->m_arViews[size_t(nIndex)];
    if (!entry || !entry->m_pViewClass || !entry->m_pViewClass->IsDerivedFrom(RUNTIME_CLASS(CView)))
        return nullptr;
    CWaitCursor wait;
    auto* view = static_cast<CView*>(entry->m_pViewClass->CreateObject());
    if (!view)
        return nullptr;
    HWND frame = m_hWnd;
    OnBeforeCreateView(nIndex, view);
    if (!view->Create(nullptr, u"", WS_CHILD | WS_BORDER, CRect(0, 0, 0, 0), this, 0, &m_Context)) {
        OnCreateViewFailed(nIndex, bExtra);
        return nullptr;
    }
    OnAfterCreateView(nIndex, view);
    HWND handle = view->m_hWnd;
    view->OnInitialUpdate();
    if (!::IsWindow(frame) || !::IsWindow(handle))
        return nullptr;
    if (bExtra || nIndex != 0)
        view->ShowWindow(SW_HIDE);
    return view;
}

CWnd* CZynMultiViewFrameWnd::GetOrMake(BOOL bExtra, int nIndex)
{
    std::vector<CWnd*>& views = bExtra ? m_arExtraViews : m_arViews;
    if (nIndex < 0 || nIndex >= int(views.size()))
        return nullptr;
    if (!views[size_t(nIndex)])
        views[size_t(nIndex)] = MakeView(bExtra, nIndex);
    return views[size_t(nIndex)];
}

CWnd* CZynMultiViewFrameWnd::GetView(int nIndex)
{
    return GetOrMake(FALSE, nIndex);
}

CWnd* CZynMultiViewFrameWnd::GetExtraView(int nIndex)
{
    return GetOrMake(TRUE, nIndex);
}

// The view that is shown bears the id of the frame's pane.
void CZynMultiViewFrameWnd::SwapViews(CView* pNew)
{
    CView* old = GetActiveView();
    if (pNew == old)
        return;
    int id = pNew->GetDlgCtrlID();
    pNew->SetDlgCtrlID(old->GetDlgCtrlID());
    old->SetDlgCtrlID(id);
    old->ShowWindow(SW_HIDE);
    pNew->ShowWindow(SW_SHOW);
    SetActiveView(pNew, TRUE);
}

BOOL CZynMultiViewFrameWnd::Select(BOOL bExtra, int nIndex)
{
    auto* view = DYNAMIC_DOWNCAST(CView, GetOrMake(bExtra, nIndex));
    int selected = bExtra ? m_nExtra : m_nActive;
    if (!view || !GetActiveView() || (view == GetActiveView() && selected == nIndex))
        return FALSE;
    m_nPrevious = m_nActive;
    m_nActive = bExtra ? -1 : nIndex;
    m_nExtra = bExtra ? nIndex : -1;
    SwapViews(view);

    CZynMultiViewList* list = GetViewList();
    auto isAvailable = [&](int i) { return bExtra ? list->IsExtraViewAvailable(i) : list->IsViewAvailable(i); };
    m_bCanGoBack = m_bCanGoForward = FALSE;
    for (int i = 0; i < int((bExtra ? m_arExtraViews : m_arViews).size()); i++) {
        if (i != nIndex && isAvailable(i))
            (i < nIndex ? m_bCanGoBack : m_bCanGoForward) = TRUE;
    }
    return TRUE;
}

void CZynMultiViewFrameWnd::SelectView(int nIndex)
{
    if (!Select(FALSE, nIndex))
        return;
    OnActiveViewChanged(nIndex);
    const CZynMultiViewEntry* entry = GetViewList()->GetEntry(nIndex);
    m_bHasLinkedExtra = !m_arExtraViews.empty() && entry && entry->m_nLinkedExtra >= 0;
    RecalcLayout(TRUE);
    PostMessage(ViewSwitched);
}

void CZynMultiViewFrameWnd::SelectExtraView(int nIndex)
{
    if (!Select(TRUE, nIndex))
        return;
    m_bHasLinkedExtra = m_pDefaultView != nullptr;
    OnExtraViewSelected(nIndex);
    PostMessage(ViewSwitched);
}

void CZynMultiViewFrameWnd::SelectDefaultView()
{
    if (!m_pDefaultView || !GetActiveView() || m_pDefaultView == GetActiveView())
        return;
    m_nPrevious = m_nActive;
    m_nActive = m_nExtra = -1;
    SwapViews(m_pDefaultView);
    m_bCanGoBack = m_bCanGoForward = m_bHasLinkedExtra = FALSE;
    OnDefaultViewSelected();
    PostMessage(ViewSwitched);
}

void CZynMultiViewFrameWnd::Step(int nDirection)
{
    BOOL extra = m_nExtra >= 0;
    CZynMultiViewList* list = GetViewList();
    int count = int((extra ? m_arExtraViews : m_arViews).size());
    int index = extra ? m_nExtra : m_nActive;
    if (index < 0)
        return;
    do
        index += nDirection;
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

void CZynMultiViewFrameWnd::RecalcLayout(BOOL bNotify)
{
    HWND frame = m_hWnd;
    CZynFrameWnd::RecalcLayout(bNotify);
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

BOOL CZynMultiViewFrameWnd::OnCmdMsg(UINT nID, int nCode, void* pExtra, AFX_CMDHANDLERINFO* pHandlerInfo)
{
    if (m_bHistoryEnabled && nCode == CN_UPDATE_COMMAND_UI && (nID == ID_PREV_PANE || nID == ID_NEXT_PANE)) {
        static_cast<CCmdUI*>(pExtra)->Enable(nID == ID_PREV_PANE ? m_bCanGoBack : m_bCanGoForward);
        return TRUE;
    }
    return CZynFrameWnd::OnCmdMsg(nID, nCode, pExtra, pHandlerInfo);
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

void CZynMultiViewFrameWnd::ActivateListedWindow(HWND hWnd)
{
    for (int i = 0; i < int(m_arViews.size()); i++) {
        if (AfxGetSafeHwnd(m_arViews[size_t(i)]) == hWnd)
            SelectView(i);
    }
}
