#pragma once
// A list in a diagram: a caption, and below it a row for each text. Connectors end at single rows.

#include "diagram/ZynDiagramShape.h"

class CZynDiagramTableShape : public CZynDiagramShape
{
    DECLARE_DYNCREATE(CZynDiagramTableShape)

public:
    enum TextPart { Caption = 2, FirstRow = 32 };
    // Two for each row, at its left and right edge.
    static UINT GetRowAnchor(int row, BOOL atRight) { return ZynAnchorFurther + 2 * UINT(row) + (atRight ? 1 : 0); }

    CZynDiagramTableShape();

    void SetCaption(const CString& text, const CZynBrush& band, const CZynBrush& textBrush); // and shows it
    void ShowCaption(BOOL show);

    void SetRect(const CZynRect& rect, BOOL redraw = FALSE) override;
    void SetDirty(BOOL dirty, BOOL redraw = FALSE) override;
    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    void CopyFrom(const CZynBaseVisualObject& other) override;
    void SetScaleRatio(const CZynSize& previous) override;
    void OnChangeDPI(UINT dpi) override;
    void SetTextFormat(const CZynTextFormat& format) override;
    void RecalcAnchorPoints() override;
    int HitTestTextPart(const CZynPoint& point) override;
    BOOL GetTextRect(int part, CZynRect& rect) override;
    CZynDiagramTextDataObject* GetTextData(int part) override;
    CZynSize GetDefaultSize(CZynGraphicsManager* manager, const CZynSize& margins) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override; // the caption is its name
    CZynSize GetTextMargins(const CZynSize& text) override { return {ScaleDoubleByDpi(this, 30) * GetScale(), 0}; }

    BOOL m_bShowCaption = FALSE;
    CZynDiagramTextDataObject m_caption;
    CZynBrush m_brCaption;                // empty: the table is drawn like any shape
    BOOL m_bShowConnectedAnchors = FALSE; // a dot where a connector ends

protected:
    void DrawText(CZynGraphicsManager* manager, const CZynRect& clip) override;
    virtual void RecalcLayout();

private:
    double GetRowMargin() const { return GetTextInset(this) * GetScale(); }

    BOOL m_bLayoutDirty = TRUE;
};
