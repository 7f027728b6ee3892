#include "dialogs/customize/ZynKeyAssignEdit.h"

#include <algorithm>
#include <array>

#include "core/HeldKeys.h"

IMPLEMENT_DYNAMIC(CZynKeyAssignEdit, CZynEdit)

void CZynKeyAssignEdit::ResetKey()
{
    m_key = {};
    m_bKeyDefined = FALSE;
    if (m_hWnd)
        SetWindowText(u"");
}

BOOL CZynKeyAssignEdit::PreTranslateMessage(MSG* msg)
{
    constexpr LPARAM Repeated = 0x40000000;
    BOOL isDown = FALSE;
    switch (msg->message) {
    case WM_KEYDOWN:
    case WM_SYSKEYDOWN:
        if (m_bKeyDefined && !(msg->lParam & Repeated)) {
            if (msg->wParam == VK_TAB && std::ranges::none_of(std::array{VK_SHIFT, VK_CONTROL, VK_MENU}, IsKeyHeld))
                return CZynEdit::PreTranslateMessage(msg); // to the button that assigns what is shown
            ResetKey();
        }
        isDown = TRUE;
        break;
    case WM_KEYUP:
    case WM_SYSKEYUP: break;
    case WM_CHAR:
    case WM_SYSCHAR: return TRUE;
    case WM_LBUTTONDOWN:
    case WM_RBUTTONDOWN:
    case WM_MBUTTONDOWN: SetFocus(); return TRUE;
    default: return CZynEdit::PreTranslateMessage(msg);
    }
    if (m_bKeyDefined)
        return TRUE;

    auto change = [&](BYTE flag) {
        if (isDown)
            m_key.fVirt |= flag;
        else
            m_key.fVirt &= BYTE(~flag);
    };
    const UINT key = UINT(msg->wParam);
    m_key.key = 0;
    switch (key) {
    case VK_SHIFT: change(FSHIFT); break;
    case VK_CONTROL: change(FCONTROL); break;
    case VK_MENU: change(FALT); break;
    default: {
        const BOOL isPlain = !(m_key.fVirt & (FSHIFT | FCONTROL | FALT));
        if (isPlain && (key == VK_TAB || key == VK_ESCAPE)) {
            ResetKey();
            return key == VK_ESCAPE || CZynEdit::PreTranslateMessage(msg);
        }
        // A key that is still held down brought the focus here.
        if (!isDown || (msg->lParam & Repeated))
            return TRUE;
        if (!CZynKeyboardManager::m_bAllowPlainKeys && !(m_key.fVirt & (FCONTROL | FALT)) &&
            CZynKeyboardManager::IsCharacterKey(key)) {
            ResetKey();
            return TRUE;
        }
        m_key.key = WORD(key);
        m_key.fVirt |= FVIRTKEY;
        m_bKeyDefined = TRUE;
    }
    }
    CString text;
    m_helper.Format(text);
    SetWindowText(text);
    SetSel(text.GetLength(), text.GetLength());
    return TRUE;
}
