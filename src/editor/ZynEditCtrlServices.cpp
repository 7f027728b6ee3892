// Fonts, switches for the host, menus, tooltips, the border, and messages of the library.

#include <algorithm>
#include <cmath>

#include "app/ZynContextMenuManager.h"
#include "bars/toolbars/MenuKeys.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ZynSelectors.h"
#include "editor/ZynEditCtrl.h"
#include "editor/ZynIntelliSenseWnd.h"
#include "editor/ZynOutlineNode.h"
#include "platform/mfc/Ids.h"
#include "theme/ZynVisualManager.h"

// --- Fonts

void CZynEditCtrl::SetEditorFont(BOOL ownFont, int height)
{
    // Only a font made here is deleted. Without an own font the handle stays null, and GetTextFont
    // falls back to the default font of the user interface.
    if (m_bOwnFont && m_hFont)
        ::DeleteObject(m_hFont);
    m_bOwnFont = ownFont;
    m_hFont = nullptr;
    if (!ownFont)
        return;
    const double scale = CZynCommonTools::GetDpiMetrics(this)->m_dScale;
    // The height is kept in pixels at scale 1, so that it can be used again for another DPI. A
    // height of 10 points becomes 13.33, and -26 pixels at a scale of 2 become 13.
    m_dblFontHeight = height > 0 ? height * 96.0 / 72 : -height / scale; // points or pixels
    LOGFONT lf{};
    // A negative height asks for the height of the characters, without the internal leading. 13.33
    // at a scale of 1.5 gives -20.
    lf.lfHeight = -LONG(std::lround(m_dblFontHeight * scale));
    lf.lfWeight = FW_NORMAL;
    lf.lfCharSet = DEFAULT_CHARSET;
    lf.lfQuality = CLEARTYPE_QUALITY;
    lf.lfPitchAndFamily = FIXED_PITCH | FF_MODERN;
    lstrcpynW(lf.lfFaceName, u"Courier New", LF_FACESIZE);
    m_hFont = ::CreateFontIndirectW(&lf);
    if (m_hWnd) {
        // The link and scaled fonts are copies of the text font, so they are made again before
        // anything is measured.
        CreateLinkFont();
        CreateScaledFonts();
        RecalcFontMetrics();
        Invalidate(FALSE);
    }
}

HFONT CZynEditCtrl::GetTextFont() const
{
    // The handle stays with its owner, and the caller must not delete it.
    return m_hFont ? m_hFont : HFONT(CZynCommonTools::GetDefaultGuiFont(this)->GetSafeHandle());
}

BOOL CZynEditCtrl::CreateLinkFont()
{
    m_fontLink.DeleteObject();
    LOGFONT lf{};
    if (!::GetObjectW(GetTextFont(), sizeof lf, &lf))
        return FALSE;
    lf.lfUnderline = TRUE;
    return m_fontLink.CreateFontIndirect(&lf);
}

// Makes fonts only for a scale other than 1. Otherwise both stay empty, which is how SelectFont
// knows to use the unscaled ones, so FALSE is no error here.
BOOL CZynEditCtrl::CreateScaledFonts()
{
    m_fontScaled.DeleteObject();
    m_fontScaledLink.DeleteObject();
    LOGFONT lf{};
    if (m_dblScale == 1.0 || !::GetObjectW(GetTextFont(), sizeof lf, &lf))
        return FALSE;
    lf.lfHeight = LONG(lf.lfHeight * m_dblScale);
    lf.lfWidth = LONG(lf.lfWidth * m_dblScale);
    // A height of 0 would mean the default size to Windows, not a tiny one. It comes up when the
    // scale is so small that the product is cut to zero, as with -13 * 0.05.
    if (lf.lfHeight == 0)
        return FALSE;
    m_fontScaled.CreateFontIndirect(&lf);
    lf.lfUnderline = TRUE;
    return m_fontScaledLink.CreateFontIndirect(&lf);
}

// The members are reset as well, so a second call finds nothing to delete and GetTextFont still
// has an answer.
void CZynEditCtrl::DeleteFonts()
{
    for (CFont* font : {&m_fontLink, &m_fontScaled, &m_fontScaledLink, &m_fontPrint})
        font->DeleteObject();
    if (m_bOwnFont && m_hFont)
        ::DeleteObject(m_hFont);
    m_hFont = nullptr;
    m_bOwnFont = FALSE;
}

// The print font wins over the scaled one, and that over the plain one; underlining has no effect
// on the print font. The return value is the font selected before, which the caller needs to
// restore the DC.
CFont* CZynEditCtrl::SelectFont(CDC* dc, BOOL underline) const
{
    HFONT font = GetTextFont();
    if (m_bPrinting && m_fontPrint.GetSafeHandle())
        font = HFONT(m_fontPrint.GetSafeHandle());
    else if (m_fontScaled.GetSafeHandle())
        font = HFONT((underline ? m_fontScaledLink : m_fontScaled).GetSafeHandle());
    else if (underline && m_fontLink.GetSafeHandle())
        font = HFONT(m_fontLink.GetSafeHandle());
    return dc->SelectObject(CFont::FromHandle(font));
}

void CZynEditCtrl::ResetCachedColor()
{
    m_clrHyperlinkDark = NoColor;
}

// The fonts are made even without a window, but measuring and layout wait for one. Metrics come
// before SetCurrentLineHighlight, because that ends in RefreshLayout, which counts in line heights
// and character widths.
void CZynEditCtrl::OnScaleChanged(double)
{
    CreateScaledFonts();
    if (!m_hWnd)
        return;
    RecalcFontMetrics();
    SetCurrentLineHighlight(m_bHighlightCurrentLine, m_nCurrentLineStyle, m_bCurrentLineBar); // its bar is scaled
    Invalidate(FALSE);
}

// --- Switches

void CZynEditCtrl::SetOutlineMargin(BOOL show, int width)
{
    m_bOutlineMargin = show;
    m_nOutlineMarginWidth = width;
    // An override from earlier is reset together with the new width. The refresh is needed because
    // the text begins where the margins end.
    m_nOutlineMarginWidthOverride = -1;
    RefreshLayout();
}

void CZynEditCtrl::SetLineNumbersMargin(BOOL show, int width, int extraWidth)
{
    m_bLineNumbers = show;
    m_nLineNumberWidth = width;
    m_nLineNumberExtraWidth = extraWidth;
    RefreshLayout();
}

// The mode changes no width, so a repaint is enough and the layout stays as it is.
void CZynEditCtrl::SetOutlineMarginMode(int mode)
{
    if (m_nOutlineMarginMode == mode)
        return;
    m_nOutlineMarginMode = mode;
    if (m_hWnd)
        Invalidate(FALSE);
}

void CZynEditCtrl::SetGutterMode(BOOL selectionMargin)
{
    m_bSelectionMargin = selectionMargin;
    RefreshLayout();
}

// Style 0 leaves the choice to the theme. Only style 3 with highlight and bar both on gives a left
// offset, of 3 scaled pixels. As theme and scale both enter here, their change handlers call this
// again with the values already stored.
void CZynEditCtrl::SetCurrentLineHighlight(BOOL highlight, int style, BOOL bar)
{
    m_bHighlightCurrentLine = highlight;
    m_nCurrentLineStyle = style;
    m_bCurrentLineBar = bar;
    const int used = style ? style : Theme().GetEditorCurrentLineStyle(this);
    m_nLeftOffset = highlight && bar && used == 3 ? ScaleValue(3) : 0;
    RefreshLayout();
}

// --- Context menus

static CPoint MenuPoint(const CZynEditCtrl* edit, CPoint point, BOOL keyboard)
{
    if (!keyboard)
        return point;
    // Opened by keyboard, the menu goes one line below the caret, so that the line being edited
    // isn't covered. The caret is in client coordinates, the menu wants screen coordinates.
    point = edit->m_ptCaret + CPoint(1, edit->m_nLineHeight);
    edit->ClientToScreen(&point);
    return point;
}

// Takes screen coordinates, or (-1, -1) when the menu was asked for by keyboard. A word called
// incorrect has its own menu, which goes first. TRUE means that a menu was shown, even if nothing
// was chosen; FALSE leaves the message to the caller.
BOOL CZynEditCtrl::ShowContextMenu(CPoint point)
{
    if (ShowErrorWordMenu(point))
        return TRUE;
    CZynContextMenuManager* manager = GetContextMenuManager();
    if (!m_bContextMenu || !manager)
        return FALSE;
    point = MenuPoint(this, point, point == CPoint(-1, -1));

    CMenu menu;
    menu.CreatePopupMenu();
    // The text from the resources is preferred, the English one is the fallback.
    const auto add = [&menu](UINT id, LPCTSTR text, BOOL enabled) {
        const CString shownText = CZynCommonTools::LoadTooltipText(id);
        menu.AppendMenu(MF_STRING | (enabled ? MF_ENABLED : MF_GRAYED), id,
                        shownText.IsEmpty() ? text : LPCTSTR(shownText));
    };
    add(ID_EDIT_UNDO, u"Undo", CanUndo());
    menu.AppendMenu(MF_SEPARATOR);
    add(ID_EDIT_CUT, u"Cut", CanCut());
    add(ID_EDIT_COPY, u"Copy", CanCopy());
    add(ID_EDIT_PASTE, u"Paste", CanPaste());
    menu.AppendMenu(MF_SEPARATOR);
    add(ID_EDIT_SELECT_ALL, u"Select All", !m_text.IsEmpty());

    // The menu runs its own message loop, in which the window may be destroyed and this object
    // with it. So the handle is kept in a local variable, and no member is touched before IsWindow
    // has confirmed it.
    const HWND window = m_hWnd;
    const UINT command = manager->TrackPopupMenu(menu.GetSafeHmenu(), point.x, point.y, this);
    if (!::IsWindow(window))
        return TRUE;
    switch (command) {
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
    const BOOL keyboard = point == CPoint(-1, -1);
    // By keyboard the word at the caret is meant. Half a line down the point lies inside the
    // rectangle of the word rather than on its edge.
    CPoint wordPoint = m_ptCaret + CPoint(0, m_nLineHeight / 2);
    if (!keyboard) {
        wordPoint = point;
        // Words are hit in client coordinates, while point itself stays in screen coordinates for
        // the menu.
        ScreenToClient(&wordPoint);
    }
    const int wordIndex = HitTestErrorWord(wordPoint);
    if (wordIndex == -1)
        return FALSE;
    // A copy, not a reference: m_errorWords can change while the menu is open, as every scroll or
    // repaint may do.
    const CZynEditErrorWord word = m_errorWords[size_t(wordIndex)];
    CStringArray replacements, commands;
    GetWordSuggestions(word, replacements, commands);
    // With nothing to offer, FALSE lets ShowContextMenu go on to the usual menu.
    if (replacements.IsEmpty() && commands.IsEmpty())
        return FALSE;
    // Numbers that are no commands of the program.
    constexpr UINT firstCommand = 0xE000 - 0x1000;
    CMenu menu;
    menu.CreatePopupMenu();
    // Items are numbered in a row, replacements first and commands after them, and the separator
    // takes no number. This makes the choice an index again below.
    UINT command = firstCommand;
    for (int n = 0; n < replacements.GetSize(); ++n)
        menu.AppendMenu(MF_STRING | (m_bReadOnly ? MF_GRAYED : MF_ENABLED), command++, replacements[n]);
    if (!replacements.IsEmpty() && !commands.IsEmpty())
        menu.AppendMenu(MF_SEPARATOR);
    for (int n = 0; n < commands.GetSize(); ++n)
        menu.AppendMenu(MF_STRING, command++, commands[n]);

    point = MenuPoint(this, point, keyboard);
    const HWND window = m_hWnd;
    command = TrackContextMenu(menu, point, this);
    // A menu closed without a choice gives 0, which lies below the first number.
    if (!::IsWindow(window) || command < firstCommand)
        return TRUE;
    const int choice = int(command - firstCommand);
    // With 3 replacements and 2 commands, choice 4 is the command with index 1.
    if (choice >= replacements.GetSize()) {
        OnErrorWordMenuCommand(word, choice - int(replacements.GetSize()));
        return TRUE;
    }
    const int end = word.m_nOffset + word.m_strWord.GetLength();
    // The text may have changed while the menu was open. The word is replaced only if it still
    // stands at the same offset.
    if (m_bReadOnly || GetRange(word.m_nOffset, end) != word.m_strWord)
        return TRUE;
    BeginEdit(CZynLastEdit::ReplaceRange, replacements[choice], word.m_nOffset);
    // Nothing is inserted when the deletion didn't take place, but FinishEdit has to follow
    // BeginEdit in both cases.
    if (DeleteText(word.m_nOffset, end, FALSE))
        InsertText(replacements[choice], word.m_nOffset, TRUE);
    FinishEdit();
    return TRUE;
}

// --- Words called incorrect

void CZynEditCtrl::CheckDrawnWords(CDC* dc, const CString& text, CRect rect, int offset, int rangeIndex)
{
    // Walks through one drawn run, keeping the pixel position in step with the index. For "ab cd"
    // drawn from 10 with characters 8 wide, the words lie at 10 to 26 and 34 to 50, and the second
    // has offset + 3.
    int left = rect.left;
    for (int n = 0; n < text.GetLength();) {
        int end = n, width = 0;
        while (end < text.GetLength() && !IsWordDelimiter(text[end]))
            width += GetCharWidth(text[end++]);
        // No word begins here, so a single delimiter is stepped over. This also makes sure that
        // the loop gets on.
        if (end == n) {
            left += GetCharWidth(text[n++]);
            continue;
        }
        AddErrorWord(dc, CRect(left, rect.top, left + width, rect.bottom), text.Mid(n, end - n), offset + n,
                     rangeIndex);
        left += width;
        n = end;
    }
}

// Underlines a word and remembers it for the mouse and the menu. Only the part inside the text
// rectangle is kept, and a word fully outside isn't remembered at all.
void CZynEditCtrl::AddErrorWord(CDC* dc, CRect rect, const CString& word, int offset, int rangeIndex)
{
    if (IsWordCorrect(word, offset, rangeIndex))
        return;
    DrawErrorUnderline(dc, rect);
    if (rect.IntersectRect(&rect, &m_rectText))
        m_errorWords.push_back({rect, word, offset, rangeIndex});
}

void CZynEditCtrl::DrawErrorUnderline(CDC* dc, CRect rect)
{
    const CZynPenSelector pen(*dc, m_bDarkBackground ? m_clrErrorUnderlineDark : m_clrErrorUnderline);
    // Each step draws one tooth of 4 pixels. From 10 to 26 they start at 10, 14, 18 and 22, and
    // the last one ends at 26. A word of 2 pixels or less gets none.
    for (int x = rect.left; x < rect.right - 2; x += 4) {
        dc->MoveTo(x, rect.bottom - 1);
        dc->LineTo(x + 2, rect.bottom - 3);
        dc->LineTo(x + 4, rect.bottom - 1);
    }
}

// Knows only the words found in painting that are still in view. Returns an index into
// m_errorWords, or -1.
int CZynEditCtrl::HitTestErrorWord(CPoint point) const
{
    for (size_t n = 0; n < m_errorWords.size(); ++n)
        if (m_errorWords[n].m_rect.PtInRect(point))
            return int(n);
    return -1;
}

CString CZynEditCtrl::GetErrorWordToolTip(const CZynEditErrorWord& word) const
{
    CString text = u"'" + word.m_strWord + u"' is incorrect";
    GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::MessageString);
    return text;
}

// --- Tooltips

void CZynEditCtrl::EnableToolTips(BOOL enable)
{
    m_bToolTips = enable;
    // The switch is stored even when there is no tooltip yet; OnUpdateToolTips applies it once one
    // has been made.
    if (!m_pToolTip || !m_pToolTip->GetSafeHwnd())
        return;
    if (!enable)
        HideToolTip();
    m_pToolTip->Activate(enable);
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
    if (!m_bToolTips)
        return;
    // The tool is the whole window, and is asked once: over another word, or none, it has to be asked again.
    CString text;
    if (m_rectText.PtInRect(point))
        GetToolTipText(point, text);
    if (text == m_strToolTipAtMouse)
        return;
    m_strToolTipAtMouse = text;
    m_strLastToolTip.Empty();
    if (m_pToolTip && m_pToolTip->GetSafeHwnd())
        m_pToolTip->Pop();
}

// The result doesn't tell success: TRUE means text that may need the full width, from a link or a
// collapsed block. The first match wins, in the order of error word, link, collapsed block and
// plain word, and the text can be left empty.
BOOL CZynEditCtrl::GetToolTipText(CPoint point, CString& text)
{
    const int errorWord = m_bErrorWords ? HitTestErrorWord(point) : -1;
    if (errorWord != -1) {
        text = GetErrorWordToolTip(m_errorWords[size_t(errorWord)]);
        return FALSE;
    }
    if ((m_bHyperlinks && GetHyperlinkToolTip(text)) || (m_bOutlining && GetCollapsedBlockToolTip(text)))
        return TRUE;
    text = GetWordAtPoint(point);
    return FALSE;
}

BOOL CZynEditCtrl::OnToolTipNeedText(UINT, NMHDR* nmhdr, LRESULT* result)
{
    *result = 0;
    // Requests from other tooltips are left to other handlers.
    if (!m_bToolTips || !m_pToolTip || nmhdr->hwndFrom != m_pToolTip->GetSafeHwnd())
        return FALSE;
    auto* text = reinterpret_cast<NMTTDISPINFOW*>(nmhdr);
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    CString shownText;
    const BOOL wide = m_rectText.PtInRect(point) && GetToolTipText(point, shownText);
    if (shownText.IsEmpty() || !OnGetToolTip(shownText) || (m_bToolTipHidden && shownText == m_strLastToolTip)) {
        // An empty text is the answer that keeps the tooltip from appearing.
        text->szText[0] = 0;
        text->lpszText = text->szText;
        return TRUE;
    }
    // Text from links and collapsed blocks keeps its own line breaks, so the limit is set far
    // beyond any screen. Other text wraps at m_nToolTipWidth.
    m_pToolTip->SetMaxTipWidth(wide ? 32767 : m_nToolTipWidth);
    m_strLastToolTip = shownText;
    // The control reads through this pointer after the handler has returned, so it must point into
    // a member and not into the local string.
    text->lpszText = const_cast<LPTSTR>(m_strLastToolTip.GetString());
    return TRUE;
}

BOOL CZynEditCtrl::GetCollapsedBlockToolTip(CString& text, BOOL trim)
{
    text.Empty();
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    const CZynOutlineNode* node = HitTestOutlineNode(point);
    if (!node)
        return FALSE;
    // m_nEnd is the last character of the block, not the one after it: from 10 to 29 there are 20
    // characters.
    const int length = node->m_nEnd + 1 - node->m_nStart;
    text = GetRange(node->m_nStart, node->m_nStart + std::min(length, m_nCollapsedToolTipLength));
    if (length > m_nCollapsedToolTipLength)
        text += u"...";
    if (trim)
        TrimLeadingBlankLines(text);
    text.Replace(u"\t", CString(u' ', m_nTabSize));
    return TRUE;
}

// Drops blank lines at the start but keeps the indentation of the first line with text: from "\r\n
// \r\n    int" stays "    int". Without a line break ReverseFind gives -1, and the text is left
// whole.
void CZynEditCtrl::TrimLeadingBlankLines(CString& text)
{
    const CString blanks = text.SpanIncluding(u" \t\r\n");
    text = text.Mid(blanks.ReverseFind(u'\n') + 1);
}

LRESULT CZynEditCtrl::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    if (!(wParam & CZynTooltipFactory::Editors))
        return 0;
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Editors);
    if (!m_pToolTip || !m_pToolTip->GetSafeHwnd())
        return 0;
    CRect clientRect;
    GetClientRect(&clientRect);
    // One tool with id 1 covers the client area and asks for its text by callback, which
    // OnToolTipNeedText answers. OnSize finds the tool by the same id to fit its rectangle.
    m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, &clientRect, 1);
    m_pToolTip->Activate(m_bToolTips);
    return 0;
}

// --- The border

void CZynEditCtrl::OnStyleChanging(int styleType, LPSTYLESTRUCT styleStruct)
{
    // The message brings only one of the two styles, so the other is read from the window.
    const DWORD style = styleType == GWL_STYLE ? styleStruct->styleNew : GetStyle();
    const DWORD exStyle = styleType == GWL_EXSTYLE ? styleStruct->styleNew : GetExStyle();
    const BOOL border = (style & WS_BORDER) || (exStyle & WS_EX_CLIENTEDGE);
    if (!m_bBorder != !border) {
        m_bBorder = border;
        // The border lies outside the client area, so the frame has to be redrawn explicitly.
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME);
    }
}

void CZynEditCtrl::OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp)
{
    CWnd::OnNcCalcSize(calcValidRects, lpncsp);
    // With either border style the base class has already made room. Only a border that is drawn
    // without such a style needs its pixel on each side here.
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
    // A window DC has its origin at the corner of the window, while GetWindowRect gives screen
    // coordinates.
    rect.OffsetRect(-rect.left, -rect.top);
    DrawBorder(&dc, rect);
}

void CZynEditCtrl::DrawBorder(CDC* dc, CRect rect)
{
    Theme().DrawControlBorder(dc, rect, this, FALSE);
}

// --- Messages

BOOL CZynEditCtrl::PreTranslateMessage(MSG* msg)
{
    // Showing a menu below can destroy the window. The handle is kept to notice this before
    // members are used again.
    const HWND window = m_hWnd;
    switch (msg->message) {
    case WM_CONTEXTMENU:
        // The coordinates are signed: screens left of or above the main one have negative values,
        // and (-1, -1) stands for the keyboard.
        if (msg->hwnd == m_hWnd && ShowContextMenu(CPoint(short(LOWORD(msg->lParam)), short(HIWORD(msg->lParam)))))
            return TRUE;
        break;
    case WM_RBUTTONUP:
        if (msg->hwnd == m_hWnd) {
            CPoint point(short(LOWORD(msg->lParam)), short(HIWORD(msg->lParam)));
            ClientToScreen(&point);
            // Taking this message away also keeps Windows from making a WM_CONTEXTMENU out of it,
            // which would open a second menu.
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
            m_pToolTip->RelayEvent(msg);
        break;
    }
    if (!::IsWindow(window))
        return TRUE;
    // Open IntelliSense and menus have the first right to keys, so editing keys are handled only
    // when neither wants them.
    if (msg->message == WM_KEYDOWN && msg->hwnd == m_hWnd && !IsIntelliSenseOpen() && !AreKeysForMenu(m_hWnd)) {
        if (m_bStandardEditKeys && IsWindowEnabled() && ::GetFocus() == m_hWnd &&
            CZynCommonTools::ProcessEditKey(this, UINT(msg->wParam), !m_bReadOnly))
            return TRUE;
        // Sent straight to the window, as a dialog would otherwise take Return for its default
        // button. With DLGC_WANTALLKEYS the dialog leaves it alone anyway.
        if (msg->wParam == VK_RETURN && !(m_nDialogCode & DLGC_WANTALLKEYS)) {
            SendMessage(WM_KEYDOWN, msg->wParam, msg->lParam);
            return TRUE;
        }
    }
    return CWnd::PreTranslateMessage(msg);
}

// Keys ask for the menu by a message that is sent, and so never comes through PreTranslateMessage.
void CZynEditCtrl::OnContextMenu(CWnd* window, CPoint point)
{
    if (window != this || !ShowContextMenu(point))
        Default();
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
    // The list of an open IntelliSense window is told first and the window repainted after it, so
    // that it is drawn in the new look.
    if (m_pIntelliSenseWnd) {
        m_pIntelliSenseWnd->GetList()->SendMessage(ZYLM_CHANGEVISUALMANAGER);
        m_pIntelliSenseWnd->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
    }
    // Another theme may have another style for the current line, and with it another left offset.
    // Both branches end in RefreshLayout.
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
    CloseIntelliSense();
    if (LOGFONT lf{}; m_bOwnFont && ::GetObjectW(m_hFont, sizeof lf, &lf)) {
        // The new height comes from the one stored for scale 1, not from the old font, so rounding
        // errors don't add up over several changes. 13.33 gives 20 at a scale of 1.5 and 27 at 2.
        lf.lfHeight = -LONG(std::lround(m_dblFontHeight * CZynCommonTools::GetDpiMetrics(this)->m_dScale));
        ::DeleteObject(std::exchange(m_hFont, ::CreateFontIndirectW(&lf)));
    }
    // Link and scaled fonts are copied from the new text font, then measured, and only then is the
    // layout done, by SetCurrentLineHighlight.
    CreateLinkFont();
    CreateScaledFonts();
    RecalcFontMetrics();
    SetCurrentLineHighlight(m_bHighlightCurrentLine, m_nCurrentLineStyle, m_bCurrentLineBar); // its bar is scaled
    return 0;
}

// Fills the background of the bar in the colour of the editor. TRUE tells the sender that this is
// done, FALSE that there was nothing to draw with.
LRESULT CZynEditCtrl::OnEraseCompactScrollBar(WPARAM, LPARAM lParam)
{
    const auto* info = reinterpret_cast<const CZynScrollBarDrawInfo*>(lParam);
    if (!info)
        return FALSE;
    info->pDC->FillSolidRect(info->rect, GetDefaultBackColor());
    return TRUE;
}
