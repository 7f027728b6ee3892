#include "controls/ZynEdit.h"

#include "controls/ZynCalculatorPopup.h"
#include "controls/ZynEditDropDownList.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynToolTipCtrl.h"
#include "core/ZynTooltipFactory.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "frames/ZynPopupWindow.h"
#include "platform/controls/ToolTips.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynEdit, CEdit)

static constexpr UINT PostedLayout = 2025;

BEGIN_MESSAGE_MAP(CZynEdit, CEdit)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_NCHITTEST()
ON_WM_NCMOUSEMOVE()
ON_WM_NCLBUTTONDOWN()
ON_WM_NCLBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_LBUTTONUP()
ON_WM_CANCELMODE()
ON_WM_CAPTURECHANGED()
ON_WM_SETCURSOR()
ON_WM_PAINT()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_KEYDOWN()
ON_WM_CONTEXTMENU()
ON_WM_ENABLE()
ON_WM_CTLCOLOR_REFLECT()
ON_CONTROL_REFLECT_EX(EN_CHANGE, &CZynEdit::OnTextChange)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynEdit::OnNeedTipText)
ON_MESSAGE(WM_SETTEXT, &CZynEdit::OnSetText)
ON_MESSAGE(WM_PRINT, &CZynEdit::OnPrint)
ON_MESSAGE(WM_PRINTCLIENT, &CZynEdit::OnPrintClient)
ON_MESSAGE(EM_SETCUEBANNER, &CZynEdit::OnSetCueBanner)
ON_MESSAGE(EM_GETCUEBANNER, &CZynEdit::OnGetCueBanner)
ON_MESSAGE(EM_SHOWBALLOONTIP, &CZynEdit::OnShowBalloonTip)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynEdit::OnDpiChanged)
ON_MESSAGE(PostedLayout, &CZynEdit::OnPostedLayout)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynEdit::OnSetControlVisualManagerMode)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLAERO, &CZynEdit::OnSetControlAero)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynEdit::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_ROUNDED_CORNERS_ALLOWED, &CZynEdit::OnRoundedCornersAllowed)
ON_REGISTERED_MESSAGE(ZYLM_IS_CONTROL_ACTIVE, &CZynEdit::OnIsControlActive)
END_MESSAGE_MAP()

namespace
{

constexpr UINT FrameChanged =
    SWP_FRAMECHANGED | SWP_NOACTIVATE | SWP_NOZORDER | SWP_NOOWNERZORDER | SWP_NOMOVE | SWP_NOSIZE;
constexpr int ImageMargin = 4; // on both sides of the left image
constexpr int MinButtonWidth = 20;
constexpr int ButtonPadding = 8;    // what a wide image leaves free
constexpr int SpinOverlap = 2;      // of the edit's border and the spin button's
constexpr DWORD SpinAlignRight = 4; // UDS_ALIGNRIGHT
constexpr DWORD SpinAlignLeft = 8;  // UDS_ALIGNLEFT

}

CZynEdit::CZynEdit() : m_bVisualManagerStyle(SystemInfo().m_bControlsVisualManagerStyle), m_ScrollBars(*this) {}

CZynEdit::~CZynEdit()
{
    CloseAutoCompleteList();
}

void CZynEdit::Initialize()
{
    m_nButtonWidth = CZynCommonTools::ScaleByDpi(MinButtonWidth, this);
    m_ScrollBars.ReadStyles();
    if (HasPrompt())
        CheckTextEmpty();
}

void CZynEdit::PreSubclassWindow()
{
    CEdit::PreSubclassWindow();
    if (AfxGetThreadState()->m_pWndInit == this) // OnCreate comes
        return;
    Initialize();
    if (m_bLayoutPending || IsMultiLine()) // its messages arrive here from the next one on
        PostMessage(PostedLayout);
}

int CZynEdit::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CEdit::OnCreate(lpCreateStruct) == -1)
        return -1;
    Initialize();
    if (m_bLayoutPending)
        OnChangeLayout();
    return 0;
}

void CZynEdit::OnDestroy()
{
    m_nVertAlignment = 0;
    CloseAutoCompleteList();
    if (m_pCalculatorPopup)
        m_pCalculatorPopup->DestroyWindow();
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    SetFrameAccelerators(TRUE);
    HideBalloon();
    CEdit::OnDestroy();
}

void CZynEdit::RedrawFrame(BOOL bNow)
{
    if (m_hWnd)
        RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_ERASE | RDW_INVALIDATE | (bNow ? RDW_UPDATENOW : 0));
}

CWnd* CZynEdit::GetOwnerOrParent() const
{
    CWnd* pOwner = m_hWnd ? GetOwner() : nullptr;
    return AfxGetSafeHwnd(pOwner) ? pOwner : m_hWnd ? GetParent() : nullptr;
}

CString CZynEdit::GetText() const
{
    CString strText;
    if (m_hWnd)
        GetWindowText(strText);
    return strText;
}

// --- Prompt and error text

BOOL CZynEdit::CheckTextEmpty()
{
    const BOOL bEmpty = !m_hWnd || GetWindowTextLength() == 0;
    return std::exchange(m_bTextEmpty, bEmpty) != bEmpty;
}

void CZynEdit::StorePrompt(CString& strStored, COLORREF& clrStored, LPCTSTR lpszText, COLORREF clr, BOOL bRedraw,
                           BOOL bShowWhenFocused)
{
    const CString strText(lpszText);
    BOOL bChanged = strText != strStored || clr != clrStored;
    strStored = strText;
    clrStored = clr;
    m_bPromptWithFocus = bShowWhenFocused;
    if (!m_hWnd)
        return;
    bChanged |= CheckTextEmpty();
    if (bChanged && bRedraw)
        RedrawFrame();
}

void CZynEdit::SetPrompt(LPCTSTR lpszPrompt, COLORREF clr, BOOL bRedraw, BOOL bShowWhenFocused)
{
    StorePrompt(m_strPrompt, m_clrPrompt, lpszPrompt, clr, bRedraw, bShowWhenFocused);
}

void CZynEdit::SetErrorMessage(LPCTSTR lpszText, COLORREF clr, BOOL bRedraw, BOOL bShowWhenFocused)
{
    StorePrompt(m_strError, m_clrError, lpszText, clr, bRedraw, bShowWhenFocused);
}

BOOL CZynEdit::IsPromptVisible()
{
    if (!m_bPromptWithFocus && ::GetFocus() == m_hWnd)
        return FALSE;
    return !m_strError.IsEmpty() || (m_bTextEmpty && !m_strPrompt.IsEmpty());
}

CString CZynEdit::GetShownPrompt() const
{
    CString strText = m_strError.IsEmpty() ? m_strPrompt : m_strError;
    GetUILanguageManager()->TranslateString(strText, CZynUILanguageManager::MessageString, const_cast<CZynEdit*>(this));
    return strText;
}

BOOL CZynEdit::OnTextChange()
{
    const HWND hwnd = m_hWnd;
    HideBalloon();
    if (m_bOnGlass)
        Invalidate();
    UpdateAutoComplete();
    if (!::IsWindow(hwnd))
        return TRUE;
    if (HasPrompt() || m_bSearchMode) {
        const BOOL bChanged = CheckTextEmpty();
        if (!m_strError.IsEmpty())
            SetErrorMessage(nullptr, m_clrError, TRUE, m_bPromptWithFocus);
        else if (bChanged)
            RedrawFrame();
    }
    return FALSE; // the parent hears of it, too
}

LRESULT CZynEdit::OnSetText(WPARAM, LPARAM)
{
    const HWND hwnd = m_hWnd;
    LRESULT result;
    {
        CZynValueScope setting(m_bInSetText, TRUE);
        result = Default();
    }
    if (!::IsWindow(hwnd) || !(HasPrompt() || m_bSearchMode))
        return result;
    // Edits with several lines don't tell of it by themselves.
    if (IsMultiLine())
        if (CWnd* pOwner = GetOwnerOrParent())
            pOwner->PostMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), EN_CHANGE), LPARAM(m_hWnd));
    if (CheckTextEmpty())
        RedrawFrame(FALSE);
    return result;
}

LRESULT CZynEdit::OnSetCueBanner(WPARAM wParam, LPARAM lParam)
{
    SetPrompt(LPCTSTR(lParam), COLORREF(-1), TRUE, BOOL(wParam));
    return TRUE;
}

LRESULT CZynEdit::OnGetCueBanner(WPARAM wParam, LPARAM lParam)
{
    CString strPrompt = m_strPrompt;
    GetUILanguageManager()->TranslateString(strPrompt, CZynUILanguageManager::MessageString, this);
    if (!wParam || lParam <= 0 || strPrompt.IsEmpty())
        return FALSE;
    CZynCommonTools::CopyString(LPWSTR(wParam), int(lParam), strPrompt);
    return TRUE;
}

// --- Balloon

LRESULT CZynEdit::OnShowBalloonTip(WPARAM, LPARAM lParam)
{
    if (!m_bVisualManagerStyle || !SystemInfo().m_bThemedBalloons) {
        const LRESULT result = Default();
        m_bBalloon = lParam && result;
        return result;
    }
    HideBalloon();
    const auto* pTip = reinterpret_cast<const EDITBALLOONTIP*>(lParam);
    if (!pTip)
        return TRUE;
    const HWND hwnd = m_hWnd;
    SetFocus();
    if (!::IsWindow(hwnd))
        return FALSE;
    CZynPopupWindowParams params;
    params.strHeader = pTip->pszTitle;
    params.strText = pTip->pszText;
    const UINT_PTR icons[] = {UINT_PTR(IDI_INFORMATION), UINT_PTR(IDI_WARNING), UINT_PTR(IDI_ERROR)};
    if (pTip->ttiIcon >= int(TTI_INFO) && pTip->ttiIcon <= int(TTI_ERROR) + 3)
        params.hIcon =
            SystemInfo().GetStandardIcon(icons[(pTip->ttiIcon - TTI_INFO) % 3], pTip->ttiIcon > int(TTI_ERROR));

    CPoint point = GetCaretPos();
    ClientToScreen(&point);
    CClientDC dc(this);
    CFont* pOldFont = dc.SelectObject(GetFont());
    TEXTMETRIC tm;
    dc.GetTextMetrics(&tm);
    dc.SelectObject(pOldFont);
    auto* pBalloon = new CZynPopupWindow; // deletes itself
    pBalloon->SetVisualStyle(CZynPopupWindow::ToolTipStyle);
    pBalloon->SetPointer(CZynPopupWindow::PointerTopLeft);
    pBalloon->m_nAnimation = CZynPopupWindow::Fade;
    pBalloon->m_bCloseButton = pBalloon->m_bGrip = FALSE;
    pBalloon->m_nAutoCloseTime = 8000;
    if (!pBalloon->Create(this, params, nullptr, point.x + CZynCommonTools::ScaleByDpi(2, this),
                          point.y + tm.tmHeight + 1))
        return FALSE;
    m_hwndBalloon = pBalloon->m_hWnd;
    return TRUE;
}

void CZynEdit::HideBalloon()
{
    if (std::exchange(m_bBalloon, FALSE) && m_hWnd)
        SendMessage(EM_HIDEBALLOONTIP);
    if (const HWND hwnd = std::exchange(m_hwndBalloon, nullptr); ::IsWindow(hwnd))
        ::SendMessageW(hwnd, WM_CLOSE, 0, 0);
}

// --- Layout. The button, the image and the bands that align the text lie outside the client area.

void CZynEdit::SetVerticalAlignment(int nAlignment)
{
    if (std::exchange(m_nVertAlignment, nAlignment) != nAlignment)
        OnChangeLayout();
}

BOOL CZynEdit::SetLeftImage(UINT nImageId)
{
    m_LeftImage.Clear();
    m_LeftImage.m_sizeImage = CSize(16, 16);
    BOOL bLoaded = TRUE;
    if (nImageId) {
        bLoaded = m_LeftImage.Load(nImageId);
        m_LeftImage.SetSingleImage();
        CZynCommonTools::GetScaledImageSize(m_LeftImage, this);
    }
    OnChangeLayout();
    return bLoaded;
}

void CZynEdit::SetLeftImage(HICON hIcon)
{
    m_LeftImage.Clear();
    if (hIcon) {
        m_LeftImage.m_sizeImage = CZynCommonTools::GetIconSize(hIcon);
        m_LeftImage.AddIcon(hIcon, TRUE);
    }
    OnChangeLayout();
}

void CZynEdit::SetBuddySpin(CWnd* pSpin)
{
    m_hwndBuddySpin = AfxGetSafeHwnd(pSpin);
    OnChangeLayout();
}

int CZynEdit::GetSpinSide() const
{
    if (!::IsWindow(m_hwndBuddySpin) || m_browseMode != NoBrowse)
        return NoButton;
    const LONG_PTR nStyle = GetWindowLongPtrW(m_hwndBuddySpin, GWL_STYLE);
    const BOOL bMirrored = (GetExStyle() & WS_EX_RTLREADING) != 0;
    if (nStyle & SpinAlignRight)
        return bMirrored ? Left : Right;
    if (nStyle & SpinAlignLeft)
        return bMirrored ? Right : Left;
    return NoButton;
}

int CZynEdit::GetImageAreaWidth() const
{
    return m_LeftImage.GetCount() == 0
               ? 0
               : m_LeftImage.GetImageSize().cx + 2 * CZynCommonTools::ScaleByDpi(ImageMargin, this);
}

void CZynEdit::OnNcCalcSize(BOOL bCalcValidRects, NCCALCSIZE_PARAMS* lpncsp)
{
    const CRect rectWindow = lpncsp->rgrc[0];
    CEdit::OnNcCalcSize(bCalcValidRects, lpncsp);
    CRect rect = lpncsp->rgrc[0];
    m_nLeftBorder = std::max<int>(rect.left - rectWindow.left, 0);
    m_nTopBorder = std::max<int>(rect.top - rectWindow.top, 0);
    if (m_browseMode != NoBrowse)
        rect.right -= m_nButtonWidth;
    else if (const int nSide = GetSpinSide(); nSide == Right)
        rect.right -= SpinOverlap;
    else if (nSide == Left)
        rect.left += SpinOverlap;
    rect.left += GetImageAreaWidth();
    rect.right = std::max(rect.left, rect.right);

    m_nTopOffset = m_nBottomOffset = 0;
    if (m_nVertAlignment && !IsMultiLine()) {
        CClientDC dc(this);
        CFont* pOldFont = dc.SelectObject(GetFont());
        TEXTMETRIC metrics{};
        dc.GetTextMetrics(&metrics);
        if (pOldFont)
            dc.SelectObject(pOldFont);
        const int nSpare =
            std::max<int>(rectWindow.Height() - 2 * m_nTopBorder - metrics.tmHeight - metrics.tmInternalLeading, 0);
        if (m_nVertAlignment == CZynCommonTools::AlignCenter)
            m_nTopOffset = m_nBottomOffset = nSpare / 2;
        else
            m_nTopOffset = nSpare;
        rect.top += m_nTopOffset;
        rect.bottom = std::max<int>(rect.bottom - m_nBottomOffset, rect.top);
    }
    lpncsp->rgrc[0] = rect;
}

CRect CZynEdit::GetButtonRect()
{
    if (m_browseMode == NoBrowse || !m_hWnd)
        return CRect(0, 0, 0, 0);
    CRect rectWindow, rect;
    GetWindowRect(rectWindow);
    GetClientRect(rect);
    ClientToScreen(rect);
    rect.OffsetRect(-rectWindow.left, -rectWindow.top);
    rect.top -= m_nTopOffset;
    rect.bottom += m_nBottomOffset;
    rect.left = rect.right;
    if (m_ScrollBars.GetScrollStyles() & WS_VSCROLL && !(GetExStyle() & WS_EX_LEFTSCROLLBAR)) // beside the text
        rect.left += CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    rect.right = rect.left + m_nButtonWidth;
    if (IsMultiLine())
        rect.bottom = std::min<int>(rect.bottom, rect.top + m_nButtonWidth);
    return rect;
}

CRect CZynEdit::GetMouseRect()
{
    CRect rectWindow;
    GetWindowRect(rectWindow);
    CRect rect = m_bWholeControlIsButton ? CRect(CPoint(0, 0), rectWindow.Size()) : GetButtonRect();
    rect.OffsetRect(rectWindow.TopLeft());
    ScreenToClient(rect);
    return rect;
}

void CZynEdit::OnChangeLayout()
{
    if (!m_hWnd) {
        m_bLayoutPending = TRUE;
        return;
    }
    if (m_bInLayout)
        return;
    CZynValueScope layout(m_bInLayout, TRUE);
    m_bLayoutPending = FALSE;
    const int nImageWidth = m_ButtonImages.plain.GetCount() ? m_ButtonImages.plain.GetImageSize().cx : 0;
    m_nButtonWidth = std::max(CZynCommonTools::ScaleByDpi(MinButtonWidth, this),
                              CZynCommonTools::ScaleByDpi(ButtonPadding, this) + nImageWidth);
    SetWindowPos(nullptr, 0, 0, 0, 0, FrameChanged);
    UpdateToolTip();
}

LRESULT CZynEdit::OnPostedLayout(WPARAM, LPARAM)
{
    OnChangeLayout();
    return 0;
}

void CZynEdit::OnSize(UINT nType, int cx, int cy)
{
    CEdit::OnSize(nType, cx, cy);
    OnChangeLayout();
    HideBalloon();
}

LRESULT CZynEdit::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    if (!CZynSystemInfo::IsPerMonitorDpiAwareV2() && m_bDefaultImages)
        LoadDefaultImages();
    OnChangeLayout();
    return result;
}

// --- Tooltip: the whole prompt where it is cut off, and what the button does

void CZynEdit::AddTool(UINT_PTR nTool, const CRect& rect)
{
    if (!m_pToolTip && !CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Controls))
        return;
    m_pToolTip->DelTool(this, nTool);
    m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, rect, nTool);
}

void CZynEdit::UpdateToolTip()
{
    if (!m_strButtonTip.IsEmpty() && m_browseMode != NoBrowse)
        AddTool(ButtonTool, GetMouseRect());
    else if (m_pToolTip)
        m_pToolTip->DelTool(this, ButtonTool);
}

void CZynEdit::SetBrowseButtonToolTip(LPCTSTR lpszText, LPCTSTR lpszDescription)
{
    m_strButtonTip = lpszText;
    m_strButtonDescription = lpszDescription;
    if (m_hWnd)
        UpdateToolTip();
}

BOOL CZynEdit::OnNeedTipText(UINT, NMHDR* pNMHDR, LRESULT* pResult)
{
    if (pNMHDR->hwndFrom != AfxGetSafeHwnd(m_pToolTip))
        return FALSE;
    static CString strTip; // the tooltip reads it after this call
    if (pNMHDR->idFrom == PromptTool) {
        if (!m_bPromptCutOff)
            return FALSE;
        strTip = GetShownPrompt();
    } else {
        strTip = m_strButtonTip;
        if (auto* pTip = DYNAMIC_DOWNCAST(CZynToolTipCtrl, m_pToolTip))
            pTip->SetDescription(m_strButtonDescription);
    }
    reinterpret_cast<NMTTDISPINFO*>(pNMHDR)->lpszText = strTip.GetBuffer();
    *pResult = 0;
    return TRUE;
}

// --- What the library's windows tell and ask

LRESULT CZynEdit::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM)
{
    m_bVisualManagerStyle = BOOL(wParam);
    PrepareImages();
    if (IsMultiLine()) // the scroll bars change hands
        SetWindowPos(nullptr, 0, 0, 0, 0, FrameChanged);
    RedrawFrame(FALSE);
    return 0;
}

LRESULT CZynEdit::OnSetControlAero(WPARAM wParam, LPARAM)
{
    m_bOnGlass = BOOL(wParam);
    return 0;
}

LRESULT CZynEdit::OnChangeVisualManager(WPARAM, LPARAM)
{
    if (m_bDefaultImages && m_ButtonImages.plain.NeedsThemeReload())
        LoadDefaultImages();
    PrepareImages();
    RedrawFrame(FALSE);
    return 0;
}

LRESULT CZynEdit::OnRoundedCornersAllowed(WPARAM, LPARAM)
{
    if (m_bNoRoundedCorners || IsMultiLine() || IsOfClass(GetParent(), "CZynComboBox"))
        return FALSE;
    return SystemInfo().m_bEditWithSpin || GetSpinSide() == NoButton;
}

LRESULT CZynEdit::OnIsControlActive(WPARAM, LPARAM)
{
    return IsAutoCompleteListOpen() || m_pPopupDlg || m_pCalculatorPopup;
}

// --- Scroll bars of the theme

LRESULT CZynEdit::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    const HWND hwnd = m_hWnd;
    // On glass the system's own painting of the selection would leave holes.
    const BOOL bMaySelect = m_bOnGlass && (message == EM_SETSEL || (message >= WM_KEYFIRST && message <= WM_KEYLAST) ||
                                           (message >= WM_MOUSEFIRST && message <= WM_MBUTTONDBLCLK));
    const DWORD dwSelection = bMaySelect ? GetSel() : 0;
    BOOL bHandled = FALSE;
    LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &bHandled);
    if (!bHandled)
        result = CEdit::WindowProc(message, wParam, lParam);
    if (bMaySelect && ::IsWindow(hwnd) && dwSelection != GetSel())
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
    return result;
}

LRESULT CZynEdit::ScrollBars::OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    return m_Edit.CEdit::WindowProc(message, wParam, lParam);
}

BOOL CZynEdit::ScrollBars::IsEnabled()
{
    return (!m_Edit.m_hWnd || m_Edit.IsMultiLine()) && SystemInfo().m_dwThemedScrollBarKinds & ZYN_SCROLLBARS_EDIT &&
           m_Edit.m_bVisualManagerStyle;
}

// The message has room for 65536 lines only.
BOOL CZynEdit::ScrollBars::OnThumbTrack(int nBar, int nPos)
{
    if (nBar != SB_VERT)
        return FALSE;
    m_Edit.LineScroll(nPos - m_Edit.GetFirstVisibleLine());
    return TRUE;
}

BOOL CZynEdit::ScrollBars::OnFillScrollBarArea(CDC* pDC, CRect rect, BOOL, COLORREF* pclrThumb)
{
    m_Edit.OnFillBackground(pDC, rect);
    if (m_Edit.m_Colors.clrText != COLORREF(-1))
        *pclrThumb = m_Edit.m_Colors.clrText;
    return TRUE;
}
