#pragma once
// Objects for the standard controls. The controls themselves are plain windows; these only speak their messages.

#include "platform/controls/ToolTips.h"
#include "platform/mfc/Wnd.h"

class CStatic : public CWnd
{
    DECLARE_DYNAMIC(CStatic)

public:
    virtual BOOL Create(LPCTSTR lpszText, DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID = 0xFFFF);

    HICON SetIcon(HICON hIcon) { return HICON(SendMessage(STM_SETICON, WPARAM(hIcon))); }
    HICON GetIcon() const { return HICON(SendMessage(STM_GETICON)); }
    HBITMAP SetBitmap(HBITMAP hBitmap) { return HBITMAP(SendMessage(STM_SETIMAGE, IMAGE_BITMAP, LPARAM(hBitmap))); }
    HBITMAP GetBitmap() const { return HBITMAP(SendMessage(STM_GETIMAGE, IMAGE_BITMAP)); }
    HCURSOR SetCursor(HCURSOR hCursor) { return HCURSOR(SendMessage(STM_SETIMAGE, IMAGE_CURSOR, LPARAM(hCursor))); }
    HCURSOR GetCursor() { return HCURSOR(SendMessage(STM_GETIMAGE, IMAGE_CURSOR)); }

    virtual void DrawItem(LPDRAWITEMSTRUCT lpDrawItemStruct) {}

protected:
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* pResult) override;
};

class CButton : public CWnd
{
    DECLARE_DYNAMIC(CButton)

public:
    virtual BOOL Create(LPCTSTR lpszCaption, DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID);

    UINT GetState() const { return UINT(SendMessage(BM_GETSTATE)); }
    void SetState(BOOL bHighlight) { SendMessage(BM_SETSTATE, WPARAM(bHighlight)); }
    int GetCheck() const { return int(SendMessage(BM_GETCHECK)); }
    void SetCheck(int nCheck) { SendMessage(BM_SETCHECK, WPARAM(nCheck)); }
    UINT GetButtonStyle() const { return GetStyle() & 0xFFFF; }
    void SetButtonStyle(UINT nStyle, BOOL bRedraw = TRUE) { SendMessage(BM_SETSTYLE, nStyle, bRedraw); }
    HICON SetIcon(HICON hIcon) { return HICON(SendMessage(BM_SETIMAGE, IMAGE_ICON, LPARAM(hIcon))); }
    HICON GetIcon() const { return HICON(SendMessage(BM_GETIMAGE, IMAGE_ICON)); }
    HBITMAP SetBitmap(HBITMAP hBitmap) { return HBITMAP(SendMessage(BM_SETIMAGE, IMAGE_BITMAP, LPARAM(hBitmap))); }
    HBITMAP GetBitmap() const { return HBITMAP(SendMessage(BM_GETIMAGE, IMAGE_BITMAP)); }
    HCURSOR SetCursor(HCURSOR hCursor) { return HCURSOR(SendMessage(BM_SETIMAGE, IMAGE_CURSOR, LPARAM(hCursor))); }
    HCURSOR GetCursor() { return HCURSOR(SendMessage(BM_GETIMAGE, IMAGE_CURSOR)); }

    virtual void DrawItem(LPDRAWITEMSTRUCT lpDrawItemStruct) {}

protected:
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* pResult) override;
};

constexpr int CLBN_CHKCHANGE = 40; // list boxes with checks: one has changed

class CListBox : public CWnd
{
    DECLARE_DYNAMIC(CListBox)

public:
    virtual BOOL Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID);

    int GetCount() const { return int(SendMessage(LB_GETCOUNT)); }
    int GetHorizontalExtent() const { return int(SendMessage(LB_GETHORIZONTALEXTENT)); }
    void SetHorizontalExtent(int cxExtent) { SendMessage(LB_SETHORIZONTALEXTENT, WPARAM(cxExtent)); }
    int GetTopIndex() const { return int(SendMessage(LB_GETTOPINDEX)); }
    int SetTopIndex(int nIndex) { return int(SendMessage(LB_SETTOPINDEX, WPARAM(nIndex))); }
    DWORD_PTR GetItemData(int nIndex) const { return DWORD_PTR(SendMessage(LB_GETITEMDATA, WPARAM(nIndex))); }
    int SetItemData(int nIndex, DWORD_PTR dwItemData)
    {
        return int(SendMessage(LB_SETITEMDATA, WPARAM(nIndex), LPARAM(dwItemData)));
    }
    void* GetItemDataPtr(int nIndex) const { return reinterpret_cast<void*>(GetItemData(nIndex)); }
    int SetItemDataPtr(int nIndex, void* pData) { return SetItemData(nIndex, DWORD_PTR(pData)); }
    int GetItemRect(int nIndex, LPRECT lpRect) const
    {
        return int(SendMessage(LB_GETITEMRECT, WPARAM(nIndex), LPARAM(lpRect)));
    }
    int GetSel(int nIndex) const { return int(SendMessage(LB_GETSEL, WPARAM(nIndex))); }
    int GetText(int nIndex, LPTSTR lpszBuffer) const
    {
        return int(SendMessage(LB_GETTEXT, WPARAM(nIndex), LPARAM(lpszBuffer)));
    }
    void GetText(int nIndex, CString& rString) const;
    int GetTextLen(int nIndex) const { return int(SendMessage(LB_GETTEXTLEN, WPARAM(nIndex))); }
    int SetItemHeight(int nIndex, UINT cyItemHeight)
    {
        return int(SendMessage(LB_SETITEMHEIGHT, WPARAM(nIndex), LPARAM(cyItemHeight)));
    }
    int GetItemHeight(int nIndex) const { return int(SendMessage(LB_GETITEMHEIGHT, WPARAM(nIndex))); }
    void SetColumnWidth(int cxWidth) { SendMessage(LB_SETCOLUMNWIDTH, WPARAM(cxWidth)); }
    BOOL SetTabStops(int nTabStops, int* rgTabStops)
    {
        return BOOL(SendMessage(LB_SETTABSTOPS, WPARAM(nTabStops), LPARAM(rgTabStops)));
    }

    int GetCurSel() const { return int(SendMessage(LB_GETCURSEL)); }
    int SetCurSel(int nSelect) { return int(SendMessage(LB_SETCURSEL, WPARAM(nSelect))); }
    int SetSel(int nIndex, BOOL bSelect = TRUE) { return int(SendMessage(LB_SETSEL, WPARAM(bSelect), nIndex)); }
    int GetSelCount() const { return int(SendMessage(LB_GETSELCOUNT)); }
    int GetSelItems(int nMaxItems, int* rgIndex) const
    {
        return int(SendMessage(LB_GETSELITEMS, WPARAM(nMaxItems), LPARAM(rgIndex)));
    }
    int SelItemRange(BOOL bSelect, int nFirstItem, int nLastItem)
    {
        return int(bSelect ? SendMessage(LB_SELITEMRANGEEX, WPARAM(nFirstItem), nLastItem)
                           : SendMessage(LB_SELITEMRANGEEX, WPARAM(nLastItem), nFirstItem));
    }
    void SetAnchorIndex(int nIndex) { SendMessage(LB_SETANCHORINDEX, WPARAM(nIndex)); }
    int GetAnchorIndex() const { return int(SendMessage(LB_GETANCHORINDEX)); }
    int SetCaretIndex(int nIndex, BOOL bScroll = TRUE)
    {
        return int(SendMessage(LB_SETCARETINDEX, WPARAM(nIndex), MAKELPARAM(bScroll, 0)));
    }
    int GetCaretIndex() const { return int(SendMessage(LB_GETCARETINDEX)); }

    int AddString(LPCTSTR lpszItem) { return int(SendMessage(LB_ADDSTRING, 0, LPARAM(lpszItem))); }
    int DeleteString(UINT nIndex) { return int(SendMessage(LB_DELETESTRING, nIndex)); }
    int InsertString(int nIndex, LPCTSTR lpszItem)
    {
        return int(SendMessage(LB_INSERTSTRING, WPARAM(nIndex), LPARAM(lpszItem)));
    }
    void ResetContent() { SendMessage(LB_RESETCONTENT); }
    int FindString(int nStartAfter, LPCTSTR lpszItem) const
    {
        return int(SendMessage(LB_FINDSTRING, WPARAM(nStartAfter), LPARAM(lpszItem)));
    }
    int FindStringExact(int nIndexStart, LPCTSTR lpszFind) const
    {
        return int(SendMessage(LB_FINDSTRINGEXACT, WPARAM(nIndexStart), LPARAM(lpszFind)));
    }
    int SelectString(int nStartAfter, LPCTSTR lpszItem)
    {
        return int(SendMessage(LB_SELECTSTRING, WPARAM(nStartAfter), LPARAM(lpszItem)));
    }
    UINT ItemFromPoint(CPoint pt, BOOL& bOutside) const;
    int InitStorage(int nItems, UINT nBytes) { return int(SendMessage(LB_INITSTORAGE, WPARAM(nItems), nBytes)); }

    virtual void DrawItem(LPDRAWITEMSTRUCT lpDrawItemStruct) {}
    virtual void MeasureItem(LPMEASUREITEMSTRUCT lpMeasureItemStruct) {}
    virtual int CompareItem(LPCOMPAREITEMSTRUCT lpCompareItemStruct) { return 0; }
    virtual void DeleteItem(LPDELETEITEMSTRUCT lpDeleteItemStruct) {}
    virtual int VKeyToItem(UINT nKey, UINT nIndex) { return -1; }
    virtual int CharToItem(UINT nKey, UINT nIndex) { return -1; }

protected:
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* pResult) override;
};

class CComboBox : public CWnd
{
    DECLARE_DYNAMIC(CComboBox)

public:
    virtual BOOL Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID);

    int GetCount() const { return int(SendMessage(CB_GETCOUNT)); }
    int GetCurSel() const { return int(SendMessage(CB_GETCURSEL)); }
    int SetCurSel(int nSelect) { return int(SendMessage(CB_SETCURSEL, WPARAM(nSelect))); }
    int GetTopIndex() const { return int(SendMessage(CB_GETTOPINDEX)); }
    int SetTopIndex(int nIndex) { return int(SendMessage(CB_SETTOPINDEX, WPARAM(nIndex))); }
    UINT GetHorizontalExtent() const { return UINT(SendMessage(CB_GETHORIZONTALEXTENT)); }
    void SetHorizontalExtent(UINT nExtent) { SendMessage(CB_SETHORIZONTALEXTENT, nExtent); }
    int GetDroppedWidth() const { return int(SendMessage(CB_GETDROPPEDWIDTH)); }
    int SetDroppedWidth(UINT nWidth) { return int(SendMessage(CB_SETDROPPEDWIDTH, nWidth)); }
    DWORD GetEditSel() const { return DWORD(SendMessage(CB_GETEDITSEL)); }
    BOOL SetEditSel(int nStartChar, int nEndChar)
    {
        return BOOL(SendMessage(CB_SETEDITSEL, 0, MAKELPARAM(DWORD_PTR(nStartChar), DWORD_PTR(nEndChar))));
    }
    BOOL LimitText(int nMaxChars) { return BOOL(SendMessage(CB_LIMITTEXT, WPARAM(nMaxChars))); }
    DWORD_PTR GetItemData(int nIndex) const { return DWORD_PTR(SendMessage(CB_GETITEMDATA, WPARAM(nIndex))); }
    int SetItemData(int nIndex, DWORD_PTR dwItemData)
    {
        return int(SendMessage(CB_SETITEMDATA, WPARAM(nIndex), LPARAM(dwItemData)));
    }
    void* GetItemDataPtr(int nIndex) const { return reinterpret_cast<void*>(GetItemData(nIndex)); }
    int SetItemDataPtr(int nIndex, void* pData) { return SetItemData(nIndex, DWORD_PTR(pData)); }
    int GetLBText(int nIndex, LPTSTR lpszText) const
    {
        return int(SendMessage(CB_GETLBTEXT, WPARAM(nIndex), LPARAM(lpszText)));
    }
    void GetLBText(int nIndex, CString& rString) const;
    int GetLBTextLen(int nIndex) const { return int(SendMessage(CB_GETLBTEXTLEN, WPARAM(nIndex))); }
    int SetItemHeight(int nIndex, UINT cyItemHeight)
    {
        return int(SendMessage(CB_SETITEMHEIGHT, WPARAM(nIndex), LPARAM(cyItemHeight)));
    }
    int GetItemHeight(int nIndex) const { return int(SendMessage(CB_GETITEMHEIGHT, WPARAM(nIndex))); }
    int SetExtendedUI(BOOL bExtended = TRUE) { return int(SendMessage(CB_SETEXTENDEDUI, WPARAM(bExtended))); }
    BOOL GetExtendedUI() const { return BOOL(SendMessage(CB_GETEXTENDEDUI)); }
    void GetDroppedControlRect(LPRECT lprect) const { SendMessage(CB_GETDROPPEDCONTROLRECT, 0, LPARAM(lprect)); }
    BOOL GetDroppedState() const { return BOOL(SendMessage(CB_GETDROPPEDSTATE)); }
    void ShowDropDown(BOOL bShowIt = TRUE) { SendMessage(CB_SHOWDROPDOWN, WPARAM(bShowIt)); }

    int AddString(LPCTSTR lpszString) { return int(SendMessage(CB_ADDSTRING, 0, LPARAM(lpszString))); }
    int DeleteString(UINT nIndex) { return int(SendMessage(CB_DELETESTRING, nIndex)); }
    int InsertString(int nIndex, LPCTSTR lpszString)
    {
        return int(SendMessage(CB_INSERTSTRING, WPARAM(nIndex), LPARAM(lpszString)));
    }
    void ResetContent() { SendMessage(CB_RESETCONTENT); }
    int FindString(int nStartAfter, LPCTSTR lpszString) const
    {
        return int(SendMessage(CB_FINDSTRING, WPARAM(nStartAfter), LPARAM(lpszString)));
    }
    int FindStringExact(int nIndexStart, LPCTSTR lpszFind) const
    {
        return int(SendMessage(CB_FINDSTRINGEXACT, WPARAM(nIndexStart), LPARAM(lpszFind)));
    }
    int SelectString(int nStartAfter, LPCTSTR lpszString)
    {
        return int(SendMessage(CB_SELECTSTRING, WPARAM(nStartAfter), LPARAM(lpszString)));
    }
    void Clear() { SendMessage(WM_CLEAR); }
    void Copy() { SendMessage(WM_COPY); }
    void Cut() { SendMessage(WM_CUT); }
    void Paste() { SendMessage(WM_PASTE); }

    virtual void DrawItem(LPDRAWITEMSTRUCT lpDrawItemStruct) {}
    virtual void MeasureItem(LPMEASUREITEMSTRUCT lpMeasureItemStruct) {}
    virtual int CompareItem(LPCOMPAREITEMSTRUCT lpCompareItemStruct) { return 0; }
    virtual void DeleteItem(LPDELETEITEMSTRUCT lpDeleteItemStruct) {}

protected:
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* pResult) override;
};

class CEdit : public CWnd
{
    DECLARE_DYNAMIC(CEdit)

public:
    virtual BOOL Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID);

    BOOL CanUndo() const { return BOOL(SendMessage(EM_CANUNDO)); }
    int GetLineCount() const { return int(SendMessage(EM_GETLINECOUNT)); }
    BOOL GetModify() const { return BOOL(SendMessage(EM_GETMODIFY)); }
    void SetModify(BOOL bModified = TRUE) { SendMessage(EM_SETMODIFY, WPARAM(bModified)); }
    void GetRect(LPRECT lpRect) const { SendMessage(EM_GETRECT, 0, LPARAM(lpRect)); }
    void SetRect(LPCRECT lpRect) { SendMessage(EM_SETRECT, 0, LPARAM(lpRect)); }
    void SetRectNP(LPCRECT lpRect) { SendMessage(EM_SETRECTNP, 0, LPARAM(lpRect)); }
    void GetSel(int& nStartChar, int& nEndChar) const;
    DWORD GetSel() const { return DWORD(SendMessage(EM_GETSEL)); }
    void SetSel(int nStartChar, int nEndChar, BOOL bNoScroll = FALSE);
    void SetSel(DWORD dwSelection, BOOL bNoScroll = FALSE)
    {
        SetSel(SHORT(LOWORD(dwSelection)), SHORT(HIWORD(dwSelection)), bNoScroll);
    }
    void ReplaceSel(LPCTSTR lpszNewText, BOOL bCanUndo = FALSE)
    {
        SendMessage(EM_REPLACESEL, WPARAM(bCanUndo), LPARAM(lpszNewText));
    }
    int GetLine(int nIndex, LPTSTR lpszBuffer, int nMaxLength) const;
    int LineFromChar(int nIndex = -1) const { return int(SendMessage(EM_LINEFROMCHAR, WPARAM(nIndex))); }
    int LineIndex(int nLine = -1) const { return int(SendMessage(EM_LINEINDEX, WPARAM(nLine))); }
    int LineLength(int nLine = -1) const { return int(SendMessage(EM_LINELENGTH, WPARAM(nLine))); }
    void LineScroll(int nLines, int nChars = 0) { SendMessage(EM_LINESCROLL, WPARAM(nChars), nLines); }
    int GetFirstVisibleLine() const { return int(SendMessage(EM_GETFIRSTVISIBLELINE)); }
    void SetLimitText(UINT nMax) { SendMessage(EM_SETLIMITTEXT, nMax); }
    void LimitText(int nChars = 0) { SendMessage(EM_LIMITTEXT, WPARAM(nChars)); }
    UINT GetLimitText() const { return UINT(SendMessage(EM_GETLIMITTEXT)); }
    void SetMargins(UINT nLeft, UINT nRight)
    {
        SendMessage(EM_SETMARGINS, EC_LEFTMARGIN | EC_RIGHTMARGIN, MAKELPARAM(nLeft, nRight));
    }
    DWORD GetMargins() const { return DWORD(SendMessage(EM_GETMARGINS)); }
    CPoint PosFromChar(UINT nChar) const { return CPoint(LPARAM(SendMessage(EM_POSFROMCHAR, nChar))); }
    int CharFromPos(CPoint pt) const { return int(SendMessage(EM_CHARFROMPOS, 0, MAKELPARAM(pt.x, pt.y))); }
    void SetPasswordChar(TCHAR ch) { SendMessage(EM_SETPASSWORDCHAR, ch); }
    TCHAR GetPasswordChar() const { return TCHAR(SendMessage(EM_GETPASSWORDCHAR)); }
    BOOL SetReadOnly(BOOL bReadOnly = TRUE) { return BOOL(SendMessage(EM_SETREADONLY, WPARAM(bReadOnly))); }
    BOOL SetTabStops(int nTabStops, int* rgTabStops)
    {
        return BOOL(SendMessage(EM_SETTABSTOPS, WPARAM(nTabStops), LPARAM(rgTabStops)));
    }
    BOOL FmtLines(BOOL bAddEOL) { return BOOL(SendMessage(EM_FMTLINES, WPARAM(bAddEOL))); }
    BOOL SetCueBanner(LPCTSTR lpszText, BOOL fDrawIfFocused = FALSE)
    {
        return BOOL(SendMessage(EM_SETCUEBANNER, WPARAM(fDrawIfFocused), LPARAM(lpszText)));
    }

    BOOL Undo() { return BOOL(SendMessage(EM_UNDO)); }
    void EmptyUndoBuffer() { SendMessage(EM_EMPTYUNDOBUFFER); }
    void Clear() { SendMessage(WM_CLEAR); }
    void Copy() { SendMessage(WM_COPY); }
    void Cut() { SendMessage(WM_CUT); }
    void Paste() { SendMessage(WM_PASTE); }
};

class CScrollBar : public CWnd
{
    DECLARE_DYNAMIC(CScrollBar)

public:
    virtual BOOL Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID);

    int GetScrollPos() const { return ::GetScrollPos(m_hWnd, SB_CTL); }
    int SetScrollPos(int nPos, BOOL bRedraw = TRUE) { return ::SetScrollPos(m_hWnd, SB_CTL, nPos, bRedraw); }
    void GetScrollRange(int* lpMinPos, int* lpMaxPos) const { ::GetScrollRange(m_hWnd, SB_CTL, lpMinPos, lpMaxPos); }
    void SetScrollRange(int nMinPos, int nMaxPos, BOOL bRedraw = TRUE)
    {
        ::SetScrollRange(m_hWnd, SB_CTL, nMinPos, nMaxPos, bRedraw);
    }
    BOOL GetScrollInfo(LPSCROLLINFO lpScrollInfo, UINT nMask = SIF_ALL)
    {
        return CWnd::GetScrollInfo(SB_CTL, lpScrollInfo, nMask);
    }
    BOOL SetScrollInfo(LPSCROLLINFO lpScrollInfo, BOOL bRedraw = TRUE)
    {
        return CWnd::SetScrollInfo(SB_CTL, lpScrollInfo, bRedraw);
    }
    int GetScrollLimit() { return CWnd::GetScrollLimit(SB_CTL); }
    void ShowScrollBar(BOOL bShow = TRUE) { ::ShowScrollBar(m_hWnd, SB_CTL, bShow); }
    BOOL EnableScrollBar(UINT nArrowFlags = ESB_ENABLE_BOTH) { return ::EnableScrollBar(m_hWnd, SB_CTL, nArrowFlags); }
};

class CToolTipCtrl : public CWnd
{
    DECLARE_DYNAMIC(CToolTipCtrl)

public:
    virtual BOOL Create(CWnd* pParentWnd, DWORD dwStyle = 0);

    BOOL AddTool(CWnd* pWnd, UINT nIDText, LPCRECT lpRectTool = nullptr, UINT_PTR nIDTool = 0);
    BOOL AddTool(CWnd* pWnd, LPCTSTR lpszText = LPSTR_TEXTCALLBACKW, LPCRECT lpRectTool = nullptr,
                 UINT_PTR nIDTool = 0);
    void DelTool(CWnd* pWnd, UINT_PTR nIDTool = 0);
    BOOL HitTest(CWnd* pWnd, CPoint pt, LPTOOLINFO lpToolInfo) const;
    void GetText(CString& str, CWnd* pWnd, UINT_PTR nIDTool = 0) const;
    void UpdateTipText(LPCTSTR lpszText, CWnd* pWnd, UINT_PTR nIDTool = 0);
    void UpdateTipText(UINT nIDText, CWnd* pWnd, UINT_PTR nIDTool = 0);
    BOOL GetToolInfo(LPTOOLINFO lpToolInfo) const { return BOOL(SendMessage(TTM_GETTOOLINFOW, 0, LPARAM(lpToolInfo))); }
    void SetToolInfo(LPTOOLINFO lpToolInfo) { SendMessage(TTM_SETTOOLINFOW, 0, LPARAM(lpToolInfo)); }
    void SetToolRect(CWnd* pWnd, UINT_PTR nIDTool, LPCRECT lpRect);
    int GetToolCount() const { return int(SendMessage(TTM_GETTOOLCOUNT)); }

    void Activate(BOOL bActivate) { SendMessage(TTM_ACTIVATE, WPARAM(bActivate)); }
    void RelayEvent(LPMSG lpMsg) { SendMessage(TTM_RELAYEVENT, 0, LPARAM(lpMsg)); }
    void Pop() { SendMessage(TTM_POP); }
    void Popup() { SendMessage(TTM_POPUP); }
    void Update() { SendMessage(TTM_UPDATE); }
    int GetDelayTime(DWORD dwDuration) const { return int(SendMessage(TTM_GETDELAYTIME, dwDuration)); }
    void SetDelayTime(UINT nDelay) { SetDelayTime(TTDT_AUTOMATIC, int(nDelay)); }
    void SetDelayTime(DWORD dwDuration, int iTime) { SendMessage(TTM_SETDELAYTIME, dwDuration, MAKELPARAM(iTime, 0)); }
    void GetMargin(LPRECT lprc) const { SendMessage(TTM_GETMARGIN, 0, LPARAM(lprc)); }
    void SetMargin(LPRECT lprc) { SendMessage(TTM_SETMARGIN, 0, LPARAM(lprc)); }
    int GetMaxTipWidth() const { return int(SendMessage(TTM_GETMAXTIPWIDTH)); }
    int SetMaxTipWidth(int iWidth) { return int(SendMessage(TTM_SETMAXTIPWIDTH, 0, iWidth)); }
    COLORREF GetTipBkColor() const { return COLORREF(SendMessage(TTM_GETTIPBKCOLOR)); }
    COLORREF GetTipTextColor() const { return COLORREF(SendMessage(TTM_GETTIPTEXTCOLOR)); }
    void SetTipBkColor(COLORREF clr) { SendMessage(TTM_SETTIPBKCOLOR, clr); }
    void SetTipTextColor(COLORREF clr) { SendMessage(TTM_SETTIPTEXTCOLOR, clr); }
    BOOL SetTitle(UINT uIcon, LPCTSTR lpstrTitle)
    {
        return BOOL(SendMessage(TTM_SETTITLEW, uIcon, LPARAM(lpstrTitle)));
    }
    CSize GetBubbleSize(LPTOOLINFO lpToolInfo) const;
    BOOL AdjustRect(LPRECT lprc, BOOL bLarger = TRUE)
    {
        return BOOL(SendMessage(TTM_ADJUSTRECT, WPARAM(bLarger), LPARAM(lprc)));
    }

    static void FillInToolInfo(TOOLINFO& ti, CWnd* pWnd, UINT_PTR nIDTool);

protected:
    // Lets the owner window delete the control with itself.
    afx_msg LRESULT OnDisableModal(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnWindowFromPoint(WPARAM wParam, LPARAM lParam);
    afx_msg void OnEnable(BOOL bEnable);
    DECLARE_MESSAGE_MAP()
};
