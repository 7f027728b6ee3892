#pragma once
// Texts of charts.

#define IDS_ZYN_CHART_TIP 17216
#define IDS_ZYN_CHART_TIP_SIZE 17242
#define IDS_ZYN_CHART_TIP_Z 17324
