/*
 * Holds what the elements of a tile surface have in common: the view they open, their link to the
 * surface and their answers to screen readers. SetView only records what to open; CreateView
 * builds the window later, as a child of the surface's window. Changes are passed on through
 * m_pOwner, and while that is null they are merely stored.
 */
#include "visual/tiles/ZynWinUIBaseObject.h"

#include "visual/ZynVisualContainer.h"
#include "visual/ZynVisualContainerCtrl.h"
#include "visual/tiles/ZynWinUITiles.h"

// Not the DYNCREATE kind, because OnDraw is pure and the class can't be instantiated.
IMPLEMENT_DYNAMIC(CZynWinUIBaseObject, CObject)

void CZynWinUIBaseObject::SetView(CRuntimeClass* viewClass, UINT resourceId, LPCTSTR caption)
{
    m_pViewClass = viewClass;
    m_nViewResourceId = resourceId;
    m_strViewCaption = caption;
}

void CZynWinUIBaseObject::SetVisible(BOOL visible)
{
    m_bVisible = visible;
    // The owner is told even when the value stays the same, so each call may cost a new layout.
    if (m_pOwner)
        m_pOwner->OnLayoutChanged();
}

void CZynWinUIBaseObject::Redraw()
{
    if (m_pOwner)
        m_pOwner->RedrawElement(this);
}

CString CZynWinUIBaseObject::Translate(const CString& text, int kind, BOOL onlyWhenActive)
{
    // TranslateString works in place, so it gets a copy and the stored text stays untranslated.
    CString translated = text;
    GetUILanguageManager()->TranslateString(translated, kind, this, onlyWhenActive);
    return translated;
}

// --- The view

CWnd* CZynWinUIBaseObject::CreateView()
{
    CWnd* host = m_pOwner ? m_pOwner->m_pOwnerWnd : nullptr;
    if (!m_pViewClass || !AfxGetSafeHwnd(host))
        return nullptr;
    CObject* made = m_pViewClass->CreateObject();
    // Null both when nothing was made and when the object is no window; deleting a null pointer
    // does no harm.
    auto* window = DYNAMIC_DOWNCAST(CWnd, made);
    if (!window) {
        delete made;
        return nullptr;
    }
    if (auto* control = DYNAMIC_DOWNCAST(CZynBaseVisualCtrl, window)) {
        auto* containerCtrl = DYNAMIC_DOWNCAST(CZynVisualContainerCtrl, window);
        CZynVisualContainer* container = containerCtrl ? containerCtrl->GetVisualContainer() : nullptr;
        if (container && m_nViewResourceId)
            container->LoadFromResourceId(m_nViewResourceId);
        // WS_VISIBLE is left out, so the caller has to show the window.
        control->CreateCtrl(m_pOwner->GetViewRect(), host, 1, WS_CHILD);
    } else {
        m_pOwner->CreateCustomView(window, this);
    }
    // The handle alone decides success, for both branches. On failure the object is deleted here;
    // otherwise the caller receives it.
    if (AfxGetSafeHwnd(window))
        return window;
    delete window;
    return nullptr;
}

// --- What screen readers are told

CString CZynWinUIBaseObject::GetAccName()
{
    return Translate(m_strName.IsEmpty() ? m_strToolTip : m_strName, NameText, TRUE);
}

int CZynWinUIBaseObject::GetAccRole() const
{
    return ROLE_SYSTEM_PUSHBUTTON;
}

int CZynWinUIBaseObject::GetAccState() const
{
    int state = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_SELECTABLE;
    if (!m_pOwner)
        return state;
    if (m_pOwner->GetFocusedElement() == this)
        state |= STATE_SYSTEM_SELECTED | STATE_SYSTEM_FOCUSED;
    // The intersection is made on a copy, since m_rect must keep the laid out place. An element
    // scrolled wholly out of the surface counts as invisible even if m_bVisible is set.
    CZynRect seen = m_rect;
    if (!m_bVisible || m_rect.IsRectEmpty() || !seen.IntersectRect(m_pOwner->m_rect))
        state |= STATE_SYSTEM_INVISIBLE | STATE_SYSTEM_OFFSCREEN;
    return state;
}
