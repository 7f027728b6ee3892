#pragma once
// The edit control in which an appointment's text is changed in place.

#include "planner/ZynAppointment.h"

class CZynAppointmentEdit : public CEdit
{
public:
    static constexpr UINT ChildId = 2;

    explicit CZynAppointmentEdit(CZynAppointment* appointment)
        : m_pAppointment(appointment), m_strFirst(appointment->GetDescription())
    {
    }
    ~CZynAppointmentEdit() override;

    // Where the text of an appointment stands that nobody has clicked, such as a new one. FALSE: nowhere in sight.
    static BOOL FindPlace(CZynAppointment* appointment, CWnd* planner);
    void Detach() { m_pAppointment = nullptr; } // it is about to be destroyed
    CZynAppointment* GetAppointment() const { return m_pAppointment; }
    const CString& GetFirstText() const { return m_strFirst; }
    void SetFirstText(const CString& text)
    {
        m_strFirst = text;
        m_bGoesOn = TRUE;
    }

protected:
    BOOL PreTranslateMessage(MSG* msg) override;
    void PostNcDestroy() override { delete this; }
    afx_msg void OnKillFocus();
    afx_msg HBRUSH CtlColor(CDC* dc, UINT ctlColor);
    DECLARE_MESSAGE_MAP()

private:
    CZynAppointment* m_pAppointment; // null: it no longer answers for one
    CString m_strFirst;              // which Escape gives back
    BOOL m_bGoesOn = FALSE;          // the typed text was taken in between
};
