#pragma once
class QGuiApplication;

namespace platform::host
{

// The toolkit's application object, made at the first need and never deleted.
QGuiApplication& Application();

}
