#include "app/ZynMouseManager.h"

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

void CZynMouseManager::AddView(int viewId, LPCTSTR name, UINT iconId)
{
    m_ViewsNames.SetAt(name, viewId);
    m_ViewsToIcons.SetAt(viewId, iconId);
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

int CZynMouseManager::GetViewIdByName(LPCTSTR name) const
{
    int view = -1;
    return m_ViewsNames.Lookup(name, view) ? view : -1;
}

UINT CZynMouseManager::GetViewIconId(int viewId) const
{
    UINT icon = 0;
    return m_ViewsToIcons.Lookup(viewId, icon) ? icon : 0;
}

UINT CZynMouseManager::GetViewDblClickCommand(int viewId) const
{
    UINT command = 0;
    return m_ViewsToCommands.Lookup(viewId, command) ? command : 0;
}

void CZynMouseManager::SetCommandForDblClick(int viewId, UINT cmd)
{
    if (cmd == 0)
        m_ViewsToCommands.RemoveKey(viewId);
    else
        m_ViewsToCommands.SetAt(viewId, cmd);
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

BOOL CZynMouseManager::LoadState(LPCTSTR profileName)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    return registry.Open(GetRegistryPath(u"ZylMouseManager", profileName)) && registry.Read(u"Mouse", *this);
}

BOOL CZynMouseManager::SaveState(LPCTSTR profileName)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    return registry.CreateKey(GetRegistryPath(u"ZylMouseManager", profileName)) && registry.Write(u"Mouse", *this);
}
