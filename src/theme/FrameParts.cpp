/*
 * Lets themes treat frames and dialogs alike. The lookups ask for the window's frame support first
 * and for dialog support second; a window with neither gets null, an empty rectangle or false. The
 * drawing helpers place the caption icon and find the colour beneath a glyph.
 */
#include "theme/FrameParts.h"

#include "dialogs/ZynDialogSupport.h"
#include "frames/ZynFrameSupport.h"
#include "theme/DrawTools.h"

namespace theme
{

bool IsDialogWindow(const CWnd* window)
{
    return IsOfClass(window, "CZynDialog") || IsOfClass(window, "CZynPropertySheet");
}

// The row belongs to the support object, so the caller must not delete it.
const CZynCaptionButtonRow* GetCaptionButtons(CWnd* window)
{
    if (CZynFrameSupport* frame = CZynFrameSupport::Of(window))
        return &frame->GetCaptionButtons();
    CZynDialogSupport* dialog = CZynCommonTools::GetDialogSupport(window);
    return dialog ? &dialog->GetCaptionButtons() : nullptr;
}

CRect GetCaptionRect(CWnd* window)
{
    if (CZynFrameSupport* frame = CZynFrameSupport::Of(window))
        return frame->GetCaptionRect();
    CZynDialogSupport* dialog = CZynCommonTools::GetDialogSupport(window);
    return dialog ? dialog->GetCaptionRect() : CRect(0, 0, 0, 0);
}

bool OwnsFrame(CWnd* window)
{
    if (CZynFrameSupport* frame = CZynFrameSupport::Of(window))
        return frame->IsNcOwned();
    CZynDialogSupport* dialog = CZynCommonTools::GetDialogSupport(window);
    return dialog && dialog->IsOwnerDrawnFrame();
}

int DrawCaptionIcon(CDC* dc, CWnd* window, const CRect& row)
{
    const int left = row.left + Scale(2, window);
    BOOL destroy = FALSE;
    // Tool windows and windows without a system menu show no icon.
    HICON icon = window->GetExStyle() & WS_EX_TOOLWINDOW || !(window->GetStyle() & WS_SYSMENU)
                     ? nullptr
                     : CZynCommonTools::GetWindowSmallIcon(window, destroy, IsDialogWindow(window));
    if (!icon)
        return left;
    const CSize size = CZynCommonTools::GetSmallIconSize(window);
    // A row 30 high puts an icon of 16 at 7 below its top; in a row lower than the icon it starts
    // at the top.
    const int top = row.top + std::max(0, (row.Height() - int(size.cy)) / 2);
    ::DrawIconEx(dc->GetSafeHdc(), left, top, icon, size.cx, size.cy, 0, nullptr,
                 CZynCommonTools::GetDrawIconFlags(window));
    // The flag tells whether the handle is ours to release, which must wait until it has been
    // drawn.
    if (destroy)
        ::DestroyIcon(icon);
    return left + size.cx + Scale(4, window);
}

COLORREF GetCaptionGround(CDC* dc, CPoint place, COLORREF usual)
{
    constexpr double Another = 3; // contrast, beyond what gradients have
    const COLORREF seen = GroundColor(dc, place);
    // Values above white, such as -1, are no colour and fall back to the usual one, as does a
    // ground that differs too little from it.
    return seen <= RGB(255, 255, 255) && GetContrast(seen, usual) >= Another ? seen : usual;
}

}
