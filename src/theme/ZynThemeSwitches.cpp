/*
 * Holds a theme's choices for dragging bars and for pane buttons, and hands them to the docking
 * classes. Apply writes static settings, so they hold for all panes until another record is
 * applied.
 */
#include "theme/ZynThemeSwitches.h"

#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynAutoHideButton.h"
#include "bars/docking/ZynDockManager.h"

CZynThemeSwitches CZynThemeSwitches::Modern()
{
    CZynThemeSwitches switches;
    switches.m_bSmartDocking = TRUE;
    switches.m_bCaptionMenuButton = TRUE;
    switches.m_bOverlappedAutoHideButtons = FALSE;
    return switches;
}

void CZynThemeSwitches::Apply() const
{
    CZynDockManager::SetDockingMode(m_bSmartDocking ? ZYN_DOCKING_SMART : ZYN_DOCKING_OUTLINE, m_nMarkerTheme);
    CZynDockingControlBar::m_bCaptionMenuButton = m_bCaptionMenuButton;
    CZynAutoHideButton::m_bFlatLook = m_bOverlappedAutoHideButtons;
}
