/*
 * Shows several control bars in one toolbar window, each on a page of an inner tab window.
 * OnCreate makes the tab window, and AddTab moves a finished bar into it. AdjustLayout then sizes
 * the tab window from the largest bar and the toolbar from the tab window. CalcLayout only reports
 * the size that the tab window has now, so a new size has to come through AdjustLayout. The state
 * of the tabs is stored under a key of its own, beside what the base class stores.
 */
#include "bars/toolbars/ZynTabbedToolbar.h"

#include <algorithm>

#include "bars/ZynMiniFrameWnd.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynMessages.h"
#include "core/ZynRegistry.h"
#include "core/ZynSystemInfo.h"
#include "menus/ZynTabWnd.h"

IMPLEMENT_SERIAL(CZynTabbedToolbar, CZynToolBar, VERSIONABLE_SCHEMA | 2)

BEGIN_MESSAGE_MAP(CZynTabbedToolbar, CZynToolBar)
ON_WM_CREATE()
ON_WM_NCDESTROY()
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynTabbedToolbar::OnDPIChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_ONCHANGE_ACTIVE_TAB, &CZynTabbedToolbar::OnChangeActiveTab)
ON_REGISTERED_MESSAGE(ZYLTOOLBAR_RESETTOOLBAR, &CZynTabbedToolbar::OnResetToolBar)
END_MESSAGE_MAP()

namespace
{

constexpr UINT TabWndId = 101;
constexpr LPCTSTR StateName = u"ZynTabbedToolBar", TabsValue = u"Tabs";

class ToolbarTabs : public CZynTabWnd
{
public:
    // The tab opens under a dragged button, which can then be dropped on the bar.
    DROPEFFECT OnDragOver(COleDataObject* data, DWORD keyState, CPoint point) override
    {
        // Made only to learn whether the data holds a button; it is deleted again on return.
        const std::unique_ptr<CZynToolbarButton> button(CZynToolbarButton::CreateFromOleData(data));
        if (!button)
            return DROPEFFECT_NONE;
        // Drag-over calls keep coming while the mouse rests, so the tab that is already active is
        // left alone.
        if (const int tab = GetTabFromPoint(point); tab >= 0 && tab != GetActiveTab())
            SetActiveTab(tab);
        return keyState & MK_CONTROL ? DROPEFFECT_COPY : DROPEFFECT_MOVE;
    }
    BOOL IsLabelRestorable() const override { return FALSE; } // they are the program's, in today's language
};

}

CZynTabbedToolbar::CZynTabbedToolbar()
{
    SetBorders(0, 0, 0, 0);
}

CZynTabbedToolbar::~CZynTabbedToolbar() = default;

BOOL CZynTabbedToolbar::Create(CWnd* parent, DWORD style, UINT id, DWORD options)
{
    if (options & ZYN_BAR_FLOAT)
        style |= CBRS_GRIPPER;
    // The bar only lies across its frame. CBRS_LEFT, for instance, loses both its alignment and
    // its border bit here and becomes CBRS_ALIGN_TOP below.
    style &= ~(CBRS_ALIGN_LEFT | CBRS_ALIGN_RIGHT | CBRS_BORDER_LEFT | CBRS_BORDER_RIGHT);
    if (!(style & CBRS_ALIGN_ANY))
        style |= CBRS_ALIGN_TOP;
    // The low word holds the bar's style. CBRS_GRIPPER lies above it, at 0x00400000, so it is
    // added by hand; to a window the same bit means WS_DLGFRAME, and the mask 0xFFBF0000 takes it
    // out.
    const DWORD barStyle = style & 0xFFFF;
    m_dwBarStyle = barStyle | (style & CBRS_GRIPPER);
    SetBarAlignment(style & CBRS_ALIGN_ANY);
    const DWORD kept = m_dwBarStyle;
    // Goes past CZynToolBar::CreateEx, which would set a gripper in any case and borders of at
    // least a pixel. The bar's style is put back afterwards, as the base class is only given the
    // window's.
    const BOOL created = CZynControlBar::CreateEx(0, SystemInfo().RegisterWindowClass(u"ZynTabbedToolBar"),
                                                  style & 0xFFBF0000, CRect(0, 0, 0, 0), parent, id, options);
    m_dwBarStyle = kept;
    return created;
}

int CZynTabbedToolbar::OnCreate(LPCREATESTRUCT create)
{
    if (CZynToolBar::OnCreate(create) == -1)
        return -1;
    m_pTabWnd = std::make_unique<ToolbarTabs>();
    // Done while the window is being created, so that AddTab works as soon as Create has returned.
    // A failure returns -1, which makes the whole creation fail.
    if (!m_pTabWnd->Create(CZynTabWnd::Tabs3D, CRect(0, 0, create->cx, create->cy), this, TabWndId,
                           CZynBaseTabWnd::Top)) {
        m_pTabWnd.reset();
        return -1;
    }
    // The bars on the pages stay the caller's, so the tab window may neither destroy nor delete
    // them.
    m_pTabWnd->m_bDestroyTabWnd = FALSE;
    m_pTabWnd->m_bDeleteTabWnd = FALSE;
    m_pTabWnd->SetSingleTabHidden(FALSE);
    m_pTabWnd->EnableTabSwap(FALSE);
    return 0;
}

void CZynTabbedToolbar::OnNcDestroy()
{
    // Has to come first: the tab window is a member, which may be gone after the base class's
    // call.
    m_pTabWnd.reset();
    CZynToolBar::OnNcDestroy(); // may delete the bar
}

BOOL CZynTabbedToolbar::AddTab(CZynBaseControlBar* bar, BOOL show, BOOL activate, BOOL detachable)
{
    // AfxGetSafeHwnd takes null pointers too, so this refuses a missing bar as well as one without
    // a window.
    if (!AfxGetSafeHwnd(m_pTabWnd.get()) || !AfxGetSafeHwnd(bar))
        return FALSE;
    bar->SetParent(m_pTabWnd.get());
    // Commands go to a bar's owner before its parent, so with the frame as owner they pass by the
    // tab window.
    bar->SetOwner(CZynSystemInfo::FindParentFrame(this));
    bar->SetCurrentBarStyle(bar->GetBarStyle() & ~CBRS_GRIPPER);
    CString label;
    // The title must be set before the bar is added, for the label is read here.
    bar->GetWindowText(label);
    const int tab = m_pTabWnd->AddTab(bar, label, -1, detachable);
    if (tab < 0)
        return FALSE;
    if (activate)
        m_pTabWnd->SetActiveTab(tab);
    m_pTabWnd->ShowTab(tab, show, TRUE, activate);
    AdjustLayout();
    return TRUE;
}

// A bar belongs to the frame once it has its tab, but is mostly loaded before.
LRESULT CZynTabbedToolbar::OnResetToolBar(WPARAM id, LPARAM bar)
{
    // A bar's SetButtons sends this message to its command target, which is this window while the
    // bar has it as owner or parent. The answer of the next target goes back, or 0 if there is
    // none.
    CWnd* target = GetCommandTarget();
    return target ? target->SendMessage(ZYLTOOLBAR_RESETTOOLBAR, id, bar) : 0;
}

// --- Size

// The bars themselves are as large as the tabs make them.
CSize CZynTabbedToolbar::GetLargestBarSize() const
{
    // Width and height are taken separately: bars of 200 x 30 and 150 x 60 give 200 x 60, which
    // neither has.
    CSize size(0, 0);
    for (int i = 0; i < m_pTabWnd->GetTabsNum(); i++) {
        CWnd* window = m_pTabWnd->GetTabWnd(i);
        if (!AfxGetSafeHwnd(window))
            continue;
        CRect rect;
        window->GetWindowRect(rect);
        CSize wanted = rect.Size();
        // Control bars are asked what they need when horizontal; other windows count with their
        // present size.
        if (auto* bar = DYNAMIC_DOWNCAST(CZynBaseControlBar, window))
            wanted = bar->CalcFixedLayout(FALSE, TRUE);
        size = CSize(std::max(size.cx, wanted.cx), std::max(size.cy, wanted.cy));
    }
    return size;
}

CSize CZynTabbedToolbar::GetTabWndSize() const
{
    if (!AfxGetSafeHwnd(m_pTabWnd.get()))
        return CSize(0, 0);
    CRect rect;
    m_pTabWnd->GetWindowRect(rect);
    return rect.Size();
}

CSize CZynTabbedToolbar::CalcLayout(DWORD mode, int)
{
    CRect inside(0, 0, 0, 0);
    // The rectangle starts empty, so what the borders take off makes it negative, and subtracting
    // it adds them: borders of 2 on both sides give a width of -4, and 300 becomes 304.
    CalcInsideRect(inside, (mode & Horizontal) != 0);
    return GetTabWndSize() - inside.Size();
}

void CZynTabbedToolbar::AdjustLayout()
{
    if (AfxGetSafeHwnd(m_pTabWnd.get())) {
        // The tab window gets its size first, because fitting the toolbar reads it through
        // CalcLayout. With a tab border of 1 the extra is 2 * (1 + 1) = 4, so a bar of 200 x 60
        // under tabs 20 high needs 204 x 84.
        const CSize size = GetLargestBarSize();
        const int border = 2 * (m_pTabWnd->GetTabBorderSize() + 1); // and the line around the page
        m_pTabWnd->SetWindowPos(nullptr, 0, 0, size.cx + border, m_pTabWnd->GetTabsHeight() + size.cy + border,
                                SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOZORDER);
        m_pTabWnd->RecalcLayout();
        FitToFixedLayout();
        // When the bar floats, its frame has to follow the new size.
        if (CZynMiniFrameWnd* miniFrame = GetParentMiniFrame(TRUE))
            miniFrame->AdjustLayout();
    }
    CZynControlBar::AdjustLayout();
}

LRESULT CZynTabbedToolbar::OnDPIChangedAfterParent(WPARAM wParam, LPARAM lParam)
{
    // The base class's call may end the window, and the object with it, so the handle is kept in a
    // local and tested before a member is used.
    const HWND hwnd = m_hWnd;
    const LRESULT result = CZynToolBar::OnDPIChangedAfterParent(wParam, lParam);
    if (::IsWindow(hwnd))
        AdjustLayout();
    return result;
}

void CZynTabbedToolbar::EnableDocking(DWORD alignment)
{
    // The same two sides that Create refuses.
    CZynToolBar::EnableDocking(alignment & ~(CBRS_ALIGN_LEFT | CBRS_ALIGN_RIGHT));
}

void CZynTabbedToolbar::OnChangeVisualManager()
{
    const HWND hwnd = m_hWnd;
    CZynToolBar::OnChangeVisualManager();
    if (::IsWindow(hwnd))
        AdjustLayout(); // the buttons of its bars have other sizes
}

// --- From one run of the program to the next

BOOL CZynTabbedToolbar::SaveState(LPCTSTR profileName, int index, UINT id)
{
    {
        // The inner block ends the holder before the base class stores its own part. The result
        // speaks for that part only.
        CZynRegistryHolder holder;
        CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
        if (m_pTabWnd && registry.CreateKey(GetStateKey(ZYN_CONTROL_BARS_SECTION, StateName, profileName, index, id)))
            registry.Write(TabsValue, *m_pTabWnd);
    }
    return CZynToolBar::SaveState(profileName, index, id);
}

BOOL CZynTabbedToolbar::LoadState(LPCTSTR profileName, int index, UINT id)
{
    // The result is the base class's. Without a stored key the tabs stay as they were added.
    const BOOL isLoaded = CZynToolBar::LoadState(profileName, index, id);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (m_pTabWnd && registry.Open(GetStateKey(ZYN_CONTROL_BARS_SECTION, StateName, profileName, index, id)) &&
        registry.Read(TabsValue, *m_pTabWnd))
        m_pTabWnd->ApplyRestoredState(FALSE);
    return isLoaded;
}
