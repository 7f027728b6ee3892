#include "controls/ZynEditDropDownList.h"

#include "controls/ZynEdit.h"
#include "core/ZynValueScope.h"

IMPLEMENT_DYNAMIC(CZynEditDropDownList, CZynDropDownList)

CZynEditDropDownList::CZynEditDropDownList(CZynEdit* pEdit) : CZynDropDownList(pEdit), m_pEdit(pEdit) {}

CZynEditDropDownList::~CZynEditDropDownList()
{
    if (m_pEdit && m_pEdit->m_pDropDown == this)
        m_pEdit->m_pDropDown = nullptr;
}

BOOL CZynEditDropDownList::IsSameList(const CStringList& lstTexts) const
{
    if (GetCount() != int(lstTexts.GetCount()))
        return FALSE;
    int nIndex = 0;
    CString strText;
    for (POSITION pos = lstTexts.GetHeadPosition(); pos; ++nIndex) {
        GetItemText(nIndex, strText);
        if (strText != lstTexts.GetNext(pos))
            return FALSE;
    }
    return TRUE;
}

void CZynEditDropDownList::SendKey(UINT nKey)
{
    KeepAlive keep(this);
    CZynValueScope key(m_bInKey, TRUE);
    SendMessage(WM_KEYDOWN, nKey);
}

int CZynEditDropDownList::GetKeySel() const
{
    return m_nKeySel >= 0 && m_nKeySel == GetCurSel() ? m_nKeySel : -1;
}

void CZynEditDropDownList::OnChooseItem(UINT nCommand)
{
    CZynDropDownList::OnChooseItem(nCommand);
    if (m_pEdit && m_pEdit->m_hWnd)
        m_pEdit->TakeListItem(CommandToIndex(nCommand));
}

// Keys that walk along paths write them into the edit. The mouse only passes over them; the list may even have opened
// below it.
void CZynEditDropDownList::OnChangeHot(int nHot)
{
    CZynDropDownList::OnChangeHot(nHot);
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
