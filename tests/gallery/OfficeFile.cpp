/*
 * Builds the File entry of a ribbon in one of two shapes: a menu of commands beside a list of
 * recent documents, or a backstage view where some entries open pages. Both shapes make their
 * buttons with one helper that adds a small number to a common base, so the numbers must stay
 * distinct across the two. Buttons, forms and the sheet are allocated here and handed to the
 * ribbon's panels; the two property pages are static instead.
 */
#include "gallery/Office.h"

#include "dialogs/ZynPropertyPage.h"
#include "ribbon/ZynRibbonBackstagePagePrint.h"
#include "ribbon/ZynRibbonBackstagePageRecent.h"
#include "ribbon/ZynRibbonBackstageViewItem.h"
#include "ribbon/ZynRibbonBackstageViewPanel.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonMainPanelButton.h"

namespace
{

using namespace office;

// Works out to 1200, past the image commands 1000 to 1014, so a File command cannot share an ID
// with a button made by New.
constexpr UINT FirstFileCommand = FirstCommand + 200;
constexpr UINT PageTemplate = 910, InfoTemplate = 911;

// One image index serves as both the small and the large picture: number 2 with Save gives command
// 1202 and image 12 twice.
CZynRibbonButton* Command(int number, LPCTSTR text, int image = -1)
{
    return new CZynRibbonButton(FirstFileCommand + number, text, image, image);
}

void AddMenu(CZynRibbonBar& ribbon)
{
    CZynRibbonCategory* menu = ribbon.AddMainCategory(u"File", SmallImages, LargeImages);
    // The cast is unchecked, so the category must really hold a main panel at index 0.
    auto* panel = static_cast<CZynRibbonMainPanel*>(menu->GetPanel(0));
    panel->Add(Command(0, u"&New\nN", Table));
    panel->Add(Command(1, u"&Open...\nO", Find));
    panel->Add(Command(2, u"&Save\nS", Save));
    CZynRibbonButton* saveAs = Command(3, u"Save &As\nA", Save);
    saveAs->AddSubItem(Command(4, u"&Document", Paste));
    saveAs->AddSubItem(Command(5, u"&Template", Brush));
    saveAs->AddSubItem(Command(6, u"&Web Page", Link));
    panel->Add(saveAs);
    panel->AddSeparator();
    panel->Add(Command(7, u"&Print\nP", Chart));
    panel->Add(Command(8, u"&Close\nC", Cut));
    panel->AddRecentFilesList(u"Recent Documents", 300, TRUE);
    panel->AddToBottom(new CZynRibbonMainPanelButton(FirstFileCommand + 9, u"Opt&ions\nI", Brush));
    panel->AddToBottom(new CZynRibbonMainPanelButton(FirstFileCommand + 10, u"E&xit\nX", Cut));
    panel->EnableCommandSearch(TRUE, u"Search commands", u"Q");
}

CZynRibbonButton* Page(int number, LPCTSTR text, CZynRibbonBackstageViewItemForm* page)
{
    CZynRibbonButton* command = Command(number, text);
    command->SetMainPanelElement();
    // The page hangs under its command as a sub-item, so the panel receives one button that brings
    // its page along.
    command->AddSubItem(page);
    return command;
}

void AddBackstage(CZynRibbonBar& ribbon)
{
    CZynRibbonCategory* view = ribbon.AddBackstageCategory(u"File", SmallImages);
    auto* panel = static_cast<CZynRibbonBackstageViewPanel*>(view->GetPanel(0));
    panel->Add(Page(20, u"&Info\nI", new CZynRibbonBackstageViewItemForm(InfoTemplate)));
    panel->Add(Page(21, u"&New\nN", new CZynRibbonBackstageViewItemForm(PageTemplate)));
    panel->Add(Command(22, u"&Save\nS", Save));
    panel->Add(
        Page(26, u"&Recent\nR", new CZynRibbonBackstageViewItemForm(0, RUNTIME_CLASS(CZynRibbonBackstagePageRecent))));
    auto* print = new CZynRibbonBackstageViewItemForm(0, RUNTIME_CLASS(CZynRibbonBackstagePagePrint));
    print->SetTitle(u"Coastal Walks"); // the page itself begins with "Print"
    panel->Add(Page(27, u"&Print\nP", print));
    panel->AddSeparator();
    // Static because the sheet is given their addresses and shows them after this function has
    // returned. A second call hands out the same two pages.
    static CZynPropertyPage general(PageTemplate), details(InfoTemplate);
    auto* sheet = new CZynRibbonBackstageViewItemPropertySheet;
    sheet->AddGroup(u"Document");
    sheet->AddPage(&general);
    sheet->AddPage(&details);
    panel->Add(Page(23, u"S&hare\nH", sheet));
    panel->Add(Command(24, u"&Close\nC"));
    panel->AddToBottom(Command(25, u"Op&tions\nT"));
    ribbon.SetBackstageEnabled(TRUE);
    ribbon.SetBackstagePageCaptions();
    ribbon.SetBackstageTransition(CZynPageTransitionManager::SlideIn);
}

}

void AddOfficeFileMenu(CZynRibbonBar& ribbon, BOOL backstage)
{
    if (backstage)
        AddBackstage(ribbon);
    else
        AddMenu(ribbon);
}
