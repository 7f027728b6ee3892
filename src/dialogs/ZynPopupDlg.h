#pragma once
// What stands in a desktop alert, or in a dialog that drops from a control. By itself it shows an icon, a text with a
// heading and a link; applications derive their own dialogs from it.

#include <memory>

#include "controls/ZynStatic.h"
#include "dialogs/ZynDialog.h"

class CZynDlgPopupOwner;
class CZynMultiLinkCtrl;
class CZynPopupWindow;
class CZynURLLinkButton;
struct CZynPopupWindowParams;

class CZynPopupDlg : public CZynDialog
{
    DECLARE_DYNCREATE(CZynPopupDlg)

public:
    CZynPopupDlg();
    ~CZynPopupDlg() override;

    // As a child window without a frame of its own, whatever the template says.
    static BOOL CreateInside(CZynDialog& dialog, UINT dialogId, CWnd* parent);
    BOOL CreateAsChild(UINT dialogId, CWnd* parent) { return CreateInside(*this, dialogId, parent); }
    BOOL CreateFromParams(const CZynPopupWindowParams& params, CZynPopupWindow* popupWindow);

    // Of what it shows by itself; 0 x 0 for other content.
    CSize GetOptimalSize() const { return m_bDefaultContent ? m_sizeContent : CSize(0, 0); }
    virtual CSize GetExtraSize() { return CSize(0, 0); }
    BOOL HasFocus() const; // the user works in it

    virtual void OnDrawBackground(CDC* dc);
    // They change what is shown by itself, and the alert with it. An empty heading and no icon leave the old ones.
    virtual CSize SetText(const CString& text) { return SetContent(CString(), text, nullptr); }
    virtual CSize SetContent(const CString& header, const CString& text, HICON icon);
    virtual void RecalcLayout();

    void SetIcon(HICON icon);                                          // takes a copy
    void ClosePopup();                                                 // the alert, or the menu that it stands in
    CZynPopupWindow* GetPopupWindow() const { return m_pPopupWindow; } // null in a menu

    CZynDlgPopupOwner* m_pPopupOwner = nullptr; // who dropped it; null in an alert
    LPARAM m_lUserValue = 0;
    BOOL m_bKeepFocus = FALSE;    // whoever had the focus gets it back
    BOOL m_bAlwaysActive = FALSE; // the alert stays as if the user worked in it
    int m_nHorzMargin = 10;       // at 96 DPI
    int m_nVertMargin = 10;

    BOOL PreTranslateMessage(MSG* msg) override;

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnInitDialog() override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg HBRUSH OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    CSize MeasureText(const CString& text);
    CSize MeasureLink();
    void PlaceIcon(CPoint point);
    CRect PlaceHeader(CPoint point); // where it now stands
    void PlaceText(const CRect& rect);
    void PlaceLink(const CRect& rect);
    COLORREF GetLinkColor(BOOL hot = FALSE) const; // NoColor: as links are

    CZynPopupWindow* m_pPopupWindow = nullptr;
    BOOL m_bDefaultContent = FALSE;
    HICON m_hIcon = nullptr;
    UINT m_nIconDpi = 0; // for which it was made
    CRect m_rectIcon = CRect(0, 0, 0, 0);
    CString m_strHeader, m_strText, m_strLink;
    UINT m_nLinkId = 0;
    BOOL m_bLinkIsCommand = FALSE;
    CSize m_sizeContent = CSize(0, 0);
    std::unique_ptr<CZynMultiLinkCtrl> m_pHeader;
    CZynStatic m_wndText;
    std::unique_ptr<CZynURLLinkButton> m_pLink;
};
