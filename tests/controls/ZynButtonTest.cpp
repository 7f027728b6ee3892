/*
 * Clicks, holds, disables and draws buttons in a test window whose handlers record what the
 * buttons send. Make creates a button with a style under test, simulated input or passing time
 * acts on it, and the recorded commands or its state are compared. The drawing tests switch the
 * visual manager, let the window settle and compare pictures of it. The handlers write into
 * members of the fixture, so the buttons are destroyed while these members still exist.
 */
#include "controls/ZynButton.h"

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "dialogs/PictureButton.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGlyphImages.h"
#include "resources/dialogs/Ids.h"
#include "support/Picture.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

using namespace test;

namespace
{

class ZynButtonTest : public Program
{
protected:
    ZynButtonTest()
    {
        // Other notifications share WM_COMMAND, so the high word is checked before the id in the
        // low word is recorded.
        window.on[WM_COMMAND] = [this](HWND, WPARAM wParam, LPARAM) {
            if (HIWORD(wParam) == BN_CLICKED)
                commands.push_back(LOWORD(wParam));
            return 0;
        };
        window.on[ZYLM_ENABLE_TEMP_DISABLED_BTN] = [this](HWND, WPARAM wParam, LPARAM) {
            enabledAgain.push_back(int(wParam));
            return 0;
        };
        // Hands the drawing back to the button object that is attached to the handle, since an
        // owner-drawn button asks its parent to paint it.
        window.on[WM_DRAWITEM] = [](HWND, WPARAM, LPARAM lParam) {
            auto* draw = reinterpret_cast<DRAWITEMSTRUCT*>(lParam);
            static_cast<CButton*>(CWnd::FromHandlePermanent(draw->hwndItem))->DrawItem(draw);
            return TRUE;
        };
    }
    ~ZynButtonTest() override
    {
        // Runs before the members are destroyed, so messages sent during destruction still find
        // the vectors. For a button that was not created, DestroyWindow does nothing.
        for (CZynButton& button : buttons)
            button.DestroyWindow();
    }

    CZynButton& Make(int index, DWORD style)
    {
        CZynButton& button = buttons[index];
        // The index gives both place and id: button 2 lies 70 pixels down and sends 102.
        button.Create(u"Text", WS_CHILD | WS_VISIBLE | WS_TABSTOP | style,
                      CRect(10, 10 + 30 * index, 110, 36 + 30 * index), CWnd::FromHandle(window), UINT(100 + index));
        return button;
    }

    TestWindow window;
    CZynButton buttons[4];
    std::vector<int> commands, enabledAgain;
};

TEST_F(ZynButtonTest, ACommandGoesOutWhereTheMouseLetsGo)
{
    CZynButton& button = Make(0, BS_PUSHBUTTON);
    Move(button, 50, 10);
    EXPECT_TRUE(button.hot);
    Press();
    EXPECT_TRUE(button.IsPressed());
    // Dragging off the held button lifts it without ending the press; coming back and letting go
    // still sends the command.
    Move(button, 300, 200);
    EXPECT_FALSE(button.IsPressed());
    Move(button, 50, 10);
    Release();
    EXPECT_EQ(commands, std::vector{100});

    // Letting go outside sends nothing, but the mouse capture must be given up all the same.
    Press();
    Move(button, 300, 200);
    Release();
    EXPECT_EQ(commands, std::vector{100});
    EXPECT_NE(::GetCapture(), button.m_hWnd);

    // Both halves of a double click count as clicks, so the single command becomes three.
    DoubleClick(button, 50, 10);
    EXPECT_EQ(commands, (std::vector{100, 100, 100}));
}

TEST_F(ZynButtonTest, ChecksGoRoundTheirStates)
{
    CZynButton& box = Make(0, BS_AUTOCHECKBOX);
    CZynButton& third = Make(1, BS_AUTO3STATE);
    std::vector<int> seen;
    for (int i = 0; i < 3; ++i) {
        Click(third, 5, 10);
        seen.push_back(third.GetCheck());
    }
    EXPECT_EQ(seen, (std::vector{BST_CHECKED, BST_INDETERMINATE, BST_UNCHECKED}));
    Click(box, 5, 10);
    EXPECT_EQ(box.GetCheck(), BST_CHECKED);
    // The click before it left the focus on the check box, so Space turns that one off.
    Key(VK_SPACE);
    EXPECT_EQ(box.GetCheck(), BST_UNCHECKED);
    // Three clicks on one box, then a click and a key on the other, make five commands.
    EXPECT_EQ(commands.size(), 5u);
}

TEST_F(ZynButtonTest, OneRadioButtonOfAGroupIsOn)
{
    // WS_GROUP opens the group here and the same style on button 3 ends it, so the arrow keys and
    // the exclusive check cover buttons 0 to 2.
    Make(0, BS_AUTORADIOBUTTON | WS_GROUP);
    Make(1, BS_AUTORADIOBUTTON).EnableWindow(FALSE);
    Make(2, BS_AUTORADIOBUTTON);
    Make(3, BS_PUSHBUTTON | WS_GROUP);
    buttons[0].SetFocus();
    Key(VK_SPACE);
    EXPECT_EQ(buttons[0].GetCheck(), BST_CHECKED);
    Key(VK_DOWN); // over the disabled one
    EXPECT_EQ(buttons[0].GetCheck(), BST_UNCHECKED);
    EXPECT_EQ(buttons[2].GetCheck(), BST_CHECKED);
    EXPECT_EQ(::GetFocus(), buttons[2].m_hWnd);
    // A click clears the other button as the arrow key did. The button that loses its check sends
    // no command.
    Click(buttons[0], 5, 10);
    EXPECT_EQ(buttons[2].GetCheck(), BST_UNCHECKED);
    EXPECT_EQ(commands, (std::vector{100, 102, 100}));
}

TEST_F(ZynButtonTest, AHeldButtonRepeatsFasterAndFaster)
{
    CZynButton& button = Make(0, BS_PUSHBUTTON);
    button.SetAutoRepeatMode(500, 100);
    Move(button, 50, 10);
    Press();
    std::vector<size_t> counts;
    // The waits shrink by 100 milliseconds at a time: commands are due 500, 900, 1200 and 1400
    // milliseconds after the press. The first wait stops one millisecond short of the first.
    for (int wait : {499, 1, 400, 300, 200}) {
        Pass(wait);
        counts.push_back(commands.size());
    }
    Release();
    EXPECT_EQ(counts, (std::vector<size_t>{0, 1, 2, 3, 4}));
    // Counted after the release, so that just a repeat that outlives it would raise the number.
    const size_t total = commands.size();
    Pass(1000);
    EXPECT_EQ(commands.size(), total);
}

TEST_F(ZynButtonTest, AButtonIsGreyForSomeSeconds)
{
    CZynButton& button = Make(0, BS_PUSHBUTTON);
    button.DisableTemporarily(3, u"(%d)");
    EXPECT_FALSE(button.IsWindowEnabled());
    // At 2.9 seconds the button is still grey; at 3.1 it is enabled and its id has been sent to
    // the parent once.
    Pass(2900);
    EXPECT_FALSE(button.IsWindowEnabled());
    EXPECT_TRUE(enabledAgain.empty());
    Pass(200);
    EXPECT_TRUE(button.IsWindowEnabled());
    EXPECT_EQ(enabledAgain, std::vector{100});

    button.DisableTemporarily(3);
    // Enabling it by hand ends the countdown and reports at once. The later five seconds must not
    // bring a second report.
    button.EnableWindow(TRUE);
    EXPECT_EQ(enabledAgain.size(), 2u);
    Pass(5000);
    EXPECT_EQ(enabledAgain.size(), 2u);
    EXPECT_TRUE(button.IsWindowEnabled());
}

TEST_F(ZynButtonTest, ACommandMayDestroyTheButton)
{
    CZynButton& button = Make(0, BS_PUSHBUTTON);
    // Replaces the recording handler. The window vanishes inside the button's own click handling,
    // which may not rely on it after the command.
    window.on[WM_COMMAND] = [&](HWND, WPARAM, LPARAM) {
        button.DestroyWindow();
        return 0;
    };
    Click(button, 50, 10);
    EXPECT_EQ(button.m_hWnd, nullptr);
    Make(0, BS_PUSHBUTTON);
    // The first click already destroys the window, so the second one finds no button.
    DoubleClick(button, 50, 10);
    EXPECT_EQ(button.m_hWnd, nullptr);
}

TEST_F(ZynButtonTest, PicturesOfTheLibraryFollowTheTheme)
{
    CZynButton& button = Make(0, BS_PUSHBUTTON);
    ShowLibraryPicture(button, IDR_EYEDROPPER);
    const auto changeTo = [&](CRuntimeClass* theme) {
        CZynVisualManager::SetManagerClass(theme);
        button.SendMessage(ZYLM_CHANGEVISUALMANAGER);
        test::Settle();
        return test::TakeWindow(button.m_hWnd);
    };
    // Declarators are evaluated from left to right, so the first picture is taken before the theme
    // changes.
    const Picture light = changeTo(nullptr), dark = changeTo(ThemeRegistry::Prepare(44));
    EXPECT_GT(Differences(light, dark), 20);
    // Back under the first theme the picture must match to the pixel, with nothing left of the
    // other one.
    EXPECT_EQ(Differences(light, changeTo(nullptr)), 0);
}

TEST_F(ZynButtonTest, AThemedArrowIsSeenAndPalerWhenDisabled)
{
    CZynButton& button = Make(0, BS_PUSHBUTTON);
    // Without the text, what stands out in the middle of the button is the arrow alone.
    button.SetShowText(FALSE);
    button.SetStdImage(CZynGlyphImages::NextTab, CZynButton::ThemedGlyph);
    const auto contrast = [&](BOOL enabled) {
        button.EnableWindow(enabled);
        test::Settle();
        const Picture middle = test::TakeWindow(button.m_hWnd).Part({40, 6, 60, 20});
        // Compares each pixel of the 20 by 14 cutout with the leftmost one of its row, which
        // stands for the background there, so a vertical gradient does not count as contrast.
        // Index 45, for example, is column 5 of row 2.
        double most = 1;
        for (int i = 0; i < 20 * 14; ++i)
            most = std::max(most, GetContrast(middle.At(i % 20, i / 20), middle.At(0, i / 20)));
        return most;
    };
    for (int theme : {1, 9, 41, 43})
        for (BOOL themed : {FALSE, TRUE}) {
            CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(theme));
            button.SendMessage(ZYLM_CHANGEVISUALMANAGER);
            button.useTheme = themed;
            const double usual = contrast(TRUE);
            EXPECT_GT(usual, 4) << theme << themed;
            // With a usual contrast of 6, the disabled arrow must stay below 3.
            EXPECT_LT(contrast(FALSE), usual / 2) << theme << themed;
        }
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynButtonTest, ANoteIsReadIntoABufferThatHoldsIt)
{
    CZynButton& link = Make(0, BS_COMMANDLINK);
    link.SendMessage(BCM_SETNOTE, 0, LPARAM(u"Note"));
    char16_t buffer[8] = {};
    // The size counts the terminating null as well, so the four letters need 5. The failed call
    // writes that number back, and the second call passes it on unchanged.
    DWORD size = 4;
    EXPECT_FALSE(link.SendMessage(BCM_GETNOTE, WPARAM(&size), LPARAM(buffer)));
    EXPECT_EQ(::GetLastError(), DWORD(ERROR_INSUFFICIENT_BUFFER));
    EXPECT_EQ(size, 5u);
    EXPECT_TRUE(link.SendMessage(BCM_GETNOTE, WPARAM(&size), LPARAM(buffer)));
    EXPECT_EQ(CString(buffer), CString(u"Note"));
}

}
