#pragma once
// What a breadcrumb does: the tree of its items, their messages, the crumbs of the path to the selected one, and the
// menus behind the arrows. CZynBreadcrumb is the window around it.

#include <list>
#include <vector>

#include "drawing/NoColor.h"
#include "platform/platform.h"

class CZynBreadcrumb;

// A place in the tree. Its address is its handle, good until the item is removed.
class CZynBreadcrumbItem
{
public:
    CZynBreadcrumb* m_pOwner = nullptr;
    CString m_strText;
    CString m_strToolTip;
    CZynBreadcrumbItem* m_pParent = nullptr; // null: the root
    int m_nImage = -1;
    LPARAM m_lParam = 0;
    BOOL m_bDeleted = FALSE; // nobody sees it any more
    BOOL m_bDynamic = FALSE; // its children come when they are wanted
    BOOL m_bLoaded = FALSE;  // they were asked for
};
using HBREADCRUMBITEM = CZynBreadcrumbItem*;

constexpr UINT BRCIF_PARENT = 0x01;
constexpr UINT BRCIF_TEXT = 0x02;
constexpr UINT BRCIF_TOOLTIP = 0x04;
constexpr UINT BRCIF_IMAGE = 0x08;
constexpr UINT BRCIF_DYNAMIC = 0x10;
constexpr UINT BRCIF_PARAM = 0x20;
struct BRCITEMINFO {
    UINT mask;
    HBREADCRUMBITEM hParent;
    LPWSTR pszText; // without a buffer the size that it needs comes back
    int cchTextMax;
    LPWSTR pszToolTip;
    int cchToolTipMax;
    int iImage;
    BOOL bDynamicChildren;
    LPARAM lParam;
};

constexpr DWORD BRCS_SHOWROOTALWAYS = 0x0800;
constexpr DWORD BRCS_WANTALLKEYS = 0x1000;
constexpr DWORD BRCS_NOMARGIN = 0x2000;
constexpr DWORD BRCS_EDITABLE = 0x4000; // a path can be typed

// lParam is an item or a record, if nothing else is said.
constexpr UINT BRCM_SETITEM = 0x2400; // wParam: the item
constexpr UINT BRCM_GETITEM = 0x2401;
constexpr UINT BRCM_INSERTITEM = 0x2402;
constexpr UINT BRCM_DELETEITEM = 0x2403;
constexpr UINT BRCM_GETCHILDCOUNT = 0x2406;
constexpr UINT BRCM_GETCHILD = 0x2407; // wParam: the index
constexpr UINT BRCM_GETROOT = 0x2408;
constexpr UINT BRCM_DELETEALL = 0x2409;
constexpr UINT BRCM_SELECTITEM = 0x240A;
constexpr UINT BRCM_GETSELECTED = 0x240B;
constexpr UINT BRCM_SETTEXTCOLOR = 0x240C;
constexpr UINT BRCM_GETTEXTCOLOR = 0x240D;
constexpr UINT BRCM_SETBKCOLOR = 0x240E;
constexpr UINT BRCM_GETBKCOLOR = 0x240F;
constexpr UINT BRCM_SETIMAGELIST = 0x2410;
constexpr UINT BRCM_GETIMAGELIST = 0x2411;
constexpr UINT BRCM_SETTOOLTIPS = 0x2412; // wParam: the window
constexpr UINT BRCM_GETTOOLTIPS = 0x2413;
constexpr UINT BRCM_SETRIGHTMARGIN = 0x2414; // wParam: pixels
constexpr UINT BRCM_GETRIGHTMARGIN = 0x2415; // wParam: as it is in force
constexpr UINT BRCM_SETHIGHLIGHTCOLOR = 0x2416;
constexpr UINT BRCM_GETHIGHLIGHTCOLOR = 0x2417;
constexpr UINT BRCM_SETHIGHLIGHTTEXTCOLOR = 0x2418;
constexpr UINT BRCM_GETHIGHLIGHTTEXTCOLOR = 0x2419;
constexpr UINT BRCM_HITTEST = 0x241A;
constexpr UINT BRCM_GETEDITRECT = 0x241B;
constexpr UINT BRCM_DRAWMENUIMAGE = 0x241C;
constexpr UINT BRCM_SETPROGRESS = 0x241D; // wParam: 0 to 100
constexpr UINT BRCM_GETPROGRESS = 0x241E;
constexpr UINT BRCM_ISMENUOPEN = 0x241F;

constexpr int BRCN_SELCHANGED = 0;
constexpr int BRCN_INITIALIZE = 1;
constexpr int BRCN_DROPDOWN = 2; // not 0: no menu
constexpr int BRCN_MENUCLOSED = 3;
constexpr int BRCN_GETCHILDREN = 4; // not 0: there are some now
constexpr int BRCN_BEGINEDIT = 5;

enum BreadcrumbPart {
    BRCHT_NOWHERE,
    BRCHT_CLIENT,
    BRCHT_IMAGE,
    BRCHT_OVERFLOW,
    BRCHT_ITEMTEXT,
    BRCHT_ITEMARROW,
    BRCHT_EDITAREA
};

struct NMBRCMOUSE {
    NMHDR hdr;
    HBREADCRUMBITEM hItem;
    LPARAM lParam;
    POINT pt;
    int part;
};
struct NMBRCITEM {
    NMHDR hdr;
    HBREADCRUMBITEM hItem;
};
struct NMBRCMENU {
    NMHDR hdr;
    HMENU hMenu;
    int reserved;
    POINT pt;
};
struct BRCDRAWIMAGE {
    HDC hdc;
    int index;
    RECT rect;
};

class CZynBreadcrumbImpl
{
public:
    explicit CZynBreadcrumbImpl(CZynBreadcrumb* owner);
    virtual ~CZynBreadcrumbImpl() = default;
    CZynBreadcrumbImpl(const CZynBreadcrumbImpl&) = delete;

    virtual LRESULT HandleMessage(UINT message, WPARAM wParam, LPARAM lParam, BOOL& handled);

private:
    // One step of the path, as it stands on the screen.
    struct Crumb {
        CZynBreadcrumbItem* m_pItem;
        CRect m_rectText, m_rectArrow; // either may be empty
    };
    enum HotIndex { HotNone = -2, HotOverflow = -1 };

    // --- Items (ZynBreadcrumbImpl.cpp)
    LRESULT HandleItems(UINT message, WPARAM wParam, LPARAM lParam, BOOL& handled);
    CZynBreadcrumbItem* Find(LPARAM handle); // null, with an error, for what is no item
    CZynBreadcrumbItem* GetRoot();
    std::vector<CZynBreadcrumbItem*> ChildrenOf(const CZynBreadcrumbItem* entry);
    BOOL IsOnPath(const CZynBreadcrumbItem* item) const;
    BOOL GetItem(CZynBreadcrumbItem& item, BRCITEMINFO& info) const;
    BOOL SetItem(CZynBreadcrumbItem& item, const BRCITEMINFO& info);
    CZynBreadcrumbItem* InsertItem(const BRCITEMINFO& info);
    BOOL DeleteItem(CZynBreadcrumbItem* item);
    void DeleteAll();
    void MarkDeleted(CZynBreadcrumbItem* item);
    void RemoveDeleted();
    void SelectItem(CZynBreadcrumbItem* item);
    void CollapseSiblings(CZynBreadcrumbItem* item);
    BOOL CollapseItem(CZynBreadcrumbItem* item);
    BOOL ValidateSelection(); // FALSE: only the root is left
    void RequestChildren(CZynBreadcrumbItem* item);
    LRESULT Notify(NMHDR& header, int code);
    void NotifySelection();

    // --- Crumbs (ZynBreadcrumbImplLook.cpp)
    void LayOutLater();
    void RecalcLayout();
    void PlaceCrumbs(CRect rect, int space);
    void AddTools();
    void RemoveTools();
    CFont* GetFont();
    int GetRightMargin() const;
    CSize GetImageSize() const;
    int HitTest(CPoint point, int& index) const;
    void Draw(CDC* dc);
    void DrawCrumb(CDC* dc, int index);
    void DrawBorder(CDC* dc);
    void InvalidateIndex(int index);

    // --- Mouse, keys and menus (ZynBreadcrumbImplInput.cpp)
    LRESULT HandleInput(UINT message, WPARAM wParam, LPARAM lParam, BOOL& handled);
    NMBRCMOUSE DescribePoint(CPoint point) const;
    void SetHot(int index, int part);
    void UpdateHot();
    void OnPress(CPoint point);
    void OnRelease(CPoint point);
    BOOL OnKey(UINT virtKey, LPARAM lParam);
    void SetFirstHot();
    void ShowOverflowMenu();
    void ShowItemMenu(CZynBreadcrumbItem* item);
    void AppendToMenu(CMenu& menu, CZynBreadcrumbItem* item, BOOL isDefault);
    void AppendChildrenToMenu(CMenu& menu, CZynBreadcrumbItem* item);
    void ShowMenu(CMenu& menu, int x);
    void ReopenMenu();
    void CancelMenu();
    BOOL IsRootShown();

    CZynBreadcrumb* const m_pOwner;
    HIMAGELIST m_hImages = nullptr;
    HFONT m_hFont = nullptr;
    HWND m_hwndToolTips = nullptr;
    int m_nRightMargin = 48;
    COLORREF m_clrTheme = NoColor; // of texts, as the theme said when it last painted
    COLORREF m_clrText = NoColor;
    COLORREF m_clrBack = NoColor;
    COLORREF m_clrHighlight = NoColor;
    COLORREF m_clrHighlightText = NoColor;
    int m_nProgress = 0;

    std::list<CZynBreadcrumbItem> m_items;
    CZynBreadcrumbItem* m_pSelected = nullptr;

    CRect m_rectIcon = CRect(0, 0, 0, 0);
    CRect m_rectOverflow = CRect(0, 0, 0, 0); // stands for the first items when there is no room for them
    std::vector<Crumb> m_crumbs;
    BOOL m_bLayoutPending = TRUE;
    BOOL m_bInLayout = FALSE;

    int m_nHot = HotNone;
    int m_nHotPart = BRCHT_CLIENT;
    CZynBreadcrumbItem* m_pPressed = nullptr;
    BOOL m_bOverflowPressed = FALSE;
    BOOL m_bTracked = FALSE;
    std::vector<CZynBreadcrumbItem*> m_menuItems; // their commands count from 1
    BOOL m_bMenuOpen = FALSE;
    BOOL m_bMenuWasOpen = FALSE; // when the button was pressed
    BOOL m_bPressSeen = FALSE;   // else the button went down elsewhere
    BOOL m_bReopenMenu = FALSE;  // of the part that the mouse moved to
    BOOL m_bRequesting = FALSE;
    BOOL m_bNotifying = FALSE;
};
