/*
 * Creates a real window whose procedure records each message and then lets a handler of the test
 * or the default procedure answer. A window property links the handle to its object: WM_NCCREATE
 * sets it, and it is removed when either the window or the object goes. Count, Last and Order only
 * search the records.
 */
#include "support/TestWindow.h"

#include <algorithm>

namespace test
{

TestWindow::TestWindow(DWORD style, const RECT& rect, HWND parent, DWORD exStyle)
{
    // Registered once, with the first window, and then shared by all.
    static const ATOM windowClass = [] {
        WNDCLASS description{};
        description.style = CS_DBLCLKS;
        description.lpfnWndProc = Procedure;
        description.hbrBackground = reinterpret_cast<HBRUSH>(UINT_PTR(COLOR_WINDOW + 1));
        description.lpszClassName = u"TestWindow";
        return RegisterClassW(&description);
    }();
    // The result is not needed: Procedure stores the handle during WM_NCCREATE, as handlers may
    // want it before this call returns.
    CreateWindowExW(exStyle, MAKEINTRESOURCEW(windowClass), u"Test", style, rect.left, rect.top, rect.right - rect.left,
                    rect.bottom - rect.top, parent, nullptr, nullptr, this);
}

TestWindow::~TestWindow()
{
    if (m_window) {
        // Cuts the link first, so that the messages of the destruction no longer reach an object
        // that is going away.
        SetPropW(m_window, u"TestWindow", nullptr);
        DestroyWindow(m_window);
    }
}

LRESULT TestWindow::Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_NCCREATE) {
        auto* created = static_cast<TestWindow*>(reinterpret_cast<CREATESTRUCT*>(lParam)->lpCreateParams);
        created->m_window = window;
        SetPropW(window, u"TestWindow", created);
    }
    auto* self = static_cast<TestWindow*>(GetPropW(window, u"TestWindow"));
    if (!self)
        return DefWindowProcW(window, message, wParam, lParam);
    self->records.push_back({message, wParam, lParam});
    if (message == WM_NCDESTROY) {
        // The destructor must not destroy the window again. The object itself is still there, so a
        // handler for this message runs below.
        self->m_window = nullptr;
        RemovePropW(window, u"TestWindow");
    }
    if (auto handler = self->on.find(message); handler != self->on.end()) {
        auto answer = handler->second; // it may be replaced while it runs
        return answer(window, wParam, lParam);
    }
    return DefWindowProcW(window, message, wParam, lParam);
}

int TestWindow::Count(UINT message) const
{
    return int(std::ranges::count(records, message, &Record::message));
}

const TestWindow::Record* TestWindow::Last(UINT message) const
{
    auto found =
        std::find_if(records.rbegin(), records.rend(), [=](auto& record) { return record.message == message; });
    // Points into the records, so it holds only until another message arrives.
    return found == records.rend() ? nullptr : &*found;
}

// A message that came twice is listed twice.
std::vector<UINT> TestWindow::Order(std::initializer_list<UINT> wanted) const
{
    std::vector<UINT> order;
    for (const Record& record : records)
        if (std::ranges::find(wanted, record.message) != wanted.end())
            order.push_back(record.message);
    return order;
}

}
