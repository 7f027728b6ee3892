#pragma once
// Pictures that the whole library shows. Their numbers are known to applications, which may bring their own.

#define IDR_GLYPHS 17322 // see CZynGlyphImages
#define IDR_STANDARD_ICONS 17321

// In one colour, which is exchanged for that of the text beside them. The second of a pair is the small one.
#define IDR_LINK 17436
#define IDR_LINK_SMALL 17437
#define IDR_TOOL 17438
#define IDR_TOOL_SMALL 17439
#define IDR_USER 17492
#define IDR_USER_SMALL 17491

#define IDR_SEARCH 17137 // in RGB(89, 115, 157)
#define IDR_SEARCH_BLACK 17319

#define IDR_SWITCH_ON 17325
#define IDR_SWITCH_OFF 17326
#define IDR_BADGE 17327
#define IDR_ROUNDED_FRAME 17329
#define IDR_RIBBON_GLYPHS 17330

// Buttons of explorer toolbars; the second of a pair is the small one.
#define IDR_EXPLORER_BUTTONS 17114
#define IDR_EXPLORER_BUTTONS_SMALL 17110
#define IDR_EXPLORER_HISTORY 17115
#define IDR_EXPLORER_HISTORY_SMALL 17111
#define IDR_EXPLORER_GLYPHS 17328
#define IDR_EXPLORER_BUTTONS_FLAT 17286 // where they are RGB(3, 132, 194), the accent colour takes its place
#define IDR_EXPLORER_BUTTONS_FLAT_SMALL 17284
#define IDR_EXPLORER_HISTORY_FLAT 17287
#define IDR_EXPLORER_HISTORY_FLAT_SMALL 17285

#define IDR_FONT_KINDS 17294 // beside the names of fonts

#define IDC_SIZE_HORZ 17331 // for edges between panes
#define IDC_SIZE_VERT 17332
#define IDC_TAB_INSIDE 17047 // a tab is dragged within its frame
#define IDC_TAB_OUTSIDE 17048
#define IDC_EDITOR_MARGIN 17066
#define IDC_MAGNIFY 30978

#define IDS_CANNOT_COPY_IMAGE 16010
