// "ReBarWindow32". Upright bars are laid out as lying ones, with the axes exchanged at the end.

#include "platform/controls/ReBar.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "platform/base/Geometry.h"
#include "platform/controls/Control.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Icons.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"

namespace platform
{

namespace
{

constexpr int GRIPPER = 9;     // with the space round it
constexpr int TEXT_MARGIN = 4; // on both sides of a band's text
constexpr int ROW_GAP = 2;     // between rows, where bands have borders
// A band of fixed size reports that much less than it was given.
constexpr int FIXED_EDGE = 4;

// Holds the bands in display order and derives rows, rectangles and child positions from them.
// Whoever changes a band calls LayOut afterwards; until then the rectangles describe the old
// state.
class ReBar final : public Control
{
public:
    using Control::Control;
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    // The rectangle is kept as if the bar were lying, even in an upright one, and goes through
    // Turned before it meets real window coordinates. Row, header and rectangle are results of the
    // last layout, not settings.
    struct Band {
        REBARBANDINFO info{};
        std::u16string text;
        RECT rect{}; // with its header
        int row = 0;
        int header = 0;

        bool IsHidden() const { return info.fStyle & RBBS_HIDDEN; }
        bool IsFixed() const { return info.fStyle & RBBS_FIXEDSIZE; }
        int MinWidth() const { return header + int(info.cxMinChild); }
    };

    void Paint(HDC dc, const RECT& client) override;
    LRESULT HandleBands(UINT message, WPARAM wParam, LPARAM lParam);

    bool IsUpright() const { return Has(CCS_VERT); }
    bool IsValid(WPARAM index) const { return index < m_bands.size(); }
    bool HasGripper(const Band& band) const;
    int HeaderOf(const Band& band) const;
    void Take(Band& band, const REBARBANDINFO& info);
    void Give(const Band& band, REBARBANDINFO& info) const;
    void Move(size_t from, size_t to);
    void Widen(size_t index, int width);

    void LayOut();
    bool PlaceBands();
    void FitRow(const std::vector<Band*>& row, int width) const;
    void PlaceChild(const Band& band) const;
    RECT Turned(const RECT& rect) const;
    void NotifyParent(int code);

    int BandAt(POINT point, UINT& flags) const;
    void Drag(POINT point);
    void EndDrag();

    std::vector<Band> m_bands;
    // One height for each row of visible bands, without the gaps; m_height is the sum with them.
    std::vector<int> m_rowHeights;
    int m_height = 0;
    bool m_isLayingOut = false;
    // Set when LayOut is called while it is already running, so that the outer call goes round
    // once more.
    bool m_laysOutAgain = false;
    int m_dragged = -1;
    // Kept in real window axes, unlike the band rectangles, so Drag picks y for an upright bar.
    POINT m_grip{}; // in the dragged band
};

// RBBS_NOGRIPPER wins over RBBS_GRIPPERALWAYS. Otherwise a lone band has no gripper, so adding a
// second one also changes the header of the first.
bool ReBar::HasGripper(const Band& band) const
{
    if (band.info.fStyle & RBBS_NOGRIPPER)
        return false;
    return band.info.fStyle & RBBS_GRIPPERALWAYS || (m_bands.size() > 1 && !band.IsFixed());
}

int ReBar::HeaderOf(const Band& band) const
{
    // A width set by the program replaces the measured one, gripper and text included; UINT(-1)
    // goes back to measuring.
    if (band.info.fMask & RBBIM_HEADERSIZE && band.info.cxHeader != UINT(-1))
        return int(band.info.cxHeader);
    int width = HasGripper(band) ? Scaled(GRIPPER) : 0;
    if (!band.text.empty() && !(band.info.fStyle & RBBS_HIDETITLE)) {
        HDC dc = GetDC(m_window);
        HGDIOBJ old = m_font ? SelectObject(dc, m_font) : nullptr;
        SIZE size{};
        GetTextExtentPoint32W(dc, band.text.c_str(), int(band.text.size()), &size);
        if (old)
            SelectObject(dc, old);
        ReleaseDC(m_window, dc);
        // With a scale of 1, a gripper and a text of 40 pixels, the header is 9 + 40 + 2 * 4 = 57
        // wide.
        width += size.cx + 2 * Scaled(TEXT_MARGIN);
    }
    return width;
}

// --- Bands

void ReBar::Take(Band& band, const REBARBANDINFO& info)
{
    REBARBANDINFO& own = band.info;
    const UINT mask = info.fMask;
    if (mask & RBBIM_STYLE)
        own.fStyle = info.fStyle;
    if (mask & RBBIM_COLORS) {
        own.clrFore = info.clrFore;
        own.clrBack = info.clrBack;
    }
    // The text is copied into the band, because the caller's buffer need not outlive the message.
    // Null means an empty text.
    if (mask & RBBIM_TEXT)
        band.text = info.lpText ? info.lpText : u"";
    if (mask & RBBIM_IMAGE)
        own.iImage = info.iImage;
    // The old child is only hidden, not destroyed, and stays a child of the bar. Naming the same
    // child again does nothing, so it doesn't flicker.
    if (mask & RBBIM_CHILD && own.hwndChild != info.hwndChild) {
        if (IsWindow(own.hwndChild))
            ShowWindow(own.hwndChild, SW_HIDE);
        own.hwndChild = info.hwndChild;
        if (IsWindow(own.hwndChild) && GetParent(own.hwndChild) != m_window)
            SetParent(own.hwndChild, m_window);
    }
    if (mask & RBBIM_CHILDSIZE) {
        own.cxMinChild = info.cxMinChild;
        own.cyMinChild = info.cyMinChild;
        own.cyChild = info.cyChild;
        own.cyMaxChild = info.cyMaxChild;
        own.cyIntegral = info.cyIntegral;
    }
    if (mask & RBBIM_SIZE)
        own.cx = info.cx;
    if (mask & RBBIM_BACKGROUND)
        own.hbmBack = info.hbmBack;
    if (mask & RBBIM_ID)
        own.wID = info.wID;
    if (mask & RBBIM_IDEALSIZE)
        own.cxIdeal = info.cxIdeal;
    if (mask & RBBIM_LPARAM)
        own.lParam = info.lParam;
    if (mask & RBBIM_HEADERSIZE)
        own.cxHeader = info.cxHeader;
    // The bits add up over all calls; HeaderOf learns from them whether a header width was ever
    // set.
    own.fMask |= mask;
}

// The counterpart of Take. The record is cleared first, so fields that weren't asked for come back
// as zero; the size, the mask and the text buffer are saved before that because they are the
// caller's input.
void ReBar::Give(const Band& band, REBARBANDINFO& info) const
{
    const REBARBANDINFO& own = band.info;
    const UINT size = info.cbSize, mask = info.fMask, room = info.cch;
    const LPWSTR text = info.lpText;
    info = {};
    info.cbSize = size;
    info.fMask = mask;
    if (mask & RBBIM_STYLE)
        info.fStyle = own.fStyle;
    if (mask & RBBIM_COLORS) {
        info.clrFore = own.clrFore;
        info.clrBack = own.clrBack;
    }
    if (mask & RBBIM_TEXT) {
        info.lpText = text;
        info.cch = room;
        if (text && room > 0) {
            // One place is kept for the terminating zero: with room for 5, "Address" becomes
            // "Addr".
            const size_t length = std::min<size_t>(band.text.size(), room - 1);
            std::copy_n(band.text.data(), length, text);
            text[length] = 0;
        }
    }
    if (mask & RBBIM_IMAGE)
        info.iImage = own.iImage;
    if (mask & RBBIM_CHILD)
        info.hwndChild = own.hwndChild;
    if (mask & RBBIM_CHILDSIZE) {
        info.cxMinChild = own.cxMinChild;
        // The value is unsigned, so no more is taken off than there is: 100 is reported as 96, and
        // 3 as 0 and not as a huge number.
        if (band.IsFixed())
            info.cxMinChild -= std::min<UINT>(FIXED_EDGE, own.cxMinChild);
        info.cyMinChild = own.cyMinChild;
        info.cyChild = own.cyChild;
        info.cyMaxChild = own.cyMaxChild;
        info.cyIntegral = own.cyIntegral;
    }
    if (mask & RBBIM_SIZE)
        info.cx = own.cx;
    if (mask & RBBIM_BACKGROUND)
        info.hbmBack = own.hbmBack;
    if (mask & RBBIM_ID)
        info.wID = own.wID;
    if (mask & RBBIM_IDEALSIZE)
        info.cxIdeal = own.cxIdeal;
    if (mask & RBBIM_LPARAM)
        info.lParam = own.lParam;
    // The width in use since the last layout, which may be a measured one, and not what the
    // program once set.
    if (mask & RBBIM_HEADERSIZE)
        info.cxHeader = UINT(band.header);
}

// The target is the index the band has afterwards: moving 0 to 2 turns A, B, C into B, C, A.
void ReBar::Move(size_t from, size_t to)
{
    Band band = std::move(m_bands[from]);
    m_bands.erase(m_bands.begin() + ptrdiff_t(from));
    m_bands.insert(m_bands.begin() + ptrdiff_t(to), std::move(band));
}

// --- Layout

RECT ReBar::Turned(const RECT& rect) const
{
    return IsUpright() ? RECT{rect.top, rect.left, rect.bottom, rect.right} : rect;
}

// The bands get what they ask for; what is over or missing is the matter of the last ones.
void ReBar::FitRow(const std::vector<Band*>& row, int width) const
{
    std::vector<int> widths;
    int sum = 0;
    for (const Band* band : row) {
        // A cx of 0 means that no width was chosen yet, so the ideal width of the child counts,
        // with the header before it.
        const int wanted = band->info.cx ? int(band->info.cx) : band->header + int(band->info.cxIdeal);
        widths.push_back(band->IsFixed() ? band->MinWidth() : std::max(wanted, band->MinWidth()));
        sum += widths.back();
    }
    // Room is taken from the end of the row, down to each band's minimum. Bands of 200 and 150 in
    // a width of 300 lack 50, so the second becomes 100 if its minimum allows that. A band that is
    // alone and wider than the bar stays so and runs past the edge.
    for (size_t i = row.size(); i-- > 0 && sum > width;) {
        const int given = std::min(widths[i] - row[i]->MinWidth(), sum - width);
        widths[i] -= given;
        sum -= given;
    }
    // Spare room goes to the last band that isn't fixed, so the row reaches the end of the bar; if
    // all are fixed, the first one gets it.
    size_t last = row.size() - 1;
    while (last > 0 && row[last]->IsFixed())
        last--;
    widths[last] += std::max(width - sum, 0);
    int left = 0;
    for (size_t i = 0; i < row.size(); i++) {
        row[i]->rect.left = left;
        row[i]->rect.right = left += widths[i];
    }
}

void ReBar::LayOut()
{
    if (m_isLayingOut) {
        m_laysOutAgain = true;
        return;
    }
    // A child that is moved may ask for another band at once. Some never stop asking.
    m_isLayingOut = true;
    bool isOther = false;
    // Three rounds at most; a request made during the third isn't followed by another round.
    // Messages to the children may also destroy the bar, hence IsAlive.
    for (int round = 0; round < 3 && IsAlive() && (round == 0 || m_laysOutAgain); ++round) {
        m_laysOutAgain = false;
        isOther |= PlaceBands();
    }
    // Cleared before the parent is told, because its answer may be to resize the bar, and that
    // must lay out at once.
    m_isLayingOut = false;
    if (!IsAlive())
        return;
    Redraw();
    if (isOther)
        NotifyParent(RBN_HEIGHTCHANGE);
}

// True when the bar needs another height.
bool ReBar::PlaceBands()
{
    // After turning, client.right is the length along the bar in either direction.
    const RECT client = Turned(Client());
    const int gap = Has(RBS_BANDBORDERS) ? Scaled(ROW_GAP) : 0;
    std::vector<std::vector<Band*>> rows;
    int used = 0;
    for (Band& band : m_bands) {
        // Hidden bands get their header too, before they are skipped: whether there is a gripper
        // depends on the number of bands, which may have changed.
        band.header = HeaderOf(band);
        if (band.IsHidden())
            continue;
        const int least = band.MinWidth();
        // Rows are filled by minimum widths, not wanted ones. In a length of 300, minimums of 120
        // and 100 share a row, and one of 90 would make 310 and begins the next.
        if (rows.empty() || band.info.fStyle & RBBS_BREAK || used + least > client.right) {
            rows.emplace_back();
            used = 0;
        }
        rows.back().push_back(&band);
        used += least;
    }

    m_rowHeights.clear();
    int top = 0;
    for (size_t i = 0; i < rows.size(); i++) {
        FitRow(rows[i], client.right);
        int height = 0;
        for (const Band* band : rows[i])
            height = std::max<int>(height, int(std::max(band->info.cyMinChild, band->info.cyChild)));
        for (Band* band : rows[i]) {
            band->row = int(i);
            band->rect.top = top;
            band->rect.bottom = top + height;
        }
        m_rowHeights.push_back(height);
        // The gap stands only between rows: heights of 26 and 22 with a gap of 2 give tops of 0
        // and 28 and a bar height of 50.
        top += height + (i + 1 < rows.size() ? gap : 0);
    }
    const bool isOther = std::exchange(m_height, top) != top;

    // Moving children may bring messages that change the bands.
    const std::vector<Band> bands = m_bands;
    for (const Band& band : bands)
        PlaceChild(band);
    return isOther;
}

void ReBar::PlaceChild(const Band& band) const
{
    const HWND child = band.info.hwndChild;
    if (!IsWindow(child))
        return;
    if (band.IsHidden()) {
        ShowWindow(child, SW_HIDE);
        return;
    }
    const int height = int(std::max(band.info.cyMinChild, band.info.cyChild));
    // A child lower than its row is centred: 20 in a row of 26 begins 3 below the top.
    const int top = band.rect.top + (band.rect.bottom - band.rect.top - height) / 2;
    const RECT rect = Turned({band.rect.left + band.header, top, band.rect.right, top + height});
    // SWP_SHOWWINDOW also brings back the child of a band that was hidden before. The sizes are
    // held at zero, as a narrow band may be shorter than its header.
    SetWindowPos(child, nullptr, rect.left, rect.top, std::max(0, int(rect.right - rect.left)),
                 std::max(0, int(rect.bottom - rect.top)), SWP_NOZORDER | SWP_NOACTIVATE | SWP_SHOWWINDOW);
}

// The message is sent, not posted, so the parent may change the bands or destroy the bar before
// this returns. Keep no reference to a band across it.
void ReBar::NotifyParent(int code)
{
    NMHDR header{m_window, UINT_PTR(GetDlgCtrlID(m_window)), UINT(code)};
    SendMessageW(Parent(), WM_NOTIFY, header.idFrom, reinterpret_cast<LPARAM>(&header));
}

// --- Painting

void ReBar::Paint(HDC dc, const RECT& client)
{
    FillRect(dc, &client, GetSysColorBrush(COLOR_BTNFACE));
    const COLORREF line = GetSysColor(COLOR_BTNSHADOW);
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, GetSysColor(COLOR_BTNTEXT));
    for (const Band& band : m_bands) {
        if (band.IsHidden())
            continue;
        RECT rect = Turned(band.rect);
        if (HasGripper(band)) {
            // The grip is the middle third of its space: with 9 pixels it goes from 3 to 6.
            const int third = Scaled(GRIPPER) / 3, inset = Scaled(2);
            RECT grip = Turned(
                {band.rect.left + third, band.rect.top + inset, band.rect.left + 2 * third, band.rect.bottom - inset});
            Outline(dc, grip, line, LineWidth());
        }
        if (!band.text.empty() && !(band.info.fStyle & RBBS_HIDETITLE) && !IsUpright()) {
            rect.left += (HasGripper(band) ? Scaled(GRIPPER) : 0) + Scaled(TEXT_MARGIN);
            DrawTextW(dc, band.text.c_str(), -1, &rect, DT_SINGLELINE | DT_VCENTER | DT_LEFT);
        }
    }
}

// --- Messages

LRESULT ReBar::HandleBands(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case RB_INSERTBANDW: {
        Band band;
        Take(band, *reinterpret_cast<const REBARBANDINFO*>(lParam));
        // Any index that isn't in the list, -1 among them, appends the band.
        m_bands.insert(IsValid(wParam) ? m_bands.begin() + ptrdiff_t(wParam) : m_bands.end(), std::move(band));
        break;
    }
    case RB_DELETEBAND:
        if (!IsValid(wParam))
            return FALSE;
        if (const HWND child = m_bands[wParam].info.hwndChild; IsWindow(child))
            ShowWindow(child, SW_HIDE);
        // Hiding the child sends messages that may have removed bands, so the index is checked
        // again before it is used.
        if (!IsValid(wParam))
            return FALSE;
        m_bands.erase(m_bands.begin() + ptrdiff_t(wParam));
        break;
    case RB_SETBANDINFOW:
        if (!IsValid(wParam))
            return FALSE;
        Take(m_bands[wParam], *reinterpret_cast<const REBARBANDINFO*>(lParam));
        break;
    case RB_GETBANDINFOW:
        if (!IsValid(wParam))
            return FALSE;
        Give(m_bands[wParam], *reinterpret_cast<REBARBANDINFO*>(lParam));
        return TRUE;
    case RB_SHOWBAND:
        if (!IsValid(wParam))
            return FALSE;
        m_bands[wParam].info.fStyle =
            lParam ? m_bands[wParam].info.fStyle & ~UINT(RBBS_HIDDEN) : m_bands[wParam].info.fStyle | RBBS_HIDDEN;
        break;
    case RB_MOVEBAND:
        if (!IsValid(wParam) || !IsValid(WPARAM(lParam)))
            return FALSE;
        Move(wParam, size_t(lParam));
        break;
    case RB_MINIMIZEBAND:
    case RB_MAXIMIZEBAND:
        if (!IsValid(wParam))
            return FALSE;
        // A width of 0 shrinks the band to its minimum. Maximizing asks for the ideal width if
        // lParam is set, else for the whole length of the bar; Widen grants what the row can
        // spare.
        Widen(wParam, message == RB_MINIMIZEBAND ? 0
                      : lParam                   ? m_bands[wParam].header + int(m_bands[wParam].info.cxIdeal)
                                                 : int(Turned(Client()).right));
        return TRUE;
    }
    LayOut();
    if (IsAlive())
        NotifyParent(RBN_LAYOUTCHANGED);
    return TRUE;
}

LRESULT ReBar::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Only mouse messages carry a point in lParam; the other cases don't use it.
    const POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
    switch (message) {
    case RB_INSERTBANDW:
    case RB_DELETEBAND:
    case RB_SETBANDINFOW:
    case RB_GETBANDINFOW:
    case RB_SHOWBAND:
    case RB_MOVEBAND:
    case RB_MINIMIZEBAND:
    case RB_MAXIMIZEBAND: return HandleBands(message, wParam, lParam);

    case RB_GETBANDCOUNT: return LRESULT(m_bands.size());
    case RB_GETROWCOUNT: return LRESULT(m_rowHeights.size());
    case RB_GETROWHEIGHT: return IsValid(wParam) ? m_rowHeights.at(size_t(m_bands[wParam].row)) : 0;
    case RB_GETBARHEIGHT: return m_height;
    case RB_IDTOINDEX:
        // If several bands share an id, the first one answers.
        for (size_t i = 0; i < m_bands.size(); i++) {
            if (m_bands[i].info.wID == wParam)
                return LRESULT(i);
        }
        return -1;
    case RB_GETRECT:
        if (!IsValid(wParam))
            return FALSE;
        *reinterpret_cast<RECT*>(lParam) = Turned(m_bands[wParam].rect);
        return TRUE;
    case RB_HITTEST: {
        auto* info = reinterpret_cast<RBHITTESTINFO*>(lParam);
        return info->iBand = BandAt(info->pt, info->flags);
    }

    case WM_DPICHANGED_AFTERPARENT: // the grippers have another width; the children ask for what they need
    case WM_SIZE: LayOut(); return 0;
    case WM_SETFONT: {
        // The base class comes first, so that the headers are measured after it has dealt with the
        // new font.
        const LRESULT result = Control::Handle(message, wParam, lParam);
        LayOut();
        return result;
    }
    case WM_LBUTTONDOWN: {
        UINT flags;
        const int band = BandAt(point, flags);
        // A drag begins on the gripper or on the caption, not on the part that belongs to the
        // child.
        if (band < 0 || flags == RBHT_CLIENT)
            return 0;
        const RECT rect = Turned(m_bands[size_t(band)].rect);
        m_dragged = band;
        m_grip = {point.x - rect.left, point.y - rect.top};
        SetCapture(m_window);
        return 0;
    }
    case WM_MOUSEMOVE:
        if (m_dragged >= 0)
            Drag(IsUpright() ? POINT{point.y, point.x} : point);
        return 0;
    case WM_LBUTTONUP: EndDrag(); return 0;
    case WM_CAPTURECHANGED:
    // Another window may take the mouse away in mid-drag; without this the band would go on
    // following it.
    case WM_CANCELMODE: m_dragged = -1; return 0;
    case WM_SETCURSOR: {
        RBHITTESTINFO hit{};
        GetCursorPos(&hit.pt);
        ScreenToClient(m_window, &hit.pt);
        BandAt(hit.pt, hit.flags);
        if (hit.flags != RBHT_GRABBER)
            break;
        SetCursor(LoadCursorW(nullptr, IDC_SIZEALL));
        return TRUE;
    }
    }
    return Control::Handle(message, wParam, lParam);
}

// --- The mouse

int ReBar::BandAt(POINT point, UINT& flags) const
{
    flags = RBHT_NOWHERE;
    if (IsUpright())
        std::swap(point.x, point.y);
    for (size_t i = 0; i < m_bands.size(); i++) {
        const Band& band = m_bands[i];
        if (band.IsHidden() || !PtInRect(&band.rect, point))
            continue;
        const int inside = point.x - band.rect.left;
        flags = inside >= band.header                          ? RBHT_CLIENT
                : HasGripper(band) && inside < Scaled(GRIPPER) ? RBHT_GRABBER
                                                               : RBHT_CAPTION;
        return int(i);
    }
    return -1;
}

// The neighbour before it gives or takes the room.
void ReBar::Widen(size_t index, int width)
{
    // The present widths become the wanted ones, so that the layout at the end repeats them except
    // where this method changes them.
    for (Band& band : m_bands)
        band.info.cx = UINT(band.rect.right - band.rect.left);
    int more = width - int(m_bands[index].info.cx);
    for (size_t i = 0; i < m_bands.size() && more > 0; i++) {
        Band& other = m_bands[i];
        if (i == index || other.row != m_bands[index].row || other.IsHidden() || other.IsFixed())
            continue;
        // The others in the row give in order, each down to its minimum. To grow from 100 to 300
        // beside a band of 250 with minimum 120, the band gets 130 and ends at 230.
        const int taken = std::min(more, std::max(0, int(other.info.cx) - other.MinWidth()));
        other.info.cx -= UINT(taken);
        m_bands[index].info.cx += UINT(taken);
        more -= taken;
    }
    if (more < 0) {
        const int given = std::min(-more, std::max(0, int(m_bands[index].info.cx) - m_bands[index].MinWidth()));
        m_bands[index].info.cx -= UINT(given);
        // Without a band before it in the row, the freed room isn't assigned here; FitRow hands it
        // out.
        if (index > 0 && m_bands[index - 1].row == m_bands[index].row)
            m_bands[index - 1].info.cx += UINT(given);
    }
    LayOut();
}

// Expects the point with its axes already exchanged for an upright bar. A move either changes the
// order of the bands and returns, or shifts the edge between two neighbours.
void ReBar::Drag(POINT point)
{
    const size_t index = size_t(m_dragged);
    // The band may have been deleted since the button went down.
    if (!IsValid(index))
        return;
    Band& band = m_bands[index];
    const int grip = IsUpright() ? m_grip.y : m_grip.x;
    if (!Has(RBS_FIXEDORDER)) {
        // Another row, or a new one below the last
        const bool isBelow = point.y >= m_height && m_rowHeights.size() < m_bands.size();
        size_t target = m_bands.size();
        for (size_t i = 0; i < m_bands.size() && !isBelow; i++) {
            const RECT& rect = m_bands[i].rect;
            // The first band in that row whose right edge lies beyond the mouse is the target, so
            // a point left of the bar still means the first band.
            if (!m_bands[i].IsHidden() && point.y >= rect.top && point.y < rect.bottom && point.x < rect.right) {
                target = i;
                break;
            }
        }
        const bool isOtherRow = target < m_bands.size() && m_bands[target].row != band.row;
        // Within a row the mouse must pass the end of the neighbour's header: a neighbour on the
        // right that begins at 200 with a header of 20 changes places only beyond 220.
        const bool isPastNeighbour = target < m_bands.size() && target != index && m_bands[target].row == band.row &&
                                     (target > index ? point.x > m_bands[target].rect.left + m_bands[target].header
                                                     : point.x < m_bands[target].rect.left + m_bands[target].header);
        if (isBelow || isOtherRow || isPastNeighbour) {
            // Whoever follows a band that began the row begins it now.
            if (band.info.fStyle & RBBS_BREAK && index + 1 < m_bands.size() && m_bands[index + 1].row == band.row)
                m_bands[index + 1].info.fStyle |= RBBS_BREAK;
            band.info.fStyle = isBelow ? band.info.fStyle | RBBS_BREAK : band.info.fStyle & ~UINT(RBBS_BREAK);
            if (isBelow) {
                target = m_bands.size() - 1;
            } else if (m_bands[target].info.fStyle & RBBS_BREAK && target < index) {
                m_bands[target].info.fStyle &= ~UINT(RBBS_BREAK);
                band.info.fStyle |= RBBS_BREAK;
            }
            Move(index, target);
            // The drag goes on with the same band under its new index.
            m_dragged = int(target);
            LayOut();
            if (IsAlive())
                NotifyParent(RBN_LAYOUTCHANGED);
            return;
        }
    }
    // Its left edge follows the mouse: the band before it gets the room or gives it.
    if (index == 0 || m_bands[index - 1].row != band.row)
        return;
    for (Band& other : m_bands)
        other.info.cx = UINT(other.rect.right - other.rect.left);
    Band& before = m_bands[index - 1];
    // Both bands keep their minimum: with one from 0 to 200 (minimum 80) and the next up to 400
    // (minimum 150), the edge stays between 80 and 250.
    const int left = std::clamp<int>(point.x - grip, before.rect.left + before.MinWidth(),
                                     std::max<int>(band.rect.right - band.MinWidth(), band.rect.left));
    const int change = left - band.rect.left;
    if (!change)
        return;
    // A negative change wraps as unsigned, and the sum still comes out right: 200 and -30 give
    // 170.
    before.info.cx += UINT(change);
    band.info.cx -= UINT(change);
    LayOut();
}

void ReBar::EndDrag()
{
    // The index is reset first, because ReleaseCapture sends WM_CAPTURECHANGED back to this
    // window.
    if (std::exchange(m_dragged, -1) >= 0 && GetCapture() == m_window)
        ReleaseCapture();
}

const SystemClass g_reBar(REBARCLASSNAMEW, ControlProcedure<ReBar>, CS_DBLCLKS, sizeof(void*));

}

}
