#include "dialogs/ZynTaskDialog.h"

#include <algorithm>
#include <cstring>

#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "platform/controls/CommonControls.h"
#include "resources/dialogs/Ids.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT_PTR CountTimer = 1001;
constexpr UINT CountInterval = 200;   // in milliseconds
constexpr UINT FirstControlId = 2001; // of what has no id that the dialog manager must know

const struct {
    int flag, id;
    LPCTSTR text;
} CommonButtons[] = {{TDCBF_OK_BUTTON, IDOK, u"OK"},           {TDCBF_YES_BUTTON, IDYES, u"&Yes"},
                     {TDCBF_NO_BUTTON, IDNO, u"&No"},          {TDCBF_CANCEL_BUTTON, IDCANCEL, u"Cancel"},
                     {TDCBF_RETRY_BUTTON, IDRETRY, u"&Retry"}, {TDCBF_CLOSE_BUTTON, IDCLOSE, u"&Close"}};

}

IMPLEMENT_DYNAMIC(CZynTaskDialog, CZynScrollDialog)

BEGIN_MESSAGE_MAP(CZynTaskDialog, CZynScrollDialog)
ON_WM_PAINT()
END_MESSAGE_MAP()

CZynTaskDialog::CZynTaskDialog(LPCTSTR lpszContent, LPCTSTR lpszMainInstruction, LPCTSTR lpszTitle, int nCommonButtons,
                               int nFlags, LPCTSTR lpszFooter, CWnd* pParentWnd)
    : CZynScrollDialog(IDD_MESSAGE_BOX, pParentWnd), m_strTitle(lpszTitle), m_nFlags(nFlags),
      m_bVerificationChecked((nFlags & TDF_VERIFICATION_FLAG_CHECKED) != 0),
      m_bExpanded((nFlags & TDF_EXPANDED_BY_DEFAULT) != 0)
{
    m_bPreferLibraryResources = TRUE;
    m_MainInstruction.str = ShortenTitle(lpszMainInstruction);
    m_Content.str = lpszContent;
    m_Footer.str = lpszFooter;
    SetCommonButtons(nCommonButtons);
    SetThemedLook(SystemInfo().m_bThemedDialogs, TRUE);
}

CZynTaskDialog::~CZynTaskDialog()
{
    for (HICON hIcon : {m_hMainIcon, m_hFooterIcon})
        if (hIcon)
            ::DestroyIcon(hIcon);
}

CString CZynTaskDialog::ShortenTitle(const CString& str)
{
    return str.GetLength() >= 256 ? str.Left(252) + u"..." : str;
}

CString CZynTaskDialog::PlainText(const CString& str)
{
    CZynHyperlinkText text;
    text.SetText(str);
    return text.GetPlainText();
}

// --- What it shows

void CZynTaskDialog::SetCommonButtons(int nButtons, int nDisabled, int nShield)
{
    std::erase_if(m_arItems, [](const Item& item) { return item.kind == PushButton; });
    for (const auto& button : CommonButtons)
        if (nButtons & button.flag)
            m_arItems.push_back({PushButton, button.id, button.text, CString(), !(nDisabled & button.flag),
                                 (nShield & button.flag) != 0, nullptr});
}

void CZynTaskDialog::AddPushButton(int nId, LPCTSTR lpszText, BOOL bEnabled)
{
    m_arItems.push_back({PushButton, nId, lpszText, CString(), bEnabled, FALSE, nullptr});
}

void CZynTaskDialog::AddCommandLink(int nId, LPCTSTR lpszText, LPCTSTR lpszNote, BOOL bEnabled, BOOL bShield)
{
    m_arItems.push_back({CommandLink, nId, lpszText, lpszNote, bEnabled, bShield, nullptr});
}

void CZynTaskDialog::AddRadioButton(int nId, LPCTSTR lpszText, BOOL bEnabled)
{
    m_arItems.push_back({RadioButton, nId, lpszText, CString(), bEnabled, FALSE, nullptr});
}

void CZynTaskDialog::SetMainIcon(UINT_PTR nStandardIcon)
{
    m_nMainIcon = nStandardIcon;
}

void CZynTaskDialog::SetMainIcon(HICON hIcon)
{
    m_nFlags |= TDF_USE_HICON_MAIN;
    if (HICON hOld = std::exchange(m_hMainIcon, hIcon ? ::CopyIcon(hIcon) : nullptr))
        ::DestroyIcon(hOld);
}

void CZynTaskDialog::SetFooterIcon(UINT_PTR nStandardIcon)
{
    m_nFooterIcon = nStandardIcon;
}

void CZynTaskDialog::SetExpandedInformation(LPCTSTR lpszText, LPCTSTR lpszCollapsed, LPCTSTR lpszExpanded)
{
    m_Expanded.str = lpszText;
    m_strCollapsedLabel = lpszCollapsed ? lpszCollapsed : u"See details";
    m_strExpandedLabel = lpszExpanded ? lpszExpanded : u"Hide details";
}

void CZynTaskDialog::SetProgressRange(int nMin, int nMax)
{
    m_nProgressMin = nMin;
    m_nProgressMax = nMax;
    if (m_wndProgress.m_hWnd)
        m_wndProgress.SetRange32(nMin, nMax);
}

void CZynTaskDialog::SetProgressPos(int nPos)
{
    m_nProgressPos = nPos;
    if (m_wndProgress.m_hWnd)
        m_wndProgress.SetPos(nPos);
}

void CZynTaskDialog::SetProgressState(int nState)
{
    m_nProgressState = nState;
    if (m_wndProgress.m_hWnd)
        m_wndProgress.SetState(nState);
}

void CZynTaskDialog::LoadIcons()
{
    auto load = [this](UINT_PTR nId, BOOL bLarge, HICON& hIcon) {
        if (hIcon)
            ::DestroyIcon(hIcon);
        hIcon = nId ? ::CopyIcon(SystemInfo().GetStandardIcon(nId, bLarge)) : nullptr;
    };
    if (!(m_nFlags & TDF_USE_HICON_MAIN))
        load(m_nMainIcon, TRUE, m_hMainIcon);
    if (!(m_nFlags & TDF_USE_HICON_FOOTER))
        load(m_nFooterIcon, FALSE, m_hFooterIcon);
}

// --- Creation

BOOL CZynTaskDialog::OnInitDialog()
{
    CZynDpiContextScope dpi(this);
    if (!(m_nFlags & TDF_CAN_BE_MINIMIZED))
        ModifyStyle(WS_MINIMIZEBOX | WS_MAXIMIZEBOX, 0);
    SetWindowText(m_strTitle);
    // It can be left when that was asked for, when there is a button for it, and when nothing is to be decided.
    auto isAnswer = [](const Item& item) { return item.kind != RadioButton; };
    const bool bNoButtons = std::none_of(m_arItems.begin(), m_arItems.end(), isAnswer);
    m_bCanCancel = (m_nFlags & TDF_ALLOW_DIALOG_CANCELLATION) || bNoButtons || FindItem(IDCANCEL, FALSE);
    if (bNoButtons)
        SetCommonButtons(TDCBF_OK_BUTTON);
    LoadIcons();
    CreateControls();
    CZynScrollDialog::OnInitDialog();
    RecalcLayout();
    CenterWindow();

    if (!m_bCanCancel) {
        if (CMenu* pMenu = GetSystemMenu(FALSE))
            pMenu->EnableMenuItem(SC_CLOSE, MF_BYCOMMAND | MF_GRAYED);
        m_Support.UpdateCaption(TRUE, TRUE);
    }
    if (m_nFlags & TDF_CALLBACK_TIMER)
        SetTimer(CountTimer, CountInterval, nullptr);
    Item* pFocus = m_nRadioId ? FindItem(m_nRadioId, TRUE) : nullptr;
    if (!pFocus)
        pFocus = m_nDefaultId ? FindItem(m_nDefaultId, FALSE) : nullptr;
    for (Kind kind : {CommandLink, PushButton})
        for (Item& item : m_arItems)
            if (!pFocus && item.kind == kind && item.bEnabled)
                pFocus = &item;
    const HWND hwnd = m_hWnd;
    OnCreated();
    if (::IsWindow(hwnd) && pFocus && pFocus->pButton && ::GetFocus() != m_btnVerification.m_hWnd)
        pFocus->pButton->SetFocus();
    return FALSE;
}

void CZynTaskDialog::CreateControls()
{
    if (HasProgress()) {
        const BOOL bMarquee = (m_nFlags & TDF_SHOW_MARQUEE_PROGRESS_BAR) != 0;
        m_wndProgress.Create(WS_CHILD | WS_VISIBLE | (bMarquee ? PBS_MARQUEE : 0), CRect(0, 0, 0, 0), this,
                             FirstControlId);
        m_wndProgress.SetRange32(m_nProgressMin, m_nProgressMax);
        m_wndProgress.SetPos(m_nProgressPos);
        m_wndProgress.SetState(m_nProgressState);
        if (bMarquee)
            m_wndProgress.SetMarquee(TRUE, 30);
    }
    // In the order in which Tab goes through them
    for (Kind kind : {RadioButton, CommandLink})
        for (Item& item : m_arItems)
            if (item.kind == kind)
                CreateButton(item);
    CFont* pFont = CZynCommonTools::GetRegularFont(this);
    auto create = [&](CZynButton& button, const CString& strText, DWORD dwStyle, UINT nId) {
        button.Create(strText, WS_CHILD | WS_VISIBLE | WS_TABSTOP | dwStyle, CRect(0, 0, 0, 0), this, nId);
        button.SetFont(pFont);
        button.useTheme = m_Support.IsThemedLook();
    };
    if (!m_Expanded.str.IsEmpty()) {
        create(m_btnExpand, m_bExpanded ? m_strExpandedLabel : m_strCollapsedLabel, BS_AUTOCHECKBOX,
               FirstControlId + 1);
        m_btnExpand.expandoLook = TRUE;
        m_btnExpand.SetCheck(m_bExpanded);
    }
    if (!m_strVerification.IsEmpty()) {
        create(m_btnVerification, m_strVerification, BS_AUTOCHECKBOX, FirstControlId + 2);
        m_btnVerification.SetCheck(m_bVerificationChecked);
    }
    for (Item& item : m_arItems)
        if (item.kind == PushButton)
            CreateButton(item);
}

void CZynTaskDialog::CreateButton(Item& item)
{
    item.pButton = std::make_unique<CZynButton>();
    DWORD dwStyle = WS_CHILD | WS_VISIBLE | WS_TABSTOP;
    UINT nId = UINT(item.nId);
    switch (item.kind) {
    case RadioButton:
        dwStyle |= BS_RADIOBUTTON;
        nId = UINT(FirstControlId + 10 + (&item - m_arItems.data()));
        break;
    case CommandLink: dwStyle |= BS_COMMANDLINK; break;
    case PushButton:
        if (item.nId == m_nDefaultId)
            dwStyle |= BS_DEFPUSHBUTTON;
    }
    item.pButton->Create(item.strText, dwStyle, CRect(0, 0, 100, 20), this, nId);
    item.pButton->SetFont(CZynCommonTools::GetRegularFont(this));
    item.pButton->useTheme = m_Support.IsThemedLook();
    item.pButton->EnableWindow(item.bEnabled);
    if (item.kind == CommandLink) {
        item.pButton->SetNote(item.strNote);
        if (item.bShield)
            item.pButton->SendMessage(BCM_SETSHIELD, 0, TRUE);
    }
    if (item.kind == RadioButton)
        item.pButton->SetCheck(item.nId == m_nRadioId);
}

// --- Layout: one below the other, as wide as the text is allowed to be

int CZynTaskDialog::PlaceText(Text& text, int nId, int x, int y, int nWidth, CFont* pFont)
{
    if (text.str.IsEmpty()) {
        if (text.ctrl.m_hWnd)
            text.ctrl.ShowWindow(SW_HIDE);
        return 0;
    }
    CClientDC dc(this);
    CZynFontSelector font(dc, pFont);
    CZynHyperlinkText measured;
    measured.SetText(text.str);
    const CSize size = measured.Draw(&dc, CRect(0, 0, nWidth, 10000), TRUE);
    const CRect rect(x, y, x + nWidth, y + size.cy + 2);
    if (!text.ctrl.m_hWnd) {
        text.ctrl.Create(text.str, WS_CHILD | WS_VISIBLE | SS_NOTIFY, rect, this, UINT(nId));
        text.ctrl.m_bVisualManagerStyle = m_Support.IsThemedLook();
    }
    text.ctrl.SetFont(pFont);
    text.ctrl.SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                           SWP_NOZORDER | SWP_NOACTIVATE | SWP_SHOWWINDOW);
    return rect.Height();
}

int CZynTaskDialog::PlaceItems(Kind kind, int x, int y, int nWidth)
{
    const int nGap = CZynCommonTools::ScaleByDpi(4, this);
    for (Item& item : m_arItems) {
        if (item.kind != kind || !item.pButton)
            continue;
        item.pButton->MoveWindow(x, y, nWidth, CZynCommonTools::ScaleByDpi(60, this));
        const int nHeight = kind == CommandLink
                                ? item.pButton->GetContentHeight() + CZynCommonTools::ScaleByDpi(8, this)
                                : int(item.pButton->SizeToContent(TRUE).cy);
        item.pButton->MoveWindow(x, y, nWidth, nHeight);
        y += nHeight + nGap;
    }
    return y;
}

void CZynTaskDialog::RecalcLayout()
{
    CZynDpiContextScope dpi(this);
    ScrollTo(CPoint(0, 0));
    CRect button(0, 0, 50, 14), margins(0, 0, 7, 7), space(0, 0, 10, 2);
    for (CRect* pRect : {&button, &margins, &space})
        ::MapDialogRect(m_hWnd, *pRect);
    const int nMargin = margins.right, nGap = 2 * space.bottom + CZynCommonTools::ScaleByDpi(4, this);

    // The buttons' row may need more than the text.
    CFont* pFont = CZynCommonTools::GetRegularFont(this);
    int nButtons = 0, nOptions = 0;
    for (Item& item : m_arItems)
        if (item.kind == PushButton && item.pButton)
            nButtons += std::max<int>(button.right, item.pButton->SizeToContent(TRUE).cx + 2 * nMargin / 2) + nGap;
    for (CZynButton* pOption : {&m_btnExpand, &m_btnVerification})
        if (pOption->m_hWnd)
            nOptions = std::max<int>(nOptions, pOption->SizeToContent(TRUE).cx + space.right);
    const int nWidth = std::max(CZynCommonTools::ScaleByDpi(m_nContentWidth, this), nButtons + nOptions) + 2 * nMargin;

    m_rectMainIcon.SetRectEmpty();
    int x = nMargin, y = nMargin;
    if (m_hMainIcon) {
        m_rectMainIcon = CRect(CPoint(x, y), CZynCommonTools::GetIconSize(m_hMainIcon));
        x = m_rectMainIcon.right + space.right;
    }
    const int nText = nWidth - nMargin - x;
    auto below = [&](int nHeight) { y += nHeight ? nHeight + nGap : 0; };
    below(PlaceText(m_MainInstruction, MainInstructionText, x, y, nText, CZynCommonTools::GetLargeFont(this)));
    m_MainInstruction.ctrl.m_clrText = CZynVisualManager::GetInstance()->GetMainInstructionColor(this);
    below(PlaceText(m_Content, ContentText, x, y, nText, pFont));
    const BOOL bExpandBelow = (m_nFlags & TDF_EXPAND_FOOTER_AREA) != 0;
    auto placeExpanded = [&](int nLeft, int nAvailable) {
        if (m_bExpanded)
            below(PlaceText(m_Expanded, ExpandedText, nLeft, y, nAvailable, pFont));
        else if (m_Expanded.ctrl.m_hWnd)
            m_Expanded.ctrl.ShowWindow(SW_HIDE);
    };
    if (!bExpandBelow)
        placeExpanded(x, nText);
    if (m_wndProgress.m_hWnd) {
        const int nHeight = CZynCommonTools::ScaleByDpi(15, this);
        m_wndProgress.MoveWindow(x, y, nText, nHeight);
        below(nHeight);
    }
    for (Kind kind : {RadioButton, CommandLink})
        if (const int nNext = PlaceItems(kind, x, y, nText); nNext != y)
            y = nNext + nGap / 2;
    CSize sizeCustom(0, 0);
    if (GetCustomControlSize(sizeCustom, nText)) {
        const CRect rect(CPoint(x, y), sizeCustom);
        if (!m_pCustomControl)
            m_pCustomControl.reset(CreateCustomControl(rect));
        else
            m_pCustomControl->MoveWindow(rect);
        below(sizeCustom.cy);
    }
    y = std::max<int>(y, m_rectMainIcon.bottom + nGap);

    // The band: options on the left, buttons on the right
    const int nBand = y;
    y += nMargin;
    int yOption = y;
    for (CZynButton* pOption : {&m_btnExpand, &m_btnVerification}) {
        if (!pOption->m_hWnd)
            continue;
        const int nHeight = std::max<int>(pOption->SizeToContent(TRUE).cy, CZynCommonTools::ScaleByDpi(18, this));
        pOption->MoveWindow(nMargin, yOption, nOptions, nHeight);
        yOption += nHeight + space.bottom;
    }
    int xButton = nWidth - nMargin;
    for (auto item = m_arItems.rbegin(); item != m_arItems.rend(); ++item) {
        if (item->kind != PushButton || !item->pButton)
            continue;
        const int nButton = std::max<int>(button.right, item->pButton->SizeToContent(TRUE).cx + nMargin);
        xButton -= nButton;
        item->pButton->MoveWindow(xButton, y, nButton, button.bottom);
        xButton -= nGap;
    }
    y = std::max<int>(nButtons ? y + button.bottom : y, yOption - space.bottom) + nMargin;

    m_nFooterLine = -1;
    m_rectFooterIcon.SetRectEmpty();
    const bool bFooter = !m_Footer.str.IsEmpty();
    if (bFooter || (bExpandBelow && m_bExpanded)) {
        m_nFooterLine = y;
        y += nMargin;
        int xFooter = nMargin;
        if (bFooter && m_hFooterIcon) {
            m_rectFooterIcon = CRect(CPoint(xFooter, y), CZynCommonTools::GetIconSize(m_hFooterIcon));
            xFooter = m_rectFooterIcon.right + nGap;
        }
        const int nAvailable = nWidth - nMargin - xFooter;
        const int yFooter = y;
        below(PlaceText(m_Footer, FooterText, xFooter, y, nAvailable, pFont));
        if (bFooter)
            y = std::max<int>(y, yFooter + m_rectFooterIcon.Height() + nGap);
        if (bExpandBelow)
            placeExpanded(xFooter, nAvailable);
        y += nMargin - nGap;
    }
    SetFooterArea(CRect(0, nBand, nWidth, y), FALSE);

    // What the screen has no room for is scrolled.
    const CRect work = CZynCommonTools::GetMonitorRectFromWindow(this);
    CRect window(0, 0, nWidth, y), client;
    CZynSystemInfo::AdjustWindowRectForDpi(window, GetStyle() | WS_CAPTION, FALSE, GetExStyle(),
                                           CZynCommonTools::GetDpiForWindow(this));
    const BOOL bScroll = window.Height() > work.Height();
    const int nScrollBar = bScroll ? CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL) : 0;
    ModifyStyle(bScroll ? 0 : WS_VSCROLL, bScroll ? WS_VSCROLL : 0, SWP_FRAMECHANGED);
    CRect place;
    GetWindowRect(place);
    const int nHeight = std::min<int>(window.Height(), work.Height());
    const int nTop = std::max<int>(work.top, std::min<int>(place.top, work.bottom - nHeight));
    SetWindowPos(nullptr, place.left, nTop, window.Width() + nScrollBar, nHeight, SWP_NOZORDER | SWP_NOACTIVATE);
    SetContentSize(CSize(nWidth, y));
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}

void CZynTaskDialog::OnPaint()
{
    CZynPaintDC dc(this);
    CPoint offset;
    GetScrollOffset(offset);
    auto draw = [&](HICON hIcon, CRect rect) {
        rect.OffsetRect(-offset.x, -offset.y);
        if (hIcon && !rect.IsRectEmpty())
            ::DrawIconEx(dc.GetSafeHdc(), rect.left, rect.top, hIcon, rect.Width(), rect.Height(), 0, nullptr,
                         DI_NORMAL);
    };
    draw(m_hMainIcon, m_rectMainIcon);
    draw(m_hFooterIcon, m_rectFooterIcon);
    if (m_nFooterLine >= 0) {
        CRect client;
        GetClientRect(client);
        const int y = m_nFooterLine - offset.y;
        dc.Draw3dRect(CRect(0, y, client.right, y + 2), SystemInfo().m_clrBtnShadow, SystemInfo().m_clrBtnHilite);
    }
}

// --- What the user does

CZynTaskDialog::Item* CZynTaskDialog::FindItem(int nId, BOOL bRadio)
{
    for (Item& item : m_arItems)
        if (item.nId == nId && (item.kind == RadioButton) == (bRadio != FALSE))
            return &item;
    return nullptr;
}

CZynTaskDialog::Item* CZynTaskDialog::FindItem(HWND hwnd)
{
    for (Item& item : m_arItems)
        if (item.pButton && item.pButton->m_hWnd == hwnd)
            return &item;
    return nullptr;
}

void CZynTaskDialog::ClickItem(Item& item)
{
    if (item.kind == RadioButton) {
        ChooseRadioButton(item.nId);
        return;
    }
    const HWND hwnd = m_hWnd;
    const int nId = item.nId;
    const BOOL bStays = item.kind == CommandLink ? OnCommandLinkClicked(nId) : OnButtonClicked(nId);
    if (!bStays && ::IsWindow(hwnd))
        EndDialog(nId);
}

void CZynTaskDialog::ChooseRadioButton(int nId)
{
    m_nRadioId = nId;
    for (Item& item : m_arItems)
        if (item.kind == RadioButton && item.pButton)
            item.pButton->SetCheck(item.nId == nId);
    OnRadioButtonClicked(nId);
}

void CZynTaskDialog::Expand(BOOL bExpanded)
{
    m_bExpanded = bExpanded;
    m_btnExpand.SetWindowText(bExpanded ? m_strExpandedLabel : m_strCollapsedLabel);
    RecalcLayout();
    OnExpandButtonClicked(bExpanded);
}

BOOL CZynTaskDialog::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (LOWORD(wParam) == ID_EDIT_COPY) {
        CopyToClipboard();
        return TRUE;
    }
    if (HIWORD(wParam) == BN_CLICKED) {
        const auto hwnd = HWND(lParam);
        if (hwnd && hwnd == m_btnExpand.m_hWnd) {
            Expand(!m_bExpanded);
            return TRUE;
        }
        if (hwnd && hwnd == m_btnVerification.m_hWnd) {
            m_bVerificationChecked = m_btnVerification.GetCheck() == BST_CHECKED;
            OnVerificationClicked(m_bVerificationChecked);
            return TRUE;
        }
        // Enter and Escape come without a window.
        Item* pItem = hwnd ? FindItem(hwnd) : FindItem(LOWORD(wParam), FALSE);
        if (pItem) {
            if (pItem->bEnabled)
                ClickItem(*pItem);
            return TRUE;
        }
        if (LOWORD(wParam) == IDOK)
            return TRUE; // there is no such answer
    }
    return CZynScrollDialog::OnCommand(wParam, lParam);
}

void CZynTaskDialog::OnCancel()
{
    if (m_bCanCancel)
        EndDialog(IDCANCEL);
}

BOOL CZynTaskDialog::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* pResult)
{
    const auto* pLink = reinterpret_cast<const NMLINK*>(lParam);
    const UINT nCode = pLink->hdr.code;
    if (pLink->hdr.idFrom < MainInstructionText || pLink->hdr.idFrom > ExpandedText ||
        (nCode != UINT(NM_CLICK) && nCode != UINT(NM_RETURN)))
        return CZynScrollDialog::OnNotify(wParam, lParam, pResult);
    OnHyperlinkClicked(pLink->item.szUrl[0] ? pLink->item.szUrl : pLink->item.szID);
    *pResult = 0;
    return TRUE;
}

BOOL CZynTaskDialog::PreTranslateMessage(MSG* pMsg)
{
    if (pMsg->message == WM_KEYDOWN) {
        const bool bCtrl = ::GetKeyState(VK_CONTROL) < 0, bShift = ::GetKeyState(VK_SHIFT) < 0;
        switch (pMsg->wParam) {
        case VK_F1:
            if (!bCtrl) {
                OnHelp();
                return TRUE;
            }
            break;
        case VK_ESCAPE:
            if (!m_bCanCancel)
                return TRUE;
            break;
        case 'C':
        case VK_INSERT:
            if (bCtrl && !bShift) {
                CopyToClipboard();
                return TRUE;
            }
        }
    }
    if (pMsg->message == WM_SYSKEYDOWN && pMsg->wParam == VK_F4 && !m_bCanCancel)
        return TRUE;
    return CZynScrollDialog::PreTranslateMessage(pMsg);
}

// --- Messages that programs send to task dialogs

void CZynTaskDialog::SetElementText(int nElement, LPCTSTR lpszText, BOOL bLayout)
{
    Text* const texts[] = {&m_Content, &m_Expanded, &m_Footer, &m_MainInstruction};
    if (nElement < 0 || nElement >= int(std::size(texts)))
        return;
    Text& text = *texts[nElement];
    CString str = nElement == TDE_MAIN_INSTRUCTION ? ShortenTitle(lpszText) : CString(lpszText);
    if (nElement == TDE_EXPANDED_INFORMATION && str.IsEmpty() && !text.str.IsEmpty())
        str = u" "; // it keeps its place
    text.str = str;
    if (text.ctrl.m_hWnd)
        text.ctrl.SetWindowText(str);
    if (bLayout)
        RecalcLayout();
}

LRESULT CZynTaskDialog::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    auto enable = [](Item* pItem, BOOL bEnabled) {
        if (!pItem)
            return;
        pItem->bEnabled = bEnabled;
        if (pItem->pButton)
            pItem->pButton->EnableWindow(bEnabled);
    };
    Item* pItem;
    switch (message) {
    case TDM_CLICK_BUTTON:
        if (pItem = FindItem(int(wParam), FALSE); pItem && pItem->bEnabled)
            ClickItem(*pItem);
        return 0;
    case TDM_CLICK_RADIO_BUTTON:
        if (pItem = FindItem(int(wParam), TRUE); pItem && pItem->bEnabled)
            ClickItem(*pItem);
        return 0;
    case TDM_ENABLE_BUTTON: enable(FindItem(int(wParam), FALSE), lParam != 0); return 0;
    case TDM_ENABLE_RADIO_BUTTON: enable(FindItem(int(wParam), TRUE), lParam != 0); return 0;
    case TDM_CLICK_VERIFICATION:
        if (m_btnVerification.m_hWnd && m_btnVerification.IsWindowEnabled()) {
            m_bVerificationChecked = wParam != 0;
            m_btnVerification.SetCheck(m_bVerificationChecked);
            if (lParam)
                m_btnVerification.SetFocus();
        }
        return 0;
    case TDM_SET_ELEMENT_TEXT:
    case TDM_UPDATE_ELEMENT_TEXT:
        SetElementText(int(wParam), LPCTSTR(lParam), message == TDM_SET_ELEMENT_TEXT);
        return 0;
    case TDM_SET_BUTTON_ELEVATION_REQUIRED_STATE:
        if (pItem = FindItem(int(wParam), FALSE); pItem && pItem->kind == CommandLink) {
            pItem->bShield = lParam != 0;
            if (pItem->pButton)
                pItem->pButton->SendMessage(BCM_SETSHIELD, 0, pItem->bShield);
        }
        return 0;
    case WM_TIMER:
        if (wParam == CountTimer) {
            m_nMilliseconds += CountInterval;
            if (OnTimer(m_nMilliseconds))
                m_nMilliseconds = 0;
            return 0;
        }
        break;
    case WM_DPICHANGED: {
        const HWND hwnd = m_hWnd;
        const LRESULT result = CZynScrollDialog::WindowProc(message, wParam, lParam);
        if (::IsWindow(hwnd)) {
            LoadIcons();
            RecalcLayout();
            OnLayoutChanged();
        }
        return result;
    }
    }
    return CZynScrollDialog::WindowProc(message, wParam, lParam);
}

// --- As text

void CZynTaskDialog::GetAsText(CString& strText)
{
    const CString end = u"\r\n";
    auto section = [&](LPCTSTR lpszName, const CString& str) {
        if (!str.IsEmpty())
            strText += CString(lpszName) + end + PlainText(str) + end + end;
    };
    auto list = [&](LPCTSTR lpszName, Kind kind) {
        CString lines;
        for (const Item& item : m_arItems) {
            if (item.kind != kind)
                continue;
            CString label = item.strText;
            if (kind == RadioButton) {
                lines += (item.nId == m_nRadioId ? u"(*) " : u"( ) ") + label + end;
                continue;
            }
            if (kind == PushButton)
                label.Remove(u'&');
            lines += u"[" + label + u"]" + end;
        }
        if (!lines.IsEmpty())
            strText += CString(lpszName) + end + lines + end;
    };
    auto check = [&](LPCTSTR lpszName, BOOL bChecked, const CString& strLabel) {
        strText += CString(lpszName) + end + (bChecked ? u"[v] " : u"[ ] ") + strLabel + end + end;
    };
    strText = u"[Window Title]" + end + m_strTitle + end + end;
    section(u"[Main Instruction]", m_MainInstruction.str);
    section(u"[Content]", m_Content.str);
    if (HasProgress() && !(m_nFlags & TDF_SHOW_MARQUEE_PROGRESS_BAR)) {
        CString line;
        line.Format(u"Position: %d. Range: %d - %d. State: %s", m_nProgressPos, m_nProgressMin, m_nProgressMax,
                    m_nProgressState == 2   ? u"error"
                    : m_nProgressState == 3 ? u"paused"
                                            : u"normal");
        strText += u"[Progress]" + end + line + end + end;
    }
    list(u"[Radio Buttons]", RadioButton);
    list(u"[Command Controls]", CommandLink);
    if (!m_Expanded.str.IsEmpty())
        check(u"[Expand Button]", m_bExpanded, m_bExpanded ? m_strExpandedLabel : m_strCollapsedLabel);
    if (!m_strVerification.IsEmpty())
        check(u"[Verify Button]", m_bVerificationChecked, m_strVerification);
    list(u"[Common Buttons]", PushButton);
    section(u"[Footer]", m_Footer.str);
    section(u"[Expanded Information]", m_Expanded.str);
}

BOOL CZynTaskDialog::CopyToClipboard()
{
    CString text;
    GetAsText(text);
    const size_t size = (size_t(text.GetLength()) + 1) * sizeof(WCHAR);
    HGLOBAL memory = ::GlobalAlloc(GMEM_MOVEABLE, size);
    if (!memory || !::OpenClipboard(m_hWnd)) {
        ::GlobalFree(memory);
        return FALSE;
    }
    std::memcpy(::GlobalLock(memory), LPCTSTR(text), size);
    ::GlobalUnlock(memory);
    ::EmptyClipboard();
    const BOOL done = ::SetClipboardData(CF_UNICODETEXT, memory) != nullptr;
    ::CloseClipboard();
    return done;
}
