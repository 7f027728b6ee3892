#pragma once
// Windows among the objects of a container: any control, edit boxes, grids.

#include "description/ZynVisualElementInfo.h"
#include "grid/ZynGridColors.h"
#include "visual/ZynEditVisualObject.h"

class CZynWndHostVisualInfo : public CZynVisualElementInfo
{
public:
    using CZynVisualElementInfo::CZynVisualElementInfo;
    void Fields(TagFields& fields) override;

    CZynTextFormat m_textFormat;
    CString m_strControlName; // the window's class; empty: the kind's own
};

struct CZynControlHostColors {
    COLORREF background = NoColor;
    COLORREF text = NoColor;
    COLORREF border = NoColor;
    COLORREF highlighted = NoColor;
    COLORREF textHighlighted = NoColor;
};

class CZynControlHostInfo : public CZynColoredInfo<CZynWndHostVisualInfo, CZynControlHostColors>
{
public:
    CZynControlHostInfo() : CZynColoredInfo(u"ControlHost") {}
    void ColorSetFields(TagFields& fields, CZynControlHostColors& colors) override;
};

class CZynEditVisualInfo : public CZynColoredInfo<CZynWndHostVisualInfo, CZynEditColorTheme>
{
public:
    CZynEditVisualInfo() : CZynColoredInfo(u"ControlEdit") {}
    void Fields(TagFields& fields) override;
    void ColorSetFields(TagFields& fields, CZynEditColorTheme& colors) override;

    CString m_strText;
    CString m_strPrompt;
};

class CZynScrollBarColorsInfo : public CZynScrollBarColors
{
public:
    void Fields(TagFields& fields);
    static void ColorFields(TagFields& fields, CZynScrollBarColors& colors);

    int m_nStyle = 1;
};

class CZynGridHeaderInfo
{
public:
    void Fields(TagFields& fields);

    BOOL m_bEnabled = TRUE;
    BOOL m_bSelectAllMarker = TRUE;
    BOOL m_bDragItems = TRUE;
    UINT m_dwFlags = UINT(-1);
};

class CZynGridVisualInfo : public CZynColoredInfo<CZynWndHostVisualInfo, CZynGridColors>
{
public:
    CZynGridVisualInfo() : CZynColoredInfo(u"ControlGrid") {}
    void Fields(TagFields& fields) override;
    void ColorSetFields(TagFields& fields, CZynGridColors& colors) override;
    void VisualThemeFields(TagFields& fields, int index) override;

    CZynScrollBarColorsInfo m_scrollBars;
    CZynGridHeaderInfo m_header;
};
