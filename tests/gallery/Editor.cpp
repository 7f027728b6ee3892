/*
 * Builds three editors in one window and brings each into a state worth seeing. Every editor
 * passes through the same constructor, which applies settings, margins and outlining; the host
 * then adds what is special to one of them. Positions are mostly searched for in the text, so they
 * hold after an edit of it, but a few lines and one caret offset are plain numbers. The completion
 * list is opened later, from a timer.
 */
#include "core/ZynCommonTools.h"
#include "editor/ZynEditCtrl.h"
#include "editor/ZynEditMarker.h"
#include "editor/ZynIntelliSenseWnd.h"
#include "gallery/Gallery.h"

// What the code editor shows beyond the program's own view of it: collapsed blocks, selections, markers, signs for
// blanks, words called incorrect, dark colours and the completion list.
namespace
{

class Editor : public CZynEditCtrl
{
public:
    // The window must exist before the text and the margins are set, so Create comes ahead of
    // them.
    Editor(CWnd* parent, const CRect& rect, LPCTSTR text)
    {
        SetEditorFont(TRUE, 10);
        Create(WS_CHILD | WS_VISIBLE | WS_BORDER, rect, parent, 1);
        LoadXMLSettingsFromResource(903, u"EDITOR_XML_SETTINGS");
        SetWindowText(text);
        SetOutlineMargin(TRUE, 20);
        SetLineNumbersMargin(TRUE, 30, 10);
        EnableOutlining(TRUE);
        EnableAutoOutlining(TRUE, TRUE);
        SetGutterMode(TRUE);
        EnableChangeTracking(TRUE);
        SetCurrentLineHighlight(TRUE, 3, TRUE);
    }
    BOOL IsWordCorrect(const CString& word, int, int) override { return word != u"teh"; }
    // The string passed in is ignored: the same twelve names are offered whatever has been typed.
    void OnFillIntelliSenseList(CObList& list, const CString&) override
    {
        for (LPCTSTR name : {u"push_back", u"size", u"begin", u"end", u"insert", u"erase", u"reserve", u"capacity",
                             u"front", u"back", u"data", u"clear"})
            list.AddTail(new CZynIntelliSenseEntry(name));
    }
};

constexpr LPCTSTR Text = u"/* A comment\n   of two lines */\n"
                         u"class Shape : public Base\n{\n\tvoid Draw()\n\t{\n\t\tPaint(\"a \\\"word\\\"\");\n\t}\n"
                         u"\n\tint\tsides = 3; // teh number\n};\n\n"
                         u"int main()\n{\n    if (ready) {\n        return 1;\n    }\n"
                         u"    return 0; // https://example.org/a?b=c\n}\n";

class Host : public CWnd
{
public:
    explicit Host(CWnd* parent)
    {
        CRect client;
        parent->GetClientRect(client);
        Create(AfxRegisterWndClass(0, nullptr, ::GetSysColorBrush(COLOR_BTNFACE)), nullptr,
               WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN, client, parent, 1);
        auto rect = [this](int left, int top, int right, int bottom) {
            return CZynCommonTools::ScaleRectByDpi(CRect(left, top, right, bottom), this);
        };
        auto* plain = new Editor(this, rect(8, 8, 446, 332), Text);
        plain->m_bErrorWords = plain->m_bHyperlinks = TRUE;
        plain->m_bShowWhitespace = TRUE;
        plain->InsertMarker(new CZynEditMarker(4, CZynEditMarker::Bookmark));
        auto* line = new CZynLineColorMarker(9, COLORREF(-1), RGB(255, 240, 180), 0, TRUE);
        line->m_bAdaptDark = TRUE;
        plain->InsertMarker(line);
        // "return 0" is searched for because plain "return" would find "return 1" first; the six
        // characters marked are the word "return".
        const int word = plain->m_text.GetText().Find(u"return 0");
        plain->InsertMarker(new CZynHiliteMarker(word, word + 6, RGB(0, 0, 0), RGB(180, 240, 190)));
        plain->SetSel(plain->m_text.GetText().Find(u"ready"), plain->m_text.GetText().Find(u"1;"), FALSE, TRUE);

        auto* dark = new Editor(this, rect(454, 8, 892, 332), Text);
        dark->m_clrBack = RGB(30, 30, 30);
        dark->m_clrText = RGB(220, 220, 220);
        dark->m_bHyperlinks = TRUE;
        dark->InsertText(u"const bool typed = true;\n", dark->LineToOffset(12));
        dark->ToggleNodeAtLine(0);
        dark->ToggleNodeAtLine(dark->m_text.GetText().Find(u"void Draw"));
        // Searched for only after the insertion above, which moved "int main" further down.
        dark->SetCaret(dark->m_text.GetText().Find(u"int main"));

        auto* completing = new Editor(this, rect(8, 340, 892, 640), u"std::vector<int> numbers;\nnumbers.pu\n");
        // The first line has 25 characters and a line break, so the second starts at 26; its ten
        // characters "numbers.pu" end at 36, right behind "pu".
        completing->SetCaret(36);
        // Once the window is seen: the list closes when it loses the focus.
        ::SetTimer(completing->m_hWnd, 77, 50, [](HWND own, UINT, UINT_PTR timer, DWORD) {
            ::KillTimer(own, timer);
            // The callback can't capture anything, so the editor is found again through its
            // handle.
            auto* edit = static_cast<CZynEditCtrl*>(CWnd::FromHandlePermanent(own));
            edit->SetFocus();
            edit->InvokeIntelliSense();
        });
    }
    // Nobody keeps the pointer that the page's lambda gets from new, so the host frees itself with
    // its window.
    void PostNcDestroy() override { delete this; }
};

gallery::Page page(
    u"Editor", [](HWND window) { new Host(CWnd::FromHandle(window)); }, 900, 650);

}
