#pragma once
// The band below the header: what is typed over a column hides the rows that don't have it there.

#include <vector>

#include "controls/ZynButton.h"
#include "controls/ZynEdit.h"
#include "drawing/NoColor.h"
#include "drawing/ZynImageStrip.h"

class CZynGridCtrl;

struct CZynGridColumnFilter {
    int m_nColumn = -1;
    CString m_strFilter; // in lower case when case doesn't matter

    BOOL IsActive() const { return m_nColumn >= 0 && !m_strFilter.IsEmpty(); }
};

struct CZynGridFilterOptions {
    LPCTSTR GetPrompt() const { return m_bOwnPrompt ? m_strPrompt.GetString() : nullptr; }

    CString m_strPrompt;
    BOOL m_bOwnPrompt = FALSE;
    BOOL m_bOnlyColumns = FALSE; // only these have a field
    std::vector<int> m_columns;
    BOOL m_bIgnoreCase = FALSE;
    COLORREF m_clrHighlight = NoColor; // of the matches; -1: they aren't marked
    COLORREF m_clrHighlightText = NoColor;
    COLORREF m_colors[6] = {NoColor, NoColor, NoColor, NoColor, NoColor, NoColor}; // of the edits
    std::vector<CZynGridColumnFilter> m_filters;                                   // in the order they were first set
    BOOL m_bFilterSubRows = FALSE;                                                 // rows above others follow them
    BOOL m_bExpandGroups = FALSE;
};

class CZynGridFilterEdit : public CZynEdit
{
public:
    CZynGridFilterEdit(CZynGridCtrl* grid, int column) : m_pGrid(grid), m_nColumn(column) {}

    int GetColumn() const { return m_nColumn; }
    void SetColumn(int column) { m_nColumn = column; }

protected:
    BOOL PreTranslateMessage(MSG* msg) override;

    afx_msg BOOL OnChange();
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg UINT OnGetDlgCode();
    DECLARE_MESSAGE_MAP()

private:
    CZynGridCtrl* m_pGrid;
    int m_nColumn;
};

class CZynGridClearFiltersButton : public CZynButton
{
protected:
    void OnDraw(CDC* dc, CRect rect, UINT state) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    DECLARE_MESSAGE_MAP()

private:
    CZynImageStrip m_images;
    CZynImageStrip m_lightImages; // beside light texts
};
