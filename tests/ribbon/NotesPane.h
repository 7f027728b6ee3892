/*
 * Docks an edit control in a pane on the frame it is given; constructing the struct does all of
 * it.
 */
#pragma once
// A docked pane in which the user writes.

#include "bars/ZynDockingCBWrapper.h"
#include "bars/docking/ZynDockManager.h"

struct NotesPane {
    template <class Frame>
    explicit NotesPane(Frame* frame)
    {
        frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        pane.Create(u"Notes", frame, CRect(0, 0, 150, 150), TRUE, 77, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
        notes.Create(WS_CHILD | WS_VISIBLE, CRect(), &pane, 1);
        pane.SetWrappedWindow(&notes);
        pane.EnableDocking(CBRS_ALIGN_ANY);
        frame->GetDockManager()->DockControlBar(&pane);
    }

    // Declared before notes, so it is destroyed after the edit control, which is its child window.
    CZynDockingCBWrapper pane;
    CEdit notes;
};
