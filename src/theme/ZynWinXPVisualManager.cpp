#include "theme/ZynWinXPVisualManager.h"

#include "theme/ThemeRegistry.h"

IMPLEMENT_DYNCREATE(CZynWinXPVisualManager, CZynVisualManagerXP)

static ThemeRegistry registered(0, RUNTIME_CLASS(CZynWinXPVisualManager));

CZynWinXPVisualManager::CZynWinXPVisualManager(BOOL temporary) : CZynVisualManagerXP(temporary)
{
    CZynWinXPVisualManager::SetupColors();
}

void CZynWinXPVisualManager::SetupColors()
{
    CZynVisualManagerXP::SetupColors();
}
