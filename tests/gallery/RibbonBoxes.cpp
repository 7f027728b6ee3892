/*
 * Puts the input elements of a ribbon into one window and answers what they send. The constructor
 * makes the ribbon and hands each new panel to a static method that fills it. A command comes to
 * OnCommand, which writes its number, and the text if an edit element sent it, into the window's
 * title. An edit with autocompletion asks for its list by a registered message, which the message
 * map leads to OnFillList.
 */
#include "core/ZynMessages.h"
#include "frames/ZynFrameWnd.h"
#include "gallery/FramePage.h"
#include "gallery/Gallery.h"
#include "gallery/Office.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonColorComboBox.h"
#include "ribbon/ZynRibbonFontComboBox.h"
#include "ribbon/ZynRibbonFontSizeComboBox.h"

// What the user types or chooses in a ribbon: fonts, sizes, colours, measures, and a search for commands.
namespace
{

using namespace office;

enum : UINT { FontName = 1200, FontSize, InkColor, Left, Right, Unit, Price, City, Look };

class Frame : public CZynFrameWnd
{
public:
    explicit Frame(const CRect& place)
    {
        Create(nullptr, u"Boxes", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, place);
        m_bAutoMenuEnable = FALSE;
        m_ribbon.Create(this);
        m_ribbon.SetImagesLuminosity(-1, TRUE); // inverts the dark images on dark themes
        m_ribbon.EnableCommandSearch(TRUE, u"Tell me what to do", 170, u"Q");
        CZynRibbonCategory* home = m_ribbon.AddCategory(u"&Home", SmallImages, LargeImages);
        AddFont(home->AddPanel(u"Font"));
        AddMeasures(home->AddPanel(u"Indent"));
        AddPlaces(home->AddPanel(u"Places"));
        m_view.Create(AfxRegisterWndClass(0, nullptr, ::GetSysColorBrush(COLOR_WINDOW)), u"", WS_CHILD | WS_VISIBLE,
                      CRect(0, 0, 1, 1), this, AFX_IDW_PANE_FIRST);
        m_ribbon.ForceRecalcLayout();
        ShowWindow(SW_SHOW);
        m_view.SetFocus();
    }

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        const UINT id = LOWORD(wParam);
        CString text;
        text.Format(u"Command %u", id);
        // The cast gives null both for an element that isn't an edit and for a number that isn't
        // found, and the title then shows the number alone. If Left, number 1203, holds 5, the
        // title reads "Command 1203: 5".
        if (const auto* edit = DYNAMIC_DOWNCAST(CZynRibbonEdit, m_ribbon.FindByID(id)))
            text += u": " + edit->GetEditText();
        SetWindowText(text);
        return CZynFrameWnd::OnCommand(wParam, lParam);
    }

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        if (code != CN_UPDATE_COMMAND_UI)
            return CZynFrameWnd::OnCmdMsg(id, code, extra, info);
        // Right is the one command kept disabled, so that a grayed edit can be seen beside the
        // working one for Left.
        static_cast<CCmdUI*>(extra)->Enable(id != Right);
        return TRUE;
    }

private:
    static void AddFont(CZynRibbonPanel* panel)
    {
        auto* boxes = new CZynRibbonButtonsGroup;
        auto* font = new CZynRibbonFontComboBox(FontName);
        font->SetWidth(130);
        font->SetKeys(u"FF");
        font->EnableInlineCompletion(TRUE);
        boxes->AddButton(font);
        auto* size = new CZynRibbonFontSizeComboBox(FontSize);
        size->SetWidth(45);
        size->SetEditText(u"11");
        size->SetKeys(u"FS");
        boxes->AddButton(size);
        panel->Add(boxes);
        auto* looks = new CZynRibbonButtonsGroup;
        // The first entry is spelled as std::pair to give the list its type; the braces after it
        // are converted to that type. The number of each button is FirstCommand plus its image, so
        // the image alone tells the commands apart.
        for (const auto& [image, text] :
             {std::pair(Bold, u"Bold\n1"), {Italic, u"Italic\n2"}, {Underline, u"Underline\n3"}})
            looks->AddButton(new CZynRibbonButton(UINT(FirstCommand) + image, text, image));
        panel->Add(looks);
        auto* ink = new CZynRibbonColorComboBox(InkColor, 110);
        ink->FillNamedColors();
        ink->SelectColor(RGB(255, 0, 0));
        ink->SetKeys(u"FC");
        panel->Add(ink);
    }

    static void AddMeasures(CZynRibbonPanel* panel)
    {
        // Both edits share the range from 0 to 20 and the starting text; only the number, the
        // label and the key tip depend on the side.
        for (UINT id : {Left, Right}) {
            auto* edit = new CZynRibbonEdit(id, 50, id == Left ? u"Left:\nIL" : u"Right:\nIR");
            edit->EnableSpinButtons(0, 20);
            edit->SetEditText(u"0");
            panel->Add(edit);
        }
        auto* unit = new CZynRibbonComboBox(Unit, FALSE, 70, u"Unit:\nU");
        unit->AddLabeledSeparator(u"Metric");
        unit->AddItem(u"Millimetres");
        unit->AddItem(u"Centimetres");
        unit->AddLabeledSeparator(u"Others");
        unit->AddItem(u"Inches");
        unit->AddItem(u"Points");
        unit->SelectItemByIndex(1);
        panel->Add(unit);
    }

    static void AddPlaces(CZynRibbonPanel* panel)
    {
        auto* price = new CZynRibbonComboBox(Price, TRUE, 90, u"Price:\nP");
        price->EnableCalculator(TRUE);
        price->SetEditText(u"12.5");
        panel->Add(price);
        auto* city = new CZynRibbonEdit(City, 90, u"City:\nC");
        // This makes the edit ask the frame for suggestions while the user types; without
        // OnFillList the list would stay empty.
        city->EnableAutoComplete(TRUE);
        panel->Add(city);
        auto* search = new CZynRibbonEdit(Look, 120);
        search->EnableSearchMode(TRUE, u"Find a place");
        panel->Add(search);
    }

    // Adds the cities that begin with the typed text, whatever its case: "br" gives Bremen and
    // Bristol, "BER" gives Bergen, Berlin and Bern. An empty text matches all seven, since Left(0)
    // is empty too. A text longer than a name never matches it, because Left then returns just the
    // whole name.
    LRESULT OnFillList(WPARAM wParam, LPARAM lParam)
    {
        const CString typed = reinterpret_cast<CZynRibbonEdit*>(wParam)->GetEditText();
        for (LPCTSTR city : {u"Bergen", u"Berlin", u"Bern", u"Bologna", u"Bordeaux", u"Bremen", u"Bristol"})
            if (CString(city).Left(typed.GetLength()).CompareNoCase(typed) == 0)
                reinterpret_cast<CStringList*>(lParam)->AddTail(city);
        return 0;
    }

    CZynRibbonBar m_ribbon;
    CWnd m_view;

    DECLARE_MESSAGE_MAP()
};

// The message number is registered at run time and isn't a constant, so it needs
// ON_REGISTERED_MESSAGE, which reads it from a variable, and not ON_MESSAGE.
BEGIN_MESSAGE_MAP(Frame, CZynFrameWnd)
ON_REGISTERED_MESSAGE(ZYLM_RIBBONEDIT_ON_FILL_AUTOCOMPLETE_LIST, &Frame::OnFillList)
END_MESSAGE_MAP()

gallery::Page page(u"RibbonBoxes", gallery::FramePage<Frame>(u"Boxes"), 820, 420);

}
