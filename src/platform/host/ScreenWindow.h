#pragma once
// A native window on a real screen, with a copy of what it shows.

#include <QBackingStore>
#include <QDeadlineTimer>
#include <QRegion>
#include <QTimer>
#include <QWindow>

#include "platform/host/Desktop.h"

class QDropEvent;

namespace platform::host
{

class ScreenDesktop;

class ScreenWindow : public QWindow
{
public:
    ScreenWindow(ScreenDesktop& desktop, WindowId id, const WindowOptions& options, QWindow* owner);

    WindowId Id() const { return m_id; }
    WindowKind Kind() const { return m_kind; }
    void SetOwner(QWindow* owner); // while it is shown
    void SetRect(const RECT& rect);
    void LeaveToDesktop() { m_isDesktops = true; }
    void SetLimits(const SizeLimits& limits);
    void Show(ShowState state);
    void Present(const Pixels& image, std::span<const RECT> areas, bool now);
    void SetOverlay(const RECT& area, const Pixels& mask);
    bool SetEditing(bool editing) { return std::exchange(m_editing, editing) != editing; }
    bool TakesFocus() const { return m_kind == WindowKind::Frame || m_kind == WindowKind::Dialog; }
    // By the window manager.
    bool IsManaged() const { return m_kind != WindowKind::Popup && m_kind != WindowKind::Overlay; }
    bool IsMinimized() const { return m_state == ShowState::Minimized; }

    QAccessibleInterface* accessibleRoot() const override;

protected:
    bool event(QEvent* event) override;

private:
    void PrepareStore(const QSize& size);
    void ToggleOverlay(const QRegion& within, QImage& target) const;
    void Flush(const QRegion& region);
    void RepeatOpacity(int wait);
    void WaitUntilExposed();
    void SetMinimized(bool minimized);
    void MouseEvent(QMouseEvent* event);
    void WheelEvent(QWheelEvent* event);
    void KeyEvent(QKeyEvent* event);
    void DragEvent(QDropEvent* event);
    int AnswerDrag(const DragStep& step);
    void StateEvent();
    void TellState();
    void GeometryEvent(bool isStateKnown = false);
    void TellPlace(const QRect& rect);
    bool IsHeldBack(const QRect& real);
    void LookForRefusal();

    ScreenDesktop& m_desktop;
    WindowId m_id;
    WindowKind m_kind;
    bool m_translucent;
    SizeLimits m_limits;
    QRect m_rect;                // as the layer knows it
    QRect m_seen;                // as the toolkit told it last
    std::vector<QRect> m_asked;  // not yet confirmed
    bool m_isDesktops = false;   // which moves it with the mouse
    bool m_isMaximizing = false; // the desktop gives the next size by itself, if there is one
    QTimer m_lookForRefusal;
    QTimer m_maximized; // by the desktop: the size comes along
    int m_wheel[2]{};   // turned, but not yet a whole notch
    ShowState m_state = ShowState::Hidden;
    QDeadlineTimer m_mayRefuse; // until then a normal state isn't the user's wish
    bool m_editing = false;
    QBackingStore m_store;
    QRegion m_painted; // what the store holds
    QRegion m_waiting; // painted before the window was on the screen
    QRect m_overlay;
    QImage m_overlayMask;
};

}
