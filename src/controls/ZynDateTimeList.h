#pragma once
// Wheels for the parts of a date and time, side by side: the value stands in the middle, its neighbours above and
// below. Drag a wheel, click a value, or use the keyboard. In a popup it also has buttons to end with.

#include <vector>

#include "core/ZynAnimationController.h"
#include "menus/ZynPopupMenuBar.h"

class CZynDateTimeList : public CZynPopupMenuBar
{
    DECLARE_DYNAMIC(CZynDateTimeList)

public:
    enum Pages { DateOnly, TimeOnly, DateAndTime, DateOrTime }; // the last: one of them, under a switch
    enum Page { DatePage, TimePage };

    CZynDateTimeList();

    virtual BOOL CreateControl(CWnd* pParent, const RECT& rect, UINT nID); // its parent hears of changes: WM_COMMAND
    const COleDateTime& GetValue() const { return m_Value; }
    void SetValue(const COleDateTime& date, BOOL bRedraw = TRUE);
    void SetPages(int nPages, BOOL bRedraw = TRUE, int nPage = DatePage);
    void SetWholeDateColumn(BOOL bOn, BOOL bRedraw = TRUE); // one wheel of dates
    void SetWholeTimeColumn(BOOL bOn, BOOL bRedraw = TRUE);
    void SetMonthFormat(int nFormat, BOOL bRedraw = TRUE); // as the date picker's; so is the order
    void SetDateOrder(int nOrder, BOOL bRedraw = TRUE);
    void Set12HourClock(int nOn, BOOL bRedraw = TRUE); // -1: as the user has it
    void SetYearRange(int nFirst, int nLast);          // below 0: all

    virtual void OnValueChanged();
    virtual void DrawBorder(CDC* pDC);
    virtual void FormatDate(const COleDateTime& date, CString& strText);
    virtual void FormatTime(const COleDateTime& date, CString& strText);
    virtual void GetMonthName(int nMonth, CString& strName);
    virtual void AcceptValue(); // as what the popup gives
    virtual int CalcRowHeight(CDC* pDC);

    CSize GetPopupBarSize(BOOL bVertical) override;
    void DoPaint(CDC* pDC) override;
    BOOL OnKey(UINT nKey) override;
    BOOL HasImageGutter() const override { return FALSE; }
    int HitTest(CPoint point) const override { return -1; }

    HRESULT get_accChildCount(LONG* pCount) override;
    HRESULT get_accChild(VARIANT child, IDispatch** ppChild) override;
    HRESULT get_accName(VARIANT child, BSTR* pName) override;
    HRESULT get_accValue(VARIANT child, BSTR* pValue) override;
    HRESULT get_accRole(VARIANT child, VARIANT* pRole) override;
    HRESULT get_accState(VARIANT child, VARIANT* pState) override;
    HRESULT get_accHelp(VARIANT child, BSTR* pHelp) override;
    HRESULT get_accDefaultAction(VARIANT child, BSTR* pAction) override;
    HRESULT accLocation(LONG* pLeft, LONG* pTop, LONG* pWidth, LONG* pHeight, VARIANT child) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* pChild) override;

    CString m_strOk = u"OK";
    CString m_strCancel = u"Cancel";
    CString m_strToday = u"Today";
    UINT m_nTodayKey = 0;
    BOOL m_bShowToday = FALSE;
    BOOL m_bTranslate = FALSE;
    BOOL m_bKeepRunTimeLocale = FALSE;

protected:
    BOOL OnSetAccData(long lVal) override;

    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT nFlags, CPoint point) { OnLButtonDown(nFlags, point); }
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg void OnMouseMove(UINT nFlags, CPoint point);
    afx_msg LRESULT OnMouseLeave(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnMouseWheel(UINT nFlags, short zDelta, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags);
    afx_msg UINT OnGetDlgCode() { return DLGC_WANTARROWS; }
    afx_msg void OnSetFocus(CWnd* pOldWnd);
    afx_msg void OnKillFocus(CWnd* pNewWnd);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    enum Kind { Day, Month, Year, WholeDate, Hour, Minute, AmPm, WholeTime };
    enum Button { NoButton = -1, OkButton, CancelButton, TodayButton };

    // Brings a clicked value to the middle, or the mark of the pages to the other one.
    class Glide : public CZynAnimationController
    {
    public:
        explicit Glide(CZynDateTimeList& list) : m_List(list) {}
        void OnAnimationValueChanged(double, double dValue) override { m_List.OnGlide(dValue); }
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

    void Rebuild(BOOL bRedraw);
    void MeasureRows();
    int GetMonthWidth(CDC& dc); // 0: numbers
    BOOL IsInPopup() const { return GetPopupMenu() != nullptr; }
    Areas GetAreas() const;
    std::vector<CRect> GetColumnRects(const CRect& rectContent) const;
    CRect GetButtonRect(Button button) const;
    int HitTestColumn(CPoint point) const;
    Button HitTestButton(CPoint point) const;
    int GetRowsInSight() const;

    int GetColumnValue(Kind kind, int nOffset) const; // -1: there is none
    CString GetRowText(Kind kind, int nOffset);
    BOOL Step(int nColumn, int nRows); // positive: what stands above comes to the middle
    void SwitchPage();
    void OnGlide(double dValue);
    void OnGlideEnd();
    void FinishGlide(); // at once: the user goes on
    void EndDrag();
    void PressButton(Button button);

    COLORREF GetTextColor(BOOL bEnabled) const;
    COLORREF GetLineColor() const;
    CFont* GetListFont(BOOL bBold);
    void DrawHeader(CDC* pDC, const Areas& areas, COLORREF clrText);
    void DrawColumn(CDC* pDC, int nColumn, const CRect& rect, const CRect& rectBand, COLORREF clrText,
                    COLORREF clrDimmed);
    void DrawButtons(CDC* pDC, const CRect& rect);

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

    int m_nCurrent = 0;       // column of the keyboard
    BOOL m_bKeyboard = FALSE; // was used: the column is marked
    int m_nDragged = -1;      // column
    double m_dDragOffset = 0; // downwards
    int m_nDragStart = 0;
    BOOL m_bDragMoved = FALSE;
    Glide m_Glide{*this};
    double m_dGlideEnd = 0;
    double m_dSwitchOffset = 0; // of the mark of the pages, on its way
    Button m_pressed = NoButton;
    Button m_hot = NoButton;
    BOOL m_bTrackingLeave = FALSE;
};
