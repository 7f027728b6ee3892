/*
 * Creates the code editor's window and handles what concerns it as a whole: setting and reading
 * the text, notices to the host, fonts and their measures. Create and the subclassing of a
 * dialog's control both lead to CreateParts, which makes the child windows and calls Initialize. A
 * new text passes through BeginNewText, AppendNewText and FinishNewText in this order; it is kept
 * with line feeds only, and m_softBreaks lists those that merely break long lines. BeginEdit and
 * FinishEdit enclose a change and may nest, and the host is told when the outermost pair closes.
 */
#include "editor/ZynEditCtrl.h"

#include <algorithm>
#include <cmath>

#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynWindowGuard.h"
#include "editor/ZynOutlineParser.h"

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
ON_WM_ENABLE()
ON_WM_KILLFOCUS()
ON_WM_SETCURSOR()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_RBUTTONDOWN()
ON_WM_CONTEXTMENU()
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
ON_MESSAGE(EM_GETSEL, &CZynEditCtrl::OnGetSelMessage)
ON_MESSAGE(EM_SETSEL, &CZynEditCtrl::OnSetSelMessage)
ON_MESSAGE(EM_REPLACESEL, &CZynEditCtrl::OnReplaceSelMessage)
ON_MESSAGE(EM_POSFROMCHAR, &CZynEditCtrl::OnPosFromCharMessage)
ON_MESSAGE(EM_CHARFROMPOS, &CZynEditCtrl::OnCharFromPosMessage)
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
ON_REGISTERED_MESSAGE(ZYLM_ONGETGESTURECONFIG, &CZynEditCtrl::OnGetGestureConfig)
END_MESSAGE_MAP()

CZynEditCtrl::CZynEditCtrl()
{
    RegisterWindowClass(); // dialogs make their controls before any of these functions is called
    m_strWordDelimiters = u" \t\n,./?<>;:\"'{[}]~`%^&*()-+=!";
    for (LPCTSTR prefix : {u"http://", u"https://", u"ftp://", u"mailto:"})
        m_urlPrefixes.AddTail(prefix);
}

CZynEditCtrl::~CZynEditCtrl()
{
    // The window has to go while this is still a whole CZynEditCtrl: in the base class's
    // destructor, OnDestroy of this class would no longer be reached.
    DestroyWindow();
    DeleteOutlineData();
    DeleteFonts();
    while (!m_markers.IsEmpty())
        delete m_markers.RemoveHead();
}

BOOL CZynEditCtrl::RegisterWindowClass()
{
    WNDCLASS wndClass{};
    // The class is registered once for the module, so a later editor finds it here.
    if (::GetClassInfoW(AfxGetInstanceHandle(), className, &wndClass))
        return TRUE;
    wndClass = {};
    // Without CS_DBLCLKS, Windows would send no double clicks to OnLButtonDblClk.
    wndClass.style = CS_DBLCLKS;
    wndClass.lpfnWndProc = &::DefWindowProcW;
    wndClass.hInstance = AfxGetInstanceHandle();
    wndClass.hCursor = ::LoadCursorW(nullptr, IDC_ARROW);
    wndClass.lpszClassName = className;
    return AfxRegisterClass(&wndClass);
}

BOOL CZynEditCtrl::Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
{
    return CWnd::Create(className, nullptr, style, rect, parentWnd, id);
}

BOOL CZynEditCtrl::PreCreateWindow(CREATESTRUCT& cs)
{
    // Only a window made through Create passes here. The flag tells PreSubclassWindow, which runs
    // before WM_CREATE, to leave CreateParts to OnCreate.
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
    if (m_bCreating)
        return;
    // A dialog's control has had its WM_CREATE, and perhaps a text in the template.
    CString text;
    // The template's text is held by the default window procedure; the editor's own handlers would
    // answer from m_text, which doesn't have it yet.
    const int length = int(::DefWindowProcW(m_hWnd, WM_GETTEXTLENGTH, 0, 0));
    ::DefWindowProcW(m_hWnd, WM_GETTEXT, WPARAM(length) + 1, LPARAM(text.GetBuffer(length)));
    text.ReleaseBuffer();
    if (CreateParts() && !text.IsEmpty())
        SetWindowText(text);
}

int CZynEditCtrl::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CWnd::OnCreate(createStruct) == -1)
        return -1;
    ModifyStyleEx(WS_EX_LAYOUTRTL, 0); // code runs from left to right everywhere
    m_bCreating = FALSE;
    return CreateParts() ? 0 : -1;
}

BOOL CZynEditCtrl::CreateParts()
{
    m_dropTarget.Register(this, this);
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Editors);
    if (m_pToolTip && m_pToolTip->GetSafeHwnd()) {
        CRect clientRect;
        GetClientRect(&clientRect);
        // With LPSTR_TEXTCALLBACKW the tooltip holds no text but asks for it each time through
        // TTN_NEEDTEXTW, which OnToolTipNeedText answers.
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, &clientRect, 1);
        if (m_nToolTipWidth != -1)
            m_pToolTip->SetMaxTipWidth(m_nToolTipWidth);
        m_pToolTip->Activate(m_bToolTips);
    }
    const CRect emptyRect(0, 0, 0, 0);
    if (!m_wndVertBar.Create(WS_CHILD | WS_VISIBLE | SBS_VERT, emptyRect, this, 2) ||
        !m_wndHorzBar.Create(WS_CHILD | WS_VISIBLE | SBS_HORZ, emptyRect, this, 3))
        return FALSE;
    // The scroll bars must exist by now, as Initialize runs the first layout. The result of
    // SetCaret below decides whether the window's creation succeeds.
    Initialize();
    return SetCaret(m_nCaret, FALSE, TRUE, TRUE);
}

BOOL CZynEditCtrl::Initialize()
{
    m_ptCaret = CPoint(GetLeftMarginsWidth(), 0);
    CWnd* parent = GetParent();
    if (parent && (parent->IsKindOf(RUNTIME_CLASS(CDialog)) || parent->IsKindOf(RUNTIME_CLASS(CFormView)))) {
        // The font still belongs to the dialog; m_bOwnFont isn't set here, so that OnSetFont won't
        // delete it.
        if (!m_hFont)
            m_hFont = HFONT(parent->SendMessage(WM_GETFONT));
        // Unlike the default DLGC_WANTALLKEYS, this leaves Enter and Escape to the dialog, while
        // Tab and the arrows stay with the editor.
        m_nDialogCode = DLGC_WANTARROWS | DLGC_WANTTAB | DLGC_WANTCHARS;
    }
    CreateLinkFont();
    CreateScaledFonts();
    InitializeOutlining();
    ModifyStyle(0, WS_CLIPCHILDREN);
    if (GetStyle() & (WS_HSCROLL | WS_VSCROLL)) // asked for as of an edit field, and yet it has its own ones
        ModifyStyle(WS_HSCROLL | WS_VSCROLL, 0, SWP_FRAMECHANGED);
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

void CZynEditCtrl::NormalizeText(std::u16string_view text, std::u16string& normal, std::vector<int>* breaks) const
{
    normal.clear();
    normal.reserve(text.size() + text.size() / 64);
    // Without a list there is no limit, and the loop that breaks lines never runs.
    const size_t longest = breaks ? size_t(m_nMaxLineLength) : text.npos;
    for (size_t n = 0; n < text.size();) {
        const size_t end = std::min(text.find_first_of(u"\r\n", n), text.size());
        std::u16string spaces;
        std::u16string_view line = text.substr(n, end - n);
        // line becomes a view of spaces, which therefore has to live until the end of this turn.
        if (!m_bKeepTabs && line.find(u'\t') != line.npos) {
            for (char16_t ch : line)
                ch == u'\t' ? spaces.append(size_t(m_nTabSize), u' ') : spaces.append(1, ch);
            line = spaces;
        }
        while (line.size() > longest) {
            // Not between the two halves of one character.
            size_t length = longest;
            // line[length] would begin the next row. If it is a second half at a limit of 2048,
            // the row ends after 2047 units and both halves move on. A length of 1 isn't reduced,
            // or the loop would make no progress.
            if ((line[length] & 0xFC00) == 0xDC00 && length > 1)
                --length;
            normal.append(line.substr(0, length));
            // Noted before the line feed is added, so that the entry is the line feed's own offset
            // in normal.
            breaks->push_back(int(normal.size()));
            normal += u'\n';
            line.remove_prefix(length);
        }
        normal.append(line);
        if (end == text.size())
            break;
        normal += u'\n';
        // A carriage return with its line feed counts as one line end, and either of them alone
        // does too: "a\r\nb\rc" becomes "a\nb\nc".
        n = end + (text[end] == u'\r' && end + 1 < text.size() && text[end + 1] == u'\n' ? 2 : 1);
    }
}

void CZynEditCtrl::BeginNewText(int length)
{
    m_bSettingText = TRUE;
    m_bEdited = TRUE;
    // An outline update that is still due would refer to offsets of the old text, so it is
    // dropped.
    m_bBlocksEdited = FALSE;
    CloseIntelliSense();
    if (!m_text.IsEmpty())
        OnDeleteTextRange(0, m_text.GetLength());
    m_text.Empty();
    m_text.Reserve(length);
    m_softBreaks.clear();
    m_bMixedLineEnds = FALSE;
    // An empty range: what was known about blocks in the old text doesn't hold for the new one.
    m_rangePlain = {0, 0};
    if (m_pOutlineParser)
        m_pOutlineParser->OnTextChanged();
}

// In pieces that stay in the processor's cache from one step to the next.
void CZynEditCtrl::AppendNewText(std::u16string_view text)
{
    constexpr size_t pieceLength = 0x10000;
    std::u16string normal;
    std::vector<int> breaks;
    while (!text.empty()) {
        // Cuts only behind a line feed, so no line and no pair of carriage return and line feed is
        // split. If no line feed follows the first 0x10000 units, all the rest is one piece.
        const size_t end = text.size() <= pieceLength ? text.npos : text.find(u'\n', pieceLength);
        const size_t count = end == text.npos ? text.size() : end + 1;
        breaks.clear();
        NormalizeText(text.substr(0, count), normal, &breaks);
        // Breaks are counted from the start of this piece, so the length before the insertion is
        // added: with 100 units already there, a break at 2048 is stored as 2148. After Insert the
        // sum would be wrong.
        for (int wrap : breaks)
            m_softBreaks.push_back(m_text.GetLength() + wrap);
        m_text.Insert(m_text.GetLength(), normal);
        text.remove_prefix(count);
    }
}

void CZynEditCtrl::FinishNewText()
{
    // Caret, selection and scroll position still refer to the old text and are reset before
    // OnInsertTextRange announces the new one.
    m_nCaret = m_nPreferredX = 0;
    m_nSelStart = m_nSelEnd = m_nMouseAnchor = -1;
    m_bColumnSelection = FALSE;
    m_ptColumnStart = m_ptColumnEnd = CPoint(-1, -1);
    m_nFirstVisibleLine = m_nFirstVisibleOffset = m_nHorzScroll = 0;
    m_bLongestLineDirty = TRUE;
    m_lineStatuses.RemoveAll();
    OnCollapsedRangesChanged();
    if (!m_text.IsEmpty())
        OnInsertTextRange(0, m_text.GetLength());
    // The records hold offsets into the text that is gone; applying them to the new one would
    // damage it.
    EmptyUndoList();
    m_bSettingText = FALSE;
    if (!m_hWnd)
        return;
    if (!m_text.IsEmpty())
        ReadOutlineOn();
    RecalcMarginWidth();
    RecalcLayout();
    SetCaret(0, FALSE, TRUE, TRUE);
    Invalidate(FALSE);
}

// BeginNewText sets m_bEdited, which FinishEdit turns into the notice to the host, so callers
// enclose this in BeginEdit and FinishEdit as OnSetText does.
void CZynEditCtrl::ReplaceWholeText(std::u16string_view text)
{
    BeginNewText(int(text.size()));
    AppendNewText(text);
    FinishNewText();
}

LRESULT CZynEditCtrl::OnSetText(WPARAM, LPARAM lParam)
{
    const auto text = reinterpret_cast<LPCTSTR>(lParam);
    BeginEdit(CZynLastEdit::Other);
    ReplaceWholeText(text ? std::u16string_view(text) : std::u16string_view());
    // Comes after the undo list was emptied, so that the save point is the new position, and
    // before FinishEdit, so that the host hears of the final state.
    SetModified(FALSE);
    FinishEdit();
    return TRUE;
}

LRESULT CZynEditCtrl::OnGetText(WPARAM wParam, LPARAM lParam)
{
    const auto text = reinterpret_cast<LPTSTR>(lParam);
    if (wParam == 0 || !text)
        return 0;
    const CString lines = m_softBreaks.empty() ? CString() : GetFileText(0, m_text.GetLength());
    // wParam includes the terminating null: with room for 10 and a text of 20, 9 characters are
    // copied and 9 is returned.
    const int count = int(std::min<WPARAM>(wParam - 1, WPARAM(OnGetTextLength(0, 0))));
    if (m_softBreaks.empty())
        m_text.Copy(0, count, text);
    else
        std::copy_n(LPCTSTR(lines), count, text);
    text[count] = 0;
    return count;
}

LRESULT CZynEditCtrl::OnGetTextLength(WPARAM, LPARAM)
{
    // Each soft break is one line feed in m_text that the outside doesn't see: 5000 units with 2
    // soft breaks are reported as 4998.
    return m_text.GetLength() - int(m_softBreaks.size());
}

// --- Notifications

void CZynEditCtrl::SetModified(BOOL modified)
{
    m_bUndone = FALSE;
    // Undo and Redo find the saved text again, unless nothing leads there.
    if (!modified)
        m_nSavePoint = m_nUndoPos;
    else if (m_nSavePoint == m_nUndoPos)
        m_nSavePoint = -1;
    // Compares truth values, since a BOOL may be TRUE with a value other than 1.
    if (!m_bModified == !modified)
        return;
    m_bModified = modified;
    // Inside an edit, the outermost FinishEdit tells it.
    if (m_nEditDepth == 0)
        TellModified();
}

// Never in the middle of a change: who hears of it may take the change back, or make others.
void CZynEditCtrl::TellModified()
{
    // What was told is updated before the message goes out, so a handler that leads back here
    // causes no second one. A state that changed and changed back within one edit isn't reported.
    if (!std::exchange(m_bToldModified, m_bModified) == !m_bModified)
        return;
    if (CWnd* parent = m_hWnd ? GetParent() : nullptr)
        parent->SendMessage(ZYLM_ON_MODIFIEDCHANGE, WPARAM(m_bModified), reinterpret_cast<LPARAM>(this));
}

// The message carries only the control's ID and the editor; the arguments are there for overrides.
void CZynEditCtrl::NotifyEditChange(int, LPCTSTR, BOOL)
{
    if (CWnd* parent = m_hWnd ? GetParent() : nullptr)
        parent->SendMessage(ZYLM_ON_EDITCHANGE, WPARAM(GetDlgCtrlID()), reinterpret_cast<LPARAM>(this));
}

void CZynEditCtrl::BeginEdit(int type, const CString& text, int offset)
{
    // The depth is raised even while replaying, so that each FinishEdit finds its counterpart.
    // Only the outermost call describes the edit, with caret and selection as they were before the
    // change.
    if (m_nEditDepth++ > 0 || m_bReplaying)
        return;
    m_lastEdit = CZynLastEdit();
    m_lastEdit.m_nType = type;
    m_lastEdit.m_strText = text;
    m_lastEdit.m_nOffset = offset == -1 ? m_nCaret : offset;
    const CZynEditRange range = GetSelRange();
    m_lastEdit.m_nSelStart = range.m_nStart;
    m_lastEdit.m_nSelEnd = range.m_nEnd;
}

void CZynEditCtrl::FinishEdit()
{
    if (--m_nEditDepth > 0)
        return;
    // The last record is the one in effect only if nothing is left to redo; otherwise it belongs
    // to an undone step and stays as it is.
    if (m_nUndoPos > 0 && m_nUndoPos == int(m_undo.size()))
        m_undo.back()->m_bGroup = FALSE; // what comes next is a step of its own
    TrimUndoList();
    m_nActionCode = 0;
    if (std::exchange(m_bBlocksEdited, FALSE)) {
        // At least two characters: a single one would be asked whether it matters, and may be gone.
        const int start = std::max(0, m_rangeEdited.m_nStart - 1);
        const BOOL isCaretSeen = m_rectText.PtInRect(m_ptCaret);
        // One character is added on either side, within the text: an edited range [10, 12) is
        // examined from 9 to 13, and one that starts at 0 keeps its start.
        UpdateAutoOutlining(start, std::min(m_text.GetLength(), m_rangeEdited.m_nEnd + 1) - start);
        if (isCaretSeen) // blocks above it may have opened
            SetCaret(m_nCaret, TRUE, TRUE, FALSE);
    }
    // The host may destroy the editor while it handles the notice. No member may be touched after
    // that, hence the return.
    const CZynWindowGuard window(this);
    // m_bEdited is cleared in any case, but a replayed change isn't announced. m_lastEdit is valid
    // only during the notice and is emptied behind it.
    if (std::exchange(m_bEdited, FALSE) && !m_bReplaying) {
        m_lastEdit.m_bRecorded = TRUE;
        NotifyEditChange(m_nCaret);
        if (window.IsGone())
            return;
        m_lastEdit = CZynLastEdit();
    }
    TellModified();
}

// --- Fonts and their measures

LRESULT CZynEditCtrl::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    // Only a font that the editor made is deleted. The new one stays the sender's, as is usual
    // with WM_SETFONT.
    if (m_bOwnFont && m_hFont)
        ::DeleteObject(m_hFont);
    m_bOwnFont = FALSE;
    m_hFont = HFONT(wParam);
    // The fonts derived from m_hFont come first, because RecalcFontMetrics measures with the
    // selected font.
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

void CZynEditCtrl::RecalcFontMetrics(CDC* dc)
{
    if (!m_hWnd)
        return;
    if (m_bColumnSelection)
        RemoveSelection(); // it lies at points, where other letters will stand
    CClientDC clientDC(this);
    if (!dc)
        dc = &clientDC;
    CFont* oldFont = SelectFont(dc);
    TEXTMETRIC tm{};
    dc->GetTextMetrics(&tm);
    m_nLineSpacing = 1;
    if (m_pSymbolImages && m_pSymbolImages->GetImageCount() > 0) {
        IMAGEINFO info{};
        // Makes the line as high as the image if that is taller: with text of 16 and an image of
        // 20, the spacing is 1 + 3 and the line height 20.
        if (m_pSymbolImages->GetImageInfo(0, &info))
            m_nLineSpacing += std::max(0, int(info.rcImage.bottom - info.rcImage.top - tm.tmHeight - 1));
    }
    m_nLineHeight = m_nLineSpacing + tm.tmHeight;
    m_nMaxCharWidth = std::max(1, int(tm.tmMaxCharWidth));
    m_nAvgCharWidth = std::max(1, int(tm.tmAveCharWidth));
    m_nWidthOfW = std::max(1, int(dc->GetTextExtent(u"W", 1).cx));
    // The widest character of a proportional font is an oddity; steps of its width would be leaps.
    m_nMaxCharWidth = std::min(m_nMaxCharWidth, std::max(m_nWidthOfW, m_nAvgCharWidth * 2));
    CalcTabWidth(dc);
    dc->SelectObject(oldFont);
    // These widths were measured with the old font; they are measured again when asked for.
    m_asciiWidths = {};
    m_charWidths.clear();

    if (HasEditFocus() && IsCaretAllowed())
        CreateEditCaret();
    RecalcMarginWidth();
    RecalcLayout();
    // Comes last, since the caret's point depends on the margins and the layout.
    PlaceCaret();
}

void CZynEditCtrl::CalcTabWidth(CDC* dc)
{
    const CString spaces(u' ', m_nTabSize);
    const CString slashes(u'/', m_nTabSize);
    // The wider of the two samples counts: 12 for the spaces and 16 for the slashes give 16. The
    // result is at least 1.
    m_nTabWidth = std::max({1, int(dc->GetTextExtent(spaces).cx), int(dc->GetTextExtent(slashes).cx)});
}

int CZynEditCtrl::GetCharWidth(char32_t ch) const
{
    // A reference into the cache, where 0 means not measured. A measured width is at least 1, so
    // it isn't measured twice; without a window, 0 is returned and measuring is left for later.
    int& width = ch < 128 ? m_asciiWidths[ch] : m_charWidths[ch];
    if (width == 0 && m_hWnd) {
        CClientDC dc(const_cast<CZynEditCtrl*>(this));
        CFont* oldFont = SelectFont(&dc);
        // Characters from 0x10000 on take two UTF-16 units. 0xD7C0 is 0xD800 less 0x40, which is
        // 0x10000 >> 10: 0x1F600 gives 0xD83D and 0xDE00.
        const char16_t units[] = {char16_t(ch < 0x10000 ? ch : 0xD7C0 + (ch >> 10)), char16_t(0xDC00 + (ch & 0x3FF))};
        width = std::max(1, int(dc.GetTextExtent(units, ch < 0x10000 ? 1 : 2).cx));
        dc.SelectObject(oldFont);
    }
    return width;
}

void CZynEditCtrl::SetScale(double scale, BOOL notify)
{
    // Both limits are 1.0 by default, so the scale can't change until the host widens them.
    scale = std::clamp(scale, m_dblMinScale, m_dblMaxScale);
    if (scale == m_dblScale)
        return;
    const double oldScale = std::exchange(m_dblScale, scale);
    OnScaleChanged(oldScale);
    if (!notify || !m_hWnd)
        return;
    CWnd* owner = GetOwner();
    if (!owner)
        owner = GetParent();
    if (owner)
        owner->SendMessage(ZYLM_ON_EDITSCALECHANGED, WPARAM(GetDlgCtrlID()), reinterpret_cast<LPARAM>(this));
}

int CZynEditCtrl::ScaleValue(int value, BOOL dpi) const
{
    double scaledValue = value * m_dblScale;
    if (dpi && m_hWnd)
        scaledValue *= CZynCommonTools::GetDpiMetrics(this)->m_dScale;
    // Rounds to the nearest whole number: 10 at a scale of 1.25 and a DPI factor of 1.5 is 18.75
    // and becomes 19.
    return int(std::floor(scaledValue + 0.5));
}

void CZynEditCtrl::SetKeepSyntaxColorsInSelection(BOOL keep, BOOL redraw)
{
    m_bKeepSyntaxColorsInSelection = keep;
    if (redraw && m_hWnd)
        Invalidate(FALSE);
}

void CZynEditCtrl::SetReadOnly(BOOL readOnly, BOOL caret)
{
    m_bReadOnly = readOnly;
    m_bReadOnlyCaret = caret;
    if (!m_hWnd || !HasEditFocus())
        return;
    // The caret exists only with the focus, so without it nothing has to be done here. Now it has
    // to appear or go at once.
    if (IsCaretAllowed())
        CreateEditCaret();
    else
        ::DestroyCaret();
}

BOOL CZynEditCtrl::HasEditFocus() const
{
    return m_hWnd && (::GetFocus() == m_hWnd || IsIntelliSenseOpen());
}

CScrollBar* CZynEditCtrl::GetScrollBarCtrl(int bar) const
{
    const CZynScrollBar& wndBar = bar == SB_VERT ? m_wndVertBar : m_wndHorzBar;
    return wndBar.GetSafeHwnd() ? const_cast<CZynScrollBar*>(&wndBar) : nullptr;
}
