/*
 * Lets the user edit a name and, in the second dialog, also choose one of a set of images. The
 * caller sets the public members before the dialog runs and reads them back afterwards. Each
 * change of the name goes through OnChangeName, which decides whether OK can be pressed, and each
 * click on an image updates the index in m_nImage.
 */
#include "ribbon/customize/ZynRibbonRenameDlg.h"

#include "bars/toolbars/ZynToolbarButton.h"
#include "dialogs/ZynControlsLayout.h"
#include "platform/mfc/DialogItem.h"
#include "resources/ribbon/CustomizeIds.h"

BEGIN_MESSAGE_MAP(CZynRibbonRenameDlg, CZynDialog)
ON_EN_CHANGE(IDC_RIBBON_ITEM_NAME, &CZynRibbonRenameDlg::OnChangeName)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(CZynRibbonRenameSymbolDlg, CZynRibbonRenameDlg)
ON_BN_CLICKED(IDC_RIBBON_ITEM_IMAGES, &CZynRibbonRenameSymbolDlg::OnImageClicked)
END_MESSAGE_MAP()

CZynRibbonRenameDlg::CZynRibbonRenameDlg(CWnd* parent) : CZynRibbonRenameDlg(IDD_RIBBON_RENAME, parent) {}

CZynRibbonRenameDlg::CZynRibbonRenameDlg(UINT dialogTemplate, CWnd* parent) : CZynDialog(dialogTemplate, parent)
{
    m_bPreferLibraryResources = TRUE;
    m_Support.FollowTheme();
}

void CZynRibbonRenameDlg::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    DDX_Text(dx, IDC_RIBBON_ITEM_NAME, m_strName);
}

BOOL CZynRibbonRenameDlg::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    // The edit box already holds the initial name here, so OK is disabled from the start when that
    // name is empty and must not be.
    OnChangeName();
    return TRUE;
}

void CZynRibbonRenameDlg::OnChangeName()
{
    if (m_bAllowEmpty)
        return;
    // The name is fetched from the edit box first, because the test below looks at the member.
    UpdateData(TRUE);
    DialogItem(*this, IDOK).EnableWindow(!m_strName.IsEmpty());
}

CZynRibbonRenameSymbolDlg::CZynRibbonRenameSymbolDlg(const CZynImageStrip& images, CWnd* parent)
    : CZynRibbonRenameDlg(IDD_RIBBON_RENAME_SYMBOL, parent)
{
    images.CopyTo(m_images);
    EnableControlsLayout();
}

// Defined here because unique_ptr needs the complete CZynToolbarButton to delete the buttons.
CZynRibbonRenameSymbolDlg::~CZynRibbonRenameSymbolDlg() = default;

void CZynRibbonRenameSymbolDlg::DoDataExchange(CDataExchange* dx)
{
    CZynRibbonRenameDlg::DoDataExchange(dx);
    DDX_Control(dx, IDC_RIBBON_ITEM_IMAGES, m_wndImages);
}

BOOL CZynRibbonRenameSymbolDlg::OnInitDialog()
{
    CZynRibbonRenameDlg::OnInitDialog();
    if (auto* layout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_Support.GetControlsLayout())) {
        using Layout = CZynStaticLayout;
        const CPoint whole(100, 100);
        layout->AddControlByID(IDC_RIBBON_ITEM_IMAGES, Layout::None, Layout::Both, &whole, &whole);
        layout->AddControlByID(IDC_RIBBON_TARGET_LABEL, Layout::Vertical, Layout::None, &whole, &whole);
        layout->AddControlByID(IDC_RIBBON_ITEM_NAME, Layout::Vertical, Layout::Horizontal, &whole, &whole);
        for (const UINT id : {IDOK, IDCANCEL})
            layout->AddControlByID(id, Layout::Both, Layout::None, &whole, &whole);
    }
    m_wndImages.SetImages(&m_images);
    for (int i = 0; i < m_images.GetCount(); ++i) {
        // Button i shows image i, so the image of the selected button is also its index in the
        // strip.
        m_buttons.push_back(std::make_unique<CZynToolbarButton>(UINT(0), i));
        m_wndImages.AddButton(m_buttons.back().get());
    }
    m_wndImages.SelectImage(m_nImage);
    // The focus is set by hand, and FALSE keeps Windows from moving it to the first control.
    GotoDlgCtrl(GetDlgItem(IDC_RIBBON_ITEM_NAME));
    return FALSE;
}

void CZynRibbonRenameSymbolDlg::OnImageClicked()
{
    const CZynToolbarButton* button = m_wndImages.GetSelectedButton();
    m_nImage = button ? button->GetImage() : -1;
}
