#include "controls/ZynTreeCtrl.h"

#include <algorithm>

#include "controls/ControlBorder.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynGdiPainter.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynTreeCtrl, CTreeCtrl)

BEGIN_MESSAGE_MAP(CZynTreeCtrl, CTreeCtrl)
ON_WM_CREATE()
ON_WM_NCPAINT()
ON_WM_ENABLE()
ON_WM_DESTROY()
ON_WM_MOUSEWHEEL()
ON_NOTIFY_REFLECT_EX(NM_CUSTOMDRAW, &CZynTreeCtrl::OnCustomDraw)
ON_MESSAGE(WM_PRINT, &CZynTreeCtrl::OnPrint)
ON_MESSAGE(TVM_SETIMAGELIST, &CZynTreeCtrl::OnSetImageList)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynTreeCtrl::OnSetControlVMMode)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynTreeCtrl::OnChangeVisualManagerMessage)
END_MESSAGE_MAP()

namespace
{

constexpr DWORD TreeScrollBars = 0x01; // of m_dwThemedScrollBarKinds
constexpr COLORREF NoColor = COLORREF(-1);
constexpr COLORREF SystemColor = 0xFF000000;

// How the theme is asked: for a selected item or for the tree itself, with the focus or without, disabled or not.
COLORREF BackColor(CWnd* pTree, BOOL bSelected = FALSE, BOOL bFocused = FALSE, BOOL bDisabled = FALSE)
{
    return CZynVisualManager::GetInstance()->GetTreeCtrlItemBackColor(pTree, HANDLE(INT_PTR(bSelected)), bFocused,
                                                                      bDisabled);
}

COLORREF TextColor(CWnd* pTree, BOOL bSelected = FALSE, BOOL bFocused = FALSE, BOOL bDisabled = FALSE)
{
    return CZynVisualManager::GetInstance()->GetTreeCtrlItemTextColor(pTree, HANDLE(INT_PTR(bSelected)), bFocused,
                                                                      bDisabled);
}

void SetNativeTheme(CWnd* pTree, COLORREF clrBack)
{
    if (clrBack == NoColor)
        clrBack = ::GetSysColor(COLOR_WINDOW);
    SystemInfo().SetWindowTheme(pTree, CZynGdiPainter::IsLightColor(clrBack) ? u"explorer" : u"DarkMode_Explorer",
                                nullptr);
}

}

CZynTreeCtrl::CZynTreeCtrl() : m_bVisualManagerStyle(SystemInfo().m_bControlsVisualManagerStyle), m_ScrollBars(*this) {}

CZynTreeCtrl::~CZynTreeCtrl() = default;

int CZynTreeCtrl::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CTreeCtrl::OnCreate(lpCreateStruct) == -1)
        return -1;
    if (m_bVisualManagerStyle)
        OnChangeVisualManager();
    if (m_bInplaceToolTips)
        CreateInplaceToolTip();
    return 0;
}

void CZynTreeCtrl::PreSubclassWindow()
{
    CTreeCtrl::PreSubclassWindow();
    if (AfxGetThreadState()->m_pWndInit)
        return; // WM_CREATE is still to come
    m_ScrollBars.ReadStyles();
    if (m_bVisualManagerStyle)
        OnChangeVisualManager();
}

void* CZynTreeCtrl::GetItemDataPtr(HTREEITEM hItem)
{
    return m_hWnd && hItem ? reinterpret_cast<void*>(GetItemData(hItem)) : nullptr;
}

// --- Colours

void CZynTreeCtrl::OnChangeVisualManager()
{
    COLORREF clrBack = NoColor, clrText = NoColor, clrLine = SystemColor;
    if (m_bVisualManagerStyle) {
        clrBack = BackColor(this);
        clrText = TextColor(this);
        clrLine = CZynVisualManager::GetInstance()->GetTreeCtrlLineColor(this);
        UpdateCheckBoxImages();
    }
    SetBkColor(clrBack);
    SetTextColor(clrText);
    SetLineColor(clrLine);
    if (m_bNativeThemeByBrightness && m_bVisualManagerStyle)
        SetNativeTheme(this, clrBack);
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
}

void CZynTreeCtrl::EnableNativeThemeByBrightness(BOOL bEnable)
{
    m_bNativeThemeByBrightness = bEnable;
    if (!m_hWnd)
        return;
    if (bEnable && m_bVisualManagerStyle) {
        OnChangeVisualManager();
        return;
    }
    SystemInfo().SetWindowTheme(this, nullptr, nullptr);
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW);
}

BOOL CZynTreeCtrl::OnCustomDraw(NMHDR* pNMHDR, LRESULT* pResult)
{
    MakeCheckBoxImages();
    *pResult = CDRF_DODEFAULT;
    if (!m_bVisualManagerStyle)
        return TRUE;
    auto& draw = *reinterpret_cast<NMTVCUSTOMDRAW*>(pNMHDR);
    if (draw.nmcd.dwDrawStage == CDDS_PREPAINT)
        *pResult = CDRF_NOTIFYITEMDRAW | CDRF_NOTIFYPOSTPAINT;
    if (draw.nmcd.dwDrawStage != CDDS_ITEMPREPAINT)
        return TRUE;
    BOOL bSelected = FALSE, bFocused = FALSE, bDisabled = !IsWindowEnabled();
    UINT nState = bDisabled ? 0 : GetItemState(HTREEITEM(draw.nmcd.dwItemSpec), TVIS_SELECTED | TVIS_DROPHILITED);
    if (nState) {
        bFocused = ::GetFocus() == m_hWnd || nState & TVIS_DROPHILITED;
        bSelected = bFocused || GetStyle() & TVS_SHOWSELALWAYS;
    }
    if (COLORREF clr = BackColor(this, bSelected, bFocused, bDisabled); clr != NoColor)
        draw.clrTextBk = clr;
    if (COLORREF clr = TextColor(this, bSelected, bFocused, bDisabled); clr != NoColor)
        draw.clrText = clr;
    return TRUE;
}

// --- Check boxes

void CZynTreeCtrl::MakeCheckBoxImages()
{
    if (!m_bVisualManagerStyle || m_bAppStateImages || !(GetStyle() & TVS_CHECKBOXES) || m_CheckImages.GetSafeHandle())
        return;
    CImageList* pSystem = GetImageList(TVSIL_STATE);
    int cx = 0, cy = 0;
    if (!pSystem || !::ImageList_GetIconSize(pSystem->GetSafeHandle(), &cx, &cy))
        return;
    m_CheckImages.Create(cx, cy, ILC_COLOR32, 2, 0);
    SetImageList(&m_CheckImages, TVSIL_STATE);
    UpdateCheckBoxImages();
}

void CZynTreeCtrl::UpdateCheckBoxImages()
{
    HIMAGELIST hOwn = m_CheckImages.GetSafeHandle();
    if (!(GetStyle() & TVS_CHECKBOXES) || !hOwn || HIMAGELIST(SendMessage(TVM_GETIMAGELIST, TVSIL_STATE)) != hOwn)
        return;
    COLORREF clrBack = BackColor(this, FALSE, FALSE, !IsWindowEnabled());
    CArray<int, int> arStates; // the first image is never shown
    for (int nState : {2, 0, 1})
        arStates.Add(nState);
    CZynDpiContextScope dpi(this);
    CZynVisualManager::GetInstance()->RebuildCheckImageList(m_CheckImages, clrBack == NoColor ? SystemColor : clrBack,
                                                            arStates, !IsWindowEnabled());
}

LRESULT CZynTreeCtrl::OnSetImageList(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = Default();
    if (wParam == TVSIL_STATE && HIMAGELIST(lParam) != m_CheckImages.GetSafeHandle())
        m_bAppStateImages = TRUE;
    return result;
}

// --- In-place tooltips

void CZynTreeCtrl::ActivateOwnToolTips(BOOL bActivate)
{
    if (auto hwndTips = HWND(SendMessage(TVM_GETTOOLTIPS)))
        ::SendMessageW(hwndTips, TTM_ACTIVATE, WPARAM(bActivate), 0);
}

BOOL CZynTreeCtrl::CreateInplaceToolTip()
{
    ActivateOwnToolTips(FALSE);
    return m_wndInplaceToolTip.m_hWnd || m_wndInplaceToolTip.Create(this);
}

void CZynTreeCtrl::EnableInplaceToolTips(BOOL bEnable)
{
    m_bInplaceToolTips = bEnable;
    if (!m_hWnd)
        return;
    if (bEnable)
        CreateInplaceToolTip();
    else if (m_wndInplaceToolTip.m_hWnd)
        m_wndInplaceToolTip.DestroyWindow();
}

BOOL CZynTreeCtrl::PreTranslateMessage(MSG* pMsg)
{
    if (m_bInplaceToolTips && (pMsg->message != WM_MOUSEMOVE || CreateInplaceToolTip()))
        m_wndInplaceToolTip.RelayEvent(pMsg, [this](CPoint point) { return ShowInplaceToolTip(point); });
    return CTreeCtrl::PreTranslateMessage(pMsg);
}

BOOL CZynTreeCtrl::ShowInplaceToolTip(CPoint point)
{
    CRect rectClient, rect;
    GetClientRect(rectClient);
    UINT nFlags = 0;
    HTREEITEM hItem = rectClient.PtInRect(point) ? HitTest(point, &nFlags) : nullptr;
    if (!hItem || nFlags != TVHT_ONITEMLABEL || !GetItemRect(hItem, rect, TRUE))
        return FALSE;
    CString strText = GetItemText(hItem);
    if (strText.IsEmpty())
        return FALSE;
    rect.right = std::min(rect.right, rectClient.right);
    ClientToScreen(rect);
    m_wndInplaceToolTip.m_bMultiLine = m_wndInplaceToolTip.m_bCentered = FALSE;
    m_wndInplaceToolTip.m_nMargin = 2;
    m_wndInplaceToolTip.m_bVisualManagerLook = m_bVisualManagerStyle;
    m_wndInplaceToolTip.SetFont(GetFont());
    return m_wndInplaceToolTip.Show(rect, strText);
}

// --- Messages

LRESULT CZynTreeCtrl::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    BOOL bHandled = FALSE;
    LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &bHandled);
    return bHandled ? result : CTreeCtrl::WindowProc(message, wParam, lParam);
}

void CZynTreeCtrl::OnNcPaint()
{
    Default();
    if (m_bVisualManagerStyle)
        PaintControlBorder(this);
}

LRESULT CZynTreeCtrl::OnPrint(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = Default();
    if (m_bVisualManagerStyle)
        PrintControlBorder(this, wParam, lParam);
    return result;
}

void CZynTreeCtrl::OnEnable(BOOL bEnable)
{
    CTreeCtrl::OnEnable(bEnable);
    if (m_bVisualManagerStyle)
        UpdateCheckBoxImages();
}

void CZynTreeCtrl::OnDestroy()
{
    if (m_wndInplaceToolTip.m_hWnd)
        m_wndInplaceToolTip.DestroyWindow();
    CTreeCtrl::OnDestroy();
}

BOOL CZynTreeCtrl::OnMouseWheel(UINT nFlags, short zDelta, CPoint point)
{
    if (m_wndInplaceToolTip.m_hWnd) {
        ActivateOwnToolTips(FALSE);
        m_wndInplaceToolTip.Hide();
    }
    return CTreeCtrl::OnMouseWheel(nFlags, zDelta, point);
}

LRESULT CZynTreeCtrl::OnSetControlVMMode(WPARAM wParam, LPARAM)
{
    m_bVisualManagerStyle = BOOL(wParam);
    OnChangeVisualManager();
    return 0;
}

LRESULT CZynTreeCtrl::OnChangeVisualManagerMessage(WPARAM, LPARAM)
{
    OnChangeVisualManager();
    return 0;
}

// --- Scroll bars

BOOL CZynTreeCtrl::ScrollBars::IsEnabled()
{
    return SystemInfo().m_dwThemedScrollBarKinds & TreeScrollBars && m_tree.m_bVisualManagerStyle;
}

BOOL CZynTreeCtrl::ScrollBars::OnThumbTrack(int nBar, int nPos)
{
    if (nBar == SB_VERT)
        m_tree.SetScrollPos(SB_VERT, nPos);
    return FALSE; // the tree scrolls by the same message
}

BOOL CZynTreeCtrl::ScrollBars::MayChangeScrollInfo(UINT message, WPARAM, LPARAM)
{
    if (message >= UINT(WM_KEYDOWN) && message <= UINT(WM_SYSDEADCHAR))
        return (m_tree.GetExtendedStyle() & TVS_EX_DOUBLEBUFFER) != 0;
    return message == UINT(WM_PAINT) || message == UINT(WM_MOUSEWHEEL);
}

BOOL CZynTreeCtrl::ScrollBars::OnFillScrollBarArea(CDC* pDC, CRect rect, BOOL, COLORREF*)
{
    COLORREF clrBack = m_tree.m_bVisualManagerStyle ? BackColor(&m_tree) : NoColor;
    if (clrBack == NoColor)
        return FALSE;
    pDC->FillSolidRect(rect, clrBack);
    return TRUE;
}

// --- View

IMPLEMENT_DYNCREATE(CZynTreeView, CZynControlView)

BEGIN_MESSAGE_MAP(CZynTreeView, CZynControlView)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynTreeView::OnChangeVisualManager)
END_MESSAGE_MAP()

DWORD CZynTreeView::GetTreeCtrlStyle()
{
    return WS_CHILD | WS_VISIBLE | TVS_HASBUTTONS | TVS_HASLINES | TVS_LINESATROOT | TVS_SHOWSELALWAYS;
}

CWnd* CZynTreeView::CreateControl(UINT nID)
{
    CZynTreeCtrl* pTree = CreateTreeCtrl();
    pTree->m_bVisualManagerStyle = TRUE;
    if (pTree->Create(GetTreeCtrlStyle(), CRect(0, 0, 0, 0), this, nID))
        return pTree;
    delete pTree;
    return nullptr;
}

LRESULT CZynTreeView::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = CZynControlView::OnChangeVisualManager(wParam, lParam);
    if (m_bNativeThemeOnChange && AfxGetSafeHwnd(GetTreeCtrl()))
        SetNativeTheme(GetTreeCtrl(), BackColor(nullptr));
    return result;
}
