/*
 * Declares the tables that bind messages, commands and COM interfaces to members of a class, and
 * the two classes that work with them. The map macros build static tables, each linked to the
 * table of the base class, and every handler is wrapped in a thunk so that all entries have one
 * function type. A search ends at an entry that fits; its thunk unpacks an AfxMsgCall into the
 * handler's own arguments and reports whether the call ends there. CCmdUI travels through the same
 * tables as the payload of an update. Interface maps follow the same pattern, but yield pointers
 * to member objects.
 */
#pragma once
// Whatever takes commands: message maps, routing, the state of commands in menus and bars, and the interfaces
// that an object shows to others.

#include <cstddef>
#include <memory>
#include <type_traits>

#include "platform/base/Object.h"
#include "platform/mfc/Ids.h"
#include "platform/user/Windows.h"

class CCmdTarget;
class CCmdUI;
class CMenu;
class CWnd;
class CView;
// Pointers are enough here, but a class that uses the interface part macros needs the full
// definitions in view.
struct IDispatch;
struct IUnknown;

#define afx_msg

// The special codes are negative, which keeps them apart from control codes, stored as 0 to 65535.
// CN_COMMAND shares the value 0 with BN_CLICKED, so a button click and a menu choice with the same
// id reach the same entry.
constexpr int CN_COMMAND = 0;
constexpr int CN_UPDATE_COMMAND_UI = -1;
constexpr int CN_EVENT = -2;
constexpr int CN_OLECOMMAND = -3;
constexpr int CN_OLE_UNREGISTER = -4;

// One call on its way into a handler. Window messages fill the first fields, commands and notifications the others.
struct AfxMsgCall {
    UINT message = 0;
    WPARAM wParam = 0;
    LPARAM lParam = 0;
    // The id that really came in, which a handler for a range needs to tell its commands apart.
    UINT nID = 0;
    void* pExtra = nullptr; // the CCmdUI of an update, the NMHDR of a notification
    // For a notification OnCmdMsg loads this from the caller before the handler runs and stores it
    // back afterwards.
    LRESULT result = 0;
};

using AfxMsgThunk = BOOL (*)(CCmdTarget* target, AfxMsgCall& call);

// End has to stay the default kind of an entry, because an entry written as {} closes a table.
// Registered exists only in entries: a search asks for Window and matches both.
enum class AfxMsgKind : BYTE {
    End,
    Window,     // nMessage
    Registered, // *pRegistered
    Command,    // code, id to nLastID
    Notify,     // code, id to nLastID
    Reflected,  // nMessage with WM_REFLECT_BASE added; code for commands and notifications
    Thread,     // messages of the queue without a window
};

// The map macros fill these fields by position, so a change of order here must be made in
// AFX_MAP_ENTRY_ and in both macros for registered messages as well.
struct AFX_MSGMAP_ENTRY {
    AfxMsgKind kind = AfxMsgKind::End;
    UINT nMessage = 0;
    // Compared as a whole for commands, by its low 16 bits for notifications and reflected calls,
    // and not at all for window and thread messages.
    int nCode = 0;
    // The range includes both ends; an entry for a single id has the same value in both fields.
    UINT nID = 0;
    UINT nLastID = 0;
    // When this is set, nMessage, nCode and the ids play no part in the match.
    const UINT* pRegistered = nullptr; // read at every message, since the number may be drawn late
    AfxMsgThunk thunk = nullptr;       // answers FALSE when the handler lets the call go on
};

// The link is a function, not a pointer to a table, so a base table in another source file is
// built when first asked for and start-up order doesn't matter. Null marks the root. The entries
// have no count and must end with an End entry.
struct AFX_MSGMAP {
    const AFX_MSGMAP* (*pfnGetBaseMap)();
    const AFX_MSGMAP_ENTRY* lpEntries;
};

// What OnCmdMsg tells a caller that only asks who would handle a command.
struct AFX_CMDHANDLERINFO {
    CCmdTarget* pTarget = nullptr;
    // The thunk of the entry found, not yet called; it expects pTarget as its first argument.
    AfxMsgThunk pmf = nullptr;
};

// What extra points to when OnCmdMsg gets a notification. The result must hold a value beforehand,
// since it is read before the handler runs.
struct AFX_NOTIFY {
    LRESULT* pResult;
    NMHDR* pNMHDR;
};

namespace platform
{

// Chooses the member with this signature, whichever base class declares it.
template <class Signature, class Class>
consteval auto Pick(Signature Class::*member)
{
    // With the signature given, the compiler can choose among overloads and still deduce the class
    // that declares the member. A const member has another signature and won't match. The value is
    // computed at compile time, so it can serve as a template argument of a thunk.
    return member;
}

// Calls a handler; what it returns, if anything, decides whether the call ends there.
template <class Target, auto Member, class... Arguments>
BOOL CallHandler(CCmdTarget* target, Arguments... arguments)
{
    // The downcast holds because a class's table is reached through the virtual map getter of an
    // object of that class or of one derived from it.
    auto* object = static_cast<Target*>(target);
    // A handler without a return value counts as having dealt with the call. Otherwise its own
    // answer is passed up, and FALSE makes OnCmdMsg return FALSE.
    if constexpr (std::is_void_v<decltype((object->*Member)(arguments...))>) {
        (object->*Member)(arguments...);
        return TRUE;
    } else {
        return (object->*Member)(arguments...);
    }
}

// Drops everything in the call, for handlers that serve one command and need no details.
template <class Target, auto Member>
BOOL CommandThunk(CCmdTarget* target, AfxMsgCall& call)
{
    return CallHandler<Target, Member>(target);
}

// Hands over the id, so one handler can serve a range: for ids 100 to 109 it is called with 103
// and can work out item 3.
template <class Target, auto Member>
BOOL CommandIdThunk(CCmdTarget* target, AfxMsgCall& call)
{
    return CallHandler<Target, Member>(target, call.nID);
}

// Relies on pExtra being a CCmdUI, which holds because update entries are found only under
// CN_UPDATE_COMMAND_UI.
template <class Target, auto Member>
BOOL UpdateThunk(CCmdTarget* target, AfxMsgCall& call)
{
    return CallHandler<Target, Member>(target, static_cast<CCmdUI*>(call.pExtra));
}

// The handler gets the address of call.result, not of the sender's result, so what it writes
// reaches the sender only when the caller of the thunk copies it back.
template <class Target, auto Member>
BOOL NotifyThunk(CCmdTarget* target, AfxMsgCall& call)
{
    return CallHandler<Target, Member>(target, static_cast<NMHDR*>(call.pExtra), &call.result);
}

// The same as NotifyThunk with the control's id in front, needed where one handler serves several
// controls or may decline.
template <class Target, auto Member>
BOOL NotifyIdThunk(CCmdTarget* target, AfxMsgCall& call)
{
    return CallHandler<Target, Member>(target, call.nID, static_cast<NMHDR*>(call.pExtra), &call.result);
}

// The handler's return value is the message's result, not a decision about routing, so a window
// message found here always counts as handled.
template <class Target, auto Member>
BOOL MessageThunk(CCmdTarget* target, AfxMsgCall& call)
{
    call.result = (static_cast<Target*>(target)->*Member)(call.wParam, call.lParam);
    return TRUE;
}

// A thread message has no sender waiting for an answer, so call.result stays as it was.
template <class Target, auto Member>
BOOL ThreadMessageThunk(CCmdTarget* target, AfxMsgCall& call)
{
    (static_cast<Target*>(target)->*Member)(call.wParam, call.lParam);
    return TRUE;
}

}

// Two getters are needed. The virtual one finds the table of an object's real class; the static
// one names the table of one exact class, for the link from a derived map. Members that follow the
// macro are protected until the next access specifier.
#define DECLARE_MESSAGE_MAP()                                                                                          \
protected:                                                                                                             \
    static const AFX_MSGMAP* GetThisMessageMap();                                                                      \
    const AFX_MSGMAP* GetMessageMap() const override;

// Leaves a function and an array open, so only entry macros may follow until END_MESSAGE_MAP
// closes both. Since the table is built inside a member function, entries may name private and
// protected handlers. The entry macros depend on the alias ThisClass, the closing macro on
// TheBaseClass.
#define BEGIN_MESSAGE_MAP(theClass, baseClass)                                                                         \
    const AFX_MSGMAP* theClass::GetMessageMap() const                                                                  \
    {                                                                                                                  \
        return GetThisMessageMap();                                                                                    \
    }                                                                                                                  \
    const AFX_MSGMAP* theClass::GetThisMessageMap()                                                                    \
    {                                                                                                                  \
        using ThisClass [[maybe_unused]] = theClass;                                                                   \
        using TheBaseClass = baseClass;                                                                                \
        static const AFX_MSGMAP_ENTRY entries[] = {

// For a class template with one type parameter. Each instantiation gets its own table, and
// baseClass may use type_name.
#define BEGIN_TEMPLATE_MESSAGE_MAP(theClass, type_name, baseClass)                                                     \
    template <typename type_name>                                                                                      \
    const AFX_MSGMAP* theClass<type_name>::GetMessageMap() const                                                       \
    {                                                                                                                  \
        return GetThisMessageMap();                                                                                    \
    }                                                                                                                  \
    template <typename type_name>                                                                                      \
    const AFX_MSGMAP* theClass<type_name>::GetThisMessageMap()                                                         \
    {                                                                                                                  \
        using ThisClass [[maybe_unused]] = theClass<type_name>;                                                        \
        using TheBaseClass = baseClass;                                                                                \
        static const AFX_MSGMAP_ENTRY entries[] = {

// Adds the End entry and links to the base. The link must be the static getter: the virtual one
// would return the most derived table again and the search would not end. Naming a more distant
// base in the opening macro would skip the handlers of the classes between.
#define END_MESSAGE_MAP()                                                                                              \
    {                                                                                                                  \
    }                                                                                                                  \
    }                                                                                                                  \
    ;                                                                                                                  \
    static const AFX_MSGMAP map{&TheBaseClass::GetThisMessageMap, entries};                                            \
    return &map;                                                                                                       \
    }

// The casts are needed because braces refuse narrowing, and notification codes are often unsigned
// constants while nCode is an int. Commas within a signature do no harm, as they stand inside its
// parentheses. pRegistered is null, so these entries match by nMessage.
#define AFX_MAP_ENTRY_(kind, message, code, first, last, thunk, signature, member)                                     \
    {AfxMsgKind::kind,                                                                                                 \
     UINT(message),                                                                                                    \
     int(code),                                                                                                        \
     UINT(first),                                                                                                      \
     UINT(last),                                                                                                       \
     nullptr,                                                                                                          \
     &platform::thunk<ThisClass, platform::Pick<signature>(member)>},

// The handler returns nothing, so the command ends with it. Use the EX form for a handler that may
// let the command go on.
#define ON_COMMAND(id, member) AFX_MAP_ENTRY_(Command, 0, CN_COMMAND, id, id, CommandThunk, void(), member)
#define ON_COMMAND_RANGE(first, last, member)                                                                          \
    AFX_MAP_ENTRY_(Command, 0, CN_COMMAND, first, last, CommandIdThunk, void(UINT), member)
// The handler gets the id and decides: TRUE ends the command here, FALSE makes OnCmdMsg report it
// as not handled.
#define ON_COMMAND_EX(id, member) AFX_MAP_ENTRY_(Command, 0, CN_COMMAND, id, id, CommandIdThunk, BOOL(UINT), member)
#define ON_COMMAND_EX_RANGE(first, last, member)                                                                       \
    AFX_MAP_ENTRY_(Command, 0, CN_COMMAND, first, last, CommandIdThunk, BOOL(UINT), member)
// Stored as a command entry with another code, so the same id can have both a command handler and
// an update handler in one table.
#define ON_UPDATE_COMMAND_UI(id, member)                                                                               \
    AFX_MAP_ENTRY_(Command, 0, CN_UPDATE_COMMAND_UI, id, id, UpdateThunk, void(CCmdUI*), member)
// The handler isn't given the id separately; it reads m_nID of the CCmdUI.
#define ON_UPDATE_COMMAND_UI_RANGE(first, last, member)                                                                \
    AFX_MAP_ENTRY_(Command, 0, CN_UPDATE_COMMAND_UI, first, last, UpdateThunk, void(CCmdUI*), member)
// For a control that updates itself. No id is compared, and OnCmdMsg doesn't find the entry,
// because it searches only for commands and notifications.
#define ON_UPDATE_COMMAND_UI_REFLECT(member)                                                                           \
    AFX_MAP_ENTRY_(Reflected, 0, CN_UPDATE_COMMAND_UI, 0, 0, UpdateThunk, void(CCmdUI*), member)

// The code is cut to 16 bits to equal the unsigned value a control sends, and so can't collide
// with the negative CN codes.
#define ON_CONTROL(code, id, member) AFX_MAP_ENTRY_(Command, 0, WORD(code), id, id, CommandThunk, void(), member)
#define ON_CONTROL_RANGE(code, first, last, member)                                                                    \
    AFX_MAP_ENTRY_(Command, 0, WORD(code), first, last, CommandIdThunk, void(UINT), member)
// The entry holds plain WM_COMMAND; its kind is what separates it from a command meant for the
// parent. The control's id isn't compared, since the control handles its own notification.
#define ON_CONTROL_REFLECT(code, member)                                                                               \
    AFX_MAP_ENTRY_(Reflected, WM_COMMAND, WORD(code), 0, 0, CommandThunk, void(), member)
// The same entry with a handler that answers: FALSE reports the notification as not handled.
#define ON_CONTROL_REFLECT_EX(code, member)                                                                            \
    AFX_MAP_ENTRY_(Reflected, WM_COMMAND, WORD(code), 0, 0, CommandThunk, BOOL(), member)

// BN_CLICKED is 0, so this gives the same entry as ON_COMMAND for that id. If a table has both,
// the first one takes the call.
#define ON_BN_CLICKED(id, member) ON_CONTROL(BN_CLICKED, id, member)
#define ON_EN_CHANGE(id, member) ON_CONTROL(EN_CHANGE, id, member)
#define ON_LBN_SELCHANGE(id, member) ON_CONTROL(LBN_SELCHANGE, id, member)
#define ON_LBN_DBLCLK(id, member) ON_CONTROL(LBN_DBLCLK, id, member)
#define ON_CBN_SELCHANGE(id, member) ON_CONTROL(CBN_SELCHANGE, id, member)

// Returning nothing, the handler always ends the notification; it sets the answer for the control
// through the LRESULT pointer.
#define ON_NOTIFY(code, id, member) AFX_MAP_ENTRY_(Notify, 0, code, id, id, NotifyThunk, void(NMHDR*, LRESULT*), member)
#define ON_NOTIFY_RANGE(code, first, last, member)                                                                     \
    AFX_MAP_ENTRY_(Notify, 0, code, first, last, NotifyIdThunk, void(UINT, NMHDR*, LRESULT*), member)
// The return value decides about routing and the LRESULT pointer carries the answer to the
// control; the two are independent.
#define ON_NOTIFY_EX(code, id, member)                                                                                 \
    AFX_MAP_ENTRY_(Notify, 0, code, id, id, NotifyIdThunk, BOOL(UINT, NMHDR*, LRESULT*), member)
#define ON_NOTIFY_EX_RANGE(code, first, last, member)                                                                  \
    AFX_MAP_ENTRY_(Notify, 0, code, first, last, NotifyIdThunk, BOOL(UINT, NMHDR*, LRESULT*), member)
// Found by WM_NOTIFY and the notification code alone, without an id, in the map of the control
// that sent it.
#define ON_NOTIFY_REFLECT(code, member)                                                                                \
    AFX_MAP_ENTRY_(Reflected, WM_NOTIFY, code, 0, 0, NotifyThunk, void(NMHDR*, LRESULT*), member)
#define ON_NOTIFY_REFLECT_EX(code, member)                                                                             \
    AFX_MAP_ENTRY_(Reflected, WM_NOTIFY, code, 0, 0, NotifyThunk, BOOL(NMHDR*, LRESULT*), member)

// Matched by the message number only; the zeros for code and ids are not looked at.
#define ON_MESSAGE(message, member)                                                                                    \
    AFX_MAP_ENTRY_(Window, message, 0, 0, 0, MessageThunk, LRESULT(WPARAM, LPARAM), member)
// Stores the address of the variable, not its value, so the variable must live as long as the
// static table.
#define ON_REGISTERED_MESSAGE(variable, member)                                                                        \
    {AfxMsgKind::Registered,                                                                                           \
     0,                                                                                                                \
     0,                                                                                                                \
     0,                                                                                                                \
     0,                                                                                                                \
     &variable,                                                                                                        \
     &platform::MessageThunk<ThisClass, platform::Pick<LRESULT(WPARAM, LPARAM)>(member)>},
#define ON_THREAD_MESSAGE(message, member)                                                                             \
    AFX_MAP_ENTRY_(Thread, message, 0, 0, 0, ThreadMessageThunk, void(WPARAM, LPARAM), member)
// Has the kind Thread, not Registered, so a search for window messages passes it by even when the
// number is equal.
#define ON_REGISTERED_THREAD_MESSAGE(variable, member)                                                                 \
    {AfxMsgKind::Thread,                                                                                               \
     0,                                                                                                                \
     0,                                                                                                                \
     0,                                                                                                                \
     0,                                                                                                                \
     &variable,                                                                                                        \
     &platform::ThreadMessageThunk<ThisClass, platform::Pick<void(WPARAM, LPARAM)>(member)>},

// Interfaces of an object: parts are members of it, found through a table.
struct AFX_INTERFACEMAP_ENTRY {
    // Null ends the table, so each real entry needs an IID with a lasting address.
    const IID* piid = nullptr;
    // Returns an untyped pointer that GetInterface takes for an IUnknown, so the part's IUnknown
    // must lie at its very start.
    void* (*part)(CCmdTarget* target) = nullptr;
};

// Linked and searched like a message map: a null base getter marks the root, and a derived class's
// entry hides one with the same IID further up.
struct AFX_INTERFACEMAP {
    const AFX_INTERFACEMAP* (*pfnGetBaseMap)();
    const AFX_INTERFACEMAP_ENTRY* pEntry;
};

// Pairs a static and a virtual getter for the same reason as DECLARE_MESSAGE_MAP, and also leaves
// the access at protected.
#define DECLARE_INTERFACE_MAP()                                                                                        \
protected:                                                                                                             \
    static const AFX_INTERFACEMAP* GetThisInterfaceMap();                                                              \
    const AFX_INTERFACEMAP* GetInterfaceMap() const override;

// Opens a function and a table that END_INTERFACE_MAP must close; only INTERFACE_PART lines belong
// between them.
#define BEGIN_INTERFACE_MAP(theClass, theBase)                                                                         \
    const AFX_INTERFACEMAP* theClass::GetInterfaceMap() const                                                          \
    {                                                                                                                  \
        return GetThisInterfaceMap();                                                                                  \
    }                                                                                                                  \
    const AFX_INTERFACEMAP* theClass::GetThisInterfaceMap()                                                            \
    {                                                                                                                  \
        using TheBaseClass = theBase;                                                                                  \
        static const AFX_INTERFACEMAP_ENTRY entries[] = {

// The address is worked out for each object when asked, so one static table serves all of them.
// Order matters: without automation or a hook, the first entry found also stands for the object's
// IUnknown.
#define INTERFACE_PART(theClass, iid, localClass)                                                                      \
    {&iid, [](CCmdTarget* target) -> void* { return &static_cast<theClass*>(target)->m_x##localClass; }},

// The empty entry has a null piid and ends the table; the link goes to the base's static getter,
// so the search moves up one map at a time.
#define END_INTERFACE_MAP()                                                                                            \
    {                                                                                                                  \
    }                                                                                                                  \
    }                                                                                                                  \
    ;                                                                                                                  \
    static const AFX_INTERFACEMAP map{&TheBaseClass::GetThisInterfaceMap, entries};                                    \
    return &map;                                                                                                       \
    }

// Opens a nested class and only declares the three IUnknown methods. Each part has to define them,
// and one that is to share the object's count and identity passes them to the External calls of
// its owner.
#define BEGIN_INTERFACE_PART(localClass, baseClass)                                                                    \
    class X##localClass : public baseClass                                                                             \
    {                                                                                                                  \
    public:                                                                                                            \
        ULONG STDMETHODCALLTYPE AddRef() override;                                                                     \
        ULONG STDMETHODCALLTYPE Release() override;                                                                    \
        HRESULT STDMETHODCALLTYPE QueryInterface(REFIID iid, void** object) override;

// Makes the part a member by value, so it lives exactly as long as its owner. METHOD_PROLOGUE
// depends on this when it subtracts the member's offset from the part's address.
#define END_INTERFACE_PART(localClass)                                                                                 \
    }                                                                                                                  \
    m_x##localClass;                                                                                                   \
    friend class X##localClass;

// pThis is the object that the interface part is a member of.
#define METHOD_PROLOGUE(theClass, localClass)                                                                          \
    _Pragma("GCC diagnostic push") _Pragma("GCC diagnostic ignored \"-Winvalid-offsetof\"") theClass* pThis =          \
        reinterpret_cast<theClass*>(reinterpret_cast<char*>(this) - offsetof(theClass, m_x##localClass));              \
    _Pragma("GCC diagnostic pop")

// Base of objects that receive commands and may show COM interfaces. A derived class adds handlers
// and interfaces through its maps; routing to other objects is done by overriding OnCmdMsg.
// Automation and aggregation are off until enabled.
class CCmdTarget : public CObject
{
    DECLARE_DYNAMIC(CCmdTarget)

public:
    CCmdTarget();
    ~CCmdTarget() override;

    // Commands, notifications and updates come here; the frame, the view and the application pass them on.
    virtual BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo);

    // Each call needs a matching EndWaitCursor. The state is kept by the application object, and
    // without one these calls do nothing.
    void BeginWaitCursor();
    void EndWaitCursor();
    void RestoreWaitCursor();

    // Interfaces. An object that was aggregated passes the External calls to its outer one.
    void EnableAutomation();
    // Null until EnableAutomation was called. With addRef the caller owns a reference and must
    // release it; without, the pointer is only lent.
    IDispatch* GetIDispatch(BOOL addRef);
    static CCmdTarget* FromIDispatch(IDispatch* dispatch);
    // Creates the separate IUnknown whose counting stays with this object even when an outer one
    // is set.
    void EnableAggregation();
    // Runs when InternalRelease brings the count to 0, and deletes the object unless overridden.
    // The object may be gone when it returns.
    virtual void OnFinalRelease();

    // The Internal calls work on this object's own interfaces and count, whether or not there is
    // an outer object.
    DWORD InternalQueryInterface(const IID* piid, LPVOID* ppvObj);
    DWORD InternalAddRef();
    DWORD InternalRelease();
    // The calls for interface parts: with an outer object set they go to it, so clients see one
    // identity and one count for the whole aggregate.
    DWORD ExternalQueryInterface(const IID* piid, LPVOID* ppvObj);
    DWORD ExternalAddRef();
    DWORD ExternalRelease();
    void ExternalDisconnect();                // before an end that doesn't wait for the last release
    IUnknown* GetInterface(const void* piid); // without a reference of its own
    // Null when there is no outer object and this one has neither automation nor an interface
    // part. No reference is added.
    IUnknown* GetControllingUnknown();
    // Asked before automation and the maps, so an override can replace an interface or add one. It
    // must return a pointer without a new reference, because InternalQueryInterface adds the
    // caller's; null lets the normal search go on.
    virtual IUnknown* GetInterfaceHook(const void* piid);

    // Starts at 1, the creator's own reference, so an object that is created and released once
    // ends there. At 0 further releases are ignored.
    LONG m_dwRef = 1;
    // Held without AddRef, as COM aggregation requires: the outer object owns this one, and a
    // counted pointer back would keep both alive for good.
    IUnknown* m_pOuterUnknown = nullptr;

protected:
    static const AFX_MSGMAP* GetThisMessageMap();
    virtual const AFX_MSGMAP* GetMessageMap() const;
    static const AFX_INTERFACEMAP* GetThisInterfaceMap();
    virtual const AFX_INTERFACEMAP* GetInterfaceMap() const;

private:
    class TargetDispatch; // plain names would hide those that programs have, in all their windows
    class InnerUnknown;
    struct TargetParts;

    TargetParts& GetParts();

    std::unique_ptr<TargetParts> m_parts; // what only objects with automation or aggregation have
};

// The state of one command in one place that shows it. Without an override it works on a menu item or a button.
class CCmdUI
{
public:
    CCmdUI() = default;
    virtual ~CCmdUI() = default;

    // An override should set m_bEnableChanged as well, otherwise DoUpdate takes the state as
    // undecided and may call Enable again.
    virtual void Enable(BOOL on = TRUE);
    virtual void SetCheck(int check = 1); // 0 off, 1 on, 2 indeterminate
    // Also turns a menu item's check mark into a radio bullet. That type stays when the item is
    // switched off and shows again with the next check.
    virtual void SetRadio(BOOL on = TRUE);
    virtual void SetText(LPCTSTR text);

    // For use inside an update handler: OnCmdMsg then reports the update as not handled. It clears
    // the flag before and after each handler, so a call made elsewhere has no effect.
    void ContinueRouting() { m_bContinueRouting = TRUE; }
    // Needs m_nID and either the menu fields or m_pOther set first. The result tells only whether
    // an update handler took the call; an item grayed for lack of a command handler still gives
    // FALSE.
    BOOL DoUpdate(CCmdTarget* target, BOOL disableIfNoHndler);

    // With 0, or 0xFFFF in the low word, DoUpdate returns at once and leaves the item alone.
    UINT m_nID = 0;
    UINT m_nIndex = 0;           // of the menu item or the pane
    // Looked at before m_pOther, so a window is touched only while this is null.
    CMenu* m_pMenu = nullptr;    // when the command stands in a menu
    // While set, the methods here leave the item's state, check mark and text unchanged.
    CMenu* m_pSubMenu = nullptr; // the popup that the item opens
    CWnd* m_pOther = nullptr;    // when it stands in a window
    // Cleared by DoUpdate before it asks the handlers, so afterwards it tells whether one of them
    // chose a state.
    BOOL m_bEnableChanged = FALSE;
    BOOL m_bContinueRouting = FALSE;
    UINT m_nIndexMax = 0;
    CMenu* m_pParentMenu = nullptr;
};
