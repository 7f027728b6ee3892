/*
 * Shows a task dialog modally, drives it by keyboard, mouse and messages, and checks its result,
 * its layout and the notifications it sends. DoModal blocks until the dialog ends, so what should
 * happen meanwhile is queued with Later beforehand. A step that must see the outcome of another is
 * queued from inside it. The overrides in the subclass write to the shared log, and a test takes
 * that log once the dialog is gone.
 */
#include "dialogs/ZynTaskDialog.h"

#include "support/Program.h"

using namespace test;

namespace
{

class Dialog : public CZynTaskDialog
{
public:
    using CZynTaskDialog::CZynTaskDialog;

    // The return value decides what a click does: FALSE lets the dialog end with this id, TRUE
    // keeps it open. The click is logged in both cases.
    BOOL OnButtonClicked(int id) override
    {
        Log().push_back("button " + std::to_string(id));
        return stays;
    }
    void OnRadioButtonClicked(int id) override { Log().push_back("radio " + std::to_string(id)); }
    void OnVerificationClicked(BOOL checked) override { Log().push_back(checked ? "checked" : "unchecked"); }
    void OnExpandButtonClicked(BOOL expanded) override { Log().push_back(expanded ? "expanded" : "collapsed"); }
    void OnHyperlinkClicked(LPCTSTR link) override { Log().push_back("link to " + platform::ToUtf8(link)); }

    BOOL stays = FALSE;
};

class ZynTaskDialogTest : public Program
{
protected:
    // Drops lines a test left unread, so that they don't turn up in the log of the next one.
    ~ZynTaskDialogTest() override { TakeLog(); }

    CWnd* Owner() { return CWnd::FromHandle(owner); }
    TestWindow owner;
};

TEST_F(ZynTaskDialogTest, OnlyWhatMayBeCancelledCanBeLeftByEscape)
{
    // Escape counts as Cancel if there are no buttons at all, if a flag allows it, or if there is
    // a Cancel button. Yes and No alone give it nothing to mean.
    const struct {
        int buttons, flags;
        int escape; // 0: the dialog stays
    } cases[] = {{0, 0, IDCANCEL},
                 {TDCBF_YES_BUTTON | TDCBF_NO_BUTTON, 0, 0},
                 {TDCBF_YES_BUTTON | TDCBF_NO_BUTTON, TDF_ALLOW_DIALOG_CANCELLATION, IDCANCEL},
                 {TDCBF_OK_BUTTON | TDCBF_CANCEL_BUTTON, 0, IDCANCEL}};
    for (const auto& c : cases) {
        Dialog dialog(u"Text", u"Main", u"Title", c.buttons, c.flags, nullptr, Owner());
        Later([&] {
            Key(VK_ESCAPE);
            Later([&] {
                // Escape may have closed the dialog already. If not, it is ended with 0, which is
                // how "stays" shows in the result.
                if (dialog.m_hWnd)
                    dialog.EndDialog(0);
            });
        });
        EXPECT_EQ(dialog.DoModal(), c.escape) << c.buttons << ' ' << c.flags;
        // That step refers to the dialog, which dies at the end of this round.
        Settle(); // the last step may still have to come
    }
}

TEST_F(ZynTaskDialogTest, CommandLinksAloneNeedNoBandForButtons)
{
    Dialog dialog(u"Text", u"Main", u"Title", 0, 0, nullptr, Owner());
    dialog.AddCommandLink(101, u"Go");
    Later([&] {
        // Can be asked only while the dialog is open. With no common buttons and no footer text,
        // nothing is left to fill that area.
        EXPECT_TRUE(dialog.GetFooterArea().IsRectEmpty());
        dialog.EndDialog(0);
    });
    dialog.DoModal();
}

TEST_F(ZynTaskDialogTest, ItTellsWhatTheUserDoes)
{
    Dialog dialog(u"Text", u"Main", u"Title", TDCBF_YES_BUTTON | TDCBF_NO_BUTTON, 0, nullptr, Owner());
    dialog.AddRadioButton(7, u"Seven");
    dialog.AddRadioButton(8, u"Eight");
    dialog.SetVerificationText(u"Always");
    dialog.SetExpandedInformation(u"More about it\nin two lines");
    // Keeps the dialog open when Yes is clicked, so that the second step still finds it.
    dialog.stays = TRUE;
    int before = 0, after = 0;
    CRect rect;
    Later([&] {
        // Finds controls by their exact text, with the ampersand of a mnemonic included.
        auto child = [&](const char16_t* text) { return ::FindWindowExW(dialog.m_hWnd, nullptr, nullptr, text); };
        dialog.GetWindowRect(rect);
        before = rect.Height();
        Click(child(u"Eight"), 5, 5);
        Click(child(u"Always"), 5, 5);
        Click(child(u"See details"), 5, 5);
        Click(child(u"&Yes"), 5, 5);
        Later([&] {
            dialog.GetWindowRect(rect);
            after = rect.Height();
            // A disabled button must ignore the message too: the log has "button 6" (IDYES) once,
            // from the mouse. No then ends the dialog, as stays is FALSE by that time.
            dialog.SendMessage(TDM_ENABLE_BUTTON, IDYES, FALSE);
            dialog.SendMessage(TDM_CLICK_BUTTON, IDYES);
            dialog.stays = FALSE;
            dialog.SendMessage(TDM_CLICK_BUTTON, IDNO);
        });
    });
    EXPECT_EQ(dialog.DoModal(), IDNO);
    EXPECT_EQ(TakeLog(), (Lines{"radio 8", "checked", "expanded", "button 6", "button 7"}));
    EXPECT_EQ(dialog.GetChosenRadioButton(), 8);
    EXPECT_TRUE(dialog.IsVerificationChecked());
    EXPECT_GT(after, before);
}

TEST_F(ZynTaskDialogTest, ArrowKeysStayAmongItsRadioButtons)
{
    Dialog dialog(u"Text", u"Main", u"Title", TDCBF_YES_BUTTON | TDCBF_NO_BUTTON, 0, nullptr, Owner());
    dialog.AddRadioButton(7, u"Seven");
    dialog.AddRadioButton(8, u"Eight");
    dialog.SetDefaultRadioButton(7);
    // The focus starts on the chosen button, 7. Up wraps to 8 and Down wraps back to 7, which
    // gives the two radio lines; moving from Yes to No logs nothing until Space presses it.
    Later([] {
        Key(VK_UP);   // from the first to the last
        Key(VK_DOWN); // and back
        Key(VK_TAB);  // to Yes
        Key(VK_LEFT); // to No
        Key(VK_SPACE);
    });
    EXPECT_EQ(dialog.DoModal(), IDNO);
    EXPECT_EQ(TakeLog(), (Lines{"radio 8", "radio 7", "button 7"}));
}

TEST_F(ZynTaskDialogTest, TheKeyboardReachesItsLinks)
{
    Dialog dialog(u"See the <a href=\"rules\">rules</a>", u"Main", u"Title", TDCBF_OK_BUTTON, TDF_ENABLE_HYPERLINKS,
                  nullptr, Owner());
    Later([&] {
        Key(VK_TAB);
        // Return must follow the focused link and not press OK, or the log would have a button
        // line instead.
        Key(VK_RETURN);
        Later([&] { dialog.EndDialog(0); });
    });
    dialog.DoModal();
    EXPECT_EQ(TakeLog(), Lines{"link to rules"});
}

// Nothing else may stand in the footer then.
TEST_F(ZynTaskDialogTest, WhatIsCollapsedInTheFooterIsGone)
{
    Dialog dialog(u"Text", u"Main", u"Title", TDCBF_OK_BUTTON, TDF_EXPAND_FOOTER_AREA, nullptr, Owner());
    dialog.SetExpandedInformation(u"More about it");
    auto child = [&](const char16_t* text) { return ::FindWindowExW(dialog.m_hWnd, nullptr, nullptr, text); };
    HWND expand = nullptr;
    Later([&] {
        // The handle is kept for the second click, since the button may have another text once
        // expanded.
        expand = child(u"See details");
        Click(expand, 5, 5);
        Later([&] {
            EXPECT_TRUE(IsWindowVisible(child(u"More about it")));
            Click(expand, 5, 5);
            Later([&] {
                // Passes whether the text was hidden or destroyed: a window not found is null, and
                // null isn't visible.
                EXPECT_FALSE(IsWindowVisible(child(u"More about it")));
                dialog.EndDialog(IDOK);
            });
        });
    });
    dialog.DoModal();
}

TEST_F(ZynTaskDialogTest, ItsTextCanBeCopied)
{
    // Needs no window: the dialog is never shown. The instruction has 256 characters and is cut to
    // 252 and three dots, 255 in all. Links lose their markup, and the progress bar leaves no
    // trace in the text.
    Dialog dialog(u"See <a href=\"x\">this</a>.", CString(u'm', 256), u"Title", TDCBF_YES_BUTTON,
                  TDF_SHOW_MARQUEE_PROGRESS_BAR, u"Foot");
    dialog.AddRadioButton(7, u"Seven");
    dialog.SetDefaultRadioButton(7);
    dialog.SetVerificationText(u"Always");
    CString text;
    dialog.GetAsText(text);
    EXPECT_EQ(text,
              u"[Window Title]\r\nTitle\r\n\r\n[Main Instruction]\r\n" + CString(u'm', 252) +
                  u"...\r\n\r\n[Content]\r\nSee this.\r\n\r\n[Radio Buttons]\r\n(*) Seven\r\n\r\n"
                  u"[Verify Button]\r\n[ ] Always\r\n\r\n[Common Buttons]\r\n[Yes]\r\n\r\n[Footer]\r\nFoot\r\n\r\n");
}

TEST_F(ZynTaskDialogTest, ItCanBeShownAgain)
{
    struct WithControl : Dialog {
        using Dialog::Dialog;
        BOOL GetCustomControlSize(CSize& size, int) override
        {
            size = CSize(100, 20);
            return TRUE;
        }
        CWnd* CreateCustomControl(const CRect& rect) override
        {
            auto* control = new CButton;
            control->Create(u"Own", WS_CHILD | WS_VISIBLE, rect, this, 77);
            return control;
        }
    } dialog(u"Text", u"Main", u"Title", 0, 0, nullptr, Owner());
    for (int i = 0; i < 2; ++i) {
        Later([&] {
            EXPECT_TRUE(dialog.GetDlgItem(77)) << i;
            Key(VK_ESCAPE);
            Later([&] {
                if (dialog.m_hWnd)
                    dialog.EndDialog(0);
            });
        });
        EXPECT_EQ(dialog.DoModal(), IDCANCEL) << i;
        // A step left over from the first round would end the second showing with 0.
        Settle();
    }
}

}

TEST_F(ZynTaskDialogTest, LongOptionsTakeSeveralLines)
{
    Dialog dialog(u"Text", u"Main", u"Title", TDCBF_CANCEL_BUTTON, 0, nullptr, Owner());
    CString text;
    // 30 times 13 characters, far too long for one line.
    for (int i = 0; i < 30; i++)
        text += u"every answer ";
    dialog.AddRadioButton(1, u"None");
    dialog.AddRadioButton(2, text);
    Later([&] {
        CRect one, many, window;
        ::GetWindowRect(::FindWindowExW(dialog.m_hWnd, nullptr, nullptr, u"None"), one);
        ::GetWindowRect(::FindWindowExW(dialog.m_hWnd, nullptr, nullptr, text), many);
        dialog.GetWindowRect(window);
        // The text has to wrap to more than two lines and still end within the window, not widen
        // it or run out of it.
        EXPECT_GT(many.Height(), 2 * one.Height());
        EXPECT_LT(many.right, window.right);
        Key(VK_ESCAPE);
    });
    dialog.DoModal();
}
