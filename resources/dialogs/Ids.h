#pragma once
// Ids of the library's own dialogs.

#define IDD_MESSAGE_BOX 17302 // an empty dialog: its content is made at run time

#define IDD_FOLDER_BROWSE 17345
#define IDS_BROWSE_FOR_FILES 17346
#define IDS_BROWSE_FOR_FOLDER 17347
#define IDC_FOLDER_TITLE 1001
#define IDC_FOLDER_TREE 1002
#define IDC_FOLDER_NAME 1003

// The file dialog: what it works with lies on a dialog of its own inside.
#define IDD_FILE_PANE 17381
#define IDD_FILE_DIALOG 17382
#define IDC_FILE_PANE 16970 // where the pane comes to lie; on the pane, where the toolbar does
#define IDC_FILE_NAME 17069
#define IDC_FILE_NAME_LABEL 17273
#define IDC_FILE_TYPE_LABEL 65535
#define IDC_FILE_VIEWS 17383 // where tree and list come to lie
#define IDC_FILE_TYPE 17384
#define ID_FILE_REFRESH 17385
#define ID_FILE_UP 17386
#define ID_FILE_BACK 17387
#define ID_FILE_FORWARD 17388
#define ID_FILE_NEW_FOLDER 17389
#define ID_FILE_CHANGE_VIEW 17390
#define ID_FILE_ADDRESS 17392
#define IDR_FILE_IMAGES 17394
#define IDR_FILE_VIEWS 17395
#define IDS_FILE_BACK_TO 17396
#define IDS_FILE_FORWARD_TO 17397
#define IDS_FILE_REFRESH_FOLDER 17398
#define IDS_FILE_UP_TO 17399
#define IDS_FILE_NOT_FOUND 17400
#define IDS_FILE_EXISTS 17401
#define IDS_FILE_READ_ONLY 17402
#define IDS_FILE_SAVE 17403
#define IDS_FILE_SAVE_AS 17404
#define IDS_FILE_NO_PATH 17411
#define IDS_FILE_SELECT_FOLDER 17412
#define IDS_FILE_NEW_FOLDER 17413
#define IDS_FILE_NEW_FOLDER_NUMBERED 17414
#define IDS_FILE_CREATE 17424
#define IDS_FILE_FOLDER 16016
#define IDS_FILE_FOLDER_READ_ONLY 17601
#define IDS_FILE_TOO_LONG 17602
