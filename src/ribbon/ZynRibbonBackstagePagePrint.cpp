/*
 * Shows the print settings beside a preview and starts the job when the page is closed. The
 * PRINTDLG in the preview's print info is the one store of settings: UpdateSettings carries the
 * controls into it or fills them from it, and OnPrinterChanged has its device blocks replaced. The
 * preview is therefore created before the controls are filled; without it GetSettings gives null
 * and most of the page is disabled. OnPrint only records the choices in PendingPrint and asks the
 * backstage view to close; OnDestroy then posts the print command to the document's view.
 */
#include "ribbon/ZynRibbonBackstagePagePrint.h"

#include <algorithm>

#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynControlsLayout.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGlyphImages.h"
#include "frames/ZynPrintPreviewCtrl.h"
#include "frames/ZynPrintSettings.h"
#include "resources/ribbon/PrintPageIds.h"
#include "ribbon/ZynRibbonBackstageView.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonBackstagePagePrint, CZynDialog)

BEGIN_MESSAGE_MAP(CZynRibbonBackstagePagePrint, CZynDialog)
ON_WM_DESTROY()
ON_WM_HSCROLL()
ON_WM_SETTINGCHANGE()
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynRibbonBackstagePagePrint::OnDpiChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynRibbonBackstagePagePrint::OnChangeVisualManager)
ON_COMMAND(AFX_ID_PREVIEW_PRINT, &CZynRibbonBackstagePagePrint::OnPrint)
ON_COMMAND(AFX_ID_PREVIEW_PREV, &CZynRibbonBackstagePagePrint::OnPreviousPage)
ON_COMMAND(AFX_ID_PREVIEW_NEXT, &CZynRibbonBackstagePagePrint::OnNextPage)
ON_COMMAND(IDC_PRINTERS, &CZynRibbonBackstagePagePrint::OnPrinterChanged)
ON_COMMAND(IDC_PRINTER_PROPERTIES, &CZynRibbonBackstagePagePrint::OnPrinterProperties)
ON_COMMAND(ID_PRINT_TO_FILE, &CZynRibbonBackstagePagePrint::OnPrintToFile)
ON_UPDATE_COMMAND_UI(ID_PRINT_TO_FILE, &CZynRibbonBackstagePagePrint::OnUpdatePrintToFile)
ON_COMMAND(IDC_PRINT_COLLATION, &CZynRibbonBackstagePagePrint::OnCollationChanged)
ON_COMMAND(IDC_PRINT_ORIENTATION, &CZynRibbonBackstagePagePrint::OnPaperChanged)
ON_COMMAND(IDC_PRINT_PAPERS, &CZynRibbonBackstagePagePrint::OnPaperChanged)
ON_EN_CHANGE(IDC_PRINT_FROM, &CZynRibbonBackstagePagePrint::OnPagesTyped)
ON_EN_CHANGE(IDC_PRINT_TO, &CZynRibbonBackstagePagePrint::OnPagesTyped)
ON_COMMAND(IDC_PRINT_PAGE_NUMBER, &CZynRibbonBackstagePagePrint::UpdatePageNumber)
ON_COMMAND(IDC_PRINT_ZOOM_TEXT, &CZynRibbonBackstagePagePrint::UpdateZoom)
END_MESSAGE_MAP()

namespace
{

// One bound for the spin button, the check and the clamps; it also fits into the signed 16 bits of
// dmCopies.
constexpr int MostCopies = 9999;
constexpr int LeastZoom = 10, ZoomStep = 10;
// NoPage stands for an empty last page. It lies above LastPossiblePage, so a typed number that
// passes the check can't be taken for it.
constexpr UINT LastPossiblePage = 0x7FFF, NoPage = 0xFFFF;
constexpr int ItemImageWidth = 32;

CString LoadText(UINT id)
{
    CString text;
    VERIFY(text.LoadString(id));
    return text;
}

// The settings that a printer has been given, for as long as someone reads or changes them.
class DevMode
{
public:
    // No memory or a failed lock leaves m_mode null, which Has takes for a missing field.
    explicit DevMode(HGLOBAL memory) : m_memory(memory), m_mode(memory ? LPDEVMODE(GlobalLock(memory)) : nullptr) {}
    ~DevMode()
    {
        if (m_mode)
            GlobalUnlock(m_memory);
    }
    DevMode(const DevMode&) = delete;

    operator LPDEVMODE() const { return m_mode; }
    LPDEVMODE operator->() const { return m_mode; }
    BOOL Has(DWORD field) const { return m_mode && (m_mode->dmFields & field); }

private:
    HGLOBAL m_memory;
    LPDEVMODE m_mode;
};

// Has the printer look at the settings, or its user with DM_IN_PROMPT.
LONG MergeSettings(HWND window, const CString& device, LPDEVMODE mode, DWORD how)
{
    HANDLE printer = nullptr;
    if (!::OpenPrinterW(device, &printer, nullptr))
        return -1;
    // The same block goes in and comes out: the driver reads the wishes, corrects what doesn't fit
    // together and writes the result in place. With DM_IN_PROMPT the result is IDOK or IDCANCEL; a
    // negative one is a failure, like the -1 above.
    const LONG result = ::DocumentPropertiesW(window, printer, device, mode, mode, DM_IN_BUFFER | DM_OUT_BUFFER | how);
    ::ClosePrinter(printer);
    return result;
}

HGLOBAL CreateDevNames(const CZynPrinterEntry& printer)
{
    const CString* const names[] = {&printer.m_strDriver, &printer.m_strName, &printer.m_strPort};
    // Offsets in DEVNAMES count characters, not bytes. The head takes 4; a driver of 8 letters
    // stands at 4, the device at 13, and with 6 letters there the port at 20. Each name has one
    // more place for its end.
    size_t length = sizeof(DEVNAMES) / sizeof(TCHAR);
    for (const CString* name : names)
        length += size_t(name->GetLength()) + 1;
    // GHND clears the memory, so the ends of the names needn't be written.
    const HGLOBAL memory = GlobalAlloc(GHND, length * sizeof(TCHAR));
    auto* record = static_cast<LPDEVNAMES>(GlobalLock(memory));
    if (!record)
        return nullptr;
    WORD* const offsets[] = {&record->wDriverOffset, &record->wDeviceOffset, &record->wOutputOffset};
    size_t at = sizeof(DEVNAMES) / sizeof(TCHAR);
    for (size_t i = 0; i < std::size(names); ++i) {
        *offsets[i] = WORD(at);
        std::copy_n(names[i]->GetString(), names[i]->GetLength(), reinterpret_cast<LPTSTR>(record) + at);
        at += size_t(names[i]->GetLength()) + 1;
    }
    GlobalUnlock(memory);
    return memory;
}

std::vector<WORD> GetPaperNumbers(const CString& device, const CString& port, LPDEVMODE mode)
{
    // Without a buffer the call only counts. A failure is -1 and gives an empty list.
    const int count = ::DeviceCapabilitiesW(device, port, DC_PAPERS, nullptr, mode);
    std::vector<WORD> papers(size_t(std::max(0, count)));
    if (count > 0)
        ::DeviceCapabilitiesW(device, port, DC_PAPERS, reinterpret_cast<LPWSTR>(papers.data()), mode);
    return papers;
}

}

// --- Printers and papers

CString CZynPrinterEntry::GetStatusText() const
{
    static constexpr struct {
        DWORD bit;
        UINT text;
    } states[] = {{PRINTER_STATUS_BUSY, IDS_PRINTER_BUSY},
                  {PRINTER_STATUS_DOOR_OPEN, IDS_PRINTER_DOOR_OPEN},
                  {PRINTER_STATUS_ERROR, IDS_PRINTER_ERROR},
                  {PRINTER_STATUS_INITIALIZING, IDS_PRINTER_INITIALIZING},
                  {PRINTER_STATUS_IO_ACTIVE, IDS_PRINTER_IO_ACTIVE},
                  {PRINTER_STATUS_MANUAL_FEED, IDS_PRINTER_MANUAL_FEED},
                  {PRINTER_STATUS_NO_TONER, IDS_PRINTER_NO_TONER},
                  {PRINTER_STATUS_NOT_AVAILABLE, IDS_PRINTER_NOT_AVAILABLE},
                  {PRINTER_STATUS_OFFLINE, IDS_PRINTER_OFFLINE},
                  {PRINTER_STATUS_OUT_OF_MEMORY, IDS_PRINTER_OUT_OF_MEMORY},
                  {PRINTER_STATUS_OUTPUT_BIN_FULL, IDS_PRINTER_OUTPUT_BIN_FULL},
                  {PRINTER_STATUS_PAGE_PUNT, IDS_PRINTER_PAGE_PUNT},
                  {PRINTER_STATUS_PAPER_JAM, IDS_PRINTER_PAPER_JAM},
                  {PRINTER_STATUS_PAPER_OUT, IDS_PRINTER_PAPER_OUT},
                  {PRINTER_STATUS_PAPER_PROBLEM, IDS_PRINTER_PAPER_PROBLEM},
                  {PRINTER_STATUS_PAUSED, IDS_PRINTER_PAUSED},
                  {PRINTER_STATUS_PENDING_DELETION, IDS_PRINTER_PENDING_DELETION},
                  {PRINTER_STATUS_PRINTING, IDS_PRINTER_PRINTING},
                  {PRINTER_STATUS_PROCESSING, IDS_PRINTER_PROCESSING},
                  {PRINTER_STATUS_TONER_LOW, IDS_PRINTER_TONER_LOW},
                  {PRINTER_STATUS_USER_INTERVENTION, IDS_PRINTER_USER_INTERVENTION},
                  {PRINTER_STATUS_WAITING, IDS_PRINTER_WAITING},
                  {PRINTER_STATUS_WARMING_UP, IDS_PRINTER_WARMING_UP},
                  {PRINTER_STATUS_SERVER_UNKNOWN, IDS_PRINTER_SERVER_UNKNOWN},
                  {PRINTER_STATUS_POWER_SAVE, IDS_PRINTER_POWER_SAVE}};
    // No bits set means that the printer reports nothing; then the attribute alone tells whether
    // it is used offline.
    if (!m_dwStatus)
        return LoadText(m_dwAttributes & PRINTER_ATTRIBUTE_WORK_OFFLINE ? IDS_PRINTER_OFFLINE : IDS_PRINTER_READY);
    CString text;
    for (const auto& state : states)
        if (m_dwStatus & state.bit)
            text += (text.IsEmpty() ? CString() : CString(u"; ")) + LoadText(state.text);
    // Bits that the table doesn't know leave the text empty. Two known ones give two texts in the
    // order of the table, parted by a semicolon.
    return text.IsEmpty() ? LoadText(IDS_PRINTER_UNKNOWN) : text;
}

CString CZynPrinterEntry::GetDisplayText() const
{
    CString name = m_strName;
    if (!m_strServer.IsEmpty()) {
        CString printer = m_strName, server = m_strServer;
        // Server \\srv with printer \\srv\Laser: the prefix goes from the name and the backslashes
        // from the server, which leaves Laser and srv.
        if (const CString prefix = m_strServer + u"\\"; printer.Left(prefix.GetLength()) == prefix)
            printer.Delete(0, prefix.GetLength());
        server.TrimLeft(u'\\');
        name = FormatTranslatedText(IDS_PRINT_ON_SERVER, printer.GetString(), server.GetString());
    }
    return name + u"\n" + GetStatusText();
}

// --- The page

CZynRibbonBackstagePagePrint::CZynRibbonBackstagePagePrint(UINT templateID, CWnd* parentWnd)
    : CZynDialog(templateID ? templateID : IDD_PRINT_PAGE, parentWnd)
{
    EnableControlsLayout(TRUE, nullptr, FALSE);
    m_wndZoom.SetZoomButtons(TRUE, 200, ZoomStep, FALSE);
}

CZynRibbonBackstagePagePrint::~CZynRibbonBackstagePagePrint() = default;

BOOL CZynRibbonBackstagePagePrint::Create(UINT templateID, CWnd* parentWnd)
{
    return CZynDialog::Create(templateID ? templateID : IDD_PRINT_PAGE, parentWnd);
}

void CZynRibbonBackstagePagePrint::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    DDX_Control(dx, IDC_PRINT_HEADING, m_headings[0]);
    DDX_Control(dx, IDC_PRINTER_HEADING, m_headings[1]);
    DDX_Control(dx, IDC_PRINT_SETTINGS_HEADING, m_headings[2]);
    DDX_Control(dx, AFX_ID_PREVIEW_PRINT, m_btnPrint);
    DDX_Control(dx, IDC_PRINT_COPIES, m_wndCopies);
    DDX_Control(dx, IDC_PRINT_COPIES_SPIN, m_wndCopiesSpin);
    DDX_Control(dx, IDC_PRINTERS, m_wndPrinters);
    DDX_Control(dx, IDC_PRINTER_PROPERTIES, m_btnProperties);
    DDX_Control(dx, IDC_PRINT_PAGES, m_wndPages);
    DDX_Control(dx, IDC_PRINT_FROM, m_wndFrom);
    DDX_Control(dx, IDC_PRINT_TO, m_wndTo);
    DDX_Control(dx, IDC_PRINT_COLLATION, m_wndCollation);
    DDX_Control(dx, IDC_PRINT_ORIENTATION, m_wndOrientation);
    DDX_Control(dx, IDC_PRINT_PAPERS, m_wndPapers);
    DDX_Control(dx, AFX_ID_PREVIEW_PREV, m_btnPrevious);
    DDX_Control(dx, AFX_ID_PREVIEW_NEXT, m_btnNext);
    DDX_Control(dx, IDC_PRINT_PAGE_NUMBER, m_wndPageNumber);
    DDX_Control(dx, IDC_PRINT_ZOOM_TEXT, m_wndZoomText);
    DDX_Control(dx, IDC_PRINT_ZOOM, m_wndZoom);

    DDX_Text(dx, IDC_PRINT_COPIES, m_nCopies);
    DDV_MinMaxInt(dx, m_nCopies, 1, MostCopies);
    // Filling the fields raises EN_CHANGE. Without this mark OnPagesTyped would take it for typing
    // and switch the choice to the range.
    CZynValueScope filling(m_bFillingPages, TRUE);
    if (!dx->m_bSaveAndValidate) {
        DDX_Text(dx, IDC_PRINT_FROM, m_nFrom);
        CString last;
        if (m_nTo != NoPage)
            last.Format(u"%u", m_nTo);
        DDX_Text(dx, IDC_PRINT_TO, last);
        return;
    }
    // What stands there counts only when it is asked for.
    const PRINTDLG* settings = GetSettings();
    if (!settings || GetPageChoice() != Range)
        return;
    // Capped, so that a document that gives 0xFFFF as its last page accepts up to 32767 and no
    // typed number equals NoPage.
    const UINT first = settings->nMinPage, last = std::min<UINT>(settings->nMaxPage, LastPossiblePage);
    DDX_Text(dx, IDC_PRINT_FROM, m_nFrom);
    // A page out of bounds throws, which ends UpdateData with FALSE and PreparePrint with it. The
    // checked first page is then the lower bound of the last one.
    DDV_MinMaxUInt(dx, m_nFrom, first, last);
    m_nTo = NoPage;
    if (m_wndTo.GetWindowTextLength() > 0) {
        DDX_Text(dx, IDC_PRINT_TO, m_nTo);
        DDV_MinMaxUInt(dx, m_nTo, m_nFrom, last);
    }
}

BOOL CZynRibbonBackstagePagePrint::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    UpdateFonts();
    CWnd* placeholder = GetDlgItem(IDC_PRINT_PREVIEW);
    CRect rect;
    placeholder->GetWindowRect(rect);
    ScreenToClient(rect);
    // Kept while the placeholder is still there: the preview takes over its rectangle and its
    // place in the tab order.
    CWnd* before = placeholder->GetWindow(GW_HWNDPREV);
    placeholder->DestroyWindow();
    // Comes before InitControls, which finds printer and settings through the preview.
    ShowPreview(rect, before);
    InitControls();
    AnchorControls();
    // Without a preview there is no printer either, as the settings live in its print info.
    if (!HasPrinter()) {
        m_btnPrint.EnableWindow(FALSE);
        SetCopies(m_nCopies, FALSE);
    }
    UpdatePageNumber();
    UpdateZoom();
    return TRUE;
}

CView* CZynRibbonBackstagePagePrint::FindView()
{
    if (CView* view = GetPrintView())
        return view;
    CFrameWnd* frame = GetParentFrame();
    if (!frame)
        frame = DYNAMIC_DOWNCAST(CFrameWnd, AfxGetMainWnd());
    // With several documents GetActiveFrame gives the active child frame, otherwise the frame
    // itself.
    CFrameWnd* active = frame ? frame->GetActiveFrame() : nullptr;
    return active ? active->GetActiveView() : nullptr;
}

CZynPrintPreviewCtrl* CZynRibbonBackstagePagePrint::CreatePreviewCtrl()
{
    return static_cast<CZynPrintPreviewCtrl*>(RUNTIME_CLASS(CZynPrintPreviewCtrl)->CreateObject());
}

void CZynRibbonBackstagePagePrint::ShowPreview(const CRect& rect, CWnd* before)
{
    CView* view = FindView();
    // m_pPreview stays null then, and all that uses it later has to allow for that.
    if (!AfxGetSafeHwnd(view))
        return;
    m_pPreview.reset(CreatePreviewCtrl());
    if (!m_pPreview || !m_pPreview->Create(rect, this, IDC_PRINT_PREVIEW, WS_CHILD | WS_TABSTOP)) {
        m_pPreview.reset();
        return;
    }
    m_pPreview->m_bVisualManagerStyle = m_Support.IsThemedLook();
    m_pPreview->SetBackstageMode(m_Support.IsBackstageMode());
    m_pPreview->SetMaxZoom(m_nPreviewZoom);
    m_pPreview->SetPageCommand(IDC_PRINT_PAGE_NUMBER);
    m_pPreview->SetZoomCommand(IDC_PRINT_ZOOM_TEXT);
    // Choices left over from an earlier print mustn't be there while SetPrintView prepares the
    // preview.
    ResetPendingPrint();
    m_pPreview->SetPrintView(view);
    // This tells whether SetPrintView has succeeded. A preview that couldn't be prepared goes
    // again, and the page counts as one without a printer.
    if (!m_pPreview->IsPrepared()) {
        m_pPreview->DestroyWindow();
        m_pPreview.reset();
        return;
    }
    // Created hidden and shown only now that it is ready, behind the window that stood before the
    // placeholder.
    m_pPreview->SetWindowPos(before, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
}

void CZynRibbonBackstagePagePrint::InitControls()
{
    m_btnPrint.imageOnTop = TRUE;
    m_btnPrint.EnableImageAutoScale();
    m_btnPrint.SetImage(IDR_PRINT_BUTTON);
    m_wndCopiesSpin.SetRange32(1, MostCopies);
    m_btnProperties.noNavigation = TRUE;
    m_btnProperties.SizeToText();
    m_btnPrevious.SetWindowText(u"");
    m_btnPrevious.SetStdImage(CZynGlyphImages::PreviousTab, CZynButton::ThemedGlyph);
    m_btnNext.SetWindowText(u"");
    m_btnNext.SetStdImage(CZynGlyphImages::NextTab, CZynButton::ThemedGlyph);
    // Keeps the range from turning round when the preview's largest zoom is below 10.
    m_wndZoom.SetRange(LeastZoom, std::max(LeastZoom, m_nPreviewZoom));
    m_wndZoom.SetPos(LeastZoom);

    if (!HasPrinter()) {
        for (CWnd* control :
             {static_cast<CWnd*>(&m_wndPrinters), static_cast<CWnd*>(&m_btnProperties), static_cast<CWnd*>(&m_wndPages),
              static_cast<CWnd*>(&m_wndFrom), static_cast<CWnd*>(&m_wndTo), static_cast<CWnd*>(&m_wndCollation),
              static_cast<CWnd*>(&m_wndOrientation), static_cast<CWnd*>(&m_wndPapers)})
            control->EnableWindow(FALSE);
        return;
    }
    const PRINTDLG& settings = *GetSettings();
    FillPages(settings);
    m_wndCollation.SetImages(IDR_PRINT_COLLATION, ItemImageWidth);
    // SaveSettings and LoadSettings go by the position: 0 is collated, 1 is not. Below, 0 is
    // portrait and 1 landscape.
    m_wndCollation.AddItem(LoadText(IDS_PRINT_COLLATED), 0);
    m_wndCollation.AddItem(LoadText(IDS_PRINT_UNCOLLATED), 1);
    m_wndOrientation.SetImages(IDR_PRINT_ORIENTATION, ItemImageWidth);
    m_wndOrientation.AddItem(LoadText(IDS_PRINT_PORTRAIT), 0);
    m_wndOrientation.AddItem(LoadText(IDS_PRINT_LANDSCAPE), 1);
    // UpdateData writes these into the fields, so they are set first. FillPrinters comes last, as
    // it moves settings to or from the lists filled above.
    m_nFrom = settings.nFromPage;
    m_nTo = settings.nToPage;
    UpdateData(FALSE);
    FillPrinters();
}

void CZynRibbonBackstagePagePrint::AnchorControls()
{
    using Layout = CZynStaticLayout;
    auto* const layout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_Support.GetControlsLayout());
    if (!layout)
        return;
    layout->AddControlByID(IDC_PRINT_DIVIDER, Layout::None, Layout::Vertical);
    if (m_pPreview)
        layout->AddControl(m_pPreview->m_hWnd, Layout::None, Layout::Both);
    for (const UINT id : {AFX_ID_PREVIEW_PREV, IDC_PRINT_PAGE_NUMBER, AFX_ID_PREVIEW_NEXT})
        layout->AddControlByID(id, Layout::Vertical, Layout::None);
    for (const UINT id : {IDC_PRINT_ZOOM_TEXT, IDC_PRINT_ZOOM})
        layout->AddControlByID(id, Layout::Both, Layout::None);
}

void CZynRibbonBackstagePagePrint::UpdateFonts()
{
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    LOGBRUSH ground{};
    ::GetObjectW(theme.GetDialogBackBrush(this), sizeof ground, &ground);
    const COLORREF color = ReadableColor(theme.GetLinkColor(), ground.lbColor);
    for (CZynStatic& heading : m_headings) {
        heading.m_clrText = color;
        heading.SetLargeFont(TRUE, FALSE);
        heading.Invalidate();
    }
}

void CZynRibbonBackstagePagePrint::OnSettingChange(UINT flags, LPCTSTR section)
{
    UpdateFonts();
    CZynDialog::OnSettingChange(flags, section);
}

LRESULT CZynRibbonBackstagePagePrint::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    UpdateFonts();
    return result;
}

LRESULT CZynRibbonBackstagePagePrint::OnChangeVisualManager(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    UpdateFonts();
    return result;
}

// --- What can be chosen

PRINTDLG* CZynRibbonBackstagePagePrint::GetSettings() const
{
    // Null as long as the preview or its print info is missing. Where the result isn't null,
    // m_pPreview and m_pPD may be used untested, which other methods do. The record belongs to the
    // preview's print info, so no pointer to it may be kept beyond that.
    CPrintInfo* info = m_pPreview ? m_pPreview->GetPrintInfo() : nullptr;
    return info && info->m_pPD ? &info->m_pPD->m_pd : nullptr;
}

BOOL CZynRibbonBackstagePagePrint::HasPrinter() const
{
    const PRINTDLG* settings = GetSettings();
    return settings && settings->hDevMode && settings->hDevNames;
}

void CZynRibbonBackstagePagePrint::FillPages(const PRINTDLG& settings)
{
    m_wndPages.SetImages(IDR_PRINT_PAGES, ItemImageWidth);
    // The items vary with the document, so m_arPages tells which choice stands at a position.
    // Where no selection is offered the list is all, current, range, and the range is item 2.
    m_arPages.clear();
    PageChoice chosen = AllPages;
    const auto add = [this](PageChoice choice, UINT text) {
        m_wndPages.AddItem(LoadText(text), choice);
        m_arPages.push_back(choice);
    };
    add(AllPages, IDS_PRINT_ALL);
    if (!(settings.Flags & PD_NOSELECTION)) {
        add(Selection, IDS_PRINT_SELECTION);
        if (settings.Flags & PD_SELECTION)
            chosen = Selection;
    }
    // With one page there is nothing to choose, so neither the current page nor a range is
    // offered.
    const BOOL hasPages = !(settings.Flags & PD_NOPAGENUMS) && settings.nMinPage != settings.nMaxPage;
    if (hasPages) {
        add(CurrentPage, IDS_PRINT_CURRENT);
        add(Range, IDS_PRINT_RANGE);
        if (settings.Flags & PD_PAGENUMS)
            chosen = Range;
    }
    m_wndFrom.EnableWindow(hasPages);
    m_wndTo.EnableWindow(hasPages);
    // chosen changes only after its item has been added, so it is found.
    m_wndPages.SetCurSel(int(std::ranges::find(m_arPages, chosen) - m_arPages.begin()));
}

CZynRibbonBackstagePagePrint::PageChoice CZynRibbonBackstagePagePrint::GetPageChoice() const
{
    const int index = m_wndPages.GetCurSel();
    return index >= 0 && index < int(m_arPages.size()) ? m_arPages[size_t(index)] : AllPages;
}

void CZynRibbonBackstagePagePrint::OnPagesTyped()
{
    const auto range = std::ranges::find(m_arPages, Range);
    // Nothing to do while DoDataExchange fills the fields, when no range is offered or when it is
    // chosen already.
    if (m_bFillingPages || range == m_arPages.end() || GetPageChoice() == Range)
        return;
    m_wndPages.SetCurSel(int(range - m_arPages.begin()));
    m_wndPages.Invalidate();
}

void CZynRibbonBackstagePagePrint::FillPrinters()
{
    m_wndPrinters.RemoveAll();
    m_wndPrinters.SetImages(IDR_PRINT_PRINTERS, ItemImageWidth);
    m_arPrinters.clear();
    constexpr DWORD all = PRINTER_ENUM_LOCAL | PRINTER_ENUM_CONNECTIONS | PRINTER_ENUM_NETWORK;
    DWORD size = 0, count = 0;
    ::EnumPrintersW(all, nullptr, 2, nullptr, 0, &size, &count);
    std::vector<BYTE> buffer(size);
    // With count at 0 the loop never reads a buffer that hasn't been filled.
    if (!size || !::EnumPrintersW(all, nullptr, 2, buffer.data(), size, &size, &count))
        count = 0;
    CString defaultName;
    if (DWORD length = 0; !::GetDefaultPrinterW(nullptr, &length) && length > 0) {
        ::GetDefaultPrinterW(defaultName.GetBuffer(int(length)), &length);
        defaultName.ReleaseBuffer();
    }
    const CPrintDialog& current = *m_pPreview->GetPrintInfo()->m_pPD;
    const CString device = current.GetDeviceName(), port = current.GetPortName();
    int chosen = -1;
    // The strings behind these records lie in the buffer, so the entries keep copies that outlive
    // it.
    const auto* infos = reinterpret_cast<const PRINTER_INFO_2*>(buffer.data());
    for (DWORD i = 0; i < count; ++i) {
        const PRINTER_INFO_2& info = infos[i];
        const CZynPrinterEntry printer{info.pServerName, info.pPrinterName, info.pPortName,
                                       info.pDriverName, info.Attributes,   info.Status};
        const BOOL isDefault =
            (info.Attributes & PRINTER_ATTRIBUTE_DEFAULT) || (printer.m_strName == defaultName && count > 0);
        // Three flags make the number of the picture: fax 4, network 2, default 1. The default
        // printer on a network gets 3.
        const int image = (info.Attributes & PRINTER_ATTRIBUTE_FAX ? 4 : 0) +
                          (info.Attributes & PRINTER_ATTRIBUTE_NETWORK ? 2 : 0) + (isDefault ? 1 : 0);
        m_wndPrinters.AddItem(printer.GetDisplayText(), image);
        if (chosen < 0 && (IsCurrentPrinter(printer.m_strName, printer.m_strPort) ||
                           (printer.m_strName == device && printer.m_strPort == port)))
            chosen = int(i);
        m_arPrinters.push_back(printer);
    }
    m_wndPrinters.AddSubItem(ID_PRINT_TO_FILE, LoadText(IDS_PRINT_TO_FILE));
    m_wndPrinters.SetCurSel(std::max(0, chosen));
    // None is the current one: the first is shown, and OnPrinterChanged makes it current as well.
    // With an empty list that call returns at once.
    if (chosen < 0) {
        OnPrinterChanged();
        return;
    }
    // Papers first, as LoadSettings selects one of them.
    FillPapers(0);
    UpdateSettings(FALSE, FALSE);
}

void CZynRibbonBackstagePagePrint::FillPapers(int preferred)
{
    m_wndPapers.RemoveAll();
    m_arPapers.clear();
    const DevMode mode(HasPrinter() ? GetSettings()->hDevMode : nullptr);
    if (!mode)
        return;
    static constexpr short pictured[] = {DMPAPER_LETTER, DMPAPER_TABLOID, DMPAPER_LEGAL, DMPAPER_EXECUTIVE,
                                         DMPAPER_A3,     DMPAPER_A4,      DMPAPER_A5};
    // DC_PAPERNAMES gives fields of 64 characters; a name that fills its field has no terminating
    // null, hence the search below.
    constexpr size_t nameLength = 64;
    const CPrintDialog& dialog = *m_pPreview->GetPrintInfo()->m_pPD;
    const CString device = dialog.GetDeviceName(), port = dialog.GetPortName();
    const std::vector<WORD> numbers = GetPaperNumbers(device, port, mode);
    const int sizeCount = ::DeviceCapabilitiesW(device, port, DC_PAPERSIZE, nullptr, mode);
    const int nameCount = ::DeviceCapabilitiesW(device, port, DC_PAPERNAMES, nullptr, mode);
    std::vector<POINT> sizes(size_t(std::max(0, sizeCount)));
    std::vector<TCHAR> names(size_t(std::max(0, nameCount)) * nameLength + 1);
    if (sizeCount > 0)
        ::DeviceCapabilitiesW(device, port, DC_PAPERSIZE, reinterpret_cast<LPWSTR>(sizes.data()), mode);
    if (nameCount > 0)
        ::DeviceCapabilitiesW(device, port, DC_PAPERNAMES, names.data(), mode);

    m_wndPapers.SetImages(IDR_PRINT_PAPERS, ItemImageWidth);
    // Three separate answers of the driver: only papers with number, size and name are taken.
    const size_t count = std::min({numbers.size(), sizes.size(), names.size() / nameLength});
    for (size_t i = 0; i < count; ++i) {
        const TCHAR* name = names.data() + i * nameLength;
        const CZynPaperEntry paper{numbers[i], CString(name, int(std::find(name, name + nameLength, u'\0') - name)),
                                   CSize(sizes[i])};
        // Skipped in the list and in m_arPapers alike, so that positions in both stay the same.
        if (paper.m_strName.IsEmpty())
            continue;
        // 0 is the picture for other sizes. A4 stands at 5 in the table and gets 6.
        const auto* picture = std::ranges::find(pictured, short(paper.m_nPaper));
        // The driver counts in tenths of a millimetre: 2100 by 2970 becomes 21.0 by 29.7
        // centimetres.
        const CString text = FormatTranslatedText(IDS_PRINT_PAPER_SIZE, paper.m_size.cx * 0.01, paper.m_size.cy * 0.01);
        m_wndPapers.AddItem(paper.m_strName + u"\n" + text,
                            picture == std::end(pictured) ? 0 : 1 + int(picture - pictured));
        m_arPapers.push_back(paper);
    }
    m_wndPapers.EnableWindow(!m_arPapers.empty());
    // First the paper in the settings, then the one the caller prefers, then the first of the
    // list.
    SelectPaper(mode->dmPaperSize);
    if (m_wndPapers.GetCurSel() < 0)
        SelectPaper(preferred);
    if (m_wndPapers.GetCurSel() < 0 && !m_arPapers.empty())
        m_wndPapers.SetCurSel(0);
}

void CZynRibbonBackstagePagePrint::SelectPaper(int paper)
{
    const auto at = std::ranges::find(m_arPapers, paper, &CZynPaperEntry::m_nPaper);
    // With -1 nothing is selected, by which FillPapers sees that it has to try the next one.
    m_wndPapers.SetCurSel(at == m_arPapers.end() ? -1 : int(at - m_arPapers.begin()));
}

// --- Settings

void CZynRibbonBackstagePagePrint::UpdateSettings(BOOL save, BOOL refresh)
{
    PRINTDLG* settings = GetSettings();
    if (!settings || !settings->hDevMode)
        return;
    // One way per call: save carries the controls into the settings, otherwise the settings fill
    // the controls.
    if (save)
        SaveSettings(*settings);
    else
        LoadSettings(*settings);
    if (!refresh)
        return;
    // The number of pages can change with the paper, so page number and arrows are brought up to
    // date after it.
    m_pPreview->RefreshPreview();
    UpdatePageNumber();
}

void CZynRibbonBackstagePagePrint::SaveSettings(PRINTDLG& settings)
{
    const DevMode mode(settings.hDevMode);
    if (!mode)
        return;
    // With this flag copies and collation are settings of the driver and stand in its DEVMODE;
    // without it they stand in the PRINTDLG.
    const BOOL byApplication = !(settings.Flags & PD_USEDEVMODECOPIESANDCOLLATE);
    const BOOL isCollated = m_wndCollation.GetCurSel() == 0;
    const int copies = GetCopies();
    settings.Flags &= ~PD_COLLATE;
    if (byApplication && isCollated)
        settings.Flags |= PD_COLLATE;
    // Only one place may hold the number, or copies would multiply: three are nCopies 3 with
    // dmCopies 1, or nCopies 1 with dmCopies 3.
    settings.nCopies = byApplication ? WORD(copies) : 1;
    if (mode.Has(DM_COPIES))
        mode->dmCopies = byApplication ? short(1) : short(copies);
    if (!byApplication && mode.Has(DM_COLLATE))
        mode->dmCollate = isCollated ? DMCOLLATE_TRUE : DMCOLLATE_FALSE;
    if (mode.Has(DM_ORIENTATION))
        mode->dmOrientation = m_wndOrientation.GetCurSel() == 1 ? DMORIENT_LANDSCAPE : DMORIENT_PORTRAIT;

    const CPrintDialog& dialog = *m_pPreview->GetPrintInfo()->m_pPD;
    const CString device = dialog.GetDeviceName();
    if (const int index = m_wndPapers.GetCurSel(); index >= 0 && index < int(m_arPapers.size())) {
        const WORD paper = m_arPapers[size_t(index)].m_nPaper;
        // The papers are still those of the printer before.
        const std::vector<WORD> papers =
            m_bChangingPrinter ? GetPaperNumbers(device, dialog.GetPortName(), mode) : std::vector<WORD>{paper};
        // While the printer changes, the old paper is carried over only if the new printer lists
        // it; otherwise dmPaperSize keeps what the new settings came with.
        if (std::ranges::find(papers, paper) != papers.end())
            mode->dmPaperSize = short(paper);
    }
    // Lets the driver bring the fields into line with each other before anyone prints or previews
    // with them.
    MergeSettings(nullptr, device, mode, 0);
}

void CZynRibbonBackstagePagePrint::LoadSettings(const PRINTDLG& settings)
{
    const DevMode mode(settings.hDevMode);
    if (!mode)
        return;
    const BOOL byApplication = !(settings.Flags & PD_USEDEVMODECOPIESANDCOLLATE);
    // The number comes from the place where SaveSettings puts it. A printer that can't count
    // copies itself disables the field.
    SetCopies(byApplication ? settings.nCopies : mode->dmCopies, byApplication || mode.Has(DM_COPIES));
    const BOOL isCollated = byApplication ? (settings.Flags & PD_COLLATE) != 0 : mode->dmCollate == DMCOLLATE_TRUE;
    m_wndCollation.SetCurSel(isCollated ? 0 : 1);
    m_wndCollation.EnableWindow(byApplication || mode.Has(DM_COLLATE));
    m_wndOrientation.SetCurSel(mode->dmOrientation == DMORIENT_PORTRAIT ? 0 : 1);
    m_wndOrientation.EnableWindow(mode.Has(DM_ORIENTATION));
    SelectPaper(mode->dmPaperSize);
    for (CZynRibbonComboGalleryCtrl* list : {&m_wndCollation, &m_wndOrientation, &m_wndPapers})
        list->Invalidate();
}

void CZynRibbonBackstagePagePrint::SetCopies(int copies, BOOL byPrinter)
{
    m_nCopies = std::clamp(copies, 1, MostCopies);
    const PRINTDLG* settings = GetSettings();
    const BOOL enable = settings && (byPrinter || !(settings->Flags & PD_USEDEVMODECOPIESANDCOLLATE));
    m_wndCopies.EnableWindow(enable);
    m_wndCopiesSpin.EnableWindow(enable);
    SetDlgItemInt(IDC_PRINT_COPIES, UINT(m_nCopies));
}

int CZynRibbonBackstagePagePrint::GetCopies() const
{
    // An empty field reads as 0 and gives 1; 20000 gives 9999.
    return std::clamp(int(GetDlgItemInt(IDC_PRINT_COPIES)), 1, MostCopies);
}

void CZynRibbonBackstagePagePrint::OnPrinterChanged()
{
    CWinApp* app = AfxGetApp();
    const int index = m_wndPrinters.GetCurSel();
    PRINTDLG* settings = GetSettings();
    if (!app || !settings || index < 0 || index >= int(m_arPrinters.size()))
        return;
    const CZynPrinterEntry& printer = m_arPrinters[size_t(index)];
    const CPrintDialog& dialog = *m_pPreview->GetPrintInfo()->m_pPD;
    // Choosing the current printer again would throw away its settings for the defaults.
    if (dialog.GetDriverName() == printer.m_strDriver && dialog.GetDeviceName() == printer.m_strName &&
        dialog.GetPortName() == printer.m_strPort)
        return;
    const HGLOBAL names = CreateDevNames(printer);
    if (!names)
        return;
    CWaitCursor wait;
    CZynValueScope changing(m_bChangingPrinter, TRUE);
    const BOOL hadPapers = !m_arPapers.empty();
    // The order matters: SelectPrinter hands the new names over to the application and frees its
    // old blocks, DevModeChange fetches the settings of the new printer, and
    // GetPrinterDeviceDefaults puts both handles into the PRINTDLG. Until then the handles there
    // may be stale, so nothing may read them in between.
    app->SelectPrinter(names, nullptr, TRUE);
    app->DevModeChange(printer.m_strName);
    app->GetPrinterDeviceDefaults(settings);
    // The new printer's own paper, read before SaveSettings can overwrite it; FillPapers falls
    // back on it.
    const int paper = DevMode(settings->hDevMode) ? DevMode(settings->hDevMode)->dmPaperSize : 0;
    // Puts the former choices into the new settings; the calls below then show what the new driver
    // has made of them. The preview is redrawn only when there were papers before, so not while
    // the page is being opened.
    UpdateSettings(TRUE, FALSE);
    FillPapers(paper);
    UpdateSettings(FALSE, hadPapers);
}

void CZynRibbonBackstagePagePrint::OnPrinterProperties()
{
    if (!HasPrinter())
        return;
    CWaitCursor wait;
    // The driver's dialog starts from the settings, so the controls have to be in them.
    UpdateSettings(TRUE, FALSE);
    // The dialog runs a message loop, in which this page can be destroyed. IsWindow has to come
    // before any member is touched again.
    const HWND window = m_hWnd;
    LONG result;
    {
        const DevMode mode(GetSettings()->hDevMode);
        result = MergeSettings(GetParent()->GetSafeHwnd(), m_pPreview->GetPrintInfo()->m_pPD->GetDeviceName(), mode,
                               DM_IN_PROMPT);
    }
    if (::IsWindow(window) && result == IDOK)
        UpdateSettings(FALSE, TRUE);
}

void CZynRibbonBackstagePagePrint::OnPrintToFile()
{
    if (PRINTDLG* settings = GetSettings())
        settings->Flags ^= PD_PRINTTOFILE;
}

void CZynRibbonBackstagePagePrint::OnUpdatePrintToFile(CCmdUI* cmdUI)
{
    const PRINTDLG* settings = GetSettings();
    cmdUI->Enable(settings != nullptr);
    cmdUI->SetCheck(settings && (settings->Flags & PD_PRINTTOFILE));
}

void CZynRibbonBackstagePagePrint::OnCollationChanged()
{
    // No refresh: collation changes the order of the sheets, not what a page looks like.
    UpdateSettings(TRUE, FALSE);
}

void CZynRibbonBackstagePagePrint::OnPaperChanged()
{
    CWaitCursor wait;
    // Paper and orientation both change the layout, so the preview is redrawn.
    UpdateSettings(TRUE, TRUE);
}

// --- Preview

void CZynRibbonBackstagePagePrint::OnPreviousPage()
{
    // The ends aren't checked here; UpdatePageNumber disables the buttons there.
    if (m_pPreview)
        m_pPreview->SetCurrentPage(m_pPreview->GetCurrentPage() - 1);
}

void CZynRibbonBackstagePagePrint::OnNextPage()
{
    if (m_pPreview)
        m_pPreview->SetCurrentPage(m_pPreview->GetCurrentPage() + 1);
}

void CZynRibbonBackstagePagePrint::UpdatePageNumber()
{
    const PRINTDLG* settings = GetSettings();
    CString text;
    int page = 0;
    if (settings) {
        page = m_pPreview->GetCurrentPage();
        CString format;
        // m_strPageDesc holds two formats parted by a line break, for one page and for two; the
        // first is taken.
        AfxExtractSubString(format, m_pPreview->GetPrintInfo()->m_strPageDesc, 0);
        GetUILanguageManager()->TranslateString(format, CZynUILanguageManager::MessageString);
        text.Format(format.IsEmpty() ? u"%d" : format.GetString(), page);
    }
    m_wndPageNumber.SetWindowText(text);
    m_wndPageNumber.EnableWindow(settings != nullptr);
    m_btnPrevious.EnableWindow(settings && settings->nMinPage < page);
    m_btnNext.EnableWindow(settings && UINT(page) < m_pPreview->GetLastPage());
}

void CZynRibbonBackstagePagePrint::UpdateZoom()
{
    CString text;
    if (m_pPreview) {
        // Rounded to the nearest: a scale of 0.667 shows 67, which cutting off would make 66.
        const int zoom = int(m_pPreview->GetScale() * 100 + 0.5);
        m_wndZoom.SetPos(zoom);
        text.Format(u"%d %%", zoom);
    }
    m_wndZoomText.SetWindowText(text);
    m_wndZoomText.EnableWindow(m_pPreview != nullptr);
    m_wndZoom.EnableWindow(m_pPreview != nullptr);
}

void CZynRibbonBackstagePagePrint::OnHScroll(UINT code, UINT pos, CScrollBar* scrollBar)
{
    if (!m_pPreview || AfxGetSafeHwnd(scrollBar) != m_wndZoom.m_hWnd) {
        CZynDialog::OnHScroll(code, pos, scrollBar);
        return;
    }
    // Here the slider leads and the preview follows; in UpdateZoom it is the other way round.
    const int zoom = m_wndZoom.GetPos();
    m_pPreview->SetZoom(zoom);
    CString text;
    text.Format(u"%d %%", zoom);
    m_wndZoomText.SetWindowText(text);
}

// --- Printing

void CZynRibbonBackstagePagePrint::ResetPendingPrint()
{
    PendingPrint() = {};
}

BOOL CZynRibbonBackstagePagePrint::PreparePrint()
{
    PRINTDLG* settings = GetSettings();
    // A page number that fails its check keeps the page open, with nothing recorded.
    if (!settings || !UpdateData(TRUE))
        return FALSE;
    UpdateSettings(TRUE, FALSE);
    // The choice sets at most one of these again; all pages means none.
    settings->Flags &= ~(PD_SELECTION | PD_PAGENUMS);
    switch (GetPageChoice()) {
    case AllPages: break;
    case Selection: settings->Flags |= PD_SELECTION; break;
    case CurrentPage:
        settings->Flags |= PD_PAGENUMS;
        settings->nFromPage = settings->nToPage = WORD(m_pPreview->GetCurrentPage());
        break;
    case Range:
        settings->Flags |= PD_PAGENUMS;
        settings->nFromPage = WORD(m_nFrom);
        // From 4 with an empty end prints 4 to 4.
        settings->nToPage = WORD(m_nTo == NoPage ? m_nFrom : m_nTo);
        break;
    }
    // OnDestroy prints only if this has been set.
    m_hPrintTarget = m_pPreview->GetPrintView()->GetSafeHwnd();
    // Kept outside the page, which is gone when the print command is handled.
    PendingPrint() = {settings->Flags & CZynPendingPrint::Choices,
                      settings->nFromPage,
                      settings->nToPage,
                      settings->nCopies,
                      true,
                      m_hPrintTarget};
    return TRUE;
}

void CZynRibbonBackstagePagePrint::OnPrint()
{
    if (!PreparePrint())
        return;
    CWnd* parent = GetParent();
    // Posted, as closing destroys this page while its handler still runs. Under another parent the
    // page stays, and the job starts when it is destroyed.
    if (DYNAMIC_DOWNCAST(CZynRibbonBackstageView, parent))
        parent->PostMessage(WM_CLOSE);
}

void CZynRibbonBackstagePagePrint::OnDestroy()
{
    // Null unless PreparePrint has run, so a page that is just closed prints nothing. The view can
    // be gone as well, hence IsWindow.
    if (const HWND target = std::exchange(m_hPrintTarget, nullptr); ::IsWindow(target)) {
        ::PostMessageW(target, WM_COMMAND, ID_FILE_PRINT, 0);
        // Timers come after what is posted: a view that prints in its own way leaves nothing behind for later jobs.
        ::SetTimer(nullptr, 0, 0, [](HWND, UINT, UINT_PTR timer, DWORD) {
            ::KillTimer(nullptr, timer);
            // The lambda captures nothing, as the page no longer counts on being there when it
            // runs; killed first, the timer fires once.
            PendingPrint() = {};
        });
    }
    CZynDialog::OnDestroy();
}
