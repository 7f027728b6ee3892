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
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynTreeCtrl::OnDpiChanged)
ZYN_CONTROL_LOOK_MESSAGES()
END_MESSAGE_MAP()

namespace
{

constexpr DWORD TreeScrollBars = 0x01; // of m_dwThemedScrollBarKinds

// How the theme is asked: for a selected item or for the tree itself, with the focus or without, disabled or not.
COLORREF BackColor(CWnd* tree, BOOL selected = FALSE, BOOL focused = FALSE, BOOL disabled = FALSE)
{
    return Theme().GetTreeCtrlItemBackColor(tree, HANDLE(INT_PTR(selected)), focused, disabled);
}

COLORREF TextColor(CWnd* tree, BOOL selected = FALSE, BOOL focused = FALSE, BOOL disabled = FALSE)
{
    return Theme().GetTreeCtrlItemTextColor(tree, HANDLE(INT_PTR(selected)), focused, disabled);
}

void SetNativeTheme(CWnd* tree, COLORREF backColor)
{
    if (backColor == NoColor)
        backColor = ::GetSysColor(COLOR_WINDOW);
    SystemInfo().SetWindowTheme(tree, CZynGdiPainter::IsLightColor(backColor) ? u"explorer" : u"DarkMode_Explorer",
                                nullptr);
}

}

CZynTreeCtrl::CZynTreeCtrl() : m_ScrollBars(*this) {}

CZynTreeCtrl::~CZynTreeCtrl() = default;

int CZynTreeCtrl::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CTreeCtrl::OnCreate(createStruct) == -1)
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

void* CZynTreeCtrl::GetItemDataPtr(HTREEITEM item)
{
    return m_hWnd && item ? reinterpret_cast<void*>(GetItemData(item)) : nullptr;
}

// --- Colours

void CZynTreeCtrl::OnChangeVisualManager()
{
    COLORREF backColor = NoColor, textColor = NoColor, lineColor = UnsetColor;
    if (m_bVisualManagerStyle) {
        backColor = BackColor(this);
        textColor = TextColor(this);
        lineColor = Theme().GetTreeCtrlLineColor(this);
        UpdateCheckBoxImages();
    }
    SetBkColor(backColor);
    SetTextColor(textColor);
    SetLineColor(lineColor);
    if (m_bNativeThemeByBrightness && m_bVisualManagerStyle)
        SetNativeTheme(this, backColor);
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
}

void CZynTreeCtrl::EnableNativeThemeByBrightness(BOOL enable)
{
    m_bNativeThemeByBrightness = enable;
    if (!m_hWnd)
        return;
    if (enable && m_bVisualManagerStyle) {
        OnChangeVisualManager();
        return;
    }
    SystemInfo().SetWindowTheme(this, nullptr, nullptr);
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW);
}

BOOL CZynTreeCtrl::OnCustomDraw(NMHDR* nmhdr, LRESULT* result)
{
    MakeCheckBoxImages();
    *result = CDRF_DODEFAULT;
    if (!m_bVisualManagerStyle)
        return TRUE;
    auto& draw = *reinterpret_cast<NMTVCUSTOMDRAW*>(nmhdr);
    if (draw.nmcd.dwDrawStage == CDDS_PREPAINT)
        *result = CDRF_NOTIFYITEMDRAW | CDRF_NOTIFYPOSTPAINT;
    if (draw.nmcd.dwDrawStage != CDDS_ITEMPREPAINT)
        return TRUE;
    BOOL selected = FALSE, focused = FALSE, disabled = !IsWindowEnabled();
    UINT state = disabled ? 0 : GetItemState(HTREEITEM(draw.nmcd.dwItemSpec), TVIS_SELECTED | TVIS_DROPHILITED);
    if (state) {
        focused = ::GetFocus() == m_hWnd || state & TVIS_DROPHILITED;
        selected = focused || GetStyle() & TVS_SHOWSELALWAYS;
    }
    if (COLORREF clr = BackColor(this, selected, focused, disabled); clr != NoColor)
        draw.clrTextBk = clr;
    if (COLORREF clr = TextColor(this, selected, focused, disabled); clr != NoColor)
        draw.clrText = clr;
    return TRUE;
}

// --- Check boxes

void CZynTreeCtrl::MakeCheckBoxImages()
{
    if (!m_bVisualManagerStyle || m_bAppStateImages || !(GetStyle() & TVS_CHECKBOXES) || m_CheckImages.GetSafeHandle())
        return;
    if (!GetImageList(TVSIL_STATE))
        return;
    const int size = CZynCommonTools::ScaleByDpi(16, this); // as the system's
    m_CheckImages.Create(size, size, ILC_COLOR32 | ILC_MIRROR, 2, 0);
    SetImageList(&m_CheckImages, TVSIL_STATE);
    UpdateCheckBoxImages();
}

void CZynTreeCtrl::UpdateCheckBoxImages()
{
    HIMAGELIST own = m_CheckImages.GetSafeHandle();
    if (!(GetStyle() & TVS_CHECKBOXES) || !own || HIMAGELIST(SendMessage(TVM_GETIMAGELIST, TVSIL_STATE)) != own)
        return;
    COLORREF backColor = BackColor(this, FALSE, FALSE, !IsWindowEnabled());
    CArray<int, int> states; // the first image is never shown
    for (int state : {2, 0, 1})
        states.Add(state);
    CZynDpiContextScope dpi(this);
    Theme().RebuildCheckImageList(m_CheckImages, backColor == NoColor ? UnsetColor : backColor, states,
                                  !IsWindowEnabled());
}

LRESULT CZynTreeCtrl::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    if (HIMAGELIST before = m_CheckImages.Detach()) {
        MakeCheckBoxImages();
        if (m_CheckImages.GetSafeHandle())
            ::ImageList_Destroy(before);
        else
            m_CheckImages.Attach(before);
    }
    return result;
}

LRESULT CZynTreeCtrl::OnSetImageList(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = Default();
    if (wParam == TVSIL_STATE && HIMAGELIST(lParam) != m_CheckImages.GetSafeHandle())
        m_bAppStateImages = TRUE;
    return result;
}

// --- In-place tooltips

void CZynTreeCtrl::ActivateOwnToolTips(BOOL activate)
{
    if (auto hwndTips = HWND(SendMessage(TVM_GETTOOLTIPS)))
        ::SendMessageW(hwndTips, TTM_ACTIVATE, WPARAM(activate), 0);
}

BOOL CZynTreeCtrl::CreateInplaceToolTip()
{
    ActivateOwnToolTips(FALSE);
    return m_wndInplaceToolTip.m_hWnd || m_wndInplaceToolTip.Create(this);
}

void CZynTreeCtrl::EnableInplaceToolTips(BOOL enable)
{
    m_bInplaceToolTips = enable;
    if (!m_hWnd)
        return;
    if (enable)
        CreateInplaceToolTip();
    else
        m_wndInplaceToolTip.DestroyWindow();
}

BOOL CZynTreeCtrl::PreTranslateMessage(MSG* msg)
{
    if (m_bInplaceToolTips && (msg->message != WM_MOUSEMOVE || CreateInplaceToolTip()))
        m_wndInplaceToolTip.RelayEvent(msg, [this](CPoint point) { return ShowInplaceToolTip(point); });
    // What is typed in a label isn't for the frame's commands.
    CEdit* label = msg->message == WM_KEYDOWN ? GetEditControl() : nullptr;
    if (label && label->m_hWnd == msg->hwnd && CZynCommonTools::ProcessEditKey(label, UINT(msg->wParam), TRUE))
        return TRUE;
    return CTreeCtrl::PreTranslateMessage(msg);
}

BOOL CZynTreeCtrl::ShowInplaceToolTip(CPoint point)
{
    CRect clientRect, rect;
    GetClientRect(clientRect);
    UINT flags = 0;
    HTREEITEM item = clientRect.PtInRect(point) ? HitTest(point, &flags) : nullptr;
    if (!item || flags != TVHT_ONITEMLABEL || !GetItemRect(item, rect, TRUE))
        return FALSE;
    CString text = GetItemText(item);
    if (text.IsEmpty())
        return FALSE;
    rect.right = std::min(rect.right, clientRect.right);
    ClientToScreen(rect);
    m_wndInplaceToolTip.m_bMultiLine = m_wndInplaceToolTip.m_bCentered = FALSE;
    m_wndInplaceToolTip.m_nMargin = 2;
    m_wndInplaceToolTip.m_bVisualManagerLook = m_bVisualManagerStyle;
    m_wndInplaceToolTip.SetFont(GetFont());
    return m_wndInplaceToolTip.Show(rect, text);
}

// --- Messages

LRESULT CZynTreeCtrl::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == UINT(WM_CTLCOLOREDIT) && m_bVisualManagerStyle) {
        if (HBRUSH ground = ColorDarkLabelField(HDC(wParam), this))
            return LRESULT(ground);
    }
    BOOL handled = FALSE;
    LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &handled);
    return handled ? result : CTreeCtrl::WindowProc(message, wParam, lParam);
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

void CZynTreeCtrl::OnEnable(BOOL enable)
{
    CTreeCtrl::OnEnable(enable);
    if (m_bVisualManagerStyle)
        UpdateCheckBoxImages();
}

void CZynTreeCtrl::OnDestroy()
{
    m_wndInplaceToolTip.DestroyWindow();
    CTreeCtrl::OnDestroy();
    m_CheckImages.DeleteImageList(); // another window may come, and get its own
    m_bAppStateImages = FALSE;
}

BOOL CZynTreeCtrl::OnMouseWheel(UINT flags, short zDelta, CPoint point)
{
    if (m_wndInplaceToolTip.m_hWnd) {
        ActivateOwnToolTips(FALSE);
        m_wndInplaceToolTip.Hide();
    }
    return CTreeCtrl::OnMouseWheel(flags, zDelta, point);
}

void CZynTreeCtrl::OnLookChanged(LookChange change)
{
    if (change == StyleChanged || change == ThemeChanged)
        OnChangeVisualManager();
}

// --- Scroll bars

BOOL CZynTreeCtrl::ScrollBars::IsEnabled()
{
    return SystemInfo().m_dwThemedScrollBarKinds & TreeScrollBars && m_tree.m_bVisualManagerStyle;
}

BOOL CZynTreeCtrl::ScrollBars::OnThumbTrack(int bar, int pos)
{
    if (bar == SB_VERT)
        m_tree.SetScrollPos(SB_VERT, pos);
    return FALSE; // the tree scrolls by the same message
}

BOOL CZynTreeCtrl::ScrollBars::MayChangeScrollInfo(UINT message, WPARAM, LPARAM)
{
    if (message >= UINT(WM_KEYDOWN) && message <= UINT(WM_SYSDEADCHAR))
        return (m_tree.GetExtendedStyle() & TVS_EX_DOUBLEBUFFER) != 0;
    return message == UINT(WM_PAINT) || message == UINT(WM_MOUSEWHEEL) || message == UINT(WM_MOUSEHWHEEL);
}

BOOL CZynTreeCtrl::ScrollBars::OnFillScrollBarArea(CDC* dc, CRect rect, BOOL, COLORREF*)
{
    COLORREF backColor = m_tree.m_bVisualManagerStyle ? BackColor(&m_tree) : NoColor;
    if (backColor == NoColor)
        return FALSE;
    dc->FillSolidRect(rect, backColor);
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

CWnd* CZynTreeView::CreateControl(UINT id)
{
    CZynTreeCtrl* tree = CreateTreeCtrl();
    tree->m_bVisualManagerStyle = TRUE;
    if (tree->Create(GetTreeCtrlStyle(), CRect(0, 0, 0, 0), this, id))
        return tree;
    delete tree;
    return nullptr;
}

CZynTreeView::PrintedRows CZynTreeView::GetPrintedRows()
{
    CZynTreeCtrl* tree = GetTreeCtrl();
    if (!AfxGetSafeHwnd(tree))
        return {};
    PrintedRows rows{0, tree->GetItemHeight(), 0, 0};
    const HTREEITEM top = tree->GetFirstVisibleItem();
    for (HTREEITEM item = tree->GetRootItem(); item; item = tree->GetNextVisibleItem(item), ++rows.count)
        if (item == top)
            rows.top = rows.count;
    return rows;
}

void CZynTreeView::ShowFromRow(int row)
{
    HTREEITEM item = GetTreeCtrl()->GetRootItem();
    for (; item && row > 0; --row)
        item = GetTreeCtrl()->GetNextVisibleItem(item);
    GetTreeCtrl()->Select(item, TVGN_FIRSTVISIBLE);
}

LRESULT CZynTreeView::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = CZynControlView::OnChangeVisualManager(wParam, lParam);
    if (m_bNativeThemeOnChange && AfxGetSafeHwnd(GetTreeCtrl()))
        SetNativeTheme(GetTreeCtrl(), BackColor(nullptr));
    return result;
}
