#pragma once
#include "platform/platform.h"

// While it lives, the names of days and months are those of the user's language.
class CZynCalendarLocaleScope
{
public:
    explicit CZynCalendarLocaleScope(BOOL keepRunTimeLocale = FALSE); // TRUE: does nothing
    ~CZynCalendarLocaleScope();
    CZynCalendarLocaleScope(const CZynCalendarLocaleScope&) = delete;

private:
    CString m_strSaved;
};

CString ReadLocale(LCTYPE type); // as the user has set it
