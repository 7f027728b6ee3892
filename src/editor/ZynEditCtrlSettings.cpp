// The syntax settings: which words and blocks have which colours, and what the other parts of the editor read from the
// same text.

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynResourceData.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynGdiPainter.h"
#include "editor/ZynEditCtrl.h"
#include "graphics/ZynColor.h"

namespace
{

constexpr COLORREF NoColor = COLORREF(-1);

struct ColorName {
    LPCTSTR name;
    COLORREF color;
};
constexpr ColorName ColorNames[] = {
    {u"black", RGB(0, 0, 0)},        {u"darkred", RGB(128, 0, 0)},   {u"darkgreen", RGB(0, 128, 0)},
    {u"brown", RGB(128, 128, 0)},    {u"darkblue", RGB(0, 0, 128)},  {u"darkmagenta", RGB(128, 0, 128)},
    {u"darkcyan", RGB(0, 128, 128)}, {u"gray", RGB(192, 192, 192)},  {u"darkgray", RGB(128, 128, 128)},
    {u"red", RGB(255, 0, 0)},        {u"green", RGB(0, 255, 0)},     {u"yellow", RGB(255, 255, 0)},
    {u"blue", RGB(0, 0, 255)},       {u"magenta", RGB(255, 0, 255)}, {u"cyan", RGB(0, 255, 255)},
    {u"white", RGB(255, 255, 255)},
};

BOOL Take(CString& strText, LPCTSTR lpszTag, CString& strValue)
{
    return CZynSystemInfo::ExtractTag(strText, lpszTag, strValue);
}

BOOL TakeText(CString& strText, LPCTSTR lpszTag, CString& strValue)
{
    CString strFound;
    if (!CZynSystemInfo::ExtractTag(strText, lpszTag, strFound, TRUE))
        return FALSE;
    strValue = strFound;
    return TRUE;
}

BOOL TakeBool(CString& strText, LPCTSTR lpszTag, BOOL bDefault)
{
    CString strValue;
    return Take(strText, lpszTag, strValue) ? strValue.CompareNoCase(u"TRUE") == 0 : bDefault;
}

COLORREF TakeColor(CString& strText, LPCTSTR lpszTag, COLORREF clrDefault = NoColor)
{
    CString strValue;
    return Take(strText, lpszTag, strValue) ? CZynEditCtrl::ParseColor(strValue) : clrDefault;
}

}

void CZynColorBlock::SetColor(COLORREF clr)
{
    m_clrText = clr;
    m_clrDark = CZynEditCtrl::MakeDarkModeColor(clr);
}

COLORREF CZynEditCtrl::MakeDarkModeColor(COLORREF clr)
{
    if (clr == NoColor)
        return NoColor;
    return clr == 0 ? RGB(127, 127, 127) : CZynGdiPainter::InvertLightness(clr, TRUE);
}

COLORREF CZynEditCtrl::ParseColor(const CString& strColor)
{
    CString strText = strColor;
    strText.Trim();
    if (strText.IsEmpty())
        return 0;
    if (strText[0] == u'"') {
        strText = strText.Mid(1, std::max(0, strText.GetLength() - 2));
        strText.MakeLower();
        strText.Replace(u"grey", u"gray");
        for (const ColorName& color : ColorNames)
            if (strText == color.name)
                return color.color;
        for (COLORREF clr : CZynColor::InitNamedColors()) {
            const auto it = CZynColor::GetColorNames().find(clr);
            if (it == CZynColor::GetColorNames().end())
                continue;
            CString strName = it->second;
            strName.Remove(u' ');
            if (strName.CompareNoCase(strText) == 0)
                return clr;
        }
        return 0;
    }
    if (strText[0] == u'#')
        strText = strText.Mid(1);
    const int nLength = strText.GetLength();
    if ((nLength != 3 && nLength != 6) || strText.SpanIncluding(u"0123456789abcdefABCDEF") != strText)
        return 0;
    if (nLength == 3) {
        CString strLong;
        for (int n = 0; n < 3; ++n)
            strLong += CString(strText[n], 2);
        strText = strLong;
    }
    const unsigned long nValue = wcstoul(strText, nullptr, 16);
    return RGB(nValue >> 16 & 0xFF, nValue >> 8 & 0xFF, nValue & 0xFF);
}

void CZynEditCtrl::ClearColorData()
{
    m_rangePlain = {0, 0};
    m_wordColors.clear();
    m_colorBlocks.RemoveAll();
}

void CZynEditCtrl::SetWordColor(const CString& strWord, COLORREF clr, COLORREF clrBack, BOOL bCaseSensitive)
{
    CString strKey = strWord;
    if (!bCaseSensitive)
        strKey.MakeUpper();
    m_wordColors[strKey.GetString()] = {clr, MakeDarkModeColor(clr), clrBack, bCaseSensitive};
}

POSITION CZynEditCtrl::AddColorBlock(const CString& strStart, const CString& strEnd, BOOL bWholeText, COLORREF clr,
                                     COLORREF clrBack, BOOL bCaseSensitive, BOOL bWholeWord)
{
    m_rangePlain = {0, 0};
    if (strStart.IsEmpty() || strStart.GetLength() > m_nMaxDelimiterLength ||
        strEnd.GetLength() > m_nMaxDelimiterLength)
        return nullptr;
    if (bWholeText) {
        if (strEnd.IsEmpty())
            return nullptr;
        for (POSITION pos = m_colorBlocks.GetHeadPosition(); pos;)
            if (m_colorBlocks.GetNext(pos).m_bWholeText)
                return nullptr;
    }
    CZynColorBlock block;
    block.m_strStart = strStart;
    block.m_strEnd = strEnd;
    if (!bCaseSensitive) {
        block.m_strStart.MakeUpper();
        block.m_strEnd.MakeUpper();
    }
    block.SetColor(clr);
    block.m_clrBack = clrBack;
    block.m_bWholeText = bWholeText;
    block.m_bCaseSensitive = bCaseSensitive;
    block.m_bWholeWord = bWholeWord;
    for (POSITION pos = m_colorBlocks.GetHeadPosition(); pos;) {
        const POSITION posBlock = pos;
        if (m_colorBlocks.GetNext(pos).m_strStart.GetLength() <= strStart.GetLength())
            return m_colorBlocks.InsertBefore(posBlock, block);
    }
    return m_colorBlocks.AddTail(block);
}

BOOL CZynEditCtrl::IsNearBlockDelimiter(int nOffset) const
{
    const int nStart = std::clamp(nOffset - m_nMaxDelimiterLength, 0, m_text.GetLength());
    const int nEnd = std::clamp(nOffset + m_nMaxDelimiterLength, 0, m_text.GetLength());
    const CString strExact = m_text.Mid(nStart, nEnd - nStart);
    CString strUpper = strExact;
    strUpper.MakeUpper();
    for (POSITION pos = m_colorBlocks.GetHeadPosition(); pos;) {
        const CZynColorBlock& block = m_colorBlocks.GetNext(pos);
        const CString& strNear = block.m_bCaseSensitive ? strExact : strUpper;
        if (strNear.Find(block.m_strStart) >= 0 || (!block.m_strEnd.IsEmpty() && strNear.Find(block.m_strEnd) >= 0))
            return TRUE;
    }
    return FALSE;
}

BOOL CZynEditCtrl::LoadXMLSettings(LPCTSTR lpszPath)
{
    CString strPath = lpszPath;
    if (strPath.IsEmpty())
        return FALSE;
    if (strPath.FindOneOf(u"\\/:") < 0) {
        TCHAR szModule[MAX_PATH] = {};
        ::GetModuleFileNameW(nullptr, szModule, MAX_PATH);
        const CString strModule = szModule;
        strPath = strModule.Left(std::max(strModule.ReverseFind(u'\\'), strModule.ReverseFind(u'/')) + 1) + strPath;
    }
    CString strSettings;
    try {
        CFile file;
        if (!file.Open(strPath, CFile::modeRead | CFile::shareDenyWrite))
            return FALSE;
        // No settings are this long; whatever it is, it would only be read for nothing.
        constexpr ULONGLONG maxLength = 16 << 20;
        const ULONGLONG nLength = file.GetLength();
        if (nLength > maxLength)
            return FALSE;
        std::string text(size_t(nLength), '\0');
        text.resize(file.Read(text.data(), UINT(nLength)));
        std::erase_if(text, [](char ch) { return ch == '\r' || ch == '\n'; });
        strSettings = CString(text.c_str());
    } catch (CFileException* pException) {
        pException->ReportError();
        pException->Delete();
        return FALSE;
    }
    return LoadXMLSettingsFromBuffer(strSettings);
}

BOOL CZynEditCtrl::LoadXMLSettingsFromResource(LPCTSTR lpszName, LPCTSTR lpszType)
{
    CString strSettings;
    if (!CZynResourceData(lpszName, lpszType).GetAsString(strSettings) || strSettings.IsEmpty())
        return FALSE;
    return LoadXMLSettingsFromBuffer(strSettings);
}

BOOL CZynEditCtrl::LoadXMLSettingsFromResource(UINT nID, LPCTSTR lpszType)
{
    return LoadXMLSettingsFromResource(MAKEINTRESOURCEW(nID), lpszType);
}

BOOL CZynEditCtrl::LoadXMLSettingsFromBuffer(const CString& strSettings)
{
    ClearColorData();
    CString strText = strSettings;
    CString strSection, strItem, strValue;

    if (Take(strText, u"OPTIONS", strSection)) {
        TakeText(strSection, u"WordDelimeters", m_strWordDelimiters);
        TakeText(strSection, u"SpecialDelimiters", m_strSpecialDelimiters);
        TakeText(strSection, u"IntelliSenseChars", m_strIntelliSenseChars);
        if (Take(strSection, u"EscapeSequences", strItem))
            while (TakeText(strItem, u"EscapeSequence", strValue))
                m_escapeSequences.AddTail(strValue);
        if (TakeText(strSection, u"CommentString", strValue))
            SetCommentString(strValue);
    }

    if (Take(strText, u"COLOR_DATA", strSection)) {
        m_clrText = TakeColor(strSection, u"EditTextColor", m_clrText);
        m_clrBack = TakeColor(strSection, u"EditBackColor", m_clrBack);
        if (Take(strSection, u"SelTextColor", strValue))
            m_clrSelText = m_clrSelTextUnfocused = ParseColor(strValue);
        if (Take(strSection, u"SelBackColor", strValue))
            m_clrSelBack = m_clrSelBackUnfocused = ParseColor(strValue);

        while (Take(strSection, u"KEYWORDS", strItem)) {
            const BOOL bCaseSensitive = TakeBool(strItem, u"CaseSensitive", TRUE);
            if (!Take(strItem, u"Color", strValue))
                continue;
            const COLORREF clr = ParseColor(strValue);
            const COLORREF clrBack = TakeColor(strItem, u"BackColor");
            while (Take(strItem, u"Keyword", strValue))
                SetWordColor(strValue, clr, clrBack, bCaseSensitive);
        }

        CString strList;
        if (Take(strSection, u"WORDS", strList)) {
            CString strColor;
            while (Take(strList, u"WORD", strItem) && Take(strItem, u"Val", strValue) &&
                   Take(strItem, u"Color", strColor)) {
                const COLORREF clrBack = TakeColor(strItem, u"BackColor");
                SetWordColor(strValue, ParseColor(strColor), clrBack, TakeBool(strItem, u"CaseSensitive", TRUE));
            }
        }

        if (Take(strSection, u"BLOCKS", strList)) {
            CString strStart;
            while (Take(strList, u"BLOCK", strItem) && TakeText(strItem, u"Start", strStart)) {
                CString strEnd;
                TakeText(strItem, u"End", strEnd);
                const COLORREF clr = TakeColor(strItem, u"Color");
                const COLORREF clrBack = TakeColor(strItem, u"BackColor");
                const BOOL bWholeText = TakeBool(strItem, u"WholeText", FALSE);
                const BOOL bCaseSensitive = TakeBool(strItem, u"CaseSensitive", TRUE);
                AddColorBlock(strStart, strEnd, bWholeText, clr, clrBack, bCaseSensitive,
                              TakeBool(strItem, u"WholeWord", FALSE));
            }
        }
    }

    if (Take(strText, u"OUTLINE_DATA", strSection) && !LoadOutlineSettings(strSection))
        return FALSE;
    return Take(strText, u"HYPERLINKS", strSection) ? LoadHyperlinkSettings(strSection) : TRUE;
}
