#pragma once
// A value that is chosen in a dialog, which drops from the cell's button.

#include "grid/ZynGridItem.h"

class CZynDialog;

class CZynGridPopupDlgItem : public CZynGridItem
{
    DECLARE_SERIAL(CZynGridPopupDlgItem)

public:
    CZynGridPopupDlgItem();
    ~CZynGridPopupDlgItem() override;

    void SetDialog(CRuntimeClass* dialogClass, UINT templateId, LPARAM lParam = 0, BOOL sizing = FALSE,
                   BOOL rightAlign = FALSE);

    virtual BOOL OnShowPopupDialog(CRect itemRect); // or closes it
    virtual void OnInitPopupDialog(CZynDialog* dialog) {}
    virtual void OnPopupDialogClosed(LPCTSTR text, BOOL accepted);

    BOOL CanSpillText() override { return FALSE; }
    BOOL OnClickValue(CPoint point) override;
    CComboBox* CreateCombo(CWnd* grid, CRect rect) override { return nullptr; }
    BOOL OnEditKey(UINT key) override;
    BOOL OnKillFocus(CWnd* newFocus) override;
    BOOL OnEditKillFocus() override { return !::IsWindow(m_hwndPopup); }
    BOOL OnEndEdit() override;
    void CopyFrom(const CZynGridItem& source) override;

protected:
    CRuntimeClass* m_pDialogClass = nullptr;
    UINT m_nTemplate = 0;
    BOOL m_bSizing = FALSE;
    BOOL m_bRightAlign = FALSE;
    LPARAM m_lParam = 0;
    HWND m_hwndPopup = nullptr; // around the dialog
};
