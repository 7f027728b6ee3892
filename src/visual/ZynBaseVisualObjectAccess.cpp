// What screen readers are told of a visual object.

#include "core/AccessibleParts.h"
#include "core/ZynUILanguageManager.h"
#include "visual/ZynBaseVisualObject.h"
#include "visual/ZynVisualContainer.h"

HRESULT CZynBaseVisualObject::get_accParent(IDispatch** parent)
{
    if (!parent)
        return E_INVALIDARG;
    if (m_pContainer)
        return AnswerObject(m_pContainer, parent);
    return AnswerWindow(AfxGetSafeHwnd(m_pOwnerWnd) ? ::GetParent(m_pOwnerWnd->m_hWnd) : nullptr, parent);
}

BOOL CZynBaseVisualObject::SetAccData(CWnd*, CZynAccessibilityData& data)
{
    data = CZynAccessibilityData();
    data.m_strName = m_strName;
    if (m_bTranslateName)
        GetUILanguageManager()->TranslateString(data.m_strName, CZynUILanguageManager::GaugeLabel, this);
    if (!m_arData.empty())
        data.m_strValue.Format(u"%f", GetDataValue(0));
    const BOOL isButton = m_bInteractive && m_bEnabled;
    data.m_nRole = isButton ? ROLE_SYSTEM_PUSHBUTTON : ROLE_SYSTEM_PANE;
    data.m_nState = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_SELECTABLE | (isButton ? 0 : STATE_SYSTEM_READONLY) |
                    (m_bSelected ? STATE_SYSTEM_SELECTED | STATE_SYSTEM_FOCUSED : 0);
    if (isButton)
        data.m_strDefaultAction = u"Open";
    return TRUE;
}

HRESULT CZynBaseVisualObject::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (!left || !top || !width || !height || child.vt != VT_I4)
        return E_INVALIDARG;
    if (child.lVal != CHILDID_SELF)
        return S_FALSE;
    CZynRect place = ToWindow(m_rect);
    if (m_pContainer && m_pContainer->m_bDrawingMirrored)
        place = {m_pContainer->MirrorX(place.right), m_pContainer->MirrorX(place.left), place.top, place.bottom};
    return AnswerLocation(m_pOwnerWnd, place, left, top, width, height);
}

HRESULT CZynBaseVisualObject::HitTestAccChild(CPoint, VARIANT* child)
{
    child->vt = VT_I4;
    child->lVal = CHILDID_SELF;
    return S_OK;
}
