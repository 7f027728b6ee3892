#include "ribbon/ZynBaseRibbonElement.h"

#include "app/ZynKeyboardManager.h"
#include "app/ZynUserToolsManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/HostedWindows.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonKeyTipWnd.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynBaseRibbonElement, CZynBaseAccessibleObject)

namespace
{

// Tables of the language manager
constexpr int ElementText = 1;
constexpr int ElementDescription = 6;

BOOL IsUserToolsEntry(UINT id)
{
    return id != 0 && id == SystemInfo().m_nUserToolsEntryCmd;
}

}

void CZynRibbonCmdUI::Enable(BOOL on)
{
    m_bEnableChanged = TRUE;
    if (!m_pElement || m_pElement->m_bDisabled == !on)
        return;
    m_pElement->m_bDisabled = !on;
    m_pElement->OnEnable(on);
    m_pElement->Redraw();
}

void CZynRibbonCmdUI::SetCheck(int check)
{
    if (!m_pElement || m_pElement->m_bChecked == check)
        return;
    m_pElement->m_bChecked = check; // 2: neither on nor off
    m_pElement->Redraw();
}

void CZynRibbonCmdUI::SetRadio(BOOL on)
{
    SetCheck(on ? 1 : 0);
}

void CZynRibbonCmdUI::SetText(LPCTSTR text)
{
    const CString shown = CString(text).SpanExcluding(u"\n"); // keys may follow
    if (!m_pElement || !text || m_pElement->m_strText == shown)
        return;
    CZynRibbonBar* bar = m_pElement->GetOwnerRibbonBar();
    if (!AfxGetSafeHwnd(bar)) {
        m_pElement->SetText(text);
        return;
    }
    CClientDC dc(bar);
    CFont* font = dc.SelectObject(bar->GetFont());
    const CSize before = m_pElement->GetSize(&dc);
    m_pElement->SetText(text);
    m_pElement->MeasureText(&dc);
    const BOOL fits = m_pElement->GetSize(&dc) == before;
    dc.SelectObject(font);
    m_pElement->Redraw();
    if (!fits)
        bar->PostRecalcLayout();
}

CZynBaseRibbonElement::CZynBaseRibbonElement() : m_nTextIndent(CZynCommonTools::ScaleByDpi(10, nullptr)) {}

CZynBaseRibbonElement::~CZynBaseRibbonElement()
{
    CZynBaseRibbonElement::GiveUp();
}

void CZynBaseRibbonElement::GiveUp()
{
    EmptyReferences();
    m_pParentCategory = nullptr;
    m_pParentGroup = nullptr;
    m_pParentMenu = nullptr;
    m_pRibbonBar = m_pFontBar = nullptr;
    m_pRedrawWnd = nullptr;
    DestroyChildWindows();
    m_bDroppedDown = FALSE;
    if (CZynPopupMenu* menu = std::exchange(m_pPopupMenu, nullptr)) {
        menu->SetParentRibbonElement(nullptr);
        if (IsWindow(menu->GetSafeHwnd()))
            menu->CloseMenu();
    }
}

int CZynBaseRibbonElement::Scale(int value) const
{
    return CZynCommonTools::ScaleByDpi(value, GetParentWnd());
}

CSize CZynBaseRibbonElement::ScaleSize(int cx, int cy) const
{
    const CPoint scaled = CZynCommonTools::ScalePointByDpi(cx, cy, GetParentWnd());
    return CSize(scaled.x, scaled.y);
}

// --- Texts

void CZynBaseRibbonElement::SetText(LPCTSTR text)
{
    m_strText = text ? text : u"";
    if (const int end = m_strText.Find(u'\n'); end >= 0) {
        m_strKeys = m_strText.Mid(end + 1);
        m_strText = m_strText.Left(end);
    }
    if (SystemInfo().m_bTrimTexts)
        m_strText.Trim();
}

void CZynBaseRibbonElement::SetKeys(LPCTSTR keys, LPCTSTR menuKeys)
{
    m_strKeys = keys ? keys : u"";
    m_strMenuKeys = menuKeys ? menuKeys : u"";
}

// The string of a command is "prompt\ntip".
void CZynBaseRibbonElement::UpdateTooltipInfo()
{
    CString text;
    if (!m_bLoadToolTip || !HasCommand() || !text.LoadString(m_nID))
        return;
    m_strToolTip.Empty();
    m_strDescription.Empty();
    AfxExtractSubString(m_strDescription, text, 0);
    AfxExtractSubString(m_strToolTip, text, 1);
    CZynCommonTools::RemoveAmpersands(m_strToolTip);
}

CString CZynBaseRibbonElement::GetToolTipText()
{
    if (IsDroppedDown() || IsEditing())
        return CString();
    if (const CZynBaseRibbonElement* original = IsQATCopy() ? GetOriginal() : nullptr;
        original && !original->m_strToolTip.IsEmpty()) { // which the program may have changed since
        m_strToolTip = original->m_strToolTip;
        m_strDescription = original->m_strDescription;
    }
    CString text = m_strToolTip;
    ReplaceShortcutText(text);
    const BOOL imageAlone = m_bSimplified && m_nSimplifiedType == SimplifiedImage && !IsInPopup();
    if (text.IsEmpty() && (IsQATCopy() || imageAlone || m_bCompact)) { // the name is not seen
        text = m_strText;
        ReplaceShortcutText(text);
        CZynCommonTools::RemoveAmpersands(text);
    }
    if (!m_bShortcutInToolTip || text.IsEmpty())
        return text;

    CFrameWnd* frame = SystemInfo().m_pActiveFrame;
    if (CWnd* host = GetParentWnd(); !frame && AfxGetSafeHwnd(host))
        frame = host->GetTopLevelFrame();
    CString keys;
    if (frame && (CZynKeyboardManager::FindDefaultAccelerator(m_nID, keys, frame) ||
                  CZynKeyboardManager::FindDefaultAccelerator(m_nID, keys, frame->GetActiveFrame())))
        if (const CString named = u" (" + keys + u")"; text.Right(named.GetLength()) != named) // the tip may have them
            text += named;
    return text;
}

BOOL CZynBaseRibbonElement::ReplaceShortcutText(CString& text, BOOL description, BOOL)
{
    if (!m_bReplaceShortcutText || text.IsEmpty() ||
        !GetUILanguageManager()->TranslateString(text, description ? ElementDescription : ElementText, this))
        return FALSE;
    text.Trim();
    return TRUE;
}

// --- Sizes

BOOL CZynBaseRibbonElement::SetStartMode(BOOL fromGroup)
{
    m_bCompact = m_bIntermediate = FALSE;
    if (IsSecondaryCopy() || IsInIntermediatePanelRow()) {
        if (CanBeMedium())
            return m_bIntermediate = TRUE;
        return m_bCompact = CanBeSmall();
    }
    if (fromGroup || m_pParentGroup) {
        if (CanBeSmall())
            return m_bCompact = TRUE;
        return m_bIntermediate = CanBeMedium();
    }
    if (CanBeLarge())
        return TRUE;
    return m_bIntermediate = CanBeMedium();
}

BOOL CZynBaseRibbonElement::SetCompactMode(BOOL reduce)
{
    if (!reduce) {
        if (!m_bCompact)
            return FALSE;
        m_bCompact = FALSE;
        m_bIntermediate = CanBeMedium();
        return TRUE;
    }
    if (m_bCompact)
        return TRUE;
    if (m_bIntermediate) {
        if (!CanBeSmall())
            return FALSE;
        m_bIntermediate = FALSE;
        return m_bCompact = TRUE;
    }
    return m_bIntermediate = CanBeMedium();
}

BOOL CZynBaseRibbonElement::CanBeCompacted()
{
    if (IsAlwaysLarge() || m_bCompact)
        return FALSE;
    return m_bIntermediate ? CanBeSmall() : CanBeMedium();
}

CSize CZynBaseRibbonElement::GetSize(CDC* dc)
{
    if (IsHiddenByCustomization())
        return CSize(0, 0);
    return m_bIntermediate ? GetMediumSize(dc) : m_bCompact ? GetSmallSize(dc) : GetLargeSize(dc);
}

BOOL CZynBaseRibbonElement::GetFullWidth(CDC* dc, int& width)
{
    MeasureText(dc);
    width = GetLargeSize(dc).cx;
    return TRUE;
}

void CZynBaseRibbonElement::OnRectChanged(CDC*)
{
    if (m_strToolTip.IsEmpty())
        UpdateTooltipInfo();
}

BOOL CZynBaseRibbonElement::StretchToHeight(int height)
{
    if (!CanBeStretched() || !IsLarge())
        return FALSE;
    m_rect.bottom = m_rect.top + height;
    return TRUE;
}

int CZynBaseRibbonElement::GetMenuAreaWidth()
{
    CZynDpiContextScope dpi(GetParentWnd());
    const int width = CZynGlyphImages::GetSize().cx;
    if (m_bSimplified)
        return 2 * width;
    return m_bHighlightSearchText || HasDefaultCommand() || IsMenuMode() ? width + m_sizePadding.cx : width;
}

BOOL CZynBaseRibbonElement::DrawMenuImage(CDC* dc, CRect rect)
{
    DrawImage(dc, TRUE, rect);
    return TRUE;
}

// --- Containers

void CZynBaseRibbonElement::SetParentCategory(CZynRibbonCategory* category)
{
    m_pParentCategory = category;
}

CZynRibbonBar* CZynBaseRibbonElement::GetOwnerRibbonBar() const
{
    if (m_pRibbonBar)
        return m_pRibbonBar;
    if (CZynRibbonBar* bar = m_pParentCategory ? m_pParentCategory->GetRibbonBar() : nullptr)
        return bar;
    return m_pParentMenu ? m_pParentMenu->GetRibbonBar() : nullptr;
}

CWnd* CZynBaseRibbonElement::GetParentWnd() const
{
    if (m_bShownInMenu && m_pParentMenu)
        return m_pParentMenu;
    if (m_pRibbonBar)
        return m_pRibbonBar;
    if (m_pParentMenu)
        return m_pParentMenu;
    return m_pParentCategory ? m_pParentCategory->GetRibbonBar() : nullptr;
}

BOOL CZynBaseRibbonElement::OpensMenuBeside() const
{
    const CZynRibbonPanel* panel = GetParentPanel();
    return IsMenuMode() || (panel && panel->IsMainPanel());
}

CZynRibbonPanel* CZynBaseRibbonElement::GetParentPanel() const
{
    if (m_pParentMenu) {
        if (CZynRibbonPanel* panel = m_pParentMenu->GetPanel())
            return panel;
        CZynRibbonCategory* category = m_pParentMenu->GetCategory();
        return category ? category->FindPanelWithElement(this) : nullptr;
    }
    return m_pParentCategory ? m_pParentCategory->FindPanelWithElement(this) : nullptr;
}

BOOL CZynBaseRibbonElement::IsInPopupPanel() const
{
    const CZynRibbonPanel* panel = GetParentPanel();
    return panel && panel->m_bQATMenuLook;
}

void CZynBaseRibbonElement::SetParentRibbonBar(CZynRibbonBar* bar)
{
    m_pRibbonBar = bar;
    m_bOnStatusBar = IsOfClass(bar, "CZynRibbonStatusBar");
}

CFont* CZynBaseRibbonElement::GetFont() const
{
    if (m_pFontBar && m_pFontBar->GetSafeHwnd())
        return m_pFontBar->GetFont();
    if (CZynRibbonBar* bar = GetOwnerRibbonBar())
        if (CFont* font = bar->GetFont(); font && font->GetSafeHandle())
            return font;
    return CZynCommonTools::GetWindowFont(GetParentWnd());
}

BOOL CZynBaseRibbonElement::IsMenuMode() const
{
    return m_pParentMenu && m_pParentMenu->GetPanel() && m_pParentMenu->GetPanel()->m_bMenuMode;
}

BOOL CZynBaseRibbonElement::IsScrolledOut() const
{
    const CZynRibbonPanel* panel = GetParentPanel();
    CWnd* host = panel && panel->m_pScrollBar ? GetParentWnd() : nullptr;
    if (!AfxGetSafeHwnd(host))
        return FALSE;
    CRect client;
    host->GetClientRect(client);
    return m_rect.bottom <= client.top || m_rect.top >= client.bottom;
}

BOOL CZynBaseRibbonElement::IsHostMaximized() const
{
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    return bar && bar->IsFrameMaximized();
}

BOOL CZynBaseRibbonElement::IsHiddenByCustomization() const
{
    if (IsUserToolsEntry(m_nID) || (HasCommand() && CZynToolBar::IsHiddenCommand(m_nID)))
        return TRUE;
    if (m_bSimplified ? m_nSimplifiedType == SimplifiedHidden : m_bHideInFullMode)
        return TRUE;
    if (const CZynBaseRibbonElement* original = GetOriginal(); original && original->IsHiddenByCustomization())
        return TRUE;
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (bar) {
        if (m_bCaptionElement && m_bHideInBackstage && bar->IsBackstageMode())
            return TRUE;
        if ((bar->GetApplicationModes() & m_nApplicationModes) == 0)
            return TRUE;
    }
    // Looking for the panel takes time, and this is asked for every size.
    const CZynRibbonPanel* panel = bar && bar->GetApplicationModes() != UINT(-1) ? GetParentPanel() : nullptr;
    return panel && panel->IsHiddenInAppMode();
}

// --- Drawing

BOOL CZynBaseRibbonElement::IsCaptionLike() const
{
    return m_bTabRowElement || (m_bCaptionElement && !IsDisabled()) ||
           (IsQATCopy() && !IsInPopup() && !IsDisabled() && UsesCaptionTextColor());
}

int CZynBaseRibbonElement::DrawElementText(CDC* dc, const CString& text, CRect rect, UINT format, COLORREF color)
{
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    const CZynSystemInfo& info = SystemInfo();
    if (CZynGdiPainter::m_bAlphaCorrect) {
        if (IsCaptionLike() && color == NoColor && IsHostMaximized() && !info.m_bHighContrast)
            color = RGB(255, 255, 255);
        return look->DrawControlText(dc, text, rect, format, IsDisabled() ? 0 : m_nTextIndent, color);
    }

    if (IsDisabled() && m_bCaptionElement)
        if (const COLORREF disabled = look->GetRibbonDisabledColor(TRUE); disabled != NoColor)
            color = disabled;
    const COLORREF before = dc->GetTextColor();
    if (color != NoColor)
        dc->SetTextColor(color);
    if (!(format & DT_CALCRECT))
        KeepTextReadable(dc, rect, !IsDisabled());
    int height;
    if (m_bHighlightSearchText) {
        height = CZynPopupMenu::DrawTextWithHighlight(dc, text, rect, format);
    } else {
        CString shown = text;
        if (m_bListRow)
            CZynCommonTools::RemoveAmpersands(shown);
        if (m_bTabRowElement && !IsCaptionButton() && look->IsMenuBarTextUpperCase()) // names of documents stay
            shown.MakeUpper();
        height = dc->DrawText(shown, rect, format);
    }
    dc->SetTextColor(before);
    return height;
}

void CZynBaseRibbonElement::DrawFocusFrame(CDC* dc, CRect rect)
{
    if (CZynGdiPainter::m_bAlphaCorrect) {
        CZynGdiPainter(*dc).DrawDottedRect(rect, RGB(0x7F, 0x7F, 0x7F));
        return;
    }
    const COLORREF back = dc->SetBkColor(RGB(255, 255, 255)), text = dc->SetTextColor(RGB(0, 0, 0));
    dc->DrawFocusRect(rect);
    dc->SetTextColor(text);
    dc->SetBkColor(back);
}

void CZynBaseRibbonElement::RedrawRect(CRect rect)
{
    if (rect.IsRectEmpty())
        return;
    CWnd* window = m_pRedrawWnd;
    if (!window) {
        const int frame = Scale(2);
        rect.InflateRect(frame, frame);
        window = AfxGetSafeHwnd(m_pParentMenu) ? m_pParentMenu : GetParentWnd();
    }
    if (AfxGetSafeHwnd(window))
        window->RedrawWindow(rect, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

void CZynBaseRibbonElement::RedrawInWindow(CWnd* window)
{
    CZynValueScope<CWnd*> redrawn(m_pRedrawWnd, window);
    Redraw();
}

// --- Command

CWnd* CZynBaseRibbonElement::GetNotifyWindow() const
{
    if (CWnd* target = DYNAMIC_DOWNCAST(CWnd, m_pCommandTarget))
        return target;
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    return AfxGetSafeHwnd(bar) ? bar->GetParent() : nullptr;
}

BOOL CZynBaseRibbonElement::SendCommand(BOOL post)
{
    if (CZynBaseRibbonElement* original = GetOriginal()) {
        if (m_bHighlighted || m_bPressed || m_bFocused) {
            m_bHighlighted = m_bPressed = m_bFocused = FALSE;
            Redraw();
        }
        return original->SendCommand(post);
    }
    const UINT id = GetNotifyID();
    CWnd* target = GetNotifyWindow();
    if (id == NoCommand || id == NoCommandEither || GetBackstagePage() || !target)
        return FALSE;
    const HWND hwndTarget = target->GetSafeHwnd();
    m_bHighlighted = m_bPressed = m_bFocused = FALSE;
    Redraw();

    if (id == WindowListCommand && IsWindow(HWND(m_dwData))) {
        CZynLibraryFrame* frame = CZynLibraryFrame::Of(target->GetTopLevelFrame());
        if (!frame)
            return FALSE;
        if (IsIconic(HWND(m_dwData)))
            ShowWindow(HWND(m_dwData), SW_RESTORE);
        frame->ActivateListedWindow(HWND(m_dwData));
        return TRUE;
    }
    // The handler may delete the element: nothing of it is used afterwards.
    if (post)
        PostMessageW(hwndTarget, WM_COMMAND, id, 0);
    else
        SendMessageW(hwndTarget, WM_COMMAND, id, 0);
    return TRUE;
}

void CZynBaseRibbonElement::OnUpdateCmdUI(CZynRibbonCmdUI* cmdUI, CCmdTarget* target, BOOL disableIfNoHandler)
{
    // Commands of the system and of dynamic lists have no update handler.
    if (!HasCommand() || (m_nID >= 0xF000 && m_nID < 0xF1F0) || m_nID > 0xFEFF)
        return;
    cmdUI->m_pElement = this;
    cmdUI->m_nID = m_nID;
    cmdUI->DoUpdate(m_pCommandTarget ? m_pCommandTarget : target, disableIfNoHandler);
    cmdUI->m_pElement = nullptr;
}

// --- Popup menu

BOOL CZynBaseRibbonElement::ShowPopupMenu()
{
    if (m_bMenuNotified)
        return FALSE;
    m_bMenuNotified = TRUE;
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    const CZynBaseRibbonElement* source = m_nCopyKind != Original            ? GetOriginal()
                                          : m_bCustom && bar && HasCommand() ? bar->FindOriginal(m_nID)
                                                                             : nullptr;
    if (source && source != this)
        TakeItems(*source);
    if (CWnd* frame = AfxGetSafeHwnd(bar) ? bar->GetParent() : nullptr)
        frame->SendMessage(ZYLM_ON_BEFORE_SHOW_RIBBON_ITEM_MENU, 0, LPARAM(this));
    return FALSE;
}

LRESULT CZynBaseRibbonElement::NotifyHighlightListItem(int index)
{
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    CWnd* frame = AfxGetSafeHwnd(bar) ? bar->GetParent() : nullptr;
    return frame ? frame->SendMessage(ZYLM_ON_HIGHLIGHT_RIBBON_LIST_ITEM, WPARAM(index), LPARAM(this)) : 0;
}

void CZynBaseRibbonElement::SetDroppedDown(CZynPopupMenu* menu)
{
    const BOOL wasDropped = IsDroppedDown();
    m_pPopupMenu = menu;
    if (menu) {
        menu->SetParentRibbonElement(this);
    } else {
        const WeakRef<CZynBaseRibbonElement> self(this);
        NotifyHighlightListItem(-1);
        if (!self)
            return;
    }
    m_bDroppedDown = menu != nullptr;
    BOOL changed = IsDroppedDown() != wasDropped;
    if (!menu) {
        changed |= m_bPressed || m_bHighlighted;
        m_bPressed = m_bHighlighted = FALSE;
        // The bar leaves the look of the focus to an element while its menu is open.
        if (m_bFocused && !IsInPopup() && ribbon::HasLostFocus(GetOwnerRibbonBar())) {
            m_bFocused = FALSE;
            changed = TRUE;
        }
    }
    m_bMenuNotified = FALSE;
    if (changed)
        Redraw();
    if (!menu && AfxGetSafeHwnd(m_pParentMenu))
        if (CZynPopupMenu* parent = m_pParentMenu->GetPopupMenu(); AfxGetSafeHwnd(parent))
            CZynPopupMenu::SetActiveMenu(parent);
}

void CZynBaseRibbonElement::ClosePopupMenu()
{
    CZynPopupMenu* menu = m_pPopupMenu;
    m_bMenuNotified = FALSE;
    if (!menu)
        return;
    const WeakRef<CZynBaseRibbonElement> self(this);
    if (IsWindow(menu->GetSafeHwnd())) {
        menu->GetMenuBar()->SetInCommand(FALSE);
        menu->CloseMenu(); // tells the element
    }
    if (self)
        m_pPopupMenu = nullptr;
}

void CZynBaseRibbonElement::OnPopupMenuClosed()
{
    m_bDroppedDown = FALSE;
    Redraw();
    if (CZynPopupMenu* parent = AfxGetSafeHwnd(m_pParentMenu) ? m_pParentMenu->GetPopupMenu() : nullptr)
        parent->SendMessage(WM_CLOSE);
}

// --- Mouse and keyboard

// The program hears of each menu that closes: the element may be gone afterwards.
BOOL CZynBaseRibbonElement::OnMouseButtonDown(CPoint)
{
    const WeakRef<CZynBaseRibbonElement> self(this);
    auto close = [&self](CZynBaseRibbonElement* dropped) {
        if (dropped && dropped != self)
            dropped->ClosePopupMenu();
    };
    if (CZynRibbonPanel* panel = GetParentPanel())
        close(panel->GetDroppedDown());
    if (!self || IsInPopup())
        return FALSE;
    if (CZynRibbonBar* bar = GetOwnerRibbonBar())
        close(bar->GetDroppedDown());
    if (self && m_pParentCategory)
        close(m_pParentCategory->GetDroppedDown());
    return FALSE;
}

void CZynBaseRibbonElement::OnMouseMoveOver(CPoint)
{
    if (HCURSOR cursor = GetCursor())
        SetCursor(cursor);
}

CZynBaseRibbonElement* CZynBaseRibbonElement::GetFirstTabStop()
{
    return IsTabStop() && !m_rect.IsRectEmpty() ? this : nullptr;
}

CZynBaseRibbonElement* CZynBaseRibbonElement::GetLastTabStop()
{
    return IsTabStop() && !m_rect.IsRectEmpty() ? this : nullptr;
}

// --- Key tips

CString CZynBaseRibbonElement::GetDefaultKey() const
{
    const int ampersand = m_strText.Find(u'&');
    if (ampersand < 0 || ampersand + 1 >= m_strText.GetLength() || m_strText[ampersand + 1] == u'&')
        return CString();
    return m_strText.Mid(ampersand + 1, 1);
}

BOOL CZynBaseRibbonElement::CanAutoAssignKey() const
{
    if (m_nCopyKind != Original || KeepsCheckedLookInMenu() || m_strKeys.GetLength() > 1 || !IsInPopup())
        return FALSE;
    return !m_pParentCategory || m_pParentCategory->GetMainPanel();
}

CSize CZynBaseRibbonElement::GetKeyTipSize(CDC* dc)
{
    if (CanAutoAssignKey())
        if (const CString key = GetDefaultKey(); !key.IsEmpty())
            m_strKeys = key;
    if (m_strKeys.IsEmpty())
        return CSize(0, 0);
    const CSize letter = dc->GetTextExtent(u"O", 1), keys = dc->GetTextExtent(m_strKeys);
    const CSize margins = ScaleSize(10, 2);
    return CSize(std::max(letter.cx, keys.cx) + margins.cx, std::max(letter.cy, keys.cy) + margins.cy);
}

void CZynBaseRibbonElement::OnDrawKeyTip(CDC* dc, CRect rect, BOOL menu)
{
    if (!m_strKeys.IsEmpty())
        Theme().DrawRibbonKeyTip(dc, this, rect, menu ? m_strMenuKeys : m_strKeys);
}

void CZynBaseRibbonElement::AddKeyTips(CZynRibbonKeyTipArray& list)
{
    if (IsHiddenByCustomization())
        return;
    list.Add(new CZynRibbonKeyTipWnd(this, FALSE));
    if (!m_strMenuKeys.IsEmpty() && HasMenu())
        list.Add(new CZynRibbonKeyTipWnd(this, TRUE));
}

BOOL CZynBaseRibbonElement::OnKeyTipPressed(BOOL menu)
{
    if (IsDisabled())
        return FALSE;
    if (!m_rect.IsRectEmpty())
        return SendCommand(TRUE);
    // It is hidden in a collapsed panel.
    CZynRibbonPanel* panel = GetParentPanel();
    if (!panel || !panel->IsCollapsed())
        return FALSE;
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (HasMenu()) {
        if (bar)
            bar->HideKeyTips();
        CZynPopupMenu* popup = panel->ShowPopup();
        auto* menuBar = popup ? DYNAMIC_DOWNCAST(CZynRibbonPanelMenuBar, popup->GetMenuBar()) : nullptr;
        CZynBaseRibbonElement* copy = menuBar ? menuBar->FindByOriginal(this) : nullptr;
        return copy && copy->OnKeyTipPressed(menu);
    }
    CZynPopupMenu* popup = m_pParentMenu ? m_pParentMenu->GetPopupMenu() : nullptr;
    const HWND hwndPopup = AfxGetSafeHwnd(popup);
    const WeakRef<CZynRibbonBar> host(bar);
    if (!SendCommand(TRUE))
        return FALSE;
    if (IsWindow(hwndPopup)) {
        DestroyWindow(hwndPopup);
        ribbon::GiveFocusBack(host);
    }
    return TRUE;
}

// --- Search

CZynBaseRibbonElement* CZynBaseRibbonElement::Find(const CZynBaseRibbonElement* element)
{
    return element == this ? this : nullptr;
}

CZynBaseRibbonElement* CZynBaseRibbonElement::FindByID(UINT id)
{
    return m_nID == id ? this : nullptr;
}

CZynBaseRibbonElement* CZynBaseRibbonElement::FindByIDNonCustom(UINT id)
{
    return m_nID == id && !m_bCustom ? this : nullptr;
}

CZynBaseRibbonElement* CZynBaseRibbonElement::FindByData(DWORD_PTR data)
{
    return m_dwData == data ? this : nullptr;
}

CZynBaseRibbonElement* CZynBaseRibbonElement::FindByOriginal(const CZynBaseRibbonElement* element)
{
    return element && GetOriginal() == element ? this : nullptr;
}

void CZynBaseRibbonElement::CollectByID(UINT id, CZynRibbonElementArray& elements)
{
    if (m_nID == id)
        elements.Add(this);
}

void CZynBaseRibbonElement::CollectVisible(CZynRibbonElementArray& elements)
{
    if (!m_rect.IsRectEmpty())
        elements.Add(this);
}

void CZynBaseRibbonElement::FindByText(const CString& text, CZynRibbonElementArray& elements)
{
    if (!HasCommand())
        return;
    CString sought = text;
    sought.MakeUpper();
    for (CString own : {m_strText, m_strToolTip}) {
        own.MakeUpper();
        if (own.Find(sought) >= 0) {
            elements.Add(this);
            return;
        }
    }
}

BOOL CZynBaseRibbonElement::BuildSearchResults(const CStringArray& words, CZynRibbonElementArray& results, int maximum,
                                               BOOL inDescriptions, BOOL allWords)
{
    if (!HasCommand() || GetBackstagePage() || IsHiddenByCustomization())
        return FALSE;
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (IsDisabled() && bar && bar->GetCommandSearchOptions().m_bSkipDisabled)
        return FALSE;
    for (int i = 0; i < results.GetSize(); i++) // an earlier pass or another place of the command
        if (results[i]->m_nID == m_nID)
            return FALSE;
    CStringArray texts;
    if (inDescriptions) {
        texts.Add(GetDescription());
    } else {
        texts.Add(m_strText);
        texts.Add(m_strToolTip);
    }
    for (int i = 0; i < texts.GetSize(); i++) {
        CString text = texts[i];
        ReplaceShortcutText(text, inDescriptions);
        text.MakeLower();
        text.Trim();
        CZynCommonTools::RemoveAmpersands(text);
        auto beginsWord = [&text](const CString& word) {
            CString part;
            for (int n = 0; AfxExtractSubString(part, text, n, u' '); n++)
                if (part.Find(word) == 0)
                    return true;
            return false;
        };
        int found = 0;
        for (int n = 0; n < words.GetSize(); n++)
            found += beginsWord(words[n]);
        if (found > 0 && (!allWords || found == words.GetSize())) {
            results.Add(this);
            return results.GetSize() >= maximum;
        }
    }
    return FALSE;
}

int CZynBaseRibbonElement::CollectForCustomize(CZynRibbonElementArray& elements, int kind)
{
    if (IsHiddenByCustomization() || kind > NeverInRow)
        return 0;
    const BOOL inRow = m_nSimplifiedType == SimplifiedText || m_nSimplifiedType == SimplifiedImage;
    const BOOL wanted = kind == InOverflow   ? m_nSimplifiedType != SimplifiedHidden
                        : kind == NeverInRow ? m_nSimplifiedType == SimplifiedHidden
                                             : inRow;
    if (wanted)
        elements.Add(this);
    return wanted;
}
