/*
 * Keeps the items of a chart in row order, with the links between them, and tells the owner window
 * of changes. The base class sends the messages and builds adding, removing and searching on a few
 * basic methods, which CZynGanttItemStorage supplies. Row numbers and link spans are caches there:
 * whatever alters the order calls RowsChanged, and whatever alters links clears m_spans.
 * RemoveItems deletes what it removes, while Remove and RemoveAt leave the item to the caller.
 */
#include "gantt/ZynGanttItemStorage.h"

#include <algorithm>

#include "core/ZynMessages.h"
#include "gantt/ZynGanttItem.h"

IMPLEMENT_DYNCREATE(CZynGanttItemStorageBase, CObject)

// --- Messages

void CZynGanttItemStorageBase::Send(UINT message, const void* payload)
{
    // For a window of the calling thread SendNotifyMessage returns only when the handler is done,
    // so payloads may live on the stack. A handler must copy what it wants to keep.
    if (AfxGetSafeHwnd(m_pOwnerWnd))
        ::SendNotifyMessageW(m_pOwnerWnd->m_hWnd, message, 0, LPARAM(payload));
}

void CZynGanttItemStorageBase::Notify(int type, int first, int last, CZynGanttItem* item, int flags)
{
    const CZynGanttStorageNotification notification{type, first, last, item, flags};
    Send(ZYLM_NM_GANTT_STORAGECHANGED, &notification);
}

void CZynGanttItemStorageBase::NotifyItemChanged(CZynGanttItem* item, int flags)
{
    const int index = IndexOf(item);
    if (index >= 0)
        Notify(CZynGanttStorageNotification::Changed, index, index, item, flags);
}

void CZynGanttItemStorageBase::NotifyStorageChanged(int flags)
{
    if (HasItems())
        Notify(CZynGanttStorageNotification::Changed, 0, GetCount() - 1, nullptr, flags);
}

// --- Items

void CZynGanttItemStorageBase::AddItem(CZynGanttItem* item)
{
    if (!item || item->m_pOwner)
        return;
    item->m_pOwner = this;
    Add(item);
    const int index = GetCount() - 1;
    Notify(CZynGanttStorageNotification::Added, index, index, item, CZynGanttItem::AllChanged);
}

void CZynGanttItemStorageBase::RemoveItems(int first, int last)
{
    // With three items, -5 to 99 becomes 0 to 2; an empty storage makes last -1 and nothing is
    // sent.
    first = std::max(first, 0);
    last = std::min(last, GetCount() - 1);
    if (first > last)
        return;
    CZynGanttItem* single = first == last ? GetItem(first) : nullptr;
    Notify(CZynGanttStorageNotification::Removing, first, last, single, 0);

    // A listener may have removed some already.
    int links = 0;
    std::vector<std::unique_ptr<CZynGanttItem>> removed;
    // The count is taken again, and the walk goes backwards so that removing a row does not shift
    // those still to come.
    for (int i = std::min(last, GetCount() - 1); i >= first; --i) {
        CZynGanttItem* item = GetItem(i);
        links += RemoveItemConnections(item);
        RemoveAt(i);
        // Items taken out here are deleted only when the method returns, after the Removed
        // message.
        removed.emplace_back(item);
    }
    Notify(CZynGanttStorageNotification::Removed, first, last, single, 0);
    if (links)
        NotifyStorageChanged(0);
}

void CZynGanttItemStorageBase::RemoveAllItems()
{
    if (HasItems())
        RemoveItems(0, GetCount() - 1);
}

// A row that goes deeper than it should still falls under the group before it.
CZynGanttItem* CZynGanttItemStorageBase::GetParentGroup(const CZynGanttItem* item) const
{
    const int index = IndexOf(item);
    if (index < 0)
        return nullptr;
    const CZynGanttItem* next = index + 1 < GetCount() ? GetItem(index + 1) : nullptr;
    const int deepest = next ? std::max(next->GetLevel() - 1, 0) : 0;
    for (int i = index - 1; i >= 0; --i) {
        CZynGanttItem* above = GetItem(i);
        const int level = above->GetLevel();
        // Take three rows of levels 0, 1 and 2, the first two being groups: for the last one the
        // walk meets level 1 first and returns it. A row of level 0 that is not taken ends the
        // search, as nothing above it can enclose the item.
        if (above->IsGroup() && (level < item->GetLevel() || (deepest && level <= deepest)))
            return above;
        if (level == 0)
            return nullptr;
    }
    return nullptr;
}

CZynGanttItem* CZynGanttItemStorageBase::FindItemByID(int id) const
{
    // Positions count from 1, and 0 means the end. With three items they go 1, 2, 3 and then 0; an
    // empty storage starts at 0.
    for (int position = HasItems(); position;) {
        CZynGanttItem* item = GetNextItem(position);
        if (item && item->m_nID == id)
            return item;
    }
    return nullptr;
}

// --- The items of the usual storage

CZynGanttItem* CZynGanttItemStorage::GetItem(int index) const
{
    return index >= 0 && index < GetCount() ? m_items[index] : nullptr;
}

CZynGanttItem* CZynGanttItemStorage::GetNextItem(int& position) const
{
    CZynGanttItem* item = GetItem(position - 1);
    position = item && position < GetCount() ? position + 1 : 0;
    return item;
}

CZynGanttItem* CZynGanttItemStorage::GetPrevItem(int& position) const
{
    CZynGanttItem* item = GetItem(position - 1);
    position = item ? position - 1 : 0;
    return item;
}

// The pointer may be an old one: nothing is read from there.
int CZynGanttItemStorage::IndexOf(const CZynGanttItem* item) const
{
    // Rows before m_nNumbered have their right number in the map; the rest are numbered here, when
    // somebody asks. After an insertion at row 2 only the rows from 2 on are done again.
    for (; m_nNumbered < GetCount(); ++m_nNumbered)
        m_indexes[m_items[m_nNumbered]] = m_nNumbered;
    const auto found = m_indexes.find(item);
    return found == m_indexes.end() ? -1 : found->second;
}

void CZynGanttItemStorage::RowsChanged(int first)
{
    m_nNumbered = std::min(m_nNumbered, first);
    m_spans.clear();
}

void CZynGanttItemStorage::Insert(int index, CZynGanttItem* item)
{
    // An index equal to the count appends. No message is sent from here; AddItem does that.
    if (!item || index < 0 || index > GetCount())
        return;
    item->m_pOwner = this;
    m_items.insert(m_items.begin() + index, item);
    RowsChanged(index);
}

void CZynGanttItemStorage::Swap(int index1, int index2)
{
    if (index1 == index2 || !GetItem(index1) || !GetItem(index2))
        return;
    std::swap(m_items[index1], m_items[index2]);
    RowsChanged(std::min(index1, index2));
}

int CZynGanttItemStorage::Remove(CZynGanttItem* item)
{
    const int index = IndexOf(item);
    return index < 0 ? index : RemoveAt(index);
}

int CZynGanttItemStorage::RemoveAt(int index)
{
    CZynGanttItem* item = GetItem(index);
    if (!item)
        return GetCount();
    // Links hold bare pointers to the item, so they must not outlast its stay in the storage.
    RemoveItemConnections(item);
    m_items.erase(m_items.begin() + index);
    RowsChanged(index);
    item->m_pOwner = nullptr;
    // Another item may later get the same address, so the old number must not stay behind.
    m_indexes.erase(item);
    return GetCount();
}

// --- Links

CZynGanttConnection* CZynGanttItemStorage::AddConnection(CZynGanttItem* source, CZynGanttItem* target, int type)
{
    // Two items have one link at most, whichever way it runs.
    if (source == target || !Contains(source) || !Contains(target) || FindConnection(source, target) ||
        FindConnection(target, source))
        return nullptr;
    Link* link = &m_links.emplace_back();
    // The link knows its own place, so Unlink can erase it without searching. m_linksOf keeps its
    // address, so m_links must be a container that does not move its elements.
    link->place = std::prev(m_links.end());
    link->source = source;
    link->target = target;
    link->type = type;
    m_spans.clear();
    m_linksOf[source].push_back(link);
    m_linksOf[target].push_back(link);
    // Listeners get a copy, because one of them may remove the link while the message is still
    // being handled.
    const CZynGanttConnection copy = *link;
    Send(ZYLM_NM_GANTT_LINKADDED, &copy);
    return FindConnection(source, target); // unless a listener has removed it
}

CZynGanttConnection* CZynGanttItemStorage::FindConnection(const CZynGanttItem* source,
                                                          const CZynGanttItem* target) const
{
    const auto links = m_linksOf.find(source);
    if (links == m_linksOf.end())
        return nullptr;
    for (CZynGanttConnection* link : links->second) {
        if (link->source == source && link->target == target)
            return link;
    }
    return nullptr;
}

BOOL CZynGanttItemStorage::RemoveConnection(const CZynGanttItem* source, const CZynGanttItem* target)
{
    CZynGanttConnection* link = FindConnection(source, target);
    if (!link)
        return FALSE;
    Send(ZYLM_NM_GANTT_LINKREMOVED, link);
    // A listener may have removed the link during the message; the old pointer is therefore
    // compared before it is used.
    if (FindConnection(source, target) == link)
        Unlink(link);
    return TRUE;
}

void CZynGanttItemStorage::Unlink(CZynGanttConnection* link)
{
    for (const CZynGanttItem* end : {link->source, link->target}) {
        Links& links = m_linksOf[end];
        std::erase(links, link);
        if (links.empty())
            m_linksOf.erase(end);
    }
    m_links.erase(static_cast<Link*>(link)->place);
    m_spans.clear();
}

int CZynGanttItemStorage::RemoveItemConnections(const CZynGanttItem* item)
{
    const auto found = m_linksOf.find(item);
    if (found == m_linksOf.end())
        return 0;
    // A copy, as Unlink edits the list in m_linksOf and erases it once it is empty.
    const Links links = found->second;
    for (CZynGanttConnection* link : links)
        Unlink(link);
    RedrawOwner();
    return int(links.size());
}

void CZynGanttItemStorage::RemoveAllConnections()
{
    m_linksOf.clear();
    m_links.clear();
    m_spans.clear();
    RedrawOwner();
}

// Where no message tells it that links have gone.
void CZynGanttItemStorage::RedrawOwner()
{
    if (AfxGetSafeHwnd(m_pOwnerWnd))
        m_pOwnerWnd->Invalidate(FALSE);
}

void CZynGanttItemStorage::GetConnectionsTo(const CZynGanttItem* item, CZynGanttConnectionArray& links) const
{
    links.RemoveAll();
    const auto found = m_linksOf.find(item);
    for (size_t i = 0; found != m_linksOf.end() && i < found->second.size(); ++i) {
        if (found->second[i]->target == item)
            links.Add(found->second[i]);
    }
}

void CZynGanttItemStorage::GetConnectionsFrom(const CZynGanttItem* item, CZynGanttConnectionArray& links) const
{
    links.RemoveAll();
    const auto found = m_linksOf.find(item);
    for (size_t i = 0; found != m_linksOf.end() && i < found->second.size(); ++i) {
        if (found->second[i]->source == item)
            links.Add(found->second[i]);
    }
}

void CZynGanttItemStorage::GetAllConnections(CZynGanttConnectionArray& links) const
{
    // Adds to what the array already holds, unlike the two methods above, which empty it first.
    for (const Link& link : m_links)
        links.Add(const_cast<Link*>(&link));
}

void CZynGanttItemStorage::GetConnectionsAcross(int first, int last, CZynGanttConnectionArray& links) const
{
    if (m_spans.empty())
        for (const Link& link : m_links) {
            const int source = IndexOf(link.source), target = IndexOf(link.target);
            m_spans.push_back({std::min(source, target), std::max(source, target), const_cast<Link*>(&link)});
        }
    // A link counts when its span touches the rows asked for, even with both ends outside them: 1
    // to 7 crosses rows 3 to 5, since 1 <= 5 and 7 >= 3.
    for (const Span& span : m_spans)
        if (span.first <= last && span.last >= first)
            links.Add(span.link);
}

// --- Saved charts

void CZynGanttItemStorage::Serialize(CArchive& archive)
{
    if (archive.IsStoring()) {
        archive << GetCount();
        for (CZynGanttItem* item : m_items)
            archive.WriteObject(item);
        // Links are stored as row numbers, so they have to come after the items.
        archive << int(m_links.size());
        for (const auto& link : m_links)
            archive << IndexOf(link.source) << IndexOf(link.target) << link.type << 0;
        return;
    }
    RemoveAllItems();
    int count = 0;
    archive >> count;
    std::vector<CZynGanttItem*> read; // links name them by this order
    for (int i = 0; i < count; ++i) {
        auto* item = static_cast<CZynGanttItem*>(archive.ReadObject(RUNTIME_CLASS(CZynGanttItem)));
        // For a repeated reference the archive returns the same object again; it already has an
        // owner and is not added twice. The null in its place keeps the numbering that the links
        // rely on.
        const BOOL isNew = item && !item->m_pOwner;
        read.push_back(isNew ? item : nullptr);
        if (isNew)
            Add(item);
    }
    ReadConnections(archive, read);
    NotifyStorageChanged(CZynGanttItem::AllChanged);
}

void CZynGanttItemStorage::ReadConnections(CArchive& archive, const std::vector<CZynGanttItem*>& read)
{
    int count = 0;
    archive >> count;
    auto at = [&read](int index) { return index >= 0 && index < int(read.size()) ? read[index] : nullptr; };
    for (int i = 0; i < count; ++i) {
        int source = -1, target = -1, type = 0, reserved = 0;
        // The fourth number is written as 0 and not used, but it has to be read to stay in step.
        archive >> source >> target >> type >> reserved;
        if (type < CZynGanttConnection::FinishToFinish || type > CZynGanttConnection::FinishToStart)
            type = CZynGanttConnection::FinishToStart;
        // A bad index or a place left empty gives null here, and AddConnection then makes no link.
        AddConnection(at(source), at(target), type);
    }
}
