#pragma once
// Ids of what the program itself shows.

#define IDR_MAINFRAME 128

#define ID_THEME_FIRST 33000 // a theme's command is this and its number
#define ID_THEME_BASE 33001
#define ID_THEME_XP 33002
#define ID_THEME_SYSTEM 33100
