// The ribbon. Pages and panels of the 2010 look are of one piece, those of the 2007 look lie on each other.

#include "Pictures.h"

namespace
{

// DrawRibbonBacks and DrawContexts draw the lower line of a page at y 93, the last of the 94 rows
// given here, so both numbers have to change together.
constexpr Size Small{12, 22}, Large{12, 66}, PageSize{24, 94};

}

// The place of a look in a list is the number of its state, so a look may be exchanged but not
// left out or moved. Where a state shows nothing, m_none keeps the place.
void Pictures::DrawRibbonButtons()
{
    // Carbon is not Office2010, so it takes the 2007 shapes wherever the ribbon asks for the
    // family.
    const bool is2010 = m_family == Office2010;
    // Buttons in a group share their lines; alone or at the ends they are round.
    const Look rest = is2010 ? Look{C("pushTop"), C("push").Mix(m_gleam, 40), C("pageLine").Mix(m_gleam, 25)}
                             : Look{C("panelTop"), C("panel"), C("pageLine"), 0.5};
    const std::vector<Look> group = {rest, m_hot, m_down, m_on, m_onHot, m_onOff, m_beside};
    AddBoxes("RB_BTN_GRP_S", Small, group);
    // F and M leave out their right side: the left line of the next button closes them, so a
    // shared line is one pixel wide and not two. S and L keep all sides.
    AddBoxes("RB_BTN_GRP_F", Small, group, Left | Top | Bottom);
    AddBoxes("RB_BTN_GRP_M", Small, group, Left | Top | Bottom);
    AddBoxes("RB_BTN_GRP_L", Small, group);
    for (const char* place : {"F", "M", "L"}) {
        const std::string name = std::string("RB_BTN_GRPMENU_") + place;
        // The C part is open to the right at every place, the M part only in F and M. In a row of
        // F_C, F_M, M_C, M_M, L_C and L_M just the last one has a right line.
        AddBoxes(name + "_C", Small, group, Left | Top | Bottom);
        AddBoxes(name + "_M", Small, group, place[0] == 'L' ? int(All) : Left | Top | Bottom);
    }

    const std::vector<Look> alone = {m_hot, m_down, m_on, m_onHot, m_onOff};
    AddBoxes("RB_BTN_NORMAL_S", Small, alone);
    AddBoxes("RB_BTN_NORMAL_B", Large, alone);
    // m_none stands fifth so that m_beside stays the sixth state.
    const std::vector<Look> split = {m_hot, m_down, m_on, m_onHot, m_none, m_beside};
    AddBoxes("RB_BTN_MENU_H_C", Small, split, Left | Top | Bottom);
    AddBoxes("RB_BTN_MENU_H_M", Small, split);
    AddBoxes("RB_BTN_MENU_V_C", {12, 40}, split, Left | Top | Right);
    AddBoxes("RB_BTN_MENU_V_M", {12, 28}, split);
    AddBoxes("RB_BTN_PUSH", Small, {m_push, m_hot, m_down, m_on, m_onHot, m_hot, m_pushOff});
    // Box draws the frame even for a look without a cover, while AddBoxes leaves such a look
    // empty. So this copy of m_none, which gets just a line colour, goes through Box and Add to
    // give a frame with nothing in it.
    Look box = m_none;
    box.line = C("pushLine");
    Add("RB_BTN_GRP", {12, 12}, Widths::All(3), {Svg({12, 12}).Box(box, 2.5)});

    const Look gallery{C("pushTop"), C("push"), C("pageLine")};
    const std::vector<Look> arrows = {gallery, m_hot, m_down, m_pushOff};
    const Size arrow{15, 20};
    AddBoxes("RB_BTN_PALETTE_T", arrow, arrows, Left | Top | Right);
    AddBoxes("RB_BTN_PALETTE_M", arrow, arrows, Left | Top | Right);
    AddBoxes("RB_BTN_PALETTE_B", arrow, arrows);

    AddBoxes("RB_BTN_LAUNCH", {15, 15}, {m_none, m_hot, m_down, m_none});
    const Size icon{9, 9};
    std::vector<Svg> launch, drop;
    // Four colours in the order of the four looks of RB_BTN_LAUNCH; textDisabled belongs to the
    // m_none at the end.
    for (Color color : {C("panelText"), C("text"), C("text"), C("textDisabled")})
        launch.push_back(Svg(icon).Stroke("M6.5 1.5H1.5V6.5M4 4L7.5 7.5M7.5 4V7.5H4", color));
    for (Color color : {C("text"), C("textDisabled")})
        drop.push_back(Svg(icon).Shape("M1.5 3H7.5L4.5 6.2z", color));
    Add("RB_BTN_LAUNCH_ICON", icon, {}, launch);
    Add("RB_BTN_DEF_IMAGE", icon, {}, drop);

    // A panel that has shrunk to one button looks like the panel.
    const Look panel{C("panelTop"), C("panel"), C("pageLine"), 0.6};
    const Look panelHot{C("panelTop").Mix(m_gleam, 55), C("panel").Mix(m_gleam, 45), C("pageLine"), 0.8};
    const Look panelDown{C("panel"), C("panelCaption"), C("pageLine")};
    AddBoxes("RB_BTN_DEF", {12, 86}, {panel, panelHot, panelDown});
    Add("RB_BTN_DEF_ICON", {24, 31}, Widths::All(4),
        {Svg({24, 31}).Fill(m_gleam, C("panel"), 2.5).Rect(1, 22, 22, 8, C("panelCaption")).Frame(C("pageLine"), 2.5)});
    AddBoxes("RB_BTN_DEF_QAT", Small, {m_none, m_hot, m_down});
    // With 4 rows there is no room for the usual corner of 3 above and below, which would need 6.
    AddBoxes("RB_BTN_DEF_QAT_ICON", {12, 4}, {{C("panelCaption"), C("panelCaption"), C("pageLine")}}, All, 1);

    AddBoxes("RB_BTN_PAGE_L", {13, 94}, {panel, m_hot, m_down});
    AddBoxes("RB_BTN_PAGE_R", {13, 94}, {panel, m_hot, m_down});
    AddBoxes("RB_BTN_PNL_MAIN", Small, {m_push, m_hot});
    AddBoxes("RB_BTN_STATUS_PANE", Small, {m_hot, m_down});
}

// Has to run before DrawContexts, which copies RB_PNL_BACK or the pair RB_PNL_BACK_T and
// RB_PNL_BACK_B out of m_pictures.
void Pictures::DrawRibbonBacks()
{
    const bool is2010 = m_family == Office2010;
    const Color pageTop = C("pageTop"), page = C("page"), line = C("pageLine");

    // The active tab has no lower line and ends in the colour of the page.
    const Size tab{16, 24};
    // Without Bottom, RoundRect moves the lower edge out of the picture: for a tab of 24 rows and
    // a radius of 3 the filling ends at 24 + 3 + 2 = 29, so the lower corners lie outside, too.
    const int open = Left | Top | Right;
    const Look active{m_gleam, pageTop, line, 0.9}, activeHot{m_gleam, pageTop, C("hotLine"), 0.9};
    const Look hot{C("hotTop").Mix(C("frame"), 15), C("frame").Mix(C("hotTop"), 35), C("hotLine").Mix(C("frame"), 35),
                   0.5};
    std::vector<Svg> tabs;
    const std::vector<Look> looks =
        is2010 ? std::vector<Look>{hot, active, active} : std::vector<Look>{m_none, hot, hot, active, activeHot};
    for (const Look& look : looks) {
        Svg state(tab);
        // Box would frame even a look without a cover, so such a tab skips it. Its empty state is
        // still added, which keeps the later states at their numbers.
        if (look.cover > 0)
            state.Box(look, 3, open);
        tabs.push_back(state);
    }
    Add("RB_CAT_TAB", tab, {4, 4, 4, 1}, tabs);
    const Color rule = C("frame").IsDark() ? m_gleam : C("frameLine");
    // The two strips overlap, so the line is faint at its ends, with 0.25, and stronger in the
    // middle: 1 - 0.75 * 0.7 = 0.475.
    Add("RB_CAT_TAB_SEP", {1, 20}, {}, {Svg({1, 20}).Rect(0, 3, 1, 14, rule, 0.25).Rect(0, 6, 1, 8, rule, 0.3)});

    const Svg category = is2010 ? Svg(PageSize).Fill(pageTop, page).Rect(0, 0, 24, 1, line).Rect(0, 93, 24, 1, line)
                                : Svg(PageSize).Box({pageTop, page, line, 0.8}, 3);
    Add("RB_CAT_BACK", PageSize, is2010 ? Widths{0, 1, 0, 1} : Widths::All(4), {category});

    if (is2010) {
        const Size panel{12, 92};
        std::vector<Svg> panels;
        // Two states, the second with a light over columns 0 to 9. Columns 10 and 11 hold the
        // separator, which is why the right width of the picture is 2. It keeps 5 rows free at
        // both ends: 5 + 82 + 5 = 92.
        for (const double light : {0.0, 0.35}) {
            Svg state(panel);
            if (light > 0)
                state.Rect(0, 0, 10, 92, m_gleam, light);
            panels.push_back(state.Rect(10, 5, 1, 82, line, 0.8).Rect(11, 5, 1, 82, m_gleam, 0.9));
        }
        Add("RB_PNL_BACK", panel, {1, 8, 2, 8}, panels);
        Add("RB_CAT_TAB_FRAME", {8, 2}, {}, {Svg({8, 2}).Rect(0, 1, 8, 1, line)});
    } else {
        // The parts are 74 and 18 high, together the 92 of the panel in one piece. The upper one
        // is open below and the lower one above, so their frames join into one.
        const Size top{12, 74}, bottom{12, 18};
        std::vector<Svg> upper, lower;
        for (const int light : {0, 45}) {
            upper.push_back(Svg(top).Box({C("panelTop").Mix(m_gleam, light), C("panel").Mix(m_gleam, light), line, 0.8},
                                         2.5, open));
            // The caption takes half the light of the panel, in whole numbers: 45 / 2 is 22.
            const Color caption = C("panelCaption").Mix(m_gleam, light / 2);
            lower.push_back(Svg(bottom).Box({caption, caption.Mix(line, 12), line}, 2.5, Left | Bottom | Right));
        }
        Add("RB_PNL_BACK_T", top, {3, 3, 3, 0}, upper);
        Add("RB_PNL_BACK_B", bottom, {3, 0, 3, 3}, lower);
    }
    Add("RB_PNL_SEPARATOR", {2, 48}, {}, {Svg({2, 48}).Rect(0, 2, 1, 44, line, 0.75).Rect(1, 2, 1, 44, m_gleam, 0.85)});
    Add("RB_PNL_QAT", Small, Widths::All(3), {Svg(Small).Fill(C("dockLight"), C("frame"), 2.5)});

    // The toolbar in the caption stands on a pill that is open towards the main button.
    std::vector<Svg> toolbar;
    for (const char* ground : {"frame", "rest"}) {
        const Color color = C(ground);
        const bool dark = color.IsDark();
        // The 2010 look has no pill but still gets two empty states: if the picture did not exist,
        // Replace would report it as missing and Run would drop the template lines that name it.
        toolbar.push_back(is2010 ? Svg({24, 24})
                                 : Svg({24, 24})
                                       .Fill(color.Mix(m_gleam, dark ? 22 : 55), color.Mix(m_gleam, dark ? 10 : 15), 9,
                                             Top | Right | Bottom)
                                       .Frame(C("frameLine").Mix(color, 55), 9, Top | Right | Bottom));
    }
    Add("RB_CAPTION_QA", {24, 24}, {2, 11, 12, 11}, toolbar);
    Add("RB_CAPTION_QA_GLASS", {24, 24}, {2, 11, 12, 11}, toolbar);

    // The application menu and other popups
    const Size popup{24, 24};
    const Color border = C("menuBorder");
    // In the 2007 look the light line has an inset of 1 and lies just inside the border. Its
    // radius is 2 where the border has 3, so the two curves run side by side.
    Add("RB_PNL_MAIN", popup, Widths::All(6),
        {is2010
             ? Svg(popup).Fill(C("menu"), C("menu")).Frame(border)
             : Svg(popup).Fill(C("frameTop"), C("frame"), 3).Frame(m_gleam, 2, All, 1, 0.6).Frame(C("frameLine"), 3)});
    Add("RB_PNL_MAIN_BRD", {12, 12}, Widths::All(1), {Svg({12, 12}).Frame(border)});
    for (const char* name : {"RB_BRD_QAT", "RB_BRD_FLOATY", "RB_BRD_PNL"}) {
        const Look look =
            std::string(name) == "RB_BRD_PNL" ? Look{pageTop, page, border} : Look{C("barLight"), page, border};
        Add(name, popup, Widths::All(3), {Svg(popup).Box(look)});
    }
    Add("RB_KEYTIP_BACK", {16, 16}, Widths::All(3), {Svg({16, 16}).Box({m_gleam, C("tip"), {118, 118, 118}}, 2)});
}

// The same pictures in seven colours, and a caption without one.
void Pictures::DrawContexts()
{
    const struct {
        char letter;
        Color color;
    } contexts[] = {{'R', {232, 92, 92}},  {'O', {243, 150, 62}},  {'Y', {237, 201, 60}}, {'G', {107, 184, 86}},
                    {'B', {82, 140, 214}}, {'I', {110, 104, 196}}, {'V', {184, 92, 184}}, {'N', C("frame")}};
    const bool is2010 = m_family == Office2010;
    const int open = Left | Top | Right;
    const Size tab{16, 24}, caption{12, 24};
    for (const auto& context : contexts) {
        const std::string name = std::string("RB_CTX_") + context.letter + "_";
        const Color color = context.color, pale = color.Mix(m_gleam, 70), line = color.Mix(C("pageLine"), 45);
        Add(name + "CAT_CAPTION", caption, {2, 3, 2, 0},
            {Svg(caption).Fill(color, C("frame").Mix(color, 25)).Rect(0, 0, 12, 3, color.Mix(BlackColor, 12))});
        // N gets the caption above and nothing else.
        if (context.letter == 'N')
            continue;
        const Color pageTop = C("pageTop").Mix(color, 10), page = C("page").Mix(color, 14);
        const Look rest{C("frame").Mix(color, 20), C("frame").Mix(color, 8), line.Mix(C("frame"), 40)};
        const Look hot{pale, C("frame").Mix(color, 25), line, 0.5}, active{m_gleam, pageTop, line, 0.9};
        std::vector<Svg> tabs;
        // As many states as RB_CAT_TAB has, 3 or 5, so both can be used with the same state
        // numbers. In the 2007 look a context tab at rest is filled, where the plain one is empty.
        const std::vector<Look> looks =
            is2010 ? std::vector<Look>{hot, active, active} : std::vector<Look>{rest, hot, hot, active, active};
        // The cover needs no test here: none of these looks sets it, so it stays at 1.
        for (const Look& look : looks)
            tabs.push_back(Svg(tab).Box(look, 3, open));
        Add(name + "CAT_TAB", tab, {4, 4, 4, 1}, tabs);
        Add(name + "CAT_BACK", PageSize, is2010 ? Widths{0, 1, 0, 1} : Widths::All(4),
            {is2010 ? Svg(PageSize).Fill(pageTop, page).Rect(0, 0, 24, 1, line).Rect(0, 93, 24, 1, line)
                    : Svg(PageSize).Box({pageTop, page, line, 0.8}, 3)});
        const Look panel{C("panelTop").Mix(color, 6), C("panel").Mix(color, 14), line, 0.6};
        AddBoxes(name + "BTN_DEF", {12, 86},
                 {panel,
                  {panel.top.Mix(m_gleam, 50), panel.bottom.Mix(m_gleam, 45), line, 0.8},
                  {panel.bottom, pale, line}});
        if (!is2010)
            continue;
        Add(name + "CAT_SEPARATOR", {2, 48}, {},
            {Svg({2, 48}).Rect(0, 0, 1, 48, color, 0.6).Rect(1, 0, 1, 48, m_gleam, 0.4)});
        // operator[] makes an empty picture for a name it does not find, so without RB_PNL_BACK
        // from DrawRibbonBacks this would quietly copy nothing.
        m_pictures[name + "CAT_PANEL"] = m_pictures["RB_PNL_BACK"];
        Svg glow({24, 10});
        // Five strips of 2 rows fill the 10 rows, with the opacity falling from 0.45 over 0.36,
        // 0.27 and 0.18 to 0.09.
        for (int i = 0; i < 5; ++i)
            glow.Rect(0, 2 * i, 24, 2, color, 0.45 - 0.09 * i);
        Add(name + "CAT_TAB_GLOW", {24, 10}, {3, 0, 3, 0}, {glow});
    }
    if (!is2010) {
        // One pair serves all contexts, without their colours. It needs DrawRibbonBacks first,
        // too.
        m_pictures["RB_CTX_PNL_BACK_T"] = m_pictures["RB_PNL_BACK_T"];
        m_pictures["RB_CTX_PNL_BACK_B"] = m_pictures["RB_PNL_BACK_B"];
    }
    Add("RB_CTX_SEPARATOR", {2, 48}, {},
        {Svg({2, 48}).Rect(0, 0, 1, 48, C("pageLine"), 0.7).Rect(1, 0, 1, 48, m_gleam, 0.7)});
}

void Pictures::DrawMainButton()
{
    if (m_family == Office2010) {
        // In shades of the blue that is exchanged when the application has a colour of its own.
        const Size size{12, 24};
        const Color blue{24, 100, 190};
        // face(0) mixes 22 of white into the top and 8 of black into the bottom. face(14) takes 36
        // of white and no black below, so it is the lighter one.
        const auto face = [&](int light) {
            return Look{blue.Mix(White, 22 + light), blue.Mix(BlackColor, light ? 0 : 8), blue.Mix(BlackColor, 30),
                        0.25};
        };
        std::vector<Svg> states;
        for (const Look& look :
             {face(0), face(14), Look{blue.Mix(BlackColor, 18), blue.Mix(BlackColor, 5), blue.Mix(BlackColor, 40)},
              Look{{150, 155, 162}, {128, 133, 140}, {105, 110, 117}}})
            states.push_back(Svg(size).Box(look, 2.5, Left | Top | Right));
        Add("RB_BTN_MAIN", size, {3, 4, 3, 1}, states);
        return;
    }
    // A round glass button; the application's icon lies in its middle.
    const Size size{42, 42};
    const struct {
        Color top, bottom;
    } states[] = {{m_gleam, C("panelCaption").Mix(C("barDark"), 35)}, {m_gleam, C("hot")}, {C("down"), C("downTop")}};
    std::vector<Svg> pictures;
    for (const auto& state : states) {
        const Color line = C("frameLine").Mix(m_gleam, 15);
        // The shadow begins at y 21.8 - 19.8 = 2, level with the upper edge of the circle at 21 -
        // 18.5 - 0.5. It ends at 41.6, the circle at 40, so it shows most below. The two half arcs
        // of radius 16.5 lie inside the rim, the upper one wider and stronger.
        pictures.push_back(Svg(size)
                               .Dot(21, 21.8, 19.8, BlackColor, 0.18)
                               .Circle(21, 21, 18.5, state.top, state.bottom, line)
                               .Stroke("M4.5 21A16.5 16.5 0 0 1 37.5 21", m_gleam, 1.4, 0.8)
                               .Stroke("M4.5 21A16.5 16.5 0 0 0 37.5 21", m_gleam, 1, 0.35));
    }
    Add("RB_BTN_MAIN", size, {}, pictures);
}

void Pictures::DrawBackstage()
{
    // The same blue as in DrawMainButton; change both together, or the button and the backstage no
    // longer match.
    const Color blue{24, 100, 190};
    const Look hot{blue.Mix(White, 84), blue.Mix(White, 72), blue.Mix(White, 45), 0.7};
    const Look down{blue.Mix(White, 18), blue, blue.Mix(BlackColor, 20)};
    const Look focus{C("light"), C("face"), C("shadow")};
    AddBoxes("RB_BS_BTN_NORMAL", Small, {hot, down, focus});
    AddBoxes("RB_BS_BTN_VIEW", {12, 38}, {hot, down, focus});
    AddBoxes("RB_BS_BTN_PUSH", {12, 66}, {m_push, m_hot, m_down, m_on, m_onHot, m_hot, m_pushOff});
    const Color page = C("menu");
    Add("RB_BS_PNL_BACK", {24, 94}, {1, 1, 1, 1},
        {Svg({24, 94}).Fill(C("pageTop"), C("page")).Rect(23, 0, 1, 94, C("pageLine"))});
    Add("RB_BS_BTN_VIEW_ICON", {8, 16}, {}, {Svg({8, 16}).Shape("M8 1V15L1 8z", page)});
    Add("RB_BS_BTN_LIST_ICON", {8, 16}, {}, {Svg({8, 16}).Shape("M1 2V14L7 8z", C("hotLine"))});
    Add("RB_BS_SEP_H", {4, 1}, {}, {Svg({4, 1}).Rect(0, 0, 2, 1, C("shadow"))});
    Add("RB_BS_SEP_V", {1, 4}, {}, {Svg({1, 4}).Rect(0, 0, 1, 4, C("shadow"))});
    Add("RB_BTN_GRP_SEPARATOR", {2, 22}, {},
        {Svg({2, 22}).Rect(0, 2, 1, 18, C("pageLine"), 0.7).Rect(1, 2, 1, 18, m_gleam, 0.8)});
    const Color glyph = C("frame").IsDark() ? White : C("text");
    // Two states: y grows downwards, so the first arrow, with its tip at 3.8, points up and the
    // second points down.
    Add("RB_BTN_MINIMIZE_ICON", {11, 11}, {},
        {Svg({11, 11}).Stroke("M2 7.2L5.5 3.8L9 7.2", glyph, 1.6),
         Svg({11, 11}).Stroke("M2 3.8L5.5 7.2L9 3.8", glyph, 1.6)});
}
