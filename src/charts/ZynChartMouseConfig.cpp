#include "charts/ZynChartMouseConfig.h"

void CZynChartMouseConfig::SetPreset(int preset) {}
