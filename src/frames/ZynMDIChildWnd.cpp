/*
 * Shows a document window as a framed MDI child or, without caption, as the content of a tab, and
 * lets a docking pane stand in for its view. The look follows the window style: ShowAsTab changes
 * it, and OnStyleChanged stores or applies m_rectNormal, its framed place. HostPane brings a pane
 * in, and OnDestroy returns it to its dock site through ReleasePane. Changes of title, icon, size
 * and activation go on to the main frame, whose client area keeps the tabs. Several handlers copy
 * the window handle, since the window may be gone after the base call.
 */
#include "frames/ZynMDIChildWnd.h"

#include <algorithm>
#include <utility>

#include "app/ZynContextMenuManager.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynDockManager.h"
#include "controls/ZynEdit.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynGdiPainter.h"
#include "frames/ZynMDIFrameWnd.h"
#include "frames/ZynMainClientAreaWnd.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

namespace
{

// What a tab lacks; OnStyleChanged watches just WS_SYSMENU of these to tell the two looks apart.
constexpr DWORD FrameStyles = WS_CAPTION | WS_THICKFRAME | WS_SYSMENU;
constexpr UINT InPlace = SWP_NOACTIVATE | SWP_NOZORDER;
constexpr int MinPreview = 5;

}

IMPLEMENT_DYNCREATE(CZynMDIChildWnd, CMDIChildWnd)

BEGIN_MESSAGE_MAP(CZynMDIChildWnd, CZynFrameBase<CMDIChildWnd>)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SETFOCUS()
ON_WM_SIZE()
ON_WM_STYLECHANGED()
ON_WM_WINDOWPOSCHANGED()
ON_WM_NCPAINT()
ON_WM_NCACTIVATE()
ON_WM_NCHITTEST()
ON_WM_NCRBUTTONUP()
ON_MESSAGE(WM_SETTEXT, &CZynMDIChildWnd::OnSetText)
ON_MESSAGE(WM_SETICON, &CZynMDIChildWnd::OnSetIcon)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &CZynMDIChildWnd::OnAfterChangeUILanguage)
END_MESSAGE_MAP()

CZynMDIChildWnd::CZynMDIChildWnd()
{
    // Makes full screen leave the workspace state alone for this frame: ShowFullScreen doesn't
    // save it and RestoreState doesn't load it.
    m_Support.m_bSecondaryFrame = TRUE;
}

CZynMDIFrameWnd* CZynMDIChildWnd::GetOwnerFrame() const
{
    return GetSafeHwnd() ? dynamic_cast<CZynMDIFrameWnd*>(GetMDIFrame()) : nullptr;
}

// --- Life

BOOL CZynMDIChildWnd::PreCreateWindow(CREATESTRUCT& cs)
{
    if (!CZynFrameBase::PreCreateWindow(cs))
        return FALSE;
    // The window doesn't exist yet, so the tabs are looked for through the parent that it is to
    // get. Dropping the styles now spares a change of look after creation.
    auto* client = WindowOf<CZynMainClientAreaWnd>(cs.hwndParent);
    if (client && client->ShowsTabs() && CanShowOnMDITabs())
        cs.style &= ~LONG(FrameStyles | WS_MAXIMIZE);
    return TRUE;
}

BOOL CZynMDIChildWnd::LoadFrame(UINT idResource, DWORD defaultStyle, CWnd* parentWnd, CCreateContext* context)
{
    if (!parentWnd && m_bOpenInActiveFrame)
        parentWnd = CZynMDIFrameWnd::GetLastActiveDetachedFrame();
    m_Support.m_nResourceId = idResource;
    return CMDIChildWnd::LoadFrame(idResource, defaultStyle, parentWnd, context);
}

int CZynMDIChildWnd::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynFrameBase::OnCreate(createStruct) == -1)
        return -1;
    // Born as a tab, it has never had a framed place; the requested rectangle is kept for
    // ShowAsTab(FALSE).
    if (IsTab())
        m_rectNormal = CRect(CPoint(createStruct->x, createStruct->y), CSize(createStruct->cx, createStruct->cy));
    return 0;
}

void CZynMDIChildWnd::OnDestroy()
{
    // Comes first, because hiding and reparenting below send messages; OnSize, OnWindowPosChanged,
    // OnStyleChanged and RefreshTabs leave the main frame alone while it is set.
    m_bDestroying = TRUE;
    // Windows destroys the children right after this message, and the pane is to outlive its
    // document window.
    if (GetHostedPane())
        ReleasePane();
    m_pTabGroup = nullptr;
    CZynFrameBase::OnDestroy();
}

void CZynMDIChildWnd::OnMDIActivate(BOOL activate, CWnd* activateWnd, CWnd* deactivateWnd)
{
    const HWND hwnd = m_hWnd;
    CMDIChildWnd::OnMDIActivate(activate, activateWnd, deactivateWnd);
    if (::IsWindow(hwnd))
        GetDockManager()->HideMiniFramesOnDeactivate(activate); // its floating panes come and go with it
    CZynMDIFrameWnd* frame = ::IsWindow(hwnd) ? GetOwnerFrame() : nullptr;
    if (!frame)
        return;
    const CZynWindowGuard owner(frame);
    if (activate) {
        int tab;
        // A window just created may have no tab yet; the tabs are refreshed first so that
        // ActivateChildTab can find it.
        if (frame->AreMDITabs() && !GetTabs(tab))
            frame->GetClientArea().RefreshTabs(TRUE);
        if (owner.IsAlive())
            frame->GetClientArea().ActivateChildTab(hwnd);
    }
    if (!owner.IsAlive()) // it was told of another active tab
        return;
    // Going from window A to B, A is told of B and stays silent, and B reports the change once;
    // with no successor A must report it.
    if (activate || !activateWnd)
        frame->OnChildChanged();
    if (activate && ::IsWindow(hwnd) && frame == CZynMDIFrameWnd::GetLastActiveDetachedFrame())
        frame->PostMessage(ZYLM_POST_ACTIVATE_MDI_TEAR_OFF_FRAME, 1);
}

void CZynMDIChildWnd::OnSetFocus(CWnd* oldWnd)
{
    CZynDockingControlBar* pane = GetHostedPane();
    if (pane && pane->CanFocus())
        pane->SetFocus(); // it stands for the view
    else
        CMDIChildWnd::OnSetFocus(oldWnd);
}

void CZynMDIChildWnd::OnSize(UINT type, int cx, int cy)
{
    const HWND hwnd = m_hWnd;
    CZynFrameBase::OnSize(type, cx, cy);
    CZynMDIFrameWnd* frame = ::IsWindow(hwnd) && !m_bDestroying ? GetOwnerFrame() : nullptr;
    // The maximized style is taken off again without a restore, and the tab's group then sizes the
    // window; m_pTabGroup is used only if the client area knows it as a group.
    if (frame && type == SIZE_MAXIMIZED && IsTab()) { // tabs give documents their place
        ModifyStyle(WS_MAXIMIZE, 0);
        if (frame->GetClientArea().IsTabGroup(m_pTabGroup))
            frame->GetClientArea().FitChildrenToTabWnd(*m_pTabGroup);
    }
    if (frame && frame->MDIGetActive() == this)
        frame->OnChildChanged();
}

void CZynMDIChildWnd::OnWindowPosChanged(WINDOWPOS* lpwndpos)
{
    const HWND hwnd = m_hWnd;
    CZynFrameBase::OnWindowPosChanged(lpwndpos);
    if (::IsWindow(hwnd) && !m_bDestroying && (lpwndpos->flags & (SWP_SHOWWINDOW | SWP_HIDEWINDOW)))
        GetParent()->PostMessage(WM_USER + 101); // its tab comes or goes
}

void CZynMDIChildWnd::OnChangeTopLevelFrame(CFrameWnd* frame)
{
    m_Support.SendMessageToViews(ZYLM_MDI_TOP_LEVEL_FRAME_CHANGED, 0, LPARAM(frame));
}

// --- As a tab, and framed

void CZynMDIChildWnd::ShowAsTab(BOOL tab)
{
    // The negations make the two BOOLs comparable: TRUE and another nonzero value both become 0
    // and count as equal.
    if (!GetSafeHwnd() || !IsTab() == !tab)
        return;
    const DWORD gone = FrameStyles | WS_MAXIMIZE | WS_MINIMIZE;
    if (tab) {
        WINDOWPLACEMENT placement{};
        GetWindowPlacement(&placement);
        // The normal position holds the framed place even of a maximized or minimized window,
        // where GetWindowRect wouldn't.
        m_rectNormal = placement.rcNormalPosition;
        // Keeps OnStyleChanged from replacing m_rectNormal with the rectangle of the moment.
        CZynValueScope changing(m_bChangingLook, TRUE);
        if (IsIconic())
            ShowWindow(SW_SHOWNOACTIVATE);
        ModifyStyle(gone, 0, SWP_FRAMECHANGED);
    } else {
        // The move is made by OnStyleChanged when it sees WS_SYSMENU return.
        ModifyStyle(0, FrameStyles, SWP_FRAMECHANGED); // and back to its place
    }
}

void CZynMDIChildWnd::OnStyleChanged(int styleType, LPSTYLESTRUCT styleStruct)
{
    const HWND hwnd = m_hWnd;
    CZynFrameBase::OnStyleChanged(styleType, styleStruct);
    // The exclusive or keeps the bits that differ: if WS_SYSMENU goes and WS_CAPTION stays, the
    // masked result is WS_SYSMENU and the look has changed; if just WS_CAPTION goes, it is 0 and
    // nothing happens.
    if (!::IsWindow(hwnd) || styleType != GWL_STYLE || m_bDestroying ||
        !((styleStruct->styleOld ^ styleStruct->styleNew) & WS_SYSMENU))
        return;
    if (!(styleStruct->styleNew & WS_SYSMENU)) {
        if (!m_bChangingLook && !IsIconic() && !IsZoomed()) { // the program did it itself
            GetWindowRect(m_rectNormal);
            // A child window is placed in its parent's client coordinates, so the screen rectangle
            // is converted before it is kept for SetWindowPos.
            GetParent()->ScreenToClient(m_rectNormal);
        }
    } else if (!m_rectNormal.IsRectEmpty()) {
        SetWindowPos(nullptr, m_rectNormal.left, m_rectNormal.top, m_rectNormal.Width(), m_rectNormal.Height(),
                     InPlace);
    }
}

CZynTabContainer* CZynMDIChildWnd::GetTabs(int& tab) const
{
    CZynMDIFrameWnd* frame = GetOwnerFrame();
    CZynMainClientAreaWnd* client = frame ? &frame->GetClientArea() : nullptr;
    CZynTabContainer* tabs = !client                 ? nullptr
                             : client->IsTabGroups() ? client->FindGroupOfWindow(m_hWnd, tab)
                                                     : client->GetTabsInUse(TRUE);
    // Looked up in the chosen container in either case; without a container or a tab it is -1 and
    // the method returns null, so tab is an index whenever the result isn't null.
    tab = tabs ? tabs->GetTabFromHwnd(m_hWnd) : -1;
    return tab >= 0 ? tabs : nullptr;
}

void CZynMDIChildWnd::RefreshTabs()
{
    if (CZynMDIFrameWnd* frame = m_bDestroying ? nullptr : GetOwnerFrame())
        frame->GetClientArea().RefreshTabs();
}

void CZynMDIChildWnd::StartTabAnimation(int interval)
{
    int tab;
    CZynTabContainer* tabs = GetTabs(tab);
    if (!tabs)
        return;
    if (interval > 0)
        m_nAnimationInterval = interval;
    tabs->SetAnimationInterval(m_nAnimationInterval);
    tabs->StartTabAnimation(tab);
}

BOOL CZynMDIChildWnd::IsTabAnimating()
{
    int tab;
    CZynTabContainer* tabs = GetTabs(tab);
    return tabs && tabs->IsTabAnimating(tab);
}

LRESULT CZynMDIChildWnd::OnSetText(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = CZynFrameBase::OnSetText(wParam, lParam);
    RefreshTabs();
    return result;
}

LRESULT CZynMDIChildWnd::OnSetIcon(WPARAM, LPARAM)
{
    // Default passes on the message with its own parameters, and only then can the tabs read the
    // new icon.
    const LRESULT result = Default();
    RefreshTabs();
    return result;
}

// --- What it tells of its document

CString CZynMDIChildWnd::GetFrameText() const
{
    CString text;
    GetWindowText(text);
    return text;
}

HICON CZynMDIChildWnd::GetFrameIcon() const
{
    auto icon = HICON(::SendMessageW(m_hWnd, WM_GETICON, ICON_SMALL, 0));
    return icon ? icon : HICON(::GetClassLongPtrW(m_hWnd, GCLP_HICONSM));
}

CString CZynMDIChildWnd::GetDocumentName(CObject**)
{
    CDocument* document = GetActiveDocument();
    return document ? document->GetPathName() : CString();
}

void CZynMDIChildWnd::GetDocumentInfo(CZynWindowListEntry& entry)
{
    if (CZynDockingControlBar* pane = GetHostedPane()) {
        BOOL destroys = FALSE;
        pane->GetTabCaption(entry.m_strTitle, entry.m_strPath, entry.m_hIcon, destroys);
        entry.m_strTitle.Replace(u"&&", u"&"); // one marks a key there
        return;
    }
    CDocument* document = GetActiveDocument();
    entry.m_strPath = document ? document->GetPathName() : CString();
    entry.m_strTitle = GetFrameText();
    // From docs/plan.txt the slash at index 4 gives plan.txt; without a slash ReverseFind returns
    // -1 and the whole path is kept. A document with no path keeps the window text.
    if (!entry.m_strPath.IsEmpty())
        entry.m_strTitle = entry.m_strPath.Mid(entry.m_strPath.ReverseFind(u'/') + 1);
    if (!entry.m_strPath.IsEmpty() && m_nWindow > 0) // the document has several, which their captions count
        entry.m_strTitle.AppendFormat(u":%d", m_nWindow);
    entry.m_hIcon = GetFrameIcon();
}

CWnd* CZynMDIChildWnd::GetPreviewWnd()
{
    CWnd* view = GetDescendantWindow(AFX_IDW_PANE_FIRST, TRUE);
    CWnd* parent = view ? view->GetParent() : nullptr;
    // For a split window the splitter is taken, so that the preview shows all its panes and not
    // just the first.
    if (parent && parent != this && parent->IsKindOf(RUNTIME_CLASS(CSplitterWnd)))
        return parent;
    return view ? view : GetWindow(GW_CHILD);
}

HBITMAP CZynMDIChildWnd::RenderPreview(int cx, int cy)
{
    CWnd* window = GetPreviewWnd();
    CBitmap picture;
    if (!AfxGetSafeHwnd(window) || !CZynCommonTools::CaptureWindowBitmap(picture, window))
        return nullptr;
    CRect rect;
    window->GetWindowRect(rect);
    const int width = std::max(rect.Width(), MinPreview), height = std::max(rect.Height(), MinPreview);
    // The smaller ratio keeps the proportions: a window of 800 by 600 in a space of 200 by 300
    // gives 0.25 and 0.5, so the picture is 200 by 150.
    const double scale = std::min(double(std::max(cx, MinPreview)) / width, double(std::max(cy, MinPreview)) / height);
    const CSize size(std::max(1, int(width * scale)), std::max(1, int(height * scale)));
    void* bits = nullptr;
    HBITMAP result = CZynGdiPainter::CreateDIB32(size, &bits);
    if (!result)
        return nullptr;
    CDC source, target;
    source.CreateCompatibleDC(nullptr);
    target.CreateCompatibleDC(nullptr);
    CBitmap* oldSource = source.SelectObject(&picture);
    HGDIOBJ oldTarget = ::SelectObject(target.m_hDC, result);
    target.SetStretchBltMode(HALFTONE);
    target.StretchBlt(0, 0, size.cx, size.cy, &source, 0, 0, width, height, SRCCOPY);
    source.SelectObject(oldSource);
    ::SelectObject(target.m_hDC, oldTarget);
    auto* pixels = static_cast<DWORD*>(bits);
    // StretchBlt doesn't produce a usable alpha byte, so each pixel is made opaque; at 32 bits the
    // rows have no padding and form one run.
    std::for_each_n(pixels, size_t(size.cx) * size_t(size.cy), [](DWORD& pixel) { pixel |= 0xFF000000; });
    return result;
}

// --- A docking pane as the document

CZynDockingControlBar* CZynMDIChildWnd::GetHostedPane() const
{
    // A pane that has moved to another parent no longer counts, even while m_hwndPane still holds
    // its handle.
    auto* pane = WindowOf<CZynDockingControlBar>(m_hwndPane);
    return pane && pane->GetParent() == this ? pane : nullptr;
}

void CZynMDIChildWnd::HostPane(CZynDockingControlBar* pane)
{
    CWnd* oldParent = pane->GetParent();
    // Leaving may destroy the old parent, such as a floating frame; the handle tells afterwards
    // whether it may still be passed on.
    const HWND oldParentWindow = AfxGetSafeHwnd(oldParent);
    pane->OnBeforeChangeParent(this); // it remembers where it was, and leaves
    pane->ShowWindow(SW_HIDE);
    pane->SetParent(this);
    m_hwndPane = pane->m_hWnd;
    pane->SetMDITabbed(TRUE);
    if (::IsWindow(oldParentWindow))
        pane->OnAfterChangeParent(oldParent);
    if (CZynMDIFrameWnd* frame = GetOwnerFrame())
        frame->GetDockManager()->AddMDITabbedPane(pane);
    UpdatePaneTitle();
    pane->ShowWindow(SW_SHOW);
    AdjustClientArea();
}

void CZynMDIChildWnd::UpdatePaneTitle()
{
    CZynDockingControlBar* pane = GetHostedPane();
    if (!pane)
        return;
    CString title;
    pane->GetWindowTextEx(title, 0);
    GetUILanguageManager()->TranslateString(title, CZynUILanguageManager::ControlBar, pane);
    title.Replace(u"&&", u"&"); // in captions of panes one marks a key; titles of documents show all
    SetTitle(title);
    // Sends WM_SETTEXT, through which OnSetText refreshes the tab.
    SetWindowText(title);
    OnUpdateFrameTitle(TRUE); // the main window's
}

LRESULT CZynMDIChildWnd::OnAfterChangeUILanguage(WPARAM wParam, LPARAM lParam)
{
    UpdatePaneTitle();
    return CZynFrameBase::OnAfterChangeUILanguage(wParam, lParam);
}

// It stays one that is shown as a document.
void CZynMDIChildWnd::ReleasePane()
{
    // Has to come before m_hwndPane is cleared, as GetHostedPane finds the pane by it. Without a
    // dock site the pane stays a child and goes down with this window.
    CZynDockingControlBar* pane = GetHostedPane();
    m_hwndPane = nullptr;
    CFrameWnd* site = pane ? pane->GetDockSiteFrameWnd() : nullptr;
    if (!AfxGetSafeHwnd(site))
        return;
    pane->ShowWindow(SW_HIDE);
    pane->SetParent(site);
}

void CZynMDIChildWnd::AdjustClientArea()
{
    CZynDockingControlBar* pane = GetHostedPane();
    if (!pane) {
        CZynFrameBase::AdjustClientArea();
        return;
    }
    CRect client;
    GetClientRect(client);
    pane->SetWindowPos(&wndBottom, client.left, client.top, client.Width(), client.Height(), SWP_NOACTIVATE, nullptr);
}

void CZynMDIChildWnd::OnNcRButtonUp(UINT hitTest, CPoint point)
{
    CZynDockingControlBar* pane = hitTest == HTCAPTION && !IsZoomed() ? GetHostedPane() : nullptr;
    if (pane && pane->ShowDockingContextMenu(point))
        return;
    if ((hitTest == HTCAPTION || hitTest == HTSYSMENU) && (GetStyle() & WS_SYSMENU))
        ShowSystemMenu(this, point);
    else
        CMDIChildWnd::OnNcRButtonUp(hitTest, point);
}

// --- Input and frame

BOOL CZynMDIChildWnd::PreTranslateMessage(MSG* msg)
{
    const BOOL isKey = msg->message >= UINT(WM_KEYFIRST) && msg->message <= UINT(WM_KEYLAST);
    if (isKey && CZynPopupMenu::GetActiveMenu())
        return FALSE; // the main frame brings it to the menu
    if (msg->hwnd == m_hWnd && DrawsFrame() &&
        (msg->message == UINT(WM_NCLBUTTONDOWN) || msg->message == UINT(WM_NCLBUTTONUP)) &&
        m_Support.OnNcButton(CPoint(GET_X_LPARAM(msg->lParam), GET_Y_LPARAM(msg->lParam)),
                             msg->message == UINT(WM_NCLBUTTONUP)))
        return TRUE;
    // A field that the frame leaves its keys doesn't lose them to the documents' own: Delete there would clear cells.
    const auto* field = isKey ? DYNAMIC_DOWNCAST(CZynEdit, CWnd::GetFocus()) : nullptr;
    // The call to CWnd passes over the class of MDI children, where the accelerators are
    // translated.
    if (field && field->m_bNoFrameAccelerators && !(field->GetStyle() & ES_READONLY))
        return CWnd::PreTranslateMessage(msg);
    return CMDIChildWnd::PreTranslateMessage(msg);
}

// The toolbar of a pane that has become a document has the main frame's commands still.
BOOL CZynMDIChildWnd::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo)
{
    if (CZynFrameBase::OnCmdMsg(id, code, extra, handlerInfo))
        return TRUE;
    // The qualified call asks only the main frame's own handlers. Its virtual OnCmdMsg would also
    // route to the active document window, which could lead back here without end.
    CFrameWnd* main = GetHostedPane() ? GetTopLevelFrame() : nullptr;
    return main && main->CCmdTarget::OnCmdMsg(id, code, extra, handlerInfo);
}

void CZynMDIChildWnd::OnNcPaint()
{
    if (DrawsFrame())
        CZynFrameBase::OnNcPaint();
    else
        Default();
}

BOOL CZynMDIChildWnd::OnNcActivate(BOOL active)
{
    if (DrawsFrame())
        return CZynFrameBase::OnNcActivate(active);
    Theme().UpdateFrameCaptionState(this, active); // for the frame that it gets when it is no longer maximized
    return CMDIChildWnd::OnNcActivate(active);
}

LRESULT CZynMDIChildWnd::OnNcHitTest(CPoint point)
{
    // The same condition as in OnNcPaint and OnNcActivate, so that the mouse meets the frame that
    // is drawn.
    return DrawsFrame() ? CZynFrameBase::OnNcHitTest(point) : CMDIChildWnd::OnNcHitTest(point);
}
