#include "dialogs/ZynHistoryItem.h"

IMPLEMENT_DYNAMIC(CZynHistoryItem, CObject)
IMPLEMENT_DYNAMIC(CZynShellHistoryItem, CZynHistoryItem)

CZynShellHistoryItem::CZynShellHistoryItem(LPCTSTR path, LPCITEMIDLIST pidl)
    : m_strPath(path), m_pidl(GetShellServices() ? GetShellServices()->CopyItem(pidl) : nullptr)
{
}

BOOL CZynShellHistoryItem::IsEqual(const CZynHistoryItem& other) const
{
    const auto* source = DYNAMIC_DOWNCAST(CZynShellHistoryItem, &other);
    return source && m_strPath == source->m_strPath && ::ILIsEqual(m_pidl.get(), source->m_pidl.get());
}

CString CZynShellHistoryItem::GetName() const
{
    CString name = GetShellServices() ? GetShellServices()->GetItemName(m_pidl.get()) : CString();
    if (name.IsEmpty()) // only the path was given
        name = m_strPath.Mid(m_strPath.ReverseFind(platform::paths::Separator) + 1);
    return name;
}

void CZynHistoryList::Add(std::unique_ptr<CZynHistoryItem> item)
{
    m_arItems.resize(size_t(m_nCurrent + 1));
    if (!m_arItems.empty() && m_arItems.back()->IsEqual(*item))
        return;
    if (m_arItems.size() == MaxItems)
        m_arItems.erase(m_arItems.begin());
    m_arItems.push_back(std::move(item));
    m_nCurrent = int(m_arItems.size()) - 1;
}

CZynHistoryItem* CZynHistoryList::Peek(int steps) const
{
    int index = m_nCurrent + steps;
    return index >= 0 && index < int(m_arItems.size()) ? m_arItems[size_t(index)].get() : nullptr;
}

CZynHistoryItem* CZynHistoryList::Go(int steps)
{
    CZynHistoryItem* item = Peek(steps);
    if (item)
        m_nCurrent += steps;
    return item;
}

void CZynHistoryList::RemoveAll()
{
    m_arItems.clear();
    m_nCurrent = -1;
}
