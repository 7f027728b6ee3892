// Texts, lists in texts, paths, and what comes out of resources and modules.

#include "core/ZynCommonTools.h"
#include "core/ZynTagParser.h"
#include "core/ZynWinApp.h"

namespace
{

bool IsOneOf(TCHAR character, LPCWSTR lpszSet)
{
    for (; *lpszSet; ++lpszSet)
        if (*lpszSet == character)
            return true;
    return false;
}

template <class Add>
void ForEachPart(const CString& strText, LPCWSTR lpszDelimiters, int nCase, BOOL bKeepEmpty, Add add)
{
    if (!lpszDelimiters || !*lpszDelimiters)
        return;
    for (int nStart = 0, nEnd; nStart <= strText.GetLength(); nStart = nEnd + 1) {
        nEnd = nStart;
        while (nEnd < strText.GetLength() && !IsOneOf(strText[nEnd], lpszDelimiters))
            ++nEnd;
        CString strPart = strText.Mid(nStart, nEnd - nStart);
        if (strPart.IsEmpty() && !bKeepEmpty)
            continue;
        if (nCase > 0)
            strPart.MakeUpper();
        else if (nCase < 0)
            strPart.MakeLower();
        add(strPart);
    }
}

}

void CZynCommonTools::RemoveAmpersands(CString& strText, BOOL bDoubledAsSingle)
{
    if (!m_bStripMnemonics)
        return;
    constexpr LPCWSTR Placeholder = u"\1\1";
    strText.Replace(u"&&", Placeholder);
    strText.Remove(u'&');
    strText.Replace(Placeholder, bDoubledAsSingle ? u"&" : u"&&");
}

TCHAR CZynCommonTools::GetMnemonicChar(const CString& strText)
{
    if (strText.GetLength() <= 1)
        return 0;
    CString strKeys(strText);
    strKeys.Replace(u"&&", u"");
    const int nSign = strKeys.Find(u'&');
    return nSign >= 0 && nSign + 1 < strKeys.GetLength() ? strKeys.Mid(nSign + 1, 1).MakeUpper()[0] : 0;
}

BOOL CZynCommonTools::AppendBackslash(CString& strPath, BOOL)
{
    if (strPath.IsEmpty() || strPath[strPath.GetLength() - 1] == platform::paths::Separator)
        return FALSE;
    strPath += platform::paths::Separator;
    return TRUE;
}

void CZynCommonTools::SplitPath(LPCWSTR lpszPath, LPWSTR lpszDrive, LPWSTR lpszDir, LPWSTR lpszName, LPWSTR lpszExt)
{
    if (lpszPath)
        _wsplitpath(lpszPath, lpszDrive, lpszDir, lpszName, lpszExt);
}

void CZynCommonTools::MakePath(LPWSTR lpszPath, LPCWSTR lpszDrive, LPCWSTR lpszDir, LPCWSTR lpszName, LPCWSTR lpszExt)
{
    if (lpszPath)
        _wmakepath(lpszPath, lpszDrive, lpszDir, lpszName, lpszExt);
}

CString CZynCommonTools::GetFileExtension(const CString& strPath)
{
    const int nDot = strPath.ReverseFind(u'.');
    return nDot > strPath.ReverseFind(platform::paths::Separator) ? strPath.Mid(nDot) : CString();
}

BOOL CZynCommonTools::UnquoteAndExpand(CString& strText)
{
    const CString strOld(strText);
    strText.Trim();
    const int nLength = strText.GetLength();
    if (nLength >= 3 && strText[0] == u'"' && strText[nLength - 1] == u'"')
        strText = strText.Mid(1, nLength - 2);
    if (strText.Find(u'%') >= 0) {
        TCHAR szExpanded[MAX_PATH] = {};
        const DWORD dwSize = ExpandEnvironmentStringsW(strText, szExpanded, MAX_PATH);
        if (dwSize > 0 && dwSize <= MAX_PATH)
            strText = szExpanded;
    }
    return strText != strOld;
}

// No share hangs on a drive's letter here: its path stays as it is.
BOOL CZynCommonTools::MapUncPathToDrive(CString&)
{
    return FALSE;
}

int CZynCommonTools::SplitString(const CString& strText, LPCWSTR lpszDelimiters, CStringArray& arParts, int nCase,
                                 BOOL bKeepEmpty)
{
    arParts.RemoveAll();
    ForEachPart(strText, lpszDelimiters, nCase, bKeepEmpty, [&](const CString& strPart) { arParts.Add(strPart); });
    return int(arParts.GetSize());
}

int CZynCommonTools::SplitString(const CString& strText, LPCWSTR lpszDelimiters, CStringList& lstParts, int nCase,
                                 BOOL bKeepEmpty)
{
    lstParts.RemoveAll();
    ForEachPart(strText, lpszDelimiters, nCase, bKeepEmpty, [&](const CString& strPart) { lstParts.AddTail(strPart); });
    return int(lstParts.GetCount());
}

void CZynCommonTools::AddQuotedItem(CString& strList, const CString& strItem, BOOL bPrepend, TCHAR cDelimiter,
                                    TCHAR cQuote)
{
    CString strQuoted(strItem);
    if (strItem.IsEmpty() || strItem.Find(cDelimiter) >= 0 || strItem.Find(cQuote) >= 0) {
        const CString strQuote(cQuote);
        strQuoted.Replace(strQuote, strQuote + strQuote);
        strQuoted = strQuote + strQuoted + strQuote;
    }
    if (strList.IsEmpty())
        strList = strQuoted;
    else
        strList = bPrepend ? strQuoted + cDelimiter + strList : strList + cDelimiter + strQuoted;
}

CString CZynCommonTools::GetNextToken(const CString& strText, int& nPos, LPCWSTR lpszDelimiters, TCHAR cQuote)
{
    const int nLength = strText.GetLength();
    if (nPos < 0 || nPos >= nLength)
        return CString();
    const int nStart = nPos;
    if (!lpszDelimiters || !*lpszDelimiters) {
        nPos = nLength;
        return strText.Mid(nStart);
    }
    const auto isEnd = [&](int nIndex) { return nIndex >= nLength || IsOneOf(strText[nIndex], lpszDelimiters); };

    if (strText[nStart] == cQuote)
        for (int i = nStart + 1; i < nLength; ++i) {
            if (strText[i] != cQuote)
                continue;
            if (isEnd(i + 1)) {
                nPos = std::min(i + 2, nLength);
                CString strToken = strText.Mid(nStart + 1, i - nStart - 1);
                strToken.Replace(CString(cQuote) + cQuote, CString(cQuote));
                return strToken;
            }
            if (strText[i + 1] == cQuote)
                ++i; // one quote of the item, written twice
        }

    int nEnd = nStart;
    while (!isEnd(nEnd))
        ++nEnd;
    nPos = std::min(nEnd + 1, nLength);
    return strText.Mid(nStart, nEnd - nStart);
}

void CZynCommonTools::CopyString(LPWSTR lpszBuffer, int nSize, LPCWSTR lpszText)
{
    CopyStringToBuffer(lpszText, lpszBuffer, nSize);
}

int CZynCommonTools::CopyStringToBuffer(const CString& strText, LPWSTR lpszBuffer, int nSize)
{
    if (!lpszBuffer || nSize <= 0)
        return 0;
    const int nLength = std::min(strText.GetLength(), nSize - 1);
    std::copy_n(strText.GetString(), nLength, lpszBuffer);
    lpszBuffer[nLength] = 0;
    return nLength;
}

void CZynCommonTools::AppendFilterSuffix(CString& strFilter, OPENFILENAME& ofn, CDocTemplate* pTemplate,
                                         CString* pstrDefaultExt)
{
    CString strName, strExtensions;
    if (!pTemplate || !pTemplate->GetDocString(strName, CDocTemplate::filterName) || strName.IsEmpty() ||
        !pTemplate->GetDocString(strExtensions, CDocTemplate::filterExt) || strExtensions.IsEmpty())
        return;
    CString strPatterns;
    ForEachPart(strExtensions, u";", 0, FALSE, [&](const CString& strExtension) {
        if (pstrDefaultExt && pstrDefaultExt->IsEmpty()) {
            *pstrDefaultExt = strExtension.Mid(1);
            ofn.lpstrDefExt = *pstrDefaultExt;
            ofn.nFilterIndex = ofn.nMaxCustFilter + 1;
        }
        strPatterns += (strPatterns.IsEmpty() ? u"*" : u";*") + strExtension;
    });
    strFilter += strName;
    strFilter.AppendChar(0);
    strFilter += strPatterns;
    strFilter.AppendChar(0);
    ++ofn.nMaxCustFilter;
}

void CZynCommonTools::AppendAllFilesFilter(CString& strFilter)
{
    CString strName;
    strName.LoadString(AFX_IDS_ALLFILTER);
    strFilter += strName;
    strFilter.AppendChar(0);
    strFilter += u"*.*";
    strFilter.AppendChar(0);
}

void CZynCommonTools::GetUrlPrefixes(CStringList& lstPrefixes)
{
    lstPrefixes.RemoveAll();
    for (LPCWSTR lpszPrefix : {u"http://", u"https://", u"ftp://", u"mailto:"})
        lstPrefixes.AddTail(lpszPrefix);
}

BOOL CZynCommonTools::IsUrl(CString strText)
{
    strText.Trim().MakeLower();
    CStringList lstPrefixes;
    GetUrlPrefixes(lstPrefixes);
    for (POSITION pos = lstPrefixes.GetHeadPosition(); pos;)
        if (strText.Find(lstPrefixes.GetNext(pos)) == 0)
            return TRUE;
    return FALSE;
}

int CZynCommonTools::LoadStringForLanguage(HINSTANCE hInstance, UINT nId, LPWSTR lpszBuffer, int nSize, WORD wLanguage)
{
    if (!lpszBuffer || nSize <= 0)
        return 0;
    lpszBuffer[0] = 0;
    if (SystemInfo().m_bThreadLocaleStrings && wLanguage == 0)
        wLanguage = MAKELANGID(PRIMARYLANGID(LANGIDFROMLCID(GetThreadLocale())), 1);

    // Strings come in blocks of 16, each behind its length.
    LPCWSTR lpszBlock = MAKEINTRESOURCEW(nId / 16 + 1);
    HRSRC hBlock = FindResourceExW(hInstance, RT_STRING, lpszBlock, wLanguage);
    if (!hBlock)
        hBlock = FindResourceExW(hInstance, RT_STRING, lpszBlock, 0);
    if (!hBlock)
        return 0;
    auto* pEntry = static_cast<const WCHAR*>(LockResource(LoadResource(hInstance, hBlock)));
    const WCHAR* pEnd = pEntry + SizeofResource(hInstance, hBlock) / sizeof(WCHAR);
    for (UINT nSkip = nId % 16; nSkip && pEntry < pEnd; --nSkip)
        pEntry += 1 + *pEntry;
    if (pEntry >= pEnd || *pEntry >= pEnd - pEntry)
        return 0;
    return CopyStringToBuffer(CString(pEntry + 1, *pEntry), lpszBuffer, nSize);
}

CString CZynCommonTools::LoadTooltipText(UINT nId)
{
    CString strText;
    if (nId == 0 || nId == UINT(-1) || !strText.LoadString(nId))
        return CString();
    const int nFeed = strText.Find(u'\n');
    return nFeed < 0 ? CString() : strText.Mid(nFeed + 1);
}

BOOL CZynCommonTools::FillComboFromResource(CWnd* pDialog, UINT nControlId, TCHAR cDelimiter, UINT nStringId)
{
    CWnd* pCombo = AfxGetSafeHwnd(pDialog) ? pDialog->GetDlgItem(int(nControlId)) : nullptr;
    CString strItems;
    CStringArray arItems;
    if (!IsWindowClass(pCombo, u"ComboBox") || !strItems.LoadString(nStringId ? nStringId : nControlId) ||
        !CZynTagParser::ParseStringArray(strItems, CString(cDelimiter), arItems, FALSE, FALSE) || arItems.IsEmpty())
        return FALSE;
    const LRESULT nSelected = pCombo->SendMessage(CB_GETCURSEL);
    pCombo->SendMessage(CB_RESETCONTENT);
    for (INT_PTR i = 0; i < arItems.GetSize(); ++i)
        pCombo->SendMessage(CB_ADDSTRING, 0, LPARAM(arItems[i].GetString()));
    if (nSelected != CB_ERR)
        pCombo->SendMessage(CB_SETCURSEL, WPARAM(nSelected));
    return TRUE;
}

HMODULE CZynCommonTools::LoadDll(LPCWSTR lpszName)
{
    if (!lpszName)
        return nullptr;
    auto* pApp = dynamic_cast<CZynWinApp*>(AfxGetApp());
    HMODULE hModule = pApp ? pApp->OnAppHook(lpszName) : nullptr;
    return hModule ? hModule : LoadLibraryW(lpszName);
}

TCHAR CZynCommonTools::GetDecimalSeparator()
{
    CString strText;
    strText.Format(u"%.1f", 0.1);
    return strText.GetLength() < 2 ? u'.' : strText[1];
}

CRuntimeClass* CZynCommonTools::FindRuntimeClass(LPCSTR lpszName)
{
    return lpszName && *lpszName ? CRuntimeClass::FromName(lpszName) : nullptr;
}

CRuntimeClass* CZynCommonTools::FindRuntimeClass(LPCWSTR lpszName)
{
    return lpszName && *lpszName ? CRuntimeClass::FromName(lpszName) : nullptr;
}

BOOL CZynCommonTools::IsWorkspaceLoadingState()
{
    return GetWorkspace() && CZynWorkspace::IsLoading();
}
