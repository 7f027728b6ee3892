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

BOOL ChangeType(VARIANT& variant, VARTYPE type)
{
    return SUCCEEDED(VariantChangeType(&variant, &variant, 0, type));
}

BOOL VariantToText(CString& strText, COleVariant variant)
{
    if (!ChangeType(variant, VT_BSTR))
        return FALSE;
    strText = variant.bstrVal;
    return TRUE;
}

COleDateTime FirstOfJanuary(int nYear)
{
    return COleDateTime(nYear, 1, 1, 0, 0, 0);
}

COleDateTime StartOfWeek(const COleDateTime& date, int nFirstDay)
{
    COleDateTime dateStart;
    CZynCommonTools::GetWeekStart(dateStart, date, nFirstDay);
    return dateStart;
}

}

CString CZynCommonTools::ColorToString(COLORREF clr)
{
    CString strText;
    const auto& names = CZynColor::GetColorNames();
    if (auto name = names.find(clr); name != names.end())
        strText = name->second;
    if (CWnd* pMainWnd = AfxGetMainWnd(); IsWindow(AfxGetSafeHwnd(pMainWnd))) {
        CString strAnswer(strText);
        if (pMainWnd->SendMessage(ZYLM_GETCOLORTOOLTIP, clr, LPARAM(&strAnswer)))
            return strAnswer;
    }
    if (strText.IsEmpty())
        strText.Format(u"Hex={%02X,%02X,%02X}", GetRValue(clr), GetGValue(clr), GetBValue(clr));
    return strText;
}

COLORREF CZynCommonTools::StringToColor(CString strText, BOOL bStrict, COLORREF clrDefault)
{
    strText.Trim();
    if (bStrict) {
        if (strText.GetLength() == 3) {
            CString strDoubled;
            for (int i = 0; i < 3; ++i)
                strDoubled += CString(strText[i], 2);
            strText = strDoubled;
        }
        if (strText.GetLength() != 6)
            return clrDefault;
    }
    UINT nRed = 0, nGreen = 0, nBlue = 0;
    const int nRead = swscanf(strText, u"%2x%2x%2x", &nRed, &nGreen, &nBlue);
    return bStrict && nRead != 3 ? clrDefault : RGB(nRed, nGreen, nBlue);
}

CString CZynCommonTools::ColorToHexString(COLORREF clr, BOOL bUpperCase)
{
    CString strText;
    strText.Format(u"%02x%02x%02x", GetRValue(clr), GetGValue(clr), GetBValue(clr));
    return bUpperCase ? strText.MakeUpper() : strText;
}

double CZynCommonTools::ParseNumber(CString strText, VARTYPE* pType, LPCWSTR lpszPoints)
{
    strText.MakeLower().Trim();
    VARTYPE type = VT_I4;
    if (pType && !strText.IsEmpty()) {
        const TCHAR cSuffix = strText[strText.GetLength() - 1];
        const struct {
            TCHAR cSuffix;
            VARTYPE type;
        } suffixes[] = {{u's', VT_I2}, {u'l', VT_I4}, {u'b', VT_UI1}, {u'f', VT_R4}};
        for (auto& suffix : suffixes)
            if (suffix.cSuffix == cSuffix) {
                type = suffix.type;
                strText.Truncate(strText.GetLength() - 1);
                break;
            }
    }

    double dValue = 0, dFraction = 0, dFractionUnit = 1, dExponent = 0;
    bool bNegative = false, bNegativeExponent = false, bError = false;
    bool bPoint = false, bExponent = false, bSignAllowed = true;
    for (int i = 0; i < strText.GetLength(); ++i) {
        const TCHAR c = strText[i];
        if (IsDigit(c)) {
            const int nDigit = c - u'0';
            if (bExponent)
                dExponent = dExponent * 10 + nDigit;
            else if (bPoint)
                dFraction = dFraction * 10 + nDigit, dFractionUnit *= 10;
            else
                dValue = dValue * 10 + nDigit;
        } else if (c == u'-' || c == u'+') {
            if (!bSignAllowed)
                bError = true;
            else if (c == u'-')
                (bExponent ? bNegativeExponent : bNegative) = true;
        } else if (c == u'e' && !bExponent) {
            bExponent = bSignAllowed = true;
            type = VT_R8;
            continue;
        } else if (!bPoint && !bExponent && CString(lpszPoints).Find(c) >= 0) {
            bPoint = true;
        } else {
            bError = true;
            break;
        }
        bSignAllowed = false;
    }
    dValue += dFraction / dFractionUnit;
    if (dExponent != 0)
        dValue = bNegativeExponent ? dValue / std::pow(10.0, dExponent) : dValue * std::pow(10.0, dExponent);
    if (pType)
        *pType = bError ? VARTYPE(VT_ERROR) : bPoint && type != VT_R4 ? VARTYPE(VT_R8) : type;
    return bNegative ? -dValue : dValue;
}

BOOL CZynCommonTools::StringToDouble(const CString& strText, double& dValue)
{
    if (strText.IsEmpty())
        return FALSE;
    dValue = _wtof(strText);
    return TRUE;
}

BOOL CZynCommonTools::CurrencyToString(CString& strText, const CY& currency)
{
    COleVariant variant;
    variant.vt = VT_CY;
    variant.cyVal = currency;
    return VariantToText(strText, variant);
}

BOOL CZynCommonTools::DecimalToString(CString& strText, const DECIMAL& decimal)
{
    COleVariant variant;
    variant.decVal = decimal; // lies over the type
    variant.vt = VT_DECIMAL;
    return VariantToText(strText, variant);
}

BOOL CZynCommonTools::StringToCurrency(CY& currency, LPCWSTR lpszText)
{
    COleVariant variant(lpszText && *lpszText ? lpszText : u"0");
    if (!ChangeType(variant, VT_CY))
        return FALSE;
    currency = variant.cyVal;
    return TRUE;
}

BOOL CZynCommonTools::StringToDecimal(DECIMAL& decimal, LPCWSTR lpszText)
{
    COleVariant variant(lpszText && *lpszText ? lpszText : u"0");
    if (!ChangeType(variant, VT_DECIMAL))
        return FALSE;
    decimal = variant.decVal;
    return TRUE;
}

void CZynCommonTools::VariantFromString(VARIANT& variant, CString strText, VARTYPE type, LPCWSTR lpszFormat)
{
    if (HRESULT hr = VariantClear(&variant); FAILED(hr))
        _com_raise_error(hr);
    if (type != VT_BSTR)
        strText.Trim();
    const TCHAR cFirst = strText.IsEmpty() ? 0 : strText[0];
    switch (type) {
    case VT_I2:
    case VT_UI2: variant.iVal = SHORT(_wtoi(strText)); break;
    case VT_INT: variant.intVal = _wtoi(strText); break;
    case VT_I4: variant.lVal = _wtol(strText); break;
    case VT_UI4:
    case VT_UINT: variant.ulVal = wcstoul(strText, nullptr, 10); break;
    case VT_R4:
        variant.fltVal = 0;
        swscanf(strText, lpszFormat ? lpszFormat : u"%f", &variant.fltVal);
        break;
    case VT_R8:
        variant.dblVal = 0;
        swscanf(strText, lpszFormat ? lpszFormat : u"%lf", &variant.dblVal);
        break;
    case VT_BSTR: variant.bstrVal = strText.AllocSysString(); break;
    case VT_BOOL:
        variant.boolVal = (lpszFormat && strText.CompareNoCase(lpszFormat) == 0) || strText.CompareNoCase(u"true") == 0
                              ? VARIANT_TRUE
                              : VARIANT_FALSE;
        break;
    case VT_I1:
    case VT_UI1: variant.bVal = BYTE(cFirst); break;
    default: return;
    }
    variant.vt = type;
}

void CZynCommonTools::VariantFromInt(VARIANT& variant, int nValue, VARTYPE type)
{
    if (HRESULT hr = VariantClear(&variant); FAILED(hr))
        _com_raise_error(hr);
    switch (type) {
    case VT_I2:
    case VT_UI2: variant.iVal = SHORT(nValue); break;
    case VT_UNKNOWN: type = VT_I4; [[fallthrough]];
    case VT_I4:
    case VT_UI4:
    case VT_INT:
    case VT_UINT: variant.lVal = nValue; break;
    default: return;
    }
    variant.vt = type;
}

BOOL CZynCommonTools::IsLeapYear(int nYear)
{
    return nYear % 4 == 0 && (nYear % 100 != 0 || nYear % 400 == 0);
}

int CZynCommonTools::GetDaysInMonth(int nMonth, int nYear)
{
    constexpr int Days[] = {31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
    if (nMonth < 1 || nMonth > 12)
        return 0;
    return nMonth == 2 && IsLeapYear(nYear) ? 29 : Days[nMonth - 1];
}

void CZynCommonTools::GetWeekStart(COleDateTime& dateStart, const COleDateTime& date, int nFirstDay)
{
    dateStart = date - COleDateTimeSpan((date.GetDayOfWeek() - 1 - nFirstDay + 7) % 7, 0, 0, 0);
}

int CZynCommonTools::GetWeekNumber(const COleDateTime& date, int nFirstDay, int nRule)
{
    enum { FirstDayOfYear, FirstFullWeek, FirstFourDays };
    const COleDateTime dateDay(date.GetYear(), date.GetMonth(), date.GetDay(), 0, 0, 0);
    const COleDateTime dateStart = StartOfWeek(dateDay, nFirstDay);
    const COleDateTime dateEnd = dateStart + COleDateTimeSpan(6, 0, 0, 0);
    int nYear = dateStart.GetYear();
    if (dateEnd.GetYear() != nYear && (nRule == FirstDayOfYear || (nRule == FirstFourDays && dateEnd.GetDay() >= 4)))
        nYear = dateEnd.GetYear();

    const COleDateTime dateJanuary = FirstOfJanuary(nYear);
    COleDateTime dateFirst = StartOfWeek(dateJanuary, nFirstDay);
    const int nDaysBefore = int(std::lround(dateJanuary.m_dt - dateFirst.m_dt)); // of the old year in that week
    if ((nRule == FirstFullWeek && nDaysBefore > 0) || (nRule == FirstFourDays && nDaysBefore > 3))
        dateFirst += COleDateTimeSpan(7, 0, 0, 0);
    const int nWeek = int(std::lround(dateStart.m_dt - dateFirst.m_dt)) / 7 + 1;
    return nWeek == 54 ? 1 : nWeek;
}
