// The floating frame as a window: its bar, its size and its saved state.

#include "bars/ZynMiniFrameWnd.h"

#include <algorithm>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynCaptionButton.h"
#include "bars/docking/ZynBarContainer.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "controls/ZynTooltipFactory.h"
#include "core/WindowLists.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynStoredData.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "frames/ZynFrameShadow.h"
#include "frames/ZynLibraryFrame.h"
#include "frames/ZynMDIFrameWnd.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Where the user worked before he came to a floating bar or pane, also by way of another one. It may be a document that
// was torn off.
HWND theFrameBefore;

// Leaves place, size, order and activation alone, so that the flags added to it are the sole
// effect: showing, hiding or SWP_FRAMECHANGED.
constexpr UINT KeepPlace = SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE;

// By their ids, which several frames may use.
std::multimap<UINT, HWND>& FloatingBars()
{
    // Built at first use, so it doesn't depend on the order in which static objects are
    // initialised. It holds handles, which can outlive their windows.
    static std::multimap<UINT, HWND> bars;
    return bars;
}

// The bar behind an entry, where it belongs to that frame.
CZynBaseControlBar* FloatingBarOf(HWND hwnd, const CFrameWnd* dockSite)
{
    // A handle that gives no bar and a bar of another dock site both yield null, so callers simply
    // go on to the next entry.
    auto* bar = WindowOf<CZynBaseControlBar>(hwnd);
    return bar && bar->GetDockSiteFrameWnd() == dockSite ? bar : nullptr;
}

} // namespace

IMPLEMENT_SERIAL(CZynMiniFrameWnd, CWnd, VERSIONABLE_SCHEMA | 2)

BEGIN_MESSAGE_MAP(CZynMiniFrameWnd, CWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_NCCREATE()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_NCHITTEST()
ON_WM_NCACTIVATE()
ON_WM_ACTIVATE()
ON_WM_NCMOUSEMOVE()
ON_WM_MOUSEACTIVATE()
ON_WM_ERASEBKGND()
ON_WM_SETFOCUS()
ON_WM_SETTINGCHANGE()
ON_WM_SHOWWINDOW()
ON_WM_WINDOWPOSCHANGING()
ON_WM_WINDOWPOSCHANGED()
ON_WM_SIZE()
ON_WM_SIZING()
ON_WM_MOVING()
ON_WM_GETMINMAXINFO()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_WM_CHAR()
ON_WM_MENUCHAR()
ON_WM_CANCELMODE()
ON_WM_CONTEXTMENU()
ON_WM_CLOSE()
ON_WM_TIMER()
ON_MESSAGE(WM_EXITSIZEMOVE, &CZynMiniFrameWnd::OnExitSizeMove)
ON_MESSAGE(WM_FLOATSTATUS, &CZynMiniFrameWnd::OnFloatStatus)
ON_MESSAGE(WM_IDLEUPDATECMDUI, &CZynMiniFrameWnd::OnIdleUpdateCmdUI)
ON_MESSAGE(WM_DPICHANGED, &CZynMiniFrameWnd::OnDpiChanged)
ON_REGISTERED_MESSAGE(ZYNMSG_CHECKEMPTYMINIFRAME, &CZynMiniFrameWnd::OnCheckEmptyMiniFrame)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynMiniFrameWnd::OnUpdateTooltips)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynMiniFrameWnd::OnChangeVisualManager)
END_MESSAGE_MAP()

CZynMiniFrameWnd::CZynMiniFrameWnd()
{
    // A first value while there is no window; OnCreate computes it again with the real one.
    RecalcCaptionHeight();
}

CZynMiniFrameWnd::~CZynMiniFrameWnd()
{
    // The window has to go while the object is still whole. DestroyOwnWindow sets m_bKeepObject,
    // or PostNcDestroy would delete the object a second time.
    DestroyOwnWindow();
    RemoveAllCaptionButtons();
}

// --- The window

BOOL CZynMiniFrameWnd::PreCreateWindow(CREATESTRUCT& cs)
{
    // With this style the frame answers FS_SYNCACTIVE and reacts to its owner's activation in
    // OnFloatStatus.
    cs.style |= MFS_SYNCACTIVE;
    return CWnd::PreCreateWindow(cs);
}

BOOL CZynMiniFrameWnd::Create(LPCTSTR title, DWORD style, const RECT& rect, CWnd* parentWnd, CCreateContext* context)
{
    return CreateEx(0, title, style, rect, parentWnd, context);
}

BOOL CZynMiniFrameWnd::CreateEx(DWORD exStyle, LPCTSTR title, DWORD style, const RECT& rect, CWnd* parentWnd,
                                CCreateContext* context)
{
    if (CZynCommonTools::IsWindowRTL(parentWnd))
        exStyle |= WS_EX_LAYOUTRTL;
    // Set before the window exists, because handlers such as OnCreate already run during creation.
    m_hwndDockSite = AfxGetSafeHwnd(parentWnd);
    if (!CWnd::CreateEx(exStyle, SystemInfo().RegisterWindowClass(u"ZynMiniFrame"), title, style | WS_POPUP, rect,
                        parentWnd, 0, context))
        return FALSE;
    if (parentWnd) {
        CZynDockManager* dockManager = GetDockManager();
        // A parent must be a frame with a dock manager. DestroyWindow leads to PostNcDestroy,
        // which deletes the object unless m_bKeepObject is set, so a caller must not touch it
        // after FALSE.
        if (!dynamic_cast<CFrameWnd*>(parentWnd) || !dockManager) {
            DestroyWindow();
            return FALSE;
        }
        dockManager->AddMiniFrame(this);
    }
    m_dragFrame.Init(this);
    return TRUE;
}

int CZynMiniFrameWnd::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CWnd::OnCreate(createStruct) == -1)
        return -1;
    // Serialize takes this style off again, so a saved frame doesn't depend on the setting under
    // which it was created.
    if (UsesNativeFrame())
        ModifyStyle(0, WS_CAPTION);
    m_nDpi = CZynCommonTools::GetDpiForWindow(this);
    RecalcCaptionHeight();
    WindowLists::Add(WindowLists::MiniFrame, m_hWnd);
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::MiniFrames);
    return 0;
}

void CZynMiniFrameWnd::OnDestroy()
{
    // The drag, the timers, the dock manager's entry, the tooltip and the shadow are let go here,
    // while the window handle is still valid.
    EndDrag();
    KillDockingTimer();
    if (m_nRollUpTimer)
        KillTimer(std::exchange(m_nRollUpTimer, 0));
    if (CZynDockManager* dockManager = GetDockManager())
        dockManager->RemoveMiniFrame(this);
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    m_pShadow.reset();
    CWnd::OnDestroy();
}

void CZynMiniFrameWnd::PostNcDestroy()
{
    // A frame normally owns itself and ends with its window. The flag is set by the destructor's
    // path and, for a while, by loading.
    if (!m_bKeepObject)
        delete this;
}

void CZynMiniFrameWnd::DestroyOwnWindow()
{
    m_bKeepObject = TRUE;
    if (m_hWnd)
        DestroyWindow();
}

CZynDockManager* CZynMiniFrameWnd::GetDockManager() const
{
    // A manager set on the frame goes before the one found through its dock site.
    return m_pDockManager ? m_pDockManager : CZynCommonTools::GetDockManager(GetDockSite());
}

BOOL CZynMiniFrameWnd::UsesNativeFrame() const
{
    return SystemInfo().m_bNativeMiniFrames;
}

// It looks active as long as its owner does.
BOOL CZynMiniFrameWnd::OnNcCreate(LPCREATESTRUCT createStruct)
{
    if (!CWnd::OnNcCreate(createStruct))
        return FALSE;
    if (GetStyle() & MFS_SYNCACTIVE) {
        CWnd* topLevel = GetTopLevelParent();
        CWnd* foreground = GetForegroundWindow();
        // Active means that the owner is in the foreground, or that its last active popup is and
        // answers FS_SYNCACTIVE, as another floating frame does in OnFloatStatus.
        const BOOL active =
            topLevel && (topLevel == foreground || (foreground == topLevel->GetLastActivePopup() &&
                                                    foreground->SendMessage(WM_FLOATSTATUS, FS_SYNCACTIVE)));
        SendMessage(WM_FLOATSTATUS, active ? FS_ACTIVATE : FS_DEACTIVATE);
    }
    return TRUE;
}

LRESULT CZynMiniFrameWnd::OnFloatStatus(WPARAM wParam, LPARAM)
{
    // The result is TRUE just for a frame with MFS_SYNCACTIVE that is asked with FS_SYNCACTIVE;
    // OnNcCreate uses that answer.
    const BOOL sync = (GetStyle() & MFS_SYNCACTIVE) && (wParam & FS_SYNCACTIVE);
    if (wParam & (FS_SHOW | FS_HIDE))
        SetWindowPos(nullptr, 0, 0, 0, 0, KeepPlace | (wParam & FS_SHOW ? SWP_SHOWWINDOW : SWP_HIDEWINDOW));
    if (wParam & (FS_ENABLE | FS_DISABLE))
        EnableWindow((wParam & FS_ENABLE) != 0);
    if ((wParam & (FS_ACTIVATE | FS_DEACTIVATE)) && (GetStyle() & MFS_SYNCACTIVE))
        SetCaptionActive(GetFocus() == this);
    if (m_pShadow && (wParam & (FS_ACTIVATE | FS_DEACTIVATE)))
        m_pShadow->Show((wParam & FS_ACTIVATE) != 0); // as that of the frame: it would lie over other programs
    if (wParam & FS_DEACTIVATE)
        PostMessage(WM_IDLEUPDATECMDUI, TRUE); // the focus goes after that, and leaves the program no idle time
    return sync;
}

// --- The hosted bar

CZynControlBar* CZynMiniFrameWnd::GetHostedBar() const
{
    // The handle is kept instead of a pointer and resolved at each use, so the frame holds no
    // ownership of the bar.
    return WindowOf<CZynControlBar>(m_hwndBar);
}

CZynToolBar* CZynMiniFrameWnd::GetHostedToolBar() const
{
    return WindowOf<CZynToolBar>(m_hwndBar);
}

CZynDockingControlBar* CZynMiniFrameWnd::GetFirstPane() const
{
    return dynamic_cast<CZynDockingControlBar*>(GetFirstVisibleBar());
}

CZynBaseControlBar* CZynMiniFrameWnd::GetFirstBar() const
{
    return dynamic_cast<CZynBaseControlBar*>(GetControlBar());
}

void CZynMiniFrameWnd::AddControlBar(CWnd* bar)
{
    auto* toolBar = dynamic_cast<CZynToolBar*>(bar);
    // Set before the early return, so it is refreshed even for the bar that is already hosted.
    // Border width and shadow size depend on it.
    m_bHostsToolbar = toolBar != nullptr;
    if (!AfxGetSafeHwnd(bar) || m_hwndBar == bar->m_hWnd)
        return;
    m_hwndBar = bar->m_hWnd;
    SetWindowText(GetCaptionText());
    SetIcon(bar->GetIcon(FALSE), FALSE);
    SetIcon(bar->GetIcon(TRUE), TRUE);
    UpdateFloatingRegister(bar, TRUE);

    auto* controlBar = dynamic_cast<CZynBaseControlBar*>(bar);
    // A bar that can be closed gets the close button, and a toolbar with a visible customize
    // button the menu button as well. Otherwise a pane keeps the frame's present buttons, a menu
    // bar with that button gets the menu alone, and other toolbars change nothing.
    if (controlBar && controlBar->CanBeClosed())
        SetCaptionButtons(CloseButton | (toolBar && toolBar->HasVisibleCustomizeButton() ? DWORD(MenuButton) : 0));
    else if (!m_bHostsToolbar)
        SetCaptionButtons(m_dwCaptionButtons);
    else if (IsOfClass(bar, "CZynMenuBar") && toolBar->HasVisibleCustomizeButton())
        SetCaptionButtons(MenuButton);
    // Comes last because it adds the pin to the buttons chosen above; setting them afterwards
    // would drop it.
    StartRollUpTimer();
}

BOOL CZynMiniFrameWnd::RemoveControlBar(CWnd* bar, BOOL destroy, BOOL hideWhenEmpty)
{
    // Kept for OnCheckEmptyMiniFrame, which runs after this call has returned.
    m_bHideWhenEmpty = hideWhenEmpty;
    UpdateFloatingRegister(bar, FALSE);
    if (m_hwndBar == AfxGetSafeHwnd(bar))
        m_hwndBar = nullptr;
    // StopRollUpTimer asks the hosted bar whether it still rolls up, so the handle has to be
    // cleared before.
    StopRollUpTimer();
    if (const int count = GetControlBarCount())
        return count;
    if (destroy)
        DestroyWindow();
    else
        PostMessage(ZYNMSG_CHECKEMPTYMINIFRAME);
    return FALSE;
}

void CZynMiniFrameWnd::ReplaceControlBar(CWnd* oldBar, CWnd* newBar)
{
    // The old bar leaves the register before the new one enters, so both may have the same id.
    UpdateFloatingRegister(oldBar, FALSE);
    if (m_hwndBar == AfxGetSafeHwnd(oldBar))
        m_hwndBar = AfxGetSafeHwnd(newBar);
    UpdateFloatingRegister(newBar, TRUE);
    StartRollUpTimer();
}

LRESULT CZynMiniFrameWnd::OnCheckEmptyMiniFrame(WPARAM, LPARAM)
{
    // Counted again, since a bar may have come in after the message was posted.
    if (GetControlBarCount() > 0)
        return 0;
    if (m_bHideWhenEmpty)
        ShowWindow(SW_HIDE);
    else
        DestroyWindow();
    return 0;
}

int CZynMiniFrameWnd::GetControlBarCount() const
{
    return ::IsWindow(m_hwndBar) ? 1 : 0;
}

int CZynMiniFrameWnd::GetVisibleBarCount() const
{
    // Reads the bar's own style bit. IsWindowVisible would also be false whenever the frame around
    // it is hidden.
    return ::IsWindow(m_hwndBar) && (::GetWindowLongW(m_hwndBar, GWL_STYLE) & WS_VISIBLE) ? 1 : 0;
}

CWnd* CZynMiniFrameWnd::GetControlBar() const
{
    // Finds only objects that are attached for good and creates no temporary wrapper; an unknown
    // handle gives null.
    return CWnd::FromHandlePermanent(m_hwndBar);
}

CWnd* CZynMiniFrameWnd::GetFirstVisibleBar() const
{
    // The qualified call keeps to this class's single bar where a derived class overrides
    // GetControlBar.
    return GetVisibleBarCount() == 1 ? CZynMiniFrameWnd::GetControlBar() : nullptr;
}

CZynBaseControlBar* CZynMiniFrameWnd::ControlBarFromPoint(CPoint point, int, BOOL checkVisible) const
{
    CZynBaseControlBar* bar = GetFirstBar();
    // With checkVisible a hidden bar can't be hit, though its rectangle would contain the point.
    if (!bar || (checkVisible && !bar->IsVisible()))
        return nullptr;
    CRect rect;
    bar->GetWindowRect(rect);
    return rect.PtInRect(point) ? bar : nullptr;
}

void CZynMiniFrameWnd::RemoveNonValidBars()
{
    CWnd* bar = CWnd::FromHandlePermanent(m_hwndBar);
    auto* tabbedBar = dynamic_cast<CZynBaseTabbedBar*>(bar);
    // The id -1 marks a bar without an id of its own. It stays if it is a tabbed bar with at least
    // one tab; otherwise the frame lets go of it.
    if (!bar || (bar->GetDlgCtrlID() == -1 && (!tabbedBar || tabbedBar->GetTabsNum() == 0)))
        m_hwndBar = nullptr;
}

CString CZynMiniFrameWnd::GetCaptionText() const
{
    CString text;
    CWnd* bar = CWnd::FromHandlePermanent(m_hwndBar);
    if (auto* pane = dynamic_cast<CZynDockingControlBar*>(bar))
        pane->GetWindowTextEx(text, 0);
    else if (bar)
        bar->GetWindowText(text);
    return text;
}

int CZynMiniFrameWnd::GetDockingMode() const
{
    const CZynBaseControlBar* bar = GetFirstBar();
    return bar ? bar->GetDockingMode() : CZynBaseControlBar::m_nDefaultDockingMode;
}

BOOL CZynMiniFrameWnd::CanBeAttached() const
{
    const CZynControlBar* bar = GetHostedBar();
    return bar && bar->CanBeAttached();
}

BOOL CZynMiniFrameWnd::CanBeDockedTo(CZynBaseControlBar* target) const
{
    CZynControlBar* bar = GetHostedBar();
    return bar && target && target->CanAcceptBar(bar);
}

// --- All floating bars

void CZynMiniFrameWnd::UpdateFloatingRegister(CWnd* bar, BOOL add)
{
    if (!AfxGetSafeHwnd(bar))
        return;
    const auto update = [add](CWnd* window) {
        const UINT id = UINT(window->GetDlgCtrlID());
        if (id == UINT(-1))
            return;
        // Runs for adding and removing alike: the window's earlier entry goes, and with it those
        // of destroyed windows. Adding a bar twice therefore leaves one entry, under its present
        // id.
        std::erase_if(FloatingBars(),
                      [&](const auto& entry) { return entry.second == window->m_hWnd || !::IsWindow(entry.second); });
        if (add)
            FloatingBars().emplace(id, window->m_hWnd);
    };
    auto* tabbedBar = dynamic_cast<CZynBaseTabbedBar*>(bar);
    // A tabbed bar without an id of its own is represented by its tabs; anything else is entered
    // itself.
    if (bar->GetDlgCtrlID() != -1 || !tabbedBar) {
        update(bar);
        return;
    }
    for (int tab = 0; tab < tabbedBar->GetTabsNum(); ++tab)
        if (CWnd* tabRecord = tabbedBar->GetTabBar(tab, FALSE); AfxGetSafeHwnd(tabRecord))
            update(tabRecord);
}

CZynBaseControlBar* CZynMiniFrameWnd::FindFloatingBar(UINT id, const CFrameWnd* dockSite)
{
    // The same id can occur in several frames, so the entries are tried in turn until one belongs
    // to this dock site.
    for (auto [entry, end] = FloatingBars().equal_range(id); entry != end; ++entry)
        if (CZynBaseControlBar* bar = FloatingBarOf(entry->second, dockSite))
            return bar;
    CObList tabs; // those in a tabbed pane of the program's own, which is listed itself
    GetFloatingBars(tabs, dockSite, nullptr, TRUE);
    const auto bars = ObjectsOf<CZynBaseControlBar>(tabs);
    const auto found = std::ranges::find_if(bars, [id](auto* bar) { return UINT(bar->GetDlgCtrlID()) == id; });
    return found == bars.end() ? nullptr : *found;
}

void CZynMiniFrameWnd::GetFloatingBars(CObList& bars, const CFrameWnd* dockSite, const CRuntimeClass* runtimeClass,
                                       BOOL withTabs)
{
    for (const auto& [id, hwnd] : FloatingBars()) {
        // With withTabs a tabbed bar is replaced by its panes and isn't listed itself. The class
        // test is exact: a bar of a derived class doesn't match.
        CZynBaseControlBar* bar = FloatingBarOf(hwnd, dockSite);
        if (auto* tabbedBar = dynamic_cast<CZynBaseTabbedBar*>(bar); tabbedBar && withTabs)
            tabbedBar->GetPaneList(bars, runtimeClass);
        else if (bar && (!runtimeClass || bar->GetRuntimeClass() == runtimeClass))
            bars.AddTail(bar);
    }
}

void CZynMiniFrameWnd::RedrawAll(UINT flags)
{
    // RDW_UPDATENOW paints a frame before the next one has its turn, and that may destroy windows;
    // so each handle is tested just before use.
    for (HWND hwnd : WindowLists::MiniFrames())
        if (::IsWindow(hwnd))
            ::RedrawWindow(hwnd, nullptr, nullptr,
                           RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE | flags);
}

void CZynMiniFrameWnd::AdjustRectForFrame(CRect& rect, CWnd* bar)
{
    CRect frameRect(0, 0, 0, 0);
    // Adjusting an empty rectangle leaves the system's border widths, negative at left and top.
    CZynSystemInfo::AdjustWindowRectForDpi(frameRect, WS_POPUP | WS_VISIBLE | WS_CAPTION, FALSE, WS_EX_WINDOWEDGE,
                                           CZynCommonTools::GetDpiForWindow(bar));
    const int ownBorder = dynamic_cast<CZynToolBar*>(bar) ? 3 : 4;
    // The smaller side leaves the caption out. From -8, -31, 8, 8 and an own border of 4, the
    // rectangle grows by 4 at left and right and by 8 - 4 - 1 = 3 at top and bottom.
    rect.InflateRect(std::min(-frameRect.left, frameRect.right) - ownBorder,
                     std::min(-frameRect.top, frameRect.bottom) - ownBorder - 1);
}

// --- Size

CRect CZynMiniFrameWnd::GetBorderSize() const
{
    // AdjustRectForFrame uses the same two widths and has to change together with them.
    const int width = m_bHostsToolbar ? 3 : 4;
    return CRect(width, width, width, width);
}

CRect CZynMiniFrameWnd::GetFrameBorder() const
{
    return IsMaximized() ? CRect(0, 0, 0, 0) : GetBorderSize();
}

// With WS_CAPTION the system would take its own frame away as well; the client area is the same in both cases.
void CZynMiniFrameWnd::OnNcCalcSize(BOOL, NCCALCSIZE_PARAMS* lpncsp)
{
    // On entry the rectangle is the window, on return the client area. A window of 200 by 100 at
    // 0, 0 with border 4 and caption 20 leaves 4, 24, 196, 96. The maxima keep a small frame from
    // getting a negative client size.
    const CRect borderRect = GetFrameBorder();
    RECT& rect = lpncsp->rgrc[0];
    rect.left += borderRect.left;
    rect.top += borderRect.top + m_nCaptionHeight;
    rect.right = std::max(rect.left, rect.right - borderRect.right);
    rect.bottom = std::max(rect.top, rect.bottom - borderRect.bottom);
}

void CZynMiniFrameWnd::RecalcCaptionHeight()
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    m_nCaptionHeight = manager->UseLargeCaptionFont()
                           ? CZynCommonTools::GetMediumTextHeight(this)
                           : CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYSMCAPTION);
    m_nCaptionHeight += manager->GetBarCaptionPadding().cy;
    // The caption is at least as high as a close button, measured on a temporary one. With text
    // and padding 21 and a button of 24 it becomes 24, and the smallest frame 39 by 39.
    m_nCaptionHeight = std::max<int>(m_nCaptionHeight, CZynCaptionButton(HitClose, this).GetSize(this).cy);
    m_sizeMinTrack = CSize(m_nCaptionHeight + 15, m_nCaptionHeight + 15);
}

void CZynMiniFrameWnd::SizeToControlBar()
{
    CZynControlBar* bar = GetHostedBar();
    if (!bar)
        return;
    const CSize size = bar->CalcFixedLayout(FALSE, TRUE);
    // Renewed before the sum below uses it. A bar of 200 by 50 with border 4 and caption 20 needs
    // a frame of 208 by 78.
    RecalcCaptionHeight();
    const CRect borderRect = GetFrameBorder();
    SetWindowPos(nullptr, 0, 0, size.cx + borderRect.left + borderRect.right,
                 size.cy + borderRect.top + borderRect.bottom + m_nCaptionHeight,
                 SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynMiniFrameWnd::RecalcLayout()
{
    CZynControlBar* bar = GetHostedBar();
    if (!bar)
        return;
    CRect rect;
    GetClientRect(rect);
    BOOL tooSmall = FALSE;
    // The bar is never laid out below its minimum here; if the client area is smaller, the frame
    // is fitted to the bar at the end. That resize comes back to this method through OnSize.
    if (CZynBarContainer::m_bKeepMinSizes) {
        CSize minSize;
        bar->GetMinSize(minSize);
        tooSmall = minSize.cx > rect.Width() || minSize.cy > rect.Height();
        rect.right = std::max<int>(rect.right, minSize.cx);
        rect.bottom = std::max<int>(rect.bottom, minSize.cy);
    }
    bar->SetWindowPos(nullptr, 0, 0, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED,
                      nullptr);
    bar->RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
    if (tooSmall)
        SizeToControlBar();
}

void CZynMiniFrameWnd::AdjustLayout()
{
    if (CZynControlBar* bar = GetHostedBar()) {
        if (dynamic_cast<CZynDockingControlBar*>(bar))
            static_cast<CZynDockingControlBar*>(bar)->AdjustPaneLayout();
        SizeToControlBar();
    }
}

BOOL CZynMiniFrameWnd::IsBehindResolution() const
{
    // True from the moment the window's DPI changes until OnDpiChanged has stored the new value.
    return m_nDpi != CZynCommonTools::GetDpiForWindow(this);
}

void CZynMiniFrameWnd::MoveFrameBy(int dx, int dy)
{
    CRect rect;
    GetWindowRect(rect);
    rect.OffsetRect(dx, dy);
    MoveWindow(rect, TRUE);
}

void CZynMiniFrameWnd::OnSize(UINT type, int cx, int cy)
{
    CWnd::OnSize(type, cx, cy);
    CZynControlBar* bar = GetHostedBar();
    // A rolled-up frame has no client height left. The bar isn't laid out to that, but keeps its
    // size until the frame opens again.
    if (bar && !m_bRolledUp)
        RecalcLayout();
    RepositionCaptionButtons();
    RedrawFrame();
}

void CZynMiniFrameWnd::OnSizing(UINT side, LPRECT area)
{
    CWnd::OnSizing(side, area);
    // Panes follow the mouse; the rectangle is corrected for toolbars alone.
    if (m_bRolledUp || !GetHostedToolBar())
        return;
    CRect rect(area);
    SizeToolbar(side, rect);
    *area = rect;
}

// A toolbar takes the sizes that its buttons allow: the frame follows them, not the mouse.
void CZynMiniFrameWnd::SizeToolbar(UINT side, CRect& rect)
{
    CRect oldRect;
    GetWindowRect(oldRect);
    CZynToolBar* toolBar = GetHostedToolBar();
    // Corners count as a change of height, as do the top and bottom edges.
    const BOOL alongX = side == WMSZ_LEFT || side == WMSZ_RIGHT;
    if (IsOfClass(toolBar, "CZynTabbedToolbar")) {
        rect = oldRect;
        return;
    }
    if (alongX ? rect.Width() == oldRect.Width() : rect.Height() == oldRect.Height())
        return;

    const CRect borderRect = GetFrameBorder();
    CRect barRect;
    toolBar->GetWindowRect(barRect);
    // The toolbar is offered the dragged dimension without the frame's share, and chooses its
    // whole size from it. The flag says whether the number is a height.
    const CSize newSize =
        alongX ? toolBar->CalcSize(rect.Width() - borderRect.left - borderRect.right, FALSE)
               : toolBar->CalcSize(rect.Height() - m_nCaptionHeight - borderRect.top - borderRect.bottom, TRUE);
    const CSize change = newSize - barRect.Size();
    // The mouse's rectangle is dropped and the old one changed by the difference. If a bar goes
    // from 200 by 25 to 150 by 50, the change is -50 and 25: dragged at the right, the frame loses
    // 50 there and gains 25 at the bottom.
    rect = oldRect;
    if (change == CSize(0, 0))
        return;
    // Sides that include the right edge take the width there. The others take it at the left,
    // plain top and bottom included.
    if (side == WMSZ_RIGHT || side == WMSZ_TOPRIGHT || side == WMSZ_BOTTOMRIGHT)
        rect.right += change.cx;
    else
        rect.left -= change.cx;
    if (side == WMSZ_LEFT || side == WMSZ_RIGHT || side == WMSZ_BOTTOM || side == WMSZ_BOTTOMLEFT ||
        side == WMSZ_BOTTOMRIGHT)
        rect.bottom += change.cy;
    else
        rect.top -= change.cy;
}

LRESULT CZynMiniFrameWnd::OnExitSizeMove(WPARAM, LPARAM)
{
    // Emptied as it is read, so the focus is given back once for each time it was stored.
    if (HWND hwnd = std::exchange(m_hwndRestoreFocus, nullptr); ::IsWindow(hwnd))
        ::SetFocus(hwnd);
    CRect rect;
    GetClientRect(rect);
    CZynToolBar* toolBar = GetHostedToolBar();
    const CZynControlBar* bar = GetHostedBar();
    // Small differences cause no new layout: with a remembered width of 200, a client width of 202
    // is left alone and 203 is applied.
    if (toolBar && bar && std::abs(bar->m_nMRUWidth - rect.Width()) > 2) {
        toolBar->SizeToolBar(rect.Width());
        toolBar->AdjustSizeImmediate();
    }
    return 0;
}

void CZynMiniFrameWnd::ApplyMinTrackSize(CSize minBarSize, MINMAXINFO* info) const
{
    const CRect borderRect = GetFrameBorder();
    // The caption buttons must fit even over a narrow bar. A minimum bar of 40 by 50 with 60 of
    // buttons, border 4 and caption 20 gives 68 by 78; m_sizeMinTrack is the lower bound for both.
    const int width = std::max<int>(minBarSize.cx, GetCaptionButtonsWidth()) + borderRect.left + borderRect.right;
    const int height = minBarSize.cy + m_nCaptionHeight + borderRect.top + borderRect.bottom;
    info->ptMinTrackSize.x = std::max<int>(m_sizeMinTrack.cx, width);
    info->ptMinTrackSize.y = std::max<int>(m_sizeMinTrack.cy, height);
}

void CZynMiniFrameWnd::OnGetMinMaxInfo(MINMAXINFO* mmi)
{
    // While rolled up the bar's minimum height is not applied, as just the caption is to remain.
    if (const CZynControlBar* bar = GetHostedBar(); bar && !m_bRolledUp) {
        CSize minSize;
        bar->GetMinSize(minSize);
        ApplyMinTrackSize(minSize, mmi);
    }
    CWnd::OnGetMinMaxInfo(mmi);
}

void CZynMiniFrameWnd::OnWindowPosChanging(WINDOWPOS* lpwndpos)
{
    // Moving or sizing the frame never activates it, whatever flags the caller gave.
    lpwndpos->flags |= SWP_NOACTIVATE;
    if (!(lpwndpos->flags & SWP_NOMOVE)) {
        CRect rect;
        GetWindowRect(rect);
        // With SWP_NOSIZE the structure's cx and cy don't count, so the present size is taken.
        // Only the position is written back after the clamping.
        const CSize size = lpwndpos->flags & SWP_NOSIZE ? rect.Size() : CSize(lpwndpos->cx, lpwndpos->cy);
        rect = CRect(CPoint(lpwndpos->x, lpwndpos->y), size);
        CZynCommonTools::ClampRectToMonitor(
            rect, CRect(m_nCaptionHeight, m_nCaptionHeight, m_nCaptionHeight, m_nCaptionHeight));
        lpwndpos->x = rect.left;
        lpwndpos->y = rect.top;
    }
    CWnd::OnWindowPosChanging(lpwndpos);
}

void CZynMiniFrameWnd::OnWindowPosChanged(WINDOWPOS* lpwndpos)
{
    CWnd::OnWindowPosChanged(lpwndpos);
    if (m_pShadow)
        m_pShadow->Reposition();
}

void CZynMiniFrameWnd::Maximize()
{
    if (IsMaximized())
        return;
    GetWindowRect(m_rectRestore);
    const CRect rect = CZynCommonTools::GetMonitorRectFromPoint(m_rectRestore.TopLeft());
    // The maximized state lives in this button's code. It is switched before SetWindowPos, because
    // the new client area is computed during that call and GetFrameBorder must already give no
    // border.
    if (CZynCaptionButton* button = FindCaptionButton(HitMaximize))
        button->m_nHit = HitRestore;
    SetWindowPos(&wndTop, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE | SWP_FRAMECHANGED);
}

void CZynMiniFrameWnd::Restore()
{
    // An empty rectangle means that there is nothing to go back to, so SaveState can call this at
    // any time.
    if (m_rectRestore.IsRectEmpty())
        return;
    if (CZynCaptionButton* button = FindCaptionButton(HitRestore))
        button->m_nHit = HitMaximize;
    // Emptied before the window moves; the button's code is already back, so the borders return
    // with the new size.
    const CRect rect = std::exchange(m_rectRestore, CRect(0, 0, 0, 0));
    SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                 SWP_NOACTIVATE | SWP_NOZORDER | SWP_FRAMECHANGED);
}

BOOL CZynMiniFrameWnd::IsMaximized() const
{
    return FindCaptionButton(HitRestore) != nullptr;
}

void CZynMiniFrameWnd::ToggleMaximize()
{
    if (IsMaximized())
        Restore();
    else
        Maximize();
}

// --- Rolling up to the caption

BOOL CZynMiniFrameWnd::IsCursorInside() const
{
    CPoint point;
    ::GetCursorPos(&point);
    CRect rect;
    GetWindowRect(rect);
    // The rectangle alone isn't enough: another window may cover the frame at that point. The root
    // of the window under the cursor has to be this one.
    return rect.PtInRect(point) && ::GetAncestor(::WindowFromPoint(point), GA_ROOT) == m_hWnd;
}

BOOL CZynMiniFrameWnd::IsCursorOutside() const
{
    if (m_bPinned)
        return FALSE;
    CPoint point;
    ::GetCursorPos(&point);
    CRect rect;
    GetWindowRect(rect);
    // The frame closes only beyond a margin but opens just within its own rectangle, so a cursor
    // on the edge doesn't make it flicker. The margin of 2 becomes 3 at 150 percent.
    const int margin = CZynCommonTools::ScaleByDpi(2, this);
    rect.InflateRect(margin, margin);
    return !rect.PtInRect(point);
}

BOOL CZynMiniFrameWnd::HasRollUpBar() const
{
    const CZynControlBar* bar = GetHostedBar();
    return bar && (bar->GetControlBarStyle() & ZYN_BAR_ROLLUP);
}

void CZynMiniFrameWnd::StartRollUpTimer()
{
    // One timer serves the frame, and the pin button appears together with it.
    if (m_nRollUpTimer || !HasRollUpBar())
        return;
    m_nRollUpTimer = SetTimer(RollUpTimer, m_nRollUpInterval, nullptr);
    SetCaptionButtons(m_dwCaptionButtons | PinButton);
}

void CZynMiniFrameWnd::StopRollUpTimer()
{
    // Does nothing while a bar that rolls up is still hosted; otherwise the timer and the pin go
    // together.
    if (!m_nRollUpTimer || HasRollUpBar())
        return;
    KillTimer(std::exchange(m_nRollUpTimer, 0));
    SetCaptionButtons(m_dwCaptionButtons & ~PinButton);
}

void CZynMiniFrameWnd::CheckRollState()
{
    const CZynDockManager* dockManager = GetDockManager();
    if (dockManager && dockManager->IsUpdateLocked())
        return;
    CRect rect, clientRect;
    GetWindowRect(rect);
    GetClientRect(clientRect);
    constexpr UINT flags = SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE;
    if (m_bRolledUp && IsCursorInside()) {
        // Cleared before the resize, so that OnSize lays the bar out again at its full height.
        m_bRolledUp = FALSE;
        SetWindowPos(nullptr, 0, 0, rect.Width(), m_nUnrolledHeight, flags);
    } else if (!m_bRolledUp && IsCursorOutside()) {
        // Set before the resize, so that OnSize leaves the bar alone and OnGetMinMaxInfo doesn't
        // apply its minimum.
        m_bRolledUp = TRUE;
        m_nUnrolledHeight = rect.Height();
        // Taking the client height off leaves caption and borders: 200 with a client area of 172
        // becomes 28. The full height was stored just before for the way back.
        SetWindowPos(nullptr, 0, 0, rect.Width(), rect.Height() - clientRect.Height(), flags);
    }
}

// --- Look

BOOL CZynMiniFrameWnd::UpdateFrameShadow(BOOL show)
{
    CZynSystemInfo& info = SystemInfo();
    const int corner = info.IsHighContrastMode() ? 1 : info.m_nMiniFrameCornerType;
    const BOOL systemCorners = info.SetWindowCornerType(m_hWnd, corner);
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    manager->ApplyDwmFrameColors(this, IsCaptionActive());
    // Where the system accepts the corner type, the frame gets no shadow of its own.
    if (systemCorners)
        return FALSE;
    // Created once and kept until it is reset, for instance when the frame is hidden or the look
    // changes. Toolbars get a smaller and lighter one than panes.
    if (manager->IsFrameSkinned() && !m_pShadow && info.m_bFrameShadows) {
        const int size = CZynCommonTools::ScaleByDpi(m_bHostsToolbar ? 4 : 6, this);
        m_pShadow = std::make_unique<CZynFrameShadow>(this, FALSE);
        if (!m_pShadow->Create(CSize(size, size), 0, m_bHostsToolbar ? 75 : 100, 2.0, m_bHostsToolbar ? 0 : 0.65)) {
            m_pShadow.reset();
            return FALSE;
        }
        UpdateShadowColor();
    }
    if (m_pShadow && show) {
        m_pShadow->Reposition();
        m_pShadow->Show(TRUE);
    }
    return TRUE;
}

void CZynMiniFrameWnd::UpdateShadowColor()
{
    if (m_pShadow)
        m_pShadow->UpdateShadow(IsCaptionActive() ? NoColor : RGB(192, 192, 192));
    Theme().ApplyDwmFrameColors(this, IsCaptionActive());
}

BOOL CZynMiniFrameWnd::HasKeysOver(const CWnd* frame)
{
    auto* floating = DYNAMIC_DOWNCAST(CZynMiniFrameWnd, GetActiveWindow());
    // For a popup GetParent gives the owner, so this is true if a floating frame of that very
    // frame is active.
    return floating && floating->GetParent() == frame;
}

void CZynMiniFrameWnd::OnActivate(UINT state, CWnd* wndOther, BOOL minimized)
{
    // Coming from another floating frame leaves the value alone, so it still names the place
    // before the first of them. A window that is no frame sets it to null.
    if (state != WA_INACTIVE && wndOther && !dynamic_cast<CZynMiniFrameWnd*>(wndOther)) {
        CFrameWnd* detached = CZynMDIFrameWnd::GetDetachedFrameJustLeft(); // many desktops lead to the owner first
        theFrameBefore = AfxGetSafeHwnd(detached ? detached : dynamic_cast<CFrameWnd*>(wndOther));
    }
    // A dialog leads back to the frame, whoever was here; and toolbars are hidden while he is in another program.
    const BOOL staysInFrame = dynamic_cast<CFrameWnd*>(wndOther) || dynamic_cast<CZynMiniFrameWnd*>(wndOther);
    if (const HWND focus = ::GetFocus(); state == WA_INACTIVE && !staysInFrame && ::IsChild(m_hWnd, focus))
        if (auto* frame = CZynLibraryFrame::Of(GetWindow(GW_OWNER)))
            frame->RememberFocus(focus);
    CWnd::OnActivate(state, wndOther, minimized);
}

void CZynMiniFrameWnd::OnShowWindow(BOOL show, UINT status)
{
    // Asked before the base class runs, because hiding can move the activation elsewhere.
    const BOOL wasActive = GetActiveWindow() == this;
    CWnd::OnShowWindow(show, status);
    if (show) {
        UpdateFrameShadow(TRUE);
        if (std::exchange(m_bActiveAsIcon, FALSE))
            SetActiveWindow();
        return;
    }
    // SW_PARENTCLOSING says that the owner is being minimized. If the frame was active then, it is
    // activated again when it is next shown.
    m_bActiveAsIcon = wasActive && status == SW_PARENTCLOSING;
    m_pShadow.reset();
    CancelDrag(); // or it would be dropped into sight again
    // A zero status means a direct call to hide, not one that comes from the owner. A handle that
    // is null or no longer a window fails the visibility test.
    if (!status && GetActiveWindow() == this && ::IsWindowVisible(theFrameBefore) && ::IsWindowEnabled(theFrameBefore))
        ::SetForegroundWindow(theFrameBefore); // the system would lead to its owner
}

void CZynMiniFrameWnd::OnSettingChange(UINT flags, LPCTSTR section)
{
    CWnd::OnSettingChange(flags, section);
    RecalcCaptionHeight();
}

LRESULT CZynMiniFrameWnd::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    // Copied because the messages below can destroy the bar or the frame, and the frame's object
    // with it. Looking up the copied handle tells whether this object is still there, without
    // reading its members.
    const HWND frame = m_hWnd, bar = m_hwndBar;
    CZynCommonTools::UpdateClassBackground(this);
    RecalcCaptionHeight();
    if (::IsWindow(bar)) {
        ::SendMessageW(bar, ZYLM_CHANGEVISUALMANAGER, wParam, lParam);
        if (::IsWindow(bar))
            SendMessageToDescendants(bar, ZYLM_CHANGEVISUALMANAGER, wParam, lParam, TRUE, TRUE);
    }
    if (FromHandlePermanent(frame) != this)
        return 0;
    // Dropped so that UpdateFrameShadow decides anew by the present visual manager; an existing
    // shadow would be kept.
    m_pShadow.reset();
    if (FromHandlePermanent(frame) == this)
        UpdateFrameShadow(IsWindowVisible());
    // SWP_FRAMECHANGED makes the system ask for the client area again, which brings in the new
    // caption height.
    if (FromHandlePermanent(frame) == this)
        SetWindowPos(nullptr, 0, 0, 0, 0, KeepPlace | SWP_FRAMECHANGED);
    if (FromHandlePermanent(frame) != this)
        return 0;
    RepositionCaptionButtons();
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE);
    return 0;
}

LRESULT CZynMiniFrameWnd::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = Default();
    if (!CZynSystemInfo::IsPerMonitorDpiAwareV2())
        return result;
    // The high word is the new DPI. Metrics and m_nDpi are ready before SetWindowPos, since sizing
    // already computes with them.
    SystemInfo().EnsureDpiMetrics(HIWORD(wParam));
    m_nDpi = HIWORD(wParam);
    const CRect rect(reinterpret_cast<const RECT*>(lParam));
    SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
    m_pShadow.reset();
    // Takes the way of a changed look, which renews caption height, shadow and button places and
    // passes the message on to the bar.
    SendMessage(ZYLM_CHANGEVISUALMANAGER);
    return result;
}

// --- Saved state

void CZynMiniFrameWnd::Serialize(CArchive& ar)
{
    CWnd::Serialize(ar);
    if (ar.IsStoring()) {
        CRect rect;
        GetWindowRect(rect);
        // The saved place is the one of the open, normal frame: a maximized frame gives its
        // restore rectangle, and a rolled-up one 28 high with a stored height of 200 is written as
        // 200.
        if (IsMaximized())
            rect = m_rectRestore;
        if (m_bRolledUp)
            rect.bottom = rect.top + m_nUnrolledHeight;
        CWnd* bar = GetControlBar();
        ar << (UsesNativeFrame() ? GetStyle() & ~DWORD(WS_CAPTION) : GetStyle());
        // Loading reads these fields in the same order, so both halves must change together.
        ar << rect << IsWindowVisible() << (bar ? UINT(bar->GetDlgCtrlID()) : 0u) << m_dwCaptionButtons << m_bPinned;
        return;
    }

    DWORD style, captionButtons;
    CRect rect;
    BOOL visible;
    ar >> style;
    rect = ReadScreenPlace(ar);
    // Just the id is read. The bar is looked up later, in RestoreLoadedBars.
    ar >> visible >> m_nLoadedBarID >> captionButtons >> m_bPinned;
    CFrameWnd* frame = CZynDockManager::GetLoadingFrame();
    {
        CZynValueScope keep(m_bKeepObject, TRUE); // an object that can't be read belongs to its reader
        // Created hidden even if it was visible, so that it appears only after its place has been
        // corrected.
        if (!Create(u"", style & ~DWORD(WS_CHILD | WS_VISIBLE), rect, frame))
            AfxThrowArchiveException(CArchiveException::genericException);
    }
    m_dwCaptionButtons = captionButtons;
    CRect reachRect = CZynCommonTools::GetMonitorRectFromPoint(rect.TopLeft());
    reachRect.DeflateRect(m_nCaptionHeight, m_nCaptionHeight); // a few pixels at the edge can't be taken hold of
    // On a screen of 1920 by 1080 with a caption of 20 the reachable area is 20, 20, 1900, 1060; a
    // frame whose left edge is at 1910 misses it.
    if (!CRect().IntersectRect(rect, reachRect)) {
        // From a screen that is gone they come to the nearest edge, not upon each other.
        const CRect workRect = CZynCommonTools::GetMonitorRectFromRect(rect);
        // With a work area up to 1920, a frame 300 wide at 2500 moves to 1620. The outer maximum
        // keeps the left and top edges in sight if the frame is larger than the area.
        if (!CRect().IntersectRect(rect, workRect))
            rect.MoveToXY(std::max(workRect.left, std::min(rect.left, workRect.right - rect.Width())),
                          std::max(workRect.top, std::min(rect.top, workRect.bottom - rect.Height())));
        // Even an unchanged position has an effect, as the call goes through OnWindowPosChanging
        // and is clamped to the monitor there.
        SetWindowPos(nullptr, rect.left, rect.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    if (visible)
        ShowWindow(SW_SHOWNOACTIVATE);
}

void CZynMiniFrameWnd::RestoreLoadedBars(CZynDockManager* dockManager)
{
    CWnd* dockSite = GetDockSite();
    auto* bar =
        m_nLoadedBarID ? dynamic_cast<CZynControlBar*>(dockManager->FindBarById(m_nLoadedBarID, TRUE)) : nullptr;
    // Without a bar that can float, or without a dock site, the loaded frame has no purpose.
    // DestroyWindow may delete this object, so nothing follows it.
    if (!bar || !bar->CanFloat() || !AfxGetSafeHwnd(bar) || !dockSite) {
        DestroyWindow();
        return;
    }
    auto* pane = dynamic_cast<CZynDockingControlBar*>(bar);
    if (bar->IsTabbed()) {
        // Fetched while the bar is still in its tabbed parent. The bar then changes parent before
        // it is removed: a child window would be destroyed along with an emptied container.
        CZynBaseTabbedBar* tabbedBar = bar->GetParentTabbedBar();
        bar->SetParent(dockSite);
        if (tabbedBar)
            tabbedBar->RemoveControlBar(bar);
        if (pane)
            pane->EnableGripper(TRUE);
        bar->ShowWindow(SW_SHOWNOACTIVATE);
    }
    if (pane && pane->IsAutoHideMode())
        pane->SetAutoHideMode(FALSE, CBRS_ALIGN_ANY, nullptr, TRUE);
    // AddControlBar chooses buttons by the kind of bar, so the loaded set is kept here and put
    // back near the end.
    const DWORD captionButtons = m_dwCaptionButtons;
    // The old frame isn't destroyed at once; if it is empty, its posted check does that later.
    if (CZynMiniFrameWnd* oldFrame = bar->GetParentMiniFrame(TRUE))
        oldFrame->RemoveControlBar(bar, FALSE, FALSE);
    else
        bar->UndockControlBar(TRUE);
    CWnd* oldParent = bar->GetParent();
    // The window changes parent first, then the bar is told and marked as floating, and only then
    // does the frame take it over and read its title, icons and style.
    bar->SetParent(this);
    bar->SetParentDockBar(nullptr);
    bar->OnAfterChangeParent(oldParent);
    bar->SetCurrentBarStyle(bar->GetCurrentBarStyle() | CBRS_FLOATING);
    AddControlBar(bar);

    CRect rect;
    GetClientRect(rect);
    bar->SetWindowPos(&wndTop, 0, 0, rect.Width(), rect.Height(), SWP_NOACTIVATE, nullptr);
    if (CZynToolBar* toolBar = GetHostedToolBar()) {
        toolBar->OnAfterFloat(); // also a hidden one must know that it floats
        // The toolbar arranges its buttons for the loaded width, and the frame then shrinks or
        // grows to the size that results.
        toolBar->SizeToolBar(rect.Width());
        SizeToControlBar();
    }
    SetWindowPos(nullptr, 0, 0, 0, 0, KeepPlace | SWP_FRAMECHANGED);
    // The bar's own remembered visibility decides, whether or not the frame was saved as visible.
    bar->ShowControlBar(bar->GetRecentVisibleState(), FALSE, FALSE);
    SetCaptionButtons(captionButtons);
    RecalcLayout();
}

BOOL CZynMiniFrameWnd::SaveState(LPCTSTR profileName, UINT)
{
    // A maximized frame goes back to its normal size before its bar is saved. A frame without a
    // bar counts as success.
    Restore();
    CZynControlBar* bar = GetHostedBar();
    return !bar || bar->SaveState(profileName);
}

BOOL CZynMiniFrameWnd::LoadState(LPCTSTR profileName, UINT)
{
    CZynControlBar* bar = GetHostedBar();
    return !bar || bar->LoadState(profileName);
}
