#include "controls/ZynListCtrl.h"

#include <algorithm>

#include "controls/ControlBorder.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynGdiPainter.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynListCtrl, CListCtrl)

BEGIN_MESSAGE_MAP(CZynListCtrl, CListCtrl)
ON_WM_CREATE()
ON_WM_ERASEBKGND()
ON_WM_SYSCOLORCHANGE()
ON_WM_SIZE()
ON_WM_NCPAINT()
ON_WM_ENABLE()
ON_WM_DESTROY()
ON_WM_MOUSEWHEEL()
ON_NOTIFY_REFLECT_EX(LVN_COLUMNCLICK, &CZynListCtrl::OnColumnClick)
ON_NOTIFY_REFLECT_EX(NM_CUSTOMDRAW, &CZynListCtrl::OnCustomDraw)
ON_MESSAGE(WM_PRINT, &CZynListCtrl::OnPrint)
ON_MESSAGE(WM_STYLECHANGED, &CZynListCtrl::OnListStyleChanged)
ON_MESSAGE(LVM_SETIMAGELIST, &CZynListCtrl::OnSetImageList)
ON_MESSAGE(LVM_SETVIEW, &CZynListCtrl::OnSetView)
ON_MESSAGE(WM_THEMECHANGED, &CZynListCtrl::OnThemeOrDpiChanged)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynListCtrl::OnThemeOrDpiChanged)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynListCtrl::OnSetControlVMModeMessage)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynListCtrl::OnChangeVisualManagerMessage)
END_MESSAGE_MAP()

namespace
{

constexpr DWORD ListScrollBars = 0x02; // of m_dwThemedScrollBarKinds
constexpr COLORREF NoColor = COLORREF(-1);

CZynVisualManager& Theme()
{
    return *CZynVisualManager::GetInstance();
}

void RedrawAtOnce(CWnd* pWnd, UINT nMore = 0)
{
    pWnd->RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE | nMore);
}

}

CZynListCtrl::CZynListCtrl() : m_bVisualManagerStyle(SystemInfo().m_bControlsVisualManagerStyle), m_ScrollBars(*this) {}

CZynListCtrl::~CZynListCtrl() = default;

// --- Set-up

int CZynListCtrl::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    return CListCtrl::OnCreate(lpCreateStruct) != -1 && InitControl() ? 0 : -1;
}

void CZynListCtrl::PreSubclassWindow()
{
    CListCtrl::PreSubclassWindow();
    if (AfxGetThreadState()->m_pWndInit)
        return; // WM_CREATE is still to come
    m_ScrollBars.ReadStyles();
    InitControl();
}

BOOL CZynListCtrl::InitControl()
{
    InitHeader();
    UpdateSortColumnColor();
    if (m_bInplaceToolTips)
        EnableInplaceToolTipsInternal();
    OnSetControlVMMode(m_bVisualManagerStyle);
    return TRUE;
}

void CZynListCtrl::InitHeader()
{
    if (!m_wndHeader.m_hWnd) {
        HWND hwndHeader = ::GetDlgItem(m_hWnd, 0);
        if (!hwndHeader || !CZynCommonTools::IsWindowClass(CWnd::FromHandle(hwndHeader), WC_HEADERW))
            return;
        m_wndHeader.SubclassWindow(hwndHeader);
    }
    m_wndHeader.SendMessage(ZYLM_ONSETCONTROLVMMODE, WPARAM(m_bVisualManagerStyle));
    RedrawAtOnce(&m_wndHeader);
}

CZynHeaderCtrl& CZynListCtrl::GetHeaderWithInit()
{
    if (!m_wndHeader.m_hWnd && (GetStyle() & LVS_TYPEMASK) == LVS_REPORT)
        InitHeader();
    return m_wndHeader;
}

void CZynListCtrl::OnSetControlVMMode(BOOL bEnable)
{
    m_bVisualManagerStyle = bEnable;
    if (m_wndHeader.m_hWnd)
        m_wndHeader.SendMessage(ZYLM_ONSETCONTROLVMMODE, WPARAM(bEnable));
    SetBkColor(bEnable ? GetListBkColor() : ::GetSysColor(COLOR_WINDOW));
}

void CZynListCtrl::OnChangeVisualManager()
{
    if (!m_bVisualManagerStyle)
        return;
    COLORREF clrBack = GetListBkColor();
    SetBkColor(clrBack);
    UpdateCheckBoxImages();
    if (m_bNativeThemeByBrightness) {
        SystemInfo().SetWindowTheme(this, CZynGdiPainter::IsLightColor(clrBack) ? u"explorer" : u"DarkMode_Explorer",
                                    nullptr);
        RedrawAtOnce(this, RDW_FRAME);
    }
}

int CZynListCtrl::GetViewMode()
{
    if (m_nViewMode != VIEW_UNKNOWN)
        return m_nViewMode;
    m_nViewMode = int(GetView()); // the numbers are the same
    if (m_nViewMode == VIEW_REPORT && !m_wndHeader.m_hWnd)
        InitHeader();
    OnChangeVisualManager();
    return m_nViewMode;
}

void* CZynListCtrl::GetItemDataPtr(int nItem)
{
    return m_hWnd ? reinterpret_cast<void*>(GetItemData(nItem)) : nullptr;
}

void CZynListCtrl::EnableMarkSortedColumn(BOOL bEnable)
{
    m_bMarkSortedColumn = bEnable;
    if (m_hWnd)
        Invalidate();
}

void CZynListCtrl::EnableNativeThemeByBrightness(BOOL bEnable)
{
    m_bNativeThemeByBrightness = bEnable;
    if (m_hWnd)
        OnChangeVisualManager();
}

// --- Colours

COLORREF CZynListCtrl::GetListBkColor()
{
    if (!m_bVisualManagerStyle)
        return GetBkColor();
    LOGBRUSH brush{};
    HBRUSH hBrush = Theme().GetListCtrlBackBrush(this);
    return hBrush && ::GetObjectW(hBrush, sizeof brush, &brush) ? brush.lbColor : NoColor;
}

COLORREF CZynListCtrl::OnGetCellTextColor(int, int)
{
    return m_bVisualManagerStyle ? Theme().GetListCtrlTextColor(this) : GetTextColor();
}

COLORREF CZynListCtrl::GetSortColumnColor()
{
    return m_bVisualManagerStyle ? Theme().GetListCtrlSortColumnColor(this) : m_clrSortedColumn;
}

void CZynListCtrl::UpdateSortColumnColor()
{
    m_clrSortedColumn = CZynGdiPainter::ScaleColorChannels(GetBkColor(), 0.97, 0.97, 0.97);
}

void CZynListCtrl::OnSysColorChange()
{
    if (SystemInfo().m_bIgnoreSysColorChange)
        return;
    CListCtrl::OnSysColorChange();
    UpdateSortColumnColor();
    RedrawAtOnce(this);
}

BOOL CZynListCtrl::OnEraseBkgnd(CDC* pDC)
{
    CRect rect;
    GetClientRect(rect);
    BOOL bResult = TRUE;
    if (!m_bVisualManagerStyle || (m_bSelfErase && IsWindowEnabled()))
        bResult = CListCtrl::OnEraseBkgnd(pDC);
    else
        ::FillRect(pDC->GetSafeHdc(), rect, Theme().GetListCtrlBackBrush(this));
    CRect rectColumn;
    if (m_nSortColumn >= 0 && m_bMarkSortedColumn && m_wndHeader.m_hWnd && GetViewMode() == VIEW_REPORT &&
        m_wndHeader.GetItemRect(m_nSortColumn, rectColumn)) {
        m_wndHeader.MapWindowPoints(this, rectColumn);
        pDC->FillSolidRect(CRect(rectColumn.left, rect.top, rectColumn.right, rect.bottom), GetSortColumnColor());
    }
    return bResult;
}

// --- Custom draw

BOOL CZynListCtrl::OnCustomDraw(NMHDR* pNMHDR, LRESULT* pResult)
{
    auto& draw = *reinterpret_cast<NMLVCUSTOMDRAW*>(pNMHDR);
    MakeCheckBoxImages();
    int nItem = int(draw.nmcd.dwItemSpec);
    *pResult |= CDRF_NOTIFYITEMDRAW;
    switch (draw.nmcd.dwDrawStage) {
    case CDDS_PREPAINT: *pResult = CDRF_NOTIFYITEMDRAW; break;
    case CDDS_ITEMPREPAINT:
        OnPrepareItem(nItem);
        *pResult = GetViewMode() == VIEW_REPORT ? CDRF_NOTIFYSUBITEMDRAW : PrepareCell(draw, FALSE);
        break;
    case CDDS_ITEMPREPAINT | CDDS_SUBITEM: *pResult = PrepareCell(draw, TRUE); break;
    case CDDS_ITEMPOSTPAINT:
        if (IsCustomDrawnImage(nItem)) {
            CDC* pDC = CDC::FromHandle(draw.nmcd.hdc);
            CRect rectIcon;
            pDC->SelectClipRgn(nullptr);
            if (GetItemRect(nItem, rectIcon, LVIR_ICON))
                OnDrawItemImage(pDC, nItem, rectIcon);
        }
        [[fallthrough]];
    case CDDS_ITEMPOSTPAINT | CDDS_SUBITEM:
        if (m_hOldFont)
            ::SelectObject(draw.nmcd.hdc, std::exchange(m_hOldFont, nullptr));
        break;
    }
    return TRUE;
}

DWORD CZynListCtrl::PrepareCell(NMLVCUSTOMDRAW& draw, BOOL bReport)
{
    int nItem = int(draw.nmcd.dwItemSpec), nColumn = bReport ? draw.iSubItem : 0;
    BOOL bOwnImage = !bReport && IsCustomDrawnImage(nItem);
    CRect rectIcon;
    if (bOwnImage && GetItemRect(nItem, rectIcon, LVIR_ICON))
        ::ExcludeClipRect(draw.nmcd.hdc, rectIcon.left, rectIcon.top, rectIcon.right, rectIcon.bottom);
    draw.clrTextBk = OnGetCellBkColor(nItem, nColumn);
    draw.clrText = OnGetCellTextColor(nItem, nColumn);
    if (m_bVisualManagerStyle && m_bHighlightSelection && GetItemState(nItem, LVIS_SELECTED) &&
        (!bReport || nColumn == 0 || GetExtendedStyle() & LVS_EX_FULLROWSELECT)) {
        BOOL bFocused = ::GetFocus() == m_hWnd, bDisabled = !IsWindowEnabled();
        COLORREF clrBack = NoColor, clrText = NoColor;
        if (bFocused || GetStyle() & LVS_SHOWSELALWAYS) {
            clrBack = Theme().GetListCtrlItemBackColor(this, bFocused, bDisabled);
            clrText = Theme().GetListCtrlItemTextColor(this, bFocused, bDisabled);
        }
        if (clrBack != NoColor && clrText != NoColor) {
            draw.clrTextBk = clrBack;
            draw.clrText = clrText;
            draw.nmcd.uItemState &= ~CDIS_SELECTED;
        }
    }
    if (bReport && nColumn == m_nSortColumn && m_bMarkSortedColumn && draw.clrTextBk == GetListBkColor())
        draw.clrTextBk = GetSortColumnColor();
    if (HFONT hFont = OnGetCellFont(nItem, nColumn, draw.nmcd.lItemlParam)) {
        m_hOldFont = ::SelectObject(draw.nmcd.hdc, hFont);
        return CDRF_NEWFONT | CDRF_NOTIFYPOSTPAINT;
    }
    return bOwnImage ? CDRF_NOTIFYPOSTPAINT : CDRF_DODEFAULT;
}

// --- Check boxes

// The system's boxes give way to the theme's, once there are some; those of the application stay.
void CZynListCtrl::MakeCheckBoxImages()
{
    if (!m_bVisualManagerStyle || m_bAppStateImages || !(GetExtendedStyle() & LVS_EX_CHECKBOXES) ||
        m_CheckImages.GetSafeHandle())
        return;
    CImageList* pSystem = GetImageList(LVSIL_STATE);
    int cx = 0, cy = 0;
    if (!pSystem || !::ImageList_GetIconSize(pSystem->GetSafeHandle(), &cx, &cy))
        return;
    m_CheckImages.Create(cx, cy, ILC_COLOR32, 2, 0);
    SetImageList(&m_CheckImages, LVSIL_STATE);
    UpdateCheckBoxImages();
}

void CZynListCtrl::UpdateCheckBoxImages()
{
    HIMAGELIST hOwn = m_CheckImages.GetSafeHandle();
    if (!(GetExtendedStyle() & LVS_EX_CHECKBOXES) || !hOwn ||
        HIMAGELIST(SendMessage(LVM_GETIMAGELIST, LVSIL_STATE)) != hOwn)
        return;
    COLORREF clrBack = GetListBkColor();
    CArray<int, int> arStates;
    arStates.Add(0);
    arStates.Add(1);
    CZynDpiContextScope dpi(this);
    Theme().RebuildCheckImageList(m_CheckImages, clrBack == NoColor ? 0xFF000000 : clrBack, arStates,
                                  !IsWindowEnabled());
}

void CZynListCtrl::DropStaleCheckBoxImages()
{
    HIMAGELIST hOwn = m_CheckImages.GetSafeHandle();
    if (!m_bVisualManagerStyle || m_bAppStateImages || !(GetExtendedStyle() & LVS_EX_CHECKBOXES) || !hOwn ||
        HIMAGELIST(SendMessage(LVM_GETIMAGELIST, LVSIL_STATE)) == hOwn)
        return;
    m_CheckImages.DeleteImageList();
    RedrawWindow();
}

LRESULT CZynListCtrl::OnSetImageList(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = Default();
    if (wParam == LVSIL_STATE && HIMAGELIST(lParam) != m_CheckImages.GetSafeHandle())
        m_bAppStateImages = TRUE;
    return result;
}

LRESULT CZynListCtrl::OnThemeOrDpiChanged(WPARAM, LPARAM)
{
    LRESULT result = Default();
    DropStaleCheckBoxImages();
    return result;
}

// --- Sorting

BOOL CZynListCtrl::OnColumnClick(NMHDR* pNMHDR, LRESULT* pResult)
{
    if (!m_bSortOnHeaderClick)
        return FALSE;
    int nColumn = reinterpret_cast<NMLISTVIEW*>(pNMHDR)->iSubItem;
    CZynHeaderCtrl& header = GetHeaderWithInit();
    BOOL bAdd = ::GetAsyncKeyState(VK_SHIFT) < 0 && header.IsMultipleSort();
    Sort(nColumn, header.GetColumnState(nColumn) != 1, bAdd);
    *pResult = 0;
    return TRUE;
}

void CZynListCtrl::Sort(int iColumn, BOOL bAscending, BOOL bAdd)
{
    CWaitCursor wait;
    GetHeaderWithInit().SetSortColumn(iColumn, bAscending, bAdd);
    m_nSortColumn = iColumn;
    m_bSortAscending = bAscending;
    SendMessage(m_bSortByIndex ? LVM_SORTITEMSEX : LVM_SORTITEMS, WPARAM(this), LPARAM(&CompareProc));
}

int CALLBACK CZynListCtrl::CompareProc(LPARAM lParam1, LPARAM lParam2, LPARAM lParamSort)
{
    auto* pList = reinterpret_cast<CZynListCtrl*>(lParamSort);
    int nOrder = pList->OnCompareItems(lParam1, lParam2, pList->m_nSortColumn);
    return pList->m_bSortAscending ? nOrder : -nOrder;
}

// --- In-place tooltips

void CZynListCtrl::EnableInplaceToolTips(BOOL bEnable)
{
    m_bInplaceToolTips = bEnable;
    if (!m_hWnd)
        return;
    if (bEnable && !m_wndInplaceToolTip.m_hWnd)
        EnableInplaceToolTipsInternal();
    else if (!bEnable && m_wndInplaceToolTip.m_hWnd)
        m_wndInplaceToolTip.DestroyWindow();
}

void CZynListCtrl::EnableInplaceToolTipsInternal()
{
    m_wndInplaceToolTip.Create(this);
    SetExtendedStyle(GetExtendedStyle() & ~(LVS_EX_INFOTIP | LVS_EX_LABELTIP));
}

BOOL CZynListCtrl::PreTranslateMessage(MSG* pMsg)
{
    if (m_bInplaceToolTips)
        m_wndInplaceToolTip.RelayEvent(pMsg, [this](CPoint point) { return ShowInplaceToolTip(point); });
    return CListCtrl::PreTranslateMessage(pMsg);
}

BOOL CZynListCtrl::ShowInplaceToolTip(CPoint point)
{
    if (GetViewMode() == VIEW_TILE || GetExtendedStyle() & (LVS_EX_TRACKSELECT | LVS_EX_HIDELABELS))
        return FALSE;
    CRect rectClient;
    GetClientRect(rectClient);
    CPoint ptScreen = point;
    ClientToScreen(&ptScreen);
    LVHITTESTINFO hit{};
    hit.pt = point;
    if (::WindowFromPoint(ptScreen) == m_wndHeader.m_hWnd || !rectClient.PtInRect(point) || SubItemHitTest(&hit) < 0 ||
        !(hit.flags & LVHT_ONITEMLABEL))
        return FALSE;
    int nMode = GetViewMode();
    CRect rect;
    if (nMode == VIEW_REPORT ? !GetSubItemRect(hit.iItem, hit.iSubItem, LVIR_LABEL, rect)
                             : !GetItemRect(hit.iItem, rect, LVIR_LABEL))
        return FALSE;
    CString strText = GetItemText(hit.iItem, hit.iSubItem);
    if (strText.IsEmpty())
        return FALSE;
    BOOL bLine = nMode == VIEW_REPORT || nMode == VIEW_LIST || GetStyle() & LVS_NOLABELWRAP;
    m_wndInplaceToolTip.m_bMultiLine = m_wndInplaceToolTip.m_bCentered = !bLine;
    m_wndInplaceToolTip.m_nMargin = CZynCommonTools::ScaleByDpi(bLine ? 5 : 2, this);
    m_wndInplaceToolTip.m_bVisualManagerLook = m_bVisualManagerStyle;
    m_wndInplaceToolTip.SetFont(GetFont());
    if (!bLine)
        rect.OffsetRect(-3, 2);
    else if (hit.iSubItem == 0)
        rect.OffsetRect(-4, 0);
    ClientToScreen(rect);
    return m_wndInplaceToolTip.Show(rect, strText);
}

// --- Messages

LRESULT CZynListCtrl::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    BOOL bHandled = FALSE;
    LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &bHandled);
    return bHandled ? result : CListCtrl::WindowProc(message, wParam, lParam);
}

void CZynListCtrl::OnSize(UINT nType, int cx, int cy)
{
    CListCtrl::OnSize(nType, cx, cy);
    if (m_wndHeader.m_hWnd)
        RedrawAtOnce(&m_wndHeader);
}

void CZynListCtrl::OnNcPaint()
{
    Default();
    if (m_bVisualManagerStyle)
        PaintControlBorder(this);
}

LRESULT CZynListCtrl::OnPrint(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = Default();
    if (m_bVisualManagerStyle)
        PrintControlBorder(this, wParam, lParam);
    return result;
}

void CZynListCtrl::OnEnable(BOOL bEnable)
{
    CListCtrl::OnEnable(bEnable);
    if (m_bVisualManagerStyle)
        UpdateCheckBoxImages();
}

void CZynListCtrl::OnDestroy()
{
    if (m_wndInplaceToolTip.m_hWnd)
        m_wndInplaceToolTip.DestroyWindow();
    CListCtrl::OnDestroy();
}

BOOL CZynListCtrl::OnMouseWheel(UINT nFlags, short zDelta, CPoint point)
{
    if (m_wndInplaceToolTip.m_hWnd)
        m_wndInplaceToolTip.Hide();
    return CListCtrl::OnMouseWheel(nFlags, zDelta, point);
}

LRESULT CZynListCtrl::OnListStyleChanged(WPARAM, LPARAM lParam)
{
    auto* pStyles = reinterpret_cast<const STYLESTRUCT*>(lParam);
    if ((pStyles->styleOld ^ pStyles->styleNew) & LVS_TYPEMASK)
        m_nViewMode = VIEW_UNKNOWN;
    Default();
    return 0;
}

LRESULT CZynListCtrl::OnSetView(WPARAM, LPARAM)
{
    m_nViewMode = VIEW_UNKNOWN;
    return Default();
}

LRESULT CZynListCtrl::OnSetControlVMModeMessage(WPARAM wParam, LPARAM)
{
    OnSetControlVMMode(BOOL(wParam));
    return 0;
}

LRESULT CZynListCtrl::OnChangeVisualManagerMessage(WPARAM, LPARAM)
{
    OnChangeVisualManager();
    return 0;
}

// --- Scroll bars

BOOL CZynListCtrl::ScrollBars::IsEnabled()
{
    return SystemInfo().m_dwThemedScrollBarKinds & ListScrollBars && m_list.m_bVisualManagerStyle;
}

BOOL CZynListCtrl::ScrollBars::OnThumbTrack(int nBar, int nPos)
{
    SCROLLINFO info{sizeof(SCROLLINFO), SIF_TRACKPOS, 0, 0, 0, 0, 0};
    m_list.GetScrollInfo(nBar, &info, SIF_TRACKPOS);
    int nDistance = nPos - info.nTrackPos;
    CRect rectItem(0, 0, 0, 0);
    if (!(m_list.GetStyle() & LVS_AUTOARRANGE))
        m_list.GetItemRect(0, rectItem, LVIR_BOUNDS);
    if (nBar == SB_VERT && m_list.GetViewMode() == VIEW_REPORT && !rectItem.IsRectEmpty())
        nDistance *= rectItem.Height();
    else if (nBar == SB_HORZ && m_list.GetViewMode() == VIEW_LIST && !rectItem.IsRectEmpty())
        nDistance *= rectItem.Width();
    m_list.Scroll(nBar == SB_VERT ? CSize(0, nDistance) : CSize(nDistance, 0));
    return FALSE;
}

BOOL CZynListCtrl::ScrollBars::MayChangeScrollInfo(UINT message, WPARAM, LPARAM)
{
    if (message >= UINT(WM_KEYDOWN) && message <= UINT(WM_SYSDEADCHAR))
        return (m_list.GetExtendedStyle() & LVS_EX_DOUBLEBUFFER) != 0;
    return message == UINT(WM_PAINT) || message == UINT(WM_MOUSEWHEEL);
}

BOOL CZynListCtrl::ScrollBars::OnFillScrollBarArea(CDC* pDC, CRect rect, BOOL bHorz, COLORREF*)
{
    ::FillRect(pDC->GetSafeHdc(), rect, Theme().GetListCtrlBackBrush(&m_list));
    CZynHeaderCtrl& header = m_list.m_wndHeader;
    if (!bHorz && m_list.GetViewMode() == VIEW_REPORT && header.m_hWnd && header.IsWindowVisible()) {
        CRect rectHeader;
        header.GetWindowRect(rectHeader);
        CRect rectCorner(rect.left - 4, rect.top, rect.right, rect.top + rectHeader.Height());
        Theme().DrawHeaderItemBorder(&header, pDC, rectCorner, FALSE);
    }
    return TRUE;
}

// --- View

IMPLEMENT_DYNAMIC(CZynListView, CZynControlView)

BEGIN_MESSAGE_MAP(CZynListView, CZynControlView)
ON_UPDATE_COMMAND_UI_RANGE(ID_VIEW_SMALLICON, ID_VIEW_BYNAME, &CZynListView::OnUpdateViewCommand)
ON_COMMAND_RANGE(ID_VIEW_SMALLICON, ID_VIEW_BYNAME, &CZynListView::OnViewCommand)
END_MESSAGE_MAP()

CWnd* CZynListView::CreateControl(UINT nID)
{
    CZynListCtrl* pList = CreateListCtrl();
    pList->m_bVisualManagerStyle = TRUE;
    if (!pList->Create(GetListCtrlStyle(), CRect(0, 0, 0, 0), this, nID)) {
        delete pList;
        return nullptr;
    }
    pList->SetExtendedStyle(LVS_EX_DOUBLEBUFFER | LVS_EX_FULLROWSELECT);
    pList->SetSelfErase();
    pList->SetHighlightSelection();
    return pList;
}

namespace
{

constexpr struct {
    UINT nCommand;
    DWORD dwType;
} viewTypes[] = {{ID_VIEW_SMALLICON, LVS_SMALLICON},
                 {ID_VIEW_LARGEICON, LVS_ICON},
                 {ID_VIEW_LIST, LVS_LIST},
                 {ID_VIEW_DETAILS, LVS_REPORT}};

}

void CZynListView::OnUpdateViewCommand(CCmdUI* pCmdUI)
{
    CZynListCtrl* pList = GetListCtrl();
    if (!m_bViewCommands || !AfxGetSafeHwnd(pList)) {
        pCmdUI->Enable(FALSE);
        return;
    }
    DWORD dwType = pList->GetStyle() & LVS_TYPEMASK;
    pCmdUI->Enable(pCmdUI->m_nID != ID_VIEW_LINEUP || dwType == LVS_ICON || dwType == LVS_SMALLICON);
    for (const auto& view : viewTypes) {
        if (view.nCommand == pCmdUI->m_nID)
            pCmdUI->SetRadio(view.dwType == dwType);
    }
}

void CZynListView::OnViewCommand(UINT nID)
{
    CZynListCtrl* pList = GetListCtrl();
    if (!m_bViewCommands || !AfxGetSafeHwnd(pList))
        return;
    if (nID == ID_VIEW_LINEUP)
        pList->Arrange(LVA_SNAPTOGRID);
    if (nID == ID_VIEW_DETAILS && !pList->GetHeaderCtrl()->m_hWnd)
        pList->InitHeader();
    for (const auto& view : viewTypes) {
        if (view.nCommand == nID && (pList->GetStyle() & LVS_TYPEMASK) != view.dwType)
            pList->ModifyStyle(LVS_TYPEMASK, view.dwType);
    }
}
