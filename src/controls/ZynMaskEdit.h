#pragma once
// An edit whose text keeps a form, as telephone numbers do: some positions are fixed, each of the others takes one kind
// of characters.

#include "controls/ZynEdit.h"

class CZynMaskEdit : public CZynEdit
{
    DECLARE_DYNAMIC(CZynMaskEdit)

public:
    CZynMaskEdit() = default;

    // In the template every "_" can be typed at. The mask is as long, and says in the same place what it takes:
    //     D digit, C letter, A either; d, c, a: also a space; + a sign or space; * anything that can be printed
    // The window keeps its text until the owner sets one that fits.
    void SetMask(LPCTSTR mask, LPCTSTR docTemplate, TCHAR fill, LPCTSTR validChars = nullptr);
    void SetValidChars(LPCTSTR validChars = nullptr); // nothing else is taken; none: whatever the mask allows

    BOOL SetValue(const CString& text, BOOL withLiterals = TRUE); // the window is left alone
    const CString& GetValue() const { return m_strValue; }
    CString GetInputValue(BOOL withFill = TRUE) const; // without what is fixed; FALSE: empty if nothing was typed

    int GetInputEnd() const; // where typing goes on behind what is there

    // The positions that can be typed at between two fixed texts, end excluded; -1 and 0 when there are none.
    void GetGroupBounds(int& begin, int& end, int start = 0, BOOL forward = TRUE) const;
    // Takes over what the window shows, or, where that doesn't fit, gives the window its text back.
    BOOL ValidateText(BOOL restore = TRUE, int selStart = -1, int selEnd = 0);

    BOOL IsPromptVisible() override;
    virtual BOOL MatchesMaskChar(TCHAR c, TCHAR mask) const;
    virtual BOOL IsValidInputChar(TCHAR c, int pos) const;

    BOOL bGetInputOnly = TRUE;  // the window's text is read without what is fixed
    BOOL bSetInputOnly = FALSE; // and set so

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnChar(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnFocusSet();
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetTextLength(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetTraits(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPaste(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUndo(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnRemove(WPARAM wParam, LPARAM lParam); // cut and clear
    DECLARE_MESSAGE_MAP()

private:
    struct Range {
        int begin, end;
        BOOL IsEmpty() const { return begin == end; }
        BOOL Exists() const { return begin >= 0; }
        bool operator==(const Range&) const = default;
    };

    BOOL HasMask() const { return !m_strTemplate.IsEmpty(); }
    BOOL IsInput(int pos) const { return m_strTemplate[pos] == u'_'; }
    CString GetEmptyValue() const;
    Range GetGroup(int start, BOOL forward = TRUE) const;
    Range GetSelection() const;
    void Select(Range range);
    void SetCaret(int pos) { Select({pos, pos}); }
    void Refuse(Range select = {-1, 0});
    void ShowMissingText();

    int GetRunEnd(int start, int limit) const;
    void Rewrite(int start, const CString& text, int caret);
    void RemoveChars(int start, int count, int limit, int caret);

    void EnterChar(TCHAR c);
    void Remove(BOOL back);
    void MoveToEdge(BOOL end, BOOL shift);
    void MoveCaret(BOOL forward, BOOL shift, BOOL ctrl);
    BOOL ParsePasted(const CString& pasted, int& pos, int replaced);
    BOOL FillsMask(const CString& pasted, int pos, CString& bare) const;

    CString m_strValue; // what the window shows
    CString m_strMask;
    CString m_strTemplate; // as long as the mask
    TCHAR m_cFill = 0;     // stands where nothing was typed
    CString m_strValidChars;
    BOOL m_bRawText = FALSE; // the window's own text is meant
    BOOL m_bInSetText = FALSE;
    BOOL m_bComesBack = FALSE; // from a dialog, another document or program
};
