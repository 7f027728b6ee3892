#pragma once
// What an editor colours by: words, and blocks between two delimiters. -1 stands for no colour.

#include "drawing/NoColor.h"
#include "platform/platform.h"

struct CZynWordColor {
    COLORREF m_clrText = NoColor;
    COLORREF m_clrDark = NoColor; // in place of it, on a dark background
    COLORREF m_clrBack = NoColor;
    BOOL m_bCaseSensitive = TRUE; // else the word is kept in upper case
};

class CZynColorBlock
{
public:
    virtual ~CZynColorBlock() = default;
    void SetColor(COLORREF clr); // and the one for dark backgrounds

    CString m_strStart; // these two in upper case unless case-sensitive
    CString m_strEnd;
    COLORREF m_clrText = NoColor;
    COLORREF m_clrDark = NoColor;
    COLORREF m_clrBack = NoColor;
    BOOL m_bWholeText = FALSE; // may span lines
    BOOL m_bCaseSensitive = TRUE;
    BOOL m_bWholeWord = FALSE;
};

// A block as it stands in the text: [start, end).
struct CZynFoundColorBlock {
    int m_nStart = -1;
    int m_nEnd = -1;
    COLORREF m_clrText = NoColor;
    COLORREF m_clrDark = NoColor;
    COLORREF m_clrBack = NoColor;
};
