/*
 * A popup menu whose content is a calculator: it holds the calculator as a member, passes key
 * presses on to it, and can build a separate toolbar calculator that starts with the same state.
 */
#include "controls/ZynCalculatorPopup.h"

IMPLEMENT_DYNAMIC(CZynCalculatorPopup, CZynPopupMenu)

BEGIN_MESSAGE_MAP(CZynCalculatorPopup, CZynPopupMenu)
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

CZynCalculatorPopup::CZynCalculatorPopup(CZynEdit* edit, double value) : m_Calculator(value, 0, edit) {}

CZynCalculatorPopup::CZynCalculatorPopup(std::unique_ptr<CZynCalculatorOwner> owner, double value)
    : m_Calculator(value, 0, std::move(owner))
{
}

// Frames hand over the keys alone; the characters follow to the calculator.
void CZynCalculatorPopup::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    MSG msg{};
    msg.hwnd = m_Calculator.m_hWnd;
    msg.message = WM_KEYDOWN;
    msg.wParam = character;
    // Packs the message as Windows does: repeat count in the low word, flags in the high word.
    msg.lParam = MAKELPARAM(repCnt, flags);
    m_Calculator.TranslateKey(&msg);
}

CZynToolBar* CZynCalculatorPopup::CreateTearOffBar(CFrameWnd* frame, UINT id, LPCTSTR title)
{
    // The smart pointer deletes the bar if Create fails; on success the caller gets the raw
    // pointer.
    auto bar = std::make_unique<CZynCalculator>();
    bar->CopyStateFrom(m_Calculator);
    if (!bar->CZynToolBar::Create(
            frame, WS_CHILD | WS_VISIBLE | CBRS_GRIPPER | CBRS_ALIGN_TOP | CBRS_BORDER_BOTTOM | CBRS_HIDE_INPLACE, id))
        return nullptr;
    bar->SetWindowText(title);
    bar->SetBarStyle(bar->GetBarStyle() | CBRS_TOOLTIPS | CBRS_FLYBY);
    bar->EnableDocking(0);
    return bar.release();
}
