#pragma once
// A calendar as a bar: in the popup of a toolbar's calendar button, torn off from it, or as a control. A day that is
// clicked is a command.

#include "controls/ZynCalendar.h"
#include "menus/ZynPopupMenuBar.h"

class CZynCalendarBar : public CZynPopupMenuBar, public CZynCalendarHost
{
    DECLARE_SERIAL(CZynCalendarBar)

public:
    enum Style : DWORD { WeekNumbers = 2, MultipleSelection = 4, DefaultStyle = 27 };

    CZynCalendarBar();
    CZynCalendarBar(const COleDateTime& date, UINT commandId); // in a popup: the selection alone tells nobody
    CZynCalendarBar(const CZynCalendarBar& source, UINT commandId, BOOL multiple);

    using CZynPopupMenuBar::Create;
    virtual BOOL Create(CWnd* parent, DWORD style, UINT id, BOOL multiple);
    virtual BOOL CreateControl(CWnd* parent, const RECT& rect, UINT id, BOOL multiple = FALSE,
                               DWORD style = WS_CHILD | WS_VISIBLE);
    virtual void OnSelectionChanged();
    virtual BOOL OnDatePicked(const COleDateTime& date);

    void SetCalendarStyle(DWORD style, DWORD mask);
    CZynCalendar& GetCalendar() { return m_Calendar; }
    UINT GetCommandId() const { return m_nCommandId; }
    BOOL IsNotifying() const { return m_bNotify; }

    CSize GetPopupBarSize(BOOL vertical) override;
    CSize CalcLayout(DWORD, int) override { return GetPopupBarSize(FALSE); }
    void Serialize(CArchive& archive) override;
    void ShowCommandMessageString(UINT id) override;
    BOOL HasImageGutter() const override { return FALSE; }
    BOOL OnKey(UINT key) override;

protected:
    BOOL OnCalendarSelectionChanged() override;
    void OnCalendarDatePicked(const COleDateTime& date) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSize(UINT type, int cx, int cy);
    DECLARE_MESSAGE_MAP()

private:
    // A day chosen in a popup ends it, and the calendar with it.
    class Calendar : public CZynCalendar
    {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    };

    Calendar m_Calendar;
    UINT m_nCommandId = 0;
    BOOL m_bNotify = TRUE;
    DWORD m_dwStyle = DefaultStyle;
    BOOL m_bBorder = FALSE;
};
