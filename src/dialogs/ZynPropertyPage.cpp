#include "dialogs/ZynPropertyPage.h"

#include <vector>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "dialogs/ControlsToCome.h"
#include "dialogs/ZynDialog.h"
#include "dialogs/ZynPropertySheet.h"
#include "drawing/ZynMemoryDC.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynPropertyPage, CPropertyPage)

BEGIN_MESSAGE_MAP(CZynPropertyPage, CPropertyPage)
ON_WM_CREATE()
ON_WM_ERASEBKGND()
ON_WM_CTLCOLOR()
ON_WM_SIZE()
ON_WM_LBUTTONDOWN()
ON_MESSAGE(CZynPropertySheet::ResizePageMessage, &CZynPropertyPage::OnRedrawHeader)
ON_MESSAGE(WM_GESTURE, &CZynPropertyPage::OnGesture)
END_MESSAGE_MAP()

CZynPropertyPage::~CZynPropertyPage()
{
    if (m_hIcon)
        ::DestroyIcon(m_hIcon);
}

CZynPropertySheet* CZynPropertyPage::GetSheet() const
{
    return DYNAMIC_DOWNCAST(CZynPropertySheet, GetParentSheet());
}

// --- What the application chooses

void CZynPropertyPage::SetThemedLook(BOOL on, const CList<int, int>* excludedIds)
{
    m_Support.SetThemedLook(on, FALSE, excludedIds);
}

void CZynPropertyPage::EnableTranslation(BOOL on, const CList<int, int>* excludedIds)
{
    m_Support.EnableTranslation(on, excludedIds);
}

void CZynPropertyPage::EnableControlsLayout(BOOL on, CRuntimeClass* layoutClass, BOOL resourceLayout)
{
    m_Support.EnableControlsLayout(on, layoutClass, FALSE, resourceLayout);
}

void CZynPropertyPage::SetIcon(HICON icon)
{
    if (m_hIcon && m_hIcon != icon)
        ::DestroyIcon(m_hIcon);
    m_hIcon = icon;
}

void CZynPropertyPage::SetBadgeNumber(int number)
{
    if (!m_hWnd)
        m_nBadgeNumber = number;
}

void CZynPropertyPage::SetBackstageImage(CZynImageStrip* image, const CRect& rect)
{
    m_pBackImage = image;
    m_rectBackImage = rect;
    if (m_hWnd)
        Invalidate();
}

BOOL CZynPropertyPage::IsThemedBySheet()
{
    CZynPropertySheet* sheet = m_hWnd ? GetSheet() : nullptr;
    return sheet ? sheet->GetLookOption() : CZynDialog::m_bThemeLists;
}

BOOL CZynPropertyPage::IsClipChildren()
{
    const CZynPropertySheet* sheet = m_hWnd ? GetSheet() : nullptr;
    return !sheet || sheet->m_bClipChildren;
}

// --- Life

static bool IsWhiteBelowHeader()
{
    return !SystemInfo().IsHighContrastMode() && !Theme().IsDarkTheme();
}

LRESULT CZynPropertyPage::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == ZYLM_CHANGEVISUALMANAGER && m_bHasHeader && !GetSheet()->IsInBackstage())
        m_Support.SetWhiteBackground(IsWhiteBelowHeader());
    if (message == WM_INITDIALOG) {
        ControlsToCome::Begin(m_hWnd);
        m_Support.TranslateLibraryTexts(m_lpszTemplateName);
    }
    return m_Support.Handle(message, wParam, lParam, [this](UINT message, WPARAM wParam, LPARAM lParam) {
        return CPropertyPage::WindowProc(message, wParam, lParam);
    });
}

int CZynPropertyPage::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CPropertyPage::OnCreate(createStruct) == -1)
        return -1;
    CZynPropertySheet* sheet = GetSheet();
    if (sheet && sheet->GetDialogSupport()->GetControlsLayout()) {
        CRuntimeClass* layout = sheet->GetDialogSupport()->GetControlsLayout()->GetRuntimeClass();
        m_Support.EnableControlsLayout(TRUE, layout, FALSE, sheet->GetDialogSupport()->HasResourceLayout());
        if (IsClipChildren())
            ModifyStyle(0, WS_CLIPSIBLINGS | WS_CLIPCHILDREN);
    }
    return m_Support.OnCreate();
}

int CZynPropertyPage::GetHeaderOffset() const
{
    const CZynPropertySheet* sheet = GetSheet();
    return sheet && !(m_bHasHeader && sheet->m_bMergedHeader) ? sheet->m_nHeaderHeight : 0;
}

BOOL CZynPropertyPage::OnInitDialog()
{
    CPropertyPage::OnInitDialog();
    ControlsToCome::End(m_hWnd);
    if (m_Support.IsThemedLook())
        m_Support.SetThemedLook(TRUE);
    if (m_Support.IsTranslated())
        m_Support.EnableTranslation();
    CZynPropertySheet* sheet = GetSheet();
    const BOOL inBackstage = sheet && sheet->IsInBackstage();
    if (inBackstage)
        m_Support.EnableBackstageMode();
    m_Support.FinishInit();
    if (sheet) {
        m_bHasHeader = sheet->GetGlassHeaderHeight() > 0;
        if (m_bHasHeader && SystemInfo().IsHighContrastMode())
            m_Support.SetThemedLook(TRUE);
        if (!inBackstage)
            m_Support.SetWhiteBackground(m_bHasHeader && IsWhiteBelowHeader());
    }
    // The controls were placed for a page without a header, and follow its growth from there.
    CRect client;
    GetClientRect(client);
    const int offset = GetHeaderOffset();
    if (m_Support.GetControlsLayout())
        m_Support.GetControlsLayout()->SetMinSize(client.Size() + CSize(0, offset > 1 ? offset : 0));
    const BOOL isClipped = IsClipChildren();
    for (HWND child = ::GetWindow(m_hWnd, GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT)) {
        if (isClipped && CZynCommonTools::IsWindowClass(CWnd::FromHandle(child), u"BUTTON") &&
            (::GetWindowLongPtrW(child, GWL_STYLE) & BS_TYPEMASK) == BS_GROUPBOX)
            ModifyStyleEx(child, 0, WS_EX_TRANSPARENT, 0);
        if (offset > 1) {
            CRect rect;
            ::GetWindowRect(child, rect);
            ScreenToClient(rect);
            ::SetWindowPos(child, nullptr, rect.left, rect.top + offset, 0, 0,
                           SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
        }
    }
    if (sheet && sheet->m_bGestures) {
        CZynGestureConfig config;
        config.EnablePan(TRUE, GC_PAN_WITH_SINGLE_FINGER_HORIZONTALLY | GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA);
        CZynGestureApi::SetGestureConfig(m_hWnd, config);
    }
    m_Support.LoadDynamicLayout(m_lpszTemplateName);
    return TRUE;
}

BOOL CZynPropertyPage::OnSetActive()
{
    const CZynWindowGuard guard(this);
    if (CZynPropertySheet* sheet = GetSheet())
        sheet->OnActivatePage(this);
    if (guard.IsGone())
        return TRUE;
    UpdateSizeGrip();
    if (!m_rectHeader.IsRectEmpty())
        PostMessage(CZynPropertySheet::ResizePageMessage);
    return CPropertyPage::OnSetActive();
}

BOOL CZynPropertyPage::OnKillActive()
{
    m_Support.BroadcastUnderlineChange(FALSE, TRUE);
    return CPropertyPage::OnKillActive();
}

BOOL CZynPropertyPage::OnApply()
{
    const BOOL result = CPropertyPage::OnApply();
    if (CZynPropertySheet* sheet = m_hWnd ? GetSheet() : nullptr)
        sheet->PostRedrawButtons();
    return result;
}

BOOL CZynPropertyPage::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    const auto* header = reinterpret_cast<const NMHDR*>(lParam);
    const CZynPropertySheet* sheet = GetSheet();
    if (sheet && header->hwndFrom == sheet->m_hWnd && header->code == PSN_KILLACTIVE && !sheet->IsInitialized()) {
        *result = 0;
        return TRUE;
    }
    return CPropertyPage::OnNotify(wParam, lParam, result);
}

BOOL CZynPropertyPage::OnCommand(WPARAM wParam, LPARAM lParam)
{
    return m_Support.OnCommand(wParam, lParam) || CPropertyPage::OnCommand(wParam, lParam);
}

BOOL CZynPropertyPage::PreTranslateMessage(MSG* msg)
{
    return m_Support.PreTranslateMessage(msg) || CPropertyPage::PreTranslateMessage(msg);
}

// --- Size and header

CRect CZynPropertyPage::CalcHeaderRect() const
{
    const CZynPropertySheet* sheet = GetSheet();
    if (!sheet || sheet->m_nHeaderHeight <= 0 || sheet->m_bMergedHeader)
        return CRect(0, 0, 0, 0);
    CRect rect;
    GetClientRect(rect);
    rect.bottom = rect.top + sheet->m_nHeaderHeight;
    return rect;
}

void CZynPropertyPage::OnSize(UINT type, int cx, int cy)
{
    CPropertyPage::OnSize(type, cx, cy);
    CZynValueScope sizing(m_Support.m_bInLayout, TRUE);
    const CZynPropertySheet* sheet = GetSheet();
    if (!sheet || sheet->IsInitialized())
        UpdateSizeGrip();
    const CRect header = CalcHeaderRect();
    m_Support.UpdateInfoTipToolRect();
    if (header != std::exchange(m_rectHeader, header) && !header.IsRectEmpty())
        PostMessage(CZynPropertySheet::ResizePageMessage);
}

LRESULT CZynPropertyPage::OnRedrawHeader(WPARAM, LPARAM)
{
    RedrawWindow(m_rectHeader, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
    return 0;
}

// --- Background

BOOL CZynPropertyPage::OnEraseBkgnd(CDC* paintDC)
{
    CZynDpiContextScope dpi(this);
    CRect client;
    GetClientRect(client);
    CZynPropertySheet* sheet = GetSheet();
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    const BOOL isHighContrast = SystemInfo().IsHighContrastMode();
    if (m_Support.IsThemedLook() && sheet && sheet->IsInBackstage()) {
        CZynMemoryDC memory(*paintDC, this);
        CDC* dc = &memory.GetDC();
        theme->FillPropertySheetBackground(dc, this, client);
        if (m_pBackImage && !isHighContrast)
            m_pBackImage->DrawEx(dc, m_rectBackImage, 0);
    } else if (m_Support.IsThemedLook() ? m_Support.IsWhiteBackground() : m_bHasHeader && !isHighContrast) {
        paintDC->FillSolidRect(client, RGB(255, 255, 255));
    } else if (!m_Support.IsThemedLook() || !theme->FillDialogBackground(paintDC, this, client)) {
        CPropertyPage::OnEraseBkgnd(paintDC);
    }
    m_Support.DrawBackgroundImage(paintDC, client);
    if (sheet && m_rectHeader.Height() > 1)
        sheet->OnDrawPageHeader(paintDC, sheet->GetPageIndex(this), m_rectHeader);
    m_Support.DrawGroupBoxes(paintDC);
    m_Support.DrawInfoTipMarkers(paintDC);
    return TRUE;
}

HBRUSH CZynPropertyPage::OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor)
{
    if (m_Support.IsThemedLook() || m_bHasHeader)
        if (HBRUSH brush = m_Support.OnCtlColor(dc, window, ctlColor))
            return brush;
    return CPropertyPage::OnCtlColor(dc, window, ctlColor);
}

// --- Mouse and fingers

void CZynPropertyPage::OnLButtonDown(UINT flags, CPoint point)
{
    CZynPropertySheet* sheet = GetSheet();
    if (!sheet || !sheet->GetDialogSupport()->IsDragByClient() || m_Support.HitTestInfoTip(point)) {
        CPropertyPage::OnLButtonDown(flags, point);
        return;
    }
    ClientToScreen(&point);
    sheet->SendMessage(WM_NCLBUTTONDOWN, HTCAPTION, MAKELPARAM(point.x, point.y));
}

LRESULT CZynPropertyPage::OnGesture(WPARAM wParam, LPARAM lParam)
{
    const CZynPropertySheet* sheet = GetSheet();
    return sheet && sheet->m_bGestures && !ProcessGestureEvent(this, wParam, lParam) ? 0 : Default();
}

void CZynPropertyPage::OnGestureBegin()
{
    if (CZynPropertySheet* sheet = GetSheet())
        sheet->BeginSwipe();
}

void CZynPropertyPage::OnGestureEnd()
{
    if (CZynPropertySheet* sheet = GetSheet())
        sheet->EndSwipe();
}

BOOL CZynPropertyPage::OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize)
{
    CZynPropertySheet* sheet = GetSheet();
    if (sheet && sheet->SwipeBy(fromPoint, toPoint))
        return TRUE;
    overPanSize.cx = toPoint.x - fromPoint.x;
    return FALSE;
}
