#pragma once
// One entry of the planner: from when to when, what, in which colours, of which resource, and where it stands on the
// screen and on paper.
//
// A recurring appointment is a master, which owns the recurrence, or one of its occurrences: an object of its own that
// knows its master by number and its day in the series. An occurrence that was changed is an exception.

#include <span>

#include "planner/ZynPlannerTypes.h"

class CZynAppointmentEdit;
class CZynAppointmentPropertyList;
class CZynAppointmentStorage;
class CZynPlannerPrint;
class CZynPlannerView;
class CZynRecurrence;
class CZynRecurrenceBaseRule;

// Whoever keeps a pointer to an appointment beyond one call.
class CZynAppointmentWatcher
{
public:
    virtual void OnAppointmentDeleted(CZynAppointment* appointment) = 0;

protected:
    ~CZynAppointmentWatcher() = default;
};

// Around calls that end in the host; FALSE: the appointment is gone.
class CZynAppointmentGuard final : CZynAppointmentWatcher
{
public:
    explicit CZynAppointmentGuard(CZynAppointment* appointment);
    ~CZynAppointmentGuard();
    CZynAppointmentGuard(const CZynAppointmentGuard&) = delete;
    explicit operator bool() const { return m_pAppointment != nullptr; }

private:
    void OnAppointmentDeleted(CZynAppointment* appointment) override { m_pAppointment = nullptr; }

    CZynAppointment* m_pAppointment;
};

// What stands in one place: a run of days in which the appointment looks the same. This one is for paper.
struct CZynAppointmentPiece {
    enum { StartsHere = 1, EndsHere = 2 };

    CRect rect = CRect(0, 0, 0, 0);
    DWORD flags = 0;
    BOOL visible = FALSE;
};

struct CZynAppointmentViewPiece : CZynAppointmentPiece {
    int drawState = 0;                   // not 0: something didn't fit
    CRect editRect = CRect(0, 0, 0, 0);  // where the text is edited
    CRect innerRect = CRect(0, 0, 0, 0); // right of the strip and the times
};

// The pieces by their days, which are in order and don't overlap. Appointments of one day have none, only `single`.
template <class Piece>
struct CZynAppointmentPlace {
    struct Days {
        COleDateTime first;
        COleDateTime last;
    };

    Piece single;
    std::vector<Piece> pieces;
    std::vector<Days> days; // of each piece
    BOOL mergeDays = TRUE;  // neighbouring days at one height are one piece

    void Reset(BOOL merge);
    int Find(const COleDateTime& date) const; // -1: none
    const Piece& Get(const COleDateTime& date) const;
    void SetVisible(BOOL visible, const COleDateTime& date);
    void Set(const CZynAppointment& appointment, const CRect& rect, const COleDateTime& date);

private:
    void Add(const CRect& rect, const COleDateTime& date);
};

class CZynAppointment : public CObject
{
    DECLARE_SERIAL(CZynAppointment)

public:
    enum { HitNone, HitBody, HitStrip, HitTop, HitBottom, HitLeft, HitRight };
    enum { VerticalEdges = 1 /* top and bottom */, HorizontalEdges = 2 };
    // Sorted by resource, start, the longer one first, text; long ones of a day before the others, or not.
    enum { SortLongFirst = 1, SortByStart = 2 };

    CZynAppointment();
    CZynAppointment(const COleDateTime& start, const COleDateTime& finish, const CString& description,
                    COLORREF backColor = PlannerNoColor, COLORREF foreColor = PlannerNoColor,
                    COLORREF durationColor = PlannerNoColor);
    ~CZynAppointment() override;

    virtual CString GetDescription() const { return m_strDescription; }
    virtual CString GetSummary() const;               // times and text, of a tooltip
    virtual BOOL CanTransfer() const { return TRUE; } // may leave the planner by clipboard and drag
    virtual BOOL EndEdit(BOOL cancel);                // FALSE: none was open
    virtual void GetProperties(CZynAppointmentPropertyList& properties) const;
    virtual BOOL SetProperties(const CZynAppointmentPropertyList& properties); // TRUE: of an occurrence
    virtual int HitTest(CPoint point, BOOL crossDay = FALSE) const;
    virtual int HitTestEx(CPoint point, DWORD edges) const;
    virtual void OnDraw(CDC* dc, CZynPlannerView* view, const COleDateTime& date);
    virtual void OnDraw(CDC* dc, CZynPlannerView* view);
    virtual void OnPrint(CDC* dc, CZynPlannerPrint& page); // what is visible there
    virtual BOOL BeginEdit(CWnd* parent);
    virtual CEdit* CreateEdit(CWnd* parent);
    virtual void DestroyEdit();
    virtual CString GetAccName() const { return GetAccDescription(); }
    virtual CString GetAccDescription() const;
    virtual CString GetAccRole() const;
    void Serialize(CArchive& archive) override;

    // --- Times
    const COleDateTime& GetStart() const { return m_dtStart; }
    const COleDateTime& GetFinish() const { return m_dtFinish; } // of an all-day one its last day
    COleDateTimeSpan GetDuration() const;
    const CString& GetStartText() const; // without seconds, in lower case
    const CString& GetFinishText() const;
    void SetInterval(const COleDateTime& start, const COleDateTime& finish);
    BOOL IsAllDay() const { return m_bAllDay; }
    void SetAllDay(BOOL allDay);
    // crossDay: one that crosses midnight counts, however short it is.
    BOOL IsMultiDay(BOOL crossDay) const;
    BOOL IsAllOrMultiDay(BOOL crossDay) const { return m_bAllDay || IsMultiDay(crossDay); }
    BOOL IsOnDate(const COleDateTime& date) const;
    struct Minutes { // of a day
        int start;
        int finish;
    };
    Minutes GetMinutesOn(const COleDateTime& day) const; // the part of it that it takes
    BOOL ReachesInto(const COleDateTime& from) const;    // it isn't over then
    BOOL IsInDateRange(const COleDateTime& from, const COleDateTime& to) const;
    static void SortAppointments(CZynAppointmentArray& appointments, int mode, BOOL crossDay); // nulls go
    static void MoveAppointments(const CZynAppointmentArray& appointments, const COleDateTimeSpan& span, BOOL forward);

    // --- Look
    void SetDescription(const CString& text) { m_strDescription = text; }
    COLORREF GetBackgroundColor() const { return m_clrBackground; }
    COLORREF GetForegroundColor() const { return m_clrForeground; }
    COLORREF GetDurationColor() const { return m_clrDuration; }
    void SetBackgroundColor(COLORREF color) { m_clrBackground = color; }
    void SetForegroundColor(COLORREF color) { m_clrForeground = color; }
    void SetDurationColor(COLORREF color) { m_clrDuration = color; }
    void AddImage(int image, BOOL tail = TRUE); // 2 lock, 3 bell, 4 people, 5 call, 6 clip, 7 warning; each once
    const CList<int, int>& GetImages() const { return m_lsImages; }
    BOOL IsSelected() const { return m_bSelected; }
    void SetSelected(BOOL selected) { m_bSelected = selected; }
    UINT GetResourceID() const { return m_nResourceID; } // 0: none
    void SetResourceID(UINT id) { m_nResourceID = id; }

    // --- Recurrence
    BOOL IsRecurrence() const { return m_bRecurrence; }
    BOOL IsRecurrenceClone() const { return m_bClone; } // an occurrence
    BOOL IsRecurrenceException() const { return m_bException; }
    DWORD GetRecurrenceID() const { return m_dwRecurrenceID; }
    const COleDateTime& GetRecurrenceDate() const { return m_dtRecurrence; } // its day in the series
    CZynRecurrence* GetRecurrence() const { return m_pRecurrence.get(); }    // null in occurrences
    void SetRecurrenceID(DWORD id) { m_dwRecurrenceID = id; }
    void SetRecurrenceException(BOOL exception) { m_bException = exception; }
    void SetRecurrenceRule(const CZynRecurrenceBaseRule* rule); // keeps a copy
    void SetRecurrence(CZynRecurrence* recurrence);             // takes it over
    void UpdateRecurrenceTimes();                               // from the rule
    void RemoveRecurrence();                                    // an ordinary appointment is left
    static CZynAppointment* CreateRecurrenceClone(CZynAppointment* master, const COleDateTime& date); // the caller's

    // --- Where it stands on the screen. The date 0 asks for the place of one that needs no pieces.
    void ResetDraw(BOOL mergeDays = TRUE) { m_View.Reset(mergeDays); }
    void SetRect(const CRect& rect, const COleDateTime& date) { m_View.Set(*this, rect, date); } // by ascending days
    void SetVisible(BOOL visible, const COleDateTime& date) { m_View.SetVisible(visible, date); }
    CRect GetRect(const COleDateTime& date) const { return m_View.Get(date).rect; }
    CRect GetEditRect(const COleDateTime& date) const { return m_View.Get(date).editRect; }
    CRect GetInnerRect(const COleDateTime& date) const { return m_View.Get(date).innerRect; }
    BOOL IsVisible(const COleDateTime& date) const { return m_View.Get(date).visible; }
    int GetDrawState(const COleDateTime& date) const { return m_View.Get(date).drawState; }
    std::span<CZynAppointmentViewPiece> GetViewPieces() { return m_View.pieces; }
    std::span<const CZynAppointmentViewPiece> GetViewPieces() const { return m_View.pieces; }
    void ExtendPiece(int piece, const COleDateTime& lastDate) { m_View.days.at(piece).last = lastDate; }
    void SetFirstRect(const CRect& rect); // of its first piece, or its single place
    BOOL IsShown() const;                 // anywhere
    const CZynAppointmentViewPiece& GetSinglePiece() const { return m_View.single; } // where it has no others
    CRect GetFirstOrLastRect(BOOL first) const;                                      // of what is visible
    BOOL PointInRect(CPoint point) const;
    BOOL PointInInnerRect(CPoint point) const;
    void SetEditRectFromFirstPiece();
    void SetEditRectAt(CPoint point);
    void DeflateForInvalidation(CRect& rect, BOOL vertical, BOOL crossDay) const;
    CEdit* GetEdit() const; // while its text is edited

    // --- Where it stands on paper
    void ResetPrint() { m_Print.Reset(TRUE); }
    void SetPrintRect(const CRect& rect, const COleDateTime& date) { m_Print.Set(*this, rect, date); }
    void SetPrintVisible(BOOL visible, const COleDateTime& date) { m_Print.SetVisible(visible, date); }
    CRect GetPrintRect(const COleDateTime& date) const { return m_Print.Get(date).rect; }
    BOOL IsPrintVisible(const COleDateTime& date) const { return m_Print.Get(date).visible; }
    std::span<CZynAppointmentPiece> GetPrintPieces() { return m_Print.pieces; }

    void AddWatcher(CZynAppointmentWatcher* watcher) { m_Watchers.push_back(watcher); }
    void RemoveWatcher(CZynAppointmentWatcher* watcher);

private:
    friend class CZynAppointmentEdit;
    friend class CZynAppointmentStorage;
    friend class CZynPlannerManagerCtrl;

    void ClearTexts();
    const CZynAppointmentViewPiece* GetPieceAt(CPoint point) const; // visible

    COleDateTime m_dtStart;
    COleDateTime m_dtFinish;
    CString m_strDescription;
    CList<int, int> m_lsImages;
    COLORREF m_clrBackground = PlannerNoColor;
    COLORREF m_clrDuration = PlannerNoColor;
    COLORREF m_clrForeground = PlannerNoColor;
    BOOL m_bSelected = FALSE;
    BOOL m_bAllDay = FALSE;
    UINT m_nResourceID = 0;
    mutable CString m_strStart; // made when it is asked for
    mutable CString m_strFinish;

    BOOL m_bRecurrence = FALSE;
    DWORD m_dwRecurrenceID = 0;
    BOOL m_bClone = FALSE;
    COleDateTime m_dtRecurrence;
    BOOL m_bException = FALSE;
    std::unique_ptr<CZynRecurrence> m_pRecurrence;

    CZynAppointmentPlace<CZynAppointmentViewPiece> m_View;
    CZynAppointmentPlace<CZynAppointmentPiece> m_Print;
    CZynAppointmentEdit* m_pEdit = nullptr; // deletes itself
    std::vector<CZynAppointmentWatcher*> m_Watchers;

    static inline BOOL s_bTransfer = FALSE; // what is read was just written, by clipboard or drag

    // Where its storage keeps it, whatever became of its times since.
    CZynAppointmentStorage* m_pFiledIn = nullptr;
    int m_nFiledDay = 0;
    DWORD m_dwFiledID = 0; // not 0: a master, found by this number
    int m_nFiledSpan = -1; // its place among those that span days
};
