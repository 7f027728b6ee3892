/*
 * Drops a ribbon gallery from a toolbar button. The gallery belongs to the button; at each opening
 * it is pointed at the toolbar's window, ribbon and command, the program gets its chance to fill
 * it, its icons are built, and a new popup is made around it.
 */
#include "ribbon/ZynRibbonPaletteMenuButton.h"

#include "core/ZynCommonTools.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynLibraryFrame.h"
#include "ribbon/ZynRibbonPanelMenu.h"

IMPLEMENT_DYNCREATE(CZynRibbonPaletteMenuButton, CZynToolbarMenuButton)

CZynRibbonPaletteMenuButton::CZynRibbonPaletteMenuButton(UINT id, LPCTSTR text, int image)
    : CZynToolbarMenuButton(id, nullptr, image, text)
{
    m_bMenuOnly = TRUE; // its command tells what was chosen
    m_gallery.m_bButtonMode = TRUE;
}

CZynPopupMenu* CZynRibbonPaletteMenuButton::CreatePopupMenu(CZynPopupMenu*)
{
    m_gallery.SetHostWindow(m_pWndParent);
    m_gallery.SetID(m_nID);
    CZynLibraryFrame* frame = AfxGetSafeHwnd(m_pWndParent) ? CZynLibraryFrame::Around(m_pWndParent) : nullptr;
    CZynFrameSupport* support = frame ? frame->GetFrameSupport() : nullptr;
    m_gallery.SetParentRibbonBar(support ? support->GetRibbonBar() : nullptr);
    CWnd* owner = AfxGetSafeHwnd(m_pWndParent) ? m_pWndParent->GetTopLevelFrame() : nullptr;
    m_gallery.m_pCommandTarget = owner;
    m_gallery.m_bButtonMode = TRUE;                   // also where the program copied one of a ribbon
    // Named with its class, so that the base version runs even where the gallery overrides it.
    m_gallery.CZynBaseRibbonElement::ShowPopupMenu(); // the program may fill it now
    m_gallery.ClosePopupMenu();                       // and is asked again the next time
    m_gallery.UpdateIconMode();
    m_gallery.CreateIcons();
    if (m_gallery.GetItemCount() == 0)
        return nullptr;
    // The last choice is looked up by command, not by button; a negative answer leaves the
    // gallery's selection alone.
    if (const int last = CZynRibbonPaletteButton::GetLastSelectedItem(m_nID); last >= 0)
        m_gallery.SelectItem(last, FALSE, FALSE);
    auto* menu = new CZynRibbonPanelMenu(&m_gallery);
    CZynRibbonPanelMenuBar& bar = menu->GetPanelMenuBar();
    bar.m_bDropDown = bar.m_bAllItemsAreMenu = TRUE;
    bar.m_bContextMenuAllowed = FALSE;
    bar.m_sizePreferred = CSize(m_gallery.GetMenuWidth(), 0);
    return menu;
}

void CZynRibbonPaletteMenuButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarMenuButton::CopyFrom(other);
    // Another kind of button gives null here, and the gallery keeps what it had.
    if (const auto* source = DYNAMIC_DOWNCAST(CZynRibbonPaletteMenuButton, &other))
        m_gallery.CopyFrom(source->m_gallery);
}

void CZynRibbonPaletteMenuButton::OnChangeParentWnd(CWnd* parent)
{
    CZynToolbarMenuButton::OnChangeParentWnd(parent);
    // After the base call, so that the arrow is on whatever that has set.
    m_bDrawArrow = TRUE;
}
