#pragma once
// What a key may mean among underlined letters: what it types, also with an umlaut or in another alphabet, and the
// Latin letter or the digit that it stands for. 0: none

#include <array>

#include "app/ZynKeyboardManager.h"

inline std::array<UINT, 2> LettersOfKey(UINT key)
{
    if (!CZynKeyboardManager::IsCharacterKey(key))
        return {};
    const UINT latin = CZynKeyboardManager::TranslateKeyToChar(key);
    return {CZynKeyboardManager::TranslateKeyToChar(key, TRUE), latin <= 'Z' ? latin : 0}; // else it is only a number
}
