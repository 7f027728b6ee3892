#pragma once
// Offers the styles of lines, each with its picture. Create it with CBS_OWNERDRAWFIXED and CBS_HASSTRINGS.

#include "controls/ZynComboBox.h"

class CZynLineStyleComboBox : public CZynComboBox
{
    DECLARE_DYNCREATE(CZynLineStyleComboBox)

public:
    void DrawItemContent(CDC* pDC, CRect rect, int nIndex, COLORREF clrText, BOOL bSelected, BOOL bDisabled) override;
    void DrawItemImage(CDC* pDC, CRect rect, int nIndex, BOOL bDisabled) override;
    CSize GetImageSize() override;

    BOOL m_bDefaultItems = TRUE; // the window is made with the usual styles in it

protected:
    void PreSubclassWindow() override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnSysColorChange();
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    void Fill();
    void UpdateImages();

    CZynImageStrip m_ImagesNormal;
    CZynImageStrip m_ImagesSelected;
    CZynImageStrip m_ImagesDisabled;
    BOOL m_bDrawingSelected = FALSE;
};
