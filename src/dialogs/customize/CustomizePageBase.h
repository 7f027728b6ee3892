#pragma once
// What the pages of the customization dialog share.

#include <initializer_list>

#include "dialogs/ZynPropertyPage.h"

class CZynToolbarCustomize;

class CCustomizePageBase : public CZynPropertyPage
{
protected:
    explicit CCustomizePageBase(UINT idTemplate);

    CZynToolbarCustomize* GetCustomizeSheet() const;
    CString GetCommandDescription(UINT command) const; // as the status bar shows it
    int ShowMessage(const CString& text, UINT style);  // the button that was clicked
    BOOL Ask(const CString& question) { return ShowMessage(question, MB_YESNO | MB_ICONQUESTION) == IDYES; }
    void PlaceBesideSheet(CWnd& window) const;
    // How controls follow the page's size: CZynStaticLayout::Type, and their share of the growth.
    void Anchor(std::initializer_list<UINT> ids, int moveType, int sizeType, CPoint movePoint = CPoint(100, 100),
                CPoint sizePoint = CPoint(100, 100));
    void ShowControls(std::initializer_list<UINT> ids, BOOL show); // hidden ones are disabled, too
};
