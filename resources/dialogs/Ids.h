#pragma once
// Ids of the library's own dialogs.

#define IDD_MESSAGE_BOX 17302 // an empty dialog: its content is made at run time
