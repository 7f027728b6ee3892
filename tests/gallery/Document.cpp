/*
 * Builds a single document application by hand: Open registers a template that ties Poem, a plain
 * frame and PoemView together, and OnFileNew then creates one of each. Poem fills its lines when
 * it is new, and PoemView reads them to set its scroll range and to draw. The frame stays hidden
 * until it has its titles, menu and place, and a timer then shows it.
 */
#include "gallery/Gallery.h"

// A frame with a menu, a document and a scrolling view of it, as the class library makes them without any theme.
namespace
{

class Poem : public CDocument
{
    DECLARE_DYNCREATE(Poem)
public:
    BOOL OnNewDocument() override
    {
        // A single document template uses the same document object again for File New, so without
        // this a second call would leave 80 lines.
        lines.clear();
        for (int i = 1; i <= 40; ++i) {
            CString line;
            line.Format(u"%2d   The quick brown fox jumps over the lazy dog, and the dog doesn't mind.", i);
            lines.push_back(line);
        }
        return CDocument::OnNewDocument();
    }
    std::vector<CString> lines;
};
IMPLEMENT_DYNCREATE(Poem, CDocument)

class PoemView : public CScrollView
{
    DECLARE_DYNCREATE(PoemView)
public:
    static constexpr int LineHeight = 20;

    void OnInitialUpdate() override
    {
        auto& poem = static_cast<Poem&>(*GetDocument());
        // With 40 lines the height is 40 * 20 + 16 = 816, which leaves 8 pixels above the first
        // line and 8 below the last. The sizes have to be set after the document is filled, as it
        // is by now.
        SetScrollSizes(MM_TEXT, CSize(560, int(poem.lines.size()) * LineHeight + 16), CSize(200, 200),
                       CSize(LineHeight, LineHeight));
        CScrollView::OnInitialUpdate();
    }
    void OnDraw(CDC* dc) override
    {
        dc->SelectStockObject(DEFAULT_GUI_FONT);
        dc->SetBkMode(TRANSPARENT);
        // The top margin of 8 and the step of LineHeight must agree with the height given in
        // OnInitialUpdate, or the last lines can't be scrolled to.
        CRect rect(12, 8, 560, 8 + LineHeight);
        for (const CString& line : static_cast<Poem&>(*GetDocument()).lines) {
            dc->DrawText(line, rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
            rect.OffsetRect(0, LineHeight);
        }
    }
};
IMPLEMENT_DYNCREATE(PoemView, CScrollView)

HMENU CreateMenus()
{
    // A popup belongs to the bar once it is appended, and the bar to the window it is set on, so
    // nothing has to be destroyed by hand.
    HMENU bar = CreateMenu(), file = CreatePopupMenu(), edit = CreatePopupMenu();
    AppendMenuW(file, MF_STRING, ID_FILE_NEW, u"&New\tCtrl+N");
    AppendMenuW(file, MF_STRING, ID_FILE_SAVE, u"&Save\tCtrl+S");
    AppendMenuW(file, MF_SEPARATOR, 0, nullptr);
    AppendMenuW(file, MF_STRING, ID_APP_EXIT, u"E&xit");
    AppendMenuW(edit, MF_STRING, ID_EDIT_COPY, u"&Copy\tCtrl+C"); // nobody handles it: grey
    AppendMenuW(bar, MF_POPUP, UINT_PTR(file), u"&File");
    AppendMenuW(bar, MF_POPUP, UINT_PTR(edit), u"&Edit");
    return bar;
}

void Open(HWND window)
{
    static CWinApp app(u"Poems");
    app.AddDocTemplate(
        new CSingleDocTemplate(0x7F00, RUNTIME_CLASS(Poem), RUNTIME_CLASS(CFrameWnd), RUNTIME_CLASS(PoemView)));
    // Must come before OnFileNew, which would otherwise show the frame at its default place.
    app.m_nCmdShow = SW_HIDE;
    app.OnFileNew();
    auto* frame = static_cast<CFrameWnd*>(app.m_pMainWnd);
    frame->SetTitle(u"Poems");
    frame->GetActiveDocument()->SetTitle(u"Fox and Dog");
    // Puts the two titles set above together in the caption.
    frame->OnUpdateFrameTitle(TRUE);
    ::SetMenu(frame->m_hWnd, CreateMenus());
    // It lies over the page's own window.
    CRect place;
    GetWindowRect(window, &place);
    frame->MoveWindow(&place);
    // The callback can't capture anything, as it is passed as a plain function pointer, so it
    // finds the frame again by its handle. It stops its timer first and so runs once.
    SetTimer(frame->m_hWnd, 1, 10, [](HWND own, UINT, UINT_PTR timer, DWORD) {
        KillTimer(own, timer);
        CWnd::FromHandle(own)->ShowWindow(SW_SHOW);
        SetForegroundWindow(own);
    });
}

}

static gallery::Page page(u"Document", Open, 560, 380);
