/*
 * Shows a popup with a list of panes and a list of documents, moves a selection through them by
 * key or mouse, and goes to the selected window once the held modifier keys change. Open fills
 * both lists before the window exists, then selects, places and shows, and at last takes the mouse
 * and starts a timer. Painting, hit testing and keys rely on the rectangles that LayoutItems gives
 * the items, so a new nFirst needs a new layout. m_pSelected points into the item vectors, which
 * must not change in size after SelectFirst. The object is on the heap and dies with its window.
 */
#include "frames/ZynWindowsNavigator.h"

#include <algorithm>

#include "app/ZynKeyboardManager.h"
#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/KeyAsShown.h"
#include "core/TranslatedText.h"
#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "drawing/ZynGlyphImages.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynLibraryFrame.h"
#include "frames/ZynMDIFrameWnd.h"
#include "resources/frames/Ids.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT_PTR KeysTimer = 1;
// The keys are polled, since the popup has no focus and gets no message of its own when one is
// released.
constexpr UINT KeysInterval = 10; // in milliseconds
constexpr int MaxColumns = 4;
// A short list still asks for six rows of height, so two items don't make a flat strip.
constexpr size_t MinRows = 6;
constexpr int Margin = 10, ColumnWidth = 180, ListHeight = 200, ItemGap = 6; // at 96 DPI

// Asks for the keys as they are now, not as of the last message taken from the queue. Shift is
// left out on purpose: pressing it to go backwards must not look like a change that ends the
// switching.
int GetModifierState()
{
    return (::GetAsyncKeyState(VK_CONTROL) < 0 ? FCONTROL : 0) | (::GetAsyncKeyState(VK_MENU) < 0 ? FALT : 0);
}

}

IMPLEMENT_DYNAMIC(CZynWindowsNavigator, CWnd)

BEGIN_MESSAGE_MAP(CZynWindowsNavigator, CWnd)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_TIMER()
ON_WM_KEYDOWN()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_MOUSEACTIVATE()
ON_WM_CAPTURECHANGED()
END_MESSAGE_MAP()

CZynWindowsNavigator::CZynWindowsNavigator(CZynFrameSupport& support)
    : m_hwndFrame(support.GetFrame()->m_hWnd), m_nModifiers(GetModifierState())
{
    m_Panes.options = support.m_navigatorOptions.panes;
    m_Documents.options = support.m_navigatorOptions.documents;
    CString text;
    ACCEL key{};
    // Where a command has no accelerator, the VK_TAB from the declaration stays.
    if (CZynKeyboardManager::FindDefaultAccelerator(support.m_nNextWindowCommand, text, support.GetFrame(), &key))
        m_nNextKey = key.key;
    if (CZynKeyboardManager::FindDefaultAccelerator(support.m_nPreviousWindowCommand, text, support.GetFrame(), &key))
        m_nPreviousKey = key.key;
}

// Only items with bOwnsIcon lose their icon here. Panes may set it through GetTabCaption; for
// documents it stays FALSE, so their icons are left alone.
CZynWindowsNavigator::~CZynWindowsNavigator()
{
    for (List* list : {&m_Panes, &m_Documents})
        for (const CZynNavigatorItem& item : list->items)
            if (item.bOwnsIcon)
                ::DestroyIcon(item.hIcon);
}

BOOL CZynWindowsNavigator::Open(CZynFrameSupport& support, BOOL backwards, HWND& hwndOpened)
{
    auto* navigator = new CZynWindowsNavigator(support);
    navigator->ListPanes();
    navigator->ListDocuments();
    // No window exists yet, so PostNcDestroy will not run and the object has to be deleted by
    // hand. Past this point at least one list has an item, which SelectFirst counts on.
    if (navigator->m_Panes.items.empty() && navigator->m_Documents.items.empty()) {
        delete navigator;
        return FALSE;
    }
    LPCTSTR windowClass = AfxRegisterWndClass(CS_SAVEBITS, ::LoadCursorW(nullptr, IDC_ARROW));
    // The popup is mirrored when the frame is, so both read in the same direction.
    const DWORD mirrored = support.GetFrame()->GetExStyle() & WS_EX_LAYOUTRTL;
    // One pixel is enough for now: Place measures text and DPI through this window, so the size
    // can be known only after it exists.
    if (!navigator->CreateEx(WS_EX_TOOLWINDOW | WS_EX_TOPMOST | WS_EX_NOACTIVATE | mirrored, windowClass, u"", WS_POPUP,
                             CRect(0, 0, 1, 1), support.GetFrame(), 0))
        return FALSE; // the object went with it
    hwndOpened = navigator->m_hWnd;
    navigator->SelectFirst(backwards);
    navigator->Place();
    navigator->ShowWindow(SW_SHOWNOACTIVATE);
    // With the mouse captured, clicks outside the popup arrive here too, and OnLButtonDown can
    // close it.
    navigator->SetCapture();
    navigator->SetTimer(KeysTimer, KeysInterval, nullptr);
    return TRUE;
}

// --- What there is to go to

void CZynWindowsNavigator::ListPanes()
{
    if (m_Panes.options.strCaption.IsEmpty())
        m_Panes.options.strCaption = LoadTranslatedText(IDS_ZYN_ACTIVE_TOOL_WINDOWS);
    CZynLibraryFrame* frame = CZynLibraryFrame::Of(FromHandlePermanent(m_hwndFrame));
    // Without a dock manager the list stays empty but has its caption.
    if (!frame || !frame->GetDockManager())
        return;
    CObList bars;
    frame->GetDockManager()->GetControlBarList(bars, TRUE, nullptr, TRUE);
    for (auto* pane : ObjectsOf<CZynDockingControlBar>(bars)) {
        const auto isListed = [pane](const CZynNavigatorItem& item) { return item.hwnd == pane->m_hWnd; };
        // Listed are panes that are visible or hide automatically. Tabbed bars that hold other
        // panes, panes tabbed among the documents and those already listed are passed over.
        if (!pane->GetSafeHwnd() || (!pane->IsVisible() && !pane->IsAutoHideMode()) || pane->IsMDITabbed() ||
            dynamic_cast<CZynBaseTabbedBar*>(pane) || !pane->AllowsMDITabbing() ||
            std::ranges::any_of(m_Panes.items, isListed))
            continue;
        CZynNavigatorItem item;
        item.bPane = TRUE;
        item.hwnd = pane->m_hWnd;
        pane->GetTabCaption(item.strName, item.strPath, item.hIcon, item.bOwnsIcon);
        // DrawItem uses DT_NOPREFIX, which would show both characters: "Find && Replace" has to
        // become "Find & Replace".
        item.strName.Replace(u"&&", u"&"); // one marks a key there
        m_bPaths |= !item.strPath.IsEmpty();
        // The pane with the focus goes to the front, because SelectFirst looks at the first one
        // only. The others keep their order.
        m_Panes.items.insert(HasFocusWithin(item.hwnd) ? m_Panes.items.begin() : m_Panes.items.end(), item);
    }
}

void CZynWindowsNavigator::ListDocuments()
{
    UINT caption = IDS_ZYN_ACTIVE_FILES;
    std::vector<CFrameWnd*> frames = CZynFrameSupport::GetFrames();
    // The documents of the frame that opened this come first; being stable, the partition keeps
    // the order of the other frames.
    std::ranges::stable_partition(frames, [this](CFrameWnd* frame) { return frame->m_hWnd == m_hwndFrame; });
    for (CFrameWnd* each : frames) {
        CZynLibraryFrame* frame = each->GetStyle() & WS_CHILD ? nullptr : CZynLibraryFrame::Of(each);
        if (!frame)
            continue;
        std::vector<CZynWindowListEntry> entries;
        frame->GetWindowList(entries);
        // One frame with entries that isn't an MDI frame is enough to change the caption for the
        // whole list.
        if (!entries.empty() && !dynamic_cast<CZynMDIFrameWnd*>(each))
            caption = IDS_ZYN_ACTIVE_VIEWS;
        for (const CZynWindowListEntry& entry : entries) {
            CZynNavigatorItem item;
            item.hwnd = entry.m_hWnd;
            // The document may belong to another frame than the one that opened this; ActivateItem
            // asks this one to activate it.
            item.hwndFrame = each->m_hWnd;
            item.strName = entry.m_strTitle;
            item.strPath = entry.m_strPath;
            item.hIcon = entry.m_hIcon;
            m_bPaths |= !item.strPath.IsEmpty();
            m_Documents.items.push_back(item);
        }
    }
    if (m_Documents.options.strCaption.IsEmpty())
        m_Documents.options.strCaption = LoadTranslatedText(caption);
}

// The document that was active before the present one, or the last.
void CZynWindowsNavigator::SelectFirst(BOOL backwards)
{
    // A pane is selected first if there are no documents or if it has the focus; otherwise the
    // choice falls on a document.
    if (!m_Panes.items.empty()) {
        CZynNavigatorItem& pane = m_Panes.items.front();
        if (m_Documents.items.empty() || HasFocusWithin(pane.hwnd)) {
            m_pSelected = &pane;
            return;
        }
    }
    // The list can't be empty here, so count - 1 doesn't wrap. With five documents this gives
    // index 1 forwards and 4 backwards; with a single one it is 0 either way.
    const size_t count = m_Documents.items.size();
    m_pSelected = &m_Documents.items[count == 1 ? 0 : backwards ? count - 1 : 1];
}

// --- Places

int CZynWindowsNavigator::GetRowHeight() const
{
    auto* self = const_cast<CZynWindowsNavigator*>(this);
    // The higher of text and icon, plus the gap: text of 15 and an icon of 16 give 22 at 96 DPI.
    return std::max(CZynCommonTools::GetTextHeight(self), int(CZynCommonTools::GetSmallIconSize(self).cy)) +
           CZynCommonTools::ScaleByDpi(ItemGap, self);
}

// Fills the columns from top to bottom and leaves an empty rectangle on what has no room. Eight
// items in one column of six rows: with nFirst 0, items 0 to 5 get a place and item 5 becomes the
// down arrow; with nFirst 3, item 2 is the up arrow, 3 to 7 are shown, and the answer is TRUE.
BOOL CZynWindowsNavigator::LayoutItems(List& list)
{
    const int height = GetRowHeight(), width = list.rect.Width() / list.nColumns;
    const int rows = std::max(1, list.rect.Height() / height);
    const int count = int(list.items.size());
    for (CZynNavigatorItem& item : list.items) {
        item.rect.SetRectEmpty();
        item.nScroll = 0;
    }
    // One item before nFirst is laid out as well, since its place is needed for the up arrow.
    const int room = rows * list.nColumns, from = list.nFirst > 0 ? list.nFirst - 1 : 0;
    const int shown = std::min(count - from, room);
    for (int i = 0; i < shown; i++) {
        // With six rows, the ninth item (i = 8) stands in column 1, row 2.
        const CPoint corner(list.rect.left + i / rows * width, list.rect.top + i % rows * height);
        list.items[size_t(from + i)].rect = CRect(corner, CSize(width, height));
    }
    if (list.nFirst > 0)
        list.items[size_t(from)].nScroll = -1;
    const BOOL fits = from + shown == count;
    if (!fits)
        list.items[size_t(from + shown - 1)].nScroll = 1;
    return fits;
}

void CZynWindowsNavigator::Place()
{
    auto scale = [this](int size) { return CZynCommonTools::ScaleByDpi(size, this); };
    const int margin = scale(Margin), column = scale(ColumnWidth), row = GetRowHeight();
    const int path = m_bPaths ? row : 0;
    // Both lists are equally high, so the longer one decides.
    const size_t longest = std::max({m_Panes.items.size(), m_Documents.items.size(), MinRows});
    int height = std::min(scale(ListHeight), int(longest) * row);
    // Each round adds a column for documents and a sixth of the height, until all documents fit or
    // there are four columns: 200 grows to 233, 271 and 316. Panes don't prolong the loop; they
    // stay in one column and scroll.
    for (;; m_Documents.nColumns++, height += height / 6) {
        const int top = margin + row;
        m_Panes.rect = CRect(margin, top, margin + column, top + height);
        // Without panes the documents move to the left margin.
        const int left = m_Panes.items.empty() ? margin : m_Panes.rect.right + margin;
        m_Documents.rect = CRect(left, top, left + m_Documents.nColumns * column, top + height);
        LayoutItems(m_Panes);
        if (LayoutItems(m_Documents) || m_Documents.nColumns == MaxColumns)
            break;
    }
    const int right = m_Documents.items.empty() ? m_Panes.rect.right : m_Documents.rect.right;
    // Without any path this line has no height and only the margin is left below the lists.
    m_rectPath = CRect(margin, m_Panes.rect.bottom, right, m_Panes.rect.bottom + path);
    CRect frame;
    ::GetWindowRect(m_hwndFrame, frame);
    const CSize size(right + margin, m_rectPath.bottom + margin);
    SetWindowPos(&wndTopMost, frame.CenterPoint().x - size.cx / 2, frame.CenterPoint().y - size.cy / 2, size.cx,
                 size.cy, SWP_NOACTIVATE);
}

// Items without room have an empty rectangle, which contains no point, so only what is on screen
// can be hit.
CZynNavigatorItem* CZynWindowsNavigator::ItemFromPoint(CPoint point)
{
    for (List* list : {&m_Panes, &m_Documents})
        for (CZynNavigatorItem& item : list->items)
            if (item.rect.PtInRect(point))
                return &item;
    return nullptr;
}

// --- Painting

void CZynWindowsNavigator::OnPaint()
{
    CPaintDC paint(this);
    CRect client;
    GetClientRect(client);
    // All is drawn into a bitmap and copied in one go; as OnEraseBkgnd draws nothing, there is no
    // flicker.
    CDC dc;
    dc.CreateCompatibleDC(&paint);
    CBitmap bitmap;
    bitmap.CreateCompatibleBitmap(&paint, client.Width(), client.Height());
    CBitmap* oldBitmap = dc.SelectObject(&bitmap);

    CZynDpiContextScope scope(this);
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    theme->DrawPopupWindowBackground(&dc, client);
    theme->DrawPopupWindowBorder(&dc, client);
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(theme->GetPopupDialogTextColor(this));
    CFont* oldFont = dc.SelectObject(CZynCommonTools::GetRegularFont(this));
    DrawList(dc, m_Panes);
    DrawList(dc, m_Documents);
    if (m_pSelected)
        dc.DrawText(m_pSelected->strPath, m_rectPath, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_PATH_ELLIPSIS);
    dc.SelectObject(oldFont);

    paint.BitBlt(0, 0, client.Width(), client.Height(), &dc, 0, 0, SRCCOPY);
    // The bitmap is destroyed before the device context, and GDI can't delete one that is still
    // selected.
    dc.SelectObject(oldBitmap);
}

void CZynWindowsNavigator::DrawList(CDC& dc, List& list)
{
    if (list.items.empty())
        return;
    // The caption stands in the row above the list, which Place keeps free by starting the lists
    // one row below the margin.
    CRect caption = list.rect;
    caption.bottom = caption.top;
    caption.top -= GetRowHeight();
    CFont* oldFont = dc.SelectObject(CZynCommonTools::GetBoldFont(this));
    dc.DrawText(list.options.strCaption, caption, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    dc.SelectObject(oldFont);
    for (const CZynNavigatorItem& item : list.items)
        if (!item.rect.IsRectEmpty())
            DrawItem(dc, item, list.options);
}

void CZynWindowsNavigator::DrawItem(CDC& dc, const CZynNavigatorItem& item, const CZynNavigatorListOptions& options)
{
    // An item at the edge of a scrolled list lends its place to an arrow, and its own name isn't
    // drawn.
    if (item.nScroll) {
        CZynGlyphImages::DrawCentered(&dc, item.nScroll > 0 ? CZynGlyphImages::Down : CZynGlyphImages::Up, item.rect);
        return;
    }
    // Kept so that the highlight's text color doesn't carry over to the items drawn next.
    const COLORREF plain = dc.GetTextColor();
    if (&item == m_pSelected) {
        // The theme's menu calls want a button; this one serves for the call alone and is never
        // shown.
        CZynToolbarMenuButton button;
        COLORREF text = Theme().GetMenuItemTextColor(&button, TRUE, FALSE);
        Theme().DrawMenuItemHighlight(&dc, &button, item.rect, text);
        dc.SetTextColor(text);
    }
    CRect rect = item.rect;
    const int gap = CZynCommonTools::ScaleByDpi(ItemGap, this);
    rect.DeflateRect(gap, 0);
    if (item.hIcon && options.bIcons) {
        const CSize icon = CZynCommonTools::GetSmallIconSize(this);
        ::DrawIconEx(dc.m_hDC, rect.left, rect.top + (rect.Height() - icon.cy) / 2, item.hIcon, icon.cx, icon.cy, 0,
                     nullptr, CZynCommonTools::GetDrawIconFlags(this));
        rect.left += icon.cx + gap;
    }
    const UINT ellipsis = options.bPathEllipsis ? DT_PATH_ELLIPSIS : DT_END_ELLIPSIS;
    dc.DrawText(item.strName, rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | ellipsis);
    dc.SetTextColor(plain);
}

// --- Selecting and going there

void CZynWindowsNavigator::SelectItem(CZynNavigatorItem* item)
{
    m_pSelected = item;
    Invalidate();
}

void CZynWindowsNavigator::ActivateItem(const CZynNavigatorItem* item)
{
    // A copy, because the item lies in a vector that is deleted with this object. For null the
    // copy has no window, so the popup just closes. After DestroyWindow no member may be used.
    const CZynNavigatorItem target = item ? *item : CZynNavigatorItem();
    DestroyWindow(); // it and the items are gone
    if (!::IsWindow(target.hwnd))
        return;
    if (!target.bPane) {
        if (CZynLibraryFrame* frame = CZynLibraryFrame::Of(CWnd::FromHandlePermanent(target.hwndFrame)))
            frame->ActivateListedWindow(target.hwnd);
        return;
    }
    if (auto* pane = WindowOf<CZynDockingControlBar>(target.hwnd))
        pane->ShowControlBar(TRUE, FALSE, TRUE);
    // Asked again, since showing the pane runs other code before the focus is set.
    if (::IsWindow(target.hwnd))
        ::SetFocus(target.hwnd);
}

void CZynWindowsNavigator::OnTimer(UINT_PTR)
{
    // The comparison is with the keys held at the opening: opened with Ctrl, it ends when Ctrl is
    // released, and also when Alt is added. ActivateItem deletes this object, so nothing may
    // follow it.
    if (GetModifierState() != m_nModifiers)
        ActivateItem(m_pSelected);
}

// Where a key leads from the selected item; null: it isn't one that moves.
CZynNavigatorItem* CZynWindowsNavigator::Move(List& list, int index, UINT key, BOOL backwards)
{
    // Up from the first item and Down from the last go over to the other list, or around in this
    // one if the other is empty.
    List& other = &list == &m_Panes ? m_Documents : m_Panes;
    const int count = int(list.items.size());
    const int rows = std::max(1, list.rect.Height() / GetRowHeight());
    // Rounded up: 14 items in rows of six make three columns. All items count, whether or not they
    // have room at present.
    const int columns = (count + rows - 1) / rows;
    switch (key) {
    case VK_HOME: return &list.items.front();
    case VK_END: return &list.items.back();
    case VK_UP:
        if (index == 0)
            return other.items.empty() ? &list.items.back() : &other.items.back();
        return &list.items[size_t(index - 1)];
    case VK_DOWN:
        if (index == count - 1)
            return other.items.empty() ? &list.items.front() : &other.items.front();
        return &list.items[size_t(index + 1)];
    case VK_LEFT:
    case VK_RIGHT: {
        // Left and right keep the row and go around. With 14 items in six rows, right from 13
        // (column 2, row 1) leads to 1; left from 4 leads to 16, which is cut to the last item,
        // 13.
        const int column = (index / rows + (key == VK_LEFT ? columns - 1 : 1)) % columns;
        return &list.items[size_t(std::min(column * rows + index % rows, count - 1))];
    }
    default: break;
    }
    if (key != VK_F6 && key != m_nNextKey && key != m_nPreviousKey)
        return nullptr;
    // These keys stay in their list and go around: with five items, backwards from 0 gives 4.
    return &list.items[size_t((index + (backwards ? count - 1 : 1)) % count)];
}

void CZynWindowsNavigator::OnKeyDown(UINT character, UINT, UINT)
{
    // Without this, Move would find no place for these keys and the popup would close as soon as
    // Shift is pressed.
    if (character == VK_SHIFT || character == VK_CONTROL || character == VK_MENU)
        return;
    if (character == VK_RETURN) {
        ActivateItem(m_pSelected);
        return;
    }
    List& list = m_pSelected->bPane ? m_Panes : m_Documents;
    // The index comes from the pointer, so the list must be the one that holds the selection. If
    // one key serves both directions, Shift decides; otherwise only the previous key goes back,
    // and F6 goes forwards.
    CZynNavigatorItem* next =
        Move(list, int(m_pSelected - list.items.data()), KeyAsShown(*this, character),
             m_nNextKey == m_nPreviousKey ? ::GetKeyState(VK_SHIFT) < 0 : character == m_nPreviousKey);
    // Any other key closes the popup without going anywhere.
    if (!next) {
        DestroyWindow();
        return;
    }
    List& target = next->bPane ? m_Panes : m_Documents;
    const int index = int(next - target.items.data()), count = int(target.items.size());
    // Scrolls by one until the item is shown as itself and not as an arrow. With eight items in
    // six rows, going from 4 to 5 meets the down arrow; nFirst 1 leaves it there, nFirst 2 moves
    // it on to item 6.
    while (next->rect.IsRectEmpty() || next->nScroll) {
        const int first = target.nFirst;
        const BOOL isBefore = index < first || next->nScroll < 0;
        target.nFirst = std::clamp(first + (isBefore ? -1 : 1), 0, count - 1);
        LayoutItems(target);
        // At the end of its range nFirst no longer changes; without this the loop could run
        // forever.
        if (target.nFirst == first)
            break;
    }
    SelectItem(next);
}

// --- The mouse, which is held as long as this is open

void CZynWindowsNavigator::OnLButtonDown(UINT, CPoint point)
{
    CRect client;
    GetClientRect(client);
    if (!client.PtInRect(point)) {
        DestroyWindow();
        return;
    }
    CZynNavigatorItem* item = ItemFromPoint(point);
    if (item && item->nScroll) {
        List& list = item->bPane ? m_Panes : m_Documents;
        // The step from 0 to 1 shows the same items, with the first turned into the up arrow;
        // later steps move the list.
        list.nFirst = std::clamp(list.nFirst + item->nScroll, 0, int(list.items.size()) - 1);
        LayoutItems(list);
        Invalidate();
    } else if (item) {
        // Pressing only selects; OnLButtonUp goes there.
        SelectItem(item);
    }
}

void CZynWindowsNavigator::OnLButtonUp(UINT, CPoint point)
{
    CZynNavigatorItem* item = ItemFromPoint(point);
    // The button must come up over the selected item, so one can press, drag away and release
    // without switching.
    if (item && item == m_pSelected)
        ActivateItem(item);
}

// Windows sends no WM_SETCURSOR while the mouse is captured, so the cursor is set at each move.
void CZynWindowsNavigator::OnMouseMove(UINT, CPoint point)
{
    ::SetCursor(ItemFromPoint(point) ? CZynCommonTools::GetDpiMetrics(this)->GetHandCursor()
                                     : ::LoadCursorW(nullptr, IDC_ARROW));
}

void CZynWindowsNavigator::OnCaptureChanged(CWnd* window)
{
    // Once another window has the mouse, clicks outside would go unnoticed, so this closes. It is
    // posted, so that the window isn't destroyed in the middle of the change. A plain release
    // gives no window and is ignored.
    if (window && window != this && IsWindowVisible())
        PostMessage(WM_CLOSE);
}
