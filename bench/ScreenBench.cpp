// What goes through the connection to a screen: messages, popups and resizing, beside the toolkit's own windows.

#define QT_NO_KEYWORDS // "slots" is one of our names
#include <QBackingStore>
#include <QGuiApplication>
#include <QPainter>
#include <QRasterWindow>

#include <cstdlib>
#include <string_view>
#include <xcb/xcb.h>

#include "Pairs.h"
#include "platform/host/Application.h"
#include "platform/platform.h"

namespace
{

// None covers another: what can't be seen isn't drawn.
constexpr int Messages = 1000, Lines = 25, LineHeight = 20;

// Resizes windows from outside, as the user does through the window manager.
class Resizer
{
public:
    explicit Resizer(std::string_view title)
    {
        // Returns only once the server lists a window of this title, so the window must have been
        // created before.
        while (!(m_window = Find(title)))
            QCoreApplication::processEvents(); // sends what is still to be sent
    }
    int Step()
    {
        // The width changes with every step, first to 810 and then back to 800. The same width
        // again would bring no event, and the caller would wait for a picture that doesn't come.
        m_width = m_width == 800 ? 810 : 800;
        const uint32_t value = uint32_t(m_width);
        xcb_configure_window(m_connection, m_window, XCB_CONFIG_WINDOW_WIDTH, &value);
        // Requests are buffered; without the flush this one could stay here while the caller waits
        // for its effect.
        xcb_flush(m_connection);
        return m_width;
    }

private:
    xcb_window_t Find(std::string_view title) const
    {
        xcb_window_t found = 0;
        const auto* screen = xcb_setup_roots_iterator(xcb_get_setup(m_connection)).data;
        // Only direct children of the root are looked at, so a window that lies within another
        // one's frame isn't found.
        auto* tree = xcb_query_tree_reply(m_connection, xcb_query_tree(m_connection, screen->root), nullptr);
        for (int i = 0; i < xcb_query_tree_children_length(tree); ++i) {
            const xcb_window_t window = xcb_query_tree_children(tree)[i];
            // The length counts units of four bytes, so up to 400 bytes of the title are read.
            const auto cookie =
                xcb_get_property(m_connection, 0, window, XCB_ATOM_WM_NAME, XCB_GET_PROPERTY_TYPE_ANY, 0, 100);
            auto* name = xcb_get_property_reply(m_connection, cookie, nullptr);
            // The value has no terminating null, hence the comparison by its length. The search
            // goes on after a match, so of several windows with this title the last in the list is
            // taken.
            if (name && title == std::string_view(static_cast<const char*>(xcb_get_property_value(name)),
                                                  size_t(xcb_get_property_value_length(name))))
                found = window;
            // Replies belong to the caller. A failed request leaves null, which free accepts.
            std::free(name);
        }
        std::free(tree);
        return found;
    }

    // This connection is separate from those of the measured windows, so the server sees the
    // request come from another client. It is opened before the constructor's body starts to
    // search.
    xcb_connection_t* m_connection = xcb_connect(nullptr, nullptr);
    xcb_window_t m_window = 0;
    int m_width = 800;
};

// --- Ours

int painted = 0; // the width

LRESULT CALLBACK Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message != WM_PAINT)
        return DefWindowProcW(window, message, wParam, lParam);
    PAINTSTRUCT paint;
    HDC dc = BeginPaint(window, &paint);
    FillRect(dc, &paint.rcPaint, GetSysColorBrush(COLOR_WINDOW));
    for (int line = 0; line < Lines; ++line)
        TextOutW(dc, 10, line * LineHeight, u"A line of text that is drawn again", 34);
    EndPaint(window, &paint);
    RECT client;
    GetClientRect(window, &client);
    // Set last, when the picture is done: the resizing row waits until this equals the width it
    // asked for.
    painted = client.right;
    return 0;
}

HWND Create(LPCWSTR title, const RECT& rect)
{
    static const ATOM windowClass = [] {
        WNDCLASS description{};
        // A change of size invalidates the whole window, so all lines are drawn again and not only
        // those in the strip that was added.
        description.style = CS_HREDRAW | CS_VREDRAW;
        description.lpfnWndProc = Procedure;
        description.lpszClassName = u"Benched";
        return RegisterClassW(&description);
    }();
    // The rectangle holds corners, while the call takes sizes: {900, 100, 1100, 400} becomes 200
    // by 300, as large as the peer's popup.
    return CreateWindowExW(0, MAKEINTRESOURCEW(windowClass), title, WS_POPUP | WS_VISIBLE, rect.left, rect.top,
                           rect.right - rect.left, rect.bottom - rect.top, nullptr, nullptr, nullptr, nullptr);
}

void Pump()
{
    MSG message;
    // Takes messages until none is left, and doesn't wait for new ones.
    while (PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE))
        DispatchMessageW(&message);
}

HWND Ours()
{
    static const HWND window = Create(u"Ours", {0, 0, 800, 500});
    return window;
}

// --- The toolkit's

class Window : public QRasterWindow
{
public:
    Window(Qt::WindowFlags flags, const QRect& rect)
    {
        setFlags(flags);
        setGeometry(rect);
        show();
        WaitForPicture();
    }
    void WaitForPicture()
    {
        // Sleeps until events come and goes on until a picture of the present width was painted.
        // As m_painted starts at 0, a new window always waits for its first one.
        while (m_painted != width())
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
    int GetPainted() const { return m_painted; }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter painter(this);
        painter.fillRect(QRect(QPoint(), size()), Qt::white);
        // The toolkit places text by its baseline and TextOutW by its top, so 15 is added to bring
        // the lines to about the same height.
        for (int line = 0; line < Lines; ++line)
            painter.drawText(10, line * LineHeight + 15, "A line of text that is drawn again");
        m_painted = width();
    }

private:
    int m_painted = 0;
};

Window& Peer()
{
    static auto* window = [] {
        // It stands ten pixels below ours, which ends at 500, so both can be seen in full.
        auto* made = new Window(Qt::FramelessWindowHint, {0, 510, 800, 500});
        made->setTitle("Peer");
        QCoreApplication::processEvents();
        return made;
    }();
    return *window;
}

// --- The work

void RegisterAll()
{
    bench::Pair(
        "screen 1,000 messages posted and taken",
        [] {
            for (int i = 0; i < Messages; ++i)
                PostMessageW(Ours(), WM_APP, 0, 0);
            Pump();
        },
        [] {
            // The queue takes over each event and deletes it once delivered, so none is freed
            // here.
            for (int i = 0; i < Messages; ++i)
                QCoreApplication::postEvent(&Peer(), new QEvent(QEvent::User));
            QCoreApplication::processEvents();
        });
    bench::Pair(
        "screen popup shown and closed",
        [] {
            const HWND popup = Create(u"", {900, 100, 1100, 400});
            // Paints the popup before it is destroyed; the second Pump then takes what closing it
            // left in the queue.
            UpdateWindow(popup);
            Pump();
            DestroyWindow(popup);
            Pump();
        },
        [] {
            // The temporary does all the work: its constructor returns after the first picture,
            // and its destructor closes the window at the end of the statement.
            Window(Qt::ToolTip, {900, 100, 200, 300});
        });
    bench::Pair(
        "screen window resized",
        [] {
            // The window must exist before the Resizer, whose constructor searches for its title.
            // From the second step on, both are there already.
            Ours();
            static Resizer resizer("Ours");
            const int width = resizer.Step();
            MSG message;
            // Waits for messages until the procedure has painted at the new width, so the time
            // runs from the request to the finished picture.
            while (painted != width && GetMessageW(&message, nullptr, 0, 0))
                DispatchMessageW(&message);
        },
        [] {
            Peer();
            static Resizer resizer("Peer");
            const int width = resizer.Step();
            while (Peer().GetPainted() != width)
                QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        });
}

}

int main(int argc, char** argv)
{
    platform::host::Application();
    RegisterAll();
    bench::RunAll(argc, argv);
    std::_Exit(0);
}
