#include "editor/ZynEditCtrl.h"

#include <algorithm>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynTooltipFactory.h"

BOOL CZynEditCtrl::m_bOverwrite = FALSE;
static constexpr LPCTSTR className = u"ZynEditCtrl";

IMPLEMENT_DYNAMIC(CZynEditCtrl, CWnd)

BEGIN_MESSAGE_MAP(CZynEditCtrl, CWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_ERASEBKGND()
ON_WM_PAINT()
ON_MESSAGE(WM_PRINTCLIENT, &CZynEditCtrl::OnPrintClient)
ON_WM_SIZE()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_SETCURSOR()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_RBUTTONDOWN()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_MOUSEWHEEL()
ON_WM_TIMER()
ON_WM_VSCROLL()
ON_WM_HSCROLL()
ON_WM_KEYDOWN()
ON_WM_CHAR()
ON_MESSAGE(WM_SETFONT, &CZynEditCtrl::OnSetFont)
ON_MESSAGE(WM_GETFONT, &CZynEditCtrl::OnGetFont)
ON_MESSAGE(WM_SETTEXT, &CZynEditCtrl::OnSetText)
ON_MESSAGE(WM_GETTEXT, &CZynEditCtrl::OnGetText)
ON_MESSAGE(WM_GETTEXTLENGTH, &CZynEditCtrl::OnGetTextLength)
ON_WM_GETDLGCODE()
ON_WM_SYSCOLORCHANGE()
ON_WM_NCPAINT()
ON_WM_NCCALCSIZE()
ON_WM_STYLECHANGING()
ON_WM_CANCELMODE()
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynEditCtrl::OnToolTipNeedText)
ON_MESSAGE(WM_GESTURE, &CZynEditCtrl::OnGesture)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynEditCtrl::OnDpiChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynEditCtrl::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_ON_ERASE_COMPACT_SCROLLBAR, &CZynEditCtrl::OnEraseCompactScrollBar)
ON_REGISTERED_MESSAGE(ZYLM_PRECLOSEFRAME, &CZynEditCtrl::OnPreCloseFrame)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynEditCtrl::OnChangeVisualManager)
END_MESSAGE_MAP()

CZynEditCtrl::CZynEditCtrl()
{
    RegisterWindowClass(); // dialogs make their controls before any of these functions is called
    m_strWordDelimiters = u" \t\n,./?<>;:\"'{[}]~`%^&*()-+=!";
    for (LPCTSTR lpszPrefix : {u"http://", u"https://", u"ftp://", u"mailto:"})
        m_urlPrefixes.AddTail(lpszPrefix);
}

CZynEditCtrl::~CZynEditCtrl()
{
    DestroyWindow();
    DeleteOutlineData();
    DeleteFonts();
    while (!m_markers.IsEmpty())
        delete m_markers.RemoveHead();
}

BOOL CZynEditCtrl::RegisterWindowClass()
{
    WNDCLASS wndClass{};
    if (::GetClassInfoW(AfxGetInstanceHandle(), className, &wndClass))
        return TRUE;
    wndClass = {};
    wndClass.style = CS_DBLCLKS;
    wndClass.lpfnWndProc = &::DefWindowProcW;
    wndClass.hInstance = AfxGetInstanceHandle();
    wndClass.hCursor = ::LoadCursorW(nullptr, IDC_ARROW);
    wndClass.lpszClassName = className;
    return AfxRegisterClass(&wndClass);
}

BOOL CZynEditCtrl::Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID)
{
    return CWnd::Create(className, nullptr, dwStyle, rect, pParentWnd, nID);
}

BOOL CZynEditCtrl::PreCreateWindow(CREATESTRUCT& cs)
{
    m_bCreating = TRUE;
    return CWnd::PreCreateWindow(cs);
}

void CZynEditCtrl::PreSubclassWindow()
{
    CWnd::PreSubclassWindow();
    CZynGestureConfig config;
    config.EnableZoom(TRUE);
    config.EnablePan(TRUE, GC_PAN | GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_SINGLE_FINGER_HORIZONTALLY |
                               GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA);
    CZynGestureApi::SetGestureConfig(m_hWnd, config);
    if (!m_bCreating) // a dialog's control has had its WM_CREATE
        CreateParts();
}

int CZynEditCtrl::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CWnd::OnCreate(lpCreateStruct) == -1)
        return -1;
    m_bCreating = FALSE;
    return CreateParts() ? 0 : -1;
}

BOOL CZynEditCtrl::CreateParts()
{
    m_dropTarget.Register(this, this);
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Editors);
    if (m_pToolTip && m_pToolTip->GetSafeHwnd()) {
        CRect rectClient;
        GetClientRect(&rectClient);
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, &rectClient, 1);
        if (m_nToolTipWidth != -1)
            m_pToolTip->SetMaxTipWidth(m_nToolTipWidth);
        m_pToolTip->Activate(m_bToolTips);
    }
    const CRect rectEmpty(0, 0, 0, 0);
    if (!m_wndVertBar.Create(WS_CHILD | WS_VISIBLE | SBS_VERT, rectEmpty, this, 2) ||
        !m_wndHorzBar.Create(WS_CHILD | WS_VISIBLE | SBS_HORZ, rectEmpty, this, 3))
        return FALSE;
    Initialize();
    return SetCaret(m_nCaret, FALSE, TRUE, TRUE);
}

BOOL CZynEditCtrl::Initialize()
{
    m_ptCaret = CPoint(GetLeftMarginsWidth(), 0);
    CWnd* pParent = GetParent();
    if (pParent && (pParent->IsKindOf(RUNTIME_CLASS(CDialog)) || pParent->IsKindOf(RUNTIME_CLASS(CFormView)))) {
        if (!m_hFont) {
            m_hFont = HFONT(pParent->SendMessage(WM_GETFONT));
            m_bDialogFont = TRUE;
        }
        m_nDialogCode = DLGC_WANTARROWS | DLGC_WANTTAB | DLGC_WANTCHARS;
    }
    CreateLinkFont();
    CreateScaledFonts();
    InitializeOutlining();
    ModifyStyle(0, WS_CLIPCHILDREN);
    m_bBorder = (GetStyle() & WS_BORDER) || (GetExStyle() & WS_EX_CLIENTEDGE);
    RecalcFontMetrics();
    ResetCachedColor();
    m_bInitialized = TRUE;
    return TRUE;
}

void CZynEditCtrl::OnDestroy()
{
    StopMouseSelection();
    CloseIntelliSense();
    m_dropTarget.Revoke();
    if (m_pToolTip)
        CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    CWnd::OnDestroy();
}

BOOL CZynEditCtrl::OnEraseBkgnd(CDC*)
{
    return TRUE; // the picture is painted whole
}

UINT CZynEditCtrl::OnGetDlgCode()
{
    return m_nDialogCode == -1 ? CWnd::OnGetDlgCode() : UINT(m_nDialogCode);
}

LRESULT CZynEditCtrl::OnGesture(WPARAM wParam, LPARAM lParam)
{
    return ProcessGestureEvent(this, wParam, lParam) ? Default() : 0;
}

// --- Text as the window's text

void CZynEditCtrl::NormalizeText(std::u16string_view text, std::u16string& strNormal, std::vector<int>* pBreaks) const
{
    strNormal.clear();
    strNormal.reserve(text.size() + text.size() / 64);
    for (size_t n = 0; n < text.size();) {
        const size_t nEnd = std::min(text.find_first_of(u"\r\n", n), text.size());
        std::u16string strSpaces;
        std::u16string_view line = text.substr(n, nEnd - n);
        if (!m_bKeepTabs && line.find(u'\t') != line.npos) {
            for (char16_t ch : line)
                ch == u'\t' ? strSpaces.append(size_t(m_nTabSize), u' ') : strSpaces.append(1, ch);
            line = strSpaces;
        }
        while (line.size() > size_t(m_nMaxLineLength)) {
            // Not between the two halves of one character.
            size_t nLength = size_t(m_nMaxLineLength);
            if ((line[nLength] & 0xFC00) == 0xDC00 && nLength > 1)
                --nLength;
            strNormal.append(line.substr(0, nLength));
            if (pBreaks)
                pBreaks->push_back(int(strNormal.size()));
            strNormal += u'\n';
            line.remove_prefix(nLength);
        }
        strNormal.append(line);
        if (nEnd == text.size())
            break;
        strNormal += u'\n';
        n = nEnd + (text[nEnd] == u'\r' && nEnd + 1 < text.size() && text[nEnd + 1] == u'\n' ? 2 : 1);
    }
}

void CZynEditCtrl::BeginNewText(int nLength)
{
    m_bSettingText = TRUE;
    m_bEdited = TRUE;
    m_bBlocksEdited = FALSE;
    CloseIntelliSense();
    if (!m_text.IsEmpty())
        OnDeleteTextRange(0, m_text.GetLength());
    m_text.Empty();
    m_text.Reserve(nLength);
    m_softBreaks.clear();
    m_rangePlain = {0, 0};
}

// In pieces that stay in the processor's cache from one step to the next.
void CZynEditCtrl::AppendNewText(std::u16string_view text)
{
    constexpr size_t pieceLength = 0x10000;
    std::u16string strNormal;
    std::vector<int> breaks;
    while (!text.empty()) {
        const size_t nEnd = text.size() <= pieceLength ? text.npos : text.find(u'\n', pieceLength);
        const size_t nCount = nEnd == text.npos ? text.size() : nEnd + 1;
        breaks.clear();
        NormalizeText(text.substr(0, nCount), strNormal, &breaks);
        for (int nBreak : breaks)
            m_softBreaks.push_back(m_text.GetLength() + nBreak);
        m_text.Insert(m_text.GetLength(), strNormal);
        text.remove_prefix(nCount);
    }
}

void CZynEditCtrl::FinishNewText()
{
    m_nCaret = m_nPreferredColumn = 0;
    m_nSelStart = m_nSelEnd = m_nMouseAnchor = -1;
    m_bColumnSelection = FALSE;
    m_ptColumnStart = m_ptColumnEnd = CPoint(-1, -1);
    m_nFirstVisibleLine = m_nFirstVisibleOffset = m_nHorzScroll = 0;
    m_bLongestLineDirty = TRUE;
    m_lineStatuses.RemoveAll();
    OnCollapsedRangesChanged();
    if (!m_text.IsEmpty())
        OnInsertTextRange(0, m_text.GetLength());
    EmptyUndoList();
    m_bSettingText = FALSE;
    if (!m_hWnd)
        return;
    if (!m_text.IsEmpty())
        UpdateAutoOutlining(0, m_text.GetLength());
    RecalcMarginWidth();
    RecalcLayout();
    SetCaret(0, FALSE, TRUE, TRUE);
    Invalidate(FALSE);
}

void CZynEditCtrl::ReplaceWholeText(std::u16string_view text)
{
    BeginNewText(int(text.size()));
    AppendNewText(text);
    FinishNewText();
}

LRESULT CZynEditCtrl::OnSetText(WPARAM, LPARAM lParam)
{
    const auto lpszText = reinterpret_cast<LPCTSTR>(lParam);
    BeginEdit(CZynLastEdit::Other);
    ReplaceWholeText(lpszText ? std::u16string_view(lpszText) : std::u16string_view());
    SetModified(FALSE);
    FinishEdit();
    return TRUE;
}

LRESULT CZynEditCtrl::OnGetText(WPARAM wParam, LPARAM lParam)
{
    const auto lpszText = reinterpret_cast<LPTSTR>(lParam);
    if (wParam == 0 || !lpszText)
        return 0;
    const int nCount = int(std::min<WPARAM>(wParam - 1, WPARAM(m_text.GetLength())));
    m_text.Copy(0, nCount, lpszText);
    lpszText[nCount] = 0;
    return nCount;
}

LRESULT CZynEditCtrl::OnGetTextLength(WPARAM, LPARAM)
{
    return m_text.GetLength();
}

// --- Notifications

void CZynEditCtrl::SetModified(BOOL bModified)
{
    if (!m_bModified == !bModified)
        return;
    m_bModified = bModified;
    if (CWnd* pParent = m_hWnd ? GetParent() : nullptr)
        pParent->SendMessage(ZYLM_ON_MODIFIEDCHANGE, WPARAM(bModified), reinterpret_cast<LPARAM>(this));
}

void CZynEditCtrl::NotifyEditChange(int, LPCTSTR, BOOL)
{
    if (CWnd* pParent = m_hWnd ? GetParent() : nullptr)
        pParent->SendMessage(ZYLM_ON_EDITCHANGE, WPARAM(GetDlgCtrlID()), reinterpret_cast<LPARAM>(this));
}

void CZynEditCtrl::BeginEdit(int nType, const CString& strText, int nOffset)
{
    if (m_nEditDepth++ > 0 || m_bReplaying)
        return;
    m_lastEdit = CZynLastEdit();
    m_lastEdit.m_nType = nType;
    m_lastEdit.m_strText = strText;
    m_lastEdit.m_nOffset = nOffset == -1 ? m_nCaret : nOffset;
    const CZynEditRange range = GetSelRange();
    m_lastEdit.m_nSelStart = range.m_nStart;
    m_lastEdit.m_nSelEnd = range.m_nEnd;
}

void CZynEditCtrl::FinishEdit()
{
    if (--m_nEditDepth > 0)
        return;
    if (m_nUndoPos > 0 && m_nUndoPos == int(m_undo.size()))
        m_undo.back()->m_bGroup = FALSE; // what comes next is a step of its own
    TrimUndoList();
    m_nActionCode = 0;
    if (std::exchange(m_bBlocksEdited, FALSE)) {
        // At least two characters: a single one would be asked whether it matters, and may be gone.
        const int nStart = std::max(0, m_rangeEdited.m_nStart - 1);
        UpdateAutoOutlining(nStart, std::min(m_text.GetLength(), m_rangeEdited.m_nEnd + 1) - nStart);
    }
    if (!std::exchange(m_bEdited, FALSE) || m_bReplaying)
        return;
    m_lastEdit.m_bRecorded = TRUE;
    const HWND hWnd = m_hWnd;
    NotifyEditChange(m_nCaret);
    if (!hWnd || ::IsWindow(hWnd))
        m_lastEdit = CZynLastEdit();
}

// --- Fonts and their measures

LRESULT CZynEditCtrl::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    if (m_bOwnFont && m_hFont)
        ::DeleteObject(m_hFont);
    m_bOwnFont = FALSE;
    m_hFont = HFONT(wParam);
    CreateLinkFont();
    CreateScaledFonts();
    RecalcFontMetrics();
    if (lParam)
        Invalidate(FALSE);
    return 0;
}

LRESULT CZynEditCtrl::OnGetFont(WPARAM, LPARAM)
{
    return LRESULT(m_hFont);
}

void CZynEditCtrl::RecalcFontMetrics(CDC* pDC)
{
    if (!m_hWnd)
        return;
    CClientDC dcClient(this);
    if (!pDC)
        pDC = &dcClient;
    CFont* pOldFont = SelectFont(pDC);
    TEXTMETRIC tm{};
    pDC->GetTextMetrics(&tm);
    m_nLineSpacing = 1;
    if (m_pSymbolImages && m_pSymbolImages->GetImageCount() > 0) {
        IMAGEINFO info{};
        if (m_pSymbolImages->GetImageInfo(0, &info))
            m_nLineSpacing += std::max(0, int(info.rcImage.bottom - info.rcImage.top - tm.tmHeight - 1));
    }
    m_nLineHeight = m_nLineSpacing + tm.tmHeight;
    m_nMaxCharWidth = std::max(1, int(tm.tmMaxCharWidth));
    m_nAvgCharWidth = std::max(1, int(tm.tmAveCharWidth));
    m_nWidthOfW = std::max(1, int(pDC->GetTextExtent(u"W", 1).cx));
    // The widest character of a proportional font is an oddity; steps of its width would be leaps.
    m_nMaxCharWidth = std::min(m_nMaxCharWidth, std::max(m_nWidthOfW, m_nAvgCharWidth * 2));
    CalcTabWidth(pDC);
    pDC->SelectObject(pOldFont);
    m_asciiWidths = {};
    m_charWidths.clear();

    if (HasEditFocus() && IsCaretAllowed())
        CreateEditCaret();
    RecalcMarginWidth();
    RecalcLayout();
    SetCaret(m_nCaret, FALSE, FALSE, FALSE);
}

void CZynEditCtrl::CalcTabWidth(CDC* pDC)
{
    const CString strSpaces(u' ', m_nTabSize);
    const CString strSlashes(u'/', m_nTabSize);
    m_nTabWidth = std::max({1, int(pDC->GetTextExtent(strSpaces).cx), int(pDC->GetTextExtent(strSlashes).cx)});
}

int CZynEditCtrl::GetCharWidth(char32_t ch) const
{
    int& nWidth = ch < 128 ? m_asciiWidths[ch] : m_charWidths[ch];
    if (nWidth == 0 && m_hWnd) {
        CClientDC dc(const_cast<CZynEditCtrl*>(this));
        CFont* pOldFont = SelectFont(&dc);
        const char16_t units[] = {char16_t(ch < 0x10000 ? ch : 0xD7C0 + (ch >> 10)), char16_t(0xDC00 + (ch & 0x3FF))};
        nWidth = std::max(1, int(dc.GetTextExtent(units, ch < 0x10000 ? 1 : 2).cx));
        dc.SelectObject(pOldFont);
    }
    return nWidth;
}

void CZynEditCtrl::SetScale(double dblScale, BOOL bNotify)
{
    dblScale = std::clamp(dblScale, m_dblMinScale, m_dblMaxScale);
    if (dblScale == m_dblScale)
        return;
    const double dblOldScale = std::exchange(m_dblScale, dblScale);
    OnScaleChanged(dblOldScale);
    if (!bNotify || !m_hWnd)
        return;
    CWnd* pOwner = GetOwner();
    if (!pOwner)
        pOwner = GetParent();
    if (pOwner)
        pOwner->SendMessage(ZYLM_ON_EDITSCALECHANGED, WPARAM(GetDlgCtrlID()), reinterpret_cast<LPARAM>(this));
}

int CZynEditCtrl::ScaleValue(int nValue, BOOL bDpi) const
{
    double dblValue = nValue * m_dblScale;
    if (bDpi && m_hWnd)
        dblValue *= CZynCommonTools::GetDpiMetrics(this)->m_dScale;
    return int(std::floor(dblValue + 0.5));
}

void CZynEditCtrl::SetKeepSyntaxColorsInSelection(BOOL bKeep, BOOL bRedraw)
{
    m_bKeepSyntaxColorsInSelection = bKeep;
    if (bRedraw && m_hWnd)
        Invalidate(FALSE);
}

void CZynEditCtrl::SetReadOnly(BOOL bReadOnly, BOOL bCaret)
{
    m_bReadOnly = bReadOnly;
    m_bReadOnlyCaret = bCaret;
    if (!m_hWnd || !HasEditFocus())
        return;
    if (IsCaretAllowed())
        CreateEditCaret();
    else
        ::DestroyCaret();
}

BOOL CZynEditCtrl::HasEditFocus() const
{
    return m_hWnd && (::GetFocus() == m_hWnd || IsIntelliSenseOpen());
}

CScrollBar* CZynEditCtrl::GetScrollBarCtrl(int nBar) const
{
    const CZynScrollBar& wndBar = nBar == SB_VERT ? m_wndVertBar : m_wndHorzBar;
    return wndBar.GetSafeHwnd() ? const_cast<CZynScrollBar*>(&wndBar) : nullptr;
}
