/*
 * Runs a window that holds several dialog pages, as tabs or as steps of a wizard, modal or
 * modeless. CreateSheet builds an empty dialog template, and WM_INITDIALOG then adds buttons and
 * tabs and shows the start page; a page gets its window when it is first shown. The sheet asks
 * pages through Tell, whose WM_NOTIFY codes CPropertyPage::OnNotify turns into virtual calls, and
 * pages answer back with PSM_ messages that end in DefWindowProc. m_pages, m_nActive and the tab
 * control must stay in step. A page may close the sheet while it is being asked, so window handles
 * are tested afterwards.
 */
#include "platform/mfc/PropertySheet.h"

#include <algorithm>
#include <cstring>

#include "platform/base/Exceptions.h"
#include "platform/mfc/State.h"
#include "platform/system/Modules.h"
#include "platform/user/DialogsTemplate.h"

IMPLEMENT_DYNAMIC(CPropertyPage, CDialog)
IMPLEMENT_DYNAMIC(CPropertySheet, CWnd)

BEGIN_MESSAGE_MAP(CPropertySheet, CWnd)
ON_MESSAGE(WM_INITDIALOG, &CPropertySheet::HandleInitDialog)
END_MESSAGE_MAP()

namespace
{

// A template in memory goes before a named resource. The result is null when the page has neither
// or the resource isn't found, and callers have to check for that. It belongs to the page or the
// module: CreatePage works on a copy.
const DLGTEMPLATE* TemplateOf(const CPropertyPage& page)
{
    if (page.m_lpDialogTemplate || !page.m_lpszTemplateName)
        return page.m_lpDialogTemplate;
    HINSTANCE module = AfxFindResourceHandle(page.m_lpszTemplateName, RT_DIALOG);
    HRSRC resource = FindResourceW(module, page.m_lpszTemplateName, RT_DIALOG);
    return resource ? static_cast<const DLGTEMPLATE*>(LockResource(LoadResource(module, resource))) : nullptr;
}

constexpr int Margin = 4, ButtonWidth = 50, ButtonHeight = 14; // in dialog units

struct SheetButton {
    UINT id;
    LPCTSTR text;
    bool isForWizard, isForTabs;
};
// The order is that on the screen from left to right, which PlaceButtons walks backwards, and also
// the order of creation, which the Tab key follows.
constexpr SheetButton Buttons[] = {
    {ID_WIZBACK, u"< &Back", true, false},  {ID_WIZNEXT, u"&Next >", true, false},
    {ID_WIZFINISH, u"Finish", true, false}, {IDOK, u"OK", false, true},
    {IDCANCEL, u"Cancel", true, true},      {ID_APPLY_NOW, u"&Apply", false, true},
    {IDHELP, u"Help", true, true},
};

// Help needs PSH_HASHELP to appear, while Apply appears on tabbed sheets unless PSH_NOAPPLYNOW is
// set.
bool IsShown(const SheetButton& button, bool isWizard, DWORD sheetFlags)
{
    return (isWizard ? button.isForWizard : button.isForTabs) &&
           (button.id != UINT(IDHELP) || sheetFlags & PSH_HASHELP) &&
           (button.id != ID_APPLY_NOW || !(sheetFlags & PSH_NOAPPLYNOW));
}

void Place(HWND window, const CRect& rect)
{
    ::SetWindowPos(window, nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
}

// From the last one, which ends at that corner, to the left
void PlaceButtons(HWND sheet, CPoint topRight, CSize size, int gap, bool isWizard, DWORD sheetFlags)
{
    // Hidden buttons get a place but use up no room. In a wizard without Help, with the corner at
    // 200, width 50 and gap 4, Cancel stands at 150, Finish and Next both at 96, and Back at 46,
    // touching Next.
    int x = topRight.x;
    for (int i = int(std::size(Buttons)) - 1; i >= 0; i--) {
        const SheetButton& button = Buttons[i];
        HWND window = ::GetDlgItem(sheet, int(button.id));
        Place(window, CRect(CPoint(x - size.cx, topRight.y), size));
        if (button.id == ID_WIZFINISH || !IsShown(button, isWizard, sheetFlags)) // Finish takes the place of Next
            continue;
        ::ShowWindow(window, SW_SHOWNA);
        x -= size.cx + (button.id == ID_WIZNEXT ? 0 : gap);
    }
}

HWND AddControl(HWND sheet, LPCTSTR type, LPCTSTR text, DWORD style, const CRect& rect, UINT id)
{
    // The window is made without a font of its own, so the sheet's is handed on; otherwise the
    // text would be drawn in the system font and not fit the measured sizes.
    HWND window =
        ::CreateWindowExW(WS_EX_NOPARENTNOTIFY, type, text, WS_CHILD | style, rect.left, rect.top, rect.Width(),
                          rect.Height(), sheet, HMENU(UINT_PTR(id)), AfxGetInstanceHandle(), nullptr);
    ::SendMessageW(window, WM_SETFONT, WPARAM(::SendMessageW(sheet, WM_GETFONT, 0, 0)), 0);
    return window;
}

// In dialog units
CSize GetLargestPage(const CArray<CPropertyPage*, CPropertyPage*>& pages)
{
    if (pages.GetSize() == 0)
        return CSize(212, 188); // as many pages are
    // Both directions are compared separately: pages of 200 by 100 and 150 by 180 need 200 by 180.
    // A page whose template can't be read doesn't count.
    CSize largest(0, 0);
    for (int i = 0; i < pages.GetSize(); i++)
        if (const DLGTEMPLATE* data = TemplateOf(*pages[i]))
            if (auto read = platform::ReadDialogTemplate(data))
                largest = CSize(std::max(largest.cx, read->units.right), std::max(largest.cy, read->units.bottom));
    return largest;
}

// Where the tabs stand, at the same corner, so that a page of this size fits in
CRect SurroundPage(HWND tabs, const CRect& page)
{
    // Tabs in several rows take more height at the width that the page has.
    CRect rect = page;
    ::SendMessageW(tabs, TCM_ADJUSTRECT, TRUE, LPARAM(&rect));
    ::SetWindowPos(tabs, nullptr, 0, 0, rect.Width(), rect.Height(), SWP_NOMOVE | SWP_NOZORDER);
    // The first pass gave the control its width, by which its rows wrap. The second measures again
    // from the page itself, as the message has overwritten the rectangle.
    rect = page;
    ::SendMessageW(tabs, TCM_ADJUSTRECT, TRUE, LPARAM(&rect));
    // Only the size is taken from the answer. Its corner lies above and to the left of the page,
    // but the tabs shall start where the page would have.
    return CRect(page.TopLeft(), rect.Size());
}

}

// --- The page

CPropertyPage::CPropertyPage(UINT idTemplate, UINT idCaption) : CDialog(idTemplate)
{
    // With 0 the caption stays empty, and AddTab takes the title from the template.
    if (idCaption)
        m_strCaption.LoadString(idCaption);
}

CPropertyPage::CPropertyPage(LPCTSTR templateName, UINT idCaption) : CDialog(templateName)
{
    if (idCaption)
        m_strCaption.LoadString(idCaption);
}

CPropertySheet* CPropertyPage::GetParentSheet() const
{
    // Null while the page has no window, and also when its parent is some other kind of window.
    return DYNAMIC_DOWNCAST(CPropertySheet, m_hWnd ? GetParent() : nullptr);
}

void CPropertyPage::SetModified(BOOL changed)
{
    // The sheet knows changed pages by their window, so a page without one can't report anything.
    if (m_hWnd)
        GetParent()->SendMessage(changed ? PSM_CHANGED : PSM_UNCHANGED, WPARAM(m_hWnd));
}

void CPropertyPage::CancelToClose()
{
    if (m_hWnd)
        GetParent()->SendMessage(PSM_CANCELTOCLOSE);
}

LRESULT CPropertyPage::QuerySiblings(WPARAM wParam, LPARAM lParam)
{
    // The sheet passes the question to its pages in order, the asking one included, until one
    // answers with something other than 0.
    return m_hWnd ? GetParent()->SendMessage(PSM_QUERYSIBLINGS, wParam, lParam) : 0;
}

BOOL CPropertyPage::OnSetActive()
{
    // The controls were filled when the page was made.
    if (std::exchange(m_bFirstSetActive, FALSE))
        return TRUE;
    return UpdateData(FALSE);
}

BOOL CPropertyPage::OnKillActive()
{
    // FALSE, when a value in the controls isn't acceptable, keeps the page in front: LeavePage
    // then refuses to go on.
    return UpdateData(TRUE);
}

BOOL CPropertyPage::OnApply()
{
    OnOK();
    return TRUE;
}

void CPropertyPage::OnReset()
{
    OnCancel();
}

BOOL CPropertyPage::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    const auto* header = reinterpret_cast<const NMHDR*>(lParam);
    // Controls on the page send WM_NOTIFY as well. Only what comes from the sheet's own window is
    // a question to the page.
    if (header->hwndFrom != ::GetParent(m_hWnd))
        return CDialog::OnNotify(wParam, lParam, result);
    switch (header->code) {
    // The answers don't share one meaning: -1 makes ShowPage try a further page, whereas any value
    // but 0 from PSN_KILLACTIVE or PSN_QUERYCANCEL is a refusal.
    case PSN_SETACTIVE: *result = OnSetActive() ? 0 : -1; break;
    case PSN_KILLACTIVE: *result = !OnKillActive(); break;
    // A page that refuses stops Apply without being brought to the front, which PSNRET_INVALID
    // would do.
    case PSN_APPLY: *result = OnApply() ? PSNRET_NOERROR : PSNRET_INVALID_NOCHANGEPAGE; break;
    case PSN_RESET: OnReset(); break;
    case PSN_QUERYCANCEL: *result = !OnQueryCancel(); break;
    // Passed on as it is: 0 goes to the neighbour, -1 stays, and another value is compared with
    // the pages' template names in OnWizardStep.
    case PSN_WIZBACK: *result = OnWizardBack(); break;
    case PSN_WIZNEXT: *result = OnWizardNext(); break;
    case PSN_WIZFINISH: *result = !OnWizardFinish(); break;
    case PSN_HELP: SendMessage(WM_COMMANDHELP); break;
    default: return CDialog::OnNotify(wParam, lParam, result);
    }
    return TRUE;
}

// Keys lead through the whole sheet, so that it looks at them.
BOOL CPropertyPage::PreTranslateMessage(MSG* msg)
{
    return GetParentSheet() ? CWnd::PreTranslateMessage(msg) : CDialog::PreTranslateMessage(msg);
}

// --- Making the sheet

CPropertySheet::CPropertySheet(LPCTSTR caption, CWnd* parentWnd, UINT selectPage)
    : m_strCaption(caption), m_pParentWnd(parentWnd)
{
    m_psh.nStartPage = selectPage;
}

CPropertySheet::CPropertySheet(UINT idCaption, CWnd* parentWnd, UINT selectPage)
    : CPropertySheet(LPCTSTR(nullptr), parentWnd, selectPage)
{
    m_strCaption.LoadString(idCaption);
}

CPropertySheet::~CPropertySheet()
{
    if (m_hWnd)
        DestroyWindow();
}

BOOL CPropertySheet::CreateSheet(HWND wndParent, DWORD style, DWORD exStyle)
{
    // Two zero words after the header mean no menu and the standard dialog class.
    constexpr WORD NoMenuNoClass[2] = {0, 0};
    // The sheet measures in the units of its pages.
    WORD pointSize = 8;
    CString face = u"MS Shell Dlg";
    // Without a first page or its template, the defaults above remain.
    if (const DLGTEMPLATE* first = GetPageCount() ? TemplateOf(*m_pages[0]) : nullptr)
        CDialogTemplate::GetFont(first, face, pointSize);
    DLGTEMPLATE head{};
    head.style = style | DS_SETFONT;
    // WS_EX_CONTROLPARENT lets the Tab key move on into the controls of the pages, which are child
    // windows of the sheet.
    head.dwExtendedStyle = exStyle | WS_EX_CONTROLPARENT;
    // About the size that it gets as its controls are made, by which its letters are chosen.
    constexpr int TabHeight = 20; // with the edges round the page
    const CSize page = GetLargestPage(m_pages);
    // With no pages the size is 212 by 188, so the sheet starts at 220 by 234 units: 212 + 8, and
    // 188 + 20 + 14 + 12.
    head.cx = short(page.cx + 2 * Margin);
    head.cy = short(page.cy + TabHeight + ButtonHeight + 3 * Margin);

    std::vector<BYTE> bytes;
    auto put = [&bytes](const void* data, size_t size) {
        bytes.insert(bytes.end(), static_cast<const BYTE*>(data), static_cast<const BYTE*>(data) + size);
    };
    // The order is fixed by the template format: header, menu, class, title, and, because of
    // DS_SETFONT, the point size and the face. Both strings include their closing zero.
    put(&head, sizeof head);
    put(NoMenuNoClass, sizeof NoMenuNoClass);
    put(m_strCaption.GetString(), size_t(m_strCaption.GetLength() + 1) * sizeof(char16_t));
    put(&pointSize, sizeof pointSize);
    put(face.GetString(), size_t(face.GetLength() + 1) * sizeof(char16_t));
    // No page is shown yet. This has to be set before the window is created, as WM_INITDIALOG
    // already shows the first page during that call.
    m_nActive = -1;
    return CreateDlgIndirect(reinterpret_cast<const DLGTEMPLATE*>(bytes.data()), CWnd::FromHandle(wndParent));
}

BOOL CPropertySheet::Create(CWnd* parentWnd, DWORD style, DWORD exStyle)
{
    if (style == DWORD(-1))
        style = DS_MODALFRAME | DS_3DLOOK | WS_POPUP | WS_VISIBLE | WS_CAPTION | WS_SYSMENU;
    // Both marks are set before the window is made, because OnInitDialog looks at m_bModeless.
    m_bModeless = TRUE;
    m_psh.dwFlags |= PSH_MODELESS;
    if (parentWnd)
        m_pParentWnd = parentWnd;
    return CreateSheet(AfxGetSafeHwnd(m_pParentWnd), style, exStyle);
}

INT_PTR CPropertySheet::DoModal()
{
    m_bModeless = FALSE;
    m_psh.dwFlags &= ~PSH_MODELESS;
    CWinApp* app = AfxGetApp();
    HWND top = nullptr;
    const HWND parent = AfxGetSafeHwnd(GetSafeOwner(m_pParentWnd, &top));
    if (app)
        app->EnableModeless(FALSE);
    const BOOL wasEnabled = parent && ::IsWindowEnabled(parent);
    // A parent that was disabled before stays so afterwards, since letParentGo looks at
    // wasEnabled.
    if (wasEnabled)
        ::EnableWindow(parent, FALSE);
    auto letParentGo = [&] {
        if (wasEnabled && ::IsWindow(parent))
            ::EnableWindow(parent, TRUE);
        if (::IsWindow(top)) // around it, or it couldn't be activated
            ::EnableWindow(top, TRUE);
    };
    try {
        if (CreateSheet(parent, DS_MODALFRAME | DS_3DLOOK | WS_POPUP | WS_CAPTION | WS_SYSMENU, 0)) {
            // Runs until EndDialog calls EndModalLoop. The window still exists then and is only
            // hidden at first.
            RunModalLoop(MLF_SHOWONIDLE);
            if (m_hWnd)
                SetWindowPos(nullptr, 0, 0, 0, 0,
                             SWP_HIDEWINDOW | SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOZORDER);
        } else {
            m_nModalResult = -1;
        }
    } catch (CException* exception) {
        exception->ReportError();
        exception->Delete();
        m_nModalResult = -1;
    }
    // The parent is enabled while the sheet still exists. If the sheet were destroyed first,
    // Windows would have to activate another window, perhaps one of another program.
    letParentGo();
    if (::IsWindowVisible(parent) && m_hWnd && ::GetActiveWindow() == m_hWnd)
        ::SetActiveWindow(parent);
    const int result = m_nModalResult;
    DestroyWindow();
    if (app)
        app->EnableModeless(TRUE);
    return result;
}

// The tabs come last: pages lie above them, and the Tab key reaches them behind the buttons.
void CPropertySheet::CreateControls()
{
    auto toPixels = [this](CSize units) {
        CRect rect(CPoint(0, 0), units);
        ::MapDialogRect(m_hWnd, rect);
        return rect.Size();
    };
    const CSize page = toPixels(GetLargestPage(m_pages)), margin = toPixels(CSize(Margin, Margin)),
                button = toPixels(CSize(ButtonWidth, ButtonHeight));
    const UINT defaultButton = IsWizard() ? ID_WIZNEXT : IDOK;
    for (const SheetButton& known : Buttons)
        AddControl(m_hWnd, u"Button", known.text,
                   WS_TABSTOP | (&known == Buttons ? WS_GROUP : 0) | // arrow keys stay among them
                       (known.id == defaultButton ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON),
                   CRect(CPoint(0, 0), button), known.id);
    // This tells the dialog keyboard handling which button Enter presses; the style alone changes
    // only the look.
    SendMessage(DM_SETDEFID, defaultButton);

    CRect rect(CPoint(margin), page);
    // A wizard has the control too, but invisible: its rectangle still tells GetPageArea where
    // pages go.
    HWND tabs = AddControl(m_hWnd, WC_TABCONTROLW, nullptr,
                           WS_CLIPSIBLINGS | WS_GROUP | WS_TABSTOP | (IsWizard() ? 0 : WS_VISIBLE) |
                               (m_bStacked ? TCS_MULTILINE : 0),
                           rect, AFX_IDC_TAB_CONTROL);
    // The labels have to be in before SurroundPage measures, because they decide how many rows
    // there are.
    for (int i = 0; i < GetPageCount(); i++)
        AddTab(i);
    if (!IsWizard())
        rect = SurroundPage(tabs, rect);
    Place(tabs, rect);

    const int right = rect.right + margin.cx;
    int y = rect.bottom + margin.cy;
    if (IsWizard()) {
        AddControl(m_hWnd, u"Static", nullptr, WS_VISIBLE | SS_ETCHEDHORZ, CRect(0, y, right, y + 2), ID_WIZLINE);
        y += margin.cy;
    }
    PlaceButtons(m_hWnd, CPoint(right - margin.cx, y), button, margin.cx, IsWizard(), m_psh.dwFlags);
    ::EnableWindow(::GetDlgItem(m_hWnd, ID_APPLY_NOW), FALSE);

    // The frame may have another width than its style tells.
    CRect window, client;
    GetWindowRect(window);
    GetClientRect(client);
    const CSize wanted(right, y + button.cy + margin.cy);
    // The difference between wanted and present client size is added to the whole window: with a
    // window of 410, a client area of 400 and 420 wanted, it becomes 430 wide.
    SetWindowPos(nullptr, 0, 0, window.Width() + wanted.cx - client.Width(),
                 window.Height() + wanted.cy - client.Height(), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CPropertySheet::AddTab(int pageIndex)
{
    const CPropertyPage& page = *m_pages[pageIndex];
    CString text = page.m_strCaption;
    // A page's own caption wins over the title of its template; without either the tab stays
    // empty.
    if (const DLGTEMPLATE* data = TemplateOf(page); text.IsEmpty() && data)
        if (auto read = platform::ReadDialogTemplate(data))
            text = read->title.c_str();
    TCITEM item{};
    item.mask = TCIF_TEXT | TCIF_PARAM;
    item.pszText = const_cast<LPTSTR>(text.GetString());
    item.lParam = LPARAM(&page);
    ::SendDlgItemMessageW(m_hWnd, AFX_IDC_TAB_CONTROL, TCM_INSERTITEMW, pageIndex, LPARAM(&item));
}

LRESULT CPropertySheet::HandleInitDialog(WPARAM wParam, LPARAM lParam)
{
    const HWND window = m_hWnd;
    CreateControls();
    if (GetPageCount() > 0)
        ShowPage(std::clamp(int(m_psh.nStartPage), 0, GetPageCount() - 1), 1);
    CRect before, after;
    // The position is compared around OnInitDialog, so that a sheet which an override has moved is
    // not centered again.
    GetWindowRect(before);
    const BOOL result = OnInitDialog();
    // An override may have destroyed the sheet, after which no member may be touched. Child sheets
    // stay where their parent put them.
    if (FromHandlePermanent(window) != this || (GetStyle() & WS_CHILD))
        return result;
    GetWindowRect(after);
    if (before.TopLeft() == after.TopLeft())
        CenterWindow();
    return result;
}

// A sheet that stays open beside the program's windows shows no buttons: it may bring some of its own.
BOOL CPropertySheet::OnInitDialog()
{
    if (!m_bModeless || IsWizard())
        return TRUE;
    CRect button, window;
    ::GetWindowRect(::GetDlgItem(m_hWnd, IDOK), button);
    // Disabling matters as much as hiding: Enter and Escape still send the commands of these
    // buttons, and OnButton swallows them when the button is disabled.
    for (const SheetButton& known : Buttons) {
        HWND control = ::GetDlgItem(m_hWnd, int(known.id));
        ::ShowWindow(control, SW_HIDE);
        ::EnableWindow(control, FALSE);
    }
    GetWindowRect(window);
    CRect margin(0, 0, Margin, Margin);
    ::MapDialogRect(m_hWnd, margin);
    // The height that the button row and one margin took is given back; the button was measured
    // before for this.
    SetWindowPos(nullptr, 0, 0, window.Width(), window.Height() - button.Height() - margin.bottom,
                 SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    return TRUE;
}

void CPropertySheet::EndDialog(int endID)
{
    // A modeless sheet is gone when this returns. A modal one only leaves its loop, and DoModal
    // destroys it and returns the result.
    m_nModalResult = endID;
    if (m_bModeless)
        DestroyWindow();
    else
        EndModalLoop(endID);
}

// --- Pages

CPropertyPage* CPropertySheet::GetPage(int page) const
{
    // Null for any index outside the list, including the -1 that stands for no page; callers use
    // this as their range check.
    return page >= 0 && page < GetPageCount() ? m_pages[page] : nullptr;
}

int CPropertySheet::GetPageIndex(const CPropertyPage* page) const
{
    for (int i = 0; i < GetPageCount(); i++)
        if (m_pages[i] == page)
            return i;
    return -1;
}

void CPropertySheet::AddPage(CPropertyPage* page)
{
    m_pages.Add(page);
    if (!m_hWnd)
        return;
    // Without a window the page just waits in the list for CreateControls. An open sheet gets a
    // tab at once, but doesn't grow for a larger page.
    AddTab(GetPageCount() - 1);
    if (m_nActive < 0)
        ShowPage(GetPageCount() - 1, 1);
}

void CPropertySheet::RemovePage(CPropertyPage* page)
{
    RemovePage(GetPageIndex(page));
}

void CPropertySheet::RemovePage(int pageIndex)
{
    CPropertyPage* page = GetPage(pageIndex);
    if (!page)
        return;
    m_pages.RemoveAt(pageIndex);
    if (!m_hWnd)
        return;
    ::SendDlgItemMessageW(m_hWnd, AFX_IDC_TAB_CONTROL, TCM_DELETEITEM, pageIndex, 0);
    // The index has to follow the list: with page 3 active, removing page 1 makes it 2. For the
    // active page itself it becomes -1, so that ShowPage finds no old page to hide. The page isn't
    // asked whether it may be left.
    const BOOL wasActive = pageIndex == m_nActive;
    if (wasActive)
        m_nActive = -1;
    else if (pageIndex < m_nActive)
        m_nActive--;
    if (page->m_hWnd)
        page->DestroyWindow();
    // The page that moved up takes its place, or the new last one if the end was removed.
    if (wasActive && GetPageCount() > 0)
        ShowPage(std::min(pageIndex, GetPageCount() - 1), 1);
}

CRect CPropertySheet::GetPageArea() const
{
    HWND tabs = ::GetDlgItem(m_hWnd, AFX_IDC_TAB_CONTROL);
    CRect area;
    ::GetWindowRect(tabs, area);
    ScreenToClient(area);
    // The control's window includes the tabs; with FALSE the message cuts the rectangle down to
    // the area below them. A wizard has no visible tabs and uses it whole.
    if (!IsWizard())
        ::SendMessageW(tabs, TCM_ADJUSTRECT, FALSE, LPARAM(&area));
    return area;
}

BOOL CPropertySheet::CreatePage(CPropertyPage* page)
{
    if (page->m_hWnd)
        return TRUE;
    // The style is changed below, so this works on a copy and leaves the page's template as it
    // was.
    CDialogTemplate copy(TemplateOf(*page));
    if (!copy.GetTemplate())
        return FALSE;
    auto* bytes = reinterpret_cast<BYTE*>(const_cast<DLGTEMPLATE*>(copy.GetTemplate()));
    // An extended template starts with the version 1 and the signature 0xFFFF, which read as one
    // style value give these halves. Its real style comes after version, signature, help number
    // and extended style: 2 + 2 + 4 + 4 = 12 bytes.
    const bool isExtended = HIWORD(copy.GetTemplate()->style) == 0xFFFF && LOWORD(copy.GetTemplate()->style) == 1;
    DWORD style;
    std::memcpy(&style, bytes + (isExtended ? 12 : 0), sizeof style);
    // The page must become a plain child window, whatever its template says. It also starts
    // invisible, so that ShowPage can show it after it has agreed.
    style &= ~DWORD(WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_THICKFRAME | WS_MINIMIZEBOX | WS_MAXIMIZEBOX | WS_VISIBLE |
                    WS_DISABLED | DS_MODALFRAME | DS_CENTER);
    style |= WS_CHILD | DS_CONTROL | DS_3DLOOK;
    std::memcpy(bytes + (isExtended ? 12 : 0), &style, sizeof style);
    page->m_bFirstSetActive = TRUE;
    return page->CreateDlgIndirect(copy.GetTemplate(), this);
}

LRESULT CPropertySheet::Tell(CPropertyPage* page, UINT code, LPARAM lParam)
{
    // A page never shown has no window and answers 0, which the callers take as consent: Apply,
    // for example, passes over it.
    if (!page || !page->m_hWnd)
        return 0;
    PSHNOTIFY note{{m_hWnd, UINT_PTR(GetDlgCtrlID()), code}, lParam};
    return page->SendMessage(WM_NOTIFY, note.hdr.idFrom, LPARAM(&note));
}

BOOL CPropertySheet::LeavePage()
{
    // The page answers with anything but 0 to stay. Without an active page nothing objects.
    return !Tell(GetActivePage(), PSN_KILLACTIVE);
}

BOOL CPropertySheet::ShowPage(int pageIndex, int step)
{
    // Makes a page the active one. The step, 1 or -1, is the direction in which to look further
    // when a page declines. On failure the old page stays visible and becomes the active one
    // again.
    const HWND window = m_hWnd;
    CPropertyPage* old = GetActivePage();
    const int oldIndex = m_nActive;
    const HWND next = ::GetDlgItem(m_hWnd, ID_WIZNEXT);
    const BOOL goesOn = IsWizard() && step > 0 && next && ::GetFocus() == next; // to what the page wants to know
    // Each page may hand over to another, but not for ever.
    for (int tries = 0; tries <= GetPageCount(); tries++) {
        CPropertyPage* page = GetPage(pageIndex);
        if (!page || !CreatePage(page))
            break;
        Place(page->m_hWnd, GetPageArea());
        // Set before the page is told, so that code in its OnSetActive already finds itself as the
        // active page.
        m_nActive = pageIndex;
        ::SendDlgItemMessageW(m_hWnd, AFX_IDC_TAB_CONTROL, TCM_SETCURSEL, pageIndex, 0);
        const LRESULT answer = Tell(page, PSN_SETACTIVE);
        if (!::IsWindow(window))
            return FALSE;
        // The page accepts. It is shown and given the focus before the old one is hidden, so that
        // the focus isn't left in a hidden window.
        if (answer == 0) {
            const HWND focus = ::GetFocus(); // in the sheet itself where the old page is disabled
            const BOOL hadFocus =
                old && old != page && old->m_hWnd && (goesOn || focus == window || ::IsChild(old->m_hWnd, focus));
            page->SetWindowPos(&CWnd::wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
            if (hadFocus) {
                HWND first = ::GetNextDlgTabItem(page->m_hWnd, nullptr, FALSE);
                if (!first && IsWizard()) // nothing to enter: the next Enter goes on
                    first = ::GetDlgItem(m_hWnd, int(LOWORD(SendMessage(DM_GETDEFID))));
                if (first)
                    SendMessage(WM_NEXTDLGCTL, WPARAM(first), TRUE); // with its text selected
            }
            if (old && old != page && old->m_hWnd)
                old->ShowWindow(SW_HIDE);
            return TRUE;
        }
        if (answer == -1) {
            // From page 0 to 1, with step 1, a refusal by page 1 leads to page 2. Past either end
            // GetPage gives null and the loop stops.
            pageIndex += step;
            continue;
        }
        // Any other answer names a page by its template. If none matches, the index ends at the
        // page count, and the next try breaks off.
        for (pageIndex = 0; pageIndex < GetPageCount(); pageIndex++)
            if (LRESULT(m_pages[pageIndex]->m_lpszTemplateName) == answer)
                break;
    }
    // The old page was never hidden on this path, so the index and the tab are enough to restore.
    m_nActive = oldIndex;
    ::SendDlgItemMessageW(m_hWnd, AFX_IDC_TAB_CONTROL, TCM_SETCURSEL, oldIndex, 0);
    return FALSE;
}

BOOL CPropertySheet::SetActivePage(int page)
{
    if (!GetPage(page))
        return FALSE;
    // Before there is a window the choice is only remembered, for HandleInitDialog.
    if (!m_hWnd) {
        m_psh.nStartPage = UINT(page);
        return TRUE;
    }
    if (page == m_nActive)
        return TRUE;
    const HWND window = m_hWnd; // the page that is left may close all
    // The order counts: the old page has to agree and the sheet has to survive that before another
    // page is shown.
    return LeavePage() && ::IsWindow(window) && ShowPage(page, page < m_nActive ? -1 : 1);
}

// --- Buttons

CTabCtrl* CPropertySheet::GetTabControl() const
{
    // An object of its own class is only there when somebody subclassed the control; all calls are messages.
    return static_cast<CTabCtrl*>(m_hWnd ? GetDlgItem(AFX_IDC_TAB_CONTROL) : nullptr);
}

void CPropertySheet::SetTitle(LPCTSTR text, UINT)
{
    m_strCaption = text;
    if (m_hWnd)
        SetWindowText(text);
}

void CPropertySheet::SetWizardButtons(DWORD flags)
{
    // Posted, not sent: called from a page's OnSetActive, it takes effect after ShowPage has
    // finished with the focus.
    if (m_hWnd)
        PostMessage(PSM_SETWIZBUTTONS, 0, flags);
}

void CPropertySheet::SetFinishText(LPCTSTR text)
{
    if (m_hWnd)
        SendMessage(PSM_SETFINISHTEXTW, 0, LPARAM(text));
}

BOOL CPropertySheet::PressButton(int button)
{
    return m_hWnd && PostMessage(PSM_PRESSBUTTON, WPARAM(button));
}

BOOL CPropertySheet::Apply(BOOL closing)
{
    const HWND window = m_hWnd;
    // The active page has to hand over its values before any page is told to apply them.
    if (!LeavePage())
        return FALSE;
    for (int i = 0; ::IsWindow(window) && i < GetPageCount(); i++) {
        const LRESULT answer = Tell(m_pages[i], PSN_APPLY, closing);
        if (answer == PSNRET_NOERROR)
            continue;
        // PSNRET_INVALID brings the refusing page to the front. Pages before it have applied
        // already, and m_changed is left as it was.
        if (::IsWindow(window) && answer == PSNRET_INVALID && i != m_nActive)
            ShowPage(i, 1);
        return FALSE;
    }
    if (!::IsWindow(window))
        return FALSE;
    m_changed.RemoveAll();
    EnableApply();
    return TRUE;
}

// Who pressed a button that is gone now goes on with the default one, or else with the page.
static void LeaveButton(CPropertySheet& sheet, HWND button, UINT defaultId)
{
    if (::GetParent(button) != sheet.m_hWnd)
        return;
    // WM_NEXTDLGCTL moves the focus and the default button's look together, which SetFocus alone
    // would not.
    HWND next = ::GetDlgItem(sheet, int(defaultId));
    if (!::IsWindowEnabled(next) && sheet.GetActivePage())
        next = ::GetNextDlgTabItem(*sheet.GetActivePage(), nullptr, FALSE);
    sheet.SendMessage(WM_NEXTDLGCTL, WPARAM(next), TRUE);
}

void CPropertySheet::EnableApply()
{
    // The focus is read before the button is disabled. A disabled button would keep it and take no
    // keys, so LeaveButton passes it on.
    const HWND apply = ::GetDlgItem(m_hWnd, ID_APPLY_NOW), focus = ::GetFocus();
    ::EnableWindow(apply, m_changed.GetSize() > 0);
    if (apply && focus == apply && !::IsWindowEnabled(apply))
        LeaveButton(*this, apply, IDOK);
}

void CPropertySheet::Cancel(BOOL byCloseButton)
{
    const HWND window = m_hWnd;
    // Only the active page can object. Once it agrees, the pages that have windows are told to
    // reset, and their answers no longer matter.
    if (Tell(GetActivePage(), PSN_QUERYCANCEL) || !::IsWindow(window))
        return;
    for (int i = 0; ::IsWindow(window) && i < GetPageCount(); i++)
        Tell(m_pages[i], PSN_RESET, byCloseButton);
    if (::IsWindow(window))
        EndDialog(IDCANCEL);
}

void CPropertySheet::OnWizardStep(UINT code)
{
    const HWND window = m_hWnd;
    const LRESULT answer = Tell(GetActivePage(), code);
    if (answer == -1 || !::IsWindow(window))
        return;
    // Next on page 1 aims at 2, Back at 0. Where an answer names a template that no page has, the
    // target becomes the page count, and SetActivePage refuses it as it does -1.
    int target = m_nActive + (code == PSN_WIZNEXT ? 1 : -1);
    if (answer != 0)
        for (target = 0; target < GetPageCount(); target++)
            if (LRESULT(m_pages[target]->m_lpszTemplateName) == answer)
                break;
    // This asks the page again, with PSN_KILLACTIVE, so its values are taken over after it has
    // agreed to the step.
    SetActivePage(target);
}

BOOL CPropertySheet::OnButton(UINT id)
{
    const HWND window = m_hWnd;
    HWND button = ::GetDlgItem(m_hWnd, int(id));
    // Keys and PSM_PRESSBUTTON lead here as well as the mouse, so a disabled button has to be
    // refused by hand. TRUE means handled.
    if (button && !::IsWindowEnabled(button))
        return TRUE;
    switch (id) {
    case IDOK:
        // When Apply returns TRUE the window still exists, so EndDialog may follow without another
        // test.
        if (!IsWizard() && Apply(TRUE))
            EndDialog(IDOK);
        return TRUE;
    case IDCANCEL: Cancel(FALSE); return TRUE;
    case ID_APPLY_NOW: Apply(FALSE); return TRUE;
    case IDHELP: Tell(GetActivePage(), PSN_HELP); return TRUE;
    case ID_WIZBACK: OnWizardStep(PSN_WIZBACK); return TRUE;
    case ID_WIZNEXT: OnWizardStep(PSN_WIZNEXT); return TRUE;
    case ID_WIZFINISH:
        // Finish sends this one question, and neither PSN_KILLACTIVE nor PSN_APPLY.
        if (!Tell(GetActivePage(), PSN_WIZFINISH) && ::IsWindow(window))
            EndDialog(ID_WIZFINISH);
        return TRUE;
    }
    return FALSE;
}

LRESULT CPropertySheet::DefWindowProc(UINT msg, WPARAM wParam, LPARAM lParam)
{
    switch (msg) {
    case WM_COMMAND:
        // BN_CLICKED is 0, as is the high word of the commands that Enter and Escape send, so
        // these arrive here too.
        if (HIWORD(wParam) == BN_CLICKED && OnButton(LOWORD(wParam)))
            return 0;
        break;
    case WM_CLOSE: Cancel(TRUE); return 0;
    case WM_NOTIFY: {
        const auto* header = reinterpret_cast<const NMHDR*>(lParam);
        if (header->idFrom != AFX_IDC_TAB_CONTROL)
            break;
        // TRUE keeps the tab control on the old tab. When the selection does change, the old page
        // has already agreed, so ShowPage is called below without LeavePage.
        if (header->code == TCN_SELCHANGING)
            return !LeavePage();
        if (header->code == TCN_SELCHANGE) {
            const int page = int(::SendMessageW(header->hwndFrom, TCM_GETCURSEL, 0, 0));
            ShowPage(page, page < m_nActive ? -1 : 1);
            return 0;
        }
        break;
    }

    case PSM_SETCURSEL: return SetActivePage(int(wParam));
    case PSM_GETTABCONTROL: return LRESULT(::GetDlgItem(m_hWnd, AFX_IDC_TAB_CONTROL));
    case PSM_GETCURRENTPAGEHWND: return LRESULT(AfxGetSafeHwnd(GetActivePage()));
    case PSM_CHANGED:
    case PSM_UNCHANGED: {
        int found = 0;
        // A page's window is listed once at most, however often it reports a change, so one
        // PSM_UNCHANGED is enough to take it out.
        while (found < m_changed.GetSize() && m_changed[found] != HWND(wParam))
            found++;
        if (msg == PSM_CHANGED && found == m_changed.GetSize())
            m_changed.Add(HWND(wParam));
        else if (msg == PSM_UNCHANGED && found < m_changed.GetSize())
            m_changed.RemoveAt(found);
        EnableApply();
        return 0;
    }
    case PSM_APPLY: return Apply(FALSE);
    case PSM_CANCELTOCLOSE:
        SetDlgItemText(IDOK, u"Close");
        ::EnableWindow(::GetDlgItem(m_hWnd, IDCANCEL), FALSE);
        return 0;
    case PSM_QUERYSIBLINGS:
        for (int i = 0; i < GetPageCount(); i++)
            if (m_pages[i]->m_hWnd)
                if (const LRESULT answer = m_pages[i]->SendMessage(PSM_QUERYSIBLINGS, wParam, lParam))
                    return answer;
        return 0;
    case PSM_SETWIZBUTTONS: {
        const HWND focus = ::GetFocus();
        auto show = [this](UINT id, BOOL isShown, BOOL isEnabled) {
            HWND button = ::GetDlgItem(m_hWnd, int(id));
            ::EnableWindow(button, isEnabled);
            ::ShowWindow(button, isShown ? SW_SHOWNA : SW_HIDE);
        };
        // PSWIZB_DISABLEDFINISH also puts Finish in the place of Next, but greyed, since only
        // PSWIZB_FINISH enables it.
        const BOOL hasFinish = (lParam & (PSWIZB_FINISH | PSWIZB_DISABLEDFINISH)) != 0;
        show(ID_WIZBACK, TRUE, (lParam & PSWIZB_BACK) != 0);
        show(ID_WIZNEXT, !hasFinish, (lParam & PSWIZB_NEXT) != 0);
        show(ID_WIZFINISH, hasFinish, (lParam & PSWIZB_FINISH) != 0);
        const UINT defaultId = hasFinish ? ID_WIZFINISH : ID_WIZNEXT;
        SendMessage(DM_SETDEFID, defaultId);
        // The focus may have been in a button that was just hidden or disabled, as Next is when
        // Finish replaces it.
        if (focus && !(::IsWindowVisible(focus) && ::IsWindowEnabled(focus)))
            LeaveButton(*this, focus, defaultId);
        return 0;
    }
    case PSM_SETFINISHTEXTW:
        SetDlgItemText(ID_WIZFINISH, LPCTSTR(lParam));
        // Sending PSWIZB_FINISH alone hides Next and disables Back, which the following line hides
        // as well.
        SendMessage(PSM_SETWIZBUTTONS, 0, PSWIZB_FINISH);
        ::ShowWindow(::GetDlgItem(m_hWnd, ID_WIZBACK), SW_HIDE);
        return 0;
    case PSM_PRESSBUTTON: {
        // The order is that of the PSBTN_ numbers, which serve as the index: 3 presses OK. Larger
        // numbers give FALSE.
        constexpr UINT Ids[] = {ID_WIZBACK, ID_WIZNEXT, ID_WIZFINISH, IDOK, ID_APPLY_NOW, IDCANCEL, IDHELP};
        return wParam < std::size(Ids) && SendMessage(WM_COMMAND, Ids[wParam]) == 0;
    }
    }
    return CWnd::DefWindowProc(msg, wParam, lParam);
}

BOOL CPropertySheet::PreTranslateMessage(MSG* msg)
{
    if (CWnd::PreTranslateMessage(msg))
        return TRUE;
    const CFrameWnd* frame = GetTopLevelFrame();
    // In help mode the keys are left to the frame.
    if (frame && frame->m_bHelpMode)
        return FALSE;
    if (msg->message == WM_KEYDOWN && ::GetKeyState(VK_CONTROL) < 0 && !IsWizard() && GetPageCount() > 0) {
        int step = 0;
        if (msg->wParam == VK_TAB)
            step = ::GetKeyState(VK_SHIFT) < 0 ? -1 : 1;
        else if (msg->wParam == VK_PRIOR || msg->wParam == VK_NEXT)
            step = msg->wParam == VK_PRIOR ? -1 : 1;
        if (step) {
            // Adding the page count keeps the sum from going negative: from page 0 of 3 backwards
            // is (0 - 1 + 3) % 3 = 2. The key is used up even if the page refuses to be left.
            SetActivePage((m_nActive + step + GetPageCount()) % GetPageCount());
            return TRUE;
        }
    }
    return PreTranslateInput(msg);
}

// Commands go on as those of dialogs do.
BOOL CPropertySheet::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo)
{
    const HWND window = m_hWnd;
    if (CWnd::OnCmdMsg(id, code, extra, handlerInfo))
        return TRUE;
    // Only identifiers from 0x8000 to 0xEFFF travel on; lower ones belong to controls, and system
    // commands start at 0xF000.
    const bool isCommand = (code == CN_COMMAND || code == CN_UPDATE_COMMAND_UI) && (id & 0x8000) && id < 0xF000;
    // The handler that ran in CWnd::OnCmdMsg may have destroyed the sheet, in which case there is
    // no parent to ask.
    if (!isCommand || !::IsWindow(window))
        return FALSE;
    CWnd* parent = GetParent();
    if (parent && parent->OnCmdMsg(id, code, extra, handlerInfo))
        return TRUE;
    CWinThread* thread = AfxGetThread();
    return thread && thread->OnCmdMsg(id, code, extra, handlerInfo);
}
