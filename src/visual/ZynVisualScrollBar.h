#pragma once
// The scroll bar of visual objects and containers. It has no window: its owner holds it by value, lays it out, hands it
// the mouse and has it draw itself. It may shrink to a thin line while the mouse is elsewhere.

#include <array>

#include "core/ZynBaseAccessibleObject.h"
#include "graphics/ZynBrush.h"
#include "graphics/ZynRect.h"

class CZynBaseVisualObject;
class CZynGraphicsManager;
class CZynVisualContainer;

struct CZynVisualScrollBarColors {
    enum Role {
        Track,
        Outline, // and glyphs
        Face,    // of thumb and buttons
        FacePressed,
        FaceHot,
        CollapsedTrack,
        CollapsedThumb,
        FlatTrack,
        FlatFace,
        FlatFacePressed,
        FlatFaceHot,
        RoleCount
    };

    // Made from a colour. An empty one stands for the system's colours or for fixed greys.
    CZynVisualScrollBarColors(const CZynColor& color = {}, BOOL systemColors = FALSE);

    std::array<CZynBrush, RoleCount> brushes;
};

class CZynVisualScrollBar : public CZynBaseAccessibleObject
{
public:
    enum Style { Squared, Rounded, Flat, FlatRounded, Themed };
    enum AutoRepeat { PreviousButton = 1001, NextButton = 1002 }; // a held arrow's timer at the owner

    CZynVisualScrollBar();
    ~CZynVisualScrollBar() override;

    void SetOwnerObject(CZynBaseVisualObject* object) { m_pOwnerObject = object; }
    void SetOwnerContainer(CZynVisualContainer* container) { m_pOwnerContainer = container; }
    CWnd* GetOwnerWnd() const;

    void SetHorizontal(BOOL horizontal) { m_bHorizontal = horizontal; }
    void SetRect(const CZynRect& rect); // after m_dblTotal
    void Reset();                       // not shown
    void RecalcThumb();
    void SetPos(double position, BOOL recalc, BOOL notify); // the owner hears the difference and draws
    double GetMaxPos() const;
    void SetStyle(int style);
    void EnableAutoHide(BOOL enable);
    BOOL IsAutoHideActive() const;
    BOOL IsShown() const { return m_rect.Width() > 0 && m_rect.Height() > 0; }
    const CZynRect& GetRect() const { return m_rect; }
    const CZynRect& GetThumbRect() const { return m_rectThumb; }
    const CZynRect& GetButtonRect(BOOL next) const { return next ? m_rectNext : m_rectPrevious; }
    BOOL IsPressed() const { return m_bThumbPressed || m_bPreviousPressed || m_bNextPressed; }
    BOOL IsCollapsed() const { return m_bCollapsed; }
    double MirrorX(double x) const;
    void RedrawRect(const CZynRect* rect = nullptr); // null: all of it

    virtual void OnDraw(CZynGraphicsManager* manager);
    virtual BOOL OnMouseDown(const CZynPoint& point);
    virtual BOOL OnMouseMove(const CZynPoint& point); // TRUE: it looks different now
    virtual BOOL DragThumbTo(const CZynPoint& point);
    virtual void Step(BOOL next);
    virtual void OnMouseUp(); // at m_ptRelease
    virtual void OnMouseLeave();
    virtual void OnChangeVisualManager();
    BOOL DragThumb(const CZynPoint& from, const CZynPoint& to); // of a finger

    double m_dblTotal = 0; // the content's length
    double m_dblPosition = 0;
    double m_dblLineStep = 0; // 0: a usual one
    CZynPoint m_ptRelease;
    int m_nStyle = Squared;
    BOOL m_bFollowGlobal = TRUE; // hides like all scroll bars of the program
    BOOL m_bAutoHide;
    BOOL m_bRtlOwner = FALSE;
    BOOL m_bPaintBackground = FALSE; // in a window's frame, where nothing lies below it
    CZynVisualScrollBarColors m_colors;

private:
    BOOL m_bHorizontal = TRUE;
    BOOL m_bMirrored = FALSE;
    CZynBaseVisualObject* m_pOwnerObject = nullptr;
    CZynVisualContainer* m_pOwnerContainer = nullptr;
    CZynRect m_rect, m_rectTrack, m_rectThumb, m_rectPrevious, m_rectNext;
    CZynPoint m_ptDrag;
    BOOL m_bThumbPressed = FALSE, m_bPreviousPressed = FALSE, m_bNextPressed = FALSE;
    BOOL m_bThumbHot = FALSE, m_bPreviousHot = FALSE, m_bNextHot = FALSE;
    BOOL m_bMouseInside = FALSE;
    BOOL m_bCollapsed;
};
