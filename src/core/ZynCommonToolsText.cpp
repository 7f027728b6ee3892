// Texts, lists in texts, paths, and what comes out of resources and modules.

#include "core/ZynCommonTools.h"
#include "core/ZynTagParser.h"
#include "platform/system/RunTimeLocale.h"

namespace
{

bool IsOneOf(TCHAR character, LPCWSTR set)
{
    for (; *set; ++set)
        if (*set == character)
            return true;
    return false;
}

// Hands the parts of text to add in their order, in upper case for a positive letterCase and in
// lower case for a negative one. "a,,b" gives "a" and "b", or "a", "" and "b" with keepEmpty.
// Without delimiters nothing is handed over, not even the whole text.
template <class Add>
void ForEachPart(const CString& text, LPCWSTR delimiters, int letterCase, BOOL keepEmpty, Add add)
{
    if (!delimiters || !*delimiters)
        return;
    // The bound is inclusive so that the part behind a last delimiter counts: with keepEmpty "a,"
    // gives "a" and "", and an empty text gives one empty part.
    for (int start = 0, end; start <= text.GetLength(); start = end + 1) {
        end = start;
        while (end < text.GetLength() && !IsOneOf(text[end], delimiters))
            ++end;
        CString part = text.Mid(start, end - start);
        if (part.IsEmpty() && !keepEmpty)
            continue;
        if (letterCase > 0)
            part.MakeUpper();
        else if (letterCase < 0)
            part.MakeLower();
        add(part);
    }
}

}

void CZynCommonTools::RemoveAmpersands(CString& text, BOOL doubledAsSingle)
{
    if (!m_bStripMnemonics)
        return;
    // Doubled signs hide behind control characters while Remove takes the single ones. "Save &&
    // &Quit" becomes "Save & Quit" with doubledAsSingle, else "Save && Quit".
    constexpr LPCWSTR Placeholder = u"\1\1";
    text.Replace(u"&&", Placeholder);
    text.Remove(u'&');
    text.Replace(Placeholder, doubledAsSingle ? u"&" : u"&&");
}

// Returns the key in upper case, or 0 if no character follows a single ampersand. "A&&B&c" first
// becomes "AB&c" and then gives 'C'.
TCHAR CZynCommonTools::GetMnemonicChar(const CString& text)
{
    if (text.GetLength() <= 1)
        return 0;
    CString keys(text);
    keys.Replace(u"&&", u"");
    const int sign = keys.Find(u'&');
    return sign >= 0 && sign + 1 < keys.GetLength() ? keys.Mid(sign + 1, 1).MakeUpper()[0] : 0;
}

// TRUE means that a separator was added. An empty path stays empty, since a lone separator would
// name the root.
BOOL CZynCommonTools::AppendBackslash(CString& path, BOOL)
{
    if (path.IsEmpty() || path[path.GetLength() - 1] == platform::paths::Separator)
        return FALSE;
    path += platform::paths::Separator;
    return TRUE;
}

void CZynCommonTools::SplitPath(LPCWSTR path, LPWSTR drive, LPWSTR dir, LPWSTR name, LPWSTR ext)
{
    if (path)
        _wsplitpath(path, drive, dir, name, ext);
}

void CZynCommonTools::MakePath(LPWSTR path, LPCWSTR drive, LPCWSTR dir, LPCWSTR name, LPCWSTR ext)
{
    if (path)
        _wmakepath(path, drive, dir, name, ext);
}

CString CZynCommonTools::GetFileExtension(const CString& path)
{
    const int dot = path.ReverseFind(u'.');
    // A dot counts only behind the last separator, so one in a directory's name gives no
    // extension. The result keeps its dot, as in ".txt".
    return dot > path.ReverseFind(platform::paths::Separator) ? path.Mid(dot) : CString();
}

// Trims, takes off one pair of quotes, then expands variables; in this order quotes that come out
// of a variable stay. Trimming alone is enough for the result to be TRUE.
BOOL CZynCommonTools::UnquoteAndExpand(CString& text)
{
    const CString old(text);
    text.Trim();
    const int length = text.GetLength();
    if (length >= 3 && text[0] == u'"' && text[length - 1] == u'"')
        text = text.Mid(1, length - 2);
    if (text.Find(u'%') >= 0) {
        TCHAR expanded[MAX_PATH] = {};
        const DWORD size = ExpandEnvironmentStringsW(text, expanded, MAX_PATH);
        // The size counts the closing zero. One above MAX_PATH means that the buffer was too
        // small, and then the text keeps its variables.
        if (size > 0 && size <= MAX_PATH)
            text = expanded;
    }
    return text != old;
}

// No share hangs on a drive's letter here: its path stays as it is.
BOOL CZynCommonTools::MapUncPathToDrive(CString&)
{
    return FALSE;
}

// Both overloads empty parts before they read text, so text must not be one of its elements.
int CZynCommonTools::SplitString(const CString& text, LPCWSTR delimiters, CStringArray& parts, int letterCase,
                                 BOOL keepEmpty)
{
    parts.RemoveAll();
    ForEachPart(text, delimiters, letterCase, keepEmpty, [&](const CString& part) { parts.Add(part); });
    return int(parts.GetSize());
}

int CZynCommonTools::SplitString(const CString& text, LPCWSTR delimiters, CStringList& parts, int letterCase,
                                 BOOL keepEmpty)
{
    parts.RemoveAll();
    ForEachPart(text, delimiters, letterCase, keepEmpty, [&](const CString& part) { parts.AddTail(part); });
    return int(parts.GetCount());
}

// Writes items so that GetNextToken can read them back. With a comma and double quotes, a,b
// becomes "a,b" and a"b becomes "a""b"; an empty item becomes "" and so still takes its place in
// the list.
void CZynCommonTools::AddQuotedItem(CString& list, const CString& item, BOOL prepend, TCHAR delimiter, TCHAR quote)
{
    CString quoted(item);
    if (item.IsEmpty() || item.Find(delimiter) >= 0 || item.Find(quote) >= 0) {
        const CString quoteText(quote);
        quoted.Replace(quoteText, quoteText + quoteText);
        quoted = quoteText + quoted + quoteText;
    }
    if (list.IsEmpty())
        list = quoted;
    else
        list = prepend ? quoted + delimiter + list : list + delimiter + quoted;
}

// Moves pos behind the delimiter that ended the token: "a,b" gives "a" with pos 2, then "b" with
// pos 3, the text's length. Loop on pos and not on the token, because an item may be empty.
CString CZynCommonTools::GetNextToken(const CString& text, int& pos, LPCWSTR delimiters, TCHAR quote)
{
    const int length = text.GetLength();
    if (pos < 0 || pos >= length)
        return CString();
    const int start = pos;
    if (!delimiters || !*delimiters) {
        pos = length;
        return text.Mid(start);
    }
    const auto isEnd = [&](int index) { return index >= length || IsOneOf(text[index], delimiters); };

    if (text[start] == quote)
        for (int i = start + 1; i < length; ++i) {
            if (text[i] != quote)
                continue;
            // A quote closes the item only before a delimiter or the end; i + 2 then skips the
            // quote and the delimiter.
            if (isEnd(i + 1)) {
                pos = std::min(i + 2, length);
                CString token = text.Mid(start + 1, i - start - 1);
                token.Replace(CString(quote) + quote, CString(quote));
                return token;
            }
            if (text[i + 1] == quote)
                ++i; // one quote of the item, written twice
        }

    // An item whose opening quote is never closed also gets here and is read as plain text, quote
    // included.
    int end = start;
    while (!isEnd(end))
        ++end;
    pos = std::min(end + 1, length);
    return text.Mid(start, end - start);
}

void CZynCommonTools::CopyString(LPWSTR buffer, int size, LPCWSTR text)
{
    CopyStringToBuffer(text, buffer, size);
}

// Cuts what does not fit and still closes the text: "abcdef" into a size of 4 leaves "abc" and
// returns 3.
int CZynCommonTools::CopyStringToBuffer(const CString& text, LPWSTR buffer, int size)
{
    if (!buffer || size <= 0)
        return 0;
    const int length = std::min(text.GetLength(), size - 1);
    std::copy_n(text.GetString(), length, buffer);
    buffer[length] = 0;
    return length;
}

// Appends a name and its patterns, each closed by a zero as the file dialog expects; ".txt;.log"
// becomes "*.txt;*.log". nMaxCustFilter serves as the count of filters so far, and the dialog's
// filter index starts at 1.
void CZynCommonTools::AppendFilterSuffix(CString& filter, OPENFILENAME& ofn, CDocTemplate* docTemplate,
                                         CString* defaultExt)
{
    CString name, extensions;
    if (!docTemplate || !docTemplate->GetDocString(name, CDocTemplate::filterName) || name.IsEmpty() ||
        !docTemplate->GetDocString(extensions, CDocTemplate::filterExt) || extensions.IsEmpty())
        return;
    CString patterns;
    ForEachPart(extensions, u";", 0, FALSE, [&](const CString& extension) {
        if (defaultExt && defaultExt->IsEmpty()) {
            *defaultExt = extension.Mid(1);
            // The structure points into defaultExt's own buffer, so that string must live on
            // unchanged until the dialog is done.
            ofn.lpstrDefExt = *defaultExt;
            ofn.nFilterIndex = ofn.nMaxCustFilter + 1;
        }
        patterns += (patterns.IsEmpty() ? u"*" : u";*") + extension;
    });
    filter += name;
    filter.AppendChar(0);
    filter += patterns;
    filter.AppendChar(0);
    ++ofn.nMaxCustFilter;
}

// Does not raise nMaxCustFilter, so it belongs behind the last AppendFilterSuffix; a default
// filter appended later would get too low an index.
void CZynCommonTools::AppendAllFilesFilter(CString& filter)
{
    CString name;
    name.LoadString(AFX_IDS_ALLFILTER);
    filter += name;
    filter.AppendChar(0);
    filter += u"*.*";
    filter.AppendChar(0);
}

void CZynCommonTools::GetUrlPrefixes(CStringList& prefixes)
{
    prefixes.RemoveAll();
    for (LPCWSTR prefix : {u"http://", u"https://", u"ftp://", u"mailto:"})
        prefixes.AddTail(prefix);
}

BOOL CZynCommonTools::IsUrl(CString text)
{
    text.Trim().MakeLower();
    CStringList prefixes;
    GetUrlPrefixes(prefixes);
    for (POSITION pos = prefixes.GetHeadPosition(); pos;)
        if (text.Find(prefixes.GetNext(pos)) == 0)
            return TRUE;
    return FALSE;
}

// Returns the characters copied. A missing string and an empty one both give 0 and leave an empty
// buffer.
int CZynCommonTools::LoadStringForLanguage(HINSTANCE instance, UINT id, LPWSTR buffer, int size, WORD language)
{
    if (!buffer || size <= 0)
        return 0;
    buffer[0] = 0;
    if (SystemInfo().m_bThreadLocaleStrings && language == 0)
        language = MAKELANGID(PRIMARYLANGID(LANGIDFROMLCID(GetThreadLocale())), 1);

    // Strings come in blocks of 16, each behind its length.
    LPCWSTR block = MAKEINTRESOURCEW(id / 16 + 1);
    HRSRC blockHandle = FindResourceExW(instance, RT_STRING, block, language);
    if (!blockHandle)
        blockHandle = FindResourceExW(instance, RT_STRING, block, 0);
    if (!blockHandle)
        return 0;
    auto* entry = static_cast<const WCHAR*>(LockResource(LoadResource(instance, blockHandle)));
    const WCHAR* end = entry + SizeofResource(instance, blockHandle) / sizeof(WCHAR);
    // String 100 lies in block 7 behind four others; each is passed by its length plus the one
    // unit that holds the length.
    for (UINT skip = id % 16; skip && entry < end; --skip)
        entry += 1 + *entry;
    // The length unit and its characters must fit into the rest of the block, or the copy would
    // read past its end.
    if (entry >= end || *entry >= end - entry)
        return 0;
    return CopyStringToBuffer(CString(entry + 1, *entry), buffer, size);
}

// A resource text holds the prompt and the tip: "Open a file\nOpen" gives "Open". Without a line
// feed there is no tip.
CString CZynCommonTools::LoadTooltipText(UINT id)
{
    CString text;
    if (id == 0 || id == UINT(-1) || !text.LoadString(id))
        return CString();
    const int feed = text.Find(u'\n');
    return feed < 0 ? CString() : text.Mid(feed + 1);
}

// With stringId 0 the control's id also names the string. The checks come before the reset, so a
// failure leaves the box's items alone.
BOOL CZynCommonTools::FillComboFromResource(CWnd* dialog, UINT controlId, TCHAR delimiter, UINT stringId)
{
    CWnd* combo = AfxGetSafeHwnd(dialog) ? dialog->GetDlgItem(int(controlId)) : nullptr;
    CString items;
    CStringArray itemArray;
    if (!IsWindowClass(combo, u"ComboBox") || !items.LoadString(stringId ? stringId : controlId) ||
        !CZynTagParser::ParseStringArray(items, CString(delimiter), itemArray, FALSE, FALSE) || itemArray.IsEmpty())
        return FALSE;
    // Resetting the content drops the selection, so its index is kept and set again, by position
    // and not by text.
    const LRESULT selected = combo->SendMessage(CB_GETCURSEL);
    combo->SendMessage(CB_RESETCONTENT);
    for (INT_PTR i = 0; i < itemArray.GetSize(); ++i)
        combo->SendMessage(CB_ADDSTRING, 0, LPARAM(itemArray[i].GetString()));
    if (selected != CB_ERR)
        combo->SendMessage(CB_SETCURSEL, WPARAM(selected));
    return TRUE;
}

// The loader held by SystemInfo() is tried first; LoadLibraryW steps in if there is none or it
// fails.
HMODULE CZynCommonTools::LoadDll(LPCWSTR name)
{
    if (!name)
        return nullptr;
    HMODULE module = SystemInfo().m_pfnLoadLibrary ? SystemInfo().m_pfnLoadLibrary(name) : nullptr;
    return module ? module : LoadLibraryW(name);
}

TCHAR CZynCommonTools::GetDecimalSeparator()
{
    return platform::RunTimePoint();
}

CRuntimeClass* CZynCommonTools::FindRuntimeClass(LPCSTR name)
{
    return name && *name ? CRuntimeClass::FromName(name) : nullptr;
}

CRuntimeClass* CZynCommonTools::FindRuntimeClass(LPCWSTR name)
{
    return name && *name ? CRuntimeClass::FromName(name) : nullptr;
}

BOOL CZynCommonTools::IsWorkspaceLoadingState()
{
    return SystemInfo().m_pfnIsWorkspaceLoading && SystemInfo().m_pfnIsWorkspaceLoading();
}
