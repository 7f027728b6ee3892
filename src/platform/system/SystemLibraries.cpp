// Functions that programs look up at run time, since some systems lack them.

#include "platform/com/Stream.h"
#include "platform/gdi/Gdi.h"
#include "platform/system/Modules.h"
#include "platform/user/Windows.h"

namespace platform
{

// The keys must match the exported Win32 names letter for letter; the compiler can't check a
// string against its function.
static const ModuleFunctions drawing(u"msimg32.dll",
                                     {{"AlphaBlend", &AlphaBlend}, {"TransparentBlt", &TransparentBlt}});
// Nothing in these lines uses the object after its construction, so that alone has to do the work.
static const ModuleFunctions windows(u"user32.dll", {{"SetLayeredWindowAttributes", &SetLayeredWindowAttributes},
                                                     {"UpdateLayeredWindow", &UpdateLayeredWindow},
                                                     {"TrackMouseEvent", &TrackMouseEvent}});
static const ModuleFunctions shell(u"shlwapi.dll", {{"SHCreateMemStream", &SHCreateMemStream}});

}
