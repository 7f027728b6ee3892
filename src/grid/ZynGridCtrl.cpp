#include "grid/ZynGridCtrl.h"

#include "controls/ZynTooltipFactory.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "grid/ZynGridColumnChooser.h"
#include "grid/ZynGridFilterBar.h"
#include "grid/ZynGridFilterMenu.h"
#include "grid/ZynGridFindDialog.h"
#include "grid/ZynGridSerializeManager.h"

IMPLEMENT_DYNAMIC(CZynGridCtrl, CZynWnd)

BEGIN_MESSAGE_MAP(CZynGridCtrl, CZynWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_ENABLE()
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
ON_COMMAND(ClearFiltersId, &CZynGridCtrl::OnClearAllFilters)
ON_COMMAND(FilterMenuId, &CZynGridCtrl::OnFilterMenuCommand)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynGridCtrl::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_GRID_ADJUST_LAYOUT, &CZynGridCtrl::OnAdjustLayoutMessage)
ON_REGISTERED_MESSAGE(ZYLM_ON_ERASE_COMPACT_SCROLLBAR, &CZynGridCtrl::OnEraseCompactScrollBar)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynGridCtrl::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_CLOSEFINDREPLACEDLG, &CZynGridCtrl::OnCloseFindDialog)
ON_REGISTERED_MESSAGE(ZYLM_PRECLOSEFINDREPLACEDLG, &CZynGridCtrl::OnPreCloseFindDialog)
END_MESSAGE_MAP()

CZynGridCtrl::CZynGridCtrl() : m_pFilterOptions(std::make_unique<CZynGridFilterOptions>())
{
    m_columns.SetOwnerGrid(this);
    CZynGridCtrl::Init();
}

CZynGridCtrl::~CZynGridCtrl()
{
    DestroyWindow();
    CZynGridCtrl::CleanUp();
}

BOOL CZynGridCtrl::Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
{
    return FALSE;
}

void CZynGridCtrl::Init() {}

void CZynGridCtrl::InitControl() {}

void CZynGridCtrl::LoadImages() {}

void CZynGridCtrl::CleanUp() {}

void CZynGridCtrl::EnableHeader(BOOL enable, UINT flags) {}

void CZynGridCtrl::EnableRowHeader(BOOL enable, UINT flags, int width) {}

void CZynGridCtrl::SetRowHeaderWidth(int width, BOOL redraw) {}

int CZynGridCtrl::GetRowHeaderWidth()
{
    return 0;
}

void CZynGridCtrl::SetCustomRowHeights(int height, int largeHeight) {}

void CZynGridCtrl::EnableScrollBars(BOOL vert, BOOL horz, BOOL keepHorzRoom) {}

void CZynGridCtrl::FreezeColumns(int count) {}

void CZynGridCtrl::FreezeRows(int count) {}

void CZynGridCtrl::EnableRowCheckBoxes(BOOL enable) {}

void CZynGridCtrl::EnableHeaderCheckBox(BOOL enable) {}

void CZynGridCtrl::EnableWholeRowSelection(BOOL enable) {}

void CZynGridCtrl::SetTreeColumn(int column) {}

int CZynGridCtrl::GetTreeColumn() const
{
    return 0;
}

void CZynGridCtrl::SetImageList(CImageList* images) {}

void CZynGridCtrl::SetStateImageList(CImageList* images, BOOL firstIsEmpty, BOOL lastIsMixed) {}

void CZynGridCtrl::SetEmptyText(LPCTSTR text) {}

void CZynGridCtrl::SetSelItemTint(BOOL enable, double ratio) {}

void CZynGridCtrl::EnableRowsToolTip(BOOL enable) {}

void CZynGridCtrl::SetExpandBoxStyle(int style, BOOL redraw) {}

BOOL CZynGridCtrl::IsThemedLook()
{
    return FALSE;
}

BOOL CZynGridCtrl::IsDisabledLook() const
{
    return FALSE;
}

void CZynGridCtrl::SetScale(double scale, BOOL notify, int anchorX, int anchorY) {}

void CZynGridCtrl::SetScaleRange(double min, double max) {}

void CZynGridCtrl::OnScaleChanged(double oldScale) {}

double CZynGridCtrl::GetHeaderImageScale()
{
    return 1;
}

double CZynGridCtrl::GetImageScale()
{
    return 1;
}

CSize CZynGridCtrl::GetHeaderImageSize()
{
    return CSize(0, 0);
}

CSize CZynGridCtrl::GetImageSize()
{
    return CSize(0, 0);
}

CSize CZynGridCtrl::GetStateImageSize()
{
    return CSize(0, 0);
}

void CZynGridCtrl::RebuildFonts() {}

void CZynGridCtrl::RebuildScaledFonts() {}

void CZynGridCtrl::ReleaseFonts() {}

HFONT CZynGridCtrl::SelectGridFont(CDC* dc)
{
    return nullptr;
}

HFONT CZynGridCtrl::SelectBoldFont(CDC* dc)
{
    return nullptr;
}

HFONT CZynGridCtrl::GetGridFont()
{
    return nullptr;
}

HFONT CZynGridCtrl::GetBoldFont(BOOL scaled)
{
    return nullptr;
}

HFONT CZynGridCtrl::GetSecondFont(BOOL scaled)
{
    return nullptr;
}

HFONT CZynGridCtrl::GetSecondBoldFont(BOOL scaled)
{
    return nullptr;
}

void CZynGridCtrl::CalcEditHeight() {}

int CZynGridCtrl::GetScaledTextMarginX()
{
    return 0;
}

int CZynGridCtrl::GetScaledTextMarginY()
{
    return 0;
}

int CZynGridCtrl::GetScaledImageMargin()
{
    return 0;
}

int CZynGridCtrl::GetScaledSpacing()
{
    return 0;
}

int CZynGridCtrl::ScaleByDpi(int value) const
{
    return 0;
}

void CZynGridCtrl::PreSubclassWindow() {}

int CZynGridCtrl::OnCreate(LPCREATESTRUCT createStruct)
{
    return int(Default());
}

void CZynGridCtrl::OnDestroy()
{
    Default();
}

void CZynGridCtrl::OnEnable(BOOL enable)
{
    Default();
}

void CZynGridCtrl::OnSysColorChange()
{
    Default();
}

void CZynGridCtrl::OnSettingChange(UINT flags, LPCTSTR section)
{
    Default();
}

void CZynGridCtrl::OnStyleChanged(int styleType, LPSTYLESTRUCT styleStruct)
{
    Default();
}

LRESULT CZynGridCtrl::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    return Default();
}

LRESULT CZynGridCtrl::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    return Default();
}

LRESULT CZynGridCtrl::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    return Default();
}

LRESULT CZynGridCtrl::OnGetFont(WPARAM wParam, LPARAM lParam)
{
    return Default();
}
