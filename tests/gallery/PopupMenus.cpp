/*
 * Opens several popup menus and a drop-down list at once over a plain window, under one of two
 * themes. OpenPage sets the theme and creates the host, which ties pictures to three commands and
 * starts a timer; the timer, or a release of the right mouse button, then opens everything. Each
 * opening builds new menus from the same sample, while the buttons that carry menu settings are
 * members of the host and are used again.
 */
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "gallery/Board.h"
#include "menus/ZynDropDownList.h"
#include "resources/drawing/Ids.h"
#include "theme/ZynVisualManagerXP.h"

// The library's popup menus: images, marks, keys, submenus, scrolling; beside them the list of a text box. A click in
// the window opens them again.
namespace
{

// Returns a menu that the caller must pass on or destroy. The two submenus belong to it once they
// are appended with MF_POPUP, so destroying the outer menu takes them along.
HMENU CreateSample()
{
    HMENU recent = CreatePopupMenu(), many = CreatePopupMenu(), menu = CreatePopupMenu();
    AppendMenuW(recent, MF_STRING, 20, u"&1 Report.txt");
    AppendMenuW(recent, MF_STRING, 21, u"&2 Letter.txt");
    // Seventy items make a submenu long enough to need scrolling on common screens. Their IDs run
    // from 101 to 170, clear of the other commands.
    for (UINT i = 1; i <= 70; ++i) {
        CString text;
        text.Format(u"Item %u", i);
        AppendMenuW(many, MF_STRING, 100 + i, text);
    }
    AppendMenuW(menu, MF_STRING, 1, u"&Open...\tCtrl+O");
    AppendMenuW(menu, MF_STRING, 2, u"&Search\tCtrl+F");
    AppendMenuW(menu, MF_STRING | MF_GRAYED, 3, u"Save &as...\tCtrl+Shift+S");
    AppendMenuW(menu, MF_SEPARATOR, 0, nullptr);
    AppendMenuW(menu, MF_STRING | MF_CHECKED, 4, u"&Toolbar");
    AppendMenuW(menu, MF_STRING | MF_CHECKED, 8, u"&People");
    AppendMenuW(menu, MF_STRING, 5, u"Small icons");
    AppendMenuW(menu, MF_STRING, 6, u"Large icons");
    // Treats commands 5 and 6 as one radio group and marks 6, so Large icons has the dot.
    CheckMenuRadioItem(menu, 5, 6, 6, MF_BYCOMMAND);
    AppendMenuW(menu, MF_SEPARATOR, 0, nullptr);
    AppendMenuW(menu, MF_POPUP, UINT_PTR(recent), u"&Recent files");
    AppendMenuW(menu, MF_POPUP, UINT_PTR(many), u"&Many items");
    AppendMenuW(menu, MF_STRING, SC_CLOSE, u"&Close\tAlt+F4");
    // FALSE means that 1 is a command ID and not a position, so Open is the bold item.
    SetMenuDefaultItem(menu, 1, FALSE);
    return menu;
}

class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent, COLOR_WINDOW, 0)
    {
        CZynImageStrip& images = CZynToolBar::GetImages().m_images;
        // Set before loading, because the strip is divided into pictures by this size.
        images.m_sizeImage = CSize(16, 16);
        for (UINT resource : {IDR_TOOL, IDR_SEARCH, IDR_USER}) {
            // The count before loading is the index that the first newly added picture will have,
            // so it must be read ahead of Load.
            const int image = images.GetCount();
            if (images.Load(resource, nullptr, TRUE))
                GetCommandManager()->SetCmdImage(resource == IDR_TOOL     ? 1
                                                 : resource == IDR_SEARCH ? 2
                                                                          : 8,
                                                 image, FALSE);
        }
        // The menus wait for 100 milliseconds, so that the host is finished and can be on the
        // screen before they open over it.
        SetTimer(1, 100, nullptr);
    }

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_TIMER || message == WM_RBUTTONUP) {
            // Makes the timer fire once. On a click it has usually been stopped already, and
            // stopping it again does no harm.
            KillTimer(1);
            Open();
            return 0;
        }
        return CWnd::WindowProc(message, wParam, lParam);
    }

private:
    void Open()
    {
        CPoint point(16, 16);
        ClientToScreen(&point);
        auto* menu = new CZynPopupMenu;
        if (!menu->Create(this, point.x, point.y, CreateSample()))
            return;
        // End goes to Close, two steps up pass Many items and reach Recent files, and Right opens
        // that submenu. The active menu is asked for before each key, as it may change or be gone
        // after the last one.
        for (WPARAM key : {VK_END, VK_UP, VK_UP, VK_RIGHT})
            if (CZynPopupMenu* active = CZynPopupMenu::GetActiveMenu())
                active->SendMessage(WM_KEYDOWN, key);
        auto* list = new CZynDropDownList;
        list->AddLabel(u"Fruit");
        for (const WCHAR* text : {u"Apple", u"Cherry", u"Pear"})
            list->AddString(text);
        list->AddSeparator();
        list->AddString(u"Other...");
        list->SetCurSel(1);
        list->Track(point + CPoint(Scale(210), 0), this);
        OpenWithParts(point + CPoint(Scale(340), 0));
    }

    // What can stand around the items: a bar to tear them off, a logo, scroll buttons, a gripper
    void OpenWithParts(CPoint point)
    {
        m_button.SetTearOffId(60000);
        auto* menu = new CZynPopupMenu;
        // The menu keeps a pointer to the button, from which it can learn the tear-off ID, so the
        // button has to outlive it.
        menu->m_pParentButton = &m_button;
        menu->SetMenuLogo(Scale(24));
        // Much lower than the sample needs, which forces scroll buttons; the End key then moves
        // the view to the bottom.
        menu->SetMaxHeight(Scale(200));
        menu->EnableResize(CSize(Scale(100), Scale(60)));
        if (menu->Create(this, point.x, point.y, CreateSample()))
            menu->SendMessage(WM_KEYDOWN, VK_END);

        auto* palette = new CZynPopupMenu;
        palette->m_pParentButton = &m_palette;
        m_palette.SetMenuPaletteMode(TRUE, 2);
        HMENU images = CreatePopupMenu();
        // Uses only the commands that were given pictures in the constructor, some of them twice
        // to fill the palette.
        for (UINT command : {1, 2, 8, 8, 1, 2})
            AppendMenuW(images, MF_STRING, command, u"Image");
        palette->Create(this, point.x + Scale(200), point.y, images);
    }

    int Scale(int size) const { return CZynCommonTools::ScaleByDpi(size, this); }

    CZynToolbarMenuButton m_button, m_palette;
};

void OpenPage(HWND window, CRuntimeClass* theme)
{
    CZynVisualManager::SetManagerClass(theme);
    new Host(CWnd::FromHandle(window));
}

}

static gallery::Page basePage(
    u"PopupMenusBase", [](HWND window) { OpenPage(window, RUNTIME_CLASS(CZynVisualManager)); }, 640, 420);
static gallery::Page xpPage(
    u"PopupMenusXP", [](HWND window) { OpenPage(window, RUNTIME_CLASS(CZynVisualManagerXP)); }, 640, 420);
