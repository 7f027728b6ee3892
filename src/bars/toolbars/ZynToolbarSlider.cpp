/*
 * Keeps a slider window in step with the range, position and look that its toolbar button holds.
 * The fields of the button are the lasting state: setters write them first and then the window, if
 * there is one, and OnChangeParentWnd builds a new window from them. SetRange and SetPos reach the
 * slider buttons of the same command, while TakeRange and TakePos change a single one. A move by
 * the user comes back through OnPosChanged into SetPos, which updates the others and then sends
 * the command. Place fits the window into the button's rectangle once it is visible.
 */
#include "bars/toolbars/ZynToolbarSlider.h"

#include <algorithm>
#include <memory>

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynAccessible.h"
#include "core/ZynCommonTools.h"
#include "core/ZynXmlDocument.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynToolbarSlider, CZynToolbarButton, 1)

namespace
{

// Also of the one itself
template <class Call>
void ForEachOfCommand(CZynToolbarSlider& button, Call call)
{
    // Called directly because the button itself need not be among those that GetCommandButtons
    // finds.
    call(button);
    CObList buttons;
    CZynToolBar::GetCommandButtons(button.m_nID, buttons);
    // GetNext moves on before the cast is tested, so buttons of other classes are skipped. The
    // comparison keeps the button from getting the call twice.
    for (POSITION pos = buttons.GetHeadPosition(); pos;)
        if (auto* twin = DYNAMIC_DOWNCAST(CZynToolbarSlider, buttons.GetNext(pos)); twin && twin != &button)
            call(*twin);
}

int GetDefaultWidth()
{
    // With m_bNormalizeDpi widths are stored unscaled and scaled when the size is calculated;
    // otherwise they are scaled here. At 150 percent the default of 150 is stored as 150 or as
    // 225.
    const int width = CZynToolbarSlider::m_nDefaultWidth;
    return CZynToolbarButton::m_bNormalizeDpi ? width : CZynCommonTools::ScaleByDpi(width, nullptr);
}

}

// A width of 0 stands for the default; another one is stored as given.
CZynToolbarSlider::CZynToolbarSlider(UINT id, int image, DWORD style, int width)
    : CZynToolbarButton(id, image), m_nWidth(width ? width : GetDefaultWidth()),
      m_dwStyle(style | WS_CHILD | WS_VISIBLE | TBS_NOTICKS),
      m_nHeight(CZynCommonTools::ScaleByDpi(m_nDefaultHeight, nullptr))
{
}

CZynToolbarSlider::~CZynToolbarSlider()
{
    // Destroyed here, while m_wndSlider is still a whole object and its overrides can answer the
    // messages that this causes.
    if (GetHwnd())
        m_wndSlider.DestroyWindow();
}

int CZynToolbarSlider::ScaleByParent(int value) const
{
    return CZynCommonTools::ScaleByDpi(value, m_pWndParent);
}

// --- Value and look

void CZynToolbarSlider::TakeRange(int min, int max)
{
    // Stored with or without a window, as a window created later takes its range from here.
    m_nMin = min;
    m_nMax = max;
    // A slider that is dragged brings its range along with each step.
    if (GetHwnd() && (m_wndSlider.GetRangeMin() != min || m_wndSlider.GetRangeMax() != max))
        m_wndSlider.SetRange(min, max, TRUE);
}

void CZynToolbarSlider::SetRange(int min, int max)
{
    ForEachOfCommand(*this, [=](CZynToolbarSlider& slider) { slider.TakeRange(min, max); });
}

void CZynToolbarSlider::TakePos(int pos)
{
    m_nPos = pos;
    // A window that already stands at the position, such as the one just dragged, is left alone.
    if (GetHwnd() && m_wndSlider.GetPos() != pos)
        m_wndSlider.SetPos(pos);
}

void CZynToolbarSlider::SetPos(int pos, BOOL notify)
{
    // All sliders have the new value before the message goes out. SendMessage waits for the
    // handler, which can therefore read any of them.
    ForEachOfCommand(*this, [=](CZynToolbarSlider& slider) { slider.TakePos(pos); });
    if (!notify || !GetHwnd())
        return;
    // The owner is the top-level frame set in OnChangeParentWnd. The message carries the bare ID,
    // with no notification code and no control handle, and so looks like a menu command.
    CWnd* target = m_wndSlider.GetOwner();
    (target ? target : m_wndSlider.GetParent())->SendMessage(WM_COMMAND, m_nID);
}

// Works on the slider it is given, because the one in the dialog gets the same look but shows its
// value in any case. The FALSE arguments hold back the redrawing, so SetLabel must stay last.
void CZynToolbarSlider::ApplyTo(CZynSliderCtrl& slider, BOOL showValue) const
{
    slider.SetZoomButtons(m_look.m_bZoomButtons, m_look.m_nZoomRepeatDelay, m_look.m_nZoomStep, FALSE);
    slider.SetFillMode(m_look.m_bFill, m_look.m_clrFill, FALSE);
    slider.SetReversed(m_look.m_nReversed, FALSE);
    slider.SetLabel(showValue ? u"%d" : nullptr); // redraws all of it
}

void CZynToolbarSlider::ApplyLook()
{
    // Without a window the look waits in m_look until OnChangeParentWnd applies it.
    if (GetHwnd())
        ApplyTo(m_wndSlider, m_look.m_bShowValue);
}

void CZynToolbarSlider::SetZoomButtons(BOOL show, UINT repeatDelay, int step)
{
    m_look.m_bZoomButtons = show;
    m_look.m_nZoomRepeatDelay = repeatDelay;
    m_look.m_nZoomStep = step;
    ApplyLook();
}

void CZynToolbarSlider::SetFillMode(BOOL fill, COLORREF fillColor)
{
    m_look.m_bFill = fill;
    m_look.m_clrFill = fillColor;
    ApplyLook();
}

void CZynToolbarSlider::SetReversed(UINT flags)
{
    m_look.m_nReversed = flags;
    ApplyLook();
}

void CZynToolbarSlider::ShowValue(BOOL show)
{
    m_look.m_bShowValue = show;
    ApplyLook();
}

void CZynToolbarSlider::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarButton::CopyFrom(other);
    const auto* source = DYNAMIC_DOWNCAST(CZynToolbarSlider, const_cast<CZynToolbarButton*>(&other));
    // From a button of another class only the base part can be copied.
    if (!source)
        return;
    m_dwStyle = source->m_dwStyle;
    m_nWidth = source->m_nWidth;
    m_look = source->m_look;
    // TakeRange and TakePos keep the copy from changing the other sliders of the command. The
    // range must come first, since a slider control limits its position to its range: 150 set
    // while the range is still 0 to 100 would end up as 100.
    TakeRange(source->m_nMin, source->m_nMax);
    TakePos(source->m_nPos);
    ApplyLook();
}

// --- The window

void CZynToolbarSlider::OnChangeParentWnd(CWnd* parent)
{
    CZynToolbarButton::OnChangeParentWnd(parent);
    // With the same parent the window stays as it is; for another one it is destroyed and made
    // anew rather than moved over.
    if (GetHwnd()) {
        if (m_wndSlider.GetParent() == parent)
            return;
        m_wndSlider.DestroyWindow();
    }
    // Without a parent window the button goes on with no slider, and its fields keep the state.
    if (!AfxGetSafeHwnd(parent) || !m_wndSlider.Create(m_dwStyle, m_rect, parent, m_nID))
        return;
    m_wndSlider.m_bVisualManagerStyle = TRUE;
    // A disabled child window lets the mouse through to its parent, so while customizing the bar
    // gets the clicks.
    if (IsCustomizing() || IsDisabled())
        m_wndSlider.EnableWindow(FALSE);
    m_wndSlider.SetRange(m_nMin, m_nMax, FALSE);
    m_wndSlider.SetPos(m_nPos);
    if (CFrameWnd* frame = parent->GetTopLevelFrame())
        m_wndSlider.SetOwner(frame);
    ApplyLook();
    Place();
}

void CZynToolbarSlider::ShowSlider(BOOL show)
{
    if (!GetHwnd() || IsWindowVisible() == show)
        return;
    // The focus must leave first, or keyboard input would stay with a hidden window.
    if (!show)
        ReleaseFocus();
    m_wndSlider.ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
}

void CZynToolbarSlider::OnShow(BOOL show)
{
    ShowSlider(show);
    // Has to follow ShowSlider, as Place does nothing while the slider is hidden.
    if (show)
        Place();
}

void CZynToolbarSlider::SetStyle(UINT style)
{
    m_nStyle = style;
    const BOOL enable = !IsCustomizing() && !IsDisabled();
    if (GetHwnd() && m_wndSlider.IsWindowEnabled() != enable)
        m_wndSlider.EnableWindow(enable);
}

// --- Place and size

CSize CZynToolbarSlider::OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz)
{
    m_bHorz = horz;
    // A docked bar's own direction overrides the one passed in; a floating bar goes by the
    // parameter.
    if (auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, m_pWndParent); bar && bar->GetSafeHwnd() && !bar->IsFloating())
        m_bHorz = bar->IsHorizontal();
    m_sizeText = CSize(0, 0);
    if (!m_bVisible) {
        ShowSlider(FALSE);
        return CSize(0, 0);
    }
    if (GetHwnd()) {
        // A slider that the layout has hidden is still measured but not shown.
        if (!m_bHiddenByLayout)
            ShowSlider(TRUE);
        m_wndSlider.ModifyStyle(m_bHorz ? TBS_VERT : 0, m_bHorz ? 0 : TBS_VERT, SWP_FRAMECHANGED);
    }
    // A normalized width is scaled now: 150 becomes 225 at 150 percent.
    const int width = m_bNormalizeDpi && AfxGetSafeHwnd(m_pWndParent) ? ScaleByParent(m_nWidth) : m_nWidth;
    // Upright, the two swap: the stored width is the length along the bar, and no text goes below.
    if (!m_bHorz)
        return CSize(m_nHeight, width);
    // The text is wrapped to the slider's width and adds its height: 27 for the slider and 14 for
    // one line make 41.
    if (const CString text = GetDisplayText(); m_bTextBelow && !text.IsEmpty()) {
        CRect textRect(0, 0, width, defaultSize.cy);
        dc->DrawText(text, textRect, DT_CALCRECT | DT_WORDBREAK | DT_CENTER);
        m_sizeText = textRect.Size();
    }
    return CSize(width, m_nHeight + m_sizeText.cy);
}

void CZynToolbarSlider::Place()
{
    if (!IsWindowVisible() || m_rect.IsRectEmpty())
        return;
    const BOOL textBelow = m_bTextBelow && m_bHorz;
    if (auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, m_pWndParent); bar && m_bCenter && !textBelow) {
        if (m_bHorz)
            m_rect.OffsetRect(0, std::max(0, (bar->GetRowHeight() - m_rect.Height()) / 2));
        else
            m_rect.OffsetRect(std::max(0, (bar->GetColumnWidth() - m_rect.Width()) / 2), 0);
    }
    const int margin = ScaleByParent(2);
    CRect rect = m_rect;
    // The window takes the top part and leaves the rest to the text that OnDraw paints. Of 41
    // pixels it gets the first 27, less the margins of 2, so 23.
    if (textBelow)
        rect.bottom = std::min(rect.bottom, rect.top + m_nHeight);
    rect.DeflateRect(margin, margin);
    // Below the row there may be a line that separates it from the next one.
    if (auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, m_pWndParent); bar && m_bHorz && !textBelow && bar->IsFloating())
        rect.bottom = std::min<LONG>(rect.bottom, m_rect.top + bar->GetRowHeight());
    m_wndSlider.SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                             SWP_FRAMECHANGED | SWP_NOACTIVATE | SWP_NOZORDER);
    m_wndSlider.RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
}

void CZynToolbarSlider::OnMove()
{
    Place();
}

void CZynToolbarSlider::OnSize(int width)
{
    // m_nWidth takes the normalized length, while the rectangle takes the width as it came.
    m_nWidth = NormalizeLength(width);
    m_rect.right = m_rect.left + width;
    Place();
}

BOOL CZynToolbarSlider::OnDpiChanged(UINT, UINT)
{
    // Computed from the default each time and not from the old height, so rounding doesn't add up
    // over several changes.
    m_nHeight = ScaleByParent(m_nDefaultHeight);
    if (m_bTextBelow) // the bar has laid it out already
        Place();
    return TRUE;
}

// --- Drawing

void CZynToolbarSlider::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz, BOOL customize,
                               BOOL highlight, BOOL border, BOOL grayDisabled)
{
    // Without a visible window the base class paints the button; otherwise the slider paints
    // itself and just the text below is left to do.
    if (!IsWindowVisible()) {
        CZynToolbarButton::OnDraw(dc, rect, images, horz, customize, highlight, border, grayDisabled);
        return;
    }
    if (m_bTextBelow && m_bHorz && !GetDisplayText().IsEmpty())
        DrawTextBelowControl(dc, highlight, m_bWrapTextLabels ? DT_WORDBREAK : DT_SINGLELINE);
}

int CZynToolbarSlider::OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected)
{
    const int textWidth = CZynToolbarButton::OnDrawOnCustomizeList(dc, rect, selected);
    const auto scale = [this](int value) { return CZynCommonTools::ScaleByDpi(value, m_pWndParent); };
    CRect sampleRect = rect;
    // The sample takes what the text leaves: with a width of 200, a text of 80 and unscaled
    // margins of 5 it is 200 - 80 - 10 = 110 wide, or 100 after the margins come off. The minimum
    // of 10 applies before that.
    sampleRect.left = sampleRect.right - std::max(10, rect.Width() - textWidth - 2 * scale(5));
    sampleRect.DeflateRect(scale(5), 0);
    CZynSystemInfo& info = SystemInfo();

    CRect channelRect = sampleRect;
    channelRect.top = sampleRect.CenterPoint().y - scale(2) / 2;
    channelRect.bottom = channelRect.top + scale(2);
    dc->FillRect(channelRect, &info.m_brLight);
    dc->Draw3dRect(channelRect, info.m_clrBarShadow, info.m_clrBarHilite);

    CRect thumbRect = sampleRect;
    thumbRect.left = sampleRect.CenterPoint().x - scale(6) / 2;
    thumbRect.right = thumbRect.left + scale(6);
    thumbRect.DeflateRect(0, 1);
    CBrush brush(Theme().GetSliderChannelColor(FALSE));
    dc->FillRect(thumbRect, &brush);
    dc->Draw3dRect(thumbRect, info.m_clrBarShadow, info.m_clrBarShadow);
    return rect.Width();
}

// --- Texts for others

BOOL CZynToolbarSlider::AddToolTip(CWnd*, int, CToolTipCtrl* tip, LPCTSTR text)
{
    // The tip belongs to the slider's window, not to an area of the bar, because the mouse is over
    // that window. Without one the method declines.
    if (!GetHwnd() || !tip || IsCustomizing())
        return FALSE;
    CString shownText(text);
    GetCustomToolTipText(shownText);
    tip->AddTool(&m_wndSlider, shownText);
    return TRUE;
}

BOOL CZynToolbarSlider::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
    if (!CZynToolbarButton::FillAccessibilityData(window, data))
        return FALSE;
    if (GetHwnd()) {
        // Read from the window, so it matches what the user sees.
        data.m_strValue.Format(u"%d", m_wndSlider.GetPos());
        data.m_strDefaultAction.Empty();
        data.m_nRole = ROLE_SYSTEM_SLIDER;
    }
    return TRUE;
}

// --- In streams and XML

void CZynToolbarSlider::Serialize(CArchive& archive)
{
    CZynToolbarButton::Serialize(archive);
    if (archive.IsStoring()) {
        // The order must match the reading below exactly: the archive holds bare values with no
        // names.
        archive << m_nWidth << m_dwStyle << m_nMin << m_nMax << m_nPos << m_look.m_bZoomButtons
                << m_look.m_nZoomRepeatDelay << m_look.m_nZoomStep << m_look.m_bFill << m_look.m_clrFill
                << m_look.m_nReversed << m_look.m_bShowValue;
        return;
    }
    int pos = 0;
    archive >> m_nWidth >> m_dwStyle >> m_nMin >> m_nMax >> pos >> m_look.m_bZoomButtons >> m_look.m_nZoomRepeatDelay >>
        m_look.m_nZoomStep >> m_look.m_bFill >> m_look.m_clrFill >> m_look.m_nReversed >> m_look.m_bShowValue;
    // Only this one: the buttons to which a toolbar can be reset are read, too.
    TakeRange(m_nMin, m_nMax);
    TakePos(pos);
    ApplyLook();
}

CString CZynToolbarSlider::GetXMLText() const
{
    CString text;
    text.Format(u"%d", m_nPos);
    return text;
}

void CZynToolbarSlider::SaveToXML(CZynXmlElement& element)
{
    CZynToolbarButton::SaveToXML(element);
    if (m_nWidth > 0)
        element.SetAttribute(u"width", COleVariant(LONG(m_nWidth)));
    // The position isn't an attribute: it is the element's text, from GetXMLText.
    element.SetAttribute(u"minValue", COleVariant(LONG(m_nMin)));
    element.SetAttribute(u"maxValue", COleVariant(LONG(m_nMax)));
    if (m_look.m_bZoomButtons)
        element.SetAttribute(u"zoomButtons", COleVariant(true));
    if (m_look.m_bFill)
        element.SetAttribute(u"progressMode", COleVariant(true));
    if (m_look.m_nReversed)
        element.SetAttribute(u"reversedOrder", COleVariant(LONG(m_look.m_nReversed)));
}

void CZynToolbarSlider::LoadFromXML(const CZynXmlElement& element)
{
    CZynToolbarButton::LoadFromXML(element);
    m_nWidth = element.GetAttributeLong(u"width", GetDefaultWidth());
    // Unlike Serialize this reaches the other sliders of the command, too. The range again comes
    // before the position, and FALSE keeps loading from sending the command. Text that isn't a
    // number gives position 0.
    SetRange(element.GetAttributeLong(u"minValue", 0), element.GetAttributeLong(u"maxValue", 100));
    SetPos(_wtoi(element.GetText()), FALSE);
    m_look.m_bZoomButtons = element.GetAttributeBool(u"zoomButtons");
    m_look.m_bFill = element.GetAttributeBool(u"progressMode");
    m_look.m_nReversed = UINT(element.GetAttributeLong(u"reversedOrder"));
    ApplyLook();
}

// --- The dialog that stands in for it where it finds no room

CSize CZynToolbarSlider::GetContentSize()
{
    const int width = m_bNormalizeDpi ? ScaleByParent(m_nWidth) : m_nWidth;
    // Never narrower than the default: a button of 60 still gets a slider of 150, both unscaled.
    return CSize(std::max(width, ScaleByParent(m_nDefaultWidth)), m_nHeight);
}

CWnd* CZynToolbarSlider::CreateContentControl(CWnd* dialog, const CRect& rect)
{
    // Marked as in a dialog, so its moves don't reach the button until ApplyContentResult. The
    // smart pointer frees it if Create fails; on success the caller gets the bare pointer.
    auto slider = std::make_unique<CZynToolbarSliderCtrl>(*this, TRUE);
    if (!slider->Create(m_dwStyle | WS_TABSTOP, rect, dialog, m_nID))
        return nullptr;
    slider->SetRange(m_nMin, m_nMax, FALSE);
    slider->SetPos(m_nPos);
    ApplyTo(*slider, TRUE);
    return slider.release();
}

BOOL CZynToolbarSlider::ApplyContentResult(CWnd* control)
{
    // Passes the value on to all sliders of the command and notifies, as a move on the bar would.
    if (auto* slider = DYNAMIC_DOWNCAST(CZynSliderCtrl, control))
        SetPos(slider->GetPos(), TRUE);
    return TRUE;
}

// --- The slider

BOOL CZynToolbarSliderCtrl::IsDisabled()
{
    // While customizing, the slider on the bar has a disabled window but doesn't report itself as
    // disabled. The one in a dialog goes by its real state.
    return (m_bInDialog || !m_button.IsCustomizing()) && CZynSliderCtrl::IsDisabled();
}

void CZynToolbarSliderCtrl::OnPosChanged(int, int newPos)
{
    if (!m_bInDialog)
        m_button.SetPos(newPos, TRUE);
}

void CZynToolbarSliderCtrl::FormatLabel(int value, CString& str)
{
    // The button has the first say on the text; if it declines, the control formats the number
    // itself.
    if (!m_button.FormatValue(value, str))
        CZynSliderCtrl::FormatLabel(value, str);
}
