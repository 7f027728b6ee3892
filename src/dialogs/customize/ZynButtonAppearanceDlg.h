#pragma once
// The dialog in which users choose the image and the text of a button, and make images of their own.

#include <memory>
#include <vector>

#include "dialogs/ZynDialog.h"
#include "dialogs/customize/ZynButtonsList.h"

class CZynToolbarButton;
class CZynUserTool;

class CZynButtonAppearanceDlg : public CZynDialog
{
    DECLARE_DYNAMIC(CZynButtonAppearanceDlg)

public:
    // The scaled images are those of the user at the resolution of now. On a menu the choice of an image counts for
    // all items of the command. IDOK: the button was changed.
    CZynButtonAppearanceDlg(CZynToolbarButton* button, CZynImageStrip* userImages, CZynImageStrip* scaledImages,
                            CWnd* parent = nullptr, int firstImage = 0, BOOL menuMode = FALSE);
    ~CZynButtonAppearanceDlg() override;

    BOOL PreTranslateMessage(MSG* msg) override;

    static inline BOOL m_bLockTexts = FALSE; // users can't change texts of buttons

protected:
    void DoDataExchange(CDataExchange* dx) override;
    BOOL OnInitDialog() override;
    void OnOK() override;

    afx_msg void OnPaint();
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg void OnShowChosen();
    afx_msg void OnUseUserImage();
    afx_msg void OnUseDefaultImage();
    afx_msg void OnNewImage();
    afx_msg void OnEditImage();
    afx_msg void OnImageSelected();
    afx_msg void OnImageDoubleClicked();
    DECLARE_MESSAGE_MAP()

private:
    int GetDefaultImage() const; // of the command; -1: none
    BOOL CanChangeImages() const;
    BOOL HasScaledImages() const;
    void RebuildImageList();
    void RefreshScaledImages();
    void UpdateControls();
    void CalcDefaultImageRect();
    HBITMAP CreateImageForEditing(int imageIndex) const; // the caller's; below 0: an empty one
    BOOL EditImage(CBitmap& bitmap);
    BOOL ImportSVGImage(BOOL isNew);
    BOOL AskForSVGFile(CString& path);

    CZynToolbarButton* m_pButton;
    CZynImageStrip* m_pUserImages;
    CZynImageStrip* m_pScaledImages;
    CZynUserTool* m_pUserTool = nullptr;
    const int m_nFirstImage;
    const BOOL m_bMenuMode;
    int m_nSelectedImage;
    BOOL m_bShowImage;
    BOOL m_bShowText;
    BOOL m_bUseUserImage;
    CString m_strText, m_strInitialText;
    CString m_strSuffix; // with the tab that parts it from the text
    CRect m_rectDefaultImage = CRect(0, 0, 0, 0);
    CZynButtonsList m_wndImages;
    std::vector<std::unique_ptr<CZynToolbarButton>> m_ListButtons;
};
