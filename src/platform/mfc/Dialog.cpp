/*
 * Turns dialog templates into windows, runs the message loop of modal ones and gives CDialog its
 * behaviour. CreateDlg finds a template and CreateDlgIndirect makes the window; meanwhile
 * WM_INITDIALOG reaches OnInitDialog, which fills lists and moves the members' values into the
 * controls. DoModal disables the parent, makes the window, runs RunModalLoop and frees the parent
 * before it destroys the window. The parts meet in m_nFlags and m_nModalResult: EndDialog stores
 * the result and clears WF_CONTINUEMODAL, by which both the creation and the loop learn that the
 * dialog is over.
 */
#include <cstdio>
#include <cstring>

#include "platform/mfc/Dialogs.h"

#include "platform/base/Exceptions.h"
#include "platform/mfc/Idle.h"
#include "platform/mfc/State.h"
#include "platform/system/Modules.h"

IMPLEMENT_DYNAMIC(CDialog, CWnd)

BEGIN_MESSAGE_MAP(CDialog, CWnd)
ON_COMMAND(IDOK, &CDialog::OnOK)
ON_COMMAND(IDCANCEL, &CDialog::OnCancel)
ON_MESSAGE(WM_INITDIALOG, &CDialog::HandleInitDialog)
ON_MESSAGE(WM_SETFONT, &CDialog::HandleSetFont)
ON_MESSAGE(WM_COMMANDHELP, &CDialog::OnCommandHelp)
ON_MESSAGE(WM_HELPHITTEST, &CDialog::OnHelpHitTest)
END_MESSAGE_MAP()

// --- Windows from templates, for every class of windows

static INT_PTR CALLBACK DialogProcedure(HWND window, UINT message, WPARAM, LPARAM)
{
    // All else is done by the object, which is asked first.
    if (message != WM_INITDIALOG)
        return FALSE;
    // A window without a permanent CDialog object has no OnInitDialog. TRUE then lets the system
    // put the focus on the default control, while FALSE from OnInitDialog means that the dialog
    // has placed it itself.
    auto* dialog = DYNAMIC_DOWNCAST(CDialog, CWnd::FromHandlePermanent(window));
    return dialog ? dialog->OnInitDialog() : TRUE;
}

static void TellOfMissingTemplate(LPCTSTR name)
{
    // A name may be a small number in the guise of a pointer, and must not be read as text then:
    // MAKEINTRESOURCEW(102) prints as 102.
    const std::string text = IS_INTRESOURCE(name) ? std::to_string(LOWORD(DWORD_PTR(name))) : platform::ToUtf8(name);
    std::fprintf(stderr, "A dialog doesn't open: the resources have no template %s.\n", text.c_str());
}

BOOL CWnd::CreateDlg(LPCTSTR templateName, CWnd* parentWnd)
{
    HINSTANCE module = AfxFindResourceHandle(templateName, RT_DIALOG);
    HRSRC resource = FindResourceW(module, templateName, RT_DIALOG);
    if (!resource) {
        TellOfMissingTemplate(templateName);
        return FALSE;
    }
    auto* dialog = static_cast<const DLGTEMPLATE*>(LockResource(LoadResource(module, resource)));
    return CreateDlgIndirect(dialog, parentWnd, module);
}

BOOL CWnd::CreateDlgIndirect(const DLGTEMPLATE* dialogTemplate, CWnd* parentWnd, HINSTANCE inst)
{
    // Has to come before the creation, because a template may name a window class that must be
    // registered by then.
    AfxDeferRegisterClass(AFX_WND_REG);
    // Lives until the function returns, since a template that the manager puts in place of the
    // first may be owned by it.
    AFX_OCCDIALOGINFO info;
    COccManager* manager = AfxGetModuleState()->m_pOccManager;
    if (manager)
        dialogTemplate = manager->PreCreateDialog(&info, dialogTemplate);
    if (!dialogTemplate)
        return FALSE;

    // Stands for failure until EndModalLoop stores another result, so a dialog that is never
    // answered gives -1.
    m_nModalResult = -1;
    // Set before the window exists, so that an EndDialog during WM_INITDIALOG has something to
    // clear; the check after the creation looks for that.
    m_nFlags |= WF_CONTINUEMODAL;
    HWND window;
    bool wasAttached;
    {
        // The hook covers just the creation call. WasUsed is asked inside the block, while the
        // hook still exists.
        platform::CreationHook hook(this);
        window = ::CreateDialogIndirectParamW(inst ? inst : AfxGetInstanceHandle(), dialogTemplate,
                                              AfxGetSafeHwnd(parentWnd), &DialogProcedure, 0);
        wasAttached = hook.WasUsed();
    }
    if (manager)
        manager->PostCreateDialog(&info);
    // No window was ever tied to the object, so no end of a window will call PostNcDestroy; it is
    // called here instead. An override may delete the object, so no member is touched afterwards.
    if (!wasAttached) {
        PostNcDestroy();
        return FALSE;
    }
    // The window may have been destroyed while it was being made, and the object with it. Only the
    // address of the object is compared, and m_nFlags is read after this has passed.
    if (!window || FromHandlePermanent(window) != this)
        return FALSE;
    // The dialog may have ended while it was being set up.
    if (!(m_nFlags & WF_CONTINUEMODAL)) {
        ::DestroyWindow(window);
        return FALSE;
    }
    return TRUE;
}

BOOL CWnd::ExecuteDlgInit(LPCTSTR resourceName)
{
    if (!resourceName)
        return TRUE;
    HINSTANCE module = AfxFindResourceHandle(resourceName, RT_DLGINIT);
    HRSRC resource = FindResourceW(module, resourceName, RT_DLGINIT);
    // Most dialogs do without list items, so a missing resource counts as success.
    return !resource || ExecuteDlgInit(LockResource(LoadResource(module, resource)), SizeofResource(module, resource));
}

// Items for lists: the control's id, the message, the length of the data and the data, until an id is 0.
BOOL CWnd::ExecuteDlgInit(LPVOID resource, DWORD size)
{
    constexpr WORD ADD_TO_LIST_BOX = 0x0401;
    constexpr WORD ADD_TO_COMBO_BOX = 0x0403;

    auto* data = static_cast<const BYTE*>(resource);
    const BYTE* end = data + size;
    BOOL success = TRUE;
    // Two bytes are enough to go on, as the closing id of 0 may stand alone at the very end. The
    // copy then fills just the control field and the rest of the head stays 0.
    while (success && end - data >= 2) {
        struct {
            WORD control, message, lowLength, highLength;
        } head{};
        std::memcpy(&head, data, size_t(std::min<ptrdiff_t>(end - data, sizeof head)));
        if (head.control == 0)
            break;
        // The length is split into two words: low 2 and high 1 give 65538 bytes.
        size_t length = size_t(head.highLength) << 16 | head.lowLength;
        data += sizeof head;
        if (data > end || length > size_t(end - data))
            return FALSE;
        if (head.message == ADD_TO_LIST_BOX || head.message == ADD_TO_COMBO_BOX) {
            CStringA text(reinterpret_cast<const char*>(data), int(length));
            CString item(text.GetString()); // up to the ending 0
            // The numbers stored in the resource differ from the values of LB_ADDSTRING and
            // CB_ADDSTRING, so they are translated before sending. Items with other messages are
            // skipped by their length.
            UINT message = head.message == ADD_TO_LIST_BOX ? LB_ADDSTRING : CB_ADDSTRING;
            // Both messages answer with the index of the new item, or a negative value on error,
            // which ends the loop.
            success = SendDlgItemMessage(head.control, message, 0, LPARAM(item.GetString())) >= 0;
        }
        data += length;
    }
    // Sent last, so that the controls find their lists filled when they get it.
    if (success)
        SendMessageToDescendants(WM_INITIALUPDATE, 0, 0, FALSE, FALSE);
    return success;
}

LRESULT CWnd::HandleInitDialog(WPARAM wParam, LPARAM lParam)
{
    return Default();
}

// --- Modal loops

static HWND g_innermostModal = nullptr; // the dialog whose loop runs: those around it end after it

// Handles messages until EndModalLoop clears WF_CONTINUEMODAL, and returns its result. The answer
// is -1 if the program quits or the window is destroyed meanwhile. The object may be gone in the
// second case, so each call that can run handlers is followed by a check before members are used
// again.
int CWnd::RunModalLoop(DWORD flags)
{
    HWND window = m_hWnd;
    // Restores the outer dialog on every way out of the function, also when a handler throws.
    struct Innermost {
        explicit Innermost(HWND dialog) : outer(std::exchange(g_innermostModal, dialog)) {}
        ~Innermost() { g_innermostModal = outer; }
        HWND outer;
    } innermost(window);
    HWND parent = ::GetParent(window);
    bool showWhenIdle = (flags & MLF_SHOWONIDLE) && !(GetStyle() & WS_VISIBLE);
    bool isIdle = true;
    LONG idleCount = 0;
    m_nFlags |= WF_MODALLOOP | WF_CONTINUEMODAL;

    // Reads nothing from the object, just compares its address, and so works after the object was
    // deleted.
    auto isAlive = [&] { return FromHandlePermanent(window) == this; };
    auto show = [&] {
        showWhenIdle = false;
        ::ShowWindow(window, SW_SHOWNORMAL);
        ::UpdateWindow(window);
    };
    platform::IdleWait wait;
    MSG next;
    while (ContinueModal()) {
        // The idle phase: it goes on while the queue is empty, or when the wait has become too
        // long although messages keep coming. PM_NOREMOVE leaves the message for PumpMessage.
        while (isIdle && (wait.IsTooLong() || !::PeekMessageW(&next, nullptr, 0, 0, PM_NOREMOVE))) {
            if (showWhenIdle)
                show();
            // The parent hears of it once in each idle phase, as the count goes up with the first
            // WM_KICKIDLE.
            if (!(flags & MLF_NOIDLEMSG) && parent && idleCount == 0)
                ::SendMessageW(parent, WM_ENTERIDLE, MSGF_DIALOGBOX, LPARAM(window));
            // An answer of 0 means that there is no more idle work, so the loop goes on to block
            // in PumpMessage until a message comes.
            if ((flags & MLF_NOKICKIDLE) || !::SendMessageW(window, WM_KICKIDLE, MSGF_DIALOGBOX, idleCount++))
                isIdle = false;
            if (!isAlive())
                return -1;
            wait.Begin();
        }
        CWinThread* thread = AfxGetThread();
        do {
            // PumpMessage answers FALSE for WM_QUIT, which it has taken from the queue by then.
            if (!(thread ? thread->PumpMessage() : platform::PumpMessage())) {
                // The outer loops have to end as well.
                ::PostQuitMessage(int(thread ? thread->m_msgCur.wParam : 0));
                return -1;
            }
            // An object whose window was destroyed is ended by that; it may not even exist any more.
            if (!isAlive())
                return -1;
            if (!ContinueModal())
                break;
            // Messages that change nothing worth an update, such as repeated mouse moves, don't
            // start a new idle phase.
            if (!thread || thread->IsIdleMessage(&thread->m_msgCur)) {
                if (!isIdle)
                    wait.Begin();
                isIdle = true;
                idleCount = 0;
            }
        } while (!(isIdle && wait.IsTooLong()) && ::PeekMessageW(&next, nullptr, 0, 0, PM_NOREMOVE));
    }
    // Cleared so that a later EndDialog doesn't take the loop for a running one.
    m_nFlags &= ~(WF_MODALLOOP | WF_CONTINUEMODAL);
    return m_nModalResult;
}

void CWnd::EndModalLoop(int result)
{
    // Stored before the flag is cleared, and also when it is clear already: with two calls the
    // last result counts, but the loop is woken once.
    m_nModalResult = result;
    if (m_nFlags & WF_CONTINUEMODAL) {
        m_nFlags &= ~WF_CONTINUEMODAL;
        PostMessage(WM_NULL); // wakes the loop
    }
}

// --- Dialogs

CDialog::CDialog(LPCTSTR templateName, CWnd* parentWnd) : m_pParentWnd(parentWnd)
{
    SetTemplateName(templateName);
    // The template's number serves as the help id too. A null name passes as the number 0, which
    // means no help.
    if (IS_INTRESOURCE(templateName))
        m_nIDHelp = LOWORD(DWORD_PTR(templateName));
}

CDialog::CDialog(UINT idTemplate, CWnd* parentWnd) : CDialog(MAKEINTRESOURCEW(idTemplate), parentWnd) {}

CDialog::~CDialog()
{
    // The window has to go while the object is still a CDialog. Overrides in derived classes no
    // longer run at this point.
    if (m_hWnd)
        DestroyWindow();
}

void CDialog::SetTemplateName(LPCTSTR name)
{
    if (IS_INTRESOURCE(name)) {
        m_lpszTemplateName = name;
        return;
    }
    // Text is copied, so the caller's buffer may go away after the call.
    m_templateName = name;
    m_lpszTemplateName = m_templateName;
}

BOOL CDialog::Create(UINT idTemplate, CWnd* parentWnd)
{
    return Create(MAKEINTRESOURCEW(idTemplate), parentWnd);
}

BOOL CDialog::Create(LPCTSTR templateName, CWnd* parentWnd)
{
    SetTemplateName(templateName);
    // A help id that was set earlier stays.
    if (IS_INTRESOURCE(templateName) && !m_nIDHelp)
        m_nIDHelp = LOWORD(DWORD_PTR(templateName));
    return CreateDlg(m_lpszTemplateName, parentWnd ? parentWnd : AfxGetMainWnd());
}

BOOL CDialog::CreateIndirect(const DLGTEMPLATE* dialogTemplate, CWnd* parentWnd, void* dialogInit, HINSTANCE inst)
{
    // Stored before the creation, because OnInitDialog runs within it and reads this.
    m_lpDialogInit = dialogInit;
    return CreateDlgIndirect(dialogTemplate, parentWnd ? parentWnd : AfxGetMainWnd(), inst);
}

BOOL CDialog::CreateIndirect(HGLOBAL dialogTemplate, CWnd* parentWnd, HINSTANCE inst)
{
    return CreateIndirect(static_cast<const DLGTEMPLATE*>(LockResource(dialogTemplate)), parentWnd, nullptr, inst);
}

BOOL CDialog::InitModalIndirect(const DLGTEMPLATE* dialogTemplate, CWnd* parentWnd, void* dialogInit)
{
    // A parent that was given to the constructor goes before this one.
    if (!m_pParentWnd)
        m_pParentWnd = parentWnd;
    m_lpDialogTemplate = dialogTemplate;
    m_lpDialogInit = dialogInit;
    return TRUE;
}

BOOL CDialog::InitModalIndirect(HGLOBAL dialogTemplate, CWnd* parentWnd)
{
    if (!m_pParentWnd)
        m_pParentWnd = parentWnd;
    m_hDialogTemplate = dialogTemplate;
    return TRUE;
}

// Looks for the template in a fixed order: the pointer, then the memory handle, then the resource
// with the name. Null if none of them leads to one.
const DLGTEMPLATE* CDialog::FindTemplate() const
{
    if (m_lpDialogTemplate)
        return m_lpDialogTemplate;
    HGLOBAL data = m_hDialogTemplate;
    if (!data && m_lpszTemplateName) {
        HINSTANCE module = AfxFindResourceHandle(m_lpszTemplateName, RT_DIALOG);
        HRSRC resource = FindResourceW(module, m_lpszTemplateName, RT_DIALOG);
        data = resource ? LoadResource(module, resource) : nullptr;
    }
    return data ? static_cast<const DLGTEMPLATE*>(LockResource(data)) : nullptr;
}

// Returns the window to disable, or null. GetSafeOwner may also disable a top-level window and
// leaves its handle in m_hWndTop, which DoModal enables again. Each call needs a PostModal.
HWND CDialog::PreModal()
{
    if (CWinApp* app = AfxGetApp())
        app->EnableModeless(FALSE);
    return AfxGetSafeHwnd(GetSafeOwner(m_pParentWnd, &m_hWndTop));
}

void CDialog::PostModal()
{
    if (CWinApp* app = AfxGetApp())
        app->EnableModeless(TRUE);
}

INT_PTR CDialog::DoModal()
{
    const DLGTEMPLATE* dialog = FindTemplate();
    if (!dialog) {
        TellOfMissingTemplate(m_lpszTemplateName);
        return -1;
    }

    HWND parent = PreModal();
    // A parent that was disabled already, say by an outer dialog, is left alone and so isn't
    // enabled too early afterwards.
    bool disabledParent = parent && parent != ::GetDesktopWindow() && ::IsWindowEnabled(parent);
    if (disabledParent)
        ::EnableWindow(parent, FALSE);
    // Must run before DestroyWindow: a disabled parent can't become active, and the activation
    // would go to some other window.
    auto letParentGo = [&] {
        if (disabledParent && ::IsWindow(parent))
            ::EnableWindow(parent, TRUE);
        disabledParent = false;
        // With the window around it, or it couldn't be activated.
        if (HWND top = std::exchange(m_hWndTop, nullptr); ::IsWindow(top))
            ::EnableWindow(top, TRUE);
    };

    try {
        if (CreateDlgIndirect(dialog, CWnd::FromHandle(parent))) {
            RunModalLoop(MLF_SHOWONIDLE | (GetStyle() & DS_NOIDLEMSG ? DWORD(MLF_NOIDLEMSG) : 0));
            // Hidden first: when the active window goes, the system looks for an enabled one.
            if (m_hWnd)
                SetWindowPos(nullptr, 0, 0, 0, 0,
                             SWP_HIDEWINDOW | SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOZORDER);
        }
    } catch (CException* exception) {
        // Exceptions from the creation and from handlers in the loop end here, so that the parent
        // is enabled again in any case of this kind.
        exception->ReportError();
        exception->Delete();
        m_nModalResult = -1;
    }
    letParentGo();
    if (::IsWindowVisible(parent) && m_hWnd && ::GetActiveWindow() == m_hWnd)
        ::SetActiveWindow(parent);
    DestroyWindow();
    PostModal();
    // Read after the window is destroyed, so a dialog shown with DoModal must not delete itself in
    // PostNcDestroy.
    return m_nModalResult;
}

void CDialog::EndDialog(int result)
{
    // Either flag will do: during WM_INITDIALOG the loop doesn't run yet, but the creation has set
    // WF_CONTINUEMODAL.
    if (m_nFlags & (WF_MODALLOOP | WF_CONTINUEMODAL))
        EndModalLoop(result);
    HWND window = m_hWnd;
    ::EndDialog(window, result);
    // One that was answered before the question of another frame waits for that, hidden. The keys go there.
    if (g_innermostModal != window && ::GetActiveWindow() == window && ::IsWindowVisible(g_innermostModal))
        ::SetActiveWindow(g_innermostModal);
}

BOOL CDialog::CheckAutoCenter()
{
    const DLGTEMPLATE* dialog = FindTemplate();
    if (!dialog)
        return TRUE;
    // In extended templates the style stands behind two other fields, and the place behind it.
    bool isExtended = HIWORD(dialog->style) == 0xFFFF && LOWORD(dialog->style) == 1;
    auto* bytes = reinterpret_cast<const BYTE*>(dialog);
    DWORD style;
    SHORT place[2];
    // Extended templates have the style at 12 and the place at 18, the others at 0 and 10. The
    // bytes are copied, as they need not be aligned for their type.
    std::memcpy(&style, bytes + (isExtended ? 12 : 0), sizeof style);
    std::memcpy(place, bytes + (isExtended ? 18 : 10), sizeof place);
    // A place of 0, 0 without a placing style asks for centring; 10, 0 is taken as chosen on
    // purpose.
    return !(style & (DS_CENTER | DS_CENTERMOUSE | DS_ABSALIGN)) && place[0] == 0 && place[1] == 0;
}

LRESULT CDialog::HandleInitDialog(WPARAM wParam, LPARAM lParam)
{
    HWND window = m_hWnd;
    CRect before, after;
    ::GetWindowRect(window, &before);
    bool wasVisible = GetStyle() & WS_VISIBLE;

    PreInitDialog();
    LRESULT result = Default(); // calls OnInitDialog

    // The first test also guards the others, since GetStyle needs a living object. Child dialogs,
    // and those that are or became visible, stay where they are.
    if (FromHandlePermanent(window) != this || wasVisible || (GetStyle() & (WS_VISIBLE | WS_CHILD)))
        return result;
    ::GetWindowRect(window, &after);
    // If OnInitDialog moved or resized the window, its choice stands.
    if (before == after && CheckAutoCenter())
        CenterWindow();
    return result;
}

// Data given by pointer comes without a length, so a huge one is passed and the closing id of 0
// has to end it. After a failure EndDialog(-1) clears WF_CONTINUEMODAL, upon which
// CreateDlgIndirect destroys the window and DoModal returns -1.
BOOL CDialog::OnInitDialog()
{
    // The template's number may also name items for its lists.
    bool ready = m_lpDialogInit ? ExecuteDlgInit(m_lpDialogInit, DWORD(-1) >> 1) : ExecuteDlgInit(m_lpszTemplateName);
    if (!ready || !UpdateData(FALSE)) {
        EndDialog(-1);
        return FALSE;
    }
    return TRUE;
}

LRESULT CDialog::HandleSetFont(WPARAM wParam, LPARAM lParam)
{
    OnSetFont(CFont::FromHandle(HFONT(wParam)));
    return Default();
}

void CDialog::OnOK()
{
    // When a value is refused the dialog stays open.
    if (UpdateData(TRUE))
        EndDialog(IDOK);
}

void CDialog::OnCancel()
{
    EndDialog(IDCANCEL);
}

BOOL CDialog::PreTranslateMessage(MSG* msg)
{
    if (CWnd::PreTranslateMessage(msg))
        return TRUE;
    CFrameWnd* frame = GetTopLevelFrame();
    // In help mode keys and clicks belong to the frame, so they aren't treated as dialog input.
    if (frame && frame->m_bHelpMode)
        return FALSE;
    return PreTranslateInput(msg);
}

BOOL CDialog::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo)
{
    // Kept because a handler may destroy the dialog; the handle can still be tested when the
    // object can't.
    HWND window = m_hWnd;
    if (CWnd::OnCmdMsg(id, code, extra, handlerInfo))
        return TRUE;
    // What only controls of this dialog mean is nobody else's business.
    bool isCommand = (code == CN_COMMAND || code == CN_UPDATE_COMMAND_UI) && (id & 0x8000) && id < 0xF000;
    // Commands from 0x8000 to 0xEFFF go on to the parent and then to the thread. IDOK, which is 1,
    // stops here.
    if (!isCommand || !::IsWindow(window))
        return FALSE;
    CWnd* parent = GetParent();
    if (parent && parent->OnCmdMsg(id, code, extra, handlerInfo))
        return TRUE;
    CWinThread* thread = AfxGetThread();
    return thread && thread->OnCmdMsg(id, code, extra, handlerInfo);
}

LRESULT CDialog::OnCommandHelp(WPARAM wParam, LPARAM lParam)
{
    // A help context that came with the message goes first; otherwise a help id of 102 gives
    // HID_BASE_RESOURCE + 102.
    if (lParam == 0 && m_nIDHelp)
        lParam = HID_BASE_RESOURCE + m_nIDHelp;
    if (lParam == 0)
        return FALSE;
    WinHelp(DWORD_PTR(lParam));
    return TRUE;
}

LRESULT CDialog::OnHelpHitTest(WPARAM wParam, LPARAM lParam)
{
    return m_nIDHelp ? HID_BASE_RESOURCE + m_nIDHelp : 0;
}
