#pragma once
// Ids of what the program itself shows.

#define IDS_NO_OLE 100
#define IDD_RESERVATION 101
#define IDS_CANT_SHOW_FILE 102
#define IDR_MAINFRAME 128
#define IDR_DOCUMENT 129
#define IDR_VIEW_IMAGES 148 // one picture for each view
#define IDR_HOTEL 149
#define IDR_TOOLBAR_IMAGES 151
#define IDR_EDITOR_EXAMPLE 152  // the text of the editor view
#define IDR_EDITOR_SETTINGS 153 // how it is coloured
#define IDR_DASHBOARD 154
#define IDR_START_PAGE 155 // of the web view

#define IDC_HOTEL_RATING 1047
#define IDC_HOTEL_NAME 1048
#define IDC_DATE_FROM 1049
#define IDC_DATE_TO 1050
#define IDC_EARLY_CHECK_IN 1051
#define IDC_ADULTS 1052
#define IDC_CHILDREN 1053
#define IDC_GUEST_NAME 1054
#define IDC_GUEST_SURNAME 1055
#define IDC_ROOMS 1056
#define IDC_GUEST_PHONE 1057
#define IDC_RESERVE 1058
#define IDC_HOTEL_PICTURE 1059

#define IDC_CAPTION_BAR 32816
#define IDC_SHORTCUTS_BAR 32817
#define ID_VIEW_FIRST 32818 // the commands that show the views, in their order; their texts name and describe them
#define ID_VIEW_LAST 32832
#define IDC_VIEWS_PANE 32840

#define ID_THEME_LABEL 32842
#define ID_THEME 32843
#define ID_ACCENT_LABEL 32844
#define ID_ACCENT 32845
#define ID_AUTO_HIDE_SCROLL_BARS 32846
#define ID_COLUMN_CHOOSER 32847
