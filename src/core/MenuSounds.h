#pragma once

// The desktop's sounds of menus, played in the background so that a slow device never delays the menu.
enum MenuSound { MenuSoundStop = -1, MenuSoundCommand = 1, MenuSoundPopup = 2 };

void PlayMenuSound(int request);

inline bool areMenuSoundsEnabled = true;
