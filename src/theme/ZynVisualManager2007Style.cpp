// Reads a style text, section by section. What a section leaves out follows from those before it.

#include "core/ZynTagParser.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager2007.h"

using namespace theme;
using namespace skin;
using Painter = CZynGdiPainter;

namespace
{

// Ties a key of the style text to the place its colour goes to. The pointers lead into the style,
// the manager or the system's values, so a list must not outlive the call it was made for.
struct Key {
    LPCWSTR name;
    COLORREF* color;
};

// A key the text lacks leaves its target as it was. The readers below depend on this: they set a
// default first and read over it.
void ReadColors(CZynTagParser& parser, std::initializer_list<Key> keys)
{
    for (const Key& key : keys)
        parser.ReadColor(key.name, *key.color);
}

// Hands the content of a group to `read`.
template <class Read>
bool ReadGroup(CZynTagParser& parser, LPCWSTR name, Read read)
{
    // ExtractTag takes the group out of the parser's text. Readers that meet the same name at two
    // depths therefore take out the enclosing group first, so that its keys are not mistaken for
    // their own.
    CString text;
    if (!parser.ExtractTag(name, text))
        return false;
    // The group gets a parser of its own, so `read` sees no key from outside it. Without the group
    // `read` is not called, and defaults set inside it are not set either.
    CZynTagParser group(text);
    read(group);
    return true;
}

// Missing keys keep the colours set before the call, so a caller has to fill `texts` first.
void ReadTexts(CZynTagParser& parser, Texts& texts)
{
    ReadColors(parser, {{u"TextNormal", &texts.normal},
                        {u"TextHighlighted", &texts.hot},
                        {u"TextActive", &texts.active},
                        {u"TextDisabled", &texts.disabled}});
}

void ReadBorders(CZynTagParser& parser, Borders& borders)
{
    ReadColors(parser, {{u"BorderNormal", &borders.normal},
                        {u"BorderHighlighted", &borders.hot},
                        {u"BorderDisabled", &borders.disabled}});
    // Set between the two reads on purpose: the pressed border follows the highlighted one just
    // read until BorderPressed replaces it.
    borders.pressed = borders.hot;
    ReadColors(parser, {{u"BorderPressed", &borders.pressed}, {u"Selection", &borders.selection}});
}

// `absent` is the marker that the field was given no value, None or Derived in this file. Fields
// with a real value are left alone.
template <class Value>
void Default(Value& value, Value absent, Value fallback)
{
    if (value == absent)
        value = fallback;
}

}

// --- Pictures

void CZynVisualManager2007::AssignSkin(const CString& description, skin::Skin skin, LPCWSTR image, int options)
{
    CZynRendererSpec spec;
    spec.SetResourceID(MakeResourceID(image));
    // A description that cannot be parsed leaves the skin as it was, without a word to the caller.
    // The drawing methods ask HasImage where a picture may be missing.
    if (CZynTagParser::ParseRendererParams(description, spec))
        m_skins[skin].Assign(spec, m_hStyleModule, options);
}

// TRUE means that the key was there, not that a picture was loaded. Where that matters, as in
// ReadButtonFaces, HasImage has to be asked as well.
BOOL CZynVisualManager2007::ReadSkin(CZynTagParser& parser, LPCWSTR key, skin::Skin skin, LPCWSTR image, int options)
{
    CString description;
    if (!parser.ExtractTag(key, description))
        return FALSE;
    AssignSkin(description, skin, image, options);
    return TRUE;
}

// One description serves all colours.
void CZynVisualManager2007::ReadContextSkins(CZynTagParser& parser, LPCWSTR key, ContextPart part, LPCWSTR image)
{
    CString description;
    if (!parser.ExtractTag(key, description))
        return;
    // The loop makes eight records of seven skins, one for each letter, and steps from one record
    // to the next in the same part. The third letter, Y, lands at Context + 14 + part, which is
    // where GetContextSkin looks for colour 3. The eighth record serves captions of colour 0.
    int skin = Context + part;
    for (char16_t color : std::u16string_view(u"ROYGBIVN")) {
        // The description is shared and only the picture's name differs: part CAT_TAB gives
        // RB_CTX_R_CAT_TAB, RB_CTX_O_CAT_TAB and so on.
        AssignSkin(description, skin::Skin(skin), CString(u"RB_CTX_") + color + u"_" + image);
        skin += 7;
    }
}

// --- VERSION to MENU

BOOL CZynVisualManager2007::ReadStyle(const CString& text)
{
    // The order of the sections is part of the format: the defaults set between two calls use
    // colours read by earlier ones. Moving a section up would derive them from values the style
    // has not set yet.
    CZynTagParser parser(text);
    CString section;
    // A text without VERSION is accepted. One with a foreign number is refused before anything
    // else is read, so the colours stay untouched.
    if (parser.ExtractTag(u"VERSION", section) && !ReadVersionSection(section))
        return FALSE;
    // An empty section counts as a missing one. `section` is reused from call to call, so the
    // readers get it only while it holds their own text.
    const auto read = [&](LPCWSTR name, void (CZynVisualManager2007::*reader)(const CString&)) {
        if (parser.ExtractTag(name, section) && !section.IsEmpty())
            (this->*reader)(section);
    };
    CZynSystemInfo& info = SystemInfo();
    // Comes first because it changes the system's values, from which most of the defaults below
    // are taken.
    read(u"GLOBALS", &CZynVisualManager2007::ReadGlobalsSection);
    // These two matter when GLOBALS is missing, for its reader sets both itself. With Default,
    // values already present survive.
    Default(m_style.dialogBack, None, info.m_clrBarLight);
    Default(m_style.dialogButtons, None, info.m_clrBarShadow);
    read(u"MAINWND", &CZynVisualManager2007::ReadMainWndSection);
    read(u"MENU", &CZynVisualManager2007::ReadMenuSection);
    read(u"BARS", &CZynVisualManager2007::ReadBarsSection);
    // MENU may set this colour, but its fallback is known only after BARS. Derived marks the gap
    // in the meantime.
    Default(m_style.menuRarely, Derived, m_style.barBack);

    // Edits and combo boxes start with the same borders. These depend on both GLOBALS and MENU,
    // whose ItemBorder key sets m_clrHighlightBorder, so they cannot be set any earlier.
    m_style.edit.normal = m_style.combo.normal = info.m_clrWindow;
    m_style.edit.hot = m_style.combo.hot = m_style.combo.pressed = m_clrHighlightBorder;
    m_style.edit.disabled = m_style.combo.disabled = info.m_clrBtnShadow;
    m_style.edit.selection = m_style.combo.selection = info.m_clrHilite;
    read(u"EDIT", &CZynVisualManager2007::ReadEditSection);
    // A face is start, finish and border. The normal one uses the toolbar's colours from BARS, the
    // hot and pressed ones the highlight gradients from GLOBALS.
    m_style.comboButton.normal = {m_clrToolbarDark, m_clrToolbarLight, info.m_clrWindow};
    m_style.comboButton.hot = {m_clrHotDark, m_clrHotLight, m_clrHighlightBorder};
    m_style.comboButton.disabled = {info.m_clrBarFace, info.m_clrBarFace, None};
    m_style.comboButton.pressed = {m_clrPressedDark, m_clrPressedLight, m_clrHighlightBorder};
    read(u"COMBO", &CZynVisualManager2007::ReadComboSection);
    // The pane starts in one flat colour; TASK may turn it into a gradient by giving the two ends.
    m_clrTaskPaneBottom = m_clrTaskPaneTop = m_clrDockLight;
    read(u"TASK", &CZynVisualManager2007::ReadTaskSection);

    read(u"TABS", &CZynVisualManager2007::ReadTabsSection);
    Texts &text3D = m_style.tab3D.text, &textFlat = m_style.tabFlat.text;
    // Here the fallbacks come after the section, each only where no colour was given. A text may
    // lean on one filled just before it, so the order within this block counts, too.
    Default(text3D.active, None, m_style.menuBarText.hot);
    Default(text3D.normal, None, m_style.menuBarText.normal);
    // Must follow the default of text3D.normal, or None itself could be copied into the hot
    // colour.
    Default(text3D.hot, None, text3D.normal);
    Default(textFlat.active, None, m_style.menuBarText.hot);
    Default(textFlat.normal, None, m_style.menuBarText.hot);
    // Flat tabs take the active colour when hot, while 3D tabs take the normal one. This one
    // relies on the default for textFlat.active above.
    Default(textFlat.hot, None, textFlat.active);
    read(u"HEADER", &CZynVisualManager2007::ReadHeaderSection);

    // Copies toolbar, menu bar, edit and combo colours into the ribbon's, so it has to wait for
    // BARS, EDIT and COMBO and run before RIBBON overrides them.
    SetRibbonDefaults();
    read(u"RIBBON", &CZynVisualManager2007::ReadRibbonSection);
    // MAIN within RIBBON may set this colour. Otherwise the marker is still there and the ground
    // of the bars takes its place.
    Default(m_style.mainPanelBack, Derived, m_style.barBack);

    m_style.plannerArea = info.m_clrBtnFace;
    m_style.plannerAreaLine = info.m_clrBtnShadow;
    m_style.plannerAreaText = info.m_clrBtnText;
    read(u"PLANNER", &CZynVisualManager2007::ReadPlannerSection);
    // The grid's headers start as copies of the common ones, so HEADER must have been read. GRID
    // then changes the copies only.
    m_style.gridHeader = m_style.header.normal;
    m_style.gridHeaderPressed = m_style.header.pressed;
    // Called here for styles without a grid header. ReadGridSection calls it again once it has
    // changed the colours it works from.
    SetGridDefaults();
    m_style.gridLeftOffset = info.m_clrBarFace;
    m_style.gridGroupLine = info.m_clrBarShadow;
    read(u"GRID", &CZynVisualManager2007::ReadGridSection);
    // Comes after GRID, whose reader records whether the style has a full set of grid colours. The
    // derived ones use the ribbon's edit button and the toolbar.
    if (!m_style.hasGridColors)
        DeriveGridColors();

    // The caption bar's text colour from BARS serves for the shortcut caption and, until OUTLOOK
    // says otherwise, for all four states of the page buttons.
    const COLORREF caption = m_style.captionBarText;
    m_style.shortcutCaptionText = caption;
    m_style.shortcutPageText = {caption, caption, caption, caption};
    read(u"OUTLOOK", &CZynVisualManager2007::ReadOutlookSection);
    m_style.popupLight = m_clrDockLight;
    m_style.popupDark = m_clrDockDark;
    read(u"POPUP", &CZynVisualManager2007::ReadPopupSection);
    read(u"SLIDER", &CZynVisualManager2007::ReadSliderSection);
    // Takes the panel text after RIBBON has been read, so the calculator follows a ribbon colour
    // the style may have set.
    m_style.calculatorNumber = m_style.calculatorExtended = m_style.calculatorUser = m_style.panelText.normal;
    read(u"CALCULATOR", &CZynVisualManager2007::ReadCalculatorSection);
    read(u"GAUGE", &CZynVisualManager2007::ReadGaugeSection);
    return TRUE;
}

BOOL CZynVisualManager2007::ReadVersionSection(const CString& text)
{
    CZynTagParser parser(text);
    // Stays 0 if NUMBER is missing. Such a section then passes only if the expected number is 0.
    int number = 0;
    parser.ReadInt(u"NUMBER", number);
    if (number != GetStyleNumber())
        return FALSE;
    parser.ReadInt(u"TYPE", m_style.type);
    // Brings short and long types to one scale: 1 becomes 10 and 3 becomes 30, while 10 and above
    // stay. Code that compares the type, such as GetQatLeftOffset, can then count on tens.
    if (m_style.type < 10)
        m_style.type *= 10;
    parser.ReadString(u"ID_PREFIX", m_strPrefix);
    return TRUE;
}

void CZynVisualManager2007::ReadGlobalsSection(const CString& text)
{
    // The system's values are changed in place, so the whole program sees the style's colours.
    // Brushes and pens hold a colour of their own and have to be renewed along with the value they
    // were made from.
    CZynSystemInfo& info = SystemInfo();
    CZynTagParser parser(text);
    ReadColors(parser, {{u"BarText", &info.m_clrBarText}});
    // Brush and pen are renewed only if the colour was given, since otherwise they still match it.
    if (parser.ReadColor(u"BarFace", info.m_clrBarFace)) {
        Renew(info.m_brBarFace, info.m_clrBarFace);
        Renew(info.m_penBarFace, info.m_clrBarFace);
    }
    // The shadow of menus follows the bar's face, possibly the one just read, until
    // MenuShadowColor is read near the end.
    m_style.menuShadow = info.m_clrBarFace;
    if (parser.ReadColor(u"ActiveCaption", info.m_clrActiveCaption)) {
        // The inactive caption follows the active one for now. Its own key is read a few lines
        // below and must stay below, or this copy would overwrite it.
        info.m_clrInactiveCaption = info.m_clrActiveCaption;
        Renew(info.m_brActiveCaption, info.m_clrActiveCaption);
    }
    if (parser.ReadColor(u"CaptionText", info.m_clrCaptionText))
        info.m_clrInactiveCaptionText = info.m_clrCaptionText;
    ReadColors(parser, {{u"InactiveCaption", &info.m_clrInactiveCaption},
                        {u"InactiveCaptionText", &info.m_clrInactiveCaptionText},
                        {u"BarShadow", &info.m_clrBarShadow},
                        {u"BarDkShadow", &info.m_clrBarDkShadow},
                        {u"BarLight", &info.m_clrBarLight},
                        {u"BarHilite", &info.m_clrBarHilite}});
    // Renewed without a condition: the colour may have changed through its own key or through the
    // copy from the active caption.
    Renew(info.m_brInactiveCaption, info.m_clrInactiveCaption);
    Renew(info.m_penBarShadow, info.m_clrBarShadow);
    // Floating toolbars take the bar's shadow for their border unless they have a colour. The
    // value lives on only in the brush.
    COLORREF color = info.m_clrBarShadow;
    parser.ReadColor(u"FloatToolBarBorder", color);
    Renew(m_brFloatBorder, color);

    ReadColors(parser, {{u"HighlightGradientDark", &m_clrHotDark}, {u"HighlightGradientLight", &m_clrHotLight}});
    // Pressed is the hot gradient turned round, until the style gives its own.
    m_clrPressedDark = m_clrHotLight;
    m_clrPressedLight = m_clrHotDark;
    ReadColors(parser,
               {{u"HighlightDnGradientDark", &m_clrPressedDark}, {u"HighlightDnGradientLight", &m_clrPressedLight}});
    // Checked is the pressed gradient turned round again. With a hot gradient from A to B and no
    // further keys, pressed runs from B to A and checked from A to B, the same as hot.
    m_clrCheckedDark = m_clrPressedLight;
    m_clrCheckedLight = m_clrPressedDark;
    ReadColors(parser, {{u"HighlightCheckedGradientDark", &m_clrCheckedDark},
                        {u"HighlightCheckedGradientLight", &m_clrCheckedLight},
                        {u"PressedButtonBorder", &m_clrHotButtonBorder}});

    COLORREF highlight = 0, highlightText = 0;
    // Ground and text of a selection are taken over together or not at all. With one of them
    // alone, the text could become unreadable on a ground it was not meant for.
    if (parser.ReadColor(u"Highlight", highlight) && parser.ReadColor(u"HighlightText", highlightText)) {
        info.m_clrHilite = highlight;
        info.m_clrTextHilite = highlightText;
        Renew(info.m_brHilite, highlight);
        Renew(info.m_penHilite, highlight);
    }
    // Set again after BarLight and BarShadow have been read, so that the dialogs follow the new
    // values. Their own keys come next.
    m_style.dialogBack = info.m_clrBarLight;
    m_style.dialogButtons = info.m_clrBarShadow;
    ReadColors(parser, {{u"MenuShadowColor", &m_style.menuShadow},
                        {u"DlgBackColor", &m_style.dialogBack},
                        {u"DlgButtonsAreaColor", &m_style.dialogButtons},
                        {u"ProgressNormal", &m_style.progress}});
    // Whether the style describes tool tips is kept, too, because the key tips of the ribbon later
    // borrow the text colour from there.
    m_style.hasToolTip = parser.ReadToolTipParams(u"TOOLTIP", m_style.toolTip);
}

void CZynVisualManager2007::ReadMainWndSection(const CString& text)
{
    CZynTagParser parser(text);
    ReadGroup(parser, u"CAPTION", [&](CZynTagParser& caption) {
        // Before the colours: the group holds sizes by the same names.
        ReadGroup(caption, u"BUTTONS", [&](CZynTagParser& buttons) {
            // Index 0 is for normal captions and 1 for small ones. The same index picks the entry
            // of captionButton and, through `place`, the set of skins, while the suffix picks the
            // pictures.
            constexpr struct {
                LPCWSTR group, suffix;
            } sizes[] = {{u"NORMAL", u""}, {u"SMALL", u"_S"}};
            for (int i = 0; i < 2; ++i) {
                CString group;
                if (!buttons.ExtractTag(sizes[i].group, group))
                    continue;
                CZynTagParser size(group);
                size.ReadSize(u"ConstSize", m_style.captionButton[i]);
                CSize icon;
                // The small skins are found from the normal ones by Small, so the code below names
                // each button once.
                const auto place = [&](skin::Skin skin) { return i ? Small(skin) : skin; };
                // Without IconSize no icon is loaded for this size of caption, though the backs
                // below still are.
                if (size.ReadSize(u"IconSize", icon)) {
                    CString description;
                    // The group gives just a size, so a description is made from it. An icon of 9
                    // by 9 gives <SIZE>9,9</SIZE>, which AssignSkin can parse like any other.
                    description.Format(u"<SIZE>%d,%d</SIZE>", icon.cx, icon.cy);
                    constexpr LPCWSTR names[] = {u"CLOSE", u"RESTORE", u"MAXIMIZE", u"MINIMIZE", u"HELP"};
                    // The names must stand in the order of the skins from ButtonClose on, since
                    // the loop counter is used for both.
                    for (int button = 0; button < 5; ++button)
                        AssignSkin(description, place(ButtonClose + button),
                                   CString(u"SYS_BTN_") + names[button] + sizes[i].suffix, CZynSkin::Scaled);
                }
                // The group's own text serves as the description of both backs, so the close
                // button and the others differ in the picture alone.
                const CString back = size.GetBuffer();
                AssignSkin(back, place(ButtonBack), CString(u"SYS_BTN_BACK") + sizes[i].suffix);
                AssignSkin(back, place(ButtonCloseBack), CString(u"SYS_BTN_CLOSE_BACK") + sizes[i].suffix);
            }
        });
        ReadSkin(caption, u"APP_BORDER", AppCaption, u"MAINBRD_APPCAPTION");
        CString border;
        // The frame's caption also serves applications whose style gives no picture under
        // APP_BORDER. That key therefore has to be read before this test of HasImage.
        if (caption.ExtractTag(u"BORDER", border)) {
            AssignSkin(border, FrameCaption, u"MAINBRD_CAPTION");
            if (!Skin(AppCaption).HasImage())
                AssignSkin(border, AppCaption, u"MAINBRD_CAPTION");
        }
        // Index 0 is the active window and 1 the inactive one. The inactive colours are copied
        // from the active ones between the two reads, so a style need only list those that differ.
        ReadColors(caption, {{u"ActiveStart", &m_style.captionStart[0]},
                             {u"ActiveFinish", &m_style.captionFinish[0]},
                             {u"ActiveText", &m_style.captionText[0]},
                             {u"ActiveTitleText", &m_style.captionTitle[0]}});
        m_style.captionStart[1] = m_style.captionStart[0];
        m_style.captionFinish[1] = m_style.captionFinish[0];
        m_style.captionText[1] = m_style.captionText[0];
        m_style.captionTitle[1] = m_style.captionTitle[0];
        ReadColors(caption, {{u"InactiveStart", &m_style.captionStart[1]},
                             {u"InactiveFinish", &m_style.captionFinish[1]},
                             {u"InactiveText", &m_style.captionText[1]},
                             {u"InactiveTitleText", &m_style.captionTitle[1]}});
        caption.ReadBool(u"TextCenter", m_style.captionCentered);
    });
    // Outside the caption group, so this BORDER is the window's and not the caption's of the same
    // name.
    ReadSkin(parser, u"BORDER", MainBorder, u"MAINBRD");
    ReadSkin(parser, u"BORDER_MDICHILD", ChildFrameBorder, u"MDICHILDBRD");
    ReadSkin(parser, u"BORDER_DIALOG", DialogBorder, u"DIALOGBRD");
    ReadColors(parser, {{u"MainClientArea", &m_style.mainClient}});
}

void CZynVisualManager2007::ReadMenuSection(const CString& text)
{
    CZynTagParser parser(text);
    // Menus start with the system's bar and gray text colours. The texts themselves are read at
    // the end of this method.
    m_style.menuText = {SystemInfo().m_clrBarText, SystemInfo().m_clrBarText, SystemInfo().m_clrGrayText};
    // ItemBorder is more than a menu colour: ReadStyle uses it afterwards for the hot borders of
    // edits, combo boxes and their buttons.
    ReadColors(parser, {{u"Light", &m_clrMenuBack},
                        {u"Rarely", &m_style.menuRarely},
                        {u"Border", &m_clrMenuBorder},
                        {u"Separator1", &m_style.menuSeparator[0]},
                        {u"Separator2", &m_style.menuSeparator[1]},
                        {u"GroupBackground", &m_style.menuGroupBack},
                        {u"GroupText", &m_style.menuGroupText},
                        {u"ItemBorder", &m_clrHighlightBorder}});
    // Read straight into the manager's own value, so the usual border size stays if the key is
    // missing.
    parser.ReadInt(u"BorderSize", m_nPopupMenuBorder);
    ReadSkin(parser, u"ItemBack", MenuItemBack, u"MENU_ITEM_BACK");
    ReadSkin(parser, u"ItemCheck", MenuCheck, u"MENU_ITEM_MARKER_C", CZynSkin::Scaled | CZynSkin::Readable);
    ReadSkin(parser, u"ItemRadio", MenuRadio, u"MENU_ITEM_MARKER_R", CZynSkin::Scaled);
    ReadSkin(parser, u"ItemPin", MenuPin, u"MENU_ITEM_PIN", CZynSkin::Scaled);
    ReadSkin(parser, u"ItemShowAll", MenuShowAll, u"MENU_ITEM_SHOWALL", CZynSkin::Scaled);
    ReadSkin(parser, u"Highlighted", MenuButton, u"MENU_BTN");
    ReadSkin(parser, u"HighlightedDisabled", MenuButtonDisabled, u"MENU_BTN_DISABLED");
    ReadSkin(parser, u"ButtonBorder", MenuButtonSeparator, u"MENU_BTN_V_SEPARATOR");
    ReadSkin(parser, u"ScrollBtn_T", MenuScrollTop, u"MENU_BTN_SCROLL_T");
    ReadSkin(parser, u"ScrollBtn_B", MenuScrollBottom, u"MENU_BTN_SCROLL_B");
    // Before SetGlyphColors, which takes the normal text colour as its default.
    ReadTexts(parser, m_style.menuText);
    SetGlyphColors(parser);
}

// Glyphs have two main colours here, Base and Own. A COLORS group may set them apart; the older
// single key gives both the same. Without either, both follow the menu's text.
void CZynVisualManager2007::SetGlyphColors(CZynTagParser& menu)
{
    using Glyphs = CZynGlyphImages;
    COLORREF base = m_style.menuText.normal, own = base;
    const bool listed = ReadGroup(menu, u"COLORS", [&](CZynTagParser& colors) {
        colors.ReadColor(u"Black", base);
        // `own` follows a new `base` before Black2 is read, so Black alone changes both.
        own = base;
        colors.ReadColor(u"Black2", own);
        constexpr struct {
            LPCWSTR name;
            int variant;
        } others[] = {{u"LtGray", Glyphs::LightGray},
                      {u"DkGray", Glyphs::DarkGray},
                      {u"Gray", Glyphs::Gray},
                      {u"White", Glyphs::White}};
        for (const auto& other : others) {
            // The other variants are set only if the style names them; otherwise they keep the
            // colours they had. Base and Own are set on every call, at the end.
            if (COLORREF color = 0; colors.ReadColor(other.name, color))
                Glyphs::SetVariantColor(other.variant, color);
        }
    });
    if (!listed) {
        // The single key is asked only without a COLORS group, which would otherwise be overruled
        // by it.
        menu.ReadColor(u"ImagesColor", base);
        own = base;
    }
    Glyphs::SetVariantColor(Glyphs::Base, base);
    Glyphs::SetVariantColor(Glyphs::Own, own);
}

// --- BARS

void CZynVisualManager2007::ReadBarsSection(const CString& text)
{
    const CZynSystemInfo& info = SystemInfo();
    CZynTagParser parser(text);
    // The default for styles that have a BARS section but no DEFAULT group in it, or no Bkgnd
    // there.
    m_style.barBack = m_clrBarBack;
    ReadGroup(parser, u"DEFAULT", [&](CZynTagParser& group) {
        ReadColors(group, {{u"Bkgnd", &m_style.barBack}, {u"GradientLight", &m_clrDockLight}});
        // A style that gives only GradientLight gets flat docks: the dark end is set to the light
        // one before its own key is read.
        m_clrDockDark = m_clrDockLight;
        ReadColors(group, {{u"GradientDark", &m_clrDockDark}});
    });
    // Set outside the group so that toolbars have text colours even if the style has no TOOLBAR.
    // The menu bar, the status bar and the ribbon are derived from them.
    m_style.toolbarText = {info.m_clrBarText, info.m_clrBarText, info.m_clrGrayText};
    ReadGroup(parser, u"TOOLBAR", [&](CZynTagParser& group) {
        // Mixed from the dock colours, before the toolbar has a gradient of its own, and only for
        // styles that have a TOOLBAR group.
        m_clrImageBack = Painter::BlendColorsHSV(m_clrDockDark, m_clrDockLight, 1.0, 1, 1);
        // Toolbars begin with the gradient of the docks they lie on, which DEFAULT has set above.
        m_clrToolbarLight = m_clrDockLight;
        m_clrToolbarDark = m_clrDockDark;
        ReadColors(group, {{u"GradientLight", &m_clrToolbarLight}, {u"GradientDark", &m_clrToolbarDark}});
        // Upright toolbars follow the horizontal ones. The copy stands between the reads, so it
        // picks up the toolbar's gradient but gives way to the vertical keys.
        m_clrVertToolbarLight = m_clrToolbarLight;
        m_clrVertToolbarDark = m_clrToolbarDark;
        ReadColors(group, {{u"GradientVertLight", &m_clrVertToolbarLight},
                           {u"GradientVertDark", &m_clrVertToolbarDark},
                           {u"CustomizeButtonGradientLight", &m_clrCustomizeLight},
                           {u"CustomizeButtonGradientDark", &m_clrCustomizeDark},
                           {u"BottomLineColor", &m_clrToolbarEdge},
                           {u"SeparatorDark", &m_style.toolbarSeparator[0]},
                           {u"SeparatorLight", &m_style.toolbarSeparator[1]}});
        ReadTexts(group, m_style.toolbarText);
        ReadSkin(group, u"GRIPPER", Gripper, u"GRIPPER", CZynSkin::Scaled);
        ReadSkin(group, u"TEAR", Tear, u"TEAR", CZynSkin::Scaled);
        ReadSkin(group, u"BUTTON", ToolbarButton, u"TB_BTN");
    });
    // The menu bar starts as a copy of the finished toolbar, so this has to stay below the TOOLBAR
    // group.
    m_style.menuBarText = m_style.toolbarText;
    m_style.menuBarLight = m_style.menuBarVertLight = m_clrToolbarLight;
    m_style.menuBarDark = m_style.menuBarVertDark = m_clrToolbarDark;
    ReadGroup(parser, u"MENUBAR", [&](CZynTagParser& group) {
        ReadColors(group, {{u"GradientLight", &m_style.menuBarLight}, {u"GradientDark", &m_style.menuBarDark}});
        // Repeats the defaults for the upright menu bar, since the horizontal gradient may just
        // have changed.
        m_style.menuBarVertLight = m_style.menuBarLight;
        m_style.menuBarVertDark = m_style.menuBarDark;
        ReadColors(group, {{u"GradientVertLight", &m_style.menuBarVertLight},
                           {u"GradientVertDark", &m_style.menuBarVertDark}});
        ReadTexts(group, m_style.menuBarText);
        ReadSkin(group, u"BUTTON", MenuBarButton, u"MB_BTN");
    });
    ReadGroup(parser, u"POPUPBAR", [&](CZynTagParser& group) {
        // RESIZEBAR is taken out before BORDER is read from the same group. Its icons are scaled,
        // its back is not.
        ReadGroup(group, u"RESIZEBAR", [&](CZynTagParser& resize) {
            ReadSkin(resize, u"BACK", ResizeBack, u"POPMENU_RSB");
            ReadSkin(resize, u"ICON_HVT", ResizeBothTop, u"POPMENU_RSB_ICON_HVT", CZynSkin::Scaled);
            ReadSkin(resize, u"ICON_HV", ResizeBoth, u"POPMENU_RSB_ICON_HV", CZynSkin::Scaled);
            ReadSkin(resize, u"ICON_V", ResizeVertical, u"POPMENU_RSB_ICON_V", CZynSkin::Scaled);
        });
        ReadSkin(group, u"BORDER", PopupBorder, u"POPMENU_BRD");
    });
    const COLORREF disabled = m_style.menuBarText.disabled;
    // The fields are normal, hot, disabled and active. The status bar has no active text, so that
    // field holds the colour for disabled extended panes and starts like the disabled one.
    m_style.statusText = {m_style.menuBarText.normal, m_style.menuBarText.hot, disabled, disabled};
    ReadGroup(parser, u"STATUSBAR", [&](CZynTagParser& group) {
        ReadSkin(group, u"BACK_EXT", StatusBackExtended, u"SB_BACK_EXT");
        ReadSkin(group, u"BACK", StatusBack, u"SB_BACK");
        ReadSkin(group, u"PANEBORDER", StatusPaneBorder, u"SB_PANEBRD", CZynSkin::Scaled);
        ReadSkin(group, u"SIZEBOX", StatusSizeBox, u"SB_SIZEBOX", CZynSkin::Scaled);
        // TextExtendedDisabled goes into `active`, the field set aside for it above. There is no
        // key for the hot text, which stays that of the menu bar.
        ReadColors(group, {{u"TextNormal", &m_style.statusText.normal},
                           {u"TextDisabled", &m_style.statusText.disabled},
                           {u"TextExtendedDisabled", &m_style.statusText.active}});
    });
    m_style.captionBarText = m_style.captionBarMessage = info.m_clrWindow;
    ReadGroup(parser, u"CAPTIONBAR", [&](CZynTagParser& group) {
        ReadColors(group, {{u"GradientLight", &m_clrCaptionBarLight},
                           {u"GradientDark", &m_clrCaptionBarDark},
                           {u"TextNormal", &m_style.captionBarText}});
        // Messages follow the bar's text just read, until TextMessage gives them a colour.
        m_style.captionBarMessage = m_style.captionBarText;
        ReadColors(group, {{u"TextMessage", &m_style.captionBarMessage}});
    });
    ReadGroup(parser, u"SCROLLBAR", [&](CZynTagParser& group) {
        constexpr struct {
            LPCWSTR group, prefix;
        } directions[] = {{u"HORZ", u"SB_H_"}, {u"VERT", u"SB_V_"}};
        constexpr LPCWSTR keys[] = {u"BACK_1", u"ITEM_1", u"THUMB_BACK_1", u"THUMB_ICON_1",
                                    u"BACK_2", u"ITEM_2", u"THUMB_BACK_2", u"THUMB_ICON_2"};
        for (int i = 0; i < 2; ++i) {
            ReadGroup(group, directions[i].group, [&](CZynTagParser& parts) {
                // Eight skins for each direction, the horizontal ones first. THUMB_BACK_2 of the
                // vertical bar has i = 1 and key = 6, which makes ScrollBar + 14 and the picture
                // SB_V_THUMB_BACK_2. The keys must keep the order of the skins.
                for (int key = 0; key < 8; ++key)
                    ReadSkin(parts, keys[key], ScrollBar + (8 * i + key), CString(directions[i].prefix) + keys[key]);
            });
        }
    });
}

// --- EDIT to HEADER

void CZynVisualManager2007::ReadEditSection(const CString& text)
{
    CZynTagParser parser(text);
    // The default borders were set by ReadStyle just before, including the selection. Pressed
    // follows hot inside ReadBorders.
    ReadBorders(parser, m_style.edit);
}

// Serves combo boxes and the edits of the ribbon. Both use the picture COMBOBOX_BTN, but each has
// its own description, faces and skin. The caller must have filled `faces`, because missing keys
// keep what is there.
void CZynVisualManager2007::ReadButtonFaces(CZynTagParser& parser, Faces& faces, skin::Skin image)
{
    ReadColors(parser, {{u"GradientStartNormal", &faces.normal.start},
                        {u"GradientFinishNormal", &faces.normal.finish},
                        {u"BtnBorderNormal", &faces.normal.border}});
    // ReadSkin only tells that the key exists, so HasImage is asked, too. If the picture failed to
    // load, the colours are read after all and the button can still be drawn.
    if (ReadSkin(parser, u"IMAGE", image, u"COMBOBOX_BTN") && Skin(image).HasImage())
        return; // which shows the other states, too
    ReadColors(parser, {{u"GradientStartHighlighted", &faces.hot.start},
                        {u"GradientFinishHighlighted", &faces.hot.finish},
                        {u"GradientStartDisabled", &faces.disabled.start},
                        {u"GradientFinishDisabled", &faces.disabled.finish},
                        {u"GradientStartPressed", &faces.pressed.start},
                        {u"GradientFinishPressed", &faces.pressed.finish},
                        {u"BtnBorderHighlighted", &faces.hot.border},
                        {u"BtnBorderDisabled", &faces.disabled.border}});
    // The pressed border follows the highlighted one once that is final; then its own key may
    // replace it.
    faces.pressed.border = faces.hot.border;
    ReadColors(parser, {{u"BtnBorderPressed", &faces.pressed.border}});
}

void CZynVisualManager2007::ReadComboSection(const CString& text)
{
    CZynTagParser parser(text);
    // The button's group is taken out before the borders of the box are read from the rest of the
    // section.
    ReadGroup(parser, u"BUTTON",
              [&](CZynTagParser& button) { ReadButtonFaces(button, m_style.comboButton, ComboButton); });
    ReadBorders(parser, m_style.combo);
}

void CZynVisualManager2007::ReadTaskSection(const CString& text)
{
    CZynTagParser parser(text);
    ReadGroup(parser, u"GROUP", [&](CZynTagParser& group) {
        // Common and special groups have the same structure and differ only in the name and the
        // target. Index 0 holds the normal colours and 1 the highlighted ones.
        const auto readKind = [&](LPCWSTR name, Style::TaskCaption& caption) {
            ReadGroup(group, name, [&](CZynTagParser& kind) {
                ReadGroup(kind, u"CAPTION", [&](CZynTagParser& colors) {
                    ReadColors(colors, {{u"DarkNormal", &caption.dark[0]},
                                        {u"LightNormal", &caption.light[0]},
                                        {u"DarkHighlighted", &caption.dark[1]},
                                        {u"LightHighlighted", &caption.light[1]},
                                        {u"TextNormal", &caption.text[0]},
                                        {u"TextHighlighted", &caption.text[1]}});
                });
                ReadGroup(kind, u"AREA", [&](CZynTagParser& colors) {
                    ReadColors(colors, {{u"DarkNormal", &caption.areaDark}, {u"LightNormal", &caption.areaLight}});
                });
            });
        };
        readKind(u"NORMAL", m_style.task);
        readKind(u"SPECIAL", m_style.specialTask);
        ReadColors(group, {{u"BORDER", &m_style.taskBorder}});
    });
    // Outside the GROUP, so these are the colours of the pane itself. ReadStyle has set both to
    // the light dock colour.
    ReadColors(parser, {{u"GradientDark", &m_clrTaskPaneBottom}, {u"GradientLight", &m_clrTaskPaneTop}});
    ReadSkin(parser, u"SCROLL_BUTTON", TaskScrollButton, u"TASKPANE_SCROLL_BTN");
}

void CZynVisualManager2007::ReadTabsSection(const CString& text)
{
    CZynTagParser parser(text);
    // Reads one kind of tab. The border colours go into fields common to both kinds, so where 3D
    // and FLAT both give them, the one read last, FLAT, wins.
    const auto readKind = [&](LPCWSTR name, TabFace& face, skin::Skin skin, LPCWSTR image) {
        ReadGroup(parser, name, [&](CZynTagParser& group) {
            if (CString description; group.ExtractTag(u"BUTTON", description)) {
                // One picture serves tabs on both sides: the next skin gets the same one flipped
                // upside down. The enumeration must therefore keep a free place after Tab3D and
                // after TabFlat.
                AssignSkin(description, skin, image);
                AssignSkin(description, skin + 1, image, CZynSkin::FlipVert);
            }
            ReadColors(group, {{u"Face", &face.face},
                               {u"Black", &face.black},
                               {u"DarkShadow", &face.darkShadow},
                               {u"Dark", &face.dark},
                               {u"Light", &face.light},
                               {u"Highlight", &face.highlight},
                               {u"TextActive", &face.text.active},
                               {u"TextInactive", &face.text.normal},
                               {u"TextHighlighted", &face.text.hot},
                               {u"BorderInnerNormal", &m_style.tabInner[0]},
                               {u"BorderInnerActive", &m_style.tabInner[1]},
                               {u"BorderOuterNormal", &m_style.tabOuter[0]},
                               {u"BorderOuterActive", &m_style.tabOuter[1]}});
        });
    };
    readKind(u"3D", m_style.tab3D, Tab3D, u"TAB_3D");
    readKind(u"FLAT", m_style.tabFlat, TabFlat, u"TAB_FLAT");
    ReadGroup(parser, u"DOT", [&](CZynTagParser& group) {
        ReadSkin(group, u"ELLIPSE", TabDotEllipse, u"TAB_DOT_E", CZynSkin::Scaled);
        ReadSkin(group, u"RECTANGLE", TabDotRectangle, u"TAB_DOT_R");
    });
    ReadGroup(parser, u"UNDERLINE", [&](CZynTagParser& group) {
        ReadColors(group, {{u"Active", &m_style.tabUnderline}, {u"Line", &m_style.tabUnderlineRule}});
    });
    // Keys of the section itself, apart from the text colours inside 3D and FLAT, which go into
    // the faces of those kinds.
    ReadColors(parser, {{u"TextColorActive", &m_style.tabTextActive},
                        {u"TextColorInactive", &m_style.tabTextInactive},
                        {u"TextColorHighlighted", &m_style.tabTextHot}});
}

void CZynVisualManager2007::ReadHeaderSection(const CString& text)
{
    CZynTagParser parser(text);
    Faces& header = m_style.header;
    // All three states start with the toolbar's gradient and edge, so a style that gives only the
    // normal colours has headers that do not change under the mouse.
    header.normal = header.hot = header.pressed = {m_clrToolbarLight, m_clrToolbarDark, m_clrToolbarEdge};
    // A header has no active text, so TextPressed is kept in that field.
    ReadColors(parser, {{u"NormalStart", &header.normal.start},
                        {u"NormalFinish", &header.normal.finish},
                        {u"NormalBorder", &header.normal.border},
                        {u"HighlightedStart", &header.hot.start},
                        {u"HighlightedFinish", &header.hot.finish},
                        {u"HighlightedBorder", &header.hot.border},
                        {u"PressedStart", &header.pressed.start},
                        {u"PressedFinish", &header.pressed.finish},
                        {u"PressedBorder", &header.pressed.border},
                        {u"TextNormal", &m_style.headerText.normal},
                        {u"TextHighlighted", &m_style.headerText.hot},
                        {u"TextPressed", &m_style.headerText.active}});
}

// --- PLANNER, GRID

void CZynVisualManager2007::ReadPlannerSection(const CString& text)
{
    CZynTagParser parser(text);
    // The caption of today has two gradients, kept at index 0 and 1 of the same arrays.
    ReadGroup(parser, u"TODAY", [&](CZynTagParser& today) {
        ReadColors(today, {{u"Caption1Start", &m_style.todayStart[0]},
                           {u"Caption1Finish", &m_style.todayFinish[0]},
                           {u"Caption2Start", &m_style.todayStart[1]},
                           {u"Caption2Finish", &m_style.todayFinish[1]},
                           {u"BorderColor", &m_style.todayBorder}});
    });
    // The defaults for the area around the days are the system's button colours, set by ReadStyle
    // before the call.
    ReadColors(parser, {{u"WorkColor", &m_clrPlannerHighlight},
                        {u"NcAreaColor", &m_style.plannerArea},
                        {u"NcLineColor", &m_style.plannerAreaLine},
                        {u"NcTextColor", &m_style.plannerAreaText}});
}

// Works out the box in the grid's corner from the header colours as they are now, so it has to run
// again whenever they change.
void CZynVisualManager2007::SetGridDefaults()
{
    // The back is one flat colour. The border and the sign both take the two ends of the normal
    // header's gradient.
    const auto derive = [](const Face& face, const Face& normal, COLORREF back) {
        return SelectAllBox{back, back, normal.start, normal.finish, normal.start, normal.finish};
    };
    const Face& normal = m_style.gridHeader;
    // Halfway between the header's start and its border, so the box stands out a little from the
    // headers beside it. When pressed, it takes the pressed border of the common headers instead.
    m_style.gridAll = derive(normal, normal, Painter::InterpolateColor(normal.start, normal.border, 0.5));
    m_style.gridAllPressed = derive(m_style.gridHeaderPressed, normal, m_style.header.pressed.border);
}

void CZynVisualManager2007::ReadGridSection(const CString& text)
{
    CZynTagParser parser(text);
    // The result is kept because ReadStyle needs it afterwards: only styles without their own set
    // get the derived colours.
    m_style.hasGridColors = parser.ReadGridColors(u"COLORS", m_style.grid);
    m_style.gridSeparator = SystemInfo().m_clrBarShadow;
    ReadGroup(parser, u"HEADER", [&](CZynTagParser& header) {
        CString allArea;
        // ALL_AREA is taken out of the header before the header's own keys are read, but used only
        // after the defaults it overrides have been worked out.
        header.ExtractTag(u"ALL_AREA", allArea);
        Face &normal = m_style.gridHeader, &pressed = m_style.gridHeaderPressed;
        ReadColors(
            header,
            {{u"NormalStart", &normal.start}, {u"NormalFinish", &normal.finish}, {u"NormalBorder", &normal.border}});
        // Pressed headers are the normal ones with the gradient turned round, so a header seems to
        // sink in. The style's own pressed colours are read over this.
        pressed = {normal.finish, normal.start, normal.border};
        ReadColors(header, {{u"PressedStart", &pressed.start},
                            {u"PressedFinish", &pressed.finish},
                            {u"PressedBorder", &pressed.border},
                            {u"Separator", &m_style.gridSeparator}});
        // The header colours have just changed, so the values from the first call in ReadStyle are
        // out of date.
        SetGridDefaults();
        if (allArea.IsEmpty())
            return;
        // Each colour serves for those after it until they have their own.
        CZynTagParser all(allArea);
        SelectAllBox &rest = m_style.gridAll, &down = m_style.gridAllPressed;
        // A start colour also becomes the finish, so one key alone gives a flat fill. Without a
        // start key both keep their values, and the finish key is tried in either case.
        const auto read = [&](LPCWSTR start, LPCWSTR finish, COLORREF& first, COLORREF& second) {
            if (all.ReadColor(start, first))
                second = first;
            all.ReadColor(finish, second);
        };
        read(u"NormalBackStart", u"NormalBackFinish", rest.backStart, rest.backFinish);
        // The pressed box follows the normal one just read, and only then are its own keys tried.
        // Border and sign below go the same way, so each copy must stay between its two reads.
        down.backStart = rest.backStart;
        down.backFinish = rest.backFinish;
        read(u"PressedBackStart", u"PressedBackFinish", down.backStart, down.backFinish);
        read(u"NormalBorderHighlighted", u"NormalBorderShadow", rest.borderLight, rest.borderDark);
        down.borderLight = rest.borderLight;
        down.borderDark = rest.borderDark;
        read(u"PressedBorderHighlighted", u"PressedBorderShadow", down.borderLight, down.borderDark);
        read(u"NormalSignStart", u"NormalSignFinish", rest.signStart, rest.signFinish);
        down.signStart = rest.signStart;
        down.signFinish = rest.signFinish;
        read(u"PressedSignStart", u"PressedSignFinish", down.signStart, down.signFinish);
    });
    ReadColors(parser, {{u"ExpandBoxLight", &m_style.gridExpandLight},
                        {u"ExpandBoxDark", &m_style.gridExpandDark},
                        {u"LeftOffset", &m_style.gridLeftOffset},
                        {u"GroupLine", &m_style.gridGroupLine}});
}

// Gives the grid a set of colours in tune with the toolbars and the ribbon. ReadStyle calls it
// only if the style has none of its own, for it would overwrite them.
void CZynVisualManager2007::DeriveGridColors()
{
    CZynGridColors& grid = m_style.grid;
    // The hot face of the ribbon's edit button colours the selection, so RIBBON must have been
    // read by now.
    const Face& hot = m_style.ribbonEditButton.hot;
    const COLORREF text = m_style.toolbarText.normal;
    grid.m_EvenColors.m_clrBack = m_clrToolbarLight;
    // Even rows are light and odd ones dark. Groups, the offset at the left and the horizontal
    // lines share the dark colour.
    grid.m_OddColors.m_clrBack = grid.m_GroupColors.m_clrBack = grid.m_OffsetColors.m_clrBack =
        grid.m_OffsetColors.m_clrBorder = grid.m_clrHorzLine = m_clrToolbarDark;
    grid.m_EvenColors.m_clrText = grid.m_OddColors.m_clrText = grid.m_GroupColors.m_clrText = text;
    grid.m_GroupColors.m_clrGradient = m_clrToolbarLight;
    // Selected groups and headers run from start to finish of the hot face, while selected rows
    // get its finish as a plain ground.
    grid.m_GroupSelColors.m_clrBack = grid.m_HeaderSelColors.m_clrBack = hot.start;
    grid.m_GroupSelColors.m_clrGradient = grid.m_HeaderSelColors.m_clrGradient = grid.m_SelColors.m_clrBack =
        hot.finish;
    grid.m_HeaderSelColors.m_clrBorder = hot.border;
    grid.m_clrVertLine = m_clrToolbarEdge;
}

// --- OUTLOOK to GAUGE

void CZynVisualManager2007::ReadOutlookSection(const CString& text)
{
    CZynTagParser parser(text);
    // CAPTION, PAGEBUTTON, SPLITTER and BAR are read as separate groups, since three of them use
    // the same key, BACK.
    ReadGroup(parser, u"CAPTION", [&](CZynTagParser& group) {
        ReadColors(group, {{u"TextNormal", &m_style.shortcutCaptionText}});
    });
    ReadGroup(parser, u"PAGEBUTTON", [&](CZynTagParser& group) {
        ReadSkin(group, u"BACK", ShortcutPageButton, u"OUTLOOK_BTN_PAGE");
        // Page buttons keep the colour of their pressed text in the active field. ReadStyle has
        // set all states to the caption bar's colour.
        ReadColors(group, {{u"TextNormal", &m_style.shortcutPageText.normal},
                           {u"TextHighlighted", &m_style.shortcutPageText.hot},
                           {u"TextPressed", &m_style.shortcutPageText.active}});
    });
    ReadGroup(parser, u"SPLITTER",
              [&](CZynTagParser& group) { ReadSkin(group, u"BACK", ShortcutSplitter, u"OUTLOOK_SPLITTER"); });
    ReadGroup(parser, u"BAR",
              [&](CZynTagParser& group) { ReadSkin(group, u"BACK", ShortcutBarBack, u"OUTLOOK_BAR_BACK"); });
}

void CZynVisualManager2007::ReadPopupSection(const CString& text)
{
    CZynTagParser parser(text);
    // ReadStyle sets both ends to the dock's gradient beforehand, so popups match the docks unless
    // these keys say otherwise.
    ReadColors(parser, {{u"GradientFillLight", &m_style.popupLight}, {u"GradientFillDark", &m_style.popupDark}});
}

void CZynVisualManager2007::ReadSliderSection(const CString& text)
{
    CZynTagParser parser(text);
    // The order is that of the skins from SliderThumb on. The key is also the end of the picture's
    // name, so THUMB_R loads SLIDER_THUMB_R into the fourth skin.
    constexpr LPCWSTR keys[] = {u"THUMB_B", u"THUMB_H", u"THUMB_T", u"THUMB_R", u"THUMB_V", u"THUMB_L"};
    for (int i = 0; i < 6; ++i)
        ReadSkin(parser, keys[i], SliderThumb + i, CString(u"SLIDER_") + keys[i], CZynSkin::Scaled);
}

void CZynVisualManager2007::ReadCalculatorSection(const CString& text)
{
    CZynTagParser parser(text);
    ReadSkin(parser, u"BUTTON", CalculatorButton, u"CALC_BTN");
    // The colours hand down: numbers to the extended keys and the user's, extended keys to the
    // user's. With TextNumber alone all three are the same; with TextExtended alone the numbers
    // keep the panel's text colour.
    if (parser.ReadColor(u"TextNumber", m_style.calculatorNumber))
        m_style.calculatorExtended = m_style.calculatorUser = m_style.calculatorNumber;
    if (parser.ReadColor(u"TextExtended", m_style.calculatorExtended))
        m_style.calculatorUser = m_style.calculatorExtended;
    ReadColors(parser, {{u"TextUser", &m_style.calculatorUser}});
}

void CZynVisualManager2007::ReadGaugeSection(const CString& text)
{
    CZynTagParser parser(text);
    ReadGroup(parser, u"POINTER", [&](CZynTagParser& pointer) {
        ReadColors(pointer, {{u"Outline", &m_style.pointerOutline},
                             {u"FillStart", &m_style.pointerStart},
                             {u"FillFinish", &m_style.pointerFinish}});
    });
}

// --- RIBBON

void CZynVisualManager2007::SetRibbonDefaults()
{
    const CZynSystemInfo& info = SystemInfo();
    // The toolbar's texts serve the ribbon's buttons and panels until the RIBBON section is read.
    m_style.ribbonButton = m_style.panelText = m_style.panelCaption = m_style.toolbarText;
    // None in the last place, the active text, makes DrawRibbonCategoryTab use the hot colour for
    // the active tab.
    m_style.ribbonTab = {m_style.menuBarText.normal, m_style.menuBarText.hot, m_style.menuBarText.disabled, None};
    m_style.ribbonEditBack = info.m_clrBarLight;
    m_style.ribbonEditHot = m_style.ribbonEditPressed = info.m_clrWindow;
    m_style.ribbonEditDisabled = info.m_clrBtnFace;
    m_style.ribbonEdit = m_style.edit;
    // ReadStyle gives edits no default for the pressed border, which only ReadBorders sets. Taking
    // the hot one here covers styles without an EDIT section.
    m_style.ribbonEdit.pressed = m_style.edit.hot;
    m_style.ribbonEditButton = m_style.comboButton;
    // The copied combo faces already include this for the default. It is set again because COMBO
    // may have given disabled buttons a border, which the ribbon should not take over.
    m_style.ribbonEditButton.disabled.border = None;
    // These two are copied again in ReadRibbonPanels after the panels have been read. The copies
    // here serve styles that have no RIBBON section at all.
    m_style.contextPanelText = m_style.panelText;
    m_style.contextPanelCaption = m_style.panelCaption;
}

void CZynVisualManager2007::ReadRibbonSection(const CString& text)
{
    // One parser goes through the three steps, each taking its groups out of what the one before
    // has left.
    CZynTagParser parser(text);
    ReadRibbonPanels(parser);
    ReadGroup(parser, u"STATUS", [&](CZynTagParser& status) { ReadRibbonStatus(status); });
    ReadRibbonRest(parser);
}

void CZynVisualManager2007::ReadRibbonEdit(CZynTagParser& parser)
{
    // First the button's group, then the borders and grounds of the edit itself, which stand
    // directly in `parser`.
    ReadGroup(parser, u"BUTTON",
              [&](CZynTagParser& button) { ReadButtonFaces(button, m_style.ribbonEditButton, EditButton); });
    ReadBorders(parser, m_style.ribbonEdit);
    // The grounds GetRibbonEditBackColor chooses from. The pressed one is that of an edit with the
    // focus.
    ReadColors(parser, {{u"Normal", &m_style.ribbonEditBack},
                        {u"Highlighted", &m_style.ribbonEditHot},
                        {u"Disabled", &m_style.ribbonEditDisabled},
                        {u"Pressed", &m_style.ribbonEditPressed}});
}

void CZynVisualManager2007::ReadRibbonPanels(CZynTagParser& parser)
{
    // One line of the tables below: the key in the text, the skin it fills, the picture and how to
    // load it. Most pictures are loaded plainly, so the options may be left out.
    struct Row {
        LPCWSTR key;
        skin::Skin skin;
        LPCWSTR image;
        int options = CZynSkin::Plain;
    };
    // A row whose key is missing changes nothing, so the tables can list every picture the format
    // knows.
    const auto readAll = [this](CZynTagParser& from, std::initializer_list<Row> rows) {
        for (const Row& row : rows)
            ReadSkin(from, row.key, row.skin, row.image, row.options);
    };
    constexpr int Scaled = CZynSkin::Scaled;

    // Context categories first: they hold groups by the same names.
    CString context;
    // The contexts are only taken out here and are read after the common groups, since their text
    // colours start from those.
    parser.ExtractTag(u"CONTEXT", context);
    ReadGroup(parser, u"CATEGORY", [&](CZynTagParser& category) {
        ReadGroup(category, u"TAB", [&](CZynTagParser& tab) {
            // The tab's five states are all in this one picture; DrawTabSkin knows their order.
            ReadSkin(tab, u"BUTTON", CategoryTab, u"RB_CAT_TAB");
            ReadTexts(tab, m_style.ribbonTab);
        });
        readAll(category, {{u"BACK", CategoryBack, u"RB_CAT_BACK"},
                           {u"TAB_SEPARATOR", CategoryTabSeparator, u"RB_CAT_TAB_SEP"},
                           {u"TAB_FRAME", CategoryTabFrame, u"RB_CAT_TAB_FRAME"},
                           {u"BUTTON_PAGE_L", CategoryPageLeft, u"RB_BTN_PAGE_L"},
                           {u"BUTTON_PAGE_R", CategoryPageRight, u"RB_BTN_PAGE_R"}});
    });
    ReadGroup(parser, u"PANEL", [&](CZynTagParser& panel) {
        ReadGroup(panel, u"BACK", [&](CZynTagParser& back) {
            readAll(back, {{u"TOP", PanelBackTop, u"RB_PNL_BACK_T"},
                           {u"BOTTOM", PanelBackBottom, u"RB_PNL_BACK_B"},
                           {u"FULL", PanelBack, u"RB_PNL_BACK"}});
        });
        // The caption's texts are read inside its group, so they do not mix with those of the
        // buttons and the panel, which have the same keys.
        ReadGroup(panel, u"CAPTION", [&](CZynTagParser& caption) {
            readAll(caption, {{u"LAUNCH_BTN", PanelLaunchButton, u"RB_BTN_LAUNCH"},
                              {u"LAUNCH_ICON", PanelLaunchIcon, u"RB_BTN_LAUNCH_ICON", Scaled}});
            ReadTexts(caption, m_style.panelCaption);
        });
        ReadGroup(panel, u"BUTTONS", [&](CZynTagParser& buttons) {
            // The six GROUPMENU rows are pairs of command part (C) and menu part (M) for the
            // first, middle and last place. FillGroupedButton reckons with this order: place 1
            // takes GroupMenu + 2 and GroupMenu + 3.
            readAll(buttons, {{u"BUTTON_GROUP_F", GroupFirst, u"RB_BTN_GRP_F"},
                              {u"BUTTON_GROUP_M", GroupMiddle, u"RB_BTN_GRP_M"},
                              {u"BUTTON_GROUP_L", GroupLast, u"RB_BTN_GRP_L"},
                              {u"BUTTON_GROUP_S", GroupSingle, u"RB_BTN_GRP_S"},
                              {u"BUTTON_GROUPMENU_F_C", GroupMenu, u"RB_BTN_GRPMENU_F_C"},
                              {u"BUTTON_GROUPMENU_F_M", GroupMenu + 1, u"RB_BTN_GRPMENU_F_M"},
                              {u"BUTTON_GROUPMENU_M_C", GroupMenu + 2, u"RB_BTN_GRPMENU_M_C"},
                              {u"BUTTON_GROUPMENU_M_M", GroupMenu + 3, u"RB_BTN_GRPMENU_M_M"},
                              {u"BUTTON_GROUPMENU_L_C", GroupMenu + 4, u"RB_BTN_GRPMENU_L_C"},
                              {u"BUTTON_GROUPMENU_L_M", GroupMenu + 5, u"RB_BTN_GRPMENU_L_M"},
                              {u"BUTTON_GROUP_SEPARATOR", GroupSeparator, u"RB_BTN_GRP_SEPARATOR"},
                              {u"BUTTON_NORMAL_S", ButtonSmall, u"RB_BTN_NORMAL_S"},
                              {u"BUTTON_NORMAL_B", ButtonLarge, u"RB_BTN_NORMAL_B"},
                              {u"BUTTON_DEFAULT_ICON", ButtonDefaultIcon, u"RB_BTN_DEF_ICON"},
                              {u"BUTTON_DEFAULT_IMAGE", ButtonDefaultImage, u"RB_BTN_DEF_IMAGE", Scaled},
                              {u"BUTTON_DEFAULT_QAT", ButtonDefaultQat, u"RB_BTN_DEF_QAT"},
                              {u"BUTTON_DEFAULT_QAT_ICON", ButtonDefaultQatIcon, u"RB_BTN_DEF_QAT_ICON"},
                              {u"BUTTON_DEFAULT", ButtonDefault, u"RB_BTN_DEF"},
                              {u"BUTTON_MENU_H_C", ButtonMenuHorz, u"RB_BTN_MENU_H_C"},
                              {u"BUTTON_MENU_H_M", ButtonMenuHorzMenu, u"RB_BTN_MENU_H_M"},
                              {u"BUTTON_MENU_V_C", ButtonMenuVert, u"RB_BTN_MENU_V_C"},
                              {u"BUTTON_MENU_V_M", ButtonMenuVertMenu, u"RB_BTN_MENU_V_M"},
                              {u"BUTTON_CHECK", ButtonCheck, u"RB_BTN_CHECK", Scaled | CZynSkin::Readable},
                              {u"BUTTON_RADIO", ButtonRadio, u"RB_BTN_RADIO", Scaled},
                              {u"BUTTON_PUSH", ButtonPush, u"RB_BTN_PUSH"},
                              {u"BUTTON_GROUP", ButtonGroup, u"RB_BTN_GRP"},
                              {u"BUTTON_PNL_T", PaletteTop, u"RB_BTN_PALETTE_T"},
                              {u"BUTTON_PNL_M", PaletteMiddle, u"RB_BTN_PALETTE_M"},
                              {u"BUTTON_PNL_B", PaletteBottom, u"RB_BTN_PALETTE_B"},
                              {u"BUTTON_MINIMIZE_ICON", MinimizeIcon, u"RB_BTN_MINIMIZE_ICON", Scaled}});
            ReadTexts(buttons, m_style.ribbonButton);
        });
        ReadGroup(panel, u"EDIT", [&](CZynTagParser& edit) { ReadRibbonEdit(edit); });
        readAll(panel, {{u"SEPARATOR", PanelSeparator, u"RB_PNL_SEPARATOR"}, {u"QAT", PanelQat, u"RB_PNL_QAT"}});
        // Last in the panel, when the groups with the same text keys have been taken out.
        ReadTexts(panel, m_style.panelText);
    });

    // The contexts start from the colours just read, not from those of SetRibbonDefaults, so a
    // style need only give what differs.
    m_style.contextPanelText = m_style.panelText;
    m_style.contextPanelCaption = m_style.panelCaption;
    m_style.contextTab = m_style.ribbonTab;
    m_style.contextCaption = m_style.ribbonTab.normal;
    // Without a CONTEXT group the text is empty, no group is found in it, and the contexts keep
    // the copied colours and the common pictures.
    CZynTagParser contexts(context);
    ReadGroup(contexts, u"CATEGORY", [&](CZynTagParser& category) {
        ReadGroup(category, u"TAB", [&](CZynTagParser& tab) {
            // Each of these calls fills one part in all eight colour records from a single
            // description.
            ReadContextSkins(tab, u"BUTTON", ContextTab, u"CAT_TAB");
            ReadContextSkins(tab, u"GLOW", ContextTabGlow, u"CAT_TAB_GLOW");
            ReadTexts(tab, m_style.contextTab);
        });
        ReadGroup(category, u"CAPTION", [&](CZynTagParser& caption) {
            ReadContextSkins(caption, u"BACK", ContextCaption, u"CAT_CAPTION");
            ReadColors(caption, {{u"TextNormal", &m_style.contextCaption}});
        });
        ReadContextSkins(category, u"BACK", ContextBack, u"CAT_BACK");
        ReadContextSkins(category, u"BUTTON_DEFAULT", ContextButton, u"BTN_DEF");
        // A line of the context's own colour. DrawRibbonContextCaption falls back to the separator
        // read below if there is none.
        ReadContextSkins(category, u"SEPARATOR", ContextRule, u"CAT_SEPARATOR");
        ReadContextSkins(category, u"PANEL", skin::ContextPanel, u"CAT_PANEL");
    });
    // Unlike the parts above, these two panel pictures are the same for all context colours.
    ReadGroup(contexts, u"PANEL", [&](CZynTagParser& panel) {
        ReadGroup(panel, u"BACK", [&](CZynTagParser& back) {
            readAll(back, {{u"TOP", ContextPanelTop, u"RB_CTX_PNL_BACK_T"},
                           {u"BOTTOM", ContextPanelBottom, u"RB_CTX_PNL_BACK_B"}});
        });
        ReadGroup(panel, u"CAPTION", [&](CZynTagParser& caption) { ReadTexts(caption, m_style.contextPanelCaption); });
        ReadTexts(panel, m_style.contextPanelText);
    });
    ReadSkin(contexts, u"SEPARATOR", ContextSeparator, u"RB_CTX_SEPARATOR");

    // Read from the ribbon's own level. Without this picture DrawRibbonMainButton leaves the whole
    // button to the base class.
    ReadSkin(parser, u"MAIN_BUTTON", MainButton, u"RB_BTN_MAIN", Scaled);
    ReadGroup(parser, u"MAIN", [&](CZynTagParser& main) {
        // Replaces the Derived marker. If the key is missing, ReadStyle puts in the ground of the
        // bars once this section is done.
        ReadColors(main, {{u"Bkgnd", &m_style.mainPanelBack}});
        readAll(main, {{u"BACK", MainPanel, u"RB_PNL_MAIN"},
                       {u"BORDER", MainPanelBorder, u"RB_PNL_MAIN_BRD"},
                       {u"BUTTON", MainPanelButton, u"RB_BTN_PNL_MAIN"}});
    });
    ReadGroup(parser, u"CAPTION", [&](CZynTagParser& caption) {
        // Glass needs its own plate because no caption is painted under it. The right side of QA
        // also sets the room that GetQatExtraOffset reserves.
        readAll(caption,
                {{u"QA_GLASS", CaptionQatGlass, u"RB_CAPTION_QA_GLASS"}, {u"QA", CaptionQat, u"RB_CAPTION_QA"}});
    });
}

void CZynVisualManager2007::ReadRibbonStatus(CZynTagParser& parser)
{
    ReadSkin(parser, u"PANE_BUTTON", StatusPaneButton, u"RB_BTN_STATUS_PANE");
    // The slider and the progress bar are described inside STATUS, but their skins serve these
    // elements anywhere in the ribbon.
    ReadGroup(parser, u"SLIDER", [&](CZynTagParser& slider) { ReadRibbonSlider(slider); });
    ReadGroup(parser, u"PROGRESS", [&](CZynTagParser& progress) { ReadRibbonProgress(progress); });
}

void CZynVisualManager2007::ReadRibbonSlider(CZynTagParser& parser)
{
    // The order fixes the skins: THUMB is 0 and THUMB_R is 3, the two that DrawSliderThumb picks
    // for horizontal and vertical sliders.
    constexpr LPCWSTR thumbs[][2] = {{u"THUMB", u"THUMB"},     {u"THUMB_H", u"THUMB_H"}, {u"THUMB_T", u"THUMB_T"},
                                     {u"THUMB_R", u"THUMB_R"}, {u"THUMB_V", u"THUMB_V"}, {u"THUMB_L", u"THUMB_L"}};
    for (int i = 0; i < 6; ++i)
        ReadSkin(parser, thumbs[i][0], RibbonSliderThumb + i, CString(u"RB_SLIDER_") + thumbs[i][1], CZynSkin::Scaled);
    ReadSkin(parser, u"PLUS", SliderPlus, u"RB_SLIDER_BTN_PLUS", CZynSkin::Scaled);
    ReadSkin(parser, u"MINUS", SliderMinus, u"RB_SLIDER_BTN_MINUS", CZynSkin::Scaled);
}

// The upright pictures are the others turned, where a style has none of its own.
void CZynVisualManager2007::ReadRibbonProgress(CZynTagParser& parser)
{
    // The suffix is apart from the name because upright pictures have _V between the two:
    // NORMAL_ERROR loads RB_PROGRESS_NORMAL_E, while NORMAL_V_ERROR loads RB_PROGRESS_NORMAL_V_E.
    constexpr struct {
        LPCWSTR key, image, suffix, verticalKey;
    } rows[] = {{u"BACK", u"BACK", u"", u"BACK_V"},
                {u"NORMAL", u"NORMAL", u"", u"NORMAL_V"},
                {u"NORMAL_ERROR", u"NORMAL", u"_E", u"NORMAL_V_ERROR"},
                {u"NORMAL_PAUSE", u"NORMAL", u"_P", u"NORMAL_V_PAUSE"},
                {u"NORMAL_EXT", u"NORMAL_EXT", u"", u"NORMAL_EXT_V"},
                {u"INFINITY", u"INFINITY", u"", u"INFINITY_V"},
                {u"INFINITY_ERROR", u"INFINITY", u"_E", u"INFINITY_V_ERROR"},
                {u"INFINITY_PAUSE", u"INFINITY", u"_P", u"INFINITY_V_PAUSE"}};
    for (int i = 0; i < 8; ++i) {
        const CString image = CString(u"RB_PROGRESS_") + rows[i].image;
        CString description;
        if (parser.ExtractTag(rows[i].key, description)) {
            // The row number is the skin's place, and its upright twin lies ProgressVertical
            // places further on. The table must therefore keep the order of the skins.
            AssignSkin(description, skin::Progress + i, image + rows[i].suffix);
            AssignSkin(description, skin::Progress + (ProgressVertical + i), image + rows[i].suffix, CZynSkin::Turned);
        }
        // Must come after the turned copy, which it replaces. In the other order a style's own
        // upright picture would be lost.
        if (parser.ExtractTag(rows[i].verticalKey, description))
            AssignSkin(description, skin::Progress + (ProgressVertical + i), image + u"_V" + rows[i].suffix);
    }
}

void CZynVisualManager2007::ReadRibbonRest(CZynTagParser& parser)
{
    // Frames for three kinds of floating ribbon windows. As each has a key of its own, a style may
    // give just one of them.
    ReadGroup(parser, u"BORDERS", [&](CZynTagParser& borders) {
        ReadSkin(borders, u"QAT", BorderQat, u"RB_BRD_QAT");
        ReadSkin(borders, u"FLOATY", BorderFloaty, u"RB_BRD_FLOATY");
        ReadSkin(borders, u"PANEL", BorderPanel, u"RB_BRD_PNL");
    });
    ReadGroup(parser, u"KEYTIP", [&](CZynTagParser& keyTip) {
        ReadSkin(keyTip, u"BACK", KeyTip, u"RB_KEYTIP_BACK");
        // A tool tip may be described without a text colour, so both are checked before it is
        // used.
        const bool fromToolTip = m_style.hasToolTip && m_style.toolTip.m_clrText != None;
        bool fromSystem = false;
        // The text colour comes from the style, else from its tool tips, else from the system.
        // `fromSystem` remembers the last case for the disabled colour below.
        if (!keyTip.ReadColor(u"TextNormal", m_style.keyTipText)) {
            fromSystem = !fromToolTip;
            m_style.keyTipText = fromToolTip ? m_style.toolTip.m_clrText : ::GetSysColor(COLOR_INFOTEXT);
        }
        // With the system's text colour the system's gray goes along. A colour of the style is
        // blended with the window's at 50 instead, so the disabled text keeps something of its
        // tint.
        if (!keyTip.ReadColor(u"TextDisabled", m_style.keyTipDisabled))
            m_style.keyTipDisabled = fromSystem
                                         ? SystemInfo().m_clrGrayText
                                         : Painter::BlendColors(m_style.keyTipText, SystemInfo().m_clrWindow, 50);
    });
    ReadGroup(parser, u"HYPERLINK", [&](CZynTagParser& links) {
        // The two colours for the status bar have to come together: GetRibbonHyperlinkColor
        // ignores them if either is still None.
        ReadColors(links, {{u"Inactive", &m_style.link},
                           {u"Active", &m_style.linkHot},
                           {u"StatusbarInactive", &m_style.statusLink},
                           {u"StatusbarActive", &m_style.statusLinkHot}});
    });
}
