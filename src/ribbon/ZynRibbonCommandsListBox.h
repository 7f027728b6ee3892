#pragma once
// A list of ribbon commands for users to choose from. The data of an item is its element, which gets into the list and
// draws itself there. The program may take it away while the list is shown.

#include <map>
#include <memory>

#include "controls/ZynListBox.h"
#include "ribbon/ZynBaseRibbonElement.h"

class CZynRibbonSeparator;

class CZynRibbonCommandsListBox : public CZynListBox
{
public:
    // The separator can be chosen like a command. Image source: see CZynBaseRibbonElement::m_nImageSource.
    CZynRibbonCommandsListBox(CZynRibbonBar* bar, BOOL separator, int imageSource = 1, BOOL onePerCommand = TRUE);
    ~CZynRibbonCommandsListBox() override;

    // Each replaces what the list holds, and selects the first one.
    void FillFromCategory(CZynRibbonCategory* category, BOOL skipPanelButtons = FALSE); // null: empties it
    void FillFromElements(const CZynRibbonElementArray& elements, BOOL subItems, BOOL skipSeparators,
                          BOOL skipPanelButtons);
    void FillFromCommandList(const CZynCommandIdList& commands, BOOL subItems = FALSE, BOOL skipPanelButtons = FALSE);

    BOOL AddElement(CZynBaseRibbonElement* element, BOOL select = TRUE, BOOL subItems = FALSE); // FALSE: it is there
    void MoveSelected(int step);
    CZynBaseRibbonElement* GetElement(int index); // null outside, and where it is gone
    UINT GetCommand(int index);                   // 0: a separator
    CZynBaseRibbonElement* GetSelectedElement() { return GetElement(GetCurSel()); }
    int FindCommand(UINT id);
    void UpdateItemTexts(); // tooltips: where each command stands

    int CalcItemHeight() override;
    void DrawItemContent(CDC* dc, CRect rect, int index) override;

    BOOL m_bOnePerCommand; // FALSE: a plain button stands beside one with a menu
    BOOL m_bTextOnly = FALSE;
    BOOL m_bQATOnly = FALSE;         // what can stand on the quick access toolbar
    BOOL m_bCustomPanelOnly = FALSE; // what can stand in a group of the user's
    BOOL m_bKeysOnly = FALSE;        // what can have a shortcut key
    BOOL m_bSeparatorOnTop = FALSE;
    CString m_strSeparator; // empty: the library's text

private:
    BOOL Accepts(const CZynBaseRibbonElement* element, BOOL subItems) const;

    CZynRibbonBar* m_pRibbonBar;
    int m_nImageSource;
    std::unique_ptr<CZynRibbonSeparator> m_pSeparator; // null: none is offered
    struct Listed {
        WeakRef<CZynBaseRibbonElement> element;
        UINT command;
    };
    std::map<DWORD_PTR, Listed> m_listed; // by the data of the items
};
