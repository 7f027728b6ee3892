#pragma once
// The window that shows a visual object or a container of them. It owns the graphics manager that draws, turns messages
// into calls, shows tips and prints. Derived controls only say what is shown.

#include <memory>

#include "core/ZynGestures.h"
#include "drawing/NoColor.h"
#include "graphics/ZynGraphicsManager.h"

class CZynBaseAccessibleObject;
struct CPrintInfo;

// How popup tips look. -1: the object's own colours.
struct CZynPopupTipOptions {
    BOOL animate = TRUE;
    int opacity = 240;
    int horzMargin = 5;
    int vertMargin = 2;
    COLORREF fill = NoColor;
    COLORREF text = NoColor;
    COLORREF border = NoColor;
    int delay = 10;
    BOOL deriveBorder = FALSE; // from the object's colour, lighter or darker
};

class CZynBaseVisualCtrl : public CStatic, protected CZynGestureHandler
{
    DECLARE_DYNAMIC(CZynBaseVisualCtrl)

public:
    CZynBaseVisualCtrl();
    ~CZynBaseVisualCtrl() override;

    virtual BOOL CreateCtrl(const CRect& rect, CWnd* parent, UINT id, DWORD style = WS_CHILD | WS_VISIBLE,
                            CCreateContext* context = nullptr);
    virtual CZynBrush GetFillBrush() const { return m_brFill; } // below exported pictures

    // Made on first use and kept as long as the window, for measuring too.
    CZynGraphicsManager* GetGraphicsManager();
    void SetGraphicsManager(int kind, const CZynGraphicsManagerParams* params = nullptr);
    virtual CZynGraphicsManager* CreateGraphicsManager(BOOL alpha);

    virtual void DoPaint(CDC* dc, const CRect& clip);
    virtual BOOL ApplyClipRect(CRect& clip); // an empty one becomes all that is shown, and FALSE
    virtual void OnFillBackground(CDC* dc, const CRect& rect);
    virtual void RedrawLayered();
    // As large as fits into the page's m_rectDraw. Without a device context the user is asked for a printer.
    virtual BOOL DoPrint(CDC* dc, CPrintInfo* info);
    virtual CZynSize GetPrintSize() = 0;
    virtual void DrawForPrint(CZynGraphicsManager* manager) = 0;

    // From the window to what is shown: other only where that is drawn mirrored.
    virtual CZynPoint TransformPoint(const CPoint& point) { return point; }

    void EnableInfoTips(BOOL enable, const CZynPopupTipOptions* options = nullptr); // popup tips, not tooltips
    void ClosePopupTip();

    virtual CZynBaseAccessibleObject* GetVisualObject() = 0;

    // --- What is shown: a control passes these on to its object, that of a container to the container

    virtual void BindVisualObject() = 0;
    virtual void PrepareObject() {} // before each painting
    virtual void OnAfterCreateWnd() {}
    virtual void OnBeforeDestroyWnd() {}
    virtual void SetObjectsFlag(BOOL enabled) {}
    virtual void OnChangeDPI(UINT dpi) {}
    virtual CZynRect GetObjectBounds() = 0;
    virtual void SetObjectRect(const CZynRect& rect, BOOL redraw) = 0;
    virtual BOOL IsObjectDirty() = 0;
    virtual void SetObjectDirty(BOOL dirty) = 0;
    virtual void DrawObject(CZynGraphicsManager* manager, const CZynRect& clip) = 0;
    virtual BOOL ExportImage() = 0; // to the clipboard
    virtual BOOL ExportImageEx(const CString& path) = 0;

    virtual BOOL OnObjectMouseDown(int button, const CZynPoint& point) = 0;
    virtual void OnObjectMouseUp(int button, const CZynPoint& point) = 0;
    virtual BOOL OnObjectMouseDblClick(int button, const CZynPoint& point) = 0;
    virtual void OnObjectMouseMove(const CZynPoint& point) = 0;
    virtual void OnObjectNcMouseMove(const CZynPoint& screenPoint) = 0;
    virtual void OnObjectCancelMode() = 0;
    virtual BOOL OnObjectMouseWheel(const CZynPoint& point, short delta) = 0;
    virtual void OnObjectMouseLeave() = 0;
    virtual BOOL OnObjectSetCursor(const CZynPoint& point) = 0;
    virtual BOOL OnObjectKeyDown(UINT key, UINT repeat, UINT flags) = 0;
    virtual BOOL OnObjectKeyUp(UINT key, UINT repeat, UINT flags) = 0;
    virtual BOOL HasFocusedChild() = 0;
    virtual BOOL WantsArrowKeys() { return FALSE; } // before a dialog takes them
    virtual BOOL GetObjectToolTip(const CZynPoint& point, CString& text, CString& description) = 0;
    virtual COLORREF GetObjectColorAt(const CZynPoint& point, int kind) { return NoColor; }

    // While a button is held over the rectangle, IsObjectScrollPoint is called again and again.
    virtual int GetAutoRepeatTimerId() = 0;
    virtual CZynRect GetAutoRepeatRect() = 0;
    virtual int GetAutoRepeatOption() = 0;
    virtual void IsObjectScrollPoint(int timerId, const CZynPoint& point) = 0;
    virtual void StartTimer();
    virtual void StopTimer();

    virtual BOOL GetObjectGestureConfig(CZynGestureConfig& config) = 0;
    virtual BOOL OnObjectGestureZoom(const CZynPoint& point, double factor) = 0;
    virtual BOOL OnObjectGesturePan(const CZynPoint& from, const CZynPoint& to, CZynSize& overshoot) = 0;
    virtual BOOL OnObjectGestureRotate(const CZynPoint& point, double radians) = 0;
    virtual BOOL OnObjectGestureTwoFingerTap(const CZynPoint& point) = 0;
    virtual BOOL OnObjectGesturePressAndTap(const CZynPoint& point, long delta) = 0;

    virtual void GetNcMargins(CZynRect& margins) {}
    virtual void DrawNcArea(CZynGraphicsManager* manager, const CZynRect& rect) {}
    virtual BOOL OnNcMouseDown(int button, const CZynPoint& point) { return FALSE; }
    virtual void OnNcMouseUp(int button, const CZynPoint& point) {}
    virtual BOOL OnNcMouseDblClick(int button, const CZynPoint& point) { return FALSE; }

    virtual void OnObjectSettingChange(UINT flags, LPCTSTR section) = 0;
    virtual void OnObjectSysColorChange() {}

    // A popup: it floats, closes when the user goes to another program, and deletes itself.
    BOOL m_bPopup = FALSE;
    BOOL m_bPopupStaysOpen = FALSE;

    BOOL m_bToolTips = FALSE;    // before the window is created
    BOOL m_bRefreshTips = FALSE; // a tooltip that is shown takes the next text; else it goes, and comes anew
    BOOL m_bCaptured = FALSE;    // the mouse, for what is shown
    BOOL m_bHasFocus = FALSE;
    BOOL m_bPrintAsBitmap = FALSE; // as on the screen, enlarged
    UINT m_nDialogCode = 0;        // the answer to WM_GETDLGCODE; 0: the usual one
    int m_nLayerAlpha = 255;       // of a layered window
    UINT m_nDpi = 0;
    CZynBrush m_brFill;

    BOOL PreTranslateMessage(MSG* message) override;

protected:
    static constexpr UINT PostedLayout = WM_USER + 101; // after the window was made or sized

    virtual BOOL HasNcArea(); // the frame isn't the system's: what is shown draws it too

    void PreSubclassWindow() override;
    void PostNcDestroy() override;

    BOOL OnGestureZoom(const CPoint& point, double factor) override;
    BOOL OnGesturePan(const CPoint& from, const CPoint& to, CSize& overshoot) override;
    BOOL OnGestureRotate(const CPoint& point, double radians) override;
    BOOL OnGestureTwoFingerTap(const CPoint& point) override;
    BOOL OnGesturePressAndTap(const CPoint& point, long delta) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg void OnPaint();
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg void OnKeyDown(UINT key, UINT repeat, UINT flags);
    afx_msg void OnKeyUp(UINT key, UINT repeat, UINT flags);
    afx_msg UINT OnGetDlgCode();
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnMouseLeave();
    afx_msg void OnNcMouseLeave();
    afx_msg void OnCancelMode();
    afx_msg void OnCaptureChanged(CWnd* window);
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* params);
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg void OnNcPaint();
    afx_msg void OnNcLButtonDown(UINT hitTest, CPoint point);
    afx_msg void OnNcLButtonUp(UINT hitTest, CPoint point);
    afx_msg void OnNcLButtonDblClk(UINT hitTest, CPoint point);
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg void OnSysColorChange();
    afx_msg void OnActivate(UINT state, CWnd* other, BOOL minimized);
    afx_msg void OnActivateApp(BOOL active, DWORD thread);
    afx_msg LRESULT OnFloatStatus(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGesture(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnQuerySystemGestureStatus(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetObject(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostedRedraw(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlAero(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnNeedTipText(UINT id, NMHDR* nmhdr, LRESULT* result);
    DECLARE_MESSAGE_MAP()

private:
    BOOL PrintDocument();
    CZynRect GetClientArea() const;
    void InitWindow();
    void CreateToolTip();
    void TakeMouse();
    void LetGoOfMouse();
    void CancelDrag();
    BOOL OnButtonDown(int button, const CPoint& point);
    BOOL OnDoubleClick(int button, const CPoint& point);
    BOOL OnButtonUp(int button, const CPoint& point);
    void OnMove(const CPoint& point);
    BOOL OnWheel(const CPoint& screenPoint, short delta);
    BOOL OnRepeatTimer();
    void UpdateTips(const CZynPoint& point);
    void ShowPopupTip(const CZynPoint& point);
    void MovePopupTip();
    void DrawNc(CDC* dc);

    std::unique_ptr<CZynGraphicsManager> m_manager;
    BOOL m_bAlphaMode = FALSE;
    BOOL m_bTrackingLeave = FALSE;
    int m_nRepeatTimer = 0;
    BOOL m_bReleasing = FALSE; // the object hears of the button: what it opens may take the mouse

    CToolTipCtrl* m_pToolTip = nullptr;
    BOOL m_bPopupTips = FALSE;
    CZynPopupTipOptions m_tipOptions;
    HWND m_hPopupTip = nullptr; // it deletes itself
    CString m_strTip;
    CString m_strTipDescription;
};
