#pragma once
// A text with links in it: "See the <a href="https://example.org">manual</a>." It breaks the text into lines, draws it,
// finds the link under the mouse and moves the keyboard's focus from one to the next. Whoever shows the text owns it,
// draws it into a rectangle and hands it points in the same coordinates.

#include <vector>

#include "drawing/NoColor.h"
#include "platform/platform.h"

struct CZynHyperlinkRun {
    CString m_strText;
    CString m_strTag; // what it stands in, without < and >
    CString m_strHref;
    std::vector<CRect> m_arRects; // one for each line, as last laid out
    int m_nLink = -1;             // -1: plain text
    BOOL m_bVisible = FALSE;
    BOOL m_bEnabled = TRUE;
    BOOL m_bHot = FALSE;
};

class CZynHyperlinkText
{
public:
    static constexpr COLORREF Default = UnsetColor;
    enum Align { AlignTop = 0, AlignCenter = 6, AlignBottom = 8 };
    struct Options {
        COLORREF m_clrLink = Default;
        COLORREF m_clrLinkHot = Default; // that of the link
        COLORREF m_clrLinkDisabled = Default;
        BOOL m_bUnderline = TRUE;
        BOOL m_bFocusRectPerLine = TRUE;
    };

    CZynHyperlinkText() = default;
    virtual ~CZynHyperlinkText() = default;

    void SetText(const CString& text);
    void CopyFrom(const CZynHyperlinkText& other);
    void SetOptions(const Options* options);
    void SetOwner(CWnd* owner) { m_pOwner = owner; } // who is redrawn when the focus moves
    void SetActive(BOOL active);
    void SetHighlight(const CString& text, COLORREF textColor, COLORREF backColor);
    void ClearHighlight() { SetHighlight(CString(), NoColor, NoColor); }

    // The size that the text takes.
    CSize Draw(CDC* dc, const RECT& rect, BOOL calcOnly = FALSE, BOOL dottedFocus = FALSE);

    CString GetPlainText() const;
    CString ExportToHTML() const;
    int GetRunCount() const { return int(m_arRuns.size()); } // 0: there is no text yet
    int HitTest(POINT point, BOOL enabledOnly = FALSE) const;
    CRect GetLinkRect(int link, int line = -1) const; // -1: all lines
    BOOL IsLinkVisible(int link) const;
    BOOL IsLinkEnabled(int link) const;
    BOOL GetLinkText(int link, CString& text) const;
    BOOL GetLinkHref(int link, CString& href) const;

    BOOL SetFocusedLink(int link); // -1: none
    BOOL ShowFocus(BOOL show);     // the owner has it, or lost it
    BOOL ProcessKey(UINT key, BOOL wrap);
    BOOL RedrawLink(int link) const;

    Options m_Options;
    BOOL m_bEnabled = TRUE;
    BOOL m_bSingleLine = FALSE;
    int m_nVertAlign = AlignTop;
    BOOL m_bAdjustContrast = FALSE; // links stay readable beside the text

    int GetFocusedLink() const { return m_nFocusedLink; }
    int GetLinkCount() const { return m_nLinks; }
    int GetVisibleLinkWords() const { return m_nVisibleLinkWords; }
    BOOL IsActive() const { return m_bActive; }

private:
    struct Pen;

    const CZynHyperlinkRun* FindLink(int link) const;
    void AddRun(CString text, const CString& tag);
    void UpdateLinkFont(CDC* dc);
    void GetLinkColors(CDC* dc, COLORREF& linkColor, COLORREF& hotColor, COLORREF& disabledColor) const;
    void DrawRun(CZynHyperlinkRun& run, Pen& pen);
    void PlaceWord(CZynHyperlinkRun& run, const CString& wordText, BOOL lineEnd, Pen& pen);
    void DrawFocus(Pen& pen) const;

    CWnd* m_pOwner = nullptr;
    std::vector<CZynHyperlinkRun> m_arRuns;
    CFont m_fontLink;
    int m_nFocusedLink = -1;
    BOOL m_bFocusShown = FALSE;
    int m_nLinks = 0;
    int m_nVisibleLinkWords = 0;
    BOOL m_bActive = TRUE;
    CString m_strHighlight;
    COLORREF m_clrHighlightText = NoColor;
    COLORREF m_clrHighlightBack = NoColor;
};
