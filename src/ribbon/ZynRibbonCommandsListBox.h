#pragma once
#include "platform/platform.h"

// A list of ribbon commands for users to choose from. The data of an item is its element.
class CZynRibbonCommandsListBox : public CListBox
{
public:
    BOOL m_bOnePerCommand = TRUE; // elements of the same command are listed once
    BOOL m_bQATOnly = FALSE;      // what can stand on the quick access toolbar
    BOOL m_bSeparatorOnTop = FALSE;
    CString m_strSeparator; // empty: the library's text
};
