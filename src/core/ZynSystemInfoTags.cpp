/*
 * Takes the value of a tag out of a text and, on request, turns its escapes into plain characters.
 * The parser delivers the raw value; then the outer quotes go, then the backslash escapes are
 * replaced. Last, the value is cut into runs of word characters, and AppendWord decodes each run
 * or keeps it.
 */
#include <algorithm>

#include "core/ZynSystemInfo.h"
#include "core/ZynTagParser.h"

namespace
{

struct Sign {
    std::u16string_view word;
    WCHAR character;
};
constexpr Sign Signs[] = {{u"LT", u'<'}, {u"GT", u'>'}, {u"AMP", u'&'}};

// A run of letters that consists of such words only, as in "LTGT", becomes the characters; "DEFAULT" stays.
void AppendWord(std::u16string& text, std::u16string_view word)
{
    std::u16string signs;
    for (auto rest = word; !rest.empty();) {
        auto sign = std::find_if(std::begin(Signs), std::end(Signs),
                                 [&rest](const Sign& sign) { return rest.starts_with(sign.word); });
        if (sign == std::end(Signs)) {
            // One part that doesn't match brings back the whole word: LTD first yields a sign for
            // LT, fails at D and stays LTD.
            text += word;
            return;
        }
        signs += sign->character;
        rest.remove_prefix(sign->word.size());
    }
    text += signs;
}

bool IsWordCharacter(WCHAR c)
{
    return iswalnum(c) || c == u'_';
}

}

BOOL CZynSystemInfo::ExtractTag(CString& buffer, LPCWSTR tag, CString& value, BOOL unescape)
{
    if (!CZynTagParser::ExtractTag(buffer, tag, value))
        return FALSE;
    if (!unescape)
        return TRUE;
    int length = value.GetLength();
    // The length test keeps a lone quotation mark from counting as both ends.
    if (length > 1 && value[0] == u'"' && value[length - 1] == u'"')
        value = value.Mid(1, length - 2);
    value.Replace(u"\\t", u"\t");
    value.Replace(u"\\n", u"\n");
    value.Replace(u"\\r", u"\r");
    value.Replace(u"\\b", u"\b");

    // This view points into value, so value must not change until the loop is done.
    std::u16string_view rest(value.GetString(), size_t(value.GetLength()));
    std::u16string text;
    while (!rest.empty()) {
        auto end = std::find_if_not(rest.begin(), rest.end(), IsWordCharacter);
        AppendWord(text, rest.substr(0, size_t(end - rest.begin())));
        rest.remove_prefix(size_t(end - rest.begin()));
        if (!rest.empty()) {
            text += rest[0];
            rest.remove_prefix(1);
        }
    }
    value = CString(text);
    return TRUE;
}
