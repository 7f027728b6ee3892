#pragma once
// The dialog in which users draw the image of a button.

#include "bars/toolbars/ZynToolBar.h"
#include "controls/ZynColorBar.h"
#include "dialogs/ZynDialog.h"
#include "dialogs/customize/ZynImagePaintArea.h"

class CZynImageEditToolBar : public CZynToolBar
{
public:
    BOOL AllowShowOnList() const override { return FALSE; }
    BOOL AllowAltCustomization() const override { return FALSE; }
    void AdjustSizeImmediate(BOOL recalc = TRUE) override; // it has its own place, not a frame's
    void OnChangeVisualManager() override;
};

class CZynImageEditDlg : public CZynDialog
{
    DECLARE_DYNAMIC(CZynImageEditDlg)

public:
    // Everything drawn goes into the bitmap at once: on Cancel the caller throws it away. Without a depth, that of the
    // bitmap.
    explicit CZynImageEditDlg(CBitmap* bitmap, CWnd* parent = nullptr, int bitsPerPixel = -1);

    void OnColorPicked(COLORREF clr);
    void RedrawPreview();
    void EraseArea(CDC* dc, const CRect& rect); // as the dialog's background

    BOOL PreTranslateMessage(MSG* msg) override;

protected:
    void DoDataExchange(CDataExchange* dx) override;
    BOOL OnInitDialog() override;

    afx_msg void OnPaint();
    afx_msg LRESULT OnKickIdle(WPARAM, LPARAM);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg void OnTool(UINT command);
    afx_msg void OnUpdateTool(CCmdUI* cmdUI);
    afx_msg void OnCopy();
    afx_msg void OnPaste();
    afx_msg void OnUpdatePaste(CCmdUI* cmdUI);
    afx_msg void OnClear();
    afx_msg void OnColorChosen();
    DECLARE_MESSAGE_MAP()

private:
    CRect GetPlace(int id); // of a control that another one stands in for
    BOOL CreateToolBar();
    BOOL CreateColorBar();
    void PlacePaintArea();
    void CalcPreviewRect();
    HBITMAP GetClipboardImage(); // the caller's

    CBitmap* m_pBitmap;
    CSize m_sizeImage = CSize(0, 0);
    int m_nBitsPerPixel;
    CZynImagePaintArea m_PaintArea{this};
    CZynImageEditToolBar m_wndToolBar;
    CZynColorBar m_wndColorBar;
    CRect m_rectPreview = CRect(0, 0, 0, 0);
};
