#pragma once
// A text that holds several links. Clicks on them and the Enter key reach the parent by WM_NOTIFY, in the form that the
// system's own link control uses.

#include "controls/ZynHyperlinkText.h"
#include "controls/ZynStatic.h"

struct LITEM {
    UINT mask;
    int iLink;
    UINT state;
    UINT stateMask;
    WCHAR szID[48];
    WCHAR szUrl[2084];
};
struct NMLINK {
    NMHDR hdr;
    LITEM item;
};
constexpr UINT LIF_ITEMINDEX = 1;
constexpr UINT LIF_ITEMID = 4;
constexpr UINT LIF_URL = 8;

class CZynMultiLinkCtrl : public CZynStatic
{
    DECLARE_DYNCREATE(CZynMultiLinkCtrl)

public:
    void EnableTooltips(BOOL bEnable = TRUE); // each link's address
    int GetLinkCount();
    virtual BOOL OnLinkNotify(int nCode, int nLink); // NM_CLICK or NM_RETURN; TRUE: the receiver took it

    BOOL IsCustomDrawn() override { return TRUE; }
    int OnDrawText(CDC* pDC, const CString& strText, RECT& rect, UINT nFormat, BOOL bOnGlass) override;

    COLORREF linkColor = CZynHyperlinkText::Default;
    COLORREF linkColorHot = CZynHyperlinkText::Default;
    COLORREF linkColorDisabled = CZynHyperlinkText::Default;
    BOOL underlineLinks = TRUE;

protected:
    void PreSubclassWindow() override;
    BOOL PreTranslateMessage(MSG* pMsg) override;

    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg BOOL OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message);
    afx_msg void OnSetFocus(CWnd* pOldWnd);
    afx_msg void OnKillFocus(CWnd* pNewWnd);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    void Parse();
    void RebuildTooltips();

    CZynHyperlinkText links;
    BOOL tooltipsEnabled = FALSE;
    BOOL tooltipsDirty = FALSE;
    CToolTipCtrl* linkTooltip = nullptr;
};
