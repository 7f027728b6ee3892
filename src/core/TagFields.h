#pragma once
// The fields of a described thing in one list, which both reads them from tags and writes them: names and defaults
// stand once. What is missing or makes no sense leaves a field as it was; what equals its default isn't written. A
// block's tags are looked for among its own children only, so those of its parts are never taken for its own.

#include <array>
#include <functional>
#include <limits>
#include <memory>
#include <vector>

#include "core/ZynTagParser.h"
#include "graphics/ZynBrush.h"
#include "graphics/ZynPoint.h"
#include "graphics/ZynStrokeStyle.h"
#include "graphics/ZynTextFormat.h"

class TagFields
{
public:
    using Fields = std::function<void(TagFields&)>;

    static BOOL Read(const CString& text, const Fields& list); // FALSE: a part of the text is cut off
    static void Write(CString& text, const Fields& list);      // appends

    BOOL IsReading() const { return m_output == nullptr; }
    BOOL Has(LPCWSTR name) const { return Find(name) != nullptr; } // while reading

    // --- Values. With one of these as the default they are always written.

    static constexpr int AlwaysInt = std::numeric_limits<int>::min();
    static constexpr double AlwaysDouble = std::numeric_limits<double>::quiet_NaN();

    void Bool(LPCWSTR name, BOOL& value, BOOL fallback = FALSE);
    void Int(LPCWSTR name, int& value, int fallback = 0);
    void Int(LPCWSTR name, int& value, int fallback, int lowest, int highest);
    void Length(LPCWSTR name, int& value, int fallback = 0); // in pixels, and no longer than a window can be
    void UInt(LPCWSTR name, UINT& value, UINT fallback = 0);
    void Double(LPCWSTR name, double& value, double fallback = 0);
    void Double(LPCWSTR name, double& value, double fallback, double lowest, double highest); // no number: the lowest
    void Text(LPCWSTR name, CString& value, BOOL force = FALSE);
    void Texts(LPCWSTR itemName, CStringArray& values); // reading adds to them
    void RawText(LPCWSTR name, CString& value);         // without entities
    void Markup(LPCWSTR name, CString& value);          // a block that is kept as it stands
    void Point(LPCWSTR name, CPoint& value);
    void Point(LPCWSTR name, CZynPoint& value);
    void Size(LPCWSTR name, CSize& value, CSize fallback = CSize(0, 0));
    void Size(LPCWSTR name, CZynSize& value);
    void Rect(LPCWSTR name, CRect& value);
    void Color(LPCWSTR name, COLORREF& value, COLORREF fallback = NoColor);
    void Color(LPCWSTR name, CZynColor& value, const CZynColor& fallback = {});

    void Brush(LPCWSTR name, CZynBrush& value, BOOL force = TRUE);
    template <size_t Count>
    void Brushes(const LPCWSTR (&names)[Count], std::array<CZynBrush, Count>& values)
    {
        for (size_t i = 0; i < Count; ++i)
            Brush(names[i], values[i]);
    }
    void TextFormat(LPCWSTR name, CZynTextFormat& value);
    void StrokeStyle(LPCWSTR name, CZynStrokeStyle& value);

    // --- Blocks. Empty ones are written where they are forced.

    void Block(LPCWSTR name, const Fields& list, BOOL force = FALSE);

    // A block of items. Each is read into a copy of the given one.
    template <class Item, class ItemList>
    void Items(LPCWSTR name, LPCWSTR itemName, std::vector<Item>& items, ItemList list, BOOL force = TRUE,
               const Item& fresh = Item())
    {
        Block(name, [&](TagFields& fields) { fields.List(itemName, items, list, force, fresh); });
    }
    template <class Item, class ItemList>
    void List(LPCWSTR itemName, std::vector<Item>& items, ItemList list, BOOL force = TRUE, const Item& fresh = Item())
    {
        if (!IsReading()) {
            for (Item& item : items)
                Block(
                    itemName, [&](TagFields& fields) { list(fields, item); }, force);
            return;
        }
        ForEach(itemName, [&](TagFields& fields) {
            items.push_back(fresh);
            list(fields, items.back());
        });
    }

    // Items that know their own fields: Fields(TagFields&). Create gives one for what is read, or null to pass over it.
    template <class Item, class Create>
    void Objects(LPCWSTR name, LPCWSTR itemName, std::vector<std::unique_ptr<Item>>& items, Create create,
                 BOOL force = TRUE)
    {
        Block(name, [&](TagFields& fields) {
            if (!fields.IsReading()) {
                for (const std::unique_ptr<Item>& item : items)
                    fields.Block(
                        itemName, [&](TagFields& itemFields) { item->Fields(itemFields); }, force);
                return;
            }
            fields.ForEach(itemName, [&](TagFields& itemFields) {
                if (std::unique_ptr<Item> item = create(itemFields)) {
                    item->Fields(itemFields);
                    items.push_back(std::move(item));
                }
            });
        });
    }

    // While reading: every child of that name.
    void ForEach(LPCWSTR name, const Fields& list) const;

private:
    using View = std::u16string_view;
    class Source;

    // Deeper blocks of a text from outside are passed over.
    static constexpr int MaxDepth = 64;

    struct Child {
        View name, content;
        int firstTag, lastTag; // of what stands in it
    };

    TagFields(const Source& source, int firstTag, int lastTag, int depth);
    TagFields(CString& output, int depth) : m_output(&output), m_depth(depth) {}

    const Child* Find(LPCWSTR name) const;
    void ReadChild(const Child& child, const Fields& list) const;
    template <class Value, class Parse>
    BOOL ReadValue(LPCWSTR name, Value& value, Parse parse) const;
    // All goes straight to its place in the output: wrapped level by level, a long text would be copied at each.
    void Put(View text) const { m_output->Append(text.data(), int(text.size())); }
    void StartLine() const;
    void Append(const CString& element) const;
    void AppendBlock(LPCWSTR name, const CString& block);

    CString* m_output = nullptr;
    const Source* m_source = nullptr;
    std::vector<Child> m_children;
    int m_depth = 0;
};
