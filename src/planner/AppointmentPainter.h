#pragma once
// Draws the parts of which every view makes up its appointments: body, duration strip, frame, pictures, texts. The
// theme gives the colours, the style flags the shapes.

#include "planner/ZynAppointment.h"

class AppointmentPainter
{
public:
    // How texts stand in their room.
    enum Alignment { Left, Centred, Right };

    AppointmentPainter(CDC* dc, const CZynPlannerView& view, const CZynAppointment& appointment, DWORD pieceFlags);
    ~AppointmentPainter();
    AppointmentPainter(const AppointmentPainter&) = delete;

    CDC* GetDC() const { return m_dc; }
    BOOL Has(DWORD style) const { return (m_style & style) != 0; }
    BOOL IsLong() const { return m_isLong; }
    BOOL StartsHere() const { return (m_flags & CZynAppointmentPiece::StartsHere) != 0; }
    BOOL EndsHere() const { return (m_flags & CZynAppointmentPiece::EndsHere) != 0; }
    int Scale(int value) const;
    int GetStripWidth() const { return Scale(6); }

    // Rounded corners belong to the whole shape: what is drawn until EndShape stays inside of them. An edge across
    // which the appointment goes on is straight.
    void BeginShape(const CRect& rect);
    void EndShape();
    void DrawShadow(const CRect& rect);
    void FillBody(const CRect& rect);
    void FillStrip(const CRect& rect);
    void FillMoment(const CRect& rect); // a strip without a length: a triangle at its top
    void DrawFrame(const CRect& rect);  // of a selected one, and of all where the look has frames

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

private:
    int GetImageCount() const;
    BOOL HasRecurrenceIcon() const;
    BOOL GetBodyColors(COLORREF& color, COLORREF& second) const;

    CDC* m_dc;
    const CZynPlannerView& m_view;
    const CZynAppointment& m_appointment;
    DWORD m_flags;
    DWORD m_style;
    BOOL m_isLong;
    int m_before; // state of the device context
    int m_shapeBefore = 0;
    COLORREF m_back;
    COLORREF m_secondBack;
    COLORREF m_border = 0;
    COLORREF m_secondBorder = 0;
    COLORREF m_text;
    COLORREF m_timeText;
    COLORREF m_strip;
    CFont* m_titleFont;
    CFont* m_textFont;
};
