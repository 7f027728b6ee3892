#pragma once
// What the descriptions of all ribbon elements share.

#include "ribbon/description/ZynRibbonInfo.h"

class CZynRibbonBaseElementInfo : public CZynRibbonInfo
{
public:
    using CZynRibbonInfo::CZynRibbonInfo;
    void Fields(TagFields& fields) override;

    CZynXmlNameValue m_ID; // the command, and the name that its number has in the program
    CString m_strText;
    CString m_strToolTip;
    CString m_strDescription;
    CString m_strKeys;
    CString m_strMenuKeys;
    BOOL m_bPaletteTop = FALSE; // in the menu of a gallery it stands above the icons
    BOOL m_bAlwaysLarge = FALSE;
    UINT m_nApplicationModes = UINT(-1);
    int m_nSimplifiedType = 1;
    BOOL m_bHideInFullMode = FALSE;
};
