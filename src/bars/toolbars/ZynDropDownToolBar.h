#pragma once
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"

class CZynDropDownFrame;
class CZynDropDownToolbarButton;

// A toolbar, usually hidden, whose commands a drop-down button offers.
class CZynDropDownToolBar : public CZynToolBar
{
    DECLARE_SERIAL(CZynDropDownToolBar)

public:
    CZynDropDownToolBar() { m_bLocked = TRUE; }

    BOOL LoadBitmap(UINT id, UINT coldId = 0, UINT menuId = 0, BOOL locked = TRUE, UINT disabledId = 0,
                    UINT menuDisabledId = 0) override;
    BOOL LoadToolBar(UINT id, UINT coldId = 0, UINT menuId = 0, BOOL locked = TRUE, UINT disabledId = 0,
                     UINT menuDisabledId = 0, UINT hotId = 0) override;
    void OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHandler) override;
    CCmdTarget* GetUpdateTarget() const override;
    BOOL AllowShowOnList() const override { return FALSE; }
    BOOL OnButtonClicked(CZynToolbarButton* button) override;

protected:
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    DECLARE_MESSAGE_MAP()

private:
    CZynDropDownFrame* GetDropDownFrame() const; // null for the bar that the application made
    bool IsOutside(CPoint point) const;
};

// Holds a copy of that toolbar while it is open. It is made with `new` and deletes itself.
class CZynDropDownFrame : public CMiniFrameWnd
{
    DECLARE_DYNCREATE(CZynDropDownFrame)

public:
    // The place is where it opens on the screen; (-1, -1) is the corner of the parent.
    virtual BOOL Create(CWnd* parent, int x, int y, CZynDropDownToolBar* source);
    void RecalcLayout(BOOL notify = TRUE) override;
    void Close(); // soon: the toolbar inside may be at work

    CZynDropDownToolbarButton* m_pParentButton = nullptr;

protected:
    void PostNcDestroy() override;

    afx_msg int OnCreate(LPCREATESTRUCT create);
    afx_msg void OnClose();
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg void OnPaint();
    afx_msg int OnMouseActivate(CWnd*, UINT, UINT) { return MA_NOACTIVATE; }
    afx_msg void OnActivateApp(BOOL active, DWORD thread);
    DECLARE_MESSAGE_MAP()

private:
    bool IsParentHorizontal() const;

    std::unique_ptr<CZynDropDownToolBar> m_pToolBar;
    CZynDropDownToolBar* m_pSource = nullptr;
    CPoint m_ptPlace = CPoint(0, 0);
};

// Runs one command of a drop-down toolbar. Held down, it opens that toolbar, and the command chosen there becomes its
// own.
class CZynDropDownToolbarButton : public CZynToolbarButton
{
    DECLARE_SERIAL(CZynDropDownToolbarButton)

public:
    CZynDropDownToolbarButton() { m_bLocked = TRUE; }
    CZynDropDownToolbarButton(LPCTSTR name, CZynDropDownToolBar* toolBar);
    ~CZynDropDownToolbarButton() override;

    virtual int SetDefaultCommand(UINT command); // 0: the toolbar has no such command
    BOOL DropDownToolbar();
    CZynDropDownToolBar* GetDropDownToolBar() const;
    CZynDropDownFrame* GetFrame() const { return m_pFrame; }

    void Serialize(CArchive& archive) override;
    void CopyFrom(const CZynToolbarButton& other) override;
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customize = FALSE,
                BOOL highlight = FALSE, BOOL border = TRUE, BOOL grayDisabled = TRUE) override;
    int OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected) override;
    CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz) override;
    BOOL OnClick(CWnd* parent, BOOL delay = TRUE) override;
    BOOL OnClickUp() override;
    void OnCancel() override { StopDelay(); }
    void OnCancelMode() override { Redraw(); }
    void OnChangeParentWnd(CWnd* parent) override;
    BOOL ExportToMenuButton(CZynToolbarMenuButton& button) const override;
    BOOL OnCustomizeMenu(CMenu* menu) override;
    BOOL HasBadge() const override { return FALSE; }
    BOOL WantsExtraPadding() const override { return !m_bDrawingImage && CZynToolbarButton::WantsExtraPadding(); }

    static inline UINT m_nDropDownDelay = 500; // milliseconds, of all of them

private:
    friend class CZynDropDownFrame;

    static void CALLBACK OnDelayOver(HWND hwnd, UINT message, UINT_PTR timer, DWORD time);
    void StopDelay();
    void DrawTriangle(CDC* dc, BOOL highlight, int size) const;
    int GetTriangleSize() const;

    // The one whose delay runs
    static inline CZynDropDownToolbarButton* m_pWaiting = nullptr;
    static inline UINT_PTR m_nDelayTimer = 0;

    CZynDropDownToolBar* m_pDropDownToolBar = nullptr; // ask GetDropDownToolBar, it may be gone
    CString m_strName;
    CZynDropDownFrame* m_pFrame = nullptr; // while it is open
    int m_nCurrentImage = NoImage;
    CString m_strCurrentText;
    BOOL m_bDrawingImage = FALSE;
    BOOL m_bCurrentUserTool = FALSE;
};
