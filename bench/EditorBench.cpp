// The code editor beside the toolkit's usual one, both with C++ in colours, folding and line numbers.

#include <QApplication>
#include <QKeyEvent>
#include <Qsci/qscilexercpp.h>
#include <Qsci/qsciscintilla.h>
#undef slots // one of our names

#include "Pairs.h"
#include "editor/ZynEditCtrl.h"

namespace
{

constexpr int Width = 800, Height = 600, Megabyte = 1'000'000;

// Whole copies of the part are added until a million characters are reached. A part has 193
// characters in 12 lines, so there are 5,182 copies with about 62,000 lines.
const std::string& Source()
{
    static const std::string text = [] {
        const std::string part = "// Puts a shape on the page.\nclass Shape : public Base\n{\npublic:\n"
                                 "    void Draw(int sides)\n    {\n        if (sides > 3) {\n"
                                 "            Paint(\"a word\", sides * 2); /* twice */\n        }\n    }\n};\n\n";
        std::string made;
        while (made.size() < Megabyte)
            made += part;
        return made;
    }();
    return text;
}

struct OurEditor {
    CWnd frame;
    CZynEditCtrl edit;

    OurEditor()
    {
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(0, 0, Width, Height), nullptr, 0);
        edit.SetEditorFont(TRUE, 10);
        edit.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, Width, Height), &frame, 1);
        edit.LoadXMLSettingsFromResource(903, u"EDITOR_XML_SETTINGS");
        edit.SetOutlineMargin(TRUE, 20);
        edit.SetLineNumbersMargin(TRUE, 30, 10);
        edit.EnableOutlining(TRUE);
        edit.EnableAutoOutlining(TRUE, TRUE);
    }
    // The text is converted once and kept, so later calls measure the editor and not the
    // conversion. UpdateWindow() brings the painting into the measured time.
    void Open()
    {
        static const CString text(Source().c_str());
        edit.SetWindowText(text);
        edit.UpdateWindow();
    }
    // SendMessage() returns only when the editor has dealt with the key, so the update after it
    // paints the result.
    void Press(UINT message, WPARAM key)
    {
        edit.SendMessage(message, key);
        edit.UpdateWindow();
    }
};

struct PeerEditor {
    QsciScintilla edit;
    QsciLexerCPP lexer;

    PeerEditor()
    {
        edit.resize(Width, Height);
        edit.setLexer(&lexer);
        edit.setFolding(QsciScintilla::BoxedTreeFoldStyle);
        edit.setMarginLineNumbers(0, true);
        edit.setMarginWidth(0, 50);
        edit.show();
        // The toolkit shows and paints through events. Handling them here keeps the first showing
        // out of what Open() does.
        QApplication::processEvents();
    }
    void Open()
    {
        static const QString text = QString::fromStdString(Source());
        edit.setText(text);
        QApplication::processEvents();
    }
    // sendEvent() delivers at once and doesn't take ownership, so the event can live on the stack.
    // A letter needs its text as well as its key, while keys such as Backspace do without.
    void Press(int key, const QString& text = {})
    {
        QKeyEvent event(QEvent::KeyPress, key, Qt::NoModifier, text);
        QApplication::sendEvent(&edit, &event);
        QApplication::processEvents();
    }
};

// There is one editor for each type, opened on first use and kept for the rest of the run.
// Measurements that use it find the caret where the one before left it, so those that depend on
// the place set it themselves.
template <class Editor>
Editor& Opened()
{
    static Editor* editor = [] {
        auto* made = new Editor;
        made->Open();
        return made;
    }();
    return *editor;
}

void RegisterAll()
{
    // A new editor is made and destroyed in each round, so this counts building the window as well
    // as loading the text.
    bench::Pair(
        "editor open 1 MB", [] { OurEditor().Open(); }, [] { PeerEditor().Open(); });
    bench::Pair(
        "editor type and delete a letter, 1 MB",
        [] {
            OurEditor& editor = Opened<OurEditor>();
            // The caret goes to the middle of the text, and the letter typed there is deleted
            // again. The text is the same after each round, however many there are.
            editor.edit.SetCaret(Megabyte / 2);
            editor.Press(WM_CHAR, u'x');
            editor.Press(WM_CHAR, VK_BACK);
        },
        [] {
            PeerEditor& editor = Opened<PeerEditor>();
            editor.edit.SendScintilla(QsciScintilla::SCI_GOTOPOS, Megabyte / 2);
            editor.Press(Qt::Key_X, "x");
            editor.Press(Qt::Key_Backspace);
        });
    bench::Pair(
        "editor a page down, 1 MB",
        [page = 0]() mutable {
            OurEditor& editor = Opened<OurEditor>();
            // The first round and each 500th after it begin at the top. With about 62,000 lines a
            // page would need more than 120 of them to reach the end before that, so there is
            // always a further page to go to.
            if (page++ % 500 == 0)
                editor.edit.SetCaret(0);
            editor.Press(WM_KEYDOWN, VK_NEXT);
        },
        [page = 0]() mutable {
            PeerEditor& editor = Opened<PeerEditor>();
            if (page++ % 500 == 0)
                editor.edit.SendScintilla(QsciScintilla::SCI_GOTOPOS, 0);
            editor.Press(Qt::Key_PageDown);
        });
    bench::Pair(
        "editor find what isn't there, 1 MB",
        [] {
            int offset = 0, length = 0;
            benchmark::DoNotOptimize(Opened<OurEditor>().edit.FindText(offset, length, u"nowhere", TRUE, TRUE, FALSE));
        },
        [] {
            benchmark::DoNotOptimize(
                Opened<PeerEditor>().edit.findFirst("nowhere", false, true, false, false, true, 0, 0));
        });
}

}

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    RegisterAll();
    bench::RunAll(argc, argv);
}
