#pragma once
#include <vector>

#include "platform/platform.h"

class CZynImageStrip;

// Tabs, whatever window they lie on: what frames, panes and captions do with them. Indexes count from 0; an operation
// on an index that doesn't exist answers FALSE, null or -1 and changes nothing.
class CZynTabContainer
{
public:
    virtual ~CZynTabContainer() = default;

    virtual int GetTabsNum() const = 0; // with the button for a new tab
    virtual BOOL HasNewTab() const = 0;
    virtual BOOL IsNewTabPseudo(int index) const = 0;
    virtual int GetActiveTab() const = 0; // -1: none
    virtual BOOL SetActiveTab(int index) = 0;
    virtual CWnd* GetActiveWnd() const = 0;
    virtual BOOL IsActiveDocumentGroup() const = 0;
    virtual CWnd* GetTabWndRaw(int index) const = 0; // the docking wrapper, where there is one
    virtual BOOL GetTabRect(int index, CRect& rect) const = 0;
    virtual BOOL GetTabLabel(int index, CString& label) const = 0;
    virtual BOOL SetTabLabel(int index, const CString& label) = 0;
    virtual int GetTabIcon(int index) const = 0; // index into the image list
    virtual BOOL SetTabIcon(int index, int image) = 0;
    virtual COLORREF GetTabBkColor(int index) const = 0; // -1: as the theme has it
    virtual BOOL SetTabBkColor(int index, COLORREF color) = 0;
    virtual COLORREF GetTabTextColor(int index) const = 0;
    virtual BOOL SetTabTextColor(int index, COLORREF color) = 0;
    virtual BOOL IsAutoColor() const = 0;
    virtual const std::vector<COLORREF>& GetAutoColors() const = 0;
    virtual void EnableAutoColor(BOOL enable = TRUE) = 0;
    virtual void SetAutoColors(const std::vector<COLORREF>& colors) = 0; // empty: the usual ones
    virtual int GetTabBorderSize() const = 0;
    virtual void SetTabBorderSize(int size, BOOL repaint = TRUE) = 0; // -1: the usual one
    virtual BOOL IsTabSwapEnabled() const = 0;
    virtual void EnableTabSwap(BOOL enable = TRUE) = 0;
    virtual int AddTab(CWnd* window, LPCTSTR label, int image = -1, BOOL detachable = TRUE) = 0;
    virtual BOOL RemoveTab(int index, BOOL recalcLayout = TRUE) = 0;
    virtual int GetLastInsertedTab() const = 0;
    virtual int GetTabsHeight() const = 0;
    virtual int GetTabFromHwnd(HWND window) const = 0;
    virtual BOOL SetImageList(HIMAGELIST imageList) = 0; // stays the caller's
    virtual void ClearImageList() = 0;
    virtual BOOL EnsureVisible(int index) = 0;
    virtual BOOL IsTabListMenu() const = 0;
    virtual void SetActiveDocumentGroup(BOOL active) = 0;
    virtual void SetAnimationInterval(int milliseconds) = 0;
    virtual BOOL StartTabAnimation(int index, BOOL redraw = TRUE) = 0;
    virtual BOOL StopTabAnimation(int index, BOOL redraw = TRUE) = 0;
    virtual BOOL IsTabAnimating(int index) const = 0;
    virtual CZynImageStrip* GetAnimationImages() = 0;
    virtual int GetAnimationImageCount() = 0;
    virtual void ActivateTabWnd(CWnd* window) = 0; // gives it the focus
    virtual int GetRealTabsNum() const = 0;        // without the button for a new tab
};
