#pragma once
#include "core/ZynWindowGuard.h"

// What is being written in a view belongs to what its document saves: `store` takes it in before a command that saves
// or closes the document. False: the view has gone meanwhile.
template <class Store>
bool StoreBeforeSaving(const CWnd& view, UINT id, int code, const AFX_CMDHANDLERINFO* handlerInfo, Store store)
{
    const bool saves = id == ID_FILE_SAVE || id == ID_FILE_SAVE_AS || id == ID_FILE_CLOSE;
    if (!saves || code != CN_COMMAND || handlerInfo)
        return true;
    const CZynWindowGuard guard(&view);
    store();
    return !guard.IsGone();
}
