#include "menus/ZynDropDownList.h"

#include "core/MenuSounds.h"
#include "core/ZynCommonTools.h"
#include "core/ZynKeyboardManager.h"
#include "core/ZynSystemOptions.h"
#include "core/ZynValueScope.h"
#include "menus/HighlightWords.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynDropDownList, CZynPopupMenu)

BEGIN_MESSAGE_MAP(CZynDropDownList, CZynPopupMenu)
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

namespace
{

// The command of the n-th item is this less n.
constexpr int firstCommand = -200;
constexpr ULONGLONG searchPause = 1000; // milliseconds, after which typing begins a new search

}

CZynDropDownList::CZynDropDownList(CWnd* pOwner) : m_pWndOwner(pOwner)
{
    m_bOwnsMenu = FALSE; // it goes with m_Menu
    m_bNoAnimation = TRUE;
    GetMenuBar()->m_bListMode = TRUE;
    m_Menu.CreatePopupMenu();
}

CZynDropDownList::CZynDropDownList(CZynRibbonComboBox* pCombo) : CZynDropDownList(static_cast<CWnd*>(nullptr))
{
    m_pCombo = pCombo;
}

void CZynDropDownList::AddString(LPCTSTR lpszText)
{
    m_Menu.AppendMenu(MF_STRING, UINT_PTR(UINT(firstCommand - GetCount())), lpszText);
}

void CZynDropDownList::AddLabel(LPCTSTR lpszText)
{
    m_Menu.AppendMenu(MF_STRING, CZynToolbarMenuButton::GroupCaption, lpszText);
}

void CZynDropDownList::AddSeparator()
{
    if (GetCount() == 0)
        return;
    m_Menu.AppendMenu(MF_SEPARATOR);
    m_bHasSeparators = TRUE;
}

void CZynDropDownList::ResetContent()
{
    while (GetCount() > 0)
        m_Menu.DeleteMenu(0, MF_BYPOSITION);
    m_bHasSeparators = FALSE;
    m_nCurSel = -1;
}

void CZynDropDownList::Track(CPoint ptScreen, CWnd* pWndOwner)
{
    CZynPopupMenuBar* pBar = GetMenuBar();
    pBar->m_bListMode = TRUE;
    pBar->m_bNoImageColumn = TRUE;
    pBar->m_nMinWidth = m_nWidth;
    pBar->m_bUniformRows = !m_bHasSeparators;
    KeepAlive keep(this);
    {
        CZynValueScope silent(areMenuSoundsEnabled, false);
        if (!Create(pWndOwner, ptScreen.x, ptScreen.y, m_Menu.m_hMenu, FALSE, TRUE))
            return;
    }
    const int nCurSel = std::exchange(m_nCurSel, -1);
    SetCurSel(nCurSel);
    pBar->Invalidate();
}

// --- Indexes: the menu's items, the texts among them, the buttons that show them

static bool IsText(UINT nCommand)
{
    return int(nCommand) <= firstCommand;
}

int CZynDropDownList::IndexToButton(int nIndex) const
{
    for (int i = 0; i < GetMenuBar()->GetCount(); ++i)
        if (IsText(GetMenuBar()->GetItemID(i)) && nIndex-- == 0)
            return i;
    return -1;
}

int CZynDropDownList::CommandToIndex(UINT nCommand) const
{
    int nIndex = -1;
    for (int i = 0; i < GetCount(); ++i) {
        if (IsText(m_Menu.GetMenuItemID(i)))
            ++nIndex;
        if (m_Menu.GetMenuItemID(i) == nCommand)
            return IsText(m_Menu.GetMenuItemID(i)) ? nIndex : -1;
    }
    return -1;
}

void CZynDropDownList::GetItemText(int nIndex, CString& strText) const
{
    strText.Empty();
    for (int i = 0; i < GetCount(); ++i) {
        if (IsText(m_Menu.GetMenuItemID(i)) && nIndex-- == 0) {
            m_Menu.GetMenuString(UINT(i), strText, MF_BYPOSITION);
            return;
        }
    }
}

int CZynDropDownList::GetCurSel() const
{
    const CZynPopupMenuBar* pBar = GetMenuBar();
    if (!pBar->m_hWnd)
        return m_nCurSel;
    const CZynToolbarButton* pButton = pBar->GetButton(pBar->m_nHighlighted);
    return m_nCurSel = pButton ? CommandToIndex(pButton->m_nID) : -1;
}

int CZynDropDownList::SetCurSel(int nIndex)
{
    CZynPopupMenuBar* pBar = GetMenuBar();
    const int nOld = GetCurSel();
    if (!pBar->m_hWnd) {
        m_nCurSel = nIndex;
        return nOld;
    }
    const int nButton = nIndex < 0 ? -1 : IndexToButton(nIndex);
    if (nButton < 0 && nIndex >= 0)
        return -1;
    m_nCurSel = nIndex;
    SelectButton(nButton);
    return nOld;
}

void CZynDropDownList::SelectButton(int nButton)
{
    CZynPopupMenuBar* pBar = GetMenuBar();
    pBar->HighlightItem(nButton);
    if (nButton >= 0)
        KeepSelectionVisible(VK_DOWN);
}

int CZynDropDownList::FindItem(int nIndexAfter, LPCTSTR lpszPrefix) const
{
    CString strPrefix(lpszPrefix), strText;
    for (int i = nIndexAfter + 1; GetItemText(i, strText), !strText.IsEmpty(); ++i)
        if (strText.Left(strPrefix.GetLength()).CompareNoCase(strPrefix) == 0)
            return i;
    return -1;
}

// --- Keys

void CZynDropDownList::OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    switch (nChar) {
    case VK_BACK:
    case VK_RETURN:
    case VK_ESCAPE:
    case VK_PRIOR:
    case VK_NEXT:
    case VK_UP:
    case VK_DOWN:
    case VK_DELETE: CZynPopupMenu::OnKeyDown(nChar, nRepCnt, nFlags); return;
    }
    if (AfxGetSafeHwnd(m_pWndOwner))
        m_pWndOwner->SendMessage(WM_KEYDOWN, nChar, MAKELPARAM(nRepCnt, nFlags));
    else if (CZynKeyboardManager::IsCharacterKey(nChar, TRUE))
        Search(TCHAR(CZynKeyboardManager::TranslateKeyToChar(nChar)));
    else
        CZynPopupMenu::OnKeyDown(nChar, nRepCnt, nFlags);
}

void CZynDropDownList::Search(TCHAR cKey)
{
    const ULONGLONG nNow = GetTickCount64();
    const bool bAnew = m_strSearch.IsEmpty() || nNow - m_nLastKeyTime > searchPause;
    m_nLastKeyTime = nNow;
    if (bAnew)
        m_strSearch.Empty();
    m_strSearch += cKey;
    int nFound = FindItem(bAnew ? GetCurSel() : -1, m_strSearch);
    // The same letter again goes on to the next text that begins with it.
    if (nFound < 0 && m_strSearch.GetLength() == 2 && m_strSearch[0] == m_strSearch[1]) {
        m_strSearch = m_strSearch.Left(1);
        nFound = FindItem(GetCurSel(), m_strSearch);
    }
    if (nFound < 0 && m_strSearch.GetLength() == 1)
        nFound = FindItem(-1, m_strSearch);
    if (nFound < 0 || nFound == GetCurSel())
        return;
    SetCurSel(nFound);
    OnChangeHot(GetMenuBar()->m_nHighlighted);
}

// --- Its look

void CZynDropDownList::SetHighlightWords(const CStringArray& arWords, COLORREF clrText, COLORREF clrBack)
{
    m_arHighlightWords.Copy(arWords);
    m_clrHighlightText = clrText;
    m_clrHighlightBack = clrBack;
}

void CZynDropDownList::DrawItem(CDC* pDC, CZynToolbarMenuButton* pItem, BOOL)
{
    CRect rect = pItem->GetRect();
    rect.DeflateRect(2 * CZynCommonTools::ScaleByDpi(3, this), 0);
    const UINT nFormat = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX;
    const CString& strText = pItem->m_strText;
    const BOOL bHighlights = m_clrHighlightText != COLORREF(-1) || m_clrHighlightBack != COLORREF(-1);
    int nLength = 0;
    const int nStart = bHighlights ? FindHighlightWord(strText, m_arHighlightWords, nLength) : -1;
    if (nStart >= 0 && CZynCommonTools::DrawTextWithHighlight(pDC, strText, rect, nFormat, nStart, nLength,
                                                              m_clrHighlightBack, m_clrHighlightText))
        return;
    pDC->DrawText(strText, rect, nFormat);
}

CSize CZynDropDownList::MeasureItem(CDC*, CZynToolbarMenuButton*, int nWidth, int nHeight)
{
    return CSize(nWidth + CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL), nHeight);
}

int CZynDropDownList::GetMenuItemHeight() const
{
    if (m_nItemHeight < 0) {
        m_nItemHeight = CZynPopupMenu::GetMenuItemHeight();
        if (CFont* pFont = GetMenuFont()) {
            CClientDC dc(const_cast<CZynDropDownList*>(this));
            CFont* pOldFont = dc.SelectObject(pFont);
            TEXTMETRIC metrics{};
            dc.GetTextMetrics(&metrics);
            dc.SelectObject(pOldFont);
            const int nHeight = metrics.tmHeight + (metrics.tmHeight < 15 ? 2 : 5);
            m_nItemHeight = std::max(m_nItemHeight, nHeight);
        }
    }
    return m_nItemHeight;
}

BOOL CZynDropDownList::KeepsOwnerFocus() const
{
    CWnd* pFocus = GetFocus();
    return m_pWndOwner ? AfxGetSafeHwnd(pFocus) == AfxGetSafeHwnd(m_pWndOwner) : !pFocus;
}
