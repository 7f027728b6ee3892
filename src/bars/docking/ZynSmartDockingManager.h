#pragma once
// Shows markers while a pane is dragged: at the frame's sides, and a group of five over the pane under the mouse. The
// pane docks where the marker says on which it is dropped.

#include <memory>

#include "bars/docking/ZynDragHighlightWnd.h"
#include "platform/platform.h"

class CZynSDCentralGroup;
class CZynSmartDockingMarker;

// How the markers look. An application changes them before the first drag.
struct CZynSmartDockingParams {
    int m_nTheme = 0;
    CSize m_sizeCentralGroup{93, 93}; // at 96 DPI
    int m_nCentralGroupOffset = 5;    // of the plain ground behind the markers
    COLORREF m_clrTransparent = RGB(255, 0, 255);
    COLORREF m_clrToneSource = NoColor; // -1: as the theme has it
    COLORREF m_clrToneDest = NoColor;
    COLORREF m_clrBaseBackground = NoColor;
    COLORREF m_clrBaseBorder = NoColor;
    UINT m_arMarkers[5] = {}; // 0: the built-in pictures
    UINT m_arHotMarkers[5] = {};
    UINT m_nCentralGroup = UINT(-1);
    BOOL m_bSystemHighlight = FALSE;
    CRuntimeClass* m_pManagerClass = nullptr;

    static CZynSmartDockingParams& Get();
};

class CZynSmartDockingManager : public CObject
{
    DECLARE_DYNCREATE(CZynSmartDockingManager)

public:
    CZynSmartDockingManager();
    ~CZynSmartDockingManager() override;

    enum Marker {
        None = -1,
        FrameLeft,
        FrameRight,
        FrameTop,
        FrameBottom,
        PaneLeft,
        PaneRight,
        PaneTop,
        PaneBottom,
        PaneTab,
    };

    virtual BOOL Create(CWnd* wndOwner, CRuntimeClass* markerClass = nullptr,
                        CRuntimeClass* centralGroupClass = nullptr);
    virtual void Destroy();
    virtual void OnPosChange(CRect clientRect); // the dock area, in the owner's client coordinates
    virtual void Start(CWnd* wndDragged);
    virtual void Stop();
    virtual BOOL Show(BOOL show);
    virtual void OnMouseMove(CPoint screenPoint);
    virtual void CancelDragging();
    virtual void MoveCentralGroup(CRect rect, int showTab, DWORD enabledAlign);
    virtual void ShowCentralGroup(BOOL show, DWORD enabledAlign = CBRS_ALIGN_ANY);
    virtual void ShowPlaceAt(CRect rect, CWnd* wndTarget);
    virtual void ShowTabbedPlaceAt(CRect rect, CWnd* wndTarget);
    virtual void HidePlace();

    BOOL IsActive() const { return m_bStarted && m_bShown; }

    BOOL m_bStarted = FALSE;
    BOOL m_bCreated = FALSE;
    BOOL m_bShown = FALSE;
    int m_nHighlighted = None; // under the mouse

protected:
    CWnd* m_pWndOwner = nullptr;
    CWnd* m_pWndDragged = nullptr;
    CRect m_rectOuter{0, 0, 0, 0}; // on the screen

private:
    CZynSmartDockingMarker* GetMarker(int id) const;
    void ShowSideMarkers(BOOL show);
    void ShowPlace(CRect rect, int shape, CWnd* wndTarget);

    BOOL m_bCentralGroupShown = FALSE; // as last asked for
    DWORD m_dwEnabledAlign = CBRS_ALIGN_ANY;
    CZynDragHighlightWnd m_wndPlace;
    std::unique_ptr<CZynSmartDockingMarker> m_sideMarkers[4];
    std::unique_ptr<CZynSDCentralGroup> m_pCentralGroup;
};
