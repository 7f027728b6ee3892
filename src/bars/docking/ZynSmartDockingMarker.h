#pragma once
// The markers that the smart-docking manager shows: four at the sides of the frame, and a group of five over a pane.

#include <functional>
#include <memory>

#include "drawing/ZynImageStrip.h"
#include "platform/platform.h"

class CZynSDCentralGroup;
struct CZynSmartDockingParams;

// A window that is nothing but a picture with transparent parts.
class CZynSmartDockingMarkerWnd : public CWnd
{
public:
    BOOL Create(CSize size, CWnd* wndOwner);
    void Raise(); // above the other topmost windows
    void SetPicture(const std::function<void(CDC& dc)>& draw);
    BOOL MoveCentered(CPoint centerPoint); // FALSE: it is there
};

class CZynSmartDockingMarker : public CObject
{
    DECLARE_DYNCREATE(CZynSmartDockingMarker)

public:
    ~CZynSmartDockingMarker() override;

    virtual BOOL Create(int id, CWnd* wndOwner);
    virtual void Destroy();
    virtual void Show(BOOL show);
    virtual void AdjustPos(CRect frameRect);
    virtual void Highlight(BOOL hot);
    virtual BOOL IsPtIn(CPoint screenPoint);
    virtual void InitImages(CZynSmartDockingParams& params);

    void Draw(CDC& dc, CPoint pt);
    void Raise() { m_wnd.Raise(); }
    CSize GetSize() const { return m_size; }
    BOOL IsHot() const { return m_bHot; }

    static int GetTheme(const CZynSmartDockingParams& params);

protected:
    int m_nID = -1; // CZynSmartDockingManager::Marker
    CWnd* m_pWndOwner = nullptr;
    CZynImageStrip m_images;
    CZynImageStrip m_hotImages;
    CSize m_size{0, 0};
    BOOL m_bHot = FALSE;

private:
    CZynSmartDockingMarkerWnd m_wnd;
};

// One of the five. The group shows it.
class CZynSDCentralMarker : public CZynSmartDockingMarker
{
public:
    BOOL Create(int id, CZynSDCentralGroup* group, CWnd* wndOwner);
    void Destroy() override {}
    void Show(BOOL) override {}
    void AdjustPos(CRect) override {}
    void Highlight(BOOL hot) override;
    BOOL IsPtIn(CPoint screenPoint) override;

    CRect m_rect{0, 0, 0, 0}; // in the group
    BOOL m_bVisible = TRUE;

private:
    CZynSDCentralGroup* m_pGroup = nullptr;
};

class CZynSDCentralGroup : public CObject
{
    DECLARE_DYNCREATE(CZynSDCentralGroup)

public:
    ~CZynSDCentralGroup() override;

    virtual BOOL Create(CWnd* wndOwner);
    virtual void Destroy();
    virtual void Show(BOOL show);
    // Centers the group over a pane. Of the tab marker: 0 hides it, 1 shows it, -1 leaves it.
    virtual BOOL AdjustPos(CRect targetRect, int showTab);
    virtual CZynSmartDockingMarker* GetMarker(int id);

    void SetEnabledSides(DWORD enabledAlign);
    BOOL IsTabShown() const { return m_markers[4].m_bVisible; }
    void Redraw();
    CZynSmartDockingMarkerWnd& GetWnd() { return m_wnd; }

private:
    void MakeGround(const CZynSmartDockingParams& params, const CWnd* wndOwner);

    CZynSmartDockingMarkerWnd m_wnd;
    CZynSDCentralMarker m_markers[5];
    CZynImageStrip m_ground;
    CSize m_size{0, 0};
};
