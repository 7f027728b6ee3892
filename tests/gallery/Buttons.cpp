/*
 * Lays out five columns of buttons, one for each state, with command links and some special push
 * buttons below. AddColumn and AddLinks make their buttons through Add, which scales, creates and
 * keeps them. The hot and pressed looks are set directly in the buttons' fields, so they show
 * without a mouse.
 */
#include "controls/ZynButton.h"
#include "core/ZynCommonTools.h"
#include "drawing/ZynGlyphImages.h"
#include "gallery/Board.h"
#include "resources/drawing/Ids.h"

// Buttons of every kind and in every state.
namespace
{

class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent, COLOR_BTNFACE, 0)
    {
        for (int column = 0; column < 5; ++column)
            AddColumn(column);
        AddLinks();
    }

private:
    // The ids start at 101, as the size is read after the button is added. The returned pointer
    // stays valid when the vector grows, since only the unique pointers move.
    CZynButton* Add(LPCTSTR text, DWORD style, int x, int y, int width, int height)
    {
        CZynButton* button = m_buttons.emplace_back(std::make_unique<CZynButton>()).get();
        CRect rect = CZynCommonTools::ScaleRectByDpi(CRect(CPoint(x, y), CSize(width, height)), this);
        button->Create(text, WS_CHILD | WS_VISIBLE | WS_TABSTOP | style, rect, this, UINT(100 + m_buttons.size()));
        button->SetFont(CZynCommonTools::GetRegularFont(this));
        return button;
    }

    // Normal, hot, pressed, checked, disabled.
    void AddColumn(int column)
    {
        static const LPCTSTR names[] = {u"Normal", u"Hot", u"Pressed", u"Checked", u"Disabled"};
        // Columns are 112 wide with a gap of 12, so the last one runs from 508 to 620 on a page of
        // 640.
        const int x = 12 + column * 124;
        std::vector<CZynButton*> all;
        all.push_back(Add(names[column], BS_PUSHBUTTON, x, 12, 112, 26));
        all.push_back(Add(names[column], BS_DEFPUSHBUTTON, x, 44, 112, 26));
        all.push_back(Add(u"Search", BS_PUSHBUTTON, x, 76, 112, 30));
        all.back()->SetImage(UINT(IDR_SEARCH));
        all.back()->EnableImageAutoScale();
        // Two buttons share the width of the column here: 54 + 4 + 54 = 112. The next row splits
        // it into 26 + 6 + 80.
        all.push_back(Add(u"Flat", BS_PUSHBUTTON, x, 112, 54, 26));
        all.back()->borderStyle = CZynButton::BorderFlat;
        all.push_back(Add(u"Semi", BS_PUSHBUTTON, x + 58, 112, 54, 26));
        all.back()->borderStyle = CZynButton::BorderSemiFlat;
        all.push_back(Add(u"", BS_PUSHBUTTON, x, 144, 26, 26));
        all.back()->SetStdImage(CZynGlyphImages::Down);
        all.push_back(Add(u"Tinted", BS_PUSHBUTTON, x + 32, 144, 80, 26));
        all.back()->faceColor = RGB(255, 200, 80);
        all.push_back(Add(u"Check box", BS_AUTOCHECKBOX, x, 178, 112, 20));
        all.push_back(Add(u"Three states", BS_AUTO3STATE, x, 200, 112, 20));
        // The loop below leaves buttons with three states alone, so this one stays indeterminate
        // while the rest of the column is checked.
        if (column == 3)
            all.back()->SetCheck(BST_INDETERMINATE);
        // WS_GROUP starts a new group in each column, so the radio buttons of different columns
        // aren't one choice.
        all.push_back(Add(u"Radio button", BS_AUTORADIOBUTTON | WS_GROUP, x, 222, 112, 20));
        all.push_back(Add(u"&More", BS_AUTOCHECKBOX, x, 246, 112, 22));
        all.back()->expandoLook = TRUE;
        for (CZynButton* button : all) {
            button->useTheme = TRUE;
            // The pressed column is hot as well, as a button is when the mouse presses it.
            button->hot = column == 1 || column == 2;
            button->pushed = column == 2;
            if (column == 3 && !button->isThreeState)
                button->checkState = BST_CHECKED;
            if (column == 4)
                button->EnableWindow(FALSE);
        }
    }

    void AddLinks()
    {
        // The links are 200 wide and 206 apart, from 12 to 624. The first is plain, the second
        // hot, and the third has the shield.
        for (int i = 0; i < 3; ++i) {
            CZynButton* link = Add(u"Save the document", BS_COMMANDLINK, 12 + i * 206, 280, 200, 70);
            link->SetNote(u"Writes it where it was before, with all changes.");
            link->hot = i == 1;
            if (i == 2)
                link->SendMessage(BCM_SETSHIELD, 0, TRUE);
        }
        CZynButton* badge = Add(u"Messages", BS_PUSHBUTTON, 12, 362, 112, 34);
        badge->badgeNumber = 3;
        // This one has a line break in its text and no BS_MULTILINE, while the next has the style
        // and no break, so both ways to several lines are seen.
        Add(u"Two lines that are\nmade by hand", BS_PUSHBUTTON, 136, 362, 130, 40);
        Add(u"A longer text that the button breaks into lines", BS_PUSHBUTTON | BS_MULTILINE, 272, 362, 130, 40);
        CZynButton* top = Add(u"Above", BS_PUSHBUTTON, 408, 356, 80, 50);
        top->SetImage(UINT(IDR_SEARCH));
        top->EnableImageAutoScale();
        top->imageOnTop = TRUE;
    }

    // Owns the buttons; they are destroyed with the board, which deletes itself after its window
    // is gone.
    std::vector<std::unique_ptr<CZynButton>> m_buttons;
};

gallery::ThemedPages pages(u"Buttons", gallery::Show<Host>, 640, 420);

}
