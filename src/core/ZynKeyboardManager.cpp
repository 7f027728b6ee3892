#include "core/ZynKeyboardManager.h"

#include <cstring>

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

BOOL CZynKeyboardManager::SetAccelTable(HACCEL hNew, CFrameWnd* pFrame)
{
    pFrame = FrameOrMain(pFrame);
    if (!pFrame)
        return FALSE;
    HACCEL old = std::exchange(pFrame->m_hAccelTable, hNew);
    if (old && old != hNew)
        ::DestroyAcceleratorTable(old);
    return TRUE;
}

BOOL CZynKeyboardManager::UpdateAcceleratorTable(const ACCEL* pEntries, int nCount, CFrameWnd* pFrame)
{
    HACCEL table = ::CreateAcceleratorTableW(const_cast<ACCEL*>(pEntries), nCount);
    if (!table)
        return FALSE;
    if (SetAccelTable(table, pFrame))
        return TRUE;
    ::DestroyAcceleratorTable(table);
    return FALSE;
}

void CZynKeyboardManager::UpdateAccelerators()
{
    CFrameWnd* frame = FrameOrMain(nullptr);
    if (!frame || !frame->m_hAccelTable)
        return;
    LPCTSTR resource = MAKEINTRESOURCEW(frame->m_nIDHelp);
    if (HACCEL table = ::LoadAcceleratorsW(AfxFindResourceHandle(resource, RT_ACCELERATOR), resource))
        SetAccelTable(table, frame);
}

std::vector<ACCEL> CZynKeyboardManager::GetEntries(CFrameWnd* pFrame)
{
    HACCEL table = pFrame ? pFrame->GetDefaultAccelerator() : nullptr;
    std::vector<ACCEL> entries(table ? size_t(::CopyAcceleratorTableW(table, nullptr, 0)) : 0);
    if (!entries.empty())
        ::CopyAcceleratorTableW(table, entries.data(), int(entries.size()));
    return entries;
}

BOOL CZynKeyboardManager::LoadState(LPCTSTR lpszProfileName, CFrameWnd* pFrame)
{
    pFrame = FrameOrMain(pFrame);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    CByteArray data;
    BYTE* bytes = nullptr;
    UINT size = 0;
    if (pFrame && pFrame->m_hAccelTable && registry.Open(KeyOf(lpszProfileName, 0)) &&
        registry.Read(u"Accelerators", &bytes, &size)) {
        std::unique_ptr<BYTE[]> owner(bytes);
        std::vector<ACCEL> entries(size / sizeof(ACCEL));
        std::memcpy(entries.data(), bytes, entries.size() * sizeof(ACCEL));
        if (!entries.empty())
            UpdateAcceleratorTable(entries.data(), int(entries.size()), pFrame);
    }
    return TRUE;
}

BOOL CZynKeyboardManager::SaveState(LPCTSTR lpszProfileName, CFrameWnd* pFrame)
{
    std::vector<ACCEL> entries = GetEntries(FrameOrMain(pFrame));
    if (entries.empty())
        return TRUE;
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    if (registry.CreateKey(KeyOf(lpszProfileName, 0))) {
        registry.Write(u"Accelerators", reinterpret_cast<LPBYTE>(entries.data()), UINT(entries.size() * sizeof(ACCEL)));
    }
    return TRUE;
}

BOOL CZynKeyboardManager::FindDefaultAccelerator(UINT cmd, CString& text, CFrameWnd* pFrame, ACCEL* pFound)
{
    text.Empty();
    for (const ACCEL& entry : GetEntries(pFrame)) {
        if (entry.cmd == cmd) {
            if (pFound)
                *pFound = entry;
            CZynKeyHelper(&entry).Format(text);
            return TRUE;
        }
    }
    return FALSE;
}

UINT CZynKeyboardManager::FindCommandByKey(WORD key, BYTE fVirt, CFrameWnd* pFrame)
{
    for (const ACCEL& entry : GetEntries(pFrame)) {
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

BOOL CZynKeyboardManager::KeyToText(UINT vk, CString& text, BOOL bRejectEnterEsc)
{
    text.Empty();
    if (bRejectEnterEsc && (vk == VK_RETURN || vk == VK_ESCAPE))
        return FALSE;
    BYTE state[256] = {};
    WCHAR buffer[3] = {};
    ::GetKeyboardState(state);
    int length = ::ToUnicodeEx(vk, ::MapVirtualKeyW(vk, MAPVK_VK_TO_VSC), state, buffer, 2, 0, ::GetKeyboardLayout(0));
    if (length > 0)
        text = CString(buffer, length);
    return !text.IsEmpty();
}

BOOL CZynKeyboardManager::IsCharacterKey(UINT vk, BOOL bRejectEnterEsc)
{
    CString text;
    return KeyToText(vk, text, bRejectEnterEsc);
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
