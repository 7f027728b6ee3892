/*
 * Gives a draggable bar its window, its size arithmetic, its saved state and its orderly removal.
 * Two rectangles run through it: the window's actual one and m_rectBar, the wanted place in the
 * parent's client coordinates; StretchBar grows the window no further than m_rectBar, and
 * RefreshBarRect sets m_rectBar from the window's position. m_recentDockInfo remembers the
 * floating and docked places: CreateEx seeds it, SaveState updates it before writing and LoadState
 * fills it. A dying bar leaves its tabbed bar first, then the dock manager, and its floating frame
 * last.
 */
#include "bars/ZynControlBar.h"

#include <algorithm>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynDockingCBWrapper.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynReBar.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynDragFrameImpl.h"
#include "core/ZynCommonTools.h"
#include "core/ZynRegistry.h"
#include "core/ZynStoredData.h"
#include "core/ZynUILanguageManager.h"
#include "menus/ZynBaseTabWnd.h"

IMPLEMENT_DYNCREATE(CZynControlBar, CZynBaseControlBar)

BEGIN_MESSAGE_MAP(CZynControlBar, CZynBaseControlBar)
ON_WM_MOUSEACTIVATE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONDBLCLK()
ON_WM_CONTEXTMENU()
ON_WM_CANCELMODE()
ON_WM_CHAR()
ON_WM_DESTROY()
ON_WM_NCDESTROY()
END_MESSAGE_MAP()

constexpr int GripperSize = 7;

CZynControlBar::CZynControlBar()
    : m_pMiniFrameClass(RUNTIME_CLASS(CZynMiniFrameWnd)), m_recentDockInfo(this),
      m_pDragFrame(std::make_unique<CZynDragFrameImpl>())
{
}

CZynControlBar::~CZynControlBar()
{
    // The derived parts are gone by now, so this reaches only the handlers of this class and its
    // bases. A derived class that needs its own OnDestroy must destroy the window in its own
    // destructor.
    if (m_hWnd)
        DestroyWindow(); // while the frame can still be told
}

BOOL CZynControlBar::Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id, DWORD options,
                            CCreateContext* context)
{
    return CreateEx(0, nullptr, style, rect, parentWnd, id, options, context);
}

BOOL CZynControlBar::CreateEx(DWORD exStyle, LPCTSTR className, DWORD style, const RECT& rect, CWnd* parentWnd, UINT id,
                              DWORD options, CCreateContext* context)
{
    CString runtimeClass = className ? CString(className) : SystemInfo().RegisterWindowClass(u"ZynControlBar");
    m_nControlID = id;
    if (!CreateBarWindow(exStyle, runtimeClass, nullptr, style | WS_CLIPSIBLINGS | WS_CLIPCHILDREN, rect, parentWnd, id,
                         options, context))
        return FALSE;

    CRect screenRect = rect;
    if (parentWnd)
        parentWnd->ClientToScreen(screenRect);
    CZynRecentDockInfo& recent = m_recentDockInfo;
    // A side that holds the 30 by 30 rectangle or an empty one counts as not set and takes the
    // creation rectangle; any other place is kept.
    for (BOOL docked : {FALSE, TRUE})
        if (recent.GetRecentRect(docked) == CRect(0, 0, 30, 30) || recent.GetRecentRect(docked).IsRectEmpty())
            recent.GetSide(docked).m_rect = screenRect;
    // This one is replaced whatever it held, unless the bar is created with an empty rectangle.
    if (!screenRect.IsRectEmpty())
        recent.m_rectRecentFloat = screenRect;

    SetOwner(parentWnd);
    RefreshBarRect();
    if (CanFloat())
        m_pDragFrame->Init(this);
    return TRUE;
}

BOOL CZynControlBar::AllocElements(int count, int elementSize)
{
    std::vector<BYTE> elements;
    try {
        // Negative arguments count as 0. The product is taken in size_t, so 70000 elements of
        // 40000 bytes give 2800000000 instead of overflowing an int. The new vector is zeroed and
        // swapped in only once it exists.
        elements.resize(size_t(std::max(count, 0)) * std::max(elementSize, 0));
    } catch (const std::bad_alloc&) {
        return FALSE;
    }
    m_elements.swap(elements);
    return TRUE;
}

// --- Size

int CZynControlBar::GetAvailableExpandLength() const
{
    // If neighbours hold the window at 150 while m_rectBar is 200 wide, 50 are available; a window
    // already wider than m_rectBar gives 0.
    CRect rect;
    GetWindowRect(rect);
    return std::max(0, IsHorizontal() ? m_rectBar.Width() - rect.Width() : m_rectBar.Height() - rect.Height());
}

int CZynControlBar::GetAvailableShrinkLength() const
{
    // Negative when the window is already below its minimum: 40 wide with a minimum of 60 gives
    // -20. StretchBar takes that as 0.
    CRect rect;
    GetWindowRect(rect);
    CSize minSize;
    GetMinSize(minSize);
    return IsHorizontal() ? rect.Width() - minSize.cx : rect.Height() - minSize.cy;
}

CSize CZynControlBar::AdjustBarRect(CRect rect, BOOL force)
{
    CWnd* parent = GetSafeHwnd() ? GetParent() : nullptr;
    if (!AfxGetSafeHwnd(parent))
        return CSize(0, 0);
    CRect nowRect;
    GetWindowRect(nowRect);
    // Force skips the minimum, so the bar may be made smaller than GetMinSize.
    if (!force) {
        CSize minSize;
        GetMinSize(minSize);
        // The edge that stays keeps its place.
        if (rect.Width() < minSize.cx) {
            // Take a bar from 100 to 300 whose left edge is dragged to 280, with a minimum of 50:
            // the right edge stayed, so left becomes 250. If both edges moved, the left one is
            // kept and the right one gives way.
            if (rect.left == nowRect.left || rect.right != nowRect.right)
                rect.right = rect.left + minSize.cx;
            else
                rect.left = rect.right - minSize.cx;
        }
        if (rect.Height() < minSize.cy) {
            if (rect.top == nowRect.top || rect.bottom != nowRect.bottom)
                rect.bottom = rect.top + minSize.cy;
            else
                rect.top = rect.bottom - minSize.cy;
        }
    }
    // The answer is the change asked for, after the minimum was applied; whether the window really
    // took that size is not checked.
    CSize changeSize = rect.Size() - nowRect.Size();
    parent->ScreenToClient(rect);
    MoveWindow(rect, TRUE, nullptr);
    return changeSize;
}

int CZynControlBar::StretchBar(int delta, HDWP& hdwp)
{
    // Growth is cut to the room within m_rectBar, shrinking to what lies above the minimum: at a
    // width of 100 with a minimum of 80, -50 becomes -20.
    if (delta > 0)
        delta = std::min(delta, GetAvailableExpandLength());
    else
        delta = std::max(delta, -std::max(0, GetAvailableShrinkLength()));
    if (delta == 0)
        return 0;
    CRect rect;
    GetWindowRect(rect);
    // Takes delta by reference, so an override can change it or cancel the stretch with 0. The
    // limits are not applied again afterwards.
    OnBeforeStretch(delta);
    if (delta == 0)
        return 0;
    (IsHorizontal() ? rect.right : rect.bottom) += delta;
    if (CWnd* parent = GetParent())
        parent->ScreenToClient(rect);
    // A deferred move can answer a different handle, so the caller's is replaced, and the next bar
    // must use the new one.
    hdwp = MoveWindow(rect, TRUE, hdwp);
    OnAfterStretch(delta);
    return delta;
}

// Moves nothing, and measures from the client area where AdjustBarRect uses the window. A rect 30
// wide with a minimum of 50, against a client width of 80, gives -30.
CSize CZynControlBar::CalcSizeChange(CRect rect) const
{
    CRect nowRect;
    GetClientRect(nowRect);
    CSize minSize;
    GetMinSize(minSize);
    return CSize(std::max<int>(rect.Width(), minSize.cx) - nowRect.Width(),
                 std::max<int>(rect.Height(), minSize.cy) - nowRect.Height());
}

void CZynControlBar::FitToFixedLayout(BOOL recalc)
{
    if (!GetSafeHwnd() || DYNAMIC_DOWNCAST(CZynBaseTabWnd, GetParent()))
        return;
    CSize size = CalcFixedLayout(FALSE, IsHorizontal());
    // In a rebar the band gets the size, and the window is not resized here.
    if (auto* rebar = DYNAMIC_DOWNCAST(CZynReBar, GetParent())) {
        rebar->SetBandSize(this, size);
        return;
    }
    CRect rect;
    GetWindowRect(rect);
    if (rect.Size() != size)
        SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOZORDER, nullptr);
    if (!m_pParentDockBar)
        return;
    // The wanted rectangle must follow the new size before the row is laid out below.
    if (m_pDockBarRow)
        m_pDockBarRow->RefreshBarSize(this);
    else
        RefreshBarRect();
    // Without recalc the bar has its new size, but row and frame keep their arrangement; laying
    // them out is then up to the caller.
    if (!recalc)
        return;
    if (m_pDockBarRow) {
        m_pDockBarRow->FixLayout(this);
        m_pDockBarRow->ReturnBars();
    }
    if (CFrameWnd* frame = CZynSystemInfo::FindParentFrame(this))
        frame->RecalcLayout();
}

void CZynControlBar::SetBorders(int left, int top, int right, int bottom, int gap)
{
    m_nLeftBorder = left;
    m_nTopBorder = top;
    m_nRightBorder = right;
    m_nBottomBorder = bottom;
    m_nGap = gap;
}

void CZynControlBar::SetBorders(const CRect& rect, int gap)
{
    SetBorders(rect.left, rect.top, rect.right, rect.bottom, gap);
}

void CZynControlBar::CalcInsideRect(CRect& rect, BOOL horz) const
{
    DWORD style = GetBarStyle();
    BOOL floating = IsFloating();
    if (!floating && !IsTabbed()) {
        // Each border style that is set takes one pixel from its side.
        rect.left += (style & CBRS_BORDER_LEFT) != 0;
        rect.top += (style & CBRS_BORDER_TOP) != 0;
        rect.right -= (style & CBRS_BORDER_RIGHT) != 0;
        rect.bottom -= (style & CBRS_BORDER_BOTTOM) != 0;
    }
    // The borders turn with the bar. With the defaults 6, 2, 6, 2 a horizontal bar loses 6 at left
    // and right and 2 at top and bottom; a vertical one the reverse. A horizontal 100 by 30 bar
    // with a gripper and no border styles keeps 13 to 94 across and 2 to 28 down.
    if (horz)
        rect.DeflateRect(m_nLeftBorder, m_nTopBorder, m_nRightBorder, m_nBottomBorder);
    else
        rect.DeflateRect(m_nTopBorder, m_nLeftBorder, m_nBottomBorder, m_nRightBorder);
    if (!(style & CBRS_GRIPPER) || floating)
        return;
    if (!horz)
        rect.top += GripperSize;
    else if (GetSafeHwnd() && (GetExStyle() & WS_EX_LAYOUTRTL))
        rect.right -= GripperSize;
    else
        rect.left += GripperSize;
}

void CZynControlBar::RefreshBarRect()
{
    if (!GetSafeHwnd())
        return;
    CRect rect;
    GetWindowRect(rect);
    // Position comes from the window but size from the fixed layout, so m_rectBar can be larger
    // than a squeezed window. That difference is what GetAvailableExpandLength reports.
    m_rectBar = CRect(rect.TopLeft(), CalcFixedLayout(FALSE, IsHorizontal()));
    if (CWnd* parent = GetParent())
        parent->ScreenToClient(m_rectBar);
}

void CZynControlBar::OffsetBarRect(int dx, int dy)
{
    CWnd* parent = GetSafeHwnd() ? GetParent() : nullptr;
    // In a mirrored parent x grows to the left, so a dx of 5 is applied as -5.
    if (parent && IsHorizontal() && (parent->GetExStyle() & WS_EX_LAYOUTRTL))
        dx = -dx;
    m_rectBar.OffsetRect(dx, dy);
}

// --- What it is

void CZynControlBar::CopyControlBarState(CZynControlBar* bar)
{
    CopyState(bar);
    m_bGroupStart = bar->m_bGroupStart;
    m_bGroupEnd = bar->m_bGroupEnd;
    m_bGroupActive = bar->m_bGroupActive;
    // GetMinSize is virtual: what an override of the source answers now becomes a fixed value
    // here.
    bar->GetMinSize(m_sizeMin);
    m_recentDockInfo.CopyFrom(bar->m_recentDockInfo);
    SetBorders(bar->GetBorders(), bar->m_nGap);
}

void CZynControlBar::GetBarName(CString& name) const
{
    GetWindowText(name);
}

BOOL CZynControlBar::IsTabbed() const
{
    CWnd* parent = GetSafeHwnd() ? GetParent() : nullptr;
    if (!parent)
        return FALSE;
    // Directly in a tab window the bar counts as tabbed only if a tabbed bar holds that window.
    // Inside a wrapper, the tab window alone is enough.
    if (DYNAMIC_DOWNCAST(CZynBaseTabWnd, parent))
        return DYNAMIC_DOWNCAST(CZynBaseTabbedBar, parent->GetParent()) != nullptr;
    return DYNAMIC_DOWNCAST(CZynDockingCBWrapper, parent) && DYNAMIC_DOWNCAST(CZynBaseTabWnd, parent->GetParent());
}

void CZynControlBar::OnChangeRTL(BOOL rtl)
{
    CZynBaseControlBar::OnChangeRTL(rtl);
    SystemInfo().m_bRTL = rtl;
    if (m_pParentDockBar && IsHorizontal())
        SetWindowPos(nullptr, m_rectBar.left, m_rectBar.top, m_rectBar.Width(), m_rectBar.Height(), SWP_NOZORDER,
                     nullptr);
}

BOOL CZynControlBar::OnSetAccData(long val)
{
    if (!GetSafeHwnd())
        return FALSE;
    m_accData = {};
    GetWindowText(m_accData.m_strName);
    GetUILanguageManager()->TranslateString(m_accData.m_strName, CZynUILanguageManager::ControlBar, this);
    return TRUE;
}

// --- Saved state

// Calls fn(name, member) for each value, in their order.
template <class Function>
static void ForEachStateValue(CZynControlBar& bar, BOOL& floating, Function fn)
{
    // Loading and saving share this list, so a value added here is both written and read. The
    // floating flag is passed in because loading fills m_bWasFloating while saving writes the
    // present state.
    CZynRecentDockInfo& recent = bar.m_recentDockInfo;
    fn(u"RectRecentFloat", recent.m_rectRecentFloat);
    fn(u"RectRecentDocked", recent.m_docked.m_rect);
    fn(u"RecentFrameAlignment", recent.m_dwRecentAlignment);
    fn(u"RecentRowIndex", recent.m_nRecentRowIndex);
    fn(u"IsFloating", floating);
    fn(u"MRUWidth", bar.m_nMRUWidth);
    fn(u"PinState", bar.m_nPinState);
    fn(u"IsMaximized", bar.m_bMaximized);
}

BOOL CZynControlBar::LoadState(LPCTSTR profileName, int index, UINT id)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    // Without the key the bar stays as it is, and the base class does not load its part either.
    if (!registry.Open(GetStateKey(ZYN_CONTROL_BARS_SECTION, u"ZynControlBar", profileName, index, id)))
        return FALSE;
    int controlId = int(m_nControlID);
    if (registry.Read(u"ID", controlId))
        m_nControlID = UINT(controlId);
    ForEachStateValue(*this, m_bWasFloating, [&](LPCTSTR name, auto& value) {
        // Read into a copy, so a value that is absent or fails to read leaves the member as it
        // was.
        auto read = value;
        if (registry.Read(name, read))
            value = read;
    });
    m_nMRUWidth = FromStoredDpi(m_nMRUWidth);
    m_recentDockInfo.m_rectRecentFloat = FromStoredDpi(m_recentDockInfo.m_rectRecentFloat);
    m_recentDockInfo.m_docked.m_rect = PlaceFromStoredDpi(m_recentDockInfo.m_docked.m_rect);
    // Taken after the conversion above, so it holds the converted place and not the raw one.
    m_rectRecentDockedRead = m_recentDockInfo.GetRecentRect(TRUE);
    return CZynBaseControlBar::LoadState(profileName, index, id);
}

BOOL CZynControlBar::SaveState(LPCTSTR profileName, int index, UINT id)
{
    CZynMiniFrameWnd* miniFrame = GetParentMiniFrame();
    BOOL floating = IsFloating();
    // Floating updates only the floating rectangle, docked only the docked place, so saving in one
    // state keeps the way back to the other. An MDI tab updates neither.
    if (floating && miniFrame) {
        miniFrame->GetWindowRect(m_recentDockInfo.m_rectRecentFloat);
    } else if (GetSafeHwnd() && !miniFrame && !IsMDITabbed()) { // floating with others it knows where it was docked
        RefreshRecentDockedRect();
        if (m_pParentDockBar) {
            m_recentDockInfo.m_dwRecentAlignment = m_pParentDockBar->GetCurrentAlignment();
            m_recentDockInfo.m_nRecentRowIndex = m_pParentDockBar->GetRowIndex(m_pDockBarRow);
        }
    }
    m_bMaximized = miniFrame && miniFrame->IsMaximized();

    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry();
    BOOL saved = registry.CreateKey(GetStateKey(ZYN_CONTROL_BARS_SECTION, u"ZynControlBar", profileName, index, id));
    if (saved) {
        saved = registry.Write(u"ID", int(m_nControlID));
        // Write stands before "&& saved" so that one failure does not skip the remaining values.
        // The base class call below is ordered likewise.
        ForEachStateValue(*this, floating,
                          [&](LPCTSTR name, auto& value) { saved = registry.Write(name, value) && saved; });
    }
    return CZynBaseControlBar::SaveState(profileName, index, id) && saved;
}

// --- Window messages

int CZynControlBar::OnMouseActivate(CWnd* desktopWnd, UINT hitTest, UINT message)
{
    // MA_NOACTIVATE still delivers the click but leaves the activation where it is. Docking panes
    // go straight to the base handler.
    const BOOL isPane = IsKindOf(RUNTIME_CLASS(CZynDockingControlBar));
    return !isPane && CZynMiniFrameWnd::HasKeysOver(desktopWnd)
               ? MA_NOACTIVATE
               : CZynBaseControlBar::OnMouseActivate(desktopWnd, hitTest, message);
}

void CZynControlBar::OnContextMenu(CWnd*, CPoint point)
{
    if (IsMenuOpen())
        return;
    // The docking menu can end with this bar destroyed, so the handle is copied first and tested
    // before members are used again.
    HWND hwnd = m_hWnd;
    if (ShowDockingContextMenu(point) || !::IsWindow(hwnd))
        return;
    CWnd* frame = GetDockSiteFrameWnd();
    if (!frame)
        frame = SystemInfo().m_pActiveFrame;
    OnShowControlBarMenu(frame ? frame : GetTopLevelFrame(), point);
}

void CZynControlBar::OnDestroy()
{
    // RemoveControlBar may destroy this window itself; the rest is then skipped.
    HWND hwnd = m_hWnd;
    if (CZynBaseTabbedBar* tabbedBar = GetParentTabbedBar()) {
        tabbedBar->RemoveControlBar(this);
        if (!::IsWindow(hwnd))
            return;
    }
    TakeOutOfDockManager(this, FALSE, FALSE);
    CZynBaseControlBar::OnDestroy();
}

void CZynControlBar::OnNcDestroy()
{
    if (CZynMiniFrameWnd* miniFrame = GetParentMiniFrame()) {
        // Removing the bar can take the frame with it, so the frame is used again only if its
        // handle still names a window.
        HWND hwndFrame = miniFrame->m_hWnd;
        miniFrame->RemoveControlBar(this);
        if (::IsWindow(hwndFrame))
            miniFrame->RemoveNonValidBars();
    }
    // MFC's handling of this last message detaches the window and may delete the object through
    // PostNcDestroy, so nothing may follow it.
    CZynBaseControlBar::OnNcDestroy();
}
