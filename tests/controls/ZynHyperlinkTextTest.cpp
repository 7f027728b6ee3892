/*
 * Checks a text object that reads links out of markup, draws the text into a device context and
 * tells where its links are. Link names and addresses are there once SetText has run, whereas link
 * rectangles, hit tests and keyboard steps are asked for after Draw has laid the text out. The
 * fixture supplies a memory bitmap of 400 by 200 pixels and a font, and the tests on mirrored
 * output compare pictures taken from it.
 */
#include "controls/ZynHyperlinkText.h"

#include "support/Support.h"

namespace
{

struct ZynHyperlinkTextTest : testing::Test {
    ZynHyperlinkTextTest()
    {
        dc.CreateCompatibleDC(nullptr);
        bitmap.CreateCompatibleBitmap(&dc, 400, 200);
        // A new memory context holds a single pixel, so nothing could be compared before a bitmap
        // is selected.
        dc.SelectObject(&bitmap);
        font.CreatePointFont(90, u"Segoe UI");
        dc.SelectObject(&font);
        // The height of one line in this font, the unit for the heights and hit points expected
        // below.
        line = dc.GetTextExtent(u"A", 1).cy;
    }
    // The context goes before the bitmap and font members, as GDI objects should not be deleted
    // while they are selected.
    ~ZynHyperlinkTextTest() override { dc.DeleteDC(); }

    // Each link as "text>address".
    std::vector<std::u16string> FoundLinks()
    {
        std::vector<std::u16string> links;
        CString name, address;
        // Stops at the first index for which no link is found.
        for (int i = 0; text.GetLinkText(i, name) && text.GetLinkHref(i, address); ++i)
            links.push_back(std::u16string(name + u">" + address));
        return links;
    }

    CZynHyperlinkText text;
    CDC dc;
    CBitmap bitmap;
    CFont font;
    int line = 0;
};

TEST_F(ZynHyperlinkTextTest, ReadsLinksOutOfAnyMarkup)
{
    using Links = std::vector<std::u16string>;
    // An address counts in double quotes only, so single quotes leave it empty. Other tags vanish
    // from the text, but one inside a link ends it, which makes "in " a link and "out" plain. A
    // link that is never closed yields none, and a lone angle bracket stays text.
    const struct {
        const char16_t* markup;
        const char16_t* plain;
        Links links;
    } cases[] = {
        {u"See the <a href=\"x/y\">manual</a>.", u"See the manual.", {u"manual>x/y"}},
        {u"<A HREF=\"1\">one</A> <b>bold</b> <a>two</a>", u"one bold two", {u"one>1", u"two>"}},
        {u"1 < 2", u"1 < 2", {}},
        {u"<a href='x'>q</a>", u"q", {u"q>"}},
        {u"<abbr>no link</abbr> and <a", u"no link and ", {}},
        {u"<a href=\"x\">never closed", u"never closed", {}},
        {u"<a href=\"x\">in <b>out</b>", u"in out", {u"in >x"}},
    };
    for (const auto& item : cases) {
        text.SetText(item.markup);
        EXPECT_EQ(std::u16string(text.GetPlainText()), item.plain);
        EXPECT_EQ(FoundLinks(), item.links) << testing::PrintToString(std::u16string(item.markup));
    }
}

TEST_F(ZynHyperlinkTextTest, ExportsWhatABrowserReadsAsTheSameText)
{
    // The bare ampersand is taken as it stands in text and address alike, and the export has to
    // escape it in both places.
    text.SetText(u"a & b <a href=\"x?a=1&b=2\">c > d</a>");
    EXPECT_EQ(std::u16string(text.ExportToHTML()), u"a &amp; b <a href=\"x?a=1&amp;b=2\">c &gt; d</a>");
    text.SetText(u"");
    EXPECT_EQ(std::u16string(text.ExportToHTML()), u"&nbsp;");
}

TEST_F(ZynHyperlinkTextTest, ALinkOverTwoLinesIsHitOnBoth)
{
    text.SetText(u"<a href=\"x\">first\r\nsecond</a> <a href=\"y\">third</a>");
    const CSize size = text.Draw(&dc, CRect(10, 20, 390, 190));
    EXPECT_EQ(size.cy, 2 * line);
    // Drawing began at y 20, so this is the middle of the first line, and one line height further
    // down is the middle of the second.
    EXPECT_EQ(text.HitTest(CPoint(12, 20 + line / 2)), 0);
    EXPECT_EQ(text.HitTest(CPoint(12, 20 + line + line / 2)), 0);
    // A link broken over two lines reports a single rectangle around both parts.
    EXPECT_EQ(text.GetLinkRect(0).Height(), 2 * line);
    EXPECT_EQ(text.HitTest(text.GetLinkRect(1).CenterPoint()), 1);
    EXPECT_EQ(text.HitTest(CPoint(385, 185)), -1);
}

TEST_F(ZynHyperlinkTextTest, TextsWithoutBlanksAreBroken)
{
    // Ideographs may be parted without a blank between them, and 30 of them need several lines at
    // a width of 100.
    const CString words(u'\u4E00', 30);
    text.SetText(u"Ok " + words + u" <a>" + words + u"</a>");
    CRect measured(0, 0, 100, 0);
    // DrawText breaks the same words without their tags, which gives the height to expect.
    dc.DrawText(u"Ok " + words + u" " + words, measured, DT_WORDBREAK | DT_CALCRECT);
    const CSize size = text.Draw(&dc, CRect(0, 0, 100, 1000), TRUE);
    EXPECT_LE(size.cx, 100);
    EXPECT_EQ(size.cy, measured.Height());
}

TEST_F(ZynHyperlinkTextTest, DrawingLeavesTheCallersClipAlone)
{
    dc.IntersectClipRect(CRect(5, 6, 70, 80));
    text.SetText(u"<a>one</a> two");
    text.Draw(&dc, CRect(0, 0, 40, 40));
    CRect clip;
    // Whatever clipping Draw uses for its own 40 by 40 rectangle must be undone, or later output
    // of the caller would be cut.
    dc.GetClipBox(clip);
    EXPECT_EQ(clip, CRect(5, 6, 70, 80));
}

TEST_F(ZynHyperlinkTextTest, KeysGoFromLinkToLink)
{
    text.SetText(u"<a>1</a> <a>2</a> <a>3</a>");
    text.Draw(&dc, CRect(0, 0, 400, 200));
    text.ShowFocus(TRUE);
    EXPECT_EQ(text.GetFocusedLink(), 0);
    // Left from link 0 goes round to link 2. Tab does not go round there but returns FALSE, so
    // that the caller can move on, while Right returns to 0.
    EXPECT_TRUE(text.ProcessKey(VK_LEFT, TRUE));
    EXPECT_EQ(text.GetFocusedLink(), 2);
    EXPECT_FALSE(text.ProcessKey(VK_TAB, TRUE)); // on to the next control
    EXPECT_TRUE(text.ProcessKey(VK_RIGHT, TRUE));
    EXPECT_EQ(text.GetFocusedLink(), 0);
}

TEST_F(ZynHyperlinkTextTest, MirroredItIsReadTheSameWay)
{
    text.SetText(u"See the <a href=\"x\">manual</a> or ask");
    test::Picture pictures[2];
    CRect link[2];
    const int width = text.Draw(&dc, CRect(0, 0, 400, 200), TRUE).cx;
    for (int mirrored : {0, 1}) {
        // In a mirrored context x counts from the right edge, so a text of the given width fills
        // 400 - width to 400 of the bitmap.
        dc.SetLayout(mirrored ? DWORD(LAYOUT_RTL) : 0);
        dc.FillSolidRect(0, 0, 400, 200, RGB(255, 255, 255));
        text.Draw(&dc, CRect(0, 0, 400, 200));
        link[mirrored] = text.GetLinkRect(0);
        // The layout is reset before the pixels are read, so that both pictures are taken in the
        // same direction.
        dc.SetLayout(0);
        const int left = mirrored ? 400 - width : 0;
        pictures[mirrored] = test::TakeDC(dc, 400, line).Part(CRect(left, 0, left + width, line));
    }
    EXPECT_EQ(test::Differences(pictures[0], pictures[1]), 0);
    // With a width of 200 and a link from 50 to 90, the mirrored link appears at 250 on the
    // bitmap. Its right edge is then 150 in mirrored coordinates, and 400 - 150 is 250 again.
    EXPECT_EQ(400 - link[1].right, 400 - width + link[0].left) << "where it is clicked";
}

TEST_F(ZynHyperlinkTextTest, PhrasesInAnotherScriptKeepTheirOrder)
{
    for (const auto& [layout, line] :
         {std::pair(DWORD(LAYOUT_RTL), u"אב Dan Berg 12 & Co גד"), {0, u"To אב גד 12 now"}}) {
        text.SetText(line);
        test::Picture pictures[2];
        // One call to TextOut leaves the order of the scripts to GDI, and Draw has to arrive at
        // the same picture.
        for (const bool asWhole : {false, true}) {
            dc.SetLayout(layout);
            dc.FillSolidRect(0, 0, 400, 200, RGB(255, 255, 255));
            if (asWhole)
                dc.TextOut(0, 0, line);
            else
                text.Draw(&dc, CRect(0, 0, 400, 200));
            dc.SetLayout(0);
            pictures[asWhole] = test::TakeDC(dc, 400, 200);
        }
        EXPECT_EQ(test::Differences(pictures[0], pictures[1]), 0) << layout;
    }
}

TEST_F(ZynHyperlinkTextTest, MirroredEachLineBeginsAtTheRight)
{
    text.SetText(u"See the whole manual\nor <a href=\"x\">ask</a>");
    dc.SetLayout(LAYOUT_RTL);
    text.Draw(&dc, CRect(0, 0, 400, 200));
    dc.SetLayout(0);
    // Mirrored x 0 is the right edge of the bitmap. English still reads from left to right there,
    // so "ask" touches that edge and "or" stands to its left.
    EXPECT_EQ(text.GetLinkRect(0).left, 0) << "the last word ends the line there";
}
}
