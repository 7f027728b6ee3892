// "Static": labels, pictures, plain areas and lines.

#include <cstdlib>
#include <optional>

#include "platform/base/Geometry.h"
#include "platform/controls/Control.h"
#include "platform/controls/LabelPlace.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Icons.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"
#include "platform/user/Dialogs.h"
#include "platform/user/OwnerDraw.h"

namespace platform
{

namespace
{

// The type bits of the style choose one way of painting, and Paint() branches on them. A picture
// is a bare handle which the control shows but does not delete when another replaces it:
// SetPicture() hands the old one back to the caller.
class Static final : public Control
{
public:
    using Control::Control;
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    void Paint(HDC dc, const RECT& client) override;

    DWORD Type() const { return Style() & SS_TYPEMASK; }
    bool HasPicture() const { return Type() == SS_ICON || Type() == SS_BITMAP; }
    bool IsFrame() const
    {
        DWORD type = Type();
        // This relies on the values of each group following one another: black, grey, white, and
        // etched horizontal, vertical, frame. The two etched lines count as frames here.
        return (type >= SS_BLACKFRAME && type <= SS_WHITEFRAME) || (type >= SS_ETCHEDHORZ && type <= SS_ETCHEDFRAME);
    }
    void LoadNamed(const CREATESTRUCT& create);
    HANDLE SetPicture(HANDLE picture);
    SIZE PictureSize() const;

    void AskOwner(HDC dc, const RECT& client);
    void DrawPicture(HDC dc, const RECT& client);
    void DrawLabel(HDC dc, const RECT& client);
    void ShowParent(HDC dc);

    HANDLE m_picture = nullptr; // an icon, cursor or bitmap, as the type says
};

// The text of a picture in a dialog's template is the picture's name.
void Static::LoadNamed(const CREATESTRUCT& create)
{
    // The order matters: a numeric resource id is no pointer, so it must be ruled out before the
    // first character is read. A picture without a name stays empty until a message sets it.
    if (!create.lpszName || IS_INTRESOURCE(create.lpszName) || !*create.lpszName)
        return;
    if (Type() == SS_BITMAP)
        SetPicture(LoadBitmapW(create.hInstance, create.lpszName));
    else
        SetPicture(LoadIconW(create.hInstance, create.lpszName));
}

SIZE Static::PictureSize() const
{
    // Zeroed first, so that the size is 0 x 0 if GetObjectW fills in nothing. Callers take a width
    // of 0 to mean that there is no picture.
    BITMAP bitmap{};
    if (Type() == SS_BITMAP) {
        GetObjectW(static_cast<HBITMAP>(m_picture), sizeof(bitmap), &bitmap);
        return {bitmap.bmWidth, std::abs(bitmap.bmHeight)};
    }
    ICONINFO info{};
    if (!m_picture || !GetIconInfo(static_cast<HICON>(m_picture), &info))
        return {};
    GetObjectW(info.hbmColor ? info.hbmColor : info.hbmMask, sizeof(bitmap), &bitmap);
    // GetIconInfo makes new bitmaps for its caller, who must delete them. Without this each
    // measuring would leak two GDI objects.
    DeleteObject(info.hbmColor);
    DeleteObject(info.hbmMask);
    // An icon without a colour bitmap has both of its masks stacked in one bitmap. A mask of 32 x
    // 64 therefore belongs to an icon of 32 x 32.
    return {bitmap.bmWidth, info.hbmColor ? bitmap.bmHeight : bitmap.bmHeight / 2};
}

HANDLE Static::SetPicture(HANDLE picture)
{
    HANDLE old = m_picture;
    // This must come before PictureSize(), which measures m_picture.
    m_picture = picture;
    SIZE size = PictureSize();
    // The control takes the picture's size, unless the styles have it centred or stretched.
    if (size.cx && !(Style() & (SS_CENTERIMAGE | SS_REALSIZECONTROL))) {
        RECT window{}, client = Client();
        GetWindowRect(m_window, &window);
        // The client area starts at 0, so its right and bottom are its size, and the difference is
        // the border. With a window 100 wide, a client area of 96 and a picture of 32, the window
        // becomes 32 + 4 = 36 wide.
        int frameX = window.right - window.left - client.right, frameY = window.bottom - window.top - client.bottom;
        SetWindowPos(m_window, nullptr, 0, 0, size.cx + frameX, size.cy + frameY,
                     SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    Redraw();
    return old;
}

LRESULT Static::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_NCCREATE:
        // The edge has to be in the style before the window's frame is first calculated, so
        // WM_CREATE would be too late. The message then goes on to the base class.
        if (Has(SS_SUNKEN))
            SetWindowLongPtrW(m_window, GWL_EXSTYLE, GetWindowLongPtrW(m_window, GWL_EXSTYLE) | WS_EX_STATICEDGE);
        break;
    case WM_CREATE:
        if (HasPicture())
            LoadNamed(*reinterpret_cast<const CREATESTRUCT*>(lParam));
        return 0;
    case WM_MOVE:
    case WM_SIZE:
        // Frames and etched lines paint just their strokes and leave the rest of their area alone,
        // so a move or a new size has to have the ground drawn again.
        if (IsFrame())
            RedrawGround();
        break;
    case WM_GETDLGCODE: return DLGC_STATIC;
    // HTTRANSPARENT hands the mouse on to the window beneath, so a plain label does not block what
    // it covers.
    case WM_NCHITTEST: return Has(SS_NOTIFY) ? HTCLIENT : HTTRANSPARENT;
    case WM_LBUTTONDOWN:
        if (Has(SS_NOTIFY))
            Notify(STN_CLICKED);
        return 0;
    case WM_LBUTTONDBLCLK:
        if (Has(SS_NOTIFY))
            Notify(STN_DBLCLK);
        return 0;
    case WM_ENABLE:
        Redraw();
        if (Has(SS_NOTIFY))
            Notify(wParam ? STN_ENABLE : STN_DISABLE);
        return 0;

    case STM_GETICON: return Type() == SS_ICON ? reinterpret_cast<LRESULT>(m_picture) : 0;
    case STM_SETICON:
        return Type() == SS_ICON ? reinterpret_cast<LRESULT>(SetPicture(reinterpret_cast<HANDLE>(wParam))) : 0;
    case STM_GETIMAGE:
    case STM_SETIMAGE: {
        // Any kind other than a bitmap is taken for an icon, so IMAGE_CURSOR works with SS_ICON. A
        // kind that doesn't fit the type changes nothing and gets 0.
        bool fits = wParam == IMAGE_BITMAP ? Type() == SS_BITMAP : Type() == SS_ICON;
        if (!fits)
            return 0;
        return reinterpret_cast<LRESULT>(message == STM_GETIMAGE ? m_picture
                                                                 : SetPicture(reinterpret_cast<HANDLE>(lParam)));
    }
    }
    return Control::Handle(message, wParam, lParam);
}

// --- Painting

void Static::AskOwner(HDC dc, const RECT& client)
{
    DRAWITEMSTRUCT item{};
    item.CtlType = ODT_STATIC;
    item.CtlID = UINT(GetDlgCtrlID(m_window));
    item.itemAction = ODA_DRAWENTIRE;
    item.itemState = IsEnabled() ? 0 : UINT(ODS_DISABLED);
    item.hwndItem = m_window;
    item.hDC = dc;
    item.rcItem = client;
    // SendMessageW returns after the owner has drawn, so the record can live on the stack.
    SendMessageW(Parent(), WM_DRAWITEM, item.CtlID, reinterpret_cast<LPARAM>(&item));
}

void Static::DrawPicture(HDC dc, const RECT& client)
{
    SIZE size = PictureSize();
    if (!size.cx)
        return;
    int x = 0, y = 0;
    if (Has(SS_CENTERIMAGE)) {
        // The offset becomes negative for a picture larger than the control: 32 pixels in 20 give
        // -6, and both sides are cut alike. Centring comes before stretching if both styles are
        // set.
        x = (client.right - size.cx) / 2;
        y = (client.bottom - size.cy) / 2;
    } else if (Has(SS_REALSIZECONTROL)) {
        size = {client.right, client.bottom};
    }
    if (Type() == SS_ICON) {
        DrawIconEx(dc, x, y, static_cast<HICON>(m_picture), size.cx, size.cy, 0, nullptr, DI_NORMAL | DI_NOMIRROR);
        return;
    }
    HDC memory = CreateCompatibleDC(dc);
    HGDIOBJ old = SelectObject(memory, static_cast<HBITMAP>(m_picture));
    // Measured again, because size may have been replaced by the control's own size for
    // stretching.
    SIZE source = PictureSize();
    StretchBlt(dc, x, y, size.cx, size.cy, memory, 0, 0, source.cx, source.cy, SRCCOPY);
    // The bitmap belongs to someone else and can be in one device context at a time, so it must be
    // released before this one goes.
    SelectObject(memory, old);
    DeleteDC(memory);
}

void Static::DrawLabel(HDC dc, const RECT& client)
{
    std::u16string text = Text();
    // The ellipsis is a field of two bits, not a set of flags: the value for words equals those
    // for end and path together. Compare it as a whole.
    DWORD style = Style(), type = Type(), ellipsis = style & SS_ELLIPSISMASK;
    UINT format = DT_EXPANDTABS;
    if (type == SS_CENTER)
        format |= DT_CENTER;
    else if (type == SS_RIGHT || HasEx(WS_EX_RIGHT))
        format |= DT_RIGHT;
    // DT_VCENTER works on single lines alone, so SS_CENTERIMAGE has to bring DT_SINGLELINE with
    // it. An ellipsis also rules out wrapping.
    if (type == SS_SIMPLE || ellipsis || style & SS_CENTERIMAGE)
        format |= DT_SINGLELINE;
    else if (type != SS_LEFTNOWORDWRAP)
        format |= DT_WORDBREAK;
    if (style & SS_CENTERIMAGE)
        format |= DT_VCENTER;
    if (style & SS_NOPREFIX)
        format |= DT_NOPREFIX;
    if (style & SS_EDITCONTROL)
        format |= DT_EDITCONTROL;
    if (ellipsis)
        format |= ellipsis == SS_ENDELLIPSIS    ? DT_END_ELLIPSIS
                  : ellipsis == SS_PATHELLIPSIS ? DT_PATH_ELLIPSIS
                                                : DT_WORD_ELLIPSIS;
    if (HiddenCues() & UISF_HIDEACCEL)
        format |= DT_HIDEPREFIX;
    if (!IsEnabled())
        SetTextColor(dc, GetSysColor(COLOR_GRAYTEXT));
    SetBkMode(dc, TRANSPARENT);
    RECT place = client;
    // The text starts higher by what is missing at the bottom, so that the empty space above the
    // letters is cut instead of their descenders.
    place.top -= GetLabelRise(dc, text.c_str(), client, format);
    DrawTextW(dc, text.c_str(), int(text.size()), &place, format);
}

// Beside a thin line the parent is seen. Where that leaves out its children, it paints itself here.
void Static::ShowParent(HDC dc)
{
    if (GetWindowLongW(Parent(), GWL_STYLE) & WS_CLIPCHILDREN)
        EraseAsParent(dc);
}

void Static::Paint(HDC dc, const RECT& client)
{
    // The owner is asked before the type is looked at. Its brush serves labels and pictures, while
    // the other types bring their own colours.
    HBRUSH background = AskColors(dc, WM_CTLCOLORSTATIC);
    // The owner's answer to the colour message may have been to destroy the control.
    if (!IsAlive())
        return;
    COLORREF line = Mix(GetSysColor(COLOR_3DFACE), GetSysColor(COLOR_3DSHADOW), 45);
    DWORD type = Type();
    if (type == SS_ETCHEDHORZ || type == SS_ETCHEDVERT)
        ShowParent(dc);
    switch (type) {
    case SS_BLACKRECT: return Fill(dc, client, GetSysColor(COLOR_3DDKSHADOW));
    case SS_GRAYRECT: return Fill(dc, client, GetSysColor(COLOR_3DSHADOW));
    case SS_WHITERECT: return Fill(dc, client, GetSysColor(COLOR_3DHIGHLIGHT));
    case SS_BLACKFRAME: return Outline(dc, client, GetSysColor(COLOR_3DDKSHADOW), LineWidth());
    case SS_GRAYFRAME: return Outline(dc, client, GetSysColor(COLOR_3DSHADOW), LineWidth());
    case SS_WHITEFRAME: return Outline(dc, client, GetSysColor(COLOR_3DHIGHLIGHT), LineWidth());
    // The line lies along the upper edge, whatever the height of the control. The vertical one
    // lies along the left edge in the same way.
    case SS_ETCHEDHORZ: return Fill(dc, {0, 0, client.right, LineWidth()}, line);
    case SS_ETCHEDVERT: return Fill(dc, {0, 0, LineWidth(), client.bottom}, line);
    case SS_ETCHEDFRAME: return Outline(dc, client, line, LineWidth());
    case SS_OWNERDRAW: return AskOwner(dc, client);
    }
    FillRect(dc, &client, background);
    if (HasPicture())
        DrawPicture(dc, client);
    else
        DrawLabel(dc, client);
}

const SystemClass g_static(u"Static", ControlProcedure<Static>, CS_DBLCLKS | CS_HREDRAW | CS_VREDRAW, sizeof(void*));

}

// Tells how far a label must move up so that its last line fits. The font must already be selected
// into dc. The text is measured at the width of the room, so wrapping counts. With a room 13 high,
// text 16 high and an internal leading of 3, the answer is 3. With a leading of 2 it is 0, since
// the shift would cut into the letters.
LONG GetLabelRise(HDC dc, LPCWSTR text, const RECT& room, UINT format)
{
    // Centred text is placed by its middle, so there is no upper edge to move.
    if (format & DT_VCENTER)
        return 0;
    RECT whole = room;
    DrawTextW(dc, text, -1, &whole, format | DT_CALCRECT);
    TEXTMETRIC metrics{};
    GetTextMetricsW(dc, &metrics);
    const LONG missing = whole.bottom - room.bottom;
    return missing > 0 && missing <= metrics.tmInternalLeading ? missing : 0;
}

}
