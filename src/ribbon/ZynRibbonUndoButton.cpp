/*
 * Keeps a list of action names, drops it as a one-column palette of text rows and turns the row
 * pointed at into a count for the command handler. When the list opens, the application fills it,
 * the rows are measured and the count starts at -1. Each highlighted row then sets the count and
 * the text of the label below the list. Sending the command marks that count as chosen, so that
 * GetActionCount can still answer while the handler runs, and the next command update takes it
 * back. A copy of the button writes the count to its original too.
 */
#include "ribbon/ZynRibbonUndoButton.h"

#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "menus/ZynPopupMenu.h"
#include "resources/bars/Ids.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"

IMPLEMENT_DYNCREATE(CZynRibbonUndoButton, CZynRibbonPaletteButton)
IMPLEMENT_DYNCREATE(CZynRibbonUndoLabel, CZynRibbonButton)

namespace
{

// Added twice to the measured width and taken off again by both drawing methods, so measuring and
// drawing must share it.
constexpr int SideMargin = 5;

}

CZynRibbonUndoButton::CZynRibbonUndoButton(UINT id, LPCTSTR text, int smallImage, int largeImage, LPCTSTR cancel,
                                           LPCTSTR one, LPCTSTR many, int simplifiedType, BOOL hideInFullMode)
    : CZynRibbonPaletteButton(id, text, smallImage, largeImage, CSize(0, 0), 0, FALSE, CSize(0, 0), simplifiedType,
                              hideInFullMode)
{
    SetTexts(cancel, one, many);
    m_bFullWidthColumn = m_bButtonMode = m_bDefaultCommand = TRUE;
    m_bSyncSelection = FALSE;
    m_nIconsInMenuRow = 1;
    m_nSelectedItem = -1;
    // Comes after SetTexts, because the label copies the cancel text that was loaded there.
    AddLabel();
}

// A null leaves its text to LoadTexts, now and at each later reload; a text that was given is not
// replaced by those.
void CZynRibbonUndoButton::SetTexts(LPCTSTR cancel, LPCTSTR one, LPCTSTR many)
{
    Text* texts[] = {&m_cancel, &m_one, &m_many};
    LPCTSTR given[] = {cancel, one, many};
    for (int i = 0; i < 3; i++) {
        texts[i]->own = given[i] != nullptr;
        texts[i]->text = given[i];
    }
    LoadTexts();
}

void CZynRibbonUndoButton::AddLabel()
{
    auto* label = new CZynRibbonUndoLabel;
    label->m_strText = m_cancel.text;
    // LoadTexts finds the label again as the last sub item, so anything added after it would
    // receive the cancel text instead.
    AddSubItem(label, -1, FALSE);
}

void CZynRibbonUndoButton::LoadTexts()
{
    if (!m_cancel.own)
        m_cancel.text = LoadTranslatedText(IDS_ZYN_UNDO_CANCEL);
    // The ID is read at each load, so a button that gets its ID after construction has the right
    // texts from the next UpdateShortcutText on.
    const BOOL redoes = m_nID == ID_EDIT_REDO;
    if (!m_one.own)
        m_one.text = LoadTranslatedText(redoes ? IDS_ZYN_REDO_ONE : IDS_ZYN_UNDO_ONE);
    if (!m_many.own)
        m_many.text = LoadTranslatedText(redoes ? IDS_ZYN_REDO_MANY : IDS_ZYN_UNDO_MANY);
    // The texts below the list count towards the row width, so the old measure no longer holds.
    m_sizeAction = CSize(0, 0);
    // The constructor comes through here before AddLabel, when there is no sub item yet.
    if (!m_arSubItems.IsEmpty())
        m_arSubItems[m_arSubItems.GetSize() - 1]->m_strText = m_cancel.text;
}

void CZynRibbonUndoButton::UpdateShortcutText()
{
    CZynRibbonPaletteButton::UpdateShortcutText();
    LoadTexts();
}

// --- Actions

void CZynRibbonUndoButton::AddAction(LPCTSTR label)
{
    m_arActions.Add(label);
    // The count, the measured size and the icons all depend on the list: any change to it has to
    // update the first and drop the other two.
    m_nItemCount = int(m_arActions.GetSize());
    m_sizeAction = CSize(0, 0);
    RemoveIcons();
}

// The hot count is left alone here, so a handler may empty the list and ask GetActionCount
// afterwards.
void CZynRibbonUndoButton::RemoveAllActions()
{
    m_arActions.RemoveAll();
    m_nItemCount = 0;
    m_sizeAction = CSize(0, 0);
    RemoveIcons();
}

CString CZynRibbonUndoButton::GetIconAccName(const CZynRibbonPaletteIcon* icon) const
{
    // An icon can carry an index that no action has; it then gets an empty name.
    const int index = icon->GetIndex();
    return index >= 0 && index < m_arActions.GetSize() ? m_arActions[index] : CString();
}

// 0 or less gives the cancel text and 1 the text for one. With "Undo %d actions" and 3, the mark
// is found at 5, and "Undo ", "3" and " actions" are joined. A text without the mark is returned
// as it is.
CString CZynRibbonUndoButton::GetCountText(int count) const
{
    if (count <= 0)
        return m_cancel.text;
    if (count == 1)
        return m_one.text;
    CString text = m_many.text, number; // it may come from the application: no format for anything else
    number.Format(u"%d", count);
    if (const int at = text.Find(u"%d"); at >= 0)
        text = text.Left(at) + number + text.Mid(at + 2);
    return text;
}

void CZynRibbonUndoButton::SetHotCount(int count)
{
    // A new count is only being pointed at, so the chosen mark goes with the old one. The original
    // gets both, so that a handler which asks it hears the same answer.
    m_nHotCount = count;
    m_bChosen = FALSE;
    if (auto* original = DYNAMIC_DOWNCAST(CZynRibbonUndoButton, GetOriginal())) {
        original->m_nHotCount = count;
        original->m_bChosen = FALSE;
    }
}

void CZynRibbonUndoButton::OnClick(CPoint point)
{
    // A click on the button itself chooses no row. With -1, GetActionCount answers 1.
    SetHotCount(-1);
    CZynRibbonPaletteButton::OnClick(point);
}

BOOL CZynRibbonUndoButton::SendCommand(BOOL post)
{
    // A posted command is handled after this returns, so the count can't be reset here; the mark
    // leaves that to OnUpdateCmdUI. Counts of 0 and -1 are no choice from the list.
    m_bChosen = m_nHotCount > 0;
    return CZynRibbonPaletteButton::SendCommand(post);
}

// By now the handler has read the count. The next command may come from the keyboard, and undoes one action.
void CZynRibbonUndoButton::OnUpdateCmdUI(CZynRibbonCmdUI* cmdUI, CCmdTarget* target, BOOL disableIfNoHandler)
{
    // Without the mark, an update that arrives while the list is open would wipe out the count
    // under the mouse.
    if (m_bChosen)
        SetHotCount(-1);
    CZynRibbonPaletteButton::OnUpdateCmdUI(cmdUI, target, disableIfNoHandler);
}

// --- The list

void CZynRibbonUndoButton::OnFontChanged()
{
    CZynRibbonPaletteButton::OnFontChanged();
    m_sizeAction = CSize(0, 0);
}

void CZynRibbonUndoButton::TakeItems(const CZynBaseRibbonElement& source)
{
    const auto* button = DYNAMIC_DOWNCAST(CZynRibbonUndoButton, &source);
    if (!button)
        return;
    // The source has to be another button, since this one's list is emptied before the other's is
    // read.
    RemoveAllActions();
    for (INT_PTR i = 0; i < button->m_arActions.GetSize(); i++)
        AddAction(button->m_arActions[i]);
}

BOOL CZynRibbonUndoButton::ShowPopupMenu()
{
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (IsDisabled() || !AfxGetSafeHwnd(bar))
        return FALSE;
    // The call below runs application code, which may delete this button; no member may be touched
    // after it until this has been checked.
    const WeakRef<CZynRibbonUndoButton> self(this);
    CZynBaseRibbonElement::ShowPopupMenu(); // the application lists its actions now
    if (!self)
        return FALSE;
    // Measured only now that the application has filled the list. A row is as wide as the widest
    // text plus both margins: 120 gives 130.
    if (m_sizeAction == CSize(0, 0)) {
        CClientDC dc(bar);
        CFont* before = dc.SelectObject(bar->GetFont());
        auto measure = [&](CString text) {
            const CSize size = dc.GetTextExtent(text);
            m_sizeAction = CSize(std::max(m_sizeAction.cx, size.cx), std::max(m_sizeAction.cy, size.cy));
        };
        for (INT_PTR i = 0; i < m_arActions.GetSize(); i++) {
            CString text = m_arActions[i];
            // The same replacement is made when drawing, so the width belongs to the text that is
            // shown.
            ReplaceShortcutText(text);
            measure(text);
        }
        // These counts bring up all three texts, the last one with two digits, so the label has
        // room while the count changes under the mouse.
        for (int count : {0, 1, 99})
            measure(GetCountText(count));
        m_sizeAction.cx += 2 * SideMargin;
        dc.SelectObject(before);
    }
    SetHotCount(-1);
    SelectItem(-1, FALSE, FALSE); // each time, the keyboard begins at the last action
    m_bSmallIcons = FALSE;        // rows with air around them
    return CZynRibbonPaletteButton::ShowPopupMenu();
}

LRESULT CZynRibbonUndoButton::NotifyHighlightListItem(int index)
{
    if (IsDisabled())
        return 0;
    CZynPopupMenu* popup = GetPopupMenu();
    auto* menuBar = AfxGetSafeHwnd(popup) ? DYNAMIC_DOWNCAST(CZynRibbonPanelMenuBar, popup->GetMenuBar()) : nullptr;
    if (CZynRibbonPanel* panel = menuBar ? menuBar->GetPanel() : nullptr) {
        // Rows count from 0: row 2 means three actions, and -1, no row, gives 0 and with it the
        // cancel text.
        SetHotCount(index + 1);
        for (int i = 0; i < panel->GetCount(); i++)
            if (auto* label = DYNAMIC_DOWNCAST(CZynRibbonUndoLabel, panel->GetElement(i)))
                label->m_strText = GetCountText(m_nHotCount);
        // The whole menu is redrawn, since one step of the mouse can change several rows and the
        // label.
        menuBar->RedrawWindow();
    }
    return CZynRibbonPaletteButton::NotifyHighlightListItem(index);
}

// Everything down to the mouse looks alike.
void CZynRibbonUndoButton::OnDrawPaletteIcon(CDC* dc, CRect rect, int, CZynRibbonPaletteIcon* icon, COLORREF text)
{
    const int index = icon->GetIndex();
    if (index < 0 || index >= m_arActions.GetSize())
        return;
    // The flags are changed for this drawing only and come back at the end of the method. With a
    // count of 3, rows 0, 1 and 2 are highlighted, whichever of them the mouse is on.
    CZynValueScope checked(icon->m_bChecked, FALSE), pressed(icon->m_bPressed, FALSE);
    CZynValueScope highlighted(icon->m_bHighlighted, index < m_nHotCount);
    const COLORREF color = icon->OnFillBackground(dc);
    CString label = m_arActions[index];
    ReplaceShortcutText(label);
    rect.DeflateRect(SideMargin, 0);
    // A colour from the caller wins; a highlighted row without one takes the colour that goes with
    // its background. NoColor leaves the one in the device context.
    const COLORREF own = icon->m_bHighlighted && text == NoColor ? color : text;
    const COLORREF before = own != NoColor ? dc->SetTextColor(own) : NoColor;
    dc->DrawText(label, rect, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX);
    if (own != NoColor)
        dc->SetTextColor(before);
    icon->OnDrawBorder(dc);
}

BOOL CZynRibbonUndoButton::OnClickMenuItem(CZynBaseRibbonElement* item, CZynRibbonPanelMenuBar* menuBar)
{
    // A click on the label cancels: the list closes and no command is sent. Other items are left
    // to the caller.
    if (!DYNAMIC_DOWNCAST(CZynRibbonUndoLabel, item))
        return FALSE;
    if (CZynPopupMenu* popup = menuBar->GetPopupMenu())
        popup->SendMessage(WM_CLOSE);
    return TRUE;
}

void CZynRibbonUndoButton::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonPaletteButton::CopyFrom(other);
    const auto* source = DYNAMIC_DOWNCAST(CZynRibbonUndoButton, &other);
    if (!source)
        return;
    m_nHotCount = source->m_nHotCount;
    m_arActions.Copy(source->m_arActions);
    // The measure stays right for the copy, which has the same actions and texts.
    m_sizeAction = source->m_sizeAction;
    m_cancel = source->m_cancel;
    m_one = source->m_one;
    m_many = source->m_many;
}

// --- The line below it

void CZynRibbonUndoLabel::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    CRect rect = m_rect;
    rect.DeflateRect(SideMargin, 0);
    dc->DrawText(m_strText, rect, DT_SINGLELINE | DT_VCENTER | DT_CENTER | DT_NOPREFIX);
}
