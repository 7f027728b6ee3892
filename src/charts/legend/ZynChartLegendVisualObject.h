/*
 * Declares a legend that is a visual object of its own: it lists the charts it serves, owns the
 * entries made for them, and holds the sizes, the box and the scroll state that layout, drawing
 * and mouse handling share. Content and layout have a flag each, so the places of the entries can
 * be out of date while the entries themselves still hold. Looks are kept apart in the format
 * struct, and the two scroll buttons are plain members that differ only in their direction.
 */
#pragma once

// A legend apart from its charts. Charts and legends know each other; whoever goes first takes itself out of the other.

#include "charts/legend/ZynChartLegendEntry.h"
#include "visual/ZynBaseVisualObject.h"

// Each value is a single bit, so a set of parts can be tested with one mask. None of them is 0,
// which is what a hit info holds before anything was hit.
enum ZynLegendHit : DWORD {
    ZynLegendHitTitle = 2,
    ZynLegendHitCell = 4,
    ZynLegendHitScrollBack = 8,
    ZynLegendHitScrollForward = 16,
};

class CZynChartLegendVisualObject;

// The defaults stand for no hit: code 0, no cell, and button -1, as 0 could be a real button
// number. The cell is only pointed at, not owned.
struct CZynChartLegendHitInfo {
    DWORD m_nHitCode = 0; // ZynLegendHit
    CZynChartLegendCell* m_pCell = nullptr;
    CZynPoint m_ptHit;
    int m_nMouseButton = -1;
};

struct CZynChartLegendFormat {
    CZynChartLegendFormat() = default;
    virtual ~CZynChartLegendFormat() = default;

    // Virtual so that a derived format with sizes of its own can scale them along with these.
    virtual void SetScaleRatio(const CZynSize& ratio);

    CZynBrush m_brBackground;
    CZynBrush m_brBox;
    CZynChartLineFormat m_outlineFormat;
    CZynChartTextElementFormat m_titleFormat;
    BOOL m_bTitle = FALSE;
    BOOL m_bBorder = TRUE;
    BOOL m_bHorizontalLines = TRUE;
    BOOL m_bVerticalLines = TRUE;
    BOOL m_bTitleSeparator = TRUE;
    BOOL m_bEqualRowHeights = FALSE;
    BOOL m_bChartNames = FALSE;
    BOOL m_bStretchColumns = TRUE;
    CZynSize m_szPadding{10, 10};
    CZynSize m_szScaleRatio{1, 1};
};

struct CZynChartLegendScrollButton {
    explicit CZynChartLegendScrollButton(BOOL back) : m_bBack(back) {}
    virtual ~CZynChartLegendScrollButton() = default;

    // The legend comes in as const: the button takes its place from the legend's state and can't
    // change that state.
    void CalcRect(const CZynChartLegendVisualObject& legend);
    virtual void OnDraw(CZynGraphicsManager* manager, const CZynChartLegendFormat& format, BOOL vertical);

    CZynRect m_rect; // empty: hidden
    BOOL m_bPressed = FALSE;
    BOOL m_bBack = FALSE; // towards the first rows
};

class CZynChartLegendVisualObject : public CZynBaseVisualObject
{
    DECLARE_DYNCREATE(CZynChartLegendVisualObject)

public:
    // The default argument makes this the default constructor, which DECLARE_DYNCREATE needs to
    // create a legend from its runtime class.
    explicit CZynChartLegendVisualObject(CZynVisualContainer* container = nullptr);
    ~CZynChartLegendVisualObject() override;

    // --- Charts; the first one gives the colours
    BOOL AddChart(CZynChartVisualObject* chart, BOOL redraw = TRUE); // FALSE: it is there already
    BOOL RemoveChart(CZynChartVisualObject* chart, BOOL redraw = TRUE);
    CZynChartVisualObject* GetChart(int index = 0) const;
    void OnChartChanged(BOOL redraw);
    void UpdateColorsFromChart(BOOL force, CZynChartVisualObject* chart);

    // --- Content
    virtual void CreateContent();
    virtual CZynChartLegendCell* CreateCell(CZynChartVisualObject* chart, CZynChartSeries* series, int dataPoint,
                                            int kind);
    // Virtual, like CreateCell, so that a derived legend can fill the table with its own kinds of
    // entries and cells.
    virtual CZynChartLegendEntry* CreateEntry();
    CZynChartLegendEntry* AddEntry(CZynChartVisualObject* chart, CZynChartSeries* series, int dataPoint);
    void RemoveAllEntries();
    virtual void OnContentCreated();

    // --- Sizes and layout
    virtual CZynSize GetLegendSize(BOOL withPadding, CZynGraphicsManager* manager);
    virtual void RecalcLayout(CZynGraphicsManager* manager);
    virtual CZynSize CalcContentSize(CZynGraphicsManager* manager);
    virtual CZynSize CalcTitleSize(CZynGraphicsManager* manager);
    // A hook for derived legends that place the box themselves. This version declines: it returns
    // FALSE and leaves box as it was.
    virtual BOOL OnCalcBoxRect(const CZynSize& size, const CZynRect& rect, CZynRect& box) { return FALSE; }
    void CalcBoxRect(CZynGraphicsManager* manager);
    void CalcScrollButtons();
    void ClampScrollOffset();
    void InvalidateLayout(BOOL redraw = FALSE);
    double GetColumnWidth(int index) const;

    // --- Mouse
    using CZynBaseVisualObject::HitTest;
    // Without the using-declaration above, this overload would hide the HitTest of the base class
    // from callers that hold a legend.
    virtual BOOL HitTest(const CZynPoint& point, CZynChartLegendHitInfo* hit);
    CZynChartLegendCell* FindCell(const CZynPoint& point) const;
    virtual BOOL NotifyParent(UINT message, int button, const CZynPoint& point, BOOL useStoredHit = FALSE);
    virtual BOOL ScrollByButton(const CZynPoint& point);
    virtual double GetScrollStep();

    void CopyFrom(const CZynBaseVisualObject& other) override; // of the same charts

    // --- Drawing
    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    virtual void OnDrawBackground(CZynGraphicsManager* manager);
    virtual void OnFillBox(CZynGraphicsManager* manager);
    virtual void OnDrawTitle(CZynGraphicsManager* manager);
    virtual void OnDrawBorder(CZynGraphicsManager* manager);
    virtual void OnDrawEntries(CZynGraphicsManager* manager);
    virtual void OnDrawTitleSeparator(CZynGraphicsManager* manager);
    virtual void OnDrawGridLines(CZynGraphicsManager* manager);
    virtual void OnAfterDraw(CZynGraphicsManager* manager, DWORD passes);

    void SetRect(const CZynRect& rect, BOOL redraw = FALSE) override;
    void SetScaleRatio(const CZynSize& previous) override;
    void OnChangeDPI(UINT dpi) override;
    BOOL OnMouseDown(int button, const CZynPoint& point) override;
    void OnMouseUp(int button, const CZynPoint& point) override;
    void OnMouseLeave() override;
    BOOL OnMouseWheel(const CZynPoint& point, short delta) override;
    void IsScrollPoint(int timerId, const CZynPoint& point) override;
    HRESULT get_accName(VARIANT child, BSTR* name) override;

    CZynChartLegendFormat m_format;
    // The legend owns its entries, so a plain pointer to one is good only until that entry is
    // removed.
    std::vector<std::unique_ptr<CZynChartLegendEntry>> m_entries;
    CZynSize m_szLegend;
    CZynSize m_szTitle;
    CZynRect m_rectBox;
    BOOL m_bVertical = TRUE; // the rows stand below each other
    CString m_strTitle;
    // Both flags start as FALSE: a new legend has neither entries nor places for them.
    BOOL m_bContentCreated = FALSE;
    BOOL m_bLayoutValid = FALSE;
    // Holds a cell pointer without owning the cell, so it may be used only as long as that cell
    // exists.
    CZynChartLegendHitInfo m_lastHit;
    int m_nHorizontalAlignment = 1; // 0 left, 1 centre, 2 right
    int m_nVerticalAlignment = 1;
    // Not owned, and the order counts: GetChart without an argument asks for index 0.
    std::vector<CZynChartVisualObject*> m_charts;
    CRuntimeClass* m_pCellClass = nullptr;
    std::vector<double> m_columnWidths;
    double m_dblRowHeight = 0;
    CZynChartLegendScrollButton m_backButton{TRUE};
    CZynChartLegendScrollButton m_forwardButton{FALSE};
    // At 0 the first rows show. Scrolling on makes it smaller, so a legend scrolled on by 40 holds
    // -40.
    double m_dblScrollOffset = 0; // never positive
    double m_dblScrollStep = 0;   // 0: half the box
    BOOL m_bDrawing = FALSE;
    BOOL m_bHideScrollButtons = FALSE;

private:
    class PaperScope;

    CWnd* GetNotificationWnd() const;
    CZynRect GetTitleBand() const;
    CZynRect GetEntryRect(const CZynChartLegendEntry& entry) const; // as it is scrolled
    BOOL ScrollBy(double distance);
    void ReleaseButtons();
};
