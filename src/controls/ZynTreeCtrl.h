#pragma once
// The themed tree: colours, check boxes and scroll bars of the theme, and tooltips over labels that are cut off.

#include "controls/ZynControlLook.h"
#include "controls/ZynInplaceToolTipCtrl.h"
#include "controls/ZynNcScrollBars.h"
#include "frames/ZynControlView.h"

class CZynTreeCtrl : public CTreeCtrl, public CZynControlLook
{
    DECLARE_DYNCREATE(CZynTreeCtrl)

public:
    CZynTreeCtrl();
    ~CZynTreeCtrl() override;

    virtual void UpdateCheckBoxImages();

    void OnChangeVisualManager();
    void EnableNativeThemeByBrightness(BOOL enable = TRUE);
    void EnableInplaceToolTips(BOOL enable = TRUE);
    void* GetItemDataPtr(HTREEITEM item);

protected:
    void PreSubclassWindow() override;
    BOOL PreTranslateMessage(MSG* msg) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void OnLookChanged(LookChange change) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnNcPaint();
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnDestroy();
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint point);
    afx_msg BOOL OnCustomDraw(NMHDR* nmhdr, LRESULT* result);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetImageList(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    class ScrollBars final : public CZynNcScrollBars
    {
    public:
        explicit ScrollBars(CZynTreeCtrl& tree) : CZynNcScrollBars(&tree), m_tree(tree) {}
        LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            return m_tree.CTreeCtrl::WindowProc(message, wParam, lParam);
        }
        BOOL IsEnabled() override;
        BOOL OnThumbTrack(int bar, int pos) override;
        BOOL MayChangeScrollInfo(UINT message, WPARAM wParam, LPARAM lParam) override;
        BOOL OnFillScrollBarArea(CDC* dc, CRect rect, BOOL horz, COLORREF* thumb) override;

    private:
        CZynTreeCtrl& m_tree;
    };

    void MakeCheckBoxImages();
    BOOL CreateInplaceToolTip();
    void ActivateOwnToolTips(BOOL activate);
    BOOL ShowInplaceToolTip(CPoint point);

    ScrollBars m_ScrollBars;
    CImageList m_CheckImages;
    BOOL m_bAppStateImages = FALSE;
    BOOL m_bInplaceToolTips = FALSE;
    CZynInplaceToolTipCtrl m_wndInplaceToolTip;
    BOOL m_bNativeThemeByBrightness = FALSE;
};

// A view that a themed tree fills.
class CZynTreeView : public CZynControlView
{
    DECLARE_DYNCREATE(CZynTreeView)

public:
    CWnd* CreateControl(UINT id) override;
    virtual CZynTreeCtrl* CreateTreeCtrl() { return new CZynTreeCtrl; }
    virtual DWORD GetTreeCtrlStyle();
    CZynTreeCtrl* GetTreeCtrl() const { return DYNAMIC_DOWNCAST(CZynTreeCtrl, GetControl()); }

    BOOL m_bNativeThemeOnChange = FALSE;

protected:
    PrintedRows GetPrintedRows() override;
    void ShowFromRow(int row) override;
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()
};
