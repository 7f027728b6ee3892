#pragma once
// The window of a visual container. Its scroll bars stand in the window's frame, where no hosted window covers them.

#include <optional>

#include "visual/ZynBaseVisualCtrl.h"

class CZynVisualContainer;

class CZynVisualContainerCtrl : public CZynBaseVisualCtrl
{
    DECLARE_DYNCREATE(CZynVisualContainerCtrl)

public:
    CZynVisualContainerCtrl() = default;
    ~CZynVisualContainerCtrl() override;

    // Made on first use, and owned; null where m_pContainerClass is no container's.
    virtual CZynVisualContainer* GetVisualContainer();
    CRuntimeClass* m_pContainerClass = nullptr;

    virtual BOOL ExportImage2(); // the whole content to the clipboard, not what is seen of it
    virtual BOOL ExportImage2Ex(const CString& path);

    CZynBaseAccessibleObject* GetVisualObject() override;
    CZynPoint TransformPoint(const CPoint& point) override;
    BOOL ApplyClipRect(CRect& clip) override;
    void PrepareObject() override;
    void BindVisualObject() override;
    void OnAfterCreateWnd() override;
    void OnBeforeDestroyWnd() override;
    void SetObjectsFlag(BOOL enabled) override;
    void OnChangeDPI(UINT dpi) override;
    CZynRect GetObjectBounds() override;
    void SetObjectRect(const CZynRect& rect, BOOL redraw) override;
    BOOL IsObjectDirty() override { return FALSE; } // the container knows which of its objects are
    void SetObjectDirty(BOOL dirty) override;
    void DrawObject(CZynGraphicsManager* manager, const CZynRect& clip) override;
    CZynSize GetPrintSize() override;
    void DrawForPrint(CZynGraphicsManager* manager) override;
    BOOL ExportImage() override;
    BOOL ExportImageEx(const CString& path) override;

    BOOL PreTranslateMessage(MSG* message) override;
    BOOL OnObjectMouseDown(int button, const CZynPoint& point) override;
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

    void GetNcMargins(CZynRect& margins) override;
    void DrawNcArea(CZynGraphicsManager* manager, const CZynRect& rect) override;
    BOOL OnNcMouseDown(int button, const CZynPoint& point) override;
    void OnNcMouseUp(int button, const CZynPoint& point) override;
    BOOL OnNcMouseDblClick(int button, const CZynPoint& point) override;

    void OnObjectSettingChange(UINT flags, LPCTSTR section) override;
    void OnObjectSysColorChange() override;

protected:
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;

    afx_msg BOOL OnMouseWheel(UINT flags, short delta, CPoint screenPoint);
    afx_msg LRESULT OnDpiChangedBefore(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEnableTranslation(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEraseChildBackground(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    BOOL IsInside(const CZynPoint& point);
    void ScrollToFocus();

    CZynVisualContainer* m_pContainer = nullptr;
    std::optional<CZynPoint> m_scrolledBefore; // a window that grows before its objects would lose it
};
