#pragma once
#include "drawing/ZynImageStrip.h"
#include "ribbon/ZynRibbonButton.h"

class CZynRibbonMainPanel;

// The application button: a round one in the corner, or the first of the tabs. It opens the application menu or the
// backstage view.
class CZynRibbonMainButton : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonMainButton)

public:
    CZynRibbonMainButton() = default;

    void SetImage(HBITMAP bitmap);
    void SetTabImage(HBITMAP bitmap);                                            // for the button as a tab
    void SetImages(const CZynImageStrip* image, const CZynImageStrip* tabImage); // copies; null: none
    void SetTabText(LPCTSTR text);
    void SetThemeTabText(const CString& text); // the program's own word for "File" stays
    const CString& GetTabText() const { return m_strTabText; }
    BOOL ShowMainMenu(); // TRUE: something opened

    CSize GetImageSize(BOOL small) override;
    BOOL HasImage(BOOL small) override { return TRUE; }
    void DrawImage(CDC* dc, BOOL small, CRect rect) override;
    void OnDraw(CDC* dc) override;
    BOOL CanBeAddedToQAT() const override { return FALSE; }
    int AddToCommandsList(CZynRibbonCommandsListBox*, BOOL) override { return -1; }
    void MeasureText(CDC* dc) override;
    BOOL IsMainButton() const override { return TRUE; }
    BOOL OnKeyTipPressed(BOOL menu) override;
    BOOL OnMouseButtonDown(CPoint point) override;
    BOOL OnMouseDblClk(CPoint point) override;
    BOOL DoDefaultAction(BOOL post = TRUE) override { return ShowMainMenu(); }

    HRESULT get_accParent(IDispatch** parent) override;
    HRESULT accNavigate(LONG direction, VARIANT start, VARIANT* end) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

private:
    BOOL IsTabStyle() const;
    void PrepareMainPanel(CZynRibbonMainPanel& panel);
    BOOL OpenMainPanel(CZynRibbonPanel& panel);
    CZynImageStrip& GetImageStrip();
    CSize GetStripSize();

    CZynImageStrip m_image;
    CZynImageStrip m_tabImage;
    CString m_strTabText;
    CString m_strOwnTabText; // as the program has it, while a theme shows another one
    CSize m_sizeTabText{0, 0};
};
