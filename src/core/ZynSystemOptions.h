#pragma once
// Every switch of the system record, with its default. An application sets them at its start, before it makes a
// window; the library writes only those of the last group, and only for the length of a call.

#include "drawing/NoColor.h"
#include "platform/platform.h"

// What kinds of windows draw scroll bars of the theme (m_dwThemedScrollBarKinds).
enum CZynScrollBarKind : DWORD {
    ZYN_SCROLLBARS_LISTBOX = 0x08,
    ZYN_SCROLLBARS_EDIT = 0x10,
    ZYN_SCROLLBARS_PREVIEW = 0x20,
    ZYN_SCROLLBARS_CHART = 0x40,
    ZYN_SCROLLBARS_COMBOBOX = 0x80,
    ZYN_SCROLLBARS_MDICLIENT = 0x100,
};

// What kinds of image strips take on the dark look (m_dwDarkLookKinds).
enum CZynImageKind : DWORD {
    ZYN_IMAGES_CONTROLS = 2,
    ZYN_IMAGES_TABS = 8,
    ZYN_IMAGES_CAPTION = 16,
};

struct CZynSystemOptions {
    // --- Look of windows
    int m_nFrameCornerType = 2;       // Windows 11 corners of frames: 0 ask, 1 square, 2 round, 3 small round
    int m_nDialogCornerType = 2;      // of dialogs
    int m_nMenuCornerType = 0;        // of popup menus
    int m_nMiniFrameCornerType = 3;   // of floating frames and month pickers
    BOOL m_bKeepSystemBorders = TRUE; // frames leave their sizing borders to the system, maximized ones too
    BOOL m_bDialogsKeepSystemBorders = FALSE;
    BOOL m_bFrameShadows = TRUE;         // themed floating frames and dialogs cast a shadow
    BOOL m_bNativeMiniFrames = FALSE;    // floating frames keep WS_CAPTION and take their sizes from the system
    BOOL m_bNoThemedCaptions = FALSE;    // dialogs leave their caption to the system
    BOOL m_bNoDwmComposition = FALSE;    // behave as if the window manager composed nothing
    int m_nAccentFrameBorder = 2;        // not 0: active frames take the accent colour on their border
    BOOL m_bDarkClassBackground = FALSE; // window classes get a black or white background by the button face
    BOOL m_bSnapLayout = FALSE;          // the maximize button answers as the system's, which shows its layouts
    BOOL m_bShowModalAtOnce = FALSE;     // modal dialogs appear before their loop is idle
    BOOL m_bMdiWindowMenu = TRUE;        // the MDI client keeps the list of windows in its menu
    BOOL m_bRedrawMdiClients = FALSE; // a change of colours redraws MDI clients whole, not only the children's frames

    // --- Dialogs and controls
    BOOL m_bThemedDialogs = FALSE;              // the library's own dialogs draw through the visual manager
    BOOL m_bControlsVisualManagerStyle = FALSE; // new library windows and controls do
    DWORD m_dwControlTheming = 0xF8FF;          // kinds of controls that themed dialogs theme, a bit for each
    BOOL m_bUseDialogFont = FALSE;              // controls take the font of the dialog they sit on
    DWORD m_dwThemedScrollBarKinds = 0xFFFF;    // CZynScrollBarKind; 0 before Windows Vista
    BOOL m_bAutoHideScrollBars = FALSE;         // the library's scroll bars narrow while the mouse is away
    BOOL m_bSplitBoxes = TRUE;                  // views in a CZynSplitterWnd show split boxes
    BOOL m_bShowMnemonics = TRUE;               // static controls draw the underlines of their texts
    BOOL m_bThemedBalloons = TRUE;              // balloon tips of edits are the library's
    BOOL m_bEditWithSpin = TRUE;                // an up-down control draws its edit's border with its own
    BOOL m_bButtonImageEffect = FALSE;          // buttons draw their images with the theme's effect
    int m_nAutoComplete = 0;                    // edits complete: 0 not, 1 as they are told
    BOOL m_bSkipEqualSelection = FALSE;         // CB_SETCURSEL with the present index does nothing
    BOOL m_bNoComboPainting = FALSE;            // combo boxes paint themselves as the system does
    BOOL m_bNoComboLists = FALSE;               // and drop the system's list
    BOOL m_bRedirectWheel = FALSE;              // the wheel turns what is under the mouse, not what has the focus
    BOOL m_bDisablePressAndHold = TRUE;         // a pen held still is no right click
    BOOL m_bThreadLocaleStrings = FALSE;        // strings without a language come in the thread's
    BOOL m_bValidateIconIndexes = FALSE;        // shell icons are looked up before they are shown
    BOOL m_bLargeShellIcons48 = TRUE;           // large shell icons have 48 pixels; off before Windows 10
    int m_nToolTipMaxWidth = -1;                // -1: no limit

    // --- Images
    BOOL m_bScaleImages = TRUE;     // images follow the resolution
    BOOL m_bScaleCursors = FALSE;   // the library's cursors do
    BOOL m_bConvertSvgLooks = TRUE; // SVG pictures are converted for pressed, disabled and light looks
    BOOL m_bNoImageReload = FALSE;  // strips keep their pictures when the theme changes
    DWORD m_dwDarkLookKinds = 0;    // CZynImageKind
    DWORD m_dwImageOptions = 0;     // 0x10: recolour for high contrast
    BOOL m_bLargeGlyphs = FALSE;    // glyphs of bars have twice their size

    // --- Bars, tabs and menus
    int m_nMaxDockShare = 50;          // percent of a frame that docked panes may take
    BOOL m_bTabsFocusPages = TRUE;     // choosing a tab gives its page the focus
    COLORREF m_clrActiveTab = NoColor; // -1: as the theme has it
    COLORREF m_clrActiveTabText = NoColor;
    BOOL m_bDarkTabColors = FALSE;        // coloured tabs are inverted in dark themes
    BOOL m_bKeepMenuAmpersands = TRUE;    // the menu of tabs shows ampersands as they are, else they mark its keys
    BOOL m_bMenuSelectMessages = FALSE;   // menus send WM_MENUSELECT
    DWORD m_dwCustomTexts = 0;            // 1: buttons show descriptions of their own
    BOOL m_bShortcutFromMnemonic = FALSE; // buttons answer Alt and the underlined letter
    BOOL m_bCustomizeDrawsStates = FALSE; // buttons show their state while bars are customized
    BOOL m_bSuppressPostedDpi = FALSE;    // bars don't post themselves the change of resolution

    // --- Ribbon, charts and planner
    int m_nRibbonHorzMargin = 2;        // left and right of a category, in pixels at 96 DPI
    int m_nRibbonBottomMargin = 4;      // below a category
    BOOL m_bTrimTexts = FALSE;          // ribbon texts lose blanks at their ends
    BOOL m_bNoAnimations = FALSE;       // nothing in the ribbon and its backstage moves
    BOOL m_bScaleChartFonts = TRUE;     // default fonts of charts follow the resolution
    BOOL m_bPlannerHighContrast = TRUE; // the planner keeps its flat look in high contrast

    int m_nAccTestingNames = 0; // 1: accessible objects answer their testing names

    // --- Set by the library around a call; whoever sets one puts the old value back
    BOOL m_bIgnoreSysColorChange = FALSE; // windows take no notice of WM_SYSCOLORCHANGE
    BOOL m_bSuppressDpiChange = FALSE;    // bars ignore a change of resolution
    BOOL m_bAccentOnlyChanged = FALSE;    // a change of look is one of the accent colour alone
    BOOL m_bPaintingHost = FALSE;         // a window paints the windowless objects it hosts
    int m_nDrawWithAlpha = 0;             // and how: 0 opaque, else onto a surface that keeps alpha
    BOOL m_bRTL = FALSE;                  // the main window runs from right to left
    CWnd* m_pModalHost = nullptr;         // the window for whose sake message boxes hold back idle work
    CFrameWnd* m_pActiveFrame = nullptr;  // the frame that the library works for at the moment
};
