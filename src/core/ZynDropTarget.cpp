#include "core/ZynDropTarget.h"

BOOL CZynDropTarget::Register(CWnd* window, CZynDropHandler* handler)
{
    m_pHandler = handler;
    return COleDropTarget::Register(window);
}

DROPEFFECT CZynDropTarget::OnDragEnter(CWnd*, COleDataObject* data, DWORD keyState, CPoint point)
{
    return m_pHandler ? m_pHandler->OnDragEnter(data, keyState, point) : DROPEFFECT_NONE;
}

DROPEFFECT CZynDropTarget::OnDragOver(CWnd*, COleDataObject* data, DWORD keyState, CPoint point)
{
    return m_pHandler ? m_pHandler->OnDragOver(data, keyState, point) : DROPEFFECT_NONE;
}

void CZynDropTarget::OnDragLeave(CWnd*)
{
    if (m_pHandler)
        m_pHandler->OnDragLeave();
}

DROPEFFECT CZynDropTarget::OnDropEx(CWnd*, COleDataObject* data, DROPEFFECT effect, DROPEFFECT, CPoint point)
{
    return m_pHandler && m_pHandler->OnDrop(data, effect, point) ? effect : DROPEFFECT_NONE;
}

DROPEFFECT CZynDropTarget::OnDragScroll(CWnd*, DWORD keyState, CPoint point)
{
    return m_pHandler ? m_pHandler->OnDragScroll(keyState, point) : DROPEFFECT_NONE;
}
