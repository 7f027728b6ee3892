#pragma once
// The dialog for a font with its colour. What it edits are m_logFont and m_clr; OK leaves them as chosen.

#include "controls/ZynColorButton.h"
#include "controls/ZynStatic.h"
#include "dialogs/ZynDialog.h"
#include "platform/mfc/DialogItem.h"

class CZynFontPreview : public CZynStatic
{
public:
    const LOGFONT* m_pLogFont = nullptr;
    COLORREF m_clr = NoColor; // -1: as windows have it

protected:
    afx_msg void OnPaint();
    DECLARE_MESSAGE_MAP()
};

class CZynFontDlg : public CZynDialog
{
    DECLARE_DYNAMIC(CZynFontDlg)

public:
    CZynFontDlg(const LOGFONT& logFont, COLORREF color, CWnd* parent = nullptr);

    void SetSizeLimits(int minimum, int maximum); // in points

    static CString GetFontStyleName(BOOL italic, int weight, BOOL* isRegular = nullptr);
    static CString FormatPointSize(int twentieths); // to half points

    LOGFONT m_logFont;
    COLORREF m_clr;
    // For a text in several sizes or styles: the field is empty until the user chooses one for all of it.
    BOOL m_bSizeUnset = FALSE;
    BOOL m_bStyleUnset = FALSE;

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;

    afx_msg void OnFaceNameChanged();
    afx_msg void OnStyleChanged();
    afx_msg void OnSizeChanged();
    afx_msg void OnScriptChanged();
    afx_msg void OnEffectsChanged();
    afx_msg void OnColorChanged();
    DECLARE_MESSAGE_MAP()

private:
    static int CALLBACK EnumFontFamExProc(const LOGFONT* font, const TEXTMETRIC* metrics, DWORD type, LPARAM dialog);

    CComboBox& Box(int id) { return DialogItem<CComboBox>(*this, id); }
    BOOL IsSizeAllowed(int points) const;
    void FillStandardSizes();
    void AddSize(int points);
    void AddStyle(BOOL italic, int weight);
    void AddDefaultStyles();
    void SelectCurrentSize();
    void SelectCurrentStyle();
    void SelectCurrentScript();
    void ShowPreview();

    int m_nSizeMin = 0, m_nSizeMax = 0; // 0: any
    BOOL m_bStandardSizes = FALSE;
    BOOL m_bClearSizes = FALSE;
    CZynColorButton m_btnColor;
    CZynFontPreview m_preview;
};
