#pragma once
// A palette that drops from a button or a cell. It closes with the choice.

#include <vector>

#include "controls/ZynColorBar.h"
#include "menus/ZynPopupMenu.h"

class CColorPopup : public CZynPopupMenu
{
    DECLARE_DYNAMIC(CColorPopup)

public:
    CZynPopupMenuBar* GetMenuBar() override { return &m_wndColorBar; }

    // Without colours of its own it shows the system's.
    class PaletteBar : public CZynColorBar
    {
    public:
        BOOL Create(CWnd* parent, DWORD style, UINT id) override;
        BOOL OpenColorDialog(COLORREF initialColor, COLORREF& clr) override;
        BOOL OnDrawColorCell(CDC* dc, CRect rect, COLORREF clr, BOOL automatic, BOOL selected) override;
        void OnUpdateCmdUI(CFrameWnd*, BOOL) override {} // its colours are no commands of the application

        std::vector<COLORREF> m_colors;
        int m_nColumns = -1;
    };
    PaletteBar m_wndColorBar;
    BOOL m_bInCustomizeMode = FALSE; // it opens even then

protected:
    // The bar has the colour, and still lives. The popup doesn't go by itself.
    virtual void OnColorChosen() = 0;
    virtual void OnOtherColor() = 0; // one that has no cell is wanted
    virtual BOOL OnDrawCell(CDC* dc, CRect rect, COLORREF clr, BOOL automatic, BOOL selected) { return FALSE; }

    BOOL InitMenuBar() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnKeyDown(UINT key, UINT repeat, UINT flags);
    DECLARE_MESSAGE_MAP()
};
