#pragma once
// Texts and pictures of the grid.

#define IDR_GRID_ICONS 17303 // the usual icon set, from low to high

#define IDR_GRID_FILTER_BUTTONS 17299 // an arrow, with one up, with one down; the same with a funnel

#define IDC_GRID_REMOVE_COLUMN 17063 // the column that is dragged will be hidden

#define IDD_GRID_FILTER_LIST 17295
#define IDC_GRID_FILTER_SEARCH 17296
#define IDC_GRID_FILTER_LIST 17297

#define IDS_GRID_CLEAR_FILTERS 17049
#define IDS_GRID_GROUP_BY 17064
#define IDS_GRID_CHOOSER 17065
#define IDS_GRID_CHOOSER_EMPTY 17106
#define IDS_GRID_CONFIRM_CLEAR 17147
#define IDS_GRID_CONFIRM_REPLACE 17148
#define IDS_GRID_SEARCH 17300
#define IDS_GRID_SELECT_ALL 17301
