/*
 * Holds an editable copy of one accelerator table, that of a document template or the frame's
 * default. Load fills the copy and remembers the owner; Assign and Remove build a changed list and
 * pass it to Apply. Apply replaces m_keys only after the keyboard manager has accepted the list,
 * so a refused change leaves the copy as it was.
 */
#include "dialogs/customize/KeyTable.h"

#include <algorithm>

#include "app/ZynKeyboardManager.h"
#include "app/ZynWorkspace.h"
#include "core/TranslatedText.h"
#include "resources/customize/Ids.h"

void CKeyTable::FillOwners(CComboBox& combo, BOOL documents) const
{
    std::vector<UINT> known;
    CWinApp* app = AfxGetApp();
    for (POSITION pos = documents && app ? app->GetFirstDocTemplatePosition() : nullptr; pos;) {
        auto* document = DYNAMIC_DOWNCAST(CMultiDocTemplate, app->GetNextDocTemplate(pos));
        // Templates with the same resource id are listed once, by the first that has an
        // accelerator table.
        if (!document || !document->m_hAccelTable || std::ranges::find(known, document->m_nIDResource) != known.end())
            continue;
        known.push_back(document->m_nIDResource);
        CString name;
        document->GetDocString(name, CDocTemplate::fileNewName);
        combo.SetItemData(combo.AddString(name), DWORD_PTR(document));
    }
    if (m_pFrame->GetDefaultAccelerator()) {
        const int item = combo.AddString(LoadTranslatedText(IDS_DEFAULT_KEYS));
        // Item data 0 stands for the frame; Load takes it as a null document.
        combo.SetItemData(item, 0);
        combo.SetCurSel(item);
    }
    if (combo.GetCurSel() < 0)
        combo.SetCurSel(0);
}

HICON CKeyTable::Load(CMultiDocTemplate* document)
{
    m_pDocument = document;
    HACCEL table = document ? document->m_hAccelTable : m_pFrame->GetDefaultAccelerator();
    // Without a buffer, CopyAcceleratorTableW returns the number of entries; the second call
    // fetches them.
    m_keys.assign(table ? size_t(::CopyAcceleratorTableW(table, nullptr, 0)) : 0, ACCEL());
    if (!m_keys.empty())
        ::CopyAcceleratorTableW(table, m_keys.data(), int(m_keys.size()));
    HICON icon = document ? AfxGetApp()->LoadIcon(document->m_nIDResource)
                          : HICON(::GetClassLongPtrW(m_pFrame->m_hWnd, GCLP_HICON));
    return icon ? icon : ::LoadIconW(nullptr, IDI_APPLICATION);
}

// Compares the key and its modifiers and ignores other flags. The pointer leads into m_keys and
// holds only until that changes.
const ACCEL* CKeyTable::Find(const ACCEL& key) const
{
    constexpr BYTE Compared = FVIRTKEY | FSHIFT | FCONTROL | FALT;
    const auto found = std::ranges::find_if(m_keys, [&](const ACCEL& entry) {
        return entry.key == key.key && (entry.fVirt & Compared) == (key.fVirt & Compared);
    });
    return found == m_keys.end() ? nullptr : &*found;
}

void CKeyTable::ListKeys(CListBox& list, UINT command) const
{
    list.ResetContent();
    for (size_t i = 0; i < m_keys.size(); i++)
        if (m_keys[i].cmd == command) {
            CString text;
            CZynKeyHelper(&m_keys[i]).Format(text);
            // The index is stored with the item, so it stays right even if the list sorts its
            // texts.
            list.SetItemData(list.AddString(text), i);
        }
}

BOOL CKeyTable::Assign(const ACCEL& key)
{
    std::vector<ACCEL> keys = m_keys;
    // The entry's offset in m_keys is also its place in the copy. Changing its command there
    // avoids a second entry for the same key.
    if (const ACCEL* entry = Find(key))
        keys[size_t(entry - m_keys.data())].cmd = key.cmd;
    else
        keys.push_back(key);
    return Apply(std::move(keys));
}

// The index must be below the number of keys.
BOOL CKeyTable::Remove(size_t index)
{
    std::vector<ACCEL> keys = m_keys;
    keys.erase(keys.begin() + ptrdiff_t(index));
    return Apply(std::move(keys));
}

BOOL CKeyTable::Apply(std::vector<ACCEL> keys)
{
    CZynKeyboardManager* manager = GetKeyboardManager();
    // A null frame is passed for a document's keys, or when the workspace has several main frames;
    // otherwise the update names this frame.
    const bool isForAll = m_pDocument || (GetWorkspace() && GetWorkspace()->HasSeveralMainFrames());
    if (!manager ||
        !manager->UpdateAcceleratorTable(m_pDocument, keys.data(), int(keys.size()), isForAll ? nullptr : m_pFrame))
        return FALSE;
    m_keys = std::move(keys);
    return TRUE;
}
