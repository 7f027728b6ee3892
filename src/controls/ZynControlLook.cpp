#include "controls/ZynControlLook.h"

#include "controls/ZynTooltipFactory.h"
#include "core/ZynSystemInfo.h"

CZynControlLook::CZynControlLook()
    : m_bVisualManagerStyle(SystemInfo().m_bControlsVisualManagerStyle), m_nToolTipKind(CZynTooltipFactory::Controls)
{
}

LRESULT CZynControlLook::OnSetVisualManagerStyle(WPARAM wParam, LPARAM)
{
    m_bVisualManagerStyle = BOOL(wParam);
    OnLookChanged(StyleChanged);
    return 0;
}

LRESULT CZynControlLook::OnSetGlass(WPARAM wParam, LPARAM)
{
    m_bOnGlass = BOOL(wParam);
    OnLookChanged(GlassChanged);
    return 0;
}

LRESULT CZynControlLook::OnSetBackstage(WPARAM, LPARAM)
{
    m_bBackstageMode = TRUE;
    OnLookChanged(BackstageChanged);
    return 0;
}

LRESULT CZynControlLook::OnChangeTheme(WPARAM, LPARAM)
{
    OnLookChanged(ThemeChanged);
    return 0;
}

LRESULT CZynControlLook::OnRenewToolTips(WPARAM wParam, LPARAM)
{
    if (AfxGetSafeHwnd(m_pToolTip) && (wParam & m_nToolTipKind))
        OnLookChanged(ToolTipsChanged);
    return 0;
}
