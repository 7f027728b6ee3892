#pragma once
// A tree of text blocks that can be collapsed. The editor keeps their offsets up to date while the text changes.

#include <algorithm>
#include <memory>
#include <vector>

#include "platform/platform.h"

class CZynEditCtrl;
class CZynOutlineNode;
class CZynTextShifts;

class CZynOutlineBaseNode : public CObject
{
    DECLARE_SERIAL(CZynOutlineBaseNode)

public:
    enum Flags { Complete = 1, StartOnly = 2, EndOnly = 4 };
    enum Position { Outside = 0, Inside = 1, Partly = 2 };

    CZynOutlineBaseNode() = default;
    void Serialize(CArchive& ar) override;

    virtual CZynOutlineBaseNode* Assign(const CZynOutlineBaseNode* other);
    virtual void CopyFrom(const CZynOutlineBaseNode* other);
    virtual void SetData(int) {}
    virtual void ClearData() { m_nData = 0; }
    virtual void SerializeData(CArchive& ar);
    virtual void Offset(int delta);
    virtual int CompareRange(int first, int last) const; // where the node lies, seen from [first, last]
    virtual void OnDeleteText(int first, int end);       // [first, end)
    virtual void OnInsertText(int offset, int count);
    virtual void SetCollapsed(BOOL collapsed); // only a complete block can be

    BOOL IsComplete() const { return (m_nFlags & Complete) != 0; }

    static inline BOOL m_bCollapseNew = FALSE; // of all editors: new blocks start collapsed

    int m_nStart = -1;     // where the text begins that collapsing hides
    int m_nEnd = -1;       // its last character
    int m_nNameLength = 0; // of the block's header before the start, which stays visible
    BOOL m_bCollapsed = m_bCollapseNew;
    CString m_strReplace = u"...";
    int m_nBlockType = -2;
    int m_nFlags = Complete;
    int m_nData = 0; // the host's
};

// What a change did to the tree. The removed nodes live as long as this.
class CZynOutlineChanges
{
public:
    bool IsEmpty() const { return m_added.empty() && m_removed.empty(); }

    std::vector<CZynOutlineNode*> m_added;
    std::vector<std::unique_ptr<CZynOutlineNode>> m_removed;
};

class CZynOutlineNode : public CZynOutlineBaseNode
{
    DECLARE_SERIAL(CZynOutlineNode)

public:
    CZynOutlineNode() = default;
    ~CZynOutlineNode() override;
    void Serialize(CArchive& ar) override;
    void OnDeleteText(int first, int end) override;
    void OnInsertText(int offset, int count) override;
    void SetCollapsed(BOOL collapsed) override;

    virtual CZynOutlineNode* AddNode(const CZynOutlineBaseNode& node, CZynOutlineChanges* changes = nullptr);
    virtual void SerializeChildren(CArchive& ar);
    // Puts a node, which it takes over, where it belongs below this one. What overlaps it only partly goes.
    virtual void InsertNode(CZynOutlineNode* node, CZynOutlineChanges* changes = nullptr);
    // Without changes to keep it the node is deleted. Its children move up, unless they are to stay with it.
    virtual void RemoveNode(size_t child, CZynOutlineChanges* changes = nullptr, BOOL keepChildren = FALSE);
    void RemoveNodesInRange(int firstOffset, int last, CZynOutlineChanges* changes); // that lie within it
    void DeleteChildren();
    CZynOutlineNode* FindSame(const CZynOutlineBaseNode& node) const; // the same block, at any depth; null: none
    void GiveWayTo(CZynOutlineNode* node);                            // which takes its place in the tree
    void ShiftChildren(const CZynTextShifts& shifts, CZynOutlineChanges& changes); // those without text left go

    // Calls function(node) for those below this one that touch [first, last], outer ones first; FALSE: not those
    // within it.
    template <class Function>
    void ForEach(int first, int last, Function function) const
    {
        for (size_t n = FindChild(first); n < m_children.size() && m_children[n]->m_nStart <= last; ++n)
            if (function(m_children[n]))
                m_children[n]->ForEach(first, last, function);
    }

    // The first child that ends at the offset or behind it.
    size_t FindChild(int offset) const
    {
        return size_t(std::lower_bound(m_children.begin(), m_children.end(), offset,
                                       [](const CZynOutlineNode* node, int value) { return node->m_nEnd < value; }) -
                      m_children.begin());
    }

    std::vector<CZynOutlineNode*> m_children; // owned, one behind the other
    CZynOutlineNode* m_pParent = nullptr;
    CZynEditCtrl* m_pOwner = nullptr;

private:
    void Changed();
};
