/*
 * Fills a combo box with the standard font sizes and compares entries by value, so that 9 comes
 * before 10, which as text would be the other way round.
 */
#include "ribbon/ZynRibbonFontSizeComboBox.h"

#include "controls/ZynFontComboBox.h"

IMPLEMENT_DYNCREATE(CZynRibbonFontSizeComboBox, CZynRibbonComboBox)

CZynRibbonFontSizeComboBox::CZynRibbonFontSizeComboBox(UINT id, BOOL hasEditBox, int width, int simplifiedType,
                                                       BOOL hideInFullMode)
    : CZynRibbonComboBox(id, hasEditBox, width, nullptr, -1, Ascending, simplifiedType, hideInFullMode)
{
    for (const int size : StandardFontSizes) {
        CString text;
        text.Format(u"%d", size);
        m_items.push_back({text, 0});
    }
}

// What is no number compares equal to all, and so comes last.
int CZynRibbonFontSizeComboBox::CompareItems(LPCTSTR a, LPCTSTR b) const
{
    // _wtof yields 0 for a text that starts with no number. For "10.5" and "11" the result is -1.
    const double first = _wtof(a), second = _wtof(b);
    return first <= 0 || second <= 0 ? 0 : first < second ? -1 : first > second;
}
