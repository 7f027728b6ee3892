/*
 * Sends keys through a message loop that offers each message to an accelerator table before the
 * window gets it. The fixture installs that loop as the pump of the test support and collects the
 * commands that arrive, so a test presses keys and then compares the list. What the table doesn't
 * take goes on to the window as ordinary input.
 */
#include "platform/host/Keyboard.h"
#include "platform/host/MemoryDesktop.h"
#include "support/Support.h"

class AcceleratorsTest : public testing::Test
{
protected:
    void SetUp() override
    {
        ACCEL entries[] = {{FVIRTKEY | FCONTROL, 'S', 100},
                           {FVIRTKEY | FCONTROL | FSHIFT, 'S', 101},
                           {FVIRTKEY, VK_F5, 102},
                           {FVIRTKEY | FALT, VK_F5, 103},
                           {0, u'?', 104},
                           {FVIRTKEY | FCONTROL, 'D', 105},
                           {FVIRTKEY | FCONTROL | FALT, 'S', 106}};
        m_table = CreateAcceleratorTableW(entries, int(std::size(entries)));
        test::SetPump([this] {
            MSG message;
            if (!PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE))
                return false;
            // TranslateMessage comes second, so a key that the table takes never turns into a
            // character.
            if (!TranslateAcceleratorW(m_window, m_table, &message)) {
                TranslateMessage(&message);
                DispatchMessageW(&message);
            }
            return true;
        });
        m_window.on[WM_COMMAND] = [this](HWND, WPARAM wParam, LPARAM) {
            m_commands.push_back(int(wParam));
            return 0;
        };
        test::Settle();
    }

    void TearDown() override
    {
        // The pump uses the table and the window, so it has to go before they do.
        test::SetPump(nullptr);
        DestroyAcceleratorTable(m_table);
    }

    // A command from an accelerator has 1 in its high word; one from a menu has 0 there.
    static int Command(int id) { return 0x10000 | id; }

    test::TestWindow m_window;
    HACCEL m_table = nullptr;
    std::vector<int> m_commands;
};

TEST_F(AcceleratorsTest, ModifiersMustBeExactlyTheOnesAskedFor)
{
    test::Key({VK_CONTROL, 'S'});
    test::Key({VK_CONTROL, VK_SHIFT, 'S'});
    test::Key(VK_F5);
    test::Key({VK_MENU, VK_F5});
    // No entry has F5 with Ctrl, and the one without modifiers must not step in.
    test::Key({VK_CONTROL, VK_F5});
    test::Key('S');
    test::Type(u"?");
    EXPECT_EQ(m_commands, (std::vector<int>{Command(100), Command(101), Command(102), Command(103), Command(104)}));
    // The "?" came later but was taken by its entry, so the "s" is the last character the window
    // saw.
    EXPECT_EQ(m_window.Last(WM_CHAR)->wParam, WPARAM(u's')) << "what no entry takes is typed";
}

TEST_F(AcceleratorsTest, LettersOfAltGrAreTypedWhateverCtrlAndAltDo)
{
    auto& layout = const_cast<platform::host::Keyboard&>(platform::host::Memory().Keys());
    // The texts of one key: alone, with Shift, with AltGr and with both. The layout belongs to the
    // shared desktop, so the test puts back the plain one at its end.
    layout.SetTexts({{31, {u's', u'S', u'\u015B', u'\u015A'}}}); // Polish
    test::Key({VK_CONTROL, VK_RMENU, 'S'});
    EXPECT_TRUE(m_commands.empty());
    EXPECT_EQ(m_window.Last(WM_CHAR)->wParam, WPARAM(u'\u015B'));
    test::Key({VK_CONTROL, VK_MENU, 'S'});
    EXPECT_EQ(m_commands, (std::vector<int>{Command(106)}));
    layout.SetTexts({{31, {u's', u'S'}}});
}

TEST_F(AcceleratorsTest, ACommandIsAsAvailableAsInTheMenu)
{
    HMENU menu = CreateMenu(), file = CreatePopupMenu();
    AppendMenuW(file, MF_STRING, 100, u"Save");
    AppendMenuW(file, MF_STRING, 105, u"Delete");
    AppendMenuW(menu, MF_POPUP, UINT_PTR(file), u"File");
    SetMenu(m_window, menu);
    m_window.on[WM_INITMENUPOPUP] = [&](HWND, WPARAM popup, LPARAM) {
        // The entry is grayed only when the popup is about to open, so the key has to send this
        // message before it looks at the state.
        EnableMenuItem(reinterpret_cast<HMENU>(popup), 105, MF_GRAYED);
        return 0;
    };
    test::Key({VK_CONTROL, 'S'});
    test::Key({VK_CONTROL, 'D'});
    EXPECT_EQ(m_commands, (std::vector<int>{Command(100)}));
    SetCapture(m_window);
    test::Key({VK_CONTROL, 'S'});
    ReleaseCapture();
    EXPECT_EQ(m_commands.size(), 1u) << "not in the middle of a drag";
}

TEST_F(AcceleratorsTest, TablesAreCopiedWholeAndMayBeEmpty)
{
    // Without a buffer, the call answers with the number of entries.
    EXPECT_EQ(CopyAcceleratorTableW(m_table, nullptr, 0), 7);
    ACCEL copy[8];
    EXPECT_EQ(CopyAcceleratorTableW(m_table, copy, 8), 7);
    EXPECT_EQ(copy[3].cmd, 103);
    HACCEL empty = CreateAcceleratorTableW(nullptr, 0);
    EXPECT_TRUE(empty);
    EXPECT_EQ(CopyAcceleratorTableW(empty, nullptr, 0), 0);
    EXPECT_TRUE(DestroyAcceleratorTable(empty));
    EXPECT_FALSE(DestroyAcceleratorTable(empty));
}
