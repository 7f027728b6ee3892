/*
 * Prints a view of ten pages into a PDF file and examines the file with pdftotext and pdftoppm,
 * then goes on to page ranges, a bare printer DC, a full disk and the preview. The fixture answers
 * the question for a file name with Target and puts the former function back when it ends. A
 * command sent to Report starts MFC's printing, which prepares the job, begins it, calls
 * OnPrepareDC() and OnPrint() for each page and ends it. Report::Begun goes up at the beginning
 * and down at the end, so zero after a job means that nothing was left open.
 */
#include <sys/resource.h>

#include <csignal>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "platform/base/String.h"
#include "platform/gdi/Printers.h"
#include "support/Program.h"

namespace
{

constexpr int Pages = 10;

// Ten pages of text, with a picture, a curve and a mark that lets the paper shine through.
class Report : public CView
{
    DECLARE_DYNCREATE(Report)

public:
    BOOL OnPreparePrinting(CPrintInfo* info) override
    {
        // With m_isOpen no last page is named, and OnPrepareDC() has to end the job instead.
        if (m_isOpen)
            return DoPreparePrinting(info);
        info->SetMaxPage(Pages);
        if (!DoPreparePrinting(info))
            return FALSE;
        // The range goes in after DoPreparePrinting() has set up the print data, as if it had been
        // chosen in the dialog.
        if (m_from) {
            info->m_pPD->m_pd.nFromPage = m_from;
            info->m_pPD->m_pd.nToPage = m_to;
        }
        return TRUE;
    }
    void OnPrepareDC(CDC* dc, CPrintInfo* info) override
    {
        CView::OnPrepareDC(dc, info);
        // For the screen info is null. The base class ends a job of unknown length after its first
        // page, so its answer has to be replaced after the call: page 10 goes on, page 11 stops.
        if (info && m_isOpen)
            info->m_bContinuePrinting = info->m_nCurPage <= Pages;
    }
    void OnBeginPrinting(CDC* dc, CPrintInfo*) override
    {
        m_inch = dc->GetDeviceCaps(LOGPIXELSY);
        // A negative height asks for the size of the characters without the extra space above
        // them. Eleven points at 600 dots per inch give -600 * 11 / 72 = -91.
        m_font.CreateFont(-m_inch * 11 / 72, 0, 0, 0, FW_NORMAL, FALSE, FALSE, FALSE, 0, 0, 0, 0, 0, u"Arial");
        ++Begun;
    }
    void OnPrint(CDC* dc, CPrintInfo* info) override
    {
        CFont* old = dc->SelectObject(&m_font);
        dc->SetBkMode(TRANSPARENT);
        const int line = m_inch / 5;
        CString text;
        for (int i = 1; i <= 30; ++i) {
            // The line has letter pairs that fonts may join into one glyph, and Cyrillic letters.
            // Both have to come out of the PDF as the characters that went in.
            text.Format(u"Page %u, line %d: office, tt ti, \u0416\u0443\u043A.", info->m_nCurPage, i);
            dc->TextOut(m_inch, m_inch + i * line, text);
        }
        dc->FillSolidRect(m_inch, m_inch / 2, m_inch, m_inch / 4, RGB(200, 0, 0));
        dc->Ellipse(m_inch * 5, m_inch / 4, m_inch * 7, m_inch);
        // The font must be out of the DC before OnEndPrinting() deletes it.
        dc->SelectObject(old);
    }
    void OnEndPrinting(CDC*, CPrintInfo*) override
    {
        // Frees the member for the next job, which calls CreateFont() on it again.
        m_font.DeleteObject();
        --Begun;
    }
    void OnDraw(CDC* dc) override {}

    static inline int Begun = 0;
    bool m_isOpen = false;     // it doesn't say how many pages there are
    WORD m_from = 0, m_to = 0; // what the user wants of them; 0: all

protected:
    DECLARE_MESSAGE_MAP()

private:
    CFont m_font;
    int m_inch = 0;
};
IMPLEMENT_DYNCREATE(Report, CView)
BEGIN_MESSAGE_MAP(Report, CView)
ON_COMMAND(ID_FILE_PRINT_DIRECT, &Report::OnFilePrint)
ON_COMMAND(ID_FILE_PRINT_PREVIEW, &Report::OnFilePrintPreview)
END_MESSAGE_MAP()

std::string Output(const std::string& command)
{
    std::string output;
    FILE* pipe = popen(command.c_str(), "r");
    char block[4096];
    // Blocks are appended by size, since a picture may contain zero bytes. The loop ends when
    // fread() gives nothing more.
    while (size_t size = fread(block, 1, sizeof block, pipe))
        output.append(block, size);
    pclose(pipe);
    return output;
}

int Count(const std::string& text, const std::string& part)
{
    int count = 0;
    // Goes on behind each match, so matches don't overlap. The part must not be empty, or the
    // position would stand still and the loop would not end.
    for (size_t at = 0; (at = text.find(part, at)) != text.npos; at += part.size())
        ++count;
    return count;
}

}

class PrintingTest : public Program
{
public:
    PrintingTest()
    {
        // The process number keeps test programs that run at the same time out of each other's
        // folder.
        folder = std::filesystem::temp_directory_path() / ("printing" + std::to_string(getpid()));
        std::filesystem::create_directory(folder);
        Target = folder / "Report.pdf";
        // The function captures nothing, so the path it gives has to be static.
        platform::AskForPrinters().fileName = [](HWND, std::u16string_view, std::u16string& path) {
            path = Target.u16string();
            return true;
        };
        frame = new CFrameWnd;
        app.m_pMainWnd = frame;
        frame->Create(nullptr, u"Report", WS_OVERLAPPEDWINDOW, CRect(100, 100, 900, 700));
        CCreateContext context;
        context.m_pNewViewClass = RUNTIME_CLASS(Report);
        view = static_cast<Report*>(frame->CreateView(&context));
        frame->SetActiveView(view);
        frame->RecalcLayout();
        frame->ShowWindow(SW_SHOW);
        test::Settle();
    }
    ~PrintingTest() override
    {
        // The answer is put back before the folder that it points into is removed.
        platform::AskForPrinters().fileName = asked;
        std::filesystem::remove_all(folder);
    }

    // Member initializers run before the constructor's body, so this still holds the function that
    // was there before the fixture replaced it.
    decltype(platform::AskForPrinters().fileName) asked = platform::AskForPrinters().fileName;
    std::filesystem::path folder;
    static inline std::filesystem::path Target;
    CFrameWnd* frame;
    Report* view;
};

TEST_F(PrintingTest, PagesBecomeADocumentWhoseTextCanBeFound)
{
    view->SendMessage(WM_COMMAND, ID_FILE_PRINT_DIRECT);
    // SendMessage() returns when the job is done, so the file can be looked for at once.
    ASSERT_TRUE(std::filesystem::exists(Target));
    const std::string text = Output("pdftotext -layout '" + Target.string() + "' -");
    // pdftotext ends each page with a form feed.
    EXPECT_EQ(Count(text, "\f"), Pages);
    EXPECT_EQ(Count(text, ": office, tt ti, Жук."), Pages * 30);
    EXPECT_NE(text.find("Page 7, line 30"), text.npos);

    // The red mark, an inch from the printable area's corner, on paper of the usual size
    const std::string picture = Output("pdftoppm -r 72 -f 3 -l 3 '" + Target.string() + "'");
    int width = 0, height = 0, start = 0;
    // The header is read as text, and %n stores how many characters it took. It isn't counted in
    // the result, so two values are expected.
    ASSERT_EQ(std::sscanf(picture.c_str(), "P6 %d %d 255%n", &width, &height, &start), 2);
    CDC printer;
    ASSERT_TRUE(app.CreatePrinterDC(printer));
    EXPECT_NEAR(width, printer.GetDeviceCaps(PHYSICALWIDTH) * 72. / printer.GetDeviceCaps(LOGPIXELSX), 1);
    EXPECT_NEAR(height, printer.GetDeviceCaps(PHYSICALHEIGHT) * 72. / printer.GetDeviceCaps(LOGPIXELSY), 1);
    // One white space follows the header, then come three bytes for each pixel. At 72 dots per
    // inch the mark's middle is 36 + 9 down and 72 + 36 across, and 18 each way is the distance of
    // the printable area from the paper's edge. On paper 612 pixels wide this is (63 * 612 + 126)
    // * 3 = 116046 bytes into the pixels.
    const size_t at = size_t(start) + 1 + size_t((36 + 18 + 9) * width + 72 + 18 + 36) * 3;
    EXPECT_EQ(int(BYTE(picture[at])), 200);
    EXPECT_EQ(int(BYTE(picture[at + 1])), 0);
    EXPECT_EQ(Report::Begun, 0);
}

TEST_F(PrintingTest, ARangeMayBeTypedFromItsEnd)
{
    // Pages 5 to 2 mean the same as 2 to 5: four pages, still printed in rising order.
    view->m_from = 5;
    view->m_to = 2;
    view->SendMessage(WM_COMMAND, ID_FILE_PRINT_DIRECT);
    const std::string text = Output("pdftotext -layout '" + Target.string() + "' -");
    EXPECT_EQ(Count(text, "\f"), 4);
    EXPECT_LT(text.find("Page 2, line 1:"), text.find("Page 5, line 1:"));
}

TEST_F(PrintingTest, PaperIsNoScreen)
{
    CDC printer;
    ASSERT_TRUE(app.CreatePrinterDC(printer));
    const int dpi = printer.GetDeviceCaps(LOGPIXELSY);
    TEXTMETRIC metrics{};
    printer.GetTextMetrics(&metrics);
    // Scaled to 96 dots per inch, the height must be between 14 and 18, whatever the printer's
    // resolution.
    EXPECT_NEAR(metrics.tmHeight * 96. / dpi, 16, 2) << "readable without any font of its own";
    // No output name is given, so the file is the one the fixture answers with.
    DOCINFO document{sizeof(DOCINFO), u"Test", nullptr, nullptr, 0};
    ::StartDocW(printer, &document);
    ::StartPage(printer);
    EXPECT_EQ(printer.GetPixel(dpi, dpi), CLR_INVALID) << "or text would be made readable on black";
    // A round clip has a row for each pixel, and isn't written with each line.
    CRgn round;
    round.CreateEllipticRgn(0, 0, 4 * dpi, 4 * dpi);
    printer.SelectClipRgn(&round);
    // Draws 500 lines under one clip. If the circle's rows were written again for each line, the
    // file would grow far beyond the limit checked below.
    for (int y = 0; y < 500; ++y) {
        printer.MoveTo(0, y * 4);
        printer.LineTo(4 * dpi, y * 4);
    }
    ::EndPage(printer);
    ::EndDoc(printer);
    EXPECT_LT(std::filesystem::file_size(Target), 100'000u);
}

TEST_F(PrintingTest, AFullDiskIsSaidAndLeavesTheOldFileAlone)
{
    // The temporary stream closes at the end of the statement, so the old content is on the disk
    // before the limit applies.
    std::ofstream(Target) << "old";
    // Going beyond the size limit would otherwise end the process by this signal. Ignored, it lets
    // the write fail with an error, as a full disk does.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit before{}, small{2000, RLIM_INFINITY};
    getrlimit(RLIMIT_FSIZE, &before);
    // The hard limit stays as it was, since an ordinary process can't raise it again once it is
    // lowered.
    small.rlim_max = before.rlim_max;
    setrlimit(RLIMIT_FSIZE, &small);
    std::u16string said;
    // Has to be queued before the command, which doesn't return until the message box is closed.
    // It collects the texts of the box's children and then closes it with Enter.
    test::Later([&] {
        HWND box = ::GetActiveWindow();
        WCHAR text[200] = {};
        for (HWND child = ::GetWindow(box, GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT)) {
            ::GetWindowTextW(child, text, int(std::size(text)));
            said += text;
        }
        test::Key(VK_RETURN);
    });
    view->SendMessage(WM_COMMAND, ID_FILE_PRINT_DIRECT);
    // The limit holds for the whole process, so it is lifted before anything else is written.
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_NE(said.find(u"disk is full"), said.npos);
    std::string content;
    std::ifstream(Target) >> content;
    EXPECT_EQ(content, "old");
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder), {}), 1); // nothing half-made
    EXPECT_EQ(Report::Begun, 0);
    // The frame is disabled during printing, and a job that fails has to enable it again as well.
    EXPECT_TRUE(frame->IsWindowEnabled());
}

TEST_F(PrintingTest, ThePreviewShowsThePagesAndGivesThePlaceBack)
{
    // The preview has to work both with a known number of pages and with one that shows only when
    // OnPrepareDC() stops.
    for (bool isOpen : {false, true}) {
        view->m_isOpen = isOpen;
        view->SendMessage(WM_COMMAND, ID_FILE_PRINT_PREVIEW);
        auto* preview = dynamic_cast<CPreviewView*>(frame->GetActiveView());
        ASSERT_TRUE(preview);
        EXPECT_FALSE(view->IsWindowVisible());
        test::Settle();
        // White paper with something written on it
        CRect place;
        preview->GetWindowRect(&place);
        const test::Picture screen = test::TakeArea(place);
        EXPECT_EQ(screen.At(place.Width() / 2, place.Height() - 40), COLORREF(RGB(255, 255, 255)));
        // Thirty steps are more than there are pages, so the preview must stop at the tenth by
        // itself.
        for (int i = 0; i < 30; ++i)
            preview->SendMessage(WM_COMMAND, AFX_ID_PREVIEW_NEXT);
        EXPECT_EQ(preview->m_nCurrentPage, UINT(Pages));
        preview->SendMessage(WM_COMMAND, AFX_ID_PREVIEW_PREV);
        EXPECT_EQ(preview->m_nCurrentPage, UINT(Pages - 1));
        preview->SendMessage(WM_COMMAND, AFX_ID_PREVIEW_ZOOMIN);
        EXPECT_EQ(preview->m_nZoomState, UINT(CPreviewView::ZOOM_MIDDLE));
        test::Key(VK_OEM_PLUS); // a notebook has no other one
        EXPECT_EQ(preview->m_nZoomState, UINT(CPreviewView::ZOOM_IN));
        test::Key(VK_OEM_MINUS);
        EXPECT_EQ(preview->m_nZoomState, UINT(CPreviewView::ZOOM_MIDDLE));
        CWnd* zoomOut = frame->GetDlgItem(AFX_IDW_PREVIEW_BAR)->GetDlgItem(AFX_ID_PREVIEW_ZOOMOUT);
        // A disabled button takes neither the focus nor a click, so its state is not left to
        // chance.
        zoomOut->EnableWindow();
        zoomOut->SetFocus(); // as a click does
        zoomOut->SendMessage(BM_CLICK);
        EXPECT_EQ(CWnd::GetFocus(), preview); // where Escape and Page Down work
        // The preview keeps its print job open for as long as it is shown.
        EXPECT_EQ(Report::Begun, 1);
        frame->SendMessage(WM_CLOSE); // ends the preview, not the frame
        test::Settle();
        EXPECT_EQ(frame->GetActiveView(), view);
        EXPECT_TRUE(view->IsWindowVisible());
        EXPECT_EQ(Report::Begun, 0);
    }
    // This time the preview is left by activating another view instead of by closing. The view and
    // the job have to be put in order just the same.
    view->SendMessage(WM_COMMAND, ID_FILE_PRINT_PREVIEW);
    frame->SetActiveView(view); // as a command does that shows another view
    EXPECT_TRUE(view->IsWindowVisible());
    EXPECT_EQ(frame->GetActiveView(), view);
    EXPECT_EQ(Report::Begun, 0);
}
