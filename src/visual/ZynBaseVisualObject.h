#pragma once
// Something that is drawn, hit and moved without a window of its own: gauges, charts, shapes, tiles. A control or a
// container shows it. Its rectangle, and every point that it is handed, are in the container's coordinates: client
// pixels of the owner window before scrolling, which is the container's business alone.

#include <map>
#include <vector>

#include "controls/ZynSplitBoxHelper.h"
#include "core/ZynBaseAccessibleObject.h"
#include "drawing/NoColor.h"
#include "graphics/ZynGraphicsManager.h"
#include "visual/ZynVisualDataObject.h"
#include "visual/ZynVisualEffect.h"

class CZynGestureConfig;
class CZynVisualContainer;
class CZynVisualScrollBar;

enum ZynDrawPass : DWORD {
    ZynDrawStatic = 1,  // what stays as values change
    ZynDrawDynamic = 2, // what moves: it may lie above all static parts
    ZynDrawBoth = 3,
};

// Where a point hits an object.
enum ZynVisualHit {
    ZynHitNothing = 0,
    ZynHitInside = 1,
    ZynHitMove = 2,
    ZynHitLeft = 10,
    ZynHitRight = 11,
    ZynHitTop = 12,
    ZynHitTopLeft = 13,
    ZynHitTopRight = 14,
    ZynHitBottom = 15,
    ZynHitBottomLeft = 16,
    ZynHitBottomRight = 17,
};

// What the user may not do with an object in edit mode.
enum ZynVisualEditOption : DWORD {
    ZynEditNoMove = 0x1,
    ZynEditNoHandles = 0x2,
    ZynEditKeepsShape = 0x4,  // width and height change by the same
    ZynEditMayTurnOver = 0x8, // an edge may pass the opposite one
    ZynEditNoKeyboard = 0x10,
    ZynEditNoLeftHandles = 0x20,
    ZynEditNoRightHandles = 0x40,
    ZynEditNoTopHandles = 0x80,
    ZynEditNoBottomHandles = 0x100,
};

enum ZynMouseButton { ZynMouseLeft = 0, ZynMouseRight = 1, ZynMouseMiddle = 2 };

class CZynBaseVisualObject : public CZynBaseAccessibleObject
{
    DECLARE_DYNAMIC(CZynBaseVisualObject)

public:
    // A constructor that takes a container ends with its AddObject(this): before that the object isn't whole yet.
    CZynBaseVisualObject();
    ~CZynBaseVisualObject() override;

    // How owners delete: a screen reader may keep the object longer, without window and container.
    static void Release(CZynBaseVisualObject* object);

    // --- Drawing

    virtual void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) = 0;
    virtual void OnDrawn() { SetDirty(FALSE); } // in all passes
    virtual void OnHidden() {}                  // instead of a drawing, while it is invisible
    virtual void DrawTrackers(CZynGraphicsManager* manager, const CZynBrush& outline, const CZynBrush& fill);
    virtual void SetDirty(BOOL dirty, BOOL redraw = FALSE);
    virtual void Redraw(); // at once, with what its effect and the lines along its edges need
    virtual void RedrawRect(const CZynRect& rect);
    CZynRect GetRedrawArea(CZynRect rect);                               // what it covers when it stands there
    virtual void PostRedraw(BOOL setDirty = TRUE);                       // the window draws it later
    virtual void Invalidate() { InvalidateRect(GetRedrawArea(m_rect)); } // many changes, one painting
    virtual void InvalidateRect(const CZynRect& rect);
    virtual void UpdateWindow();

    void SetFillBrush(const CZynBrush& brush, BOOL redraw = FALSE);
    virtual void OnFillBrushChanged() {}

    void SetEffect(const CZynVisualEffect& effect, BOOL redraw = FALSE);
    virtual double GetEffectSize(const CZynVisualEffect& effect);
    virtual CZynPoint GetEffectOffset(const CZynVisualEffect& effect);
    // For AddOffscreenLayer, which owns it; null where there is no effect.
    CZynEffectLayer* CreateEffectLayer(const CZynVisualEffect& effect, const CZynRect& rect, BOOL noOffset = FALSE);

    // --- Place

    virtual void SetRect(const CZynRect& rect, BOOL redraw = FALSE);
    virtual void OnAfterSetRect(const CZynRect& previous) {}
    virtual CZynSize GetMinSize() { return {}; }

    // Keeps the container's zoom; what an object has put into its ratio itself stays there.
    void ApplyZoom(const CZynSize& zoom);
    virtual void SetScaleRatio(const CZynSize& previous) {} // m_szScaleRatio has changed
    double GetScale() const;                                // the ratio, the mean of both where they differ
    // Multiplies the rectangle about (0, 0). Connectors scale their points, line ends and widths.
    virtual void Rescale(double sx, double sy, BOOL caps = TRUE, BOOL lineWidth = TRUE);
    virtual BOOL IsScalable() { return TRUE; }
    virtual void OnContainerZoom(double factor) {}
    BOOL RestoreUnscaledRect(); // what it was before the zoom, unless it has been moved since

    // Values are stored for 96 DPI; an object's lengths are for m_nDpi.
    static double ScaleDoubleByDpi(const CZynBaseVisualObject* object, double value);
    static int ScaleIntByDpi(const CZynBaseVisualObject* object, int value);

    // For what lies outside the container: child windows, messages, the mouse's own position.
    virtual void SetScrollOffset(const CZynPoint& offset) { m_ptScrollOffset = offset; }
    CZynPoint ToWindow(const CZynPoint& point) const { return CZynPoint(MirrorX(point.x), point.y) - m_ptScrollOffset; }
    CZynRect ToWindow(const CZynRect& rect) const;
    CZynPoint FromWindow(const CZynPoint& point) const;

    // --- Belonging

    virtual CWnd* SetOwnerWnd(CWnd* window, BOOL redraw = FALSE); // gives the previous one
    virtual void OnAddToContainer(CZynVisualContainer* container) {}
    virtual void SetContainerFlag(int flag) {}
    BOOL IsEditMode() const;
    virtual BOOL IsConnector() const { return FALSE; }
    virtual CZynBaseVisualObject* CreateCopy() const { return nullptr; }
    virtual void CopyFrom(const CZynBaseVisualObject& other);

    // --- Input

    virtual int HitTest(const CZynPoint& point);
    virtual double GetHitTolerance() const { return 0; }
    virtual BOOL IsTracking() const { return FALSE; }      // gets every move and the release, wherever the mouse is
    virtual BOOL HasFocusedChild() const { return FALSE; } // wants the Enter key before a dialog takes it

    virtual BOOL OnMouseDown(int button, const CZynPoint& point);
    virtual void OnMouseUp(int button, const CZynPoint& point) {}
    virtual void OnMouseMove(const CZynPoint& point) {}
    virtual void OnMouseMoveAux(const CZynPoint& screenPoint) {} // over the window's frame
    virtual BOOL OnMouseDblClick(int button, const CZynPoint& point);
    virtual BOOL OnMouseWheel(const CZynPoint& point, short delta) { return FALSE; }
    virtual BOOL OnSetCursor(const CZynPoint& point);
    virtual void OnCancelMode() {} // the mouse is no longer over the object: hover ends, a drag goes on
    virtual void OnMouseLeave() {} // the press is cancelled, the capture lost: a drag ends without result
    virtual BOOL OnKeyboardDown(UINT key, UINT repeat, UINT flags) { return FALSE; }
    virtual BOOL OnKeyboardUp(UINT key, UINT repeat, UINT flags) { return FALSE; }

    virtual BOOL GetToolTip(const CZynPoint& point, CString& text, CString& description) { return FALSE; }
    virtual COLORREF GetThemeColor(const CZynPoint& point, int kind) { return NoColor; } // 1 fill, 2 text, 3 line

    virtual BOOL GetGestureConfig(CZynGestureConfig& config) { return FALSE; }
    void UpdateGestureConfig(); // the answer has changed
    virtual BOOL OnGestureZoom(const CZynPoint& point, double factor) { return FALSE; }
    virtual BOOL OnGesturePan(const CZynPoint& from, const CZynPoint& to, CZynSize& overshoot) { return FALSE; }
    virtual BOOL OnGestureRotate(const CZynPoint& point, double radians) { return FALSE; }
    virtual BOOL OnGestureTwoFingerTap(const CZynPoint& point) { return FALSE; }
    virtual BOOL OnGesturePressAndTap(const CZynPoint& point, long delta) { return FALSE; }

    virtual void OnScroll(CZynVisualScrollBar* bar, double delta) {}
    // While a button is held over the rectangle, IsScrollPoint is called again and again. An empty one ends it.
    void SetAutoRepeat(const CZynRect& rect, int timerId, int option);
    virtual void IsScrollPoint(int timerId, const CZynPoint& point) {}

    // --- Selection, in edit mode

    virtual void SetSelected(BOOL select);
    virtual void CalcTrackers(const CZynRect& rect);
    virtual BOOL CanTrack() const { return TRUE; }
    static CZynRect MakeTrackerRect(const CZynPoint& point);

    // --- Pictures

    void DrawWhole(CZynGraphicsManager* manager, const CZynBrush& background);      // from the picture's corner
    HBITMAP CreateImage(CZynGraphicsManager* manager, const CZynBrush& background); // the caller's
    BOOL DrawOffscreen(CZynGraphicsManager* manager, CZynImage& target, const CZynBrush& background);
    BOOL CopyToClipboard(CZynGraphicsManager* manager, const CZynBrush& background);
    BOOL ExportToFile(const CString& path, CZynGraphicsManager* manager, const CZynBrush& background);
    // They delete the bitmap. The file's kind follows its name.
    static BOOL SaveBitmapToFile(HBITMAP bitmap, const CString& path);
    static BOOL CopyBitmapToClipboard(HBITMAP bitmap);

    // --- Values

    int AddData(CZynVisualDataObject* data); // the object's from now on
    double GetDataValue(int index) const;
    virtual BOOL SetValue(double value, int index = 0, UINT animationTime = 0, BOOL redraw = TRUE);
    virtual double GetValueSpan(int index) { return 0; } // 10,000 times the seconds that a time of 1 stands for
    virtual void OnAnimationValueChanged(CZynVisualDataObject* data) {}
    virtual void OnAnimationFinished(CZynVisualDataObject* data) {}
    virtual void OnValueChanged() {} // the window is there: its font may be read again
    virtual void StopAnimation();    // the window goes

    // --- Colour themes. State i belongs to theme i of the container. Overrides also change m_nCurrentState, last.

    virtual BOOL SetCurrentState(int state, BOOL redraw = FALSE);
    virtual int AddState(int from) { return m_effect.AddState(from); }
    virtual BOOL RemoveState(int state) { return m_effect.RemoveState(state, m_nCurrentState); }
    virtual void SaveCurrentState() { m_effect.SaveState(m_nCurrentState); }
    virtual void SetStatesCount(int count) { m_effect.SetStatesCount(count); }
    virtual int GetStatesCount() const { return 0; }
    virtual void EnableVisualManagerColors(BOOL enable, BOOL recursive = TRUE) {}

    // --- Changes of the system

    virtual BOOL IsSameDPI(UINT dpi) const { return dpi == m_nDpi; }
    virtual void OnChangeDPI(UINT dpi); // m_nDpi is still the old one
    virtual void OnChangeVisualManager() {}
    virtual void OnSysColorChange() {}
    virtual void OnSettingChange(UINT flags, LPCTSTR section) {}

    // --- Accessibility

    HRESULT get_accParent(IDispatch** parent) override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT HitTestAccChild(CPoint point, VARIANT* child) override;
    CWnd* GetParentWnd() const override { return m_pOwnerWnd; }
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    const CString& GetName() const { return m_strName; }

    // Mouse points of an object that is drawn mirrored in its own rectangle, or in the given one.
    double MirrorX(double x, const CZynRect& rect = CZynRect()) const;

    enum RtlMode { Plain = 0, Mirrored = 1, LikeContainer = 2 };

    int m_nId = 0;
    int m_nUserValue = 0;
    CString m_strName; // for screen readers
    BOOL m_bTranslateName = FALSE;

    BOOL m_bVisible = TRUE;
    BOOL m_bInteractive = FALSE; // reacts to the user
    BOOL m_bEnabled = TRUE;      // follows the window
    BOOL m_bAutoDestroy = TRUE;  // the container deletes it
    BOOL m_bDirty = TRUE;        // what was kept of its drawing is out of date
    BOOL m_bRedrawEnabled = TRUE;
    BOOL m_bCacheDrawing = FALSE; // keeps its static picture
    BOOL m_bSelected = FALSE;
    BOOL m_bHover = FALSE;
    BOOL m_bPrinting = FALSE;
    BOOL m_bPrintRestore = FALSE; // being put back after printing
    BOOL m_bScaling = FALSE;      // the rectangle is being scaled: the unscaled one stays known
    BOOL m_bDrawEffects = TRUE;
    BOOL m_bWideRedraw = FALSE;
    BOOL m_bDrawnMirrored = FALSE;
    int m_nRtlMode = LikeContainer;

    CZynRect m_rect;
    CZynRect m_rectUnscaled = UnknownRect();
    CZynRect m_rectTracker;             // what the handles stand around
    std::map<int, CZynRect> m_trackers; // by ZynVisualHit
    DWORD m_dwEditOptions = 0;          // ZynVisualEditOption
    CZynSize m_szRedrawMargin;
    CZynSize m_szScaleRatio{1, 1};
    CZynSize m_szZoom{1, 1};     // the container's
    double m_dblPendingZoom = 1; // of a new resolution, for the next painting
    CZynPoint m_ptScrollOffset;
    UINT m_nDpi; // that the rectangle is expressed in

    double m_dblOpacity = 1;
    CZynBrush m_brFill;
    CZynVisualEffect m_effect;
    CZynImage m_image;
    int m_nCurrentState = -1;
    int m_nAnimationType = CZynAnimationController::Cubic;

    CZynSplitBoxHelper m_splitBoxes; // beside a scroll bar of its own
    CZynRect m_rectAutoRepeat;
    int m_nAutoRepeatTimerId = 0;
    int m_nAutoRepeatOption = 0;

    CWnd* m_pOwnerWnd = nullptr;
    CZynVisualContainer* m_pContainer = nullptr;
    std::vector<CZynVisualDataObject*> m_arData; // owned; charts leave places empty

    static constexpr CZynRect UnknownRect() { return {-1, 0, -1, 0}; }

private:
    CZynVisualDataObject* GetData(int index) const; // null also for an empty place
    CRect GetPaintedArea(const CZynRect& rect) const;
    BOOL RedrawLayer();
    void DeleteData();
};
