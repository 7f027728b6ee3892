/*
 * The tests drive real toolbars in a real frame window: with mouse and keys, by docking and
 * floating, and by storing a bar and loading it again. The fixture's frame answers a range of
 * commands itself and notes them, so a test compares that list with what was clicked. Places to
 * click come from the layout, so a bar is created, filled and docked or sized before a test asks
 * for them. Tests of stored state play several program runs: each run has bars of its own, and
 * what passes between runs is what SaveState() left under one registry path. Statics such as
 * images, options, translator and visual manager outlive a test and are put back.
 */
#include "bars/toolbars/ZynToolBar.h"

#include "app/ZynContextMenuManager.h"
#include "app/ZynUserToolsManager.h"
#include "app/ZynWorkspace.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/ZynTabbedToolbar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "bars/toolbars/ZynToolbarDateTimeCtrl.h"
#include "bars/toolbars/ZynToolbarEditBoxButton.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "bars/toolbars/ZynToolbarSlider.h"
#include "core/ZynCommandManager.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "dialogs/ZynDialog.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ZynRibbonPaletteMenuButton.h"
#include "support/ControlDialog.h"
#include "support/DockingFrame.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynWinXPVisualManager.h"

using namespace test;

namespace
{

// Answers the commands 1000 to 1200 itself, so a test needs no message map. All other commands go
// on to DockingFrame, which is why tests of unknown commands choose numbers outside that range,
// such as 900 or 61007.
class ToolBarFrame : public DockingFrame
{
public:
    std::vector<UINT> commands;
    // Called after the command has been noted, so the note stays even if this destroys the bar
    // that sent the command.
    std::function<void()> onCommand;
    // A command without an entry here is enabled, so tests name only those whose state matters to
    // them.
    std::map<UINT, std::function<void(CCmdUI&)>> updates;
    // While this is set, RecalcLayout() does nothing. A test can then see what a bar makes of its
    // own size without a new layout of the frame correcting it.
    bool isInLayout = false;

    void RecalcLayout(BOOL notify = TRUE) override
    {
        if (!isInLayout)
            DockingFrame::RecalcLayout(notify);
    }
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        // Both ends belong to the frame: 1000 and 1200 are answered here, 999 and 1201 are not.
        if (id < 1000 || id > 1200)
            return DockingFrame::OnCmdMsg(id, code, extra, info);
        if (code == CN_UPDATE_COMMAND_UI) {
            auto& state = *static_cast<CCmdUI*>(extra);
            // Asked first because operator[] would add an empty function for an unknown command,
            // and calling that throws.
            if (updates.contains(id))
                updates[id](state);
            else
                state.Enable(TRUE);
        } else if (code == CN_COMMAND && !info) {
            // With `info` set the caller merely asks whether there is a handler. That is answered
            // with TRUE below but not noted, or one click could count twice.
            commands.push_back(id);
            if (onCommand)
                onCommand();
        }
        return TRUE;
    }
};

class ZynToolBarTest : public Program
{
protected:
    // Image numbers run on through all bars that were loaded. Starting anew lets each test expect
    // the images of its first resource from 0 on, whichever tests ran before.
    ZynToolBarTest() { CZynToolBar::CleanUpImages(); }

    // The resource number is also the control number of the bar, so bars from 100 and 101 are
    // different bars when their state is stored. A failed ASSERT in here leaves this helper, not
    // the test that called it.
    void Load(CZynToolBar& bar, UINT resource = 100)
    {
        ASSERT_TRUE(bar.Create(&frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, resource));
        ASSERT_TRUE(bar.LoadToolBar(resource));
    }

    // Bar and manager must both allow docking before DockControlBar() is called. After Settle()
    // the layout is done and Middle() gives places that can be clicked.
    void Dock(CZynToolBar& bar)
    {
        Load(bar);
        bar.EnableDocking(CBRS_ALIGN_ANY);
        frame.GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        frame.GetDockManager()->DockControlBar(&bar);
        Settle();
    }

    // Separators appear as 0. The customize button is counted too once a bar has one, so compare
    // such lists with others taken by this method.
    static std::vector<UINT> Ids(const CZynToolBar& bar)
    {
        std::vector<UINT> ids;
        for (int i = 0; i < bar.GetCount(); i++)
            ids.push_back(bar.GetItemID(i));
        return ids;
    }

    // In client coordinates of the bar. The command must be on the bar, as the result of
    // FindButton() is used unchecked, and the bar must have been laid out.
    static CPoint Middle(const CZynToolBar& bar, UINT command)
    {
        return bar.FindButton(command)->GetRect().CenterPoint();
    }

    // A member of the fixture, so it outlives the bars that are locals of a test body.
    ToolBarFrame frame;
};

// What resource 100 holds, with 0 for a separator. Tests count on these indexes: separators at 3
// and 7, 1004 at 4, 1007 at 8.
const std::vector<UINT> Resource = {1001, 1002, 1003, 0, 1004, 1005, 1006, 0, 1007};

// The seven buttons of resource 100 take the images 0 to 6. Separators take none, so the button at
// index 8 has image 6 and not 8. A second bar goes on where the first one ended, with 7.
TEST_F(ZynToolBarTest, ButtonsOfAResourceFindTheirImagesAmongThoseOfAllBars)
{
    CZynToolBar first, second;
    Load(first);
    EXPECT_EQ(Ids(first), Resource);
    EXPECT_EQ(first.GetButton(0)->m_nImage, 0);
    EXPECT_EQ(first.GetButton(8)->m_nImage, 6);
    Load(second, 101);
    EXPECT_EQ(second.GetButton(0)->m_nImage, 7);
    EXPECT_EQ(second.GetButton(2)->m_nImage, 8);
}

TEST_F(ZynToolBarTest, SeparatorsNeverBeginEndOrFollowEachOther)
{
    CZynToolBar bar;
    EXPECT_EQ(bar.InsertSeparator(), -1);
    Load(bar);
    EXPECT_EQ(bar.InsertSeparator(0), -1);
    // Button 1007 is the hot one. Taking out 1004 to 1006 leaves two separators side by side, one
    // of which goes as well. Four places before 1007 vanish, so the hot index has to follow from 8
    // to 4, or it would point past the end.
    bar.m_nHot = 8;
    for (UINT command : {1004, 1005, 1006})
        EXPECT_TRUE(bar.RemoveButton(bar.CommandToIndex(command)));
    EXPECT_EQ(Ids(bar), (std::vector<UINT>{1001, 1002, 1003, 0, 1007}));
    EXPECT_EQ(bar.m_nHot, 4);
    // Without 1007 the separator at 3 would be last, so it goes along with the button.
    EXPECT_TRUE(bar.RemoveButton(4));
    EXPECT_EQ(Ids(bar), (std::vector<UINT>{1001, 1002, 1003}));
}

// Three ways to use the mouse: a plain click, a press that is let go over another button, and a
// press that leaves its button and returns. The first and the last run the command, the second
// runs nothing, not even the command under the mouse at the end.
TEST_F(ZynToolBarTest, AClickRunsItsCommandOnceAndOnlyWhenItEndsOnTheButton)
{
    CZynToolBar bar;
    Dock(bar);
    const CPoint save = Middle(bar, 1003), copy = Middle(bar, 1005);
    Click(bar, save.x, save.y);
    EXPECT_EQ(frame.commands, std::vector<UINT>{1003});

    frame.commands.clear();
    Move(bar, save.x, save.y);
    Press();
    EXPECT_TRUE(bar.GetButton(2)->IsPressed());
    Move(bar, copy.x, copy.y);
    // The button that was pressed shows that letting go here would do nothing, and the one below
    // the mouse doesn't take over the press.
    EXPECT_FALSE(bar.GetButton(2)->IsPressed());
    Release();
    EXPECT_TRUE(frame.commands.empty());

    Move(bar, save.x, save.y);
    Press();
    Move(bar, copy.x, copy.y);
    Move(bar, save.x, save.y);
    EXPECT_TRUE(bar.GetButton(2)->IsPressed());
    Release();
    EXPECT_EQ(frame.commands, std::vector<UINT>{1003});
}

// The command 900 lies outside the range that the frame answers, so neither the frame nor its base
// takes it, and it has to reach the dialog as a WM_COMMAND.
TEST_F(ZynToolBarTest, OnADialogAClickRunsWhatTheFrameBehindItDoesntKnow)
{
    struct Dialog : CDialog {
        BOOL OnCommand(WPARAM wParam, LPARAM) override { return command = LOWORD(wParam), TRUE; }
        // CreateIndirect() reads the template and the words after it as one block, so these two
        // members must stay neighbours in this order. The three zeros mean no menu, the default
        // class and no title.
        DLGTEMPLATE header{WS_POPUP | WS_VISIBLE, 0, 0, 0, 0, 300, 100};
        WORD noMenuClassTitle[3]{};
        UINT command = 0;
    } dialog;
    ASSERT_TRUE(dialog.CreateIndirect(&dialog.header, &frame));
    CZynToolBar bar;
    bar.Create(&dialog);
    bar.InsertButton(CZynToolbarButton(900, -1, u"Find"));
    bar.SetWindowPos(nullptr, 0, 0, 400, 30, SWP_NOZORDER | SWP_SHOWWINDOW);
    // No frame lays out a bar on a dialog. Without a size and this call the button would have no
    // rectangle to click.
    bar.LayoutButtons();
    Click(bar, Middle(bar, 900).x, Middle(bar, 900).y);
    EXPECT_EQ(dialog.command, 900u);
    dialog.DestroyWindow();
}

TEST_F(ZynToolBarTest, ACommandMayDestroyTheBar)
{
    auto bar = std::make_unique<CZynToolBar>();
    Dock(*bar);
    // The bar is deleted while it is still handling the release of the mouse. After the command
    // has run, its code may not touch a member any more.
    frame.onCommand = [&] { bar.reset(); };
    // Taken before the click, since there is no bar to ask afterwards.
    const CPoint open = Middle(*bar, 1002);
    Click(*bar, open.x, open.y);
    EXPECT_EQ(frame.commands, std::vector<UINT>{1002});
}

TEST_F(ZynToolBarTest, ButtonsFollowTheStateOfTheirCommands)
{
    CZynToolBar bar;
    // The states are in place before the bar is docked, so an update during docking already finds
    // them. A check of 2 is the third state, neither on nor off.
    frame.updates[1001] = [](CCmdUI& state) { state.Enable(FALSE); };
    frame.updates[1002] = [](CCmdUI& state) { state.SetCheck(1); };
    frame.updates[1003] = [](CCmdUI& state) { state.SetCheck(2); };
    Dock(bar);
    bar.OnUpdateCmdUI(&frame, TRUE);
    EXPECT_TRUE(bar.GetButton(0)->IsDisabled());
    EXPECT_TRUE(bar.GetButton(1)->IsChecked());
    EXPECT_TRUE(bar.GetButton(2)->IsIndeterminate());
    const CPoint disabled = Middle(bar, 1001);
    // A disabled button takes no part in the mouse at all: no command runs and it doesn't become
    // the hot button either.
    Click(bar, disabled.x, disabled.y);
    EXPECT_EQ(frame.commands, std::vector<UINT>());
    EXPECT_EQ(bar.m_nHot, -1);
}

// The bar is given its ideal width, then half of it, then every width in between in steps, and its
// ideal width again. What doesn't fit moves to the list of the customize button, which itself
// takes no room as long as that list is empty.
TEST_F(ZynToolBarTest, ButtonsWithoutRoomWaitInTheCustomizeButton)
{
    CZynToolBar bar;
    Load(bar);
    bar.EnableCustomizeButton(TRUE, 0, CString());
    const CSize size = bar.CalcFixedLayout(FALSE, TRUE);
    // Calls the version of CWnd directly, so the bar gets exactly this size and lays out its
    // buttons for it.
    bar.CWnd::SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOZORDER);
    EXPECT_TRUE(bar.m_pCustomizeButton->m_lstHidden.IsEmpty());
    EXPECT_TRUE(bar.m_pCustomizeButton->GetRect().IsRectEmpty());

    bar.CWnd::SetWindowPos(nullptr, 0, 0, size.cx / 2, size.cy, SWP_NOZORDER);
    std::vector<UINT> hidden;
    // A reference to the bar's own list, not a copy. The last check of this test reads through it
    // what the list holds by then.
    const CObList& list = bar.m_pCustomizeButton->m_lstHidden;
    for (POSITION pos = list.GetHeadPosition(); pos;)
        hidden.push_back(static_cast<CZynToolbarButton*>(list.GetNext(pos))->m_nID);
    ASSERT_GE(hidden.size(), 3u);
    // Buttons go from the end and keep their order, separators included. With three hidden the
    // list would be 1006, 0, 1007.
    EXPECT_EQ(hidden, std::vector<UINT>(Resource.end() - long(hidden.size()), Resource.end()));
    EXPECT_FALSE(bar.m_pCustomizeButton->GetRect().IsRectEmpty());

    // At some widths the cut falls right behind a separator. That separator must be hidden too, or
    // the bar would end with a line that divides nothing.
    for (int width = size.cx; width > 60; width -= 10) {
        bar.CWnd::SetWindowPos(nullptr, 0, 0, width, size.cy, SWP_NOZORDER);
        const CZynToolbarButton* last = nullptr;
        for (int i = 0; i < bar.GetCount(); i++)
            if (const auto* button = bar.GetButton(i); !button->m_bHiddenByLayout && button != bar.m_pCustomizeButton)
                last = button;
        EXPECT_FALSE(last && last->IsSeparator()) << width;
    }

    bar.CWnd::SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOZORDER);
    EXPECT_TRUE(list.IsEmpty());
}

// A longer word must make the whole bar longer. If just the button grew, the ones at the end would
// be pushed out of the bar or lose their place.
TEST_F(ZynToolBarTest, ABarGrowsWithTheWordsOfAnotherLanguage)
{
    CZynToolBar bar;
    Load(bar);
    bar.SetButtonTextOrStyle(0, u"New", TRUE, TRUE);
    bar.EnableDocking(CBRS_ALIGN_ANY);
    frame.GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    frame.GetDockManager()->DockControlBar(&bar);
    Settle();
    const int width = bar.GetButton(0)->GetRect().Width();
    // Answers for one word and returns null for all others, which then keep their text.
    GetUILanguageManager()->SetTranslator([](const CString& text, int, void*, BOOL, BOOL* store) -> LPCTSTR {
        *store = FALSE;
        return text == u"New" ? u"Nouveau document" : nullptr;
    });
    bar.SendMessage(ZYLM_AFTER_CHANGE_UI_LANGUAGE);
    Settle();
    // The language manager is shared by all tests, so the translator is taken away before anything
    // is checked.
    GetUILanguageManager()->SetTranslator(nullptr);
    EXPECT_GT(bar.GetButton(0)->GetRect().Width(), width);
    CRect client;
    bar.GetClientRect(client);
    // The last button is still laid out and ends within the bar, which shows that the bar got the
    // room that the first button needs now.
    EXPECT_FALSE(bar.GetButton(8)->GetRect().IsRectEmpty());
    EXPECT_LE(bar.GetButton(8)->GetRect().right, client.right);
}

// The first round finds nothing stored and the second finds what the first has saved. What must
// not be stored is the translation: a label that came from the program has to change with the
// translator, while the user's own text stays.
TEST_F(ZynToolBarTest, LabelsFollowTheLanguageInThisRunAndTheNextOne)
{
    CZynWorkspace workspace;
    const auto translate = [](BOOL on) {
        // Captures nothing, so that it converts to Translator. The other branch is an empty one,
        // which switches translation off.
        GetUILanguageManager()->SetTranslator(on ? [](const CString& text, int, void*, BOOL, BOOL* store) -> LPCTSTR {
            *store = FALSE;
            return text == u"New" ? u"Nouveau" : nullptr;
        } : CZynUILanguageManager::Translator());
    };
    for (const bool isNext : {false, true}) {
        CZynToolBar bar;
        Load(bar);
        // Switched on before the labels are made, so they are made from translated text.
        translate(TRUE);
        bar.EnableTextLabels();
        frame.ShowWindow(SW_HIDE); // the program starts
        EXPECT_EQ(bar.LoadState(u"Software\\Test\\"), isNext);
        // Set in the first round alone. In the second one "Mine" can come from nowhere but the
        // registry.
        if (!isNext)
            bar.SetButtonText(1, u"Mine");
        EXPECT_EQ(bar.GetButton(0)->GetDisplayText(), u"Nouveau");
        translate(FALSE);
        // The message has the bar ask for its labels again. With the translator gone, "Nouveau"
        // must turn back into "New", also in the round that loaded its state while the translation
        // was on.
        bar.SendMessage(ZYLM_AFTER_CHANGE_UI_LANGUAGE);
        EXPECT_EQ(bar.GetButton(0)->GetDisplayText(), u"New");
        EXPECT_EQ(bar.GetButtonText(1), u"Mine");
        EXPECT_EQ(bar.GetButtonText(4), u"Cut") << "Alt with a letter belongs to the menus";
        EXPECT_TRUE(bar.SaveState(u"Software\\Test\\"));
    }
}

// The bar must become longer by the new button instead of hiding one of its own to make room for
// it.
TEST_F(ZynToolBarTest, TheCustomizeButtonGetsRoomOfItsOwn)
{
    CZynToolBar bar;
    Dock(bar);
    bar.EnableCustomizeButton(TRUE, 1060, CString(u"Customize..."), TRUE);
    Settle();
    for (int i = 0; i < bar.GetCount(); i++)
        EXPECT_FALSE(bar.GetButton(i)->m_bHiddenByLayout) << i;
    // The customize button is the last of the bar and stays so. With nine buttons from the
    // resource the count is 10, and asking for place 10 gives place 9 of then 11, which is the
    // count less 2.
    const int last = bar.InsertButton(CZynToolbarButton(1050, 0, u"New"), bar.GetCount());
    EXPECT_EQ(last, bar.GetCount() - 2) << "before it";
}

// No dock bar looks after this bar, so it has to see to its painting itself when its size or
// buttons change.
TEST_F(ZynToolBarTest, ABarWithoutARowIsPaintedAnewWithItsButtons)
{
    CZynToolBar bar;
    Load(bar);
    bar.MoveWindow(CRect(0, 0, 400, 30), TRUE, nullptr);
    // Paints at once and so empties the update region. Whatever is found in it later comes from
    // the two calls below.
    bar.UpdateWindow();
    bar.RemoveButton(0);
    bar.AdjustSizeImmediate();
    EXPECT_TRUE(bar.GetUpdateRect(nullptr));
}

TEST_F(ZynToolBarTest, ALabelGoesWithTheButtonThatItNames)
{
    CZynToolBar bar;
    Load(bar);
    // A label names what stands behind it. Once the separator is gone, that is button 1007.
    bar.ReplaceButton(1006, CZynToolbarLabel(1006, u"Print:"));
    ASSERT_TRUE(bar.RemoveButton(7)); // the separator between the last two
    bar.EnableCustomizeButton(TRUE, 0, CString());
    const CSize size = bar.CalcFixedLayout(FALSE, TRUE);
    // Four pixels less than needed cost the last button its place. Left alone, "Print:" would name
    // nothing, so it has to go with it and come back with it.
    bar.CWnd::SetWindowPos(nullptr, 0, 0, size.cx - 4, size.cy, SWP_NOZORDER);
    EXPECT_TRUE(bar.FindButton(1007)->m_bHiddenByLayout);
    EXPECT_TRUE(bar.FindButton(1006)->m_bHiddenByLayout);
    bar.CWnd::SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOZORDER);
    EXPECT_FALSE(bar.FindButton(1006)->m_bHiddenByLayout);
}

// WrapToolBar() tells how many rows a length leads to, and SizeToolBar() may then choose a
// narrower bar as long as the number of rows stays the same. The lengths run from 40 to 248 in
// steps of 13, so they fall on both sides of many breaks.
TEST_F(ZynToolBarTest, ALengthIsMetByTheNarrowestBarWithAsManyRows)
{
    CZynToolBar bar;
    Load(bar);
    auto rows = [&] {
        // A row ends at each button with m_bWrap set, so there is one row more than there are such
        // buttons.
        int count = 1;
        for (int i = 0; i < bar.GetCount(); i++)
            count += bar.GetButton(i)->m_bWrap;
        return count;
    };
    for (int length = 40; length < 260; length += 13) {
        const int wanted = bar.WrapToolBar(length);
        bar.SizeToolBar(length);
        EXPECT_EQ(rows(), wanted) << length;
        // One pixel more than the length is allowed.
        EXPECT_LE(bar.GetPopupBarSize(FALSE).cx, std::max(length, 40) + 1) << length;
    }
}

TEST_F(ZynToolBarTest, MnemonicsRunCommands)
{
    CZynToolBar bar;
    Dock(bar);
    for (UINT command : {1004, 1005})
        bar.SetButtonTextOrStyle(bar.CommandToIndex(command), command == 1004 ? u"Cu&t" : u"&Copy", TRUE, TRUE);
    // Has to follow the change of texts, as the letters are gathered from them.
    bar.UpdateMnemonics();
    // The letters are those behind the ampersands, T and C. X is in neither text as such a letter,
    // so the bar leaves it to others.
    EXPECT_FALSE(bar.TranslateChar('X'));
    EXPECT_TRUE(bar.TranslateChar('C'));
    // The command is looked for after this, so the test doesn't ask that it ran within
    // TranslateChar().
    Settle();
    EXPECT_EQ(frame.commands, std::vector<UINT>{1005});
}

// Nine places less two separators make seven children for a screen reader. The argument of
// GetAccChildId() is a place on the bar and its result a number from 1 on among the buttons: place
// 4 is the fourth button, as the separator at 3 isn't counted and gets 0.
TEST_F(ZynToolBarTest, ScreenReadersCountWhatIsSeen)
{
    CZynToolBar bar;
    Dock(bar);
    EXPECT_EQ(bar.GetAccChildCount(), 7);
    EXPECT_EQ(bar.GetAccChildId(4), 4);
    EXPECT_EQ(bar.GetAccChildId(3), 0);
    BSTR name = nullptr;
    bar.get_accName(CComVariant(LONG(4)), &name);
    // The name is there although the button has no text of its own, as the length of 0 below
    // shows.
    EXPECT_EQ(CString(name), u"Cut");
    ::SysFreeString(name);
    // Without a buffer the message returns just the length of the text: 0 at first, 3 once the
    // button has "Cut".
    EXPECT_EQ(bar.SendMessage(TB_GETBUTTONTEXTW, 1004), 0);
    bar.SetButtonText(4, u"Cut");
    EXPECT_EQ(bar.SendMessage(TB_GETBUTTONTEXTW, 1004), 3);
}

// The stream is cut at each possible length. A bar that took over buttons while it was still
// reading would end up with half an arrangement, so every shorter stream has to throw and leave
// the bar as loaded.
TEST_F(ZynToolBarTest, ABrokenStreamLeavesTheButtonsAsTheyWere)
{
    CZynToolBar bar, copy;
    Load(bar);
    bar.RemoveButton(0);
    // A label is of another class than the plain buttons, so the stream holds more than one class
    // to read. The bar now begins with 1002, 1003, 1150, 0.
    bar.InsertButton(CZynToolbarLabel(1150, u"Label"), 2);
    const std::vector<UINT> arranged = Ids(bar);
    CMemFile file;
    {
        // The archive writes out its buffer when it goes out of scope. The length is read after
        // that, or the end would be missing.
        CArchive archive(&file, CArchive::store);
        bar.Serialize(archive);
    }
    const UINT size = UINT(file.GetLength());
    // Detach() hands over the buffer and leaves the file empty, so the length has to be known
    // before. CMemFile takes its memory from malloc(), hence free().
    const std::unique_ptr<BYTE, decltype(&free)> data(file.Detach(), &free);

    Load(copy);
    for (UINT length = 0; length <= size; length++) {
        // Reads from the shared buffer without owning it, so each round can use the same bytes.
        CMemFile part(data.get(), length);
        CArchive archive(&part, CArchive::load);
        // The whole stream comes last because it is the one that changes the bar. All rounds
        // before it compare with the untouched resource.
        if (length == size) {
            copy.Serialize(archive);
        } else {
            EXPECT_THROW(copy.Serialize(archive), CException*) << length;
            ASSERT_EQ(Ids(copy), Resource) << length;
        }
    }
    EXPECT_EQ(Ids(copy), arranged);
    EXPECT_TRUE(copy.GetButton(2)->IsKindOf(RUNTIME_CLASS(CZynToolbarLabel)));
}

// What drops from it can't be stored, so it comes from the program's own button.
TEST_F(ZynToolBarTest, AToolbarWithAGalleryComesBackAsItWasArranged)
{
    CZynToolBar bar, next;
    CZynRibbonPaletteMenuButton gallery(1150, u"Woods");
    gallery.GetGallery().AddTextItem(u"Oak", u"", 0);
    // The second bar gets the gallery as well, before it loads: its own button is where the item
    // "Oak" must come from.
    for (CZynToolBar* each : {&bar, &next}) {
        Load(*each);
        each->InsertButton(gallery, 0);
    }
    bar.RemoveButton(1);
    CMemFile file;
    {
        CArchive archive(&file, CArchive::store);
        bar.Serialize(archive);
    }
    // Writing has left the position at the end, and reading starts at the beginning.
    file.SeekToBegin();
    CArchive archive(&file, CArchive::load);
    next.Serialize(archive);
    EXPECT_EQ(Ids(next), Ids(bar));
    auto* restored = DYNAMIC_DOWNCAST(CZynRibbonPaletteMenuButton, next.GetButton(0));
    ASSERT_TRUE(restored);
    // One item means that the program's gallery stands here, not an empty button with the same
    // number.
    EXPECT_EQ(restored->GetGallery().GetItemCount(), 1);
}

// A class that can't be stored, and no command by which its button would be found again.
class OwnLabel : public CZynToolbarButton
{
    DECLARE_DYNCREATE(OwnLabel)
public:
    // Command 0, which is also what a separator has.
    OwnLabel() : CZynToolbarButton(0, -1, u"Zoom") {}
};
IMPLEMENT_DYNCREATE(OwnLabel, CZynToolbarButton)

TEST_F(ZynToolBarTest, ALabelOfTheProgramsOwnClassDoesntReplaceTheSeparators)
{
    // Matching stored places to the program's buttons by command alone would take both separators
    // for this label. So the class is looked at in one place and the separator in another: the
    // label moved the resource on by one, which puts the first separator at 4.
    CZynToolBar bar, next;
    for (CZynToolBar* each : {&bar, &next}) {
        Load(*each);
        each->InsertButton(OwnLabel(), 0);
    }
    bar.SaveState(u"Software\\Test\\");
    next.LoadState(u"Software\\Test\\");
    EXPECT_TRUE(next.GetButton(0)->IsKindOf(RUNTIME_CLASS(OwnLabel)));
    EXPECT_TRUE(next.GetButton(4)->IsSeparator());
    EXPECT_EQ(Ids(next), Ids(bar));
}

// The command 1001 has image 0 on one bar and 5 on the other. Neither may be replaced by a common
// image of the command when it is loaded.
TEST_F(ZynToolBarTest, ACommandWithAnotherImageOnEachBarKeepsBoth)
{
    CZynToolBar first, second;
    Load(first);
    Load(second, 101);
    second.InsertButton(CZynToolbarButton(1001, 5, u"Open"));
    for (CZynToolBar* bar : {&first, &second}) {
        const int image = bar->FindButton(1001)->GetImage();
        EXPECT_EQ(image, bar == &first ? 0 : 5);
        // Both bars use the same path and are told apart by their control numbers, 100 and 101.
        ASSERT_TRUE(bar->SaveState(u"Software\\Test\\"));
        ASSERT_TRUE(bar->LoadState(u"Software\\Test\\"));
        EXPECT_EQ(bar->FindButton(1001)->GetImage(), image);
    }
}

TEST_F(ZynToolBarTest, APlainButtonThatTheUserPutBesideAMenuButtonStaysOne)
{
    CZynToolBar bar;
    Load(bar);
    // The program has a menu button for 1005, and the user has put a plain button for the same
    // command at the front. Loading must not turn the plain one into the program's kind because
    // the number is the same.
    bar.ReplaceButton(1005, CZynToolbarMenuButton(1005, nullptr, -1, u"Paste"));
    bar.InsertButton(CZynToolbarButton(1005, -1, u"Paste"), 0);
    ASSERT_TRUE(bar.SaveState(u"Software\\Test\\"));
    ASSERT_TRUE(bar.LoadState(u"Software\\Test\\"));
    // Compares the exact class. IsKindOf() would also be true for a menu button, which is derived
    // from this class.
    EXPECT_EQ(bar.GetButton(0)->GetRuntimeClass(), RUNTIME_CLASS(CZynToolbarButton));
}

// Both lists would delete it.
TEST_F(ZynToolBarTest, AStoredButtonStandsInOneListOnly)
{
    CZynToolbarButton button(1001, -1, u"Button");
    CZynToolbarMenuButton menu(0, nullptr, -1, u"Menu");
    // The second case: a menu that is an item of itself.
    menu.AddItem(&menu);
    for (const std::vector<CZynToolbarButton*>& stored : {std::vector{&button, &button}, {&menu}}) {
        CMemFile file;
        {
            CArchive archive(&file, CArchive::store);
            // Writes a list as ReadList() expects it, a count and then the objects. For an object
            // it has already written, CArchive stores a reference to it, so reading gives the same
            // pointer twice.
            archive.WriteCount(stored.size());
            for (const CZynToolbarButton* each : stored)
                archive << each;
        }
        file.SeekToBegin();
        CArchive archive(&file, CArchive::load);
        CObList read;
        EXPECT_THROW(CZynToolbarButton::ReadList(archive, read), CException*);
        // What was read before the exception is in the list and belongs to the caller.
        while (!read.IsEmpty())
            delete read.RemoveHead();
    }
    // The menu must be out of its own list before it is destroyed, as the list would delete it.
    const_cast<CObList&>(menu.GetItems()).RemoveAll();
}

// It would float, and nothing could bring it back.
TEST_F(ZynToolBarTest, ABarWithoutADockBarStaysWhereItIs)
{
    // The first bar lies in a frame that can dock but was never docked itself, the second in a
    // frame that knows nothing of docking. For both, a double click, a drag and the docking menu
    // must leave the parent as it is.
    CZynToolBar bar;
    Load(bar);
    bar.SetWindowPos(nullptr, 0, 0, 500, 30, SWP_NOZORDER);
    CFrameWnd plain; // without any docking
    plain.Create(nullptr, u"Plain", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 600, 300));
    CZynToolBar other;
    ASSERT_TRUE(other.Create(&plain, WS_CHILD | WS_VISIBLE | CBRS_TOP, 7));
    other.SetWindowPos(nullptr, 0, 0, 500, 30, SWP_NOZORDER);
    for (CZynToolBar* each : {&bar, &other}) {
        CWnd* parent = each->GetParent();
        // Both bars are 500 wide, so this place lies near their end. Elsewhere a drag or double
        // click on a bar's free area is what makes it float.
        DoubleClick(*each, 490, 15);
        EXPECT_EQ(each->GetParent(), parent);
        Drag(*each, CPoint(490, 15), CPoint(300, 200));
        EXPECT_EQ(each->GetParent(), parent);
        EXPECT_FALSE(each->ShowDockingContextMenu(CPoint(0, 0)));
    }
    other.DestroyWindow();
    plain.m_bAutoMenuEnable = FALSE;
}

TEST_F(ZynToolBarTest, ABarInATabbedToolbarStaysThere)
{
    CZynTabbedToolbar pages;
    ASSERT_TRUE(pages.Create(&frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, 8));
    pages.EnableDocking(CBRS_ALIGN_ANY);
    CZynToolBar bar;
    Load(bar);
    pages.AddTab(&bar);
    frame.GetDockManager()->DockControlBar(&pages);
    Settle();
    // Looks along the row for the first place without a button, since a double click on a button
    // would say nothing about the bar itself. The limit of 200 ends the search if there is none.
    int gap = 0;
    while (gap < 200 && bar.HitTest(CPoint(gap, 11)) >= 0)
        gap++;
    CWnd* parent = bar.GetParent();
    DoubleClick(bar, gap, 11);
    EXPECT_EQ(bar.GetParent(), parent);
}

// A tip that appeared over an open menu would be in its way, so while one is open the bar shows
// none, and it starts again once the menu has closed.
TEST_F(ZynToolBarTest, ATooltipNamesTheCommandUnlessAMenuIsOpen)
{
    CZynToolBar bar;
    Dock(bar);
    const auto showTip = [&](UINT id) {
        const CPoint button = Middle(bar, id);
        Move(bar, button.x, button.y);
        // Longer than the mouse has to rest before a tip comes up.
        Pass(1500);
        CString text;
        // A tip is a top level window of its own, so it is looked for among all of them by class.
        // An empty result means that no visible one has a text.
        for (HWND window = ::GetTopWindow(nullptr); window; window = ::GetWindow(window, GW_HWNDNEXT)) {
            WCHAR name[40] = {};
            ::GetClassNameW(window, name, 40);
            if (CString(name) == TOOLTIPS_CLASSW && ::IsWindowVisible(window))
                CWnd::FromHandle(window)->GetWindowText(text);
        }
        return text;
    };
    EXPECT_EQ(showTip(1004), u"Cut");
    TakeWindow(frame).Save("tooltip.png", 2);
    CMenu items;
    items.CreatePopupMenu();
    items.AppendMenu(MF_STRING, 1004, u"Cut");
    auto* menu = new CZynPopupMenu;
    // Detach() gives the menu's handle away, or `items` would destroy it too at the end of the
    // test. The popup isn't deleted here; WM_CLOSE ends it.
    ASSERT_TRUE(menu->Create(&frame, 300, 300, items.Detach()));
    EXPECT_EQ(showTip(1005), u"");
    menu->SendMessage(WM_CLOSE);
    EXPECT_EQ(showTip(1004), u"Cut");
}

// The tip puts the keys of the command in brackets behind its text. A text that already ends with
// them must not get them a second time, so both texts give the same tip.
TEST_F(ZynToolBarTest, ATooltipNamesTheKeysOnce)
{
    struct KeyBar : CZynToolBar {
        BOOL GetButtonShortcutText(CZynToolbarButton*, CString& text) const override
        {
            text = u"Ctrl+X";
            return TRUE;
        }
    } bar;
    Dock(bar);
    CZynToolbarButton& cut = *bar.FindButton(1004);
    cut.m_bUserButton = TRUE; // it has a text of its own
    for (LPCTSTR text : {u"Cut", u"Cut (Ctrl+X)"}) {
        cut.m_strText = text;
        TOOLINFO info{};
        bar.OnToolHitTest(cut.GetRect().CenterPoint(), &info);
        EXPECT_EQ(CString(info.lpszText), u"Cut (Ctrl+X)");
        // The text of a tool hit test is allocated with malloc() and belongs to the one who asked.
        free(info.lpszText);
    }
}

// At half its width the bar hides its last buttons, and the menu of the customize button offers
// them. A click there has to reach the frame like one on the bar.
TEST_F(ZynToolBarTest, TheCustomizeButtonsMenuRunsWhatHasNoRoom)
{
    CZynToolBar bar;
    Load(bar);
    bar.EnableCustomizeButton(TRUE, 0, CString());
    const CSize size = bar.CalcFixedLayout(FALSE, TRUE);
    // Raised to the top because the clicks go to the screen, where another window could lie above
    // the bar.
    bar.CWnd::SetWindowPos(&CWnd::wndTop, 0, 0, size.cx / 2, size.cy, 0);
    Settle();
    const CPoint button = bar.m_pCustomizeButton->GetRect().CenterPoint();
    Click(bar, button.x, button.y);
    CZynPopupMenu* menu = bar.m_pCustomizeButton->m_pPopupMenu;
    ASSERT_TRUE(menu);
    TakeScreen().Save("chevron.png");
    CZynPopupMenuBar& items = *menu->GetMenuBar();
    // The customize button has no command of its own here, so the menu ends with the last hidden
    // button, 1007.
    const int last = items.GetCount() - 1;
    EXPECT_EQ(items.GetItemID(last), 1007u);
    // Measured in the menu's own bar, so the click has to be given to that window and not to the
    // toolbar.
    const CPoint print = items.GetButton(last)->GetRect().CenterPoint();
    Click(items, print.x, print.y);
    Settle();
    EXPECT_EQ(frame.commands, std::vector<UINT>{1007});
}

TEST_F(ZynToolBarTest, ControlsLieDownWithTheirBarAndKeepTheirNamesWithoutRoom)
{
    CZynToolBar bar;
    Dock(bar);
    bar.RemoveAllButtons();
    CZynToolbarSlider slider(1010, -1, 0, 110);
    bar.InsertButton(slider);
    CZynToolbarComboBoxButton combo(1011, -1, CBS_DROPDOWNLIST, 100);
    // A combo box shows no label on the bar. This text is what names it where it can only be
    // listed.
    combo.m_strText = u"Size";
    bar.InsertButton(combo);
    // On the right side the bar runs downwards. The slider is 110 long, so more than 100 in height
    // means that it turned with the bar, and after floating it has to lie down again.
    frame.GetDockManager()->DockControlBar(&bar, AFX_IDW_DOCKBAR_RIGHT);
    Settle();
    EXPECT_GT(bar.GetButton(0)->GetRect().Height(), 100);
    bar.FloatControlBar(CRect(300, 300, 600, 400), ZYN_DOCK_RECT);
    Settle();
    EXPECT_GT(bar.GetButton(0)->GetRect().Width(), 100);

    frame.GetDockManager()->DockControlBar(&bar, AFX_IDW_DOCKBAR_TOP);
    bar.EnableCustomizeButton(TRUE, 0, CString());
    // The slider with 110 and the combo box with 100 need more than 180, so the one at the end has
    // to give way and comes first in the menu.
    frame.SetWindowPos(nullptr, 0, 0, 180, 300, SWP_NOMOVE | SWP_NOZORDER);
    Settle();
    const CPoint button = bar.m_pCustomizeButton->GetRect().CenterPoint();
    Click(bar, button.x, button.y);
    CZynPopupMenu* menu = bar.m_pCustomizeButton->m_pPopupMenu;
    ASSERT_TRUE(menu);
    EXPECT_EQ(menu->GetMenuItem(0)->m_strText, u"Size");
    menu->SendMessage(WM_CLOSE);
}

// The button has no text, so its name is taken from the frame's menu: the part before the tab,
// with its ampersand. The keys behind the tab aren't part of the name.
TEST_F(ZynToolBarTest, WhatHasNoRoomIsNamedAsInTheMenus)
{
    CMenu menu, file;
    file.CreatePopupMenu();
    file.AppendMenu(MF_STRING, 61007, u"&Weigh\tCtrl+W");
    menu.CreateMenu();
    // Detached because a menu owns its submenus once they are appended.
    menu.AppendMenu(MF_POPUP, UINT_PTR(file.Detach()), u"&File");
    frame.m_hMenuDefault = menu;
    CZynToolBar bar;
    Load(bar);
    bar.InsertButton(CZynToolbarButton(61007, 0));
    bar.EnableCustomizeButton(TRUE, 0, CString());
    const CSize size = bar.CalcFixedLayout(FALSE, TRUE);
    bar.CWnd::SetWindowPos(&CWnd::wndTop, 0, 0, size.cx / 2, size.cy, 0);
    Settle();
    const CPoint button = bar.m_pCustomizeButton->GetRect().CenterPoint();
    Click(bar, button.x, button.y);
    CZynPopupMenu* popup = bar.m_pCustomizeButton->m_pPopupMenu;
    ASSERT_TRUE(popup);
    EXPECT_EQ(popup->GetMenuItem(popup->GetMenuItemCount() - 1)->m_strText, u"&Weigh");
    popup->SendMessage(WM_CLOSE);
    // The frame outlives `menu`, so it may not keep the handle.
    frame.m_hMenuDefault = nullptr;
}

// Compares pictures of the bar from before and after its menu was open. A button that still
// thought itself pressed or hot would differ in some pixels.
TEST_F(ZynToolBarTest, TheCustomizeButtonGoesOutWithItsMenu)
{
    // Set before the bar exists, so that it is measured and painted in this look from the start.
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(5));
    CZynToolBar bar;
    Dock(bar);
    bar.EnableCustomizeButton(TRUE, 900, u"Customize...");
    frame.RecalcLayout();
    Settle();
    const Picture before = TakeWindow(bar);
    const CPoint button = bar.m_pCustomizeButton->GetRect().CenterPoint();
    Click(bar, button.x, button.y);
    ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
    Key(VK_ESCAPE);
    Key(VK_ESCAPE);
    // With the mouse still on it the button would be lit for a good reason, so it is moved away
    // first.
    Move(frame, 300, 300);
    Settle();
    EXPECT_EQ(Differences(before, TakeWindow(bar)), 0);
    CZynVisualManager::SetManagerClass(nullptr);
}

// Stored are both the user's arrangement and what the program had then. From the two, the next run
// can tell a button that the user removed from one that is new in the program.
TEST_F(ZynToolBarTest, TheUsersButtonsComeBackAndFollowTheResource)
{
    CZynWorkspace workspace(TRUE);
    {
        CZynToolBar bar;
        Load(bar);
        // The user's bar is now 1101, 1001, 1003, 0, 1004, 1005, 1006, 0, 1007.
        bar.RemoveButton(1);
        bar.InsertButton(CZynToolbarButton(1101, -1), 0);
        bar.EnableTextLabels();
        EXPECT_TRUE(bar.SaveState(u"Software\\Test\\"));
    }
    CZynToolBar bar;
    Load(bar);
    // The resource has new buttons since then, one of which the user had put there, and has lost another.
    bar.m_OrigButtons.AddTail(new CZynToolbarButton(1100, -1));
    bar.m_OrigButtons.AddTail(new CZynToolbarButton(1101, -1));
    // The list owns its buttons, so what is taken out has to be deleted and what is added comes
    // from new.
    delete bar.m_OrigButtons.RemoveHead();
    EXPECT_TRUE(bar.LoadState(u"Software\\Test\\"));
    EXPECT_TRUE(bar.m_bTextLabels);
    // 1101 stays in front and isn't doubled, 1001 is gone with the resource, 1002 stays away
    // because the user removed it, and the new 1100 is put at the end.
    EXPECT_EQ(Ids(bar), (std::vector<UINT>{1101, 1003, 0, 1004, 1005, 1006, 0, 1007, 1100}));
}

// If the stored bar is just what the program had made, nothing in it is worth keeping, and the bar
// stands exactly as the program has it now.
TEST_F(ZynToolBarTest, ButtonsThatNobodyHasArrangedStandAsInTheNextVersion)
{
    CZynWorkspace workspace(TRUE);
    {
        CZynToolBar bar;
        Load(bar);
        EXPECT_TRUE(bar.SaveState(u"Software\\Test\\"));
    }
    CZynToolBar bar;
    Load(bar);
    // The new order is 1100, 1002, 1003, 0, 1004, 1005, 1006, 0, 1007, 1001, 0. Even the separator
    // at the end has to stay, since no rule about arranged bars is applied.
    bar.m_OrigButtons.AddTail(bar.m_OrigButtons.RemoveHead());
    bar.m_OrigButtons.AddHead(new CZynToolbarButton(1100, -1));
    bar.m_OrigButtons.AddTail(new CZynToolbarButton(0, -1));
    std::vector<UINT> expected;
    for (POSITION pos = bar.m_OrigButtons.GetHeadPosition(); pos;)
        expected.push_back(static_cast<CZynToolbarButton*>(bar.m_OrigButtons.GetNext(pos))->m_nID);
    EXPECT_TRUE(bar.LoadState(u"Software\\Test\\"));
    EXPECT_EQ(Ids(bar), expected);
}

// The same for bars that are filled in code before LoadState(): as long as nobody has moved a
// button, the program decides, and after that its changes are worked into the user's order.
TEST_F(ZynToolBarTest, ButtonsThatCodeInsertsFollowTheNextVersion)
{
    CZynWorkspace workspace(TRUE);
    frame.ShowWindow(SW_HIDE); // as the program starts
    // Plays one run of a program that inserts these buttons, 0 being a separator. It returns what
    // the bar held after loading, before the user moves the button at place `moved`; a negative
    // number moves nothing.
    const auto run = [&](const std::vector<UINT>& program, int moved) {
        CZynToolBar bar;
        bar.Create(&frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, 7);
        for (UINT id : program)
            if (id)
                bar.InsertButton(CZynToolbarButton(id, CZynToolbarButton::NoImage, u"Text", FALSE, TRUE));
            else
                bar.InsertSeparator();
        bar.LoadState(u"Software\\Test\\");
        const std::vector<UINT> ids = Ids(bar);
        if (moved >= 0) { // by the user, to the end
            const UINT id = bar.GetButton(moved)->m_nID;
            bar.RemoveButton(moved);
            bar.InsertButton(CZynToolbarButton(id, CZynToolbarButton::NoImage, u"Text", FALSE, TRUE));
        }
        EXPECT_TRUE(bar.SaveState(u"Software\\Test\\"));
        return ids;
    };
    using Buttons = std::vector<UINT>;
    run({1, 2, 3}, -1);
    // No one had arranged anything in the first run, so 2 is gone and 4 stands in front. Then the
    // user moves 4 to the end.
    EXPECT_EQ(run({4, 0, 1, 3}, 0), (Buttons{4, 0, 1, 3}));
    // The 4 stays behind the 1, where the user put it. 3 is gone since the program lacks it, and
    // the new 5 comes behind 4, its neighbour in the program.
    EXPECT_EQ(run({4, 5, 0, 1}, -1), (Buttons{0, 1, 4, 5}));
}

// Some buttons are inserted only in some runs. What the user did with them has to outlast the runs
// without them, and also the saving at the end of those.
TEST_F(ZynToolBarTest, ButtonsThatCodeInsertsAtTimesComeBackAsTheUserHadThem)
{
    CZynWorkspace workspace(TRUE);
    frame.ShowWindow(SW_HIDE);
    // Returns the buttons after `arrange` has played the user, so its result includes those
    // changes.
    const auto run = [&](const std::vector<UINT>& program, const std::function<void(CZynToolBar&)>& arrange = {}) {
        CZynToolBar bar;
        bar.Create(&frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, 7);
        for (UINT id : program)
            bar.InsertButton(CZynToolbarButton(id, CZynToolbarButton::NoImage, u"Text", FALSE, TRUE));
        bar.LoadState(u"Software\\Test\\");
        if (arrange)
            arrange(bar);
        EXPECT_TRUE(bar.SaveState(u"Software\\Test\\"));
        return Ids(bar);
    };
    using Buttons = std::vector<UINT>;
    run({1, 2, 3, 4, 5}, [](CZynToolBar& bar) {
        // Makes 4, 1, 2, 3 out of 1 to 5, with 4 under a new name and 5 removed. The higher index
        // goes first, so the lower one still fits.
        bar.RemoveButton(4);
        bar.RemoveButton(3);
        bar.InsertButton(CZynToolbarButton(4, CZynToolbarButton::NoImage, u"Mine", FALSE, TRUE), 0);
    });
    EXPECT_EQ(run({1, 2, 3}), (Buttons{1, 2, 3}));
    // A second run without 4 and 5, because the first could still read what was stored about them
    // and then lose it on saving.
    EXPECT_EQ(run({1, 2, 3}), (Buttons{1, 2, 3}));
    EXPECT_EQ(run({1, 2, 3, 4, 5}, [](CZynToolBar& bar) { EXPECT_EQ(bar.GetButton(0)->m_strText, u"Mine"); }),
              (Buttons{4, 1, 2, 3}))
        << "one moved and renamed, one removed";

    const auto putBack = [](CZynToolBar& bar) {
        bar.InsertButton(CZynToolbarButton(5, CZynToolbarButton::NoImage, u"Text", FALSE, TRUE));
    };
    // The user puts back 5 in a run in which the program doesn't insert it. From then on it is a
    // button of the user's and comes without the program.
    EXPECT_EQ(run({1, 2, 3}, putBack), (Buttons{1, 2, 3, 5}));
    EXPECT_EQ(run({1, 2, 3}), (Buttons{1, 2, 3, 5})) << "it is the user's now";
    // Once the program has 4 again it returns to the front, and 5 isn't inserted twice.
    EXPECT_EQ(run({1, 2, 3, 4, 5}), (Buttons{4, 1, 2, 3, 5}));
}

// The program adds a separator and a button after loading, at the end or at place 1. From the
// second run on the stored bar has them already, and adding them again must leave one of each.
TEST_F(ZynToolBarTest, AButtonThatCodeAddsInEachRunToABarThatHasComeBackStandsThereOnce)
{
    CZynWorkspace workspace(TRUE);
    frame.ShowWindow(SW_HIDE);
    for (const int place : {-1, 1}) {
        for (int run = 0; run < 3; run++) {
            CZynToolBar bar;
            // Gives 7 and 9, so the two places don't share a stored state.
            bar.Create(&frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, 8 + place);
            for (UINT id : {1, 2})
                bar.InsertButton(CZynToolbarButton(id, CZynToolbarButton::NoImage, u"Text", FALSE, TRUE));
            bar.LoadState(u"Software\\Test\\");
            bar.InsertSeparator(place);
            // One further than the separator, which has just taken the place itself: 1, 2 becomes
            // 1, 0, 2 and then 1, 0, 3, 2. A negative place means the end for both.
            bar.InsertButton(CZynToolbarButton(3, CZynToolbarButton::NoImage, u"Text", FALSE, TRUE),
                             place < 0 ? place : place + 1);
            EXPECT_EQ(Ids(bar), place < 0 ? (std::vector<UINT>{1, 2, 0, 3}) : (std::vector<UINT>{1, 0, 3, 2}));
            EXPECT_TRUE(bar.SaveState(u"Software\\Test\\"));
        }
    }
}

// Several bars with the number 7 are open at once and write to the same place. Which of them was
// arranged last decides, not which one is saved last.
TEST_F(ZynToolBarTest, OfBarsWithTheSameNumberTheOneThatTheUserArrangedLastIsKept)
{
    const auto open = [&](CZynToolBar& bar) { // that of a document, for instance
        bar.Create(&frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, 7);
        for (UINT id : {1, 2, 3})
            bar.InsertButton(CZynToolbarButton(id, CZynToolbarButton::NoImage, u"Text", FALSE, TRUE));
        bar.LoadState(u"Software\\Test\\");
    };
    const auto arrange = [](CZynToolBar& bar) {
        bar.RemoveButton(0);
        // Tells that the user is done with arranging. The next bar shows this at once, although no
        // SaveState() has run yet.
        bar.OnArranged();
    };
    CZynToolBar old, arranged, next, last;
    open(old);
    open(arranged);
    arrange(arranged);
    open(next);
    EXPECT_EQ(Ids(next), (std::vector<UINT>{2, 3}));
    arrange(next);
    // Saved in reverse, the untouched bar last. It must not write its 1, 2, 3 over the 3 alone
    // that `next` was left with.
    for (CZynToolBar* bar : {&next, &arranged, &old})
        EXPECT_TRUE(bar->SaveState(u"Software\\Test\\"));
    open(last);
    EXPECT_EQ(Ids(last), (std::vector<UINT>{3}));

    old.RemoveStateFromRegistry(u"Software\\Test\\"); // by the program, which begins anew
    EXPECT_TRUE(old.SaveState(u"Software\\Test\\"));
    CZynToolBar anew;
    open(anew);
    // Removing the state also ends the precedence of the bar arranged last, so the old one may
    // save what it has.
    EXPECT_EQ(Ids(anew), (std::vector<UINT>{1, 2, 3}));
}

// The bar is closed when its state is stored, so the next one has to start closed too. When it is
// shown later, its row must get a height at once and not just with the next layout.
TEST_F(ZynToolBarTest, ABarThatWasClosedInOneDocumentOpensInTheNextAtOnce)
{
    CZynToolBar closed, next;
    Dock(closed);
    closed.ShowControlBar(FALSE, FALSE, FALSE);
    EXPECT_TRUE(closed.SaveState(u"Software\\Test\\"));
    closed.DestroyWindow();

    frame.ShowWindow(SW_HIDE); // as that of a new document
    Load(next);
    next.EnableDocking(CBRS_ALIGN_ANY);
    // Loaded before it is docked, so it is known to be closed when it gets its place.
    next.LoadState(u"Software\\Test\\");
    frame.GetDockManager()->DockControlBar(&next);
    frame.ShowWindow(SW_SHOW);
    EXPECT_FALSE(next.IsVisible());
    next.ShowControlBar(!next.IsVisible(), FALSE, FALSE);
    CRect row;
    next.GetParentDockBar()->GetWindowRect(row);
    EXPECT_GT(row.Height(), 0);
}

// The menu has no command, and a new version adds an item to it. It still has to be known as the
// same menu, or it would return to the front, or come back after the user removed it.
TEST_F(ZynToolBarTest, AMenuThatCodeInsertsStaysWhereTheUserPutItWhenItGetsAnItem)
{
    CZynWorkspace workspace(TRUE);
    frame.ShowWindow(SW_HIDE);
    for (const bool isRemoved : {false, true}) {
        SCOPED_TRACE(isRemoved);
        for (UINT version = 0; version < 2; version++) {
            CMenu menu;
            menu.CreatePopupMenu();
            for (UINT item = 0; item < 2 + version; item++)
                menu.AppendMenu(MF_STRING, 1101 + item, u"Item");
            CZynToolBar bar;
            // One number for each case, so the removed menu and the moved one are stored apart.
            bar.Create(&frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, isRemoved ? 8 : 7);
            const CZynToolbarMenuButton more(UINT(-1), menu, CZynToolbarButton::NoImage, u"More");
            bar.InsertButton(more);
            bar.InsertButton(CZynToolbarButton(1, CZynToolbarButton::NoImage, u"Text", FALSE, TRUE));
            bar.LoadState(u"Software\\Test\\");
            if (version == 0) {
                // Removed, and in the first case inserted again at the end, which makes 1 and then
                // the menu.
                bar.RemoveButton(0);
                if (!isRemoved)
                    bar.InsertButton(more);
                EXPECT_TRUE(bar.SaveState(u"Software\\Test\\"));
                continue;
            }
            EXPECT_EQ(Ids(bar), isRemoved ? std::vector<UINT>{1} : (std::vector<UINT>{1, UINT(-1)}));
            if (const auto* stored = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, bar.GetButton(1))) {
                // Two items were stored and the program has three now. The place is the user's,
                // the contents are the program's.
                EXPECT_EQ(stored->GetItems().GetCount(), 3);
            }
        }
    }
}

// The bar was stored empty because it had nothing to load. That must not be taken for a user who
// removed all buttons.
TEST_F(ZynToolBarTest, ABarWhoseResourceWasMissingHasItsButtonsOnceItIsThere)
{
    {
        CZynToolBar bar;
        ASSERT_TRUE(bar.Create(&frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, 100));
        EXPECT_FALSE(bar.LoadToolBar(999));
        bar.SaveState(u"Software\\Test\\");
    }
    CZynToolBar bar;
    Load(bar);
    bar.LoadState(u"Software\\Test\\");
    EXPECT_EQ(Ids(bar), Resource);
}

TEST_F(ZynToolBarTest, ABarThatCodeFilledIsResetToWhatItHadMade)
{
    // Not deleted here, as a CFrameWnd deletes itself when its window is destroyed, which happens
    // along with the frame above it.
    auto* document = new CFrameWnd; // which isn't shown yet
    document->Create(nullptr, nullptr, WS_CHILD, CRect(0, 0, 400, 200), &frame);
    CZynToolBar bar;
    bar.Create(document, WS_CHILD | WS_VISIBLE | CBRS_TOP, 7);
    bar.InsertButton(CZynToolbarButton(1001, 0));
    bar.InsertSeparator();
    bar.InsertButton(CZynToolbarEditBoxButton(1008));
    bar.EnableCustomizeButton(TRUE, 950, u"Customize...");
    // What the bar has to return to, with the customize button counted in.
    const std::vector<UINT> program = Ids(bar);
    bar.LoadState(u"Software\\Test\\");
    document->ShowWindow(SW_SHOW);
    // From here on the changes count as the user's, since the state was loaded and the window is
    // shown.
    bar.InsertButton(CZynToolbarButton(1002, 1), 0);
    bar.RemoveButton(bar.CommandToIndex(1008));
    EXPECT_TRUE(bar.CanReset());
    EXPECT_TRUE(bar.RestoreOriginalState());
    EXPECT_EQ(Ids(bar), program);
    // The field isn't just in the list again, it has its edit window too.
    EXPECT_TRUE(bar.FindButton(1008)->GetHwnd());
}

// The second version changes just the text and the third just the number of items. No one has
// arranged the bar, so each must show what its program inserted and not what the last one stored.
TEST_F(ZynToolBarTest, TextsAndMenusThatCodeInsertsFollowTheNextVersion)
{
    CZynWorkspace workspace(TRUE);
    frame.ShowWindow(SW_HIDE);
    for (int version = 0; version < 3; version++) {
        SCOPED_TRACE(version);
        CMenu menu;
        menu.CreatePopupMenu();
        for (UINT item = 0; item < (version == 2 ? 3 : 2); item++)
            menu.AppendMenu(MF_STRING, 1101 + item, u"Item");
        CZynToolBar bar;
        bar.Create(&frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, 7);
        const LPCTSTR text = version ? u"Mehr" : u"More";
        bar.InsertButton(CZynToolbarMenuButton(UINT(-1), menu, CZynToolbarButton::NoImage, text));
        bar.InsertButton(CZynToolbarButton(1, CZynToolbarButton::NoImage, text, FALSE, TRUE));
        bar.LoadState(u"Software\\Test\\");
        ASSERT_EQ(bar.GetCount(), 2);
        EXPECT_EQ(bar.GetButton(0)->m_strText, text);
        EXPECT_EQ(bar.GetButton(1)->m_strText, text);
        EXPECT_EQ(static_cast<CZynToolbarMenuButton*>(bar.GetButton(0))->GetItems().GetCount(), version == 2 ? 3 : 2);
        EXPECT_TRUE(bar.SaveState(u"Software\\Test\\"));
    }
}

// The map of default images is shared by all bars, and another bar may have set it to its own
// image of a command. A button that is new to this bar must take the image from the bar's own
// buttons.
TEST_F(ZynToolBarTest, AButtonOfTheNextVersionHasTheImageOfItsOwnBar)
{
    CZynWorkspace workspace(TRUE);
    {
        CZynToolBar bar;
        Load(bar);
        // Taken from the program's list and from the bar, so what is stored looks like a version
        // without 1001. To the next run it is a new button.
        delete bar.m_OrigButtons.RemoveHead();
        bar.RemoveButton(0);
        EXPECT_TRUE(bar.SaveState(u"Software\\Test\\"));
    }
    CZynToolBar bar;
    Load(bar);
    const UINT command = bar.GetButton(0)->m_nID;
    const int image = bar.GetButton(0)->GetImage();
    CZynToolBar::m_mapDefaultImages[command] = image + 1; // that of another bar
    EXPECT_TRUE(bar.LoadState(u"Software\\Test\\"));
    ASSERT_TRUE(bar.FindButton(command));
    EXPECT_EQ(bar.FindButton(command)->GetImage(), image);
    // The map is static and would carry the wrong number into other tests.
    CZynToolBar::m_mapDefaultImages[command] = image;
}

class CouriersBar : public CZynToolBar
{
public:
    // Empty stands for a first version that has plain buttons. It has to be filled before the bar
    // loads its resource, as OnReset() works from it.
    std::vector<LPCTSTR> couriers;

protected:
    // Turns the plain buttons 1005 and 1006 into a field and a menu and names the first button,
    // the way a program adapts a bar after it has come from its resource.
    void OnReset() override
    {
        CZynToolbarComboBoxButton field(1005, CZynToolbarButton::ImageOfCommand);
        for (LPCTSTR courier : couriers)
            field.AddItem(courier);
        // The first version keeps its plain buttons.
        if (couriers.empty())
            return;
        ReplaceButton(1005, field);
        SetButtonText(0, couriers[0]);
        CMenu menu;
        menu.CreatePopupMenu();
        for (size_t i = 0; i < couriers.size(); i++)
            menu.AppendMenu(MF_STRING, 1101 + UINT(i), couriers[i]);
        // The CMenu goes at the end of this method. The button doesn't need it any longer, as it
        // keeps the items in a list of its own.
        ReplaceButton(1006, CZynToolbarMenuButton(1006, menu.m_hMenu, CZynToolbarButton::ImageOfCommand, u"Send"));
    }
};

// The first has a plain button, the next ones have a field there, and another bar before this one.
TEST_F(ZynToolBarTest, AButtonThatTheUserMovedToAnotherBarHasTheImageOfTheNextVersion)
{
    // In the first run 1001 has image 5 and is moved from the first bar to the second. In the next
    // version the first bar inserts it with image 6, and the moved button has to follow although
    // its own bar never inserts it.
    CZynWorkspace workspace(TRUE);
    frame.ShowWindow(SW_HIDE);
    for (const int image : {5, 6}) {
        // Forgets the images of the run before, as a new process would.
        GetCommandManager()->ClearAllCmdImages();
        CZynToolBar bars[2];
        for (UINT i = 0; i < 2; i++) {
            bars[i].Create(&frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, 7 + i);
            bars[i].InsertButton(CZynToolbarButton(1001 + i, i ? 9 : image));
            bars[i].LoadState(u"Software\\Test\\");
        }
        if (image == 5) {
            // Inserted as a copy before the original is removed, which ends the original.
            bars[1].InsertButton(*bars[0].FindButton(1001));
            bars[0].RemoveButton(0);
        }
        EXPECT_EQ(bars[1].FindButton(1001)->GetImage(), image);
        for (CZynToolBar& bar : bars)
            EXPECT_TRUE(bar.SaveState(u"Software\\Test\\"));
    }
}

// Three versions in turn, with no courier, with one and with two. Loading has to bring the state
// of the last run and yet take images, fields, menus and names from the version that runs now.
TEST_F(ZynToolBarTest, InTheNextVersionStoredButtonsHaveItsImagesAndFields)
{
    CZynWorkspace workspace;
    CZynToolBar first;
    for (const std::vector<LPCTSTR>& couriers :
         {std::vector<LPCTSTR>(), std::vector<LPCTSTR>{u"Van"}, std::vector<LPCTSTR>{u"Drone", u"Van"}}) {
        if (couriers.size() == 1) {
            // From the second version on the images of another resource come first. 1001 then no
            // longer has image 0, so a stored number would show a wrong picture.
            CZynToolBar::CleanUpImages();
            Load(first, 101);
        }
        CouriersBar bar;
        bar.couriers = couriers;
        Load(bar);
        const int image = bar.FindButton(1001)->GetImage();
        EXPECT_EQ(image > 0, !couriers.empty());
        EXPECT_EQ(bar.LoadState(u"Software\\Test\\"), !couriers.empty());
        EXPECT_EQ(bar.FindButton(1001)->GetImage(), image);
        EXPECT_EQ(Ids(bar), Resource);
        if (!couriers.empty()) {
            auto* field = DYNAMIC_DOWNCAST(CZynToolbarComboBoxButton, bar.FindButton(1005));
            ASSERT_TRUE(field);
            // The list of the field is the program's, so it grows from one entry to two and isn't
            // the stored one.
            EXPECT_EQ(size_t(field->GetCount()), couriers.size());
            EXPECT_EQ(bar.GetButtonText(0), couriers[0]);
            auto* menu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, bar.FindButton(1006));
            ASSERT_TRUE(menu);
            EXPECT_EQ(size_t(menu->GetItems().GetCount()), couriers.size());
            field->SelectItem(u"Van");
            EXPECT_EQ(CString(field->GetItem()), u"Van");
        }
        EXPECT_TRUE(bar.SaveState(u"Software\\Test\\"));
    }
}

TEST_F(ZynToolBarTest, InTheNextVersionTheUsersOwnBarsHaveItsImages)
{
    // A bar that the user created has no resource to compare with. In the next run another
    // resource has taken the first images, and the stored button must get the number that 1001 has
    // now.
    CZynWorkspace workspace;
    CZynToolBar before;
    for (const bool isNext : {false, true}) {
        if (isNext) {
            CZynToolBar::CleanUpImages();
            GetCommandManager()->ClearAllCmdImages();
            Load(before, 101);
            before.RemoveAllButtons();
        }
        CZynToolBar bar, mine;
        Load(bar);
        ASSERT_TRUE(mine.Create(&frame));
        if (!isNext) {
            mine.InsertButton(CZynToolbarButton(1001, 0));
            // The last number tells this state from that of other bars, as the bar itself has none
            // from a resource.
            EXPECT_TRUE(mine.SaveState(u"Software\\Test\\", -1, 3));
            continue;
        }
        EXPECT_TRUE(mine.LoadState(u"Software\\Test\\", -1, 3));
        EXPECT_EQ(mine.GetButton(0)->GetImage(), bar.FindButton(1001)->GetImage());
    }
}

// A text that equals the name in the menu, without ampersand and keys, wasn't chosen by the user
// and follows the menu. "Away" differs from "Exit", so it is the user's and stays.
TEST_F(ZynToolBarTest, WhatUsersTookFromTheMenusFollowsTheLanguage)
{
    CZynWorkspace workspace;
    for (LPCTSTR name : {u"E&xit\tAlt+F4", u"&Beenden\tAlt+F4"}) {
        CMenu menu;
        menu.CreateMenu();
        for (const UINT command : {1101, 1102})
            menu.AppendMenu(MF_STRING, command, name);
        frame.m_hMenuDefault = menu.m_hMenu;
        CZynToolBar own;
        ASSERT_TRUE(own.Create(&frame));
        // The first round finds nothing stored and makes the bar, the second one checks it.
        if (!own.LoadState(u"Software\\Test\\", -1, 2)) {
            own.InsertButton(CZynToolbarButton(1101, -1, u"Exit"));
            own.InsertButton(CZynToolbarButton(1102, -1, u"Away"));
            EXPECT_TRUE(own.SaveState(u"Software\\Test\\", -1, 2));
            continue;
        }
        EXPECT_EQ(own.GetButtonText(0), u"Beenden");
        EXPECT_EQ(own.GetButtonText(1), u"Away");
    }
    // The menus are locals of the rounds above and are gone by now.
    frame.m_hMenuDefault = nullptr;
}

// Submenus have no command, so which of them has changed is told by what they hold.
TEST_F(ZynToolBarTest, AStoredMenuFollowsTheSubmenusAndTheLanguageOfNow)
{
    // Adds a submenu with these commands. Its items carry the same text as the submenu, so one can
    // see later whether both were renamed.
    const auto add = [](CObList& buttons, LPCTSTR text, const std::vector<UINT>& commands) {
        CMenu menu;
        menu.CreatePopupMenu();
        for (UINT command : commands)
            menu.AppendMenu(MF_STRING, command, text);
        buttons.AddTail(new CZynToolbarMenuButton(CZynToolbarMenuButton::SubMenu, menu.m_hMenu, -1, text));
    };
    CZynToolBar bar;
    CObList last;
    // `last` is what the program had when the bar was stored and m_Buttons what the user had. Both
    // are the same here, so any difference from m_OrigButtons is a change in the program.
    for (CObList* buttons : {&last, &bar.m_Buttons}) {
        add(*buttons, u"Look", {1101});
        add(*buttons, u"More", {1102});
        add(*buttons, u"Files", {1104}); // filled when they open
        // Holds the same command as the one before it, and all names are new. Just the order is
        // left to tell the two apart.
        add(*buttons, u"Windows", {1104});
    }
    const LPCTSTR names[] = {u"Aussehen", u"Weiteres", u"Dateien", u"Fenster"};
    add(bar.m_OrigButtons, names[0], {1101});
    // One command more than before. The 1102 in it still shows that this was "More".
    add(bar.m_OrigButtons, names[1], {1102, 1103});
    add(bar.m_OrigButtons, names[2], {1104});
    add(bar.m_OrigButtons, names[3], {1104});
    bar.MergeWithOriginalButtons(last);
    // Merging leaves the old list to its owner.
    while (!last.IsEmpty())
        delete last.RemoveHead();

    ASSERT_EQ(bar.GetCount(), 4);
    for (int i = 0; i < 4; i++) {
        const auto* menu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, bar.GetButton(i));
        ASSERT_TRUE(menu);
        EXPECT_EQ(menu->m_strText, names[i]);
        EXPECT_EQ(menu->GetItems().GetCount(), i == 1 ? 2 : 1);
        EXPECT_EQ(static_cast<CZynToolbarButton*>(menu->GetItems().GetHead())->m_strText, menu->m_strText);
    }
}

// The user has turned the order of a menu around. A new language may change its texts only, and a
// new version may add and remove items without undoing that order.
TEST_F(ZynToolBarTest, AMenuThatTheUserArrangedGetsTheItemsOfTheNextVersion)
{
    CZynWorkspace workspace;
    const auto load = [this](CZynToolBar& bar, const std::vector<UINT>& commands, LPCTSTR text, LPCTSTR more) {
        frame.ShowWindow(SW_HIDE);
        Load(bar);
        CMenu menu, subMenu;
        menu.CreatePopupMenu();
        subMenu.CreatePopupMenu();
        // Commands below 1110 become items of the menu and the others go into a submenu at its
        // end. {1101, 1102, 1103, 1111, 1112} gives three items and a submenu with two.
        for (const UINT command : commands)
            (command < 1110 ? menu : subMenu).AppendMenu(MF_STRING, command, text);
        menu.AppendMenu(MF_POPUP, UINT_PTR(subMenu.Detach()), more);
        bar.ReplaceButton(1006, CZynToolbarMenuButton(1006, menu.m_hMenu, CZynToolbarButton::ImageOfCommand));
        bar.LoadState(u"Software\\Test\\");
        return static_cast<CZynToolbarMenuButton*>(bar.FindButton(1006));
    };
    const auto ids = [](const CZynToolbarMenuButton& menu) {
        std::vector<UINT> ids;
        for (POSITION pos = menu.GetItems().GetHeadPosition(); pos;)
            ids.push_back(static_cast<CZynToolbarButton*>(menu.GetItems().GetNext(pos))->m_nID);
        return ids;
    };
    {
        CZynToolBar bar;
        CZynToolbarMenuButton* menu = load(bar, {1101, 1102, 1103, 1111, 1112}, u"Item", u"More");
        CZynToolbarMenuButton before;
        // A copy of the items, since the originals go with RemoveAllItems() and are needed to
        // build the menu again.
        before.CopyFrom(*menu);
        menu->RemoveAllItems();
        // Makes submenu, 1103, 1102, 1101 out of 1101, 1102, 1103, submenu.
        for (const int i : {3, 2, 1, 0}) {
            auto* item = new CZynToolbarMenuButton;
            item->CopyFrom(*static_cast<CZynToolbarButton*>(before.GetItems().GetAt(before.GetItems().FindIndex(i))));
            menu->AddItem(item);
        }
        EXPECT_TRUE(bar.SaveState(u"Software\\Test\\"));
    }
    {
        CZynToolBar bar; // only the language has changed
        const CZynToolbarMenuButton* menu = load(bar, {1101, 1102, 1103, 1111, 1112}, u"Ding", u"Mehr");
        // The submenu has no command and shows as the largest number. This run saves nothing, so
        // the next one starts from the first arrangement again.
        EXPECT_EQ(ids(*menu), (std::vector<UINT>{UINT(-1), 1103, 1102, 1101}));
        EXPECT_EQ(static_cast<CZynToolbarButton*>(menu->GetItems().GetHead())->m_strText, u"Mehr");
    }
    CZynToolBar bar;
    const CZynToolbarMenuButton* menu = load(bar, {1101, 1104, 1103, 1111, 1112, 1113}, u"Ding", u"More");
    // 1102 is gone from the program. 1104 is new and comes right before 1103, as it does in the
    // program, while the rest keeps the user's order.
    EXPECT_EQ(ids(*menu), (std::vector<UINT>{UINT(-1), 1104, 1103, 1101}));
    EXPECT_EQ(ids(*static_cast<CZynToolbarMenuButton*>(menu->GetItems().GetHead())),
              (std::vector<UINT>{1111, 1112, 1113}));
    EXPECT_EQ(static_cast<CZynToolbarButton*>(menu->GetItems().GetTail())->m_strText, u"Ding");
}

class OwnButton : public CZynToolbarButton
{
    DECLARE_DYNCREATE(OwnButton)
public:
    // Can't be stored, but it has a command, so the program's own button can be found by it and
    // used in its place.
    OwnButton() : CZynToolbarButton(1007, ImageOfCommand) {}
};
IMPLEMENT_DYNCREATE(OwnButton, CZynToolbarButton)

// Also while the program's next version speaks another language.
TEST_F(ZynToolBarTest, WhatUsersMadeOfFieldsStays)
{
    // The user replaces a field, fills another, renames a button and moves two of them to another
    // bar. Those two are of classes that can't be stored, so they can be restored only from the
    // program's buttons, which stand on the first bar.
    CZynWorkspace workspace;
    const auto start = [&](CZynToolBar& bar, CZynToolBar& second, LPCTSTR label) {
        frame.ShowWindow(SW_HIDE);
        Load(bar);
        Load(second, 101);
        bar.ReplaceButton(1005, CZynToolbarComboBoxButton(1005, CZynToolbarButton::ImageOfCommand));
        CZynToolbarEditBoxButton edit(1006, CZynToolbarButton::ImageOfCommand);
        edit.m_strText = label;
        bar.ReplaceButton(1006, edit);
        bar.ReplaceButton(1007, OwnButton());
        bar.InsertButton(CZynRibbonPaletteMenuButton(1150, u"Woods"));
        // Both bars are complete before either loads its state, so the second can find buttons
        // that the program puts on the first.
        for (CZynToolBar* each : {&bar, &second})
            each->LoadState(u"Software\\Test\\", -1, each == &bar ? 1 : 2);
        frame.ShowWindow(SW_SHOW);
    };
    {
        CZynToolBar bar, second;
        start(bar, second, u"Find");
        bar.ReplaceButton(1005, CZynToolbarButton(1005, CZynToolbarButton::ImageOfCommand));
        static_cast<CZynToolbarEditBoxButton*>(bar.FindButton(1006))->SetContents(u"Oak");
        bar.SetButtonText(bar.CommandToIndex(1007), u"Mine");
        // Copied with its new name before it is removed from its bar below.
        second.InsertButton(*bar.FindButton(1007), 0);
        second.InsertButton(*bar.FindButton(1150));
        for (const UINT moved : {1007, 1150})
            bar.RemoveButton(bar.CommandToIndex(moved));
        EXPECT_TRUE(bar.SaveState(u"Software\\Test\\", -1, 1));
        EXPECT_TRUE(second.SaveState(u"Software\\Test\\", -1, 2));
    }
    {
        CZynToolBar alone; // in a run without the bar that has them
        ASSERT_TRUE(alone.Create(&frame, WS_CHILD | CBRS_TOP, 101));
        EXPECT_TRUE(alone.LoadState(u"Software\\Test\\", -1, 2));
        // This run can't make the two buttons, yet saving must not forget them, or the next run
        // would have lost them for good.
        EXPECT_TRUE(alone.SaveState(u"Software\\Test\\", -1, 2));
    }
    CZynToolBar bar, second;
    start(bar, second, u"Suche");
    EXPECT_EQ(bar.FindButton(1005)->GetRuntimeClass(), RUNTIME_CLASS(CZynToolbarButton));
    auto* edit = DYNAMIC_DOWNCAST(CZynToolbarEditBoxButton, bar.FindButton(1006));
    ASSERT_TRUE(edit);
    // The label is the program's and changes with its language, the contents are what the user
    // typed and stay.
    EXPECT_EQ(edit->m_strText, u"Suche");
    EXPECT_EQ(edit->GetContents(), u"Oak");
    EXPECT_FALSE(bar.FindButton(1007));
    EXPECT_TRUE(second.GetButton(0)->IsKindOf(RUNTIME_CLASS(OwnButton)));
    EXPECT_EQ(second.GetButtonText(0), u"Mine");
    EXPECT_FALSE(bar.FindButton(1150));
    EXPECT_TRUE(second.FindButton(1150)->IsKindOf(RUNTIME_CLASS(CZynRibbonPaletteMenuButton)));
}

// Each kind of document may have a toolbar with an image of its own for the command.
TEST_F(ZynToolBarTest, StoredButtonsKeepTheirImageUnlessAnotherCommandHasItNow)
{
    CZynWorkspace workspace;
    CZynToolBar bar;
    Load(bar);
    const int own = bar.FindButton(1001)->GetImage(), others = bar.FindButton(1004)->GetImage();
    // No command has image 40 here, so it may be one of another document's bar and is kept. The
    // second number belongs to 1004, so a stored 1001 with it would show the wrong picture and
    // takes its own instead.
    for (const auto& [stored, expected] : {std::pair(40, 40), std::pair(others, own)}) {
        CZynToolbarButton button(1001, own), again;
        // Written to the member directly, so the stream holds this number whatever the command's
        // image is.
        button.m_nImage = stored;
        CMemFile file;
        CArchive store(&file, CArchive::store);
        button.Serialize(store);
        // Closed by hand because the archive still exists while the file is read, and before this
        // not all bytes have to be in it.
        store.Close();
        file.SeekToBegin();
        CArchive load(&file, CArchive::load);
        again.Serialize(load);
        EXPECT_EQ(again.GetImage(), expected);
    }
}

// The next version has another resource, whose images start at 0 again. The stored 1001 had image
// 0, which is another command's picture now, so the button has to show its text.
TEST_F(ZynToolBarTest, ACommandThatIsGoneShowsItsNameNotTheImageOfAnother)
{
    CZynWorkspace workspace;
    for (const UINT resource : {100, 101}) {
        CZynToolBar::CleanUpImages();
        GetCommandManager()->ClearAllCmdImages();
        CZynToolBar bar, own;
        Load(bar, resource);
        ASSERT_TRUE(own.Create(&frame));
        if (resource == 100) {
            own.InsertButton(*bar.FindButton(1001));
            EXPECT_TRUE(own.SaveState(u"Software\\Test\\", -1, 2));
            continue;
        }
        EXPECT_TRUE(own.LoadState(u"Software\\Test\\", -1, 2));
        EXPECT_LT(own.GetButton(0)->GetImage(), 0);
        EXPECT_EQ(own.GetButtonText(0), u"New");
    }
}

// Each run stores what it has just loaded, so a small change on one way through would add up over
// the four.
TEST_F(ZynToolBarTest, ToolsAndWhatHasNoImageStayAsTheyWereHoweverOftenTheyAreStored)
{
    CZynWorkspace workspace;
    CZynUserToolsManager tools(500, 501, 510);
    for (int run = 0; run < 4; run++) {
        CZynToolBar::CleanUpImages();
        GetCommandManager()->ClearAllCmdImages();
        CZynToolBar bar, own;
        Load(bar);
        bar.InsertButton(CZynToolbarButton(1150, -1, u"Text"));
        ASSERT_TRUE(own.Create(&frame));
        if (run == 0) {
            // A tool of the user's with image 0, which is also the number that 1001 has on the
            // bar. It has to stay the image of the tool.
            own.InsertButton(CZynToolbarButton(501, 0, u"Tool"));
            own.InsertButton(CZynToolbarComboBoxButton(1001, -1));
            own.InsertButton(CZynToolbarButton(1101, -1, u"New"));
        } else {
            // In the second run the command still has no image and the button stays without one.
            // From the third on it has image 5, and the stored button takes it.
            GetCommandManager()->SetCmdImage(1101, run < 2 ? -1 : 5, FALSE);
            EXPECT_TRUE(own.LoadState(u"Software\\Test\\", -1, 2));
            EXPECT_TRUE(own.GetButton(0)->m_bImage);
            EXPECT_EQ(own.GetButton(0)->GetImage(), 0);
            // 1001 has a name, but the combo box was stored without a text and must not get one.
            EXPECT_EQ(own.GetButtonText(1), u"");
            EXPECT_EQ(own.GetButton(2)->GetImage(), run < 2 ? -1 : 5);
        }
        EXPECT_TRUE(own.SaveState(u"Software\\Test\\", -1, 2));
    }
}

// Of 100 uses 5 are for command 50, 6 for 51 and 89 for 52. After loading, 5 of 100 counts as rare
// and 6 of 100 doesn't.
TEST_F(ZynToolBarTest, SettingsAndTheUseOfCommandsComeBack)
{
    CZynToolBar::AddBasicCommand(1);
    for (int i = 0; i < 100; i++)
        CZynToolBar::AddCommandUsage(i < 5 ? 50 : i < 11 ? 51 : 52);
    CZynToolBar::m_Options.m_bShowTooltips = FALSE;
    EXPECT_TRUE(CZynToolBar::SaveParameters(u"Software\\Test\\"));
    // Also forgets the uses that were counted, so 52 is rare until they are loaded.
    CZynToolBar::CleanUpImages();
    CZynToolBar::m_Options.m_bShowTooltips = TRUE;
    EXPECT_TRUE(CZynToolBar::IsCommandRarelyUsed(52));
    EXPECT_TRUE(CZynToolBar::LoadParameters(u"Software\\Test\\"));
    // Checks that FALSE was loaded and sets the option back for the tests that follow.
    EXPECT_FALSE(std::exchange(CZynToolBar::m_Options.m_bShowTooltips, TRUE));
    EXPECT_TRUE(CZynToolBar::IsCommandRarelyUsed(50)); // 5 of 100
    EXPECT_FALSE(CZynToolBar::IsCommandRarelyUsed(51));
    CZynToolBar::m_lstBasicCommands.RemoveAll();
}

// A few pixels inside the top left corner of a docked bar lies its gripper. Dragged into the
// middle of the frame, the bar must float.
TEST_F(ZynToolBarTest, ABarIsDraggedByItsGripper)
{
    CZynToolBar bar, other;
    Dock(bar);
    Dock(other);
    const CRect before = frame.RectOf(bar);
    Drag(frame, before.TopLeft() + CPoint(4, 10), CPoint(300, 300));
    Settle();
    TakeScreen().Save("dragged.png");
    EXPECT_TRUE(bar.IsFloating());
}

// Two docked bars in customize mode, where the mouse moves buttons instead of running commands.
class ZynToolBarTestCustomizing : public ZynToolBarTest
{
protected:
    ZynToolBarTestCustomizing()
    {
        Dock(bar);
        Dock(other);
        CZynToolBar::SetCustomizeMode(TRUE);
    }
    // The mode is static. It is switched off while both bars still exist, and no later test starts
    // in it.
    ~ZynToolBarTestCustomizing() override { CZynToolBar::SetCustomizeMode(FALSE); }

    void DragButton(UINT command, HWND target, CPoint to)
    {
        const CPoint from = Middle(bar, command);
        Move(bar, from.x, from.y);
        // Set up before the press, because pressing goes into dragging, and the moves and the
        // release have to come while that lasts. The values are copied, so they don't depend on
        // this call.
        Later([=] {
            Move(target, to.x, to.y);
            Move(target, to.x + 1, to.y);
            Release();
        });
        Press();
        Settle();
    }

    CZynToolBar bar, other;
};

// Once the mouse is released, moving it on must not drag the bar any further.
TEST_F(ZynToolBarTestCustomizing, TheBarItselfStaysWhereItIsDropped)
{
    const CPoint gripper = frame.RectOf(bar).TopLeft() + CPoint(4, 10);
    Drag(frame, gripper, gripper + CPoint(60, 0));
    const CRect dropped = frame.RectOf(bar);
    EXPECT_EQ(dropped.left, 60);
    Move(frame, 300, gripper.y);
    EXPECT_EQ(frame.RectOf(bar), dropped);
}

TEST_F(ZynToolBarTestCustomizing, ButtonsMoveWithinTheirBar)
{
    const CRect print = bar.FindButton(1007)->GetRect();
    // Two pixels from the right edge of the last button, so in its second half, which means behind
    // it.
    DragButton(1001, bar, CPoint(print.right - 2, print.CenterPoint().y));
    EXPECT_EQ(Ids(bar), (std::vector<UINT>{1002, 1003, 0, 1004, 1005, 1006, 0, 1007, 1001}));

    // The separator before the last one goes with it.
    const CRect open = bar.FindButton(1002)->GetRect();
    DragButton(1001, bar, CPoint(open.left + 2, open.CenterPoint().y));
    // The same point as above, but 1001 stands there by now, so 1007 lands before it and becomes
    // the first.
    DragButton(1007, bar, CPoint(open.left + 2, open.CenterPoint().y));
    EXPECT_EQ(Ids(bar), (std::vector<UINT>{1007, 1001, 1002, 1003, 0, 1004, 1005, 1006}));
    // The bar has become as short as its buttons, without a gap for the separator that went.
    EXPECT_EQ(frame.RectOf(bar).Width(), bar.CalcFixedLayout(FALSE, TRUE).cx);
}

TEST_F(ZynToolBarTestCustomizing, ButtonsMoveToAnotherBarOrGo)
{
    const CRect open = other.FindButton(1002)->GetRect();
    DragButton(1007, other, CPoint(open.left + 2, open.CenterPoint().y));
    EXPECT_EQ(Ids(bar), (std::vector<UINT>{1001, 1002, 1003, 0, 1004, 1005, 1006}));
    // Before 1002 and behind 1001, which is place 1.
    EXPECT_EQ(other.GetItemID(1), 1007u);
    // No bar lies there, so the button is thrown away.
    DragButton(1001, frame.m_view, CPoint(300, 300));
    EXPECT_EQ(Ids(bar), (std::vector<UINT>{1002, 1003, 0, 1004, 1005, 1006}));

    // One that is given up stays.
    const CPoint from = Middle(bar, 1002);
    Move(bar, from.x, from.y);
    // Escape comes before the release, so letting go over the view no longer removes the button.
    Later([&] {
        Move(frame.m_view, 300, 300);
        Key(VK_ESCAPE);
        Release();
    });
    Press();
    Settle();
    EXPECT_EQ(Ids(bar), (std::vector<UINT>{1002, 1003, 0, 1004, 1005, 1006}));
}

// A control that answered the mouse itself could be neither selected nor dragged.
TEST_F(ZynToolBarTestCustomizing, AControlIsDraggedLikeAButton)
{
    bar.InsertButton(CZynToolbarSlider(1008, CZynToolbarButton::NoImage, 0, 80));
    bar.AdjustSizeImmediate();
    // In customize mode the update disables the control's window. Windows then gives mouse
    // messages to the parent, and the bar can treat the control like a button.
    bar.OnUpdateCmdUI(&frame, FALSE);
    EXPECT_FALSE(::IsWindowEnabled(bar.FindButton(1008)->GetHwnd()));
    const CRect open = bar.FindButton(1002)->GetRect();
    DragButton(1008, bar, CPoint(open.left + 2, open.CenterPoint().y));
    EXPECT_EQ(bar.GetItemID(1), 1008u);
}

// What is dragged is stored on its way, which its class can't be.
TEST_F(ZynToolBarTestCustomizing, AGalleryIsDraggedLikeAButton)
{
    // The button must arrive as the same class, so the drop has to use more than what can be read
    // from the stream.
    bar.InsertButton(CZynRibbonPaletteMenuButton(1150, u"Woods"));
    bar.AdjustSizeImmediate();
    const CRect open = other.FindButton(1002)->GetRect();
    DragButton(1150, other, CPoint(open.left + 2, open.CenterPoint().y));
    EXPECT_FALSE(bar.FindButton(1150));
    EXPECT_TRUE(other.GetButton(1)->IsKindOf(RUNTIME_CLASS(CZynRibbonPaletteMenuButton)));
}

// In a crowded row the bars are shorter than they would like to be. A bar that adjusts its height
// must keep the length that the row gave it, or it would push out its neighbour.
TEST_F(ZynToolBarTest, ABarInACrowdedRowStaysInIt)
{
    CZynToolBar bar, other;
    Dock(bar);
    Dock(other);
    CRect beside;
    bar.GetWindowRect(beside);
    // Next to the first bar and at the same height, so both share one row.
    beside.OffsetRect(beside.Width() + 10, 0);
    frame.GetDockManager()->DockControlBar(&other, AFX_IDW_DOCKBAR_TOP, beside);
    ASSERT_EQ(other.GetDockBarRow(), bar.GetDockBarRow());
    frame.SetWindowPos(nullptr, 0, 0, 300, 400, SWP_NOMOVE | SWP_NOZORDER);
    const CRect squeezed = frame.RectOf(other);
    // One pixel too high, so that adjusting has something to correct.
    other.CWnd::SetWindowPos(nullptr, 0, 0, squeezed.Width(), squeezed.Height() + 1, SWP_NOMOVE | SWP_NOZORDER);
    // Keeps the frame from laying out the row again, which could hide a wrong length.
    frame.isInLayout = true;
    other.AdjustSizeImmediate(); // gives it its height, and its length with it
    frame.isInLayout = false;
    EXPECT_EQ(frame.RectOf(other), squeezed);
}

TEST_F(ZynToolBarTest, EscapeClosesTheCalendarOfADate)
{
    CZynToolBar bar;
    Dock(bar);
    bar.InsertButton(CZynToolbarDateTimeCtrl(1008, CZynToolbarButton::NoImage, DTS_SHORTDATEFORMAT, 110), 0);
    bar.AdjustSizeImmediate();
    const CZynToolbarButton& date = *bar.GetButton(0);
    // Eight pixels from the right end of the field, where its drop down button is.
    Click(bar, date.GetRect().right - 8, date.GetRect().CenterPoint().y);
    EXPECT_TRUE(date.IsListDroppedDown());
    Key(VK_ESCAPE);
    EXPECT_FALSE(date.IsListDroppedDown());
    // One Escape closes the calendar and gives up the focus as well.
    EXPECT_FALSE(date.HasFocus());
}

// Escape gives the focus back to where it was, a click says where it goes.
TEST_F(ZynToolBarTest, WhoTakesTheFocusFromABarKeepsIt)
{
    CZynToolBar bar;
    Dock(bar);
    CEdit edits[2];
    for (int i : {0, 1})
        edits[i].Create(WS_CHILD | WS_VISIBLE, CRect(10, 100 + 40 * i, 90, 120 + 40 * i), &frame, UINT(70 + i));
    edits[0].SetFocus();
    bar.SetFocus();
    // The bar took the focus from the first field, so Escape returns it there.
    Key(VK_ESCAPE);
    EXPECT_EQ(::GetFocus(), edits[0].m_hWnd);
    bar.SetFocus();
    Click(edits[1], 5, 5);
    EXPECT_EQ(::GetFocus(), edits[1].m_hWnd);
    frame.SetFocus();
    // The bar has to note anew who had the focus each time. Here it is the frame, not one of the
    // fields from before.
    bar.SetFocus();
    Key(VK_ESCAPE);
    EXPECT_EQ(::GetFocus(), frame.m_hWnd);
}

// On a dialog Enter belongs to the default button, here OK. While a field of the bar has the
// focus, it must be the command of that field and nothing else.
TEST_F(ZynToolBarTest, EnterInAFieldIsItsCommandOnADialogToo)
{
    Lines heard;
    const HWND dialog = CreateControlDialog(frame, WS_VISIBLE, 200, 100, {{u"Button", u"OK", BS_DEFPUSHBUTTON, IDOK}},
                                            [&](HWND, int id, int) { heard.push_back(std::to_string(id)); });
    CZynToolBar bar;
    bar.Create(CWnd::FromHandle(dialog), WS_CHILD | WS_VISIBLE | CBRS_TOP);
    bar.InsertButton(CZynToolbarDateTimeCtrl(1008, CZynToolbarButton::NoImage, DTS_SHORTDATEFORMAT, 110));
    bar.SetWindowPos(nullptr, 0, 0, 200, 30, SWP_NOZORDER);
    bar.LayoutButtons();
    const CPoint date = bar.GetButton(0)->GetRect().CenterPoint();
    Click(bar, date.x, date.y);
    // The click may have sent something too, and just what Enter does is of interest.
    heard.clear();
    Key(VK_RETURN);
    EXPECT_EQ(heard, Lines{"1008"});
    ::DestroyWindow(dialog);
}

TEST_F(ZynToolBarTest, InAPaneItsCommandsAreThoseOfTheDialogThereAndAllOthersTheFrames)
{
    // One command for each case: known to the dialog, known to the frame, known to no one as it
    // lies outside the frame's range, and one whose choice alone is handled.
    constexpr UINT Own = 40001, Frames = 1001, Nobodys = 40002, OwnChoice = 40003;
    struct Form : CZynDialog {
        BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
        {
            // There is no handler for a plain command of this combo box. Having one for its
            // selection has to be enough to keep it enabled.
            if (id == OwnChoice && code == CBN_SELENDOK)
                return TRUE;
            if (id != Own || code != CN_COMMAND)
                return CZynDialog::OnCmdMsg(id, code, extra, info);
            // A question whether there is a handler comes with `info` and isn't counted as a run.
            commands += !info;
            return TRUE;
        }
        DLGTEMPLATE header{WS_CHILD | WS_VISIBLE, 0, 0, 0, 0, 150, 80};
        WORD noMenuClassTitle[3]{};
        int commands = 0;
    } form;
    CZynDockingControlBar pane;
    pane.Create(u"Form", &frame, CRect(0, 0, 300, 200), TRUE, 70, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT);
    ASSERT_TRUE(form.CreateIndirect(&form.header, &pane));
    CMenu menu;
    menu.CreatePopupMenu();
    CZynToolBar bar;
    bar.Create(&form);
    for (const UINT id : {Own, Frames, Nobodys}) {
        menu.AppendMenu(MF_STRING, id, u"Item");
        bar.InsertButton(CZynToolbarButton(id, -1, u"Button"));
    }
    bar.InsertButton(CZynToolbarMenuButton(0, menu, -1, u"Menu"));
    bar.InsertButton(CZynToolbarComboBoxButton(OwnChoice, -1));
    bar.SetWindowPos(nullptr, 0, 0, 300, 30, SWP_NOZORDER);
    bar.LayoutButtons();

    // The states of the first three, which stand in the same order on the bar, in the menu and
    // among the hidden buttons. One expected list fits all three places.
    const auto disabled = [](const CZynToolBar& buttons) {
        return std::vector{buttons.GetButton(0)->IsDisabled(), buttons.GetButton(1)->IsDisabled(),
                           buttons.GetButton(2)->IsDisabled()};
    };
    const auto click = [&](int index) {
        const CPoint point = bar.GetButton(index)->GetRect().CenterPoint();
        Click(bar, point.x, point.y);
    };
    // TRUE asks to disable what has no handler, as the frame does when it is idle.
    bar.SendMessage(WM_IDLEUPDATECMDUI, TRUE);
    EXPECT_EQ(disabled(bar), (std::vector{FALSE, FALSE, TRUE}));
    EXPECT_FALSE(bar.GetButton(4)->IsDisabled());
    click(0);
    click(1);
    EXPECT_EQ(form.commands, 1);
    EXPECT_EQ(frame.commands, std::vector<UINT>{Frames});
    // The arrow key pressed once reaches the dialog's item and pressed twice the frame's. Each
    // gets its second command this way.
    for (const int down : {1, 2}) {
        click(3);
        ASSERT_NE(CZynPopupMenu::GetActiveMenu(), nullptr);
        EXPECT_EQ(disabled(*CZynPopupMenu::GetActiveMenu()->GetMenuBar()), (std::vector{FALSE, FALSE, TRUE}));
        for (int i = 0; i < down; i++)
            Key(VK_DOWN);
        Key(VK_RETURN);
    }
    EXPECT_EQ(form.commands, 2);
    EXPECT_EQ(frame.commands, (std::vector<UINT>{Frames, Frames}));

    bar.EnableCustomizeButton(TRUE, 0, CString());
    // Now the same commands are reached through the menu of the customize button, which has to ask
    // the dialog and the frame just as the bar did.
    bar.SetWindowPos(nullptr, 0, 0, 40, 30, SWP_NOZORDER); // its buttons have no room
    const CPoint button = bar.m_pCustomizeButton->GetRect().CenterPoint();
    Click(bar, button.x, button.y);
    ASSERT_NE(CZynPopupMenu::GetActiveMenu(), nullptr);
    EXPECT_EQ(disabled(*CZynPopupMenu::GetActiveMenu()->GetMenuBar()), (std::vector{FALSE, FALSE, TRUE}));
    CZynPopupMenu::CloseAllMenus();
}

template <class Window>
struct TakesOneCommand : Window {
    // Counts 1001 and reports it as handled. For other numbers the count stays as it is and FALSE
    // lets the command go on.
    BOOL OnCommand(WPARAM wParam, LPARAM) override { return LOWORD(wParam) == 1001 && ++commands; }
    int commands = 0;
};

// The frame would take 1001 as well, so the counts show that the window around the bar is asked
// first. 1002 is refused there and reaches the frame, once for each of the two windows.
TEST_F(ZynToolBarTest, APaneOrAViewGetsItsCommandsBeforeTheFrame)
{
    TakesOneCommand<CZynDockingControlBar> pane;
    pane.Create(u"Results", &frame, CRect(0, 0, 300, 200), TRUE, 70, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT);
    TakesOneCommand<CWnd> view;
    view.Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 200, 300, 250), &frame, 71);
    for (CWnd* owner : {static_cast<CWnd*>(&pane), static_cast<CWnd*>(&view)}) {
        CZynToolBar bar;
        bar.Create(owner);
        for (const UINT id : {1001, 1002})
            bar.InsertButton(CZynToolbarButton(id, -1, u"Button"));
        bar.SetWindowPos(nullptr, 0, 0, 300, 30, SWP_NOZORDER);
        bar.LayoutButtons();
        for (int i = 0; i < 2; i++)
            Click(bar, bar.GetButton(i)->GetRect().CenterPoint().x, 12);
    }
    EXPECT_EQ(pane.commands, 1);
    EXPECT_EQ(view.commands, 1);
    EXPECT_EQ(frame.commands, (std::vector<UINT>{1002, 1002}));
}

// The bar remembers the width at which it last floated and breaks its rows there. At 100 the last
// button stands below the first.
TEST_F(ZynToolBarTest, AFloatingBarWrapsToItsWidth)
{
    CZynToolBar bar;
    Dock(bar);
    bar.m_nMRUWidth = 100;
    ASSERT_TRUE(bar.FloatControlBar(CRect(300, 300, 420, 400), ZYN_DOCK_RECT));
    Settle();
    EXPECT_TRUE(bar.IsFloating());
    EXPECT_GT(bar.GetButton(8)->GetRect().top, bar.GetButton(0)->GetRect().bottom);
    TakeScreen().Save("floating.png");
}

// The bar floats, is docked and floats again with the rectangle of its first frame. It must fill
// the frame again although that rectangle is nothing new, so the size it had while docked may not
// remain.
TEST_F(ZynToolBarTest, ABarThatFloatsWhereItFloatedBeforeFillsItsFrame)
{
    CZynToolBar bar;
    Dock(bar);
    ASSERT_TRUE(bar.FloatControlBar(CRect(300, 300, 600, 400), ZYN_DOCK_RECT));
    CRect rect, barRect, clientRect;
    bar.GetParent()->GetWindowRect(rect);
    frame.GetDockManager()->DockControlBar(&bar, AFX_IDW_DOCKBAR_TOP);
    ASSERT_TRUE(bar.FloatControlBar(rect, ZYN_DOCK_RECENT));
    bar.GetParent()->GetClientRect(clientRect);
    bar.GetWindowRect(barRect);
    EXPECT_EQ(barRect.Size(), clientRect.Size());
}

TEST_F(ZynToolBarTest, ItsContextMenuHidesItAndOffersOnlyWhatToolbarsCan)
{
    CZynContextMenuManager menus;
    CZynToolBar bar;
    Dock(bar);
    const CPoint point = Middle(bar, 1002);
    // Set up before the click, as the menu is open while the click is still being handled.
    Later([] {
        CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
        ASSERT_TRUE(menu);
        for (int i = 0; i < menu->GetMenuItemCount(); ++i) {
            const CZynToolbarMenuButton* item = menu->GetMenuItem(i);
            const bool isForPanes = item->m_strText == u"&Auto Hide" || item->m_strText == u"&Tabbed Document";
            // Disabled exactly if the entry is one for panes, so the check fails for one that is
            // wrongly enabled as well as for one that is wrongly disabled.
            EXPECT_EQ((item->m_nStyle & CZynToolbarButton::Disabled) != 0, isForPanes) << CStringA(item->m_strText);
        }
        Key('H');
    });
    Click(bar, point.x, point.y, VK_RBUTTON);
    EXPECT_FALSE(bar.IsVisible());
}

// Another look makes the buttons larger. A bar that kept its old width would have to break into
// two rows, so it must become wider instead.
TEST_F(ZynToolBarTest, AFloatingBarInOneRowStaysInItWhenItsButtonsGrow)
{
    CZynToolBar bar;
    Dock(bar);
    ASSERT_TRUE(bar.FloatControlBar(CRect(300, 300, 600, 400), ZYN_DOCK_RECT));
    Settle();
    const CRect before = bar.GetButton(8)->GetRect();
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(43));
    // The bar's frame and the small frame around it are both told, since the floating one has to
    // change its size too.
    bar.GetParentFrame()->SendMessage(ZYLM_CHANGEVISUALMANAGER);
    bar.GetParent()->SendMessage(ZYLM_CHANGEVISUALMANAGER);
    Settle();
    EXPECT_GT(bar.GetButton(8)->GetRect().left, before.left);
    EXPECT_EQ(bar.GetButton(8)->GetRect().top, bar.GetButton(0)->GetRect().top);
    CZynVisualManager::SetManagerClass(nullptr);
}

}

// GetWindowRgnBox() returns 0 for a window without a region. Docked, the bar has one for its
// corners; floating, it has to give it up, as it fills a frame.
TEST_F(ZynToolBarTest, OnlyDockedBarsHaveRoundCorners)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(43));
    CZynToolBar bar;
    Dock(bar);
    CRect shape;
    EXPECT_TRUE(::GetWindowRgnBox(bar, shape));
    ASSERT_TRUE(bar.FloatControlBar(CRect(300, 300, 600, 400), ZYN_DOCK_RECT));
    EXPECT_FALSE(::GetWindowRgnBox(bar, shape));
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynToolBarTest, ADisabledButtonHasNoBoxInTheDesktopsLook)
{
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynWinXPVisualManager));
    CZynToolBar bar;
    Dock(bar);
    // Takes the top left 3 by 3 pixels of the first button from the screen, which is where the
    // corner of a box would show. The rectangle is turned into screen coordinates for that.
    const auto takeCorner = [&](UINT style) {
        bar.SetButtonStyle(0, style);
        Settle();
        CRect rect = bar.GetButton(0)->GetRect();
        bar.ClientToScreen(rect);
        return TakeArea(CRect(rect.TopLeft(), CSize(3, 3)));
    };
    const Picture usual = takeCorner(0);
    // A disabled button must look there like one at rest, without a single different pixel.
    EXPECT_EQ(Differences(takeCorner(CZynToolbarButton::Disabled), usual), 0);
    CZynVisualManager::SetManagerClass(nullptr);
}
