#include "visual/ZynVisualContainer.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "visual/ZynBaseVisualObject.h"

IMPLEMENT_DYNCREATE(CZynVisualContainer, CZynBaseAccessibleObject)

CZynVisualContainer::CZynVisualContainer(CWnd* ownerWnd)
    : m_pOwnerWnd(ownerWnd), m_nDpi(CZynCommonTools::GetSystemDpi())
{
    m_barHorz.SetOwnerContainer(this);
    m_barVert.SetOwnerContainer(this);
    m_barVert.SetHorizontal(FALSE);
}

CZynVisualContainer::~CZynVisualContainer()
{
    CZynVisualContainer::RemoveAll();
}

// --- Objects

BOOL CZynVisualContainer::InsertObject(CZynBaseVisualObject* object, int index, BOOL autoDestroy)
{
    if (index == -1)
        index = object->IsConnector() ? 0 : GetCount();
    if (index < 0 || index > GetCount())
        return FALSE;
    if (IndexOf(object) < 0)
        m_arObjects.insert(m_arObjects.begin() + index, object);
    object->m_pContainer = this;
    object->m_pOwnerWnd = m_pOwnerWnd;
    object->m_bAutoDestroy = autoDestroy;
    object->SetScrollOffset(m_ptScrollOffset);
    OnAddObject(object);
    object->OnAddToContainer(this);
    return TRUE;
}

void CZynVisualContainer::RemoveObject(CZynBaseVisualObject* object, BOOL release)
{
    if (std::erase(m_arObjects, object) == 0)
        return;
    RemoveFromSelection(object);
    if (m_pInserted == object)
        m_pInserted = nullptr;
    object->m_pContainer = nullptr;
    if (release)
        CZynBaseVisualObject::Release(object);
}

void CZynVisualContainer::RemoveAll()
{
    while (!m_arObjects.empty())
        RemoveObject(m_arObjects.back(), m_arObjects.back()->m_bAutoDestroy);
}

void CZynVisualContainer::RemoveSelected() {}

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
    auto found =
        std::find_if(m_arObjects.begin(), m_arObjects.end(), [id](auto* object) { return object->m_nId == id; });
    return found == m_arObjects.end() ? nullptr : *found;
}

CZynRect CZynVisualContainer::GetObjectsBounds(BOOL visibleOnly) const
{
    CZynRect bounds;
    for (const CZynBaseVisualObject* object : m_arObjects) {
        if (object->m_bVisible || !visibleOnly)
            bounds.UnionRect(bounds, object->m_rect);
    }
    return bounds;
}

void CZynVisualContainer::OnAddObject(CZynBaseVisualObject*) {}

BOOL CZynVisualContainer::CreateObjectCopy(CZynBaseVisualObject*, const CZynRect&)
{
    return FALSE;
}

BOOL CZynVisualContainer::CreateObjectWnd(CZynWndHostVisualObject*, CWnd*, const CRect&, UINT, CWnd*)
{
    return FALSE;
}

// --- Host

CWnd* CZynVisualContainer::SetOwnerWnd(CWnd* window, BOOL)
{
    CWnd* previous = m_pOwnerWnd;
    m_pOwnerWnd = window;
    for (CZynBaseVisualObject* object : m_arObjects)
        object->SetOwnerWnd(window);
    return previous;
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

void CZynVisualContainer::SetRect(const CZynRect& rect, BOOL, BOOL)
{
    m_rect = rect;
}

void CZynVisualContainer::SetDirty(BOOL dirty)
{
    for (CZynBaseVisualObject* object : m_arObjects)
        object->SetDirty(dirty);
}

BOOL CZynVisualContainer::IsDirty() const
{
    return std::any_of(m_arObjects.begin(), m_arObjects.end(), [](auto* object) { return object->m_bDirty; });
}

void CZynVisualContainer::SetContainerFlag(int) {}

void CZynVisualContainer::DeclareDpi(UINT dpi)
{
    m_nDpi = dpi;
    for (CZynBaseVisualObject* object : m_arObjects)
        object->m_nDpi = dpi;
}

void CZynVisualContainer::OnChangeDPI(UINT) {}

void CZynVisualContainer::OnSettingChange(UINT flags, LPCTSTR section)
{
    for (CZynBaseVisualObject* object : m_arObjects)
        object->OnSettingChange(flags, section);
}

void CZynVisualContainer::OnSysColorChange() {}

void CZynVisualContainer::OnChangeVisualManager() {}

// --- Drawing

void CZynVisualContainer::OnDraw(CZynGraphicsManager*, const CZynRect&) {}

void CZynVisualContainer::DrawObjects(CZynGraphicsManager*, const CZynRect&, DWORD, const CZynPoint&) {}

void CZynVisualContainer::Redraw() {}

void CZynVisualContainer::RedrawRect(const CZynRect&) {}

void CZynVisualContainer::SetDrawDynamicObjectsOnTop(BOOL enable)
{
    m_bDynamicOnTop = enable;
    SetDirty(TRUE);
}

// --- Input

CZynBaseVisualObject* CZynVisualContainer::GetObjectAt(const CPoint&)
{
    return nullptr;
}

BOOL CZynVisualContainer::OnMouseDown(int, const CZynPoint&)
{
    return FALSE;
}

void CZynVisualContainer::OnMouseUp(int, const CZynPoint&) {}

void CZynVisualContainer::OnMouseMove(const CZynPoint&) {}

BOOL CZynVisualContainer::OnMouseDblClick(int, const CZynPoint&)
{
    return FALSE;
}

BOOL CZynVisualContainer::OnMouseWheel(const CZynPoint&, short)
{
    return FALSE;
}

void CZynVisualContainer::OnCancelMode() {}

void CZynVisualContainer::OnMouseLeave() {}

BOOL CZynVisualContainer::OnKeyboardDown(UINT, UINT, UINT)
{
    return FALSE;
}

void CZynVisualContainer::SetAutoRepeat(const CZynRect& rect, int timerId, int option)
{
    m_rectAutoRepeat = rect;
    m_nAutoRepeatTimerId = timerId;
    m_nAutoRepeatOption = option;
}

// --- Editing

void CZynVisualContainer::SetEditMode(BOOL edit, UINT options)
{
    m_bEditMode = edit;
    m_nEditOptions = options;
}

void CZynVisualContainer::Select(CZynBaseVisualObject*, BOOL) {}

CZynBaseVisualObject* CZynVisualContainer::GetSelected(int index) const
{
    return index >= 0 && index < int(m_selection.size()) ? m_selection[index] : nullptr;
}

void CZynVisualContainer::ClearSelection(BOOL) {}

void CZynVisualContainer::RemoveFromSelection(CZynBaseVisualObject* object)
{
    std::erase(m_selection, object);
}

void CZynVisualContainer::OnSelChanged() {}

void CZynVisualContainer::NotifyParent(BOOL, BOOL) {}

// --- Layout, scrolling, zoom

void CZynVisualContainer::RecalcLayout() {}

void CZynVisualContainer::AdjustLayout(BOOL) {}

void CZynVisualContainer::EnableLayout(BOOL) {}

void CZynVisualContainer::EnableScrollBars(BOOL enable, const CZynVisualScrollBarColors*, int)
{
    m_bScrollBars = enable;
}

void CZynVisualContainer::EnableScrollBarsAutoHide(BOOL autoHide)
{
    m_barHorz.EnableAutoHide(autoHide);
    m_barVert.EnableAutoHide(autoHide);
}

void CZynVisualContainer::ScrollBy(const CZynPoint&, BOOL, BOOL) {}

void CZynVisualContainer::ScrollTo(const CZynPoint& position, BOOL redraw)
{
    ScrollBy(position - m_ptScrollOffset, TRUE, redraw);
}

void CZynVisualContainer::OnScrollBar(CZynVisualScrollBar*, double) {}

void CZynVisualContainer::SetScaleRatio(const CZynSize&) {}

// --- Colours

BOOL CZynVisualContainer::SetColorTheme(int, BOOL)
{
    return FALSE;
}

void CZynVisualContainer::UpdateCurrentColorTheme() {}

void CZynVisualContainer::EnableVisualManagerColors(BOOL enable, BOOL, BOOL)
{
    m_bVisualManagerColors = enable;
}

// --- Descriptions

BOOL CZynVisualContainer::LoadFromResource(LPCTSTR, HINSTANCE)
{
    return FALSE;
}

BOOL CZynVisualContainer::LoadFromResourceId(UINT, HINSTANCE)
{
    return FALSE;
}

BOOL CZynVisualContainer::LoadFromFile(LPCTSTR)
{
    return FALSE;
}

BOOL CZynVisualContainer::LoadFromBuffer(LPCTSTR)
{
    return FALSE;
}

BOOL CZynVisualContainer::SaveToXML(LPCTSTR)
{
    return FALSE;
}

BOOL CZynVisualContainer::SaveToBuffer(CString&)
{
    return FALSE;
}

BOOL CZynVisualContainer::ApplyXML(CZynVisualContainerXML&)
{
    return FALSE;
}

// --- Pictures

HBITMAP CZynVisualContainer::CreateBitmap(CZynGraphicsManager*, BOOL, const CZynBrush&)
{
    return nullptr;
}

BOOL CZynVisualContainer::CopyToClipboard(CZynGraphicsManager*, BOOL, const CZynBrush&)
{
    return FALSE;
}

BOOL CZynVisualContainer::ExportToFile(const CString&, CZynGraphicsManager*, BOOL, const CZynBrush&)
{
    return FALSE;
}
