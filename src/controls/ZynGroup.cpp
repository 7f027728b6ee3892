/*
 * Draws a group box whose caption can work as a check box or radio button, and switches the
 * sibling windows lying inside the frame on and off with it. Painting goes from OnPaintMessage
 * through OnPaint to OnDraw, which hands the frame to the theme; OnDrawCaption then records in
 * checkRect where the caption landed. Hit testing, mouse handling and RedrawCaption all work from
 * that rectangle, so the caption answers the mouse only after it has been painted. Clicks, the
 * space key and BM_CLICK end in Toggle, which tells the parent; SetCheck changes the state without
 * a notification.
 */
#include "controls/ZynGroup.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynDialogHost.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Posted by RedrawCaption to its own window. The handler repaints with again = FALSE, so one
// request gives one extra painting and not an endless chain.
constexpr UINT RedrawCaptionMessage = 2025;

// Measures with the font now selected in dc, so the caption font has to be selected before
// GetCaptionRect or OnDrawCaption use it for their margins.
int HeightOfA(CDC* dc)
{
    return dc->GetTextExtent(u"A", 1).cy;
}

}

IMPLEMENT_DYNCREATE(CZynGroup, CButton)

BEGIN_MESSAGE_MAP(CZynGroup, CButton)
ON_WM_ERASEBKGND()
ON_MESSAGE(WM_PAINT, &CZynGroup::OnPaintMessage)
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_CANCELMODE()
ON_WM_KEYDOWN()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_GETDLGCODE()
ON_WM_ENABLE()
ON_WM_WINDOWPOSCHANGED()
ON_WM_DESTROY()
ON_WM_NCHITTEST()
ON_MESSAGE(BM_GETCHECK, &CZynGroup::OnGetCheck)
ON_MESSAGE(BM_SETCHECK, &CZynGroup::OnSetCheck)
ON_MESSAGE(BM_CLICK, &CZynGroup::OnClick)
ON_MESSAGE(WM_SETTEXT, &CZynGroup::OnSetText)
ON_MESSAGE(WM_SETFONT, &CZynGroup::OnSetFont)
ON_MESSAGE(WM_UPDATEUISTATE, &CZynGroup::OnUpdateUIState)
ON_MESSAGE(WM_PRINTCLIENT, &CZynGroup::OnPrintClient)
ON_MESSAGE(RedrawCaptionMessage, &CZynGroup::OnRedrawCaption)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLAERO, &CZynGroup::OnSetControlAero)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynGroup::OnSetControlVisualManagerMode)
ON_REGISTERED_MESSAGE(ZYLM_ENABLECONTROLTRANSLATION, &CZynGroup::OnEnableTranslation)
ON_REGISTERED_MESSAGE(ZYLM_ONCHANGEUNDERLINE, &CZynGroup::OnChangeUnderline)
ON_REGISTERED_MESSAGE(ZYLM_ONCCONTEXTHELPMODE, &CZynGroup::OnContextHelpMode)
END_MESSAGE_MAP()

CZynGroup::CZynGroup()
    : useTheme(SystemInfo().m_bControlsVisualManagerStyle), showMnemonics(SystemInfo().m_bShowMnemonics)
{
}

void CZynGroup::PreSubclassWindow()
{
    CZynCommonTools::GetParentDialogFont(m_hWnd, font, FALSE);
    CButton::PreSubclassWindow();
    checkHot = checkPressed = captured = FALSE; // of the window before, which the mouse never left
    // SetCheckKind may have been called before there was a window, when it could only store its
    // values. An unchecked caption therefore disables its contents here; a checked one leaves them
    // as they are.
    if (enableContent && checkState == BST_UNCHECKED)
        EnableContent(FALSE);
}

// --- Check

void CZynGroup::SetCheckKind(int kind, BOOL enablesContent, int group)
{
    checkKind = kind;
    enableContent = enablesContent;
    radioGroup = group;
    // Without a window the values are only kept; PreSubclassWindow acts on them later.
    if (!GetSafeHwnd())
        return;
    // A caption with a check must be reachable by Tab, and OnDrawCaption shows the focus only if
    // this style is set.
    ModifyStyle(0, kind == NoCheck ? 0 : WS_TABSTOP);
    if (enablesContent)
        EnableContent(checkState == BST_CHECKED);
    Redraw();
}

// Checking a radio caption unchecks the others of its group through their own SetCheck, so their
// contents are disabled, too. That goes one level deep: the inner calls pass BST_UNCHECKED and
// return before the loop. If A and B share group 2 and A is checked, B.SetCheck(BST_CHECKED) ends
// with A unchecked and A's contents disabled.
void CZynGroup::SetCheck(int state, BOOL redraw)
{
    if (checkKind == NoCheck || state == checkState)
        return;
    // Stored before the repaint, because OnDrawCheck reads it.
    checkState = state;
    if (redraw && GetSafeHwnd())
        RedrawCaption();
    if (enableContent)
        EnableContent(state == BST_CHECKED);
    if (checkKind != RadioButton || state != BST_CHECKED || !radioGroup || !GetSafeHwnd())
        return;
    for (HWND child = ::GetWindow(::GetParent(m_hWnd), GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT)) {
        // FromHandlePermanent finds only windows that already have a lasting C++ object and gives
        // null for others, which the cast passes on; no temporary wrappers are made.
        auto* other = DYNAMIC_DOWNCAST(CZynGroup, CWnd::FromHandlePermanent(child));
        if (other && other != this && other->checkKind == RadioButton && other->radioGroup == radioGroup)
            other->SetCheck(BST_UNCHECKED);
    }
}

// The controls inside, not a larger group round this one.
void CZynGroup::EnableContent(BOOL enable)
{
    if (!GetSafeHwnd())
        return;
    CRect frame;
    GetWindowRect(frame);
    // Read before anything is disabled, to find out afterwards whether the window with the focus
    // was hit.
    const HWND focus = ::GetFocus();
    const int tolerance = CZynCommonTools::ScaleByDpi(3, this);
    // Controls may stick out of the frame a little and still belong to it. With a tolerance of 3,
    // a frame from 100 to 300 accepts whatever lies between 97 and 303.
    frame.InflateRect(tolerance, tolerance);
    for (HWND child = ::GetWindow(::GetParent(m_hWnd), GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT)) {
        CRect rect, common;
        ::GetWindowRect(child, rect);
        // The intersection equals the child's rectangle only if the child lies wholly in the
        // widened frame. A larger group from 90 to 320 is cut to 97 to 303, differs from its own
        // rectangle and is left alone. Both rectangles are in screen coordinates.
        common.IntersectRect(rect, frame);
        if (child != m_hWnd && common == rect)
            ::EnableWindow(child, enable);
    }
    // The handle is tested first because EnableWindow sends messages, and a handler may have
    // destroyed that window.
    if (checkKind != NoCheck && ::IsWindow(focus) && !::IsWindowEnabled(focus))
        SetFocus(); // keys would go nowhere
}

void CZynGroup::Toggle()
{
    // A checked radio caption stays checked when clicked; it is unchecked by another one of its
    // group or by the program.
    if (checkKind == RadioButton && checkState != BST_UNCHECKED)
        return;
    // SetCheck repaints and enables windows, which runs foreign handlers. The copied handle shows
    // whether this window still exists before any member is touched again. The parent is told last
    // and so finds the new state in place.
    const HWND window = m_hWnd;
    SetCheck(checkState == BST_UNCHECKED ? BST_CHECKED : BST_UNCHECKED);
    if (CWnd* parent = ::IsWindow(window) ? GetParent() : nullptr)
        parent->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), BN_CLICKED), LPARAM(m_hWnd));
}

// --- Caption

CFont* CZynGroup::GetCaptionFont()
{
    CZynCommonTools::ValidateFont(font);
    // The CFont from FromHandle may be a temporary object that MFC deletes in idle time, so
    // callers use it at once and don't keep it.
    return font ? CFont::FromHandle(font) : CZynCommonTools::GetWindowFont(this);
}

CString CZynGroup::GetCaption()
{
    CString text;
    if (GetSafeHwnd())
        GetWindowText(text);
    if (translate)
        GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::ControlValue, this);
    // Done after the translation, so that ampersands in the translated text go as well.
    if (!showMnemonics)
        CZynCommonTools::RemoveAmpersands(text);
    return text;
}

// An empty size means "no check" to GetCaptionRect and OnDrawCaption, which test only its width.
CSize CZynGroup::GetCheckSize()
{
    return checkKind == NoCheck ? CSize(0, 0) : Theme().GetCheckBoxSize();
}

CSize CZynGroup::GetCaptionTextSize(CDC* dc, const CString& text)
{
    // The ampersands mark mnemonics and take no room when drawn, so they must not be measured.
    CString shown(text);
    CZynCommonTools::RemoveAmpersands(shown);
    if (!(GetGroupStyle() & BS_MULTILINE) || shown.Find(u'\n') < 0)
        return dc->GetTextExtent(shown);
    CStringArray lines;
    CZynCommonTools::SplitString(shown, u"\n", lines, 0, TRUE);
    // Starts with the gaps between the lines, then adds each line. Three lines of 16 with gaps of
    // 4 give 2 * 4 + 3 * 16 = 56; the width is that of the longest line.
    CSize size(0, CZynCommonTools::ScaleByDpi(4, this) * int(lines.GetSize() - 1));
    for (INT_PTR i = 0; i < lines.GetSize(); ++i) {
        const CSize line = dc->GetTextExtent(lines[i]);
        size.cx = std::max(size.cx, line.cx);
        size.cy += line.cy;
    }
    return size;
}

// The margin is half a letter's height. In a frame from 0 to 200 with letters 16 high, a text of
// 60 and a check of 13, the margin is 8 and the width 60 + 13 + 4 = 77, so the caption spans 8 to
// 93. Aligned right it spans 107 to 192, centred 58 to 143.
CRect CZynGroup::GetCaptionRect(CDC* dc, const CString& text, CRect rect, CSize check)
{
    const CSize size = GetCaptionTextSize(dc, text);
    const int margin = HeightOfA(dc) / 2;
    int width = size.cx;
    if (check.cx)
        width += check.cx + margin / 2;
    // The inner max keeps the upper limit from going negative in a frame narrower than three
    // margins; clamp needs its limits in order.
    width = std::clamp(width, 0, std::max(rect.Width() - 3 * margin, 0));
    CRect caption(rect.left + margin, rect.top, rect.left + 2 * margin + width, rect.top + std::max(size.cy, check.cy));
    // BS_CENTER is BS_LEFT and BS_RIGHT together, so it serves as the mask for all three. With
    // BS_LEFT or none of them the caption stays at the left.
    const DWORD place = GetGroupStyle() & BS_CENTER;
    if (place == BS_RIGHT)
        caption.OffsetRect(rect.right - margin - caption.right, 0);
    else if (place == BS_CENTER)
        caption.OffsetRect((rect.left + rect.right) / 2 - (caption.left + caption.right) / 2, 0);
    return caption;
}

// --- Drawing

LRESULT CZynGroup::OnPaintMessage(WPARAM, LPARAM)
{
    // A group box without theme, glass, own colour or check is left to the system's drawing.
    // wasPlain remembers this, so that the first painting of our own wipes the strip where the
    // system's caption and frame stood.
    if (!paintedByParent && IsPlain()) {
        wasPlain = TRUE;
        return Default();
    }
    CZynPaintDC dc(this);
    if (std::exchange(wasPlain, FALSE)) { // the system's frame stood a little higher
        CRect strip;
        GetClientRect(strip);
        strip.bottom = std::min(int(strip.bottom), HeightOfA(&dc) + CZynCommonTools::ScaleByDpi(4, this));
        CZynCommonTools::DrawParentBackground(this, &dc, strip);
    }
    OnPaint(&dc);
    return 0;
}

// On glass the parent's background and the frame are put together in a buffer. Otherwise drawing
// goes straight to dc, and since OnEraseBkgnd erases nothing, OnDraw restores the background under
// the caption itself. A frame painted by its parent draws nothing here. OnPrintClient comes this
// way, too.
void CZynGroup::OnPaint(CDC* dc)
{
    CRect rect;
    GetClientRect(rect);
    if (!onGlass) {
        if (!paintedByParent)
            OnDraw(dc, rect);
        return;
    }
    CZynMemoryDC buffer(*dc, this);
    CZynCommonTools::DrawParentBackground(this, &buffer.GetDC());
    if (!paintedByParent)
        OnDraw(&buffer.GetDC(), rect);
}

void CZynGroup::OnDraw(CDC* dc, CRect rect)
{
    const CZynSystemInfo& info = SystemInfo();
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    const CString text = GetCaption();
    // Being disabled outranks the group's own colour: a box with a red textColor still turns grey
    // when disabled. Then come textColor, the theme and the system's button text.
    COLORREF color = !IsEnabled()           ? useTheme ? theme.GetDisabledTextColor() : ::GetSysColor(COLOR_GRAYTEXT)
                               : textColor != NoColor ? textColor
                     : useTheme             ? theme.GetDialogTextColor(GetParent())
                                            : info.m_clrBtnText;
    // Must precede GetCaptionRect, which measures with the font selected in dc.
    CZynFontSelector selected(*dc, GetCaptionFont(), color);
    const CRect caption = GetCaptionRect(dc, text, rect, GetCheckSize());
    if (!paintedByParent && !onGlass && !text.IsEmpty()) // else texts of several paintings lie on one another
        CZynCommonTools::DrawParentBackground(this, dc, caption);
    if (useTheme)
        theme.DrawGroupBox(dc, this, rect, text);
    else
        theme.CZynVisualManager::DrawGroupBox(dc, this, rect, text);
    // The description comes after the frame and is laid out below the caption, whose height was
    // measured above.
    if (showDescription && !description.IsEmpty())
        DrawDescription(dc, rect, caption.Height());
}

void CZynGroup::DrawDescription(CDC* dc, CRect rect, int captionHeight)
{
    const int margin = CZynCommonTools::ScaleByDpi(10, this);
    rect.top += captionHeight;
    rect.DeflateRect(margin, margin);
    CRect text = rect;
    // DT_CALCRECT only measures. DT_VCENTER works for single lines alone, so wrapped text is
    // centred by hand: 40 high in a space of 100, it starts 30 lower. Text that is too tall starts
    // at the top, not above it.
    dc->DrawText(description, text, DT_CALCRECT | DT_WORDBREAK | DT_CENTER);
    rect.top += std::max((rect.Height() - text.Height()) / 2, 0);
    CZynTextColorSelector color(*dc, descriptionColor == UnsetColor ? NoColor : descriptionColor);
    dc->DrawText(description, rect, DT_WORDBREAK | DT_CENTER);
}

int CZynGroup::OnDrawCaption(CDC* dc, CRect rect, CSize check, int margin)
{
    // The whole caption is kept, not just the box, so a click on the text counts as well. If the
    // parent paints, rect is in its coordinates and the copy is mapped to ours, as the mouse
    // handlers expect; drawing goes on with the unmapped one.
    checkRect = rect;
    if (paintedByParent && GetSafeHwnd())
        ::MapWindowPoints(::GetParent(m_hWnd), m_hWnd, reinterpret_cast<POINT*>(&checkRect), 2);
    CRect textRect = rect;
    if (check.cx) {
        // Centres the box on the first line of text, even if there are more. For letters 16 high
        // and a box of 13 that is (16 - 13 + 1) / 2 = 2 below the top.
        const int top = std::max((HeightOfA(dc) - int(check.cy) + 1) / 2, 0);
        const CRect box(CPoint(rect.left + margin / 2, rect.top + top), check);
        // The box looks pressed only while the mouse is over the caption, so dragging off shows
        // that letting go there won't toggle it.
        OnDrawCheck(dc, box, checkHot, checkHot && checkPressed);
        textRect.left = box.right + margin / 4;
    }
    CString text = GetCaption();
    if (!text.IsEmpty())
        OnDrawCaptionText(dc, textRect, text, check.cx && ::GetFocus() == m_hWnd && (GetGroupStyle() & WS_TABSTOP));
    return rect.Height();
}

void CZynGroup::OnDrawCheck(CDC* dc, CRect rect, BOOL hot, BOOL pressed)
{
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    // A radio button already looks checked while it is held down, before Toggle has changed
    // checkState.
    const BOOL enabled = IsEnabled(), checked = checkState == BST_CHECKED || pressed;
    if (checkKind == RadioButton) {
        // With useTheme the theme's own drawing is used at once. Without it the themed variant is
        // tried first, and the theme's own drawing follows only if that returns FALSE. Check boxes
        // go the same way.
        if (useTheme || !theme.DrawThemedRadioButton(dc, rect, hot, checked, enabled, pressed))
            theme.DrawRadioButton(dc, rect, checked, hot, pressed, enabled);
    } else if (useTheme || !theme.DrawThemedCheckBox(dc, rect, hot, checkState, enabled, pressed)) {
        theme.DrawCheckBox(dc, rect, checkState, hot, pressed, enabled);
    }
}

void CZynGroup::OnDrawCaptionText(CDC* dc, CRect rect, CString& text, BOOL focus)
{
    UINT format = DT_SINGLELINE | DT_VCENTER | DT_CENTER | DT_END_ELLIPSIS;
    const DWORD place = GetGroupStyle() & BS_CENTER;
    if ((GetGroupStyle() & BS_MULTILINE) && text.Find(u'\n') >= 0)
        format = DT_WORDBREAK | DT_VCENTER | DT_END_ELLIPSIS |
                 (place == BS_RIGHT    ? DT_RIGHT
                  : place == BS_CENTER ? DT_CENTER
                                       : DT_LEFT);
    if (onGlass) {
        constexpr int glow = 10;
        Theme().DrawControlText(dc, text, rect, format, glow, SystemInfo().m_clrBarText);
        if (focus)
            CZynGdiPainter(*dc).DrawDottedRect(rect, RGB(127, 127, 127));
        return;
    }
    KeepTextReadable(dc, rect, IsWindowEnabled());
    dc->DrawText(text, rect, format);
    if (focus) {
        // DrawFocusRect depends on the text and background colours of the dc, so both are set for
        // a pattern that doesn't change with the caption's colour.
        CZynTextColorSelector colors(*dc, RGB(0, 0, 0), RGB(255, 255, 255));
        dc->DrawFocusRect(rect);
    }
}

void CZynGroup::Redraw()
{
    if (paintedByParent) {
        CRect rect;
        GetWindowRect(rect);
        GetParent()->ScreenToClient(rect);
        GetParent()->RedrawWindow(rect);
    }
    RedrawWindow();
}

// Its controls may cover what is drawn first, so it is drawn once more when they have painted.
void CZynGroup::RedrawCaption(BOOL again)
{
    CRect rect = checkRect;
    ::MapWindowPoints(m_hWnd, ::GetParent(m_hWnd), reinterpret_cast<POINT*>(&rect), 2);
    // RedrawWindow paints at once and so runs handlers of the parent and others, which may destroy
    // this window. That is why the guard is asked after each of the two calls.
    const CZynWindowGuard guard(this);
    GetParent()->RedrawWindow(rect);
    guard.EndPaintingIfGone();
    RedrawWindow(checkRect);
    guard.EndPaintingIfGone();
    if (again)
        PostMessage(RedrawCaptionMessage);
}

// --- Mouse and keyboard

void CZynGroup::ReleaseMouse()
{
    const BOOL wasCaptured = captured;
    captured = checkHot = checkPressed = FALSE;
    // Another window may have taken the capture meanwhile; it must not lose it through us.
    if (wasCaptured && ::GetCapture() == m_hWnd)
        ::ReleaseCapture();
}

void CZynGroup::OnMouseMove(UINT flags, CPoint point)
{
    CButton::OnMouseMove(flags, point);
    const BOOL hot = checkKind != NoCheck && checkRect.PtInRect(point);
    if (hot == checkHot)
        return;
    checkHot = hot;
    // The mouse is captured as soon as it is over the caption, so that its leaving is noticed,
    // too. Once it leaves with the button up the capture goes. With the button down it stays until
    // OnLButtonUp, so the user can drag off and come back.
    if (captured && !hot && !(flags & MK_LBUTTON)) {
        captured = FALSE;
        ::ReleaseCapture();
    } else if (!captured && hot) {
        captured = TRUE;
        SetCapture();
    }
    RedrawCaption();
}

void CZynGroup::OnLButtonDown(UINT flags, CPoint point)
{
    const CZynWindowGuard guard(this);
    CButton::OnLButtonDown(flags, point);
    // The base class may have let the window be destroyed. Without capture the mouse hasn't been
    // seen over the caption, and the press is not for the check.
    if (!guard.IsAlive() || !captured)
        return;
    checkPressed = checkRect.PtInRect(point);
    RedrawCaption();
}

void CZynGroup::OnLButtonUp(UINT flags, CPoint point)
{
    const HWND window = m_hWnd;
    // Worked out before ReleaseMouse, which clears all three. A click needs press and release both
    // over the caption.
    const BOOL clicked = captured && checkHot && checkPressed;
    if (captured) {
        ReleaseMouse();
        RedrawCaption();
    }
    CButton::OnLButtonUp(flags, point);
    // Toggle comes last because the parent may close the window in its BN_CLICKED handler.
    if (clicked && ::IsWindow(window))
        Toggle();
}

void CZynGroup::OnCancelMode()
{
    CButton::OnCancelMode();
    if (!captured)
        return;
    // Something else took over in the middle of a press; the press is dropped without toggling.
    ReleaseMouse();
    RedrawCaption();
}

void CZynGroup::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    if (checkKind == NoCheck || character != VK_SPACE)
        CButton::OnKeyDown(character, repCnt, flags);
    else
        Toggle();
}

// Alt and the letter of the caption was pressed.
LRESULT CZynGroup::OnClick(WPARAM, LPARAM)
{
    if (checkKind == NoCheck)
        return Default();
    if (IsEnabled())
        Toggle();
    return 0;
}

void CZynGroup::OnSetFocus(CWnd* oldWnd)
{
    const CZynWindowGuard guard(this);
    CButton::OnSetFocus(oldWnd);
    if (!guard.IsAlive())
        return;
    if (checkKind != NoCheck)
        RedrawCaption();
}

void CZynGroup::OnKillFocus(CWnd* newWnd)
{
    const CZynWindowGuard guard(this);
    CButton::OnKillFocus(newWnd);
    if (!guard.IsAlive())
        return;
    if (checkKind != NoCheck)
        RedrawCaption();
}

UINT CZynGroup::OnGetDlgCode()
{
    // As a button the caption takes part in the dialog's keyboard handling, which sends BM_CLICK
    // for its mnemonic; OnClick answers that.
    return checkKind == NoCheck ? CButton::OnGetDlgCode() : DLGC_BUTTON;
}

LRESULT CZynGroup::OnNcHitTest(CPoint point)
{
    if (checkKind != NoCheck && !contextHelpMode) {
        CPoint client(point);
        ScreenToClient(&client);
        // A group box normally lets the mouse through to what lies beneath it. Only the caption
        // claims the point as its own, or no mouse message would reach the handlers above; the
        // inside of the frame stays transparent.
        if (captured || checkRect.PtInRect(client))
            return HTCLIENT;
    }
    return CButton::OnNcHitTest(point);
}

// --- Other messages

void CZynGroup::OnEnable(BOOL enable)
{
    CButton::OnEnable(enable);
    Redraw();
}

void CZynGroup::OnWindowPosChanged(WINDOWPOS* place)
{
    CButton::OnWindowPosChanged(place);
    constexpr UINT unmoved = SWP_NOMOVE | SWP_NOSIZE;
    // Only a parent that paints the frames needs to hear of this, and only if the window was
    // moved, sized or shown.
    if (!paintedByParent || ((place->flags & unmoved) == unmoved && !(place->flags & SWP_SHOWWINDOW)))
        return;
    CRect rect;
    GetWindowRect(rect);
    GetParent()->ScreenToClient(rect);
    GetParent()->InvalidateRect(rect);
}

void CZynGroup::OnDestroy()
{
    // The handle isn't ours, so it is forgotten and not deleted.
    font = nullptr;
    CButton::OnDestroy();
}

LRESULT CZynGroup::OnSetCheck(WPARAM wParam, LPARAM)
{
    SetCheck(int(wParam));
    return 0;
}

LRESULT CZynGroup::OnSetText(WPARAM, LPARAM)
{
    // The new text has to be stored first, since the repaint reads it back with GetWindowText.
    const LRESULT result = Default();
    if (GetSafeHwnd())
        Redraw();
    return result;
}

LRESULT CZynGroup::OnSetFont(WPARAM wParam, LPARAM)
{
    font = HFONT(wParam);
    return Default();
}

LRESULT CZynGroup::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (paintedByParent)
        return 0;
    if (!(lParam & PRF_CLIENT) || IsPlain())
        return Default();
    OnPaint(CDC::FromHandle(HDC(wParam)));
    return 0;
}

LRESULT CZynGroup::OnRedrawCaption(WPARAM, LPARAM)
{
    RedrawCaption(FALSE);
    return 0;
}

LRESULT CZynGroup::OnSetControlAero(WPARAM wParam, LPARAM)
{
    onGlass = BOOL(wParam);
    return 0;
}

LRESULT CZynGroup::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM)
{
    useTheme = BOOL(wParam);
    return 0;
}

LRESULT CZynGroup::OnEnableTranslation(WPARAM wParam, LPARAM)
{
    translate = BOOL(wParam);
    Redraw();
    return 0;
}

LRESULT CZynGroup::OnChangeUnderline(WPARAM wParam, LPARAM lParam)
{
    // wParam is brought to 0 or 1 before comparing, so 2 after TRUE is no change. The caption is
    // repainted only on a real change and if lParam asks for it.
    if (std::exchange(showMnemonics, BOOL(wParam != 0)) != BOOL(wParam != 0) && lParam)
        RedrawCaption(FALSE);
    return 0;
}

LRESULT CZynGroup::OnContextHelpMode(WPARAM wParam, LPARAM)
{
    contextHelpMode = BOOL(wParam);
    return 0;
}
