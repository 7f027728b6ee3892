// Views print page by page, on the application's printer.

#include "platform/mfc/Printing.h"
#include "platform/base/Memory.h"
#include "platform/gdi/Printers.h"
#include "platform/mfc/FileDialog.h"
#include "platform/mfc/PrintingIds.h"
#include "platform/mfc/State.h"
#include "platform/mfc/SystemDialogs.h"
#include "platform/system/Errors.h"
#include "platform/system/Time.h"

// Takes a view from the print command to a finished job, on a printer that the application
// remembers as two global handles, the device names and the device mode. OnFilePrint has the
// settings prepared in a CPrintInfo, whose dialog object carries them, moves the device context
// out of it and sends the pages one by one between StartDoc and EndDoc. GetPrinterDeviceDefaults
// fills in whichever handle is missing, and SelectPrinter replaces the pair. Messages are
// dispatched on the way, so the view may be destroyed during a job, and its handle is checked
// before going on.
CPrintInfo::CPrintInfo() : m_pPD(new CPrintDialog(FALSE, PD_ALLPAGES | PD_USEDEVMODECOPIES | PD_NOSELECTION))
{
    SetMinPage(1);
    SetMaxPage(0xFFFF);
}

CPrintInfo::~CPrintInfo()
{
    delete m_pPD;
}

// OnFilePrint asks this before it starts a page. With 0xFFFF as the last page, page 1 passes and
// page 2 ends the job; with any other limit the flag stays TRUE and the loop's own bound ends it.
void CView::OnPrepareDC(CDC* dc, CPrintInfo* info)
{
    // Where nobody knows how many pages there are, one is printed unless the view says that there are more.
    if (info && dc->IsPrinting())
        info->m_bContinuePrinting = info->GetMaxPage() != 0xFFFF || info->m_nCurPage <= 1;
}

// --- The application's printer

BOOL CWinApp::GetPrinterDeviceDefaults(PRINTDLG* printDlg)
{
    // The printer that was chosen may have gone since.
    if (m_hDevNames) {
        CPrintDialog chosen(TRUE);
        chosen.m_pd.hDevNames = m_hDevNames;
        // Dropping both handles makes the next step start over with the default printer.
        if (!platform::FindPrinter(chosen.GetDeviceName().GetString()))
            SelectPrinter(nullptr, nullptr);
    }
    if (!m_hDevNames) {
        CPrintDialog dialog(TRUE);
        if (!dialog.GetDefaults())
            return FALSE;
        SelectPrinter(dialog.m_pd.hDevNames, dialog.m_pd.hDevMode);
    }
    if (!m_hDevMode) { // another printer was chosen, and nothing for it yet
        CPrintDialog chosen(TRUE);
        chosen.m_pd.hDevNames = m_hDevNames;
        // GHND gives a movable block filled with zeros, so it has to be locked while
        // DocumentProperties writes into it.
        m_hDevMode = GlobalAlloc(GHND, sizeof(DEVMODE));
        ::DocumentPropertiesW(nullptr, nullptr, chosen.GetDeviceName(), static_cast<LPDEVMODE>(GlobalLock(m_hDevMode)),
                              nullptr, DM_OUT_BUFFER);
        GlobalUnlock(m_hDevMode);
    }
    // The caller gets the application's own handles, not copies, so it must not free them behind
    // the application's back.
    printDlg->hDevNames = m_hDevNames;
    printDlg->hDevMode = m_hDevMode;
    return TRUE;
}

BOOL CWinApp::CreatePrinterDC(CDC& dc)
{
    CPrintDialog dialog(TRUE);
    return GetPrinterDeviceDefaults(&dialog.m_pd) && dc.Attach(dialog.CreatePrinterDC());
}

void CWinApp::SelectPrinter(HGLOBAL devNames, HGLOBAL devMode, BOOL freeOld)
{
    // A handle that is passed in again is kept, so that one half of the pair can be replaced
    // without freeing the other.
    if (freeOld && m_hDevNames != devNames)
        GlobalFree(m_hDevNames);
    if (freeOld && m_hDevMode != devMode)
        GlobalFree(m_hDevMode);
    m_hDevNames = devNames;
    m_hDevMode = devMode;
}

INT_PTR CWinApp::DoPrintDialog(CPrintDialog* dialog)
{
    // The dialog opens even where no default printer was found.
    GetPrinterDeviceDefaults(&dialog->m_pd);
    INT_PTR result = dialog->DoModal();
    // FALSE prevents a second GlobalFree of the old handles. After any other result the
    // application's pair is left as it is.
    if (result == IDOK) // the dialog has freed what it was given
        SelectPrinter(dialog->m_pd.hDevNames, dialog->m_pd.hDevMode, FALSE);
    return result;
}

void CWinApp::OnFilePrintSetup()
{
    CPrintDialog dialog(TRUE);
    DoPrintDialog(&dialog);
}

// --- Jobs

BOOL CView::DoPreparePrinting(CPrintInfo* info)
{
    CWinApp* app = AfxGetApp();
    PRINTDLG& settings = info->m_pPD->m_pd;
    settings.nFromPage = WORD(info->GetMinPage());
    settings.nToPage = WORD(info->GetMaxPage());
    if (info->m_bPreview || info->m_bDirect) {
        // Preview and direct printing ask nothing: a device context that is already there is used,
        // otherwise one is made for the application's printer.
        if (!settings.hDC && (!app || !app->GetPrinterDeviceDefaults(&settings) || !info->m_pPD->CreatePrinterDC()))
            return FALSE;
    } else if (!app || app->DoPrintDialog(info->m_pPD) != IDOK) {
        return FALSE;
    }
    return info->m_strPageDesc.LoadString(AFX_IDS_PREVIEW_PAGES);
}

namespace
{

// Says how far the job is, and stops it. Short jobs end before it shows.
class PrintingDialog : public CDialog
{
public:
    explicit PrintingDialog(CWnd* parent) : m_parent(parent->GetTopLevelParent()), m_start(GetTickCount())
    {
        // EnableWindow tells whether the window was disabled before, so m_isEnabled becomes true
        // only if this object did the disabling. The destructor then leaves a parent alone that
        // somebody else had disabled.
        m_isEnabled = m_parent && !m_parent->EnableWindow(FALSE);
    }
    ~PrintingDialog() override
    {
        // The parent is enabled before the dialog goes, or Windows would activate some other
        // window. Its handle is tested because it may have been destroyed during the job.
        if (m_isEnabled && ::IsWindow(m_parentWindow))
            ::EnableWindow(m_parentWindow, TRUE);
        if (m_hWnd)
            DestroyWindow();
    }

    // FALSE: the user wants no more.
    BOOL Show(LPCTSTR document, UINT page)
    {
        constexpr DWORD patience = 500; // milliseconds
        // The unsigned difference stays right when the tick count wraps: from 0xFFFFFF00 to 0x200
        // it is 0x300, or 768 milliseconds, which is more than the patience.
        if (!m_hWnd && GetTickCount() - m_start > patience && Create(AFX_IDD_PRINTING, m_parent)) {
            platform::TakeLookOfProgram(*this);
            SetDlgItemText(AFX_IDC_PRINTER_TYPE, document);
            CenterWindow(m_parent);
            ShowWindow(SW_SHOW);
        }
        // Too early, or the dialog couldn't be made: the job goes on without it.
        if (!m_hWnd)
            return TRUE;
        CString text;
        text.Format(AFX_IDS_PRINT_PAGE, page);
        SetDlgItemText(AFX_IDC_PRINTING_PAGE, text);
        UpdateWindow();
        MSG message;
        while (!m_isCancelled && ::PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE)) {
            // The quit message is posted again for the program's main loop, and the job ends as if
            // cancelled.
            if (message.message == WM_QUIT) {
                ::PostQuitMessage(int(message.wParam));
                return FALSE;
            }
            if (!::IsDialogMessageW(m_hWnd, &message)) {
                ::TranslateMessage(&message);
                ::DispatchMessageW(&message);
            }
        }
        return !m_isCancelled;
    }

protected:
    // Only a mark is left here; Show reports it, and the window lives on until the destructor.
    void OnCancel() override { m_isCancelled = true; }

private:
    CWnd* m_parent;
    // Initialized from m_parent, so it has to be declared after it.
    HWND m_parentWindow = AfxGetSafeHwnd(m_parent);
    DWORD m_start;
    bool m_isEnabled = false;
    bool m_isCancelled = false;
};

// Says why the last job failed; what the user ended himself needs no words.
void ReportFailure(LPCTSTR document, DWORD error)
{
    CString reason(platform::PrinterComplaint().c_str());
    if (error == ERROR_CANCELLED)
        return;
    // The printer's own complaint comes first. Without one the error code picks the words, and a
    // code that isn't listed counts as a missing printer.
    if (reason.IsEmpty())
        VERIFY(reason.LoadString(error == ERROR_DISK_FULL ? AFX_IDS_PRINT_DISK_FULL
                                 : error == ERROR_ACCESS_DENIED || error == ERROR_WRITE_PROTECT
                                     ? AFX_IDS_PRINT_NO_ACCESS
                                     : AFX_IDS_PRINT_NO_PRINTER));
    CString text;
    AfxFormatString2(text, AFX_IDS_PRINT_FAILED, document, reason);
    AfxMessageBox(text, MB_ICONEXCLAMATION);
}

CString DocumentName(CView& view)
{
    CString name;
    if (CDocument* document = view.GetDocument())
        name = document->GetTitle();
    if (name.IsEmpty())
        if (CFrameWnd* frame = view.GetParentFrame())
            frame->GetWindowText(name);
    return name;
}

// The PDF file that the user wants instead of paper; FALSE: he changed his mind.
BOOL AskForOutput(const CPrintInfo& info, CView& view, std::u16string& path)
{
    if (!(info.m_pPD->m_pd.Flags & PD_PRINTTOFILE))
        return TRUE;
    return platform::AskForPrinters().fileName(view.m_hWnd, DocumentName(view).GetString(), path);
}

}

void CView::OnFilePrint()
{
    CPrintInfo info;
    const MSG* message = GetCurrentMessage();
    info.m_bDirect = message && message->message == WM_COMMAND && LOWORD(message->wParam) == ID_FILE_PRINT_DIRECT;
    if (!OnPreparePrinting(&info))
        return;
    CDC printer;
    // Taken out of the settings, the device context has one holder, the CDC. Preparing must have
    // come before, because it puts the context there.
    if (!printer.Attach(std::exchange(info.m_pPD->m_pd.hDC, nullptr))) {
        AfxMessageBox(AFX_IDP_FAILED_TO_START_PRINT);
        return;
    }
    printer.m_bPrinting = TRUE;
    const HWND window = m_hWnd;
    const CString name = DocumentName(*this);
    std::u16string output;
    if (!AskForOutput(info, *this, output))
        return;
    const DOCINFO document{sizeof document, name, output.empty() ? nullptr : output.c_str(), nullptr, 0};
    if (::StartDocW(printer.m_hDC, &document) <= 0) {
        ReportFailure(name, GetLastError());
        return;
    }
    // A file's name may have been asked for.
    if (FromHandlePermanent(window) != this)
        return;

    DWORD error = ERROR_SUCCESS;
    {
        // The block ends before ReportFailure is called, so that the parent is enabled again when
        // the message box appears.
        PrintingDialog progress(this);
        OnBeginPrinting(&printer, &info);
        const auto [from, to] = std::minmax({info.GetFromPage(), info.GetToPage()}); // "5 to 2" is a range, too
        // The wanted range is cut to the existing pages: "5 to 2" in a document of pages 1 to 3
        // prints 2 and 3.
        const UINT first = std::max(from, info.GetMinPage());
        const UINT last = std::min(to, info.GetMaxPage());
        for (info.m_nCurPage = first; !error && info.m_nCurPage <= last; ++info.m_nCurPage) {
            // This has to precede StartPage: it may find that there are no more pages, and a page
            // already started would come out blank.
            OnPrepareDC(&printer, &info);
            if (!info.m_bContinuePrinting)
                break;
            if (!progress.Show(name, info.m_nCurPage)) {
                error = ERROR_CANCELLED;
                break;
            }
            if (FromHandlePermanent(window) != this)
                return; // closed meanwhile
            // Set anew for each page, from device pixels, because OnPrepareDC may have changed the
            // mapping that DPtoLP uses.
            info.m_rectDraw.SetRect(0, 0, printer.GetDeviceCaps(HORZRES), printer.GetDeviceCaps(VERTRES));
            printer.DPtoLP(&info.m_rectDraw);
            if (::StartPage(printer.m_hDC) <= 0) {
                error = GetLastError();
                break;
            }
            const int saved = printer.SaveDC(); // each page begins alike
            OnPrint(&printer, &info);
            printer.RestoreDC(saved);
            if (::EndPage(printer.m_hDC) <= 0)
                error = GetLastError();
        }
        // After an error or a cancel the document is given up; otherwise EndDoc completes it and
        // may still fail itself. OnEndPrinting follows in both cases.
        if (error)
            ::AbortDoc(printer.m_hDC);
        else if (::EndDoc(printer.m_hDC) <= 0)
            error = GetLastError();
        OnEndPrinting(&printer, &info);
    }
    if (error)
        ReportFailure(name, error);
}
