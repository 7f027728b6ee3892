#pragma once
// What the pages of the customization dialog share.

#include <initializer_list>

#include "dialogs/ZynPropertyPage.h"

class CZynToolbarCustomize;

class CCustomizePageBase : public CZynPropertyPage
{
protected:
    explicit CCustomizePageBase(UINT nIDTemplate);

    CZynToolbarCustomize* GetCustomizeSheet() const;
    CString GetCommandDescription(UINT nCommand) const; // as the status bar shows it
    BOOL Ask(const CString& strQuestion);
    // How controls follow the page's size: CZynStaticLayout::Type, and their share of the growth.
    void Anchor(std::initializer_list<UINT> ids, int nMoveType, int nSizeType, CPoint ptMove = CPoint(100, 100),
                CPoint ptSize = CPoint(100, 100));
    void ShowControls(std::initializer_list<UINT> ids, BOOL bShow); // hidden ones are disabled, too
};
