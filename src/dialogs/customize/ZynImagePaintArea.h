#pragma once
// The enlarged picture of an image, on which the user draws pixel by pixel.

#include "drawing/NoColor.h"
#include "drawing/ZynDibBits.h"
#include "platform/platform.h"

class CZynImageEditDlg;

class CZynImagePaintArea : public CButton
{
    DECLARE_DYNAMIC(CZynImagePaintArea)

public:
    enum Tool { Pencil, Fill, Line, Rectangle, Ellipse, PickColor };
    static constexpr COLORREF Transparent = RGB(192, 192, 192); // in images without alpha

    explicit CZynImagePaintArea(CZynImageEditDlg* dialog) : m_pDialog(dialog) {}
    ~CZynImagePaintArea() override;

    void SetBitmap(CBitmap* bitmap); // draws right into it
    void SetColor(COLORREF clr) { m_clr = clr; }
    COLORREF GetColorAt(CPoint pixel) const;
    BOOL HasAlpha() const { return m_Bits.m_nBytesPerPixel == 4; }
    CSize GetContentSize() const; // with whole cells

    int m_nTool = Pencil;

    void DrawItem(LPDRAWITEMSTRUCT draw) override;

protected:
    void PreSubclassWindow() override;

    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point) { OnLButtonDown(flags, point); }
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnSize(UINT type, int cx, int cy);
    DECLARE_MESSAGE_MAP()

private:
    BOOL IsShapeTool() const { return m_nTool == Line || m_nTool == Rectangle || m_nTool == Ellipse; }
    void UpdateCells();
    CPoint PointToPixel(CPoint point) const;
    CRect GetCell(CPoint pixel) const;
    BOOL IsOverImage(CPoint point) const;
    void SetPixelAt(CDC& dc, CPoint pixel);
    void DrawFreehand(CPoint from, CPoint to);
    void DrawShape();
    void FillAt(CPoint pixel);
    void FloodFill32(CPoint pixel);
    void RestoreImage();
    void OnImageChanged();

    CZynImageEditDlg* m_pDialog;
    CBitmap* m_pBitmap = nullptr;
    CSize m_sizeImage = CSize(0, 0);
    CSize m_sizeCell = CSize(1, 1);
    CZynDibBits m_Bits; // of images with alpha
    COLORREF m_clr = 0;
    BOOL m_bDrawing = FALSE; // since the button went down on the image
    CPoint m_ptStart = CPoint(0, 0);
    CPoint m_ptEnd = CPoint(0, 0);
    CBitmap m_Before; // what a shape is drawn over again and again while the mouse moves
    HCURSOR m_Cursors[PickColor + 1] = {};
};
