#pragma once
// Appointments on a page of paper. This class has the page's head and foot, the fonts, and the appointments that belong
// on it; the classes derived from it lay out the days between them.
//
// Sizes are multiples of a unit, which is a pixel of the screen in the printer's pixels. The page has its own places
// for the appointments, beside those on the screen.

#include "planner/ZynAppointment.h"
#include "planner/ZynPlannerTypes.h"

class CZynPlannerManagerCtrl;
struct CPrintInfo;

class CZynPlannerPrint : public CObject, CZynAppointmentWatcher
{
    DECLARE_DYNCREATE(CZynPlannerPrint)

public:
    CZynPlannerPrint();
    ~CZynPlannerPrint() override;

    // --- Options, as views have them
    virtual void SetCompressWeekend(BOOL on) {}
    virtual BOOL IsCompressWeekend() const { return FALSE; }
    virtual void SetDrawTimeFinish(BOOL on) {}
    virtual BOOL IsDrawTimeFinish() const { return TRUE; }
    virtual void SetLongCrossMidnight(BOOL on) {}
    virtual BOOL IsLongCrossMidnight() const { return FALSE; }
    virtual void SetWeekBarStyle(int style) {}
    virtual int GetWeekBarStyle() const { return 0; }
    virtual void SetDrawPageHeader(BOOL on) { m_bDrawPageHeader = on; }
    virtual void SetDrawPageFooter(BOOL on) { m_bDrawPageFooter = on; }
    virtual void SetTextOptions(int options) { m_nTextOptions = options; } // CZynPlannerTimes

    // --- A job, in this order
    virtual void OnPreparePrinting(CPrintInfo* info); // it has one page
    virtual void OnBeginPrinting(CDC* dc, CPrintInfo* info, CZynPlannerManagerCtrl* control);
    virtual void OnPrint(CDC* dc, CPrintInfo* info); // a preview may do so more than once

    // --- Layout
    virtual void SetDate(const COleDateTime& date) {} // to the days around it; else those of the view are printed
    virtual void GetCaptionFormats(CStringArray& formats) {}
    virtual CString GetPageCaption() const { return CString(); }
    virtual void AdjustLayout(CDC* dc, CPrintInfo* info);
    virtual void AdjustLayoutRects(CDC* dc, CRect& body) {}
    virtual void AdjustDayRects() {}
    virtual void AdjustAppointments() {}
    virtual void CalcPageHeaderRect(CDC* dc);
    virtual void CalcPageFooterRect(CDC* dc);
    virtual void AdjustCaptionFormat(CDC* dc);
    // What isn't wholly in its place, or not seen there at all, isn't printed.
    virtual void CheckVisibleAppointments(const COleDateTime& date, const CRect& area, BOOL whole);

    // --- Drawing
    virtual void OnDrawPageHeader(CDC* dc);
    virtual void OnDrawPageFooter(CDC* dc);
    virtual void OnDrawClient(CDC* dc) {}
    virtual void OnDrawAppointments(CDC* dc);
    virtual void OnFillBackground(CDC* dc, const CRect& rect);
    virtual void GetCaptionText(const COleDateTime& date, CString& text, const CString& format);
    virtual void OnDrawCaption(CDC* dc, const CRect& rect, const COleDateTime& date, BOOL centred, BOOL underlined,
                               COLORREF back);
    virtual void OnDrawCaptionText(CDC* dc, const CRect& rect, const CString& text, BOOL centred, BOOL underlined,
                                   COLORREF back);
    virtual void OnDrawAppointment(CDC* dc, CZynAppointment* appointment, CZynAppointmentPiece& piece);

    DWORD GetStyleFlags() const; // without what paper can't show
    DWORD GetDrawFlags() const { return m_dwDrawFlags; }
    int GetTextOptions() const { return m_nTextOptions; }
    int GetRowHeight() const { return m_nRowHeight; }
    int GetCaptionRowHeight() const;
    int GetUnit() const { return int(m_sizeUnit.cx); }
    virtual BOOL HasHours() const { return FALSE; } // else its days are cells
    CFont* GetFont(BOOL bold) const { return const_cast<CFont*>(bold ? &m_fontBold : &m_fontRegular); }
    BOOL IsLongAppointment(const CZynAppointment* appointment) const;
    void GetAppointmentColors(const CZynAppointment& appointment, COLORREF& back, COLORREF& text, COLORREF& duration,
                              COLORREF& frame) const;

    static constexpr COLORREF White = RGB(255, 255, 255), Gray = RGB(228, 228, 228), DarkGray = RGB(192, 192, 192);

protected:
    int X(int units) const { return units * int(m_sizeUnit.cx); }
    int Y(int units) const { return units * int(m_sizeUnit.cy); }
    int GetDayCount() const;
    COleDateTime GetDay(int index) const;
    // Weeks that have one cell for Saturday and Sunday don't begin on a Sunday.
    COleDateTime GetWeekStart(const COleDateTime& date, BOOL weekendTogether) const;
    // A line right of x, below y.
    void DrawLineAcross(CDC* dc, int left, int right, int y) const;
    void DrawLineDown(CDC* dc, int x, int top, int bottom) const;
    void DrawOutline(CDC* dc, CRect rect) const; // around it
    void PlaceInCells();                         // one below the other
    CFont* GetCaptionFont(const COleDateTime& day) const;

    std::vector<CZynAppointment*> m_Appointments; // null: one was deleted
    CRect m_rectBody = CRect(0, 0, 0, 0);
    CRect m_rectHeader = CRect(0, 0, 0, 0);
    CRect m_rectFooter = CRect(0, 0, 0, 0);
    int m_nRowHeight = 0;
    COleDateTime m_dtCurrent;
    COleDateTime m_dtFirst;
    COleDateTime m_dtLast; // its last second
    std::vector<CRect> m_arDayRects;
    COLORREF m_clrLine = RGB(0, 0, 0);
    COLORREF m_clrText = RGB(0, 0, 0);
    CSize m_sizeUnit = CSize(0, 0);
    CFont m_fontRegular;
    CFont m_fontBold;
    CFont m_fontHeader;
    CString m_strCaptionFormat;
    int m_nFirstHour = 0;
    int m_nLastHour = 23;
    int m_nFirstDayOfWeek;  // 0 is Sunday
    int m_nFirstWeekOfYear; // the rule
    CZynPlannerManagerCtrl* m_pControl = nullptr;

private:
    void Forget(); // the appointments
    void OnAppointmentDeleted(CZynAppointment* appointment) override;

    BOOL m_bDrawPageHeader = TRUE;
    BOOL m_bDrawPageFooter = TRUE;
    BOOL m_bLayoutPending = TRUE;
    COleDateTime m_dtPrinted;
    UINT m_nPage = 0;
    DWORD m_dwStyleFlags = 0;
    DWORD m_dwDrawFlags = 0;
    int m_nTextOptions = CZynPlannerTimes::OfTimed | CZynPlannerTimes::OfLong | CZynPlannerTimes::NotWhenPlain;
};
