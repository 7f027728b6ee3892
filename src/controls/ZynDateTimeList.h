#pragma once
// Wheels for the parts of a date and time, side by side: the value stands in the middle, its neighbours above and
// below. Drag a wheel, click a value, or use the keyboard (Tab: WS_TABSTOP). In a popup it has buttons to end with.

#include <vector>

#include "core/SecondClick.h"
#include "core/ZynAnimationController.h"
#include "menus/ZynPopupMenuBar.h"

class CZynDateTimeList : public CZynPopupMenuBar
{
    DECLARE_DYNAMIC(CZynDateTimeList)

public:
    enum Pages { DateOnly, TimeOnly, DateAndTime, DateOrTime }; // the last: one of them, under a switch
    enum Page { DatePage, TimePage };

    CZynDateTimeList();

    virtual BOOL CreateControl(CWnd* parent, const RECT& rect, UINT id); // its parent hears of changes: WM_COMMAND
    const COleDateTime& GetValue() const { return m_Value; }
    void SetValue(const COleDateTime& date, BOOL redraw = TRUE);
    void SetPages(int pages, BOOL redraw = TRUE, int page = DatePage);
    void SetWholeDateColumn(BOOL on, BOOL redraw = TRUE); // one wheel of dates
    void SetWholeTimeColumn(BOOL on, BOOL redraw = TRUE);
    void SetMonthFormat(int format, BOOL redraw = TRUE); // as the date picker's; so is the order
    void SetDateOrder(int order, BOOL redraw = TRUE);
    void Set12HourClock(int on, BOOL redraw = TRUE); // -1: as the user has it
    void SetYearRange(int first, int last);          // below 0: all

    virtual void OnValueChanged();
    virtual void DrawBorder(CDC* dc);
    virtual void FormatDate(const COleDateTime& date, CString& text);
    virtual void FormatTime(const COleDateTime& date, CString& text);
    virtual void GetMonthName(int month, CString& name);
    virtual void AcceptValue(); // as what the popup gives
    virtual int CalcRowHeight(CDC* dc);

    CSize GetPopupBarSize(BOOL vertical) override;
    void DoPaint(CDC* dc) override;
    BOOL OnKey(UINT key) override;
    BOOL HasImageGutter() const override { return FALSE; }
    int HitTest(CPoint point) const override { return -1; }

    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** childObject) override;
    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT get_accValue(VARIANT child, BSTR* value) override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;
    HRESULT get_accState(VARIANT child, VARIANT* state) override;
    HRESULT get_accHelp(VARIANT child, BSTR* help) override;
    HRESULT get_accDefaultAction(VARIANT child, BSTR* action) override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;

    CString m_strOk = u"OK";
    CString m_strCancel = u"Cancel";
    CString m_strToday = u"Today";
    UINT m_nTodayKey = 0;
    BOOL m_bShowToday = FALSE;
    BOOL m_bTranslate = FALSE;
    BOOL m_bKeepRunTimeLocale = FALSE;

protected:
    BOOL OnSetAccData(long val) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point) { OnLButtonDown(flags, point); }
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg LRESULT OnMouseLeave(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg UINT OnGetDlgCode() { return DLGC_WANTARROWS; }
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    enum Kind { Day, Month, Year, WholeDate, Hour, Minute, AmPm, WholeTime };
    enum Button { NoButton = -1, OkButton, CancelButton, TodayButton };

    // Brings a clicked value to the middle, or the mark of the pages to the other one.
    class Glide : public CZynAnimationController
    {
    public:
        explicit Glide(CZynDateTimeList& list) : m_List(list) {}
        void OnAnimationValueChanged(double, double value) override { m_List.OnGlide(value); }
        void OnAnimationFinished() override { m_List.OnGlideEnd(); }

    private:
        CZynDateTimeList& m_List;
    };

    struct Areas {
        CRect header, content, band, buttons;
    };

    BOOL Describe(const VARIANT& child); // in m_accData; FALSE: there is no such part
    int GetTabCount() const { return m_nPages == DateOrTime ? 2 : 0; }
    int GetButtonCount() const { return !IsInPopup() ? 0 : m_bShowToday ? 3 : 2; }

    void Rebuild(BOOL redraw);
    void MeasureRows();
    int GetMonthWidth(CDC& dc); // 0: numbers
    BOOL IsInPopup() const { return GetPopupMenu() != nullptr; }
    Areas GetAreas() const;
    std::vector<CRect> GetColumnRects(const CRect& contentRect) const;
    CRect GetButtonRect(Button button) const;
    CString GetButtonText(Button button); // translated, if so chosen
    int HitTestColumn(CPoint point) const;
    Button HitTestButton(CPoint point) const;
    int GetRowsInSight() const;

    int GetColumnValue(Kind kind, int offset) const; // -1: there is none
    CString GetRowText(Kind kind, int offset);
    BOOL Step(int column, int rows); // positive: what stands above comes to the middle
    void SwitchPage();
    void OnGlide(double value);
    void OnGlideEnd();
    void FinishGlide(); // at once: the user goes on
    void EndDrag();
    void PressButton(Button button);

    COLORREF GetTextColor(BOOL enabled) const;
    COLORREF GetLineColor() const;
    CFont* GetListFont(BOOL bold);
    void DrawHeader(CDC* dc, const Areas& areas, COLORREF textColor);
    void DrawColumn(CDC* dc, int column, const CRect& rect, const CRect& bandRect, COLORREF textColor,
                    COLORREF dimmedColor);
    void DrawButtons(CDC* dc, const CRect& rect);

    COleDateTime m_Value;
    int m_nPages = DateAndTime;
    int m_nPage = DatePage; // of DateOrTime
    BOOL m_bWholeDate = FALSE;
    BOOL m_bWholeTime = FALSE;
    int m_nMonthFormat = 0;
    int m_nDateOrder = -1;
    int m_n12Hours = -1;
    int m_nFirstYear = 100;
    int m_nLastYear = 9998;

    std::vector<Kind> m_Columns;
    CString m_strDateSeparator, m_strTimeSeparator;
    CString m_strAm, m_strPm;
    CStringArray m_arMonthNames;
    int m_nMonthWidth = 0;
    int m_nRowHeight = 0; // 0: not yet measured
    CFont m_fontBold;

    int m_nCurrent = 0;         // column of the keyboard
    BOOL m_bKeyboard = FALSE;   // was used: the column is marked
    int m_nDragged = -1;        // column
    double m_dDragOffset = 0;   // downwards
    CSecondClick m_SecondClick; // after one on a value, which has moved to the middle
    int m_nDragStart = 0;
    BOOL m_bDragMoved = FALSE;
    Glide m_Glide{*this};
    double m_dGlideEnd = 0;
    double m_dSwitchOffset = 0; // of the mark of the pages, on its way
    Button m_pressed = NoButton;
    Button m_hot = NoButton;
    BOOL m_bTrackingLeave = FALSE;
};
