/*
 * Lays out, paints and runs a status bar whose elements stand in two lists: one runs on from the
 * left end, the other keeps its place at the right. The bar owns what is added to it until
 * RemoveAllElements discards it. PlaceElements gives each element a rectangle, and painting, hit
 * testing and the search for a tab stop pass over empty ones. So m_bVisible tells what is wanted,
 * while an empty rectangle can also mean that there was no room. A context menu built from the
 * labelled elements switches m_bVisible, and SaveState and LoadState keep it in the registry.
 */
#include "ribbon/ZynRibbonStatusBar.h"

#include <algorithm>

#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynRegistry.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/Discard.h"
#include "ribbon/ZynRibbonPanelMenu.h"
#include "ribbon/ZynRibbonSeparator.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonStatusBar, CZynRibbonBar)
IMPLEMENT_DYNCREATE(CZynRibbonStatusBarCustomizeButton, CZynRibbonButton)

namespace
{

// A menu item sends this to the bar after it has shown or hidden an element, because the bar has
// then been repainted beneath the open menu.
constexpr UINT UpdateMenuShadowsMessage = WM_USER + 101;
constexpr UINT RedrawNow = RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE;
constexpr int VertMargin = 2; // in pixels at 96 DPI
// The strip along the bottom edge that resizes the frame; like VertMargin it is scaled before use.
constexpr int SizingHeight = 2;
constexpr UINT NoCommandOfOurs = 0xFFFF; // menu items without a command have an arrow
constexpr int LongestText = 50;          // of an element in the menu

// It has the bar's colours.
void RedrawBorderBeside(CFrameWnd* frame)
{
    // Sent, not posted, so the border is repainted before the caller goes on and does not lag
    // behind the bar.
    if (frame && Theme().IsFrameLinkedToStatusBar())
        frame->SendMessage(WM_NCPAINT);
}

} // namespace

BEGIN_MESSAGE_MAP(CZynRibbonStatusBar, CZynRibbonBar)
ON_WM_SIZE()
ON_WM_MOVE()
ON_WM_SYSCOMMAND()
ON_WM_SHOWWINDOW()
ON_WM_SETFOCUS()
ON_WM_NCHITTEST()
ON_MESSAGE(UpdateMenuShadowsMessage, &CZynRibbonStatusBar::OnUpdateMenuShadows)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynRibbonStatusBar::OnDpiChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &CZynRibbonStatusBar::OnAfterChangeUILanguage)
END_MESSAGE_MAP()

CZynRibbonStatusBar::CZynRibbonStatusBar() : CZynRibbonBar(FALSE)
{
    m_bQATVisible = FALSE;
}

CZynRibbonStatusBar::~CZynRibbonStatusBar()
{
    RemoveAllElements();
}

BOOL CZynRibbonStatusBar::Create(CWnd* parent, DWORD style, UINT id)
{
    SetBarStyle(style & 0x0040FFFF);
    const CString windowClass = SystemInfo().RegisterWindowClass(u"ZynRibbonStatusBar");
    // The bar starts without a size. OnSize places the elements once it gets one.
    if (!CWnd::Create(windowClass, nullptr, style | WS_CLIPSIBLINGS, CRect(0, 0, 0, 0), parent, id))
        return FALSE;
    // Without a library frame the bar is still created, but it is not registered with one.
    if (CZynLibraryFrame* frame = CZynLibraryFrame::Of(parent))
        frame->AddControlBar(this, TRUE);
    return TRUE;
}

// --- Elements

template <class Visit>
void CZynRibbonStatusBar::ForEachElement(Visit visit) const
{
    // The main list comes first, each list in the order of adding, which decides who wins in
    // FindElement and who gets the focus first. A visitor cannot stop the walk, so searches test
    // whether they have already found something. It must not add or remove elements, as that would
    // invalidate the iteration.
    for (const Items* items : {&m_main, &m_extended})
        for (const Item& item : *items)
            visit(item);
}

void CZynRibbonStatusBar::Add(Items& items, CZynBaseRibbonElement* element, LPCTSTR label, BOOL visible)
{
    element->SetParentRibbonBar(this);
    element->m_bOnStatusBar = TRUE;
    element->m_bVisible = visible;
    element->SetPadding(m_sizeMargins);
    items.push_back({element, label});
    // The menu items are kept between uses and would lack the new element; the next context menu
    // builds them again.
    RemoveCustomizeItems();
    PostRecalcLayout();
}

void CZynRibbonStatusBar::ApplyMargins()
{
    // Add gives the margins to new elements only, so after a change of m_sizeMargins those already
    // here need this.
    ForEachElement([this](const Item& item) { item.element->SetPadding(m_sizeMargins); });
}

void CZynRibbonStatusBar::AddElement(CZynBaseRibbonElement* element, LPCTSTR label, BOOL visible)
{
    Add(m_main, element, label, visible);
}

void CZynRibbonStatusBar::AddExtendedElement(CZynBaseRibbonElement* element, LPCTSTR label, BOOL visible)
{
    Add(m_extended, element, label, visible);
    if (auto* pane = DYNAMIC_DOWNCAST(CZynRibbonStatusBarPane, element))
        pane->m_bExtended = TRUE;
}

void CZynRibbonStatusBar::AddSeparator()
{
    // The empty label keeps separators out of the context menu.
    AddElement(new CZynRibbonSeparator, u"");
}

void CZynRibbonStatusBar::RemoveAllElements()
{
    // The menu items hold plain pointers to the elements, so they must go before the elements do.
    // The lists are cleared last, since the walk that discards the elements still needs them.
    RemoveCustomizeItems();
    OnElementsChanged();
    ForEachElement([](const Item& item) { ribbon::Discard(item.element); });
    m_main.clear();
    m_extended.clear();
    PostRecalcLayout();
}

void CZynRibbonStatusBar::RemoveCustomizeItems()
{
    for (int i = 0; i < m_customizeItems.GetSize(); ++i)
        ribbon::Discard(m_customizeItems[i]);
    m_customizeItems.RemoveAll();
}

CZynBaseRibbonElement* CZynRibbonStatusBar::GetElement(int index) const
{
    return index >= 0 && index < GetElementCount() ? m_main[index].element : nullptr;
}

CZynBaseRibbonElement* CZynRibbonStatusBar::GetExtendedElement(int index) const
{
    return index >= 0 && index < GetExtendedElementCount() ? m_extended[index].element : nullptr;
}

CZynBaseRibbonElement* CZynRibbonStatusBar::FindElement(UINT id) const
{
    CZynBaseRibbonElement* found = nullptr;
    ForEachElement([&](const Item& item) {
        if (!found)
            found = item.element->FindByID(id);
    });
    return found;
}

BOOL CZynRibbonStatusBar::IsExtendedElement(const CZynBaseRibbonElement* element) const
{
    return std::any_of(m_extended.begin(), m_extended.end(),
                       [element](const Item& item) { return item.element == element; });
}

void CZynRibbonStatusBar::ShowElement(CZynBaseRibbonElement* element, BOOL show)
{
    if (element->m_bVisible == show)
        return;
    element->m_bVisible = show;
    // Before there is a window only the flag changes; the first layout takes it into account.
    if (!GetSafeHwnd())
        return;
    AdjustLayout();
    RedrawWindow(nullptr, nullptr, RedrawNow);
}

// --- Layout

CSize CZynRibbonStatusBar::CalcFixedLayout(BOOL, BOOL)
{
    constexpr int unlimited = 32767;
    // Measuring needs a device context of the window, so until there is one the bar asks for no
    // height.
    if (!GetSafeHwnd())
        return CSize(unlimited, 0);
    const CZynDpiContextScope resolution(this);
    CClientDC dc(this);
    CFont* before = dc.SelectObject(GetFont());
    // The line height of the font is the least height, so an empty bar is still as tall as its
    // text. Hidden elements are measured too, so that the bar need not grow when one of them is
    // shown.
    int height = dc.GetTextExtent(u"Ag", 2).cy;
    ForEachElement([&](const Item& item) {
        if (!item.element->IsSeparator())
            height = std::max<int>(height, item.element->GetMediumSize(&dc).cy);
    });
    dc.SelectObject(before);
    // At 96 DPI a tallest element of 22 gives 22 + 2 * 2 + 2 = 28. The last 2 are the pixel rows
    // at the top and bottom that PlaceElements leaves free, and are not scaled.
    return CSize(unlimited, height + 2 * CZynCommonTools::ScaleByDpi(VertMargin, this) + 2);
}

// Elements that reach beyond the right end have no place. Answers where the next would begin.
int CZynRibbonStatusBar::Place(CDC* dc, const Items& items, int x, int right, const CRect& area, BOOL measureOnly)
{
    for (const Item& item : items) {
        CZynBaseRibbonElement& element = *item.element;
        CRect rect(0, 0, 0, 0);
        if (element.m_bVisible) {
            element.m_bIntermediate = TRUE;
            element.m_bCompact = FALSE;
            element.MeasureText(dc);
            const int width = element.IsSeparator() ? element.GetLargeSize(dc).cx : element.GetMediumSize(dc).cx;
            if (x + width <= right)
                rect.SetRect(x, area.top, x + width, area.bottom);
            // The position advances even when the element did not fit, so a narrower one further
            // on cannot slip into the gap. With x = 0, right = 100 and widths 40, 70 and 30, the
            // first gets 0 to 40, the second would end at 110, and the third then starts at 110
            // and is left out too.
            x += width;
        }
        // Hidden elements and those without room get their empty rectangle here as well; otherwise
        // they would still be painted and hit at their old place.
        if (!measureOnly) {
            element.SetRect(rect);
            element.OnRectChanged(dc);
        }
    }
    return x;
}

void CZynRibbonStatusBar::PlaceSizeGrip()
{
    // Both rectangles stay empty when the frame is maximized or has no sizing border, and
    // OnNcHitTest then leaves the mouse to the elements.
    m_rectSizeGrip.SetRectEmpty();
    m_rectSizing.SetRectEmpty();
    const CFrameWnd* frame = GetFrame();
    if (!frame || frame->IsZoomed() || !(frame->GetStyle() & WS_THICKFRAME))
        return;
    CRect client;
    GetClientRect(&client);
    // The grip is a square as wide as a vertical scroll bar, but never taller than the bar itself.
    const int size = std::min<int>(client.Height(), CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL));
    m_rectSizeGrip.SetRect(client.right - size, client.bottom - size, client.right, client.bottom);
    m_rectSizing = client;
    m_rectSizing.top = client.bottom - CZynCommonTools::ScaleByDpi(SizingHeight, this);
}

void CZynRibbonStatusBar::AdjustLayout()
{
    if (!GetSafeHwnd())
        return;
    // The border beside the bar is repainted only if the right-hand part now begins elsewhere,
    // which spares the frame a repaint at each layout.
    const int before = m_rectExtended.left;
    PlaceElements();
    if (m_rectExtended.left != before)
        RedrawBorderBeside(GetFrame());
}

void CZynRibbonStatusBar::PlaceElements()
{
    const CZynDpiContextScope resolution(this); // not for the frame, which draws its caption at its own place
    // This comes first because the width of the grip is taken off the area for the elements.
    PlaceSizeGrip();
    CRect area;
    GetClientRect(&area);
    area.right -= m_rectSizeGrip.Width();
    area.DeflateRect(0, 1);

    CClientDC dc(this);
    CFont* font = dc.SelectObject(GetFont());
    // What stands on the right keeps its place; the others take what is left.
    const int width = Place(&dc, m_extended, 0, 0, area, TRUE);
    m_rectExtended = area;
    // With an area from 0 to 500 and 180 for the right-hand elements, these begin at 320 and the
    // main ones share 0 to 320. If they needed 600, they would begin at 0, those reaching beyond
    // 500 would be dropped, and nothing would be left for the main ones.
    m_rectExtended.left = std::max<int>(area.left, area.right - width);
    Place(&dc, m_extended, m_rectExtended.left, area.right, area, FALSE);
    Place(&dc, m_main, area.left, m_rectExtended.left, area, FALSE);
    dc.SelectObject(font);
}

// --- Drawing

void CZynRibbonStatusBar::DoPaint(CDC* dc)
{
    const CZynDpiContextScope resolution(this);
    CRect client;
    GetClientRect(&client);
    OnFillBackground(dc, client);
    CFont* before = dc->SelectObject(GetFont());
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(SystemInfo().m_clrBarText);
    ForEachElement([dc](const Item& item) {
        if (!item.element->GetRect().IsRectEmpty())
            item.element->OnDraw(dc);
    });
    if (!m_rectSizeGrip.IsRectEmpty())
        Theme().DrawStatusBarSizeBox(dc, nullptr, m_rectSizeGrip);
    dc->SelectObject(before);
}

// --- Input

CZynBaseRibbonElement* CZynRibbonStatusBar::HitTest(CPoint point, BOOL, BOOL)
{
    CZynBaseRibbonElement* hit = nullptr;
    ForEachElement([&](const Item& item) {
        if (!hit && item.element->GetRect().PtInRect(point))
            hit = item.element->HitTest(point);
    });
    return hit;
}

void CZynRibbonStatusBar::CollectVisible(Elements& elements)
{
    elements.RemoveAll();
    ForEachElement([&](const Item& item) {
        if (!item.element->GetRect().IsRectEmpty())
            item.element->CollectVisible(elements);
    });
}

CZynBaseRibbonElement* CZynRibbonStatusBar::GetDroppedDown() const
{
    CZynBaseRibbonElement* found = nullptr;
    ForEachElement([&](const Item& item) {
        if (!found)
            found = item.element->GetDroppedDown();
    });
    return found;
}

CZynBaseRibbonElement* CZynRibbonStatusBar::GetFocused() const
{
    CZynBaseRibbonElement* found = nullptr;
    ForEachElement([&](const Item& item) {
        if (!found)
            found = item.element->GetFocused();
    });
    return found;
}

void CZynRibbonStatusBar::OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHandler)
{
    // Hidden elements are updated too, so one that is switched on later already shows its current
    // state.
    CZynRibbonCmdUI state;
    state.m_pOther = this;
    ForEachElement([&](const Item& item) { item.element->OnUpdateCmdUI(&state, target, disableIfNoHandler); });
}

LRESULT CZynRibbonStatusBar::OnNcHitTest(CPoint point)
{
    CPoint client = point;
    ScreenToClient(&client);
    // While an element is pressed, the grip and the edge do not claim the mouse.
    if (!GetPressedElement() && !m_rectSizeGrip.IsRectEmpty()) {
        if (m_rectSizeGrip.PtInRect(client)) {
            // With the answer below, Windows treats the mouse as outside the client area, so an
            // element that was highlighted has to be reset now.
            ResetMouseState();
            // In a mirrored window the right end of the client area is on the left of the screen,
            // so the other corner has to be named.
            return GetExStyle() & WS_EX_LAYOUTRTL ? HTBOTTOMLEFT : HTBOTTOMRIGHT;
        }
        if (m_rectSizing.PtInRect(client)) {
            ResetMouseState();
            return HTBOTTOM;
        }
    }
    return Default();
}

void CZynRibbonStatusBar::OnSysCommand(UINT id, LPARAM lParam)
{
    // The low four bits of a size command carry the direction, so they are masked for the
    // comparison but passed on to the frame: 0xF008, the bottom right corner, becomes 0xF000,
    // which is SC_SIZE. Without the forwarding Windows would try to size the bar instead of the
    // frame.
    CFrameWnd* frame = m_bForwardSize && (id & 0xFFF0) == SC_SIZE ? CZynSystemInfo::FindParentFrame(this) : nullptr;
    if (frame)
        frame->SendMessage(WM_SYSCOMMAND, id, lParam);
    else
        Default();
}

void CZynRibbonStatusBar::OnSize(UINT type, int cx, int cy)
{
    CZynRibbonBar::OnSize(type, cx, cy);
    AdjustLayout();
    RedrawWindow(nullptr, nullptr, RedrawNow);
}

void CZynRibbonStatusBar::OnMove(int x, int y)
{
    CZynRibbonBar::OnMove(x, y);
    RedrawBorderBeside(GetFrame());
}

void CZynRibbonStatusBar::OnShowWindow(BOOL show, UINT status)
{
    CZynRibbonBar::OnShowWindow(show, status);
    // A linked frame is drawn differently with and without the bar. The message is posted, so the
    // frame handles it after the bar has finished showing or hiding.
    if (!m_bDontNotifyFrame && Theme().IsFrameLinkedToStatusBar())
        if (CFrameWnd* frame = GetFrame())
            frame->PostMessage(ZYLM_CHANGEVISUALMANAGER);
}

void CZynRibbonStatusBar::OnSetFocus(CWnd* oldWindow)
{
    CZynControlBar::OnSetFocus(oldWindow);
    Elements elements;
    // Only elements with a place are collected. If none of them is a tab stop, the bar itself
    // keeps the focus.
    CollectVisible(elements);
    for (int i = 0; i < elements.GetSize(); ++i)
        if (elements[i]->IsTabStop()) {
            elements[i]->m_bFocused = TRUE;
            elements[i]->OnSetFocus(TRUE);
            elements[i]->Redraw();
            return;
        }
}

LRESULT CZynRibbonStatusBar::OnUpdateMenuShadows(WPARAM, LPARAM)
{
    CRect rect;
    GetWindowRect(&rect);
    CZynPopupMenu::UpdateAllShadows(rect);
    return 0;
}

LRESULT CZynRibbonStatusBar::OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam)
{
    // The base class changes m_nDpi, so the old value must be read first; the elements need both.
    // They are placed only after all of them have been told.
    const UINT before = m_nDpi;
    const LRESULT result = CZynRibbonBar::OnDpiChangedAfterParent(wParam, lParam);
    ForEachElement([&](const Item& item) { item.element->OnChangeDPI(before, m_nDpi); });
    AdjustLayout();
    RedrawWindow(nullptr, nullptr, RedrawNow);
    return result;
}

LRESULT CZynRibbonStatusBar::OnAfterChangeUILanguage(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = CZynRibbonBar::OnAfterChangeUILanguage(wParam, lParam);
    // The items were made before the change of language, so they are dropped and built again when
    // next needed.
    RemoveCustomizeItems();
    return result;
}

// --- What the user wants to see

BOOL CZynRibbonStatusBar::OnShowRibbonContextMenu(CWnd* window, int x, int y, CZynBaseRibbonElement* element)
{
    if (window != this)
        return FALSE; // in one of its menus, which would stay below this one
    // The items are built at first use and kept until elements are added or removed or the
    // language changes. Their check marks cannot become stale, as each item reads m_bVisible when
    // it is drawn.
    if (m_customizeItems.IsEmpty())
        ForEachElement([this](const Item& item) {
            if (!item.label.IsEmpty())
                m_customizeItems.Add(new CZynRibbonStatusBarCustomizeButton(item.element, item.label));
        });
    if (m_customizeItems.IsEmpty())
        return FALSE;
    auto* menu = new CZynRibbonPanelMenu(this, m_customizeItems);
    menu->GetPanelMenuBar().m_bDropDown = TRUE;
    menu->GetPanelMenuBar().m_bAllItemsAreMenu = TRUE;
    return menu->Create(this, x, y, nullptr);
}

BOOL CZynRibbonStatusBar::SaveState(LPCTSTR profileName, int index, UINT id)
{
    // Stored as pairs: command 200 hidden and 201 shown give 200, 0, 201, 1. Elements without a
    // command are left out, since LoadState would have nothing to find them by.
    CDWordArray state; // each command, and whether it is shown
    ForEachElement([&](const Item& item) {
        if (item.element->HasCommand()) {
            state.Add(item.element->GetID());
            state.Add(item.element->m_bVisible);
        }
    });
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry();
    const BOOL saved =
        registry.CreateKey(GetStateKey(u"ZynRibbonStatusBars", u"ZylRibbonStatusBar", profileName, index, id)) &&
        registry.Write(u"Elements", state);
    // The call stands first so that the base class saves its part even if the registry could not
    // be written here.
    return CZynControlBar::SaveState(profileName, index, id) && saved;
}

BOOL CZynRibbonStatusBar::LoadState(LPCTSTR profileName, int index, UINT id)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    CDWordArray state;
    // The elements must already have been added. Pairs are matched by command, not by position, so
    // elements may have come, gone or moved since; unknown commands and an odd last value are
    // ignored. Without a stored state each element keeps its present visibility.
    if (registry.Open(GetStateKey(u"ZynRibbonStatusBars", u"ZylRibbonStatusBar", profileName, index, id)) &&
        registry.Read(u"Elements", state))
        for (int i = 0; i + 1 < state.GetSize(); i += 2)
            if (CZynBaseRibbonElement* element = FindElement(state[i]))
                element->m_bVisible = state[i + 1] != 0;
    // The flags were set directly, not through ShowElement, so that one layout serves them all.
    AdjustLayout();
    return CZynControlBar::LoadState(profileName, index, id);
}

// --- Items of its menu

CZynRibbonStatusBarCustomizeButton::CZynRibbonStatusBarCustomizeButton(CZynBaseRibbonElement* element, LPCTSTR label)
{
    // A plain pointer that is not owned; the item must not outlive the element.
    m_dwData = reinterpret_cast<DWORD_PTR>(element);
    SetText(label ? label : u"");
    // The menu stays open, so the user can switch several elements in a row.
    SetDontCloseParentPopup(TRUE);
}

CString CZynRibbonStatusBarCustomizeButton::GetElementText() const
{
    CString text = GetElement() ? GetElement()->GetText() : CString();
    return text.GetLength() > LongestText ? text.Left(LongestText - 1) : text;
}

CSize CZynRibbonStatusBarCustomizeButton::GetMediumSize(CDC* dc)
{
    CSize size = CZynRibbonButton::GetMediumSize(dc);
    size.cx += 2 * size.cy;
    // OnDraw puts the element's current text in a second column; this makes room for it and for a
    // gap of four margins.
    if (const CString text = GetElementText(); !text.IsEmpty())
        size.cx += dc->GetTextExtent(text).cx + 4 * m_sizeMargin.cx;
    return size;
}

void CZynRibbonStatusBarCustomizeButton::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty() || !GetElement())
        return;
    // A copy, because the shortcut and the current text are added to it; in m_strText they would
    // pile up with each paint.
    CString text = m_strText;
    GetElement()->ReplaceShortcutText(text);
    // The tab sets off the second column, as it does for shortcuts in ordinary menus.
    if (const CString own = GetElementText(); !own.IsEmpty())
        text += u'\t' + own;
    // A temporary toolbar menu item does the drawing, so that this one looks like those of other
    // menus.
    CZynToolbarMenuButton item(NoCommandOfOurs, nullptr, -1, text);
    item.m_bText = TRUE;
    item.m_bImage = FALSE;
    if (GetElement()->m_bVisible)
        item.SetStyle(CZynToolbarButton::Checked);
    item.OnChangeParentWnd(GetParentWnd());
    item.SetRect(m_rect);
    item.DrawMenuItem(dc, m_rect, nullptr, FALSE, IsHighlighted() || IsFocused(), TRUE);
}

void CZynRibbonStatusBarCustomizeButton::OnClick(CPoint)
{
    CZynBaseRibbonElement* element = GetElement();
    auto* bar = element ? DYNAMIC_DOWNCAST(CZynRibbonStatusBar, element->GetOwnerRibbonBar()) : nullptr;
    if (!bar)
        return;
    bar->ShowElement(element, !element->m_bVisible);
    // This must follow ShowElement, since the check mark is read from m_bVisible.
    Redraw();
    if (AfxGetSafeHwnd(bar))
        bar->SendMessage(UpdateMenuShadowsMessage);
}

BOOL CZynRibbonStatusBarCustomizeButton::SendCommand(BOOL)
{
    // The item has no command for the frame: choosing it in this way does the same as a click, and
    // TRUE reports it as done. OnClick ignores the point.
    OnClick(m_rect.TopLeft());
    return TRUE;
}
