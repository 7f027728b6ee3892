// Frames, bars, menus and controls.

#include "Pictures.h"

#include <cmath>

std::string Widths::ToStyle() const
{
    return std::to_string(left) + "," + std::to_string(top) + "," + std::to_string(right) + "," +
           std::to_string(bottom);
}

// One symbol for each state, in the order in which they were added, so a state is found by its
// place.
std::string Picture::ToSvg() const
{
    const std::string width = std::to_string(size.width), height = std::to_string(size.height);
    std::string text = "<svg xmlns=\"http://www.w3.org/2000/svg\">\n";
    for (const std::string& state : states)
        text += "<symbol viewBox=\"0 0 " + width + " " + height + "\" width=\"" + width + "\" height=\"" + height +
                "\">" + state + "</symbol>\n";
    return text + "</svg>\n";
}

// The size is there in any case; corners and sides are left out when they equal those of a fresh
// Widths.
std::string Picture::ToStyle() const
{
    std::string text = "<SIZE>" + std::to_string(size.width) + "," + std::to_string(size.height) + "</SIZE>";
    const std::string none = Widths().ToStyle();
    if (corners.ToStyle() != none)
        text += "<CORNERS>" + corners.ToStyle() + "</CORNERS>";
    if (sides.ToStyle() != none)
        text += "<SIDES>" + sides.ToStyle() + "</SIDES>";
    return text;
}

// The looks shared by the Draw methods are mixed first, since those methods copy them into their
// pictures. The order of the calls matters as well: Add replaces a picture of the same name, and
// DrawEngravedFrames counts on that to put its own SYS_BTN_BACK in the place of the one from
// DrawCaptionButtons.
Pictures::Pictures(const Palette& colors, Family family)
    : m_colors(colors), m_gleam(colors["gleam"]), m_family(family), m_radius(family == Office2010 ? 2 : 2.5)
{
    // A dark gleam gets the lower strength.
    const double shine = m_gleam.IsDark() ? 0.35 : 0.6;
    // Without cover a look draws nothing, but still takes up its place among the states.
    m_none.cover = 0;
    m_push = {C("pushTop"), C("push"), C("pushLine"), shine};
    m_pushOff = {C("face"), C("face"), C("shadow").Mix(m_gleam, 30)};
    m_hot = {C("hotTop"), C("hot"), C("hotLine"), shine};
    m_down = {C("downTop"), C("down"), C("downLine")};
    m_on = {C("onTop"), C("on"), C("onLine")};
    m_onHot = {C("downTop").Mix(C("onTop"), 40), C("on").Mix(C("hot"), 35), C("downLine")};
    m_onOff = {C("light"), C("face"), C("shadow")};
    m_beside = {C("hotTop").Mix(m_gleam, 50), C("hotTop"), C("hotLine").Mix(m_gleam, 40), shine};

    DrawFrames();
    DrawCaptionButtons();
    DrawMenus();
    DrawBars();
    DrawScrollBars();
    DrawTabs();
    DrawSliders();
    DrawChecks();
    DrawProgress();
    DrawRibbonButtons();
    DrawRibbonBacks();
    DrawContexts();
    DrawMainButton();
    if (family == Office2010)
        DrawBackstage();
    if (family == Carbon)
        DrawEngravedFrames();
}

// The pointer leads into the map and remains the property of this object; an unknown name gives
// nullptr.
const Picture* Pictures::Find(const std::string& name) const
{
    const auto found = m_pictures.find(name);
    return found == m_pictures.end() ? nullptr : &found->second;
}

// A picture that has this name already is replaced. The order of the states is kept, as they have
// no names, just places.
void Pictures::Add(const std::string& name, Size size, Widths corners, std::vector<Svg> states, Widths sides)
{
    Picture picture{size, corners, sides, {}};
    for (const Svg& state : states)
        picture.states.push_back(state.Take());
    m_pictures[name] = picture;
}

void Pictures::AddBoxes(const std::string& name, Size size, const std::vector<Look>& looks, int sides, int corner)
{
    std::vector<Svg> states;
    // A look without cover adds an empty drawing. If it were skipped, all states behind it would
    // move up by one.
    for (const Look& look : looks) {
        Svg state(size);
        if (look.cover > 0)
            state.Box(look, m_radius, sides);
        states.push_back(state);
    }
    Add(name, size, Widths::All(corner), states);
}

// --- Frames. The window's shape cuts off what lies outside its round corners.

void Pictures::DrawFrames()
{
    constexpr double Round = 4.5;
    // The caption has no lower line and the border no upper one, so that the two join into one
    // frame without a line between them.
    constexpr int Upper = Left | Top | Right, Lower = Left | Bottom | Right;
    // First the active window, then the one at rest; each picture of a frame follows this order.
    const struct {
        Color top, side, line;
        double shine;
    } states[] = {{C("frameTop"), C("frame"), C("frameLine"), 0.5}, {C("restTop"), C("rest"), C("restLine"), 0.5}};

    // The gleam runs inside the outer line, so its radius is one smaller. On a dark top it is
    // weakened to 0.15, whatever the state asks for.
    const auto caption = [&](Size size, double radius) {
        std::vector<Svg> result;
        for (const auto& state : states)
            result.push_back(Svg(size)
                                 .Fill(state.top, state.side, radius, Upper)
                                 .Frame(m_gleam, radius - 1, Upper, 1, state.top.IsDark() ? 0.15 : state.shine)
                                 .Frame(state.line, radius, Upper));
        return result;
    };
    // One plain colour from top to bottom, the same that the caption ends with, so no step shows
    // where they meet. Square borders come with radius 0, and max keeps the inner radius from
    // becoming -1.
    const auto border = [&](Size size, double radius) {
        std::vector<Svg> result;
        for (const auto& state : states)
            result.push_back(Svg(size)
                                 .Fill(state.side, state.side, radius, Lower)
                                 .Frame(m_gleam, std::max(radius - 1, 0.0), Lower, 1, state.side.IsDark() ? 0.1 : 0.35)
                                 .Frame(state.line, radius, Lower));
        return result;
    };
    const Size captionSize{35, 31}, borderSize{35, 23};
    // Left, top, right, bottom. The corners of the border take 17 + 17 of 35 columns and 22 of 23
    // rows, which leaves a single column and a single row between them.
    const Widths captionCorners{5, 5, 5, 1}, borderCorners{17, 0, 17, 22}, borderSides{17, 0, 17, 17};
    Add("MAINBRD_CAPTION", captionSize, captionCorners, caption(captionSize, Round));
    // Six states in three pairs of active and at rest: the first pair from here, two more from the
    // loop.
    std::vector<Svg> all = caption(captionSize, Round);
    for (int repeat = 0; repeat < 2; ++repeat) { // short captions, and those of dialogs
        for (const Svg& state : caption(captionSize, Round))
            all.push_back(state);
    }
    Add("MAINBRD_APPCAPTION", captionSize, captionCorners, all);
    Add("MAINBRD", borderSize, borderCorners, border(borderSize, Round), borderSides);
    Add("MDICHILDBRD", borderSize, borderCorners, border(borderSize, 0), borderSides);
    Add("DIALOGBRD", borderSize, borderCorners, border(borderSize, 0), borderSides);
    if (m_family == Carbon) {
        Add("MINIBRD_CAPTION", captionSize, captionCorners, caption(captionSize, 0));
        Add("MINIBRD", borderSize, {2, 0, 2, 2}, border(borderSize, 0));
    }
}

// A line is cut into these frames around what they hold, and their buttons are there at rest, too.
void Pictures::DrawEngravedFrames()
{
    // Length of the pieces and width of the side borders alike.
    constexpr int Long = 8;
    constexpr double Glint = 0.5;
    const Color line = C("frameLine");
    for (const bool right : {false, true}) {
        // Counts columns from the outer edge of the window: column 0 is x = 0 on the left and x =
        // 7 on the right. One description thus serves both sides, and the line at column 7 touches
        // the content on either.
        const auto x = [&](int column) { return right ? Long - 1 - column : column; };
        std::vector<Svg> states;
        // The names double as keys of colours: frame and frameLine, rest and restLine.
        for (const std::string state : {"frame", "rest"}) {
            states.push_back(Svg({Long, Long})
                                 .Rect(0, 0, Long, Long, C(state))
                                 .Rect(x(0), 0, 1, Long, C(state + "Line"))
                                 .Rect(x(1), 0, 1, Long, m_gleam, 0.1)
                                 .Rect(x(Long - 2), 0, 1, Long, m_gleam, Glint)
                                 .Rect(x(Long - 1), 0, 1, Long, line));
        }
        Add(right ? "MAINBRD_R" : "MAINBRD_L", {Long, Long}, {2, 0, 2, 0}, states);
    }
    std::vector<Svg> lines;
    // inner is the row next to the content, 1 for the piece above and 0 for the one below. The
    // dark line lies there and the glint in the other row. At both ends the glint also takes one
    // pixel of the inner row, so that it turns the corner towards the side borders.
    for (const int inner : {1, 0}) { // above, below
        lines.push_back(Svg({Long, 2})
                            .Rect(0, 1 - inner, Long, 1, m_gleam, Glint)
                            .Rect(0, inner, 1, 1, m_gleam, Glint)
                            .Rect(1, inner, Long - 2, 1, line)
                            .Rect(Long - 1, inner, 1, 1, m_gleam, Glint));
    }
    // One pixel at each end is kept apart as a corner, since those pixels differ from the line
    // between them.
    Add("MAINBRD_TB", {Long, 2}, {1, 0, 1, 0}, lines);
    // A copy, so it has to come after the original was added; before that, the lookup would create
    // an empty picture.
    m_pictures["MINIBRD_TB"] = m_pictures["MAINBRD_TB"];

    const Color red{0xC4, 0x4B, 0x43}, darkRed{0x8F, 0x2A, 0x26}, redLine{0xDB, 0x8A, 0x83};
    // Pressed, the gradient is turned round: the dark red moves to the top and a lighter mix comes
    // below.
    const Look close{red, darkRed, redLine}, closeDown{darkRed, darkRed.Mix(red, 60), redLine};
    const Size size{17, 16};
    // This takes the place of the picture that DrawCaptionButtons made under the same name. There
    // it held hot and pressed; here it is the button at rest, and the other two move to the name
    // with _H.
    AddBoxes("SYS_BTN_BACK", size, {m_push});
    AddBoxes("SYS_BTN_BACK_H", size, {m_hot, m_down});
    for (const std::string suffix : {"", "_S"}) {
        AddBoxes("SYS_BTN_BACK_C" + suffix, size, {m_push});
        AddBoxes("SYS_BTN_BACK_C_H" + suffix, size, {close, closeDown});
    }
    // Two groups of three, each at rest, hot and pressed: first the ordinary buttons, then the one
    // that closes.
    AddBoxes("MINI_SYS_BTN", size, {m_none, m_hot, m_down, m_none, close, closeDown});
}

void Pictures::DrawCaptionButtons()
{
    // At rest, pressed, hot, inactive.
    const Color colors[] = {C("captionText"), C("text"), C("text"), C("captionRest")};
    // Both sizes come from the same formulas; x, y and length place the glyph, and the small set
    // has _S behind its names.
    for (const bool small : {false, true}) {
        const std::string suffix = small ? "_S" : "";
        const Size size = small ? Size{13, 12} : Size{17, 16};
        const int x = small ? 3 : 4, y = small ? 2 : 4, length = small ? 7 : 8; // of the square that a window fills
        // Keeps one digit behind the point: 4.5 becomes 4.500000 and then "4.5 ". The rest is cut
        // off, not rounded. The space at the end separates the number from the next one in the
        // path.
        const auto number = [](double value) {
            std::string text = std::to_string(value);
            return text.substr(0, text.find('.') + 2) + " ";
        };
        const auto line = [&](double x1, double y1, double x2, double y2) {
            return "M" + number(x1) + number(y1) + "L" + number(x2) + number(y2);
        };
        // A stroke of width 1 covers whole pixels only if its middle lies on a half, hence the
        // 0.5. With left and top 4 and side 8 the outline runs from 4.5 to 11.5 and fills 4 to 12.
        // The additional line at y = 5 thickens the upper edge, which then reaches from 4 to 5.5,
        // like a title bar.
        const auto window = [&](double left, double top, double side) {
            return "M" + number(left + 0.5) + number(top + 0.5) + "h" + number(side - 1) + "v" + number(side - 1) +
                   "h" + number(1 - side) + "z" + line(left, top + 1, left + side, top + 1);
        };
        const double right = x + length, bottom = y + length;
        const struct {
            const char* name;
            std::string path;
            double width;
        } glyphs[] = {
            {"CLOSE",
             line(x + 0.5, y + 0.5, right - 0.5, bottom - 0.5) + line(right - 0.5, y + 0.5, x + 0.5, bottom - 0.5),
             1.6},
            {"MAXIMIZE", window(x, y, length), 1},
            {"RESTORE",
             window(x, y + 2, length - 2) + line(x + 2.5, y + 2, x + 2.5, y + 0.5) +
                 line(x + 2, y + 0.5, right, y + 0.5) + line(right - 0.5, y + 0.5, right - 0.5, bottom - 2) +
                 line(right, bottom - 2.5, right - 2, bottom - 2.5),
             1},
            {"MINIMIZE", line(x, bottom - 1, right, bottom - 1), 2},
            {"HELP",
             "M" + number(x + 1.8) + number(y + 2.2) + "a2.2 2 0 1 1 3.3 1.7c-.8.5-1.1.9-1.1 1.7" +
                 line(x + 4, y + length - 1, x + 4, y + length + 0.3),
             1.4},
        };
        for (const auto& glyph : glyphs) {
            std::vector<Svg> states;
            // The glyph stays the same in all four states, only its colour changes. The
            // backgrounds are pictures of their own, added below.
            for (Color color : colors)
                states.push_back(Svg(size).Stroke(glyph.path, color, glyph.width));
            Add(std::string("SYS_BTN_") + glyph.name + suffix, size, {}, states);
        }
        AddBoxes("SYS_BTN_BACK" + suffix, size, {m_hot, m_down}, All, 2);
        AddBoxes("SYS_BTN_CLOSE_BACK" + suffix, size, {m_hot, m_down}, All, 2);
    }
}

// --- Menus and bars

void Pictures::DrawMenus()
{
    // Menu rows share this size, so the boxes for hot, disabled and checked items can take each
    // other's place.
    const Size row{12, 22};
    const Look off{C("menu"), C("menu"), C("menuLine")};
    AddBoxes("MENU_BTN", row, {m_hot});
    AddBoxes("MENU_BTN_DISABLED", row, {off});
    AddBoxes("MENU_ITEM_BACK", row, {m_on, m_onOff});
    AddBoxes("MENU_BTN_SCROLL_T", {12, 12}, {{C("menu"), C("menuGutter"), C("menuLine")}, m_hot});
    // Both scroll buttons look alike; the copy needs the picture from the line above.
    m_pictures["MENU_BTN_SCROLL_B"] = m_pictures["MENU_BTN_SCROLL_T"];
    Add("MENU_BTN_V_SEPARATOR", {2, 12}, {},
        {Svg({2, 12}).Rect(0, 0, 1, 12, C("hotLine")).Rect(1, 0, 1, 12, m_gleam, 0.7)});

    const Size mark{16, 16};
    // Two states, normal and disabled. The drawing is handed over by value, so draw can add to it
    // and return it without touching the other state.
    const auto marks = [&](const char* name, auto draw) {
        Add(name, mark, {}, {draw(Svg(mark), C("text")), draw(Svg(mark), C("textDisabled"))});
    };
    marks("MENU_ITEM_MARKER_C", [](Svg svg, Color color) { return svg.Stroke("M4.3 8.3l2.7 2.8l5 -6.2", color, 1.9); });
    marks("MENU_ITEM_MARKER_R", [](Svg svg, Color color) { return svg.Dot(8, 8, 3, color); });
    const Color pin = C("text").Mix(C("menu"), 25);
    // The first state lies on its side in a softened text colour, the second stands upright in the
    // accent colour.
    Add("MENU_ITEM_PIN", mark, {},
        {Svg(mark).Stroke("M2 8H6M6.5 4.5V11.5M7 6.5H12M7 9.5H12M12.5 5V11", pin),
         Svg(mark)
             .Shape("M6.5 2.5H9.5V7.5H6.5z", C("accentLight"), C("accent"), C("accent"))
             .Stroke("M5 2.5H11M4 8.5H12M8 9V14", C("accent"))});
    // Two arrowheads, one four pixels below the other. The path is shared, so both states differ
    // in the disc and not in the arrows.
    const std::string chevrons = "M5.5 4.5l2.5 2.5l2.5 -2.5M5.5 8.5l2.5 2.5l2.5 -2.5";
    Add("MENU_ITEM_SHOWALL", mark, {},
        {Svg(mark).Circle(8, 8, 7, C("menu"), C("menuGutter"), C("menuLine")).Stroke(chevrons, C("text"), 1.3),
         Svg(mark).Circle(8, 8, 7, C("hotTop"), C("hot"), C("hotLine")).Stroke(chevrons, C("text"), 1.3)});

    const Size border{12, 12};
    // Two frames of one pixel each, the menu's colour inside the border colour, which is why the
    // corners are 2.
    Add("POPMENU_BRD", border, Widths::All(2), {Svg(border).Frame(C("menu"), 0, All, 1).Frame(C("menuBorder"))});
    Add("POPMENU_RSB", {12, 10}, {0, 1, 0, 0},
        {Svg({12, 10}).Fill(C("menu"), C("menuGutter")).Rect(0, 0, 12, 1, C("menuLine"))});
    // Each dot is a light square with a dark one over it, up and left by one pixel, so that light
    // remains at the right and lower edges. Together they need 3 by 3 pixels: a dot at 9 ends at
    // 12 and just fits into a picture of 12. The light square has to be drawn first, or it would
    // cover the dark one.
    const auto grip = [&](Svg svg, std::initializer_list<std::pair<int, int>> dots) {
        for (const auto& [x, y] : dots)
            svg.Rect(x + 1, y + 1, 2, 2, m_gleam).Rect(x, y, 2, 2, C("shadow").Mix(C("dkShadow"), 40));
        return svg;
    };
    // The dots form a triangle in the corner that is dragged: the lower right one here, the upper
    // right one in the next picture.
    Add("POPMENU_RSB_ICON_HV", {12, 12}, {}, {grip(Svg({12, 12}), {{8, 1}, {4, 5}, {8, 5}, {0, 9}, {4, 9}, {8, 9}})});
    Add("POPMENU_RSB_ICON_HVT", {12, 12}, {}, {grip(Svg({12, 12}), {{0, 0}, {4, 0}, {8, 0}, {4, 4}, {8, 4}, {8, 8}})});
    Add("POPMENU_RSB_ICON_V", {16, 4}, {}, {grip(Svg({16, 4}), {{0, 1}, {4, 1}, {8, 1}, {12, 1}})});
    Add("SB_SIZEBOX", {13, 13}, {}, {grip(Svg({13, 13}), {{9, 1}, {5, 5}, {9, 5}, {1, 9}, {5, 9}, {9, 9}})});
    Add("TEAR", {32, 4}, {},
        {grip(Svg({32, 4}), {{0, 1}, {4, 1}, {8, 1}, {12, 1}, {16, 1}, {20, 1}, {24, 1}, {28, 1}})});
    // A single dot of the same kind, in a tile of 4 by 4 that leaves one pixel free when repeated.
    Add("GRIPPER", {4, 4}, {},
        {Svg({4, 4}).Rect(1, 1, 2, 2, m_gleam, 0.9).Rect(0, 0, 2, 2, C("edge").Mix(BlackColor, 15))});
}

void Pictures::DrawBars()
{
    const Size button{12, 22};
    // The place of a look in these lists is the number of the state, so the order must not change.
    // Looks that appear twice, as in COMBOBOX_BTN, fill states that are not meant to differ.
    AddBoxes("TB_BTN", button, {m_onOff, m_hot, m_down, m_on, m_onHot});
    AddBoxes("MB_BTN", button, {m_hot, m_down});
    AddBoxes("COMBOBOX_BTN", {17, 20}, {m_push, m_hot, m_down, m_pushOff, m_push, m_down});
    AddBoxes("TASKPANE_SCROLL_BTN", {12, 14}, {m_push, m_hot});
    AddBoxes("CALC_BTN", button,
             {m_push,
              {C("light"), C("barLight").Mix(C("barDark"), 35), C("pushLine"), 0.6},
              {C("accentLight"), C("accentLight").Mix(C("accent"), 15), C("pushLine"), 0.6},
              m_hot,
              m_down});

    // Pages of the shortcut bar reach from edge to edge.
    std::vector<Svg> pages;
    const Size page{8, 31};
    // Only the two gradient colours of a look are used here. The line above is the same in all
    // states, so that it runs on unbroken when one page is hot or pressed. The pressed look stands
    // twice, for the fourth and the fifth state.
    for (const Look& look : {Look{C("barLight"), C("barDark"), C("edge")}, m_hot, m_on, m_down, m_down})
        pages.push_back(
            Svg(page).Fill(look.top, look.bottom).Rect(0, 0, 8, 1, C("edge")).Rect(0, 1, 8, 1, m_gleam, 0.5));
    Add("OUTLOOK_BTN_PAGE", page, {0, 2, 0, 1}, pages);
    Add("OUTLOOK_SPLITTER", {8, 7}, {0, 1, 0, 1},
        {Svg({8, 7}).Fill(C("barLight"), C("barDark")).Rect(0, 0, 8, 1, C("edge")).Rect(0, 6, 8, 1, C("edge"))});
    // Drawn exactly like the first state of the pages, so that bar and pages at rest run into each
    // other. Whoever changes one has to change the other.
    Add("OUTLOOK_BAR_BACK", page, {0, 2, 0, 1},
        {Svg(page).Fill(C("barLight"), C("barDark")).Rect(0, 0, 8, 1, C("edge")).Rect(0, 1, 8, 1, m_gleam, 0.5)});

    // The status bar closes the frame: its ends and its lower edge are the frame's.
    const Size status{24, 28};
    std::vector<Svg> main, extended;
    // Active and at rest, in the same order as the states of the frames.
    for (const char* line : {"frameLine", "restLine"}) {
        const int lower = Left | Bottom | Right;
        // The radius of 4.5 is the one that DrawFrames uses for the main window. The frame comes
        // last, because the two rows at the top reach over the full width and would otherwise cut
        // through its sides.
        const auto draw = [&](Color top, Color bottom, int sides) {
            return Svg(status)
                .Fill(top, bottom, 4.5, sides)
                .Rect(0, 0, 24, 1, C("statusLine"))
                .Rect(0, 1, 24, 1, m_gleam, top.IsDark() ? 0.15 : 0.8)
                .Frame(C(line), 4.5, sides);
        };
        main.push_back(draw(C("statusTop"), C("status"), lower));
        const double shine = C("status").IsDark() ? 0.15 : 0.6;
        // This part continues the bar to the right, so its left side gets no frame. Instead a dark
        // and a light column separate it from the rest; they begin at row 2, below the two upper
        // rows, and fill the remaining 26 of 28.
        extended.push_back(
            draw(C("statusTop").Mix(C("status"), 55), C("status").Mix(C("statusLine"), 35), Bottom | Right)
                .Rect(0, 2, 1, 26, C("statusLine"))
                .Rect(1, 2, 1, 26, m_gleam, shine));
    }
    Add("SB_BACK", status, {5, 3, 5, 5}, main);
    Add("SB_BACK_EXT", status, {3, 3, 5, 5}, extended);
    // Two pixels stay free above and below: 2 + 14 + 2 = 18.
    Add("SB_PANEBRD", {2, 18}, {},
        {Svg({2, 18}).Rect(0, 2, 1, 14, C("statusLine")).Rect(1, 2, 1, 14, m_gleam, C("status").IsDark() ? 0.2 : 0.8)});
}

void Pictures::DrawScrollBars()
{
    const Color tint = C("accentLight"), line = C("shadow");
    const Look bar{C("push").Mix(m_gleam, 30), C("light"), line.Mix(m_gleam, 55)};
    const Look barDown{C("push"), C("face"), line.Mix(m_gleam, 30)};
    const Look thumb{C("pushTop"), C("push"), C("pushLine"), 0.7};
    const Look thumbHot{m_gleam, tint.Mix(C("accent"), 18), C("accent").Mix(m_gleam, 35), 0.7};
    const Look thumbDown{tint, tint.Mix(C("accent"), 40), C("accent").Mix(m_gleam, 15)};
    const Size size{17, 17}, icon{8, 8};
    // Everything is made once lying and once upright. The boxes are turned by the flag given to
    // Svg; the lines of the icon are placed by hand.
    for (const bool vertical : {false, true}) {
        // Does what AddBoxes does, but with a radius of its own and with the direction. Here, too,
        // a look without cover leaves an empty state behind.
        const auto boxes = [&](std::initializer_list<Look> looks, double radius) {
            std::vector<Svg> states;
            for (const Look& look : looks) {
                Svg state(size, vertical);
                if (look.cover > 0)
                    state.Box(look, radius);
                states.push_back(state);
            }
            return states;
        };
        std::vector<Svg> icons;
        // At rest, hot and pressed; the last two look the same.
        for (Color color : {C("dkShadow"), C("accent"), C("accent")}) {
            Svg lines(icon);
            // Three dark lines at 0, 3 and 6, each with a light one behind it. The last pair ends
            // at 8 and so fills the icon exactly.
            for (int i = 0; i < 3; ++i) {
                if (vertical)
                    lines.Rect(0, 3 * i + 1, 8, 1, m_gleam).Rect(0, 3 * i, 8, 1, color);
                else
                    lines.Rect(3 * i + 1, 0, 1, 8, m_gleam).Rect(3 * i, 0, 1, 8, color);
            }
            icons.push_back(lines);
        }
        // Both names get the same pictures.
        for (const char* look : {"_1", "_2"}) {
            const std::string prefix = vertical ? "SB_V_" : "SB_H_";
            Add(prefix + "BACK" + look, size, Widths::All(2), boxes({bar, barDown}, 0));
            // Here the empty look comes first, so hot is state 2, while in THUMB_BACK it is state
            // 1.
            Add(prefix + "ITEM" + look, size, Widths::All(3), boxes({m_none, thumb, thumbHot, thumbDown}, 2));
            Add(prefix + "THUMB_BACK" + look, size, Widths::All(3), boxes({thumb, thumbHot, thumbDown}, 2));
            Add(prefix + "THUMB_ICON" + look, icon, {}, icons);
        }
    }
}

// --- Tabs, drawn for the lower edge of what they belong to

void Pictures::DrawTabs()
{
    const Size size{16, 22};
    // The upper side has no line, since that is where a tab touches what it belongs to.
    const int open = Left | Bottom | Right;
    const Color frame = C("frame");
    const Color line = frame.IsDark() ? C("frameLine") : C("edge");
    // Tabs that aren't chosen are made from the frame colour, lightened towards the bottom. A dark
    // frame gets less gleam, 8 to 20 percent instead of 20 to 55, so the tabs stay close to it.
    const Look other{frame.Mix(m_gleam, frame.IsDark() ? 8 : 20), frame.Mix(m_gleam, frame.IsDark() ? 20 : 55), line,
                     0};
    const Look otherHot{C("hotTop"), C("hot"), C("hotLine"), 0.6};
    const Look active{m_gleam, C("barLight").Mix(m_gleam, 45), line, 0.8};
    const Look activeHot{m_gleam, C("hotTop"), line, 0.8};
    std::vector<Svg> states;
    // Inactive, inactive and hot, then twice active, and active and hot. The third and the fourth
    // state are the same on purpose of the list: one look serves both.
    for (const Look& look : {other, otherHot, active, active, activeHot})
        states.push_back(Svg(size).Box(look, 3, open));
    Add("TAB_3D", size, {4, 1, 4, 4}, states);

    // Fills the whole width without lines at the sides; the rules lie in the first and the last of
    // the 22 rows.
    const auto flat = [&](Color top, Color bottom, Color rule) {
        return Svg(size).Fill(top, bottom).Rect(0, 0, 16, 1, rule).Rect(0, 21, 16, 1, rule);
    };
    Add("TAB_FLAT", size, {0, 1, 0, 1},
        {flat(C("barLight"), C("barLight"), C("edge")), flat(C("barLight"), C("barDark").Mix(m_gleam, 35), C("edge")),
         flat(m_gleam, C("light"), C("edge"))});

    const Size dot{11, 11}, bar{16, 9};
    // At rest, hot and chosen, for the round dots and the longer bars alike. The dot's middle of
    // 5.5 is half of its 11 pixels.
    const Look looks[] = {{m_gleam, C("face").Mix(m_gleam, 30), C("dkShadow")},
                          m_hot,
                          {C("accent").Mix(m_gleam, 35), C("accent"), C("accent")}};
    std::vector<Svg> dots, bars;
    for (const Look& look : looks) {
        dots.push_back(Svg(dot).Circle(5.5, 5.5, 4, look.top, look.bottom, look.line));
        bars.push_back(Svg(bar).Box(look, 1.5));
    }
    Add("TAB_DOT_E", dot, {}, dots);
    Add("TAB_DOT_R", bar, Widths::All(3), bars);
}

// --- Sliders, check boxes, progress

void Pictures::DrawSliders()
{
    // At rest, hot, pressed and disabled. The code for the signs below relies on the disabled look
    // being the last, at index 3.
    const Look looks[] = {m_push, m_hot, m_down, m_pushOff};
    const struct {
        const char* name;
        Size size;
        const char* path;
    } thumbs[] = {
        {"B", {11, 20}, "M2.5 .5H8.5Q10.5 .5 10.5 2.5V14L5.5 19.2L.5 14V2.5Q.5 .5 2.5 .5z"},
        {"H", {11, 20}, "M2.5 .5H8.5Q10.5 .5 10.5 2.5V17.5Q10.5 19.5 8.5 19.5H2.5Q.5 19.5 .5 17.5V2.5Q.5 .5 2.5 .5z"},
        {"T", {11, 20}, "M2.5 19.5H8.5Q10.5 19.5 10.5 17.5V6L5.5 .8L.5 6V17.5Q.5 19.5 2.5 19.5z"},
        {"R", {20, 11}, "M.5 2.5V8.5Q.5 10.5 2.5 10.5H14L19.2 5.5L14 .5H2.5Q.5 .5 .5 2.5z"},
        {"V", {20, 11}, "M.5 2.5V8.5Q.5 10.5 2.5 10.5H17.5Q19.5 10.5 19.5 8.5V2.5Q19.5 .5 17.5 .5H2.5Q.5 .5 .5 2.5z"},
        {"L", {20, 11}, "M19.5 2.5V8.5Q19.5 10.5 17.5 10.5H6L.8 5.5L6 .5H17.5Q19.5 .5 19.5 2.5z"},
    };
    for (const auto& thumb : thumbs) {
        std::vector<Svg> states;
        for (const Look& look : looks)
            states.push_back(
                Svg(thumb.size).Shape(thumb.path, look.top, look.bottom, look.line.Mix(C("dkShadow"), 30)));
        const std::string name = thumb.name;
        Add("SLIDER_THUMB_" + name, thumb.size, {}, states);
        // The same drawing goes under a second name, in which B has no suffix: RB_SLIDER_THUMB for
        // B, but RB_SLIDER_THUMB_T for T.
        Add("RB_SLIDER_THUMB" + (name == "B" ? "" : "_" + name), thumb.size, {}, states);
    }
    const Size size{16, 16};
    for (const bool plus : {true, false}) {
        std::vector<Svg> states;
        for (const Look& look : looks) {
            Svg state(size);
            state.Circle(8, 8, 6.5, look.top, look.bottom, look.line.Mix(C("dkShadow"), 45));
            // The disabled look is recognised by its address, which works because the loop takes
            // references. With a copy in the loop the comparison would never be true.
            const Color sign = &look == &looks[3] ? C("textDisabled") : C("text");
            // The bar of the minus covers 5 to 11 across and 7 to 9 down, so its middle is that of
            // the circle, 8 and 8. The plus adds the same bar upright.
            state.Rect(5, 7, 6, 2, sign);
            if (plus)
                state.Rect(7, 5, 2, 6, sign);
            states.push_back(state);
        }
        Add(plus ? "RB_SLIDER_BTN_PLUS" : "RB_SLIDER_BTN_MINUS", size, {}, states);
    }
}

void Pictures::DrawChecks()
{
    // At rest, hot, pressed, disabled: the box and what is inside it.
    const Look boxes[] = {{m_gleam, C("push").Mix(m_gleam, 45), C("dkShadow")},
                          {C("hotTop"), C("hot").Mix(m_gleam, 35), C("hotLine")},
                          {C("down"), C("downTop"), C("downLine")},
                          {C("face"), C("face"), C("shadow")}};
    const Size size{13, 13};
    std::vector<Svg> checks, radios;
    // 0 is empty, 1 is checked, 2 is the state between. The values run outside and the looks
    // inside, so a state has the number value * 4 + look: checked and pressed is 1 * 4 + 2 = 6.
    for (int value = 0; value < 3; ++value) {
        for (const Look& look : boxes) {
            // Compared by address as well, so look has to remain a reference.
            const Color mark = &look == &boxes[3] ? C("textDisabled") : C("text");
            Svg box(size);
            box.Box(look, 1);
            if (value == 1)
                box.Stroke("M3.3 6.4l2.3 2.5l4.2 -5", mark, 1.9);
            else if (value == 2)
                box.Rect(4, 4, 5, 5, mark);
            checks.push_back(box);
            // Radio buttons have no state between, so they end up with 8 states and the check
            // boxes with 12.
            if (value == 2)
                continue;
            Svg circle(size);
            circle.Circle(6.5, 6.5, 6, look.top, look.bottom, look.line);
            if (value == 1)
                circle.Dot(6.5, 6.5, 2.7, mark);
            radios.push_back(circle);
        }
    }
    Add("RB_BTN_CHECK", size, {}, checks);
    Add("RB_BTN_RADIO", size, {}, radios);
}

void Pictures::DrawProgress()
{
    const struct {
        const char* suffix;
        Color top, bottom;
    } kinds[] = {{"", {190, 235, 170}, {62, 168, 44}},
                 {"_E", {250, 190, 180}, {206, 58, 44}},
                 {"_P", {252, 238, 165}, {224, 184, 30}}};
    for (const bool vertical : {false, true}) {
        const std::string upright = vertical ? "_V" : "";
        // Sizes are written as for the lying bar; for the upright one width and height change
        // places.
        const auto turn = [&](int width, int height) { return vertical ? Size{height, width} : Size{width, height}; };
        const Size back = turn(12, 14), bar = turn(12, 12);
        Add("RB_PROGRESS_BACK" + upright, back, Widths::All(2),
            {Svg(back, vertical).Box({C("face").Mix(C("shadow"), 25), C("light"), C("dkShadow").Mix(m_gleam, 20)}, 2)});
        for (const auto& kind : kinds) {
            Add("RB_PROGRESS_NORMAL" + upright + kind.suffix, bar, {},
                {Svg(bar, vertical).Fill(kind.top, kind.bottom)});
            // A spot that runs along the bar.
            constexpr int Frames = 16, Length = 60, Spot = 18;
            std::vector<Svg> frames;
            for (int frame = 0; frame < Frames; ++frame) {
                Svg state(turn(Length, 8), vertical);
                // The spot starts outside the bar and leaves it completely: 60 + 18 = 78 pixels in
                // 16 frames, 4.875 for each. Frame 0 begins at -18 and shows nothing, frame 8
                // begins at 21. A frame 16 would begin at 60, again outside, so the animation
                // repeats without a jump.
                const double from = double(frame) * (Length + Spot) / Frames - Spot;
                // Three layers over one another, 18, 13 and 8 long, each lighter and more opaque
                // than the one below. This gives the spot soft ends.
                for (int step = 0; step < 3; ++step) {
                    const double start = from + 2.5 * step, end = from + Spot - 2.5 * step;
                    // Cuts off what lies outside the bar. In frame 1 the lowest layer reaches from
                    // -13.125 to 4.875, so 4.875 pixels remain from 0 on; the third ends at -0.125
                    // and is left out.
                    const double visible = std::max(start, 0.0), length = std::min<double>(end, Length) - visible;
                    if (length <= 0)
                        continue;
                    // Upright bars run from the bottom to the top: a piece at 0 with a length of
                    // 4.875 is drawn at 60 - 4.875 = 55.125.
                    const double at = vertical ? Length - visible - length : visible;
                    state.Rect(vertical ? 0 : at, vertical ? at : 0, vertical ? 8 : length, vertical ? length : 8,
                               kind.bottom.Mix(kind.top, 20 * step), 0.45 + 0.2 * step);
                }
                frames.push_back(state);
            }
            Add("RB_PROGRESS_INFINITY" + upright + kind.suffix, turn(Length, 8), {}, frames);
        }
        // What follows the bar: its light on the ground.
        const Size cap = turn(6, 12);
        Svg light(cap, vertical);
        // Fades from 0.42 next to the bar to 0.07 in the sixth step. Upright, the strongest row is
        // the lowest, since the bar lies below. The colour is that of the first kind; the others
        // get no picture of their own.
        for (int i = 0; i < 6; ++i) {
            const double strength = 0.42 - 0.07 * i;
            if (vertical)
                light.Rect(0, 5 - i, 12, 1, kinds[0].bottom, strength);
            else
                light.Rect(i, 0, 1, 12, kinds[0].bottom, strength);
        }
        Add("RB_PROGRESS_NORMAL_EXT" + upright, cap, {}, {light});
    }
}
