#include "core/ZynMouseManager.h"

#include "core/ZynRegistry.h"

IMPLEMENT_SERIAL(CZynMouseManager, CObject, 1)

static CZynMouseManager* theManager = nullptr;

CZynMouseManager* GetMouseManager()
{
    return theManager;
}

CZynMouseManager::CZynMouseManager()
{
    theManager = this;
}

CZynMouseManager::~CZynMouseManager()
{
    if (theManager == this)
        theManager = nullptr;
}

void CZynMouseManager::AddView(int iViewId, LPCTSTR lpszName, UINT uiIconId)
{
    m_ViewsNames.SetAt(lpszName, iViewId);
    m_ViewsToIcons.SetAt(iViewId, uiIconId);
}

void CZynMouseManager::GetViewNames(CStringList& listOfNames) const
{
    listOfNames.RemoveAll();
    for (POSITION pos = m_ViewsNames.GetStartPosition(); pos;) {
        CString name;
        int view;
        m_ViewsNames.GetNextAssoc(pos, name, view);
        listOfNames.AddTail(name);
    }
}

int CZynMouseManager::GetViewIdByName(LPCTSTR lpszName) const
{
    int view = -1;
    return m_ViewsNames.Lookup(lpszName, view) ? view : -1;
}

UINT CZynMouseManager::GetViewIconId(int iViewId) const
{
    UINT icon = 0;
    return m_ViewsToIcons.Lookup(iViewId, icon) ? icon : 0;
}

UINT CZynMouseManager::GetViewDblClickCommand(int iViewId) const
{
    UINT command = 0;
    return m_ViewsToCommands.Lookup(iViewId, command) ? command : 0;
}

void CZynMouseManager::SetCommandForDblClick(int iViewId, UINT uiCmd)
{
    if (uiCmd == 0)
        m_ViewsToCommands.RemoveKey(iViewId);
    else
        m_ViewsToCommands.SetAt(iViewId, uiCmd);
}

void CZynMouseManager::Serialize(CArchive& ar)
{
    if (ar.IsStoring()) {
        ar << int(m_ViewsToCommands.GetCount());
        for (POSITION pos = m_ViewsToCommands.GetStartPosition(); pos;) {
            int view;
            UINT command;
            m_ViewsToCommands.GetNextAssoc(pos, view, command);
            ar << view << command;
        }
        return;
    }
    m_ViewsToCommands.RemoveAll();
    int count = 0;
    ar >> count;
    for (int i = 0; i < count; i++) { // a false count ends in an archive exception
        int view;
        UINT command;
        ar >> view >> command;
        m_ViewsToCommands.SetAt(view, command);
    }
}

BOOL CZynMouseManager::LoadState(LPCTSTR lpszProfileName)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    return registry.Open(GetRegistryPath(u"ZylMouseManager", lpszProfileName)) && registry.Read(u"Mouse", *this);
}

BOOL CZynMouseManager::SaveState(LPCTSTR lpszProfileName)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    return registry.CreateKey(GetRegistryPath(u"ZylMouseManager", lpszProfileName)) && registry.Write(u"Mouse", *this);
}
