// The keys that every edit window knows, the code editor among them.

#include "bars/toolbars/MenuKeys.h"
#include "core/HeldKeys.h"
#include "core/ZynCommonTools.h"
#include "editor/ZynEditCtrl.h"

// TRUE means that the key was handled. The flag behind changed is set but never cleared, so the
// caller has to initialize it. The code editor is called directly and says whether something
// happened; for other windows, sending the message already counts as done.
BOOL CZynCommonTools::ProcessEditKey(CWnd* window, UINT key, BOOL canEdit, BOOL* changed)
{
    HWND hwnd = AfxGetSafeHwnd(window);
    if (!IsWindow(hwnd) || AreKeysForMenu(hwnd))
        return FALSE;
    // The right Alt key comes with Control where it makes further characters.
    const bool alt = IsKeyHeld(VK_MENU);
    const bool control = IsKeyHeld(VK_CONTROL) && !IsKeyHeld(VK_RMENU);
    const bool shift = IsKeyHeld(VK_SHIFT) && !alt && !control;
    const bool controlOnly = control && !alt && !IsKeyHeld(VK_SHIFT);
    const auto send = [&](UINT message, WPARAM wParam = 0, LPARAM lParam = 0) {
        SendMessageW(hwnd, message, wParam, lParam);
        return TRUE;
    };
    const LRESULT wants = SendMessageW(hwnd, WM_GETDLGCODE, 0, 0);
    auto* editor = DYNAMIC_DOWNCAST(CZynEditCtrl, window);

    if (controlOnly) {
        if (key == VK_INSERT || key == 'C')
            return editor ? editor->CanCopy() && editor->Copy() : send(WM_COPY);
        if (key == 'A' && editor)
            return editor->MakeSelection(CZynEditCtrl::SelectAllText), TRUE;
        // Only windows that say they understand EM_SETSEL get it; for others the key stays
        // unhandled.
        if (key == 'A')
            return (wants & DLGC_HASSETSEL) && send(EM_SETSEL, 0, -1);
    }
    // Without Control or Shift, the movement keys are passed on only if the window asks for
    // arrows. Up and Down in a field of one line are left to the caller.
    if (control || shift || (wants & DLGC_WANTARROWS)) {
        const bool multiLine = (window->GetStyle() & ES_MULTILINE) != 0;
        if (key == VK_END || key == VK_HOME || key == VK_LEFT || key == VK_RIGHT ||
            (multiLine && (key == VK_UP || key == VK_DOWN)))
            return send(WM_KEYDOWN, key);
    }
    // The keys above only copy, select or move, so they work in read-only windows too.
    if (!canEdit)
        return FALSE;

    const auto report = [&](BOOL done) {
        if (changed && done)
            *changed = TRUE;
        return done;
    };
    if ((controlOnly && key == 'V') || (shift && key == VK_INSERT))
        return report(editor ? editor->CanPaste() && editor->Paste() : send(WM_PASTE));
    if ((controlOnly && key == 'X') || (shift && key == VK_DELETE))
        return report(editor ? editor->CanCut() && editor->Cut() : send(WM_CUT));
    // Shift+Delete doesn't get here, as it was taken for Cut above.
    if (key == VK_DELETE)
        return report(send(WM_KEYDOWN, key));
    if (controlOnly && key == 'Z')
        return report(editor ? editor->CanUndo() && editor->Undo() : send(WM_UNDO));
    return controlOnly && key == 'Y' && report(editor && editor->CanRedo() && editor->Redo());
}
