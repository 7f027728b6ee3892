/*
 * Keeps child controls in place while their window changes its size or DPI. Each control is stored
 * as a fixed part, free of the scale, plus percentages of the host's size; PrepareItem takes a
 * measured rectangle apart in this way and CalcItemRect puts it together again. Dialogs under
 * per-monitor awareness are measured in dialog units, other windows by the ratio of the present
 * DPI to that at creation. Create has to come first, then OnInit, and only then are controls
 * accepted. After that, AdjustLayout follows the window's size and OnDpiChanged its scale.
 */
#include "dialogs/ZynControlsLayout.h"

#include <algorithm>
#include <cmath>

#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynDialogHost.h"
#include "dialogs/ZynDialogSupport.h"

IMPLEMENT_DYNAMIC(CZynControlsLayout, CObject)
IMPLEMENT_DYNCREATE(CZynStaticLayout, CZynControlsLayout)

// --- Base units

void CZynDialogBaseUnits::Compute(const CWnd* window, CFont* textFont)
{
    HGDIOBJ font = textFont ? textFont->GetSafeHandle() : nullptr;
    // With neither a font nor a window, the system's own units have to do: the width in the low
    // word, the height in the high one.
    if (!font && !AfxGetSafeHwnd(window)) {
        const LONG units = ::GetDialogBaseUnits();
        cx = LOWORD(units);
        cy = HIWORD(units);
        return;
    }
    // Also true for a null handle, so without a usable font of its own the method asks the window
    // for one.
    if (::GetObjectType(font) != OBJ_FONT)
        font = HGDIOBJ(::SendMessageW(window->GetSafeHwnd(), WM_GETFONT, 0, 0));
    CWindowDC dc(const_cast<CWnd*>(window));
    const HGDIOBJ old = font ? ::SelectObject(dc, font) : nullptr;
    TEXTMETRIC metrics{};
    dc.GetTextMetrics(&metrics);
    const CSize letters = dc.GetTextExtent(u"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz", 52);
    if (old)
        ::SelectObject(dc, old);
    // The average width of the 52 letters, rounded: 338 pixels give 13 for a pair, and (13 + 1) /
    // 2 = 7.
    cx = (letters.cx / 26 + 1) / 2;
    cy = metrics.tmHeight;
}

BOOL CZynDialogBaseUnits::FromWindow(const CWnd* owner)
{
    const HWND window = AfxGetSafeHwnd(owner);
    if (!::IsWindow(window) || ::GetObjectType(HGDIOBJ(::SendMessageW(window, WM_GETFONT, 0, 0))) != OBJ_FONT)
        return FALSE;
    // One base unit is 4 by 8 dialog units, so mapping this rectangle gives the units in pixels.
    // The call fails for a window that is no dialog, and the font is measured instead.
    CRect letter(0, 0, 4, 8);
    if (::MapDialogRect(window, letter)) { // by which its controls grow
        cx = letter.right;
        cy = letter.bottom;
    } else {
        Compute(owner);
    }
    return IsKnown();
}

int CZynDialogBaseUnits::PixelsToUnits(int value, BOOL horz) const
{
    // Rounds to the nearest: with a width of 7, 10 pixels are 40 / 7, thus 6 units. While the
    // units aren't known, the value passes unchanged.
    return !IsKnown() ? value : horz ? ::MulDiv(value, 4, cx) : ::MulDiv(value, 8, cy);
}

int CZynDialogBaseUnits::UnitsToPixels(int value, BOOL horz) const
{
    return !IsKnown() ? value : horz ? ::MulDiv(value, cx, 4) : ::MulDiv(value, cy, 8);
}

double CZynDialogBaseUnits::PixelsToUnits(double value, BOOL horz) const
{
    return !IsKnown() ? value : horz ? value * 4 / cx : value * 8 / cy;
}

double CZynDialogBaseUnits::UnitsToPixels(double value, BOOL horz) const
{
    return !IsKnown() ? value : horz ? value * cx / 4 : value * cy / 8;
}

int DlgUnitsToPixels(int value, const CZynDialogBaseUnits& units, BOOL horz)
{
    return units.UnitsToPixels(value, horz);
}

// --- The place for the controls

void CZynControlsLayout::GetHostRect(CRect& rect)
{
    // An empty rectangle tells the callers that there is nothing to lay out in.
    rect.SetRectEmpty();
    if (!AfxGetSafeHwnd(m_pOwner))
        return;
    m_pOwner->GetClientRect(rect);
    if (auto* host = CZynDialogHost::Of(m_pOwner))
        host->AdjustLayoutRect(rect);
    const CSize least = GetMinSize();
    // Below the least size the host stops shrinking, so controls run out of the window and not
    // into each other.
    rect.right = std::max(rect.right, rect.left + least.cx);
    rect.bottom = std::max(rect.bottom, rect.top + least.cy);
}

UINT CZynControlsLayout::GetOwnerDPI() const
{
    return CZynCommonTools::GetDpiForWindow(m_pOwner);
}

CSize CZynControlsLayout::GetMinSize() const
{
    const double scale = GetScale();
    return scale == 1 ? m_sizeMin
                      : CSize(int(std::floor(m_sizeMin.cx * scale + 0.5)), int(std::floor(m_sizeMin.cy * scale + 0.5)));
}

double CZynControlsLayout::GetScale(UINT dpi) const
{
    if (dpi == 0)
        dpi = m_nDpi;
    // From 96 to 144 DPI the scale is 1.5. If either value is unknown, nothing is scaled.
    return dpi == 0 || m_nCreationDpi == 0 ? 1.0 : double(dpi) / m_nCreationDpi;
}

// --- Controls that follow their window

BOOL CZynStaticLayout::Create(CWnd* owner)
{
    if (!AfxGetSafeHwnd(owner))
        return FALSE;
    m_pOwner = owner;
    m_items.clear(); // of a window that was there before
    m_units = {};
    m_nCreationDpi = m_nDpi = GetOwnerDPI();
    m_bDialogUnits = CZynSystemInfo::IsPerMonitorDpiAwareV2() &&
                     IsOfClass(owner, {"CDialog", "CPropertyPage", "CPropertySheet", "CFormView", "CZynDialogBar"});
    return TRUE;
}

BOOL CZynStaticLayout::OnInit()
{
    m_bEnabled = TRUE;
    // The units are asked for here and not in Create, since they need a window that already has
    // its font.
    if (m_bDialogUnits && !m_units.IsKnown()) {
        if (!m_units.FromWindow(m_pOwner))
            return FALSE;
        // Until now the least size was in pixels; setting it again turns it into dialog units.
        SetMinSize(m_sizeMin);
    }
    return TRUE;
}

CSize CZynStaticLayout::GetMinSize() const
{
    return m_bDialogUnits ? m_units.UnitsToPixels(m_sizeMin) : CZynControlsLayout::GetMinSize();
}

void CZynStaticLayout::SetMinSize(CSize size)
{
    // Rounded down: a host larger than its window would shift what follows its edges.
    m_sizeMin = m_bDialogUnits && m_units.IsKnown() ? CSize(size.cx * 4 / m_units.cx, size.cy * 8 / m_units.cy) : size;
}

CZynStaticLayout::Item* CZynStaticLayout::FindItem(HWND window)
{
    // The pointer leads into the list, so it must not be kept while items are added or removed.
    auto found = std::find_if(m_items.begin(), m_items.end(), [=](const Item& item) { return item.hWnd == window; });
    return found == m_items.end() ? nullptr : &*found;
}

BOOL CZynStaticLayout::GetItem(HWND window, Item& item)
{
    const Item* found = FindItem(window);
    if (found)
        item = *found;
    return found != nullptr;
}

BOOL CZynStaticLayout::AddControlByID(UINT id, int moveType, int sizeType, const POINT* movePercent,
                                      const POINT* sizePercent)
{
    const HWND owner = AfxGetSafeHwnd(m_pOwner);
    // An id that isn't there gives a null window, which AddControl turns down.
    return owner && AddControl(::GetDlgItem(owner, int(id)), moveType, sizeType, movePercent, sizePercent);
}

namespace
{
// A direction that follows nothing is no direction.
void Agree(int& type, CPoint& percent)
{
    // Both directions with percentages of 100 and 0 become horizontal only; horizontal with 0 and
    // 50 becomes none at all.
    if (!(type & CZynStaticLayout::Horizontal))
        percent.x = 0;
    if (!(type & CZynStaticLayout::Vertical))
        percent.y = 0;
    type = (percent.x ? CZynStaticLayout::Horizontal : 0) | (percent.y ? CZynStaticLayout::Vertical : 0);
}
}

BOOL CZynStaticLayout::AddControl(HWND window, int moveType, int sizeType, const POINT* movePercent,
                                  const POINT* sizePercent)
{
    if (!m_bEnabled)
        return FALSE;
    // Only direct children count, as positions are relative to the owner. In strict mode one wrong
    // control drops the whole layout and turns it off until the next OnInit.
    if (!::IsWindow(window) || ::GetParent(window) != AfxGetSafeHwnd(m_pOwner)) {
        if (m_bStrict) {
            m_items.clear();
            m_bEnabled = FALSE;
        }
        return FALSE;
    }
    Item item;
    item.hWnd = window;
    item.moveType = moveType;
    item.sizeType = sizeType;
    if (movePercent)
        item.movePercent = *movePercent;
    if (sizePercent)
        item.sizePercent = *sizePercent;
    return InsertItem(item);
}

BOOL CZynStaticLayout::InsertItem(Item item)
{
    // A window is listed once; a second entry is refused and the first stays.
    if (FindItem(item.hWnd))
        return FALSE;
    // Has to run before Agree: it may take the vertical direction away, and Agree then clears the
    // percentage that belonged to it.
    CorrectItem(item);
    Agree(item.moveType, item.movePercent);
    Agree(item.sizeType, item.sizePercent);
    if (PrepareItem(item))
        m_items.push_back(item);
    return TRUE;
}

void CZynStaticLayout::RemoveItem(HWND window)
{
    std::erase_if(m_items, [=](const Item& item) { return item.hWnd == window; });
}

// The height of a combo box is that of its list.
int CZynStaticLayout::CorrectItem(Item& item)
{
    // Only a simple combo box has its list open inside the window. The mask also catches drop-down
    // lists, whose style has both bits set.
    if ((item.sizeType & Vertical) &&
        CZynCommonTools::IsWindowClass(CWnd::FromHandle(item.hWnd), u"COMBOBOX", u"ComboBoxEx32") &&
        (::GetWindowLongPtrW(item.hWnd, GWL_STYLE) & (CBS_SIMPLE | CBS_DROPDOWN)) != CBS_SIMPLE)
        item.sizeType &= ~Vertical;
    return item.sizeType;
}

CRect CZynStaticLayout::GetItemWindowRect(HWND window)
{
    CRect rect;
    ::GetWindowRect(window, rect);
    m_pOwner->ScreenToClient(rect);
    return rect;
}

BOOL CZynStaticLayout::PrepareItem(Item& item)
{
    CRect host;
    GetHostRect(host);
    if (host.IsRectNull())
        return FALSE;
    // Called by its full name, so that an override in a derived class doesn't run here.
    CZynStaticLayout::OnInit(); // a form's controls come before that, and are measured in the units they will follow
    const bool inUnits = m_bDialogUnits && m_units.IsKnown();
    const double sx = inUnits ? 4.0 / m_units.cx : 1 / GetScale(), sy = inUnits ? 8.0 / m_units.cy : 1 / GetScale();
    const CRect rect = GetItemWindowRect(item.hWnd);
    // What is left after the host's share is taken off, free of the scale. At scale 1, a control
    // at 300 in a host 400 wide that moves by 100 percent is stored as -100; when the host is 500
    // wide, it goes to 400.
    item.x = rect.left * sx - item.movePercent.x * host.Width() * sx / 100;
    item.y = rect.top * sy - item.movePercent.y * host.Height() * sy / 100;
    item.width = rect.Width() * sx - item.sizePercent.x * host.Width() * sx / 100;
    item.height = rect.Height() * sy - item.sizePercent.y * host.Height() * sy / 100;
    return TRUE;
}

UINT CZynStaticLayout::CalcItemRect(const Item& item, CRect& rect)
{
    rect.SetRectEmpty();
    // Begins with neither moving nor sizing, which tells AdjustLayout to leave the control alone.
    UINT flags = SWP_NOSIZE | SWP_NOMOVE;
    CRect host;
    GetHostRect(host);
    if (host.IsRectNull())
        return flags;
    const bool inUnits = m_bDialogUnits && m_units.IsKnown();
    const double kx = inUnits ? m_units.cx / 4.0 : GetScale(), ky = inUnits ? m_units.cy / 8.0 : GetScale();
    if (item.moveType != None)
        flags &= ~UINT(SWP_NOMOVE);
    if (item.sizeType != None)
        flags &= ~UINT(SWP_NOSIZE);
    // Even a control that follows nothing then needs a new place and size.
    if (inUnits || kx != 1)
        flags = 0; // the scale has changed, or may have
    // A tiny bit more, so that what came out of a division is not cut to the pixel before.
    auto pixels = [](double value) { return int(std::trunc(value + (value < 0 ? -1e-6 : 1e-6))); };
    rect.left = host.left + pixels(item.x * kx + item.movePercent.x * host.Width() / 100.0);
    rect.top = host.top + pixels(item.y * ky + item.movePercent.y * host.Height() / 100.0);
    // Built on the rounded left edge, so the width doesn't change by a pixel as the control moves.
    rect.right = rect.left + pixels(item.width * kx + item.sizePercent.x * host.Width() / 100.0);
    rect.bottom = rect.top + pixels(item.height * ky + item.sizePercent.y * host.Height() / 100.0);
    return flags;
}

void CZynStaticLayout::AdjustLayout()
{
    // While the owner's DPI differs from the stored one, sizes and units don't match; the layout
    // waits for OnDpiChanged.
    if (m_items.empty() || !AfxGetSafeHwnd(m_pOwner) || GetOwnerDPI() != m_nDpi)
        return;
    HDWP batch = ::BeginDeferWindowPos(int(m_items.size()));
    for (const Item& item : m_items) {
        // A control may have been destroyed since it was added; it is passed over and stays in the
        // list.
        if (!::IsWindow(item.hWnd))
            continue;
        CRect rect;
        const UINT flags = CalcItemRect(item, rect);
        if (flags != (SWP_NOSIZE | SWP_NOMOVE))
            batch = ::DeferWindowPos(batch, item.hWnd, nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                                     flags | SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOOWNERZORDER | SWP_NOCOPYBITS);
    }
    ::EndDeferWindowPos(batch);
}

void CZynStaticLayout::OnDpiChanged(UINT dpi)
{
    // Without a DPI from Create there is nothing to compare with, and the same DPI again changes
    // nothing.
    if (m_nCreationDpi == 0 || dpi == 0 || dpi == m_nDpi)
        return;
    // Stored before AdjustLayout, which would otherwise return at once. The creation DPI stays, as
    // the stored positions refer to it.
    m_nDpi = dpi;
    // The dialog's units have changed with its scale and must be read again before the controls
    // are placed by them.
    if (m_bDialogUnits)
        m_units.FromWindow(m_pOwner);
    AdjustLayout();
}
