#include "visual/tiles/ZynWinUITilesCtrl.h"

IMPLEMENT_DYNAMIC(CZynWinUITilesCtrl, CZynVisualCtrl)

CZynBaseVisualObject* CZynWinUITilesCtrl::CreateHostedObject()
{
    const BOOL isOwn = m_pTilesClass && m_pTilesClass->IsDerivedFrom(RUNTIME_CLASS(CZynWinUITiles));
    auto* tiles = isOwn ? static_cast<CZynWinUITiles*>(m_pTilesClass->CreateObject()) : nullptr;
    return tiles ? tiles : new CZynWinUITiles;
}

void CZynWinUITilesCtrl::DrawNcArea(CZynGraphicsManager* manager, const CZynRect& rect)
{
    GetTiles()->DrawCaptionButton(manager, rect);
}

// From a view the keyboard leads back too: with Escape where the view has no use for it, and from everywhere in it as
// in a browser. The buttons above it may have the focus by then.
BOOL CZynWinUITilesCtrl::PreTranslateMessage(MSG* message)
{
    const CWnd* view = GetTiles()->GetPopupWnd();
    const BOOL isBeside = view && (message->hwnd == view->m_hWnd || message->hwnd == m_hWnd);
    const BOOL isInView = isBeside || (view && ::IsChild(view->m_hWnd, message->hwnd));
    const BOOL isEscape = message->message == WM_KEYDOWN && message->wParam == VK_ESCAPE && isBeside;
    const BOOL isBack = (message->message == WM_KEYDOWN && message->wParam == VK_BROWSER_BACK) ||
                        (message->message == WM_SYSKEYDOWN && message->wParam == VK_LEFT);
    if (!isEscape && !(isInView && isBack))
        return CZynVisualCtrl::PreTranslateMessage(message);
    GetTiles()->DestroyPopupWnd();
    return TRUE;
}
