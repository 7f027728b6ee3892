#include "ribbon/SideLabels.h"

#include "core/ZynCommonTools.h"
#include "drawing/Rects.h"
#include "ribbon/ZynBaseRibbonElement.h"
#include "theme/ZynVisualManager.h"

namespace
{

CString Translated(CZynBaseRibbonElement& element, CString text)
{
    element.ReplaceShortcutText(text);
    return text;
}

CSize Measure(CDC* dc, CZynBaseRibbonElement& element, const CString& text, BOOL vertical)
{
    CSize size = dc->GetTextExtent(Translated(element, text));
    if (!vertical)
        size.cx += 2 * CZynCommonTools::ScaleByDpi(3, element.GetParentWnd());
    return size;
}

}

void SideLabels::SetSecond(LPCTSTR text, BOOL setsWidth)
{
    m_second = text ? text : u"";
    if (!setsWidth)
        return;
    m_widthText = m_second;
    m_width = m_widthText.IsEmpty() ? OwnWidth : Unmeasured;
}

void SideLabels::OnFontChanged()
{
    if (!m_widthText.IsEmpty())
        m_width = Unmeasured;
}

void SideLabels::CopyFrom(const SideLabels& other)
{
    m_second = other.m_second;
    m_widthText = other.m_widthText;
    m_width = other.m_width;
}

CSize SideLabels::GetFirstSize(CDC* dc, CZynBaseRibbonElement& element, BOOL vertical) const
{
    const CString& text = element.GetText();
    return text.IsEmpty() || element.IsQATCopy() ? CSize(0, 0) : Measure(dc, element, text, vertical);
}

CSize SideLabels::GetSecondSize(CDC* dc, CZynBaseRibbonElement& element, BOOL vertical)
{
    if (m_second.IsEmpty() || element.IsQATCopy())
        return CSize(0, 0);
    if (m_width == Unmeasured)
        m_width = Measure(dc, element, m_widthText, vertical).cx;
    CSize size = Measure(dc, element, m_second, vertical);
    if (m_width > 0)
        size.cx = m_width;
    return size;
}

void SideLabels::Clear()
{
    m_firstRect.SetRectEmpty();
    m_secondRect.SetRectEmpty();
}

BOOL SideLabels::Place(CDC* dc, CZynBaseRibbonElement& element, BOOL vertical, CRect& room)
{
    Clear();
    const CSize first = GetFirstSize(dc, element, vertical), second = GetSecondSize(dc, element, vertical);
    if (first != CSize(0, 0))
        m_firstRect = vertical ? CutBottom(room, first.cy) : CutLeft(room, first.cx);
    if (second != CSize(0, 0))
        m_secondRect = vertical ? CutTop(room, second.cy) : CutRight(room, second.cx);
    return !m_firstRect.IsRectEmpty() || !m_secondRect.IsRectEmpty();
}

void SideLabels::Draw(CDC* dc, CZynBaseRibbonElement& element, BOOL vertical) const
{
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    const COLORREF color = element.m_bOnStatusBar ? theme.GetRibbonLabelTextColor(&element)
                           : element.IsDisabled() ? theme.GetRibbonDisabledColor(TRUE)
                                                  : NoColor;
    const COLORREF before = color == NoColor ? NoColor : dc->SetTextColor(color);
    const UINT format = DT_SINGLELINE | DT_CENTER | (vertical ? 0u : UINT(DT_VCENTER));
    if (!m_firstRect.IsRectEmpty())
        element.DrawElementText(dc, Translated(element, element.GetText()), m_firstRect, format);
    if (!m_secondRect.IsRectEmpty())
        element.DrawElementText(dc, Translated(element, m_second), m_secondRect, format);
    if (color != NoColor)
        dc->SetTextColor(before);
}
