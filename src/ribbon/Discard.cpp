/*
 * Has an element, panel or category give up first and releases it as an accessible object after
 * that, through one template behind the three overloads.
 */
#include "ribbon/Discard.h"

#include "ribbon/ZynRibbonCategory.h"

namespace ribbon
{

namespace
{

template <class Object>
void GiveUpAndRelease(Object* object)
{
    if (!object)
        return;
    object->GiveUp();
    CZynBaseAccessibleObject::ReleaseAccessibleObject(object);
}

}

void Discard(CZynBaseRibbonElement* element)
{
    GiveUpAndRelease(element);
}

void Discard(CZynRibbonPanel* panel)
{
    GiveUpAndRelease(panel);
}

void Discard(CZynRibbonCategory* category)
{
    GiveUpAndRelease(category);
}

}
