#include "menus/ZynOutlookBarPane.h"

#include "bars/ZynMiniFrameWnd.h"
#include "core/ZynAccessible.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynGestures.h"
#include "core/ZynMessages.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynMemoryDC.h"
#include "menus/ZynOutlookBar.h"
#include "menus/ZynOutlookWnd.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynOutlookBarPane, CZynToolBar, 1)

BEGIN_MESSAGE_MAP(CZynOutlookBarPane, CZynToolBar)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_NCCALCSIZE()
ON_WM_SYSCOLORCHANGE()
ON_WM_TIMER()
ON_WM_LBUTTONUP()
ON_WM_MOUSEWHEEL()
ON_REGISTERED_MESSAGE(ZYLM_ONGETGESTURECONFIG, &CZynOutlookBarPane::OnGetGestureConfig)
END_MESSAGE_MAP()

namespace
{

constexpr int ScrollButtonMargin = 5; // to the edges of the pane
constexpr UINT RepeatTime = 200;

CZynImageStrip& SharedImages()
{
    // As old as the process: it must not outlive what it draws with.
    static CZynImageStrip* pImages = [] {
        auto* pStrip = new CZynImageStrip;
        pStrip->m_clrTransparent = RGB(255, 0, 255);
        pStrip->EnableRTLMirror(FALSE);
        return pStrip;
    }();
    return *pImages;
}

}

CZynOutlookBarPane::CZynOutlookBarPane()
{
    m_bLocked = TRUE;
    m_bVisualManagerStyle = TRUE;
    m_bTextLabels = TRUE;
    m_ownImages.m_clrTransparent = m_clrTransparent;
    m_ownImages.EnableRTLMirror(FALSE);
}

BOOL CZynOutlookBarPane::Create(CWnd* pParentWnd, DWORD dwStyle, UINT nID, DWORD dwOptions)
{
    if (!CZynToolBar::Create(pParentWnd, dwStyle, nID))
        return FALSE;
    SetControlBarStyle(dwOptions);
    return TRUE;
}

int CZynOutlookBarPane::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynToolBar::OnCreate(lpCreateStruct) == -1)
        return -1;
    CString strText;
    GetWindowText(strText);
    if (strText.IsEmpty())
        SetWindowText(u"ShortcutsPane");

    CZynGestureConfig config;
    config.EnablePan(TRUE, GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA);
    CZynGestureApi::SetGestureConfig(m_hWnd, config);

    SetBarStyle(GetBarStyle() & ~(CBRS_BORDER_ANY | CBRS_GRIPPER));
    SetBorders(CRect(0, 0, 0, 0));
    CWnd::SetWindowPos(&wndBottom, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);

    CRect rect(CPoint(0, 0), GetScrollButtonSize());
    if (!m_btnUp.Create(u"Scroll Up", WS_CHILD, rect, this, UINT(-1)) ||
        !m_btnDown.Create(u"Scroll Down", WS_CHILD, rect, this, UINT(-1)))
        return -1;
    m_btnUp.SetStdImage(CZynGlyphImages::LargeUp);
    m_btnDown.SetStdImage(CZynGlyphImages::LargeDown);
    for (CZynButton* pButton : {&m_btnUp, &m_btnDown}) {
        pButton->SetShowText(FALSE, FALSE);
        pButton->drawFocus = FALSE;
    }
    UpdateScrollButtonTheme();
    return 0;
}

void CZynOutlookBarPane::UpdateScrollButtonTheme()
{
    m_btnUp.useTheme = m_btnDown.useTheme = m_bVisualManagerStyle && !SystemInfo().IsHighContrastMode();
}

// --- Buttons

CZynImageStrip& CZynOutlookBarPane::GetImages()
{
    return m_bOwnImages ? m_ownImages : SharedImages();
}

void CZynOutlookBarPane::EnableOwnImages(BOOL bEnable)
{
    if (m_Buttons.IsEmpty()) // the indexes of others would point to other pictures
        m_bOwnImages = bEnable;
}

BOOL CZynOutlookBarPane::LoadImages(UINT nResourceId, int cx, int cy)
{
    CZynImageStrip& images = GetImages();
    images.Clear();
    if (!nResourceId)
        return TRUE;
    images.m_sizeImage = CSize(cx, cy);
    images.EnableAutoScale();
    return images.Load(nResourceId);
}

BOOL CZynOutlookBarPane::AddButton(LPCTSTR lpszLabel, UINT nCommand, int nImage, int nInsertAt)
{
    return InternalAddButton(lpszLabel, nCommand, nImage, nInsertAt);
}

BOOL CZynOutlookBarPane::AddButton(HICON hIcon, LPCTSTR lpszLabel, UINT nCommand, int nInsertAt, BOOL bAlphaBlend)
{
    CZynImageStrip& images = GetImages();
    CSize size = CZynCommonTools::GetIconSize(hIcon);
    if (images.GetCount() == 0)
        images.m_sizeImage = size;
    int nImage = -1;
    if (bAlphaBlend) {
        nImage = images.AddIcon(hIcon, TRUE);
    } else {
        CClientDC dcScreen(this);
        CDC dc;
        dc.CreateCompatibleDC(&dcScreen);
        CBitmap bitmap;
        bitmap.CreateCompatibleBitmap(&dcScreen, size.cx, size.cy);
        CBitmap* pOld = dc.SelectObject(&bitmap);
        dc.FillSolidRect(CRect(CPoint(0, 0), size), m_clrTransparent);
        ::DrawIconEx(dc.GetSafeHdc(), 0, 0, hIcon, size.cx, size.cy, 0, nullptr, DI_NORMAL);
        dc.SelectObject(pOld);
        nImage = images.AddImage(HBITMAP(bitmap.GetSafeHandle()));
    }
    return InternalAddButton(lpszLabel, nCommand, nImage, nInsertAt);
}

BOOL CZynOutlookBarPane::InternalAddButton(LPCTSTR lpszLabel, UINT nCommand, int nImage, int nInsertAt)
{
    auto pButton = std::make_unique<CZynOutlookButton>();
    pButton->m_nID = nCommand;
    pButton->m_strText = lpszLabel ? lpszLabel : u"";
    pButton->m_nImage = nImage;
    pButton->m_bText = m_bTextLabels;
    pButton->m_bLocked = TRUE;
    if (InsertButtonObject(pButton.get(), nInsertAt) == -1)
        return FALSE;
    pButton.release();
    AdjustSizeImmediate();
    return TRUE;
}

void CZynOutlookBarPane::RemoveAllButtons()
{
    CZynToolBar::RemoveAllButtons();
    m_nScrollOffset = m_nFirstVisible = 0;
    if (GetSafeHwnd())
        Relayout();
}

// --- Looks

void CZynOutlookBarPane::SetBackImage(UINT nResourceId)
{
    if (nResourceId == m_nBackImageId)
        return;
    m_nBackImageId = LoadBackImage(nResourceId) ? nResourceId : 0;
    if (GetSafeHwnd())
        RedrawWindow();
}

BOOL CZynOutlookBarPane::LoadBackImage(UINT nResourceId)
{
    m_backImage.Clear();
    m_bHighColorBackground = FALSE;
    if (!nResourceId || !m_backImage.Load(nResourceId))
        return FALSE;
    m_backImage.SetSingleImage();
    m_bHighColorBackground = SystemInfo().m_nBitsPerPixel > 8;
    return TRUE;
}

void CZynOutlookBarPane::SetBackColor(COLORREF color)
{
    m_clrPane = color;
    if (GetSafeHwnd())
        RedrawWindow();
}

void CZynOutlookBarPane::SetTextColor(COLORREF color)
{
    m_clrLabels = color;
    if (GetSafeHwnd())
        RedrawWindow();
}

void CZynOutlookBarPane::SetTransparentColor(COLORREF color)
{
    m_clrTransparent = color;
    GetImages().m_clrTransparent = color;
}

void CZynOutlookBarPane::SetButtonSpacing(int nSpacing)
{
    m_nSpacing = nSpacing;
    if (GetSafeHwnd())
        Relayout();
}

void CZynOutlookBarPane::SetFlatMode(FlatMode mode)
{
    m_flatMode = mode;
    if (GetSafeHwnd())
        Relayout();
}

BOOL CZynOutlookBarPane::IsFlatMode() const
{
    return m_flatMode == FlatByTheme ? CZynVisualManager::GetInstance()->IsShortcutPaneFlat() : m_flatMode == Flat;
}

void CZynOutlookBarPane::OnSysColorChange()
{
    if (SystemInfo().m_bIgnoreSysColorChange)
        return;
    CZynToolBar::OnSysColorChange();
    GetImages().Reload();
    LoadBackImage(m_nBackImageId);
    UpdateScrollButtonTheme();
    RedrawWindow();
}

void CZynOutlookBarPane::OnChangeVisualManager()
{
    CZynToolBar::OnChangeVisualManager();
    GetImages().Reload();
    if (!GetSafeHwnd())
        return;
    UpdateScrollButtonTheme();
    if (m_flatMode == FlatByTheme)
        LayoutButtons();
    RedrawWindow();
}

// --- Layout

CSize CZynOutlookBarPane::CalcFixedLayout(BOOL, BOOL)
{
    CRect rect;
    GetClientRect(rect);
    return rect.Size();
}

CSize CZynOutlookBarPane::GetScrollButtonSize() const
{
    CZynDpiContextScope scope(this);
    int nMargin = 2 * CZynCommonTools::ScaleByDpi(3, this);
    return CZynGlyphImages::GetSize() + CSize(nMargin, nMargin);
}

void CZynOutlookBarPane::LayoutButtons()
{
    if (!GetSafeHwnd() || !m_btnUp.GetSafeHwnd())
        return;
    CRect rectClient;
    GetClientRect(rectClient);
    BOOL bFlat = IsFlatMode();
    CZynImageStrip& images = GetImages();
    if (!CZynSystemInfo::IsPerMonitorDpiAwareV2())
        CZynCommonTools::GetScaledImageSize(images, this); // the resolution won't change any more
    CSize sizeImage = images.GetCount() > 0 ? images.GetImageSize(TRUE, this) : CSize(0, 0);
    CSize sizeDefault(rectClient.Width() - 2, sizeImage.cy);
    if (WantsExtraButtonPadding())
        sizeDefault += CZynVisualManager::GetInstance()->GetButtonExtraPadding();

    int y = rectClient.top + m_nSpacing - m_nScrollOffset;
    {
        CClientDC dc(this);
        CFont* pOldFont = dc.SelectObject(CZynCommonTools::GetRegularFont(this));
        for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) {
            auto* pButton = DYNAMIC_DOWNCAST(CZynOutlookButton, m_Buttons.GetNext(pos));
            if (!pButton)
                continue;
            pButton->m_sizeImage = sizeImage;
            pButton->m_bText = m_bTextLabels;
            CSize size = pButton->OnCalculateSize(&dc, sizeDefault, FALSE);
            int cx = std::min(int(size.cx), rectClient.Width() - 1), x = (rectClient.Width() - 1 - cx) / 2;
            if (bFlat) {
                x = 0;
                cx = rectClient.Width();
            }
            pButton->SetRect(CRect(CPoint(rectClient.left + x, y), CSize(cx, size.cy)));
            y += size.cy + m_nSpacing;
        }
        dc.SelectObject(pOldFont);
    }
    m_bCanScrollDown = rectClient.bottom < y;

    CSize sizeScroll = GetScrollButtonSize();
    int nMargin = CZynCommonTools::ScaleByDpi(ScrollButtonMargin, this);
    BOOL bRoom = rectClient.Width() >= sizeScroll.cx + nMargin && rectClient.Height() >= sizeScroll.cy + nMargin;
    int x = rectClient.right - sizeScroll.cx - nMargin;
    PlaceScrollButton(m_btnUp, bRoom && m_nFirstVisible > 0, CPoint(x, rectClient.top + nMargin));
    PlaceScrollButton(m_btnDown, bRoom && m_bCanScrollDown, CPoint(x, rectClient.bottom - sizeScroll.cy - nMargin));

    SendMessage(WM_MOUSELEAVE); // what lies under the mouse is another button
    UpdateTooltips();
}

void CZynOutlookBarPane::PlaceScrollButton(CZynButton& button, BOOL bShow, CPoint point)
{
    button.noRoundedCorners = IsFlatMode();
    if (!bShow) {
        button.ShowWindow(SW_HIDE);
        return;
    }
    CSize size = GetScrollButtonSize();
    button.SetWindowPos(&wndTop, point.x, point.y, size.cx, size.cy, SWP_NOACTIVATE | SWP_SHOWWINDOW);
    button.RedrawWindow();
}

void CZynOutlookBarPane::Relayout()
{
    LayoutButtons();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW | RDW_ALLCHILDREN);
}

void CZynOutlookBarPane::OnSize(UINT nType, int cx, int cy)
{
    CZynToolBar::OnSize(nType, cx, cy);
    m_nScrollOffset = m_nFirstVisible = 0;
    if (m_bLayoutOnlyResize)
        LayoutButtons();
    else
        AdjustSizeImmediate();
}

void CZynOutlookBarPane::OnNcCalcSize(BOOL, NCCALCSIZE_PARAMS* lpncsp)
{
    CRect rect(lpncsp->rgrc[0]);
    rect.DeflateRect(GetBorders());
    lpncsp->rgrc[0] = rect;
}

// --- Scrolling

int CZynOutlookBarPane::GetButtonHeight(int nButton) const
{
    const CZynToolbarButton* pButton = GetButton(nButton);
    return pButton ? pButton->GetRect().Height() + m_nSpacing : 0;
}

void CZynOutlookBarPane::ScrollDown()
{
    if (!m_bCanScrollDown || m_nFirstVisible + 1 >= GetCount()) {
        KillTimer(TimerDown);
        return;
    }
    m_nScrollOffset += GetButtonHeight(m_nFirstVisible++);
    Relayout();
}

void CZynOutlookBarPane::ScrollUp()
{
    if (m_nScrollOffset <= 0 || m_nFirstVisible <= 0) {
        m_nScrollOffset = m_nFirstVisible = 0;
        KillTimer(TimerUp);
    } else {
        m_nScrollOffset -= GetButtonHeight(--m_nFirstVisible);
        if (m_nFirstVisible == 0 || m_nScrollOffset < 0)
            m_nScrollOffset = m_nFirstVisible = 0;
    }
    Relayout();
}

void CZynOutlookBarPane::ScrollPageDown()
{
    CRect rect;
    GetClientRect(rect);
    for (int n = rect.Height() / std::max(GetButtonHeight(m_nFirstVisible), 1); n > 0; n--)
        ScrollDown();
}

void CZynOutlookBarPane::ScrollPageUp()
{
    CRect rect;
    GetClientRect(rect);
    for (int n = rect.Height() / std::max(GetButtonHeight(m_nFirstVisible), 1); n > 0; n--)
        ScrollUp();
}

BOOL CZynOutlookBarPane::ScrollToButton(int nButton)
{
    if (nButton < 0 || nButton >= GetCount())
        return FALSE;
    if (nButton == m_nFirstVisible)
        return TRUE;
    m_nFirstVisible = nButton;
    m_nScrollOffset = 0;
    for (int i = 0; i < nButton; i++)
        m_nScrollOffset += GetButtonHeight(i);
    Relayout();
    return TRUE;
}

void CZynOutlookBarPane::EnsureVisible(int nButton)
{
    const CZynToolbarButton* pButton = GetButton(nButton);
    if (!pButton || pButton->GetRect().Height() <= 0)
        return;
    CRect rectClient, rect = pButton->GetRect();
    GetClientRect(rectClient);
    int dy = 0;
    if (rect.top < rectClient.top)
        dy = rect.top - rectClient.top;
    else if (rect.bottom > rectClient.bottom)
        dy = rect.bottom - rectClient.bottom;
    if (dy == 0)
        return;
    if (rect.Height() > rectClient.Height()) {
        ScrollToButton(nButton);
        return;
    }
    CSize sizeOverPan;
    ScrollByOffset(-dy, sizeOverPan);
}

BOOL CZynOutlookBarPane::ScrollByOffset(int dy, CSize& sizeOverPan)
{
    sizeOverPan = CSize(0, 0);
    if (!m_bCanScrollDown && dy < 0) {
        sizeOverPan.cy = dy;
        return TRUE;
    }
    int nOffset = m_nScrollOffset - dy;
    if (nOffset < 0) {
        sizeOverPan.cy = -nOffset;
        nOffset = 0;
    }
    if (nOffset == m_nScrollOffset)
        return sizeOverPan.cy != 0;
    m_nScrollOffset = nOffset;
    m_nFirstVisible = 0;
    for (int nTop = 0; m_nFirstVisible < GetCount() && nTop < nOffset; m_nFirstVisible++)
        nTop += GetButtonHeight(m_nFirstVisible);
    Relayout();
    return TRUE;
}

BOOL CZynOutlookBarPane::OnMouseWheel(UINT, short zDelta, CPoint)
{
    int nNotches = zDelta / WHEEL_DELTA;
    if (nNotches == 0)
        nNotches = zDelta < 0 ? -1 : 1;
    CSize sizeOverPan;
    ScrollByOffset(nNotches * GetRowHeight(), sizeOverPan);
    return TRUE;
}

BOOL CZynOutlookBarPane::OnGesturePan(const CPoint& ptFrom, const CPoint& ptTo, CSize& sizeOverPan)
{
    return ScrollByOffset(ptTo.y - ptFrom.y, sizeOverPan);
}

void CZynOutlookBarPane::StopScrolling()
{
    KillTimer(TimerUp);
    KillTimer(TimerDown);
}

void CZynOutlookBarPane::ScrollStep(UINT_PTR nTimer)
{
    if (nTimer == TimerUp)
        m_bPageScroll ? ScrollPageUp() : ScrollUp();
    else
        m_bPageScroll ? ScrollPageDown() : ScrollDown();
}

void CZynOutlookBarPane::OnTimer(UINT_PTR nIDEvent)
{
    if (nIDEvent != TimerUp && nIDEvent != TimerDown) {
        CZynToolBar::OnTimer(nIDEvent);
        return;
    }
    CZynButton& button = nIDEvent == TimerUp ? m_btnUp : m_btnDown;
    if (!button.armed)
        KillTimer(nIDEvent); // released where nobody saw it
    else if (button.IsPressed())
        ScrollStep(nIDEvent);
}

BOOL CZynOutlookBarPane::PreTranslateMessage(MSG* pMsg)
{
    if (pMsg->message == WM_LBUTTONUP)
        StopScrolling();
    if (pMsg->message == WM_LBUTTONDOWN || pMsg->message == WM_LBUTTONDBLCLK) {
        for (CZynButton* pButton : {&m_btnUp, &m_btnDown}) {
            if (pMsg->hwnd != AfxGetSafeHwnd(pButton))
                continue;
            HWND hWnd = m_hWnd;
            UINT_PTR nTimer = pButton == &m_btnUp ? TimerUp : TimerDown;
            SetTimer(nTimer, RepeatTime, nullptr);
            pButton->SendMessage(WM_LBUTTONDOWN, pMsg->wParam, pMsg->lParam);
            if (::IsWindow(hWnd))
                ScrollStep(nTimer);
            return TRUE;
        }
    }
    return CZynToolBar::PreTranslateMessage(pMsg);
}

void CZynOutlookBarPane::OnLButtonUp(UINT nFlags, CPoint point)
{
    HWND hWnd = m_hWnd;
    CZynToolBar::OnLButtonUp(nFlags, point); // its command may close everything
    if (::IsWindow(hWnd))
        SendMessage(WM_MOUSELEAVE);
}

// --- Painting

void CZynOutlookBarPane::FillPaneBackground(CDC* pDC, CRect rect)
{
    if (m_backImage.GetCount() > 0) {
        CSize size = m_backImage.GetImageSize();
        CZynImageDrawState state;
        if (size.cx > 0 && size.cy > 0 && m_backImage.PrepareDraw(state)) {
            for (int y = rect.top; y < rect.bottom; y += size.cy)
                for (int x = rect.left; x < rect.right; x += size.cx)
                    m_backImage.Draw(pDC, x, y, 0);
            m_backImage.EndDraw(state);
        }
    } else if (m_clrPane != COLORREF(-1)) {
        pDC->FillSolidRect(rect, m_clrPane);
    } else if (m_bVisualManagerStyle) {
        CZynVisualManager::GetInstance()->DrawBarBackground(pDC, this, rect, rect);
    } else {
        CZynVisualManager::GetInstance()->CZynVisualManager::DrawBarBackground(pDC, this, rect, rect);
    }
    OnDrawBackgroundDecoration(pDC);
}

void CZynOutlookBarPane::DoPaint(CDC* pPaintDC)
{
    CZynMemoryDC dcMemory(*pPaintDC, this);
    CDC* pDC = &dcMemory.GetDC();
    CRect rectClient, rectClip;
    GetClientRect(rectClient);
    pPaintDC->GetClipBox(rectClip);
    FillPaneBackground(pDC, rectClient);
    if (m_Buttons.IsEmpty())
        return;

    COLORREF clrOldText = pDC->SetTextColor(SystemInfo().m_clrBtnText);
    int nOldMode = pDC->SetBkMode(TRANSPARENT);
    CFont* pOldFont = pDC->SelectObject(CZynCommonTools::GetRegularFont(this));
    CZynImageStrip& images = GetImages();
    CZynImageDrawState state;
    BOOL bImages = images.PrepareDraw(state, images.GetImageSize(TRUE, this), FALSE, TRUE);
    BOOL bCustomize = IsCustomizeMode();
    int nIndex = 0;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos; nIndex++) {
        auto* pButton = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        CRect rect = pButton->GetRect(), rectBoth;
        if (!rectBoth.IntersectRect(rect, rectClip))
            continue;
        BOOL bHighlight = (!bCustomize || m_bLocked) && (nIndex == m_nHot || nIndex == m_nPressed) &&
                          (m_nPressed == -1 || nIndex == m_nPressed);
        pButton->OnDraw(pDC, rect, bImages ? &images : nullptr, FALSE, bCustomize, bHighlight, TRUE, TRUE);
    }
    if (bImages)
        images.EndDraw(state);

    if (bCustomize) {
        if (m_nSelected >= GetCount())
            m_nSelected = -1;
        if (m_nSelected >= 0 && !m_bLocked) {
            CRect rect = GetButton(m_nSelected)->GetRect();
            if (GetButton(m_nSelected)->HasBorder())
                rect.InflateRect(0, 1);
            pDC->DrawDragRect(rect, CSize(2, 2), nullptr, CSize(2, 2));
        }
        if (m_nDropIndex >= 0)
            DrawDropIndicator(pDC);
    }
    pDC->SelectObject(pOldFont);
    pDC->SetBkMode(nOldMode);
    pDC->SetTextColor(clrOldText);
}

// --- From bar to bar

BOOL CZynOutlookBarPane::DockTargetHitTest(int nSensitivity, CZynBaseControlBar*& pTarget)
{
    CPoint point;
    ::GetCursorPos(&point);
    pTarget = ControlBarFromPoint(point, nSensitivity, TRUE, RUNTIME_CLASS(CZynOutlookBar));
    return pTarget != nullptr;
}

BOOL CZynOutlookBarPane::CanChangeState(CRect, int nMethod)
{
    if (nMethod != ZYN_DOCK_DRAG)
        return TRUE;
    CRect rect;
    GetParent()->GetWindowRect(rect);
    CPoint point;
    ::GetCursorPos(&point);
    if (rect.PtInRect(point))
        return FALSE;
    for (CWnd* pWnd = GetParent(); pWnd; pWnd = pWnd->GetParent())
        if (pWnd->IsKindOf(RUNTIME_CLASS(CZynOutlookBar)))
            m_hLastBar = pWnd->m_hWnd;
    return TRUE;
}

BOOL CZynOutlookBarPane::PerformDock(CZynBaseControlBar* pTarget, LPCRECT, int nMethod)
{
    CWnd* pWnd = nMethod == ZYN_DOCK_DRAG     ? pTarget
                 : nMethod == ZYN_DOCK_RECENT ? FromHandlePermanent(m_hLastBar)
                                              : nullptr;
    auto* pBar = DYNAMIC_DOWNCAST(CZynOutlookBar, pWnd);
    if (!pBar || !pBar->GetTabWnd())
        return FALSE;
    if (CZynBaseTabbedBar* pOldBar = GetParentTabbedBar())
        pOldBar->RemoveControlBar(this);
    else if (CZynMiniFrameWnd* pFrame = GetParentMiniFrame(TRUE))
        pFrame->RemoveControlBar(this);
    pBar->AddTab(this, TRUE, TRUE, TRUE);
    CString strTitle;
    GetWindowText(strTitle);
    CZynBaseTabWnd* pTabs = pBar->GetTabWnd();
    int nTab = pTabs->GetTabFromHwnd(m_hWnd);
    if (!strTitle.IsEmpty())
        pTabs->SetTabLabel(nTab, strTitle);
    return pTabs->SetActiveTab(nTab);
}

// --- Customizing

CZynToolbarButton* CZynOutlookBarPane::CreateDroppedButton(COleDataObject* pData)
{
    CZynToolbarButton* pButton = CZynToolBar::CreateDroppedButton(pData);
    if (pButton && !pButton->IsKindOf(RUNTIME_CLASS(CZynOutlookButton))) {
        delete pButton;
        return nullptr;
    }
    return pButton;
}

DROPEFFECT CZynOutlookBarPane::OnDragOver(COleDataObject* pData, DWORD dwKeyState, CPoint point)
{
    for (CZynButton* pButton : {&m_btnUp, &m_btnDown}) {
        if (!AfxGetSafeHwnd(pButton) || !pButton->IsWindowVisible())
            continue;
        CRect rect;
        pButton->GetWindowRect(rect);
        ScreenToClient(rect);
        if (!rect.PtInRect(point))
            continue;
        pButton == &m_btnUp ? ScrollUp() : ScrollDown();
        return DROPEFFECT_NONE;
    }
    return CZynToolBar::OnDragOver(pData, dwKeyState, point);
}

BOOL CZynOutlookBarPane::EnableContextMenuItems(CZynToolbarButton* pButton, CMenu* pMenu)
{
    // Shortcuts always show both image and label, and have no group.
    constexpr UINT Items[] = {16910, 16911, 16913, 16914, 16915, 16916, 16917};
    if (IsCustomizeMode())
        for (UINT nItem : Items)
            pMenu->EnableMenuItem(nItem, MF_BYCOMMAND | MF_GRAYED);
    return CZynToolBar::EnableContextMenuItems(pButton, pMenu);
}

BOOL CZynOutlookBarPane::RestoreOriginalState()
{
    if (m_OrigButtons.IsEmpty())
        return FALSE;
    RemoveAllButtons();
    for (POSITION pos = m_OrigButtons.GetHeadPosition(); pos;) {
        auto* pOriginal = static_cast<CZynToolbarButton*>(m_OrigButtons.GetNext(pos));
        std::unique_ptr<CZynToolbarButton> pButton(
            static_cast<CZynToolbarButton*>(pOriginal->GetRuntimeClass()->CreateObject()));
        if (!pButton)
            continue;
        pButton->CopyFrom(*pOriginal);
        if (InsertButtonObject(pButton.get()) != -1)
            pButton.release();
    }
    AdjustSizeImmediate();
    RedrawWindow();
    return TRUE;
}

BOOL CZynOutlookBarPane::MergeWithOriginalButtons(const CObList& lstButtons)
{
    BOOL bSame = lstButtons.GetCount() == m_OrigButtons.GetCount();
    POSITION pos = lstButtons.GetHeadPosition(), posOriginal = m_OrigButtons.GetHeadPosition();
    while (bSame && pos) {
        const auto* pButton = static_cast<const CZynToolbarButton*>(lstButtons.GetNext(pos));
        bSame = pButton->CompareWith(*static_cast<CZynToolbarButton*>(m_OrigButtons.GetNext(posOriginal)));
    }
    return bSame ? TRUE : RestoreOriginalState();
}

// --- Screen readers: behind the buttons, the two that scroll.

HRESULT CZynOutlookBarPane::get_accChildCount(LONG* pCount)
{
    HRESULT hr = CZynToolBar::get_accChildCount(pCount);
    if (SUCCEEDED(hr))
        *pCount += 2;
    return hr;
}

HRESULT CZynOutlookBarPane::get_accChild(VARIANT child, IDispatch** ppChild)
{
    LONG nCount = 0;
    if (child.vt == VT_I4 && SUCCEEDED(CZynToolBar::get_accChildCount(&nCount)) && child.lVal > nCount &&
        child.lVal <= nCount + 2 && ppChild) {
        const CZynButton& button = child.lVal == nCount + 1 ? m_btnUp : m_btnDown;
        return ::AccessibleObjectFromWindow(button.GetSafeHwnd(), DWORD(OBJID_WINDOW), IID_IAccessible,
                                            (void**)ppChild);
    }
    return CZynToolBar::get_accChild(child, ppChild);
}

HRESULT CZynOutlookBarPane::accHitTest(LONG x, LONG y, VARIANT* pChild)
{
    for (CZynButton* pButton : {&m_btnUp, &m_btnDown}) {
        if (!pChild || !AfxGetSafeHwnd(pButton) || !pButton->IsWindowVisible())
            continue;
        CRect rect;
        pButton->GetWindowRect(rect);
        if (!rect.PtInRect(CPoint(x, y)))
            continue;
        *pChild = VARIANT{};
        pChild->vt = VT_DISPATCH;
        return ::AccessibleObjectFromWindow(pButton->m_hWnd, DWORD(OBJID_WINDOW), IID_IAccessible,
                                            (void**)&pChild->pdispVal);
    }
    return CZynToolBar::accHitTest(x, y, pChild);
}
