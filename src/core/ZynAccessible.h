#pragma once
// How windows and windowless parts of the library answer screen readers: a record of what there is to say, the
// questions as virtual functions, and the COM object that passes them on.

#include "platform/platform.h"

// Filled anew before every answer.
struct CZynAccessibilityData {
    CString m_strName;
    CString m_strValue;
    BOOL m_bHit = FALSE; // a hit test found a child
    CString m_strDescription;
    int m_nRole = 0;  // ROLE_SYSTEM_
    int m_nState = 0; // STATE_SYSTEM_ bits
    CString m_strKeyboardShortcut;
    CString m_strHelp;
    CString m_strDefaultAction;
    CRect m_rect = CRect(0, 0, 0, 0); // on the screen
};

// The questions of IAccessible. CHILDID_SELF means the object, positive numbers its children.
class CZynAccessibleAnswers
{
public:
    virtual HRESULT get_accParent(IDispatch** ppParent) = 0;
    virtual HRESULT get_accChildCount(LONG* pCount) = 0;
    virtual HRESULT get_accChild(VARIANT child, IDispatch** ppChild) = 0;
    virtual HRESULT get_accName(VARIANT child, BSTR* pName) = 0;
    virtual HRESULT get_accValue(VARIANT child, BSTR* pValue) = 0;
    virtual HRESULT get_accDescription(VARIANT child, BSTR* pDescription) = 0;
    virtual HRESULT get_accRole(VARIANT child, VARIANT* pRole) = 0;
    virtual HRESULT get_accState(VARIANT child, VARIANT* pState) = 0;
    virtual HRESULT get_accHelp(VARIANT child, BSTR* pHelp) = 0;
    virtual HRESULT get_accHelpTopic(BSTR* pFile, VARIANT child, LONG* pTopic) = 0;
    virtual HRESULT get_accKeyboardShortcut(VARIANT child, BSTR* pShortcut) = 0;
    virtual HRESULT get_accFocus(VARIANT* pChild) = 0;
    virtual HRESULT get_accSelection(VARIANT* pChildren) = 0;
    virtual HRESULT get_accDefaultAction(VARIANT child, BSTR* pAction) = 0;
    virtual HRESULT accSelect(LONG nFlags, VARIANT child) = 0;
    virtual HRESULT accLocation(LONG* pLeft, LONG* pTop, LONG* pWidth, LONG* pHeight, VARIANT child) = 0;
    virtual HRESULT accNavigate(LONG nDirection, VARIANT start, VARIANT* pEnd) = 0;
    virtual HRESULT accHitTest(LONG x, LONG y, VARIANT* pChild) = 0;
    virtual HRESULT accDoDefaultAction(VARIANT child) = 0;
    virtual HRESULT put_accName(VARIANT child, BSTR name) = 0;
    virtual HRESULT put_accValue(VARIANT child, BSTR value) = 0;

protected:
    ~CZynAccessibleAnswers() = default;

    static HRESULT Answer(BSTR* pText, const CString& strText); // S_OK
    static HRESULT AnswerUnlessEmpty(BSTR* pText, const CString& strText);
    static HRESULT Answer(VARIANT* pNumber, LONG nNumber); // S_OK
};

// The interface of an object of the class library; a member of it, named m_xAccessible.
class CZynAccessiblePart final : public IAccessible
{
public:
    CZynAccessiblePart(CCmdTarget& owner, CZynAccessibleAnswers& answers) : m_owner(owner), m_answers(answers) {}

    HRESULT QueryInterface(REFIID iid, void** ppObject) override;
    ULONG AddRef() override;
    ULONG Release() override;
    HRESULT GetTypeInfoCount(UINT* pCount) override;
    HRESULT GetTypeInfo(UINT nIndex, LCID locale, ITypeInfo** ppInfo) override;
    HRESULT GetIDsOfNames(REFIID iid, LPOLESTR* pNames, UINT nCount, LCID locale, DISPID* pIds) override;
    HRESULT Invoke(DISPID nMember, REFIID iid, LCID locale, WORD wFlags, DISPPARAMS* pParameters, VARIANT* pResult,
                   EXCEPINFO* pException, UINT* pBadArgument) override;

    HRESULT get_accParent(IDispatch** ppParent) override { return m_answers.get_accParent(ppParent); }
    HRESULT get_accChildCount(LONG* pCount) override { return m_answers.get_accChildCount(pCount); }
    HRESULT get_accChild(VARIANT child, IDispatch** ppChild) override { return m_answers.get_accChild(child, ppChild); }
    HRESULT get_accName(VARIANT child, BSTR* pName) override { return m_answers.get_accName(child, pName); }
    HRESULT get_accValue(VARIANT child, BSTR* pValue) override { return m_answers.get_accValue(child, pValue); }
    HRESULT get_accDescription(VARIANT child, BSTR* pText) override
    {
        return m_answers.get_accDescription(child, pText);
    }
    HRESULT get_accRole(VARIANT child, VARIANT* pRole) override { return m_answers.get_accRole(child, pRole); }
    HRESULT get_accState(VARIANT child, VARIANT* pState) override { return m_answers.get_accState(child, pState); }
    HRESULT get_accHelp(VARIANT child, BSTR* pHelp) override { return m_answers.get_accHelp(child, pHelp); }
    HRESULT get_accHelpTopic(BSTR* pFile, VARIANT child, LONG* pTopic) override
    {
        return m_answers.get_accHelpTopic(pFile, child, pTopic);
    }
    HRESULT get_accKeyboardShortcut(VARIANT child, BSTR* pText) override
    {
        return m_answers.get_accKeyboardShortcut(child, pText);
    }
    HRESULT get_accFocus(VARIANT* pChild) override { return m_answers.get_accFocus(pChild); }
    HRESULT get_accSelection(VARIANT* pChildren) override { return m_answers.get_accSelection(pChildren); }
    HRESULT get_accDefaultAction(VARIANT child, BSTR* pAction) override
    {
        return m_answers.get_accDefaultAction(child, pAction);
    }
    HRESULT accSelect(LONG nFlags, VARIANT child) override { return m_answers.accSelect(nFlags, child); }
    HRESULT accLocation(LONG* pLeft, LONG* pTop, LONG* pWidth, LONG* pHeight, VARIANT child) override
    {
        return m_answers.accLocation(pLeft, pTop, pWidth, pHeight, child);
    }
    HRESULT accNavigate(LONG nDirection, VARIANT start, VARIANT* pEnd) override
    {
        return m_answers.accNavigate(nDirection, start, pEnd);
    }
    HRESULT accHitTest(LONG x, LONG y, VARIANT* pChild) override { return m_answers.accHitTest(x, y, pChild); }
    HRESULT accDoDefaultAction(VARIANT child) override { return m_answers.accDoDefaultAction(child); }
    HRESULT put_accName(VARIANT child, BSTR name) override { return m_answers.put_accName(child, name); }
    HRESULT put_accValue(VARIANT child, BSTR value) override { return m_answers.put_accValue(child, value); }

private:
    CCmdTarget& m_owner;
    CZynAccessibleAnswers& m_answers;
};
