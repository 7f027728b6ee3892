/*
 * Wraps the Windows rebar control as a control bar and keeps the user's arrangement of its bands
 * in the registry. AddBar makes a bar the child of a band; later calls find that band by the
 * child's window handle, since a band's index changes when the user moves it. When the control
 * reports a new height, the frame lays itself out again and takes the size from CalcFixedLayout.
 * SaveBandsState and LoadBandsState go through the rebars of a frame and give each its own key.
 * The lock flag is stored along with the bands and affects painting, mouse presses and the cursor.
 */
#include "bars/ZynReBar.h"

#include <array>
#include <cstring>
#include <memory>
#include <vector>

#include "bars/ZynDockingControlBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynRegistry.h"
#include "core/ZynStoredData.h"
#include "core/ZynValueScope.h"
#include "frames/ZynLibraryFrame.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynReBar, CZynControlBar)

BEGIN_MESSAGE_MAP(CZynReBar, CZynControlBar)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_SETCURSOR()
ON_NOTIFY_REFLECT(RBN_HEIGHTCHANGE, &CZynReBar::OnHeightChange)
END_MESSAGE_MAP()

namespace
{
// A stored band: the 32-bit record of the rebar control, as numbers.
enum Field {
    // The values are positions in an array of 20 ints, 80 bytes in all. The gaps are members that
    // mean nothing in another run, such as handles, text pointers and colours; they stay zero.
    // Changing a number breaks the reading of arrangements already stored.
    Size,
    Mask,
    Style,
    MinWidth = 9,
    MinHeight,
    Width,
    Id = 13,
    Height,
    MaxHeight,
    HeightStep,
    IdealWidth,
    HeaderWidth = 19,
    FieldCount
};
using StoredBand = std::array<int, FieldCount>;
constexpr UINT StoredMask = RBBIM_STYLE | RBBIM_CHILDSIZE | RBBIM_SIZE | RBBIM_ID | RBBIM_IDEALSIZE | RBBIM_HEADERSIZE;
constexpr int FixedEdge = 4; // the control reports bands of fixed size so much too small
constexpr int GripperWidth = 6;
}

BOOL CZynReBar::Create(CWnd* parent, DWORD rebarStyle, DWORD style, UINT id)
{
    // The low 16 bits carry the CBRS flags and stay with the bar; CreateEx gets only the high 16
    // bits, joined with the control's own styles. Mixed together, CBRS bits would be taken for
    // rebar styles.
    m_dwBarStyle = (style & 0xFFFF) | CBRS_HIDE_INPLACE;
    SetBarAlignment(style & CBRS_ALIGN_ANY);
    // CBRS_ORIENT_HORZ covers top and bottom, so the default CBRS_TOP leaves the control
    // horizontal, while left or right adds CCS_VERT.
    if (!(style & CBRS_ORIENT_HORZ))
        rebarStyle |= CCS_VERT;
    if (!CZynControlBar::CreateEx(0, REBARCLASSNAMEW, (style & 0xFFFF0000) | rebarStyle, CRect(0, 0, 0, 0), parent, id,
                                  0))
        return FALSE;
    if (auto* frame = CZynLibraryFrame::Of(parent))
        frame->AddControlBar(this, TRUE);
    return TRUE;
}

BOOL CZynReBar::AddBar(CWnd* bar, LPCTSTR text, UINT bandStyle)
{
    if (!AfxGetSafeHwnd(bar) || !GetSafeHwnd())
        return FALSE;
    CRect rect;
    bar->GetWindowRect(rect);
    // The size of the window as it stands is the fallback, for a plain window or for a control bar
    // whose layout answers with an empty width or height.
    CSize size = rect.Size();
    bar->SetParent(this);
    if (auto* controlBar = DYNAMIC_DOWNCAST(CZynBaseControlBar, bar)) {
        if (auto* frame = CZynLibraryFrame::Of(GetParent()))
            frame->RemoveControlBar(controlBar, FALSE, FALSE); // it has its place here now
        controlBar->SetOwner(GetParent());
        const CSize wanted = controlBar->CalcFixedLayout(FALSE, IsHorizontal());
        if (wanted.cx > 0 && wanted.cy > 0)
            size = wanted;
    }
    // A band measures along its row first and across it second. In a vertical rebar a bar 24 wide
    // and 200 high therefore becomes a length of 200 and a thickness of 24.
    if (!IsHorizontal())
        std::swap(size.cx, size.cy);
    REBARBANDINFO info{};
    info.cbSize = sizeof(info);
    info.fMask = RBBIM_STYLE | RBBIM_CHILD | RBBIM_CHILDSIZE | RBBIM_SIZE | RBBIM_ID | RBBIM_IDEALSIZE;
    if (text) {
        info.fMask |= RBBIM_TEXT;
        info.lpText = const_cast<LPWSTR>(text);
    }
    info.fStyle = bandStyle;
    info.hwndChild = bar->m_hWnd;
    info.wID = UINT(bar->GetDlgCtrlID());
    info.cxMinChild = info.cxIdeal = UINT(size.cx);
    info.cyMinChild = UINT(size.cy);
    // Index -1 appends the band after the existing ones.
    return SendMessage(RB_INSERTBANDW, WPARAM(-1), LPARAM(&info)) != 0;
}

void CZynReBar::SetBandSize(CWnd* bar, CSize size)
{
    if (!IsHorizontal())
        std::swap(size.cx, size.cy);
    for (int i = 0, count = GetBandCount(); i < count; i++) {
        REBARBANDINFO info;
        if (!GetBandInfo(i, info, RBBIM_CHILD | RBBIM_CHILDSIZE | RBBIM_IDEALSIZE) || info.hwndChild != bar->m_hWnd)
            continue;
        // With the size unchanged nothing is sent, which spares the control a new layout of its
        // bands.
        if (info.cxIdeal == UINT(size.cx) && info.cyMinChild == UINT(size.cy))
            return;
        // The mask is narrowed because info still holds the child handle from the query; only the
        // sizes are to be written back.
        info.fMask = RBBIM_CHILDSIZE | RBBIM_IDEALSIZE;
        info.cxMinChild = info.cxIdeal = UINT(size.cx);
        info.cyMinChild = UINT(size.cy);
        SendMessage(RB_SETBANDINFOW, WPARAM(i), LPARAM(&info));
        return;
    }
}

void CZynReBar::ShowBand(CWnd* bar, BOOL show)
{
    for (int i = 0, count = GetBandCount(); i < count; i++) {
        REBARBANDINFO info;
        if (!GetBandInfo(i, info, RBBIM_CHILD | RBBIM_STYLE) || info.hwndChild != bar->m_hWnd)
            continue;
        // Sends only when the band's state differs from the wanted one: show is TRUE and the band
        // hidden, or show is FALSE and it is visible. The comparison is with a bool, so pass
        // exactly TRUE or FALSE.
        if (show == ((info.fStyle & RBBS_HIDDEN) != 0))
            SendMessage(RB_SHOWBAND, WPARAM(i), show);
        return;
    }
}

int CZynReBar::GetBandCount() const
{
    // Answers 0 before the window exists, so the loops over the bands simply don't run.
    return GetSafeHwnd() ? int(::SendMessageW(m_hWnd, RB_GETBANDCOUNT, 0, 0)) : 0;
}

BOOL CZynReBar::GetBandInfo(int band, REBARBANDINFO& info, UINT mask) const
{
    // Clears the whole record first, so members outside the mask come back as zero and a text
    // buffer set by the caller would be lost.
    info = {};
    info.cbSize = sizeof(info);
    info.fMask = mask;
    return ::SendMessageW(m_hWnd, RB_GETBANDINFOW, WPARAM(band), LPARAM(&info)) != 0;
}

// Appends to the list without emptying it. With exactClass given, a bar of a derived class is left
// out; children without a permanent CWnd object are skipped too.
void CZynReBar::GetBandBars(CObList& bars, const CRuntimeClass* exactClass)
{
    for (int i = 0, count = GetBandCount(); i < count; i++) {
        REBARBANDINFO info;
        if (!GetBandInfo(i, info, RBBIM_CHILD))
            continue;
        auto* bar = DYNAMIC_DOWNCAST(CZynBaseControlBar, CWnd::FromHandlePermanent(info.hwndChild));
        if (bar && (!exactClass || bar->GetRuntimeClass() == exactClass))
            bars.AddTail(bar);
    }
}

// --- Place and look

CSize CZynReBar::CalcFixedLayout(BOOL stretch, BOOL horz)
{
    CRect parent(0, 0, 0, 0);
    if (CWnd* wnd = GetSafeHwnd() ? GetParent() : nullptr)
        wnd->GetClientRect(parent);
    const int height = int(SendMessage(RB_GETBARHEIGHT));
    // The thickness comes from the control, the length from the parent. In a client area 800 wide,
    // a horizontal bar 28 high answers 800 x 28, or 32767 x 28 when stretched.
    const int length = stretch ? 32767 : horz ? parent.Width() : parent.Height();
    return horz ? CSize(length, height) : CSize(height, length);
}

void CZynReBar::OnHeightChange(NMHDR*, LRESULT* result)
{
    *result = 0;
    CFrameWnd* frame = GetParentFrame();
    if (!frame || !IsVisible())
        return;
    // The handle is saved because the layout can destroy this window and the object with it; after
    // that no member may be read.
    const HWND hwnd = m_hWnd;
    frame->RecalcLayout();
    if (!::IsWindow(hwnd))
        return;
    CRect rect;
    GetWindowRect(rect);
    if ((IsHorizontal() ? rect.Height() : rect.Width()) != int(SendMessage(RB_GETBARHEIGHT)))
        frame->DelayRecalcLayout(); // it was at it, and had asked for the height before
}

void CZynReBar::DoPaint(CDC* dc)
{
    CZynDpiContextScope dpi(this);
    CRect client, clip;
    GetClientRect(client);
    dc->GetClipBox(clip);
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    theme->DrawBarBackground(dc, this, client, clip, FALSE);
    const BOOL isHorizontal = IsHorizontal();
    const int gripper = CZynCommonTools::ScaleByDpi(GripperWidth, this);
    CFont* oldFont = SelectDefaultFont(dc);
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(SystemInfo().m_clrBarText);
    for (int i = 0, count = GetBandCount(); i < count; i++) {
        REBARBANDINFO info;
        WCHAR text[128] = u"";
        // The query is built here instead of through GetBandInfo, which would clear the text
        // buffer and its length.
        info = {};
        info.cbSize = sizeof(info);
        info.fMask = RBBIM_STYLE | RBBIM_HEADERSIZE | RBBIM_TEXT;
        info.lpText = text;
        info.cch = UINT(std::size(text));
        CRect rect;
        if (!SendMessage(RB_GETBANDINFOW, WPARAM(i), LPARAM(&info)) || (info.fStyle & RBBS_HIDDEN) ||
            !SendMessage(RB_GETRECT, WPARAM(i), LPARAM(&rect)) || info.cxHeader == 0)
            continue;
        (isHorizontal ? rect.right : rect.bottom) = (isHorizontal ? rect.left : rect.top) + LONG(info.cxHeader);
        // The header is the strip ahead of the child. With a horizontal header from 100 to 160 and
        // a gripper of 6, the grip runs from 101 to 107 and the title starts at 110; without a
        // gripper it starts at 104.
        CRect grip = rect;
        grip.DeflateRect(isHorizontal ? 1 : 2, isHorizontal ? 2 : 1);
        (isHorizontal ? grip.right : grip.bottom) = (isHorizontal ? grip.left : grip.top) + gripper;
        const bool hasGripper = !(info.fStyle & (RBBS_NOGRIPPER | RBBS_FIXEDSIZE)) && !m_bLocked;
        if (hasGripper)
            theme->DrawBarGripper(dc, grip, isHorizontal, this);
        if (*text && isHorizontal && !(info.fStyle & RBBS_HIDETITLE)) {
            rect.left += hasGripper ? grip.Width() + 4 : 4;
            dc->DrawText(text, rect, DT_SINGLELINE | DT_VCENTER | DT_LEFT);
        }
    }
    dc->SelectObject(oldFont);
}

void CZynReBar::OnLButtonDown(UINT, CPoint)
{
    // The control starts dragging a band from its default handling, so holding that back is what
    // keeps locked bands in place.
    if (!m_bLocked)
        Default();
}

BOOL CZynReBar::OnSetCursor(CWnd* window, UINT hit, UINT message)
{
    return m_bLocked ? CZynControlBar::OnSetCursor(window, hit, message) : BOOL(Default());
}

// --- The arrangement between two runs

namespace
{
std::vector<CZynReBar*> GetRebars(CWnd* frame)
{
    std::vector<CZynReBar*> rebars;
    if (!AfxGetSafeHwnd(frame))
        return rebars;
    // The lambda captures nothing, as it must to serve as a Windows callback, so the vector
    // travels in the LPARAM. Returning TRUE carries the enumeration on through all descendants of
    // the frame.
    auto collect = [](HWND window, LPARAM list) -> BOOL {
        if (auto* rebar = DYNAMIC_DOWNCAST(CZynReBar, CWnd::FromHandlePermanent(window)))
            reinterpret_cast<std::vector<CZynReBar*>*>(list)->push_back(rebar);
        return TRUE;
    };
    ::EnumChildWindows(frame->m_hWnd, collect, LPARAM(&rebars));
    return rebars;
}

CString KeyOf(LPCTSTR section, const CZynReBar& rebar)
{
    CString key;
    // No separator is added, so a section has to end with its own. Rebars in one frame need
    // different control IDs, or they would share a key.
    key.Format(u"%sZylRebar-%d", section ? section : u"", rebar.GetDlgCtrlID());
    return key;
}
}

BOOL CZynReBar::SaveBandsState(LPCTSTR section, CWnd* frame)
{
    BOOL isSaved = TRUE;
    for (const CZynReBar* rebar : GetRebars(frame)) {
        CZynRegistryHolder holder;
        CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
        if (registry.CreateKey(KeyOf(section, *rebar)))
            rebar->SaveBands(registry);
        else
            isSaved = FALSE;
    }
    return isSaved;
}

void CZynReBar::SaveBands(CZynRegistry& registry) const
{
    std::vector<StoredBand> bands;
    std::vector<int> ids;
    for (int i = 0, count = GetBandCount(); i < count; i++) {
        REBARBANDINFO info;
        // Leaves before anything is written, so the arrangement stored earlier stays whole instead
        // of being replaced by a part.
        if (!GetBandInfo(i, info, StoredMask | RBBIM_CHILD))
            return;
        StoredBand band{};
        band[Size] = int(sizeof(StoredBand));
        band[Mask] = int(StoredMask);
        band[Style] = int(info.fStyle);
        // Makes up for the control's report: a fixed band reported as 96 is stored as 100.
        // LoadBands doesn't apply this width.
        band[MinWidth] = int(info.cxMinChild) + (info.fStyle & RBBS_FIXEDSIZE ? FixedEdge : 0);
        band[MinHeight] = int(info.cyMinChild);
        band[Width] = int(info.cx);
        band[Id] = int(info.wID);
        band[Height] = int(info.cyChild);
        band[MaxHeight] = int(info.cyMaxChild);
        band[HeightStep] = int(info.cyIntegral);
        band[IdealWidth] = int(info.cxIdeal);
        band[HeaderWidth] = int(info.cxHeader);
        bands.push_back(band);
        // Kept apart from the band's own ID, because LoadBands recognises a band by the control ID
        // of its child.
        ids.push_back(::GetDlgCtrlID(info.hwndChild));
    }
    if (bands.empty())
        return;
    registry.Write(u"RBI", reinterpret_cast<BYTE*>(bands.data()), UINT(bands.size() * sizeof(StoredBand)));
    registry.Write(u"IDs", reinterpret_cast<BYTE*>(ids.data()), UINT(ids.size() * sizeof(int)));
    registry.Write(u"Locked", m_bLocked);
}

BOOL CZynReBar::LoadBandsState(LPCTSTR section, CWnd* frame)
{
    BOOL isLoaded = TRUE;
    for (CZynReBar* rebar : GetRebars(frame)) {
        CZynRegistryHolder holder;
        CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
        if (registry.Open(KeyOf(section, *rebar)))
            rebar->LoadBands(registry);
        else
            isLoaded = FALSE; // the others may have theirs
    }
    return isLoaded;
}

void CZynReBar::LoadBands(CZynRegistry& registry)
{
    auto read = [&registry]<class Item>(LPCTSTR name, std::vector<Item>& items) {
        BYTE* data = nullptr;
        UINT size = 0;
        if (!registry.Read(name, &data, &size))
            return false;
        // Takes over the buffer that Read allocated and frees it with delete[] on leaving.
        const std::unique_ptr<BYTE[]> owner(data);
        items.resize(size / sizeof(Item));
        std::memcpy(items.data(), data, items.size() * sizeof(Item));
        // A size that isn't a whole number of items is refused: 170 bytes would give two bands of
        // 80 and a rest of 10.
        return size % sizeof(Item) == 0;
    };
    std::vector<StoredBand> bands;
    std::vector<int> ids;
    const int count = GetBandCount();
    // Both lists must match the present number of bands. Otherwise nothing is changed, the lock
    // flag included.
    if (!read(u"RBI", bands) || !read(u"IDs", ids) || int(ids.size()) != count || bands.size() != ids.size())
        return;
    for (int place = 0; place < count; place++) {
        // Places are filled from the front, so the search starts at the current one and leaves
        // earlier bands alone. With children 1, 2, 3 and a stored order of 3, 1, 2, the first pass
        // moves band 2 to place 0, and the other two are then already right.
        int found = place;
        REBARBANDINFO info;
        while (found < count &&
               (!GetBandInfo(found, info, RBBIM_CHILD) || ::GetDlgCtrlID(info.hwndChild) != ids[size_t(place)]))
            found++;
        if (found == count)
            continue;
        const StoredBand& band = bands[size_t(place)];
        // info still describes the band the search ended on, so the child has to be taken before
        // the record is cleared below.
        auto* pane = DYNAMIC_DOWNCAST(CZynDockingControlBar, CWnd::FromHandlePermanent(info.hwndChild));
        if (pane && !(band[Style] & RBBS_HIDDEN))
            pane->m_bRecentVisible = TRUE;
        if (found != place)
            SendMessage(RB_MOVEBAND, WPARAM(found), place);
        info = {};
        info.cbSize = sizeof(info);
        // What the user has arranged. The sizes of titles and bars are those of this run: its forms, scale and
        // language.
        info.fMask = UINT(band[Mask]) & (RBBIM_STYLE | RBBIM_SIZE | RBBIM_ID);
        info.fStyle = UINT(band[Style]);
        // A negative width would turn into a huge unsigned one, hence the lower limit of 0.
        info.cx = UINT(std::max(FromStoredDpi(band[Width]), 0));
        info.wID = UINT(band[Id]);
        SendMessage(RB_SETBANDINFOW, WPARAM(place), LPARAM(&info));
    }
    registry.Read(u"Locked", m_bLocked);
}
