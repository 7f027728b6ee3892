#pragma once
#include "frames/ZynMultiViewFrameWnd.h"
#include "menus/ZynOutlookBar.h"

// The shortcut bar, and the views that its buttons show.
class CDemoShortcutsBar : public CZynOutlookBar, public CZynMultiViewList
{
public:
    CDemoShortcutsBar();

    // Views whose classes this build doesn't have are passed over.
    BOOL IsViewAvailable(int index) const override;
};
