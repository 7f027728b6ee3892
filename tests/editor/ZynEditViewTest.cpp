/*
 * Drives an editor view in a frame by commands, typed keys and drags, and checks its text,
 * selection, focus and the document's modified flag. The fixture gives each test the same three
 * lines, with "one" at 0, 8 and 16 and "two" at 4 and 12, and the offsets in the tests rest on
 * that. Tests that need a document attach the view to it themselves. A second view then either
 * shares text and undo history with the first or keeps its own.
 */
#include "editor/ZynEditView.h"

#include "app/ZynContextMenuManager.h"
#include "dialogs/ZynFindReplaceDialog.h"
#include "menus/ZynPopupMenu.h"
#include "platform/host/MemoryDesktop.h"
#include "platform/mfc/Ids.h"
#include "support/Program.h"
#include "theme/ZynVisualManager.h"

using namespace test;

namespace
{

class ZynEditViewTest : public Program
{
protected:
    ZynEditViewTest()
    {
        frame = new CFrameWnd;
        frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW, CRect(0, 0, 500, 400));
        app.m_pMainWnd = frame;
        view = static_cast<CZynEditView*>(RUNTIME_CLASS(CZynEditView)->CreateObject());
        // An MFC frame finds the pane that fills its client area by this id, so a second view
        // needs another one.
        view->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 0, 400, 300), frame, AFX_IDW_PANE_FIRST);
        frame->SetActiveView(view);
        frame->ShowWindow(SW_SHOW);
        edit = view->GetEditCtrl();
        edit->SetWindowText(u"one two\none two\none");
        edit->SetFocus();
        Settle();
    }

    // Null when the active window is no find dialog, so callers assert before they use it.
    CZynFindReplaceDialog* Dialog() const
    {
        return dynamic_cast<CZynFindReplaceDialog*>(CWnd::FromHandlePermanent(::GetActiveWindow()));
    }

    // Attaches the fixture's view first and then a second one below it. The second view joins the
    // document before its window is created, so it can find the first view's text by then. Sharing
    // takes the flag at both views: with sameText FALSE only the second has it, and it starts
    // empty.
    CZynEditView* AddSecondView(CDocument* document, BOOL sameText = TRUE)
    {
        document->AddView(view);
        auto* second = static_cast<CZynEditView*>(RUNTIME_CLASS(CZynEditView)->CreateObject());
        second->m_bSynchronizeViews = TRUE;
        view->m_bSynchronizeViews = sameText;
        document->AddView(second);
        EXPECT_TRUE(second->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 300, 400, 400), frame, 2));
        return second;
    }

    CFrameWnd* frame; // deletes itself, as the view does
    CZynEditView* view;
    CZynEditCtrl* edit;
};

}

TEST_F(ZynEditViewTest, TextWithoutAFontOfItsOwnFollowsTheDesktopsScale)
{
    platform::Answers().perMonitorDpi = true;
    const int before = edit->m_nLineHeight;
    platform::host::Memory().SetScreens(platform::host::Memory().Screens(), 192);
    Settle();
    // 192 dpi is twice 96, so the line height doubles, give or take 2 pixels for rounding. Back at
    // 96 it has to be exact, or errors would add up with each change of scale.
    EXPECT_NEAR(edit->m_nLineHeight, 2 * before, 2);
    platform::host::Memory().SetScreens(platform::host::Memory().Screens(), 96);
    Settle();
    EXPECT_EQ(edit->m_nLineHeight, before);
}

TEST_F(ZynEditViewTest, FindsAndReplacesFromItsDialogs)
{
    edit->SetSel(4, 7, FALSE, TRUE);
    frame->SendMessage(WM_COMMAND, ID_EDIT_FIND);
    Settle();
    CZynFindReplaceDialog* dialog = Dialog();
    ASSERT_TRUE(dialog);
    EXPECT_TRUE(dialog->GetFindString() == u"two");
    // The command has returned with the dialog still open, yet the frame is disabled as it is
    // behind a modal dialog.
    EXPECT_FALSE(frame->IsWindowEnabled());
    // The text taken from the selection has to be selected in the field. Otherwise typing would
    // add to it and not replace it.
    Type(u"two"); // into its field
    EXPECT_TRUE(dialog->GetFindString() == u"two");
    dialog->SendMessage(WM_COMMAND, IDOK);
    // The search goes on behind the selected word at 4, so it comes to the one at 12.
    EXPECT_EQ(edit->GetSelRange().m_nStart, 12);
    COLORREF text = 0, back = 0;
    edit->OnApplySelectionColors(text, back); // it can be seen, though the dialog has the focus
    EXPECT_EQ(back, Theme().GetEditorSelectionBackColor(edit, TRUE));

    // What it finds isn't found behind it.
    const CPoint corner = edit->OffsetToPoint(4);
    // The start of the word at offset 4, in screen coordinates after the next line, is where the
    // next search will arrive. The dialog is put right over it.
    CRect found(corner, CSize(20, edit->m_nLineHeight)), covered, window;
    edit->ClientToScreen(&found);
    dialog->SetWindowPos(nullptr, found.left - 10, found.top - 10, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    // Behind 12 there is no further match, so the search wraps round to 4, and the dialog has to
    // move out of the way.
    dialog->SendMessage(WM_COMMAND, IDOK);
    EXPECT_EQ(edit->GetSelRange().m_nStart, 4);
    dialog->GetWindowRect(&window);
    EXPECT_FALSE(covered.IntersectRect(found, window));
    dialog->SendMessage(WM_COMMAND, IDCANCEL);
    Settle();
    EXPECT_TRUE(frame->IsWindowEnabled());
    EXPECT_EQ(::GetFocus(), edit->m_hWnd);

    frame->SendMessage(WM_COMMAND, ID_EDIT_REPLACE);
    Settle();
    dialog = Dialog();
    ASSERT_TRUE(dialog);
    dialog->SetDlgItemText(1002, u"2");
    ::SetFocus(::GetDlgItem(*dialog, 1008));
    // The text to look for is still "two", so both matches change. The focus stays on the button
    // that was used.
    dialog->SendMessage(WM_COMMAND, 1008); // all
    EXPECT_TRUE(edit->m_text.GetText() == u"one 2\none 2\none");
    EXPECT_EQ(::GetFocus(), ::GetDlgItem(*dialog, 1008));
    frame->SendMessage(WM_COMMAND, ID_EDIT_REPLACE); // asked for once more, it takes the next text
    EXPECT_EQ(::GetFocus(), ::GetDlgItem(*dialog, 1001));
    dialog->SendMessage(WM_COMMAND, IDCANCEL);
    Settle();

    // Repeating only searches, whatever was done last.
    edit->Undo();
    // The one Undo above has taken back both replacements. A repeated replacement would change the
    // text again, so the text must stay as it is and a match must be selected.
    frame->SendMessage(WM_COMMAND, ID_EDIT_REPEAT);
    EXPECT_TRUE(edit->m_text.GetText() == u"one two\none two\none");
    EXPECT_TRUE(edit->HasSelection());

    // It goes on with what the program has looked for, in a field on a toolbar for instance.
    edit->SetCaret(0);
    EXPECT_TRUE(view->FindText(u"one", CZynFindReplaceDialog::Down));
    frame->SendMessage(WM_COMMAND, ID_EDIT_REPEAT);
    // FindText selected the match at 0, so repeating moves on to 8.
    EXPECT_EQ(edit->GetSelRange().m_nStart, 8);
}

TEST_F(ZynEditViewTest, WhatOneViewSavesIsSavedForAll)
{
    auto* document = new CDocument;
    CZynEditView* second = AddSecondView(document);
    edit->InsertText(u"new ", 0);
    CMemFile file;
    ASSERT_TRUE(edit->SaveText(&file));
    EXPECT_FALSE(document->IsModified());
    // The shared history remembers which state was saved. Undoing in the other view leaves that
    // state and sets the flag, and redoing returns to it and clears the flag.
    second->GetEditCtrl()->Undo();
    EXPECT_TRUE(edit->m_text.GetText() == u"one two\none two\none");
    EXPECT_TRUE(document->IsModified());
    second->GetEditCtrl()->Redo();
    EXPECT_FALSE(document->IsModified());
}

TEST_F(ZynEditViewTest, ATranslationBesideItsOriginalKeepsItsOwnText)
{
    auto* document = new CDocument;
    CZynEditCtrl* translation = AddSecondView(document, FALSE)->GetEditCtrl();
    EXPECT_TRUE(translation->m_text.IsEmpty());
    translation->SetWindowText(u"eins zwei");
    translation->SetModified(FALSE);
    // This tells the views other than the first of a change, which must not bring the first view's
    // text into the translation.
    document->UpdateAllViews(view);
    EXPECT_TRUE(translation->m_text.GetText() == u"eins zwei");

    edit->InsertText(u"new ", 0);
    translation->InsertText(u"neu ", 0);
    // Takes back only "neu ". The document stays modified, because the other text still has its
    // own change.
    translation->Undo();
    EXPECT_TRUE(edit->m_text.GetText() == u"new one two\none two\none");
    EXPECT_TRUE(document->IsModified());
}

TEST_F(ZynEditViewTest, WhatAProgramReplacesIsTakenBackAtOnceInAllViews)
{
    auto* document = new CDocument;
    CZynEditCtrl* second = AddSecondView(document)->GetEditCtrl();
    edit->SetSel(0, 3);
    // The deletion and the "1" inserted after it make one undo step, while "0 " is a step of its
    // own. From "0 1 two" the first Undo gives "1 two" and the second "one two", with no state
    // between in which the word is just gone.
    edit->DeleteSelectedText(TRUE, FALSE, TRUE);
    edit->InsertText(u"1", 0);
    edit->InsertText(u"0 ", 0);
    for (LPCTSTR text : {u"1 two\none two\none", u"one two\none two\none"}) {
        second->Undo();
        EXPECT_TRUE(edit->m_text.GetText() == text);
        EXPECT_TRUE(second->m_text.GetText() == text);
    }
    edit->Redo();
    EXPECT_TRUE(second->m_text.GetText() == u"1 two\none two\none");
}

TEST_F(ZynEditViewTest, ANewViewKnowsWhichLinesHaveChanged)
{
    edit->EnableChangeTracking(TRUE);
    edit->InsertText(u"new ", 8);
    CZynEditCtrl* second = AddSecondView(new CDocument)->GetEditCtrl();
    second->EnableChangeTracking(TRUE); // as views do that have made it
    EXPECT_EQ(second->GetLineStatus(1), ZynLineChanged);
    EXPECT_EQ(second->GetLineStatus(0), ZynLineUnchanged);
}

TEST_F(ZynEditViewTest, EachViewWritesTheFileAsItWas)
{
    // The byte E9 would need continuation bytes in UTF-8, but a line feed follows. The line ends
    // are LF, CRLF and LF, so writing one kind throughout would change the file.
    const std::string text = "caf\xE9\nau lait\r\nnoir\n"; // neither UTF-8 nor with one kind of line ends
    CMemFile file, written;
    file.Write(text.data(), UINT(text.size()));
    ASSERT_TRUE(edit->LoadText(&file));
    auto* document = new CDocument;
    CZynEditView* second = AddSecondView(document);
    // The second view never loaded the file, so encoding and line ends have to reach it along with
    // the text.
    ASSERT_TRUE(second->GetEditCtrl()->SaveText(&written));
    std::string bytes(size_t(written.GetLength()), '\0');
    // Saving leaves the position behind the last byte, where Read would get nothing.
    written.SeekToBegin();
    written.Read(bytes.data(), UINT(bytes.size()));
    EXPECT_EQ(bytes, text);
}

TEST_F(ZynEditViewTest, TextMovesFromOneViewToAnotherOfTheSameDocument)
{
    auto* document = new CDocument;
    CZynEditView* second = AddSecondView(document);
    view->MoveWindow(0, 0, 400, 150);
    second->MoveWindow(0, 150, 400, 150);
    const auto drag = [&](int start, int end, int to) {
        edit->SetSel(start, end, FALSE, TRUE);
        Settle();
        CPoint from = edit->OffsetToPoint(start), target = second->GetEditCtrl()->OffsetToPoint(to);
        // The drag starts in the first view and is given in its coordinates, so the target has to
        // be mapped from the second view.
        second->GetEditCtrl()->MapWindowPoints(edit, &target, 1);
        // The 3 pixels put the start inside the selected text and not on its edge, and both points
        // inside their lines.
        Drag(edit->m_hWnd, from + CSize(3, 3), target + CSize(0, 3));
    };
    drag(4, 7, 0); // up
    EXPECT_TRUE(edit->m_text.GetText() == u"twoone \none two\none");
    EXPECT_TRUE(second->GetEditCtrl()->m_text.GetText() == edit->m_text.GetText());
    EXPECT_EQ(frame->GetActiveView(), second); // which has the focus now
    // The target counts before the text is removed: without the 3 characters in front of it, 7
    // becomes 4, just behind "one ".
    drag(0, 3, 7);                             // and down
    EXPECT_TRUE(edit->m_text.GetText() == u"one two\none two\none");
    EXPECT_TRUE(second->GetEditCtrl()->m_text.GetText() == edit->m_text.GetText());
    for (CZynEditCtrl* editor : {edit, second->GetEditCtrl()}) {
        // Each move is one step in the shared history, so the first view takes back the second
        // move and the second view the first.
        editor->Undo();
        EXPECT_TRUE(edit->m_text.GetText() == (editor == edit ? u"twoone \none two\none" : u"one two\none two\none"));
        EXPECT_TRUE(second->GetEditCtrl()->m_text.GetText() == edit->m_text.GetText());
    }
}

TEST_F(ZynEditViewTest, WhatIsTypedAfterTheDocumentWasSavedIsToBeSaved)
{
    auto* document = new CDocument;
    document->AddView(view);
    Type(u"a");
    EXPECT_TRUE(document->IsModified());
    // Only the document is told, not the editor, so the next typing has to set the flag again
    // although the editor already had changes.
    document->SetModifiedFlag(FALSE); // as it does when it is saved
    Type(u"b c");
    EXPECT_TRUE(document->IsModified());
    document->SetModifiedFlag(FALSE);
    while (edit->CanUndo())
        edit->Undo();
    // The text is as it was at the start, but what was saved last had "ab c" in it.
    EXPECT_TRUE(document->IsModified());
}

TEST_F(ZynEditViewTest, UndoneTextLeavesTheChangesOfOtherViewsToBeSaved)
{
    // A view without text, whose changes the editor can't know of.
    struct Table : CView {
        void OnDraw(CDC*) override {}
    };
    auto* document = new CDocument;
    document->AddView(view);
    edit->InsertText(u"new ", 0);
    edit->Undo();
    EXPECT_FALSE(document->IsModified());

    edit->InsertText(u"new ", 0);
    // The flag now also stands for a change outside the text, so undoing the text may not clear
    // it.
    document->SetModifiedFlag(); // as a pane does that shows more of the document
    edit->Undo();
    EXPECT_TRUE(document->IsModified());
    document->SetModifiedFlag(FALSE);

    auto* table = new Table;
    ASSERT_TRUE(table->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 300, 400, 400), frame, 2));
    document->AddView(table);
    // Here the other change comes before the insertion, so undoing only returns to a document that
    // was modified already.
    document->SetModifiedFlag();
    edit->InsertText(u"new ", 0);
    edit->Undo();
    EXPECT_TRUE(document->IsModified());

    edit->InsertText(u"new ", 0);
    CMemFile file;
    ASSERT_TRUE(edit->SaveText(&file));
    EXPECT_FALSE(document->IsModified());
}

TEST_F(ZynEditViewTest, ItsMenuHasTheKeysAndSelectsAll)
{
    CZynContextMenuManager menus;
    edit->EnableContextMenu(TRUE);
    edit->m_bStandardEditKeys = TRUE;
    const int length = edit->GetLength();
    // The menu's own loop runs until a command is chosen.
    ::SetTimer(frame->m_hWnd, 77, 20, [](HWND own, UINT, UINT_PTR timer, DWORD) {
        // The menu may not be open yet when the timer first fires. It then fires again after 20
        // ms, and is stopped once the menu is there, so that the keys are sent only once.
        CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
        if (!menu)
            return;
        ::KillTimer(own, timer);
        CWnd* focus = CWnd::GetFocus();
        MSG erase = {focus->m_hWnd, WM_KEYDOWN, VK_DELETE};
        // While the menu is open the editor must not take Delete for itself, or text would be lost
        // behind the menu.
        EXPECT_FALSE(focus->PreTranslateMessage(&erase));
        // Posted and not sent, so that the menu's loop gets the keys after this callback has
        // returned.
        for (int key : {VK_UP, VK_RETURN})
            ::PostMessageW(::GetFocus(), WM_KEYDOWN, WPARAM(key), 1);
    });
    edit->PostMessage(WM_KEYUP, VK_APPS);
    Settle();
    EXPECT_EQ(edit->GetLength(), length);
    EXPECT_EQ(edit->GetSelRange().m_nEnd, edit->GetLength());
}
