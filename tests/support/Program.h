#pragma once
// A program around a test: an application object, its message loop, and windows that write down what they hear.

#include <string>
#include <vector>

#include "platform/platform.h"
#include "support/Support.h"

inline std::vector<std::string>& Log()
{
    static std::vector<std::string> log;
    return log;
}

// The loop of the test is the application's: messages pass PreTranslateMessage, and rest means idle time.
class Program : public testing::Test
{
public:
    Program()
    {
        test::SetPump([] {
            MSG next;
            if (!PeekMessageW(&next, nullptr, 0, 0, PM_NOREMOVE))
                return false;
            AfxGetThread()->PumpMessage();
            return true;
        });
    }
    ~Program() override
    {
        if (app.m_pMainWnd)
            app.m_pMainWnd->DestroyWindow();
        MSG message;
        while (PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE)) { // with the WM_QUIT of the main window
        }
        test::SetPump(nullptr);
        AfxDeleteTempMaps();
        Log().clear();
    }

    void Idle()
    {
        for (LONG count = 0; app.OnIdle(count); ++count) {
        }
    }

    CWinApp app{u"Program"};
};

// What was written since the last call.
inline std::vector<std::string> TakeLog()
{
    return std::exchange(Log(), {});
}

using Lines = std::vector<std::string>;
