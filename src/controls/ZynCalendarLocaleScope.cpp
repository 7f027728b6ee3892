/*
 * Switches the C runtime's locale to the user's Windows language and country for the life of an
 * object, and puts the saved locale string back on destruction.
 */
#include "controls/ZynCalendarLocaleScope.h"

#include <clocale>

CZynCalendarLocaleScope::CZynCalendarLocaleScope(BOOL keepRunTimeLocale)
{
    if (keepRunTimeLocale)
        return;
    m_strSaved = _wsetlocale(LC_ALL, nullptr);
    _wsetlocale(LC_ALL, ReadLocale(LOCALE_SENGLANGUAGE) + u"_" + ReadLocale(LOCALE_SENGCOUNTRY));
}

CZynCalendarLocaleScope::~CZynCalendarLocaleScope()
{
    if (!m_strSaved.IsEmpty())
        _wsetlocale(LC_ALL, m_strSaved);
}

CString ReadLocale(LCTYPE type)
{
    WCHAR text[100] = {};
    GetLocaleInfoW(LOCALE_USER_DEFAULT, type, text, 100);
    return text;
}
