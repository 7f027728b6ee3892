#include "app/ZynKeyboardManager.h"

#include <algorithm>
#include <cstring>
#include <optional>

#include "app/ZynWorkspace.h"
#include "core/WindowLists.h"
#include "core/ZynCommandManager.h"
#include "core/ZynRegistry.h"

IMPLEMENT_DYNAMIC(CZynKeyboardManager, CObject)

namespace
{

CZynKeyboardManager* theManager = nullptr;

CFrameWnd* FrameOrMain(CFrameWnd* frame)
{
    return frame ? frame : DYNAMIC_DOWNCAST(CFrameWnd, AfxGetMainWnd());
}

CString KeyOf(LPCTSTR profileName, int owner)
{
    CString path = GetRegistryPath(u"ZynKeyboardManager", profileName), key;
    if (!path.IsEmpty())
        key.Format(u"%sZylKeyboard-%d", path, owner);
    return key;
}

std::vector<CMultiDocTemplate*> TemplatesWithKeys()
{
    std::vector<CMultiDocTemplate*> templates;
    CWinApp* app = AfxGetApp();
    CDocManager* manager = app ? app->m_pDocManager : nullptr;
    for (POSITION pos = manager ? manager->GetFirstDocTemplatePosition() : nullptr; pos;) {
        auto* docTemplate = DYNAMIC_DOWNCAST(CMultiDocTemplate, manager->GetNextDocTemplate(pos));
        if (docTemplate && docTemplate->m_hAccelTable)
            templates.push_back(docTemplate);
    }
    return templates;
}

std::vector<ACCEL> EntriesOf(HACCEL table)
{
    std::vector<ACCEL> entries(table ? size_t(::CopyAcceleratorTableW(table, nullptr, 0)) : 0);
    if (!entries.empty())
        ::CopyAcceleratorTableW(table, entries.data(), int(entries.size()));
    return entries;
}

void ReleaseReservedCommands(std::vector<ACCEL>& entries)
{
    for (ACCEL& entry : entries)
        if (IsReservedCommand(entry.cmd))
            entry.cmd = 0;
}

HACCEL LoadTable(UINT id)
{
    LPCTSTR name = MAKEINTRESOURCEW(id);
    return ::LoadAcceleratorsW(AfxFindResourceHandle(name, RT_ACCELERATOR), name);
}

// As the program has them, where it wants new ones to reach users who have a state.
std::vector<ACCEL> GetOwnKeys(UINT id)
{
    if (!id || !GetWorkspace() || !GetWorkspace()->m_bResourceSmartUpdate)
        return {};
    HACCEL table = LoadTable(id);
    std::vector<ACCEL> entries = EntriesOf(table);
    if (table)
        ::DestroyAcceleratorTable(table);
    ReleaseReservedCommands(entries);
    return entries;
}

constexpr LPCTSTR Entries = u"Accelerators", OwnEntries = u"OriginalAccelerators";

// Nothing when none are stored; a table without entries is one whose keys the user has removed.
std::optional<std::vector<ACCEL>> Read(const CString& key, LPCTSTR name)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    BYTE* bytes = nullptr;
    UINT size = 0;
    if (!registry.Open(key) || !registry.Read(name, &bytes, &size))
        return std::nullopt;
    std::unique_ptr<BYTE[]> owner(bytes);
    std::vector<ACCEL> entries(size / sizeof(ACCEL));
    if (!entries.empty())
        std::memcpy(entries.data(), bytes, entries.size() * sizeof(ACCEL));
    ReleaseReservedCommands(entries);
    return entries;
}

void Write(CZynRegistry& registry, LPCTSTR name, const std::vector<ACCEL>& entries)
{
    std::vector<BYTE> bytes; // without what lies between the members
    for (const ACCEL& entry : entries)
        bytes.insert(bytes.end(),
                     {entry.fVirt, 0, LOBYTE(entry.key), HIBYTE(entry.key), LOBYTE(entry.cmd), HIBYTE(entry.cmd)});
    registry.Write(name, bytes.data(), UINT(bytes.size()));
}

// What a new version of the program has changed; the keys that the user has chosen stay.
void TakeNewKeys(std::vector<ACCEL>& entries, const std::vector<ACCEL>& before, const std::vector<ACCEL>& now)
{
    const auto isIn = [](const std::vector<ACCEL>& table, const ACCEL& entry, bool withCommand) {
        return std::ranges::any_of(table, [&](const ACCEL& other) {
            return other.key == entry.key && other.fVirt == entry.fVirt && (!withCommand || other.cmd == entry.cmd);
        });
    };
    std::erase_if(entries, [&](const ACCEL& entry) { return isIn(before, entry, true) && !isIn(now, entry, true); });
    for (const ACCEL& entry : now)
        if (!isIn(before, entry, true) && !isIn(entries, entry, false))
            entries.push_back(entry);
}

// Each frame destroys its table.
void SetOwnTable(CFrameWnd& frame, HACCEL table)
{
    HACCEL old = std::exchange(frame.m_hAccelTable, table);
    if (old && old != table)
        ::DestroyAcceleratorTable(old);
}

HACCEL CopyOf(HACCEL table)
{
    std::vector<ACCEL> entries = EntriesOf(table);
    return ::CreateAcceleratorTableW(entries.data(), int(entries.size()));
}

bool HaveSameKeys(HACCEL table, HACCEL other)
{
    return std::ranges::equal(EntriesOf(table), EntriesOf(other), [](const ACCEL& one, const ACCEL& two) {
        return one.fVirt == two.fVirt && one.key == two.key && one.cmd == two.cmd;
    });
}

void SetForAllFrames(HACCEL table)
{
    bool isFirst = true;
    for (HWND window : WindowLists::Frames()) {
        auto* frame = DYNAMIC_DOWNCAST(CFrameWnd, CWnd::FromHandlePermanent(window));
        if (!frame || (frame->GetStyle() & WS_CHILD))
            continue;
        SetOwnTable(*frame, std::exchange(isFirst, false) ? table : CopyOf(table));
    }
}

}

CZynKeyboardManager* GetKeyboardManager()
{
    return theManager;
}

CZynKeyboardManager::CZynKeyboardManager()
{
    theManager = this;
}

CZynKeyboardManager::~CZynKeyboardManager()
{
    if (theManager == this)
        theManager = nullptr;
}

BOOL CZynKeyboardManager::SetAccelTable(CMultiDocTemplate* docTemplate, HACCEL fresh, CFrameWnd* frameWnd)
{
    HACCEL old = nullptr;
    if (docTemplate) {
        old = std::exchange(docTemplate->m_hAccelTable, fresh);
        for (POSITION doc = docTemplate->GetFirstDocPosition(); doc;) {
            CDocument* document = docTemplate->GetNextDoc(doc);
            for (POSITION pos = document->GetFirstViewPosition(); pos;) {
                CFrameWnd* frame = document->GetNextView(pos)->GetParentFrame();
                if (auto* child = DYNAMIC_DOWNCAST(CMDIChildWnd, frame); child && child->m_hAccelShared == old)
                    child->m_hAccelShared = fresh;
                else if (frame && frame->m_hAccelTable && HaveSameKeys(frame->m_hAccelTable, old))
                    SetOwnTable(*frame, CopyOf(fresh));
            }
        }
    } else if (!frameWnd && GetWorkspace() && GetWorkspace()->HasSeveralMainFrames()) {
        SetForAllFrames(fresh);
        return TRUE;
    } else {
        frameWnd = FrameOrMain(frameWnd);
        if (!frameWnd)
            return FALSE;
        old = std::exchange(frameWnd->m_hAccelTable, fresh);
    }
    if (old && old != fresh)
        ::DestroyAcceleratorTable(old);
    return TRUE;
}

BOOL CZynKeyboardManager::UpdateAcceleratorTable(CMultiDocTemplate* docTemplate, const ACCEL* entries, int count,
                                                 CFrameWnd* frame)
{
    HACCEL table = ::CreateAcceleratorTableW(const_cast<ACCEL*>(entries), count);
    if (!table)
        return FALSE;
    if (SetAccelTable(docTemplate, table, frame))
        return TRUE;
    ::DestroyAcceleratorTable(table);
    return FALSE;
}

void CZynKeyboardManager::UpdateAccelerators()
{
    for (CMultiDocTemplate* docTemplate : TemplatesWithKeys()) {
        if (HACCEL table = LoadTable(docTemplate->m_nIDResource))
            SetAccelTable(docTemplate, table);
    }
    CFrameWnd* frame = FrameOrMain(nullptr);
    HACCEL table = frame && frame->m_hAccelTable ? LoadTable(frame->m_nIDHelp) : nullptr;
    if (table)
        SetAccelTable(nullptr, table);
}

BOOL CZynKeyboardManager::LoadState(LPCTSTR profileName, CFrameWnd* frameWnd)
{
    const auto load = [&](int owner, UINT resource, CMultiDocTemplate* docTemplate, CFrameWnd* frame) {
        const CString key = KeyOf(profileName, owner);
        std::optional<std::vector<ACCEL>> entries = Read(key, Entries);
        if (!entries)
            return;
        if (const std::vector<ACCEL> now = GetOwnKeys(resource); !now.empty())
            if (const auto before = Read(key, OwnEntries))
                TakeNewKeys(*entries, *before, now);
        UpdateAcceleratorTable(docTemplate, entries->data(), int(entries->size()), frame);
    };
    for (CMultiDocTemplate* docTemplate : TemplatesWithKeys())
        load(int(docTemplate->m_nIDResource), docTemplate->m_nIDResource, docTemplate, nullptr);
    frameWnd = FrameOrMain(frameWnd);
    if (frameWnd && frameWnd->m_hAccelTable)
        load(0, frameWnd->m_nIDHelp, nullptr, frameWnd);
    return TRUE;
}

BOOL CZynKeyboardManager::SaveState(LPCTSTR profileName, CFrameWnd* frameWnd)
{
    const auto save = [&](int owner, UINT resource, HACCEL table) {
        CZynRegistryHolder holder;
        CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
        if (!table || !registry.CreateKey(KeyOf(profileName, owner)))
            return;
        Write(registry, Entries, EntriesOf(table));
        if (const std::vector<ACCEL> own = GetOwnKeys(resource); !own.empty())
            Write(registry, OwnEntries, own);
    };
    for (CMultiDocTemplate* docTemplate : TemplatesWithKeys())
        save(int(docTemplate->m_nIDResource), docTemplate->m_nIDResource, docTemplate->m_hAccelTable);
    if (CFrameWnd* frame = FrameOrMain(frameWnd))
        save(0, frame->m_nIDHelp, frame->m_hAccelTable);
    return TRUE;
}

BOOL CZynKeyboardManager::FindDefaultAccelerator(UINT cmd, CString& text, CFrameWnd* frame, ACCEL* found)
{
    text.Empty();
    for (const ACCEL& entry : EntriesOf(frame ? frame->GetDefaultAccelerator() : nullptr)) {
        if (entry.cmd == cmd) {
            if (found)
                *found = entry;
            CZynKeyHelper(&entry).Format(text);
            return TRUE;
        }
    }
    return FALSE;
}

UINT CZynKeyboardManager::FindCommandByKey(WORD key, BYTE fVirt, CFrameWnd* frame)
{
    for (const ACCEL& entry : EntriesOf(frame ? frame->GetDefaultAccelerator() : nullptr)) {
        if (entry.key == key && entry.fVirt == fVirt)
            return entry.cmd;
    }
    return 0;
}

UINT CZynKeyboardManager::TranslateKeyToChar(UINT vk, int mode)
{
    BOOL useLayout = mode == 2 ? m_bUseKeyboardLayout : mode;
    bool alt = ::GetKeyState(VK_MENU) < 0;
    if (useLayout || (vk >= VK_NUMPAD0 && vk <= VK_NUMPAD9 && !alt)) {
        BYTE state[256] = {};
        WCHAR buffer[2] = {};
        ::GetKeyboardState(state);
        ::ToUnicodeEx(vk, ::MapVirtualKeyW(vk, MAPVK_VK_TO_VSC), state, buffer, 2, 1, ::GetKeyboardLayout(0));
        CString text(buffer[0], 1);
        text.MakeUpper();
        return text[0];
    }
    if (alt || vk < 'a' || vk > 'z')
        return vk;
    return vk - 'a' + 'A';
}

BOOL CZynKeyboardManager::KeyToText(UINT vk, CString& text, BOOL rejectEnterEsc)
{
    text.Empty();
    if (rejectEnterEsc && (vk == VK_RETURN || vk == VK_ESCAPE))
        return FALSE;
    BYTE state[256] = {};
    WCHAR buffer[3] = {};
    ::GetKeyboardState(state);
    int length = ::ToUnicodeEx(vk, ::MapVirtualKeyW(vk, MAPVK_VK_TO_VSC), state, buffer, 2, 0, ::GetKeyboardLayout(0));
    if (length > 0)
        text = CString(buffer, length);
    return !text.IsEmpty();
}

BOOL CZynKeyboardManager::IsCharacterKey(UINT vk, BOOL rejectEnterEsc)
{
    CString text;
    return KeyToText(vk, text, rejectEnterEsc);
}

CString CZynKeyHelper::GetVirtKeyName(UINT vk)
{
    if (vk == VK_PAUSE)
        return u"Pause";
    LONG code = LONG(::MapVirtualKeyExW(vk, MAPVK_VK_TO_VSC, ::GetKeyboardLayout(0)) << 16 | 1);
    if ((vk >= VK_PRIOR && vk <= VK_HELP) || vk == VK_DIVIDE)
        code |= 0x1000000; // a key of its own beside the numeric pad
    WCHAR buffer[50] = {};
    ::GetKeyNameTextW(code, buffer, 50);
    CString name(buffer);
    name.MakeLower();
    for (int i = 0; i < name.GetLength(); i++) {
        CString letter(name[i], 1), upper(letter);
        upper.MakeUpper();
        if (upper != letter) {
            name.SetAt(i, upper[0]);
            break;
        }
    }
    return name;
}

void CZynKeyHelper::Format(CString& text) const
{
    text.Empty();
    if (!m_pAccel)
        return;
    static const struct {
        BYTE flag;
        UINT vk;
    } modifiers[] = {{FCONTROL, VK_CONTROL}, {FSHIFT, VK_SHIFT}, {FALT, VK_MENU}};
    for (auto& modifier : modifiers) {
        if (m_pAccel->fVirt & modifier.flag)
            text += GetVirtKeyName(modifier.vk) + u"+";
    }
    if (m_pAccel->fVirt & FVIRTKEY)
        text += GetVirtKeyName(m_pAccel->key);
    else if (m_pAccel->key != VK_ESCAPE)
        text += WCHAR(m_pAccel->key);
}
