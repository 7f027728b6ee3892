/*
 * Shows colours on an owner-drawn button and turns mouse and key input into a chosen shade or
 * cell. A press captures the mouse and counts as the first move; a move or an arrow key yields a
 * new shade or cell index, which is stored, painted at once and, if it differs from the old one,
 * reported to the parent. The colour is held as a shade and as an RGB value, and mirrored in the
 * current pin where there is one. Cells and picture are caches, built when needed and dropped when
 * type, size or DPI changes. Painting and notifying run foreign code that may destroy the window,
 * so handlers check a window guard before they touch members again.
 */
#include "controls/ZynColorPickerCtrl.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <numbers>

#include "controls/MousePress.h"
#include "core/KeyAsShown.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynSelectors.h"
#include "graphics/ZynGraphicsManager.h"

IMPLEMENT_DYNCREATE(CZynColorPickerCtrl, CButton)

BEGIN_MESSAGE_MAP(CZynColorPickerCtrl, CButton)
ON_WM_ERASEBKGND()
ON_WM_LBUTTONDOWN()
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_KEYDOWN()
ON_WM_SIZE()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_GETDLGCODE()
ON_WM_SYSCOLORCHANGE()
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynColorPickerCtrl::OnDpiChanged)
ZYN_CONTROL_LOOK_MESSAGES()
END_MESSAGE_MAP()

using Shade = CZynColorPickerCtrl::Shade;

namespace
{

constexpr double HexagonSide = 0.57735026; // of one that is 1 wide
constexpr int Rings = 6;                   // of the honeycomb, around its white cell
// A share of the whole range for each key press: 0.05 of the hues is 18 degrees, while the wheel
// moves by 0.01, which is 3.6 degrees.
constexpr double KeyStep = 0.05, WheelKeyStep = 0.01;
// In pixels, not scaled by DPI. DrawPicture paints nothing when the surface is narrower or lower
// than this.
constexpr int SmallestPicture = 10;

COLORREF ToColor(const Shade& shade)
{
    return CZynGdiPainter::HLSToRGB(shade.hue, shade.luminance, shade.saturation);
}

Shade ToShade(COLORREF color)
{
    Shade shade;
    // The outputs come as hue, saturation, luminance, but HLSToRGB and the fields of Shade have
    // luminance second. All are doubles, so the compiler would not notice a swap.
    CZynGdiPainter::RGBToHSL(color, &shade.hue, &shade.saturation, &shade.luminance);
    return shade;
}

// Cells shall have the plain colours that their neighbours are close to.
int Snap(int value, int tolerance)
{
    // With a tolerance of 16, 10 becomes 0, 245 becomes 255 and 120 becomes 128, while 112 stays,
    // since a distance of exactly 16 is not close enough.
    if (value < tolerance)
        return 0;
    if (value > 255 - tolerance)
        return 255;
    for (const int plain : {128, 192})
        if (std::abs(value - plain) < tolerance)
            return plain;
    return value;
}

COLORREF Snapped(COLORREF color, int tolerance)
{
    return RGB(Snap(GetRValue(color), tolerance), Snap(GetGValue(color), tolerance), Snap(GetBValue(color), tolerance));
}

// Wraps a turn into one round: 1.2 gives 0.2 and -0.25 gives 0.75. Cutting off the whole part
// would leave negative angles negative.
double Fraction(double value)
{
    return value - std::floor(value);
}

}

CZynColorPickerCtrl::~CZynColorPickerCtrl()
{
    DropPicture();
}

BOOL CZynColorPickerCtrl::PreCreateWindow(CREATESTRUCT& createStruct)
{
    createStruct.style = (createStruct.style & ~DWORD(BS_TYPEMASK)) | BS_OWNERDRAW;
    return CButton::PreCreateWindow(createStruct);
}

void CZynColorPickerCtrl::PreSubclassWindow()
{
    CButton::PreSubclassWindow();
    // A control that comes from a dialog template is subclassed and never passes through
    // PreCreateWindow, so the style has to be set here as well. Without BS_OWNERDRAW, DrawItem
    // would not be called.
    ModifyStyle(BS_TYPEMASK, BS_OWNERDRAW);
}

int CZynColorPickerCtrl::Scale(int size)
{
    return CZynCommonTools::ScaleByDpi(size, this);
}

// --- The colour

void CZynColorPickerCtrl::SetType(int type, BOOL redraw)
{
    m_nType = type;
    // Cleared directly and not by DropCells, which would keep the colours of the old type;
    // MakeCells would then lay them over the cells of the new one.
    m_cells.clear();
    m_keptColors.clear();
    DropPicture();
    Refresh(redraw);
}

// Works by way of the shade, so that pins and current colour follow the same path as in SetHLS.
// The repaint waits until the exact colour is in place.
void CZynColorPickerCtrl::SetColor(COLORREF color, int pin, BOOL redraw)
{
    const Shade shade = ToShade(color);
    SetHLS(shade.hue, shade.luminance, shade.saturation, pin, FALSE);
    // The way through hue, luminance and saturation may round. GetCurrentCell compares m_clr with
    // the cell colours for equality, so a rounded value could lose the mark on the chosen cell.
    if (pin < 0 || pin == m_nCurrentPin)
        m_clr = color; // as it was given, not as it comes back
    Refresh(redraw);
}

void CZynColorPickerCtrl::SetHLS(double hue, double luminance, double saturation, int pin, BOOL redraw)
{
    // The cast matters: compared with an unsigned size, a pin of -1 would turn into a huge number
    // and be refused. A pin past the end changes nothing.
    if (pin >= int(m_pins.size()))
        return;
    Shade shade = GetHLS(pin);
    // A negative part keeps its old value and one above 1 is cut to 1, so SetLuminance(0.3)
    // arrives as (-1, 0.3, -1) and leaves hue and saturation alone.
    shade.hue = hue < 0 ? shade.hue : std::min(hue, 1.0);
    shade.luminance = luminance < 0 ? shade.luminance : std::min(luminance, 1.0);
    shade.saturation = saturation < 0 ? shade.saturation : std::min(saturation, 1.0);
    if (pin >= 0)
        m_pins[size_t(pin)] = shade;
    // Keeps the two copies equal: setting the current colour also writes the current pin, and
    // setting the current pin also writes m_shade and m_clr. Other pins change without touching
    // the current colour.
    if (pin < 0 || pin == m_nCurrentPin) {
        m_shade = shade;
        m_clr = ToColor(shade);
        if (m_nCurrentPin >= 0)
            m_pins[size_t(m_nCurrentPin)] = shade;
    }
    Refresh(redraw);
}

void CZynColorPickerCtrl::SetOldColor(COLORREF color)
{
    m_clrOld = color;
    Refresh();
}

COLORREF CZynColorPickerCtrl::GetColor(int pin) const
{
    // The current colour is returned exactly as stored, a pin's is computed from its shade, and a
    // pin past the end gives NoColor.
    return pin < 0 ? m_clr : pin < int(m_pins.size()) ? ToColor(m_pins[size_t(pin)]) : NoColor;
}

Shade CZynColorPickerCtrl::GetHLS(int pin) const
{
    return pin < 0 ? m_shade : pin < int(m_pins.size()) ? m_pins[size_t(pin)] : Shade{-1, -1, -1};
}

void CZynColorPickerCtrl::SetCurrentPin(int pin)
{
    // With three pins, 7 becomes 2. Without pins the upper bound is -1 too, so that there is no
    // current pin.
    pin = std::clamp(pin, -1, int(m_pins.size()) - 1);
    if (pin == m_nCurrentPin)
        return;
    m_nCurrentPin = pin;
    // When no pin is current any more, m_shade and m_clr keep the values of the last one.
    if (pin >= 0) {
        m_shade = m_pins[size_t(pin)];
        m_clr = ToColor(m_shade);
    }
    Refresh();
}

void CZynColorPickerCtrl::Refresh(BOOL redraw)
{
    // RDW_UPDATENOW paints before the call returns, so the parent's drawing code runs inside each
    // setter that redraws. The window test lets the setters be used before the control is created.
    if (redraw && m_hWnd)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

void CZynColorPickerCtrl::Notify(UINT code)
{
    // Sent, not posted: the parent has handled it when this returns and may have destroyed the
    // control. Callers either do nothing afterwards or ask their guard first.
    if (CWnd* parent = GetParent())
        parent->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), code), LPARAM(m_hWnd));
}

// --- Where things lie

CRect CZynColorPickerCtrl::GetClient()
{
    CRect client;
    GetClientRect(client);
    return client;
}

CRect CZynColorPickerCtrl::GetSquareRect()
{
    CRect rect = GetClient();
    const int side = std::min(rect.Width(), rect.Height());
    auto place = [side](int align, int room) {
        // In a client area of 200 by 120 the side is 120, so the square starts at x 0, 40 or 80
        // for near, centre or right, and at y 0 in each case.
        return align == AlignNear ? 0 : align == AlignRight || align == AlignBottom ? room - side : (room - side) / 2;
    };
    return CRect(CPoint(place(m_nHorzAlign, rect.Width()), place(m_nVertAlign, rect.Height())), CSize(side, side));
}

CRect CZynColorPickerCtrl::GetSurface()
{
    CRect rect = m_nType == Wheel ? GetSquareRect() : GetClient();
    if (m_nType == LuminanceBar) {
        rect.DeflateRect(0, Scale(5)); // for the half of its pin
        // The bar keeps to the left; the triangle that marks the luminance is drawn to the right
        // of it.
        rect.right = rect.left + Scale(m_nLuminanceBarWidth);
    }
    return rect;
}

// The pins at its edge must have room, too.
double CZynColorPickerCtrl::GetWheelRadius()
{
    return GetSurface().Width() / 2.0 - Scale(6);
}

// The inverse of GetShadeAt; both must change together, or a pin would jump away from the mouse
// when it is dragged.
CPoint CZynColorPickerCtrl::GetCursorPos(const Shade& shade)
{
    const CRect surface = GetSurface();
    switch (m_nType) {
    case LuminanceBar: return {surface.right + Scale(6), surface.top + int(surface.Height() * (1 - shade.luminance))};
    case HueStrip: return {int(surface.Width() * shade.hue), surface.CenterPoint().y};
    case Wheel: {
        // By default hues run against the angle: with a start of 0, hue 0.25 gives turn 0.75, or
        // 270 degrees. As y grows downwards, that point lies straight above the centre.
        const double turn = m_bWheelForward ? shade.hue : 1 - shade.hue;
        const double angle = (turn + m_dblWheelStart / 360) * 2 * std::numbers::pi;
        const double distance = GetWheelRadius() * shade.saturation;
        const CPoint center = surface.CenterPoint();
        return {center.x + int(std::lround(distance * std::cos(angle))),
                center.y + int(std::lround(distance * std::sin(angle)))};
    }
    // No offset is added, because for these types the surface is the client area, which begins at
    // 0. Full saturation lies at the top.
    default: return {int(surface.Width() * shade.hue), int(surface.Height() * (1 - shade.saturation))};
    }
}

CRect CZynColorPickerCtrl::GetCursorRect(const Shade& shade)
{
    // Drawing and FindPin share this rectangle, so a pin can be grabbed where it is painted. Pins
    // are smaller than a lone cursor, 15 against 19 at 96 DPI.
    const int side = Scale(m_nType == LuminanceBar || m_nType == HueStrip ? 9 : m_pins.empty() ? 19 : 15);
    return CRect(GetCursorPos(shade) - CSize(side / 2, side / 2), CSize(side, side));
}

// The one that is seen: the current one lies above the others.
int CZynColorPickerCtrl::FindPin(CPoint point)
{
    if (m_nCurrentPin >= 0 && GetCursorRect(m_pins[size_t(m_nCurrentPin)]).PtInRect(point))
        return m_nCurrentPin;
    // Runs backwards because DrawItem paints the pins in ascending order, which leaves the higher
    // index on top where two overlap.
    for (int i = int(m_pins.size()) - 1; i >= 0; --i)
        if (GetCursorRect(m_pins[size_t(i)]).PtInRect(point))
            return i;
    return -1;
}

// --- Cells

std::array<POINT, 6> CZynColorPickerCtrl::Cell::GetCorners(int grow) const
{
    // Goes round clockwise from the upper left, as Polygon needs neighbouring corners in order.
    // For a size of 20, d is 10 and h is 6: the upright sides run from y - 6 to y + 6 and the tips
    // lie at y - 10 and y + 10.
    const int wide = size + grow;
    const int d = (wide + 1) / 2, h = (int(wide * HexagonSide) + 1) / 2;
    const LONG x = center.x, y = center.y;
    return {{{x - d, y - h}, {x, y - d}, {x + d, y - h}, {x + d, y + h}, {x, y + d}, {x - d, y + h}}};
}

BOOL CZynColorPickerCtrl::Cell::Contains(CPoint point) const
{
    const std::array<POINT, 6> corners = GetCorners();
    CRgn region;
    region.CreatePolygonRgn(corners.data(), int(corners.size()), WINDING);
    return region.PtInRegion(point);
}

void CZynColorPickerCtrl::MakeCells()
{
    // Cells are built once and then reused, so a change of m_presetColors shows only after they
    // have been dropped. Types without cells leave the list empty.
    if (!m_cells.empty())
        return;
    if (m_nType == Honeycomb)
        MakeHoneycomb();
    else if (m_nType == GrayRow)
        MakeGrayRow();
    // Preset colours win over those kept from before a change of size. If the list is shorter than
    // the cells, the rest keep their computed colours.
    const std::vector<COLORREF>& colors = m_presetColors.empty() ? m_keptColors : m_presetColors;
    for (size_t i = 0; i < std::min(m_cells.size(), colors.size()); ++i)
        m_cells[i].color = colors[i];
}

void CZynColorPickerCtrl::DropCells()
{
    // Without this return, a second drop before the next drawing would replace the kept colours by
    // an empty list.
    if (m_cells.empty())
        return;
    m_keptColors.clear();
    for (const Cell& cell : m_cells)
        m_keptColors.push_back(cell.color);
    m_cells.clear();
}

void CZynColorPickerCtrl::MakeHoneycomb()
{
    // The six directions of a walk round a ring that starts at its rightmost cell and goes down to
    // the left first. 0.866 is the distance of two rows for cells 1 wide. Ring n has 6n cells,
    // which with the centre makes 127.
    constexpr double StepX[] = {-0.5, -1, -0.5, 0.5, 1, 0.5};
    constexpr double StepY[] = {0.8660254, 0, -0.8660254, -0.8660254, 0, 0.8660254};
    const CRect client = GetClient();
    const int across = 2 * Rings + 1; // the rows overlap, so that the height has room for larger ones
    // A client area of 260 by 234 gives 234 / 13 + 1 = 19, below the 20 that the width allows. At
    // 200 by 200 the width decides: 15 and not 16, so that 13 cells fit side by side.
    const int size = std::min(std::min(client.Width(), client.Height()) / across + 1, client.Width() / across);
    const CPoint center = client.CenterPoint();
    AddCell(center, size, RGB(255, 255, 255));
    for (int ring = 1; ring <= Rings; ++ring) {
        CPoint place(center.x + ring * size, center.y);
        for (int side = 0; side < 6; ++side) {
            for (int i = 0; i < ring; ++i) {
                // The hue is the direction from the centre, in degrees. atan2 gives -180 to 180,
                // so a cell straight above comes out as -90 and is turned into 270 below.
                const int angle = int(std::atan2(place.y - center.y, place.x - center.x) * 180 / std::numbers::pi);
                // Falls from about 0.96 in the innermost ring to about 0.24 in the outermost.
                const double luminance = double(Rings + 1 - ring) / (Rings + 1) + 0.1;
                AddCell(place, size, Snapped(CZynGdiPainter::HLSToRGBDeg((angle + 360) % 360, luminance, 1), 16));
                // The conversion cuts towards zero in both directions, so opposite sides cancel
                // out and the ring closes. A size of 19 moves by 9 or 19 across and by 16 down or
                // up.
                place.Offset(int(size * StepX[side]), int(size * StepY[side]));
            }
        }
    }
}

// Small greys in two rows, between a large white and a large black.
void CZynColorPickerCtrl::MakeGrayRow()
{
    constexpr int Grays = 15;
    const CRect client = GetClient();
    int size = std::min(client.Height() / 2 - 2, client.Width() / 13);
    // Made even, so that half a cell, the step from one grey to the next, is a whole number of
    // pixels.
    size += size % 2;
    const int middle = client.CenterPoint().y, rowHeight = int(size * HexagonSide * 1.5);
    // Centres the whole row. For a client area of 260 by 50 the size is 20 and left is 0: white is
    // centred at 20, the greys run from 60 to 200 in steps of 10, and black is centred at 239.
    const int left = (client.Width() - size / 2 - (3 * size + Grays * (size / 2)) - 2 * size) / 2;
    AddCell(CPoint(left + size, middle), 2 * size, RGB(255, 255, 255));
    int x = left + 3 * size;
    for (int i = 0; i < Grays; ++i, x += size / 2) {
        // Runs from 240 down to 30. With a tolerance of 7 just one value moves: 195 becomes 192,
        // while 135 is exactly 7 away from 128 and stays.
        const int gray = Snap(240 - 15 * i, 7);
        AddCell(CPoint(x, middle - rowHeight / 2 + (i % 2 ? rowHeight : 0)), size, RGB(gray, gray, gray));
    }
    AddCell(CPoint(x + size / 2 + size - 1, middle), 2 * size, RGB(0, 0, 0));
}

int CZynColorPickerCtrl::FindCell(CPoint point) const
{
    // Does not build the cells: before the first drawing, or after a drop, the result is -1, as it
    // is beside all cells.
    const auto found = std::ranges::find_if(m_cells, [point](const Cell& cell) { return cell.Contains(point); });
    return found == m_cells.end() ? -1 : int(found - m_cells.begin());
}

int CZynColorPickerCtrl::GetCurrentCell() const
{
    // The index chosen last counts only while its colour is still the current one. After SetColor
    // with another colour, the first cell of that colour is taken, or -1 if there is none.
    if (m_nCell >= 0 && m_nCell < int(m_cells.size()) && m_cells[size_t(m_nCell)].color == m_clr)
        return m_nCell;
    const auto found = std::ranges::find(m_cells, m_clr, &Cell::color);
    return found == m_cells.end() ? -1 : int(found - m_cells.begin());
}

BOOL CZynColorPickerCtrl::ChooseCell(int cell)
{
    // Refuses -1 from FindCell as well as the cell that is current already, so neither leads to a
    // notification.
    if (cell < 0 || cell >= int(m_cells.size()) || cell == GetCurrentCell())
        return FALSE;
    // Must come before SetColor, which paints at once and asks GetCurrentCell which cell to mark;
    // of two cells with the same colour the wrong one could be outlined.
    m_nCell = cell;
    SetColor(m_cells[size_t(cell)].color);
    return TRUE;
}

int CZynColorPickerCtrl::FindCellBeside(int from, UINT key) const
{
    // Without a current cell, any arrow starts at the first one.
    if (from < 0)
        return 0;
    // The row is a plain sequence: at its end the index stays, and before its start it becomes -1,
    // which OnKeyDown takes as leaving the row.
    if (m_nType == GrayRow)
        return key == VK_RIGHT || key == VK_DOWN ? std::min(from + 1, int(m_cells.size()) - 1) : from - 1;
    const Cell& cell = m_cells[size_t(from)];
    if (key == VK_LEFT || key == VK_RIGHT)
        return FindCell(cell.center + CSize(key == VK_LEFT ? -cell.size : cell.size, 0));
    // Rows are shifted by half a cell, so there is none straight above. Up leans left and Down
    // leans right, so that Down leads back. For a size of 20, Up from (100, 100) tries (90, 83)
    // and then (110, 83).
    const int half = key == VK_UP ? -cell.size / 2 : cell.size / 2, row = int(cell.size * 0.8660254);
    const int aside = FindCell(cell.center + CSize(half, key == VK_UP ? -row : row));
    return aside >= 0 ? aside : FindCell(cell.center + CSize(-half, key == VK_UP ? -row : row)); // along the edge
}

// --- Choosing

const Shade& CZynColorPickerCtrl::GetShownShade() const
{
    return m_nCurrentPin >= 0 ? m_pins[size_t(m_nCurrentPin)] : m_shade;
}

// Ctrl keeps the hue, Shift the saturation.
Shade CZynColorPickerCtrl::GetShadeAt(CPoint point, UINT flags)
{
    const CRect surface = GetSurface();
    Shade shade = GetShownShade();
    const Shade before = shade;
    // A drag that leaves the surface goes on along its edge.
    point.x = std::clamp<LONG>(point.x, surface.left, surface.right);
    point.y = std::clamp<LONG>(point.y, surface.top, surface.bottom);
    const double width = std::max(surface.Width(), 1), height = std::max(surface.Height(), 1);
    if (m_nType == LuminanceBar) {
        shade.luminance = (surface.bottom - point.y) / height;
        return shade;
    }
    if (m_nType == Wheel) {
        const double x = point.x - surface.left - width / 2, y = point.y - surface.top - height / 2;
        // Undoes the angle of GetCursorPos: with a start of 0, a point straight above the centre
        // gives -0.25, wrapped to 0.75, and so hue 0.25 when hues run against the angle.
        const double turn = Fraction(std::atan2(y, x) / (2 * std::numbers::pi) - m_dblWheelStart / 360);
        shade.hue = m_bWheelForward ? turn : 1 - turn;
        shade.saturation = std::min(std::hypot(x, y) / std::max(GetWheelRadius(), 1.0), 1.0);
    } else {
        shade.hue = point.x / width;
        // A hue strip has no second direction, so its saturation stays as it was.
        if (m_nType == Picture)
            shade.saturation = 1 - point.y / height;
    }
    if (flags & MK_CONTROL)
        shade.hue = before.hue;
    if (flags & MK_SHIFT)
        shade.saturation = before.saturation;
    if (shade.luminance <= 0 || shade.luminance >= 1) // no hue would be seen
        shade.luminance = 0.5;
    return shade;
}

BOOL CZynColorPickerCtrl::ChooseShade(const Shade& shade)
{
    // This refers to the very shade that SetHLS overwrites, so the comparison has to come first.
    // Mouse messages without a movement end here and tell the parent nothing.
    const Shade& before = GetShownShade();
    if (shade.hue == before.hue && shade.luminance == before.luminance && shade.saturation == before.saturation)
        return FALSE;
    SetHLS(shade.hue, shade.luminance, shade.saturation);
    return TRUE;
}

void CZynColorPickerCtrl::OnLButtonDown(UINT flags, CPoint point)
{
    if (!TakeFocusByMouse(this) || m_nType == Preview)
        return;
    m_sizeGrab = CSize(0, 0);
    if (!m_pins.empty()) {
        const int pin = FindPin(point);
        if (pin < 0)
            return;
        // Keeps the pin from jumping to the mouse. With the pin at (100, 80) and a press at (97,
        // 82) this is (3, -2); a move to (107, 82) then puts the pin at (110, 80).
        m_sizeGrab = GetCursorPos(m_pins[size_t(pin)]) - point;
        if (pin != m_nCurrentPin) {
            const CZynWindowGuard guard(this); // it is painted at once, and an owner hears of it
            SetCurrentPin(pin);
            if (guard.IsAlive())
                Notify();
            if (!guard.IsAlive())
                return;
        }
    }
    // Must precede the call below, since OnMouseMove ignores everything while the mouse is not
    // captured.
    SetCapture();
    OnMouseMove(flags, point);
}

void CZynColorPickerCtrl::OnMouseMove(UINT flags, CPoint point)
{
    if (GetCapture() != this)
        return;
    const CZynWindowGuard guard(this);
    const BOOL hasCells = m_nType == Honeycomb || m_nType == GrayRow;
    // Choosing paints at once, so the guard is asked after it and before Notify. A point between
    // or beside the cells gives -1 and leaves the colour alone.
    if ((hasCells ? ChooseCell(FindCell(point)) : ChooseShade(GetShadeAt(point + m_sizeGrab, flags))) &&
        guard.IsAlive())
        Notify();
}

void CZynColorPickerCtrl::OnLButtonUp(UINT, CPoint)
{
    if (GetCapture() == this)
        ReleaseCapture();
}

void CZynColorPickerCtrl::OnLButtonDblClk(UINT flags, CPoint point)
{
    if ((m_nType == Honeycomb || m_nType == GrayRow) && FindCell(point) < 0)
        return; // beside the colours
    // Relies on the order of the enum: Picture, Honeycomb, GrayRow and HueStrip. For the other
    // types Windows sends this message in place of the second press, so it is treated as one;
    // otherwise a quick second press could not start a drag.
    if (m_nType >= Picture && m_nType <= HueStrip)
        Notify(BN_DOUBLECLICKED);
    else
        OnLButtonDown(flags, point);
}

Shade CZynColorPickerCtrl::GetShadeBeside(UINT key) const
{
    Shade shade = GetShownShade();
    const double step = m_nType == Wheel ? WheelKeyStep : KeyStep;
    const int up = key == VK_UP ? 1 : key == VK_DOWN ? -1 : 0;
    int right = key == VK_RIGHT ? 1 : key == VK_LEFT ? -1 : 0;
    if (m_nType == LuminanceBar) {
        shade.luminance = std::clamp(shade.luminance + up * step, 0.0, 1.0);
        return shade;
    }
    // Right turns clockwise on the screen whichever way the hues run: when they run against the
    // angle, hue 0.30 becomes 0.29.
    if (m_nType == Wheel && !m_bWheelForward)
        right = -right;
    shade.hue += right * step;
    // The wheel has no end, so 0.995 goes on to 0.005; the flat surfaces stop at their edges.
    shade.hue = m_nType == Wheel ? Fraction(shade.hue) : std::clamp(shade.hue, 0.0, 1.0);
    shade.saturation = std::clamp(shade.saturation + up * step, 0.0, 1.0);
    return shade;
}

void CZynColorPickerCtrl::OnKeyDown(UINT key, UINT repeat, UINT flags)
{
    const CZynWindowGuard guard(this);
    const UINT shown = KeyAsShown(*this, key);
    const BOOL isArrow = key == VK_LEFT || key == VK_RIGHT || key == VK_UP || key == VK_DOWN;
    const int pins = int(m_pins.size());
    if (pins > 0 && (m_nCurrentPin < 0 || key == VK_ADD || key == VK_SUBTRACT)) {
        // Adding pins - 1 steps back without a negative remainder: of three pins, from 0 it leads
        // to (0 + 2) % 3 = 2. While no pin is current, whichever key arrives selects the first.
        const int step = key == VK_SUBTRACT ? pins - 1 : 1;
        SetCurrentPin(m_nCurrentPin < 0 ? 0 : (m_nCurrentPin + step) % pins);
        if (guard.IsAlive())
            Notify();
        return;
    }
    if (!isArrow || m_nType == Preview) {
        CButton::OnKeyDown(key, repeat, flags);
        return;
    }
    if (m_nType != Honeycomb && m_nType != GrayRow) {
        if (ChooseShade(GetShadeBeside(shown)) && guard.IsAlive())
            Notify();
        return;
    }
    // A key may arrive after the cells were dropped and before the next drawing has built them
    // again.
    MakeCells();
    const int next = FindCellBeside(GetCurrentCell(), shown);
    // The honeycomb is left downwards when no cell lies below, the grey row upwards or backwards
    // from its first cell. Without a neighbour the -1 reaches ChooseCell, which refuses it.
    const BOOL leaves = next < 0 && (m_nType == Honeycomb ? key == VK_DOWN : key == VK_UP || shown == VK_LEFT);
    CZynColorPickerCtrl* const picker = leaves && m_pNeighbour ? m_pNeighbour : this;
    // The neighbour is entered at its first cell: the centre of a honeycomb or the large cell at
    // the start of a grey row.
    const int cell = picker == this ? next : 0;
    const CZynWindowGuard pickerGuard(picker);
    if (picker != this) {
        // Moving the focus repaints both controls and may run code of the parent, so the
        // neighbour's own guard is asked before it is used.
        picker->SetFocus();
        if (!pickerGuard.IsAlive())
            return;
        picker->MakeCells();
    }
    // Notify goes out from the control that holds the new colour, so the parent sees the
    // neighbour's ID when the focus has moved there.
    if (picker->ChooseCell(cell) && pickerGuard.IsAlive())
        picker->Notify();
}

// --- What it follows

void CZynColorPickerCtrl::OnSize(UINT type, int cx, int cy)
{
    CButton::OnSize(type, cx, cy);
    DropCells();
    DropPicture();
    Refresh();
}

void CZynColorPickerCtrl::OnSetFocus(CWnd* oldWnd)
{
    // The button's own handling can notify the parent, which may destroy this window before the
    // repaint.
    const CZynWindowGuard guard(this);
    CButton::OnSetFocus(oldWnd);
    if (!guard.IsAlive())
        return;
    Refresh();
}

void CZynColorPickerCtrl::OnKillFocus(CWnd* newWnd)
{
    const CZynWindowGuard guard(this);
    CButton::OnKillFocus(newWnd);
    if (!guard.IsAlive())
        return;
    Refresh();
}

void CZynColorPickerCtrl::OnSysColorChange()
{
    CButton::OnSysColorChange();
    Refresh();
}

void CZynColorPickerCtrl::OnLookChanged(LookChange)
{
    Refresh();
}

LRESULT CZynColorPickerCtrl::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    DropCells();
    // DrawPicture compares just size and luminance, but the wheel's radius also depends on the
    // DPI. With an unchanged window size the old picture would otherwise stay.
    DropPicture();
    Refresh();
    return result;
}

// --- Drawing

void CZynColorPickerCtrl::DrawItem(LPDRAWITEMSTRUCT draw)
{
    CDC* const target = CDC::FromHandle(draw->hDC);
    CZynMemoryDC memory(*target, this);
    CDC* const dc = &memory.GetDC();
    // OnEraseBkgnd paints nothing, so what the surface leaves free, such as the corners around a
    // wheel, gets its background here.
    CZynCommonTools::DrawParentBackground(this, dc);
    switch (m_nType) {
    case Preview: DrawPreview(dc); return;
    case LuminanceBar: DrawBar(dc); break;
    case Honeycomb:
    case GrayRow: DrawCells(dc); return;
    default: DrawPicture(dc); break;
    }
    const CPoint center = GetSurface().CenterPoint();
    auto drawLine = [&](int pin) {
        // Dark lines on a light picture, white ones on a dark one. A wheel that doesn't follow its
        // pin has a luminance of 0.95 and so gets dark lines.
        if (m_bShowLines)
            DrawPinLine(dc, pin, center.x, center.y,
                        GetPictureLuminance() > 0.63 ? RGB(10, 10, 10) : RGB(255, 255, 255));
    };
    // The current pin is left for last, so that it lies on top, as FindPin assumes.
    for (int i = 0; i < int(m_pins.size()); ++i) {
        if (i == m_nCurrentPin)
            continue;
        drawLine(i);
        DrawRing(dc, GetCursorRect(m_pins[size_t(i)]), ToColor(m_pins[size_t(i)]), FALSE);
    }
    // With pins but none current, m_shade belongs to no pin, so no cursor is drawn for it.
    if (!m_pins.empty() && m_nCurrentPin < 0)
        return;
    if (m_nCurrentPin >= 0)
        drawLine(m_nCurrentPin);
    DrawCursor(dc, GetCursorRect(GetShownShade()));
}

COLORREF CZynColorPickerCtrl::GetFrameColor() const
{
    return m_bVisualManagerStyle ? SystemInfo().m_clrBarDkShadow : SystemInfo().m_clrBtnDkShadow;
}

void CZynColorPickerCtrl::DrawPreview(CDC* dc)
{
    CRect rect = GetClient();
    const int middle = rect.CenterPoint().y;
    dc->FillSolidRect(CRect(rect.left, rect.top, rect.right, middle), m_clr);
    dc->FillSolidRect(CRect(rect.left, middle, rect.right, rect.bottom), m_clrOld);
    dc->Draw3dRect(rect, GetFrameColor(), GetFrameColor());
}

void CZynColorPickerCtrl::DrawBar(CDC* dc)
{
    const CRect bar = GetSurface();
    Shade shade = GetShownShade();
    for (int y = bar.top; y < bar.bottom; ++y) {
        // Top and bottom rows reach exactly 1 and 0: of 100 rows, the first gives 99 / 99 and the
        // last 0 / 99. The lower bound of 1 avoids a division by zero for a single row.
        shade.luminance = double(bar.bottom - 1 - y) / std::max(bar.Height() - 1, 1);
        dc->FillSolidRect(CRect(bar.left, y, bar.right, y + 1), ToColor(shade));
    }
    dc->Draw3dRect(bar, GetFrameColor(), GetFrameColor());
}

void CZynColorPickerCtrl::DrawCells(CDC* dc)
{
    MakeCells();
    for (const Cell& cell : m_cells) {
        const std::array<POINT, 6> corners = cell.GetCorners();
        const BOOL isPlain = m_nType == GrayRow && (&cell == &m_cells.front() || &cell == &m_cells.back());
        const CZynPenSelector pen(*dc, isPlain ? GetFrameColor() : cell.color, // white and black are seen on any ground
                                  isPlain ? 1 : Scale(1));
        const CZynBrushSelector brush(*dc, cell.color);
        dc->Polygon(corners.data(), int(corners.size()));
    }
    // Drawn after all cells, because the outline is larger than its cell and would be covered by
    // neighbours painted later.
    if (const int current = GetCurrentCell(); current >= 0)
        DrawHexagon(dc, m_cells[size_t(current)]);
    else if (GetFocus() == this) // nothing else tells it
        CZynGdiPainter(*dc).DrawDottedRect(GetClient(), m_bVisualManagerStyle ? SystemInfo().m_clrBarText
                                                                              : SystemInfo().m_clrBtnText);
}

// A white line between two dark ones is seen on every colour.
void CZynColorPickerCtrl::DrawHexagon(CDC* dc, const Cell& cell)
{
    const std::unique_ptr<CZynGraphicsManager> manager(CZynGraphicsManager::CreateManager());
    if (!manager)
        return;
    manager->BindDCAndRect(dc, GetClient());
    if (!manager->BeginDraw())
        return;
    CZynPointsArray outline;
    for (const POINT& corner : cell.GetCorners(Scale(2)))
        outline.Add(CZynPoint(corner));
    const BOOL hasFocus = GetFocus() == this;
    // The wide dark line goes first and the narrower one over its middle, which at 96 DPI leaves
    // one dark pixel on either side. Without the focus the inner line is grey.
    manager->DrawPolygonEx(outline, CZynBrush(), CZynBrush(RGB(0, 0, 0)), Scale(4));
    manager->DrawPolygonEx(outline, CZynBrush(), CZynBrush(hasFocus ? RGB(255, 255, 255) : RGB(192, 192, 192)),
                           Scale(2));
    manager->EndDraw();
}

void CZynColorPickerCtrl::DrawRing(CDC* dc, const CRect& rect, COLORREF fill, BOOL selected)
{
    const std::unique_ptr<CZynGraphicsManager> manager(CZynGraphicsManager::CreateManager());
    if (!manager)
        return;
    manager->BindDCAndRect(dc, GetClient());
    if (!manager->BeginDraw())
        return;
    const int line = Scale(1);
    CZynRect ring(rect);
    // Half of the dark line, which is 2 * line wide, falls outside the ellipse; the inset keeps it
    // within the rectangle.
    ring.DeflateRect(line, line);
    manager->FillEllipse(CZynEllipse(ring), CZynBrush(fill));
    manager->DrawEllipse(CZynEllipse(ring), CZynBrush(RGB(10, 10, 10)), 2 * line);
    manager->DrawEllipse(CZynEllipse(ring), CZynBrush(RGB(255, 255, 255)), line);
    if (selected) {
        // At 96 DPI a pin of 15 pixels leaves a dot of 15 - 2 - 8 = 5.
        ring.DeflateRect(4 * line, 4 * line);
        const COLORREF dot = CZynGdiPainter::IsDarkColor(fill) ? RGB(255, 255, 255) : RGB(10, 10, 10);
        manager->FillEllipse(CZynEllipse(ring), CZynBrush(dot));
    }
    manager->EndDraw();
}

void CZynColorPickerCtrl::DrawTriangle(CDC* dc, const std::array<POINT, 3>& corners, COLORREF fill, COLORREF line)
{
    const CZynPenSelector pen(*dc, line);
    const CZynBrushSelector brush(*dc, fill);
    dc->Polygon(corners.data(), int(corners.size()));
}

void CZynColorPickerCtrl::DrawCursor(CDC* dc, const CRect& rect)
{
    const BOOL hasFocus = GetFocus() == this;
    const CPoint center = rect.CenterPoint();
    const COLORREF black = RGB(0, 0, 0), white = RGB(255, 255, 255);
    if (m_nType == LuminanceBar) {
        const CZynSystemInfo& colors = SystemInfo();
        const COLORREF line = m_bVisualManagerStyle ? colors.m_clrBarText : colors.m_clrBtnText;
        const COLORREF quiet = m_bVisualManagerStyle ? colors.m_clrBarShadow : colors.m_clrBtnShadow;
        const LONG half = rect.Height() / 2;
        // Points left at the bar. At 96 DPI the tip lies 2 pixels from it: the cursor is centred 6
        // to its right and reaches 4 back.
        DrawTriangle(
            dc, {{{rect.left, center.y}, {rect.left + half, center.y - half}, {rect.left + half, center.y + half}}},
            hasFocus ? line : quiet, line);
    } else if (m_nType == HueStrip) {
        const LONG half = rect.Width() / 2;
        // Points down; for half = 4 it spans from 2 above the middle to 2 below it.
        DrawTriangle(dc,
                     {{{center.x - half, center.y - half / 2},
                       {center.x + half, center.y - half / 2},
                       {center.x, center.y + half - half / 2}}},
                     hasFocus ? black : white, hasFocus ? white : black);
    } else if (m_nType == Wheel) {
        DrawRing(dc, rect, m_clr, !m_pins.empty());
    } else {
        // Four bars around the place, which stays free.
        const int length = Scale(5), width = Scale(3);
        const COLORREF color = hasFocus ? black : white;
        const CRect upright(center.x - width / 2, 0, center.x - width / 2 + width, length);
        const CRect flat(0, center.y - width / 2, length, center.y - width / 2 + width);
        dc->FillSolidRect(upright + CPoint(0, rect.top), color);
        dc->FillSolidRect(upright + CPoint(0, rect.bottom - length), color);
        dc->FillSolidRect(flat + CPoint(rect.left, 0), color);
        dc->FillSolidRect(flat + CPoint(rect.right - length, 0), color);
    }
}

void CZynColorPickerCtrl::DrawPinLine(CDC* dc, int pin, int centerX, int centerY, COLORREF color)
{
    if (color == NoColor)
        return;
    const CPoint end = GetCursorPos(m_pins[size_t(pin)]);
    CZynGdiPainter(*dc).DrawAntialiasedLine(centerX, centerY, end.x, end.y, color);
}

// --- The picture of hues and saturations

double CZynColorPickerCtrl::GetPictureLuminance() const
{
    if (m_bLuminanceFollowsPin && m_nCurrentPin >= 0)
        return m_pins[size_t(m_nCurrentPin)].luminance;
    // The result is both painted and compared with the stored luminance in DrawPicture, so a pin
    // that gets lighter or darker renews the picture only if the wheel follows it.
    return m_nType == Wheel ? 0.95 : 0.5;
}

void CZynColorPickerCtrl::DropPicture()
{
    if (m_hPicture)
        ::DeleteObject(m_hPicture);
    m_hPicture = nullptr;
}

void CZynColorPickerCtrl::MakePicture(CSize size)
{
    DropPicture();
    m_sizePicture = size;
    m_dblPictureLuminance = GetPictureLuminance();
    LPVOID bits = nullptr;
    m_hPicture = CZynGdiPainter::CreateDIB32(size, &bits);
    if (!m_hPicture)
        return;
    // Darkens the wheel for luminances below 0.5, so 0.25 gives 0.5; from 0.5 up it has its full
    // light.
    const double light = m_dblPictureLuminance > 0.5 ? 1 : 2 * m_dblPictureLuminance, radius = GetWheelRadius();
    const BOOL isMirrored = (GetExStyle() & WS_EX_LAYOUTRTL) != 0; // which pictures aren't by themselves
    auto* pixel = static_cast<DWORD*>(bits);
    // The bottom row is written first, the order in which a bottom-up bitmap keeps its rows.
    for (int y = size.cy - 1; y >= 0; --y) {
        for (int column = 0; column < size.cx; ++column) {
            const int x = isMirrored ? size.cx - 1 - column : column;
            Shade shade{double(x) / size.cx, m_dblPictureLuminance, double(size.cy - 1 - y) / size.cy};
            double share = 1; // of the pixel
            if (m_nType == HueStrip) {
                shade.saturation = 0.5;
            } else if (m_nType == Wheel) {
                // Measured from the middle of the pixel, so that the wheel is symmetrical for even
                // and odd sizes.
                const double dx = x + 0.5 - size.cx / 2.0, dy = y + 0.5 - size.cy / 2.0, distance = std::hypot(dx, dy);
                const double turn = Fraction(std::atan2(dy, dx) / (2 * std::numbers::pi) - m_dblWheelStart / 360);
                shade.hue = m_bWheelForward ? turn : 1 - turn;
                shade.saturation = std::min(distance / radius, 1.0);
                // At full light the centre has luminance 1, which is white, and the rim 0.5, where
                // colours are strongest. A saturation of 0.25 gives 1 - 0.5 / 2 = 0.75.
                shade.luminance = std::clamp(light * (1 - std::sqrt(shade.saturation) / 2), 0.0, 1.0);
                // Smooths the rim: with a radius of 50 a pixel counts fully up to 49.5, by half at
                // 50 and not at all from 50.5.
                share = std::clamp(radius + 0.5 - distance, 0.0, 1.0);
            }
            const COLORREF color = share > 0 ? ToColor(shade) : 0;
            // Colours are multiplied by the share like the alpha value itself, the premultiplied
            // form that alpha blending expects. Half a pixel of pure red becomes alpha 128 and red
            // 128.
            auto channel = [share](BYTE value) { return DWORD(std::lround(value * share)); };
            *pixel++ = channel(255) << 24 | channel(GetRValue(color)) << 16 | channel(GetGValue(color)) << 8 |
                       channel(GetBValue(color));
        }
    }
}

void CZynColorPickerCtrl::DrawPicture(CDC* dc)
{
    const CRect surface = GetSurface();
    if (surface.Width() < SmallestPicture || surface.Height() < SmallestPicture)
        return;
    // m_dblWheelStart and m_bWheelForward are not compared here, so a change of them takes effect
    // when the picture is next made, for instance after SetType. If making it failed, the next
    // drawing tries again.
    if (!m_hPicture || m_sizePicture != surface.Size() || m_dblPictureLuminance != GetPictureLuminance())
        MakePicture(surface.Size());
    CZynBitmapDC picture(m_hPicture);
    if (!picture.IsValid())
        return;
    CZynGdiPainter::DrawAlpha(dc, surface, &picture, CRect(CPoint(0, 0), surface.Size()));
    // The wheel's surface is the square around it, so a frame would show as a box in the parent's
    // background.
    if (m_nType != Wheel)
        dc->Draw3dRect(surface, GetFrameColor(), GetFrameColor());
}
