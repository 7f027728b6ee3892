#pragma once
// One way to show the planner's appointments: what all of them share. A view is no window; it works on the control's,
// while it is the active one.
//
// A layout finds the rectangles of the days and of the appointments (AdjustLayout and what it calls, in that order);
// painting uses them and fills what only drawing knows: where texts stand and what didn't fit.

#include "planner/ZynAppointment.h"
#include "planner/ZynAppointmentProperty.h"
#include "planner/ZynPlannerTypes.h"

class CZynAppointmentStorage;
class CZynPlannerManagerCtrl;

class CZynPlannerView;

// Around calls that end in the host: it may close the window or switch to another view.
class CZynPlannerViewGuard
{
public:
    explicit CZynPlannerViewGuard(const CZynPlannerView& view);
    bool IsActive() const;
    bool IsGone() const { return m_hWnd && !IsActive(); } // one that had no window yet is still there

private:
    const CZynPlannerView& m_view;
    HWND m_hWnd;
};

class CZynPlannerView : public CObject
{
    DECLARE_DYNAMIC(CZynPlannerView)

public:
    struct Scroll {
        int position = 0;
        int range = 0; // the highest position that a bar with a page of 1 has
        int page = 0;

        void Clamp();                        // up to the last full page
        BOOL Move(UINT code, UINT position); // by a scroll bar's message; FALSE: it stays
    };
    enum Bars { HorizontalBar = 0, VerticalBar = 1 };
    enum Sides { Above = 1, Below = 2 };
    enum CaptionEdges { FirstCaption = 1, LastCaption = 2 };
    enum RedrawNeed { NoRedraw, PlaceAgain, LayOutAgain };
    enum : UINT_PTR { TimeMarkerTimer = 1974, EditTimer = 2005 };
    // What ScrollToTime knows.
    enum ScrollTarget {
        FirstViewTime,
        LastViewTime,
        WorkStart,
        WorkEnd,
        FirstAppointment,
        LastAppointment,
        Earliest,
        Latest,
        Now
    };

    CZynPlannerView();
    ~CZynPlannerView() override;

    virtual void OnActivate(CZynPlannerManagerCtrl* control, CZynPlannerView* previous);
    virtual void OnDeactivate(CZynPlannerManagerCtrl* control);
    BOOL IsActive() const { return m_pControl != nullptr; }
    HWND GetControlWindow() const;
    CZynPlannerManagerCtrl* GetControl() const { return m_pControl; }
    virtual CString GetName() const { return CString(); }
    virtual CString GetSelectionText() const;
    virtual CString GetAccDescription() const { return CString(); }
    virtual HFONT SetFont(HFONT font); // the one before
    int GetRowHeight() const { return m_nRowHeight; }
    CFont* GetFont(BOOL bold, BOOL large) const; // bold only where the style has bold texts
    int Scale(int value) const;                  // for the control's resolution
    virtual int GetArrangeMode() const { return CZynAppointment::SortLongFirst; }

    // --- Dates
    virtual COleDateTime CalculateDateStart(const COleDateTime& date) const = 0; // of the period that holds it
    virtual COleDateTimeSpan GetMinimumSpan() const { return COleDateTimeSpan(1, 0, 0, 0); }
    virtual void SetDate(const COleDateTime& date);
    virtual void SetDateInterval(const COleDateTime& first, const COleDateTime& last) {}
    const COleDateTime& GetDate() const { return m_dtCurrent; }
    void SetCurrentDate(const COleDateTime& date); // no more than that
    const COleDateTime& GetDateStart() const { return m_dtFirst; }
    const COleDateTime& GetDateEnd() const { return m_dtLast; }
    int GetDayCount() const;
    int GetDayIndex(const COleDateTime& date) const; // -1: it isn't shown
    COleDateTime GetDay(int index) const;

    // --- The selected time
    virtual void SetSelection(const COleDateTime& start, const COleDateTime& end, BOOL redraw);
    virtual BOOL IsDateInSelection(const COleDateTime& date) const;
    const COleDateTime& GetSelectionStart() const { return m_dtSelStart; } // may be the later one
    const COleDateTime& GetSelectionEnd() const { return m_dtSelEnd; }

    // --- Resources
    virtual UINT GetCurrentResourceID() const { return 0; }
    virtual BOOL SetCurrentResourceID(UINT id, BOOL redraw, BOOL notify) { return FALSE; }
    virtual BOOL UpdateResources() { return FALSE; } // TRUE: they changed
    // TRUE: the settings of the week have changed, and it shows other days now.
    virtual BOOL FollowWeekSettings() { return FALSE; }

    // --- Options. A view that hasn't got one answers FALSE.
    virtual void SetCompressWeekend(BOOL on) {}
    virtual BOOL IsCompressWeekend() const { return FALSE; }
    virtual void SetShowFinishTime(BOOL on) {}
    virtual BOOL IsShowFinishTime() const { return FALSE; }
    virtual void SetDrawTimeAsIcons(BOOL on) {}
    virtual BOOL IsDrawTimeAsIcons() const { return FALSE; }
    virtual void SetCrossDayAsMultiDay(BOOL on) {}
    virtual BOOL IsCrossDayAsMultiDay() const { return FALSE; }
    virtual void SetWeekBarStyle(int style) {}
    virtual int GetWeekBarStyle() const { return 0; }
    virtual BOOL UseAppointmentShadow() const { return FALSE; }
    virtual BOOL HasHeaderScrollBar() const { return FALSE; }
    virtual BOOL IsScrollBarVisible(int bar) const { return bar == VerticalBar; }
    virtual BOOL IsAreaChangeDrag() const { return FALSE; }       // from the band to the hours is a move
    virtual BOOL IsTimeAcross() const { return FALSE; }           // hours stand side by side
    virtual BOOL IsRelayoutOnLongChange() const { return FALSE; } // one that becomes long or short

    // --- Layout, in the order of the calls
    virtual void AdjustLayout(BOOL redraw);
    virtual void AdjustLayoutRects(CDC* dc, const CRect& client) = 0; // takes headers and bars off m_rect
    virtual void AdjustDayRects() = 0;
    virtual void AdjustCaptionFormat(CDC* dc);
    virtual void GetCaptionFormats(CStringArray& formats) = 0; // the longest first
    virtual void AdjustAppointments() = 0;
    virtual void AdjustScrollSizes();
    // Says to the appointments of a day whether they are seen; whole: only when all of their height is.
    virtual void CheckVisibleAppointments(const COleDateTime& date, const CRect& rect, BOOL whole);
    virtual void ClearUpDownIcons();
    virtual void AdjustUpDownIcons(BOOL all); // all: whatever isn't seen counts as below
    virtual void AddUpDownIcon(int sides, const CRect& dayRect) {}
    virtual void QueryAppointments();

    // --- What stands where
    virtual COleDateTime GetDateFromPoint(CPoint point) const; // 0: no day
    virtual CRect GetDayRect(const COleDateTime& date) const;  // empty: it isn't shown
    virtual UINT GetResourceFromPoint(CPoint point) const;
    virtual int GetWeekBarFromPoint(CPoint point) const { return -1; } // the row of the week
    virtual CZynAppointment* GetAppointmentFromPoint(CPoint point) const;
    virtual int HitTest(CPoint point) const; // CZynPlannerHit
    virtual int HitTestArea(CPoint point) const;
    virtual int HitTestAppointment(CPoint point) const;
    virtual BOOL EnsureAppointmentVisible(CZynAppointment* appointment, BOOL partly) { return FALSE; }
    virtual BOOL EnsureTimeVisible(const COleDateTime& time, BOOL partly) { return FALSE; }
    virtual BOOL ScrollToTime(int kind, BOOL partly) { return FALSE; }

    // --- Drawing
    virtual void OnPaint(CDC* dc, const CRect& rect) = 0;
    virtual void OnDrawClient(CDC* dc, const CRect& rect) = 0;
    virtual void OnFillBackground(CDC* dc, const CRect& rect);
    // Of one day, or of all for the date 0. Answers the sides where some are hidden.
    virtual int OnDrawAppointments(CDC* dc, const CRect& clip, const COleDateTime& date);
    virtual void OnDrawAppointment(CDC* dc, CZynAppointment* appointment, CZynAppointmentViewPiece& piece);
    virtual void OnDrawUpDownIcons(CDC* dc);
    virtual CSize GetMoreIconSize() const;
    virtual void OnDrawHeader(CDC* dc, const CRect& rect, int dayWidth);
    virtual void GetCaptionText(const COleDateTime& date, CString& text, const CString& format);
    virtual void OnDrawCaption(CDC* dc, const CRect& rect, const COleDateTime& date, COLORREF color, int alignment,
                               BOOL highlighted);
    virtual void OnDrawCaptionText(CDC* dc, const CRect& rect, const CString& text, COLORREF color, int alignment,
                                   BOOL highlighted);
    virtual COLORREF OnDrawDayCaption(CDC* dc, const CRect& rect, BOOL today, BOOL selected, BOOL noBorder);
    virtual void OnFillTimeCell(CDC* dc, const CRect& rect, BOOL working);
    virtual COLORREF GetFrameColor(BOOL working, BOOL hourLine) const;
    virtual COLORREF GetContrastTextColor(COLORREF text, COLORREF back) const;
    virtual int GetDayKind(UINT resource, const COleDateTime& start, const COleDateTime& end,
                           CZynPlannerDayDetails& details) const;
    virtual void OnViewHook(const COleDateTime& firstDay, const COleDateTime& lastDay, CString& weekBarText);
    virtual void AddToolTips() {}
    virtual CString GetToolTipText(CPoint point) const;

    // --- Input; TRUE: handled
    virtual BOOL OnLButtonDown(UINT flags, CPoint point);
    virtual BOOL OnLButtonUp(UINT flags, CPoint point);
    virtual BOOL OnLButtonDblClk(UINT flags, CPoint point);
    virtual BOOL OnRButtonDown(UINT flags, CPoint point);
    virtual BOOL OnMouseMove(UINT flags, CPoint point);
    virtual BOOL OnSetCursor();
    virtual BOOL OnTimer(UINT_PTR id);
    virtual BOOL OnMouseWheel(UINT flags, short delta, CPoint screenPoint);
    virtual BOOL OnPanGesture(CPoint from, CPoint to);
    virtual BOOL OnKeyDown(UINT key, UINT repeat, UINT flags) = 0;
    // The subclass has moved its position.
    virtual BOOL OnVScroll(UINT code, UINT position, CScrollBar* bar);
    virtual BOOL OnHScroll(UINT code, UINT position, CScrollBar* bar);
    virtual BOOL OnScroll(UINT code, UINT position, BOOL doScroll);

    // --- Changing appointments
    virtual BOOL EditAppointment(CZynAppointment* appointment);
    virtual void EndEditAppointment(); // keeps the text
    virtual BOOL CanStartDrag() const;
    virtual BOOL CanResize(int hit) const;
    virtual void BeginDrag(); // of a resize too
    virtual void EndDrag();
    virtual void UndoResize();
    virtual BOOL IsDragUnchanged() const; // what is dragged is over its old place
    virtual DROPEFFECT OnDragOver(COleDataObject* data, DWORD keyState, CPoint point); // builds the preview
    virtual DROPEFFECT GetDropEffect(DWORD keyState, CPoint point) const;
    virtual DROPEFFECT GetDefaultDropEffect(DWORD keyState, CPoint point) const;
    virtual DROPEFFECT OnDragScroll(DWORD keyState, CPoint point) { return DROPEFFECT_NONE; }
    virtual CRect GetDragScrollRect() const { return m_rect; }
    virtual CRect GetDragScrollInsets() const { return CRect(0, 0, 0, 0); }
    virtual void FitToDropPlace(CZynAppointment* appointment) const {} // makes it what it becomes there
    void ClearDragPreview();
    void StartEditTimer();
    void StopEditTimer();
    void RefreshToolTips();
    const COleDateTime& GetDragStartDate() const { return m_dtDragStart; }
    const COleDateTime& GetDragDate() const { return m_dtDrag; }
    int GetRedrawNeed() const { return m_nRedrawNeed; }
    BOOL IsResizing() const { return m_pResized != nullptr; }
    CZynAppointment* GetResized() const { return m_pResized; }
    void GoOnResizing(CZynAppointment* appointment) { m_pResized = appointment; } // after a query
    void ForgetResize(CZynAppointment* appointment);                              // it has the old times again
    void OnAppointmentDeleted(CZynAppointment* appointment);                      // the control says so

    // --- For themes
    COLORREF GetBackColor() const; // the planner's own; PlannerNoColor: none
    const CRect& GetRect() const { return m_rect; }
    int GetCaptionEdges() const { return m_nCaptionEdges; }
    BOOL IsDrawingResources() const { return m_bDrawingResources; }
    DWORD GetStyleFlags() const;
    DWORD GetDrawFlags() const;

    int m_nTextOptions = CZynPlannerTimes::OfTimed | CZynPlannerTimes::OfLong | CZynPlannerTimes::NotWhenPlain;

protected:
    virtual void DrawMoreIcon(CDC* dc, int image, CPoint point);

    virtual BOOL NoteDragPlace(CPoint point); // FALSE: the same day as before
    virtual int GetPreviewRedrawNeed() const { return PlaceAgain; }
    // The shown ones and, while something is dragged here, its preview; never null.
    std::vector<CZynAppointment*> GetPlaced() const;
    const CZynAppointmentArray& GetPreview() const { return m_arPreview; }
    BOOL IsPreviewShown() const;
    BOOL IsDragged(const CZynAppointment* appointment) const;
    void DrawPlaced(CDC* dc, CZynAppointment* appointment, const COleDateTime& date); // as the drag has it
    BOOL IsHiddenByDrag(const CZynAppointment* appointment) const;                    // its preview shows it elsewhere
    CFont* SelectFont(CDC* dc, BOOL bold, BOOL large) const;                          // the one before
    LOGFONT GetVerticalFont() const;                                                  // upwards
    int GetCaptionRowHeight() const;

    CZynPlannerManagerCtrl* m_pControl = nullptr; // null: not active
    CRect m_rect = CRect(0, 0, 0, 0);             // of the cells
    int m_nRowHeight = 0;
    int m_nCaptionEdges = 0;
    BOOL m_bDrawingResources = FALSE;
    BOOL m_bToolTipsOutdated = FALSE;
    BOOL m_bInLayout = FALSE;
    Scroll m_HeaderScroll;
    Scroll m_VertScroll;
    Scroll m_HorzScroll;
    CSize m_sizePanStep = CSize(4, 4); // of the finger, for one line
    CString m_strCaptionFormat;
    COleDateTime m_dtCurrent;
    COleDateTime m_dtFirst;
    COleDateTime m_dtLast; // the last second that is shown
    COleDateTime m_dtSelStart;
    COleDateTime m_dtSelEnd;
    COleDateTime m_dtDragStart;
    COleDateTime m_dtDrag;
    COleDateTime m_dtResizeStart;
    std::vector<CRect> m_arDayRects;
    std::vector<CRect> m_arUpIcons;
    std::vector<CRect> m_arDownIcons;
    CZynAppointment* m_pResized = nullptr;
    CZynAppointmentPropertyList m_ResizeProperties; // as it was before
    BOOL m_bResizeChanged = FALSE;
    BOOL m_bResizeException = FALSE; // it was one before
    BOOL m_bClickSelected = TRUE;    // the last click hit what was selected already
    int m_nResizeHit = 0;
    int m_nPressHit = 0;
    int m_nHit = 0;
    int m_nRedrawNeed = NoRedraw;
    UINT m_nPressResource = 0;
    UINT m_nResource = 0;
    std::unique_ptr<CZynAppointmentStorage> m_pPreviewStorage; // what is dragged over the view
    CZynAppointmentArray m_arPreview;

private:
    void PlaceScrollBars(const CRect& client);
    void SelectTimeAt(CPoint point, BOOL extend, BOOL redraw);
    void ApplyResize(const COleDateTime& date, CPoint point);
    void SortAndPlace(BOOL longChanged);
    void OnScrolled(CScrollBar* bar, int position);
    void SetCursorFromMouse() const;
    BOOL LoadPreview(COleDataObject* data);

    HFONT m_hFont = nullptr; // as given; the others are made after it
    CFont m_fontRegular;     // empty: the library's
    CFont m_fontBold;
    CFont m_fontLarge;
    CFont m_fontLargeBold;
    UINT_PTR m_nEditTimer = 0;
};
