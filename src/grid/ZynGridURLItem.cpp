/*
 * A grid cell that hands an address to the shell when it is clicked. The address is the one that
 * was set or, without one, the cell's own text, and GetAddress decides whether it may be opened.
 * Cursor, editing and click work together, as an editable cell needs Ctrl to show itself as a
 * link. For the cursor and the archive the base class does the work, with a member set for it
 * beforehand.
 */
#include "grid/ZynGridURLItem.h"

#include <optional>

#include "core/HeldKeys.h"
#include "core/ZynValueScope.h"
#include "drawing/NoColor.h"
#include "drawing/ReadableColor.h"
#include "grid/ZynGridCtrl.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynGridURLItem, CZynGridItem, VERSIONABLE_SCHEMA | 1)

CZynGridURLItem::CZynGridURLItem() : CZynGridItem(COleVariant(u""))
{
    SetLinkLook(TRUE);
}

void CZynGridURLItem::SetURL(LPCTSTR address)
{
    m_strURL = address;
}

void CZynGridURLItem::CopyFrom(const CZynGridItem& source)
{
    // A source of another class has no address to give, so the present one stays.
    CZynGridItem::CopyFrom(source);
    if (const auto* other = dynamic_cast<const CZynGridURLItem*>(&source))
        m_strURL = other->m_strURL;
}

// A cell may come from anywhere, so a click opens pages and letters, and never a program or a file.
CString CZynGridURLItem::GetAddress()
{
    CString address = m_strURL;
    address.Trim();
    if (address.IsEmpty())
        address = FormatItem().Trim();
    // Lower case serves the comparison only; the address is returned as it was typed.
    CString lower = address;
    lower.MakeLower();
    for (LPCTSTR scheme : {u"http://", u"https://", u"ftp://", u"mailto:"})
        if (lower.Find(scheme) == 0)
            return address;
    // No known scheme stands in front here, so a colon is taken for a drive or a foreign scheme.
    // "abc:80" is refused for that reason, while "abc" gets the prefix below.
    if (address.IsEmpty() || address.FindOneOf(u":\\") >= 0 || address[0] == '/')
        return {};
    return u"http://" + address;
}

COLORREF CZynGridURLItem::OnFillBackground(CDC* dc, CRect rect)
{
    const COLORREF color = CZynGridItem::OnFillBackground(dc, rect);
    CZynGridCtrl* grid = GetGrid();
    const BOOL plain = grid && !IsSelected() && IsEnabled() && m_clrText == NoColor && !grid->IsPrinting();
    // The base class has filled the background in any case; only the colour it returned is
    // replaced. A text colour of the cell's own, a selection, a disabled cell and printing keep
    // that one.
    return plain ? ReadableColor(dc, rect, Theme().GetGridHyperlinkColor(grid, this)) : color;
}

BOOL CZynGridURLItem::OnSetCursor()
{
    CZynGridCtrl* grid = GetGrid();
    const BOOL opens =
        grid && IsEnabled() && !IsEditing() && (!grid->IsEditEnabled() || !IsAllowEdit() || IsKeyHeld(VK_CONTROL));
    CZynValueScope link(m_bLink, opens != FALSE);
    return CZynGridItem::OnSetCursor();
}

BOOL CZynGridURLItem::OnEdit(LPPOINT point)
{
    return !IsKeyHeld(VK_CONTROL) && CZynGridItem::OnEdit(point);
}

BOOL CZynGridURLItem::RelayMouseMessage(UINT message, CPoint point)
{
    if (message != WM_LBUTTONDOWN || GetInPlaceWnd() || !IsEnabled())
        return CZynGridItem::RelayMouseMessage(message, point);
    const CString address = GetAddress();
    if (address.IsEmpty())
        return FALSE;
    CZynGridCtrl* grid = GetGrid();
    std::optional<CWaitCursor> waiting;
    if (!grid || grid->m_bWaitCursor)
        waiting.emplace();
    return INT_PTR(::ShellExecuteW(nullptr, nullptr, address, nullptr, nullptr, SW_HIDE)) >= 32;
}

// --- Archive: the address goes where others have their editor's template

void CZynGridURLItem::WriteToArchive(CArchive& archive)
{
    // The base class writes the template field, so the address stands in it during that call.
    CZynValueScope address(MakeExtras().editTemplate, m_strURL);
    CZynGridItem::WriteToArchive(archive);
}

void CZynGridURLItem::ReadFromArchive(CArchive& archive, BOOL skip)
{
    CZynGridItem::ReadFromArchive(archive, skip);
    // Moved out, not copied: left in the field, the address would pass for an editor's template.
    if (!skip && m_pExtras)
        m_strURL = std::exchange(m_pExtras->editTemplate, {});
}
