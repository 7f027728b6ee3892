#pragma once
// Shows the whole text of an item that is cut off in its list, tree or grid, exactly over the item. It never takes the
// focus; the mouse works through it.

#include <functional>

#include "platform/platform.h"

class CZynInplaceToolTipCtrl : public CWnd
{
    DECLARE_DYNAMIC(CZynInplaceToolTipCtrl)

public:
    using CWnd::Create;
    virtual BOOL Create(CWnd* owner); // once; it stays hidden until there is something to show

    // The item stands on the screen. TRUE: the tip is shown.
    BOOL Show(CRect itemRect, const CString& text, BOOL onlyWhenCutOff = TRUE);
    void Deactivate(); // and the next Show begins anew
    void Hide();

    // For the owner's PreTranslateMessage: the tip follows the mouse and goes with a click or a key. `show` calls Show
    // for what stands at a point of the owner. While the tip is shown, the owner has the mouse.
    void RelayEvent(const MSG* msg, const std::function<BOOL(CPoint)>& show);

    BOOL m_bVisualManagerLook = TRUE;
    BOOL m_bMultiLine = FALSE; // also texts without line feeds are broken
    BOOL m_bCentered = FALSE;  // several lines, as wide as the item
    int m_nMargin = 10;        // beside the text; with several lines above and below it, too

protected:
    BOOL PreTranslateMessage(MSG* msg) override;

    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint point);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    CWnd* GetOwnerWnd() const { return ::IsWindow(m_hwndOwner) ? CWnd::FromHandle(m_hwndOwner) : nullptr; }
    CFont* GetTextFont() const;
    void Track(const std::function<BOOL(CPoint)>& show);
    BOOL HasSeveralLines() const { return m_bMultiLine || m_strText.Find(u'\n') >= 0; }
    UINT GetDrawTextFormat(BOOL measure) const;
    CSize CalcSize(const CRect& screenRect, BOOL& fits);

    CString m_strText;
    CRect m_rectItem = CRect(0, 0, 0, 0);
    CPoint m_ptShown = CPoint(-1, -1); // where the mouse was then
    HFONT m_hFont = nullptr;           // the caller's; null: the owner's usual one
    HWND m_hwndOwner = nullptr;
};
