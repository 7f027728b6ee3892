#pragma once
#include "platform/platform.h"

// What a window answers while something is dragged over it; points are in its client coordinates.
class CZynDropHandler
{
public:
    virtual DROPEFFECT OnDragEnter(COleDataObject* data, DWORD keyState, CPoint point)
    {
        return OnDragOver(data, keyState, point);
    }
    virtual DROPEFFECT OnDragOver(COleDataObject* data, DWORD keyState, CPoint point) { return DROPEFFECT_NONE; }
    virtual void OnDragLeave() {}
    virtual BOOL OnDrop(COleDataObject* data, DROPEFFECT effect, CPoint point) { return FALSE; }
    virtual DROPEFFECT OnDragScroll(DWORD keyState, CPoint point) { return DROPEFFECT_NONE; }

protected:
    ~CZynDropHandler() = default;
};

// Lets a window take what is dropped on it.
class CZynDropTarget : public COleDropTarget
{
public:
    BOOL Register(CWnd* window, CZynDropHandler* handler);

    DROPEFFECT OnDragEnter(CWnd* window, COleDataObject* data, DWORD keyState, CPoint point) override;
    DROPEFFECT OnDragOver(CWnd* window, COleDataObject* data, DWORD keyState, CPoint point) override;
    void OnDragLeave(CWnd* window) override;
    DROPEFFECT OnDropEx(CWnd* window, COleDataObject* data, DROPEFFECT effect, DROPEFFECT allowed,
                        CPoint point) override;
    DROPEFFECT OnDragScroll(CWnd* window, DWORD keyState, CPoint point) override;

private:
    CZynDropHandler* m_pHandler = nullptr;
};
