/*
 * Shows one dialog of system controls as a child of the gallery's window. Controls() supplies the
 * table from which the dialog is built; Open then finds fields by their ids and gives them fixed
 * values instead of the current date. The ids in the table and those in Open must therefore stay
 * in step.
 */
#include "gallery/Gallery.h"
#include "support/ControlDialog.h"

// Fields that the system draws: dates and times, addresses, rich text.
namespace
{

// Each label stands right before its field, since a mnemonic such as Alt+D moves the focus on to
// the next control that takes it.
const std::vector<test::ControlSpec>& Controls()
{
    constexpr DWORD field = WS_TABSTOP | WS_BORDER;
    static const std::vector<test::ControlSpec> controls{
        {u"Static", u"&Date:", SS_LEFT, -1, 7, 9, 45, 9},
        {u"SysDateTimePick32", u"", field, 100, 55, 7, 100, 13},
        {u"Static", u"&Long:", SS_LEFT, -1, 7, 27, 45, 9},
        {u"SysDateTimePick32", u"", DTS_LONGDATEFORMAT | field, 101, 55, 25, 130, 13},
        {u"Static", u"&Perhaps:", SS_LEFT, -1, 7, 45, 45, 9},
        {u"SysDateTimePick32", u"", DTS_SHOWNONE | field, 102, 55, 43, 100, 13},
        {u"Static", u"&Time:", SS_LEFT, -1, 7, 63, 45, 9},
        {u"SysDateTimePick32", u"", DTS_TIMEFORMAT | field, 103, 55, 61, 70, 13},
        {u"SysDateTimePick32", u"", DTS_TIMEFORMAT | WS_DISABLED | field, 104, 130, 61, 70, 13},
        {u"Static", u"&Address:", SS_LEFT, -1, 7, 81, 45, 9},
        {u"SysIPAddress32", u"", field, 105, 55, 79, 90, 13},
        {u"Static", u"&Rich text:", SS_LEFT, -1, 7, 99, 45, 9},
        {u"RichEdit20W", u"Some text", ES_AUTOHSCROLL | field, 106, 55, 97, 130, 13},
        {u"SysMonthCal32", u"", field, 107, 210, 7, 130, 110},
        {u"Button", u"Close", BS_DEFPUSHBUTTON | WS_TABSTOP, IDCANCEL, 290, 125, 50, 14},
    };
    return controls;
}

void Open(HWND window)
{
    // Closing is posted, so the window goes away only after the button's notification has
    // returned.
    HWND dialog = test::CreateControlDialog(window, WS_CHILD | WS_VISIBLE | DS_CONTROL, 350, 146, Controls(),
                                            [](HWND dialog, int id, int) {
                                                if (id == IDCANCEL)
                                                    PostMessageW(GetParent(dialog), WM_CLOSE, 0, 0);
                                            });
    // Being static, it outlives Open, and it is made only once, for the dialog of the first call.
    static test::DialogKeys keys(dialog);
    // The third member is the day of the week: this is Friday, 3 May 2024, 16:45.
    SYSTEMTIME time{2024, 5, 5, 3, 16, 45, 0, 0};
    // GDT_VALID also ticks the check box of 102, the field that may be empty.
    for (int id = 100; id <= 104; ++id)
        SendDlgItemMessageW(dialog, id, DTM_SETSYSTEMTIME, GDT_VALID, reinterpret_cast<LPARAM>(&time));
    SendDlgItemMessageW(dialog, 107, MCM_SETCURSEL, 0, reinterpret_cast<LPARAM>(&time));
    // The first field sits in the highest byte: 0xC0 shows as 192.
    SendDlgItemMessageW(dialog, 105, IPM_SETADDRESS, 0, 0xC0A80001);
    SetFocus(GetDlgItem(dialog, 100));
}

}

static gallery::Page page(u"SystemFields", Open, 610, 290);
