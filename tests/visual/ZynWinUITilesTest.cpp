/*
 * Drives the tile control in a real window with simulated mouse and keyboard input, and checks
 * where the tiles stand, what has the focus, what is painted and what screen readers are told. The
 * fixture puts the control into a test window whose handlers collect clicked elements in
 * `clicked`. A test adds its tiles, calls Settle() and only then reads rectangles or aims the
 * mouse, because Middle() takes its point from the tile's current rectangle. After input that
 * changes the layout, Settle() is needed again before new positions are compared.
 */
#include "visual/tiles/ZynWinUITiles.h"

#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "support/Program.h"
#include "support/RecordingManager.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"
#include "visual/TestObjects.h"
#include "visual/tiles/ZynWinUITilesCtrl.h"

using namespace test;

namespace
{

class ViewBar : public BarCtrl
{
    // SetView() is handed a runtime class and no object, so the view has to be creatable from that
    // class.
    DECLARE_DYNCREATE(ViewBar)

public:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // The comparison adds 1 or 0, and the message still goes on to the base class.
        themes += message == ZYLM_CHANGEVISUALMANAGER;
        return BarCtrl::WindowProc(message, wParam, lParam);
    }
    int themes = 0;
};

IMPLEMENT_DYNCREATE(ViewBar, CZynVisualCtrl)

class ZynWinUITilesTest : public Program
{
protected:
    ZynWinUITilesTest()
    {
        for (const UINT message : {ZYLM_ON_CLICK_WINUI_UI_TILE, ZYLM_ON_CLICK_WINUI_GROUP_CAPTION})
            window.on[message] = [this](HWND, WPARAM, LPARAM lParam) {
                // The message brings the clicked element as a pointer in lParam. The list keeps
                // bare pointers for comparison and owns nothing.
                clicked.push_back(reinterpret_cast<CZynWinUIBaseObject*>(lParam));
                return 0;
            };
        control.CreateCtrl(CRect(0, 0, 700, 340), CWnd::FromHandle(window), 7);
        // A square includes the gap of 10, so a normal tile measures 90 x 70 and a wide one 190 x
        // 70. The rectangles expected below build on this.
        tiles.SetSquareSize({100, 80});
    }
    // A destructor's body runs before the members are destroyed, so the control's window goes
    // while `window` and `clicked`, which the handlers use, still exist.
    ~ZynWinUITilesTest() override { control.DestroyWindow(); }

    CZynWinUITile* Add(int group, int kind = CZynWinUITile::Normal)
    {
        auto* tile = new CZynWinUITile(u"t", kind);
        tiles.AddTile(tile, group);
        return tile;
    }
    static CPoint Middle(const CZynWinUIBaseObject* element)
    {
        const CZynPoint point = element->GetRect().CenterPoint();
        // Mouse positions are whole pixels, so fractions are cut off. A tile from 20 to 110 and
        // from 10 to 80 is clicked at (65, 45).
        return {int(point.x), int(point.y)};
    }
    void ClickOn(const CZynWinUIBaseObject* element) { Click(control, Middle(element).x, Middle(element).y); }

    TestWindow window{WS_OVERLAPPEDWINDOW | WS_VISIBLE, {50, 50, 800, 450}};
    CZynWinUITilesCtrl control;
    // Bound to an object that the control hands out, so it must stay declared behind `control`:
    // members are initialised in the order of their declaration.
    CZynWinUITiles& tiles = *control.GetTiles();
    std::vector<CZynWinUIBaseObject*> clicked;
};

TEST_F(ZynWinUITilesTest, GroupsFlowInColumnsOrInRows)
{
    // Added before the others but in group 1, so the expected places show that the group's number
    // decides, not the order of adding.
    CZynWinUITile* second = Add(1);
    // The elements of a braced list are evaluated from left to right, so the tiles are added in
    // the order of the array.
    CZynWinUITile* first[] = {Add(0), Add(0), Add(0), Add(0, CZynWinUITile::Wide), Add(0, CZynWinUITile::Large)};
    Settle();
    // Two squares wide, gaps of 10; the large one begins the next column, the next group stands 40 beyond.
    EXPECT_EQ(first[0]->GetRect(), CZynRect(20, 110, 10, 80));
    // The numbers are left, right, top and bottom.
    EXPECT_EQ(first[1]->GetRect(), CZynRect(120, 210, 10, 80));
    EXPECT_EQ(first[2]->GetRect(), CZynRect(20, 110, 90, 160));
    EXPECT_EQ(first[3]->GetRect(), CZynRect(20, 210, 170, 240));
    EXPECT_EQ(first[4]->GetRect(), CZynRect(220, 410, 10, 160));
    // The large tile ends at 410; the usual gap of 10 and the 40 between groups make 460.
    EXPECT_EQ(second->GetRect(), CZynRect(460, 550, 10, 80));

    tiles.SetHorizontal(FALSE);
    Settle();
    // In rows the wide tile follows three squares: 20 + 3 * 100 = 320. Another 190 from 520 on
    // would end at 710, beyond the control's width of 700, so the large tile begins a new row.
    EXPECT_EQ(first[3]->GetRect(), CZynRect(320, 510, 10, 80));
    EXPECT_EQ(first[4]->GetRect(), CZynRect(20, 210, 90, 160));
    EXPECT_EQ(second->GetRect(), CZynRect(20, 110, 190, 260));
}

// Ten signs of 22.5 pixels, as a strip for 96 DPI has them at 150 percent.
TEST_F(ZynWinUITilesTest, ABadgeShowsNothingOfItsNeighbour)
{
    const COLORREF sign = RGB(0, 255, 0), neighbour = RGB(255, 0, 0);
    CClientDC dc(&control);
    CDC memory;
    memory.CreateCompatibleDC(&dc);
    CBitmap strip;
    strip.CreateCompatibleBitmap(&dc, 225, 23);
    CBitmap* old = memory.SelectObject(&strip);
    memory.FillSolidRect(0, 0, 225, 23, neighbour);
    // Sign 7, counted from 0, reaches from 157.5 to 180. The fill covers the pixels 157 to 180, so
    // the half pixel at its left edge has the sign's colour too.
    memory.FillSolidRect(157, 0, 24, 23, sign); // the eighth
    // GDI lets a bitmap be selected into one device context at a time, so the strip is taken out
    // before its handle is passed on.
    memory.SelectObject(old);
    tiles.SetCustomBadgeGlyphs(CZynImage(HBITMAP(strip), TRUE));
    Add(0)->SetCustomBadgeGlyph(7);
    Settle();
    const Picture picture = TakeWindow(control);
    const auto count = [&](COLORREF color) {
        // A COLORREF has red in its lowest byte, while the picture's pixels have alpha at the top
        // and blue at the bottom. Red, 0x000000FF, is therefore looked for as 0xFFFF0000.
        return std::count(picture.pixels.begin(), picture.pixels.end(),
                          0xFF000000 | GetRValue(color) << 16 | GetGValue(color) << 8 | GetBValue(color));
    };
    // Without this, a badge that isn't painted at all would pass the check for the neighbour's
    // colour.
    EXPECT_GT(count(sign), 50);
    EXPECT_EQ(count(neighbour), 0);
    // The strip is a local object and goes at the end of this test, before the fixture's control
    // does, so the image made from its handle is replaced first.
    tiles.SetCustomBadgeGlyphs(CZynImage());
}

TEST_F(ZynWinUITilesTest, ADroppedTileJoinsTheGroupOfItsNeighbour)
{
    tiles.EnableDragDrop(TRUE);
    CZynWinUITile* moved = Add(0);
    CZynWinUITile* stays = Add(0);
    CZynWinUITile* target = Add(1);
    CZynWinUITile* last = Add(1);
    Settle();
    // The drop lies 8 pixels right of the target's centre, so the tile lands behind the target and
    // not before it.
    Drag(control, Middle(moved), Middle(target) + CPoint(8, 0));
    EXPECT_EQ(moved->GetGroup(), 1);
    // GetTile() counts through all groups: index 0 is what remains of group 0, and 1 to 3 are
    // group 1 with the moved tile in the middle.
    for (int i = 0; CZynWinUITile * tile : {stays, target, moved, last})
        EXPECT_EQ(tiles.GetTile(i++), tile);
    EXPECT_TRUE(clicked.empty());

    Settle();
    Drag(control, Middle(last), Middle(last) + CPoint(0, 50)); // nearest to its own place
    EXPECT_EQ(tiles.GetTile(3), last);
    Move(control, Middle(stays).x, Middle(stays).y);
    Press();
    Move(control, Middle(last).x, Middle(last).y);
    // Escape comes while the button is still down, so the release after it must neither drop the
    // tile nor count as a click. The single entry expected in `clicked` at the end proves the
    // latter.
    Key(VK_ESCAPE);
    Release();
    EXPECT_EQ(stays->GetGroup(), 0);
    ClickOn(stays);
    EXPECT_EQ(clicked, std::vector<CZynWinUIBaseObject*>{stays});
}

TEST_F(ZynWinUITilesTest, AViewIsLeftByMouseAndKeyboard)
{
    CZynWinUITile* hidden = Add(0);
    hidden->SetVisible(FALSE);
    CZynWinUITile* tile = Add(0);
    tile->SetView(RUNTIME_CLASS(ViewBar));
    Settle();
    const std::function<void()> leave[] = {
        [this] { ClickOn(tiles.GetBackButton()); },
        [] { Key(VK_ESCAPE); },
        [] {
            Key({VK_MENU, VK_LEFT});
        },
        [this] {
            control.SetFocus();
            // The focus is taken from the view to the control first, so that Tab moves among the
            // control's own elements and reaches the back button.
            Key(VK_TAB);
            EXPECT_EQ(tiles.GetFocusedElement(), tiles.GetBackButton());
            Key(VK_RETURN);
        },
        [this] {
            control.SetFocus(); // as a click beside the view does
            Key(VK_ESCAPE);
        },
    };
    for (const auto& step : leave) {
        Key(VK_HOME);
        ClickOn(tile);
        // ASSERT ends the test here if no view opened; the lines below use the pointer without
        // another check.
        ASSERT_TRUE(tiles.GetPopupWnd());
        EXPECT_EQ(GetFocus(), tiles.GetPopupWnd()->m_hWnd);
        EXPECT_TRUE(tile->GetRect().IsRectEmpty());
        control.SendMessage(ZYLM_CHANGEVISUALMANAGER);
        // The message went to the control, which has to pass it to the view. The count is 1 in
        // every round because each click on the tile makes a new ViewBar that starts at 0.
        EXPECT_EQ(static_cast<ViewBar*>(tiles.GetPopupWnd())->themes, 1);
        step();
        Settle();
        EXPECT_FALSE(tiles.GetPopupWnd());
        EXPECT_FALSE(tiles.GetBackButton());
        EXPECT_EQ(tiles.GetFocusedElement(), tile);
        EXPECT_EQ(GetFocus(), control.m_hWnd);
        EXPECT_FALSE(tile->GetRect().IsRectEmpty());
        // Leaving a view gives the tiles their rectangles back, but a tile hidden before must stay
        // without one.
        EXPECT_TRUE(hidden->GetRect().IsRectEmpty());
    }
}

TEST_F(ZynWinUITilesTest, KeysBringTilesIntoView)
{
    for (int i = 0; i < 40; ++i)
        Add(i / 8);
    Settle();
    control.SetFocus();
    Key(VK_END);
    EXPECT_TRUE(tiles.IsFullyVisible(tiles.GetTile(39)));
    Key(VK_HOME);
    EXPECT_TRUE(tiles.IsFullyVisible(tiles.GetTile(0)));
    EXPECT_EQ(tiles.GetTile(0)->GetRect().left, 20);
    for (int i = 0; i < 12; ++i)
        Key(VK_RIGHT);
    EXPECT_TRUE(tiles.IsFullyVisible(static_cast<CZynWinUITile*>(tiles.GetFocusedElement())));
    EXPECT_LT(tiles.GetTile(0)->GetRect().left, 0);

    const double left = tiles.GetTile(39)->GetRect().left;
    Move(control, 50, 50);
    Wheel(1);
    // One notch of the wheel moves the tiles by 100, the width of a square.
    EXPECT_EQ(tiles.GetTile(39)->GetRect().left, left + 100);
    // Group 9 comes behind the five that exist, so the layout grows at its end and the scroll
    // position must survive that.
    tiles.AddTile(new CZynWinUITile(u"new"), 9); // what is seen stays in place
    Settle();
    EXPECT_EQ(tiles.GetTile(39)->GetRect().left, left + 100);
}

TEST_F(ZynWinUITilesTest, HomeShowsTheNameOfTheFirstGroup)
{
    tiles.SetHorizontal(FALSE);
    for (int i = 0; i < 80; ++i)
        Add(i / 40);
    tiles.SetGroupCaption(0, u"Office");
    Settle();
    control.SetFocus();
    const CZynRect first = tiles.GetTile(0)->GetRect();
    Key(VK_END);
    // Makes sure that End really scrolled; otherwise the comparison after Home would prove
    // nothing.
    EXPECT_NE(tiles.GetTile(0)->GetRect(), first);
    Key(VK_HOME);
    // The same rectangle means scrolled back to the very start. Stopping as soon as the tile
    // itself is visible would leave the caption above it out of view.
    EXPECT_EQ(tiles.GetTile(0)->GetRect(), first);
}

TEST_F(ZynWinUITilesTest, ScreenReadersFindTheTiles)
{
    tiles.SetCaption(u"Start");
    Add(0)->SetVisible(FALSE);
    CZynWinUITile* tile = Add(0);
    tile->SetName(u"Mail");
    tile->SetBadgeNumber(3);
    Settle();
    LONG count = 0;
    tiles.get_accChildCount(&count);
    EXPECT_EQ(count, 2); // the scroll bar is the first
    VARIANT child{};
    CPoint point = Middle(tile);
    // accHitTest() expects screen coordinates, Middle() gives those of the control.
    ClientToScreen(control, &point);
    EXPECT_EQ(tiles.accHitTest(point.x, point.y, &child), S_OK);
    EXPECT_EQ(child.lVal, 2);
    // The caller owns the returned strings; they are freed after CString has copied them for the
    // comparisons.
    BSTR name = nullptr, value = nullptr;
    tiles.get_accName(child, &name);
    tiles.get_accValue(child, &value);
    EXPECT_EQ(CString(name), u"Mail");
    EXPECT_EQ(CString(value), u"3");
    ::SysFreeString(name);
    ::SysFreeString(value);
    EXPECT_EQ(tiles.accDoDefaultAction(child), S_OK);
    Settle();
    EXPECT_EQ(clicked, std::vector<CZynWinUIBaseObject*>{tile});
    // The hidden tile isn't counted, so 2 is the last valid child and 3 has nothing to act on.
    child.lVal = 3;
    EXPECT_EQ(tiles.accDoDefaultAction(child), S_FALSE);
}

TEST_F(ZynWinUITilesTest, RemovedElementsAreForgotten)
{
    tiles.SetGroupCaption(0, u"Group", {}, TRUE);
    Add(0);
    Settle();
    ClickOn(tiles.FindGroupCaption(0));
    EXPECT_EQ(clicked.size(), 1u);
    tiles.SetFocusedElement(tiles.FindGroupCaption(0));
    // A null text removes the caption, which has the focus at this moment, so the focus must be
    // dropped with it.
    tiles.SetGroupCaption(0, nullptr);
    EXPECT_FALSE(tiles.GetFocusedElement());
    control.SetFocus();
    Key(VK_RIGHT);
    // Whatever the arrow key focused is gone now; Return and Tab must cope with an empty control.
    tiles.RemoveAll();
    Key(VK_RETURN);
    Key(VK_TAB);
    EXPECT_FALSE(tiles.GetFocusedElement());
}

// The theme's dark tiles are light on paper. One with a fill of its own has the text that can be read on it.
TEST_F(ZynWinUITilesTest, TextsCanBeReadOnTheScreenAndOnPaper)
{
    struct Tile : CZynWinUITile {
        void DrawName(CZynGraphicsManager*, const CZynRect&, const CZynBrush& brush) override
        {
            // Each drawing overwrites the value, so a check sees the latest one, on the screen or
            // on paper. Nothing is painted here.
            isTextDark = brush.GetColor().IsDark();
        }
        BOOL isTextDark = -1;
    };
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    tiles.EnableVisualManagerColors(TRUE);
    auto *plain = new Tile, *blue = new Tile, *yellow = new Tile;
    blue->SetFillBrush(CZynBrush(CZynColor(RGB(0, 40, 110))));
    yellow->SetFillBrush(CZynBrush(CZynColor(RGB(250, 210, 90))));
    for (Tile* tile : {plain, blue, yellow})
        tiles.AddTile(tile);
    Settle();
    EXPECT_FALSE(plain->isTextDark);
    EXPECT_TRUE(yellow->isTextDark);
    // Lives to the end of the test, so both calls of DrawWhole() run while printing is set.
    CZynValueScope printing(tiles.m_bPrinting, TRUE);
    RecordingManager paper;
    tiles.DrawWhole(&paper, CZynBrush(CZynColor(1, 1, 1)));
    EXPECT_TRUE(plain->isTextDark);
    EXPECT_FALSE(blue->isTextDark);
    EXPECT_TRUE(yellow->isTextDark);

    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(37)); // a gray one
    tiles.EnableVisualManagerColors(TRUE);
    RecordingManager lightPaper;
    tiles.DrawWhole(&lightPaper, CZynBrush(CZynColor(1, 1, 1)));
    // A fill at least 600 wide is taken for the background and must have the colour of the paper;
    // narrower ones may have any.
    for (const RecordingManager::Call& fill : lightPaper.Find(RecordingManager::Fill))
        EXPECT_TRUE(fill.rect.Width() < 600 || fill.color == CZynColor(1, 1, 1));
    // The manager is shared by the whole program, so the theme is taken back for the tests that
    // follow.
    CZynVisualManager::SetManagerClass(nullptr);
}

}
