#include "support/Program.h"

namespace
{

// Scrolls while the mouse is at its left edge.
class ScrollingTarget : public COleDropTarget
{
public:
    DROPEFFECT OnDragEnter(CWnd*, COleDataObject*, DWORD, CPoint) override { return DROPEFFECT_COPY; }
    DROPEFFECT OnDragOver(CWnd*, COleDataObject*, DWORD, CPoint) override
    {
        ++overs;
        return DROPEFFECT_COPY;
    }
    DROPEFFECT OnDragScroll(CWnd*, DWORD, CPoint point) override
    {
        if (point.x >= nScrollInset)
            return DROPEFFECT_NONE;
        ++scrolls;
        return DROPEFFECT_SCROLL | DROPEFFECT_COPY;
    }
    BOOL OnDrop(CWnd*, COleDataObject*, DROPEFFECT, CPoint) override
    {
        ++drops;
        return TRUE;
    }

    int overs = 0, scrolls = 0, drops = 0;
};

}

class DragDropTest : public Program
{
};

TEST_F(DragDropTest, WindowsScrollOnWhileTheMouseRests)
{
    CWnd window;
    window.CreateEx(0, nullptr, u"", WS_POPUP | WS_VISIBLE, CRect(100, 100, 500, 400), nullptr, 0);
    ScrollingTarget target;
    target.Register(&window);
    test::Move(window, 200, 200);
    test::Press();
    int scrolled = 0, asked = 0;
    test::Later([&] { test::Move(window, 3, 100); });
    test::Later([&] { scrolled = target.scrolls; });
    test::Later([&] { test::Pass(500); });
    test::Later([&] {
        EXPECT_GE(target.scrolls - scrolled, 5);
        EXPECT_EQ(target.overs, asked) << "a window that scrolls isn't asked for more";
        test::Move(window, 200, 100);
    });
    test::Later([&] { asked = target.overs; });
    test::Later([&] { test::Pass(500); });
    test::Later([&] {
        EXPECT_GE(target.overs - asked, 5);
        test::Release();
    });
    COleDataSource source;
    EXPECT_EQ(source.DoDragDrop(DROPEFFECT_COPY), DROPEFFECT_COPY);
    EXPECT_EQ(target.drops, 1);
    target.Revoke();
    window.DestroyWindow();
}
