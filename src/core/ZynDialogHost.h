#pragma once
// What dialogs, property pages, form views and dialog bars of the library answer to the controls on them.

#include "platform/platform.h"

class CZynDialogSupport;

class CZynDialogHost
{
public:
    virtual ~CZynDialogHost() = default;

    virtual CZynDialogSupport* GetDialogSupport() = 0;
    // A font of that kind (CZynDpiMetrics::FontKind) as high as the dialog's own; null when the dialog has none.
    virtual CFont* GetHostFont(int nKind, const CString& strFace) = 0;
};
