/*
 * Collects commands from menus, toolbars and user tools into named categories, each with its own
 * copies of the buttons. Every source ends in AddButton, which filters, names and copies a button
 * and then calls itself once more for the category of all commands. AddMenuCommands hands the menu
 * path to AddButton through m_strPathName, which is filled just before the call and emptied after
 * it. GetButtonName later uses the stored path to tell apart commands with equal texts.
 */
#include "dialogs/customize/CommandCatalogue.h"

#include <algorithm>

#include "app/ZynUserToolsManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/LibraryText.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynUILanguageManager.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynMDIFrameWnd.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynTearOffIds.h"
#include "resources/customize/Ids.h"

// The category of all commands exists from the start, because GetAllCommands takes the last
// element without checking for an empty vector.
CCommandCatalogue::CCommandCatalogue(CFrameWnd* frame, BOOL keepAmpersands)
    : m_pFrame(frame), m_bKeepAmpersands(keepAmpersands)
{
    m_strAllCommands = LoadTranslatedText(IDS_ALL_COMMANDS);
    m_Categories.push_back(std::make_unique<Category>());
    m_Categories.back()->name = m_strAllCommands;
}

// Defined here because the header only declares CZynToolbarButton, and unique_ptr needs the
// complete type to delete it.
CCommandCatalogue::~CCommandCatalogue() = default;

// Finds a category by its exact name or creates it. New ones go before the last, which must remain
// that of all commands. The reference survives later insertions, since the vector holds only
// pointers.
CCommandCatalogue::Category& CCommandCatalogue::GetCategory(const CString& name)
{
    for (const auto& category : m_Categories)
        if (category->name == name)
            return *category;
    auto category = std::make_unique<Category>();
    category->name = name;
    return **m_Categories.insert(m_Categories.end() - 1, std::move(category));
}

// Gives the first match. Popup buttons share the id UINT(-1), so the id alone does not identify
// one of them.
const CZynToolbarButton* CCommandCatalogue::FindCommand(UINT id) const
{
    for (const auto& button : GetAllCommands().buttons)
        if (button->m_nID == id)
            return button.get();
    return nullptr;
}

int CCommandCatalogue::CountButtonsWithText(const CString& text, const Category& category)
{
    return int(std::ranges::count_if(category.buttons, [&](auto& button) { return button->m_strText == text; }));
}

// The path replaces the text in the list of all commands, even where the text is unique, and
// elsewhere only for repeated texts. Buttons added without a path show their text.
CString CCommandCatalogue::GetButtonName(const Category& category, const CZynToolbarButton& button) const
{
    const auto found = m_PathNames.find(&button);
    const BOOL needsPath = &category == &GetAllCommands() || CountButtonsWithText(button.m_strText, category) > 1;
    return found != m_PathNames.end() && needsPath ? found->second : button.m_strText;
}

// --- Filling it

BOOL CCommandCatalogue::GetName(const CZynToolbarButton& button, CString& name, BOOL& isUserTool) const
{
    // A user tool is named by its current label, not by the button's text; if the tool can't be
    // found, the button is refused.
    name = button.m_strText;
    name.Trim();
    const CZynUserToolsManager* tools = GetUserToolsManager();
    isUserTool = tools && tools->IsToolCommand(button.m_nID);
    if (isUserTool) {
        const CZynUserTool* tool = tools->FindTool(button.m_nID);
        if (!tool)
            return FALSE;
        name = tool->m_strLabel;
    }
    // A button without text takes its tooltip as its name. Other names lose their shortcut, and
    // their ampersands unless these are kept: "E&xit\tAlt+F4" becomes "Exit" before translation.
    if (name.IsEmpty()) {
        name = CZynCommonTools::LoadTooltipText(button.m_nID);
    } else {
        if (!m_bKeepAmpersands)
            name.Remove(u'&');
        if (const int tab = name.Find(u'\t'); tab >= 0)
            name = name.Left(tab);
        GetUILanguageManager()->TranslateString(name, CZynUILanguageManager::CommandLabel,
                                                const_cast<CZynToolbarButton*>(&button));
    }
    return !name.IsEmpty();
}

// The index applies only to the named category; in that of all commands the copy goes to the end.
void CCommandCatalogue::AddButton(LPCTSTR categoryName, const CZynToolbarButton& button, int index)
{
    const UINT id = button.m_nID;
    // An excluded id of 0 excludes nothing, so the new menu button, whose id is 0, can still be
    // added.
    if ((id == m_nExcludedId && id != 0) || !button.CanBeCustomized() ||
        CZynToolBar::m_lstNonCustomizableCommands.Find(id))
        return;
    const BOOL isForAll = m_strAllCommands == categoryName;
    CString name;
    BOOL isUserTool = FALSE;
    if (!GetName(button, name, isUserTool))
        return;
    Category& category = GetCategory(categoryName);
    for (const auto& known : category.buttons) {
        // Popups share the id UINT(-1), so they are the same only if their names match too.
        const BOOL isSame = known->m_nID == id && (id != UINT(-1) || known->m_strText == name);
        // Unless duplicates are skipped by id alone, a button of another class counts as a
        // different one.
        if (!isSame || (!m_bSkipDuplicatesById && known->GetRuntimeClass() != button.GetRuntimeClass()))
            continue;
        if (known->m_strText.IsEmpty())
            known->m_strText = name;
        return;
    }
    // Creates an object of the button's own class, so a menu button stays one. CreateObject gives
    // null for a class that does not support it.
    std::unique_ptr<CZynToolbarButton> copy(static_cast<CZynToolbarButton*>(button.GetRuntimeClass()->CreateObject()));
    if (!copy)
        return;
    copy->CopyFrom(button);
    copy->m_strText = name;
    if (isUserTool)
        copy->SetImage(0);
    // The path is still set during the call for all commands below, so that copy gets its own
    // entry.
    if (!m_strPathName.IsEmpty())
        m_PathNames[copy.get()] = m_strPathName;
    // Taken before the move; the button itself stays at its address.
    CZynToolbarButton& added = *copy;
    const int count = int(category.buttons.size());
    // A negative index or one past the end appends: with 3 buttons, index 5 becomes 3.
    category.buttons.insert(category.buttons.begin() + (index < 0 || index > count ? count : index), std::move(copy));
    // The second call finds isForAll set, which ends the recursion.
    if (!isForAll)
        AddButton(m_strAllCommands, button);
    added.OnAddToCustomizePage();
}

// The buttons made here are temporary, as AddButton keeps only copies.
void CCommandCatalogue::AddUserTools(LPCTSTR category)
{
    const CZynUserToolsManager* tools = GetUserToolsManager();
    if (!tools)
        return;
    const CZynResourceScope scope;
    for (POSITION pos = tools->GetUserTools().GetHeadPosition(); pos;) {
        const auto* tool = static_cast<CZynUserTool*>(tools->GetUserTools().GetNext(pos));
        AddButton(category, CZynToolbarButton(tool->m_uiCmdId, 0, tool->m_strLabel));
    }
}

// Walks a menu and its submenus. With grouping, a submenu at the top names the category, and
// deeper ones keep it: commands in "Open Recent" under "File" belong to "File". The path grows
// with each level.
void CCommandCatalogue::AddMenuCommands(CMenu* menu, BOOL addPopups, LPCTSTR categoryName, LPCTSTR pathText)
{
    BOOL hasWindowCommands = FALSE;
    // A null menu gives no items, and the -1 of a failed count also skips the loop.
    const int count = menu ? menu->GetMenuItemCount() : 0;
    for (int i = 0; i < count; i++) {
        const UINT id = menu->GetMenuItemID(i);
        CString text;
        menu->GetMenuString(UINT(i), text, MF_BYPOSITION);
        if (const int tab = text.Find(u'\t'); tab >= 0)
            text = text.Left(tab);
        CZynTearOffIds::Parse(text);
        GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::CommandLabel);
        CString plain = text;
        plain.Remove(u'&');
        if (!m_bKeepAmpersands)
            text = plain;
        // Separators have the id 0, and items that open a submenu have UINT(-1).
        if (id == 0)
            continue;
        if (id == UINT(-1)) {
            CMenu* submenu = menu->GetSubMenu(i);
            if (!submenu)
                continue;
            // Without a category or path, the commands of the submenu go only to the list of all
            // commands.
            if (!m_bGroupByMenu) {
                AddMenuCommands(submenu, addPopups);
                continue;
            }
            const CString category = categoryName ? CString(categoryName) : plain;
            if (addPopups)
                AddButton(category, CZynToolbarMenuButton(UINT(-1), submenu->m_hMenu, -1, text));
            AddMenuCommands(submenu, addPopups, category, CString(pathText) + text);
            continue;
        }
        // Notes one of the 16 ids from ID_WINDOW_NEW on, for the windows dialog command added
        // after the loop. Without popups this stays FALSE.
        hasWindowCommands |= addPopups && id >= ID_WINDOW_NEW && id <= ID_WINDOW_NEW + 15;
        const CZynUserToolsManager* tools = GetUserToolsManager();
        // This entry stands for the user tools, so the tools themselves are listed in its place.
        if (categoryName && tools && id == tools->m_uiCmdToolsEntry) {
            AddUserTools(categoryName);
            continue;
        }
        if (pathText) {
            // "File", "Open Recent" and "Clear list" give "FileOpenRecentClearList".
            m_strPathName.Empty();
            BOOL startsWord = FALSE;
            const CString path = CString(pathText) + text;
            for (int c = 0; c < path.GetLength(); c++) {
                if (path[c] != u' ')
                    m_strPathName += startsWord ? CString(path[c]).MakeUpper() : CString(path[c]);
                startsWord = path[c] == u' ';
            }
        }
        AddButton(categoryName ? CString(categoryName) : m_strAllCommands, CZynToolbarButton(id, -1, text));
        // Emptied so that buttons added later without a path do not inherit this one.
        m_strPathName.Empty();
    }
    const auto* frame = DYNAMIC_DOWNCAST(CZynMDIFrameWnd, m_pFrame);
    if (!hasWindowCommands || !categoryName || !frame || !frame->GetWindowsDialogCommand())
        return;
    CString text = frame->GetWindowsDialogText();
    GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::MessageString);
    AddButton(categoryName, CZynToolbarButton(frame->GetWindowsDialogCommand(), -1, text));
}

// Takes the shared menus of the document templates first, then the frame's default menu, or that
// of its menu bar if the frame has none. Popups themselves are not added.
void CCommandCatalogue::AddFrameMenus()
{
    if (CWinApp* app = AfxGetApp()) {
        for (POSITION pos = app->GetFirstDocTemplatePosition(); pos;)
            if (auto* document = DYNAMIC_DOWNCAST(CMultiDocTemplate, app->GetNextDocTemplate(pos)))
                AddMenuCommands(CMenu::FromHandle(document->m_hMenuShared), FALSE);
    }
    HMENU menu = m_pFrame ? m_pFrame->m_hMenuDefault : nullptr;
    const CZynFrameSupport* support = CZynFrameSupport::Of(m_pFrame);
    if (!menu && support && support->GetMenuBar())
        menu = support->GetMenuBar()->GetDefaultMenu();
    if (menu)
        AddMenuCommands(CMenu::FromHandle(menu), FALSE);
}

void CCommandCatalogue::AddToolbarCommands()
{
    const CString name = LoadLibraryText(IDS_NEW_MENU);
    AddButton(LoadTranslatedText(IDS_NEW_MENU), CZynToolbarMenuButton(0, nullptr, -1, name));
    // Skips locked toolbars, and buttons whose id has no category in the toolbars' map.
    CZynToolBar::ForEachToolBar([this](CZynToolBar& bar) {
        for (int i = 0; !bar.m_bLocked && i < bar.GetCount(); i++) {
            CString category;
            if (CZynToolBar::m_mapCommandCategories.Lookup(bar.GetButton(i)->m_nID, category))
                AddButton(category, *bar.GetButton(i));
        }
    });
}
