/*
 * Acts as one cell of a ribbon gallery: it places and paints itself and turns mouse and key input
 * into calls on the gallery, which supplies texts, cell size and image drawing. The same class
 * serves as the gallery's row up, row down and more buttons, so many methods branch on that first.
 * A new rectangle leads to a new check box place, and painting, clicks and keys later read an
 * empty check box rectangle as having none. The gallery pointer may be null, and the methods then
 * fall back to empty or base results.
 */
#include "ribbon/ZynRibbonPaletteIcon.h"

#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGlyphImages.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonPaletteButton.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

// Runtime creation passes no arguments, so an icon made this way needs its gallery and indexes
// afterwards, as CopyFrom sets them.
IMPLEMENT_DYNCREATE(CZynRibbonPaletteIcon, CZynRibbonButton)

CZynRibbonPaletteIcon::CZynRibbonPaletteIcon(CZynRibbonPaletteButton* gallery, int index)
    : m_gallery(gallery), m_nIndex(index), m_nImage(index)
{
    m_bLoadToolTip = FALSE;
    m_bShortcutInToolTip = FALSE;
    if (gallery)
        SetParentCategory(gallery->m_pParentCategory);
}

// A cell shown in a popup menu belongs to the menu's window, not the ribbon's. Cursor conversion
// and the DPI scopes here depend on this order.
CWnd* CZynRibbonPaletteIcon::GetParentWnd() const
{
    if (AfxGetSafeHwnd(m_pParentMenu))
        return m_pParentMenu;
    return m_gallery ? m_gallery->GetParentWnd() : nullptr;
}

CZynRibbonPanel* CZynRibbonPaletteIcon::GetParentPanel() const
{
    if (m_pParentMenu && m_pParentMenu->GetPanel())
        return m_pParentMenu->GetPanel();
    return m_gallery ? m_gallery->GetParentPanel() : nullptr;
}

// --- Texts

CString CZynRibbonPaletteIcon::GetItemText() const
{
    return m_gallery ? m_gallery->GetIconText(this) : CString();
}

CString CZynRibbonPaletteIcon::GetItemAccName() const
{
    return m_gallery ? m_gallery->GetIconAccName(this) : CString();
}

CString CZynRibbonPaletteIcon::GetToolTipText()
{
    return m_gallery ? m_gallery->GetIconToolTip(this) : CString();
}

CString CZynRibbonPaletteIcon::GetDescription() const
{
    return m_gallery ? m_gallery->GetIconDescription(this) : CString();
}

// --- Places

CSize CZynRibbonPaletteIcon::GetLargeSize(CDC* dc)
{
    return m_gallery ? m_gallery->GetIconCellSize(dc, this) : CSize(0, 0);
}

void CZynRibbonPaletteIcon::OnRectChanged(CDC* dc)
{
    CZynRibbonButton::OnRectChanged(dc);
    PlaceCheckBox();
}

// Places the box in the corner the gallery asks for. With a 13 pixel box and a gap of 4, a cell
// needs at least 30 pixels each way; a cell from 0 to 40 has an inner area from 5 to 35, so a
// right-hand box spans 22 to 35.
void CZynRibbonPaletteIcon::PlaceCheckBox()
{
    // Cleared first, so that each early return below leaves the cell without a check box.
    m_rectCheckBox.SetRectEmpty();
    if (!m_gallery || !m_gallery->m_bCheckBoxes || IsNavigationIcon() || m_rect.IsRectEmpty())
        return;
    CZynDpiContextScope dpi(GetParentWnd());
    const CSize box = Theme().GetCheckBoxSize();
    const int gap = Scale(4);
    if (m_rect.Width() < 2 * box.cx + gap || m_rect.Height() < 2 * box.cy + gap)
        return;
    CRect area = m_rect;
    area.DeflateRect(gap + 1, gap + 1);
    const int place = m_gallery->m_nCheckBoxLocation;
    const BOOL right = place == CZynRibbonPaletteButton::TopRight || place == CZynRibbonPaletteButton::BottomRight;
    const BOOL bottom = place == CZynRibbonPaletteButton::BottomLeft || place == CZynRibbonPaletteButton::BottomRight;
    m_rectCheckBox =
        CRect(CPoint(right ? area.right - box.cx : area.left, bottom ? area.bottom - box.cy : area.top), box);
    // A box that doesn't overlap the image moves two pixels towards the cell's edge, from 22 to 24
    // in the example, and is still inside the cell.
    if (!m_gallery->m_bCheckBoxOverlaps)
        m_rectCheckBox.OffsetRect(right ? 2 : -2, 0);
}

CRect CZynRibbonPaletteIcon::GetKeyTipRect(CDC* dc, BOOL)
{
    const CSize size = GetKeyTipSize(dc);
    if (size == CSize(0, 0) || m_rect.IsRectEmpty())
        return CRect(0, 0, 0, 0);
    // The tip starts half its own height in from the left, with its top at the cell's middle: a 16
    // by 14 tip on a cell from 0 to 40 begins at (7, 20).
    return CRect(CPoint(m_rect.left + size.cy / 2, m_rect.CenterPoint().y), size);
}

// --- Drawing

void CZynRibbonPaletteIcon::DrawNavigation(CDC* dc)
{
    // The gallery is used without a test, since OnDraw has already ruled out null. The row buttons
    // are painted only in scroll buttons mode, the more button in either mode.
    if (!IsMoreIcon() && !m_gallery->GetScrollButtonsMode(TRUE))
        return;
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    CZynValueScope disabled(m_bDisabled, m_bDisabled || m_gallery->IsDisabled());
    look->DrawRibbonPaletteIcon(dc, this);
    CRect rect = m_rect;
    // Keeps the glyph near the top of a tall button: at 15 wide and 60 high, it is drawn in the
    // upper 17 pixels.
    if (IsMoreIcon() && m_gallery->GetScrollButtonsMode(TRUE))
        rect.bottom = std::min(rect.bottom, rect.top + rect.Width() + 2);
    const int glyph = IsRowUpIcon()  ? CZynGlyphImages::Up
                      : IsMoreIcon() ? CZynGlyphImages::Customize
                                     : CZynGlyphImages::Down;
    look->DrawRibbonPaletteIconGlyph(dc, this, rect, glyph);
}

void CZynRibbonPaletteIcon::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty() || !m_gallery)
        return;
    CZynDpiContextScope dpi(GetParentWnd());
    if (IsNavigationIcon()) {
        DrawNavigation(dc);
        return;
    }
    CZynRibbonPaletteButton& gallery = *m_gallery;
    const BOOL galleryDisabled = gallery.IsDisabled();
    // Navigation buttons have been handled above, so this skips ordinary cells only.
    if (galleryDisabled && !gallery.m_bDrawDisabledItems)
        return;
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    // An owner-drawn gallery without the default style gets neither background nor border from
    // this method.
    const BOOL framed = gallery.m_bDefaultButtonStyle || !gallery.IsOwnerDraw();
    CZynValueScope disabled(m_bDisabled, m_bDisabled || galleryDisabled);
    // Must follow the scope above, because it reads the disabled state that one has just set:
    // cells of a disabled gallery are not painted as checked.
    CZynValueScope checked(m_bChecked, m_bChecked && !m_bDisabled);
    const CRect cell = m_rect;
    COLORREF text = NoColor;
    BOOL bordered = !framed;
    if (framed) {
        // The fill and border calls take no rectangle and work from m_rect, so it is changed for
        // them and put back when this block ends.
        CZynValueScope rect(m_rect, cell);
        if (gallery.HasTextItems() && gallery.HighlightsCheckedText() && m_bChecked) {
            // For items with text, only the left part is filled as checked. Its border is drawn
            // here, while m_rect is still narrow, and the one at the end is skipped.
            m_rect.right = m_rect.left + gallery.GetCheckedPartWidth();
            text = OnFillBackground(dc);
            if (!m_bHighlighted)
                OnDrawBorder(dc);
            bordered = TRUE;
        } else {
            if (gallery.HasSmallIcons() && look->GetRibbonEditPadding(this) != CRect(0, 0, 0, 0))
                m_rect.DeflateRect(1, 1);
            text = OnFillBackground(dc);
        }
    }
    const COLORREF before = dc->GetTextColor();
    if (text != NoColor)
        dc->SetTextColor(text);

    CRect image = cell;
    // The image gives up the box's width on the side where the box lies: with a box from 24 to 37
    // in a cell from 0 to 40, the image ends at 27.
    if (!m_rectCheckBox.IsRectEmpty() && !gallery.m_bCheckBoxOverlaps) {
        if (m_rectCheckBox.CenterPoint().x < cell.CenterPoint().x)
            image.left += m_rectCheckBox.Width();
        else
            image.right -= m_rectCheckBox.Width();
    }
    gallery.OnDrawPaletteIcon(dc, image, m_nImage, this, text);

    // Painted after the image, as an overlapping box would otherwise be covered; the solid fill
    // keeps the image from showing through.
    if (!m_rectCheckBox.IsRectEmpty()) {
        if (gallery.m_bCheckBoxOverlaps)
            dc->FillSolidRect(m_rectCheckBox, SystemInfo().m_clrBarFace);
        look->DrawCheckBox(dc, m_rectCheckBox, m_bCheckState, FALSE, FALSE, !galleryDisabled);
    }
    if (gallery.m_bLabels && !gallery.IsOwnerDraw())
        DrawLabel(dc, CRect(cell.left, cell.top, std::min(cell.right, image.right), cell.bottom), text);
    if (!bordered)
        OnDrawBorder(dc);
    dc->SetTextColor(before);
}

void CZynRibbonPaletteIcon::DrawLabel(CDC* dc, CRect rect, COLORREF color)
{
    const CString label = GetItemText();
    if (label.IsEmpty())
        return;
    rect.DeflateRect(Scale(3), Scale(3));
    UINT format = DT_SINGLELINE | DT_CENTER | DT_END_ELLIPSIS | DT_NOPREFIX;
    if (m_gallery->m_nLabelLocation == CZynRibbonPaletteButton::LabelCentered)
        format |= DT_VCENTER;
    else if (m_gallery->m_nLabelLocation == CZynRibbonPaletteButton::LabelAtBottom)
        rect.top = std::max<int>(rect.top, rect.bottom - dc->GetTextExtent(label).cy - 1);
    // The gallery's own label colour wins over the one returned by the background fill.
    DrawElementText(dc, label, rect, format, m_gallery->m_clrLabel != NoColor ? m_gallery->m_clrLabel : color);
}

// --- Mouse and keyboard

void CZynRibbonPaletteIcon::OnHighlight(BOOL on)
{
    if (!m_gallery || IsNavigationIcon())
        return;
    CPoint cursor;
    GetCursorPos(&cursor);
    // Compared in screen coordinates, as NotifyHighlightListItem stored them, so this must come
    // before the conversion to client coordinates.
    const BOOL hasRested = cursor == m_ptClosed;
    CWnd* host = GetParentWnd();
    if (AfxGetSafeHwnd(host))
        host->ScreenToClient(&cursor);
    // The list has closed over the resting mouse, which would show this item in place of the chosen one.
    if (on && hasRested && m_rect.PtInRect(cursor) && m_gallery->GetIcon(m_nIndex) == this)
        return;
    if (!on && AfxGetSafeHwnd(host)) { // from item to item nothing is said in between
        // The hit test must go to whichever owner's window the cursor was converted for. Moving
        // from item 3 to item 4 then reports only 4, without a -1 between them.
        CZynBaseRibbonElement* under =
            AfxGetSafeHwnd(m_pParentMenu) ? m_pParentMenu->HitTestElement(cursor) : m_gallery->HitTest(cursor);
        if (auto* icon = DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, under);
            icon && icon != this && !icon->IsNavigationIcon())
            return;
    }
    m_gallery->NotifyHighlightListItem(on ? m_nIndex : -1);
}

// Records where the mouse is before passing the index on; OnHighlight later uses the point to tell
// a resting mouse from a moved one.
LRESULT CZynRibbonPaletteIcon::NotifyHighlightListItem(int index)
{
    GetCursorPos(&m_ptClosed);
    return m_gallery ? m_gallery->NotifyHighlightListItem(index) : CZynRibbonButton::NotifyHighlightListItem(index);
}

BOOL CZynRibbonPaletteIcon::OnMouseButtonDown(CPoint point)
{
    if (!IsMoreIcon())
        return CZynRibbonButton::OnMouseButtonDown(point);
    // The more button acts on the press, not the release, and drops its pressed look before the
    // popup opens.
    m_bPressed = m_bHighlighted = FALSE;
    Redraw();
    return m_gallery && m_gallery->ShowPopupMenu();
}

BOOL CZynRibbonPaletteIcon::OnMouseButtonUp(CPoint point)
{
    if (IsDisabled() || !IsHighlighted() || (m_gallery && m_gallery->IsDisabled()) || !(IsPressed() || IsMenuMode()))
        return FALSE;
    OnClick(point);
    return TRUE;
}

void CZynRibbonPaletteIcon::OnClick(CPoint point)
{
    // The gallery's handlers may destroy this icon or the gallery itself, so both are held weakly
    // and tested again before members are touched.
    const WeakRef<CZynRibbonPaletteButton> gallery = m_gallery;
    if (!gallery || !gallery->CanClickIcon(this, point))
        return;
    const WeakRef<CZynRibbonPaletteIcon> self(this);
    // A copy shown in a menu reports its original, so handlers receive the gallery's lasting item.
    auto* original = DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, GetOriginal());
    CZynRibbonPaletteIcon* shown = original ? original : this;
    if (m_rectCheckBox.PtInRect(point)) {
        SetCheckState(!m_bCheckState);
        gallery->OnCheckPaletteIcon(shown);
    } else {
        gallery->OnClickPaletteIcon(shown);
    }
    // Navigation buttons stop here: they scroll or open, but send no command.
    if (!self || !gallery || IsNavigationIcon())
        return;
    gallery->UseNotifyID();
    gallery->OnSetFocus(FALSE);
    CZynRibbonPanelMenuBar* menuBar = m_pParentMenu ? m_pParentMenu : gallery->m_pParentMenu;
    if (!menuBar) {
        gallery->SendCommand(FALSE);
        return;
    }
    // The menu may be gone after the click, so its handle and the gallery's answer are fetched
    // beforehand, and the handle is tested before redrawing.
    const HWND hwnd = menuBar->GetSafeHwnd();
    const BOOL stays = gallery->DoesNotCloseParentPopup();
    menuBar->OnClickButton(gallery, point);
    if (stays && IsWindow(hwnd))
        menuBar->RedrawWindow();
}

BOOL CZynRibbonPaletteIcon::OnRepeatTick()
{
    if (IsDisabled() || !m_gallery)
        return FALSE;
    // Goes directly to the gallery instead of through OnClick, so repeating sends no command and
    // closes no menu.
    m_gallery->OnClickPaletteIcon(this);
    return TRUE;
}

BOOL CZynRibbonPaletteIcon::OnProcessKey(UINT key)
{
    if (IsMoreIcon() && !IsDroppedDown() && (key == VK_RETURN || key == VK_SPACE)) {
        OnKeyTipPressed(TRUE);
        return TRUE;
    }
    // Space toggles the check box without choosing the item; other keys are left unhandled.
    if (key != VK_SPACE || m_rectCheckBox.IsRectEmpty())
        return FALSE;
    SetCheckState(!m_bCheckState);
    return TRUE;
}

BOOL CZynRibbonPaletteIcon::OnKeyTipPressed(BOOL)
{
    if (IsDisabled() || !m_gallery)
        return FALSE;
    if (IsMoreIcon())
        return m_gallery->OnKeyTipPressed(TRUE);
    // The cell's centre could fall inside the check box, so a cell with one passes a point outside
    // it, and the key tip chooses the item instead of toggling.
    OnClick(m_rectCheckBox.IsRectEmpty() ? m_rect.CenterPoint() : CPoint(-1, -1));
    return TRUE;
}

void CZynRibbonPaletteIcon::SetCheckState(BOOL checked, BOOL redraw)
{
    m_bCheckState = checked;
    // Original and copy must agree, since the copy may vanish with its menu; the gallery then gets
    // the state by index.
    if (auto* original = DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, GetOriginal()))
        original->m_bCheckState = checked;
    if (redraw)
        Redraw();
    if (m_gallery)
        m_gallery->ShareCheckState(m_nIndex, checked);
}

BOOL CZynRibbonPaletteIcon::KeepsCheckedLookInMenu() const
{
    return !m_gallery || !m_gallery->HidesCheckedLookInMenu();
}

// --- Copies and lists: the gallery stands for it.

void CZynRibbonPaletteIcon::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonButton::CopyFrom(other);
    // A source of another type leaves the gallery, indexes and check states as they were.
    const auto* source = DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, &other);
    if (!source)
        return;
    m_nIndex = source->m_nIndex;
    m_nImage = source->m_nImage;
    m_gallery = source->m_gallery;
    m_bChecked = source->m_bChecked;
    m_bCheckState = source->m_bCheckState;
}

UINT CZynRibbonPaletteIcon::GetQATCommandID() const
{
    return m_gallery ? m_gallery->GetID() : m_nID;
}

BOOL CZynRibbonPaletteIcon::AddToQAT(CZynRibbonQuickAccessToolbar* toolbar)
{
    CZynBaseRibbonElement* source = m_gallery;
    // A custom gallery is first traded for the bar's element with the same ID, and then for that
    // one's original, if any. A failed search gives null and the result is FALSE.
    if (const CZynRibbonBar* bar = source && source->m_bCustom ? source->GetOwnerRibbonBar() : nullptr)
        source = bar->FindOriginal(source->GetID());
    if (source && source->GetOriginal())
        source = source->GetOriginal();
    return source && source->AddToQAT(toolbar);
}

int CZynRibbonPaletteIcon::AddToCommandsList(CZynRibbonCommandsListBox* list, BOOL deep)
{
    return m_gallery ? m_gallery->AddToCommandsList(list, deep) : -1;
}

// --- Screen readers

BOOL CZynRibbonPaletteIcon::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynRibbonButton::SetAccData(parent, data);
    if (IsNavigationIcon()) {
        data.m_strValue = GetToolTipText();
        if (!IsMoreIcon()) {
            data.m_strName = LoadTranslatedText(IsRowUpIcon() ? IDS_ZYN_ROW_UP : IDS_ZYN_ROW_DOWN);
        } else {
            const BOOL open = IsDroppedDown();
            data.m_strName = LoadTranslatedText(IDS_ZYN_MORE_FILES);
            data.m_nRole = ROLE_SYSTEM_BUTTONDROPDOWNGRID;
            data.m_nState |= STATE_SYSTEM_HASPOPUP | (open ? STATE_SYSTEM_PRESSED : 0);
            data.m_strDefaultAction = open ? u"Close" : u"Open";
        }
    } else {
        data.m_strName = GetItemAccName();
        data.m_nRole = ROLE_SYSTEM_LISTITEM;
        data.m_strDefaultAction = u"DoubleClick";
        // Replaces the state set by the base class, whereas the more button above adds to it.
        data.m_nState = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_SELECTABLE;
        if (IsHighlighted())
            data.m_nState |= STATE_SYSTEM_FOCUSED;
        if (IsChecked() || m_bCheckState)
            data.m_nState |= STATE_SYSTEM_SELECTED | STATE_SYSTEM_CHECKED;
        if (IsDisabled())
            data.m_nState |= STATE_SYSTEM_UNAVAILABLE;
    }
    // Has to come last, because the assignment for ordinary items would wipe this flag out.
    if (m_rect.IsRectEmpty())
        data.m_nState |= STATE_SYSTEM_INVISIBLE;
    return TRUE;
}
