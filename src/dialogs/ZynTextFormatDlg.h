#pragma once
// The dialog for a text format: its font, how the text lies in its rectangle, and at which angle. OK leaves m_format as
// chosen.

#include <memory>

#include "controls/ZynStatic.h"
#include "dialogs/ZynDialog.h"
#include "graphics/ZynGraphicsManager.h"
#include "platform/mfc/DialogItem.h"

class CZynTextFormatPreview : public CZynStatic
{
public:
    const CZynTextFormat* m_pFormat = nullptr; // centred: the box itself is pushed to the chosen sides
    CString m_strSample = u"AaBb";
    int m_nHorzAlign = ZynTextLeading;
    int m_nVertAlign = ZynParagraphNear;

protected:
    afx_msg void OnPaint();
    DECLARE_MESSAGE_MAP()

private:
    std::unique_ptr<CZynGraphicsManager> m_manager;
};

class CZynTextFormatDlg : public CZynDialog
{
    DECLARE_DYNAMIC(CZynTextFormatDlg)

public:
    explicit CZynTextFormatDlg(const CZynTextFormat& format, CWnd* parent = nullptr);

    static BYTE CharsetFromLocaleIndex(int index);
    void BuildTextFormat(CZynTextFormat& format, BOOL preview); // from the controls

    CZynTextFormat m_format;
    BOOL m_bSizeInPoints = FALSE; // shown so, where the format counts pixels

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;
    void OnOK() override;
    afx_msg void OnFormatChanged();
    DECLARE_MESSAGE_MAP()

private:
    double GetShownSize() const;
    double ReadSize();
    CComboBox& Box(int id) { return DialogItem<CComboBox>(*this, id); }

    CZynTextFormat m_shown;
    CZynTextFormatPreview m_preview;
};
