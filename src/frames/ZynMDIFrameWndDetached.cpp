// Documents in frames of their own. Commands that the user gives in the main frame go to the detached frame where he
// worked before, and that one is activated again.

#include <utility>

#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "frames/ZynMDIChildWnd.h"
#include "frames/ZynMDIFrameWnd.h"
#include "frames/ZynMainClientAreaWnd.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ZynRibbonCaptionMDITabs.h"
#include "ribbon/ZynRibbonEdit.h"
#include "ribbon/ZynRibbonFrameCaptionBar.h"

namespace
{

HWND theLastActiveDetached;   // null when the main frame was active last
HWND theDetachedToReactivate; // after a command that was given in the main frame
HWND theLeftDetached;         // for the main frame, and when
DWORD theLeftAt;
BOOL theReparenting; // a document moves; it can't take commands meanwhile
BOOL theMainAsks;    // a detached frame for a command, which it handles itself otherwise

// Also a field there: what is written in it is a command, too.
BOOL IsInBar(HWND window)
{
    return WindowAround<CZynToolBar>(window) || WindowAround<CZynRibbonBar>(window);
}

// A field tells its text also when the user leaves it. He goes on where he has gone then.
BOOL WasLeft(const CZynRibbonBar* ribbon, UINT field)
{
    const auto* edit = AfxGetSafeHwnd(ribbon) ? DYNAMIC_DOWNCAST(CZynRibbonEdit, ribbon->FindOriginal(field)) : nullptr;
    return edit && edit->GetLastChange() == CZynRibbonEdit::FocusLost;
}

// The frame gets a caption like the main one's. TRUE: the documents are tabs in it.
BOOL TakeCaption(CZynMDIFrameWnd& frame, CZynMDIFrameWnd& main)
{
    const auto* source = dynamic_cast<CZynRibbonFrameCaptionBar*>(main.GetFrameSupport()->GetRibbonBar());
    CZynRibbonFrameCaptionBar* caption = CZynRibbonFrameCaptionBar::EnableFrameCaptionBar(&frame, source != nullptr);
    if (!source || !caption)
        return FALSE;
    caption->CopyCaptionElementsFrom(*source);
    const auto* tabs = dynamic_cast<CZynRibbonCaptionMDITabs*>(source->GetCaptionMDITabs());
    caption->EnableCaptionMDITabs(tabs != nullptr, tabs ? &tabs->GetParams() : nullptr);
    return tabs != nullptr;
}
}

std::vector<CZynMDIFrameWnd*> CZynMDIFrameWnd::GetDetachedFrames()
{
    std::vector<CZynMDIFrameWnd*> frames;
    for (CFrameWnd* each : CZynFrameSupport::GetFrames())
        if (auto* frame = dynamic_cast<CZynMDIFrameWnd*>(each); frame && frame->m_bDetached)
            frames.push_back(frame);
    return frames;
}

CZynMDIFrameWnd* CZynMDIFrameWnd::GetLastActiveDetachedFrame()
{
    // Also during a command that the user gives in the main frame, coming from there.
    auto* frame = WindowOf<CZynMDIFrameWnd>(theDetachedToReactivate);
    return frame ? frame : WindowOf<CZynMDIFrameWnd>(theLastActiveDetached);
}

CZynMDIFrameWnd* CZynMDIFrameWnd::GetDetachedFrameJustLeft()
{
    constexpr DWORD oneClick = 200;
    return ::GetTickCount() - theLeftAt < oneClick ? WindowOf<CZynMDIFrameWnd>(theLeftDetached) : nullptr;
}

CZynMDIFrameWnd* CZynMDIFrameWnd::GetCommandFrame() const
{
    CZynMDIFrameWnd* frame = GetLastActiveDetachedFrame();
    return frame == this ? nullptr : frame;
}

CZynLibraryFrame* CZynMDIFrameWnd::GetMainOfDetached() const
{
    CZynLibraryFrame* main = m_bDetached ? CZynLibraryFrame::Of(AfxGetMainWnd()) : nullptr;
    return main == this ? nullptr : main;
}

void CZynMDIFrameWnd::EnableDetach(BOOL enable, CRuntimeClass* frameClass)
{
    const CZynWindowGuard guard(this);
    if (!enable)
        AttachEverything();
    if (guard.IsGone())
        return;
    m_pDetachedClass = frameClass;
    m_pClientArea->EnableDetach(enable);
}

// --- Moving documents

CZynMDIFrameWnd* CZynMDIFrameWnd::DetachChild(CMDIChildWnd* child, CRect rect)
{
    if (!m_pClientArea->IsTabGroups() && !m_pClientArea->HasCaptionTabs())
        return nullptr;
    CRuntimeClass* frameClass = m_pDetachedClass ? m_pDetachedClass : RUNTIME_CLASS(CZynMDIFrameWnd);
    CObject* object = frameClass->CreateObject();
    auto* frame = dynamic_cast<CZynMDIFrameWnd*>(object);
    if (!frame) {
        delete object;
        return nullptr;
    }
    if (rect.IsRectEmpty())
        (child ? static_cast<CWnd*>(child) : this)->GetWindowRect(rect);
    const CRect work = CZynCommonTools::GetMonitorRectFromRect(rect);
    const int caption = ::GetSystemMetrics(SM_CYCAPTION);
    rect.OffsetRect(0, std::max(0, int(work.top - rect.top)) - std::max(0, int(rect.top - (work.bottom - caption))));
    frame->m_bDetached = TRUE;
    frame->m_pDetachedClass = m_pDetachedClass;
    frame->m_bPanesToDocuments = m_bPanesToDocuments; // and back
    frame->m_Support.m_bSecondaryFrame = TRUE;
    const HICON icon = HICON(SendMessage(WM_GETICON, ICON_SMALL));
    LPCTSTR windowClass = AfxRegisterWndClass(CS_DBLCLKS, ::LoadCursorW(nullptr, IDC_ARROW), nullptr, icon);
    constexpr DWORD style = WS_OVERLAPPEDWINDOW | WS_CLIPSIBLINGS | WS_CLIPCHILDREN | FWS_ADDTOTITLE;
    // It is read from the same side, and opens what is dropped on it.
    const DWORD exStyle = GetExStyle() & (WS_EX_LAYOUTRTL | WS_EX_RTLREADING | WS_EX_ACCEPTFILES);
    if (!frame->Create(windowClass, GetTitle(), style, rect, nullptr, nullptr, exStyle))
        return nullptr; // the object went with it
    if (icon)
        frame->SetIcon(icon, FALSE);
    if (m_hAccelTable) {
        const int count = ::CopyAcceleratorTableW(m_hAccelTable, nullptr, 0);
        std::vector<ACCEL> keys{size_t(count)};
        ::CopyAcceleratorTableW(m_hAccelTable, keys.data(), count);
        frame->m_hAccelTable = ::CreateAcceleratorTableW(keys.data(), count);
    }
    frame->SendMessage(ZYLM_SYNC_FRAME_OPTIONS, 0, LPARAM(m_hWnd));
    const CZynWindowGuard guard(frame);
    if (child && !frame->AttachChild(child)) {
        if (guard.IsAlive())
            frame->DestroyWindow();
        return nullptr;
    }
    frame->ShowWindow(SW_SHOW);
    return guard.IsAlive() ? frame : nullptr;
}

BOOL CZynMDIFrameWnd::AttachChild(CMDIChildWnd* childWnd)
{
    auto* old = childWnd ? dynamic_cast<CZynMDIFrameWnd*>(childWnd->GetMDIFrame()) : nullptr;
    if (!old || old == this || !AreMDITabs())
        return FALSE;
    const HWND child = childWnd->m_hWnd, from = old->m_hWnd;
    const CZynWindowGuard guard(this); // the document's owner hears of its new place
    auto* own = dynamic_cast<CZynMDIChildWnd*>(childWnd);
    const BOOL animated = own && own->IsTabAnimating();
    {
        CZynValueScope reparenting(theReparenting, TRUE);
        if (own)
            old->m_pClientArea->ForgetChild(own);
        childWnd->SetParent(m_pClientArea.get());
        if (own) {
            own->ShowAsTab(TRUE);
            // The document's floating bars belong to a frame, and would go with the old one.
            const CObList& floating = own->GetDockManager()->GetMiniFrames();
            for (POSITION pos = floating.GetHeadPosition(); pos;)
                SetWindowLongPtrW(static_cast<CWnd*>(floating.GetNext(pos))->m_hWnd, GWLP_HWNDPARENT, LONG_PTR(m_hWnd));
            own->OnChangeTopLevelFrame(this);
        }
    }
    if (guard.IsAlive())
        m_pClientArea->RefreshTabs(TRUE);
    if (!guard.IsAlive() || !::IsWindow(child))
        return FALSE;
    MDIActivate(childWnd);
    if (animated && ::IsWindow(child))
        own->StartTabAnimation();
    if (FromHandlePermanent(from) == old)
        old->TidyAfterDetach();
    return guard.IsAlive();
}

// The frame that a document left shows another one, or nothing of it any more.
void CZynMDIFrameWnd::TidyAfterDetach()
{
    const std::vector<CWnd*> children = m_pClientArea->GetChildren();
    if (children.empty() && m_bDetached) {
        PostMessage(WM_CLOSE);
        return;
    }
    if (!children.empty() && !MDIGetActive())
        MDIActivate(children.front());
    OnUpdateFrameMenu(nullptr);
    OnUpdateFrameTitle(TRUE);
    OnChildChanged();
    RecalcLayout();
}

void CZynMDIFrameWnd::AttachEverything()
{
    if (m_bDetached || !m_pClientArea->IsDetachAllowed() || !AreMDITabs())
        return;
    std::vector<HWND> children;
    for (CZynMDIFrameWnd* frame : GetDetachedFrames())
        for (CWnd* child : frame->m_pClientArea->GetChildren())
            children.push_back(child->m_hWnd);
    CZynMDIFrameWnd* working = GetLastActiveDetachedFrame();
    const HWND active = AfxGetSafeHwnd((working ? working : this)->MDIGetActive());
    const CZynWindowGuard guard(this); // each document comes up, and tells of it
    for (HWND child : children)
        if (auto* own = guard.IsAlive() ? WindowOf<CMDIChildWnd>(child) : nullptr)
            AttachChild(own);
    if (auto* own = guard.IsAlive() ? WindowOf<CMDIChildWnd>(active) : nullptr; own && own != MDIGetActive())
        MDIActivate(own); // the user goes on where he was
}

// --- Detached frames look like the main one

void CZynMDIFrameWnd::SyncDetachedFrames()
{
    if (!m_pClientArea->IsDetachAllowed())
        return;
    for (CZynMDIFrameWnd* frame : GetDetachedFrames())
        frame->PostMessage(ZYLM_SYNC_FRAME_OPTIONS, 0, LPARAM(m_hWnd));
}

LRESULT CZynMDIFrameWnd::OnSyncFrameOptions(WPARAM, LPARAM lParam)
{
    auto* main = WindowOf<CZynMDIFrameWnd>(HWND(lParam));
    if (!main || main == this)
        return 0;
    m_pClientArea->EnableDetach(main->m_pClientArea->IsDetachAllowed());
    m_pDetachedClass = main->m_pDetachedClass;
    main->m_TabAnimation.CopyTo(m_TabAnimation);
    if (!TakeCaption(*this, *main))
        m_pClientArea->ShowTabGroups(TRUE, main->m_pClientArea->GetSettings());
    return 0;
}

// The application's main frame knows the texts of all its documents.
LRESULT CZynMDIFrameWnd::OnGetTabToolTip(WPARAM wParam, LPARAM lParam)
{
    CZynLibraryFrame* main = GetMainOfDetached();
    return main ? main->GetFrameWnd()->SendMessage(ZYLM_ON_GET_TAB_TOOLTIP, wParam, lParam) : 0;
}

// --- Which frame the user works in

BOOL CZynMDIFrameWnd::OnNcActivate(BOOL active)
{
    if (active && IsWindowEnabled()) {
        const HWND before = std::exchange(theLastActiveDetached, m_bDetached ? m_hWnd : nullptr);
        if (m_bDetached && before != m_hWnd)
            PostMessage(ZYLM_POST_ACTIVATE_MDI_TEAR_OFF_FRAME, 1);
    } else if (!active && theLastActiveDetached == m_hWnd) {
        if (CWnd* main = AfxGetApp() ? AfxGetApp()->m_pMainWnd : nullptr)
            main->SendMessage(ZYLM_ON_ACTIVATE_MDI_TEAR_OFF_FRAME, 0, LPARAM(this));
    }
    // The active document's caption follows its frame.
    if (::IsWindow(m_hWndMDIClient) && !AreMDITabs())
        ::SendMessageW(m_hWndMDIClient, WM_NCACTIVATE, WPARAM(active), 0);
    return CZynFrameBase::OnNcActivate(active);
}

LRESULT CZynMDIFrameWnd::OnPostActivateTearOff(WPARAM wParam, LPARAM lParam)
{
    if (CWnd* main = AfxGetApp() ? AfxGetApp()->m_pMainWnd : nullptr)
        main->SendMessage(ZYLM_ON_ACTIVATE_MDI_TEAR_OFF_FRAME, wParam, lParam);
    return 0;
}

void CZynMDIFrameWnd::OnActivate(UINT state, CWnd* wndOther, BOOL minimized)
{
    if (!m_bDetached) {
        theDetachedToReactivate = nullptr;
        // A click on a toolbar or the ribbon means the document that the user comes from.
        auto* other = dynamic_cast<CZynMDIFrameWnd*>(wndOther);
        if (state != WA_INACTIVE) {
            theLeftDetached = other && other->m_bDetached ? other->m_hWnd : nullptr;
            theLeftAt = ::GetTickCount();
        }
        CPoint point;
        ::GetCursorPos(&point);
        if (state == WA_CLICKACTIVE && other && other->m_bDetached && IsInBar(::WindowFromPoint(point)))
            theDetachedToReactivate = other->m_hWnd;
    }
    const HWND frame = m_hWnd;
    CZynFrameBase::OnActivate(state, wndOther, minimized);
    if (state == WA_INACTIVE && ::IsWindow(frame))
        ::PostMessageW(m_hWndMDIClient, WM_IDLEUPDATECMDUI, TRUE, 0); // a modal dialog leaves the frame no idle time
    if (const HMENU menu = ::IsWindow(frame) && state != WA_INACTIVE ? GetMenuOfCommandFrame() : nullptr)
        OnUpdateFrameMenu(menu);
}

// The press that has activated the frame comes after that. A short click, as on a touchpad, was over by then, and
// nobody could tell that it was one.
void CZynMDIFrameWnd::OnPressBeforeActivation(const MSG& press)
{
    const HWND left = m_bDetached ? nullptr : std::exchange(theLeftDetached, nullptr);
    constexpr int inaccuracy = 30; // of the desktop's clock; nobody presses as soon after he has come by keys
    if (!left || int(press.time - theLeftAt) > inaccuracy || !IsInBar(press.hwnd))
        return;
    theDetachedToReactivate = left;
    if (const HMENU menu = GetMenuOfCommandFrame())
        OnUpdateFrameMenu(menu);
}

HMENU CZynMDIFrameWnd::GetMenuOfCommandFrame()
{
    auto* detached = m_bDetached ? nullptr : WindowOf<CZynMDIFrameWnd>(theDetachedToReactivate);
    const HMENU menu = detached ? detached->GetMenuToShow(nullptr) : nullptr;
    return menu == GetMenuToShow(nullptr) ? nullptr : menu;
}

BOOL CZynMDIFrameWnd::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo)
{
    if (theReparenting)
        return TRUE;
    if (CZynMDIFrameWnd* detached = m_bDetached ? nullptr : GetCommandFrame()) {
        const CPushRoutingFrame asking(detached);
        const CZynValueScope mainAsks(theMainAsks, TRUE);
        if (detached->OnCmdMsg(id, code, extra, handlerInfo)) {
            if (code == CN_COMMAND && !handlerInfo && !WasLeft(m_Support.GetRibbonBar(), id))
                PostMessage(ZYLM_REACTIVATE_DETACHED_FRAME);
            return TRUE;
        }
    }
    if (CZynFrameBase::OnCmdMsg(id, code, extra, handlerInfo))
        return TRUE;
    // Its keys are the main frame's, and mean the same as its menu.
    CZynLibraryFrame* main = theMainAsks ? nullptr : GetMainOfDetached();
    return main && main->GetFrameWnd()->CCmdTarget::OnCmdMsg(id, code, extra, handlerInfo);
}

LRESULT CZynMDIFrameWnd::OnReactivateDetachedFrame(WPARAM, LPARAM)
{
    CWnd* frame = CWnd::FromHandlePermanent(theDetachedToReactivate);
    OnResetDetachedFrame(0, 0);
    if (frame)
        frame->SetForegroundWindow();
    return 0;
}

LRESULT CZynMDIFrameWnd::OnResetDetachedFrame(WPARAM, LPARAM)
{
    const HMENU other = GetMenuOfCommandFrame();
    theDetachedToReactivate = nullptr;
    if (other)
        OnUpdateFrameMenu(nullptr);
    return 0;
}

LRESULT CZynMDIFrameWnd::OnIdleUpdateCmdUI(WPARAM wParam, LPARAM lParam)
{
    if (!m_bDetached && theDetachedToReactivate && !IsInBar(::GetFocus()) && !CZynPopupMenu::GetActiveMenu() &&
        ::GetKeyState(VK_LBUTTON) >= 0)
        PostMessage(ZYLM_RESET_DETACHED_FRAME);
    return CZynFrameBase::OnIdleUpdateCmdUI(wParam, lParam);
}

void CZynMDIFrameWnd::OnEnable(BOOL enable)
{
    CZynFrameBase::OnEnable(enable);
    if (!m_bNoEnableSync)
        EnableOtherFrames(enable); // what is modal for one is modal for all
}

void CZynMDIFrameWnd::SetBackstageView(CZynRibbonBackstageView* view)
{
    m_Support.SetBackstageView(view);
    EnableOtherFrames(!view);
}

void CZynMDIFrameWnd::EnableOtherFrames(BOOL enable)
{
    for (CFrameWnd* each : CZynFrameSupport::GetFrames()) {
        auto* frame = dynamic_cast<CZynMDIFrameWnd*>(each);
        if (!frame || frame == this || !frame->IsWindowEnabled() == !enable)
            continue;
        CZynValueScope syncing(frame->m_bNoEnableSync, TRUE);
        frame->EnableWindow(enable);
    }
}
