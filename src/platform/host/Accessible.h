#pragma once
// What screen readers learn of our controls. The accessible objects stand elsewhere; here is how the desktop gets
// to them. As long as no reader asks, nothing is called.

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "platform/base/Types.h"
#include "platform/host/Host.h"

namespace platform::host
{

// Two handles of one object have equal keys, so that a reader recognises it.
struct AccessibleKey {
    const void* object = nullptr;
    std::int64_t part = 0;
    auto operator<=>(const AccessibleKey&) const = default;
};

class AccessibleObject
{
public:
    virtual ~AccessibleObject() = default;

    virtual AccessibleKey Key() const = 0;
    virtual bool IsAlive() const = 0; // the window behind it exists
    virtual int Role() const = 0;     // ROLE_SYSTEM_
    virtual DWORD State() const = 0;  // STATE_SYSTEM_ bits
    virtual std::u16string Name() const = 0;
    virtual std::u16string Value() const { return {}; }
    virtual std::u16string Description() const { return {}; }
    virtual std::u16string Shortcut() const { return {}; }
    virtual std::u16string ActionName() const { return {}; } // of the one thing that can be done with it
    virtual RECT Place() const = 0;                          // on the screen

    virtual std::shared_ptr<AccessibleObject> Parent() const = 0; // null above a top-level window
    virtual int ChildCount() const = 0;
    virtual std::shared_ptr<AccessibleObject> Child(int index) const = 0;
    virtual std::shared_ptr<AccessibleObject> FocusedChild() const { return nullptr; }

    virtual void Act() {}
    virtual void TakeFocus() {}
    virtual bool SetValue(std::u16string_view value) { return false; }
    // Of a text that is edited; `caret` is where the selection grows. Other texts can only be read.
    virtual bool Selection(int& anchor, int& caret) const { return false; }
    virtual void Select(int anchor, int caret) {}
    virtual RECT CharacterPlace(int position) const { return {}; } // on the screen
    virtual int CharacterAt(POINT point) const { return -1; }
    // Of what stands for a number.
    struct Range {
        double value = 0, least = 0, greatest = 0;
    };
    virtual bool Number(Range& range) const { return false; }
};

// Asked for the object of a top-level window when a reader comes to it.
void SetAccessibleWindows(std::function<std::shared_ptr<AccessibleObject>(WindowId)> objectOf);
// An EVENT_OBJECT_ number and its object.
void TellAccessible(int event, const std::shared_ptr<AccessibleObject>& object);
bool IsReaderRunning(); // false: spare the trouble of making objects for events

}
