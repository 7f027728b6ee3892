// Colours and the shared drawing of the native look.

#include "theme/ZynWinXPVisualManager.h"

#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;

IMPLEMENT_DYNCREATE(CZynWinXPVisualManager, CZynVisualManagerXP)

static ThemeRegistry registered(0, RUNTIME_CLASS(CZynWinXPVisualManager));

namespace
{

// The function type is deduced from the variable. A missing module or export leaves null in it,
// which DrawPart and GetPartColor test before they call.
template <class Function>
void Bind(HMODULE module, const char* name, Function& function)
{
    function = module ? reinterpret_cast<Function>(::GetProcAddress(module, name)) : nullptr;
}

}

// The functions must be bound before the colours are set, since SetupColors opens the themes and
// reads colours through them.
CZynWinXPVisualManager::CZynWinXPVisualManager(BOOL temporary) : CZynVisualManagerXP(temporary)
{
    LoadVisualStyles();
    CZynWinXPVisualManager::SetupColors();
}

void CZynWinXPVisualManager::LoadVisualStyles()
{
    // A library that is already loaded is kept, so a second call only binds the functions and
    // opens the themes again.
    if (!m_hModule)
        m_hModule = CZynCommonTools::LoadDll(u"UxTheme.dll");
    if (!m_hModule)
        return;
    // Handles for other resolutions are opened by sets of their own.
    Bind(m_hModule, "OpenThemeData", m_pfOpenThemeData);
    Bind(m_hModule, "CloseThemeData", m_pfCloseThemeData);
    Bind(m_hModule, "DrawThemeBackground", m_pfDrawThemeBackground);
    Bind(m_hModule, "GetThemeColor", m_pfGetThemeColor);
    Bind(m_hModule, "GetThemeSysColor", m_pfGetThemeSysColor);
    Bind(m_hModule, "GetCurrentThemeName", m_pfGetCurrentThemeName);
    Bind(m_hModule, "GetWindowTheme", m_pfGetWindowTheme);
    Bind(m_hModule, "GetThemePartSize", m_pfGetThemePartSize);
    Bind(m_hModule, "GetThemeBackgroundRegion", m_pfGetThemeBackgroundRegion);
    Bind(m_hModule, "GetThemeBitmap", m_pfGetThemeBitmap);
    ReopenThemes();
}

void CZynWinXPVisualManager::SetupColors()
{
    // The base class goes first: its colours are the ones that remain when no theme is active or a
    // colour query fails.
    CZynVisualManagerXP::SetupColors();
    // Handles are renewed before IsThemed, which depends on m_hThemeWindow.
    ReopenThemes();
    if (!IsThemed())
        return;
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::Own, SystemInfo().m_clrHotLinkText);
    CZynSystemInfo& info = SystemInfo();
    const std::pair<COLORREF*, int> colors[] = {{&info.m_clrBarFace, ThemeFillColor},
                                                {&info.m_clrBarText, ThemeTextColor}};
    // Each colour is its own fallback, so a part without that property keeps the value it had.
    for (const auto& [color, property] : colors)
        *color = GetPartColor(m_hThemeToolBar, 1, 0, property, *color);
    // The brush does not follow the colour by itself; without this step, fills would still use the
    // old face.
    Renew(info.m_brBarFace, info.m_clrBarFace);
    m_clrInactiveTabText = info.m_clrBarText;
}

// With a theme active, kinds 8 and 16 are answered FALSE here; other kinds are left to the base
// class.
BOOL CZynWinXPVisualManager::IsSystemLookFor(int kind)
{
    return !(IsThemed() && (kind == 8 || kind == 16)) && CZynVisualManagerXP::IsSystemLookFor(kind);
}

bool CZynWinXPVisualManager::IsThemed() const
{
    return m_hThemeWindow && m_pfDrawThemeBackground && !IsLowColor();
}

// A null theme, an unbound function and a failed call all give FALSE, so a caller can draw
// something else.
BOOL CZynWinXPVisualManager::DrawPart(CDC* dc, HTHEME theme, int part, int state, const CRect& rect) const
{
    return theme && m_pfDrawThemeBackground &&
           SUCCEEDED(m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), part, state, rect, nullptr));
}

COLORREF CZynWinXPVisualManager::GetPartColor(HTHEME theme, int part, int state, int property, COLORREF otherwise) const
{
    COLORREF color = otherwise;
    // The fallback is returned explicitly on failure, whatever the call may have left in the
    // variable.
    if (theme && m_pfGetThemeColor && FAILED(m_pfGetThemeColor(theme, part, state, property, &color)))
        return otherwise;
    return color;
}

COLORREF CZynWinXPVisualManager::DrawItemHighlight(CDC* dc, const CRect& rect, BOOL disabled) const
{
    constexpr int PopupItem = 14, Hot = 2, DisabledHot = 4;
    const int state = disabled ? DisabledHot : Hot;
    // The result of drawing is not used: the text colour is looked up either way, with the system
    // colours as fallback.
    if (dc)
        DrawPart(dc, m_hThemeMenu, PopupItem, state, rect);
    const CZynSystemInfo& info = SystemInfo();
    return GetPartColor(m_hThemeMenu, PopupItem, state, ThemeTextColor,
                        disabled ? info.m_clrGrayText : info.m_clrBarText);
}

void CZynWinXPVisualManager::FillPopupMenuBackground(CDC* dc, CRect rect)
{
    // The brush belongs to the system and must not be deleted; the temporary wrapper from
    // FromHandle does not delete it either.
    dc->FillRect(rect, CBrush::FromHandle(::GetSysColorBrush(COLOR_MENU)));
}
