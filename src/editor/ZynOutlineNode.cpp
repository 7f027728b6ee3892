/*
 * Keeps a tree of text ranges in step with edits and with an archive. Siblings must not overlap
 * and stand in the order of their offsets, because FindChild searches them by halves; inserting,
 * removing and shifting have to leave them so. A node owns its children through plain pointers, so
 * what leaves the tree goes either to a CZynOutlineChanges or to delete. Inserting, removing and
 * collapsing end in Changed, which tells the owning editor if there is one.
 */
#include "editor/ZynOutlineNode.h"

#include <algorithm>
#include <climits>

#include "core/ZynStoredData.h"
#include "editor/ZynEditCtrl.h"
#include "editor/ZynTextShifts.h"

IMPLEMENT_SERIAL(CZynOutlineBaseNode, CObject, 1)
IMPLEMENT_SERIAL(CZynOutlineNode, CZynOutlineBaseNode, 1)

// --- One block

void CZynOutlineBaseNode::Serialize(CArchive& ar)
{
    if (ar.IsStoring()) {
        ar << LONG(m_nStart) << LONG(m_nEnd) << LONG(m_nNameLength) << LONG(m_bCollapsed) << m_strReplace
           << LONG(m_nBlockType) << LONG(m_nFlags);
    } else {
        LONG start, end, nameLength, bCollapsed, blockType, flags;
        ar >> start >> end >> nameLength >> bCollapsed >> m_strReplace >> blockType >> flags;
        m_nStart = start;
        m_nEnd = end;
        m_nNameLength = nameLength;
        m_bCollapsed = bCollapsed;
        m_nBlockType = blockType;
        m_nFlags = flags;
    }
    SerializeData(ar);
}

void CZynOutlineBaseNode::SerializeData(CArchive& ar)
{
    if (ar.IsStoring()) {
        ar << LONG(m_nData);
    } else {
        LONG data = 0;
        ar >> data;
        m_nData = data;
    }
}

CZynOutlineBaseNode* CZynOutlineBaseNode::Assign(const CZynOutlineBaseNode* other)
{
    if (other && other != this)
        CopyFrom(other);
    return this;
}

void CZynOutlineBaseNode::CopyFrom(const CZynOutlineBaseNode* other)
{
    m_nStart = other->m_nStart;
    m_nEnd = other->m_nEnd;
    m_nNameLength = other->m_nNameLength;
    m_bCollapsed = other->m_bCollapsed;
    m_strReplace = other->m_strReplace;
    m_nBlockType = other->m_nBlockType;
    m_nFlags = other->m_nFlags;
    SetData(other->m_nData);
}

void CZynOutlineBaseNode::Offset(int delta)
{
    m_nStart += delta;
    m_nEnd += delta;
}

// Both ranges include their last character. A node at [5, 9] is Inside when seen from [5, 9],
// Partly from [9, 20], as they share offset 9, and Outside from [10, 20]. A node that encloses the
// whole range is Partly too.
int CZynOutlineBaseNode::CompareRange(int first, int last) const
{
    if (m_nStart > last || m_nEnd < first)
        return Outside;
    return m_nStart >= first && m_nEnd <= last ? Inside : Partly;
}

// Take a start of 10 and a header of 4, which thus begins at 6. Two characters inserted at 8 make
// the header 6 long and the start 12, so the header still begins at 6. Inserted at 6 they move the
// block as a whole, at 10 they join the header, and behind m_nEnd they change nothing.
void CZynOutlineBaseNode::OnInsertText(int offset, int count)
{
    if ((m_nStart == -1 && m_nEnd == -1) || m_nEnd < offset)
        return;
    if (offset <= m_nStart) {
        if (offset > m_nStart - m_nNameLength)
            m_nNameLength += count;
        m_nStart += count;
    }
    m_nEnd += count;
}

void CZynOutlineBaseNode::OnDeleteText(int first, int end)
{
    if ((m_nStart == -1 && m_nEnd == -1) || m_nEnd < first || (first <= m_nStart && end > m_nEnd))
        return;
    // The header loses what the deletion shares with it. With start 10, header 4 and end 20,
    // deleting [8, 12) takes two characters of the header, and the start falls to 8 and the end to
    // 16. The header comes first, while m_nStart is still the old one.
    const int count = end - first;
    if (first < m_nStart)
        m_nNameLength = std::max(
            0, m_nNameLength - std::max(0, std::min(end, m_nStart) - std::max(first, m_nStart - m_nNameLength)));
    if (end <= m_nStart) {
        Offset(-count);
    } else {
        m_nStart = std::min(m_nStart, first);
        // A deletion that reaches past the end leaves the block ending just before the gap: [15,
        // 30) cuts a block [10, 20] down to [10, 14].
        m_nEnd = end > m_nEnd ? first - 1 : m_nEnd - count;
    }
}

void CZynOutlineBaseNode::SetCollapsed(BOOL collapsed)
{
    if (IsComplete())
        m_bCollapsed = collapsed;
}

// --- The tree

CZynOutlineNode::~CZynOutlineNode()
{
    DeleteChildren();
}

void CZynOutlineNode::DeleteChildren()
{
    for (CZynOutlineNode* node : std::exchange(m_children, {}))
        delete node;
}

CZynOutlineNode* CZynOutlineNode::FindSame(const CZynOutlineBaseNode& node) const
{
    const CZynOutlineNode* around = this;
    for (;;) {
        const size_t n = around->FindChild(node.m_nStart);
        if (n == around->m_children.size() ||
            node.CompareRange(around->m_children[n]->m_nStart, around->m_children[n]->m_nEnd) != Inside)
            return nullptr;
        around = around->m_children[n];
        if (around->m_nStart == node.m_nStart && around->m_nEnd == node.m_nEnd)
            return around->m_nBlockType == node.m_nBlockType ? const_cast<CZynOutlineNode*>(around) : nullptr;
    }
}

// The node must come without children, since its list is overwritten. It keeps its own collapsed
// state and data and takes over the header length and flags. This one is left without parent and
// children, for the caller to delete.
void CZynOutlineNode::GiveWayTo(CZynOutlineNode* node)
{
    m_pParent->m_children[m_pParent->FindChild(m_nStart)] = node;
    node->m_pParent = std::exchange(m_pParent, nullptr);
    node->m_children = std::exchange(m_children, {});
    for (CZynOutlineNode* child : node->m_children)
        child->m_pParent = node;
    node->m_nNameLength = m_nNameLength;
    node->m_nFlags = m_nFlags;
}

void CZynOutlineNode::Changed()
{
    if (m_pOwner)
        m_pOwner->OnCollapsedRangesChanged();
}

void CZynOutlineNode::Serialize(CArchive& ar)
{
    CZynOutlineBaseNode::Serialize(ar);
    SerializeData(ar);
    SerializeChildren(ar);
}

void CZynOutlineNode::SerializeChildren(CArchive& ar)
{
    if (ar.IsStoring()) {
        ar.WriteCount(m_children.size());
        for (CZynOutlineNode* node : m_children)
            ar << node;
        return;
    }
    // Reading replaces what was there. Parent pointers aren't in the stream, so each level sets
    // them for the children it has read.
    DeleteChildren();
    for (DWORD_PTR count = ar.ReadCount(sizeof(WORD)); count > 0; --count) {
        auto* node = static_cast<CZynOutlineNode*>(ReadNewObject(ar, RUNTIME_CLASS(CZynOutlineNode)).release());
        node->m_pParent = this;
        node->m_pOwner = m_pOwner;
        m_children.push_back(node);
    }
}

void CZynOutlineNode::OnInsertText(int offset, int count)
{
    CZynOutlineBaseNode::OnInsertText(offset, count);
    // The child is looked up once, while the offsets are still the old ones. Those that end before
    // the offset stay as they are.
    for (size_t n = FindChild(offset); n < m_children.size(); ++n)
        m_children[n]->OnInsertText(offset, count);
}

void CZynOutlineNode::OnDeleteText(int first, int end)
{
    CZynOutlineBaseNode::OnDeleteText(first, end);
    for (size_t n = FindChild(first); n < m_children.size(); ++n)
        m_children[n]->OnDeleteText(first, end);
}

void CZynOutlineNode::ShiftChildren(const CZynTextShifts& shifts, CZynOutlineChanges& changes)
{
    std::vector<CZynOutlineNode*> left;
    for (CZynOutlineNode* node : m_children) {
        // The header's start has to be taken before m_nStart changes. The end is shifted as the
        // offset behind the last character: when it falls on the same offset as the start, say 10,
        // m_nEnd becomes 9, and a node that ends before it starts has no text left.
        const int nameStart = shifts.ShiftStart(node->m_nStart - node->m_nNameLength);
        node->m_nStart = shifts.ShiftStart(node->m_nStart);
        node->m_nNameLength = node->m_nStart - nameStart;
        node->m_nEnd = shifts.ShiftEnd(node->m_nEnd + 1) - 1;
        node->ShiftChildren(shifts, changes);
        if (node->m_nEnd >= node->m_nStart) {
            left.push_back(node);
        } else {
            node->m_pParent = nullptr;
            changes.m_removed.emplace_back(node);
        }
    }
    m_children = std::move(left);
}

void CZynOutlineNode::SetCollapsed(BOOL collapsed)
{
    CZynOutlineBaseNode::SetCollapsed(collapsed);
    Changed();
}

CZynOutlineNode* CZynOutlineNode::AddNode(const CZynOutlineBaseNode& node, CZynOutlineChanges* changes)
{
    auto* newNode = new CZynOutlineNode;
    newNode->CopyFrom(&node);
    InsertNode(newNode, changes);
    return newNode;
}

void CZynOutlineNode::InsertNode(CZynOutlineNode* node, CZynOutlineChanges* changes)
{
    // With children [0, 4], [6, 9] and [12, 20], a node [5, 15] takes in [6, 9], while [12, 20]
    // overlaps it partly and is removed. n stays put, so the children that [12, 20] leaves behind
    // come next: [13, 14] would go into the node, [16, 18] would end the loop. A node with the
    // same range as a child goes into that child, since that test comes first.
    size_t n = FindChild(node->m_nStart);
    while (n < m_children.size() && m_children[n]->m_nStart <= node->m_nEnd) {
        CZynOutlineNode* child = m_children[n];
        if (node->CompareRange(child->m_nStart, child->m_nEnd) == Inside) {
            child->InsertNode(node, changes);
            return;
        }
        if (child->CompareRange(node->m_nStart, node->m_nEnd) == Inside) {
            m_children.erase(m_children.begin() + ptrdiff_t(n));
            node->m_children.push_back(child);
            child->m_pParent = node;
        } else {
            RemoveNode(n, changes); // its children are looked at next
        }
    }
    node->m_pParent = this;
    node->m_pOwner = m_pOwner;
    m_children.insert(m_children.begin() + ptrdiff_t(n), node);
    if (changes)
        changes->m_added.push_back(node);
    Changed();
}

void CZynOutlineNode::RemoveNode(size_t child, CZynOutlineChanges* changes, BOOL keepChildren)
{
    std::unique_ptr<CZynOutlineNode> node(m_children[child]);
    auto it = m_children.erase(m_children.begin() + ptrdiff_t(child));
    if (!keepChildren) {
        for (CZynOutlineNode* inner : node->m_children)
            inner->m_pParent = this;
        m_children.insert(it, node->m_children.begin(), node->m_children.end());
        // Without this the destructor would delete the children that have just moved up.
        node->m_children.clear();
    }
    node->m_pParent = nullptr;
    if (changes) {
        // A node that was added and removed under the same changes must not stay listed as added.
        std::erase(changes->m_added, node.get());
        changes->m_removed.push_back(std::move(node));
    }
    Changed();
}

void CZynOutlineNode::RemoveNodesInRange(int firstOffset, int last, CZynOutlineChanges* changes)
{
    const auto isAt = [&](size_t n, int position) {
        return n < m_children.size() && m_children[n]->CompareRange(firstOffset, last) == position;
    };
    // One may reach into the range at each end; those between them go together.
    size_t n = FindChild(firstOffset);
    if (isAt(n, Partly))
        m_children[n++]->RemoveNodesInRange(firstOffset, last, changes);
    size_t end = n;
    while (isAt(end, Inside))
        ++end;
    if (isAt(end, Partly))
        m_children[end]->RemoveNodesInRange(firstOffset, last, changes);
    if (n == end)
        return;
    const auto first = m_children.begin() + ptrdiff_t(n);
    const std::vector<CZynOutlineNode*> removed(first, first + ptrdiff_t(end - n));
    m_children.erase(first, first + ptrdiff_t(end - n));
    for (CZynOutlineNode* node : removed) {
        node->m_pParent = nullptr;
        if (changes)
            changes->m_removed.emplace_back(node);
        else
            delete node;
    }
    // Those just removed are known by their missing parent, which is why it was cleared above.
    if (changes)
        std::erase_if(changes->m_added, [](const CZynOutlineNode* node) { return !node->m_pParent; });
    Changed();
}
