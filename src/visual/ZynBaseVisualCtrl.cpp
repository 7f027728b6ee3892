/*
 * Runs the life of a window that hosts a visual object, and hands size, enabled state, DPI and
 * system changes on to that object through virtual calls. A created window and a subclassed one
 * both end up in InitWindow, which binds the object before anything else is asked of it. OnDestroy
 * lets go of the mouse and the tips while the handle still exists, and PostNcDestroy then frees a
 * popup. Popups also answer the activation and float messages that keep them in step with their
 * owner.
 */
#include "visual/ZynBaseVisualCtrl.h"

#include "controls/ZynTooltipFactory.h"
#include "core/ZynBaseAccessibleObject.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynWindowGuard.h"

IMPLEMENT_DYNAMIC(CZynBaseVisualCtrl, CStatic)

BEGIN_MESSAGE_MAP(CZynBaseVisualCtrl, CStatic)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_ERASEBKGND()
ON_WM_PAINT()
ON_WM_ENABLE()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_KEYDOWN()
ON_WM_KEYUP()
ON_WM_GETDLGCODE()
ON_WM_SETCURSOR()
ON_WM_MOUSELEAVE()
ON_WM_NCMOUSELEAVE()
ON_WM_CANCELMODE()
ON_WM_CAPTURECHANGED()
ON_WM_NCCALCSIZE()
ON_WM_NCHITTEST()
ON_WM_NCPAINT()
ON_WM_NCLBUTTONDOWN()
ON_WM_NCLBUTTONUP()
ON_WM_NCLBUTTONDBLCLK()
ON_WM_SETTINGCHANGE()
ON_WM_SYSCOLORCHANGE()
ON_WM_ACTIVATE()
ON_WM_ACTIVATEAPP()
ON_MESSAGE(WM_PRINTCLIENT, &CZynBaseVisualCtrl::OnPrintClient)
ON_MESSAGE(WM_FLOATSTATUS, &CZynBaseVisualCtrl::OnFloatStatus)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynBaseVisualCtrl::OnDpiChanged)
ON_MESSAGE(WM_GESTURE, &CZynBaseVisualCtrl::OnGesture)
ON_MESSAGE(WM_TABLET_QUERYSYSTEMGESTURESTATUS, &CZynBaseVisualCtrl::OnQuerySystemGestureStatus)
ON_MESSAGE(WM_GETOBJECT, &CZynBaseVisualCtrl::OnGetObject)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynBaseVisualCtrl::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_POSTREDRAW, &CZynBaseVisualCtrl::OnPostedRedraw)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLAERO, &CZynBaseVisualCtrl::OnSetControlAero)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynBaseVisualCtrl::OnNeedTipText)
END_MESSAGE_MAP()

CZynBaseVisualCtrl::CZynBaseVisualCtrl() : m_brFill(CZynColor(1, 1, 1, 1)) {}

CZynBaseVisualCtrl::~CZynBaseVisualCtrl()
{
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
}

// --- Window

BOOL CZynBaseVisualCtrl::CreateCtrl(const CRect& rect, CWnd* parent, UINT id, DWORD style, CCreateContext* context)
{
    const CString className = SystemInfo().RegisterWindowClass(u"ZynVisualCtrl");
    return CWnd::Create(className, u"", style | WS_CLIPSIBLINGS | WS_CLIPCHILDREN, rect, parent, id, context);
}

// A control of a dialog gets its object here, one that is being created in OnCreate.
void CZynBaseVisualCtrl::PreSubclassWindow()
{
    CStatic::PreSubclassWindow();
    // MFC keeps m_pWndInit set to the window that is being created until its first messages
    // arrive. Without this test such a window would run InitWindow twice.
    if (AfxGetThreadState()->m_pWndInit == this)
        return;
    ModifyStyle(0, SS_NOTIFY); // else the mouse goes through it
    InitWindow();
}

int CZynBaseVisualCtrl::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CStatic::OnCreate(createStruct) == -1)
        return -1;
    if (m_bPopup)
        SendMessage(WM_IDLEUPDATECMDUI);
    InitWindow();
    return 0;
}

// The object must be bound before the calls that follow, since bounds, gestures, DPI and the
// enabled state all go to it.
void CZynBaseVisualCtrl::InitWindow()
{
    m_nDpi = CZynCommonTools::GetDpiForWindow(this);
    m_bAlphaMode = m_bAlphaMode || (GetExStyle() & WS_EX_LAYERED);
    BindVisualObject();
    CreateToolTip();
    // An object that already has a size keeps it; only an empty one is stretched over the client
    // area.
    if (GetObjectBounds().Size().IsEmpty())
        SetObjectRect(GetClientArea(), FALSE);
    CZynGestureConfig gestures;
    if (GetObjectGestureConfig(gestures))
        CZynGestureApi::SetGestureConfig(m_hWnd, gestures);
    OnChangeDPI(m_nDpi);
    // A window created disabled gets no WM_ENABLE, so the object has to be told here.
    if (!IsWindowEnabled())
        SetObjectsFlag(FALSE);
    OnAfterCreateWnd();
    // Posted, not sent, so that it is handled only after the creation has returned to the message
    // loop.
    PostMessage(PostedLayout);
}

void CZynBaseVisualCtrl::OnDestroy()
{
    OnBeforeDestroyWnd();
    LetGoOfMouse();
    ClosePopupTip();
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    CStatic::OnDestroy();
}

// The last call a window gets. A popup must therefore come from new, and nobody may use its
// pointer after the window is destroyed.
void CZynBaseVisualCtrl::PostNcDestroy()
{
    CStatic::PostNcDestroy();
    if (m_bPopup)
        delete this;
}

CZynRect CZynBaseVisualCtrl::GetClientArea() const
{
    CRect client;
    GetClientRect(client);
    return client;
}

void CZynBaseVisualCtrl::OnSize(UINT type, int cx, int cy)
{
    CStatic::OnSize(type, cx, cy);
    // Here both x values come before both y values, unlike in CRect: 300 by 200 gives (0, 300, 0,
    // 200), while the tooltip below gets (0, 0, 300, 200).
    SetObjectRect(CZynRect(0, cx, 0, cy), FALSE);
    if (m_pToolTip)
        m_pToolTip->SetToolRect(this, 1, CRect(0, 0, cx, cy));
    // The layered style may have been added since InitWindow looked, so it is read again.
    if (GetExStyle() & WS_EX_LAYERED) {
        m_bAlphaMode = TRUE;
        return RedrawLayered();
    }
    Invalidate();
    PostMessage(PostedLayout);
}

void CZynBaseVisualCtrl::OnEnable(BOOL enable)
{
    CStatic::OnEnable(enable);
    SetObjectsFlag(enable);
    SetObjectDirty(TRUE);
    Invalidate();
}

// --- Changes of the system

LRESULT CZynBaseVisualCtrl::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    const UINT dpi = CZynCommonTools::GetDpiForWindow(this);
    if (dpi && dpi != m_nDpi) {
        CZynCommonTools::GetDpiMetrics(this); // objects without a window ask for the desktop's, which follow only then
        OnChangeDPI(dpi);
        // Set after the call, so while OnChangeDPI runs m_nDpi still holds the old value: going
        // from 96 to 144, it gets 144 and can compare with 96.
        m_nDpi = dpi;
        Invalidate();
    }
    return result;
}

void CZynBaseVisualCtrl::OnSettingChange(UINT flags, LPCTSTR section)
{
    OnObjectSettingChange(flags, section);
    CStatic::OnSettingChange(flags, section);
}

void CZynBaseVisualCtrl::OnSysColorChange()
{
    CStatic::OnSysColorChange();
    OnObjectSysColorChange();
}

LRESULT CZynBaseVisualCtrl::OnPostedRedraw(WPARAM wParam, LPARAM)
{
    if (wParam)
        SetObjectDirty(TRUE);
    // RDW_UPDATENOW paints before this returns. A wParam of 0 repaints without marking the object
    // dirty.
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
    return 0;
}

LRESULT CZynBaseVisualCtrl::OnSetControlAero(WPARAM wParam, LPARAM)
{
    // A layered window stays in alpha mode even when wParam is 0.
    m_bAlphaMode = wParam || (GetExStyle() & WS_EX_LAYERED);
    m_manager = nullptr; // the next painting makes the right one
    return 0;
}

LRESULT CZynBaseVisualCtrl::OnGetObject(WPARAM wParam, LPARAM lParam)
{
    // OBJID_CLIENT is -4 as a LONG. In a 64-bit process lParam may hold it without its sign, as
    // 4294967292, and only the cast makes the two equal.
    return LONG(lParam) == OBJID_CLIENT ? CZynBaseAccessibleObject::Serve(GetVisualObject(), wParam) : Default();
}

// --- Popups float like the small frames of a main window

void CZynBaseVisualCtrl::OnActivate(UINT state, CWnd* other, BOOL minimized)
{
    if (!m_bPopup)
        CStatic::OnActivate(state, other, minimized);
}

void CZynBaseVisualCtrl::OnActivateApp(BOOL active, DWORD thread)
{
    CStatic::OnActivateApp(active, thread);
    // Posted because closing leads to delete this in PostNcDestroy, which must not happen while
    // this handler is still running.
    if (m_bPopup && !active && !m_bPopupStaysOpen)
        PostMessage(WM_CLOSE);
}

// The status bits are tested group by group, so one message may activate, show and enable at once.
// If both bits of a pair are set, activating, showing and enabling win.
LRESULT CZynBaseVisualCtrl::OnFloatStatus(WPARAM wParam, LPARAM)
{
    if (!m_bPopup)
        return Default();
    const UINT status = UINT(wParam);
    const BOOL isActiveWithOwner = (GetStyle() & MFS_SYNCACTIVE) != 0;
    // Passing WM_NCACTIVATE to DefWindowProc only redraws the caption as active or inactive; the
    // real activation stays where it is.
    if (isActiveWithOwner && (status & (FS_ACTIVATE | FS_DEACTIVATE)))
        DefWindowProc(WM_NCACTIVATE, (status & FS_ACTIVATE) != 0, 0);
    // SW_SHOWNA shows the popup without taking the activation from the window the user works in.
    if (status & (FS_SHOW | FS_HIDE))
        ShowWindow(status & FS_SHOW ? SW_SHOWNA : SW_HIDE);
    if (status & (FS_ENABLE | FS_DISABLE))
        EnableWindow((status & FS_ENABLE) != 0);
    return (status & FS_SYNCACTIVE) && isActiveWithOwner;
}
