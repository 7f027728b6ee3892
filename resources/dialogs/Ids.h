#pragma once
// Ids of the library's own dialogs.

#define IDD_MESSAGE_BOX 17302 // an empty dialog: its content is made at run time

#define IDD_FOLDER_BROWSE 17345
#define IDS_BROWSE_FOR_FILES 17346
#define IDS_BROWSE_FOR_FOLDER 17347
#define IDC_FOLDER_TITLE 1001
#define IDC_FOLDER_TREE 1002
#define IDC_FOLDER_NAME 1003
