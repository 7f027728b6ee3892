#pragma once
#include "platform/platform.h"

// A control that can take the place of another one in a dialog made from a template.
class CZynCreatableControl
{
public:
    virtual ~CZynCreatableControl() = default;

    virtual CWnd* CreateControl(CWnd* parent, UINT id, DWORD style, const RECT& rect, DWORD_PTR extra) = 0;

    // With an id of 0 the new control takes that of the old one, which is destroyed or stays hidden.
    BOOL ReplaceDialogControl(CWnd* dialog, UINT placeholderId, UINT newId, DWORD style, BOOL destroyPlaceholder,
                              DWORD_PTR extra = 0);
};
