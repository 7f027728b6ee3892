#pragma once
// A button that drops a menu. The chosen command is told as the button's own; in split mode only the arrow and the Down
// key open the menu, and the rest is a usual button.

#include "controls/ZynButton.h"

class CZynDialog;

class CZynMenuButton : public CZynButton
{
    DECLARE_DYNCREATE(CZynMenuButton)

public:
    // With subMenu below 0 the whole menu. FALSE: there is no such menu.
    BOOL SetMenuResource(UINT menuId, int subMenu = 0, BOOL split = FALSE, BOOL libraryMenus = TRUE);

    CSize SizeToContent(BOOL calcOnly = FALSE) override;
    void OnDrawContent(CDC* dc, CRect rect, UINT state) override;
    void OnDrawBadge(CDC* dc, CRect rect, int number, COLORREF color) override;
    BOOL PreTranslateMessage(MSG* msg) override;
    virtual void OnDrawArrow(CDC* dc, CRect rect, UINT state);
    virtual void OnShowMenu();
    virtual void OnBeforeShowPopupDialog(CWnd* dialog) {}
    virtual void ClosePopupDialog();

    BOOL openToRight = FALSE;
    HMENU menuHandle = nullptr; // the caller's, or out of the loaded menu
    UINT chosenCommand = 0;     // while the parent hears of it; 0: the button itself was clicked
    BOOL stayPressed = FALSE;   // as long as the menu is open
    BOOL useSystemTracking = TRUE;
    BOOL splitMode = FALSE;
    BOOL postCommand = FALSE;
    BOOL rightAligned = FALSE;
    BOOL menuOpen = FALSE; // to be read

    // In place of the menu a dialog can drop, of a class derived from CZynDialog.
    CRuntimeClass* popupDialogClass = nullptr;
    UINT popupDialogTemplate = 0;
    LPARAM popupDialogUserValue = 0;
    BOOL popupOption = FALSE;          // the user can resize it
    CZynDialog* popupDialog = nullptr; // while it is open; to be read

protected:
    BOOL CanResetStateOnLeave() override { return !StaysDown(); }

    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg UINT OnGetDlgCode() { return DLGC_WANTARROWS; }
    afx_msg void OnDestroy();
    DECLARE_MESSAGE_MAP()

private:
    BOOL StaysDown() const { return stayPressed && menuOpen && pushed; }
    void OpenByUser();
    UINT TrackMenu(CPoint point);
    void ShowPopupDialog(CPoint point);

    BOOL openedByUser = FALSE; // the last press opened the menu, so it is no click
    CMenu menu;
    CRect arrowRect = CRect(0, 0, 0, 0);
};
