/*
 * Declares the link between a control's window and a single visual object. The virtual calls of
 * the base class are overridden here and handed to the object, so a concrete control needs to
 * supply only CreateHostedObject. Once made, the object stays the same until the destructor
 * releases it.
 */
#pragma once
// A control that shows one visual object.

#include "visual/ZynBaseVisualCtrl.h"
#include "visual/ZynBaseVisualObject.h"

class CZynVisualCtrl : public CZynBaseVisualCtrl
{
    DECLARE_DYNAMIC(CZynVisualCtrl)

public:
    ~CZynVisualCtrl() override;

    // Made on first use and owned. The getters of derived controls only cast.
    virtual CZynBaseVisualObject* GetHostedObject();

    // Like the other calls, this may make the object just to answer. The pointer is the control's
    // and must not be released by the caller.
    CZynBaseAccessibleObject* GetVisualObject() override { return GetHostedObject(); }
    void BindVisualObject() override;
    void OnAfterCreateWnd() override;
    void OnBeforeDestroyWnd() override;
    void SetObjectsFlag(BOOL enabled) override;
    void OnChangeDPI(UINT dpi) override;
    CZynPoint TransformPoint(const CPoint& point) override;
    CZynRect GetObjectBounds() override;
    // The rectangle is widened to the object's least size unless either is empty, so
    // GetObjectBounds may then give more than was asked for.
    void SetObjectRect(const CZynRect& rect, BOOL redraw) override;
    BOOL IsObjectDirty() override;
    void SetObjectDirty(BOOL dirty) override;
    void DrawObject(CZynGraphicsManager* manager, const CZynRect& clip) override;
    CZynSize GetPrintSize() override;
    void DrawForPrint(CZynGraphicsManager* manager) override;
    BOOL ExportImage() override;
    BOOL ExportImageEx(const CString& path) override;

    // For the BOOL calls that take a point, FALSE can also mean that the point was outside the
    // object.
    BOOL OnObjectMouseDown(int button, const CZynPoint& point) override;
    // While the mouse is captured, this and the move reach the object from outside its rectangle
    // too.
    void OnObjectMouseUp(int button, const CZynPoint& point) override;
    BOOL OnObjectMouseDblClick(int button, const CZynPoint& point) override;
    void OnObjectMouseMove(const CZynPoint& point) override;
    void OnObjectNcMouseMove(const CZynPoint& screenPoint) override;
    void OnObjectCancelMode() override;
    BOOL OnObjectMouseWheel(const CZynPoint& point, short delta) override;
    void OnObjectMouseLeave() override;
    BOOL OnObjectSetCursor(const CZynPoint& point) override;
    BOOL OnObjectKeyDown(UINT key, UINT repeat, UINT flags) override;
    BOOL OnObjectKeyUp(UINT key, UINT repeat, UINT flags) override;
    BOOL HasFocusedChild() override;
    BOOL WantsArrowKeys() override;
    BOOL GetObjectToolTip(const CZynPoint& point, CString& text, CString& description) override;
    COLORREF GetObjectColorAt(const CZynPoint& point, int kind) override;

    int GetAutoRepeatTimerId() override;
    CZynRect GetAutoRepeatRect() override;
    int GetAutoRepeatOption() override;
    void IsObjectScrollPoint(int timerId, const CZynPoint& point) override;

    BOOL GetObjectGestureConfig(CZynGestureConfig& config) override;
    BOOL OnObjectGestureZoom(const CZynPoint& point, double factor) override;
    BOOL OnObjectGesturePan(const CZynPoint& from, const CZynPoint& to, CZynSize& overshoot) override;
    BOOL OnObjectGestureRotate(const CZynPoint& point, double radians) override;
    BOOL OnObjectGestureTwoFingerTap(const CZynPoint& point) override;
    BOOL OnObjectGesturePressAndTap(const CZynPoint& point, long delta) override;

    void OnObjectSettingChange(UINT flags, LPCTSTR section) override;
    void OnObjectSysColorChange() override;

protected:
    // Must return a new object, never null, since callers use the result without a test. It must
    // not call GetHostedObject: m_pObject is still null at that time, and the two would call each
    // other without end.
    virtual CZynBaseVisualObject* CreateHostedObject() = 0; // all that a derived control must say

    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEnableTranslation(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    BOOL IsInObject(const CZynPoint& point);

    // Null until the first GetHostedObject; other code should go through that method.
    CZynBaseVisualObject* m_pObject = nullptr;
};
