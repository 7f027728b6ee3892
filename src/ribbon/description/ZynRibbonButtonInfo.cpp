/*
 * Maps button descriptions to named tags, with one Fields method per class serving both reading
 * and writing. An override first runs the one of its base class and then adds its own tags, so a
 * check box passes through the base element, the button and its own part in turn. The direction
 * lies in the TagFields object, and code that has to differ asks IsReading.
 */
#include "ribbon/description/ZynRibbonButtonInfo.h"

void CZynRibbonButtonInfo::Fields(TagFields& fields)
{
    CZynRibbonBaseElementInfo::Fields(fields);
    // The default repeats the member's initial value in the header. Change both together, or a
    // fresh object and the tag's default disagree.
    fields.Int(u"INDEX_SMALL", m_nSmallImage, -1);
    fields.Int(u"INDEX_LARGE", m_nLargeImage, -1);
    fields.Bool(u"DEFAULT_COMMAND", m_bDefaultCommand, TRUE);
    // Derived classes pass other element names, such as Button_Check, and so skip this tag
    // although they inherit the member.
    if (m_strElementName == u"Button")
        fields.Bool(u"ALWAYS_DESCRIPTION", m_bAlwaysDescription);
    fields.Int(u"QAT_TYPE", m_nQATType, 0, 0, 3);
    fields.Bool(u"DONTCLOSEPARENTPOPUP", m_bDontCloseParentPopup);
    InfosField(fields, u"ELEMENTS", u"ELEMENT", m_subItems);
}

void CZynRibbonCheckBoxInfo::Fields(TagFields& fields)
{
    CZynRibbonButtonInfo::Fields(fields);
    fields.Int(u"CHECKBOX_MODE", m_nMode, 0, 0, 1);
    fields.Bool(u"TEXT_ALIGN_RIGHT", m_bTextOnRight, TRUE);
}

void CZynRibbonHyperlinkInfo::Fields(TagFields& fields)
{
    CZynRibbonButtonInfo::Fields(fields);
    fields.RawText(u"LINK", m_strLink);
}

void CZynRibbonUserAccountButtonInfo::Fields(TagFields& fields)
{
    CZynRibbonButtonInfo::Fields(fields);
    fields.Bool(u"CIRCULAR_SHAPE", m_bRound, TRUE);
    fields.Bool(u"TEXT_ALIGN_RIGHT", m_bTextOnRight, TRUE);
}

void CZynRibbonCommandButtonInfo::Fields(TagFields& fields)
{
    CZynRibbonButtonInfo::Fields(fields);
    fields.Bool(u"MENU_MODE", m_bMenuMode);
}

void CZynRibbonLaunchButtonInfo::Fields(TagFields& fields)
{
    // Reading has to pass whatever the ID is, since a fresh object still has 0 there and gets its
    // command from these very tags. In writing, an ID of 0 leaves out the whole button, the
    // inherited tags included.
    if (fields.IsReading() || m_ID.m_nValue != 0)
        CZynRibbonButtonInfo::Fields(fields);
}

void CZynRibbonMainButtonInfo::Fields(TagFields& fields)
{
    CZynRibbonButtonInfo::Fields(fields);
    fields.Text(u"TEXT_SCENIC", m_strTabText);
    ImageField(fields, u"IMAGE", m_image);
    ImageField(fields, u"IMAGE_SCENIC", m_tabImage);
}

void CZynRibbonLabelInfo::Fields(TagFields& fields)
{
    CZynRibbonButtonInfo::Fields(fields);
    fields.Int(u"BOLD_FONT", m_nBoldMode, 2, 0, 2);
}

void CZynRibbonStatusBarPaneInfo::Fields(TagFields& fields)
{
    CZynRibbonButtonInfo::Fields(fields);
    fields.Text(u"ALMOST_LARGE_TEXT", m_strAlmostLargeText);
    fields.Bool(u"STATIC", m_bStatic, TRUE);
    fields.Int(u"TEXT_ALIGN", m_nTextAlign);
}
