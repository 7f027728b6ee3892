// The least that a program of the toolkit needs to show a line of text; StartBench measures against it.
#include <QBackingStore>
#include <QGuiApplication>
#include <QPainter>
#include <QWindow>

#include <cstdlib>
#include <unistd.h>

int main(int argc, char** argv)
{
    QGuiApplication application(argc, argv);
    QWindow window;
    window.setSurfaceType(QSurface::RasterSurface);
    window.setGeometry(100, 100, 800, 600);
    window.show();
    QBackingStore store(&window);
    store.resize(window.size());
    while (!window.isExposed())
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    QRect all(QPoint(), window.size());
    store.beginPaint(all);
    {
        QPainter painter(store.paintDevice());
        painter.fillRect(all, Qt::white);
        painter.drawText(20, 32, "The first picture");
    }
    store.endPaint();
    store.flush(all);
    QCoreApplication::processEvents();
    if (write(STDOUT_FILENO, "!", 1) != 1)
        return 1;
    std::_Exit(0);
}
