#pragma once
// The commands that users can place on toolbars and in menus, by category, each as a button to be copied.

#include <map>
#include <memory>
#include <vector>

#include "platform/platform.h"

class CZynToolbarButton;

class CCommandCatalogue
{
public:
    struct Category {
        CString name;
        std::vector<std::unique_ptr<CZynToolbarButton>> buttons;
    };

    explicit CCommandCatalogue(CFrameWnd* frame, BOOL keepAmpersands = FALSE);
    ~CCommandCatalogue();

    void AddFrameMenus();      // and those of all documents
    void AddToolbarCommands(); // a new menu, and all whose category the toolbars know
    void AddMenuCommands(CMenu* menu, BOOL addPopups, LPCTSTR categoryName = nullptr, LPCTSTR pathText = nullptr);
    void AddButton(LPCTSTR categoryName, const CZynToolbarButton& button, int index = -1); // a copy
    void AddUserTools(LPCTSTR category);

    // In the order in which they came; the last one holds every command.
    const std::vector<std::unique_ptr<Category>>& GetCategories() const { return m_Categories; }
    const Category& GetAllCommands() const { return *m_Categories.back(); }
    const CString& GetAllCommandsName() const { return m_strAllCommands; }
    const CZynToolbarButton* FindCommand(UINT id) const;

    // Where two commands of a category have the same text, their menus belong to their names.
    CString GetButtonName(const Category& category, const CZynToolbarButton& button) const;
    static int CountButtonsWithText(const CString& text, const Category& category);

    UINT m_nExcludedId = 0;
    BOOL m_bGroupByMenu = TRUE;        // else the commands of menus have no category of their own
    BOOL m_bSkipDuplicatesById = TRUE; // else buttons of another class may follow

private:
    Category& GetCategory(const CString& name);
    BOOL GetName(const CZynToolbarButton& button, CString& name, BOOL& isUserTool) const;

    CFrameWnd* m_pFrame;
    BOOL m_bKeepAmpersands;
    CString m_strAllCommands;
    std::vector<std::unique_ptr<Category>> m_Categories;
    std::map<const CZynToolbarButton*, CString> m_PathNames;
    CString m_strPathName; // of the command that is being added
};
