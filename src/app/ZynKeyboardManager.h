#pragma once
// The user's own keys: accelerator tables of the main frame and the document templates, kept in the registry.

#include "platform/platform.h"

class CZynKeyboardManager : public CObject
{
    DECLARE_DYNAMIC(CZynKeyboardManager)

public:
    CZynKeyboardManager();
    ~CZynKeyboardManager() override;

    virtual void UpdateAccelerators(); // back to the tables of the resources

    // For a template and its open frames, or for a frame; with neither, for the main frame or all main frames there
    // are. The table belongs to them from then on, the one they had is destroyed.
    BOOL SetAccelTable(CMultiDocTemplate* docTemplate, HACCEL fresh, CFrameWnd* frameWnd = nullptr);
    BOOL UpdateAcceleratorTable(CMultiDocTemplate* docTemplate, const ACCEL* entries, int count,
                                CFrameWnd* frame = nullptr);
    BOOL LoadState(LPCTSTR profileName = nullptr, CFrameWnd* frameWnd = nullptr);
    BOOL SaveState(LPCTSTR profileName = nullptr, CFrameWnd* frameWnd = nullptr);

    // The text of the first key that runs the command.
    static BOOL FindDefaultAccelerator(UINT cmd, CString& text, CFrameWnd* frame, ACCEL* found = nullptr);
    static UINT FindCommandByKey(WORD key, BYTE fVirt, CFrameWnd* frame); // 0: none
    static UINT TranslateKeyToChar(UINT vk, int mode = 2);
    static BOOL KeyToText(UINT vk, CString& text, BOOL rejectEnterEsc = FALSE);
    static BOOL IsCharacterKey(UINT vk, BOOL rejectEnterEsc = FALSE);

    static inline BOOL m_bUseKeyboardLayout = FALSE; // TranslateKeyToChar asks the user's layout
    // What users may choose: keys of other commands, and letters without Ctrl or Alt.
    static inline BOOL m_bAllowReassignKeys = TRUE;
    static inline BOOL m_bAllowPlainKeys = TRUE;

private:
};

CZynKeyboardManager* GetKeyboardManager(); // null while there is none

// An accelerator as text, such as Ctrl+Shift+F5.
class CZynKeyHelper
{
public:
    explicit CZynKeyHelper(const ACCEL* accel = nullptr) : m_pAccel(accel) {}

    void Format(CString& text) const;

private:
    static CString GetVirtKeyName(UINT vk);

    const ACCEL* m_pAccel;
};
