// "ComboBox": a field with a list. The list is a "ComboLBox", which is a window of its own unless the combo box is a
// simple one; the field is an "Edit", or drawn here when it can't be typed into.

#include <algorithm>
#include <utility>

#include "platform/base/Geometry.h"
#include "platform/com/Accessibility.h"
#include "platform/controls/Control.h"
#include "platform/controls/StandardControls.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"
#include "platform/user/ControlPopup.h"
#include "platform/user/Dialogs.h"
#include "platform/user/OwnerDraw.h"
#include "platform/user/Resolution.h"

namespace platform
{

namespace
{

// Makes a list window and, unless the type is CBS_DROPDOWNLIST, an edit window act as one control
// towards the parent. The list holds items and selection, so many CB_ messages become LB_ messages
// to it; text messages go to the edit or are answered from the selected item. What the two parts
// report comes back as WM_COMMAND, and HearEdit and HearList turn it into CBN_ notifications. Open
// and Close guard the dropped list with one flag, and two more flags mark text and keys that come
// from here. The parts must exist and the field be measured before sizes are worked out.
constexpr int EDIT_ID = 1001;
// Given only to the list of a simple combo box, which is a child; for a popup window the same
// argument would be a menu, so it gets 0.
constexpr int LIST_ID = 1000;

// Keeps no copy of the selection: Selection asks the list each time, so the two can't disagree.
class ComboBox final : public Control
{
public:
    using Control::Control;
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    void Paint(HDC dc, const RECT& client) override;

    // The types are the numbers 1, 2 and 3, not flags. CBS_DROPDOWNLIST has the bits of both
    // others, so a type must be compared as a whole.
    DWORD Type() const { return Style() & 3; }
    bool IsSimple() const { return Type() == CBS_SIMPLE; }
    bool ReadsFromRight() const // the button is at the left then
    {
        return GetWindowLongPtrW(m_window, GWL_EXSTYLE) & (WS_EX_RIGHT | WS_EX_LEFTSCROLLBAR);
    }
    bool IsOwnerDrawn() const { return (Style() & (CBS_OWNERDRAWFIXED | CBS_OWNERDRAWVARIABLE)) != 0; }
    LRESULT List(UINT message, WPARAM wParam = 0, LPARAM lParam = 0) const
    {
        return SendMessageW(m_list, message, wParam, lParam);
    }
    int Selection() const { return int(List(LB_GETCURSEL)); }
    std::u16string ItemText(int index) const;

    // --- Parts
    void Create(const CREATESTRUCT& create);
    void CreateParts();
    void MeasureField();
    int FieldHeight() const { return m_fieldHeight + 2 * Scaled(3); } // with its border
    RECT ButtonRect() const;
    RECT FieldRect() const;
    void LayOut();
    void LimitSize(WINDOWPOS& position);
    void SetFont(HFONT font, bool redraws);
    LRESULT Describe(COMBOBOXINFO& info) const;

    // --- Messages
    LRESULT HandleCombo(UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT HandleText(UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT PassOwnerMessage(UINT message, WPARAM wParam, LPARAM lParam);
    void HearEdit(int code);
    void HearList(int code);
    void FollowTyping();
    void ShowSelection();

    // --- The open list
    RECT DroppedRect() const;
    void Open();
    void Close(bool takes);
    void PressKey(UINT message, WPARAM key, LPARAM lParam);
    void TurnWheel(WPARAM wParam, LPARAM lParam);
    void GotFocus();
    void LostFocus();

    // Null for a CBS_DROPDOWNLIST; the code tests this pointer to learn whether the field can be
    // typed into.
    HWND m_edit = nullptr;
    HWND m_list = nullptr;
    DWORD m_listStyle = 0; // scroll bars, which the combo box itself has none of
    // Without the border, which FieldHeight adds. Zero until MeasureField has run, and LimitSize
    // takes that as a sign to leave sizes alone.
    int m_fieldHeight = 0;
    bool m_isFieldFixed = false; // the caller has set its height
    int m_droppedHeight = 0;     // as wanted at creation and sizing
    // A wish, not the real width: the list is never narrower than the combo box, so 0 means the
    // same width.
    int m_droppedWidth = 0;
    // Caps how many items an automatically sized list shows at once.
    int m_mostItems = 30;
    bool m_isOpen = false;
    // On while the edit's text is changed from here, so that its EN_UPDATE and EN_CHANGE aren't
    // taken for typing.
    bool m_isSettingText = false;
    // On while the list handles a key. A new selection then leaves an open list open, whereas one
    // by mouse closes it.
    bool m_isPassingKey = false;
    bool m_hasFocus = false;
    bool m_isHot = false;
    bool m_isExtended = false; // arrow down opens the list
    // What is left of wheel turns that haven't made a full notch yet.
    int m_wheel = 0;
    std::u16string m_cue;
};

std::u16string ComboBox::ItemText(int index) const
{
    auto length = List(LB_GETTEXTLEN, WPARAM(index));
    // An owner-drawn list without CBS_HASSTRINGS holds bare values; LB_GETTEXT would copy such a
    // value into the buffer, not text.
    bool hasStrings = !IsOwnerDrawn() || Has(CBS_HASSTRINGS);
    if (index < 0 || length == LB_ERR || !hasStrings)
        return {};
    // One character more for the closing zero that LB_GETTEXT writes; it is cut off again below.
    // An index of -1, which means no selection, has already given an empty text.
    std::u16string text(size_t(length) + 1, 0);
    List(LB_GETTEXT, WPARAM(index), reinterpret_cast<LPARAM>(text.data()));
    text.resize(size_t(length));
    return text;
}

// --- Parts

void ComboBox::Create(const CREATESTRUCT& create)
{
    // Scroll bars asked of the combo box are meant for its list. They are remembered for
    // CreateParts and taken off this window during WM_NCCREATE, before its frame is first
    // calculated. The border goes as well, since Paint draws its own.
    m_listStyle = DWORD(create.style) & (WS_VSCROLL | WS_HSCROLL);
    SetWindowLongPtrW(m_window, GWL_STYLE, LONG_PTR(Style() & ~(WS_VSCROLL | WS_HSCROLL | WS_BORDER)));
    LONG_PTR exStyle = GetWindowLongPtrW(m_window, GWL_EXSTYLE);
    SetWindowLongPtrW(m_window, GWL_EXSTYLE, exStyle & ~LONG_PTR(WS_EX_CLIENTEDGE));
}

void ComboBox::CreateParts()
{
    DWORD style = Style(), list = m_listStyle | LBS_COMBOBOX | LBS_NOTIFY | WS_BORDER, edit = ES_COMBO;
    constexpr std::pair<DWORD, DWORD> LIST_STYLES[] = {{CBS_SORT, LBS_SORT},
                                                       {CBS_OWNERDRAWFIXED, LBS_OWNERDRAWFIXED},
                                                       {CBS_OWNERDRAWVARIABLE, LBS_OWNERDRAWVARIABLE},
                                                       {CBS_HASSTRINGS, LBS_HASSTRINGS},
                                                       {CBS_NOINTEGRALHEIGHT, LBS_NOINTEGRALHEIGHT},
                                                       {CBS_DISABLENOSCROLL, LBS_DISABLENOSCROLL}};
    constexpr std::pair<DWORD, DWORD> EDIT_STYLES[] = {
        {CBS_AUTOHSCROLL, ES_AUTOHSCROLL}, {CBS_UPPERCASE, ES_UPPERCASE}, {CBS_LOWERCASE, ES_LOWERCASE}};
    // Each style of the combo box that has a partner among the styles of the list or the edit is
    // handed on in this way.
    for (auto [from, to] : LIST_STYLES)
        list |= style & from ? to : 0;
    for (auto [from, to] : EDIT_STYLES)
        edit |= style & from ? to : 0;

    auto module = reinterpret_cast<HINSTANCE>(GetWindowLongPtrW(m_window, GWLP_HINSTANCE));
    bool isSimple = IsSimple();
    const DWORD layout = HasEx(WS_EX_LAYOUTRTL) ? WS_EX_LAYOUTRTL : 0;
    // A popup list must not take activation from the window with the field, hence
    // WS_EX_NOACTIVATE. It is created without a size: LayOut places the list of a simple combo
    // box, Open a dropped one.
    m_list = CreateWindowExW(layout | (isSimple ? 0 : WS_EX_TOOLWINDOW | WS_EX_TOPMOST | WS_EX_NOACTIVATE),
                             u"ComboLBox", nullptr, list | (isSimple ? WS_CHILD | WS_VISIBLE : WS_POPUP), 0, 0, 0, 0,
                             m_window, reinterpret_cast<HMENU>(UINT_PTR(isSimple ? LIST_ID : 0)), module, m_window);
    LeaveToControl(m_list);
    if (Type() != CBS_DROPDOWNLIST)
        m_edit = CreateWindowExW(ReadsFromRight() ? WS_EX_RIGHT : 0, u"Edit", nullptr,
                                 edit | WS_CHILD | WS_VISIBLE | (IsEnabled() ? 0 : WS_DISABLED), 0, 0, 0, 0, m_window,
                                 reinterpret_cast<HMENU>(UINT_PTR(EDIT_ID)), module, nullptr);
}

// The field is as high as a line of text, or as its owner says.
void ComboBox::MeasureField()
{
    // With a text height of 16 and a scale of one, the field gets 18 and FieldHeight answers 24. A
    // height set by the owner or by CB_SETITEMHEIGHT survives a change of font, and owner-drawn
    // items keep theirs, too.
    const TEXTMETRIC metrics = FontMetrics();
    if (!m_isFieldFixed)
        m_fieldHeight = metrics.tmHeight + Scaled(2);
    if (!IsOwnerDrawn())
        List(LB_SETITEMHEIGHT, 0, metrics.tmHeight + Scaled(2));
}

RECT ComboBox::ButtonRect() const
{
    if (IsSimple())
        return {};
    RECT rect = Client();
    int line = LineWidth(), width = GetSystemMetrics(SM_CXVSCROLL);
    // With a width of 200, a line of 1 and a scroll bar width of 17, the button goes from 182 to
    // 199.
    int left = ReadsFromRight() ? line : rect.right - line - width;
    return {left, line, left + width, rect.bottom - line};
}

RECT ComboBox::FieldRect() const
{
    int border = Scaled(3), left = border, right = Client().right - border;
    if (!IsSimple())
        (ReadsFromRight() ? left : right) = ReadsFromRight() ? ButtonRect().right : ButtonRect().left;
    // In a very narrow combo box the button may reach past the border; the field then gets no
    // width instead of a negative one.
    return {left, border, std::max(right, left), border + m_fieldHeight};
}

void ComboBox::LayOut()
{
    RECT client = Client(), field = FieldRect();
    if (m_edit)
        SetWindowPos(m_edit, nullptr, field.left, field.top, field.right - field.left, field.bottom - field.top,
                     SWP_NOZORDER | SWP_NOACTIVATE);
    // Only a simple combo box has its list inside the window. A dropped list gets its place in
    // Open, each time anew.
    if (IsSimple())
        SetWindowPos(m_list, nullptr, 0, FieldHeight(), client.right, std::max<int>(client.bottom - FieldHeight(), 0),
                     SWP_NOZORDER | SWP_NOACTIVATE);
    Redraw();
}

// The height that callers give is that of field and list together; the window is only as high as the field.
void ComboBox::LimitSize(WINDOWPOS& position)
{
    // During creation the field isn't measured yet, and the size passes unchanged; WM_CREATE then
    // sets it once more.
    if (position.flags & SWP_NOSIZE || IsSimple() || !m_fieldHeight)
        return;
    // A height of 200 with a field of 24 leaves 176 for the list and makes the window 24 high. A
    // height that is no more than the field's says nothing about the list, so the earlier wish
    // stays.
    if (position.cy > FieldHeight())
        m_droppedHeight = position.cy - FieldHeight();
    position.cy = FieldHeight();
}

void ComboBox::SetFont(HFONT font, bool redraws)
{
    m_font = font;
    List(WM_SETFONT, reinterpret_cast<WPARAM>(font), redraws);
    MeasureField();
    SendMessageW(m_edit, WM_SETFONT, reinterpret_cast<WPARAM>(font), redraws);
    RECT window{};
    GetWindowRect(m_window, &window);
    // Asks for the size it already has, because WM_WINDOWPOSCHANGING then runs LimitSize with the
    // newly measured field height.
    SetWindowPos(m_window, nullptr, 0, 0, window.right - window.left, window.bottom - window.top,
                 SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    // Needed even so: if the size came out the same, no WM_SIZE follows, and the parts would stay
    // where they were.
    LayOut();
}

LRESULT ComboBox::Describe(COMBOBOXINFO& info) const
{
    info.rcItem = FieldRect();
    info.rcButton = ButtonRect();
    info.stateButton = DWORD(IsSimple() ? STATE_SYSTEM_INVISIBLE
                             : m_isOpen ? STATE_SYSTEM_PRESSED
                                        : STATE_SYSTEM_NORMAL);
    info.hwndCombo = m_window;
    info.hwndItem = m_edit;
    info.hwndList = m_list;
    return TRUE;
}

// --- Messages

LRESULT ComboBox::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_NCCREATE: Create(*reinterpret_cast<const CREATESTRUCT*>(lParam)); break;
    case WM_CREATE: {
        CreateParts();
        MeasureField();
        if (IsOwnerDrawn()) {
            const UINT height(Scaled(FontMetrics().tmHeight + 2)); // a dialog's font comes later, and is scaled, too
            // An itemID of -1 asks about the field. The height filled in beforehand stands if the
            // parent doesn't change it.
            MEASUREITEMSTRUCT item{ODT_COMBOBOX, UINT(GetDlgCtrlID(m_window)), UINT(-1), 0, height, 0};
            SendMessageW(Parent(), WM_MEASUREITEM, item.CtlID, reinterpret_cast<LPARAM>(&item));
            m_fieldHeight = int(item.itemHeight);
            m_isFieldFixed = true;
            // Items of fixed height share one, so a single question for item 0 settles it.
            if (Has(CBS_OWNERDRAWFIXED)) {
                item.itemID = 0;
                SendMessageW(Parent(), WM_MEASUREITEM, item.CtlID, reinterpret_cast<LPARAM>(&item));
                List(LB_SETITEMHEIGHT, 0, LPARAM(item.itemHeight));
            }
        }
        auto* create = reinterpret_cast<const CREATESTRUCT*>(lParam);
        // The first size that LimitSize can split, now that the field has a height; from here on
        // the list's wanted height is known.
        SetWindowPos(m_window, nullptr, 0, 0, create->cx, create->cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
        LayOut();
        return 0;
    }
    case WM_DESTROY:
        // Keeps a later Close from notifying the parent about a list that is going away.
        m_isOpen = false;
        // The list of a simple combo box is a child and goes with this window; the popup isn't and
        // would be left over.
        if (!IsSimple())
            DestroyWindow(m_list);
        return 0;
    case WM_WINDOWPOSCHANGING: LimitSize(*reinterpret_cast<WINDOWPOS*>(lParam)); break;
    case WM_SIZE: LayOut(); return 0;
    case WM_GIVENPLACE: { // the height of a combo box is that of its field and its list
        auto& rect = *reinterpret_cast<RECT*>(lParam);
        GetWindowRect(m_window, &rect);
        rect.bottom += IsSimple() ? 0 : m_droppedHeight;
        return TRUE;
    }
    case WM_SETFONT: SetFont(reinterpret_cast<HFONT>(wParam), LOWORD(DWORD_PTR(lParam))); return 0;
    case WM_ENABLE:
        if (m_edit)
            EnableWindow(m_edit, BOOL(wParam));
        Close(false);
        break;
    case WM_SHOWWINDOW:
        if (!wParam)
            Close(false);
        break;
    case WM_DPICHANGED_BEFOREPARENT: Close(false); break; // its list would stay where the field was

    case WM_COMMAND: {
        auto from = reinterpret_cast<HWND>(lParam);
        // The test for null matters: m_edit is null in a drop-down list, and a command that comes
        // from no control has a null handle as well. Codes from the list are read as signed
        // numbers since some, like LBN_ERRSPACE, are negative.
        if (from && from == m_edit)
            HearEdit(HIWORD(DWORD_PTR(wParam)));
        else if (from && from == m_list)
            HearList(SHORT(HIWORD(DWORD_PTR(wParam))));
        return 0;
    }
    case WM_DRAWITEM:
    case WM_MEASUREITEM:
    case WM_DELETEITEM:
    case WM_COMPAREITEM: return PassOwnerMessage(message, wParam, lParam);
    case WM_CTLCOLOREDIT:
    case WM_CTLCOLORLISTBOX:
    case WM_CTLCOLORSTATIC: return SendMessageW(Parent(), message, wParam, lParam);

    case WM_GETDLGCODE: {
        auto* key = reinterpret_cast<const MSG*>(lParam);
        // Enter and Escape are claimed only while the list is open, where they close it. At other
        // times the dialog needs them for its default and cancel buttons.
        bool ends = key && key->message == WM_KEYDOWN && (key->wParam == VK_RETURN || key->wParam == VK_ESCAPE);
        UINT code = DLGC_WANTARROWS | DLGC_WANTCHARS;
        return ends && m_isOpen ? code | DLGC_WANTMESSAGE : code;
    }
    case WM_SETFOCUS:
        // With an edit, the focus is handed on, and GotFocus runs when EN_SETFOCUS comes back from
        // it; calling it here as well would be premature.
        if (!m_edit) {
            GotFocus();
            return 0;
        }
        SetFocus(m_edit);
        SendMessageW(m_edit, EM_SETSEL, 0, -1); // typing replaces the text
        return 0;
    case WM_KILLFOCUS:
        if (!m_edit)
            LostFocus();
        return 0;

    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK: {
        if (!TakeFocus(m_window))
            return 0;
        POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
        RECT button = ButtonRect();
        // A field that can't be typed into opens the list wherever it is clicked, one with an edit
        // only at its button. A second click closes the list without taking anything.
        if (!IsSimple() && (!m_edit || PtInRect(&button, point)))
            m_isOpen ? Close(false) : Open();
        return 0;
    }
    case WM_MOUSEMOVE:
        // True only for the first move after the pointer came in, so leaving is tracked and the
        // hot look painted once.
        if (!std::exchange(m_isHot, true)) {
            TRACKMOUSEEVENT track{sizeof(track), TME_LEAVE, m_window, 0};
            TrackMouseEvent(&track);
            Redraw();
        }
        return 0;
    case WM_MOUSELEAVE:
        m_isHot = false;
        Redraw();
        return 0;
    case WM_KEYDOWN:
    case WM_SYSKEYDOWN:
        PressKey(message, wParam, lParam);
        // Alt with an arrow is used up here; other system keys go on to the base class.
        if (message == WM_SYSKEYDOWN && wParam != VK_UP && wParam != VK_DOWN)
            break;
        return 0;
    case WM_CHAR:
        // Typing a letter selects an item in the list. It counts as a key, so an open list stays
        // open.
        m_isPassingKey = true;
        List(message, wParam, lParam);
        m_isPassingKey = false;
        return 0;
    case WM_MOUSEWHEEL:
        // Turning the wheel with Shift or Ctrl is not meant to change the item in a closed field,
        // and is passed on.
        if (wParam & (MK_SHIFT | MK_CONTROL) && !m_isOpen)
            break;
        TurnWheel(wParam, lParam);
        return 0;

    case WM_SETTEXT:
    case WM_GETTEXT:
    case WM_GETTEXTLENGTH:
    case WM_CUT:
    case WM_COPY:
    case WM_PASTE:
    case WM_CLEAR:
    case WM_UNDO: return HandleText(message, wParam, lParam);
    }
    // The CB_ messages lie in two separate ranges. HandleCombo answers 0 to those it doesn't know,
    // so none of them reaches the base class.
    if ((message >= CB_GETEDITSEL && message <= CB_GETCOMBOBOXINFO) ||
        (message >= CB_SETMINVISIBLE && message <= CB_GETCUEBANNER))
        return HandleCombo(message, wParam, lParam);
    return Control::Handle(message, wParam, lParam);
}

// The text is the field's: what was typed, or the selected item.
LRESULT ComboBox::HandleText(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (m_edit) {
        bool sets = message == WM_SETTEXT;
        // The former value is kept and put back, not simply cleared: when setting texts nests, the
        // mark has to last until the outermost call is done.
        bool wasSetting = std::exchange(m_isSettingText, m_isSettingText || sets);
        LRESULT answer = SendMessageW(m_edit, message, wParam, lParam);
        m_isSettingText = wasSetting;
        // A selected item would win over the new text.
        if (sets && !wasSetting && Selection() >= 0 && ItemText(Selection()) != Text())
            List(LB_SETCURSEL, WPARAM(-1));
        return answer;
    }
    std::u16string text = ItemText(Selection());
    auto* buffer = reinterpret_cast<LPWSTR>(lParam);
    if (message == WM_GETTEXTLENGTH)
        return LRESULT(text.size());
    // The text of a drop-down list can't be set, only its selection, hence the error. Cut, paste
    // and the like do nothing there.
    if (message != WM_GETTEXT || !buffer || !wParam)
        return message == WM_SETTEXT ? CB_ERR : 0;
    // The size counts the closing zero: with a size of 4, "apple" is cut to its first 3 letters,
    // and 3 is the answer.
    size_t length = text.copy(buffer, wParam - 1);
    buffer[length] = 0;
    return LRESULT(length);
}

LRESULT ComboBox::HandleCombo(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    // These go to the list as they are. The answers fit too, because LB_ERR and CB_ERR are both -1
    // and the two codes for lack of memory both -2.
    case CB_ADDSTRING: return List(LB_ADDSTRING, wParam, lParam);
    case CB_INSERTSTRING: return List(LB_INSERTSTRING, wParam, lParam);
    case CB_GETCOUNT: return List(LB_GETCOUNT);
    case CB_GETCURSEL: return List(LB_GETCURSEL);
    case CB_GETLBTEXT: return List(LB_GETTEXT, wParam, lParam);
    case CB_GETLBTEXTLEN: return List(LB_GETTEXTLEN, wParam);
    case CB_FINDSTRING: return List(LB_FINDSTRING, wParam, lParam);
    case CB_FINDSTRINGEXACT: return List(LB_FINDSTRINGEXACT, wParam, lParam);
    case CB_GETITEMDATA: return List(LB_GETITEMDATA, wParam);
    case CB_SETITEMDATA: return List(LB_SETITEMDATA, wParam, lParam);
    case CB_GETTOPINDEX: return List(LB_GETTOPINDEX);
    case CB_SETTOPINDEX: return List(LB_SETTOPINDEX, wParam);
    case CB_GETHORIZONTALEXTENT: return List(LB_GETHORIZONTALEXTENT);
    case CB_SETHORIZONTALEXTENT: return List(LB_SETHORIZONTALEXTENT, wParam);
    case CB_INITSTORAGE: return List(LB_INITSTORAGE, wParam, lParam);
    case CB_GETLOCALE: return List(LB_GETLOCALE);
    case CB_SETLOCALE: return List(LB_SETLOCALE, wParam);

    case CB_DELETESTRING: {
        // Has to be found out before the item is gone. The test for a negative index is needed
        // since -1 would equal a selection of none.
        bool wasSelected = Selection() == int(wParam) && int(wParam) >= 0;
        LRESULT answer = List(LB_DELETESTRING, wParam);
        if (wasSelected)
            ShowSelection();
        return answer;
    }
    case CB_RESETCONTENT:
        List(LB_RESETCONTENT);
        ShowSelection();
        return CB_OKAY;
    // Selecting by message updates the field through ShowSelection but sends no CBN_SELCHANGE;
    // that notification comes from HearList alone.
    case CB_SETCURSEL: {
        // An empty list refuses every item, but having none is not an error.
        LRESULT answer = List(LB_SETCURSEL, wParam);
        if (answer != LB_ERR || int(wParam) == -1)
            ShowSelection();
        return answer;
    }
    case CB_SELECTSTRING: {
        LRESULT answer = List(LB_SELECTSTRING, wParam, lParam);
        if (answer != LB_ERR)
            ShowSelection();
        return answer;
    }

    case CB_SHOWDROPDOWN: wParam ? Open() : Close(false); return TRUE;
    case CB_GETDROPPEDSTATE: return m_isOpen || IsSimple();
    case CB_GETDROPPEDWIDTH: return std::max<LRESULT>(m_droppedWidth, Client().right);
    case CB_SETDROPPEDWIDTH: m_droppedWidth = int(wParam); return std::max<LRESULT>(m_droppedWidth, Client().right);
    case CB_GETDROPPEDCONTROLRECT: {
        auto& rect = *reinterpret_cast<RECT*>(lParam);
        GetWindowRect(m_window, &rect);
        rect.right = rect.left + std::max<int>(rect.right - rect.left, m_droppedWidth);
        if (!IsSimple())
            rect.bottom += m_droppedHeight;
        return TRUE;
    }
    // Index -1 means the field, any other an item of the list. CB_SETITEMHEIGHT makes the same
    // distinction.
    case CB_GETITEMHEIGHT: return int(wParam) == -1 ? m_fieldHeight : List(LB_GETITEMHEIGHT, wParam);
    case CB_SETITEMHEIGHT:
        if (int(wParam) != -1)
            return List(LB_SETITEMHEIGHT, wParam, lParam);
        if (lParam <= 0)
            return CB_ERR;
        m_fieldHeight = int(lParam);
        // From now on a new font no longer changes the height of the field.
        m_isFieldFixed = true;
        if (!IsSimple()) // those keep their height, and the list what is left of it
            SetWindowPos(m_window, nullptr, 0, 0, Client().right, FieldHeight(),
                         SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
        LayOut();
        return 0;
    case CB_GETEXTENDEDUI: return m_isExtended;
    case CB_SETEXTENDEDUI: m_isExtended = wParam; return CB_OKAY;
    case CB_GETMINVISIBLE: return m_mostItems;
    case CB_SETMINVISIBLE: m_mostItems = std::max(int(wParam), 1); return TRUE;

    case CB_GETEDITSEL: return m_edit ? SendMessageW(m_edit, EM_GETSEL, wParam, lParam) : CB_ERR;
    case CB_SETEDITSEL:
        if (!m_edit)
            return CB_ERR;
        // Start and end are the two halves of lParam, read with their sign: 0xFFFF becomes -1, so
        // that 0 and -1 select everything.
        SendMessageW(m_edit, EM_SETSEL, WPARAM(SHORT(LOWORD(DWORD_PTR(lParam)))), SHORT(HIWORD(DWORD_PTR(lParam))));
        return TRUE;
    case CB_LIMITTEXT: SendMessageW(m_edit, EM_LIMITTEXT, wParam, 0); return TRUE;
    case CB_SETCUEBANNER:
        // Kept here as well, because without an edit Paint draws the cue itself, and
        // CB_GETCUEBANNER answers from this copy.
        m_cue = lParam ? reinterpret_cast<LPCWSTR>(lParam) : u"";
        SendMessageW(m_edit, EM_SETCUEBANNER, FALSE, lParam);
        Redraw();
        return TRUE;
    case CB_GETCUEBANNER: {
        auto* buffer = reinterpret_cast<LPWSTR>(wParam);
        if (!buffer || lParam <= 0 || m_cue.empty())
            return FALSE;
        // One character is reserved for the closing zero, and a cue that is too long is cut
        // without an error.
        buffer[m_cue.copy(buffer, size_t(lParam) - 1)] = 0;
        return TRUE;
    }
    case CB_GETCOMBOBOXINFO: return lParam ? Describe(*reinterpret_cast<COMBOBOXINFO*>(lParam)) : FALSE;
    default: return 0;
    }
}

// What the list asks of its owner goes on to ours, in the combo box's name.
LRESULT ComboBox::PassOwnerMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    auto id = UINT(GetDlgCtrlID(m_window));
    // One generic lambda serves four record types. It changes the list's own record in place, so
    // what the parent writes there, such as an item height, gets back to the list.
    auto pass = [&](auto& record) {
        record.CtlType = ODT_COMBOBOX;
        record.CtlID = id;
        // MEASUREITEMSTRUCT has no window handle, the other three do.
        if constexpr (requires { record.hwndItem; })
            record.hwndItem = m_window;
        return SendMessageW(Parent(), message, id, reinterpret_cast<LPARAM>(&record));
    };
    switch (message) {
    case WM_DRAWITEM: return pass(*reinterpret_cast<DRAWITEMSTRUCT*>(lParam));
    case WM_MEASUREITEM: return pass(*reinterpret_cast<MEASUREITEMSTRUCT*>(lParam));
    case WM_DELETEITEM: return pass(*reinterpret_cast<DELETEITEMSTRUCT*>(lParam));
    default: return pass(*reinterpret_cast<COMPAREITEMSTRUCT*>(lParam));
    }
}

void ComboBox::HearEdit(int code)
{
    switch (code) {
    case EN_SETFOCUS: GotFocus(); break;
    case EN_KILLFOCUS: LostFocus(); break;
    case EN_UPDATE:
        if (m_isSettingText)
            break;
        // The list follows before the parent is told, so a handler of CBN_EDITUPDATE finds no
        // selection left from before the typing.
        FollowTyping();
        Notify(CBN_EDITUPDATE);
        break;
    case EN_CHANGE:
        if (!m_isSettingText)
            Notify(CBN_EDITCHANGE);
        break;
    case EN_ERRSPACE: Notify(CBN_ERRSPACE); break;
    }
}

// Typed text is no item any more; the list only moves to one that begins like it.
void ComboBox::FollowTyping()
{
    List(LB_SETCURSEL, WPARAM(-1));
    std::u16string text = Text();
    if (text.empty())
        return;
    LRESULT found = List(LB_FINDSTRING, WPARAM(-1), reinterpret_cast<LPARAM>(text.c_str()));
    if (found < 0)
        return;
    // Scrolls the match to the top and puts the caret on it without selecting: after typing "ap"
    // with "apple" in the list, CB_GETCURSEL still answers -1.
    List(LB_SETTOPINDEX, WPARAM(found));
    List(LB_SETCARETINDEX, WPARAM(found));
}

void ComboBox::HearList(int code)
{
    switch (code) {
    case LBN_SELCHANGE: {
        // Copied before the notifications below, whose handlers can let other keys through and so
        // change the flag.
        bool key = m_isPassingKey;
        // The field is updated first, so a handler of CBN_SELCHANGE that reads the window text
        // gets the new item.
        ShowSelection();
        Notify(CBN_SELCHANGE);
        if (!IsAlive())
            break;
        // With the list closed, or in a simple combo box, a choice is final at once. In an open
        // list a click takes the item and closes, while an arrow key only moves on and leaves the
        // decision to Enter or Escape.
        if (!m_isOpen)
            Notify(CBN_SELENDOK);
        else if (!key)
            Close(true);
        break;
    }
    case LBN_SELCANCEL: Close(false); break;
    case LBN_DBLCLK: Notify(CBN_DBLCLK); break;
    case LBN_ERRSPACE: Notify(CBN_ERRSPACE); break;
    }
}

// Brings the field in line with the list. Without a selection ItemText is empty, so the edit is
// emptied, too. The new text is marked as set from here, and fully selected while the combo box
// has the focus.
void ComboBox::ShowSelection()
{
    if (m_edit) {
        std::u16string text = ItemText(Selection());
        bool wasSetting = std::exchange(m_isSettingText, true);
        SetWindowTextW(m_edit, text.c_str());
        if (m_hasFocus)
            SendMessageW(m_edit, EM_SETSEL, 0, -1);
        m_isSettingText = wasSetting;
    }
    Redraw();
    TellReaders(EVENT_OBJECT_VALUECHANGE);
}

// --- The open list

// Under the field, or above it where there is more room.
RECT ComboBox::DroppedRect() const
{
    RECT combo{};
    GetWindowRect(m_window, &combo);
    // An empty list is measured as if it had one item.
    int count = std::max(int(List(LB_GETCOUNT)), 1);
    int border = 2 * GetSystemMetrics(SM_CYBORDER), height = m_droppedHeight;
    // Without a wanted height, or with whole items, the height comes from the items: 50 items of
    // 18 and a limit of 30 give 540 plus the border.
    if (!Has(CBS_NOINTEGRALHEIGHT) || !height) {
        height = 0;
        for (int index = 0; index < std::min(count, m_mostItems); ++index)
            height += std::max(int(List(LB_GETITEMHEIGHT, WPARAM(index))), 1);
        height += border;
    } else {
        // A list that is longer than its items only shows emptiness.
        int needed = border;
        // Stops as soon as the wanted height is reached, so a long list isn't measured to its end.
        // With 176 wanted, 5 items of 18 and a border of 2, the list becomes 92 high.
        for (int index = 0; index < count && needed < height; ++index)
            needed += std::max(int(List(LB_GETITEMHEIGHT, WPARAM(index))), 1);
        height = std::min(height, needed);
    }
    MONITORINFO monitor{};
    monitor.cbSize = sizeof(monitor);
    GetMonitorInfoW(MonitorFromRect(&combo, MONITOR_DEFAULTTONEAREST), &monitor);
    const RECT& work = monitor.rcWork;
    int below = work.bottom - combo.bottom, above = combo.top - work.top;
    // Both must hold: with a height of 300, 200 below and 500 above, the list opens upwards; with
    // only 150 above, it stays below and is cut to 200.
    bool isAbove = height > below && above > below;
    height = std::min(height, std::max(isAbove ? above : below, border + 1));
    int width = std::max<int>(combo.right - combo.left, m_droppedWidth);
    // Moves the list left if it would pass the right edge: at 1800 with a width of 300 and an edge
    // at 1920 it starts at 1620. The left edge is applied last and wins if the list is wider than
    // the work area.
    int left = std::max<int>(std::min<int>(combo.left, work.right - width), work.left);
    int top = isAbove ? combo.top - height : combo.bottom;
    return {left, top, left + width, top + height};
}

void ComboBox::Open()
{
    if (IsSimple() || m_isOpen)
        return;
    // Set before the parent is notified: a handler that opens the list again then changes nothing,
    // and one that closes it is noticed right after.
    m_isOpen = true;
    // Comes before the list is measured, so the parent can still fill it in its handler.
    Notify(CBN_DROPDOWN);
    if (!IsAlive() || !m_isOpen)
        return;
    // What was typed may be an item.
    if (m_edit && Selection() < 0) {
        std::u16string text = Text();
        LRESULT found =
            text.empty() ? LB_ERR : List(LB_FINDSTRINGEXACT, WPARAM(-1), reinterpret_cast<LPARAM>(text.c_str()));
        if (found >= 0)
            List(LB_SETCURSEL, WPARAM(found));
    }
    // The field may have moved to another window, as toolbars do.
    if (const HWND top = GetAncestor(m_window, GA_ROOT); GetWindow(m_list, GW_OWNER) != top)
        SetWindowLongPtrW(m_list, GWLP_HWNDPARENT, reinterpret_cast<LONG_PTR>(top));
    // Worked out at each opening, since items, position and monitor may have changed.
    RECT rect = DroppedRect();
    SetWindowPos(m_list, HWND_TOPMOST, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top,
                 SWP_NOACTIVATE | SWP_SHOWWINDOW);
    if (int selection = Selection(); selection >= 0)
        List(LB_SETCARETINDEX, WPARAM(selection)); // scrolls it into sight
    NotifyWinEvent(EVENT_OBJECT_FOCUS, m_list, OBJID_CLIENT, CHILDID_SELF);
    // Sends clicks outside the list to it as well; Close releases the capture.
    SetCapture(m_list);
    Redraw();
}

void ComboBox::Close(bool takes)
{
    // Cleared first, because the notification and the release of the capture can lead back here,
    // and the second call must do nothing. The argument picks the notification only; the selection
    // in the list is not touched either way.
    if (!std::exchange(m_isOpen, false))
        return;
    Notify(takes ? CBN_SELENDOK : CBN_SELENDCANCEL);
    if (GetCapture() == m_list)
        ReleaseCapture();
    // Hidden, not destroyed: the window goes on holding the items.
    ShowWindow(m_list, SW_HIDE);
    if (!IsAlive())
        return;
    Redraw();
    if (HWND focus = GetFocus(); focus == m_window || (m_edit && focus == m_edit)) // readers are still in the list
        NotifyWinEvent(EVENT_OBJECT_FOCUS, focus, OBJID_CLIENT, CHILDID_SELF);
    Notify(CBN_CLOSEUP);
}

void ComboBox::PressKey(UINT message, WPARAM key, LPARAM lParam)
{
    bool withAlt = message == WM_SYSKEYDOWN, isArrow = key == VK_UP || key == VK_DOWN;
    // Alt with an up or down arrow opens and closes in both modes, F4 only in the normal one. In
    // the extended mode the down arrow alone opens a closed list as well.
    bool toggles = withAlt ? isArrow : key == VK_F4 && !m_isExtended;
    if (!withAlt && m_isExtended && key == VK_DOWN && !m_isOpen)
        toggles = true;
    if (toggles && !IsSimple()) {
        // Closing with one of these keys takes the item, as Enter does.
        m_isOpen ? Close(true) : Open();
        return;
    }
    if (withAlt)
        return;
    if (m_isOpen && (key == VK_RETURN || key == VK_ESCAPE)) {
        Close(key == VK_RETURN);
        return;
    }
    // Other keys move the selection in the list, which reports back through HearList while this
    // flag is on.
    m_isPassingKey = true;
    List(message, key, lParam);
    m_isPassingKey = false;
}

void ComboBox::TurnWheel(WPARAM wParam, LPARAM lParam)
{
    // A list in view scrolls by itself; only over a closed field does the wheel change the item.
    if (m_isOpen || IsSimple()) {
        List(WM_MOUSEWHEEL, wParam, lParam);
        return;
    }
    // Fine wheels send parts of a notch, which is 120. Three turns of 50 add up to 150: one step
    // up is made, and 30 stay for the next turn.
    m_wheel += SHORT(HIWORD(DWORD_PTR(wParam)));
    for (; std::abs(m_wheel) >= WHEEL_DELTA; m_wheel -= m_wheel > 0 ? WHEEL_DELTA : -WHEEL_DELTA)
        PressKey(WM_KEYDOWN, m_wheel > 0 ? VK_UP : VK_DOWN, 0);
}

void ComboBox::GotFocus()
{
    Redraw();
    // Notifies only on the change, so a repeated EN_SETFOCUS gives no second CBN_SETFOCUS.
    if (!std::exchange(m_hasFocus, true))
        Notify(CBN_SETFOCUS);
}

void ComboBox::LostFocus()
{
    // Losing the focus closes the list as cancelled, and CBN_CLOSEUP therefore comes before
    // CBN_KILLFOCUS.
    Close(false);
    m_hasFocus = false;
    if (!IsAlive())
        return;
    List(WM_CHAR, u'\t'); // who comes back types another item
    Redraw();
    Notify(CBN_KILLFOCUS);
}

// --- Painting

void ComboBox::Paint(HDC dc, const RECT& client)
{
    COLORREF window = GetSysColor(COLOR_WINDOW);
    // Covers the field only; below it, a simple combo box has its list.
    RECT frame{0, 0, client.right, FieldHeight()};
    Mood mood = !IsEnabled() ? Mood::Disabled : m_isOpen ? Mood::Pressed : m_isHot ? Mood::Hot : Mood::Normal;
    FaceColors colors = ButtonColors(mood, m_hasFocus, false);
    // The parent picks the colours, as for an edit or, when disabled, a static text, and may
    // destroy the combo box while answering.
    HBRUSH background = AskColors(dc, IsEnabled() ? WM_CTLCOLOREDIT : WM_CTLCOLORSTATIC);
    if (!IsAlive())
        return;
    bool isTyped = m_edit;
    if (isTyped)
        FillRect(dc, &frame, background);
    else
        Fill(dc, frame, mood == Mood::Normal ? window : colors.face);
    bool isQuiet = mood == Mood::Normal || mood == Mood::Disabled;
    Outline(dc, frame, isQuiet ? FieldBorder(IsEnabled(), m_hasFocus) : colors.border, LineWidth());

    RECT field = FieldRect(), button = ButtonRect();
    int selection = Selection();
    if (!isTyped && IsOwnerDrawn()) {
        DRAWITEMSTRUCT item{};
        item.CtlType = ODT_COMBOBOX;
        item.CtlID = UINT(GetDlgCtrlID(m_window));
        // Becomes UINT(-1) when nothing is selected, and itemData is 0 then; the owner still gets
        // the message and has to paint an empty field.
        item.itemID = UINT(selection);
        item.itemAction = ODA_DRAWENTIRE;
        item.itemState = ODS_COMBOBOXEDIT;
        // While the list is open the highlight is there, not in the field.
        if (m_hasFocus && !m_isOpen)
            item.itemState |= ODS_FOCUS | ODS_SELECTED;
        if (!IsEnabled())
            item.itemState |= ODS_DISABLED;
        if (HiddenCues() & UISF_HIDEFOCUS)
            item.itemState |= ODS_NOFOCUSRECT;
        item.hwndItem = m_window;
        item.hDC = dc;
        item.rcItem = field;
        item.itemData = selection >= 0 ? ULONG_PTR(List(LB_GETITEMDATA, WPARAM(selection))) : 0;
        int saved = SaveDC(dc);
        // Keeps the owner's drawing off border and button; restoring the context also undoes the
        // fonts and colours it selected.
        IntersectClipRect(dc, field.left, field.top, field.right, field.bottom);
        SendMessageW(Parent(), WM_DRAWITEM, item.CtlID, reinterpret_cast<LPARAM>(&item));
        RestoreDC(dc, saved);
    } else if (!isTyped) {
        std::u16string text = ItemText(selection);
        // The cue takes the place of a missing selection only; a selected item with empty text
        // shows as empty.
        bool isCue = selection < 0 && !m_cue.empty();
        if (isCue)
            text = m_cue;
        RECT place = field;
        place.left += Scaled(1);
        SetTextColor(dc, isCue ? GetSysColor(COLOR_GRAYTEXT) : colors.text);
        SetBkMode(dc, TRANSPARENT);
        DrawTextW(dc, text.c_str(), int(text.size()), &place,
                  (ReadsFromRight() ? DT_RIGHT : DT_LEFT) | DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
        if (m_hasFocus && !m_isOpen && !(HiddenCues() & UISF_HIDEFOCUS)) {
            place = field;
            InflateRect(&place, Scaled(1), Scaled(1));
            DrawFocus(dc, place);
        }
    }
    if (IsSimple())
        return;
    // Beside an edit just the button shows the mood. Without an edit the whole frame has been
    // filled with that colour already.
    if (isTyped && mood != Mood::Normal)
        Fill(dc, button, colors.face);
    DrawDropArrow(dc, button, colors.text);
}

// The second of two quick presses arrives as WM_LBUTTONDBLCLK and is handled like the first, so
// the list opens and closes at any pace.
const SystemClass g_comboBox(u"ComboBox", ControlProcedure<ComboBox>, CS_DBLCLKS | CS_HREDRAW | CS_VREDRAW,
                             sizeof(void*));

}

}

// Asks by message, so any window may be given: one that doesn't answer CB_GETCOMBOBOXINFO gives
// FALSE, and so does a null record, which is never sent.
BOOL GetComboBoxInfo(HWND combo, COMBOBOXINFO* info)
{
    return info && SendMessageW(combo, CB_GETCOMBOBOXINFO, 0, reinterpret_cast<LPARAM>(info)) != 0;
}
