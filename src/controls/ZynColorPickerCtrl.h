#pragma once
// A surface from which a colour is picked: hue and saturation as a picture or a wheel, a bar of luminances, a honeycomb
// of colours or a row of greys; or the new colour above the old one. The parent gets BN_CLICKED for each change by
// hand, and BN_DOUBLECLICKED when the choice is meant to be final.

#include <array>
#include <vector>

#include "controls/ZynControlLook.h"
#include "drawing/NoColor.h"

class CZynColorPickerCtrl : public CButton, public CZynControlLook
{
    DECLARE_DYNCREATE(CZynColorPickerCtrl)

public:
    enum Type { Preview, LuminanceBar, Picture, Honeycomb, GrayRow, HueStrip, Wheel };
    enum Align { AlignNear = 0, AlignRight = 2, AlignCenter = 6, AlignBottom = 8 }; // of the wheel's square
    struct Shade {                                                                  // each from 0 to 1
        double hue = 0;
        double luminance = 0;
        double saturation = 0;
    };

    CZynColorPickerCtrl() = default;
    ~CZynColorPickerCtrl() override;

    void SetType(int type, BOOL redraw = TRUE);
    int GetType() const { return m_nType; }
    // A pin of -1 stands for the current colour. What is set here is told to nobody.
    void SetColor(COLORREF color, int pin = -1, BOOL redraw = TRUE);
    void SetHue(double hue, int pin = -1, BOOL redraw = TRUE) { SetHLS(hue, -1, -1, pin, redraw); }
    void SetLuminance(double luminance, int pin = -1, BOOL redraw = TRUE) { SetHLS(-1, luminance, -1, pin, redraw); }
    void SetSaturation(double saturation, int pin = -1, BOOL redraw = TRUE) { SetHLS(-1, -1, saturation, pin, redraw); }
    void SetHLS(double hue, double luminance, double saturation, int pin = -1, BOOL redraw = TRUE); // below 0: stays
    void SetOldColor(COLORREF color); // below the new one in a preview
    COLORREF GetColor(int pin = -1) const;
    Shade GetHLS(int pin = -1) const; // of a pin that isn't there: -1
    void SetCurrentPin(int pin);
    int GetCurrentPin() const { return m_nCurrentPin; }

    virtual void DrawCursor(CDC* dc, const CRect& rect);
    virtual void DrawPinLine(CDC* dc, int pin, int centerX, int centerY, COLORREF color);

    void DrawItem(LPDRAWITEMSTRUCT draw) override;

    int m_nLuminanceBarWidth = 20;        // at 96 DPI
    std::vector<COLORREF> m_presetColors; // for the cells in their order, in place of the computed ones
    std::vector<Shade> m_pins;            // several colours on one wheel
    BOOL m_bShowLines = FALSE;            // from the wheel's centre to its pins
    BOOL m_bLuminanceFollowsPin = FALSE;  // the wheel gets lighter and darker with its pin
    double m_dblWheelStart = 0;           // degrees
    BOOL m_bWheelForward = FALSE;         // hues follow the angle, not run against it
    int m_nHorzAlign = AlignCenter;       // of the wheel
    int m_nVertAlign = AlignCenter;
    CZynColorPickerCtrl* m_pNeighbour = nullptr; // the keys lead from the honeycomb down to the greys, and back up

protected:
    void PreSubclassWindow() override;
    BOOL PreCreateWindow(CREATESTRUCT& createStruct) override;
    void OnLookChanged(LookChange change) override;

    afx_msg BOOL OnEraseBkgnd(CDC* dc) { return TRUE; }
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnKeyDown(UINT key, UINT repeat, UINT flags);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg UINT OnGetDlgCode() { return DLGC_WANTARROWS; }
    afx_msg void OnSysColorChange();
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    struct Cell {
        CPoint center;
        int size;
        COLORREF color;

        std::array<POINT, 6> GetCorners(int grow = 0) const;
        BOOL Contains(CPoint point) const;
    };

    int Scale(int size);
    CRect GetClient();
    CRect GetSurface();    // where the colours lie
    CRect GetSquareRect(); // of the wheel
    double GetWheelRadius();
    CPoint GetCursorPos(const Shade& shade);
    CRect GetCursorRect(const Shade& shade);
    int FindPin(CPoint point);
    const Shade& GetShownShade() const;

    void MakeCells();
    void MakeHoneycomb();
    void MakeGrayRow();
    void AddCell(CPoint center, int size, COLORREF color) { m_cells.push_back({center, size, color}); }
    void DropCells(); // the next ones have the same colours
    int FindCell(CPoint point) const;
    int GetCurrentCell() const;
    int FindCellBeside(int from, UINT key) const;
    BOOL ChooseCell(int cell);

    Shade GetShadeAt(CPoint point, UINT flags);
    Shade GetShadeBeside(UINT key) const;
    BOOL ChooseShade(const Shade& shade);
    void Notify(UINT code = BN_CLICKED);
    void Refresh(BOOL redraw = TRUE);

    void DropPicture();
    void MakePicture(CSize size);
    void DrawPicture(CDC* dc);
    void DrawCells(CDC* dc);
    void DrawBar(CDC* dc);
    void DrawPreview(CDC* dc);
    void DrawHexagon(CDC* dc, const Cell& cell);
    void DrawRing(CDC* dc, const CRect& rect, COLORREF fill, BOOL selected);
    void DrawTriangle(CDC* dc, const std::array<POINT, 3>& corners, COLORREF fill, COLORREF line);
    double GetPictureLuminance() const;
    COLORREF GetFrameColor() const;

    int m_nType = Picture;
    Shade m_shade;
    COLORREF m_clr = 0;
    COLORREF m_clrOld = 0;
    int m_nCurrentPin = -1;
    CSize m_sizeGrab = CSize(0, 0); // from the mouse to the middle of the pin that it holds
    HBITMAP m_hPicture = nullptr;   // of the surface
    CSize m_sizePicture = CSize(0, 0);
    double m_dblPictureLuminance = -1;
    std::vector<Cell> m_cells;
    std::vector<COLORREF> m_keptColors; // of the cells before the last change of size
    int m_nCell = -1;                   // the one chosen last; others may have the same colour
};
