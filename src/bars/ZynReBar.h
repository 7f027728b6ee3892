#pragma once
#include "bars/ZynControlBar.h"
#include "platform/platform.h"

class CZynRegistry;

// A control bar whose bands carry toolbars, dialog bars and other bars, which the user arranges by their grippers. The
// frame stores the arrangement with its other state.
class CZynReBar : public CZynControlBar
{
    DECLARE_DYNCREATE(CZynReBar)

public:
    using CZynControlBar::Create;
    using CZynControlBar::CreateEx;
    virtual BOOL Create(CWnd* parent, DWORD rebarStyle = RBS_BANDBORDERS,
                        DWORD style = WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN | CBRS_TOP,
                        UINT id = AFX_IDW_REBAR);
    // The bar stays its owner's; the rebar becomes its parent.
    BOOL AddBar(CWnd* bar, LPCTSTR text = nullptr, UINT bandStyle = 0);

    void SetBandSize(CWnd* bar, CSize size); // as the bar wants it now
    void ShowBand(CWnd* bar, BOOL show);     // goes with its bar

    CWnd* GetRebarControl() { return this; }
    int GetBandCount() const;
    BOOL GetBandInfo(int band, REBARBANDINFO& info, UINT mask) const;
    void GetBandBars(CObList& bars, const CRuntimeClass* exactClass = nullptr);

    // Of all rebars in a frame. The section is a registry path.
    static BOOL SaveBandsState(LPCTSTR section, CWnd* frame);
    static BOOL LoadBandsState(LPCTSTR section, CWnd* frame);

    BOOL IsResizable() const override { return FALSE; }
    CSize CalcFixedLayout(BOOL stretch, BOOL horz) override;
    void DoPaint(CDC* dc) override;

    BOOL m_bLocked = FALSE; // the bands stay where they are

protected:
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point) { Default(); }
    afx_msg void OnMouseMove(UINT flags, CPoint point) { Default(); }
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hit, UINT message);
    afx_msg void OnHeightChange(NMHDR* header, LRESULT* result);
    DECLARE_MESSAGE_MAP()

private:
    void SaveBands(CZynRegistry& registry) const;
    void LoadBands(CZynRegistry& registry);
};
