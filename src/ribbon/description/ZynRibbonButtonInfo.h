/*
 * Holds the data of buttons and button-like elements as plain public members whose initial values
 * stand for an untouched description. A constructor passes its element name down to the base
 * class, and that name also steers CZynRibbonButtonInfo::Fields. Classes that need tags of their
 * own override Fields; the others differ from their base by name alone.
 */
#pragma once
// Descriptions of buttons and of what is built like them.

#include "ribbon/description/ZynRibbonBaseElementInfo.h"

class CZynRibbonButtonInfo : public CZynRibbonBaseElementInfo
{
public:
    // The name is a parameter so that derived classes can hand in theirs; a plain button takes the
    // default.
    explicit CZynRibbonButtonInfo(LPCTSTR elementName = u"Button") : CZynRibbonBaseElementInfo(elementName) {}
    void Fields(TagFields& fields) override;

    int m_nSmallImage = -1; // in the strips of the category or the group
    int m_nLargeImage = -1;
    BOOL m_bDefaultCommand = TRUE; // beside its menu
    // Read and written only while the element name is exactly Button; in derived classes with
    // another name it keeps the value it was given in code.
    BOOL m_bAlwaysDescription = FALSE;
    // Fields gives it the range 0 to 3.
    int m_nQATType = 0;
    BOOL m_bDontCloseParentPopup = FALSE;
    InfoList<CZynRibbonBaseElementInfo> m_subItems; // of its menu
};

class CZynRibbonCheckBoxInfo : public CZynRibbonButtonInfo
{
public:
    // Takes a name because the radio button derives from this class and passes its own.
    explicit CZynRibbonCheckBoxInfo(LPCTSTR elementName = u"Button_Check") : CZynRibbonButtonInfo(elementName) {}
    void Fields(TagFields& fields) override;

    int m_nMode = 0; // 1: a switch
    BOOL m_bTextOnRight = TRUE;
};

// Has no Fields of its own: a radio button shares the tags of the check box, CHECKBOX_MODE and
// TEXT_ALIGN_RIGHT included.
class CZynRibbonRadioButtonInfo : public CZynRibbonCheckBoxInfo
{
public:
    CZynRibbonRadioButtonInfo() : CZynRibbonCheckBoxInfo(u"Button_Radio") {}
};

class CZynRibbonHyperlinkInfo : public CZynRibbonButtonInfo
{
public:
    CZynRibbonHyperlinkInfo() : CZynRibbonButtonInfo(u"Button_Hyperlink") {}
    void Fields(TagFields& fields) override;

    CString m_strLink;
};

class CZynRibbonUserAccountButtonInfo : public CZynRibbonButtonInfo
{
public:
    CZynRibbonUserAccountButtonInfo() : CZynRibbonButtonInfo(u"Button_UserAccount") {}
    void Fields(TagFields& fields) override;

    BOOL m_bRound = TRUE;
    BOOL m_bTextOnRight = TRUE;
};

class CZynRibbonCommandButtonInfo : public CZynRibbonButtonInfo
{
public:
    CZynRibbonCommandButtonInfo() : CZynRibbonButtonInfo(u"Button_Command") {}
    void Fields(TagFields& fields) override;

    BOOL m_bMenuMode = FALSE; // without an image
};

// Written only with a command.
class CZynRibbonLaunchButtonInfo : public CZynRibbonButtonInfo
{
public:
    CZynRibbonLaunchButtonInfo() : CZynRibbonButtonInfo(u"Button_Launch") {}
    void Fields(TagFields& fields) override;
};

class CZynRibbonMainButtonInfo : public CZynRibbonButtonInfo
{
public:
    CZynRibbonMainButtonInfo() : CZynRibbonButtonInfo(u"Button_Main") {}
    void Fields(TagFields& fields) override;

    CZynXmlImageEntry m_image;
    CZynXmlImageEntry m_tabImage; // image and text where it looks like a tab
    CString m_strTabText;
};

// Shares the tags of a plain button except ALWAYS_DESCRIPTION, which its different name rules out.
class CZynRibbonMainPanelButtonInfo : public CZynRibbonButtonInfo
{
public:
    CZynRibbonMainPanelButtonInfo() : CZynRibbonButtonInfo(u"Button_Main_Panel") {}
};

class CZynRibbonLabelInfo : public CZynRibbonButtonInfo
{
public:
    CZynRibbonLabelInfo() : CZynRibbonButtonInfo(u"Label") {}
    void Fields(TagFields& fields) override;

    // Ranges from 0 to 2, and 2 is also the default in Fields, so it is no plain BOOL.
    int m_nBoldMode = 2;
};

class CZynRibbonStatusBarPaneInfo : public CZynRibbonButtonInfo
{
public:
    CZynRibbonStatusBarPaneInfo() : CZynRibbonButtonInfo(u"StatusPane") {}
    void Fields(TagFields& fields) override;

    CString m_strAlmostLargeText; // the text that it keeps room for
    BOOL m_bStatic = TRUE;
    int m_nTextAlign = 0;
};
