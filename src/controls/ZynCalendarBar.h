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
    CZynCalendarBar(const COleDateTime& date, UINT nCommandId); // in a popup: the selection alone tells nobody
    CZynCalendarBar(const CZynCalendarBar& source, UINT nCommandId, BOOL bMultiple);

    using CZynPopupMenuBar::Create;
    virtual BOOL Create(CWnd* pParent, DWORD dwStyle, UINT nID, BOOL bMultiple);
    virtual BOOL CreateControl(CWnd* pParent, const RECT& rect, UINT nID, BOOL bMultiple = FALSE,
                               DWORD dwStyle = WS_CHILD | WS_VISIBLE);
    virtual void OnSelectionChanged();
    virtual BOOL OnDatePicked(const COleDateTime& date);

    void SetCalendarStyle(DWORD dwStyle, DWORD dwMask);
    CZynCalendar& GetCalendar() { return m_Calendar; }
    UINT GetCommandId() const { return m_nCommandId; }
    BOOL IsNotifying() const { return m_bNotify; }

    CSize GetPopupBarSize(BOOL bVertical) override;
    CSize CalcLayout(DWORD, int) override { return GetPopupBarSize(FALSE); }
    void Serialize(CArchive& archive) override;
    void ShowCommandMessageString(UINT nID) override;
    BOOL HasImageGutter() const override { return FALSE; }
    BOOL OnKey(UINT nKey) override;

protected:
    BOOL OnCalendarSelectionChanged() override;
    void OnCalendarDatePicked(const COleDateTime& date) override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnSize(UINT nType, int cx, int cy);
    DECLARE_MESSAGE_MAP()

private:
    // A day chosen in a popup ends it, and the calendar with it.
    class Calendar : public CZynCalendar
    {
        LRESULT WindowProc(UINT nMessage, WPARAM wParam, LPARAM lParam) override;
    };

    Calendar m_Calendar;
    UINT m_nCommandId = 0;
    BOOL m_bNotify = TRUE;
    DWORD m_dwStyle = DefaultStyle;
    BOOL m_bBorder = FALSE;
};
