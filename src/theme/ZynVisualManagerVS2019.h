#pragma once
// As its base in the light and the dark scheme; the blue one has deep blue captions, the active ones in gold.

#include "theme/ZynVisualManagerVS2013.h"

class CZynVisualManagerVS2019 : public CZynVisualManagerVS2013
{
    DECLARE_DYNCREATE(CZynVisualManagerVS2019)

public:
    CZynVisualManagerVS2019();

    void SetupBarColors() override;
    void SetupSchemeColors() override;
};
