#include "planner/ZynAppointmentEdit.h"

CZynAppointmentEdit::~CZynAppointmentEdit() {}

BOOL CZynAppointmentEdit::PreTranslateMessage(MSG* msg)
{
    return {};
}

void CZynAppointmentEdit::OnKillFocus() {}

BEGIN_MESSAGE_MAP(CZynAppointmentEdit, CEdit)
END_MESSAGE_MAP()
