#pragma once
// What a description says of a whole container.

#include "description/ZynVisualElementInfo.h"
#include "visual/ZynVisualContainer.h"

class CZynVisualContainerScrollBarsInfo
{
public:
    void Fields(TagFields& fields);
    static void ColorFields(TagFields& fields, CZynVisualScrollBarColors& colors);

    enum AutoHide : UINT { NeverHide, HideAlone, LikeAllScrollBars };

    BOOL m_bEnabled = FALSE;
    UINT m_nAutoHide = LikeAllScrollBars;
    int m_nStyle = 0;
    CZynVisualScrollBarColors m_colors;
};

class CZynVisualContainerInfo : public CZynXmlElementInfo
{
public:
    CZynVisualContainerInfo() : CZynXmlElementInfo(u"Container") {}
    void Fields(TagFields& fields);

    BOOL m_bDynamicOnTop = TRUE;
    CRect m_rect = CRect(0, 0, 0, 0);
    CZynBrush m_brFill;
    CZynBrush m_brOutline;
    CZynVisualContainerScrollBarsInfo m_scrollBars;
    CZynVisualElementInfos m_elements;
    std::vector<CZynVisualContainerColorTheme> m_themes;
    int m_nSelectedTheme = -1;
    UINT m_nDpi = 96; // that all rectangles are given for
};
