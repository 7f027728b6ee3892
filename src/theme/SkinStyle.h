#pragma once
// What a style text tells the skinned themes, beyond the colours that they share with their base:
// theme/ZynVisualManager2007.h reads it. Colours of -1 are not given; those of 0xFF000000 are derived when the text has
// been read.

#include <array>

#include "core/ZynToolTipParams.h"
#include "grid/ZynGridColors.h"
#include "platform/platform.h"

// The pictures, by their places in the text.
namespace skin
{

enum Skin : int {
    // MAINWND; the small buttons follow the normal ones
    FrameCaption,
    AppCaption,
    MainBorder,
    ChildFrameBorder,
    DialogBorder,
    ButtonClose,
    ButtonRestore,
    ButtonMaximize,
    ButtonMinimize,
    ButtonHelp,
    ButtonBack,
    ButtonCloseBack,
    ButtonBackHot, // over the others, which are there at rest then: hot, pressed
    ButtonCloseBackHot,
    SmallButtons,
    SmallButtonsEnd = SmallButtons + (ButtonCloseBackHot - ButtonClose),
    SideLeft, // of frames
    SideRight,
    InnerLine, // between the frame and what it holds: above, below
    // MINIWND
    MiniCaption,
    MiniBorder,
    MiniLine,
    MiniButton, // at rest, hot and pressed; the same for those that close
    // MENU
    MenuItemBack,
    MenuCheck,
    MenuRadio,
    MenuPin,
    MenuShowAll,
    MenuButton,
    MenuButtonDisabled,
    MenuButtonSeparator,
    MenuScrollTop,
    MenuScrollBottom,
    // BARS
    Gripper,
    Tear,
    ToolbarButton,
    MenuBarButton,
    PopupBorder,
    ResizeBack,
    ResizeBoth,
    ResizeBothTop,
    ResizeVertical,
    StatusBack,
    StatusBackExtended,
    StatusPaneBorder,
    StatusSizeBox,
    // Four parts in two looks, horizontal and then vertical
    ScrollBar,
    ScrollBarEnd = ScrollBar + 15,
    // COMBO to CALCULATOR
    ComboButton,
    TaskScrollButton,
    Tab3D, // for tabs at the bottom; the next for those at the top
    Tab3DTop,
    TabFlat,
    TabFlatTop,
    TabDotEllipse,
    TabDotRectangle,
    ShortcutPageButton,
    ShortcutSplitter,
    ShortcutBarBack,
    SliderThumb, // pointing down, both ways, up; right, both ways, left
    SliderThumbEnd = SliderThumb + 5,
    CalculatorButton,
    // RIBBON
    CategoryBack,
    CategoryTab,
    CategoryTabSeparator,
    CategoryTabFrame,
    CategoryPageLeft,
    CategoryPageRight,
    PanelBackTop,
    PanelBackBottom,
    PanelBack, // in one piece
    PanelLaunchButton,
    PanelLaunchIcon,
    PanelSeparator,
    PanelQat,
    GroupFirst, // of a button group
    GroupMiddle,
    GroupLast,
    GroupSingle,
    GroupMenu, // command and menu part of the first, middle and last
    GroupMenuEnd = GroupMenu + 5,
    GroupSeparator,
    ButtonSmall,
    ButtonLarge,
    ButtonDefault,
    ButtonDefaultIcon,
    ButtonDefaultImage,
    ButtonDefaultQat,
    ButtonDefaultQatIcon,
    ButtonMenuHorz, // command and menu part
    ButtonMenuHorzMenu,
    ButtonMenuVert,
    ButtonMenuVertMenu,
    ButtonCheck,
    ButtonRadio,
    ButtonPush,
    ButtonGroup,
    PaletteTop,
    PaletteMiddle,
    PaletteBottom,
    MinimizeIcon,
    EditButton,
    ContextPanelTop,
    ContextPanelBottom,
    ContextSeparator,
    MainButton,
    MainPanel,
    MainPanelBorder,
    MainPanelButton,
    CaptionQat,
    CaptionQatGlass,
    StatusPaneButton,
    RibbonSliderThumb, // as SliderThumb
    RibbonSliderThumbEnd = RibbonSliderThumb + 5,
    SliderPlus,
    SliderMinus,
    Progress, // the eight of ProgressPart, horizontal and then vertical
    ProgressEnd = Progress + 15,
    BorderQat,
    BorderFloaty,
    BorderPanel,
    KeyTip,
    BackstagePanel,
    BackstageButton,
    BackstageView,
    BackstageViewIcon,
    BackstageListIcon,
    BackstageSeparatorHorz,
    BackstageSeparatorVert,
    BackstagePush,
    // Of context categories: ContextPart for each of the eight colours
    Context,
    ContextEnd = Context + 8 * 7 - 1,
    Count
};

enum ScrollBarPart { ScrollBack, ScrollItem, ScrollThumb, ScrollThumbIcon };
enum ProgressPart {
    ProgressBack,
    ProgressNormal,
    ProgressError,
    ProgressPaused,
    ProgressEndCap,
    ProgressInfinite,
    ProgressInfiniteError,
    ProgressInfinitePaused,
    ProgressVertical // added to any of them
};
enum ContextPart { ContextCaption, ContextBack, ContextTab, ContextButton, ContextTabGlow, ContextRule, ContextPanel };

constexpr Skin operator+(Skin skin, int offset)
{
    return Skin(int(skin) + offset);
}
constexpr Skin Small(Skin button) // of the normal caption buttons
{
    return SmallButtons + (button - ButtonClose);
}

constexpr COLORREF Derived = 0xFF000000;

struct Texts {
    COLORREF normal = NoColor, hot = NoColor, disabled = NoColor, active = NoColor;
};

struct Face { // a gradient and its frame
    COLORREF start = NoColor, finish = NoColor, border = NoColor;
};

struct Faces {
    Face normal, hot, pressed, disabled;

    const Face& Of(BOOL isDisabled, BOOL isPressed, BOOL isHot) const
    {
        return isDisabled ? disabled : isPressed ? pressed : isHot ? hot : normal;
    }
};

struct Borders { // of edits and combo boxes
    COLORREF normal = NoColor, hot = NoColor, pressed = NoColor, disabled = NoColor, selection = NoColor;
};

struct TabFace { // Face, Black, Dark, DarkShadow, Light, Highlight of the text
    COLORREF face = Derived, black = Derived, dark = Derived, darkShadow = Derived, light = Derived,
             highlight = Derived;
    Texts text; // `active` and `normal`, for the others
};

struct SelectAllBox { // one state
    COLORREF backStart, backFinish, borderLight, borderDark, signStart, signFinish;
};

struct Style {
    int type = 20; // 20 and more: captions and tabs are painted by pictures alone

    // GLOBALS
    COLORREF menuShadow = NoColor, dialogBack = NoColor, dialogButtons = NoColor, progress = NoColor;
    BOOL hasToolTip = FALSE;
    CZynToolTipParams toolTip;

    // MAINWND; of active and inactive windows
    COLORREF captionStart[2] = {NoColor, NoColor}, captionFinish[2] = {NoColor, NoColor};
    COLORREF captionText[2] = {NoColor, NoColor}, captionTitle[2] = {NoColor, NoColor};
    BOOL captionCentered = FALSE;
    CSize captionButton[2]; // normal, small; zero: the system's
    COLORREF mainClient = NoColor;

    // MENU
    COLORREF menuRarely = Derived, menuGroupBack = NoColor, menuGroupText = NoColor;
    COLORREF menuSeparator[2] = {NoColor, NoColor};
    Texts menuText;

    // BARS
    COLORREF barBack = NoColor;
    COLORREF toolbarSeparator[2] = {NoColor, RGB(255, 255, 255)}; // the first line is that below toolbars
    Texts toolbarText, menuBarText, statusText; // `active`: disabled in the status bar's extended part
    COLORREF menuBarLight = 0, menuBarDark = 0, menuBarVertLight = 0, menuBarVertDark = 0;
    COLORREF captionBarText = NoColor, captionBarMessage = NoColor;

    // EDIT, COMBO, TASK, TABS, HEADER
    Borders edit, combo;
    Faces comboButton;
    struct TaskCaption {
        COLORREF dark[2] = {NoColor, NoColor}, light[2] = {NoColor, NoColor}, text[2] = {NoColor, NoColor}; // hot: [1]
        COLORREF areaDark = NoColor, areaLight = NoColor;
    } task, specialTask;
    COLORREF taskBorder = NoColor;
    COLORREF tabTextActive = NoColor, tabTextInactive = NoColor, tabTextHot = NoColor;
    TabFace tab3D, tabFlat;
    COLORREF tabInner[2] = {NoColor, NoColor}, tabOuter[2] = {NoColor, NoColor}; // lines: others, active
    COLORREF tabUnderline = Derived, tabUnderlineRule = Derived;
    Faces header;     // without disabled
    Texts headerText; // `active`: pressed

    // PLANNER, GRID
    COLORREF plannerArea = NoColor, plannerAreaLine = NoColor, plannerAreaText = NoColor;
    COLORREF todayStart[2] = {RGB(247, 208, 112), RGB(239, 155, 30)};
    COLORREF todayFinish[2] = {RGB(251, 230, 148), RGB(250, 224, 139)};
    COLORREF todayBorder = RGB(238, 147, 17);
    Face gridHeader, gridHeaderPressed;
    SelectAllBox gridAll, gridAllPressed;
    COLORREF gridSeparator = NoColor, gridExpandLight = NoColor, gridExpandDark = NoColor;
    COLORREF gridLeftOffset = NoColor, gridGroupLine = NoColor;
    BOOL hasGridColors = FALSE;
    CZynGridColors grid;

    // OUTLOOK to GAUGE
    COLORREF shortcutCaptionText = NoColor;
    Texts shortcutPageText; // `active`: pressed
    COLORREF popupLight = NoColor, popupDark = NoColor;
    COLORREF calculatorNumber = NoColor, calculatorExtended = NoColor, calculatorUser = NoColor;
    COLORREF pointerOutline = Derived, pointerStart = Derived, pointerFinish = Derived;

    // RIBBON
    Texts ribbonTab; // `active`: -1 when the text has none
    Texts ribbonButton, panelText, panelCaption, contextPanelText, contextPanelCaption;
    Texts contextTab;
    COLORREF contextCaption = NoColor;
    COLORREF ribbonEditBack = NoColor, ribbonEditHot = NoColor, ribbonEditPressed = NoColor,
             ribbonEditDisabled = NoColor;
    Borders ribbonEdit;
    Faces ribbonEditButton;
    COLORREF mainPanelBack = Derived;
    COLORREF keyTipText = NoColor, keyTipDisabled = NoColor;
    COLORREF link = NoColor, linkHot = NoColor, statusLink = NoColor, statusLinkHot = NoColor;
    Texts backstage;
};

}
