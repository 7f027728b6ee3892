/*
 * Hosts a palette gallery as a child control. The gallery object holds the items and the
 * selection, while the panel shows icons that RecalcLayout takes from it. A selection therefore
 * goes to the gallery first, and ShowItem then repeats it on the panel. Mouse and key handlers
 * report a new selection to the parent by message, and activation goes out as WM_COMMAND. Because
 * the icons refer to the gallery, the panel is emptied before the gallery is cleared or destroyed.
 */
#include "ribbon/ZynRibbonGalleryCtrl.h"

#include "controls/ZynScrollBar.h"
#include "core/KeyAsShown.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "ribbon/ZynRibbonBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonGalleryCtrl, CZynRibbonPanelMenuBar)
IMPLEMENT_DYNCREATE(CZynNewDocumentGalleryCtrl, CZynRibbonGalleryCtrl)

BEGIN_MESSAGE_MAP(CZynRibbonGalleryCtrl, CZynRibbonPanelMenuBar)
ON_WM_MOUSEWHEEL()
ON_WM_DESTROY()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_ENABLE()
ON_WM_SIZE()
ON_WM_GETDLGCODE()
ON_WM_KEYDOWN()
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynRibbonGalleryCtrl::OnDpiChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_ON_ERASE_COMPACT_SCROLLBAR, &CZynRibbonGalleryCtrl::OnEraseScrollBar)
END_MESSAGE_MAP()

namespace
{

// The icon above or below; rows of groups may be short. -1: there is none.
int FindInNextRow(CZynRibbonPanel& panel, UINT key, CZynRibbonPaletteIcon* from)
{
    CZynRibbonElementArray icons;
    CRect area(0, 0, 0, 0);
    for (int i = 0; i < panel.GetCount(); i++)
        if (auto* icon = DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, panel.GetElement(i))) {
            icons.Add(icon);
            // The union with an empty rectangle is the other rectangle, so the area begins with
            // the first icon's.
            area |= icon->GetRect();
        }
    int scroll = 0;
    auto* next = CZynRibbonBar::FindNextFocusElement(key, icons, area, from, FALSE, FALSE, scroll, FALSE);
    // The cast holds because only palette icons were added to the array.
    return next ? static_cast<CZynRibbonPaletteIcon*>(next)->GetIndex() : -1;
}

}

CZynRibbonGalleryCtrl::CZynRibbonGalleryCtrl() : m_gallery(std::make_unique<CZynRibbonPaletteButton>())
{
    m_gallery->SetHostWindow(this);
    m_gallery->SelectItem(-1, FALSE, FALSE);
    m_bContextMenuAllowed = FALSE;
}

CZynRibbonGalleryCtrl::~CZynRibbonGalleryCtrl()
{
    // The destructor's body runs before the members go, so the gallery still exists here.
    if (m_pPanel)
        m_pPanel->RemoveAll(); // its icons point to the gallery
}

BOOL CZynRibbonGalleryCtrl::Create(const RECT& rect, CWnd* parent, UINT id)
{
    // Set before the window is created, since messages sent during creation already reach the
    // handlers.
    m_pPanel->m_pGallery = m_gallery.get();
    m_pPanel->m_bMenuMode = TRUE;
    if (!CZynRibbonPanelMenuBar::Create(parent, WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_CLIPCHILDREN, id))
        return FALSE;
    SetOwner(parent);
    // The base class's Create takes no rectangle, so the position and size follow here.
    SetWindowPos(nullptr, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top,
                 SWP_NOZORDER | SWP_NOACTIVATE);
    RecalcLayout();
    return TRUE;
}

void CZynRibbonGalleryCtrl::RecalcLayout()
{
    if (!m_hWnd)
        return;
    CZynRibbonElementArray elements;
    m_gallery->UpdateIconMode();
    m_gallery->GetMenuElements(elements);
    AddElements(nullptr, elements, 0, FALSE, FALSE);
    LayoutButtons();
    Invalidate();
}

// --- Selection

CZynRibbonPaletteIcon* CZynRibbonGalleryCtrl::GetShownIcon(int index) const
{
    // The index is the gallery's, not the position on the panel, which may hold elements other
    // than icons.
    for (int i = 0; m_pPanel && i < m_pPanel->GetCount(); i++)
        if (auto* icon = DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, m_pPanel->GetElement(i));
            icon && icon->GetIndex() == index)
            return icon;
    return nullptr;
}

void CZynRibbonGalleryCtrl::SelectItem(int index)
{
    // The parent is not told. Code that acts for the user, such as OnKey, calls ReportSelection
    // afterwards.
    m_gallery->SelectItem(index, FALSE, FALSE);
    ShowItem(index);
}

// The copies on the panel follow the gallery.
void CZynRibbonGalleryCtrl::ShowItem(int index)
{
    for (int i = 0; m_pPanel && i < m_pPanel->GetCount(); i++)
        if (auto* icon = DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, m_pPanel->GetElement(i)))
            icon->m_bChecked = icon->GetIndex() == index;
    if (CZynRibbonPaletteIcon* icon = GetShownIcon(index))
        m_pPanel->EnsurePaletteIconVisible(icon, TRUE);
    if (m_hWnd)
        Invalidate();
}

void CZynRibbonGalleryCtrl::ReportSelection()
{
    CWnd* parent = GetParent();
    // Sent rather than posted, because lParam points to an icon on the panel, which a later layout
    // may replace.
    if (CZynRibbonPaletteIcon* icon = GetShownIcon(GetSelectedItem()); icon && AfxGetSafeHwnd(parent))
        parent->SendMessage(ZYLM_ON_HIGHLIGHT_RIBBON_LIST_ITEM, WPARAM(icon->GetIndex()), LPARAM(icon));
}

void CZynRibbonGalleryCtrl::OnActivateItem(BOOL)
{
    if (CWnd* parent = GetParent(); AfxGetSafeHwnd(parent))
        parent->SendMessage(WM_COMMAND, WPARAM(GetDlgCtrlID()), LPARAM(m_hWnd));
}

// A click on an icon has selected it already.
void CZynRibbonGalleryCtrl::OnClickButton(CZynRibbonButton*, CPoint)
{
    ShowItem(GetSelectedItem());
}

// --- Mouse and keyboard

void CZynRibbonGalleryCtrl::OnLButtonDown(UINT flags, CPoint point)
{
    // Changing the focus runs foreign handlers, which may destroy this window. The local handle
    // can still be tested after that, and again after the base class has handled the press.
    const HWND hwnd = m_hWnd;
    if (GetFocus() != this)
        SetFocus();
    if (!IsWindow(hwnd))
        return;
    CZynRibbonPanelMenuBar::OnLButtonDown(flags, point);
    if (IsWindow(hwnd))
        m_pressed = DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, m_pPanel->GetHighlighted());
}

void CZynRibbonGalleryCtrl::OnLButtonUp(UINT flags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    // Read before the base class runs, since the click selects the icon there.
    const int before = GetSelectedItem();
    const WeakRef<CZynRibbonPaletteIcon> pressed = std::exchange(m_pressed, nullptr);
    CZynRibbonPanelMenuBar::OnLButtonUp(flags, point);
    if (!IsWindow(hwnd))
        return;
    // With item 2 selected and m_bClickActivates set, a click on 5 selects and reports 5, because
    // its index differs from the earlier 2. The next click on 5 finds it already selected and
    // activates it. An icon that was pressed but is no longer highlighted at release activates
    // nothing.
    if (m_bClickActivates && pressed && pressed == m_pPanel->GetHighlighted() && pressed->GetIndex() == before)
        OnActivateItem(TRUE);
    else if (GetSelectedItem() != before)
        ReportSelection();
}

void CZynRibbonGalleryCtrl::OnLButtonDblClk(UINT, CPoint)
{
    // Where single clicks activate, a double click must not send the command once more.
    if (!m_bClickActivates)
        OnActivateItem(TRUE);
}

BOOL CZynRibbonGalleryCtrl::OnMouseWheel(UINT, short delta, CPoint)
{
    ScrollLines(GetWheelLines(delta));
    return TRUE;
}

BOOL CZynRibbonGalleryCtrl::OnKey(UINT key)
{
    // FALSE makes OnKeyDown pass the key on to the default handling.
    if (key == VK_TAB || key == VK_ESCAPE)
        return FALSE;
    const int before = GetSelectedItem(), count = m_gallery->GetItemCount();
    if (key == VK_RETURN || key == VK_SPACE) {
        // Without a selection the key is still consumed, but no command is sent.
        if (before >= 0)
            OnActivateItem(FALSE);
        return TRUE;
    }
    CZynRibbonPaletteIcon* icon = GetShownIcon(before);
    CRect client;
    GetClientRect(client);
    // Columns times rows makes a page. A client area of 400 by 250 with icons of 90 by 80 has 4
    // columns and 3 rows, so Page Down moves by 12. If the selected icon is not on the panel, both
    // count as 1.
    const int columns =
        icon && icon->GetRect().Width() > 0 ? std::max<int>(client.Width() / icon->GetRect().Width(), 1) : 1;
    const int rows =
        icon && icon->GetRect().Height() > 0 ? std::max<int>(client.Height() / icon->GetRect().Height(), 1) : 1;
    int index = before;
    switch (KeyAsShown(*this, key)) {
    case VK_LEFT: index--; break;
    case VK_RIGHT: index++; break;
    case VK_UP:
    // Up and Down go by position, not by index, since rows can differ in length. The result is -1
    // at the first or last row, which the range check below turns into no change.
    case VK_DOWN: index = icon ? FindInNextRow(*m_pPanel, key, icon) : 0; break;
    case VK_PRIOR: index -= columns * rows; break;
    case VK_NEXT: index += columns * rows; break;
    case VK_HOME: index = 0; break;
    case VK_END: index = count - 1; break;
    default: return FALSE;
    }
    if (key == VK_PRIOR || key == VK_NEXT)
        index = std::clamp(index, 0, count - 1);
    // Left on item 0 gives -1: the selection stays, yet the key counts as handled.
    if (count == 0 || index < 0 || index >= count || index == before)
        return TRUE;
    SelectItem(index);
    ReportSelection();
    return TRUE;
}

void CZynRibbonGalleryCtrl::OnKeyDown(UINT key, UINT, UINT)
{
    if (!OnKey(key))
        Default();
}

// --- As a control

void CZynRibbonGalleryCtrl::OnDestroy()
{
    if (m_pPanel)
        m_pPanel->RemoveAll();
    m_gallery->Clear();
    CZynRibbonPanelMenuBar::OnDestroy();
}

void CZynRibbonGalleryCtrl::OnSetFocus(CWnd* oldWindow)
{
    CZynRibbonPanelMenuBar::OnSetFocus(oldWindow);
    // The arrow keys need an item to start from. This first selection is not reported to the
    // parent.
    if (GetSelectedItem() < 0 && m_gallery->GetItemCount() > 0)
        SelectItem(0);
    m_gallery->m_bFocused = TRUE;
    Invalidate();
}

void CZynRibbonGalleryCtrl::OnKillFocus(CWnd* newWindow)
{
    CZynRibbonPanelMenuBar::OnKillFocus(newWindow);
    m_gallery->m_bFocused = FALSE;
    Invalidate();
}

void CZynRibbonGalleryCtrl::OnEnable(BOOL enable)
{
    CZynRibbonPanelMenuBar::OnEnable(enable);
    m_gallery->m_bDisabled = !enable;
    m_gallery->m_bDrawDisabledItems = TRUE;
    // The scroll bar is a window with an enabled state of its own, and it may not exist.
    if (m_wndVertScroll.m_hWnd)
        m_wndVertScroll.EnableWindow(enable);
    Invalidate();
}

void CZynRibbonGalleryCtrl::OnSize(UINT type, int cx, int cy)
{
    CZynRibbonPanelMenuBar::OnSize(type, cx, cy);
    // The icons remain the same; only their places depend on the size.
    LayoutButtons();
}

LRESULT CZynRibbonGalleryCtrl::OnEraseScrollBar(WPARAM, LPARAM lParam)
{
    const auto* info = reinterpret_cast<CZynScrollBarDrawInfo*>(lParam);
    if (!info || !info->pDC)
        return FALSE;
    // Paints the menu background beneath the scroll bar, so that it matches the panel.
    Theme().FillRibbonMenuArea(info->pDC, info->rect);
    return TRUE;
}

LRESULT CZynRibbonGalleryCtrl::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    RecalcLayout();
    // The rebuilt panel needs the selected icon checked and scrolled into view again.
    ShowItem(GetSelectedItem());
    return result;
}
