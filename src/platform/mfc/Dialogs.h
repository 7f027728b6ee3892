/*
 * Declares dialog windows, the exchange of values between controls and members, and editable
 * templates in memory. CDialog passes FALSE to UpdateData when it opens, to fill the controls, and
 * TRUE in OnOK, to read them back; a CDataExchange carries that direction through the DDX and DDV
 * functions. A dialog opens either modally with DoModal, after a constructor or InitModalIndirect
 * has named the template, or with one of the Create functions. A COccManager, once installed, is
 * asked during each creation from a template.
 */
#pragma once
// Dialogs, and the data that travels between their controls and the members of their class.

#include "platform/mfc/Controls.h"

// Passed through one exchange. It remembers the control handled last, so that Fail knows where to
// put the focus.
class CDataExchange
{
public:
    CDataExchange(CWnd* dlgWnd, BOOL saveAndValidate) : m_bSaveAndValidate(saveAndValidate), m_pDlgWnd(dlgWnd) {}

    HWND PrepareCtrl(int idc);
    HWND PrepareEditCtrl(int idc);
    // Tells the user nothing itself: takes the focus back to the control and throws CUserException.
    [[noreturn]] void Fail();

    // TRUE moves values from the controls into the members and checks them, FALSE the other way.
    BOOL m_bSaveAndValidate;
    CWnd* m_pDlgWnd;
    HWND m_hWndLastControl = nullptr;
    int m_idLastControl = 0;
    BOOL m_bEditLastControl = FALSE;
};

// Values are passed by reference because the same call serves both directions.
void DDX_Text(CDataExchange* dx, int idc, BYTE& value);
void DDX_Text(CDataExchange* dx, int idc, short& value);
void DDX_Text(CDataExchange* dx, int idc, int& value);
void DDX_Text(CDataExchange* dx, int idc, UINT& value);
void DDX_Text(CDataExchange* dx, int idc, LONGLONG& value);
void DDX_Text(CDataExchange* dx, int idc, ULONGLONG& value);
void DDX_Text(CDataExchange* dx, int idc, float& value);
void DDX_Text(CDataExchange* dx, int idc, double& value);
void DDX_Text(CDataExchange* dx, int idc, CString& value);
void DDX_Text(CDataExchange* dx, int idc, LPTSTR value, int maxLen);
void DDX_Check(CDataExchange* dx, int idc, int& value);
void DDX_Radio(CDataExchange* dx, int idc, int& value); // the control must start a group
void DDX_LBString(CDataExchange* dx, int idc, CString& value);
void DDX_LBStringExact(CDataExchange* dx, int idc, CString& value);
void DDX_LBIndex(CDataExchange* dx, int idc, int& index);
void DDX_CBString(CDataExchange* dx, int idc, CString& value);
void DDX_CBStringExact(CDataExchange* dx, int idc, CString& value);
void DDX_CBIndex(CDataExchange* dx, int idc, int& index);
void DDX_Scroll(CDataExchange* dx, int idc, int& value);
void DDX_Slider(CDataExchange* dx, int idc, int& value);
void DDX_Control(CDataExchange* dx, int idc, CWnd& rControl);

// A check belongs right after the DDX call for the same value, as a failure is reported for the
// control handled last.
void DDV_MinMaxByte(CDataExchange* dx, BYTE value, BYTE minVal, BYTE maxVal);
void DDV_MinMaxShort(CDataExchange* dx, short value, short minVal, short maxVal);
void DDV_MinMaxInt(CDataExchange* dx, int value, int minVal, int maxVal);
void DDV_MinMaxLong(CDataExchange* dx, LONG value, LONG minVal, LONG maxVal);
void DDV_MinMaxUInt(CDataExchange* dx, UINT value, UINT minVal, UINT maxVal);
void DDV_MinMaxDWord(CDataExchange* dx, DWORD value, DWORD minVal, DWORD maxVal);
void DDV_MinMaxFloat(CDataExchange* dx, const float& value, float minVal, float maxVal);
void DDV_MinMaxDouble(CDataExchange* dx, const double& value, double minVal, double maxVal);
void DDV_MaxChars(CDataExchange* dx, const CString& value, int chars);

class CDialog : public CWnd
{
    DECLARE_DYNAMIC(CDialog)

public:
    CDialog() = default;
    explicit CDialog(LPCTSTR templateName, CWnd* parentWnd = nullptr);
    explicit CDialog(UINT idTemplate, CWnd* parentWnd = nullptr);
    ~CDialog() override;

    virtual BOOL Create(LPCTSTR templateName, CWnd* parentWnd = nullptr);
    virtual BOOL Create(UINT idTemplate, CWnd* parentWnd = nullptr);
    virtual BOOL CreateIndirect(const DLGTEMPLATE* dialogTemplate, CWnd* parentWnd = nullptr,
                                void* dialogInit = nullptr, HINSTANCE inst = nullptr);
    BOOL CreateIndirect(HGLOBAL dialogTemplate, CWnd* parentWnd = nullptr, HINSTANCE inst = nullptr);
    BOOL InitModalIndirect(const DLGTEMPLATE* dialogTemplate, CWnd* parentWnd = nullptr, void* dialogInit = nullptr);
    BOOL InitModalIndirect(HGLOBAL dialogTemplate, CWnd* parentWnd = nullptr);

    // -1 when the dialog could not be made.
    virtual INT_PTR DoModal();
    void EndDialog(int result);

    void MapDialogRect(LPRECT rect) const { ::MapDialogRect(m_hWnd, rect); }
    // WM_NEXTDLGCTL reads its first parameter by the second: with 0, a first of 0 means the next
    // control and 1 the previous one; with 1, the first is the window to go to.
    void NextDlgCtrl() const { SendMessage(WM_NEXTDLGCTL, 0, 0); }
    void PrevDlgCtrl() const { SendMessage(WM_NEXTDLGCTL, 1, 0); }
    void GotoDlgCtrl(CWnd* wndCtrl) { SendMessage(WM_NEXTDLGCTL, WPARAM(wndCtrl->m_hWnd), 1); }
    void SetDefID(UINT id) { SendMessage(DM_SETDEFID, id); }
    // DM_GETDEFID answers with the id in the low word and DC_HASDEFID in the high word, and both
    // are passed on.
    DWORD GetDefID() const { return DWORD(SendMessage(DM_GETDEFID)); }
    void SetHelpID(UINT idr) { m_nIDHelp = idr; }

    // Returns FALSE if it has set the focus itself. An override calls this one first if it needs
    // the lists and controls filled.
    virtual BOOL OnInitDialog();
    // Called before the font message gets its default handling.
    virtual void OnSetFont(CFont* font) {}
    virtual void OnOK();
    virtual void OnCancel();
    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo) override;
    virtual BOOL CheckAutoCenter();

    // 0 means that the dialog has no help of its own.
    UINT m_nIDHelp = 0;
    // Either a number or a pointer into m_templateName, so it is set through SetTemplateName
    // alone.
    LPCTSTR m_lpszTemplateName = nullptr;
    // This handle and the pointer below are set by InitModalIndirect. The pointer goes before the
    // handle, and the handle before the name.
    HGLOBAL m_hDialogTemplate = nullptr;
    // Not copied: the caller's template must last as long as the dialog may look at it, which
    // includes the check for centring.
    const DLGTEMPLATE* m_lpDialogTemplate = nullptr;
    // List items for OnInitDialog; when null, they are looked up under the template's name.
    void* m_lpDialogInit = nullptr;
    CWnd* m_pParentWnd = nullptr;
    HWND m_hWndTop = nullptr; // what was disabled with the parent

protected:
    // Runs just before OnInitDialog, when the window and its controls exist.
    virtual void PreInitDialog() {}
    HWND PreModal();
    void PostModal();

    afx_msg LRESULT HandleInitDialog(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT HandleSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnCommandHelp(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnHelpHitTest(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    void SetTemplateName(LPCTSTR name);
    const DLGTEMPLATE* FindTemplate() const;

    CString m_templateName; // what m_lpszTemplateName points to, unless it is a number
};

// A template in memory whose font can be read and replaced.
class CDialogTemplate
{
public:
    explicit CDialogTemplate(const DLGTEMPLATE* docTemplate = nullptr) { SetTemplate(docTemplate); }

    BOOL Load(LPCTSTR dialogTemplateID);
    void SetTemplate(const DLGTEMPLATE* docTemplate);
    // Null when empty. The pointer leads into m_bytes, so Load, SetTemplate and SetFont make it
    // invalid.
    const DLGTEMPLATE* GetTemplate() const;

    BOOL HasFont() const;
    BOOL GetFont(CString& faceName, WORD& fontSize) const;
    BOOL SetFont(LPCTSTR faceName, WORD fontSize);
    static BOOL GetFont(const DLGTEMPLATE* docTemplate, CString& faceName, WORD& fontSize);
    void GetSizeInDialogUnits(SIZE* unitsSize) const;
    static UINT GetTemplateSize(const DLGTEMPLATE* docTemplate);

private:
    // Empty means no template; otherwise exactly one whole template.
    std::vector<BYTE> m_bytes;
};

// Sees every dialog template before its dialog is made, and may put another in its place.
struct AFX_OCCDIALOGINFO {
    const DLGTEMPLATE* m_lpDlgTemplate = nullptr;
    std::vector<BYTE> m_replacement; // owns what PreCreateDialog returns, for as long as the dialog is being made
};

class COccManager : public CObject
{
public:
    // Returning null stops the creation, and PostCreateDialog isn't called then. In other cases it
    // follows even if the window could not be made.
    virtual const DLGTEMPLATE* PreCreateDialog(AFX_OCCDIALOGINFO* occDialogInfo, const DLGTEMPLATE* origTemplate);
    virtual void PostCreateDialog(AFX_OCCDIALOGINFO* occDialogInfo) {}
};

// Installs the manager; without one the templates stay as they are. The caller keeps owning it.
void AfxEnableControlContainer(COccManager* occManager = nullptr);
