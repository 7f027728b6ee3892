// Fonts, switches for the host, menus, tooltips, the border, and messages of the library.

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynContextMenuManager.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynTooltipFactory.h"
#include "editor/ZynEditCtrl.h"
#include "editor/ZynOutlineNode.h"
#include "platform/mfc/Ids.h"
#include "theme/ZynVisualManager.h"

// --- Fonts

void CZynEditCtrl::SetEditorFont(BOOL bOwnFont, int nHeight)
{
    if (m_bOwnFont && m_hFont)
        ::DeleteObject(m_hFont);
    m_bOwnFont = bOwnFont;
    m_hFont = nullptr;
    if (!bOwnFont)
        return;
    LOGFONT lf{};
    lf.lfHeight =
        nHeight > 0 ? -::MulDiv(nHeight, int(CZynCommonTools::GetDpiMetrics(this)->m_dScale * 96 + 0.5), 72) : nHeight;
    lf.lfWeight = FW_NORMAL;
    lf.lfCharSet = DEFAULT_CHARSET;
    lf.lfQuality = CLEARTYPE_QUALITY;
    lf.lfPitchAndFamily = FIXED_PITCH | FF_MODERN;
    lstrcpynW(lf.lfFaceName, u"Courier New", LF_FACESIZE);
    m_hFont = ::CreateFontIndirectW(&lf);
    if (m_hWnd) {
        CreateLinkFont();
        CreateScaledFonts();
        RecalcFontMetrics();
        Invalidate(FALSE);
    }
}

static BOOL GetControlFont(HFONT hFont, LOGFONT& lf)
{
    if (!hFont)
        hFont = HFONT(::GetStockObject(DEFAULT_GUI_FONT));
    return ::GetObjectW(hFont, sizeof(lf), &lf) != 0;
}

BOOL CZynEditCtrl::CreateLinkFont()
{
    m_fontLink.DeleteObject();
    LOGFONT lf{};
    if (!GetControlFont(m_hFont, lf))
        return FALSE;
    lf.lfUnderline = TRUE;
    return m_fontLink.CreateFontIndirect(&lf);
}

BOOL CZynEditCtrl::CreateScaledFonts()
{
    m_fontScaled.DeleteObject();
    m_fontScaledLink.DeleteObject();
    LOGFONT lf{};
    if (m_dblScale == 1.0 || !GetControlFont(m_hFont, lf))
        return FALSE;
    lf.lfHeight = LONG(lf.lfHeight * m_dblScale);
    lf.lfWidth = LONG(lf.lfWidth * m_dblScale);
    if (lf.lfHeight == 0)
        return FALSE;
    m_fontScaled.CreateFontIndirect(&lf);
    lf.lfUnderline = TRUE;
    return m_fontScaledLink.CreateFontIndirect(&lf);
}

void CZynEditCtrl::DeleteFonts()
{
    for (CFont* pFont : {&m_fontLink, &m_fontScaled, &m_fontScaledLink, &m_fontPrint})
        pFont->DeleteObject();
    if (m_bOwnFont && m_hFont)
        ::DeleteObject(m_hFont);
    m_hFont = nullptr;
    m_bOwnFont = FALSE;
}

CFont* CZynEditCtrl::SelectFont(CDC* pDC, BOOL bUnderline) const
{
    HFONT hFont = m_hFont;
    if (m_bPrinting && m_fontPrint.GetSafeHandle())
        hFont = HFONT(m_fontPrint.GetSafeHandle());
    else if (m_fontScaled.GetSafeHandle())
        hFont = HFONT((bUnderline ? m_fontScaledLink : m_fontScaled).GetSafeHandle());
    else if (bUnderline && m_fontLink.GetSafeHandle())
        hFont = HFONT(m_fontLink.GetSafeHandle());
    if (!hFont)
        hFont = HFONT(::GetStockObject(DEFAULT_GUI_FONT));
    return pDC->SelectObject(CFont::FromHandle(hFont));
}

void CZynEditCtrl::ResetCachedColor()
{
    m_clrHyperlinkDark = COLORREF(-1);
}

void CZynEditCtrl::OnScaleChanged(double)
{
    CreateScaledFonts();
    if (!m_hWnd)
        return;
    RecalcFontMetrics();
    Invalidate(FALSE);
}

// --- Switches

void CZynEditCtrl::SetOutlineMargin(BOOL bShow, int nWidth)
{
    m_bOutlineMargin = bShow;
    m_nOutlineMarginWidth = nWidth;
    m_nOutlineMarginWidthOverride = -1;
    RefreshLayout();
}

void CZynEditCtrl::SetLineNumbersMargin(BOOL bShow, int nWidth, int nExtraWidth)
{
    m_bLineNumbers = bShow;
    m_nLineNumberWidth = nWidth;
    m_nLineNumberExtraWidth = nExtraWidth;
    RefreshLayout();
}

void CZynEditCtrl::SetOutlineMarginMode(int nMode)
{
    if (m_nOutlineMarginMode == nMode)
        return;
    m_nOutlineMarginMode = nMode;
    if (m_hWnd)
        Invalidate(FALSE);
}

void CZynEditCtrl::SetGutterMode(BOOL bSelectionMargin)
{
    m_bSelectionMargin = bSelectionMargin;
    RefreshLayout();
}

void CZynEditCtrl::SetCurrentLineHighlight(BOOL bHighlight, int nStyle, BOOL bBar)
{
    m_bHighlightCurrentLine = bHighlight;
    m_nCurrentLineStyle = nStyle;
    m_bCurrentLineBar = bBar;
    const int nUsed = nStyle ? nStyle : CZynVisualManager::GetInstance()->GetEditorCurrentLineStyle(this);
    m_nLeftOffset = bHighlight && bBar && nUsed == 3 ? ScaleValue(3) : 0;
    RefreshLayout();
}

// --- Context menus

static CPoint MenuPoint(const CZynEditCtrl* pEdit, CPoint point, BOOL bKeyboard)
{
    if (!bKeyboard)
        return point;
    point = pEdit->m_ptCaret + CPoint(1, pEdit->m_nLineHeight);
    pEdit->ClientToScreen(&point);
    return point;
}

BOOL CZynEditCtrl::ShowContextMenu(CPoint point)
{
    if (ShowErrorWordMenu(point))
        return TRUE;
    CZynContextMenuManager* pManager = GetContextMenuManager();
    if (!m_bContextMenu || !pManager)
        return FALSE;
    point = MenuPoint(this, point, point == CPoint(-1, -1));

    CMenu menu;
    menu.CreatePopupMenu();
    const auto add = [&menu](UINT nId, LPCTSTR lpszText, BOOL bEnabled) {
        const CString strText = CZynCommonTools::LoadTooltipText(nId);
        menu.AppendMenu(MF_STRING | (bEnabled ? MF_ENABLED : MF_GRAYED), nId,
                        strText.IsEmpty() ? lpszText : LPCTSTR(strText));
    };
    add(ID_EDIT_UNDO, u"Undo", CanUndo());
    menu.AppendMenu(MF_SEPARATOR);
    add(ID_EDIT_CUT, u"Cut", CanCut());
    add(ID_EDIT_COPY, u"Copy", CanCopy());
    add(ID_EDIT_PASTE, u"Paste", CanPaste());
    menu.AppendMenu(MF_SEPARATOR);
    add(ID_EDIT_SELECT_ALL, u"Select All", !m_text.IsEmpty());

    const HWND hWnd = m_hWnd;
    const UINT nCommand = pManager->TrackPopupMenu(menu.GetSafeHmenu(), point.x, point.y, this);
    if (!::IsWindow(hWnd))
        return TRUE;
    switch (nCommand) {
    case ID_EDIT_UNDO: Undo(TRUE, TRUE); break;
    case ID_EDIT_CUT: Cut(); break;
    case ID_EDIT_COPY: Copy(); break;
    case ID_EDIT_PASTE: Paste(); break;
    case ID_EDIT_SELECT_ALL: MakeSelection(SelectAllText); break;
    }
    return TRUE;
}

BOOL CZynEditCtrl::ShowErrorWordMenu(CPoint point)
{
    if (!m_bErrorWords)
        return FALSE;
    const BOOL bKeyboard = point == CPoint(-1, -1);
    CPoint ptWord = m_ptCaret + CPoint(0, m_nLineHeight / 2);
    if (!bKeyboard) {
        ptWord = point;
        ScreenToClient(&ptWord);
    }
    const int nWord = HitTestErrorWord(ptWord);
    if (nWord == -1)
        return FALSE;
    const CZynEditErrorWord word = m_errorWords[size_t(nWord)];
    CStringArray replacements, commands;
    GetWordSuggestions(word, replacements, commands);
    if (replacements.IsEmpty() && commands.IsEmpty())
        return FALSE;
    // Numbers that are no commands of the program.
    constexpr UINT firstCommand = 0xE000 - 0x1000;
    CMenu menu;
    menu.CreatePopupMenu();
    UINT nCommand = firstCommand;
    for (int n = 0; n < replacements.GetSize(); ++n)
        menu.AppendMenu(MF_STRING, nCommand++, replacements[n]);
    if (!replacements.IsEmpty() && !commands.IsEmpty())
        menu.AppendMenu(MF_SEPARATOR);
    for (int n = 0; n < commands.GetSize(); ++n)
        menu.AppendMenu(MF_STRING, nCommand++, commands[n]);

    point = MenuPoint(this, point, bKeyboard);
    const HWND hWnd = m_hWnd;
    if (CZynContextMenuManager* pManager = GetContextMenuManager())
        nCommand = pManager->TrackPopupMenu(menu.GetSafeHmenu(), point.x, point.y, this);
    else
        nCommand = UINT(::TrackPopupMenuEx(menu.GetSafeHmenu(), TPM_RETURNCMD | TPM_RIGHTBUTTON, point.x, point.y,
                                           m_hWnd, nullptr));
    if (!::IsWindow(hWnd) || nCommand < firstCommand)
        return TRUE;
    const int nChoice = int(nCommand - firstCommand);
    if (nChoice >= replacements.GetSize()) {
        OnErrorWordMenuCommand(word, nChoice - int(replacements.GetSize()));
        return TRUE;
    }
    const int nEnd = word.m_nOffset + word.m_strWord.GetLength();
    if (m_bReadOnly || GetRange(word.m_nOffset, nEnd) != word.m_strWord)
        return TRUE;
    BeginEdit(CZynLastEdit::ReplaceRange, replacements[nChoice], word.m_nOffset);
    if (DeleteText(word.m_nOffset, nEnd, FALSE))
        InsertText(replacements[nChoice], word.m_nOffset, TRUE);
    FinishEdit();
    return TRUE;
}

// --- Words called incorrect

void CZynEditCtrl::CheckDrawnWords(CDC* pDC, const CString& strText, CRect rect, int nOffset, int nRangeIndex)
{
    int nLeft = rect.left;
    for (int n = 0; n < strText.GetLength();) {
        int nEnd = n, nWidth = 0;
        while (nEnd < strText.GetLength() && !IsWordDelimiter(strText[nEnd]))
            nWidth += GetCharWidth(strText[nEnd++]);
        if (nEnd == n) {
            nLeft += GetCharWidth(strText[n++]);
            continue;
        }
        AddErrorWord(pDC, CRect(nLeft, rect.top, nLeft + nWidth, rect.bottom), strText.Mid(n, nEnd - n), nOffset + n,
                     nRangeIndex);
        nLeft += nWidth;
        n = nEnd;
    }
}

void CZynEditCtrl::AddErrorWord(CDC* pDC, CRect rect, const CString& strWord, int nOffset, int nRangeIndex)
{
    if (IsWordCorrect(strWord, nOffset, nRangeIndex))
        return;
    m_errorWords.push_back({rect, strWord, nOffset, nRangeIndex});
    DrawErrorUnderline(pDC, rect);
}

void CZynEditCtrl::DrawErrorUnderline(CDC* pDC, CRect rect)
{
    CPen pen(PS_SOLID, 1, m_bDarkBackground ? m_clrErrorUnderlineDark : m_clrErrorUnderline);
    CPen* pOldPen = pDC->SelectObject(&pen);
    for (int x = rect.left; x < rect.right - 2; x += 4) {
        pDC->MoveTo(x, rect.bottom - 1);
        pDC->LineTo(x + 2, rect.bottom - 3);
        pDC->LineTo(x + 4, rect.bottom - 1);
    }
    pDC->SelectObject(pOldPen);
}

int CZynEditCtrl::HitTestErrorWord(CPoint point) const
{
    for (size_t n = 0; n < m_errorWords.size(); ++n)
        if (m_errorWords[n].m_rect.PtInRect(point))
            return int(n);
    return -1;
}

CString CZynEditCtrl::GetErrorWordToolTip(const CZynEditErrorWord& word) const
{
    return u"'" + word.m_strWord + u"' is incorrect";
}

// --- Tooltips

void CZynEditCtrl::EnableToolTips(BOOL bEnable)
{
    m_bToolTips = bEnable;
    if (!m_pToolTip || !m_pToolTip->GetSafeHwnd())
        return;
    if (!bEnable)
        HideToolTip();
    m_pToolTip->Activate(bEnable);
}

void CZynEditCtrl::HideToolTip()
{
    if (m_pToolTip && m_pToolTip->GetSafeHwnd())
        m_pToolTip->Pop();
    m_strLastToolTip.Empty();
    m_bToolTipHidden = TRUE;
}

void CZynEditCtrl::UpdateToolTip(CPoint point)
{
    m_bToolTipHidden = FALSE;
    if (!m_bToolTips || m_strLastToolTip.IsEmpty())
        return;
    // The tool is the whole window: over another word there is another text.
    CString strText;
    if (m_rectText.PtInRect(point))
        GetToolTipText(point, strText);
    if (strText != m_strLastToolTip) {
        if (m_pToolTip && m_pToolTip->GetSafeHwnd())
            m_pToolTip->Pop();
        m_strLastToolTip.Empty();
    }
}

BOOL CZynEditCtrl::GetToolTipText(CPoint point, CString& strText)
{
    const int nErrorWord = m_bErrorWords ? HitTestErrorWord(point) : -1;
    if (nErrorWord != -1) {
        strText = GetErrorWordToolTip(m_errorWords[size_t(nErrorWord)]);
        return FALSE;
    }
    if ((m_bHyperlinks && GetHyperlinkToolTip(strText)) || (m_bOutlining && GetCollapsedBlockToolTip(strText)))
        return TRUE;
    strText = GetWordAtPoint(point);
    return FALSE;
}

BOOL CZynEditCtrl::OnToolTipNeedText(UINT, NMHDR* pNMHDR, LRESULT* pResult)
{
    *pResult = 0;
    if (!m_bToolTips || !m_pToolTip || pNMHDR->hwndFrom != m_pToolTip->GetSafeHwnd())
        return FALSE;
    auto* pText = reinterpret_cast<NMTTDISPINFOW*>(pNMHDR);
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    CString strText;
    const BOOL bWide = m_rectText.PtInRect(point) && GetToolTipText(point, strText);
    if (strText.IsEmpty() || !OnGetToolTip(strText) || (m_bToolTipHidden && strText == m_strLastToolTip)) {
        pText->szText[0] = 0;
        pText->lpszText = pText->szText;
        return TRUE;
    }
    m_pToolTip->SetMaxTipWidth(bWide ? 32767 : m_nToolTipWidth);
    m_strLastToolTip = strText;
    pText->lpszText = const_cast<LPTSTR>(m_strLastToolTip.GetString());
    return TRUE;
}

BOOL CZynEditCtrl::GetCollapsedBlockToolTip(CString& strText, BOOL bTrim)
{
    strText.Empty();
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    const CZynOutlineNode* pNode = HitTestOutlineNode(point);
    if (!pNode)
        return FALSE;
    const int nLength = pNode->m_nEnd + 1 - pNode->m_nStart;
    strText = GetRange(pNode->m_nStart, pNode->m_nStart + std::min(nLength, m_nCollapsedToolTipLength));
    if (nLength > m_nCollapsedToolTipLength)
        strText += u"...";
    if (bTrim)
        TrimLeadingBlankLines(strText);
    strText.Replace(u"\t", CString(u' ', m_nTabSize));
    return TRUE;
}

void CZynEditCtrl::TrimLeadingBlankLines(CString& strText)
{
    const CString strBlanks = strText.SpanIncluding(u" \t\r\n");
    strText = strText.Mid(strBlanks.ReverseFind(u'\n') + 1);
}

LRESULT CZynEditCtrl::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    if (!(wParam & CZynTooltipFactory::Editors))
        return 0;
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Editors);
    if (!m_pToolTip || !m_pToolTip->GetSafeHwnd())
        return 0;
    CRect rectClient;
    GetClientRect(&rectClient);
    m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, &rectClient, 1);
    m_pToolTip->Activate(m_bToolTips);
    return 0;
}

// --- The border

void CZynEditCtrl::OnStyleChanging(int nStyleType, LPSTYLESTRUCT lpStyleStruct)
{
    const DWORD dwStyle = nStyleType == GWL_STYLE ? lpStyleStruct->styleNew : GetStyle();
    const DWORD dwExStyle = nStyleType == GWL_EXSTYLE ? lpStyleStruct->styleNew : GetExStyle();
    const BOOL bBorder = (dwStyle & WS_BORDER) || (dwExStyle & WS_EX_CLIENTEDGE);
    if (!m_bBorder != !bBorder) {
        m_bBorder = bBorder;
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME);
    }
}

void CZynEditCtrl::OnNcCalcSize(BOOL bCalcValidRects, NCCALCSIZE_PARAMS* lpncsp)
{
    CWnd::OnNcCalcSize(bCalcValidRects, lpncsp);
    if (m_bBorder && !(GetExStyle() & WS_EX_CLIENTEDGE) && !(GetStyle() & WS_BORDER))
        ::InflateRect(&lpncsp->rgrc[0], -1, -1);
}

void CZynEditCtrl::OnNcPaint()
{
    Default();
    if (!m_bBorder)
        return;
    CWindowDC dc(this);
    CRect rect;
    GetWindowRect(&rect);
    rect.OffsetRect(-rect.left, -rect.top);
    DrawBorder(&dc, rect);
}

void CZynEditCtrl::DrawBorder(CDC* pDC, CRect rect)
{
    CZynVisualManager::GetInstance()->DrawControlBorder(pDC, rect, this, FALSE);
}

// --- Messages

BOOL CZynEditCtrl::PreTranslateMessage(MSG* pMsg)
{
    const HWND hWnd = m_hWnd;
    switch (pMsg->message) {
    case WM_CONTEXTMENU:
        if (pMsg->hwnd == m_hWnd && ShowContextMenu(CPoint(short(LOWORD(pMsg->lParam)), short(HIWORD(pMsg->lParam)))))
            return TRUE;
        break;
    case WM_RBUTTONUP:
        if (pMsg->hwnd == m_hWnd) {
            CPoint point(short(LOWORD(pMsg->lParam)), short(HIWORD(pMsg->lParam)));
            ClientToScreen(&point);
            if (ShowContextMenu(point))
                return TRUE;
        }
        break;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONUP:
    case WM_RBUTTONDOWN:
    case WM_MBUTTONDOWN:
    case WM_MOUSEMOVE:
    case WM_KEYDOWN:
    case WM_KEYUP:
    case WM_SYSKEYDOWN:
        if (m_bToolTips && m_pToolTip && m_pToolTip->GetSafeHwnd())
            m_pToolTip->RelayEvent(pMsg);
        break;
    }
    if (!::IsWindow(hWnd))
        return TRUE;
    if (pMsg->message == WM_KEYDOWN && pMsg->hwnd == m_hWnd && !IsIntelliSenseOpen()) {
        if (m_bStandardEditKeys && IsWindowEnabled() && ::GetFocus() == m_hWnd &&
            CZynCommonTools::ProcessEditKey(this, UINT(pMsg->wParam), !m_bReadOnly))
            return TRUE;
        if (pMsg->wParam == VK_RETURN && !(m_nDialogCode & DLGC_WANTALLKEYS)) {
            SendMessage(WM_KEYDOWN, pMsg->wParam, pMsg->lParam);
            return TRUE;
        }
    }
    return CWnd::PreTranslateMessage(pMsg);
}

void CZynEditCtrl::OnSysColorChange()
{
    CWnd::OnSysColorChange();
    ResetCachedColor();
    Invalidate(FALSE);
}

LRESULT CZynEditCtrl::OnChangeVisualManager(WPARAM, LPARAM)
{
    ResetCachedColor();
    if (m_bHighlightCurrentLine)
        SetCurrentLineHighlight(TRUE, m_nCurrentLineStyle, m_bCurrentLineBar);
    else
        RefreshLayout();
    return 0;
}

LRESULT CZynEditCtrl::OnPreCloseFrame(WPARAM, LPARAM)
{
    CloseIntelliSense();
    return 0;
}

LRESULT CZynEditCtrl::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    CreateLinkFont();
    CreateScaledFonts();
    RecalcFontMetrics();
    RefreshLayout();
    return 0;
}

LRESULT CZynEditCtrl::OnEraseCompactScrollBar(WPARAM wParam, LPARAM lParam)
{
    CDC* pDC = CDC::FromHandle(HDC(wParam));
    const auto* pRect = reinterpret_cast<const RECT*>(lParam);
    if (!pDC || !pRect)
        return 0;
    pDC->FillSolidRect(pRect, GetDefaultBackColor());
    return 1;
}
