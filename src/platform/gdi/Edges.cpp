/*
 * Paints the raised and sunken edges, buttons, check marks, focus rectangles, greyed pictures and
 * captions of classic windows. Frames go through DrawEdge, and DrawSign then sets a glyph of the
 * symbol face on top of them. The helpers take logical coordinates; Fill and DrawSign look up the
 * context and turn these into device pixels just before painting. DrawStateW draws straight on the
 * target or, when a picture needs its shape recoloured, into a StateLayer that is changed pixel by
 * pixel and then blended. The code holds no state of its own between calls.
 */
#include "platform/gdi/Edges.h"

#include <algorithm>
#include <string>

#include "platform/base/Geometry.h"
#include "platform/gdi/DeviceContext.h"
#include "platform/gdi/Icons.h"
#include "platform/gdi/Text.h"
#include "platform/host/Fonts.h"
#include "platform/system/Settings.h"
#include "platform/user/Windows.h"

using namespace platform;

// The two strings are pairs by position, so they must stay equally long. Doubled entries let two
// signs share one partner: `8` stands at 1 on the right and becomes `3`, while `3` is found first
// at 0 and becomes `4`. A sign in neither string comes back as it was.
char16_t platform::SignFor(HDC dc, char16_t sign)
{
    constexpr std::u16string_view Left = u"33xy\xE76B\xE72B", Right = u"48oo\xE76C\xE72A";
    if (!(GetLayout(dc) & LAYOUT_RTL))
        return sign;
    if (const size_t at = Left.find(sign); at != Left.npos)
        return Right[at];
    const size_t at = Right.find(sign);
    return at == Right.npos ? sign : Left[at];
}

namespace
{

void Fill(HDC dc, int left, int top, int right, int bottom, COLORREF color)
{
    auto context = FindDC(dc);
    if (!context || left >= right || top >= bottom)
        return;
    RECT area = context->ToDevice(RECT{left, top, right, bottom});
    Painting painting(*context, area);
    if (!painting.IsEmpty())
        FillArea(painting, area, color);
}

struct EdgeColors {
    COLORREF topLeft, bottomRight;
};

// The order of the tests is a ranking: BF_MONO beats BF_FLAT, and both beat raised or sunken.
// Whatever is not raised gets the sunken colours, even if `edge` has no outer line, so callers
// test BDR_OUTER themselves.
EdgeColors OuterColors(UINT edge, UINT flags)
{
    if (flags & BF_MONO)
        return {GetSysColor(COLOR_WINDOWFRAME), GetSysColor(COLOR_WINDOWFRAME)};
    if (flags & BF_FLAT)
        return {GetSysColor(COLOR_3DSHADOW), GetSysColor(COLOR_3DSHADOW)};
    if (edge & BDR_RAISEDOUTER)
        return {GetSysColor(flags & BF_SOFT ? COLOR_3DHILIGHT : COLOR_3DLIGHT), GetSysColor(COLOR_3DDKSHADOW)};
    return {GetSysColor(flags & BF_SOFT ? COLOR_3DDKSHADOW : COLOR_3DSHADOW), GetSysColor(COLOR_3DHILIGHT)};
}

// BF_SOFT exchanges the upper left colours of the two lines: a raised edge has COLOR_3DLIGHT
// outside and COLOR_3DHILIGHT inside, a soft one the reverse. The lower right colours do not
// depend on it.
EdgeColors InnerColors(UINT edge, UINT flags)
{
    if (flags & BF_MONO)
        return {GetSysColor(COLOR_WINDOW), GetSysColor(COLOR_WINDOW)};
    if (flags & BF_FLAT)
        return {GetSysColor(COLOR_3DFACE), GetSysColor(COLOR_3DFACE)};
    if (edge & BDR_RAISEDINNER)
        return {GetSysColor(flags & BF_SOFT ? COLOR_3DLIGHT : COLOR_3DHILIGHT), GetSysColor(COLOR_3DSHADOW)};
    return {GetSysColor(flags & BF_SOFT ? COLOR_3DSHADOW : COLOR_3DDKSHADOW), GetSysColor(COLOR_3DLIGHT)};
}

// One line on each side that is wanted; the rectangle shrinks by them. Right and bottom own the corners.
void DrawFrameLines(HDC dc, RECT& rect, EdgeColors colors, UINT flags)
{
    // The copy keeps the full extent, since `rect` shrinks while the sides are drawn. With all
    // four sides 0, 0, 10, 10 becomes 1, 1, 9, 9, yet the right line still runs from 0 to 10 in
    // column 9 and covers the end of the top line.
    const RECT outer = rect;
    if (flags & BF_LEFT)
        Fill(dc, rect.left++, outer.top, outer.left + 1, outer.bottom, colors.topLeft);
    if (flags & BF_TOP)
        Fill(dc, outer.left, rect.top++, outer.right, outer.top + 1, colors.topLeft);
    if (flags & BF_RIGHT)
        Fill(dc, --rect.right, outer.top, outer.right, outer.bottom, colors.bottomRight);
    if (flags & BF_BOTTOM)
        Fill(dc, outer.left, --rect.bottom, outer.right, outer.bottom, colors.bottomRight);
}

// A line from corner to corner; the flags name the corner where it ends.
void DrawDiagonal(HDC dc, const RECT& rect, UINT edge, UINT flags)
{
    int length = std::min(rect.right - rect.left, rect.bottom - rect.top);
    bool isRising = ((flags & BF_TOP) && (flags & BF_RIGHT)) || ((flags & BF_BOTTOM) && (flags & BF_LEFT));
    COLORREF colors[] = {OuterColors(edge, flags).topLeft, InnerColors(edge, flags).topLeft};
    bool isDrawn[] = {(edge & BDR_OUTER) != 0, (edge & BDR_INNER) != 0};
    for (int line = 0; line < 2; ++line)
        for (int i = line; isDrawn[line] && i < length; ++i) {
            // The second line lies one pixel below a rising line or above a falling one, and
            // starts at i = 1 because at 0 it would leave the rectangle. In 0, 0, 4, 4 a rising
            // pair covers (0, 3), (1, 2), (2, 1), (3, 0) and then (1, 3), (2, 2), (3, 1).
            int x = rect.left + i, y = isRising ? rect.bottom - 1 - i + line : rect.top + i - line;
            Fill(dc, x, y, x + 1, y + 1, colors[line]);
        }
}

// A sign of the symbol face in the middle of a rectangle.
void DrawSign(HDC dc, const RECT& rect, int size, char16_t sign, COLORREF color)
{
    auto context = FindDC(dc);
    if (!context || size <= 0)
        return;
    RECT area = context->ToDevice(rect);
    if (context->IsMirrored())
        area = context->Turned(area);
    // The size is capped at 512, so a larger area gets a sign of that size in its middle. SignFor
    // picks the opposite sign for a context that runs from right to left, as the mask itself is
    // not flipped here.
    const host::GlyphMask& mask =
        host::PixelFont::Get({&host::FindFace(u"Marlett"), std::min(size, 512)}).Glyph(SignFor(dc, sign));
    const Upright upright(*context);
    int x = (area.left + area.right - mask.width) / 2, y = (area.top + area.bottom - mask.height) / 2;
    Painting painting(*context, {x, y, x + mask.width, y + mask.height});
    if (!painting.IsEmpty())
        BlendMask(painting, x, y, {mask.coverage, mask.stride, mask.width, mask.height}, color);
}

// The largest square in the middle. An odd remainder goes to the right or bottom: 20 by 13 gives a
// square from 3 to 16, with 3 columns free on the left and 4 on the right.
RECT Square(const RECT& rect)
{
    int side = std::min(rect.right - rect.left, rect.bottom - rect.top);
    int left = rect.left + (rect.right - rect.left - side) / 2, top = rect.top + (rect.bottom - rect.top - side) / 2;
    return {left, top, left + side, top + side};
}

// BF_ADJUST makes DrawEdge write the inside back, so the caller gets the face without the two
// lines on each side: 0, 0, 20, 20 returns as 2, 2, 18, 18. A checked button is sunken like a
// pushed one.
void DrawPush(HDC dc, RECT& rect, UINT state)
{
    UINT flags = BF_RECT | BF_MIDDLE | BF_ADJUST;
    if (state & DFCS_FLAT)
        flags |= BF_FLAT;
    if (state & DFCS_MONO)
        flags |= BF_MONO;
    DrawEdge(dc, &rect, state & (DFCS_PUSHED | DFCS_CHECKED) ? EDGE_SUNKEN : EDGE_RAISED, flags);
}

COLORREF SignColor(UINT state)
{
    return GetSysColor(state & DFCS_INACTIVE ? COLOR_GRAYTEXT : COLOR_BTNTEXT);
}

void DrawSignedButton(HDC dc, RECT rect, UINT state, char16_t sign)
{
    RECT inner = rect;
    DrawPush(dc, inner, state);
    if (state & DFCS_PUSHED)
        OffsetRect(&inner, 1, 1);
    DrawSign(dc, inner, std::min(inner.right - inner.left, inner.bottom - inner.top), sign, SignColor(state));
}

void DrawCheck(HDC dc, const RECT& rect, UINT state)
{
    constexpr char16_t Disc = u'p', Ring = u'q', Dot = u'h', Tick = u'a';
    RECT box = Square(rect);
    int size = box.right - box.left;
    bool isRadio = state & (DFCS_BUTTONRADIO | DFCS_BUTTONRADIOIMAGE | DFCS_BUTTONRADIOMASK);
    bool isDull = state & DFCS_INACTIVE;
    COLORREF field = GetSysColor(isDull || (state & DFCS_PUSHED) ? COLOR_3DFACE : COLOR_WINDOW);
    COLORREF frame = GetSysColor(isDull ? COLOR_3DSHADOW : (state & DFCS_HOT) ? COLOR_HIGHLIGHT : COLOR_3DDKSHADOW);
    COLORREF sign = GetSysColor(isDull ? COLOR_GRAYTEXT : COLOR_WINDOWTEXT);
    if (isRadio) {
        // A mask is blended in one colour, so field and frame take a sign each, the field first.
        DrawSign(dc, box, size, Disc, field);
        DrawSign(dc, box, size, Ring, frame);
    } else {
        Fill(dc, box.left, box.top, box.right, box.bottom, frame);
        Fill(dc, box.left + 1, box.top + 1, box.right - 1, box.bottom - 1, field);
    }
    if (!(state & DFCS_CHECKED))
        return;
    // A quarter stays free on each side: size 13 gives an inset of 3 and a block 7 wide. The third
    // state is tested before the shape, so it is a block in a radio button too.
    int inset = size / 4;
    if (state & DFCS_BUTTON3STATE) // neither on nor off
        Fill(dc, box.left + inset, box.top + inset, box.right - inset, box.bottom - inset, sign);
    else
        DrawSign(dc, box, size, isRadio ? Dot : Tick, sign);
}

}

BOOL DrawEdge(HDC dc, LPRECT rect, UINT edge, UINT flags)
{
    if (!rect)
        return FALSE;
    // Diagonals end here, so BF_MIDDLE and BF_ADJUST have no effect on them.
    if (flags & BF_DIAGONAL) {
        DrawDiagonal(dc, *rect, edge, flags);
        return TRUE;
    }
    RECT inner = *rect;
    // Each call shrinks `inner`, so the order sets the nesting: the second line lands inside the
    // first, and the middle fills what both leave over.
    if (edge & BDR_OUTER)
        DrawFrameLines(dc, inner, OuterColors(edge, flags), flags);
    if (edge & BDR_INNER)
        DrawFrameLines(dc, inner, InnerColors(edge, flags), flags);
    if (flags & BF_MIDDLE)
        Fill(dc, inner.left, inner.top, inner.right, inner.bottom,
             GetSysColor(flags & BF_MONO ? COLOR_WINDOW : COLOR_3DFACE));
    if (flags & BF_ADJUST)
        *rect = inner;
    return TRUE;
}

BOOL DrawFrameControl(HDC dc, LPRECT rect, UINT type, UINT state)
{
    if (!rect)
        return FALSE;
    switch (type) {
    case DFC_CAPTION: {
        constexpr char16_t Signs[] = {u'r', u'0', u'1', u'2', u's'};
        // The low byte is the index into Signs, so a value past the last entry must be refused
        // before it is used.
        if ((state & 0xFF) > DFCS_CAPTIONHELP)
            return FALSE;
        DrawSignedButton(dc, *rect, state, Signs[state & 0xFF]);
        break;
    }
    case DFC_SCROLL:
        if (state & DFCS_SCROLLSIZEGRIP) {
            bool isLeft = state & DFCS_SCROLLSIZEGRIPRIGHT; // in windows that run from right to left
            int size = std::min(rect->right - rect->left, rect->bottom - rect->top);
            RECT corner{isLeft ? rect->left : rect->right - size, rect->bottom - size,
                        isLeft ? rect->left + size : rect->right, rect->bottom};
            DrawSign(dc, corner, size, isLeft ? u'x' : u'o', GetSysColor(COLOR_3DSHADOW));
            return TRUE;
        }
        // The two low bits pick up, down, left or right in this order: DFCS_SCROLLLEFT is 2 and
        // gives `3`. The combo box has a value of its own, hence the test of the whole low byte
        // first.
        if ((state & 0xFF) == DFCS_SCROLLCOMBOBOX)
            DrawSignedButton(dc, *rect, state, u'6');
        else
            DrawSignedButton(dc, *rect, state, u"5634"[state & 3]);
        break;
    case DFC_MENU:
    case DFC_POPUPMENU: {
        char16_t sign = state & DFCS_MENUCHECK        ? u'a'
                        : state & DFCS_MENUBULLET     ? u'h'
                        : state & DFCS_MENUARROWRIGHT ? u'3'
                                                      : u'4';
        int size = std::min(rect->right - rect->left, rect->bottom - rect->top);
        DrawSign(dc, *rect, size, sign, GetSysColor(state & DFCS_INACTIVE ? COLOR_GRAYTEXT : COLOR_MENUTEXT));
        return TRUE;
    }
    case DFC_BUTTON:
        if (!(state & DFCS_BUTTONPUSH)) {
            DrawCheck(dc, *rect, state);
            return TRUE;
        }
        {
            RECT inner = *rect;
            DrawPush(dc, inner, state);
        }
        break;
    default: return FALSE;
    }
    // Two pixels a side are the two lines that DrawPush draws. The caller's rectangle is still
    // untouched here, because the drawing above worked on copies.
    if (state & DFCS_ADJUSTRECT)
        InflateRect(rect, -2, -2);
    return TRUE;
}

BOOL DrawFocusRect(HDC dc, const RECT* rect)
{
    auto context = FindDC(dc);
    if (!context || !rect)
        return FALSE;
    RECT area = context->ToDevice(*rect);
    if (area.left >= area.right || area.top >= area.bottom)
        return TRUE;
    // Every other pixel is turned round by the text's colour, the rest by the background's: with the usual black on
    // white that makes dots, and drawing it again takes it away.
    std::uint32_t inks[] = {ToPixel(context->Color(context->state.textColor)),
                            ToPixel(context->Color(context->state.backColor))};
    Painting painting(*context, area);
    if (painting.IsEmpty())
        return TRUE;
    // The parity comes from the pixel's own place, not from the rectangle's corner. So the dots
    // run on evenly round the corners, and a second call finds the same ink for the same pixel.
    auto invert = [&](const RECT& line) {
        painting.ForEach(line, [&](const RECT& piece) {
            for (int y = piece.top; y < piece.bottom; ++y)
                for (int x = piece.left; x < piece.right; ++x)
                    painting.Row(y)[x] ^= inks[(x + y) & 1];
        });
    };
    // A pixel must be turned once only, as a second XOR would bring it back. So the sides leave
    // out the top and bottom rows, and a frame one pixel high or wide skips its second line.
    invert({area.left, area.top, area.right, area.top + 1});
    if (area.bottom - area.top > 1)
        invert({area.left, area.bottom - 1, area.right, area.bottom});
    invert({area.left, area.top + 1, area.left + 1, area.bottom - 1});
    if (area.right - area.left > 1)
        invert({area.right - 1, area.top + 1, area.right, area.bottom - 1});
    return TRUE;
}

namespace
{

// What is drawn, as a layer of its own: the caller's picture in a state that needs its shape.
class StateLayer
{
public:
    // All pixels start at zero and thus with alpha 0: what the drawing leaves alone has no shape
    // later. A new memory context has the default font, so the target's is selected for callbacks
    // that write text.
    StateLayer(HDC dc, int width, int height) : m_dc(CreateCompatibleDC(dc)), m_width(width), m_height(height)
    {
        std::vector<std::uint32_t> empty(size_t(width) * size_t(height));
        m_bitmap = CreateBitmapFromPixels(width, height, empty.data(), width);
        SetPlainAlpha(m_bitmap, true);
        m_old = SelectObject(m_dc, m_bitmap);
        SelectObject(m_dc, GetCurrentObject(dc, OBJ_FONT));
        SetBkMode(m_dc, TRANSPARENT);
    }
    ~StateLayer()
    {
        // The bitmap has to leave the context before it is deleted, because GDI does not delete
        // one that is still selected.
        SelectObject(m_dc, m_old);
        DeleteObject(m_bitmap);
        DeleteDC(m_dc);
    }
    StateLayer(const StateLayer&) = delete;

    HDC Dc() const { return m_dc; }

    // Lays the layer over the target after each pixel went through `change`.
    template <class Change>
    void Show(HDC dc, int x, int y, Change change)
    {
        auto target = FindDC(dc);
        BitmapPixels picture = ReadBitmap(m_bitmap);
        if (!target || picture.pixels.empty())
            return;
        for (std::uint32_t& pixel : picture.pixels)
            pixel = change(pixel);
        POINT place = target->ToDevice(POINT{x, y});
        Painting painting(*target, {place.x, place.y, place.x + m_width, place.y + m_height});
        if (!painting.IsEmpty())
            BlendPixels(painting, place.x, place.y, picture.pixels.data(), m_width, m_width, m_height);
    }

private:
    HDC m_dc;
    HBITMAP m_bitmap;
    HGDIOBJ m_old;
    int m_width, m_height;
};

// Gives a pixel whose colour parts are already multiplied by alpha. Adding 127 before the division
// rounds to the nearest value: a part of 200 at alpha 128 is 25727 / 255 = 100.
std::uint32_t Shade(std::uint32_t color, std::uint32_t alpha)
{
    auto part = [&](int shift) { return ((color >> shift & 255) * alpha + 127) / 255 << shift; };
    return alpha << 24 | part(16) | part(8) | part(0);
}

}

BOOL DrawStateW(HDC dc, HBRUSH brush, DRAWSTATEPROC callback, LPARAM data, WPARAM parameter, int x, int y, int width,
                int height, UINT flags)
{
    UINT type = flags & 0x0F;
    auto text = reinterpret_cast<LPCWSTR>(data);
    int length = 0;
    UINT format = DT_SINGLELINE | DT_NOCLIP | (type == DST_TEXT ? UINT(DT_NOPREFIX) : 0) |
                  (flags & DSS_HIDEPREFIX ? UINT(DT_HIDEPREFIX) : 0) |
                  (flags & DSS_PREFIXONLY ? UINT(DT_PREFIXONLY) : 0);
    BITMAP bitmap{};
    IconPixels icon;
    SIZE natural{};
    switch (type) {
    case DST_TEXT:
    case DST_PREFIXTEXT: {
        if (!text)
            return FALSE;
        length = parameter ? int(parameter) : int(std::u16string_view(text).size());
        RECT size{};
        DrawTextW(dc, text, length, &size, format | DT_CALCRECT);
        natural = {size.right, size.bottom};
        break;
    }
    case DST_ICON:
        icon = PixelsOfIcon(reinterpret_cast<HICON>(data));
        if (!icon.pixels)
            return FALSE;
        natural = {icon.width, icon.height};
        break;
    case DST_BITMAP:
        if (!GetObjectW(reinterpret_cast<HBITMAP>(data), sizeof bitmap, &bitmap))
            return FALSE;
        natural = {bitmap.bmWidth, std::abs(bitmap.bmHeight)};
        break;
    default:
        if (!callback)
            return FALSE;
    }
    // Zero asks for the natural size. A callback has none, so its caller must give both measures
    // or the call fails just below.
    width = width ? width : natural.cx;
    height = height ? height : natural.cy;
    if (width <= 0 || height <= 0 || width > 0x7FFF || height > 0x7FFF)
        return FALSE;

    auto draw = [&](HDC target, int left, int top) -> BOOL {
        switch (type) {
        case DST_TEXT:
        case DST_PREFIXTEXT: {
            RECT rect{left, top, left + width, top + height};
            return DrawTextW(target, text, length, &rect, format | (flags & DSS_RIGHT ? UINT(DT_RIGHT) : 0)) != 0;
        }
        case DST_ICON:
            return DrawIconEx(target, left, top, reinterpret_cast<HICON>(data), width, height, 0, nullptr, DI_NORMAL);
        case DST_BITMAP: {
            // SelectObject returns null if the bitmap cannot be selected, for example because
            // another context holds it. Then the call reports failure instead of copying whatever
            // the new context had in it.
            HDC memory = CreateCompatibleDC(dc);
            HGDIOBJ old = SelectObject(memory, reinterpret_cast<HBITMAP>(data));
            BOOL isDrawn =
                old && StretchBlt(target, left, top, width, height, memory, 0, 0, natural.cx, natural.cy, SRCCOPY);
            SelectObject(memory, old);
            DeleteDC(memory);
            return isDrawn;
        }
        }
        // The callback draws at its own (0, 0).
        int saved = SaveDC(target);
        // Moving the origin back moves the picture forward: with `left` at 30, the callback's 0
        // lands where 30 was. RestoreDC undoes this together with what the callback selected or
        // set.
        OffsetWindowOrgEx(target, -left, -top, nullptr);
        BOOL isDrawn = callback(target, data, parameter, width, height);
        RestoreDC(target, saved);
        return isDrawn;
    };

    bool isText = type == DST_TEXT || type == DST_PREFIXTEXT;
    if (!(flags & (DSS_DISABLED | DSS_MONO | DSS_UNION)))
        return draw(dc, x, y);
    // Text needs no layer, as its colour can be set directly. Without a usable brush DSS_MONO
    // falls back to grey here, but to black for pictures further down.
    if (isText) {
        COLORREF color = GetSysColor(COLOR_GRAYTEXT);
        LOGBRUSH record{};
        if ((flags & DSS_MONO) && brush && GetObjectW(brush, sizeof record, &record))
            color = record.lbColor;
        COLORREF old = SetTextColor(dc, color);
        int oldMode = SetBkMode(dc, TRANSPARENT);
        BOOL isDrawn = draw(dc, x, y);
        SetBkMode(dc, oldMode);
        SetTextColor(dc, old);
        return isDrawn;
    }

    StateLayer layer(dc, width, height);
    if (!draw(layer.Dc(), 0, 0))
        return FALSE;
    if (flags & DSS_MONO) { // its shape, in the brush's colour
        LOGBRUSH record{};
        std::uint32_t color = brush && GetObjectW(brush, sizeof record, &record) ? ToPixel(record.lbColor) : 0;
        layer.Show(dc, x, y, [&](std::uint32_t pixel) { return Shade(color, pixel >> 24); });
    } else {
        layer.Show(dc, x, y, [](std::uint32_t pixel) { // grey and half there
            // The weights add up to 256, so the shift by 8 keeps the grey within 0 to 255. Alpha
            // and grey are both halved, which keeps the colour in proportion to its alpha: opaque
            // white, 0xFFFFFFFF, becomes 0x7F7F7F7F.
            std::uint32_t gray = ((pixel >> 16 & 255) * 77 + (pixel >> 8 & 255) * 150 + (pixel & 255) * 29) >> 8;
            return (pixel >> 25) << 24 | (gray >> 1) * 0x010101;
        });
    }
    return TRUE;
}

BOOL DrawCaption(HWND window, HDC dc, const RECT* rect, UINT flags)
{
    if (!rect || !dc)
        return FALSE;
    bool isActive = flags & DC_ACTIVE;
    RECT area = *rect;
    HBRUSH brush = GetSysColorBrush(flags & DC_INBUTTON ? COLOR_3DFACE
                                    : isActive          ? COLOR_ACTIVECAPTION
                                                        : COLOR_INACTIVECAPTION);
    FillRect(dc, &area, brush);
    int height = area.bottom - area.top;
    if (flags & DC_ICON) {
        auto icon = reinterpret_cast<HICON>(GetClassLongPtrW(window, GCLP_HICONSM));
        // A low caption shrinks the icon to its height. The text gives way only if the icon was
        // drawn: at 16 pixels `area.left` grows by 20, which leaves 2 free on either side of it.
        int size = std::min(GetSystemMetrics(SM_CXSMICON), height);
        if (icon && DrawIconEx(dc, area.left + 2, area.top + (height - size) / 2, icon, size, size, 0, nullptr,
                               DI_NORMAL | DI_NOMIRROR))
            area.left += size + 4;
    }
    if (flags & DC_TEXT) {
        NONCLIENTMETRICS metrics{sizeof metrics};
        SystemParametersInfoW(SPI_GETNONCLIENTMETRICS, sizeof metrics, &metrics, 0);
        HFONT font = CreateFontIndirectW(flags & DC_SMALLCAP ? &metrics.lfSmCaptionFont : &metrics.lfCaptionFont);
        HGDIOBJ old = SelectObject(dc, font);
        int oldMode = SetBkMode(dc, TRANSPARENT);
        COLORREF oldColor = SetTextColor(dc, GetSysColor(flags & DC_INBUTTON ? COLOR_BTNTEXT
                                                         : isActive          ? COLOR_CAPTIONTEXT
                                                                             : COLOR_INACTIVECAPTIONTEXT));
        WCHAR text[256];
        int length = GetWindowTextW(window, text, int(std::size(text)));
        area.left += 4;
        DrawTextW(dc, text, length, &area, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX);
        // The old objects go back first, since the font must be out of the context when it is
        // deleted.
        SetTextColor(dc, oldColor);
        SetBkMode(dc, oldMode);
        SelectObject(dc, old);
        DeleteObject(font);
    }
    return TRUE;
}
