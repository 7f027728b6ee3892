#pragma once
// The system's IP address control with edits of the library as its fields. The theme draws what lies between them.

#include <memory>
#include <vector>

#include "controls/ZynEdit.h"

class CZynIPAddressCtrl : public CIPAddressCtrl
{
    DECLARE_DYNCREATE(CZynIPAddressCtrl)

public:
    void SetColorTheme(const CZynEditColorTheme& colors, BOOL redraw = TRUE);
    void SetVerticalAlignment(int alignment); // as CZynEdit has it

    virtual void OnDraw(CDC* dc);

    BOOL m_bVisualManagerStyle = FALSE;

protected:
    void PreSubclassWindow() override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnNcPaint();
    afx_msg void OnPaint();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnEnable(BOOL enable);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnRoundedCornersAllowed(WPARAM, LPARAM) { return TRUE; }
    DECLARE_MESSAGE_MAP()

private:
    void TakeFields();
    COLORREF GetBorderColor() const;
    BOOL HasOwnBorder() const { return m_bVisualManagerStyle || GetBorderColor() != NoColor; }
    void DrawBorder(CDC* dc);
    std::vector<CZynEdit*> GetVisibleFields() const; // from the left to the right

    std::vector<std::unique_ptr<CZynEdit>> m_fields;
    CZynEditColorTheme m_Colors;
    int m_nVertAlignment = 0;
};
