#pragma once
// Offers the styles of lines, each with its picture. Create it with CBS_OWNERDRAWFIXED and CBS_HASSTRINGS.

#include "controls/ZynComboBox.h"

class CZynLineStyleComboBox : public CZynComboBox
{
    DECLARE_DYNCREATE(CZynLineStyleComboBox)

public:
    void DrawItemContent(CDC* dc, CRect rect, int index, COLORREF textColor, BOOL isSelected, BOOL disabled) override;
    void DrawItemImage(CDC* dc, CRect rect, int index, BOOL disabled) override;
    CSize GetImageSize() override;

    BOOL m_bDefaultItems = TRUE; // the window is made with the usual styles in it

protected:
    void PreSubclassWindow() override;
    void OnLookChanged(LookChange change) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSysColorChange();
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    void Fill();
    void UpdateImages();

    CZynImageStrip m_ImagesNormal;
    CZynImageStrip m_ImagesSelected;
    CZynImageStrip m_ImagesDisabled;
    BOOL m_bDrawingSelected = FALSE;
};
