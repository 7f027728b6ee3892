// The mouse drags ends of connectors to other items, and texts are edited where they stand.

#include "core/WindowNesting.h"
#include "diagram/ZynDiagramConnector.h"
#include "diagram/ZynDiagramVisualContainer.h"

namespace
{

// Holds while the mouse is handled, unless an owner ends the container.
class SwitchedOn
{
public:
    SwitchedOn(CZynVisualContainer* container, BOOL& option)
        : m_container(container), m_option(option), m_before(std::exchange(option, TRUE))
    {
    }
    ~SwitchedOn()
    {
        // The option is a member of the container, so it can be written back only while that
        // exists.
        if (m_container)
            m_option = m_before;
    }
    SwitchedOn(const SwitchedOn&) = delete;

private:
    const WeakRef<CZynVisualContainer> m_container;
    BOOL& m_option;
    const BOOL m_before;
};

}

// --- Ends of connectors

BOOL CZynDiagramVisualContainer::OnMouseDown(int button, const CZynPoint& point)
{
    const WeakRef<CZynVisualContainer> self(this);
    m_interrupted.reset(); // the user has gone on to something else
    EndInplaceEdit(TRUE);
    if (!self) // the text's owner has closed all
        return TRUE;
    const SwitchedOn selectedFirst(this, m_bSelectedFirst);
    // Ends are dragged with the left button in edit mode, and not while something is inserted or
    // another drag runs.
    if (!m_bEditMode || button != ZynMouseLeft || m_bInsertMode || IsTracking())
        return CZynVisualContainer::OnMouseDown(button, point);
    CZynDiagramConnectionPoint hit;
    CZynDiagramConnector* connector = nullptr;
    const int code = HitTestConnectorPoint(ToContent(point), hit, connector);
    // These two codes don't stand for the drag of a single point, so the base class handles the
    // press as on any other object.
    if (!connector || code == ZynHitInside || code == ZynHitMove)
        return CZynVisualContainer::OnMouseDown(button, point);

    // OnSelChanged may lead an owner to remove the connector. The number taken before it shows
    // this without touching the pointer: the map then no longer gives this connector for it.
    const CZynDiagramItemId id = connector->GetItemId();
    if (!connector->m_bSelected) {
        Select(connector, FALSE);
        OnSelChanged();
        if (FindItem(id) != connector)
            return TRUE;
    }
    connector->BeginTrackPoint(hit);
    connector->Invalidate();
    InvalidateAttached(hit);
    // From here on moving, releasing and leaving are handled by this class, until
    // EndTrackingPoints clears the flag.
    m_bTrackingPoint = TRUE;
    m_nTrackingHitCode = code;
    m_ptMouseDown = m_ptTracking = m_ptTrackingStart = point;
    return TRUE;
}

void CZynDiagramVisualContainer::OnMouseMove(const CZynPoint& point)
{
    if (!m_bTrackingPoint) {
        const SwitchedOn selectedFirst(this, m_bSelectedFirst);
        return CZynVisualContainer::OnMouseMove(point);
    }
    TrackConnectorPoints(point);
    m_ptTracking = point;
    ::SetCursor(::LoadCursorW(nullptr, IDC_CROSS));
}

void CZynDiagramVisualContainer::TrackConnectorPoints(const CZynPoint& point)
{
    const CZynPoint place = ToContent(point);
    for (CZynBaseVisualObject* object : m_selection) {
        auto* connector = DYNAMIC_DOWNCAST(CZynDiagramConnector, object);
        if (!connector)
            continue;
        if (connector->IsTrackingExtraHandle()) {
            // The old course is invalidated before the handle moves, the new one only if it did.
            connector->Invalidate();
            if (connector->TrackExtraHandle(place))
                connector->Invalidate();
        } else if (connector->IsTrackingPoint()) {
            const CZynDiagramConnectionPoint before = connector->GetTrackedPoint();
            // Items that are selected too are no targets. Away from all anchors the result is a
            // free point at the mouse.
            const CZynDiagramConnectionPoint now = HitTestAnchor(place, TRUE);
            if (!connector->SetTrackedPoint(now))
                continue;
            // Both the item that the end leaves and the one it reaches have to be drawn again.
            InvalidateAttached(before);
            InvalidateAttached(now);
        }
    }
}

// The dots at its anchors change.
void CZynDiagramVisualContainer::InvalidateAttached(const CZynDiagramConnectionPoint& point)
{
    if (CZynDiagramVisualObject* item = point.IsAttached() ? FindItem(point.item) : nullptr)
        item->Invalidate();
}

void CZynDiagramVisualContainer::EndTrackingPoints(BOOL apply)
{
    m_bTrackingPoint = FALSE;
    m_nTrackingHitCode = 0;
    m_ptMouseDown = m_ptTracking = m_ptTrackingStart = NoPoint();
    const Placing placing(this);
    for (CZynBaseVisualObject* object : m_selection) {
        auto* connector = DYNAMIC_DOWNCAST(CZynDiagramConnector, object);
        if (!connector || (!connector->IsTrackingPoint() && !connector->IsTrackingExtraHandle()))
            continue;
        const auto before = connector->m_points;
        connector->EndTrackPoint(apply);
        // Points are compared, not places: an end dragged from item 4 to item 7 counts even if
        // both anchors stand at the same spot, while one dropped on its old anchor doesn't. The
        // flag is only added to, so a later connector that stayed the same can't clear it.
        m_bTellPlaced |= connector->m_points != before;
    }
}

void CZynDiagramVisualContainer::OnMouseUp(int button, const CZynPoint& point)
{
    if (!m_bTrackingPoint)
        return CZynVisualContainer::OnMouseUp(button, point);
    // Holds the end of the drag and the new layout together, so that the owner hears of them as
    // one change.
    const Placing placing(this);
    EndTrackingPoints(TRUE);
    AdjustLayout(FALSE);
}

void CZynDiagramVisualContainer::OnMouseLeave()
{
    // Leaving the window gives the drag up, without applying it.
    if (m_bTrackingPoint)
        EndTrackingPoints(FALSE);
    CZynVisualContainer::OnMouseLeave();
}

// --- Texts

BOOL CZynDiagramVisualContainer::OnMouseDblClick(int button, const CZynPoint& point)
{
    if (!m_bEditOnDoubleClick)
        return FALSE;
    CZynBaseVisualObject* object = GetObjectAt(CPoint(int(point.x), int(point.y)));
    if (!object)
        return FALSE;
    if (object->OnMouseDblClick(button, ToContent(point)))
        return TRUE;
    // The object's own handler ran just before and may have removed it, so the container is asked
    // whether it still has the object before the cast touches it.
    auto* item = IsObject(object) ? DYNAMIC_DOWNCAST(CZynDiagramVisualObject, object) : nullptr;
    return item && BeginInplaceEdit(item, ToContent(point));
}

BOOL CZynDiagramVisualContainer::BeginInplaceEdit(CZynDiagramVisualObject* item, const CZynPoint& point)
{
    // The text under edit is stored first. If it is refused, its edit stays open and the new one
    // doesn't begin.
    if (!item || !EndInplaceEdit(TRUE) || !item->BeginInplaceEdit(point))
        return FALSE;
    m_interrupted.reset();
    // GoOnTyping sets this again after its call, so an edit that begins in any other way has no
    // earlier text to go back to.
    m_first.reset();
    m_pEdited = item;
    item->Invalidate();
    return TRUE;
}

BOOL CZynDiagramVisualContainer::EndInplaceEdit(BOOL store)
{
    CZynDiagramVisualObject* item = m_pEdited;
    if (!item)
        return TRUE;
    const BOOL isOpen = item->GetEditWnd() && item->GetEditedPart() >= 0;
    // Only storing can fail, and then the edit stays open. With store FALSE the edit is closed in
    // every case.
    if (isOpen && store && (!item->ValidateEditText() || !item->StoreEditText()))
        return FALSE;
    // Cleared before the box goes, so that calls which come in through the change of focus see no
    // edit.
    m_pEdited = nullptr;
    item->Invalidate();
    if (!isOpen)
        return TRUE;
    // Kept in locals, as no member is touched any more once the edit box has gone.
    const HWND owner = AfxGetSafeHwnd(m_pOwnerWnd);
    const HWND focus = ::GetFocus();
    const BOOL isElsewhere = focus && !IsWithin(owner, focus); // the user is, and stays there
    item->ResetEditIndex(); // the focus moves as the edit box goes, and may take the diagram along
    if (::IsWindow(owner) && !isElsewhere)
        ::SetFocus(owner);
    return TRUE;
}

void CZynDiagramVisualContainer::InterruptEdit()
{
    CWnd* edit = GetInplaceEditWnd();
    const CZynDiagramTextDataObject* text = edit ? m_pEdited->GetTextData(m_pEdited->GetEditedPart()) : nullptr;
    if (!text)
        return;
    // Taken before the edit closes, and with the item's number, as storing may remove the item.
    // The first text outlives repeated interruptions: "A" edited to "AB", interrupted, then
    // continued to "ABC" and interrupted again still has "A" as first, while stored goes from "AB"
    // to "ABC".
    Typing typing{m_pEdited->GetItemId(), m_pEdited->GetEditedPart(), InterruptedTyping(*edit),
                  m_first.value_or(text->GetText())};
    const WeakRef<CZynVisualContainer> self(this);
    if (!EndInplaceEdit(TRUE) || !self)
        return;
    // The item is looked up anew, as its owner may have removed or replaced it while the text was
    // stored.
    CZynDiagramVisualObject* item = FindItem(typing.item);
    text = item ? item->GetTextData(typing.part) : nullptr;
    if (!text)
        return;
    typing.stored = text->GetText();
    typing.selection = GetSelection();
    m_interrupted = typing;
}

void CZynDiagramVisualContainer::GoOnTyping()
{
    // Taken out at once, so one interruption is resumed at most once, even if the checks below
    // fail.
    const auto typing = std::exchange(m_interrupted, std::nullopt);
    if (!typing || m_pEdited || !AfxGetSafeHwnd(m_pOwnerWnd) || GetSelection() != typing->selection)
        return;
    const WeakRef<CZynVisualContainer> self(this);
    m_pOwnerWnd->UpdateWindow(); // drawing finds out where the text stands
    CZynDiagramVisualObject* item = self ? FindItem(typing->item) : nullptr;
    const CZynDiagramTextDataObject* text = item ? item->GetTextData(typing->part) : nullptr;
    CZynRect rect;
    // A text that was changed meanwhile, or that has no rectangle, isn't opened again. The middle
    // of the rectangle takes the place of the user's click.
    if (!text || text->GetText() != typing->stored || !item->GetTextRect(typing->part, rect) ||
        !BeginInplaceEdit(item, rect.CenterPoint()) || !self || !GetInplaceEditWnd())
        return;
    // Set only now, since BeginInplaceEdit has reset it.
    m_first = typing->first;
    typing->text.GoOnIn(*GetInplaceEditWnd());
}

// What was stored in between goes back as well.
BOOL CZynDiagramVisualContainer::CancelEdit()
{
    // Without an interruption the item still has its old text, and closing the box without storing
    // is enough.
    CWnd* edit = m_first ? GetInplaceEditWnd() : nullptr;
    if (!edit)
        return EndInplaceEdit(FALSE);
    // The first text goes through the box and is stored like a typed one, replacing what was
    // stored in between. If it is refused, the box closes all the same.
    edit->SetWindowText(*m_first);
    return EndInplaceEdit(TRUE) || EndInplaceEdit(FALSE);
}

void CZynDiagramVisualContainer::CloseEdit()
{
    // A text that is refused is dropped here, as the box can't stay open.
    if (!EndInplaceEdit(TRUE))
        EndInplaceEdit(FALSE);
}

BOOL CZynDiagramVisualContainer::IsEditKey(UINT key, UINT, UINT)
{
    // GetKeyState is negative while a key is down, so Return with Shift or Ctrl is left to the
    // edit box.
    return key == VK_RETURN && ::GetKeyState(VK_SHIFT) >= 0 && ::GetKeyState(VK_CONTROL) >= 0;
}

BOOL CZynDiagramVisualContainer::OnEditKey(const MSG& message)
{
    const UINT key = UINT(message.wParam);
    if (key == VK_ESCAPE)
        return CancelEdit();
    // For WM_KEYDOWN the low word of lParam is the repeat count, the high word holds the flags.
    if (!IsEditKey(key, LOWORD(message.lParam), HIWORD(message.lParam)))
        return FALSE;
    if (EndInplaceEdit(TRUE))
        return TRUE;
    ::MessageBeep(UINT(-1));
    return FALSE;
}

CWnd* CZynDiagramVisualContainer::GetInplaceEditWnd() const
{
    return m_pEdited ? m_pEdited->GetEditWnd() : nullptr;
}

// A frame around the edit box, which has none.
void CZynDiagramVisualContainer::OnDrawSelection(CZynGraphicsManager* manager)
{
    CZynVisualContainer::OnDrawSelection(manager);
    const CWnd* edit = GetInplaceEditWnd();
    if (!AfxGetSafeHwnd(edit) || m_bPrinting || m_bExporting)
        return;
    CRect rect;
    // The box's place comes in screen coordinates and is drawn in those of the content, by way of
    // the owner's client area.
    edit->GetWindowRect(rect);
    m_pOwnerWnd->ScreenToClient(rect);
    rect.InflateRect(1, 1, 0, 0); // the line stands to the right of its coordinate
    manager->DrawRectangle(ToContentRect(rect), m_brSelectionOutline);
}

// --- The edit box stands still in the window, so it closes when the diagram moves below it

// Typing goes on where the wheel moves nothing; scrolling ends it, too.
BOOL CZynDiagramVisualContainer::OnMouseWheel(const CZynPoint& point, short delta)
{
    if (m_bZoomByWheel && ::GetKeyState(VK_CONTROL) < 0)
        CloseEdit();
    return CZynVisualContainer::OnMouseWheel(point, delta);
}

void CZynDiagramVisualContainer::OnScrollBar(CZynVisualScrollBar* bar, double delta)
{
    CloseEdit();
    CZynVisualContainer::OnScrollBar(bar, delta);
}

BOOL CZynDiagramVisualContainer::OnKeyboardDown(UINT key, UINT repeat, UINT flags)
{
    // The base class comes first, so Escape ends the edit here only if nothing else had a use for
    // it.
    if (CZynVisualContainer::OnKeyboardDown(key, repeat, flags))
        return TRUE;
    return key == VK_ESCAPE && IsInplaceEditing() && CancelEdit();
}
