#include "menus/ZynDropDownList.h"

#include "app/ZynKeyboardManager.h"
#include "core/MenuSounds.h"
#include "core/ZynCommonTools.h"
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

// The command of the n-th text is this less n.
constexpr int firstCommand = -200;
constexpr ULONGLONG searchPause = 1000; // milliseconds, after which typing begins a new search

}

CZynDropDownList::CZynDropDownList(CWnd* owner) : m_pWndOwner(owner)
{
    m_bOwnsMenu = FALSE; // it goes with m_Menu
    m_bNoAnimation = TRUE;
    GetMenuBar()->m_bListMode = TRUE;
    m_Menu.CreatePopupMenu();
}

CZynDropDownList::CZynDropDownList(CZynRibbonComboBox* combo) : CZynDropDownList(static_cast<CWnd*>(nullptr))
{
    m_pCombo = combo;
}

void CZynDropDownList::AddString(LPCTSTR text)
{
    m_Menu.AppendMenu(MF_STRING, IndexToCommand(m_nTexts++), text);
}

void CZynDropDownList::AddLabel(LPCTSTR text)
{
    m_Menu.AppendMenu(MF_STRING, CZynToolbarMenuButton::GroupCaption, text);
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
    m_nTexts = 0;
    m_nCurSel = -1;
}

void CZynDropDownList::Track(CPoint screenPoint, CWnd* wndOwner)
{
    CZynPopupMenuBar* bar = GetMenuBar();
    bar->m_bListMode = TRUE;
    bar->m_bNoImageColumn = TRUE;
    bar->m_nMinWidth = m_nWidth;
    bar->m_bUniformRows = !m_bHasSeparators;
    KeepAlive keep(this);
    {
        CZynValueScope silent(areMenuSoundsEnabled, false);
        if (!Create(wndOwner, screenPoint.x, screenPoint.y, m_Menu.m_hMenu, FALSE, TRUE))
            return;
    }
    const int curSel = std::exchange(m_nCurSel, -1);
    SetCurSel(curSel);
    bar->Invalidate();
}

// --- Indexes: the menu's items, the texts among them, the buttons that show them

UINT CZynDropDownList::IndexToCommand(int index)
{
    return UINT(firstCommand - index);
}

int CZynDropDownList::CommandToIndex(UINT command) const
{
    const int index = firstCommand - int(command);
    return index < m_nTexts ? std::max(index, -1) : -1;
}

int CZynDropDownList::IndexToButton(int index) const
{
    return GetMenuBar()->CommandToIndex(IndexToCommand(index));
}

void CZynDropDownList::GetItemText(int index, CString& text) const
{
    text.Empty();
    if (index >= 0 && index < m_nTexts)
        m_Menu.GetMenuString(IndexToCommand(index), text, MF_BYCOMMAND);
}

int CZynDropDownList::GetCurSel() const
{
    const CZynPopupMenuBar* bar = GetMenuBar();
    if (!bar->m_hWnd)
        return m_nCurSel;
    const CZynToolbarButton* button = bar->GetButton(bar->m_nHighlighted);
    return m_nCurSel = button ? CommandToIndex(button->m_nID) : -1;
}

int CZynDropDownList::SetCurSel(int index)
{
    CZynPopupMenuBar* bar = GetMenuBar();
    const int old = GetCurSel();
    if (!bar->m_hWnd) {
        m_nCurSel = index;
        return old;
    }
    const int button = index < 0 ? -1 : IndexToButton(index);
    if (button < 0 && index >= 0)
        return -1;
    m_nCurSel = index;
    SelectButton(button);
    return old;
}

void CZynDropDownList::SelectButton(int button)
{
    CZynPopupMenuBar* bar = GetMenuBar();
    bar->HighlightItem(button);
    if (button >= 0)
        KeepSelectionVisible(VK_DOWN);
}

int CZynDropDownList::FindItem(int indexAfter, LPCTSTR prefix) const
{
    CString prefixText(prefix), text;
    for (int i = indexAfter + 1; GetItemText(i, text), !text.IsEmpty(); ++i)
        if (text.Left(prefixText.GetLength()).CompareNoCase(prefixText) == 0)
            return i;
    return -1;
}

// --- Keys

void CZynDropDownList::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    switch (character) {
    case VK_BACK:
    case VK_RETURN:
    case VK_ESCAPE:
    case VK_PRIOR:
    case VK_NEXT:
    case VK_UP:
    case VK_DOWN:
    case VK_DELETE: CZynPopupMenu::OnKeyDown(character, repCnt, flags); return;
    }
    if (AfxGetSafeHwnd(m_pWndOwner))
        m_pWndOwner->SendMessage(WM_KEYDOWN, character, MAKELPARAM(repCnt, flags));
    else if (CZynKeyboardManager::IsCharacterKey(character, TRUE))
        Search(TCHAR(CZynKeyboardManager::TranslateKeyToChar(character)));
    else
        CZynPopupMenu::OnKeyDown(character, repCnt, flags);
}

void CZynDropDownList::Search(TCHAR key)
{
    const ULONGLONG now = GetTickCount64();
    const bool anew = m_strSearch.IsEmpty() || now - m_nLastKeyTime > searchPause;
    m_nLastKeyTime = now;
    if (anew)
        m_strSearch.Empty();
    m_strSearch += key;
    int found = FindItem(anew ? GetCurSel() : -1, m_strSearch);
    // The same letter again goes on to the next text that begins with it.
    if (found < 0 && m_strSearch.GetLength() == 2 && m_strSearch[0] == m_strSearch[1]) {
        m_strSearch = m_strSearch.Left(1);
        found = FindItem(GetCurSel(), m_strSearch);
    }
    if (found < 0 && m_strSearch.GetLength() == 1)
        found = FindItem(-1, m_strSearch);
    if (found < 0 || found == GetCurSel())
        return;
    SetCurSel(found);
    OnChangeHot(GetMenuBar()->m_nHighlighted);
}

// --- Its look

void CZynDropDownList::SetHighlightWords(const CStringArray& words, COLORREF textColor, COLORREF backColor)
{
    m_arHighlightWords.Copy(words);
    m_clrHighlightText = textColor;
    m_clrHighlightBack = backColor;
}

void CZynDropDownList::DrawItem(CDC* dc, CZynToolbarMenuButton* item, BOOL)
{
    CRect rect = item->GetRect();
    rect.DeflateRect(2 * CZynCommonTools::ScaleByDpi(3, this), 0);
    const UINT format = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX;
    const CString& text = item->m_strText;
    const BOOL highlights = m_clrHighlightText != NoColor || m_clrHighlightBack != NoColor;
    int length = 0;
    const int start = highlights ? FindHighlightWord(text, m_arHighlightWords, length) : -1;
    if (start >= 0 && CZynCommonTools::DrawTextWithHighlight(dc, text, rect, format, start, length, m_clrHighlightBack,
                                                             m_clrHighlightText))
        return;
    dc->DrawText(text, rect, format);
}

CSize CZynDropDownList::MeasureItem(CDC*, CZynToolbarMenuButton*, int width, int height)
{
    return CSize(width + CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL), height);
}

int CZynDropDownList::GetMenuItemHeight() const
{
    if (m_nItemHeight < 0) {
        m_nItemHeight = CZynPopupMenu::GetMenuItemHeight();
        if (CFont* font = GetMenuFont()) {
            CClientDC dc(const_cast<CZynDropDownList*>(this));
            CFont* oldFont = dc.SelectObject(font);
            TEXTMETRIC metrics{};
            dc.GetTextMetrics(&metrics);
            dc.SelectObject(oldFont);
            const int height = metrics.tmHeight + (metrics.tmHeight < 15 ? 2 : 5);
            m_nItemHeight = std::max(m_nItemHeight, height);
        }
    }
    return m_nItemHeight;
}

BOOL CZynDropDownList::KeepsOwnerFocus() const
{
    CWnd* focus = GetFocus();
    return m_pWndOwner ? AfxGetSafeHwnd(focus) == AfxGetSafeHwnd(m_pWndOwner) : !focus;
}
