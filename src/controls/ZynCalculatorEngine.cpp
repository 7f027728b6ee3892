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
#include "platform/com/WrittenNumber.h"

namespace
{

// Reads from the front as far as strtod gets: with a comma as the decimal separator "3,5" becomes
// "3.5" and gives 3.5. Text without a number at its start gives 0.
double Parse(CString shownText)
{
    shownText.Replace(CZynCommonTools::GetDecimalSeparator(), u'.');
    std::string text;
    for (int i = 0; i < shownText.GetLength(); ++i)
        text += shownText[i] < 0x80 ? char(shownText[i]) : ' ';
    return std::strtod(text.c_str(), nullptr);
}

}

// A field may hold what was pasted, with a currency and thousands of any country: "$1,234.56", "1.234,56 kr."
double CZynCalculator::ParseValue(CString text)
{
    // Without a digit FindOneOf gives -1; max turns that into 0, so nothing is cut off and the
    // result comes out as 0.
    int start = std::max(text.FindOneOf(u"0123456789"), 0);
    // The sign may stand anywhere before the first digit, as in "-$5" or "(5)". It is cut off with
    // the rest of that text, so it has to be put back at the return.
    const bool isNegative = text.Left(start).FindOneOf(u"-\u2212(") >= 0;
    if (start > 0 && (text[start - 1] == u'.' || text[start - 1] == u',') && (start == 1 || !iswalpha(text[start - 2])))
        --start; // .5, but not "Rs.5"
    text.Delete(0, start);
    for (TCHAR sign : {u' ', u'\u00A0', u'\u202F', u'\'', u'\u2019'})
        if (platform::PartsThousands(text.GetString(), sign))
            text.Remove(sign);
    text = text.SpanIncluding(u"0123456789.,eE+-");

    WCHAR thousand[8]{};
    GetLocaleInfoW(LOCALE_USER_DEFAULT, LOCALE_STHOUSAND, thousand, int(std::size(thousand)));
    const int dot = text.ReverseFind(u'.'), comma = text.ReverseFind(u',');
    // With both signs present the last one is the decimal sign: "1.234,56" loses its point and
    // "1,234.56" its comma. A sign of one kind goes if it occurs twice, as in "1,234,567". A
    // single one goes only if it is the user's thousands separator, isn't the decimal separator
    // too, and PartsThousands agrees.
    const TCHAR sign = dot >= 0 ? u'.' : u',';
    if (dot >= 0 && comma >= 0) // the first of them parts the thousands
        text.Remove(dot < comma ? u'.' : u',');
    else if (text.Find(sign) != text.ReverseFind(sign) ||
             (sign == thousand[0] && sign != CZynCommonTools::GetDecimalSeparator() &&
              platform::PartsThousands(text.GetString(), sign)))
        text.Remove(sign);
    text.Replace(u',', u'.');
    return isNegative ? -Parse(text) : Parse(text);
}

// The format comes from the application and perhaps from its translators, so no more than one number is read.
void CZynCalculator::SetFormat(LPCTSTR format)
{
    // Splits the format around its conversion: "%.1lf%%" gives the conversion "%.1lf" and the
    // suffix "%", as a doubled percent sign stands for itself.
    CString formatText(format), prefix, conversion, suffix;
    bool valid = true;
    for (int i = 0; i < formatText.GetLength() && valid; ++i) {
        CString& text = conversion.IsEmpty() ? prefix : suffix;
        if (formatText[i] != u'%') {
            text += formatText[i];
        } else if (i + 1 < formatText.GetLength() && formatText[i + 1] == u'%') {
            text += formatText[++i];
        } else {
            // A second conversion makes the format invalid, since Format passes snprintf a single
            // double.
            valid = conversion.IsEmpty();
            conversion = u"%";
            // Moves at most maximum of the given characters from the format to the conversion. The
            // limits below add up to 13 characters with the percent sign, so the conversion and
            // its terminator fit into m_szConversion; raise them only together with that array. A
            // "*" is never taken, because it would read another argument.
            auto take = [&](const char16_t* characters, int maximum) {
                while (maximum-- > 0 && i + 1 < formatText.GetLength() &&
                       CString(characters).Find(formatText[i + 1]) >= 0)
                    conversion += formatText[++i];
            };
            take(u"-+ #0", 5);
            take(u"123456789", 1);
            take(u"0123456789", 1);
            take(u".", 1);
            if (conversion.Right(1) == u".")
                take(u"0123456789", 2);
            take(u"l", 1);
            // The letter at the end is required: "%d" or "%s" adds nothing here and makes the
            // format invalid.
            const int length = conversion.GetLength();
            take(u"fFeEgG", 1);
            valid = valid && conversion.GetLength() > length;
        }
    }
    if (!valid || conversion.IsEmpty()) {
        prefix.Empty(), suffix.Empty();
        conversion = u"%lf";
    }
    m_strPrefix = prefix;
    m_strSuffix = suffix;
    for (int i = 0; i <= conversion.GetLength(); ++i)
        m_szConversion[i] = i < conversion.GetLength() ? char(conversion[i]) : '\0';
    ShowValue();
}

CString CZynCalculator::Format(double value) const
{
    char text[512];
    // Beyond 1e22 the application's conversion gives way to an exponent, while prefix and suffix
    // stay.
    const bool large = std::abs(value) > 1e22;
    std::snprintf(text, sizeof text, large ? "%le" : m_szConversion, value);
    CString number;
    for (const char* c = text; *c; ++c)
        number += TCHAR(*c);
    // Zeros at the end say nothing behind a point; elsewhere they are a part of the number.
    const int point = number.Find(u'.');
    // "2.500000" becomes "2.5" and "3.000000" becomes "3". A number with an exponent is left
    // alone, or "1.0e+20" would turn into "1.0e+2".
    if (point >= 0 && m_strSuffix.IsEmpty() && number.FindOneOf(u"eE") < 0) {
        number.TrimRight(u'0');
        if (number.GetLength() == point + 1)
            number = number.Left(point);
        if (number == u"-0")
            number = u"0";
    }
    // Must come after the trimming, which looks for a point.
    number.Replace(u'.', CZynCommonTools::GetDecimalSeparator());
    return m_strPrefix + number + m_strSuffix;
}

// Rebuilds the display from the value, so a half-typed number such as "1." loses its form;
// AddDigit, Point and Backspace therefore don't call it.
void CZynCalculator::ShowValue()
{
    if (!std::isfinite(m_dValue))
        SetError();
    if (!m_bError)
        m_strDisplay = Format(m_dValue);
    RedrawDisplay();
}

// A pending operation stays: after "5 +", SetValue(3) and "=" give 8.
void CZynCalculator::SetValue(double value)
{
    m_bError = FALSE;
    TakeOperand(value);
    ShowValue();
}

void CZynCalculator::SetError()
{
    m_bError = TRUE;
    m_dValue = 0;
    m_strDisplay = u"0";
}

// Leaves the display alone, so ShowValue has to follow. With m_bNewNumber set, the next digit
// replaces this value and Backspace doesn't touch it.
void CZynCalculator::TakeOperand(double value)
{
    m_dValue = value;
    m_bNewNumber = m_bHasOperand = TRUE;
}

void CZynCalculator::AddDigit(int digit)
{
    if (m_bError)
        return;
    if (m_bNewNumber)
        m_strDisplay = u"0";
    m_bNewNumber = FALSE;
    m_bHasOperand = TRUE;
    const CString digitText(TCHAR(u'0' + digit), 1);
    // A lone "0" is replaced, so 0 and 7 give "7", but "0" with a point behind it goes on growing.
    m_strDisplay = m_strDisplay == u"0" ? digitText : m_strDisplay + digitText;
    m_dValue = Parse(m_strDisplay);
    RedrawDisplay();
}

// "=" again repeats the last operation, for which the operands have changed their places.
void CZynCalculator::ApplyPending()
{
    // "7 - 2 =" gives 5 and PressEquals keeps the 2 in m_dOperand. The next "=" finds 2 and 5,
    // swaps them and gets 5 - 2 = 3.
    double left = m_dOperand, right = m_dValue;
    if (m_bAfterEquals)
        std::swap(left, right);
    switch (m_nPending) {
    case Add: m_dValue = left + right; break;
    case Subtract: m_dValue = left - right; break;
    case Multiply: m_dValue = left * right; break;
    case Divide:
        if (right == 0)
            SetError();
        else
            m_dValue = left / right;
        break;
    default: return;
    }
    if (!std::isfinite(m_dValue))
        SetError();
}

BOOL CZynCalculator::PressKey(UINT command, int digit)
{
    if (m_bError && command != ClearEntry && command != Clear)
        return FALSE;
    if (command >= FirstUserCommand) {
        RunUserCommand(command);
        return TRUE;
    }
    // Has to come before the reset below, which would wipe out the operation to be repeated.
    if (command == Equals) {
        PressEquals();
        return TRUE;
    }
    const BOOL afterEquals = m_bAfterEquals;
    if (afterEquals) { // what was to be repeated is over
        m_bAfterEquals = FALSE;
        m_nPending = 0;
        m_dOperand = 0;
    }
    if (digit >= 0) {
        AddDigit(digit);
        return TRUE;
    }

    const double x = m_dValue;
    switch (command) {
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
        // Works from left to right: "2 + 3 *" shows 5 and waits for its factor. Without a new
        // operand, as in "2 + *", only the operation changes.
        if (m_bHasOperand)
            ApplyPending();
        m_dOperand = m_dValue;
        m_nPending = m_bError ? 0 : command;
        m_bNewNumber = TRUE;
        m_bHasOperand = FALSE;
        break;
    // Zero is kept apart, so that no negative zero arises.
    case ChangeSign: TakeOperand(x == 0 ? 0 : -x); break;
    case Point: {
        const TCHAR point = CZynCommonTools::GetDecimalSeparator();
        if (m_bNewNumber) {
            m_strDisplay = u"0";
            m_dValue = 0;
            m_bNewNumber = FALSE;
            m_bHasOperand = TRUE;
        }
        if (m_strDisplay.Find(point) < 0)
            m_strDisplay += point;
        RedrawDisplay();
        return TRUE;
    }
    case SquareRoot: x >= 0 ? TakeOperand(std::sqrt(x)) : SetError(); break;
    // A percentage of the first operand: in "200 + 10 %" the 10 becomes 20, and "=" then gives
    // 220.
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
    // ApplyPending overwrites m_dValue, and a repeated "=" needs this number.
    const double second = m_dValue;
    const bool isTaken = m_pOwner && m_bAfterEquals && !m_bKeepOpen; // Enter after "=": the owner wants what it sees
    if (!isTaken)
        ApplyPending();
    if (m_bHasOperand && !m_bAfterEquals)
        m_dOperand = second;
    m_bNewNumber = m_bAfterEquals = TRUE;
    m_bHasOperand = FALSE;
    ShowValue();
    if (m_bError || !m_pOwner)
        return;
    // TakeResult may destroy the window, so its handles are fetched first and IsWindow is asked
    // before m_bKeepOpen is read. The close is posted and thus handled only after this call.
    const HWND hwnd = m_hWnd, hwndPopup = GetPopupMenu() ? GetPopupMenu()->m_hWnd : nullptr;
    m_pOwner->TakeResult(m_strDisplay);
    if (hwndPopup && ::IsWindow(hwnd) && !m_bKeepOpen)
        ::PostMessageW(hwndPopup, WM_CLOSE, 0, 0);
}

void CZynCalculator::RunUserCommand(UINT command)
{
    // After "=" the operation is already done and kept just for repeating. Otherwise "2 + 3" is
    // worked out first, so that the command finds 5.
    if (!m_bAfterEquals) {
        if (m_bHasOperand)
            ApplyPending();
        m_nPending = 0;
    }
    if (!m_bError)
        TakeOperand(m_dValue);
    ShowValue();
    if (m_pOwner)
        m_pOwner->OnUserCommand(this, command);
    else
        OnUserCommand(command);
}

// The display is copied, not computed, so a half-typed number keeps its form. The owner and
// m_nCommandId stay those of this calculator.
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
