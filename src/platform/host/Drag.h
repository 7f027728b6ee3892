#pragma once
// Data dragged between this program and others. Drags that stay inside are the layer's own affair.

#include "platform/host/Host.h"

namespace platform::host
{

enum DragEffect : int { DragNone = 0, DragCopy = 1, DragMove = 2, DragLink = 4 };

// The mouse carries data over a window of this program.
struct DragStep {
    enum Kind { Over, Leave, Drop };
    Kind kind = Over;
    int button = 1;          // that is held
    int held = 0;            // keys
    int allowed = DragCopy;  // by the source
    int proposed = DragCopy; // of these, what the user expects
    std::vector<std::string> types;
    std::function<std::vector<std::uint8_t>(const std::string& mimeType)> read; // only during the call
};

// Asked from within the desktop's own loop; answers what the window would do, or has done.
void SetDragHook(std::function<int(const DragStep& step)> hook);
int CallDragHook(const DragStep& step);

// The type of an item that says in its first byte which effect the source proposes. Else it is a copy.
inline constexpr const char* PreferredEffectType = "application/x-panoply.Preferred_20DropEffect";

// Whether the mouse points at a window of another program, or at the desktop.
bool IsOverOtherProgram();
// Goes on with a drag that has left the program, until the button is released or the user gives up; it may come back
// over our windows. `turn` lets the layer's loop run. Answers what the receiver has done with the data.
int RunDrag(const std::vector<DataItem>& items, int allowed, const std::function<void()>& turn);

}
