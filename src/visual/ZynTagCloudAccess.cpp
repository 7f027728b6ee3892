// What screen readers are told of a tag cloud.

#include "core/AccessibleParts.h"
#include "visual/ZynTagCloud.h"

LONG CZynTagCloud::GetAccChildCount()
{
    return GetCount();
}

BOOL CZynTagCloud::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    data = CZynAccessibilityData();
    // The object's own name comes first, then the window's text, then a fixed name, so the name is
    // never empty.
    data.m_strName = m_strName;
    if (data.m_strName.IsEmpty())
        parent->GetWindowText(data.m_strName);
    if (data.m_strName.IsEmpty())
        data.m_strName = u"Tag Cloud";
    data.m_nRole = ROLE_SYSTEM_LIST;
    return TRUE;
}

BOOL CZynTagCloud::OnSetAccData(LONG child)
{
    // Cleared before the lookup, so that an unknown child doesn't leave the data of the last one.
    m_accData = CZynAccessibilityData();
    // Children count from 1. Child 0, the cloud itself, becomes index -1 and finds no word.
    const CZynTagCloudElement* tag = GetTagByIndex(child - 1);
    if (!tag)
        return FALSE;
    m_accData.m_strName = tag->m_strLabel;
    m_accData.m_strValue.Format(u"%f", tag->m_dblValue);
    m_accData.m_nRole = ROLE_SYSTEM_LISTITEM;
    m_accData.m_nState = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_SELECTABLE |
                         (tag->IsFocused() ? STATE_SYSTEM_FOCUSED | STATE_SYSTEM_SELECTED : 0);
    m_accData.m_strDefaultAction = u"Open";
    return TRUE;
}

HRESULT CZynTagCloud::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    // The cloud itself, an unknown child or a missing pointer goes to the base class.
    const CZynTagCloudElement* tag = child.vt == VT_I4 ? GetTagByIndex(child.lVal - 1) : nullptr;
    if (!tag || !left || !top || !width || !height)
        return CZynBaseVisualObject::accLocation(left, top, width, height, child);
    return AnswerLocation(m_pOwnerWnd, ToWindow(GetTagRect(*tag)), left, top, width, height);
}

HRESULT CZynTagCloud::HitTestAccChild(CPoint point, VARIANT* child)
{
    child->vt = VT_I4;
    // Where there is no word, -1 + 1 gives 0, which is CHILDID_SELF: the cloud itself.
    child->lVal = GetTagIndex(GetTagAt(FromWindow(point))) + 1;
    return S_OK;
}

HRESULT CZynTagCloud::accDoDefaultAction(VARIANT child)
{
    if (child.vt != VT_I4)
        return E_INVALIDARG;
    CZynTagCloudElement* tag = GetTagByIndex(child.lVal - 1);
    if (!tag)
        return S_FALSE;
    // Takes the same path as a mouse click, so the owner gets the same posted message.
    OnClickTag(tag);
    return S_OK;
}
