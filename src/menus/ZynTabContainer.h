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
    virtual BOOL IsNewTabPseudo(int nIndex) const = 0;
    virtual int GetActiveTab() const = 0; // -1: none
    virtual BOOL SetActiveTab(int nIndex) = 0;
    virtual CWnd* GetActiveWnd() const = 0;
    virtual BOOL IsActiveDocumentGroup() const = 0;
    virtual CWnd* GetTabWndRaw(int nIndex) const = 0; // the docking wrapper, where there is one
    virtual BOOL GetTabRect(int nIndex, CRect& rect) const = 0;
    virtual BOOL GetTabLabel(int nIndex, CString& strLabel) const = 0;
    virtual BOOL SetTabLabel(int nIndex, const CString& strLabel) = 0;
    virtual int GetTabIcon(int nIndex) const = 0; // index into the image list
    virtual BOOL SetTabIcon(int nIndex, int nImage) = 0;
    virtual COLORREF GetTabBkColor(int nIndex) const = 0; // -1: as the theme has it
    virtual BOOL SetTabBkColor(int nIndex, COLORREF color) = 0;
    virtual COLORREF GetTabTextColor(int nIndex) const = 0;
    virtual BOOL SetTabTextColor(int nIndex, COLORREF color) = 0;
    virtual BOOL IsAutoColor() const = 0;
    virtual const std::vector<COLORREF>& GetAutoColors() const = 0;
    virtual void EnableAutoColor(BOOL bEnable = TRUE) = 0;
    virtual void SetAutoColors(const std::vector<COLORREF>& colors) = 0; // empty: the usual ones
    virtual int GetTabBorderSize() const = 0;
    virtual void SetTabBorderSize(int nSize, BOOL bRepaint = TRUE) = 0; // -1: the usual one
    virtual BOOL IsTabSwapEnabled() const = 0;
    virtual void EnableTabSwap(BOOL bEnable = TRUE) = 0;
    virtual int AddTab(CWnd* pWnd, LPCTSTR lpszLabel, int nImage = -1, BOOL bDetachable = TRUE) = 0;
    virtual BOOL RemoveTab(int nIndex, BOOL bRecalcLayout = TRUE) = 0;
    virtual int GetLastInsertedTab() const = 0;
    virtual int GetTabsHeight() const = 0;
    virtual int GetTabFromHwnd(HWND hWnd) const = 0;
    virtual BOOL SetImageList(HIMAGELIST hImageList) = 0; // stays the caller's
    virtual void ClearImageList() = 0;
    virtual BOOL EnsureVisible(int nIndex) = 0;
    virtual BOOL IsTabListMenu() const = 0;
    virtual void SetActiveDocumentGroup(BOOL bActive) = 0;
    virtual void SetAnimationInterval(int nMilliseconds) = 0;
    virtual BOOL StartTabAnimation(int nIndex, BOOL bRedraw = TRUE) = 0;
    virtual BOOL StopTabAnimation(int nIndex, BOOL bRedraw = TRUE) = 0;
    virtual BOOL IsTabAnimating(int nIndex) const = 0;
    virtual CZynImageStrip* GetAnimationImages() = 0;
    virtual int GetAnimationImageCount() = 0;
    virtual void ActivateTabWnd(CWnd* pWnd) = 0; // gives it the focus
    virtual int GetRealTabsNum() const = 0;      // without the button for a new tab
    virtual void OnTabsNotify(int) {}
};
