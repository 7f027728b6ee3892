/*
 * Draws two pages with plain GDI calls: sample text in six faces and six sizes, and the system's
 * icons and frame controls in several sizes. Both drawing functions walk down the page with a
 * running y, so the page heights given at the end have to fit their sums. Font and Write serve the
 * text page alone.
 */
#include <string>

#include "gallery/Gallery.h"

namespace
{

// Selects a font for as long as the object lives. The old font goes back first, because a font
// that is still selected cannot be deleted; so objects on one device context must end in reverse
// order.
class Font
{
public:
    // The negative height asks for the height of the characters, without the internal leading.
    Font(HDC dc, const char16_t* face, int pixels, int weight = FW_NORMAL, int escapement = 0)
        : m_dc(dc), m_font(CreateFontW(-pixels, 0, escapement, 0, weight, 0, 0, 0, DEFAULT_CHARSET, 0, 0, 0, 0, face)),
          m_old(SelectObject(dc, m_font))
    {
    }
    ~Font()
    {
        SelectObject(m_dc, m_old);
        DeleteObject(m_font);
    }
    Font(const Font&) = delete;

private:
    HDC m_dc;
    HFONT m_font;
    // Initialised from m_font, so it has to be declared after it.
    HGDIOBJ m_old;
};

void Write(HDC dc, int x, int y, std::u16string_view text)
{
    // A string_view need not end with a null, hence the explicit length.
    TextOutW(dc, x, y, text.data(), int(text.size()));
}

// Every face at the sizes that a program shows, dark on light and light on dark.
void DrawFaces(HDC dc, const RECT& client)
{
    SetBkMode(dc, TRANSPARENT);
    int y = 0;
    bool isDark = false;
    for (const char16_t* face : {u"Segoe UI", u"Tahoma", u"MS Sans Serif", u"Calibri", u"Courier New", u"Consolas"}) {
        // Six lines need 4 + 83 + 6 * 5 = 117 of the 122 pixels, and six bands make up the page's
        // 732.
        RECT band{client.left, y, client.right, y + 122};
        HBRUSH back = CreateSolidBrush(isDark ? RGB(32, 32, 36) : RGB(255, 255, 255));
        FillRect(dc, &band, back);
        DeleteObject(back);
        SetTextColor(dc, isDark ? RGB(240, 240, 240) : RGB(0, 0, 0));
        int line = y + 4;
        for (int pixels : {9, 11, 12, 13, 16, 22}) {
            {
                // The block ends the regular font before the bold one is selected.
                Font font(dc, face, pixels);
                Write(dc, 8, line, std::u16string(face) + u": Hamburgefonstiv 012 illi");
            }
            Font bold(dc, face, pixels, FW_BOLD);
            Write(dc, 500, line, u"Bold \u00D6ffnen \u0416");
            line += pixels + 5;
        }
        y = band.bottom;
        isDark = !isDark;
    }
}

void DrawPictures(HDC dc, const RECT& client)
{
    FillRect(dc, &client, GetSysColorBrush(COLOR_3DFACE));
    int y = 8;
    for (int size : {16, 24, 32, 48}) {
        int x = 8;
        for (int icon : {32512, 32513, 32514, 32515, 32516, 32518}) {
            HANDLE loaded = LoadImageW(nullptr, MAKEINTRESOURCEW(icon), IMAGE_ICON, size, size, 0);
            DrawIconEx(dc, x, y, HICON(loaded), size, size, 0, nullptr, DI_NORMAL);
            // The disabled copies follow the six plain icons: at size 48 they start at 8 + 6 * 56
            // = 344.
            DrawStateW(dc, nullptr, nullptr, LPARAM(loaded), 0, x + 6 * (size + 8), y, size, size,
                       DST_ICON | DSS_DISABLED);
            x += size + 8;
        }
        y += size + 8;
    }
    // Captures y by reference, so each call moves the next row down.
    auto row = [&](UINT type, std::initializer_list<UINT> states, int size) {
        int x = 8;
        for (UINT state : states) {
            RECT rect{x, y, x + size, y + size};
            DrawFrameControl(dc, &rect, type, state);
            x += size + 8;
        }
        y += size + 8;
    };
    for (int size : {13, 20, 26}) {
        // DFCS_BUTTONCHECK is 0, so DFCS_CHECKED alone is a ticked check box.
        row(DFC_BUTTON,
            {DFCS_BUTTONCHECK, DFCS_CHECKED, DFCS_CHECKED | DFCS_BUTTON3STATE, DFCS_CHECKED | DFCS_INACTIVE,
             DFCS_CHECKED | DFCS_HOT, DFCS_BUTTONRADIO, DFCS_BUTTONRADIO | DFCS_CHECKED,
             DFCS_BUTTONRADIO | DFCS_CHECKED | DFCS_INACTIVE},
            size);
        row(DFC_CAPTION, {DFCS_CAPTIONMIN, DFCS_CAPTIONMAX, DFCS_CAPTIONRESTORE, DFCS_CAPTIONCLOSE, DFCS_CAPTIONHELP},
            size);
        row(DFC_SCROLL, {DFCS_SCROLLUP, DFCS_SCROLLDOWN, DFCS_SCROLLLEFT, DFCS_SCROLLRIGHT, DFCS_SCROLLSIZEGRIP}, size);
    }
}

const gallery::Page faces(u"Faces", gallery::Drawing(DrawFaces), 700, 732);
const gallery::Page pictures(u"SystemPictures", gallery::Drawing(DrawPictures), 700, 440);

}
