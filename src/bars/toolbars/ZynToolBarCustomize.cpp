// How users arrange the buttons of a toolbar: selecting, dragging, dropping and resizing them.
#include "dialogs/customize/ZynToolbarCustomize.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "bars/toolbars/ZynToolbarDropSource.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "dialogs/customize/ZynButtonAppearanceDlg.h"
#include "frames/ZynFrameSupport.h"
#include "resources/bars/Ids.h"

// Lets users rearrange a bar in place. A press in customize mode reaches BeginCustomizingButton,
// which starts a width change, carried on by TrackWidthChange and EndWidthChange, or runs an OLE
// drag until the drop. The bar under the drag finds the place with FindDropIndex, keeps it in
// m_nDropIndex and m_rectDrop, and inserts a button made from the dragged data in OnDrop;
// m_pDragButton tells whether the drag began in the same bar. The context menu acts on m_nSelected
// through OnCustomizeCommand. Layout calls may destroy the window, so a saved handle is tested
// after them.
void CZynToolBar::OnCustomizeMode(BOOL on)
{
    m_nPressed = m_nHot = m_nSelected = -1;
    m_bOverGripper = FALSE;
    const HWND hwnd = m_hWnd;
    for (int i = 0; ::IsWindow(hwnd) && i < GetCount(); i++) {
        CZynToolbarButton* button = GetButton(i);
        button->OnCancelMode();
        // Cancelling may remove the button, so its pointer is used again only if it still stands
        // at this index.
        if (GetButton(i) == button && !button->IsDisabled())
            button->EnableWindow(!on);
    }
}

// The button that is being customized belongs to one bar at a time.
void CZynToolBar::SetSelectedToolBar(CZynToolBar* bar)
{
    if (bar)
        bar->OnArranged();
    CZynToolBar* old = std::exchange(m_pSelectedToolBar, bar);
    // Choosing the same bar again keeps its selected button; only a bar that loses its place drops
    // the index.
    if (old && old != bar)
        old->InvalidateButton(std::exchange(old->m_nSelected, -1));
}

// --- The customize button

BOOL CZynToolBar::EnableCustomizeButton(BOOL on, int command, const CString& text, BOOL addOrRemove, int look)
{
    // Fitting to the fixed layout is needed when the look changes or the button comes or goes. A
    // new command or text on an existing button with the same look doesn't ask for it.
    const BOOL isRefit = look != m_nCustomizeLook || (on != FALSE) != (m_pCustomizeButton != nullptr);
    m_bAddOrRemoveButtons = addOrRemove;
    m_nCustomizeLook = look;
    if (!on) {
        if (!m_pCustomizeButton)
            return TRUE;
        m_Buttons.RemoveTail();
        delete std::exchange(m_pCustomizeButton, nullptr);
    } else if (m_pCustomizeButton) {
        m_pCustomizeButton->m_nCommand = command;
        m_pCustomizeButton->m_strCommandText = text;
    } else {
        auto button = std::make_unique<CCustomizeButton>(command, text);
        if (InsertButtonObject(button.get()) < 0)
            return FALSE;
        m_pCustomizeButton = button.release();
    }
    if (!GetSafeHwnd())
        return TRUE;
    const HWND hwnd = m_hWnd;
    AdjustSizeImmediate();
    if (isRefit && ::IsWindow(hwnd))
        FitToFixedLayout();
    if (!::IsWindow(hwnd))
        return TRUE;
    if (CZynMiniFrameWnd* frame = GetParentMiniFrame(TRUE)) // there the caption has the menu
        frame->SetCaptionButtons(
            CZynMiniFrameWnd::CloseButton |
            (on && (addOrRemove || HasVisibleCustomizeButton()) ? DWORD(CZynMiniFrameWnd::MenuButton) : 0));
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME);
    return TRUE;
}

BOOL CZynToolBar::EnableCustomizeButton(BOOL on, int command, UINT textId, BOOL addOrRemove, int look)
{
    CString text;
    text.LoadString(textId);
    return EnableCustomizeButton(on, command, text, addOrRemove, look);
}

void CZynToolBar::EnableTextLabels(BOOL on)
{
    if (m_bMenuMode || m_bTextLabels == on)
        return;
    m_bTextLabels = on;
    AdjustSizeImmediate();
}

BOOL CZynToolBar::IsUserDefinedToolbar() const
{
    const CZynFrameSupport* frame = GetSafeHwnd() ? CZynFrameSupport::Of(GetTopLevelFrame()) : nullptr;
    return frame && frame->IsUserToolbar(this);
}

// --- The menu of a button

void CZynToolBar::OnContextMenu(CWnd* window, CPoint point)
{
    if (m_bCustomizeMode && m_bLocked) {
        ::MessageBeep(UINT(-1));
        return;
    }
    if (m_bCaptured || m_bChangingWidth)
        return;
    InvalidateButton(std::exchange(m_nHighlighted, -1));
    // Windows passes (-1, -1) when the keyboard asks for the menu; then there is no mouse position
    // and the selected button is meant.
    const BOOL isFromKeyboard = point == CPoint(-1, -1);
    if (!m_bCustomizeMode) {
        if (isFromKeyboard && m_nHot >= 0)
            Deactivate();
        CZynBaseToolBar::OnContextMenu(window, point);
        return;
    }

    if (!TakeFocus(this))
        return;
    CPoint client = point;
    ScreenToClient(&client);
    const int hit = isFromKeyboard ? m_nSelected : HitTest(client);
    SetSelectedToolBar(this);
    InvalidateButton(std::exchange(m_nSelected, hit));
    CZynToolbarButton* button = InvalidateButton(hit);
    if (!button)
        return;
    if (!button->CanBeCustomized() || !button->CanBeDragged()) {
        m_nSelected = -1;
        return;
    }
    if (isFromKeyboard) {
        point = CPoint(5, 5);
        ClientToScreen(&point);
    }
    CMenu menu;
    {
        CZynResourceScope scope;
        if (!menu.LoadMenu(IDR_ZYN_CUSTOMIZE_BUTTON))
            return;
    }
    CMenu* items = menu.GetSubMenu(0);
    if (!items || !EnableContextMenuItems(button, items))
        return;
    UpdateWindow(); // shows whose menu it is
    items->TrackPopupMenu(TPM_RIGHTBUTTON, point.x, point.y, this);
}

// Fits the menu to the button's state. If OnCustomizeMenu returns TRUE, the image and text items
// are left as the button set them, and only the group item is dealt with here.
BOOL CZynToolBar::EnableContextMenuItems(CZynToolbarButton* button, CMenu* menu)
{
    auto gray = [menu](UINT item) { menu->EnableMenuItem(item, MF_BYCOMMAND | MF_GRAYED); };
    if (!button->OnCustomizeMenu(menu)) {
        if (!button->m_bImage || button->GetImage() < 0)
            gray(IDC_ZYN_BUTTON_COPY_IMAGE);
        if (!button->HasCommand() || button->m_bLocked)
            gray(IDC_ZYN_BUTTON_RESET);
        const BOOL isTextBelow = button->m_bTextBelow && IsHorizontal();
        const BOOL hasText = button->m_bText || isTextBelow;
        // Text below counts as text, so together with an image it checks the item for both. A
        // button without text gets the image item, even if it shows no image.
        menu->CheckMenuItem(!hasText           ? IDC_ZYN_BUTTON_IMAGE
                            : button->m_bImage ? IDC_ZYN_BUTTON_IMAGE_TEXT
                                               : IDC_ZYN_BUTTON_TEXT,
                            MF_BYCOMMAND | MF_CHECKED);
        // ShowOnButton changes m_bText but not m_bTextBelow, so choosing the image alone wouldn't
        // remove this text.
        if (isTextBelow)
            gray(IDC_ZYN_BUTTON_IMAGE);
        if (IsMenuModeBar(button) || button->m_nID == UINT(-1)) {
            for (UINT item : {IDC_ZYN_BUTTON_IMAGE, IDC_ZYN_BUTTON_TEXT, IDC_ZYN_BUTTON_IMAGE_TEXT})
                gray(item);
            button->m_bText = TRUE;
        }
    }
    // The first button and one after a hidden button can't start a group; a separator right before
    // it means that it does already.
    const CZynToolbarButton* previous = GetButton(ButtonToIndex(button) - 1);
    if (!previous || !previous->m_bVisible)
        gray(IDC_ZYN_BUTTON_START_GROUP);
    else if (previous->IsSeparator())
        menu->CheckMenuItem(IDC_ZYN_BUTTON_START_GROUP, MF_BYCOMMAND | MF_CHECKED);
    return TRUE;
}

namespace
{

// TRUE: the button is another now, and still here.
BOOL EditAppearance(CZynToolBar& bar, CZynToolbarButton& button)
{
    const HWND hwnd = bar.m_hWnd;
    if (button.m_strText.IsEmpty())
        bar.SetDefaultButtonText(&button);
    CZynButtonAppearanceDlg dialog(&button, button.m_nID == UINT(-1) ? nullptr : CZynToolBar::GetUserImages(),
                                   &CZynToolBar::GetScaledUserImages(), &bar, 0, bar.m_bMenuMode);
    // The dialog runs a message loop in which the bar or the button may go. The window is tested
    // first, since ButtonToIndex needs a living bar.
    return dialog.DoModal() == IDOK && ::IsWindow(hwnd) && bar.ButtonToIndex(&button) >= 0;
}

// Sets the flags first and asks for an image only if one is wanted and missing. If the user
// cancels, the old flags come back; if the bar or the button has gone, neither is touched.
void ShowOnButton(CZynToolBar& bar, CZynToolbarButton& button, BOOL text, BOOL image)
{
    const HWND hwnd = bar.m_hWnd;
    const BOOL oldText = std::exchange(button.m_bText, text), oldImage = std::exchange(button.m_bImage, image);
    if (image && button.GetImage() < 0 && !EditAppearance(bar, button)) {
        if (::IsWindow(hwnd) && bar.ButtonToIndex(&button) >= 0) {
            button.m_bText = oldText;
            button.m_bImage = oldImage;
        }
        return;
    }
    // With no text to show and no default to take, the button falls back to its image instead of
    // becoming blank.
    if (button.m_bText && button.m_strText.IsEmpty() && !bar.SetDefaultButtonText(&button)) {
        ::MessageBeep(UINT(-1));
        button.m_bText = FALSE;
        button.m_bImage = TRUE;
    }
}

}

void CZynToolBar::OnCustomizeCommand(UINT command)
{
    CZynToolbarButton* button = GetButton(m_nSelected);
    if (!button)
        return;
    const HWND hwnd = m_hWnd;
    switch (command) {
    case IDC_ZYN_BUTTON_RESET: ResetButton(*button); break;
    case IDC_ZYN_BUTTON_COPY_IMAGE: {
        CZynImageStrip* images = button->m_bUserButton ? m_pUserImages : &GetImages().m_images;
        if (images)
            images->CopyToClipboard(button->GetImage());
        return;
    }
    // The selection is cleared before the removal, so that it doesn't point at whatever moves into
    // the gap.
    case IDC_ZYN_BUTTON_DELETE: RemoveButton(std::exchange(m_nSelected, -1)); break;
    case IDC_ZYN_BUTTON_APPEARANCE:
        if (!EditAppearance(*this, *button))
            return;
        break;
    case IDC_ZYN_BUTTON_IMAGE: ShowOnButton(*this, *button, FALSE, TRUE); break;
    case IDC_ZYN_BUTTON_TEXT: ShowOnButton(*this, *button, TRUE, FALSE); break;
    case IDC_ZYN_BUTTON_IMAGE_TEXT: ShowOnButton(*this, *button, TRUE, TRUE); break;
    case IDC_ZYN_BUTTON_START_GROUP: {
        // Works as a switch: a separator before the button goes, or else one comes. Inserting at 3
        // moves the button to 4, and m_nSelected goes with it.
        const CZynToolbarButton* previous = GetButton(m_nSelected - 1);
        if (previous && previous->IsSeparator())
            RemoveButton(m_nSelected - 1);
        else if (InsertSeparator(m_nSelected) >= 0)
            m_nSelected++;
        break;
    }
    default: return;
    }
    if (!::IsWindow(hwnd))
        return;
    AdjustSizeImmediate();
    if (::IsWindow(hwnd))
        FitToFixedLayout();
    if (::IsWindow(hwnd))
        Invalidate();
}

// Goes back to the default image of the command if m_mapDefaultImages has one, dropping the
// user's; without one the button shows text only.
void CZynToolBar::ResetButton(CZynToolbarButton& button)
{
    int image = CZynToolbarButton::NoImage;
    if (m_mapDefaultImages.Lookup(button.m_nID, image)) {
        button.m_bUserButton = FALSE;
        GetCommandManager()->ClearUserCmdImage(button.m_nID);
        button.SetImage(image);
        button.m_bImage = TRUE;
    } else {
        button.m_bImage = FALSE;
    }
    button.m_bText = m_bMenuMode || !button.m_bImage;
    SetDefaultButtonText(&button);
    GetCommandManager()->EnableMenuItemImage(button.m_nID, TRUE);
}

void CZynToolBar::OnShowWindow(BOOL show, UINT status)
{
    CZynBaseToolBar::OnShowWindow(show, status);
    if (CZynToolbarCustomize* sheet = CZynToolbarCustomize::GetOpenSheet())
        sheet->OnShowToolBar(this, show);
    if (m_bCustomizeMode && !m_bLocked && !show && m_pSelectedToolBar == this)
        SetSelectedToolBar(nullptr);
}

// --- Two rows

BOOL CZynToolBar::IsInPartnerRow() const
{
    // Bars that aren't docked have no row; without the second test two of them would compare null
    // with null and seem to share one.
    return m_pPartner && GetDockBarRow() && GetDockBarRow() == m_pPartner->GetDockBarRow();
}

BOOL CZynToolBar::IsPartnerOnSameDockBar() const
{
    return m_pPartner && GetParentDockBar() && GetParentDockBar() == m_pPartner->GetParentDockBar();
}

// Does nothing unless both bars are on one dock bar in different rows. m_bPartnerJoins says which
// one moves; the other keeps its row.
void CZynToolBar::JoinPartnerRow()
{
    if (!IsPartnerOnSameDockBar() || IsInPartnerRow())
        return;
    CZynToolBar *moving = m_bPartnerJoins ? m_pPartner : this, *staying = m_bPartnerJoins ? this : m_pPartner;
    CZynDockBarRow* row = staying->GetDockBarRow();
    moving->GetDockBarRow()->RemoveControlBar(moving);
    row->AddControlBar(moving, ZYN_DOCK_UNKNOWN, nullptr, TRUE);
}

void CZynToolBar::SplitPartnerRow()
{
    if (!IsInPartnerRow())
        return;
    CZynToolBar* moving = m_bPartnerJoins ? m_pPartner : this;
    CZynDockBar* dockBar = GetParentDockBar();
    CZynDockBarRow* row = GetDockBarRow();
    // The place after the shared row is found while the bar is still in it. GetNext steps past the
    // row and gives null after the last one.
    POSITION next = dockBar->GetRows().Find(row);
    dockBar->GetRows().GetNext(next);
    row->RemoveControlBar(moving);
    const CSize size = moving->CalcFixedLayout(FALSE, moving->IsHorizontal());
    if (CZynDockBarRow* own = dockBar->AddRow(next, moving->IsHorizontal() ? size.cy : size.cx))
        own->AddControlBar(moving, ZYN_DOCK_UNKNOWN, nullptr, TRUE);
}

// --- Dragging a button away

BOOL CZynToolBar::BeginCustomizingButton(int hit, UINT flags, CPoint point)
{
    // hit must be the index of a button, as the pointer is used untested. The button is either
    // stretched by its edge, dragged through OLE or just clicked, and the last two are told apart
    // only after DoDragDrop returns.
    const HWND hwnd = m_hWnd;
    CZynToolbarButton* button = GetButton(hit);
    InvalidateButton(std::exchange(m_nSelected, hit));
    if (!button->CanBeCustomized()) {
        m_nSelected = -1;
        return FALSE;
    }
    InvalidateButton(hit);
    UpdateWindow();
    if (!m_bAltDrag && IsOverWidthEdge(point)) {
        m_bChangingWidth = TRUE;
        m_rectTrack = button->GetRect();
        m_hwndLastCapture = AfxGetSafeHwnd(SetCapture());
        ::SetCursor(CZynCommonTools::GetSizingCursor(TRUE, this));
        return TRUE;
    }
    const BOOL wasDropped = button->IsDroppedDown();
    if (!button->CanBeDragged() || !button->OnBeginDrag())
        return FALSE;

    COleDataSource source;
    if (!button->PrepareDrag(source))
        return FALSE;
    // If the drop lands in this same bar, OnDrop gives the description to the new button.
    button->GetCustomDescription(m_strPendingDescription);
    ShowCommandMessageString(button->m_nID);
    m_pDragButton = button;
    m_ptStartDrag = point;
    m_bDragCopy = (flags & MK_CONTROL) != 0;
    // OnDragOver refuses drops outside customize mode, so a drag with Alt switches it on for its
    // length.
    CZynValueScope customizing(m_bCustomizeMode, m_bCustomizeMode || m_bAltDrag);
    CRect start = button->GetRect();
    ClientToScreen(start);
    CZynToolbarDropSource cursors;
    // The drag begins only when the mouse leaves start. By the time this returns, a drop on this
    // bar has already run OnDrop.
    const DROPEFFECT effect = source.DoDragDrop(DROPEFFECT_COPY | DROPEFFECT_MOVE, start, &cursors);
    if (!::IsWindow(hwnd))
        return TRUE;
    // A move inside the bar has taken the button away already.
    const BOOL isMine = m_pDragButton == button && ButtonToIndex(button) >= 0;
    m_pDragButton = nullptr;
    m_ptStartDrag = CPoint(-1, -1);
    if (!isMine)
        return TRUE;
    CPoint end;
    ::GetCursorPos(&end);
    ScreenToClient(&end);
    const int index = ButtonToIndex(button);
    CRect client;
    GetClientRect(client);
    // By another bar, or dropped beside all.
    const BOOL isTaken = effect != DROPEFFECT_NONE || (!cursors.m_bCancelled && !client.PtInRect(end));
    // A drop outside the bar counts as taken even if no target accepted it, unless the drag was
    // cancelled. So letting go over the desktop removes the button, if CanRemoveDraggedButton
    // agrees, while a cancelled drag lands here and is treated like a click.
    if (button->GetRect().PtInRect(end) || !cursors.m_bDragStarted || !isTaken) {
        m_nHighlighted = -1;
        if (!wasDropped)
            SetHighlightedButton(index); // opens a menu, so that it can be arranged
        if (!::IsWindow(hwnd) || ButtonToIndex(button) != index)
            return TRUE;
        m_nHot = m_nHighlighted = index;
    } else if (!(effect & DROPEFFECT_COPY) && !m_bDragCopy && CanRemoveDraggedButton(button, effect)) {
        RemoveButton(index);
        AdjustSizeImmediate();
        if (::IsWindow(hwnd))
            FitToFixedLayout();
    }
    if (::IsWindow(hwnd))
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME);
    return TRUE;
}

// --- Changing the width of a control

namespace
{
// Both are scaled to the screen before use. EdgeWidth is the zone at a control's right edge that
// can be grabbed, and also the shortest movement that counts as a change; LeastWidth is the
// narrowest a control can be made.
constexpr int EdgeWidth = 6, LeastWidth = 5;
}

BOOL CZynToolBar::IsOverWidthEdge(CPoint point) const
{
    const CZynToolbarButton* button = GetButton(m_nSelected);
    if (!button || !button->CanBeStretched() || m_pSelectedToolBar != this)
        return FALSE;
    CRect rect = button->GetRect();
    // Unscaled, a button from 100 to 180 can be grabbed from 174 to 179, as PtInRect leaves out
    // the right edge.
    rect.left = rect.right - CZynCommonTools::ScaleByDpi(EdgeWidth, this);
    return rect.PtInRect(point);
}

void CZynToolBar::TrackWidthChange(CPoint point)
{
    ::SetCursor(CZynCommonTools::GetSizingCursor(TRUE, this));
    // Too narrow: the frame stays at the last width that was allowed.
    if (point.x < m_rectTrack.left + CZynCommonTools::ScaleByDpi(LeastWidth, this))
        return;
    const CRect old = m_rectTrack;
    m_rectTrack.right = point.x;
    CClientDC dc(this);
    dc.DrawDragRect(m_rectTrack, CSize(2, 2), old, CSize(2, 2));
}

void CZynToolBar::EndWidthChange(CPoint point)
{
    CZynToolbarButton* button = GetButton(m_nSelected);
    const HWND hwnd = m_hWnd;
    m_bChangingWidth = FALSE;
    GiveCaptureBack();
    m_rectTrack.SetRectEmpty();
    if (button) {
        const CRect rect = button->GetRect();
        // Unscaled, a button from 100 to 180 that is let go at 184 stays as it is, since 4 is
        // within the edge zone; at 200, OnSize gets 100.
        const int width = point.x - rect.left;
        if (width >= CZynCommonTools::ScaleByDpi(LeastWidth, this) &&
            std::abs(point.x - rect.right) > CZynCommonTools::ScaleByDpi(EdgeWidth, this)) {
            button->OnSize(width);
            AdjustSizeImmediate();
        }
    }
    if (!::IsWindow(hwnd))
        return;
    Invalidate();
    FitToFixedLayout();
}

// Ends the change without OnSize, so the control keeps its width.
void CZynToolBar::CancelWidthChange()
{
    if (!m_bChangingWidth)
        return;
    m_bChangingWidth = FALSE;
    m_rectTrack.SetRectEmpty();
    GiveCaptureBack();
    Invalidate();
}

// --- Dropping a button

DROPEFFECT CZynToolBar::OnDragEnter(COleDataObject* data, DWORD keyState, CPoint point)
{
    if (m_bAlwaysOperate)
        return DROPEFFECT_NONE;
    // OnDrop refuses while this is -1, that is, until OnDragOver has found a place.
    m_nDropIndex = -1;
    return OnDragOver(data, keyState, point);
}

DROPEFFECT CZynToolBar::OnDragOver(COleDataObject* data, DWORD keyState, CPoint point)
{
    if (m_bLocked || m_bAlwaysOperate || !m_bCustomizeMode)
        return DROPEFFECT_NONE;
    // A button is made from the data on each move just to ask whether it fits here, and is freed
    // on return.
    const std::unique_ptr<CZynToolbarButton> button(CZynToolbarButton::CreateFromOleData(data));
    if (!button || !button->CanBeDropped(this))
        return DROPEFFECT_NONE;
    m_bDragCopy = (keyState & MK_CONTROL) != 0;
    if (!m_pDragButton && m_nSelected >= 0) {
        InvalidateButton(std::exchange(m_nSelected, -1));
        UpdateWindow();
    }

    CRect rect;
    const int index = FindDropIndex(point, rect);
    if (rect != m_rectDrop) {
        CRect old = m_rectDrop;
        old.InflateRect(2, 2);
        InvalidateRect(old);
        m_rectDrop = rect;
        m_nDropIndex = index;
        InvalidateRect(rect);
        UpdateWindow();
    }
    const int hit = HitTest(point);
    const bool isOverItself = m_pDragButton && GetButton(hit) == m_pDragButton; // a menu can't go into itself
    // Highlighting a menu button opens its menu, so that the drag can go on into it. Trailing
    // buttons are left out: with 10 buttons and 1 trailing, hits 0 to 8 count.
    if (hit != m_nHighlighted && !isOverItself && (hit < 0 || hit < GetCount() - GetTrailingButtonCount()))
        SetHighlightedButton(hit);
    if (m_nDropIndex < 0)
        return DROPEFFECT_NONE;
    return m_bDragCopy ? DROPEFFECT_COPY : DROPEFFECT_MOVE;
}

void CZynToolBar::OnDragLeave()
{
    if (m_bAlwaysOperate)
        return;
    m_nDropIndex = -1;
    CRect old = m_rectDrop;
    old.InflateRect(2, 2);
    m_rectDrop.SetRectEmpty();
    InvalidateRect(old);
    // With a menu open the highlight stays, as the drag may go on inside it.
    if (!GetDroppedDownMenu()) {
        InvalidateButton(m_nHighlighted);
        m_nHot = m_nHighlighted = -1; // what was under the drag
    }
    UpdateWindow();
}

BOOL CZynToolBar::OnDrop(COleDataObject* data, DROPEFFECT effect, CPoint point)
{
    // Copied, since OnDragLeave below resets m_nDropIndex.
    int index = m_nDropIndex;
    if (m_bAlwaysOperate || index < 0)
        return FALSE;
    // Null tells BeginCustomizingButton that the drop was dealt with here. The pointer is put back
    // when the button is let go on itself, so that this counts as a click there.
    CZynToolbarButton* dragged = std::exchange(m_pDragButton, nullptr);
    OnDragLeave();
    if (dragged && dragged->GetRect().PtInRect(point)) {
        m_pDragButton = dragged;
        return FALSE;
    }
    std::unique_ptr<CZynToolbarButton> button(CreateDroppedButton(data));
    if (!button)
        return FALSE;
    if (!button->OnBeforeDrop(this))
        return TRUE;
    button->m_bNewCommand = FALSE;

    OnArranged();
    const int old = ButtonToIndex(dragged);
    const BOOL isMoved = old >= 0 && !(effect & DROPEFFECT_COPY);
    if (isMoved) {
        // The places before and after the button both mean that it stays: for a button at 3 these
        // are 3 and 4.
        if (index == old || index == old + 1) {
            ChangeGroupByDrag(dragged, m_ptStartDrag, point);
            return TRUE;
        }
        // Removing may take more than the button, so the shift is measured: if 10 buttons become
        // 8, a target of 6 becomes 4.
        const int count = GetCount();
        RemoveButton(old);
        if (index > old)
            index -= count - GetCount(); // separators may have gone with it
        index = std::clamp(index, 0, GetCount());
    }
    if (InsertButtonObject(button.get(), index) < 0)
        return FALSE;
    CZynToolbarButton* inserted = button.release();
    const HWND hwnd = m_hWnd;
    if (m_bAltDrag || isMoved) // a separator may have gone
        FitToFixedLayout();
    AdjustSizeImmediate();
    if (!::IsWindow(hwnd) || ButtonToIndex(inserted) < 0)
        return TRUE;
    UpdateTooltips();
    if (m_bAltDrag) {
        inserted->OnMove();
        inserted->OnAfterDrop();
    }
    if (!m_strPendingDescription.IsEmpty())
        inserted->SetCustomDescription(std::exchange(m_strPendingDescription, CString()));
    m_nSelected = -1;
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
    return TRUE;
}

// The caller owns the result, which may be null. A button without an image is made to show text,
// so that there is something to see.
CZynToolbarButton* CZynToolBar::CreateDroppedButton(COleDataObject* data)
{
    CZynToolbarButton* button = CZynToolbarButton::CreateFromOleData(data);
    if (!button)
        return nullptr;
    // A menu's label has its shortcut after a tab: of "Open", a tab and "Ctrl+O", only "Open" is
    // kept.
    if (const int tab = button->m_strText.Find(u'\t'); tab >= 0)
        button->m_strText = button->m_strText.Left(tab);
    if (button->m_bNewCommand) {
        button->m_bText = FALSE;
        button->m_strCommandName = button->m_strText;
    }
    if (button->GetImage() < 0) {
        button->m_bText = TRUE;
        button->m_bImage = FALSE;
        if (button->m_strText.IsEmpty())
            SetDefaultButtonText(button);
    }
    return button;
}

// A button that is dropped beside itself begins a group or ends the one it stands in.
void CZynToolBar::ChangeGroupByDrag(CZynToolbarButton* button, CPoint start, CPoint drop)
{
    const int index = ButtonToIndex(button);
    // Only movement along the bar counts. One shorter than the scaled EdgeWidth, or a first
    // button, changes nothing.
    const int distance = IsHorizontal() ? drop.x - start.x : drop.y - start.y;
    if (index < 1 || std::abs(distance) < CZynCommonTools::ScaleByDpi(EdgeWidth, this))
        return;
    const CZynToolbarButton* previous = GetButton(index - 1);
    // Moved forward, the button gets a separator before it; moved back, it loses the one there.
    if (distance > 0 && !previous->IsSeparator())
        InsertSeparator(index);
    else if (distance < 0 && previous->IsSeparator() && !previous->m_bHiddenByLayout)
        RemoveButton(index - 1);
    AdjustSizeImmediate();
    m_nSelected = -1;
    Invalidate();
}

CRect CZynToolBar::GetDropIndicatorArea() const
{
    CRect client;
    GetClientRect(client);
    return client;
}

// Gives the index to insert at and the rectangle of the mark, or -1 with an empty rectangle where
// nothing may be dropped. Buttons are passed until one has its middle beyond the point; if none
// has, the place after the last one in the row is taken.
int CZynToolBar::FindDropIndex(CPoint point, CRect& rect) const
{
    rect.SetRectEmpty();
    const int width = CZynCommonTools::ScaleByDpi(3, this);
    const CRect area = GetDropIndicatorArea();
    const bool isHorizontal = IsHorizontal();
    const int last = GetCount() - (m_pCustomizeButton ? 1 : 0);
    if (last == 0) {
        rect = area;
        return 0;
    }

    // The nearest edge of a button in the row of the point
    int index = -1, edge = 0;
    const CZynToolbarButton* beside = nullptr;
    for (int i = 0; i < last; i++) {
        const CZynToolbarButton* button = GetButton(i);
        const CRect own = button->GetRect();
        if (!button->m_bVisible || button->m_bHiddenByLayout || own.IsRectEmpty())
            continue;
        // A button above the point is passed over if another row lies below it. Under the last row
        // there is none, so that row is used.
        if (isHorizontal && own.bottom <= point.y && i + 1 < last) {
            bool hasRowBelow = false;
            for (int j = i + 1; j < last && !hasRowBelow; j++)
                hasRowBelow = !GetButton(j)->m_bHiddenByLayout && GetButton(j)->GetRect().top >= own.bottom;
            if (hasRowBelow)
                continue;
        }
        if (isHorizontal && beside && own.top >= beside->GetRect().bottom)
            break;
        const int from = isHorizontal ? own.left : own.top, to = isHorizontal ? own.right : own.bottom;
        const int at = isHorizontal ? point.x : point.y;
        beside = button;
        index = i + 1;
        edge = to;
        // The first half of a button means the place before it. With buttons at 0 to 40 and 40 to
        // 80, a point at 50 has passed the middle at 20 but not the one at 60, so index is 1 and
        // edge 40.
        if (at < (from + to) / 2) {
            index = i;
            edge = from;
            break;
        }
    }
    if (!beside)
        return -1;
    // With 10 buttons and 1 trailing, 9 is the last place allowed, just before the trailing one.
    if (const int trailing = GetTrailingButtonCount(); trailing > 0 && index > GetCount() - trailing)
        return -1;
    const CRect own = beside->GetRect();
    rect = isHorizontal ? CRect(edge - width, own.top, edge + width, own.bottom)
                        : CRect(own.left, edge - width, own.right, edge + width);
    rect.IntersectRect(CRect(rect), area);
    return index;
}

// The mark is a line two pixels thick through the middle of m_rectDrop with a strip across each
// end; on a vertical bar it is turned.
void CZynToolBar::DrawDropIndicator(CDC* dc)
{
    const COLORREF color = SystemInfo().m_clrBtnText;
    const CRect& rect = m_rectDrop;
    const CPoint middle = rect.CenterPoint();
    if (IsHorizontal()) {
        dc->FillSolidRect(CRect(middle.x - 1, rect.top, middle.x + 1, rect.bottom), color);
        dc->FillSolidRect(CRect(rect.left, rect.top, rect.right, rect.top + 2), color);
        dc->FillSolidRect(CRect(rect.left, rect.bottom - 2, rect.right, rect.bottom), color);
    } else {
        dc->FillSolidRect(CRect(rect.left, middle.y - 1, rect.right, middle.y + 1), color);
        dc->FillSolidRect(CRect(rect.left, rect.top, rect.left + 2, rect.bottom), color);
        dc->FillSolidRect(CRect(rect.right - 2, rect.top, rect.right, rect.bottom), color);
    }
}
