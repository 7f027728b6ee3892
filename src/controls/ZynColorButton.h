#pragma once
// A button that shows a colour and drops a palette to choose another one. The parent hears of the choice as of a click.

#include <vector>

#include "controls/ZynButton.h"
#include "drawing/NoColor.h"

class CZynColorButton : public CZynButton
{
    DECLARE_DYNCREATE(CZynColorButton)

public:
    void SetColor(COLORREF color); // -1: the automatic one, or none
    COLORREF GetColor() const { return m_clr; }
    void EnableAutomaticButton(LPCTSTR text, COLORREF color);
    void EnableOtherButton(LPCTSTR text) { m_strOther = text; } // empty: there is none
    void SetColors(const std::vector<COLORREF>& colors, int columns = -1);

    virtual void UpdateColor(COLORREF color); // by the user
    virtual BOOL OnDrawColorBox(CDC* dc, CRect rect, COLORREF color, BOOL automatic, BOOL selected) { return FALSE; }
    virtual void OpenColorPopup();
    virtual BOOL OpenColorDialog(COLORREF initialColor, COLORREF& color); // FALSE: cancelled

    void OnDrawContent(CDC* dc, CRect rect, UINT state) override;
    BOOL PreTranslateMessage(MSG* msg) override;

protected:
    afx_msg void OnKeyDown(UINT key, UINT repeat, UINT flags);
    afx_msg UINT OnGetDlgCode();
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    DECLARE_MESSAGE_MAP()

private:
    COLORREF m_clr = NoColor;
    COLORREF m_clrAutomatic = NoColor;
    CString m_strAutomatic;
    CString m_strOther = u"Other...";
    std::vector<COLORREF> m_colors;
    int m_nColumns = -1;
    HWND m_hwndPopup = nullptr; // the last one; it may be gone
};
