/*
 * Makes the same random changes to the editor's text and to a plain string, and compares length,
 * line feeds, line bounds and a random slice after each one. The whole text is compared once, at
 * the end.
 */
#include "editor/ZynEditText.h"

#include <algorithm>
#include <random>
#include <string>

#include <gtest/gtest.h>

TEST(ZynEditTextTest, ChangesAnywhereLeaveTextAndLinesRight)
{
    // The fixed seed makes a failing step come again.
    std::mt19937 random(7);
    const auto upTo = [&](size_t n) { return int(random() % (n + 1)); };
    CZynEditText text;
    std::u16string model;
    for (int step = 0; step < 5000; ++step) {
        const int offset = upTo(model.size());
        if (random() % 5 < 3) {
            std::u16string piece;
            for (int n = upTo(12); n > 0; --n)
                piece += random() % 4 ? char16_t(u'a' + random() % 26) : u'\n';
            text.Insert(offset, piece);
            model.insert(size_t(offset), piece);
        } else {
            const int count = upTo(std::min<size_t>(20, model.size() - size_t(offset)));
            text.Delete(offset, count);
            model.erase(size_t(offset), size_t(count));
        }
        ASSERT_EQ(text.GetLength(), int(model.size()));
        ASSERT_EQ(text.GetLineFeedCount(), int(std::count(model.begin(), model.end(), u'\n')));
        const int at = upTo(model.size());
        const int line = int(std::count(model.begin(), model.begin() + at, u'\n'));
        ASSERT_EQ(text.LineFromOffset(at), line);
        ASSERT_EQ(text.GetLineStart(line), at == 0 ? 0 : int(model.rfind(u'\n', size_t(at - 1)) + 1));
        ASSERT_EQ(text.GetLineEnd(line), int(std::min(model.find(u'\n', size_t(at)), model.size())));
        const int count = upTo(model.size() - size_t(at));
        ASSERT_TRUE(text.View(at, count) == std::u16string_view(model).substr(size_t(at), size_t(count)));
    }
    ASSERT_EQ(text.GetText(), CString(model));
}
