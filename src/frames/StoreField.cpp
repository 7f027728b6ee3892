/*
 * Gets typed text out of a field and into its value before a command saves or closes the document.
 * StoreFieldBefore takes the focus away with LeaveField, which also delivers the messages posted
 * by that, and gives it back if nobody has it then. A field that has taken the focus back itself
 * may hold a refused text; StaysForRefusedText then stops the closing once, with a beep.
 */
#include "frames/StoreField.h"

#include <utility>

#include "core/ZynClassTests.h"
#include "core/ZynMessages.h"
#include "platform/mfc/DocumentMessages.h"

BOOL IsInRibbon(HWND field)
{
    return IsOfClass(CWnd::FromHandlePermanent(field), "CZynRibbonEditCtrl");
}

BOOL IsInGrid(HWND window)
{
    while (window && !IsOfClass(CWnd::FromHandlePermanent(window), "CZynGridCtrl"))
        window = ::GetParent(window);
    return window != nullptr;
}

void TellOfWrittenCells()
{
    // The null window finds these messages for whichever window of the thread they were posted to.
    const UINT ended = ZYLM_GRID_ITEM_ENDINPLACEEDIT;
    for (MSG told; ::PeekMessageW(&told, nullptr, ended, ended, PM_REMOVE);)
        ::DispatchMessageW(&told);
}

BOOL LeaveField(HWND field)
{
    const BOOL isInRibbon = IsInRibbon(field);
    const HWND frame = ::GetAncestor(field, GA_ROOTOWNER);
    ::SetFocus(nullptr);
    // Its command is posted, and would come too late.
    MSG command;
    if (isInRibbon && ::PeekMessageW(&command, frame, WM_COMMAND, WM_COMMAND, PM_REMOVE))
        ::DispatchMessageW(&command);
    TellOfWrittenCells();
    return ::GetFocus() != field;
}

void ReturnToField(const FocusedField& field, HWND around)
{
    if (::IsWindowVisible(field.window))
        field.GoOn();
    else
        ::SetFocus(around);
}

BOOL StaysForRefusedText(HWND frame, HWND field)
{
    static std::pair<HWND, CString> warned;
    const BOOL goes = ::IsChild(frame, field) || ::GetAncestor(field, GA_ROOTOWNER) == frame;
    // The parent is asked, so a grid that has the focus itself doesn't count as a field in one.
    if (!goes || !IsInGrid(::GetParent(field)))
        return FALSE;
    std::pair<HWND, CString> refused(field, CString());
    CWnd::FromHandle(field)->GetWindowText(refused.second);
    // The same text in the same field passes the second time; "12x" changed to "13x" warns again.
    if (refused == warned)
        return FALSE;
    warned = refused;
    ::MessageBeep(UINT(-1));
    return TRUE;
}

BOOL StaysForOpenText(CFrameWnd& frame)
{
    const HWND view = AfxGetSafeHwnd(frame.GetActiveFrame()->GetActiveView());
    const HWND refused = HWND(::SendMessageW(view, WM_STOREWRITTEN, 0, 0));
    if (!refused || !StaysForRefusedText(frame.m_hWnd, refused))
        return FALSE;
    frame.SetForegroundWindow();
    return TRUE;
}

BOOL StoreFieldBefore(UINT command, CFrameWnd& frame)
{
    const BOOL saves = command == ID_FILE_SAVE || command == ID_FILE_SAVE_AS;
    const BOOL opens = command == ID_FILE_NEW || command == ID_FILE_OPEN ||
                       (command >= ID_FILE_MRU_FIRST && command <= ID_FILE_MRU_LAST);
    const BOOL closes = command == ID_FILE_CLOSE || opens;
    const FocusedField before(::GetFocus());
    const HWND field = before.window, around = ::GetParent(field);
    // Saving leaves fields outside grids and the ribbon alone.
    if (!field || !(closes || (saves && (IsInGrid(around) || IsInRibbon(field)))))
        return TRUE;
    const BOOL isLeft = LeaveField(field);
    // Nobody has the focus after LeaveField unless some handler has set it; such a choice is kept.
    if (!::GetFocus())
        ReturnToField(before, around);
    if (isLeft || !closes)
        return TRUE;
    // A frame with a single document closes it for the next one.
    const CDocument* document = frame.GetActiveDocument();
    // Where opening leaves the old document alone, the refused text isn't lost with it and the
    // command goes ahead. With a single document, or on closing, the user is warned first.
    const BOOL stays = opens && !(document && DYNAMIC_DOWNCAST(CSingleDocTemplate, document->GetDocTemplate()));
    return stays || !StaysForRefusedText(frame.GetActiveFrame()->m_hWnd, field);
}
