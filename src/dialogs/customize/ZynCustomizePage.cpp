/*
 * Shows the commands of the program by category, with a description, and lets them be dragged
 * away. Choosing a category refills the command list with buttons that belong to the catalogue;
 * the list keeps pointers to them as item data, and the page one to the selected button. The list
 * tells a click from a drag by itself: a press on the selected item is remembered with the mouse
 * captured, and when the mouse has moved far enough, the button is written to an OLE data source
 * and dragged.
 */
#include "dialogs/customize/ZynCustomizePage.h"

#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "bars/toolbars/ZynToolbarDropSource.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynDialog.h"
#include "dialogs/customize/ZynToolbarCustomize.h"
#include "resources/customize/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynCommandsListBox, CZynListBox)
IMPLEMENT_DYNAMIC(CZynCustomizePage, CZynPropertyPage)

BEGIN_MESSAGE_MAP(CZynCommandsListBox, CZynListBox)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(CZynCustomizePage, CZynPropertyPage)
ON_LBN_SELCHANGE(IDC_CATEGORIES, &CZynCustomizePage::OnSelectCategory)
ON_LBN_SELCHANGE(IDC_COMMANDS, &CZynCustomizePage::OnSelectCommand)
END_MESSAGE_MAP()

// --- The list of commands

CZynCommandsListBox::~CZynCommandsListBox()
{
    if (m_hcurDrag)
        ::DestroyCursor(m_hcurDrag);
}

CZynToolbarButton* CZynCommandsListBox::GetButton(int item)
{
    // GetCurSel returns a negative value when nothing is selected, and callers pass it on as it
    // is.
    return item < 0 ? nullptr : reinterpret_cast<CZynToolbarButton*>(GetItemData(item));
}

int CZynCommandsListBox::CalcItemHeight()
{
    // Menu images get 6 pixels to spare: a height of 16 asks for 22, and the text's height counts
    // if it is larger.
    return std::max(CZynListBox::CalcItemHeight(), int(CZynToolBar::GetMenuImageSize(this).cy) + 6);
}

void CZynCommandsListBox::FillBackground(CDC* dc, CRect rect, COLORREF& textColor)
{
    // The flag is shared by all drawing of the visual manager, so it is set just around this call.
    CZynValueScope look(CZynVisualManager::m_bToolbarLookInLists, m_bVisualManagerStyle);
    textColor = Theme().DrawCustomizeSelectionFrame(dc, rect, FALSE);
}

BOOL CZynCommandsListBox::OnCustomDrawItem(CDC* dc, int index, CRect rect, CRect, BOOL, BOOL selected, BOOL)
{
    CZynToolbarButton* button = GetButton(index);
    if (!button)
        return FALSE;
    // The item may tell more than the button's own text.
    CString name;
    GetText(index, name);
    // The button draws its own text, so it is lent the item's name meanwhile; the catalogue's
    // button isn't to keep it.
    CZynValueScope text(button->m_strText, name);
    CZynValueScope look(CZynVisualManager::m_bToolbarLookInLists, m_bVisualManagerStyle);
    CRect client;
    GetClientRect(client);
    rect.left = client.left; // the column of images goes on below the items
    rect.right = client.right;
    Theme().DrawCustomizeSelectionFrame(dc, rect, FALSE);
    button->OnDrawOnCustomizeList(dc, rect, selected);
    return TRUE;
}

void CZynCommandsListBox::OnLButtonDown(UINT flags, CPoint point)
{
    // The base class reports a new selection to the parent, which may destroy this window, so the
    // handle is kept for the test.
    const HWND window = m_hWnd;
    CZynListBox::OnLButtonDown(flags, point);
    if (!::IsWindow(window))
        return;
    CRect item;
    // A press on the empty space below the items, or with nothing selected, doesn't begin a drag.
    if (GetCurSel() < 0 || GetItemRect(GetCurSel(), item) == LB_ERR || !item.PtInRect(point))
        return;
    // Must come before m_ptPress is set: OnLButtonUp hands the message to the list box only while
    // no press is remembered. The list box also gives up its capture then, so SetCapture has to
    // follow.
    SendMessage(WM_LBUTTONUP, flags, MAKELPARAM(point.x, point.y)); // the list would scroll along
    m_ptPress = point;
    SetCapture(); // a quick hand is outside at its first move
}

void CZynCommandsListBox::OnLButtonUp(UINT flags, CPoint point)
{
    // The list box had its release when the button went down, so the real one only ends the
    // waiting for a drag.
    if (std::exchange(m_ptPress, CPoint(-1, -1)) != CPoint(-1, -1))
        ReleaseCapture();
    else
        CZynListBox::OnLButtonUp(flags, point);
}

void CZynCommandsListBox::OnMouseMove(UINT flags, CPoint point)
{
    // The button was released without this window hearing of it. The press is forgotten, and the
    // move is treated as an ordinary one below.
    if (m_ptPress != CPoint(-1, -1) && !(flags & MK_LBUTTON)) {
        m_ptPress = CPoint(-1, -1);
        ReleaseCapture();
    }
    if (m_ptPress == CPoint(-1, -1)) {
        CZynListBox::OnMouseMove(flags, point);
        return;
    }
    if (!CZynCommonTools::IsDragDistanceExceeded(m_ptPress, point))
        return;
    // The press is over before the drag starts, since DoDragDrop runs its own message loop and
    // captures the mouse itself.
    m_ptPress = CPoint(-1, -1);
    ReleaseCapture();
    CRect item;
    const int selected = GetCurSel();
    if (selected >= 0 && GetItemRect(selected, item) != LB_ERR)
        DragCommand(selected, item);
}

void CZynCommandsListBox::DragCommand(int item, const CRect& itemRect)
{
    CZynToolbarButton* button = GetButton(item);
    if (!button)
        return;
    COleDataSource source;
    {
        // The mark is to be in the dragged data, not to stay on the catalogue's button.
        CZynValueScope isNew(button->m_bNewCommand, TRUE);
        if (!button->PrepareDrag(source))
            return;
    }
    // Emptied first, so that a button without a description doesn't show that of the last drag.
    CZynToolBar::m_strPendingDescription.Empty();
    button->GetCustomDescription(CZynToolBar::m_strPendingDescription);
    CRect start = itemRect;
    // DoDragDrop expects screen coordinates, and begins the drag only when the mouse leaves this
    // rectangle, that is, the item.
    ClientToScreen(start);
    CZynToolbarDropSource cursors;
    source.DoDragDrop(DROPEFFECT_COPY | DROPEFFECT_MOVE, start, &cursors);
}

// --- The page

CZynCustomizePage::CZynCustomizePage() : CCustomizePageBase(IDD_CUSTOMIZE_COMMANDS) {}

void CZynCustomizePage::DoDataExchange(CDataExchange* dx)
{
    CCustomizePageBase::DoDataExchange(dx);
    DDX_Control(dx, IDC_CATEGORIES, m_wndCategories);
    DDX_Control(dx, IDC_COMMANDS, m_wndCommands);
    DDX_Text(dx, IDC_COMMAND_DESCRIPTION, m_strDescription);
}

BOOL CZynCustomizePage::OnInitDialog()
{
    CCustomizePageBase::OnInitDialog();
    using Layout = CZynStaticLayout;
    // The lists share new width equally: when the page grows by 40, the categories get 20 wider,
    // and the commands move 20 to the right and get 20 wider.
    const CPoint half(50, 0), halfWide(50, 100);
    Anchor({IDC_CATEGORIES}, Layout::None, Layout::Both, CPoint(0, 0), halfWide);
    Anchor({IDC_COMMANDS}, Layout::Horizontal, Layout::Both, half, halfWide);
    Anchor({IDC_COMMAND_DESCRIPTION}, Layout::Vertical, Layout::Horizontal);
    Anchor({IDC_LABEL_1}, Layout::Horizontal, Layout::None, halfWide);
    Anchor({IDC_LABEL_2}, Layout::Vertical, Layout::None);

    if (const CZynToolbarCustomize* sheet = GetCustomizeSheet())
        sheet->FillCategoriesListBox(m_wndCategories);
    m_wndCategories.SetCurSel(0);
    // SetCurSel sends no notification, so the page sends itself one. Being posted, it arrives
    // after the dialog has been set up.
    PostMessage(WM_COMMAND, MAKEWPARAM(IDC_CATEGORIES, LBN_SELCHANGE), LPARAM(m_wndCategories.m_hWnd));
    return TRUE;
}

void CZynCustomizePage::OnSelectCategory()
{
    const CZynToolbarCustomize* sheet = GetCustomizeSheet();
    const int selected = m_wndCategories.GetCurSel();
    if (selected < 0 || !sheet)
        return;
    CWaitCursor wait;
    const CCommandCatalogue& catalogue = sheet->GetCatalogue();
    // Item data are the addresses of the catalogue's categories, which is why comparing addresses
    // is enough to recognise the one with all commands.
    const auto& category = *reinterpret_cast<CCommandCatalogue::Category*>(m_wndCategories.GetItemData(selected));
    const BOOL isSorted = &category == &catalogue.GetAllCommands();
    m_wndCommands.SetRedraw(FALSE);
    m_wndCommands.ResetContent();
    // The old items are gone; OnSelectCommand sets the new selection at the end.
    m_pSelected = nullptr;
    for (const auto& button : category.buttons) {
        // A command counts as having a user's image only if the first lookup finds none and the
        // second one, with TRUE, does.
        button->m_bUserButton =
            button->m_nID != UINT(-1) && GetCmdImage(button->m_nID) < 0 && GetCmdImage(button->m_nID, TRUE) >= 0;
        const CString name = catalogue.GetButtonName(category, *button);
        int place = isSorted ? 0 : -1;
        // Finds the first name that is greater: with Copy and Open listed, New goes to place 1. If
        // none is, place ends at the count and the name is appended. Compare tells upper from
        // lower case. Other categories keep their order, as -1 appends.
        for (CString text; isSorted && place < m_wndCommands.GetCount(); place++) {
            m_wndCommands.GetText(place, text);
            if (text.Compare(name) > 0)
                break;
        }
        const int item = m_wndCommands.InsertString(place, name);
        m_wndCommands.SetItemData(item, DWORD_PTR(button.get()));
    }
    if (m_wndCommands.GetCount() > 0)
        m_wndCommands.SetCurSel(0);
    m_wndCommands.SetRedraw(TRUE);
    m_wndCommands.Invalidate();
    // Called directly, because SetCurSel doesn't notify. For an empty category it clears the
    // description and the selected button.
    OnSelectCommand();
}

void CZynCustomizePage::OnSelectCommand()
{
    m_pSelected = m_wndCommands.GetButton(m_wndCommands.GetCurSel());
    m_strDescription.Empty();
    if (m_pSelected)
        m_strDescription = m_pSelected->m_nID ? GetCommandDescription(m_pSelected->m_nID) : m_pSelected->m_strText;
    UpdateData(FALSE);
}
