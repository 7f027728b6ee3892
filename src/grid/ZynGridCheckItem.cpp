/*
 * A grid cell with a check box, radio button or switch, and a text beside it if wanted. The state
 * is 0, 1 or 2 and lives in m_value, as a yes or no with two states and as a number with three;
 * GetState and SetState translate between the two. Clicks, the keyboard and screen readers meet in
 * Toggle, and ToggleCheckItems carries a click on to the other selected cells. Drawing and
 * printing place the box first and the text after it. In archives, formatted text and HTML the
 * state or style takes a form that the matching read method understands.
 */
#include "grid/ZynGridCheckItem.h"

#include <algorithm>

#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/NoColor.h"
#include "drawing/ZynGlyphImages.h"
#include "grid/ZynGridCtrl.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynGridCheckItem, CZynGridItem, VERSIONABLE_SCHEMA | 1)

CZynGridCheckItem::CZynGridCheckItem(BOOL checked, DWORD data, int style)
    : CZynGridItem(COleVariant(checked != FALSE), data), m_nStyle(style)
{
    AllowEdit(FALSE);
    SetItemFlags(0, OptionsList);
}

// --- State

int CZynGridCheckItem::GetState()
{
    COleVariant value;
    // Converts into a local value, so asking for the state never changes the type of m_value.
    value.ChangeType(HasThreeStates() ? VT_I4 : VT_BOOL, &m_value);
    if (!HasThreeStates())
        return value.boolVal != VARIANT_FALSE;
    // A yes turned into a number is -1, not 1, so both have to mean checked.
    return value.lVal == VARIANT_TRUE ? 1 : int(value.lVal); // a plain yes
}

void CZynGridCheckItem::SetState(int state, BOOL redraw)
{
    if (HasThreeStates()) {
        m_value.Clear(); // it may still hold a plain yes or no
        // A state outside 0 to 2 becomes 0. With two states, in the other branch, just 1 is a yes,
        // so 2 ends as unchecked.
        SetValue(COleVariant(LONG(state < 0 || state > 2 ? 0 : state)), redraw);
    } else {
        SetValue(COleVariant(state == 1), redraw);
    }
    OnItemChanged();
}

BOOL CZynGridCheckItem::Toggle()
{
    if (!IsEnabled() || IsReadOnly())
        return FALSE;
    // Three states go round 0, 1, 2 and back to 0: from 2, (2 + 1) % 3 is 0.
    SetState(HasThreeStates() ? (GetState() + 1) % 3 : !GetState());
    return TRUE;
}

void CZynGridCheckItem::SetText(LPCTSTR text)
{
    m_strText = text;
    Redraw();
}

void CZynGridCheckItem::SetStyle(int style, BOOL threeState)
{
    // Read before the style changes, because GetState converts the value according to the number
    // of states.
    const int state = GetState();
    m_nStyle = style;
    m_bThreeState = threeState;
    if (HasThreeStates()) // the item keeps its type, and a yes or no has no room for the third one
        m_value = COleVariant(LONG(state));
    Redraw();
}

void CZynGridCheckItem::SetColors(COLORREF onColor, COLORREF offColor)
{
    m_clrOn = onColor;
    m_clrOff = offColor;
    Redraw();
}

BOOL CZynGridCheckItem::ResetValue(BOOL redraw)
{
    SetValue(COleVariant(false), redraw);
    return TRUE;
}

void CZynGridCheckItem::CopyFrom(const CZynGridItem& source)
{
    CZynGridItem::CopyFrom(source);
    // A source of another class gives what the base class copies; text, style and colours then
    // stay as they are.
    if (const auto* other = dynamic_cast<const CZynGridCheckItem*>(&source)) {
        m_strText = other->m_strText;
        m_bThreeState = other->m_bThreeState;
        m_nStyle = other->m_nStyle;
        m_clrOn = other->m_clrOn;
        m_clrOff = other->m_clrOff;
    }
}

// With the others that are selected, as the grid says
BOOL CZynGridCtrl::ToggleCheckItems(CZynGridItem* clicked)
{
    auto* first = dynamic_cast<CZynGridCheckItem*>(clicked);
    // The clicked item goes first, since the others may take over its new state. If it can't be
    // toggled, none of the others is touched.
    if (!first || !first->Toggle())
        return FALSE;
    // Mode 0 stops at the clicked item. Mode 1 gives the others its state, and any other mode
    // toggles each by itself. If the click turns a box on and another selected one is on already,
    // mode 1 leaves that on and the other modes turn it off.
    if (!m_nCheckSelectionMode)
        return TRUE;
    CList<CZynGridItem*, CZynGridItem*> items;
    GetSelectedItems(items);
    for (POSITION position = items.GetHeadPosition(); position;) {
        auto* item = dynamic_cast<CZynGridCheckItem*>(items.GetNext(position));
        if (!item || item == first)
            continue;
        // Toggle checks for itself whether the item may change; SetState doesn't, so the other
        // branch has to ask first.
        if (m_nCheckSelectionMode != 1)
            item->Toggle();
        else if (item->IsEnabled() && !item->IsReadOnly())
            item->SetState(first->GetState());
    }
    return TRUE;
}

BOOL CZynGridCheckItem::RelayMouseMessage(UINT message, CPoint point)
{
    CZynGridCtrl* grid = GetGrid();
    const BOOL pressed = message == WM_LBUTTONDOWN || message == WM_RBUTTONDOWN;
    // The press counts when it hits the box, or anywhere in a cell without text if the grid allows
    // that. All else goes to the base class, as does a press while an in-place window is open.
    if (!pressed || !grid || GetInPlaceWnd() || !grid->IsEditEnabled() || IsReadOnly() ||
        !(HitTestCheckBox(point) || (m_strText.IsEmpty() && grid->m_bCheckAnywhere)))
        return CZynGridItem::RelayMouseMessage(message, point);
    return IsSelected() ? grid->ToggleCheckItems(this) : Toggle();
}

// --- Texts

CString CZynGridCheckItem::FormatText()
{
    CString text;
    text.Format(u"%d", GetState());
    return text;
}

CString CZynGridCheckItem::FormatHTML()
{
    const int state = GetState();
    // A radio button has no mark for state 2, which is written like an empty one.
    CString text = m_nStyle == RadioButton ? state == 1 ? u"(*)" : u"( )"
                   : state == 1            ? u"[v]"
                   : state == 2            ? u"[-]"
                                           : u"[ ]";
    if (!m_strText.IsEmpty())
        text += u" " + m_strText;
    // Escaped last, so that the item's text is covered as well as the mark.
    if (CZynGridCtrl* grid = GetGrid())
        grid->EscapeHTML(text);
    return text;
}

// Spreadsheets bring back what the two above have written, or their own TRUE.
BOOL CZynGridCheckItem::TextToVar(const CString& text)
{
    // The mark is the first three characters, so the text after it doesn't matter: "[-] Some"
    // gives 2.
    const CString mark = text.Left(3);
    int state = text == u"1" || mark == u"[v]" || mark == u"(*)" ? 1 : text == u"2" || mark == u"[-]" ? 2 : 0;
    if (!state) {
        // The base class parses the rest, and boolVal is read after it, so the value is made a yes
        // or no beforehand. With three states it would otherwise hold a number.
        m_value = COleVariant(false);
        CZynGridItem::TextToVar(text);
        state = m_value.boolVal != VARIANT_FALSE;
    }
    // State 2 read into an item with two states becomes a no.
    m_value = HasThreeStates() ? COleVariant(LONG(state)) : COleVariant(state == 1);
    return TRUE;
}

// --- Drawing

int CZynGridCheckItem::GetButtonWidth(CZynGridCtrl* grid)
{
    if (m_nStyle != Switch)
        return CZynGridItem::GetButtonWidth(grid);
    const int width = Theme().GetToggleSwitchSize().cx;
    // Adding 0.5 rounds to the nearest pixel: a width of 40 and a margin of 3 at scale 1.25 are
    // 53.75, which gives 54.
    return grid ? int((width + grid->GetScaledImageMargin()) * grid->GetScale() + 0.5) : width + 2;
}

int CZynGridCheckItem::GetContentWidth(CDC* dc)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid)
        return 0;
    const int text = m_strText.IsEmpty() ? 0 : int(dc->GetTextExtent(m_strText).cx) + grid->ScaleByDpi(4);
    // Follows the order in which the cell is drawn: button, gap, text and margin. The gap of 4
    // counts only when there is a text, as it does in OnDrawValue.
    return GetButtonWidth(grid) + text + grid->GetScaledTextMarginX() + 1;
}

void CZynGridCheckItem::OnDrawValue(CDC* dc, CRect rect)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid)
        return;
    const COLORREF textColor = OnFillBackground(dc, rect);
    CRect box = rect;
    const int align = GetAlign() & HDF_JUSTIFYMASK;
    if (!m_strText.IsEmpty()) { // box and text move together
        // What remains beside box, gap, text and margin. In a cell of 200 with a text of 80, a gap
        // of 4, a button of 20 and a margin of 6 it is 90: right alignment moves the box by 90,
        // centring by 45. When nothing remains the box stays at the left and the text is cut.
        const int free = rect.Width() - dc->GetTextExtent(m_strText).cx - grid->ScaleByDpi(4) - GetButtonWidth(grid) -
                         grid->GetScaledTextMarginX();
        if (free > 0)
            box.left += align == HDF_RIGHT ? free : align == HDF_CENTER ? free / 2 : 0;
    }
    if (m_dwFlags & (AlignTop | AlignBottom))
        box.DeflateRect(0, grid->GetScaledTextMarginY()); // beside the texts, not on the line
    {
        // The grid's drawing settings take this item's style and colours for the one call below;
        // the braces end the loan before anything else is drawn.
        CZynValueScope style(grid->m_draw.checkStyle, m_nStyle);
        CZynValueScope on(grid->m_draw.checkOn, m_clrOn);
        CZynValueScope off(grid->m_draw.checkOff, m_clrOff);
        // A cell without a value is drawn as unchecked.
        grid->OnDrawCheckBox(dc, box, m_value.vt == VT_EMPTY ? 0 : GetState(), FALSE, FALSE, IsEnabled(),
                             m_strText.IsEmpty() ? 2 : 0, m_dwFlags & VertAlignMask);
    }
    m_rectBox = box;
    if (m_strText.IsEmpty())
        return;
    const COLORREF oldColor = dc->GetTextColor();
    if (!IsEnabled())
        dc->SetTextColor(SystemInfo().m_clrGrayText);
    else if (textColor != NoColor)
        dc->SetTextColor(textColor);
    // This counts on OnDrawCheckBox having narrowed the box to what it drew; with the full cell
    // there would be no room left for the text.
    rect.left = box.right;
    OnDrawImage(dc, rect);
    rect.left += grid->ScaleByDpi(4);
    rect.DeflateRect(0, grid->GetScaledTextMarginY());
    ++rect.bottom; // as in other cells
    DrawText(dc, rect, FALSE);
    dc->SetTextColor(oldColor);
}

void CZynGridCheckItem::DrawText(CDC* dc, CRect rect, BOOL printing)
{
    CZynGridCtrl* grid = GetGrid();
    UINT format = DT_SINGLELINE | DT_NOPREFIX | DT_END_ELLIPSIS;
    // On the screen top alignment needs no flag, since it is what DrawText does by default.
    // Printed text is centred whatever the item's alignment.
    if (printing || !(m_dwFlags & AlignTop))
        format |= !printing && (m_dwFlags & AlignBottom) ? DT_BOTTOM : DT_VCENTER;
    CZynValueScope highlight(grid->m_draw.highlight, printing ? 0 : m_dwHighlight);
    const BOOL truncated = grid->DoDrawText(dc, m_strText, rect, format);
    // Printing uses other widths, so its result must not replace what is known about the text on
    // the screen.
    if (!printing)
        m_bTruncated = truncated;
}

void CZynGridCheckItem::OnPrintValue(CDC* dc, CRect rect)
{
    CZynGridCtrl* grid = GetGrid();
    const int state = m_value.vt == VT_EMPTY ? 0 : GetState();
    // An unchecked item without a text prints nothing.
    if (!grid || !grid->IsPrinting() || (!state && m_strText.IsEmpty()))
        return;
    const CSize unit = grid->m_print.pixel;
    const CRect& page = grid->m_print.pageRect;
    CRect box = rect;
    box.right = box.left + grid->m_print.checkBoxSize;
    // With a unit of 4, a size of 80, a margin of 2 and a cell that starts at 0, the box runs from
    // 4 to 76; its top then moves to 8 and its left to 12.
    box.DeflateRect(unit.cx, unit.cy);
    box.top += unit.cy;
    box.left += grid->GetTextMargin() * unit.cx;
    CRect seen;
    // An unchecked box isn't drawn, but its room is kept, so texts in a column line up.
    if (state && seen.IntersectRect(box, page)) {
        if (state == 2) {
            CRect inner = box;
            inner.DeflateRect(2 * unit.cx, 2 * unit.cy);
            dc->FillRect(&inner, CDC::GetHalftoneBrush());
            // The first corner is repeated at the end, because Polyline doesn't close the outline
            // by itself.
            const POINT corners[] = {inner.TopLeft(), CPoint(inner.right, inner.top), inner.BottomRight(),
                                     CPoint(inner.left, inner.bottom), inner.TopLeft()};
            dc->Polyline(corners, int(std::size(corners)));
        } else {
            // The glyph is square and takes the shorter side, so it fits in low rows too.
            const int side = std::min(box.Width(), box.Height());
            CZynGlyphImages::DrawCentered(
                dc, m_nStyle == RadioButton ? int(CZynGlyphImages::Radio) : CZynGlyphImages::GetCheckGlyph(), box,
                CZynGlyphImages::VariantForText(grid->m_print.text), CSize(side, side));
        }
    }
    if (m_strText.IsEmpty())
        return;
    rect.left = box.right;
    rect.DeflateRect(grid->GetTextMargin() * unit.cx, 0);
    if (!rect.IntersectRect(rect, page))
        return;
    const COLORREF oldColor = dc->SetTextColor(grid->m_print.text);
    DrawText(dc, rect, TRUE);
    dc->SetTextColor(oldColor);
}

CRect CZynGridCheckItem::GetTooltipRect()
{
    CRect rect = CZynGridItem::GetTooltipRect();
    // The tip covers the text and not the box. In a cell narrower than the box the left edge stops
    // at the right one, so the rectangle can't turn inside out.
    if (!m_strText.IsEmpty())
        rect.left = std::min(rect.right, GetRect().left + LONG(GetButtonWidth(GetGrid())));
    return rect;
}

// --- Archive: the style goes where others have their flags

void CZynGridCheckItem::WriteToArchive(CArchive& archive)
{
    {
        // The base class writes m_dwFlags, which holds the style until the brace closes. The
        // item's real flags come back then and aren't in the archive.
        CZynValueScope style(m_dwFlags, DWORD(m_nStyle));
        CZynGridItem::WriteToArchive(archive);
    }
    archive << m_strText << LONG(m_bThreeState);
}

void CZynGridCheckItem::ReadFromArchive(CArchive& archive, BOOL skip)
{
    // The base class reads the style into m_dwFlags, so the real flags are put aside here and
    // restored once the style has been taken out.
    const DWORD flags = m_dwFlags;
    CZynGridItem::ReadFromArchive(archive, skip);
    CString text;
    LONG threeState = 0;
    // Read before the test for skip, to leave the archive at the start of the next item.
    archive >> text >> threeState;
    if (skip)
        return;
    // A value above RadioButton is no style that is accepted from an archive and becomes a check
    // box.
    m_nStyle = m_dwFlags <= RadioButton ? int(m_dwFlags) : int(CheckBox);
    m_dwFlags = flags;
    m_strText = text;
    m_bThreeState = threeState != 0;
}

// --- Screen readers: the box is the child

BOOL CZynGridCheckItem::OnSetAccData(LONG child)
{
    if (!CZynGridItem::OnSetAccData(child))
        return FALSE;
    // The item's own text says more about the box than the name from the base class, so it takes
    // its place.
    if (!m_strText.IsEmpty())
        m_accData.m_strName = m_strText;
    m_accData.m_nRole = m_nStyle == RadioButton ? ROLE_SYSTEM_RADIOBUTTON : ROLE_SYSTEM_CHECKBUTTON;
    if (const int state = GetState())
        m_accData.m_nState |= state == 2 ? STATE_SYSTEM_MIXED : STATE_SYSTEM_CHECKED;
    m_accData.m_strDefaultAction = u"Toggle";
    return TRUE;
}

HRESULT CZynGridCheckItem::accDoDefaultAction(VARIANT child)
{
    if (child.vt != VT_I4 || child.lVal != 1)
        return CZynGridItem::accDoDefaultAction(child);
    // Toggle tests the item alone, so the row is asked about here. Other selected items stay as
    // they are, unlike after a click.
    return IsEditable() && (!m_pRow || m_pRow->IsEnabled()) && Toggle() ? S_OK : S_FALSE;
}
