/*
 * Runs the row of buttons in a frame's caption, from creation to the command that a click causes.
 * Build fills the list, LayOut gives the buttons their rectangles and UpdateStates enables them
 * according to the system menu. The mouse then goes through Track, Press and Release, which share
 * the hot and the pushed button, and Release hands the hit code to Fire. The list borrows its
 * pointers: m_arSystem and m_arCustom own the buttons, so Drop must empty the list before either
 * owner lets go of them.
 */
#include "bars/ZynCaptionButtonRow.h"

#include <algorithm>
#include <utility>

#include "controls/ZynTooltipFactory.h"
#include "core/FramePlaces.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

CZynCaptionButtonRow::~CZynCaptionButtonRow()
{
    DeleteToolTip();
}

void CZynCaptionButtonRow::Drop()
{
    // Reset directly and not through Set, which would redraw buttons that are about to go. Custom
    // buttons survive in m_arCustom, and the next Build lists them again.
    m_pHot = m_pPushed = nullptr;
    m_lstButtons.RemoveAll();
    m_arSystem.clear();
}

// Appends without clearing, so a filled row needs Drop first or its buttons would stand there
// twice. The order matters: LayOut starts at the right edge, which makes the first button added
// the rightmost.
void CZynCaptionButtonRow::Build()
{
    const DWORD style = m_pWnd->GetStyle(), exStyle = m_pWnd->GetExStyle();
    auto add = [this](UINT hit) {
        // Held by pointer, so the addresses in the list stay good when the vector grows.
        m_arSystem.push_back(std::make_unique<CZynFrameCaptionButton>(hit, m_pWnd));
        m_lstButtons.AddTail(m_arSystem.back().get());
    };
    if ((style & WS_SYSMENU) && m_pWnd->GetSystemMenu(FALSE)) {
        add(CZynCaptionButton::HitClose);
        // A tool window gets no system button besides Close.
        if (!(exStyle & WS_EX_TOOLWINDOW)) {
            if (style & WS_MAXIMIZEBOX)
                add(CZynCaptionButton::HitMaximize);
            if (style & WS_MINIMIZEBOX)
                add(CZynCaptionButton::HitMinimize);
            // Windows does not combine the help button with the maximize and minimize boxes, and
            // the row keeps to that.
            if ((exStyle & WS_EX_CONTEXTHELP) && !(style & (WS_MAXIMIZEBOX | WS_MINIMIZEBOX)))
                add(CZynCaptionButton::HitHelp);
        }
    }
    for (const Custom& own : m_arCustom)
        m_lstButtons.AddTail(own.pButton.get());
}

BOOL CZynCaptionButtonRow::AddCustom(UINT command, HICON icon, UINT stringId, BOOL ownsIcon)
{
    // Five buttons take the codes 33 to 37; a sixth would get 38, which is HitPages.
    constexpr size_t limit = 5; // hit codes are free from HitCustom on
    // No button has been made at this point, so the icon stays with the caller even if ownsIcon is
    // TRUE.
    if (m_arCustom.size() == limit)
        return FALSE;
    auto button = std::make_unique<CZynCustomCaptionButton>(int(m_arCustom.size()), m_pWnd,
                                                            stringId ? stringId : command, icon, ownsIcon);
    button->m_nHit = CZynCaptionButton::HitCustom + UINT(m_arCustom.size());
    m_arCustom.push_back({std::move(button), command});
    // The new button shows up after the next Build and LayOut.
    Drop();
    return TRUE;
}

void CZynCaptionButtonRow::RemoveCustom()
{
    // Has to come first, while the pointers in the list still lead to living buttons.
    Drop();
    m_arCustom.clear();
}

void CZynCaptionButtonRow::LayOut(const CRect& captionRect)
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    CSize size = theme->GetCaptionButtonSize();
    if (size == CSize(0, 0))
        size = CZynCommonTools::GetCaptionButtonSize(m_pWnd, SC_CLOSE);
    // Leaves at least two pixels of the caption's height free.
    size.cy = std::min(size.cy, LONG(captionRect.Height() - 2));
    if (m_pWnd->IsIconic())
        size.cx = std::min(size.cx, size.cy);
    const CSize correction = theme->GetFrameBorderCorrection();

    int right = captionRect.right + correction.cx;
    int top = captionRect.top + correction.cy;
    // Centres the row, except in a zoomed window, where it stays at the top. With a caption of 31
    // and buttons of 21 the offset is 5.
    if (!m_pWnd->IsZoomed())
        top += std::max<int>(0, (captionRect.Height() - size.cy) / 2);
    // Goes from right to left: with a right edge of 400 and a width of 30, the first button covers
    // 370 to 400 and the second 340 to 370.
    for (POSITION position = m_lstButtons.GetHeadPosition(); position;) {
        auto* button = static_cast<CZynFrameCaptionButton*>(m_lstButtons.GetNext(position));
        button->m_rect = CRect(right - size.cx, top, right, top + size.cy);
        button->m_point = button->m_rect.TopLeft();
        right -= size.cx;
    }
}

void CZynCaptionButtonRow::UpdateStates()
{
    CMenu* menu = m_pWnd->GetSystemMenu(FALSE);
    for (auto& button : m_arSystem) {
        const UINT command = button->m_nHit == CZynCaptionButton::HitClose      ? SC_CLOSE
                             : button->m_nHit == CZynCaptionButton::HitMaximize ? SC_MAXIMIZE
                             : m_pWnd->IsIconic()                               ? SC_RESTORE
                                                                                : SC_MINIMIZE;
        // GetMenuState answers -1 for a command that the menu lacks, and the button is then
        // disabled. Being greyed counts for Close alone, and Help is enabled in any case. Custom
        // buttons are not touched, as the loop covers m_arSystem.
        const UINT state = menu ? menu->GetMenuState(command, MF_BYCOMMAND) : UINT(-1);
        // Sizes are greyed as the window stood when the menu was last open.
        button->m_bEnabled = button->m_nHit == CZynCaptionButton::HitHelp ||
                             (state != UINT(-1) && (command != SC_CLOSE || !(state & (MF_GRAYED | MF_DISABLED))));
    }
}

// --- Tips

void CZynCaptionButtonRow::DeleteToolTip()
{
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
}

void CZynCaptionButtonRow::CreateToolTip()
{
    if (!m_pWnd->IsWindowVisible() ||
        !CZynTooltipFactory::CreateToolTip(m_pToolTip, m_pWnd, CZynTooltipFactory::CaptionBars))
        return;
    // Button rectangles count from the window's corner, tools from the client area's. If the
    // window's corner is at (-8, -31) in client coordinates, a button at (300, 0) becomes a tool
    // at (292, -31).
    CRect window;
    m_pWnd->GetWindowRect(window);
    m_pWnd->ScreenToClient(window);
    UINT_PTR id = 0;
    for (POSITION position = m_lstButtons.GetHeadPosition(); position;) {
        auto* button = static_cast<CZynFrameCaptionButton*>(m_lstButtons.GetNext(position));
        CString text;
        // Counted before the text is checked, so an id is the button's place in the list, from 1,
        // even if some have no name.
        id++;
        if (button->GetAccessibleName(text) && !text.IsEmpty())
            m_pToolTip->AddTool(m_pWnd, text, button->m_rect + window.TopLeft(), id);
    }
}

void CZynCaptionButtonRow::RelayToolTip(MSG* msg)
{
    if (AfxGetSafeHwnd(m_pToolTip) && Theme().IsWindowActiveCached(m_pWnd))
        m_pToolTip->RelayEvent(msg);
}

// --- Mouse

CZynFrameCaptionButton* CZynCaptionButtonRow::FromPoint(CPoint screenPoint) const
{
    const CPoint point = ToFrame(*m_pWnd, screenPoint);
    for (POSITION position = m_lstButtons.GetHeadPosition(); position;) {
        auto* button = static_cast<CZynFrameCaptionButton*>(m_lstButtons.GetNext(position));
        // Asks GetRect and not m_rect, because a hidden button must not be hit.
        if (button->GetRect().PtInRect(point))
            return button;
    }
    return nullptr;
}

void CZynCaptionButtonRow::Redraw(const CZynFrameCaptionButton* button)
{
    if (!button || !m_pWnd->GetSafeHwnd())
        return;
    // Holds the button's rectangle just while WM_NCPAINT is handled. SendMessage returns after the
    // handler is done; a posted message would find it empty again.
    m_rectRedraw = button->m_rect;
    m_pWnd->SendMessage(WM_NCPAINT);
    m_rectRedraw.SetRectEmpty();
    m_pWnd->UpdateWindow();
}

void CZynCaptionButtonRow::Set(CZynFrameCaptionButton*& slot, CZynFrameCaptionButton* button,
                               BOOL CZynCaptionButton::*flag)
{
    if (slot == button)
        return;
    // Slot and both flags change before the first redraw, so that painting sees the final state.
    // The early return above spares a repaint on each move within one button.
    CZynFrameCaptionButton* old = std::exchange(slot, button);
    if (old)
        old->*flag = FALSE;
    if (button)
        button->*flag = TRUE;
    Redraw(old);
    Redraw(button);
}

void CZynCaptionButtonRow::Track(CPoint screenPoint)
{
    if (CZynPopupMenu::GetActiveMenu())
        return;
    CZynFrameCaptionButton* button = FromPoint(screenPoint);
    const bool isChild = m_pWnd->GetStyle() & WS_CHILD;
    // A disabled button cannot become hot, and so cannot be pushed. A child window may lie under a
    // sibling, hence the question which window is really at that point.
    if (button && (!button->m_bEnabled || (isChild && ::WindowFromPoint(screenPoint) != m_pWnd->m_hWnd)))
        button = nullptr;
    Set(m_pHot, button, &CZynCaptionButton::m_bHighlighted);
    // One request lasts until the cursor leaves, so it is not repeated on each move. If the call
    // fails, m_bTracking stays FALSE and a later move tries again.
    if (m_pHot && !m_pPushed && !m_bTracking) {
        TRACKMOUSEEVENT track{sizeof(TRACKMOUSEEVENT), TME_LEAVE | TME_NONCLIENT, m_pWnd->m_hWnd, HOVER_DEFAULT};
        m_bTracking = SystemInfo().TrackMouseEvent(&track);
    }
}

BOOL CZynCaptionButtonRow::Press(CPoint screenPoint)
{
    Track(screenPoint); // a press may come without a move before it
    Set(m_pPushed, m_pHot, &CZynCaptionButton::m_bPushed);
    return m_pPushed != nullptr;
}

BOOL CZynCaptionButtonRow::Release(CPoint screenPoint)
{
    if (!m_pPushed)
        return FALSE;
    Track(screenPoint);
    // Fires if the cursor is back on the button where the press began; elsewhere the click is
    // dropped, yet the answer is still TRUE because the press belonged to the row.
    const UINT hit = m_pPushed == m_pHot ? m_pPushed->m_nHit : UINT(HTNOWHERE);
    Set(m_pPushed, nullptr, &CZynCaptionButton::m_bPushed);
    Set(m_pHot, nullptr, &CZynCaptionButton::m_bHighlighted);
    // Comes last, with the code copied and both slots cleared, since a command may lead to the
    // buttons being dropped.
    Fire(hit);
    return TRUE;
}

void CZynCaptionButtonRow::Fire(UINT hit)
{
    // System commands are posted, so the mouse handling ends before the window changes or closes.
    // Custom commands are sent and run within this call.
    const HWND window = m_pWnd->m_hWnd;
    switch (hit) {
    case HTNOWHERE: break;
    case CZynCaptionButton::HitMaximize:
        ::PostMessageW(window, WM_SYSCOMMAND, m_pWnd->IsZoomed() ? SC_RESTORE : SC_MAXIMIZE, 0);
        break;
    case CZynCaptionButton::HitMinimize:
        ::PostMessageW(window, WM_SYSCOMMAND, m_pWnd->IsIconic() ? SC_RESTORE : SC_MINIMIZE, 0);
        break;
    case CZynCaptionButton::HitHelp: ::PostMessageW(window, WM_SYSCOMMAND, SC_CONTEXTHELP, 0); break;
    case CZynCaptionButton::HitClose:
        // Sent before the close is posted, so the descendants hear of it while the frame still
        // stands.
        m_pWnd->SendMessageToDescendants(ZYLM_PRECLOSEFRAME, 0, 0, TRUE, FALSE);
        ::PostMessageW(window, WM_SYSCOMMAND, SC_CLOSE, 0);
        break;
    default:
        // Code 34 leads to index 1. The size check drops a code that no custom button has.
        if (hit >= CZynCaptionButton::HitCustom && hit - CZynCaptionButton::HitCustom < m_arCustom.size())
            ::SendMessageW(window, WM_COMMAND, m_arCustom[hit - CZynCaptionButton::HitCustom].nCommand, 0);
    }
}

void CZynCaptionButtonRow::Leave()
{
    // Windows ends a leave request once it has reported the leave, so the next Track must be free
    // to ask again.
    m_bTracking = FALSE;
    // With the push forgotten, a later Release answers FALSE and fires nothing.
    Set(m_pPushed, nullptr, &CZynCaptionButton::m_bPushed);
    Set(m_pHot, nullptr, &CZynCaptionButton::m_bHighlighted);
}
