/*
 * The first dialog handles the name alone; the second derives from it, with another template, and
 * adds a list of images. Name and image index are public, as input before the dialog runs and as
 * result after it.
 */
#pragma once
// Dialogs that ask for the name of a tab, a group or a command.

#include <memory>
#include <vector>

#include "controls/ZynEdit.h"
#include "dialogs/ZynDialog.h"
#include "dialogs/customize/ZynButtonsList.h"
#include "drawing/ZynImageStrip.h"

class CZynRibbonRenameDlg : public CZynDialog
{
public:
    explicit CZynRibbonRenameDlg(CWnd* parent);

    CString m_strName;
    // When FALSE, OK stays disabled as long as the name is empty.
    BOOL m_bAllowEmpty = TRUE;

protected:
    CZynRibbonRenameDlg(UINT dialogTemplate, CWnd* parent);

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;
    afx_msg void OnChangeName();
    DECLARE_MESSAGE_MAP()
};

// Also for its image.
class CZynRibbonRenameSymbolDlg : public CZynRibbonRenameDlg
{
public:
    CZynRibbonRenameSymbolDlg(const CZynImageStrip& images, CWnd* parent);
    ~CZynRibbonRenameSymbolDlg() override;

    int m_nImage = -1; // none

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;
    afx_msg void OnImageClicked();
    DECLARE_MESSAGE_MAP()

private:
    CZynImageStrip m_images;
    // Owns the buttons that m_wndImages points to. It is declared before the list, so it is
    // destroyed after it.
    std::vector<std::unique_ptr<CZynToolbarButton>> m_buttons;
    CZynButtonsList m_wndImages{TRUE};
};
