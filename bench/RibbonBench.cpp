// A ribbon of 20 tabs and 1,000 commands: built from its description, and laid out while the window is sized. Beside it
// a tab widget of Qt with as many tool buttons, which reads the same text.

#include <QApplication>
#include <QHBoxLayout>
#include <QTabWidget>
#include <QToolButton>
#include <QXmlStreamReader>

#include <memory>

#include "Pairs.h"
#include "frames/ZynFrameWnd.h"
#include "ribbon/ZynRibbonBar.h"

namespace
{

// Together they make 20 * 5 * 10 = 1,000 commands.
constexpr int Tabs = 20, Panels = 5, Commands = 10; // in each

std::string Describe()
{
    std::string text = "<ZYN_RIBBON><HEADER><VERSION>1</VERSION></HEADER><RIBBON_BAR>"
                       "<ELEMENT_NAME>RibbonBar</ELEMENT_NAME><CATEGORIES>";
    // Numbers run on through all tabs, from 1000 to 1999, so each command has its own: command 3
    // of panel 2 in tab 1 is 1000 + 50 + 20 + 3 = 1073. Texts and keys start again in each panel.
    int id = 1000;
    for (int tab = 0; tab < Tabs; ++tab) {
        text += "<CATEGORY><ELEMENT_NAME>Category</ELEMENT_NAME><NAME>Tab " + std::to_string(tab) + "</NAME><PANELS>";
        for (int panel = 0; panel < Panels; ++panel) {
            text +=
                "<PANEL><ELEMENT_NAME>Panel</ELEMENT_NAME><NAME>Panel " + std::to_string(panel) + "</NAME><ELEMENTS>";
            for (int command = 0; command < Commands; ++command, ++id)
                text += "<ELEMENT><ELEMENT_NAME>Button</ELEMENT_NAME><ID><VALUE>" + std::to_string(id) +
                        "</VALUE></ID><TEXT>Item " + std::to_string(command) + "</TEXT><KEYS>C" +
                        std::to_string(command) + "</KEYS></ELEMENT>";
            text += "</ELEMENTS></PANEL>";
        }
        text += "</PANELS></CATEGORY>";
    }
    return text + "</CATEGORIES></RIBBON_BAR></ZYN_RIBBON>";
}

const std::string& Text()
{
    // The text is put together once, at the first call, and both sides read this same string.
    static const std::string text = Describe();
    return text;
}

struct Frame : CZynFrameWnd {
    CZynRibbonBar bar{FALSE};

    Frame()
    {
        // The window has to exist before the bar, which is created as its child.
        Create(nullptr, u"Ribbon", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 1200, 600));
        bar.Create(this);
        // The conversion is done for the first frame only; later ones pay just for reading the
        // description.
        static const CString text(platform::FromUtf8(Text()).c_str());
        bar.LoadFromBuffer(text);
    }
};

// The same pages, from the same text
std::unique_ptr<QTabWidget> ReadPeer()
{
    auto tabs = std::make_unique<QTabWidget>();
    QHBoxLayout* page = nullptr;
    QGridLayout* panel = nullptr;
    QToolButton* button = nullptr;
    QXmlStreamReader reader(QByteArray::fromStdString(Text()));
    // Only start tags count, and names are compared whole, so ELEMENTS and ELEMENT_NAME are passed
    // over. The three pointers hold what was opened last; they are null until then, so the text
    // must open a category before a panel and a panel before an element.
    while (!reader.atEnd()) {
        if (reader.readNext() != QXmlStreamReader::StartElement)
            continue;
        const auto name = reader.name();
        if (name == u"CATEGORY") {
            auto* widget = new QWidget;
            page = new QHBoxLayout(widget);
            tabs->addTab(widget, QString::number(tabs->count()));
        } else if (name == u"PANEL") {
            page->addLayout(panel = new QGridLayout);
        } else if (name == u"ELEMENT") {
            button = new QToolButton;
            button->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
            // The count before the addition gives the place, filling columns of three from the
            // top: the fifth button finds 4 there and goes to row 1 of column 1. The layout also
            // gives the button its parent, which later deletes it.
            panel->addWidget(button, panel->count() % 3, panel->count() / 3);
        } else if (name == u"TEXT") {
            button->setText(reader.readElementText());
        }
    }
    return tabs;
}

void AddRows()
{
    bench::Pair(
        "Built from its description",
        [] {
            auto* frame = new Frame;
            // Has the frame painted at once, so that the time includes a picture and not just the
            // reading.
            frame->UpdateWindow();
            frame->DestroyWindow(); // and is gone
        },
        [] {
            auto tabs = ReadPeer();
            tabs->resize(1200, 150);
            tabs->show();
        });

    // Both are made while the rows are added, outside the measured time. Being static, they can be
    // used by lambdas that capture nothing.
    static Frame* frame = new Frame;
    static std::unique_ptr<QTabWidget> peer = ReadPeer();
    peer->show();
    static int width = 0;
    bench::Pair(
        "Laid out while it is sized",
        [] {
            // Steps of 37 modulo 900 pass through all 900 values before one returns, and two in a
            // row always differ, so each step is a real change of size. After 888 comes 25, a
            // window 725 wide. Both sides move the same counter on.
            width = (width + 37) % 900;
            frame->SetWindowPos(nullptr, 0, 0, 700 + width, 600, SWP_NOMOVE | SWP_NOZORDER);
            frame->bar.UpdateWindow();
        },
        [] {
            width = (width + 37) % 900;
            peer->resize(700 + width, 150);
            QApplication::processEvents();
        });
}

}

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    // The program object has to stand before AddRows, which creates a frame already.
    CWinApp program(u"Ribbon");
    AddRows();
    bench::RunAll(argc, argv);
    // Buffered results must be written out here, as _Exit leaves them behind.
    std::fflush(stdout);
    std::_Exit(0); // the windows needn't be taken down
}
