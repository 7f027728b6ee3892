/*
 * Shows a modal box with the product's name, the version, the years and links, and fits its own
 * size to what there is to show. The constructor prepares the texts, the data exchange puts them
 * into the controls, and OnInitDialog then lays the box out: first the bold font, then room for a
 * long name, then the gaps that empty addresses leave. The addresses and the first year are
 * static, so an application has to set them before it opens the box. A change of DPI makes the
 * bold font again and repaints everything, the logo included.
 */
#include "dialogs/ZynAboutDlg.h"

#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynSystemInfo.h"
#include "resources/dialogs/Ids.h"

BEGIN_MESSAGE_MAP(CZynAboutDlg, CZynDialog)
ON_BN_CLICKED(IDC_ABOUT_PURCHASE, &CZynAboutDlg::OnPurchase)
ON_WM_PAINT()
ON_MESSAGE(WM_DPICHANGED, &CZynAboutDlg::OnDpiChanged)
END_MESSAGE_MAP()

void ShowAboutDialog(LPCTSTR productName)
{
    CZynAboutDlg(productName).DoModal();
}

void ShowAppAboutDialog(UINT stringId)
{
    CString name;
    // A string that can't be loaded leaves the name empty, and the box opens all the same.
    name.LoadString(stringId);
    ShowAboutDialog(name);
}

CZynAboutDlg::CZynAboutDlg(LPCTSTR productName) : CZynDialog(IDD_ABOUT), m_strProduct(productName)
{
    m_bPreferLibraryResources = TRUE;
    m_strVersion.Format(u"%d.%d", ZynLibraryMajorVersion, ZynLibraryMinorVersion);
    // __DATE__ ends in the four digits of the year. With a first year of 2026, a build in 2026
    // shows "2026" and one in 2028 shows "2026-2028".
    const CString buildYear = CString(__DATE__).Right(4);
    m_strYears.Format(u"%d", FirstYear);
    if (m_strYears != buildYear)
        m_strYears += u"-" + buildYear;
    m_Support.FollowTheme();
}

void CZynAboutDlg::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    DDX_Control(dx, IDC_ABOUT_WEB, m_btnWeb);
    DDX_Control(dx, IDC_ABOUT_PURCHASE, m_btnPurchase);
    DDX_Control(dx, IDC_ABOUT_PRODUCT, m_wndProduct);
    DDX_Control(dx, IDC_ABOUT_MAIL, m_btnMail);
    DDX_Text(dx, IDC_ABOUT_PRODUCT, m_strProduct);
    DDX_Text(dx, IDC_ABOUT_VERSION, m_strVersion);
    DDX_Text(dx, IDC_ABOUT_YEARS, m_strYears);
}

BOOL CZynAboutDlg::OnInitDialog()
{
    // Attaches the controls and fills in the texts through DoDataExchange, so it has to come
    // before anything that touches them.
    CZynDialog::OnInitDialog();
    CreateBoldFont();
    // Measures with the bold font, so the font must exist by now.
    MakeRoomForName();
    m_btnMail.SetURLPrefix(u"mailto:");
    m_btnMail.SetURL(MailAddress);
    m_btnMail.SetTooltip(u"Send mail to us");
    m_btnWeb.SetURL(WebAddress);
    m_btnWeb.SetTooltip(u"Visit our web site");
    for (CZynURLLinkButton* link : {&m_btnWeb, &m_btnMail}) {
        link->textAlign = CZynButton::AlignLeft;
        link->SizeToText();
    }
    // Stays after MakeRoomForName, because it centres the dialog at its final height.
    RemoveEmptyLinks();
    SetWindowText(u"About " + m_strProduct);
    {
        CZynResourceScope scope;
        m_Logo.LoadById(IDR_ABOUT_LOGO);
    }
    if (GetExStyle() & WS_EX_LAYOUTRTL)
        m_Logo.Mirror();
    return TRUE;
}

// A long one takes several lines, and what follows moves down.
void CZynAboutDlg::MakeRoomForName()
{
    CRect name;
    m_wndProduct.GetWindowRect(name);
    CRect lines(0, 0, name.Width(), 0);
    {
        CClientDC dc(this);
        CFont* before = dc.SelectObject(&m_fontBold);
        // Only the height is worked out, at the width the control has. DT_NOPREFIX keeps an
        // ampersand in the name a plain character.
        dc.DrawText(m_strProduct, lines, DT_CALCRECT | DT_WORDBREAK | DT_NOPREFIX);
        dc.SelectObject(before);
    }
    // If the field is 16 pixels high and the name needs three lines of 16, 32 pixels are added
    // below it. A name that fits changes nothing.
    const int added = lines.Height() - name.Height();
    if (added <= 0)
        return;
    for (CWnd* control = GetWindow(GW_CHILD); control; control = control->GetWindow(GW_HWNDNEXT)) {
        CRect rect;
        control->GetWindowRect(rect);
        // Both are still screen coordinates here. What begins beside or above the name stays where
        // it is.
        if (rect.top < name.bottom)
            continue;
        ScreenToClient(rect);
        control->SetWindowPos(nullptr, rect.left, rect.top + added, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    }
    m_wndProduct.SetWindowPos(nullptr, 0, 0, name.Width(), lines.Height(), SWP_NOMOVE | SWP_NOZORDER);
    // The variable now holds the dialog's own rectangle, which grows by the same amount.
    GetWindowRect(name);
    SetWindowPos(nullptr, 0, 0, name.Width(), name.Height() + added, SWP_NOMOVE | SWP_NOZORDER);
}

// What follows moves up.
void CZynAboutDlg::RemoveEmptyLinks()
{
    if (OrderAddress.IsEmpty())
        m_btnPurchase.ShowWindow(SW_HIDE);
    int removed = 0;
    CRect webRect, mailRect;
    m_btnWeb.GetWindowRect(webRect);
    m_btnMail.GetWindowRect(mailRect);
    // The distance from one link to the next is the height of one row. With tops at 100 and 120 it
    // is 20; one empty address takes 20 pixels away, two take 40.
    const int step = mailRect.top - webRect.top;
    if (WebAddress.IsEmpty()) {
        m_btnWeb.ShowWindow(SW_HIDE);
        ScreenToClient(webRect);
        // The mail link moves up into the row of the hidden web link, so the gap is at the bottom
        // in either case.
        m_btnMail.SetWindowPos(nullptr, webRect.left, webRect.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
        removed += step;
    }
    if (MailAddress.IsEmpty()) {
        m_btnMail.ShowWindow(SW_HIDE);
        removed += step;
    }
    for (CWnd* button : {static_cast<CWnd*>(&m_btnPurchase), GetDlgItem(IDOK)}) {
        CRect rect;
        button->GetWindowRect(rect);
        ScreenToClient(rect);
        button->SetWindowPos(nullptr, rect.left, rect.top - removed, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    }
    CRect rect;
    GetWindowRect(rect);
    SetWindowPos(nullptr, 0, 0, rect.Width(), rect.Height() - removed, SWP_NOMOVE | SWP_NOZORDER);
    CenterWindow(); // which a dialog that has changed its size must do itself
}

// Runs at the start and after each change of DPI, and derives the font from the one the dialog has
// at that moment. Without a dialog font, the zeroed description leaves the choice of face and size
// to the system.
void CZynAboutDlg::CreateBoldFont()
{
    LOGFONT lf{};
    if (CFont* font = GetFont())
        font->GetLogFont(&lf);
    lf.lfWeight = FW_BOLD;
    m_fontBold.DeleteObject();
    if (m_fontBold.CreateFontIndirect(&lf))
        m_wndProduct.SetFont(&m_fontBold);
}

void CZynAboutDlg::OnPurchase()
{
    ::ShellExecuteW(nullptr, u"open", OrderAddress, nullptr, nullptr, SW_SHOWNORMAL);
    EndDialog(IDOK);
}

// --- The logo

CSize CZynAboutDlg::GetLogoSize() const
{
    return CSize(CZynCommonTools::ScaleByDpi(int(m_Logo.GetWidth()), this),
                 CZynCommonTools::ScaleByDpi(int(m_Logo.GetHeight()), this));
}

void CZynAboutDlg::OnPaint()
{
    CPaintDC dc(this);
    m_Logo.Draw(&dc, CRect(CPoint(0, 0), GetLogoSize())); // right-to-left windows begin on the right
}

LRESULT CZynAboutDlg::OnDpiChanged(WPARAM, LPARAM)
{
    // The default handling goes first, so that CreateBoldFont reads the dialog's font as it is
    // after the change.
    const LRESULT result = Default();
    CreateBoldFont();
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW);
    return result;
}
