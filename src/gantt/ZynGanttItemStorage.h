#pragma once
// The items of a Gantt chart in the order of its rows, and the links between them. A window hears of each change.

#include <list>
#include <unordered_map>
#include <vector>

#include "platform/platform.h"

class CZynGanttItem;

struct CZynGanttConnection {
    enum Type { FinishToFinish, StartToStart, StartToFinish, FinishToStart };

    CZynGanttItem* source = nullptr;
    CZynGanttItem* target = nullptr;
    std::vector<CPoint> route; // from the corner of the source's bar; the chart's
    int type = FinishToStart;
};

// What ZYLM_NM_GANTT_STORAGECHANGED brings.
struct CZynGanttStorageNotification {
    enum Type { Added = 1, Removing, Removed, Changed };

    int type;
    int first;
    int last;
    CZynGanttItem* item; // null: a range
    int flags;           // CZynGanttItem::Change
    int reserved = 0;
};

using CZynGanttConnectionArray = CArray<CZynGanttConnection*, CZynGanttConnection*>;

class CZynGanttItemStorageBase : public CObject
{
    DECLARE_DYNCREATE(CZynGanttItemStorageBase)

public:
    explicit CZynGanttItemStorageBase(CWnd* owner = nullptr) : m_pOwnerWnd(owner) {}

    // An item belongs to the storage from now on, unless it has an owner already.
    void AddItem(CZynGanttItem* item);
    void RemoveItems(int first, int last); // and deletes them
    void RemoveAllItems();
    CZynGanttItem* GetParentGroup(const CZynGanttItem* item) const;

    // Positions begin at 1; 0 means that there is none.
    virtual int HasItems() const { return 0; } // the first position
    virtual int GetItemPosition(const CZynGanttItem* item) const { return 0; }
    virtual CZynGanttItem* GetNextItem(int& position) const { return nullptr; }
    virtual CZynGanttItem* GetPrevItem(int& position) const { return nullptr; }

    virtual BOOL Contains(const CZynGanttItem* item) const { return FALSE; } // may be a pointer to a deleted one
    virtual int IndexOf(const CZynGanttItem* item) const { return -1; }
    virtual CZynGanttItem* GetItem(int index) const { return nullptr; }
    virtual int GetCount() const { return 0; }
    virtual CZynGanttItem* FindItemByID(int id) const;

    // Links. Two items have at most one; null: refused.
    virtual CZynGanttConnection* AddConnection(CZynGanttItem* source, CZynGanttItem* target,
                                               int type = CZynGanttConnection::FinishToStart)
    {
        return nullptr;
    }
    virtual CZynGanttConnection* FindConnection(const CZynGanttItem* source, const CZynGanttItem* target) const
    {
        return nullptr;
    }
    virtual BOOL RemoveConnection(const CZynGanttItem* source, const CZynGanttItem* target) { return FALSE; }
    virtual void GetConnectionsTo(const CZynGanttItem* item, CZynGanttConnectionArray& links) const {}
    virtual void GetConnectionsFrom(const CZynGanttItem* item, CZynGanttConnectionArray& links) const {}
    virtual void GetAllConnections(CZynGanttConnectionArray& links) const {}
    // At least those that stand in these rows or pass by them.
    virtual void GetConnectionsAcross(int first, int last, CZynGanttConnectionArray& links) const
    {
        GetAllConnections(links);
    }
    virtual void RemoveAllConnections() {}

    virtual void NotifyItemChanged(CZynGanttItem* item, int flags);
    virtual void NotifyStorageChanged(int flags);

    // What follows tells nobody, and leaves the items to the caller.
    virtual int RemoveItemConnections(const CZynGanttItem* item) { return 0; } // how many there were
    virtual void Add(CZynGanttItem* item) {}
    virtual void Insert(int index, CZynGanttItem* item) {}
    virtual void Swap(int index1, int index2) {}
    virtual int Remove(CZynGanttItem* item) { return 0; } // how many are left
    virtual int RemoveAt(int index) { return 0; }

protected:
    void Notify(int type, int first, int last, CZynGanttItem* item, int flags);
    void Send(UINT message, const void* payload);

    CWnd* m_pOwnerWnd;
};

class CZynGanttItemStorage : public CZynGanttItemStorageBase
{
public:
    explicit CZynGanttItemStorage(CWnd* owner = nullptr) : CZynGanttItemStorageBase(owner) {}
    ~CZynGanttItemStorage() override { RemoveAllItems(); }

    void Serialize(CArchive& archive) override;

    int HasItems() const override { return m_items.empty() ? 0 : 1; }
    int GetItemPosition(const CZynGanttItem* item) const override { return IndexOf(item) + 1; }
    CZynGanttItem* GetNextItem(int& position) const override;
    CZynGanttItem* GetPrevItem(int& position) const override;
    BOOL Contains(const CZynGanttItem* item) const override { return IndexOf(item) >= 0; }
    int IndexOf(const CZynGanttItem* item) const override;
    CZynGanttItem* GetItem(int index) const override;
    int GetCount() const override { return int(m_items.size()); }

    CZynGanttConnection* AddConnection(CZynGanttItem* source, CZynGanttItem* target,
                                       int type = CZynGanttConnection::FinishToStart) override;
    CZynGanttConnection* FindConnection(const CZynGanttItem* source, const CZynGanttItem* target) const override;
    BOOL RemoveConnection(const CZynGanttItem* source, const CZynGanttItem* target) override;
    void GetConnectionsTo(const CZynGanttItem* item, CZynGanttConnectionArray& links) const override;
    void GetConnectionsFrom(const CZynGanttItem* item, CZynGanttConnectionArray& links) const override;
    void GetAllConnections(CZynGanttConnectionArray& links) const override;
    void GetConnectionsAcross(int first, int last, CZynGanttConnectionArray& links) const override;
    void RemoveAllConnections() override;
    int RemoveItemConnections(const CZynGanttItem* item) override;

    void Add(CZynGanttItem* item) override { Insert(GetCount(), item); }
    void Insert(int index, CZynGanttItem* item) override;
    void Swap(int index1, int index2) override;
    int Remove(CZynGanttItem* item) override;
    int RemoveAt(int index) override;

private:
    using Links = std::vector<CZynGanttConnection*>;
    struct Link : CZynGanttConnection {
        std::list<Link>::iterator place;
    };
    struct Span { // of rows
        int first;
        int last;
        CZynGanttConnection* link;
    };

    void RowsChanged(int first);
    void Unlink(CZynGanttConnection* link);
    void RedrawOwner();
    void ReadConnections(CArchive& archive, const std::vector<CZynGanttItem*>& read);

    std::vector<CZynGanttItem*> m_items;
    std::list<Link> m_links;                                   // in the order of adding
    std::unordered_map<const CZynGanttItem*, Links> m_linksOf; // from and to it
    mutable std::unordered_map<const CZynGanttItem*, int> m_indexes;
    mutable int m_nNumbered = 0;       // so many of them are right
    mutable std::vector<Span> m_spans; // of all links; empty: to be made
};
