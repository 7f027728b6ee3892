/*
 * Reads and writes text by lines on top of CFile, converting between UTF-16 and UTF-8 or ANSI.
 * m_ahead holds bytes already read, those from m_next on not yet handed out, and m_pending holds
 * bytes not yet written. Flush, Seek and Close bring these buffers in line with the file, while
 * Abort drops what is pending.
 */
#include "platform/base/File.h"

IMPLEMENT_DYNAMIC(CStdioFile, CFile)

namespace
{

constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
constexpr size_t Chunk = 64 * 1024;

}

CStdioFile::CStdioFile(LPCWSTR fileName, UINT openFlags, Encoding encoding) : m_encoding(encoding)
{
    CFileException error;
    if (!CStdioFile::Open(fileName, openFlags, &error))
        AfxThrowFileException(error.m_cause, error.m_lOsError, error.m_strFileName);
}

CStdioFile::~CStdioFile()
{
    try {
        CStdioFile::Flush();
    } catch (CException* exception) {
        exception->Delete(); // only Close can tell
    }
}

BOOL CStdioFile::Open(LPCWSTR fileName, UINT openFlags, CFileException* error)
{
    if (!CFile::Open(fileName, openFlags, error))
        return FALSE;
    m_translate = !(openFlags & typeBinary);
    m_ahead.clear();
    m_next = 0;
    m_pending.clear();
    // The two lowest bits hold the kind of access. Bytes that turn out not to be the mark stay in
    // m_ahead as the start of the text.
    if ((openFlags & 3) == modeRead) {
        m_ahead.resize(ByteOrderMark.size());
        m_ahead.resize(CFile::Read(m_ahead.data(), UINT(m_ahead.size())));
        if (m_ahead == ByteOrderMark) {
            m_ahead.clear();
            m_encoding = Encoding::Utf8;
        }
    } else if (m_encoding == Encoding::Utf8 && GetLength() == 0) {
        m_pending = ByteOrderMark;
    }
    return TRUE;
}

void CStdioFile::Close()
{
    Flush();
    CFile::Close();
}

void CStdioFile::Abort()
{
    m_pending.clear();
    CFile::Abort();
}

void CStdioFile::Flush()
{
    if (m_pending.empty())
        return;
    // Emptied before the write, so that a write that throws isn't repeated by the destructor.
    std::string pending = std::exchange(m_pending, {});
    CFile::Write(pending.data(), UINT(pending.size()));
}

ULONGLONG CStdioFile::Seek(LONGLONG offset, UINT from)
{
    Flush();
    // The file stands behind the bytes read ahead, the caller at m_next. With 100 bytes held and
    // 30 handed out, a move by 0 becomes one by -70.
    if (from == current)
        offset -= LONGLONG(m_ahead.size() - m_next);
    m_ahead.clear();
    m_next = 0;
    return CFile::Seek(offset, from);
}

BOOL CStdioFile::ReadString(CString& line)
{
    size_t end = m_ahead.find('\n', m_next);
    while (end == m_ahead.npos) {
        // Drops the lines already handed out. The bytes that stay hold no line feed, so the search
        // resumes at known.
        m_ahead.erase(0, std::exchange(m_next, 0));
        size_t known = m_ahead.size();
        m_ahead.resize(known + Chunk);
        UINT read = CFile::Read(m_ahead.data() + known, Chunk);
        m_ahead.resize(known + read);
        end = m_ahead.find('\n', known);
        if (!read)
            break;
    }
    // False only at the very end: an empty line counts, and so does a last line without a line
    // feed.
    bool found = m_next < m_ahead.size();
    std::string_view bytes = std::string_view(m_ahead).substr(m_next, end - m_next);
    m_next = end == m_ahead.npos ? m_ahead.size() : end + 1;
    if (m_translate && end != m_ahead.npos && bytes.ends_with('\r'))
        bytes.remove_suffix(1);
    // Files without a mark come from Windows programs and from others here, which write UTF-8.
    line = CString(platform::FromUtf8(bytes));
    // Bytes that don't survive the way to UTF-16 and back weren't UTF-8. This is decided for each
    // line.
    if (m_encoding == Encoding::Ansi && platform::ToUtf8(std::u16string_view(line, line.GetLength())) != bytes)
        line = CString(platform::FromAnsi(bytes));
    return found;
}

void CStdioFile::WriteString(LPCWSTR text)
{
    std::u16string_view view(text);
    std::string bytes = m_encoding == Encoding::Utf8 ? platform::ToUtf8(view) : platform::ToAnsi(view);
    for (char c : bytes) {
        if (c == '\n' && m_translate && !m_pending.ends_with('\r')) // texts of controls bring it
            m_pending += '\r';
        m_pending += c;
    }
    if (m_pending.size() > Chunk)
        Flush();
}
