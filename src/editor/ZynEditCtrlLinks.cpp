// Addresses in the text that Ctrl and a click open.

#include <algorithm>
#include <climits>

#include "core/ZynSystemInfo.h"
#include "editor/ZynEditCtrl.h"

// Lets Ctrl and a click open addresses in the text: the settings give the prefixes that start a
// link, FindHyperlink looks for one in a stretch of text, and OpenHyperlink hands it to the shell.
// HitTestHyperlink searches the run of characters around an offset and stores what it finds in
// m_visibleLinks, next to links the program has added. The index it returns is kept as m_nHotLink
// and goes stale when that list changes, so GetHyperlinkToolTip checks its range before use.
BOOL CZynEditCtrl::LoadHyperlinkSettings(const CString& settings)
{
    CString text = settings, value;
    const auto take = [&](LPCTSTR tag) { return CZynSystemInfo::ExtractTag(text, tag, value); };
    // The two flags default differently: without their tags links are off, but their colour is on.
    m_bHyperlinks = take(u"EnableHyperlinkSupport") && value.CompareNoCase(u"TRUE") == 0;
    m_bHyperlinkColor = !take(u"HighlightWithColor") || value.CompareNoCase(u"TRUE") == 0;
    if (take(u"Color")) {
        m_clrHyperlink = ParseColor(value);
        m_clrHyperlinkDark = MakeDarkModeColor(m_clrHyperlink);
    }
    CString prefixes;
    // Without a prefix list the old prefixes and links stay, though the flags and colour read
    // above already apply.
    if (!CZynSystemInfo::ExtractTag(text, u"URLPrefixes", prefixes))
        return TRUE;
    m_urlPrefixes.RemoveAll();
    RemoveAllVisibleHyperlinks();
    m_nHotLink = -1;
    // Relies on ExtractTag taking each tag it finds out of prefixes; otherwise the same prefix
    // would come back forever.
    while (CZynSystemInfo::ExtractTag(prefixes, u"URLPrefix", value))
        if (!value.IsEmpty()) // it would make any word a link
            m_urlPrefixes.AddTail(value);
    return TRUE;
}

// Returns the first link in [start, end) with its offset in the whole text; url and offset are
// left as they were when there is none.
BOOL CZynEditCtrl::FindHyperlink(int start, int end, CString& url, int& offset) const
{
    const CString text = GetRange(start, end);
    int found = INT_MAX, prefixLength = 0;
    for (POSITION pos = m_urlPrefixes.GetHeadPosition(); pos;) {
        const CString& prefix = m_urlPrefixes.GetNext(pos);
        // Keeps the leftmost hit over the whole prefix list; at the same place the prefix listed
        // first wins.
        for (int n = text.Find(prefix); n != -1 && n < found; n = text.Find(prefix, n + 1)) {
            if (n > 0 && !IsWordDelimiter(text[n - 1]))
                continue;
            found = n;
            prefixLength = prefix.GetLength();
            break;
        }
    }
    if (found == INT_MAX)
        return FALSE;
    int linkEnd = found + prefixLength;
    for (int n = linkEnd; n < text.GetLength() && text[n] != u'"'; ++n)
        if (!IsWordDelimiter(text[n]) || text[n] == u'/')
            linkEnd = n + 1;
    url = text.Mid(found, linkEnd - found);
    offset = start + found;
    return TRUE;
}

void CZynEditCtrl::AddVisibleHyperlink(const CString& url, int offset)
{
    const auto isSame = [&](const CZynEditHyperlink& link) { return link.m_nOffset == offset && link.m_strUrl == url; };
    if (url.IsEmpty() || offset < 0 || std::any_of(m_visibleLinks.begin(), m_visibleLinks.end(), isSame))
        return;
    m_visibleLinks.push_back({url, offset});
    if (m_hWnd)
        Invalidate(FALSE);
}

int CZynEditCtrl::HitTestHyperlink(int offset) const
{
    // Found anew each time: what was drawn before may have moved with the text since. What the program has added stays
    // as long as its text stands there.
    std::erase_if(m_visibleLinks, [this](const CZynEditHyperlink& link) {
        const int end = link.m_nOffset + link.m_strUrl.GetLength();
        CString url;
        int found = -1;
        // The length test must come first, as GetRange needs an end within the text. A link that
        // FindHyperlink would find by itself is dropped too, so indices from an earlier call no
        // longer hold.
        return end > m_text.GetLength() || GetRange(link.m_nOffset, end) != link.m_strUrl ||
               (FindHyperlink(link.m_nOffset, end, url, found) && found == link.m_nOffset);
    });
    if (!m_bHyperlinks || offset < 0 || offset > m_text.GetLength())
        return -1;
    for (size_t i = 0; i < m_visibleLinks.size(); ++i) {
        const CZynEditHyperlink& link = m_visibleLinks[i];
        // The end counts as well: a link of 5 characters at 10 is hit from 10 to 15, as a caret
        // position behind it.
        if (offset >= link.m_nOffset && offset <= link.m_nOffset + link.m_strUrl.GetLength())
            return int(i);
    }
    const auto isBlank = [this](int n) { return m_strBlanks.Find(m_text[n]) >= 0; };
    int start = offset, end = offset;
    while (start > 0 && !isBlank(start - 1))
        --start;
    while (end < m_text.GetLength() && !isBlank(end))
        ++end;
    CString url;
    int link = -1;
    // A quote ends a link, so one unbroken run can hold several; the search goes on behind each
    // link that ends before the offset.
    while (start < end && FindHyperlink(start, end, url, link) && link <= offset) {
        start = link + url.GetLength();
        if (offset <= start) {
            m_visibleLinks.push_back({url, link});
            return int(m_visibleLinks.size()) - 1;
        }
    }
    return -1;
}

void CZynEditCtrl::OpenHyperlink(int offset, const CString& urlText)
{
    // The text decides what is opened, and its settings what counts as a link: only addresses, never programs.
    CString scheme = urlText.SpanExcluding(u":");
    scheme.MakeLower();
    const bool address = scheme == u"http" || scheme == u"https" || scheme == u"ftp" || scheme == u"mailto";
    const std::u16string_view url(urlText.GetString(), size_t(urlText.GetLength()));
    if (!address || std::any_of(url.begin(), url.end(), [](char16_t ch) { return ch <= u' '; }))
        return;
    if (::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    // The shell call can let other messages run, and one of them may destroy this window; the
    // local handle allows a check before members are touched again.
    const HWND window = m_hWnd;
    {
        CWaitCursor wait;
        ::ShellExecuteW(nullptr, nullptr, urlText, nullptr, nullptr, SW_SHOWNORMAL);
    }
    if (!::IsWindow(window))
        return;
    m_nHotLink = -1;
    RedrawTextRange(offset, offset);
}

BOOL CZynEditCtrl::GetHyperlinkToolTip(CString& text)
{
    text.Empty();
    if (!m_bHyperlinks || m_nHotLink < 0 || m_nHotLink >= int(m_visibleLinks.size()))
        return FALSE;
    // A copy, so that the handler called below may change the list without pulling the link from
    // under it.
    const CZynEditHyperlink link = m_visibleLinks[size_t(m_nHotLink)];
    text = link.m_strUrl + u"\nCTRL + click to follow link";
    return OnGetHyperlinkToolTip(link.m_nOffset, text);
}
