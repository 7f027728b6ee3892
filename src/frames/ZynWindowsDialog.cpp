/*
 * Runs the dialog that lists a frame's MDI children and activates, saves, closes, arranges or
 * minimizes the selected ones. FillWindowList rebuilds the list, with the window handle as item
 * data, and along with it the sets of windows that cannot be closed or that host a pane.
 * UpdateButtons weighs the selection against these sets, so it has to run after filling and
 * selecting, the order that Refresh keeps. Saving, closing and minimizing work on a copy of the
 * selected handles and then refresh, as the windows may have changed or gone.
 */
#include "frames/ZynWindowsDialog.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "frames/ZynMDIChildWnd.h"
#include "frames/ZynMDIFrameWnd.h"
#include "frames/ZynMainClientAreaWnd.h"
#include "platform/mfc/DialogItem.h"
#include "resources/frames/Ids.h"

IMPLEMENT_DYNAMIC(CZynWindowsDialog, CZynDialog)

BEGIN_MESSAGE_MAP(CZynWindowsDialog, CZynDialog)
ON_COMMAND(IDC_WINDOWS_ACTIVATE, &CZynWindowsDialog::OnActivate)
ON_LBN_DBLCLK(IDC_WINDOWS_LIST, &CZynWindowsDialog::OnActivate)
ON_COMMAND(IDC_WINDOWS_SAVE, &CZynWindowsDialog::OnSave)
ON_COMMAND(IDC_WINDOWS_CLOSE, &CZynWindowsDialog::OnCloseWindows)
ON_COMMAND(IDC_WINDOWS_CASCADE, &CZynWindowsDialog::OnCascade)
ON_COMMAND(IDC_WINDOWS_TILE_HORZ, &CZynWindowsDialog::OnTileHorz)
ON_COMMAND(IDC_WINDOWS_TILE_VERT, &CZynWindowsDialog::OnTileVert)
ON_COMMAND(IDC_WINDOWS_MINIMIZE, &CZynWindowsDialog::OnMinimize)
ON_LBN_SELCHANGE(IDC_WINDOWS_LIST, &CZynWindowsDialog::OnSelChange)
ON_COMMAND(ID_HELP, &CZynWindowsDialog::OnHelpButton)
ON_WM_HELPINFO()
ON_MESSAGE(WM_DPICHANGED, &CZynWindowsDialog::OnDpiChanged)
END_MESSAGE_MAP()

CZynWindowsDialog::CZynWindowsDialog(CZynMDIFrameWnd* frame, BOOL showPaths)
    : CZynDialog(IDD_WINDOWS, frame), m_pFrame(frame), m_bShowPaths(showPaths)
{
    m_bPreferLibraryResources = TRUE;
    CList<int, int> names;
    names.AddTail(IDC_WINDOWS_LIST);
    GetDialogSupport()->EnableTranslation(TRUE, &names);
}

void CZynWindowsDialog::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    DDX_Control(dx, IDC_WINDOWS_LIST, m_wndList);
}

BOOL CZynWindowsDialog::OnInitDialog()
{
    // The base call runs DoDataExchange and so attaches m_wndList, which Refresh needs.
    CZynDialog::OnInitDialog();
    SetThemedLook(TRUE, TRUE);
    Refresh();
    return TRUE;
}

// --- The list

void CZynWindowsDialog::Refresh()
{
    FillWindowList();
    SelectCurrentWindows();
    UpdateButtons();
}

void CZynWindowsDialog::FillWindowList()
{
    m_wndList.SetRedraw(FALSE);
    m_wndList.ResetContent();
    m_CannotClose.clear();
    m_Panes.clear();
    // Holds until AddFrameChildren meets a tab; a single one rules out arranging for the whole
    // list.
    m_bCanArrange = TRUE;
    const CSize size = CZynCommonTools::GetSmallIconSize(this);
    // Create needs an object that holds no image list, and this runs again on every refresh and
    // change of DPI.
    m_Icons.DeleteImageList();
    m_Icons.Create(size.cx, size.cy, ILC_COLOR32 | ILC_MASK | ILC_MIRROR, 0, 10);

    CClientDC dc(this);
    CFont* oldFont = dc.SelectObject(GetFont());
    int width = AddFrameChildren(*m_pFrame, dc);
    // The dialog of a detached frame lists that frame's children alone; otherwise those of the
    // detached frames are added.
    if (m_pFrame->GetClientArea().IsDetachAllowed() && !m_pFrame->IsDetachedFrame())
        for (CZynMDIFrameWnd* frame : CZynMDIFrameWnd::GetDetachedFrames())
            width = std::max(width, AddFrameChildren(*frame, dc));
    dc.SelectObject(oldFont);

    // A list box does not measure its items, so the widest name found has to set how far it
    // scrolls sideways.
    m_wndList.SetHorizontalExtent(width + CZynCommonTools::ScaleByDpi(30, this) +
                                  CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL));
    m_wndList.SetImageList(m_Icons.GetSafeHandle());
    m_wndList.SetRedraw(TRUE);
    m_wndList.Invalidate();
}

int CZynWindowsDialog::AddFrameChildren(CZynMDIFrameWnd& frame, CDC& dc)
{
    std::vector<CZynWindowListEntry> entries;
    frame.GetWindowList(entries);
    int width = 0;
    for (CZynWindowListEntry& entry : entries) {
        auto* child = WindowOf<CZynMDIChildWnd>(entry.m_hWnd);
        CString name = entry.m_strTitle;
        // Trimmed first, so that a title of mere blanks falls back to the window's text as well.
        name.Trim();
        if (name.IsEmpty())
            child->GetWindowText(name);
        // The returned index is used from here on, because in a sorted list box a new item need
        // not land at the end.
        const int index = m_wndList.AddString(name);
        m_wndList.SetItemData(index, DWORD_PTR(entry.m_hWnd));
        if (entry.m_hIcon)
            m_wndList.SetItemImage(index, m_Icons.Add(entry.m_hIcon));
        if (m_bShowPaths && !entry.m_strPath.IsEmpty())
            m_wndList.SetItemDescription(index, entry.m_strPath);
        width = std::max(width, int(dc.GetTextExtent(name).cx));

        if (child->GetHostedPane())
            m_Panes.insert(entry.m_hWnd);
        // Tabs skip the check of the system menu, so they never enter m_CannotClose and don't
        // block the Close button.
        if (child->IsTab()) {
            m_bCanArrange = FALSE;
            continue;
        }
        CMenu* menu = child->GetSystemMenu(FALSE);
        // GetMenuState gives UINT(-1) where the item doesn't exist. That, a missing menu and a
        // greyed item all mean that the window cannot be closed.
        const UINT state = menu ? menu->GetMenuState(SC_CLOSE, MF_BYCOMMAND) : UINT(-1);
        if (state == UINT(-1) || (state & (MF_GRAYED | MF_DISABLED)))
            m_CannotClose.insert(entry.m_hWnd);
    }
    return width;
}

void CZynWindowsDialog::SelectCurrentWindows()
{
    const std::vector<CZynMDIChildWnd*> current = m_pFrame->GetClientArea().GetSelectedChildren();
    for (int i = 0; i < m_wndList.GetCount(); i++) {
        const HWND window = GetItemWindow(i);
        m_wndList.SetSel(i, std::ranges::any_of(current, [=](CWnd* child) { return child->m_hWnd == window; }));
    }
}

LRESULT CZynWindowsDialog::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    // Taken before the refill, which drops the selection. Handles are kept since they still name
    // the same windows afterwards. Refresh won't do here: it would replace the user's selection
    // with the frame's current windows.
    const std::vector<HWND> selected = GetSelected();
    FillWindowList(); // with icons of the new size
    for (int i = 0; i < m_wndList.GetCount(); i++)
        m_wndList.SetSel(i, std::ranges::find(selected, GetItemWindow(i)) != selected.end());
    return result;
}

std::vector<HWND> CZynWindowsDialog::GetSelected()
{
    std::vector<HWND> selected;
    // GetSel returns -1 on an error, which a plain test for non-zero would take for selected.
    for (int i = 0; i < m_wndList.GetCount(); i++)
        if (m_wndList.GetSel(i) > 0)
            selected.push_back(GetItemWindow(i));
    return selected;
}

void CZynWindowsDialog::UpdateButtons()
{
    const std::vector<HWND> selected = GetSelected();
    auto enable = [this](UINT id, BOOL on) { DialogItem(*this, int(id)).EnableWindow(on); };
    // Close needs every selected window to be closable, while Save is content with one that hosts
    // no pane, since OnSave passes over the others.
    enable(IDC_WINDOWS_CLOSE,
           !selected.empty() && std::ranges::none_of(selected, [&](HWND w) { return m_CannotClose.contains(w); }));
    enable(IDC_WINDOWS_SAVE, std::ranges::any_of(selected, [&](HWND w) { return !m_Panes.contains(w); }));
    for (UINT id : {IDC_WINDOWS_TILE_HORZ, IDC_WINDOWS_TILE_VERT, IDC_WINDOWS_CASCADE})
        enable(id, m_bCanArrange && selected.size() > 1);
    enable(IDC_WINDOWS_MINIMIZE, m_bCanArrange && !selected.empty());
    enable(IDC_WINDOWS_ACTIVATE, selected.size() == 1);
}

// --- What the buttons do

void CZynWindowsDialog::OnActivate()
{
    const std::vector<HWND> selected = GetSelected();
    // A double click gets here too, whatever the state of the button, so the count is checked
    // again.
    if (selected.size() != 1)
        return;
    auto* child = WindowOf<CZynMDIChildWnd>(selected.front());
    CZynMDIFrameWnd* frame = child ? child->GetOwnerFrame() : nullptr;
    // This only marks the dialog as finished: the code below still runs while it is open, which is
    // why the activation is posted and not sent.
    EndDialog(IDOK);
    if (!frame)
        return;
    if (child->IsIconic())
        child->ShowWindow(SW_RESTORE);
    // WM_MDIACTIVATE works within one frame, so another frame has to be restored and activated
    // itself.
    if (frame != m_pFrame) {
        if (frame->IsIconic())
            frame->ShowWindow(SW_RESTORE);
        frame->SetActiveWindow();
    }
    ::PostMessageW(frame->m_hWndMDIClient, WM_MDIACTIVATE, WPARAM(selected.front()), 0); // once the dialog is gone
}

void CZynWindowsDialog::OnSave()
{
    for (HWND window : GetSelected()) {
        auto* child = WindowOf<CZynMDIChildWnd>(window);
        CDocument* document = child && !child->GetHostedPane() ? child->GetActiveDocument() : nullptr;
        if (document)
            document->DoFileSave();
    }
    Refresh();
}

void CZynWindowsDialog::OnCloseWindows()
{
    std::vector<HWND> selected = GetSelected();
    std::ranges::reverse(selected);
    // The message is sent, so once it returns, a window that still exists has stayed open by
    // choice. With A, B and C selected, C goes first; if B then refuses, A is not asked.
    for (HWND window : selected) {
        ::SendMessageW(window, WM_CLOSE, 0, 0);
        if (::IsWindow(window))
            break; // refused: the others stay as well
    }
    Refresh();
    // Only a detached frame's dialog ends with its last window; otherwise an empty list stays
    // open.
    if (m_wndList.GetCount() == 0 && m_pFrame->IsDetachedFrame())
        EndDialog(IDCANCEL);
}

void CZynWindowsDialog::OnMinimize()
{
    for (HWND window : GetSelected())
        ::ShowWindow(window, SW_MINIMIZE);
    Refresh();
}

void CZynWindowsDialog::ArrangeSelected(UINT message, WPARAM wParam)
{
    CWaitCursor wait;
    // Cascading and tiling pass over minimized windows, so minimizing the unselected ones leaves
    // just the selected ones to be arranged.
    for (int i = m_wndList.GetCount() - 1; i >= 0; i--)
        ::ShowWindow(GetItemWindow(i), m_wndList.GetSel(i) > 0 ? SW_SHOWNOACTIVATE : SW_MINIMIZE);
    ::SendMessageW(m_pFrame->m_hWndMDIClient, message, wParam, 0);
}

void CZynWindowsDialog::OnHelpButton()
{
    // The same string gives the same message number for the whole session, so one registration is
    // enough.
    static const UINT help = ::RegisterWindowMessageW(u"WINDOW_HELP");
    if (CWnd* main = AfxGetMainWnd())
        main->SendMessage(help, 0, LPARAM(this));
}

BOOL CZynWindowsDialog::OnHelpInfo(HELPINFO*)
{
    // F1 takes the same way as the Help button.
    OnHelpButton();
    return FALSE;
}
