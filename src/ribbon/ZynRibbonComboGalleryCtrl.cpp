/*
 * Puts a gallery into a dialog as a drop-down box: the button face draws the selected item, while
 * an inner palette button holds the items, images, selection and popup. Filling, selecting and
 * drawing all go through that inner object, so the control keeps only two facts of its own:
 * whether descriptions are in use, and the DPI the images were last set for. Stepping by key
 * selects first and then sends WM_COMMAND to the parent, which can thus read the new selection in
 * its handler.
 */
#include "ribbon/ZynRibbonComboGalleryCtrl.h"

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonComboGalleryCtrl, CZynMenuButton)

BEGIN_MESSAGE_MAP(CZynRibbonComboGalleryCtrl, CZynMenuButton)
ON_WM_KEYDOWN()
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynRibbonComboGalleryCtrl::OnDpiChangedAfterParent)
END_MESSAGE_MAP()

CZynRibbonComboGalleryCtrl::CZynRibbonComboGalleryCtrl() : m_gallery(std::make_unique<CZynRibbonPaletteButton>())
{
    m_gallery->SetHostWindow(this);
    m_gallery->m_bButtonMode = TRUE;
    m_gallery->m_nIconsInMenuRow = 1;
    m_gallery->SetTextItems(TRUE);
    m_gallery->m_bSyncSelection = FALSE;
    m_gallery->SelectItem(-1, FALSE, FALSE);
}

CZynRibbonComboGalleryCtrl::~CZynRibbonComboGalleryCtrl() = default;

int CZynRibbonComboGalleryCtrl::AddItem(LPCTSTR text, int image)
{
    CString label, description;
    AfxExtractSubString(label, text, 0, u'\n');
    AfxExtractSubString(description, text, 1, u'\n');
    // The first description to arrive gives all earlier items a blank one; the exchange lets this
    // loop run once until RemoveAll resets the flag. After "Red" and then "Blue\nCool", "Red" has
    // " " as its description, and a later "Green" gets the same below.
    if (!description.IsEmpty() && !std::exchange(m_bDescriptions, TRUE))
        for (int i = 0; i < m_gallery->GetItemCount(); i++)
            m_gallery->GetIcon(i)->m_strDescription = u" ";
    if (description.IsEmpty() && m_bDescriptions)
        description = u" ";
    return m_gallery->AddTextItem(label, description, image);
}

void CZynRibbonComboGalleryCtrl::AddSubItem(UINT commandID, LPCTSTR text, BOOL onTop)
{
    auto* item = new CZynRibbonButton(commandID, text);
    // The parent is read once, here, so the control needs its window and its parent before sub
    // items are added.
    item->m_pCommandTarget = GetParent();
    m_gallery->AddSubItem(item, -1, onTop);
}

void CZynRibbonComboGalleryCtrl::RemoveAll()
{
    m_gallery->Clear();
    m_gallery->RemoveAllSubItems();
    // No index may outlive the items it counted. The description flag goes too, so that the next
    // list starts without blank descriptions.
    m_gallery->SelectItem(-1, FALSE, FALSE);
    m_bDescriptions = FALSE;
    if (m_hWnd)
        Invalidate();
}

void CZynRibbonComboGalleryCtrl::SetImages(UINT id, int imageWidth)
{
    m_gallery->m_bItemImageEffect = adaptImages;
    m_gallery->LoadImages(id, imageWidth);
    // This is the base from which OnDpiChangedAfterParent rescales; it stays 0 until images are
    // set.
    m_nDpi = CZynCommonTools::GetDpiForWindow(this);
}

void CZynRibbonComboGalleryCtrl::SetImages(const CZynImageStrip& images)
{
    m_gallery->SetImages(images);
    m_nDpi = CZynCommonTools::GetDpiForWindow(this);
}

void CZynRibbonComboGalleryCtrl::SetCurSel(int index)
{
    m_gallery->SelectItem(index, FALSE, FALSE);
}

LRESULT CZynRibbonComboGalleryCtrl::OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = CZynMenuButton::OnDpiChangedAfterParent(wParam, lParam);
    const UINT dpi = CZynCommonTools::GetDpiForWindow(this);
    // Zero means no images were set, so there is nothing to rescale. Going from 96 to 144 passes
    // both values on once; a further message at 144 does nothing.
    if (const UINT before = std::exchange(m_nDpi, dpi); before && before != dpi)
        m_gallery->OnChangeDPI(before, dpi);
    Invalidate();
    return result;
}

// --- Drawing

void CZynRibbonComboGalleryCtrl::OnDrawContent(CDC* dc, CRect rect, UINT state)
{
    CZynDpiContextScope dpi(this);
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    const int gap = CZynCommonTools::ScaleByDpi(4, this);
    const BOOL disabled = !IsWindowEnabled();
    const CSize glyph = CZynGlyphImages::GetSize();
    CRect area = rect, arrow = rect;
    // Room for the arrow with a gap on either side: with a gap of 4 and a glyph 9 wide, 17 pixels
    // go to the arrow and the rest to the item.
    area.right -= glyph.cx + 2 * gap;
    arrow.left = area.right;

    COLORREF text = disabled ? look->GetRibbonDisabledColor(TRUE) : GetContentColor(state);
    // A real colour is needed from here on, as the shade of the arrow is also chosen by it.
    if (text == NoColor)
        text = SystemInfo().m_clrBtnText;
    if (CZynRibbonPaletteIcon* icon = m_gallery->GetIcon(GetCurSel())) {
        CFont* before = dc->SelectObject(CZynCommonTools::GetWindowFont(this));
        dc->SetBkMode(TRANSPARENT);
        const int height = icon->GetLargeSize(dc).cy;
        // A lower item is centred: 20 high in an area of 30, it starts 5 further down. A taller
        // one keeps the whole area.
        if (height < area.Height()) {
            area.top += (area.Height() - height) / 2;
            area.bottom = area.top + height;
        }
        // The gallery's own code draws the item, so its flags are set for this block to match the
        // box: greyed with the window, and without a selection bar.
        CZynValueScope off(m_gallery->m_bDisabled, disabled), noBar(m_gallery->m_bNoSelectionBar, TRUE);
        m_gallery->OnDrawPaletteIcon(dc, area, icon->GetImage(), icon, text);
        dc->SelectObject(before);
    }
    CZynGlyphImages::DrawCentered(dc, look->GetDropArrowGlyph(FALSE), arrow,
                                  disabled                            ? CZynGlyphImages::Gray
                                  : CZynGdiPainter::IsDarkColor(text) ? CZynGlyphImages::Base
                                                                      : CZynGlyphImages::White);
}

// --- The list

void CZynRibbonComboGalleryCtrl::OnShowMenu()
{
    // An empty list does not open, and a second call while the list is open closes it.
    if (m_gallery->GetItemCount() == 0)
        return;
    if (m_gallery->IsDroppedDown()) {
        m_gallery->ClosePopupMenu();
        return;
    }
    // Read anew at each opening, so that a changed id or parent is taken into account.
    m_gallery->SetID(UINT(GetDlgCtrlID()));
    m_gallery->m_pCommandTarget = GetParent();
    m_gallery->ShowPopupMenu();
}

BOOL CZynRibbonComboGalleryCtrl::PreTranslateMessage(MSG* msg)
{
    if (msg->message == WM_KEYDOWN && m_gallery->IsDroppedDown())
        return FALSE; // keys are the list's
    return CZynMenuButton::PreTranslateMessage(msg);
}

// Like every combo box, it is stepped through while it is closed.
void CZynRibbonComboGalleryCtrl::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    const int count = m_gallery->GetItemCount(), before = GetCurSel();
    // With nothing selected, before is -1: Up gives max(-2, 0) and Down gives min(0, count - 1),
    // so both reach the first item. At either end the index stays as it was, and the parent hears
    // nothing.
    int index = before;
    switch (character) {
    case VK_UP: index = std::max(before - 1, 0); break;
    case VK_DOWN: index = std::min(before + 1, count - 1); break;
    case VK_HOME: index = 0; break;
    case VK_END: index = count - 1; break;
    case VK_F4: OnShowMenu(); return;
    default: CZynMenuButton::OnKeyDown(character, repCnt, flags); return;
    }
    if (GetKeyState(VK_MENU) < 0) {
        OnShowMenu();
        return;
    }
    if (count == 0 || index == before || m_gallery->IsDroppedDown())
        return;
    SetCurSel(index);
    // Sent last, after the selection has changed; no member is touched once the parent's handler
    // has run.
    if (CWnd* parent = GetParent(); AfxGetSafeHwnd(parent))
        parent->SendMessage(WM_COMMAND, WPARAM(GetDlgCtrlID()), LPARAM(m_hWnd));
}
