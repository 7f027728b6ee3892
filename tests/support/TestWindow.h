#pragma once
// A window that a test looks into: it writes down its messages and answers those that the test wants to answer.

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "platform/platform.h"

namespace test
{

class TestWindow
{
public:
    using Handler = std::function<LRESULT(HWND window, WPARAM wParam, LPARAM lParam)>;
    struct Record {
        UINT message;
        WPARAM wParam;
        LPARAM lParam;
    };

    explicit TestWindow(DWORD style = WS_OVERLAPPEDWINDOW | WS_VISIBLE, const RECT& rect = {100, 100, 500, 400},
                        HWND parent = nullptr, DWORD exStyle = 0);
    ~TestWindow();
    TestWindow(const TestWindow&) = delete;

    operator HWND() const { return m_window; }

    std::map<UINT, Handler> on;  // all others go to the default procedure
    std::vector<Record> records; // in the order of their arrival

    int Count(UINT message) const;
    const Record* Last(UINT message) const; // null if it never came
    // Which of the messages came, in their order.
    std::vector<UINT> Order(std::initializer_list<UINT> wanted) const;

private:
    static LRESULT CALLBACK Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

    HWND m_window = nullptr;
};

}
