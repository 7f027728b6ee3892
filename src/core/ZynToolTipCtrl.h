#pragma once
#include "core/ZynToolTipParams.h"

class CZynButton;

// The library's tooltip: a label, below it a description, at the left an image, at the bottom perhaps a footer. Its
// parent may bring the image (ZYLM_GET_TOOLTIP_IMAGE_SIZE, ZYLM_ON_DRAW_TOOLTIP_IMAGE).
class CZynToolTipCtrl : public CToolTipCtrl
{
    DECLARE_DYNCREATE(CZynToolTipCtrl)

public:
    explicit CZynToolTipCtrl(const CZynToolTipParams* pParams = nullptr);

    void SetParams(const CZynToolTipParams* pParams); // null: the defaults
    const CZynToolTipParams& GetParams() const { return m_Params; }
    void SetFooter(const CString& strText) { m_strFooter = strText; } // until the tip hides
    void SetLocation(CPoint point) { m_ptLocation = point; }          // the same, on the screen
    void SetFixedWidth(int nWidthRegular, int nWidthLargeImage);      // 0: as wide as needed

    virtual void SetDescription(CString strDescription); // the same
    virtual CSize GetIconSize();
    virtual void OnFillBackground(CDC* pDC, CRect rect, COLORREF& clrText, COLORREF& clrBorder);
    virtual CString GetLabel();
    virtual void OnDrawBorder(CDC* pDC, CRect rect, COLORREF clrBorder);
    virtual BOOL OnDrawIcon(CDC* pDC, CRect rect);
    virtual CSize OnDrawLabel(CDC* pDC, CRect rect, BOOL bCalcOnly);
    virtual CSize OnDrawDescription(CDC* pDC, CRect rect, BOOL bCalcOnly);
    virtual void OnDrawSeparator(CDC* pDC, int x1, int x2, int y);
    virtual CSize OnDrawFooter(CDC* pDC, CRect rect, BOOL bCalcOnly);

    BOOL m_bKeepAmpersands = FALSE;

protected:
    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg void OnShow(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg void OnPop(NMHDR* pNMHDR, LRESULT* pResult);
    DECLARE_MESSAGE_MAP()

private:
    CWnd* GetHost() const { return ::IsWindow(m_hHost) ? CWnd::FromHandle(m_hHost) : nullptr; }
    void ApplyDelays();
    BOOL IsDescriptionShown();
    BOOL IsImageSmall() const;
    int GetFixedWidth() const;
    CSize CalcSize();
    CString PrepareText(CString strText) const;
    void PlaceInZOrder();

    HWND m_hHost = nullptr; // the window it was made for; its owner is that one's frame
    CString m_strDescription;
    CString m_strFooter;
    CSize m_sizeImage = CSize(0, 0);
    CSize m_sizeBorder = CSize(0, 0);
    CSize m_sizePadding = CSize(0, 0);
    CPoint m_ptLocation = CPoint(-1, -1);
    int m_nFixedWidthRegular = 0;
    int m_nFixedWidthLargeImage = 0;
    BOOL m_bRestoreDelays = FALSE;
    BOOL m_bOwnerDrawsImage = FALSE;
    CZynToolTipParams m_Params;
};
