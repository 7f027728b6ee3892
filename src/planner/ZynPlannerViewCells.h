#pragma once
// Days as cells, their appointments one below the other: what the views of a week and of a month share. They scroll by
// weeks, without an end.

#include "planner/ZynPlannerView.h"

class CZynPlannerViewCells : public CZynPlannerView
{
    DECLARE_DYNAMIC(CZynPlannerViewCells)

public:
    void OnActivate(CZynPlannerManagerCtrl* control, CZynPlannerView* previous) override;
    COleDateTime CalculateDateStart(const COleDateTime& date) const override;
    void SetSelection(const COleDateTime& start, const COleDateTime& end, BOOL redraw) override; // whole days
    BOOL FollowWeekSettings() override;

    void SetShowFinishTime(BOOL on) override { SetOption(m_bShowFinishTime, on); }
    BOOL IsShowFinishTime() const override { return m_bShowFinishTime; }
    void SetDrawTimeAsIcons(BOOL on) override { SetOption(m_bDrawTimeAsIcons, on); }
    BOOL IsDrawTimeAsIcons() const override { return m_bDrawTimeAsIcons; }

    void AdjustAppointments() override;
    void AdjustScrollSizes() override;
    void AddUpDownIcon(int sides, const CRect& dayRect) override;
    int HitTestArea(CPoint point) const override;
    BOOL CanResize(int hit) const override;

    void OnDrawClient(CDC* dc, const CRect& rect) override;

    BOOL OnVScroll(UINT code, UINT position, CScrollBar* bar) override;
    BOOL OnScroll(UINT code, UINT position, BOOL doScroll) override;
    CRect GetDragScrollInsets() const override { return CRect(0, m_nRowHeight / 2, 0, m_nRowHeight / 2); }
    BOOL OnKeyDown(UINT key, UINT repeat, UINT flags) override;

protected:
    // The days that it shows when it becomes active.
    virtual COleDateTime GetPageStart(const CZynPlannerManagerCtrl& control, const COleDateTime& date) const = 0;
    virtual int GetPageLength() const = 0;
    virtual Scroll GetScrollMiddle() const = 0; // where the thumb begins
    // Weeks that end with a cell for both days of the weekend don't begin on a Sunday.
    virtual BOOL IsWeekendTogether() const { return TRUE; }
    virtual BOOL IsBrightDay(const COleDateTime& day) const = 0;
    virtual CString GetDayCaption(CDC* dc, const COleDateTime& day, int width) const = 0; // may have two lines
    virtual COleDateTime GetNeighbour(const COleDateTime& day, UINT key) const = 0;       // for the arrow keys

    COleDateTime GetWeekStart(const CZynPlannerManagerCtrl& control, const COleDateTime& date) const;
    void SetRange(const COleDateTime& first, int days);
    void SetOption(BOOL& option, BOOL on);
    void DrawMoreIcon(CDC* dc, int image, CPoint point) override;

private:
    void FillDay(CDC* dc, const CRect& cell, const COleDateTime& day);
    void DrawDay(CDC* dc, const CRect& cell, const COleDateTime& day);

    DWORD m_dwLastScroll = 0; // under a drag
    BOOL m_bShowFinishTime = TRUE;
    BOOL m_bDrawTimeAsIcons = FALSE;
};
