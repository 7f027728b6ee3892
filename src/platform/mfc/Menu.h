/*
 * Wraps a Win32 menu handle: the inline methods pass m_hMenu and their arguments on to the system
 * call of the same name. A handle comes in through Attach, be it freshly created or loaded from a
 * template, and leaves through Detach or DestroyMenu, which the destructor calls too. FromHandle
 * goes the other way, from a handle the system gives out to an object, and GetSubMenu relies on
 * it.
 */
#pragma once
// Menus as objects that own their handle.

#include "platform/base/Object.h"
#include "platform/base/String.h"
#include "platform/user/Menus.h"
#include "platform/user/OwnerDraw.h"

class CBitmap;
class CWnd;

class CMenu : public CObject
{
    DECLARE_DYNCREATE(CMenu)

public:
    CMenu() = default;
    ~CMenu() override { DestroyMenu(); }
    // Two objects with one handle would both destroy it, so there is no copying.
    CMenu(const CMenu&) = delete;
    CMenu& operator=(const CMenu&) = delete;

    // The permanent object of a handle, else a temporary one that lives until the next idle time.
    static CMenu* FromHandle(HMENU menuHandle);
    static CMenu* FromHandlePermanent(HMENU menu);
    static void DeleteTempMap();

    operator HMENU() const { return m_hMenu; }
    HMENU GetSafeHmenu() const { return m_hMenu; }
    bool operator==(const CMenu& menu) const { return m_hMenu == menu.m_hMenu; }

    BOOL Attach(HMENU menu);
    HMENU Detach();
    // A failed creation gives a null handle, which goes to Attach unchecked, so the result of
    // Attach is what tells the caller.
    BOOL CreateMenu() { return Attach(::CreateMenu()); }
    BOOL CreatePopupMenu() { return Attach(::CreatePopupMenu()); }
    BOOL LoadMenu(LPCTSTR resourceName);
    // The number travels inside the pointer argument, so one overload serves names and numbers.
    BOOL LoadMenu(UINT idResource) { return LoadMenu(MAKEINTRESOURCEW(idResource)); }
    BOOL LoadMenuIndirect(const void* menuTemplate) { return Attach(::LoadMenuIndirectW(menuTemplate)); }
    BOOL DestroyMenu();

    // With MF_POPUP the ID is the handle of a submenu, which is why it is as wide as a pointer.
    BOOL AppendMenu(UINT flags, UINT_PTR idNewItem = 0, LPCTSTR newItem = nullptr)
    {
        return ::AppendMenuW(m_hMenu, flags, idNewItem, newItem);
    }
    BOOL AppendMenu(UINT flags, UINT_PTR idNewItem, const CBitmap* bmp);
    BOOL InsertMenu(UINT position, UINT flags, UINT_PTR idNewItem = 0, LPCTSTR newItem = nullptr)
    {
        return ::InsertMenuW(m_hMenu, position, flags, idNewItem, newItem);
    }
    BOOL InsertMenu(UINT position, UINT flags, UINT_PTR idNewItem, const CBitmap* bmp);
    // The item is a command ID unless byPos is TRUE; the system call takes the last two arguments
    // in the other order.
    BOOL InsertMenuItem(UINT item, MENUITEMINFO* menuItemInfo, BOOL byPos = FALSE)
    {
        return ::InsertMenuItemW(m_hMenu, item, byPos, menuItemInfo);
    }
    BOOL ModifyMenu(UINT position, UINT flags, UINT_PTR idNewItem = 0, LPCTSTR newItem = nullptr)
    {
        return ::ModifyMenuW(m_hMenu, position, flags, idNewItem, newItem);
    }
    BOOL ModifyMenu(UINT position, UINT flags, UINT_PTR idNewItem, const CBitmap* bmp);
    BOOL DeleteMenu(UINT position, UINT flags) { return ::DeleteMenu(m_hMenu, position, flags); }
    // Unlike DeleteMenu this leaves a submenu alive, and whoever holds its handle must destroy it.
    BOOL RemoveMenu(UINT position, UINT flags) { return ::RemoveMenu(m_hMenu, position, flags); }

    // Gives the item's former state, or 0xFFFFFFFF if there is no such item.
    UINT CheckMenuItem(UINT idCheckItem, UINT check) { return ::CheckMenuItem(m_hMenu, idCheckItem, check); }
    UINT EnableMenuItem(UINT idEnableItem, UINT enable)
    {
        return UINT(::EnableMenuItem(m_hMenu, idEnableItem, enable));
    }
    BOOL CheckMenuRadioItem(UINT idFirst, UINT idLast, UINT idItem, UINT flags)
    {
        return ::CheckMenuRadioItem(m_hMenu, idFirst, idLast, idItem, flags);
    }
    BOOL SetMenuItemBitmaps(UINT position, UINT flags, const CBitmap* uncheckedBitmap, const CBitmap* checkedBitmap);
    BOOL SetDefaultItem(UINT item, BOOL byPos = FALSE) { return ::SetMenuDefaultItem(m_hMenu, item, byPos); }
    UINT GetDefaultItem(UINT gmdiFlags, BOOL byPos = FALSE) { return ::GetMenuDefaultItem(m_hMenu, byPos, gmdiFlags); }

    // The system's -1 for a failure becomes 0xFFFFFFFF here, so check for it before using the
    // count as a loop's bound.
    UINT GetMenuItemCount() const { return UINT(::GetMenuItemCount(m_hMenu)); }
    UINT GetMenuItemID(int pos) const { return ::GetMenuItemID(m_hMenu, pos); }
    UINT GetMenuState(UINT id, UINT flags) const { return ::GetMenuState(m_hMenu, id, flags); }
    int GetMenuString(UINT idItem, LPTSTR string, int maxCount, UINT flags) const
    {
        return ::GetMenuStringW(m_hMenu, idItem, string, maxCount, flags);
    }
    int GetMenuString(UINT idItem, CString& rString, UINT flags) const;
    BOOL GetMenuItemInfo(UINT item, MENUITEMINFO* menuItemInfo, BOOL byPos = FALSE)
    {
        return ::GetMenuItemInfoW(m_hMenu, item, byPos, menuItemInfo);
    }
    BOOL SetMenuItemInfo(UINT item, MENUITEMINFO* menuItemInfo, BOOL byPos = FALSE)
    {
        return ::SetMenuItemInfoW(m_hMenu, item, byPos, menuItemInfo);
    }
    BOOL GetMenuInfo(MENUINFO* info) const { return ::GetMenuInfo(m_hMenu, info); }
    BOOL SetMenuInfo(const MENUINFO* info) { return ::SetMenuInfo(m_hMenu, info); }
    // The result may be a temporary object, so don't keep it beyond the current message.
    CMenu* GetSubMenu(int pos) const { return FromHandle(::GetSubMenu(m_hMenu, pos)); }

    BOOL TrackPopupMenu(UINT flags, int x, int y, CWnd* window, LPCRECT rect = nullptr);
    BOOL TrackPopupMenuEx(UINT fuFlags, int x, int y, CWnd* window, LPTPMPARAMS lptpm);

    // Owner-drawn items need overrides of this and MeasureItem; the defaults draw and measure
    // nothing.
    virtual void DrawItem(LPDRAWITEMSTRUCT drawItemStruct) {}
    virtual void MeasureItem(LPMEASUREITEMSTRUCT measureItemStruct) {}

    HMENU m_hMenu = nullptr;
};
