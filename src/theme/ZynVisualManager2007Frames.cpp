// Frames, captions and dialogs of the 2007 look, the caption bar and the shortcut bar.

#include "bars/ZynCaptionBar.h"
#include "bars/ZynCaptionButtonRow.h"
#include "bars/ZynStatusBar.h"
#include "core/FramePlaces.h"
#include "dialogs/ZynDialogSupport.h"
#include "drawing/ZynMemoryDC.h"
#include "frames/ZynFrameSupport.h"
#include "ribbon/ZynRibbonBar.h"
#include "theme/DrawTools.h"
#include "theme/FrameParts.h"
#include "theme/ZynVisualManager2007.h"

using namespace theme;
using namespace skin;
using Painter = CZynGdiPainter;
using Base = CZynVisualManager2003;

namespace
{

UINT CommandOf(CWnd* window, UINT hit)
{
    switch (hit) {
    case CZynCaptionButton::HitClose: return SC_CLOSE;
    case CZynCaptionButton::HitMaximize: return window->IsZoomed() ? SC_RESTORE : SC_MAXIMIZE;
    case CZynCaptionButton::HitMinimize: return window->IsIconic() ? SC_RESTORE : SC_MINIMIZE;
    case CZynCaptionButton::HitHelp: return SC_CONTEXTHELP;
    default: return 0;
    }
}

// The title of a frame: the application's name and that of its document.
struct Title {
    CString application, document;
    bool documentFirst = false;
};

Title SplitTitle(CWnd* window)
{
    CString text;
    window->GetWindowText(text);
    auto* frame = DYNAMIC_DOWNCAST(CFrameWnd, window);
    const CString name = frame ? frame->GetTitle() : CString();
    const bool documentFirst = (window->GetStyle() & FWS_PREFIXTITLE) != 0;
    const bool found = !name.IsEmpty() && (documentFirst ? text.Right(name.GetLength()) == name : text.Find(name) >= 0);
    constexpr int Dash = 3; // " - "
    if (!(window->GetStyle() & FWS_ADDTOTITLE) || !found || text.GetLength() < name.GetLength() + Dash)
        return {text, CString()};
    const int length = name.GetLength() + Dash;
    if (documentFirst)
        return {text.Right(length), text.Left(text.GetLength() - length), true};
    return {text.Left(length), text.Mid(length)};
}

}

BOOL CZynVisualManager2007::IsWindowSkinned(CWnd* window)
{
    if (!window || !window->GetSafeHwnd())
        return FALSE;
    return OwnsFrame(window) || (CZynFrameSupport::Of(window) && Base::IsWindowSkinned(window));
}

CSize CZynVisualManager2007::GetCaptionButtonSize()
{
    const CSize size = m_style.captionButton[0];
    return CSize(Scale(size.cx), Scale(size.cy));
}

BOOL CZynVisualManager2007::GetFrameWindowRegion(CWnd* frame, int width, int height)
{
    if (!IsSkinned())
        return Base::GetFrameWindowRegion(frame, width, height);
    if (!frame || !frame->GetSafeHwnd() || IsDwmCompositionUsed() || IsOfClass(frame, "CZynRibbonBar"))
        return FALSE;
    if (frame->IsZoomed()) {
        frame->SetWindowRgn(nullptr, TRUE);
        return TRUE;
    }
    const bool isDialog = IsDialogWindow(frame);
    const int corner = IsOfClass(frame, "CZynPopupMenu") ? 3 : 9;
    CRgn region;
    if (isDialog && (frame->GetStyle() & WS_CAPTION) != WS_CAPTION) {
        region.CreateRectRgn(0, 0, width + 1, height + 1);
    } else {
        region.CreateRoundRectRgn(0, 0, width + 1, height + 1, corner, corner);
        if (isDialog || IsOfClass(frame, "CMDIChildWnd")) { // only their captions are round
            CRgn lower;
            lower.CreateRectRgn(0, corner, width, height);
            region.CombineRgn(&region, &lower, RGN_OR);
        }
    }
    frame->SetWindowRgn(HRGN(region.Detach()), TRUE);
    return TRUE;
}

BOOL CZynVisualManager2007::DrawFrameNcArea(CWnd* window, CRect update)
{
    if (!IsSkinned() || !window || !window->GetSafeHwnd())
        return Base::DrawFrameNcArea(window, update);
    CWindowDC dc(window);
    CRect frame;
    window->GetWindowRect(frame);
    frame.OffsetRect(-frame.TopLeft());
    const CRect client = ClientInFrame(*window);
    const BOOL active = IsWindowActiveCached(window);
    dc.ExcludeClipRect(client);
    if (!update.IsRectEmpty())
        dc.IntersectClipRect(update);

    CRect caption = frame;
    CZynRibbonBar* ribbon = GetFrameNcHelper(window);
    if (ribbon) {
        caption.bottom = client.top + ribbon->GetCaptionRect().bottom;
        DrawCaptionBackground(&dc, caption, active, FrameCaption);
    } else {
        if (!window->IsIconic())
            caption.bottom = std::max(client.top, GetCaptionRect(window).bottom);
        CZynMemoryDC memory(dc, caption);
        DrawFrameCaption(&memory.GetDC(), window, caption, active);
    }
    dc.ExcludeClipRect(caption);

    CRect border(frame.left, caption.bottom, frame.right, frame.bottom);
    CWnd* bar = IsDialogWindow(window) ? nullptr : window->GetDescendantWindow(AFX_IDW_STATUS_BAR, TRUE);
    if (bar && bar->IsWindowVisible() && (IsOfClass(bar, "CZynStatusBar") || IsOfClass(bar, "CZynRibbonStatusBar"))) {
        CRect status;
        bar->GetWindowRect(status);
        status = ToFrame(*window, status);
        const CRect strip(frame.left, status.top, frame.right, frame.bottom);
        DrawStatusBarBackground(&dc, bar, strip, status.TopLeft(), active);
        dc.ExcludeClipRect(strip);
    }
    DrawFrameSides(&dc, window, border, active);
    return TRUE;
}

void CZynVisualManager2007::DrawFrameSides(CDC* dc, CWnd* window, CRect rect, BOOL active)
{
    const bool isDialog = IsDialogWindow(window);
    if (isDialog && Skin(DialogBorder).HasImage())
        Skin(DialogBorder).DrawFrame(dc, rect, !active);
    else if (isDialog || IsOfClass(window, "CMDIChildWnd"))
        Skin(ChildFrameBorder).DrawFrame(dc, rect, !active);
    else
        Skin(MainBorder).DrawFrame(dc, rect, !active);
}

// Older styles fill captions by a gradient, which is lightest in the middle; pictures draw their frames alone.
void CZynVisualManager2007::DrawCaptionBackground(CDC* dc, CRect rect, BOOL active, skin::Skin skin, int state)
{
    if (m_style.type >= 20) {
        Skin(skin).Draw(dc, rect, state + !active);
        return;
    }
    const COLORREF start = m_style.captionStart[!active], finish = m_style.captionFinish[!active];
    Painter(*dc).FillFourColorGradient(rect, start, finish, finish, start, FALSE);
    Skin(skin).DrawFrame(dc, rect, state + !active);
}

void CZynVisualManager2007::DrawFrameCaption(CDC* dc, CWnd* window, CRect rect, BOOL active)
{
    const CRect row = GetCaptionRect(window);
    const bool isShort = row.IsRectEmpty();
    DrawCaptionBackground(dc, rect, active, AppCaption, !isShort ? 0 : IsDialogWindow(window) ? 4 : 2);
    if (isShort)
        return;
    int left = DrawCaptionIcon(dc, window, row), right = row.right;
    if (const CZynCaptionButtonRow* buttons = GetCaptionButtons(window)) {
        for (POSITION position = buttons->GetButtons().GetHeadPosition(); position;) {
            auto* button = static_cast<CZynFrameCaptionButton*>(buttons->GetButtons().GetNext(position));
            const CRect place = button->GetRect();
            if (place.IsRectEmpty())
                continue;
            const int state = !button->m_bHighlighted ? 0 : button->m_bPushed ? 1 : 2;
            DrawCaptionSysButton(dc, place, button->IsCustom() ? 0 : CommandOf(window, button->m_nHit), state, FALSE,
                                 active, button->m_bEnabled);
            if (button->IsCustom())
                button->OnDrawIcon(dc);
            right = std::min(right, int(place.left));
        }
    }
    const bool isTool = window->GetExStyle() & WS_EX_TOOLWINDOW;
    DrawCaptionText(dc, CRect(left + Scale(2, window), row.top, right - 2, row.bottom), window, active,
                    m_style.captionCentered && !isTool);
}

void CZynVisualManager2007::DrawCaptionSysButton(CDC* dc, CRect rect, UINT command, int state, BOOL small, BOOL active,
                                                 BOOL enabled)
{
    CRect inside = rect;
    inside.DeflateRect(Skin(ButtonBack).GetCorners());
    const CSize glyph = Skin(ButtonClose).GetSize();
    if (glyph.cx > inside.Width() || glyph.cy > inside.Height())
        small = TRUE;
    const auto place = [&](skin::Skin skin) { return small ? Small(skin) : skin; };
    CRect back = rect;
    back.DeflateRect(1, 0);
    DrawCaptionSysButtonBack(dc, back, command == SC_CLOSE, state, small);
    int skin = -1;
    switch (command) {
    case SC_CLOSE: skin = ButtonClose; break;
    case SC_RESTORE: skin = ButtonRestore; break;
    case SC_MAXIMIZE: skin = ButtonMaximize; break;
    case SC_MINIMIZE: skin = ButtonMinimize; break;
    case SC_CONTEXTHELP: skin = ButtonHelp; break;
    default: return;
    }
    constexpr int Inactive = 3;
    Skin(place(skin::Skin(skin))).DrawCentered(dc, rect, state ? state : active && enabled ? 0 : Inactive);
}

void CZynVisualManager2007::DrawCaptionSysButtonBack(CDC* dc, CRect rect, BOOL closes, int state, BOOL small)
{
    enum { Rest, Pressed };
    if (state == Rest)
        return;
    const auto place = [&](skin::Skin skin) { return small ? Small(skin) : skin; };
    const bool hasOwn = closes && Skin(place(ButtonCloseBack)).HasImage();
    Skin(place(hasOwn ? ButtonCloseBack : ButtonBack)).Draw(dc, rect, state == Pressed);
}

void CZynVisualManager2007::DrawCaptionText(CDC* dc, CRect rect, CWnd* window, BOOL active, BOOL centered)
{
    const Title title = SplitTitle(window);
    if (rect.IsRectEmpty() || (title.application.IsEmpty() && title.document.IsEmpty()))
        return;
    const SavedDC saved(dc);
    dc->SelectObject(&CZynCommonTools::GetDpiMetrics(window)->m_fontCaption);
    dc->SetBkMode(TRANSPARENT);
    const bool rightToLeft = window->GetExStyle() & WS_EX_LAYOUTRTL;
    const UINT format =
        DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS | (rightToLeft ? UINT(DT_RTLREADING) : 0);

    struct {
        const CString& text;
        COLORREF color;
    } parts[] = {
        {title.application, title.document.IsEmpty() ? m_style.captionTitle[!active] : m_style.captionText[!active]},
        {title.document, m_style.captionTitle[!active]}};
    int widths[2];
    for (int i = 0; i < 2; ++i)
        widths[i] = dc->GetTextExtent(parts[i].text).cx;
    const int width = widths[0] + widths[1];
    if (centered && width < rect.Width()) {
        // In the middle of the window, where there is room.
        CRect frame;
        window->GetWindowRect(frame);
        rect.left = std::clamp<int>((frame.Width() - width) / 2, rect.left, rect.right - width);
    }
    rect.right = std::min(int(rect.right), int(rect.left) + width);
    const int first = title.documentFirst != rightToLeft;
    for (int i : {first, 1 - first}) {
        dc->SetTextColor(parts[i].color);
        if (rect.left < rect.right)
            dc->DrawText(parts[i].text, rect, format);
        rect.left += widths[i];
    }
}

// --- Dialogs

HBRUSH CZynVisualManager2007::GetDialogBackBrush(CWnd* dialog)
{
    return IsSkinned() ? HBRUSH(m_brDialogBack.GetSafeHandle()) : Base::GetDialogBackBrush(dialog);
}

COLORREF CZynVisualManager2007::GetDialogTextColor(CWnd* dialog)
{
    return IsSkinned() ? SystemInfo().m_clrBarText : Base::GetDialogTextColor(dialog);
}

void CZynVisualManager2007::FillPropertySheetBackground(CDC* dc, CWnd* sheet, CRect rect)
{
    if (IsSkinned())
        dc->FillRect(rect, &m_brDialogBack);
    else
        Base::FillPropertySheetBackground(dc, sheet, rect);
}

HBRUSH CZynVisualManager2007::GetDialogButtonAreaBrush(CWnd* dialog, COLORREF& line)
{
    if (!IsSkinned())
        return Base::GetDialogButtonAreaBrush(dialog, line);
    line = SystemInfo().m_clrBarShadow;
    return HBRUSH(m_brDialogButtons.GetSafeHandle());
}

void CZynVisualManager2007::DrawDialogDecoration(CDC* dc, CWnd* dialog, CRect rect)
{
    if (!IsSkinned()) {
        Base::DrawDialogDecoration(dc, dialog, rect);
        return;
    }
    dc->FillRect(rect, &m_brDialogButtons);
    Fill(dc, CRect(rect.left, rect.top, rect.right, rect.top + 1), SystemInfo().m_clrBarShadow);
}

COLORREF CZynVisualManager2007::GetMainInstructionColor(CWnd* dialog)
{
    return IsSkinned() ? SystemInfo().m_clrBarText : Base::GetMainInstructionColor(dialog);
}

COLORREF CZynVisualManager2007::GetDialogIconColor()
{
    return IsSkinned() ? m_style.captionText[0] : Base::GetDialogIconColor();
}

// --- Caption bar

COLORREF CZynVisualManager2007::GetCaptionBarTextColor(CZynCaptionBar* bar)
{
    if (!IsSkinned())
        return Base::GetCaptionBarTextColor(bar);
    return bar && bar->IsMessageBarMode() ? m_style.captionBarMessage : m_style.captionBarText;
}

COLORREF CZynVisualManager2007::DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed,
                                                            BOOL hot, BOOL disabled, BOOL dropDown, BOOL closes)
{
    const COLORREF text = Base::DrawCaptionBarMessageButton(dc, bar, rect, pressed, hot, disabled, dropDown, closes);
    const bool plain = bar->IsMessageBarMode() && !hot && !pressed && !disabled;
    return IsSkinned() && plain ? m_style.menuText.normal : text;
}

void CZynVisualManager2007::DrawCaptionBarMessageArea(CDC* dc, CZynCaptionBar* bar, CRect rect)
{
    if (!IsSkinned()) {
        Base::DrawCaptionBarMessageArea(dc, bar, rect);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    const COLORREF own = bar->m_clrMessage;
    FillDown(dc, rect, own == None ? SystemInfo().m_clrBarHilite : Painter::ScaleColorPercent(own, 150),
             own == None ? info.m_clrBarFace : own);
    Frame(dc, rect, own == None ? info.m_clrBarShadow : Painter::ScaleColorPercent(own, 80));
}

// --- Shortcut bar

void CZynVisualManager2007::DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                        COLORREF& text)
{
    if (!IsSkinned()) {
        Base::DrawShortcutBarScrollButton(dc, rect, highlighted, pressed, text);
        return;
    }
    if (Skin(ShortcutPageButton).HasImage())
        Skin(ShortcutPageButton).Draw(dc, rect, pressed ? 2 + (highlighted != 0) : highlighted != 0);
    else if (pressed)
        FillDown(dc, rect, highlighted ? m_clrPressedLight : m_clrCheckedLight,
                 highlighted ? m_clrPressedDark : m_clrCheckedDark);
    else
        FillDown(dc, rect, highlighted ? m_clrHotLight : m_clrToolbarLight,
                 highlighted ? m_clrHotDark : m_clrToolbarDark);
    text = pressed       ? m_style.shortcutPageText.active
           : highlighted ? m_style.shortcutPageText.hot
                         : m_style.shortcutPageText.normal;
}

void CZynVisualManager2007::DrawShortcutBarScrollButtonBorder(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed)
{
    if (!IsSkinned())
        Base::DrawShortcutBarScrollButtonBorder(dc, rect, highlighted, pressed);
    else if (!Skin(ShortcutPageButton).HasImage())
        Frame(dc, rect, SystemInfo().m_clrBtnHilite, m_clrToolbarEdge);
}

void CZynVisualManager2007::DrawShortcutBarFrame(CDC* dc, CRect rect)
{
    if (!IsSkinned()) {
        Base::DrawShortcutBarFrame(dc, rect);
        return;
    }
    if (Skin(ShortcutSplitter).HasImage()) {
        Skin(ShortcutSplitter).Draw(dc, rect);
    } else {
        FillDown(dc, rect, m_clrCaptionBarLight, m_clrCaptionBarDark);
        Fill(dc, CRect(rect.left, rect.top, rect.right, rect.top + 1), m_clrToolbarEdge);
        Fill(dc, CRect(rect.left, rect.bottom - 1, rect.right, rect.bottom), m_clrToolbarEdge);
    }
    Skin(Tear).DrawCentered(dc, rect);
}

void CZynVisualManager2007::DrawShortcutBarCaption(CDC* dc, CRect rect, COLORREF& text)
{
    Base::DrawShortcutBarCaption(dc, rect, text);
    if (IsSkinned())
        text = m_style.shortcutCaptionText;
}

COLORREF CZynVisualManager2007::DrawShortcutBarPageButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                          BOOL onCaption)
{
    const COLORREF text = Base::DrawShortcutBarPageButton(dc, rect, highlighted, pressed, onCaption);
    if (!IsSkinned())
        return text;
    return ReadableColor(dc, rect, highlighted || pressed ? m_style.shortcutPageText.hot : m_style.shortcutCaptionText);
}

BOOL CZynVisualManager2007::IsSystemLookFor(int kind)
{
    return !(IsSkinned() && (kind == 8 || kind == 16)) && Base::IsSystemLookFor(kind);
}
