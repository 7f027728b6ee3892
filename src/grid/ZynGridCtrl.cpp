/*
 * Gives the grid its window, options, zoom and fonts, and keeps these in step with the system's
 * colours, settings and DPI. A window comes by Create or by subclassing a dialog's control; both
 * ways end in InitControl, and OnDestroy leaves the object ready for another window. The option
 * setters store a value and then have AdjustLayout or a repaint apply it. Zoom, font and DPI
 * changes rebuild the derived fonts, then renew the layout and the text position of the in-place
 * editor. RebuildFonts drops the zoomed fonts too, so RebuildScaledFonts has to follow it.
 */
#include "grid/ZynGridCtrl.h"

#include <algorithm>
#include <cmath>

#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "drawing/ZynPaintDC.h"
#include "grid/ZynGridColumnChooser.h"
#include "grid/ZynGridFilterBar.h"
#include "grid/ZynGridFilterMenu.h"
#include "grid/ZynGridFindDialog.h"
#include "grid/ZynGridSerializeManager.h"
#include "resources/grid/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynGridCtrl, CZynWnd)

static const UINT findReplaceMessage = ::RegisterWindowMessageW(u"commdlg_FindReplace");

// One child id, EditId, serves several kinds of editor, and the notification code tells which
// handler is meant: EN_KILLFOCUS comes from an edit, BN_KILLFOCUS goes to the date and time
// handler. The messages registered by name get their numbers at run time, so they need
// ON_REGISTERED_MESSAGE.
BEGIN_MESSAGE_MAP(CZynGridCtrl, CZynWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_ENABLE()
ON_WM_SHOWWINDOW()
ON_WM_SYSCOLORCHANGE()
ON_WM_SETTINGCHANGE()
ON_WM_STYLECHANGED()
ON_WM_SIZE()
ON_WM_VSCROLL()
ON_WM_HSCROLL()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_CANCELMODE()
ON_WM_CTLCOLOR()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_RBUTTONDOWN()
ON_WM_RBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_MOUSEWHEEL()
ON_WM_SETCURSOR()
ON_WM_TIMER()
ON_WM_KEYDOWN()
ON_WM_CHAR()
ON_WM_GETDLGCODE()
ON_MESSAGE(WM_SETFONT, &CZynGridCtrl::OnSetFont)
ON_MESSAGE(WM_GETFONT, &CZynGridCtrl::OnGetFont)
ON_MESSAGE(WM_PRINTCLIENT, &CZynGridCtrl::OnPrintClient)
ON_MESSAGE(WM_PRINT, &CZynGridCtrl::OnPrint)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynGridCtrl::OnDpiChanged)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynGridCtrl::OnNeedToolTipText)
ON_CONTROL(CBN_SELENDOK, ComboId, &CZynGridCtrl::OnComboSelEndOk)
ON_CONTROL(CBN_CLOSEUP, ComboId, &CZynGridCtrl::OnComboCloseUp)
ON_CONTROL(CBN_KILLFOCUS, ComboId, &CZynGridCtrl::OnComboKillFocus)
ON_CONTROL(EN_KILLFOCUS, EditId, &CZynGridCtrl::OnEditKillFocus)
ON_CONTROL(BN_KILLFOCUS, EditId, &CZynGridCtrl::OnDateTimeKillFocus)
ON_CONTROL(DatePicked, EditId, &CZynGridCtrl::OnDatePicked)
ON_CONTROL(TypingGoesOn, EditId, &CZynGridCtrl::OnTypingGoesOn)
ON_COMMAND(ClearFiltersId, &CZynGridCtrl::OnClearAllFilters)
ON_COMMAND(FilterMenuId, &CZynGridCtrl::OnFilterMenuCommand)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynGridCtrl::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_GRID_ADJUST_LAYOUT, &CZynGridCtrl::OnAdjustLayoutMessage)
ON_REGISTERED_MESSAGE(ZYLM_ON_ERASE_COMPACT_SCROLLBAR, &CZynGridCtrl::OnEraseCompactScrollBar)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynGridCtrl::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(findReplaceMessage, &CZynGridCtrl::OnFindReplace)
ON_REGISTERED_MESSAGE(ZYLM_CLOSEFINDREPLACEDLG, &CZynGridCtrl::OnCloseFindDialog)
ON_REGISTERED_MESSAGE(ZYLM_PRECLOSEFINDREPLACEDLG, &CZynGridCtrl::OnPreCloseFindDialog)
END_MESSAGE_MAP()

CZynGridCtrl::CZynGridCtrl() : m_pFilterOptions(std::make_unique<CZynGridFilterOptions>())
{
    m_columns.SetOwnerGrid(this);
    for (CZynImageStrip* strip : {&m_images, &m_headerImages, &m_icons})
        strip->EnableRTLMirror(FALSE); // what rises to the right does so in every language
}

// The window must go while this is still a CZynGridCtrl, or WM_DESTROY would no longer reach its
// OnDestroy. CleanUp runs again because rows may exist without a window; after OnDestroy it finds
// the lists empty. The qualified calls show that no override of a derived class can run from here.
CZynGridCtrl::~CZynGridCtrl()
{
    DestroyWindow();
    CZynGridCtrl::CleanUp();
    CZynGridCtrl::ReleaseFonts();
    CZynGridCtrl::ReleaseColors();
    CZynBaseAccessibleObject::ReleaseAccessibleObject(m_pAccGroupByBox);
    CZynBaseAccessibleObject::ReleaseAccessibleObject(m_pAccFilterBar);
}

// --- Window

BOOL CZynGridCtrl::Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
{
    const CString className = SystemInfo().RegisterWindowClass(u"ZynGridCtrl");
    return CZynWnd::Create(className, u"", style, rect, parentWnd, id);
}

BOOL CZynGridCtrl::PreCreateWindow(CREATESTRUCT& cs)
{
    // Runs when the window is made by Create, not when an existing one is subclassed.
    // PreSubclassWindow is called in both cases and tells them apart by this flag.
    m_bCreating = TRUE;
    return CZynWnd::PreCreateWindow(cs);
}

void CZynGridCtrl::PreSubclassWindow()
{
    CZynWnd::PreSubclassWindow();
    if (!m_bCreating) { // a dialog's control has had its WM_CREATE
        CreateToolTip();
        m_dropTarget.Register(this, this);
        InitControl();
    }
}

int CZynGridCtrl::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynWnd::OnCreate(createStruct) == -1)
        return -1;
    // Reset so that the same object, if it is later attached to a dialog's control, is initialized
    // by PreSubclassWindow.
    m_bCreating = FALSE;
    m_dropTarget.Register(this, this);
    CreateToolTip();
    InitControl();
    return 0;
}

void CZynGridCtrl::CreateToolTip()
{
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Grids);
    if (!m_pToolTip || !m_pToolTip->GetSafeHwnd())
        return;
    // A maximum width also makes the tooltip break long texts into lines; without one it shows a
    // single line.
    m_pToolTip->SetMaxTipWidth(ScaleByDpi(700));
    // The text is asked for when the tip is about to show, by TTN_NEEDTEXTW, which
    // OnNeedToolTipText answers. HeaderTool and RowsTool are the ids of the two areas.
    m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, &m_areas.header, HeaderTool);
    if (m_bRowsToolTip)
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, &m_areas.rows, RowsTool);
}

void CZynGridCtrl::InitControl()
{
    CZynGestureConfig config;
    config.EnableZoom(TRUE);
    config.EnablePan(TRUE, GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_SINGLE_FINGER_HORIZONTALLY |
                               GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA);
    CZynGestureApi::SetGestureConfig(m_hWnd, config);

    // Kept as the base for OnDpiChanged, which converts stored pixel sizes by the ratio of the new
    // DPI to this one.
    m_nDpi = int(CZynCommonTools::GetDpiForWindow(this));
    // An object that gets a second window still has its icons.
    if (!m_icons.GetCount())
        LoadImages();
    InitColors();
    const CRect emptyRect(0, 0, 0, 0);
    m_wndVertBar.Create(WS_CHILD | WS_VISIBLE | SBS_VERT, emptyRect, this, VertBarId);
    m_wndHorzBar.Create(WS_CHILD | WS_VISIBLE | SBS_HORZ, emptyRect, this, HorzBarId);
    m_wndInplaceToolTip.Create(this);
    CreateSerializeManager();
    if (m_bFilterBar)
        MakeFilterBar();
    CWnd* parent = GetParent();
    // TRUE without a parent or with one that isn't a CDialog.
    m_bSystemBackground = !parent || !parent->IsKindOf(RUNTIME_CLASS(CDialog));

    // The order matters: the unscaled fonts come first, because RebuildFonts deletes the scaled
    // ones, and CalcEditHeight measures with the finished grid font.
    RebuildFonts();
    RebuildScaledFonts();
    AdjustLayout();
    CalcEditHeight();
}

void CZynGridCtrl::Init()
{
    // Assigning to the two base parts puts all their switches and settings back to their defaults
    // at once. Members outside them, such as columns and rows, are not touched by this.
    static_cast<CZynGridSwitches&>(*this) = {};
    static_cast<CZynGridSettings&>(*this) = {};
    // With both limits at 1, SetScale clamps any value to 1 until SetScaleRange widens the range.
    m_dScale = m_dMinScale = m_dMaxScale = 1;
    if (m_virtual.on)
        EnableVirtualMode(FALSE);
    if (!m_hWnd)
        return;
    RebuildScaledFonts();
    AdjustLayout();
    CalcEditHeight();
}

// Three to five steps from low to high, for items with an icon set of no other column.
void CZynGridCtrl::LoadImages()
{
    // Starts again from the unscaled 14 by 14 images, so that OnDpiChanged can call this
    // repeatedly without scaling what was scaled before.
    m_icons.Clear();
    m_icons.m_sizeImage = CSize(14, 14);
    if (m_icons.Load(IDR_GRID_ICONS))
        CZynCommonTools::GetScaledImageSize(m_icons, this);
}

void CZynGridCtrl::CleanUp()
{
    m_selection.Clear();
    m_virtual.cache.Clear();
    m_print.cache.Clear();
    DropGroupRows(DropAllGroups);
    // The pointers are copied because the lists are emptied before the rows are released. Whatever
    // runs during a release then finds an empty grid and no pointer to a row that is already gone.
    // The rows are released from the last to the first.
    std::vector<CZynGridRow*> rows;
    rows.reserve(size_t(m_rows.GetCount()));
    for (int place = 0; place < m_rows.GetCount(); ++place)
        rows.push_back(m_rows.GetAt(place));
    m_display.RemoveAll();
    m_rows.RemoveAll();
    m_layout.Clear();
    m_refs = {};
    for (auto row = rows.rbegin(); row != rows.rend(); ++row)
        CZynBaseAccessibleObject::ReleaseAccessibleObject(*row);
}

void CZynGridCtrl::OnDestroy()
{
    m_animation.Stop();
    if (m_pFindDialog) {
        // The member is null before the dialog is deleted, so code that runs during its
        // destruction doesn't find a dialog that is half gone.
        delete std::exchange(m_pFindDialog, nullptr);
        OnPreCloseFindDialog(0, 0);
    }
    if (m_chooser.window)
        m_chooser.window->DestroyWindow();
    // The active menu may belong to another grid, which keeps it. It is sent WM_CLOSE, not posted,
    // so that the message is handled before the rows are cleaned up.
    if (auto* menu = dynamic_cast<CZynGridFilterPopupMenu*>(CZynPopupMenu::GetActiveMenu()); menu && menu->IsOf(m_hWnd))
        menu->SendMessage(WM_CLOSE);
    EndColumnDrag(CPoint(-1, -1), FALSE);
    CleanUp();
    m_dropTarget.Revoke();
    if (m_pToolTip)
        CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    if (m_wndInplaceToolTip.GetSafeHwnd())
        m_wndInplaceToolTip.DestroyWindow();
    // What was under way has ended; the object may get another window.
    m_mouse = {};
    m_edit = {};
    m_rangeDrag = {};
    // Messages posted to a destroyed window are never delivered. A flag that still announced a
    // layout would make the next window wait for one that doesn't come.
    m_bApplyLocked = m_bLayoutPosted = m_bOnlyAreasPosted = m_bSelChangedInLayout = FALSE;
    CZynWnd::OnDestroy();
}

void CZynGridCtrl::OnEnable(BOOL enable)
{
    CZynWnd::OnEnable(enable);
    RedrawWindow();
}

// The list, calendar or palette of a cell doesn't stay alone.
void CZynGridCtrl::OnShowWindow(BOOL show, UINT status)
{
    CZynWnd::OnShowWindow(show, status);
    if (!show)
        SendMessage(WM_CANCELMODE);
}

BOOL CZynGridCtrl::IsDisabledLook() const
{
    // Without a window there is no enabled state to ask for, so the look is the normal one.
    return m_hWnd && m_bGrayWhenDisabled && !IsWindowEnabled();
}

// --- Options

void CZynGridCtrl::EnableHeader(BOOL enable, UINT flags)
{
    if (flags == UINT(-1))
        flags = ZynGridHeaderDefault;
    // Sorting wins when both are asked for.
    if ((flags & ZynGridHeaderSort) && (flags & ZynGridHeaderSelect))
        flags &= ~UINT(ZynGridHeaderSelect);
    // Ending the edit can run code of the host, which may destroy the window, so the handle is
    // taken before and checked after. Without a window there is nothing to check and the options
    // are simply stored.
    const HWND hwnd = m_hWnd;
    EndEditItem(TRUE);
    if (hwnd && !LivesAs(hwnd))
        return;
    m_bHeader = enable;
    m_nHeaderFlags = flags;
    // Sorting alone turns column dragging off, sorting with ZynGridHeaderMove leaves it on, and
    // without sorting it is on whether or not the move flag is given.
    m_columnDrag.enabled = !(flags & ZynGridHeaderSort) || (flags & ZynGridHeaderMove);
    AdjustLayout();
}

void CZynGridCtrl::EnableRowHeader(BOOL enable, UINT flags, int width)
{
    m_bRowHeader = enable;
    // The default of -1 becomes -2: all flags but the lowest bit.
    m_nRowHeaderFlags = flags == UINT(-1) ? UINT(-2) : flags;
    // A negative width asks for the default, 24 pixels at 96 DPI plus a text margin on both sides;
    // at 144 DPI the 24 become 36. FALSE avoids a second layout, as one follows here anyway.
    SetRowHeaderWidth(width < 0 ? ScaleByDpi(24) + 2 * GetScaledTextMarginX() : width, FALSE);
    AdjustLayout();
}

void CZynGridCtrl::SetRowHeaderWidth(int width, BOOL redraw)
{
    m_nRowHeaderWidth = width;
    if (redraw)
        AdjustLayout();
}

int CZynGridCtrl::GetRowHeaderWidth()
{
    // A stored width of 0 or less means 30 pixels at 96 DPI, so setting 0 doesn't hide the row
    // header. Printing gets the same width in printer units.
    const int width = m_nRowHeaderWidth > 0 ? m_nRowHeaderWidth : ScaleByDpi(30);
    return IsPrinting() ? ToPrinterX(width) : width;
}

void CZynGridCtrl::SetCustomRowHeights(int height, int largeHeight)
{
    // In pixels of the current DPI; OnDpiChanged converts both heights when it changes.
    m_nCustomRowHeight = height;
    m_nCustomLargeRowHeight = largeHeight;
    AdjustLayout();
    CalcEditHeight();
}

void CZynGridCtrl::EnableScrollBars(BOOL vert, BOOL horz, BOOL keepHorzRoom)
{
    m_bVertScrollBar = vert;
    m_bHorzScrollBar = horz;
    m_bKeepHorzRoom = keepHorzRoom;
    AdjustLayout();
}

void CZynGridCtrl::FreezeColumns(int count)
{
    m_columns.m_nFrozenCount = count;
    AdjustLayout();
}

void CZynGridCtrl::FreezeRows(int count)
{
    m_nFrozenRows = std::max(count, 0);
    AdjustLayout();
}

void CZynGridCtrl::EnableRowCheckBoxes(BOOL enable)
{
    m_bRowCheckBoxes = enable;
    AdjustLayout();
}

void CZynGridCtrl::EnableHeaderCheckBox(BOOL enable)
{
    m_columns.m_bCheckBox = enable;
    AdjustLayout();
}

void CZynGridCtrl::EnableWholeRowSelection(BOOL enable)
{
    if (m_bWholeRowSelection == enable)
        return;
    m_bWholeRowSelection = enable;
    // The current item is selected anew under the new mode. SM_SINGLE reduces a selection of
    // several items to this one.
    const CZynGridItemID id = GetCurSelItemID();
    if (!id.IsNull())
        SetCurSel(id, SM_SINGLE | SM_SELECT);
    if (m_hWnd)
        Invalidate(FALSE); // the selection may have stayed, with another look
}

void CZynGridCtrl::SetTreeColumn(int column)
{
    m_nTreeColumn = column;
    AdjustLayout();
}

int CZynGridCtrl::GetTreeColumn() const
{
    // m_nTreeColumn itself is kept, so the tree returns to its column when that is shown again.
    return m_columns.IsColumnVisible(m_nTreeColumn) ? m_nTreeColumn : m_columns.GetFirstVisibleColumn();
}

void CZynGridCtrl::SetImageList(CImageList* images)
{
    // Only the pointer is stored, and the destructor doesn't delete the list, so it must live as
    // long as the grid uses it. It takes precedence over m_images and m_headerImages when sizes
    // are asked for.
    m_pImages = images;
    AdjustLayout();
}

void CZynGridCtrl::SetStateImageList(CImageList* images, BOOL firstIsEmpty, BOOL lastIsMixed)
{
    m_pStateImages = images;
    m_bStateFirstIsEmpty = firstIsEmpty;
    m_bStateLastIsMixed = lastIsMixed;
    AdjustLayout();
}

void CZynGridCtrl::SetEmptyText(LPCTSTR text)
{
    m_strEmpty = text;
    if (m_hWnd)
        InvalidateRect(&m_areas.rows);
}

void CZynGridCtrl::SetSelItemTint(BOOL enable, double ratio)
{
    m_bSelItemTint = enable;
    m_dSelItemTint = ratio;
    if (m_hWnd)
        InvalidateRect(&m_areas.rows);
}

void CZynGridCtrl::EnableRowsToolTip(BOOL enable)
{
    // Compared as truth values, so TRUE and another nonzero value count as the same and the tool
    // isn't added twice.
    if (!m_bRowsToolTip == !enable)
        return;
    m_bRowsToolTip = enable;
    if (!m_pToolTip || !m_pToolTip->GetSafeHwnd())
        return;
    if (enable)
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, &m_areas.rows, RowsTool);
    else
        m_pToolTip->DelTool(this, RowsTool);
}

void CZynGridCtrl::SetExpandBoxStyle(int style, BOOL redraw)
{
    m_nExpandBoxStyle = style;
    if (redraw && m_hWnd)
        RedrawWindow();
}

BOOL CZynGridCtrl::IsThemedLook()
{
    // 2 leaves the choice to the current theme; any other value is the answer itself.
    return m_nThemedLook == 2 ? Theme().IsGridThemed() : m_nThemedLook;
}

// --- Scale

void CZynGridCtrl::SetScaleRange(double min, double max)
{
    m_dMinScale = min;
    // Keeps the minimum from exceeding the maximum, which std::clamp in SetScale requires. A range
    // of 2 to 1 becomes 2 to 2.
    m_dMaxScale = std::max(min, max);
    if (m_dScale < m_dMinScale || m_dScale > m_dMaxScale)
        SetScale(m_dScale);
}

void CZynGridCtrl::SetScale(double scale, BOOL notify, int anchorX, int anchorY)
{
    scale = std::clamp(scale, m_dMinScale, m_dMaxScale);
    if (scale == m_dScale)
        return;
    const HWND hwnd = m_hWnd;
    if (!PauseEdit(ZynGridEndByLayout))
        return;
    // What lies there stays there. The layout keeps the row at the top in view.
    const double ratio = scale / m_dScale;
    // The point under the anchor is scaled and then put back under it. From scale 1 to 1.5 with
    // position 100 and anchor 50, the point at 150 moves to 225, so the new position is 175.
    m_scroll.horzPos = int(std::ceil(ratio * (m_scroll.horzPos + anchorX))) - anchorX;
    // Unlike the horizontal position, this one is still measured at the old scale. At a ratio of
    // 1.5, an anchor of 90 covers only 60 old pixels, so the position moves on by 30. Zooming out
    // near the top could give a negative value, hence the limit of 0.
    m_scroll.vertPos = std::max(LONGLONG(0), m_scroll.vertPos + LONGLONG(anchorY - anchorY / ratio));
    // The exchange stores the new scale before the call, so the fonts and the layout are already
    // made for it, while the old one is passed on.
    OnScaleChanged(std::exchange(m_dScale, scale));
    if (hwnd && !LivesAs(hwnd))
        return;
    if (notify && m_hWnd)
        SendToOwner(ZYLM_GRID_SCALE_CHANGED, WPARAM(GetDlgCtrlID()), LPARAM(this));
}

void CZynGridCtrl::OnScaleChanged(double oldScale)
{
    // Without a window the new scale is just stored; InitControl builds the fonts and the layout
    // for it later.
    if (!m_hWnd)
        return;
    RebuildScaledFonts();
    AdjustLayout();
    CalcEditHeight();
}

int CZynGridCtrl::ScaleByDpi(int value) const
{
    return CZynCommonTools::ScaleByDpi(value, this);
}

int CZynGridCtrl::GetScaledTextMarginX()
{
    // Margins grow with the DPI but not with the zoom, unlike GetScaledSpacing, which grows with
    // both.
    return ScaleByDpi(GetTextMargin());
}

int CZynGridCtrl::GetScaledTextMarginY()
{
    return ScaleByDpi(GetTextVertMargin());
}

int CZynGridCtrl::GetScaledImageMargin()
{
    return ScaleByDpi(GetImageMargin());
}

int CZynGridCtrl::GetScaledSpacing()
{
    // Rounded up: 3 pixels at scale 1.5 give 5.
    return std::max(1, int(std::ceil(ScaleByDpi(3) * m_dScale)));
}

double CZynGridCtrl::GetHeaderImageScale()
{
    return m_headerImages.GetCount() ? m_dScale : 1;
}

double CZynGridCtrl::GetImageScale()
{
    return m_images.GetCount() ? m_dScale : 1;
}

static CSize IconSize(CImageList& images)
{
    // The images of a list share one size, so the first stands for all. For an empty list info
    // stays zeroed and the size is 0 by 0.
    IMAGEINFO info{};
    images.GetImageInfo(0, &info);
    return CRect(info.rcImage).Size();
}

static CSize Scaled(CSize size, double scale)
{
    // Rounds to the nearest pixel: 15 at 1.5 is 22.5 and becomes 23.
    return scale == 1 ? size : CSize(int(size.cx * scale + 0.5), int(size.cy * scale + 0.5));
}

CSize CZynGridCtrl::GetHeaderImageSize()
{
    // A list of the host is used at its own size; the zoom applies to the grid's own images.
    if (m_pImages)
        return IconSize(*m_pImages);
    return m_headerImages.GetCount() ? Scaled(m_headerImages.GetImageSize(TRUE), GetHeaderImageScale()) : CSize(0, 0);
}

CSize CZynGridCtrl::GetImageSize()
{
    if (m_pImages)
        return IconSize(*m_pImages);
    return m_images.GetCount() ? Scaled(m_images.GetImageSize(TRUE), GetImageScale()) : CSize(0, 0);
}

CSize CZynGridCtrl::GetStateImageSize()
{
    if (!m_pStateImages)
        return CSize(0, 0);
    const CSize size = IconSize(*m_pStateImages);
    const int margin = 2 * GetScaledImageMargin();
    // This is the room for the image with its margins, which are zoomed along with it and rounded
    // up: 16 pixels with 2 on both sides make 20, and 25 at scale 1.25.
    return CSize(int(std::ceil((size.cx + margin) * m_dScale)), int(std::ceil((size.cy + margin) * m_dScale)));
}

int CZynGridCtrl::GetRowStateAreaWidth()
{
    return m_pStateImages && m_pStateImages->GetImageCount() > 0 ? int(GetStateImageSize().cx) : m_nButtonWidth;
}

// --- Fonts

static void CreateVariant(CFont& font, HFONT base, double scale, BOOL bold, BOOL underline)
{
    LOGFONT logFont{};
    ::GetObjectW(base, sizeof(logFont), &logFont);
    // The sign is kept, since a negative height means the height of the characters, and the
    // fraction is cut off: -11 at 1.5 becomes -16.
    logFont.lfHeight = LONG(logFont.lfHeight * scale);
    if (bold)
        logFont.lfWeight = FW_BOLD;
    if (underline)
        logFont.lfUnderline = TRUE;
    // The CFont must be empty here, so the callers delete the old fonts first.
    font.CreateFontIndirect(&logFont);
}

static HFONT HandleOf(const CFont& font)
{
    return HFONT(font.GetSafeHandle());
}

void CZynGridCtrl::ReleaseFonts()
{
    // m_hFont isn't among them: it belongs to whoever sent WM_SETFONT.
    for (CFont* font : {&m_fontScaled, &m_fontScaledBold, &m_fontBold, &m_fontScaledSecond, &m_fontScaledSecondBold,
                        &m_fontSecond, &m_fontSecondBold})
        font->DeleteObject();
}

void CZynGridCtrl::RebuildFonts()
{
    ReleaseFonts();
    CZynCommonTools::ValidateFont(m_hFont);
    const HFONT base = m_hFont ? m_hFont : HandleOf(*CZynCommonTools::GetRegularFont(this));
    CreateVariant(m_fontBold, base, 1, TRUE, FALSE);
    CreateVariant(m_fontSecond, base, 1, FALSE, TRUE);
    CreateVariant(m_fontSecondBold, base, 1, TRUE, TRUE);
}

void CZynGridCtrl::RebuildScaledFonts()
{
    for (CFont* font : {&m_fontScaled, &m_fontScaledBold, &m_fontScaledSecond, &m_fontScaledSecondBold})
        font->DeleteObject();
    // At scale 1 the scaled fonts stay empty, and the getters fall back to the unscaled ones.
    if (m_dScale != 1) {
        const HFONT base = m_hFont ? m_hFont : HandleOf(*CZynCommonTools::GetRegularFont(this));
        CreateVariant(m_fontScaled, base, m_dScale, FALSE, FALSE);
        CreateVariant(m_fontScaledBold, base, m_dScale, TRUE, FALSE);
        CreateVariant(m_fontScaledSecond, base, m_dScale, FALSE, TRUE);
        CreateVariant(m_fontScaledSecondBold, base, m_dScale, TRUE, TRUE);
    }
    if (m_refs.editedItem) { // its editor has the font that is gone
        m_refs.editedItem->SetInPlaceEditFont();
        m_refs.editedItem->SetInPlaceComboFont();
    }
}

static HFONT Either(const CFont& scaled, const CFont& font, BOOL wantScaled)
{
    return wantScaled && HandleOf(scaled) ? HandleOf(scaled) : HandleOf(font);
}

HFONT CZynGridCtrl::GetGridFont()
{
    if (HandleOf(m_fontScaled))
        return HandleOf(m_fontScaled);
    return CZynCommonTools::ValidateFont(m_hFont) && m_hFont ? m_hFont
                                                             : HandleOf(*CZynCommonTools::GetRegularFont(this));
}

HFONT CZynGridCtrl::GetBoldFont(BOOL scaled)
{
    return Either(m_fontScaledBold, m_fontBold, scaled);
}

HFONT CZynGridCtrl::GetSecondFont(BOOL scaled)
{
    return Either(m_fontScaledSecond, m_fontSecond, scaled);
}

HFONT CZynGridCtrl::GetSecondBoldFont(BOOL scaled)
{
    return Either(m_fontScaledSecondBold, m_fontSecondBold, scaled);
}

// By way of the object: a preview measures in another device context than it draws in.
static HFONT SelectFont(CDC* dc, HFONT font)
{
    const CFont* old = dc->SelectObject(CFont::FromHandle(font));
    // The caller gets the handle of the previous font to select it again. The CFont object may be
    // one of MFC's temporary ones, which don't last.
    return old ? HandleOf(*old) : nullptr;
}

HFONT CZynGridCtrl::SelectGridFont(CDC* dc)
{
    // While printing, the screen font serves until there is a print font.
    return SelectFont(dc, IsPrinting() && HandleOf(m_print.font) ? HandleOf(m_print.font) : GetGridFont());
}

HFONT CZynGridCtrl::SelectBoldFont(CDC* dc)
{
    return SelectFont(dc, IsPrinting() && HandleOf(m_print.boldFont) ? HandleOf(m_print.boldFont) : GetBoldFont());
}

LRESULT CZynGridCtrl::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    // The font isn't copied, so its owner must keep it alive while the grid uses it.
    m_hFont = HFONT(wParam);
    OnFontsChanged();
    return 0;
}

LRESULT CZynGridCtrl::OnGetFont(WPARAM, LPARAM)
{
    // This is the font the grid draws with, so while zoomed it isn't the handle that WM_SETFONT
    // brought.
    return LRESULT(GetGridFont());
}

void CZynGridCtrl::OnFontsChanged()
{
    RebuildFonts();
    RebuildScaledFonts();
    CalcEditHeight();
    AdjustLayout();
}

// An edit of the same font tells where its text would stand, so that a text doesn't move when it is edited.
void CZynGridCtrl::CalcEditHeight()
{
    if (!m_hWnd || !m_nBaseRowHeight)
        return;
    const int margin = GetScaledTextMarginY();
    CEdit edit;
    if (!edit.Create(WS_CHILD, CRect(0, 0, 100, m_nBaseRowHeight + 2 * margin), this, 0))
        return;
    // The font is set before the margins are read, because the margins of an edit can depend on
    // it.
    edit.SendMessage(WM_SETFONT, WPARAM(GetGridFont()), FALSE);
    const DWORD margins = DWORD(edit.SendMessage(EM_GETMARGINS));
    CRect clientRect;
    edit.GetClientRect(&clientRect);
    // Centres the edit in the row. With a base height of 18, a row height of 30 and margins of 2,
    // the edit is 22 high in a room of 34, so it starts 6 down. A row lower than the base gives 0.
    const int offset = std::max(0, (m_nRowHeight + 2 * margin - int(clientRect.bottom)) / 2);
    // Four margins rather than a rectangle: left and right as the edit reports them, the offset at
    // the top, nothing at the bottom.
    m_edit.margins = CRect(LOWORD(margins), offset, HIWORD(margins), 0);
    edit.DestroyWindow();
    UpdateFilterBarFonts();
}

// --- What changes around it

void CZynGridCtrl::OnSysColorChange()
{
    CZynWnd::OnSysColorChange();
    if (m_bVisualManagerStyle) {
        // Posted, so it is handled after the colour change has been dealt with.
        // OnChangeVisualManager then renews the colours and repaints, which is why nothing more is
        // done here.
        PostMessage(ZYLM_CHANGEVISUALMANAGER);
        return;
    }
    InitColors();
    RedrawWindow();
}

void CZynGridCtrl::OnSettingChange(UINT flags, LPCTSTR section)
{
    CZynWnd::OnSettingChange(flags, section);
    if (flags != SPI_SETICONTITLELOGFONT && flags != SPI_SETNONCLIENTMETRICS && flags != SPI_SETWORKAREA)
        return;
    // The shared metrics are renewed before the grid derives its own fonts.
    if (!SystemInfo().m_bSuppressDpiChange)
        CZynCommonTools::GetDpiMetrics(this)->UpdateFonts();
    OnFontsChanged();
}

void CZynGridCtrl::OnStyleChanged(int styleType, LPSTYLESTRUCT styleStruct)
{
    CZynWnd::OnStyleChanged(styleType, styleStruct);
    AdjustLayout();
}

LRESULT CZynGridCtrl::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    InitColors();
    // A grid that has the style but doesn't follow the visual manager skips this step.
    if (m_bVisualManagerStyle && m_bFollowVisualManager)
        SetVisualManagerColorTheme(TRUE, TRUE, TRUE, TRUE);
    LoadFilterButtonImages();
    UpdateFindDialogLook();
    UpdateColumnChooser();
    UpdateCurrentItemLook();
    OnFontsChanged(); // themes choose them
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN);
    return 0;
}

LRESULT CZynGridCtrl::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    const int dpi = int(CZynCommonTools::GetDpiForWindow(this));
    const int oldDpi = std::exchange(m_nDpi, dpi);
    RebuildFonts();
    // With no earlier DPI known, or with the same one, there is no ratio to convert by.
    if (oldDpi && oldDpi != dpi) {
        for (int column = 0; column < m_columns.GetColumnCount(); ++column) {
            int& width = m_columns.GetColumn(column)->m_nWidth;
            // From 96 to 144 DPI a width of 100 becomes 150. A positive width stays at least 1, so
            // that a narrow column doesn't vanish on the way to a lower DPI; 0 and negative widths
            // become 0.
            width = width > 0 ? std::max(MulDiv(width, dpi, oldDpi), 1) : 0;
        }
        m_scroll.horzPos = MulDiv(m_scroll.horzPos, dpi, oldDpi); // the same columns stay in view
        m_nRowHeaderWidth = CZynCommonTools::ScaleByDpiRatio(m_nRowHeaderWidth, UINT(oldDpi), UINT(dpi));
        m_nCustomRowHeight = CZynCommonTools::ScaleByDpiRatio(m_nCustomRowHeight, UINT(oldDpi), UINT(dpi));
        m_nCustomLargeRowHeight = CZynCommonTools::ScaleByDpiRatio(m_nCustomLargeRowHeight, UINT(oldDpi), UINT(dpi));
    }
    UpdateFilterBarFonts();
    // RebuildFonts above has deleted the zoomed fonts, so they are made again before the items are
    // told and anything is measured.
    RebuildScaledFonts();
    // What they draw themselves may need another height.
    if (m_virtual.on)
        m_virtual.cache.ForEach([=](CZynGridRow* row) { row->NotifyItems(oldDpi, dpi); });
    else
        for (int place = 0; place < m_rows.GetCount(); ++place)
            m_rows.GetAt(place)->NotifyItems(oldDpi, dpi);
    CalcEditHeight();
    AdjustLayout();
    LoadImages();
    LoadFilterButtonImages();
    UpdateColumnChooser();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    return result;
}
