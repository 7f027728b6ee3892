#include "controls/ZynEdit.h"

IMPLEMENT_DYNAMIC(CZynEdit, CEdit)

void CZynEdit::SetPrompt(LPCTSTR lpszPrompt, COLORREF clr, BOOL bRedraw, BOOL bShowWhenFocused)
{
    const CString strPrompt(lpszPrompt);
    if (m_strPrompt == strPrompt && m_clrPrompt == clr)
        return;
    m_strPrompt = strPrompt;
    m_clrPrompt = clr;
    if (!GetSafeHwnd())
        return;
    SendMessage(EM_SETCUEBANNER, WPARAM(bShowWhenFocused), LPARAM(LPCTSTR(m_strPrompt)));
    if (bRedraw)
        Invalidate();
}

void CZynEdit::SetSecondPrompt(LPCTSTR lpszPrompt, COLORREF clr, BOOL bRedraw)
{
    SetPrompt(lpszPrompt, clr, bRedraw, TRUE);
}
