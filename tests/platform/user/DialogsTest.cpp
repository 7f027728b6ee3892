/*
 * Builds dialog templates in memory and drives the dialogs made from them through creation,
 * scaling, keyboard and mouse input, focus changes and closing. TemplateWriter lays out the words
 * of a template, ControlProcedure plays the simple controls named in it, and DialogProcedure notes
 * the commands they send to a CommandLog given at creation. Clicks are counted in the global
 * g_clicks, which the fixture clears before each test along with registering the control classes.
 * Open installs a message pump that offers each message to IsDialogMessageW first, so simulated
 * keys take the same path as in a program, and TearDown removes it. Log and handle must stay valid
 * while messages can still reach them.
 */
#include <cstring>

#include "platform/host/MemoryDesktop.h"
#include "support/Support.h"

namespace
{

// Writes a template in either form, as a resource compiler does.
class TemplateWriter
{
public:
    // Writes the header with no items yet. The extended form opens with the version 1 and the mark
    // 0xFFFF, and puts the extended style before the style, while the plain form has them the
    // other way round. DS_SETFONT in the style is what makes a reader expect the size and face
    // name at the end, so a style passed here must keep it.
    explicit TemplateWriter(bool extended, DWORD style = WS_POPUP | WS_CAPTION | WS_SYSMENU | DS_SETFONT | DS_ABSALIGN)
        : m_extended(extended)
    {
        if (extended) {
            Put({1, 0xFFFF, 0, 0});
            Double(0);
            Double(style);
        } else {
            Double(style);
            Double(0);
        }
        // Remembers where the item count lies, since the two headers differ in length: word 4 in
        // the plain form, word 8 in the extended one. Item and Tall patch the header through this
        // index.
        m_count = m_words.size();
        Put({0, 10, 20, 100, 60}); // items, place, size
        Put({0, 0});               // no menu, the standard class
        Text(u"Title");
        Put({8});
        // Only the extended form has weight, italic and character set between the font's size and
        // its name.
        if (extended)
            Put({400, 0});
        Text(u"MS Sans Serif");
    }

    // Appends one control and raises the count in the header, so calls can be chained and the
    // controls appear in the order of the calls. WS_VISIBLE is added to whatever style is given.
    TemplateWriter& Item(const char16_t* className, int id, const char16_t* text, DWORD style, WORD x = 5, WORD y = 10,
                         WORD width = 50, WORD height = 14)
    {
        // Each item must start on a DWORD boundary. An odd number of words so far means a filler
        // word is due, and without it a reader would take all the following fields one word off.
        if (m_words.size() % 2)
            m_words.push_back(0);
        if (m_extended) {
            Double(0);
            Double(0);
            Double(style | WS_VISIBLE);
        } else {
            Double(style | WS_VISIBLE);
            Double(0);
        }
        Put({x, y, width, height, WORD(id)});
        // The id is a DWORD in the extended form, so a high word of zero follows it.
        if (m_extended)
            Put({0});
        Text(className);
        Text(text);
        // No creation data follows the item.
        Put({0});
        ++m_words[m_count];
        return *this;
    }

    // Overwrites the dialog's height, which lies four words after the count: count, x, y, width,
    // height.
    TemplateWriter& Tall(WORD height)
    {
        m_words[m_count + 4] = height;
        return *this;
    }

    // The pointer leads into the vector's own storage, so another Item call may invalidate it.
    const DLGTEMPLATE* Data() const { return reinterpret_cast<const DLGTEMPLATE*>(m_words.data()); }
    size_t Bytes() const { return m_words.size() * 2; }

private:
    void Put(std::initializer_list<int> words) { m_words.insert(m_words.end(), words.begin(), words.end()); }
    // The low word goes first, as a DWORD lies in little-endian memory.
    void Double(DWORD value) { Put({LOWORD(value), HIWORD(value)}); }
    void Text(const char16_t* text)
    {
        // The test comes after the copy, so the closing zero is written too and an empty text
        // still takes one word.
        do
            m_words.push_back(*text);
        while (*text++);
    }

    bool m_extended;
    size_t m_count;
    std::vector<WORD> m_words;
};

// Clicks by control id, kept modulo 16. Ids in a test must differ in their low four bits to be
// told apart.
int g_clicks[16];

// Push buttons, fields and labels as far as a dialog asks them.
LRESULT CALLBACK ControlProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    // The first letter of the class name tells the three classes apart: P for Push, F for Field, L
    // for Label.
    char16_t kind[8];
    GetClassNameW(window, kind, 8);
    UINT type = UINT(GetWindowLongPtrW(window, GWL_STYLE) & BS_TYPEMASK);
    switch (message) {
    case WM_GETDLGCODE:
        // A field claims characters and arrows, so the dialog must not take plain letters as
        // shortcuts or arrows as steps while it has the focus.
        if (kind[0] == u'F')
            return DLGC_WANTCHARS | DLGC_HASSETSEL | DLGC_WANTARROWS;
        if (kind[0] == u'L')
            return DLGC_STATIC;
        if (type == BS_AUTORADIOBUTTON)
            return DLGC_BUTTON | DLGC_RADIOBUTTON;
        // The answer follows the current style bits, so a test can ask with WM_GETDLGCODE which
        // button carries the default mark at the moment.
        return DLGC_BUTTON | (type == BS_DEFPUSHBUTTON ? DLGC_DEFPUSHBUTTON : DLGC_UNDEFPUSHBUTTON);
    // The dialog moves the default mark by this message. Only the type bits are replaced, so
    // WS_TABSTOP, WS_GROUP and the rest survive.
    case BM_SETSTYLE:
        SetWindowLongPtrW(window, GWL_STYLE,
                          (GetWindowLongPtrW(window, GWL_STYLE) & ~LONG_PTR(BS_TYPEMASK)) | LONG_PTR(wParam));
        return 0;
    case WM_LBUTTONDOWN: SetFocus(window); return 0;
    // Counts the click before telling the parent, whose handler may move the focus or end the
    // dialog.
    case BM_CLICK:
        ++g_clicks[GetDlgCtrlID(window) & 15];
        SendMessageW(GetParent(window), WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(window), BN_CLICKED), LPARAM(window));
        return 0;
    }
    return DefWindowProcW(window, message, wParam, lParam);
}

// A command with this id makes DialogProcedure put the focus back into control 3.
constexpr int BackToField = 9;

// Collects the command ids in the order they arrive. The test owns it and the dialog keeps only a
// pointer.
struct CommandLog {
    std::vector<int> ids;
};

// Keeps the log's address in DWLP_USER from WM_INITDIALOG on. Messages that come earlier, and
// dialogs created with a zero parameter, find null there and have their commands ignored.
INT_PTR CALLBACK DialogProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG) {
        SetWindowLongPtrW(window, DWLP_USER, lParam);
        // TRUE leaves it to the dialog to choose the control that first has the focus.
        return TRUE;
    }
    auto* log = reinterpret_cast<CommandLog*>(GetWindowLongPtrW(window, DWLP_USER));
    if (message == WM_COMMAND && log) {
        log->ids.push_back(LOWORD(wParam));
        if (LOWORD(wParam) == BackToField)
            SetFocus(GetDlgItem(window, 3));
        // The result is a hundred times the id, so it can't be mistaken for the id itself:
        // IDCANCEL is 2 and gives 200.
        if (LOWORD(wParam) == IDOK || LOWORD(wParam) == IDCANCEL)
            EndDialog(window, LOWORD(wParam) * 100);
        return TRUE;
    }
    return FALSE;
}

}

// Gives each test cleared counters and the three control classes.
class DialogsTest : public testing::Test
{
protected:
    void SetUp() override
    {
        std::fill(std::begin(g_clicks), std::end(g_clicks), 0);
        for (const char16_t* name : {u"Push", u"Field", u"Label"}) {
            WNDCLASS description{};
            description.lpfnWndProc = ControlProcedure;
            description.lpszClassName = name;
            RegisterClassW(&description);
        }
    }

    // Lets the keys go through the dialog's own handling, as a program's loop does.
    HWND Open(const TemplateWriter& dialog, CommandLog& log)
    {
        HWND window = CreateDialogIndirectParamW(nullptr, dialog.Data(), nullptr, DialogProcedure, LPARAM(&log));
        ShowWindow(window, SW_SHOW);
        // Handles one message per call and returns false once the queue is empty. A message that
        // IsDialogMessageW has taken was dispatched there already, so translating and dispatching
        // it again would deliver it twice.
        test::SetPump([window] {
            MSG message;
            if (!PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE))
                return false;
            if (!IsDialogMessageW(window, &message)) {
                TranslateMessage(&message);
                DispatchMessageW(&message);
            }
            return true;
        });
        test::Settle();
        return window;
    }

    void TearDown() override { test::SetPump(nullptr); }

    static int Focused() { return GetDlgCtrlID(GetFocus()); }
};

TEST_F(DialogsTest, BothFormsOfATemplateMakeTheSameDialog)
{
    for (bool extended : {false, true}) {
        SCOPED_TRACE(extended ? "extended" : "plain");
        CommandLog log;
        TemplateWriter dialog(extended);
        dialog.Item(u"Push", 3, u"&Three", WS_TABSTOP, 8, 16, 40, 14).Item(u"Push", 4, u"Four", WS_TABSTOP);
        HWND window = CreateDialogIndirectParamW(nullptr, dialog.Data(), nullptr, DialogProcedure, LPARAM(&log));
        ASSERT_TRUE(IsWindow(window));
        EXPECT_FALSE(IsWindowVisible(window));

        // Units of 6 x 13 pixels: a quarter and an eighth of them.
        RECT client{}, three{};
        GetClientRect(window, &client);
        // 100 units across are 100 * 6 / 4 = 150 pixels, and 60 down are 60 * 13 / 8 = 97.5,
        // rounded to 98.
        EXPECT_EQ(client.right, 150);
        EXPECT_EQ(client.bottom, 98);
        GetWindowRect(GetDlgItem(window, 3), &three);
        // Treats the rectangle as two points, turning screen coordinates into ones of the dialog's
        // client area.
        MapWindowPoints(nullptr, window, reinterpret_cast<POINT*>(&three), 2);
        EXPECT_EQ(three.left, 12);
        EXPECT_EQ(three.top, 26);
        EXPECT_EQ(three.right - three.left, 60);
        // 14 * 13 / 8 = 22.75, rounded to 23.
        EXPECT_EQ(three.bottom - three.top, 23);
        EXPECT_EQ(GetDlgCtrlID(GetWindow(window, GW_CHILD)), 3) << "the order of the template is that of the windows";
        EXPECT_EQ(Focused(), 3);
        char16_t title[16];
        GetWindowTextW(window, title, 16);
        EXPECT_EQ(std::u16string(title), u"Title");
        DestroyWindow(window);
    }
    EXPECT_EQ(test::Left(), "");
}

TEST_F(DialogsTest, ADialogGrowsWithTheDesktopsScale)
{
    CommandLog log;
    TemplateWriter dialog(true);
    dialog.Item(u"Push", 3, u"Three", 0, 8, 16, 40, 14).Item(u"ComboBox", 4, u"", CBS_DROPDOWNLIST, 8, 40, 60, 100);
    HWND window = Open(dialog, log);
    // Index 0 holds the client area, then ids 3 and 4 go to indexes 1 and 2, relative to the
    // dialog.
    const auto places = [window] {
        std::vector<RECT> rects(3);
        GetClientRect(window, &rects[0]);
        for (int id : {3, 4}) {
            GetWindowRect(GetDlgItem(window, id), &rects[size_t(id) - 2]);
            MapWindowPoints(nullptr, window, reinterpret_cast<POINT*>(&rects[size_t(id) - 2]), 2);
        }
        return rects;
    };
    const auto scaleTo = [](int dpi) {
        platform::host::Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Screen"}}, dpi);
        test::Settle();
    };
    const std::vector<RECT> before = places();
    scaleTo(192);
    EXPECT_TRUE(EqualRect(&places()[0], &before[0])) << "nobody has said that it follows";
    EXPECT_EQ(GetDpiForWindow(window), 96u);

    // The scale goes back to 96 before the awareness is declared, so that the next step to 192 is
    // a real change which the dialog is told of.
    scaleTo(96);
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    scaleTo(192);
    EXPECT_EQ(GetDpiForWindow(window), 192u);
    const std::vector<RECT> after = places();
    for (size_t i = 0; i < after.size(); ++i) {
        EXPECT_EQ(after[i].left, 2 * before[i].left);
        EXPECT_EQ(after[i].top, 2 * before[i].top);
        EXPECT_EQ(after[i].right, 2 * before[i].right);
    }
    EXPECT_EQ(after[1].bottom, 2 * before[1].bottom);
    // The bottom of the combo box is left out of the loop above because its height isn't simply
    // doubled. It need only exceed one and a half times the old one.
    EXPECT_GT(after[2].bottom - after[2].top, 3 * (before[2].bottom - before[2].top) / 2);
    LOGFONT font{};
    GetObjectW(reinterpret_cast<HFONT>(SendMessageW(GetDlgItem(window, 4), WM_GETFONT, 0, 0)), sizeof font, &font);
    // Twice the height of -11 at 96 dpi. Reckoning anew from 8 points would give 8 * 192 / 72 =
    // 21.3, thus 21.
    EXPECT_EQ(font.lfHeight, -22);

    scaleTo(96);
    for (size_t i = 0; i < after.size(); ++i)
        EXPECT_TRUE(EqualRect(&places()[i], &before[i])) << i;
    DestroyWindow(window);
    EXPECT_EQ(test::Left(), "");
}

// Also those whose units, as whole pixels, would take more than was reckoned.
TEST_F(DialogsTest, TheLastButtonIsReachedWhereALargeScaleMakesDialogsTooTall)
{
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    // The second rectangle ends at 1040, 40 pixels short of the screen, and that is the limit for
    // the button below.
    platform::host::Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1040}, true, u"Screen"}}, 192);
    test::Settle();
    // The zero parameter means that these dialogs log nothing.
    const auto create = [](const TemplateWriter& dialog, HWND owner) {
        return CreateDialogIndirectParamW(nullptr, dialog.Data(), owner, DialogProcedure, 0);
    };
    const auto letters = [](HWND window) {
        LOGFONT font{};
        GetObjectW(reinterpret_cast<HFONT>(SendMessageW(window, WM_GETFONT, 0, 0)), sizeof font, &font);
        return font.lfHeight;
    };
    // Runs from heights that fit when doubled to ones that can't: 200 units are 325 pixels at 96
    // dpi and 650 at 192, while 590 units are 959 and about 1917.
    for (WORD height = 200; height < 600; height += 15) {
        TemplateWriter dialog(true);
        // The button is 14 units high and starts 21 above the lower edge, so it ends 7 units above
        // it and is the first thing to be cut off.
        dialog.Item(u"Push", 3, u"OK", 0, 5, WORD(height - 21)).Item(u"Label", 4, u"Tabs", 0, 5, 5, 90, 100);
        HWND window = create(dialog.Tall(height), nullptr);
        RECT button{};
        GetWindowRect(GetDlgItem(window, 3), &button);
        EXPECT_LE(button.bottom, 1040) << height;
        // The page has no items and would fit at any scale by itself. It must still take the
        // reduced letters of the dialog around it.
        HWND page = create(TemplateWriter(true, WS_CHILD | DS_SETFONT), GetDlgItem(window, 4));
        EXPECT_EQ(letters(page), letters(window)) << "what lies on its tabs is like it";
        DestroyWindow(window);
    }

    // And where the scale grows while it is open.
    const auto setScale = [](int dpi) {
        platform::host::Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1040}, true, u"Screen"}}, dpi);
        test::Settle();
    };
    setScale(96);
    TemplateWriter dialog(true);
    // 379 is 400 - 21, the same place as in the loop. 400 units are 650 pixels at 96 dpi, which
    // fits, but twice that is 1300 and doesn't.
    dialog.Item(u"Push", 3, u"OK", 0, 5, 379).Item(u"Label", 4, u"Tabs", 0, 5, 5, 90, 100);
    HWND window = create(dialog.Tall(400), nullptr);
    HWND page = create(TemplateWriter(true, WS_CHILD | DS_SETFONT), GetDlgItem(window, 4));
    RECT before{}, button{};
    GetWindowRect(GetDlgItem(window, 3), &before);
    setScale(192);
    GetWindowRect(GetDlgItem(window, 3), &button);
    EXPECT_LE(button.bottom, 1040);
    EXPECT_EQ(letters(page), letters(window));
    setScale(96);
    GetWindowRect(GetDlgItem(window, 3), &button);
    EXPECT_TRUE(EqualRect(&button, &before));
    DestroyWindow(window);
    // The desktop outlives this test's windows, so the full height and the scale of 96 are put
    // back.
    platform::host::Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Screen"}}, 96);
    test::Settle();
}

TEST_F(DialogsTest, NothingIsLostByScalesThatComeAndGo)
{
    CommandLog log;
    TemplateWriter dialog(true);
    dialog.Item(u"ListBox", 3, u"", WS_BORDER | LBS_NOTIFY, 8, 8, 80, 37)
        .Item(u"Button", 4, u"OK", 0, 8, 60, 50, 14)
        .Item(u"ComboBox", 5, u"", CBS_SIMPLE | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS, 100, 8, 60, 60);
    HWND window = Open(dialog, log);
    // The program keeps its button at the lower right corner, by how much the window grows.
    static SIZE known;
    static WNDPROC original;
    RECT client{};
    GetClientRect(window, &client);
    // Must be set before the window procedure is replaced, as the first WM_SIZE is measured
    // against it.
    known = {client.right, client.bottom};
    WNDPROC layout = [](HWND handle, UINT message, WPARAM wParam, LPARAM lParam) -> LRESULT {
        if (message == WM_SIZE) {
            const SIZE size{LOWORD(DWORD_PTR(lParam)), HIWORD(DWORD_PTR(lParam))};
            RECT rect{};
            GetWindowRect(GetDlgItem(handle, 4), &rect);
            MapWindowPoints(nullptr, handle, reinterpret_cast<POINT*>(&rect), 2);
            // Moves the button by the difference to the last known size. The dialog scales its
            // controls as well, so the places checked below show whether the two movements add up
            // to one and not to two.
            SetWindowPos(GetDlgItem(handle, 4), nullptr, rect.left + size.cx - known.cx, rect.top + size.cy - known.cy,
                         0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
            known = size;
        }
        return CallWindowProcW(original, handle, message, wParam, lParam);
    };
    original = reinterpret_cast<WNDPROC>(SetWindowLongPtrW(window, GWLP_WNDPROC, LONG_PTR(layout)));
    // Index 0 is the whole window in screen coordinates, the others are the controls 3, 4 and 5 in
    // client ones.
    const auto places = [window] {
        std::vector<RECT> rects(4);
        GetWindowRect(window, &rects[0]);
        for (int id : {3, 4, 5}) {
            GetWindowRect(GetDlgItem(window, id), &rects[size_t(id) - 2]);
            MapWindowPoints(nullptr, window, reinterpret_cast<POINT*>(&rects[size_t(id) - 2]), 2);
        }
        return rects;
    };
    // Counts the whole rows that the list shows. Integer division drops a row that is only partly
    // visible.
    const auto lines = [window] {
        RECT rect{};
        GetClientRect(GetDlgItem(window, 3), &rect);
        return rect.bottom / SendDlgItemMessageW(window, 3, LB_GETITEMHEIGHT, 0, 0);
    };
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    const std::vector<RECT> before = places();
    const LRESULT linesBefore = lines();
    // Goes up, down, in small steps and from 192 straight back to 96, so that rounding errors
    // would pile up if each size were derived from the one before.
    for (int dpi : {144, 96, 120, 144, 192, 96}) {
        SCOPED_TRACE(dpi);
        platform::host::Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Screen"}}, dpi);
        test::Settle();
        const std::vector<RECT> now = places();
        EXPECT_GE(lines(), linesBefore);
        LOGFONT font{};
        GetObjectW(reinterpret_cast<HFONT>(SendMessageW(window, WM_GETFONT, 0, 0)), sizeof font, &font);
        // MulDiv rounds to the nearest, so -11 becomes -14 at 120 dpi and -17 at 144.
        EXPECT_EQ(font.lfHeight, MulDiv(-11, dpi, 96));
        EXPECT_NEAR(now[2].left, MulDiv(before[2].left, dpi, 96), 1);
        EXPECT_NEAR(now[2].top, MulDiv(before[2].top, dpi, 96), 5) << "letters grow by whole pixels";
        // Runs only at 96 dpi, where nothing may differ from the start by even a pixel.
        for (size_t i = 0; dpi == 96 && i < now.size(); ++i)
            EXPECT_TRUE(EqualRect(&now[i], &before[i])) << i;
    }
    DestroyWindow(window);
    EXPECT_EQ(test::Left(), "");
}

TEST_F(DialogsTest, ADamagedTemplateOpensNothing)
{
    for (bool extended : {false, true}) {
        TemplateWriter whole(extended);
        whole.Item(u"Push", 3, u"Three", WS_TABSTOP).Item(u"Push", 4, u"Four", WS_TABSTOP);
        // Tries each shorter length in whole words. The plain template has 74 words, so its cuts
        // go from 2 to 146 bytes, and the longest lacks nothing but the last item's zero count of
        // creation data.
        for (size_t bytes = 2; bytes < whole.Bytes(); bytes += 2) {
            // The block is just as long as the cut, so reading on would leave it instead of
            // finding the rest of the template.
            HGLOBAL memory = GlobalAlloc(GMEM_FIXED, bytes);
            std::memcpy(GlobalLock(memory), whole.Data(), bytes);
            auto* cut = static_cast<const DLGTEMPLATE*>(GlobalLock(memory));
            EXPECT_FALSE(CreateDialogIndirectParamW(nullptr, cut, nullptr, nullptr, 0)) << bytes << " bytes";
            // The modal call reports failure as -1, since 0 could be a dialog's own result.
            EXPECT_EQ(DialogBoxIndirectParamW(nullptr, cut, nullptr, nullptr, 0), -1);
            GlobalFree(memory);
        }
    }
    TemplateWriter unknown(false);
    // The template itself is complete here, yet one control that can't be created must undo the
    // whole dialog.
    unknown.Item(u"NoSuchClass", 3, u"", 0);
    EXPECT_FALSE(CreateDialogIndirectParamW(nullptr, unknown.Data(), nullptr, nullptr, 0));
    EXPECT_EQ(test::Left(), "");
}

TEST_F(DialogsTest, TabAndArrowsFindTheirWay)
{
    TemplateWriter dialog(false);
    // WS_GROUP on 5 and on 8 bounds the group of radio buttons to 5, 6 and 7. Of these only 5 is a
    // tab stop.
    dialog.Item(u"Field", 3, u"", WS_TABSTOP)
        .Item(u"Push", 4, u"Disabled", WS_TABSTOP | WS_DISABLED)
        .Item(u"Push", 5, u"One", WS_TABSTOP | WS_GROUP | BS_AUTORADIOBUTTON)
        .Item(u"Push", 6, u"Two", BS_AUTORADIOBUTTON)
        .Item(u"Push", 7, u"Three", BS_AUTORADIOBUTTON)
        .Item(u"Push", 8, u"Last", WS_TABSTOP | WS_GROUP);
    CommandLog log;
    HWND window = Open(dialog, log);
    EXPECT_EQ(Focused(), 3);
    test::Key(VK_TAB);
    // 4 is passed over because it is disabled.
    EXPECT_EQ(Focused(), 5);
    test::Key(VK_DOWN);
    test::Key(VK_RIGHT);
    EXPECT_EQ(Focused(), 7);
    EXPECT_EQ(g_clicks[7], 1) << "arrows choose a radio button";
    test::Key(VK_DOWN);
    EXPECT_EQ(Focused(), 5) << "round within the group";
    // The first Tab leads from 5 to 8, as 6 and 7 are no tab stops, and the second wraps round to
    // 3.
    test::Key(VK_TAB);
    test::Key(VK_TAB);
    EXPECT_EQ(Focused(), 3) << "round within the dialog";
    test::Key({VK_SHIFT, VK_TAB});
    EXPECT_EQ(Focused(), 8);
    ShowWindow(GetDlgItem(window, 3), SW_HIDE);
    test::Key(VK_TAB);
    // From 8 the search wraps past 3, now hidden, and 4, still disabled.
    EXPECT_EQ(Focused(), 5);
    EnableWindow(GetDlgItem(window, 5), FALSE);
    // Disabling the focused control leaves no focus at all, so the next Tab has to start from
    // where it was.
    EXPECT_FALSE(GetFocus());
    test::Key(VK_TAB);
    EXPECT_EQ(Focused(), 8) << "keys still lead on from a control that was disabled";
    DestroyWindow(window);
}

TEST_F(DialogsTest, AnyWindowCanLeadThroughItsControls)
{
    // An ordinary window with no dialog procedure or template behind it.
    test::TestWindow pane(WS_POPUP | WS_VISIBLE);
    const auto add = [&](const char16_t* className, DWORD style) {
        return CreateWindowExW(0, className, u"", style | WS_CHILD | WS_VISIBLE, 0, 0, 50, 20, pane, nullptr, nullptr,
                               nullptr);
    };
    // These buttons lack the automatic style, so a click on them only notifies the parent.
    HWND first = add(u"Edit", WS_TABSTOP), second = add(u"Edit", WS_TABSTOP),
         one = add(u"Button", WS_GROUP | WS_TABSTOP | BS_RADIOBUTTON), other = add(u"Button", BS_RADIOBUTTON);
    const auto press = [&](WPARAM key) {
        MSG message{GetFocus(), WM_KEYDOWN, key, 1, 0, {}};
        EXPECT_TRUE(IsDialogMessageW(pane, &message));
    };
    SetFocus(first);
    press(VK_TAB);
    EXPECT_EQ(GetFocus(), second);
    press(VK_TAB);
    EXPECT_EQ(GetFocus(), one);
    // The program checks such buttons itself, so it must hear of the arrows too.
    pane.records.clear();
    press(VK_DOWN);
    // The controls were created without ids, so the sender is recognised by its handle.
    ASSERT_TRUE(pane.Last(WM_COMMAND));
    EXPECT_EQ(reinterpret_cast<HWND>(pane.Last(WM_COMMAND)->lParam), other);
}

TEST_F(DialogsTest, TabIsWrittenIntoATextThatStandsAlone)
{
    test::TestWindow pane(WS_POPUP | WS_VISIBLE);
    HWND notes = CreateWindowExW(0, u"Edit", u"Notes", ES_MULTILINE | WS_CHILD | WS_VISIBLE, 0, 0, 50, 50, pane,
                                 nullptr, nullptr, nullptr);
    SetFocus(notes);
    // Puts the caret behind the five letters of "Notes".
    SendMessageW(notes, EM_SETSEL, 5, 5);
    // The character is sent by hand, as nothing here translates the key into one. Both messages
    // must count as handled without moving the focus.
    for (const MSG& sent : {MSG{notes, WM_KEYDOWN, VK_TAB, 1, 0, {}}, MSG{notes, WM_CHAR, u'\t', 1, 0, {}}}) {
        MSG message = sent;
        EXPECT_TRUE(IsDialogMessageW(pane, &message));
    }
    char16_t text[10];
    GetWindowTextW(notes, text, 10);
    EXPECT_EQ(std::u16string(text), u"Notes\t");
}

TEST_F(DialogsTest, UnderlinedLettersPressButtonsAndLabelsLeadOn)
{
    TemplateWriter dialog(false);
    dialog.Item(u"Label", 3, u"&Name:", 0)
        .Item(u"Field", 4, u"", WS_TABSTOP)
        .Item(u"Push", 5, u"&Apply", WS_TABSTOP)
        .Item(u"Push", 6, u"&Same", WS_TABSTOP)
        .Item(u"Push", 7, u"&Same too", WS_TABSTOP)
        .Item(u"Push", 8, u"&Übernehmen", WS_TABSTOP);
    CommandLog log;
    HWND window = Open(dialog, log);
    test::Key({VK_MENU, 'A'});
    EXPECT_EQ(g_clicks[5], 1);
    EXPECT_EQ(Focused(), 5);
    test::Key({VK_MENU, 'N'});
    // A label can't take the focus, so its letter leads to the next control, the field.
    EXPECT_EQ(Focused(), 4);
    test::Key('A');
    EXPECT_EQ(g_clicks[5], 1) << "the field wants its letters";
    test::Key({VK_MENU, 'S'});
    // The search starts behind the focused control, so repeated presses walk from 6 to 7.
    EXPECT_EQ(Focused(), 6);
    test::Key({VK_MENU, 'S'});
    EXPECT_EQ(Focused(), 7);
    EXPECT_EQ(g_clicks[6] + g_clicks[7], 0) << "a letter that two share presses neither";
    // The small letter must match the capital in "&Übernehmen", so case is ignored beyond ASCII as
    // well.
    MSG typed{window, WM_SYSCHAR, u'ü'};
    EXPECT_TRUE(IsDialogMessageW(window, &typed));
    EXPECT_EQ(g_clicks[8], 1);
    // The user types Russian, the dialog speaks English.
    test::HoldKey(VK_MENU);
    // The text matches no label, but the key's virtual code is still 'A', and that has to press
    // "&Apply" a second time.
    platform::host::Memory().Enqueue({.type = platform::host::EventType::KeyDown,
                                      .window = platform::host::Memory().ActiveWindow(),
                                      .virtualKey = 'A',
                                      .text = u"ф"});
    test::Settle();
    test::ReleaseKey(VK_MENU);
    EXPECT_EQ(g_clicks[5], 2);
    DestroyWindow(window);
}

TEST_F(DialogsTest, EnterPressesTheMarkedButton)
{
    TemplateWriter dialog(false);
    dialog.Item(u"Field", 3, u"", WS_TABSTOP)
        .Item(u"Push", 5, u"Standard", WS_TABSTOP | BS_DEFPUSHBUTTON)
        .Item(u"Push", 6, u"Other", WS_TABSTOP);
    CommandLog log;
    HWND window = Open(dialog, log);
    test::Key(VK_RETURN);
    test::Key(VK_TAB);
    test::Key(VK_TAB);
    // The mark follows the focus from button to button, so 5 has lost it while 6 has it.
    EXPECT_TRUE(SendDlgItemMessageW(window, 6, WM_GETDLGCODE, 0, 0) & DLGC_DEFPUSHBUTTON);
    EXPECT_FALSE(SendDlgItemMessageW(window, 5, WM_GETDLGCODE, 0, 0) & DLGC_DEFPUSHBUTTON);
    test::Key(VK_RETURN);
    test::Key(VK_TAB); // back in the field
    // Without this the field would fall back to 5, the button marked in the template.
    SendMessageW(window, DM_SETDEFID, 6, 0);
    test::Key(VK_RETURN);
    // First 5 from the field, then 6 with the focus on it, then 6 again as the new default.
    EXPECT_EQ(log.ids, (std::vector<int>{5, 6, 6}));
    log.ids.clear();
    for (int clicked : {5, 3}) { // the mouse marks as Tab does
        PostMessageW(GetDlgItem(window, clicked), WM_LBUTTONDOWN, 0, 0);
        test::Settle();
        test::Key(VK_RETURN);
    }
    // Button 5 answers only while it has the focus. Back in the field, Enter goes to 6, which
    // DM_SETDEFID made the default.
    EXPECT_EQ(log.ids, (std::vector<int>{5, 6}));
    EXPECT_FALSE(SendDlgItemMessageW(window, 5, WM_GETDLGCODE, 0, 0) & DLGC_DEFPUSHBUTTON);
    DestroyWindow(window);
}

TEST_F(DialogsTest, AButtonThatLeadsBackToAFieldIsNotMarked)
{
    TemplateWriter dialog(false);
    dialog.Item(u"Field", 3, u"", WS_TABSTOP)
        .Item(u"Push", 5, u"Standard", WS_TABSTOP | BS_DEFPUSHBUTTON)
        .Item(u"Push", BackToField, u"&Add", WS_TABSTOP);
    CommandLog log;
    HWND window = Open(dialog, log), add = GetDlgItem(window, BackToField);
    // The button is pressed once by its letter from within the field and once by the mouse. Both
    // times DialogProcedure itself moves the focus to 3 while the click is being handled.
    const std::pair<HWND, UINT> ways[] = {{GetDlgItem(window, 3), WM_SYSCHAR}, {add, BM_CLICK}};
    for (auto [target, message] : ways) {
        if (message == BM_CLICK) {
            PostMessageW(add, WM_LBUTTONDOWN, 0, 0);
            test::Settle();
            // The mouse press gives the button the focus and the mark, which the click then has to
            // take away again.
            EXPECT_TRUE(SendMessageW(add, WM_GETDLGCODE, 0, 0) & DLGC_DEFPUSHBUTTON);
        }
        PostMessageW(target, message, message == WM_SYSCHAR ? 'a' : 0, 0);
        test::Settle();
        EXPECT_EQ(Focused(), 3);
        EXPECT_FALSE(SendMessageW(add, WM_GETDLGCODE, 0, 0) & DLGC_DEFPUSHBUTTON);
        EXPECT_TRUE(SendDlgItemMessageW(window, 5, WM_GETDLGCODE, 0, 0) & DLGC_DEFPUSHBUTTON);
    }
    EXPECT_EQ(log.ids, (std::vector<int>{BackToField, BackToField}));
    DestroyWindow(window);
}

TEST_F(DialogsTest, KeysLeadOutOfADialogInADialog)
{
    TemplateWriter outer(false), inner(false, WS_CHILD | DS_CONTROL | DS_SETFONT);
    outer.Item(u"Field", 3, u"", WS_TABSTOP).Item(u"Push", 5, u"&Save", WS_TABSTOP | BS_DEFPUSHBUTTON);
    inner.Item(u"Field", 7, u"", WS_TABSTOP).Item(u"Field", 8, u"", WS_TABSTOP);
    CommandLog log, innerLog;
    HWND window = Open(outer, log);
    HWND page = CreateDialogIndirectParamW(nullptr, inner.Data(), window, DialogProcedure, LPARAM(&innerLog));
    ShowWindow(page, SW_SHOW);
    // Each dialog looks at the keys for its own controls, the inner one first.
    const auto press = [&](WPARAM key) {
        // Goes straight to IsDialogMessageW instead of through the pump, because Open's pump knows
        // only the outer dialog.
        MSG message{GetFocus(), WM_KEYDOWN, key, 1, 0, {}};
        EXPECT_TRUE(IsDialogMessageW(IsChild(page, GetFocus()) ? page : window, &message));
        return Focused();
    };
    SetFocus(GetDlgItem(page, 7));
    EXPECT_EQ(press(VK_TAB), 8);
    press(VK_RETURN);
    // 8 is the last stop in the inner dialog, so Tab leaves it for the first one of the outer.
    EXPECT_EQ(press(VK_TAB), 3);
    // The inner dialog has no default button, so Enter presses the outer one's.
    EXPECT_EQ(log.ids, std::vector<int>{5});
    // Had the inner dialog received IDOK, it would have logged it and been hidden by EndDialog.
    EXPECT_TRUE(innerLog.ids.empty() && IsWindowVisible(page));
    // As a page on tabs, which only hold the controls
    HWND tabs = CreateWindowExW(WS_EX_CONTROLPARENT, u"Static", u"", WS_CHILD | WS_VISIBLE, 0, 0, 90, 90, window,
                                nullptr, nullptr, nullptr);
    SetParent(page, tabs);
    SetFocus(GetDlgItem(page, 8));
    EXPECT_EQ(press(VK_TAB), 3);
    DestroyWindow(window);
}

TEST_F(DialogsTest, AModalDialogKeepsItsOwnerWaiting)
{
    test::TestWindow owner;
    TemplateWriter dialog(true);
    dialog.Item(u"Push", IDOK, u"OK", WS_TABSTOP | BS_DEFPUSHBUTTON).Item(u"Push", IDCANCEL, u"Cancel", WS_TABSTOP);
    CommandLog log;
    // Has to be arranged beforehand, since the call below doesn't return until the dialog is gone.
    test::Later([&] {
        EXPECT_FALSE(IsWindowEnabled(owner));
        EXPECT_EQ(GetActiveWindow(), GetParent(GetFocus()));
        test::Key(VK_ESCAPE);
    });
    // Escape arrives as IDCANCEL, and DialogProcedure turns its 2 into 200.
    EXPECT_EQ(DialogBoxIndirectParamW(nullptr, dialog.Data(), owner, DialogProcedure, LPARAM(&log)), 200);
    EXPECT_TRUE(IsWindowEnabled(owner));
    EXPECT_EQ(GetActiveWindow(), HWND(owner));

    test::Later([&] { DestroyWindow(GetActiveWindow()); });
    EXPECT_EQ(DialogBoxIndirectParamW(nullptr, dialog.Data(), owner, DialogProcedure, LPARAM(&log)), -1)
        << "destroyed, not answered";
    EXPECT_TRUE(IsWindowEnabled(owner));
}

TEST_F(DialogsTest, AModelessDialogLeavesTheFocusWhenItHidesAndHasItAgain)
{
    test::TestWindow owner;
    TemplateWriter dialog(false);
    dialog.Item(u"Field", 3, u"", WS_TABSTOP).Item(u"Push", 5, u"Other", WS_TABSTOP);
    CommandLog log;
    HWND window = CreateDialogIndirectParamW(nullptr, dialog.Data(), owner, DialogProcedure, LPARAM(&log));
    ShowWindow(window, SW_SHOW);
    SetFocus(GetDlgItem(window, 5));
    // For a modeless dialog this only hides the window, so it can be activated again below.
    EndDialog(window, 0);
    EXPECT_EQ(GetActiveWindow(), owner);
    SetActiveWindow(window); // as the desktop does before a frame's dialogs are seen again
    EXPECT_EQ(Focused(), 5);
    {
        // The focus lies in a child of button 5 when the dialog loses activation. Once that child
        // is gone, its parent is the nearest one left to take the focus.
        test::TestWindow cell(WS_CHILD | WS_VISIBLE, {0, 0, 50, 50}, GetDlgItem(window, 5));
        SetFocus(cell);
        SetActiveWindow(owner);
    }
    SetActiveWindow(window);
    EXPECT_EQ(Focused(), 5) << "a table's field has closed meanwhile";
    DestroyWindow(window);
}

TEST_F(DialogsTest, NothingHiddenGetsTheFocusFromADialog)
{
    test::TestWindow frame, hidden(WS_POPUP);
    TemplateWriter dialog(false);
    dialog.Item(u"Field", 3, u"", WS_TABSTOP);
    CommandLog log;
    HWND window = CreateDialogIndirectParamW(nullptr, dialog.Data(), hidden, DialogProcedure, LPARAM(&log));
    ShowWindow(window, SW_SHOW);
    test::TestWindow page(WS_CHILD | WS_VISIBLE, {0, 0, 50, 50}, window);
    test::TestWindow field(WS_CHILD | WS_VISIBLE, {0, 0, 50, 50}, page);
    SetFocus(field);
    SetActiveWindow(frame);
    // The field that last had the focus is still there, but can't be seen inside a hidden page, so
    // 3 must get it instead.
    ShowWindow(page, SW_HIDE);
    SetActiveWindow(window);
    EXPECT_EQ(Focused(), 3);
    EndDialog(window, 0);
    DestroyWindow(window);
    // The dialog's owner was never shown, so activation passes to the visible frame.
    EXPECT_EQ(GetActiveWindow(), frame);
}

TEST_F(DialogsTest, NumbersOfFieldsMustBeWhole)
{
    TemplateWriter dialog(false);
    dialog.Item(u"Field", 3, u"", 0);
    CommandLog log;
    HWND window = Open(dialog, log);
    struct Case {
        const char16_t* text;
        bool isSigned;
        BOOL good;
        UINT value;
    };
    // The cases lie at the edges of both ranges: -2147483648 is the least signed value, 2147483648
    // is one above the greatest, and 4294967296 is one above the greatest unsigned. Leading blanks
    // are accepted, while trailing letters and an empty text fail with the value 0.
    for (const Case& entry :
         {Case{u" 42", true, TRUE, 42}, Case{u"-2147483648", true, TRUE, 0x80000000},
          Case{u"4294967295", false, TRUE, 0xFFFFFFFF}, Case{u"4294967296", false, FALSE, 0},
          Case{u"2147483648", true, FALSE, 0}, Case{u"12x", true, FALSE, 0}, Case{u"", true, FALSE, 0}}) {
        SetDlgItemTextW(window, 3, entry.text);
        // Neither TRUE nor FALSE, so a flag that was never written shows up.
        BOOL good = -1;
        EXPECT_EQ(GetDlgItemInt(window, 3, &good, entry.isSigned), entry.value);
        EXPECT_EQ(good, entry.good) << std::string(entry.text, entry.text + std::u16string_view(entry.text).size());
    }
    DestroyWindow(window);
}
