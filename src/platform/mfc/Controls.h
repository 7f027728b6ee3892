/*
 * Gives each standard control a class whose methods pack their arguments into a window message and
 * cast the answer back. The classes add no data members: the state lives in the control's window,
 * so a method is of use only once the object has one, through Create or by being attached. Errors
 * are not translated, so a failed list or combo box call shows up as a negative number. Drawing,
 * measuring and comparing run the other way: the control asks its parent, OnChildNotify receives
 * the request and calls a virtual method.
 */
#pragma once
// Objects for the standard controls. The controls themselves are plain windows; these only speak their messages.

#include "platform/controls/CommonControls.h"
#include "platform/controls/StandardControls.h"
#include "platform/controls/ToolTips.h"
#include "platform/mfc/Wnd.h"

class CStatic : public CWnd
{
    DECLARE_DYNAMIC(CStatic)

public:
    // The default id is -1 in 16 bits, the usual one for labels that nobody looks up. Give a real
    // id to a control that must be found later.
    virtual BOOL Create(LPCTSTR text, DWORD style, const RECT& rect, CWnd* parentWnd, UINT id = 0xFFFF);

    // The setters return the picture that was shown before, so that whoever created it can free
    // it. Icons have messages of their own here; bitmaps and cursors share one and name their kind
    // in the first argument.
    HICON SetIcon(HICON icon) { return HICON(SendMessage(STM_SETICON, WPARAM(icon))); }
    HICON GetIcon() const { return HICON(SendMessage(STM_GETICON)); }
    HBITMAP SetBitmap(HBITMAP bitmap) { return HBITMAP(SendMessage(STM_SETIMAGE, IMAGE_BITMAP, LPARAM(bitmap))); }
    HBITMAP GetBitmap() const { return HBITMAP(SendMessage(STM_GETIMAGE, IMAGE_BITMAP)); }
    HCURSOR SetCursor(HCURSOR cursor) { return HCURSOR(SendMessage(STM_SETIMAGE, IMAGE_CURSOR, LPARAM(cursor))); }
    HCURSOR GetCursor() { return HCURSOR(SendMessage(STM_GETIMAGE, IMAGE_CURSOR)); }

    // Called for WM_DRAWITEM, which controls with the owner-draw style send. Without an override
    // such a control stays blank, since the request still counts as handled.
    virtual void DrawItem(LPDRAWITEMSTRUCT drawItemStruct) {}

protected:
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override;
};

class CButton : public CWnd
{
    DECLARE_DYNAMIC(CButton)

public:
    virtual BOOL Create(LPCTSTR caption, DWORD style, const RECT& rect, CWnd* parentWnd, UINT id);

    // Several facts in one number: the check state in the two lowest bits, then 4 for pushed and 8
    // for focus. A checked button that is held down gives 5, so mask the bits before comparing, or
    // use GetCheck.
    UINT GetState() const { return UINT(SendMessage(BM_GETSTATE)); }
    // Changes only the pressed look. The check mark stays as it is.
    void SetState(BOOL highlight) { SendMessage(BM_SETSTATE, WPARAM(highlight)); }
    int GetCheck() const { return int(SendMessage(BM_GETCHECK)); }
    void SetCheck(int check) { SendMessage(BM_SETCHECK, WPARAM(check)); }
    // The low word of a window style belongs to the control and the high word to windows in
    // general: 0x50010003 leaves 3, an automatic check box.
    UINT GetButtonStyle() const { return GetStyle() & 0xFFFF; }
    void SetButtonStyle(UINT style, BOOL redraw = TRUE) { SendMessage(BM_SETSTYLE, style, redraw); }
    HICON SetIcon(HICON icon) { return HICON(SendMessage(BM_SETIMAGE, IMAGE_ICON, LPARAM(icon))); }
    HICON GetIcon() const { return HICON(SendMessage(BM_GETIMAGE, IMAGE_ICON)); }
    HBITMAP SetBitmap(HBITMAP bitmap) { return HBITMAP(SendMessage(BM_SETIMAGE, IMAGE_BITMAP, LPARAM(bitmap))); }
    HBITMAP GetBitmap() const { return HBITMAP(SendMessage(BM_GETIMAGE, IMAGE_BITMAP)); }
    HCURSOR SetCursor(HCURSOR cursor) { return HCURSOR(SendMessage(BM_SETIMAGE, IMAGE_CURSOR, LPARAM(cursor))); }
    HCURSOR GetCursor() { return HCURSOR(SendMessage(BM_GETIMAGE, IMAGE_CURSOR)); }

    virtual void DrawItem(LPDRAWITEMSTRUCT drawItemStruct) {}

protected:
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override;
};

constexpr int CLBN_CHKCHANGE = 40; // list boxes with checks: one has changed

// Speaks the LB_ messages. GetCurSel and SetCurSel are meant for lists with a single selection,
// while SetSel, GetSelCount and GetSelItems serve those with several. Indexes start at 0, and -1
// reports an error.
class CListBox : public CWnd
{
    DECLARE_DYNAMIC(CListBox)

public:
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id);

    int GetCount() const { return int(SendMessage(LB_GETCOUNT)); }
    int GetHorizontalExtent() const { return int(SendMessage(LB_GETHORIZONTALEXTENT)); }
    void SetHorizontalExtent(int extentWidth) { SendMessage(LB_SETHORIZONTALEXTENT, WPARAM(extentWidth)); }
    int GetTopIndex() const { return int(SendMessage(LB_GETTOPINDEX)); }
    int SetTopIndex(int index) { return int(SendMessage(LB_SETTOPINDEX, WPARAM(index))); }
    // A bad index gives -1, which looks the same as a stored -1.
    DWORD_PTR GetItemData(int index) const { return DWORD_PTR(SendMessage(LB_GETITEMDATA, WPARAM(index))); }
    int SetItemData(int index, DWORD_PTR itemData)
    {
        return int(SendMessage(LB_SETITEMDATA, WPARAM(index), LPARAM(itemData)));
    }
    // Uses the same slot as GetItemData, so an item holds either a number or a pointer. A bad
    // index gives a pointer of all one bits and not null, so a null test does not catch it.
    void* GetItemDataPtr(int index) const { return reinterpret_cast<void*>(GetItemData(index)); }
    int SetItemDataPtr(int index, void* data) { return SetItemData(index, DWORD_PTR(data)); }
    int GetItemRect(int index, LPRECT rect) const
    {
        return int(SendMessage(LB_GETITEMRECT, WPARAM(index), LPARAM(rect)));
    }
    int GetSel(int index) const { return int(SendMessage(LB_GETSEL, WPARAM(index))); }
    // The message carries no buffer size: the buffer must hold GetTextLen plus one characters. The
    // CString overload takes care of that.
    int GetText(int index, LPTSTR buffer) const { return int(SendMessage(LB_GETTEXT, WPARAM(index), LPARAM(buffer))); }
    void GetText(int index, CString& rString) const;
    int GetTextLen(int index) const { return int(SendMessage(LB_GETTEXTLEN, WPARAM(index))); }
    int SetItemHeight(int index, UINT itemHeightHeight)
    {
        // The index matters only if the items may differ in height; otherwise pass 0 and the
        // height applies to every item.
        return int(SendMessage(LB_SETITEMHEIGHT, WPARAM(index), LPARAM(itemHeightHeight)));
    }
    int GetItemHeight(int index) const { return int(SendMessage(LB_GETITEMHEIGHT, WPARAM(index))); }
    void SetColumnWidth(int widthWidth) { SendMessage(LB_SETCOLUMNWIDTH, WPARAM(widthWidth)); }
    BOOL SetTabStops(int tabStops, int* rgTabStops)
    {
        return BOOL(SendMessage(LB_SETTABSTOPS, WPARAM(tabStops), LPARAM(rgTabStops)));
    }

    int GetCurSel() const { return int(SendMessage(LB_GETCURSEL)); }
    // Passing -1 removes the selection, and the answer is then -1 as well, although nothing
    // failed.
    int SetCurSel(int select) { return int(SendMessage(LB_SETCURSEL, WPARAM(select))); }
    // The item travels in the second argument here, after the flag. An index of -1 changes all
    // items at once.
    int SetSel(int index, BOOL select = TRUE) { return int(SendMessage(LB_SETSEL, WPARAM(select), index)); }
    int GetSelCount() const { return int(SendMessage(LB_GETSELCOUNT)); }
    int GetSelItems(int maxItems, int* rgIndex) const
    {
        // rgIndex needs room for maxItems numbers. GetSelCount tells beforehand how many there
        // will be.
        return int(SendMessage(LB_GETSELITEMS, WPARAM(maxItems), LPARAM(rgIndex)));
    }
    int SelItemRange(BOOL select, int firstItem, int lastItem)
    {
        // The message has no flag for on or off; the direction of the range decides. For items 2
        // to 5, selecting sends 2 and 5, and deselecting sends 5 and 2. So firstItem must be the
        // lower one.
        return int(select ? SendMessage(LB_SELITEMRANGEEX, WPARAM(firstItem), lastItem)
                          : SendMessage(LB_SELITEMRANGEEX, WPARAM(lastItem), firstItem));
    }
    void SetAnchorIndex(int index) { SendMessage(LB_SETANCHORINDEX, WPARAM(index)); }
    int GetAnchorIndex() const { return int(SendMessage(LB_GETANCHORINDEX)); }
    int SetCaretIndex(int index, BOOL scroll = TRUE)
    {
        // With TRUE it is enough that the item is partly visible; FALSE scrolls until it can be
        // seen in full.
        return int(SendMessage(LB_SETCARETINDEX, WPARAM(index), MAKELPARAM(scroll, 0)));
    }
    int GetCaretIndex() const { return int(SendMessage(LB_GETCARETINDEX)); }

    // In a sorted list the item goes to its sorted place, so use the returned index for
    // SetItemData and don't assume the end. InsertString does not sort.
    int AddString(LPCTSTR item) { return int(SendMessage(LB_ADDSTRING, 0, LPARAM(item))); }
    // Later items move up by one, so a loop that deletes several should run from the last to the
    // first.
    int DeleteString(UINT index) { return int(SendMessage(LB_DELETESTRING, index)); }
    int InsertString(int index, LPCTSTR item) { return int(SendMessage(LB_INSERTSTRING, WPARAM(index), LPARAM(item))); }
    void ResetContent() { SendMessage(LB_RESETCONTENT); }
    // Matches the beginning of an item, ignoring case. The search starts after startAfter and
    // wraps round at the end; -1 searches from the top. FindStringExact wants the whole text to
    // match.
    int FindString(int startAfter, LPCTSTR item) const
    {
        return int(SendMessage(LB_FINDSTRING, WPARAM(startAfter), LPARAM(item)));
    }
    int FindStringExact(int indexStart, LPCTSTR find) const
    {
        return int(SendMessage(LB_FINDSTRINGEXACT, WPARAM(indexStart), LPARAM(find)));
    }
    int SelectString(int startAfter, LPCTSTR item)
    {
        return int(SendMessage(LB_SELECTSTRING, WPARAM(startAfter), LPARAM(item)));
    }
    UINT ItemFromPoint(CPoint pt, BOOL& outside) const;
    // Only reserves memory ahead of many additions. It adds no items.
    int InitStorage(int items, UINT bytes) { return int(SendMessage(LB_INITSTORAGE, WPARAM(items), bytes)); }

    virtual void DrawItem(LPDRAWITEMSTRUCT drawItemStruct) {}
    virtual void MeasureItem(LPMEASUREITEMSTRUCT measureItemStruct) {}
    // A negative answer puts the first item before the second, a positive one after it. The 0 here
    // calls all items equal, so a sorted owner-drawn list without strings needs an override.
    virtual int CompareItem(LPCOMPAREITEMSTRUCT compareItemStruct) { return 0; }
    // The chance to free what an item's data points to; the list does not do it.
    virtual void DeleteItem(LPDELETEITEMSTRUCT deleteItemStruct) {}
    // An override returns -1 to let the list handle the key as usual, -2 if it has done everything
    // itself, or the index of an item on which the usual action should take place. The same goes
    // for CharToItem.
    virtual int VKeyToItem(UINT key, UINT index) { return -1; }
    virtual int CharToItem(UINT key, UINT index) { return -1; }

protected:
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override;
};

// Speaks the CB_ messages, much like the LB_ ones of CListBox, for a list with a selection field.
// The EditSel methods and the clipboard ones act on the text in that field and not on the items.
class CComboBox : public CWnd
{
    DECLARE_DYNAMIC(CComboBox)

public:
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id);

    int GetCount() const { return int(SendMessage(CB_GETCOUNT)); }
    int GetCurSel() const { return int(SendMessage(CB_GETCURSEL)); }
    int SetCurSel(int select) { return int(SendMessage(CB_SETCURSEL, WPARAM(select))); }
    int GetTopIndex() const { return int(SendMessage(CB_GETTOPINDEX)); }
    int SetTopIndex(int index) { return int(SendMessage(CB_SETTOPINDEX, WPARAM(index))); }
    UINT GetHorizontalExtent() const { return UINT(SendMessage(CB_GETHORIZONTALEXTENT)); }
    void SetHorizontalExtent(UINT extent) { SendMessage(CB_SETHORIZONTALEXTENT, extent); }
    int GetDroppedWidth() const { return int(SendMessage(CB_GETDROPPEDWIDTH)); }
    int SetDroppedWidth(UINT width) { return int(SendMessage(CB_SETDROPPEDWIDTH, width)); }
    // The start is in the low word and the end in the high word: 0x00050002 is a selection from 2
    // to 5.
    DWORD GetEditSel() const { return DWORD(SendMessage(CB_GETEDITSEL)); }
    BOOL SetEditSel(int startChar, int endChar)
    {
        // Both ends are cut to 16 bits. An end of -1 selects up to the end of the text, and a
        // start of -1 removes the selection.
        return BOOL(SendMessage(CB_SETEDITSEL, 0, MAKELPARAM(DWORD_PTR(startChar), DWORD_PTR(endChar))));
    }
    BOOL LimitText(int maxChars) { return BOOL(SendMessage(CB_LIMITTEXT, WPARAM(maxChars))); }
    DWORD_PTR GetItemData(int index) const { return DWORD_PTR(SendMessage(CB_GETITEMDATA, WPARAM(index))); }
    int SetItemData(int index, DWORD_PTR itemData)
    {
        return int(SendMessage(CB_SETITEMDATA, WPARAM(index), LPARAM(itemData)));
    }
    // As in CListBox, a bad index gives all one bits and not null.
    void* GetItemDataPtr(int index) const { return reinterpret_cast<void*>(GetItemData(index)); }
    int SetItemDataPtr(int index, void* data) { return SetItemData(index, DWORD_PTR(data)); }
    // The buffer must hold GetLBTextLen plus one characters, as no size is passed on.
    int GetLBText(int index, LPTSTR text) const { return int(SendMessage(CB_GETLBTEXT, WPARAM(index), LPARAM(text))); }
    void GetLBText(int index, CString& rString) const;
    int GetLBTextLen(int index) const { return int(SendMessage(CB_GETLBTEXTLEN, WPARAM(index))); }
    int SetItemHeight(int index, UINT itemHeightHeight)
    {
        // An index of -1 sets the height of the selection field, 0 and above that of items in the
        // list.
        return int(SendMessage(CB_SETITEMHEIGHT, WPARAM(index), LPARAM(itemHeightHeight)));
    }
    int GetItemHeight(int index) const { return int(SendMessage(CB_GETITEMHEIGHT, WPARAM(index))); }
    int SetExtendedUI(BOOL extended = TRUE) { return int(SendMessage(CB_SETEXTENDEDUI, WPARAM(extended))); }
    BOOL GetExtendedUI() const { return BOOL(SendMessage(CB_GETEXTENDEDUI)); }
    // The rectangle is in screen coordinates.
    void GetDroppedControlRect(LPRECT lprect) const { SendMessage(CB_GETDROPPEDCONTROLRECT, 0, LPARAM(lprect)); }
    BOOL GetDroppedState() const { return BOOL(SendMessage(CB_GETDROPPEDSTATE)); }
    void ShowDropDown(BOOL showIt = TRUE) { SendMessage(CB_SHOWDROPDOWN, WPARAM(showIt)); }

    int AddString(LPCTSTR string) { return int(SendMessage(CB_ADDSTRING, 0, LPARAM(string))); }
    int DeleteString(UINT index) { return int(SendMessage(CB_DELETESTRING, index)); }
    int InsertString(int index, LPCTSTR string)
    {
        return int(SendMessage(CB_INSERTSTRING, WPARAM(index), LPARAM(string)));
    }
    void ResetContent() { SendMessage(CB_RESETCONTENT); }
    int FindString(int startAfter, LPCTSTR string) const
    {
        return int(SendMessage(CB_FINDSTRING, WPARAM(startAfter), LPARAM(string)));
    }
    int FindStringExact(int indexStart, LPCTSTR find) const
    {
        return int(SendMessage(CB_FINDSTRINGEXACT, WPARAM(indexStart), LPARAM(find)));
    }
    int SelectString(int startAfter, LPCTSTR string)
    {
        return int(SendMessage(CB_SELECTSTRING, WPARAM(startAfter), LPARAM(string)));
    }
    // Deletes the selected text in the edit field. ResetContent is what removes the items.
    void Clear() { SendMessage(WM_CLEAR); }
    void Copy() { SendMessage(WM_COPY); }
    void Cut() { SendMessage(WM_CUT); }
    void Paste() { SendMessage(WM_PASTE); }

    virtual void DrawItem(LPDRAWITEMSTRUCT drawItemStruct) {}
    virtual void MeasureItem(LPMEASUREITEMSTRUCT measureItemStruct) {}
    virtual int CompareItem(LPCOMPAREITEMSTRUCT compareItemStruct) { return 0; }
    virtual void DeleteItem(LPDELETEITEMSTRUCT deleteItemStruct) {}

protected:
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override;
};

// Speaks the EM_ messages of a plain edit control. Positions count characters from 0, and several
// calls take -1 for the place of the caret or the selection.
class CEdit : public CWnd
{
    DECLARE_DYNAMIC(CEdit)

public:
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id);

    BOOL CanUndo() const { return BOOL(SendMessage(EM_CANUNDO)); }
    int GetLineCount() const { return int(SendMessage(EM_GETLINECOUNT)); }
    BOOL GetModify() const { return BOOL(SendMessage(EM_GETMODIFY)); }
    void SetModify(BOOL modified = TRUE) { SendMessage(EM_SETMODIFY, WPARAM(modified)); }
    void GetRect(LPRECT rect) const { SendMessage(EM_GETRECT, 0, LPARAM(rect)); }
    // Redraws the text in its new rectangle; SetRectNP does the same without redrawing. Both apply
    // to multi-line edits only.
    void SetRect(LPCRECT rect) { SendMessage(EM_SETRECT, 0, LPARAM(rect)); }
    void SetRectNP(LPCRECT rect) { SendMessage(EM_SETRECTNP, 0, LPARAM(rect)); }
    void GetSel(int& startChar, int& endChar) const;
    // Packs both ends into 16 bits each, start in the low word. For longer texts use the overload
    // with two references.
    DWORD GetSel() const { return DWORD(SendMessage(EM_GETSEL)); }
    void SetSel(int startChar, int endChar, BOOL noScroll = FALSE);
    void SetSel(DWORD selection, BOOL noScroll = FALSE)
    {
        // The cast to SHORT keeps the sign: 0xFFFF0000 becomes 0 and -1, the whole text. In
        // return, positions in this form reach only 32767.
        SetSel(SHORT(LOWORD(selection)), SHORT(HIWORD(selection)), noScroll);
    }
    void ReplaceSel(LPCTSTR newText, BOOL canUndo = FALSE)
    {
        // With nothing selected the new text is inserted at the caret.
        SendMessage(EM_REPLACESEL, WPARAM(canUndo), LPARAM(newText));
    }
    int GetLine(int index, LPTSTR buffer, int maxLength) const;
    int LineFromChar(int index = -1) const { return int(SendMessage(EM_LINEFROMCHAR, WPARAM(index))); }
    int LineIndex(int line = -1) const { return int(SendMessage(EM_LINEINDEX, WPARAM(line))); }
    int LineLength(int line = -1) const { return int(SendMessage(EM_LINELENGTH, WPARAM(line))); }
    // The message takes the characters first and the lines second, the reverse of the parameters
    // here.
    void LineScroll(int lines, int chars = 0) { SendMessage(EM_LINESCROLL, WPARAM(chars), lines); }
    int GetFirstVisibleLine() const { return int(SendMessage(EM_GETFIRSTVISIBLELINE)); }
    void SetLimitText(UINT max) { SendMessage(EM_SETLIMITTEXT, max); }
    void LimitText(int chars = 0) { SendMessage(EM_LIMITTEXT, WPARAM(chars)); }
    UINT GetLimitText() const { return UINT(SendMessage(EM_GETLIMITTEXT)); }
    void SetMargins(UINT left, UINT right)
    {
        // The two flags say that both halves of the last argument count: margins of 4 and 6 go out
        // as 0x00060004.
        SendMessage(EM_SETMARGINS, EC_LEFTMARGIN | EC_RIGHTMARGIN, MAKELPARAM(left, right));
    }
    DWORD GetMargins() const { return DWORD(SendMessage(EM_GETMARGINS)); }
    CPoint PosFromChar(UINT character) const { return CPoint(LPARAM(SendMessage(EM_POSFROMCHAR, character))); }
    int CharFromPos(CPoint pt) const { return int(SendMessage(EM_CHARFROMPOS, 0, MAKELPARAM(pt.x, pt.y))); }
    // Passing 0 shows the typed text again.
    void SetPasswordChar(TCHAR ch) { SendMessage(EM_SETPASSWORDCHAR, ch); }
    TCHAR GetPasswordChar() const { return TCHAR(SendMessage(EM_GETPASSWORDCHAR)); }
    BOOL SetReadOnly(BOOL readOnly = TRUE) { return BOOL(SendMessage(EM_SETREADONLY, WPARAM(readOnly))); }
    BOOL SetTabStops(int tabStops, int* rgTabStops)
    {
        return BOOL(SendMessage(EM_SETTABSTOPS, WPARAM(tabStops), LPARAM(rgTabStops)));
    }
    // With TRUE, the text that is read from the control also contains marks where lines were
    // merely wrapped, so switch it off again before the text is saved.
    BOOL FmtLines(BOOL addEOL) { return BOOL(SendMessage(EM_FMTLINES, WPARAM(addEOL))); }
    BOOL SetCueBanner(LPCTSTR text, BOOL drawIfFocused = FALSE)
    {
        return BOOL(SendMessage(EM_SETCUEBANNER, WPARAM(drawIfFocused), LPARAM(text)));
    }

    BOOL Undo() { return BOOL(SendMessage(EM_UNDO)); }
    void EmptyUndoBuffer() { SendMessage(EM_EMPTYUNDOBUFFER); }
    void Clear() { SendMessage(WM_CLEAR); }
    void Copy() { SendMessage(WM_COPY); }
    void Cut() { SendMessage(WM_CUT); }
    void Paste() { SendMessage(WM_PASTE); }
};

class CRichEditCtrl : public CWnd
{
    DECLARE_DYNAMIC(CRichEditCtrl)

public:
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id);

    // A rich edit reports hardly anything until asked, so even change notices need their flag
    // here. The call replaces the whole mask: to add a flag, combine it with GetEventMask.
    DWORD SetEventMask(DWORD eventMask) { return DWORD(SendMessage(EM_SETEVENTMASK, 0, LPARAM(eventMask))); }
    DWORD GetEventMask() const { return DWORD(SendMessage(EM_GETEVENTMASK)); }
    void LimitText(LONG chars = 0) { SendMessage(EM_EXLIMITTEXT, 0, chars); }
    COLORREF SetBackgroundColor(BOOL sysColor, COLORREF color)
    {
        // If sysColor is set, the control uses the system's window colour and ignores color.
        return COLORREF(SendMessage(EM_SETBKGNDCOLOR, WPARAM(sysColor), LPARAM(color)));
    }
    BOOL SetDefaultCharFormat(CHARFORMAT& format)
    {
        // The control tells by the size which structure it gets, so it is set here, in the
        // caller's own object. Only the values named in dwMask take effect.
        format.cbSize = sizeof(CHARFORMAT);
        return BOOL(SendMessage(EM_SETCHARFORMAT, SCF_DEFAULT, LPARAM(&format)));
    }
    void GetSel(LONG& startChar, LONG& endChar) const;
    void SetSel(LONG startChar, LONG endChar);
};

// Four fields with dots between them.
class CIPAddressCtrl : public CWnd
{
    DECLARE_DYNAMIC(CIPAddressCtrl)

public:
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id);

    BOOL IsBlank() const { return BOOL(SendMessage(IPM_ISBLANK)); }
    void ClearAddress() { SendMessage(IPM_CLEARADDRESS); }
    // Returns how many fields are filled in. Blank ones count as 0 in the address.
    int GetAddress(DWORD& address) const { return int(SendMessage(IPM_GETADDRESS, 0, LPARAM(&address))); }
    int GetAddress(BYTE& field0, BYTE& field1, BYTE& field2, BYTE& field3) const;
    void SetAddress(DWORD address) { SendMessage(IPM_SETADDRESS, 0, LPARAM(address)); }
    void SetAddress(BYTE field0, BYTE field1, BYTE field2, BYTE field3)
    {
        // The first field becomes the highest byte: 1, 2, 3, 4 gives 0x01020304. Each is widened
        // before the shift, since 200 << 24 does not fit a signed int.
        SetAddress(DWORD(field0) << 24 | DWORD(field1) << 16 | DWORD(field2) << 8 | field3);
    }
    void SetFieldFocus(WORD field) { SendMessage(IPM_SETFOCUS, field); }
    void SetFieldRange(int field, BYTE lower, BYTE upper)
    {
        // The lower bound goes into the low byte and the upper one into the next: 10 to 200 is
        // sent as 0xC80A.
        SendMessage(IPM_SETRANGE, WPARAM(field), LPARAM(lower | upper << 8));
    }
};

// A scroll bar that is a window of its own. SB_CTL says so in each call; other values would mean
// the bars at a window's edges. The methods of the same name in CWnd take the kind of bar as an
// argument, which is filled in here.
class CScrollBar : public CWnd
{
    DECLARE_DYNAMIC(CScrollBar)

public:
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id);

    int GetScrollPos() const { return ::GetScrollPos(m_hWnd, SB_CTL); }
    int SetScrollPos(int pos, BOOL redraw = TRUE) { return ::SetScrollPos(m_hWnd, SB_CTL, pos, redraw); }
    void GetScrollRange(int* minPos, int* maxPos) const { ::GetScrollRange(m_hWnd, SB_CTL, minPos, maxPos); }
    void SetScrollRange(int minPos, int maxPos, BOOL redraw = TRUE)
    {
        ::SetScrollRange(m_hWnd, SB_CTL, minPos, maxPos, redraw);
    }
    BOOL GetScrollInfo(LPSCROLLINFO scrollInfo, UINT mask = SIF_ALL)
    {
        return CWnd::GetScrollInfo(SB_CTL, scrollInfo, mask);
    }
    BOOL SetScrollInfo(LPSCROLLINFO scrollInfo, BOOL redraw = TRUE)
    {
        return CWnd::SetScrollInfo(SB_CTL, scrollInfo, redraw);
    }
    int GetScrollLimit() { return CWnd::GetScrollLimit(SB_CTL); }
    void ShowScrollBar(BOOL show = TRUE) { ::ShowScrollBar(m_hWnd, SB_CTL, show); }
    BOOL EnableScrollBar(UINT arrowFlags = ESB_ENABLE_BOTH) { return ::EnableScrollBar(m_hWnd, SB_CTL, arrowFlags); }
};

// One tooltip window serves many tools, each known by a window and an id. Without an id the window
// itself is the tool. Mouse messages have to be handed over with RelayEvent for tools added here.
class CToolTipCtrl : public CWnd
{
    DECLARE_DYNAMIC(CToolTipCtrl)

public:
    virtual BOOL Create(CWnd* parentWnd, DWORD style = 0);

    BOOL AddTool(CWnd* window, UINT idText, LPCRECT toolRect = nullptr, UINT_PTR idTool = 0);
    // The default text is a marker that makes the control ask the tool's owner for the text when
    // the tip is about to show.
    BOOL AddTool(CWnd* window, LPCTSTR text = LPSTR_TEXTCALLBACKW, LPCRECT toolRect = nullptr, UINT_PTR idTool = 0);
    void DelTool(CWnd* window, UINT_PTR idTool = 0);
    BOOL HitTest(CWnd* window, CPoint pt, LPTOOLINFO toolInfo) const;
    void GetText(CString& str, CWnd* window, UINT_PTR idTool = 0) const;
    void UpdateTipText(LPCTSTR text, CWnd* window, UINT_PTR idTool = 0);
    void UpdateTipText(UINT idText, CWnd* window, UINT_PTR idTool = 0);
    // The caller must first fill in the size, window and id that name the tool, which
    // FillInToolInfo does.
    BOOL GetToolInfo(LPTOOLINFO toolInfo) const { return BOOL(SendMessage(TTM_GETTOOLINFOW, 0, LPARAM(toolInfo))); }
    void SetToolInfo(LPTOOLINFO toolInfo) { SendMessage(TTM_SETTOOLINFOW, 0, LPARAM(toolInfo)); }
    void SetToolRect(CWnd* window, UINT_PTR idTool, LPCRECT rect);
    int GetToolCount() const { return int(SendMessage(TTM_GETTOOLCOUNT)); }

    void Activate(BOOL activate) { SendMessage(TTM_ACTIVATE, WPARAM(activate)); }
    void RelayEvent(LPMSG msg) { SendMessage(TTM_RELAYEVENT, 0, LPARAM(msg)); }
    void Pop() { SendMessage(TTM_POP); }
    void Popup() { SendMessage(TTM_POPUP); }
    void Update() { SendMessage(TTM_UPDATE); }
    int GetDelayTime(DWORD duration) const { return int(SendMessage(TTM_GETDELAYTIME, duration)); }
    // The automatic kind sets three times from one: 500 gives 500 ms until a tip shows, 5000 ms
    // until it goes, and 100 ms between neighbouring tools.
    void SetDelayTime(UINT delay) { SetDelayTime(TTDT_AUTOMATIC, int(delay)); }
    // Only the low 16 bits of the time are sent.
    void SetDelayTime(DWORD duration, int time) { SendMessage(TTM_SETDELAYTIME, duration, MAKELPARAM(time, 0)); }
    void GetMargin(LPRECT lprc) const { SendMessage(TTM_GETMARGIN, 0, LPARAM(lprc)); }
    void SetMargin(LPRECT lprc) { SendMessage(TTM_SETMARGIN, 0, LPARAM(lprc)); }
    int GetMaxTipWidth() const { return int(SendMessage(TTM_GETMAXTIPWIDTH)); }
    // A width of -1 means no limit. Setting a width is also what allows a tip to have several
    // lines.
    int SetMaxTipWidth(int width) { return int(SendMessage(TTM_SETMAXTIPWIDTH, 0, width)); }
    COLORREF GetTipBkColor() const { return COLORREF(SendMessage(TTM_GETTIPBKCOLOR)); }
    COLORREF GetTipTextColor() const { return COLORREF(SendMessage(TTM_GETTIPTEXTCOLOR)); }
    void SetTipBkColor(COLORREF clr) { SendMessage(TTM_SETTIPBKCOLOR, clr); }
    void SetTipTextColor(COLORREF clr) { SendMessage(TTM_SETTIPTEXTCOLOR, clr); }
    BOOL SetTitle(UINT icon, LPCTSTR title) { return BOOL(SendMessage(TTM_SETTITLEW, icon, LPARAM(title))); }
    CSize GetBubbleSize(LPTOOLINFO toolInfo) const;
    // Converts in place: TRUE turns a text rectangle into the window rectangle around it, FALSE
    // goes the other way.
    BOOL AdjustRect(LPRECT lprc, BOOL larger = TRUE)
    {
        return BOOL(SendMessage(TTM_ADJUSTRECT, WPARAM(larger), LPARAM(lprc)));
    }

    static void FillInToolInfo(TOOLINFO& ti, CWnd* owner, UINT_PTR idTool);

protected:
    // Lets the owner window delete the control with itself.
    afx_msg LRESULT OnDisableModal(WPARAM wParam, LPARAM lParam);
    // Answers the question which window is under the mouse, so it decides whose tip appears.
    afx_msg LRESULT OnWindowFromPoint(WPARAM wParam, LPARAM lParam);
    afx_msg void OnEnable(BOOL enable);
    DECLARE_MESSAGE_MAP()
};
