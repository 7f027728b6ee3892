/*
 * Fills a list with pinned paths first and recent ones below, and opens what is clicked. Refresh
 * rebuilds everything from the workspace and the recent files; AddItem keeps the path as the
 * item's description and a command as its data, and OnClickItem reads both back to choose between
 * OpenFolder, OpenCommand and OpenPath. These close the backstage view around the list, which
 * takes the list with it, so what they still need is copied or fetched before. The icons run
 * parallel to the items and have to be emptied along with them.
 */
#include "ribbon/ZynRecentFilesListBox.h"

#include <algorithm>

#include "app/ZynWinApp.h"
#include "app/ZynWorkspace.h"
#include "core/SecondClick.h"
#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "dialogs/ZynFileDialogEx.h"
#include "frames/ZynLibraryFrame.h"
#include "ribbon/ZynRibbonBackstageView.h"

namespace
{

// Shared by all lists of this class, as the list that took the first click may be gone when the
// second one comes.
CSecondClick secondClick; // after the one that has opened a file

// Of the letters alone: two lines belong together, and other lists have more room around theirs.
int LineHeight(CWnd* list)
{
    CClientDC dc(list);
    CFont* const oldFont = dc.SelectObject(CZynCommonTools::GetBoldFont(list));
    TEXTMETRIC metrics{};
    dc.GetTextMetrics(&metrics);
    dc.SelectObject(oldFont);
    return metrics.tmHeight;
}

}

IMPLEMENT_DYNCREATE(CZynRecentFilesListBox, CZynListBox)

CZynRecentFilesListBox::CZynRecentFilesListBox()
{
    m_bBackstageMode = TRUE;
    m_bVisualManagerStyle = TRUE;
}

CZynRecentFilesListBox::~CZynRecentFilesListBox()
{
    DestroyIcons();
}

void CZynRecentFilesListBox::DestroyIcons()
{
    // The list owns its icons, so they have to go whenever the items do. For a null entry
    // DestroyIcon merely fails.
    for (const HICON icon : m_icons)
        ::DestroyIcon(icon);
    m_icons.clear();
}

void CZynRecentFilesListBox::SetFolderMode(BOOL folders)
{
    if (folders == m_bFolders)
        return;
    m_bFolders = folders;
    if (GetSafeHwnd())
        Refresh();
}

// --- Items

void CZynRecentFilesListBox::Refresh(LPCTSTR select)
{
    SetRedraw(FALSE);
    ResetContent();
    DestroyIcons();
    const auto add = [&](const CString& path, DWORD_PTR command, BOOL pinned) {
        const int index = AddItem(path, command, pinned);
        if (index >= 0 && select && path == select)
            SetCurSel(index);
        return index >= 0;
    };
    BOOL hasPinned = FALSE;
    if (CZynWorkspace* workspace = GetWorkspace()) {
        const CStringArray& pinned = workspace->GetPinnedPaths(!m_bFolders);
        // add stands first in the condition: behind a true hasPinned it would be skipped, and only
        // one pinned path would get into the list.
        for (INT_PTR i = 0; i < pinned.GetSize(); ++i)
            hasPinned = add(pinned[i], 0, TRUE) || hasPinned;
    }
    if (hasPinned)
        AddSeparator();
    const int before = GetCount();
    for (int i = 0; i < GetRecentFileCount(); ++i) {
        CString path = GetRecentFileName(i);
        // A path without a separator gives -1 and so an empty text, which AddItem refuses. Files
        // of one folder give the same path, and it is added once.
        if (m_bFolders)
            path = path.Left(std::max(path.ReverseFind(u'\\'), path.ReverseFind(u'/')));
        add(path, ID_FILE_MRU_FILE1 + i, FALSE);
    }
    // No recent item has followed the separator, so it goes again: with two pinned items before is
    // 3 and the line is item 2.
    if (hasPinned && GetCount() == before)
        DeleteString(before - 1);
    SetRedraw(TRUE);
    Invalidate();
}

int CZynRecentFilesListBox::AddItem(const CString& path, DWORD_PTR command, BOOL pinned)
{
    if (path.IsEmpty())
        return -1;
    for (int i = 0; i < GetCount(); ++i)
        if (GetItemPath(i) == path)
            return -1;
    // In D:\Work\a.zyn the last separator is at 7 and the name is a.zyn. Without one, -1 + 1 takes
    // the whole path.
    const int end = std::max(path.ReverseFind(u'\\'), path.ReverseFind(u'/'));
    const CString name = path.Mid(end + 1);
    const int index = AddString(name.IsEmpty() ? path : name);
    if (index < 0)
        return -1;
    SetItemData(index, command);
    SetItemDescription(index, path);
    SetItemToolTip(index, path);
    SetItemPinned(index, pinned, FALSE);
    // Also fills the place of a separator with null. It counts on AddString appending, as a
    // smaller index would cut off the icons behind it.
    m_icons.resize(size_t(index) + 1);
    if (CZynLibraryFrame* frame = CZynLibraryFrame::Of(GetMainFrame()))
        m_icons[size_t(index)] = frame->GetRecentItemIcon(this, path, index);
    return index;
}

// --- What is done with them

CWnd* CZynRecentFilesListBox::GetMainFrame()
{
    CWnd* const main = AfxGetMainWnd();
    return main ? main : GetTopLevelFrame();
}

BOOL CZynRecentFilesListBox::CloseBackstageView()
{
    auto* view = WindowAround<CZynRibbonBackstageView>(m_hWnd);
    if (!view)
        return FALSE;
    const HWND frame = AfxGetSafeHwnd(view->GetTopLevelFrame());
    view->SendMessage(WM_CLOSE); // and this list with it
    if (::IsWindow(frame))       // half of the view would stay while the file is read
        ::RedrawWindow(frame, nullptr, nullptr, RDW_UPDATENOW | RDW_ALLCHILDREN);
    return TRUE;
}

void CZynRecentFilesListBox::OnClickPin(int index)
{
    CZynWorkspace* const workspace = GetWorkspace();
    if (!workspace) {
        CZynListBox::OnClickPin(index);
        return;
    }
    const CString path = GetItemPath(index);
    workspace->SetPinned(!m_bFolders, path, !IsItemPinned(index));
    Refresh(path);
}

void CZynRecentFilesListBox::OnClickItem(int index)
{
    if (index < 0 || IsCaptionItem(index))
        return;
    CPoint cursor;
    ::GetCursorPos(&cursor);
    secondClick.Await(cursor);
    const CString path = GetItemPath(index);
    const UINT command = UINT(GetItemData(index));
    // Folders are tested first: in this mode recent items carry a file command as well, which
    // would open the file.
    if (m_bFolders)
        OpenFolder(path);
    else if (command)
        OpenCommand(command);
    else
        OpenPath(path);
}

BOOL CZynRecentFilesListBox::OnReturnKey()
{
    const int selected = GetCurSel();
    OnClickItem(selected >= 0 ? selected : GetCaretIndex()); // the mark is on the first one from the start
    // No second click follows a key, so the one OnClickItem has begun to wait for is taken back.
    secondClick = {};
    return TRUE;
}

BOOL CZynRecentFilesListBox::IsSecondClick(CPoint screen)
{
    return secondClick.IsThis(screen);
}

void CZynRecentFilesListBox::OpenCommand(UINT command)
{
    // Posted, so it waits for the message loop, while the close below is sent and done at once.
    if (CWnd* frame = GetMainFrame())
        frame->PostMessage(WM_COMMAND, command);
    CloseBackstageView();
}

void CZynRecentFilesListBox::OpenPath(const CString& path)
{
    const CString kept = path; // of this list, which goes
    CloseBackstageView();
    if (CWinApp* app = AfxGetApp())
        app->OpenDocumentFile(kept);
}

void CZynRecentFilesListBox::OpenFolder(const CString& path)
{
    CWinApp* const app = AfxGetApp();
    if (!app)
        return;
    // Asked while the list still has its window; after the close no member is used.
    CWnd* const frame = GetMainFrame();
    const CString folder = path;
    CloseBackstageView();
    CZynFileDialogEx dialog(TRUE, nullptr, nullptr, OFN_HIDEREADONLY | OFN_FILEMUSTEXIST, nullptr, frame);
    dialog.m_ofn.lpstrInitialDir = folder;
    if (dialog.DoModal() == IDOK)
        app->OpenDocumentFile(dialog.GetPathName());
}

// --- Painting: the name above its folder

int CZynRecentFilesListBox::CalcItemHeight()
{
    // Two lines and half a line for the gaps: 16 gives 40, while 12 gives 30 and the minimum of 36
    // wins at 96 DPI.
    return std::max(LineHeight(this) * 5 / 2, CZynCommonTools::ScaleByDpi(36, this));
}

void CZynRecentFilesListBox::DrawItemContent(CDC* dc, CRect rect, int index)
{
    if (IsCaptionItem(index)) { // the line below the pinned ones
        CZynListBox::DrawItemContent(dc, rect, index);
        return;
    }
    if (const HICON icon = size_t(index) < m_icons.size() ? m_icons[index] : nullptr) {
        const CSize size(CZynCommonTools::ScalePointByDpi(32, 32, this));
        rect.left += CZynCommonTools::ScaleByDpi(3, this);
        ::DrawIconEx(dc->m_hDC, rect.left, rect.top + std::max(0, int(rect.Height() - size.cy) / 2), icon, size.cx,
                     size.cy, 0, nullptr, CZynCommonTools::GetDrawIconFlags(this));
        rect.left += size.cx + 1;
    }
    rect.DeflateRect(CZynCommonTools::ScaleByDpi(10, this), 0);
    CString name;
    GetText(index, name);
    const CString path = GetItemPath(index);
    const CString folder = path.Left(std::max(path.GetLength() - name.GetLength(), 0));
    // The spare height goes above, between and below the lines: 40 with lines of 16 leaves 8, so
    // each gap is 2.
    const int line = LineHeight(this), gap = std::max((rect.Height() - 2 * line) / 3, 0);
    constexpr UINT Format = DT_END_ELLIPSIS | DT_NOPREFIX | DT_SINGLELINE;
    CFont* const oldFont = dc->SelectObject(CZynCommonTools::GetBoldFont(this));
    rect.top += gap;
    dc->DrawText(name, rect, Format);
    dc->SelectObject(oldFont);
    rect.top += line + gap;
    dc->DrawText(folder, rect, Format);
}
