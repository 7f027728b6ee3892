#pragma once
// A framed note: caption, picture, text and a link, laid out as one block in a rectangle. Controls and views carry it.

#include "controls/ZynHyperlinkText.h"
#include "drawing/ZynImageStrip.h"

class CZynInfoBoxImpl
{
public:
    static constexpr COLORREF Themed = UnsetColor;
    enum CaptionFont { BaseFont = 0, BoldFont = 1, LargeFont = 2 };
    enum Align { AlignStart = 0, AlignEnd = 2, AlignCenter = 6 };

    explicit CZynInfoBoxImpl(CWnd* owner = nullptr) : m_pOwner(owner) {}

    // `boxRect` becomes the place that the note takes, with its shadow.
    void DoDraw(CRect& boxRect, CDC* dc, const CRect& boundsRect, const CString& body, const CString& captionText,
                HICON icon = nullptr, BOOL calcOnly = FALSE, BOOL noClip = FALSE);
    void ResetFonts();
    BOOL OnSetCursor(); // TRUE: over the link
    void OnMouseLeave();

    COLORREF m_clrBack = Themed; // -1: none
    COLORREF m_clrText = Themed;
    COLORREF m_clrCaption = Themed; // as the text
    COLORREF m_clrBorder = Themed;  // -1: none
    COLORREF m_clrLink = Themed;
    BOOL m_bAlwaysUnderlineLink = TRUE;
    CRect m_rectMargins{-1, -1, -1, -1}; // at 96 DPI; below 0: 10
    int m_nHorzAlign = -1;               // -1: the block in the centre, its texts on the left
    int m_nVertAlign = -1;               // -1: the centre
    COLORREF m_clrStrip = NoColor;       // a coloured edge; -1: none
    int m_nStripWidth = 5;
    BOOL m_bStripOnLeft = TRUE;
    BOOL m_bShadow = FALSE;
    int m_nImage = -1; // one of the standard pictures; -1: the icon
    BOOL m_bExpander = FALSE;
    int m_nCaptionFont = BoldFont;
    BOOL m_bFillWidth = FALSE;
    BOOL m_bFillHeight = FALSE;
    BOOL m_bRoundedCorners = FALSE;
    BOOL m_bThemeColors = FALSE;   // of the present theme, not of the base one
    BOOL m_bHyperlinkBody = FALSE; // the body is markup, and the link becomes its last one
    HFONT m_hFont = nullptr;       // the user's; null: that of the window
    CString m_strLink;
    CString m_strLinkURL;
    BOOL m_bLinkGapByMargin = TRUE; // else one line
    BOOL m_bFocused = FALSE;

    // As of the last drawing
    BOOL IsCutOff() const { return m_bCutOff; }
    const CRect& GetExpanderRect() const { return m_rectExpander; }
    const CRect& GetLinkRect() const { return m_rectLink; }
    CZynHyperlinkText& GetHyperlinks() { return m_Hyperlinks; }
    void RedrawLink();

private:
    struct Layout;

    CWnd* GetWindow() const;
    int ForPrinter(int value, BOOL vert) const;
    void FollowPrinter(CDC* dc);
    CFont* MakeFont(CFont& font, BOOL bold, BOOL underline, CFont* source);
    CFont* GetBaseFont();
    CFont* GetCaptionFont();
    CSize GetImageSize(HICON icon);
    UINT GetTextFlags() const;
    CString GetMarkup(const CString& body) const;
    void Measure(Layout& layout, CDC* dc, const CString& body, const CString& captionText, HICON icon);
    void DrawGround(const Layout& layout, CDC* dc, HICON icon);
    void DrawTexts(Layout& layout, CDC* dc, const CString& bodyText, const CString& captionText);

    CWnd* m_pOwner;
    CZynHyperlinkText m_Hyperlinks;
    CZynImageStrip m_Images;
    CFont m_fontPrint, m_fontBold, m_fontLink, m_fontLarge;
    int m_nCaptionHeight = 0;
    BOOL m_bCutOff = FALSE;
    CRect m_rectExpander{0, 0, 0, 0};
    CRect m_rectLink{0, 0, 0, 0};
    int m_nDpi = 0;
    BOOL m_bLinkHot = FALSE;
    BOOL m_bTracking = FALSE;
    BOOL m_bPrinting = FALSE;
    CSize m_sizeScreenDpi{0, 0};
    CSize m_sizePrinterDpi{0, 0};
};
