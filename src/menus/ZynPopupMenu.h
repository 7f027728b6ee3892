#pragma once
#include "bars/toolbars/ZynToolBar.h"

class CZynToolbarMenuButton;

// A popup menu's window: what a theme must know of it.
class CZynPopupMenu : public CWnd
{
    DECLARE_DYNAMIC(CZynPopupMenu)

public:
    enum DropDirection { DropNone, DropBelow, DropAbove, DropRight, DropLeft };

    virtual CZynPopupMenu* GetParentPopupMenu() const { return nullptr; }
    static CZynPopupMenu* GetActiveMenu() { return AfxGetSafeHwnd(m_pActiveMenu) ? m_pActiveMenu : nullptr; }

    CZynToolbarMenuButton* m_pParentButton = nullptr; // the item that opened it
    DropDirection m_dropDirection = DropNone;
    BOOL m_bSystemCorners = FALSE; // rounded by the system: not joined to its button, without a shadow of its own

    static inline BOOL m_bShadows = TRUE;
    static inline CZynPopupMenu* m_pActiveMenu = nullptr; // the one that the user is in; it clears this at its end
};

// The bar inside a popup menu that holds its items.
class CZynPopupMenuBar : public CZynToolBar
{
    DECLARE_DYNAMIC(CZynPopupMenuBar)

public:
    virtual int GetGutterWidth() const { return 0; } // the column of images

    BOOL m_bNoImageColumn = FALSE;
    BOOL m_bFullWidthSeparators = FALSE;
};
