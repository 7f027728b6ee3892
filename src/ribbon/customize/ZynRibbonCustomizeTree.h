#pragma once
// The tabs of a ribbon with their groups and commands, or a plain list of commands, as the customization pages show
// them. With the user's changes it shows what they make of the ribbon: names, order, what is hidden. The data of a row
// is the live object that it shows, which the program may take away meanwhile.

#include <map>
#include <set>

#include "grid/ZynGridCtrl.h"
#include "ribbon/ZynBaseRibbonElement.h"
#include "ribbon/ZynRibbonUserChanges.h"

class CZynRibbonCustomizeTree : public CZynGridCtrl
{
public:
    enum Mode { AllTabs, MainTabs, ToolTabs };

    // Plain commands: without those of their menus.
    CZynRibbonCustomizeTree(CZynRibbonUserChanges* changes, CZynRibbonBar* bar, BOOL allCategories = FALSE,
                            BOOL mnemonics = FALSE, BOOL plainCommands = FALSE);

    BOOL CreateInPlaceOf(CWnd* page, UINT placeholderID, LPCTSTR name); // of a control, which goes
    void FillCategories(int mode, LPCTSTR caption);                     // above the ordinary tabs
    void FillCommands(const CZynRibbonElementArray& elements);          // sorted
    CZynGridRow* AddMenuItem(CZynBaseRibbonElement* element, const CString& text, CZynGridRow* parent);
    void Clear(); // before objects that it shows are destroyed

    // --- The selected row
    template <class Object>
    Object* GetSelected()
    {
        return GetObject<Object>(GetCurSelRow());
    }
    void SelectObject(const CObject* object, BOOL expand);
    BOOL SelectSibling(BOOL next); // of the same level; FALSE: there is none
    // The row before or behind it that it can change places with; null: it is the first or last one.
    CZynGridRow* GetNeighbour(BOOL next);
    BOOL IsFirstInGroup() { return GetNeighbour(FALSE) == nullptr; }
    BOOL IsLastInGroup() { return GetNeighbour(TRUE) == nullptr; }
    // The tab or group beside the one that the row stands in
    CZynRibbonCategory* GetAdjacentCategory(BOOL next);
    CZynRibbonPanel* GetAdjacentCustomPanel(BOOL next);
    UINT GetSelectedContext(); // of its tab; 0: an ordinary one

    template <class Object>
    Object* GetObject(const CZynGridRow* row) const // null: it is gone, or another one
    {
        const auto shown = row ? m_shown.find(row->GetData()) : m_shown.end();
        return shown == m_shown.end() ? nullptr : dynamic_cast<Object*>(shown->second.Get());
    }

    CZynGridItem* CreateItem(int row, int column) override;
    BOOL GetItemToolTip(CZynGridRow* row, CZynGridItemID id, CString& text, CString& description) override;
    int GetTextMargin() override;
    int GetRowPointerWidth() override;
    BOOL IsEvenRow(CZynGridItemID) override { return TRUE; } // rows of a tree don't alternate
    void OnFillLeftOffset(CDC* dc, CRect rect, CZynGridRow* row, BOOL lines) override;
    void OnDrawExpandBox(const CZynGridExpandBox& box) override;
    void SetColorTheme(const CZynGridColors& colors, BOOL redraw = TRUE, BOOL flag = FALSE) override;
    void DrawElement(CDC* dc, CRect rect, CZynGridItem* item);

protected:
    afx_msg void OnChar(UINT ch, UINT repeat, UINT flags);
    afx_msg void OnRButtonUp(UINT flags, CPoint point);
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg LRESULT OnSetThemedLook(WPARAM themed, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    BOOL ShowsCategory(CZynRibbonCategory* category, int mode) const;
    UINT GetContext(const CZynRibbonCategory* category) const;
    void AddCategory(CZynRibbonCategory* category);
    void AddPanel(CZynRibbonPanel* panel, CZynGridRow* parent);
    void AddElement(CZynBaseRibbonElement* element, CZynGridRow* parent);
    CZynGridRow* AddRowFor(CZynBaseAccessibleObject* object, CZynGridItem* item, CZynGridRow* parent);
    CZynGridRow* GetSibling(CZynGridRow* row, BOOL next);

    CZynRibbonBar* m_pRibbonBar;
    CZynRibbonUserChanges* m_pChanges; // null: the ribbon as its program made it
    BOOL m_bAllCategories;
    BOOL m_bMnemonics;
    BOOL m_bPlainCommands;
    BOOL m_bFlat = FALSE;           // commands without menus need no room for boxes
    std::set<DWORD_PTR> m_expanded; // while it is filled anew
    std::map<DWORD_PTR, WeakRef<CZynBaseAccessibleObject>> m_shown;
};
