#pragma once
// Texts of tabs, menus and shortcut bars. The numbers are known to applications, which may bring their own.

#define IDS_ZYN_CLOSE 16032
