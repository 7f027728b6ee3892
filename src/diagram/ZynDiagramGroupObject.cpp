/*
 * Registers the group item, which otherwise only holds data, for creation at run time.
 */
#include "diagram/ZynDiagramGroupObject.h"

IMPLEMENT_DYNCREATE(CZynDiagramGroupObject, CZynDiagramVisualObject)
