#pragma once
// The scroll bar of visual objects and containers. It has no window: its owner holds it by value, lays it out, hands it
// the mouse and has it draw itself. It may shrink to a thin line while the mouse is elsewhere.

#include <array>

#include "core/ZynBaseAccessibleObject.h"
#include "graphics/ZynBrush.h"
#include "graphics/ZynImage.h"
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
    void Complete(); // faces that nobody has chosen follow the normal one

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

    // For each layout: the length of the content and of what is seen of it, the rectangle, then the position.
    void SetHorizontal(BOOL horizontal) { m_bHorizontal = horizontal; }
    void SetRect(const CZynRect& rect);
    void Reset(); // not shown
    void RecalcThumb();
    // With notify the owner hears the difference, by OnScroll or OnScrollBar, and draws.
    void SetPos(double position, BOOL recalc, BOOL notify);
    double GetPage() const;
    double GetMaxPos() const;

    void SetStyle(int style);
    void EnableAutoHide(BOOL enable);
    BOOL IsAutoHideActive() const;
    BOOL IsCollapsed() const { return m_bCollapsed; }
    BOOL IsShown() const { return m_rect.Width() > 0 && m_rect.Height() > 0; }
    BOOL CanScroll() const { return IsShown() && GetMaxPos() > 0; }
    const CZynRect& GetRect() const { return m_rect; }
    const CZynRect& GetThumbRect() const { return m_rectThumb; }
    const CZynRect& GetButtonRect(BOOL next) const { return next ? m_rectNext : m_rectPrevious; }
    BOOL IsPressed() const { return m_pressed != NoPart; }
    void RedrawRect(const CZynRect* rect = nullptr); // null: all of it

    virtual void OnDraw(CZynGraphicsManager* manager);
    void DrawCorner(CZynGraphicsManager* manager, const CZynRect& rect); // between two bars
    CZynBrush GetBackgroundBrush() const;                                // below the thin line
    virtual BOOL OnMouseDown(const CZynPoint& point);
    virtual BOOL OnMouseMove(const CZynPoint& point); // TRUE: it looks different now
    virtual BOOL DragThumbTo(const CZynPoint& point);
    virtual void Step(BOOL next);
    virtual void OnMouseUp(); // at m_ptRelease
    virtual void OnMouseLeave();
    virtual void OnChangeVisualManager();
    BOOL DragThumb(const CZynPoint& from, const CZynPoint& to); // of a finger
    // A finger moves the thumb or the content. FALSE: there is nothing to scroll.
    BOOL Pan(const CZynPoint& from, const CZynPoint& to, CZynSize& overshoot);

    // The bar is child 0, the previous button 1, the thumb 2, the next button 3.
    HRESULT get_accParent(IDispatch** parent) override;
    LONG GetAccChildCount() override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;
    CWnd* GetParentWnd() const override { return GetOwnerWnd(); }
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    BOOL OnSetAccData(LONG child) override;

    double m_dblTotal = 0;
    double m_dblPage = 0; // 0: as long as the bar
    double m_dblPosition = 0;
    double m_dblLineStep = 0; // 0: a part of the page
    CZynPoint m_ptRelease;
    int m_nStyle = Squared;
    BOOL m_bFollowGlobal = TRUE; // hides like all scroll bars of the program
    BOOL m_bAutoHide;
    BOOL m_bRtlOwner = FALSE;        // the content begins at the left all the same
    BOOL m_bPaintBackground = FALSE; // in a window's frame, where nothing lies below it
    CZynVisualScrollBarColors m_colors;

private:
    enum Part { NoPart, Previous, Thumb, Next };

    CZynRect GetPartRect(int part) const;
    CZynRect MirrorRect(const CZynRect& rect) const;
    CZynRect GetWindowRect(const CZynRect& rect) const;
    Part PartAt(const CZynPoint& point) const; // not the track
    double Along(const CZynPoint& point) const;
    double GetTrackLength() const;
    void ScrollTo(double position);
    void SetAutoRepeat(const CZynRect& rect, int timerId);
    void SetHot(Part part);

    BOOL CanDrawThemed() const;
    void DrawCollapsed(CZynGraphicsManager* manager);
    BOOL DrawThemed(CZynGraphicsManager* manager);
    void DrawOwn(CZynGraphicsManager* manager, int style, CZynVisualScrollBarColors& colors);
    void DrawArrow(CZynGraphicsManager* manager, BOOL next, const CZynBrush& brush);

    void SetCollapsed(BOOL collapsed);
    void StartAutoHideTimer();
    void StopAutoHideTimer();
    static void CALLBACK AutoHideTimerProc(HWND, UINT, UINT_PTR id, DWORD);

    BOOL m_bHorizontal = TRUE;
    BOOL m_bMirrored = FALSE; // the window runs from right to left
    CZynBaseVisualObject* m_pOwnerObject = nullptr;
    CZynVisualContainer* m_pOwnerContainer = nullptr;
    CZynRect m_rect, m_rectTrack, m_rectThumb, m_rectPrevious, m_rectNext;
    double m_dragOffset = 0; // of the mouse from the thumb's start
    Part m_pressed = NoPart;
    Part m_hot = NoPart;
    BOOL m_bMouseInside = FALSE;
    BOOL m_bCollapsed;
    UINT_PTR m_timer = 0;
    CZynImage m_picture; // as the theme drew it; null once something has changed
    CZynImage m_corner;
};
