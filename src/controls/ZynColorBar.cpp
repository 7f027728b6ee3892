/*
 * Shows a palette of colour cells as a toolbar, in a popup menu or as a child control; IsToolBar
 * tells the first from the others. Rebuild makes the cells from the colour lists and texts, and
 * LayoutButtons places them on a grid whose width GetColumns gives. Clicks, the Return key and
 * accessibility actions meet in ChooseCell, which either takes the cell's colour or leads to the
 * colour dialog. As the chosen colour, NoColor stands for the automatic one.
 */
#include "controls/ZynColorBar.h"

#include <climits>
#include <cmath>
#include <optional>

#include "bars/toolbars/ZynColorMenuButton.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynColorDialog.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynSelectors.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynColorBar, CZynPopupMenuBar, VERSIONABLE_SCHEMA | 1)
IMPLEMENT_DYNCREATE(CZynToolBarColorButton, CZynToolbarButton)

namespace
{

constexpr UINT AskForOther = WM_APP + 1;

}

BEGIN_MESSAGE_MAP(CZynColorBar, CZynPopupMenuBar)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynColorBar::OnDpiChangedAfterParent)
ON_MESSAGE(AskForOther, &CZynColorBar::OnAskForColor)
END_MESSAGE_MAP()

using Cell = CZynToolBarColorButton;

CZynColorBar::CZynColorBar()
{
    m_bLocked = m_bAlwaysOperate = TRUE; // also while other bars are customized
    m_bDropTarget = FALSE;
    m_bNoImageColumn = TRUE;
}

// Takes over the colours, texts and choice, but no cells: OnCreate builds new ones for this bar
// once it has a window.
CZynColorBar::CZynColorBar(const CZynColorBar& source, UINT commandId) : CZynColorBar()
{
    m_Colors = source.m_Colors;
    m_nColumns = source.m_nColumns;
    m_nRowsDockedHorz = source.m_nRowsDockedHorz;
    m_nColumnsDockedVert = source.m_nColumnsDockedVert;
    m_clrSelected = source.m_clrSelected;
    m_clrAutomatic = source.m_clrAutomatic;
    m_strAutomatic = source.m_strAutomatic;
    m_strOther = source.m_strOther;
    m_strDocument = source.m_strDocument;
    m_DocumentColors = source.m_DocumentColors;
    m_bSystemDialog = source.m_bSystemDialog;
    m_nCommandId = commandId;
}

BOOL CZynColorBar::IsToolBar() const
{
    return !m_bControl && !GetPopupMenu();
}

// Replaces the list with the palette's entries and returns their number. Without a palette the
// system's stock default palette supplies them.
int CZynColorBar::InitColors(CPalette* logPalette, std::vector<COLORREF>& colors)
{
    CPalette* palette = logPalette ? logPalette : CPalette::FromHandle(HPALETTE(::GetStockObject(DEFAULT_PALETTE)));
    std::vector<PALETTEENTRY> entries(size_t(palette->GetEntryCount()));
    palette->GetPaletteEntries(0, UINT(entries.size()), entries.data());
    colors.clear();
    for (const PALETTEENTRY& entry : entries)
        colors.push_back(RGB(entry.peRed, entry.peGreen, entry.peBlue));
    return int(colors.size());
}

BOOL CZynColorBar::Create(CWnd* parent, DWORD style, UINT id, CPalette* palette, int columns, int rowsDockedHorz,
                          int columnsDockedVert)
{
    InitColors(palette, m_Colors);
    m_nColumns = columns;
    m_nRowsDockedHorz = rowsDockedHorz;
    m_nColumnsDockedVert = columnsDockedVert;
    return Create(parent, style, id);
}

BOOL CZynColorBar::CreateControl(CWnd* parent, const CRect& rect, UINT id, int columns, CPalette* palette)
{
    InitColors(palette, m_Colors);
    m_nColumns = columns;
    // Set before CreateEx, because OnCreate runs inside that call and Rebuild already asks whether
    // this is a control.
    m_bControl = TRUE;
    // Created with an empty rectangle and without its gripper and borders only afterwards;
    // SetWindowPos then gives the real size, and OnSize fits the cells to it.
    if (!CreateEx(parent, TBSTYLE_FLAT | TBSTYLE_TRANSPARENT,
                  WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | CBRS_ALIGN_TOP | CBRS_TOOLTIPS, CRect(0, 0, 0, 0), id))
        return FALSE;
    SetBarStyle(GetBarStyle() & ~DWORD(CBRS_GRIPPER | CBRS_BORDER_ANY));
    SetOwner(parent);
    SetWindowPos(&wndTop, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE);
    return TRUE;
}

int CZynColorBar::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynPopupMenuBar::OnCreate(createStruct) == -1)
        return -1;
    // Colours set before the window existed, by Create or by copying, are kept.
    if (m_Colors.empty())
        InitColors(nullptr, m_Colors);
    // The cell size has to be known before Rebuild, which ends in a layout.
    InitCellSize();
    Rebuild();
    return 0;
}

void CZynColorBar::InitCellSize()
{
    const int cell = CZynCommonTools::ScaleByDpi(18, this);
    m_sizeCell = CSize(cell, cell);
}

void CZynColorBar::OnSize(UINT type, int cx, int cy)
{
    CZynPopupMenuBar::OnSize(type, cx, cy);
    // Only a control fits its cells to the window. In the other forms the window's size is worked
    // out from the cells by CalcLayout.
    if (m_bControl && !GetPopupMenu() && cx > 0 && cy > 0)
        AdjustCellSize();
}

// A toolbar has a gripper and borders, a popup and a control have none.
void CZynColorBar::OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* params)
{
    if (IsToolBar())
        CZynToolBar::OnNcCalcSize(calcValidRects, params);
    else
        CZynPopupMenuBar::OnNcCalcSize(calcValidRects, params);
}

void CZynColorBar::OnNcPaint()
{
    if (IsToolBar())
        CZynToolBar::OnNcPaint();
    else
        CZynPopupMenuBar::OnNcPaint();
}

// A toolbar is dragged by whatever is no cell.
void CZynColorBar::OnLButtonDown(UINT flags, CPoint point)
{
    if (IsDraggedAt(point))
        CZynToolBar::OnLButtonDown(flags, point);
    else
        CZynPopupMenuBar::OnLButtonDown(flags, point);
}

void CZynColorBar::OnLButtonUp(UINT flags, CPoint point)
{
    // While m_bCaptured is set the release goes to CZynToolBar even over a cell, as the moves do,
    // so the class that took the press also gets its end.
    if (m_bCaptured || IsDraggedAt(point))
        CZynToolBar::OnLButtonUp(flags, point);
    else
        CZynPopupMenuBar::OnLButtonUp(flags, point);
}

void CZynColorBar::OnLButtonDblClk(UINT flags, CPoint point)
{
    if (IsDraggedAt(point))
        CZynToolBar::OnLButtonDblClk(flags, point);
    else
        CZynPopupMenuBar::OnLButtonDblClk(flags, point);
}

void CZynColorBar::OnMouseMove(UINT flags, CPoint point)
{
    if (m_bCaptured)
        CZynToolBar::OnMouseMove(flags, point);
    else
        CZynPopupMenuBar::OnMouseMove(flags, point);
}

LRESULT CZynColorBar::OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam)
{
    // Done before the base handler, so that a layout made there already uses the new size. A
    // control gets its cell size from AdjustCellSize instead.
    if (IsToolBar())
        InitCellSize();
    return CZynPopupMenuBar::OnDPIChangedAfterParent(wParam, lParam);
}

void CZynColorBar::EnableAutomaticButton(LPCTSTR text, COLORREF automaticColor, BOOL enable)
{
    // An empty text is what leaves the button out: Rebuild adds the cell only if there is a text.
    m_strAutomatic = enable ? text : u"";
    m_clrAutomatic = automaticColor;
    Rebuild();
}

void CZynColorBar::EnableOtherButton(LPCTSTR text, BOOL enable)
{
    m_strOther = enable ? text : u"";
    Rebuild();
}

void CZynColorBar::SetDocumentColors(LPCTSTR label, const std::vector<COLORREF>& colors)
{
    m_strDocument = label;
    m_DocumentColors = colors;
    Rebuild();
}

void CZynColorBar::AddCell(int kind, COLORREF clr, LPCTSTR text)
{
    auto* cell = new Cell;
    cell->m_nKind = kind;
    cell->m_clr = clr;
    // A label doesn't carry the bar's command, unlike the other cells.
    cell->m_nID = kind == Cell::Label ? UINT(CZynToolbarMenuButton::GroupCaption) : GetCommandId();
    cell->m_strText = text ? text : u"";
    // Says whether a text was passed, even an empty one: a label with an empty text is still drawn
    // as text and gets no colour box.
    cell->m_bText = text != nullptr;
    cell->m_bLocked = TRUE;
    // A negative index means that the bar has not taken the cell, so it is freed here.
    if (InsertButtonObject(cell) < 0)
        delete cell;
}

void CZynColorBar::Rebuild()
{
    // Without a window the setters only store their values; OnCreate comes back here for the
    // cells.
    if (!m_hWnd)
        return;
    // The order in which cells are added matters: LayoutButtons walks them once and places each
    // after the one before.
    RemoveAllButtons();
    if (!m_strAutomatic.IsEmpty())
        AddCell(Cell::Automatic, m_clrAutomatic, m_strAutomatic);
    for (COLORREF color : m_Colors)
        AddCell(Cell::Color, color);
    if (!m_DocumentColors.empty()) {
        AddCell(Cell::Label, NoColor, m_strDocument);
        for (COLORREF color : m_DocumentColors)
            AddCell(Cell::Color, color);
        // Marks the label as well as the colours: with 8 document colours the last 9 cells. It
        // counts from the end, so it must run before the cells of the other button are added.
        for (int i = int(m_DocumentColors.size() + 1); i > 0; --i)
            static_cast<Cell*>(GetButton(GetCount() - i))->m_bOfDocument = TRUE;
    }
    if (!m_strOther.IsEmpty()) {
        AddCell(Cell::Other, NoColor, m_strOther);
        // Made together with the other button, but LayoutButtons gives it room only while the
        // chosen colour is in neither list.
        AddCell(Cell::Custom, m_clrSelected);
    }
    if (m_bControl && !GetPopupMenu())
        AdjustCellSize(); // there may be more of them now
    else
        LayoutButtons();
}

// --- Layout

int CZynColorBar::GetColumns(BOOL vertical) const
{
    const int count = int(m_Colors.size());
    if (IsToolBar() && !IsFloating()) {
        // Rounds up, so 40 colours in 3 rows need (40 + 2) / 3 = 14 columns. At least 1 is
        // returned, as GetPopupBarSize divides by the result.
        if (!vertical && m_nRowsDockedHorz > 0)
            return std::max((count + m_nRowsDockedHorz - 1) / m_nRowsDockedHorz, 1);
        if (vertical && m_nColumnsDockedVert > 0)
            return m_nColumnsDockedVert;
    }
    // Without a set number the grid is about square: 40 colours give 6 + 1 = 7 columns, and an
    // empty list still gives 1.
    return m_nColumns > 0 ? m_nColumns : int(std::sqrt(double(count))) + 1;
}

CSize CZynColorBar::GetPopupBarSize(BOOL vertical)
{
    const int columns = GetColumns(vertical);
    const int documentColors = AreDocumentColorsShown() ? int(m_DocumentColors.size()) : 0;
    // The two lists are rounded up apart, because the document's colours begin on a row of their
    // own. With 8 columns, 40 and 5 colours take 5 + 1 = 6 rows.
    const int rows = (int(m_Colors.size()) + columns - 1) / columns + (documentColors + columns - 1) / columns;
    const int buttons = (m_strAutomatic.IsEmpty() ? 0 : 1) + (m_strOther.IsEmpty() ? 0 : 1) + (documentColors ? 1 : 0);
    // Each text button takes a cell and a quarter in height plus a margin, which must agree with
    // the steps in LayoutButtons. Cells 18 high give buttons of 22.
    return CSize(m_sizeCell.cx * columns + 2 * m_nMargin,
                 m_sizeCell.cy * rows + buttons * (m_sizeCell.cy * 5 / 4 + m_nMargin) + 2 * m_nMargin);
}

CSize CZynColorBar::CalcLayout(DWORD mode, int)
{
    const BOOL isHorizontal = (mode & Horizontal) != 0;
    CRect inside(0, 0, 0, 0);
    // The rectangle starts empty, so borders of 3 on the left and right would turn it into 3 and
    // -3; left minus right is then the 6 to add to the width.
    if (IsToolBar())
        CalcInsideRect(inside, isHorizontal);
    return GetPopupBarSize(!isHorizontal) + CSize(inside.left - inside.right, inside.top - inside.bottom);
}

// The largest square cells that the window has room for.
void CZynColorBar::AdjustCellSize()
{
    CRect client;
    GetClientRect(client);
    for (int size = std::max(client.Width(), client.Height()); size > 4; size--) {
        // GetPopupBarSize measures with m_sizeCell, so each size is set before it is tried. The
        // search goes down from the longer side and ends at 5, which stays even if the cells don't
        // fit.
        m_sizeCell = CSize(size, size);
        const CSize needed = GetPopupBarSize(FALSE);
        if (needed.cx <= client.Width() && needed.cy <= client.Height())
            break;
    }
    const CSize needed = GetPopupBarSize(FALSE);
    // Half of the space left over goes before the cells, which centres them: 100 wide with 90
    // needed shifts them by 5. If there is too little room the shift is 0.
    m_sizeOffset =
        CSize(std::max<int>(client.Width() - needed.cx, 0) / 2, std::max<int>(client.Height() - needed.cy, 0) / 2);
    LayoutButtons();
    Invalidate();
}

void CZynColorBar::LayoutButtons()
{
    if (!m_hWnd)
        return;
    if (IsToolBar()) // docked, it has the ground of other bars, not that of menus
        IsFloating() ? ModifyStyle(TBSTYLE_TRANSPARENT, 0) : ModifyStyle(0, TBSTYLE_TRANSPARENT);
    const CPoint origin(m_nMargin + m_sizeOffset.cx, m_nMargin + m_sizeOffset.cy);
    const int columns = GetColumns(!IsHorizontal()), right = origin.x + columns * m_sizeCell.cx;
    const int textHeight = m_sizeCell.cy * 5 / 4;
    // Tells whether some cell already stands for the choice, NoColor included. If not, the other
    // button gives up one cell's width at its right for the custom cell.
    const bool isListed = m_clrSelected == NoColor || std::ranges::count(m_Colors, m_clrSelected) > 0 ||
                          std::ranges::count(m_DocumentColors, m_clrSelected) > 0;
    CPoint place = origin;
    for (int i = 0; i < GetCount(); i++) {
        auto* cell = static_cast<Cell*>(GetButton(i));
        CRect rect(place, m_sizeCell);
        // An empty rectangle marks a cell as not shown; GetCurrentCell and FindCellBeside pass
        // over it.
        if (cell->m_bOfDocument && !AreDocumentColorsShown()) {
            cell->SetRect(CRect(0, 0, 0, 0));
            continue;
        }
        switch (cell->m_nKind) {
        case Cell::Automatic:
            rect = CRect(place.x, place.y, right, place.y + textHeight);
            place.y = rect.bottom + m_nMargin;
            break;
        case Cell::Color:
            // Moves on to the next place, wrapping at the right edge. A full last row thus leaves
            // the place at the start of a new one, and the cases below step down only after a row
            // that is partly filled.
            place.x += m_sizeCell.cx;
            if (place.x >= right)
                place = CPoint(origin.x, place.y + m_sizeCell.cy);
            break;
        case Cell::Label:
            if (place.x > origin.x)
                place = CPoint(origin.x, place.y + m_sizeCell.cy);
            rect = CRect(place.x, place.y + m_nMargin, right, place.y + m_nMargin + textHeight);
            place.y = rect.bottom;
            break;
        case Cell::Other:
            if (place.x > origin.x)
                place = CPoint(origin.x, place.y + m_sizeCell.cy);
            place.y += m_nMargin;
            // The place stays where this button begins, since the custom cell that follows is set
            // beside it on the same line.
            rect = CRect(place.x, place.y, isListed ? right : right - m_sizeCell.cx, place.y + textHeight);
            break;
        case Cell::Custom:
            rect.SetRectEmpty();
            // Centred on the other button's height: with a text height of 22 and cells of 18 it
            // lies 2 lower.
            if (!isListed)
                rect = CRect(CPoint(right - m_sizeCell.cx, place.y + (textHeight - m_sizeCell.cy) / 2), m_sizeCell);
            break;
        }
        cell->SetRect(rect);
    }
    UpdateTooltips();
}

// --- The chosen colour

void CZynColorBar::SetColor(COLORREF clr)
{
    if (clr == m_clrSelected)
        return;
    m_clrSelected = clr;
    // The custom cell carries the chosen colour, and a new choice may make that cell appear or
    // vanish, hence the new layout as well.
    for (int i = 0; i < GetCount(); i++)
        if (auto* cell = static_cast<Cell*>(GetButton(i)); cell->m_nKind == Cell::Custom)
            cell->m_clr = clr;
    LayoutButtons();
    if (m_hWnd)
        Invalidate();
}

// The result tells the caller whether to send the command now. It is FALSE when the dialog has
// only been posted, because OnAskForColor sends the command itself once a colour is chosen.
BOOL CZynColorBar::ChooseCell(const CZynToolbarButton* button)
{
    const auto* cell = static_cast<const Cell*>(button);
    if (cell->m_nKind != Cell::Other) {
        Choose(cell->m_nKind == Cell::Automatic ? NoColor : cell->m_clr);
        return TRUE;
    }
    // The click is over before the dialog opens, which may outlast the cells, and may be cancelled.
    if (!GetPopupMenu()) {
        PostMessage(AskForOther);
        return FALSE;
    }
    OnAskForColor(0, 0);
    return TRUE;
}

void CZynColorBar::Choose(COLORREF clr)
{
    SetColor(clr);
    // A control or popup changes only its own choice here; a toolbar also records it for the
    // command, from where Serialize reads it back.
    if (IsToolBar())
        CZynColorMenuButton::SetColorOfCommand(GetCommandId(), clr);
}

LRESULT CZynColorBar::OnAskForColor(WPARAM, LPARAM)
{
    // The bar may be destroyed while the dialog is open, so the handle is kept and tested before
    // any member is used again.
    const HWND hwnd = m_hWnd;
    COLORREF color = NoColor;
    if (!OpenColorDialog(m_clrSelected == NoColor ? m_clrAutomatic : m_clrSelected, color) || !::IsWindow(hwnd))
        return 0;
    Choose(color);
    // In a popup, the callers of ChooseCell get TRUE and see to the command, so sending it here
    // would send it twice.
    if (!GetPopupMenu())
        SendButtonCommand(GetCommandId(), TRUE);
    return 0;
}

BOOL CZynColorBar::OpenColorDialog(COLORREF initialColor, COLORREF& clr)
{
    return CZynColorDialog::AskForColor(initialColor, clr, GetCommandTarget(), m_bSystemDialog);
}

// The cell that the keys go on from
int CZynColorBar::GetCurrentCell() const
{
    // A highlighted cell comes first, then the first visible one that stands for the chosen
    // colour. The result is -1 if there is neither.
    if (GetButton(m_nHighlighted))
        return m_nHighlighted;
    for (int i = 0; i < GetCount(); ++i)
        if (const auto* cell = static_cast<const Cell*>(GetButton(i));
            !cell->m_rect.IsRectEmpty() && cell->m_nKind != Cell::Label && cell->m_nKind != Cell::Other &&
            (cell->m_nKind == Cell::Automatic ? NoColor : cell->m_clr) == m_clrSelected)
            return i;
    return -1;
}

// Finds the nearest visible cell in the arrow's direction, measured between centres, or -1 if none
// lies that way. Labels are left out.
int CZynColorBar::FindCellBeside(int from, UINT key) const
{
    const BOOL sideways = key == VK_LEFT || key == VK_RIGHT;
    const int sign = key == VK_LEFT || key == VK_UP ? -1 : 1;
    int nearest = -1, least = INT_MAX;
    for (int i = 0; i < GetCount(); ++i) {
        const auto* cell = static_cast<const Cell*>(GetButton(i));
        if (cell->m_rect.IsRectEmpty() || cell->m_nKind == Cell::Label)
            continue;
        const CSize way = CRect(cell->m_rect).CenterPoint() - CRect(GetButton(from)->m_rect).CenterPoint();
        const int along = sign * int(sideways ? way.cx : way.cy);
        const int across = std::abs(int(sideways ? way.cy : way.cx));
        // The way along the arrow outweighs any shift across it: going down, a cell 18 below and
        // 36 aside (18036) beats one 36 straight below (36000).
        const int distance = along * 1000 + across;
        // Left and right accept only cells whose centres lie less than half a cell's height apart
        // vertically, so they stay in the row.
        if (along > 0 && distance < least && (!sideways || across < m_sizeCell.cy / 2)) {
            least = distance;
            nearest = i;
        }
    }
    return nearest;
}

BOOL CZynColorBar::OnKey(UINT key)
{
    if (key == VK_LEFT || key == VK_RIGHT || key == VK_UP || key == VK_DOWN) {
        const int current = GetCurrentCell();
        const int next = current < 0 ? -1 : FindCellBeside(current, key);
        // With no neighbour the current cell is still highlighted, so that the base class is asked
        // to go on with this cell marked.
        if (current >= 0)
            HighlightItem(next < 0 ? current : next);
        if (next < 0) // on to another row, or around
            return CZynPopupMenuBar::OnKey(key == VK_LEFT || key == VK_UP ? VK_UP : VK_DOWN);
        NotifyAccFocus(next);
        return TRUE;
    }
    if (key != VK_RETURN || !GetButton(m_nHighlighted))
        return CZynPopupMenuBar::OnKey(key);
    // A posted dialog counts as the key being handled; otherwise the result is that of sending the
    // command.
    return !ChooseCell(GetButton(m_nHighlighted)) || SendButtonCommand(GetCommandId(), TRUE);
}

HRESULT CZynColorBar::accDoDefaultAction(VARIANT child)
{
    const CZynToolbarButton* cell = child.vt == VT_I4 ? GetAccChildButton(child.lVal) : nullptr;
    // A child that isn't given by number is an invalid argument; a number with no cell, a disabled
    // cell or a label simply has no action.
    if (!cell || cell->IsDisabled() || static_cast<const Cell*>(cell)->m_nKind == Cell::Label)
        return child.vt == VT_I4 ? S_FALSE : E_INVALIDARG;
    if (ChooseCell(cell))
        SendButtonCommand(GetCommandId(), TRUE);
    return S_OK;
}

void CZynColorBar::Serialize(CArchive& archive)
{
    constexpr int MostColors = 4096;
    CZynPopupMenuBar::Serialize(archive);
    BOOL isToolBar = TRUE;
    int count = int(m_Colors.size());
    if (archive.IsStoring()) {
        // The reading below must keep this order and these types. The document's colours and the
        // chosen colour aren't stored, and isToolBar is written as TRUE and ignored on loading,
        // though it keeps its place.
        archive << m_nColumns << m_nRowsDockedHorz << m_nColumnsDockedVert << m_clrAutomatic << m_strAutomatic
                << m_strOther << m_strDocument << isToolBar << m_nCommandId << m_bSystemDialog << count;
        for (const COLORREF color : m_Colors)
            archive << color;
        return;
    }
    archive >> m_nColumns >> m_nRowsDockedHorz >> m_nColumnsDockedVert >> m_clrAutomatic >> m_strAutomatic >>
        m_strOther >> m_strDocument >> isToolBar >> m_nCommandId >> m_bSystemDialog >> count;
    // Checked before the list is sized, so a damaged count raises an archive exception and never
    // asks for a huge block of memory.
    if (count < 0 || count > MostColors)
        AfxThrowArchiveException(CArchiveException::badIndex);
    m_Colors.assign(size_t(count), 0);
    for (COLORREF& color : m_Colors)
        archive >> color;
    // Fetched by the command ID just read and before Rebuild, which gives the custom cell this
    // colour.
    m_clrSelected = CZynColorMenuButton::GetColorOfCommand(m_nCommandId);
    Rebuild();
}

// --- Cells

// TRUE: the bar sends its command.
BOOL CZynToolBarColorButton::OnClickUp()
{
    auto* bar = DYNAMIC_DOWNCAST(CZynColorBar, m_pWndParent);
    // A cell outside a colour bar has nothing to choose and just lets its command be sent.
    return !bar || bar->ChooseCell(this);
}

BOOL CZynToolBarColorButton::GetCustomToolTipText(CString& text) const
{
    text = m_bText ? m_strText : CZynCommonTools::ColorToString(m_clr);
    return TRUE;
}

void CZynToolBarColorButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL horz, BOOL, BOOL highlight, BOOL,
                                    BOOL)
{
    auto* bar = DYNAMIC_DOWNCAST(CZynColorBar, m_pWndParent);
    if (m_nKind == Label)
        highlight = FALSE;
    // The automatic cell is matched by NoColor, not by the colour it shows, so a palette cell of
    // that same colour isn't marked along with it.
    const BOOL isSelected =
        bar && m_nKind != Other && m_nKind != Label && (m_nKind == Automatic ? NoColor : m_clr) == bar->GetColor();
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    // The checked style holds for this drawing only, for the calls below that are given this
    // button or draw its background.
    CZynValueScope style(m_nStyle, isSelected ? m_nStyle | Checked : m_nStyle);
    FillBackground(dc, rect, highlight);
    const int state = isSelected || IsPressed() ? Marked : highlight ? Hot : Normal;
    if (state != Normal)
        look->DrawButtonBorder(dc, this, rect, state);

    const int margin = CZynCommonTools::ScaleByDpi(3, m_pWndParent);
    CRect box = rect;
    box.DeflateRect(margin, margin);
    // The automatic cell has a square box at its left, and its text starts one row height in.
    if (m_nKind == Automatic)
        box.right = box.left + box.Height();
    if (m_bText) {
        std::optional<CZynFontSelector> upright; // the text never runs down, as in other bars at the side
        if (!horz)
            upright.emplace(*dc);
        const COLORREF before = dc->SetTextColor(look->GetToolbarButtonTextColor(this, state));
        CRect text = rect;
        text.left += m_nKind == Label ? margin : m_nKind == Automatic && m_clr != NoColor ? rect.Height() : 0;
        KeepTextReadable(dc, text, !IsDisabled());
        if (m_nKind == Other) // in narrow bars it needs their margins, too
            text.InflateRect(margin, 0);
        dc->DrawText(m_strText, text,
                     DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | (m_nKind == Label ? DT_LEFT : DT_CENTER));
        dc->SetTextColor(before);
        // Only an automatic cell with a colour of its own has a box to draw beside its text.
        if (m_nKind != Automatic || m_clr == NoColor)
            return;
    }
    // The bar can draw the box itself; TRUE means that it has, and the standard box is left out.
    if (bar && bar->OnDrawColorCell(dc, box, m_clr, m_nKind == Automatic, isSelected))
        return;
    const CZynSystemInfo& info = SystemInfo();
    if (IsDisabled() || (bar && !bar->IsWindowEnabled())) { // an empty frame, sunk in
        // The light frame goes first, one pixel down and right, and the dark one over it, which
        // gives the sunken look.
        dc->Draw3dRect(box + CPoint(1, 1), info.m_clrBarHilite, info.m_clrBarHilite);
        dc->Draw3dRect(box, info.m_clrBarShadow, info.m_clrBarShadow);
        return;
    }
    dc->FillSolidRect(box, m_clr);
    dc->Draw3dRect(box, info.m_clrBarShadow, info.m_clrBarShadow);
}
