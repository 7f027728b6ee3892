#pragma once
// A place in a diagram where connectors meet without an item: its middle is its only anchor.

#include "diagram/ZynDiagramVisualObject.h"

class CZynDiagramAnchorPointObject : public CZynDiagramVisualObject
{
    DECLARE_DYNCREATE(CZynDiagramAnchorPointObject)

public:
    void RecalcAnchorPoints() override;
    void GetCustomProps(CString& name, CString&) override { name = u"CZynDiagramAnchorPointObject"; }
};
