#pragma once
// A dialog template as it is stored, in either of its two forms, read into something to work with.

#include <optional>
#include <string>
#include <vector>

#include "platform/user/Dialogs.h"

namespace platform
{

struct DialogItem {
    DWORD style = 0;
    DWORD exStyle = 0;
    DWORD helpId = 0;
    RECT units{}; // left, top, width, height
    DWORD id = 0;
    std::u16string className;
    std::u16string text; // "#7" stands for the resource 7
    std::vector<BYTE> creationData;
};

struct DialogTemplate {
    DWORD style = 0;
    DWORD exStyle = 0;
    DWORD helpId = 0;
    RECT units{}; // left, top, width, height
    std::u16string menu;
    std::u16string className;
    std::u16string title;
    int pointSize = 0; // 0: the system's font
    int weight = 400;
    bool italic = false;
    std::u16string face;
    std::vector<DialogItem> items;
};

// Empty for a template that is damaged.
std::optional<DialogTemplate> ReadDialogTemplate(const void* data);

}
