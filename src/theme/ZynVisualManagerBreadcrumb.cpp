// The looks of breadcrumbs.
#include "controls/ZynBreadcrumb.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGlyphImages.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager.h"

using namespace theme;

namespace
{

// Hot, beside the hot part, or pressed.
bool IsLit(UINT state)
{
    // The state is compared as a whole value, not tested bit by bit: 1, 64 and 2048 are lit, but a
    // combination such as 65 is not.
    constexpr UINT pressed = 1, hot = 64, near = 2048;
    return state == pressed || state == hot || state == near;
}

// An unlit part is left unpainted, so whatever ground is already there stays visible. For a lit
// one, None as the colour means the system highlight.
void FillLit(CDC* dc, const CRect& rect, UINT state, COLORREF color)
{
    if (IsLit(state))
        dc->FillSolidRect(rect, color == None ? SystemInfo().m_clrHilite : color);
}

int GlyphVariant(CDC* dc, const CRect& rect, UINT state)
{
    // A lit part takes the white glyph whatever lies behind it. Otherwise the variant follows the
    // ground at the centre of the rectangle, so the background has to be painted before the glyph.
    return IsLit(state) ? int(CZynGlyphImages::White) : VariantOn(GroundColor(dc, rect.CenterPoint()));
}

}

COLORREF CZynVisualManager::FillBreadcrumbBackground(CDC* dc, CZynBreadcrumb* breadcrumb, CRect rect)
{
    CZynSystemInfo& info = SystemInfo();
    // The control is asked for its colour only when it has a window, since SendMessage needs a
    // valid handle.
    bool exists = breadcrumb && breadcrumb->GetSafeHwnd();
    COLORREF own = exists ? COLORREF(breadcrumb->SendMessage(BRCM_GETBKCOLOR)) : None;
    if (own == None)
        dc->FillRect(rect, &info.m_brWindow);
    else
        dc->FillSolidRect(rect, own);
    // A breadcrumb that is null or has no window counts as enabled here and gets the normal text
    // colour.
    return !exists || breadcrumb->IsWindowEnabled() ? info.m_clrWindowText : info.m_clrGrayText;
}

void CZynVisualManager::DrawBreadcrumbEditBack(CDC* dc, CZynBreadcrumb*, CRect rect, UINT)
{
    rect.DeflateRect(0, 1);
    dc->FillSolidRect(rect, SystemInfo().m_clrHilite);
}

void CZynVisualManager::DrawBreadcrumbItemBack(CDC* dc, CZynBreadcrumbItem*, CRect rect, UINT state, COLORREF color)
{
    FillLit(dc, rect, state, color);
}

void CZynVisualManager::DrawBreadcrumbItemText(CDC* dc, CZynBreadcrumb* breadcrumb, const CString& text, CRect rect,
                                               UINT state, COLORREF color)
{
    CZynSystemInfo& info = SystemInfo();
    rect.DeflateRect(2, 0);
    // Disabled text is gray even when the caller passes a colour of its own.
    if (breadcrumb && breadcrumb->GetSafeHwnd() && !breadcrumb->IsWindowEnabled())
        color = info.m_clrGrayText;
    else if (color == None)
        color = IsLit(state) ? info.m_clrTextHilite : info.m_clrWindowText;
    COLORREF old = dc->SetTextColor(color);
    dc->DrawText(text, rect, DT_SINGLELINE | DT_VCENTER | DT_CENTER | DT_END_ELLIPSIS | DT_NOPREFIX);
    dc->SetTextColor(old);
}

void CZynVisualManager::DrawBreadcrumbArrowBack(CDC* dc, CZynBreadcrumbItem*, CRect rect, UINT state, COLORREF color)
{
    FillLit(dc, rect, state, color);
}

void CZynVisualManager::DrawBreadcrumbArrowGlyph(CDC* dc, CZynBreadcrumbItem*, CRect rect, UINT state)
{
    constexpr UINT pressed = 1;
    // In state 1 the arrow turns into the drop arrow; in another one, such as 64, it points right.
    CZynGlyphImages::DrawCentered(dc, state == pressed ? GetDropArrowGlyph(FALSE) : int(CZynGlyphImages::Right), rect,
                                  GlyphVariant(dc, rect, state));
}

void CZynVisualManager::DrawBreadcrumbButtonBack(CDC* dc, CZynBreadcrumbItem*, CRect rect, UINT state, COLORREF color)
{
    FillLit(dc, rect, state, color);
}

void CZynVisualManager::DrawBreadcrumbButtonGlyph(CDC* dc, CZynBreadcrumbItem*, CRect rect, UINT state)
{
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::HiddenFolders, rect, GlyphVariant(dc, rect, state));
}
