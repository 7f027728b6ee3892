#pragma once
// A text with links in it: "See the <a href="https://example.org">manual</a>." It breaks the text into lines, draws it,
// finds the link under the mouse and moves the keyboard's focus from one to the next. Whoever shows the text owns it,
// draws it into a rectangle and hands it points in the same coordinates.

#include <vector>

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
    static constexpr COLORREF Default = 0xFF000000;
    enum Align { AlignTop = 0, AlignCenter = 6, AlignBottom = 8 };
    struct Options {
        COLORREF m_clrLink = Default;
        COLORREF m_clrLinkHot = Default; // that of the link
        COLORREF m_clrLinkDisabled = Default;
        BOOL m_bUnderline = TRUE;
        BOOL m_bFocusRectPerLine = TRUE;
        BOOL m_bExtra = TRUE; // kept for the owner
    };

    CZynHyperlinkText() = default;
    virtual ~CZynHyperlinkText() = default;

    void SetText(const CString& strText);
    void CopyFrom(const CZynHyperlinkText& other);
    void SetOptions(const Options* pOptions);
    void SetOwner(CWnd* pOwner) { m_pOwner = pOwner; } // who is redrawn when the focus moves
    void SetActive(BOOL bActive);
    void SetHighlight(const CString& strText, COLORREF clrText, COLORREF clrBack);
    void ClearHighlight() { SetHighlight(CString(), COLORREF(-1), COLORREF(-1)); }

    // The size that the text takes.
    CSize Draw(CDC* pDC, const RECT& rect, BOOL bCalcOnly = FALSE, BOOL bDottedFocus = FALSE);

    CString GetPlainText() const;
    CString ExportToHTML() const;
    int GetRunCount() const { return int(m_arRuns.size()); } // 0: there is no text yet
    int HitTest(POINT point, BOOL bEnabledOnly = FALSE) const;
    CRect GetLinkRect(int nLink, int nLine = -1) const; // -1: all lines
    BOOL IsLinkVisible(int nLink) const;
    BOOL IsLinkEnabled(int nLink) const;
    BOOL GetLinkText(int nLink, CString& strText) const;
    BOOL GetLinkHref(int nLink, CString& strHref) const;

    BOOL SetFocusedLink(int nLink); // -1: none
    BOOL ShowFocus(BOOL bShow);     // the owner has it, or lost it
    BOOL ProcessKey(UINT nKey, BOOL bWrap);
    BOOL RedrawLink(int nLink) const;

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

    const CZynHyperlinkRun* FindLink(int nLink) const;
    void AddRun(CString strText, const CString& strTag);
    void UpdateLinkFont(CDC* pDC);
    void GetLinkColors(CDC* pDC, COLORREF& clrLink, COLORREF& clrHot, COLORREF& clrDisabled) const;
    void DrawRun(CZynHyperlinkRun& run, Pen& pen);
    void PlaceWord(CZynHyperlinkRun& run, const CString& strWord, BOOL bLineEnd, Pen& pen);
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
    COLORREF m_clrHighlightText = COLORREF(-1);
    COLORREF m_clrHighlightBack = COLORREF(-1);
};
