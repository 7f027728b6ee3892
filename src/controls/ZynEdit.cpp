#include "controls/ZynEdit.h"

#include "controls/ZynCalculatorPopup.h"
#include "controls/ZynEditDropDownList.h"
#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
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
ON_MESSAGE(WM_SETFONT, &CZynEdit::OnSetFont)
ON_MESSAGE(EM_SETREADONLY, &CZynEdit::OnSetReadOnly)
ON_MESSAGE(EM_SETCUEBANNER, &CZynEdit::OnSetCueBanner)
ON_MESSAGE(EM_GETCUEBANNER, &CZynEdit::OnGetCueBanner)
ON_MESSAGE(EM_SHOWBALLOONTIP, &CZynEdit::OnShowBalloonTip)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynEdit::OnDpiChanged)
ON_MESSAGE(PostedLayout, &CZynEdit::OnPostedLayout)
ZYN_CONTROL_LOOK_MESSAGES()
ON_REGISTERED_MESSAGE(ZYLM_ROUNDED_CORNERS_ALLOWED, &CZynEdit::OnRoundedCornersAllowed)
ON_REGISTERED_MESSAGE(ZYLM_IS_CONTROL_ACTIVE, &CZynEdit::OnIsControlActive)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &CZynEdit::OnAfterChangeLanguage)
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

CZynEdit::CZynEdit() : m_ScrollBars(*this) {}

CZynEdit::~CZynEdit()
{
    CloseAutoCompleteList();
}

void CZynEdit::Initialize()
{
    m_nButtonWidth = CZynCommonTools::ScaleByDpi(MinButtonWidth, this);
    m_ScrollBars.ReadStyles();
    m_bInSetText = FALSE; // an earlier window may have gone while it was set
    if (HasPrompt())
        CheckTextEmpty();
}

void CZynEdit::PreSubclassWindow()
{
    CEdit::PreSubclassWindow();
    m_bButtonHot = m_bButtonPressed = m_bButtonCaptured = FALSE; // of the window before, which the mouse never left
    if (AfxGetThreadState()->m_pWndInit == this)                 // OnCreate comes
        return;
    Initialize();
    if (m_bLayoutPending || IsMultiLine()) // its messages arrive here from the next one on
        PostMessage(PostedLayout);
}

int CZynEdit::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CEdit::OnCreate(createStruct) == -1)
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
    m_frameKeys.BringBack();
    HideBalloon();
    CEdit::OnDestroy();
}

void CZynEdit::RedrawFrame(BOOL now)
{
    if (m_hWnd)
        RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_ERASE | RDW_INVALIDATE | (now ? RDW_UPDATENOW : 0));
}

CWnd* CZynEdit::GetOwnerOrParent() const
{
    CWnd* owner = m_hWnd ? GetOwner() : nullptr;
    return AfxGetSafeHwnd(owner) ? owner : m_hWnd ? GetParent() : nullptr;
}

CString CZynEdit::GetText() const
{
    CString text;
    if (m_hWnd)
        GetWindowText(text);
    return text;
}

// --- Prompt and error text

BOOL CZynEdit::CheckTextEmpty()
{
    const BOOL empty = !m_hWnd || GetWindowTextLength() == 0;
    return std::exchange(m_bTextEmpty, empty) != empty;
}

void CZynEdit::StorePrompt(CString& stored, COLORREF& storedColor, LPCTSTR text, COLORREF clr, BOOL redraw,
                           BOOL showWhenFocused)
{
    const CString shownText(text);
    BOOL changed = shownText != stored || clr != storedColor;
    stored = shownText;
    storedColor = clr;
    m_bPromptWithFocus = showWhenFocused;
    if (!m_hWnd)
        return;
    changed |= CheckTextEmpty();
    if (changed && redraw)
        RedrawFrame();
}

void CZynEdit::SetPrompt(LPCTSTR prompt, COLORREF clr, BOOL redraw, BOOL showWhenFocused)
{
    StorePrompt(m_strPrompt, m_clrPrompt, prompt, clr, redraw, showWhenFocused);
}

void CZynEdit::SetErrorMessage(LPCTSTR text, COLORREF clr, BOOL redraw, BOOL showWhenFocused)
{
    StorePrompt(m_strError, m_clrError, text, clr, redraw, showWhenFocused);
}

BOOL CZynEdit::IsPromptVisible()
{
    if (!m_bPromptWithFocus && ::GetFocus() == m_hWnd)
        return FALSE;
    return !m_strError.IsEmpty() || (GetWindowTextLength() == 0 && !m_strPrompt.IsEmpty());
}

CString CZynEdit::GetShownPrompt() const
{
    CString text = m_strError.IsEmpty() ? m_strPrompt : m_strError;
    GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::MessageString, const_cast<CZynEdit*>(this));
    return text;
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
        const BOOL changed = CheckTextEmpty();
        if (!m_strError.IsEmpty())
            SetErrorMessage(nullptr, m_clrError, TRUE, m_bPromptWithFocus);
        else if (changed)
            RedrawFrame();
    }
    return FALSE; // the parent hears of it, too
}

LRESULT CZynEdit::OnSetText(WPARAM, LPARAM)
{
    const HWND hwnd = m_hWnd;
    const BOOL wasSetting = std::exchange(m_bInSetText, TRUE);
    const LRESULT result = Default();
    if (!::IsWindow(hwnd)) // the owner has heard of the change and deleted the edit
        return result;
    m_bInSetText = wasSetting;
    if (!HasPrompt() && !m_bSearchMode)
        return result;
    // Edits with several lines don't tell of it by themselves.
    if (IsMultiLine())
        if (CWnd* owner = GetOwnerOrParent())
            owner->PostMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), EN_CHANGE), LPARAM(m_hWnd));
    if (CheckTextEmpty())
        RedrawFrame(FALSE);
    return result;
}

LRESULT CZynEdit::OnAfterChangeLanguage(WPARAM, LPARAM)
{
    if (HasPrompt())
        Invalidate();
    return 0;
}

LRESULT CZynEdit::OnSetCueBanner(WPARAM wParam, LPARAM lParam)
{
    SetPrompt(LPCTSTR(lParam), NoColor, TRUE, BOOL(wParam));
    return TRUE;
}

LRESULT CZynEdit::OnGetCueBanner(WPARAM wParam, LPARAM lParam)
{
    CString prompt = m_strPrompt;
    GetUILanguageManager()->TranslateString(prompt, CZynUILanguageManager::MessageString, this);
    if (!wParam || lParam <= 0 || prompt.IsEmpty())
        return FALSE;
    CZynCommonTools::CopyString(LPWSTR(wParam), int(lParam), prompt);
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
    const auto* tip = reinterpret_cast<const EDITBALLOONTIP*>(lParam);
    if (!tip)
        return TRUE;
    const HWND hwnd = m_hWnd;
    SetFocus();
    if (!::IsWindow(hwnd))
        return FALSE;
    CZynPopupWindowParams params;
    params.strHeader = tip->pszTitle;
    params.strText = tip->pszText;
    const UINT_PTR icons[] = {UINT_PTR(IDI_INFORMATION), UINT_PTR(IDI_WARNING), UINT_PTR(IDI_ERROR)};
    if (tip->ttiIcon >= int(TTI_INFO) && tip->ttiIcon <= int(TTI_ERROR) + 3)
        params.hIcon =
            SystemInfo().GetStandardIcon(icons[(tip->ttiIcon - TTI_INFO) % 3], tip->ttiIcon > int(TTI_ERROR));

    CPoint point = GetCaretPos();
    ClientToScreen(&point);
    CClientDC dc(this);
    CFont* oldFont = dc.SelectObject(GetFont());
    TEXTMETRIC tm;
    dc.GetTextMetrics(&tm);
    dc.SelectObject(oldFont);
    auto* balloon = new CZynPopupWindow; // deletes itself
    balloon->SetVisualStyle(CZynPopupWindow::ToolTipStyle);
    balloon->SetPointer(CZynPopupWindow::PointerTopLeft);
    balloon->m_nAnimation = CZynPopupWindow::Fade;
    balloon->m_bCloseButton = balloon->m_bGrip = FALSE;
    balloon->m_nAutoCloseTime = 8000;
    if (!balloon->Create(this, params, nullptr, point.x + CZynCommonTools::ScaleByDpi(2, this),
                         point.y + tm.tmHeight + 1))
        return FALSE;
    m_hwndBalloon = balloon->m_hWnd;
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

void CZynEdit::SetVerticalAlignment(int alignment)
{
    if (std::exchange(m_nVertAlignment, alignment) != alignment)
        OnChangeLayout();
}

BOOL CZynEdit::SetLeftImage(UINT imageId)
{
    m_LeftImage.Clear();
    m_LeftImage.m_sizeImage = CSize(16, 16);
    m_nLeftImageId = imageId;
    BOOL loaded = TRUE;
    if (imageId) {
        loaded = m_LeftImage.Load(imageId);
        m_LeftImage.SetSingleImage();
        CZynCommonTools::GetScaledImageSize(m_LeftImage, this);
    }
    OnChangeLayout();
    return loaded;
}

void CZynEdit::SetLeftImage(HICON icon)
{
    m_LeftImage.Clear();
    m_nLeftImageId = 0;
    if (icon) {
        m_LeftImage.m_sizeImage = CZynCommonTools::GetIconSize(icon);
        m_LeftImage.AddIcon(icon, TRUE);
    }
    OnChangeLayout();
}

void CZynEdit::SetBuddySpin(CWnd* spin)
{
    m_hwndBuddySpin = AfxGetSafeHwnd(spin);
    OnChangeLayout();
}

int CZynEdit::GetSpinSide() const
{
    if (!::IsWindow(m_hwndBuddySpin) || m_browseMode != NoBrowse)
        return NoButton;
    const LONG_PTR style = GetWindowLongPtrW(m_hwndBuddySpin, GWL_STYLE);
    const BOOL mirrored = (GetExStyle() & WS_EX_RTLREADING) != 0;
    if (style & SpinAlignRight)
        return mirrored ? Left : Right;
    if (style & SpinAlignLeft)
        return mirrored ? Right : Left;
    return NoButton;
}

int CZynEdit::GetImageAreaWidth() const
{
    return m_LeftImage.GetCount() == 0
               ? 0
               : m_LeftImage.GetImageSize().cx + 2 * CZynCommonTools::ScaleByDpi(ImageMargin, this);
}

void CZynEdit::OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp)
{
    const CRect windowRect = lpncsp->rgrc[0];
    CEdit::OnNcCalcSize(calcValidRects, lpncsp);
    CRect rect = lpncsp->rgrc[0];
    m_nLeftBorder = std::max<int>(rect.left - windowRect.left, 0);
    m_nTopBorder = std::max<int>(rect.top - windowRect.top, 0);
    const bool isMirrored = GetExStyle() & WS_EX_RTLREADING; // the text begins at the right
    if (m_browseMode != NoBrowse && isMirrored)
        rect.left += m_nButtonWidth;
    else if (m_browseMode != NoBrowse)
        rect.right -= m_nButtonWidth;
    else if (const int side = GetSpinSide(); side == Right)
        rect.right -= SpinOverlap;
    else if (side == Left)
        rect.left += SpinOverlap;
    (isMirrored ? rect.right : rect.left) += isMirrored ? -GetImageAreaWidth() : GetImageAreaWidth();
    rect.right = std::max(rect.left, rect.right);

    m_nTopOffset = m_nBottomOffset = 0;
    if (m_nVertAlignment && !IsMultiLine()) {
        CClientDC dc(this);
        CFont* oldFont = dc.SelectObject(GetFont());
        TEXTMETRIC metrics{};
        dc.GetTextMetrics(&metrics);
        if (oldFont)
            dc.SelectObject(oldFont);
        const int spare =
            std::max<int>(windowRect.Height() - 2 * m_nTopBorder - metrics.tmHeight - metrics.tmInternalLeading, 0);
        if (m_nVertAlignment == CZynCommonTools::AlignCenter)
            m_nTopOffset = m_nBottomOffset = spare / 2;
        else
            m_nTopOffset = spare;
        rect.top += m_nTopOffset;
        rect.bottom = std::max<int>(rect.bottom - m_nBottomOffset, rect.top);
    }
    lpncsp->rgrc[0] = rect;
}

CRect CZynEdit::GetButtonRect()
{
    if (m_browseMode == NoBrowse || !m_hWnd)
        return CRect(0, 0, 0, 0);
    CRect windowRect, rect;
    GetWindowRect(windowRect);
    GetClientRect(rect);
    ClientToScreen(rect);
    rect.OffsetRect(-windowRect.left, -windowRect.top);
    rect.top -= m_nTopOffset;
    rect.bottom += m_nBottomOffset;
    const DWORD exStyle = GetExStyle();
    const int bar = m_ScrollBars.GetScrollStyles() & WS_VSCROLL // beside the text
                        ? CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL)
                        : 0;
    if (exStyle & WS_EX_RTLREADING)
        rect.left -= m_nButtonWidth + (exStyle & WS_EX_LEFTSCROLLBAR ? bar : 0);
    else
        rect.left = rect.right + (exStyle & WS_EX_LEFTSCROLLBAR ? 0 : bar);
    rect.right = rect.left + m_nButtonWidth;
    if (IsMultiLine())
        rect.bottom = std::min<int>(rect.bottom, rect.top + m_nButtonWidth);
    return rect;
}

CRect CZynEdit::GetMouseRect()
{
    CRect windowRect;
    GetWindowRect(windowRect);
    CRect rect = m_bWholeControlIsButton ? CRect(CPoint(0, 0), windowRect.Size()) : GetButtonRect();
    rect.OffsetRect(windowRect.TopLeft());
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
    const int imageWidth = m_ButtonImages.plain.GetCount() ? m_ButtonImages.plain.GetImageSize().cx : 0;
    m_nButtonWidth = std::max(CZynCommonTools::ScaleByDpi(MinButtonWidth, this),
                              CZynCommonTools::ScaleByDpi(ButtonPadding, this) + imageWidth);
    SetWindowPos(nullptr, 0, 0, 0, 0, FrameChanged);
    UpdateToolTip();
}

LRESULT CZynEdit::OnPostedLayout(WPARAM, LPARAM)
{
    OnChangeLayout();
    return 0;
}

void CZynEdit::OnSize(UINT type, int cx, int cy)
{
    CEdit::OnSize(type, cx, cy);
    OnChangeLayout();
    HideBalloon();
}

// The line's place and the button's label follow it.
LRESULT CZynEdit::OnSetFont(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    if (!IsMultiLine()) // others would scroll back, where they get another size as well
        OnChangeLayout();
    RedrawFrame(FALSE);
    return result;
}

LRESULT CZynEdit::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    if (m_bDefaultImages)
        LoadDefaultImages();
    PrepareClearImages(TRUE);
    if (m_nLeftImageId)
        SetLeftImage(m_nLeftImageId);
    OnChangeLayout();
    return result;
}

// --- Tooltip: the whole prompt where it is cut off, and what the button does

void CZynEdit::AddTool(UINT_PTR tool, const CRect& rect)
{
    if (!m_pToolTip && !CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Controls))
        return;
    m_pToolTip->DelTool(this, tool);
    m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, rect, tool);
}

void CZynEdit::UpdateToolTip()
{
    if (!m_strButtonTip.IsEmpty() && m_browseMode != NoBrowse)
        AddTool(ButtonTool, GetMouseRect());
    else if (m_pToolTip)
        m_pToolTip->DelTool(this, ButtonTool);
}

void CZynEdit::SetBrowseButtonToolTip(LPCTSTR text, LPCTSTR description)
{
    m_strButtonTip = text;
    m_strButtonDescription = description;
    if (m_hWnd)
        UpdateToolTip();
}

BOOL CZynEdit::OnNeedTipText(UINT, NMHDR* nmhdr, LRESULT* result)
{
    if (nmhdr->hwndFrom != AfxGetSafeHwnd(m_pToolTip))
        return FALSE;
    static CString shownTip; // the tooltip reads it after this call
    if (nmhdr->idFrom == PromptTool) {
        if (!m_bPromptCutOff)
            return FALSE;
        shownTip = GetShownPrompt();
    } else {
        shownTip = m_strButtonTip;
        if (auto* tip = DYNAMIC_DOWNCAST(CZynToolTipCtrl, m_pToolTip))
            tip->SetDescription(m_strButtonDescription);
    }
    reinterpret_cast<NMTTDISPINFO*>(nmhdr)->lpszText = shownTip.GetBuffer();
    *result = 0;
    return TRUE;
}

// --- What the library's windows tell and ask

void CZynEdit::OnLookChanged(LookChange change)
{
    if (change != StyleChanged && change != ThemeChanged)
        return;
    if (change == ThemeChanged && m_bDefaultImages && m_ButtonImages.plain.NeedsThemeReload())
        LoadDefaultImages();
    PrepareImages();
    if (change == StyleChanged && IsMultiLine()) // the scroll bars change hands
        SetWindowPos(nullptr, 0, 0, 0, 0, FrameChanged);
    RedrawFrame(FALSE);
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
    const BOOL maySelect = m_bOnGlass && (message == EM_SETSEL || (message >= WM_KEYFIRST && message <= WM_KEYLAST) ||
                                          (message >= WM_MOUSEFIRST && message <= WM_MBUTTONDBLCLK));
    const DWORD selection = maySelect ? GetSel() : 0;
    BOOL handled = FALSE;
    LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &handled);
    if (!handled)
        result = CEdit::WindowProc(message, wParam, lParam);
    if (maySelect && ::IsWindow(hwnd) && selection != GetSel())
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
BOOL CZynEdit::ScrollBars::OnThumbTrack(int bar, int pos)
{
    if (bar != SB_VERT)
        return FALSE;
    m_Edit.LineScroll(pos - m_Edit.GetFirstVisibleLine());
    return TRUE;
}

BOOL CZynEdit::ScrollBars::OnFillScrollBarArea(CDC* dc, CRect rect, BOOL, COLORREF* thumb)
{
    m_Edit.OnFillBackground(dc, rect);
    if (m_Edit.m_Colors.clrText != NoColor)
        *thumb = m_Edit.m_Colors.clrText;
    return TRUE;
}
