#pragma once
// The one way out for what stands on a ribbon. References to it and to all that it holds are empty at once; the object
// itself may live on, as long as a screen reader holds it.

class CZynBaseRibbonElement;
class CZynRibbonCategory;
class CZynRibbonPanel;

namespace ribbon
{

// Null: nothing happens.
void Discard(CZynBaseRibbonElement* element);
void Discard(CZynRibbonPanel* panel);
void Discard(CZynRibbonCategory* category);

}
