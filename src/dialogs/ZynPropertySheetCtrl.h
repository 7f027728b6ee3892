#pragma once
// A property sheet as a control inside another window.

#include "core/ZynCreatableControl.h"
#include "dialogs/ZynPropertySheet.h"

class CZynPropertySheetCtrl : public CZynPropertySheet, public CZynCreatableControl
{
    DECLARE_DYNCREATE(CZynPropertySheetCtrl)

public:
    explicit CZynPropertySheetCtrl(LPCTSTR caption = u"", CWnd* parentWnd = nullptr, UINT selectPage = 0)
        : CZynPropertySheet(caption, parentWnd, selectPage)
    {
    }

    CWnd* CreateControl(CWnd* parent, UINT id, DWORD style, const RECT& rect, DWORD_PTR extra = 0) override;
    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* msg) override;

    BOOL m_bAutoDelete = TRUE;         // with its window
    BOOL m_bAutoHideTabButtons = TRUE; // the tabs' scroll buttons come when they are needed; else there are none
    HACCEL m_hAccelerators = nullptr;

protected:
    void PostNcDestroy() override;

    afx_msg void OnNcLButtonDown(UINT hitTest, CPoint point);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    DECLARE_MESSAGE_MAP()

private:
    HWND m_hWndFocus = nullptr; // the field that was used last
};
