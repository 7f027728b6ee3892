/*
 * Separates what an object says to a screen reader from the COM interface through which it is
 * asked. A class derives from CZynAccessibleAnswers and holds a CZynAccessiblePart, which hands
 * each IAccessible question to the virtual function of the same name. The IUnknown and IDispatch
 * calls go to the owning CCmdTarget instead, so that part and owner are one COM object with one
 * lifetime. CZynAccessibilityData carries texts, role, state and place, and has no link to the
 * other two by itself.
 */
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
    // Bits are combined here, while the role above is a single value.
    int m_nState = 0; // STATE_SYSTEM_ bits
    CString m_strKeyboardShortcut;
    CString m_strHelp;
    CString m_strDefaultAction;
    // Left, top, right and bottom, whereas accLocation answers with width and height.
    CRect m_rect = CRect(0, 0, 0, 0); // on the screen
};

// The questions of IAccessible. CHILDID_SELF means the object, positive numbers its children.
class CZynAccessibleAnswers
{
public:
    virtual HRESULT get_accParent(IDispatch** parent) = 0;
    // The one question of IAccessible that has an answer here: deriving classes only override
    // GetAccChildCount, and the check for null stays in one place.
    virtual HRESULT get_accChildCount(LONG* count)
    {
        return count ? (*count = GetAccChildCount(), S_OK) : E_INVALIDARG;
    }
    virtual HRESULT get_accChild(VARIANT child, IDispatch** childObject) = 0;
    virtual HRESULT get_accName(VARIANT child, BSTR* name) = 0;
    virtual HRESULT get_accValue(VARIANT child, BSTR* value) = 0;
    virtual HRESULT get_accDescription(VARIANT child, BSTR* description) = 0;
    virtual HRESULT get_accRole(VARIANT child, VARIANT* role) = 0;
    virtual HRESULT get_accState(VARIANT child, VARIANT* state) = 0;
    virtual HRESULT get_accHelp(VARIANT child, BSTR* help) = 0;
    virtual HRESULT get_accHelpTopic(BSTR* file, VARIANT child, LONG* topic) = 0;
    virtual HRESULT get_accKeyboardShortcut(VARIANT child, BSTR* shortcut) = 0;
    virtual HRESULT get_accFocus(VARIANT* child) = 0;
    virtual HRESULT get_accSelection(VARIANT* children) = 0;
    virtual HRESULT get_accDefaultAction(VARIANT child, BSTR* action) = 0;
    virtual HRESULT accSelect(LONG flags, VARIANT child) = 0;
    virtual HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) = 0;
    virtual HRESULT accNavigate(LONG direction, VARIANT start, VARIANT* end) = 0;
    // The point is in screen coordinates. A class with a window can pass it to HitTestIn, which
    // converts it and calls HitTestAccChild.
    virtual HRESULT accHitTest(LONG x, LONG y, VARIANT* child) = 0;
    virtual HRESULT accDoDefaultAction(VARIANT child) = 0;
    virtual HRESULT put_accName(VARIANT child, BSTR name) = 0;
    virtual HRESULT put_accValue(VARIANT child, BSTR value) = 0;

    // What most have to say to two of them: how many children there are, and which of them lies at a point of the
    // window.
    virtual LONG GetAccChildCount() { return 0; }
    // By default nothing is hit, and `child` isn't touched: who calls this directly must have set
    // it to VT_EMPTY before, as HitTestIn does.
    virtual HRESULT HitTestAccChild(CPoint point, VARIANT* child) { return S_FALSE; }

protected:
    // Protected and not virtual: nobody can delete an object through this class, as its life is
    // governed by the owner's reference count.
    ~CZynAccessibleAnswers() = default;

    HRESULT HitTestIn(const CWnd* window, LONG x, LONG y, VARIANT* child); // of the screen

    // Allocates a new BSTR that the caller has to free. A null pointer gives E_INVALIDARG, also in
    // the overload for numbers.
    static HRESULT Answer(BSTR* text, const CString& shownText); // S_OK
    // For questions where having nothing to say differs from an empty text: S_FALSE then, and no
    // string is allocated.
    static HRESULT AnswerUnlessEmpty(BSTR* text, const CString& shownText);
    static HRESULT Answer(VARIANT* number, LONG value); // S_OK
};

// The interface of an object of the class library; a member of it, named m_xAccessible.
class CZynAccessiblePart final : public IAccessible
{
public:
    // Only binds the references, so it can run while the owner is still being constructed. Both
    // must live as long as the part, which holds if it is a member of the object that they refer
    // to.
    CZynAccessiblePart(CCmdTarget& owner, CZynAccessibleAnswers& answers) : m_owner(owner), m_answers(answers) {}

    HRESULT QueryInterface(REFIID iid, void** object) override;
    // There is no count of its own: a reference to the part keeps the whole owner alive.
    ULONG AddRef() override;
    ULONG Release() override;
    // This and the next three use the owner's IDispatch, and return E_NOTIMPL if it has none.
    HRESULT GetTypeInfoCount(UINT* count) override;
    HRESULT GetTypeInfo(UINT index, LCID locale, ITypeInfo** info) override;
    HRESULT GetIDsOfNames(REFIID iid, LPOLESTR* names, UINT count, LCID locale, DISPID* ids) override;
    HRESULT Invoke(DISPID member, REFIID iid, LCID locale, WORD flags, DISPPARAMS* parameters, VARIANT* result,
                   EXCEPINFO* exception, UINT* badArgument) override;

    // From here on everything is passed through unchanged, return values included; checks of
    // pointers and of `child` are up to the answering class.
    HRESULT get_accParent(IDispatch** parent) override { return m_answers.get_accParent(parent); }
    HRESULT get_accChildCount(LONG* count) override { return m_answers.get_accChildCount(count); }
    HRESULT get_accChild(VARIANT child, IDispatch** childObject) override
    {
        return m_answers.get_accChild(child, childObject);
    }
    HRESULT get_accName(VARIANT child, BSTR* name) override { return m_answers.get_accName(child, name); }
    HRESULT get_accValue(VARIANT child, BSTR* value) override { return m_answers.get_accValue(child, value); }
    HRESULT get_accDescription(VARIANT child, BSTR* text) override { return m_answers.get_accDescription(child, text); }
    HRESULT get_accRole(VARIANT child, VARIANT* role) override { return m_answers.get_accRole(child, role); }
    HRESULT get_accState(VARIANT child, VARIANT* state) override { return m_answers.get_accState(child, state); }
    HRESULT get_accHelp(VARIANT child, BSTR* help) override { return m_answers.get_accHelp(child, help); }
    HRESULT get_accHelpTopic(BSTR* file, VARIANT child, LONG* topic) override
    {
        return m_answers.get_accHelpTopic(file, child, topic);
    }
    HRESULT get_accKeyboardShortcut(VARIANT child, BSTR* text) override
    {
        return m_answers.get_accKeyboardShortcut(child, text);
    }
    HRESULT get_accFocus(VARIANT* child) override { return m_answers.get_accFocus(child); }
    HRESULT get_accSelection(VARIANT* children) override { return m_answers.get_accSelection(children); }
    HRESULT get_accDefaultAction(VARIANT child, BSTR* action) override
    {
        return m_answers.get_accDefaultAction(child, action);
    }
    HRESULT accSelect(LONG flags, VARIANT child) override { return m_answers.accSelect(flags, child); }
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override
    {
        return m_answers.accLocation(left, top, width, height, child);
    }
    HRESULT accNavigate(LONG direction, VARIANT start, VARIANT* end) override
    {
        return m_answers.accNavigate(direction, start, end);
    }
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override { return m_answers.accHitTest(x, y, child); }
    HRESULT accDoDefaultAction(VARIANT child) override { return m_answers.accDoDefaultAction(child); }
    HRESULT put_accName(VARIANT child, BSTR name) override { return m_answers.put_accName(child, name); }
    HRESULT put_accValue(VARIANT child, BSTR value) override { return m_answers.put_accValue(child, value); }

private:
    CCmdTarget& m_owner;
    // Usually the same object as the owner, seen through its other base class; held apart because
    // CCmdTarget knows nothing of these questions.
    CZynAccessibleAnswers& m_answers;
};
