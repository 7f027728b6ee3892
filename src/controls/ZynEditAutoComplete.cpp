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

void CZynEdit::EnableFileSystemAutoComplete(BOOL foldersOnly, LPCTSTR baseFolder, LPCTSTR filter)
{
    m_nFileCompletion = foldersOnly ? 1 : 2;
    m_strBaseFolder = baseFolder;
    m_lstFilePatterns.RemoveAll();
    if (filter)
        CZynCommonTools::SplitString(filter, u";|", m_lstFilePatterns);
}

void CZynEdit::SetAutoCompleteHighlight(COLORREF backColor, COLORREF textColor)
{
    m_clrHighlightBack = backColor;
    m_clrHighlightText = textColor;
}

// --- What there is to offer

BOOL CZynEdit::OnGetAutoCompleteList(const CString& text, CStringList& texts)
{
    if (m_nFileCompletion)
        return FindFiles(text, texts);
    if (CWnd* owner = GetOwnerOrParent())
        owner->SendMessage(ZYLM_EDIT_ON_FILL_AUTOCOMPLETE_LIST, WPARAM(GetDlgCtrlID()), LPARAM(&texts));
    return !texts.IsEmpty();
}

BOOL CZynEdit::FindFiles(const CString& shownText, CStringList& texts) const
{
    constexpr int MinLength = 3; // of a relative path; fewer letters would match half of the folder
    std::u16string path(shownText.GetString(), size_t(shownText.GetLength()));
    if (path.starts_with(u"~/")) // the shell's short form of the home folder
        path.replace(0, 1, paths::HomeFolder());
    if (path.empty() || (!paths::IsAbsolute(path) && int(path.size()) < MinLength))
        return FALSE;

    if (!paths::IsAbsolute(path)) {
        WCHAR current[MAX_PATH] = {};
        std::u16string folder = m_strBaseFolder.GetString();
        if (folder.empty() && ::GetCurrentDirectoryW(MAX_PATH, current) < MAX_PATH)
            folder = current;
        path = paths::Join(folder, path);
    }
    const size_t name = path.rfind(paths::Separator) + 1;
    const CString folderPath(path.substr(0, name).c_str()), start(path.substr(name).c_str());

    struct Entry {
        CString name;
        bool isFolder;
    };
    std::vector<Entry> entries;
    std::error_code error;
    std::filesystem::directory_iterator iterator(paths::ToNative(folderPath.GetString()), error);
    for (; !error && iterator != std::filesystem::directory_iterator(); iterator.increment(error)) {
        std::error_code unknown; // a link that leads nowhere is a file
        const CString shownName(paths::FromNative(iterator->path().filename().native()).c_str());
        const bool isFolder = iterator->is_directory(unknown);
        if (shownName.Left(start.GetLength()).CompareNoCase(start) != 0)
            continue;
        if (start.IsEmpty() && shownName[0] == u'.') // hidden, until asked for
            continue;
        bool isWanted = isFolder || (m_nFileCompletion == 2 && m_lstFilePatterns.IsEmpty());
        if (!isWanted && m_nFileCompletion == 2)
            for (POSITION pos = m_lstFilePatterns.GetHeadPosition(); pos && !isWanted;)
                isWanted = SystemInfo().PathMatchSpec(shownName, m_lstFilePatterns.GetNext(pos));
        if (isWanted)
            entries.push_back({shownName, isFolder});
    }
    std::ranges::sort(entries, [](const Entry& a, const Entry& b) {
        return a.isFolder != b.isFolder ? a.isFolder : a.name.CompareNoCase(b.name) < 0;
    });
    for (const Entry& entry : entries)
        texts.AddTail(folderPath + entry.name);
    return !texts.IsEmpty();
}

// --- After each change of the text

BOOL CZynEdit::CompleteInline()
{
    const CString text = GetText();
    CString completion;
    const int item = m_fnCompleteInline(text, completion);
    if (item < 0)
        return FALSE;
    ReplaceText(completion);
    if (m_fnCompleted)
        m_fnCompleted(item);
    SetSel(text.GetLength(), -1);
    return TRUE;
}

void CZynEdit::UpdateAutoComplete()
{
    const BOOL typed = std::exchange(m_bTypedPrintable, FALSE);
    if (m_bInSetText || m_bNoAutoComplete)
        return;
    if (m_fnCompleteInline && typed)
        CompleteInline();
    if (!(m_bKeyMessage && m_nFileCompletion)) {
        const BOOL ownValues = m_browseMode >= Calculator && (m_browseMode != PopupDialog || m_bWholeControlIsButton);
        if (ownValues)
            return;
    }
    CStringList texts;
    const CString text = GetText();
    if (text.IsEmpty() || IsMultiLine() || !OnGetAutoCompleteList(text, texts)) {
        CloseAutoCompleteList();
    } else if (!IsAutoCompleteListOpen() || !m_pDropDown->IsSameList(texts)) {
        CreateAutoCompleteList(texts);
    } else if (UpdateAutoCompleteHighlight()) {
        m_pDropDown->RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE);
    }
}

void CZynEdit::ReplaceText(const CString& text)
{
    const HWND hwnd = m_hWnd;
    m_bNoAutoComplete = TRUE;
    SetWindowText(text);
    if (!::IsWindow(hwnd))
        return;
    SetModify();
    SetSel(text.GetLength(), text.GetLength());
    m_bNoAutoComplete = FALSE;
}

// --- The list

BOOL CZynEdit::IsAutoCompleteListOpen() const
{
    return m_pDropDown && m_pDropDown->m_hWnd;
}

void CZynEdit::TakeListItem(int index)
{
    if (index < 0 || !m_pDropDown)
        return;
    CString text;
    m_pDropDown->GetItemText(index, text);
    ReplaceText(text);
}

void CZynEdit::CreateAutoCompleteList(const CStringList& texts)
{
    CloseAutoCompleteList();
    auto* list = new CZynEditDropDownList(this);
    CZynPopupMenu::KeepAlive keep(list);
    m_pDropDown = list;
    UpdateAutoCompleteHighlight();
    for (POSITION pos = texts.GetHeadPosition(); pos;)
        list->AddString(texts.GetNext(pos));

    CRect rect;
    GetWindowRect(rect);
    const int line = CZynCommonTools::GetTextHeight(this);
    int width = rect.Width(); // at least
    list->SetMaxHeight(ListHeight * line);
    if (int(texts.GetCount()) * list->GetMenuItemHeight() > ListHeight * line) {
        list->EnableVertResize(MinListHeight * line);
        width -= CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    }
    list->SetWidth(width);
    const BOOL mirrored = (GetExStyle() & WS_EX_RTLREADING) != 0;
    list->Track(CPoint(mirrored ? rect.right : rect.left, rect.bottom), GetOwnerOrParent());
}

void CZynEdit::CloseAutoCompleteList()
{
    CZynEditDropDownList* list = std::exchange(m_pDropDown, nullptr);
    if (!list)
        return;
    list->Detach();
    if (list->m_hWnd)
        list->DestroyWindow();
}

BOOL CZynEdit::UpdateAutoCompleteHighlight()
{
    if (!m_pDropDown || (m_clrHighlightBack == NoColor && m_clrHighlightText == NoColor))
        return FALSE;
    CStringArray words;
    if (const CString text = GetText().Trim(); !text.IsEmpty())
        words.Add(text);
    auto resolve = [](COLORREF clr, BOOL back) {
        return clr == UnsetColor ? Theme().GetFindHighlightColor(back) : clr;
    };
    m_pDropDown->SetHighlightWords(words, resolve(m_clrHighlightText, FALSE), resolve(m_clrHighlightBack, TRUE));
    return TRUE;
}
