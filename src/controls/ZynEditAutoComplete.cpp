// How CZynEdit completes what is typed.

#include <algorithm>
#include <filesystem>
#include <vector>

#include "controls/ZynEdit.h"

#include "controls/ZynEditDropDownList.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "theme/ZynVisualManager.h"

namespace paths = platform::paths;

static constexpr int ListHeight = 15; // lines, at most
static constexpr int MinListHeight = 2;

void CZynEdit::EnableFileSystemAutoComplete(BOOL bFoldersOnly, LPCTSTR lpszBaseFolder, LPCTSTR lpszFilter)
{
    m_nFileCompletion = bFoldersOnly ? 1 : 2;
    m_strBaseFolder = lpszBaseFolder;
    m_lstFilePatterns.RemoveAll();
    if (lpszFilter)
        CZynCommonTools::SplitString(lpszFilter, u";|", m_lstFilePatterns);
}

void CZynEdit::SetAutoCompleteHighlight(COLORREF clrBack, COLORREF clrText)
{
    m_clrHighlightBack = clrBack;
    m_clrHighlightText = clrText;
}

// --- What there is to offer

BOOL CZynEdit::OnGetAutoCompleteList(const CString& strText, CStringList& lstTexts)
{
    if (m_nFileCompletion)
        return FindFiles(strText, lstTexts);
    if (CWnd* pOwner = GetOwnerOrParent())
        pOwner->SendMessage(ZYLM_EDIT_ON_FILL_AUTOCOMPLETE_LIST, WPARAM(GetDlgCtrlID()), LPARAM(&lstTexts));
    return !lstTexts.IsEmpty();
}

BOOL CZynEdit::FindFiles(const CString& strText, CStringList& lstTexts) const
{
    constexpr int MinLength = 3; // of a relative path; fewer letters would match half of the folder
    const std::u16string_view text(strText.GetString(), size_t(strText.GetLength()));
    if (text.empty() || (!paths::IsAbsolute(text) && int(text.size()) < MinLength))
        return FALSE;

    std::u16string path(text);
    if (!paths::IsAbsolute(text)) {
        WCHAR szCurrent[MAX_PATH] = {};
        std::u16string folder = m_strBaseFolder.GetString();
        if (folder.empty() && ::GetCurrentDirectoryW(MAX_PATH, szCurrent) < MAX_PATH)
            folder = szCurrent;
        path = paths::Join(folder, text);
    }
    const size_t nName = path.rfind(paths::Separator) + 1;
    const CString strFolder(path.substr(0, nName).c_str()), strStart(path.substr(nName).c_str());

    struct Entry {
        CString strName;
        bool isFolder;
    };
    std::vector<Entry> entries;
    std::error_code error;
    std::filesystem::directory_iterator iterator(paths::ToNative(strFolder.GetString()), error);
    for (; !error && iterator != std::filesystem::directory_iterator(); iterator.increment(error)) {
        std::error_code unknown; // a link that leads nowhere is a file
        const CString strName(paths::FromNative(iterator->path().filename().native()).c_str());
        const bool isFolder = iterator->is_directory(unknown);
        if (strName.Left(strStart.GetLength()).CompareNoCase(strStart) != 0)
            continue;
        if (strStart.IsEmpty() && strName[0] == u'.') // hidden, until asked for
            continue;
        bool isWanted = isFolder || (m_nFileCompletion == 2 && m_lstFilePatterns.IsEmpty());
        if (!isWanted && m_nFileCompletion == 2)
            for (POSITION pos = m_lstFilePatterns.GetHeadPosition(); pos && !isWanted;)
                isWanted = SystemInfo().PathMatchSpec(strName, m_lstFilePatterns.GetNext(pos));
        if (isWanted)
            entries.push_back({strName, isFolder});
    }
    std::ranges::sort(entries, [](const Entry& a, const Entry& b) {
        return a.isFolder != b.isFolder ? a.isFolder : a.strName.CompareNoCase(b.strName) < 0;
    });
    for (const Entry& entry : entries)
        lstTexts.AddTail(strFolder + entry.strName);
    return !lstTexts.IsEmpty();
}

// --- After each change of the text

BOOL CZynEdit::CompleteInline()
{
    const CString strText = GetText();
    CString strCompletion;
    if (m_fnCompleteInline(strText, strCompletion) < 0)
        return FALSE;
    ReplaceText(strCompletion);
    SetSel(strText.GetLength(), -1);
    return TRUE;
}

void CZynEdit::UpdateAutoComplete()
{
    const BOOL bTyped = std::exchange(m_bTypedPrintable, FALSE);
    if (m_bInSetText || m_bNoAutoComplete)
        return;
    if (m_fnCompleteInline && bTyped)
        CompleteInline();
    if (!(m_bKeyMessage && m_nFileCompletion)) {
        const BOOL bOwnValues = m_browseMode >= Calculator && (m_browseMode != PopupDialog || m_bWholeControlIsButton);
        if (bOwnValues)
            return;
    }
    CStringList lstTexts;
    const CString strText = GetText();
    if (strText.IsEmpty() || IsMultiLine() || !OnGetAutoCompleteList(strText, lstTexts)) {
        CloseAutoCompleteList();
    } else if (!IsAutoCompleteListOpen() || !m_pDropDown->IsSameList(lstTexts)) {
        CreateAutoCompleteList(lstTexts);
    } else if (UpdateAutoCompleteHighlight()) {
        m_pDropDown->RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE);
    }
}

void CZynEdit::ReplaceText(const CString& strText)
{
    const HWND hwnd = m_hWnd;
    m_bNoAutoComplete = TRUE;
    SetWindowText(strText);
    if (!::IsWindow(hwnd))
        return;
    SetModify();
    SetSel(strText.GetLength(), strText.GetLength());
    m_bNoAutoComplete = FALSE;
}

// --- The list

BOOL CZynEdit::IsAutoCompleteListOpen() const
{
    return m_pDropDown && m_pDropDown->m_hWnd;
}

void CZynEdit::TakeListItem(int nIndex)
{
    if (nIndex < 0 || !m_pDropDown)
        return;
    CString strText;
    m_pDropDown->GetItemText(nIndex, strText);
    ReplaceText(strText);
}

void CZynEdit::CreateAutoCompleteList(const CStringList& lstTexts)
{
    CloseAutoCompleteList();
    auto* pList = new CZynEditDropDownList(this);
    CZynPopupMenu::KeepAlive keep(pList);
    m_pDropDown = pList;
    UpdateAutoCompleteHighlight();
    for (POSITION pos = lstTexts.GetHeadPosition(); pos;)
        pList->AddString(lstTexts.GetNext(pos));

    CRect rect;
    GetWindowRect(rect);
    const int nLine = CZynCommonTools::GetTextHeight(this);
    int nWidth = rect.Width(); // at least
    pList->SetMaxHeight(ListHeight * nLine);
    if (int(lstTexts.GetCount()) * pList->GetMenuItemHeight() > ListHeight * nLine) {
        pList->EnableVertResize(MinListHeight * nLine);
        nWidth -= CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    }
    pList->SetWidth(nWidth);
    const BOOL bMirrored = (GetExStyle() & WS_EX_RTLREADING) != 0;
    pList->Track(CPoint(bMirrored ? rect.right : rect.left, rect.bottom), GetOwnerOrParent());
}

void CZynEdit::CloseAutoCompleteList()
{
    CZynEditDropDownList* pList = std::exchange(m_pDropDown, nullptr);
    if (!pList)
        return;
    pList->Detach();
    if (pList->m_hWnd)
        pList->DestroyWindow();
}

BOOL CZynEdit::UpdateAutoCompleteHighlight()
{
    if (!m_pDropDown || (m_clrHighlightBack == COLORREF(-1) && m_clrHighlightText == COLORREF(-1)))
        return FALSE;
    CStringArray arWords;
    if (const CString strText = GetText().Trim(); !strText.IsEmpty())
        arWords.Add(strText);
    auto resolve = [](COLORREF clr, BOOL bBack) {
        return clr == 0xFF000000 ? CZynVisualManager::GetInstance()->GetFindHighlightColor(bBack) : clr;
    };
    m_pDropDown->SetHighlightWords(arWords, resolve(m_clrHighlightText, FALSE), resolve(m_clrHighlightBack, TRUE));
    return TRUE;
}
