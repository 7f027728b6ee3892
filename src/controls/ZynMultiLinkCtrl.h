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
    void EnableTooltips(BOOL enable = TRUE); // each link's address
    int GetLinkCount();
    virtual BOOL OnLinkNotify(int code, int link); // NM_CLICK or NM_RETURN; TRUE: the receiver answers 0

    BOOL IsCustomDrawn() override { return TRUE; }
    int OnDrawText(CDC* dc, const CString& text, RECT& rect, UINT format, BOOL onGlass) override;

    COLORREF linkColor = CZynHyperlinkText::Default;
    COLORREF linkColorHot = CZynHyperlinkText::Default;
    COLORREF linkColorDisabled = CZynHyperlinkText::Default;
    BOOL underlineLinks = TRUE;
    BOOL keepsReadable = FALSE; // own colours, too, stand out from the ground

protected:
    void PreSubclassWindow() override;
    BOOL PreTranslateMessage(MSG* msg) override;

    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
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
