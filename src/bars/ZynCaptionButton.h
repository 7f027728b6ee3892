#pragma once
#include "drawing/NoColor.h"
#include "platform/platform.h"

struct CZynAccessibilityData;

// A button without a window in the caption of a pane, a mini-frame, a frame or a dialog. Its owner keeps it in a list,
// places it, and tells it what the mouse does.
class CZynCaptionButton : public CObject
{
    DECLARE_DYNAMIC(CZynCaptionButton)

public:
    // What WM_NCHITTEST answers over a button, and what it stands for.
    enum HitCode : UINT {
        HitPin = 8,
        HitMaximizePane = 9,
        HitClose = 19,
        HitClosePane = 20,
        HitBack = 23,
        HitForward = 24,
        HitMenu = 25,
        HitMaximize = 26,
        HitMinimize = 27,
        HitHelp = 28,
        HitScrollUp = 29,
        HitScrollDown = 30,
        HitScrollLeft = 31,
        HitScrollRight = 32,
        HitCustom = 33, // and those that follow
        HitPages = 38,  // the menu of a tasks pane
    };

    explicit CZynCaptionButton(UINT hit = HTNOWHERE, CWnd* wndParent = nullptr, int value = 0, BOOL left = FALSE);

    CSize GetSize(const CWnd* wndParent) const;
    int GetWidth() const { return GetSize(m_pWndParent).cx; }
    BOOL IsPressed() const { return (m_bPushed && m_bHighlighted) || m_bFocused; }

    virtual CRect GetRect() const;
    virtual void OnDraw(CDC* dc, BOOL active, BOOL horz = TRUE, BOOL maximized = FALSE, BOOL disabled = FALSE);
    virtual int GetIconID(BOOL horz, BOOL maximized) const; // -1: none
    virtual void OnDrawBackground(CDC* dc) {}
    virtual void OnDrawIcon(CDC* dc) {}
    virtual BOOL GetAccessibleData(CWnd* window, CZynAccessibilityData& data) const;
    virtual BOOL IsCustom() const { return FALSE; }
    // What screen readers tell of it; FALSE where it has no words of its own.
    virtual BOOL GetAccessibleName(CString& name) const;
    virtual BOOL GetAccessibleDescription(CString& description) const;

    BOOL m_bPushed = FALSE;
    BOOL m_bHighlighted = FALSE;
    BOOL m_bHidden = FALSE; // then it has no size
    BOOL m_bEnabled = TRUE;
    BOOL m_bFocused = FALSE;
    COLORREF m_clrForeground = NoColor;
    UINT m_nHit;
    int m_nValue; // a pin is in; the menu is open
    CWnd* m_pWndParent;
    CPoint m_point = CPoint(0, 0); // in the parent's coordinates
    BOOL m_bLeft;                  // on the caption's left side

    // Around the glyph, for the window whose button was made last.
    static inline int m_nHorzMargin = 4;
    static inline int m_nVertMargin = 4;
};

// A button of a frame's or dialog's own caption: its owner gives it a rectangle. It takes its name from the system
// menu.
class CZynFrameCaptionButton : public CZynCaptionButton
{
    DECLARE_DYNAMIC(CZynFrameCaptionButton)

public:
    using CZynCaptionButton::CZynCaptionButton;

    CRect GetRect() const override { return m_bHidden ? CRect(0, 0, 0, 0) : m_rect; }
    BOOL GetAccessibleName(CString& name) const override;
    BOOL GetAccessibleDescription(CString& description) const override;

    CRect m_rect = CRect(0, 0, 0, 0);
};

// Scrolls the content of a docked pane that is too small for it.
class CZynPaneScrollButton : public CZynCaptionButton
{
    DECLARE_DYNAMIC(CZynPaneScrollButton)

public:
    using CZynCaptionButton::CZynCaptionButton;

    CRect GetRect() const override { return m_bHidden ? CRect(0, 0, 0, 0) : CRect(m_point, m_size); }
    void OnDraw(CDC* dc, BOOL active, BOOL horz = TRUE, BOOL maximized = FALSE, BOOL disabled = FALSE) override;
    int GetIconID(BOOL horz, BOOL maximized) const override;

    CSize m_size = CSize(0, 0);
};

// A button that the application adds to a frame's caption. Its texts come from a string resource as those of commands:
// a description, a line feed, a name.
class CZynCustomCaptionButton : public CZynFrameCaptionButton
{
    DECLARE_DYNAMIC(CZynCustomCaptionButton)

public:
    explicit CZynCustomCaptionButton(int index = 0, CWnd* wndParent = nullptr, UINT stringId = 0, HICON icon = nullptr,
                                     BOOL ownsIcon = FALSE);
    ~CZynCustomCaptionButton() override;

    int GetIconID(BOOL, BOOL) const override { return -1; }
    void OnDrawIcon(CDC* dc) override;
    BOOL IsCustom() const override { return TRUE; }
    BOOL GetAccessibleName(CString& name) const override;
    BOOL GetAccessibleDescription(CString& description) const override;

private:
    UINT m_nStringId;
    HICON m_hIcon;
    BOOL m_bOwnsIcon;
};
