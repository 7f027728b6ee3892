/*
 * Makes a pane serve as the container of another window, which becomes its child and is stretched
 * over the client area whenever the pane is sized. The pointer to it is not owned. With
 * auto-delete on, the child's destruction drops the pointer and closes the pane, and the pane
 * object deletes itself as its window ends. The title goes to the registry beside the state that
 * the base keeps.
 */
#include "bars/ZynDockingCBWrapper.h"

#include "core/ZynRegistry.h"

IMPLEMENT_SERIAL(CZynDockingCBWrapper, CZynDockingControlBar, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynDockingCBWrapper, CZynDockingControlBar)
ON_WM_SIZE()
ON_WM_PARENTNOTIFY()
END_MESSAGE_MAP()

BOOL CZynDockingCBWrapper::SetWrappedWindow(CWnd* window)
{
    if (!window || window == this)
        return FALSE;
    window->SetParent(this);
    m_pWrappedWnd = window;
    auto* bar = DYNAMIC_DOWNCAST(CZynBaseControlBar, window);
    EnableDocking(bar ? bar->GetEnabledAlignment() : m_dwEnabledAlignmentInitial);
    if (bar) {
        m_bRecentVisible = bar->GetRecentVisibleState();
        SetRestoredFromRegistry(bar->IsRestoredFromRegistry());
    }
    if (auto* controlBar = DYNAMIC_DOWNCAST(CZynControlBar, window))
        m_recentDockInfo.m_docked.m_rect = controlBar->m_recentDockInfo.GetRecentRect(TRUE);
    CRect rect;
    GetClientRect(rect);
    // Nothing has been resized, so Windows sends no such message by itself; this one makes OnSize
    // fit the new child.
    SendMessage(WM_SIZE, SIZE_RESTORED, MAKELPARAM(rect.Width(), rect.Height())); // the default is for this message
    return TRUE;
}

void CZynDockingCBWrapper::OnSize(UINT type, int cx, int cy)
{
    CZynDockingControlBar::OnSize(type, cx, cy);
    if (AfxGetSafeHwnd(m_pWrappedWnd))
        m_pWrappedWnd->SetWindowPos(nullptr, 0, 0, cx, cy, SWP_NOACTIVATE | SWP_NOZORDER);
}

// Taken out of its tabs, it would stay empty when the program closes the page.
void CZynDockingCBWrapper::OnParentNotify(UINT message, LPARAM lParam)
{
    CZynDockingControlBar::OnParentNotify(message, lParam);
    if (!m_bAutoDelete || LOWORD(message) != WM_DESTROY || HWND(lParam) != AfxGetSafeHwnd(m_pWrappedWnd))
        return;
    m_pWrappedWnd = nullptr;
    // Posted, not sent, so the child can finish its destruction before the pane's own window goes.
    PostMessage(WM_CLOSE);
}

BOOL CZynDockingCBWrapper::LoadState(LPCTSTR profileName, int index, UINT id)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (!registry.Open(GetStateKey(ZYN_CONTROL_BARS_SECTION, u"ZynDockingCBWrapper", profileName, index, id)))
        return FALSE;
    CString name;
    if (registry.Read(u"BarName", name) && !name.IsEmpty())
        SetWindowText(name);
    return CZynDockingControlBar::LoadState(profileName, index, id);
}

BOOL CZynDockingCBWrapper::SaveState(LPCTSTR profileName, int index, UINT id)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry();
    CString name;
    GetWindowText(name);
    BOOL saved =
        registry.CreateKey(GetStateKey(ZYN_CONTROL_BARS_SECTION, u"ZynDockingCBWrapper", profileName, index, id)) &&
        registry.Write(u"BarName", LPCTSTR(name));
    // The base stands first, so its state is saved even when the title could not be.
    return CZynDockingControlBar::SaveState(profileName, index, id) && saved;
}

void CZynDockingCBWrapper::PostNcDestroy()
{
    CZynDockingControlBar::PostNcDestroy();
    // Last, since no member may be touched afterwards; with this flag the object must come from
    // new.
    if (m_bAutoDelete)
        delete this;
}
