#pragma once
// A property sheet as a control inside another window.

#include "core/ZynCreatableControl.h"
#include "dialogs/ZynPropertySheet.h"

class CZynPropertySheetCtrl : public CZynPropertySheet, public CZynCreatableControl
{
    DECLARE_DYNCREATE(CZynPropertySheetCtrl)

public:
    explicit CZynPropertySheetCtrl(LPCTSTR pszCaption = u"", CWnd* pParentWnd = nullptr, UINT iSelectPage = 0)
        : CZynPropertySheet(pszCaption, pParentWnd, iSelectPage)
    {
    }

    CWnd* CreateControl(CWnd* pParent, UINT nId, DWORD dwStyle, const RECT& rect, DWORD_PTR dwExtra = 0) override;
    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* pMsg) override;

    BOOL m_bAutoDelete = TRUE;         // with its window
    BOOL m_bAutoHideTabButtons = TRUE; // the tabs' scroll buttons come when they are needed; else there are none
    HACCEL m_hAccelerators = nullptr;

protected:
    void PostNcDestroy() override;

    afx_msg void OnNcLButtonDown(UINT nHitTest, CPoint point);
    DECLARE_MESSAGE_MAP()
};
