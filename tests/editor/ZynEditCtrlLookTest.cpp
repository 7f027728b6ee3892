/*
 * Checks the edit control in a live window: its colours, the blocks it can collapse, replacing,
 * markers, links and printing. The fixture creates the editor with settings from a resource and
 * with automatic outlining. Two comparisons come back again and again. A picture of the window
 * after a change must equal one after a full redraw, which proves that the change repainted what
 * it had to. And the blocks left by edits must equal those a new editor finds in the same text.
 */
#include <algorithm>
#include <random>

#include "drawing/ReadableColor.h"
#include "editor/ZynEditCtrl.h"
#include "editor/ZynEditMarker.h"
#include "editor/ZynOutlineNode.h"
#include "editor/ZynOutlineParser.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

using namespace test;

namespace
{

class ZynEditCtrlLookTest : public Program
{
protected:
    ZynEditCtrlLookTest()
    {
        parent.SubclassWindow(window);
        edit.SetEditorFont(TRUE, 10);
        edit.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 380, 250), CWnd::FromHandle(window), 7);
        EXPECT_TRUE(edit.LoadXMLSettingsFromResource(903, u"EDITOR_XML_SETTINGS"));
        edit.SetOutlineMargin(TRUE, 20);
        edit.EnableOutlining(TRUE);
        edit.EnableAutoOutlining(TRUE, TRUE);
    }
    ~ZynEditCtrlLookTest() override
    {
        edit.DestroyWindow();
        Settle();
        parent.UnsubclassWindow();
    }

    // What each character of a line is drawn in: c comment, k keyword, s string, . anything else.
    std::string LineColors(int nVisibleLine)
    {
        CRect client;
        edit.GetClientRect(&client);
        CClientDC dc(&edit);
        CDC memory;
        memory.CreateCompatibleDC(&dc);
        CBitmap bitmap;
        bitmap.CreateCompatibleBitmap(&dc, client.Width(), client.Height());
        CBitmap* old = memory.SelectObject(&bitmap);
        edit.OnDraw(&memory);
        std::string line;
        const int start = edit.LineToOffset(nVisibleLine, TRUE), end = edit.GetLineEnd(start, TRUE);
        for (int offset = start; offset < end; ++offset) {
            const CPoint point = edit.OffsetToPoint(offset);
            int red = 0, green = 0, blue = 0; // how much of each the ink takes away
            for (int y = point.y; y < point.y + edit.m_nLineHeight; ++y)
                for (int x = point.x + 1; x <= point.x + edit.m_nAvgCharWidth; ++x) {
                    const COLORREF clr = memory.GetPixel(x, y);
                    red += 255 - GetRValue(clr);
                    green += 255 - GetGValue(clr);
                    blue += 255 - GetBValue(clr);
                }
            // Ink takes away the colours it does not have. On white, solid blue removes 255 of red
            // and of green but nothing of blue, which gives 'k'; in the same way green text gives
            // 'c' and red text 's'. Black removes the same of all three, passes none of the tests
            // and becomes '.'.
            line += edit.m_text[offset] == u' '                   ? ' '
                    : green * 3 < red * 2 && green * 3 < blue * 2 ? 'c'
                    : blue * 2 < red && blue * 2 < green          ? 'k'
                    : red * 3 < green * 2 && red * 3 < blue * 2   ? 's'
                                                                  : '.';
        }
        memory.SelectObject(old);
        return line;
    }

    // The blocks as they nest, each with its end.
    static std::string Blocks(const CZynOutlineNode* node)
    {
        std::string text;
        for (const CZynOutlineNode* child : node->m_children) {
            text += "{" + Blocks(child) + "}" + std::to_string(child->m_nEnd) + " ";
        }
        return text;
    }
    // Headers are only looked up when braces change; without them, blocks depend on nothing else.
    static void ForgetHeaders(CZynEditCtrl& editor)
    {
        for (CZynOutlineParser::BlockType& type : editor.m_pOutlineParser->m_blockTypes)
            type.m_keywords.clear();
    }
    // The yardstick for edits: a second editor with the same settings gets the whole text at once,
    // so nothing in its blocks can stem from earlier changes.
    std::string FreshBlocks(const CString& text)
    {
        CZynEditCtrl fresh;
        fresh.Create(WS_CHILD, CRect(0, 0, 380, 250), CWnd::FromHandle(window), 8);
        fresh.LoadXMLSettingsFromResource(903, u"EDITOR_XML_SETTINGS");
        ForgetHeaders(fresh);
        fresh.EnableOutlining(TRUE);
        fresh.EnableAutoOutlining(TRUE);
        fresh.SetWindowText(text);
        fresh.UpdateAutoOutliningRange(); // also of a large text
        std::string blocks = Blocks(fresh.m_pOutlineRoot);
        fresh.DestroyWindow();
        return blocks;
    }
    int Find(LPCTSTR text) const { return edit.m_text.GetText().Find(text); }

    TestWindow window;
    CWnd parent;
    CZynEditCtrl edit;
};

}

TEST_F(ZynEditCtrlLookTest, WordsAndBlocksHaveTheirColours)
{
    // The second string has one letter for each character of the first, as LineColors gives them,
    // and a space for a space.
    const std::pair<const char16_t*, const char*> cases[] = {
        {u"int printer", "kkk ......."},
        {u"if(a) // if", "kk... cc cc"},
        {u"x(\"a\\\"int\"int)", "..sssssssskkk."}, // an escaped quote ends nothing
        {u"'\"' int", "sss kkk"},                  // nor does one in another kind of quotes
        {u"a/*b*/int", ".ccccckkk"},
        {u"\"/*\" int", "ssss kkk"},
        {u"\"\\\\\" int", "ssss kkk"}, // the backslash is escaped, the quote isn't
    };
    for (const auto& [text, colors] : cases) {
        edit.SetWindowText(text);
        EXPECT_EQ(LineColors(0), colors) << CStringA(CString(text)).GetString();
    }
}

TEST_F(ZynEditCtrlLookTest, OldThemesShowSelectedTextInOneColourThatCanBeRead)
{
    edit.SetWindowText(u"int a; // b");
    edit.MakeSelection(CZynEditCtrl::SelectAllText);
    const Picture plain = TakeWindow(edit);
    // Keyword, name and comment would look different if syntax colours were kept here, so equal
    // pictures mean that the setting has no effect without a newer theme.
    edit.SetKeepSyntaxColorsInSelection(TRUE);
    EXPECT_EQ(Differences(plain, TakeWindow(edit)), 0);
}

TEST_F(ZynEditCtrlLookTest, SelectedTabsAreSeenOnDarkGround)
{
    edit.m_clrBack = RGB(30, 30, 30);
    edit.m_clrSelBack = edit.m_clrSelBackUnfocused = RGB(38, 79, 120);
    edit.m_bShowWhitespace = TRUE;
    edit.SetWindowText(u"\tx");
    edit.SetSel(0, 1);
    const Picture picture = TakeWindow(edit);
    const CPoint place = edit.OffsetToPoint(0);
    // Most pixels of the cell are plain ground, so the strongest contrast counts: a sign in a
    // colour close to the selection would stay near 1.
    double contrast = 0;
    for (int y = 0; y < edit.m_nLineHeight; ++y)
        for (int x = 1; x < edit.m_nAvgCharWidth; ++x)
            contrast = std::max(contrast, GetContrast(picture.At(place.x + x, place.y + y), edit.m_clrSelBack));
    EXPECT_GT(contrast, 1.8);
}

TEST_F(ZynEditCtrlLookTest, TabsOfTheTextKeepTheirWidthWhenNewOnesBecomeSpaces)
{
    edit.SetWindowText(u"\tx\n");
    const Picture before = TakeWindow(edit);
    edit.m_bKeepTabs = FALSE;
    edit.RefreshLayout();
    EXPECT_EQ(Differences(before, TakeWindow(edit)), 0);
    edit.SetCaret(edit.GetLength());
    edit.InsertTabAtCaret();
    // The old tab stays a tab, and the new one becomes four spaces. The caret behind them is in
    // the same column as the text behind the old tab.
    EXPECT_EQ(edit.GetRange(0, edit.GetLength()), u"\tx\n    ");
    EXPECT_EQ(edit.m_nCaretColumn, edit.OffsetToColumn(1));
}

TEST_F(ZynEditCtrlLookTest, TheCaretGoesStraightDownWhereLettersAreOfOtherWidths)
{
    edit.SetWindowText(u"\u6771\u6771\u6771\u6771ab\n\nabcdefghijklmnop");
    // Offset 5 is behind four wide letters and the a. On the empty line the caret has to go to the
    // left edge, so the wanted x must be remembered for the line below. Half a character is the
    // closest a letter's edge can be sure to come.
    edit.SetCaret(5);
    const int x = edit.m_ptCaret.x;
    edit.Down();
    edit.Down();
    EXPECT_NEAR(edit.m_ptCaret.x, x, edit.m_nAvgCharWidth / 2 + 1);
}

TEST_F(ZynEditCtrlLookTest, CommentsAreKnownFromAnyPlaceWhateverIsEdited)
{
    const LPCTSTR parts[] = {u"/",  u"*",         u"/*",   u"*/",     u"\n", u"a ",
                             u"//", u"some text", u"\"/*", u"\n*/\n", u"\"", u"\nlonger line of text\n"};
    // The fixed seed repeats the same edits in each run, so a failure can be followed.
    std::mt19937 random(5);
    const auto below = [&random](int count) { return int(random() % unsigned(count)); };
    for (int act = 0; act < 2000 && !HasFailure(); ++act) {
        const int offset = below(edit.GetLength() + 1);
        // Below 300 characters three acts in five insert; above that text is only deleted, which
        // keeps it short. The end of a deletion may lie behind the end of the text.
        if (edit.GetLength() < 300 && below(5) < 3)
            edit.InsertText(parts[below(int(std::size(parts)))], offset);
        else
            edit.DeleteText(offset, offset + below(12));
        std::vector<CZynFoundColorBlock> blocks; // from the text's start on
        edit.FindColorBlocks(0, edit.GetLength(), blocks);
        const int place = below(edit.GetLength() + 1);
        CZynFoundColorBlock found;
        EXPECT_EQ(edit.IsInsideMultiLineBlock(place, found),
                  std::ranges::any_of(blocks,
                                      [&](const auto& block) {
                                          // Strictly between: a place right before the opening or
                                          // right behind the end is outside. Strings and line
                                          // comments are found as blocks too, but do not count
                                          // here.
                                          return block.m_nStart < place && block.m_nEnd > place &&
                                                 edit.GetRange(block.m_nStart, block.m_nStart + 2) == u"/*";
                                      }))
            << CStringA(edit.GetRange(0, place)).GetString();
    }
}

TEST_F(ZynEditCtrlLookTest, WhatFollowsTakesItsColoursWhenTheMiddleOfAChangeBeginsOrEndsAComment)
{
    edit.SetWindowText(u"int first;\nint second;\nint third;\n");
    edit.HideCaret();
    Settle();
    const Picture plain = TakeWindow(edit);
    // The text has 16 characters, so it fills offsets 4 to 19 and DeleteText(4, 20) takes out
    // exactly that. The comment opens in the middle of it and reaches the lines below, which must
    // be repainted as well.
    edit.InsertText(u"before /* behind", 4);
    Settle();
    const Picture commented = TakeWindow(edit);
    edit.RedrawWindow();
    EXPECT_EQ(Differences(commented, TakeWindow(edit)), 0);
    EXPECT_GT(Differences(commented, plain), 100);
    edit.DeleteText(4, 20);
    Settle();
    edit.SetCaret(0);
    Settle();
    const Picture deleted = TakeWindow(edit);
    edit.RedrawWindow();
    EXPECT_EQ(Differences(deleted, TakeWindow(edit)), 0);
}

TEST_F(ZynEditCtrlLookTest, CommentsThatBeginAboveAreKnown)
{
    CString lines;
    for (int n = 0; n < 50; ++n)
        lines += u"int a\n";
    edit.SetWindowText(u"\"/*\" /* open\n" + lines + u"*/\n" + lines);
    edit.Scroll(CZynEditCtrl::VertBar, SB_THUMBPOSITION, 20, TRUE);
    EXPECT_EQ(LineColors(20), "ccc c");
    edit.Scroll(CZynEditCtrl::VertBar, SB_THUMBPOSITION, 60, TRUE);
    EXPECT_EQ(LineColors(60), "kkk .");
}

TEST_F(ZynEditCtrlLookTest, SettingsRefuseWhatMakesNoSense)
{
    // Keywords without a colour are dropped. Int and INT, which are not case sensitive, become one
    // entry under INT. Of the two blocks with WholeText the first stays, the one that begins with
    // five5 is refused, and // comes to stand before the others.
    EXPECT_TRUE(edit.LoadXMLSettingsFromBuffer(
        u"<COLOR_DATA><KEYWORDS><Keyword>lost</Keyword></KEYWORDS>"
        u"<KEYWORDS><Color>\"Grey\"</Color><CaseSensitive>false</CaseSensitive><Keyword>Int</Keyword>"
        u"<Keyword>INT</Keyword></KEYWORDS><BLOCKS>"
        u"<BLOCK><Start>/*</Start><End>*/</End><WholeText>true</WholeText></BLOCK>"
        u"<BLOCK><Start>five5</Start><End>x</End></BLOCK>"
        u"<BLOCK><Start>(*</Start><End>*)</End><WholeText>true</WholeText></BLOCK>"
        u"<BLOCK><Start>\"</Start><End>\"</End></BLOCK>"
        u"<BLOCK><Start>//</Start><End>\\n</End></BLOCK></BLOCKS></COLOR_DATA>"));
    ASSERT_EQ(edit.m_wordColors.size(), 1u);
    EXPECT_EQ(edit.m_wordColors[u"INT"].m_clrText, RGB(192, 192, 192));
    std::u16string starts;
    for (POSITION pos = edit.m_colorBlocks.GetHeadPosition(); pos;)
        starts += edit.m_colorBlocks.GetNext(pos).m_strStart.GetString() + std::u16string(u" ");
    EXPECT_TRUE(starts == u"// /* \" ");

    // Three digits are doubled one by one: f80 becomes ff 88 00, which is 255, 136, 0. Two digits
    // are no colour and give 0.
    const std::pair<const char16_t*, COLORREF> colors[] = {{u"#0000ff", RGB(0, 0, 255)},
                                                           {u"\"gray\"", RGB(192, 192, 192)},
                                                           {u"f80", RGB(255, 136, 0)},
                                                           {u"12", 0},
                                                           {u"\"MidnightBlue\"", RGB(25, 25, 112)}};
    for (const auto& [text, color] : colors)
        EXPECT_EQ(CZynEditCtrl::ParseColor(text), color) << CStringA(CString(text)).GetString();
}

TEST_F(ZynEditCtrlLookTest, BlocksBeginBehindTheirHeaders)
{
    edit.SetWindowText(u"class A // {\n{\n  int f() { return 1; }\n  void g(int)\n  {\n    h(\"{\", '{');\n  }\n};\n");
    const CZynOutlineNode* node = edit.FindNodeAt(Find(u"int f"));
    ASSERT_TRUE(node);
    // The block begins right behind the header "class A", so the header stays in sight when it is
    // collapsed. The brace in the comment is not taken for its start. The same goes for g below,
    // whose block begins at the line break before its brace.
    EXPECT_EQ(node->m_nStart, Find(u" // {"));
    EXPECT_EQ(node->m_children.size(), 1); // what fits on a line is no block
    node = edit.FindNodeAt(Find(u"h("));
    ASSERT_TRUE(node);
    EXPECT_EQ(node->m_nStart, Find(u"\n  {"));

    edit.ToggleNode(edit.FindNodeAt(Find(u"h(")));
    // The brace, the call and the closing brace are hidden, three lines.
    EXPECT_EQ(edit.GetLineCount(TRUE), edit.GetLineCount() - 3);
    // What is hit at the place of an offset is that offset, also behind the collapsed block.
    for (int offset = 0; offset <= edit.GetLength(); ++offset) {
        if (edit.FindCollapsedRange(offset))
            continue;
        CPoint point = edit.OffsetToPoint(offset) + CPoint(1, 2);
        if (edit.m_rectText.PtInRect(point)) {
            EXPECT_EQ(edit.HitTest(point), offset);
        }
    }
    // Searching opens what hides the text.
    edit.SetCaret(0);
    EXPECT_TRUE(edit.FindNext(u"H(", TRUE, FALSE, FALSE));
    EXPECT_EQ(edit.GetLineCount(TRUE), edit.GetLineCount());
    // What is typed between a header and its brace stays in sight, too.
    edit.SetWindowText(u"void f() \n{\n  a;\n}\n");
    edit.InsertText(u"const", Find(u"\n{"));
    EXPECT_EQ(edit.FindNodeAt(Find(u"a;"))->m_nStart, Find(u"\n{"));
}

TEST_F(ZynEditCtrlLookTest, EditsLeaveTheSameBlocksAsANewText)
{
    ForgetHeaders(edit);
    std::mt19937 random(7);
    const char16_t* const pieces[] = {u"{\n}", u"void f()\n{\n}\n",   u"/*\n*/", u"\"", u"{", u"}", u"/", u"*", u"\n",
                                      u"a;",   u"if (x) {\n{\n}\n}\n"};
    CString start;
    for (int n = 0; n < 6; ++n)
        start += u"class C // {\n{\n  void f() /* {\n */\n  {\n    if (a) {\n      b;\n    }\n  }\n};\n";
    edit.SetWindowText(start);
    for (int n = 0; n < 600; ++n) {
        // One act in three deletes up to six characters; of the others one in eight undoes and the
        // rest insert. The pieces include lone quotes and halves of comment signs, which can turn
        // all the text behind them into a string or comment and back.
        const int length = edit.GetLength(), offset = int(random() % unsigned(length + 1));
        if (random() % 3 == 0 && length > 0)
            edit.DeleteText(offset, std::min(length, offset + 1 + int(random() % 6)));
        else if (random() % 8 == 0)
            edit.Undo();
        else
            edit.InsertText(pieces[random() % std::size(pieces)], offset);
        ASSERT_EQ(Blocks(edit.m_pOutlineRoot), FreshBlocks(edit.m_text.GetText())) << "edit " << n;
    }
    edit.SetWindowText(u"{\n{ first = 1;\nsecond = 2; }\n}\n");
    // Without the line break the inner block stands on one line and is no longer a block. The
    // outer one stays, and its closing brace is now at offset 28.
    edit.DeleteText(Find(u"\nsecond"), Find(u"second"));
    EXPECT_EQ(Blocks(edit.m_pOutlineRoot), "{}28 ");
}

TEST_F(ZynEditCtrlLookTest, WordsThatBeginAndEndBlocksAreNoticedAsTheyAreTyped)
{
    CZynOutlineParser& parser = *edit.m_pOutlineParser;
    parser.RemoveAllBlockTypes();
    parser.m_bCaseSensitive = FALSE;
    CZynOutlineParser::BlockType loop;
    loop.m_strStart = u"LOOP";
    loop.m_strEnd = u"ENDLOOP";
    parser.AddBlockType(loop);
    // Types the word letter by letter at the end of the first line, so the block has to appear
    // through single edits. The word that ends it is already there on the third line.
    const auto hasBlock = [&](LPCTSTR first) {
        edit.DeleteText(0, edit.GetLineEnd(0));
        for (; *first; ++first)
            edit.InsertChar(*first, TRUE, edit.GetLineEnd(0), TRUE);
        return !edit.m_pOutlineRoot->m_children.empty();
    };
    edit.SetWindowText(u"\n\nendloop");
    EXPECT_TRUE(hasBlock(u"loop"));
    parser.m_bWholeWords = TRUE;
    EXPECT_TRUE(hasBlock(u"loop"));
    EXPECT_FALSE(hasBlock(u"loops"));
    // The space makes "loop s" of "loops", so loop is a whole word again and the block returns
    // without the word itself being touched.
    edit.InsertChar(u' ', TRUE, 4, TRUE);
    EXPECT_FALSE(edit.m_pOutlineRoot->m_children.empty());
}

// The blocks of a large text are found piece by piece, between what the user does.
TEST_F(ZynEditCtrlLookTest, ALargeTextGetsItsBlocksWhileNobodyWaits)
{
    ForgetHeaders(edit);
    CString text;
    // The braces in the string and in the comment must not count. At three million characters the
    // blocks are not there right after SetWindowText, which the next check relies on.
    for (int n = 0; text.GetLength() < 3'000'000; ++n)
        text.AppendFormat(u"void f%d()\n{\n  if (a) {\n    \"}\";\n  } /* {\n */\n}\n", n);
    edit.SetWindowText(text);
    EXPECT_TRUE(edit.m_pOutlineRoot->m_children.empty());
    Pass(2000);
    EXPECT_TRUE(Blocks(edit.m_pOutlineRoot) == FreshBlocks(text));

    CZynOutlineNode* collapsed = edit.m_pOutlineRoot->m_children[1];
    edit.ToggleNode(collapsed);
    // The extra brace upsets the nesting of what follows. The short pass lets the search begin,
    // and the x at offset 0 then moves the text while it may still be at work. It also moves the
    // brace from 5 to 6, where it is deleted below.
    edit.InsertText(u"{", 5);
    Pass(50);
    edit.InsertText(u"x", 0);
    Pass(3000);
    EXPECT_TRUE(Blocks(edit.m_pOutlineRoot) == FreshBlocks(edit.m_text.GetText()));
    edit.DeleteText(6, 7);
    Pass(3000);
    EXPECT_TRUE(Blocks(edit.m_pOutlineRoot) == FreshBlocks(edit.m_text.GetText()));
    // The same object, not an equal one: blocks that were found again must keep their nodes, or
    // what the user collapsed would open.
    EXPECT_EQ(edit.m_pOutlineRoot->m_children[1], collapsed);
    EXPECT_TRUE(collapsed->m_bCollapsed);
}

TEST_F(ZynEditCtrlLookTest, ReplacingAllKeepsBlocksAndWhatIsCollapsed)
{
    CString text;
    for (int n = 0; n < 5; ++n)
        text += u"void f(f)\n{\n  if (f) {\n    f;\n  }\n}\n";
    edit.SetWindowText(text);
    edit.ToggleNode(edit.FindNodeAt(edit.LineToOffset(7) + 3));
    const int lines = edit.GetLineCount(TRUE);
    const std::string blocks = Blocks(edit.m_pOutlineRoot);
    // A longer, an empty and an equally long text move the blocks behind it forwards, backwards
    // and not at all. The number of visible lines tells whether the collapsed one stayed so.
    for (LPCTSTR replacement : {u"longer", u"", u"g"}) {
        edit.ReplaceAll(u"f", replacement, TRUE, TRUE, FALSE);
        EXPECT_EQ(Blocks(edit.m_pOutlineRoot), FreshBlocks(edit.m_text.GetText()));
        EXPECT_EQ(edit.GetLineCount(TRUE), lines);
        edit.Undo();
        EXPECT_EQ(Blocks(edit.m_pOutlineRoot), blocks);
        EXPECT_EQ(edit.GetLineCount(TRUE), lines);
    }
}

TEST_F(ZynEditCtrlLookTest, ReplacingAllIsOneStepAndEnds)
{
    edit.SetWindowText(u"a ab A\na");
    // The new text contains the searched one, so the search must go on behind what it has put in,
    // or it would not end. The a in ab and the capital count too, which makes four.
    EXPECT_EQ(edit.ReplaceAll(u"a", u"aa", TRUE, FALSE, FALSE), 4);
    EXPECT_TRUE(edit.m_text.GetText() == u"aa aab aa\naa");
    edit.Undo();
    EXPECT_TRUE(edit.m_text.GetText() == u"a ab A\na");
    EXPECT_EQ(edit.ReplaceAll(u"a", u"", TRUE, TRUE, TRUE), 2);
    EXPECT_TRUE(edit.m_text.GetText() == u" ab A\n");
    edit.SetCaret(0);
    EXPECT_TRUE(edit.Replace(u"ab", u"x", TRUE, TRUE, FALSE)); // nothing is selected: it only searches
    EXPECT_TRUE(edit.m_text.GetText() == u" ab A\n");
    EXPECT_TRUE(edit.Replace(u"ab", u"x", TRUE, TRUE, FALSE));
    EXPECT_TRUE(edit.m_text.GetText() == u" x A\n");
}

TEST_F(ZynEditCtrlLookTest, MarkersStayWithTheirText)
{
    CString lines;
    for (int n = 0; n < 30; ++n)
        lines += u"line\n";
    edit.SetWindowText(lines);
    EXPECT_FALSE(edit.InsertMarker(nullptr));
    edit.InsertMarker(new CZynEditMarker(11, CZynEditMarker::Bookmark, 0, 1));
    edit.InsertMarker(new CZynEditMarker(20, CZynEditMarker::Bookmark, 0, 2));
    auto* color = new CZynLineColorMarker(9, 0, 0, 5);
    edit.InsertMarker(color);
    const int word = edit.LineToOffset(25);
    auto* hilite = new CZynHiliteMarker(word, word + 4, 0, 0);
    edit.InsertMarker(hilite);
    edit.DeleteText(edit.LineToOffset(10), edit.LineToOffset(13));
    EXPECT_FALSE(edit.FindMarkerByData(1));
    EXPECT_EQ(edit.FindMarkerByData(2)->m_nLine, 17);
    EXPECT_EQ(color->m_nLine, 9);
    EXPECT_EQ(color->m_nExtraLines, 2);
    EXPECT_EQ(hilite->m_nStart, edit.LineToOffset(22));
    edit.InsertText(u"xx", hilite->m_nStart + 1);
    EXPECT_EQ(hilite->m_nEnd - hilite->m_nStart, 6);
}

TEST_F(ZynEditCtrlLookTest, HostsDrawSignsOfTheirOwn)
{
    struct BreakpointEdit : CZynEditCtrl {
        void OnDrawMarker(CDC*, CRect, CZynEditMarker* marker) override { drawn.push_back(marker->m_dwType); }
        std::vector<DWORD> drawn;
    } breakpoints;
    breakpoints.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 380, 250), CWnd::FromHandle(window), 8);
    breakpoints.SetWindowText(u"line\nline\nline");
    breakpoints.InsertMarker(new CZynEditMarker(1, 2));
    breakpoints.InsertMarker(new CZynHiliteMarker(0, 2, 0, 0));
    CClientDC dc(&breakpoints);
    // Forgets what was drawn while the window was set up, so that one call of OnDraw gives exactly
    // one entry. The highlight is not passed to the host.
    breakpoints.drawn.clear();
    breakpoints.OnDraw(&dc);
    EXPECT_EQ(breakpoints.drawn, std::vector<DWORD>{2});
    breakpoints.DestroyWindow();
}

TEST_F(ZynEditCtrlLookTest, TextThatTheHostKeepsStays)
{
    struct Half : CZynEditCtrl {
        // Offsets 0 to 3 are the first line with its break, and "two" begins at 4. The selection
        // covers both lines, and the commands change the second one alone.
        BOOL CanInsertText(const CString&, int offset) override { return offset > 3; }
        BOOL CanDeleteText(int start, int) override { return start > 3; }
    } half;
    half.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 380, 250), CWnd::FromHandle(window), 8);
    half.SetWindowText(u"one\ntwo");
    half.SetCommentString(u"//");
    half.SetSel(0, -1);
    half.CommentSelection(TRUE);
    EXPECT_TRUE(half.m_text.GetText() == u"one\n//two");
    half.SetSel(0, -1);
    half.IndentSelection(TRUE);
    EXPECT_TRUE(half.m_text.GetText() == u"one\n\t//two");
    half.SetSel(0, -1);
    half.SendMessage(WM_CHAR, 'x', 0); // instead of all, or not at all
    half.SendMessage(WM_KEYDOWN, VK_RETURN, 0);
    EXPECT_TRUE(half.m_text.GetText() == u"one\n\t//two");
    half.DestroyWindow();
}

TEST_F(ZynEditCtrlLookTest, LinksEndWhereTheirAddressDoes)
{
    const std::tuple<const char16_t*, const char16_t*> cases[] = {{u"(https://a.b/c)", u"https://a.b/c"},
                                                                  {u"xhttp://a.b", u""},
                                                                  {u"\"http://a.b/\"", u"http://a.b/"},
                                                                  {u"see http://a.b.", u"http://a.b"}};
    for (const auto& [text, link] : cases) {
        edit.SetWindowText(text);
        CString url;
        int offset = -1;
        // An empty expected link means that none may be found, as in xhttp, where the address
        // begins inside a word.
        EXPECT_EQ(edit.FindHyperlink(0, edit.GetLength(), url, offset), *link != 0);
        EXPECT_TRUE(url == link) << CStringA(url).GetString();
    }
}

TEST_F(ZynEditCtrlLookTest, LinksOfTheProgramMoveWithTheirText)
{
    edit.m_bHyperlinks = TRUE;
    edit.SetWindowText(u"see the page");
    // The link covers offsets 8 to 11. Four characters in front move it to 12 to 15, where 14 is
    // hit. Deleting eight takes it to 4 to 7, so 6 is hit and 1 is not.
    edit.AddVisibleHyperlink(u"page", 8);
    edit.InsertText(u"now ", 0);
    EXPECT_GE(edit.HitTestHyperlink(14), 0);
    edit.DeleteText(0, 8);
    EXPECT_GE(edit.HitTestHyperlink(6), 0);
    EXPECT_EQ(edit.HitTestHyperlink(1), -1);
}

TEST_F(ZynEditCtrlLookTest, LinesThatWereTypedOverLeaveTheScreen)
{
    edit.SetWindowText(u"one\ntwo\nthree\nfour\nfive");
    edit.SetFocus();
    // Reaches from the first line into the third, so typing leaves "oxe" and the lines below move
    // up by two. Their old places must be cleared.
    edit.SetSel(1, 12);
    Type(u"x");
    const Picture picture = TakeWindow(edit.m_hWnd);
    edit.RedrawWindow();
    EXPECT_EQ(Differences(TakeWindow(edit.m_hWnd), picture), 0);
}

TEST_F(ZynEditCtrlLookTest, APartOfALineLooksAsItDoesInTheWhole)
{
    struct Speller : CZynEditCtrl {
        BOOL IsWordCorrect(const CString& word, int, int) override { return word == u"wonderful" || word == u"שלום"; }
    } speller;
    speller.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 380, 250), CWnd::FromHandle(window), 8);
    speller.m_bErrorWords = TRUE;
    speller.SetWindowText(u"wonderful שלום wodnerful wonderful");
    Settle();
    const Picture picture = TakeWindow(speller.m_hWnd);
    // Repaints strips five pixels wide that cut through letters, also in the word written from
    // right to left. Text placed differently in a partial repaint would change the picture, and a
    // word checked in pieces would add to the errors.
    for (int x = 0; x < 380; x += 9) {
        speller.InvalidateRect(CRect(x, 0, x + 5, 250), FALSE);
        speller.UpdateWindow();
    }
    EXPECT_EQ(Differences(TakeWindow(speller.m_hWnd), picture), 0);
    EXPECT_EQ(speller.m_errorWords.size(), 1u);
    speller.DestroyWindow();
}

TEST_F(ZynEditCtrlLookTest, AColumnSelectionCoversWhatItCopies)
{
    edit.SetWindowText(u"____");
    Settle();
    const Picture plain = TakeWindow(edit.m_hWnd);
    edit.m_bColumnSelection = TRUE;
    edit.m_ptColumnStart = edit.OffsetToPoint(1);
    edit.m_ptColumnEnd = edit.OffsetToPoint(3) + CPoint(0, edit.m_nLineHeight);
    edit.Invalidate();
    Settle();
    CString copied;
    edit.GetSelectedText(copied);
    EXPECT_EQ(copied, u"__");
    const Picture selected = TakeWindow(edit.m_hWnd);
    for (int n = 0; n < 4; ++n) {
        // Near the top left of the cell, where an underscore has no ink, so a difference can come
        // from the ground alone.
        const CPoint inside = edit.OffsetToPoint(n) + CPoint(3, 3);
        EXPECT_EQ(selected.At(inside.x, inside.y) != plain.At(inside.x, inside.y), n == 1 || n == 2) << n;
    }
}

TEST_F(ZynEditCtrlLookTest, SymbolsGrowWithTheLettersOnPaper)
{
    CImageList images;
    images.Create(16, 16, ILC_COLOR32, 1, 1);
    images.SetImageCount(1);
    edit.m_pSymbolImages = &images;
    edit.m_symbols.push_back({u"Smile", u":)", 0, 0});
    edit.m_bSymbols = TRUE;
    edit.SetWindowText(u":)");
    LOGFONT font{};
    ::GetObjectW(edit.GetTextFont(), sizeof font, &font);
    font.lfHeight *= 5;
    edit.m_fontPrint.CreateFontIndirect(&font);
    int next = 0;
    EXPECT_EQ(edit.GetItemWidth(0, 0, next), 16);
    edit.m_bPrinting = TRUE;
    EXPECT_EQ(edit.GetItemWidth(0, 0, next), 80);
    edit.m_bPrinting = FALSE;
}

TEST_F(ZynEditCtrlLookTest, LongLinesGoOnInTheNextRowOfThePaper)
{
    struct Printed : CZynEditCtrl {
        int OnDrawTextRun(CDC*, const CString& text, CRect rect, int, COLORREF) override
        {
            // A run may reach over the edge by the width of one space and no further.
            EXPECT_LE(rect.right, m_rectText.right + GetCharWidth(u' ')) << "in the margin";
            written += text;
            return rect.right;
        }
        CString written;
    } printed;
    printed.Create(WS_CHILD, CRect(0, 0, 200, 200), CWnd::FromHandle(window), 8);
    CString text;
    // The numbers give long lines, broken just behind 40 and 80. The 200 letters that follow have
    // no space to wrap at and must be split inside the word.
    for (int n = 1; n < 100; ++n)
        text.AppendFormat(u"%d%s", n, n % 40 ? u" " : u"\n");
    text += CString(u'x', 200);
    printed.SetWindowText(text);
    CClientDC dc(&printed);
    CPrintInfo info;
    info.m_rectDraw = CRect(0, 0, 250, 150);
    printed.BeginPrinting(&dc);
    const int pages = printed.GetPrintPageCount(&dc, info.m_rectDraw);
    EXPECT_GT(pages, 1);
    // The comma makes PrintPage run before the flag is read, since printing a page decides whether
    // another follows. The loop must not go on past the number of pages counted before.
    for (info.m_nCurPage = 1; printed.PrintPage(&dc, &info), info.m_bContinuePrinting; ++info.m_nCurPage)
        EXPECT_LE(int(info.m_nCurPage), pages);
    printed.EndPrinting();
    // Line breaks are not drawn. What was drawn must otherwise be the whole text, in order, with
    // nothing lost or repeated between rows and pages.
    text.Remove(u'\n');
    EXPECT_EQ(printed.written, text);
    printed.DestroyWindow();
}

TEST_F(ZynEditCtrlLookTest, WhatIsSavedSelectedOrScrolledIsSeenAtOnce)
{
    edit.SetWindowText(u"one\ntwo\nthree\nfour\nfive" + CString(u'\n', 40));
    edit.EnableChangeTracking(TRUE);
    edit.SetLineNumbersMargin(TRUE);
    edit.InsertText(u"x", 0);
    const std::function<void()> changes[] = {[&] { edit.SetSavePoint(); }, // a view beside it has saved the text
                                             [&] {
                                                 edit.SetSel(4, 17, TRUE); // with the caret elsewhere
                                                 Settle();
                                                 edit.MakeSelection(CZynEditCtrl::SelectRight);
                                             },
                                             [&] { edit.ScrollLineDown(); }};
    // Settling first keeps leftovers of the step before out of the picture. The full redraw
    // afterwards shows how the window should look, so a difference is a place that the change did
    // not repaint.
    for (const auto& change : changes) {
        Settle();
        change();
        Settle();
        const Picture picture = TakeWindow(edit.m_hWnd);
        edit.RedrawWindow();
        EXPECT_EQ(Differences(TakeWindow(edit.m_hWnd), picture), 0);
    }
}

TEST_F(ZynEditCtrlLookTest, TheBorderShowsTheFocusAndWhetherItIsEnabled)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    CZynEditCtrl bordered;
    bordered.Create(WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(0, 250, 200, 280), CWnd::FromHandle(window), 8);
    bordered.SetFocus();
    Settle();
    const COLORREF focused = TakeWindow(bordered).At(0, 9);
    edit.SetFocus();
    Settle();
    EXPECT_NE(TakeWindow(bordered).At(0, 9), focused);
    bordered.EnableWindow(FALSE);
    Settle();
    const Picture disabled = TakeWindow(bordered);
    // The border is outside the client area, so the full redraw needs RDW_FRAME to include it.
    bordered.RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME | RDW_UPDATENOW);
    EXPECT_EQ(Differences(TakeWindow(bordered), disabled), 0);
    bordered.DestroyWindow();
    // The manager is set for the whole program, so it is taken away again for the tests that
    // follow.
    CZynVisualManager::SetManagerClass(nullptr);
}
