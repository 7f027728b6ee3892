#include "core/ZynUserToolsManager.h"

#include <set>

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynObjects.h"
#include "core/ZynRegistry.h"

namespace
{

CZynUserToolsManager* theManager = nullptr;

constexpr LPCTSTR Section = u"ZylUserToolsManager";

}

CZynUserToolsManager* GetUserToolsManager()
{
    return theManager;
}

CZynUserToolsManager::CZynUserToolsManager(UINT uiCmdToolsEntry, UINT uiCmdFirst, UINT uiCmdLast,
                                           CRuntimeClass* pToolRTC, UINT uiArgumentsMenuId, UINT uiInitialDirMenuId,
                                           LPCTSTR lpszFilter, LPCTSTR lpszDefExt)
    : m_uiCmdToolsEntry(uiCmdToolsEntry), m_uiCmdFirst(uiCmdFirst), m_uiCmdLast(uiCmdLast), m_pToolRTC(pToolRTC),
      m_strFilter(lpszFilter), m_strDefExt(lpszDefExt), m_uiInitialDirMenuId(uiInitialDirMenuId),
      m_uiArgumentsMenuId(uiArgumentsMenuId), m_bIsCopy(FALSE)
{
    theManager = this;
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

BOOL CZynUserToolsManager::LoadState(LPCTSTR lpszProfileName)
{
    DeleteTools();
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (registry.Open(GetRegistryPath(Section, lpszProfileName)) &&
        registry.Read(u"Tools", m_lstUserTools, RUNTIME_CLASS(CZynUserTool)))
        return TRUE;
    DeleteTools();
    return FALSE;
}

BOOL CZynUserToolsManager::SaveState(LPCTSTR lpszProfileName)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    return registry.CreateKey(GetRegistryPath(Section, lpszProfileName)) && registry.Write(u"Tools", m_lstUserTools);
}

CZynUserTool* CZynUserToolsManager::MakeTool() const
{
    return m_pToolRTC ? DYNAMIC_DOWNCAST(CZynUserTool, m_pToolRTC->CreateObject()) : new CZynUserTool;
}

CZynUserTool* CZynUserToolsManager::CreateNewTool()
{
    std::set<UINT> used;
    for (CZynUserTool* pTool : ObjectsOf<CZynUserTool>(m_lstUserTools))
        used.insert(pTool->m_uiCmdId);
    UINT uiCmdId = m_uiCmdFirst;
    while (used.contains(uiCmdId))
        uiCmdId++;
    if (uiCmdId > m_uiCmdLast)
        return nullptr;
    CZynUserTool* pTool = MakeTool();
    if (!pTool)
        return nullptr;
    pTool->m_uiCmdId = uiCmdId;
    m_lstUserTools.AddTail(pTool);
    return pTool;
}

BOOL CZynUserToolsManager::RemoveTool(CZynUserTool* pTool)
{
    POSITION pos = m_lstUserTools.Find(pTool);
    if (!pos)
        return FALSE;
    UINT uiCmdId = pTool->m_uiCmdId;
    m_lstUserTools.RemoveAt(pos);
    delete pTool;
    if (m_bIsCopy)
        return TRUE;
    for (CZynToolBar* pBar : ObjectsOf<CZynToolBar>(CZynToolBar::GetAllToolbars())) {
        BOOL bRemoved = FALSE;
        for (int nIndex = pBar->CommandToIndex(uiCmdId); nIndex >= 0; nIndex = pBar->CommandToIndex(uiCmdId)) {
            if (!pBar->RemoveButton(nIndex))
                break;
            bRemoved = TRUE;
        }
        if (bRemoved)
            pBar->AdjustLayout();
    }
    return TRUE;
}

BOOL CZynUserToolsManager::MoveTool(CZynUserTool* pTool, BOOL bUp)
{
    POSITION pos = m_lstUserTools.Find(pTool), posOther = pos;
    if (!pos)
        return FALSE;
    bUp ? m_lstUserTools.GetPrev(posOther) : m_lstUserTools.GetNext(posOther);
    if (!posOther)
        return FALSE;
    m_lstUserTools.RemoveAt(pos);
    bUp ? m_lstUserTools.InsertBefore(posOther, pTool) : m_lstUserTools.InsertAfter(posOther, pTool);
    return TRUE;
}

CZynUserTool* CZynUserToolsManager::FindTool(UINT uiCmdId) const
{
    if (uiCmdId < m_uiCmdFirst || uiCmdId > m_uiCmdLast)
        return nullptr;
    for (CZynUserTool* pTool : ObjectsOf<CZynUserTool>(m_lstUserTools)) {
        if (pTool->m_uiCmdId == uiCmdId)
            return pTool;
    }
    return nullptr;
}

BOOL CZynUserToolsManager::InvokeTool(UINT uiCmdId)
{
    CZynUserTool* pTool = FindTool(uiCmdId);
    return pTool && pTool->Invoke();
}

void CZynUserToolsManager::SetUserTools(const CObList& lstTools)
{
    // The new ones may be among the old ones' copies.
    CObList lstNew;
    for (CZynUserTool* pSource : ObjectsOf<CZynUserTool>(lstTools)) {
        if (CZynUserTool* pTool = MakeTool()) {
            pTool->CopyFrom(*pSource);
            lstNew.AddTail(pTool);
        }
    }
    DeleteTools();
    m_lstUserTools.AddTail(&lstNew);
}
