/*
 * Opens the desktop's visual styles as sets of handles, one set for each DPI, and draws
 * highlights, buttons, progress bars, combo boxes, bar backgrounds and check marks with them. A
 * table pairs class names with handle members, and opening and closing both walk it. The drawing
 * methods pick a set, mostly through GetHandlesForWindow, turn flags into part and state numbers
 * and call the bound function. They answer 1 when the item is dealt with, even if nothing had to
 * be painted, and 0 when the caller must draw it.
 */
#include "theme/ZynUxThemeWrapper.h"

#include "controls/ZynButton.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager.h"

using namespace theme;

namespace
{

struct ThemeClass {
    LPCWSTR name;
    HTHEME CZynUxThemeHandles::*handle;
};

// OpenAll and CloseAll know the handles only through this table, so a new handle member needs a
// row here to be opened and closed.
const ThemeClass ThemeClasses[] = {
    {u"WINDOW", &CZynUxThemeHandles::m_hThemeWindow},
    {u"TOOLBAR", &CZynUxThemeHandles::m_hThemeToolBar},
    {u"BUTTON", &CZynUxThemeHandles::m_hThemeButton},
    {u"STATUS", &CZynUxThemeHandles::m_hThemeStatusBar},
    {u"REBAR", &CZynUxThemeHandles::m_hThemeRebar},
    {u"COMBOBOX", &CZynUxThemeHandles::m_hThemeComboBox},
    {u"EDIT", &CZynUxThemeHandles::m_hThemeEdit},
    {u"LISTBOX", &CZynUxThemeHandles::m_hThemeListBox},
    {u"PROGRESS", &CZynUxThemeHandles::m_hThemeProgress},
    {u"HEADER", &CZynUxThemeHandles::m_hThemeHeader},
    {u"SCROLLBAR", &CZynUxThemeHandles::m_hThemeScrollBar},
    {u"EXPLORERBAR", &CZynUxThemeHandles::m_hThemeExplorerBar},
    {u"TREEVIEW", &CZynUxThemeHandles::m_hThemeTree},
    {u"STARTPANEL", &CZynUxThemeHandles::m_hThemeStartPanel},
    {u"TASKBAND", &CZynUxThemeHandles::m_hThemeTaskBand},
    {u"TASKBAR", &CZynUxThemeHandles::m_hThemeTaskBar},
    {u"TASKDIALOG", &CZynUxThemeHandles::m_hThemeTaskDialog},
    {u"TEXTSTYLE", &CZynUxThemeHandles::m_hThemeTextStyle},
    {u"SPIN", &CZynUxThemeHandles::m_hThemeSpin},
    {u"TAB", &CZynUxThemeHandles::m_hThemeTab},
    {u"TOOLTIP", &CZynUxThemeHandles::m_hThemeToolTip},
    {u"TRACKBAR", &CZynUxThemeHandles::m_hThemeTrackBar},
    {u"MENU", &CZynUxThemeHandles::m_hThemeMenu},
    {u"NAVIGATION", &CZynUxThemeHandles::m_hThemeNavigation},
};

// Gives null for a missing module or export, so callers test the pointer before each use.
template <class Function>
void Bind(HMODULE module, const char* name, Function& function)
{
    function = module ? reinterpret_cast<Function>(::GetProcAddress(module, name)) : nullptr;
}

}

// Without a module nothing is bound or opened, and every handle stays null. The open functions
// have to be bound before OpenAll, which calls them through OpenOne.
CZynUxThemeHandles::CZynUxThemeHandles(HMODULE module, UINT dpi) : m_hModule(module), m_nDpi(dpi)
{
    if (!module)
        return;
    Bind(module, "OpenThemeData", m_pfOpenThemeData);
    Bind(module, "OpenThemeDataForDpi", m_pfOpenThemeDataForDpi);
    Bind(module, "CloseThemeData", m_pfCloseThemeData);
    OpenAll(dpi);
}

CZynUxThemeHandles::~CZynUxThemeHandles()
{
    CloseAll();
}

// Overwrites the handles without closing them, so an open set must go through CloseAll first, as
// in ReopenThemes.
void CZynUxThemeHandles::OpenAll(UINT dpi)
{
    for (const ThemeClass& c : ThemeClasses)
        this->*c.handle = OpenOne(c.name, dpi);
}

// A DPI of 0 takes the plain open function. Any other needs the one for a given DPI, and where
// that is missing the answer is null rather than a handle of the wrong size. Before there is a
// main window the styles are opened without one.
HTHEME CZynUxThemeHandles::OpenOne(LPCWSTR className, UINT dpi)
{
    CWinThread* thread = AfxGetThread();
    CWnd* main = thread ? thread->GetMainWnd() : nullptr;
    HWND window = main ? main->GetSafeHwnd() : nullptr;
    if (dpi != 0)
        return m_pfOpenThemeDataForDpi ? m_pfOpenThemeDataForDpi(window, className, dpi) : nullptr;
    return m_pfOpenThemeData ? m_pfOpenThemeData(window, className) : nullptr;
}

// Sets the handle to null after closing, so closing a set twice does no harm.
void CZynUxThemeHandles::CloseOne(HTHEME& theme)
{
    if (theme && m_pfCloseThemeData) {
        m_pfCloseThemeData(theme);
        theme = nullptr;
    }
}

void CZynUxThemeHandles::CloseAll()
{
    for (const ThemeClass& c : ThemeClasses)
        CloseOne(this->*c.handle);
}

// The desktop's styles are loaded by the themes that are drawn in them; for all others they stay missing.
CZynUxThemeWrapper::CZynUxThemeWrapper()
{
    m_nDpi = CZynCommonTools::GetDpiForWindow(AfxGetMainWnd());
}

CZynUxThemeWrapper::~CZynUxThemeWrapper()
{
    // The sets for other DPIs and the own handles are closed while the library is still loaded,
    // because the close function lives in it. The base destructor calls CloseAll once more and
    // then finds only null handles.
    m_mapDpi.clear();
    CloseAll();
    m_pHighlight.reset();
    if (m_hModule)
        ::FreeLibrary(m_hModule);
}

void CZynUxThemeWrapper::ReopenThemes()
{
    // Pointers from GetHandlesForDpi to one of these sets are invalid from here on.
    m_mapDpi.clear();
    if (m_hModule) {
        CloseAll();
        // Handles are opened again only if they can also be closed and drawn with; otherwise they
        // stay null and the callers fall back.
        if (m_pfOpenThemeData && m_pfCloseThemeData && m_pfDrawThemeBackground)
            OpenAll(0);
    }
    m_pHighlight.reset();
}

// Sets are made on first request and kept even when they stay empty, so a DPI that can't be opened
// isn't tried again until ReopenThemes clears the map.
CZynUxThemeHandles* CZynUxThemeWrapper::GetHandlesForDpi(UINT dpi)
{
    if (dpi == 0 || dpi == m_nDpi)
        return this;
    auto& set = m_mapDpi[dpi];
    if (!set)
        set = std::make_unique<CZynUxThemeHandles>(m_hModule, dpi);
    // Without handles for that resolution the default ones serve.
    return set->m_hThemeWindow ? set.get() : this;
}

// Without a window, the one that the system info holds as its DPI context decides; if that is
// missing too, the default set serves.
CZynUxThemeHandles* CZynUxThemeWrapper::GetHandlesForWindow(CWnd* window)
{
    HWND handle = window ? window->GetSafeHwnd() : SystemInfo().GetDpiContext();
    return handle ? GetHandlesForDpi(SystemInfo().GetDpiForWindow(handle)) : this;
}

// The themed operations at the head of the visual manager.

int CZynVisualManager::DrawThemedItemHighlight(CDC* dc, CRect rect, BOOL suppress, BOOL hot, BOOL checked, BOOL active)
{
    CZynSystemInfo& info = SystemInfo();
    // Nothing is to be shown: the highlight is suppressed, or the item is neither hot nor checked.
    // The bitmap branch at the end doesn't use this and picks an image of its own for a suppressed
    // item.
    bool quiet = suppress || (!hot && !checked);
    if (info.IsHighContrastMode()) {
        if (!quiet)
            Box(dc, rect, NoColor, info.m_clrBarDkShadow);
        return 1;
    }
    if (info.m_bIsWindows10OrLater) {
        if (quiet)
            return 1;
        COLORREF color = active ? info.GetCaptionAccentColor(TRUE, FALSE) : NoColor;
        // Inactive items, and active ones without an accent colour, start from white.
        if (color == NoColor)
            color = RGB(255, 255, 255);
        // A percentage of black would still be black, so it gets a fixed dark grey instead.
        if (color == 0)
            color = RGB(26, 26, 26);
        else
            color = CZynGdiPainter::ScaleColorPercent(color, CZynGdiPainter::IsDarkColor(color) ? 124 : 90);
        // Hot items move a further step away from the plain shade: dark colours get lighter, light
        // ones darker.
        if (hot) {
            color = CZynGdiPainter::IsDarkColor(color) ? CZynGdiPainter::LighterColor(color, 0.1)
                                                       : CZynGdiPainter::DarkerColor(color, 0.1);
        }
        Box(dc, rect, color, NoColor);
        return 1;
    }
    // Older systems take the picture from the style itself. It is fetched once and kept until
    // ReopenThemes drops it; after a failure the member stays null and the next call tries again.
    if (!m_pHighlight) {
        HBITMAP bitmap = nullptr;
        if (!m_hThemeWindow || !m_pfGetThemeBitmap ||
            FAILED(m_pfGetThemeBitmap(m_hThemeWindow, 17, 0, 2, 1, &bitmap)) || !bitmap)
            return 0;
        BITMAP size{};
        ::GetObjectW(bitmap, sizeof size, &size);
        int height = size.bmHeight / 8; // eight states, one below the other
        if (size.bmWidth <= 0 || height <= 0)
            return 0;
        m_pHighlight = std::make_unique<CZynControlRenderer>();
        m_pHighlight->Create(
            CZynRendererSpec(bitmap, CLR_DEFAULT, CRect(0, 0, size.bmWidth, height), CRect(2, 2, 2, 2)));
    }
    if (m_pHighlight->IsEmpty())
        return 0;
    // The first match wins: inactive takes the last of the eight images whatever the other flags
    // say, then suppressed, then checked with or without hot. An active item that is only hot gets
    // image 0.
    int image = !active ? 7 : suppress ? 3 : checked ? (hot ? 2 : 1) : 0;
    m_pHighlight->Draw(dc, rect, image, active ? 198 : 120);
    return 1;
}

// Buttons without a theme's look have the desktop's in every theme. The handle is none of the theme's own: those are
// missing where a theme loads no styles, and some take colours from them.
int CZynVisualManager::DrawThemedPushButton(CDC* dc, CRect rect, CZynButton* button, BOOL)
{
    // Made at the first call and shared by all buttons after it, apart from the handles of the
    // installed theme.
    static CZynUxThemeHandles styles(CZynCommonTools::LoadDll(u"UxTheme.dll"));
    static decltype(m_pfDrawThemeBackground) draw = nullptr;
    if (!draw)
        Bind(styles.m_hModule, "DrawThemeBackground", draw);
    if (!styles.m_hThemeButton || !draw)
        return 0;
    int state = 1;
    // The order is a ranking: a disabled button never looks pressed, a pressed one never merely
    // hot, and the default look comes last. Without a button or its window the normal state 1 is
    // drawn.
    if (button && button->GetSafeHwnd()) {
        if (!button->IsWindowEnabled())
            state = 4;
        else if (button->IsPressed() || button->IsChecked())
            state = 3;
        else if (button->hot)
            state = 2;
        else if (button->IsDefaultButton(TRUE))
            state = 5;
        // Before the button, whose picture may leave parts of its rectangle uncovered, such as
        // rounded corners.
        CZynCommonTools::DrawParentBackground(button, dc, rect);
    }
    draw(styles.m_hThemeButton, dc->GetSafeHdc(), 1, state, rect, nullptr);
    return 1;
}

int CZynVisualManager::DrawThemedProgress(CDC* dc, CWnd*, CRect rect, int range, int position, COLORREF, COLORREF,
                                          COLORREF, BOOL showPercent)
{
    CRect filled = rect;
    // The product is formed in 64 bits, as width times position may not fit an int. A width of 200
    // at position 30 of 120 fills 50 pixels; a range of 0 fills none.
    filled.right = range == 0 ? rect.left : rect.left + int(std::int64_t(rect.Width()) * position / range);
    if (!DrawThemedProgressBar(dc, rect, filled, FALSE, FALSE, position, 0, range))
        return 0;
    // The range of 0 leaves here too, before the percentage divides by it.
    if (!showPercent || range == 0)
        return 1;

    SavedDC saved(dc);
    CString text;
    text.Format(u"%d%%", int(std::int64_t(position) * 100 / range));
    UINT format = DT_CENTER | DT_VCENTER | DT_SINGLELINE;
    dc->SetBkMode(TRANSPARENT);
    COLORREF hint = 0, onBar = SystemInfo().m_clrBtnText;
    // The theme's colour hint, if there is one, decides the text on the bar; otherwise the button
    // text colour is the starting point.
    if (m_pfGetThemeColor && m_pfGetThemeColor(m_hThemeProgress, 3, 0, 3821, &hint) == S_OK)
        onBar = CZynGdiPainter::ContrastingGray(hint);
    onBar = ReadableColor(dc, filled, onBar); // while the bar is still bare: a theme may have drawn one of its own
    // The text is drawn in two passes, each with a colour fit for its ground: first beside the
    // filled part, then over it. Both centre it in the whole rectangle, so the halves of a letter
    // meet at the edge.
    dc->SetTextColor(
        ReadableColor(dc, CRect(filled.right, rect.top, rect.right, rect.bottom), SystemInfo().m_clrBtnText));
    {
        SavedDC beside(dc); // or the text's soft edges would be seen twice
        dc->ExcludeClipRect(filled);
        dc->DrawText(text, rect, format);
    }
    if (!filled.IsRectEmpty()) {
        dc->SetTextColor(onBar);
        // The clip region now limits the text to the filled part, so DrawText needs no clipping of
        // its own.
        dc->IntersectClipRect(filled);
        dc->DrawText(text, rect, format | DT_NOCLIP);
    }
    return 1;
}

int CZynVisualManager::DrawThemedComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot)
{
    HTHEME theme = GetHandlesForWindow(nullptr)->m_hThemeComboBox;
    if (!theme || !m_pfDrawThemeBackground)
        return 0;
    // Disabled outranks pressed, and pressed outranks hot.
    m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), 1, disabled ? 4 : pressed ? 3 : hot ? 2 : 1, rect, nullptr);
    return 1;
}

// Answers 1 without painting when the box is neither pressed nor hot, so the caller adds no
// classic border then.
int CZynVisualManager::DrawThemedComboBorder(CDC* dc, CRect rect, BOOL, BOOL pressed, BOOL hot)
{
    if (!m_hThemeWindow)
        return 0;
    if (pressed || hot) {
        rect.DeflateRect(1, 1);
        Frame(dc, rect, SystemInfo().m_clrHilite);
    }
    return 1;
}

int CZynVisualManager::DrawThemedParentBackground(CDC* dc, CWnd* bar, CRect rect)
{
    HTHEME theme = GetHandlesForWindow(bar)->m_hThemeRebar;
    // Without a style the bar gets the plain face colour and the answer is still 1; this method
    // never leaves the background to its caller.
    if (!theme || !m_pfDrawThemeBackground || !bar->GetSafeHwnd()) {
        dc->FillRect(rect, &SystemInfo().m_brBarFace);
        return 1;
    }
    // One picture runs behind all bars of a frame.
    CFrameWnd* frame = CZynSystemInfo::FindParentFrame(bar, TRUE);
    // Without a parent frame the direct parent gives the area.
    CWnd* ground = frame && frame->GetSafeHwnd() ? frame : bar->GetParent();
    if (ground) {
        CRect area;
        ground->GetWindowRect(area);
        bar->ScreenToClient(area);
        // The rectangle grows to the area of that window in the bar's coordinates, so each bar
        // shows its own section of the same picture. For a bar 40 pixels right of the window's
        // edge, left becomes -40. What lies outside the bar is left to the clipping of the DC.
        rect.right = std::max(rect.right, area.right);
        rect.bottom = std::max(rect.bottom, area.bottom);
        // In a mini frame the left and top stay as they were passed, and only the right and bottom
        // grow.
        if (!IsOfClass(bar->GetParent(), "CZynMiniFrameWnd")) {
            rect.left = area.left;
            rect.top = area.top;
            // The picture then starts at the top of the client area instead of the window's upper
            // edge; dock bars keep the latter.
            if (frame && !IsOfClass(bar, "CZynDockBar")) {
                CRect client;
                frame->GetClientRect(client);
                frame->MapWindowPoints(bar, client);
                rect.top = client.top;
            }
        }
    }
    m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), 0, 0, rect, nullptr);
    return 1;
}

namespace
{

struct CheckColors {
    COLORREF fill, border;
};

// Pressed outranks hot. At rest, high contrast takes the window colour as the fill.
CheckColors GetCheckColors(BOOL hot, BOOL pressed)
{
    const CZynSystemInfo& info = SystemInfo();
    if (pressed)
        return {info.m_clrBtnLight, info.m_clrBtnText};
    if (hot)
        return {info.m_clrBtnFace, info.m_clrBtnText};
    return {info.IsHighContrastMode() ? info.m_clrWindow : info.m_clrBtnHilite, info.m_clrBtnDkShadow};
}

// Disabled marks are light grey on any fill. Hot or pressed ones have variants of their own,
// except in high contrast, where the fill decides as it does at rest.
int GetCheckVariant(COLORREF fill, BOOL enabled, BOOL active)
{
    if (!enabled)
        return CZynGlyphImages::LightGray;
    if (active && !SystemInfo().IsHighContrastMode())
        return CZynGdiPainter::IsDarkColor(fill) ? 3 : 5;
    return CZynGlyphImages::VariantForBackground(fill);
}

// The square in which the library draws its own check boxes and radio buttons.
CRect CenteredSquare(CRect rect)
{
    // A place of 20x13 gives a square of 13, moved 3 pixels to the right.
    int side = std::min(rect.Width(), rect.Height());
    int left = rect.left + (rect.Width() - side) / 2;
    int top = rect.top + (rect.Height() - side) / 2;
    return CRect(left, top, left + side, top + side);
}

void FillCheckerboard(CDC* dc, CRect rect, COLORREF color)
{
    static const WORD rows[8] = {0xAA, 0x55, 0xAA, 0x55, 0xAA, 0x55, 0xAA, 0x55};
    CBitmap pattern;
    pattern.CreateBitmap(8, 8, 1, 1, rows);
    CBrush brush;
    brush.CreatePatternBrush(&pattern);
    // A one-bit pattern brush takes its two colours from the DC's text and background colours;
    // both are restored on leaving.
    SavedDC saved(dc);
    dc->SetTextColor(color);
    dc->SetBkColor(CZynGdiPainter::IsDarkColor(color) ? RGB(255, 255, 255) : RGB(0, 0, 0));
    dc->FillRect(rect, &brush);
}

}

int CZynVisualManager::DrawThemedCheckBox(CDC* dc, CRect rect, BOOL hot, int state, BOOL enabled, BOOL pressed)
{
    state = std::clamp(state, 0, 2);
    if (!m_bOwnDrawnChecks) {
        HTHEME theme = GetHandlesForWindow(nullptr)->m_hThemeButton;
        if (!theme || !m_pfDrawThemeBackground)
            return 0;
        // Each check state has four looks in a row: normal, hot, pressed, disabled. State 2 while
        // hot gives 4 * 2 + 2 = 10.
        int look = 4 * state + (!enabled ? 4 : pressed ? 3 : hot ? 2 : 1);
        CSize size(0, 0);
        if (m_pfGetThemePartSize)
            m_pfGetThemePartSize(theme, dc->GetSafeHdc(), 3, look, nullptr, 1, &size);
        // The box is centred in the size the style reports for it; if none is reported, it fills
        // the whole rectangle.
        if (size != CSize(0, 0)) {
            rect = CZynCommonTools::AlignRect(rect, size, CZynCommonTools::AlignCenter, CZynCommonTools::AlignCenter);
        }
        m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), 3, look, rect, nullptr);
        return 1;
    }

    // Reached only with m_bOwnDrawnChecks, so it needs no style and always answers 1, even where
    // the rectangle is too small to show anything.
    int pixel = Scale(1);
    rect.DeflateRect(pixel, pixel);
    if (rect.IsRectEmpty())
        return 1;
    rect = CenteredSquare(rect);
    CheckColors colors = GetCheckColors(hot, pressed);
    Box(dc, rect, colors.fill, colors.border);
    if (state == 1) {
        // Leaves room for the border, one scaled pixel on each side.
        CSize size(rect.Width() - 2 * pixel, rect.Height() - 2 * pixel);
        CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::GetCheckGlyph(), rect,
                                      GetCheckVariant(colors.fill, enabled, pressed || hot), size);
    } else if (state == 2) {
        // The third state is an inner block: solid where the painter is alpha correct, a
        // checkerboard otherwise.
        rect.DeflateRect(2, 2);
        if (CZynGdiPainter::m_bAlphaCorrect)
            Box(dc, rect, colors.border, NoColor);
        else
            FillCheckerboard(dc, rect, colors.border);
    }
    return 1;
}

int CZynVisualManager::DrawThemedRadioButton(CDC* dc, CRect rect, BOOL hot, BOOL checked, BOOL enabled, BOOL pressed)
{
    if (!m_bOwnDrawnChecks) {
        HTHEME theme = GetHandlesForWindow(nullptr)->m_hThemeButton;
        if (!theme || !m_pfDrawThemeBackground)
            return 0;
        // Four looks unchecked, then four checked: checked and disabled gives 4 + 4 = 8.
        int look = (checked ? 4 : 0) + (!enabled ? 4 : pressed ? 3 : hot ? 2 : 1);
        m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), 2, look, rect, nullptr);
        return 1;
    }

    // The same steps as for the check box, with a circle and a dot.
    int pixel = Scale(1);
    rect.DeflateRect(pixel, pixel);
    if (rect.IsRectEmpty())
        return 1;
    rect = CenteredSquare(rect);
    CheckColors colors = GetCheckColors(hot, pressed);
    CZynGdiPainter(*dc).DrawEllipse(rect, colors.fill, colors.border);
    if (checked) {
        CSize size(rect.Width() - 2 * pixel, rect.Height() - 2 * pixel);
        CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Radio, rect,
                                      GetCheckVariant(colors.fill, enabled, pressed || hot), size);
    }
    return 1;
}

int CZynVisualManager::DrawThemedProgressBar(CDC* dc, CRect rect, CRect filled, BOOL infinite, BOOL vertical,
                                             int position, int minimum, int maximum)
{
    HTHEME theme = GetHandlesForWindow(nullptr)->m_hThemeProgress;
    if (!theme || !m_pfDrawThemeBackground)
        return 0;
    const CZynSystemInfo& info = SystemInfo();
    // Track and fill have other part numbers before Vista, chosen here and again for the fill
    // below.
    if (info.m_bVistaOrLater)
        m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), vertical ? 12 : 11, 1, rect, nullptr);
    else
        m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), 1, 0, rect, nullptr);
    // The track alone is enough for an empty bar. A position means nothing to an infinite one,
    // which is empty only if its range is.
    if (filled.IsRectEmpty() || (infinite ? minimum == maximum : position == minimum))
        return 1;
    if (!infinite && !info.m_bIsWindows10OrLater) {
        if (vertical)
            filled.bottom--;
        else
            filled.left++;
    }
    int part = vertical ? 6 : 5;
    // Only 2 and 3 are passed on; any other value is drawn as normal.
    int state = m_nProgressState == 2 || m_nProgressState == 3 ? m_nProgressState : 1;
    // The older parts know no fill state, and the fill is kept one pixel off the long edges of the
    // track.
    if (!info.m_bVistaOrLater) {
        filled.DeflateRect(vertical ? 1 : 0, vertical ? 0 : 1);
        part = vertical ? 4 : 3;
        state = 0;
    }
    m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), part, state, filled, rect);
    return 1;
}

// Answers -1 if no style is active or its name can't be had, 1 to 3 for the known colour schemes
// of Luna or Aero, and 0 for any other style.
int CZynVisualManager::GetStandardWindowsTheme()
{
    WCHAR file[255] = {}, color[255] = {};
    if (!m_pfGetCurrentThemeName || m_pfGetCurrentThemeName(file, 255, color, 255, nullptr, 0) != S_OK)
        return -1;
    CString path(file), name(file);
    // Reduces the path to the bare file name: a path ending in Luna\luna.msstyles leaves "luna".
    // With no separator both searches give -1, and Mid(0) keeps the whole name.
    name = name.Mid(std::max(name.ReverseFind(u'\\'), name.ReverseFind(u'/')) + 1);
    if (int dot = name.ReverseFind(u'.'); dot >= 0)
        name = name.Left(dot);
    if (name.CompareNoCase(u"Luna") != 0 && name.CompareNoCase(u"Aero") != 0)
        return 0;
    // Skipped when the function or the button handle is missing; the scheme name alone decides
    // then.
    if (m_pfGetThemeColor && m_hThemeButton) {
        COLORREF hint = 0;
        if (m_pfGetThemeColor(m_hThemeButton, 1, 0, 3823, &hint) != S_OK || hint == 1)
            return 0;
    }
    CString scheme(color);
    if (scheme.CompareNoCase(u"normalcolor") == 0)
        return 1;
    if (scheme.CompareNoCase(u"homestead") == 0)
        return 2;
    // Find tells upper from lower case, so the path is lowered first. A metallic scheme whose path
    // contains "royale" counts as another style and gives 0.
    path.MakeLower();
    return scheme.CompareNoCase(u"metallic") == 0 && path.Find(u"royale") < 0 ? 3 : 0;
}
