#include "controls/ZynColorBar.h"

#include <climits>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynColorDialog.h"
#include "drawing/ReadableColor.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynColorBar, CZynPopupMenuBar, VERSIONABLE_SCHEMA | 1)
IMPLEMENT_DYNCREATE(CZynToolBarColorButton, CZynToolbarButton)

using Cell = CZynToolBarColorButton;

CZynColorBar::CZynColorBar()
{
    m_bLocked = m_bAlwaysOperate = TRUE; // also while other bars are customized
    m_bDropTarget = FALSE;
}

int CZynColorBar::InitColors(CPalette* pPalette, std::vector<COLORREF>& colors)
{
    CPalette* palette = pPalette ? pPalette : CPalette::FromHandle(HPALETTE(::GetStockObject(DEFAULT_PALETTE)));
    std::vector<PALETTEENTRY> entries(size_t(palette->GetEntryCount()));
    palette->GetPaletteEntries(0, UINT(entries.size()), entries.data());
    colors.clear();
    for (const PALETTEENTRY& entry : entries)
        colors.push_back(RGB(entry.peRed, entry.peGreen, entry.peBlue));
    return int(colors.size());
}

BOOL CZynColorBar::CreateControl(CWnd* parent, const CRect& rect, UINT id, int columns, CPalette* palette)
{
    InitColors(palette, m_Colors);
    m_nColumns = columns;
    if (!CreateEx(parent, TBSTYLE_FLAT | TBSTYLE_TRANSPARENT,
                  WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | CBRS_ALIGN_TOP | CBRS_TOOLTIPS, CRect(0, 0, 0, 0), id))
        return FALSE;
    SetBarStyle(GetBarStyle() & ~DWORD(CBRS_GRIPPER | CBRS_BORDER_ANY));
    SetOwner(parent);
    const int cell = CZynCommonTools::ScaleByDpi(18, this); // where the rectangle doesn't tell
    m_sizeCell = CSize(cell, cell);
    Rebuild();
    SetWindowPos(&wndTop, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE);
    AdjustCellSize();
    return TRUE;
}

void CZynColorBar::EnableAutomaticButton(LPCTSTR text, COLORREF automaticColor, BOOL enable)
{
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
    cell->m_nID = kind == Cell::Label ? UINT(CZynToolbarMenuButton::GroupCaption) : UINT(GetDlgCtrlID());
    cell->m_strText = text ? text : u"";
    cell->m_bText = text != nullptr;
    cell->m_bLocked = TRUE;
    if (InsertButtonObject(cell) < 0)
        delete cell;
}

void CZynColorBar::Rebuild()
{
    if (!m_hWnd)
        return;
    RemoveAllButtons();
    if (!m_strAutomatic.IsEmpty())
        AddCell(Cell::Automatic, m_clrAutomatic, m_strAutomatic);
    for (COLORREF color : m_Colors)
        AddCell(Cell::Color, color);
    if (!m_DocumentColors.empty()) {
        AddCell(Cell::Label, NoColor, m_strDocument);
        for (COLORREF color : m_DocumentColors)
            AddCell(Cell::Color, color);
    }
    if (!m_strOther.IsEmpty()) {
        AddCell(Cell::Other, NoColor, m_strOther);
        AddCell(Cell::Custom, m_clrSelected);
    }
    LayoutButtons();
}

// --- Layout

int CZynColorBar::GetColumns() const
{
    return m_nColumns > 0 ? m_nColumns : int(std::sqrt(double(m_Colors.size()))) + 1;
}

CSize CZynColorBar::GetPopupBarSize(BOOL)
{
    const int columns = GetColumns();
    const int rows =
        (int(m_Colors.size()) + columns - 1) / columns + (int(m_DocumentColors.size()) + columns - 1) / columns;
    const int buttons =
        (m_strAutomatic.IsEmpty() ? 0 : 1) + (m_strOther.IsEmpty() ? 0 : 1) + (m_DocumentColors.empty() ? 0 : 1);
    return CSize(m_sizeCell.cx * columns + 2 * m_nMargin,
                 m_sizeCell.cy * rows + buttons * (m_sizeCell.cy * 5 / 4 + m_nMargin) + 2 * m_nMargin);
}

// The largest square cells that the window has room for.
void CZynColorBar::AdjustCellSize()
{
    CRect client;
    GetClientRect(client);
    for (int size = std::max(client.Width(), client.Height()); size > 4; size--) {
        m_sizeCell = CSize(size, size);
        const CSize needed = GetPopupBarSize(FALSE);
        if (needed.cx <= client.Width() && needed.cy <= client.Height())
            break;
    }
    const CSize needed = GetPopupBarSize(FALSE);
    m_sizeOffset =
        CSize(std::max<int>(client.Width() - needed.cx, 0) / 2, std::max<int>(client.Height() - needed.cy, 0) / 2);
    LayoutButtons();
    Invalidate();
}

void CZynColorBar::LayoutButtons()
{
    if (!m_hWnd)
        return;
    const CPoint origin(m_nMargin + m_sizeOffset.cx, m_nMargin + m_sizeOffset.cy);
    const int columns = GetColumns(), right = origin.x + columns * m_sizeCell.cx;
    const int textHeight = m_sizeCell.cy * 5 / 4;
    const bool isListed = m_clrSelected == NoColor || std::ranges::count(m_Colors, m_clrSelected) > 0 ||
                          std::ranges::count(m_DocumentColors, m_clrSelected) > 0;
    CPoint place = origin;
    for (int i = 0; i < GetCount(); i++) {
        auto* cell = static_cast<Cell*>(GetButton(i));
        CRect rect(place, m_sizeCell);
        switch (cell->m_nKind) {
        case Cell::Automatic:
            rect = CRect(place.x, place.y, right, place.y + textHeight);
            place.y = rect.bottom + m_nMargin;
            break;
        case Cell::Color:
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
            rect = CRect(place.x, place.y, isListed ? right : right - m_sizeCell.cx, place.y + textHeight);
            break;
        case Cell::Custom:
            rect.SetRectEmpty();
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
    for (int i = 0; i < GetCount(); i++)
        if (auto* cell = static_cast<Cell*>(GetButton(i)); cell->m_nKind == Cell::Custom)
            cell->m_clr = clr;
    LayoutButtons();
    if (m_hWnd)
        Invalidate();
}

void CZynColorBar::ChooseCell(const CZynToolbarButton* button)
{
    const auto* cell = static_cast<const Cell*>(button);
    COLORREF color = cell->m_nKind == Cell::Automatic ? NoColor : cell->m_clr;
    const HWND hwnd = m_hWnd;
    if (cell->m_nKind == Cell::Other &&
        (!OpenColorDialog(m_clrSelected == NoColor ? m_clrAutomatic : m_clrSelected, color) || !::IsWindow(hwnd)))
        return;
    SetColor(color);
}

BOOL CZynColorBar::OpenColorDialog(COLORREF initialColor, COLORREF& clr)
{
    CZynColorDialog dialog(initialColor == NoColor ? 0 : initialColor, GetCommandTarget());
    if (dialog.DoModal() != IDOK)
        return FALSE;
    clr = dialog.GetColor();
    return TRUE;
}

// The cell that the keys go on from
int CZynColorBar::GetCurrentCell() const
{
    if (GetButton(m_nHighlighted))
        return m_nHighlighted;
    for (int i = 0; i < GetCount(); ++i)
        if (const auto* cell = static_cast<const Cell*>(GetButton(i));
            !cell->m_rect.IsRectEmpty() && cell->m_nKind != Cell::Label && cell->m_nKind != Cell::Other &&
            (cell->m_nKind == Cell::Automatic ? NoColor : cell->m_clr) == m_clrSelected)
            return i;
    return -1;
}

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
        const int distance = along * 1000 + across;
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
        if (current >= 0)
            HighlightItem(next < 0 ? current : next);
        if (next < 0) // on to another row, or around
            return CZynPopupMenuBar::OnKey(key == VK_LEFT || key == VK_UP ? VK_UP : VK_DOWN);
        NotifyAccFocus(next);
        return TRUE;
    }
    if (key != VK_RETURN || !GetButton(m_nHighlighted))
        return CZynPopupMenuBar::OnKey(key);
    ChooseCell(GetButton(m_nHighlighted));
    return SendButtonCommand(UINT(GetDlgCtrlID()), TRUE);
}

// --- Cells

// TRUE: the bar sends its command.
BOOL CZynToolBarColorButton::OnClickUp()
{
    if (auto* bar = DYNAMIC_DOWNCAST(CZynColorBar, m_pWndParent))
        bar->ChooseCell(this);
    return TRUE;
}

BOOL CZynToolBarColorButton::GetCustomToolTipText(CString& text) const
{
    text = m_bText ? m_strText : CZynCommonTools::ColorToString(m_clr);
    return TRUE;
}

void CZynToolBarColorButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL, BOOL, BOOL highlight, BOOL, BOOL)
{
    auto* bar = DYNAMIC_DOWNCAST(CZynColorBar, m_pWndParent);
    if (m_nKind == Label)
        highlight = FALSE;
    const BOOL isSelected =
        bar && m_nKind != Other && m_nKind != Label && (m_nKind == Automatic ? NoColor : m_clr) == bar->GetColor();
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    CZynValueScope style(m_nStyle, isSelected ? m_nStyle | Checked : m_nStyle);
    FillBackground(dc, rect, highlight);
    const int state = isSelected || IsPressed() ? Marked : highlight ? Hot : Normal;
    if (state != Normal)
        look->DrawButtonBorder(dc, this, rect, state);

    const int margin = CZynCommonTools::ScaleByDpi(3, m_pWndParent);
    CRect box = rect;
    box.DeflateRect(margin, margin);
    if (m_nKind == Automatic)
        box.right = box.left + box.Height();
    if (m_bText) {
        const COLORREF before = dc->SetTextColor(look->GetToolbarButtonTextColor(this, state));
        CRect text = rect;
        text.left += m_nKind == Label ? margin : m_nKind == Automatic && m_clr != NoColor ? rect.Height() : 0;
        KeepTextReadable(dc, text, !IsDisabled());
        dc->DrawText(m_strText, text,
                     DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | (m_nKind == Label ? DT_LEFT : DT_CENTER));
        dc->SetTextColor(before);
        if (m_nKind != Automatic || m_clr == NoColor)
            return;
    }
    if (bar && bar->OnDrawColorCell(dc, box, m_clr, m_nKind == Automatic, isSelected))
        return;
    dc->FillSolidRect(box, m_clr);
    dc->Draw3dRect(box, SystemInfo().m_clrBarShadow, SystemInfo().m_clrBarShadow);
}
