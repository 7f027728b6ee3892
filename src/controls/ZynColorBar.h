#pragma once
// A bar of colour cells from which one colour is picked. It drops from a button, is a toolbar once it was torn off from
// there, and stands in dialogs as a control. What is chosen is a command: the button's, or the control's id.

#include <vector>

#include "menus/ZynPopupMenuBar.h"

class CZynColorBar : public CZynPopupMenuBar
{
    DECLARE_SERIAL(CZynColorBar)

public:
    CZynColorBar();                                           // a bar of its own
    CZynColorBar(const CZynColorBar& source, UINT commandId); // torn off

    using CZynPopupMenuBar::Create;
    // A toolbar with colours of its own. Below 1, rows and columns are as many as fit.
    BOOL Create(CWnd* parent, DWORD style, UINT id, CPalette* palette, int columns = -1, int rowsDockedHorz = -1,
                int columnsDockedVert = -1);
    // Fills the rectangle with cells as large as it allows. Without a palette, the colours of the system's default one;
    // columns below 1 are chosen to fit.
    virtual BOOL CreateControl(CWnd* parent, const CRect& rect, UINT id, int columns = -1, CPalette* palette = nullptr);

    void SetColor(COLORREF clr); // -1: automatic
    COLORREF GetColor() const { return m_clrSelected; }
    void EnableAutomaticButton(LPCTSTR text, COLORREF automaticColor, BOOL enable = TRUE); // -1: no box beside it
    void EnableOtherButton(LPCTSTR text, BOOL enable = TRUE); // for colours that have no cell
    // A group of its own, for those that a document uses already. Without any it doesn't show.
    void SetDocumentColors(LPCTSTR label,
                           const std::vector<COLORREF>& colors); // only popups and floating bars have room
    virtual BOOL OpenColorDialog(COLORREF initialColor, COLORREF& clr);
    virtual BOOL OnDrawColorCell(CDC* dc, CRect rect, COLORREF clr, BOOL automatic, BOOL selected) { return FALSE; }

    static int InitColors(CPalette* logPalette, std::vector<COLORREF>& colors); // how many

    void LayoutButtons() override;
    CSize GetPopupBarSize(BOOL vertical) override;
    CSize CalcLayout(DWORD mode, int length = -1) override;
    BOOL HasImageGutter() const override { return FALSE; }
    BOOL OnKey(UINT key) override;
    CCmdTarget* GetUpdateTarget() const override // of a control, not the frame behind its dialog
    {
        return m_bControl ? GetOwner() : CZynPopupMenuBar::GetUpdateTarget();
    }
    HRESULT accDoDefaultAction(VARIANT child) override;
    void Serialize(CArchive& archive) override;
    UINT GetCommandId() const { return m_nCommandId ? m_nCommandId : UINT(GetDlgCtrlID()); }

    int m_nRowsDockedHorz = -1; // of a docked bar; below 1: as many as its columns make
    int m_nColumnsDockedVert = -1;
    BOOL m_bSystemDialog = FALSE; // for other colours

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* params);
    afx_msg void OnNcPaint();
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnAskForColor(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    friend class CZynToolBarColorButton;

    void Rebuild();
    void AddCell(int kind, COLORREF clr, LPCTSTR text = nullptr);
    void InitCellSize();
    void AdjustCellSize();
    int GetColumns(BOOL vertical) const;
    BOOL AreDocumentColorsShown() const { return !m_DocumentColors.empty() && (!IsToolBar() || IsFloating()); }
    BOOL IsToolBar() const; // on its own in a frame
    BOOL IsDraggedAt(CPoint point) const { return IsToolBar() && HitTest(point) < 0; }
    int GetCurrentCell() const;
    int FindCellBeside(int from, UINT key) const;
    BOOL ChooseCell(const CZynToolbarButton* button); // FALSE: there is no command to send yet
    void Choose(COLORREF clr);

    std::vector<COLORREF> m_Colors;
    int m_nColumns = 0;
    UINT m_nCommandId = 0; // 0: the window's
    BOOL m_bControl = FALSE;
    CSize m_sizeCell = CSize(18, 18);
    int m_nMargin = 4;
    CSize m_sizeOffset = CSize(0, 0); // centres the cells
    COLORREF m_clrSelected = NoColor;
    COLORREF m_clrAutomatic = NoColor;
    CString m_strAutomatic, m_strOther; // empty: there is no such button
    CString m_strDocument;
    std::vector<COLORREF> m_DocumentColors;
};

class CZynToolBarColorButton : public CZynToolbarButton
{
    DECLARE_DYNCREATE(CZynToolBarColorButton)

public:
    enum Kind { Color, Automatic, Other, Custom, Label }; // custom: the selected colour that has no cell of its own

    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customize = FALSE,
                BOOL highlight = FALSE, BOOL border = TRUE, BOOL grayDisabled = TRUE) override;
    BOOL OnClickUp() override;
    BOOL GetCustomToolTipText(CString& text) const override;
    BOOL GetCustomDescription(CString& text) const override { return GetCustomToolTipText(text); }

    int m_nKind = Color;
    COLORREF m_clr = NoColor;
    BOOL m_bOfDocument = FALSE;
};
