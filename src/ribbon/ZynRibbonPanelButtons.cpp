/*
 * Implements the two buttons that belong to a ribbon panel: a small one that sends a command of
 * its own, and one that stands for the whole panel and opens it as a popup. Both also live on as
 * copies outside their panel, so many methods first ask whether a panel is set or whether the
 * button is the original, and otherwise fall back to the ordinary button. For the second button an
 * empty rectangle means that the panel isn't collapsed; drawing, tooltip and accessibility data
 * all depend on that. Opening a popup or calling a base handler may destroy the button, hence the
 * weak references to itself.
 */
#include "ribbon/ZynRibbonPanelButtons.h"

#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynImageStrip.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonEdit.h"
#include "ribbon/ZynRibbonPanel.h"
#include "ribbon/ZynRibbonPanelMenu.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonLaunchButton, CZynRibbonButton)
IMPLEMENT_DYNCREATE(CZynRibbonDefaultPanelButton, CZynRibbonButton)

// --- The button that opens the panel's dialog

void CZynRibbonLaunchButton::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty() || IsHiddenByCustomization())
        return;
    if (m_pPanel)
        Theme().DrawRibbonLaunchButton(dc, this, m_pPanel);
    else
        CZynRibbonButton::OnDraw(dc);
}

CSize CZynRibbonLaunchButton::GetLargeSize(CDC* dc)
{
    return m_pPanel ? CSize(0, 0) : CZynRibbonButton::GetLargeSize(dc); // the panel places it
}

// Inside a popup the click goes through the menu bar that hosts the button; elsewhere the command
// is sent directly.
void CZynRibbonLaunchButton::OnClick(CPoint point)
{
    if (m_pParentMenu)
        m_pParentMenu->OnClickButton(this, point);
    else
        SendCommand(FALSE);
}

CRect CZynRibbonLaunchButton::GetKeyTipRect(CDC* dc, BOOL menu)
{
    if (!m_pPanel)
        return CZynRibbonButton::GetKeyTipRect(dc, menu);
    const CSize size = GetKeyTipSize(dc);
    if (size == CSize(0, 0) || m_rect.IsRectEmpty())
        return CRect(0, 0, 0, 0);
    // Right-aligned with the panel, just below the button: with a panel ending at 300 and a tip 20
    // wide, the tip spans 280 to 300.
    return CRect(CPoint(m_pPanel->GetRect().right - size.cx, m_rect.bottom), size);
}

BOOL CZynRibbonLaunchButton::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynRibbonButton::SetAccData(parent, data);
    data.m_nState |= STATE_SYSTEM_HASPOPUP;
    return TRUE;
}

// The copy is a plain button that doesn't know the panel, so it is sized, drawn and clicked like
// any other command. The caller receives a new object.
CZynBaseRibbonElement* CZynRibbonLaunchButton::CreateCustomCopy()
{
    auto* copy = new CZynRibbonButton;
    copy->CopyFrom(*this);
    // A button without text would have no name as a copy, so the tooltip serves, then the panel's
    // name; with neither, the text stays empty.
    if (copy->GetText().IsEmpty())
        copy->SetText(!m_strToolTip.IsEmpty() ? m_strToolTip : m_pPanel ? m_pPanel->GetDisplayName() : CString());
    return copy;
}

// --- The button that stands for the panel

CZynRibbonDefaultPanelButton::CZynRibbonDefaultPanelButton(CZynRibbonPanel* panel) : m_pPanel(panel)
{
    m_bDefaultCommand = FALSE;
}

void CZynRibbonDefaultPanelButton::OnDraw(CDC* dc)
{
    // Copies and list rows look like ordinary buttons. The original draws only while it has a
    // rectangle, which is while the panel is collapsed.
    if (m_nCopyKind != Original || m_bListRow)
        CZynRibbonButton::OnDraw(dc);
    else if (!m_rect.IsRectEmpty())
        Theme().DrawRibbonDefaultPanelButton(dc, this);
}

CSize CZynRibbonDefaultPanelButton::GetSmallSize(CDC* dc)
{
    return m_bSimplified ? CSize(0, 0) : CZynRibbonButton::GetSmallSize(dc);
}

CSize CZynRibbonDefaultPanelButton::GetImageSize(BOOL)
{
    return ScaleSize(16, 16);
}

// Tries the image sources in a fixed order: tinted strip, cached icon, the original's image, plain
// strip, own icons, and at last a triangle.
void CZynRibbonDefaultPanelButton::DrawImage(CDC* dc, BOOL small, CRect rect)
{
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    const double luminosity = bar ? bar->GetImagesLuminosity() : 1.0;
    // Without a bar the luminosity is 1.0, so this branch can use the bar unchecked.
    if (m_pImages && m_nSmallImage >= 0 && luminosity != 1.0 && !UsesLightImages()) {
        // Tinted once and kept for later drawings; ReleaseCachedImages drops it, and the next
        // drawing builds it anew.
        if (!m_pTintedImages) {
            m_pTintedImages = std::make_unique<CZynImageStrip>();
            m_pImages->CopyTo(*m_pTintedImages);
            bar->ApplyLuminosity(*m_pTintedImages, luminosity);
        }
        m_pTintedImages->DrawEx(dc, rect, m_nSmallImage, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter);
        return;
    }
    HICON icon = nullptr;
    // Other values, such as 0.5, only matter for a strip, which was handled above; an icon is then
    // drawn unchanged.
    if (UsesLightImages() || luminosity == 0 || luminosity > 1) {
        if (!m_hCachedIcon) {
            m_hCachedIcon = CreateImageIcon();
            // The monochrome icon replaces the plain one, which must be destroyed here or its
            // handle would leak.
            if (HICON plain = UsesLightImages() ? m_hCachedIcon : nullptr) {
                m_hCachedIcon = CZynImageStrip::CreateMonochromeIcon(plain, TRUE);
                DestroyIcon(plain);
            }
        }
        icon = m_hCachedIcon;
    }
    if (!icon)
        if (auto* original = DYNAMIC_DOWNCAST(CZynRibbonDefaultPanelButton, GetOriginal())) {
            original->DrawImage(dc, small, rect);
            return;
        }
    if (!icon && m_pImages && m_nSmallImage >= 0) {
        m_pImages->DrawEx(dc, rect, m_nSmallImage, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter);
        return;
    }
    if (!icon)
        icon = m_hSmallIcon ? m_hSmallIcon : m_hLargeIcon;
    if (!icon) {
        Theme().DrawDropTriangle(dc, rect, IsDisabled());
        return;
    }
    const CSize size = ScaleSize(16, 16);
    const CPoint center = rect.CenterPoint();
    DrawIconEx(dc->GetSafeHdc(), center.x - size.cx / 2, center.y - size.cy / 2, icon, size.cx, size.cy, 0, nullptr,
               CZynCommonTools::GetDrawIconFlags(GetParentWnd()));
}

void CZynRibbonDefaultPanelButton::ReleaseCachedImages()
{
    CZynRibbonButton::ReleaseCachedImages();
    m_pTintedImages = nullptr;
}

HICON CZynRibbonDefaultPanelButton::CreateImageIcon()
{
    if (auto* original = DYNAMIC_DOWNCAST(CZynRibbonDefaultPanelButton, GetOriginal()))
        return original->CreateImageIcon();
    if (m_pImages && m_nSmallImage >= 0)
        return m_pImages->ExtractIcon(m_nSmallImage);
    return CZynRibbonButton::CreateImageIcon();
}

// TRUE doesn't prove that a popup is open: it is also returned when there is no panel or it
// belongs to the backstage view.
BOOL CZynRibbonDefaultPanelButton::ShowPopupMenu()
{
    if (!m_pPanel || m_pPanel->IsBackstageViewPanel())
        return TRUE;
    return m_pPanel->ShowPopup(this) != nullptr;
}

void CZynRibbonDefaultPanelButton::OnClick(CPoint)
{
    if (!IsDroppedDown())
        ShowPopupMenu();
}

BOOL CZynRibbonDefaultPanelButton::OnMouseButtonDown(CPoint point)
{
    // The base handler may destroy this button; in that case no member may be touched any more.
    const WeakRef<CZynRibbonDefaultPanelButton> self(this);
    CZynBaseRibbonElement::OnMouseButtonDown(point);
    return self && ShowPopupMenu();
}

// Opens the popup and moves to its first item. The result is FALSE on every path, whether or not a
// popup has opened.
BOOL CZynRibbonDefaultPanelButton::OnKeyTipPressed(BOOL)
{
    // An expanded panel already shows its elements, so its original button has nothing to open. A
    // copy, or a button in a popup, still opens the panel.
    const BOOL expanded = m_pPanel && !m_pPanel->GetRect().IsRectEmpty() && !m_pPanel->IsCollapsed();
    if (IsDisabled() || (expanded && m_nCopyKind == Original && !m_pParentMenu))
        return FALSE;
    const WeakRef<CZynRibbonDefaultPanelButton> self(this);
    ShowPopupMenu();
    // The popup is looked up afresh, because ShowPopupMenu's result doesn't tell whether there is
    // one.
    auto* popup = self ? DYNAMIC_DOWNCAST(CZynRibbonPanelMenu, m_pPopupMenu) : nullptr;
    if (!AfxGetSafeHwnd(popup))
        return FALSE;
    // A field would have the focus, and take the letter that follows.
    CZynRibbonPanel* panel = popup->GetPanelMenuBar().GetPanel();
    const auto* field = panel ? DYNAMIC_DOWNCAST(CZynRibbonEdit, panel->GetFirstTabStop()) : nullptr;
    if (!field || !field->HasEditBox())
        popup->SendMessage(WM_KEYDOWN, VK_DOWN);
    return FALSE;
}

CString CZynRibbonDefaultPanelButton::GetToolTipText()
{
    CString text;
    if (!m_rect.IsRectEmpty()) {
        text = m_strText;
        ReplaceShortcutText(text);
    }
    return text;
}

// The copy refers to the same panel and image strip, so it opens the very panel that the original
// stands for. From another kind of element only the base part is taken.
void CZynRibbonDefaultPanelButton::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonButton::CopyFrom(other);
    const auto* source = DYNAMIC_DOWNCAST(CZynRibbonDefaultPanelButton, &other);
    if (!source)
        return;
    m_pPanel = source->m_pPanel;
    m_pImages = source->m_pImages;
    if (m_pPanel)
        m_strToolTip = m_pPanel->GetDisplayName();
}

int CZynRibbonDefaultPanelButton::AddToCommandsList(CZynRibbonCommandsListBox* list, BOOL deep)
{
    return m_pPanel && m_pPanel->IsMainPanel() ? -1 : CZynRibbonButton::AddToCommandsList(list, deep);
}

void CZynRibbonDefaultPanelButton::DrawInCustomizeList(CDC* dc, const CString& text, CRect rect, int imageWidth, BOOL)
{
    CZynValueScope disabled(m_bDisabled, m_bListDisabledLook);
    // With a left edge of 0 and an image width of 20, the image takes 0 to 20 and the text starts
    // at 23 at 96 DPI.
    CRect image(rect.left, rect.top, rect.left + imageWidth, rect.bottom);
    rect.left += imageWidth;
    rect.DeflateRect(Scale(3), 0);
    dc->DrawText(text, rect, GetListTextFormat());
    Theme().DrawRibbonDefaultPanelButtonImage(dc, this, image);
}

BOOL CZynRibbonDefaultPanelButton::CanBeAddedToQAT() const
{
    return !m_bSimplified && !(m_pParentCategory && m_pParentCategory->m_bPending);
}

// The name is translated as a panel's, not as a command's.
BOOL CZynRibbonDefaultPanelButton::ReplaceShortcutText(CString& text, BOOL description, BOOL accessible)
{
    if (description)
        return CZynRibbonButton::ReplaceShortcutText(text, description, accessible);
    return m_bReplaceShortcutText && !text.IsEmpty() &&
           GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::RibbonPanel, m_pPanel);
}

BOOL CZynRibbonDefaultPanelButton::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynRibbonButton::SetAccData(parent, data);
    // With the panel expanded, this object describes the panel itself: a group with the panel's
    // bounds and no default action. What the base has filled in is overwritten, so the base call
    // must come first.
    if (m_rect.IsRectEmpty() && m_pPanel) {
        data.m_nRole = ROLE_SYSTEM_TOOLBAR;
        data.m_strDescription = u"group";
        data.m_nState = 0;
        data.m_strDefaultAction.Empty();
        data.m_rect = m_pPanel->GetRect();
        if (AfxGetSafeHwnd(parent))
            parent->ClientToScreen(data.m_rect);
        return TRUE;
    }
    data.m_nRole = ROLE_SYSTEM_BUTTONDROPDOWNGRID;
    data.m_nState |= STATE_SYSTEM_HASPOPUP | (IsDroppedDown() ? STATE_SYSTEM_PRESSED : 0);
    data.m_strDefaultAction = IsDroppedDown() ? u"Close" : u"Open";
    return TRUE;
}
