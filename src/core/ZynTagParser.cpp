/*
 * Finds an element by name in a text, cuts it out and hands back its trimmed content. A short text
 * is searched and shortened directly by the static ExtractTag, while one above LongText is read
 * through an index of its tags where name and text allow it. The index leaves the buffer as it is
 * and only notes the ranges taken out, until GetBuffer writes what is left into the buffer. Since
 * the index looks into the buffer, it is dropped whenever the buffer changes.
 */
#include "core/ZynTagParser.h"

#include <map>
#include <unordered_map>
#include <vector>

#include "core/ZynResourceData.h"

namespace
{

using View = std::u16string_view;

constexpr LPCWSTR White = u" \t\r\n\v\f";
// Below this a search through the text is faster than an index.
constexpr int LongText = 2000;

View ViewOf(const CString& text)
{
    return {text.GetString(), size_t(text.GetLength())};
}

}

// Every tag of a text by its name, so that reading hundreds of values from a long text doesn't search and shorten it
// each time. What was taken out is remembered; the answers are those of the plain search.
class CZynTagParser::Index
{
public:
    // The text must stay as it is while the index lives.
    explicit Index(const CString& text) : m_text(ViewOf(text))
    {
        for (size_t start = m_text.find(u'<'); start != View::npos;) {
            size_t end = m_text.find_first_of(u"<>", start + 1);
            if (end == View::npos || m_text[end] == u'<') {
                // When elements are taken out, this one may come to stand before the rest of a tag.
                m_hasLooseSign = true;
                return;
            }
            View name = m_text.substr(start + 1, end - start - 1);
            bool opening = !name.starts_with(u'/');
            // The slash of a closing tag is cut off, so opening and closing tags of a name share
            // one list in text order.
            m_names[name.substr(opening ? 0 : 1)].tags.push_back(int(m_tags.size()));
            m_tags.push_back({int(start), int(end) + 1, opening, false});
            start = m_text.find(u'<', end);
        }
    }

    bool CanFind(View name) const { return !m_hasLooseSign && name.find_first_of(u"</>") == View::npos; }
    bool IsChanged() const { return !m_removed.empty(); }

    BOOL Extract(View name, CString& content)
    {
        auto found = m_names.find(name);
        if (found == m_names.end())
            return FALSE;
        auto& [tags, first] = found->second;
        // The plain search starts at an opening tag, so closing tags before it don't count. The
        // place reached is kept for the next read, because nothing taken out comes back.
        while (first < tags.size() && (m_tags[tags[first]].gone || !m_tags[tags[first]].opening))
            ++first;
        int depth = 0;
        for (size_t i = first; i < tags.size(); ++i) {
            const Tag& tag = m_tags[tags[i]];
            if (tag.gone)
                continue;
            // For an element inside another of the same name the depth runs 1, 2, 1, 0, so the
            // outer one ends at the last tag.
            depth += tag.opening ? 1 : -1;
            if (depth == 0) {
                // Put together before Remove, which forgets the smaller ranges inside. Done later,
                // elements already taken out of this content would show up in it again.
                std::u16string left = Left(m_tags[tags[first]].end, tag.start);
                content = CString(Trimmed(left));
                Remove(tags[first], tags[i]);
                return TRUE;
            }
        }
        return FALSE;
    }

    // What is left between two places.
    std::u16string Left(int start, int end) const
    {
        std::u16string text;
        for (auto removed = m_removed.lower_bound(start); removed != m_removed.end() && removed->first < end;
             ++removed) {
            text += m_text.substr(start, removed->first - start);
            start = removed->second;
        }
        return text.append(m_text.substr(start, end - start));
    }
    std::u16string Left() const { return Left(0, int(m_text.size())); }

private:
    struct Tag {
        int start, end;
        bool opening, gone;
    };
    struct Name {
        std::vector<int> tags; // opening and closing ones, in order
        size_t first = 0;      // no opening tag is left before this one
    };

    void Remove(int firstTag, int lastTag)
    {
        int start = m_tags[firstTag].start, end = m_tags[lastTag].end;
        for (int i = firstTag; i <= lastTag; ++i)
            m_tags[i].gone = true;
        // The new range swallows those inside it, so ranges never overlap: after 10 to 20, taking
        // out 5 to 30 leaves only 5 to 30.
        m_removed.erase(m_removed.lower_bound(start), m_removed.lower_bound(end));
        m_removed[start] = end;
    }

    View m_text;
    std::vector<Tag> m_tags;
    std::unordered_map<View, Name> m_names;
    std::map<int, int> m_removed; // from, to
    bool m_hasLooseSign = false;
};

View CZynTagParser::Trimmed(View text)
{
    // With nothing but white space, first is the size and the count wraps round to a huge number,
    // which substr cuts down to an empty view.
    size_t first = std::min(text.find_first_not_of(White), text.size());
    return text.substr(first, text.find_last_not_of(White) + 1 - first);
}

CZynTagParser::CZynTagParser(LPCWSTR text) : m_strBuffer(text) {}

CZynTagParser::~CZynTagParser() = default;

void CZynTagParser::SetBuffer(LPCWSTR text)
{
    CString shownText(text); // may be a part of the old buffer
    m_index = nullptr;
    m_strBuffer = std::move(shownText);
}

const CString& CZynTagParser::GetBuffer() const
{
    if (m_index && m_index->IsChanged()) {
        // Left still reads the old buffer, so the text is built before the index goes and the
        // buffer is replaced.
        CString left(m_index->Left());
        m_index = nullptr;
        m_strBuffer = std::move(left);
    }
    return m_strBuffer;
}

BOOL CZynTagParser::LoadFromResource(LPCWSTR name, LPCWSTR type)
{
    CString text;
    if (!CZynResourceData(name, type).GetAsString(text))
        return FALSE;
    SetBuffer(text);
    return TRUE;
}

BOOL CZynTagParser::ExtractTag(LPCWSTR name, CString& content)
{
    if (!name || !*name)
        return FALSE;
    if (!m_index && m_strBuffer.GetLength() > LongText)
        m_index = std::make_unique<Index>(m_strBuffer);
    if (m_index && m_index->CanFind(name))
        return m_index->Extract(name, content);
    // Brings the buffer up to date, or the plain search would find elements that the index has
    // already taken out.
    GetBuffer();
    if (!ExtractTag(m_strBuffer, name, content))
        return FALSE;
    // Its positions don't fit the shortened buffer. A search that finds nothing changes nothing,
    // so there the index may stay.
    m_index = nullptr;
    return TRUE;
}

BOOL CZynTagParser::ExtractTag(CString& shownText, LPCWSTR name, CString& contentText)
{
    if (!name || !*name)
        return FALSE;
    std::u16string opening = u'<' + std::u16string(name) + u'>', closing = u"</" + opening.substr(1);
    View text = ViewOf(shownText);
    size_t start = text.find(opening);
    if (start == View::npos)
        return FALSE;
    size_t content = start + opening.size();
    int depth = 1;
    for (size_t next = text.find(u'<', content); next != View::npos;) {
        size_t skip = 1;
        if (text.substr(next).starts_with(opening)) {
            ++depth;
            skip = opening.size();
        } else if (text.substr(next).starts_with(closing)) {
            if (--depth == 0) {
                // Copied before Delete, because the view looks into shownText. With a one-letter
                // name, the element at 1 and its closing tag at 5, 5 + 4 - 1 = 8 characters are
                // deleted.
                CString found(Trimmed(text.substr(content, next - content)));
                shownText.Delete(int(start), int(next + closing.size() - start));
                contentText = std::move(found);
                return TRUE;
            }
            skip = closing.size();
        }
        next = text.find(u'<', next + skip);
    }
    return FALSE;
}
