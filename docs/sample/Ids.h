#pragma once
#define IDR_MAINFRAME 128
#define ID_LIGHT 32771
#define ID_DARK 32772
#define ID_NOTES 32773 // the pane and the command that shows it
