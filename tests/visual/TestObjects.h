/*
 * Provides a visual object that records its mouse calls and counts its static drawings, and
 * controls that host one such object. A control makes its object in CreateHostedObject, and the
 * object's fields are public, so that a test can set how it answers the mouse and read in which
 * order the calls came.
 */
#pragma once
// Visual objects that show what happens to them.

#include <string>

#include "visual/ZynVisualCtrl.h"

namespace test
{

// Fills as much of its rectangle as its value says; grey where nothing is.
class Bar : public CZynBaseVisualObject
{
public:
    Bar() { AddData(new CZynVisualDataObject); }

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override
    {
        if (passes & ZynDrawStatic) {
            ++drawn;
            manager->FillRectangle(m_rect, CZynBrush(CZynColor(RGB(200, 200, 200))));
        }
        if (passes & ZynDrawDynamic) {
            CZynRect part = m_rect;
            // 100 fills the whole width: a shown value of 25 in a bar of 200 gives 50. An
            // animation is visible, since this is the shown value.
            part.right = part.left + m_rect.Width() * m_arData[0]->GetShownValue() / 100;
            manager->FillRectangle(part, CZynBrush(color));
        }
    }
    CZynBaseVisualObject* CreateCopy() const override
    {
        // The copy takes the base's state and the colour; its record and its counter start anew.
        auto* copy = new Bar;
        copy->CopyFrom(*this);
        copy->color = color;
        return copy;
    }
    double GetValueSpan(int) override { return 100; }
    BOOL IsTracking() const override { return isPressed; }
    BOOL OnMouseDown(int button, const CZynPoint& point) override
    {
        said += "down ";
        // A press that is refused doesn't start tracking, as IsTracking returns this flag.
        isPressed = takesMouse;
        return takesMouse;
    }
    void OnMouseUp(int, const CZynPoint&) override
    {
        said += "up ";
        isPressed = FALSE;
    }
    void OnMouseMove(const CZynPoint& point) override { lastMove = point; }
    void OnCancelMode() override { said += "out "; }
    void OnMouseLeave() override
    {
        said += "cancelled ";
        isPressed = FALSE;
    }

    CZynColor color{RGB(255, 0, 0)};
    BOOL takesMouse = TRUE;
    BOOL isPressed = FALSE;
    CZynPoint lastMove;
    std::string said;
    int drawn = 0;
};

// A window for one object of a kind.
template <class Object>
class Hosting : public CZynVisualCtrl
{
protected:
    CZynBaseVisualObject* CreateHostedObject() override { return new Object; }
};

class BarCtrl : public CZynVisualCtrl
{
public:
    // The cast holds because CreateHostedObject below makes a Bar and nothing else.
    Bar& GetBar() { return *static_cast<Bar*>(GetHostedObject()); }

protected:
    CZynBaseVisualObject* CreateHostedObject() override { return new Bar; }
};

}
