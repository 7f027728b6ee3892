/*
 * Shows a colour as a box with text beside it, accepts hex digits typed in place and drops a
 * palette window below the cell. A click builds the palette, which knows only the grid's window
 * handle. A choice goes from there to CZynGridCtrl, which gives it to the item that is current at
 * that moment, and SetColor followed by OnItemChanged stores and announces it. SetColor keeps
 * m_color and the base's m_value in step. The value Automatic stands for no colour of its own, and
 * m_clrAutomatic is then drawn in its place.
 */
#include "grid/ZynGridColorItem.h"

#include "controls/ZynColorPopup.h"
#include "controls/ZynMaskEdit.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynTagParser.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynColorDialog.h"
#include "drawing/NoColor.h"
#include "grid/ZynGridCtrl.h"

IMPLEMENT_SERIAL(CZynGridColorItem, CZynGridItem, VERSIONABLE_SCHEMA | 1)

static constexpr COLORREF Automatic = NoColor;

namespace
{

// The palette below the cell. It asks the grid, which speaks for its current item.
class GridColorPopup : public CColorPopup
{
public:
    // Keeps the handle and not the pointer: the palette closes by itself, perhaps after the grid
    // has gone, so each use looks the grid up again.
    GridColorPopup(CZynGridCtrl* grid, COLORREF automaticColor, BOOL systemDialog)
        : m_hwndGrid(grid->m_hWnd), m_clrAutomatic(automaticColor), m_bSystemDialog(systemDialog)
    {
    }
    ~GridColorPopup() override
    {
        // Runs however the palette ends, with or without a choice, so the item's button is
        // released in both cases.
        if (CZynGridCtrl* grid = GetGrid())
            grid->OnColorPopupClosed();
    }

private:
    // Null once the grid's window is destroyed, because the handle is then no longer in the
    // permanent map. Callers have to test it.
    CZynGridCtrl* GetGrid() const { return dynamic_cast<CZynGridCtrl*>(CWnd::FromHandlePermanent(m_hwndGrid)); }
    void Choose(COLORREF color)
    {
        if (CZynGridCtrl* grid = GetGrid())
            grid->OnSelectColor(color);
    }
    void OnColorChosen() override
    {
        // The palette deletes itself when its window goes, yet Choose still reads m_hwndGrid after
        // DestroyWindow. The object must last until the end of the method.
        const KeepAlive keep(this);
        const COLORREF color = m_wndColorBar.GetColor();
        DestroyWindow();
        Choose(color);
    }
    void OnOtherColor() override
    {
        const KeepAlive keep(this);
        const COLORREF before = m_wndColorBar.GetColor();
        // A dialog needs a real colour to start with, so automatic is replaced by the colour it
        // stands for.
        const COLORREF initial = before == Automatic ? m_clrAutomatic : before;
        COLORREF color = initial;
        DestroyWindow();
        CZynGridCtrl* grid = GetGrid();
        constexpr int notHandled = 2;
        // Without a grid the answer is FALSE and nothing happens. With m_bSystemDialog the grid
        // isn't asked and the dialog opens at once. Otherwise the grid may refuse with 0, supply a
        // colour itself, or answer 2 to have the dialog shown. After an accepted dialog the answer
        // is still 2, which is not zero, so Choose runs.
        const int answer = !grid ? FALSE : m_bSystemDialog ? notHandled : grid->OnSelectOtherColor(initial, color);
        if (answer == notHandled && !CZynColorDialog::AskForColor(initial, color, grid, m_bSystemDialog))
            return;
        if (answer)
            Choose(color);
    }

    BOOL OnDrawCell(CDC* dc, CRect rect, COLORREF color, BOOL automatic, BOOL selected) override
    {
        CZynGridCtrl* grid = GetGrid();
        return grid && grid->OnDrawColorCell(dc, rect, color, automatic, selected, TRUE);
    }

    HWND m_hwndGrid;
    COLORREF m_clrAutomatic;
    BOOL m_bSystemDialog;
};

}

// --- What the palette tells the grid

void CZynGridCtrl::OnColorPopupClosed()
{
    // The current item may have changed since the palette opened. If it is no colour item, there
    // is nothing to reset.
    auto* item = dynamic_cast<CZynGridColorItem*>(GetCurSelItem());
    if (!item)
        return;
    item->m_hwndPopup = nullptr;
    item->m_bButtonPressed = false;
    item->Redraw();
    // Typing goes on where it was if the cell has an editor. A hidden grid doesn't take the focus.
    if (CWnd* edit = item->GetInPlaceWnd())
        edit->SetFocus();
    else if (IsWindowVisible())
        SetFocus();
}

void CZynGridCtrl::OnSelectColor(COLORREF color)
{
    const WeakRef<CZynGridColorItem> item = dynamic_cast<CZynGridColorItem*>(GetCurSelItem());
    // Choosing the colour that is already set stays silent, so the owner hears of changes only.
    if (!item || color == item->GetColor() || !IsEditEnabled())
        return;
    item->SetColor(color);
    item->OnItemChanged();
}

BOOL CZynGridCtrl::OnDrawColorCell(CDC* dc, CRect rect, COLORREF color, BOOL automatic, BOOL state, BOOL inPopup)
{
    auto* item = dynamic_cast<CZynGridColorItem*>(GetCurSelItem());
    return item && item->OnDrawColorBox(dc, rect, color, automatic, state, inPopup);
}

// --- The item

CZynGridColorItem::CZynGridColorItem(COLORREF color) : CZynGridItem(COleVariant(LONG(color))), m_color(color)
{
    SetItemFlags(OptionsList);
}

CZynGridColorItem::~CZynGridColorItem()
{
    // Posted, not sent: the palette closes later from the message loop, when this item is gone. It
    // reports to the grid and never to the item, so that is harmless.
    if (const HWND popup = GetPopup())
        ::PostMessageW(popup, WM_CLOSE, 0, 0);
}

void CZynGridColorItem::SetColor(COLORREF color)
{
    m_color = color;
    m_value = COleVariant(LONG(color));
    SetLabelDirty();
    Redraw();
    // An open editor must follow. With the old digits left in it, OnUpdateValue would read them as
    // a new entry and put the old colour back.
    if (CWnd* edit = GetInPlaceWnd())
        edit->SetWindowText(FormatItem());
}

void CZynGridColorItem::SetValue(const COleVariant& value, BOOL redraw)
{
    // The base stores without redrawing, since m_color is still the old one at this point.
    CZynGridItem::SetValue(value, FALSE);
    COleVariant color;
    const VARIANT& own = GetValue();
    // Reads back what the base has kept and converts it to a number: the text "255" gives 255,
    // which is pure red. If the conversion fails, m_color stays as it was.
    if (SUCCEEDED(::VariantChangeType(&color, &own, 0, VT_I4)))
        m_color = COLORREF(color.lVal);
    if (redraw)
        Redraw();
}

void CZynGridColorItem::CopyFrom(const CZynGridItem& source)
{
    CZynGridItem::CopyFrom(source);
    // A source of another type passes on only what the base copies. The popup handle is left out
    // on purpose of the list below, so the copy has no tie to an open palette.
    if (const auto* other = dynamic_cast<const CZynGridColorItem*>(&source)) {
        m_color = other->m_color;
        m_clrAutomatic = other->m_clrAutomatic;
        m_strAutomatic = other->m_strAutomatic;
        m_bSystemDialog = other->m_bSystemDialog;
        m_strOther = other->m_strOther;
        // CArray can't be assigned, hence Copy.
        m_palette.Copy(other->m_palette);
        m_nPaletteColumns = other->m_nPaletteColumns;
    }
}

void CZynGridColorItem::SetPalette(const CArray<COLORREF, COLORREF>& colors, int columnCount)
{
    // An open palette keeps its colours: OnClickValue copies them into the bar, so these show at
    // the next opening.
    m_palette.Copy(colors);
    m_nPaletteColumns = columnCount;
}

void CZynGridColorItem::EnableAutomaticButton(LPCTSTR text, COLORREF automaticColor)
{
    m_strAutomatic = text;
    m_clrAutomatic = automaticColor;
    Redraw();
}

void CZynGridColorItem::EnableOtherButton(LPCTSTR text, BOOL systemDialog)
{
    m_strOther = text;
    m_bSystemDialog = systemDialog;
}

// Its name is only drawn: copied or searched, an automatic colour is no text.
CString CZynGridColorItem::FormatItem()
{
    if (m_color != Automatic)
        return CZynCommonTools::ColorToHexString(m_color);
    // The flag is up only inside OnDrawValue and OnPrintValue, through their value scopes.
    return m_bDrawingAutomatic ? m_strAutomatic : CString();
}

// --- Drawing

void CZynGridColorItem::OnDrawValue(CDC* dc, CRect rect)
{
    // Raises the flag for the base's drawing. The label may have been built empty while the flag
    // was down, so an automatic colour marks it dirty first and FormatItem is asked again.
    // Afterwards it is marked dirty once more, or a later copy would find the name in it. For a
    // real colour the label is left as valid.
    CZynValueScope drawing(m_bDrawingAutomatic, BOOL(m_color == Automatic));
    SetLabelDirty(IsLabelDirty() || m_bDrawingAutomatic);
    CZynGridItem::OnDrawValue(dc, rect);
    SetLabelDirty(m_bDrawingAutomatic);
}

void CZynGridColorItem::DrawBox(CDC* dc, const CRect& box)
{
    const COLORREF color = m_color == Automatic ? m_clrAutomatic : m_color;
    // An override of OnDrawColorBox may draw the box. Only if it answers FALSE does the plain one
    // follow.
    if (OnDrawColorBox(dc, box, color, m_color == Automatic, TRUE, FALSE))
        return;
    CZynGridCtrl* grid = GetGrid();
    const COLORREF frame = grid && grid->IsPrinting()             ? RGB(0, 0, 0)
                           : grid && grid->IsVisualManagerStyle() ? SystemInfo().m_clrBarDkShadow
                                                                  : SystemInfo().m_clrBtnDkShadow;
    dc->FillSolidRect(&box, color);
    dc->Draw3dRect(&box, frame, frame);
}

void CZynGridColorItem::OnDrawImage(CDC* dc, CRect& rect)
{
    // The box takes a square as wide as the row is high, and moving rect.left leaves the rest to
    // the text. For a rect of (10, 20, 110, 38) the side is 18, the box is (12, 22, 27, 37) and
    // the text starts at 28.
    const int side = rect.Height();
    DrawBox(dc, CRect(rect.left + 2, rect.top + 2, rect.left + side - 1, rect.bottom - 1));
    rect.left += side;
}

void CZynGridColorItem::OnPrintValue(CDC* dc, CRect rect)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid || !grid->IsPrinting())
        return;
    const int side = rect.Height();
    // The same margins as on screen, in units of the printer: with a unit of 5 and a height of 100
    // the box runs from left + 10 to left + 95.
    const CSize unit = grid->m_print.pixel;
    CRect box(rect.left + 2 * unit.cx, rect.top + 2 * unit.cy, rect.left + side - unit.cx, rect.bottom - unit.cy);
    // IntersectRect expects ordered edges, which a low row or a reversed axis wouldn't give.
    box.NormalizeRect();
    // Draws just the part inside pageRect, and nothing if the box lies outside it.
    if (CRect seen; seen.IntersectRect(box, grid->m_print.pageRect))
        DrawBox(dc, seen);
    rect.left += side;
    CZynValueScope drawing(m_bDrawingAutomatic, BOOL(m_color == Automatic));
    // Dirty before, so that the name is fetched, and dirty after, so that it doesn't stay behind.
    SetLabelDirty();
    CZynGridItem::OnPrintValue(dc, rect);
    SetLabelDirty();
}

CRect CZynGridColorItem::GetTooltipRect()
{
    CRect rect = CZynGridItem::GetTooltipRect();
    // The tooltip belongs to the text, which starts behind the box. In a cell narrower than its
    // height the rectangle becomes empty instead of reversed.
    rect.left = std::min(rect.right, rect.left + LONG(GetRect().Height()));
    return rect;
}

// --- The palette

BOOL CZynGridColorItem::OnClickValue(CPoint)
{
    CZynGridCtrl* grid = GetGrid();
    // A second click while the palette is open does nothing.
    if (!grid || !IsEnabled() || GetPopup())
        return FALSE;
    m_bButtonPressed = true;
    Redraw();
    auto* popup = new GridColorPopup(grid, m_clrAutomatic, m_bSystemDialog); // deletes itself
    CColorPopup::PaletteBar& bar = popup->m_wndColorBar;
    bar.m_colors.assign(m_palette.GetData(), m_palette.GetData() + m_palette.GetSize());
    bar.m_nColumns = m_nPaletteColumns;
    if (!m_strAutomatic.IsEmpty())
        bar.EnableAutomaticButton(m_strAutomatic, m_clrAutomatic);
    if (!m_strOther.IsEmpty())
        bar.EnableOtherButton(m_strOther);
    bar.SetColor(m_color);
    CRect cell = GetRect(), button = GetButtonRect();
    // One pixel below the lower of button and cell: bottoms of 40 and 38 give 41. These are the
    // grid's client coordinates until ClientToScreen.
    CPoint at(cell.left + 1, std::max(button.bottom, cell.bottom) + 1);
    grid->ClientToScreen(&at);
    // Creating a window runs messages, and the item may be deleted meanwhile. Its handle is stored
    // only if it is still there.
    const WeakRef<CZynGridItem> self = this;
    if (popup->Create(grid, at.x, at.y, nullptr) && self)
        m_hwndPopup = popup->m_hWnd;
    return TRUE;
}

BOOL CZynGridColorItem::OnEditKey(UINT key)
{
    const HWND popup = GetPopup();
    if (popup)
        ::SendMessageW(popup, WM_KEYDOWN, key, 0);
    // Tests the handle fetched before sending, so a key that closes the palette still counts as
    // used.
    return popup != nullptr;
}

BOOL CZynGridColorItem::OnKillFocus(CWnd* newFocus)
{
    const HWND popup = GetPopup();
    // With an open palette, TRUE only if the focus goes to some window other than the palette.
    // Without one, any window will do. A null newFocus gives FALSE in both cases.
    return popup ? newFocus && newFocus->m_hWnd != popup : newFocus != nullptr;
}

BOOL CZynGridColorItem::OnEditKillFocus()
{
    return !GetPopup();
}

// What is chosen goes to the grid's current item, which may be another one from now on.
BOOL CZynGridColorItem::OnEndEdit()
{
    if (const HWND popup = GetPopup())
        ::PostMessageW(popup, WM_CLOSE, 0, 0);
    // Cleared at once, although the posted WM_CLOSE is still waiting: from here on GetPopup
    // reports no palette.
    m_hwndPopup = nullptr;
    m_bButtonPressed = false;
    return CZynGridItem::OnEndEdit();
}

// --- Typing

void CZynGridColorItem::CalcEditRects(CRect& editRect, CRect& spinRect)
{
    CZynGridItem::CalcEditRects(editRect, spinRect);
    // Leaves the box uncovered, with the same offset as in OnDrawImage.
    editRect.left = std::min(editRect.right, editRect.left + LONG(GetRect().Height()));
}

CEdit* CZynGridColorItem::NewInPlaceEdit()
{
    auto* edit = new CZynMaskEdit;
    // Six places for hex digits. An underscore marks an empty one, and OnUpdateValue removes it
    // again.
    edit->SetMask(u"AAAAAA", u"______", ' ');
    edit->SetValidChars(u"0123456789ABCDEFabcdef");
    return edit;
}

BOOL CZynGridColorItem::OnUpdateValue()
{
    CWnd* edit = GetInPlaceWnd();
    // Nothing to take over counts as success.
    if (!edit || !IsEditable())
        return TRUE;
    CString text;
    edit->GetWindowText(text);
    text.Remove('_');
    const COLORREF color = CZynCommonTools::StringToColor(text, TRUE, Automatic);
    if (color == m_color)
        return TRUE;
    SetColor(color);
    // SetColor tells nobody, so the owner is told here.
    OnItemChanged();
    return TRUE;
}

// --- Archive: the palette goes where others have their editor's template

void CZynGridColorItem::WriteToArchive(CArchive& archive)
{
    {
        // The palette travels as text in editTemplate, and only while the base writes. The inner
        // block ends the scope, which puts the former template back.
        CZynValueScope palette(MakeExtras().editTemplate,
                               m_palette.IsEmpty() ? CString() : CZynTagParser::WriteColorArray(m_palette));
        CZynGridItem::WriteToArchive(archive);
    }
    // ReadFromArchive reads these in the same order and with the same types. Change both together.
    archive << m_color << m_clrAutomatic << m_strAutomatic << int(m_bSystemDialog) << m_strOther << m_nPaletteColumns;
}

void CZynGridColorItem::ReadFromArchive(CArchive& archive, BOOL skip)
{
    CZynGridItem::ReadFromArchive(archive, skip);
    COLORREF color = 0, automatic = 0;
    CString automaticText, otherText;
    int systemDialog = 0, columns = 0;
    // Read even when skipping, because the archive has to stand at the next object afterwards.
    archive >> color >> automatic >> automaticText >> systemDialog >> otherText >> columns;
    if (skip)
        return;
    m_color = color;
    m_clrAutomatic = automatic;
    m_strAutomatic = automaticText;
    m_bSystemDialog = systemDialog != 0;
    m_strOther = otherText;
    // Stored data may hold anything: 0 becomes 1 and 500 becomes 100.
    m_nPaletteColumns = std::clamp(columns, 1, 100);
    m_palette.RemoveAll();
    // Takes the text out of the template as it reads it, so that it doesn't remain there as an
    // editor's template.
    if (m_pExtras && !m_pExtras->editTemplate.IsEmpty())
        CZynTagParser::ParseColorArray(std::exchange(m_pExtras->editTemplate, {}), m_palette);
    SetLabelDirty();
}
