/*
 * Ties a list of completions to its edit. Keys arrive from the edit through SendKey and move the
 * highlight; OnChangeHot notes where they led, and GetKeySel reports it. A chosen item goes back
 * to the edit through TakeListItem. The edit may go before the list, so its pointer and window are
 * checked first.
 */
#include "controls/ZynEditDropDownList.h"

#include "controls/ZynEdit.h"
#include "core/ZynValueScope.h"

IMPLEMENT_DYNAMIC(CZynEditDropDownList, CZynDropDownList)

CZynEditDropDownList::CZynEditDropDownList(CZynEdit* edit) : CZynDropDownList(edit), m_pEdit(edit) {}

CZynEditDropDownList::~CZynEditDropDownList()
{
    // The edit may already point to another list, which must not be forgotten.
    if (m_pEdit && m_pEdit->m_pDropDown == this)
        m_pEdit->m_pDropDown = nullptr;
}

BOOL CZynEditDropDownList::IsSameList(const CStringList& texts) const
{
    if (GetCount() != int(texts.GetCount()))
        return FALSE;
    int index = 0;
    CString text;
    for (POSITION pos = texts.GetHeadPosition(); pos; ++index) {
        GetItemText(index, text);
        if (text != texts.GetNext(pos))
            return FALSE;
    }
    return TRUE;
}

void CZynEditDropDownList::SendKey(UINT virtKey)
{
    // Writing a path into the edit from OnChangeHot could close this list while it still handles
    // the key.
    KeepAlive keep(this);
    CZynValueScope key(m_bInKey, TRUE);
    SendMessage(WM_KEYDOWN, virtKey);
}

int CZynEditDropDownList::GetKeySel() const
{
    // If keys led to item 2 and the mouse then moved to 4, the result is -1.
    return m_nKeySel >= 0 && m_nKeySel == GetCurSel() ? m_nKeySel : -1;
}

void CZynEditDropDownList::OnChooseItem(UINT command)
{
    CZynDropDownList::OnChooseItem(command);
    if (m_pEdit && m_pEdit->m_hWnd)
        m_pEdit->TakeListItem(CommandToIndex(command));
}

// Keys that walk along paths write them into the edit. The mouse only passes over them; the list may even have opened
// below it.
void CZynEditDropDownList::OnChangeHot(int hot)
{
    CZynDropDownList::OnChangeHot(hot);
    if (!m_bInKey)
        return;
    m_nKeySel = GetCurSel();
    if (m_pEdit && m_pEdit->m_hWnd && m_pEdit->m_nFileCompletion && m_nKeySel >= 0)
        m_pEdit->TakeListItem(m_nKeySel);
}

CFont* CZynEditDropDownList::GetMenuFont() const
{
    return m_pEdit && m_pEdit->m_hWnd ? m_pEdit->GetFont() : CZynDropDownList::GetMenuFont();
}
