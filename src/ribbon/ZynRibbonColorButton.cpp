/*
 * Keeps a current colour, shows it as a bar under the button's image and offers a menu of cells to
 * change it. Cells are known by index, the button's own colours first and those of the document
 * after them; GetColorByIndex translates for drawing, tooltips, highlighting and clicks. NoColor
 * as the current colour stands for the automatic choice. ShowPopupMenu rebuilds the extra buttons
 * and the groups before the menu opens, and a choice passes through SetColor to the copies of the
 * button. Where the application or a menu may destroy the button, a WeakRef is tested before
 * members are used again.
 */
#include "ribbon/ZynRibbonColorButton.h"

#include "bars/toolbars/ZynColorMenuButton.h"
#include "bars/toolbars/ZynToolBar.h"
#include "controls/ZynColorBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynColorDialog.h"
#include "drawing/Rects.h"
#include "drawing/ZynGdiPainter.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/Discard.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonColorButton, CZynRibbonPaletteButton)
IMPLEMENT_DYNCREATE(CZynRibbonColorMenuButton, CZynRibbonButton)

namespace
{

CString WithoutMnemonic(LPCTSTR text)
{
    CString plain(text);
    CZynCommonTools::RemoveAmpersands(plain);
    return plain;
}

}

CZynRibbonColorButton::CZynRibbonColorButton(UINT id, LPCTSTR text, BOOL simpleLook, int smallImage, int largeImage,
                                             COLORREF color)
    : CZynRibbonPaletteButton(id, text, smallImage, largeImage, CSize(22, 22), 0, FALSE), m_clrColor(color),
      m_bSimpleLook(simpleLook)
{
    m_bDefaultCommand = m_bCalcIconPositions = m_bButtonMode = m_bSmallIcons = TRUE;
    // The selected cell is found by comparing colours in OnDrawPaletteIcon, not by a remembered
    // index.
    m_bSyncSelection = FALSE;
    m_nIconsInMenuRow = 5;
    m_nSelectedItem = -1;
    CZynColorBar::InitColors(nullptr, m_colors);
    m_nItemCount = int(m_colors.size());
}

// --- Colours

void CZynRibbonColorButton::SetColor(COLORREF color)
{
    if (m_clrColor == color)
        return;
    m_clrColor = color;
    // The copies are written directly instead of through SetColor, which would walk over the
    // siblings again from each of them.
    for (CZynRibbonPaletteButton* other : GetSiblings())
        if (auto* button = DYNAMIC_DOWNCAST(CZynRibbonColorButton, other)) {
            button->m_clrColor = color;
            button->Redraw();
        }
    if (auto* original = DYNAMIC_DOWNCAST(CZynRibbonColorButton, GetOriginal()))
        original->m_clrColor = color;
    Redraw();
}

COLORREF CZynRibbonColorButton::GetColorByIndex(int index) const
{
    if (index < 0)
        return NoColor;
    // With 40 own and 3 document colours, index 41 gives m_documentColors[1] and index 43 gives
    // NoColor.
    const size_t cell = size_t(index), own = m_colors.size();
    if (cell < own)
        return m_colors[cell];
    return cell - own < m_documentColors.size() ? m_documentColors[cell - own] : NoColor;
}

void CZynRibbonColorButton::SetColors(const std::vector<COLORREF>& colors)
{
    if (m_bFixedGroups)
        return;
    m_colors = colors;
    // Once there are groups, the count belongs to them and is renewed when the menu next opens.
    if (m_arGroupNames.IsEmpty())
        m_nItemCount = int(m_colors.size());
    RemoveIcons();
}

void CZynRibbonColorButton::SetPalette(CPalette* palette)
{
    if (m_bFixedGroups)
        return;
    // Without a palette the box size stays, and InitColors fills in the same colours as in the
    // constructor.
    if (palette)
        SetColorBoxSize(CSize(16, 16));
    std::vector<COLORREF> colors;
    CZynColorBar::InitColors(palette, colors);
    SetColors(colors);
}

void CZynRibbonColorButton::Clear()
{
    CZynRibbonPaletteButton::Clear();
    m_documentColors.clear();
}

void CZynRibbonColorButton::SetColorBoxSize(CSize size)
{
    m_sizeBox = size;
    UpdateCellSize();
}

void CZynRibbonColorButton::UpdateCellSize()
{
    // The size is always worked out anew from m_sizeBox, so repeated calls do not add up. For a
    // box of 16 by 16 and a padding of 4 by 6, a button that only opens a menu gets cells of 22 by
    // 22; fixed groups with shade ranges make that 22 by 19.
    m_sizeItem = m_sizeBox;
    if (OpensMenuOnly())
        m_sizeItem += CSize(std::max(m_sizePadding.cx, m_sizePadding.cy), std::max(m_sizePadding.cx, m_sizePadding.cy));
    if (m_bFixedGroups && !m_shadeRanges.IsEmpty())
        m_sizeItem.cy -= 3;
}

void CZynRibbonColorButton::SetShadeRanges(const CArray<DWORD, DWORD>& ranges)
{
    // A range holds its first cell in the low word and its last in the high word, both included.
    m_shadeRanges.RemoveAll();
    m_shadeRanges.Append(ranges);
    UpdateCellSize();
}

void CZynRibbonColorButton::EnableAutomaticButton(LPCTSTR label, COLORREF color, BOOL enable, LPCTSTR toolTip,
                                                  BOOL onTop, BOOL border)
{
    m_strAutomatic = label;
    // Tooltips show plain text, so the mark of the access key is removed: "&Automatic" becomes
    // "Automatic".
    m_strAutomaticToolTip = WithoutMnemonic(toolTip ? toolTip : label);
    m_clrAutomatic = color;
    m_bAutomatic = enable;
    m_bAutomaticOnTop = onTop;
    m_bAutomaticBorder = border;
}

void CZynRibbonColorButton::EnableOtherButton(LPCTSTR label, LPCTSTR toolTip)
{
    // A null label takes the button out of the menu the next time it opens.
    m_bOther = label != nullptr;
    m_strOther = label;
    m_strOtherToolTip = WithoutMnemonic(toolTip ? toolTip : label);
}

void CZynRibbonColorButton::SetSimplifiedMode(BOOL on)
{
    // The column count is saved on entering simplified mode and put back on leaving it. Both tests
    // need the old m_bSimplified, so the base call comes last. The value -1 means that nothing is
    // saved, which keeps a second switch back from restoring an old count.
    if (!m_bButtonMode && on && !m_bSimplified)
        m_nSavedColumns = m_nInitialColumns;
    else if (!m_bButtonMode && !on && m_bSimplified && m_nSavedColumns >= 0)
        m_nInitialColumns = std::exchange(m_nSavedColumns, -1);
    CZynRibbonPaletteButton::SetSimplifiedMode(on);
}

// --- The menu

int CZynRibbonColorButton::AddDocumentColors()
{
    // The old colours go even if no frame can be asked, and the return value is the number of
    // cells added. Zero also means that no group was added, which ShowPopupMenu relies on when it
    // tidies up.
    m_documentColors.clear();
    if (m_strDocumentColors.IsEmpty())
        return 0;
    CZynLibraryFrame* active = CZynLibraryFrame::GetActive();
    CWnd* host = GetParentWnd();
    CWnd* frame = active ? active->GetFrameWnd() : AfxGetSafeHwnd(host) ? host->GetTopLevelFrame() : nullptr;
    if (!AfxGetSafeHwnd(frame))
        return 0;
    CList<COLORREF, COLORREF> list;
    const WeakRef<CZynRibbonColorButton> self(this);
    // SendMessage returns after the handler has run, so the list may live on the stack. The
    // handler is application code and may destroy this button, hence the test that follows.
    frame->SendMessage(ZYLTOOLBAR__GETDOCUMENTCOLORS, m_nID, LPARAM(&list));
    if (!self)
        return 0;
    for (POSITION pos = list.GetHeadPosition(); pos;)
        m_documentColors.push_back(list.GetNext(pos));
    if (!m_documentColors.empty())
        AddGroup(m_strDocumentColors, int(m_documentColors.size()));
    return int(m_documentColors.size());
}

void CZynRibbonColorButton::AddMenuButtons()
{
    // Buttons from the last opening would otherwise appear twice. Going backwards keeps the
    // indices still to be visited valid while items are removed.
    for (INT_PTR i = m_arSubItems.GetSize() - 1; i >= 0; i--)
        if (m_arSubItems[i]->IsKindOf(RUNTIME_CLASS(CZynRibbonColorMenuButton))) {
            CZynBaseRibbonElement* old = m_arSubItems[i];
            m_arSubItems.RemoveAt(i);
            ribbon::Discard(old);
        }
    if (m_bOther)
        AddSubItem(new CZynRibbonColorMenuButton(this, CZynRibbonColorMenuButton::Other, m_strOther, m_strOtherToolTip),
                   0, FALSE);
    if (!m_bAutomatic)
        return;
    auto* automatic = new CZynRibbonColorMenuButton(this, CZynRibbonColorMenuButton::Automatic, m_strAutomatic,
                                                    m_strAutomaticToolTip);
    // The automatic entry counts as chosen exactly when no colour is set.
    automatic->m_bChecked = m_clrColor == NoColor;
    AddSubItem(automatic, 0, m_bAutomaticOnTop);
}

BOOL CZynRibbonColorButton::ShowPopupMenu()
{
    if (IsDisabled())
        return FALSE;
    m_clrHighlighted = NoColor;
    const WeakRef<CZynRibbonColorButton> self(this);
    CZynBaseRibbonElement::ShowPopupMenu(); // the application may change the colours now
    if (!self)
        return FALSE;
    // The extra buttons and the cells are built after the base call, so that labels and colours
    // changed by the application take effect in this very menu.
    AddMenuButtons();
    if (!m_bFixedGroups) {
        Clear();
        AddGroup(u"", int(m_colors.size()));
    }
    // The count is taken after the own group is in place and before the document's colours join
    // it.
    const int own = m_nItemCount;
    const int added = AddDocumentColors();
    if (!self)
        return FALSE;
    UpdateCellSize();
    const BOOL shown = CZynRibbonPaletteButton::ShowPopupMenu();
    if (!self || !added)
        return shown;
    // They are in the open menu only.
    m_arGroupNames.RemoveAt(m_arGroupNames.GetSize() - 1);
    // Name and start of the last group go together, and the count drops back, say from 63 to 60
    // after three document colours. Fixed groups are not cleared at the next opening, so a group
    // left here would pile up. m_documentColors stays filled, so indices in the menu can still be
    // resolved.
    m_arGroupStarts.RemoveAt(m_arGroupStarts.GetSize() - 1);
    m_nItemCount = own;
    return shown;
}

void CZynRibbonColorButton::TakeItems(const CZynBaseRibbonElement& source)
{
    CZynRibbonPaletteButton::TakeItems(source);
    if (const auto* button = DYNAMIC_DOWNCAST(CZynRibbonColorButton, &source))
        m_colors = button->m_colors;
}

LRESULT CZynRibbonColorButton::NotifyHighlightListItem(int index)
{
    // An index below zero, with no cell highlighted, gives NoColor.
    m_clrHighlighted = GetColorByIndex(index);
    return CZynRibbonPaletteButton::NotifyHighlightListItem(index);
}

void CZynRibbonColorButton::OnClickPaletteIcon(CZynRibbonPaletteIcon* icon)
{
    // The colour is set before the base class handles the click, so whatever that call sets off
    // already finds the new one. A cell without a colour changes nothing.
    if (const COLORREF color = GetColorByIndex(icon->GetIndex()); color != NoColor)
        SetColor(color);
    CZynRibbonPaletteButton::OnClickPaletteIcon(icon);
}

BOOL CZynRibbonColorButton::OnClickMenuItem(CZynBaseRibbonElement* item, CZynRibbonPanelMenuBar* menuBar)
{
    const auto* button = DYNAMIC_DOWNCAST(CZynRibbonColorMenuButton, item);
    if (!button)
        return FALSE;
    // Members are used before the popup is destroyed, because this button may be a copy that goes
    // with the menu. The automatic choice is therefore finished first, and the target and parent
    // window for the other one are fetched ahead.
    const BOOL automatic = button->GetKind() == CZynRibbonColorMenuButton::Automatic;
    auto* original = DYNAMIC_DOWNCAST(CZynRibbonColorButton, GetOriginal());
    const WeakRef<CZynRibbonColorButton> target = original ? original : this; // it outlives the menu
    CWnd* parent = GetHostWindow() ? GetHostWindow() : GetOwnerRibbonBar();
    if (automatic) {
        SetColor(NoColor);
        SendCommand(TRUE);
    }
    // A floating popup stays open; KeepAlive holds the other kind while its window is destroyed.
    if (CZynPopupMenu* popup = menuBar->GetPopupMenu(); popup && !popup->IsFloaty()) {
        CZynPopupMenu::KeepAlive keep(popup);
        popup->DestroyWindow(); // with all above it
    }
    // The colour dialog comes after the menu has closed and runs on the original, if there is one.
    if (!automatic && target)
        target->ChooseOther(parent);
    return TRUE;
}

void CZynRibbonColorButton::ChooseOther(CWnd* parent)
{
    // The dialog starts with the compared colour if it is a real one, else with the current
    // colour, and with the automatic one if that is not set either.
    COLORREF color = m_clrCompare == NoColor || m_clrCompare == OwnColor ? m_clrColor : m_clrCompare;
    if (color == NoColor)
        color = m_clrAutomatic;
    const WeakRef<CZynRibbonColorButton> self(this);
    COLORREF chosen = color;
    int answer = GetColorFromUser(color, chosen, parent);
    // An answer of 2 asks for the standard colour dialog, 0 means that nothing was chosen, and any
    // other value accepts what GetColorFromUser put into chosen.
    if (answer == 2)
        answer = CZynColorDialog::AskForColor(color, chosen, parent);
    if (!answer || !self)
        return;
    SetColor(chosen);
    SendCommand(TRUE);
}

CString CZynRibbonColorButton::GetIconToolTip(const CZynRibbonPaletteIcon* icon) const
{
    const COLORREF color = GetColorByIndex(icon->GetIndex());
    return color == NoColor ? CZynRibbonPaletteButton::GetIconToolTip(icon) : CZynCommonTools::ColorToString(color);
}

// --- Drawing

void CZynRibbonColorButton::DrawBox(CDC* dc, CZynRibbonPaletteIcon* icon, CRect rect, COLORREF color, BOOL top,
                                    BOOL bottom, BOOL hot, BOOL selected)
{
    // A derived class may paint the box itself; the theme draws it when OnDrawColorBox returns
    // FALSE.
    if (!OnDrawColorBox(dc, rect, color, hot, selected, top, bottom))
        Theme().DrawRibbonColorButton(dc, this, icon, rect, color, top, bottom, hot, selected);
}

void CZynRibbonColorButton::DrawAutomaticBox(CDC* dc, CRect rect)
{
    rect.DeflateRect(2, 2);
    DrawBox(dc, nullptr, rect, m_clrAutomatic, FALSE, FALSE, FALSE, m_clrColor == NoColor);
}

void CZynRibbonColorButton::OnDrawPaletteIcon(CDC* dc, CRect rect, int, CZynRibbonPaletteIcon* icon, COLORREF)
{
    const int index = icon->GetIndex();
    const COLORREF color = GetColorByIndex(index);
    // OwnColor means comparing with the button's current colour. A cell without a colour is not
    // shown as selected, even while the automatic choice is active.
    const BOOL selected = color != NoColor && color == (m_clrCompare == OwnColor ? m_clrColor : m_clrCompare);
    BOOL joinedAbove = FALSE, joinedBelow = FALSE;
    // With shade ranges the height is left alone here, because the cells of a block have to touch;
    // the gaps at its ends are cut below.
    rect.DeflateRect(Scale(2), m_shadeRanges.IsEmpty() ? Scale(2) : 0);
    if (!m_shadeRanges.IsEmpty()) {
        BOOL inRange = FALSE;
        for (INT_PTR i = 0; i < m_shadeRanges.GetSize(); i++)
            inRange |= index >= LOWORD(m_shadeRanges[i]) && index <= HIWORD(m_shadeRanges[i]);
        // Document colours lie beyond m_colors and do not join a block, even if a range reaches
        // that far.
        if (inRange && size_t(index) < m_colors.size()) {
            auto joins = [&](int side) { // the cell on that side belongs to a block, too
                const CZynRibbonPaletteIcon* other = icon->m_neighbours[side];
                for (INT_PTR i = 0; other && i < m_shadeRanges.GetSize(); i++)
                    if (index >= LOWORD(m_shadeRanges[i]) && index <= HIWORD(m_shadeRanges[i]) &&
                        other->GetIndex() >= LOWORD(m_shadeRanges[i]) && other->GetIndex() <= HIWORD(m_shadeRanges[i]))
                        return TRUE;
                return FALSE;
            };
            joinedAbove = joins(CZynRibbonPaletteIcon::Above);
            joinedBelow = joins(CZynRibbonPaletteIcon::Below);
            // For the range 10 to 59 in rows of ten, cell 10 has cell 0 above, outside the range,
            // and loses one pixel at the top. Cell 20 below belongs to the range, so the lower
            // edge stays and the two boxes meet.
            rect.top += joinedAbove ? 0 : 1;
            rect.bottom -= joinedBelow ? 0 : 1;
        } else {
            rect.bottom--;
        }
    }
    DrawBox(dc, icon, rect, color, joinedAbove, joinedBelow, icon->IsHighlighted(), selected);
}

// The colour is a bar under the image.
void CZynRibbonColorButton::DrawImage(CDC* dc, BOOL small, CRect rect)
{
    if (m_bSimpleLook) {
        CZynRibbonPaletteButton::DrawImage(dc, small, rect);
        return;
    }
    CRect bar = rect;
    // For a small image ending at 20, unscaled, the bar starts at 20 - 5 + 1 = 16 and is four
    // pixels high; a large one starts at 15.
    bar.top = rect.bottom - Scale(small ? 5 : 6) + 1;
    if (small && m_rect.Width() % 2 == 0)
        bar.OffsetRect(1, 0);
    CZynRibbonPaletteButton::DrawImage(dc, small, CRect(rect.left, rect.top - 1, rect.right, rect.bottom - 1));
    const COLORREF color = IsDisabled()            ? SystemInfo().m_clrBtnShadow
                           : m_clrColor == NoColor ? m_clrAutomatic
                                                   : m_clrColor;
    // The frame appears only while the automatic colour is shown, so the bar remains visible if
    // that colour is close to the background.
    const COLORREF frame = m_bAutomaticBorder && m_clrColor == NoColor ? RGB(197, 197, 197) : NoColor;
    if (CZynGdiPainter::m_bAlphaCorrect) {
        bar.DeflateRect(1, 1);
        CZynGdiPainter(*dc).DrawRect(bar, color, frame);
        return;
    }
    dc->FillSolidRect(bar, color);
    if (frame != NoColor)
        dc->Draw3dRect(bar, frame, frame);
}

void CZynRibbonColorButton::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonPaletteButton::CopyFrom(other);
    const auto* source = DYNAMIC_DOWNCAST(CZynRibbonColorButton, &other);
    if (!source)
        return;
    m_clrColor = source->m_clrColor;
    m_clrCompare = source->m_clrCompare;
    m_clrAutomatic = source->m_clrAutomatic;
    m_colors = source->m_colors;
    m_bAutomatic = source->m_bAutomatic;
    m_bAutomaticOnTop = source->m_bAutomaticOnTop;
    m_bAutomaticBorder = source->m_bAutomaticBorder;
    m_bOther = source->m_bOther;
    m_bFixedGroups = source->m_bFixedGroups;
    m_bSimpleLook = source->m_bSimpleLook;
    m_strAutomatic = source->m_strAutomatic;
    m_strAutomaticToolTip = source->m_strAutomaticToolTip;
    m_strOther = source->m_strOther;
    m_strOtherToolTip = source->m_strOtherToolTip;
    m_strDocumentColors = source->m_strDocumentColors;
    m_sizeBox = source->m_sizeBox;
    m_shadeRanges.RemoveAll();
    m_shadeRanges.Append(source->m_shadeRanges);
    m_nSavedColumns = source->m_nSavedColumns;
    // This comes last because the cell size depends on the box size, the fixed groups and the
    // shade ranges copied above.
    UpdateCellSize();
}

// --- Beside the cells

CZynRibbonColorMenuButton::CZynRibbonColorMenuButton(CZynRibbonColorButton* owner, int kind, LPCTSTR text,
                                                     LPCTSTR toolTip)
    : CZynRibbonButton(0, text), m_owner(owner), m_nKind(kind)
{
    // The tooltip is given by the owner, so loading one for the command is switched off.
    m_strToolTip = toolTip;
    m_bLoadToolTip = FALSE;
}

void CZynRibbonColorMenuButton::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonButton::CopyFrom(other);
    if (const auto* source = DYNAMIC_DOWNCAST(CZynRibbonColorMenuButton, &other)) {
        m_owner = source->m_owner;
        m_nKind = source->m_nKind;
        m_bChecked = source->m_bChecked;
    }
}

void CZynRibbonColorMenuButton::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    CZynDpiContextScope dpi(GetParentWnd());
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    const int column = CZynToolBar::GetMenuImageSize(GetParentWnd()).cx + 2 * look->GetMenuImageMargin() + 2;
    CRect image = m_rect;
    image.right = image.left + column;
    {
        // The scope hides the check mark from the base drawing and restores the flag afterwards;
        // DrawAutomaticBox shows the selection instead.
        CZynValueScope checked(m_bChecked, FALSE); // the box says it
        CZynRibbonButton::OnDraw(dc);              // as every item of a menu
    }
    if (m_nKind == Other) {
        // The picture is loaded at the first drawing and then kept.
        if (m_picture.GetCount() == 0)
            m_picture.Load(IDR_ZYN_OTHER_COLORS);
        m_picture.DrawEx(dc, Centered(ScaleSize(16, 16), image), 0, CZynImageStrip::AlignStretch,
                         CZynImageStrip::AlignStretch);
    } else if (m_owner) {
        // The box is a square that fits the image column: 26 by 22 leaves a side of 18, which
        // DrawAutomaticBox shrinks to 14.
        const int side = std::min(image.Width(), image.Height()) - 4;
        m_owner->DrawAutomaticBox(dc, Centered(CSize(side, side), image));
    }
}
