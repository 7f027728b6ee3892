// Colours, numbers, VARIANTs and dates as texts and back.

#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "graphics/ZynColor.h"

namespace
{

bool IsDigit(TCHAR c)
{
    return c >= u'0' && c <= u'9';
}

// Source and target are the same variant, which is converted in place. Texts follow the user's
// locale, for example in their decimal point.
BOOL ChangeType(VARIANT& variant, VARTYPE type)
{
    return SUCCEEDED(VariantChangeType(&variant, &variant, 0, type));
}

// The variant comes by value, so the caller's keeps its type. If the conversion fails, text stays
// as it was.
BOOL VariantToText(CString& text, COleVariant variant)
{
    if (!ChangeType(variant, VT_BSTR))
        return FALSE;
    text = variant.bstrVal;
    return TRUE;
}

COleDateTime FirstOfJanuary(int year)
{
    return COleDateTime(year, 1, 1, 0, 0, 0);
}

COleDateTime StartOfWeek(const COleDateTime& date, int firstDay)
{
    COleDateTime dateStart;
    CZynCommonTools::GetWeekStart(dateStart, date, firstDay);
    return dateStart;
}

}

CString CZynCommonTools::ColorToString(COLORREF clr)
{
    CString text;
    const auto& names = CZynColor::GetColorNames();
    if (auto name = names.find(clr); name != names.end())
        text = name->second;
    // The main window has the last word: it gets the name found so far and may replace it, and a
    // result other than 0 makes its answer final. The hex form is only for colours that neither
    // side names.
    if (CWnd* mainWnd = AfxGetMainWnd(); IsWindow(AfxGetSafeHwnd(mainWnd))) {
        CString answer(text);
        if (mainWnd->SendMessage(ZYLM_GETCOLORTOOLTIP, clr, LPARAM(&answer)))
            return answer;
    }
    if (text.IsEmpty())
        text.Format(u"Hex={%02X,%02X,%02X}", GetRValue(clr), GetGValue(clr), GetBValue(clr));
    return text;
}

// Strict mode takes three or six characters and doubles the short form: "f80" becomes "ff8800",
// which is RGB(255, 136, 0). Otherwise defaultColor is not used, and components that cannot be
// read stay 0, so "ff" gives pure red.
COLORREF CZynCommonTools::StringToColor(CString text, BOOL strict, COLORREF defaultColor)
{
    text.Trim();
    if (strict) {
        if (text.GetLength() == 3) {
            CString doubled;
            for (int i = 0; i < 3; ++i)
                doubled += CString(text[i], 2);
            text = doubled;
        }
        if (text.GetLength() != 6)
            return defaultColor;
    }
    UINT red = 0, green = 0, blue = 0;
    const int read = swscanf(text, u"%2x%2x%2x", &red, &green, &blue);
    return strict && read != 3 ? defaultColor : RGB(red, green, blue);
}

// Writes red first, the order StringToColor reads, while the COLORREF value itself holds red in
// its lowest byte.
CString CZynCommonTools::ColorToHexString(COLORREF clr, BOOL upperCase)
{
    CString text;
    text.Format(u"%02x%02x%02x", GetRValue(clr), GetGValue(clr), GetBValue(clr));
    return upperCase ? text.MakeUpper() : text;
}

// Reads digits one by one and derives the type from the notation. "1.5e-3" gives 1 + 5/10, divided
// by 10^3, so 0.0015 as VT_R8; "2.5f" gives 2.5 as VT_R4. Suffixes are known only if numberType is
// passed. After an error the value read so far is still returned, so only VT_ERROR tells of it.
double CZynCommonTools::ParseNumber(CString text, VARTYPE* numberType, LPCWSTR points)
{
    text.MakeLower().Trim();
    VARTYPE type = VT_I4;
    if (numberType && !text.IsEmpty()) {
        const TCHAR lastCharacter = text[text.GetLength() - 1];
        const struct {
            TCHAR cSuffix;
            VARTYPE type;
        } suffixes[] = {{u's', VT_I2}, {u'l', VT_I4}, {u'b', VT_UI1}, {u'f', VT_R4}};
        for (auto& suffix : suffixes)
            if (suffix.cSuffix == lastCharacter) {
                type = suffix.type;
                text.Truncate(text.GetLength() - 1);
                break;
            }
    }

    double value = 0, fraction = 0, fractionUnit = 1, exponent = 0;
    bool negative = false, negativeExponent = false, error = false;
    bool point = false, isExponent = false, signAllowed = true;
    for (int i = 0; i < text.GetLength(); ++i) {
        const TCHAR c = text[i];
        if (IsDigit(c)) {
            const int digit = c - u'0';
            if (isExponent)
                exponent = exponent * 10 + digit;
            else if (point)
                fraction = fraction * 10 + digit, fractionUnit *= 10;
            else
                value = value * 10 + digit;
        } else if (c == u'-' || c == u'+') {
            if (!signAllowed)
                error = true;
            else if (c == u'-')
                (isExponent ? negativeExponent : negative) = true;
        } else if (c == u'e' && !isExponent) {
            isExponent = signAllowed = true;
            type = VT_R8;
            // Skips the reset of signAllowed below, so that one sign may follow the "e". Elsewhere
            // a sign is accepted only as the first character.
            continue;
        } else if (!point && !isExponent && CString(points).Find(c) >= 0) {
            point = true;
        } else {
            error = true;
            break;
        }
        signAllowed = false;
    }
    value += fraction / fractionUnit;
    if (exponent != 0)
        value = negativeExponent ? value / std::pow(10.0, exponent) : value * std::pow(10.0, exponent);
    // A decimal point turns whole-number types into VT_R8: "1.5s" is no VT_I2. Only VT_R4
    // withstands it.
    if (numberType)
        *numberType = error ? VARTYPE(VT_ERROR) : point && type != VT_R4 ? VARTYPE(VT_R8) : type;
    return negative ? -value : value;
}

// Refuses only an empty text. _wtof gives 0 for a text that does not start with a number, and that
// returns TRUE.
BOOL CZynCommonTools::StringToDouble(const CString& text, double& value)
{
    if (text.IsEmpty())
        return FALSE;
    value = _wtof(text);
    return TRUE;
}

BOOL CZynCommonTools::CurrencyToString(CString& text, const CY& currency)
{
    COleVariant variant;
    variant.vt = VT_CY;
    variant.cyVal = currency;
    return VariantToText(text, variant);
}

BOOL CZynCommonTools::DecimalToString(CString& text, const DECIMAL& decimal)
{
    COleVariant variant;
    variant.decVal = decimal; // lies over the type
    // Must follow the decimal, whose reserved first word shares its bytes with vt and would
    // overwrite the type.
    variant.vt = VT_DECIMAL;
    return VariantToText(text, variant);
}

// A null or empty text counts as 0. If the conversion fails, currency keeps its value.
BOOL CZynCommonTools::StringToCurrency(CY& currency, LPCWSTR text)
{
    COleVariant variant(text && *text ? text : u"0");
    if (!ChangeType(variant, VT_CY))
        return FALSE;
    currency = variant.cyVal;
    return TRUE;
}

BOOL CZynCommonTools::StringToDecimal(DECIMAL& decimal, LPCWSTR text)
{
    COleVariant variant(text && *text ? text : u"0");
    if (!ChangeType(variant, VT_DECIMAL))
        return FALSE;
    decimal = variant.decVal;
    return TRUE;
}

// The variant must be initialized, because its old content is freed first. The type is set last,
// so an unsupported one leaves VT_EMPTY. Strings keep their outer spaces; the other types are read
// from the trimmed text.
void CZynCommonTools::VariantFromString(VARIANT& variant, CString text, VARTYPE type, LPCWSTR format)
{
    if (HRESULT hr = VariantClear(&variant); FAILED(hr))
        _com_raise_error(hr);
    if (type != VT_BSTR)
        text.Trim();
    const TCHAR first = text.IsEmpty() ? 0 : text[0];
    switch (type) {
    case VT_I2:
    case VT_UI2: variant.iVal = SHORT(_wtoi(text)); break;
    case VT_INT: variant.intVal = _wtoi(text); break;
    case VT_I4: variant.lVal = _wtol(text); break;
    case VT_UI4:
    case VT_UINT: variant.ulVal = wcstoul(text, nullptr, 10); break;
    case VT_R4:
        // swscanf leaves the value alone if it finds no number, so it starts at 0.
        variant.fltVal = 0;
        swscanf(text, format ? format : u"%f", &variant.fltVal);
        break;
    case VT_R8:
        variant.dblVal = 0;
        swscanf(text, format ? format : u"%lf", &variant.dblVal);
        break;
    case VT_BSTR: variant.bstrVal = text.AllocSysString(); break;
    case VT_BOOL:
        // For this type format is no scan format but one more word for true, such as "yes"; case
        // does not matter.
        variant.boolVal = (format && text.CompareNoCase(format) == 0) || text.CompareNoCase(u"true") == 0
                              ? VARIANT_TRUE
                              : VARIANT_FALSE;
        break;
    case VT_I1:
    // Takes the code of the first character, not a number: "7" gives 55. An empty text gives 0.
    case VT_UI1: variant.bVal = BYTE(first); break;
    default: return;
    }
    variant.vt = type;
}

void CZynCommonTools::VariantFromInt(VARIANT& variant, int value, VARTYPE type)
{
    if (HRESULT hr = VariantClear(&variant); FAILED(hr))
        _com_raise_error(hr);
    switch (type) {
    case VT_I2:
    case VT_UI2: variant.iVal = SHORT(value); break;
    // VT_UNKNOWN asks for a plain integer here; types not listed leave the variant empty.
    case VT_UNKNOWN: type = VT_I4; [[fallthrough]];
    case VT_I4:
    case VT_UI4:
    case VT_INT:
    case VT_UINT: variant.lVal = value; break;
    default: return;
    }
    variant.vt = type;
}

BOOL CZynCommonTools::IsLeapYear(int year)
{
    return year % 4 == 0 && (year % 100 != 0 || year % 400 == 0);
}

// A month outside 1 to 12 gives 0. February has 29 days in 2000 and 28 in 1900.
int CZynCommonTools::GetDaysInMonth(int month, int year)
{
    constexpr int Days[] = {31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
    if (month < 1 || month > 12)
        return 0;
    return month == 2 && IsLeapYear(year) ? 29 : Days[month - 1];
}

void CZynCommonTools::GetWeekStart(COleDateTime& dateStart, const COleDateTime& date, int firstDay)
{
    // firstDay counts from 0 for Sunday, GetDayOfWeek from 1. A Wednesday with weeks from Monday
    // gives (4 - 1 - 1 + 7) % 7 = 2 days back; the 7 keeps the sum from going negative on a
    // Sunday. The time of day stays.
    dateStart = date - COleDateTimeSpan((date.GetDayOfWeek() - 1 - firstDay + 7) % 7, 0, 0, 0);
}

// Counts weeks from the start of the year's first week. For 31 December 2020 with weeks from
// Monday and FirstFourDays, the week starts on 28 December, week one on 30 December 2019; 364 days
// lie between, so 364 / 7 + 1 = 53.
int CZynCommonTools::GetWeekNumber(const COleDateTime& date, int firstDay, int rule)
{
    enum { FirstDayOfYear, FirstFullWeek, FirstFourDays };
    const COleDateTime dateDay(date.GetYear(), date.GetMonth(), date.GetDay(), 0, 0, 0);
    const COleDateTime dateStart = StartOfWeek(dateDay, firstDay);
    const COleDateTime dateEnd = dateStart + COleDateTimeSpan(6, 0, 0, 0);
    int year = dateStart.GetYear();
    // The last day's number in January is also the count of the week's days in the new year, so 4
    // or more give the week to that year.
    if (dateEnd.GetYear() != year && (rule == FirstDayOfYear || (rule == FirstFourDays && dateEnd.GetDay() >= 4)))
        year = dateEnd.GetYear();

    const COleDateTime dateJanuary = FirstOfJanuary(year);
    COleDateTime dateFirst = StartOfWeek(dateJanuary, firstDay);
    // Dates are doubles, so the difference is rounded; cutting it off could lose a day.
    const int daysBefore = int(std::lround(dateJanuary.m_dt - dateFirst.m_dt)); // of the old year in that week
    if ((rule == FirstFullWeek && daysBefore > 0) || (rule == FirstFourDays && daysBefore > 3))
        dateFirst += COleDateTimeSpan(7, 0, 0, 0);
    const int week = int(std::lround(dateStart.m_dt - dateFirst.m_dt)) / 7 + 1;
    return week == 54 ? 1 : week;
}
