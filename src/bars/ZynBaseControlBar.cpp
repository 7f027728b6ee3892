#include "bars/ZynBaseControlBar.h"

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynDockingCBWrapper.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynReBar.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "bars/docking/ZynDockManager.h"
#include "core/WindowNesting.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynRegistry.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynPaintDC.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynBaseTabWnd.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynBaseControlBar, CZynWnd)

BEGIN_MESSAGE_MAP(CZynBaseControlBar, CZynWnd)
ON_WM_CREATE()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_SETTINGCHANGE()
ON_MESSAGE(WM_IDLEUPDATECMDUI, &CZynBaseControlBar::OnIdleUpdateCmdUI)
ON_MESSAGE(WM_SIZEPARENT, &CZynBaseControlBar::OnSizeParent)
ON_MESSAGE(WM_HELPHITTEST, &CZynBaseControlBar::OnHelpHitTest)
ON_MESSAGE(WM_INITDIALOG, &CZynBaseControlBar::OnInitDialogMessage)
ON_MESSAGE(WM_SETICON, &CZynBaseControlBar::OnSetIcon)
ON_MESSAGE(WM_PRINT, &CZynBaseControlBar::OnPrint)
ON_MESSAGE(WM_PRINTCLIENT, &CZynBaseControlBar::OnPrintClient)
END_MESSAGE_MAP()

CZynBaseControlBar::~CZynBaseControlBar()
{
    DestroyThemedIcons();
}

int CZynBaseControlBar::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynWnd::OnCreate(createStruct) == -1)
        return -1;
    if (IsOnDialog(this) && !(createStruct->style & WS_TABSTOP))
        ModifyStyleEx(0, WS_EX_CONTROLPARENT); // the Tab key finds what lies in it
    return 0;
}

void CZynBaseControlBar::DestroyThemedIcons()
{
    for (HICON* icon : {&m_hThemedIcon, &m_hThemedLargeIcon}) {
        if (*icon)
            DestroyIcon(*icon);
        *icon = nullptr;
    }
}

BOOL CZynBaseControlBar::IsParentDialog() const
{
    CWnd* parent = GetSafeHwnd() ? GetParent() : nullptr;
    return parent && parent->IsKindOf(RUNTIME_CLASS(CDialog));
}

// RepositionBars of a dialog; frames have their own layout.
LRESULT CZynBaseControlBar::OnSizeParent(WPARAM, LPARAM lParam)
{
    if (!IsParentDialog() || !(GetStyle() & WS_VISIBLE))
        return 0;
    auto& layout = *reinterpret_cast<AFX_SIZEPARENTPARAMS*>(lParam);
    const DWORD side = GetCurrentAlignment();
    const CSize size = CalcFixedLayout(FALSE, IsHorizontal());
    CRect place(layout.rect);
    if (side & CBRS_ALIGN_BOTTOM)
        layout.rect.bottom = place.top = std::max(place.top, place.bottom - size.cy);
    else if (side & CBRS_ALIGN_LEFT)
        layout.rect.left = place.right = std::min(place.right, place.left + size.cx);
    else if (side & CBRS_ALIGN_RIGHT)
        layout.rect.right = place.left = std::max(place.left, place.right - size.cx);
    else
        layout.rect.top = place.bottom = std::min(place.bottom, place.top + size.cy);
    (IsHorizontal() ? layout.sizeTotal.cy : layout.sizeTotal.cx) += IsHorizontal() ? size.cy : size.cx;
    if (layout.hDWP)
        layout.hDWP = ::DeferWindowPos(layout.hDWP, m_hWnd, nullptr, place.left, place.top, place.Width(),
                                       place.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
    return 0;
}

BOOL CZynBaseControlBar::IsHorizontal() const
{
    return (GetCurrentAlignment() & (CBRS_ALIGN_TOP | CBRS_ALIGN_BOTTOM)) != 0;
}

BOOL CZynBaseControlBar::IsDocked() const
{
    CZynMiniFrameWnd* miniFrame = GetParentMiniFrame();
    return !miniFrame || miniFrame->GetControlBarCount() != 1;
}

BOOL CZynBaseControlBar::IsTabbed() const
{
    return GetSafeHwnd() && DYNAMIC_DOWNCAST(CZynBaseTabWnd, GetParent());
}

BOOL CZynBaseControlBar::IsVisible() const
{
    if (!GetSafeHwnd())
        return FALSE;
    if (!IsTabbed())
        return CZynDockManager::IsRestoringLayout() ? m_bRecentVisible : (GetStyle() & WS_VISIBLE) != 0;
    HWND hwndTab;
    CZynBaseTabWnd* tabWnd = GetParentTabWnd(hwndTab);
    if (!tabWnd || !tabWnd->IsWindowVisible())
        return FALSE;
    int tab = tabWnd->GetTabFromHwnd(hwndTab);
    return tab >= 0 && tabWnd->IsTabVisible(tab);
}

CFrameWnd* CZynBaseControlBar::GetDockSiteFrameWnd() const
{
    if (!m_pDockSite && GetSafeHwnd()) {
        CWnd* parent = GetParent();
        if (parent && (parent->IsKindOf(RUNTIME_CLASS(CDialog)) || IsOfClass(parent, "CZynAppBarWnd")) &&
            parent == AfxGetMainWnd())
            CZynCommonTools::m_bDialogApp = TRUE;
    }
    return m_pDockSite;
}

int CZynBaseControlBar::GetDockingMode() const
{
    return m_nDockingMode ? m_nDockingMode : m_nDefaultDockingMode;
}

HICON CZynBaseControlBar::GetBarIcon(BOOL large)
{
    HICON icon = GetSafeHwnd() ? GetIcon(large) : nullptr;
    if (!icon || !Theme().UseThemedIcons())
        return icon;
    HICON& themed = large ? m_hThemedLargeIcon : m_hThemedIcon;
    if (!themed)
        themed = CZynCommonTools::CreateGrayIcon(icon);
    return themed ? themed : icon;
}

BOOL CZynBaseControlBar::CanFloat() const
{
    if (IsTabbed()) {
        HWND hwndTab;
        CZynBaseTabWnd* tabWnd = GetParentTabWnd(hwndTab);
        int tab = tabWnd ? tabWnd->GetTabFromHwnd(hwndTab) : -1;
        if (tab >= 0)
            return tabWnd->IsTabDetachable(tab);
    }
    return (m_dwControlBarStyle & ZYN_BAR_FLOAT) != 0;
}

void CZynBaseControlBar::SetBarAlignment(DWORD alignment)
{
    m_dwBarStyle = (m_dwBarStyle & ~DWORD(CBRS_ALIGN_ANY)) | alignment;
}

void CZynBaseControlBar::ShowControlBar(BOOL show, BOOL delay, BOOL activate)
{
    if (!GetSafeHwnd())
        return;
    HWND hwnd = m_hWnd;
    int cmdShow = show ? SW_SHOWNOACTIVATE : SW_HIDE;
    CZynBaseTabbedBar* tabbedBar = GetParentTabbedBar();
    HWND hwndTab;
    if (IsFloating() && !IsTabbed()) {
        CZynMiniFrameWnd* miniFrame = GetParentMiniFrame();
        HWND hwndFrame = AfxGetSafeHwnd(miniFrame);
        ShowWindow(cmdShow);
        if (::IsWindow(hwndFrame)) {
            if (show || miniFrame->GetVisibleBarCount() == 0) // else others stand there
                ::ShowWindow(hwndFrame, cmdShow);
            PostMessageW(hwndFrame, ZYNMSG_CHECKEMPTYMINIFRAME, 0, 0);
        }
    } else if (m_pParentDockBar) {
        m_pParentDockBar->ShowBarInRow(this, show, delay, activate);
    } else if (tabbedBar) {
        BOOL onlyTab = show && !tabbedBar->IsWindowVisible() && tabbedBar->GetTabsNum() > 1;
        tabbedBar->ShowTab(this, show, delay, activate);
        if (onlyTab || !::IsWindow(hwnd))
            return;
        if (tabbedBar->GetVisibleTabsNum() == 0)
            tabbedBar->ShowControlBar(show, delay, activate);
    } else if (CZynBaseTabWnd* tabWnd = GetParentTabWnd(hwndTab)) {
        tabWnd->ShowTab(tabWnd->GetTabFromHwnd(hwndTab), show, !delay, FALSE);
    } else {
        ShowWindow(cmdShow);
        if (auto* rebar = ::IsWindow(hwnd) ? DYNAMIC_DOWNCAST(CZynReBar, GetParent()) : nullptr)
            rebar->ShowBand(this, show);
        if (!delay && ::IsWindow(hwnd))
            AdjustDockingLayout();
    }
    if (::IsWindow(hwnd) && m_pDockBarRow)
        m_pDockBarRow->FixLayout(nullptr);
}

CZynMiniFrameWnd* CZynBaseControlBar::GetParentMiniFrame(BOOL) const
{
    // A frame inside a floating pane has panes of its own, which are docked to it.
    for (CWnd* window = GetSafeHwnd() ? GetParent() : nullptr; window && !DYNAMIC_DOWNCAST(CFrameWnd, window);
         window = window->GetParent())
        if (auto* miniFrame = DYNAMIC_DOWNCAST(CZynMiniFrameWnd, window))
            return miniFrame;
    return nullptr;
}

CString CZynBaseControlBar::GetStateKey(LPCTSTR section, LPCTSTR keyName, LPCTSTR profileName, int index, UINT id) const
{
    CString key;
    if (index == -1)
        index = GetSafeHwnd() ? GetDlgCtrlID() : -1;
    key.Format(u"%s%s-%d", LPCTSTR(GetRegistryPath(section, profileName)), keyName, index);
    if (id != UINT(-1))
        key.AppendFormat(u"%x", id);
    return key;
}

BOOL CZynBaseControlBar::LoadState(LPCTSTR profileName, int index, UINT id)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (!registry.Open(GetStateKey(u"ZynBaseControlBars", u"ZynBaseControlBar", profileName, index, id)))
        return FALSE;
    registry.Read(u"IsVisible", m_bRecentVisible);
    m_bRestoredFromRegistry = TRUE;
    DestroyThemedIcons();
    return TRUE;
}

BOOL CZynBaseControlBar::SaveState(LPCTSTR profileName, int index, UINT id)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry();
    return registry.CreateKey(GetStateKey(u"ZynBaseControlBars", u"ZynBaseControlBar", profileName, index, id)) &&
           registry.Write(u"IsVisible", IsVisible());
}

HDWP CZynBaseControlBar::MoveWindow(CRect rect, BOOL repaint, HDWP hdwp)
{
    CWnd* reference = GetParentMiniFrame();
    if (!reference)
        reference = GetParent();
    CRect nowRect;
    GetWindowRect(nowRect);
    if (reference)
        reference->ScreenToClient(nowRect);
    if (rect == nowRect)
        return hdwp;
    if (!hdwp) {
        CWnd::MoveWindow(rect, repaint);
        return nullptr;
    }
    return DeferWindowPos(hdwp, m_hWnd, nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                          SWP_NOACTIVATE | SWP_NOZORDER);
}

HDWP CZynBaseControlBar::SetWindowPos(const CWnd* insertAfter, int x, int y, int cx, int cy, UINT flags, HDWP hdwp)
{
    if (!hdwp) {
        CWnd::SetWindowPos(insertAfter, x, y, cx, cy, flags);
        return nullptr;
    }
    HDWP fresh = DeferWindowPos(hdwp, m_hWnd, AfxGetSafeHwnd(insertAfter), x, y, cx, cy, flags);
    if (fresh)
        return fresh;
    SetWindowPos(insertAfter, x, y, cx, cy, flags, nullptr);
    return hdwp;
}

void CZynBaseControlBar::CopyState(CZynBaseControlBar* bar)
{
    m_dwEnabledAlignment = bar->m_dwEnabledAlignment;
    m_bRecentVisible = bar->m_bRecentVisible;
    m_bRestoredFromRegistry = bar->m_bRestoredFromRegistry;
    m_pDockSite = bar->m_pDockSite;
    m_rectBar = bar->m_rectBar;
    m_dwBarStyle = bar->m_dwBarStyle;
    m_dwControlBarStyle = bar->m_dwControlBarStyle;
    m_bInDialog = bar->UsesDialogColors();
}

BOOL CZynBaseControlBar::OnShowControlBarMenu(CWnd* frame, CPoint point)
{
    if (!AfxGetSafeHwnd(frame) ||
        !frame->SendMessage(ZYLTOOLBAR_POPUPMENU, WPARAM(AfxGetSafeHwnd(this)), MAKELPARAM(point.x, point.y)))
        return FALSE;
    CZynDockManager* dockManager = CZynCommonTools::GetDockManager(GetParentFrame());
    return dockManager && dockManager->ShowBarsMenu(point);
}

BOOL CZynBaseControlBar::CreateBarWindow(DWORD exStyle, LPCTSTR className, LPCTSTR windowName, DWORD style,
                                         const RECT& rect, CWnd* parentWnd, UINT id, DWORD options,
                                         CCreateContext* context)
{
    m_bInDialog = parentWnd && parentWnd->IsKindOf(RUNTIME_CLASS(CDialog));
    m_dwBarStyle |= style;
    m_dwControlBarStyle = options;
    if (m_lpszTemplate) {
        CREATESTRUCT create{};
        create.lpszName = windowName;
        create.style = style | WS_CHILD;
        create.hMenu = HMENU(UINT_PTR(id));
        create.hInstance = AfxGetInstanceHandle();
        create.hwndParent = AfxGetSafeHwnd(parentWnd);
        if (!PreCreateWindow(create) || !CreateDlg(m_lpszTemplate, parentWnd))
            return FALSE;
        SetClassLongPtrW(m_hWnd, GCLP_HBRBACKGROUND, LONG_PTR(GetSysColorBrush(COLOR_BTNFACE)));
        SetDlgCtrlID(id);
        CRect windowRect;
        GetWindowRect(windowRect);
        m_sizeTemplate = windowRect.Size();
    } else if (!CWnd::CreateEx(exStyle, className, windowName, style, rect, parentWnd, id, context)) {
        return FALSE;
    }
    m_pDockSite = parentWnd && parentWnd->IsFrameWnd() ? static_cast<CFrameWnd*>(parentWnd)
                                                       : CZynSystemInfo::FindParentFrame(parentWnd);
    m_bInDialog = IsParentDialog();
    return TRUE;
}

CSize CZynBaseControlBar::CalcFixedLayout(BOOL stretch, BOOL horz)
{
    return CSize(stretch && horz ? 32767 : 0, stretch && !horz ? 32767 : 0);
}

void CZynBaseControlBar::DoPaint(CDC* dc)
{
    CRect clientRect, clipRect;
    GetClientRect(clientRect);
    dc->GetClipBox(clipRect);
    Theme().DrawBarBackground(dc, this, clientRect, clipRect, FALSE);
}

BOOL CZynBaseControlBar::AdjustDockingLayout(HDWP hdwp)
{
    if (CZynMiniFrameWnd* miniFrame = GetParentMiniFrame())
        miniFrame->RecalcLayout();
    else if (CZynLibraryFrame* frame = CZynLibraryFrame::Of(GetDockSiteFrameWnd());
             frame && !CZynCommonTools::m_bDialogApp)
        frame->AdjustDockingLayout(hdwp);
    return TRUE;
}

CFont* CZynBaseControlBar::SelectDefaultFont(CDC* dc)
{
    if (m_hFont && GetObjectType(m_hFont) == OBJ_FONT)
        return static_cast<CFont*>(dc->SelectObject(CFont::FromHandle(m_hFont)));
    return dc->SelectObject(m_bInDialog ? CZynCommonTools::GetDefaultGuiFont(this)
                                        : CZynCommonTools::GetRegularFont(this));
}

void CZynBaseControlBar::OnDrawCaptionText(CDC* dc, const CString& text, CRect rect)
{
    KeepTextReadable(dc, rect);
    dc->DrawText(text, rect, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);
}

// --- Neighbours

CZynBaseTabWnd* CZynBaseControlBar::GetParentTabWnd(HWND& hwndTab) const
{
    hwndTab = m_hWnd;
    CWnd* parent = GetSafeHwnd() ? GetParent() : nullptr;
    if (DYNAMIC_DOWNCAST(CZynDockingCBWrapper, parent)) {
        hwndTab = parent->m_hWnd;
        parent = parent->GetParent();
    }
    if (auto* tabbedBar = DYNAMIC_DOWNCAST(CZynBaseTabbedBar, parent))
        return tabbedBar->GetTabWnd();
    return DYNAMIC_DOWNCAST(CZynBaseTabWnd, parent);
}

CZynBaseTabWnd* CZynBaseControlBar::GetParentTabWnd() const
{
    HWND hwndTab;
    return GetParentTabWnd(hwndTab);
}

CZynBaseTabbedBar* CZynBaseControlBar::GetParentTabbedBar() const
{
    CZynBaseTabWnd* tabWnd = GetParentTabWnd();
    return tabWnd ? DYNAMIC_DOWNCAST(CZynBaseTabbedBar, tabWnd->GetParent()) : nullptr;
}

CZynDockManager* CZynBaseControlBar::GetDockSiteManager() const
{
    CZynLibraryFrame* frame = CZynLibraryFrame::Of(GetDockSiteFrameWnd());
    return frame && !CZynCommonTools::m_bDialogApp ? frame->GetDockManager() : nullptr;
}

void CZynBaseControlBar::AddToDockSite(CZynBaseControlBar* bar, BOOL atTail)
{
    if (CZynDockManager* manager = GetDockSiteManager())
        manager->AddControlBar(bar, atTail);
}

void CZynBaseControlBar::TakeOutOfDockManager(CZynBaseControlBar* bar, BOOL destroy, BOOL adjustLayout, BOOL autoHide,
                                              CZynBaseControlBar* replacement)
{
    if (CZynDockManager* manager = GetDockSiteManager())
        manager->RemoveControlBar(bar, destroy, adjustLayout, autoHide, replacement);
}

BOOL CZynBaseControlBar::IsPointNearDockSite(CPoint point, DWORD& alignment, BOOL& outerEdge) const
{
    alignment = 0;
    outerEdge = FALSE;
    CZynDockManager* manager = GetDockSiteManager();
    return !manager || manager->IsPointNearDockSite(point, alignment, outerEdge);
}

CZynBaseControlBar* CZynBaseControlBar::ControlBarFromPoint(CPoint point, int sensitivity, BOOL exact,
                                                            CRuntimeClass* runtimeClass) const
{
    CZynDockManager* manager = GetDockSiteManager();
    return manager ? manager->BarFromPoint(point, sensitivity, exact, runtimeClass) : nullptr;
}

BOOL CZynBaseControlBar::InsertIntoDockSite(CZynBaseControlBar* bar, CZynBaseControlBar* target, BOOL after)
{
    CZynDockManager* manager = GetDockSiteManager();
    return !manager || manager->InsertControlBar(bar, target, after);
}

void CZynBaseControlBar::DockAtDockSite(CZynBaseControlBar* bar, BOOL useDockSite)
{
    CFrameWnd* frame = useDockSite ? GetDockSiteFrameWnd() : CZynSystemInfo::FindParentFrame(this);
    if (CZynLibraryFrame* libraryFrame = CZynLibraryFrame::Of(frame))
        libraryFrame->GetDockManager()->DockControlBar(bar);
}

// --- Messages

void CZynBaseControlBar::Serialize(CArchive& ar)
{
    if (ar.IsStoring()) {
        ar << GetCurrentAlignment() << IsVisible();
    } else {
        DWORD alignment = 0;
        ar >> alignment >> m_bRecentVisible;
        m_dwBarStyle |= alignment;
    }
}

// Whom the bar tells. A page of a tabbed pane outlives that when it is dropped into another one.
static CWnd* LivingOwner(const CZynBaseControlBar& bar)
{
    CWnd* owner = bar.GetOwner();
    return owner && !::IsWindow(owner->m_hWnd) ? bar.GetDockSiteFrameWnd() : owner;
}

BOOL CZynBaseControlBar::PreTranslateMessage(MSG* msg)
{
    const CZynWindowGuard guard(this);
    if (CZynWnd::PreTranslateMessage(msg))
        return TRUE;
    if (!guard.IsAlive() || IsOnDialog(this))
        return FALSE;
    CFrameWnd* top = GetTopLevelFrame();
    if (top && top->m_bHelpMode)
        return FALSE;
    CWnd* owner = LivingOwner(*this);
    CFrameWnd* frame = owner && owner->IsFrameWnd() ? static_cast<CFrameWnd*>(owner)
                                                    : CZynSystemInfo::FindParentFrame(owner ? owner : GetParent());
    while (frame) {
        HWND hwndFrame = frame->GetSafeHwnd();
        if (frame->PreTranslateMessage(msg))
            return TRUE;
        if (!::IsWindow(hwndFrame))
            break;
        frame = frame->GetParentFrame();
    }
    return guard.IsAlive() && PreTranslateInput(msg);
}

// A tooltip's question that nobody answered.
static BOOL LacksTipText(const NMHDR* nmhdr)
{
    if (nmhdr->code != TTN_NEEDTEXTW)
        return FALSE;
    auto* text = reinterpret_cast<const NMTTDISPINFO*>(nmhdr);
    return !text->hinst && (!text->lpszText || !*text->lpszText);
}

LRESULT CZynBaseControlBar::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // What the bar's controls report is first the bar's business, then its owner's.
    switch (message) {
    case WM_DRAWITEM:
    case WM_MEASUREITEM:
    case WM_DELETEITEM:
    case WM_VKEYTOITEM:
    case WM_CHARTOITEM:
    case WM_COMPAREITEM:
    case WM_NOTIFY:
    case WM_COMMAND: {
        LRESULT result = 0;
        if (OnWndMsg(message, wParam, lParam, &result))
            return result;
        CWnd* owner = GetSafeHwnd() ? LivingOwner(*this) : nullptr;
        if (!owner)
            break;
        const CZynWindowGuard guard(this);
        result = owner->SendMessage(message, wParam, lParam);
        if (!guard.IsAlive() || message != WM_NOTIFY || !LacksTipText(reinterpret_cast<NMHDR*>(lParam)))
            return result;
        break;
    }
    default: break;
    }
    const LRESULT result = CZynWnd::WindowProc(message, wParam, lParam);
    if (message != ZYLM_ONERASECHILDCONTROLBACKGROUND || result || SystemInfo().m_pfnEraseChildBackground)
        return result;
    // A bar is never erased, so its controls stand on what it paints.
    CDC* dc = CDC::FromHandle(HDC(wParam));
    CPoint place(0, 0);
    ::MapWindowPoints(HWND(lParam), m_hWnd, &place, 1);
    const int saved = dc->SaveDC();
    dc->OffsetWindowOrg(place.x, place.y);
    DoPaint(dc);
    dc->RestoreDC(saved);
    return TRUE;
}

static CCriticalSection& PaintSection()
{
    static CCriticalSection section;
    return section;
}

CZynBaseControlBar::PaintLock::PaintLock() : m_bLocked(m_bSerializePaint)
{
    if (m_bLocked)
        PaintSection().Lock();
}

CZynBaseControlBar::PaintLock::~PaintLock()
{
    if (m_bLocked)
        PaintSection().Unlock();
}

void CZynBaseControlBar::OnPaint()
{
    PaintLock lock;
    CZynPaintDC dc(this);
    if (GetStyle() & WS_VISIBLE)
        DoPaint(&dc);
}

void CZynBaseControlBar::OnSettingChange(UINT flags, LPCTSTR section)
{
    CZynWnd::OnSettingChange(flags, section);
}

LRESULT CZynBaseControlBar::OnIdleUpdateCmdUI(WPARAM wParam, LPARAM)
{
    if (!IsWindowVisible() || (m_pParentDockBar && !m_pParentDockBar->IsWindowVisible()))
        return 0;
    CWnd* owner = LivingOwner(*this);
    CFrameWnd* target =
        owner && owner->IsFrameWnd() ? static_cast<CFrameWnd*>(owner) : CZynSystemInfo::FindParentFrame(this);
    if (target)
        OnUpdateCmdUI(target, BOOL(wParam));
    return 0;
}

LRESULT CZynBaseControlBar::OnHelpHitTest(WPARAM, LPARAM lParam)
{
    INT_PTR tool = OnToolHitTest(CPoint(DWORD(lParam)), nullptr);
    if (tool != -1)
        return 0x10000 + tool;
    WORD id = LOWORD(GetDlgCtrlID());
    return id ? 0x50000 + id : 0;
}

LRESULT CZynBaseControlBar::OnInitDialogMessage(WPARAM, LPARAM)
{
    Default();
    if (m_lpszTemplate && !ExecuteDlgInit(m_lpszTemplate))
        return FALSE;
    return UpdateData(FALSE);
}

LRESULT CZynBaseControlBar::OnSetIcon(WPARAM, LPARAM)
{
    CSize oldSize = CZynCommonTools::GetIconSize(GetIcon(FALSE));
    LRESULT result = Default();
    DestroyThemedIcons();
    HICON icon = GetIcon(FALSE);
    BOOL sizeChanged = CZynCommonTools::GetIconSize(icon) != oldSize;
    HWND hwndTab;
    if (CZynBaseTabWnd* tabWnd = GetParentTabWnd(hwndTab))
        tabWnd->SetTabHicon(tabWnd->GetTabFromHwnd(hwndTab), icon);
    if (IsAutoHideMode())
        OnAutoHideStateChanged(sizeChanged);
    return result;
}

LRESULT CZynBaseControlBar::OnPrint(WPARAM wParam, LPARAM lParam)
{
    if (lParam & PRF_NONCLIENT)
        DoNcPaint(CDC::FromHandle(HDC(wParam)));
    return Default();
}

LRESULT CZynBaseControlBar::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (lParam & PRF_ERASEBKGND)
        SendMessage(WM_ERASEBKGND, wParam);
    if (lParam & PRF_CLIENT)
        DoPaint(CDC::FromHandle(HDC(wParam)));
    return Default();
}
