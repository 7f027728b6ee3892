#pragma once
// The source code editor: one text with syntax colours, line numbers, outlining and markers.
//
// A place in the text is an offset, from 0 to the text's length; -1 is none. Lines count from 0, either all of them
// ("physical") or without those inside collapsed blocks ("visible"). A column counts a tab as far as its next stop.

#include <array>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "controls/ZynScrollBar.h"
#include "core/ZynDropTarget.h"
#include "core/ZynGestures.h"
#include "editor/ZynEditColors.h"
#include "editor/ZynEditText.h"
#include "editor/ZynEditUndo.h"
#include "editor/ZynTextShifts.h"

class CZynEditCtrl;
class CZynEditMarker;
class CZynIntelliSenseWnd;
class CZynOutlineChanges;
class CZynOutlineNode;
class CZynOutlineParser;
struct CPrintInfo;

struct CZynEditRange { // [start, end), but for collapsed blocks, which contain their end
    int m_nStart = -1;
    int m_nEnd = -1;
};

// A sequence of characters that is shown as an image.
struct CZynEditSymbol {
    CString m_strName;
    CString m_strSequence;
    int m_nImage = -1;
    char16_t m_ch = 0; // stands for it alone
};

struct CZynEditHyperlink {
    CString m_strUrl;
    int m_nOffset = -1;
};

// A word that the host called incorrect when it was last drawn.
struct CZynEditErrorWord {
    CRect m_rect;
    CString m_strWord;
    int m_nOffset = -1;
    int m_nRangeIndex = -1;
};

// The last change, for other editors of the same document to repeat.
struct CZynLastEdit {
    enum Type {
        Typing = 0,
        NewLine,
        Tab,
        Delete,
        Backspace,
        Paste,
        Cut,
        Drop,
        Indent,
        Comment,
        Replace,
        ReplaceAll,
        Undo,
        Redo,
        Markers,
        SetText,
        ReplaceRange,
        Other // can't be repeated
    };
    enum SearchFlags { Forward = 1, WholeWord = 2, MatchCase = 4 };

    int m_nType = Typing;
    CString m_strText;
    CString m_strText2;
    int m_nOffset = -1;
    int m_nSelStart = -1;
    int m_nSelEnd = -1;
    int m_nSearchFlags = 0;
    BOOL m_bRecorded = FALSE;
};

enum ZynEditAction { // goes into the kind of the undo records
    ZynEditTyping = 0x100,
    ZynEditCut = 0x200,
    ZynEditPaste = 0x400,
    ZynEditDelete = 0x800,
    ZynEditBackspace = 0x1000,
    ZynEditDrop = 0x2000,
    ZynEditEnter = 0x4000,
    ZynEditIndent = 0x8000,
    ZynEditOutdent = 0x10000,
    ZynEditTab = 0x20000,
    ZynEditReplace = 0x40000,
    ZynEditComment = 0x100000,
    ZynEditUncomment = 0x200000
};

enum ZynEditFailure : DWORD { // for OnOperationFailed
    ZynEditNoUndo = 1,
    ZynEditNoRedo = 2,
    ZynEditNothingToOffer = 8,
    ZynEditNoLeft = 0x10,
    ZynEditNoRight = 0x20,
    ZynEditNoUp = 0x40,
    ZynEditNoDown = 0x80,
    ZynEditNoPageUp = 0x100,
    ZynEditNoPageDown = 0x200,
    ZynEditNoHome = 0x400,
    ZynEditNoNextWord = 0x800,
    ZynEditNoPrevWord = 0x1000,
    ZynEditNoBackTab = 0x2000,
    ZynEditNothingToCopy = 0x40000,
    ZynEditNoSelection = 0x100000,
    ZynEditCantExtend = 0x200000,
    ZynEditCantIndent = 0x400000,
    ZynEditDropRefused = 0x800000,
    ZynEditCantComment = 0x2000000,
    ZynEditTabTooLong = 0x10004000,
    ZynEditJoinTooLong = 0x10008000,
    ZynEditMovedToNewLine = 0x11000000,
    ZynEditDeleteAtEnd = 0x20010000,
    ZynEditOverwriteReadOnly = 0x40000004,
    ZynEditPasteReadOnly = 0x40020000,
    ZynEditPasteNoText = 0x80020000,
    ZynEditCopyFailed = 0x80100000
};

class CZynEditCtrl : public CWnd, public CZynDropHandler, public CZynGestureHandler
{
    DECLARE_DYNAMIC(CZynEditCtrl)

public:
    CZynEditCtrl();
    ~CZynEditCtrl() override;

    virtual BOOL Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID);
    virtual BOOL Initialize();
    // Before the window exists: "Courier New" of this height, in points when it is positive.
    void SetEditorFont(BOOL bOwnFont, int nHeight = 10);

    // --- The text
    const CZynEditText& GetTextBuffer() const { return m_text; }
    int GetLength() const { return m_text.GetLength(); }
    CString GetRange(int nStart, int nEnd) const { return m_text.Mid(nStart, nEnd - nStart); }
    BOOL IsModified() const { return m_bModified; }
    virtual void SetModified(BOOL bModified);
    virtual void NotifyEditChange(int nOffset = -1, LPCTSTR lpszText = nullptr, BOOL bDeleted = FALSE);

    // --- Offsets, lines, columns, points
    int GetLineStart(int nOffset, BOOL bSkipCollapsed = FALSE) const;
    int GetLineEnd(int nOffset, BOOL bSkipCollapsed = FALSE) const; // of its line feed, or the text's length
    int LineToOffset(int nLine, BOOL bVisible = FALSE) const;       // -1: there is no such line
    int OffsetToLine(int nOffset, BOOL bVisible = FALSE) const;
    int GetLineCount(BOOL bVisible = FALSE) const;
    int OffsetToColumn(int nOffset, BOOL bCollapsed = TRUE) const;
    int ColumnToOffset(int nColumn, int nLineOffset) const; // the line's end when it is shorter
    int SkipBlanks(int nOffset) const;
    int GetCurrLineStart() const;
    int GetCurrLineFirstChar() const;
    static int CountChar(const CString& strText, char16_t ch);
    int CountChar(char16_t ch, int nStart, int nEnd, BOOL bSkipCollapsed = FALSE) const;
    CPoint OffsetToPoint(int nOffset, int* pnColumn = nullptr, int* pnLine = nullptr,
                         int* pnHorzScroll = nullptr) const;
    int HitTest(CPoint& point, BOOL bUpdatePoint = FALSE, BOOL bAllowOutside = FALSE) const;
    // What stands at the offset (a character, a tab, a symbol, a collapsed block): how wide it is when its line has
    // come this far, and where the next one begins. Drawing, caret and mouse all go by it.
    int GetItemWidth(int nOffset, int nX, int& nNext) const;
    int GetCharWidth(char32_t ch) const;
    // The collapsed block that hides the offset, not inside another one; null: it is visible.
    const CZynEditRange* FindCollapsedRange(int nOffset) const;
    const std::vector<CZynEditRange>& GetCollapsedRanges() const;
    void OnCollapsedRangesChanged(); // a block was collapsed, expanded, added or removed

    // --- Caret and selection
    BOOL SetCaret(int nOffset, BOOL bScroll = TRUE, BOOL bRedraw = TRUE, BOOL bClearSelection = TRUE);
    int GetCaretOffset() const { return m_nCaret; }
    virtual CSize GetCaretSize() const;
    virtual BOOL ToggleOverwriteMode();
    virtual void SetOverwriteMode(BOOL bOverwrite);
    virtual BOOL GetOverwriteMode() const;
    virtual BOOL Left(BOOL bRedraw = TRUE);
    virtual BOOL Right(BOOL bRedraw = TRUE);
    virtual BOOL Up(BOOL bRedraw = TRUE, BOOL bKeepColumn = TRUE);
    virtual BOOL Down(BOOL bRedraw = TRUE, BOOL bKeepColumn = TRUE);
    virtual BOOL Home(BOOL bRedraw = TRUE);
    virtual BOOL End(BOOL bRedraw = TRUE);
    virtual BOOL StartOfText(BOOL bRedraw = TRUE);
    virtual BOOL EndOfText(BOOL bRedraw = TRUE);
    virtual BOOL PageUp(BOOL bRedraw = TRUE);
    virtual BOOL PageDown(BOOL bRedraw = TRUE);
    virtual BOOL NextWord(BOOL bRedraw = TRUE);
    virtual BOOL PrevWord(BOOL bRedraw = TRUE);
    virtual BOOL BackTab(BOOL bRedraw = TRUE);
    virtual BOOL GoToLine(int nLine, BOOL bExpand = TRUE, BOOL bSelect = FALSE);

    enum SelectionType {
        SelectPrevWord,
        SelectNextWord,
        SelectLeft,
        SelectRight,
        SelectUp,
        SelectDown,
        SelectPageUp,
        SelectPageDown,
        SelectHome,
        SelectEnd,
        SelectStartOfText,
        SelectEndOfText,
        SelectAllText
    };
    virtual BOOL MakeSelection(int nType);
    virtual BOOL RemoveSelection(BOOL bCaretToStart = FALSE, BOOL bKeepCaret = TRUE, BOOL bRedraw = TRUE);
    void SetSel(int nStart, int nEnd, BOOL bKeepCaret, BOOL bRedraw);
    virtual void SetSel(int nStart, int nEnd, BOOL bKeepCaret = FALSE);
    void GetSel(int& nStart, int& nEnd) const; // the fixed and the moving end, as they are
    CZynEditRange GetSelRange() const;         // in order; -1 when nothing is selected
    BOOL HasSelection() const;
    void SelectLine(int nOffset, BOOL bExtend = FALSE, BOOL bRedraw = TRUE);
    void GetSelectionRects(CRect& rectFirst, CRect& rectMiddle, CRect& rectLast) const;
    BOOL IsPointInSelection(CPoint point) const;
    CRect GetColumnSelectionRect() const; // in client coordinates, normalized
    BOOL CanIndentSelection(BOOL bIndent) const;
    void GetSelectedText(CString& strText) const;
    BOOL GetCurrLineText(CString& strText) const;
    virtual BOOL GetWordBounds(int nOffset, int& nStart, int& nEnd) const;
    CString GetWordAtPoint(CPoint point) const;

    // --- Editing
    virtual BOOL InsertChar(char16_t ch, BOOL bRedraw, int nOffset, BOOL bUpdateCaret);
    virtual BOOL TypeChar(char16_t ch, BOOL bRedraw = TRUE);
    virtual BOOL InsertText(const CString& strText, int nOffset = -1, BOOL bRedraw = TRUE, BOOL bClearUndo = FALSE,
                            BOOL bGroup = TRUE, BOOL bForceWrap = FALSE, BOOL bNoNewLine = TRUE);
    virtual BOOL InsertColumnText(const CString& strText, int nOffset = -1, BOOL bRedraw = TRUE,
                                  BOOL bClearUndo = FALSE, BOOL bGroup = TRUE, BOOL bForceWrap = FALSE,
                                  BOOL bNoNewLine = TRUE);
    virtual BOOL InsertNewLine(BOOL bRedraw = TRUE, BOOL bForce = FALSE, int nOffset = -1, BOOL bUpdateCaret = TRUE);
    virtual BOOL InsertNewLineText(BOOL bForce, int nOffset, BOOL bUpdateCaret);
    virtual CString GetNewLineText(int nOffset) const;
    virtual BOOL InsertTab(BOOL bRedraw, int nOffset, BOOL bUpdateCaret);
    virtual BOOL InsertTabAtCaret(BOOL bRedraw = TRUE);
    virtual BOOL DeleteChar(BOOL bRedraw = TRUE, BOOL bGroup = FALSE);
    BOOL DeleteText(int nStart, int nEnd, BOOL bRedraw = TRUE);
    BOOL DeleteSelectedText(BOOL bRedraw = TRUE, BOOL bCopy = FALSE, BOOL bGroup = FALSE);
    virtual BOOL PrepareText(CString& strText) const;
    virtual BOOL CanInsertText(const CString& strText, int nOffset) { return TRUE; }
    virtual BOOL CanDeleteText(int nStart, int nEnd) { return TRUE; }
    virtual void OnInsertTextUpdate(int nOffset, const CString& strText, BOOL bGroup);
    virtual void OnDeleteTextUpdate(int nStart, int nEnd, LPCTSTR lpszText = nullptr);
    virtual void OnOperationFailed(DWORD dwFailure) {}
    CString GetIndentString(int nColumn) const;
    virtual BOOL IndentSelection(BOOL bIndent);
    BOOL IndentRange(int nStart, int nEnd, BOOL bIndent, BOOL bMoveCaret = TRUE, BOOL bRedraw = TRUE);
    BOOL HasCommentString() const { return !m_strComment.IsEmpty(); }
    BOOL CommentSelection(BOOL bComment);
    BOOL CommentRange(int nStart, int nEnd, BOOL bComment, BOOL bMoveCaret = TRUE, BOOL bRedraw = TRUE);
    virtual BOOL ToggleCommentByChar(char16_t ch);
    // A replacement for what was just typed; FALSE: none.
    virtual BOOL OnAutoReplaceText(int nCaret, char16_t ch, CString& strReplacement) { return FALSE; }
    virtual void SetLastActionCode(int nCode) { m_nActionCode = nCode; }
    virtual int GetLastActionCode() const { return m_nActionCode; }

    // --- Undo
    virtual BOOL Undo(BOOL bMoveCaret = TRUE, BOOL bRedraw = TRUE);
    virtual BOOL Redo(BOOL bMoveCaret = TRUE, BOOL bRedraw = TRUE);
    virtual BOOL CanUndo() const;
    virtual BOOL CanRedo() const;
    virtual void EmptyUndoList();
    virtual void AddUndoRecord(CZynEditUndoRecord* pRecord); // takes it over
    virtual void AddUndoText(const CString& strText, int nKind, int nOffset, BOOL bInserted = TRUE,
                             BOOL bGroup = FALSE);
    virtual void AddUndoCharacter(char16_t ch, int nKind, int nOffset, BOOL bInserted);
    virtual void AddUndoBlockAction(CZynEditBlockAction* pAction, int nKind, BOOL bGroup = FALSE); // takes it over
    virtual BOOL ApplyUndoRecord(CZynEditUndoRecord* pRecord, BOOL bUndo, BOOL bMoveCaret);
    virtual BOOL OnBeforeAddUndoRecord(CZynEditUndoRecord* pRecord) { return TRUE; }
    virtual void OnRemoveUndoRecord(CZynEditUndoRecord* pRecord) {}
    void SetSavePoint();
    virtual BOOL SynchronizeWith(CZynEditCtrl* pOther, int nMode = 0, LPARAM lParam = 0);
    BOOL ReplayEdit(const CZynLastEdit& edit, CZynEditCtrl* pOther);
    static BOOL IsOutOfSync(const CZynEditCtrl* pFirst, const CZynEditCtrl* pSecond);

    // --- Changed lines
    void EnableChangeTracking(BOOL bEnable);
    virtual void SaveLineStatuses(CZynEditUndoRecord* pRecord);
    virtual void RestoreLineStatuses(CZynEditUndoRecord* pRecord, BOOL bUndo, BOOL bSavePoint);
    static int CombineLineStatus(int nFirst, int nSecond);
    int GetLineStatus(int nLine) const { return m_lineStatuses.Get(nLine); }

    // --- Clipboard, dragging, files
    virtual BOOL Copy();
    virtual BOOL Cut();
    virtual BOOL Paste(int nOffset = -1);
    virtual BOOL Clear();
    virtual BOOL CanCopy() const;
    virtual BOOL CanCut() const;
    virtual BOOL CanPaste() const;
    BOOL CopyTextToClipboard(LPCTSTR lpszText, int nLength = -1);
    BOOL PasteFromDataObject(COleDataObject* pData, int nOffset, BOOL bRedraw, BOOL bClearUndo, BOOL bGroup,
                             BOOL bSelect);
    DROPEFFECT OnDragEnter(COleDataObject* pData, DWORD dwKeyState, CPoint point) override;
    DROPEFFECT OnDragOver(COleDataObject* pData, DWORD dwKeyState, CPoint point) override;
    void OnDragLeave() override;
    BOOL OnDrop(COleDataObject* pData, DROPEFFECT dropEffect, CPoint point) override;
    void Serialize(CArchive& ar) override;
    BOOL LoadText(CFile* pFile);
    BOOL SaveText(CFile* pFile);
    void GetSelectionAsRTF(CString& strRTF);
    void WriteSelectionRTF(CString& strRTF, CArray<COLORREF, COLORREF>& colors);
    static int AddRTFColor(COLORREF clr, CArray<COLORREF, COLORREF>& colors);
    virtual void EscapeRTF(CString& strText) const;
    virtual void EscapeHTML(CString& strText) const;

    // --- Scrolling and layout
    enum Bar { HorzBar, VertBar, NoBar };
    virtual BOOL ScrollText(int nBar, UINT nSBCode, int nPos = 0);
    BOOL ScrollLineDown(int nBar = VertBar, BOOL bRedraw = TRUE) { return Scroll(nBar, SB_LINEDOWN, 0, bRedraw); }
    BOOL ScrollLineUp(int nBar = VertBar, BOOL bRedraw = TRUE) { return Scroll(nBar, SB_LINEUP, 0, bRedraw); }
    BOOL ScrollPageDown(int nBar = VertBar, BOOL bRedraw = TRUE) { return Scroll(nBar, SB_PAGEDOWN, 0, bRedraw); }
    BOOL ScrollPageUp(int nBar = VertBar, BOOL bRedraw = TRUE) { return Scroll(nBar, SB_PAGEUP, 0, bRedraw); }
    BOOL ScrollToTop(int nBar = VertBar, BOOL bRedraw = TRUE) { return Scroll(nBar, SB_TOP, 0, bRedraw); }
    BOOL Scroll(int nBar, UINT nSBCode, int nPos, BOOL bRedraw);
    virtual void RecalcLayout();
    virtual void PositionScrollBars(CRect& rectClient);
    void RefreshLayout(); // ranges, margins and all that is seen
    CScrollBar* GetScrollBarCtrl(int nBar) const override;
    virtual void RecalcFontMetrics(CDC* pDC = nullptr);
    virtual void CalcTabWidth(CDC* pDC);
    void UpdateMaxLineLength();
    void SetScale(double dblScale, BOOL bNotify = TRUE);
    int ScaleValue(int nValue, BOOL bDpi = TRUE) const;
    virtual void OnScaleChanged(double dblOldScale);
    virtual BOOL CreateLinkFont();
    virtual BOOL CreateScaledFonts();
    virtual void DeleteFonts();
    virtual void ResetCachedColor();
    virtual BOOL RecalcMarginWidth(CDC* pDC = nullptr); // TRUE when it changed
    virtual BOOL RecalcLineNumberWidth();
    int GetLineNumberWidth() const;
    int GetLeftMarginsWidth() const; // all that lies left of the text

    // --- Drawing
    virtual void OnDraw(CDC* pDC, LPCRECT lpRectClip = nullptr);
    virtual BOOL OnFillBackground(CDC* pDC);
    virtual void OnDrawText(CDC* pDC);
    virtual void OnDrawSideBar(CDC* pDC, CRect rect);
    virtual void OnDrawLineNumbersBar(CDC* pDC, CRect& rect);
    virtual void OnDrawLineNumbers(CDC* pDC, CRect rect);
    virtual void OnDrawLineNumber(CDC* pDC, CRect rect, int nLine);
    virtual void OnDrawChangeBar(CDC* pDC, CRect rect);
    virtual void OnFillOutlineMargin(CDC* pDC, CRect rect);
    virtual void OnDrawOutlineMargin(CDC* pDC, CRect rect);
    virtual void OnFillHighlightedBlock(CDC* pDC, CRect rect);
    virtual void OnDrawScrollCorner(CDC* pDC, CRect rect);
    virtual int OnDrawTextRun(CDC* pDC, const CString& strText, CRect rect, int nTabOrigin, COLORREF clrBack);
    virtual CSize GetTextExtent(CDC* pDC, LPCTSTR lpszText, int nLength) const;
    virtual void OnDrawCurrentLine(CDC* pDC, CRect rect, LPCRECT lpRectClip = nullptr, BOOL bFrameOnly = FALSE);
    virtual void OnDrawLineColorMarkers(CDC* pDC, int nLine, CRect rect);
    virtual BOOL GetWordColor(const CString& strWord, COLORREF& clrText, COLORREF& clrBack);
    virtual BOOL OnGetCharColors(int nOffset, COLORREF& clrText, COLORREF& clrBack) { return FALSE; }
    virtual BOOL OnGetCharDefaultColors(int nOffset, COLORREF& clrText, COLORREF& clrBack) { return FALSE; }
    virtual BOOL GetLineColorMarkerColors(int nLine, COLORREF& clrText, COLORREF& clrBack);
    virtual BOOL GetHiliteMarkerColors(int nOffset, COLORREF& clrText, COLORREF& clrBack);
    virtual void OnApplySelectionColors(COLORREF& clrText, COLORREF& clrBack);
    virtual void OnApplyLineColorMarkerColors(COLORREF clrMarkerText, COLORREF clrMarkerBack, COLORREF& clrText,
                                              COLORREF& clrBack);
    virtual void OnApplyHiliteMarkerColors(COLORREF clrMarkerText, COLORREF clrMarkerBack, COLORREF& clrText,
                                           COLORREF& clrBack);
    CFont* SelectFont(CDC* pDC, BOOL bUnderline = FALSE) const; // the one selected before
    virtual void RedrawLines(int nFirst = -1, int nLast = -1);  // visible ones
    virtual void RedrawTextRange(int nStart, int nEnd);
    virtual BOOL UpdateCurrentLineRect(BOOL bRedraw = TRUE); // TRUE when the caret's line changed
    void FindColorBlocks(int nStart, int nEnd, std::vector<CZynFoundColorBlock>& blocks) const;
    BOOL IsInsideMultiLineBlock(int nOffset, CZynFoundColorBlock& block) const;
    int FindBlockEnd(const CZynColorBlock& block, int nStart) const;
    int GetEscapeSequenceLength(int nOffset, BOOL bForward) const;
    COLORREF GetDefaultTextColor() const;
    COLORREF GetDefaultBackColor() const;
    COLORREF GetDimTextColor() const;
    void GetCurrentLineColors(COLORREF& clrFill, COLORREF& clrBorder, COLORREF& clrFrame) const;

    // --- Syntax settings
    virtual BOOL LoadXMLSettings(LPCTSTR lpszPath);
    BOOL LoadXMLSettingsFromResource(LPCTSTR lpszName, LPCTSTR lpszType);
    BOOL LoadXMLSettingsFromResource(UINT nID, LPCTSTR lpszType);
    virtual BOOL LoadXMLSettingsFromBuffer(const CString& strSettings);
    virtual void ClearColorData();
    void SetWordColor(const CString& strWord, COLORREF clr, COLORREF clrBack = COLORREF(-1),
                      BOOL bCaseSensitive = TRUE);
    POSITION AddColorBlock(const CString& strStart, const CString& strEnd, BOOL bWholeText, COLORREF clr,
                           COLORREF clrBack = COLORREF(-1), BOOL bCaseSensitive = TRUE, BOOL bWholeWord = FALSE);
    void SetCommentString(const CString& strComment) { m_strComment = strComment; }
    BOOL IsNearBlockDelimiter(int nOffset) const;
    static COLORREF ParseColor(const CString& strColor);
    static COLORREF MakeDarkModeColor(COLORREF clr);

    // --- Markers
    virtual POSITION InsertMarker(CZynEditMarker* pMarker, BOOL bRedraw = TRUE); // takes it over
    virtual void GetMarkersInRange(int nFirstLine, CObList& markers, DWORD dwTypes, int nLastLine = -1) const;
    virtual void RemoveMarker(POSITION pos);
    virtual void DeleteMarkers(DWORD dwTypes = DWORD(-1), BOOL bRedraw = TRUE);
    virtual void DeleteAllMarkers(BOOL bRedraw = TRUE);
    virtual CZynEditMarker* FindMarkerByData(DWORD_PTR dwData) const;
    virtual void GetMarkersByData(CObList& markers, DWORD_PTR dwData) const;
    virtual BOOL IsMarkerBeyond(const CZynEditMarker* pMarker, BOOL bForward, int nLine) const;
    virtual BOOL GoToMarker(const CZynEditMarker* pMarker);
    virtual BOOL HasMarkers(DWORD dwTypes = DWORD(-1)) const;
    virtual BOOL CanMoveMarker(CZynEditMarker* pMarker) { return TRUE; }
    virtual BOOL CanRemoveMarker(CZynEditMarker* pMarker) { return TRUE; }
    virtual BOOL OnMarkerQuery(CZynEditMarker* pMarker) { return TRUE; }
    virtual BOOL OnBeforeRemoveMarker(CZynEditMarker* pMarker) { return TRUE; }
    virtual void OnMarkersChanged(int nLine, DWORD dwType);
    virtual BOOL CopyMarkersFrom(const CZynEditCtrl* pOther, BOOL bRedraw = TRUE);
    virtual void RedrawMarkerLine(int nLine = -1, BOOL bWholeWidth = FALSE);
    virtual void OnDrawMarker(CDC* pDC, CRect rect, CZynEditMarker* pMarker);
    virtual void OnLinesShifted(int nLine, int nCount);         // markers from this line on go down, or up
    virtual void OnLinesRemoved(int nFirstLine, int nLastLine); // markers of these; those behind are shifted next

    // --- Outlining. After an insertion, and before a removal (markers of characters, outline nodes; caret, selection
    // and scroll position are moved already):
    virtual void OnInsertTextRange(int nStart, int nEnd);
    virtual void OnDeleteTextRange(int nStart, int nEnd);
    virtual BOOL LoadOutlineSettings(const CString& strSettings);
    virtual CZynOutlineParser* CreateOutlineParser();
    void EnableOutlining(BOOL bEnable);
    void EnableAutoOutlining(BOOL bEnable, BOOL bUpdateNow = TRUE);
    virtual BOOL UpdateAutoOutlining(int nStart, int nLength, BOOL bRedrawToEnd = FALSE);
    BOOL UpdateAutoOutliningRange(int nStart = -1, int nEnd = -1);
    BOOL IsOutlineChar(char16_t ch) const; // part of what begins or ends blocks
    virtual void ApplyOutlineChanges(CZynOutlineChanges& changes, BOOL bRedraw = TRUE);
    virtual void OnOutlineNodeAdded(CZynOutlineNode* pNode) {}
    virtual void OnOutlineNodeRemoved(CZynOutlineNode* pNode) {}
    void ToggleOutlining();
    virtual BOOL ToggleNode(CZynOutlineNode* pNode, BOOL bRedraw = TRUE);
    virtual BOOL ToggleNodeAtLine(int nOffset);
    CZynOutlineNode* FindNodeStartingOnLine(int nOffset) const;
    BOOL ExpandLine(int nLine);
    BOOL ExpandRange(int nStart, int nEnd, BOOL bRedraw = TRUE);
    CZynOutlineNode* GetCollapsedBlockAt(int nOffset) const;
    CZynOutlineNode* FindNodeAt(int nOffset) const;
    CZynOutlineNode* HitTestOutlineNode(CPoint point) const;
    // The collapsed blocks that lie in no other collapsed one, in the text's order.
    void CollectCollapsedRanges(std::vector<CZynEditRange>& ranges) const;
    int GetCollapsedWidth(int nStart) const;   // of the box drawn for the collapsed block that starts there
    int GetCollapsedColumns(int nStart) const; // the length of its replacement text
    virtual CRect GetCollapsedTextRect(CDC* pDC, const CZynOutlineNode* pNode, CPoint point) const;
    virtual void DrawCollapsedText(CDC* pDC, const CZynOutlineNode* pNode, CRect rect, COLORREF clrText,
                                   COLORREF clrBack);
    virtual void DrawOutlineMarginItem(CDC* pDC, CRect rect, BOOL bCollapsed, BOOL bHot);
    virtual void DrawOutlineTreeLines(CDC* pDC, CRect rect, BOOL bStart, BOOL bPass, BOOL bEnd, BOOL bHot);
    BOOL IsInOutlineMargin(CPoint point) const;
    BOOL IsInLineNumberMargin(CPoint point) const;
    int HitTestOutlineButton(CPoint point) const;
    void TrackOutlineButton(CPoint point); // the mouse is there
    void ClearHotOutlineButton(BOOL bRedraw = TRUE);

    // --- Hyperlinks
    virtual BOOL LoadHyperlinkSettings(const CString& strSettings);
    virtual BOOL FindHyperlink(int nStart, int nEnd, CString& strUrl, int& nOffset) const;
    void AddVisibleHyperlink(const CString& strUrl, int nOffset);
    void RemoveAllVisibleHyperlinks() { m_visibleLinks.clear(); }
    int HitTestHyperlink(int nOffset) const;
    virtual void OpenHyperlink(int nOffset, const CString& strUrl);
    BOOL GetHyperlinkToolTip(CString& strText);
    virtual BOOL OnGetHyperlinkToolTip(int nOffset, CString& strText) { return TRUE; }

    // --- Completion and symbols
    virtual BOOL FillIntelliSenseList(int& nOffset, CObList& list);
    virtual BOOL GetIntelliSenseWord(int nOffset, CString& strWord) const { return TRUE; }
    virtual void OnFillIntelliSenseList(CObList& list, const CString& strWord) {}
    virtual BOOL InvokeIntelliSense();
    virtual BOOL ShowIntelliSenseWnd(CObList& list, int x, int y);
    virtual BOOL FillSymbolList(CObList& list);
    virtual BOOL InvokeSymbolList();
    virtual BOOL ShowSymbolListWnd(CObList& list, int x, int y);
    virtual int GetSymbolLength(int nOffset, BOOL bForward) const; // less 1
    const CZynEditSymbol* FindSymbol(int nOffset, BOOL bForward, int& nLength) const;
    virtual BOOL InsertIntelliSenseText(int nIndex, CObject* pEntry, const CString& strText, int nStart, int nEnd,
                                        int nCaret);
    virtual BOOL CanInsertIntelliSenseText(int nIndex, CObject* pEntry, const CString& strText) { return TRUE; }
    virtual BOOL OnDrawSymbolImage(CDC* pDC, CPoint point, const CZynEditSymbol& symbol) { return FALSE; }
    BOOL IsIntelliSenseOpen() const { return m_pIntelliSenseWnd != nullptr; }
    void CloseIntelliSense();
    BOOL ForwardWheelToIntelliSense(UINT nFlags, short zDelta);

    // --- Find and replace
    static int FindString(const CZynEditText& text, const CString& strFind, int nStart, int nStop, BOOL bMatchCase,
                          BOOL bForward, BOOL bWholeWord, const CString& strDelimiters);
    static BOOL CompareStrings(const char16_t* pszFirst, const char16_t* pszSecond, int nLength, BOOL bMatchCase);
    virtual BOOL FindText(int& nOffset, int& nLength, const CString& strFind, BOOL bForward, BOOL bMatchCase,
                          BOOL bWholeWord);
    virtual BOOL FindNext(const CString& strFind, BOOL bForward, BOOL bMatchCase, BOOL bWholeWord);
    virtual BOOL Replace(const CString& strFind, const CString& strReplace, BOOL bForward, BOOL bMatchCase,
                         BOOL bWholeWord);
    virtual int ReplaceAll(const CString& strFind, const CString& strReplace, BOOL bForward, BOOL bMatchCase,
                           BOOL bWholeWord);

    // --- Menus, tooltips, words called incorrect
    virtual BOOL ShowContextMenu(CPoint point);
    virtual BOOL ShowErrorWordMenu(CPoint point);
    virtual CString GetErrorWordToolTip(const CZynEditErrorWord& word) const;
    virtual BOOL IsWordCorrect(const CString& strWord, int nOffset, int nRangeIndex) { return TRUE; }
    virtual void GetWordSuggestions(const CZynEditErrorWord& word, CStringArray& replacements, CStringArray& commands)
    {
    }
    virtual void OnErrorWordMenuCommand(const CZynEditErrorWord& word, int nCommand) {}
    virtual void DrawErrorUnderline(CDC* pDC, CRect rect);
    void CheckDrawnWords(CDC* pDC, const CString& strText, CRect rect, int nOffset, int nRangeIndex);
    void AddErrorWord(CDC* pDC, CRect rect, const CString& strWord, int nOffset, int nRangeIndex);
    int HitTestErrorWord(CPoint point) const;
    virtual BOOL OnGetToolTip(CString& strText) { return TRUE; }
    void EnableToolTips(BOOL bEnable);
    void HideToolTip();
    void UpdateToolTip(CPoint point); // the mouse moved there
    BOOL GetCollapsedBlockToolTip(CString& strText, BOOL bTrim = TRUE);
    static void TrimLeadingBlankLines(CString& strText);
    virtual void DrawBorder(CDC* pDC, CRect rect);

    // --- Switches for the host
    void SetOutlineMargin(BOOL bShow, int nWidth = 20);
    void SetLineNumbersMargin(BOOL bShow, int nWidth = 30, int nExtraWidth = 10);
    void SetOutlineMarginMode(int nMode);
    void SetGutterMode(BOOL bSelectionMargin);
    void SetCurrentLineHighlight(BOOL bHighlight, int nStyle = 0, BOOL bBar = TRUE);
    void EnableContextMenu(BOOL bEnable) { m_bContextMenu = bEnable; }
    void SetKeepSyntaxColorsInSelection(BOOL bKeep, BOOL bRedraw = TRUE);
    void SetReadOnly(BOOL bReadOnly, BOOL bCaret = FALSE);
    BOOL HasEditFocus() const; // also while its completion list has it
    BOOL IsCaretAllowed() const { return !m_bReadOnly || m_bReadOnlyCaret; }

    // === State. Hosts may set the options before the text is shown; colours of -1 leave it to the theme.
    CZynEditText m_text;
    BOOL m_bModified = FALSE;
    int m_nMaxLineLength = 2048; // longer lines are broken when text comes in
    mutable int m_nLongestLine = 0;
    mutable BOOL m_bLongestLineDirty = FALSE;

    int m_nCaret = 0;
    CPoint m_ptCaret = CPoint(0, 0);
    int m_nCaretLine = 0; // visible
    int m_nCaretColumn = 0;
    int m_nPreferredColumn = 0;
    int m_nLastKey = -1;
    int m_nPrevKey = -1;

    int m_nSelStart = -1; // the fixed end
    int m_nSelEnd = -1;   // the one that moves
    BOOL m_bColumnSelection = FALSE;
    // Text coordinates: as if the text weren't scrolled.
    CPoint m_ptColumnStart = CPoint(-1, -1);
    CPoint m_ptColumnEnd = CPoint(-1, -1);
    int m_nMouseAnchor = -1;

    int m_nFirstVisibleLine = 0;
    int m_nFirstVisibleOffset = 0;
    int m_nHorzScroll = 0; // in characters of the greatest width
    int m_nVisibleLineTotal = 0;
    CRect m_rectText = CRect(0, 0, 0, 0);
    CRect m_rectCurrentLine = CRect(0, 0, 0, 0);

    int m_nLineHeight = 0; // 0 until there is a font
    int m_nLineSpacing = 1;
    int m_nMaxCharWidth = 0;
    int m_nAvgCharWidth = 0;
    int m_nWidthOfW = 0;
    int m_nTabWidth = 0;
    int m_nTextIndent = 1;

    int m_nLeftOffset = 0;
    int m_nMarkerMarginWidth = 20;
    int m_nLineNumberWidth = 40;
    int m_nLineNumberExtraWidth = 0;
    int m_nLineNumberAreaWidth = 40;
    int m_nOutlineMarginWidth = 20;
    int m_nOutlineMarginWidthOverride = -1;
    BOOL m_bLineNumbers = FALSE;
    BOOL m_bSelectionMargin = FALSE;
    BOOL m_bOutlineMargin = FALSE;
    int m_nOutlineMarginMode = 0;
    int m_nHorzJump = 15;
    int m_nLeftScrollMargin = 2;
    BOOL m_bPageExtension = TRUE;
    BOOL m_bHorzScrollBar = TRUE;

    BOOL m_bReadOnly = FALSE;
    BOOL m_bReadOnlyCaret = FALSE;
    int m_nTabSize = 4;
    int m_nIndentSize = 4;
    BOOL m_bKeepTabs = TRUE;
    BOOL m_bAutoIndent = TRUE;
    BOOL m_bCopyWholeText = FALSE; // without a selection
    BOOL m_bCopyCurrentLine = FALSE;
    BOOL m_bConvertLineFeeds = TRUE;
    BOOL m_bCopyRTF = FALSE;
    BOOL m_bUnicodeFile = FALSE;    // UTF-16
    UINT m_nFileCodePage = CP_UTF8; // else, as long as it has all characters
    int m_nDialogCode = DLGC_WANTALLKEYS;

    CString m_strWordDelimiters;
    CString m_strSpecialDelimiters = u";.{}\n";
    CString m_strBlanks = u" \n\t";
    CString m_strIntelliSenseChars = u".>:";
    CString m_strIndentChars = u" \t";
    CString m_strEscapeChar = u"\\";
    BOOL IsWordDelimiter(char16_t ch) const { return m_strWordDelimiters.Find(ch) >= 0; }

    COLORREF m_clrBack = COLORREF(-1);
    COLORREF m_clrText = COLORREF(-1);
    COLORREF m_clrSelBack = COLORREF(-1);
    COLORREF m_clrSelText = COLORREF(-1);
    COLORREF m_clrSelBackUnfocused = COLORREF(-1);
    COLORREF m_clrSelTextUnfocused = COLORREF(-1);
    COLORREF m_clrLineNumberBack = COLORREF(-1);
    COLORREF m_clrLineNumberText = COLORREF(-1);
    COLORREF m_clrMarkerMargin = COLORREF(-1);
    BOOL m_bDarkBackground = FALSE;
    BOOL m_bKeepSyntaxColorsInSelection = FALSE;
    BOOL m_bKeepTextUnderLineMarkers = FALSE;
    BOOL m_bKeepTextUnderHiliteMarkers = FALSE;
    std::array<COLORREF, 3> m_clrLineStatus = {RGB(255, 238, 98), RGB(0, 200, 0), RGB(255, 165, 0)};
    COLORREF m_clrErrorUnderline = RGB(255, 72, 72);
    COLORREF m_clrErrorUnderlineDark = RGB(207, 55, 55);
    BOOL m_bHighlightCurrentLine = FALSE;
    int m_nCurrentLineStyle = 0; // 1 frame, 2 and filled, 3 and a bar; 0: as the theme has it
    BOOL m_bCurrentLineBar = TRUE;

    double m_dblScale = 1.0;
    double m_dblMinScale = 1.0;
    double m_dblMaxScale = 1.0;
    BOOL m_bScaleByDpi = FALSE;
    BOOL m_bWheelZoom = TRUE;
    int m_nWheelLines = 1;
    int m_nWheelAltLines = 0;

    HFONT m_hFont = nullptr;
    BOOL m_bOwnFont = FALSE;
    BOOL m_bDialogFont = FALSE;
    CFont m_fontLink; // underlined
    CFont m_fontScaled;
    CFont m_fontScaledLink;
    CFont m_fontPrint;
    BOOL m_bPrinting = FALSE;
    CZynEditRange m_rangePrint;

    BOOL m_bShowWhitespace = FALSE;
    BOOL m_bSymbols = FALSE;
    std::vector<CZynEditSymbol> m_symbols;
    CImageList* m_pSymbolImages = nullptr; // the host's
    BOOL m_bIntelliSense = FALSE;
    BOOL m_bCloseIntelliSenseOnShift = TRUE;
    CImageList* m_pIntelliSenseImages = nullptr;       // the host's
    CFont* m_pIntelliSenseFont = nullptr;              // the host's
    CZynIntelliSenseWnd* m_pIntelliSenseWnd = nullptr; // while it is open; it tells when it closes

    BOOL m_bOutlining = FALSE;
    BOOL m_bAutoOutlining = FALSE;
    BOOL m_bOutlineParser = TRUE;
    BOOL m_bOutlineOneLineBlocks = FALSE;
    BOOL m_bFlatOutline = FALSE;
    CZynOutlineNode* m_pOutlineRoot = nullptr;             // owned; goes in DeleteOutlineData
    CZynOutlineParser* m_pOutlineParser = nullptr;         // likewise
    std::vector<std::pair<CRect, CRect>> m_outlineButtons; // as last drawn: the button and its line
    int m_nHotOutlineButton = -1;

    BOOL m_bHyperlinks = FALSE;
    BOOL m_bHyperlinkColor = TRUE;
    COLORREF m_clrHyperlink = COLORREF(-1);
    COLORREF m_clrHyperlinkDark = COLORREF(-1);
    CStringList m_urlPrefixes;
    mutable std::vector<CZynEditHyperlink> m_visibleLinks; // the one that was asked for last
    int m_nHotLink = -1;

    BOOL m_bContextMenu = FALSE;
    BOOL m_bStandardEditKeys = FALSE;
    BOOL m_bErrorWords = FALSE;
    std::vector<CZynEditErrorWord> m_errorWords;
    BOOL m_bToolTips = FALSE;
    CToolTipCtrl* m_pToolTip = nullptr;
    CString m_strLastToolTip;
    BOOL m_bToolTipHidden = FALSE;
    int m_nToolTipWidth = -1;
    int m_nCollapsedToolTipLength = 512;
    BOOL m_bBorder = FALSE;

    CObList m_markers; // CZynEditMarker, owned, by falling priority
    BOOL m_bBatchMarkers = FALSE;
    BOOL m_bThemedMarkers = TRUE;
    BOOL m_bGradientMarkers = FALSE;

    std::unordered_map<std::u16string, CZynWordColor> m_wordColors;
    CList<CZynColorBlock, const CZynColorBlock&> m_colorBlocks; // longest start first
    CStringList m_escapeSequences;
    CString m_strComment;
    int m_nMaxDelimiterLength = 4;

    int m_nActionCode = 0;
    std::vector<std::unique_ptr<CZynEditUndoRecord>> m_undo; // the oldest first
    int m_nUndoPos = 0;                                      // how many of them are in effect
    int m_nSavePoint = 0; // how many were when the text was saved; -1: can't be reached any more
    int m_nUndoLimit = 300;
    BOOL m_bUndoing = FALSE; // or redoing
    BOOL m_bReplaying = FALSE;
    char16_t m_chPrevTyped = char16_t(-1);
    CZynLastEdit m_lastEdit;
    BOOL m_bChangeTracking = FALSE;
    CZynLineStatusMap m_lineStatuses;

    CZynScrollBar m_wndVertBar;
    CZynScrollBar m_wndHorzBar;
    BOOL m_bCreating = FALSE;
    BOOL m_bInitialized = FALSE;

protected:
    static BOOL RegisterWindowClass();
    static UINT GetColumnTextFormat();
    void ReplaceWholeText(std::u16string_view text);
    void BeginNewText(int nLength);
    void AppendNewText(std::u16string_view text); // whole lines, but for the last
    void FinishNewText();
    // Only line feeds, no line longer than allowed; the breaks made for that are noted when asked.
    void NormalizeText(std::u16string_view text, std::u16string& strNormal, std::vector<int>* pBreaks) const;
    // A change from one hand: what is done in it is described once, announced once and taken back in one step.
    void BeginEdit(int nType, const CString& strText = CString(), int nOffset = -1);
    void FinishEdit();
    // All changes of the text go through these two; nothing else but the layout is left to the caller.
    void NoteEdit(int nOffset, int nInserted, int nDeleted);
    void InsertRaw(int nOffset, const CString& strText);
    void DeleteRaw(int nStart, int nEnd);
    void TextChanged(int nOffset, BOOL bLines, BOOL bRedraw); // layout and picture after a change
    void TrimUndoList();
    void FinishUndoStep(int nFirst, BOOL bMoveCaret, BOOL bRedraw, int nOldCaret);
    BOOL MoveToPreferredColumn(int nOffset, BOOL bRedraw);
    BOOL MoveCaret(int nOffset, BOOL bRedraw);
    int GetNextOffset(int nOffset) const;
    int GetPrevOffset(int nOffset) const;
    enum CharClass { BlankChar, WordChar, DelimiterChar, SpecialChar };
    int GetCharClass(int nOffset) const;
    int GetPageLines() const;
    int GetMaxScrollPos(int nBar) const;
    BOOL DeleteCharRange(int nStart, int nEnd, BOOL bRedraw); // one character, a line feed included
    void UpdateCaretPos();
    void CreateEditCaret();
    void SetFirstVisibleLine(int nLine);
    void ExtendSelection(int nOffset, BOOL bRedraw);
    void DragSelection(CPoint point);
    void StopMouseSelection();
    void DragText(CPoint point);       // from the selection
    void UpdateLineWidth(int nOffset); // counts it for the longest
    BOOL ApplyBlockAction(const CZynEditBlockAction& action, BOOL bInsert);
    BOOL RunBlockAction(std::unique_ptr<CZynEditBlockAction> pAction, int nKind, int nType, BOOL bMoveCaret,
                        BOOL bRedraw);
    void InitializeOutlining(); // root and parser, as far as they are missing
    void DeleteOutlineData();
    void HandleScrollKey(UINT nChar, BOOL bShift);
    BOOL HandleEditKey(UINT nChar, BOOL bShift, BOOL bCtrl);
    BOOL HandleMoveKey(UINT nChar, BOOL bShift, BOOL bCtrl);

    BOOL PreTranslateMessage(MSG* pMsg) override;
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    void PreSubclassWindow() override;
    BOOL CreateParts(); // scroll bars, tooltip and all that needs the window
    BOOL OnGestureZoom(const CPoint& pt, double dblZoomFactor) override;
    BOOL OnGesturePan(const CPoint& ptFrom, const CPoint& ptTo, CSize& sizeOverPan) override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnDestroy();
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg void OnPaint();
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnSetFocus(CWnd* pOldWnd);
    afx_msg void OnKillFocus(CWnd* pNewWnd);
    afx_msg BOOL OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message);
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT nFlags, CPoint point);
    afx_msg void OnRButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnMouseMove(UINT nFlags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg BOOL OnMouseWheel(UINT nFlags, short zDelta, CPoint pt);
    afx_msg void OnTimer(UINT_PTR nIDEvent);
    afx_msg void OnVScroll(UINT nSBCode, UINT nPos, CScrollBar* pScrollBar);
    afx_msg void OnHScroll(UINT nSBCode, UINT nPos, CScrollBar* pScrollBar);
    afx_msg void OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags);
    afx_msg void OnChar(UINT nChar, UINT nRepCnt, UINT nFlags);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetTextLength(WPARAM wParam, LPARAM lParam);
    afx_msg UINT OnGetDlgCode();
    afx_msg void OnSysColorChange();
    afx_msg void OnNcPaint();
    afx_msg void OnNcCalcSize(BOOL bCalcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg void OnStyleChanging(int nStyleType, LPSTYLESTRUCT lpStyleStruct);
    afx_msg void OnCancelMode();
    afx_msg BOOL OnToolTipNeedText(UINT nID, NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg LRESULT OnGesture(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEraseCompactScrollBar(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPreCloseFrame(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    void UpdateCollapsedRanges() const;
    // Between these two the outline lags behind the text, and no block counts as collapsed.
    void BeginManyChanges();
    void EndManyChanges();
    void ShiftOutline(int nOffset, int nInserted, int nRemoved);
    BOOL OpenList(CObList& list, int x, int y, CImageList* pImages, CRuntimeClass* pListClass);
    BOOL GetToolTipText(CPoint point, CString& strText); // TRUE: it may be as wide as it is

    static BOOL m_bOverwrite; // of all editors
    CZynDropTarget m_dropTarget;
    BOOL m_bManyChanges = FALSE;
    CZynTextShifts m_outlineShifts; // that the outline's nodes don't know yet
    mutable std::vector<CZynEditRange> m_collapsed;
    mutable std::vector<CZynOutlineNode*> m_collapsedNodes; // whose ranges these are
    mutable std::vector<std::pair<int, int>> m_hiddenLines; // for each of them: its first line, how many up to it
    mutable BOOL m_bCollapsedValid = TRUE;
    mutable std::array<int, 128> m_asciiWidths{}; // 0: not measured
    mutable std::unordered_map<char32_t, int> m_charWidths;
    std::vector<int> m_softBreaks;            // line feeds that only break long lines of the file; they aren't saved
    mutable CZynEditRange m_rangePlain{0, 0}; // no multi-line block begins or ends there
    BOOL m_bSettingText = FALSE;
    BOOL m_bAutoReplacing = FALSE;
    BOOL m_bExtending = FALSE; // movements leave the selection, which follows them
    int m_nEditDepth = 0;
    // Since the outermost BeginEdit:
    BOOL m_bEdited = FALSE;
    BOOL m_bBlocksEdited = FALSE;
    CZynEditRange m_rangeEdited;
    UINT_PTR m_nSelectionTimer = 0;
    UINT m_nSelectionTimerInterval = 100;
    enum Timer : UINT_PTR { SelectionTimer = 1, OutlineTimer };
    BOOL m_bOutlineBehind = FALSE; // the text; the timer will bring it up to date
    BOOL m_bDragging = FALSE;      // this is where the text comes from
    int m_nDropOffset = -1;
    int m_nDroppedLength = 0;
    BOOL m_bSelectingLines = FALSE; // the mouse does
};
