#include "core/ZynCommandManager.h"

#include "core/ZynRegistry.h"
#include "core/ZynSystemInfo.h"

namespace
{

int LookUp(const CMap<UINT, UINT, int, int>& map, UINT cmd)
{
    int value = -1;
    return map.Lookup(cmd, value) ? value : -1;
}

// Archives hold the collections in their own form; the registry takes objects.
template <class Collection>
class Stored : public CObject
{
public:
    explicit Stored(Collection& collection) : m_collection(collection) {}
    void Serialize(CArchive& ar) override { m_collection.Serialize(ar); }

private:
    Collection& m_collection;
};

}

CZynCommandManager* GetCommandManager()
{
    static CZynCommandManager manager;
    return &manager;
}

int GetCmdImage(UINT cmd, BOOL userImage)
{
    return GetCommandManager()->GetCmdImage(cmd, userImage);
}

int CZynCommandManager::GetCmdImage(UINT cmd, BOOL userImage) const
{
    return LookUp(userImage ? m_mapUserImages : m_mapDefaultImages, cmd);
}

void CZynCommandManager::SetCmdImage(UINT cmd, int image, BOOL userImage)
{
    if (cmd == 0 || cmd == UINT(-1) || GetCmdImage(cmd, !userImage) != -1)
        return;
    (userImage ? m_mapUserImages : m_mapDefaultImages).SetAt(cmd, image);
}

void CZynCommandManager::ClearAllCmdImages()
{
    m_mapDefaultImages.RemoveAll();
    m_mapUserImages.RemoveAll();
    m_lstWithoutImages.RemoveAll();
    m_mapMenuUserImages.RemoveAll();
}

void CZynCommandManager::EnableMenuItemImage(UINT cmd, BOOL enable, int userImage)
{
    POSITION pos = m_lstWithoutImages.Find(cmd);
    if (!enable) {
        m_mapMenuUserImages.RemoveKey(cmd);
        if (!pos)
            m_lstWithoutImages.AddTail(cmd);
        return;
    }
    if (pos)
        m_lstWithoutImages.RemoveAt(pos);
    if (userImage < 0)
        m_mapMenuUserImages.RemoveKey(cmd);
    else
        m_mapMenuUserImages.SetAt(cmd, userImage);
}

int CZynCommandManager::GetMenuUserImage(UINT cmd) const
{
    return LookUp(m_mapMenuUserImages, cmd);
}

CString CZynCommandManager::GetKey(LPCTSTR profileName) const
{
    CString path = GetRegistryPath(u"ZylToolBars", profileName);
    return path.IsEmpty() ? path : path + u"ZylCommandManager";
}

BOOL CZynCommandManager::LoadState(LPCTSTR profileName)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (!registry.Open(GetKey(profileName)))
        return FALSE;
    m_lstWithoutImages.RemoveAll();
    Stored list(m_lstWithoutImages);
    Stored images(m_mapMenuUserImages);
    return registry.Read(u"CommandsWithoutImages", list) && registry.Read(u"MenuUserImages", images);
}

BOOL CZynCommandManager::SaveState(LPCTSTR profileName)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    Stored list(m_lstWithoutImages);
    Stored images(m_mapMenuUserImages);
    return registry.CreateKey(GetKey(profileName)) && registry.Write(u"CommandsWithoutImages", list) &&
           registry.Write(u"MenuUserImages", images);
}

BOOL IsReservedCommand(UINT cmdID)
{
    constexpr struct {
        UINT first, last;
    } Ranges[] = {
        {0xE110, 0xE11F},     // recent files
        {0xE210, 0xE21F},     // verbs of embedded objects
        {0xF000, 0xF1EF},     // the system menu
        {0xFF00, 0x7FFFFFFF}, // the library's own
    };
    for (const auto& range : Ranges) {
        if (cmdID >= range.first && cmdID <= range.last)
            return TRUE;
    }
    const UINT userTools = SystemInfo().m_nUserToolsEntryCmd;
    return userTools && cmdID == userTools;
}
