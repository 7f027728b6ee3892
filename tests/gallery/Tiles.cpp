// Tiles in the theme's colours, which can be dragged and open views, and tiles in colours of their own.

#include "gallery/Board.h"
#include "visual/ZynTagCloud.h"
#include "visual/tiles/ZynWinUITilesCtrl.h"

namespace
{

// What a tile opens.
class Words : public CZynTagCloudCtrl
{
    // CRuntimeClass creation needs this macro pair and a constructor without arguments, because
    // FillOffice hands over the class and not an object.
    DECLARE_DYNCREATE(Words)

public:
    Words()
    {
        GetTagCloud()->ApplyColors(TRUE, FALSE);
        // The value grows by one per word, so harbour gets 1 and meadow, the seventh, gets 7.
        double value = 1;
        for (const LPCTSTR word : {u"harbour", u"lantern", u"river", u"orchard", u"market", u"bridge", u"meadow"})
            GetTagCloud()->Add(new CZynTagCloudElement(word, value++));
    }
};

IMPLEMENT_DYNCREATE(Words, CZynTagCloudCtrl)

CZynWinUITile* Add(CZynWinUITiles& tiles, int group, LPCTSTR name, LPCTSTR header, LPCTSTR text,
                   int kind = CZynWinUITile::Normal, COLORREF color = COLORREF(-1))
{
    // The default COLORREF(-1) stands for no colour of its own. It has all bits set, while RGB()
    // leaves the top byte zero, so it can't collide with a colour made by RGB().
    auto* tile = color == COLORREF(-1) ? new CZynWinUITile(name, kind)
                                       : new CZynWinUITile(name, kind, {}, CZynBrush(CZynColor(color)));
    tile->SetHeader(header);
    tile->SetText(text);
    // The pointer is returned after the tile has joined its group, so callers go on to set badges,
    // views and pictures on a tile that the list already holds.
    tiles.AddTile(tile, group);
    return tile;
}

void FillOffice(CZynWinUITiles& tiles)
{
    tiles.SetCaption(u"Office");
    tiles.EnableDragDrop(TRUE);
    // The first argument is the same group number that Add takes below, so a caption and its tiles
    // must agree on it.
    tiles.SetGroupCaption(0, u"Today", {}, TRUE);
    tiles.SetGroupCaption(1, u"Projects");
    tiles.SetGroupCaption(2, u"Archive");
    Add(tiles, 0, u"Mail", u"Inbox", u"Three letters wait for an answer.")->SetBadgeNumber(3);
    Add(tiles, 0, u"Calendar", u"11:30", u"Planning")->SetBadgeGlyph(CZynWinUITile::GlyphAway);
    CZynWinUITile* words = Add(tiles, 0, u"Words", u"Words of the day", u"Click to see them all.", CZynWinUITile::Wide);
    // The tile gets the runtime class of what it opens; no Words object is made here.
    words->SetView(RUNTIME_CLASS(Words), 0, u"Words of the day");
    words->SetToolTip(u"Words");
    words->SetToolTipDescription(u"Opens over the tiles");
    Add(tiles, 1, u"Bridge", u"Drafts", u"Waits for the figures of the last survey, which are late.");
    Add(tiles, 1, u"Station", u"Tender", u"Two offers")->SetBadgeGlyph(CZynWinUITile::GlyphAvailable);
    Add(tiles, 1, u"Library", u"On hold", u"")->SetBadgeGlyph(CZynWinUITile::GlyphPaused);
    // Gives six tiles, from Year 2019 to Year 2024. The header takes the last four characters of
    // the name, such as 2019, so the name has to end with the year.
    for (int i = 1; i <= 6; ++i) {
        CString name;
        name.Format(u"Year %d", 2018 + i);
        Add(tiles, 2, name, name.Right(4), u"Closed");
    }
    auto* settings = new CZynWinUITilesCaptionButton;
    settings->SetName(u"Anna Berg");
    settings->SetDescription(u"Signed in");
    tiles.AddCaptionButton(settings);
}

void FillColors(CZynWinUITiles& tiles)
{
    tiles.SetCaption(u"Start");
    tiles.SetBackgroundBrush(CZynColor(RGB(32, 42, 68)));
    tiles.SetHorizontal(FALSE);
    tiles.SetRoundedCorners(TRUE, 8);
    tiles.SetGroupCaption(0, u"Signs");
    // The array keeps the tiles in the order they were added, because the loop below derives the
    // badge from the position.
    CZynWinUITile* signs[] = {
        Add(tiles, 0, u"Weather", u"18\u00b0", u"Sunny until the evening", CZynWinUITile::Wide, RGB(0, 120, 212)),
        Add(tiles, 0, u"Music", u"Jazz", u"", CZynWinUITile::Normal, RGB(135, 100, 184)),
        Add(tiles, 0, u"Post", u"", u"Nothing new", CZynWinUITile::Normal, RGB(16, 124, 65)),
        Add(tiles, 0, u"Alerts", u"Two", u"", CZynWinUITile::Normal, RGB(209, 52, 56)),
        Add(tiles, 0, u"Travel", u"Gate 4", u"Boards soon", CZynWinUITile::Normal, RGB(200, 96, 24)),
    };
    // Weather gets glyph 0 and Travel, the fifth tile, gets 4.
    int glyph = 0;
    for (CZynWinUITile* tile : signs)
        tile->SetBadgeGlyph(glyph++);
}

// Writes an SVG picture as text and loads it from memory. The drawing is scaled by height alone,
// from a base of 48 units, and is 120 units wide. At 48 by 48 the scale is 1 and the picture's
// edge cuts it after 48 units; at 274 by 110 the scale is about 2.29, so its 275 units just fill
// the width.
CZynImage MakePicture(int width, int height)
{
    CStringA svg;
    svg.Format("<svg xmlns='http://www.w3.org/2000/svg' width='%d' height='%d'><rect width='%d' height='%d' "
               "fill='#2B88D8'/><g transform='scale(%f)'><circle cx='34' cy='14' r='6' fill='#F2A900'/>"
               "<path d='M0 34L14 20L26 34L34 26L56 48L90 20L120 50V60H0z' fill='#107C41'/></g></svg>",
               width, height, width, height, height / 48.0);
    CZynImage picture;
    // The length leaves out the terminating zero, so the buffer holds nothing but the markup.
    picture.SetBuffer(reinterpret_cast<const BYTE*>(LPCSTR(svg)), UINT(svg.GetLength()));
    return picture;
}

void FillPictures(CZynWinUITiles& tiles)
{
    tiles.m_bScaleImages = TRUE;
    Add(tiles, 0, u"Alone", u"", u"")->SetImage(MakePicture(48, 48), TRUE);
    Add(tiles, 0, u"Beside", u"Hill", u"")->SetImage(MakePicture(32, 32));
    Add(tiles, 0, u"Beside both", u"A hill", u"With some sun over it", CZynWinUITile::Wide)
        ->SetImage(MakePicture(48, 48));
    Add(tiles, 0, u"Above", u"Mountain", u"High")->SetImage(MakePicture(24, 24));
    CZynWinUITile* whole = Add(tiles, 0, u"Everywhere", u"", u"", CZynWinUITile::Large);
    whole->SetImage(MakePicture(274, 110), FALSE, 0, TRUE);
    // Three plain numbers are colour parts from 0 to 1, so this is white. Values from 0 to 255 go
    // through RGB() instead, as on the next line.
    whole->m_textColor = CZynColor(1, 1, 1);
    whole->SetFillBrush(CZynColor(RGB(16, 124, 65)));
    whole->SetBadgeNumber(12);
    auto* button = new CZynWinUITilesCaptionButton;
    button->SetName(u"Add");
    button->SetImage(MakePicture(24, 24));
    tiles.AddCaptionButton(button);
    // This button has a picture and no name, next to one that has both.
    auto* plain = new CZynWinUITilesCaptionButton;
    plain->SetImage(MakePicture(24, 24));
    tiles.AddCaptionButton(plain);
}

// Lays out three tile controls with gaps of 12 units: two side by side and one below across the
// full width. The right edge of 1108 and the bottom of 624 plus that gap give the page size of
// 1120 by 636, so change them together.
class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent)
    {
        m_office.m_bToolTips = TRUE;
        m_office.GetTiles()->EnableVisualManagerColors(TRUE);
        m_office.CreateCtrl(CRect(S(12), S(12), S(752), S(412)), this, 1);
        FillOffice(*m_office.GetTiles());
        // EnableVisualManagerColors isn't called for this control, unlike the other two, as
        // FillColors gives it a background and tiles in fixed colours.
        m_colors.CreateCtrl(CRect(S(764), S(12), S(1108), S(412)), this, 2);
        FillColors(*m_colors.GetTiles());
        m_pictures.GetTiles()->EnableVisualManagerColors(TRUE);
        m_pictures.CreateCtrl(CRect(S(12), S(424), S(1108), S(624)), this, 3);
        FillPictures(*m_pictures.GetTiles());
    }

private:
    CZynWinUITilesCtrl m_office, m_colors, m_pictures;
};

void Open(HWND window)
{
    // Built when the page is first opened and kept until the process ends, so it outlives this
    // function and the window made below.
    static CWinApp app(u"Tiles");
    new Host(CWnd::FromHandle(window));
}

gallery::Page page(u"Tiles", Open, 1120, 636);

}
