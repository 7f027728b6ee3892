// Text files. What a file had, it keeps: its characters' encoding, its mark and its line ends.

#include <algorithm>
#include <cstring>

#include "editor/ZynEditCtrl.h"

namespace
{

// Goes on by turns: blocks of plain ASCII are skipped, then one character is checked byte by byte.
// Empty text and pure ASCII pass, so LoadText takes such files for UTF-8.
bool IsUtf8(std::string_view bytes)
{
    for (size_t n = 0; n < bytes.size();) {
        for (uint64_t eight; n + 8 <= bytes.size(); n += 8) { // mostly plain letters
            memcpy(&eight, bytes.data() + n, 8);
            // The mask picks the top bit of all eight bytes. Leaving the loop here keeps n at the
            // start of the block, so the bytes before the first non-ASCII one are then passed
            // singly.
            if (eight & 0x8080808080808080)
                break;
        }
        if (n == bytes.size())
            break;
        const auto chFirst = static_cast<unsigned char>(bytes[n++]);
        if (chFirst < 0x80)
            continue;
        int more = chFirst >= 0xF0 ? 3 : chFirst >= 0xE0 ? 2 : 1;
        // 0x80 to 0xBF can only continue a character, 0xC0 and 0xC1 would only spell ASCII in two
        // bytes, and above 0xF4 lies nothing that Unicode has.
        if (chFirst < 0xC2 || chFirst > 0xF4)
            return false;
        for (; more > 0; --more)
            if (n == bytes.size() || (bytes[n++] & 0xC0) != 0x80)
                return false;
    }
    return true;
}

// In UTF-16 zeros are the other half of blanks and line ends. Text of single bytes has none, or a few by accident, as
// in the log of a program that broke down.
bool LooksLikeUtf16(std::string_view bytes, bool& bigEndian)
{
    // A look at the first 64 KB is enough. With all of them seen, more than 8192 zeros are needed,
    // or else bytes that aren't UTF-8.
    const size_t seen = std::min<size_t>(bytes.size(), 0x10000);
    size_t zeros[2] = {};
    for (size_t n = bytes.find('\0'); n < seen; n = bytes.find('\0', n + 1))
        ++zeros[n % 2];
    // A plain letter has its zero first in big endian (00 41) and second in little endian (41 00),
    // so zeros at even places mean big endian. This is set even when the answer is no.
    bigEndian = zeros[0] > 0;
    return bytes.size() % 2 == 0 && bigEndian != (zeros[1] > 0) && ((zeros[0] + zeros[1]) * 8 > seen || !IsUtf8(bytes));
}

void SwapBytes(std::u16string& text)
{
    // The shift is done in int and the cast drops what is above 16 bits: 0x1234 becomes 0x123412,
    // then 0x3412.
    for (char16_t& ch : text)
        ch = char16_t(ch << 8 | ch >> 8);
}

// Counts the three kinds of line end so that none is counted twice: "a\r\nb\nc\r" has one pair,
// one feed and one return. Works on raw bytes as well as on UTF-16.
template <class Char>
struct LineEnds {
    size_t pairs = 0, feeds = 0, returns = 0;

    explicit LineEnds(std::basic_string_view<Char> text)
    {
        for (size_t n = text.find(Char('\n')); n != text.npos; n = text.find(Char('\n'), n + 1))
            ++(n > 0 && text[n - 1] == Char('\r') ? pairs : feeds);
        for (size_t n = text.find(Char('\r')); n != text.npos; n = text.find(Char('\r'), n + 1))
            returns += n + 1 == text.size() || text[n + 1] != Char('\n') ? 1 : 0;
    }
    // What most lines end with. Single carriage returns may have other reasons.
    LPCTSTR GetUsual() const
    {
        // A tie goes to the pair, and so does text without any line end, which thus gets "\r\n"
        // for lines added later.
        if (pairs + feeds > 0)
            return pairs >= feeds ? u"\r\n" : u"\n";
        return returns > 0 ? u"\r" : u"\r\n";
    }
    BOOL AreMixed() const { return (pairs > 0) + (feeds > 0) + (returns > 0) > 1; }
};

// Indexed by the enum's values, so the order must stay the same as there. The null entry belongs
// to Usual, which GetTextToSave replaces by m_strFileLineEnd before it looks here.
constexpr LPCTSTR FileLineEnds[] = {nullptr, u"\n", u"\r", u"\r\n"}; // as CZynEditText::FileLineEnd

// Whether the user knows why the last file was refused.
bool wasReported = false;

// Takes over the exception: it is deleted here, so the caller must not touch it again. The flag
// lets Serialize give up without a second message.
void Report(CFileException* exception)
{
    exception->ReportError();
    exception->Delete();
    wasReported = true;
}

}

// Expects text whose lines end with a single '\n' and puts lineEnd in place of each: "a\nb" with
// "\r\n" becomes "a\r\nb". After the last feed end is npos, and substr cuts the huge count down to
// what is left.
std::u16string CZynEditCtrl::WithLineEnds(std::u16string_view text, std::u16string_view lineEnd)
{
    std::u16string result;
    result.reserve(text.size() + text.size() / 16);
    for (size_t n = 0;;) {
        const size_t end = text.find(u'\n', n);
        result.append(text.substr(n, end - n));
        if (end == text.npos)
            return result;
        result.append(lineEnd);
        n = end + 1;
    }
}

void CZynEditCtrl::Serialize(CArchive& ar)
{
    // The text goes past the archive's buffer.
    ar.Flush();
    // A report from an earlier file must not silence the failure of this one.
    wasReported = false;
    const BOOL done = ar.IsStoring() ? SaveText(ar.GetFile()) : LoadText(ar.GetFile());
    if (!done && wasReported)
        AfxThrowUserException(); // the document says no more
    if (!done)
        AfxThrowFileException(CFileException::genericException, -1, ar.GetFile()->GetFilePath());
}

BOOL CZynEditCtrl::LoadText(CFile* file)
{
    try {
        const ULONGLONG length = file->GetLength();
        // Keeps the counts below within int, to which they are cast for the conversion and for
        // BeginNewText.
        if (length > 0x3FFFFFFF)
            return FALSE;
        const std::unique_ptr<char[]> buffer(new char[size_t(length) + 1]);
        file->SeekToBegin();
        // The view is as long as what was really read, which can be less than the length asked
        // for.
        std::string_view bytes(buffer.get(), file->Read(buffer.get(), UINT(length)));
        const bool utf8Mark = bytes.starts_with("\xEF\xBB\xBF"), utf16Mark = bytes.starts_with("\xFF\xFE");
        bool bigEndian = bytes.starts_with("\xFE\xFF");
        const bool marked = utf8Mark || utf16Mark || bigEndian;
        // A mark decides alone; only unmarked bytes are guessed at. LooksLikeUtf16 then also sets
        // bigEndian.
        m_bUnicodeFile = !utf8Mark && (marked || LooksLikeUtf16(bytes, bigEndian));
        // The second condition is needed because a refused guess can leave bigEndian set.
        m_bBigEndianFile = bigEndian && m_bUnicodeFile;
        m_bMarkUtf8File = utf8Mark;
        // Only UTF-16 that came without a mark is saved without one. For other files the flag
        // stays on, in case they are saved as UTF-16 later.
        m_bMarkUnicodeFile = marked || !m_bUnicodeFile;
        bytes.remove_prefix(utf8Mark ? 3 : marked ? 2 : 0);

        BeginEdit(CZynLastEdit::Other);
        // The size is an upper limit for single-byte and UTF-8 text, as no character takes more
        // units than bytes.
        BeginNewText(int(m_bUnicodeFile ? bytes.size() / 2 : bytes.size()));
        if (m_bUnicodeFile) {
            // An odd last byte, possible only behind a mark, is dropped by the division.
            std::u16string text(bytes.size() / 2, u'\0');
            memcpy(text.data(), bytes.data(), text.size() * 2);
            if (m_bBigEndianFile)
                SwapBytes(text);
            AppendNewText(text);
            // Comes after the text was appended, because the line ends are stored with the line
            // feeds of m_text.
            KeepLineEnds(std::u16string_view(text));
        } else {
            m_nFileCodePage = IsUtf8(bytes) ? CP_UTF8 : CP_ACP;
            std::u16string piece;
            for (std::string_view rest = bytes; !rest.empty();) {
                // A piece runs to the first line feed at or after 64 KB, so no character of
                // several bytes and no "\r\n" is cut in two. When less is left, find starts at the
                // end and the rest is one piece.
                const size_t end = rest.find('\n', std::min<size_t>(rest.size(), 0x10000));
                const size_t count = end == rest.npos ? rest.size() : end + 1;
                piece.resize(std::max(piece.size(), count)); // no text has more units than bytes
                const int units =
                    ::MultiByteToWideChar(m_nFileCodePage, 0, rest.data(), int(count), piece.data(), int(piece.size()));
                AppendNewText(std::u16string_view(piece).substr(0, size_t(units)));
                rest.remove_prefix(count);
            }
            KeepLineEnds(bytes);
        }
        FinishNewText();
        SetModified(FALSE);
        FinishEdit();
        return TRUE;
    } catch (CFileException* exception) {
        Report(exception);
        return FALSE;
    }
}

// Notes the usual line end and, only if the kinds are mixed, what each line ended with. File text
// and the line feeds of m_text are walked in step, so both must hold the same lines.
template <class Char>
void CZynEditCtrl::KeepLineEnds(std::basic_string_view<Char> text)
{
    const LineEnds ends(text);
    m_strFileLineEnd = ends.GetUsual();
    m_bMixedLineEnds = ends.AreMixed();
    // The zero ends the string for find_first_of and lets the same array serve as "\r\n" in the
    // comparison below.
    constexpr Char any[] = {'\r', '\n', 0};
    int line = 0;
    for (size_t n = 0; m_bMixedLineEnds && (n = text.find_first_of(any, n)) != text.npos;) {
        using enum CZynEditText::FileLineEnd;
        const bool isPair = text.substr(n, 2) == any;
        auto end = isPair ? Both : text[n] == Char('\n') ? LineFeed : CarriageReturn;
        // In "a\r\nb\nc\r\n" pairs are usual, so the lines get Usual, LineFeed, Usual.
        if (m_strFileLineEnd == FileLineEnds[end])
            end = Usual;
        n += isPair ? 2 : 1;
        // Soft breaks have no counterpart in the file. They are stepped over, taking the end of
        // the line they divide, or later lines would get the wrong ends.
        while (line < m_text.GetLineFeedCount() && IsSoftBreak(m_text.GetLineFeed(line)))
            m_text.SetFileLineEnd(line++, end);
        if (line < m_text.GetLineFeedCount())
            m_text.SetFileLineEnd(line++, end);
    }
}

std::u16string CZynEditCtrl::GetTextToSave() const
{
    if (!m_bMixedLineEnds) {
        const CString lines = GetFileText(0, m_text.GetLength());
        return WithLineEnds(std::u16string_view(LPCTSTR(lines), size_t(lines.GetLength())),
                            std::u16string_view(LPCTSTR(m_strFileLineEnd)));
    }
    std::u16string text;
    int start = 0;
    for (int line = 0; line < m_text.GetLineFeedCount(); ++line) {
        const int end = m_text.GetLineFeed(line);
        text += m_text.View(start, end - start);
        // A soft break adds nothing to the file, though start still moves past its character,
        // which joins the rows again.
        if (!IsSoftBreak(end)) {
            const auto lineEnd = m_text.GetFileLineEnd(line);
            text += lineEnd == CZynEditText::Usual ? LPCTSTR(m_strFileLineEnd) : FileLineEnds[lineEnd];
        }
        start = end + 1;
    }
    // What follows the last line feed gets no line end, so a file that had none at its end gains
    // none.
    return text.append(m_text.View(start, m_text.GetLength() - start));
}

BOOL CZynEditCtrl::SaveText(CFile* file)
{
    // All bytes are ready before the file is touched: a failed conversion leaves the old content
    // in place.
    std::u16string text = GetTextToSave();

    std::string bytes;
    if (m_bUnicodeFile && !text.empty()) {
        // The mark goes in before the swap, so it is swapped along with the text and comes out as
        // FE FF in big endian.
        if (m_bMarkUnicodeFile)
            text.insert(text.begin(), char16_t(0xFEFF));
        if (m_bBigEndianFile)
            SwapBytes(text);
        bytes.assign(reinterpret_cast<const char*>(text.data()), text.size() * 2);
    } else if (!text.empty()) {
        const auto convert = [&](UINT codePage) {
            BOOL lost = FALSE;
            // Windows refuses this flag for UTF-8 and the call would fail, so it is passed for
            // other code pages only.
            BOOL* lostFlag = codePage == CP_UTF8 ? nullptr : &lost;
            const int units = int(text.size());
            const int byteCount = ::WideCharToMultiByte(codePage, 0, text.data(), units, nullptr, 0, nullptr, lostFlag);
            // The text isn't empty here, so a count of zero means failure. This first call only
            // measures and looks for characters that would be lost.
            if (byteCount == 0 || lost)
                return false;
            bytes.resize(size_t(byteCount));
            return ::WideCharToMultiByte(codePage, 0, text.data(), units, bytes.data(), byteCount, nullptr, nullptr) ==
                   byteCount;
        };
        if (!convert(m_nFileCodePage)) {
            // Characters that the old code page hasn't: better another one than a loss.
            if (m_nFileCodePage == CP_UTF8 || !convert(CP_UTF8))
                return FALSE;
            // Later saves stay with UTF-8. No mark is added for that, since m_bMarkUtf8File isn't
            // changed.
            m_nFileCodePage = CP_UTF8;
        }
        if (m_bMarkUtf8File)
            bytes.insert(0, "\xEF\xBB\xBF");
    }
    try {
        file->SeekToBegin();
        file->SetLength(0);
        if (!bytes.empty())
            file->Write(bytes.data(), UINT(bytes.size()));
    } catch (CFileException* exception) {
        Report(exception);
        return FALSE;
    }
    // Reached only after the write went through, so a failed save doesn't count as a save point.
    SetSavePoint();
    return TRUE;
}
