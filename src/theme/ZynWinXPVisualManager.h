#pragma once
// The native look: the desktop's own visual styles draw everything that they know. Without them it is the XP look.

#include "theme/ZynVisualManagerXP.h"

class CZynWinXPVisualManager : public CZynVisualManagerXP
{
    DECLARE_DYNCREATE(CZynWinXPVisualManager)

public:
    explicit CZynWinXPVisualManager(BOOL temporary = FALSE);

    void SetupColors() override;
    BOOL IsVisualStyleActive() override { return m_hThemeWindow != nullptr; }
};
