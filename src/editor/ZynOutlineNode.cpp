#include "editor/ZynOutlineNode.h"

#include <algorithm>
#include <climits>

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
        LONG nStart, nEnd, nNameLength, bCollapsed, nBlockType, nFlags;
        ar >> nStart >> nEnd >> nNameLength >> bCollapsed >> m_strReplace >> nBlockType >> nFlags;
        m_nStart = nStart;
        m_nEnd = nEnd;
        m_nNameLength = nNameLength;
        m_bCollapsed = bCollapsed;
        m_nBlockType = nBlockType;
        m_nFlags = nFlags;
    }
    SerializeData(ar);
}

void CZynOutlineBaseNode::SerializeData(CArchive& ar)
{
    if (ar.IsStoring()) {
        ar << LONG(m_nData);
    } else {
        LONG nData = 0;
        ar >> nData;
        m_nData = nData;
    }
}

CZynOutlineBaseNode* CZynOutlineBaseNode::Assign(const CZynOutlineBaseNode* pOther)
{
    if (pOther && pOther != this)
        CopyFrom(pOther);
    return this;
}

void CZynOutlineBaseNode::CopyFrom(const CZynOutlineBaseNode* pOther)
{
    m_nStart = pOther->m_nStart;
    m_nEnd = pOther->m_nEnd;
    m_nNameLength = pOther->m_nNameLength;
    m_bCollapsed = pOther->m_bCollapsed;
    m_strReplace = pOther->m_strReplace;
    m_nBlockType = pOther->m_nBlockType;
    m_nFlags = pOther->m_nFlags;
    SetData(pOther->m_nData);
}

void CZynOutlineBaseNode::Offset(int nDelta)
{
    m_nStart += nDelta;
    m_nEnd += nDelta;
}

int CZynOutlineBaseNode::CompareRange(int nFirst, int nLast) const
{
    if (m_nStart > nLast || m_nEnd < nFirst)
        return Outside;
    return m_nStart >= nFirst && m_nEnd <= nLast ? Inside : Partly;
}

void CZynOutlineBaseNode::OnInsertText(int nOffset, int nCount)
{
    if ((m_nStart == -1 && m_nEnd == -1) || m_nEnd < nOffset)
        return;
    if (nOffset <= m_nStart) {
        if (nOffset > m_nStart - m_nNameLength)
            m_nNameLength += nCount;
        m_nStart += nCount;
    }
    m_nEnd += nCount;
}

void CZynOutlineBaseNode::OnDeleteText(int nFirst, int nEnd)
{
    if ((m_nStart == -1 && m_nEnd == -1) || m_nEnd < nFirst || (nFirst <= m_nStart && nEnd > m_nEnd))
        return;
    const int nCount = nEnd - nFirst;
    if (nFirst < m_nStart)
        m_nNameLength = std::max(
            0, m_nNameLength - std::max(0, std::min(nEnd, m_nStart) - std::max(nFirst, m_nStart - m_nNameLength)));
    if (nEnd <= m_nStart) {
        Offset(-nCount);
    } else {
        m_nStart = std::min(m_nStart, nFirst);
        m_nEnd = nEnd > m_nEnd ? nFirst - 1 : m_nEnd - nCount;
    }
}

void CZynOutlineBaseNode::SetCollapsed(BOOL bCollapsed)
{
    if (IsComplete())
        m_bCollapsed = bCollapsed;
}

// --- The tree

CZynOutlineNode::~CZynOutlineNode()
{
    DeleteChildren();
}

void CZynOutlineNode::DeleteChildren()
{
    for (CZynOutlineNode* pNode : std::exchange(m_children, {}))
        delete pNode;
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
    if (ar.IsLoading())
        DeleteChildren();
    CObList children;
    if (ar.IsStoring()) {
        for (CZynOutlineNode* pNode : m_children)
            children.AddTail(pNode);
        children.Serialize(ar);
        return;
    }
    children.Serialize(ar);
    // The stream may hold anything: only nodes, and each of them once.
    while (!children.IsEmpty()) {
        CObject* pObject = children.RemoveHead();
        auto* pNode = dynamic_cast<CZynOutlineNode*>(pObject);
        if (!pNode || pNode == this || pNode->m_pParent) {
            if (pObject && !pNode)
                delete pObject;
            continue;
        }
        pNode->m_pParent = this;
        pNode->m_pOwner = m_pOwner;
        m_children.push_back(pNode);
    }
}

void CZynOutlineNode::OnInsertText(int nOffset, int nCount)
{
    CZynOutlineBaseNode::OnInsertText(nOffset, nCount);
    for (size_t n = FindChild(nOffset); n < m_children.size(); ++n)
        m_children[n]->OnInsertText(nOffset, nCount);
}

void CZynOutlineNode::OnDeleteText(int nFirst, int nEnd)
{
    CZynOutlineBaseNode::OnDeleteText(nFirst, nEnd);
    for (size_t n = FindChild(nFirst); n < m_children.size(); ++n)
        m_children[n]->OnDeleteText(nFirst, nEnd);
}

void CZynOutlineNode::ShiftChildren(const CZynTextShifts& shifts, CZynOutlineChanges& changes)
{
    std::vector<CZynOutlineNode*> left;
    for (CZynOutlineNode* pNode : m_children) {
        const int nNameStart = shifts.ShiftStart(pNode->m_nStart - pNode->m_nNameLength);
        pNode->m_nStart = shifts.ShiftStart(pNode->m_nStart);
        pNode->m_nNameLength = pNode->m_nStart - nNameStart;
        pNode->m_nEnd = shifts.ShiftEnd(pNode->m_nEnd + 1) - 1;
        pNode->ShiftChildren(shifts, changes);
        if (pNode->m_nEnd >= pNode->m_nStart) {
            left.push_back(pNode);
        } else {
            pNode->m_pParent = nullptr;
            changes.m_removed.emplace_back(pNode);
        }
    }
    m_children = std::move(left);
}

void CZynOutlineNode::SetCollapsed(BOOL bCollapsed)
{
    CZynOutlineBaseNode::SetCollapsed(bCollapsed);
    Changed();
}

CZynOutlineNode* CZynOutlineNode::AddNode(const CZynOutlineBaseNode& node, CZynOutlineChanges* pChanges)
{
    auto* pNode = new CZynOutlineNode;
    pNode->CopyFrom(&node);
    InsertNode(pNode, pChanges);
    return pNode;
}

void CZynOutlineNode::InsertNode(CZynOutlineNode* pNode, CZynOutlineChanges* pChanges)
{
    size_t n = FindChild(pNode->m_nStart);
    while (n < m_children.size() && m_children[n]->m_nStart <= pNode->m_nEnd) {
        CZynOutlineNode* pChild = m_children[n];
        if (pNode->CompareRange(pChild->m_nStart, pChild->m_nEnd) == Inside) {
            pChild->InsertNode(pNode, pChanges);
            return;
        }
        if (pChild->CompareRange(pNode->m_nStart, pNode->m_nEnd) == Inside) {
            m_children.erase(m_children.begin() + ptrdiff_t(n));
            pNode->m_children.push_back(pChild);
            pChild->m_pParent = pNode;
        } else {
            RemoveNode(n, pChanges); // its children are looked at next
        }
    }
    pNode->m_pParent = this;
    pNode->m_pOwner = m_pOwner;
    m_children.insert(m_children.begin() + ptrdiff_t(n), pNode);
    if (pChanges)
        pChanges->m_added.push_back(pNode);
    Changed();
}

void CZynOutlineNode::RemoveNode(size_t nChild, CZynOutlineChanges* pChanges, BOOL bKeepChildren)
{
    std::unique_ptr<CZynOutlineNode> pNode(m_children[nChild]);
    auto it = m_children.erase(m_children.begin() + ptrdiff_t(nChild));
    if (!bKeepChildren) {
        for (CZynOutlineNode* pChild : pNode->m_children)
            pChild->m_pParent = this;
        m_children.insert(it, pNode->m_children.begin(), pNode->m_children.end());
        pNode->m_children.clear();
    }
    pNode->m_pParent = nullptr;
    if (pChanges) {
        std::erase(pChanges->m_added, pNode.get());
        pChanges->m_removed.push_back(std::move(pNode));
    }
    Changed();
}

void CZynOutlineNode::RemoveNodesInRange(int nFirst, int nLast, CZynOutlineChanges* pChanges)
{
    const auto isAt = [&](size_t n, int nPosition) {
        return n < m_children.size() && m_children[n]->CompareRange(nFirst, nLast) == nPosition;
    };
    // One may reach into the range at each end; those between them go together.
    size_t n = FindChild(nFirst);
    if (isAt(n, Partly))
        m_children[n++]->RemoveNodesInRange(nFirst, nLast, pChanges);
    size_t nEnd = n;
    while (isAt(nEnd, Inside))
        ++nEnd;
    if (isAt(nEnd, Partly))
        m_children[nEnd]->RemoveNodesInRange(nFirst, nLast, pChanges);
    if (n == nEnd)
        return;
    const auto first = m_children.begin() + ptrdiff_t(n);
    const std::vector<CZynOutlineNode*> removed(first, first + ptrdiff_t(nEnd - n));
    m_children.erase(first, first + ptrdiff_t(nEnd - n));
    for (CZynOutlineNode* pNode : removed) {
        pNode->m_pParent = nullptr;
        if (pChanges)
            pChanges->m_removed.emplace_back(pNode);
        else
            delete pNode;
    }
    if (pChanges)
        std::erase_if(pChanges->m_added, [](const CZynOutlineNode* pNode) { return !pNode->m_pParent; });
    Changed();
}
