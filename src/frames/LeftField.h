#pragma once
// Where the user was in a pane or on a bar when he went to another window. As he comes back, a frame gives the focus to
// its document; he goes on in the field.

#include "core/FocusedField.h"
#include "platform/platform.h"

class LeftField
{
public:
    LeftField() = default; // he was in the document
    LeftField(CFrameWnd& frame, HWND focus);

    static HWND Find(const CFrameWnd& frame); // where he is now

    LeftField Renewed() const; // a list of words or a search may have changed what is selected there
    BOOL IsDisabled() const;
    void GoOn(CFrameWnd& frame, const CWnd* from) const; // from: the window that he comes from

private:
    HWND GetWindow() const;

    FocusedField m_field;
    HWND m_around = nullptr; // holds it: the field of a cell is gone once he comes back, and bars make theirs anew
    int m_id = 0;
    const CView* m_view = nullptr; // was the active one; only to compare
};
