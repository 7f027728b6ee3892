/*
 * Passes what happens in a grid's filter fields on to the grid, and draws the button that clears
 * the filters. An edit keeps only its column number and a pointer to the grid: changed text, a new
 * focus and the keys that leave the field become calls to the grid. Windows can be gone after such
 * calls, so the handlers for text and focus test them again before going on. The button holds two
 * versions of one image and picks one at each drawing, by the colors found after the theme has
 * drawn.
 */
#include "grid/ZynGridFilterBar.h"

#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "frames/AltKey.h"
#include "grid/ZynGridCtrl.h"
#include "menus/ZynPopupMenu.h"
#include "resources/controls/Ids.h"
#include "resources/grid/Ids.h"
#include "theme/ZynVisualManager.h"

BEGIN_MESSAGE_MAP(CZynGridFilterEdit, CZynEdit)
ON_CONTROL_REFLECT_EX(EN_CHANGE, &CZynGridFilterEdit::OnChange)
ON_WM_SETFOCUS()
ON_WM_GETDLGCODE()
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(CZynGridClearFiltersButton, CZynButton)
ON_WM_CREATE()
END_MESSAGE_MAP()

BOOL CZynGridFilterEdit::PreTranslateMessage(MSG* msg)
{
    // Alt+Down comes as a system key, so it is caught before the test for WM_KEYDOWN below hands
    // it on.
    if (msg->message == WM_SYSKEYDOWN && msg->wParam == VK_DOWN && m_pGrid->HasColumnFilterButton(m_nColumn)) {
        TellFrameOfAltKey(*this);
        m_pGrid->OnColumnButtonClick(m_nColumn, CRect(0, 0, 0, 0));
        return TRUE;
    }
    // While a menu is open, Tab, Enter, Escape and the arrows are left to it.
    if (msg->message != WM_KEYDOWN || CZynPopupMenu::GetActiveMenu())
        return CZynEdit::PreTranslateMessage(msg);
    if (CZynCommonTools::ProcessEditKey(this, UINT(msg->wParam), TRUE))
        return TRUE;
    switch (msg->wParam) {
    case VK_TAB: m_pGrid->MoveFilterBarFocus(::GetKeyState(VK_SHIFT) < 0); return TRUE;
    case VK_RETURN:
    case VK_DOWN: // on to what was found
        if (::GetFocus() == m_hWnd)
            m_pGrid->OnFilterBarEnter();
        return TRUE;
    case VK_ESCAPE:
        // Escape works in steps: it empties this field, then clears the filters of the other
        // columns, and only with nothing left goes on to the base class.
        if (GetWindowTextLength() > 0)
            SetWindowText(u""); // the grid hears of it
        else if (m_pGrid->IsFilterActive())
            m_pGrid->ClearAllFilters();
        else
            return CZynEdit::PreTranslateMessage(msg); // a dialog closes
        return TRUE;
    default: return CZynEdit::PreTranslateMessage(msg);
    }
}

BOOL CZynGridFilterEdit::OnChange()
{
    // The handle is copied because this object may be gone after OnTextChange or SetFilterBarText.
    // In the tests below IsWindow comes first, as m_pGrid is itself a member and can be read only
    // while the edit exists.
    const HWND hwnd = m_hWnd;
    const BOOL result = OnTextChange();
    if (::IsWindow(hwnd) && m_pGrid->m_hWnd) {
        CString text;
        GetWindowText(text);
        m_pGrid->SetFilterBarText(m_nColumn, text);
        if (!text.IsEmpty() && ::IsWindow(hwnd) && m_pGrid->m_hWnd)
            m_pGrid->SetVScrollPos(0); // what is found begins there
    }
    // For a reflected message TRUE ends the handling here, and FALSE lets the parent have
    // EN_CHANGE, too.
    return result;
}

void CZynGridFilterEdit::OnSetFocus(CWnd* oldWnd)
{
    const CZynWindowGuard guard(this);
    CZynEdit::OnSetFocus(oldWnd);
    if (guard.IsAlive() && m_pGrid->m_hWnd)
        m_pGrid->SetFilterBarFocusColumn(m_nColumn);
}

UINT CZynGridFilterEdit::OnGetDlgCode()
{
    return DLGC_WANTALLKEYS | DLGC_HASSETSEL;
}

// --- The button that clears all of them

int CZynGridClearFiltersButton::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynButton::OnCreate(createStruct) == -1)
        return -1;
    m_images.m_sizeImage = CSize(16, 16);
    m_images.Load(IDR_EDIT_CLEAR);
    m_images.SetSingleImage();
    CZynCommonTools::GetScaledImageSize(m_images, this);
    // Copied after scaling, so that both versions have the same size; only the copy is recolored.
    m_images.CopyTo(m_lightImages);
    constexpr COLORREF base = RGB(82, 111, 153), light = RGB(192, 192, 192);
    m_lightImages.AdaptColors(base, light);
    SetTooltip(LoadTranslatedText(IDS_GRID_CLEAR_FILTERS));
    return 0;
}

void CZynGridClearFiltersButton::OnDraw(CDC* dc, CRect rect, UINT)
{
    auto* grid = dynamic_cast<CZynGridCtrl*>(GetParent());
    if (grid)
        grid->OnFillBackground(dc, rect);
    CZynEdit edit; // the face is that of an edit's button
    edit.m_bVisualManagerStyle = grid && grid->IsVisualManagerStyle();
    const COLORREF oldColor = dc->SetTextColor(SystemInfo().m_clrBtnText);
    const BOOL drawn = Theme().DrawEditBrowseButton(dc, rect, &edit, IsPressed() ? 1 : hot ? 2 : 0);
    // Puts the old color back and at the same time learns which one the theme has left in the
    // device context.
    const COLORREF textColor = dc->SetTextColor(oldColor);
    CZynDpiContextScope scope(this);
    if (!drawn || (grid && grid->OnDrawClearFiltersButton(dc, rect)))
        return;
    // Some themes draw on a dark ground without saying that texts are light.
    const COLORREF ground = GroundColor(dc, CPoint(rect.left + 2, rect.CenterPoint().y));
    const BOOL light = (CZynGdiPainter::IsLightColor(textColor) || CZynGdiPainter::IsDarkColor(ground)) &&
                       m_lightImages.GetCount() > 0;
    CZynImageStrip& images = light ? m_lightImages : m_images;
    CZynCommonTools::GetScaledImageSize(images, this); // the window may have come to another screen
    images.DrawEx(dc, rect, 0, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter);
}
