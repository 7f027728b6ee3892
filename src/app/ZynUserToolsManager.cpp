#include "app/ZynUserToolsManager.h"

#include <set>

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynObjects.h"
#include "core/ZynRegistry.h"
#include "core/ZynSystemInfo.h"

namespace
{

CZynUserToolsManager* theManager = nullptr;

constexpr LPCTSTR Section = u"ZylUserToolsManager";

}

CZynUserToolsManager* GetUserToolsManager()
{
    return theManager;
}

CZynUserToolsManager::CZynUserToolsManager(UINT cmdToolsEntry, UINT cmdFirst, UINT cmdLast, CRuntimeClass* toolRTC,
                                           UINT argumentsMenuId, UINT initialDirMenuId, LPCTSTR filter, LPCTSTR defExt)
    : m_uiCmdToolsEntry(cmdToolsEntry), m_uiCmdFirst(cmdFirst), m_uiCmdLast(cmdLast), m_pToolRTC(toolRTC),
      m_strFilter(filter), m_strDefExt(defExt), m_uiInitialDirMenuId(initialDirMenuId),
      m_uiArgumentsMenuId(argumentsMenuId), m_bIsCopy(FALSE)
{
    theManager = this;
    SystemInfo().m_nUserToolsEntryCmd = cmdToolsEntry;
}

CZynUserToolsManager::CZynUserToolsManager(const CZynUserToolsManager& src)
    : CObject(), m_uiCmdToolsEntry(src.m_uiCmdToolsEntry), m_uiCmdFirst(src.m_uiCmdFirst), m_uiCmdLast(src.m_uiCmdLast),
      m_pToolRTC(src.m_pToolRTC), m_strFilter(src.m_strFilter), m_strDefExt(src.m_strDefExt),
      m_uiInitialDirMenuId(src.m_uiInitialDirMenuId), m_uiArgumentsMenuId(src.m_uiArgumentsMenuId), m_bIsCopy(TRUE)
{
    SetUserTools(src.m_lstUserTools);
}

CZynUserToolsManager::~CZynUserToolsManager()
{
    DeleteTools();
    if (theManager == this)
        theManager = nullptr;
}

void CZynUserToolsManager::DeleteTools()
{
    while (!m_lstUserTools.IsEmpty())
        delete m_lstUserTools.RemoveHead();
}

BOOL CZynUserToolsManager::LoadState(LPCTSTR profileName)
{
    DeleteTools();
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (registry.Open(GetRegistryPath(Section, profileName)) &&
        registry.Read(u"Tools", m_lstUserTools, RUNTIME_CLASS(CZynUserTool))) {
        KeepCommandsInRange();
        return TRUE;
    }
    DeleteTools();
    return FALSE;
}

// Another version of the program may have stored them with commands that mean something else now.
void CZynUserToolsManager::KeepCommandsInRange()
{
    std::set<UINT> used;
    for (CZynUserTool* tool : ObjectsOf<CZynUserTool>(m_lstUserTools)) {
        const bool isInRange = tool->m_uiCmdId >= m_uiCmdFirst && tool->m_uiCmdId <= m_uiCmdLast;
        if (isInRange && used.insert(tool->m_uiCmdId).second)
            continue;
        tool->m_uiCmdId = FindFreeCommand();
        if (tool->m_uiCmdId) {
            used.insert(tool->m_uiCmdId);
            continue;
        }
        m_lstUserTools.RemoveAt(m_lstUserTools.Find(tool));
        delete tool;
    }
}

UINT CZynUserToolsManager::FindFreeCommand() const
{
    std::set<UINT> used;
    for (const CZynUserTool* tool : ObjectsOf<CZynUserTool>(m_lstUserTools))
        used.insert(tool->m_uiCmdId);
    UINT cmdId = m_uiCmdFirst;
    while (used.contains(cmdId))
        cmdId++;
    return cmdId <= m_uiCmdLast ? cmdId : 0;
}

BOOL CZynUserToolsManager::SaveState(LPCTSTR profileName)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    return registry.CreateKey(GetRegistryPath(Section, profileName)) && registry.Write(u"Tools", m_lstUserTools);
}

CZynUserTool* CZynUserToolsManager::MakeTool() const
{
    return m_pToolRTC ? DYNAMIC_DOWNCAST(CZynUserTool, m_pToolRTC->CreateObject()) : new CZynUserTool;
}

CZynUserTool* CZynUserToolsManager::CreateNewTool()
{
    const UINT cmdId = FindFreeCommand();
    CZynUserTool* tool = cmdId ? MakeTool() : nullptr;
    if (!tool)
        return nullptr;
    tool->m_uiCmdId = cmdId;
    m_lstUserTools.AddTail(tool);
    return tool;
}

BOOL CZynUserToolsManager::RemoveTool(CZynUserTool* tool)
{
    POSITION pos = m_lstUserTools.Find(tool);
    if (!pos)
        return FALSE;
    UINT cmdId = tool->m_uiCmdId;
    m_lstUserTools.RemoveAt(pos);
    delete tool;
    if (m_bIsCopy)
        return TRUE;
    for (CZynToolBar* bar : ObjectsOf<CZynToolBar>(CZynToolBar::GetAllToolbars())) {
        BOOL removed = FALSE;
        for (int index = bar->CommandToIndex(cmdId); index >= 0; index = bar->CommandToIndex(cmdId)) {
            if (!bar->RemoveButton(index))
                break;
            removed = TRUE;
        }
        if (removed && bar->GetSafeHwnd()) {
            bar->AdjustSizeImmediate();
            bar->FitToFixedLayout(); // no hole stays
        }
    }
    return TRUE;
}

BOOL CZynUserToolsManager::MoveTool(CZynUserTool* tool, BOOL up)
{
    POSITION pos = m_lstUserTools.Find(tool), posOther = pos;
    if (!pos)
        return FALSE;
    up ? m_lstUserTools.GetPrev(posOther) : m_lstUserTools.GetNext(posOther);
    if (!posOther)
        return FALSE;
    m_lstUserTools.RemoveAt(pos);
    up ? m_lstUserTools.InsertBefore(posOther, tool) : m_lstUserTools.InsertAfter(posOther, tool);
    return TRUE;
}

CZynUserTool* CZynUserToolsManager::FindTool(UINT cmdId) const
{
    if (!IsToolCommand(cmdId))
        return nullptr;
    for (CZynUserTool* tool : ObjectsOf<CZynUserTool>(m_lstUserTools)) {
        if (tool->m_uiCmdId == cmdId)
            return tool;
    }
    return nullptr;
}

BOOL CZynUserToolsManager::InvokeTool(UINT cmdId)
{
    CZynUserTool* tool = FindTool(cmdId);
    return tool && tool->Invoke();
}

BOOL CZynUserToolsManager::RouteCommand(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo)
{
    if (!theManager || !theManager->FindTool(id))
        return FALSE;
    if (code == CN_UPDATE_COMMAND_UI)
        static_cast<CCmdUI*>(extra)->Enable();
    else if (code != CN_COMMAND)
        return FALSE;
    else if (!handlerInfo) // else somebody only asks whether there is a handler
        theManager->InvokeTool(id);
    return TRUE;
}

void CZynUserToolsManager::SetUserTools(const CObList& tools)
{
    // The new ones may be among the old ones' copies.
    CObList freshTools;
    for (CZynUserTool* source : ObjectsOf<CZynUserTool>(tools)) {
        if (CZynUserTool* tool = MakeTool()) {
            tool->CopyFrom(*source);
            freshTools.AddTail(tool);
        }
    }
    DeleteTools();
    m_lstUserTools.AddTail(&freshTools);
}
