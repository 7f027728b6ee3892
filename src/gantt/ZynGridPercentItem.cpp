/*
 * Converts between a stored share and its percentage text, so 0.455 appears as 45.5 % when one
 * decimal is shown. ParsePercent reads the bare number and ParseShare scales and limits it; both
 * ways of entering text, TextToVar and OnUpdateValue, go through ParseShare and therefore keep the
 * same limits.
 */
#include "gantt/ZynGridPercentItem.h"

#include <algorithm>
#include <cmath>

#include "core/ZynCommonTools.h"

IMPLEMENT_DYNCREATE(CZynGridPercentItem, CZynGridItem)

double CZynGridPercentItem::GetShare() const
{
    // The conversion works on a local copy, so the item's own value keeps its type.
    COleVariant value = GetValue();
    value.ChangeType(VT_R8);
    return value.dblVal;
}

CString CZynGridPercentItem::FormatItem()
{
    CString text;
    text.Format(u"%.*f %%", std::clamp(m_nDecimals, 0, 8), GetShare() * 100);
    text.Replace(u'.', CZynCommonTools::GetDecimalSeparator());
    return text;
}

// Point and comma both begin the decimals, whatever the locale.
BOOL CZynGridPercentItem::ParsePercent(const CString& text, double& number)
{
    double sign = 1, place = 1;
    BOOL hasSign = FALSE, hasPoint = FALSE, hasDigit = FALSE;
    number = 0;
    for (int i = 0; i < text.GetLength(); ++i) {
        const TCHAR ch = text[i];
        if (ch == u' ')
            continue;
        if (ch >= u'0' && ch <= u'9') {
            hasDigit = TRUE;
            // For "45,5" the whole part gives 45, then place drops to 0.1 and adds 0.5.
            place *= hasPoint ? 0.1 : 1;
            number = hasPoint ? number + (ch - u'0') * place : number * 10 + (ch - u'0');
        } else if ((ch == u'.' || ch == u',') && !hasPoint) {
            hasPoint = TRUE;
        } else if ((ch == u'-' || ch == u'+') && !hasSign && !hasDigit && !hasPoint) {
            hasSign = TRUE;
            sign = ch == u'-' ? -1 : 1;
        } else {
            return FALSE;
        }
    }
    number *= sign;
    // A lone sign or point has no digit and fails, as does a number so long that it overflows to
    // infinity.
    return hasDigit && std::isfinite(number);
}

BOOL CZynGridPercentItem::ParseShare(CString text, double& share) const
{
    text.TrimRight(u" %\u00A0\u202F"); // spreadsheets write blanks that don't break
    double percent = 0;
    if (!ParsePercent(text, percent))
        return FALSE;
    // With a maximum of 1, typing 150 gives 1; a negative maximum counts as 0.
    share = percent < 0 ? GetShare() : std::min(percent * 0.01, std::max(m_dblMaximum, 0.0));
    return TRUE;
}

BOOL CZynGridPercentItem::TextToVar(const CString& text)
{
    double share = 0;
    if (!ParseShare(text, share))
        return FALSE;
    SetValue(COleVariant(share), FALSE);
    return TRUE;
}

BOOL CZynGridPercentItem::OnUpdateValue()
{
    CWnd* edit = GetInPlaceWnd();
    if (!AfxGetSafeHwnd(edit))
        return FALSE;
    CString text;
    edit->GetWindowText(text);
    if (text == FormatItem())
        return TRUE; // the value may have more decimals than are shown
    double share = 0;
    if (!ParseShare(text, share))
        return FALSE;
    // Readable text counts as accepted even when nothing is stored, and OnItemChanged runs just
    // for a real change.
    if (!IsEditable() || share == GetShare())
        return TRUE;
    SetValue(COleVariant(share));
    OnItemChanged();
    return TRUE;
}
