#pragma once
// An item that stands for several: it knows their numbers and the rectangle around them.

#include "diagram/ZynDiagramVisualObject.h"

class CZynDiagramGroupObject : public CZynDiagramVisualObject
{
    DECLARE_DYNCREATE(CZynDiagramGroupObject)

public:
    void GetCustomProps(CString& name, CString&) override { name = u"CZynDiagramGroupObject"; }

    std::vector<CZynDiagramItemId> m_members; // items and connectors
    CZynRect m_rectGroup;
};
