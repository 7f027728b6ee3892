/*
 * Drives drag and drop in both directions on a simulated desktop: drags that start here with
 * DoDragDrop, and drags of other programs that come in as a DragStep through CallDragHook.
 * DoDragDrop returns when the drag has ended, so a test first presses the button and queues its
 * moves, waits and release with test::Later, and these then play inside the call. The targets
 * count or store what they are told, and the expectations read that during the drag or after it.
 */
#include "platform/com/DataFormats.h"
#include "platform/host/Drag.h"
#include "platform/host/MemoryDesktop.h"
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
    // A result without scrolling hands the question on to OnDragOver; one with DROPEFFECT_SCROLL
    // settles it. So x = 3 adds to scrolls and x = 200 to overs.
    DROPEFFECT OnDragScroll(CWnd* over, DWORD, CPoint point) override
    {
        if (point.x >= nScrollInset)
            return DROPEFFECT_NONE;
        ++scrolls;
        over->PostMessage(WM_NULL); // as there is something to paint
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
    // The button has to be down before DoDragDrop starts, as its release is what ends the drag
    // with a drop.
    test::Press();
    int scrolled = 0, asked = 0;
    test::Later([&] { test::Move(window, 3, 100); });
    test::Later([&] { scrolled = target.scrolls; });
    test::Later([&] { test::Pass(500); });
    test::Later([&] {
        // Between 5 and 20 scrolls during Pass(500) means one for every 25 to 100 units of time,
        // though the mouse hasn't moved since.
        EXPECT_GE(target.scrolls - scrolled, 5);
        EXPECT_LE(target.scrolls - scrolled, 20);
        // asked is still 0 here, since a later step sets it, so this demands that OnDragOver
        // hasn't been called at all up to now.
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

namespace
{

// Takes over the memory and frees it after copying the text out. A null handle gives "none", which
// tells a drop without text from no drop at all, where Receiver::text stays empty.
std::u16string TakeText(HGLOBAL data)
{
    const std::u16string text = data ? platform::TextOf(data) : u"none";
    GlobalFree(data);
    return text;
}

// Takes texts and files, as copies unless Shift is held.
class Receiver : public COleDropTarget
{
public:
    Receiver() { window.CreateEx(0, nullptr, u"", WS_POPUP | WS_VISIBLE, CRect(100, 100, 500, 400), nullptr, 0); }
    ~Receiver() override
    {
        Revoke();
        window.DestroyWindow();
    }
    DROPEFFECT OnDragEnter(CWnd* over, COleDataObject* data, DWORD keys, CPoint point) override
    {
        // Goes through the virtual OnDragOver, so a derived class that overrides just that one
        // also sees the entry, as the counting window in the last test does.
        return OnDragOver(over, data, keys, point);
    }
    DROPEFFECT OnDragOver(CWnd*, COleDataObject* data, DWORD keys, CPoint) override
    {
        if (!data->IsDataAvailable(CF_UNICODETEXT) && !data->IsDataAvailable(CF_HDROP))
            return DROPEFFECT_NONE;
        // A move unless Ctrl is held. This is a wish: where the source permits copies alone, the
        // drag still ends as a copy.
        return keys & MK_CONTROL ? DROPEFFECT_COPY : DROPEFFECT_MOVE;
    }
    void OnDragLeave(CWnd*) override { ++leaves; }
    BOOL OnDrop(CWnd*, COleDataObject* data, DROPEFFECT, CPoint) override
    {
        text = TakeText(data->GetGlobalData(CF_UNICODETEXT));
        if (HGLOBAL list = data->GetGlobalData(CF_HDROP)) {
            files = int(DragQueryFileW(list, 0xFFFFFFFF, nullptr, 0));
            WCHAR name[MAX_PATH] = u"";
            DragQueryFileW(list, 0, name, MAX_PATH);
            file = name;
            GlobalFree(list);
        }
        return TRUE;
    }

    CWnd window;
    std::u16string text, file;
    int files = 0, leaves = 0;
};

// Makes memory in the form of CF_UNICODETEXT, with a closing zero. The view may lack one, so it is
// copied into a string first, and the size counts it: "1" takes (1 + 1) * 2 = 4 bytes.
HGLOBAL TextMemory(std::u16string_view text)
{
    return platform::MemoryOf(std::u16string(text).c_str(), (text.size() + 1) * sizeof(char16_t));
}

// Begins each test with the button pressed over the receiver and two formats on offer, so the test
// has just to queue its moves and call DoDragDrop. The text has "\r\n" so that the form given to
// other programs can be told from the one kept here.
struct DragOutsideTest : DragDropTest {
    DragOutsideTest()
    {
        receiver.Register(&receiver.window);
        source.CacheGlobalData(CF_UNICODETEXT, TextMemory(u"one\r\ntwo"));
        source.CacheGlobalData(CLIPFORMAT(RegisterClipboardFormatW(u"Rows")), TextMemory(u"1"));
        test::Move(receiver.window, 200, 200);
        test::Press();
    }

    Receiver receiver;
    COleDataSource source;
    platform::host::MemoryDesktop& desktop = platform::host::Memory();
};

}

TEST_F(DragOutsideTest, OtherProgramsGetTextAndPrivateData)
{
    desktop.TakeDrops(platform::host::DragMove);
    test::Later([&] { test::Move(nullptr, 900, 700); });
    test::Later([&] { test::Release(); });
    EXPECT_EQ(source.DoDragDrop(DROPEFFECT_COPY | DROPEFFECT_MOVE), DROPEFFECT_MOVE);
    ASSERT_EQ(desktop.Dropped().size(), 2u);
    const auto& text = desktop.Dropped()[0];
    // Outside, the text travels as bytes with "\n" for "\r\n"; the private format makes up the
    // second entry.
    EXPECT_EQ(text.mimeType, "text/plain");
    EXPECT_EQ(std::string(text.bytes.begin(), text.bytes.end()), "one\ntwo");
    EXPECT_EQ(receiver.leaves, 1);
    // GetKeyState is negative while a key is down, so the release outside the program's windows
    // must have reached the key state.
    EXPECT_GE(GetKeyState(VK_LBUTTON), 0);
}

TEST_F(DragOutsideTest, WhoRefusesOrIsLeftByEscapeGetsNothing)
{
    test::Later([&] { test::Move(nullptr, 900, 700); });
    test::Later([&] { test::Release(); });
    // No TakeDrops has been called yet, so the desktop refuses and the release drops nothing.
    EXPECT_EQ(source.DoDragDrop(), DROPEFFECT_NONE);
    desktop.TakeDrops(platform::host::DragCopy);
    test::Move(receiver.window, 200, 200);
    test::Press();
    test::Later([&] { test::Move(nullptr, 900, 700); });
    test::Later([&] { test::Key(VK_ESCAPE); });
    EXPECT_EQ(source.DoDragDrop(), DROPEFFECT_NONE);
    EXPECT_TRUE(desktop.Dropped().empty());
}

TEST_F(DragOutsideTest, ADragThatComesBackIsDroppedHere)
{
    test::Later([&] { test::Move(nullptr, 900, 700); });
    test::Later([&] { test::Move(receiver.window, 50, 50); });
    test::Later([&] { test::Release(); });
    EXPECT_EQ(source.DoDragDrop(), DROPEFFECT_MOVE);
    EXPECT_EQ(receiver.text, u"one\r\ntwo"); // as it was, not by way of the desktop
}

TEST_F(DragOutsideTest, WhatMayOnlyBeCopiedIsCopiedByWindowsThatMove)
{
    test::Later([&] { test::Move(receiver.window, 50, 50); });
    test::Later([&] { test::Release(); });
    EXPECT_EQ(source.DoDragDrop(DROPEFFECT_COPY), DROPEFFECT_COPY);
    EXPECT_EQ(receiver.text, u"one\r\ntwo");
}

TEST_F(DragDropTest, DataOfOtherProgramsAreTaken)
{
    using platform::host::DragStep;
    Receiver receiver;
    receiver.Register(&receiver.window);
    test::Move(receiver.window, 200, 200);
    // Two of the three entries are files. The web address must be left out of the file list, and
    // %20 must turn into a space.
    const std::string files = "file:///tmp/a%20b.txt\r\nhttp://example.org/\r\nfile:///tmp/c\r\n";
    DragStep step{.types = {"text/plain", "text/uri-list"}};
    step.read = [&](const std::string& type) {
        const std::string data = type == "text/plain" ? "gr\xc3\xbc\xc3\x9f\n" : files;
        return std::vector<std::uint8_t>(data.begin(), data.end());
    };
    EXPECT_EQ(platform::host::CallDragHook(step), platform::host::DragCopy);
    test::Settle();
    step.kind = DragStep::Drop;
    EXPECT_EQ(platform::host::CallDragHook(step), platform::host::DragCopy);
    MSG next{};
    EXPECT_TRUE(PeekMessageW(&next, nullptr, 0, 0, PM_NOREMOVE) && app.IsIdleMessage(&next)); // toolbars follow
    EXPECT_EQ(receiver.text, u"gr\u00fc\u00df\r\n");
    EXPECT_EQ(receiver.files, 2);
    EXPECT_EQ(receiver.file, u"/tmp/a b.txt");

    step = {.types = {"image/tiff"}};
    EXPECT_EQ(platform::host::CallDragHook(step), platform::host::DragNone);
    step.kind = DragStep::Leave;
    platform::host::CallDragHook(step);
}

TEST_F(DragDropTest, TheNamesThatFileManagersAddToFilesArentTakenForText)
{
    using platform::host::DragStep;
    const std::string files = "file:///tmp/Gr%C3%BC%C3%9Fe%20100%25%20%26%20mehr.txt\r\nfile:///tmp/table.txt\r\n";
    const std::string link = "http://example.org/\r\n";
    // Offers both types at once and tells whether the text still counts as text beside the files.
    const auto hasText = [](const std::string& uris, const std::string& text) {
        DragStep step{.types = {"text/uri-list", "text/plain"}};
        step.read = [&](const std::string& type) {
            const std::string& data = type == "text/plain" ? text : uris;
            return std::vector<std::uint8_t>(data.begin(), data.end());
        };
        return COleDataObject(&step).IsDataAvailable(CF_UNICODETEXT) != FALSE;
    };
    EXPECT_FALSE(hasText(files, files));
    // The same names as plain paths: %C3%BC is \xc3\xbc, %25 is % and %26 is &. The literal is
    // split since the e would otherwise be read as a further digit of \x9f.
    EXPECT_FALSE(hasText(files, "/tmp/Gr\xc3\xbc\xc3\x9f"
                                "e 100% & mehr.txt\n/tmp/table.txt"));
    EXPECT_TRUE(hasText(files, "two files"));
    EXPECT_TRUE(hasText(link, link));
}

TEST_F(DragDropTest, FilesThatNoTargetWantsAreToldToTheWindowThatAcceptsThem)
{
    class FileWindow : public CWnd
    {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            if (message == WM_DROPFILES) {
                WCHAR name[100];
                DragQueryFileW(HDROP(wParam), 0, name, 100);
                file = name;
            }
            return CWnd::WindowProc(message, wParam, lParam);
        }

    public:
        CString file;
    };
    using platform::host::DragStep;
    FileWindow window;
    window.CreateEx(0, nullptr, u"", WS_POPUP | WS_VISIBLE, CRect(100, 100, 500, 400), nullptr, 0);
    CWnd pane;
    pane.Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 400, 300), &window, 1);
    // COleDropTarget itself refuses what is dragged over it, so the pane under the mouse has a
    // target, but one that wants nothing.
    COleDropTarget picky;
    picky.Register(&pane);
    test::Move(pane, 200, 200);
    const std::string files = "file:///tmp/plan\r\n";
    const auto drag = [&](DragStep::Kind kind) {
        DragStep step{.types = {"text/uri-list"}};
        step.kind = kind;
        step.read = [&](const std::string&) { return std::vector<std::uint8_t>(files.begin(), files.end()); };
        return platform::host::CallDragHook(step);
    };
    EXPECT_EQ(drag(DragStep::Over), platform::host::DragNone);
    window.DragAcceptFiles();
    EXPECT_EQ(drag(DragStep::Over), platform::host::DragCopy);
    EXPECT_EQ(drag(DragStep::Drop), platform::host::DragCopy);
    test::Settle();
    EXPECT_EQ(window.file, u"/tmp/plan");
}

TEST_F(DragDropTest, WindowsScrollWhileAnotherProgramsDragRestsAndForgetItWhenThatProgramIsGone)
{
    using platform::host::DragStep;
    struct Window : Receiver {
        DROPEFFECT OnDragOver(CWnd* over, COleDataObject* data, DWORD keys, CPoint point) override
        {
            ++asked;
            text = TakeText(data->GetGlobalData(CF_UNICODETEXT));
            return Receiver::OnDragOver(over, data, keys, point);
        }
        int asked = 0;
    } receiver;
    receiver.Register(&receiver.window);
    test::Move(receiver.window, 200, 200);
    test::Press();
    DragStep step{.types = {"text/plain"}};
    step.read = [](const std::string&) { return std::vector<std::uint8_t>{'a'}; };
    platform::host::CallDragHook(step);
    step.read = nullptr; // it answers no more
    const int before = receiver.asked;
    test::Pass(500);
    // No further step comes in, so these questions arise from the passing time alone, and the text
    // must still be the "a" that was read at first.
    EXPECT_GE(receiver.asked, before + 5);
    EXPECT_EQ(receiver.text, u"a");
    EXPECT_EQ(receiver.leaves, 0);

    test::Release();
    // With the button up and no more steps, the drag counts as gone: one leave is due within this
    // time, and no questions after it.
    test::Pass(2000);
    EXPECT_EQ(receiver.leaves, 1);
    const int last = receiver.asked;
    test::Pass(500);
    EXPECT_EQ(receiver.asked, last);
}
