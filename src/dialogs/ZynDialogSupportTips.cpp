// The little signs beside controls that tell more of them.

#include <utility>

#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "dialogs/ZynDialogSupport.h"
#include "resources/drawing/Ids.h"
#include "theme/ZynVisualManager.h"

namespace
{
constexpr UINT_PTR InfoTool = 101;

BOOL IsSeen(HWND control)
{
    return ::IsWindow(control) && ::GetWindowLongPtrW(control, GWL_STYLE) & WS_VISIBLE;
}

}

void CZynDialogSupport::SetControlInfoTip(CWnd* controlWnd, LPCTSTR chars, int placement, BOOL redraw, int image,
                                          BOOL clickable, CPoint offsetPoint)
{
    const HWND control = AfxGetSafeHwnd(controlWnd);
    if (!::IsWindow(control))
        return;
    const CString text(chars);
    if (text.IsEmpty()) {
        auto found = m_mapInfoTips.find(control);
        if (found == m_mapInfoTips.end())
            return;
        const CRect rect = found->second.rect;
        m_mapInfoTips.erase(found);
        if (redraw)
            m_pOwner->RedrawWindow(rect);
        return;
    }
    CZynInfoTip tip;
    tip.hWndControl = control;
    const int line = text.Find(u'\n');
    tip.strText = line < 0 ? text : text.Left(line);
    if (line >= 0)
        tip.strDescription = text.Mid(line + 1);
    tip.nPlacement = placement;
    tip.nImage = image;
    tip.bClickable = clickable;
    tip.ptOffset = offsetPoint;
    tip.rect = GetInfoTipRect(tip);
    m_mapInfoTips[control] = tip;
    if (redraw)
        m_pOwner->RedrawWindow(tip.rect);
}

void CZynDialogSupport::RemoveAllInfoTips()
{
    m_mapInfoTips.clear();
    m_hWndHotTip = nullptr;
}

CRect CZynDialogSupport::GetInfoTipRect(const CZynInfoTip& tip) const
{
    CRect control;
    ::GetWindowRect(tip.hWndControl, control);
    m_pOwner->ScreenToClient(control);
    const int side = CZynCommonTools::ScaleByDpi(16, m_pOwner);
    int down = 0;
    if (tip.nPlacement == CZynInfoTip::Center || tip.nPlacement == 4)
        down = (control.Height() - side + 1) / 2;
    else if (tip.nPlacement == CZynInfoTip::Bottom)
        down = control.Height() - side;
    return CRect(CPoint(control.right + side / 3 + tip.ptOffset.x, control.top + down + tip.ptOffset.y),
                 CSize(side, side));
}

void CZynDialogSupport::LoadInfoTipImages()
{
    if (m_InfoTipImages.GetCount() > 0 || !m_InfoTipImages.Load(IDR_STANDARD_ICONS))
        return;
    const CPoint size = CZynCommonTools::ScalePointByDpi(16, 16, m_pOwner);
    m_InfoTipImages.Resize(CSize(size.x, size.y), FALSE);
}

// Nobody tells a window that one of its children was hidden or shown, but then it is asked for a background or a
// colour.
void CZynDialogSupport::FollowHiddenControls()
{
    for (auto& [control, tip] : m_mapInfoTips)
        if (const BOOL isSeen = IsSeen(control); std::exchange(tip.bSeen, isSeen) != isSeen)
            m_pOwner->InvalidateRect(isSeen ? GetInfoTipRect(tip) : tip.rect);
}

void CZynDialogSupport::DrawInfoTipMarkers(CDC* dc)
{
    FollowHiddenControls();
    for (auto& [control, tip] : m_mapInfoTips) {
        if (!IsSeen(control))
            continue;
        tip.rect = GetInfoTipRect(tip);
        if (tip.nImage != CZynInfoTip::CustomImage) {
            LoadInfoTipImages();
            m_InfoTipImages.DrawEx(dc, tip.rect, tip.nImage);
        } else if (!m_pOwner->SendMessage(ZYLM_ONDRAWCUSTOMINFOTIP, WPARAM(dc->m_hDC), LPARAM(&tip))) {
            CZynVisualManager* theme = CZynVisualManager::GetInstance();
            if (m_bThemedLook)
                theme->DrawInformationSign(dc, tip.rect, m_pOwner);
            else
                theme->CZynVisualManager::DrawInformationSign(dc, tip.rect, m_pOwner);
        }
    }
}

HWND CZynDialogSupport::HitTestInfoTip(CPoint point, CString* text, CString* description, BOOL* clickable) const
{
    for (const auto& [control, tip] : m_mapInfoTips) {
        if (!tip.rect.PtInRect(point) || !IsSeen(control))
            continue;
        if (text) {
            *text = tip.strText;
            GetUILanguageManager()->TranslateString(*text, CZynUILanguageManager::ControlValue);
        }
        if (description) {
            *description = tip.strDescription;
            GetUILanguageManager()->TranslateString(*description, CZynUILanguageManager::MessageString);
        }
        if (clickable)
            *clickable = tip.bClickable;
        return control;
    }
    return nullptr;
}

BOOL CZynDialogSupport::ClickInfoTip(CPoint point)
{
    BOOL clickable = FALSE;
    const HWND control = HitTestInfoTip(point, nullptr, nullptr, &clickable);
    if (!control || !clickable)
        return FALSE;
    m_pOwner->SendMessage(ZYLM_ONCLICKINFOTIP, 0, LPARAM(control));
    return TRUE;
}

BOOL CZynDialogSupport::OnSetCursor() const
{
    if (m_mapInfoTips.empty())
        return FALSE;
    CPoint point;
    ::GetCursorPos(&point);
    m_pOwner->ScreenToClient(&point);
    BOOL clickable = FALSE;
    if (!HitTestInfoTip(point, nullptr, nullptr, &clickable) || !clickable)
        return FALSE;
    ::SetCursor(::LoadCursorW(nullptr, IDC_HAND));
    return TRUE;
}

// --- The tips' texts

void CZynDialogSupport::UpdateToolTips()
{
    if (!m_pOwner->GetSafeHwnd())
        return;
    if (CZynTooltipFactory::CreateToolTip(m_pInfoToolTip, m_pOwner, CZynTooltipFactory::Controls)) {
        m_pInfoToolTip->SetMaxTipWidth(640);
        CRect client;
        m_pOwner->GetClientRect(client);
        m_pInfoToolTip->AddTool(m_pOwner, LPSTR_TEXTCALLBACKW, client, InfoTool);
    }
    auto pending = std::exchange(m_mapPendingTips, {});
    for (auto& [id, tip] : pending) {
        tip.hWndControl = ::GetDlgItem(m_pOwner->m_hWnd, int(id));
        if (tip.hWndControl)
            m_mapInfoTips[tip.hWndControl] = tip;
    }
}

void CZynDialogSupport::UpdateInfoTipToolRect()
{
    if (!m_pInfoToolTip || !m_pInfoToolTip->GetSafeHwnd())
        return;
    CRect client;
    m_pOwner->GetClientRect(client);
    m_pInfoToolTip->SetToolRect(m_pOwner, InfoTool, client);
}

BOOL CZynDialogSupport::OnToolTipText(NMHDR* nmhdr)
{
    if (m_mapInfoTips.empty() || !m_pInfoToolTip || nmhdr->hwndFrom != m_pInfoToolTip->m_hWnd || GetActiveMenu())
        return FALSE;
    static CString text; // the tooltip reads it after this call
    CString description;
    CPoint point;
    ::GetCursorPos(&point);
    m_pOwner->ScreenToClient(&point);
    if (!HitTestInfoTip(point, &text, &description))
        return FALSE;
    if (auto* rich = DYNAMIC_DOWNCAST(CZynToolTipCtrl, m_pInfoToolTip))
        rich->SetDescription(description);
    reinterpret_cast<NMTTDISPINFOW*>(nmhdr)->lpszText = const_cast<LPWSTR>(LPCTSTR(text));
    return TRUE;
}

// After the controls have moved; TRUE when one that is laid out has a tip.
BOOL CZynDialogSupport::RepositionInfoTips(BOOL invalidate)
{
    BOOL moved = FALSE;
    auto* layout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_pLayout.get());
    for (auto& [control, tip] : m_mapInfoTips) {
        if (!IsSeen(control))
            continue;
        const CRect before = std::exchange(tip.rect, GetInfoTipRect(tip));
        if (invalidate && before != tip.rect) {
            if (!before.IsRectEmpty())
                m_pOwner->InvalidateRect(before);
            m_pOwner->InvalidateRect(tip.rect);
        }
        moved = moved || (layout && layout->FindItem(control));
    }
    return moved;
}
