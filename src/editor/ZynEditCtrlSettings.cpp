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

// One entry of the table that ParseColor searches. The text is compared in lower case and with
// "grey" turned into "gray", so names must be written that way here.
struct ColorName {
    LPCTSTR name;
    COLORREF color;
};
// These are tried before the names of CZynColor and win where both know a name: "green" is (0,
// 255, 0) here, not the darker green of web pages.
constexpr ColorName ColorNames[] = {
    {u"black", RGB(0, 0, 0)},        {u"darkred", RGB(128, 0, 0)},   {u"darkgreen", RGB(0, 128, 0)},
    {u"brown", RGB(128, 128, 0)},    {u"darkblue", RGB(0, 0, 128)},  {u"darkmagenta", RGB(128, 0, 128)},
    {u"darkcyan", RGB(0, 128, 128)}, {u"gray", RGB(192, 192, 192)},  {u"darkgray", RGB(128, 128, 128)},
    {u"red", RGB(255, 0, 0)},        {u"green", RGB(0, 255, 0)},     {u"yellow", RGB(255, 255, 0)},
    {u"blue", RGB(0, 0, 255)},       {u"magenta", RGB(255, 0, 255)}, {u"cyan", RGB(0, 255, 255)},
    {u"white", RGB(255, 255, 255)},
};

// A tag that is found is taken out of the text. The loops of LoadXMLSettingsFromBuffer depend on
// this, as each call must find the next tag and the last one none.
BOOL Take(CString& text, LPCTSTR tag, CString& value)
{
    return CZynSystemInfo::ExtractTag(text, tag, value);
}

// Writes to value only when the tag is there, so a missing tag keeps the present setting.
BOOL TakeText(CString& text, LPCTSTR tag, CString& value)
{
    CString found;
    if (!CZynSystemInfo::ExtractTag(text, tag, found, TRUE))
        return FALSE;
    value = found;
    return TRUE;
}

// The default is for a missing tag only. A tag with any other value than TRUE in whatever case,
// such as 1, gives FALSE.
BOOL TakeBool(CString& text, LPCTSTR tag, BOOL isDefault)
{
    CString value;
    return Take(text, tag, value) ? value.CompareNoCase(u"TRUE") == 0 : isDefault;
}

// The default is for a missing tag only; a colour that can't be read becomes black by way of
// ParseColor.
COLORREF TakeColor(CString& text, LPCTSTR tag, COLORREF defaultColor = NoColor)
{
    CString value;
    return Take(text, tag, value) ? CZynEditCtrl::ParseColor(value) : defaultColor;
}

}

// Sets both colours at once, so that the dark one always fits the other.
void CZynColorBlock::SetColor(COLORREF clr)
{
    m_clrText = clr;
    m_clrDark = CZynEditCtrl::MakeDarkModeColor(clr);
}

// Black becomes a middle gray instead of being inverted, and NoColor stays what it is, so that
// "not set" isn't turned into a colour.
COLORREF CZynEditCtrl::MakeDarkModeColor(COLORREF clr)
{
    if (clr == NoColor)
        return NoColor;
    return clr == 0 ? RGB(127, 127, 127) : CZynGdiPainter::InvertLightness(clr, TRUE);
}

// Reads a name in quotation marks, or 3 or 6 hex digits with or without #. All else gives black,
// so a caller can't tell an error from real black.
COLORREF CZynEditCtrl::ParseColor(const CString& colorText)
{
    CString text = colorText;
    text.Trim();
    if (text.IsEmpty())
        return 0;
    if (text[0] == u'"') {
        // Drops the quotation marks at both ends. For a single one the length would be -1, so it
        // is held at 0.
        text = text.Mid(1, std::max(0, text.GetLength() - 2));
        text.MakeLower();
        text.Replace(u"grey", u"gray");
        for (const ColorName& color : ColorNames)
            if (text == color.name)
                return color.color;
        for (COLORREF clr : CZynColor::InitNamedColors()) {
            const auto it = CZynColor::GetColorNames().find(clr);
            if (it == CZynColor::GetColorNames().end())
                continue;
            CString name = it->second;
            // The names there may have spaces, which the settings leave out.
            name.Remove(u' ');
            if (name.CompareNoCase(text) == 0)
                return clr;
        }
        return 0;
    }
    if (text[0] == u'#')
        text = text.Mid(1);
    const int length = text.GetLength();
    // Checked in full, because wcstoul would stop quietly at the first wrong character and return
    // what it had so far.
    if ((length != 3 && length != 6) || text.SpanIncluding(u"0123456789abcdefABCDEF") != text)
        return 0;
    if (length == 3) {
        // Each digit is doubled: 1af becomes 11aaff, which is RGB(17, 170, 255).
        CString sixDigits;
        for (int n = 0; n < 3; ++n)
            sixDigits += CString(text[n], 2);
        text = sixDigits;
    }
    const unsigned long value = wcstoul(text, nullptr, 16);
    // The text has red in front, while a COLORREF has it in the lowest byte, so the number can't
    // be used as it is.
    return RGB(value >> 16 & 0xFF, value >> 8 & 0xFF, value & 0xFF);
}

void CZynEditCtrl::ClearColorData()
{
    m_rangePlain = {0, 0};
    if (m_hWnd)
        Invalidate(FALSE);
    m_wordColors.clear();
    m_colorBlocks.RemoveAll();
}

// Words without regard to case are stored in capitals, so a search has to try the capitals too. A
// later call with the same key replaces the entry: "if" without case and "IF" with case share one.
void CZynEditCtrl::SetWordColor(const CString& word, COLORREF clr, COLORREF backColor, BOOL caseSensitive)
{
    CString key = word;
    if (!caseSensitive)
        key.MakeUpper();
    m_wordColors[key.GetString()] = {clr, MakeDarkModeColor(clr), backColor, caseSensitive};
    if (m_hWnd)
        Invalidate(FALSE);
}

// Returns nullptr for a block it refuses: one without a start, one with a delimiter that is too
// long, or a second one for the whole text, which also needs an end. IsNearBlockDelimiter relies
// on the length limit.
POSITION CZynEditCtrl::AddColorBlock(const CString& start, const CString& end, BOOL wholeText, COLORREF clr,
                                     COLORREF backColor, BOOL caseSensitive, BOOL wholeWord)
{
    m_rangePlain = {0, 0};
    if (start.IsEmpty() || start.GetLength() > m_nMaxDelimiterLength || end.GetLength() > m_nMaxDelimiterLength)
        return nullptr;
    if (wholeText) {
        if (end.IsEmpty())
            return nullptr;
        for (POSITION pos = m_colorBlocks.GetHeadPosition(); pos;)
            if (m_colorBlocks.GetNext(pos).m_bWholeText)
                return nullptr;
    }
    CZynColorBlock block;
    block.m_strStart = start;
    block.m_strEnd = end;
    if (!caseSensitive) {
        block.m_strStart.MakeUpper();
        block.m_strEnd.MakeUpper();
    }
    block.SetColor(clr);
    block.m_clrBack = backColor;
    block.m_bWholeText = wholeText;
    block.m_bCaseSensitive = caseSensitive;
    block.m_bWholeWord = wholeWord;
    if (m_hWnd)
        Invalidate(FALSE);
    // Longer starts stand first, so that going through the list meets "///" before "//". Among
    // equal lengths the newest comes first.
    for (POSITION pos = m_colorBlocks.GetHeadPosition(); pos;) {
        const POSITION posBlock = pos;
        if (m_colorBlocks.GetNext(pos).m_strStart.GetLength() <= start.GetLength())
            return m_colorBlocks.InsertBefore(posBlock, block);
    }
    return m_colorBlocks.AddTail(block);
}

// Tells whether a delimiter lies at or close to a range. With a limit of 10, the range 100 to 105
// is searched from 90 to 115, so a delimiter that only touches the range is found whole. One
// merely close by gives TRUE as well.
BOOL CZynEditCtrl::IsNearBlockDelimiter(int offset, int endOffset) const
{
    const int start = std::clamp(offset - m_nMaxDelimiterLength, 0, m_text.GetLength());
    const int end = std::clamp(std::max(offset, endOffset) + m_nMaxDelimiterLength, 0, m_text.GetLength());
    const CString exact = m_text.Mid(start, end - start);
    CString upper = exact;
    upper.MakeUpper();
    for (POSITION pos = m_colorBlocks.GetHeadPosition(); pos;) {
        const CZynColorBlock& block = m_colorBlocks.GetNext(pos);
        const CString& near = block.m_bCaseSensitive ? exact : upper;
        if (near.Find(block.m_strStart) >= 0 || (!block.m_strEnd.IsEmpty() && near.Find(block.m_strEnd) >= 0))
            return TRUE;
    }
    return FALSE;
}

BOOL CZynEditCtrl::LoadXMLSettings(LPCTSTR path)
{
    CString fullPath = path;
    if (fullPath.IsEmpty())
        return FALSE;
    // A bare file name is looked for beside the program, not in the current directory.
    if (fullPath.FindOneOf(u"\\/:") < 0) {
        TCHAR module[MAX_PATH] = {};
        ::GetModuleFileNameW(nullptr, module, MAX_PATH);
        const CString modulePath = module;
        fullPath =
            modulePath.Left(std::max(modulePath.ReverseFind(u'\\'), modulePath.ReverseFind(u'/')) + 1) + fullPath;
    }
    CString settings;
    try {
        CFile file;
        if (!file.Open(fullPath, CFile::modeRead | CFile::shareDenyWrite))
            return FALSE;
        // No settings are this long; whatever it is, it would only be read for nothing.
        constexpr ULONGLONG maxLength = 16 << 20;
        const ULONGLONG length = file.GetLength();
        if (length > maxLength)
            return FALSE;
        std::string text(size_t(length), '\0');
        // Read may deliver less than was asked for, and the text is cut to what came.
        text.resize(file.Read(text.data(), UINT(length)));
        // Line breaks go before any tag is read, so they never become part of a value.
        std::erase_if(text, [](char ch) { return ch == '\r' || ch == '\n'; });
        settings = CString(text.c_str());
    } catch (CFileException* exception) {
        exception->ReportError();
        // MFC throws this exception as a pointer, and who catches it has to delete it.
        exception->Delete();
        return FALSE;
    }
    return LoadXMLSettingsFromBuffer(settings);
}

BOOL CZynEditCtrl::LoadXMLSettingsFromResource(LPCTSTR name, LPCTSTR type)
{
    CString settings;
    if (!CZynResourceData(name, type).GetAsString(settings) || settings.IsEmpty())
        return FALSE;
    return LoadXMLSettingsFromBuffer(settings);
}

BOOL CZynEditCtrl::LoadXMLSettingsFromResource(UINT id, LPCTSTR type)
{
    return LoadXMLSettingsFromResource(MAKEINTRESOURCEW(id), type);
}

// Word colours and blocks are replaced as a whole, while most other settings stay as they are when
// their tag is missing. It works on a copy, because reading takes the tags out of the text.
BOOL CZynEditCtrl::LoadXMLSettingsFromBuffer(const CString& settings)
{
    ClearColorData();
    CString text = settings;
    CString section, item, value;

    if (Take(text, u"OPTIONS", section)) {
        TakeText(section, u"WordDelimeters", m_strWordDelimiters);
        TakeText(section, u"SpecialDelimiters", m_strSpecialDelimiters);
        TakeText(section, u"IntelliSenseChars", m_strIntelliSenseChars);
        if (Take(section, u"EscapeSequences", item))
            while (TakeText(item, u"EscapeSequence", value))
                m_escapeSequences.AddTail(value);
        if (TakeText(section, u"CommentString", value))
            SetCommentString(value);
    }

    if (Take(text, u"COLOR_DATA", section)) {
        m_clrText = TakeColor(section, u"EditTextColor", m_clrText);
        m_clrBack = TakeColor(section, u"EditBackColor", m_clrBack);
        // One tag serves for both the focused and the unfocused selection.
        if (Take(section, u"SelTextColor", value))
            m_clrSelText = m_clrSelTextUnfocused = ParseColor(value);
        if (Take(section, u"SelBackColor", value))
            m_clrSelBack = m_clrSelBackUnfocused = ParseColor(value);

        while (Take(section, u"KEYWORDS", item)) {
            const BOOL caseSensitive = TakeBool(item, u"CaseSensitive", TRUE);
            // A group without a colour is passed over, and reading goes on with the next.
            if (!Take(item, u"Color", value))
                continue;
            const COLORREF clr = ParseColor(value);
            const COLORREF backColor = TakeColor(item, u"BackColor");
            while (Take(item, u"Keyword", value))
                SetWordColor(value, clr, backColor, caseSensitive);
        }

        CString list;
        if (Take(section, u"WORDS", list)) {
            CString color;
            // Here the reading ends at the first entry that lacks its word or its colour.
            while (Take(list, u"WORD", item) && Take(item, u"Val", value) && Take(item, u"Color", color)) {
                const COLORREF backColor = TakeColor(item, u"BackColor");
                SetWordColor(value, ParseColor(color), backColor, TakeBool(item, u"CaseSensitive", TRUE));
            }
        }

        if (Take(section, u"BLOCKS", list)) {
            CString start;
            while (Take(list, u"BLOCK", item) && TakeText(item, u"Start", start)) {
                // New for each block, since TakeText leaves it alone when the tag is missing and
                // the end of the block before would be used again.
                CString end;
                TakeText(item, u"End", end);
                const COLORREF clr = TakeColor(item, u"Color");
                const COLORREF backColor = TakeColor(item, u"BackColor");
                const BOOL wholeText = TakeBool(item, u"WholeText", FALSE);
                const BOOL caseSensitive = TakeBool(item, u"CaseSensitive", TRUE);
                AddColorBlock(start, end, wholeText, clr, backColor, caseSensitive,
                              TakeBool(item, u"WholeWord", FALSE));
            }
        }
    }

    // Outlining and links come last, so the colours are already in force if FALSE is returned
    // here. Both sections may be missing, which is no error.
    if (Take(text, u"OUTLINE_DATA", section) && !LoadOutlineSettings(section))
        return FALSE;
    return Take(text, u"HYPERLINKS", section) ? LoadHyperlinkSettings(section) : TRUE;
}
