/*
 * Wraps menu handles in CMenu objects and keeps a map, per thread, from handle to object. Attach
 * enters an object as the permanent one for its handle and Detach takes it out again, while
 * FromHandle makes a temporary object where none is known. The remaining methods pass the stored
 * handle to the system.
 */
#include "platform/mfc/Menu.h"

#include "platform/mfc/State.h"
#include "platform/system/Modules.h"

IMPLEMENT_DYNCREATE(CMenu, CObject)

CMenu* CMenu::FromHandle(HMENU menuHandle)
{
    CMenu* menu = AfxGetThreadState()->m_menus.FindOrMake(menuHandle, [] { return new CMenu; });
    if (menu)
        menu->m_hMenu = menuHandle; // also again, after GetSubMenu(0)->Detach()
    return menu;
}

CMenu* CMenu::FromHandlePermanent(HMENU menu)
{
    return AfxGetThreadState()->m_menus.Permanent(menu);
}

void CMenu::DeleteTempMap()
{
    // Without its handle a temporary object has nothing to destroy, so the menu itself lives on.
    AfxGetThreadState()->m_menus.DeleteTemporaries([](CMenu& menu) { menu.m_hMenu = nullptr; });
}

BOOL CMenu::Attach(HMENU menu)
{
    // A failed LoadMenu arrives here as null, and the menu held so far stays in place.
    if (!menu)
        return FALSE;
    // The object owns its menu, so the old one is destroyed before the handle is overwritten.
    if (m_hMenu)
        DestroyMenu();
    m_hMenu = menu;
    AfxGetThreadState()->m_menus.Attach(menu, this);
    return TRUE;
}

HMENU CMenu::Detach()
{
    HMENU menu = m_hMenu;
    if (menu)
        AfxGetThreadState()->m_menus.Detach(menu);
    m_hMenu = nullptr;
    return menu;
}

BOOL CMenu::DestroyMenu()
{
    // Detach comes first, so the map has forgotten the handle when the system frees it. Without a
    // menu the result is FALSE.
    return m_hMenu && ::DestroyMenu(Detach());
}

BOOL CMenu::LoadMenu(LPCTSTR resourceName)
{
    return Attach(::LoadMenuW(AfxFindResourceHandle(resourceName, RT_MENU), resourceName));
}

static LPCTSTR ItemText(const CBitmap* bitmap)
{
    // With MF_BITMAP the system reads the text argument as a bitmap handle. The bitmap must not be
    // null.
    return reinterpret_cast<LPCTSTR>(HBITMAP(*bitmap));
}

BOOL CMenu::AppendMenu(UINT flags, UINT_PTR idNewItem, const CBitmap* bmp)
{
    return ::AppendMenuW(m_hMenu, flags | MF_BITMAP, idNewItem, ItemText(bmp));
}

BOOL CMenu::InsertMenu(UINT position, UINT flags, UINT_PTR idNewItem, const CBitmap* bmp)
{
    return ::InsertMenuW(m_hMenu, position, flags | MF_BITMAP, idNewItem, ItemText(bmp));
}

BOOL CMenu::ModifyMenu(UINT position, UINT flags, UINT_PTR idNewItem, const CBitmap* bmp)
{
    return ::ModifyMenuW(m_hMenu, position, flags | MF_BITMAP, idNewItem, ItemText(bmp));
}

BOOL CMenu::SetMenuItemBitmaps(UINT position, UINT flags, const CBitmap* uncheckedBitmap, const CBitmap* checkedBitmap)
{
    return ::SetMenuItemBitmaps(m_hMenu, position, flags, uncheckedBitmap ? HBITMAP(*uncheckedBitmap) : nullptr,
                                checkedBitmap ? HBITMAP(*checkedBitmap) : nullptr);
}

int CMenu::GetMenuString(UINT idItem, CString& rString, UINT flags) const
{
    // The first call only measures. "Open" gives 4, so the buffer gets 5 characters to hold the
    // closing zero; a missing item leaves the string empty and returns 0.
    int length = ::GetMenuStringW(m_hMenu, idItem, nullptr, 0, flags);
    rString.Empty();
    if (length > 0) {
        ::GetMenuStringW(m_hMenu, idItem, rString.GetBuffer(length + 1), length + 1, flags);
        rString.ReleaseBuffer();
    }
    return rString.GetLength();
}

BOOL CMenu::TrackPopupMenu(UINT flags, int x, int y, CWnd* window, LPCRECT rect)
{
    return ::TrackPopupMenu(m_hMenu, flags, x, y, 0, AfxGetSafeHwnd(window), rect);
}

BOOL CMenu::TrackPopupMenuEx(UINT fuFlags, int x, int y, CWnd* window, LPTPMPARAMS lptpm)
{
    return ::TrackPopupMenuEx(m_hMenu, fuFlags, x, y, AfxGetSafeHwnd(window), lptpm);
}
