#pragma once
#include "platform/platform.h"

class CZynPopupMenu;
class CZynToolTipCtrl;

// A button of toolbars and menus: what a theme must know of it.
class CZynToolbarButton : public CObject
{
    DECLARE_DYNAMIC(CZynToolbarButton)

public:
    enum StyleBits : UINT {
        Checked = 0x10000,
        Pressed = 0x20000,
        Disabled = 0x40000,
        Indeterminate = 0x100000,
    };

    BOOL IsDisabled() const { return (m_nStyle & Disabled) != 0; }
    virtual BOOL IsDroppedDown() const { return FALSE; } // its popup is open
    virtual BOOL CanBeCustomized() const { return TRUE; }

    UINT m_nID = 0;
    UINT m_nStyle = 0;
    CRect m_rect;
    int m_nImage = -1;
    CWnd* m_pWndParent = nullptr;
    CZynToolTipCtrl* m_pToolTip = nullptr; // set while it is shown inside a tooltip
    BOOL m_bHighlighted = FALSE;
};

class CZynToolbarMenuButton : public CZynToolbarButton
{
    DECLARE_DYNAMIC(CZynToolbarMenuButton)

public:
    BOOL IsDroppedDown() const override { return m_pPopupMenu != nullptr; }

    CZynPopupMenu* m_pPopupMenu = nullptr; // while it is open
};

class CZynToolbarComboBoxButton : public CZynToolbarButton
{
    DECLARE_DYNAMIC(CZynToolbarComboBoxButton)
};

class CZynToolbarEditBoxButton : public CZynToolbarButton
{
    DECLARE_DYNAMIC(CZynToolbarEditBoxButton)

public:
    static inline BOOL m_bFlat = TRUE; // all of them are framed only under the mouse

    CWnd* m_pWndEdit = nullptr;
};
