// The user arranges a menu while toolbars are being customized. What he did goes back to the menu's button when the
// menu closes.
#include <memory>

#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "frames/ZynFrameSupport.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynPopupMenuBar.h"
#include "resources/bars/Ids.h"

// Whatever a toolbar shows, a menu has items.
CZynToolbarButton* CZynPopupMenuBar::CreateDroppedButton(COleDataObject* data)
{
    std::unique_ptr<CZynToolbarButton> button(CZynToolbarButton::CreateFromOleData(data));
    if (!button || DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button.get()))
        return button.release();
    CString text = button->m_strText;
    // As the program has it in its menus, for it is translated as it is drawn.
    const CZynFrameSupport* frame =
        button->m_bNewCommand ? CZynFrameSupport::Of(GetPopupMenu()->GetMenuFrame()) : nullptr;
    if (const CZynMenuBar* menuBar = frame ? frame->GetMenuBar() : nullptr)
        text = menuBar->GetDefaultButtonText(*button);
    if (text.IsEmpty())
        text = CZynCommonTools::LoadTooltipText(button->m_nID);
    auto item = std::make_unique<CZynToolbarMenuButton>(button->m_nID, nullptr, button->GetImage(), text,
                                                        button->m_bUserButton);
    item->m_bImage = item->GetImage() >= 0;
    return item.release();
}

int CZynPopupMenuBar::FindDropIndex(CPoint point, CRect& rect) const
{
    rect.SetRectEmpty();
    if (m_bPaletteMode)
        return -1;
    CRect client;
    GetClientRect(client);
    int index = 0, edge = client.top;
    for (int i = 0; i < GetCount(); i++) {
        const CRect own = GetButton(i)->GetRect();
        if (own.IsRectEmpty())
            continue;
        if (point.y < own.CenterPoint().y) {
            index = i;
            edge = own.top;
            break;
        }
        index = i + 1;
        edge = own.bottom;
    }
    const int half = CZynCommonTools::ScaleByDpi(3, this);
    rect = CRect(client.left, edge - half, client.right, edge + half);
    return index;
}

void CZynPopupMenuBar::DrawDropIndicator(CDC* dc)
{
    const COLORREF color = SystemInfo().m_clrBarText;
    const int middle = m_rectDrop.CenterPoint().y;
    dc->FillSolidRect(CRect(m_rectDrop.left, middle - 1, m_rectDrop.right, middle + 1), color);
    dc->FillSolidRect(CRect(m_rectDrop.left, m_rectDrop.top, m_rectDrop.left + 2, m_rectDrop.bottom), color);
    dc->FillSolidRect(CRect(m_rectDrop.right - 2, m_rectDrop.top, m_rectDrop.right, m_rectDrop.bottom), color);
}

// Items always have a text; the image is a matter of their command, in all menus.
BOOL CZynPopupMenuBar::EnableContextMenuItems(CZynToolbarButton* button, CMenu* menu)
{
    if (!CZynToolBar::EnableContextMenuItems(button, menu))
        return FALSE;
    if (!button->HasCommand())
        return TRUE;
    const BOOL isTextOnly = GetCommandManager()->IsMenuItemWithoutImage(button->m_nID) || button->GetImage() < 0;
    menu->EnableMenuItem(IDC_ZYN_BUTTON_IMAGE, MF_BYCOMMAND | MF_GRAYED);
    for (UINT look : {IDC_ZYN_BUTTON_TEXT, IDC_ZYN_BUTTON_IMAGE_TEXT}) {
        menu->EnableMenuItem(look, MF_BYCOMMAND | MF_ENABLED);
        menu->CheckMenuItem(look,
                            MF_BYCOMMAND | ((look == IDC_ZYN_BUTTON_TEXT) == !!isTextOnly ? MF_CHECKED : MF_UNCHECKED));
    }
    return TRUE;
}

void CZynPopupMenuBar::OnItemLook(UINT command)
{
    const CZynToolbarButton* button = GetButton(m_nSelected);
    if (!button)
        return;
    const BOOL hasImage = command == IDC_ZYN_BUTTON_IMAGE_TEXT;
    GetCommandManager()->EnableMenuItemImage(button->m_nID, hasImage);
    if (hasImage && button->GetImage() < 0)
        SendMessage(WM_COMMAND, IDC_ZYN_BUTTON_APPEARANCE);
    AdjustSizeImmediate();
}
