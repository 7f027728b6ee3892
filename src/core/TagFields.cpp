/*
 * Reads or writes a tagged text through one list of fields, the direction given by whether
 * m_output is set. For reading, Source pairs the tags of the whole text in one pass; each block
 * then gets a TagFields of its own that holds its direct children, and values are looked up among
 * these by name and parsed. For writing, nested TagFields append to the same CString, each one
 * level deeper. The text must stay unchanged while a list reads it, since names and contents are
 * views into it.
 */
#include "core/TagFields.h"

#include <unordered_map>

namespace
{

// Copies, because a view has no end mark of its own: behind it the rest of the text goes on.
CString ToText(std::u16string_view view)
{
    return CString(view.data(), int(view.size()));
}

}

// All tags of a text, each opening one with the closing one that ends it.
class TagFields::Source
{
public:
    struct Tag {
        // Brackets included, `end` one past the last: with an opening A, the digit 5 and a closing
        // A, the tags span 0 to 3 and 4 to 8.
        int start, end;
        int partner = -1; // of an opening one; none: it is cut off
    };

    explicit Source(View text) : m_text(text)
    {
        // For each name the indices of the tags still open, the innermost last, so that nested
        // blocks of one name pair from the inside out.
        std::unordered_map<View, std::vector<int>> open;
        for (size_t start = text.find(u'<'); start != View::npos; start = text.find(u'<', start + 1)) {
            size_t end = text.find_first_of(u"<>", start + 1);
            // A '<' that meets another one, or the end of the text, before any '>' is no tag; the
            // search goes on right behind it.
            if (end == View::npos || text[end] == u'<')
                continue;
            const View name = text.substr(start + 1, end - start - 1);
            if (!name.starts_with(u'/')) {
                open[name].push_back(int(m_tags.size()));
            } else if (auto found = open.find(name.substr(1)); found != open.end() && !found->second.empty()) {
                // The size is the index that this closing tag gets, as it is pushed only below.
                m_tags[found->second.back()].partner = int(m_tags.size());
                found->second.pop_back();
            }
            m_tags.push_back({int(start), int(end) + 1});
        }
        // Opening tags without an end count here; a closing one that ends nothing doesn't.
        m_isWhole = std::all_of(open.begin(), open.end(), [](const auto& tags) { return tags.second.empty(); });
    }

    View Between(int start, int end) const { return m_text.substr(start, end - start); }

    View m_text;
    std::vector<Tag> m_tags;
    BOOL m_isWhole;
};

// The list also runs on a text that is cut off, so fields may have changed although the result is
// FALSE.
BOOL TagFields::Read(const CString& text, const Fields& list)
{
    const Source source(View(text.GetString(), size_t(text.GetLength())));
    TagFields fields(source, 0, int(source.m_tags.size()), 0);
    list(fields);
    return source.m_isWhole;
}

void TagFields::Write(CString& text, const Fields& list)
{
    TagFields fields(text, 0);
    list(fields);
}

// Takes the tags from firstTag up to, but without, lastTag. If A holds B, and C follows, the tags
// are A 0, B 1, their ends 2 and 3, C 4 and its end 5: A becomes a child with the inner tags 1 and
// 2, the walk jumps to 3 and goes on with C.
TagFields::TagFields(const Source& source, int firstTag, int lastTag, int depth) : m_source(&source), m_depth(depth)
{
    // A list that calls itself for nested blocks comes to an end here, as it finds no more
    // children.
    if (depth > MaxDepth)
        return;
    for (int i = firstTag; i < lastTag; ++i) {
        const Source::Tag& tag = source.m_tags[i];
        // Closing and cut off tags have no partner, and a partner beyond lastTag means that the
        // tag crosses the end of this block. Only the tag itself is passed over: what follows it
        // is still found at this level.
        if (tag.partner < 0 || tag.partner >= lastTag)
            continue;
        m_children.push_back({source.Between(tag.start + 1, tag.end - 1),
                              CZynTagParser::Trimmed(source.Between(tag.end, source.m_tags[tag.partner].start)), i + 1,
                              tag.partner});
        i = tag.partner;
    }
}

// Of several children with one name the first counts; ForEach and Texts take them all.
const TagFields::Child* TagFields::Find(LPCWSTR name) const
{
    for (const Child& child : m_children) {
        if (child.name == name)
            return &child;
    }
    return nullptr;
}

void TagFields::ReadChild(const Child& child, const Fields& list) const
{
    TagFields fields(*m_source, child.firstTag, child.lastTag, m_depth + 1);
    list(fields);
}

void TagFields::ForEach(LPCWSTR name, const Fields& list) const
{
    for (const Child& child : m_children) {
        if (child.name == name)
            ReadChild(child, list);
    }
}

// While reading, a missing block means that the list isn't run at all, so limits in it aren't
// applied either.
void TagFields::Block(LPCWSTR name, const Fields& list, BOOL force)
{
    if (IsReading()) {
        if (const Child* child = Find(name))
            ReadChild(*child, list);
        return;
    }
    // Measured before the line break, so that truncating an empty block takes back the break as
    // well as the opening tag.
    const int start = m_output->GetLength();
    StartLine();
    Put(u"<" + std::u16string(name) + u">");
    const int content = m_output->GetLength();
    TagFields fields(*m_output, m_depth + 1);
    list(fields);
    // Only behind content does the closing tag get its own line; a forced empty block stays on
    // one.
    if (m_output->GetLength() > content) {
        StartLine();
    } else if (!force) {
        m_output->Truncate(start);
        return;
    }
    Put(u"</" + std::u16string(name) + u">");
}

// --- Writing

void TagFields::StartLine() const
{
    static const std::u16string Tabs(MaxDepth, u'\t');
    if (!CZynTagParser::m_bFormatTags || m_output->IsEmpty())
        return;
    Put(u"\r\n");
    // Below 64 levels writing goes on without further tabs, whereas reading finds nothing more.
    Put(View(Tabs).substr(0, size_t(std::min(m_depth, MaxDepth))));
}

// Indents every line of the element anew: at depth 1, "a" and "b" with a line break between them
// become two lines with one tab each. An empty element leaves no line behind.
void TagFields::Append(const CString& element) const
{
    View text(element.GetString(), size_t(element.GetLength()));
    if (text.empty())
        return;
    StartLine();
    for (size_t end; CZynTagParser::m_bFormatTags && (end = text.find(u"\r\n")) != View::npos;) {
        Put(text.substr(0, end));
        StartLine();
        text.remove_prefix(end + 2);
    }
    Put(text);
}

void TagFields::AppendBlock(LPCWSTR name, const CString& block)
{
    Block(name, [&](TagFields& fields) { fields.Append(block); });
}

// FALSE for a missing child as well as for one that the parser refuses.
template <class Value, class Parse>
BOOL TagFields::ReadValue(LPCWSTR name, Value& value, Parse parse) const
{
    const Child* child = Find(name);
    return child && parse(ToText(child->content), value);
}

// --- Values

void TagFields::Bool(LPCWSTR name, BOOL& value, BOOL fallback)
{
    if (IsReading())
        ReadValue(name, value, CZynTagParser::ParseBool);
    else
        Append(CZynTagParser::WriteBool(name, value, fallback));
}

void TagFields::Int(LPCWSTR name, int& value, int fallback)
{
    if (IsReading())
        ReadValue(name, value, CZynTagParser::ParseInt);
    else
        Append(CZynTagParser::WriteInt(name, value, fallback));
}

// When reading, the limits also hold for a value whose tag is missing: with 0 to 10, a field that
// stood at 50 becomes 10. Writing doesn't limit.
void TagFields::Int(LPCWSTR name, int& value, int fallback, int lowest, int highest)
{
    Int(name, value, fallback);
    if (IsReading())
        value = std::clamp(value, lowest, highest);
}

static constexpr int LongestLength = SHRT_MAX;

void TagFields::Length(LPCWSTR name, int& value, int fallback)
{
    Int(name, value, fallback, -LongestLength, LongestLength);
}

void TagFields::UInt(LPCWSTR name, UINT& value, UINT fallback)
{
    if (IsReading())
        ReadValue(name, value, CZynTagParser::ParseUInt);
    else
        Append(CZynTagParser::WriteUInt(name, value, fallback));
}

void TagFields::Double(LPCWSTR name, double& value, double fallback)
{
    if (IsReading())
        ReadValue(name, value, CZynTagParser::ParseDouble);
    else
        Append(CZynTagParser::WriteDouble(name, value, fallback));
}

// Unlike the Int above, this limits what is written, too, but leaves the field itself alone then.
void TagFields::Double(LPCWSTR name, double& value, double fallback, double lowest, double highest)
{
    // Comparisons with NaN are false, so it ends up at `lowest`; the order of the test matters.
    const auto limit = [&](double number) { return number >= lowest ? std::min(number, highest) : lowest; };
    if (IsReading()) {
        Double(name, value, fallback);
        value = limit(value);
    } else {
        Append(CZynTagParser::WriteDouble(name, limit(value), fallback));
    }
}

void TagFields::Text(LPCWSTR name, CString& value, BOOL force)
{
    if (!IsReading()) {
        Append(CZynTagParser::WriteString(name, value, CString(), force));
    } else if (const Child* child = Find(name)) {
        // An element without content empties the text; only a missing one leaves it as it was.
        value = ToText(child->content);
        CZynTagParser::Unescape(value);
    }
}

void TagFields::Texts(LPCWSTR itemName, CStringArray& values)
{
    if (!IsReading()) {
        // Forced, since an empty text equals the default and would otherwise be lost from the
        // list.
        for (CString& value : values)
            Text(itemName, value, TRUE);
        return;
    }
    for (const Child& child : m_children) {
        if (child.name != itemName)
            continue;
        CString value = ToText(child.content);
        CZynTagParser::Unescape(value);
        values.Add(value);
    }
}

void TagFields::RawText(LPCWSTR name, CString& value)
{
    if (!IsReading())
        Append(CZynTagParser::WriteTag(name, value));
    else if (const Child* child = Find(name))
        value = ToText(child->content);
}

// Written through Append, so the lines of the markup are indented to fit their new place.
void TagFields::Markup(LPCWSTR name, CString& value)
{
    if (IsReading())
        RawText(name, value);
    else
        AppendBlock(name, value);
}

void TagFields::Point(LPCWSTR name, CPoint& value)
{
    if (IsReading())
        ReadValue(name, value, CZynTagParser::ParsePoint);
    else
        Append(CZynTagParser::WritePoint(name, value, CPoint(0, 0)));
}

void TagFields::Point(LPCWSTR name, CZynPoint& value)
{
    if (IsReading())
        ReadValue(name, value, CZynTagParser::ParsePoint3D);
    else
        Append(CZynTagParser::WritePoint3D(name, value, CZynPoint()));
}

void TagFields::Size(LPCWSTR name, CSize& value, CSize fallback)
{
    if (!IsReading()) {
        Append(CZynTagParser::WriteSize(name, value, fallback));
        return;
    }
    ReadValue(name, value, CZynTagParser::ParseSize);
    // Runs whether or not a size was read, so one that was there before is limited to 32767 either
    // way, too.
    value.cx = std::clamp(int(value.cx), -LongestLength, LongestLength);
    value.cy = std::clamp(int(value.cy), -LongestLength, LongestLength);
}

void TagFields::Size(LPCWSTR name, CZynSize& value)
{
    if (IsReading())
        ReadValue(name, value, CZynTagParser::ParseSizeF);
    else
        Append(CZynTagParser::WriteSizeF(name, value, CZynSize()));
}

void TagFields::Rect(LPCWSTR name, CRect& value)
{
    if (IsReading())
        ReadValue(name, value, CZynTagParser::ParseRect);
    else
        Append(CZynTagParser::WriteRect(name, value, CRect(0, 0, 0, 0)));
}

void TagFields::Color(LPCWSTR name, COLORREF& value, COLORREF fallback)
{
    if (IsReading())
        ReadValue(name, value, CZynTagParser::ParseColor);
    else
        Append(CZynTagParser::WriteColor(name, value, fallback));
}

void TagFields::Color(LPCWSTR name, CZynColor& value, const CZynColor& fallback)
{
    if (IsReading())
        ReadValue(name, value, CZynTagParser::ParseColorF);
    else
        Append(CZynTagParser::WriteColorF(name, value, fallback));
}

void TagFields::Brush(LPCWSTR name, CZynBrush& value, BOOL force)
{
    if (IsReading())
        ReadValue(name, value, CZynTagParser::ParseBrush);
    else
        AppendBlock(name, CZynTagParser::FormatBrush(value, force));
}

void TagFields::TextFormat(LPCWSTR name, CZynTextFormat& value)
{
    if (IsReading())
        ReadValue(name, value, CZynTagParser::ParseTextFormat);
    else
        AppendBlock(name, CZynTagParser::FormatTextFormat(value));
}

// An empty text from the formatter leaves no block, and reading then keeps the style that the
// caller passed in.
void TagFields::StrokeStyle(LPCWSTR name, CZynStrokeStyle& value)
{
    if (IsReading())
        ReadValue(name, value, CZynTagParser::ParseStrokeStyle);
    else
        AppendBlock(name, CZynTagParser::FormatStrokeStyle(value));
}
