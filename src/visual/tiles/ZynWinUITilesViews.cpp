// What a click does: the view of an element opens over the tiles, or the owner hears of it.

#include "core/WindowNesting.h"
#include "core/ZynMessages.h"
#include "core/ZynWindowGuard.h"
#include "visual/PostedClicks.h"
#include "visual/tiles/ZynWinUITiles.h"

// Returns whether the element was of a kind handled here. A null element fails all three casts and
// gives FALSE.
BOOL CZynWinUITiles::OnClickElement(CZynWinUIBaseObject* element)
{
    if (auto* tile = DYNAMIC_DOWNCAST(CZynWinUITile, element))
        OnClickTile(tile);
    else if (auto* caption = DYNAMIC_DOWNCAST(CZynWinUITilesGroupCaption, element))
        OnClickGroupCaption(caption);
    else if (auto* button = DYNAMIC_DOWNCAST(CZynWinUITilesCaptionButton, element))
        OnClickCaptionButton(button);
    else
        return FALSE;
    return TRUE;
}

void CZynWinUITiles::OnClickTile(CZynWinUITile* tile)
{
    SetFocusedElement(tile);
    if (tile->m_pViewClass)
        ShowPopupWnd(tile);
    else
        PostClick(*this, ZYLM_ON_CLICK_WINUI_UI_TILE, tile);
}

void CZynWinUITiles::OnClickGroupCaption(CZynWinUITilesGroupCaption* caption)
{
    PostClick(*this, ZYLM_ON_CLICK_WINUI_GROUP_CAPTION, caption);
}

void CZynWinUITiles::OnClickCaptionButton(CZynWinUITilesCaptionButton* button)
{
    // The back button first closes an open view. With none open, the owner hears of the click
    // instead.
    if (button != GetBackButton()) {
        if (button->m_pViewClass)
            ShowPopupWnd(button);
        else
            PostClick(*this, ZYLM_ON_CLICK_WINUI_CAPTION_BUTTON, button);
    } else if (m_pViewElement) {
        DestroyPopupWnd();
    } else {
        PostClick(*this, ZYLM_ON_CLICK_WINUI_NAV_BACK_BUTTON, nullptr);
    }
}

// --- Views

// Sent to the owner of the tiles' window.
void CZynWinUITiles::Notify(UINT message, LPARAM lParam)
{
    // SendMessage returns after the handler has run, so the handler may have destroyed windows by
    // the time the caller goes on.
    CWnd* target = AfxGetSafeHwnd(m_pOwnerWnd) ? m_pOwnerWnd->GetOwner() : nullptr;
    if (AfxGetSafeHwnd(target))
        target->SendMessage(message, 0, lParam);
}

// A null element, or the one whose view is already open, just gives the present view. Otherwise
// the result is the new view, or null if it couldn't be created or didn't outlive the owner's
// handler or the focus change.
CWnd* CZynWinUITiles::ShowPopupWnd(CZynWinUIBaseObject* element)
{
    if (!element || (element == m_pViewElement && GetPopupWnd()))
        return GetPopupWnd();
    // Created before the old view goes, so a failure leaves the old one in place.
    CWnd* view = element->CreateView();
    if (!view)
        return nullptr;
    // DestroyPopupWnd returns to the element only if it was the current one here.
    const BOOL isCurrent = element == m_pCurrent;
    DeleteView();
    m_pView = view;
    m_hView = view->m_hWnd;
    m_pViewElement = element;
    m_bViewWasCurrent = isCurrent;
    SetHot(nullptr);
    InsertBackButton(nullptr);
    OnLayoutChanged();
    UpdateLayout(); // the view takes its place
    const CZynWindowGuard guard(view);
    Notify(ZYLM_ON_CREATE_WINUI_VIEW, LPARAM(view));
    if (!guard.IsAlive())
        return nullptr;
    view->ShowWindow(SW_SHOWNOACTIVATE);
    view->SetFocus();
    return guard.IsAlive() ? view : nullptr;
}

void CZynWinUITiles::DestroyPopupWnd()
{
    if (!m_pViewElement)
        return;
    CWnd* host = m_pOwnerWnd;
    const CZynWindowGuard guard(host);
    // The focus moves out while the view's window still exists, since destroying the window would
    // take it away.
    if (guard.IsAlive() && HasFocusWithin(m_hView))
        host->SetFocus();
    // Cleared before the view goes, so that a nested call during its destruction returns at once.
    CZynWinUIBaseObject* element = std::exchange(m_pViewElement, nullptr);
    DeleteView();
    if (!m_bBackButton)
        RemoveBackButton();
    OnLayoutChanged();
    if (m_bViewWasCurrent) {
        SetFocusedElement(element);
        EnsureVisible(element);
    }
    Notify(ZYLM_ON_CLOSE_WINUI_VIEW, 0); // the last thing: the owner may remove all
}

// The tiles' window goes, and the view with it.
void CZynWinUITiles::StopAnimation()
{
    CZynBaseVisualObject::StopAnimation();
    for (const auto& tile : m_tiles) {
        tile->Stop();
        tile->m_dblImageOpacity = 1;
    }
    DeleteView();
    // The exchange clears the element in either case. Unlike DestroyPopupWnd, this path tells the
    // owner nothing.
    if (std::exchange(m_pViewElement, nullptr) && !m_bBackButton)
        RemoveBackButton();
}

// Views of documents and frames delete themselves with their windows.
void CZynWinUITiles::DeleteView()
{
    CWnd* view = std::exchange(m_pView, nullptr);
    const HWND window = std::exchange(m_hView, nullptr);
    // The view may have deleted itself, so its pointer is compared but not followed until the
    // permanent map still gives the same object for the handle.
    const BOOL isOurs = view && CWnd::FromHandlePermanent(window) == view;
    if (!isOurs)
        return;
    // Asked before DestroyWindow, because a view that deletes itself can't be asked afterwards.
    const BOOL deletesItself = view->IsKindOf(RUNTIME_CLASS(CView)) || view->IsKindOf(RUNTIME_CLASS(CFrameWnd));
    view->DestroyWindow();
    if (!deletesItself)
        delete view;
}
