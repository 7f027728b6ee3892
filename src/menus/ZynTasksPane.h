#pragma once
#include "drawing/NoColor.h"
#include "platform/platform.h"

// A pane with groups of tasks: what a theme must know of it. Metrics of -1 are the theme's.
class CZynTasksPane : public CWnd
{
    DECLARE_DYNAMIC(CZynTasksPane)

public:
    virtual BOOL UsesFlatCaptions() const { return FALSE; }
    virtual BOOL UsesFlatFill() const { return FALSE; }
    virtual BOOL IsToolBox() const { return FALSE; }
    virtual BOOL UsesGlyphArrows() const { return FALSE; }

    int m_nCaptionHorzOffset = -1;
    int m_nCaptionVertOffset = -1;
    int m_nIconGap = -1;
    BOOL m_bWrapLabels = FALSE;
    BOOL m_bWrapTasks = FALSE;
};

class CZynTaskGroup : public CObject
{
    DECLARE_DYNAMIC(CZynTaskGroup)

public:
    CZynTasksPane* m_pPane = nullptr;
    CString m_strName;
    CRect m_rect; // of the caption
    HICON m_hIcon = nullptr;
    CSize m_sizeIcon;
    BOOL m_bCollapsed = FALSE;
    BOOL m_bSpecial = FALSE;
    COLORREF m_clrText = NoColor;
    COLORREF m_clrTextHot = NoColor;
};

class CZynTask : public CObject
{
    DECLARE_DYNAMIC(CZynTask)

public:
    CZynTaskGroup* m_pGroup = nullptr;
    CString m_strName;
    CRect m_rect;
    int m_nIcon = -1;
    UINT m_nCommand = 0; // 0: a label
    BOOL m_bSeparator = FALSE;
    BOOL m_bEnabled = TRUE;
    BOOL m_bBold = FALSE;
    COLORREF m_clrText = NoColor;
    COLORREF m_clrTextHot = NoColor;
};
