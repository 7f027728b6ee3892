/*
 * Gives the control its window: it lays out the parts, paints them, follows the mouse and opens
 * the calendar or the list. RecalcLayout is the centre: it rebuilds m_Parts, gives each part its
 * rectangle and places the button and the spin control, and painting and hit tests rely on these
 * rectangles. A date picked in the calendar comes back through OnCalendarClosed, one from the list
 * as the result of DropDownList, and both end in OnDateChanged. Focus changes and messages to the
 * parent can destroy the window, so several methods keep its handle and test it before they go on.
 */
#include <algorithm>

#include "controls/MousePress.h"
#include "controls/ZynCalendarLocaleScope.h"
#include "controls/ZynDateTimeCtrl.h"
#include "controls/ZynDateTimeListPopup.h"
#include "core/WorkingFocus.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "frames/AltKey.h"
#include "platform/com/AccessibleTraits.h"
#include "theme/ZynVisualManager.h"

// Its window: layout, painting, mouse and the calendar that drops down.

IMPLEMENT_DYNAMIC(CZynDateTimeCtrl, CButton)

namespace
{

constexpr UINT PostedLayout = 2026; // once a dialog's control is ours
constexpr UINT SpinId = 1;
constexpr int LongestShownRange = 366; // days
}

BEGIN_MESSAGE_MAP(CZynDateTimeCtrl, CButton)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_ENABLE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_LBUTTONUP()
ON_WM_RBUTTONDOWN()
ON_WM_RBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_MOUSEWHEEL()
ON_WM_CANCELMODE()
ON_WM_KEYDOWN()
ON_WM_GETDLGCODE()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_ERASEBKGND()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_SETCURSOR()
ON_WM_SETTINGCHANGE()
ON_MESSAGE(WM_PRINT, &CZynDateTimeCtrl::OnPrint)
ON_MESSAGE(WM_SETFONT, &CZynDateTimeCtrl::OnSetFont)
ON_MESSAGE(WM_GETFONT, &CZynDateTimeCtrl::OnGetFont)
ON_MESSAGE(WM_GETTEXT, &CZynDateTimeCtrl::OnGetText)
ON_MESSAGE(WM_GETTEXTLENGTH, &CZynDateTimeCtrl::OnGetTextLength)
ON_MESSAGE(PostedLayout, &CZynDateTimeCtrl::OnPostedLayout)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynDateTimeCtrl::OnPostedLayout) // its check box has another size
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynDateTimeCtrl::OnSetControlVisualManagerMode)
ON_REGISTERED_MESSAGE(ZYLM_ROUNDED_CORNERS_ALLOWED, &CZynDateTimeCtrl::OnRoundedCornersAllowed)
ON_REGISTERED_MESSAGE(ZYLM_IS_CONTROL_ACTIVE, &CZynDateTimeCtrl::OnIsControlActive)
ON_REGISTERED_MESSAGE(ZYLM_ENABLECONTROLTRANSLATION, &CZynDateTimeCtrl::OnEnableTranslation)
ON_REGISTERED_MESSAGE(WM_GETTRAITS, &CZynDateTimeCtrl::OnGetTraits)
END_MESSAGE_MAP()

// --- Birth and end

BOOL CZynDateTimeCtrl::PreCreateWindow(CREATESTRUCT& cs)
{
    // MFC calls this only for a window it creates itself, not for a dialog's control that is
    // subclassed. The flag therefore decides about the border and about who starts the first
    // layout.
    m_bCreated = TRUE;
    // The button type is a number within BS_TYPEMASK, not a set of flags, so the old one is
    // cleared first. Owner drawing is what leads to DrawItem.
    cs.style = (cs.style & ~BS_TYPEMASK) | BS_OWNERDRAW;
    return CButton::PreCreateWindow(cs);
}

void CZynDateTimeCtrl::PreSubclassWindow()
{
    m_bDropButtonHot = m_bCheckBoxHot = m_bTracking = FALSE; // of the window before, which the mouse never left
    CZynCommonTools::GetParentDialogFont(m_hWnd, m_hFont, TRUE);
    ModifyStyle(BS_TYPEMASK, BS_OWNERDRAW | (m_bCreated ? 0 : WS_BORDER) | WS_CLIPSIBLINGS | WS_CLIPCHILDREN);
    CButton::PreSubclassWindow();
    // Posted, because MFC calls this method before it has replaced the window procedure of a
    // dialog's control. When the message arrives, the layout's own messages reach this class. A
    // created window is laid out in OnCreate instead.
    if (!m_bCreated)
        PostMessage(PostedLayout);
}

LRESULT CZynDateTimeCtrl::OnPostedLayout(WPARAM, LPARAM)
{
    RecalcLayout();
    return 0;
}

int CZynDateTimeCtrl::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CButton::OnCreate(createStruct) == -1)
        return -1;
    RecalcLayout();
    // -1 makes the creation of the whole window fail if a spin control is wanted but couldn't be
    // made.
    return !HasSpin() || m_wndSpin.m_hWnd ? 0 : -1;
}

void CZynDateTimeCtrl::OnDestroy()
{
    // The font is only forgotten here, not deleted: OnSetFont stores the handle it is given and
    // whoever sent it keeps it.
    m_hFont = nullptr;
    // The null date means that nothing was chosen, so the calendar goes without changing the
    // value, and while this window still exists.
    OnCalendarClosed(CZynCommonTools::GetNullDate());
    CButton::OnDestroy();
}

BOOL CZynDateTimeCtrl::IsInGrid() const
{
    return IsOfClass(GetParent(), {"CZynGridCtrl"});
}

// --- Look

void CZynDateTimeCtrl::SetSpinBorderless(BOOL on)
{
    // Kept for a spin control that is made later; UpdateSpin hands it over then.
    m_bSpinBorderless = on;
    if (m_wndSpin.m_hWnd) {
        m_wndSpin.insideEdit = on;
        m_wndSpin.Invalidate();
    }
    InvalidateButton();
}

void CZynDateTimeCtrl::SetTextColor(COLORREF clr, BOOL redraw)
{
    m_clrText = clr;
    if (redraw && m_hWnd)
        Invalidate();
}

void CZynDateTimeCtrl::SetBackgroundColor(COLORREF clr, BOOL redraw)
{
    // The spin control is a member and takes the colour even before it has a window. If it has
    // one, RDW_ALLCHILDREN has it painted along.
    m_clrBackground = m_wndSpin.backColor = clr;
    if (redraw && m_hWnd)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN);
}

void CZynDateTimeCtrl::SetThemedLook(BOOL on)
{
    m_bThemedLook = m_wndSpin.useTheme = on;
    if (m_hWnd)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME | RDW_ALLCHILDREN);
}

void CZynDateTimeCtrl::SetEmptyText(const CString& text, BOOL redraw)
{
    m_strEmptyText = text;
    if (redraw && m_hWnd)
        Invalidate();
}

CFont* CZynDateTimeCtrl::GetCurrentFont() const
{
    // Works on a copy, as the method is const and the check may change the handle. The result may
    // be a temporary MFC object, so it is for use at once and not to be stored.
    HFONT font = m_hFont;
    CZynCommonTools::ValidateFont(font);
    return font ? CFont::FromHandle(font) : CZynCommonTools::GetWindowFont(this);
}

LRESULT CZynDateTimeCtrl::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    m_hFont = HFONT(wParam);
    RecalcLayout();
    // RecalcLayout has only marked the window for painting; the low word of lParam asks for it to
    // be done now.
    if (LOWORD(lParam))
        UpdateWindow();
    return 0;
}

BOOL CZynDateTimeCtrl::HasDropButton() const
{
    // Without a date there is nothing for a calendar to choose, so a control with the time alone
    // has a button only if a list drops down.
    return Has(DropButton) && (Has(ShowDate) || Has(ListDropDown)) && !m_pAttachedCalendar && !m_bListMode;
}

// The texts of this date give the parts their widths, so that they stand still while the date changes.
COleDateTime CZynDateTimeCtrl::GetWidestDate(CDC& dc) const
{
    // Measures with the font that is selected into dc and with the month names of the current
    // locale scope, so the caller sets up both first. For numbers the loop doesn't run and
    // September stands. Day 20 exists in whichever month wins.
    int widest = 9;
    int width = 0;
    for (int month = 1; month <= 12 && m_nMonthFormat != MonthNumber; ++month) {
        const CSize size = dc.GetTextExtent(GetPartText(MonthPart, COleDateTime(1998, month, 1, 0, 0, 0)));
        if (size.cx > width) {
            width = size.cx;
            widest = month;
        }
    }
    return COleDateTime(2000, widest, 20, 0, 0, 0);
}

void CZynDateTimeCtrl::RecalcLayout()
{
    // Settled before the test for a window, and for good: the answer replaces MonthFromLocale.
    // MMMM is looked for first, since it contains MMM; dd.MM.yyyy has neither and gives numbers.
    if (m_nMonthFormat == MonthFromLocale) {
        WCHAR text[100] = {};
        GetLocaleInfoW(LOCALE_USER_DEFAULT, LOCALE_SSHORTDATE, text, 100);
        const CString format = CString(text).MakeUpper();
        m_nMonthFormat = format.Find(u"MMMM") >= 0 ? LongMonth : format.Find(u"MMM") >= 0 ? ShortMonth : MonthNumber;
    }
    // SetWindowPos below leads to OnSize, which calls this method again. The flag ends that inner
    // call at once.
    if (!m_hWnd || m_bInLayout)
        return;
    CZynValueScope layout(m_bInLayout, TRUE);
    const std::vector<Part> before = m_Parts;
    BuildParts();
    // Only the kinds are compared, as the rectangles of the rebuilt list are still empty. If the
    // same parts come in the same order, the current part and half-typed numbers survive a new
    // layout.
    if (!std::ranges::equal(before, m_Parts, {}, &Part::kind, &Part::kind)) { // else the user may be typing in one
        ForgetTyping();
        m_nCurrent = 0;
    }
    // Passes over the check box and also turns -1, no part, into a valid index.
    m_nCurrent = std::max(m_nCurrent, int(HasCheckBox()));

    // The frame may be new to the window, and so change the client area.
    constexpr UINT flags = SWP_FRAMECHANGED | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE;
    // Has to come before the rectangles are read, because the size of the client area depends on
    // the new frame.
    SetWindowPos(nullptr, 0, 0, 0, 0, flags | SWP_NOSIZE);
    CRect windowRect, clientRect;
    GetWindowRect(windowRect);
    GetClientRect(clientRect);
    const int margin = CZynCommonTools::ScaleByDpi(2, this);

    CZynClientDC dc(this);
    CZynFontSelector font(dc, GetCurrentFont());
    CZynCalendarLocaleScope names(m_bKeepRunTimeLocale);
    const COleDateTime dateWidest = GetWidestDate(dc);
    // With a margin of 2 and digits 16 high, the height is 22. Without automatic size the window's
    // own height is used.
    const int height = m_bAutoResize ? dc.GetTextExtent(u"0", 1).cy + 3 * margin : clientRect.Height();
    int x = margin;
    for (size_t i = 0; i < m_Parts.size(); ++i) {
        Part& part = m_Parts[i];
        if (part.kind == CheckPart) {
            CSize size = Theme().GetCheckBoxSize();
            // A box that is too high for the line is replaced by a square of the full height.
            if (m_bCheckBoxFillsHeight || size.cy > height)
                size = CSize(height, height);
            part.rect = CRect(CPoint(x, (height - size.cy) / 2), size);
            x = part.rect.right + margin;
            continue;
        }
        // The year is measured as it is shown and the other parts by the widest date, so that
        // going from May to September doesn't push along what follows.
        const CString shownText = GetPartText(part.kind, part.kind == YearPart ? m_Date : dateWidest);
        part.rect.SetRect(x, 0, x + dc.GetTextExtent(shownText).cx, height);
        x = part.rect.right + dc.GetTextExtent(GetSeparator(i)).cx;
    }
    x += margin;

    // Both are square-like and follow the height: at 22 with a margin of 2, the spin control gets
    // 18 and the button 20.
    const int spin = HasSpin() ? height - 2 * margin : 0;
    const int button = HasDropButton() ? height - margin : 0;
    // With automatic size the right edge comes from the contents, otherwise the contents have to
    // do with the window. The spin control sits at the very right and the button directly before
    // it.
    const int right = m_bAutoResize ? x + margin + spin + button : clientRect.Width();
    m_rectDropButton.SetRect(right - spin - button, 0, right - spin, height);
    const int partsLeft = HasCheckBox() ? m_Parts[0].rect.right + margin : margin;
    // Ends before the button even if the parts need more room; DrawParts cuts the texts at this
    // edge.
    m_rectParts.SetRect(partsLeft, 0, std::min(x, int(m_rectDropButton.left) - 1), height);
    // The sizes so far are of the client area, so the width and height of the frame are added for
    // the window.
    if (m_bAutoResize)
        SetWindowPos(nullptr, 0, 0, right + windowRect.Width() - clientRect.Width(),
                     height + windowRect.Height() - clientRect.Height(), flags);
    UpdateSpin(CRect(right - spin, 0, right, height));
    Invalidate();
}

void CZynDateTimeCtrl::UpdateSpin(const CRect& rect)
{
    // A spin control that isn't wanted now is hidden, not destroyed, and is shown again when the
    // option returns.
    if (!HasSpin()) {
        if (m_wndSpin.m_hWnd)
            m_wndSpin.ShowWindow(SW_HIDE);
        return;
    }
    // Made when it is first needed. It gets its settings before Create, so that it starts with
    // them.
    if (!m_wndSpin.m_hWnd) {
        m_wndSpin.useTheme = m_bThemedLook;
        m_wndSpin.insideEdit = m_bSpinBorderless;
        m_wndSpin.host = this;
        if (!m_wndSpin.Create(WS_CHILD | UDS_ALIGNRIGHT, rect, this, SpinId))
            return;
    }
    m_wndSpin.SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                           SWP_SHOWWINDOW | SWP_NOZORDER | SWP_NOACTIVATE);
    m_wndSpin.EnableWindow(IsWindowEnabled() && IsOn());
}

void CZynDateTimeCtrl::InvalidatePart(int part)
{
    // An index outside the list is allowed and does nothing, as MoveToPart also passes the part
    // that was left, which may be -1.
    if (!m_hWnd || part < 0 || part >= int(m_Parts.size()))
        return;
    // In a mirrored control the parts are shown at other places.
    const bool isTurned = GetExStyle() & WS_EX_LAYOUTRTL && !(part == 0 && HasCheckBox());
    // DrawParts turns the places of the parts within their common area, so m_Parts doesn't tell
    // where one is seen and the whole area is painted anew. The check box isn't turned and keeps
    // its own rectangle.
    CRect rect = isTurned ? m_rectParts : m_Parts[part].rect;
    rect.InflateRect(2, 2);
    InvalidateRect(rect);
}

void CZynDateTimeCtrl::InvalidateButton()
{
    if (!m_hWnd)
        return;
    CRect rect = m_rectDropButton;
    rect.InflateRect(2, 2);
    InvalidateRect(rect);
}

void CZynDateTimeCtrl::DrawItem(LPDRAWITEMSTRUCT draw)
{
    CDC* outerDC = CDC::FromHandle(draw->hDC);
    CZynMemoryDC memoryDC(*outerDC, this);
    CDC* dc = &memoryDC.GetDC();
    CZynCalendarLocaleScope names(m_bKeepRunTimeLocale);
    // Disabled is a matter of the window, off one of the check box. Either one greys the date, but
    // only the first also greys the box, which must still look usable when it is off.
    const BOOL enabled = !(draw->itemState & ODS_DISABLED);
    const BOOL on = IsOn();
    const CZynSystemInfo& system = SystemInfo();

    CRect clientRect;
    GetClientRect(clientRect);
    if (m_clrBackground != NoColor)
        dc->FillSolidRect(clientRect, m_clrBackground);
    else
        ::FillRect(dc->GetSafeHdc(), clientRect,
                   m_bThemedLook ? Theme().GetEditBackBrush(this)
                                 : HBRUSH((enabled ? system.m_brWindow : system.m_brBtnFace).GetSafeHandle()));
    const COLORREF disabledColor = ReadableColor(
        dc, clientRect, m_bThemedLook ? Theme().GetDisabledTextColor() : system.m_clrGrayText, DisabledContrast);
    COLORREF textColor = m_clrText;
    if (textColor == NoColor)
        textColor = m_bThemedLook ? Theme().GetEditTextColor(this) : system.m_clrWindowText;
    CZynFontSelector font(*dc, GetCurrentFont(), textColor);

    // For text only, or with the owner's calendar attached, neither the check box nor the button
    // nor the empty text is drawn, only the date.
    const BOOL whole = !m_bTextOnly && !m_pAttachedCalendar;
    if (whole && HasCheckBox()) {
        // The box looks hot under the mouse and also when it is the current part of the focused
        // control, since DrawParts marks no check box.
        const BOOL hot = m_bCheckBoxHot || (::GetFocus() == m_hWnd && GetCurrentKind() == CheckPart);
        // The qualified name in the second branch calls the base class's own drawing and passes
        // over what the current theme overrides.
        if (m_bThemedLook)
            Theme().DrawControlCheckBox(dc, m_Parts[0].rect, Has(Checked), hot, FALSE, enabled);
        else
            Theme().CZynVisualManager::DrawCheckBox(dc, m_Parts[0].rect, Has(Checked), hot, FALSE, enabled);
    }
    // Stands in for the whole date while the box is off. If no such text is set, the date stays
    // visible in the disabled colour.
    if (whole && !on && !m_strEmptyText.IsEmpty()) {
        dc->SetTextColor(disabledColor);
        // Centred only if it fits; a longer text begins at the left and ends in an ellipsis, so
        // that its beginning can be read.
        const BOOL fits = dc->GetTextExtent(m_strEmptyText).cx <= m_rectParts.Width();
        dc->DrawText(m_strEmptyText, m_rectParts, DT_SINGLELINE | DT_VCENTER | (fits ? DT_CENTER : DT_END_ELLIPSIS));
    } else {
        DrawParts(dc, on && enabled ? textColor : disabledColor, enabled);
    }
    if (whole && HasDropButton()) {
        const BOOL disabled = !enabled || !on;
        Theme().DrawDateTimeDropButton(dc, m_rectDropButton, disabled, m_bDropButtonPressed && !disabled,
                                       m_bDropButtonHot && !disabled, this);
    }
}

void CZynDateTimeCtrl::DrawParts(CDC* dc, COLORREF textColor, BOOL enabled)
{
    CZynCalendarColors colors;
    if (m_bThemedLook)
        Theme().GetCalendarColors(this, colors);
    // Colours the theme leaves at NoColor fall back to the system's selection colours, one by one.
    const COLORREF selectedColor = colors.clrSelected == NoColor ? SystemInfo().m_clrHilite : colors.clrSelected;
    const COLORREF selectedTextColor =
        colors.clrSelectedText == NoColor ? SystemInfo().m_clrTextHilite : colors.clrSelectedText;
    // A mark promises that typing changes this part, so there is none without the focus, while off
    // or disabled, or where the date isn't edited here.
    const BOOL showsCurrent = ::GetFocus() == m_hWnd && IsOn() && enabled && !m_pAttachedCalendar && !m_bListMode;
    const int end = m_rectParts.right + 1; // what is left for texts
    // In a mirrored control the parts change places, so that the date as a whole is read as always.
    const bool isMirrored = GetExStyle() & WS_EX_LAYOUTRTL;
    // Left edge of the first part plus right edge of the last. With 10 and 110 this is 120, and a
    // part at 10 to 30 is drawn at 90 to 110, which the mirrored window turns round once more.
    const int ends = m_Parts.empty() ? 0 : m_Parts[HasCheckBox()].rect.left + m_Parts.back().rect.right;
    const auto shown = [=](const CRect& place) {
        return isMirrored ? CRect(ends - place.right, place.top, ends - place.left, place.bottom) : place;
    };
    for (size_t i = HasCheckBox(); i < m_Parts.size(); ++i) {
        CRect rect = m_Parts[i].rect;
        if (rect.left >= end)
            break;
        const CString text = GetPartText(m_Parts[i].kind, m_Date);
        const CSize size = dc->GetTextExtent(text);
        const BOOL current = showsCurrent && int(i) == m_nCurrent;
        if (current) {
            // The mark is as large as the text, not as the part, whose width is that of the widest
            // month.
            CRect markRect =
                CZynCommonTools::AlignRect(rect, size, CZynCommonTools::AlignCenter, CZynCommonTools::AlignCenter);
            markRect.right = std::min(int(markRect.right), end);
            dc->FillSolidRect(shown(markRect), selectedColor);
            dc->SetBkMode(TRANSPARENT);
        }
        dc->SetTextColor(current ? selectedTextColor : textColor);
        // A part that doesn't fit shows its beginning and is clipped; nothing is drawn after it.
        // One that fits is centred and may overhang its rectangle a little.
        const BOOL cut = rect.right > end;
        rect.right = std::min(int(rect.right), end);
        dc->DrawText(text, shown(rect), DT_SINGLELINE | DT_VCENTER | (cut ? DT_LEFT : DT_CENTER | DT_NOCLIP));
        if (cut || i + 1 == m_Parts.size())
            continue;
        // Fills the gap that RecalcLayout left between two parts, which is as wide as the
        // separator.
        CRect separatorRect(rect.right, rect.top, std::min(int(m_Parts[i + 1].rect.left), end), rect.bottom);
        dc->SetTextColor(textColor);
        dc->DrawText(GetSeparator(i), shown(separatorRect), DT_SINGLELINE | DT_VCENTER);
    }
}

// --- Border

void CZynDateTimeCtrl::OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp)
{
    CButton::OnNcCalcSize(calcValidRects, lpncsp);
    // Makes room for the one pixel of border that OnNcPaint draws. The first rectangle is the
    // window's whether or not calcValidRects is set.
    if (CZynCommonTools::GetBorderType(this) > 0)
        ::InflateRect(&lpncsp->rgrc[0], -1, -1);
}

void CZynDateTimeCtrl::OnNcPaint()
{
    // The base class isn't called, so this is the only painting outside the client area.
    if (!(GetStyle() & WS_BORDER))
        return;
    if (m_bThemedLook)
        Theme().DrawControlNcBorder(this);
    else
        Theme().DrawThemedControlNcBorder(this);
}

LRESULT CZynDateTimeCtrl::OnPrint(WPARAM wParam, LPARAM lParam)
{
    // The window's usual printing goes first and the border on top of it. The rectangle is moved
    // to 0, 0, as the target has no screen coordinates.
    const LRESULT result = Default();
    if ((lParam & PRF_NONCLIENT) && (GetStyle() & WS_BORDER)) {
        CRect rect;
        GetWindowRect(rect);
        rect.OffsetRect(-rect.TopLeft());
        CDC* dc = CDC::FromHandle(HDC(wParam));
        if (m_bThemedLook)
            Theme().DrawControlBorder(dc, rect, this, FALSE);
        else
            Theme().DrawThemedControlBorder(dc, rect, this, FALSE);
    }
    return result;
}

// --- Messages about the window

void CZynDateTimeCtrl::OnSize(UINT type, int cx, int cy)
{
    CButton::OnSize(type, cx, cy);
    RecalcLayout();
}

void CZynDateTimeCtrl::OnEnable(BOOL enable)
{
    CButton::OnEnable(enable);
    // The spin control needs both: an enabled window and a date that is switched on.
    if (m_wndSpin.m_hWnd)
        m_wndSpin.EnableWindow(enable && IsOn());
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME); // the border shows it
}

void CZynDateTimeCtrl::OnSettingChange(UINT flags, LPCTSTR section)
{
    // The section may be null, so it is tested before it is compared. A host looks after colours
    // itself, and a new layout for them isn't needed.
    if (m_bHosted && section && CString(section).CompareNoCase(u"ImmersiveColorSet") == 0)
        return;
    CButton::OnSettingChange(flags, section);
    // Separators, order and clock are read from the locale in BuildParts, so a change of the
    // regional settings shows after this.
    RecalcLayout();
}

LRESULT CZynDateTimeCtrl::OnGetTraits(WPARAM, LPARAM lParam)
{
    reinterpret_cast<AccessibleTraits*>(lParam)->role = ROLE_SYSTEM_DROPLIST;
    return 0;
}

LRESULT CZynDateTimeCtrl::OnGetText(WPARAM wParam, LPARAM lParam)
{
    // wParam is the size of the buffer with its closing zero. A size of 0 has to be turned away,
    // or wParam - 1 would wrap round to a huge number. A buffer of 5 gets 4 characters and the
    // zero, and 4 is returned.
    if (!wParam || !lParam)
        return 0;
    const CString text = GetText();
    const int count = int(std::min(wParam - 1, WPARAM(text.GetLength())));
    LPTSTR buffer = reinterpret_cast<LPTSTR>(lParam);
    std::copy_n(LPCTSTR(text), count, buffer);
    buffer[count] = 0;
    return count;
}

LRESULT CZynDateTimeCtrl::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM)
{
    SetThemedLook(BOOL(wParam));
    return 0;
}

LRESULT CZynDateTimeCtrl::OnRoundedCornersAllowed(WPARAM, LPARAM)
{
    return !IsOfClass(GetParent(), {"CZynToolBar"});
}

LRESULT CZynDateTimeCtrl::OnIsControlActive(WPARAM, LPARAM)
{
    return m_pCalendar || ::IsWindow(m_hwndListPopup);
}

LRESULT CZynDateTimeCtrl::OnEnableTranslation(WPARAM wParam, LPARAM)
{
    // Only kept here; DropDownList passes it on to the list.
    m_bTranslate = BOOL(wParam);
    Invalidate();
    return 0;
}

void CZynDateTimeCtrl::OnSetFocus(CWnd* oldWnd)
{
    const CZynWindowGuard guard(this);
    CButton::OnSetFocus(oldWnd);
    if (!guard.IsAlive())
        return;
    // The focus has come from another control nearby, so editing starts at the first part of the
    // date and not where it was left.
    if (ComesFromBeside(this, oldWnd)) {
        ForgetTyping();
        m_nCurrent = HasCheckBox();
    }
    // While it is off, the check box at index 0 is the one part that can be used.
    if (!IsOn())
        m_nCurrent = 0;
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME); // the border shows the focus, too
}

void CZynDateTimeCtrl::OnKillFocus(CWnd* newWnd)
{
    // Read first, because the base class tells the parent, which may destroy this window.
    const HWND hwnd = m_hWnd;
    CButton::OnKillFocus(newWnd);
    if (!::IsWindow(hwnd))
        return;
    if (HasGoneOn(this, newWnd)) { // else it is only for a while, and he goes on typing: 19, 50 is 1950
        ForgetTyping();
        m_nCurrent = HasCheckBox(); // who comes back types a whole date, not only its last part
    }
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME);
}

// --- Mouse

void CZynDateTimeCtrl::OnLButtonDown(UINT, CPoint point)
{
    // OnCalendarClosed sets this when the press that closes the calendar lies on the button.
    // Without it the same press would open the calendar again. It counts for one press.
    if (std::exchange(m_bIgnorePress, FALSE)) { // it has closed the calendar
        SetFocus();
        return;
    }
    ForgetTyping();
    if (!TakeFocusByMouse(this) || m_pAttachedCalendar)
        return;
    // Tested before list mode, so that the box can be switched there too; elsewhere a press opens
    // the list.
    const BOOL onCheckBox = HasCheckBox() && m_Parts[0].rect.PtInRect(point);
    if (m_bListMode && !onCheckBox) {
        if (IsOn())
            DropDownList(FALSE);
        return;
    }
    // OnDropButton answers FALSE while the date is off, and the press then ends at the test of
    // IsOn below.
    if (HasDropButton() && m_rectDropButton.PtInRect(point) && OnDropButton(TRUE))
        return;
    if (onCheckBox) {
        MoveToPart(0);
        ToggleCheckBox();
        return;
    }
    if (!IsOn())
        return;
    // A press on a separator means what follows it.
    int part = -1;
    // Undoes the turn made in DrawParts. With edges at 10 and 110, x = 10 becomes 109; the 1 is
    // taken off because the right edge no longer belongs to the part.
    if (GetExStyle() & WS_EX_LAYOUTRTL && !m_Parts.empty())
        point.x = m_Parts[HasCheckBox()].rect.left + m_Parts.back().rect.right - 1 - point.x;
    // Takes the first part that ends to the right of the point, which gives the gap before a part
    // to that part.
    if (m_rectParts.PtInRect(point))
        for (size_t i = HasCheckBox(); i < m_Parts.size() && part == -1; ++i)
            if (point.x < m_Parts[i].rect.right)
                part = int(i);
    if (part >= 0) // beside all of them the last one stays, or typing would come to nothing
        MoveToPart(part);
}

void CZynDateTimeCtrl::OnLButtonUp(UINT, CPoint)
{
    if (m_bDropButtonPressed) {
        ReleaseDropButton();
        if (::GetCapture() == m_hWnd)
            ReleaseCapture();
        // The press has put the focus on this control, so the open calendar gets it when the
        // button is let go.
        if (m_pCalendar)
            m_pCalendar->SetFocus();
    }
    m_bIgnorePress = FALSE;
}

void CZynDateTimeCtrl::ReleaseDropButton()
{
    m_bDropButtonPressed = FALSE;
    InvalidateButton();
}

void CZynDateTimeCtrl::SetHot(BOOL dropButton, BOOL checkBox)
{
    // Repaints only what has changed, as this runs with every move of the mouse.
    if (std::exchange(m_bDropButtonHot, dropButton) != dropButton)
        InvalidateButton();
    if (std::exchange(m_bCheckBoxHot, checkBox) != checkBox)
        InvalidatePart(0);
}

void CZynDateTimeCtrl::OnMouseMove(UINT flags, CPoint point)
{
    CButton::OnMouseMove(flags, point);
    if (!IsWindowEnabled() || m_pAttachedCalendar)
        return;
    SetHot(HasDropButton() && m_rectDropButton.PtInRect(point), HasCheckBox() && m_Parts[0].rect.PtInRect(point));
    // Windows reports the leaving once per request, so a new one is made only after OnMouseLeave
    // has cleared the flag. Without the report the button would stay hot.
    if ((m_bDropButtonHot || m_bCheckBoxHot) && !m_bTracking)
        m_bTracking = CZynCommonTools::TrackMouseLeave(this);
}

void CZynDateTimeCtrl::OnMouseLeave()
{
    m_bTracking = FALSE;
    SetHot(FALSE, FALSE);
}

void CZynDateTimeCtrl::OnCancelMode()
{
    CButton::OnCancelMode();
    m_bIgnorePress = FALSE;
    ReleaseDropButton();
    OnMouseLeave();
}

BOOL CZynDateTimeCtrl::OnMouseWheel(UINT flags, short zDelta, CPoint point)
{
    if (!IsWindowEnabled() || m_pAttachedCalendar)
        return FALSE;
    // While something is open the wheel belongs to it, and the date beneath stays still.
    const HWND hwndOpen = m_pCalendar ? m_pCalendar->m_hWnd : m_hwndListPopup;
    if (::IsWindow(hwndOpen)) {
        ::SendMessageW(hwndOpen, WM_MOUSEWHEEL, MAKEWPARAM(flags, zDelta), MAKELPARAM(point.x, point.y));
        return TRUE;
    }
    if (m_bListMode)
        return FALSE;
    const HWND hwnd = m_hWnd;
    const int notches = CZynCommonTools::NormalizeWheelDelta(zDelta, TRUE);
    // Each step tells the parent, which may destroy the window, so the handle is tested before the
    // next one.
    for (int i = std::abs(notches); i > 0 && ::IsWindow(hwnd); --i)
        Step(notches > 0 ? -1 : 1);
    return TRUE;
}

BOOL CZynDateTimeCtrl::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    // The text cursor shows where a part can be edited. Over the spin control window is another
    // one, and the base class decides.
    if (window == this && IsOn() && !m_pAttachedCalendar && !m_bListMode && !m_pCalendar &&
        !::IsWindow(m_hwndListPopup)) {
        CPoint point;
        ::GetCursorPos(&point);
        ScreenToClient(&point);
        if (m_rectParts.PtInRect(point)) {
            ::SetCursor(::LoadCursorW(nullptr, IDC_IBEAM));
            return TRUE;
        }
    }
    return CButton::OnSetCursor(window, hitTest, message);
}

BOOL CZynDateTimeCtrl::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    const auto* header = reinterpret_cast<const NMHDR*>(lParam);
    if (m_wndSpin.m_hWnd && header->hwndFrom == m_wndSpin.m_hWnd) {
        const HWND hwnd = m_hWnd;
        // The focus goes first, since OnSetFocus may choose another current part and Step works on
        // that. It can also cost the window its life, hence the test of the handle.
        SetFocus();
        if (::IsWindow(hwnd) && header->code == UINT(UDN_DELTAPOS)) {
            // An up-down control reports its upper arrow as a negative delta, which here raises
            // the value.
            Step(reinterpret_cast<const NMUPDOWN*>(lParam)->iDelta < 0 ? 1 : -1);
            *result = TRUE; // it has no position of its own
            return TRUE;
        }
    }
    return CButton::OnNotify(wParam, lParam, result);
}

BOOL CZynDateTimeCtrl::PreTranslateMessage(MSG* msg)
{
    // Other keys with Alt are the dialog's: underlined letters, or F4 to close it.
    const BOOL isListOpen = ::IsWindow(m_hwndListPopup);
    // With the list open any key with Alt closes it; otherwise only Alt+Down is taken, to open.
    // TRUE keeps the key from the dialog.
    if (msg->message == WM_SYSKEYDOWN && ::GetFocus() == m_hWnd && (isListOpen || msg->wParam == VK_DOWN)) {
        TellFrameOfAltKey(*this);
        if (isListOpen)
            ::SendMessageW(m_hwndListPopup, WM_CLOSE, 0, 0);
        else
            OnDropButton(FALSE);
        return TRUE;
    }
    return CButton::PreTranslateMessage(msg);
}

// --- The calendar

BOOL CZynDateTimeCtrl::OnDropButton(BOOL mouse)
{
    // Asks for the options and not for HasDropButton, which is FALSE in list mode, where Alt+Down
    // should still open the list. FALSE tells OnLButtonDown that the press is still to be used.
    if (!IsWindowEnabled() || m_pAttachedCalendar || m_pCalendar || ::IsWindow(m_hwndListPopup) || !IsOn() ||
        !Has(DropButton) || !(Has(ShowDate) || Has(ListDropDown)))
        return FALSE;
    if (Has(ListDropDown) || m_bListMode) {
        // Rests on the order of the enum: HourPart and all kinds after it belong to the time page.
        DropDownList(GetCurrentKind() >= HourPart);
        return TRUE;
    }
    // Set before the calendar opens, as it may close at once, and OnCalendarClosed then releases
    // the button.
    m_bDropButtonPressed = mouse;
    InvalidateButton();
    DropDownCalendar();
    return TRUE;
}

CZynDateTimeCtrl* CZynDateTimeCtrl::GetLinkedControl()
{
    // The other control may be gone by now, so its handle is tested at each use and dropped for
    // good once it is stale. A window of another class gives null.
    if (!::IsWindow(m_hwndLinked))
        m_hwndLinked = nullptr;
    return m_hwndLinked ? DYNAMIC_DOWNCAST(CZynDateTimeCtrl, CWnd::FromHandle(m_hwndLinked)) : nullptr;
}

CRect CZynDateTimeCtrl::GetCalendarAnchor()
{
    CRect rect;
    GetWindowRect(rect);
    rect.OffsetRect(m_ptDropDown);
    return rect;
}

HFONT CZynDateTimeCtrl::GetCalendarFont(BOOL& neverBold)
{
    neverBold = m_bHosted;
    return HFONT(GetCurrentFont()->GetSafeHandle());
}

CZynCalendar* CZynDateTimeCtrl::DropDownCalendar()
{
    if (m_pAttachedCalendar)
        return m_pAttachedCalendar;
    if (!Has(DropButton))
        return nullptr;
    // A second call closes the open calendar without a choice.
    if (m_pCalendar) {
        OnCalendarClosed(CZynCommonTools::GetNullDate());
        return nullptr;
    }
    auto* calendar = new CZynCalendar;
    calendar->m_pHost = this;
    calendar->m_bKeepRunTimeLocale = m_bKeepRunTimeLocale;
    calendar->m_nDayNameLetters = m_nDayNameLetters;
    // Counts one lower than this control: 0, the user's setting, becomes -1, and 1 for Sunday
    // becomes 0.
    calendar->SetFirstDayOfWeek(m_nFirstDayOfWeek - 1);
    calendar->EnableTodayButton(m_bShowToday);
    calendar->SetThemeMode(m_bThemedLook);
    calendar->SetMinDate(m_DateMin);
    calendar->SetMaxDate(m_DateMax);
    calendar->SelectDate(m_Date, FALSE, FALSE, FALSE);
    m_bRangeShown = FALSE;
    // Both dates are selected as a range if they lie at most 365 days apart; else only this date
    // is. m_bRangeShown tells OnCalendarClosed which of the two it has to read back.
    if (CZynDateTimeCtrl* linked = GetLinkedControl())
        if (std::abs(CZynCalendar::DayOf(m_Date) - CZynCalendar::DayOf(linked->m_Date)) < LongestShownRange) {
            calendar->EnableMultipleSelection(TRUE);
            calendar->SelectRange(m_Date, linked->m_Date, FALSE, FALSE);
            calendar->EnsureVisible(m_Date);
            m_bRangeShown = TRUE;
        }
    // Set first: it may close while it opens.
    m_pCalendar = calendar;
    if (!calendar->Create(WS_POPUP, CRect(0, 0, 0, 0), this, 0)) {
        m_pCalendar = nullptr;
        return nullptr;
    }
    // The calendar has the focus, and yet the user hasn't left the frame.
    if (m_pCalendar)
        ::SendMessageW(::GetAncestor(m_hWnd, GA_ROOT), WM_NCACTIVATE, TRUE, 0);
    // Read from the member and not from the local pointer: it is null if the calendar has closed
    // while it opened.
    return m_pCalendar;
}

void CZynDateTimeCtrl::OnCalendarClosed(const COleDateTime& date)
{
    // Emptied first, because the change of focus and WM_CLOSE below may lead back here. The second
    // call finds null and does nothing.
    CZynCalendar* calendar = std::exchange(m_pCalendar, nullptr);
    if (!calendar)
        return;
    ReleaseDropButton();
    const HWND hwnd = m_hWnd;
    const HWND hwndCalendar = calendar->m_hWnd;
    BOOL changed = FALSE;
    if (!(date == CZynCommonTools::GetNullDate())) {
        COleDateTime dateNew = date;
        if (CZynDateTimeCtrl* linked = m_bRangeShown ? GetLinkedControl() : nullptr) {
            const COleDateTime dateFirst = calendar->GetSelectionBound(TRUE);
            const COleDateTime dateLast = calendar->GetSelectionBound(FALSE);
            // This control takes its own end of the range and the linked one the other, without a
            // message. If both ends are the same day, only one was chosen and the linked date
            // stays.
            dateNew = m_bRangeStart ? dateFirst : dateLast;
            if (!(dateFirst == dateLast))
                linked->SetDateTime(m_bRangeStart ? dateLast : dateFirst);
        }
        // Days are compared, since the calendar knows no time of day. The time is kept: with 5
        // March 14:30, choosing the 8th gives 8 March 14:30.
        if (CZynCalendar::DayOf(dateNew) != CZynCalendar::DayOf(COleDateTime(GetDateTime()))) {
            const Fields time = Split(m_Date);
            SetDateTime(COleDateTime(dateNew.GetYear(), dateNew.GetMonth(), dateNew.GetDay(), time.hour, time.minute,
                                     time.second));
            changed = TRUE;
        }
    }
    // The button is still down if a press outside the calendar has closed it. Only a press on the
    // drop button has to be passed over by OnLButtonDown.
    if (CZynCommonTools::IsPrimaryMouseButtonDown()) {
        CPoint point;
        ::GetCursorPos(&point);
        ScreenToClient(&point);
        m_bIgnorePress = m_rectDropButton.PtInRect(point);
    }
    // Before the calendar goes, so that the frame stays the active one.
    if (::GetFocus() == hwndCalendar && !m_bHosted && !IsInGrid())
        SetFocus();
    if (::IsWindow(hwndCalendar))
        ::SendMessageW(hwndCalendar, WM_CLOSE, 0, 0);
    if (!::IsWindow(hwnd))
        return;
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME); // its border showed that the user is in it
    if (const HWND hwndFrame = ::GetAncestor(hwnd, GA_ROOT); ::GetActiveWindow() != hwndFrame)
        ::SendMessageW(hwndFrame, WM_NCACTIVATE, FALSE, 0);
    // Told last, when the calendar is closed and the frame is in order, as the parent may open a
    // dialog or destroy this window.
    if (changed)
        OnDateChanged();
}

// --- The list

void CZynDateTimeCtrl::DropDownList(BOOL timePage)
{
    CZynDateTimeListParams params;
    params.bThemedLook = m_bThemedLook;
    params.bLargeFont = m_bListMode;
    if (!Has(ShowTime))
        params.nPages = CZynDateTimeList::DateOnly;
    else if (!Has(ShowDate))
        params.nPages = CZynDateTimeList::TimeOnly;
    params.nMonthFormat = m_nMonthFormat;
    params.nDateOrder = m_nDateOrder;
    params.n12HourClock = !Has(Clock24);
    params.bTimePage = timePage;
    params.nFirstYear = m_DateMin.GetYear();
    params.nLastYear = m_DateMax.GetYear();
    if (m_bHosted)
        params.fontKind = CZynDateTimeListParams::OwnerFontNotBold;
    params.bShowToday = m_bShowToday;
    params.bTranslate = m_bTranslate || m_bHosted;
    params.bKeepRunTimeLocale = m_bKeepRunTimeLocale;

    const HWND hwnd = m_hWnd;
    CRect rect;
    GetWindowRect(rect);
    // An override may change the settings or, with FALSE, show something of its own instead.
    if (!OnBeforeDropDownList(rect.left, rect.bottom, &params))
        return;
    const BOOL mirrored = (GetExStyle() & WS_EX_LAYOUTRTL) != 0;
    // In a mirrored window the list starts from the right edge, and the offset counts to the left.
    const int x = mirrored ? rect.right - m_ptDropDown.x : rect.left + m_ptDropDown.x;
    const DATE date =
        CZynDateTimeListPopup::RunDateTimeListPopup(this, &m_Date, x, rect.bottom + m_ptDropDown.y, &params);
    // The window may have been destroyed while the list was open. The handle is looked up in MFC's
    // map and compared with the pointer, so no member is touched before it is known that this
    // object still owns it.
    if (date == 0 || CWnd::FromHandlePermanent(hwnd) != this)
        return;
    // A day typed before the list was opened no longer belongs to the chosen date.
    m_nTypedDay = 0;
    Take(COleDateTime(date));
}
