/*
 * A list view whose control is a shell list, with a breadcrumb above it on request. The settings
 * in the public fields are applied while the two controls are made, so a later change of a field
 * does nothing to a list that is already there. The breadcrumb is tied to the list that
 * GetShellList finds at that moment. Edit commands follow the focus to a folder tree, a text field
 * or the list itself, and selection changes in the list are reported through OnSelectionChanged.
 */
#include "controls/ZynShellView.h"

#include <algorithm>

#include "controls/ZynShellBreadcrumb.h"
#include "controls/ZynShellList.h"
#include "controls/ZynShellTree.h"
#include "core/ZynCommonTools.h"
#include "platform/mfc/Ids.h"

IMPLEMENT_DYNCREATE(CZynShellView, CZynListView)

BEGIN_MESSAGE_MAP(CZynShellView, CZynListView)
ON_COMMAND_RANGE(ID_EDIT_COPY, ID_EDIT_CUT, &CZynShellView::OnEditCommand)
ON_COMMAND_RANGE(ID_EDIT_PASTE, ID_EDIT_PASTE, &CZynShellView::OnEditCommand)
END_MESSAGE_MAP()

CZynShellView::CZynShellView()
{
    m_bTabCycling = TRUE;
}

CZynListCtrl* CZynShellView::CreateListCtrl()
{
    return new CZynShellList;
}

// Null if there is no control yet or if it is of another class, so callers test the result with
// AfxGetSafeHwnd, which accepts null.
CZynShellList* CZynShellView::GetShellList() const
{
    return DYNAMIC_DOWNCAST(CZynShellList, GetControl());
}

DWORD CZynShellView::GetListCtrlStyle()
{
    return WS_CHILD | WS_VISIBLE | LVS_REPORT | LVS_SHOWSELALWAYS | (m_bMultipleSelection ? 0 : LVS_SINGLESEL);
}

CWnd* CZynShellView::CreateControl(UINT id)
{
    CWnd* control = CZynListView::CreateControl(id);
    auto* list = DYNAMIC_DOWNCAST(CZynShellList, control);
    // Without a window there is nothing to set up, and the base class's result goes back as it is.
    if (!AfxGetSafeHwnd(list))
        return control;
    list->SetSortAfterFill();
    list->m_bOwnerForEnum = m_bOwnerForEnum;
    if (m_bChangeNotifications)
        list->RegisterNotifications();
    if (m_nHiddenItems == Yes ||
        (m_nHiddenItems == AsTheUserLikes && CZynShellServices::GetExplorerSetting(CZynShellServices::SettingHidden)))
        list->SetEnumFlags(list->GetEnumFlags() | SHCONTF_INCLUDEHIDDEN);
    // The user's setting says "icons only", so it is negated: when it is on, there are no
    // thumbnails.
    if (m_nThumbnails == Yes || (m_nThumbnails == AsTheUserLikes &&
                                 !CZynShellServices::GetExplorerSetting(CZynShellServices::SettingIconsOnly)))
        list->EnableThumbnails();
    return control;
}

CWnd* CZynShellView::CreateTopControl(UINT id, int& height)
{
    if (!m_bBreadcrumb)
        return CZynListView::CreateTopControl(id, height);
    auto* breadcrumb = new CZynShellBreadcrumb;
    breadcrumb->m_bVisualManagerStyle = TRUE;
    if (!breadcrumb->Create(CRect(0, 0, 0, 0), this, id,
                            WS_CHILD | WS_VISIBLE | WS_BORDER | WS_TABSTOP | BRCS_EDITABLE)) {
        delete breadcrumb;
        return nullptr;
    }
    breadcrumb->SetShellList(GetShellList(), TRUE);
    if (m_bChangeNotifications)
        breadcrumb->EnableShellNotifications();
    constexpr int SmallestText = 16;
    // The height is worked out in unscaled units. Text 30 pixels high at a scale of 1.5 counts as
    // 20 and gives 30; text that counts as 13 is raised to 16 and gives 24.
    double scale = CZynCommonTools::GetDpiScale(this);
    int text = int(CZynCommonTools::GetTextHeight(this) / scale + 0.5);
    height = std::max(text, SmallestText) * 3 / 2;
    return breadcrumb;
}

void CZynShellView::OnInitialUpdate()
{
    CZynListView::OnInitialUpdate();
    // The folder that the breadcrumb was sent to before there was a document.
    if (auto* breadcrumb = DYNAMIC_DOWNCAST(CZynShellBreadcrumb, GetTopControl()))
        breadcrumb->SelectItem(breadcrumb->GetSelectedItem());
}

void CZynShellView::OnEditCommand(UINT command)
{
    CZynShellList* list = GetShellList();
    CWnd* focus = GetFocus();
    if (!AfxGetSafeHwnd(list) || !focus)
        return;
    if (auto* tree = DYNAMIC_DOWNCAST(CZynShellTree, focus)) { // its folder is meant
        using Services = CZynShellServices;
        if (CZynShellItemInfo* folder = tree->GetItemInfo(tree->GetSelectedItem()))
            GetShellServices()->InvokeShellCommand(tree, folder->m_pParentFolder, folder->m_pidlRelative.get(),
                                                   command == ID_EDIT_COPY  ? Services::CommandCopy
                                                   : command == ID_EDIT_CUT ? Services::CommandCut
                                                                            : Services::CommandPaste);
        if (command == ID_EDIT_PASTE && AfxGetSafeHwnd(list))
            list->Refresh();
    } else if (focus != list) { // the way to the folder, or a name, is being typed
        focus->SendMessage(command == ID_EDIT_COPY ? WM_COPY : command == ID_EDIT_CUT ? WM_CUT : WM_PASTE);
    } else if (command != ID_EDIT_PASTE) {
        list->CopySelectedItems(command == ID_EDIT_CUT);
    } else {
        // Index -1 stands for all items, so this clears the whole selection before the paste.
        list->SetItemState(-1, 0, LVIS_SELECTED); // the folder that is shown is meant
        list->PasteIntoFolder();
        list->Refresh();
    }
}

BOOL CZynShellView::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    auto* note = reinterpret_cast<NMLISTVIEW*>(lParam);
    CZynShellList* list = GetShellList();
    // The fields after hdr are read only once the sender and the code have matched, since other
    // notifications carry other structures. Old and new state are joined so that losing the
    // selection counts as well as gaining it.
    if (AfxGetSafeHwnd(list) && note->hdr.hwndFrom == list->m_hWnd && note->hdr.code == LVN_ITEMCHANGED &&
        note->uChanged & LVIF_STATE && (note->uNewState | note->uOldState) & LVIS_SELECTED)
        OnSelectionChanged();
    return CZynListView::OnNotify(wParam, lParam, result);
}
