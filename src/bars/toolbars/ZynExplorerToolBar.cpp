#include "bars/toolbars/ZynExplorerToolBar.h"

#include <algorithm>

#include "bars/toolbars/CustomizeButton.h"
#include "core/ZynCommonTools.h"
#include "core/ZynContextMenuManager.h"
#include "core/ZynMessages.h"
#include "core/ZynResourceScope.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "frames/ZynLibraryFrame.h"
#include "resources/drawing/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynExplorerToolBar, CZynToolBar)

BEGIN_MESSAGE_MAP(CZynExplorerToolBar, CZynToolBar)
ON_WM_CREATE()
ON_WM_SHOWWINDOW()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_SETTINGCHANGE()
ON_WM_CONTEXTMENU()
ON_WM_WINDOWPOSCHANGED()
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynExplorerToolBar::OnDpiAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynExplorerToolBar::OnThemeChange)
ON_REGISTERED_MESSAGE(ZYLM_POSTDPICHANGED, &CZynExplorerToolBar::OnPostedDpi)
END_MESSAGE_MAP()

namespace
{

constexpr COLORREF NotSet = 0xFF000000;

// States of the pictures, in their order
enum PictureState { PictureDisabled, PictureNormal, PictureHot, PicturePressed };

BOOL IsLibraryFrame(CWnd* pWnd)
{
    return CZynLibraryFrame::Of(pWnd) != nullptr;
}

}

// --- Creation

BOOL CZynExplorerToolBar::Create(CWnd* pParentWnd, DWORD dwStyle, UINT nID)
{
    return CreateEx(pParentWnd, 0, dwStyle, nID);
}

BOOL CZynExplorerToolBar::CreateEx(CWnd* pParentWnd, DWORD, DWORD dwStyle, UINT nID)
{
    if (!CZynToolBar::CreateEx(pParentWnd, 0, dwStyle & ~DWORD(CBRS_GRIPPER), CRect(1, 1, 1, 1), nID))
        return FALSE;
    SetBarStyle(GetBarStyle() & ~DWORD(CBRS_GRIPPER));
    SetControlBarStyle(GetControlBarStyle() | ZYN_BAR_CLOSE);
    if (!IsLibraryFrame(pParentWnd))
        return FALSE;
    return CZynLibraryFrame::Of(pParentWnd)->AddControlBar(this, TRUE);
}

int CZynExplorerToolBar::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynToolBar::OnCreate(lpCreateStruct) == -1)
        return -1;
    LoadNavigationImages();
    return 0;
}

BOOL CZynExplorerToolBar::LoadBitmapLocked(UINT nImages, UINT nHot, UINT nDisabled, UINT nMenu, UINT nMenuDisabled)
{
    CZynToolBarImageIds ids;
    ids.m_nCold = nHot ? nImages : 0;
    ids.m_nImages = nHot ? nHot : nImages;
    ids.m_nDisabled = nDisabled;
    ids.m_nMenu = nMenu;
    ids.m_nMenuDisabled = nMenuDisabled;
    return LoadBitmapEx(ids, TRUE);
}

BOOL CZynExplorerToolBar::LoadToolBarLocked(UINT nResource, UINT nHot, UINT nDisabled, UINT nImages, UINT nMenu,
                                            UINT nMenuDisabled)
{
    CZynToolBarImageIds ids;
    ids.m_nCold = nImages;
    ids.m_nImages = nHot;
    ids.m_nDisabled = nDisabled;
    ids.m_nMenu = nMenu;
    ids.m_nMenuDisabled = nMenuDisabled;
    return LoadToolBarEx(nResource, ids, TRUE);
}

// --- Buttons

void CZynExplorerToolBar::SetNavigationButtons(UINT uiBackCmd, UINT uiForwardCmd, UINT uiHistoryDropDownCmd,
                                               UINT uiHistoryItemCmd, int nSpacerWidth, UINT uiUpCmd, BOOL bFlat,
                                               UINT uiFurtherCmd, UINT uiRefreshCmd, UINT uiFourthCmd)
{
    m_uiBackCmd = uiBackCmd;
    m_uiForwardCmd = uiForwardCmd;
    m_uiHistoryDropDownCmd = uiHistoryDropDownCmd;
    m_uiHistoryItemCmd = uiHistoryItemCmd;
    m_nSpacerWidth = nSpacerWidth;
    m_uiUpCmd = uiUpCmd;
    m_bFlat = bFlat;
    m_uiFurtherCmd = uiFurtherCmd;
    m_uiRefreshCmd = uiRefreshCmd;
    m_uiFourthCmd = uiFourthCmd;

    // The next layout inserts those of now.
    while (CZynToolbarButton* pFirst = GetButton(0)) {
        const auto* pNavigation = DYNAMIC_DOWNCAST(CZynExplorerNavigationButton, pFirst);
        if (!pFirst->IsExplorerNavigationButton() && !(pNavigation && pNavigation->IsSpacer()))
            break;
        if (!RemoveButton(0))
            break;
    }
}

void CZynExplorerToolBar::SetAddressBar(UINT uiCmd, HWND hwndAddress, BOOL bStretch, int nMinWidth, CRect rectMargins)
{
    if (m_hwndAddress && !hwndAddress) {
        if (::IsWindow(m_hwndAddress))
            ::ShowWindow(m_hwndAddress, SW_HIDE);
        if (const int nIndex = CommandToIndex(m_uiAddressCmd); nIndex >= 0)
            RemoveButton(nIndex);
    }
    m_hwndAddress = hwndAddress;
    m_uiAddressCmd = hwndAddress ? uiCmd : 0;
    m_uiStretchCmd = bStretch ? m_uiAddressCmd : 0;
    m_nAddressMinWidth = nMinWidth;
    m_rectAddressMargins = rectMargins;
}

void CZynExplorerToolBar::InsertNavigationButtons(int& nIndex)
{
    const auto insert = [&](UINT nCommand) {
        if (nCommand != 0 && CommandToIndex(nCommand) < 0)
            InsertButton(CZynExplorerNavigationButton(nCommand), nIndex++);
    };
    insert(m_uiBackCmd);
    insert(m_uiForwardCmd);
    if (m_uiForwardCmd != 0 && m_uiHistoryDropDownCmd != 0)
        InsertButton(CZynExplorerNavigationHistoryButton(m_uiHistoryDropDownCmd), nIndex++);
    insert(m_uiUpCmd);
    insert(m_uiRefreshCmd);
    insert(m_uiFurtherCmd);
    insert(m_uiFourthCmd);
    InsertButton(CZynExplorerNavigationButton(0, CZynCommonTools::ScaleByDpi(m_nSpacerWidth, this)), nIndex++);
}

void CZynExplorerToolBar::InsertMissingButtons()
{
    int nIndex = 0;
    if (m_uiBackCmd != 0 && CommandToIndex(m_uiBackCmd) < 0)
        InsertNavigationButtons(nIndex);
    if (m_uiAddressCmd != 0 && CommandToIndex(m_uiAddressCmd) < 0) {
        ShowAddress(TRUE);
        InsertButton(CZynExplorerAddressButton(m_uiAddressCmd, m_hwndAddress, m_nAddressMinWidth, m_rectAddressMargins),
                     nIndex++);
    }
    if (nIndex > 0)
        if (CFrameWnd* pFrame = CZynSystemInfo::FindParentFrame(this))
            OnUpdateCmdUI(pFrame, TRUE);
}

// --- Layout

int CZynExplorerToolBar::GetMaxButtonHeight()
{
    if (GetSafeHwnd())
        InsertMissingButtons();
    return CZynToolBar::GetMaxButtonHeight();
}

CSize CZynExplorerToolBar::CalcLayout(DWORD dwMode, int nLength)
{
    CSize size = CZynToolBar::CalcLayout(dwMode, nLength);
    if (m_uiBackCmd != 0 && !m_bFlat)
        size.cy = std::max(size.cy, GetFrameImageSize().cy + 2);
    return size;
}

int CZynExplorerToolBar::CalcButtonsWidth(CDC* pDC, CSize sizeDefault, int& nStretchIndex)
{
    nStretchIndex = -1;
    int nWidth = 0;
    for (int i = 0; i < GetCount(); ++i) {
        CZynToolbarButton* pButton = GetButton(i);
        if (pButton == m_pCustomizeButton)
            break;
        if (pButton->m_nID == m_uiStretchCmd && m_uiStretchCmd != 0)
            nStretchIndex = i;
        if (pButton->m_bVisible)
            nWidth += pButton->OnCalculateSize(pDC, sizeDefault, TRUE).cx;
        else if (i == nStretchIndex)
            nWidth += m_nAddressMinWidth;
    }
    return nWidth;
}

void CZynExplorerToolBar::LayoutButtons()
{
    if (!GetSafeHwnd() || GetCount() == 0)
        return;
    const CZynDpiContextScope scope(this);
    if (!LayOutStretched()) {
        CZynToolBar::LayoutButtons();
        CenterButtons();
    }
    UpdateNavigationRects();
    UpdateTooltips(TRUE);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
}

// The address window takes what the other buttons leave. FALSE: there is none, or it finds no room.
BOOL CZynExplorerToolBar::LayOutStretched()
{
    if (m_uiStretchCmd == 0)
        return FALSE;
    CRect rectClient;
    GetClientRect(rectClient);
    const CSize sizeDefault(GetColumnWidth(), GetRowHeight());
    CClientDC dc(this);
    CFont* pOldFont = SelectDefaultFont(&dc);
    int nStretch = -1;
    const int nTotal = CalcButtonsWidth(&dc, sizeDefault, nStretch);
    CZynToolbarButton* pStretch = GetButton(nStretch);
    if (pStretch)
        pStretch->m_bVisible = nTotal < rectClient.Width();
    const BOOL bFits = pStretch && pStretch->m_bVisible;
    int x = rectClient.left;
    for (int i = 0; bFits && i < GetCount(); ++i) {
        CZynToolbarButton* pButton = GetButton(i);
        if (pButton == m_pCustomizeButton || !pButton->m_bVisible) {
            pButton->SetRect(CRect(0, 0, 0, 0));
            continue;
        }
        CSize size = pButton->OnCalculateSize(&dc, sizeDefault, TRUE);
        if (pButton == pStretch)
            size.cx += rectClient.Width() - nTotal;
        if (pButton->m_bTextBelow)
            size.cy = sizeDefault.cy;
        const int y = rectClient.top + std::max(0, (rectClient.Height() - int(size.cy)) / 2);
        pButton->SetRect(CRect(CPoint(x, y), size));
        x += size.cx;
    }
    dc.SelectObject(pOldFont);
    return bFits;
}

void CZynExplorerToolBar::CenterButtons()
{
    CRect rectClient;
    GetClientRect(rectClient);
    for (int i = 0; i < GetCount(); ++i) {
        CZynToolbarButton* pButton = GetButton(i);
        CRect rect = pButton->m_rect;
        if (rect.IsRectEmpty() || !pButton->m_bVisible || rect.Height() >= rectClient.Height())
            continue;
        rect.MoveToY(rectClient.top + (rectClient.Height() - rect.Height()) / 2);
        pButton->SetRect(rect);
    }
}

void CZynExplorerToolBar::UpdateNavigationRects()
{
    m_rectFrame.SetRectEmpty();
    m_rectNavigation.SetRectEmpty();
    m_rectHistory.SetRectEmpty();
    for (int i = 0; i < GetCount(); ++i)
        if (const CZynToolbarButton* pButton = GetButton(i); pButton->IsExplorerNavigationButton())
            m_rectNavigation.UnionRect(m_rectNavigation, pButton->GetRect());
    if (m_uiBackCmd == 0)
        return;
    GetItemRect(CommandToIndex(m_uiBackCmd), m_rectFrame);
    CRect rectForward(0, 0, 0, 0);
    if (m_uiForwardCmd != 0) {
        GetItemRect(CommandToIndex(m_uiForwardCmd), rectForward);
        m_rectFrame.right = rectForward.right + 2;
    }
    if (m_uiHistoryDropDownCmd != 0)
        GetItemRect(CommandToIndex(m_uiHistoryDropDownCmd), m_rectHistory);
}

void CZynExplorerToolBar::ShowAddress(BOOL bShow)
{
    if (::IsWindow(m_hwndAddress))
        ::ShowWindow(m_hwndAddress, bShow ? SW_SHOWNOACTIVATE : SW_HIDE);
}

void CZynExplorerToolBar::ShowControlBar(BOOL bShow, BOOL bDelay, BOOL bActivate)
{
    CZynToolBar::ShowControlBar(bShow, bDelay, bActivate);
    ShowAddress(bShow);
}

void CZynExplorerToolBar::OnWindowPosChanged(WINDOWPOS* lpwndpos)
{
    CZynToolBar::OnWindowPosChanged(lpwndpos);
    if (!::IsWindow(m_hwndAddress))
        return;
    if (!(lpwndpos->flags & SWP_NOMOVE))
        LayoutButtons(); // the window may be a child of the frame
    if (!(lpwndpos->flags & SWP_NOZORDER))
        ::SetWindowPos(m_hwndAddress, HWND_TOP, 0, 0, 0, 0, SWP_NOACTIVATE | SWP_NOMOVE | SWP_NOSIZE);
}

// --- Pictures

COLORREF CZynExplorerToolBar::GetGlyphColor()
{
    const COLORREF clr = GetNavigationTextColor();
    return clr == NotSet ? SystemInfo().m_clrBtnText : clr;
}

void CZynExplorerToolBar::LoadStrip(CZynImageStrip& strip, UINT nId, CSize size)
{
    strip.Clear();
    strip.m_dScale = 1.0;
    strip.m_sizeImage = size;
    strip.Load(nId);
    CZynCommonTools::GetScaledImageSize(strip, this);
}

void CZynExplorerToolBar::LoadNavigationImages()
{
    const CZynResourceScope scope;
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const BOOL bLarge = IsLargeIcons();
    LoadStrip(m_NavImages, pManager->GetExplorerNavImagesId(bLarge), bLarge ? CSize(32, 32) : CSize(25, 25));
    LoadStrip(m_FrameImages, pManager->GetExplorerToolbarImagesId(bLarge), bLarge ? CSize(87, 36) : CSize(76, 29));
    if (GetExStyle() & WS_EX_LAYOUTRTL) {
        m_NavImages.Mirror();
        m_FrameImages.Mirror();
    }
    pManager->AdaptExplorerToolbarImages(m_NavImages, m_FrameImages);

    const CSize sizeGlyph = bLarge ? CSize(24, 24) : CSize(16, 16);
    const COLORREF clr = GetGlyphColor();
    const BOOL bDark = CZynGdiPainter::IsDarkColor(clr);
    for (CZynImageStrip* pStrip : {&m_Glyphs, &m_GlyphsInverted, &m_GlyphsDisabled})
        LoadStrip(*pStrip, IDR_EXPLORER_GLYPHS, sizeGlyph);
    if (bDark)
        m_Glyphs.AdaptColors(0, clr);
    m_GlyphsInverted.InvertLightness();
    m_GlyphsDisabled.AdaptColors(0, bDark ? RGB(0x7F, 0x7F, 0x7F) : RGB(0xAA, 0xAA, 0xAA));
}

void CZynExplorerToolBar::OnChangeRTL(BOOL bRTL)
{
    CZynToolBar::OnChangeRTL(bRTL);
    LoadNavigationImages();
}

LRESULT CZynExplorerToolBar::OnThemeChange(WPARAM, LPARAM)
{
    LoadNavigationImages();
    return Default();
}

// --- Painting

void CZynExplorerToolBar::OnFillBackground(CDC* pDC)
{
    if (m_rectNavigation.IsRectEmpty())
        return;
    if (!m_bFlat)
        DrawNavigationFrame(pDC);
    else if (m_bOnGlass)
        CZynVisualManager::GetInstance()->DrawRoundedBoxFrame(pDC, m_rectNavigation);
}

void CZynExplorerToolBar::DrawNavigationFrame(CDC* pDC)
{
    if (SystemInfo().IsHighContrastMode())
        return;
    constexpr int HistoryIndex = 2;
    enum { NoHistory, History, HistoryHot, HistoryOpen };
    const CZynToolbarButton* pHistory = m_uiHistoryDropDownCmd ? GetButton(HistoryIndex) : nullptr;
    int nImage = NoHistory;
    if (pHistory && !pHistory->IsDisabled())
        nImage = m_bHistoryMenu ? HistoryOpen : IsButtonHighlighted(HistoryIndex) ? HistoryHot : History;

    CRect rect = m_rectFrame;
    rect.top = (m_rectFrame.top + m_rectFrame.bottom - int(GetFrameImageSize().cy)) / 2;
    rect.bottom = rect.top + GetFrameImageSize().cy;
    rect.right = std::max(rect.right, m_rectHistory.right);
    m_FrameImages.DrawEx(pDC, rect, nImage);
}

CZynExplorerToolBar::NavigationButton CZynExplorerToolBar::GetNavigationButton(UINT nCommand, BOOL bForward) const
{
    if (bForward)
        return {nCommand, 1, 4};
    const NavigationButton buttons[] = {
        {m_uiFurtherCmd, 2, 8}, {m_uiUpCmd, 3, 12}, {m_uiRefreshCmd, 4, 16}, {m_uiFourthCmd, 5, 20}};
    for (const NavigationButton& button : buttons)
        if (button.nCommand == nCommand)
            return button;
    return {nCommand, 0, 0};
}

void CZynExplorerToolBar::DrawNavigationButton(CDC* pDC, CZynToolbarButton* pButton, BOOL bForward, CRect rect,
                                               BOOL bHighlighted)
{
    const NavigationButton button = GetNavigationButton(pButton->m_nID, bForward);
    const BOOL bPressed = bHighlighted && pButton->IsPressed();
    const int nState = bPressed       ? CZynToolbarButton::Marked
                       : bHighlighted ? CZynToolbarButton::Hot
                                      : CZynToolbarButton::Normal;
    if (m_bFlat) {
        DrawFlatButton(pDC, pButton, button.nGlyph, rect, bHighlighted, nState);
        return;
    }
    const int nPicture = button.nPicture + (pButton->IsDisabled() ? PictureDisabled
                                            : bPressed            ? PicturePressed
                                            : bHighlighted        ? PictureHot
                                                                  : PictureNormal);
    const BOOL bRound = button.nGlyph < 2; // back and forward lie in their frame
    if (!bRound)
        pButton->FillBackground(pDC, rect, bHighlighted);
    CRect rectImage = rect;
    if (!bForward)
        rectImage.OffsetRect(2, 0);
    m_NavImages.DrawEx(pDC, rectImage, nPicture, bForward ? CZynImageStrip::AlignFar : CZynImageStrip::AlignCenter,
                       CZynImageStrip::AlignCenter);
    if (!bRound && nState != CZynToolbarButton::Normal)
        CZynVisualManager::GetInstance()->DrawButtonBorder(pDC, pButton, rect, nState);
}

void CZynExplorerToolBar::DrawFlatButton(CDC* pDC, CZynToolbarButton* pButton, int nGlyph, CRect rect,
                                         BOOL bHighlighted, int nState)
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const BOOL bActive = nState != CZynToolbarButton::Normal && !pButton->IsDisabled();
    if (bActive)
        pButton->FillBackground(pDC, rect, bHighlighted);
    COLORREF clr = pManager->GetToolbarButtonTextColor(pButton, nState);
    if (nState == CZynToolbarButton::Normal && GetNavigationTextColor() != NotSet)
        clr = GetNavigationTextColor();
    CZynImageStrip& strip = pButton->IsDisabled()                              ? m_GlyphsDisabled
                            : CZynGdiPainter::IsLightColor(clr) && !m_bOnGlass ? m_GlyphsInverted
                                                                               : m_Glyphs;
    strip.DrawEx(pDC, rect, nGlyph, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter);
    if (bActive)
        pManager->DrawButtonBorder(pDC, pButton, rect, nState);
}

// --- History

INT_PTR CZynExplorerToolBar::OnToolHitTest(CPoint point, TOOLINFO* pTI) const
{
    return m_bHistoryMenu ? -1 : CZynToolBar::OnToolHitTest(point, pTI);
}

void CZynExplorerToolBar::OpenHistoryMenu(CPoint point, HistoryPart part)
{
    HWND hwnd = m_hWnd;
    {
        const CZynValueScope open(m_bHistoryMenu, TRUE);
        m_historyPart = part;
        ShowHistoryMenu(this, point.x, point.y);
    }
    if (::IsWindow(hwnd))
        InvalidateRect(m_rectHistory.IsRectEmpty() ? m_rectNavigation : m_rectHistory);
}

BOOL CZynExplorerToolBar::ShowHistoryMenu(CWnd* pWnd, int x, int y)
{
    CMenu menu;
    if (m_uiHistoryItemCmd == 0 || !menu.CreatePopupMenu())
        return FALSE;
    menu.AppendMenu(MF_STRING, m_uiHistoryItemCmd, u"<HISTORY ITEM>");
    HWND hwnd = m_hWnd;
    CZynContextMenuManager* pMenus = GetContextMenuManager();
    const UINT nCommand = pMenus ? pMenus->TrackPopupMenu(menu, x, y, pWnd)
                                 : UINT(menu.TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY, x, y, pWnd));
    if (nCommand != 0 && ::IsWindow(hwnd))
        GetCommandTarget()->PostMessage(WM_COMMAND, nCommand);
    return TRUE;
}

// Back and forward show their part of the history on a right click, unless it has a button of its own.
void CZynExplorerToolBar::OnContextMenu(CWnd* pWnd, CPoint point)
{
    CPoint ptClient = point;
    ScreenToClient(&ptClient);
    const CZynToolbarButton* pButton = GetButton(HitTest(ptClient));
    const BOOL bOwnButton = m_uiHistoryDropDownCmd != 0 && m_uiForwardCmd != 0;
    if (pButton && !pButton->IsDisabled() && m_uiHistoryItemCmd != 0 && !bOwnButton &&
        (pButton->m_nID == m_uiBackCmd || pButton->m_nID == m_uiForwardCmd) && pButton->m_nID != 0) {
        OpenHistoryMenu(point, m_uiForwardCmd == 0             ? WholeHistory
                               : pButton->m_nID == m_uiBackCmd ? BackHistory
                                                               : ForwardHistory);
        return;
    }
    CZynToolBar::OnContextMenu(pWnd, point);
}

// --- The frame behind the bar: glass, and dragging by what is empty

void CZynExplorerToolBar::AdjustSizeImmediate(BOOL bRecalc)
{
    CZynToolBar::AdjustSizeImmediate(bRecalc);
    if (GetSafeHwnd())
        ExtendGlass();
}

void CZynExplorerToolBar::ExtendGlass()
{
    CZynSystemInfo& info = SystemInfo();
    CRect rectMargins(0, 0, 0, 0);
    if (info.IsDwmCompositionEnabled() && m_bGlass && !m_bHidden && !info.IsAccentColorOnTitleBars() &&
        CZynVisualManager::GetInstance()->IsDwmCompositionUsed()) {
        CRect rect;
        GetWindowRect(rect);
        rectMargins.top = rect.Height();
    }
    const BOOL bWasOnGlass = m_bOnGlass;
    if (rectMargins.top == 0 && !bWasOnGlass)
        return;
    if (info.ExtendFrameIntoClientArea(*GetParent(), rectMargins, rectMargins.top > 0 ? 1 : -1))
        m_bOnGlass = rectMargins.top > 0;
    if (m_bOnGlass != bWasOnGlass)
        SendMessage(ZYLM_ONSETCONTROLAERO, WPARAM(m_bOnGlass));
}

void CZynExplorerToolBar::RefreshGlass()
{
    if (!m_bGlass || !GetSafeHwnd())
        return;
    AdjustSizeImmediate();
    RedrawWindow();
}

void CZynExplorerToolBar::OnShowWindow(BOOL bShow, UINT nStatus)
{
    CZynToolBar::OnShowWindow(bShow, nStatus);
    m_bHidden = !bShow;
    if (m_bHidden && m_bOnGlass)
        ExtendGlass();
}

BOOL CZynExplorerToolBar::DragFrame(UINT nMessage, CPoint point)
{
    if ((!m_bOnGlass && !CZynVisualManager::GetInstance()->IsCaptionAreaDraggable()) || HitTest(point) >= 0 ||
        GetParent()->IsKindOf(RUNTIME_CLASS(CDialog)))
        return FALSE;
    ClientToScreen(&point);
    GetParent()->SendMessage(nMessage, HTCAPTION, MAKELPARAM(point.x, point.y));
    return TRUE;
}

void CZynExplorerToolBar::OnLButtonDown(UINT nFlags, CPoint point)
{
    if (!m_bHistoryMenu && !DragFrame(WM_NCLBUTTONDOWN, point))
        CZynToolBar::OnLButtonDown(nFlags, point);
}

void CZynExplorerToolBar::OnLButtonDblClk(UINT nFlags, CPoint point)
{
    if (!DragFrame(WM_NCLBUTTONDBLCLK, point))
        CZynToolBar::OnLButtonDblClk(nFlags, point);
}

void CZynExplorerToolBar::OnSettingChange(UINT uFlags, LPCTSTR lpszSection)
{
    CZynToolBar::OnSettingChange(uFlags, lpszSection);
    AdjustSizeImmediate();
}

LRESULT CZynExplorerToolBar::OnDpiAfterParent(WPARAM wParam, LPARAM lParam)
{
    return IsWindowVisible() ? CZynToolBar::OnDPIChangedAfterParent(wParam, lParam) : Default();
}

LRESULT CZynExplorerToolBar::OnPostedDpi(WPARAM wParam, LPARAM lParam)
{
    const LRESULT lResult = CZynToolBar::OnPostDPIChanged(wParam, lParam);
    LoadNavigationImages();
    FitToFixedLayout();
    AdjustSizeImmediate();
    LayoutButtons();
    return lResult;
}
