/*
 * Runs the program inside the test's own process. The constructor installs a message pump and
 * calls Start, and the destructor calls Quit before it takes the pump away. A test may call Quit
 * and Start itself to see what outlasts a restart, but it has to leave a running program behind.
 * Pointers to the frame, its views and bars are worthless after Quit.
 */
#pragma once
// The whole program around a test, on the desktop in memory.

#include <memory>

#include "demo/MainFrame.h"
#include "demo/Panoply.h"
#include "resources/demo/Ids.h"
#include "support/Hand.h"
#include "support/Support.h"
#include "theme/ZynVisualManager.h"

struct DemoTest : testing::Test {
    DemoTest()
    {
        test::SetPump([] {
            // PumpMessage would wait on an empty queue, so the pump looks first and reports that
            // nothing was left.
            MSG next;
            if (!PeekMessageW(&next, nullptr, 0, 0, PM_NOREMOVE))
                return false;
            AfxGetThread()->PumpMessage();
            return true;
        });
        Start();
    }
    ~DemoTest() override
    {
        Quit();
        test::SetPump(nullptr);
        CZynVisualManager::SetManagerClass(nullptr);
    }

    void Start()
    {
        app = std::make_unique<CPanoplyApp>();
        ASSERT_TRUE(app->InitInstance());
        frame = static_cast<CMainFrame*>(app->m_pMainWnd);
        Idle();
    }
    void Quit()
    {
        frame->SendMessage(WM_CLOSE);
        test::Settle();
        MSG message;
        // Messages left over, WM_QUIT among them, would otherwise reach the next program.
        while (PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE)) {
        }
        app->ExitInstance();
        app.reset();
    }
    void Idle()
    {
        test::Settle();
        // OnIdle returns nonzero for as long as it wants another turn.
        for (LONG count = 0; app->OnIdle(count); ++count) {
        }
        test::Settle();
    }
    template <class View>
    View* Show(UINT command)
    {
        frame->SendMessage(WM_COMMAND, command);
        test::Settle();
        return dynamic_cast<View*>(frame->GetActiveView());
    }

    std::unique_ptr<CPanoplyApp> app;
    CMainFrame* frame = nullptr;
};
