// The sample of docs/a-program-of-your-own.md.
#define main StartBooks // the test starts it
#include "docs/sample/Books.cpp"
#undef main

#include <functional>

#include "menus/ZynMenuBar.h"
#include "support/Support.h"

namespace
{

// Carries the work to the timer callback: a lambda passed to SetTimer as a plain function pointer
// can't capture, so RunProgram leaves it here.
std::function<void()> use;

// From its start to its end, with something done in between.
void RunProgram(std::function<void()> work)
{
    platform::RunClock();
    use = std::move(work);
    ::SetTimer(nullptr, 0, 1, [](HWND, UINT, UINT_PTR timer, DWORD) {
        ::KillTimer(nullptr, timer);
        // The timer is already gone, so messages handled during the work can't start it a second
        // time.
        use();
        // Posted, not sent, so the window closes only after this callback has returned; StartBooks
        // then comes back to RunProgram.
        AfxGetMainWnd()->PostMessage(WM_CLOSE);
    });
    char name[] = "books";
    char* arguments[] = {name, nullptr};
    EXPECT_EQ(StartBooks(1, arguments), 0);
}

CWnd* Pane()
{
    return AfxGetMainWnd()->GetDescendantWindow(ID_NOTES, TRUE);
}

CString TextOf(const CWnd* window)
{
    CString text;
    window->GetWindowText(text);
    return text;
}

CZynGridCtrl& Grid()
{
    return *static_cast<CZynGridView*>(AfxGetMainWnd()->GetDlgItem(AFX_IDW_PANE_FIRST))->GetGrid();
}

}

TEST(BooksTest, ComesBackAsItWasLeft)
{
    const CRect place(100, 80, 900, 600);
    RunProgram([&] {
        EXPECT_EQ(TextOf(AfxGetMainWnd()), u"Books");
        EXPECT_EQ(Grid().GetRowCount(), 3);
        EXPECT_TRUE(Pane()->IsWindowVisible());

        AfxGetMainWnd()->SendMessage(WM_COMMAND, ID_DARK);
        Pane()->GetDlgItem(1)->SetWindowText(u"Emma first");
        Grid().SetColumnWidth(1, 234);
        // The command switches the pane off: it was visible above, and the second run must find it
        // hidden, yet still holding its text.
        AfxGetMainWnd()->SendMessage(WM_COMMAND, ID_NOTES);
        AfxGetMainWnd()->MoveWindow(place);
    });
    RunProgram([&] {
        CRect rect;
        AfxGetMainWnd()->GetWindowRect(rect);
        EXPECT_EQ(rect, place);
        EXPECT_EQ(static_cast<CZynWinApp*>(AfxGetApp())->m_nVisualTheme, 44);
        EXPECT_EQ(Grid().GetColumnWidth(1), 234);
        EXPECT_FALSE(Pane()->IsWindowVisible());
        const CWnd* menuBar = CZynFrameSupport::Of(AfxGetMainWnd())->GetMenuBar();
        // A failed ASSERT_TRUE leaves only this lambda, so RunProgram still posts the close and
        // the program ends.
        ASSERT_TRUE(menuBar && menuBar->IsWindowVisible());
        EXPECT_EQ(menuBar->GetParent(), AfxGetMainWnd());
        EXPECT_EQ(TextOf(Pane()->GetDlgItem(1)), u"Emma first");
    });
}
