#include "dialogs/ZynHistoryItem.h"

IMPLEMENT_DYNAMIC(CZynHistoryItem, CObject)
IMPLEMENT_DYNAMIC(CZynShellHistoryItem, CZynHistoryItem)

CZynShellHistoryItem::CZynShellHistoryItem(LPCTSTR lpszPath, LPCITEMIDLIST pidl)
    : m_strPath(lpszPath), m_pidl(GetShellServices() ? GetShellServices()->CopyItem(pidl) : nullptr)
{
}

BOOL CZynShellHistoryItem::IsEqual(const CZynHistoryItem& other) const
{
    const auto* pOther = DYNAMIC_DOWNCAST(CZynShellHistoryItem, &other);
    return pOther && m_strPath == pOther->m_strPath && ::ILIsEqual(m_pidl.get(), pOther->m_pidl.get());
}

CString CZynShellHistoryItem::GetName() const
{
    return GetShellServices() ? GetShellServices()->GetItemName(m_pidl.get()) : CString();
}

void CZynHistoryList::Add(std::unique_ptr<CZynHistoryItem> pItem)
{
    m_arItems.resize(size_t(m_nCurrent + 1));
    if (!m_arItems.empty() && m_arItems.back()->IsEqual(*pItem))
        return;
    if (m_arItems.size() == MaxItems)
        m_arItems.erase(m_arItems.begin());
    m_arItems.push_back(std::move(pItem));
    m_nCurrent = int(m_arItems.size()) - 1;
}

CZynHistoryItem* CZynHistoryList::Peek(int nSteps) const
{
    int nIndex = m_nCurrent + nSteps;
    return nIndex >= 0 && nIndex < int(m_arItems.size()) ? m_arItems[size_t(nIndex)].get() : nullptr;
}

CZynHistoryItem* CZynHistoryList::Go(int nSteps)
{
    CZynHistoryItem* pItem = Peek(nSteps);
    if (pItem)
        m_nCurrent += nSteps;
    return pItem;
}

void CZynHistoryList::RemoveAll()
{
    m_arItems.clear();
    m_nCurrent = -1;
}
