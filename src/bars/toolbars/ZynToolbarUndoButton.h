#pragma once
#include "bars/toolbars/ZynToolbarMenuButton.h"

// Undoes the last action, or as many as the user picks from its list. The bar's owner fills m_lstActions when
// ZYLM_ON_BEFORE_SHOW_UNDO_ACTIONS_LIST comes (not 0 refuses), and undoes GetSelectedCount() of them when
// ZYLM_ON_SELECT_UNDO_ACTIONS does. Both carry the command and the button.
class CZynToolbarUndoButton : public CZynToolbarMenuButton
{
    DECLARE_SERIAL(CZynToolbarUndoButton)

public:
    explicit CZynToolbarUndoButton(UINT id = 0, LPCTSTR text = nullptr, int image = NoImage); // -1: the command's

    virtual void OnSelectActions(int count);
    int GetSelectedCount() const { return m_nSelected; }

    void OnChangeParentWnd(CWnd* parent) override;
    CZynPopupMenu* CreatePopupMenu(CZynPopupMenu* parentMenu = nullptr) override;
    BOOL IsEmptyMenuAllowed() const override { return TRUE; }
    BOOL BlocksMenuSwitching() const override { return TRUE; }

    CStringList m_lstActions; // the one that is undone first comes first

private:
    CWnd* GetNotifiedWnd() const;

    int m_nSelected = 0;
};
