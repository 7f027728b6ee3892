/*
 * Draws a sample page for printing and shows it in two preview controls side by side, one fitted
 * to the whole page and one at a zoom of 20. Open creates a small hidden view and gives it to both
 * controls, which rely on it to draw their pages. The drawing is measured in inches of the target
 * device, so it keeps its proportions at different resolutions.
 */
#include "frames/ZynPrintPreviewCtrl.h"
#include "gallery/Gallery.h"
#include "gallery/Story.h"

BEGIN_MESSAGE_MAP(Story, CView)
ON_COMMAND(ID_FILE_PRINT, &CView::OnFilePrint)
END_MESSAGE_MAP()

void Story::OnPrint(CDC* dc, CPrintInfo* info)
{
    const int inch = dc->GetDeviceCaps(LOGPIXELSX);
    CFont heading, text;
    // Turns points into device units, 72 to the inch: at 600 DPI a 24 point heading gives -200.
    // The minus sign asks for character height without internal leading.
    heading.CreateFont(-inch * 24 / 72, 0, 0, 0, FW_NORMAL, 0, 0, 0, 0, 0, 0, 0, 0, u"Segoe UI");
    text.CreateFont(-inch * 11 / 72, 0, 0, 0, FW_NORMAL, 0, 0, 0, 0, 0, 0, 0, 0, u"Times New Roman");
    dc->SetBkMode(TRANSPARENT);
    CRect area = info->m_rectDraw;
    area.DeflateRect(inch * 3 / 4, inch * 3 / 4);
    CString title, line(u"A printed page takes the text as it stands, breaks it where the paper ends, and looks the "
                        u"same here as it will there. ");
    title.Format(u"Chapter %u", info->m_nCurPage);
    CFont* old = dc->SelectObject(&heading);
    dc->SetTextColor(RGB(0, 90, 158));
    // DrawText returns the height it used, so the top moves down past the title and a sixth of an
    // inch more. The paragraphs below advance the same way.
    area.top += dc->DrawText(title, area, DT_SINGLELINE) + inch / 6;
    dc->SelectObject(&text);
    dc->SetTextColor(RGB(0, 0, 0));
    // A copy is needed because line itself grows in the loop; five additions make six sentences.
    const CString sentence = line;
    for (int i = 0; i < 5; ++i)
        line += sentence;
    for (int i = 0; i < 4; ++i)
        area.top += dc->DrawText(line, area, DT_WORDBREAK | DT_NOPREFIX) + inch / 8;
    dc->FillSolidRect(area.left, area.top, inch * 2, inch, RGB(255, 185, 0));
    dc->Ellipse(area.left + inch * 5 / 2, area.top, area.left + inch * 9 / 2, area.top + inch);
    // Puts the first font back before the local fonts are destroyed, as a font must not be deleted
    // while selected in a DC.
    dc->SelectObject(old);
}

// What a view would print, as the ribbon's page for printing shows it.
namespace
{

void Open(HWND window)
{
    static CWinApp app(u"Printing"); // whose printer it is
    CWnd* parent = CWnd::FromHandle(window);
    auto* view = new Story; // goes with its window
    view->Create(nullptr, nullptr, WS_CHILD, CRect(0, 0, 10, 10), parent, 1);
    CRect client;
    parent->GetClientRect(client);
    const int zooms[] = {CZynPrintPreviewCtrl::WholePage, 20};
    for (int i = 0; i < 2; ++i) {
        class Preview : public CZynPrintPreviewCtrl
        {
            void PostNcDestroy() override { delete this; }
        };
        auto* control = new Preview;
        // Both edges come from the same formula, so the right edge of the first control equals the
        // left edge of the second, even at an odd width.
        control->Create(CRect(client.Width() * i / 2, 0, client.Width() * (i + 1) / 2, client.Height()), parent,
                        UINT(2 + i));
        // The view is set first, since zoom and page number apply to what it prints. Page 2 shows
        // as Chapter 2.
        control->SetPrintView(view);
        control->SetZoom(zooms[i]);
        control->SetCurrentPage(2);
    }
}

const gallery::Page page(u"Printing", Open, 900, 560);

}
