#include "dialogs/ZynPopupDlg.h"

#include <algorithm>
#include <cstring>

#include "controls/LightButton.h"
#include "controls/ZynMultiLinkCtrl.h"
#include "controls/ZynURLLinkButton.h"
#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynResourceScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynSelectors.h"
#include "frames/ZynPopupWindow.h"
#include "resources/dialogs/Ids.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr int MaxTextLength = 512;

void CutText(CString& str)
{
    if (str.GetLength() > MaxTextLength)
        str = str.Left(MaxTextLength - 1) + u"...";
}

}

IMPLEMENT_DYNCREATE(CZynPopupDlg, CZynDialog)

BEGIN_MESSAGE_MAP(CZynPopupDlg, CZynDialog)
ON_WM_CREATE()
ON_WM_ERASEBKGND()
ON_WM_CTLCOLOR()
ON_WM_LBUTTONDOWN()
ON_WM_SETFOCUS()
ON_MESSAGE(WM_PRINTCLIENT, &CZynPopupDlg::OnPrintClient)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynPopupDlg::OnChangeVisualManager)
END_MESSAGE_MAP()

CZynPopupDlg::CZynPopupDlg() = default;
CZynPopupDlg::~CZynPopupDlg()
{
    SetIcon(nullptr);
}

void CZynPopupDlg::SetIcon(HICON icon)
{
    if (HICON old = std::exchange(m_hIcon, icon ? ::CopyIcon(icon) : nullptr))
        ::DestroyIcon(old);
    m_nIconDpi = 0;
}

// --- Creation

BOOL CZynPopupDlg::CreateInside(CZynDialog& dialog, UINT dialogId, CWnd* parent)
{
    LPCTSTR name = MAKEINTRESOURCEW(dialogId);
    HINSTANCE module = AfxFindResourceHandle(name, RT_DIALOG);
    HRSRC resource = ::FindResourceW(module, name, RT_DIALOG);
    if (!resource)
        return FALSE;
    CDialogTemplate copy(static_cast<const DLGTEMPLATE*>(::LockResource(::LoadResource(module, resource))));
    if (!copy.GetTemplate())
        return FALSE;
    auto* bytes = reinterpret_cast<BYTE*>(const_cast<DLGTEMPLATE*>(copy.GetTemplate()));
    const bool extended = HIWORD(copy.GetTemplate()->style) == 0xFFFF && LOWORD(copy.GetTemplate()->style) == 1;
    // The extended form has the extended style first, the other the style.
    BYTE* styleBytes = bytes + (extended ? 12 : 0);
    BYTE* exStyleBytes = bytes + (extended ? 8 : 4);
    DWORD style, exStyle;
    std::memcpy(&style, styleBytes, sizeof style);
    std::memcpy(&exStyle, exStyleBytes, sizeof exStyle);
    style &= ~DWORD(WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_THICKFRAME | WS_MINIMIZEBOX | WS_MAXIMIZEBOX | WS_VISIBLE |
                    DS_MODALFRAME | DS_CENTER);
    style |= WS_CHILD | DS_CONTROL;
    exStyle &= ~DWORD(WS_EX_DLGMODALFRAME | WS_EX_CLIENTEDGE | WS_EX_WINDOWEDGE | WS_EX_STATICEDGE | WS_EX_TOOLWINDOW |
                      WS_EX_TOPMOST | WS_EX_APPWINDOW);
    exStyle |= WS_EX_CONTROLPARENT;
    std::memcpy(styleBytes, &style, sizeof style);
    std::memcpy(exStyleBytes, &exStyle, sizeof exStyle);

    HRSRC init = ::FindResourceW(module, name, RT_DLGINIT);
    void* initData = init ? ::LockResource(::LoadResource(module, init)) : nullptr;
    if (!dialog.CreateIndirect(copy.GetTemplate(), parent, initData, module))
        return FALSE;
    dialog.GetDialogSupport()->LoadDynamicLayout(name);
    return TRUE;
}

BOOL CZynPopupDlg::CreateFromParams(const CZynPopupWindowParams& params, CZynPopupWindow* popupWindow)
{
    m_bDefaultContent = TRUE;
    m_strHeader = params.strHeader;
    m_strText = params.strText;
    m_strLink = params.strLink;
    m_nLinkId = params.nLinkId;
    m_bLinkIsCommand = params.bLinkIsCommand;
    m_nVertMargin = params.nVertMargin;
    m_nHorzMargin = params.nHorzMargin;
    {
        CZynResourceScope scope;
        if (!CreateAsChild(IDD_POPUP_WINDOW, popupWindow))
            return FALSE;
    }
    RecalcLayout();
    return TRUE;
}

int CZynPopupDlg::OnCreate(LPCREATESTRUCT createStruct)
{
    m_pPopupWindow = DYNAMIC_DOWNCAST(CZynPopupWindow, GetParent());
    return CZynDialog::OnCreate(createStruct);
}

BOOL CZynPopupDlg::OnInitDialog()
{
    const BOOL result = CZynDialog::OnInitDialog();
    for (CWnd* child = GetWindow(GW_CHILD); child; child = child->GetNextWindow()) {
        if (auto* button = DYNAMIC_DOWNCAST(CZynButton, child); button && m_pPopupWindow)
            button->drawFocus = FALSE; // only in alerts: Tab leads through what drops from a control
        if (auto* link = DYNAMIC_DOWNCAST(CZynURLLinkButton, child); link && m_pPopupWindow) {
            link->SetColors(m_pPopupWindow->GetLinkColor(), m_pPopupWindow->GetLinkColor(TRUE));
            link->keepsReadable = m_pPopupWindow->IsThemed();
        }
        if (CZynCommonTools::IsWindowClass(child, u"STATIC") && (child->GetStyle() & SS_TYPEMASK) == SS_ICON)
            child->ShowWindow(SW_HIDE); // it is drawn with the background
    }
    return result;
}

// --- What it shows by itself

CSize CZynPopupDlg::SetContent(const CString& header, const CString& text, HICON icon)
{
    if (!m_bDefaultContent || !m_wndText.m_hWnd)
        return CSize(0, 0);
    m_strText = text;
    if (!header.IsEmpty() && m_pHeader)
        m_strHeader = header;
    if (icon && m_hIcon)
        SetIcon(icon);
    RecalcLayout();
    if (m_pPopupWindow)
        m_pPopupWindow->ResizeToDialog(m_sizeContent);
    return m_sizeContent;
}

// As wide as three lines are high, then in that proportion until the text has room.
CSize CZynPopupDlg::MeasureText(const CString& text)
{
    if (text.IsEmpty())
        return CSize(0, 0);
    CClientDC dc(this);
    CZynFontSelector font(dc, CZynCommonTools::GetRegularFont(this));
    TEXTMETRIC tm;
    dc.GetTextMetrics(&tm);
    const CRect work = CZynCommonTools::GetMonitorRectFromWindow(this);
    CSize box(3 * tm.tmHeight, tm.tmHeight);
    CRect rect;
    for (;;) {
        rect = CRect(CPoint(0, 0), box);
        dc.DrawText(text, rect, DT_CALCRECT | DT_WORDBREAK | DT_NOPREFIX);
        if ((rect.Width() <= box.cx && rect.Height() <= box.cy) || box.cx >= work.Width() || box.cy >= work.Height())
            break;
        box += CSize(3 * tm.tmHeight, tm.tmHeight);
    }
    return rect.Size() + CSize(CZynCommonTools::ScaleByDpi(m_nVertMargin, this) / 2,
                               CZynCommonTools::ScaleByDpi(m_nHorzMargin, this) / 2);
}

void CZynPopupDlg::RecalcLayout()
{
    if (!m_bDefaultContent || !m_hWnd)
        return;
    CZynDpiContextScope dpi(this);
    const CSize margin(CZynCommonTools::ScaleByDpi(m_nHorzMargin, this),
                       CZynCommonTools::ScaleByDpi(m_nVertMargin, this));
    CutText(m_strText);
    CutText(m_strLink);
    const CSize textSize = MeasureText(m_strText), linkSize = MeasureLink();
    int widest = std::max<int>(textSize.cx, linkSize.cx);

    PlaceIcon(CPoint(margin));
    const int iconPart = m_hIcon ? m_rectIcon.Width() + CZynCommonTools::ScaleByDpi(10, this) : 0;
    const int x = margin.cx + iconPart;
    int y = margin.cy;
    if (!m_strHeader.IsEmpty()) {
        const CRect header = PlaceHeader(CPoint(x, y));
        if (m_hIcon && m_rectIcon.Height() < header.Height())
            m_rectIcon.OffsetRect(0, (header.Height() - m_rectIcon.Height()) / 2);
        y = header.bottom + margin.cy / 2;
        widest = std::max(widest, header.Width());
    }
    if (!m_strText.IsEmpty() || m_wndText.m_hWnd) {
        PlaceText(CRect(CPoint(x, y), CSize(widest, textSize.cy)));
        y += textSize.cy;
    }
    if (!m_strLink.IsEmpty()) {
        PlaceLink(CRect(CPoint(x, y), CSize(widest, linkSize.cy)));
        y += linkSize.cy;
    }
    m_sizeContent = CSize(widest + 2 * margin.cx + iconPart,
                          std::max<int>(m_hIcon ? m_rectIcon.Height() + 2 * margin.cy : 0, y + margin.cy));
    Invalidate();
}

// It has one line.
CSize CZynPopupDlg::MeasureLink()
{
    if (m_strLink.IsEmpty())
        return CSize(0, 0);
    CClientDC dc(this);
    CZynFontSelector font(dc, CZynCommonTools::GetRegularFont(this));
    return dc.GetTextExtent(m_strLink) + CSize(4, 4);
}

void CZynPopupDlg::PlaceIcon(CPoint point)
{
    m_rectIcon.SetRectEmpty();
    if (!m_hIcon)
        return;
    const UINT now = CZynCommonTools::GetDpiForWindow(this);
    if (!m_nIconDpi)
        m_nIconDpi = now;
    const CSize own = CZynCommonTools::GetIconSize(m_hIcon);
    m_rectIcon = CRect(point, CSize(CZynCommonTools::ScaleByDpiRatio(own.cx, m_nIconDpi, now),
                                    CZynCommonTools::ScaleByDpiRatio(own.cy, m_nIconDpi, now)));
}

CRect CZynPopupDlg::PlaceHeader(CPoint point)
{
    CFont* font = CZynCommonTools::GetBoldFont(this);
    CZynHyperlinkText text;
    text.SetText(m_strHeader);
    CRect rect(point, CSize(2, 2));
    {
        CClientDC dc(this);
        CZynFontSelector selected(dc, font);
        rect.BottomRight() += text.Draw(&dc, CRect(0, 0, 1000, 1000), TRUE);
    }
    if (!m_pHeader) {
        m_pHeader = std::make_unique<CZynMultiLinkCtrl>();
        m_pHeader->Create(m_strHeader, WS_CHILD | WS_VISIBLE | SS_NOTIFY, rect, this);
    } else {
        m_pHeader->SetWindowText(m_strHeader);
        m_pHeader->MoveWindow(rect);
    }
    m_pHeader->m_clrText = m_pPopupWindow ? m_pPopupWindow->GetTextColor() : NoColor;
    if (const COLORREF linkColor = GetLinkColor(); linkColor != NoColor) {
        m_pHeader->linkColor = linkColor;
        m_pHeader->linkColorHot = GetLinkColor(TRUE);
        m_pHeader->keepsReadable = m_pPopupWindow->IsThemed();
    }
    m_pHeader->SetFont(font);
    return rect;
}

void CZynPopupDlg::PlaceText(const CRect& rect)
{
    if (!m_wndText.m_hWnd) {
        m_wndText.Create(m_strText, WS_CHILD | WS_VISIBLE | SS_NOPREFIX, rect, this);
    } else {
        m_wndText.SetWindowText(m_strText);
        m_wndText.MoveWindow(rect);
    }
    m_wndText.m_clrText = m_pPopupWindow ? m_pPopupWindow->GetTextColor() : NoColor;
    m_wndText.SetFont(CZynCommonTools::GetRegularFont(this));
}

void CZynPopupDlg::PlaceLink(const CRect& rect)
{
    if (!m_pLink) {
        if (m_pPopupWindow && m_bLinkIsCommand)
            m_pLink = std::make_unique<LightButton<CZynURLLinkButton>>();
        else
            m_pLink = std::make_unique<CZynURLLinkButton>();
        m_pLink->Create(m_strLink, WS_CHILD | WS_VISIBLE | WS_TABSTOP, rect, this, m_nLinkId);
        m_pLink->drawFocus = FALSE;
        m_pLink->textAlign = CZynButton::AlignLeft;
        m_pLink->noNavigation = m_bLinkIsCommand;
        m_pLink->keepsReadable = m_pPopupWindow && m_pPopupWindow->IsThemed();
    }
    m_pLink->SetColors(GetLinkColor(), GetLinkColor(TRUE));
    m_pLink->SetFont(CZynCommonTools::GetRegularFont(this));
    m_pLink->MoveWindow(rect - CSize(2, 0)); // its text begins there
    m_pLink->SizeToText();
}

COLORREF CZynPopupDlg::GetLinkColor(BOOL hot) const
{
    return m_pPopupWindow ? m_pPopupWindow->GetLinkColor(hot) : NoColor;
}

// The dialog has scaled what is on it; its texts want to be measured, and its window follows.
LRESULT CZynPopupDlg::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    const HWND hwnd = m_hWnd;
    const LRESULT result = CZynDialog::WindowProc(message, wParam, lParam);
    if (message == UINT(WM_DPICHANGED_AFTERPARENT) && ::IsWindow(hwnd) && m_pPopupWindow) {
        RecalcLayout();
        m_pPopupWindow->OnDialogScaled();
    }
    return result;
}

LRESULT CZynPopupDlg::OnChangeVisualManager(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    RecalcLayout();
    return result;
}

// --- Painting

void CZynPopupDlg::OnDrawBackground(CDC* dc)
{
    CRect client;
    GetClientRect(client);
    if (!m_pPopupWindow || !m_pPopupWindow->OnFillDialogBackground(dc, client))
        Theme().DrawPopupWindowBackground(dc, client);
    if (m_hIcon && !m_rectIcon.IsRectEmpty())
        ::DrawIconEx(dc->GetSafeHdc(), m_rectIcon.left, m_rectIcon.top, m_hIcon, m_rectIcon.Width(),
                     m_rectIcon.Height(), 0, nullptr, CZynCommonTools::GetDrawIconFlags(this));
    for (CWnd* child = GetWindow(GW_CHILD); child; child = child->GetNextWindow()) {
        if (!CZynCommonTools::IsWindowClass(child, u"STATIC") || (child->GetStyle() & SS_TYPEMASK) != SS_ICON)
            continue;
        if (auto icon = HICON(child->SendMessage(STM_GETICON))) {
            CRect rect;
            child->GetWindowRect(rect);
            ScreenToClient(rect);
            ::DrawIconEx(dc->GetSafeHdc(), rect.left, rect.top, icon, 0, 0, 0, nullptr,
                         CZynCommonTools::GetDrawIconFlags(this));
        }
    }
}

BOOL CZynPopupDlg::OnEraseBkgnd(CDC* dc)
{
    CZynDpiContextScope dpi(this);
    OnDrawBackground(dc);
    m_Support.DrawGroupBoxes(dc);
    m_Support.DrawInfoTipMarkers(dc);
    return TRUE;
}

LRESULT CZynPopupDlg::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (lParam & PRF_CLIENT)
        OnDrawBackground(CDC::FromHandle(HDC(wParam)));
    return 0;
}

HBRUSH CZynPopupDlg::OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor)
{
    if (ctlColor != CTLCOLOR_STATIC)
        return CZynDialog::OnCtlColor(dc, window, ctlColor);
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(m_pPopupWindow ? m_pPopupWindow->GetTextColor() : Theme().GetPopupDialogTextColor(this));
    return HBRUSH(::GetStockObject(NULL_BRUSH));
}

// --- Input

BOOL CZynPopupDlg::HasFocus() const
{
    if (!m_hWnd)
        return FALSE;
    if (m_bAlwaysActive)
        return TRUE;
    CWnd* main = AfxGetMainWnd();
    if (!AfxGetSafeHwnd(main) || !main->IsWindowVisible() || main->IsIconic())
        return FALSE;
    return HasFocusWithin(m_hWnd);
}

void CZynPopupDlg::ClosePopup()
{
    if (CWnd* parent = GetParent())
        parent->PostMessage(WM_CLOSE);
}

BOOL CZynPopupDlg::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (!lParam && (LOWORD(wParam) == IDOK || LOWORD(wParam) == IDCANCEL)) {
        ClosePopup();
        return TRUE;
    }
    if (m_pPopupWindow && m_pPopupWindow->ProcessButton(HWND(lParam)))
        return TRUE;
    if (m_pPopupWindow && lParam && m_pLink && HWND(lParam) == m_pLink->m_hWnd) {
        m_pPopupWindow->SendLinkCommand(m_nLinkId);
        return TRUE;
    }
    return CZynDialog::OnCommand(wParam, lParam);
}

// A text is only read: the program around it goes on having its keys after a click there.
static bool IsForProgram(const MSG& msg)
{
    const bool isFunctionKey = msg.wParam >= VK_F1 && msg.wParam <= VK_F24;
    return msg.message == WM_KEYDOWN && msg.wParam != VK_TAB && (isFunctionKey || ::GetKeyState(VK_CONTROL) < 0);
}

BOOL CZynPopupDlg::PreTranslateMessage(MSG* msg)
{
    if (m_pPopupWindow && msg->message == WM_LBUTTONDOWN) {
        CWnd* window = CWnd::FromHandle(msg->hwnd);
        const BOOL text =
            CZynCommonTools::IsWindowClass(window, u"STATIC") && !DYNAMIC_DOWNCAST(CZynMultiLinkCtrl, window);
        if (msg->hwnd == m_hWnd || text) {
            m_pPopupWindow->StartDrag();
            return TRUE;
        }
    }
    if (m_pPopupWindow && m_bDefaultContent && IsForProgram(*msg))
        return FALSE;
    return CZynDialog::PreTranslateMessage(msg);
}

void CZynPopupDlg::OnLButtonDown(UINT flags, CPoint point)
{
    if (m_pPopupWindow)
        m_pPopupWindow->StartDrag();
    // A field that is being filled in keeps it: the dialog would give it to its first one.
    if (!::IsChild(m_hWnd, ::GetFocus()) && !TakeFocus(this))
        return;
    CZynDialog::OnLButtonDown(flags, point);
}

void CZynPopupDlg::OnSetFocus(CWnd* oldWnd)
{
    if (m_bKeepFocus && AfxGetSafeHwnd(oldWnd))
        oldWnd->SetFocus();
    else
        CZynDialog::OnSetFocus(oldWnd);
}
