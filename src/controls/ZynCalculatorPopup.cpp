#include "controls/ZynCalculatorPopup.h"

IMPLEMENT_DYNAMIC(CZynCalculatorPopup, CZynPopupMenu)

BEGIN_MESSAGE_MAP(CZynCalculatorPopup, CZynPopupMenu)
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

CZynCalculatorPopup::CZynCalculatorPopup(CZynEdit* pEdit, double dValue) : m_Calculator(dValue, 0, pEdit) {}

CZynCalculatorPopup::CZynCalculatorPopup(std::unique_ptr<CZynCalculatorOwner> pOwner, double dValue)
    : m_Calculator(dValue, 0, std::move(pOwner))
{
}

// Frames hand over the keys alone; the characters follow to the calculator.
void CZynCalculatorPopup::OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    MSG msg{};
    msg.hwnd = m_Calculator.m_hWnd;
    msg.message = WM_KEYDOWN;
    msg.wParam = nChar;
    msg.lParam = MAKELPARAM(nRepCnt, nFlags);
    m_Calculator.TranslateKey(&msg);
}

CZynToolBar* CZynCalculatorPopup::CreateTearOffBar(CFrameWnd* pFrame, UINT nID, LPCTSTR lpszTitle)
{
    auto pBar = std::make_unique<CZynCalculator>();
    pBar->CopyStateFrom(m_Calculator);
    if (!pBar->CZynToolBar::Create(
            pFrame, WS_CHILD | WS_VISIBLE | CBRS_GRIPPER | CBRS_ALIGN_TOP | CBRS_BORDER_BOTTOM | CBRS_HIDE_INPLACE,
            nID))
        return nullptr;
    pBar->SetWindowText(lpszTitle);
    pBar->SetBarStyle(pBar->GetBarStyle() | CBRS_TOOLTIPS | CBRS_FLYBY);
    pBar->EnableDocking(0);
    return pBar.release();
}
