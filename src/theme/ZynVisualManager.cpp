/*
 * Keeps the one active theme object, exchanges it for another class at run time and brings open
 * windows up to date afterwards. Drawing code reaches it through Theme(), which ends in
 * GetInstance; that builds the object if there is none and then sets up its colours.
 * SetManagerClass retires the old object, builds the new one, tells the windows and redraws last,
 * so that painting meets finished state. The redraw helpers share the lists in WindowLists and
 * visit the main window apart from them where it isn't listed. Colours come from SystemInfo(), and
 * setting them up again also drops cached pictures.
 */
#include "theme/ZynVisualManager.h"

#include "bars/ZynTabbedControlBar.h"
#include "bars/toolbars/ZynToolBar.h"
#include "controls/ZynTooltipFactory.h"
#include "core/WindowLists.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "menus/ZynPopupMenu.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;

IMPLEMENT_DYNCREATE(CZynVisualManager, CObject)

static ThemeRegistry registered(1, RUNTIME_CLASS(CZynVisualManager));
// The lambda that is handed over calls Theme() at each request, so the answers come from whichever
// theme is current then, not from the one that existed at start-up.
static const bool answers = [] {
    CZynThemeAnswers::SetSource([]() -> CZynThemeAnswers& { return Theme(); });
    return true;
}();

CZynVisualManager* CZynVisualManager::m_pInstance = nullptr;
CRuntimeClass* CZynVisualManager::m_pThemeClass = nullptr;
BOOL CZynVisualManager::m_bFrameSkinning = TRUE;

// The slot is taken before the colours are set up, so a call to Theme() made meanwhile finds this
// object instead of building a second one. SetupColors can reach only the base version here,
// because the derived part doesn't exist yet.
CZynVisualManager::CZynVisualManager(BOOL temporary) : m_bTemporary(temporary)
{
    if (!temporary) {
        if (!m_pInstance) {
            m_pInstance = this;
            m_bInstalled = TRUE;
        }
        SystemInfo().UpdateSysColors();
    }
    CZynVisualManager::SetupColors();
}

CZynVisualManager::~CZynVisualManager()
{
    // Whoever deletes a theme has emptied or refilled m_pInstance before. The comparison keeps an
    // outgoing theme from clearing the slot of its successor.
    if (!m_bTemporary && m_pInstance == this)
        m_pInstance = nullptr;
    CZynVisualManager::ReleaseCachedResources();
}

CZynVisualManager* CZynVisualManager::GetInstance()
{
    if (m_pInstance)
        return m_pInstance;
    CZynVisualManager* manager =
        m_pThemeClass ? static_cast<CZynVisualManager*>(m_pThemeClass->CreateObject()) : new CZynVisualManager(FALSE);
    // As a rule the constructor has filled the slot already. The assignment also covers a theme
    // class whose constructor passes TRUE for temporary.
    m_pInstance = manager;
    manager->m_bCreatedOnDemand = TRUE;
    // Virtual this time: the object is complete, so an override of SetupColors is reached, which
    // the base constructor couldn't do.
    manager->SetupColors();
    return manager;
}

namespace
{

// With theme A current, a change to B parks A here and deletes nothing; a change to C then deletes
// A and parks B. A reference to a theme thus outlives one change, but not two.
CZynVisualManager* themeBefore = nullptr;

void ResetGlyphColors() // with which the next theme begins
{
    for (int variant = 0; variant <= 5; variant++)
        CZynGlyphImages::SetVariantColor(variant);
}

}

void CZynVisualManager::SetManagerClass(CRuntimeClass* themeClass)
{
    if (themeClass && !themeClass->IsDerivedFrom(RUNTIME_CLASS(CZynVisualManager)))
        return;
    m_pThemeClass = themeClass;
    std::map<HWND, BOOL> windowStates; // of the windows, whatever they wear
    if (m_pInstance)
        windowStates.swap(m_pInstance->m_windowStates);
    // An owner that is asked how to paint something may change the theme: who paints it still holds the old one, which
    // therefore goes with the next change.
    delete std::exchange(themeBefore, std::exchange(m_pInstance, nullptr));
    // Has to come before GetInstance builds the new theme: SetupColors may give the glyphs
    // colours, and a later reset would wipe them out.
    ResetGlyphColors();
    SystemInfo().UpdateSysColors();
    // The first call builds the new theme. Only then is there a map to take the states, so skinned
    // windows go on counting as active or inactive as before.
    GetInstance()->m_windowStates.swap(windowStates);
    GetInstance()->GetSwitches().Apply();

    NotifyFrames();
    ResetToolBars();
    CZynTabbedControlBar::ResetTabs();
    CWnd* main = AfxGetMainWnd();
    // A main window of these classes gets its message here, and the loop over the dialogs then
    // skips it, so it isn't told twice.
    if (main && main->GetSafeHwnd() &&
        (IsOfClass(main, "CDialog") || IsOfClass(main, "CPropertySheet") || IsOfClass(main, "CZynAppBarWnd")))
        main->SendMessage(ZYLM_CHANGEVISUALMANAGER);
    for (HWND dialog : WindowLists::Dialogs()) { // what hangs on the theme may be set up in them
        if (!main || dialog != main->GetSafeHwnd())
            ::SendMessageW(dialog, ZYLM_CHANGEVISUALMANAGER, 0, 0);
    }
    if (CZynTooltipFactory* tooltips = GetTooltipFactory())
        tooltips->UpdateTooltips();
    RedrawAllWindows(FALSE);
}

void CZynVisualManager::DestroyInstance(BOOL createdOnDemandOnly)
{
    // The parked theme goes in any case, even if the current one is spared below. m_pThemeClass
    // stays as it is, so the next GetInstance builds the same class again.
    delete std::exchange(themeBefore, nullptr);
    if (!m_pInstance || (createdOnDemandOnly && !m_pInstance->m_bCreatedOnDemand))
        return;
    delete std::exchange(m_pInstance, nullptr);
    ResetGlyphColors();
}

namespace
{

constexpr UINT RedrawEverything = RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE;

// Passes over null, windows without a permanent CWnd object and handles whose window is gone.
// Callers may therefore hand in MainWindow() unchecked and go on with a list after painting has
// closed some of its windows.
void Redraw(HWND window, BOOL withChildren, UINT flags)
{
    CWnd* object = CWnd::FromHandlePermanent(window);
    if (object && ::IsWindowVisible(window))
        CZynCommonTools::RedrawWindowTree(object, flags, withChildren);
}

HWND MainWindow()
{
    CWnd* main = AfxGetMainWnd();
    return main ? main->GetSafeHwnd() : nullptr;
}

}

// Menus, calendars, calculators, lists and tips that are open.
static void RedrawDroppedWindows()
{
    std::vector<HWND> windows; // a painting owner may close them
    const auto add = [](HWND window, LPARAM found) -> BOOL {
        const auto isIn = [=](const std::vector<HWND>& list) { return std::ranges::find(list, window) != list.end(); };
        // Takes the popups of this thread that are in none of the three lists; RedrawAllWindows
        // goes through those lists itself.
        if ((::GetWindowLongPtrW(window, GWL_STYLE) & WS_POPUP) && !isIn(WindowLists::Frames()) &&
            !isIn(WindowLists::Dialogs()) && !isIn(WindowLists::MiniFrames()))
            reinterpret_cast<std::vector<HWND>*>(found)->push_back(window);
        return TRUE;
    };
    ::EnumThreadWindows(::GetCurrentThreadId(), add, LPARAM(&windows));
    for (HWND window : windows) {
        Redraw(window, TRUE, RedrawEverything);
        // Looked up afresh, since the painting just done may have closed the menu; the cast then
        // gives null.
        if (auto* menu = DYNAMIC_DOWNCAST(CZynPopupMenu, CWnd::FromHandlePermanent(window)))
            menu->UpdateShadow(nullptr); // it falls on what has other colours now
    }
}

void CZynVisualManager::RedrawAllWindows(BOOL withChildren)
{
    bool mainDone = false;
    for (HWND frame : WindowLists::Frames()) {
        // Remembers whether the main window was among the frames. If it is a dialog, or isn't
        // listed, the flag stays false and it is redrawn after the loop.
        mainDone = mainDone || frame == MainWindow();
        Redraw(frame, withChildren, RedrawEverything);
    }
    if (!mainDone)
        Redraw(MainWindow(), withChildren, RedrawEverything);
    CZynToolBar::ForEachToolBar([=](CZynToolBar& bar) { Redraw(bar.m_hWnd, withChildren, RedrawEverything); });
    RedrawDialogs(withChildren, RedrawEverything);
    for (HWND frame : WindowLists::MiniFrames())
        Redraw(frame, withChildren, RedrawEverything);
    RedrawDroppedWindows();
}

void CZynVisualManager::RedrawDialogs(BOOL withChildren, UINT redrawFlags)
{
    for (HWND dialog : WindowLists::Dialogs()) {
        if (dialog != MainWindow())
            Redraw(dialog, withChildren, redrawFlags);
    }
}

void CZynVisualManager::NotifyFrames()
{
    for (HWND frame : WindowLists::Frames()) {
        if (CWnd::FromHandlePermanent(frame))
            ::SendMessageW(frame, ZYLM_CHANGEVISUALMANAGER, 0, 0);
    }
}

void CZynVisualManager::ResetToolBars()
{
    CZynToolBar::ForEachToolBar([](CZynToolBar& bar) { bar.OnChangeVisualManager(); });
}

void CZynVisualManager::BroadcastSysColorChange(BOOL sendSysColorChange)
{
    std::vector<HWND> targets = WindowLists::Frames();
    // Adds a main window that isn't a frame, once; the loop over the dialogs leaves it out. A null
    // handle may get in here and is dropped by the lookup below.
    if (std::find(targets.begin(), targets.end(), MainWindow()) == targets.end())
        targets.push_back(MainWindow());
    for (HWND dialog : WindowLists::Dialogs()) {
        if (dialog != MainWindow())
            targets.push_back(dialog);
    }
    for (HWND target : targets) {
        CWnd* window = CWnd::FromHandlePermanent(target);
        if (window && sendSysColorChange) {
            window->SendMessage(WM_SYSCOLORCHANGE);
            // The handler just called may have destroyed the window, so the handle is tested
            // before its descendants are told, and looked up once more before the theme's own
            // message.
            if (::IsWindow(target))
                CWnd::SendMessageToDescendants(target, WM_SYSCOLORCHANGE, 0, 0, TRUE, TRUE);
        }
        if (CWnd::FromHandlePermanent(target))
            ::SendMessageW(target, ZYLM_CHANGEVISUALMANAGER, 0, 0);
    }
    RedrawAllWindows(TRUE);
}

BOOL CZynVisualManager::OnAccentColorChanged()
{
    if (!IsSystemAccentColorUsed())
        return FALSE;
    SetupColors();
    return TRUE;
}

void CZynVisualManager::SetLook2000(BOOL on)
{
    if (!AllowsClassicMenuOptions()) {
        // A theme without the classic options has the flag TRUE whatever was asked for, and
        // nothing is redrawn.
        m_bLook2000 = TRUE;
        return;
    }
    if (m_bLook2000 == on)
        return;
    m_bLook2000 = on;
    if (HWND main = MainWindow())
        ::RedrawWindow(main, nullptr, nullptr,
                       RDW_FRAME | RDW_ERASENOW | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_INVALIDATE);
    RedrawAllWindows(FALSE);
}

BOOL CZynVisualManager::IsHighContrastMode() const
{
    const CZynSystemInfo& info = SystemInfo();
    return (info.m_bHighContrast || info.m_bHighContrastLight) && info.m_nBitsPerPixel > 8 &&
           info.m_bIsWindows10OrLater && info.m_bPlannerHighContrast;
}

void CZynVisualManager::HandleDpiChange()
{
    CZynValueScope<BOOL> keep(m_bKeepCache, TRUE);
    ReleaseCachedResources();
}

void CZynVisualManager::SetupColors()
{
    const CZynSystemInfo& info = SystemInfo();
    // Static, so it outlives a change of theme. The glyph colours are skipped only if high
    // contrast was on at the last call and still is: off to on sets them, on to on doesn't, on to
    // off does.
    static BOOL wasHighContrast = FALSE;
    const BOOL isHighContrast = info.m_bHighContrast || info.m_bHighContrastLight;
    // Where strong colours begin the theme's own would be too weak.
    if (!std::exchange(wasHighContrast, isHighContrast) || !isHighContrast) {
        for (int variant : {3, 0, 1, 4, 2, 5})
            CZynGlyphImages::SetVariantColor(variant);
    }
    m_clrPlannerHighlight = IsHighContrastMode() ? info.m_clrBarWindow : RGB(255, 255, 213);
    m_clrPlannerLine = IsHighContrastMode() ? info.m_clrWindowFrame : RGB(128, 128, 128);
    // Not made anew here, unlike m_brBarShadow: both brushes are without a handle when SetupColors
    // ends.
    m_brDialog.DeleteObject();
    m_brPlannerTimeCell.DeleteObject();

    m_clrGridHighlight = info.m_clrHilite;
    COLORREF back = info.m_clrHilite, text = info.m_clrTextHilite;
    m_clrEditorSelection[0] = back;
    m_clrEditorSelection[1] = text;
    if (!info.IsHighContrastMode()) {
        // The selection of an editor without the focus is livelier and lighter.
        double hue, saturation, lightness;
        CZynGdiPainter::RGBToHSL(back, &hue, &saturation, &lightness);
        // The order of arguments differs: RGBToHSL gives saturation before lightness, HLSToRGB
        // takes lightness first. A lightness of 0.5 becomes 0.55, and a saturation of 0.95 would
        // become 1.045 and is held at 1.0.
        back = CZynGdiPainter::HLSToRGB(hue, std::min(lightness * 1.1, 1.0), std::min(saturation * 1.1, 1.0));
        text = CZynGdiPainter::ScaleColorPercent(text, 110);
    }
    m_clrEditorSelection[2] = back;
    m_clrEditorSelection[3] = text;

    // The old handle must go first, as a CBrush can't take a new one while it still holds another.
    m_brBarShadow.DeleteObject();
    m_brBarShadow.CreateSolidBrush(info.m_clrBarShadow);
    m_clrBarShadowCopy = info.m_clrBarShadow;
    m_clrBarTextCopy = info.m_clrBarText;
    ReleaseCachedResources();
    if (!m_bKeepWindowCache) // who is active doesn't depend on colours
        std::erase_if(m_windowStates, [](const auto& state) { return !::IsWindow(state.first); });
    m_clrToolbarBorder[0] = m_clrToolbarBorder[1] = NoColor;
    m_fontCaption.DeleteObject();
    SystemInfo().UpdateIconSizesAll(FALSE); // they are drawn in the theme's colours, for each screen's scale
}

void CZynVisualManager::ReleaseCachedResources()
{
    m_pictures.clear();
    if (!m_bKeepCache)
        m_cache.clear();
}

// The ground stays transparent, since rows and columns have colours of their own: what is drawn on white is lighter
// than on black by as much as the ground shines through.
BOOL CZynVisualManager::RebuildCheckImageList(CImageList& images, COLORREF, const CArray<int, int>& states,
                                              BOOL disabled)
{
    int width = 0, height = 0;
    if (!images.GetSafeHandle() || !::ImageList_GetIconSize(images.GetSafeHandle(), &width, &height) || width <= 0 ||
        height <= 0 || states.IsEmpty())
        return FALSE;
    const int count = int(states.GetSize());
    const CRect strip(0, 0, count * width, height);
    CBitmap onBlack, onWhite;
    DWORD *pixels = nullptr, *lighter = nullptr;
    const auto draw = [&](CBitmap& bitmap, DWORD*& bits, COLORREF ground) {
        bitmap.Attach(CZynGdiPainter::CreateDIB32(strip.Size(), reinterpret_cast<LPVOID*>(&bits)));
        CZynBitmapDC dc(bitmap);
        dc.FillSolidRect(strip, ground);
        for (int i = 0; i < count; i++)
            DrawCheckBox(&dc, CRect(i * width, 0, (i + 1) * width, height), states[i], FALSE, FALSE, !disabled);
    };
    draw(onBlack, pixels, RGB(0, 0, 0));
    draw(onWhite, lighter, RGB(255, 255, 255));
    // Leaves before the list is touched, so the caller keeps its old images if a bitmap couldn't
    // be made.
    if (!pixels || !lighter)
        return FALSE;
    // One channel is enough, since both grounds are grey. Bare ground gives 255 on white and 0 on
    // black, so alpha 0; a solid pixel of 100 on both gives 255; 178 against 50 gives 127.
    for (int i = 0; i < strip.Width() * strip.Height(); i++)
        pixels[i] = (pixels[i] & 0xFFFFFF) | (255 - (GetBValue(lighter[i]) - GetBValue(pixels[i]))) << 24;
    // On black a colour is already weakened by its own alpha, so this has to follow the loop that
    // fills alpha in.
    CZynImageStrip::UnPreMultiplyAlpha(onBlack);
    images.SetImageCount(0);
    images.Add(&onBlack, static_cast<CBitmap*>(nullptr));
    return TRUE;
}

BOOL CZynVisualManager::IsSystemLookFor(int kind)
{
    const CZynSystemInfo& info = SystemInfo();
    // Kind 0 and the light high-contrast scheme get FALSE first. After that the other
    // high-contrast scheme gives TRUE for the remaining kinds, and without it only kind 16 does.
    if (kind == 0 || info.m_bHighContrastLight)
        return FALSE;
    return info.m_bHighContrast || kind == 16;
}

BOOL CZynVisualManager::IsDwmCompositionUsed()
{
    return SystemInfo().IsDwmCompositionEnabled();
}

int CZynVisualManager::GetCloseButtonGlyph()
{
    return CZynGlyphImages::Close;
}

int CZynVisualManager::GetCollapseArrowGlyph()
{
    return CZynGlyphImages::LargeLeft;
}

int CZynVisualManager::GetExpandArrowGlyph()
{
    return CZynGlyphImages::LargeRight;
}

BOOL CZynVisualManager::IsFrameSkinned()
{
    const CZynSystemInfo& info = SystemInfo();
    return m_bFrameSkinning && IsOwnerDrawnFrame() && !info.m_bRemoteSession && !info.m_bHighContrast &&
           !info.m_bHighContrastLight;
}

int CZynVisualManager::GetWindowCornerPreference(CWnd* window)
{
    return IsOfClass(window, "CZynMiniFrameWnd") || IsOfClass(window, "CZynMonthPickerWnd") ? 3 : 2;
}

void CZynVisualManager::DrawScaledFrameRect(CDC* dc, CRect rect, COLORREF border, COLORREF fill, CWnd* window,
                                            int cornerSize)
{
    if (rect.IsRectEmpty() || (border == NoColor && fill == NoColor))
        return;
    int width = GetScaledBorderWidth(window);
    if (cornerSize != 0) {
        CZynGdiPainter(*dc).DrawRoundRect(rect, CSize(cornerSize, cornerSize), fill, border, nullptr, width);
        return;
    }
    // With a width of 2, a box from 0 to 10 is followed by one from 1 to 9. The fill belongs to
    // the first round; NoColor keeps the second from filling again.
    for (int i = 0; i < width; i++) {
        Box(dc, rect, fill, border);
        rect.DeflateRect(1, 1);
        fill = NoColor;
    }
}

int CZynVisualManager::GetScaledBorderWidth(CWnd* window)
{
    return Scale(1, window ? window : &CWnd::wndTop) < 2 ? 1 : 2;
}

// Theme colours and accent

COLORREF CZynVisualManager::GetAccentColor()
{
    return SystemInfo().GetSystemAccentColor();
}

COLORREF CZynVisualManager::GetAccentColorForBackground(COLORREF background)
{
    COLORREF color = SystemInfo().GetSystemAccentColor();
    // A light accent is darkened first, so both kinds of ground start from a dark enough colour;
    // dark ground then gets a lighter shade of that result.
    if (CZynGdiPainter::IsLightColor(color))
        color = CZynGdiPainter::DarkerColor(color, 0.5);
    bool onLight = background == UnsetColor ? !IsDarkTheme() : CZynGdiPainter::IsLightColor(background);
    return onLight ? color : CZynGdiPainter::LighterColor(color, 0.5);
}

COLORREF CZynVisualManager::GetDisabledTextColor()
{
    return SystemInfo().m_clrGrayText;
}

COLORREF CZynVisualManager::GetPromptTextColor()
{
    return SystemInfo().m_clrPrompt;
}

BOOL CZynVisualManager::IsDarkCaption()
{
    return SystemInfo().m_bHighContrast;
}

COLORREF CZynVisualManager::GetSliderChannelColor(BOOL)
{
    const CZynSystemInfo& info = SystemInfo();
    return info.m_bHighContrast || info.m_bHighContrastLight ? info.m_clrHilite : info.m_clrInactiveCaption;
}

COLORREF CZynVisualManager::GetWindowBackColor()
{
    return SystemInfo().m_clrWindow;
}

COLORREF CZynVisualManager::GetWindowTextColor()
{
    return SystemInfo().m_clrWindowText;
}

COLORREF CZynVisualManager::GetBarFaceColor()
{
    return SystemInfo().m_clrBarFace;
}

COLORREF CZynVisualManager::GetToolbarDisabledTextColor()
{
    return GetDisabledTextColor();
}
