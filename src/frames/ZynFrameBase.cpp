/*
 * Gives three kinds of MFC frame the same behaviour through one template. Its handlers divide the
 * work between m_pDockManager, which places the bars, and m_Support, which has a say in caption,
 * theme, keys and saved state; much of what they leave goes on to Frame or Default. Layout runs
 * from the outside in: the bars are fitted first, then AdjustClientArea gives the view the rest.
 * Many calls can end in the frame's destruction, so handlers keep its handle or a guard and look
 * at it before they touch members again.
 */
#include "frames/ZynFrameBase.h"

#include "app/ZynWinApp.h"
#include "bars/ZynBaseControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/WindowNesting.h"
#include "core/WorkingFocus.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "dialogs/ZynLightBoxDialog.h"
#include "frames/StoreField.h"
#include "frames/ZynFrameShadow.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ZynRibbonBackstageView.h"
#include "ribbon/ZynRibbonBar.h"
#include "theme/ZynVisualManager.h"

namespace
{

// The buttons of CView's own preview are a bar that no dock manager knows. They take their room from the view's, unless
// the ribbon shows them.
void PlacePreviewBar(CFrameWnd& frame, const CWnd& view, const CZynRibbonBar* ribbon, CRect& viewRect)
{
    auto* bar = DYNAMIC_DOWNCAST(CDialogBar, frame.GetDlgItem(AFX_IDW_PREVIEW_BAR));
    if (!bar || !view.IsKindOf(RUNTIME_CLASS(CPreviewView)) || IsOfClass(&view, "CZynPrintPreviewView"))
        return;
    if (AfxGetSafeHwnd(ribbon) && ribbon->IsVisible() && !ribbon->IsFrameCaptionBar() && ribbon->IsPrintPreviewMode()) {
        bar->ShowWindow(SW_HIDE);
        return;
    }
    // The bar takes the top strip: with a height of 30 and a view that starts at 100, the bar lies
    // at 100 and the view now starts at 130.
    const int height = bar->m_sizeDefault.cy;
    bar->SetWindowPos(nullptr, viewRect.left, viewRect.top, viewRect.Width(), height, SWP_NOACTIVATE | SWP_NOZORDER);
    viewRect.top += height;
}

}

BEGIN_TEMPLATE_MESSAGE_MAP(CZynFrameBase, Frame, Frame)
ON_WM_CREATE()
ON_WM_CLOSE()
ON_WM_ENDSESSION()
ON_WM_DESTROY()
ON_WM_MOUSEACTIVATE()
ON_WM_ACTIVATE()
ON_WM_ACTIVATEAPP()
ON_WM_MENUCHAR()
ON_WM_SIZE()
ON_WM_SIZING()
ON_MESSAGE(WM_EXITSIZEMOVE, &ThisClass::OnExitSizeMove)
ON_WM_GETMINMAXINFO()
ON_WM_WINDOWPOSCHANGING()
ON_WM_WINDOWPOSCHANGED()
ON_WM_NCPAINT()
ON_WM_NCACTIVATE()
ON_WM_NCMOUSEMOVE()
ON_WM_NCHITTEST()
ON_WM_NCCALCSIZE()
ON_WM_STYLECHANGING()
ON_WM_STYLECHANGED()
ON_MESSAGE(WM_SETTEXT, &ThisClass::OnSetText)
ON_MESSAGE(WM_DWMCOMPOSITIONCHANGED, &ThisClass::OnCompositionChanged)
ON_MESSAGE(WM_NCMOUSELEAVE, &ThisClass::OnMouseLeave)
ON_MESSAGE(WM_MOUSELEAVE, &ThisClass::OnMouseLeave)
ON_MESSAGE(WM_GETOBJECT, &ThisClass::OnGetObject)
ON_WM_SYSCOMMAND()
ON_WM_ENABLE()
ON_WM_SETTINGCHANGE()
ON_WM_SYSCOLORCHANGE()
ON_MESSAGE(WM_IDLEUPDATECMDUI, &ThisClass::OnIdleUpdateCmdUI)
ON_MESSAGE(WM_DPICHANGED, &ThisClass::OnDpiChanged)
ON_MESSAGE(WM_THEMECHANGED, &ThisClass::OnThemeChanged)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &ThisClass::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &ThisClass::OnAfterChangeUILanguage)
ON_REGISTERED_MESSAGE(ZYLM_ON_CONTROLBAR_DPI_CHANGED, &ThisClass::OnControlBarDpiChanged)
ON_REGISTERED_MESSAGE(ZYLTOOLBAR_CREATE, &ThisClass::OnCreateToolbar)
ON_REGISTERED_MESSAGE(ZYLTOOLBAR_DELETE, &ThisClass::OnDeleteToolbar)
ON_REGISTERED_MESSAGE(ZYLM_ON_CHANGE_BACKSTAGE_PROP_HIGHLIGHTING, &ThisClass::OnBackstageListEntered)
ON_REGISTERED_MESSAGE(ZYLTOOLBAR_POPUPMENU, &ThisClass::OnToolbarPopupMenu)
ON_COMMAND(ID_CONTEXT_HELP, &ThisClass::EnterContextHelp)
ON_UPDATE_COMMAND_UI(ID_VIEW_TOOLBAR, &ThisClass::OnUpdateControlBarMenu)
ON_UPDATE_COMMAND_UI(ID_VIEW_STATUS_BAR, &ThisClass::OnUpdateControlBarMenu)
ON_UPDATE_COMMAND_UI(ID_VIEW_REBAR, &ThisClass::OnUpdateControlBarMenu)
ON_COMMAND_EX(ID_VIEW_TOOLBAR, &ThisClass::OnBarCheck)
ON_COMMAND_EX(ID_VIEW_STATUS_BAR, &ThisClass::OnBarCheck)
ON_COMMAND_EX(ID_VIEW_REBAR, &ThisClass::OnBarCheck)
END_MESSAGE_MAP()

template <class Frame>
CZynFrameBase<Frame>::CZynFrameBase() : m_Support(this), m_pDockManager(std::make_unique<CZynDockManager>())
{
}

// Stands here, where the dock manager's header is included, because deleting the object that
// make_unique has made needs the complete class.
template <class Frame>
CZynFrameBase<Frame>::~CZynFrameBase() = default;

// --- Life

template <class Frame>
BOOL CZynFrameBase<Frame>::PreCreateWindow(CREATESTRUCT& cs)
{
    // There is no window yet, but the dock manager must know its frame before OnCreate, where bars
    // may want to dock. The saved position goes into cs before the base gets to see it.
    m_pDockManager->Create(this);
    m_Support.RestorePosition(cs);
    return Frame::PreCreateWindow(cs);
}

template <class Frame>
BOOL CZynFrameBase<Frame>::LoadFrame(UINT idResource, DWORD defaultStyle, CWnd* parentWnd, CCreateContext* context)
{
    if (m_Support.IsStateSaveEnabled() && GetWorkspace())
        GetWorkspace()->StoreChanges(); // while the frame before this one is the active one
    // The creation handlers run inside Frame::LoadFrame, so the flag and the resource id have to
    // be set before it. When loading fails the flag isn't taken back, as there is no object left
    // to hold it.
    m_Support.m_bLoadingFrame = TRUE;
    m_Support.m_nResourceId = idResource;
    m_Support.LoadToolbarParameters();
    if (!Frame::LoadFrame(idResource, defaultStyle, parentWnd, context))
        return FALSE; // a frame that loses its window has deleted itself
    const CZynWindowGuard guard(this);
    m_Support.OnLoadFrame();
    if (!guard.IsAlive())
        return FALSE;
    m_Support.m_bLoadingFrame = FALSE;
    return TRUE;
}

template <class Frame>
int CZynFrameBase<Frame>::OnCreate(LPCREATESTRUCT createStruct)
{
    if (Frame::OnCreate(createStruct) == -1)
        return -1;
    // The direction is kept for the whole program and not per frame: the frame that was created
    // last decides it for images too.
    SystemInfo().m_bRTL = (GetExStyle() & WS_EX_LAYOUTRTL) != 0;
    CZynImageStrip::SetRTL(SystemInfo().m_bRTL);
    m_Support.RememberStyles();
    CZynFrameSupport::AddFrame(this);
    m_Support.LoadBarIcons(this);
    ApplyTheme();
    return 0;
}

template <class Frame>
void CZynFrameBase<Frame>::ActivateFrame(int cmdShow)
{
    // The first showing still counts as loading. Inside LoadFrame the flag is TRUE already and
    // stays so; otherwise it is raised for this one call. The scope is given the window as well,
    // since activation may destroy the frame that holds the flag.
    BOOL first = !IsWindowVisible() && cmdShow != SW_HIDE;
    const CZynWindowValueScope loading(this, m_Support.m_bLoadingFrame, first || m_Support.m_bLoadingFrame);
    Frame::ActivateFrame(cmdShow);
}

template <class Frame>
void CZynFrameBase<Frame>::OnClose()
{
    if (IsPrintPreview()) { // only the preview closes
        if (CView* view = GetActiveView())
            view->SendMessage(WM_COMMAND, AFX_ID_PREVIEW_CLOSE);
        return;
    }
    // A box over the frame may refuse to close. The frame follows when the box's own loop has ended.
    if (CZynLightBoxDialog* box = CZynLightBoxDialog::GetActiveLightBox(this)) {
        if (box->EndLightBox(IDCANCEL, TRUE))
            PostMessage(WM_CLOSE);
        return;
    }
    HWND frame = m_hWnd;
    m_Support.CloseBackstageView(); // the user is back in his field
    if (FromHandlePermanent(frame) != this)
        return;
    // The document has to know before it is asked whether it may close, also of fields in panes, docked or floating.
    const FocusedField before(::GetFocus());
    const HWND field = before.window, around = ::GetParent(field);
    CFrameWnd* const top = this->GetTopLevelFrame();
    const HWND topWindow = AfxGetSafeHwnd(top);
    const BOOL isActive = top == this || (top && top->GetActiveFrame() == this); // else it is for another document
    const BOOL isWriting =
        isActive && field && ::GetAncestor(field, GA_ROOTOWNER) == ::GetAncestor(frame, GA_ROOTOWNER);
    const BOOL isInBar = WindowAround<CZynControlBar>(around) != nullptr; // a pane, a toolbar or the like
    // If the focus is in a field that belongs to this active frame, that field is asked to let go,
    // and only when it refuses does StaysForRefusedText decide whether the frame stays. In all
    // other cases StaysForOpenText decides alone.
    if (isWriting ? !LeaveField(field) && StaysForRefusedText(frame, field) : StaysForOpenText(*this))
        return;
    if (FromHandlePermanent(frame) != this)
        return;
    // Holds for as long as the closing is under way. If the user cancels the question about
    // saving, the frame is still there afterwards and the flag is taken back.
    m_bClosing = TRUE;
    m_Support.OnCloseFrame();
    const CPushRoutingFrame asking(this); // whether to save its document, over its own window
    Frame::OnClose();
    const BOOL isKept = FromHandlePermanent(frame) == this;
    if (isKept)
        m_bClosing = FALSE;
    // Who writes in a bar goes on there, not who has clicked the cross beside the tabs. Without the focus anywhere,
    // letters would open menus.
    if (isWriting && (isKept || (isInBar && ::IsWindowVisible(field)) || !::GetFocus()))
        ReturnToField(before, ::IsWindowVisible(around) ? around : topWindow);
}

// The program ends without the windows being closed.
template <class Frame>
void CZynFrameBase<Frame>::OnEndSession(BOOL ending)
{
    if (ending)
        m_Support.OnCloseFrame();
    Frame::OnEndSession(ending);
}

template <class Frame>
void CZynFrameBase<Frame>::OnDestroy()
{
    if (m_bInDestroy)
        return;
    m_bInDestroy = TRUE;
    // The member is emptied in the same step, so nothing that runs during the rest of the
    // destruction can find the dead table.
    if (m_hAccelTable)
        ::DestroyAcceleratorTable(std::exchange(m_hAccelTable, nullptr));
    // The floating bars of a document's frame hang on the main window, which stays.
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_pDockManager->GetMiniFrames()))
        if (m_pDockManager->GetMiniFrames().Find(miniFrame) && miniFrame->m_hWnd)
            miniFrame->DestroyWindow();
    // Bars go before the sliders beside them.
    std::vector<HWND> bars, sliders;
    // The children are collected before the first one goes, since a destroyed window can't lead to
    // its next sibling. Children in the order toolbar, slider, pane are destroyed as toolbar,
    // pane, slider.
    for (HWND child = ::GetWindow(m_hWnd, GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT)) {
        BOOL slider = IsOfClass(FromHandlePermanent(child), "CZynSlider");
        (slider ? sliders : bars).push_back(child);
    }
    bars.insert(bars.end(), sliders.begin(), sliders.end());
    for (HWND child : bars) {
        // Destroying one bar can take others with it or move them to another parent, so each
        // handle is tested again just before its turn.
        if (::IsWindow(child) && ::GetParent(child) == m_hWnd)
            ::DestroyWindow(child);
    }
    // The support and the list of frames are told while the window still has its handle; the base
    // comes last.
    m_Support.OnDestroyFrame();
    CZynFrameSupport::RemoveFrame(this);
    Frame::OnDestroy();
}

// --- Layout

template <class Frame>
void CZynFrameBase<Frame>::AdjustDockingLayout(HDWP hdwp)
{
    // A layout that is under way isn't entered a second time. The guard below is needed because
    // moving bars sends them messages, and their handlers may close the frame.
    if (m_pDockManager->IsInLayout() || !GetSafeHwnd())
        return;
    const CZynWindowGuard guard(this);
    m_pDockManager->AdjustDockingLayout(hdwp);
    if (guard.IsAlive() && !m_Support.GetBackstageView()) // which covers the documents: they keep their size
        AdjustClientArea();
}

template <class Frame>
void CZynFrameBase<Frame>::AdjustClientArea()
{
    CWnd* view = GetDlgItem(AFX_IDW_PANE_FIRST);
    if (!view || m_bKeepsViewSize)
        return;
    // The view gets what the bars leave, less the preview's buttons and m_rectBorder.
    // m_bKeepsViewSize, which OnSetPreviewMode raises, stops this for the time of the switch.
    CRect rect = m_pDockManager->GetClientBounds();
    PlacePreviewBar(*this, *view, m_Support.GetRibbonBar(), rect);
    rect.DeflateRect(m_rectBorder);
    DWORD clip = WS_CLIPSIBLINGS | (IsOfClass(view, {"CSplitterWnd", "CFormView"}) ? 0 : WS_CLIPCHILDREN);
    // Only adds styles: a splitter or form view isn't given WS_CLIPCHILDREN here, but keeps it if
    // it has it. At the bottom of the z-order the view can't cover the bars, which are its
    // siblings.
    view->ModifyStyle(0, clip);
    view->SetWindowPos(&CWnd::wndBottom, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE);
}

template <class Frame>
void CZynFrameBase<Frame>::RecalcLayout(BOOL notify)
{
    // Takes the place of the base's layout, which isn't called. Fitting the bars can ask for
    // another layout, and the flag ends that circle.
    if (m_bInRecalcLayout || !GetSafeHwnd())
        return;
    HWND frame = m_hWnd;
    m_bInRecalcLayout = TRUE;
    // The requests put off to idle time are taken down first, as this call meets them. If the dock
    // manager returns FALSE they are put back, and the next idle time tries again. A minimized
    // frame lays out nothing and drops them; OnSize does the work when it is restored.
    const UINT due = m_nIdleFlags & (idleLayout | idleNotify);
    m_nIdleFlags &= ~due;
    if (!IsIconic()) {
        if (!m_pDockManager->RecalcLayout(notify) && ::IsWindow(frame))
            m_nIdleFlags |= due; // asked for by a layout that is still under way
        if (::IsWindow(frame) && !m_Support.GetBackstageView())
            AdjustClientArea();
        if (::IsWindow(frame))
            m_Support.AdjustBackstageView();
    }
    if (FromHandlePermanent(frame) == this)
        m_bInRecalcLayout = FALSE;
}

template <class Frame>
void CZynFrameBase<Frame>::OnSize(UINT type, int cx, int cy)
{
    HWND frame = m_hWnd;
    m_bMinimized = type == SIZE_MINIMIZED;
    CRect window;
    GetWindowRect(window);
    // The support expects the structure of WM_WINDOWPOSCHANGED, so one is built from the present
    // rectangle. SWP_FRAMECHANGED marks it as a change of the frame itself, even if the place is
    // the same.
    WINDOWPOS position{m_hWnd, nullptr, window.left, window.top, window.Width(), window.Height(), SWP_FRAMECHANGED};
    m_Support.OnFramePosChanged(&position);
    m_Support.UpdateCaption();
    m_pDockManager->HideMiniFrames(!m_bMinimized);

    BOOL maximized = type == SIZE_MAXIMIZED;
    // m_bMaximized still tells the state before this message. Going from maximized to normal
    // therefore comes here too, gets a full RecalcLayout and clears it; the next plain change of
    // size takes the path below. Minimizing leaves it as it is.
    if (m_bMinimized || maximized || m_bMaximized) {
        Frame::OnSize(type, cx, cy);
        if (!m_bMinimized && FromHandlePermanent(frame) == this) {
            RecalcLayout();
            m_bMaximized = maximized;
        }
        return;
    }
    // The base's OnSize asks for a layout of its own. While layouts are suspended that does
    // nothing, and the bars are fitted once, below, after the matching FALSE.
    m_pDockManager->SuspendLayout(TRUE);
    Frame::OnSize(type, cx, cy);
    if (FromHandlePermanent(frame) != this)
        return;
    m_pDockManager->SuspendLayout(FALSE);
    AdjustDockingLayout();
    if (CZynDockManager::IsLayoutLocked()) // another frame's panes are put back, and this one lies inside of one
        this->DelayRecalcLayout();
    if (FromHandlePermanent(frame) == this)
        m_Support.AdjustBackstageView();
}

template <class Frame>
void CZynFrameBase<Frame>::OnSizing(UINT fwSide, LPRECT rect)
{
    Frame::OnSizing(fwSide, rect);
    AdjustDockingLayout();
}

template <class Frame>
LRESULT CZynFrameBase<Frame>::OnExitSizeMove(WPARAM, LPARAM)
{
    RecalcLayout();
    m_pDockManager->RelayoutDockBarRows();
    return Default();
}

template <class Frame>
void CZynFrameBase<Frame>::ShowControlBars(BOOL show)
{
    m_pDockManager->HideBarsForInPlace(!show);
    AdjustDockingLayout();
}

template <class Frame>
void CZynFrameBase<Frame>::SyncBarsWithOtherFrames()
{
    if (GetWorkspace() && GetWorkspace()->HasSeveralMainFrames())
        m_Support.SyncBarsWithOtherFrames();
}

template <class Frame>
BOOL CZynFrameBase<Frame>::NegotiateBorderSpace(UINT borderCmd, LPRECT borderRect)
{
    // An object edited in place is offered the room inside the bars. Its request for a border is
    // granted whatever it asks for, and only the setting goes to the base.
    switch (borderCmd) {
    case borderGet: *borderRect = m_pDockManager->GetClientBounds(); return TRUE;
    case borderSet: return Frame::NegotiateBorderSpace(borderCmd, borderRect);
    default: return TRUE;
    }
}

// --- Commands and input

template <class Frame>
BOOL CZynFrameBase<Frame>::PreTranslateMessage(MSG* msg)
{
    // Three outcomes are possible: the support has used the message up, or it leaves it to the
    // base, or it clears goesOn, and then the message is dispatched without the base having seen
    // it.
    BOOL goesOn = TRUE;
    return m_Support.PreTranslateMessage(msg, goesOn) || (goesOn && Frame::PreTranslateMessage(msg));
}

template <class Frame>
BOOL CZynFrameBase<Frame>::OnCommand(WPARAM wParam, LPARAM lParam)
{
    UINT command = LOWORD(wParam);
    if (lParam && !::IsWindow(HWND(lParam)))
        return TRUE;                      // its control is gone
    // A high word of 1 without a control marks an accelerator. The order counts: a command hidden
    // by the ribbon is swallowed before its use is counted, and the window navigator and pane
    // cycling come before ordinary commands. The test for a nonzero command keeps 0 from matching
    // a navigator command that was never set.
    if (HIWORD(wParam) == 1 && !lParam) { // from a key
        if (m_Support.IsHiddenInRibbonMode(command))
            return TRUE;
        CZynToolBar::AddCommandUsage(command);
        if (command && (command == m_Support.m_nNextWindowCommand || command == m_Support.m_nPreviousWindowCommand))
            return m_Support.ShowWindowsNavigator(command == m_Support.m_nPreviousWindowCommand);
        if (m_bPaneCycling && (command == ID_NEXT_PANE || command == ID_PREV_PANE) &&
            m_Support.CyclePanes(command == ID_PREV_PANE))
            return TRUE;
        // A shortcut first acts as Escape would. If something takes that, the command itself
        // doesn't run.
        if (m_Support.ProcessKeyboard(VK_ESCAPE))
            return TRUE;
    }
    if (CZynToolBar::m_bCustomizeMode)
        return FALSE;
    const HWND frame = m_hWnd;
    // Before a command from a menu or a key runs, the field in use has to hand over its text; if
    // that fails, the command is dropped as handled. Notifications from controls, which have an
    // lParam, skip this.
    if (!lParam && (!StoreFieldBefore(command, *this) || FromHandlePermanent(frame) != this))
        return TRUE;
    return Frame::OnCommand(wParam, lParam);
}

template <class Frame>
BOOL CZynFrameBase<Frame>::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo)
{
    HWND frame = m_hWnd;
    // TRUE is also the answer when the handler has destroyed the frame: it stops the routing
    // before anything else uses this object.
    if (Frame::OnCmdMsg(id, code, extra, handlerInfo) || FromHandlePermanent(frame) != this)
        return TRUE;
    // With handlerInfo set, the caller only asks who would handle the command, so nothing may be
    // carried out.
    if (handlerInfo || (code != CN_COMMAND && code != CN_UPDATE_COMMAND_UI))
        return FALSE;
    return m_pDockManager->OnBarsMenuCommand(id, code, static_cast<CCmdUI*>(extra));
}

// The bar that a command shows and hides, also where it is a document.
static CZynBaseControlBar* FindBar(CZynDockManager& dockManager, UINT command)
{
    CZynValueScope documents(CZynDockManager::m_bSearchMDITabbed, TRUE);
    return dockManager.FindBarById(command, TRUE);
}

template <class Frame>
void CZynFrameBase<Frame>::OnUpdateControlBarMenu(CCmdUI* cmdUI)
{
    const CZynBaseControlBar* bar = FindBar(*m_pDockManager, cmdUI->m_nID);
    // Without such a bar in the dock manager the command is left open for other handlers, and
    // isn't greyed by this one.
    if (bar)
        cmdUI->SetCheck(bar->IsVisible());
    else
        cmdUI->ContinueRouting();
}

template <class Frame>
BOOL CZynFrameBase<Frame>::OnBarCheck(UINT id)
{
    CZynBaseControlBar* bar = FindBar(*m_pDockManager, id);
    const MSG* message = Frame::GetCurrentMessage();
    if (!bar || (message->message == WM_COMMAND && HWND(message->lParam) == bar->m_hWnd)) // it tells of a picked tool
        return FALSE;
    bar->ShowControlBar(!bar->IsVisible(), FALSE, bar->IsAutoHideMode()); // one hidden at the edge comes out
    return TRUE;
}

template <class Frame>
LRESULT CZynFrameBase<Frame>::OnMenuChar(UINT character, UINT flags, CMenu* menu)
{
    constexpr LRESULT taken = 0xFFFF0002;
    // Letters with Alt come so from a dialog in a pane or view, when none of its fields has them.
    const UINT key = flags & MF_SYSMENU ? LOBYTE(::VkKeyScanW(WCHAR(character))) : character;
    // For a letter with Alt the line above has made a key code from the character, so that f
    // becomes 0x46. The ribbon is asked first about such letters, provided it is visible and more
    // than a caption; then come the other menus, and the base at the end.
    CZynRibbonBar* ribbon = flags & MF_SYSMENU ? m_Support.GetRibbonBar() : nullptr;
    if (AfxGetSafeHwnd(ribbon) && ribbon->IsWindowVisible() && !ribbon->IsFrameCaptionBar() &&
        ribbon->OnProcessKey(key))
        return taken;
    return m_Support.TranslateMenuChar(key) ? taken : Frame::OnMenuChar(character, flags, menu);
}

template <class Frame>
void CZynFrameBase<Frame>::GetMessageString(UINT id, CString& rMessage) const
{
    constexpr UINT firstInternal = 0xFFFFFF88; // commands that stand for something else than a text
    if (id >= firstInternal)
        return;
    // The text comes from the resources and is then translated. The support's prompt fills in only
    // where both have left it empty. For the internal ids above, rMessage stays as the caller
    // passed it.
    Frame::GetMessageString(id, rMessage);
    GetUILanguageManager()->TranslateString(rMessage, CZynUILanguageManager::MessageString);
    if (rMessage.IsEmpty())
        const_cast<CZynFrameBase*>(this)->m_Support.GetCommandPrompt(id, rMessage);
}

template <class Frame>
void CZynFrameBase<Frame>::WinHelp(DWORD_PTR data, UINT cmd)
{
    // A call for help without a topic, made while context help is running, starts the mode again
    // and doesn't open the help file.
    if (data == 0 && m_bContextHelp)
        EnterContextHelp();
    else
        Frame::WinHelp(data, cmd);
}

template <class Frame>
void CZynFrameBase<Frame>::EnterContextHelp()
{
    m_bContextHelp = TRUE;
    // Remembers whether the hook was installed here, so that it is removed exactly then; a call
    // that only ends a running mode leaves it alone.
    BOOL enters = !m_bHelpMode && CanEnterHelpMode();
    if (enters)
        CZynToolBar::InstallHelpModeHook(TRUE);
    // Context help runs a message loop of its own, in which the frame can be closed. The hook is
    // static and comes off in either case, but the member may be reset only if the frame is still
    // there.
    HWND frame = m_hWnd;
    Frame::OnContextHelp();
    if (enters)
        CZynToolBar::InstallHelpModeHook(FALSE);
    if (FromHandlePermanent(frame) == this)
        m_bContextHelp = FALSE;
}

template <class Frame>
LRESULT CZynFrameBase<Frame>::OnIdleUpdateCmdUI(WPARAM wParam, LPARAM lParam)
{
    m_pDockManager->SendToMiniFrames(WM_IDLEUPDATECMDUI, wParam, lParam);
    m_pDockManager->ResetBarsMenuState();
    if (m_bHighlightFocusedView && Theme().HighlightFocusedViewBorder()) {
        CView* view = GetActiveView();
        // The border is painted again only when the focus has entered or left the view since the
        // last idle time; otherwise each idle pass would repaint it.
        BOOL focused = view && IsWithin(*view, GetWorkingFocus());
        if (view && std::exchange(m_bActiveViewFocused, focused) != focused)
            for (CWnd* each = view; each && each != this; each = each->GetParent()) // it may stand on a tab of another
                if (each->IsKindOf(RUNTIME_CLASS(CView)))
                    each->SendMessage(WM_NCPAINT);
    }
    return Frame::OnIdleUpdate(wParam, lParam);
}

// --- Title and menu

template <class Frame>
void CZynFrameBase<Frame>::OnUpdateFrameTitle(BOOL addToTitle)
{
    CString before, after;
    GetWindowText(before);
    Frame::OnUpdateFrameTitle(addToTitle);
    GetWindowText(after);
    // The framework asks for the title often without any change, so the caption is drawn again
    // only for a new text.
    if (before != after && IsWindowVisible())
        m_Support.RedrawCaption();
}

template <class Frame>
void CZynFrameBase<Frame>::OnUpdateFrameMenu(HMENU menuAlt)
{
    Frame::OnUpdateFrameMenu(menuAlt);
    // The base has just put the menu on the window. Where a bar shows it, it has to come off
    // again, or it would be there twice.
    if (m_Support.HasMenuInBar() && GetMenu())
        SetMenu(nullptr);
}

template <class Frame>
void CZynFrameBase<Frame>::DelayUpdateFrameMenu(HMENU menuAlt)
{
    // The base only notes the menu and changes it in idle time; this call makes the change take
    // effect at once.
    OnUpdateFrameMenu(menuAlt);
    Frame::DelayUpdateFrameMenu(menuAlt);
}

// --- Print preview

template <class Frame>
BOOL CZynFrameBase<Frame>::IsPrintPreview() const
{
    return m_pDockManager->IsPrintPreview();
}

template <class Frame>
void CZynFrameBase<Frame>::OnSetPreviewMode(BOOL preview, CPrintPreviewState* state)
{
    // A view that grew for a moment would have scrolled when it is back.
    m_bKeepsViewSize = TRUE;
    // The dock manager hides its bars first and shows them last: the state then speaks of the others only.
    if (preview)
        m_pDockManager->SetPrintPreviewMode(TRUE, state);
    // The shadow is hidden while bars and view change places. The pointer is compared with the
    // present one before it is used again, since the switch may have replaced the shadow.
    CZynFrameShadow* shadow = m_Support.GetFrameShadow();
    if (shadow)
        shadow->Show(FALSE);
    Frame::OnSetPreviewMode(preview, state);
    if (shadow && shadow == m_Support.GetFrameShadow())
        shadow->Show(TRUE);
    if (!preview)
        m_pDockManager->SetPrintPreviewMode(FALSE, state);
    // From here the view may take its new size. The layouts follow only now, so it goes from the
    // old rectangle straight to the final one.
    m_bKeepsViewSize = FALSE;
    AdjustDockingLayout();
    RecalcLayout();
    if (CZynRibbonBar* ribbon = m_Support.GetRibbonBar())
        ribbon->SetPrintPreviewMode(preview);
}

// --- Activation, place and the system's settings

template <class Frame>
void CZynFrameBase<Frame>::RememberFocus(HWND focus)
{
    // Without a focus the remembered field is forgotten, and the next activation has none to go
    // back to.
    m_leftField = focus ? LeftField(*this, focus) : LeftField();
}

template <class Frame>
int CZynFrameBase<Frame>::OnMouseActivate(CWnd* desktopWnd, UINT hitTest, UINT message)
{
    return hitTest != HTCLIENT && CZynMiniFrameWnd::HasKeysOver(this)
               ? MA_NOACTIVATE
               : Frame::OnMouseActivate(desktopWnd, hitTest, message);
}

template <class Frame>
void CZynFrameBase<Frame>::OnActivate(UINT state, CWnd* wndOther, BOOL minimized)
{
    const HWND frame = m_hWnd;
    // When the frame is left, its field is looked up before the base is called, while the focus
    // can still be found. When it is entered this is null, and m_leftField holds what an earlier
    // leaving has stored; the copy made below carries it to OnEntered.
    const HWND field = state == WA_INACTIVE ? LeftField::Find(*this) : nullptr;
    // Between two light boxes nothing here has the focus.
    if (field || (state == WA_INACTIVE && !CZynLightBoxDialog::GetActiveLightBox(this)))
        RememberFocus(field);
    const LeftField before = m_leftField.Renewed(); // the next line may come here once more
    Frame::OnActivate(state, wndOther, minimized);
    if (FromHandlePermanent(frame) != this)
        return;
    if (state == WA_INACTIVE)
        OnLeft(wndOther);
    else
        OnEntered(state, wndOther, minimized, before);
}

template <class Frame>
void CZynFrameBase<Frame>::OnLeft(CWnd* wndOther)
{
    // Closing menus can run code that ends the frame. The handle is therefore kept on the stack
    // and tested before each later use of m_Support.
    const HWND frame = m_hWnd;
    // The user goes to another frame; to what the ribbon has opened itself, it would have an owner.
    CZynRibbonBar* ribbon = m_Support.GetRibbonBar();
    if (AfxGetSafeHwnd(ribbon) && AfxGetSafeHwnd(wndOther) && !::GetWindow(*wndOther, GW_OWNER))
        ribbon->CloseAllPopupMenus();
    // A dialog that opens by itself would lie beside the menu that the user has just opened here, and share its keys.
    const CZynPopupMenu* menu = dynamic_cast<CDialog*>(wndOther) ? CZynPopupMenu::GetActiveMenu() : nullptr;
    if (menu && !menu->InCommand() && !CZynToolBar::m_bCustomizeMode)
        CZynPopupMenu::CloseAllMenus();
    if (FromHandlePermanent(frame) != this)
        return;
    if (!CZynToolBar::m_bCustomizeMode)
        m_Support.OnDeactivateFrame();
    if (FromHandlePermanent(frame) == this)
        m_Support.UpdateShadowActive(FALSE);
}

template <class Frame>
void CZynFrameBase<Frame>::OnEntered(UINT state, CWnd* wndOther, BOOL minimized, const LeftField& before)
{
    const HWND frame = m_hWnd;
    // A light box tells once more that the frame is active, when it gives back what it has disabled.
    if (!minimized && !before.IsDisabled()) {
        // Emptied before GoOn, which moves the focus and can lead back into OnActivate. The
        // caller's copy is what is used, so clearing the member costs nothing.
        m_leftField = {};
        before.GoOn(*this, wndOther); // the document has the focus
        if (FromHandlePermanent(frame) != this)
            return;
        this->PostMessage(WM_NULL); // as in OnActivateApp, which comes too early for a minimized frame: it has no focus
    }
    SetActive(this);
    // Alt that is held now was pressed for another window, which it may have closed.
    if (AfxGetSafeHwnd(m_Support.GetRibbonBar()))
        m_Support.GetRibbonBar()->OnSysKeyDown(this, 0, 0);
    if (state == WA_CLICKACTIVE)
        UpdateWindow();
    if (!minimized && FromHandlePermanent(frame) == this)
        m_Support.UpdateShadowActive(TRUE);
    if (FromHandlePermanent(frame) == this)
        m_Support.FocusBackstageView();
    if (FromHandlePermanent(frame) != this)
        return;
    // Stands last so that the box takes the focus from whatever the steps above have given it to.
    if (CZynLightBoxDialog* box = CZynLightBoxDialog::GetActiveLightBox(this); box && box->IsWindowVisible())
        box->SetFocus(); // nothing else in the frame takes keys now
}

template <class Frame>
void CZynFrameBase<Frame>::OnActivateApp(BOOL active, DWORD threadID)
{
    Frame::OnActivateApp(active, threadID);
    PostMessage(WM_NULL); // panes look for the focus in idle time, which comes after a message
    m_pDockManager->HideMiniFramesOnDeactivate(active);
    m_Support.OnActivateApp(active);
}

template <class Frame>
void CZynFrameBase<Frame>::OnGetMinMaxInfo(MINMAXINFO* mmi)
{
    // The system's values are filled in first, so that the support can correct them.
    Default();
    m_Support.OnGetMinMaxInfo(mmi);
}

template <class Frame>
void CZynFrameBase<Frame>::OnWindowPosChanging(WINDOWPOS* lpwndpos)
{
    Frame::OnWindowPosChanging(lpwndpos);
    // AdjustMaxSize may itself change the window's position and bring this message again; the
    // nested one goes to the base only.
    if (m_bInPosChanging)
        return;
    CZynValueScope<BOOL> changing(m_bInPosChanging, TRUE);
    m_Support.AdjustMaxSize(lpwndpos);
}

template <class Frame>
void CZynFrameBase<Frame>::OnWindowPosChanged(WINDOWPOS* lpwndpos)
{
    HWND frame = m_hWnd;
    Frame::OnWindowPosChanged(lpwndpos);
    if (FromHandlePermanent(frame) != this)
        return;
    m_Support.OnFramePosChanged(lpwndpos);
    // A frame that isn't painted for a moment says that it is invisible.
    const BOOL isMeant = this->IsWindowVisible() || (lpwndpos->flags & SWP_HIDEWINDOW);
    if (CZynFrameShadow* shadow = isMeant ? m_Support.GetFrameShadow() : nullptr)
        shadow->Reposition();
}

template <class Frame>
void CZynFrameBase<Frame>::OnEnable(BOOL enable)
{
    if (!enable)
        CZynPopupMenu::CloseForQuestion();
    Frame::OnEnable(enable);
}

template <class Frame>
void CZynFrameBase<Frame>::OnSettingChange(UINT flags, LPCTSTR section)
{
    SystemInfo().UpdateIconSizes(); // bars ask it while they are told
    Frame::OnSettingChange(flags, section);
    SystemInfo().OnSettingChange(section, this);
}

template <class Frame>
void CZynFrameBase<Frame>::OnSysColorChange()
{
    // Has to be read before UpdateSysColors, or the old and the new state couldn't be told apart.
    // After that the order is system colours, theme colours, windows, since each takes its colours
    // from the one before.
    const BOOL wasHighContrast = SystemInfo().IsHighContrastMode();
    Frame::OnSysColorChange();
    SystemInfo().UpdateSysColors();
    Theme().SetupColors();
    if (wasHighContrast != SystemInfo().IsHighContrastMode())
        CZynVisualManager::BroadcastSysColorChange(FALSE); // images, charts and lists keep some of it
    else
        CZynVisualManager::RedrawAllWindows(TRUE);
}

template <class Frame>
void CZynFrameBase<Frame>::OnSysCommand(UINT id, LPARAM lParam)
{
    m_Support.OnSysCommand(id);
    Frame::OnSysCommand(id, lParam);
}

template <class Frame>
LRESULT CZynFrameBase<Frame>::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    const CZynWindowGuard guard(this);
    LRESULT result = Default();
    if (guard.IsAlive() && CZynSystemInfo::IsPerMonitorDpiAwareV2()) {
        // The high word of wParam is the new DPI, such as 144 at 150 %, and lParam points to the
        // rectangle that Windows suggests. The theme is applied afterwards, when the support knows
        // the new scale.
        auto* suggested = reinterpret_cast<const RECT*>(lParam);
        m_Support.OnDpiChanged(HIWORD(wParam), suggested ? CRect(*suggested) : CRect(0, 0, 0, 0));
        if (guard.IsAlive())
            ApplyTheme();
    }
    return result;
}

template <class Frame>
LRESULT CZynFrameBase<Frame>::OnControlBarDpiChanged(WPARAM wParam, LPARAM lParam)
{
    m_Support.SetBarIcon(int(wParam), reinterpret_cast<CZynBaseControlBar*>(lParam));
    return 0;
}

template <class Frame>
LRESULT CZynFrameBase<Frame>::OnCreateToolbar(WPARAM, LPARAM lParam)
{
    return LRESULT(m_Support.CreateNewToolbar(LPCTSTR(lParam)));
}

template <class Frame>
LRESULT CZynFrameBase<Frame>::OnDeleteToolbar(WPARAM, LPARAM lParam)
{
    return m_Support.DeleteToolbar(reinterpret_cast<CZynToolBar*>(lParam));
}

// One place of the backstage view is lit at a time.
template <class Frame>
LRESULT CZynFrameBase<Frame>::OnBackstageListEntered(WPARAM, LPARAM)
{
    if (CWnd* backstage = m_Support.GetBackstageView(); AfxGetSafeHwnd(backstage))
        backstage->SendMessage(WM_CANCELMODE);
    return 0;
}

// --- Theme, and the part of the window that it draws

template <class Frame>
LRESULT CZynFrameBase<Frame>::ApplyTheme()
{
    // Goes from the floating bars to the docked ones, then to the frame and last to the views. Any
    // of them may react by closing the frame, so the views are told only if it is still there.
    HWND frame = m_hWnd;
    m_pDockManager->SendToMiniFrames(ZYLM_CHANGEVISUALMANAGER);
    m_pDockManager->SendToBars(ZYLM_CHANGEVISUALMANAGER);
    m_Support.OnChangeVisualManager();
    if (FromHandlePermanent(frame) == this)
        m_Support.SendMessageToViews(ZYLM_CHANGEVISUALMANAGER);
    return 0;
}

template <class Frame>
LRESULT CZynFrameBase<Frame>::OnChangeVisualManager(WPARAM, LPARAM)
{
    return ApplyTheme();
}

// The program tells the windows in the frame; floating bars aren't among them.
template <class Frame>
LRESULT CZynFrameBase<Frame>::OnAfterChangeUILanguage(WPARAM, LPARAM)
{
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_pDockManager->GetMiniFrames()))
        miniFrame->SendMessageToDescendants(ZYLM_AFTER_CHANGE_UI_LANGUAGE);
    m_pDockManager->RedrawMiniFrames();
    return 0;
}

template <class Frame>
LRESULT CZynFrameBase<Frame>::OnThemeChanged(WPARAM, LPARAM)
{
    LRESULT result = Default();
    // The colours are set up before the windows are told, as they fetch them while they handle the
    // message.
    Theme().SetupColors();
    ApplyTheme();
    return result;
}

template <class Frame>
LRESULT CZynFrameBase<Frame>::OnCompositionChanged(WPARAM, LPARAM)
{
    ApplyTheme();
    return 0;
}

template <class Frame>
void CZynFrameBase<Frame>::OnNcPaint()
{
    // The system draws its own border and caption only if the support has painted nothing.
    if (!m_Support.OnNcPaint())
        Default();
}

template <class Frame>
BOOL CZynFrameBase<Frame>::OnNcActivate(BOOL active)
{
    return m_Support.OnNcActivate(active) || Frame::OnNcActivate(active);
}

template <class Frame>
void CZynFrameBase<Frame>::OnNcMouseMove(UINT hitTest, CPoint point)
{
    if (!m_Support.OnNcMouseMove(hitTest, point))
        Frame::OnNcMouseMove(hitTest, point);
}

template <class Frame>
LRESULT CZynFrameBase<Frame>::OnNcHitTest(CPoint point)
{
    // 0 is HTNOWHERE and means here that the point lies on nothing the support has drawn, so the
    // base decides.
    UINT hit = m_Support.OnNcHitTest(point);
    return hit ? LRESULT(hit) : Frame::OnNcHitTest(point);
}

template <class Frame>
void CZynFrameBase<Frame>::OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp)
{
    BOOL systemFirst = KeepsSystemBorders();
    // With a ribbon for its caption, a maximized frame fills the screen. A border of the system's lies outside.
    if (this->IsZoomed() && m_Support.GetRibbonCaption()) {
        // Windows lets a maximized window stick out over the screen by its border. With a border
        // of 8, a rectangle from -8 to 1928 becomes 0 to 1920, and the ribbon isn't cut off. If
        // the support owns the border and the system's isn't kept, the whole rectangle stays
        // client area.
        if (systemFirst || !m_Support.IsNcOwned()) {
            const DWORD style = this->GetStyle() | WS_CAPTION; // which the ribbon has taken away
            const CSize border = CZynCommonTools::CalcFrameBorderSize(style, ::GetDpiForWindow(this->m_hWnd));
            ::InflateRect(&lpncsp->rgrc[0], -border.cx, -border.cy);
        }
        return;
    }
    // With the system's borders kept, the base takes its share first and the support works on what
    // is left. Otherwise the support goes first, and the base steps in only if it declines, so the
    // base never cuts twice.
    if (systemFirst)
        Frame::OnNcCalcSize(calcValidRects, lpncsp);
    if (!m_Support.OnNcCalcSize(calcValidRects, lpncsp) && !systemFirst)
        Frame::OnNcCalcSize(calcValidRects, lpncsp);
}

template <class Frame>
void CZynFrameBase<Frame>::OnStyleChanging(int styleType, LPSTYLESTRUCT styleStruct)
{
    // The style hasn't changed yet at this point. The message is posted, not sent, so that the
    // theme is applied to the window as it is afterwards.
    if (m_Support.OnStyleChanging(styleType, styleStruct))
        PostMessage(ZYLM_CHANGEVISUALMANAGER);
    Frame::OnStyleChanging(styleType, styleStruct);
}

template <class Frame>
void CZynFrameBase<Frame>::OnStyleChanged(int styleType, LPSTYLESTRUCT styleStruct)
{
    if (m_Support.OnStyleChanged(styleType, styleStruct))
        PostMessage(ZYLM_CHANGEVISUALMANAGER);
    Frame::OnStyleChanged(styleType, styleStruct);
}

template <class Frame>
LRESULT CZynFrameBase<Frame>::OnSetText(WPARAM, LPARAM)
{
    // Default stores the new text, so the caption is drawn only after it.
    LRESULT result = Default();
    m_Support.RedrawCaption();
    return result;
}

template <class Frame>
LRESULT CZynFrameBase<Frame>::OnMouseLeave(WPARAM, LPARAM)
{
    m_Support.OnNcMouseLeave();
    return Default();
}

template <class Frame>
LRESULT CZynFrameBase<Frame>::OnGetObject(WPARAM wParam, LPARAM lParam)
{
    // 0 means that the support has no object to offer, and the system's standard one is returned.
    LRESULT result = m_Support.OnGetObject(wParam, lParam);
    return result ? result : Default();
}

// The bodies above are compiled for these base classes only. Another kind of frame needs a line of
// its own here, or the linker won't find its members.
template class CZynFrameBase<CFrameWnd>;
template class CZynFrameBase<CMDIFrameWnd>;
template class CZynFrameBase<CMDIChildWnd>;
