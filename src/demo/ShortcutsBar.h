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
    BOOL ShowDockingContextMenu(CPoint) override { return FALSE; } // it has no other place
};

// The buttons. The one whose view is shown stays in sight: a pane of another size begins at its top.
class CDemoShortcutsPane : public CZynOutlookBarPane
{
public:
    BOOL ShowDockingContextMenu(CPoint) override { return FALSE; }

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
};
