#pragma once
#include <map>
#include <utility>

#include "bars/toolbars/ZynToolbarButton.h"

class CZynPopupMenuBar;

// The icons that a menu shows for its commands, as lists of windows do, for as long as this stands.
class CZynCommandIcons
{
public:
    CZynCommandIcons() : m_outer(std::exchange(m_current, this)) {}
    ~CZynCommandIcons() { m_current = m_outer; }
    CZynCommandIcons(const CZynCommandIcons&) = delete;

    void Add(UINT command, HICON icon) { m_icons[command] = icon; } // still the caller's
    static HICON Find(UINT command);

private:
    static inline CZynCommandIcons* m_current = nullptr;
    CZynCommandIcons* m_outer;
    std::map<UINT, HICON> m_icons;
};

// A button that opens a popup menu: on a toolbar, where an arrow may stand beside its own command, as a menu of the
// menu bar, and as an item inside a popup menu. It keeps the menu's items as buttons, so that users can arrange them.
class CZynToolbarMenuButton : public CZynToolbarButton
{
    DECLARE_SERIAL(CZynToolbarMenuButton)

public:
    // Command ids with a meaning of their own
    enum : UINT { SubMenu = UINT(-1), GroupCaption = UINT(-2) };

    CZynToolbarMenuButton() = default;
    CZynToolbarMenuButton(UINT id, HMENU menu, int image, LPCTSTR text = nullptr, BOOL userTool = FALSE);
    ~CZynToolbarMenuButton() override;

    // --- The menu
    virtual BOOL OpenPopupMenu(CWnd* window = nullptr);
    virtual void CreateFromMenu(HMENU menu);
    virtual CZynPopupMenu* CreatePopupMenu(CZynPopupMenu* parentMenu = nullptr);
    virtual void OnAfterCreatePopupMenu() {}
    virtual BOOL IsEmptyMenuAllowed() const { return FALSE; }
    virtual BOOL TakesMenuCommand(UINT id) { return FALSE; }   // a command chosen in its menu is not sent
    virtual BOOL OnClickMenuItem() { return FALSE; }           // TRUE: all is done, the menu stays open
    virtual BOOL BlocksMenuSwitching() const { return FALSE; } // its list stays when the mouse touches another menu
    virtual BOOL HasSplitInPopup() const { return FALSE; }     // as an item: a command beside the arrow
    virtual BOOL HidesRareCommands() const { return TRUE; }
    virtual BOOL IsTearOffMenu() const { return m_nTearOffID != 0; }
    virtual void SetTearOffId(UINT id);
    UINT GetTearOffId() const { return m_nTearOffID; }

    const CObList& GetItems() const { return m_lstItems; }
    void AddItem(CZynToolbarButton* item) { m_lstItems.AddTail(item); } // which it owns from now on
    void RemoveAllItems();
    void SetMenuOnly(BOOL menuOnly = TRUE) { m_bMenuOnly = menuOnly; }
    void SetMenuPaletteMode(BOOL palette = TRUE, int rows = 1);
    void SetMessageWnd(CWnd* window) { m_pWndMessage = window; } // gets the menu's commands
    BOOL IsSubMenu() const { return m_nID == SubMenu; }
    BOOL IsClickedOnMenu() const { return m_bClickedOnMenu; }

    // --- As a button
    void Serialize(CArchive& archive) override;
    void CopyFrom(const CZynToolbarButton& other) override;
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customize = FALSE,
                BOOL highlight = FALSE, BOOL border = TRUE, BOOL grayDisabled = TRUE) override;
    CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz) override;
    BOOL OnClick(CWnd* parent, BOOL delay = TRUE) override;
    BOOL OnClickUp() override;
    void OnChangeParentWnd(CWnd* parent) override;
    BOOL HasBorder() const override { return FALSE; } // it draws its own
    void OnCancelMode() override;
    int OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected) override;
    BOOL IsDroppedDown() const override { return m_pPopupMenu != nullptr; }
    BOOL OnBeginDrag() override;
    void OnAfterDrop() override;
    void ResetImageToDefault() override;
    BOOL CompareWith(const CZynToolbarButton& other) const override;
    BOOL FillAccessibilityData(CWnd* window, CZynAccessibilityData& data) override;
    IAccessible* GetAccessibleObject() override;
    BOOL CanBeHidden() const override;
    BOOL HasBadge() const override;
    CSize GetBadgeSize() const override;
    CRect GetBadgeRect() const override;
    BOOL GetCustomDescription(CString& text) const override;
    HMENU CreateMenu() const override;
    BOOL MatchesSearch(const CStringArray& words, SearchResults& results, const CString& prefix, int maximum) override;
    BOOL AddToSearchResults(const CString& prefix, SearchResults& results, int maximum) override;
    void SaveChildrenToXML(CZynXmlDocument& document, CZynXmlElement& element) override;
    void LoadChildFromXML(const CZynXmlElement& child) override;
    void OnMouseMoveOverButton(CPoint point) override;
    void SetRadio(BOOL on) override;
    void RedrawWithShadow(); // which an open button throws on its bar

    // --- As an item of a popup menu
    // With `contentOnly` the caller has drawn the highlight.
    void DrawMenuItem(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL customize, BOOL highlight,
                      BOOL grayDisabled, BOOL contentOnly = FALSE);
    CFont* GetMenuFont() const;     // bold: of group captions and the default item
    CSize GetArrowAreaSize() const; // 0 x 0 for an item without a menu
    // How far into an item its text and its image stand.
    static void GetMenuItemOffsets(const CWnd* window, int& text, int& image);

    CZynPopupMenu* m_pPopupMenu = nullptr; // while it is open
    BOOL m_bDrawArrow = FALSE;
    BOOL m_bDefaultItem = FALSE;
    BOOL m_bClickedOnMenu = FALSE;
    BOOL m_bOpenNotHighlighted = FALSE; // its menu is open, but another item has the highlight
    BOOL m_bMenuOnly = FALSE;
    BOOL m_bRadio = FALSE;
    BOOL m_bPaletteMode = FALSE;
    int m_nPaletteRows = 1;
    BOOL m_bDropDownGlyph = FALSE; // as an item, it has the arrow of buttons
    BOOL m_bDropRight = FALSE;     // the menu opens beside the button
    CRect m_rectArrow = CRect(0, 0, 0, 0);
    CRect m_rectSplit = CRect(0, 0, 0, 0); // the arrow part of a split item
    BOOL m_bArrowHot = FALSE;
    int m_nTextRightInset = 0;
    BOOL m_bEllipsis = FALSE; // its text ends with dots, in every language
    CWnd* m_pWndMessage = nullptr;

protected:
    class ItemPainter;

    void DrawArrow(CDC* dc, BOOL horz, BOOL customize, BOOL highlight);
    BOOL IsSplit() const { return HasCommand() && !m_bMenuOnly; } // a command and an arrow

    CObList m_lstItems; // of CZynToolbarButton, owned; id 0 is a separator
    UINT m_nTearOffID = 0;
};

// The whole button opens the menu.
class CZynToolbarMenuButtonNoSplit : public CZynToolbarMenuButton
{
    DECLARE_SERIAL(CZynToolbarMenuButtonNoSplit)

public:
    CZynToolbarMenuButtonNoSplit() { m_bMenuOnly = TRUE; }
    CZynToolbarMenuButtonNoSplit(UINT id, HMENU menu, int image, LPCTSTR text = nullptr)
        : CZynToolbarMenuButton(id, menu, image, text)
    {
        m_bMenuOnly = TRUE;
    }
};
