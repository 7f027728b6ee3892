#pragma once
// A calendar of one or more months side by side, in which a day, several days, a range or whole weeks are selected.
//
// A COleDateTime of 0 (and valid) means that there is no date. The owner, or else the parent, hears of what the user
// does by ZYLM_CALENDAR_ON_SELCHANGED and ZYLM_CALENDAR_ON_MONTHCHANGED: wParam the control's id, lParam its window.

#include <map>
#include <memory>
#include <set>

#include "controls/ZynButton.h"
#include "controls/ZynCalendarColors.h"
#include "core/SecondClick.h"
#include "core/WeakRef.h"
#include "core/ZynDropTarget.h"
#include "core/ZynWnd.h"

class CZynDropShadowWnd;

// What shows a calendar and takes the day that is chosen in it.
class CZynCalendarHost
{
public:
    virtual BOOL OnCalendarSelectionChanged() { return FALSE; }        // FALSE: the window's owner is told
    virtual void OnCalendarDatePicked(const COleDateTime& date) = 0;   // 0: the user cancelled
    virtual CRect GetCalendarAnchor() { return CRect(0, 0, 0, 0); }    // on the screen: it opens below, at the right
    virtual HFONT GetCalendarFont(BOOL& neverBold) { return nullptr; } // of a calendar that pops up
};

// The window that a calendar stands beside: it takes the keys, and what is dropped on a day.
class CZynCalendarPartner : public WeakTarget
{
public:
    virtual BOOL AcceptsCalendarDrop(COleDataObject* data) = 0;
    virtual BOOL OnCalendarDrop(COleDataObject* data, DROPEFFECT effect, const COleDateTime& date) = 0;
    virtual HWND GetCalendarPartnerWindow() = 0;
    virtual void OnCalendarLaidOut() {} // it may show other months, and is drawn next

protected:
    ~CZynCalendarPartner() = default;
};

class CZynCalendar : public CZynWnd, public WeakTarget, CZynDropHandler
{
    DECLARE_DYNCREATE(CZynCalendar)

public:
    CZynCalendar();
    ~CZynCalendar() override;

    // With WS_POPUP it sizes and places itself, takes the focus, and deletes itself when it is closed.
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);

    // --- Selection
    BOOL SetDate(const COleDateTime& date) { return SelectDate(date, FALSE, TRUE, TRUE); }
    BOOL SelectDate(const COleDateTime& date, BOOL add, BOOL notify, BOOL redraw); // FALSE: it can't be selected
    BOOL UnselectDate(const COleDateTime& date, BOOL notify, BOOL redraw);
    BOOL SelectRange(const COleDateTime& dateFrom, const COleDateTime& dateTo, BOOL notify, BOOL redraw);
    BOOL SetSelectedDates(const CList<DATE, DATE>& dates, BOOL notify, BOOL redraw);
    void GetSelectedDates(CList<DATE, DATE>& dates, BOOL sorted = TRUE) const; // appends
    void ClearSelectedDates(BOOL notify, BOOL redraw);
    COleDateTime GetDate() const { return GetSelectionBound(TRUE); }
    COleDateTime GetSelectionBound(BOOL first) const;
    BOOL IsDateSelected(const COleDateTime& date) const;
    // Below 1 there is no maximum. With week selection what spans more than a week grows to whole weeks.
    void EnableMultipleSelection(BOOL enable, int maxDays = -1, BOOL weekSelection = FALSE);

    // --- What it shows
    void SetFirstDayOfWeek(int day);   // 0 is Sunday; below 0: the user's
    void SetFirstWeekOfYear(int rule); // as the locale counts them; below 0: the user's
    void SetMinDate(const COleDateTime& date);
    void SetMaxDate(const COleDateTime& date);
    BOOL EnsureVisible(const COleDateTime& date, BOOL recalcLayout = TRUE);
    void EnableTodayButton(BOOL show = TRUE);
    void EnableWeekNumbers(BOOL show = TRUE);
    void SetThemeMode(BOOL on = TRUE);
    void SetMarkedDates(const CArray<DATE, DATE>& dates, BOOL redraw); // those in sight are drawn bold
    void SetDateColor(const COleDateTime& date, COLORREF clr);         // -1: as the others
    static int GetDaysInMonth(int month, int year);
    void AdjustMargins();
    void RecalcLayout(BOOL redraw = TRUE);
    void GetVisibleDates(COleDateTime& first, COleDateTime& last) const // of the months that are shown
    {
        first = ToDate(FirstDayOf(m_nFirstMonth));
        last = ToDate(LastDayOf(m_nFirstMonth + m_nPanels - 1));
    }
    CSize GetPanelSize() const { return m_sizePanel; } // of one month
    CRect GetDateRect(const COleDateTime& date) const; // empty: it isn't shown
    CSize GetIdealSize();                              // of the client area, for one month

    virtual BOOL IsDateMarked(const COleDateTime& date) const;
    virtual BOOL IsDateMarked(int year, int month, int day) const;
    virtual COLORREF GetDateColor(const COleDateTime& date) const;
    virtual CString GetDayName(int column) const;
    virtual void OnDraw(CDC* dc);
    virtual void OnDatePicked(const COleDateTime& date); // the user is done; 0: and wants nothing
    virtual void OnToday();
    virtual void DrawMonth(CDC* dc, CRect rect, int panel);
    virtual void NotifySelChanged();

    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT get_accValue(VARIANT child, BSTR* value) override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;
    HRESULT get_accHelp(VARIANT child, BSTR* help) override;
    HRESULT get_accSelection(VARIANT*) override { return S_FALSE; }

    // --- Months and days by number: a month counts from the year 0, a day from 30 December 1899; 0 is none.
    static int MonthOf(int day);
    static int DayOf(const COleDateTime& date);
    static int FirstDayOf(int month);
    static int LastDayOf(int month) { return FirstDayOf(month + 1) - 1; }
    static COleDateTime ToDate(int day) { return COleDateTime(DATE(day)); }
    int GetFirstMonth() const { return m_nFirstMonth; }
    int GetMinMonth() const { return MonthOf(m_nMinDay); }
    int GetMaxMonth() const { return MonthOf(m_nMaxDay); }
    void ScrollPrev() { ScrollByUser(-1); } // by a month, and tells of it
    void ScrollNext() { ScrollByUser(1); }
    void ScrollTo(int month, BOOL moveSelection = TRUE); // the first that is shown
    CZynCalendarColors GetColors();

    // Options; lay it out again after a change.
    BOOL m_bStretch = FALSE; // one month takes the whole window
    BOOL m_bGradientCaptions = FALSE;
    BOOL m_bCustomColors = FALSE; // m_Colors hold, not the theme's
    CZynCalendarColors m_Colors;
    int m_nDayNameLetters = 2;
    BOOL m_bKeepRunTimeLocale = FALSE;
    BOOL m_bShiftSelectionOnScroll = TRUE;
    static inline BOOL m_bPickNeighbourDays = TRUE; // a click on a grey day is a choice too
    CZynCalendarHost* m_pHost = nullptr;
    WeakRef<CZynCalendarPartner> m_pPartner; // of several planners the active one
    HWND m_hwndMonthPicker = nullptr;        // while it is open

protected:
    BOOL PreTranslateMessage(MSG* msg) override;
    void PostNcDestroy() override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg void OnNcPaint();
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetBorderColor(WPARAM wParam, LPARAM lParam);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point) { OnLButtonDown(flags, point); }
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint point);
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnCancelMode();
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg UINT OnGetDlgCode();
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    DECLARE_MESSAGE_MAP()

private:
    enum Timer : UINT_PTR { ArrowTimer = 1, MidnightTimer };
    enum Arrow { NoArrow = -1, PreviousArrow, NextArrow };
    enum Side { PreviousMonth = -1, OwnMonth, NextMonth };

    struct DayHit {
        int nDay = 0; // 0: there is none
        Side side = OwnMonth;
        CRect rect;
    };

    // Selection
    static std::set<int> DaysOf(const CList<DATE, DATE>& dates);
    BOOL IsSelected(int day) const { return m_Selected.count(day) != 0; }
    BOOL IsShown(int month) const;
    void SetFocusDay(int day);
    void SelectionFollowsScroll();
    void ShiftSelection(int days);
    void NotifyOwner(UINT message);
    int StartOfWeek(int day) const;

    // What is dragged over the days
    DROPEFFECT OnDragOver(COleDataObject* data, DWORD keyState, CPoint point) override;
    void OnDragLeave() override { SetDropDay(0); }
    BOOL OnDrop(COleDataObject* data, DROPEFFECT effect, CPoint point) override;
    int GetDropDay(CPoint point) const;
    void SetDropDay(int day);

    // Layout
    void PopUp();
    void UpdateTodayButton(CDC& dc, int horzMargin, int vertMargin);
    BOOL GetMonthRect(int panel, CRect& rect) const;
    CRect GetDayRect(const CRect& panelRect, int cell) const;
    int GetFirstColumn(int month) const; // where the month's first day stands
    DayHit GetCell(int panel, int cell) const;
    CFont* GetCurrentFont(BOOL bold);
    void RedrawDate(int day);

    // Painting
    void DrawDays(CDC* dc, const CRect& rect, int panel, const CZynCalendarColors& colors);
    void DrawWeekNumbers(CDC* dc, const CRect& rect, int panel, int rows, const CZynCalendarColors& colors);
    BOOL IsDrawnSelected(int day) const;

    // Input
    DayHit HitTestDay(CPoint point) const;
    int HitTestMonthDay(CPoint point) const;
    int HitTestWeek(CPoint point, BOOL weekColumn) const; // its first day
    int HitTestCaption(CPoint point, CRect& rect) const;  // -1: none
    BOOL GetDragRange(int& from, int& to) const;          // TRUE: of whole weeks
    void EndDrag() { m_nDragAnchor = m_nDragEnd = 0; }
    void ScrollByUser(int months, BOOL moveSelection = TRUE);
    void ExtendSelection(int days);
    void StopArrow();

    std::set<int> m_Selected;
    std::set<int> m_Marked;
    std::map<int, COLORREF> m_DayColors;
    int m_nFocusDay = 0;
    int m_nFirstMonth;
    int m_nMinDay;
    int m_nMaxDay;
    int m_nFirstDayOfWeek = 0;
    int m_nFirstWeekOfYear = 0;
    BOOL m_bMultiple = FALSE;
    BOOL m_bWeekSelection = FALSE;
    int m_nMaxDays = -1;
    BOOL m_bSelectionChanged = FALSE;

    BOOL m_bWeekNumbers = FALSE;
    BOOL m_bTodayButton = FALSE;
    CZynButton m_btnToday;
    int m_nTodayHeight = 0;

    int m_nHorzMargin = 0; // of texts; 0: not yet known
    int m_nVertMargin = 0;
    int m_nColumns = 1;
    int m_nPanels = 1;
    CSize m_sizePanel;
    CSize m_sizeCell;
    int m_nWeekWidth = 0;
    int m_nExtraWidth = 0; // right of the days
    CRect m_rectMonths;
    CRect m_rectArrows[2];
    CString m_strDayNames[7];

    CSecondClick m_SecondClick; // after a day of another month, which is elsewhere now
    int m_nDragAnchor = 0;      // while days are selected with the mouse
    int m_nDragEnd = 0;
    BOOL m_bWeekDrag = FALSE; // it began on a week's number
    Arrow m_pressedArrow = NoArrow;
    int m_nArrowTicks = 0;

    CZynDropTarget m_DropTarget;
    int m_nDropDay = 0; // under what is dragged

    BOOL m_bPopup = FALSE;
    std::unique_ptr<CZynDropShadowWnd> m_pShadowWnd;
    CFont m_fontBold;
    CFont m_fontNormal; // in place of a host's bold one
};
