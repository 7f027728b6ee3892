#pragma once
// The tools that the user added, in the order of the menu. Each has a command of a range that the application keeps for
// them. The program has one manager; copies of it are for dialogs that edit the tools.

#include "app/ZynUserTool.h"

class CZynUserToolsManager : public CObject
{
public:
    // The class is that of new tools. Filter and extension are for the dialog that looks for a command, the menus for
    // the buttons beside its fields: 0 hides a button.
    CZynUserToolsManager(UINT cmdToolsEntry, UINT cmdFirst, UINT cmdLast, CRuntimeClass* toolRTC = nullptr,
                         UINT argumentsMenuId = 0, UINT initialDirMenuId = 0, LPCTSTR filter = nullptr,
                         LPCTSTR defExt = nullptr);
    CZynUserToolsManager(const CZynUserToolsManager& src);
    ~CZynUserToolsManager() override;

    BOOL LoadState(LPCTSTR profileName = nullptr);
    BOOL SaveState(LPCTSTR profileName = nullptr);

    CZynUserTool* CreateNewTool(); // null when every command of the range is in use
    BOOL RemoveTool(CZynUserTool* tool);
    BOOL MoveToolUp(CZynUserTool* tool) { return MoveTool(tool, TRUE); }
    BOOL MoveToolDown(CZynUserTool* tool) { return MoveTool(tool, FALSE); }
    BOOL InvokeTool(UINT cmdId);
    // Where the tools' commands end, whichever bar, menu or key they come from: the application offers here what nobody
    // has handled. They are never greyed.
    static BOOL RouteCommand(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo);
    BOOL IsToolCommand(UINT cmdId) const { return cmdId >= m_uiCmdFirst && cmdId <= m_uiCmdLast; }
    CZynUserTool* FindTool(UINT cmdId) const;
    const CObList& GetUserTools() const { return m_lstUserTools; }
    void SetUserTools(const CObList& tools); // copies

    const UINT m_uiCmdToolsEntry;
    const UINT m_uiCmdFirst;
    const UINT m_uiCmdLast;
    CRuntimeClass* const m_pToolRTC;
    const CString m_strFilter;
    const CString m_strDefExt;
    const UINT m_uiInitialDirMenuId;
    const UINT m_uiArgumentsMenuId;

private:
    CZynUserTool* MakeTool() const;
    void KeepCommandsInRange();
    UINT FindFreeCommand() const; // 0: all are in use
    BOOL MoveTool(CZynUserTool* tool, BOOL up);
    void DeleteTools();

    CObList m_lstUserTools;
    const BOOL m_bIsCopy;
};

CZynUserToolsManager* GetUserToolsManager(); // null while there is none
