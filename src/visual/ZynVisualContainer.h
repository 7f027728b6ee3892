#pragma once
// Visual objects in one window, the first at the bottom: shown, scrolled and zoomed together, and in edit mode
// selected, moved, sized and drawn by the user. Everything of the container itself is in the window's client
// coordinates; only here are they turned into those of the objects, which don't know that they are scrolled.

#include <vector>

#include "controls/ZynSplitBoxHelper.h"
#include "core/WeakRef.h"
#include "core/ZynBaseAccessibleObject.h"
#include "graphics/ZynGraphicsManager.h"
#include "visual/ZynVisualScrollBar.h"

class CZynBaseVisualObject;
class CZynGestureConfig;
class CZynVisualContainerLayout;
class CZynVisualContainerXML;
class CZynWndHostVisualObject;

struct CZynVisualContainerColorTheme {
    CString name;
    CZynBrush outline, fill;
    CZynVisualScrollBarColors scrollBars;
};

// How objects are edited.
enum ZynContainerEditOption : UINT {
    ZynEditSingleSelection = 0x1,
    ZynEditGrid = 0x2,
    ZynEditArrowKeys = 0x4,   // move the selected objects
    ZynEditEatsKeys = 0x8,    // objects get none
    ZynEditCopyByCtrl = 0x10, // Ctrl at the end of a move leaves the object and adds a copy
    ZynEditSnapToGrid = 0x20, // each object by itself
};

class CZynVisualContainer : public CZynBaseAccessibleObject
{
    DECLARE_DYNCREATE(CZynVisualContainer)

public:
    explicit CZynVisualContainer(CWnd* ownerWnd = nullptr);
    ~CZynVisualContainer() override;

    // --- Objects

    BOOL AddObject(CZynBaseVisualObject* object, BOOL autoDestroy = TRUE)
    {
        return InsertObject(object, -1, autoDestroy);
    }
    // -1: on top, connectors at the bottom.
    BOOL InsertObject(CZynBaseVisualObject* object, int index, BOOL autoDestroy);
    // The only way out. Without release the object stays the caller's.
    void RemoveObject(CZynBaseVisualObject* object, BOOL release = TRUE);
    virtual void RemoveAll();
    virtual void RemoveSelected();
    int GetCount() const { return int(m_arObjects.size()); }
    CZynBaseVisualObject* GetAt(int index) const;
    int IndexOf(const CZynBaseVisualObject* object) const;
    CZynBaseVisualObject* FindByID(int id) const;
    CZynRect GetObjectsBounds(BOOL visibleOnly) const;
    virtual void OnAddObject(CZynBaseVisualObject* object);
    virtual BOOL CreateObjectCopy(CZynBaseVisualObject* object, const CZynRect& rect);
    // Creates the window of an object that hosts one; FALSE: the object has none.
    virtual BOOL CreateObjectWnd(CZynWndHostVisualObject* object, CWnd* window, const CRect& rect, UINT id,
                                 CWnd* parent);

    // --- Host

    virtual CWnd* SetOwnerWnd(CWnd* window, BOOL redraw = FALSE); // gives the previous one
    CWnd* GetParentWnd() const override { return m_pOwnerWnd; }
    virtual void OnAfterCreateWnd() {}
    void StopAnimations();                  // before it
    virtual void OnCleanUp() {}             // the window goes
    virtual void OnObjectCreated(int id) {} // the list or grid with this id has changed an item
    virtual void SetObjectsFlag(BOOL enabled);
    void EnableControlTranslation(BOOL enable);
    void SetRect(const CZynRect& rect, BOOL moveObjects, BOOL redraw);
    void SetDirty(BOOL dirty);
    BOOL IsDirty() const;
    double MirrorX(double x, const CZynRect& rect = CZynRect()) const; // of the mouse, while all is drawn mirrored
    void SetContainerFlag(int flag);                                   // 1: texts of diagrams follow the zoom
    int GetContainerFlag() const { return m_nContainerFlag; }
    void DeclareDpi(UINT dpi); // what the rectangles are expressed in; scales nothing
    virtual void OnChangeDPI(UINT dpi);
    virtual void OnSettingChange(UINT flags, LPCTSTR section);
    virtual void OnSysColorChange();
    virtual void OnChangeVisualManager();

    // --- Drawing

    virtual void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip);
    virtual void DrawObjects(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes,
                             const CZynPoint& scrollOffset);
    virtual void OnDrawBackground(CZynGraphicsManager* manager);
    virtual void OnDrawGrid(CZynGraphicsManager* manager);
    virtual void OnDrawSelection(CZynGraphicsManager* manager);
    virtual void OnDrawRubberBand(CZynGraphicsManager* manager, const CZynRect& rect); // in the window, like the border
    virtual void OnDrawBorder(CZynGraphicsManager* manager);
    virtual void Redraw();                         // at once
    virtual void RedrawRect(const CZynRect& rect); // in the window
    void InvalidateContent(const CZynRect& rect);  // soon; in the coordinates of the objects
    void SetDrawDynamicObjectsOnTop(BOOL enable);
    void DropCachedContent() { m_cache.Destroy(); } // an object stands elsewhere

    // --- Input, in the window

    virtual CZynBaseVisualObject* GetObjectAt(const CPoint& point);
    virtual BOOL OnMouseDown(int button, const CZynPoint& point);
    virtual void OnMouseUp(int button, const CZynPoint& point);
    virtual void OnMouseMove(const CZynPoint& point);
    virtual BOOL OnMouseDblClick(int button, const CZynPoint& point);
    virtual BOOL OnMouseWheel(const CZynPoint& point, short delta);
    virtual void OnCancelMode(); // the mouse is no longer over the window: hover ends, a drag goes on
    virtual void OnMouseLeave(); // the press is cancelled: nothing was dragged
    virtual BOOL OnSetCursor(const CZynPoint& point);
    virtual BOOL OnKeyboardDown(UINT key, UINT repeat, UINT flags);
    virtual BOOL OnKeyboardUp(UINT key, UINT repeat, UINT flags);
    virtual BOOL HasFocusedChild() { return FALSE; } // wants the Enter key before a dialog takes it
    BOOL HasKeyboard() const { return m_pKeyboard || m_bEditMode; }
    virtual BOOL GetToolTip(const CZynPoint& point, CString& text, CString& description);
    virtual COLORREF GetThemeColorAt(const CZynPoint& point, int kind);

    // While a button is held over the rectangle, OnAutoRepeat is called again and again. An empty one ends it.
    void SetAutoRepeat(const CZynRect& rect, int timerId, int option);
    int GetAutoRepeatTimerId() const;
    CZynRect GetAutoRepeatRect() const;
    int GetAutoRepeatOption() const { return m_nAutoRepeatOption; }
    virtual void OnAutoRepeat(int timerId, const CZynPoint& point);

    virtual BOOL GetGestureConfig(CZynGestureConfig& config) { return FALSE; }
    virtual BOOL OnGestureZoom(const CZynPoint& point, double factor);
    virtual BOOL OnGesturePan(const CZynPoint& from, const CZynPoint& to, CZynSize& overshoot);
    virtual BOOL OnGestureRotate(const CZynPoint& point, double radians);
    virtual BOOL OnGestureTwoFingerTap(const CZynPoint& point);
    virtual BOOL OnGesturePressAndTap(const CZynPoint& point, long delta);

    // --- Scroll bars in the window's frame, where no hosted window covers them. Points in client coordinates.

    virtual void GetNcMargins(CZynRect& margins);
    virtual void OnNcPaint(CZynGraphicsManager* manager, const CZynRect& windowRect);
    virtual void OnNcMouseMove(const CZynPoint& screenPoint);
    virtual BOOL OnNcMouseDown(int button, const CZynPoint& point);
    virtual void OnNcMouseUp(int button, const CZynPoint& point);
    virtual BOOL OnNcMouseDblClick(int button, const CZynPoint& point);

    // --- Editing

    void SetEditMode(BOOL edit, UINT options);           // ZynContainerEditOption
    void Select(CZynBaseVisualObject* object, BOOL add); // add: one that is selected already is taken out
    const std::vector<CZynBaseVisualObject*>& GetSelection() const { return m_selection; } // in the order of selecting
    CZynBaseVisualObject* GetSelected(int index) const;
    virtual void ClearSelection(BOOL updateNow);
    virtual void RemoveFromSelection(CZynBaseVisualObject* object);
    virtual void OnSelChanged();
    virtual CZynBaseVisualObject* CreateNewObject(const CZynPoint& point) { return nullptr; } // that the user draws
    virtual BOOL ValidateNewObject(CZynBaseVisualObject* object, const CZynRect& rect) { return TRUE; }
    virtual void MoveTrackers(double x, double y);
    virtual void OnPlaced() {} // objects stand elsewhere, all of them
    virtual void NotifyParent(BOOL afterMove, BOOL changed);
    BOOL IsTracking() const { return m_ptTrackingStart != NoPoint(); }

    // --- Layout, scrolling, zoom

    virtual void RecalcLayout();            // objects and scroll bars
    virtual void AdjustLayout(BOOL redraw); // scroll bars
    void RequestLayout();                   // before the next painting
    void EnsureLayout();                    // now, if it was requested
    void EnableLayout(BOOL enable);
    void EnableScrollBars(BOOL enable, const CZynVisualScrollBarColors* colors = nullptr, int style = 0);
    void EnableScrollBarsAutoHide(BOOL autoHide);
    BOOL HasAutoHideScrollBars() const { return m_barVert.IsAutoHideActive() && m_barHorz.IsAutoHideActive(); }
    virtual void ScrollBy(const CZynPoint& offset, BOOL updateObjects, BOOL redraw);
    void ScrollTo(const CZynPoint& position, BOOL redraw);
    virtual void OnScrollBar(CZynVisualScrollBar* bar, double delta);
    void SetScaleRatio(const CZynSize& ratio); // what is added later grows with it
    virtual void OnScaleRatioChanged(const CZynSize& previous);
    double GetZoom() const; // the ratio, the mean of both where they differ
    CZynSize GetGridSize() const;

    // --- Colours

    virtual int AddColorTheme(int base, LPCTSTR name); // the first one makes a theme of the present look, too
    virtual BOOL RemoveColorTheme(int index);
    virtual BOOL SetColorTheme(int index, BOOL redraw);
    virtual BOOL SetColorThemeByName(LPCTSTR name, BOOL redraw);
    void UpdateCurrentColorTheme(); // from what is shown
    void EnableVisualManagerColors(BOOL enable, BOOL redraw, BOOL applyToObjects);
    void SetFillBrush(const CZynBrush& brush) { m_brFill = brush; }
    void SetOutlineBrush(const CZynBrush& brush) { m_brOutline = brush; }

    // --- Descriptions. Loading adds to what is there; FALSE leaves it as it was.

    virtual BOOL LoadFromResource(LPCTSTR name, HINSTANCE module = nullptr);
    virtual BOOL LoadFromResourceId(UINT id, HINSTANCE module = nullptr);
    virtual BOOL LoadFromFile(LPCTSTR path);
    virtual BOOL LoadFromBuffer(LPCTSTR text); // leaves out names that it doesn't know
    virtual BOOL SaveToXML(LPCTSTR path);      // pictures by their path or resource
    BOOL SaveToBuffer(CString& text);
    virtual BOOL ApplyXML(CZynVisualContainerXML& description);

    // --- Pictures; the whole content or what is seen of it

    CZynSize GetPictureSize(BOOL wholeContent);
    void DrawPicture(CZynGraphicsManager* manager, BOOL wholeContent, const CZynBrush& background);
    HBITMAP CreateBitmap(CZynGraphicsManager* manager, BOOL wholeContent, const CZynBrush& background); // the caller's
    BOOL CopyToClipboard(CZynGraphicsManager* manager, BOOL wholeContent, const CZynBrush& background);
    BOOL ExportToFile(const CString& path, CZynGraphicsManager* manager, BOOL wholeContent,
                      const CZynBrush& background);

    CWnd* m_pOwnerWnd;
    CZynRect m_rect;
    CZynSize m_szScaleRatio{1, 1};
    UINT m_nRatioDpi = 0; // the resolution that this ratio makes up for; 0: its objects do it themselves
    CZynPoint m_ptScrollOffset;
    UINT m_nDpi; // that the objects' rectangles are expressed in
    UINT m_nXmlSaveOptions = 31;
    int m_nCurrentTheme = -1;
    int m_nTrackingHitCode = 0; // of the handle that is dragged; 0: a rubber band or a new object
    UINT m_nEditOptions = 0;

    BOOL m_bEditMode = FALSE;
    BOOL m_bInsertMode = FALSE;    // the next press draws a new object
    BOOL m_bSelectedFirst = FALSE; // selected objects are hit before others
    BOOL m_bScrollBars = FALSE;
    BOOL m_bNcScrollBars = FALSE; // they stand in the window's frame
    BOOL m_bDynamicOnTop = TRUE;  // pointers lie above all dials
    BOOL m_bCacheContent = FALSE; // what stands still is kept as one picture
    BOOL m_bVisualManagerColors = FALSE;
    BOOL m_bDeferDpiZoom = FALSE; // objects added later are scaled by the next painting
    BOOL m_bRescaleOnDpiChange = TRUE;
    BOOL m_bPrinting = FALSE;
    BOOL m_bPrintRestore = FALSE;
    BOOL m_bExporting = FALSE;
    BOOL m_bLoading = FALSE;
    BOOL m_bChangingDpi = FALSE;
    BOOL m_bRedrawEnabled = TRUE;
    BOOL m_bDrawEffects = TRUE;
    BOOL m_bRightToLeft = FALSE;     // all is drawn mirrored in windows that run from right to left
    BOOL m_bDrawingMirrored = FALSE; // since the last painting

    BOOL m_bZoomByWheel = FALSE; // with Ctrl
    double m_dblMinZoom = 0.01;
    double m_dblMaxZoom = 4;
    BOOL m_bScaleBackground = TRUE; // gradients and pictures follow the zoom

    CZynBrush m_brFill;
    CZynBrush m_brUnderlay; // below the other
    CZynBrush m_brOutline;
    CZynBrush m_brSelectionFill;
    CZynBrush m_brSelectionOutline;
    CZynBrush m_brGridLine;
    CZynBrush m_brGridDot;
    CZynSize m_szGrid{10, 10};
    BOOL m_bGridScalesByDpi = FALSE;
    BOOL m_bGridDots = FALSE;

    // Around whatever gives objects their places. Only when the outermost one ends the window's owner is told, as it
    // may then remove them.
    class Placing
    {
    public:
        explicit Placing(CZynVisualContainer* container); // null: there is nothing to tell
        ~Placing();
        Placing(const Placing&) = delete;

    private:
        const WeakRef<CZynVisualContainer> m_container;
    };

    static constexpr CZynPoint NoPoint() { return {-1, -1, 0}; }
    CZynPoint m_ptTrackingStart = NoPoint(); // none: nothing is dragged
    CZynPoint m_ptTracking = NoPoint();
    CZynPoint m_ptMouseDown = NoPoint();

    CZynVisualContainerLayout* m_pLayout = nullptr; // owned
    CZynVisualScrollBar m_barVert;
    CZynVisualScrollBar m_barHorz;
    CZynSplitBoxHelper m_splitBoxes; // of a splitter round the window
    std::vector<CZynVisualContainerColorTheme> m_themes;

    // --- Accessibility: the objects are the children 1, 2, 3..., the two scroll bars the last ones

    HRESULT get_accParent(IDispatch** parent) override;
    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** childObject) override;
    HRESULT accSelect(LONG flags, VARIANT child) override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT HitTestAccChild(CPoint point, VARIANT* child) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    BOOL OnSetAccData(LONG child) override;

protected:
    CZynPoint ToContent(const CZynPoint& point) const { return point + m_ptScrollOffset; }
    CZynRect ToContentRect(const CZynRect& rect) const { return {ToContent(rect.TopLeft()), rect.Size()}; }
    // For an object that may be drawn mirrored in its own rectangle. In edit mode that counts, not what is in it.
    CZynPoint ToObject(const CZynBaseVisualObject& object, const CZynPoint& point) const;
    BOOL IsObject(const CZynBaseVisualObject* object) const { return IndexOf(object) >= 0; }
    void SendToOwner(UINT message, WPARAM wParam = 0); // lParam is the container

    std::vector<CZynBaseVisualObject*> m_arObjects;
    std::vector<CZynBaseVisualObject*> m_selection;
    CZynBaseVisualObject* m_pInserted = nullptr; // being drawn by the user
    CZynBaseVisualObject* m_pPressed = nullptr;  // has taken a button
    CZynBaseVisualObject* m_pKeyboard = nullptr; // took the last one: keys are for it
    int m_nContainerFlag = 1;

private:
    // Drawing
    void ApplyPendingZoom();
    void DrawContent(CZynGraphicsManager* manager, const CZynRect& clip);
    BOOL DrawFromCache(CZynGraphicsManager* manager);
    void DrawScrollBars(CZynGraphicsManager* manager, const CZynRect& clip);
    CZynRect GetRubberBand() const; // empty while there is none
    void RefreshFrame();

    // Editing
    BOOL OnEditMouseDown(int button, const CZynPoint& point, CZynBaseVisualObject* object);
    void OnEditMouseMove(const CZynPoint& point);
    void OnEditMouseUp();
    BOOL ScrollWhileTracking(const CZynPoint& point);
    BOOL SelectBand(const CZynRect& band);
    BOOL FinishInserting(CZynRect rect);
    void FinishMove();
    BOOL MoveObject(CZynBaseVisualObject* object, BOOL copy);
    void PlaceObject(CZynBaseVisualObject* object, const CZynRect& rect);
    void InvalidateObject(CZynBaseVisualObject* object);
    void EndTracking();
    void InvalidateTrackers();
    BOOL SnapToGrid(CZynRect& rect) const;
    BOOL OnEditKey(UINT key);
    BOOL MoveSelectionBy(double dx, double dy, BOOL sizes);
    std::vector<CZynBaseVisualObject*> GetMovedSelection() const;
    CZynSize GetDragThreshold() const;

    // Layout
    void AdoptDpi(CZynBaseVisualObject& object);
    CZynSize GetContentSize() const;
    void MoveObjects(const CZynPoint& offset);

    // Colours
    void StoreColorTheme(CZynVisualContainerColorTheme& theme) const;
    void ApplyColorTheme(const CZynVisualContainerColorTheme& theme);

    int m_nPlacing = 0;
    CZynRect m_rectCorner; // between the two scroll bars
    CZynImage m_cache;
    std::vector<const CZynBaseVisualObject*> m_cachedObjects; // what was visible then; only compared
    CZynRect m_rectAutoRepeat;
    int m_nAutoRepeatTimerId = 0;
    int m_nAutoRepeatOption = 0;
    BOOL m_bLayoutRequested = FALSE;
    BOOL m_bPendingZoom = FALSE;
    BOOL m_bDragging = FALSE; // the mouse has left the place of the press
    CZynRect m_frameMargins;  // for the bars, as the window's frame has them now
};
