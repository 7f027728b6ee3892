/*
 * Declares the windows that serve one CZynRibbonEdit and the ties between them. The edit, the spin
 * buttons and the clear button are owned by the element and hold a plain reference to it, so they
 * must not outlive it. The suggestion list belongs to nobody: it and the edit point at each other,
 * and whichever goes first clears the other's pointer.
 */
#pragma once
// The windows that an edit of the ribbon puts on its bar or popup: the edit itself, the frame's suggestions below it,
// its spin buttons, and the button that empties a search box.

#include "controls/FrameKeys.h"
#include "controls/ZynButton.h"
#include "controls/ZynControlLook.h"
#include "controls/ZynSpinButtonCtrl.h"
#include "menus/ZynDropDownList.h"
#include "ribbon/ZynRibbonEdit.h"

class CZynRibbonEditDropDownList;

// The text exists twice, in this window and in the element's m_strEditText. OnChange carries over
// what is typed; code that calls ReplaceText has to see to the second copy itself.
class CZynRibbonEditCtrl : public CRichEditCtrl, public CZynControlLook
{
    DECLARE_DYNAMIC(CZynRibbonEditCtrl)

public:
    explicit CZynRibbonEditCtrl(CZynRibbonEdit& owner) : m_owner(owner) {}
    ~CZynRibbonEditCtrl() override;

    BOOL CreateIn(CWnd* host, DWORD style, CFont* font);
    CZynRibbonEdit& GetOwnerElement() const { return m_owner; }
    void ReplaceText(const CString& text);                     // nobody is told
    // Holds for one stay in the box, as OnSetFocus turns the sending on again.
    void SendNothing() { m_bSendOnKillFocus = FALSE; }         // when the focus leaves
    void KeepText(const CString& text) { m_strBefore = text; } // Escape brings it back
    void CloseSuggestions();
    void TakeSuggestion(const CString& text);
    COLORREF GetGround();

    BOOL PreTranslateMessage(MSG* msg) override;

protected:
    void OnLookChanged(LookChange change) override;
    afx_msg void OnSetFocus(CWnd* oldWindow);
    afx_msg void OnKillFocus(CWnd* newWindow);
    afx_msg void OnPaint();
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg void OnChange();
    afx_msg void OnChar(UINT character, UINT repeat, UINT flags);
    afx_msg void OnMouseLeave();
    afx_msg void OnDestroy();
    afx_msg LRESULT OnGetObject(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    class Access;
    friend class CZynRibbonEditDropDownList;

    CString GetText() const;
    BOOL CloseOtherMenus();
    // TRUE: the key is used up, or the window is gone and must not be touched. FALSE: the caller
    // passes the key on.
    BOOL OnKey(UINT key);
    BOOL OnEnter();
    BOOL OnEscape();
    // FALSE if no list is open.
    BOOL OnListKey(UINT key);
    void OnMove();
    void UpdateSuggestions();
    void ShowSuggestions(const CStringList& texts);
    BOOL ShowsPrompt() const;
    BOOL IsHot() const;
    void DrawPrompt(CDC* dc, BOOL hot, COLORREF back);

    CZynRibbonEdit& m_owner;
    Access* m_pAccess = nullptr;                          // made for the first screen reader
    CZynRibbonEditDropDownList* m_pSuggestions = nullptr; // goes with its window
    CString m_strBefore;                                  // brought back by Escape
    // TRUE while ReplaceText runs; OnChange then does nothing.
    BOOL m_bReplacing = FALSE;
    BOOL m_bSendOnKillFocus = FALSE;
    // A leave message has been requested and hasn't come yet.
    BOOL m_bTracked = FALSE;
    BOOL m_bMenuOpen = FALSE;
    // Put away while the user types, brought back when the focus leaves or the window is
    // destroyed.
    FrameKeys m_frameKeys;
};

class CZynRibbonEditDropDownList : public CZynDropDownList
{
    DECLARE_DYNAMIC(CZynRibbonEditDropDownList)

public:
    explicit CZynRibbonEditDropDownList(CZynRibbonEditCtrl& edit);
    ~CZynRibbonEditDropDownList() override;

    BOOL HasSameItems(const CStringList& texts) const;
    void Detach() { m_pEdit = nullptr; } // the edit has forgotten it
    void Highlight(const CString& typed);

    void OnChooseItem(UINT command) override;
    CFont* GetMenuFont() const override;

private:
    // Null after Detach; the list can then still finish what it is doing.
    CZynRibbonEditCtrl* m_pEdit;
};

// A step takes two messages: OnStep runs before the number changes, OnStepped sends the command
// with the new text.
class CZynRibbonEditSpinButton : public CZynSpinButtonCtrl
{
public:
    enum : int { Width = 16 }; // at 96 DPI

    explicit CZynRibbonEditSpinButton(CZynRibbonEdit& owner) : m_owner(owner) {}
    BOOL CreateIn(CWnd* host, CZynRibbonEditCtrl& edit, int minimum, int maximum);

    void OnDraw(CDC* dc) override;
    BOOL PreTranslateMessage(MSG* msg) override;

protected:
    afx_msg void OnStep(NMHDR* header, LRESULT* result);
    afx_msg LRESULT OnStepped(WPARAM, LPARAM);
    DECLARE_MESSAGE_MAP()

private:
    CZynRibbonEdit& m_owner;
};

// Takes the focus only for a moment: the edit sees that it went here, sends nothing and gets it
// back.
class CZynRibbonEditClearButton : public CZynButton
{
public:
    explicit CZynRibbonEditClearButton(CZynRibbonEdit& owner) : m_owner(owner) {}
    BOOL CreateIn(CWnd* host);

    void OnDraw(CDC* dc, CRect rect, UINT state) override;
    BOOL PreTranslateMessage(MSG* msg) override;

protected:
    afx_msg void OnClicked();
    DECLARE_MESSAGE_MAP()

private:
    CZynRibbonEdit& m_owner;
};
