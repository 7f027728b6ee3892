#pragma once
// What a control that draws itself tells screen readers, where its class and style say too little. Its standard object
// sends WM_GETTRAITS with the address of the record, and takes over what the control has set.

#include <string>

#include "platform/com/Accessibility.h"
#include "platform/user/Windows.h"

struct AccessibleTraits {
    LONG role = 0;  // ROLE_SYSTEM_
    LONG state = 0; // STATE_SYSTEM_, only of a list's item; its number, from 1 on, comes with the message
    std::u16string value;
    bool hasValue = false; // also when that is empty
    bool isNumber = false;
    double number = 0, greatest = 0; // from 0 on
};

inline const UINT WM_GETTRAITS = RegisterWindowMessageW(u"WM_GETTRAITS");
