#pragma once
#include <vector>

#include "controls/ZynListBox.h"

// The kinds of documents that the program can make, each with its icon. An item's data is its CDocTemplate. Create it
// with LBS_OWNERDRAWFIXED and LBS_HASSTRINGS.
class CZynDocTemplateListBox : public CZynListBox
{
public:
    static std::vector<CMultiDocTemplate*> GetKinds(); // those with a name
    void Fill(BOOL selectFirst = TRUE);
    CDocTemplate* GetSelectedTemplate();

protected:
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()
};
