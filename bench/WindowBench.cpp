// Windows by the thousand, beside the toolkit's widgets doing the same without a screen.

#include <QApplication>
#include <QPainter>
#include <QWidget>

#include <memory>
#include <vector>

#include "Pairs.h"
#include "platform/platform.h"

namespace
{

// Times windows being made, shown, repainted, moved and sent messages, through Win32 calls and
// through Qt widgets. The rows array registers the pairs while statics are initialised, before
// main, so nothing in its lambdas may run until main has made the QApplication and calls RunAll.
// Most rows work on two lasting frames of 500 children, which Ours and Peer build on first use.
// Where painting or messages are due, the work ends with Pump or processEvents, so that handling
// them is timed too.
constexpr int MANY = 10'000;  // windows made and destroyed
constexpr int CHILDREN = 500; // on one frame, in a grid
constexpr int COLUMNS = 25, CELL = 30, SIZE_OF_CHILD = 28;

// Index 26 is column 1 of row 1, giving 30, 30, 58, 58. Cells are 30 wide and children 28, so two
// pixels stay free between neighbours.
RECT PlaceOf(int index)
{
    int x = index % COLUMNS * CELL, y = index / COLUMNS * CELL;
    return {x, y, x + SIZE_OF_CHILD, y + SIZE_OF_CHILD};
}

// --- Ours

LRESULT CALLBACK Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message != WM_PAINT)
        return DefWindowProcW(window, message, wParam, lParam);
    PAINTSTRUCT paint;
    // BeginPaint also marks the window as painted. Without it WM_PAINT would keep coming and Pump
    // would never find the queue empty.
    HDC dc = BeginPaint(window, &paint);
    FillRect(dc, &paint.rcPaint, GetSysColorBrush(COLOR_HIGHLIGHT));
    EndPaint(window, &paint);
    return 0;
}

HWND Create(DWORD style, const RECT& rect, HWND parent)
{
    // The class is registered once, on the first call, and its atom then serves in place of the
    // name.
    static const ATOM windowClass = [] {
        WNDCLASS description{};
        description.lpfnWndProc = Procedure;
        description.lpszClassName = u"Benched";
        return RegisterClassW(&description);
    }();
    // The call takes a width and a height, so they are worked out from the edges.
    return CreateWindowExW(0, MAKEINTRESOURCEW(windowClass), nullptr, style, rect.left, rect.top,
                           rect.right - rect.left, rect.bottom - rect.top, parent, nullptr, nullptr, nullptr);
}

// Runs until the queue is empty and then returns, unlike a GetMessage loop, which would wait for
// more.
void Pump()
{
    MSG message;
    while (PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE)) {
        TranslateMessage(&message);
        DispatchMessageW(&message);
    }
}

struct OurFrame {
    // Initialised before the constructor body, which needs it as the parent. WS_CLIPCHILDREN keeps
    // the frame's own fill off its children.
    HWND frame =
        Create(WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, {0, 0, COLUMNS* CELL, CHILDREN / COLUMNS* CELL}, nullptr);
    std::vector<HWND> children;

    OurFrame()
    {
        for (int index = 0; index < CHILDREN; ++index)
            children.push_back(Create(WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, PlaceOf(index), frame));
        // Gets the first painting over, so that it isn't left in the queue for a later Pump.
        Pump();
    }
};

// --- The toolkit's

class Widget : public QWidget
{
public:
    // Promises Qt that paintEvent covers the whole widget, so no background is drawn first.
    // paintEvent must go on filling all of rect().
    explicit Widget(QWidget* parent = nullptr) : QWidget(parent) { setAttribute(Qt::WA_OpaquePaintEvent); }

protected:
    void paintEvent(QPaintEvent*) override { QPainter(this).fillRect(rect(), QColor(0, 120, 215)); }
};

QRect QtPlaceOf(int index)
{
    RECT rect = PlaceOf(index);
    // QRect takes a size where RECT holds the far edges.
    return {rect.left, rect.top, SIZE_OF_CHILD, SIZE_OF_CHILD};
}

struct PeerFrame {
    Widget frame;
    std::vector<Widget*> children;

    PeerFrame()
    {
        frame.resize(COLUMNS * CELL, CHILDREN / COLUMNS * CELL);
        for (int index = 0; index < CHILDREN; ++index) {
            children.push_back(new Widget(&frame));
            children.back()->setGeometry(QtPlaceOf(index));
        }
        frame.show();
        QApplication::processEvents();
    }
};

OurFrame& Ours()
{
    static auto* frame = new OurFrame;
    return *frame;
}

PeerFrame& Peer()
{
    // Never deleted, so that no widget is destroyed after main's QApplication has gone.
    static auto* frame = new PeerFrame;
    return *frame;
}

// --- The work

const bool rows[] = {
    bench::Pair(
        "MakeAndDestroyTenThousand",
        [] {
            // Places repeat after 500 children, so 20 lie on each other in every cell. The parent
            // isn't visible, and destroying it destroys its children too.
            HWND parent = Create(WS_POPUP, {0, 0, 800, 600}, nullptr);
            for (int index = 0; index < MANY; ++index)
                Create(WS_CHILD | WS_VISIBLE, PlaceOf(index % CHILDREN), parent);
            DestroyWindow(parent);
        },
        [] {
            // Deletes its children when it leaves the scope, which is the peer's half of the
            // destroying.
            QWidget parent;
            for (int index = 0; index < MANY; ++index) {
                auto* child = new Widget(&parent);
                child->setGeometry(QtPlaceOf(index % CHILDREN));
                child->show();
            }
        }),
    bench::Pair(
        "ShowAndCloseAPopup",
        [] {
            // The edges 100 to 300 and 100 to 400 make the same 200 by 300 popup as on the Qt
            // side. The frame is its owner.
            HWND popup = Create(WS_POPUP | WS_VISIBLE, {100, 100, 300, 400}, Ours().frame);
            Pump();
            DestroyWindow(popup);
            Pump();
        },
        [] {
            // Makes sure the frame with its children exists, as it does on our side.
            Peer();
            Widget popup;
            popup.setWindowFlags(Qt::ToolTip);
            popup.setGeometry(100, 100, 200, 300);
            popup.show();
            QApplication::processEvents();
        }),
    bench::Pair(
        "RepaintFiveHundredChildren",
        [] {
            RedrawWindow(Ours().frame, nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN);
            Pump();
        },
        [] {
            // update just marks a widget as due for painting; the painting itself happens in
            // processEvents.
            Peer().frame.update();
            for (Widget* child : Peer().children)
                child->update();
            QApplication::processEvents();
        }),
    bench::Pair(
        "RepaintOneChildOfMany",
        [] {
            InvalidateRect(Ours().children[CHILDREN / 2], nullptr, TRUE);
            Pump();
        },
        [] {
            Peer().children[CHILDREN / 2]->update();
            QApplication::processEvents();
        }),
    bench::Pair(
        "MoveFiveHundredChildren",
        [] {
            static int shift = 0;
            // Switches between 0 and 1, so the children really move by a pixel on each run yet
            // never drift away.
            shift ^= 1;
            HDWP batch = BeginDeferWindowPos(CHILDREN);
            for (int index = 0; index < CHILDREN; ++index) {
                RECT rect = PlaceOf(index);
                // The call may return a different handle from the one passed in, so the result
                // must replace batch each time.
                batch = DeferWindowPos(batch, Ours().children[size_t(index)], nullptr, rect.left + shift, rect.top, 0,
                                       0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
            }
            // The moves collected so far take effect here, together.
            EndDeferWindowPos(batch);
            Pump();
        },
        [] {
            static int shift = 0;
            shift ^= 1;
            for (int index = 0; index < CHILDREN; ++index)
                Peer().children[size_t(index)]->move(QtPlaceOf(index).topLeft() + QPoint(shift, 0));
            QApplication::processEvents();
        }),
    bench::Pair(
        "PostTenThousandMessages",
        [] {
            for (int index = 0; index < MANY; ++index)
                PostMessageW(Ours().frame, WM_APP, 0, 0);
            Pump();
        },
        [] {
            // The queue takes ownership and deletes the event after delivery, so each one has to
            // come from new.
            for (int index = 0; index < MANY; ++index)
                QApplication::postEvent(&Peer().frame, new QEvent(QEvent::User));
            QApplication::processEvents();
        }),
};

}

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    bench::RunAll(argc, argv);
    return 0;
}
