// The selection on the clipboard: as a table in HTML, as text, and whole, for grids.

#include <string>

#include "core/LibraryText.h"
#include "core/ZynClipboard.h"
#include "dialogs/ZynMessageBox.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridSerializeManager.h"
#include "resources/grid/Ids.h"

namespace
{

// Other programs find the table by the places in bytes that stand before it.
BOOL PutHTML(CZynClipboard& clipboard, const CString& html)
{
    const std::string before = "<HTML>\r\n<BODY>\r\n<!--StartFragment -->\r\n";
    const std::string after = "<!--EndFragment -->\r\n</BODY>\r\n</HTML>\r\n";
    const std::string fragment = platform::ToUtf8({html.GetString(), size_t(html.GetLength())});
    std::string head;
    for (size_t length = 0; length != head.size() || head.empty();) {
        length = head.size(); // its numbers count it, and may make it longer
        const size_t start = length + before.size(), end = start + fragment.size();
        head = "Version:0.9\r\nStartHTML:" + std::to_string(length) +
               "\r\nEndHTML:" + std::to_string(end + after.size()) + "\r\nStartFragment:" + std::to_string(start) +
               "\r\nEndFragment:" + std::to_string(end) + "\r\n";
    }
    const std::string all = head + before + fragment + after;
    return clipboard.Put(::RegisterClipboardFormatW(u"HTML Format"), all.c_str(), all.size() + 1);
}

BOOL HasWholeRows(const CZynGridSerializeManager* manager)
{
    return manager && manager->GetFormat() == CZynGridSerializeManager::WholeRows;
}

}

BOOL CZynGridCtrl::Cut(UINT flags)
{
    if (!CanCut())
        return FALSE;
    const BOOL wholeRows = HasWholeRows(m_pSerializeManager.get());
    if (wholeRows) { // or what stands under them would be lost
        const BOOL complete = m_pSerializeManager->PrepareCopy() && m_pSerializeManager->CanRemoveSource();
        m_pSerializeManager->Clear();
        if (!complete)
            return FALSE;
    }
    return Copy(flags) && (wholeRows ? DeleteSelectedRows() : Clear(FALSE));
}

BOOL CZynGridCtrl::Copy(UINT flags)
{
    CZynGridRange range;
    if (!CanCopy() || !GetSelectionRange(GetSelectionRangeCount() - 1, range))
        return FALSE;
    if (flags == UINT(-1))
        flags = m_nCopyFlags | ZynGridExportHTML | ZynGridExportTabs;
    flags |= ZynGridExportSelected;
    CString html, text;
    if (flags & ZynGridExportHTML)
        ExportRangeToHTML(html, range, flags);
    if (flags & (ZynGridExportQuoted | ZynGridExportTabs))
        ExportRangeToText(text, range, flags);
    m_bMoveOnPaste = FALSE;
    const HGLOBAL ranges = MakeRangeData();
    const CString& plain = flags & (ZynGridExportQuoted | ZynGridExportTabs) ? text : html;
    if (plain.IsEmpty() && !ranges)
        return FALSE;
    CZynClipboard clipboard(m_hWnd);
    const BOOL copied = (html.IsEmpty() || PutHTML(clipboard, html)) && (plain.IsEmpty() || clipboard.PutText(plain));
    if (ranges) { // groups have texts, but no cells
        if (copied)
            clipboard.Put(m_pSerializeManager->GetClipboardFormat(), ::GlobalLock(ranges), ::GlobalSize(ranges));
        ::GlobalFree(ranges);
    }
    return copied;
}

// The selection with all that its cells are; null: it can't be taken apart
HGLOBAL CZynGridCtrl::MakeRangeData()
{
    if (!m_pSerializeManager)
        return nullptr;
    HGLOBAL data = nullptr;
    try {
        CSharedFile file;
        if (m_pSerializeManager->PrepareCopy() && m_pSerializeManager->WriteToFile(&file))
            data = file.Detach();
    } catch (CException* exception) {
        exception->Delete();
    }
    m_pSerializeManager->Clear();
    return data;
}

BOOL CZynGridCtrl::CopyHTML()
{
    CString html;
    if (CZynGridRange range; GetSelectionRange(GetSelectionRangeCount() - 1, range))
        ExportRangeToHTML(html, range, m_nCopyFlags | ZynGridExportSelected);
    else
        ExportToHTML(html, m_nCopyFlags);
    CZynClipboard clipboard(m_hWnd);
    return PutHTML(clipboard, html) && clipboard.PutText(html);
}

BOOL CZynGridCtrl::CopyText()
{
    CString text;
    if (CZynGridRange range; GetSelectionRange(GetSelectionRangeCount() - 1, range))
        ExportRangeToText(text, range, m_nTextFlags | ZynGridExportQuoted | ZynGridExportSelected);
    else
        ExportToText(text, m_nTextFlags | ZynGridExportQuoted);
    return CZynClipboard(m_hWnd).PutText(text);
}

BOOL CZynGridCtrl::Clear(BOOL confirm)
{
    if (m_bReadOnly || IsEditing())
        return FALSE;
    BOOL asked = FALSE, cleared = FALSE;
    const HWND hwnd = m_hWnd;
    CZynGridRange range;
    for (int number = 0; GetSelectionRange(number, range); ++number) {
        if (!ClearRange(range, FALSE, confirm, &asked) || (hwnd && !LivesAs(hwnd)))
            return FALSE;
        cleared = TRUE;
    }
    if (hwnd)
        UpdateWindow();
    return cleared;
}

BOOL CZynGridCtrl::DeleteSelectedRows()
{
    return !m_bReadOnly && !IsEditing() && RemoveSelectedRows() > 0;
}

// The keys go on to the grid afterwards, wherever the frame would send them.
static BOOL Ask(UINT question)
{
    const HWND focus = ::GetFocus();
    const BOOL answer = ShowAppMessageBox(LoadLibraryText(question), MB_YESNO) == IDYES;
    if (::IsWindow(focus))
        ::SetFocus(focus);
    return answer;
}

BOOL CZynGridCtrl::ConfirmClear()
{
    return Ask(IDS_GRID_CONFIRM_CLEAR);
}

BOOL CZynGridCtrl::ConfirmReplace()
{
    return Ask(IDS_GRID_CONFIRM_REPLACE);
}

// --- What can be done

// A row goes whether or not its cells can be cleared: colours can't.
BOOL CZynGridCtrl::CanCut()
{
    return !m_bReadOnly &&
           IsOperationAllowed(HasWholeRows(m_pSerializeManager.get()) && !m_virtual.on ? ZynGridCopy : ZynGridCut,
                              TRUE);
}

BOOL CZynGridCtrl::CanCopy()
{
    return IsOperationAllowed(ZynGridCopy, TRUE);
}

BOOL CZynGridCtrl::CanClear()
{
    return !m_bReadOnly && IsOperationAllowed(ZynGridClear, TRUE);
}

BOOL CZynGridCtrl::CanDoOperation5()
{
    return !m_bReadOnly && IsOperationAllowed(ZynGridChange, TRUE);
}

BOOL CZynGridCtrl::IsOperationAllowedOnItem(CZynGridItem* item, int operation)
{
    if (!item || operation < ZynGridCut || operation > ZynGridChange)
        return FALSE;
    if (operation == ZynGridCopy)
        return TRUE;
    if (operation == ZynGridClear && item->GetMergedMainItem() && GetSelectedItemCount() > 1)
        return FALSE;
    return item->IsAllowEdit();
}

BOOL CZynGridCtrl::IsOperationAllowed(int operation, BOOL all)
{
    if (m_virtual.on) {
        CZynGridItem* item = GetCurSelItem();
        // Whole rows have no current cell, but can be copied.
        return item ? IsOperationAllowedOnItem(item, operation) : operation == ZynGridCopy && GetCurSelRow();
    }
    CList<CZynGridItem*, CZynGridItem*> items;
    GetSelectedItems(items);
    for (POSITION position = items.GetHeadPosition(); position;)
        if ((IsOperationAllowedOnItem(items.GetNext(position), operation) != FALSE) != (all != FALSE))
            return !all;
    return all && !items.IsEmpty();
}

// --- Pasting

BOOL CZynGridCtrl::CanPaste()
{
    COleDataObject data;
    return !m_bReadOnly && IsOperationAllowed(ZynGridPaste, FALSE) && data.AttachClipboard() &&
           GetDropFormat(&data) != 0;
}

UINT CZynGridCtrl::GetPasteTextFormat(COleDataObject* data)
{
    return (m_nPasteFormats & 1) && data->IsDataAvailable(CF_UNICODETEXT) ? CF_UNICODETEXT : 0;
}

BOOL CZynGridCtrl::Paste()
{
    COleDataObject data;
    if (m_bReadOnly || IsEditing() || !data.AttachClipboard())
        return FALSE;
    CZynGridItemID target(0, m_columns.GetFirstVisibleColumn());
    if (CZynGridRange range; GetSelectionRange(0, range)) {
        target.m_nRow = std::max(0, range.m_nTop);
        int first = 0, last = 0;
        if (!m_bWholeRowSelection && RangeToPositions(range, first, last))
            target.m_nColumn = m_columns.GetColumnAtPosition(first);
    }
    return PasteFromDataObject(&data, target.m_nRow, target.m_nColumn, TRUE);
}

BOOL CZynGridCtrl::PasteFromDataObject(COleDataObject* data, int row, int column, BOOL redraw)
{
    const UINT format = m_bReadOnly ? 0 : GetDropFormat(data);
    if (!format)
        return FALSE;
    const HWND hwnd = m_hWnd;
    const std::vector<CZynGridRange> before = m_selection.GetRanges();
    const CRect border = m_rectSelBorderVisible;
    const BOOL fits = ReadDropData(data, format) && m_pSerializeManager->CanPasteAt(row, column, m_bMoveOnPaste);
    if (!fits)
        ::MessageBeep(UINT(-1)); // too many rows, or a cell that takes nothing
    const BOOL pasted = fits && m_pSerializeManager->PasteAt(row, column, m_bMoveOnPaste);
    if (hwnd && !LivesAs(hwnd))
        return pasted;
    m_pSerializeManager->Clear();
    if (hwnd) {
        InvalidateRect(&border, FALSE);
        for (const CZynGridRange& range : before)
            InvalidateRange(range);
        if (redraw)
            UpdateWindow();
    }
    return pasted;
}
