#pragma once
// Pictures of the library's controls.

#define IDR_EDIT_BUTTONS 17049       // what an edit's button does
#define IDR_EDIT_BUTTONS_PLAIN 17323 // the same in black, which is exchanged for another colour
#define IDR_EDIT_CLEAR 17139         // in RGB(82, 111, 153)

#define EditButtonFolder 0
#define EditButtonFile 1
#define EditButtonCalculator 2
#define EditButtonPeek 3

#define IDR_LINE_STYLES 17243
#define IDS_LINE_STYLES 17244
#define IDR_STAR 17434
#define IDR_STAR_EMPTY 17435

#define IDS_SHELL_NAME 17406
#define IDS_SHELL_SIZE 17407
#define IDS_SHELL_TYPE 17408
#define IDS_SHELL_MODIFIED 17409

#define IDS_TODAY 17104
