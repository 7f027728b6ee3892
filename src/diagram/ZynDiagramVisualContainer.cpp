/*
 * Keeps a diagram's items and connectors in two maps by number and resolves the ends of connectors
 * through these numbers. OnAddObject enters an object and RemoveFromSelection takes it out again,
 * so the maps follow what the container holds. Ends are looked up anew each time and fall back on
 * their own point once the item has gone. The owner hears of a changed text by a posted message
 * that points to m_change, and of moved items by a flag that OnPlaced turns into one message.
 */
#include "diagram/ZynDiagramVisualContainer.h"

#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "diagram/ZynDiagramAnchorPointObject.h"
#include "diagram/ZynDiagramConnector.h"
#include "diagram/ZynDiagramCustomShape.h"
#include "diagram/ZynDiagramGroupObject.h"
#include "visual/PostedClicks.h"

IMPLEMENT_DYNCREATE(CZynDiagramVisualContainer, CZynVisualContainer)

CZynDiagramVisualContainer::CZynDiagramVisualContainer(CWnd* ownerWnd)
    : CZynVisualContainer(ownerWnd), m_brAttachedFill(RGB(255, 140, 0), 0.5), m_brAttachedOutline(RGB(178, 34, 34))
{
}

CZynDiagramVisualContainer::~CZynDiagramVisualContainer()
{
    // The posted message carries the address of a member, so it has to leave the queue before this
    // object goes.
    TakeBackPosted(ZYLM_DIAGRAM_ITEM_CHANGED, LPARAM(&m_change));
    m_bLoading = TRUE; // nobody hears of what happens now
    // The maps still exist here, and RemoveFromSelection still leads to this class; in the base
    // destructor neither would be so.
    CZynDiagramVisualContainer::RemoveAll();
}

// --- Items

CZynDiagramItemId CZynDiagramVisualContainer::NewItemId(int kind)
{
    // Both kinds share one counter, and numbers that objects brought along are skipped. After
    // items 1 and 2 were made here, the next connector gets 3 if no connector has it yet.
    do {
        ++m_nLastId;
    } while (GetItems(kind).contains(m_nLastId));
    return {m_nLastId, kind};
}

CZynDiagramVisualObject* CZynDiagramVisualContainer::FindItem(const CZynDiagramItemId& id) const
{
    const Items& items = GetItems(id.kind);
    const auto found = items.find(id.id);
    return found == items.end() ? nullptr : found->second;
}

CZynDiagramItemId CZynDiagramVisualContainer::AddItem(CZynBaseVisualObject* item, BOOL autoDestroy)
{
    const Placing placing(this);
    const auto* diagramItem = DYNAMIC_DOWNCAST(CZynDiagramVisualObject, item);
    // The number is read after the object was added, as OnAddObject may have replaced it. An
    // object of another class is added as well, but gives the id -1.
    return AddObject(item, autoDestroy) && diagramItem ? diagramItem->GetItemId() : CZynDiagramItemId();
}

CZynDiagramItemId CZynDiagramVisualContainer::AddConnector(CZynDiagramConnector* connector, BOOL autoDestroy,
                                                           BOOL noRescale)
{
    if (!connector)
        return {};
    const Placing placing(this);
    CZynValueScope keepsPoints(connector->m_bNoRescale, noRescale);
    return AddItem(connector, autoDestroy);
}

void CZynDiagramVisualContainer::OnAddObject(CZynBaseVisualObject* object)
{
    auto* item = DYNAMIC_DOWNCAST(CZynDiagramVisualObject, object);
    if (object->IsConnector())
        object->ApplyZoom(m_szScaleRatio);
    else
        CZynVisualContainer::OnAddObject(object);
    if (!item)
        return;
    const int kind = object->IsConnector() ? CZynDiagramItemId::Connector : CZynDiagramItemId::Item;
    CZynDiagramItemId id = item->GetItemId();
    // A number is kept if it isn't negative, has the right kind and is free in its map. An object
    // that brings 5 while 5 is taken, with 7 as the last number made, gets 8 if that is free.
    if (id.id < 0 || id.kind != kind || GetItems(kind).contains(id.id))
        id = NewItemId(kind);
    item->SetItemId(id);
    // The object is in the map before it hears of the diagram, so that FindItem finds it from then
    // on.
    GetItems(kind)[id.id] = item;
    item->OnAddedToDiagram(this);
    item->SetRect(item->m_rect); // of a connector where its ends are now
}

// Every way out of the container leads here.
void CZynDiagramVisualContainer::RemoveFromSelection(CZynBaseVisualObject* object)
{
    // The pointer is compared as well, so that an object which merely has the same number as a
    // registered one doesn't push that out.
    if (auto* item = DYNAMIC_DOWNCAST(CZynDiagramVisualObject, object); item && FindItem(item->GetItemId()) == item) {
        if (m_pEdited == item) {
            // Cleared before the edit box goes: the loss of focus calls InterruptEdit, which then
            // finds no edit to store.
            m_pEdited = nullptr;
            item->ResetEditIndex();
        }
        // The message may still be in the queue. It then brings a null item, but the number stays
        // readable.
        if (m_change.item == item)
            m_change.item = nullptr;
        // This has to come before the erase, as DetachConnector finds the places of the ends
        // through the item's number.
        item->DetachConnectors(this);
        GetItems(item->GetItemId().kind).erase(item->GetItemId().id);
        item->SetItemId({});
    }
    CZynVisualContainer::RemoveFromSelection(object);
}

void CZynDiagramVisualContainer::RemoveAllConnectors()
{
    // Removing a connector erases its entry in RemoveFromSelection, so the loop takes the first
    // one anew each time and holds no iterator across the call.
    while (!m_connectors.empty()) {
        CZynDiagramVisualObject* connector = m_connectors.begin()->second;
        RemoveObject(connector, connector->m_bAutoDestroy);
    }
}

void CZynDiagramVisualContainer::RemoveAll()
{
    EndInplaceEdit(FALSE);
    // With the connectors gone first, no end has to be turned into a free point as its item is
    // removed.
    RemoveAllConnectors();
    CZynVisualContainer::RemoveAll();
    m_nLastId = 0;
}

void CZynDiagramVisualContainer::OnChangeDPI(UINT dpi)
{
    CZynVisualContainer::OnChangeDPI(dpi);
    for (const auto& [id, connector] : m_connectors)
        connector->SetRect(connector->m_rect);
}

CZynDiagramVisualObject* CZynDiagramVisualContainer::CreateCustomObject(const CString& name)
{
    for (CRuntimeClass* known : {RUNTIME_CLASS(CZynDiagramVisualObject), RUNTIME_CLASS(CZynDiagramAnchorPointObject),
                                 RUNTIME_CLASS(CZynDiagramGroupObject), RUNTIME_CLASS(CZynDiagramCustomShape)}) {
        if (name == known->m_lpszClassName)
            return static_cast<CZynDiagramVisualObject*>(known->CreateObject());
    }
    return nullptr;
}

// --- Attachment

CZynPoint CZynDiagramVisualContainer::GetAnchorPosition(const CZynDiagramConnectionPoint& point, BOOL tracked) const
{
    // A free point and one whose item has gone give the position kept in the point itself. Where
    // the item has no position for the anchor, the middle of its rectangle is used.
    const CZynDiagramVisualObject* item = point.IsAttached() ? FindItem(point.item) : nullptr;
    if (!item)
        return point.point;
    CZynPoint position;
    return item->GetAnchorPoint(point.anchor, position, tracked) ? position : item->m_rect.CenterPoint();
}

CZynDiagramConnectionPoint CZynDiagramVisualContainer::HitTestAnchor(const CZynPoint& point, BOOL skipSelected,
                                                                     BOOL skipConnectors)
{
    // What lies on top is what the user means.
    for (auto object = m_arObjects.rbegin(); object != m_arObjects.rend(); ++object) {
        auto* item = DYNAMIC_DOWNCAST(CZynDiagramVisualObject, *object);
        if (!item || !item->m_bVisible || (skipSelected && item->m_bSelected) ||
            (skipConnectors && item->IsConnector()))
            continue;
        if (const UINT anchor = item->HitTestAnchors(point))
            return item->GetConnectionPoint(anchor, &point);
    }
    // No anchor was hit: the position converts to a free connection point, with no item.
    return point;
}

// The points of connectors that aren't selected can't be seen below an item: there the item is meant.
int CZynDiagramVisualContainer::HitTestConnectorPoint(const CZynPoint& point, CZynDiagramConnectionPoint& hit,
                                                      CZynDiagramConnector*& connector)
{
    hit = point;
    connector = nullptr;
    // GetObjectAt expects window coordinates while the point is in those of the content: with a
    // scroll offset of 50, a content x of 250 is looked up at 200.
    const CZynPoint place = point - m_ptScrollOffset;
    const CZynBaseVisualObject* top = GetObjectAt(CPoint(int(place.x), int(place.y)));
    // The first round looks at selected connectors alone, so they win over the others wherever
    // they stand in the list.
    for (const BOOL selected : {TRUE, FALSE}) {
        for (CZynBaseVisualObject* object : m_arObjects) {
            auto* candidate = DYNAMIC_DOWNCAST(CZynDiagramConnector, object);
            if (!candidate || !candidate->m_bVisible || candidate->m_bSelected != selected ||
                (!selected && top && !top->IsConnector()))
                continue;
            int index = -1;
            const int code = candidate->HitTestPoints(point, &index);
            if (index < 0)
                continue;
            hit = candidate->m_points[index];
            connector = candidate;
            return code;
        }
    }
    return ZynHitNothing;
}

BOOL CZynDiagramVisualContainer::IsAnchorItemSelected(const CZynDiagramConnectionPoint& point) const
{
    const CZynDiagramVisualObject* item = point.IsAttached() ? FindItem(point.item) : nullptr;
    return item && item->m_bSelected;
}

// Connectors go where their ends are now.
void CZynDiagramVisualContainer::UpdateObjects(const std::vector<CZynDiagramItemId>& ids, BOOL redraw)
{
    // A call that comes while another one runs does nothing, so objects that update one another
    // can't recurse without end.
    if (m_bUpdating)
        return;
    CZynValueScope updating(m_bUpdating, TRUE);
    for (const CZynDiagramItemId& id : ids) {
        CZynDiagramVisualObject* object = FindItem(id);
        if (!object)
            continue;
        // Invalidated before and after, as the place it leaves has to be drawn again as well as
        // the one it takes.
        object->Invalidate();
        if (object->IsConnector())
            object->SetRect(object->m_rect, redraw);
        else
            object->SetDirty(TRUE, redraw);
        object->Invalidate();
    }
}

void CZynDiagramVisualContainer::OnConnectionPointChanged(const CZynDiagramConnectionPoint& point,
                                                          const CZynDiagramItemId& connector, BOOL attach)
{
    CZynDiagramVisualObject* item = point.IsAttached() ? FindItem(point.item) : nullptr;
    if (!item)
        return;
    if (attach)
        item->AddConnectionRef(point.anchor, connector);
    else
        item->RemoveConnectionRef(point.anchor, connector);
}

void CZynDiagramVisualContainer::DetachConnector(const CZynDiagramItemId& item, const CZynDiagramItemId& connector)
{
    auto* line = DYNAMIC_DOWNCAST(CZynDiagramConnector, FindItem(connector));
    if (!line)
        return;
    // An end under the mouse has its own points, which would otherwise still name the item.
    // Assigning a bare position clears item and anchor, so the end stays where it stood but is
    // free.
    for (auto* points : {&line->m_points, &line->m_trackedPoints}) {
        for (CZynDiagramConnectionPoint& point : *points) {
            if (point.IsAttached() && point.item == item)
                point = GetAnchorPosition(point, FALSE);
        }
    }
}

// --- Messages

void CZynDiagramVisualContainer::NotifyItemChanged(CZynDiagramVisualObject* item, int part)
{
    if (!AfxGetSafeHwnd(m_pOwnerWnd))
        return;
    // All messages point to this one member, so two that are posted in a row both bring the later
    // change.
    m_change = {item, item->GetItemId(), part};
    m_pOwnerWnd->PostMessage(ZYLM_DIAGRAM_ITEM_CHANGED, WPARAM(m_pOwnerWnd->GetDlgCtrlID()), LPARAM(&m_change));
}

void CZynDiagramVisualContainer::NotifyPosSizeChanged(CZynDiagramVisualObject* item, const CZynRect& previous)
{
    if (item->m_rect == previous || m_bLoading || m_bPrinting || m_bExporting || m_bChangingDpi ||
        !AfxGetSafeHwnd(m_pOwnerWnd))
        return;
    m_bTellPlaced = TRUE;
}

void CZynDiagramVisualContainer::OnPlaced()
{
    // The flag is cleared before the message is sent, so that items moved by its handler can set
    // it anew.
    if (std::exchange(m_bTellPlaced, FALSE))
        SendToOwner(ZYLM_DIAGRAM_POS_SIZE_CHANGED);
}
