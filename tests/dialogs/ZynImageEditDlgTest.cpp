/*
 * Drives the image editor as a user would, with clicks, drags and keys, and checks the bitmap it
 * has changed, for the most part as rows of text. Use makes a blank bitmap, Edit opens the dialog
 * on it and plays a list of steps inside its modal loop, and Image reads the result. Tool, Color
 * and Draw do nothing when called: they return functions for Edit to run, since the windows they
 * look for exist only while the dialog is open.
 */
#include "dialogs/customize/ZynImageEditDlg.h"

#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynSelectors.h"
#include "resources/customize/Ids.h"
#include "support/Program.h"

using namespace test;

namespace
{

constexpr CSize ImageSize(8, 6);

struct ZynImageEditDlgTest : Program {
    ZynImageEditDlgTest() { Use(32); }

    // Starts over with a bitmap that Image reads as dots at both depths: at 32 bits the zeros make
    // it transparent, at 24 bits there is no alpha, so it is white. DeleteObject comes first
    // because Attach needs an object without a handle.
    void Use(int depth)
    {
        bitmap.DeleteObject();
        bitmap.Attach(depth == 32 ? CZynGdiPainter::CreateDIB32(ImageSize) : CZynGdiPainter::CreateDIB24(ImageSize));
        CZynBitmapDC(bitmap).PatBlt(0, 0, ImageSize.cx, ImageSize.cy, depth == 32 ? BLACKNESS : WHITENESS);
    }

    // A step runs from the loop of DoModal and then queues the one after it; behind the last comes
    // a click on OK. The steps and the counter are captured by reference and so must be through
    // before DoModal returns. The list can't be empty, as its first entry is taken without a
    // check.
    void Edit(std::vector<std::function<void()>> steps, CWnd* parent = nullptr)
    {
        size_t done = 0;
        std::function<void()> next = [&] {
            steps[done++]();
            Later(done < steps.size() ? next : [] { Click(::GetDlgItem(::GetActiveWindow(), IDOK), 10, 5); });
        };
        Later(next);
        CZynImageEditDlg dialog(&bitmap, parent);
        EXPECT_EQ(dialog.DoModal(), IDOK);
    }

    static auto* Bar(int id)
    {
        return static_cast<CZynToolBar*>(CWnd::FromHandle(::GetDlgItem(::GetActiveWindow(), id)));
    }
    static void ClickButton(int bar, int index)
    {
        const CPoint place = Bar(bar)->GetButton(index)->GetRect().CenterPoint();
        Click(Bar(bar)->m_hWnd, place.x, place.y);
    }
    static std::function<void()> Tool(UINT command)
    {
        return [command] { ClickButton(AFX_IDW_TOOLBAR, Bar(AFX_IDW_TOOLBAR)->CommandToIndex(command)); };
    }
    static std::function<void()> Color(int index) // 0: none, then the cells
    {
        return [index] { ClickButton(IDC_IMAGE_COLORS, index); };
    }
    static std::function<void()> Draw(CPoint from, CPoint to)
    {
        return [from, to] {
            HWND area = ::GetDlgItem(::GetActiveWindow(), IDC_PAINT_AREA);
            CRect client;
            ::GetClientRect(area, client);
            // The area shows a pixel as a square. With a client width of 161, side is 160 / 8 =
            // 20, and pixel (1, 1) is hit in its middle, at (30, 30).
            const int side = (client.Width() - 1) / ImageSize.cx;
            auto place = [side](CPoint pixel) { return CPoint(pixel.x * side + side / 2, pixel.y * side + side / 2); };
            if (from == to)
                Click(area, place(from).x, place(from).y);
            else
                Drag(area, place(from), place(to));
        };
    }

    // '#' for what is black, '.' for all else
    Lines Image()
    {
        CZynDibBits bits;
        bits.Attach(bitmap);
        CZynBitmapDC dc(bitmap);
        Lines lines;
        for (int y = 0; y < ImageSize.cy; y++) {
            lines.emplace_back();
            for (int x = 0; x < ImageSize.cx; x++) {
                // With four bytes per pixel, black counts only where the alpha byte is 255;
                // transparent black is a dot.
                const bool isThere = bits.m_nBytesPerPixel < 4 || bits.Row(y)[4 * x + 3] == 255;
                lines.back() += isThere && dc.GetPixel(x, y) == 0 ? '#' : '.';
            }
        }
        return lines;
    }

    CBitmap bitmap;
};

}

TEST_F(ZynImageEditDlgTest, ToolsDrawWhatTheMouseCovers)
{
    for (int depth : {32, 24}) {
        Use(depth);
        // The click at (7, 0) gives the rectangle no extent and leaves no mark, so row 0 has just
        // the pencil's pixel. The fill stays inside the outline from (1, 1) to (5, 4), and the
        // line covers both of its ends, rows 1 to 5.
        Edit({Tool(ID_IMAGE_RECTANGLE), Draw({1, 1}, {5, 4}), Draw({7, 0}, {7, 0}), Tool(ID_IMAGE_FILL),
              Draw({3, 3}, {3, 3}), Tool(ID_IMAGE_LINE), Draw({7, 1}, {7, 5}), Tool(ID_IMAGE_PENCIL),
              Draw({0, 0}, {0, 0})});
        EXPECT_EQ(Image(), (Lines{"#.......", ".#####.#", ".#####.#", ".#####.#", ".#####.#", ".......#"})) << depth;
    }
}

TEST_F(ZynImageEditDlgTest, WithoutAColorPixelsVanishAndShapesCantBeDrawn)
{
    BOOL isDisabled = FALSE;
    // After the fill everything is black. Without a color the pencil clears columns 2 to 5 of row
    // 2, and once black is picked up again a click restores column 3, which gives "##.#..##".
    Edit({Tool(ID_IMAGE_FILL), Draw({0, 0}, {0, 0}), Tool(ID_IMAGE_RECTANGLE), Color(0),
          [&] { isDisabled = Bar(AFX_IDW_TOOLBAR)->FindButton(ID_IMAGE_RECTANGLE)->IsDisabled(); },
          Draw({2, 2}, {5, 2}),                                              // with the pencil
          Tool(ID_IMAGE_PICK), Draw({7, 5}, {7, 5}), Draw({3, 2}, {3, 2})}); // black again, and the pencil
    EXPECT_TRUE(isDisabled);
    EXPECT_EQ(Image(), (Lines{"########", "########", "##.#..##", "########", "########", "########"}));
}

TEST_F(ZynImageEditDlgTest, ColorsAreChosenWhileToolbarsAreCustomized)
{
    auto* frame = new CFrameWnd;
    frame->Create(nullptr, u"Program", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 400, 300));
    // The mode is static and would reach into later tests, so it is switched off again below.
    CZynToolBar::SetCustomizeMode(TRUE);
    Edit({Draw({0, 0}, {7, 0}), Color(0), Draw({2, 0}, {4, 0})}, frame);
    CZynToolBar::SetCustomizeMode(FALSE);
    EXPECT_EQ(Image()[0], "##...###");
    frame->DestroyWindow();
}

TEST_F(ZynImageEditDlgTest, ImagesAreCopiedAndPastedInTheMiddle)
{
    Edit({Draw({0, 0}, {7, 0}), [] { Key({VK_CONTROL, 'C'}); }, Tool(ID_IMAGE_CLEAR)});
    EXPECT_EQ(Image(), Lines(6, "........"));
    Edit({[] { Key({VK_CONTROL, 'V'}); }});
    EXPECT_EQ(Image()[0], "########");

    CBitmap small;
    small.Attach(CZynGdiPainter::CreateDIB24(CSize(2, 2)));
    CZynBitmapDC(small).PatBlt(0, 0, 2, 2, BLACKNESS);
    ASSERT_TRUE(::OpenClipboard(nullptr));
    ::EmptyClipboard();
    ::SetClipboardData(CF_BITMAP, small.Detach());
    ::CloseClipboard();
    // The small image lands (8 - 2) / 2 = 3 columns from the left and (6 - 2) / 2 = 2 rows from
    // the top.
    Edit({Tool(ID_IMAGE_CLEAR), Tool(ID_IMAGE_PASTE)});
    EXPECT_EQ(Image(), (Lines{"........", "........", "...##...", "...##...", "........", "........"}));
}

TEST_F(ZynImageEditDlgTest, OtherColorsComeFromTheDialogForThem)
{
    auto enter = [](std::u16string_view red, std::u16string_view green, std::u16string_view blue) {
        Key({VK_CONTROL, VK_TAB}); // the page with numbers
        Key({VK_MENU, 'R'});
        for (std::u16string_view value : {red, green, blue}) {
            Type(value); // over the old one, which is selected
            Key(VK_TAB);
        }
    };
    Edit({Color(21), [&] { enter(u"10", u"200", u"30"); }, [] { Key(VK_RETURN); }, Draw({1, 1}, {1, 1})});
    EXPECT_EQ(CZynBitmapDC(bitmap).GetPixel(1, 1), RGB(10, 200, 30));
}

TEST_F(ZynImageEditDlgTest, ItsToolsKeepTheirRowsOverAFrame)
{
    auto* frame = new CFrameWnd;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 900, 600));
    Later([] {
        CZynToolBar& tools = *Bar(AFX_IDW_TOOLBAR);
        // Button 3 begins a new row when it has the left edge of button 0, so a row holds three,
        // and button 2 is the one that could stick out on the right.
        EXPECT_EQ(tools.GetButton(3)->GetRect().left, tools.GetButton(0)->GetRect().left);
        CRect client;
        tools.GetClientRect(client);
        EXPECT_LE(tools.GetButton(2)->GetRect().right, client.right) << "its frame would be cut";
        Key(VK_ESCAPE);
    });
    CZynImageEditDlg(&bitmap, frame).DoModal();
    frame->DestroyWindow();
}
