// Text on its way out and in: clipboard, dropped data, files, rich text.

#include <algorithm>
#include <cstring>

#include "editor/ZynEditCtrl.h"

// --- Clipboard

// Text under this format was selected as a rectangle.
UINT CZynEditCtrl::GetColumnTextFormat()
{
    static const UINT format = ::RegisterClipboardFormatW(u"ZYN_TEXT");
    return format;
}

BOOL CZynEditCtrl::CanCopy() const
{
    return m_bCopyWholeText || m_bCopyCurrentLine || HasSelection();
}

BOOL CZynEditCtrl::CanCut() const
{
    return !m_bReadOnly && HasSelection();
}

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
    CString strText;
    if (HasSelection()) {
        GetSelectedText(strText);
    } else if (m_bCopyCurrentLine) {
        GetCurrLineText(strText);
        strText += u'\n';
    } else {
        strText = m_text.GetText();
    }
    return CopyTextToClipboard(strText, strText.GetLength());
}

template <class Char>
static bool SetClipboardText(UINT format, const Char* pText, size_t nLength)
{
    const HGLOBAL hText = ::GlobalAlloc(GMEM_MOVEABLE | GMEM_DDESHARE, (nLength + 1) * sizeof(Char));
    if (!hText)
        return false;
    auto* pCopy = static_cast<Char*>(::GlobalLock(hText));
    memcpy(pCopy, pText, nLength * sizeof(Char));
    pCopy[nLength] = 0;
    ::GlobalUnlock(hText);
    if (::SetClipboardData(format, hText))
        return true;
    ::GlobalFree(hText);
    return false;
}

static std::u16string WithCarriageReturns(std::u16string_view text)
{
    std::u16string strText;
    strText.reserve(text.size() + text.size() / 16);
    for (size_t n = 0;;) {
        const size_t nEnd = text.find(u'\n', n);
        strText.append(text.substr(n, nEnd - n));
        if (nEnd == text.npos)
            return strText;
        strText.append(u"\r\n");
        n = nEnd + 1;
    }
}

BOOL CZynEditCtrl::CopyTextToClipboard(LPCTSTR lpszText, int nLength)
{
    if (!lpszText)
        return FALSE;
    std::u16string strText(lpszText, nLength == -1 ? std::char_traits<char16_t>::length(lpszText) : size_t(nLength));
    CString strRTF;
    if (m_bCopyRTF && strText.size() <= 120000)
        GetSelectionAsRTF(strRTF);
    if (m_bConvertLineFeeds)
        strText = WithCarriageReturns(strText);
    if (!::OpenClipboard(m_hWnd))
        return FALSE;
    bool bCopied = ::EmptyClipboard();
    if (bCopied && m_bColumnSelection)
        bCopied = SetClipboardText(GetColumnTextFormat(), strText.data(), strText.size());
    if (bCopied && !strRTF.IsEmpty()) {
        const LPCTSTR lpszRTF = strRTF;
        const std::string strBytes(lpszRTF, lpszRTF + strRTF.GetLength()); // ASCII by now
        bCopied = SetClipboardText(::RegisterClipboardFormatW(u"Rich Text Format"), strBytes.data(), strBytes.size());
    }
    bCopied = bCopied && SetClipboardText(CF_UNICODETEXT, strText.data(), strText.size());
    ::CloseClipboard();
    return bCopied;
}

BOOL CZynEditCtrl::Cut()
{
    if (!CanCut()) {
        OnOperationFailed(ZynEditNothingToCopy);
        return FALSE;
    }
    BeginEdit(CZynLastEdit::Delete);
    SetLastActionCode(ZynEditCut);
    const BOOL bCut = DeleteSelectedText(TRUE, TRUE);
    FinishEdit();
    return bCut;
}

BOOL CZynEditCtrl::Clear()
{
    if (!CanCut()) {
        OnOperationFailed(ZynEditNothingToCopy);
        return FALSE;
    }
    BeginEdit(CZynLastEdit::Delete);
    SetLastActionCode(ZynEditDelete);
    const BOOL bDeleted = DeleteSelectedText();
    FinishEdit();
    return bDeleted;
}

BOOL CZynEditCtrl::Paste(int nOffset)
{
    if (m_bReadOnly) {
        OnOperationFailed(ZynEditPasteReadOnly);
        return FALSE;
    }
    COleDataObject data;
    if (!data.AttachClipboard() ||
        (!data.IsDataAvailable(CF_UNICODETEXT) && !data.IsDataAvailable(CLIPFORMAT(GetColumnTextFormat())))) {
        OnOperationFailed(ZynEditPasteNoText);
        return FALSE;
    }
    BeginEdit(CZynLastEdit::Paste);
    SetLastActionCode(ZynEditPaste);
    if (HasSelection() || m_bColumnSelection)
        DeleteSelectedText(FALSE);
    const BOOL bPasted = PasteFromDataObject(&data, nOffset, TRUE, FALSE, TRUE, FALSE);
    FinishEdit();
    return bPasted;
}

BOOL CZynEditCtrl::PasteFromDataObject(COleDataObject* pData, int nOffset, BOOL bRedraw, BOOL bClearUndo, BOOL bGroup,
                                       BOOL)
{
    const auto columns = CLIPFORMAT(GetColumnTextFormat());
    const bool bColumns = pData->IsDataAvailable(columns);
    const HGLOBAL hText = pData->GetGlobalData(bColumns ? columns : CLIPFORMAT(CF_UNICODETEXT));
    if (!hText)
        return FALSE;
    // It comes from anywhere: the terminating zero may be missing.
    const auto* pText = static_cast<const char16_t*>(::GlobalLock(hText));
    const std::u16string_view all(pText, pText ? ::GlobalSize(hText) / sizeof(char16_t) : 0);
    const CString strText(all.substr(0, all.find(u'\0')));
    ::GlobalUnlock(hText);
    ::GlobalFree(hText);
    if (strText.IsEmpty())
        return FALSE;
    return bColumns ? InsertColumnText(strText, nOffset, bRedraw, bClearUndo, bGroup)
                    : InsertText(strText, nOffset, bRedraw, bClearUndo, bGroup, FALSE, FALSE);
}

// --- Files

void CZynEditCtrl::Serialize(CArchive& ar)
{
    // The text goes past the archive's buffer.
    ar.Flush();
    const BOOL bDone = ar.IsStoring() ? SaveText(ar.GetFile()) : LoadText(ar.GetFile());
    if (!bDone)
        AfxThrowFileException(CFileException::genericException, -1, ar.GetFile()->GetFilePath());
}

static bool IsUtf8(std::string_view bytes)
{
    for (size_t n = 0; n < bytes.size();) {
        for (uint64_t eight; n + 8 <= bytes.size(); n += 8) { // mostly plain letters
            memcpy(&eight, bytes.data() + n, 8);
            if (eight & 0x8080808080808080)
                break;
        }
        if (n == bytes.size())
            break;
        const auto chFirst = static_cast<unsigned char>(bytes[n++]);
        if (chFirst < 0x80)
            continue;
        int nMore = chFirst >= 0xF0 ? 3 : chFirst >= 0xE0 ? 2 : 1;
        if (chFirst < 0xC2 || chFirst > 0xF4)
            return false;
        for (; nMore > 0; --nMore)
            if (n == bytes.size() || (bytes[n++] & 0xC0) != 0x80)
                return false;
    }
    return true;
}

BOOL CZynEditCtrl::LoadText(CFile* pFile)
{
    try {
        const ULONGLONG nLength = pFile->GetLength();
        if (nLength > 0x3FFFFFFF)
            return FALSE;
        const std::unique_ptr<char[]> pBytes(new char[size_t(nLength) + 1]);
        pFile->SeekToBegin();
        std::string_view bytes(pBytes.get(), pFile->Read(pBytes.get(), UINT(nLength)));
        m_bUnicodeFile = bytes.starts_with("\xFF\xFE");
        if (bytes.starts_with("\xEF\xBB\xBF"))
            bytes.remove_prefix(3);
        if (!m_bUnicodeFile)
            m_nFileCodePage = IsUtf8(bytes) ? CP_UTF8 : CP_ACP;

        BeginEdit(CZynLastEdit::Other);
        BeginNewText(int(m_bUnicodeFile ? bytes.size() / 2 : bytes.size()));
        if (m_bUnicodeFile) {
            std::u16string strText(bytes.size() / 2 - 1, u'\0');
            memcpy(strText.data(), bytes.data() + 2, strText.size() * 2);
            AppendNewText(strText);
        }
        std::u16string strPiece;
        while (!m_bUnicodeFile && !bytes.empty()) {
            const size_t nEnd = bytes.find('\n', std::min<size_t>(bytes.size(), 0x10000));
            const size_t nCount = nEnd == bytes.npos ? bytes.size() : nEnd + 1;
            strPiece.resize(std::max(strPiece.size(), nCount)); // no text has more units than bytes
            const int nUnits = ::MultiByteToWideChar(m_nFileCodePage, 0, bytes.data(), int(nCount), strPiece.data(),
                                                     int(strPiece.size()));
            AppendNewText(std::u16string_view(strPiece).substr(0, size_t(nUnits)));
            bytes.remove_prefix(nCount);
        }
        FinishNewText();
        SetModified(FALSE);
        FinishEdit();
        return TRUE;
    } catch (CFileException* pException) {
        pException->ReportError();
        pException->Delete();
        return FALSE;
    }
}

BOOL CZynEditCtrl::SaveText(CFile* pFile)
{
    // Without the line breaks that loading has put into long lines.
    std::u16string strText;
    int nStart = 0;
    for (int nBreak : m_softBreaks) {
        strText.append(m_text.View(nStart, nBreak - nStart));
        nStart = nBreak + 1;
    }
    strText.append(m_text.View(nStart, m_text.GetLength() - nStart));
    strText = WithCarriageReturns(strText);

    std::string strBytes;
    if (m_bUnicodeFile && !strText.empty()) {
        strBytes = "\xFF\xFE";
        strBytes.append(reinterpret_cast<const char*>(strText.data()), strText.size() * 2);
    } else if (!strText.empty()) {
        const auto convert = [&](UINT nCodePage) {
            BOOL bLost = FALSE;
            BOOL* pbLost = nCodePage == CP_UTF8 ? nullptr : &bLost;
            const int nUnits = int(strText.size());
            const int nBytes = ::WideCharToMultiByte(nCodePage, 0, strText.data(), nUnits, nullptr, 0, nullptr, pbLost);
            if (nBytes == 0 || bLost)
                return false;
            strBytes.resize(size_t(nBytes));
            return ::WideCharToMultiByte(nCodePage, 0, strText.data(), nUnits, strBytes.data(), nBytes, nullptr,
                                         nullptr) == nBytes;
        };
        if (!convert(m_nFileCodePage)) {
            // Characters that the old code page hasn't: better another one than a loss.
            if (m_nFileCodePage == CP_UTF8 || !convert(CP_UTF8))
                return FALSE;
            m_nFileCodePage = CP_UTF8;
        }
    }
    try {
        pFile->SeekToBegin();
        pFile->SetLength(0);
        if (!strBytes.empty())
            pFile->Write(strBytes.data(), UINT(strBytes.size()));
    } catch (CFileException* pException) {
        pException->ReportError();
        pException->Delete();
        return FALSE;
    }
    SetSavePoint();
    if (m_bChangeTracking && m_hWnd) {
        CRect rect;
        GetClientRect(&rect);
        rect.right = m_rectText.left;
        InvalidateRect(&rect, FALSE);
    }
    return TRUE;
}

// --- Rich text

int CZynEditCtrl::AddRTFColor(COLORREF clr, CArray<COLORREF, COLORREF>& colors)
{
    for (INT_PTR n = 0; n < colors.GetSize(); ++n)
        if (colors[n] == clr)
            return int(n);
    return int(colors.Add(clr));
}

void CZynEditCtrl::GetSelectionAsRTF(CString& strRTF)
{
    CArray<COLORREF, COLORREF> colors;
    CString strBody;
    WriteSelectionRTF(strBody, colors);
    strRTF = u"{\\rtf1\\ansi\\deff0{\\fonttbl{\\f0 Courier New;}\\fs20}{\n\\colortbl;";
    for (INT_PTR n = 0; n < colors.GetSize(); ++n) {
        CString strColor;
        strColor.Format(u"\\red%d\\green%d\\blue%d;", GetRValue(colors[n]), GetGValue(colors[n]), GetBValue(colors[n]));
        strRTF += strColor;
    }
    strRTF += u"}\n\\pard ";
    strRTF += strBody;
    strRTF += u"\n}";
}

void CZynEditCtrl::WriteSelectionRTF(CString& strRTF, CArray<COLORREF, COLORREF>& colors)
{
    const CZynEditRange range = GetSelRange();
    if (range.m_nStart == -1)
        return;
    const COLORREF clrDefaultText = GetDefaultTextColor();
    const COLORREF clrDefaultBack = GetDefaultBackColor();
    std::vector<CZynFoundColorBlock> blocks;
    CZynFoundColorBlock first;
    int nFrom = range.m_nStart;
    if (IsInsideMultiLineBlock(nFrom, first)) {
        first.m_nStart = nFrom;
        blocks.push_back(first);
        nFrom = std::max(nFrom, first.m_nEnd);
    }
    if (nFrom < range.m_nEnd)
        FindColorBlocks(nFrom, range.m_nEnd, blocks);

    CString strRun;
    const auto flush = [&] {
        EscapeRTF(strRun);
        strRTF += strRun;
        strRun.Empty();
    };
    const bool bHighlight = clrDefaultBack != ::GetSysColor(COLOR_WINDOW);
    COLORREF clrLastText = clrDefaultText, clrLastBack = clrDefaultBack;
    COLORREF clrWordText = clrDefaultText, clrWordBack = clrDefaultBack;
    size_t nBlock = 0;
    int nWordEnd = range.m_nStart;
    int nColumn = 0;
    for (int n = range.m_nStart; n < range.m_nEnd; ++n) {
        const char16_t ch = m_text[n];
        while (nBlock < blocks.size() && blocks[nBlock].m_nEnd <= n)
            ++nBlock;
        COLORREF clrText = clrDefaultText, clrBack = clrDefaultBack;
        if (nBlock < blocks.size() && blocks[nBlock].m_nStart <= n) {
            const CZynFoundColorBlock& block = blocks[nBlock];
            clrText = m_bDarkBackground && block.m_clrBack == COLORREF(-1) ? block.m_clrDark : block.m_clrText;
            clrBack = block.m_clrBack;
        } else if (!IsWordDelimiter(ch)) {
            if (n >= nWordEnd) {
                int nWordStart = n;
                while (nWordStart > 0 && !IsWordDelimiter(m_text[nWordStart - 1]))
                    --nWordStart;
                nWordEnd = n;
                while (nWordEnd < m_text.GetLength() && !IsWordDelimiter(m_text[nWordEnd]))
                    ++nWordEnd;
                clrWordText = clrWordBack = COLORREF(-1);
                GetWordColor(GetRange(nWordStart, nWordEnd), clrWordText, clrWordBack);
            }
            clrText = clrWordText;
            clrBack = clrWordBack;
        }
        clrText = clrText == COLORREF(-1) ? clrDefaultText : clrText;
        clrBack = clrBack == COLORREF(-1) ? clrDefaultBack : clrBack;
        if (clrText != clrLastText || clrBack != clrLastBack) {
            flush();
            CString strCommand;
            if (bHighlight) {
                strCommand.Format(u"\\highlight%d", AddRTFColor(clrBack, colors) + 1);
                strRTF += strCommand;
            }
            strCommand.Format(u"\\cf%d ", AddRTFColor(clrText, colors) + 1);
            strRTF += strCommand;
            clrLastText = clrText;
            clrLastBack = clrBack;
        }
        if (ch == u'\n') {
            flush();
            strRTF += u"\\line\n";
            nColumn = 0;
        } else if (ch == u'\t') {
            const int nSpaces = m_nTabSize - nColumn % m_nTabSize;
            strRun += CString(u' ', nSpaces);
            nColumn += nSpaces;
        } else {
            strRun += ch;
            ++nColumn;
        }
    }
    flush();
}

void CZynEditCtrl::EscapeRTF(CString& strText) const
{
    CString strEscaped;
    for (int n = 0; n < strText.GetLength(); ++n) {
        const char16_t ch = strText[n];
        if (ch == u'\\' || ch == u'{' || ch == u'}') {
            strEscaped += u'\\';
            strEscaped += ch;
        } else if (ch == u'\n') {
            strEscaped += u"\\line\n";
        } else if (ch < 128) {
            strEscaped += ch;
        } else { // as a signed number, and what readers show that don't know it
            CString strUnit;
            strUnit.Format(u"\\u%d?", int(static_cast<short>(ch)));
            strEscaped += strUnit;
        }
    }
    strText = strEscaped;
}

void CZynEditCtrl::EscapeHTML(CString& strText) const
{
    strText.Replace(u"&", u"&amp;");
    strText.Replace(u" ", u"&nbsp;");
    strText.Replace(u"<", u"&lt;");
    strText.Replace(u">", u"&gt;");
}
