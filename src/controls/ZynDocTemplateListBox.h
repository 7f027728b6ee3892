#pragma once
#include "controls/ZynListBox.h"

// The kinds of documents that the program can make, each with its icon. An item's data is its CDocTemplate. Create it
// with LBS_OWNERDRAWFIXED and LBS_HASSTRINGS.
class CZynDocTemplateListBox : public CZynListBox
{
public:
    void Fill(BOOL selectFirst = TRUE);
    CDocTemplate* GetSelectedTemplate();

protected:
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()
};
