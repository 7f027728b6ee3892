#pragma once
// How the parts of a diagram name one another: by number, never by pointer, so that each of them can go at any time.

#include "visual/ZynBaseVisualObject.h"

struct CZynDiagramItemId {
    enum Kind { Item = 0, Connector = 1 };

    int id = -1; // none
    int kind = Item;

    bool operator==(const CZynDiagramItemId&) const = default;
};

// An anchor is a place of an item where connectors end. It has the number of the handle that stands there
// (ZynVisualHit); these are no handles of a rectangle.
enum ZynDiagramAnchor : UINT {
    ZynAnchorNone = 0,
    ZynAnchorCenter = ZynHitInside,
    ZynAnchorFirstPoint = ZynHitTopLeft, // of a connector
    ZynAnchorLastPoint = ZynHitBottomRight,
    ZynAnchorElbow = 23,
    ZynAnchorFurther = 32, // the points between a connector's ends; two for each row of a table
};

// A point of a connector: it follows an anchor, or it is free.
struct CZynDiagramConnectionPoint {
    CZynDiagramConnectionPoint() = default;
    CZynDiagramConnectionPoint(const CZynPoint& point) : point(point) {}
    CZynDiagramConnectionPoint(const CZynDiagramItemId& item, UINT anchor, const CZynPoint& point)
        : item(item), anchor(anchor), point(point)
    {
    }

    BOOL IsAttached() const { return item.id >= 0; }
    bool operator==(const CZynDiagramConnectionPoint& other) const
    {
        return item == other.item && anchor == other.anchor && (IsAttached() || point == other.point);
    }

    CZynDiagramItemId item;
    UINT anchor = ZynAnchorNone;
    CZynPoint point; // where it is while it is free, and once its item has gone
};

// What an item knows of a connector's end.
struct CZynDiagramConnectionRef {
    UINT anchor = ZynAnchorNone;
    CZynDiagramItemId connector;

    bool operator==(const CZynDiagramConnectionRef&) const = default;
};
