// Text on its way out and in: clipboard, dropped data, rich text.

#include <algorithm>

#include "core/ZynClipboard.h"
#include "editor/ZynEditCtrl.h"

// --- Clipboard

// Text under this format was selected as a rectangle.
UINT CZynEditCtrl::GetColumnTextFormat()
{
    // The format is registered once and the number kept. Windows gives every program that
    // registers the same name the same number, so a rectangle copied in one process is known as
    // one in another.
    static const UINT format = ::RegisterClipboardFormatW(u"ZYN_TEXT");
    return format;
}

// Without a selection there may still be something to copy: Copy() then takes the current line or
// the whole text, whichever flag is set.
BOOL CZynEditCtrl::CanCopy() const
{
    return m_bCopyWholeText || m_bCopyCurrentLine || HasSelection();
}

BOOL CZynEditCtrl::CanCut() const
{
    return !m_bReadOnly && HasSelection();
}

// Asking for a format needs no open clipboard, so this is cheap enough for updating a menu. The
// answer can be outdated a moment later, which is why Paste() looks again.
BOOL CZynEditCtrl::CanPaste() const
{
    return !m_bReadOnly &&
           (::IsClipboardFormatAvailable(CF_UNICODETEXT) || ::IsClipboardFormatAvailable(GetColumnTextFormat()));
}

BOOL CZynEditCtrl::Copy()
{
    if (!CanCopy()) {
        OnOperationFailed(ZynEditNothingToCopy);
        return FALSE;
    }
    CString text;
    // The selection goes before the current line, and the line before the whole text. With both
    // flags set and nothing selected, one line is copied.
    if (HasSelection()) {
        GetSelectedText(text);
    } else if (m_bCopyCurrentLine) {
        GetCurrLineText(text);
        text += u'\n';
    } else {
        text = GetFileText(0, m_text.GetLength());
    }
    return CopyTextToClipboard(text, text.GetLength());
}

// A length of -1 means that the text ends with a zero. The same text goes out in up to three
// formats, the more telling ones first, because Windows lists formats in the order they were put
// in. The first one that is refused ends the copying with FALSE.
BOOL CZynEditCtrl::CopyTextToClipboard(LPCTSTR text, int length)
{
    if (!text)
        return FALSE;
    std::u16string shownText(text, length == -1 ? std::char_traits<char16_t>::length(text) : size_t(length));
    CString rtf;
    // The rich text is made from the selection, not from the text passed in, so it needs one. A
    // rectangle gets none, since WriteSelectionRTF() walks straight from the first offset to the
    // last. Longer texts go out plain.
    if (m_bCopyRTF && HasSelection() && !m_bColumnSelection && shownText.size() <= 120000)
        GetSelectionAsRTF(rtf);
    if (m_bConvertLineFeeds)
        shownText = WithLineEnds(shownText, u"\r\n");
    // In bytes, with the terminating zero: "ab" takes (2 + 1) * 2 = 6.
    const size_t size = (shownText.size() + 1) * sizeof(char16_t);
    CZynClipboard clipboard(m_hWnd);
    if (m_bColumnSelection && !clipboard.Put(GetColumnTextFormat(), shownText.c_str(), size))
        return FALSE;
    if (!rtf.IsEmpty()) {
        // RTF is read as bytes. Narrowing loses nothing here, because EscapeRTF() has turned every
        // unit from 128 on into an ASCII command.
        const LPCTSTR rtfText = rtf;
        const std::string bytes(rtfText, rtfText + rtf.GetLength()); // ASCII by now
        if (!clipboard.Put(::RegisterClipboardFormatW(u"Rich Text Format"), bytes.c_str(), bytes.size() + 1))
            return FALSE;
    }
    return clipboard.Put(CF_UNICODETEXT, shownText.c_str(), size);
}

BOOL CZynEditCtrl::Cut()
{
    // The refusal comes before BeginEdit(), so that each BeginEdit() here meets its FinishEdit(),
    // whatever the deletion returns.
    if (!CanCut()) {
        OnOperationFailed(ZynEditNothingToCopy);
        return FALSE;
    }
    BeginEdit(CZynLastEdit::Delete);
    SetLastActionCode(ZynEditCut);
    const BOOL cut = DeleteSelectedText(TRUE, TRUE);
    FinishEdit();
    return cut;
}

BOOL CZynEditCtrl::Clear()
{
    if (!CanCut()) {
        OnOperationFailed(ZynEditNothingToCopy);
        return FALSE;
    }
    BeginEdit(CZynLastEdit::Delete);
    SetLastActionCode(ZynEditDelete);
    const BOOL deleted = DeleteSelectedText();
    FinishEdit();
    return deleted;
}

// Replacing the selection and inserting the text lie between one BeginEdit() and one FinishEdit().
BOOL CZynEditCtrl::Paste(int offset)
{
    if (m_bReadOnly) {
        OnOperationFailed(ZynEditPasteReadOnly);
        return FALSE;
    }
    COleDataObject data;
    // Looked at before anything is changed: a clipboard without text must not cost the user the
    // selection.
    if (!data.AttachClipboard() ||
        (!data.IsDataAvailable(CF_UNICODETEXT) && !data.IsDataAvailable(CLIPFORMAT(GetColumnTextFormat())))) {
        OnOperationFailed(ZynEditPasteNoText);
        return FALSE;
    }
    BeginEdit(CZynLastEdit::Paste);
    SetLastActionCode(ZynEditPaste);
    if (HasSelection() || m_bColumnSelection)
        DeleteSelectedText();
    // A selection that is still there was not removed, and then nothing is inserted either.
    const BOOL pasted = !HasSelection() && PasteFromDataObject(&data, offset, TRUE, FALSE, TRUE, FALSE);
    FinishEdit();
    return pasted;
}

// The rectangle is preferred to plain text, because CopyTextToClipboard() puts both there and only
// the first tells the shape. The last parameter is not used. GetGlobalData() hands over the
// memory, so it is freed here.
BOOL CZynEditCtrl::PasteFromDataObject(COleDataObject* data, int offset, BOOL redraw, BOOL clearUndo, BOOL group, BOOL)
{
    const auto columns = CLIPFORMAT(GetColumnTextFormat());
    const bool hasColumns = data->IsDataAvailable(columns);
    const HGLOBAL text = data->GetGlobalData(hasColumns ? columns : CLIPFORMAT(CF_UNICODETEXT));
    if (!text)
        return FALSE;
    // It comes from anywhere: the terminating zero may be missing.
    const auto* chars = static_cast<const char16_t*>(::GlobalLock(text));
    // GlobalSize() counts bytes, hence the division. If the lock fails the view is empty, and the
    // paste ends with FALSE below.
    const std::u16string_view all(chars, chars ? ::GlobalSize(text) / sizeof(char16_t) : 0);
    // Without a zero find() gives npos, and substr() then takes everything up to the end of the
    // block.
    const CString shownText(all.substr(0, all.find(u'\0')));
    ::GlobalUnlock(text);
    ::GlobalFree(text);
    if (shownText.IsEmpty())
        return FALSE;
    return hasColumns ? InsertColumnText(shownText, offset, redraw, clearUndo, group)
                      : InsertText(shownText, offset, redraw, clearUndo, group, FALSE, FALSE);
}

// --- Rich text

int CZynEditCtrl::AddRTFColor(COLORREF clr, CArray<COLORREF, COLORREF>& colors)
{
    // The result counts from 0, while the commands in the text count from 1; callers add the 1.
    for (INT_PTR n = 0; n < colors.GetSize(); ++n)
        if (colors[n] == clr)
            return int(n);
    return int(colors.Add(clr));
}

// The body is written first although it comes last: the colour table in front of it is complete
// only when the whole selection has been walked through.
void CZynEditCtrl::GetSelectionAsRTF(CString& rtf)
{
    CArray<COLORREF, COLORREF> colors;
    CString body;
    WriteSelectionRTF(body, colors);
    // The semicolon right after \colortbl is an empty entry, colour 0, which leaves the choice to
    // the reader. The first colour in the array is therefore \cf1.
    rtf = u"{\\rtf1\\ansi\\deff0{\\fonttbl{\\f0 Courier New;}\\fs20}{\n\\colortbl;";
    for (INT_PTR n = 0; n < colors.GetSize(); ++n) {
        CString color;
        color.Format(u"\\red%d\\green%d\\blue%d;", GetRValue(colors[n]), GetGValue(colors[n]), GetBValue(colors[n]));
        rtf += color;
    }
    rtf += u"}\n\\pard ";
    rtf += body;
    rtf += u"\n}";
}

// Walks the selection once and gathers characters of one colour in a run, which is escaped and
// written when the colours change, a line ends or the selection does.
void CZynEditCtrl::WriteSelectionRTF(CString& rtf, CArray<COLORREF, COLORREF>& colors)
{
    const CZynEditRange range = GetSelRange();
    if (range.m_nStart == -1)
        return;
    const COLORREF defaultTextColor = GetDefaultTextColor();
    const COLORREF defaultBackColor = GetDefaultBackColor();
    std::vector<CZynFoundColorBlock> blocks;
    CZynFoundColorBlock first;
    int from = range.m_nStart;
    // A block that began above the selection has no start delimiter in it, and a scan from there
    // would take its end for text. So it is looked up first, cut to the selection, and the scan
    // goes on behind it.
    if (IsInsideMultiLineBlock(from, first)) {
        first.m_nStart = from;
        blocks.push_back(first);
        from = std::max(from, first.m_nEnd);
    }
    if (from < range.m_nEnd)
        FindColorBlocks(from, range.m_nEnd, blocks);

    CString run;
    const auto flush = [&] {
        EscapeRTF(run);
        rtf += run;
        run.Empty();
    };
    const bool highlight = defaultBackColor != ::GetSysColor(COLOR_WINDOW);
    // Starting with the defaults means that text in plain colours gets no command at all.
    COLORREF lastTextColor = defaultTextColor, lastBackColor = defaultBackColor;
    COLORREF wordTextColor = defaultTextColor, wordBackColor = defaultBackColor;
    size_t blockIndex = 0;
    int wordEnd = range.m_nStart;
    int column = 0;
    for (int n = range.m_nStart; n < range.m_nEnd; ++n) {
        const char16_t ch = m_text[n];
        if (IsSoftBreak(n))
            continue;
        // The blocks are sorted and n only grows, so the index never has to go back.
        while (blockIndex < blocks.size() && blocks[blockIndex].m_nEnd <= n)
            ++blockIndex;
        COLORREF textColor = defaultTextColor, backColor = defaultBackColor;
        if (blockIndex < blocks.size() && blocks[blockIndex].m_nStart <= n) {
            const CZynFoundColorBlock& block = blocks[blockIndex];
            textColor = m_bDarkBackground && block.m_clrBack == NoColor ? block.m_clrDark : block.m_clrText;
            backColor = block.m_clrBack;
        } else if (!IsWordDelimiter(ch)) {
            // The word is looked up once, at its first character in the selection. It is taken
            // whole even where the selection cuts it: with "tur" selected in "return", the colours
            // are those of "return".
            if (n >= wordEnd) {
                int wordStart = n;
                while (wordStart > 0 && !IsWordDelimiter(m_text[wordStart - 1]))
                    --wordStart;
                wordEnd = n;
                while (wordEnd < m_text.GetLength() && !IsWordDelimiter(m_text[wordEnd]))
                    ++wordEnd;
                // GetWordColor() leaves both untouched for an unknown word; NoColor becomes the
                // default further down.
                wordTextColor = wordBackColor = NoColor;
                GetWordColor(GetRange(wordStart, wordEnd), wordTextColor, wordBackColor);
            }
            textColor = wordTextColor;
            backColor = wordBackColor;
        }
        textColor = textColor == NoColor ? defaultTextColor : textColor;
        backColor = backColor == NoColor ? defaultBackColor : backColor;
        if (textColor != lastTextColor || backColor != lastBackColor) {
            // What has been gathered still belongs to the colours before the change.
            flush();
            CString command;
            if (highlight) {
                command.Format(u"\\highlight%d", AddRTFColor(backColor, colors) + 1);
                rtf += command;
            }
            command.Format(u"\\cf%d ", AddRTFColor(textColor, colors) + 1);
            rtf += command;
            lastTextColor = textColor;
            lastBackColor = backColor;
        }
        if (ch == u'\n') {
            flush();
            rtf += u"\\line\n";
            column = 0;
        } else if (ch == u'\t') {
            // A tab fills up to the next multiple of the tab size: with size 4 in column 5 these
            // are 4 - 1 = 3 spaces, up to column 8. Columns count from where the selection begins.
            const int spaces = m_nTabSize - column % m_nTabSize;
            run += CString(u' ', spaces);
            column += spaces;
        } else {
            run += ch;
            ++column;
        }
    }
    flush();
}

void CZynEditCtrl::EscapeRTF(CString& text) const
{
    CString escaped;
    for (int n = 0; n < text.GetLength(); ++n) {
        const char16_t ch = text[n];
        if (ch == u'\\' || ch == u'{' || ch == u'}') {
            escaped += u'\\';
            escaped += ch;
        } else if (ch == u'\n') {
            escaped += u"\\line\n";
        } else if (ch < 128) {
            escaped += ch;
        } else { // as a signed number, and what readers show that don't know it
            CString unit;
            unit.Format(u"\\u%d?", int(static_cast<short>(ch)));
            escaped += unit;
        }
    }
    text = escaped;
}

void CZynEditCtrl::EscapeHTML(CString& text) const
{
    // The ampersand has to be first. Later it would catch those of the other replacements, and "<"
    // would end as "&amp;lt;".
    text.Replace(u"&", u"&amp;");
    text.Replace(u" ", u"&nbsp;");
    text.Replace(u"<", u"&lt;");
    text.Replace(u">", u"&gt;");
}
