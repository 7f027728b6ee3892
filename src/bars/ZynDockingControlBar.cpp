#include "bars/ZynDockingControlBar.h"

#include <algorithm>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynTooltipFactory.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "frames/ZynFrameSupport.h"
#include "menus/ZynBaseTabWnd.h"
#include "resources/bars/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynDockingControlBar, CZynControlBar, VERSIONABLE_SCHEMA | 2)

constexpr UINT WM_REDRAW_FRAME = WM_USER + 1001;

BEGIN_MESSAGE_MAP(CZynDockingControlBar, CZynControlBar)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_CLOSE()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_NCHITTEST()
ON_WM_NCMOUSEMOVE()
ON_WM_NCLBUTTONDOWN()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_WM_RBUTTONDOWN()
ON_WM_CANCELMODE()
ON_WM_TIMER()
ON_WM_SETFOCUS()
ON_WM_SIZE()
ON_WM_MOUSEWHEEL()
ON_WM_SETTINGCHANGE()
ON_MESSAGE(WM_SETTEXT, &CZynDockingControlBar::OnSetText)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynDockingControlBar::OnDpiChangedAfterParent)
ON_MESSAGE(WM_REDRAW_FRAME, &CZynDockingControlBar::OnRedrawFrame)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynDockingControlBar::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynDockingControlBar::OnChangeVisualManager)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynDockingControlBar::OnNeedTipText)
END_MESSAGE_MAP()

constexpr UINT HitMenu = CZynCaptionButton::HitPin; // in panes this number is the docking menu's
constexpr UINT HitPin = CZynCaptionButton::HitMaximizePane;
constexpr UINT HitClose = CZynCaptionButton::HitClose;

// The buttons with a tooltip; a tool's number is its place here and one more.
static const struct {
    UINT nHit;
    UINT nTextID;
} CaptionTips[] = {{HitClose, IDS_ZYN_CLOSE}, {HitPin, IDS_ZYN_AUTOHIDE}, {HitMenu, IDS_ZYN_WINDOW_POSITION}};

CZynDockingControlBar::CZynDockingControlBar() : m_nSlideMode(m_nDefaultSlideMode)
{
    constexpr UINT Hits[] = {CZynCaptionButton::HitScrollUp, CZynCaptionButton::HitScrollDown,
                             CZynCaptionButton::HitScrollLeft, CZynCaptionButton::HitScrollRight};
    for (size_t i = 0; i < m_scrollButtons.size(); ++i) {
        m_scrollButtons[i].m_nHit = Hits[i];
        m_scrollButtons[i].m_pWndParent = this;
        m_scrollButtons[i].m_bHidden = TRUE;
    }
}

static void DeleteAll(CObArray& objects)
{
    for (INT_PTR i = 0; i < objects.GetSize(); ++i)
        delete objects[i];
    objects.RemoveAll();
}

CZynDockingControlBar::~CZynDockingControlBar()
{
    DeleteAll(m_arrButtons);
}

// --- Creation

BOOL CZynDockingControlBar::CreateWithSize(LPCTSTR lpszCaption, CWnd* pParentWnd, int cx, int cy, BOOL bHasGripper,
                                           UINT nID, DWORD dwStyle, DWORD dwTabbedStyle, DWORD dwOptions)
{
    return CreateEx(0, lpszCaption, pParentWnd, CRect(0, 0, cx, cy), bHasGripper, nID, dwStyle, dwTabbedStyle,
                    dwOptions);
}

BOOL CZynDockingControlBar::Create(LPCTSTR lpszCaption, CWnd* pParentWnd, const RECT& rect, BOOL bHasGripper, UINT nID,
                                   DWORD dwStyle, DWORD dwTabbedStyle, DWORD dwOptions, CCreateContext* pContext)
{
    return CreateEx(0, lpszCaption, pParentWnd, rect, bHasGripper, nID, dwStyle, dwTabbedStyle, dwOptions, pContext);
}

BOOL CZynDockingControlBar::CreateEx(DWORD dwExStyle, LPCTSTR lpszCaption, CWnd* pParentWnd, const RECT& rect,
                                     BOOL bHasGripper, UINT nID, DWORD dwStyle, DWORD dwTabbedStyle, DWORD dwOptions,
                                     CCreateContext* pContext)
{
    if (dwStyle & CBRS_FLOAT_MULTI)
        m_pMiniFrameClass = RUNTIME_CLASS(CZynMultiMiniFrameWnd);
    // These classes may not be linked into every program: they are looked up by their names.
    LPCSTR lpszTabbedClass = dwTabbedStyle & ZYN_TABS_OUTLOOK   ? "CZynOutlookBar"
                             : dwTabbedStyle & ZYN_TABS_REGULAR ? "CZynTabbedControlBar"
                                                                : nullptr;
    if (lpszTabbedClass)
        m_pTabbedBarClass = CZynCommonTools::FindRuntimeClass(lpszTabbedClass);
    // WS_CAPTION would be the system's caption, above ours.
    m_bHasGripper = bHasGripper || (dwStyle & WS_CAPTION) == WS_CAPTION;
    if ((dwStyle & WS_CAPTION) == WS_CAPTION)
        dwStyle &= ~DWORD(WS_CAPTION);

    if (!CZynControlBar::CreateEx(dwExStyle, nullptr, dwStyle, rect, pParentWnd, nID, dwOptions, pContext))
        return FALSE;
    m_rectCreated = rect;
    SetBarAlignment(dwStyle & CBRS_ALIGN_ANY);
    EnableGripper(m_bHasGripper);
    if (m_lpszTemplate && m_sizeTemplate != CSize(0, 0)) {
        m_sizeTemplate.cy += GetCaptionHeight();
        m_rectCreated = CRect(m_rectCreated.TopLeft(), m_sizeTemplate);
    }
    if (lpszCaption)
        SetWindowText(lpszCaption);
    return TRUE;
}

int CZynDockingControlBar::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynControlBar::OnCreate(lpCreateStruct) == -1)
        return -1;
    SetCaptionButtons();
    OnUpdateToolTips(CZynTooltipFactory::DockingPanes, 0);
    if (m_nIconIndex >= 0)
        if (CZynFrameSupport* pSupport = CZynFrameSupport::Of(GetTopLevelFrame()))
            pSupport->SetBarIcon(int(CZynCommonTools::GetDpiForWindow(this)), this);
    return 0;
}

void CZynDockingControlBar::OnClose()
{
    DestroyWindow();
}

void CZynDockingControlBar::OnPressCloseButton()
{
    HWND hwnd = m_hWnd;
    CFrameWnd* pFrame = CZynSystemInfo::FindParentFrame(this);
    if ((pFrame && pFrame->SendMessage(ZYLM_ON_PRESS_CLOSE_BUTTON, 0, LPARAM(this))) || !::IsWindow(hwnd))
        return;
    if (m_bAutoHideMode) {
        CZynSlider* pSlider = GetDefaultSlider();
        SetAutoHideMode(FALSE, pSlider ? pSlider->GetCurrentAlignment() : GetCurrentAlignment(), nullptr, TRUE);
    }
    if (!::IsWindow(hwnd))
        return;
    ShowControlBar(FALSE, FALSE, FALSE);
    if (::IsWindow(hwnd))
        AdjustDockingLayout();
}

void CZynDockingControlBar::OnDestroy()
{
    DeleteAll(m_arrButtons);
    CZynDockManager* pDockManager = GetDockSiteManager();
    UndockControlBar(TRUE);
    if (m_bMDITabbed && pDockManager) {
        pDockManager->RemoveMDITabbedPane(this);
        if (CFrameWnd* pDocumentFrame = GetParentFrame(); pDocumentFrame && pDocumentFrame != GetDockSiteFrameWnd())
            pDocumentFrame->PostMessage(WM_CLOSE);
    }
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    CZynControlBar::OnDestroy();
}

// --- Caption and border

int CZynDockingControlBar::CalcCaptionHeight() const
{
    if (!m_bHasGripper)
        return 0;
    int nText = CZynVisualManager::GetInstance()->UseLargeCaptionFont() ? CZynCommonTools::GetMediumTextHeight(this)
                                                                        : CZynCommonTools::GetTextHeight(this);
    CZynCaptionButton button(HitClose, const_cast<CZynDockingControlBar*>(this));
    return std::max<int>(nText + 2 * m_nCaptionVertMargin - CZynCommonTools::GetTextMargin(this) + 3,
                         button.GetSize(this).cy);
}

void CZynDockingControlBar::EnableGripper(BOOL bEnable)
{
    int nHeight = bEnable ? CalcCaptionHeight() : 0;
    if (nHeight == m_nCaptionHeight)
        return;
    m_nCaptionHeight = nHeight;
    RefreshFrame();
}

int CZynDockingControlBar::GetCaptionHeight() const
{
    if (!m_nCaptionHeight || IsFloating() || IsMDITabbed())
        return 0;
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    return pManager->GetBarCaptionExtraHeight() + pManager->GetBarCaptionPadding().cy + m_nCaptionHeight;
}

COLORREF CZynDockingControlBar::GetCaptionVisualState(int) const
{
    return CZynVisualManager::GetInstance()->GetDockingBarBorderColor();
}

COLORREF CZynDockingControlBar::GetBorderColor() const
{
    if (m_bNoBorder || IsTabbed() || IsFloating() || IsMDITabbed())
        return COLORREF(-1);
    COLORREF clrActive = GetCaptionVisualState(CaptionActive), clrInactive = GetCaptionVisualState(CaptionInactive);
    if (clrActive == COLORREF(-1) && clrInactive == COLORREF(-1))
        return COLORREF(-1);
    COLORREF clr = m_bActive && clrActive != COLORREF(-1) ? clrActive : clrInactive;
    return clr == COLORREF(-1) ? SystemInfo().m_clrBarShadow : clr;
}

BOOL CZynDockingControlBar::AdjustPaneLayout()
{
    BOOL bBorder = GetBorderColor() != COLORREF(-1);
    if (bBorder && GetSafeHwnd())
        RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_INVALIDATE);
    return bBorder;
}

void CZynDockingControlBar::RefreshFrame(UINT nFlags)
{
    if (GetSafeHwnd())
        CWnd::SetWindowPos(nullptr, 0, 0, 0, 0,
                           nFlags | SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
}

CRect CZynDockingControlBar::GetWindowBox() const
{
    CRect rect;
    GetWindowRect(rect);
    return CRect(CPoint(0, 0), rect.Size());
}

CPoint CZynDockingControlBar::ScreenToWindow(CPoint point) const
{
    CRect rect;
    GetWindowRect(rect);
    point.Offset(-rect.left, -rect.top);
    return point;
}

CRect CZynDockingControlBar::GetCaptionRect() const
{
    CRect rect = GetWindowBox();
    int nBorder = GetBorderColor() != COLORREF(-1);
    rect.DeflateRect(nBorder, nBorder);
    rect.bottom = rect.top + GetCaptionHeight();
    return rect;
}

void CZynDockingControlBar::OnNcCalcSize(BOOL bCalcValidRects, NCCALCSIZE_PARAMS* lpncsp)
{
    CZynControlBar::OnNcCalcSize(bCalcValidRects, lpncsp);
    CRect rectClient(lpncsp->rgrc[0]);
    const CPoint ptWindow = rectClient.TopLeft();
    rectClient.OffsetRect(-ptWindow);
    CRect rectCaption = rectClient;
    if (IsFloating()) {
        rectCaption.bottom = rectCaption.top; // the frame has the caption
    } else {
        if (GetBorderColor() != COLORREF(-1))
            rectClient.DeflateRect(1, 1);
        rectCaption = rectClient;
        rectCaption.bottom = rectCaption.top + GetCaptionHeight();
        rectClient.top = rectCaption.bottom;
    }
    LayoutCaptionButtons(rectCaption);
    rectClient.right = std::max(rectClient.left, rectClient.right);
    rectClient.bottom = std::max(rectClient.top, rectClient.bottom);
    LayoutScrollButtons(rectClient);
    TakeScrollButtons(rectClient);
    UpdateToolTipRects();
    rectClient.OffsetRect(ptWindow);
    lpncsp->rgrc[0] = rectClient;
}

void CZynDockingControlBar::SetCaptionButtons()
{
    DeleteAll(m_arrButtons);
    for (UINT nHit : {HitClose, HitPin, HitMenu})
        m_arrButtons.Add(new CZynCaptionButton(nHit, this));
}

void CZynDockingControlBar::LayoutCaptionButtons(const CRect& rectCaption)
{
    int nLeft = rectCaption.left + m_nCaptionButtonMargin;
    int nRight = rectCaption.right - m_nCaptionButtonMargin;
    std::vector<CZynCaptionButton*> leftButtons;
    for (INT_PTR i = 0; i < m_arrButtons.GetSize(); ++i) {
        auto* pButton = static_cast<CZynCaptionButton*>(m_arrButtons[i]);
        BOOL bApplies = pButton->m_nHit == HitPin ? CanAutoHide() : pButton->m_nHit == HitClose ? CanBeClosed() : TRUE;
        pButton->m_bEnabled = bApplies;
        pButton->m_bHidden = rectCaption.Height() <= 0 || (!bApplies && m_bHideInapplicableButtons) ||
                             (pButton->m_nHit == HitMenu && !m_bCaptionMenuButton);
        if (pButton->m_bHidden)
            continue;
        CSize size = pButton->GetSize(this);
        int y = rectCaption.top + (rectCaption.Height() - size.cy) / 2;
        if (pButton->m_bLeft) {
            pButton->m_point = CPoint(nLeft, y);
            nLeft += size.cx + m_nCaptionButtonMargin;
            leftButtons.push_back(pButton);
        } else {
            nRight -= size.cx;
            pButton->m_point = CPoint(nRight, y);
            nRight -= m_nCaptionButtonMargin;
        }
    }
    for (CZynCaptionButton* pButton : leftButtons)
        if (pButton->GetRect().right > nRight)
            pButton->m_bHidden = TRUE;
}

void CZynDockingControlBar::LayoutScrollButtons(const CRect& rect)
{
    CZynDpiContextScope scope(this);
    const int nSide = CZynGlyphImages::GetSize().cx + CZynCommonTools::ScaleByDpi(4, this);
    const BOOL bRoom = rect.Width() >= 3 * nSide && rect.Height() >= 3 * nSide;
    const BOOL arShown[] = {bRoom && CanScrollVertically(TRUE), bRoom && CanScrollVertically(FALSE),
                            bRoom && CanScrollHorizontally(TRUE), bRoom && CanScrollHorizontally(FALSE)};
    // Those at the sides stand between the upper and the lower one.
    CRect rectBetween = rect;
    rectBetween.top += arShown[ScrollUp] ? nSide : 0;
    rectBetween.bottom -= arShown[ScrollDown] ? nSide : 0;
    const CRect arPlaces[] = {CRect(rect.left, rect.top, rect.right, rect.top + nSide),
                              CRect(rect.left, rect.bottom - nSide, rect.right, rect.bottom),
                              CRect(rect.left, rectBetween.top, rect.left + nSide, rectBetween.bottom),
                              CRect(rect.right - nSide, rectBetween.top, rect.right, rectBetween.bottom)};
    for (int i = ScrollUp; i <= ScrollRight; ++i) {
        m_scrollButtons[i].m_bHidden = !arShown[i];
        m_scrollButtons[i].m_point = arPlaces[i].TopLeft();
        m_scrollButtons[i].m_size = arPlaces[i].Size();
    }
}

void CZynDockingControlBar::TakeScrollButtons(CRect& rect) const
{
    rect.top += m_scrollButtons[ScrollUp].GetRect().Height();
    rect.bottom -= m_scrollButtons[ScrollDown].GetRect().Height();
    rect.left += m_scrollButtons[ScrollLeft].GetRect().Width();
    rect.right -= m_scrollButtons[ScrollRight].GetRect().Width();
}

UINT CZynDockingControlBar::ScrollButtonsState() const
{
    UINT nState = 0;
    for (size_t i = 0; i < m_scrollButtons.size(); ++i)
        nState |= m_scrollButtons[i].m_bHidden ? 0 : 1u << i;
    return nState;
}

// --- Painting

void CZynDockingControlBar::OnNcPaint()
{
    PaintLock lock;
    CZynWindowDC dc(this);
    DoNcPaint(&dc);
}

void CZynDockingControlBar::DoNcPaint(CDC* pDC)
{
    const CRect rectWindow = GetWindowBox();
    CRect rectClient, rectScreen;
    GetClientRect(rectClient);
    ClientToScreen(rectClient);
    GetWindowRect(rectScreen);
    rectClient.OffsetRect(-rectScreen.TopLeft());
    const int nSaved = pDC->SaveDC();
    pDC->ExcludeClipRect(rectClient);
    // Mostly there is but the caption, a small part of the window.
    CRect rectPaint = rectWindow;
    if (rectClient.left == 0 && rectClient.right == rectWindow.right && rectClient.bottom == rectWindow.bottom)
        rectPaint.bottom = rectClient.top;
    if (!m_rectPartialPaint.IsRectEmpty())
        rectPaint.IntersectRect(rectPaint, m_rectPartialPaint);
    if (!rectPaint.IsRectEmpty()) {
        pDC->IntersectClipRect(rectPaint);
        CZynMemoryDC dcMemory(*pDC, rectPaint);
        CDC* pMemory = &dcMemory.GetDC();
        FillBackground(pMemory, rectWindow);

        CRect rectCaption = GetCaptionRect();
        if (rectCaption.Height() > 0) {
            rectCaption.bottom -= CZynVisualManager::GetInstance()->IsBarCaptionFilled() ? 2 : 1;
            DrawCaption(pMemory, rectCaption);
            for (INT_PTR i = 0; i < m_arrButtons.GetSize(); ++i) {
                auto* pButton = static_cast<CZynCaptionButton*>(m_arrButtons[i]);
                BOOL bMenu = pButton->m_nHit == HitMenu;
                pButton->OnDraw(pMemory, m_bActive, !bMenu && IsHorizontal(),
                                bMenu || (pButton->m_nHit == HitPin && IsAutoHideMode()));
                pButton->m_clrForeground = COLORREF(-1);
            }
        }
        for (BOOL bHighlighted : {FALSE, TRUE})
            for (CZynPaneScrollButton& button : m_scrollButtons)
                if (button.m_bHighlighted == bHighlighted)
                    button.OnDraw(pMemory, m_bActive);

        COLORREF clrBorder = GetBorderColor();
        if (clrBorder != COLORREF(-1))
            DrawBorder(pMemory, rectWindow, clrBorder);
    }
    pDC->RestoreDC(nSaved);
}

void CZynDockingControlBar::DrawBorder(CDC* pDC, CRect rect, COLORREF clrBorder) const
{
    CRect rectTop, rectBottom;
    GetTabArea(rectTop, rectBottom);
    if (!CZynVisualManager::GetInstance()->UseFlatTabbedBarLayout() ||
        (rectTop.IsRectEmpty() && rectBottom.IsRectEmpty())) {
        pDC->Draw3dRect(rect, clrBorder, clrBorder);
        return;
    }
    // Flat tabs hang on the page, with nothing around them.
    if (!rectBottom.IsRectEmpty()) {
        rect.bottom = ScreenToWindow(rectBottom.TopLeft()).y;
        pDC->FillSolidRect(rect.left, rect.top, rect.Width(), 1, clrBorder);
    } else {
        rect.top = ScreenToWindow(rectTop.BottomRight()).y;
        pDC->FillSolidRect(rect.left, rect.bottom - 1, rect.Width(), 1, clrBorder);
    }
    pDC->FillSolidRect(rect.left, rect.top, 1, rect.Height(), clrBorder);
    pDC->FillSolidRect(rect.right - 1, rect.top, 1, rect.Height(), clrBorder);
}

void CZynDockingControlBar::FillBackground(CDC* pDC, CRect rect)
{
    CZynVisualManager::GetInstance()->DrawBarBackground(pDC, this, rect, rect, TRUE);
}

void CZynDockingControlBar::DrawCaption(CDC* pDC, CRect rectCaption)
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    CRect rectText = rectCaption, rectButtons(0, 0, 0, 0);
    for (INT_PTR i = 0; i < m_arrButtons.GetSize(); ++i) {
        auto* pButton = static_cast<CZynCaptionButton*>(m_arrButtons[i]);
        if (pButton->m_bHidden)
            continue;
        CRect rect = pButton->GetRect();
        if (pButton->m_bLeft) {
            rectText.left = std::max(rectText.left, rect.right);
        } else {
            rectText.right = std::min(rectText.right, rect.left);
            rectButtons = rect;
        }
    }
    COLORREF clrText = pManager->DrawBarCaption(pDC, this, m_bActive, rectCaption, rectButtons);
    for (INT_PTR i = 0; i < m_arrButtons.GetSize(); ++i)
        static_cast<CZynCaptionButton*>(m_arrButtons[i])->m_clrForeground = clrText;

    CString strText;
    GetWindowTextEx(strText, 0);
    GetUILanguageManager()->TranslateString(strText, CZynUILanguageManager::ControlBar, this);
    if (pManager->IsCaptionTextUpperCase())
        strText.MakeUpper();
    CFont* pOldFont = pDC->SelectObject(pManager->UseLargeCaptionFont() ? CZynCommonTools::GetMediumFont(this)
                                                                        : CZynCommonTools::GetRegularFont(this));
    int nOldMode = pDC->SetBkMode(TRANSPARENT);
    COLORREF clrOld = pDC->SetTextColor(clrText);
    rectText.OffsetRect(0, 1);
    rectText.DeflateRect(2 * m_nCaptionButtonMargin, 0);
    if (rectText.Width() > 0)
        pManager->DrawBarCaptionText(pDC, this, m_bActive, strText, rectText);
    pDC->SetTextColor(clrOld);
    pDC->SetBkMode(nOldMode);
    pDC->SelectObject(pOldFont);
}

LRESULT CZynDockingControlBar::OnRedrawFrame(WPARAM, LPARAM)
{
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_INVALIDATE);
    return 0;
}

// --- Texts

void CZynDockingControlBar::GetTabArea(CRect& rectTop, CRect& rectBottom) const
{
    rectTop.SetRectEmpty();
    rectBottom.SetRectEmpty();
}

void CZynDockingControlBar::GetWindowTextEx(CString& strText, int) const
{
    GetWindowText(strText);
}

void CZynDockingControlBar::GetTabCaption(CString& strLabel, CString& strToolTip, HICON& hIcon, BOOL& bDestroyIcon)
{
    GetWindowTextEx(strLabel, 4);
    GetUILanguageManager()->TranslateString(strLabel, CZynUILanguageManager::ControlBar, this);
    strToolTip.Empty();
    hIcon = GetBarIcon(FALSE);
    bDestroyIcon = FALSE;
}

void CZynDockingControlBar::SetTabLabel(LPCTSTR lpszLabel, BOOL bSetWindowText)
{
    m_strTabLabel = lpszLabel;
    if (bSetWindowText)
        SetWindowText(lpszLabel);
    HWND hwndTab;
    if (CZynBaseTabWnd* pTabWnd = GetParentTabWnd(hwndTab)) {
        pTabWnd->SetTabLabel(pTabWnd->GetTabFromHwnd(hwndTab), m_strTabLabel);
        pTabWnd->RecalcLayout();
    }
}

LRESULT CZynDockingControlBar::OnSetText(WPARAM, LPARAM)
{
    LRESULT lResult = Default();
    if (!lResult)
        return lResult;
    HWND hwndTab;
    if (GetParentTabbedBar()) {
        CZynBaseTabWnd* pTabWnd = GetParentTabWnd(hwndTab);
        int nTab = pTabWnd->GetTabFromHwnd(hwndTab);
        CString strText;
        GetWindowTextEx(strText, 2);
        if (m_strTabLabel.IsEmpty() && !strText.IsEmpty() && pTabWnd->GetTabLabel(nTab) != strText)
            pTabWnd->SetTabLabel(nTab, strText);
    } else if (CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame()) {
        pMiniFrame->SetWindowPos(nullptr, 0, 0, 0, 0,
                                 SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
    } else {
        if (IsAutoHideMode())
            OnAutoHideStateChanged(TRUE);
        RefreshFrame();
        RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
        if (IsAutoHideMode())
            AdjustDockingLayout();
    }
    return lResult;
}

// --- Tooltips of the caption buttons

LRESULT CZynDockingControlBar::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    if (!(wParam & CZynTooltipFactory::DockingPanes) ||
        !CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::DockingPanes) || !m_pToolTip)
        return 0;
    for (UINT i = 0; i < std::size(CaptionTips); ++i)
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, CRect(0, 0, 0, 0), i + 1);
    UpdateToolTipRects();
    return 0;
}

void CZynDockingControlBar::UpdateToolTipRects()
{
    if (!AfxGetSafeHwnd(m_pToolTip))
        return;
    CRect rectWindow;
    GetWindowRect(rectWindow);
    CPoint ptClient(0, 0);
    ClientToScreen(&ptClient);
    for (UINT i = 0; i < std::size(CaptionTips); ++i) {
        CZynCaptionButton* pButton = FindCaptionButton(CaptionTips[i].nHit);
        CRect rect = pButton ? pButton->GetRect() : CRect(0, 0, 0, 0);
        if (!rect.IsRectEmpty())
            rect.OffsetRect(rectWindow.TopLeft() - ptClient);
        m_pToolTip->SetToolRect(this, i + 1, rect);
    }
}

BOOL CZynDockingControlBar::OnNeedTipText(UINT, NMHDR* pNMHDR, LRESULT*)
{
    if (!AfxGetSafeHwnd(m_pToolTip) || pNMHDR->hwndFrom != m_pToolTip->m_hWnd || pNMHDR->idFrom < 1 ||
        pNMHDR->idFrom > std::size(CaptionTips))
        return FALSE;
    const auto& tip = CaptionTips[pNMHDR->idFrom - 1];
    CZynCaptionButton* pButton = FindCaptionButton(tip.nHit);
    BOOL bAll = tip.nHit == HitPin && m_bAutoHideAll && GetKeyState(VK_CONTROL) < 0;
    static CString strText; // the tooltip reads it after this call
    if (!pButton || !pButton->GetAccessibleName(strText) || strText.IsEmpty() || bAll || tip.nHit != HitClose)
        strText.LoadString(bAll ? IDS_ZYN_AUTOHIDE_ALL : tip.nTextID);
    reinterpret_cast<NMTTDISPINFO*>(pNMHDR)->lpszText = const_cast<LPTSTR>(LPCTSTR(strText));
    return TRUE;
}

// --- Focus, size and settings

void CZynDockingControlBar::OnUpdateCmdUI(CFrameWnd* pTarget, BOOL bDisableIfNoHndler)
{
    HWND hwnd = m_hWnd;
    UpdateDialogControls(pTarget, bDisableIfNoHndler);
    if (!::IsWindow(hwnd))
        return;
    HWND hwndFocus = ::GetFocus();
    BOOL bActive = hwndFocus == hwnd || ::IsChild(hwnd, hwndFocus);
    if (bActive == m_bActive)
        return;
    m_bActive = bActive;
    AdjustPaneLayout();
    SendMessage(WM_NCPAINT);
}

void CZynDockingControlBar::OnSetFocus(CWnd* pOldWnd)
{
    CZynControlBar::OnSetFocus(pOldWnd);
    if (auto* pMiniFrame = DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, GetParentMiniFrame()))
        pMiniFrame->SetLastActivePane(this);
    if (AfxGetSafeHwnd(m_pFocusChild))
        m_pFocusChild->SetFocus();
}

void CZynDockingControlBar::GetPaneClientRect(CRect& rect) const
{
    GetClientRect(rect);
}

void CZynDockingControlBar::OnSize(UINT nType, int cx, int cy)
{
    CZynControlBar::OnSize(nType, cx, cy);
    const UINT nOldButtons = ScrollButtonsState();
    CRect rect = GetWindowBox();
    if (!IsFloating()) {
        int nBorder = GetBorderColor() != COLORREF(-1);
        rect.DeflateRect(nBorder, nBorder);
        rect.top += GetCaptionHeight();
    }
    LayoutScrollButtons(rect);
    UpdateScrollBars();
    const UINT nButtons = ScrollButtonsState();
    if (nButtons != nOldButtons)
        RefreshFrame();
    if (AfxGetSafeHwnd(m_pFocusChild) && !m_bSlidingIn) {
        GetPaneClientRect(rect);
        m_pFocusChild->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                                    SWP_NOACTIVATE | SWP_NOZORDER);
        m_pFocusChild->RedrawWindow();
    }
    if (nButtons || nOldButtons)
        PostMessage(WM_REDRAW_FRAME);
}

void CZynDockingControlBar::OnSettingChange(UINT uFlags, LPCTSTR lpszSection)
{
    CZynControlBar::OnSettingChange(uFlags, lpszSection);
    OnChangeVisualManager(0, 0);
}

LRESULT CZynDockingControlBar::OnChangeVisualManager(WPARAM, LPARAM)
{
    if (m_nCaptionHeight) {
        m_nCaptionHeight = CalcCaptionHeight();
        RefreshFrame();
    }
    return 0;
}

LRESULT CZynDockingControlBar::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    Default();
    if (m_nCaptionHeight)
        m_nCaptionHeight = CalcCaptionHeight();
    CFrameWnd* pFrame = CZynSystemInfo::FindParentFrame(this);
    if (!pFrame)
        return 0;
    const WPARAM nDpi = CZynCommonTools::GetDpiForWindow(this);
    CZynBaseTabWnd* pTabWnd = GetParentTabWnd();
    for (int i = 0; pTabWnd && i < pTabWnd->GetTabsNum(); ++i)
        if (CWnd* pPane = pTabWnd->GetTabWndRaw(i); DYNAMIC_DOWNCAST(CZynDockingControlBar, pPane))
            pFrame->SendMessage(ZYLM_ON_CONTROLBAR_DPI_CHANGED, nDpi, LPARAM(pPane));
    if (!pTabWnd)
        pFrame->SendMessage(ZYLM_ON_CONTROLBAR_DPI_CHANGED, nDpi, LPARAM(this));
    return 0;
}
