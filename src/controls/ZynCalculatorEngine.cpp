// What the calculator's keys compute.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <numbers>
#include <string>

#include "controls/ZynCalculator.h"
#include "core/ZynCommonTools.h"
#include "menus/ZynPopupMenu.h"

namespace
{

double Parse(const CString& strText)
{
    std::string text;
    for (int i = 0; i < strText.GetLength(); ++i)
        text += strText[i] < 0x80 ? char(strText[i]) : ' ';
    return std::strtod(text.c_str(), nullptr);
}

}

double CZynCalculator::ParseValue(CString strText)
{
    const TCHAR cPoint = CZynCommonTools::GetDecimalSeparator();
    strText.Replace(u',', cPoint);
    strText.Replace(u'.', cPoint);
    return Parse(strText);
}

// The format comes from the application and perhaps from its translators, so no more than one number is read.
void CZynCalculator::SetFormat(LPCTSTR lpszFormat)
{
    CString strFormat(lpszFormat), strPrefix, strConversion, strSuffix;
    bool bValid = true;
    for (int i = 0; i < strFormat.GetLength() && bValid; ++i) {
        CString& strText = strConversion.IsEmpty() ? strPrefix : strSuffix;
        if (strFormat[i] != u'%') {
            strText += strFormat[i];
        } else if (i + 1 < strFormat.GetLength() && strFormat[i + 1] == u'%') {
            strText += strFormat[++i];
        } else {
            bValid = strConversion.IsEmpty();
            strConversion = u"%";
            auto take = [&](const char16_t* characters, int maximum) {
                while (maximum-- > 0 && i + 1 < strFormat.GetLength() &&
                       CString(characters).Find(strFormat[i + 1]) >= 0)
                    strConversion += strFormat[++i];
            };
            take(u"-+ #0", 5);
            take(u"123456789", 1);
            take(u"0123456789", 1);
            take(u".", 1);
            if (strConversion.Right(1) == u".")
                take(u"0123456789", 2);
            take(u"l", 1);
            const int nLength = strConversion.GetLength();
            take(u"fFeEgG", 1);
            bValid = bValid && strConversion.GetLength() > nLength;
        }
    }
    if (!bValid || strConversion.IsEmpty()) {
        strPrefix.Empty(), strSuffix.Empty();
        strConversion = u"%lf";
    }
    m_strPrefix = strPrefix;
    m_strSuffix = strSuffix;
    for (int i = 0; i <= strConversion.GetLength(); ++i)
        m_szConversion[i] = i < strConversion.GetLength() ? char(strConversion[i]) : '\0';
    ShowValue();
}

CString CZynCalculator::Format(double dValue) const
{
    char text[512];
    const bool bLarge = std::abs(dValue) > 1e22;
    std::snprintf(text, sizeof text, bLarge ? "%le" : m_szConversion, dValue);
    CString strNumber;
    for (const char* c = text; *c; ++c)
        strNumber += TCHAR(*c);
    // Zeros at the end say nothing behind a point; elsewhere they are a part of the number.
    const int nPoint = strNumber.Find(CZynCommonTools::GetDecimalSeparator());
    if (nPoint >= 0 && m_strSuffix.IsEmpty() && strNumber.FindOneOf(u"eE") < 0) {
        strNumber.TrimRight(u'0');
        if (strNumber.GetLength() == nPoint + 1)
            strNumber = strNumber.Left(nPoint);
        if (strNumber == u"-0")
            strNumber = u"0";
    }
    return m_strPrefix + strNumber + m_strSuffix;
}

void CZynCalculator::ShowValue()
{
    if (!std::isfinite(m_dValue))
        SetError();
    if (!m_bError)
        m_strDisplay = Format(m_dValue);
    RedrawDisplay();
}

void CZynCalculator::SetValue(double dValue)
{
    m_bError = FALSE;
    TakeOperand(dValue);
    ShowValue();
}

void CZynCalculator::SetError()
{
    m_bError = TRUE;
    m_dValue = 0;
    m_strDisplay = u"0";
}

void CZynCalculator::TakeOperand(double dValue)
{
    m_dValue = dValue;
    m_bNewNumber = m_bHasOperand = TRUE;
}

void CZynCalculator::AddDigit(int nDigit)
{
    if (m_bError)
        return;
    if (m_bNewNumber)
        m_strDisplay = u"0";
    m_bNewNumber = FALSE;
    m_bHasOperand = TRUE;
    const CString strDigit(TCHAR(u'0' + nDigit), 1);
    m_strDisplay = m_strDisplay == u"0" ? strDigit : m_strDisplay + strDigit;
    m_dValue = Parse(m_strDisplay);
    RedrawDisplay();
}

// "=" again repeats the last operation, for which the operands have changed their places.
void CZynCalculator::ApplyPending()
{
    double dLeft = m_dOperand, dRight = m_dValue;
    if (m_bAfterEquals)
        std::swap(dLeft, dRight);
    switch (m_nPending) {
    case Add: m_dValue = dLeft + dRight; break;
    case Subtract: m_dValue = dLeft - dRight; break;
    case Multiply: m_dValue = dLeft * dRight; break;
    case Divide:
        if (dRight == 0)
            SetError();
        else
            m_dValue = dLeft / dRight;
        break;
    default: return;
    }
    if (!std::isfinite(m_dValue))
        SetError();
}

BOOL CZynCalculator::PressKey(UINT nCommand, int nDigit)
{
    if (m_bError && nCommand != ClearEntry && nCommand != Clear)
        return FALSE;
    if (nCommand >= FirstUserCommand) {
        RunUserCommand(nCommand);
        return TRUE;
    }
    if (nCommand == Equals) {
        PressEquals();
        return TRUE;
    }
    const BOOL bAfterEquals = m_bAfterEquals;
    if (bAfterEquals) { // what was to be repeated is over
        m_bAfterEquals = FALSE;
        m_nPending = 0;
        m_dOperand = 0;
    }
    if (nDigit >= 0) {
        AddDigit(nDigit);
        return TRUE;
    }

    const double x = m_dValue;
    switch (nCommand) {
    case Clear:
        m_nPending = 0;
        m_dOperand = 0;
        [[fallthrough]];
    case ClearEntry:
        m_dValue = 0;
        m_bError = m_bHasOperand = FALSE;
        m_bNewNumber = TRUE;
        break;
    case MemoryClear:
        m_dMemory = 0;
        RedrawDisplay();
        return TRUE;
    case MemoryRecall: TakeOperand(m_dMemory); break;
    case MemoryAdd:
        ApplyPending();
        if (!m_bError) {
            m_nPending = 0;
            m_dMemory += m_dValue;
            TakeOperand(m_dValue);
        }
        break;
    case Add:
    case Subtract:
    case Multiply:
    case Divide:
        if (m_bHasOperand)
            ApplyPending();
        m_dOperand = m_dValue;
        m_nPending = m_bError ? 0 : nCommand;
        m_bNewNumber = TRUE;
        m_bHasOperand = FALSE;
        break;
    case ChangeSign: TakeOperand(x == 0 ? 0 : -x); break;
    case Point: {
        const TCHAR cPoint = CZynCommonTools::GetDecimalSeparator();
        if (m_bNewNumber) {
            m_strDisplay = u"0";
            m_dValue = 0;
            m_bNewNumber = FALSE;
            m_bHasOperand = TRUE;
        }
        if (m_strDisplay.Find(cPoint) < 0)
            m_strDisplay += cPoint;
        RedrawDisplay();
        return TRUE;
    }
    case SquareRoot: x >= 0 ? TakeOperand(std::sqrt(x)) : SetError(); break;
    case Percent: TakeOperand(x * m_dOperand * 0.01); break;
    case Reciprocal: x != 0 ? TakeOperand(1 / x) : SetError(); break;
    case Backspace:
        if (m_bNewNumber)
            return TRUE;
        m_strDisplay = m_strDisplay.GetLength() < 2 ? CString(u"0") : m_strDisplay.Left(m_strDisplay.GetLength() - 1);
        m_dValue = Parse(m_strDisplay);
        RedrawDisplay();
        return TRUE;
    case Sine: TakeOperand(std::sin(x)); break;
    case Cosine: TakeOperand(std::cos(x)); break;
    case Tangent: TakeOperand(std::tan(x)); break;
    case Square: TakeOperand(x * x); break;
    case Cube: TakeOperand(x * x * x); break;
    case Exponential: TakeOperand(std::exp(x)); break;
    case PowerOfTen: TakeOperand(std::pow(10, x)); break;
    case NaturalLogarithm: x > 0 ? TakeOperand(std::log(x)) : SetError(); break;
    case Logarithm: x > 0 ? TakeOperand(std::log10(x)) : SetError(); break;
    case Pi: TakeOperand(std::numbers::pi); break;
    default: return TRUE;
    }
    ShowValue();
    return TRUE;
}

void CZynCalculator::PressEquals()
{
    const double dSecond = m_dValue;
    ApplyPending();
    if (m_bHasOperand && !m_bAfterEquals)
        m_dOperand = dSecond;
    m_bNewNumber = m_bAfterEquals = TRUE;
    m_bHasOperand = FALSE;
    ShowValue();
    if (m_bError || !m_pOwner)
        return;
    const HWND hwnd = m_hWnd, hwndPopup = GetPopupMenu() ? GetPopupMenu()->m_hWnd : nullptr;
    m_pOwner->TakeResult(m_strDisplay);
    if (hwndPopup && ::IsWindow(hwnd) && !m_bKeepOpen)
        ::PostMessageW(hwndPopup, WM_CLOSE, 0, 0);
}

void CZynCalculator::RunUserCommand(UINT nCommand)
{
    if (!m_bAfterEquals) {
        if (m_bHasOperand)
            ApplyPending();
        m_nPending = 0;
    }
    if (!m_bError)
        TakeOperand(m_dValue);
    ShowValue();
    if (m_pOwner)
        m_pOwner->OnUserCommand(this, nCommand);
    else
        OnUserCommand(nCommand);
}

void CZynCalculator::CopyStateFrom(const CZynCalculator& other)
{
    m_dValue = other.m_dValue;
    m_dOperand = other.m_dOperand;
    m_dMemory = other.m_dMemory;
    m_strDisplay = other.m_strDisplay;
    m_nPending = other.m_nPending;
    m_bNewNumber = other.m_bNewNumber;
    m_bHasOperand = other.m_bHasOperand;
    m_bAfterEquals = other.m_bAfterEquals;
    m_bError = other.m_bError;
    m_strPrefix = other.m_strPrefix;
    m_strSuffix = other.m_strSuffix;
    std::copy(std::begin(other.m_szConversion), std::end(other.m_szConversion), m_szConversion);
    SetExtendedCommands(other.m_lstExtendedCommands);
    SetUserCommands(other.m_lstUserCommands);
}
