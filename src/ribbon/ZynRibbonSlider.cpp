#include "ribbon/ZynRibbonSlider.h"

#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "drawing/Rects.h"
#include "drawing/ZynGdiPainter.h"
#include "ribbon/ElementCopies.h"
#include "ribbon/ZynRibbonPanel.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonSlider, CZynBaseRibbonElement)

namespace
{

constexpr int PartSize = 18;  // of the buttons, and across the channel
constexpr int RowHeight = 22; // as other elements

}

// --- The buttons at its ends

void CZynRibbonSliderZoomButton::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    const BOOL enabled = !m_slider.IsDisabled();
    Theme().DrawRibbonSliderZoomButton(dc, &m_slider, m_rect, !m_bMinus, enabled && IsHighlighted(),
                                       enabled && IsPressed(), !enabled);
}

CWnd* CZynRibbonSliderZoomButton::GetParentWnd() const
{
    return m_slider.GetParentWnd();
}

BOOL CZynRibbonSliderZoomButton::IsInsideCategory() const
{
    return m_slider.IsInsideCategory();
}

BOOL CZynRibbonSliderZoomButton::OnRepeatTick()
{
    return m_slider.OnRepeatTick();
}

BOOL CZynRibbonSliderZoomButton::OnMouseButtonDown(CPoint point)
{
    return m_slider.OnMouseButtonDown(point);
}

BOOL CZynRibbonSliderZoomButton::OnMouseButtonUp(CPoint point)
{
    return m_slider.OnMouseButtonUp(point);
}

void CZynRibbonSliderZoomButton::OnMouseMoveOver(CPoint point)
{
    m_slider.OnMouseMoveOver(point);
}

// --- The slider

CZynRibbonSlider::CZynRibbonSlider(UINT id, int width, int style, int simplifiedType, BOOL hideInFullMode)
    : m_nWidth(width)
{
    m_nID = id;
    m_nStyle = style;
    m_nSimplifiedType = simplifiedType;
    m_bHideInFullMode = hideInFullMode;
}

void CZynRibbonSlider::SetRange(int minimum, int maximum)
{
    m_nMin = minimum;
    m_nMax = std::max(minimum, maximum);
    m_nPos = std::clamp(m_nPos, m_nMin, m_nMax);
    PlaceThumb();
    ribbon::ForEachCopy(
        *this, [=](CZynRibbonSlider& copy) { copy.SetRange(minimum, maximum); }, TRUE);
    Redraw();
}

void CZynRibbonSlider::SetZoomButtons(BOOL show, LPCTSTR zoomInTip, LPCTSTR zoomOutTip)
{
    m_bZoomButtons = show;
    if (!show)
        return;
    m_btnPlus.SetToolTipText(zoomInTip);
    m_btnMinus.SetToolTipText(zoomOutTip);
}

void CZynRibbonSlider::SetSecondLabel(LPCTSTR text, BOOL setsWidth)
{
    m_labels.SetSecond(text, setsWidth);
    ribbon::SetSecondLabelOfCopies(*this, text, setsWidth);
}

void CZynRibbonSlider::SetPos(int position, BOOL redraw)
{
    const WeakRef<CZynRibbonSlider> self(this);
    StorePos(position, redraw);
    const CZynRibbonBar* bar = self && HasCommand() ? GetOwnerRibbonBar() : nullptr;
    if (!bar)
        return;
    CZynRibbonElementArray others;
    bar->CollectByID(m_nID, others, TRUE);
    for (int i = 0; i < others.GetSize(); i++)
        if (auto* slider = DYNAMIC_DOWNCAST(CZynRibbonSlider, others[i]); slider && slider != this)
            slider->StorePos(position, TRUE);
}

void CZynRibbonSlider::StorePos(int position, BOOL redraw)
{
    const int before = std::exchange(m_nPos, std::clamp(position, m_nMin, m_nMax));
    PlaceThumb();
    const WeakRef<CZynRibbonSlider> self(this);
    if (m_nPos != before)
        OnPosChanged(before, m_nPos);
    if (self && redraw)
        Redraw();
}

void CZynRibbonSlider::NotifyCommand()
{
    if (CWnd* target = HasCommand() ? GetNotifyWindow() : nullptr; AfxGetSafeHwnd(target))
        target->SendMessage(WM_COMMAND, m_nID);
}

// The slider may be gone afterwards.
void CZynRibbonSlider::Choose(int position)
{
    if (std::clamp(position, m_nMin, m_nMax) == m_nPos)
        return;
    const WeakRef<CZynRibbonSlider> self(this);
    SetPos(position);
    if (self)
        NotifyCommand();
}

COleVariant CZynRibbonSlider::GetValueAsVariant(VARTYPE type)
{
    COleVariant value(LONG(m_nPos), VT_I4);
    VARIANT result{};
    return SUCCEEDED(VariantChangeType(&result, value, 0, type)) ? COleVariant(result) : COleVariant();
}

// --- Layout

CSize CZynRibbonSlider::GetLargeSize(CDC* dc)
{
    const BOOL vertical = IsVertical();
    const CSize first = m_labels.GetFirstSize(dc, *this, vertical),
                second = m_labels.GetSecondSize(dc, *this, vertical);
    const int button = Scale(PartSize);
    if (vertical)
        return CSize(std::max({Scale(m_nWidth), button, int(first.cx), int(second.cx)}),
                     Scale(m_nWidth) + (m_bZoomButtons ? 2 * button : 0));
    const int height = std::max({Scale(RowHeight), int(first.cy), int(second.cy)});
    const int channel = Scale(m_nStyle & Vertical ? 50 : m_nWidth);
    return CSize(channel + first.cx + second.cx + (m_bZoomButtons ? 2 * button : 0), height);
}

void CZynRibbonSlider::OnRectChanged(CDC* dc)
{
    CZynBaseRibbonElement::OnRectChanged(dc);
    m_labels.Clear();
    for (CRect* part : {&m_rectMinus, &m_rectPlus, &m_rectThumb, &m_btnMinus.m_rect, &m_btnPlus.m_rect})
        part->SetRectEmpty();
    m_rectChannel = m_rect;
    if (m_rect.IsRectEmpty())
        return;
    const BOOL vertical = IsVertical();
    m_labels.Place(dc, *this, vertical, m_rectChannel);
    if (!vertical)
        m_rectChannel =
            Centered(CSize(m_rectChannel.Width(), std::min(m_rectChannel.Height(), Scale(PartSize))), m_rectChannel);
    if (m_bZoomButtons) {
        const int side = Scale(PartSize);
        m_rectMinus = vertical ? CutBottom(m_rectChannel, side) : CutLeft(m_rectChannel, side);
        m_rectPlus = vertical ? CutTop(m_rectChannel, side) : CutRight(m_rectChannel, side);
        // Those with a tooltip are elements to the mouse.
        if (!m_btnMinus.m_strToolTip.IsEmpty())
            m_btnMinus.m_rect = m_rectMinus;
        if (!m_btnPlus.m_strToolTip.IsEmpty())
            m_btnPlus.m_rect = m_rectPlus;
    }
    const int half = (GetThumbLength() + 1) / 2;
    m_rectChannel.DeflateRect(vertical ? 0 : half, vertical ? half : 0);
    PlaceThumb();
}

int CZynRibbonSlider::GetThumbLength() const
{
    return Scale(m_clrChannel == NoColor ? 10 : 12);
}

void CZynRibbonSlider::PlaceThumb()
{
    m_rectThumb.SetRectEmpty();
    if (m_nMin >= m_nMax || m_rectChannel.IsRectEmpty())
        return;
    const BOOL vertical = IsVertical();
    const int length = vertical ? m_rectChannel.Height() : m_rectChannel.Width();
    const int offset = int(std::lround(double(length) * (double(m_nPos) - m_nMin) / (double(m_nMax) - m_nMin)));
    const int thumb = GetThumbLength(), half = (thumb + 1) / 2, margin = Scale(1);
    if (!vertical) {
        m_rectThumb.SetRect(0, m_rectChannel.top + margin, thumb, m_rectChannel.bottom - margin);
        m_rectThumb.MoveToX(m_rectChannel.left + offset - half);
        return;
    }
    m_rectThumb = Centered(CSize(std::min(m_rectChannel.Width(), Scale(PartSize)) - 2 * margin, thumb), m_rectChannel);
    m_rectThumb.MoveToY(m_rectChannel.bottom + half - offset - thumb);
}

int CZynRibbonSlider::PosFromPoint(CPoint point) const
{
    const int length = IsVertical() ? m_rectChannel.Height() : m_rectChannel.Width();
    if (m_nMin >= m_nMax || m_rectChannel.IsRectEmpty() || length <= 0)
        return m_nMin;
    const int offset =
        std::clamp<int>(IsVertical() ? m_rectChannel.bottom - point.y : point.x - m_rectChannel.left, 0, length);
    return int(std::llround(m_nMin + (double(m_nMax) - m_nMin) * offset / length));
}

CRect CZynRibbonSlider::GetChannelFillRect() const
{
    if (m_clrChannel == NoColor || m_rectThumb.IsRectEmpty())
        return CRect(0, 0, 0, 0);
    CRect filled = m_rectChannel;
    if (IsVertical())
        filled.top = m_rectThumb.CenterPoint().y;
    else
        filled.right = m_rectThumb.CenterPoint().x;
    return filled;
}

// --- Mouse

CZynRibbonSlider::Part CZynRibbonSlider::PartAt(CPoint point) const
{
    if (m_rectPlus.PtInRect(point))
        return PlusButton;
    if (m_rectMinus.PtInRect(point))
        return MinusButton;
    if (m_rectThumb.PtInRect(point))
        return Thumb;
    return m_rect.PtInRect(point) && !m_labels.IsAt(point) ? Channel : NoPart;
}

CZynBaseRibbonElement* CZynRibbonSlider::HitTest(CPoint point)
{
    if (m_bZoomButtons && !IsDisabled())
        for (CZynRibbonSliderZoomButton* button : {&m_btnMinus, &m_btnPlus})
            if (button->m_rect.PtInRect(point))
                return button;
    return this;
}

CZynBaseRibbonElement* CZynRibbonSlider::Find(const CZynBaseRibbonElement* element)
{
    for (CZynBaseRibbonElement* own :
         {static_cast<CZynBaseRibbonElement*>(&m_btnMinus), static_cast<CZynBaseRibbonElement*>(&m_btnPlus)})
        if (own == element)
            return own;
    return CZynBaseRibbonElement::Find(element);
}

CZynBaseRibbonElement* CZynRibbonSlider::GetPressed()
{
    return m_btnMinus.IsPressed()  ? &m_btnMinus
           : m_btnPlus.IsPressed() ? &m_btnPlus
                                   : CZynBaseRibbonElement::GetPressed();
}

CZynBaseRibbonElement* CZynRibbonSlider::GetHighlighted()
{
    return m_btnMinus.IsHighlighted()  ? &m_btnMinus
           : m_btnPlus.IsHighlighted() ? &m_btnPlus
                                       : CZynBaseRibbonElement::GetHighlighted();
}

BOOL CZynRibbonSlider::OnMouseButtonDown(CPoint point)
{
    const WeakRef<CZynRibbonSlider> self(this);
    CZynBaseRibbonElement::OnMouseButtonDown(point);
    if (!self)
        return FALSE;
    m_nPressedPart = IsDisabled() ? NoPart : PartAt(point);
    if (m_nPressedPart == NoPart)
        return FALSE;
    m_ptLast = point;
    m_sizeGrab = point - m_rectThumb.CenterPoint();
    Redraw();
    return FALSE;
}

BOOL CZynRibbonSlider::OnMouseButtonUp(CPoint point)
{
    const int pressed = std::exchange(m_nPressedPart, NoPart);
    if (IsDisabled() || pressed == NoPart || pressed != PartAt(point))
        return FALSE;
    const WeakRef<CZynRibbonSlider> self(this);
    switch (pressed) {
    case PlusButton: SetPos(m_nPos + m_nPageSize); break;
    case MinusButton: SetPos(m_nPos - m_nPageSize); break;
    case Channel: SetPos(PosFromPoint(point)); break;
    default: return TRUE; // it has followed the mouse
    }
    if (self)
        NotifyCommand();
    return TRUE;
}

void CZynRibbonSlider::OnMouseMoveOver(CPoint point)
{
    if (IsDisabled())
        return;
    CZynBaseRibbonElement::OnMouseMoveOver(point);
    if (const int part = PartAt(point); std::exchange(m_nHotPart, part) != part)
        Redraw();
    if (IsDragged() && std::exchange(m_ptLast, point) != point)
        Choose(PosFromPoint(point - m_sizeGrab));
}

void CZynRibbonSlider::OnHighlight(BOOL on)
{
    if (!on)
        m_nHotPart = NoPart;
}

BOOL CZynRibbonSlider::OnRepeatTick()
{
    if (IsDisabled() || !IsRepeatButton())
        return FALSE;
    Choose(m_nPos + (m_nPressedPart == PlusButton ? m_nPageSize : -m_nPageSize));
    return TRUE;
}

// --- Keyboard

BOOL CZynRibbonSlider::OnProcessKey(UINT key)
{
    const BOOL vertical = IsVertical();
    const int page = vertical ? -m_nPageSize : m_nPageSize;
    int position = m_nPos;
    switch (key) {
    case VK_HOME: position = vertical ? m_nMax : m_nMin; break;
    case VK_END: position = vertical ? m_nMin : m_nMax; break;
    case VK_LEFT:
    case VK_RIGHT:
        if (vertical)
            return FALSE;
        position += key == VK_RIGHT ? 1 : -1;
        break;
    case VK_UP:
    case VK_DOWN:
        if (!vertical)
            return FALSE;
        position += key == VK_UP ? 1 : -1;
        break;
    case VK_PRIOR: position -= page; break;
    case VK_NEXT: position += page; break;
    case VK_SUBTRACT:
    case VK_ADD:
        if (!m_bZoomButtons)
            return FALSE;
        position += key == VK_ADD ? m_nPageSize : -m_nPageSize;
        break;
    default: return FALSE;
    }
    if (!IsDisabled())
        Choose(position);
    return TRUE;
}

CRect CZynRibbonSlider::GetKeyTipRect(CDC* dc, BOOL)
{
    const CSize size = GetKeyTipSize(dc);
    if (size == CSize(0, 0) || m_rect.IsRectEmpty())
        return CRect(0, 0, 0, 0);
    return Centered(size, m_rect); // below it would seem to belong to the next row
}

// It gets the keyboard's focus.
BOOL CZynRibbonSlider::OnKeyTipPressed(BOOL)
{
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (bar)
        bar->HideKeyTips();
    if (CZynRibbonPanel* panel = GetParentPanel()) {
        if (bar && !IsInPopup())
            bar->ResetMouseState();
        panel->SetFocused(this);
        return FALSE;
    }
    m_bHighlighted = m_bFocused = TRUE;
    OnSetFocus(TRUE);
    OnHighlight(TRUE);
    Redraw();
    return FALSE;
}

// --- Drawing

void CZynRibbonSlider::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    if (m_bZoomButtons) {
        DrawZoomButton(dc, m_btnPlus, m_rectPlus, FALSE);
        DrawZoomButton(dc, m_btnMinus, m_rectMinus, TRUE);
    }
    const int thickness = 2 * Scale(m_clrChannel == NoColor ? 1 : 2);
    const CSize line =
        IsVertical() ? CSize(thickness, m_rectChannel.Height()) : CSize(m_rectChannel.Width(), thickness);
    theme.DrawRibbonSliderChannel(dc, this, Centered(line, m_rectChannel));
    const BOOL hot = IsFocused() || (IsHighlighted() && (m_nHotPart == Thumb || m_nHotPart == Channel));
    if (!m_rectThumb.IsRectEmpty())
        theme.DrawSliderThumb(dc, this, m_rectThumb, hot, IsDragged(), IsDisabled());
    m_labels.Draw(dc, *this, IsVertical());
    if (IsFocused())
        DrawFocusFrame(dc, m_rect);
}

void CZynRibbonSlider::DrawZoomButton(CDC* dc, CZynRibbonSliderZoomButton& button, const CRect& rect, BOOL minus)
{
    if (!button.m_rect.IsRectEmpty()) {
        button.OnDraw(dc);
        return;
    }
    const int part = minus ? MinusButton : PlusButton;
    Theme().DrawRibbonSliderZoomButton(dc, this, rect, !minus, IsHighlighted() && m_nHotPart == part,
                                       IsPressed() && m_nPressedPart == part, IsDisabled());
}

// The text, and a small slider at the right.
void CZynRibbonSlider::DrawInCustomizeList(CDC* dc, const CString& text, CRect rect, int imageWidth, BOOL)
{
    CString label = m_strText;
    ReplaceShortcutText(label);
    rect.left += imageWidth;
    rect.right -= Scale(3);
    const CRect picture = Shrunk(CutRight(rect, Scale(20)), 0, 0, 3, 0);
    dc->DrawText(label.IsEmpty() ? text : label, Shrunk(rect, Scale(3), 0), GetListTextFormat());

    const CZynSystemInfo& info = SystemInfo();
    const CSize line = IsVertical() ? CSize(1, picture.Height() - 4) : CSize(picture.Width(), 1);
    const CSize thumb = IsVertical() ? ScaleSize(8, 4) : ScaleSize(4, 8);
    dc->FillSolidRect(Centered(line, picture), info.m_clrBtnShadow);
    CZynGdiPainter(*dc).DrawRect(Centered(thumb, picture), info.m_clrBtnFace, info.m_clrBtnDkShadow);
}

// --- Copies and screen readers

void CZynRibbonSlider::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynBaseRibbonElement::CopyFrom(other);
    const auto* slider = DYNAMIC_DOWNCAST(CZynRibbonSlider, &other);
    if (!slider)
        return;
    m_nMin = slider->m_nMin;
    m_nMax = slider->m_nMax;
    m_nPos = slider->m_nPos;
    m_nPageSize = slider->m_nPageSize;
    m_nWidth = slider->m_nWidth;
    m_clrChannel = slider->m_clrChannel;
    m_labels.CopyFrom(slider->m_labels);
    SetZoomButtons(slider->m_bZoomButtons, slider->m_btnPlus.m_strToolTip, slider->m_btnMinus.m_strToolTip);
}

BOOL CZynRibbonSlider::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynBaseRibbonElement::SetAccData(parent, data);
    data.m_nRole = ROLE_SYSTEM_SLIDER;
    data.m_strDescription.Empty();
    data.m_strValue.Format(u"%d", m_nPos);
    data.m_nState = IsDisabled()                     ? STATE_SYSTEM_UNAVAILABLE
                    : IsHighlighted() || IsFocused() ? STATE_SYSTEM_FOCUSED
                                                     : STATE_SYSTEM_NORMAL;
    if (m_rect.IsRectEmpty())
        data.m_nState |= STATE_SYSTEM_INVISIBLE;
    return TRUE;
}
