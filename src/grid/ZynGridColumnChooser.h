/*
 * Declares a mini frame window that hosts an owner-drawn list box working on a grid's columns. The
 * frame keeps the list as a member, stores the switch for resizing in it and hands it out through
 * GetList. Messages that reach the list's nested scroll bar object go on from there to the plain
 * list box procedure. The frame is also the dialog host for the object that draws its caption, and
 * its grid pointer is null until a grid is set.
 */
#pragma once
// The window with the columns that aren't shown. They are dragged from and to the header.

#include <memory>

#include "controls/ZynNcScrollBars.h"
#include "core/ZynDialogHost.h"
#include "platform/platform.h"

class CZynDialogSupport;
class CZynGridColumnsInfo;
class CZynGridCtrl;

class CZynGridColumnChooserList : public CListBox
{
public:
    explicit CZynGridColumnChooserList(CZynGridColumnsInfo* columns);

    BOOL Fill(); // FALSE: there are none
    void SizeFrame();
    int GetLineHeight();

    BOOL m_bThemed = FALSE;
    BOOL m_bResizable = FALSE; // else the frame is as large as its columns need

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void MeasureItem(LPMEASUREITEMSTRUCT measure) override;
    void DrawItem(LPDRAWITEMSTRUCT draw) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnKeyDown(UINT key, UINT repeat, UINT flags);
    DECLARE_MESSAGE_MAP()

private:
    void ShowSelected();

    class ScrollBars : public CZynNcScrollBars
    {
    public:
        explicit ScrollBars(CZynGridColumnChooserList& list) : CZynNcScrollBars(&list), m_list(list) {}
        LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            // The qualified call passes by the list's own WindowProc override. A plain virtual
            // call would enter that override again instead of reaching the list box.
            return m_list.CListBox::WindowProc(message, wParam, lParam);
        }

    private:
        CZynGridColumnChooserList& m_list;
    };

    ScrollBars m_scrollBars{*this};
    // A plain pointer, and the list declares no destructor, so the columns have to outlive the
    // list.
    CZynGridColumnsInfo* m_pColumns;
};

class CZynGridColumnChooser : public CMiniFrameWnd, public CZynDialogHost
{
    DECLARE_DYNAMIC(CZynGridColumnChooser)

public:
    explicit CZynGridColumnChooser(CZynGridColumnsInfo* columns);

    using CMiniFrameWnd::Create;
    virtual BOOL Create(CZynGridCtrl* grid, const CRect& rect, CWnd* parent, DWORD style);
    virtual void UpdateList();
    // Out of sight with its grid: it comes back as soon as that is painted.
    static void HideWith(CZynGridCtrl& grid);
    void SetResizable(BOOL resizable) { m_wndList.m_bResizable = resizable; }
    void SetThemed(BOOL themed);
    CZynGridColumnChooserList& GetList() { return m_wndList; }
    CZynDialogSupport* GetDialogSupport() override { return m_pFrame.get(); }
    CFont* GetHostFont(int, const CString&) override { return nullptr; }

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void PostNcDestroy() override;
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnWindowPosChanged(WINDOWPOS* pos);
    afx_msg void OnClose();
    afx_msg void OnPaint();
    DECLARE_MESSAGE_MAP()

private:
    CZynGridColumnChooserList m_wndList;
    // The type is only declared above, so code that destroys a chooser needs its full definition.
    std::unique_ptr<CZynDialogSupport> m_pFrame; // draws the caption as dialogs have it
    CZynGridCtrl* m_pGrid = nullptr;
    BOOL m_bEmpty = TRUE;
};
