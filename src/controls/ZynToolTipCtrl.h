#pragma once
#include "core/ZynToolTipParams.h"

class CZynButton;

// The library's tooltip: a label, below it a description, at the left an image, at the bottom perhaps a footer. Its
// parent may bring the image (ZYLM_GET_TOOLTIP_IMAGE_SIZE, ZYLM_ON_DRAW_TOOLTIP_IMAGE).
class CZynToolTipCtrl : public CToolTipCtrl
{
    DECLARE_DYNCREATE(CZynToolTipCtrl)

public:
    explicit CZynToolTipCtrl(const CZynToolTipParams* params = nullptr);

    void SetParams(const CZynToolTipParams* newParams); // null: the defaults
    const CZynToolTipParams& GetParams() const { return m_Params; }
    void SetFooter(const CString& text) { m_strFooter = text; } // until the tip hides
    void SetLocation(CPoint point) { m_ptLocation = point; }    // the same, on the screen
    void SetFixedWidth(int widthRegular, int widthLargeImage);  // 0: as wide as needed

    virtual void SetDescription(CString description); // the same
    virtual CSize GetIconSize();
    virtual void OnFillBackground(CDC* dc, CRect rect, COLORREF& textColor, COLORREF& borderColor);
    virtual CString GetLabel();
    virtual void OnDrawBorder(CDC* dc, CRect rect, COLORREF borderColor);
    virtual BOOL OnDrawIcon(CDC* dc, CRect rect);
    virtual CSize OnDrawLabel(CDC* dc, CRect rect, BOOL calcOnly);
    virtual CSize OnDrawDescription(CDC* dc, CRect rect, BOOL calcOnly);
    virtual void OnDrawSeparator(CDC* dc, int x1, int x2, int y);
    virtual CSize OnDrawFooter(CDC* dc, CRect rect, BOOL calcOnly);

    BOOL m_bKeepAmpersands = FALSE;

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnShow(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnPop(NMHDR* nmhdr, LRESULT* result);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    CWnd* GetHost() const { return ::IsWindow(m_hHost) ? CWnd::FromHandle(m_hHost) : nullptr; }
    void ApplyDelays();
    BOOL IsDescriptionShown();
    BOOL IsImageSmall() const;
    int GetFixedWidth() const;
    CSize CalcSize();
    CString PrepareText(CString text) const;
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
    BOOL m_bLabelIsTitle = FALSE; // of a balloon
    CZynToolTipParams m_Params;
};
