#pragma once
#include "platform/platform.h"

// Shows what will happen to a dragged button: it moves, is copied, or goes.
class CZynToolbarDropSource : public COleDropSource
{
public:
    CZynToolbarDropSource() { m_bMayLeave = FALSE; } // dropped outside, a button goes

    BOOL OnBeginDrag(CWnd* window) override;
    HRESULT QueryContinueDrag(BOOL escapePressed, DWORD keyState) override;
    HRESULT GiveFeedback(DROPEFFECT effect) override;

    BOOL m_bCancelled = FALSE;

private:
    HCURSOR m_hcurRemove = nullptr;
    HCURSOR m_hcurMove = nullptr;
    HCURSOR m_hcurCopy = nullptr;
};
