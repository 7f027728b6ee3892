/*
 * Opens the print page of the ribbon's backstage, works its controls as a user would, and checks
 * what a view of five pages is then told to print. The view logs its page range instead of
 * printing; the fixture puts the page into the backstage, and the tests press buttons by sending
 * WM_COMMAND. Printing follows only when messages are settled, so the log is read before and after
 * that. One test apart from these checks how a printer entry words its name and status.
 */
#include "ribbon/ZynRibbonBackstagePagePrint.h"

#include "frames/ZynPrintSettings.h"
#include "resources/ribbon/PrintPageIds.h"
#include "ribbon/RibbonFrame.h"
#include "ribbon/ZynRibbonBackstageView.h"
#include "ribbon/ZynRibbonBackstageViewItem.h"
#include "ribbon/ZynRibbonMainButton.h"

namespace
{

// Writes down how it would print.
class Pages : public CView
{
public:
    BOOL OnPreparePrinting(CPrintInfo* info) override
    {
        // Fixes the last page for the whole document: four steps forward from page 1 reach it.
        info->SetMaxPage(5);
        return PrepareViewPrinting(this, info);
    }
    void OnDraw(CDC*) override {}

protected:
    afx_msg void OnPrintCommand()
    {
        CPrintInfo info;
        ASSERT_TRUE(PendingPrint().isPending); // else a dialog would wait for somebody
        ASSERT_TRUE(OnPreparePrinting(&info));
        CString text;
        text.Format(u"pages %u to %u", info.GetFromPage(), info.GetToPage());
        Log().push_back(std::string(CStringA(text)));
        ::DeleteDC(info.m_pPD->m_pd.hDC);
    }
    DECLARE_MESSAGE_MAP()
};

BEGIN_MESSAGE_MAP(Pages, CView)
ON_COMMAND(ID_FILE_PRINT, &Pages::OnPrintCommand)
END_MESSAGE_MAP()

class PrintPageTest : public RibbonProgram
{
protected:
    PrintPageTest()
    {
        bar.SetMainButton(&button, CSize(40, 40));
        bar.SetTabStyleMainButton(TRUE, FALSE);
        view = new Pages; // goes with its window
        view->Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 1, 1), frame, AFX_IDW_PANE_FIRST);
        frame->SetActiveView(view);
        bar.AddBackstageCategory(u"File");
        Add(bar.GetBackstageCategory()->GetPanel(0), 0, u"Print")
            ->AddSubItem(new CZynRibbonBackstageViewItemForm(0, RUNTIME_CLASS(CZynRibbonBackstagePagePrint)));
        bar.SetBackstageEnabled(TRUE);
        Relayout();
        // Drops what building the ribbon has logged, so that a test sees its own entries alone.
        TakeLog();
    }
    // The button is a member here and is destroyed before the base class, so the bar has to let go
    // of it first.
    ~PrintPageTest() override { bar.SetMainButton(nullptr, CSize(0, 0)); }

    // Finds the page by its runtime class among the children of the backstage view; null if no
    // backstage is open or none of them is such a page.
    CWnd* OpenPage()
    {
        bar.ShowBackstagePrintPage();
        test::Settle();
        CZynRibbonBackstageView* backstage = frame->GetFrameSupport()->GetBackstageView();
        for (CWnd* child = backstage ? backstage->GetWindow(GW_CHILD) : nullptr; child; child = child->GetNextWindow())
            if (child->IsKindOf(RUNTIME_CLASS(CZynRibbonBackstagePagePrint)))
                return child;
        return nullptr;
    }

    CZynRibbonMainButton button;
    Pages* view;
};

TEST_F(PrintPageTest, TheViewPrintsWhatWasChosenOnceAndOnlyThen)
{
    CWnd* page = OpenPage();
    ASSERT_NE(page, nullptr);
    EXPECT_TRUE(page->GetDlgItem(AFX_ID_PREVIEW_PRINT)->IsWindowEnabled());
    page->GetDlgItem(IDC_PRINT_FROM)->SetWindowText(u"2"); // which chooses the range
    page->GetDlgItem(IDC_PRINT_TO)->SetWindowText(u"4");
    page->SendMessage(WM_COMMAND, AFX_ID_PREVIEW_PRINT);
    // The command has been handled by now, yet nothing is printed before Settle, after which the
    // backstage has closed too.
    EXPECT_TRUE(TakeLog().empty());
    test::Settle();
    EXPECT_EQ(frame->GetFrameSupport()->GetBackstageView(), nullptr);
    EXPECT_EQ(TakeLog(), Lines{"pages 2 to 4"});
    EXPECT_FALSE(PendingPrint().isPending);

    // Closing the page instead of printing must log nothing; the range 2 to 4 from before must not
    // be printed a second time.
    page = OpenPage();
    ASSERT_NE(page, nullptr);
    frame->GetFrameSupport()->GetBackstageView()->SendMessage(WM_CLOSE);
    test::Settle();
    EXPECT_TRUE(TakeLog().empty());
}

TEST_F(PrintPageTest, TheButtonsTurnThePages)
{
    CWnd* page = OpenPage();
    ASSERT_NE(page, nullptr);
    const auto isEnabled = [page](int id) { return page->GetDlgItem(id)->IsWindowEnabled() != FALSE; };
    EXPECT_FALSE(isEnabled(AFX_ID_PREVIEW_PREV));
    for (int i = 0; i < 4; ++i) {
        EXPECT_TRUE(isEnabled(AFX_ID_PREVIEW_NEXT));
        page->SendMessage(WM_COMMAND, AFX_ID_PREVIEW_NEXT);
    }
    EXPECT_FALSE(isEnabled(AFX_ID_PREVIEW_NEXT));
    EXPECT_TRUE(isEnabled(AFX_ID_PREVIEW_PREV));
    CString text;
    page->GetDlgItemText(IDC_PRINT_PAGE_NUMBER, text);
    EXPECT_EQ(text, u"Page 5");
}

TEST(PrinterEntryTest, TellsItsNameAndAllItsTroubles)
{
    CZynPrinterEntry printer;
    printer.m_strName = u"\\\\office\\Laser";
    printer.m_strServer = u"\\\\office";
    // Two bits give two texts joined by a semicolon. The server goes out of the name and behind
    // it: \\office\Laser reads "Laser on office".
    printer.m_dwStatus = PRINTER_STATUS_PAPER_OUT | PRINTER_STATUS_DOOR_OPEN;
    EXPECT_EQ(printer.GetDisplayText(), u"Laser on office\nPrinter Door Open; Paper Out");
    printer.m_strServer.Empty();
    printer.m_strName = u"Laser";
    // With no bit set the second line is "Ready", and with no server the first is the bare name.
    printer.m_dwStatus = 0;
    EXPECT_EQ(printer.GetDisplayText(), u"Laser\nReady");
}

}
