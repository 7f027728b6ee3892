/*
 * Follows links by mouse and keyboard and checks the notifications that reach the parent, then
 * checks which text an info box answers. The parent writes each notification down as one line made
 * of its kind, the link's id and its address, so that a test can compare the whole sequence at
 * once.
 */
#include "controls/ZynMultiLinkCtrl.h"

#include "controls/ZynInfoBoxCtrl.h"
#include "support/Hand.h"
#include "support/Program.h"

namespace
{

struct ZynMultiLinkCtrlTest : Program {
    ZynMultiLinkCtrlTest()
    {
        parent.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 100, 100, 400, 200, nullptr, nullptr);
        links.Create(u"<a href=\"x\">one</a> <a href=\"y\">two</a>", WS_CHILD | WS_VISIBLE | WS_TABSTOP,
                     CRect(10, 10, 390, 40), &parent, 5);
        test::Settle();
    }
    ~ZynMultiLinkCtrlTest() override { parent.DestroyWindow(); }

    class Parent : public CWnd
    {
    public:
        std::vector<std::string> heard;

    protected:
        // Each notification is read as NMLINK, and any code other than NM_CLICK is written down as
        // "return". Returning TRUE ends the handling here.
        BOOL OnNotify(WPARAM, LPARAM lParam, LRESULT* pResult) override
        {
            auto& note = *reinterpret_cast<const NMLINK*>(lParam);
            heard.push_back(std::string(note.hdr.code == NM_CLICK ? "click " : "return ") +
                            platform::paths::ToNative(note.item.szID) + " " +
                            platform::paths::ToNative(note.item.szUrl));
            *pResult = 0;
            return TRUE;
        }
    } parent;
    CZynMultiLinkCtrl links;
};

TEST_F(ZynMultiLinkCtrlTest, ClicksAndEnterReachTheParentWithTheirLink)
{
    EXPECT_EQ(links.GetLinkCount(), 2);
    // The markup gives no ids, so the link's text arrives as its id: "click one x". The drag
    // begins on the same link but ends off it, and adds nothing.
    test::Click(links, 5, 8);
    test::Drag(links, CPoint(5, 8), CPoint(300, 8)); // off the link
    // Right leads from the first link to the second, which Enter then follows.
    test::Key(VK_RIGHT);
    test::Key(VK_RETURN);
    EXPECT_EQ(parent.heard, (std::vector<std::string>{"click one x", "return two y"}));
}

TEST_F(ZynMultiLinkCtrlTest, ANoteAnswersItsWholeText)
{
    CZynInfoBoxCtrl note;
    note.Create(u"Short", WS_CHILD | WS_VISIBLE, CRect(10, 50, 300, 190), &parent, 6);
    // The window was made with the short text, but from here on GetWindowText answers the full
    // one. A later SetWindowText replaces that too, so the old full text must not come back.
    note.SetFullText(u"The whole text, which is much longer");
    CString text;
    note.GetWindowText(text);
    EXPECT_EQ(std::u16string(text), u"The whole text, which is much longer");
    note.SetWindowText(u"New");
    note.GetWindowText(text);
    EXPECT_EQ(std::u16string(text), u"New");
}

}
