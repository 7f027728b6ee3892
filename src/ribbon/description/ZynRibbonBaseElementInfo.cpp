/*
 * Reads or writes the fields common to ribbon elements, after those of the base class.
 */
#include "ribbon/description/ZynRibbonBaseElementInfo.h"

void CZynRibbonBaseElementInfo::Fields(TagFields& fields)
{
    CZynRibbonInfo::Fields(fields);
    ResourceField(fields, u"ID", m_ID);
    fields.Text(u"TEXT", m_strText);
    fields.Text(u"TOOLTIP", m_strToolTip);
    fields.Text(u"DESCRIPTION", m_strDescription);
    fields.Text(u"KEYS", m_strKeys);
    fields.Text(u"KEYS_MENU", m_strMenuKeys);
    fields.Bool(u"PALETTE_TOP", m_bPaletteTop);
    fields.Bool(u"ALWAYS_LARGE", m_bAlwaysLarge);
    // By default all bits are set, so no mode is left out unless the description names its own
    // mask.
    fields.UInt(u"APPLICATION_MODES", m_nApplicationModes, UINT(-1));
    fields.Int(u"SIMPLIFIEDMODE_TYPE", m_nSimplifiedType, 1, 0, 3);
    fields.Bool(u"HIDE_IN_FULLMODE", m_bHideInFullMode);
}
