// "Button": push buttons, check boxes, radio buttons, group boxes, command links, and those their owner draws.

#include <algorithm>

#include "platform/base/Geometry.h"
#include "platform/com/Accessibility.h"
#include "platform/controls/Control.h"
#include "platform/controls/StandardControls.h"
#include "platform/gdi/Edges.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Icons.h"
#include "platform/gdi/Text.h"
#include "platform/system/Errors.h"
#include "platform/system/Settings.h"
#include "platform/user/Dialogs.h"
#include "platform/user/OwnerDraw.h"

namespace platform
{

namespace
{

// Turns mouse, keyboard and BM_ messages into a pressed look, a check state and notifications to
// the parent, and paints the kind of button that the type bits of its style name. A click has two
// halves: Press takes capture and focus and sets the pressed look, and LetGo ends the hold and
// calls Click only if the release counts. The pressed look changes only in BM_SETSTATE and the
// check only in SetCheck, so repainting and notices follow from one place each. Paint asks the
// parent for colours, then picks one painter by type; the painters share MoodNow, TextFormat and
// the drawing of content.
class Button final : public Control
{
public:
    using Control::Control;
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    void Paint(HDC dc, const RECT& client) override;

    // --- What it is
    DWORD Type() const { return Style() & BS_TYPEMASK; }
    bool IsCheckBox() const { return Type() == BS_CHECKBOX || Type() == BS_AUTOCHECKBOX; }
    bool IsThreeState() const { return Type() == BS_3STATE || Type() == BS_AUTO3STATE; }
    bool IsRadio() const { return Type() == BS_RADIOBUTTON || Type() == BS_AUTORADIOBUTTON; }
    // Stays true for a box with BS_PUSHLIKE, which is drawn as a push button but still has a
    // check; code that cares about the look tests that style as well.
    bool HasBox() const { return IsCheckBox() || IsThreeState() || IsRadio(); }
    bool IsLink() const { return Type() == BS_COMMANDLINK || Type() == BS_DEFCOMMANDLINK; }
    bool IsDefault() const { return Type() == BS_DEFPUSHBUTTON || Type() == BS_DEFCOMMANDLINK; }
    UINT DialogCode(const MSG* message) const;

    // --- Input
    void Press();
    void Hold(bool isHeld);
    void Click();
    void DoubleClick(WPARAM wParam, LPARAM lParam);
    void LetGo(bool clicks);
    void FollowMouse(POINT point);
    void TypeSign(char16_t character);
    void SetCheck(int check);
    void UncheckGroup();
    void SetHot(bool isHot);

    // --- Painting
    Mood MoodNow() const;
    UINT TextFormat() const;
    void AskOwner(HDC dc, const RECT& client);
    void PaintPush(HDC dc, const RECT& client);
    void PaintBox(HDC dc, const RECT& client);
    void EraseGroup(HDC dc);
    void PaintGroup(HDC dc, const RECT& client);
    void PaintLink(HDC dc, const RECT& client);
    void DrawContent(HDC dc, RECT rect, COLORREF color);
    RECT DrawLabel(HDC dc, const RECT& rect, const std::u16string& text, COLORREF color) const;
    SIZE PictureSize() const;
    void DrawPicture(HDC dc, int x, int y) const;

    // 0, 1 or 2 for unchecked, checked and indeterminate. SetCheck limits it to what the type
    // allows, and BM_GETSTATE puts it into the low bits of its answer.
    int m_check = BST_UNCHECKED;
    bool m_isDown = false; // looks pressed
    bool m_isHeld = false; // the mouse or the space bar hold it
    // Tells which of the two holds the button. While it is set, mouse moves and WM_LBUTTONUP leave
    // the press alone, and a key other than the space bar calls it off.
    bool m_byKey = false;
    bool m_isHot = false;
    // Set while BM_CLICK plays its press and release, so that a click handler that sends BM_CLICK
    // again gets nothing instead of an endless recursion.
    bool m_isClicking = false;
    // Both pictures belong to whoever set them with BM_SETIMAGE: they are never deleted here, and
    // the one replaced is handed back.
    HBITMAP m_bitmap = nullptr;
    HICON m_icon = nullptr;
    bool m_hasShield = false;
    std::u16string m_note;
};

// --- Input

// Takes mouse and focus; what happens next is up to the release.
void Button::Press()
{
    SetCapture(m_window);
    m_isHeld = true;
    SetFocus(m_window);
    // Taking the focus runs foreign handlers, such as the parent's for BN_SETFOCUS. If one of them
    // disables the button or moves the focus on, LetGo has ended the hold by now, and the button
    // must not be left looking pressed.
    if (m_isHeld)
        SendMessageW(m_window, BM_SETSTATE, TRUE, 0);
}

// Ends a hold, whether by mouse or by key. The release becomes a click only if the caller allows
// it and the button still looks pressed, so dragging off the button and releasing there does
// nothing. Without a hold it returns at once, so callers needn't ask first.
void Button::LetGo(bool clicks)
{
    if (!m_isHeld)
        return;
    // Cleared before anything is sent: ReleaseCapture brings WM_CAPTURECHANGED back to this
    // window, which calls LetGo(false), and that inner call must find nothing left to do.
    m_isHeld = m_byKey = false;
    // Has to be read here, as BM_SETSTATE on the next line clears it.
    bool wasDown = m_isDown;
    SendMessageW(m_window, BM_SETSTATE, FALSE, 0);
    if (GetCapture() == m_window)
        ReleaseCapture();
    // Clicking comes last, when capture and look are back to normal, because the parent's handler
    // may open a dialog or destroy the button. BN_UNHILITE may have done the latter already.
    if (clicks && wasDown && IsAlive())
        Click();
}

// The automatic types change their check before the parent hears BN_CLICKED, so a handler that
// sends BM_GETCHECK gets the new state. The other types only notify and leave the check to the
// parent.
void Button::Click()
{
    switch (Type()) {
    case BS_AUTOCHECKBOX: SetCheck(m_check ? BST_UNCHECKED : BST_CHECKED); break;
    // Goes round unchecked, checked, indeterminate: 0 becomes 1, 1 becomes 2, and (2 + 1) % 3
    // leads back to 0.
    case BS_AUTO3STATE: SetCheck((m_check + 1) % 3); break;
    case BS_AUTORADIOBUTTON:
        SetCheck(BST_CHECKED);
        UncheckGroup();
        break;
    }
    Notify(BN_CLICKED);
}

void Button::DoubleClick(WPARAM wParam, LPARAM lParam)
{
    DWORD type = Type();
    // In these cases the second press is only reported. No hold begins, so the release after it
    // gives no BN_CLICKED. For all other buttons it counts as a new press, and a check box clicked
    // quickly toggles each time.
    if (Has(BS_NOTIFY) || type == BS_OWNERDRAW || type == BS_RADIOBUTTON || type == BS_USERBUTTON)
        Notify(BN_DOUBLECLICKED);
    else
        SendMessageW(m_window, WM_LBUTTONDOWN, wParam, lParam);
}

// While the mouse holds the button, the pressed look follows the pointer in and out of the client
// area; LetGo later reads that look to decide about the click.
void Button::FollowMouse(POINT point)
{
    RECT client = Client();
    bool isInside = PtInRect(&client, point);
    if (m_isHeld && !m_byKey && isInside != m_isDown)
        SendMessageW(m_window, BM_SETSTATE, isInside, 0);
    if (isInside && !m_isHot) {
        // A request for WM_MOUSELEAVE is used up once the message has come, so it is made anew at
        // each entry.
        TRACKMOUSEEVENT track{sizeof(track), TME_LEAVE, m_window, 0};
        TrackMouseEvent(&track);
        SetHot(true);
    }
}

void Button::SetHot(bool isHot)
{
    if (isHot == m_isHot)
        return;
    m_isHot = isHot;
    // A group box is painted the same whether hot or not.
    if (Type() != BS_GROUPBOX)
        Redraw();
}

// Plus and minus check and uncheck a box.
void Button::TypeSign(char16_t character)
{
    bool checks = character == u'+' || character == u'=';
    // Only two-state check boxes take signs. A sign for the state that the box already has ends
    // here, too: plus on a checked box compares true with true, and no BN_CLICKED is sent.
    if (!IsCheckBox() || (!checks && character != u'-') || checks == (m_check == BST_CHECKED))
        return;
    if (Type() == BS_AUTOCHECKBOX)
        SetCheck(checks);
    // For a plain BS_CHECKBOX this is all that happens; its parent sets the check.
    Notify(BN_CLICKED);
}

// Changes the check, repaints and tells screen readers, but sends no BN_CLICKED. A change by
// BM_SETCHECK therefore never looks like a click to the parent.
void Button::SetCheck(int check)
{
    // 2 for three-state boxes, 1 for check boxes and radio buttons, 0 for the rest. BM_SETCHECK
    // with 2 thus checks a plain check box and leaves a push button at 0.
    int highest = IsThreeState() ? BST_INDETERMINATE : HasBox() ? BST_CHECKED : BST_UNCHECKED;
    check = std::clamp(check, 0, highest);
    // Tab leads to the radio button that is on.
    if (IsRadio() && Has(WS_TABSTOP) != (check != 0))
        SetWindowLongPtrW(m_window, GWL_STYLE, LONG_PTR(Style() ^ WS_TABSTOP));
    // Stands after the tab stop on purpose: a radio button that is off and is told so again still
    // loses a WS_TABSTOP it was created with.
    if (check == m_check)
        return;
    m_check = check;
    Redraw();
    TellReaders(EVENT_OBJECT_STATECHANGE);
}

// Walks the dialog group from this button onwards. GetNextDlgGroupItem goes round at the end of
// the group, so the walk is over when it comes back to this window, or at once when there is no
// other item.
void Button::UncheckGroup()
{
    HWND parent = Parent();
    for (HWND other = GetNextDlgGroupItem(parent, m_window, FALSE); other && other != m_window;
         other = GetNextDlgGroupItem(parent, other, FALSE)) {
        // Asked first because the low style bits mean a button type only in a button; in a control
        // of another class the same bits could equal BS_AUTORADIOBUTTON by chance.
        bool isRadio = SendMessageW(other, WM_GETDLGCODE, 0, 0) & DLGC_RADIOBUTTON;
        if (isRadio && (GetWindowLongPtrW(other, GWL_STYLE) & BS_TYPEMASK) == BS_AUTORADIOBUTTON)
            SendMessageW(other, BM_SETCHECK, BST_UNCHECKED, 0);
    }
}

UINT Button::DialogCode(const MSG* message) const
{
    switch (Type()) {
    case BS_DEFPUSHBUTTON:
    case BS_DEFSPLITBUTTON:
    case BS_DEFCOMMANDLINK: return DLGC_BUTTON | DLGC_DEFPUSHBUTTON;
    case BS_PUSHBUTTON:
    case BS_SPLITBUTTON:
    case BS_COMMANDLINK:
    case BS_USERBUTTON: return DLGC_BUTTON | DLGC_UNDEFPUSHBUTTON;
    case BS_RADIOBUTTON:
    case BS_AUTORADIOBUTTON: return DLGC_BUTTON | DLGC_RADIOBUTTON;
    case BS_GROUPBOX: return DLGC_STATIC;
    case BS_CHECKBOX:
    case BS_AUTOCHECKBOX: {
        // The box claims only the characters that TypeSign understands. Other ones stay with the
        // dialog, which looks for a mnemonic among its controls. The message is null when the
        // question is about no key in particular.
        bool isSign = message && message->message == WM_CHAR &&
                      (message->wParam == '+' || message->wParam == '=' || message->wParam == '-');
        return isSign ? DLGC_BUTTON | DLGC_WANTCHARS : UINT(DLGC_BUTTON);
    }
    default: return DLGC_BUTTON;
    }
}

LRESULT Button::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Read anew for each message, since BM_SETSTYLE can change the type at run time.
    bool isGroup = Type() == BS_GROUPBOX;
    switch (message) {
    case WM_GETDLGCODE: return DialogCode(reinterpret_cast<const MSG*>(lParam));
    case WM_ERASEBKGND:
        // Only a group box has its ground laid here, as its painter draws just frame and title.
        // The others fill their area in Paint or leave it to their owner, and erasing first would
        // only flicker.
        if (isGroup)
            EraseGroup(reinterpret_cast<HDC>(wParam));
        return TRUE;
    // Lets the mouse through to what stands inside the frame.
    case WM_NCHITTEST: return isGroup ? HTTRANSPARENT : Control::Handle(message, wParam, lParam);

    case WM_LBUTTONDOWN:
        if (!isGroup)
            Press();
        return 0;
    case WM_LBUTTONDBLCLK:
        if (!isGroup)
            DoubleClick(wParam, lParam);
        return 0;
    case WM_LBUTTONUP:
        // A hold by the space bar ends with that key, not with a mouse button released meanwhile.
        if (!m_byKey)
            LetGo(true);
        return 0;
    // With the mouse captured the pointer may be left of the button or above it, so the
    // coordinates are read as signed numbers.
    case WM_MOUSEMOVE: FollowMouse({GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)}); return 0;
    case WM_MOUSELEAVE: SetHot(false); return 0;
    case WM_CAPTURECHANGED:
    case WM_CANCELMODE: LetGo(false); return Control::Handle(message, wParam, lParam);

    case WM_KEYDOWN:
        // A key kept down repeats WM_KEYDOWN; the test for a hold keeps the repeats from pressing
        // again.
        if (wParam == VK_SPACE && !m_isHeld) {
            // Must come before Press. If taking the focus ends the hold, LetGo clears this flag
            // along with it; set afterwards, it would stay on without a hold, and the next
            // WM_LBUTTONUP would be ignored.
            m_byKey = true;
            Press();
        } else if (wParam != VK_SPACE && m_byKey) {
            LetGo(false);
        }
        return 0;
    case WM_KEYUP:
        if (wParam == VK_SPACE && m_byKey) {
            LetGo(true);
            return 0;
        }
        break;
    case WM_CHAR: TypeSign(char16_t(wParam)); return 0;

    case WM_SETFOCUS:
        isGroup ? RedrawGround() : Redraw();
        if (Has(BS_NOTIFY))
            Notify(BN_SETFOCUS);
        return 0;
    case WM_KILLFOCUS:
        LetGo(false);
        isGroup ? RedrawGround() : Redraw();
        if (Has(BS_NOTIFY))
            Notify(BN_KILLFOCUS);
        return 0;
    case WM_ENABLE:
        // A disabled window gets no more input, so the release that would end the hold would not
        // arrive.
        if (!wParam)
            LetGo(false);
        [[fallthrough]];
    case WM_MOVE:
    case WM_SIZE:
    case WM_SETFONT:
    case WM_SETTEXT:
        if (isGroup) // the frame has a gap where its title stands
            RedrawGround();
        break;

    case BM_CLICK:
        if (m_isClicking)
            return 0;
        m_isClicking = true;
        // Goes the way of a real click, with focus, capture and pressed look. The release counts
        // because the press has just set that look.
        SendMessageW(m_window, WM_LBUTTONDOWN, MK_LBUTTON, 0);
        SendMessageW(m_window, WM_LBUTTONUP, 0, 0);
        m_isClicking = false;
        return 0;
    case BM_GETCHECK: return m_check;
    case BM_SETCHECK: SetCheck(int(wParam)); return 0;
    case BM_GETSTATE:
        // For example, a checked box that is pressed and has the focus answers 1 | 4 | 8, which is
        // 13.
        return m_check | (m_isDown ? BST_PUSHED : 0) | (HasFocus() ? BST_FOCUS : 0) | (m_isHot ? BST_HOT : 0);
    case BM_SETSTATE:
        // Input from here and messages from outside meet at this point. Without a real change
        // there is neither a repaint nor a second BN_HILITE.
        if (m_isDown != (wParam != 0)) {
            m_isDown = wParam != 0;
            Redraw();
            if (Type() == BS_USERBUTTON)
                Notify(m_isDown ? BN_HILITE : BN_UNHILITE);
        }
        return 0;
    case BM_SETSTYLE:
        // Takes over the type bits alone; other styles in wParam, such as BS_MULTILINE, are
        // ignored.
        SetWindowLongPtrW(m_window, GWL_STYLE, LONG_PTR((Style() & ~BS_TYPEMASK) | (wParam & BS_TYPEMASK)));
        if (LOWORD(DWORD_PTR(lParam)))
            Redraw();
        return 0;
    case BM_GETIMAGE:
        return wParam == IMAGE_BITMAP ? reinterpret_cast<LRESULT>(m_bitmap) : reinterpret_cast<LRESULT>(m_icon);
    case BM_SETIMAGE: {
        LRESULT old = SendMessageW(m_window, BM_GETIMAGE, wParam, 0);
        if (wParam == IMAGE_BITMAP)
            m_bitmap = reinterpret_cast<HBITMAP>(lParam);
        else
            m_icon = reinterpret_cast<HICON>(lParam);
        Redraw();
        return old;
    }

    case BCM_SETNOTE:
        if (!IsLink())
            return FALSE;
        m_note = lParam ? reinterpret_cast<LPCWSTR>(lParam) : u"";
        Redraw();
        return TRUE;
    case BCM_GETNOTELENGTH: return IsLink() ? LRESULT(m_note.size()) : 0;
    case BCM_GETNOTE: {
        auto* size = reinterpret_cast<DWORD*>(wParam);
        auto* buffer = reinterpret_cast<LPWSTR>(lParam);
        if (!IsLink() || !size || !buffer)
            return FALSE;
        // The size counts the closing zero. A note of 5 characters needs 6: a size of 5 is
        // refused, and 6 is written back for the next try.
        if (*size <= m_note.size()) {
            *size = DWORD(m_note.size() + 1);
            SetLastError(ERROR_INSUFFICIENT_BUFFER);
            return FALSE;
        }
        buffer[m_note.copy(buffer, m_note.size())] = 0;
        return TRUE;
    }
    case BCM_SETSHIELD:
        m_hasShield = lParam != 0;
        Redraw();
        return TRUE;
    }
    return Control::Handle(message, wParam, lParam);
}

// --- Painting

Mood Button::MoodNow() const
{
    // The order is a ranking: disabled wins over pressed, and pressed over hot.
    return !IsEnabled() ? Mood::Disabled : m_isDown ? Mood::Pressed : m_isHot ? Mood::Hot : Mood::Normal;
}

UINT Button::TextFormat() const
{
    DWORD style = Style();
    UINT format = Has(BS_MULTILINE) ? DT_WORDBREAK : DT_SINGLELINE;
    // BS_CENTER is BS_LEFT and BS_RIGHT together, so it serves as the mask for all three. With
    // none set, a right-aligned window puts its text right, a visible box puts it left, and
    // everything else centres it.
    DWORD across = style & BS_CENTER;
    if (!across)
        across = HasEx(WS_EX_RIGHT) ? BS_RIGHT : HasBox() && !Has(BS_PUSHLIKE) ? BS_LEFT : BS_CENTER;
    format |= across == BS_CENTER ? DT_CENTER : across == BS_RIGHT ? DT_RIGHT : DT_LEFT;
    // With hidden cues the ampersand is still taken out of the text; only the underline is
    // missing.
    return HiddenCues() & UISF_HIDEACCEL ? format | DT_HIDEPREFIX : format;
}

// Paint calls this before it fills anything itself, so the owner has to cover the whole rectangle,
// background included.
void Button::AskOwner(HDC dc, const RECT& client)
{
    UINT cues = HiddenCues();
    DRAWITEMSTRUCT item{};
    item.CtlType = ODT_BUTTON;
    item.CtlID = UINT(GetDlgCtrlID(m_window));
    item.itemAction = ODA_DRAWENTIRE;
    item.itemState = 0;
    if (m_isDown)
        item.itemState |= ODS_SELECTED;
    if (HasFocus())
        item.itemState |= ODS_FOCUS;
    if (!IsEnabled())
        item.itemState |= ODS_DISABLED;
    if (cues & UISF_HIDEFOCUS)
        item.itemState |= ODS_NOFOCUSRECT;
    if (cues & UISF_HIDEACCEL)
        item.itemState |= ODS_NOACCEL;
    item.hwndItem = m_window;
    item.hDC = dc;
    item.rcItem = client;
    SendMessageW(Parent(), WM_DRAWITEM, item.CtlID, reinterpret_cast<LPARAM>(&item));
}

void Button::Paint(HDC dc, const RECT& client)
{
    DWORD type = Type();
    bool hasFace = type != BS_GROUPBOX && (!HasBox() || Has(BS_PUSHLIKE));
    HBRUSH background = AskColors(dc, hasFace ? WM_CTLCOLORBTN : WM_CTLCOLORSTATIC, type != BS_GROUPBOX);
    // The parent answers the colour message in its own code and may have destroyed the button
    // there.
    if (!IsAlive())
        return;
    if (type == BS_OWNERDRAW)
        return AskOwner(dc, client);
    if (type == BS_GROUPBOX)
        return PaintGroup(dc, client);
    FillRect(dc, &client, background);
    if (IsLink())
        PaintLink(dc, client);
    else if (hasFace)
        PaintPush(dc, client);
    else
        PaintBox(dc, client);
    if (type == BS_USERBUTTON)
        Notify(BN_PAINT);
}

void Button::PaintPush(HDC dc, const RECT& client)
{
    FaceColors colors = ButtonColors(MoodNow(), IsDefault() || HasFocus(), HasBox() && m_check);
    Fill(dc, client, colors.face);
    // A flat button goes without a border only in its normal state; hot, pressed or disabled it
    // has one.
    if (!Has(BS_FLAT) || MoodNow() != Mood::Normal)
        Outline(dc, client, colors.border, LineWidth());
    RECT inner = client;
    InflateRect(&inner, -Scaled(3), -Scaled(3));
    DrawContent(dc, inner, colors.text);
    if (HasFocus() && !(HiddenCues() & UISF_HIDEFOCUS))
        DrawFocus(dc, inner);
}

// Size of the picture that DrawPicture would draw, zero without one; the callers test the width
// for that. The choice between bitmap and icon has to be the same in both methods.
SIZE Button::PictureSize() const
{
    // With the style for text alone, a picture stands beside it.
    if (m_bitmap && !Has(BS_ICON)) {
        BITMAP bitmap{};
        GetObjectW(m_bitmap, sizeof(bitmap), &bitmap);
        return {bitmap.bmWidth, std::abs(bitmap.bmHeight)};
    }
    ICONINFO info{};
    if (!m_icon || Has(BS_BITMAP) || !GetIconInfo(m_icon, &info))
        return {};
    BITMAP bitmap{};
    GetObjectW(info.hbmColor ? info.hbmColor : info.hbmMask, sizeof(bitmap), &bitmap);
    // An icon without a colour bitmap keeps two masks in one bitmap, one above the other: a mask
    // 64 high belongs to an icon 32 high.
    SIZE size{bitmap.bmWidth, info.hbmColor ? bitmap.bmHeight : bitmap.bmHeight / 2};
    // GetIconInfo makes both bitmaps for its caller, so they would leak with each painting if they
    // weren't deleted.
    DeleteObject(info.hbmColor);
    DeleteObject(info.hbmMask);
    return size;
}

void Button::DrawPicture(HDC dc, int x, int y) const
{
    bool isBitmap = m_bitmap && !Has(BS_ICON);
    DrawStateW(dc, nullptr, nullptr, isBitmap ? reinterpret_cast<LPARAM>(m_bitmap) : reinterpret_cast<LPARAM>(m_icon),
               0, x, y, 0, 0, UINT(isBitmap ? DST_BITMAP : DST_ICON) | (IsEnabled() ? 0 : UINT(DSS_DISABLED)));
}

// Text and picture in the place that the styles give them.
void Button::DrawContent(HDC dc, RECT rect, COLORREF color)
{
    std::u16string text = Has(BS_ICON) || Has(BS_BITMAP) ? u"" : Text();
    SIZE picture = PictureSize();
    if (picture.cx) {
        UINT format = TextFormat();
        RECT size{};
        if (!text.empty())
            DrawTextW(dc, text.c_str(), int(text.size()), &size, format | DT_CALCRECT);
        int gap = text.empty() ? 0 : Scaled(6);
        // Picture, gap and text are placed as one block. Centred in 0 to 100 with a picture of 16,
        // a gap of 6 and a text of 40, the block is 62 wide and starts at 19; the text then goes
        // from 41 to 81.
        int width = picture.cx + gap + size.right;
        int left = format & DT_CENTER  ? (rect.left + rect.right - width) / 2
                   : format & DT_RIGHT ? rect.right - width
                                       : rect.left;
        // A block that is too wide starts at the left edge instead of running out beyond it.
        left = std::max<int>(left, rect.left);
        DrawPicture(dc, left, (rect.top + rect.bottom - picture.cy) / 2);
        rect.left = left + picture.cx + gap;
        // Narrowed to the measured text, so that DrawLabel, which aligns once more, can't move the
        // text away from the picture.
        rect.right = std::min<int>(rect.right, rect.left + size.right);
    }
    DrawLabel(dc, rect, text, color);
}

// Answers where the text stands.
RECT Button::DrawLabel(HDC dc, const RECT& rect, const std::u16string& text, COLORREF color) const
{
    if (text.empty())
        return {};
    UINT format = TextFormat();
    // Has the full width but no height: DT_CALCRECT breaks multi-line text at that width and grows
    // the rectangle downwards.
    RECT place{rect.left, rect.top, rect.right, rect.top};
    DrawTextW(dc, text.c_str(), int(text.size()), &place, format | DT_CALCRECT);
    int width = std::min<int>(place.right - place.left, rect.right - rect.left);
    int height = place.bottom - place.top;
    // BS_VCENTER is both vertical bits together and works as their mask; both or neither of them
    // centre the text.
    DWORD down = Style() & BS_VCENTER;
    place.top = down == BS_TOP      ? rect.top
                : down == BS_BOTTOM ? rect.bottom - height
                                    : rect.top + (rect.bottom - rect.top - height) / 2;
    place.bottom = place.top + height;
    place.left = format & DT_CENTER  ? rect.left + (rect.right - rect.left - width) / 2
                 : format & DT_RIGHT ? rect.right - width
                                     : rect.left;
    place.right = place.left + width;
    SetTextColor(dc, color);
    SetBkMode(dc, TRANSPARENT);
    RECT target = place;
    DrawTextW(dc, text.c_str(), int(text.size()), &target, format | DT_NOCLIP);
    return place;
}

void Button::PaintBox(HDC dc, const RECT& client)
{
    // The text colour is the one that stands in the device context after AskColors.
    COLORREF color = IsEnabled() ? GetTextColor(dc) : GetSysColor(COLOR_GRAYTEXT);
    int side = Scaled(13), gap = Scaled(5);
    bool isRight = Has(BS_LEFTTEXT) || HasEx(WS_EX_RIGHT);
    TEXTMETRIC metrics{};
    GetTextMetricsW(dc, &metrics);
    int height = client.bottom - client.top;
    DWORD down = Style() & BS_VCENTER;
    int line = std::max<int>(side, metrics.tmHeight); // the box stands beside the first line
    // With a side of 13, a line of 16 and a height of 40, the box is at 1 for BS_TOP, at 26 for
    // BS_BOTTOM, where it stands beside the last line, and at 13 in the middle.
    int top = down == BS_TOP ? (line - side) / 2 : down == BS_BOTTOM ? height - (line + side) / 2 : (height - side) / 2;
    RECT box{isRight ? client.right - side : client.left, client.top + top, 0, 0};
    box.right = box.left + side;
    box.bottom = box.top + side;
    DrawMark(dc, box, MoodNow(), m_check, IsRadio());
    RECT rest = client;
    (isRight ? rest.right : rest.left) += isRight ? -(side + gap) : side + gap;
    if (PictureSize().cx)
        return DrawContent(dc, rest, color);
    RECT label = DrawLabel(dc, rest, Text(), color);
    if (!HasFocus() || HiddenCues() & UISF_HIDEFOCUS || IsRectEmpty(&label))
        return;
    InflateRect(&label, Scaled(2), 0);
    DrawFocus(dc, label);
}

// Where the parent leaves out its children, its ground shows through all the same, beside what stands in the group.
void Button::EraseGroup(HDC dc)
{
    HWND parent = Parent();
    if (!parent || !(GetWindowLongPtrW(parent, GWL_STYLE) & WS_CLIPCHILDREN))
        return;
    int saved = SaveDC(dc);
    RECT client = Client();
    for (HWND other = GetWindow(parent, GW_CHILD); other; other = GetWindow(other, GW_HWNDNEXT)) {
        RECT rect{}, common{};
        GetWindowRect(other, &rect);
        MapWindowPoints(nullptr, m_window, reinterpret_cast<POINT*>(&rect), 2);
        // A sibling that covers the whole group, such as a larger frame around it, is not cut out;
        // otherwise nothing would be left to erase.
        bool isAround = IntersectRect(&common, &rect, &client) && EqualRect(&common, &client);
        if (other != m_window && IsWindowVisible(other) && !isAround)
            ExcludeClipRect(dc, rect.left, rect.top, rect.right, rect.bottom);
    }
    EraseAsParent(dc);
    RestoreDC(dc, saved);
}

void Button::PaintGroup(HDC dc, const RECT& client)
{
    COLORREF color = IsEnabled() ? GetTextColor(dc) : GetSysColor(COLOR_GRAYTEXT);
    COLORREF line = Mix(GetSysColor(COLOR_3DFACE), GetSysColor(COLOR_3DSHADOW), 45);
    TEXTMETRIC metrics{};
    GetTextMetricsW(dc, &metrics);
    std::u16string text = Text();
    UINT format = (TextFormat() & DT_HIDEPREFIX) | DT_SINGLELINE;
    SIZE size{0, metrics.tmHeight};
    if (!text.empty()) {
        RECT measured{};
        DrawTextW(dc, text.c_str(), int(text.size()), &measured, format | DT_CALCRECT);
        size = {measured.right, measured.bottom};
    }
    RECT frame = client;
    // The frame begins at half the height of the title, so its upper line runs through the middle
    // of the text: a title 16 high puts it 8 down.
    frame.top += size.cy / 2;
    int inset = Scaled(9), gap = Scaled(2);
    int left = client.left + inset;
    // Must be asked before BS_RIGHT, whose bit is part of BS_CENTER.
    if ((Style() & BS_CENTER) == BS_CENTER)
        left = (client.left + client.right - size.cx) / 2;
    else if (Has(BS_RIGHT))
        left = client.right - inset - size.cx;
    // The gap for the title is made by clipping while the frame is drawn, and the clip is undone
    // before the title follows.
    int saved = SaveDC(dc);
    if (!text.empty())
        ExcludeClipRect(dc, left - gap, client.top, left + size.cx + gap, client.top + size.cy);
    Outline(dc, frame, line, LineWidth());
    RestoreDC(dc, saved);
    if (text.empty())
        return;
    saved = SaveDC(dc); // the title may stand there already
    IntersectClipRect(dc, left - gap, client.top, left + size.cx + gap, client.top + size.cy);
    EraseAsParent(dc);
    RestoreDC(dc, saved);
    SetTextColor(dc, color);
    SetBkMode(dc, TRANSPARENT);
    RECT place{left, client.top, std::min<int>(left + size.cx, client.right - gap), client.top + size.cy};
    DrawTextW(dc, text.c_str(), int(text.size()), &place, format | DT_END_ELLIPSIS);
}

void Button::PaintLink(HDC dc, const RECT& client)
{
    Mood mood = MoodNow();
    FaceColors colors = ButtonColors(mood, IsDefault(), false);
    // A link at rest shows just its text on the background; it gets a face when hot, pressed or
    // default.
    if (mood == Mood::Hot || mood == Mood::Pressed || IsDefault()) {
        Fill(dc, client, colors.face);
        Outline(dc, client, colors.border, LineWidth());
    }
    COLORREF color = IsEnabled() ? GetSysColor(COLOR_HOTLIGHT) : colors.text;
    int margin = Scaled(10), sign = Scaled(16);
    RECT place = client;
    InflateRect(&place, -margin, -margin);
    RECT arrow{place.left, place.top, place.left + sign, place.top + sign};
    if (m_hasShield)
        DrawIconEx(dc, arrow.left, arrow.top, LoadIconW(nullptr, MAKEINTRESOURCEW(32518)), sign, sign, 0, nullptr,
                   DI_NORMAL | DI_NOMIRROR);
    else
        DrawSign(dc, arrow, u'8', sign, color);
    place.left += sign + Scaled(8);

    std::u16string text = Text();
    UINT format = DT_WORDBREAK | (TextFormat() & DT_HIDEPREFIX);
    LOGFONT large{};
    GetObjectW(GetCurrentObject(dc, OBJ_FONT), sizeof(large), &large);
    // A third larger than the font in use. The sign of the height is kept: -12 becomes -16.
    large.lfHeight = MulDiv(large.lfHeight, 4, 3);
    HFONT font = CreateFontIndirectW(&large);
    HGDIOBJ old = SelectObject(dc, font);
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, color);
    // DrawTextW answers the height of the text, so the note starts right below however many lines
    // the title took.
    place.top += DrawTextW(dc, text.c_str(), int(text.size()), &place, format);
    // Puts the normal font back for the note, and has to precede DeleteObject, as a font still
    // selected can't be deleted properly.
    SelectObject(dc, old);
    DeleteObject(font);
    place.top += Scaled(2);
    if (!m_note.empty())
        DrawTextW(dc, m_note.c_str(), int(m_note.size()), &place, DT_WORDBREAK | DT_NOPREFIX);
    if (HasFocus() && !(HiddenCues() & UISF_HIDEFOCUS)) {
        RECT inner = client;
        InflateRect(&inner, -Scaled(3), -Scaled(3));
        DrawFocus(dc, inner);
    }
}

// CS_DBLCLKS is what makes WM_LBUTTONDBLCLK arrive. The two redraw styles repaint the whole button
// on a new size, which moves centred content.
const SystemClass g_button(u"Button", ControlProcedure<Button>, CS_DBLCLKS | CS_HREDRAW | CS_VREDRAW, sizeof(void*));

}

}
