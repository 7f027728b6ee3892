#pragma once
// What the user sees of documents that are dragged out of their frame: their tabs and a picture of the first one. It
// finds the frame that they would come into.

#include <vector>

#include "platform/platform.h"

class CZynMDIFrameWnd;
class CZynTabWnd;

class CZynMdiTabDragWnd : public CWnd
{
public:
    CZynMdiTabDragWnd(CWnd& owner, CZynTabWnd& source, std::vector<HWND> children);

    BOOL Create(); // FALSE: the object is gone
    void Track(CPoint screenPoint);
    void Hide();
    const std::vector<HWND>& GetChildren() const { return m_Children; }
    CZynMDIFrameWnd* GetTargetFrame() const; // null: none, they would get one of their own

protected:
    void PostNcDestroy() override { delete this; }
    afx_msg void OnDestroy();
    afx_msg void OnPaint();
    DECLARE_MESSAGE_MAP()

private:
    void FindTarget(CPoint screenPoint);

    HWND m_hwndOwner; // the area that the documents come from
    HWND m_hwndSource;
    HWND m_hwndTarget = nullptr;
    std::vector<HWND> m_Children;
    CBitmap m_Snapshot;
};
