/*
 * Declares the caption elements for MDI documents and the settings they share. A common base finds
 * the container and its CZynMDITabsParams, and from it derive the tab, the new-tab button and the
 * button that lists documents; the title is a label of its own. The base answers the virtual
 * questions about an element's kind and state with FALSE, so the container can ask any of them
 * without a cast. A tab refers to its document by window handle.
 */
#pragma once
#include "core/ZynAnimationController.h"
#include "ribbon/ZynRibbonButton.h"
#include "ribbon/ZynRibbonLabel.h"

class CZynRibbonCaptionMDITabs;

// How the tabs of documents in the ribbon's caption look, and what they do.
struct CZynMDITabsParams {
    // HasCloseButton treats OnActiveAndHotTab and OnActiveAndHotTabToo alike.
    enum CloseButtons { NoCloseButton, OnActiveTab, OnActiveAndHotTab, OnActiveAndHotTabToo, OnEveryTab };
    enum NewTabPlace { AtEnd, AtStart, AfterActive, BeforeActive };

    int m_nCloseButtons = OnEveryTab;
    BOOL m_bFrameToolTips = FALSE;
    BOOL m_bListAll = TRUE; // the button behind the tabs lists all, not only those without room
    BOOL m_bDrag = TRUE;    // to another place, or out of the frame
    BOOL m_bCloseOnMiddleClick = TRUE;
    COLORREF m_clrCloseHot = RGB(255, 0, 0);
    COLORREF m_clrClosePressed = RGB(192, 0, 0);
    BOOL m_bNewTabButton = FALSE;
    // Scaled before use, so 200 becomes 300 at 144 DPI.
    int m_nMaxTabWidth = 200; // in pixels at 96 DPI
    int m_nNewTabPlace = AtEnd;
    BOOL m_bTitle = FALSE; // the frame's title behind the tabs
};

class CZynRibbonCaptionMDITabsButton : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonCaptionMDITabsButton)

public:
    BOOL IsCaptionButton() const override { return TRUE; }
    virtual BOOL IsDocumentsButton() const { return FALSE; }
    virtual BOOL IsTextTruncated() const { return FALSE; }
    virtual BOOL IsFirstVisible() const { return FALSE; }
    virtual BOOL IsLastVisible() const { return FALSE; }
    virtual BOOL HasCloseButton(BOOL reserve) const { return FALSE; } // reserve: there may be one later
    virtual BOOL IsNewTabButton() const { return FALSE; }
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    CZynRibbonCaptionMDITabs* GetTabs() const;
    const CZynMDITabsParams& GetParams() const;
    COLORREF GetTextColor() const;
    CSize GetCloseButtonSize(BOOL onlyWhenShown) const;

protected:
    COLORREF FillHot(CDC* dc);
};

// The tab of one document.
class CZynRibbonCaptionMDITab : public CZynRibbonCaptionMDITabsButton
{
    DECLARE_DYNCREATE(CZynRibbonCaptionMDITab)

public:
    // All arguments have defaults because DECLARE_DYNCREATE needs a constructor without any. An
    // image of -1 means that the tab has none.
    explicit CZynRibbonCaptionMDITab(HWND child = nullptr, LPCTSTR label = nullptr, int image = -1);

    CString GetToolTipText() override;
    CSize GetMediumSize(CDC* dc) override;
    BOOL SetStartMode(BOOL fromGroup) override;
    BOOL UsesLightImages() override { return FALSE; }
    void OnDraw(CDC* dc) override;
    BOOL OnMouseButtonDown(CPoint point) override;
    BOOL OnMouseButtonUp(CPoint point) override;
    void OnMouseMoveOver(CPoint point) override;
    void OnHighlight(BOOL on) override;
    BOOL DoDefaultAction(BOOL post = TRUE) override;
    BOOL IsTextTruncated() const override { return m_bTruncated; }
    BOOL IsFirstVisible() const override { return m_bFirstVisible; }
    BOOL IsLastVisible() const override { return m_bLastVisible; }
    BOOL HasCloseButton(BOOL reserve) const override;

    BOOL StartAnimation(int interval); // in milliseconds from image to image; FALSE: it runs already
    BOOL StopAnimation();
    // The frame number doubles as the switch: -1 is off, and 0 or more is running.
    BOOL IsAnimating() const { return m_nFrame >= 0; }

    // A handle and not a window object: it is looked up on each use, so a destroyed document
    // leaves no dangling pointer here.
    HWND m_hwndChild;
    // The tab itself only reads this flag and the next two; whoever lays out the row has to set
    // them.
    BOOL m_bTruncated = FALSE;
    BOOL m_bFirstVisible = FALSE;
    BOOL m_bLastVisible = FALSE;

private:
    // Passes each pulse of the controller on to the tab. The reference stays valid because the
    // object is a member of that same tab.
    class Animation : public CZynAnimationController
    {
    public:
        explicit Animation(CZynRibbonCaptionMDITab& tab) : m_tab(tab) {}
        void OnAnimationValueChanged(double, double) override { m_tab.ShowNextFrame(); }

    private:
        CZynRibbonCaptionMDITab& m_tab;
    };

    void SetCloseState(BOOL hot, BOOL pressed);
    void ShowNextFrame();
    void DrawTabImage(CDC* dc, CRect rect);

    Animation m_animation{*this};
    int m_nFrame = -1; // of the animation's images, in place of its own
    // Empty until OnDraw places the button, and set anew with each drawing of a visible tab.
    CRect m_rectClose = CRect(0, 0, 0, 0);
    BOOL m_bCloseHot = FALSE;
    BOOL m_bClosePressed = FALSE;
};

class CZynRibbonCaptionMDINewTab : public CZynRibbonCaptionMDITabsButton
{
    DECLARE_DYNCREATE(CZynRibbonCaptionMDINewTab)

public:
    void OnDraw(CDC* dc) override;
    BOOL OnMouseButtonUp(CPoint point) override;
    BOOL DoDefaultAction(BOOL post = TRUE) override
    {
        // The keyboard and accessibility way takes the same path as a click. An empty rectangle
        // means that the button has no place in the caption, and nothing happens.
        return !m_rect.IsRectEmpty() && OnMouseButtonUp(m_rect.CenterPoint());
    }
    BOOL IsNewTabButton() const override { return TRUE; }
};

// Lists the documents.
class CZynRibbonCaptionMDIDocumentsButton : public CZynRibbonCaptionMDITabsButton
{
    DECLARE_DYNCREATE(CZynRibbonCaptionMDIDocumentsButton)

public:
    void AddTab(CZynRibbonCaptionMDITab* tab);
    void RemoveAllTabs() { m_arTabs.RemoveAll(); }
    int GetTabCount() const { return int(m_arTabs.GetSize()); }

    // An open menu keeps the button looking hot and pressed, although the mouse has moved on to
    // the menu.
    BOOL IsHighlighted() const override { return m_bMenuShown || CZynRibbonButton::IsHighlighted(); }
    BOOL IsPressed() const override { return m_bMenuShown || CZynRibbonButton::IsPressed(); }
    void OnDraw(CDC* dc) override;
    void OnClick(CPoint point) override;
    BOOL OnMouseButtonUp(CPoint point) override;
    BOOL DoDefaultAction(BOOL post = TRUE) override;
    BOOL IsDocumentsButton() const override { return TRUE; }

private:
    // Plain pointers that OnClick follows without a test. RemoveAllTabs has to be called before
    // the container deletes a tab that is listed here.
    CArray<CZynRibbonCaptionMDITab*, CZynRibbonCaptionMDITab*> m_arTabs; // the container's
    BOOL m_bMenuShown = FALSE;
};

class CZynRibbonMDITabsTitle : public CZynRibbonLabel
{
    DECLARE_DYNCREATE(CZynRibbonMDITabsTitle)

public:
    // Changes only the colour, the side margin and the ellipsis, and leaves the drawing itself to
    // CZynRibbonLabel.
    int DrawElementText(CDC* dc, const CString& text, CRect rect, UINT format, COLORREF color = NoColor) override;
};
