#pragma once
// A date, a time or both, edited part by part: the user types over the current part, steps it, or opens a calendar or a
// list of values. Its parent hears of each change by WM_COMMAND with code 0.

#include <vector>

#include "controls/ZynCalendar.h"
#include "controls/ZynSpinButtonCtrl.h"

struct CZynDateTimeListParams;

class CZynDateTimeCtrl : public CButton, private CZynCalendarHost
{
    DECLARE_DYNAMIC(CZynDateTimeCtrl)

public:
    enum Option : WORD {
        SpinButton = 0x001,
        ShowDate = 0x002,
        ShowTime = 0x004,
        ShowCheckBox = 0x008, // off: there is no date
        DropButton = 0x010,
        Clock24 = 0x020,
        Checked = 0x040,
        ClockFromLocale = 0x080,
        ShowSeconds = 0x100,
        ListDropDown = 0x200, // a list of values drops down, not a calendar
    };
    enum MonthFormat { MonthFromLocale = -1, ShortMonth, LongMonth, MonthNumber };
    enum DateOrder { OrderFromLocale = -1, MonthDayYear, DayMonthYear, YearMonthDay };
    enum Kind { NoPart, CheckPart, DayPart, MonthPart, YearPart, HourPart, MinutePart, AmPmPart, SecondPart };

    CZynDateTimeCtrl();

    WORD GetState() const { return m_nOptions; }
    void SetState(WORD options, WORD mask); // neither date nor time means both; a check box without Checked is off

    // Whatever is set is taken; 0 switches a check box off.
    void SetDateTime(const COleDateTime& date);
    DATE GetDateTime() const; // 0 when the check box is off
    void SetMinDate(DATE date);
    void SetMaxDate(DATE date); // a midnight excludes its day

    void SetListMode(BOOL on = TRUE); // the parts open the list instead of being edited
    void SetAutoResize(BOOL on = TRUE);
    void SetDropDownOffset(const POINT& offset) { m_ptDropDown = offset; }
    void SetSpinBorderless(BOOL on = TRUE);
    void SetTextColor(COLORREF clr, BOOL redraw = TRUE);
    void SetBackgroundColor(COLORREF clr, BOOL redraw = TRUE);
    void SetThemedLook(BOOL on = TRUE);
    void SetEmptyText(const CString& text, BOOL redraw = TRUE); // while the check box is off
    CZynDateTimeCtrl* GetLinkedControl();
    struct Typing {
        int part = 0;
        int pendingDigit = -1; // typed so far of a number that goes on
        int digits = 0;        // of the number
        int day = 0;           // which the month or year that is typed next may have
        CString month;         // the letters of its name so far
    };
    Typing GetTyping() const { return {m_nCurrent, m_nPendingDigit, m_nTypedDigits, m_nTypedDay, m_strTypedMonth}; }
    void GoOnTyping(const Typing& typing); // in another field for the same date
    BOOL IsDroppedDown() const { return m_pCalendar || ::IsWindow(m_hwndListPopup); }

    virtual CString GetText() const;
    virtual void ReleaseDropButton();
    virtual CZynCalendar* DropDownCalendar();
    virtual BOOL OnBeforeDropDownList(int x, int y, CZynDateTimeListParams* params) { return TRUE; }
    virtual void DropDownList(BOOL timePage);
    virtual BOOL OnDropButton(BOOL mouse);
    virtual void OnDateChanged();
    virtual void OnCalendarClosed(const COleDateTime& date); // 0: nothing was chosen
    virtual void OnListClosed() {}
    virtual void BuildParts();
    void DrawItem(LPDRAWITEMSTRUCT draw) override;

    // To be set before the window is made, or before a change that lays it out.
    BOOL m_bTextOnly = FALSE;
    BOOL m_bCheckBoxFillsHeight = FALSE;
    int m_nMonthFormat = ShortMonth;
    int m_nDateOrder = OrderFromLocale;
    BOOL m_bTwoDigitYear = TRUE; // typed years have two digits, and
    int m_nMaxTwoDigitYear = 2090;
    int m_nFirstDayOfWeek = 0; // 0 the user's, 1 Sunday to 7 Saturday
    int m_nDayNameLetters = 2;
    BOOL m_bShowToday = TRUE;
    BOOL m_bKeepRunTimeLocale = FALSE;
    BOOL m_bHosted = FALSE;                      // by a ribbon or grid, which looks after focus and colours
    CZynCalendar* m_pAttachedCalendar = nullptr; // the owner's, which then does the editing
    HWND m_hwndLinked = nullptr;                 // a picker with the other end of a range
    BOOL m_bRangeStart = FALSE;                  // this one has the start
    HWND m_hwndListPopup = nullptr;              // while it is open
    BOOL m_bThemedLook;

protected:
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    void PreSubclassWindow() override;
    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point) { OnLButtonDown(flags, point); }
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnRButtonDown(UINT flags, CPoint point) {}
    afx_msg void OnRButtonUp(UINT flags, CPoint point) {}
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg UINT OnGetDlgCode() { return DLGC_WANTARROWS | DLGC_WANTCHARS; }
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg BOOL OnEraseBkgnd(CDC* dc) { return TRUE; }
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg void OnNcPaint();
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetFont(WPARAM wParam, LPARAM lParam) { return LRESULT(m_hFont); }
    afx_msg LRESULT OnGetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetTraits(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetTextLength(WPARAM wParam, LPARAM lParam) { return GetText().GetLength(); }
    afx_msg LRESULT OnPostedLayout(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnRoundedCornersAllowed(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnIsControlActive(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEnableTranslation(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    struct Part {
        Kind kind;
        CRect rect;
    };
    struct Fields {
        int year, month, day, hour, minute, second;
        void KeepDayInMonth();
    };

    // CZynCalendarHost
    void OnCalendarDatePicked(const COleDateTime& date) override { OnCalendarClosed(date); }
    CRect GetCalendarAnchor() override;
    HFONT GetCalendarFont(BOOL& neverBold) override;

    BOOL Has(Option option) const { return (m_nOptions & option) != 0; }
    void Set(Option option, BOOL on) { m_nOptions = WORD(on ? m_nOptions | option : m_nOptions & ~option); }
    BOOL HasCheckBox() const { return !m_Parts.empty() && m_Parts[0].kind == CheckPart; }
    BOOL HasSpin() const { return Has(SpinButton) && !m_pAttachedCalendar && !m_bListMode; }
    BOOL HasDropButton() const;
    BOOL IsOn() const { return Has(Checked) || !HasCheckBox(); }
    Kind GetCurrentKind() const { return m_nCurrent < 0 ? NoPart : m_Parts[m_nCurrent].kind; }

    // Value
    static Fields Split(const COleDateTime& date);
    BOOL IsAllowed(const COleDateTime& date) const;
    void Take(const COleDateTime& date); // and tells of it
    void TakeIfNew(const COleDateTime& date);
    BOOL TakeFields(const Fields& fields); // FALSE: there is no such date, or it lies outside the limits
    void KeepTypedDay(Fields& fields) const;
    void ForgetTyping();
    void SetMonth(Fields& fields, int month) const;

    // Editing
    void EnterDigit(int digit);
    void EnterLetter(WCHAR letter);
    void Step(int step);
    void GoToBound(BOOL last);
    void MoveToPart(int part);
    void MoveBy(int parts);
    void ToggleCheckBox();

    // Look
    void RecalcLayout();
    CFont* GetCurrentFont() const;
    CString GetPartText(Kind kind, const COleDateTime& date) const;
    CString GetSeparator(size_t part) const; // after the part
    COleDateTime GetWidestDate(CDC& dc) const;
    void UpdateSpin(const CRect& rect);
    void DrawParts(CDC* dc, COLORREF textColor, BOOL enabled);
    void InvalidatePart(int part);
    void InvalidateButton();
    void SetHot(BOOL dropButton, BOOL checkBox);
    BOOL IsInGrid() const;

    WORD m_nOptions = SpinButton | ShowDate | ShowTime | ShowCheckBox | DropButton | Checked | ClockFromLocale;
    COleDateTime m_Date;
    COleDateTime m_DateMin;
    COleDateTime m_DateMax;
    BOOL m_bListMode = FALSE;
    BOOL m_bAutoResize = TRUE;

    std::vector<Part> m_Parts;
    int m_nCurrent = 0;       // part; -1: none
    int m_nPendingDigit = -1; // typed so far of a number that goes on
    int m_nTypedDay = 0;      // which the month or year that is typed next may have
    int m_nTypedDigits = 0;   // of the number
    CString m_strTypedMonth;  // the letters of its name so far
    CString m_strDateSeparator;
    CString m_strTimeSeparator;
    CString m_strAm, m_strPm;

    CRect m_rectParts;
    CRect m_rectDropButton;
    CZynSpinButtonCtrl m_wndSpin;
    BOOL m_bSpinBorderless = FALSE;
    BOOL m_bInLayout = FALSE;
    BOOL m_bCreated = FALSE; // not taken from a dialog
    HFONT m_hFont = nullptr;
    COLORREF m_clrText = NoColor;
    COLORREF m_clrBackground = NoColor;
    CString m_strEmptyText;
    BOOL m_bTranslate = FALSE;

    CZynCalendar* m_pCalendar = nullptr; // deletes itself
    BOOL m_bRangeShown = FALSE;          // in the calendar: this date and the linked control's
    CPoint m_ptDropDown;
    BOOL m_bDropButtonPressed = FALSE;
    BOOL m_bDropButtonHot = FALSE;
    BOOL m_bCheckBoxHot = FALSE;
    BOOL m_bTracking = FALSE;
    BOOL m_bIgnorePress = FALSE; // it has just closed the calendar
};
