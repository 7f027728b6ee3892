#pragma once
// The About dialog that an application can show for itself: its name, the library's version, and where to find more.

#include "controls/ZynURLLinkButton.h"
#include "dialogs/ZynDialog.h"
#include "svg/ZynSVGImage.h"

constexpr int ZynLibraryMajorVersion = 1;
constexpr int ZynLibraryMinorVersion = 0;

void ShowAboutDialog(LPCTSTR productName);
void ShowAppAboutDialog(UINT stringId = AFX_IDS_APP_TITLE);

class CZynAboutDlg : public CZynDialog
{
public:
    explicit CZynAboutDlg(LPCTSTR productName);

    // The application's own. What is empty isn't shown.
    static inline CString WebAddress;
    static inline CString OrderAddress;
    static inline CString MailAddress;
    static inline int FirstYear = 2026;

protected:
    void DoDataExchange(CDataExchange* dx) override;
    BOOL OnInitDialog() override;

    afx_msg void OnPurchase();
    afx_msg void OnPaint();
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    CSize GetLogoSize() const;
    void CreateBoldFont();
    void MakeRoomForName();
    void RemoveEmptyLinks();

    CZynURLLinkButton m_btnWeb;
    CZynButton m_btnPurchase;
    CStatic m_wndProduct;
    CZynURLLinkButton m_btnMail;
    CString m_strProduct;
    CString m_strVersion;
    CString m_strYears;
    CFont m_fontBold;
    CZynSVGImage m_Logo;
};
