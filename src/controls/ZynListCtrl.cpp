/*
 * Gives the system's list view the theme's colours, check boxes, header, border and scroll bars,
 * and wraps it in a view. Creating a window and attaching to an existing one lead to the same
 * set-up. Custom draw then sets colours and font cell by cell. The view mode and the check box
 * images are fetched when first needed and given up when the style, theme or window changes.
 * Sorting goes from a header click through the stored column and direction to a comparison
 * callback. The view turns menu commands into list styles and supplies row measures for printing.
 */
#include "controls/ZynListCtrl.h"

#include <algorithm>

#include "controls/ControlBorder.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynWindowGuard.h"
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
ZYN_CONTROL_LOOK_MESSAGES()
END_MESSAGE_MAP()

namespace
{

constexpr DWORD ListScrollBars = 0x02; // of m_dwThemedScrollBarKinds

// Paints before it returns instead of waiting for the next paint message.
void RedrawAtOnce(CWnd* window, UINT more = 0)
{
    window->RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE | more);
}

}

CZynListCtrl::CZynListCtrl() : m_ScrollBars(*this) {}

CZynListCtrl::~CZynListCtrl() = default;

// --- Set-up

int CZynListCtrl::OnCreate(LPCREATESTRUCT createStruct)
{
    // The base class goes first, because the set-up needs the finished window and its header.
    return CListCtrl::OnCreate(createStruct) != -1 && InitControl() ? 0 : -1;
}

void CZynListCtrl::PreSubclassWindow()
{
    CListCtrl::PreSubclassWindow();
    // During MFC's own creation this runs before WM_CREATE, and OnCreate does the set-up. Without
    // the check it would run twice, the first time on an unfinished window.
    if (AfxGetThreadState()->m_pWndInit)
        return; // WM_CREATE is still to come
    // An existing window already has its styles, so they are read here.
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
    // May be called repeatedly: it attaches once and then just passes on the look. Without a
    // header, as outside report view, it returns and a later call tries again.
    if (!m_wndHeader.m_hWnd) {
        // The header is the list's child with ID 0. The class is checked before anything is
        // attached.
        HWND hwndHeader = ::GetDlgItem(m_hWnd, 0);
        if (!hwndHeader || !CZynCommonTools::IsWindowClass(CWnd::FromHandle(hwndHeader), WC_HEADERW))
            return;
        m_wndHeader.SubclassWindow(hwndHeader);
        m_wndHeader.SetFont(GetFont(), FALSE); // as whenever the list gets another
    }
    m_wndHeader.SendMessage(ZYLM_ONSETCONTROLVMMODE, WPARAM(m_bVisualManagerStyle));
    RedrawAtOnce(&m_wndHeader);
}

// Outside report view the result may be an object without a window, so look at m_hWnd before using
// it as one.
CZynHeaderCtrl& CZynListCtrl::GetHeaderWithInit()
{
    if (!m_wndHeader.m_hWnd && (GetStyle() & LVS_TYPEMASK) == LVS_REPORT)
        InitHeader();
    return m_wndHeader;
}

void CZynListCtrl::OnSetControlVMMode(BOOL enable)
{
    m_bVisualManagerStyle = enable;
    if (m_wndHeader.m_hWnd)
        m_wndHeader.SendMessage(ZYLM_ONSETCONTROLVMMODE, WPARAM(enable));
    // The list keeps a background colour of its own for what the system paints, so it has to
    // follow the look.
    SetBkColor(enable ? GetListBkColor() : ::GetSysColor(COLOR_WINDOW));
}

void CZynListCtrl::OnChangeVisualManager()
{
    if (!m_bVisualManagerStyle)
        return;
    COLORREF backColor = GetListBkColor();
    SetBkColor(backColor);
    UpdateCheckBoxImages();
    // The parts the system draws can't take the theme's colours. They get its light or dark
    // variant, whichever suits the background, and the frame is redrawn with them.
    if (m_bNativeThemeByBrightness) {
        SystemInfo().SetWindowTheme(this, CZynGdiPainter::IsLightColor(backColor) ? u"explorer" : u"DarkMode_Explorer",
                                    nullptr);
        RedrawAtOnce(this, RDW_FRAME);
    }
}

int CZynListCtrl::GetViewMode()
{
    // Custom draw asks for the mode with each item, so it is kept until a change of style or view
    // resets it to VIEW_UNKNOWN.
    if (m_nViewMode != VIEW_UNKNOWN)
        return m_nViewMode;
    m_nViewMode = int(GetView()); // the numbers are the same
    // A change to report view may just have brought a header, which is attached here.
    if (m_nViewMode == VIEW_REPORT && !m_wndHeader.m_hWnd)
        InitHeader();
    OnChangeVisualManager();
    return m_nViewMode;
}

void* CZynListCtrl::GetItemDataPtr(int item)
{
    return m_hWnd ? reinterpret_cast<void*>(GetItemData(item)) : nullptr;
}

void CZynListCtrl::EnableMarkSortedColumn(BOOL enable)
{
    m_bMarkSortedColumn = enable;
    if (m_hWnd)
        Invalidate();
}

void CZynListCtrl::EnableNativeThemeByBrightness(BOOL enable)
{
    m_bNativeThemeByBrightness = enable;
    if (m_hWnd)
        OnChangeVisualManager();
}

// --- Colours

COLORREF CZynListCtrl::GetListBkColor()
{
    // Without the theme the list's own colour counts. With it the colour is read back from the
    // theme's brush, and NoColor means there was none to read.
    if (!m_bVisualManagerStyle)
        return GetBkColor();
    LOGBRUSH brush{};
    HBRUSH brushHandle = Theme().GetListCtrlBackBrush(this);
    return brushHandle && ::GetObjectW(brushHandle, sizeof brush, &brush) ? brush.lbColor : NoColor;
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
    // Slightly darker than the background: a channel of 255 becomes about 247. Used without the
    // theme, so it has to be worked out again when the system colours change.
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

BOOL CZynListCtrl::OnEraseBkgnd(CDC* dc)
{
    CRect rect;
    GetClientRect(rect);
    BOOL result = TRUE;
    // The system erases a list without the theme, or one set to erase itself while it is enabled.
    // A disabled list in the theme's look gets the brush.
    if (!m_bVisualManagerStyle || (m_bSelfErase && IsWindowEnabled()))
        result = CListCtrl::OnEraseBkgnd(dc);
    else
        ::FillRect(dc->GetSafeHdc(), rect, Theme().GetListCtrlBackBrush(this));
    CRect columnRect;
    // Fills the sorted column down to the bottom of the window, so that its colour goes on below
    // the last item. PrepareCell gives the cells the same colour.
    if (m_nSortColumn >= 0 && m_bMarkSortedColumn && m_wndHeader.m_hWnd && GetViewMode() == VIEW_REPORT &&
        m_wndHeader.GetItemRect(m_nSortColumn, columnRect)) {
        // The header moves sideways with the contents, so mapping from it takes the scroll
        // position into account.
        m_wndHeader.MapWindowPoints(this, columnRect);
        dc->FillSolidRect(CRect(columnRect.left, rect.top, columnRect.right, rect.bottom), GetSortColumnColor());
    }
    return result;
}

// --- Custom draw

BOOL CZynListCtrl::OnCustomDraw(NMHDR* nmhdr, LRESULT* result)
{
    auto& draw = *reinterpret_cast<NMLVCUSTOMDRAW*>(nmhdr);
    // A derived class may destroy the window in OnPrepareItem; the guard tells before the list is
    // used again.
    const CZynWindowGuard guard(this);
    // Done at each stage but cheap once the images exist. Drawing is a point at which the system
    // has its own boxes ready.
    MakeCheckBoxImages();
    int item = int(draw.nmcd.dwItemSpec);
    *result |= CDRF_NOTIFYITEMDRAW;
    switch (draw.nmcd.dwDrawStage) {
    case CDDS_PREPAINT: *result = CDRF_NOTIFYITEMDRAW; break;
    // In report view the system is asked to report each cell. In the other views the item is
    // prepared here as a single cell.
    case CDDS_ITEMPREPAINT:
        OnPrepareItem(item);
        if (!guard.IsAlive())
            break;
        *result = GetViewMode() == VIEW_REPORT ? CDRF_NOTIFYSUBITEMDRAW : PrepareCell(draw, FALSE);
        break;
    case CDDS_ITEMPREPAINT | CDDS_SUBITEM: *result = PrepareCell(draw, TRUE); break;
    case CDDS_ITEMPOSTPAINT:
        if (IsCustomDrawnImage(item)) {
            CDC* dc = CDC::FromHandle(draw.nmcd.hdc);
            CRect iconRect;
            // PrepareCell has cut the icon's area out of the clip region, and nothing could be
            // drawn there without lifting that.
            dc->SelectClipRgn(nullptr);
            if (GetItemRect(item, iconRect, LVIR_ICON))
                OnDrawItemImage(dc, item, iconRect);
        }
        // The font has to go back here too, as outside report view the item itself was given it.
        [[fallthrough]];
    case CDDS_ITEMPOSTPAINT | CDDS_SUBITEM:
        if (m_hOldFont)
            ::SelectObject(draw.nmcd.hdc, std::exchange(m_hOldFont, nullptr));
        break;
    }
    return TRUE;
}

DWORD CZynListCtrl::PrepareCell(NMLVCUSTOMDRAW& draw, BOOL report)
{
    int item = int(draw.nmcd.dwItemSpec), column = report ? draw.iSubItem : 0;
    BOOL ownImage = !report && IsCustomDrawnImage(item);
    CRect iconRect;
    // Keeps the system from painting its image where OnDrawItemImage will paint afterwards.
    if (ownImage && GetItemRect(item, iconRect, LVIR_ICON))
        ::ExcludeClipRect(draw.nmcd.hdc, iconRect.left, iconRect.top, iconRect.right, iconRect.bottom);
    draw.clrTextBk = OnGetCellBkColor(item, column);
    draw.clrText = OnGetCellTextColor(item, column);
    // Asks the base class by name: if its colour equals the cell's, no derived class has chosen
    // one and grey may replace it. A different colour stays even in a disabled list.
    if (!IsWindowEnabled() && draw.clrText == CZynListCtrl::OnGetCellTextColor(item, column)) // none of its own
        draw.clrText = SystemInfo().m_clrGrayText;
    // Without full row selection only the first column shows it in report view.
    if (m_bVisualManagerStyle && m_bHighlightSelection && GetItemState(item, LVIS_SELECTED) &&
        (!report || column == 0 || GetExtendedStyle() & LVS_EX_FULLROWSELECT)) {
        BOOL focused = ::GetFocus() == m_hWnd, disabled = !IsWindowEnabled();
        COLORREF backColor = NoColor, textColor = NoColor;
        // A list without focus colours its selection only if it has the style to go on showing it.
        if (focused || GetStyle() & LVS_SHOWSELALWAYS) {
            backColor = Theme().GetListCtrlItemBackColor(this, focused, disabled);
            textColor = Theme().GetListCtrlItemTextColor(this, focused, disabled);
        }
        if (backColor != NoColor && textColor != NoColor) {
            draw.clrTextBk = backColor;
            draw.clrText = textColor;
            // While this bit is set, the system paints its own selection colours over those given
            // here. If the theme lacks one of the two colours, the bit stays and the system's
            // selection is shown.
            draw.nmcd.uItemState &= ~CDIS_SELECTED;
        }
    }
    // Just cells that still have the list's background are marked, so a selection or a colour of
    // the cell's own wins.
    if (report && column == m_nSortColumn && m_bMarkSortedColumn && draw.clrTextBk == GetListBkColor())
        draw.clrTextBk = GetSortColumnColor();
    // The former font is kept until the post-paint stage, which is asked for here. Without that
    // stage the DC would keep this font for the next cells.
    if (HFONT font = OnGetCellFont(item, column, draw.nmcd.lItemlParam)) {
        m_hOldFont = ::SelectObject(draw.nmcd.hdc, font);
        return CDRF_NEWFONT | CDRF_NOTIFYPOSTPAINT;
    }
    return ownImage ? CDRF_NOTIFYPOSTPAINT : CDRF_DODEFAULT;
}

// --- Check boxes

// The system's boxes give way to the theme's, once there are some; those of the application stay.
void CZynListCtrl::MakeCheckBoxImages()
{
    if (!m_bVisualManagerStyle || m_bAppStateImages || !(GetExtendedStyle() & LVS_EX_CHECKBOXES) ||
        m_CheckImages.GetSafeHandle())
        return;
    if (!GetImageList(LVSIL_STATE))
        return;
    const int size = CZynCommonTools::ScaleByDpi(16, this); // as the system's
    m_CheckImages.Create(size, size, ILC_COLOR32 | ILC_MIRROR, 2, 0);
    // This message passes through OnSetImageList, which compares handles. The images therefore
    // have to be in m_CheckImages already, or they would be taken for the application's.
    SetImageList(&m_CheckImages, LVSIL_STATE);
    UpdateCheckBoxImages();
}

void CZynListCtrl::UpdateCheckBoxImages()
{
    HIMAGELIST own = m_CheckImages.GetSafeHandle();
    // Once another list has taken their place, there is no use in redrawing our images.
    if (!(GetExtendedStyle() & LVS_EX_CHECKBOXES) || !own ||
        HIMAGELIST(SendMessage(LVM_GETIMAGELIST, LVSIL_STATE)) != own)
        return;
    COLORREF backColor = GetListBkColor();
    CArray<int, int> states;
    // Unchecked comes first and checked second, the order in which the list view counts its state
    // images.
    states.Add(0);
    states.Add(1);
    CZynDpiContextScope dpi(this);
    Theme().RebuildCheckImageList(m_CheckImages, backColor == NoColor ? UnsetColor : backColor, states,
                                  !IsWindowEnabled());
}

// If something other than the application has replaced our images, they are deleted. The redraw
// leads through custom draw to MakeCheckBoxImages, which makes new ones.
void CZynListCtrl::DropStaleCheckBoxImages()
{
    HIMAGELIST own = m_CheckImages.GetSafeHandle();
    if (!m_bVisualManagerStyle || m_bAppStateImages || !(GetExtendedStyle() & LVS_EX_CHECKBOXES) || !own ||
        HIMAGELIST(SendMessage(LVM_GETIMAGELIST, LVSIL_STATE)) == own)
        return;
    m_CheckImages.DeleteImageList();
    RedrawWindow();
}

LRESULT CZynListCtrl::OnSetImageList(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = Default();
    // From here on the application's images are left alone, until the window is destroyed.
    if (wParam == LVSIL_STATE && HIMAGELIST(lParam) != m_CheckImages.GetSafeHandle())
        m_bAppStateImages = TRUE;
    return result;
}

LRESULT CZynListCtrl::OnThemeOrDpiChanged(WPARAM, LPARAM)
{
    LRESULT result = Default();
    DropStaleCheckBoxImages();
    // Detaching makes MakeCheckBoxImages see no images and build new ones. The old ones are
    // destroyed only after the list has been given others; if none were made they are still in use
    // and are attached again.
    if (HIMAGELIST before = m_CheckImages.Detach()) { // they may have another size now
        MakeCheckBoxImages();
        if (m_CheckImages.GetSafeHandle())
            ::ImageList_Destroy(before);
        else
            m_CheckImages.Attach(before);
    }
    return result;
}

// --- Sorting

BOOL CZynListCtrl::OnColumnClick(NMHDR* nmhdr, LRESULT* result)
{
    // FALSE passes the click on to the parent, which may sort in its own way.
    if (!m_bSortOnHeaderClick)
        return FALSE;
    int column = reinterpret_cast<NMLISTVIEW*>(nmhdr)->iSubItem;
    CZynHeaderCtrl& header = GetHeaderWithInit();
    BOOL add = ::GetAsyncKeyState(VK_SHIFT) < 0 && header.IsMultipleSort();
    // State 1 turns the column to descending, any other state to ascending, so repeated clicks
    // alternate. Shift adds the column to those already sorted if the header allows several.
    Sort(column, header.GetColumnState(column) != 1, add);
    *result = 0;
    return TRUE;
}

void CZynListCtrl::Sort(int column, BOOL ascending, BOOL add)
{
    CWaitCursor wait;
    GetHeaderWithInit().SetSortColumn(column, ascending, add);
    // Column and direction have to be stored before the message, because CompareProc reads them
    // while the system sorts.
    m_nSortColumn = column;
    m_bSortAscending = ascending;
    // Both messages use the same callback, but its parameters differ: item indexes with the first,
    // the items' data with the second. OnCompareItems has to expect the kind that m_bSortByIndex
    // selects.
    SendMessage(m_bSortByIndex ? LVM_SORTITEMSEX : LVM_SORTITEMS, WPARAM(this), LPARAM(&CompareProc));
    if (m_bMarkSortedColumn) // also where no item has moved
        Invalidate();
}

int CALLBACK CZynListCtrl::CompareProc(LPARAM param1, LPARAM param2, LPARAM paramSort)
{
    auto* list = reinterpret_cast<CZynListCtrl*>(paramSort);
    int order = list->OnCompareItems(param1, param2, list->m_nSortColumn);
    // OnCompareItems compares as for ascending order, and descending just turns the sign: 1
    // becomes -1, and equal items stay equal.
    return list->m_bSortAscending ? order : -order;
}

// --- In-place tooltips

void CZynListCtrl::EnableInplaceToolTips(BOOL enable)
{
    // The wish is kept even without a window; InitControl then acts on it.
    m_bInplaceToolTips = enable;
    if (!m_hWnd)
        return;
    if (enable && !m_wndInplaceToolTip.m_hWnd)
        EnableInplaceToolTipsInternal();
    else if (!enable)
        m_wndInplaceToolTip.DestroyWindow();
}

void CZynListCtrl::EnableInplaceToolTipsInternal()
{
    m_wndInplaceToolTip.Create(this);
    // The system's own tips are switched off, or two would appear for the same label.
    SetExtendedStyle(GetExtendedStyle() & ~(LVS_EX_INFOTIP | LVS_EX_LABELTIP));
}

BOOL CZynListCtrl::PreTranslateMessage(MSG* msg)
{
    if (m_bInplaceToolTips)
        m_wndInplaceToolTip.RelayEvent(msg, [this](CPoint point) { return ShowInplaceToolTip(point); });
    // What is typed in a label isn't for the frame's commands.
    CEdit* label = msg->message == WM_KEYDOWN ? GetEditControl() : nullptr;
    if (label && label->m_hWnd == msg->hwnd && CZynCommonTools::ProcessEditKey(label, UINT(msg->wParam), TRUE))
        return TRUE;
    return CListCtrl::PreTranslateMessage(msg);
}

BOOL CZynListCtrl::ShowInplaceToolTip(CPoint point)
{
    if (GetViewMode() == VIEW_TILE || GetExtendedStyle() & (LVS_EX_TRACKSELECT | LVS_EX_HIDELABELS))
        return FALSE;
    CRect clientRect;
    GetClientRect(clientRect);
    CPoint screenPoint = point;
    ClientToScreen(&screenPoint);
    LVHITTESTINFO hit{};
    hit.pt = point;
    // The header is a child lying over the client area, so a point on it would otherwise count for
    // an item beneath.
    if (::WindowFromPoint(screenPoint) == m_wndHeader.m_hWnd || !clientRect.PtInRect(point) ||
        SubItemHitTest(&hit) < 0 || !(hit.flags & LVHT_ONITEMLABEL))
        return FALSE;
    int mode = GetViewMode();
    CRect rect;
    if (mode == VIEW_REPORT ? !GetSubItemRect(hit.iItem, hit.iSubItem, LVIR_LABEL, rect)
                            : !GetItemRect(hit.iItem, rect, LVIR_LABEL))
        return FALSE;
    CString text = GetItemText(hit.iItem, hit.iSubItem);
    if (text.IsEmpty())
        return FALSE;
    // Labels below large icons wrap, so their tip has several centred lines. In the other cases
    // one line lies over the label.
    BOOL line = mode == VIEW_REPORT || mode == VIEW_LIST || GetStyle() & LVS_NOLABELWRAP;
    m_wndInplaceToolTip.m_bMultiLine = m_wndInplaceToolTip.m_bCentered = !line;
    m_wndInplaceToolTip.m_nMargin = CZynCommonTools::ScaleByDpi(line ? 5 : 2, this);
    m_wndInplaceToolTip.m_bVisualManagerLook = m_bVisualManagerStyle;
    m_wndInplaceToolTip.SetFont(GetFont());
    if (!line)
        rect.OffsetRect(-3, 2);
    else if (hit.iSubItem == 0)
        rect.OffsetRect(-4, 0);
    ClientToScreen(rect);
    return m_wndInplaceToolTip.Show(rect, text);
}

// --- Messages

LRESULT CZynListCtrl::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == UINT(WM_CTLCOLOREDIT) && m_bVisualManagerStyle) {
        if (HBRUSH ground = ColorDarkLabelField(HDC(wParam), this))
            return LRESULT(ground);
    }
    BOOL handled = FALSE;
    // The scroll bars see each message first, and what they handle doesn't reach the list.
    LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &handled);
    return handled ? result : CListCtrl::WindowProc(message, wParam, lParam);
}

void CZynListCtrl::OnSize(UINT type, int cx, int cy)
{
    CListCtrl::OnSize(type, cx, cy);
    if (m_wndHeader.m_hWnd)
        RedrawAtOnce(&m_wndHeader);
}

void CZynListCtrl::OnNcPaint()
{
    // The system draws the non-client area first; the theme's border then goes over it.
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

void CZynListCtrl::OnEnable(BOOL enable)
{
    CListCtrl::OnEnable(enable);
    // The box images are made for either the enabled or the disabled look, so they have to be
    // drawn anew.
    if (m_bVisualManagerStyle)
        UpdateCheckBoxImages();
}

void CZynListCtrl::OnDestroy()
{
    m_wndInplaceToolTip.DestroyWindow();
    CListCtrl::OnDestroy();
    m_CheckImages.DeleteImageList(); // another window may come, and get its own
    m_bAppStateImages = FALSE;
    // The object may be attached to another window, where the old column would mean nothing.
    m_nSortColumn = -1;
}

BOOL CZynListCtrl::OnMouseWheel(UINT flags, short zDelta, CPoint point)
{
    // The label would scroll away from under its tip.
    m_wndInplaceToolTip.Hide();
    return CListCtrl::OnMouseWheel(flags, zDelta, point);
}

LRESULT CZynListCtrl::OnListStyleChanged(WPARAM, LPARAM lParam)
{
    auto* styles = reinterpret_cast<const STYLESTRUCT*>(lParam);
    // The XOR leaves the bits that have changed, and the mask keeps those of the view type. Other
    // style changes keep the stored mode.
    if ((styles->styleOld ^ styles->styleNew) & LVS_TYPEMASK)
        m_nViewMode = VIEW_UNKNOWN;
    Default();
    return 0;
}

LRESULT CZynListCtrl::OnSetView(WPARAM, LPARAM)
{
    // Tiles have the same style bits as large icons, so OnListStyleChanged wouldn't notice a
    // change between them.
    m_nViewMode = VIEW_UNKNOWN;
    return Default();
}

void CZynListCtrl::OnLookChanged(LookChange change)
{
    if (change == StyleChanged)
        OnSetControlVMMode(m_bVisualManagerStyle);
    if (change == ThemeChanged) {
        OnChangeVisualManager();
        if (m_wndHeader.m_hWnd)
            m_wndHeader.Invalidate();
    }
}

// --- Scroll bars

BOOL CZynListCtrl::ScrollBars::IsEnabled()
{
    return SystemInfo().m_dwThemedScrollBarKinds & ListScrollBars && m_list.m_bVisualManagerStyle;
}

BOOL CZynListCtrl::ScrollBars::OnThumbTrack(int bar, int pos)
{
    SCROLLINFO info{sizeof(SCROLLINFO), SIF_TRACKPOS, 0, 0, 0, 0, 0};
    m_list.GetScrollInfo(bar, &info, SIF_TRACKPOS);
    // The distance is in the bar's units, while Scroll wants pixels. In report view the vertical
    // bar counts rows: from 10 to 14 with rows of 20 makes 80 pixels. In list view the horizontal
    // bar counts columns. In all other cases it is left as it is.
    int distance = pos - info.nTrackPos;
    CRect itemRect(0, 0, 0, 0);
    // With automatic arrangement the rectangle stays empty, and the distance isn't multiplied.
    if (!(m_list.GetStyle() & LVS_AUTOARRANGE))
        m_list.GetItemRect(0, itemRect, LVIR_BOUNDS);
    if (bar == SB_VERT && m_list.GetViewMode() == VIEW_REPORT && !itemRect.IsRectEmpty())
        distance *= itemRect.Height();
    else if (bar == SB_HORZ && m_list.GetViewMode() == VIEW_LIST && !itemRect.IsRectEmpty())
        distance *= itemRect.Width();
    m_list.Scroll(bar == SB_VERT ? CSize(0, distance) : CSize(distance, 0));
    return FALSE;
}

BOOL CZynListCtrl::ScrollBars::MayChangeScrollInfo(UINT message, WPARAM, LPARAM)
{
    // The range covers key and character messages, which count just for a list that is double
    // buffered.
    if (message >= UINT(WM_KEYDOWN) && message <= UINT(WM_SYSDEADCHAR))
        return (m_list.GetExtendedStyle() & LVS_EX_DOUBLEBUFFER) != 0;
    return message == UINT(WM_PAINT) || message == UINT(WM_MOUSEWHEEL) || message == UINT(WM_MOUSEHWHEEL);
}

BOOL CZynListCtrl::ScrollBars::OnFillScrollBarArea(CDC* dc, CRect rect, BOOL horz, COLORREF*)
{
    ::FillRect(dc->GetSafeHdc(), rect, Theme().GetListCtrlBackBrush(&m_list));
    CZynHeaderCtrl& header = m_list.m_wndHeader;
    // The vertical bar starts beside the header, so the strip above it is drawn as a continuation
    // of the titles.
    if (!horz && m_list.GetViewMode() == VIEW_REPORT && header.m_hWnd && header.IsWindowVisible()) {
        CRect headerRect;
        header.GetWindowRect(headerRect);
        CRect cornerRect(rect.left - 4, rect.top, rect.right, rect.top + headerRect.Height());
        Theme().DrawHeaderItemBorder(&header, dc, cornerRect, FALSE);
    }
    return TRUE;
}

// --- View

IMPLEMENT_DYNAMIC(CZynListView, CZynControlView)

BEGIN_MESSAGE_MAP(CZynListView, CZynControlView)
ON_UPDATE_COMMAND_UI_RANGE(ID_VIEW_SMALLICON, ID_VIEW_BYNAME, &CZynListView::OnUpdateViewCommand)
ON_COMMAND_RANGE(ID_VIEW_SMALLICON, ID_VIEW_BYNAME, &CZynListView::OnViewCommand)
END_MESSAGE_MAP()

CWnd* CZynListView::CreateControl(UINT id)
{
    CZynListCtrl* list = CreateListCtrl();
    // Set before Create, because the set-up in OnCreate already asks for it.
    list->m_bVisualManagerStyle = TRUE;
    if (!list->Create(GetListCtrlStyle(), CRect(0, 0, 0, 0), this, id)) {
        delete list;
        return nullptr;
    }
    list->SetExtendedStyle(LVS_EX_DOUBLEBUFFER | LVS_EX_FULLROWSELECT);
    list->SetSelfErase();
    list->SetHighlightSelection();
    return list;
}

namespace
{

// Shared by the menu's state and by the command itself. Commands without an entry, such as
// ID_VIEW_LINEUP, change no style.
constexpr struct {
    UINT command;
    DWORD type;
} viewTypes[] = {{ID_VIEW_SMALLICON, LVS_SMALLICON},
                 {ID_VIEW_LARGEICON, LVS_ICON},
                 {ID_VIEW_LIST, LVS_LIST},
                 {ID_VIEW_DETAILS, LVS_REPORT}};

}

// Everything is 0 unless a list in report view has at least one row. The first row's height stands
// for all, and a hidden header counts as 0.
CZynListView::PrintedRows CZynListView::GetPrintedRows()
{
    CZynListCtrl* list = GetListCtrl();
    CRect row, titles(0, 0, 0, 0);
    if (!AfxGetSafeHwnd(list) || (list->GetStyle() & LVS_TYPEMASK) != LVS_REPORT ||
        !list->GetItemRect(0, row, LVIR_BOUNDS))
        return {};
    if (CHeaderCtrl* header = list->GetHeaderCtrl(); AfxGetSafeHwnd(header) && (header->GetStyle() & WS_VISIBLE))
        header->GetClientRect(titles);
    return {list->GetItemCount(), row.Height(), titles.Height(), list->GetTopIndex()};
}

void CZynListView::ShowFromRow(int row)
{
    CRect rect;
    GetListCtrl()->GetItemRect(row, rect, LVIR_BOUNDS);
    // Brings the row right below the titles: with its top at 300 and titles of 24 the list scrolls
    // by 276 pixels. A row above gives a negative distance and scrolls back.
    GetListCtrl()->Scroll(CSize(0, rect.top - GetPrintedRows().titles));
}

void CZynListView::OnUpdateViewCommand(CCmdUI* cmdUI)
{
    CZynListCtrl* list = GetListCtrl();
    if (!m_bViewCommands || !AfxGetSafeHwnd(list)) {
        cmdUI->Enable(FALSE);
        return;
    }
    DWORD type = list->GetStyle() & LVS_TYPEMASK;
    cmdUI->Enable(cmdUI->m_nID != ID_VIEW_LINEUP || type == LVS_ICON || type == LVS_SMALLICON);
    for (const auto& view : viewTypes) {
        // Tiles have the style of large icons, so without the second condition the menu would mark
        // that entry for them.
        if (view.command == cmdUI->m_nID)
            cmdUI->SetRadio(view.type == type && list->GetViewMode() != CZynListCtrl::VIEW_TILE);
    }
}

void CZynListView::OnViewCommand(UINT id)
{
    CZynListCtrl* list = GetListCtrl();
    if (!m_bViewCommands || !AfxGetSafeHwnd(list))
        return;
    if (id == ID_VIEW_LINEUP)
        list->Arrange(LVA_SNAPTOGRID);
    if (id == ID_VIEW_DETAILS && !list->GetHeaderCtrl()->m_hWnd)
        list->InitHeader();
    for (const auto& view : viewTypes) {
        if (view.command != id)
            continue;
        if (list->GetViewMode() == CZynListCtrl::VIEW_TILE)
            list->SetView(CZynListCtrl::VIEW_ICON); // tiles have the same style
        // This brings OnListStyleChanged, which drops the stored view mode.
        if ((list->GetStyle() & LVS_TYPEMASK) != view.type)
            list->ModifyStyle(LVS_TYPEMASK, view.type);
    }
}
