/*
 * Holds the settings of galleries, and of the undo and colour buttons derived from them. The
 * initial values match the usual values that Fields passes for the same members, except where a
 * derived constructor sets others. Since a missing field leaves its member alone, these values
 * remain in force for whatever a text doesn't say.
 */
#pragma once
// Descriptions of galleries.

#include "drawing/NoColor.h"
#include "ribbon/description/ZynRibbonButtonInfo.h"

struct CZynRibbonPaletteGroupInfo {
    CString m_strName;
    int m_nItems = 0;
};

class CZynRibbonPaletteButtonInfo : public CZynRibbonButtonInfo
{
public:
    explicit CZynRibbonPaletteButtonInfo(LPCTSTR elementName = u"Button_Palette") : CZynRibbonButtonInfo(elementName) {}
    void Fields(TagFields& fields) override;

    BOOL m_bButtonMode = TRUE; // FALSE: the icons stand on the panel
    BOOL m_bMenuResize = FALSE;
    BOOL m_bMenuResizeVertical = FALSE;
    BOOL m_bDrawDisabledItems = FALSE;
    // -1 says that no number is given; it is also the lowest value that Fields accepts.
    int m_nIconsInRow = -1;
    // With (0, 0) a Button_Palette takes the small image size that the model passes down to it.
    CSize m_sizeIcon = CSize(0, 0);
    int m_nInitialColumns = 0;
    CZynXmlImageEntry m_image;
    BOOL m_bCalcIconPositions = FALSE;
    BOOL m_bCheckBoxes = FALSE;
    int m_nCheckBoxLocation = 3;
    BOOL m_bCheckBoxOverlaps = TRUE;
    BOOL m_bLabels = FALSE;
    int m_nLabelLocation = 2;
    COLORREF m_clrLabel = NoColor;
    CStringArray m_toolTips; // one for each icon, like the keys
    CStringArray m_iconKeys;
    std::vector<CZynRibbonPaletteGroupInfo> m_groups;
    int m_nScrollButtons = 2;
    int m_nSelectionBar = 0;
    BOOL m_bSyncSelection = TRUE;
};

// Adds only its element name; its fields are those of a plain gallery.
class CZynRibbonUndoButtonInfo : public CZynRibbonPaletteButtonInfo
{
public:
    CZynRibbonUndoButtonInfo() : CZynRibbonPaletteButtonInfo(u"Button_Undo") {}
};

class CZynRibbonColorButtonInfo : public CZynRibbonPaletteButtonInfo
{
public:
    CZynRibbonColorButtonInfo() : CZynRibbonPaletteButtonInfo(u"Button_Color")
    {
        // A text without ICONS_IN_ROW and SIZE_ICON leaves 5 icons in a row and 22 x 22, not the
        // -1 and (0, 0) of a plain gallery. As that size isn't (0, 0), the base class also hands
        // it to the image strip on reading.
        m_nIconsInRow = 5;
        m_sizeIcon = CSize(22, 22);
    }
    void Fields(TagFields& fields) override;

    COLORREF m_color = 0;
    BOOL m_bSimpleLook = FALSE;

    CString m_strAutomatic; // without a label there is no such button
    CString m_strAutomaticToolTip;
    COLORREF m_clrAutomatic = 0;
    BOOL m_bAutomaticOnTop = TRUE;
    BOOL m_bAutomaticBorder = FALSE;
    CString m_strOther;
    CString m_strOtherToolTip;
};
