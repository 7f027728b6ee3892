#pragma once
// How far something has come, with a text at either end of the bar. The program sets the position.

#include "ribbon/SideLabels.h"
#include "ribbon/ZynBaseRibbonElement.h"

class CZynRibbonProgressBar : public CZynBaseRibbonElement
{
    DECLARE_DYNCREATE(CZynRibbonProgressBar)

public:
    enum InfiniteMode { ShowsPosition, ShortPiece, LongPiece }; // a piece that moves with the position

    // Sizes are pixels at 96 DPI, with 5 of them around the bar.
    explicit CZynRibbonProgressBar(UINT id = 0, int width = 100, int height = 22, BOOL vertical = FALSE,
                                   int simplifiedType = SimplifiedImage, BOOL hideInFullMode = FALSE);

    void SetRange(int minimum, int maximum);
    int GetMin() const { return m_nMin; }
    int GetMax() const { return m_nMax; }
    void SetPos(int position, BOOL redraw = TRUE);
    int GetPos() const { return m_nPos; }
    void SetInfiniteMode(int mode) { m_nInfiniteMode = mode; }
    void SetThin(BOOL on) { m_bThin = on; } // a line, where the theme draws flat bars
    // With setsWidth the label keeps the width of this text.
    void SetSecondLabel(LPCTSTR text, BOOL setsWidth = FALSE);
    BOOL IsVertical() const { return m_bVertical && !m_bSimplified && !IsQATCopy(); } // it grows upwards

    CSize GetLargeSize(CDC* dc) override;
    void OnRectChanged(CDC* dc) override;
    void OnFontChanged() override { m_labels.OnFontChanged(); }
    void OnDraw(CDC* dc) override;
    BOOL IsTabStop() const override { return FALSE; }
    BOOL IsPushLike() const override { return FALSE; }
    BOOL CanBeCustomized() const override { return FALSE; }
    BOOL CanBeStretched() override { return FALSE; }
    BOOL StretchesToGroupHeight() const override { return FALSE; }
    BOOL BuildSearchResults(const CStringArray&, CZynRibbonElementArray&, int, BOOL, BOOL) override { return FALSE; }
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    void DrawInCustomizeList(CDC* dc, const CString& text, CRect rect, int imageWidth, BOOL selected = FALSE) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

private:
    CSize GetBarSize() const;
    void DrawBar(CDC* dc, const CRect& bar, int position);

    int m_nMin = 0;
    int m_nMax = 100;
    int m_nPos = 0;
    int m_nWidth;
    int m_nHeight;
    int m_nInfiniteMode = ShowsPosition;
    BOOL m_bVertical;
    BOOL m_bThin = FALSE;
    SideLabels m_labels;
    CRect m_rectBar = CRect(0, 0, 0, 0);
};
