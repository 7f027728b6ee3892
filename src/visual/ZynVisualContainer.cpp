/*
 * Holds an ordered list of visual objects and keeps them in step with their host window. An
 * inserted object takes on the container's scroll offset, themes, zoom and resolution; a removed
 * one is cleared from the selection, the layout and the pointers that track input. Changes of
 * window, rectangle or resolution are passed on to the objects, followed by a layout. Work that
 * places objects runs inside a Placing scope, so that OnPlaced follows once, at the end of the
 * outermost one.
 */
#include "visual/ZynVisualContainer.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "visual/ZynBaseVisualObject.h"
#include "visual/ZynVisualContainerLayout.h"

IMPLEMENT_DYNCREATE(CZynVisualContainer, CZynBaseAccessibleObject)

CZynVisualContainer::CZynVisualContainer(CWnd* ownerWnd)
    : m_pOwnerWnd(ownerWnd), m_nDpi(CZynCommonTools::GetSystemDpi()), m_brSelectionFill(RGB(173, 216, 230), 0.5),
      m_brSelectionOutline(RGB(70, 130, 180)), m_brGridLine(RGB(245, 245, 245)), m_brGridDot(RGB(100, 149, 237))
{
    m_barHorz.SetOwnerContainer(this);
    m_barVert.SetOwnerContainer(this);
    m_barVert.SetHorizontal(FALSE);
}

CZynVisualContainer::~CZynVisualContainer()
{
    EmptyReferences();
    m_bLoading = TRUE; // nothing is laid out any more
    m_pOwnerWnd = nullptr;
    CZynVisualContainer::RemoveAll();
    // Only after RemoveAll, since RemoveObject still tells the layout about each object.
    delete m_pLayout;
    // RemoveObject clears m_pInserted if it was in the list, so what is left here was never added
    // or is already null.
    CZynBaseVisualObject::Release(m_pInserted);
}

CZynVisualContainer::Placing::Placing(CZynVisualContainer* container) : m_container(container)
{
    if (m_container)
        ++m_container->m_nPlacing;
}

CZynVisualContainer::Placing::~Placing()
{
    // Scopes nest, as when SetRect calls MoveObjects; only the last one to close reports.
    if (m_container && --m_container->m_nPlacing == 0)
        m_container->OnPlaced();
}

// --- Objects

BOOL CZynVisualContainer::InsertObject(CZynBaseVisualObject* object, int index, BOOL autoDestroy)
{
    if (!object)
        return FALSE;
    // With -1 connectors go to the front of the list and everything else to the end.
    if (index == -1)
        index = object->IsConnector() ? 0 : GetCount();
    if (index < 0 || index > GetCount())
        return FALSE;
    // Taken out of its former container without being released, as it lives on here.
    if (object->m_pContainer && object->m_pContainer != this)
        object->m_pContainer->RemoveObject(object, FALSE);
    const Placing placing(this);
    // An object that is already here keeps its place, whatever the index; the settings below are
    // still applied again.
    if (object->m_pContainer != this)
        m_arObjects.insert(m_arObjects.begin() + index, object);
    object->m_pContainer = this;
    object->m_pOwnerWnd = m_pOwnerWnd;
    object->m_bAutoDestroy = autoDestroy;
    object->SetScrollOffset(m_ptScrollOffset);
    object->SetContainerFlag(m_nContainerFlag);
    if (object->m_nRtlMode == CZynBaseVisualObject::LikeContainer)
        object->m_nRtlMode = m_bRightToLeft ? CZynBaseVisualObject::Mirrored : CZynBaseVisualObject::Plain;
    OnAddObject(object);
    object->OnAddToContainer(this);
    if (!m_themes.empty())
        object->SetStatesCount(int(m_themes.size()));
    if (m_nCurrentTheme >= 0)
        object->SetCurrentState(m_nCurrentTheme, FALSE);
    AdoptDpi(*object);
    RequestLayout();
    return TRUE;
}

// Brings an object to the container's resolution and works out the zoom this implies, which is
// only noted down for later.
void CZynVisualContainer::AdoptDpi(CZynBaseVisualObject& object)
{
    const UINT systemDpi = CZynCommonTools::GetSystemDpi();
    double factor = 1;
    if (!object.IsSameDPI(m_nDpi)) {
        // An object at 96 in a container at 144 gives 1.5; one with no known resolution gives 1.
        factor = object.m_nDpi ? double(m_nDpi) / object.m_nDpi : 1;
        object.OnChangeDPI(m_nDpi);
        // Stored after the call, because overrides such as that of CZynTreeMap work out their
        // factor from the old value.
        object.m_nDpi = m_nDpi;
    } else if (systemDpi > 96) {
        factor = systemDpi / 96.0;
    }
    // The order counts: RestoreUnscaledRect is tried even where rescaling is switched off, and if
    // it succeeds no zoom is left pending.
    if (!m_bDeferDpiZoom || factor == 1 || object.RestoreUnscaledRect() || !m_bRescaleOnDpiChange)
        return;
    object.m_dblPendingZoom = factor;
    m_bPendingZoom = TRUE;
}

// A new object keeps its place and takes on the zoom.
void CZynVisualContainer::OnAddObject(CZynBaseVisualObject* object)
{
    // A copy of the old zoom, needed below after ApplyZoom. An empty one ends the method, as it
    // can't be divided by.
    const CZynSize zoom = object->m_szZoom;
    if (zoom == m_szScaleRatio || zoom.IsEmpty())
        return;
    object->ApplyZoom(m_szScaleRatio);
    if (m_szScaleRatio == CZynSize(1, 1) && object->RestoreUnscaledRect())
        return;
    CZynRect rect = object->m_rect;
    if (rect.Size().IsEmpty())
        return;
    // The top left corner stays: 100 wide at a zoom of 1 becomes 150 in a container at 1.5.
    rect.right = rect.left + rect.Width() * m_szScaleRatio.cx / zoom.cx;
    rect.bottom = rect.top + rect.Height() * m_szScaleRatio.cy / zoom.cy;
    CZynValueScope scaling(object->m_bScaling, TRUE);
    object->SetRect(rect);
}

BOOL CZynVisualContainer::CreateObjectCopy(CZynBaseVisualObject* object, const CZynRect& rect)
{
    CZynBaseVisualObject* copy = object->CreateCopy();
    if (!copy) {
        // The fallback needs a class that can be created at run time; for others MFC returns null,
        // and the copy fails.
        CObject* made = object->GetRuntimeClass()->CreateObject();
        copy = DYNAMIC_DOWNCAST(CZynBaseVisualObject, made);
        if (!copy) {
            delete made;
            return FALSE;
        }
        copy->CopyFrom(*object);
    }
    copy->SetRect(rect);
    return AddObject(copy);
}

// Only containers that know the window's class can create it.
BOOL CZynVisualContainer::CreateObjectWnd(CZynWndHostVisualObject*, CWnd*, const CRect&, UINT, CWnd*)
{
    return FALSE;
}

void CZynVisualContainer::RemoveObject(CZynBaseVisualObject* object, BOOL release)
{
    if (!object || object->m_pContainer != this)
        return;
    RemoveFromSelection(object);
    const auto found = std::find(m_arObjects.rbegin(), m_arObjects.rend(), object); // all go from the last to the first
    // The base of a reverse iterator lies one element further on, so the step by one makes it
    // point at the object found. This relies on the object being in the list, which its
    // m_pContainer stands for.
    m_arObjects.erase(std::next(found).base());
    if (m_pInserted == object)
        m_pInserted = nullptr;
    if (m_pPressed == object)
        m_pPressed = nullptr;
    if (m_pKeyboard == object)
        m_pKeyboard = nullptr;
    if (m_pLayout)
        m_pLayout->RemoveObject(object);
    // The ties are cut before the release. Without a release the object belongs to the caller from
    // here on.
    object->m_pContainer = nullptr;
    object->m_bSelected = object->m_bHover = FALSE;
    if (release)
        CZynBaseVisualObject::Release(object);
    RequestLayout();
}

void CZynVisualContainer::RemoveAll()
{
    // The list is read anew each time, as every removal shortens it. Objects without
    // m_bAutoDestroy are let go but not deleted.
    while (!m_arObjects.empty())
        RemoveObject(m_arObjects.back(), m_arObjects.back()->m_bAutoDestroy);
}

void CZynVisualContainer::RemoveSelected()
{
    // Ends because RemoveObject also takes the object out of the selection.
    while (!m_selection.empty())
        RemoveObject(m_selection.back(), m_selection.back()->m_bAutoDestroy);
}

CZynBaseVisualObject* CZynVisualContainer::GetAt(int index) const
{
    return index >= 0 && index < GetCount() ? m_arObjects[index] : nullptr;
}

int CZynVisualContainer::IndexOf(const CZynBaseVisualObject* object) const
{
    auto found = std::find(m_arObjects.begin(), m_arObjects.end(), object);
    return found == m_arObjects.end() ? -1 : int(found - m_arObjects.begin());
}

CZynBaseVisualObject* CZynVisualContainer::FindByID(int id) const
{
    auto hasId = [id](const CZynBaseVisualObject* object) { return object->m_nId == id; };
    auto found = std::find_if(m_arObjects.begin(), m_arObjects.end(), hasId);
    return found == m_arObjects.end() ? nullptr : *found;
}

CZynRect CZynVisualContainer::GetObjectsBounds(BOOL visibleOnly) const
{
    CZynRect bounds;
    for (const CZynBaseVisualObject* object : m_arObjects) {
        CZynRect rect = object->m_rect;
        // Done on a copy, so that a rectangle with its right before its left still counts while
        // the object keeps it as it is.
        rect.NormalizeRect();
        if (object->m_bVisible || !visibleOnly)
            bounds.UnionRect(bounds, rect);
    }
    return bounds;
}

// --- Host

CWnd* CZynVisualContainer::SetOwnerWnd(CWnd* window, BOOL redraw)
{
    CWnd* previous = m_pOwnerWnd;
    if (window == previous)
        return previous;
    m_pOwnerWnd = window;
    for (int i = 0; i < GetCount(); ++i)
        m_arObjects[i]->m_pOwnerWnd = window; // its resolution is the container's business
    // Without a window handle only the pointers are changed; the resolution and the objects' own
    // SetOwnerWnd wait for a call with a real window.
    if (AfxGetSafeHwnd(window)) {
        const UINT dpi = CZynCommonTools::GetDpiForWindow(window);
        if (dpi && dpi != m_nDpi) {
            // Must run before m_nDpi is overwritten, since the factor comes from the old value.
            OnChangeDPI(dpi);
            m_nDpi = dpi;
        }
        for (int i = 0; i < GetCount(); ++i)
            m_arObjects[i]->SetOwnerWnd(window);
        RequestLayout();
    }
    if (redraw)
        Redraw();
    return previous;
}

void CZynVisualContainer::StopAnimations()
{
    // The index is checked against the current count on each turn, so a call that changes the list
    // leaves no stale iterator behind.
    for (int i = 0; i < GetCount(); ++i)
        m_arObjects[i]->StopAnimation();
}

void CZynVisualContainer::SetObjectsFlag(BOOL enabled)
{
    for (CZynBaseVisualObject* object : m_arObjects)
        object->m_bEnabled = enabled;
}

void CZynVisualContainer::EnableControlTranslation(BOOL enable)
{
    for (CZynBaseVisualObject* object : m_arObjects)
        object->m_bTranslateName = enable;
}

void CZynVisualContainer::MoveObjects(const CZynPoint& offset)
{
    if (offset == CZynPoint())
        return;
    const Placing placing(this);
    for (int i = 0; i < GetCount(); ++i) {
        CZynBaseVisualObject* object = m_arObjects[i];
        if (object->m_rectUnscaled != CZynBaseVisualObject::UnknownRect())
            object->m_rectUnscaled.OffsetRect(offset);
        CZynRect rect = object->m_rect;
        rect.OffsetRect(offset);
        CZynValueScope scaling(object->m_bScaling, TRUE);
        object->SetRect(rect);
    }
}

void CZynVisualContainer::SetRect(const CZynRect& rect, BOOL moveObjects, BOOL redraw)
{
    const CZynRect previous = m_rect;
    if (rect == previous)
        return;
    const Placing placing(this);
    m_rect = rect;
    // From an empty rectangle the objects move by the whole new corner, as if they had been placed
    // from (0, 0). Later only the difference counts: from (10, 20) to (30, 20) they move by (20,
    // 0).
    if (moveObjects)
        MoveObjects(previous.Size().IsEmpty() ? rect.TopLeft() : rect.TopLeft() - previous.TopLeft());
    m_cache.Destroy();
    RecalcLayout();
    if (redraw)
        Redraw();
}

void CZynVisualContainer::SetDirty(BOOL dirty)
{
    for (int i = 0; i < GetCount(); ++i)
        m_arObjects[i]->SetDirty(dirty);
}

BOOL CZynVisualContainer::IsDirty() const
{
    return std::any_of(m_arObjects.begin(), m_arObjects.end(), [](auto* object) { return object->m_bDirty; });
}

void CZynVisualContainer::SetContainerFlag(int flag)
{
    m_nContainerFlag = flag;
    for (CZynBaseVisualObject* object : m_arObjects)
        object->SetContainerFlag(flag);
}

// A message to the window's owner, which may end the container.
void CZynVisualContainer::SendToOwner(UINT message, WPARAM wParam)
{
    CWnd* target = AfxGetSafeHwnd(m_pOwnerWnd) ? m_pOwnerWnd->GetOwner() : nullptr;
    // SendMessage returns only when the owner is done, so no member is touched after it.
    if (AfxGetSafeHwnd(target))
        target->SendMessage(message, wParam, LPARAM(this));
}

// --- Resolution

void CZynVisualContainer::DeclareDpi(UINT dpi)
{
    // Only records the resolution; unlike OnChangeDPI it rescales nothing.
    m_nDpi = dpi;
    for (CZynBaseVisualObject* object : m_arObjects)
        object->m_nDpi = dpi;
}

// Rescales the objects but leaves m_nDpi as it is: the caller stores it afterwards, as SetOwnerWnd
// does.
void CZynVisualContainer::OnChangeDPI(UINT dpi)
{
    CZynValueScope changing(m_bChangingDpi, TRUE);
    if (m_bScrollBars)
        ScrollTo({}, FALSE);
    const double factor = m_nDpi && dpi ? double(dpi) / m_nDpi : 1;
    for (int i = 0; i < GetCount(); ++i) {
        CZynBaseVisualObject* object = m_arObjects[i];
        if (m_bRescaleOnDpiChange && !object->IsConnector()) {
            CZynRect& unscaled = object->m_rectUnscaled;
            // Positions grow along with sizes: left 10 and right 50 at a factor of 1.5 become 15
            // and 75, so the gaps between objects keep their proportions.
            if (unscaled != CZynBaseVisualObject::UnknownRect())
                unscaled = {unscaled.left * factor, unscaled.right * factor, unscaled.top * factor,
                            unscaled.bottom * factor};
            object->Rescale(factor, factor);
        }
        if (!object->IsSameDPI(dpi)) {
            object->OnChangeDPI(dpi);
            object->m_nDpi = dpi;
        }
    }
    for (CZynBaseVisualObject* object : m_selection)
        object->CalcTrackers(object->m_rect);
    if (m_pLayout)
        m_pLayout->OnDpiChanged(dpi);
    RequestLayout();
}

// --- Changes of the system

void CZynVisualContainer::OnSettingChange(UINT flags, LPCTSTR section)
{
    for (int i = 0; i < GetCount(); ++i)
        m_arObjects[i]->OnSettingChange(flags, section);
}

void CZynVisualContainer::OnSysColorChange()
{
    // Without this flag the objects aren't told of new system colours here.
    if (m_bVisualManagerColors)
        OnChangeVisualManager();
}
