/*
 * Declares the setup of accessibility and the lookup of a window's accessible root.
 */
#pragma once
class QAccessibleInterface;

namespace platform::host
{

class ScreenWindow;

void InstallAccessibility();
QAccessibleInterface* AccessibleRootOf(ScreenWindow& window);

}
