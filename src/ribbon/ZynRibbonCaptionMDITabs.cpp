/*
 * Shows open MDI documents as tabs in the ribbon caption, where they can be activated, reordered,
 * closed and torn off. The item array holds the tabs first and three fixed items behind them, so a
 * tab index is also an array index. Added, removed, moved or renamed tabs ask for a new layout, in
 * which OnRectChanged places what fits and leaves the rest to the documents button. A tab's
 * checked flag records the active document; m_pFront names a tab shown first because its own place
 * has no room. Dragging runs a message loop of its own.
 */
#include "ribbon/ZynRibbonCaptionMDITabs.h"

#include <algorithm>
#include <memory>

#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynGdiPainter.h"
#include "frames/ZynMDIFrameWnd.h"
#include "frames/ZynMainClientAreaWnd.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/RibbonBarParts.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonCaptionMDITabs, CZynRibbonButtonsGroup)

namespace
{

const CRect Nowhere(0, 0, 0, 0);

// Null for a bar without a window and for a frame of another class, so callers test the result.
CZynMDIFrameWnd* GetMDIFrame(const CZynRibbonBar* bar)
{
    return DYNAMIC_DOWNCAST(CZynMDIFrameWnd, AfxGetSafeHwnd(bar) ? bar->GetFrame() : nullptr);
}

// The tab under the mouse, once it has left the caption.
class TabPicture : public CWnd
{
public:
    TabPicture(CZynRibbonBar& bar, CZynRibbonCaptionMDITab& tab) : m_bar(bar), m_tab(&tab)
    {
        // One pixel more on each side: a tab of 120 x 24 gets a window of 122 x 26, and WM_PAINT
        // deflates it by one again before the tab draws.
        const CRect rect(CPoint(0, 0), tab.GetRect().Size() + CSize(2, 2)); // with its frame
        // Created hidden; the first Follow shows it. Disabled and without activation, it takes
        // neither the mouse nor the focus from the drag.
        CreateEx(WS_EX_TOOLWINDOW | WS_EX_TOPMOST | WS_EX_NOACTIVATE,
                 AfxRegisterWndClass(CS_SAVEBITS, LoadCursorW(nullptr, IDC_ARROW)), u"", WS_POPUP | WS_DISABLED, rect,
                 &bar, 0);
    }
    // Destroyed here, while WindowProc is still the one of this class.
    ~TabPicture() override { DestroyWindow(); }

    void Follow(CPoint cursor)
    {
        CRect rect;
        GetWindowRect(&rect);
        SetWindowPos(&wndTopMost, cursor.x - rect.Width() / 2, cursor.y - rect.Height() / 2, 0, 0,
                     SWP_NOSIZE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
    }

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message != WM_PAINT)
            return CWnd::WindowProc(message, wParam, lParam);
        CPaintDC dc(this);
        CRect client;
        GetClientRect(client);
        dc.FillRect(client, &SystemInfo().m_brBtnFace);
        if (m_tab) {
            // The real tab is lent to the picture: it draws at its own rectangle, so that is set
            // to the client area and put back afterwards. Otherwise the caption would look for the
            // tab at the picture's coordinates.
            const CRect place = m_tab->GetRect();
            CFont* font = dc.SelectObject(m_bar.GetFont());
            const int mode = dc.SetBkMode(TRANSPARENT);
            CRect rect = client;
            rect.DeflateRect(1, 1);
            m_tab->SetRect(rect);
            m_tab->OnDraw(&dc);
            m_tab->SetRect(place);
            dc.SetBkMode(mode);
            dc.SelectObject(font);
        }
        dc.Draw3dRect(client, SystemInfo().m_clrBtnShadow, SystemInfo().m_clrBtnShadow);
        return 0;
    }

private:
    CZynRibbonBar& m_bar;
    WeakRef<CZynRibbonCaptionMDITab> m_tab;
};

} // namespace

// The three buttons must be added in the order of FixedItem, because GetFixed casts them by
// position. SetParams comes last, since it already reaches for the documents button.
CZynRibbonCaptionMDITabs::CZynRibbonCaptionMDITabs(const CZynMDITabsParams& params) : m_params(params)
{
    auto* newTab = new CZynRibbonCaptionMDINewTab;
    newTab->SetToolTipText(LoadRibbonText(IDS_ZYN_NEW_DOCUMENT));
    AddButton(newTab);
    AddButton(new CZynRibbonCaptionMDIDocumentsButton);
    AddButton(new CZynRibbonMDITabsTitle);
    SetParams(params);
}

CZynRibbonCaptionMDITabs::~CZynRibbonCaptionMDITabs()
{
    // The client area was handed this object in SetParentRibbonBar, so it has to let go of it
    // before the object dies.
    if (CZynMainClientAreaWnd* client = GetClientArea(); client && client->HasCaptionTabs())
        client->AttachCaptionTabs(nullptr);
}

void CZynRibbonCaptionMDITabs::SetParams(const CZynMDITabsParams& params)
{
    m_params = params;
    GetFixed<CZynBaseRibbonElement>(DocumentsButton)
        ->SetToolTipText(LoadRibbonText(m_params.m_bListAll ? IDS_ZYN_ACTIVE_FILES : IDS_ZYN_MORE_FILES));
}

void CZynRibbonCaptionMDITabs::SetParentRibbonBar(CZynRibbonBar* bar)
{
    CZynRibbonButtonsGroup::SetParentRibbonBar(bar);
    CZynMDIFrameWnd* frame = GetMDIFrame(bar);
    // Attached once: with m_hwndClient set, later calls leave the client area alone. The handle is
    // stored before AttachCaptionTabs, so GetClientArea already works if that call comes back
    // here.
    if (!frame || m_hwndClient)
        return;
    m_hwndClient = frame->GetClientArea().GetSafeHwnd();
    frame->GetClientArea().AttachCaptionTabs(this);
}

CZynMainClientAreaWnd* CZynRibbonCaptionMDITabs::GetClientArea() const
{
    // A handle is kept instead of a pointer, so a client area destroyed earlier gives null here
    // and not a dangling object.
    return IsWindow(m_hwndClient) ? DYNAMIC_DOWNCAST(CZynMainClientAreaWnd, CWnd::FromHandlePermanent(m_hwndClient))
                                  : nullptr;
}

CString CZynRibbonCaptionMDITabs::GetTitle() const
{
    CString title;
    if (CZynMDIFrameWnd* frame = GetMDIFrame(m_pRibbonBar))
        frame->GetWindowText(title);
    return title;
}

CZynRibbonCaptionMDITab* CZynRibbonCaptionMDITabs::GetTab(int index) const
{
    // The range ends before the fixed items, which are of other classes; the cast relies on that.
    return index >= 0 && index < GetTabCount() ? static_cast<CZynRibbonCaptionMDITab*>(m_arItems[index]) : nullptr;
}

void CZynRibbonCaptionMDITabs::ActivateTab(CZynRibbonCaptionMDITab* tab)
{
    if (CZynMainClientAreaWnd* client = GetClientArea())
        client->ActivateChildTab(tab->m_hwndChild);
}

void CZynRibbonCaptionMDITabs::CloseTab(CZynRibbonCaptionMDITab* tab)
{
    // The close is posted, not sent, so the document and its tab do not vanish beneath the mouse
    // handler that called this. The child handle is read first and the tab is not used after
    // WM_CANCELMODE.
    const HWND child = tab->m_hwndChild;
    m_pRibbonBar->SendMessage(WM_CANCELMODE);
    PostMessageW(child, WM_CLOSE, 0, 0);
}

void CZynRibbonCaptionMDITabs::OnOtherButtonDown(UINT message, CPoint point)
{
    auto* tab = DYNAMIC_DOWNCAST(CZynRibbonCaptionMDITab, HitTest(point));
    if (!tab)
        return;
    // Any message but WM_RBUTTONDOWN counts as the middle button here.
    if (message == WM_RBUTTONDOWN)
        ActivateTab(tab);
    else if (m_params.m_bCloseOnMiddleClick)
        CloseTab(tab);
}

void CZynRibbonCaptionMDITabs::Relayout()
{
    if (AfxGetSafeHwnd(m_pRibbonBar))
        m_pRibbonBar->ForceRecalcLayout(FALSE);
}

// --- Layout

CSize CZynRibbonCaptionMDITabs::GetLargeSize(CDC* dc)
{
    CSize size = CZynRibbonButtonsGroup::GetLargeSize(dc);
    // At 100 % with small icons of 16 pixels this asks for 16 + 4 + 6 = 26; icons of 20 pixels
    // make it 30. The 6 is not scaled.
    const int icon = std::max<int>(Scale(16), m_pRibbonBar ? m_pRibbonBar->GetSmallIconSize().cy : 0);
    size.cy = std::max<int>(size.cy, icon + Scale(4) + 6);
    return size;
}

void CZynRibbonCaptionMDITabs::PlaceTabs(CDC* dc, CRect area, int minWidth, int& x)
{
    // Lays the tabs out from the left of the area and returns in x where the last visible one
    // ends. It can run several times in one layout, so it sets anew whatever an earlier run left
    // in the tabs and in the documents button. The front tab goes first, the others keep their
    // order.
    const int count = GetTabCount();
    std::vector<CZynRibbonCaptionMDITab*> tabs;
    for (int i = 0; i < count; ++i)
        tabs.insert(GetTab(i) == m_pFront ? tabs.begin() : tabs.end(), GetTab(i));
    std::vector<int> widths;
    int sum = 0;
    for (CZynRibbonCaptionMDITab* tab : tabs) {
        tab->SetStartMode(FALSE);
        widths.push_back(tab->GetSize(dc).cx);
        sum += widths.back();
    }
    const BOOL narrowed = area.Width() < sum;
    // Widths are capped only when the sum does not fit. Tabs of 100, 200, 80 and 120 in an area of
    // 300 with minWidth 110 get the limit 110: the first three end at 100, 210 and 290, the fourth
    // would end at 400 and is hidden.
    const int limit = count ? std::max(area.Width() / count, minWidth) : 0;
    // Spare room is shared evenly, up to 16 scaled pixels a tab: four tabs of 100 in 420 get 5
    // more each, in 600 they get 16.
    const int extra = !narrowed && count ? std::min(Scale(16), (area.Width() - sum) / count) : 0;

    auto* documents = GetFixed<CZynRibbonCaptionMDIDocumentsButton>(DocumentsButton);
    documents->RemoveAllTabs();
    CZynRibbonCaptionMDITab* last = nullptr;
    BOOL overflow = FALSE;
    x = area.left;
    for (int i = 0; i < count; ++i) {
        CZynRibbonCaptionMDITab& tab = *tabs[size_t(i)];
        const int width = narrowed ? std::min(widths[i], limit) : widths[i] + extra;
        tab.m_bTruncated = width < widths[i];
        tab.m_sizePadding.cx = extra;
        tab.m_bFirstVisible = i == 0;
        tab.m_bLastVisible = FALSE;
        // Once one tab does not fit, those behind it are hidden too, even narrower ones, so the
        // visible tabs stay an unbroken run. An empty rectangle is the mark of a hidden tab, which
        // OnRectChanged and EnsureVisible test.
        overflow = overflow || x + width > area.right;
        tab.SetRect(overflow ? Nowhere : CRect(x, area.top, x + width, area.bottom));
        if (!overflow) {
            x += width;
            last = &tab;
        }
        if (overflow || m_params.m_bListAll)
            documents->AddTab(&tab);
    }
    // Null when there is no tab or not even the first one fits.
    if (last)
        last->m_bLastVisible = TRUE;
}

void CZynRibbonCaptionMDITabs::OnRectChanged(CDC* dc)
{
    const int top = Scale(2), height = m_rect.Height() - top;
    // With a height of 28 at 100 %, the tabs are 26 high and minWidth is 39, plus the theme's
    // padding on both sides if there are tabs.
    const int minWidth = height * 3 / 2 + (GetTabCount() ? 2 * Theme().GetRibbonMdiTabPadding().cx : 0);
    // Everything starts hidden, so an item that is switched off or finds no room below is neither
    // hit nor left at its old place.
    for (int i = 0; i < GetCount(); ++i)
        m_arItems[i]->SetRect(Nowhere);
    if (minWidth < m_rect.Width() && height > Scale(10)) {
        CRect area = m_rect;
        area.top += top;
        area.DeflateRect(Scale(4), 0);
        // Room is kept at the right before the tabs are placed. For a group 600 wide and 28 high
        // at 100 %, the area ends at 596 - 57 = 539, and minWidth earlier if there is a new tab
        // button.
        area.right -= 2 * m_rect.Height() + 1 + (m_params.m_bNewTabButton ? minWidth : 0);

        int x = area.left;
        // First each tab is tried at its own place, so a front tab returns there once it has room.
        // If the old front tab or the active one is then hidden, it goes to the front and the
        // layout is repeated. The active tab is tested last and therefore wins.
        const WeakRef<CZynRibbonCaptionMDITab> front = std::exchange(m_pFront, nullptr);
        PlaceTabs(dc, area, minWidth, x);
        for (CZynRibbonCaptionMDITab* tab : {front.Get(), GetTab(GetActiveTab())}) {
            if (!tab || !tab->GetRect().IsRectEmpty())
                continue;
            m_pFront = tab;
            PlaceTabs(dc, area, minWidth, x);
        }
        if (m_params.m_bNewTabButton && area.Width() >= minWidth) {
            m_arItems[GetTabCount() + NewTabButton]->SetRect(CRect(x, area.top, x + minWidth, m_rect.bottom - 1));
            x += minWidth;
        }
        // Empty unless tabs overflowed or m_bListAll is set; then the button takes no room.
        if (GetFixed<CZynRibbonCaptionMDIDocumentsButton>(DocumentsButton)->GetTabCount() > 0) {
            m_arItems[GetTabCount() + DocumentsButton]->SetRect(
                CRect(x, m_rect.top, x + m_rect.Height(), m_rect.bottom - 1));
            x += m_rect.Height();
        }
        if (m_params.m_bTitle) {
            m_arItems[GetTabCount() + Title]->SetText(GetTitle());
            m_arItems[GetTabCount() + Title]->SetRect(CRect(x, area.top, m_rect.right, m_rect.bottom - 1));
        }
    }
    // Told only after the last rectangle is final, and hidden items are told as well.
    for (int i = 0; i < GetCount(); ++i)
        m_arItems[i]->OnRectChanged(dc);
    MeasureText(dc);
}

CZynBaseRibbonElement* CZynRibbonCaptionMDITabs::HitTest(CPoint point)
{
    // The loop stops before the title, so a point on the title finds nothing.
    for (int i = 0; i < GetTabCount() + Title; ++i)
        if (m_arItems[i]->GetRect().PtInRect(point))
            return m_arItems[i];
    return nullptr;
}

void CZynRibbonCaptionMDITabs::DrawCloseButton(CDC* dc, CZynRibbonCaptionMDITab*, CRect rect, BOOL hot, BOOL pressed,
                                               COLORREF text)
{
    // A button pressed and then left by the mouse is drawn in the text colour again.
    const COLORREF color = hot ? (pressed ? m_params.m_clrClosePressed : m_params.m_clrCloseHot) : text;
    const int side = std::min<int>({rect.Width(), rect.Height(), Scale(8)});
    const CRect cross(CPoint(rect.CenterPoint().x - side / 2, rect.CenterPoint().y - side / 2), CSize(side, side));
    CZynGdiPainter painter(*dc);
    painter.DrawAntialiasedLine(cross.left, cross.top, cross.right, cross.bottom, color);
    painter.DrawAntialiasedLine(cross.left, cross.bottom, cross.right, cross.top, color);
}

// --- Tabs

int CZynRibbonCaptionMDITabs::AddTab(CWnd* window, LPCTSTR label, int image, BOOL)
{
    int index = GetTabCount();
    const int active = GetActiveTab();
    // With tabs 0 to 2 and tab 1 active, AfterActive gives 2 and BeforeActive 1. Without an active
    // tab both give 0. Other places append behind the last tab, still before the fixed items.
    switch (m_params.m_nNewTabPlace) {
    case CZynMDITabsParams::AtStart: index = 0; break;
    case CZynMDITabsParams::AfterActive: index = active + 1; break;
    case CZynMDITabsParams::BeforeActive: index = std::max(0, active); break;
    }
    auto* tab = new CZynRibbonCaptionMDITab(AfxGetSafeHwnd(window), label, image);
    tab->SetParentRibbonBar(m_pRibbonBar);
    AddButton(tab, index);
    Relayout();
    return m_nLastInserted = index;
}

BOOL CZynRibbonCaptionMDITabs::RemoveTab(int index, BOOL relayout)
{
    m_nLastInserted = -1;
    CZynRibbonCaptionMDITab* tab = GetTab(index);
    if (!tab)
        return FALSE;
    // The documents button must not keep a tab that RemoveButton takes away. The next layout fills
    // it again; with relayout FALSE it stays empty until then.
    GetFixed<CZynRibbonCaptionMDIDocumentsButton>(DocumentsButton)->RemoveAllTabs();
    RemoveButton(index);
    if (relayout)
        Relayout();
    return TRUE;
}

int CZynRibbonCaptionMDITabs::GetActiveTab() const
{
    for (int i = 0; i < GetTabCount(); ++i)
        if (m_arItems[i]->m_bChecked)
            return i;
    return -1;
}

BOOL CZynRibbonCaptionMDITabs::SetActiveTab(int index)
{
    CZynRibbonCaptionMDITab* tab = GetTab(index);
    if (!tab)
        return FALSE;
    // Noted before the flags change. A tab that was active already ends here, and the comparison
    // with MDIGetActive below keeps frame and tabs from activating each other in a circle.
    const BOOL changes = !tab->m_bChecked;
    for (int i = 0; i < GetTabCount(); ++i) {
        m_arItems[i]->m_bPressed = FALSE;
        m_arItems[i]->m_bChecked = i == index;
    }
    if (!changes)
        return TRUE;
    EnsureVisible(index);
    Redraw();
    auto* child = DYNAMIC_DOWNCAST(CMDIChildWnd, GetTabWndRaw(GetActiveTab()));
    CZynMDIFrameWnd* frame = GetMDIFrame(m_pRibbonBar);
    if (frame && child && frame->MDIGetActive() != child)
        frame->ActivateChild(child);
    return TRUE;
}

CWnd* CZynRibbonCaptionMDITabs::GetTabWndRaw(int index) const
{
    const CZynRibbonCaptionMDITab* tab = GetTab(index);
    return tab && IsWindow(tab->m_hwndChild) ? CWnd::FromHandle(tab->m_hwndChild) : nullptr;
}

BOOL CZynRibbonCaptionMDITabs::GetTabRect(int index, CRect& rect) const
{
    const CZynRibbonCaptionMDITab* tab = GetTab(index);
    // A hidden tab gives an empty rectangle and still TRUE; FALSE means that there is no such tab.
    rect = tab ? tab->GetRect() : Nowhere;
    return tab != nullptr;
}

BOOL CZynRibbonCaptionMDITabs::GetTabLabel(int index, CString& label) const
{
    const CZynRibbonCaptionMDITab* tab = GetTab(index);
    if (tab)
        label = tab->GetText();
    return tab != nullptr;
}

BOOL CZynRibbonCaptionMDITabs::SetTabLabel(int index, const CString& label)
{
    CZynRibbonCaptionMDITab* tab = GetTab(index);
    // A new label can change the width, hence the layout. The result tells whether the tab exists,
    // not whether its label changed.
    if (tab && tab->m_strText != label) {
        tab->m_strText = label;
        Relayout();
    }
    return tab != nullptr;
}

int CZynRibbonCaptionMDITabs::GetTabIcon(int index) const
{
    const CZynRibbonCaptionMDITab* tab = GetTab(index);
    return tab ? tab->m_nSmallImage : -1;
}

BOOL CZynRibbonCaptionMDITabs::SetTabIcon(int index, int image)
{
    CZynRibbonCaptionMDITab* tab = GetTab(index);
    if (tab && tab->m_nSmallImage != image) {
        tab->m_nSmallImage = image;
        tab->Redraw();
    }
    return tab != nullptr;
}

int CZynRibbonCaptionMDITabs::GetTabFromHwnd(HWND window) const
{
    for (int i = 0; i < GetTabCount(); ++i)
        if (GetTab(i)->m_hwndChild == window)
            return i;
    return -1;
}

BOOL CZynRibbonCaptionMDITabs::SetImageList(HIMAGELIST images)
{
    CImageList* list = images ? CImageList::FromHandle(images) : nullptr;
    CZynImageStrip strip;
    // On failure the present images stay.
    if (!list || !strip.CreateFromImageList(*list))
        return FALSE;
    SetImages(&strip);
    return TRUE;
}

BOOL CZynRibbonCaptionMDITabs::StartTabAnimation(int index, BOOL redraw)
{
    CZynRibbonCaptionMDITab* tab = GetTab(index);
    // Without images the tab is not even asked to start.
    if (!tab || GetAnimationImageCount() == 0 || !tab->StartAnimation(m_nAnimationInterval))
        return FALSE;
    if (redraw)
        tab->Redraw();
    return TRUE;
}

BOOL CZynRibbonCaptionMDITabs::StopTabAnimation(int index, BOOL redraw)
{
    CZynRibbonCaptionMDITab* tab = GetTab(index);
    if (!tab || !tab->StopAnimation())
        return FALSE;
    if (redraw)
        tab->Redraw();
    return TRUE;
}

BOOL CZynRibbonCaptionMDITabs::IsTabAnimating(int index) const
{
    const CZynRibbonCaptionMDITab* tab = GetTab(index);
    return tab && tab->IsAnimating();
}

CZynImageStrip* CZynRibbonCaptionMDITabs::GetAnimationImages()
{
    CZynMDIFrameWnd* frame = GetMDIFrame(m_pRibbonBar);
    return frame ? &frame->GetTabAnimationImages() : nullptr;
}

int CZynRibbonCaptionMDITabs::GetAnimationImageCount()
{
    CZynImageStrip* images = GetAnimationImages();
    return images ? images->GetCount() : 0;
}

BOOL CZynRibbonCaptionMDITabs::EnsureVisible(int index)
{
    CZynRibbonCaptionMDITab* tab = GetTab(index);
    if (tab && !tab->GetRect().IsRectEmpty())
        return TRUE;
    // The first tab already stands in front, so moving it there would gain nothing.
    if (index < 1 || !tab || !m_pRibbonBar)
        return FALSE;
    // OnRectChanged picks this up and keeps it only if the tab is hidden at its own place.
    m_pFront = tab;
    Relayout();
    return TRUE;
}

void CZynRibbonCaptionMDITabs::ActivateTabWnd(CWnd* window)
{
    // Focus already inside the window stays on the control that has it.
    if (AfxGetSafeHwnd(window) && !HasFocusWithin(*window))
        window->SetFocus();
}

void CZynRibbonCaptionMDITabs::MoveTab(int from, int to)
{
    // The target is the index after the removal: A B C D with 0 to 2 gives B C A D, with 3 to 1 it
    // gives A D B C. The last inserted index no longer holds after a move.
    m_nLastInserted = -1;
    if (from == to)
        return;
    CZynBaseRibbonElement* tab = m_arItems[from];
    m_arItems.RemoveAt(from);
    m_arItems.InsertAt(to, tab);
    Relayout();
}

// --- Dragging

// Who drags arranges what he sees.
void CZynRibbonCaptionMDITabs::KeepFront()
{
    // A front tab is seen first but stored elsewhere. Stored as A B C D and seen as D A B C, the
    // array becomes D A B C too, so indexes match places during the drag.
    if (CZynRibbonCaptionMDITab* tab = std::exchange(m_pFront, nullptr))
        MoveTab(IndexOf(tab), 0);
}

void CZynRibbonCaptionMDITabs::DragTab(CPoint point, CZynRibbonCaptionMDITab* tab)
{
    // Runs until the button is released, Escape is pressed, the capture is lost or the tab
    // disappears. The tab is followed by its document's handle, since messages dispatched here can
    // remove it.
    const HWND window = m_pRibbonBar->GetSafeHwnd(), child = tab->m_hwndChild;
    int start = IndexOf(tab);
    CZynMDIFrameWnd* frame = GetMDIFrame(m_pRibbonBar);
    const BOOL canTearOff = frame && frame->GetClientArea().IsDetachAllowed();
    CRect still(point, CSize(0, 0));
    still.InflateRect(GetSystemMetrics(SM_CXDRAG), GetSystemMetrics(SM_CYDRAG));

    // The bar's window with a margin of 7 scaled pixels, in screen coordinates. The same test
    // decides about the picture and about the drop.
    const auto isOutside = [this](CPoint cursor) {
        CRect stay;
        m_pRibbonBar->GetWindowRect(&stay);
        stay.InflateRect(Scale(7), Scale(7));
        return !stay.PtInRect(cursor);
    };
    std::unique_ptr<TabPicture> picture;
    BOOL dragging = FALSE, dropped = FALSE;
    m_pRibbonBar->SetCapture();
    while (GetCapture() == window) {
        MSG msg;
        if (!GetMessageW(&msg, nullptr, 0, 0)) {
            // The quit message is put back for the outer message loop, which would otherwise run
            // on.
            PostQuitMessage(int(msg.wParam));
            break;
        }
        int index = IsWindow(window) ? GetTabFromHwnd(child) : -1;
        if (index < 0) { // the document was closed meanwhile
            ReleaseCapture();
            return;
        }
        if (msg.message == WM_LBUTTONUP) {
            dropped = TRUE;
            break;
        }
        if (msg.message == WM_KEYDOWN && msg.wParam == VK_ESCAPE) {
            // Back to the place where the drag began; clearing dragging also rules out a tear-off
            // below.
            MoveTab(index, start);
            dragging = FALSE;
            break;
        }
        if (msg.message != WM_MOUSEMOVE) {
            DispatchMessageW(&msg);
            continue;
        }
        CPoint cursor;
        GetCursorPos(&cursor);
        if (!canTearOff || !isOutside(cursor)) {
            picture.reset();
        } else {
            if (!picture)
                picture = std::make_unique<TabPicture>(*m_pRibbonBar, *GetTab(index));
            picture->Follow(cursor);
        }
        m_pRibbonBar->ScreenToClient(&cursor);
        if (!dragging && !still.PtInRect(cursor)) {
            dragging = TRUE;
            KeepFront();
            // Read after KeepFront, which may have moved the tab, so that Escape restores the
            // order seen at the start.
            start = index = GetTabFromHwnd(child);
        }
        // Only past the middle of its neighbour, or tabs of different widths would change places for ever.
        for (int i = 0; dragging && i < GetTabCount(); ++i)
            if (const CRect& rect = GetTab(i)->GetRect();
                i != index && rect.PtInRect(cursor) && (i < index) == (cursor.x < rect.CenterPoint().x)) {
                // Take A at 100 to 160 and B at 160 to 300. A moves at x = 230, the middle of B;
                // then B lies at 100 to 240 with its middle at 170, and the cursor at 230 does not
                // move it back. One move for each message, because the layout changes the
                // rectangles.
                MoveTab(index, i);
                break;
            }
    }
    picture.reset();
    // Another window may have taken the capture, which must then stay there.
    if (GetCapture() == window)
        ReleaseCapture();
    // The loop kept the button release for itself, so the flags it would have cleared are cleared
    // here.
    for (int i = 0; i < GetTabCount(); ++i)
        m_arItems[i]->m_bPressed = m_arItems[i]->m_bHighlighted = FALSE;
    m_pRibbonBar->OnElementsChanged();
    if (!dragging || !dropped || !canTearOff)
        return;

    CPoint cursor;
    GetCursorPos(&cursor);
    auto* document = DYNAMIC_DOWNCAST(CMDIChildWnd, CWnd::FromHandlePermanent(child));
    if (!isOutside(cursor) || !document)
        return;
    // The cursor may be over any child window, so its top-level window decides. A window of
    // another program has no permanent object here and counts as free space.
    auto* target =
        DYNAMIC_DOWNCAST(CZynMDIFrameWnd, CWnd::FromHandlePermanent(GetAncestor(WindowFromPoint(cursor), GA_ROOT)));
    if (target && target != frame) {
        target->AttachChild(document);
        return;
    }
    // Dropped on its own frame, nothing happens. The sole document of a detached frame stays,
    // since it would only change one such frame for another.
    if (target || (GetTabCount() < 2 && frame->IsDetachedFrame()))
        return;
    CRect rect;
    document->GetWindowRect(&rect);
    // The document's size with its corner at the cursor: 200,150 to 800,650 dropped at 1000,300
    // becomes 1000,300 to 1600,800.
    rect.OffsetRect(cursor - rect.TopLeft());
    frame->DetachChild(document, rect);
}
