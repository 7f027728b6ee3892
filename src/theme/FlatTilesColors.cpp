// Tiles in the flat themes: the accent colour frames the one under the mouse.

#include "core/ZynSystemInfo.h"
#include "theme/ControlColors.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager2022.h"
#include "theme/ZynVisualManagerVS2022.h"

using namespace theme;

void CZynVisualManager2013::GetTilesColors(CZynTilesColors& colors)
{
    // The base fills the set first; the assignments below replace single colours, so this call
    // must stay in front.
    Base::GetTilesColors(colors);
    if (IsLowColor())
        return;
    colors.border = CZynColor(m_clrHighlightDn);
    colors.hotBorder = colors.focus = CZynColor(IsDarkTheme() ? m_clrAccentColor : m_clrAccentHot);
}

void CZynVisualManager2022::GetTilesColors(CZynTilesColors& colors)
{
    Base::GetTilesColors(colors);
    // In low colour the base's colours stand, without round corners as well.
    if (IsLowColor())
        return;
    colors.cornerRadius = 4;
    if (GetScheme() != White)
        return;
    colors.tile = colors.hotTile = CZynBrush(CZynColor(SystemInfo().m_clrBarHilite));
    colors.hotTile.MakeDarker(0.05);
    // Copied after the hot tile was darkened, so the pressed one starts from that shade and ends
    // darker still.
    colors.pressedTile = colors.hotTile;
    colors.pressedTile.MakeDarker(0.03);
}

void CZynVisualManagerVS2022::GetTilesColors(CZynTilesColors& colors)
{
    Base::GetTilesColors(colors);
    if (IsLowColor() || !IsDarkTheme())
        return;
    colors.back = CZynBrush(CZynColor(m_clrEditBack));
    // Both start from the same colour, and only the hot one is lightened afterwards.
    colors.tile = colors.hotTile = CZynBrush(CZynColor(m_clrHighlightDn));
    colors.hotTile.MakeLighter(0.2);
}
