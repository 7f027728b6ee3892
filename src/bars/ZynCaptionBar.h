/*
 * Declares a bar that draws its image, text, button and close button itself rather than through
 * child controls, so layout, hit testing, tooltips and accessibility can share one set of
 * rectangles. The setters take the content; the text is also kept as runs, so that links and bold
 * pieces can be told apart. The mouse state is a hot part and a pressed part, each paired with a
 * link index. The fixed height and the colours start as -1 or NoColor, which leaves the choice to
 * the content or the theme.
 */
#pragma once
#include <vector>

#include "bars/ZynControlBar.h"
#include "drawing/NoColor.h"
#include "drawing/ZynImageStrip.h"

// A pointer is all this header needs, so the full control class stays out of it.
class CToolTipCtrl;

// A line under the frame's top edge: an image, a text that may hold links, a button. In message-bar mode it is a framed
// message that the user can close.
class CZynCaptionBar : public CZynControlBar
{
    // Run-time creation needs a constructor without arguments, so the members below bring their
    // own initial values.
    DECLARE_DYNCREATE(CZynCaptionBar)

public:
    enum BarElementAlignment { ALIGN_INVALID = -1, ALIGN_LEFT = 1, ALIGN_RIGHT = 2, ALIGN_CENTER = 3 };

    CZynCaptionBar() = default;
    ~CZynCaptionBar() override;

    BOOL Create(DWORD style, CWnd* parentWnd, UINT id, int height = -1, BOOL isMessageBarMode = FALSE);

    // Between two BEL characters (7) stands a link, between two BS (8) what is bold.
    void SetText(const CString& text, int alignment = ALIGN_LEFT);
    const CString& GetText() const { return m_strText; }
    CString GetPlainText() const;
    CString GetLinkText(int link) const;

    void SetImage(UINT image, int index = -1, CSize imageSize = CSize(0, 0), int alignment = ALIGN_LEFT);
    // Stores the index and nothing more: this call neither lays out nor repaints, so a caller that
    // wants the new picture at once has to cause that.
    void SetImageIndex(int index) { m_nImageIndex = index; }
    void SetBitmap(HBITMAP bitmap, BOOL stretch = FALSE, int alignment = ALIGN_LEFT); // takes the bitmap over
    void SetImageToolTip(const CString& toolTip, const CString& description = CString());
    void RemoveImage();

    void SetButton(const CString& text, UINT cmd, int alignment = ALIGN_LEFT, BOOL dropDown = TRUE);
    void SetButtonToolTip(const CString& toolTip, const CString& description = CString());
    void EnableButton(BOOL enable = TRUE);
    void RemoveButton();

    // A plain store as well; the call itself starts no layout.
    void SetHeight(int height) { m_nFixedHeight = height; } // -1: as the content needs it
    void SetMargin(int margin);
    BOOL IsMessageBarMode() const { return m_bMessageBarMode; }

    virtual void OnDrawBackground(CDC* dc, CRect rect);
    virtual void OnDrawBorder(CDC* dc, CRect rect);
    virtual void OnDrawText(CDC* dc, CRect rect, const CString& text);
    virtual void OnDrawImage(CDC* dc, CRect rect);
    virtual void OnDrawButton(CDC* dc, CRect rect, const CString& button, BOOL enabled);
    virtual CSize GetTextSize(CDC* dc, const CString& text);
    virtual BOOL CanHideOnClose() { return TRUE; }

    BOOL OnSetAccData(long val) override;
    LONG GetAccChildCount() override;
    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT get_accValue(VARIANT child, BSTR* value) override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;
    HRESULT HitTestAccChild(CPoint point, VARIANT* child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;

    BOOL AllowsOuterInsert() const override { return FALSE; }
    void AdjustSizeImmediate(BOOL recalc = TRUE) override;
    void AdjustLayout() override;
    // Left empty, so a pass of command updates changes nothing here; whether the button is enabled
    // stands in m_bButtonEnabled.
    void OnUpdateCmdUI(CFrameWnd*, BOOL) override {}
    CSize CalcFixedLayout(BOOL stretch, BOOL horz) override;
    void DoPaint(CDC* dc) override;
    void DoNcPaint(CDC* dc) override;
    BOOL ShowDockingContextMenu(CPoint) override { return FALSE; }

    // -1: the theme's, or that of the text; UnsetColor for links: the colour that the theme has for them.
    COLORREF m_clrText = NoColor;
    // The colours are plain fields: assigning one does not repaint the bar.
    COLORREF m_clrLink = NoColor;
    COLORREF m_clrMessage = NoColor; // behind the message
    COLORREF m_clrBackground = NoColor;
    COLORREF m_clrBorder = NoColor; // above and below
    BOOL m_bFlatBorder = FALSE;
    BOOL m_bMessageBarMode = FALSE;

protected:
    BOOL PreTranslateMessage(MSG* msg) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    // TRUE tells Windows that the background is done, which avoids the flicker of an erase before
    // the paint. The painting code must therefore cover the whole client area.
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnSysColorChange();
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg void OnNcPaint();
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg void OnRButtonUp(UINT flags, CPoint point);
    afx_msg void OnDestroy();
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnNeedTipText(UINT id, NMHDR* nmhdr, LRESULT* result);
    DECLARE_MESSAGE_MAP()

private:
    enum RunKind { PlainRun, LinkRun, BoldRun };
    struct Run {
        CString m_strText;
        RunKind m_kind = PlainRun;
    };
    // LinkPart alone does not name a target, as a text may hold several links; a link index goes
    // with it.
    enum Part { NoPart, ButtonPart, ClosePart, LinkPart };
    // Starts at 1 because CToolTipCtrl wants a nonzero id for a tool that is given by a rectangle.
    enum Tool { CloseTool = 1, TextTool, ImageTool, ButtonTool };
    struct Room; // what is left of the bar while it is laid out

    BOOL HasImage() const { return m_Images.GetCount() > 0 || m_hBitmap != nullptr; }
    // Both are needed: with command 100 and an empty label the answer is FALSE.
    BOOL HasButton() const { return m_uiBtnCmd != 0 && !m_strButton.IsEmpty(); }
    // A disabled button does not count as drop-down, whatever m_bButtonDropDown says. The label is
    // not looked at, so this can be TRUE while HasButton is FALSE.
    BOOL IsButtonDropDown() const { return m_bButtonDropDown && m_bButtonEnabled && m_uiBtnCmd != 0; }
    int Scale(int value) const;
    CSize GetImageSize() const;
    CFont* SelectBarFont(CDC* dc);
    CFont* GetRunFont(const Run& run);
    COLORREF GetTextColor();
    COLORREF GetLinkColor();
    void UpdateMetrics();
    void CreateToolTip();
    void UpdateToolTipRects();
    void ReloadImages();
    void PlaceCloseButton(CRect& areaRect);
    void FitElements(const CRect& areaRect);
    Part HitTest(CPoint point, int* link = nullptr) const;
    void SetHot(Part part, int link);
    void RedrawPart(Part part, int link = -1);
    void PressButton();
    void PressClose();
    void PressLink(int link);
    CWnd* GetCommandTarget();
    // The child numbers understood here have to agree with those of GetAccChildCount and
    // HitTestAccChild.
    Part PartFromChild(long child, int* link) const;

    CToolTipCtrl* m_pToolTip = nullptr;
    HBITMAP m_hBitmap = nullptr;
    CZynImageStrip m_Images;
    CString m_strImageToolTip;
    CString m_strImageDescription;
    CString m_strText;
    // Derived from m_strText, so the two must change together.
    std::vector<Run> m_arRuns;
    // Indexed by link, not by run: with the runs plain, link, bold, link, the second link has
    // index 1 here and its run index 3.
    std::vector<CRect> m_arLinkRects; // in the order of the link runs
    int m_nImageIndex = -1;
    BOOL m_bStretchImage = FALSE;
    int m_nImageAlignment = ALIGN_LEFT;
    HFONT m_hFont = nullptr;
    // The rectangles start empty, and PtInRect finds no point in an empty one, so nothing can be
    // hit before the first layout.
    CRect m_rectImage = CRect(0, 0, 0, 0);
    CRect m_rectText = CRect(0, 0, 0, 0);
    CRect m_rectButton = CRect(0, 0, 0, 0);
    CRect m_rectClose = CRect(0, 0, 0, 0);
    int m_nTextAlignment = ALIGN_LEFT;
    BOOL m_bTextTruncated = FALSE;
    // Kept apart because a press can belong to one part while the cursor is over another. Where
    // either is LinkPart, m_nHotLink or m_nPressedLink tells which link.
    Part m_hot = NoPart;
    Part m_pressed = NoPart;
    int m_nHotLink = -1;
    int m_nPressedLink = -1;
    CString m_strButton;
    CString m_strButtonToolTip;
    CString m_strButtonDescription;
    UINT m_uiBtnCmd = 0;
    int m_nButtonAlignment = ALIGN_LEFT;
    BOOL m_bTracked = FALSE;
    BOOL m_bButtonEnabled = TRUE;
    BOOL m_bButtonDropDown = TRUE;
    int m_nBorderSize = 0;
    int m_nMargin = 0;
    int m_nSpacing = 0;
    int m_nFixedHeight = -1;
    int m_nHeight = 0;
};
