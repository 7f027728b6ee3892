/*
 * Drives combo box buttons on real toolbars in a test window with clicks, keys and direct calls,
 * and checks the selection, the text, the focus, the notification codes and the room they get. The
 * shared fixture has two bars under one window and a log of the codes that the window receives.
 * Its helper fills a button, inserts it and returns the bar's own copy, so a test works on the
 * object that is shown. Buttons of the same command on both bars are twins: a change made in one
 * is read from the other.
 */
#include "bars/toolbars/ZynExplorerToolBar.h"
#include "bars/toolbars/ZynToolbarColorComboBoxButton.h"
#include "controls/ZynEdit.h"
#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynXmlDocument.h"
#include "drawing/ZynSelectors.h"
#include "platform/host/MemoryDesktop.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

using namespace test;

namespace
{

class ZynToolbarComboBoxButtonTest : public Program
{
protected:
    static constexpr UINT Command = 300;

    ZynToolbarComboBoxButtonTest()
    {
        // The low word of wParam is the command and the high word the notification code. Other
        // commands are left out, and a plain command, as Enter sends it, is logged as 0.
        window.on[WM_COMMAND] = [this](HWND, WPARAM wParam, LPARAM) {
            if (LOWORD(wParam) == Command)
                codes.push_back(HIWORD(wParam));
            return 0;
        };
    }
    ~ZynToolbarComboBoxButtonTest() override
    {
        // Members end in reverse order, codes first. Destroying the bars here means that a command
        // sent meanwhile still finds the log alive.
        for (CZynToolBar& bar : bars)
            bar.DestroyWindow();
    }

    CZynToolbarComboBoxButton& Make(int index, DWORD kind) { return Fill(bars[index], index, kind); }
    // The local button ends with this function, so the reference returned is to the bar's copy at
    // index 0. Bar 0 covers y 0 to 30 and bar 1 covers 40 to 70, so clicks can't hit the wrong
    // one.
    CZynToolbarComboBoxButton& Fill(CZynToolBar& bar, int index, DWORD kind)
    {
        bar.Create(CWnd::FromHandle(window), WS_CHILD | WS_VISIBLE | CBRS_TOP, UINT(10 + index));
        CZynToolbarComboBoxButton button(Command, -1, kind, 120);
        for (LPCTSTR item : {u"Apple", u"Banana", u"Cherry"})
            button.AddItem(item);
        button.SelectItem(0);
        bar.InsertButton(button);
        bar.MoveWindow(CRect(0, 40 * index, 300, 40 * index + 30), TRUE, nullptr);
        bar.LayoutButtons();
        // Clears the style bits, Disabled among them, as no command handler has enabled the
        // button.
        bar.SetButtonStyle(0, 0);
        return *static_cast<CZynToolbarComboBoxButton*>(bar.GetButton(0));
    }

    int Count(int code) { return int(std::ranges::count(codes, code)); }

    TestWindow window;
    CZynToolBar bars[2];
    std::vector<int> codes;
};

TEST_F(ZynToolbarComboBoxButtonTest, OnePickIsOneCommandAndItsTwinFollows)
{
    CZynToolbarComboBoxButton& button = Make(0, CBS_DROPDOWNLIST);
    CZynToolbarComboBoxButton& twin = Make(1, CBS_DROPDOWNLIST);
    EXPECT_FALSE(button.IsWindowVisible()) << "the bar shows the face";
    ::SetFocus(window);
    // m_rect is in the coordinates of the bar, so the bar gets the click and not a window of the
    // button.
    Click(bars[0], button.m_rect.CenterPoint().x, button.m_rect.CenterPoint().y);
    ASSERT_TRUE(button.IsListDroppedDown());
    Click(bars[0], button.m_rect.CenterPoint().x, button.m_rect.CenterPoint().y);
    EXPECT_FALSE(button.IsListDroppedDown()) << "a second click closes the list";
    Click(bars[0], button.m_rect.CenterPoint().x, button.m_rect.CenterPoint().y);
    // The list opens at item 0, so one step down reaches item 1, and Enter takes it.
    Key(VK_DOWN);
    Key(VK_RETURN);
    EXPECT_FALSE(button.IsListDroppedDown());
    EXPECT_EQ(button.GetCurSel(), 1);
    EXPECT_EQ(button.GetCurrentText(), u"Banana");
    // The list was opened twice and closed once without a pick; that closing must not be logged.
    EXPECT_EQ(Count(CBN_SELENDOK), 1);
    EXPECT_EQ(twin.GetCurSel(), 1);
    EXPECT_EQ(twin.GetCurrentText(), u"Banana");
    EXPECT_EQ(::GetFocus(), HWND(window)) << "keys go where they went before";

    // The scale stays at 96, yet the windows are replaced, so items, selection and text must be
    // carried over without a second notification.
    EXPECT_TRUE(button.OnDpiChanged(96, 96)) << "its windows are made anew";
    EXPECT_EQ(button.GetCurSel(), 1);
    EXPECT_EQ(button.GetCurrentText(), u"Banana");
    EXPECT_EQ(button.GetComboBox()->GetCount(), 3);
    EXPECT_EQ(Count(CBN_SELENDOK), 1);
}

TEST_F(ZynToolbarComboBoxButtonTest, AHandlerOfItsChoicesEnablesIt)
{
    // Stands for a command target with a handler for a single code. The value -1 equals
    // CN_UPDATE_COMMAND_UI: such a handler exists but never enables anything, so the button must
    // end up disabled.
    struct : CFrameWnd {
        int handled = -1;
        BOOL OnCmdMsg(UINT id, int code, void*, AFX_CMDHANDLERINFO*) override
        {
            return id == Command && code == handled;
        }
    } frame;
    const CZynToolbarComboBoxButton& button = Make(0, CBS_DROPDOWNLIST);
    for (int code : {-1, CBN_SELENDOK, CBN_KILLFOCUS, CN_COMMAND}) {
        frame.handled = code;
        bars[0].OnUpdateCmdUI(&frame, TRUE);
        // A handler of the choice or of the plain command enables the button; one for the loss of
        // the focus doesn't count.
        EXPECT_EQ(!(button.m_nStyle & CZynToolbarButton::Disabled), code == CBN_SELENDOK || code == CN_COMMAND) << code;
    }
}

TEST_F(ZynToolbarComboBoxButtonTest, AChoiceInItsDialogIsTold)
{
    // The switch is static and would outlast this test, so it is turned off again at the end.
    CZynToolBar::EnableButtonContentDialogs(TRUE);
    CZynToolbarComboBoxButton& button = Make(0, CBS_DROPDOWNLIST);
    CClientDC dc(&bars[0]);
    button.OnCalculateSize(&dc, CSize(23, 22), FALSE); // upright
    // ShowCommandContent returns when its dialog has closed, so the keys have to be arranged
    // before the call.
    Later([] {
        Key(VK_DOWN);
        Key(VK_RETURN);
    });
    BOOL cancelled = TRUE;
    EXPECT_TRUE(button.ShowCommandContent(cancelled));
    Settle();
    EXPECT_EQ(button.GetCurSel(), 1);
    EXPECT_EQ(Count(CBN_SELENDOK), 1);
    CZynToolBar::EnableButtonContentDialogs(FALSE);
}

TEST_F(ZynToolbarComboBoxButtonTest, WithoutRoomItGivesNoTipOverOthers)
{
    CZynToolbarComboBoxButton& button = Make(0, CBS_DROPDOWNLIST);
    // Counts the bar's tools that cover the centre of the button, over all top-level windows.
    // TTM_ENUMTOOLS answers 0 past the last tool, which ends the inner loop; so does a window that
    // doesn't know the message.
    const auto countTips = [&] {
        bars[0].UpdateTooltips();
        int count = 0;
        for (HWND window = ::GetTopWindow(nullptr); window; window = ::GetWindow(window, GW_HWNDNEXT)) {
            TOOLINFO tool{};
            tool.cbSize = sizeof tool;
            for (WPARAM i = 0; ::SendMessageW(window, TTM_ENUMTOOLSW, i, LPARAM(&tool)); ++i)
                count += tool.hwnd == bars[0].m_hWnd && ::PtInRect(&tool.rect, button.m_rect.CenterPoint());
        }
        return count;
    };
    EXPECT_EQ(countTips(), 1);
    // m_rect stays as it was, so the second count asks about the same point and finds a tool that
    // was left behind.
    button.m_bHiddenByLayout = TRUE;
    EXPECT_EQ(countTips(), 0);
}

TEST_F(ZynToolbarComboBoxButtonTest, ItsTipHasTheDescriptionOfTheCommand)
{
    // Supplies the description itself and registers a single tool, with id 1 and the text Fruit,
    // for button 0. The comma makes GetMessageString return TRUE after the assignment.
    struct Bar : CZynToolBar {
        BOOL GetMessageString(UINT, CString& text) const override { return text = u"Choose a fruit", TRUE; }
        using CZynToolBar::m_pToolTip;
        void UpdateTooltips(BOOL) override { GetButton(0)->AddToolTip(this, 1, m_pToolTip, u"Fruit"); }
    } bar;
    CZynTooltipFactory factory;
    CZynToolTipParams balloon;
    balloon.m_bBalloonTooltip = TRUE; // the system tells what these show
    factory.SetTooltipParams(CZynTooltipFactory::AllKinds, RUNTIME_CLASS(CZynToolTipCtrl), &balloon);
    CZynToolbarComboBoxButton& button = Fill(bar, 0, CBS_DROPDOWNLIST);
    // The pointer has to rest on the button for a while, or the tip isn't up when its title and
    // text are read.
    Move(bar, button.m_rect.left + 10, button.m_rect.CenterPoint().y);
    Pass(1500);
    TCHAR title[40] = {};
    // The tooltip writes into the caller's buffer, so cch has to be the length of title in
    // characters.
    TTGETTITLE ask{.dwSize = sizeof(TTGETTITLE), .cch = 40, .pszTitle = title};
    bar.m_pToolTip->SendMessage(TTM_GETTITLE, 0, LPARAM(&ask));
    CString text;
    bar.m_pToolTip->GetWindowText(text);
    EXPECT_EQ(CString(title) + u": " + text, u"Fruit: Choose a fruit");
    bar.DestroyWindow();
}

TEST_F(ZynToolbarComboBoxButtonTest, ItsBarIsHighEnoughForItsFace)
{
    for (const DWORD kind : {CBS_DROPDOWN, CBS_DROPDOWNLIST}) {
        // The comparison gives the index of the bar: CBS_DROPDOWN goes to bar 1 and
        // CBS_DROPDOWNLIST to bar 0, so no bar is created twice.
        const CZynToolbarComboBoxButton& button = Make(kind == CBS_DROPDOWN, kind);
        CRect inside(0, 0, 0, 0);
        // Deflating an empty rectangle by the borders gives a negative height, so adding it takes
        // the borders off the height of the bar.
        bars[kind == CBS_DROPDOWN].CalcInsideRect(inside, TRUE);
        EXPECT_GE(bars[kind == CBS_DROPDOWN].CalcFixedLayout(FALSE, TRUE).cy + inside.Height(), button.m_rect.bottom);
    }
}

TEST_F(ZynToolbarComboBoxButtonTest, TheUsualBoxForSizesOfFontsHasRoomForTwoDigits)
{
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    // 144 is one and a half times 96, so the width of 50 is passed below as 50 * 3 / 2 = 75. The
    // scale is set before the button is made.
    platform::host::Memory().SetScreens(platform::host::Memory().Screens(), 144);
    Settle();
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(43)); // its boxes are round
    CZynToolbarComboBoxButton& button = Make(0, CBS_DROPDOWN);
    button.OnSize(50 * 3 / 2);
    bars[0].LayoutButtons();
    CRect client;
    button.GetEditCtrl()->GetClientRect(client);
    CClientDC dc(button.GetEditCtrl());
    // The extent is measured with the font of the edit box, which has to be selected into the
    // device context first.
    const CZynFontSelector font(dc, button.GetEditCtrl()->GetFont());
    EXPECT_GE(client.Width(), dc.GetTextExtent(u"10").cx);
    // The manager class is shared by the whole program, so it is reset for the tests that follow.
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynToolbarComboBoxButtonTest, TheFirstColorIsShownBeforeAnyIsChosen)
{
    CZynToolBar& bar = bars[0];
    bar.Create(CWnd::FromHandle(window), WS_CHILD | WS_VISIBLE | CBRS_TOP, 10);
    // Nothing is selected here, unlike in the fixture's helper, so the face has to fall back on
    // the first item.
    CZynToolbarColorComboBoxButton colors(Command, -1, 120);
    colors.AddItem(u"Brick", RGB(180, 60, 40));
    bar.InsertButton(colors);
    bar.MoveWindow(CRect(0, 0, 300, 30), TRUE, nullptr);
    bar.LayoutButtons();
    bar.SetButtonStyle(0, 0);
    const Picture face = TakeWindow(bar);
    // RGB(180, 60, 40) is B4, 3C, 28 in hexadecimal. The pixels have red above green and blue, the
    // reverse of a COLORREF, and full alpha on top.
    EXPECT_GT(std::ranges::count(face.pixels, 0xFFB43C28), 20);
}

TEST_F(ZynToolbarComboBoxButtonTest, EnterSendsWhatIsTyped)
{
    CZynToolbarComboBoxButton& button = Make(0, CBS_DROPDOWN);
    CZynToolbarComboBoxButton& twin = Make(1, CBS_DROPDOWN);
    ASSERT_TRUE(button.GetEditCtrl());
    button.GetEditCtrl()->SetFocus();
    // Selects the whole of Apple, so that typing replaces it.
    button.GetEditCtrl()->SetSel(0, -1);
    Type(u"Che");
    EXPECT_EQ(twin.GetCurrentText(), u"Che");
    EXPECT_EQ(Count(0), 0);
    Key(VK_RETURN);
    EXPECT_EQ(Count(0), 1);
    // Che is no item of the list, so the text must be carried over by itself and not through the
    // selection.
    button.OnDpiChanged(96, 96);
    EXPECT_EQ(button.GetCurrentText(), u"Che");

    // The edit box was replaced, so it is fetched again and given the focus anew.
    button.GetEditCtrl()->SetFocus();
    // The first Down opens the list and the second moves in it. Enter then closes it and sends no
    // code 0, so the count stays at 1.
    Key(VK_DOWN);
    EXPECT_TRUE(button.IsListDroppedDown());
    Key(VK_DOWN);
    Key(VK_RETURN);
    EXPECT_FALSE(button.IsListDroppedDown());
    EXPECT_EQ(Count(0), 1) << "the key took the item of the list";

    Key(VK_DOWN);
    button.GetEditCtrl()->SetSel(0, -1);
    // Enter completes ba to Banana although the case differs.
    Type(u"ba");
    EXPECT_EQ(button.GetCurrentText(), u"ba");
    Key(VK_RETURN);
    EXPECT_EQ(button.GetCurrentText(), u"Banana") << "found while the list was open";
}

TEST_F(ZynToolbarComboBoxButtonTest, TheProgramsChoiceLeavesTheFocusWhereItIs)
{
    CZynToolbarComboBoxButton& button = Make(0, CBS_DROPDOWN);
    ::SetFocus(window);
    button.RemoveAllItems();
    for (LPCTSTR item : {u"Dawn", u"Dusk"})
        button.AddItem(item);
    // Text equal to an item selects it, here item 0, but must not pull the focus into the edit
    // box.
    button.SetText(u"Dawn");
    EXPECT_EQ(button.GetCurSel(), 0);
    EXPECT_EQ(::GetFocus(), HWND(window));
}

TEST_F(ZynToolbarComboBoxButtonTest, ItSurvivesStreamsAndXml)
{
    CZynToolbarColorComboBoxButton colors(Command, -1, 90);
    colors.EnableNoneColor(TRUE, u"None");
    colors.FillThemeColors();
    colors.SelectItem(3);
    colors.SetPrompt(u"Colour", RGB(1, 2, 3));

    CMemFile file;
    {
        // The archive writes its buffer out when it ends, so this block has to close before the
        // file is read.
        CArchive archive(&file, CArchive::store);
        colors.Serialize(archive);
        archive << 4711;
    }
    file.SeekToBegin();
    CZynToolbarColorComboBoxButton loaded;
    int after = 0;
    {
        CArchive archive(&file, CArchive::load);
        loaded.Serialize(archive);
        archive >> after;
    }
    EXPECT_EQ(after, 4711) << "what follows in the stream is read from its own place";

    CZynXmlDocument document;
    document.Create();
    CZynXmlElement root = document.CreateElement(u"bar");
    colors.WriteXML(document, root, u"combo");
    CZynToolbarColorComboBoxButton parsed;
    const CZynXmlElement element = root.FindChildElement(u"combo");
    // The element and its list of items are read by separate calls; without the second the copy
    // would have no items from the document.
    parsed.LoadFromXML(element);
    parsed.LoadChildFromXML(element.FindChildElement(u"items"));

    for (const CZynToolbarColorComboBoxButton* copy : {&loaded, &parsed}) {
        EXPECT_EQ(copy->GetCount(), 12);
        EXPECT_EQ(copy->GetCurSel(), 3);
        // Item data is wider than a COLORREF on 64-bit systems, so both sides are narrowed before
        // -1 is compared.
        EXPECT_EQ(COLORREF(copy->GetItemData(0)), COLORREF(-1));
        EXPECT_EQ(copy->GetItemData(5), colors.GetItemData(5));
        EXPECT_EQ(copy->GetPrompt(), u"Colour");
    }
}

TEST_F(ZynToolbarComboBoxButtonTest, AnAddressTakesTheRoomThatTheExplorerBarHas)
{
    CZynExplorerToolBar bar;
    bar.Create(CWnd::FromHandle(window), WS_CHILD | WS_VISIBLE | CBRS_TOP, 20);
    CStatic address;
    // Created without WS_VISIBLE, so it is the bar that shows it.
    address.Create(u"Address", WS_CHILD, CRect(0, 0, 10, 10), &bar);
    bar.SetNavigationButtons(201, 202, 0, 204, 15, 205, TRUE);
    bar.SetAddressBar(206, address, TRUE, 50);
    // Lays the bar out at a width and returns the width that the address gets, or 0 when it is
    // hidden.
    const auto widthAt = [&](int width) {
        bar.MoveWindow(CRect(0, 0, width, bar.CalcFixedLayout(FALSE, TRUE).cy), TRUE, nullptr);
        bar.LayoutButtons();
        CRect rect;
        address.GetWindowRect(rect);
        return address.IsWindowVisible() ? rect.Width() : 0;
    };
    const int wide = widthAt(380);
    EXPECT_GT(wide, 150);
    // The bar is 380 - 300 = 80 narrower and the address gives up all of it, as the buttons keep
    // their size.
    EXPECT_EQ(widthAt(300), wide - 80);
    EXPECT_EQ(widthAt(60), 0);
    EXPECT_EQ(widthAt(380), wide);

    const int place = bar.CommandToIndex(206);
    // A null window takes the address off the bar; setting it again must restore both its width
    // and its index.
    bar.SetAddressBar(206, nullptr);
    EXPECT_EQ(widthAt(380), 0);
    bar.SetAddressBar(206, address, TRUE, 50);
    EXPECT_EQ(widthAt(380), wide);
    EXPECT_EQ(bar.CommandToIndex(206), place) << "it comes back behind the navigation";

    // A command of 0 leaves its button out, so 201 stays and 202 is no longer found.
    bar.SetNavigationButtons(201, 0, 0, 0, 15, 0, TRUE);
    widthAt(380);
    EXPECT_GE(bar.CommandToIndex(201), 0);
    EXPECT_EQ(bar.CommandToIndex(202), -1);
    bar.DestroyWindow();
}

}
