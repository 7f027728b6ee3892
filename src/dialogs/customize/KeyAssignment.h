#pragma once
// What the dialogs share in which commands get keys: whose keys they are, those that a command has, and the box in
// which a new one is typed. The controls bear the same ids everywhere. Every change counts at once.

#include "controls/ZynComboBox.h"
#include "controls/ZynListBox.h"
#include "dialogs/customize/KeyTable.h"
#include "dialogs/customize/ZynKeyAssignEdit.h"

class CKeyAssignment
{
protected:
    explicit CKeyAssignment(CFrameWnd* frame) : m_pFrame(frame), m_keys(frame) {}
    virtual ~CKeyAssignment() = default;

    void ExchangeKeyControls(CDataExchange* dx);
    void ShowKeyTables(BOOL documents);                        // documents FALSE: only the frame's
    void ShowKeysOf(UINT command, const CString& description); // 0: no command is selected
    BOOL OnKeyControl(WPARAM command);                         // of WM_COMMAND; TRUE: it was for one of them

    virtual CString GetCommandName(UINT command) const = 0;
    virtual BOOL MayAssign(ACCEL& key) = 0;                            // the dialog may be gone afterwards
    virtual int AskAboutKeys(const CString& question, UINT style) = 0; // the button that was clicked

    CFrameWnd* m_pFrame;

private:
    void OnSelectTable();
    void OnSelectKey();
    void OnChangeNewKey();
    void OnAssign();
    void OnRemove();
    void OnResetAll();
    void ListKeys();
    void AfterChange(BOOL done);

    CWnd* m_pDialog = nullptr;
    CKeyTable m_keys;
    CZynComboBox m_wndTables;
    CZynListBox m_wndCurrentKeys; // item data are indexes into the table
    CZynKeyAssignEdit m_wndNewKey;
    UINT m_nCommand = 0;
};
