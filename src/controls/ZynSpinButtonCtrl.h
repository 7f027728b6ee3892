#pragma once
// An up-down control that the theme draws. Beside an edit of the library the two share one border.

#include "drawing/NoColor.h"
#include "platform/platform.h"

class CZynSpinButtonCtrl : public CSpinButtonCtrl
{
    DECLARE_DYNCREATE(CZynSpinButtonCtrl)

public:
    CZynSpinButtonCtrl();

    virtual void OnDraw(CDC* dc);
    virtual CWnd* GetHost() { return host; }
    virtual BOOL IsDisabled() { return !IsWindowEnabled(); }

    BOOL onGlass = FALSE;
    BOOL useTheme;
    BOOL followImmersiveColors = FALSE;
    COLORREF backColor = NoColor;
    BOOL insideEdit = FALSE; // it is a part of its host and has no border of its own
    BOOL themeBorder;
    CWnd* host = nullptr;

    static constexpr UINT RedrawMessage = 2025; // posted: paint again

protected:
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg void OnCancelMode();
    afx_msg void OnDestroy();
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlAero(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnRoundedCornersAllowed(WPARAM, LPARAM) { return 0; }
    afx_msg LRESULT OnRedraw(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    enum Half { NoHalf, UpHalf, DownHalf }; // up is the right one where they lie side by side

    Half HitTest(CPoint point) const;
    void DrawBorder(CDC* dc, CRect& rect, CWnd* buddy);
    void DrawBackground(CDC* dc, const CRect& rect, CWnd* buddy);
    void JoinBuddy();
    void ResetHalves() { pressedHalf = hotHalf = NoHalf; }

    Half pressedHalf = NoHalf;
    Half hotHalf = NoHalf;
    BOOL trackingLeave = FALSE;
    BOOL joined = FALSE; // the edit knows of it
};
