// Addresses in the text that Ctrl and a click open.

#include <algorithm>
#include <climits>

#include "core/ZynSystemInfo.h"
#include "editor/ZynEditCtrl.h"

BOOL CZynEditCtrl::LoadHyperlinkSettings(const CString& strSettings)
{
    CString strText = strSettings, strValue;
    const auto take = [&](LPCTSTR lpszTag) { return CZynSystemInfo::ExtractTag(strText, lpszTag, strValue); };
    m_bHyperlinks = take(u"EnableHyperlinkSupport") && strValue.CompareNoCase(u"TRUE") == 0;
    m_bHyperlinkColor = !take(u"HighlightWithColor") || strValue.CompareNoCase(u"TRUE") == 0;
    if (take(u"Color")) {
        m_clrHyperlink = ParseColor(strValue);
        m_clrHyperlinkDark = MakeDarkModeColor(m_clrHyperlink);
    }
    CString strPrefixes;
    if (!CZynSystemInfo::ExtractTag(strText, u"URLPrefixes", strPrefixes))
        return TRUE;
    m_urlPrefixes.RemoveAll();
    RemoveAllVisibleHyperlinks();
    m_nHotLink = -1;
    while (CZynSystemInfo::ExtractTag(strPrefixes, u"URLPrefix", strValue))
        if (!strValue.IsEmpty()) // it would make any word a link
            m_urlPrefixes.AddTail(strValue);
    return TRUE;
}

BOOL CZynEditCtrl::FindHyperlink(int nStart, int nEnd, CString& strUrl, int& nOffset) const
{
    const CString strText = GetRange(nStart, nEnd);
    int nFound = INT_MAX, nPrefixLength = 0;
    for (POSITION pos = m_urlPrefixes.GetHeadPosition(); pos;) {
        const CString& strPrefix = m_urlPrefixes.GetNext(pos);
        for (int n = strText.Find(strPrefix); n != -1 && n < nFound; n = strText.Find(strPrefix, n + 1)) {
            if (n > 0 && !IsWordDelimiter(strText[n - 1]))
                continue;
            nFound = n;
            nPrefixLength = strPrefix.GetLength();
            break;
        }
    }
    if (nFound == INT_MAX)
        return FALSE;
    int nLinkEnd = nFound + nPrefixLength;
    for (int n = nLinkEnd; n < strText.GetLength() && strText[n] != u'"'; ++n)
        if (!IsWordDelimiter(strText[n]) || strText[n] == u'/')
            nLinkEnd = n + 1;
    strUrl = strText.Mid(nFound, nLinkEnd - nFound);
    nOffset = nStart + nFound;
    return TRUE;
}

void CZynEditCtrl::AddVisibleHyperlink(const CString& strUrl, int nOffset)
{
    m_visibleLinks.push_back({strUrl, nOffset});
}

int CZynEditCtrl::HitTestHyperlink(int nOffset) const
{
    // Found anew each time: what was drawn before may have moved with the text since.
    m_visibleLinks.clear();
    if (!m_bHyperlinks || nOffset < 0 || nOffset > m_text.GetLength())
        return -1;
    const auto isBlank = [this](int n) { return m_strBlanks.Find(m_text[n]) >= 0; };
    int nStart = nOffset, nEnd = nOffset;
    while (nStart > 0 && !isBlank(nStart - 1))
        --nStart;
    while (nEnd < m_text.GetLength() && !isBlank(nEnd))
        ++nEnd;
    CString strUrl;
    int nLink = -1;
    while (nStart < nEnd && FindHyperlink(nStart, nEnd, strUrl, nLink) && nLink <= nOffset) {
        nStart = nLink + strUrl.GetLength();
        if (nOffset <= nStart) {
            m_visibleLinks.push_back({strUrl, nLink});
            return 0;
        }
    }
    return -1;
}

void CZynEditCtrl::OpenHyperlink(int nOffset, const CString& strUrl)
{
    // The text decides what is opened, and its settings what counts as a link: only addresses, never programs.
    CString strScheme = strUrl.SpanExcluding(u":");
    strScheme.MakeLower();
    const bool bAddress =
        strScheme == u"http" || strScheme == u"https" || strScheme == u"ftp" || strScheme == u"mailto";
    const std::u16string_view url(strUrl.GetString(), size_t(strUrl.GetLength()));
    if (!bAddress || std::any_of(url.begin(), url.end(), [](char16_t ch) { return ch <= u' '; }))
        return;
    if (::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    const HWND hWnd = m_hWnd;
    {
        CWaitCursor wait;
        ::ShellExecuteW(nullptr, nullptr, strUrl, nullptr, nullptr, SW_SHOWNORMAL);
    }
    if (!::IsWindow(hWnd))
        return;
    m_nHotLink = -1;
    RedrawTextRange(nOffset, nOffset);
}

BOOL CZynEditCtrl::GetHyperlinkToolTip(CString& strText)
{
    strText.Empty();
    if (!m_bHyperlinks || m_nHotLink < 0 || m_nHotLink >= int(m_visibleLinks.size()))
        return FALSE;
    const CZynEditHyperlink link = m_visibleLinks[size_t(m_nHotLink)];
    strText = link.m_strUrl + u"\nCTRL + click to follow link";
    return OnGetHyperlinkToolTip(link.m_nOffset, strText);
}
