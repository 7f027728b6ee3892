#pragma once
// The planner: a window that shows appointments by days, weeks, months or resources and lets the user change them.
//
// It owns the storage with the appointments and one view object for each way to show them. The views draw and read the
// mouse and the keys; the control changes the data and tells its host, which may refuse (ZYN_PLANNER_..., see
// core/ZynMessages.h). After every message the window may be gone, the view another one, an appointment deleted.

#include <optional>

#include "controls/ZynCalendar.h"
#include "controls/ZynScrollBar.h"
#include "core/InterruptedTyping.h"
#include "core/ZynDropTarget.h"
#include "core/ZynWnd.h"
#include "planner/ZynAppointment.h"
#include "planner/ZynPlannerDropSource.h"
#include "planner/ZynPlannerDropTarget.h"
#include "planner/ZynPlannerTypes.h"

class ChangeOperationScope;
class CZynAppointmentBaseMultiStorage;
class CZynAppointmentBaseStorage;
class CZynPlannerClockIcons;
class CZynPlannerPrint;
class CZynPlannerView;
class CZynRecurrenceBaseRule;
struct CPrintInfo;

// Finds an appointment again after a query has made new objects of the occurrences.
struct CZynAppointmentKey {
    CZynAppointment* appointment = nullptr;
    UINT resource = 0;
    DWORD recurrence = 0; // not 0: an occurrence, which `appointment` doesn't find
    COleDateTime date;
};

class CZynPlannerManagerCtrl : public CZynWnd,
                               public CZynDropHandler,
                               public CZynCalendarPartner,
                               CZynAppointmentWatcher
{
    DECLARE_DYNCREATE(CZynPlannerManagerCtrl)

public:
    enum Type { TypeDay, TypeWorkWeek, TypeWeek, TypeMonth, TypeMulti, TypeSchedule, TypeFullWeek, TypeCount };
    enum Operation { OperationNone, OperationCut, OperationPaste, OperationDrag, OperationDrop };
    enum AccessibilityFlag : DWORD { AccTable = 1, AccHiddenToo = 2, AccPieces = 4 };
    enum : UINT_PTR { DoubleClickTimer = 2006, MidnightTimer = 2007 };
    enum : UINT { VertScrollBarId = 1, HeaderScrollBarId = 3, HorzScrollBarId = 4 };
    enum { TypingGoesOn = 0x7100 }; // a command to itself, once a message is answered that came up in between

    explicit CZynPlannerManagerCtrl(CRuntimeClass* storageClass = nullptr, CRuntimeClass* clockIconsClass = nullptr);
    ~CZynPlannerManagerCtrl() override;

    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);
    virtual CScrollBar* GetHeaderScrollBarCtrl(BOOL header) const;
    virtual CZynPlannerView* CreateView(int type); // the caller's
    void CreateStorage(CRuntimeClass* storageClass);
    void CreateClockIcons(CRuntimeClass* iconsClass);

    // --- Data. `query` asks the storage again, `redraw` lays out and draws; many changes at once do that once at the
    // end (QueryViewAppointments, AdjustLayout, UpdateCalendarHighlights).
    BOOL AddAppointment(CZynAppointment* appointment, BOOL query, BOOL redraw); // FALSE: it is still the caller's
    BOOL UpdateAppointment(CZynAppointment* appointment, const COleDateTime& oldStart, BOOL query, BOOL redraw);
    BOOL RemoveSelectedAppointments(BOOL query, BOOL redraw);
    BOOL RemoveAllAppointments(BOOL redraw);                     // of the chosen resource, at first the first one
    CZynAppointment* GetRecurrence(DWORD id, UINT resource = 0); // the master; 0: of the current resource
    static int RegisterRecurrenceRule(CRuntimeClass* ruleClass);
    static CZynRecurrenceBaseRule* CreateRecurrenceRule(int id); // 1 daily, 2 weekly, 3 monthly, 4 yearly; the caller's
    virtual void QueryAppointments(CZynAppointmentArray& appointments, const COleDateTime& from,
                                   const COleDateTime& to);
    virtual void QueryViewAppointments();
    virtual void ClearViewAppointments();
    const CZynAppointmentArray& GetViewAppointments() const { return m_arQueryApps; } // null: one was deleted
    int GetViewAppointmentsCount() const { return int(m_arQueryApps.GetSize()); }
    void SortViewAppointments();
    CZynAppointmentBaseStorage* GetStorage() const { return m_pStorage.get(); }
    CZynAppointmentBaseMultiStorage* GetMultiStorage() const; // null: there is one for all
    BOOL IsMultiStorage() const { return m_bMultiStorage; }
    BOOL SetChangeOperation(int operation, BOOL result = FALSE); // FALSE: refused, or one is running

    // --- Selection
    void SelectAppointment(CZynAppointment* appointment, BOOL select, BOOL redraw);
    void ClearAppointmentSelection(BOOL redraw);
    std::vector<CZynAppointmentKey> GetSelection() const;
    void RestoreAppointmentSelection(const std::vector<CZynAppointmentKey>& keys, BOOL redraw);
    int GetSelectedAppointmentsCount() const { return int(m_lsSelectedApps.GetCount()); }
    POSITION GetFirstSelectedAppointment() const { return m_lsSelectedApps.GetHeadPosition(); }
    CZynAppointment* GetNextSelectedAppointment(POSITION& position) const { return m_lsSelectedApps.GetNext(position); }
    BOOL EnsureVisible(CZynAppointment* appointment, BOOL redraw);
    BOOL SetCurrentResourceID(UINT id, BOOL redraw, BOOL notify);
    UINT GetCurrentResourceID() const;

    // --- What it shows
    void SetType(int type, BOOL redraw);
    void SetDate(const COleDateTime& date, BOOL redraw);
    void SetDateInterval(const COleDateTime& first, const COleDateTime& last, BOOL redraw);
    int GetType() const { return m_Type; }
    BOOL IsTimeGrid() const { return m_Type != TypeWeek && m_Type != TypeMonth; } // it shows hours
    COleDateTime GetDate() const;
    COleDateTime GetDateStart() const;
    COleDateTime GetDateEnd() const;
    int GetViewDuration() const; // in days
    COleDateTime GetSelectionStart() const;
    COleDateTime GetSelectionEnd() const;
    CZynPlannerView* GetCurrentView() const { return m_pCurrentView; }
    CZynPlannerView* GetView(int type) const;
    virtual void OnDateChanged();
    virtual void OnSelectTimeInterval(const COleDateTime& start, const COleDateTime& finish); // to the hosting view

    // --- Settings, as the views read them
    int GetTimeScale() const;
    int GetFirstDayOfWeek() const; // 0 is Sunday
    int GetFirstWeekOfYear() const;
    static int GetLocaleFirstDayOfWeek(BOOL sundayBased);                                      // else 0 is Monday
    static CString GetDayName(int day, BOOL shortName, LCID locale = LOCALE_USER_DEFAULT);     // 0 is Monday
    static CString GetMonthName(int month, BOOL shortName, LCID locale = LOCALE_USER_DEFAULT); // 0 is January
    // own: not the current resource's hours.
    int GetFirstWorkingHour(BOOL own) const;
    int GetFirstWorkingMinute(BOOL own) const;
    int GetLastWorkingHour(BOOL own) const;
    int GetLastWorkingMinute(BOOL own) const;
    // own: the hours that are shown; else only as far as work is done in them.
    int GetFirstViewHour(BOOL own) const;
    int GetFirstViewMinute(BOOL own) const;
    int GetLastViewHour(BOOL own) const;
    int GetLastViewMinute(BOOL own) const; // 60 for a full hour
    virtual int GetDayKind(UINT resource, const COleDateTime& start, const COleDateTime& end,
                           CZynPlannerDayDetails& details);
    virtual void OnViewHook(const COleDateTime& firstDay, const COleDateTime& lastDay, CString& weekBarText) {}
    DWORD GetStyleFlags() const;
    DWORD GetDrawFlags() const;

    // --- Layout and drawing
    virtual void AdjustLayout(BOOL redraw);
    void InterruptEdit(CZynPlannerView& view, BOOL waits = FALSE); // of an appointment's text
    void Redraw();                                                 // at once
    virtual void OnDraw(CDC* dc);
    virtual void DrawView(CDC* dc, const CRect& rect);
    virtual int HitTest(CPoint point) const; // CZynPlannerHit
    virtual int HitTestArea(CPoint point) const;
    virtual int HitTestAppointment(CPoint point) const;
    virtual void DrawClockIcon(CDC* dc, CPoint point, const COleDateTime& time);
    virtual CSize GetClockIconSize(); // (0, 0): write times
    CZynPlannerClockIcons* GetClockIcons() const { return m_pClockIcons.get(); }
    BOOL SetImages(UINT resourceId, COLORREF transparentColor, BOOL scale); // 0: the built-in arrows
    HICON GetImageIcon(int index);                                          // 0 up, 1 down; the caller destroys it
    // The small pictures of appointments: 0 recurring, 1 exception, then those that AddImage names.
    static BOOL LoadStandardIcons(UINT resourceId, int width, COLORREF transparentColor, BOOL scale, BOOL altImages);
    static void DrawStandardIcon(CDC* dc, CPoint point, int index, COLORREF background);
    static CSize GetStandardIconSize();
    static int GetStandardIconCount();

    // --- Printing, in the order of a job. Without a class that of the view.
    virtual void OnPreparePrinting(CPrintInfo* info, CRuntimeClass* printClass);
    virtual void OnBeginPrinting(CDC* dc, CPrintInfo* info);
    virtual void OnPrint(CDC* dc, CPrintInfo* info);
    virtual void OnEndPrinting(CDC* dc, CPrintInfo* info);

    // --- Tooltips
    virtual int UpdateToolTips(); // how many appointments there are
    virtual void AddAppointmentToolTip(CZynAppointment* appointment);
    virtual void AddToolTip(const CRect& rect);
    virtual void ClearToolTips();
    CToolTipCtrl* GetToolTip() const { return m_pToolTip; }

    virtual LRESULT NotifyParent(UINT message, WPARAM wParam = 0, LPARAM lParam = 0, BOOL post = FALSE);
    BOOL IsNotifyParent() const { return m_bNotifyParent; }

    // --- Mouse
    void StartCapture(CPoint point);
    void StopCapture();
    BOOL IsDragStartAllowed() const;
    void StartDragDrop();
    void StopDragDrop();

    // --- Clipboard
    virtual BOOL Cut();
    virtual BOOL IsCutEnabled();
    virtual BOOL Copy();
    virtual BOOL IsCopyEnabled();
    virtual BOOL Paste(const COleDateTime& date); // 0: at the selected time
    virtual BOOL IsPasteEnabled();
    BOOL SerializeSelected(CFile* file);
    BOOL PasteFromFile(CFile* file, const COleDateTime& date);
    static CLIPFORMAT GetClipboardFormat();
    static BOOL IsPlannerDataAvailable(COleDataObject* data);
    // Only those that may leave. Reading takes all or nothing; the array's objects are the caller's then.
    static BOOL WriteAppointments(CArchive& archive, const CZynAppointmentArray& appointments);
    static BOOL ReadAppointments(CArchive& archive, CZynAppointmentArray& appointments, int type,
                                 const COleDateTime& date, int timeScale);
    static BOOL WriteAppointmentsToFile(CFile* file, const CZynAppointmentArray& appointments);
    static BOOL ReadAppointmentsFromFile(CFile* file, CZynAppointmentArray& appointments, int type,
                                         const COleDateTime& date, int timeScale);

    // --- Dragging
    DROPEFFECT OnDragEnter(COleDataObject* data, DWORD keyState, CPoint point) override;
    DROPEFFECT OnDragOver(COleDataObject* data, DWORD keyState, CPoint point) override;
    void OnDragLeave() override;
    BOOL OnDrop(COleDataObject* data, DROPEFFECT effect, CPoint point) override;
    DROPEFFECT OnDragScroll(DWORD keyState, CPoint point) override;
    virtual CRect GetDragScrollRect() const;
    virtual CRect GetDragScrollInsets() const;
    virtual BOOL OnScroll(UINT code, UINT position, BOOL doScroll = TRUE);

    // --- The calendar beside it. Without one given: the attached one.
    void SyncCalendar(CZynCalendar* calendar, BOOL redraw);
    void UpdateCalendarSelection(CZynCalendar* calendar, BOOL redraw);  // the days that are shown
    void UpdateCalendarHighlights(CZynCalendar* calendar, BOOL redraw); // the days with appointments
    BOOL AcceptsCalendarDrop(COleDataObject* data) override;
    BOOL OnCalendarDrop(COleDataObject* data, DROPEFFECT effect, const COleDateTime& date) override;
    HWND GetCalendarPartnerWindow() override { return GetSafeHwnd(); }
    void OnCalendarLaidOut() override;

    // --- Accessibility: the appointments that are shown are its children.
    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** ppChild) override;
    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT get_accValue(VARIANT child, BSTR* value) override;
    HRESULT get_accDescription(VARIANT child, BSTR* description) override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;
    HRESULT get_accState(VARIANT child, VARIANT* state) override;
    HRESULT get_accDefaultAction(VARIANT child, BSTR* action) override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;
    int GetAccessibleIndex(int childId, int* firstChild = nullptr) const; // of the shown appointment; -1: none
    CZynAppointment* GetAccessibleAppointment(int childId) const;
    BOOL GetAccessibleChildRect(int childId, CRect& screenRect, BOOL& visible) const;

    CScrollBar* GetScrollBarCtrl(int bar) const override;
    BOOL OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize) override;

    // --- Options and state. Lay it out again after a change.
    BOOL m_bReadOnly = FALSE; // appointments can be copied, no more
    CZynScrollBar m_wndHeaderScrollBar;
    CZynScrollBar m_wndVertScrollBar;
    CZynScrollBar m_wndHorzScrollBar;
    BOOL m_bVertScrollBar = TRUE; // views may show scroll bars
    BOOL m_bHeaderScrollBar = TRUE;
    double m_dWorkHourFirst = 9; // hours, the minutes as two decimals: 9.3 is 9:30
    double m_dWorkHourLast = 18;
    double m_dViewHourFirst = 0;
    double m_dViewHourLast = 23;
    double m_dPrintHourFirst = 0;
    double m_dPrintHourLast = 23;
    int m_nWorkWeekDays = 5;     // from Monday on
    int m_nFirstDayOfWeek = -1;  // 1 is Sunday; -1: the locale's
    int m_nFirstWeekOfYear = -1; // -1: the locale's rule
    int m_Type = TypeDay;
    int m_ChangeOperation = OperationNone;
    CZynAppointmentArray m_arQueryApps;                             // of the days that are shown; null: deleted
    CList<CZynAppointment*, CZynAppointment*> m_lsSelectedApps{10}; // in the order of their selection
    int m_TimeScale = 0;                                            // CZynPlannerDates::GetTimeStepMinutes
    BOOL m_bScheduleHourScale = FALSE;                              // the schedule has whole hours
    CImageList m_ImageList;
    CSize m_szImage = CSize(0, 0);
    BOOL m_bDefaultImages = FALSE;
    BOOL m_bCaptured = FALSE; // the mouse belongs to the view
    CPoint m_ptCaptureStart = NoPoint;
    CPoint m_ptCaptureCur = NoPoint;
    BOOL m_bDragDrop = FALSE; // what is dragged comes from here
    DROPEFFECT m_DropEffect = DROPEFFECT_NONE;
    COleDateTime m_dtDrop; // where a drop takes place; 0: there is none
    BOOL m_bDropCancelled = FALSE;
    BOOL m_bNotifyParent = TRUE;
    CWnd* m_pWndNotify = nullptr; // in place of the parent
    COleDateTime m_dtCalendarFirst;
    COleDateTime m_dtCalendarLast;
    WeakRef<CZynCalendar> m_pCalendar; // the calendar beside it
    BOOL m_bShowToolTip = TRUE;
    BOOL m_bToolTipAlways = FALSE; // also where everything fits
    BOOL m_bToolTipFullRect = FALSE;
    BOOL m_bStyleFlagsFromTheme = TRUE; // FALSE: the next field; newer themes leave out images
    DWORD m_dwStyleFlags = 0;           // CZynPlannerStyle
    BOOL m_bDrawFlagsFromTheme = TRUE;
    DWORD m_dwDrawFlags = 0;     // CZynPlannerDraw
    BOOL m_bUseFullWeek = FALSE; // SetDateInterval shows a week by hours
    BOOL m_bCreateMultiStorage = FALSE;
    BOOL m_bCaptionClickSwitch = TRUE; // a click on a caption of week or month shows that day or week
    BOOL m_bDragScroll = FALSE;        // at its edges, under a drag
    BOOL m_bIgnoreDblClk = FALSE;
    BOOL m_bMoveCursor = TRUE;
    DWORD m_dwAccFlags = 0;       // AccessibilityFlag
    BOOL m_bThemedBorder = FALSE; // border and scroll bars look as the theme has them

    static constexpr CPoint NoPoint = CPoint(INT_MIN, INT_MIN);

protected:
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    BOOL PreTranslateMessage(MSG* msg) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg BOOL OnEraseBkgnd(CDC* dc) { return TRUE; }
    afx_msg void OnPaint();
    afx_msg void OnNcPaint();
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEraseCompactScrollBar(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnNeedToolTipText(UINT id, NMHDR* header, LRESULT* result);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnRButtonDown(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg BOOL OnMouseWheel(UINT flags, short delta, CPoint point);
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg void OnVScroll(UINT code, UINT position, CScrollBar* bar);
    afx_msg void OnHScroll(UINT code, UINT position, CScrollBar* bar);
    afx_msg void OnKeyDown(UINT key, UINT repeat, UINT flags);
    afx_msg UINT OnGetDlgCode();
    afx_msg void OnTimer(UINT_PTR id);
    afx_msg LRESULT OnTimeChange(WPARAM wParam, LPARAM lParam);
    afx_msg void OnCancelMode();
    DECLARE_MESSAGE_MAP()

private:
    struct Hours { // in minutes of the day
        int first;
        int last;
    };
    Hours GetWorkingHours(BOOL own) const;
    Hours GetViewHours(BOOL own) const;
    COleDateTime GetDefaultSelection(const COleDateTime& day) const; // when work begins on it
    void ActivateView(int type, CZynPlannerView* previous);
    // The time and length of what was selected before.
    void CarrySelectionTo(const COleDateTime& day, const COleDateTime& oldStart, const COleDateTime& oldEnd);
    void HighlightNewMonths(CZynCalendar& calendar);
    CRuntimeClass* GetPrintClass() const;
    const CZynPlannerView* GetViewOfPage() const;
    void CreateToolTip();
    void ShowWhatWasClicked(int hit, CPoint point);
    void SelectNextAppointment(BOOL forward);
    BOOL EditSelectedAppointment();
    void PostTypingGoesOn();
    afx_msg void OnTypingGoesOn();
    CWnd* GetInPlaceEdit() const;                                // null: no text is edited
    std::vector<CZynAppointmentKey> GetLeavingSelection() const; // those that may leave the planner
    BOOL TakeIn(CZynAppointment* appointment);

    struct DropPlace;
    struct Dragged {
        CZynAppointmentKey key;
        std::unique_ptr<CZynAppointmentGuard> alive; // of an ordinary one
    };
    BOOL PutIntoDrag(COleDataSource& data);
    void FinishDrag(DROPEFFECT effect, ChangeOperationScope& operation);
    BOOL TakeDrop(COleDataObject* data, DROPEFFECT effect, const DropPlace& place);
    BOOL AskAndDrop(COleDataObject* data, DROPEFFECT effect, const DropPlace& place);
    void FinishDrop(BOOL done, const DropPlace& place);
    BOOL AddDropped(COleDataObject* data, DROPEFFECT effect, const DropPlace& place);
    BOOL MoveDropped(const DropPlace& place);
    void SetDropTimes(CZynAppointment& appointment, const DropPlace& place) const;
    BOOL MoveInTime(CZynAppointment& appointment, const DropPlace& place);
    BOOL MoveToResource(CZynAppointment* appointment, std::unique_ptr<CZynAppointment>& made, const DropPlace& place);
    CZynAppointment* Resolve(const Dragged& dragged, std::unique_ptr<CZynAppointment>& made);
    // One that isn't shown is made for the caller.
    CZynAppointment* FindOccurrence(const CZynAppointmentKey& key, std::unique_ptr<CZynAppointment>& made);

    BOOL RemoveAppointments(const std::vector<CZynAppointmentKey>& keys, BOOL query, BOOL redraw);
    void RemoveSeries(DWORD id, UINT resource);
    static CZynAppointmentKey GetKey(CZynAppointment* appointment);
    CZynAppointment* FindShown(const CZynAppointmentKey& key) const;
    void WaitForMidnight(); // another day is today then
    void PlaceAgain(BOOL longChanged);
    void ShowChange(BOOL query, BOOL redraw, BOOL longChanged);
    BOOL IsLong(const CZynAppointment* appointment) const;            // it stands in the band above the hours
    int GetAccessibleChild(const CZynAppointment* appointment) const; // 0: none
    LONG GetAccessibleTime() const;                                   // the number by which the selected time is told
    int GetAccessiblePieceCount(const CZynAppointment* appointment) const;
    BOOL Describe(const VARIANT& child); // FALSE: there is no such child
    void DrawScrollBarCorner(CDC* dc, const CRect& rect);
    void OnAppointmentDeleted(CZynAppointment* appointment) override;

    std::unique_ptr<CZynPlannerView> m_pViews[TypeCount];
    CZynPlannerView* m_pCurrentView = nullptr;
    std::unique_ptr<CZynAppointmentBaseStorage> m_pStorage;
    BOOL m_bMultiStorage = FALSE;
    std::unique_ptr<CZynPlannerPrint> m_pPrinter; // of the running job; goes before the storage
    std::unique_ptr<CZynPlannerClockIcons> m_pClockIcons;
    CZynPlannerDropTarget m_DropTarget{*this};
    CZynPlannerDropSource m_DropSource;
    struct Typing {
        CZynAppointmentKey key;
        COleDateTime date;
        CString firstText; // which Escape gives back
        InterruptedTyping text;
        CString taken;      // its description since
        BOOL waits = FALSE; // for the next letter
    };
    std::optional<Typing> m_Interrupted; // goes on when the planner has the keys again
    std::vector<Dragged> m_Dragged;      // what is under way
    BOOL m_bDroppedHere = FALSE;         // it has come back to this planner
    CWnd* m_pWndPrevCapture = nullptr;
    CToolTipCtrl* m_pToolTip = nullptr;
    int m_nToolTipCount = 0;
    CString m_strToolTip; // while it is shown
};
