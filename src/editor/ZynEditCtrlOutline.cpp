// Blocks that can be collapsed: finding them, folding them, and the margin that shows them.

#include <algorithm>
#include <climits>

#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "editor/ZynEditCtrl.h"
#include "editor/ZynEditMarker.h"
#include "editor/ZynOutlineNode.h"
#include "editor/ZynOutlineParser.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Callers loop on this to read lists, so a hit has to be cut out of text, otherwise the same tag
// would be found again and the loop wouldn't end. That's also why text is passed by reference.
BOOL Take(CString& text, LPCTSTR tag, CString& value, BOOL unescape = FALSE)
{
    return CZynSystemInfo::ExtractTag(text, tag, value, unescape);
}

// The default counts only for a missing tag. A tag that is there but holds anything except TRUE,
// in upper or lower case, gives FALSE: "yes" is FALSE even where the default is TRUE.
BOOL TakeBool(CString& text, LPCTSTR tag, BOOL isDefault)
{
    CString value;
    return Take(text, tag, value) ? value.CompareNoCase(u"TRUE") == 0 : isDefault;
}

}

// --- The tree and its parser

void CZynEditCtrl::InitializeOutlining()
{
    // Root and parser are tested separately, so a second call keeps an existing tree and creates
    // just what is absent.
    if (!m_pOutlineRoot) {
        m_pOutlineRoot = new CZynOutlineNode;
        m_pOutlineRoot->m_bCollapsed = FALSE;
        m_pOutlineRoot->m_pOwner = this;
    }
    // CreateOutlineParser may give null, which the code that uses the parser tests for. The
    // delimiters come after SetDefaults, so that the editor's own ones are what remains.
    if (!m_pOutlineParser && (m_pOutlineParser = CreateOutlineParser())) {
        m_pOutlineParser->m_pOwner = this;
        m_pOutlineParser->SetDefaults();
        m_pOutlineParser->m_strWordDelimiters = m_strWordDelimiters;
    }
}

// The editor owns both objects. With the pointers back at null another call does nothing, and
// InitializeOutlining can build them anew.
void CZynEditCtrl::DeleteOutlineData()
{
    delete m_pOutlineRoot;
    m_pOutlineRoot = nullptr;
    delete m_pOutlineParser;
    m_pOutlineParser = nullptr;
}

// The caller becomes the owner; DeleteOutlineData deletes the parser later.
CZynOutlineParser* CZynEditCtrl::CreateOutlineParser()
{
    return new CZynOutlineParser;
}

// Replaces the block types and drops all nodes, because these were found with the old rules.
// Nothing is parsed here: the tree stays empty until UpdateAutoOutlining runs. Without a parser
// there is nothing to load, which counts as success.
BOOL CZynEditCtrl::LoadOutlineSettings(const CString& settings)
{
    if (!m_pOutlineParser)
        return TRUE;
    if (m_pOutlineRoot)
        m_pOutlineRoot->DeleteChildren();
    // m_collapsedNodes holds plain pointers to nodes that may just have been deleted, so the
    // ranges have to be collected again before anyone uses them.
    OnCollapsedRangesChanged();
    m_pOutlineParser->RemoveAllBlockTypes();

    // Reading uses up the text, therefore it works on a copy of the settings.
    CString text = settings, list, item, value;
    if (Take(text, u"EscapeSequences", list))
        while (Take(list, u"EscapeSequence", value, TRUE))
            m_pOutlineParser->AddEscapeSequence(value);
    if (Take(text, u"BLOCKS", list)) {
        while (Take(list, u"BLOCK", item)) {
            CZynOutlineParser::BlockType type;
            // A block without Start or End stops the reading: the types added before it stay,
            // those behind it aren't read.
            if (!Take(item, u"Start", type.m_strStart, TRUE) || !Take(item, u"End", type.m_strEnd, TRUE))
                break;
            if (Take(item, u"ReplaceString", value, TRUE))
                type.m_strReplace = value;
            type.m_bNested = TakeBool(item, u"AllowNestedBlocks", TRUE);
            type.m_bIgnore = TakeBool(item, u"Ignore", FALSE);
            type.m_bOneLine = TakeBool(item, u"OneLine", FALSE);
            CString keywords;
            if (Take(item, u"KEYWORDS", keywords))
                while (Take(keywords, u"Keyword", value))
                    type.m_keywords.push_back(value);
            m_pOutlineParser->AddBlockType(type);
        }
    }
    m_pOutlineParser->m_strWordDelimiters = m_strWordDelimiters;
    m_pOutlineParser->m_bCaseSensitive = TakeBool(text, u"CaseSensitive", TRUE);
    m_pOutlineParser->m_bWholeWords = TakeBool(text, u"WholeWords", FALSE);
    return TRUE;
}

BOOL CZynEditCtrl::IsOutlineChar(char16_t ch) const
{
    return m_pOutlineParser && m_pOutlineParser->IsBlockChar(ch);
}

// Between "void f()" and its brace: what is written there belongs to what stays visible.
BOOL CZynEditCtrl::IsBehindHeader(int offset) const
{
    // Starts at the innermost block around the offset and skips blanks; the answer is yes if they
    // reach up to the offset. For a node that starts at 8 and has its brace at 10 behind two
    // blanks, 9 and 10 are behind the header, but 8 is the start itself, and for 11 the loop stops
    // at the brace.
    const CZynOutlineNode* node = m_bAutoOutlining ? FindNodeAt(offset) : nullptr;
    int n = node ? node->m_nStart : offset;
    while (n < offset && m_strBlanks.Find(m_text[n]) >= 0)
        ++n;
    return node && node->m_nStart < offset && n == offset;
}

// --- Changes of the text

void CZynEditCtrl::OnInsertTextRange(int start, int end)
{
    // A marker that ends at or before the insertion stays, one that starts there or later moves,
    // and one around it grows. With 3 characters inserted, a marker from 10 to 20 becomes 13 to 23
    // for an insertion at 10, 10 to 23 at 15, and is unchanged at 20.
    const int count = end - start;
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* marker = dynamic_cast<CZynHiliteMarker*>(m_markers.GetNext(pos));
        if (!marker || marker->m_nEnd <= start || !CanMoveMarker(marker))
            continue;
        if (marker->m_nStart >= start)
            marker->m_nStart += count;
        marker->m_nEnd += count;
    }
    // During many changes the nodes keep their old offsets and the shift is just noted;
    // EndManyChanges applies the notes in one go.
    if (m_bManyChanges)
        ShiftOutline(start, count, 0);
    else if (m_pOutlineRoot)
        m_pOutlineRoot->OnInsertText(start, count);
}

void CZynEditCtrl::OnDeleteTextRange(int start, int end)
{
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        // GetNext moves pos on, so the marker's own position is kept for RemoveMarker and the loop
        // goes on from a position that wasn't removed.
        const POSITION posMarker = pos;
        auto* marker = dynamic_cast<CZynHiliteMarker*>(m_markers.GetNext(pos));
        if (!marker)
            continue;
        const int position = marker->IsInOffsetRange(start, end);
        if (position == CZynEditMarker::Inside) {
            if (CanRemoveMarker(marker))
                RemoveMarker(posMarker);
        } else if (CanMoveMarker(marker)) {
            if (position == CZynEditMarker::Partly) {
                marker->UpdateOffsetRange(start, end);
            } else if (marker->m_nStart >= end) {
                // Entirely behind the deleted text: deleting 10 to 15 turns a marker from 30 to 40
                // into one from 25 to 35.
                marker->m_nStart -= end - start;
                marker->m_nEnd -= end - start;
            }
        }
    }
    if (m_bManyChanges) {
        ShiftOutline(start, 0, end - start);
        return;
    }
    if (!m_pOutlineRoot || m_pOutlineRoot->m_children.empty())
        return;
    CZynOutlineChanges changes;
    // Nodes inside the deleted text go first, while offsets still refer to the old text; then the
    // others are shifted. RemoveNodesInRange takes the last offset included, OnDeleteText the one
    // behind it: for 10 to 15 they get 14 and 15.
    m_pOutlineRoot->RemoveNodesInRange(start, end - 1, &changes);
    m_pOutlineRoot->OnDeleteText(start, end);
    if (!m_collapsed.empty())
        OnCollapsedRangesChanged();
    // The removed nodes are owned by changes and live until the method returns, so the handlers
    // can still read them. The collapsed ranges were reset before, as they may point to these
    // nodes.
    for (const auto& node : changes.m_removed)
        OnOutlineNodeRemoved(node.get());
}

void CZynEditCtrl::ShiftOutline(int offset, int inserted, int removed)
{
    // Add refuses a change that it can't combine with those already noted. Then the notes are
    // applied to the tree and a new series starts with this change, so the mode is still on
    // afterwards.
    if (m_outlineShifts.Add(offset, inserted, removed))
        return;
    EndManyChanges();
    BeginManyChanges();
    m_outlineShifts.Add(offset, inserted, removed);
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
    // Takes the notes out and leaves an empty set behind, so the same shifts can't be applied
    // twice and the next series starts from nothing.
    const CZynTextShifts shifts = std::exchange(m_outlineShifts, CZynTextShifts());
    if (shifts.IsEmpty() || !m_pOutlineRoot)
        return;
    CZynOutlineChanges changes;
    m_pOutlineRoot->ShiftChildren(shifts, changes);
    for (const auto& node : changes.m_removed)
        OnOutlineNodeRemoved(node.get());
}

void CZynEditCtrl::EnableOutlining(BOOL enable)
{
    // The two negations compare truth, not numbers: a BOOL of 2 equals one of 1, and no layout is
    // done for it.
    if (!m_bOutlining == !enable)
        return;
    m_bOutlining = enable;
    OnCollapsedRangesChanged();
    if (m_hWnd)
        RefreshLayout();
}

// Switching off leaves the existing nodes in the tree; just the automatic parsing ends.
void CZynEditCtrl::EnableAutoOutlining(BOOL enable, BOOL updateNow)
{
    m_bAutoOutlining = enable;
    if (enable && updateNow)
        UpdateAutoOutliningRange();
}

void CZynEditCtrl::ReadOutlineOn()
{
    // Holds for this call alone and makes UpdateAutoOutlining use its limit for a resting keyboard
    // instead of reading the whole text at once. If that isn't enough, it sets OutlineTimer again
    // without delay.
    const CZynValueScope inPieces(m_bOutlineInPieces, TRUE);
    UpdateAutoOutliningRange();
}

BOOL CZynEditCtrl::UpdateAutoOutliningRange(int start, int end)
{
    // A negative start becomes 0 and an end of -1 means the end of the text, so -5 and 20 give
    // start 0 and length 20.
    start = std::max(start, 0);
    return UpdateAutoOutlining(start, (end == -1 ? m_text.GetLength() : end) - start);
}

BOOL CZynEditCtrl::UpdateAutoOutlining(int start, int length, BOOL redrawToEnd)
{
    // The hot button is an index into the buttons of the last drawing, which may not fit the new
    // blocks.
    ClearHotOutlineButton();
    if (!m_bOutlining || !m_bAutoOutlining || !m_bOutlineParser || !m_pOutlineParser || !m_pOutlineRoot || start < 0 ||
        length < 0 || start + length > m_text.GetLength())
        return FALSE;
    // Nobody waits for the blocks of a large text, neither at a key nor when it opens: they come when the keys rest.
    constexpr int atKey = 200000, atRest = 1000000; // characters: a few milliseconds
    // Without a window there is no timer to go on with, so there is no limit. The same goes for a
    // whole text that isn't read in pieces. Otherwise a whole text gets atRest and a part of it
    // atKey.
    const bool whole = start == 0 && length == m_text.GetLength();
    const int most = !m_hWnd || (whole && !m_bOutlineInPieces) ? INT_MAX : whole ? atRest : atKey;
    CZynOutlineChanges changes;
    const BOOL areRangesValid = m_bCollapsedValid;
    // Once the blocks are behind the text, parsing a part is no longer tried: a run over the whole
    // text has to catch up first.
    if ((m_bOutlineBehind && !whole) ||
        !m_pOutlineParser->Parse(m_text, start, length, m_pOutlineRoot, changes, most)) {
        m_bCollapsedValid = areRangesValid; // the new blocks aren't shown yet
        m_bOutlineBehind = TRUE;
        // Setting a timer that already runs starts its time again. So each further key puts the
        // reading off, until half a second passes without one.
        SetTimer(OutlineTimer, whole ? 0 : 500, nullptr);
        return FALSE;
    }
    if (std::exchange(m_bOutlineBehind, FALSE) && m_hWnd)
        KillTimer(OutlineTimer);
    // Has to be found out before ApplyOutlineChanges, which empties both lists and with that frees
    // the removed nodes. If a collapsed block came or went, the visible lines change and the
    // layout is redone; the margin then needs no repaint of its own.
    const bool collapsed =
        std::any_of(changes.m_removed.begin(), changes.m_removed.end(),
                    [](const auto& p) { return p->m_bCollapsed; }) ||
        std::any_of(changes.m_added.begin(), changes.m_added.end(), [](const auto* p) { return p->m_bCollapsed; });
    OnCollapsedRangesChanged();
    ApplyOutlineChanges(changes, !collapsed);
    if (collapsed && m_hWnd)
        RefreshLayout();
    else if (redrawToEnd)
        RedrawTextRange(start, m_text.GetLength());
    return TRUE;
}

void CZynEditCtrl::ApplyOutlineChanges(CZynOutlineChanges& changes, BOOL redraw)
{
    if (changes.IsEmpty())
        return;
    // Added nodes belong to the tree and are plain pointers here, removed ones belong to changes.
    // Both are reported before the lists are cleared, since clearing destroys the removed nodes.
    for (CZynOutlineNode* node : changes.m_added)
        OnOutlineNodeAdded(node);
    for (const auto& node : changes.m_removed)
        OnOutlineNodeRemoved(node.get());
    changes.m_added.clear();
    changes.m_removed.clear();
    if (!redraw || !m_hWnd || !m_bOutlineMargin)
        return;
    // Just the strip left of the text is repainted, because the text itself looks the same when no
    // collapsed block is involved.
    CRect rect;
    GetClientRect(&rect);
    rect.right = m_rectText.left;
    InvalidateRect(&rect, FALSE);
}

// --- Finding nodes

void CZynEditCtrl::CollectCollapsedRanges(std::vector<CZynEditRange>& ranges) const
{
    // Fills m_collapsedNodes in step with ranges: the same index means the same block.
    // GetCollapsedBlockAt depends on that, so ranges has to come in empty and both lists must get
    // their entries together.
    m_collapsedNodes.clear();
    if (!m_pOutlineRoot)
        return;
    m_pOutlineRoot->ForEach(0, INT_MAX, [&](CZynOutlineNode* node) {
        if (!node->m_bCollapsed || !node->IsComplete())
            return true;
        // The end is the last hidden character and is held inside the text: in a text of 50
        // characters a block that ends at 50 is hidden up to 49.
        ranges.push_back({node->m_nStart, std::min(node->m_nEnd, m_text.GetLength() - 1)});
        m_collapsedNodes.push_back(node);
        // False keeps ForEach out of the children. What is collapsed inside a collapsed block is
        // hidden anyway and gets no range, so ranges don't nest.
        return false;
    });
}

CZynOutlineNode* CZynEditCtrl::GetCollapsedBlockAt(int offset) const
{
    const CZynEditRange* range = FindCollapsedRange(offset);
    // The distance of the range from the first one is its index, and with it that of the node. The
    // range has to point into the list itself, not to a copy.
    return range ? m_collapsedNodes[size_t(range - GetCollapsedRanges().data())] : nullptr;
}

CZynOutlineNode* CZynEditCtrl::FindNodeAt(int offset) const
{
    CZynOutlineNode* found = nullptr;
    // Outer blocks come before those inside them, so the last hit is the innermost one. A block
    // without its end isn't a hit, but its children are still looked at.
    if (m_pOutlineRoot)
        m_pOutlineRoot->ForEach(offset, offset, [&](CZynOutlineNode* node) {
            if (node->IsComplete())
                found = node;
            return true;
        });
    return found;
}

CZynOutlineNode* CZynEditCtrl::FindNodeStartingOnLine(int offset) const
{
    if (!m_pOutlineRoot)
        return nullptr;
    // Any offset on the line will do. The line is a visible one, so it can include collapsed
    // blocks and the text behind them.
    const int start = GetLineStart(offset, TRUE);
    const int end = GetLineEnd(offset, TRUE);
    CZynOutlineNode* first = nullptr;
    CZynOutlineNode* preferred = nullptr; // a collapsed one, or where the caret is
    m_pOutlineRoot->ForEach(start, end, [&](CZynOutlineNode* node) {
        // ForEach also brings blocks that began on an earlier line and just reach into this one.
        // Of those that start here, a collapsed one wins over the first: with an open block at 5
        // and a collapsed one at 12 the result is the one at 12.
        if (node->m_nStart >= start && node->IsComplete()) {
            if (!first)
                first = node;
            if (!preferred && node->m_bCollapsed)
                preferred = node;
        }
        return !node->m_bCollapsed;
    });
    return preferred ? preferred : first;
}

CZynOutlineNode* CZynEditCtrl::HitTestOutlineNode(CPoint point) const
{
    // HitTest works on a copy, so that the original point is left for the test against the box.
    CPoint textPoint = point;
    const int offset = HitTest(textPoint);
    if (offset == -1)
        return nullptr;
    // A point in the right half of a box is nearer to what comes behind it.
    for (int n : {offset, offset - 1}) {
        CZynOutlineNode* node = GetCollapsedBlockAt(n);
        if (node && GetCollapsedTextRect(nullptr, node, OffsetToPoint(node->m_nStart)).PtInRect(point))
            return node;
    }
    return nullptr;
}

// --- Collapsing and expanding

BOOL CZynEditCtrl::ToggleNode(CZynOutlineNode* node, BOOL redraw)
{
    if (!node || !node->IsComplete())
        return FALSE;
    // Asked before the state changes. For a block from 10 to 30 a caret at 11 to 30 would be
    // hidden and has to leave, while one at 10 stands before the box and can stay.
    const bool caretInside = !node->m_bCollapsed && m_nCaret > node->m_nStart && m_nCaret <= node->m_nEnd;
    node->SetCollapsed(!node->m_bCollapsed);
    // Comes before the caret and the layout, since both look for line starts, and these depend on
    // what is collapsed now.
    OnCollapsedRangesChanged();
    if (caretInside)
        SetCaret(GetLineStart(node->m_nStart, TRUE), FALSE, FALSE, TRUE);
    if (!m_hWnd)
        return TRUE;
    // The first visible offset may have ended up inside the block, so it goes to the start of the
    // visible line that now contains it.
    m_nFirstVisibleOffset = GetLineStart(m_nFirstVisibleOffset, TRUE);
    ClearHotOutlineButton(FALSE);
    RecalcLayout();
    PlaceCaret();
    if (redraw)
        Invalidate(FALSE);
    return TRUE;
}

// Takes its block from FindNodeStartingOnLine, as the margin does when it draws the sign, so what
// is toggled is what the sign shows.
BOOL CZynEditCtrl::ToggleNodeAtLine(int offset)
{
    return m_bOutlining && ToggleNode(FindNodeStartingOnLine(offset));
}

void CZynEditCtrl::ToggleOutlining()
{
    if (!m_bOutlining || !m_pOutlineRoot)
        return;
    const CZynEditRange sel = GetSelRange();
    std::vector<CZynOutlineNode*> nodes;
    // A selection across lines toggles the complete blocks that lie entirely within it. If there
    // are none, or the selection stays on one line, it's the innermost block at the caret, or else
    // one that starts on its line.
    if (sel.m_nStart != -1 && GetLineStart(sel.m_nStart) != GetLineStart(sel.m_nEnd))
        m_pOutlineRoot->ForEach(sel.m_nStart, sel.m_nEnd, [&](CZynOutlineNode* node) {
            if (node->IsComplete() && node->m_nStart >= sel.m_nStart && node->m_nEnd <= sel.m_nEnd)
                nodes.push_back(node);
            return true;
        });
    if (nodes.empty()) {
        CZynOutlineNode* node = FindNodeAt(m_nCaret);
        ToggleNode(node ? node : FindNodeStartingOnLine(m_nCaret));
        return;
    }
    // One collapsed block is enough to expand them all; they are collapsed only if all are open.
    // With three blocks, one of them collapsed, the first call opens it and the next collapses the
    // three.
    const bool collapse = std::none_of(nodes.begin(), nodes.end(), [](const auto* p) { return p->m_bCollapsed; });
    for (CZynOutlineNode* node : nodes)
        node->SetCollapsed(collapse);
    OnCollapsedRangesChanged();
    // The new ranges tell whether the caret is hidden now. It goes to the start of the outermost
    // collapsed block, in front of its box.
    if (const CZynEditRange* range = FindCollapsedRange(m_nCaret); range && m_nCaret > range->m_nStart)
        m_nCaret = range->m_nStart;
    m_nFirstVisibleOffset = GetLineStart(m_nFirstVisibleOffset, TRUE);
    RefreshLayout();
}

BOOL CZynEditCtrl::ExpandRange(int start, int end, BOOL redraw)
{
    if (!m_pOutlineRoot || !m_bOutlining)
        return FALSE;
    bool expanded = false;
    // An end before start is raised to it, so just the one offset is looked at. Children are
    // visited too: collapsed blocks nested in the range open along with the outer ones, and
    // nothing in it stays hidden behind a second box.
    m_pOutlineRoot->ForEach(start, std::max(start, end), [&](CZynOutlineNode* node) {
        if (node->m_bCollapsed) {
            node->m_bCollapsed = FALSE;
            expanded = true;
        }
        return true;
    });
    if (!expanded)
        return FALSE;
    OnCollapsedRangesChanged();
    if (m_hWnd) {
        RecalcLayout();
        PlaceCaret();
        if (redraw)
            Invalidate(FALSE);
    }
    return TRUE;
}

BOOL CZynEditCtrl::ExpandLine(int line)
{
    // A line that doesn't exist gives -1 and expands nothing.
    const int offset = LineToOffset(line);
    return offset != -1 && ExpandRange(offset, GetLineEnd(offset));
}

// --- The box in place of a collapsed block

int CZynEditCtrl::GetCollapsedWidth(int start) const
{
    // Zero means that no collapsed block is here. With a replacement of three characters, each 6
    // pixels wide, the box takes 4 + 18 = 22 pixels.
    const CZynOutlineNode* node = GetCollapsedBlockAt(start);
    if (!node)
        return 0;
    int width = 4; // frame and a pixel of air on both sides
    for (int n = 0; n < node->m_strReplace.GetLength(); ++n)
        width += GetCharWidth(node->m_strReplace[n]);
    return width;
}

int CZynEditCtrl::GetCollapsedColumns(int start) const
{
    const CZynOutlineNode* node = GetCollapsedBlockAt(start);
    return node ? node->m_strReplace.GetLength() : 0;
}

CRect CZynEditCtrl::GetCollapsedTextRect(CDC*, const CZynOutlineNode* node, CPoint point) const
{
    // Height and width don't depend on a device context, so HitTestOutlineNode can ask without
    // one.
    return CRect(point, CSize(GetCollapsedWidth(node->m_nStart), m_nLineHeight));
}

void CZynEditCtrl::DrawCollapsedText(CDC* dc, const CZynOutlineNode* node, CRect rect, COLORREF textColor,
                                     COLORREF backColor)
{
    // NoColor leaves what is already painted behind the box.
    if (backColor != NoColor)
        dc->FillSolidRect(&rect, backColor);
    const COLORREF frameColor = GetDimTextColor();
    dc->Draw3dRect(&rect, frameColor, frameColor);
    // Text in the default colour is dimmed like the frame; a colour chosen specially by the caller
    // is kept.
    const COLORREF oldColor = dc->SetTextColor(textColor == GetDefaultTextColor() ? frameColor : textColor);
    // Two pixels from the left are half of the four that GetCollapsedWidth adds; the two have to
    // change together.
    dc->TextOut(rect.left + 2, rect.top + m_nLineSpacing / 2, node->m_strReplace);
    dc->SetTextColor(oldColor);
}

// --- The margin

void CZynEditCtrl::OnDrawOutlineMargin(CDC* dc, CRect rect)
{
    // The buttons are built anew with each drawing, and mouse hits are tested against these
    // rectangles. When there is nothing to draw the list stays empty, so nothing can be hit.
    m_outlineButtons.clear();
    if (!m_bOutlining || !m_pOutlineRoot || m_nLineHeight == 0)
        return;
    const int first = LineToOffset(m_nFirstVisibleLine, TRUE);
    // Rounded up, so a line that is cut off at the bottom counts: a height of 105 with lines of 20
    // gives 6.
    const int lines = (m_rectText.Height() + m_nLineHeight - 1) / m_nLineHeight;
    const int lastLine = std::min(m_nFirstVisibleLine + lines, GetLineCount(TRUE)) - 1;
    if (first == -1 || lastLine < m_nFirstVisibleLine)
        return;
    struct Span {
        const CZynOutlineNode* node;
        int first, last; // visible lines
    };
    std::vector<Span> spans;
    m_pOutlineRoot->ForEach(first, GetLineEnd(LineToOffset(lastLine, TRUE), TRUE), [&](CZynOutlineNode* node) {
        if (node->IsComplete())
            spans.push_back({node, OffsetToLine(node->m_nStart, TRUE), OffsetToLine(node->m_nEnd, TRUE)});
        // Blocks inside a collapsed one have no line of their own to be drawn on.
        return !node->m_bCollapsed;
    });
    const auto lineTop = [&](int line) { return m_rectText.top + (line - m_nFirstVisibleLine) * m_nLineHeight; };

    int offset = first;
    for (int line = m_nFirstVisibleLine; line <= lastLine; ++line) {
        const CRect lineRect(rect.left, lineTop(line), rect.right, lineTop(line) + m_nLineHeight);
        const CZynOutlineNode* start = nullptr;
        bool pass = false, end = false, continues = false;
        for (const Span& span : spans) {
            pass = pass || (span.first < line && span.last > line);
            end = end || (span.first < line && span.last == line);
            if (span.first == line) {
                start = span.node;
                continues = continues || span.last > line;
            }
        }
        // The number of buttons so far is the index that this line's button will get, so this has
        // to be asked before it's added.
        const bool hot = m_nHotOutlineButton == int(m_outlineButtons.size()) && start;
        // The lines come first, so that the box of the button covers them in the middle.
        if (pass || end || continues)
            DrawOutlineTreeLines(dc, lineRect, continues, pass, end, hot);
        if (start) {
            // Several blocks can start on one line. The span just told that there is one; which
            // one the button stands for is decided as in ToggleNodeAtLine.
            start = FindNodeStartingOnLine(offset);
            if (start) {
                const int bottom = lineTop(OffsetToLine(start->m_nEnd, TRUE)) + m_nLineHeight;
                // The first rectangle is the button, the second the area of its block, which
                // OnFillHighlightedBlock shades while the button is hot.
                m_outlineButtons.emplace_back(lineRect, CRect(m_rectText.left, lineRect.top, m_rectText.right, bottom));
                DrawOutlineMarginItem(dc, lineRect, start->m_bCollapsed, hot);
            }
        }
        // One past the line's end is the start of the next visible line, which keeps offset in
        // step with line.
        offset = GetLineEnd(offset, TRUE) + 1;
    }
}

void CZynEditCtrl::DrawOutlineMarginItem(CDC* dc, CRect rect, BOOL collapsed, BOOL hot)
{
    const BOOL flat = m_bFlatOutline || Theme().IsEditorFlatLook(this);
    // In the flat look an open block shows its sign only under the mouse, a collapsed one at all
    // times.
    if (flat && !collapsed && !hot)
        return;
    // The box is 2 * half + 1 wide, an odd number, so the sign has a true middle. A cell of 12 by
    // 16 at normal scale gives half = 4 and a box of 9; narrow cells make it smaller.
    const int half = std::min(ScaleValue(4), (std::min(rect.Width(), rect.Height()) - 2) / 2);
    const int pen = std::max(1, ScaleValue(1));
    const CPoint center(rect.left + rect.Width() / 2, rect.top + rect.Height() / 2);
    const CRect boxRect(center.x - half, center.y - half, center.x + half + 1, center.y + half + 1);
    const COLORREF clr = hot ? GetDefaultTextColor() : GetDimTextColor();
    dc->FillSolidRect(&boxRect, clr);
    CRect insideRect = boxRect;
    insideRect.DeflateRect(pen, pen);
    dc->FillSolidRect(&insideRect, GetDefaultBackColor());
    // The second step inwards leaves a gap between frame and sign: at a pen of 1 a box of 9 gets a
    // minus that is 5 wide.
    insideRect.DeflateRect(pen, pen);
    const int off = pen / 2;
    dc->FillSolidRect(insideRect.left, center.y - off, insideRect.Width(), pen, clr);
    if (collapsed)
        dc->FillSolidRect(center.x - off, insideRect.top, pen, insideRect.Height(), clr);
}

void CZynEditCtrl::DrawOutlineTreeLines(CDC* dc, CRect rect, BOOL start, BOOL pass, BOOL end, BOOL)
{
    const int pen = std::max(1, ScaleValue(1));
    const int x = rect.left + rect.Width() / 2 - pen / 2;
    const int y = rect.top + rect.Height() / 2;
    const COLORREF clr = GetDimTextColor();
    // Starts from the middle downwards at a block's start and from the top to the middle at its
    // end. If another block passes, or one ends where the next starts, the line runs through the
    // full height.
    const int top = pass || end ? rect.top : y;
    const int bottom = pass || start ? rect.bottom : y;
    dc->FillSolidRect(x, top, pen, bottom - top, clr);
    if (end)
        dc->FillSolidRect(x, y, std::max(3, rect.Width() / 3), pen, clr);
}

void CZynEditCtrl::OnFillHighlightedBlock(CDC* dc, CRect rect)
{
    // Mode 2 leaves the choice to the theme; otherwise zero is off and anything else is on.
    const BOOL on = m_nOutlineMarginMode == 2 ? Theme().ResolveEditorAutoOption(this) : m_nOutlineMarginMode;
    // The index may be older than the list, which is rebuilt while drawing, so its upper bound is
    // checked as well.
    if (!on || m_nHotOutlineButton < 0 || m_nHotOutlineButton >= int(m_outlineButtons.size()))
        return;
    if (!rect.IntersectRect(&rect, &m_outlineButtons[size_t(m_nHotOutlineButton)].second))
        return;
    const COLORREF backColor = GetDefaultBackColor();
    dc->FillSolidRect(&rect, m_bDarkBackground ? CZynGdiPainter::LighterColor(backColor, 0.08)
                                               : CZynGdiPainter::DarkerColor(backColor, 0.04));
    // Comes after the plain shade, so a theme can paint over it.
    Theme().FillEditorOutlineArea(dc, this, rect);
}

int CZynEditCtrl::HitTestOutlineButton(CPoint point) const
{
    // The result is an index into the buttons of the last drawing, or -1 for none.
    for (size_t n = 0; n < m_outlineButtons.size(); ++n)
        if (m_outlineButtons[n].first.PtInRect(point))
            return int(n);
    return -1;
}

void CZynEditCtrl::TrackOutlineButton(CPoint point)
{
    const int button = m_bOutlining ? HitTestOutlineButton(point) : -1;
    // Mouse moves within the same button end here and don't repaint anything.
    if (button == m_nHotOutlineButton)
        return;
    m_nHotOutlineButton = button;
    if (m_hWnd)
        Invalidate(FALSE);
}

// Callers that repaint anyway, such as ToggleNode, pass FALSE for redraw.
void CZynEditCtrl::ClearHotOutlineButton(BOOL redraw)
{
    if (m_nHotOutlineButton == -1)
        return;
    m_nHotOutlineButton = -1;
    if (redraw && m_hWnd)
        Invalidate(FALSE);
}
