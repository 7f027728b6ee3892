/*
 * Opens links to local files, a script and an option-like text, and checks that OpenLink refuses
 * when Enter is simply pressed in the box that asks.
 */
#include "ribbon/ZynRibbonHyperlink.h"

#include "support/Program.h"

namespace
{

using ZynRibbonHyperlinkTest = Program;

// Its text may come from outside.
TEST_F(ZynRibbonHyperlinkTest, FilesAreOpenedOnlyWhenTheUserAgrees)
{
    for (LPCTSTR link : {u"/bin/true", u"file:///bin/true", u"javascript:alert(1)", u"-h"}) {
        CZynRibbonHyperlink element(0, u"Manual", link);
        CString question;
        // Queued first, because OpenLink waits for the answer. It gathers the texts of the box's
        // children, where the link must appear.
        test::Later([&question] {
            HWND box = ::GetActiveWindow();
            WCHAR text[200] = {};
            for (HWND child = ::GetWindow(box, GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT)) {
                ::GetWindowTextW(child, text, 200);
                question += text;
            }
            test::Key(VK_RETURN); // as one who doesn't read it
        });
        EXPECT_FALSE(element.OpenLink());
        EXPECT_GE(question.Find(link), 0);
    }
    EXPECT_FALSE(CZynRibbonHyperlink(0, u"None", nullptr).OpenLink());
}

}
