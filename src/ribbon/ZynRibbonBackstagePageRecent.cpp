/*
 * Lays out and paints a dialog page that lists recent files and, if the mode asks for them, recent
 * folders beside them. OnInitDialog reads the mode, fills the lists and ties the controls to the
 * layout, so the mode has to be set before the page is created. The captions are drawn by
 * DrawCaptions, which serves both ordinary painting and WM_PRINTCLIENT.
 */
#include "ribbon/ZynRibbonBackstagePageRecent.h"

#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "dialogs/ZynControlsLayout.h"
#include "platform/mfc/DialogItem.h"
#include "resources/ribbon/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonBackstagePageRecent, CZynDialog)

BEGIN_MESSAGE_MAP(CZynRibbonBackstagePageRecent, CZynDialog)
ON_WM_PAINT()
ON_MESSAGE(WM_PRINTCLIENT, &CZynRibbonBackstagePageRecent::OnPrintClient)
END_MESSAGE_MAP()

CZynRibbonBackstagePageRecent::CZynRibbonBackstagePageRecent() : CZynDialog(IDD_RECENT_PAGE)
{
    EnableControlsLayout(TRUE, nullptr, FALSE);
    // Folder mode is set here so that it is already in place when OnInitDialog refreshes the list.
    m_folders.SetFolderMode(TRUE);
}

BOOL CZynRibbonBackstagePageRecent::Create(UINT templateID, CWnd* parentWnd)
{
    return CZynDialog::Create(templateID ? templateID : IDD_RECENT_PAGE, parentWnd);
}

void CZynRibbonBackstagePageRecent::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    DDX_Control(dx, IDC_RECENT_FILES, m_files);
    DDX_Control(dx, IDC_RECENT_FOLDERS, m_folders);
}

BOOL CZynRibbonBackstagePageRecent::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    const BOOL hasFolders = (m_nMode & ShowFolders) != 0, hasPins = (m_nMode & ShowPins) != 0;
    m_files.EnablePins(hasPins);
    m_files.Refresh();
    using Layout = CZynStaticLayout;
    // Shares of the page's growth, across and down. With folders, a page that gets 200 pixels
    // wider gives 100 to the files, and the folders move by 100 and grow by 100; without them the
    // files take all 200.
    const POINT half{50, 100}, all{100, 100};
    const POINT& share = hasFolders ? half : all;
    // Null if the page has another kind of layout; anchor then does nothing.
    auto* const layout = DYNAMIC_DOWNCAST(CZynStaticLayout, GetDialogSupport()->GetControlsLayout());
    const auto anchor = [&](int id, int move, int size, const POINT& moveShare, const POINT& sizeShare) {
        if (layout)
            layout->AddControlByID(id, move, size, &moveShare, &sizeShare);
    };
    if (hasFolders) {
        m_folders.EnablePins(hasPins);
        m_folders.Refresh();
        anchor(IDC_RECENT_FOLDERS_CAPTION, Layout::Horizontal, Layout::None, half, all);
        anchor(IDC_RECENT_FOLDERS_LINE, Layout::Horizontal, Layout::Horizontal, half, half);
        anchor(IDC_RECENT_FOLDERS, Layout::Horizontal, Layout::Both, half, half);
        anchor(IDC_RECENT_DIVIDER, Layout::Horizontal, Layout::Vertical, half, all);
    } else {
        // Without folders the files reach to the right edge of the folders' list: with that edge
        // at 610 and the files' left at 10, the width becomes 600. The height stays.
        CRect folders;
        m_folders.GetWindowRect(folders);
        ScreenToClient(folders);
        for (const int id : {IDC_RECENT_FILES, IDC_RECENT_FILES_LINE}) {
            CRect rect;
            DialogItem(*this, id).GetWindowRect(rect);
            ScreenToClient(rect);
            DialogItem(*this, id).SetWindowPos(nullptr, 0, 0, folders.right - rect.left, rect.Height(),
                                               SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
        }
        for (const int id :
             {IDC_RECENT_FOLDERS_CAPTION, IDC_RECENT_FOLDERS_LINE, IDC_RECENT_FOLDERS, IDC_RECENT_DIVIDER}) {
            DialogItem(*this, id).EnableWindow(FALSE);
            DialogItem(*this, id).ShowWindow(SW_HIDE);
        }
    }
    anchor(IDC_RECENT_FILES_CAPTION, Layout::None, Layout::Horizontal, all, share);
    anchor(IDC_RECENT_FILES_LINE, Layout::None, Layout::Horizontal, all, share);
    anchor(IDC_RECENT_FILES, Layout::None, Layout::Both, all, share);
    return TRUE;
}

void CZynRibbonBackstagePageRecent::DrawCaptions(CDC* dc)
{
    CFont* const oldFont = dc->SelectObject(CZynCommonTools::GetLargeFont(this));
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(Theme().GetLinkColor());
    for (const int id : {IDC_RECENT_FILES_CAPTION, IDC_RECENT_FOLDERS_CAPTION}) {
        // The hidden control still has its text and rectangle, so the mode is tested here too.
        if (id == IDC_RECENT_FOLDERS_CAPTION && !(m_nMode & ShowFolders))
            continue;
        CString text;
        GetDlgItemText(id, text);
        if (m_Support.IsTranslated())
            GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::ControlValue);
        CRect rect;
        DialogItem(*this, id).GetWindowRect(rect);
        ScreenToClient(rect);
        // Text that is too wide ends in an ellipsis, while DT_NOCLIP lets the large font be taller
        // than the control's rectangle.
        dc->DrawText(text, rect, DT_END_ELLIPSIS | DT_NOCLIP | DT_SINGLELINE);
    }
    // The DC may be the caller's, as in OnPrintClient, so it gets its font back.
    dc->SelectObject(oldFont);
}

void CZynRibbonBackstagePageRecent::OnPaint()
{
    CPaintDC dc(this);
    DrawCaptions(&dc);
}

LRESULT CZynRibbonBackstagePageRecent::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    // The DC comes with the message and belongs to the sender, so it is not released here.
    if (lParam & PRF_CLIENT)
        DrawCaptions(CDC::FromHandle(HDC(wParam)));
    return 0;
}
