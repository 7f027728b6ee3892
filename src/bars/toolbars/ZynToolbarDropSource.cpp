/*
 * Loads three cursors when a drag begins and chooses among them by the drop effect, leaving the
 * feedback to COleDropSource where the chosen one is missing.
 */
#include "bars/toolbars/ZynToolbarDropSource.h"

#include "core/ZynCommonTools.h"

BOOL CZynToolbarDropSource::OnBeginDrag(CWnd* window)
{
    constexpr UINT remove = 16133, move = 16146, copy = 16004;
    m_hcurRemove = CZynCommonTools::LoadCursorForDpi(remove, window);
    m_hcurMove = CZynCommonTools::LoadCursorForDpi(move, window);
    m_hcurCopy = CZynCommonTools::LoadCursorForDpi(copy, window);
    return COleDropSource::OnBeginDrag(window);
}

HRESULT CZynToolbarDropSource::QueryContinueDrag(BOOL escapePressed, DWORD keyState)
{
    if (m_bDragStarted && m_hcurRemove)
        ::SetCursor(m_hcurRemove);
    const HRESULT result = COleDropSource::QueryContinueDrag(escapePressed, keyState);
    // Kept for the caller, who can then tell a cancelled drag from a drop outside.
    m_bCancelled = result == DRAGDROP_S_CANCEL;
    return result;
}

HRESULT CZynToolbarDropSource::GiveFeedback(DROPEFFECT effect)
{
    // Copying wins if both bits are set.
    const HCURSOR cursor = effect & DROPEFFECT_COPY ? m_hcurCopy : effect & DROPEFFECT_MOVE ? m_hcurMove : m_hcurRemove;
    if (!cursor)
        return COleDropSource::GiveFeedback(effect);
    ::SetCursor(cursor);
    return S_OK;
}
