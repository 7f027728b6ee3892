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
    call(button);
    CObList buttons;
    CZynToolBar::GetCommandButtons(button.m_nID, buttons);
    for (POSITION pos = buttons.GetHeadPosition(); pos;)
        if (auto* pTwin = DYNAMIC_DOWNCAST(CZynToolbarSlider, buttons.GetNext(pos)); pTwin && pTwin != &button)
            call(*pTwin);
}

int GetDefaultWidth()
{
    const int nWidth = CZynToolbarSlider::m_nDefaultWidth;
    return CZynToolbarButton::m_bNormalizeDpi ? nWidth : CZynCommonTools::ScaleByDpi(nWidth, nullptr);
}

}

CZynToolbarSlider::CZynToolbarSlider(UINT nID, int nImage, DWORD dwStyle, int nWidth)
    : CZynToolbarButton(nID, nImage), m_nWidth(nWidth ? nWidth : GetDefaultWidth()),
      m_dwStyle(dwStyle | WS_CHILD | WS_VISIBLE | TBS_NOTICKS),
      m_nHeight(CZynCommonTools::ScaleByDpi(m_nDefaultHeight, nullptr))
{
}

CZynToolbarSlider::~CZynToolbarSlider()
{
    if (GetHwnd())
        m_wndSlider.DestroyWindow();
}

int CZynToolbarSlider::ScaleByParent(int nValue) const
{
    return CZynCommonTools::ScaleByDpi(nValue, m_pWndParent);
}

// --- Value and look

void CZynToolbarSlider::TakeRange(int nMin, int nMax)
{
    m_nMin = nMin;
    m_nMax = nMax;
    if (GetHwnd())
        m_wndSlider.SetRange(nMin, nMax, TRUE);
}

void CZynToolbarSlider::SetRange(int nMin, int nMax)
{
    ForEachOfCommand(*this, [=](CZynToolbarSlider& slider) { slider.TakeRange(nMin, nMax); });
}

void CZynToolbarSlider::TakePos(int nPos)
{
    m_nPos = nPos;
    if (GetHwnd() && m_wndSlider.GetPos() != nPos)
        m_wndSlider.SetPos(nPos);
}

void CZynToolbarSlider::SetPos(int nPos, BOOL bNotify)
{
    ForEachOfCommand(*this, [=](CZynToolbarSlider& slider) { slider.TakePos(nPos); });
    if (!bNotify || !GetHwnd())
        return;
    CWnd* pTarget = m_wndSlider.GetOwner();
    (pTarget ? pTarget : m_wndSlider.GetParent())->SendMessage(WM_COMMAND, m_nID);
}

void CZynToolbarSlider::ApplyTo(CZynSliderCtrl& slider, BOOL bShowValue) const
{
    slider.SetZoomButtons(m_look.m_bZoomButtons, m_look.m_nZoomRepeatDelay, m_look.m_nZoomStep, FALSE);
    slider.SetFillMode(m_look.m_bFill, m_look.m_clrFill, FALSE);
    slider.SetReversed(m_look.m_nReversed, FALSE);
    slider.SetLabel(bShowValue ? u"%d" : nullptr); // redraws all of it
}

void CZynToolbarSlider::ApplyLook()
{
    if (GetHwnd())
        ApplyTo(m_wndSlider, m_look.m_bShowValue);
}

void CZynToolbarSlider::SetZoomButtons(BOOL bShow, UINT nRepeatDelay, int nStep)
{
    m_look.m_bZoomButtons = bShow;
    m_look.m_nZoomRepeatDelay = nRepeatDelay;
    m_look.m_nZoomStep = nStep;
    ApplyLook();
}

void CZynToolbarSlider::SetFillMode(BOOL bFill, COLORREF clrFill)
{
    m_look.m_bFill = bFill;
    m_look.m_clrFill = clrFill;
    ApplyLook();
}

void CZynToolbarSlider::SetReversed(UINT nFlags)
{
    m_look.m_nReversed = nFlags;
    ApplyLook();
}

void CZynToolbarSlider::ShowValue(BOOL bShow)
{
    m_look.m_bShowValue = bShow;
    ApplyLook();
}

void CZynToolbarSlider::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarButton::CopyFrom(other);
    const auto* pOther = DYNAMIC_DOWNCAST(CZynToolbarSlider, const_cast<CZynToolbarButton*>(&other));
    if (!pOther)
        return;
    m_dwStyle = pOther->m_dwStyle;
    m_nWidth = pOther->m_nWidth;
    m_look = pOther->m_look;
    TakeRange(pOther->m_nMin, pOther->m_nMax);
    TakePos(pOther->m_nPos);
    ApplyLook();
}

// --- The window

void CZynToolbarSlider::OnChangeParentWnd(CWnd* parent)
{
    CZynToolbarButton::OnChangeParentWnd(parent);
    if (GetHwnd()) {
        if (m_wndSlider.GetParent() == parent)
            return;
        m_wndSlider.DestroyWindow();
    }
    if (!AfxGetSafeHwnd(parent) || !m_wndSlider.Create(m_dwStyle, m_rect, parent, m_nID))
        return;
    m_wndSlider.m_bVisualManagerStyle = TRUE;
    if (IsCustomizing() || IsDisabled())
        m_wndSlider.EnableWindow(FALSE);
    m_wndSlider.SetRange(m_nMin, m_nMax, FALSE);
    m_wndSlider.SetPos(m_nPos);
    if (CFrameWnd* pFrame = parent->GetTopLevelFrame())
        m_wndSlider.SetOwner(pFrame);
    ApplyLook();
    Place();
}

void CZynToolbarSlider::ShowSlider(BOOL bShow)
{
    if (!GetHwnd() || IsWindowVisible() == bShow)
        return;
    if (!bShow)
        ReleaseFocus();
    m_wndSlider.ShowWindow(bShow ? SW_SHOWNOACTIVATE : SW_HIDE);
}

void CZynToolbarSlider::OnShow(BOOL show)
{
    ShowSlider(show);
    if (show)
        Place();
}

void CZynToolbarSlider::SetStyle(UINT style)
{
    m_nStyle = style;
    const BOOL bEnable = !IsCustomizing() && !IsDisabled();
    if (GetHwnd() && m_wndSlider.IsWindowEnabled() != bEnable)
        m_wndSlider.EnableWindow(bEnable);
}

// --- Place and size

CSize CZynToolbarSlider::OnCalculateSize(CDC* dc, const CSize& sizeDefault, BOOL horz)
{
    m_bHorz = horz;
    if (auto* pBar = DYNAMIC_DOWNCAST(CZynToolBar, m_pWndParent); pBar && pBar->GetSafeHwnd() && !pBar->IsFloating())
        m_bHorz = pBar->IsHorizontal();
    m_sizeText = CSize(0, 0);
    if (!m_bVisible) {
        ShowSlider(FALSE);
        return CSize(0, 0);
    }
    if (GetHwnd()) {
        if (!m_bHiddenByLayout)
            ShowSlider(TRUE);
        m_wndSlider.ModifyStyle(m_bHorz ? TBS_VERT : 0, m_bHorz ? 0 : TBS_VERT, SWP_FRAMECHANGED);
    }
    const int nWidth = m_bNormalizeDpi && AfxGetSafeHwnd(m_pWndParent) ? ScaleByParent(m_nWidth) : m_nWidth;
    if (!m_bHorz)
        return CSize(m_nHeight, nWidth);
    if (const CString strText = GetDisplayText(); m_bTextBelow && !strText.IsEmpty()) {
        CRect rectText(0, 0, nWidth, sizeDefault.cy);
        dc->DrawText(strText, rectText, DT_CALCRECT | DT_WORDBREAK | DT_CENTER);
        m_sizeText = rectText.Size();
    }
    return CSize(nWidth, m_nHeight + m_sizeText.cy);
}

void CZynToolbarSlider::Place()
{
    if (!IsWindowVisible() || m_rect.IsRectEmpty())
        return;
    const BOOL bTextBelow = m_bTextBelow && m_bHorz;
    if (auto* pBar = DYNAMIC_DOWNCAST(CZynToolBar, m_pWndParent); pBar && m_bCenter && !bTextBelow) {
        if (m_bHorz)
            m_rect.OffsetRect(0, std::max(0, (pBar->GetRowHeight() - m_rect.Height()) / 2));
        else
            m_rect.OffsetRect(std::max(0, (pBar->GetColumnWidth() - m_rect.Width()) / 2), 0);
    }
    const int nMargin = ScaleByParent(2);
    CRect rect = m_rect;
    if (bTextBelow)
        rect.bottom = std::min(rect.bottom, rect.top + m_nHeight);
    rect.DeflateRect(nMargin, nMargin);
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
    m_nWidth = NormalizeLength(width);
    m_rect.right = m_rect.left + width;
    Place();
}

BOOL CZynToolbarSlider::OnDpiChanged(UINT, UINT)
{
    m_nHeight = ScaleByParent(m_nDefaultHeight);
    return TRUE;
}

// --- Drawing

void CZynToolbarSlider::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz, BOOL customize,
                               BOOL highlight, BOOL border, BOOL grayDisabled)
{
    if (!IsWindowVisible()) {
        CZynToolbarButton::OnDraw(dc, rect, images, horz, customize, highlight, border, grayDisabled);
        return;
    }
    const CString strText = GetDisplayText();
    if (!m_bTextBelow || !m_bHorz || strText.IsEmpty())
        return;
    CRect rectText = m_rect;
    int nShift = 0;
    if (auto* pBar = DYNAMIC_DOWNCAST(CZynToolBar, m_pWndParent); pBar && pBar->WantsExtraButtonPadding()) {
        const CSize sizePadding = CZynVisualManager::GetInstance()->GetButtonExtraPadding();
        rectText.DeflateRect(sizePadding.cx / 2, 0);
        nShift = sizePadding.cy / 2;
    }
    rectText.top += m_nHeight + nShift;
    rectText.bottom += nShift;
    const int nState = highlight ? Hot : IsChecked() || IsPressed() ? Marked : Normal;
    DrawButtonText(dc, strText, rectText,
                   m_bWrapTextLabels ? DT_CENTER | DT_WORDBREAK : DT_CENTER | DT_VCENTER | DT_SINGLELINE,
                   CZynVisualManager::GetInstance()->GetToolbarButtonTextColor(this, nState), nState);
}

int CZynToolbarSlider::OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected)
{
    const int nTextWidth = CZynToolbarButton::OnDrawOnCustomizeList(dc, rect, selected);
    const auto scale = [this](int nValue) { return CZynCommonTools::ScaleByDpi(nValue, m_pWndParent); };
    CRect rectSample = rect;
    rectSample.left = rectSample.right - std::max(10, rect.Width() - nTextWidth - 2 * scale(5));
    rectSample.DeflateRect(scale(5), 0);
    CZynSystemInfo& info = SystemInfo();

    CRect rectChannel = rectSample;
    rectChannel.top = rectSample.CenterPoint().y - scale(2) / 2;
    rectChannel.bottom = rectChannel.top + scale(2);
    dc->FillRect(rectChannel, &info.m_brLight);
    dc->Draw3dRect(rectChannel, info.m_clrBarShadow, info.m_clrBarHilite);

    CRect rectThumb = rectSample;
    rectThumb.left = rectSample.CenterPoint().x - scale(6) / 2;
    rectThumb.right = rectThumb.left + scale(6);
    rectThumb.DeflateRect(0, 1);
    CBrush brush(CZynVisualManager::GetInstance()->GetSliderChannelColor(FALSE));
    dc->FillRect(rectThumb, &brush);
    dc->Draw3dRect(rectThumb, info.m_clrBarShadow, info.m_clrBarShadow);
    return rect.Width();
}

// --- Texts for others

BOOL CZynToolbarSlider::AddToolTip(CWnd*, int, CToolTipCtrl* tip, LPCTSTR text)
{
    if (!GetHwnd() || !tip || IsCustomizing())
        return FALSE;
    CString strText(text);
    GetCustomToolTipText(strText);
    tip->AddTool(&m_wndSlider, strText);
    return TRUE;
}

BOOL CZynToolbarSlider::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
    if (!CZynToolbarButton::FillAccessibilityData(window, data))
        return FALSE;
    if (GetHwnd()) {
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
        archive << m_nWidth << m_dwStyle << m_nMin << m_nMax << m_nPos << m_look.m_bZoomButtons
                << m_look.m_nZoomRepeatDelay << m_look.m_nZoomStep << m_look.m_bFill << m_look.m_clrFill
                << m_look.m_nReversed << m_look.m_bShowValue;
        return;
    }
    int nPos = 0;
    archive >> m_nWidth >> m_dwStyle >> m_nMin >> m_nMax >> nPos >> m_look.m_bZoomButtons >>
        m_look.m_nZoomRepeatDelay >> m_look.m_nZoomStep >> m_look.m_bFill >> m_look.m_clrFill >> m_look.m_nReversed >>
        m_look.m_bShowValue;
    SetRange(m_nMin, m_nMax);
    SetPos(nPos, FALSE);
    ApplyLook();
}

CString CZynToolbarSlider::GetXMLText() const
{
    CString strText;
    strText.Format(u"%d", m_nPos);
    return strText;
}

void CZynToolbarSlider::SaveToXML(CZynXmlElement& element)
{
    CZynToolbarButton::SaveToXML(element);
    if (m_nWidth > 0)
        element.SetAttribute(u"width", COleVariant(LONG(m_nWidth)));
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
    const int nWidth = m_bNormalizeDpi ? ScaleByParent(m_nWidth) : m_nWidth;
    return CSize(std::max(nWidth, ScaleByParent(m_nDefaultWidth)), m_nHeight);
}

CWnd* CZynToolbarSlider::CreateContentControl(CWnd* dialog, const CRect& rect)
{
    auto pSlider = std::make_unique<CZynToolbarSliderCtrl>(*this, TRUE);
    if (!pSlider->Create(m_dwStyle | WS_TABSTOP, rect, dialog, m_nID))
        return nullptr;
    pSlider->SetRange(m_nMin, m_nMax, FALSE);
    pSlider->SetPos(m_nPos);
    ApplyTo(*pSlider, TRUE);
    return pSlider.release();
}

BOOL CZynToolbarSlider::ApplyContentResult(CWnd* control)
{
    if (auto* pSlider = DYNAMIC_DOWNCAST(CZynSliderCtrl, control))
        SetPos(pSlider->GetPos(), TRUE);
    return TRUE;
}

// --- The slider

BOOL CZynToolbarSliderCtrl::IsDisabled()
{
    return (m_bInDialog || !m_button.IsCustomizing()) && CZynSliderCtrl::IsDisabled();
}

void CZynToolbarSliderCtrl::OnPosChanged(int, int nNewPos)
{
    if (!m_bInDialog)
        m_button.SetPos(nNewPos, TRUE);
}

void CZynToolbarSliderCtrl::FormatLabel(int nValue, CString& str)
{
    if (!m_button.FormatValue(nValue, str))
        CZynSliderCtrl::FormatLabel(nValue, str);
}
