/*
 * Runs a thin window between docked panes and turns a drag on it into new pane sizes. A default
 * slider also owns a container manager that holds the panes of its edge, and passes group requests
 * on to it. Mouse down reads the limits, mouse moves shift a drag image, and StopTracking hands
 * the offset to MoveSlider, which resizes the panes in one deferred batch. PostNcDestroy deletes
 * the object with its window, so a call that empties the group can end the slider. Init must set
 * role and owner before Load.
 */
#include "bars/ZynSlider.h"

#include <algorithm>
#include <utility>

#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynBarContainer.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynDragHighlightWnd.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "core/ZynStoredData.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynMemoryDC.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynSlider, CZynBaseControlBar)

BEGIN_MESSAGE_MAP(CZynSlider, CZynBaseControlBar)
ON_WM_SETCURSOR()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_CANCELMODE()
ON_WM_DESTROY()
ON_WM_WINDOWPOSCHANGED()
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynSlider::OnDpiChangedAfterParent)
END_MESSAGE_MAP()

CZynSlider::CZynSlider() : m_rectDrag(0, 0, 0, 0), m_rectLimit(0, 0, 0, 0), m_nDpi(CZynCommonTools::GetSystemDpi()) {}

// Makes the object without a window; Create or Load has to follow. A null class falls back to
// m_pSliderClass, and then to CZynSlider itself. The cast is unchecked, so a class given here must
// derive from CZynSlider.
CZynSlider* CZynSlider::CreateSliderObject(BOOL isDefault, CWnd* owner, CRuntimeClass* runtimeClass)
{
    if (!runtimeClass)
        runtimeClass = m_pSliderClass;
    auto* slider = runtimeClass ? static_cast<CZynSlider*>(runtimeClass->CreateObject()) : new CZynSlider;
    slider->Init(isDefault, owner);
    return slider;
}

// Has to run before the window is made, because CreateEx decides by m_bDefault whether to build a
// manager, and Serialize creates the window of a stored slider in the owner.
void CZynSlider::Init(BOOL isDefault, CWnd* owner)
{
    m_bDefault = isDefault;
    m_pOwner = owner;
}

BOOL CZynSlider::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id, CCreateContext* context)
{
    return CreateEx(0, style, rect, parent, id, context);
}

// Sets thickness, manager, dock site and DPI before it creates the window. The thickness comes
// from the rectangle: a vertical slider from x 200 to 206 is 6 thick.
BOOL CZynSlider::CreateEx(DWORD exStyle, DWORD style, const RECT& rect, CWnd* parent, UINT id, CCreateContext* context)
{
    m_nControlId = int(id);
    m_dwSliderStyle = style;
    m_nThickness = style & ZYN_SLIDER_VERTICAL ? rect.right - rect.left : rect.bottom - rect.top;
    if (m_bDefault && !m_pManager) {
        m_pManager = m_pManagerClass ? static_cast<CZynBarContainerManager*>(m_pManagerClass->CreateObject())
                                     : new CZynBarContainerManager;
        m_pManager->Create(parent, this);
    }
    CWnd* frame = parent;
    while (frame && !dynamic_cast<CFrameWnd*>(frame))
        frame = frame->GetParent();
    SetDockSite(static_cast<CFrameWnd*>(frame));
    // The slider's own bits mean nothing to the window.
    const DWORD windowStyle = (style & ~DWORD(0xFFFF)) | WS_CHILD | WS_CLIPSIBLINGS | WS_CLIPCHILDREN;
    m_nDpi = CZynCommonTools::GetDpiForWindow(parent);
    return CWnd::CreateEx(exStyle, SystemInfo().RegisterWindowClass(u"ZynSlider"), nullptr, windowStyle, rect, parent,
                          id, context);
}

// --- The group of a default slider

BOOL CZynSlider::AddPane(CZynDockingControlBar* pane)
{
    if (!m_pManager)
        return FALSE;
    const BOOL added = m_pManager->AddPane(pane);
    CheckVisibility();
    return added;
}

// Puts a pane back where it stood. The remembered places are asked for with TRUE first and then
// with FALSE; the tab container counts only while there is no tab target. Without a place or a
// manager nothing changes, and null tells the caller so.
CZynDockingControlBar* CZynSlider::AddRecentPane(CZynDockingControlBar* pane)
{
    const CZynRecentDockInfo& info = pane->m_recentDockInfo;
    CZynBarContainer* node = info.GetRecentContainer(TRUE);
    if (!node && !info.GetRecentTabTarget(TRUE))
        node = info.GetRecentTabContainer(TRUE); // all of its tabs have left: it is the first to return
    if (!node)
        node = info.GetRecentContainer(FALSE);
    if (!node || !m_pManager)
        return nullptr;
    CZynDockingControlBar* result = m_pManager->AddPaneToRecentContainer(pane, node);
    CheckVisibility();
    return result;
}

BOOL CZynSlider::InsertPane(CZynDockingControlBar* fresh, CZynDockingControlBar* target, DWORD alignment, LPCRECT)
{
    if (!m_pManager)
        return FALSE;
    const BOOL inserted = m_pManager->InsertPane(fresh, target, alignment);
    CheckVisibility();
    return inserted;
}

BOOL CZynSlider::ReplacePane(CZynDockingControlBar* old, CZynDockingControlBar* fresh)
{
    if (!m_pManager)
        return FALSE;
    fresh->SetDefaultSlider(m_hWnd);
    const BOOL replaced = m_pManager->ReplacePane(old, fresh);
    CheckVisibility();
    return replaced;
}

// The pane leaves the tree first and the dock manager second. An empty group ends only if the pane
// doesn't remember this slider as its recent one and no references are left; otherwise the slider
// stays, hidden if nothing is visible. CheckEmpty may delete this object, so no member may be used
// after it.
void CZynSlider::RemovePane(CZynDockingControlBar* pane)
{
    if (!m_pManager)
        return;
    m_pManager->RemovePane(pane);
    TakeOutOfDockManager(pane, FALSE, FALSE, m_bAutoHide);
    if (m_pManager->IsEmpty() && pane->m_recentDockInfo.m_hwndRecentSlider != m_hWnd && !m_pManager->GetTotalRefCount())
        CheckEmpty();
    else if (!CheckVisibility())
        ShowWindow(SW_HIDE);
}

void CZynSlider::CheckEmpty()
{
    if (!m_pManager || !m_pManager->IsEmpty() || m_pManager->GetTotalRefCount() > 0)
        return;
    // The handle is copied because taking the slider out of the dock manager may already destroy
    // the window and delete this object. From then on just the local copy is used.
    const HWND hwnd = m_hWnd;
    TakeOutOfDockManager(this, TRUE, FALSE, m_bAutoHide);
    if (IsWindow(hwnd)) // no dock manager knew it
        ::DestroyWindow(hwnd);
}

BOOL CZynSlider::AddManagerBeside(CZynDockingControlBar* target, CZynBarContainerManager& other, DWORD alignment)
{
    if (!m_pManager)
        return FALSE;
    const BOOL added = m_pManager->AddManagerBeside(target, alignment, other, TRUE);
    CheckVisibility();
    return added;
}

BOOL CZynSlider::TakeOverManager(CZynBarContainerManager& other, BOOL outer)
{
    if (!m_pManager)
        return FALSE;
    const BOOL taken = m_pManager->TakeOverManager(other, outer);
    CheckVisibility();
    return taken;
}

BOOL CZynSlider::CheckVisibility()
{
    // An auto-hide slider, or one without a group of its own, answers FALSE and keeps its state.
    // RemovePane takes that answer as a reason to hide the window.
    if (!m_bDefault || m_bAutoHide || !m_pManager)
        return FALSE;
    const BOOL visible = m_pManager->IsTreeVisible();
    ShowWindow(visible ? SW_SHOW : SW_HIDE);
    return visible;
}

void CZynSlider::OnShowPane(CZynDockingControlBar* pane, BOOL show)
{
    if (m_bAutoHide || !m_pManager)
        return;
    // A pane that appears shows the slider in any case. When one hides, the slider stays only if
    // UpdateVisibility still reports something visible, and the pane's container is told to fit
    // what remains.
    const BOOL visible = m_pManager->UpdateVisibility();
    ShowWindow(show || visible ? SW_SHOW : SW_HIDE);
    BOOL first;
    if (CZynBarContainer* node = show ? nullptr : m_pManager->FindContainer(pane, first))
        node->FitRemainingPane(pane, FALSE);
}

BOOL CZynSlider::CanFloatAny()
{
    return m_pManager && m_pManager->CanFloatAny();
}

BOOL CZynSlider::AllowsOuterInsert() const
{
    return !m_pManager || m_pManager->AllowsOuterInsertAny();
}

BOOL CZynSlider::FindDockTarget(CPoint point, CZynDockingControlBar*& target, DWORD& alignment, BOOL& tab)
{
    return m_pManager && CZynCommonTools::FindContainerPlace(*m_pManager, point, target, alignment, tab);
}

CZynDockingControlBar* CZynSlider::FindPaneByTabId(UINT id)
{
    return m_pManager ? m_pManager->FindPaneByTabId(id) : nullptr;
}

CZynDockingControlBar* CZynSlider::GetFirstPane()
{
    return m_pManager ? m_pManager->GetFirstPane() : nullptr;
}

void CZynSlider::StoreRecentContainerOf(CZynDockingControlBar* pane)
{
    if (m_pManager)
        m_pManager->StoreRecentContainerOf(pane);
}

CZynBarContainer* CZynSlider::FindContainer(CZynDockingControlBar* pane, BOOL& first)
{
    return m_pManager ? m_pManager->FindContainer(pane, first) : nullptr;
}

void CZynSlider::CollectVisiblePanes(CObList& panes)
{
    if (m_pManager)
        m_pManager->CollectVisible(&panes, nullptr);
}

BOOL CZynSlider::IsAnyPaneActive()
{
    return m_pManager && m_pManager->IsAnyPaneActive();
}

void CZynSlider::GetRootRect(CRect& rect)
{
    rect.SetRectEmpty();
    if (m_pManager)
        m_pManager->GetRootRect(rect);
}

// --- Layout

CSize CZynSlider::CalcFixedLayout(BOOL, BOOL)
{
    CRect rect, treeRect(0, 0, 0, 0);
    GetWindowRect(rect);
    if (m_bDefault)
        GetRootRect(treeRect);
    return rect.Size() + treeRect.Size();
}

// Splits the place of the whole group into the slider's strip and the rest for the panes. The
// strip faces the middle of the frame: with left alignment, x from 0 to 206 and a thickness of 6,
// the panes get 0 to 200 and the slider 200 to 206. The moves are collected in hdwp for the caller
// to carry out.
void CZynSlider::RepositionInDockSite(CRect rect, HDWP& hdwp)
{
    CRect sliderRect = rect, treeRect = rect;
    switch (GetCurrentAlignment()) {
    case CBRS_ALIGN_LEFT: sliderRect.left = treeRect.right = rect.right - m_nThickness; break;
    case CBRS_ALIGN_TOP: sliderRect.top = treeRect.bottom = rect.bottom - m_nThickness; break;
    case CBRS_ALIGN_RIGHT: sliderRect.right = treeRect.left = rect.left + m_nThickness; break;
    case CBRS_ALIGN_BOTTOM: sliderRect.bottom = treeRect.top = rect.top + m_nThickness; break;
    }
    GetParent()->ScreenToClient(sliderRect);
    GetParent()->ScreenToClient(treeRect);
    hdwp = SetWindowPos(nullptr, sliderRect.left, sliderRect.top, sliderRect.Width(), sliderRect.Height(),
                        SWP_NOZORDER | SWP_NOACTIVATE, hdwp);
    if (!m_pManager)
        return;
    m_pManager->ResizeTree(treeRect, hdwp);
    if (CZynBarContainer::m_bKeepMinSizes)
        ClipPanes(treeRect);
}

// Panes that keep their minimum size may stand over the edge of their group's place.
void CZynSlider::ClipPanes(const CRect& rect)
{
    // Compares the place with the tree's minimum size. The first pass that fits again still runs,
    // because m_bClipped is set, and takes the old regions off; later ones return early.
    CSize minSize;
    m_pManager->GetMinSize(minSize);
    const BOOL clip = rect.Width() < minSize.cx || rect.Height() < minSize.cy;
    if (!clip && !m_bClipped)
        return;
    m_bClipped = clip;
    CObList panes, sliders;
    m_pManager->CollectVisible(&panes, &sliders);
    for (CWnd* pane : ObjectsOf<CWnd>(panes)) {
        CRect paneRect;
        pane->GetWindowRect(paneRect);
        GetParent()->ScreenToClient(paneRect);
        // A window region counts from the window's own corner. A pane from x 150 to 260 in a place
        // that ends at 200 is cut to 150 to 200 and then shifted to 0 to 50.
        const CPoint originPoint = paneRect.TopLeft();
        paneRect.IntersectRect(paneRect, rect);
        paneRect.OffsetRect(-originPoint);
        // The system owns the region after this call, so it isn't deleted here. Null removes the
        // old one.
        pane->SetWindowRgn(clip ? CreateRectRgnIndirect(paneRect) : nullptr, TRUE);
    }
    for (CWnd* slider : ObjectsOf<CWnd>(sliders))
        if (clip)
            slider->SetWindowPos(&CWnd::wndBottom, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}

// Takes an offset in screen coordinates and uses just the part across the slider: for a horizontal
// one, (15, -8) means 8 up. Without a direction bit or with a zero offset nothing changes.
void CZynSlider::MoveSlider(CPoint offsetPoint)
{
    if (!(m_dwSliderStyle & (ZYN_SLIDER_HORIZONTAL | ZYN_SLIDER_VERTICAL)))
        return;
    CWnd* parent = GetParent();
    CRect rect;
    GetWindowRect(rect);
    parent->ScreenToClient(rect);
    if (parent->GetExStyle() & WS_EX_LAYOUTRTL)
        offsetPoint.x = -offsetPoint.x;
    const int delta = IsHorizontal() ? offsetPoint.y : offsetPoint.x;
    if (!delta)
        return;
    rect.OffsetRect(IsHorizontal() ? 0 : delta, IsHorizontal() ? delta : 0);
    // Panes and slider move in one batch, so no state in between is drawn. 50 is just a first
    // size; the list grows when needed.
    HDWP hdwp = BeginDeferWindowPos(50);
    if (m_pManager)
        m_pManager->OnSliderMove(this, delta, hdwp);
    hdwp = SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE, hdwp);
    if (hdwp)
        EndDeferWindowPos(hdwp);
    AdjustDockingLayout();
}

// The panes of the group share its size as before.
LRESULT CZynSlider::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    const UINT dpi = CZynCommonTools::GetDpiForWindow(this), old = std::exchange(m_nDpi, dpi);
    if (!m_bDefault || !m_pManager || m_bAutoHide || old == dpi)
        return result;
    m_pManager->ScaleKeptRoom(old, dpi);
    CRect rect;
    GetRootRect(rect);
    const int length = IsHorizontal() ? rect.Height() : rect.Width();
    CZynDockManager* dockManager = GetDockSiteManager();
    // The larger of the dock manager's size and the present one is scaled. With 240 from the dock
    // manager and 200 at present, going from 96 to 144 DPI gives 360, so the slider moves by 160.
    const int wanted = dockManager ? dockManager->TakeSqueezedSize(this) - m_nThickness : 0;
    int more = CZynCommonTools::ScaleByDpiRatio(std::max(wanted, length), old, dpi) - length;
    // On the right or bottom edge the group grows towards smaller coordinates, so the sign turns.
    // MoveSlider picks the part for its direction, hence the same value twice.
    if (GetCurrentAlignment() & (CBRS_ALIGN_RIGHT | CBRS_ALIGN_BOTTOM))
        more = -more;
    MoveSlider(CPoint(more, more));
    return result;
}

// --- Dragging

void CZynSlider::OnLButtonDown(UINT flags, CPoint point)
{
    // Starts a drag that leaves the slider itself in place; m_rectDrag follows the drag image
    // until StopTracking. The limits are offsets from the present place: a vertical slider at 200
    // to 206 with -150 and 300 gets a limit from 50 to 506.
    if (!m_bTracking) {
        m_bTracking = TRUE;
        SetCapture();
        GetWindowRect(m_rectDrag);
        m_rectLimit = m_rectDrag;
        if (m_pManager) {
            m_pManager->GetSliderLimits(this, m_nDragMin, m_nDragMax, m_nLengthLimit);
            (IsHorizontal() ? m_rectLimit.top : m_rectLimit.left) += m_nDragMin;
            (IsHorizontal() ? m_rectLimit.bottom : m_rectLimit.right) += m_nDragMax;
            m_pManager->SetKeepSlidOut(TRUE);
        }
        auto* dragImage = new CZynDragHighlightWnd;
        if (dragImage->Create(m_rectDrag, this, TRUE))
            m_hwndDragImage = dragImage->GetSafeHwnd();
    }
    CZynBaseControlBar::OnLButtonDown(flags, point);
}

void CZynSlider::OnMouseMove(UINT flags, CPoint point)
{
    if (m_bTracking) {
        ClientToScreen(&point);
        // With a limit from 50 to 506, a margin of 25 and a thickness of 6, the left edge may go
        // from 75 to 475. Without a manager the limit is the slider's own place, so min exceeds
        // max and nothing moves.
        const int margin = std::max(CZynCommonTools::ScaleByDpi(m_nDragMargin, this), 0);
        const BOOL horz = IsHorizontal();
        const int min = (horz ? m_rectLimit.top : m_rectLimit.left) + margin;
        const int max = (horz ? m_rectLimit.bottom : m_rectLimit.right) - margin - m_nThickness;
        if (min <= max) { // else there is no room to move
            // Half the thickness puts the slider's middle under the pointer. std::clamp needs a
            // min that isn't above max.
            const int pos = std::clamp((horz ? point.y : point.x) - m_nThickness / 2, min, max);
            horz ? m_rectDrag.MoveToY(pos) : m_rectDrag.MoveToX(pos);
            if (IsWindow(m_hwndDragImage))
                ::SetWindowPos(m_hwndDragImage, HWND_TOPMOST, m_rectDrag.left, m_rectDrag.top, 0, 0,
                               SWP_NOOWNERZORDER | SWP_NOACTIVATE | SWP_NOSIZE);
        }
    }
    CZynBaseControlBar::OnMouseMove(flags, point);
}

// Button-up applies the drag, a cancelled mode drops it. The offset has to be computed before
// m_rectDrag is emptied, and the slid-out state is released after MoveSlider has done its work.
void CZynSlider::StopTracking(BOOL apply)
{
    if (!m_bTracking)
        return;
    m_bTracking = FALSE; // releasing the capture comes back here
    CRect rect;
    GetWindowRect(rect);
    const CPoint offsetPoint(m_rectDrag.left - rect.left, m_rectDrag.top - rect.top);
    m_rectDrag.SetRectEmpty();
    if (HWND hwnd = std::exchange(m_hwndDragImage, nullptr); IsWindow(hwnd))
        ::DestroyWindow(hwnd);
    ReleaseCapture();
    if (apply)
        MoveSlider(offsetPoint);
    if (m_pManager)
        m_pManager->SetKeepSlidOut(FALSE);
}

void CZynSlider::OnLButtonUp(UINT flags, CPoint point)
{
    StopTracking(TRUE);
    CZynBaseControlBar::OnLButtonUp(flags, point);
    Invalidate();
    UpdateWindow();
}

void CZynSlider::OnCancelMode()
{
    StopTracking(FALSE);
    CZynBaseControlBar::OnCancelMode();
    Invalidate();
    UpdateWindow();
}

BOOL CZynSlider::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    if (hitTest != HTCLIENT || !(m_dwSliderStyle & (ZYN_SLIDER_HORIZONTAL | ZYN_SLIDER_VERTICAL)))
        return CZynBaseControlBar::OnSetCursor(window, hitTest, message);
    SetCursor(CZynCommonTools::GetSizingCursor(!IsHorizontal(), this));
    return TRUE;
}

// --- The window

void CZynSlider::OnWindowPosChanged(WINDOWPOS* lpwndpos)
{
    CZynBaseControlBar::OnWindowPosChanged(lpwndpos);
    constexpr UINT Stays = SWP_NOMOVE | SWP_NOSIZE;
    if ((lpwndpos->flags & Stays) != Stays)
        Invalidate(); // it shows a piece of the frame's ground
}

void CZynSlider::DoPaint(CDC* paintDC)
{
    CRect rect;
    GetClientRect(rect);
    CZynMemoryDC dc(*paintDC, this);
    Theme().DrawDockingSplitter(&dc.GetDC(), this, rect, m_bAutoHide);
}

void CZynSlider::OnDestroy()
{
    // The window may go in the middle of a drag. The image is a window of its own and has to go
    // with it.
    if (HWND hwnd = std::exchange(m_hwndDragImage, nullptr); IsWindow(hwnd))
        ::DestroyWindow(hwnd);
    CZynBaseControlBar::OnDestroy();
}

// Deletes the object when its window is gone. A default slider owns its manager and deletes it;
// another one just leaves the tree it belongs to. m_pManager is cleared first, so nothing called
// from here reaches it through the slider.
void CZynSlider::PostNcDestroy()
{
    if (m_bLoading)
        return; // Load ends it
    if (CZynBarContainerManager* manager = std::exchange(m_pManager, nullptr)) {
        manager->RemoveSlider(this);
        if (m_bDefault)
            delete manager;
    }
    delete this;
}

HRESULT CZynSlider::get_accName(VARIANT child, BSTR* name)
{
    if (!name || child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return E_INVALIDARG;
    return Answer(name, u"Slider");
}

HRESULT CZynSlider::get_accRole(VARIANT child, VARIANT* role)
{
    if (!role || child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return E_INVALIDARG;
    return Answer(role, ROLE_SYSTEM_SLIDER);
}

HRESULT CZynSlider::get_accHelp(VARIANT child, BSTR* help)
{
    if (!help || child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return E_INVALIDARG;
    return Answer(help, CString());
}

// Serialize creates the window, and a failed creation calls PostNcDestroy, which would delete the
// object while Serialize still runs. m_bLoading holds that back. After an error the slider is
// ended here instead, through its window if there is one, and the caller's pointer is dead.
void CZynSlider::Load(CArchive& ar)
{
    m_bLoading = TRUE;
    try {
        Serialize(ar);
        m_bLoading = FALSE;
    } catch (...) {
        m_bLoading = FALSE;
        if (m_hWnd)
            DestroyWindow();
        else
            PostNcDestroy();
        throw;
    }
}

void CZynSlider::Serialize(CArchive& ar)
{
    CZynBaseControlBar::Serialize(ar);
    CRect rect(0, 0, 0, 0);
    if (ar.IsStoring()) {
        GetWindowRect(rect);
        GetParent()->ScreenToClient(rect);
        ar << m_nControlId << m_nLengthLimit;
        ar.Write(&rect, sizeof(RECT));
        ar << int(IsWindowVisible() ? 1 : 0) << int(m_dwSliderStyle) << m_nThickness << int(m_bDefault) << m_nDragMin
           << m_nDragMax;
        if (m_bDefault && m_pManager)
            m_pManager->Serialize(ar);
        return;
    }
    int visible = 0, style = 0, thickness = 0, isDefault = 0;
    ar >> m_nControlId >> m_nLengthLimit;
    rect = ReadPlace(ar);
    ar >> visible >> style >> thickness >> isDefault >> m_nDragMin >> m_nDragMax;
    if (!isDefault != !m_bDefault) // it would take the group that it stands in for its own
        AfxThrowArchiveException(CArchiveException::badClass);
    // The other bits of damaged data would make it a window that its frame doesn't hold.
    const DWORD newStyle = (DWORD(style) & (ZYN_SLIDER_HORIZONTAL | ZYN_SLIDER_VERTICAL)) | (visible ? WS_VISIBLE : 0);
    // CreateEx also makes the manager of a default slider, so m_pManager can be used below without
    // a test.
    if (!m_pOwner || !CreateEx(0, newStyle, rect, m_pOwner, UINT(m_nControlId)))
        AfxThrowArchiveException(CArchiveException::genericException);
    // This line and the next have to follow CreateEx, which sets both values from the parent and
    // the rectangle. A stored thickness of -5 becomes 0.
    m_nDpi = CZynCommonTools::GetSystemDpi(); // stored sizes are read for it
    m_nThickness = std::clamp(thickness, 0, SHRT_MAX);
    if (m_bDefault)
        m_pManager->Serialize(ar);
}
