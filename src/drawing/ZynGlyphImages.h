#pragma once
// The library's small signs: arrows, check marks, pins, what stands on caption buttons. They are drawn in one colour,
// of which there are variants, so that they stay visible on light, dark and coloured grounds.

#include "drawing/NoColor.h"
#include "platform/platform.h"

class CZynImageStrip;

class CZynGlyphImages
{
public:
    // As they stand in resources/drawing/Glyphs.svg.
    enum Glyph {
        Down = 0,
        Right = 1,
        Check = 2,
        Minimize = 3, // 3 to 6: buttons of windows inside a frame
        Restore = 4,
        Close = 5,
        Maximize = 6,
        Up = 7,
        ShowAll = 8, // two chevrons downwards
        Left = 9,
        More = 11, // two chevrons to the right
        Radio = 12,
        LargeDown = 13, // the large arrows: scroll buttons, sorting, groups
        LargeRight = 14,
        Unpinned = 15,
        Pinned = 16,
        LargeLeft = 17,
        First = 18,
        Last = 19,
        NextTab = 20,
        PreviousTab = 21,
        NextTabDisabled = 22,
        PreviousTabDisabled = 23,
        LargeUp = 24,
        MoreLeft = 26,
        PaneBack = 27,
        PaneForward = 28,
        Customize = 29, // an arrow under a line
        CustomizeUpright = 30,
        Hidden = 31, // chevrons: there are buttons that find no room
        HiddenUpright = 32,
        HiddenTabs = 33,
        Launch = 35, // opens the dialog of a ribbon panel
        ChevronUp = 36,
        ChevronDown = 37,
        Back = 38,
        Menu = 41,
        Dots = 42,
        Help = 44,
        CurrentRow = 45,
        PinLying = 46,
        PinStuck = 47,
        CloseWindow = 48, // 48 to 51: buttons of frames
        MaximizeWindow = 49,
        RestoreWindow = 50,
        MinimizeWindow = 51,
        ChevronRight = 52,
        CheckMirrored = 53, // a check mark in right-to-left layout, which mirrors all glyphs
        PinUpright = 54,
        Undetermined = 55,
        ChevronLeft = 56,
        HiddenFolders = 57,
        Plus = 58,
    };
    enum Variant { Base = 0, Gray = 1, LightGray = 2, White = 3, DarkGray = 4, Own = 5, Own2 = 6 };

    static BOOL Initialize(); // FALSE: there are no glyphs
    static CSize GetSize();   // at the resolution of the window that is drawn on; 0 x 0 when there are no glyphs
    static BOOL Draw(CDC* dc, int glyph, CPoint pt, int variant = Base, CSize size = CSize(0, 0));
    static BOOL DrawCentered(CDC* dc, int glyph, CRect rect, int variant = Base, CSize size = CSize(0, 0));
    static void Reset(BOOL disable = FALSE);                          // draws them anew when they are needed
    static void SetVariantColor(int variant, COLORREF clr = NoColor); // -1: its own colour again
    // The variant that is seen on a background; with adjust on the colour that contrasts with it.
    static int VariantForBackground(COLORREF backColor, BOOL adjust = FALSE);
    // The variant beside a text of the colour, which is readable where it stands.
    static int VariantForText(COLORREF textColor) { return VariantForBackground(textColor, TRUE); }
    // A check mark looks the same in both layouts.
    static int GetCheckGlyph();
};
