/*
 * Checks that a control survives when its owner deletes it while it is painting or handling a key.
 * Each test hooks the message with which a control asks its owner about the background, and
 * destroys the control object inside that handler. The control is then still in the middle of its
 * own call, so after the message returns it must not touch its members again.
 */
#include "core/ZynWindowGuard.h"

#include "controls/ZynMenuButton.h"
#include "controls/ZynProgressCtrl.h"
#include "controls/ZynRatingCtrl.h"
#include "controls/ZynSliderCtrl.h"
#include "core/ZynMessages.h"
#include "support/Program.h"
#include "support/TestWindow.h"

namespace
{

struct ZynWindowGuardTest : Program {
};

template <class Control>
std::unique_ptr<CWnd> Make(HWND owner)
{
    auto control = std::make_unique<Control>();
    // The controls take different parameters in Create, so the branch is chosen at compile time;
    // the calls for the other kinds would not compile.
    if constexpr (std::is_same_v<Control, CZynButton>) {
        control->Create(u"Go", WS_CHILD | WS_VISIBLE | BS_COMMANDLINK, CRect(0, 0, 90, 30), CWnd::FromHandle(owner), 7);
        control->SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
    } else if constexpr (std::is_same_v<Control, CZynRatingCtrl>) {
        control->Create(u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 90, 30), CWnd::FromHandle(owner), 7);
    } else {
        control->Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 90, 30), CWnd::FromHandle(owner), 7);
        control->SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
    }
    return control;
}

TEST_F(ZynWindowGuardTest, AnOwnerMayDeleteAControlThatAsksHowItIsPainted)
{
    for (auto* make : {&Make<CZynButton>, &Make<CZynRatingCtrl>, &Make<CZynProgressCtrl>, &Make<CZynSliderCtrl>}) {
        test::TestWindow owner;
        std::unique_ptr<CWnd> control = make(owner);
        owner.on[ZYLM_ONERASECHILDCONTROLBACKGROUND] = [&](HWND, WPARAM, LPARAM) {
            control.reset();
            return 0;
        };
        control->RedrawWindow();
        // The streamed part is evaluated only when the check fails, and then control still points
        // to an object.
        EXPECT_FALSE(control) << control->GetRuntimeClass()->m_lpszClassName;
    }
}

// Keys are looked at before any window has them.
TEST_F(ZynWindowGuardTest, AnOwnerMayDeleteAMenuButtonThatAKeyOpens)
{
    CMenu menu;
    menu.CreatePopupMenu();
    menu.AppendMenu(MF_STRING, 1, u"Go");
    test::TestWindow owner;
    auto button = std::make_unique<CZynMenuButton>();
    button->Create(u"Go", WS_CHILD | WS_VISIBLE | BS_COMMANDLINK, CRect(0, 0, 90, 30), CWnd::FromHandle(owner), 7);
    button->SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
    button->menuHandle = menu;
    owner.on[ZYLM_ONERASECHILDCONTROLBACKGROUND] = [&](HWND, WPARAM, LPARAM) {
        button.reset();
        return 0;
    };
    MSG message{button->m_hWnd, WM_KEYDOWN, VK_RETURN};
    // What counts is that the call comes back at all, since the object it was made on is gone by
    // then.
    EXPECT_NO_THROW(button->PreTranslateMessage(&message));
    EXPECT_FALSE(button);
}

}
