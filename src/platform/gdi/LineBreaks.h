#pragma once
// Where lines may end in Chinese and Japanese, which are written without blanks. Korean has them.

#include <string_view>

namespace platform
{

inline bool IsIdeograph(char16_t c)
{
    return (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFF0);
}

// No line begins with a full stop, or ends with an opening bracket.
inline bool StaysTogether(char16_t before, char16_t after)
{
    constexpr std::u16string_view opening = u"([{‘“〈《「『【〔〖〘〝（［｛｟｢￥＄";
    constexpr std::u16string_view closing =
        u"!%),.:;?]}°’”‰′″℃、。々〉》」』】〕〗〙〟゛゜ゝゞ・ヽヾー！％），．：；？］｝｠｡｣､･ﾞﾟ"
        u"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ";
    return opening.find(before) != opening.npos || closing.find(after) != closing.npos;
}

inline bool MayBreakBetween(char16_t before, char16_t after)
{
    return (IsIdeograph(before) || IsIdeograph(after)) && !StaysTogether(before, after);
}

}
