// Blocks that can be collapsed: finding them, folding them, and the margin that shows them.

#include <algorithm>
#include <climits>

#include "core/ZynSystemInfo.h"
#include "drawing/ZynGdiPainter.h"
#include "editor/ZynEditCtrl.h"
#include "editor/ZynEditMarker.h"
#include "editor/ZynOutlineNode.h"
#include "editor/ZynOutlineParser.h"
#include "theme/ZynVisualManager.h"

namespace
{

BOOL Take(CString& strText, LPCTSTR lpszTag, CString& strValue, BOOL bUnescape = FALSE)
{
    return CZynSystemInfo::ExtractTag(strText, lpszTag, strValue, bUnescape);
}

BOOL TakeBool(CString& strText, LPCTSTR lpszTag, BOOL bDefault)
{
    CString strValue;
    return Take(strText, lpszTag, strValue) ? strValue.CompareNoCase(u"TRUE") == 0 : bDefault;
}

}

// --- The tree and its parser

void CZynEditCtrl::InitializeOutlining()
{
    if (!m_pOutlineRoot) {
        m_pOutlineRoot = new CZynOutlineNode;
        m_pOutlineRoot->m_bCollapsed = FALSE;
        m_pOutlineRoot->m_pOwner = this;
    }
    if (!m_pOutlineParser && (m_pOutlineParser = CreateOutlineParser())) {
        m_pOutlineParser->m_pOwner = this;
        m_pOutlineParser->SetDefaults();
        m_pOutlineParser->m_strWordDelimiters = m_strWordDelimiters;
    }
}

void CZynEditCtrl::DeleteOutlineData()
{
    delete m_pOutlineRoot;
    m_pOutlineRoot = nullptr;
    delete m_pOutlineParser;
    m_pOutlineParser = nullptr;
}

CZynOutlineParser* CZynEditCtrl::CreateOutlineParser()
{
    return new CZynOutlineParser;
}

BOOL CZynEditCtrl::LoadOutlineSettings(const CString& strSettings)
{
    if (!m_pOutlineParser)
        return TRUE;
    if (m_pOutlineRoot)
        m_pOutlineRoot->DeleteChildren();
    OnCollapsedRangesChanged();
    m_pOutlineParser->RemoveAllBlockTypes();

    CString strText = strSettings, strList, strItem, strValue;
    if (Take(strText, u"EscapeSequences", strList))
        while (Take(strList, u"EscapeSequence", strValue, TRUE))
            m_pOutlineParser->AddEscapeSequence(strValue);
    if (Take(strText, u"BLOCKS", strList)) {
        while (Take(strList, u"BLOCK", strItem)) {
            CZynOutlineParser::BlockType type;
            if (!Take(strItem, u"Start", type.m_strStart, TRUE) || !Take(strItem, u"End", type.m_strEnd, TRUE))
                break;
            if (Take(strItem, u"ReplaceString", strValue, TRUE))
                type.m_strReplace = strValue;
            type.m_bNested = TakeBool(strItem, u"AllowNestedBlocks", TRUE);
            type.m_bIgnore = TakeBool(strItem, u"Ignore", FALSE);
            type.m_bOneLine = TakeBool(strItem, u"OneLine", FALSE);
            CString strKeywords;
            if (Take(strItem, u"KEYWORDS", strKeywords))
                while (Take(strKeywords, u"Keyword", strValue))
                    type.m_keywords.push_back(strValue);
            m_pOutlineParser->AddBlockType(type);
        }
    }
    m_pOutlineParser->m_strWordDelimiters = m_strWordDelimiters;
    m_pOutlineParser->m_bCaseSensitive = TakeBool(strText, u"CaseSensitive", TRUE);
    m_pOutlineParser->m_bWholeWords = TakeBool(strText, u"WholeWords", FALSE);
    return TRUE;
}

BOOL CZynEditCtrl::IsOutlineChar(char16_t ch) const
{
    return m_pOutlineParser && m_pOutlineParser->IsBlockChar(ch);
}

// --- Changes of the text

void CZynEditCtrl::OnInsertTextRange(int nStart, int nEnd)
{
    const int nCount = nEnd - nStart;
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* pMarker = dynamic_cast<CZynHiliteMarker*>(m_markers.GetNext(pos));
        if (!pMarker || pMarker->m_nEnd <= nStart || !CanMoveMarker(pMarker))
            continue;
        if (pMarker->m_nStart >= nStart)
            pMarker->m_nStart += nCount;
        pMarker->m_nEnd += nCount;
    }
    if (m_bManyChanges)
        ShiftOutline(nStart, nCount, 0);
    else if (m_pOutlineRoot)
        m_pOutlineRoot->OnInsertText(nStart, nCount);
}

void CZynEditCtrl::OnDeleteTextRange(int nStart, int nEnd)
{
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        const POSITION posMarker = pos;
        auto* pMarker = dynamic_cast<CZynHiliteMarker*>(m_markers.GetNext(pos));
        if (!pMarker)
            continue;
        const int nPosition = pMarker->IsInOffsetRange(nStart, nEnd);
        if (nPosition == CZynEditMarker::Inside) {
            if (CanRemoveMarker(pMarker))
                RemoveMarker(posMarker);
        } else if (CanMoveMarker(pMarker)) {
            if (nPosition == CZynEditMarker::Partly) {
                pMarker->UpdateOffsetRange(nStart, nEnd);
            } else if (pMarker->m_nStart >= nEnd) {
                pMarker->m_nStart -= nEnd - nStart;
                pMarker->m_nEnd -= nEnd - nStart;
            }
        }
    }
    if (m_bManyChanges) {
        ShiftOutline(nStart, 0, nEnd - nStart);
        return;
    }
    if (!m_pOutlineRoot || m_pOutlineRoot->m_children.empty())
        return;
    CZynOutlineChanges changes;
    m_pOutlineRoot->RemoveNodesInRange(nStart, nEnd - 1, &changes);
    m_pOutlineRoot->OnDeleteText(nStart, nEnd);
    OnCollapsedRangesChanged();
    for (const auto& pNode : changes.m_removed)
        OnOutlineNodeRemoved(pNode.get());
}

void CZynEditCtrl::ShiftOutline(int nOffset, int nInserted, int nRemoved)
{
    if (m_outlineShifts.Add(nOffset, nInserted, nRemoved))
        return;
    EndManyChanges();
    BeginManyChanges();
    m_outlineShifts.Add(nOffset, nInserted, nRemoved);
}

void CZynEditCtrl::BeginManyChanges()
{
    m_bManyChanges = TRUE;
    OnCollapsedRangesChanged();
}

void CZynEditCtrl::EndManyChanges()
{
    m_bManyChanges = FALSE;
    OnCollapsedRangesChanged();
    const CZynTextShifts shifts = std::exchange(m_outlineShifts, CZynTextShifts());
    if (shifts.IsEmpty() || !m_pOutlineRoot)
        return;
    CZynOutlineChanges changes;
    m_pOutlineRoot->ShiftChildren(shifts, changes);
    for (const auto& pNode : changes.m_removed)
        OnOutlineNodeRemoved(pNode.get());
}

void CZynEditCtrl::EnableOutlining(BOOL bEnable)
{
    if (!m_bOutlining == !bEnable)
        return;
    m_bOutlining = bEnable;
    OnCollapsedRangesChanged();
    if (m_hWnd)
        RefreshLayout();
}

void CZynEditCtrl::EnableAutoOutlining(BOOL bEnable, BOOL bUpdateNow)
{
    m_bAutoOutlining = bEnable;
    if (bEnable && bUpdateNow)
        UpdateAutoOutliningRange();
}

BOOL CZynEditCtrl::UpdateAutoOutliningRange(int nStart, int nEnd)
{
    nStart = std::max(nStart, 0);
    return UpdateAutoOutlining(nStart, (nEnd == -1 ? m_text.GetLength() : nEnd) - nStart);
}

BOOL CZynEditCtrl::UpdateAutoOutlining(int nStart, int nLength, BOOL bRedrawToEnd)
{
    ClearHotOutlineButton();
    if (!m_bOutlining || !m_bAutoOutlining || !m_bOutlineParser || !m_pOutlineParser || !m_pOutlineRoot || nStart < 0 ||
        nLength < 0 || nStart + nLength > m_text.GetLength())
        return FALSE;
    // Nobody waits for the blocks of a large text at a key: they come when the keys rest.
    constexpr int atOnce = 200000;
    const bool bWhole = nStart == 0 && nLength == m_text.GetLength();
    CZynOutlineChanges changes;
    if ((m_bOutlineBehind && !bWhole) || !m_pOutlineParser->Parse(m_text, nStart, nLength, m_pOutlineRoot, changes,
                                                                  bWhole || !m_hWnd ? INT_MAX : atOnce)) {
        m_bOutlineBehind = TRUE;
        SetTimer(OutlineTimer, 500, nullptr);
        return FALSE;
    }
    if (std::exchange(m_bOutlineBehind, FALSE))
        KillTimer(OutlineTimer);
    const bool bCollapsed =
        std::any_of(changes.m_removed.begin(), changes.m_removed.end(),
                    [](const auto& p) { return p->m_bCollapsed; }) ||
        std::any_of(changes.m_added.begin(), changes.m_added.end(), [](const auto* p) { return p->m_bCollapsed; });
    OnCollapsedRangesChanged();
    ApplyOutlineChanges(changes, !bCollapsed);
    if (bCollapsed && m_hWnd)
        RefreshLayout();
    else if (bRedrawToEnd)
        RedrawTextRange(nStart, m_text.GetLength());
    return TRUE;
}

void CZynEditCtrl::ApplyOutlineChanges(CZynOutlineChanges& changes, BOOL bRedraw)
{
    if (changes.IsEmpty())
        return;
    for (CZynOutlineNode* pNode : changes.m_added)
        OnOutlineNodeAdded(pNode);
    for (const auto& pNode : changes.m_removed)
        OnOutlineNodeRemoved(pNode.get());
    changes.m_added.clear();
    changes.m_removed.clear();
    if (!bRedraw || !m_hWnd || !m_bOutlineMargin)
        return;
    CRect rect;
    GetClientRect(&rect);
    rect.right = m_rectText.left;
    InvalidateRect(&rect, FALSE);
}

// --- Finding nodes

void CZynEditCtrl::CollectCollapsedRanges(std::vector<CZynEditRange>& ranges) const
{
    m_collapsedNodes.clear();
    if (!m_pOutlineRoot)
        return;
    m_pOutlineRoot->ForEach(0, INT_MAX, [&](CZynOutlineNode* pNode) {
        if (!pNode->m_bCollapsed || !pNode->IsComplete())
            return true;
        ranges.push_back({pNode->m_nStart, std::min(pNode->m_nEnd, m_text.GetLength() - 1)});
        m_collapsedNodes.push_back(pNode);
        return false;
    });
}

CZynOutlineNode* CZynEditCtrl::GetCollapsedBlockAt(int nOffset) const
{
    const CZynEditRange* pRange = FindCollapsedRange(nOffset);
    return pRange ? m_collapsedNodes[size_t(pRange - GetCollapsedRanges().data())] : nullptr;
}

CZynOutlineNode* CZynEditCtrl::FindNodeAt(int nOffset) const
{
    CZynOutlineNode* pFound = nullptr;
    if (m_pOutlineRoot)
        m_pOutlineRoot->ForEach(nOffset, nOffset, [&](CZynOutlineNode* pNode) {
            if (pNode->IsComplete())
                pFound = pNode;
            return true;
        });
    return pFound;
}

CZynOutlineNode* CZynEditCtrl::FindNodeStartingOnLine(int nOffset) const
{
    if (!m_pOutlineRoot)
        return nullptr;
    const int nStart = GetLineStart(nOffset, TRUE);
    const int nEnd = GetLineEnd(nOffset, TRUE);
    CZynOutlineNode* pFirst = nullptr;
    CZynOutlineNode* pPreferred = nullptr; // a collapsed one, or where the caret is
    m_pOutlineRoot->ForEach(nStart, nEnd, [&](CZynOutlineNode* pNode) {
        if (pNode->m_nStart >= nStart && pNode->IsComplete()) {
            if (!pFirst)
                pFirst = pNode;
            if (!pPreferred && pNode->m_bCollapsed)
                pPreferred = pNode;
        }
        return !pNode->m_bCollapsed;
    });
    return pPreferred ? pPreferred : pFirst;
}

CZynOutlineNode* CZynEditCtrl::HitTestOutlineNode(CPoint point) const
{
    CPoint ptText = point;
    const int nOffset = HitTest(ptText);
    if (nOffset == -1)
        return nullptr;
    // A point in the right half of a box is nearer to what comes behind it.
    for (int n : {nOffset, nOffset - 1}) {
        CZynOutlineNode* pNode = GetCollapsedBlockAt(n);
        if (pNode && GetCollapsedTextRect(nullptr, pNode, OffsetToPoint(pNode->m_nStart)).PtInRect(point))
            return pNode;
    }
    return nullptr;
}

// --- Collapsing and expanding

BOOL CZynEditCtrl::ToggleNode(CZynOutlineNode* pNode, BOOL bRedraw)
{
    if (!pNode || !pNode->IsComplete())
        return FALSE;
    const bool bCaretInside = !pNode->m_bCollapsed && m_nCaret > pNode->m_nStart && m_nCaret <= pNode->m_nEnd;
    pNode->SetCollapsed(!pNode->m_bCollapsed);
    OnCollapsedRangesChanged();
    if (bCaretInside)
        SetCaret(GetLineStart(pNode->m_nStart, TRUE), FALSE, FALSE, TRUE);
    if (!m_hWnd)
        return TRUE;
    m_nFirstVisibleOffset = GetLineStart(m_nFirstVisibleOffset, TRUE);
    ClearHotOutlineButton(FALSE);
    RecalcLayout();
    SetCaret(m_nCaret, FALSE, FALSE, FALSE);
    if (bRedraw)
        Invalidate(FALSE);
    return TRUE;
}

BOOL CZynEditCtrl::ToggleNodeAtLine(int nOffset)
{
    return m_bOutlining && ToggleNode(FindNodeStartingOnLine(nOffset));
}

void CZynEditCtrl::ToggleOutlining()
{
    if (!m_bOutlining || !m_pOutlineRoot)
        return;
    const CZynEditRange sel = GetSelRange();
    std::vector<CZynOutlineNode*> nodes;
    if (sel.m_nStart != -1 && GetLineStart(sel.m_nStart) != GetLineStart(sel.m_nEnd))
        m_pOutlineRoot->ForEach(sel.m_nStart, sel.m_nEnd, [&](CZynOutlineNode* pNode) {
            if (pNode->IsComplete() && pNode->m_nStart >= sel.m_nStart && pNode->m_nEnd <= sel.m_nEnd)
                nodes.push_back(pNode);
            return true;
        });
    if (nodes.empty()) {
        CZynOutlineNode* pNode = FindNodeAt(m_nCaret);
        ToggleNode(pNode ? pNode : FindNodeStartingOnLine(m_nCaret));
        return;
    }
    const bool bCollapse = std::none_of(nodes.begin(), nodes.end(), [](const auto* p) { return p->m_bCollapsed; });
    for (CZynOutlineNode* pNode : nodes)
        pNode->SetCollapsed(bCollapse);
    OnCollapsedRangesChanged();
    if (const CZynEditRange* pRange = FindCollapsedRange(m_nCaret); pRange && m_nCaret > pRange->m_nStart)
        m_nCaret = pRange->m_nStart;
    m_nFirstVisibleOffset = GetLineStart(m_nFirstVisibleOffset, TRUE);
    RefreshLayout();
}

BOOL CZynEditCtrl::ExpandRange(int nStart, int nEnd, BOOL bRedraw)
{
    if (!m_pOutlineRoot || !m_bOutlining)
        return FALSE;
    bool bExpanded = false;
    m_pOutlineRoot->ForEach(nStart, std::max(nStart, nEnd), [&](CZynOutlineNode* pNode) {
        if (pNode->m_bCollapsed) {
            pNode->m_bCollapsed = FALSE;
            bExpanded = true;
        }
        return true;
    });
    if (!bExpanded)
        return FALSE;
    OnCollapsedRangesChanged();
    if (m_hWnd) {
        RecalcLayout();
        SetCaret(m_nCaret, FALSE, FALSE, FALSE);
        if (bRedraw)
            Invalidate(FALSE);
    }
    return TRUE;
}

BOOL CZynEditCtrl::ExpandLine(int nLine)
{
    const int nOffset = LineToOffset(nLine);
    return nOffset != -1 && ExpandRange(nOffset, GetLineEnd(nOffset));
}

// --- The box in place of a collapsed block

int CZynEditCtrl::GetCollapsedWidth(int nStart) const
{
    const CZynOutlineNode* pNode = GetCollapsedBlockAt(nStart);
    if (!pNode)
        return 0;
    int nWidth = 4; // frame and a pixel of air on both sides
    for (int n = 0; n < pNode->m_strReplace.GetLength(); ++n)
        nWidth += GetCharWidth(pNode->m_strReplace[n]);
    return nWidth;
}

int CZynEditCtrl::GetCollapsedColumns(int nStart) const
{
    const CZynOutlineNode* pNode = GetCollapsedBlockAt(nStart);
    return pNode ? pNode->m_strReplace.GetLength() : 0;
}

CRect CZynEditCtrl::GetCollapsedTextRect(CDC*, const CZynOutlineNode* pNode, CPoint point) const
{
    return CRect(point, CSize(GetCollapsedWidth(pNode->m_nStart), m_nLineHeight));
}

void CZynEditCtrl::DrawCollapsedText(CDC* pDC, const CZynOutlineNode* pNode, CRect rect, COLORREF clrText,
                                     COLORREF clrBack)
{
    if (clrBack != COLORREF(-1))
        pDC->FillSolidRect(&rect, clrBack);
    const COLORREF clrFrame = GetDimTextColor();
    pDC->Draw3dRect(&rect, clrFrame, clrFrame);
    const COLORREF clrOld = pDC->SetTextColor(clrText == GetDefaultTextColor() ? clrFrame : clrText);
    pDC->TextOut(rect.left + 2, rect.top + m_nLineSpacing / 2, pNode->m_strReplace);
    pDC->SetTextColor(clrOld);
}

// --- The margin

void CZynEditCtrl::OnDrawOutlineMargin(CDC* pDC, CRect rect)
{
    m_outlineButtons.clear();
    if (!m_bOutlining || !m_pOutlineRoot || m_nLineHeight == 0)
        return;
    const int nFirst = LineToOffset(m_nFirstVisibleLine, TRUE);
    const int nLines = (m_rectText.Height() + m_nLineHeight - 1) / m_nLineHeight;
    const int nLastLine = std::min(m_nFirstVisibleLine + nLines, GetLineCount(TRUE)) - 1;
    if (nFirst == -1 || nLastLine < m_nFirstVisibleLine)
        return;
    struct Span {
        const CZynOutlineNode* pNode;
        int nFirst, nLast; // visible lines
    };
    std::vector<Span> spans;
    m_pOutlineRoot->ForEach(nFirst, GetLineEnd(LineToOffset(nLastLine, TRUE), TRUE), [&](CZynOutlineNode* pNode) {
        if (pNode->IsComplete())
            spans.push_back({pNode, OffsetToLine(pNode->m_nStart, TRUE), OffsetToLine(pNode->m_nEnd, TRUE)});
        return !pNode->m_bCollapsed;
    });
    const auto lineTop = [&](int nLine) { return m_rectText.top + (nLine - m_nFirstVisibleLine) * m_nLineHeight; };

    int nOffset = nFirst;
    for (int nLine = m_nFirstVisibleLine; nLine <= nLastLine; ++nLine) {
        const CRect rectLine(rect.left, lineTop(nLine), rect.right, lineTop(nLine) + m_nLineHeight);
        const CZynOutlineNode* pStart = nullptr;
        bool bPass = false, bEnd = false, bContinues = false;
        for (const Span& span : spans) {
            bPass = bPass || (span.nFirst < nLine && span.nLast > nLine);
            bEnd = bEnd || (span.nFirst < nLine && span.nLast == nLine);
            if (span.nFirst == nLine) {
                pStart = span.pNode;
                bContinues = bContinues || span.nLast > nLine;
            }
        }
        const bool bHot = m_nHotOutlineButton == int(m_outlineButtons.size()) && pStart;
        if (bPass || bEnd || bContinues)
            DrawOutlineTreeLines(pDC, rectLine, bContinues, bPass, bEnd, bHot);
        if (pStart) {
            pStart = FindNodeStartingOnLine(nOffset);
            if (pStart) {
                const int nBottom = lineTop(OffsetToLine(pStart->m_nEnd, TRUE)) + m_nLineHeight;
                m_outlineButtons.emplace_back(rectLine,
                                              CRect(m_rectText.left, rectLine.top, m_rectText.right, nBottom));
                DrawOutlineMarginItem(pDC, rectLine, pStart->m_bCollapsed, bHot);
            }
        }
        nOffset = GetLineEnd(nOffset, TRUE) + 1;
    }
}

void CZynEditCtrl::DrawOutlineMarginItem(CDC* pDC, CRect rect, BOOL bCollapsed, BOOL bHot)
{
    const BOOL bFlat = m_bFlatOutline || CZynVisualManager::GetInstance()->IsEditorFlatLook(this);
    if (bFlat && !bCollapsed && !bHot)
        return;
    const int nHalf = std::min(ScaleValue(4), (std::min(rect.Width(), rect.Height()) - 2) / 2);
    const int nPen = std::max(1, ScaleValue(1));
    const CPoint center(rect.left + rect.Width() / 2, rect.top + rect.Height() / 2);
    const CRect rectBox(center.x - nHalf, center.y - nHalf, center.x + nHalf + 1, center.y + nHalf + 1);
    const COLORREF clr = bHot ? GetDefaultTextColor() : GetDimTextColor();
    pDC->FillSolidRect(&rectBox, clr);
    CRect rectInside = rectBox;
    rectInside.DeflateRect(nPen, nPen);
    pDC->FillSolidRect(&rectInside, GetDefaultBackColor());
    rectInside.DeflateRect(nPen, nPen);
    const int nOff = nPen / 2;
    pDC->FillSolidRect(rectInside.left, center.y - nOff, rectInside.Width(), nPen, clr);
    if (bCollapsed)
        pDC->FillSolidRect(center.x - nOff, rectInside.top, nPen, rectInside.Height(), clr);
}

void CZynEditCtrl::DrawOutlineTreeLines(CDC* pDC, CRect rect, BOOL bStart, BOOL bPass, BOOL bEnd, BOOL)
{
    const int nPen = std::max(1, ScaleValue(1));
    const int x = rect.left + rect.Width() / 2 - nPen / 2;
    const int y = rect.top + rect.Height() / 2;
    const COLORREF clr = GetDimTextColor();
    const int nTop = bPass || bEnd ? rect.top : y;
    const int nBottom = bPass || bStart ? rect.bottom : y;
    pDC->FillSolidRect(x, nTop, nPen, nBottom - nTop, clr);
    if (bEnd)
        pDC->FillSolidRect(x, y, std::max(3, rect.Width() / 3), nPen, clr);
}

void CZynEditCtrl::OnFillHighlightedBlock(CDC* pDC, CRect rect)
{
    const BOOL bOn = m_nOutlineMarginMode == 2 ? CZynVisualManager::GetInstance()->ResolveEditorAutoOption(this)
                                               : m_nOutlineMarginMode;
    if (!bOn || m_nHotOutlineButton < 0 || m_nHotOutlineButton >= int(m_outlineButtons.size()))
        return;
    if (!rect.IntersectRect(&rect, &m_outlineButtons[size_t(m_nHotOutlineButton)].second))
        return;
    const COLORREF clrBack = GetDefaultBackColor();
    pDC->FillSolidRect(&rect, m_bDarkBackground ? CZynGdiPainter::LighterColor(clrBack, 0.08)
                                                : CZynGdiPainter::DarkerColor(clrBack, 0.04));
    CZynVisualManager::GetInstance()->FillEditorOutlineArea(pDC, this, rect);
}

int CZynEditCtrl::HitTestOutlineButton(CPoint point) const
{
    for (size_t n = 0; n < m_outlineButtons.size(); ++n)
        if (m_outlineButtons[n].first.PtInRect(point))
            return int(n);
    return -1;
}

void CZynEditCtrl::TrackOutlineButton(CPoint point)
{
    const int nButton = m_bOutlining ? HitTestOutlineButton(point) : -1;
    if (nButton == m_nHotOutlineButton)
        return;
    m_nHotOutlineButton = nButton;
    if (m_hWnd)
        Invalidate(FALSE);
}

void CZynEditCtrl::ClearHotOutlineButton(BOOL bRedraw)
{
    if (m_nHotOutlineButton == -1)
        return;
    m_nHotOutlineButton = -1;
    if (bRedraw && m_hWnd)
        Invalidate(FALSE);
}
