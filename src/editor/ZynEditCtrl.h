#pragma once
// The source code editor: one text with syntax colours, line numbers, outlining and markers.
//
// A place in the text is an offset, from 0 to the text's length; -1 is none. Lines count from 0, either all of them
// ("physical") or without those inside collapsed blocks ("visible"). A column counts a tab as far as its next stop.

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "controls/ZynScrollBar.h"
#include "controls/ZynSplitBoxHelper.h"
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
    int m_nRecords = 0; // for Undo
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

    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id);
    virtual BOOL Initialize();
    // Before the window exists: "Courier New" of this height, in points when it is positive.
    void SetEditorFont(BOOL ownFont, int height = 10);

    // --- The text
    const CZynEditText& GetTextBuffer() const { return m_text; }
    int GetLength() const { return m_text.GetLength(); }
    CString GetRange(int start, int end) const { return m_text.Mid(start, end - start); }
    BOOL IsModified() const { return m_bModified; }
    BOOL IsUndone() const { return m_bUndone; } // by Undo or Redo, not by saving
    virtual void SetModified(BOOL modified);
    virtual void NotifyEditChange(int offset = -1, LPCTSTR text = nullptr, BOOL deleted = FALSE);

    // --- Offsets, lines, columns, points
    int GetLineStart(int offset, BOOL skipCollapsed = FALSE) const;
    int GetLineEnd(int offset, BOOL skipCollapsed = FALSE) const; // of its line feed, or the text's length
    int LineToOffset(int line, BOOL visible = FALSE) const;       // -1: there is no such line
    int OffsetToLine(int offset, BOOL visible = FALSE) const;
    int GetLineCount(BOOL visible = FALSE) const;
    int OffsetToColumn(int offset, BOOL collapsed = TRUE) const;
    int ColumnToOffset(int column, int lineOffset) const; // the line's end when it is shorter
    int SkipBlanks(int offset) const;
    int GetCurrLineStart() const;
    int GetCurrLineFirstChar() const;
    static int CountChar(const CString& text, char16_t ch);
    int CountChar(char16_t ch, int start, int end, BOOL skipCollapsed = FALSE) const;
    CPoint OffsetToPoint(int offset, int* column = nullptr, int* line = nullptr, int* horzScroll = nullptr) const;
    int HitTest(CPoint& point, BOOL updatePoint = FALSE, BOOL allowOutside = FALSE) const;
    // What stands at the offset (a character, a tab, a symbol, a collapsed block): how wide it is when its line has
    // come this far, and where the next one begins. Drawing, caret and mouse all go by it.
    int GetItemWidth(int offset, int x, int& next) const;
    int GetCharWidth(char32_t ch) const;
    // The collapsed block that hides the offset, not inside another one; null: it is visible.
    const CZynEditRange* FindCollapsedRange(int offset) const;
    const std::vector<CZynEditRange>& GetCollapsedRanges() const;
    void OnCollapsedRangesChanged(); // a block was collapsed, expanded, added or removed

    // --- Caret and selection
    BOOL SetCaret(int offset, BOOL scroll = TRUE, BOOL redraw = TRUE, BOOL clearSelection = TRUE);
    BOOL PlaceCaret() { return SetCaret(m_nCaret, FALSE, FALSE, FALSE); } // where its character stands now
    int GetCaretOffset() const { return m_nCaret; }
    virtual CSize GetCaretSize() const;
    virtual BOOL ToggleOverwriteMode();
    virtual void SetOverwriteMode(BOOL overwrite);
    virtual BOOL GetOverwriteMode() const;
    virtual BOOL Left(BOOL redraw = TRUE);
    virtual BOOL Right(BOOL redraw = TRUE);
    virtual BOOL Up(BOOL redraw = TRUE, BOOL keepColumn = TRUE);
    virtual BOOL Down(BOOL redraw = TRUE, BOOL keepColumn = TRUE);
    virtual BOOL Home(BOOL redraw = TRUE);
    virtual BOOL End(BOOL redraw = TRUE);
    virtual BOOL StartOfText(BOOL redraw = TRUE);
    virtual BOOL EndOfText(BOOL redraw = TRUE);
    virtual BOOL PageUp(BOOL redraw = TRUE);
    virtual BOOL PageDown(BOOL redraw = TRUE);
    virtual BOOL NextWord(BOOL redraw = TRUE);
    virtual BOOL PrevWord(BOOL redraw = TRUE);
    virtual BOOL BackTab(BOOL redraw = TRUE);
    virtual BOOL GoToLine(int line, BOOL expand = TRUE, BOOL select = FALSE);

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
    virtual BOOL MakeSelection(int type);
    virtual BOOL RemoveSelection(BOOL caretToStart = FALSE, BOOL keepCaret = TRUE, BOOL redraw = TRUE);
    void SetSel(int start, int end, BOOL keepCaret, BOOL redraw);
    virtual void SetSel(int start, int end, BOOL keepCaret = FALSE);
    void GetSel(int& start, int& end) const; // the fixed and the moving end, as they are
    CZynEditRange GetSelRange() const;       // in order; -1 when nothing is selected
    BOOL HasSelection() const;
    void SelectLine(int offset, BOOL extend = FALSE, BOOL redraw = TRUE);
    void GetSelectionRects(CRect& firstRect, CRect& middleRect, CRect& lastRect) const;
    BOOL IsPointInSelection(CPoint point) const;
    CRect GetColumnSelectionRect() const; // in client coordinates, normalized
    BOOL CanIndentSelection(BOOL indent) const;
    void GetSelectedText(CString& text) const;
    BOOL GetCurrLineText(CString& text) const;
    virtual BOOL GetWordBounds(int offset, int& start, int& end) const;
    CString GetWordAtPoint(CPoint point) const;

    // --- Editing
    virtual BOOL InsertChar(char16_t ch, BOOL redraw, int offset, BOOL updateCaret);
    virtual BOOL TypeChar(char16_t ch, BOOL redraw = TRUE);
    virtual BOOL InsertText(const CString& text, int offset = -1, BOOL redraw = TRUE, BOOL clearUndo = FALSE,
                            BOOL group = TRUE, BOOL forceWrap = FALSE, BOOL noNewLine = TRUE);
    virtual BOOL InsertColumnText(const CString& text, int offset = -1, BOOL redraw = TRUE, BOOL clearUndo = FALSE,
                                  BOOL group = TRUE, BOOL forceWrap = FALSE, BOOL noNewLine = TRUE);
    virtual BOOL InsertNewLine(BOOL redraw = TRUE, BOOL force = FALSE, int offset = -1, BOOL updateCaret = TRUE);
    virtual BOOL InsertNewLineText(BOOL force, int offset, BOOL updateCaret);
    virtual CString GetNewLineText(int offset) const;
    virtual BOOL InsertTab(BOOL redraw, int offset, BOOL updateCaret);
    virtual BOOL InsertTabAtCaret(BOOL redraw = TRUE);
    virtual BOOL DeleteChar(BOOL redraw = TRUE, BOOL group = FALSE);
    BOOL DeleteText(int start, int end, BOOL redraw = TRUE);
    BOOL DeleteSelectedText(BOOL redraw = TRUE, BOOL copy = FALSE, BOOL group = FALSE);
    virtual BOOL PrepareText(CString& text) const;
    virtual BOOL CanInsertText(const CString& text, int offset) { return TRUE; }
    virtual BOOL CanDeleteText(int start, int end) { return TRUE; }
    virtual void OnInsertTextUpdate(int offset, const CString& text, BOOL group);
    virtual void OnDeleteTextUpdate(int start, int end, LPCTSTR text = nullptr);
    virtual void OnOperationFailed(DWORD failure) {}
    CString GetIndentString(int column) const;
    virtual BOOL IndentSelection(BOOL indent);
    BOOL IndentRange(int start, int end, BOOL indent, BOOL moveCaret = TRUE, BOOL redraw = TRUE);
    BOOL HasCommentString() const { return !m_strComment.IsEmpty(); }
    BOOL CommentSelection(BOOL comment);
    BOOL CommentRange(int start, int end, BOOL comment, BOOL moveCaret = TRUE, BOOL redraw = TRUE);
    virtual BOOL ToggleCommentByChar(char16_t ch);
    // A replacement for what was just typed; FALSE: none.
    virtual BOOL OnAutoReplaceText(int caret, char16_t ch, CString& replacement) { return FALSE; }
    virtual void SetLastActionCode(int code) { m_nActionCode = code; }
    virtual int GetLastActionCode() const { return m_nActionCode; }

    // --- Undo
    virtual BOOL Undo(BOOL moveCaret = TRUE, BOOL redraw = TRUE);
    virtual BOOL Redo(BOOL moveCaret = TRUE, BOOL redraw = TRUE);
    virtual BOOL CanUndo() const;
    virtual BOOL CanRedo() const;
    virtual void EmptyUndoList();
    virtual void AddUndoRecord(CZynEditUndoRecord* record); // takes it over
    virtual void AddUndoText(const CString& text, int kind, int offset, BOOL inserted = TRUE, BOOL group = FALSE);
    virtual void AddUndoCharacter(char16_t ch, int kind, int offset, BOOL inserted);
    virtual void AddUndoBlockAction(CZynEditBlockAction* action, int kind, BOOL group = FALSE); // takes it over
    virtual BOOL ApplyUndoRecord(CZynEditUndoRecord* record, BOOL undo, BOOL moveCaret);
    virtual BOOL OnBeforeAddUndoRecord(CZynEditUndoRecord* record) { return TRUE; }
    virtual void OnRemoveUndoRecord(CZynEditUndoRecord* record) {}
    void SetSavePoint();
    void ForgetSavePoint(); // the host has saved changes by itself
    virtual BOOL SynchronizeWith(CZynEditCtrl* other, int mode = 0, LPARAM lParam = 0);
    BOOL ReplayEdit(const CZynLastEdit& edit, CZynEditCtrl* other);
    BOOL RepeatRecords(const CZynEditCtrl& other, int count);
    static BOOL IsOutOfSync(const CZynEditCtrl* first, const CZynEditCtrl* second);

    // --- Changed lines
    void EnableChangeTracking(BOOL enable);
    virtual void SaveLineStatuses(CZynEditUndoRecord* record);
    virtual void RestoreLineStatuses(CZynEditUndoRecord* record, BOOL undo, BOOL savePoint);
    static int CombineLineStatus(int first, int second);
    int GetLineStatus(int line) const { return m_lineStatuses.Get(line); }

    // --- Clipboard, dragging, files
    virtual BOOL Copy();
    virtual BOOL Cut();
    virtual BOOL Paste(int offset = -1);
    virtual BOOL Clear();
    virtual BOOL CanCopy() const;
    virtual BOOL CanCut() const;
    virtual BOOL CanPaste() const;
    BOOL CopyTextToClipboard(LPCTSTR text, int length = -1);
    BOOL PasteFromDataObject(COleDataObject* data, int offset, BOOL redraw, BOOL clearUndo, BOOL group, BOOL select);
    DROPEFFECT OnDragEnter(COleDataObject* data, DWORD keyState, CPoint point) override;
    DROPEFFECT OnDragOver(COleDataObject* data, DWORD keyState, CPoint point) override;
    void OnDragLeave() override;
    BOOL OnDrop(COleDataObject* data, DROPEFFECT dropEffect, CPoint point) override;
    void Serialize(CArchive& ar) override;
    BOOL LoadText(CFile* file);
    BOOL SaveText(CFile* file);
    static std::u16string WithLineEnds(std::u16string_view text, std::u16string_view lineEnd);
    void GetSelectionAsRTF(CString& rtf);
    void WriteSelectionRTF(CString& rtf, CArray<COLORREF, COLORREF>& colors);
    static int AddRTFColor(COLORREF clr, CArray<COLORREF, COLORREF>& colors);
    virtual void EscapeRTF(CString& text) const;
    virtual void EscapeHTML(CString& text) const;

    // --- Scrolling and layout
    enum Bar { HorzBar, VertBar, NoBar };
    virtual BOOL ScrollText(int bar, UINT sbCode, int pos = 0);
    BOOL ScrollLineDown(int bar = VertBar, BOOL redraw = TRUE) { return Scroll(bar, SB_LINEDOWN, 0, redraw); }
    BOOL ScrollLineUp(int bar = VertBar, BOOL redraw = TRUE) { return Scroll(bar, SB_LINEUP, 0, redraw); }
    BOOL ScrollPageDown(int bar = VertBar, BOOL redraw = TRUE) { return Scroll(bar, SB_PAGEDOWN, 0, redraw); }
    BOOL ScrollPageUp(int bar = VertBar, BOOL redraw = TRUE) { return Scroll(bar, SB_PAGEUP, 0, redraw); }
    BOOL ScrollToTop(int bar = VertBar, BOOL redraw = TRUE) { return Scroll(bar, SB_TOP, 0, redraw); }
    BOOL Scroll(int bar, UINT sbCode, int pos, BOOL redraw);
    virtual void RecalcLayout();
    virtual void PositionScrollBars(CRect& clientRect);
    void RefreshLayout(); // ranges, margins and all that is seen
    CScrollBar* GetScrollBarCtrl(int bar) const override;
    virtual void RecalcFontMetrics(CDC* dc = nullptr);
    virtual void CalcTabWidth(CDC* dc);
    void UpdateMaxLineLength();
    void SetScale(double scale, BOOL notify = TRUE);
    int ScaleValue(int value, BOOL dpi = TRUE) const;
    virtual void OnScaleChanged(double oldScale);
    virtual BOOL CreateLinkFont();
    virtual BOOL CreateScaledFonts();
    virtual void DeleteFonts();
    virtual void ResetCachedColor();
    virtual BOOL RecalcMarginWidth(CDC* dc = nullptr); // TRUE when it changed
    virtual BOOL RecalcLineNumberWidth();
    int GetLineNumberWidth() const;
    int GetLeftMarginsWidth() const; // all that lies left of the text

    // --- Drawing
    virtual void OnDraw(CDC* dc, LPCRECT rectClip = nullptr);
    virtual BOOL OnFillBackground(CDC* dc);
    virtual void OnDrawText(CDC* dc);
    virtual void OnDrawSideBar(CDC* dc, CRect rect);
    virtual void OnDrawLineNumbersBar(CDC* dc, CRect& rect);
    virtual void OnDrawLineNumbers(CDC* dc, CRect rect);
    virtual void OnDrawLineNumber(CDC* dc, CRect rect, int line);
    virtual void OnDrawChangeBar(CDC* dc, CRect rect);
    virtual void OnFillOutlineMargin(CDC* dc, CRect rect);
    virtual void OnDrawOutlineMargin(CDC* dc, CRect rect);
    virtual void OnFillHighlightedBlock(CDC* dc, CRect rect);
    virtual void OnDrawScrollCorner(CDC* dc, CRect rect);
    virtual int OnDrawTextRun(CDC* dc, const CString& text, CRect rect, int tabOrigin, COLORREF backColor);
    virtual CSize GetTextExtent(CDC* dc, LPCTSTR text, int length) const;
    virtual void OnDrawCurrentLine(CDC* dc, CRect rect, LPCRECT clipRect = nullptr, BOOL frameOnly = FALSE);
    virtual void OnDrawLineColorMarkers(CDC* dc, int line, CRect rect);
    virtual BOOL GetWordColor(const CString& word, COLORREF& textColor, COLORREF& backColor);
    virtual BOOL OnGetCharColors(int offset, COLORREF& textColor, COLORREF& backColor) { return FALSE; }
    virtual BOOL OnGetCharDefaultColors(int offset, COLORREF& textColor, COLORREF& backColor) { return FALSE; }
    virtual BOOL GetLineColorMarkerColors(int line, COLORREF& textColor, COLORREF& backColor);
    virtual BOOL GetHiliteMarkerColors(int offset, COLORREF& textColor, COLORREF& backColor);
    virtual void OnApplySelectionColors(COLORREF& textColor, COLORREF& backColor);
    virtual void OnApplyLineColorMarkerColors(COLORREF markerTextColor, COLORREF markerBackColor, COLORREF& textColor,
                                              COLORREF& backColor);
    virtual void OnApplyHiliteMarkerColors(COLORREF markerTextColor, COLORREF markerBackColor, COLORREF& textColor,
                                           COLORREF& backColor);
    HFONT GetTextFont() const;                                // the control's, else the library's for the window's DPI
    CFont* SelectFont(CDC* dc, BOOL underline = FALSE) const; // the one selected before
    virtual void RedrawLines(int first = -1, int last = -1);  // visible ones
    virtual void RedrawTextRange(int start, int end);
    virtual BOOL UpdateCurrentLineRect(BOOL redraw = TRUE); // TRUE when the caret's line changed
    void FindColorBlocks(int start, int end, std::vector<CZynFoundColorBlock>& blocks) const;
    BOOL IsInsideMultiLineBlock(int offset, CZynFoundColorBlock& block) const;
    int FindBlockEnd(const CZynColorBlock& block, int start) const;
    int GetEscapeSequenceLength(int offset, BOOL forward) const;
    COLORREF GetDefaultTextColor() const;
    COLORREF GetDefaultBackColor() const;
    COLORREF GetDimTextColor() const;
    void GetCurrentLineColors(COLORREF& fillColor, COLORREF& borderColor, COLORREF& frameColor) const;

    // --- Syntax settings
    virtual BOOL LoadXMLSettings(LPCTSTR path);
    BOOL LoadXMLSettingsFromResource(LPCTSTR name, LPCTSTR type);
    BOOL LoadXMLSettingsFromResource(UINT id, LPCTSTR type);
    virtual BOOL LoadXMLSettingsFromBuffer(const CString& settings);
    virtual void ClearColorData();
    void SetWordColor(const CString& word, COLORREF clr, COLORREF backColor = NoColor, BOOL caseSensitive = TRUE);
    POSITION AddColorBlock(const CString& start, const CString& end, BOOL wholeText, COLORREF clr,
                           COLORREF backColor = NoColor, BOOL caseSensitive = TRUE, BOOL wholeWord = FALSE);
    void SetCommentString(const CString& comment) { m_strComment = comment; }
    BOOL IsNearBlockDelimiter(int offset, int endOffset = -1) const; // or anywhere between them
    static COLORREF ParseColor(const CString& colorText);
    static COLORREF MakeDarkModeColor(COLORREF clr);

    // --- Markers
    virtual POSITION InsertMarker(CZynEditMarker* marker, BOOL redraw = TRUE); // takes it over
    virtual void GetMarkersInRange(int firstLine, CObList& markers, DWORD types, int lastLine = -1) const;
    virtual void RemoveMarker(POSITION pos);
    virtual void DeleteMarkers(DWORD types = DWORD(-1), BOOL redraw = TRUE); // a new text keeps them
    virtual void DeleteAllMarkers(BOOL redraw = TRUE);
    virtual CZynEditMarker* FindMarkerByData(DWORD_PTR data) const;
    virtual void GetMarkersByData(CObList& markers, DWORD_PTR data) const;
    virtual BOOL IsMarkerBeyond(const CZynEditMarker* marker, BOOL forward, int line) const;
    virtual BOOL GoToMarker(const CZynEditMarker* marker);
    virtual BOOL HasMarkers(DWORD types = DWORD(-1)) const;
    virtual BOOL CanMoveMarker(CZynEditMarker* marker) { return TRUE; }
    virtual BOOL CanRemoveMarker(CZynEditMarker* marker) { return TRUE; }
    virtual BOOL OnMarkerQuery(CZynEditMarker* marker) { return TRUE; }
    virtual BOOL OnBeforeRemoveMarker(CZynEditMarker* marker) { return TRUE; }
    virtual void OnMarkersChanged(int line, DWORD type);
    virtual BOOL CopyMarkersFrom(const CZynEditCtrl* other, BOOL redraw = TRUE);
    BOOL HasSelectionMargin() const { return m_bSelectionMargin; }
    virtual void RedrawMarkerLine(int line = -1, BOOL wholeWidth = FALSE);
    virtual void OnDrawMarker(CDC* dc, CRect rect, CZynEditMarker* marker);
    void DrawBookmark(CDC* dc, CRect rect, BOOL gradient);
    virtual void OnLinesShifted(int line, int count);         // markers from this line on go down, or up
    virtual void OnLinesRemoved(int firstLine, int lastLine); // markers of these; those behind are shifted next

    // --- Outlining. After an insertion, and before a removal (markers of characters, outline nodes; caret, selection
    // and scroll position are moved already):
    virtual void OnInsertTextRange(int start, int end);
    virtual void OnDeleteTextRange(int start, int end);
    virtual BOOL LoadOutlineSettings(const CString& settings);
    virtual CZynOutlineParser* CreateOutlineParser();
    void EnableOutlining(BOOL enable);
    void EnableAutoOutlining(BOOL enable, BOOL updateNow = TRUE);
    virtual BOOL UpdateAutoOutlining(int start, int length, BOOL redrawToEnd = FALSE);
    BOOL UpdateAutoOutliningRange(int start = -1, int end = -1);
    BOOL IsOutlineChar(char16_t ch) const; // part of what begins or ends blocks
    BOOL IsBehindHeader(int offset) const;
    virtual void ApplyOutlineChanges(CZynOutlineChanges& changes, BOOL redraw = TRUE);
    virtual void OnOutlineNodeAdded(CZynOutlineNode* node) {}
    virtual void OnOutlineNodeRemoved(CZynOutlineNode* node) {}
    void ToggleOutlining();
    virtual BOOL ToggleNode(CZynOutlineNode* node, BOOL redraw = TRUE);
    virtual BOOL ToggleNodeAtLine(int offset);
    CZynOutlineNode* FindNodeStartingOnLine(int offset) const;
    BOOL ExpandLine(int line);
    BOOL ExpandRange(int start, int end, BOOL redraw = TRUE);
    CZynOutlineNode* GetCollapsedBlockAt(int offset) const;
    CZynOutlineNode* FindNodeAt(int offset) const;
    CZynOutlineNode* HitTestOutlineNode(CPoint point) const;
    // The collapsed blocks that lie in no other collapsed one, in the text's order.
    void CollectCollapsedRanges(std::vector<CZynEditRange>& ranges) const;
    int GetCollapsedWidth(int start) const;   // of the box drawn for the collapsed block that starts there
    int GetCollapsedColumns(int start) const; // the length of its replacement text
    virtual CRect GetCollapsedTextRect(CDC* dc, const CZynOutlineNode* node, CPoint point) const;
    virtual void DrawCollapsedText(CDC* dc, const CZynOutlineNode* node, CRect rect, COLORREF textColor,
                                   COLORREF backColor);
    virtual void DrawOutlineMarginItem(CDC* dc, CRect rect, BOOL collapsed, BOOL hot);
    virtual void DrawOutlineTreeLines(CDC* dc, CRect rect, BOOL start, BOOL pass, BOOL end, BOOL hot);
    BOOL IsInOutlineMargin(CPoint point) const;
    BOOL IsInLineNumberMargin(CPoint point) const;
    int HitTestOutlineButton(CPoint point) const;
    void TrackOutlineButton(CPoint point); // the mouse is there
    void ClearHotOutlineButton(BOOL redraw = TRUE);

    // --- Hyperlinks
    virtual BOOL LoadHyperlinkSettings(const CString& settings);
    virtual BOOL FindHyperlink(int start, int end, CString& url, int& offset) const;
    void AddVisibleHyperlink(const CString& url, int offset);
    void RemoveAllVisibleHyperlinks() { m_visibleLinks.clear(); }
    int HitTestHyperlink(int offset) const;
    virtual void OpenHyperlink(int offset, const CString& urlText);
    BOOL GetHyperlinkToolTip(CString& text);
    virtual BOOL OnGetHyperlinkToolTip(int offset, CString& text) { return TRUE; }

    // --- Completion and symbols
    virtual BOOL FillIntelliSenseList(int& offset, CObList& list);
    virtual BOOL GetIntelliSenseWord(int offset, CString& word) const { return TRUE; }
    virtual void OnFillIntelliSenseList(CObList& list, const CString& word) {}
    virtual BOOL InvokeIntelliSense();
    virtual BOOL ShowIntelliSenseWnd(CObList& list, int x, int y);
    virtual BOOL FillSymbolList(CObList& list);
    virtual BOOL InvokeSymbolList();
    virtual BOOL ShowSymbolListWnd(CObList& list, int x, int y);
    virtual int GetSymbolLength(int offset, BOOL forward) const; // less 1
    const CZynEditSymbol* FindSymbol(int offset, BOOL forward, int& length) const;
    virtual BOOL InsertIntelliSenseText(int index, CObject* entry, const CString& text, int start, int end, int caret);
    virtual BOOL CanInsertIntelliSenseText(int index, CObject* entry, const CString& text) { return TRUE; }
    virtual BOOL OnDrawSymbolImage(CDC* dc, CPoint point, const CZynEditSymbol& symbol) { return FALSE; }
    BOOL IsIntelliSenseOpen() const { return m_pIntelliSenseWnd != nullptr; }
    void CloseIntelliSense();
    BOOL ForwardWheelToIntelliSense(UINT flags, short zDelta);

    // --- Find and replace
    static int FindString(const CZynEditText& text, const CString& find, int start, int stop, BOOL matchCase,
                          BOOL forward, BOOL wholeWord, const CString& delimiters);
    static BOOL CompareStrings(const char16_t* first, const char16_t* second, int length, BOOL matchCase);
    virtual BOOL FindText(int& offset, int& length, const CString& wanted, BOOL forward, BOOL matchCase,
                          BOOL wholeWord);
    virtual BOOL FindNext(const CString& find, BOOL forward, BOOL matchCase, BOOL wholeWord);
    virtual BOOL Replace(const CString& find, const CString& replace, BOOL forward, BOOL matchCase, BOOL wholeWord);
    virtual int ReplaceAll(const CString& find, const CString& replace, BOOL forward, BOOL matchCase, BOOL wholeWord);

    // --- Menus, tooltips, words called incorrect
    virtual BOOL ShowContextMenu(CPoint point);
    virtual BOOL ShowErrorWordMenu(CPoint point);
    virtual CString GetErrorWordToolTip(const CZynEditErrorWord& word) const;
    virtual BOOL IsWordCorrect(const CString& word, int offset, int rangeIndex) { return TRUE; }
    virtual void GetWordSuggestions(const CZynEditErrorWord& word, CStringArray& replacements, CStringArray& commands)
    {
    }
    virtual void OnErrorWordMenuCommand(const CZynEditErrorWord& word, int command) {}
    virtual void DrawErrorUnderline(CDC* dc, CRect rect);
    void CheckDrawnWords(CDC* dc, const CString& text, CRect rect, int offset, int rangeIndex);
    void AddErrorWord(CDC* dc, CRect rect, const CString& word, int offset, int rangeIndex);
    int HitTestErrorWord(CPoint point) const;
    virtual BOOL OnGetToolTip(CString& text) { return TRUE; }
    void EnableToolTips(BOOL enable);
    void HideToolTip();
    void UpdateToolTip(CPoint point); // the mouse moved there
    BOOL GetCollapsedBlockToolTip(CString& text, BOOL trim = TRUE);
    static void TrimLeadingBlankLines(CString& text);
    virtual void DrawBorder(CDC* dc, CRect rect);

    // --- Printing
    virtual void BeginPrinting(CDC* dc);
    virtual void EndPrinting();
    virtual void PrintPage(CDC* dc, CPrintInfo* info); // clears m_bContinuePrinting behind the text's end
    int GetPrintPageCount(CDC* dc, CRect rect);

    // --- Switches for the host
    void SetOutlineMargin(BOOL show, int width = 20);
    void SetLineNumbersMargin(BOOL show, int width = 30, int extraWidth = 10);
    void SetOutlineMarginMode(int mode);
    void SetGutterMode(BOOL selectionMargin);
    void SetCurrentLineHighlight(BOOL highlight, int style = 0, BOOL bar = TRUE);
    void EnableContextMenu(BOOL enable) { m_bContextMenu = enable; }
    void SetKeepSyntaxColorsInSelection(BOOL keep, BOOL redraw = TRUE);
    void SetReadOnly(BOOL readOnly, BOOL caret = FALSE);
    BOOL HasEditFocus() const; // also while its completion list has it
    BOOL IsCaretAllowed() const { return !m_bReadOnly || m_bReadOnlyCaret; }

    // === State. Hosts may set the options before the text is shown; colours of -1 leave it to the theme.
    CZynEditText m_text;
    BOOL m_bModified = FALSE;
    BOOL m_bUndone = FALSE;
    BOOL m_bToldModified = FALSE; // what the host has heard
    int m_nMaxLineLength = 2048;  // longer lines are broken when text comes in
    mutable int m_nLongestLine = 0;
    mutable BOOL m_bLongestLineDirty = FALSE;

    int m_nCaret = 0;
    CPoint m_ptCaret = CPoint(0, 0);
    int m_nCaretLine = 0; // visible
    int m_nCaretColumn = 0;
    int m_nPreferredX = 0; // in the text as if it weren't scrolled: where the caret comes to stand in other lines
    int m_nLastKey = -1;

    int m_nSelStart = -1;            // the fixed end
    int m_nSelEnd = -1;              // the one that moves
    BOOL m_bColumnSelection = FALSE; // the mouse selects columns; set after OnLButtonDown of the base class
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
    BOOL m_bBigEndianFile = FALSE;  // of UTF-16
    BOOL m_bMarkUnicodeFile = TRUE; // with a byte-order mark; files of single bytes have a switch of their own
    BOOL m_bMarkUtf8File = FALSE;
    CString m_strFileLineEnd = u"\r\n";
    BOOL m_bMixedLineEnds = FALSE; // some lines of the file end another way, and are saved so
    int m_nDialogCode = DLGC_WANTALLKEYS;

    CString m_strWordDelimiters;
    CString m_strSpecialDelimiters = u";.{}\n";
    CString m_strBlanks = u" \n\t";
    CString m_strIntelliSenseChars = u".>:";
    CString m_strIndentChars = u" \t";
    CString m_strEscapeChar = u"\\";
    BOOL IsWordDelimiter(char16_t ch) const { return m_strWordDelimiters.Find(ch) >= 0; }

    COLORREF m_clrBack = NoColor;
    COLORREF m_clrText = NoColor;
    COLORREF m_clrSelBack = NoColor;
    COLORREF m_clrSelText = NoColor;
    COLORREF m_clrSelBackUnfocused = NoColor;
    COLORREF m_clrSelTextUnfocused = NoColor;
    COLORREF m_clrLineNumberBack = NoColor;
    COLORREF m_clrLineNumberText = NoColor;
    COLORREF m_clrMarkerMargin = NoColor;
    BOOL m_bDarkBackground = FALSE;
    BOOL m_bShowsFound = FALSE; // until the user comes here, the selection looks as with the focus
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
    double m_dblFontHeight = 0; // of the own font at 96 DPI
    CFont m_fontLink;           // underlined
    CFont m_fontScaled;
    CFont m_fontScaledLink;
    CFont m_fontPrint;
    BOOL m_bPrinting = FALSE;

    BOOL m_bShowWhitespace = FALSE;
    BOOL m_bSymbols = FALSE;
    std::vector<CZynEditSymbol> m_symbols; // in the text, as large as m_pSymbolImages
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
    COLORREF m_clrHyperlink = NoColor;
    COLORREF m_clrHyperlinkDark = NoColor;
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
    CString m_strToolTipAtMouse; // what one would say there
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
    CZynSplitBoxHelper m_splitBoxes; // of a splitter that the editor stands in
    BOOL m_bCreating = FALSE;
    BOOL m_bInitialized = FALSE;

protected:
    static BOOL RegisterWindowClass();
    static UINT GetColumnTextFormat();
    void ReplaceWholeText(std::u16string_view text);
    void BeginNewText(int length);
    void AppendNewText(std::u16string_view text); // whole lines, but for the last
    void FinishNewText();
    template <class Char>
    void KeepLineEnds(std::basic_string_view<Char> text); // of the file that was read
    void TellModified();
    // Only line feeds. With a list for the breaks that this takes, no line is longer than allowed.
    void NormalizeText(std::u16string_view text, std::u16string& normal, std::vector<int>* breaks) const;
    // A change from one hand: what is done in it is described once, announced once and taken back in one step.
    void BeginEdit(int type, const CString& text = CString(), int offset = -1);
    void FinishEdit();
    // All changes of the text go through these two; nothing else but the layout is left to the caller.
    void NoteEdit(int offset, int inserted, int deleted);
    void InsertRaw(int offset, const CString& text, const std::vector<int>& softBreaks = {});
    void DeleteRaw(int start, int end);
    void TextChanged(int offset, BOOL lines, BOOL redraw); // layout and picture after a change
    // Long lines of the file stand in several rows. The line feeds between these are no part of what is saved or
    // copied; in a text that is put in they are counted from its start.
    std::vector<int> BreakLongLines(CString& text) const;
    BOOL IsSoftBreak(int offset) const;
    CString GetFileText(int start, int end) const; // without them
    std::u16string GetTextToSave() const;
    int ToFileOffset(int offset) const; // in that text, and back
    int FromFileOffset(int offset) const;
    void GiveRoom(CString& insert, int offset, std::vector<int>& softBreaks) const; // where a row would get too long
    void BreakFullRow(int& offset);                                                 // a character is to come there
    void AddUndoInsertion(const CString& text, int offset, const std::vector<int>& softBreaks, BOOL group = FALSE);
    void TrimUndoList();
    void FinishUndoStep(int first, BOOL moveCaret, BOOL redraw, int oldCaret);
    BOOL MoveToLine(int offset, BOOL redraw); // keeps the caret's distance from the left
    int GetCaretX() const { return m_ptCaret.x - m_rectText.left + m_nHorzScroll * m_nMaxCharWidth; }
    BOOL MoveCaret(int offset, BOOL redraw);
    int GetNextOffset(int offset) const;
    int GetPrevOffset(int offset) const;
    enum CharClass { BlankChar, WordChar, DelimiterChar, SpecialChar };
    int GetCharClass(int offset) const;
    int GetPageLines() const;
    int GetMaxScrollPos(int bar) const;
    BOOL DeleteCharRange(int start, int end, BOOL redraw); // one character, a line feed included
    void LookBeyondSoftBreak(int& start, int& end) const;
    void UpdateCaretPos();
    void CreateEditCaret();
    void SetFirstVisibleLine(int line);
    void ExtendSelection(int offset, BOOL redraw);
    void DragSelection(CPoint point);
    void StopMouseSelection();
    void DragText(CPoint point);      // from the selection
    void ScrollAtEdge(CPoint point);  // while text is dragged there
    void UpdateLineWidth(int offset); // counts it for the longest
    BOOL ApplyBlockAction(const CZynEditBlockAction& action, BOOL insert);
    BOOL RunBlockAction(std::unique_ptr<CZynEditBlockAction> action, int kind, int type, BOOL moveCaret, BOOL redraw);
    void InitializeOutlining(); // root and parser, as far as they are missing
    void DeleteOutlineData();
    void HandleScrollKey(UINT character, BOOL shift);
    BOOL HandleEditKey(UINT character, BOOL shift, BOOL ctrl);
    BOOL HandleMoveKey(UINT character, BOOL shift, BOOL ctrl);

    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    void PreSubclassWindow() override;
    BOOL CreateParts(); // scroll bars, tooltip and all that needs the window
    BOOL OnGestureZoom(const CPoint& pt, double zoomFactor) override;
    BOOL OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnPaint();
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnRButtonDown(UINT flags, CPoint point);
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint pt);
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnChar(UINT character, UINT repCnt, UINT flags);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetTextLength(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetSelMessage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetSelMessage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnReplaceSelMessage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPosFromCharMessage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnCharFromPosMessage(WPARAM wParam, LPARAM lParam);
    afx_msg UINT OnGetDlgCode();
    afx_msg void OnSysColorChange();
    afx_msg void OnNcPaint();
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg void OnStyleChanging(int styleType, LPSTYLESTRUCT styleStruct);
    afx_msg void OnCancelMode();
    afx_msg BOOL OnToolTipNeedText(UINT id, NMHDR* nmhdr, LRESULT* result);
    afx_msg LRESULT OnGesture(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEraseCompactScrollBar(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPreCloseFrame(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetGestureConfig(WPARAM, LPARAM) { return TRUE; } // it pans, whatever its dialog does
    DECLARE_MESSAGE_MAP()

private:
    void UpdateCollapsedRanges() const;
    void BreakIntoPrintRows();
    // Between these two the outline lags behind the text, and no block counts as collapsed.
    void BeginManyChanges();
    void EndManyChanges();
    void ShiftOutline(int offset, int inserted, int removed);
    void ReadOutlineOn(); // as much of a large text as takes a few milliseconds; the timer does the rest
    BOOL OpenList(CObList& list, int x, int y, CImageList* images, CRuntimeClass* listClass);
    void TellReaders();                               // of the screen
    BOOL GetToolTipText(CPoint point, CString& text); // TRUE: it may be as wide as it is

    static BOOL m_bOverwrite; // of all editors
    CZynDropTarget m_dropTarget;
    std::vector<int> m_printRows; // on paper: where each begins. Empty: to be found
    int m_nPrintRowsWidth = 0;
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
    BOOL m_bTextIsNews = FALSE; // screen readers haven't heard of the last change
    BOOL m_bExtending = FALSE;  // movements leave the selection, which follows them
    int m_nEditDepth = 0;
    // Since the outermost BeginEdit:
    BOOL m_bEdited = FALSE;
    BOOL m_bBlocksEdited = FALSE;
    CZynEditRange m_rangeEdited;
    UINT_PTR m_nSelectionTimer = 0;
    UINT m_nSelectionTimerInterval = 100;
    enum Timer : UINT_PTR { SelectionTimer = 1, OutlineTimer };
    BOOL m_bOutlineBehind = FALSE; // the text; the timer will bring it up to date
    BOOL m_bOutlineInPieces = FALSE;
    BOOL m_bDragging = FALSE;            // this is where the text comes from
    std::optional<CPoint> m_ptDragStart; // while the mouse rests there
    int m_nDropOffset = -1;
    int m_nDroppedLength = 0;
    BOOL m_bSelectingLines = FALSE; // the mouse does
};
