// The dialogs for printing, for the printer and for its properties.

#include <algorithm>

#include "platform/base/Memory.h"
#include "platform/gdi/Printers.h"
#include "platform/mfc/DialogItem.h"
#include "platform/mfc/FileDialog.h"
#include "platform/mfc/Printing.h"
#include "platform/mfc/PrintingIds.h"
#include "platform/mfc/State.h"
#include "platform/mfc/SystemDialogs.h"

using platform::PaperForm;
using platform::Printer;

// Lets the user choose a printer, its settings and what to print, and hands the result back
// through m_pd as a DEVNAMES and a DEVMODE block, with a device context when one was requested.
// DoModal copies the incoming choice into a State that lives as long as the window; the handlers
// edit that State, and the global blocks are replaced after OK. The same class runs the setup
// window, which shows paper controls where the print window shows range and copies. Changed
// settings pass through platform::ModeOf before they are accepted. Two callbacks are registered as
// well, one for a PDF's file name and one for a printer's properties.
IMPLEMENT_DYNAMIC(CPrintDialog, CDialog)

namespace
{

// Names a printer for CreateDC.
HGLOBAL MakeDevNames(const Printer& printer)
{
    // This order must match the offsets array below, since both are walked with the same index.
    const std::u16string_view names[] = {printer.driver, printer.name, printer.port};
    // DEVNAMES offsets count characters from the start of the block, so the sizes here are in
    // characters too. The header of four WORDs takes 4, which puts the driver name at 4; an
    // eight-letter driver name then puts the printer name at 4 + 8 + 1 = 13.
    size_t length = sizeof(DEVNAMES) / sizeof(TCHAR);
    for (std::u16string_view name : names)
        length += name.size() + 1;
    // GHND zeroes the block, and that supplies the terminator after each name: the loop copies
    // bare characters and then skips one.
    HGLOBAL memory = GlobalAlloc(GHND, length * sizeof(TCHAR));
    auto* record = static_cast<LPDEVNAMES>(GlobalLock(memory));
    auto* text = reinterpret_cast<LPTSTR>(record);
    WORD* const offsets[] = {&record->wDriverOffset, &record->wDeviceOffset, &record->wOutputOffset};
    size_t at = sizeof(DEVNAMES) / sizeof(TCHAR);
    for (size_t i = 0; i < 3; ++i) {
        *offsets[i] = WORD(at);
        std::ranges::copy(names[i], text + at);
        at += names[i].size() + 1;
    }
    record->wDefault = printer.attributes & PRINTER_ATTRIBUTE_DEFAULT ? DN_DEFAULTPRN : 0;
    GlobalUnlock(memory);
    return memory;
}

// Copies just the fixed DEVMODE structure, without private driver data that might follow one. The
// caller owns the handle.
HGLOBAL MakeDevMode(const DEVMODE& mode)
{
    HGLOBAL memory = GlobalAlloc(GHND, sizeof mode);
    *static_cast<LPDEVMODE>(GlobalLock(memory)) = mode;
    GlobalUnlock(memory);
    return memory;
}

// Gives an empty string when there is no block, because GlobalLock returns null for a null handle.
// The text is copied into the CString before the unlock, as the pointer may not be used
// afterwards.
CString NameIn(HGLOBAL devNames, WORD DEVNAMES::*offset)
{
    auto* record = static_cast<LPDEVNAMES>(GlobalLock(devNames));
    if (!record)
        return {};
    CString name(reinterpret_cast<LPCTSTR>(record) + record->*offset);
    GlobalUnlock(devNames);
    return name;
}

// Refills a combo box and greys it when there is nothing to choose between, that is, with one
// entry or none. A negative index becomes 0, while one past the end leaves nothing selected, and
// SelectedIn then returns -1.
void FillList(CWnd& dialog, int id, const std::vector<std::u16string>& names, int selected)
{
    dialog.SendDlgItemMessage(id, CB_RESETCONTENT);
    for (const std::u16string& name : names)
        dialog.SendDlgItemMessage(id, CB_ADDSTRING, 0, LPARAM(name.c_str()));
    dialog.SendDlgItemMessage(id, CB_SETCURSEL, WPARAM(std::max(selected, 0)));
    ::EnableWindow(::GetDlgItem(dialog.m_hWnd, id), names.size() > 1);
}

int SelectedIn(CWnd& dialog, int id)
{
    return int(dialog.SendDlgItemMessage(id, CB_GETCURSEL));
}

}

namespace platform
{

// The controls for paper, tray and orientation, which two dialogs have.
class PaperControls
{
public:
    void Show(CWnd& dialog, const Printer& printer, const DEVMODE& mode)
    {
        m_papers = platform::PapersOf(printer);
        // If the mode's paper is not in the list, the index equals the list's length, so nothing
        // gets selected and Read leaves dmPaperSize as it was.
        auto current = std::ranges::find(m_papers, mode.dmPaperSize, &PaperForm::number);
        std::vector<std::u16string> names;
        for (const PaperForm& paper : m_papers)
            names.push_back(paper.name);
        FillList(dialog, AFX_IDC_PAPER_SIZE, names, int(current - m_papers.begin()) % int(m_papers.size() + 1));

        // The first call, without a buffer, returns the number of trays. A failure gives -1, so
        // room is made for at least one name, and the loop below then adds none.
        std::u16string room(size_t(std::max(1, Trays(printer, DC_BINNAMES, nullptr))) * TrayName, 0);
        int count = Trays(printer, DC_BINNAMES, room.data());
        std::vector<std::u16string> trays;
        for (int i = 0; i < count; ++i)
            trays.emplace_back(room.c_str() + size_t(i) * TrayName);
        // Entry 0 stands for automatic feed, and the later entries count up from DMBIN_USER, which
        // is 256: source 257 selects entry 2, and Read turns entry 2 back into 256 + 2 - 1 = 257.
        // A source below 256 shows as entry 0 and is read back as DMBIN_AUTO.
        FillList(dialog, AFX_IDC_PAPER_SOURCE, trays,
                 mode.dmDefaultSource >= DMBIN_USER ? mode.dmDefaultSource - DMBIN_USER + 1 : 0);
        dialog.CheckRadioButton(AFX_IDC_PORTRAIT, AFX_IDC_LANDSCAPE,
                                mode.dmOrientation == DMORIENT_LANDSCAPE ? AFX_IDC_LANDSCAPE : AFX_IDC_PORTRAIT);
    }

    // The reverse of Show. It needs the m_papers that Show filled, because the list box position
    // is an index into it.
    void Read(CWnd& dialog, DEVMODE& mode) const
    {
        if (int paper = SelectedIn(dialog, AFX_IDC_PAPER_SIZE); paper >= 0 && size_t(paper) < m_papers.size())
            mode.dmPaperSize = m_papers[size_t(paper)].number;
        int tray = SelectedIn(dialog, AFX_IDC_PAPER_SOURCE);
        mode.dmDefaultSource = short(tray > 0 ? DMBIN_USER + tray - 1 : DMBIN_AUTO);
        mode.dmOrientation = dialog.IsDlgButtonChecked(AFX_IDC_LANDSCAPE) ? DMORIENT_LANDSCAPE : DMORIENT_PORTRAIT;
    }

private:
    static constexpr size_t TrayName = 24;
    static int Trays(const Printer& printer, WORD what, LPWSTR names)
    {
        return DeviceCapabilitiesW(printer.name.c_str(), printer.port.c_str(), what, names, nullptr);
    }

    std::vector<PaperForm> m_papers;
};

}

using platform::PaperControls;

namespace
{

// Edits the caller's mode through a reference. The mode is written in OnOK and nowhere else, so
// Cancel leaves it unchanged. The printer and the mode must outlive the dialog.
class PropertiesDialog : public CDialog
{
public:
    PropertiesDialog(const Printer& printer, DEVMODE& mode, CWnd* parent)
        : CDialog(AFX_IDD_PRINT_PROPERTIES, parent), m_printer(printer), m_mode(mode)
    {
    }

protected:
    BOOL OnInitDialog() override
    {
        CDialog::OnInitDialog();
        platform::TakeLookOfProgram(*this);
        SetWindowText(m_printer.name.c_str());
        m_paper.Show(*this, m_printer, m_mode);
        auto options = platform::OptionsOf(m_printer);
        CString texts, text;
        VERIFY(texts.LoadString(AFX_IDS_PRINT_SIDES));
        std::vector<std::u16string> sides;
        // The resource string holds the names separated by line breaks. The number collected so
        // far is also the index of the next one to extract; without duplex the loop stops after
        // the first.
        while (int(sides.size()) < (options.hasDuplex ? 3 : 1) && AfxExtractSubString(text, texts, int(sides.size())))
            sides.emplace_back(text.GetString());
        // DMDUP_SIMPLEX is 1, so the values 1 to 3 become entries 0 to 2. An unset 0 gives -1,
        // which FillList raises to the first entry.
        FillList(*this, AFX_IDC_SIDES, sides, m_mode.dmDuplex - DMDUP_SIMPLEX);
        CheckDlgButton(AFX_IDC_MONOCHROME, m_mode.dmColor == DMCOLOR_MONOCHROME);
        DialogItem(*this, AFX_IDC_MONOCHROME).EnableWindow(options.hasColor && !m_printer.WritesFiles());
        return TRUE;
    }
    void OnOK() override
    {
        m_paper.Read(*this, m_mode);
        // With nothing selected the index is -1, and max turns that into one-sided printing.
        m_mode.dmDuplex = short(DMDUP_SIMPLEX + std::max(0, SelectedIn(*this, AFX_IDC_SIDES)));
        m_mode.dmColor = IsDlgButtonChecked(AFX_IDC_MONOCHROME) ? DMCOLOR_MONOCHROME : DMCOLOR_COLOR;
        m_mode = platform::ModeOf(m_printer, &m_mode);
        CDialog::OnOK();
    }

private:
    const Printer& m_printer;
    DEVMODE& m_mode;
    PaperControls m_paper;
};

bool AskForProperties(HWND owner, const Printer& printer, DEVMODE& mode)
{
    return PropertiesDialog(printer, mode, CWnd::FromHandle(owner)).DoModal() == IDOK;
}

// Asks where to save a PDF and suggests a name made from the title. Returns false when the user
// cancels.
bool AskForFile(HWND owner, std::u16string_view title, std::u16string& path)
{
    CString name(title.data(), int(title.size()));
    // Control characters and slashes cannot stay in a file name, so "Q1/Q2" is offered as
    // "Q1-Q2.pdf". A title that is blank after trimming gets the name for untitled documents.
    for (int i = 0; i < name.GetLength(); ++i)
        if (name[i] < u' ' || name[i] == u'/')
            name.SetAt(i, u'-');
    name.Trim();
    if (name.IsEmpty())
        VERIFY(name.LoadString(AFX_IDS_UNTITLED));
    CString filter;
    VERIFY(filter.LoadString(AFX_IDS_PRINT_PDF_FILES));
    name += u".pdf";
    // A registered file dialog takes the place of the MFC one. It receives the suggested name in
    // path and returns the chosen file in the same string.
    if (auto ask = platform::AskForPrinters().fileDialog) {
        path = name.GetString();
        return ask(owner, filter, path);
    }
    CFileDialog dialog(FALSE, u"pdf", name, OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT | OFN_PATHMUSTEXIST, filter,
                       CWnd::FromHandle(owner));
    if (dialog.DoModal() != IDOK)
        return false;
    path = dialog.GetPathName().GetString();
    return true;
}

// The initializer exists for its side effect: it registers both functions during static
// initialization, and the comma expression then yields true for the constant.
const bool asksForPrinters = (platform::AskForPrinters() = {&AskForFile, &AskForProperties}, true);

}

// Working data of one DoModal call. The handlers use it without a check, so they may run only
// while DoModal has it set.
struct CPrintDialog::State {
    std::vector<Printer> printers;
    size_t selected = 0;
    DEVMODE mode{};
    std::shared_ptr<PaperControls> paper = std::make_shared<PaperControls>();
    bool isShowing = false; // the controls change because the dialog writes to them

    // Valid only while selected is an index inside printers.
    const Printer& Selected() const { return printers[selected]; }
};

// Edit fields send EN_CHANGE for text set by the program as well, which is why isShowing exists.
// Combo boxes send no CBN_SELCHANGE for CB_SETCURSEL, so OnInitDialog calls OnPrinterSelected
// itself.
BEGIN_MESSAGE_MAP(CPrintDialog, CDialog)
ON_CBN_SELCHANGE(AFX_IDC_PRINTER, &CPrintDialog::OnPrinterSelected)
ON_BN_CLICKED(AFX_IDC_PRINTER_PROPERTIES, &CPrintDialog::OnProperties)
ON_BN_CLICKED(AFX_IDC_PRINT_ALL, &CPrintDialog::OnRangeChanged)
ON_BN_CLICKED(AFX_IDC_PRINT_SELECTION, &CPrintDialog::OnRangeChanged)
ON_BN_CLICKED(AFX_IDC_PRINT_PAGES, &CPrintDialog::OnRangeChanged)
ON_EN_CHANGE(AFX_IDC_PRINT_FROM, &CPrintDialog::OnPagesChanged)
ON_EN_CHANGE(AFX_IDC_PRINT_TO, &CPrintDialog::OnPagesChanged)
ON_EN_CHANGE(AFX_IDC_PRINT_COPIES, &CPrintDialog::OnCopiesChanged)
ON_CBN_SELCHANGE(AFX_IDC_PAPER_SIZE, &CPrintDialog::OnPaperChanged)
ON_CBN_SELCHANGE(AFX_IDC_PAPER_SOURCE, &CPrintDialog::OnPaperChanged)
ON_BN_CLICKED(AFX_IDC_PORTRAIT, &CPrintDialog::OnPaperChanged)
ON_BN_CLICKED(AFX_IDC_LANDSCAPE, &CPrintDialog::OnPaperChanged)
END_MESSAGE_MAP()

CPrintDialog::CPrintDialog(BOOL printSetupOnly, DWORD flags, CWnd* parentWnd)
    : CDialog(printSetupOnly ? AFX_IDD_PRINT_SETUP : AFX_IDD_PRINT, parentWnd)
{
    m_pd.lStructSize = sizeof m_pd;
    m_pd.Flags = flags | (printSetupOnly ? PD_PRINTSETUP : PD_RETURNDC);
    m_pd.nCopies = 1;
}

// On Cancel the caller's handles stay as they were. On OK they are freed and replaced, so copies
// of the old handles must not be used afterwards.
INT_PTR CPrintDialog::DoModal()
{
    m_state = std::make_shared<State>();
    State& state = *m_state;
    state.printers = platform::AllPrinters();
    // The one that was chosen last; the default one when it has vanished.
    CString name = GetDeviceName();
    auto named = [&](const Printer& printer) { return name == printer.name.c_str(); };
    auto at = std::ranges::find_if(state.printers, named);
    if (at == state.printers.end())
        at = std::ranges::find_if(state.printers,
                                  [](const Printer& one) { return one.attributes & PRINTER_ATTRIBUTE_DEFAULT; });
    state.selected = at == state.printers.end() ? 0 : size_t(at - state.printers.begin());
    // The mode pointer is null without an earlier DEVMODE, and it is valid only up to the unlock,
    // so the settings are taken into State first.
    auto* mode = static_cast<LPDEVMODE>(GlobalLock(m_pd.hDevMode));
    state.mode = platform::ModeOf(state.Selected(), mode);
    GlobalUnlock(m_pd.hDevMode);

    INT_PTR result = CDialog::DoModal();
    if (result == IDOK) {
        GlobalFree(m_pd.hDevMode);
        GlobalFree(m_pd.hDevNames);
        m_pd.hDevNames = MakeDevNames(state.Selected());
        m_pd.hDevMode = MakeDevMode(state.mode);
        // The DC is created from the names and mode just stored, so this has to follow their
        // replacement. A failure turns OK into IDCANCEL for the caller.
        if ((m_pd.Flags & (PD_RETURNDC | PD_RETURNIC)) && !CreatePrinterDC()) { // it went after it was listed
            AfxMessageBox(AFX_IDS_PRINT_NO_PRINTER, MB_ICONEXCLAMATION);
            result = IDCANCEL;
        }
    }
    m_state = nullptr;
    return result;
}

// Fills the same handles as DoModal but shows no window and needs no State. Fails when no printer
// is found, or when a DC was requested and cannot be created.
BOOL CPrintDialog::GetDefaults()
{
    m_pd.Flags |= PD_RETURNDEFAULT;
    auto printer = platform::FindPrinter({});
    if (!printer)
        return FALSE;
    m_pd.hDevNames = MakeDevNames(*printer);
    m_pd.hDevMode = MakeDevMode(platform::ModeOf(*printer));
    return !(m_pd.Flags & (PD_RETURNDC | PD_RETURNIC)) || CreatePrinterDC();
}

// --- Controls

BOOL CPrintDialog::OnInitDialog()
{
    CDialog::OnInitDialog();
    platform::TakeLookOfProgram(*this);
    State& state = *m_state;
    std::vector<std::u16string> names;
    for (const Printer& printer : state.printers)
        names.push_back(printer.name);
    // FillList greys a list with a single entry; the printer list is enabled again right after,
    // even with one printer.
    FillList(*this, AFX_IDC_PRINTER, names, int(state.selected));
    ::EnableWindow(::GetDlgItem(m_hWnd, AFX_IDC_PRINTER), TRUE);
    if (!(m_pd.Flags & PD_PRINTSETUP)) {
        // Filling the number fields sends change messages. Without this guard OnPagesChanged would
        // switch the range to pages while the window is still being set up.
        state.isShowing = true;
        CheckRadioButton(AFX_IDC_PRINT_ALL, AFX_IDC_PRINT_SELECTION,
                         PrintSelection() ? AFX_IDC_PRINT_SELECTION
                         : PrintRange()   ? AFX_IDC_PRINT_PAGES
                                          : AFX_IDC_PRINT_ALL);
        // With the same first and last page there is no range to pick, so the page controls are
        // greyed.
        BOOL hasPages = !(m_pd.Flags & PD_NOPAGENUMS) && m_pd.nMinPage != m_pd.nMaxPage;
        for (int id : {AFX_IDC_PRINT_PAGES, AFX_IDC_PRINT_FROM, AFX_IDC_PRINT_TO})
            DialogItem(*this, id).EnableWindow(hasPages);
        DialogItem(*this, AFX_IDC_PRINT_SELECTION).EnableWindow(!(m_pd.Flags & PD_NOSELECTION));
        if (hasPages && m_pd.nFromPage)
            SetDlgItemInt(AFX_IDC_PRINT_FROM, m_pd.nFromPage);
        // 0xFFFF is not shown as a page number; the field stays empty.
        if (hasPages && m_pd.nToPage && m_pd.nToPage != 0xFFFF)
            SetDlgItemInt(AFX_IDC_PRINT_TO, m_pd.nToPage);
        DialogItem(*this, AFX_IDC_PRINT_TO_FILE).ShowWindow(m_pd.Flags & PD_HIDEPRINTTOFILE ? SW_HIDE : SW_SHOW);
        CheckDlgButton(AFX_IDC_PRINT_TO_FILE, (m_pd.Flags & PD_PRINTTOFILE) != 0);
        // The largest value wins: nCopies 1 with dmCopies 3 shows 3. This matters on reopening,
        // since OnOK keeps the count in the mode and sets nCopies to 1.
        SetDlgItemInt(AFX_IDC_PRINT_COPIES, UINT(std::max<int>({1, m_pd.nCopies, state.mode.dmCopies})));
        CheckDlgButton(AFX_IDC_PRINT_COLLATE, state.mode.dmCollate);
        state.isShowing = false;
    }
    // Must come after isShowing is cleared, because the OnCopiesChanged it leads to does nothing
    // while the flag is set.
    OnPrinterSelected();
    return TRUE;
}

void CPrintDialog::OnPrinterSelected()
{
    State& state = *m_state;
    int selected = SelectedIn(*this, AFX_IDC_PRINTER);
    if (selected < 0)
        return;
    state.selected = size_t(selected);
    const Printer& printer = state.Selected();
    // The present settings go in as the starting point, so choices made for the previous printer
    // are offered to the new one.
    state.mode = platform::ModeOf(printer, &state.mode);

    constexpr DWORD work = PRINTER_STATUS_PRINTING | PRINTER_STATUS_PROCESSING | PRINTER_STATUS_BUSY;
    CString status;
    // Paused takes precedence over the rest. Busy requires that no bits outside work are set:
    // printing alone is busy, but printing with paper out counts as trouble.
    VERIFY(status.LoadString(!printer.status                          ? AFX_IDS_PRINTER_READY
                             : printer.status & PRINTER_STATUS_PAUSED ? AFX_IDS_PRINTER_PAUSED
                             : !(printer.status & ~work)              ? AFX_IDS_PRINTER_BUSY
                                                                      : AFX_IDS_PRINTER_TROUBLE));
    SetDlgItemText(AFX_IDC_PRINTER_STATUS, status);
    SetDlgItemText(AFX_IDC_PRINTER_TYPE, printer.driver.c_str());
    SetDlgItemText(AFX_IDC_PRINTER_PLACE, (printer.location.empty() ? printer.comment : printer.location).c_str());
    if (m_pd.Flags & PD_PRINTSETUP) {
        state.paper->Show(*this, printer, state.mode);
        return;
    }
    BOOL isPrinter = !printer.WritesFiles();
    DialogItem(*this, AFX_IDC_PRINT_TO_FILE).EnableWindow(isPrinter && !(m_pd.Flags & PD_DISABLEPRINTTOFILE));
    DialogItem(*this, AFX_IDC_PRINT_COPIES).EnableWindow(isPrinter);
    OnCopiesChanged();
}

void CPrintDialog::OnProperties()
{
    // The properties dialog has already written to the mode when it returns true. Only the setup
    // window shows paper controls that then need refreshing.
    if (AskForProperties(m_hWnd, m_state->Selected(), m_state->mode) && (m_pd.Flags & PD_PRINTSETUP))
        m_state->paper->Show(*this, m_state->Selected(), m_state->mode);
}

// Keeps the mode in step with the controls at once. OnOK in the setup window does not read them
// again, and a change of printer or the properties dialog starts from this mode.
void CPrintDialog::OnPaperChanged()
{
    m_state->paper->Read(*this, m_state->mode);
}

void CPrintDialog::OnRangeChanged()
{
    if (IsDlgButtonChecked(AFX_IDC_PRINT_PAGES))
        GotoDlgCtrl(GetDlgItem(AFX_IDC_PRINT_FROM));
}

// Typing a page number selects the pages button, so the numbers are not ignored on OK.
void CPrintDialog::OnPagesChanged()
{
    if (!m_state->isShowing)
        CheckRadioButton(AFX_IDC_PRINT_ALL, AFX_IDC_PRINT_SELECTION, AFX_IDC_PRINT_PAGES);
}

// Collating matters from two copies on. OnPrinterSelected calls this too, since a printer that
// writes files turns the box off whatever the count.
void CPrintDialog::OnCopiesChanged()
{
    if (!m_state->isShowing)
        GetDlgItem(AFX_IDC_PRINT_COLLATE)
            ->EnableWindow(!m_state->Selected().WritesFiles() && GetDlgItemInt(AFX_IDC_PRINT_COPIES) > 1);
}

void CPrintDialog::OnOK()
{
    State& state = *m_state;
    if (m_pd.Flags & PD_PRINTSETUP) {
        state.mode = platform::ModeOf(state.Selected(), &state.mode);
        CDialog::OnOK();
        return;
    }
    DWORD range = IsDlgButtonChecked(AFX_IDC_PRINT_PAGES)       ? PD_PAGENUMS
                  : IsDlgButtonChecked(AFX_IDC_PRINT_SELECTION) ? PD_SELECTION
                                                                : PD_ALLPAGES;
    if (range == PD_PAGENUMS) {
        // An empty field reads as 0. With pages 1 to 10, from 4 and an empty end prints page 4
        // alone, while an empty start is 0 and is refused.
        UINT from = GetDlgItemInt(AFX_IDC_PRINT_FROM), to = GetDlgItemInt(AFX_IDC_PRINT_TO);
        to = to ? to : from;
        if (from < m_pd.nMinPage || from > m_pd.nMaxPage || to < m_pd.nMinPage || to > m_pd.nMaxPage) {
            CString text, first, last;
            first.Format(u"%u", m_pd.nMinPage);
            last.Format(u"%u", m_pd.nMaxPage);
            AfxFormatString2(text, AFX_IDS_PRINT_RANGE, first, last);
            AfxMessageBox(text, MB_ICONEXCLAMATION);
            GotoDlgCtrl(GetDlgItem(AFX_IDC_PRINT_FROM));
            // Returning without CDialog::OnOK keeps the window open, and the flags have not been
            // touched yet.
            return;
        }
        m_pd.nFromPage = WORD(from);
        m_pd.nToPage = WORD(to);
    }
    // The old range bits are cleared first so that two ranges cannot be set together. PD_ALLPAGES
    // is 0, so all pages means neither bit is set.
    m_pd.Flags = (m_pd.Flags & ~(PD_PAGENUMS | PD_SELECTION | PD_COLLATE | PD_PRINTTOFILE)) | range;
    // An empty field counts as 1 copy, and 5000 becomes 999.
    int copies = std::clamp<int>(int(GetDlgItemInt(AFX_IDC_PRINT_COPIES)), 1, 999);
    state.mode.dmCopies = short(copies);
    state.mode.dmCollate = IsDlgButtonChecked(AFX_IDC_PRINT_COLLATE) ? DMCOLLATE_TRUE : DMCOLLATE_FALSE;
    state.mode = platform::ModeOf(state.Selected(), &state.mode);
    // The flag follows the mode that ModeOf returned, not the check box.
    if (state.mode.dmCollate)
        m_pd.Flags |= PD_COLLATE;
    if (IsDlgButtonChecked(AFX_IDC_PRINT_TO_FILE) && !state.Selected().WritesFiles())
        m_pd.Flags |= PD_PRINTTOFILE;
    m_pd.nCopies = 1; // the printer makes them
    CDialog::OnOK();
}

// --- What was chosen

int CPrintDialog::GetCopies() const
{
    // With PD_USEDEVMODECOPIES the count comes from the mode, where OnOK puts it; otherwise it is
    // nCopies, which is 1 after OK in the print window.
    auto* mode = m_pd.Flags & PD_USEDEVMODECOPIES ? GetDevMode() : nullptr;
    int copies = mode ? mode->dmCopies : m_pd.nCopies;
    GlobalUnlock(m_pd.hDevMode);
    return copies;
}

// The block is left locked, so the caller must call GlobalUnlock on hDevMode when done. Null when
// there is no block.
LPDEVMODE CPrintDialog::GetDevMode() const
{
    return static_cast<LPDEVMODE>(GlobalLock(m_pd.hDevMode));
}

CString CPrintDialog::GetDriverName() const
{
    return NameIn(m_pd.hDevNames, &DEVNAMES::wDriverOffset);
}

CString CPrintDialog::GetDeviceName() const
{
    return NameIn(m_pd.hDevNames, &DEVNAMES::wDeviceOffset);
}

CString CPrintDialog::GetPortName() const
{
    return NameIn(m_pd.hDevNames, &DEVNAMES::wOutputOffset);
}

// Returns null without printer names or when CreateDC fails. The DC is also kept in m_pd.hDC and
// is not deleted here.
HDC CPrintDialog::CreatePrinterDC()
{
    if (!m_pd.hDevNames)
        return nullptr;
    m_pd.hDC = ::CreateDCW(GetDriverName(), GetDeviceName(), GetPortName(), GetDevMode());
    GlobalUnlock(m_pd.hDevMode);
    return m_pd.hDC;
}
