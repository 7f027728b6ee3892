#pragma once
// Draws appointments, on the screen and on paper: whole ones, and the parts of which views make up others. The style
// flags give the shapes; the colours are the theme's, on paper those of ink.

#include "planner/ZynAppointment.h"

class CZynPlannerManagerCtrl;
class CZynPlannerPrint;

class AppointmentPainter
{
public:
    // How texts stand in their room.
    enum Alignment { Left, Centred, Right };

    AppointmentPainter(CDC* dc, const CZynPlannerView& view, const CZynAppointment& appointment, DWORD pieceFlags);
    AppointmentPainter(CDC* dc, const CZynPlannerPrint& page, const CZynAppointment& appointment, DWORD pieceFlags);
    ~AppointmentPainter();
    AppointmentPainter(const AppointmentPainter&) = delete;

    CDC* GetDC() const { return m_dc; }
    BOOL Has(DWORD style) const { return (m_style & style) != 0; }
    BOOL IsLong() const { return m_isLong; }
    BOOL StartsHere() const { return (m_flags & CZynAppointmentPiece::StartsHere) != 0; }
    BOOL EndsHere() const { return (m_flags & CZynAppointmentPiece::EndsHere) != 0; }
    int Scale(int value) const;
    int GetStripWidth() const { return Scale(6); }

    // Whole appointments. They fill what only drawing knows: where texts stand and what didn't fit.
    void DrawInCell(CZynAppointmentViewPiece& piece, BOOL onColor); // onColor: it needs a ground of its own
    // What begins before the hours that are shown has its text at the first of them.
    void DrawAmongHours(CZynAppointmentViewPiece& piece, int minutesOfRow, const CRect& hours);
    void DrawInBand(CZynAppointmentViewPiece& piece); // above the hours

    // Rounded corners belong to the whole shape: what is drawn until EndShape stays inside of them. An edge across
    // which the appointment goes on is straight.
    void BeginShape(const CRect& rect);
    void EndShape();
    void DrawShadow(const CRect& rect);
    void FillBody(const CRect& rect);
    void FillStrip(const CRect& rect);
    void FillMoment(const CRect& rect); // a strip without a length: a triangle at its top
    BOOL HasFrame() const;              // a selected one has, and all where the look has frames
    void DrawFrame(const CRect& rect);

    // Recurrence first, then the appointment's own; they take their room from the right end, or from the left.
    BOOL DrawImages(CRect& room, BOOL fromRight); // FALSE: there was no room for all
    int GetImagesWidth() const;

    CFont* GetTitleFont() const { return m_titleFont; }
    CString GetStartText() const; // of what the piece shows: midnight, when it goes on across it
    CString GetFinishText() const;
    int GetTimeWidth() const; // of the widest time
    int GetSpaceWidth() const;
    int GetLineHeight() const;
    int GetTextWidth(const CString& text, BOOL isTitle) const;
    void DrawTime(const CRect& room, const CString& time, Alignment alignment);
    // One line, or whole lines as far as there is room. FALSE: something was left out.
    BOOL DrawTitle(const CRect& room, Alignment alignment, BOOL wrap = FALSE);
    // Of one that lasts for days, at both ends, as far as they are here. Takes their room away.
    BOOL DrawLongTimes(CRect& room);

private:
    void Begin();
    int GetImageCount() const;
    BOOL HasRecurrenceIcon() const;
    void MixBody();
    void DrawSelectionBars(const CRect& rect, CBrush& border);
    BOOL DrawCellTimes(CRect& room);
    int GetLongestWordWidth() const;
    BOOL DrawHourTexts(CRect room, int minutesOfRow);
    CRect GetExactStrip(const CRect& rect, int minutesOfRow) const;

    CDC* m_dc;
    const CZynPlannerView* m_view = nullptr;     // none on paper
    CZynPlannerManagerCtrl* m_control = nullptr; // draws the clocks
    const CZynAppointment& m_appointment;
    DWORD m_flags;
    DWORD m_style;
    int m_unit = 1; // of the paper
    int m_rowHeight;
    int m_textOptions;
    BOOL m_showsFinish;
    BOOL m_isLong;
    BOOL m_isAcross; // it begins at the left and ends at the right
    BOOL m_isSelected = FALSE;
    int m_before; // state of the device context
    int m_shapeBefore = 0;
    COLORREF m_cell = 0; // the ground of working hours
    COLORREF m_back;
    COLORREF m_secondBack;
    COLORREF m_border = 0;
    COLORREF m_text;
    COLORREF m_timeText = PlannerNoColor;
    COLORREF m_strip;
    CFont* m_titleFont;
    CFont* m_textFont;
};
