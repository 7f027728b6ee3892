#pragma once
// Clicks on the elements of an object reach the window's owner as posted messages that name the element. An element
// that goes before they are read takes them back.

#include "platform/platform.h"

class CZynBaseVisualObject;

void PostClick(const CZynBaseVisualObject& object, UINT message, CObject* element); // wParam is the object's id
void TakeBackClicks(UINT message, const CObject* element);
// The same for other messages that point to something.
void TakeBackPosted(UINT message, LPARAM lParam);
