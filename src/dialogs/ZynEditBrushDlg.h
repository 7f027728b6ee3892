#pragma once
// The dialog for a brush: its kind, two colours and opacity. OK leaves m_brush as chosen.

#include <memory>

#include "controls/ZynColorButton.h"
#include "controls/ZynStatic.h"
#include "dialogs/ZynDialog.h"
#include "graphics/ZynGraphicsManager.h"

class CZynBrushPreview : public CZynStatic
{
public:
    const CZynBrush* m_pBrush = nullptr;

protected:
    afx_msg void OnPaint();
    DECLARE_MESSAGE_MAP()

private:
    std::unique_ptr<CZynGraphicsManager> m_manager;
};

class CZynEditBrushDlg : public CZynDialog
{
    DECLARE_DYNAMIC(CZynEditBrushDlg)

public:
    explicit CZynEditBrushDlg(const CZynBrush& brush, CWnd* parent = nullptr);

    CZynBrush m_brush;
    COLORREF m_clrDefault1 = RGB(0, 120, 212); // for a brush that had no colours
    COLORREF m_clrDefault2 = RGB(255, 255, 255);

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;
    afx_msg void UpdateBrush();
    afx_msg void OnSwap();
    afx_msg void OnHScroll(UINT code, UINT position, CScrollBar* scrollBar);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    BOOL m_bDefaultsPending;
    CZynButton m_btnSwap;
    CZynColorButton m_btnColor1;
    CZynColorButton m_btnColor2;
    CZynBrushPreview m_preview;
};
