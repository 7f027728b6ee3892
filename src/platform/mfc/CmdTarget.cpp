/*
 * Carries commands to handlers, gives objects their COM identity and puts command state into menus
 * and controls. A command enters OnCmdMsg, which searches the message maps from the object's own
 * class towards the root and runs the thunk of the first entry that fits. CCmdUI::DoUpdate sends
 * an update along the same path and then, if asked, probes for a command handler to decide between
 * enabled and grayed. The COM half shares one reference count and an optional outer object:
 * External calls go to the outer object when there is one, Internal calls stay here.
 */
#include "platform/mfc/CmdTarget.h"

#include <array>

#include "platform/com/Accessibility.h"
#include "platform/mfc/State.h"

IMPLEMENT_DYNAMIC(CCmdTarget, CObject)

// --- Message maps

const AFX_MSGMAP* CCmdTarget::GetThisMessageMap()
{
    // The single empty entry has kind End, so a search that gets this far finds nothing here and,
    // with a null base link, stops.
    static const AFX_MSGMAP_ENTRY entries[] = {{}};
    static const AFX_MSGMAP map{nullptr, entries};
    return &map;
}

const AFX_MSGMAP* CCmdTarget::GetMessageMap() const
{
    return GetThisMessageMap();
}

namespace platform
{

// Codes are compared in two ways. A command's code must be equal as a whole int, so
// CN_UPDATE_COMMAND_UI (-1) can't be mistaken for a control code of 65535. A notification counts
// by its low 16 bits: NM_CLICK is stored as -2 and may arrive as 0x004EFFFE, and both give 0xFFFE.
static bool Matches(const AFX_MSGMAP_ENTRY& entry, AfxMsgKind kind, UINT message, int code, UINT id)
{
    // A registered entry keeps 0 in nMessage, so it has to be settled here, before the plain
    // comparison. Callers search for Window and find Registered entries too.
    if (entry.pRegistered)
        return (kind == entry.kind || (kind == AfxMsgKind::Window && entry.kind == AfxMsgKind::Registered)) &&
               *entry.pRegistered == message;
    if (entry.kind != kind || entry.nMessage != message)
        return false;
    switch (kind) {
    case AfxMsgKind::Command: return entry.nCode == code && id >= entry.nID && id <= entry.nLastID;
    case AfxMsgKind::Notify: return WORD(entry.nCode) == WORD(code) && id >= entry.nID && id <= entry.nLastID;
    case AfxMsgKind::Reflected: return WORD(entry.nCode) == WORD(code);
    default: return true;
    }
}

// The nearest class wins, and within one table the earlier entry wins, so a narrow id must stand
// before a range that includes it. Returns null when the chain ends.
const AFX_MSGMAP_ENTRY* FindEntry(const AFX_MSGMAP* map, AfxMsgKind kind, UINT message, int code, UINT id)
{
    for (; map; map = map->pfnGetBaseMap ? map->pfnGetBaseMap() : nullptr)
        for (const AFX_MSGMAP_ENTRY* entry = map->lpEntries; entry->kind != AfxMsgKind::End; ++entry)
            if (Matches(*entry, kind, message, code, id))
                return entry;
    return nullptr;
}

}

BOOL CCmdTarget::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo)
{
    // A notification comes with its message in the upper half of the code.
    bool isNotification = code != CN_UPDATE_COMMAND_UI && HIWORD(DWORD(code)) == WM_NOTIFY;
    AfxMsgKind kind = isNotification ? AfxMsgKind::Notify : AfxMsgKind::Command;
    const AFX_MSGMAP_ENTRY* entry = platform::FindEntry(GetMessageMap(), kind, 0, code, id);
    if (!entry)
        return FALSE;
    // A caller that passes handlerInfo only asks: no handler runs, and extra isn't read.
    if (handlerInfo) {
        handlerInfo->pTarget = this;
        handlerInfo->pmf = entry->thunk;
        return TRUE;
    }

    AfxMsgCall call;
    call.nID = id;
    call.pExtra = extra;
    if (isNotification) {
        auto* notification = static_cast<AFX_NOTIFY*>(extra);
        call.pExtra = notification->pNMHDR;
        // The handler starts from the caller's result, so one that writes nothing leaves it as it
        // was.
        call.result = *notification->pResult;
        BOOL handled = entry->thunk(this, call);
        *notification->pResult = call.result;
        return handled;
    }
    if (code != CN_UPDATE_COMMAND_UI)
        return entry->thunk(this, call);

    auto* ui = static_cast<CCmdUI*>(extra);
    // Cleared first, so that only a request made by this handler counts.
    ui->m_bContinueRouting = FALSE;
    entry->thunk(this, call);
    // A handler that called ContinueRouting makes this FALSE, and the caller can offer the update
    // to another target. The flag is cleared again on the way out.
    return !std::exchange(ui->m_bContinueRouting, FALSE);
}

void CCmdTarget::BeginWaitCursor()
{
    if (CWinApp* app = AfxGetApp())
        app->DoWaitCursor(1);
}

void CCmdTarget::EndWaitCursor()
{
    if (CWinApp* app = AfxGetApp())
        app->DoWaitCursor(-1);
}

void CCmdTarget::RestoreWaitCursor()
{
    if (CWinApp* app = AfxGetApp())
        app->DoWaitCursor(0);
}

// --- Interfaces

const AFX_INTERFACEMAP* CCmdTarget::GetThisInterfaceMap()
{
    static const AFX_INTERFACEMAP_ENTRY entries[] = {{}};
    static const AFX_INTERFACEMAP map{nullptr, entries};
    return &map;
}

const AFX_INTERFACEMAP* CCmdTarget::GetInterfaceMap() const
{
    return GetThisInterfaceMap();
}

// The automation side of an object whose members all have interfaces of their own: it knows no names.
class CCmdTarget::TargetDispatch final : public IDispatch
{
public:
    explicit TargetDispatch(CCmdTarget& target) : target(target) {}

    HRESULT QueryInterface(REFIID iid, void** object) override
    {
        return HRESULT(target.ExternalQueryInterface(&iid, object));
    }
    // Counting goes through the External calls, so that references to this interface keep the
    // whole aggregate alive.
    ULONG AddRef() override { return target.ExternalAddRef(); }
    ULONG Release() override { return target.ExternalRelease(); }
    HRESULT GetTypeInfoCount(UINT* count) override
    {
        if (!count)
            return E_POINTER;
        *count = 0;
        return S_OK;
    }
    HRESULT GetTypeInfo(UINT, LCID, ITypeInfo** info) override
    {
        if (info)
            *info = nullptr;
        return E_NOTIMPL;
    }
    HRESULT GetIDsOfNames(REFIID, LPOLESTR*, UINT count, LCID, DISPID* ids) override
    {
        std::fill_n(ids, count, DISPID(-1));
        return DISP_E_UNKNOWNNAME;
    }
    HRESULT Invoke(DISPID, REFIID, LCID, WORD, DISPPARAMS*, VARIANT*, EXCEPINFO*, UINT*) override
    {
        return DISP_E_MEMBERNOTFOUND;
    }

    CCmdTarget& target;
};

// The object's own IUnknown, which an outer object keeps while all others see the outer one's.
class CCmdTarget::InnerUnknown final : public IUnknown
{
public:
    explicit InnerUnknown(CCmdTarget& target) : m_target(target) {}

    HRESULT QueryInterface(REFIID iid, void** object) override
    {
        // Must stay with the Internal calls: the External ones would lead back to the outer object
        // that is calling.
        return HRESULT(m_target.InternalQueryInterface(&iid, object));
    }
    ULONG AddRef() override { return m_target.InternalAddRef(); }
    ULONG Release() override { return m_target.InternalRelease(); }

private:
    CCmdTarget& m_target;
};

struct CCmdTarget::TargetParts {
    std::unique_ptr<TargetDispatch> dispatch;
    std::unique_ptr<InnerUnknown> innerUnknown;
};

// Both are defined here, after TargetParts, because unique_ptr needs the complete type to delete
// it.
CCmdTarget::CCmdTarget() = default;
CCmdTarget::~CCmdTarget() = default;

CCmdTarget::TargetParts& CCmdTarget::GetParts()
{
    if (!m_parts)
        m_parts = std::make_unique<TargetParts>();
    return *m_parts;
}

void CCmdTarget::EnableAutomation()
{
    // A second call keeps the existing object, so pointers already handed out stay valid.
    if (!GetParts().dispatch)
        GetParts().dispatch = std::make_unique<TargetDispatch>(*this);
}

IDispatch* CCmdTarget::GetIDispatch(BOOL addRef)
{
    // Looks at m_parts directly, since GetParts would allocate just for a question.
    IDispatch* dispatch = m_parts ? m_parts->dispatch.get() : nullptr;
    if (dispatch && addRef)
        dispatch->AddRef();
    return dispatch;
}

CCmdTarget* CCmdTarget::FromIDispatch(IDispatch* dispatch)
{
    // A null pointer or another object's IDispatch gives null. The result carries no new
    // reference.
    auto* own = dynamic_cast<TargetDispatch*>(dispatch);
    return own ? &own->target : nullptr;
}

void CCmdTarget::EnableAggregation()
{
    if (!GetParts().innerUnknown)
        GetParts().innerUnknown = std::make_unique<InnerUnknown>(*this);
}

void CCmdTarget::OnFinalRelease()
{
    // Requires an object made with new; one that lives elsewhere needs an override.
    delete this;
}

IUnknown* CCmdTarget::GetInterfaceHook(const void* piid)
{
    return nullptr;
}

// The order is the hook, then automation, then the interface maps from the derived class to the
// root. Identity follows the same order: with automation enabled IID_IUnknown gives the dispatch
// object, otherwise the first part found. Enabling automation after the identity was handed out
// would therefore change it.
IUnknown* CCmdTarget::GetInterface(const void* piid)
{
    const IID& iid = *static_cast<const IID*>(piid);
    if (IUnknown* hooked = GetInterfaceHook(piid))
        return hooked;
    if (iid == IID_IDispatch || iid == IID_IUnknown)
        if (IDispatch* dispatch = GetIDispatch(FALSE))
            return dispatch;

    for (const AFX_INTERFACEMAP* map = GetInterfaceMap(); map;
         map = map->pfnGetBaseMap ? map->pfnGetBaseMap() : nullptr)
        for (const AFX_INTERFACEMAP_ENTRY* entry = map->pEntry; entry->piid; ++entry)
            // Any part can stand for the object when only its identity is asked.
            if (iid == *entry->piid || iid == IID_IUnknown)
                return static_cast<IUnknown*>(entry->part(this));
    return nullptr;
}

IUnknown* CCmdTarget::GetControllingUnknown()
{
    return m_pOuterUnknown ? m_pOuterUnknown : GetInterface(&IID_IUnknown);
}

DWORD CCmdTarget::InternalQueryInterface(const IID* piid, LPVOID* ppvObj)
{
    if (!ppvObj)
        return DWORD(E_POINTER);
    // GetInterface lends its pointer, so the caller's reference is added below. On failure the
    // caller's pointer is already null.
    IUnknown* part = GetInterface(piid);
    *ppvObj = part;
    if (!part)
        return DWORD(E_NOINTERFACE);
    part->AddRef();
    return S_OK;
}

DWORD CCmdTarget::InternalAddRef()
{
    return DWORD(__atomic_add_fetch(&m_dwRef, 1, __ATOMIC_SEQ_CST));
}

DWORD CCmdTarget::InternalRelease()
{
    // After ExternalDisconnect the count is 0, and late releases must not take it below that or
    // end the object a second time.
    if (m_dwRef == 0)
        return 0;
    // The new count is kept in a local because OnFinalRelease may delete the object before the
    // return.
    LONG left = __atomic_sub_fetch(&m_dwRef, 1, __ATOMIC_SEQ_CST);
    if (left == 0)
        OnFinalRelease();
    return DWORD(left);
}

DWORD CCmdTarget::ExternalQueryInterface(const IID* piid, LPVOID* ppvObj)
{
    return m_pOuterUnknown ? DWORD(m_pOuterUnknown->QueryInterface(*piid, ppvObj))
                           : InternalQueryInterface(piid, ppvObj);
}

DWORD CCmdTarget::ExternalAddRef()
{
    return m_pOuterUnknown ? m_pOuterUnknown->AddRef() : InternalAddRef();
}

DWORD CCmdTarget::ExternalRelease()
{
    return m_pOuterUnknown ? m_pOuterUnknown->Release() : InternalRelease();
}

// Cuts off remote clients without running OnFinalRelease; ending the object is left to the caller.
// With a count of 1 held by COM, the extra reference makes it 2, disconnecting brings it back to
// 1, and the last line sets 0.
void CCmdTarget::ExternalDisconnect()
{
    if (m_dwRef == 0)
        return;
    InternalAddRef(); // nobody's release ends it now
    if (IUnknown* identity = GetControllingUnknown())
        CoDisconnectObject(identity, 0);
    m_dwRef = 0;
}

// --- The state of a command

BOOL CCmdUI::DoUpdate(CCmdTarget* target, BOOL disableIfNoHndler)
{
    if (m_nID == 0 || LOWORD(m_nID) == 0xFFFF)
        return TRUE; // separators and popups aren't commands

    m_bEnableChanged = FALSE;
    BOOL handled = target->OnCmdMsg(m_nID, CN_UPDATE_COMMAND_UI, this, nullptr);
    // The update handler didn't call Enable, so the presence of a command handler decides. Passing
    // info makes this a question, and the command itself doesn't run.
    if (disableIfNoHndler && !m_bEnableChanged) {
        AFX_CMDHANDLERINFO info;
        Enable(target->OnCmdMsg(m_nID, CN_COMMAND, this, &info));
    }
    return handled;
}

void CCmdUI::Enable(BOOL on)
{
    // Set even where nothing visible changes, since DoUpdate reads it as the handler's decision.
    m_bEnableChanged = TRUE;
    if (m_pMenu) {
        if (!m_pSubMenu) // the popup itself stays open to the user
            m_pMenu->EnableMenuItem(m_nIndex, MF_BYPOSITION | (on ? MF_ENABLED : MF_DISABLED | MF_GRAYED));
        return;
    }
    if (!m_pOther)
        return;
    // The focus must not stay in a control that takes no keys any more.
    if (!on && ::GetFocus() == m_pOther->m_hWnd)
        m_pOther->GetParent()->SendMessage(WM_NEXTDLGCTL, 0, FALSE);
    m_pOther->EnableWindow(on);
}

void CCmdUI::SetCheck(int check)
{
    if (m_pMenu) {
        // A menu item has no third state, so 2 shows as checked.
        if (!m_pSubMenu)
            m_pMenu->CheckMenuItem(m_nIndex, MF_BYPOSITION | (check ? MF_CHECKED : MF_UNCHECKED));
    } else if (m_pOther && (m_pOther->SendMessage(WM_GETDLGCODE) & DLGC_BUTTON)) {
        // The value goes through unchanged, so a three-state button can show 2 as indeterminate.
        m_pOther->SendMessage(BM_SETCHECK, WPARAM(check));
    }
}

void CCmdUI::SetRadio(BOOL on)
{
    SetCheck(on ? 1 : 0);
    if (!m_pMenu || m_pSubMenu)
        return;
    MENUITEMINFO item{};
    item.cbSize = sizeof item;
    // With only the type in the mask, text, id and check mark stay untouched by the write below.
    item.fMask = MIIM_FTYPE;
    if (!m_pMenu->GetMenuItemInfo(m_nIndex, &item, TRUE) || (item.fType & MFT_RADIOCHECK))
        return;
    item.fType |= MFT_RADIOCHECK;
    m_pMenu->SetMenuItemInfo(m_nIndex, &item, TRUE);
}

void CCmdUI::SetText(LPCTSTR text)
{
    if (m_pMenu) {
        if (m_pSubMenu)
            return;
        // ModifyMenu replaces the item's flags, so check and gray state are read and passed back.
        // The type bits are removed because they would contradict MF_STRING.
        UINT state = m_pMenu->GetMenuState(m_nIndex, MF_BYPOSITION) & ~(MF_BITMAP | MF_OWNERDRAW | MF_SEPARATOR);
        m_pMenu->ModifyMenu(m_nIndex, MF_BYPOSITION | MF_STRING | state, m_nID, text);
    } else if (m_pOther) {
        // Compared first, so that repeated updates with the same text don't make the control
        // repaint.
        CString old;
        m_pOther->GetWindowText(old);
        if (old != text)
            m_pOther->SetWindowText(text);
    }
}
