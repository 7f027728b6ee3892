/*
 * Builds a dialog from a table of standard Windows controls, fills them with sample content and
 * offers it as a page. Open creates the dialog from Controls() and then reaches each control by
 * its id, so the ids in the enum, in the table and in the calls have to agree. Tell is passed
 * along as the callback and writes what it is told into the Log field, which makes the effect of
 * mouse and keys visible in the dialog itself.
 */
#include "gallery/Gallery.h"
#include "support/ControlDialog.h"

// A dialog with every standard control, for mouse and keyboard.
namespace
{

// Counts up from 100 to 111 for Log, and so stays clear of the buttons, which have plain numbers
// from 200. Controls that nobody addresses have -1.
enum Id { Name = 100, Password, Number, Notes, Fixed, Simple, Choice, Typed, Several, Columns, Bar, Log };

const std::vector<test::ControlSpec>& Controls()
{
    constexpr DWORD tab = WS_TABSTOP, group = WS_GROUP, field = WS_TABSTOP | WS_BORDER;
    // Built on the first call and kept, so the reference returned stays valid. The order of
    // entries matters: the mnemonic of a label moves the focus to the control after it, so each
    // label stands right before its field. A group reaches from one WS_GROUP to the next, which is
    // why First has it, Second and Third don't, and Bold, which follows them, has it again.
    static const std::vector<test::ControlSpec> controls{
        {u"Button", u"Typing", BS_GROUPBOX | group, -1, 7, 5, 150, 120},
        {u"Static", u"&Name:", SS_LEFT, -1, 15, 19, 40, 9},
        {u"Edit", u"", ES_AUTOHSCROLL | field, Name, 58, 17, 92, 13},
        {u"Static", u"&Password:", SS_LEFT, -1, 15, 36, 40, 9},
        {u"Edit", u"secret", ES_AUTOHSCROLL | ES_PASSWORD | field, Password, 58, 34, 92, 13},
        {u"Static", u"N&umber:", SS_LEFT, -1, 15, 53, 40, 9},
        {u"Edit", u"1234", ES_NUMBER | ES_RIGHT | ES_AUTOHSCROLL | field, Number, 58, 51, 40, 13},
        {u"Edit", u"read only", ES_READONLY | ES_AUTOHSCROLL | field, Fixed, 102, 51, 48, 13},
        {u"Edit",
         u"The quick brown fox jumps over the lazy dog, and the dog doesn't mind.\r\n\r\nA second paragraph\twith a "
         u"tab.\r\nOne more line.\r\nAnd the last one.",
         ES_MULTILINE | ES_AUTOVSCROLL | ES_WANTRETURN | WS_VSCROLL | field, Notes, 15, 69, 135, 49},

        {u"Button", u"Choices", BS_GROUPBOX | group, -1, 163, 5, 110, 120},
        {u"Button", u"&Check box", BS_AUTOCHECKBOX | tab, 200, 171, 18, 92, 10},
        {u"Button", u"&Three states", BS_AUTO3STATE | tab, 201, 171, 31, 92, 10},
        {u"Button", u"Disabled", BS_AUTOCHECKBOX | WS_DISABLED, 202, 171, 44, 92, 10},
        {u"Button", u"&First", BS_AUTORADIOBUTTON | group | tab, 210, 171, 60, 92, 10},
        {u"Button", u"&Second", BS_AUTORADIOBUTTON, 211, 171, 72, 92, 10},
        {u"Button", u"Third", BS_AUTORADIOBUTTON | WS_DISABLED, 212, 171, 84, 92, 10},
        {u"Button", u"&Bold", BS_AUTOCHECKBOX | BS_PUSHLIKE | group | tab, 213, 171, 102, 42, 14},
        {u"Button", u"Italic", BS_AUTOCHECKBOX | BS_PUSHLIKE | tab, 214, 219, 102, 42, 14},

        {u"ListBox", u"", LBS_NOTIFY | LBS_NOINTEGRALHEIGHT | WS_VSCROLL | field | group, Simple, 7, 132, 72, 62},
        {u"ListBox", u"", LBS_EXTENDEDSEL | LBS_NOTIFY | LBS_NOINTEGRALHEIGHT | WS_VSCROLL | field, Several, 85, 132,
         72, 62},
        {u"ComboBox", u"", CBS_DROPDOWNLIST | WS_VSCROLL | tab, Choice, 163, 132, 110, 100},
        {u"ComboBox", u"", CBS_DROPDOWN | CBS_AUTOHSCROLL | WS_VSCROLL | tab, Typed, 163, 150, 110, 100},
        {u"ScrollBar", u"", SBS_HORZ | tab, Bar, 163, 168, 110, 10},
        {u"Static", u"", SS_SUNKEN | SS_CENTERIMAGE | SS_ENDELLIPSIS, Log, 163, 182, 110, 12},
        {u"Static", u"", SS_ETCHEDHORZ, -1, 7, 201, 266, 1},
        {u"Button", u"Disabled", WS_DISABLED | group, 220, 65, 208, 50, 14},
        {u"Button", u"OK", BS_DEFPUSHBUTTON | tab, IDOK, 169, 208, 50, 14},
        {u"Button", u"Cancel", tab, IDCANCEL, 223, 208, 50, 14},
    };
    return controls;
}

void Tell(HWND dialog, int id, int code)
{
    // Posted and not sent, so that this function and the click that led here are finished before
    // the parent closes.
    if (id == IDCANCEL)
        PostMessageW(GetParent(dialog), WM_CLOSE, 0, 0);
    CString text;
    // A click on the first check box reads "Control 200: notification 0", as BN_CLICKED is 0.
    text.Format(u"Control %d: notification %d", id, code);
    // What Log itself reports isn't written into Log, so that writing there can't set off another
    // round.
    if (id != Log)
        SetDlgItemTextW(dialog, Log, text);
}

// TTF_IDISHWND says that uId is the handle of a control and not a number, and TTF_SUBCLASS lets
// the tip window watch that control's mouse messages itself, so nobody has to relay them. The cast
// is needed because the structure also serves for reading texts back; adding a tool doesn't write
// to the text.
void AddTip(HWND tips, HWND control, const char16_t* text)
{
    TOOLINFO tool{};
    tool.cbSize = sizeof(tool);
    tool.uFlags = TTF_IDISHWND | TTF_SUBCLASS;
    tool.hwnd = GetParent(control);
    tool.uId = reinterpret_cast<UINT_PTR>(control);
    tool.lpszText = const_cast<LPWSTR>(text);
    SendMessageW(tips, TTM_ADDTOOLW, 0, reinterpret_cast<LPARAM>(&tool));
}

void Open(HWND window)
{
    HWND dialog = test::CreateControlDialog(window, WS_CHILD | WS_VISIBLE | DS_CONTROL, 280, 229, Controls(), Tell);
    static test::DialogKeys keys(dialog);
    // With FALSE the cue shows only while the field is empty and without the focus.
    SendDlgItemMessageW(dialog, Name, EM_SETCUEBANNER, FALSE, reinterpret_cast<LPARAM>(u"First and last"));
    for (const char16_t* name : {u"Amber", u"Blue", u"Green", u"Grey", u"Indigo", u"Orange", u"Red", u"Rose", u"Violet",
                                 u"White", u"Yellow"}) {
        auto text = reinterpret_cast<LPARAM>(name);
        SendDlgItemMessageW(dialog, Simple, LB_ADDSTRING, 0, text);
        SendDlgItemMessageW(dialog, Several, LB_ADDSTRING, 0, text);
        SendDlgItemMessageW(dialog, Choice, CB_ADDSTRING, 0, text);
        SendDlgItemMessageW(dialog, Typed, CB_ADDSTRING, 0, text);
    }
    // The lists keep the order of adding and count from 0: 2 is Green, the range 1 to 3 runs from
    // Blue to Grey, and 4 is Indigo.
    SendDlgItemMessageW(dialog, Simple, LB_SETCURSEL, 2, 0);
    SendDlgItemMessageW(dialog, Several, LB_SELITEMRANGEEX, 1, 3);
    SendDlgItemMessageW(dialog, Choice, CB_SETCURSEL, 4, 0);
    // This colour isn't in the list. Only the box with an edit field can show such a text.
    SetDlgItemTextW(dialog, Typed, u"Turquoise");
    CheckDlgButton(dialog, 200, BST_CHECKED);
    CheckDlgButton(dialog, 201, BST_INDETERMINATE);
    CheckDlgButton(dialog, 214, BST_CHECKED);
    // Checks 210 and clears the rest of the range up to 212, as only one of the three may be on.
    CheckRadioButton(dialog, 210, 212, 210);
    // A range of 0 to 100 with a page of 20 and the position at 30. The page takes part of the
    // range, so the thumb can't get past 100 - 20 + 1 = 81.
    SCROLLINFO info{sizeof(info), SIF_RANGE | SIF_PAGE | SIF_POS, 0, 100, 20, 30, 0};
    SetScrollInfo(GetDlgItem(dialog, Bar), SB_CTL, &info, FALSE);

    // TTS_ALWAYSTIP shows tips even while the window is inactive, and TTS_NOPREFIX leaves an
    // ampersand in a text as it is.
    HWND tips = CreateWindowExW(0, TOOLTIPS_CLASSW, nullptr, TTS_ALWAYSTIP | TTS_NOPREFIX, 0, 0, 0, 0, dialog, nullptr,
                                nullptr, nullptr);
    AddTip(tips, GetDlgItem(dialog, IDOK), u"Takes all of this");
    AddTip(tips, GetDlgItem(dialog, Choice), u"A list that you can't type into");
    SetFocus(GetDlgItem(dialog, Name));
}

}

static gallery::Page page(u"Controls", Open, 490, 430);
