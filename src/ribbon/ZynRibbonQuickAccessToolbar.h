#pragma once
// The row of small buttons for the commands that a user wants at hand, in the caption or below the ribbon. It shows
// copies of elements of the ribbon; its last button leads to the commands that found no room, or to the menu that
// changes the toolbar.

#include <algorithm>

#include "ribbon/ZynRibbonButton.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonQATDefaultState.h"

class CZynRibbonQuickAccessCustomizeButton : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonQuickAccessCustomizeButton)

public:
    CZynRibbonQuickAccessCustomizeButton();

    CString GetToolTipText() override;
    CSize GetSmallSize(CDC* dc) override;
    CSize GetImageSize(BOOL small) override;
    BOOL HasMenu() const override { return TRUE; }
    BOOL ShowPopupMenu() override;
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    void OnDraw(CDC* dc) override;
    CRect GetKeyTipRect(CDC* dc, BOOL menu) override;
    BOOL OnKeyTipPressed(BOOL menu) override;
    BOOL StretchesToGroupHeight() const override { return TRUE; }
    BOOL IsQATCustomizeButton() const override { return TRUE; }
    BOOL OnMouseButtonDown(CPoint point) override;
    void UpdateShortcutText() override;

    CZynRibbonElementArray m_arHiddenCommands; // without room; the toolbar's

private:
    BOOL IsButtonSized() const; // as high as the commands
    void ShowHiddenCommands(CPoint position);

    CString m_strMoreButtons;
};

class CZynRibbonQuickAccessToolbar : public CZynRibbonButtonsGroup
{
    DECLARE_DYNCREATE(CZynRibbonQuickAccessToolbar)

public:
    // --- Commands, from left to right; 0 is a separator
    void SetCommands(CZynRibbonBar* bar, const CZynCommandIdList& commands, LPCTSTR toolTip);
    void ReplaceCommands(CZynRibbonBar* bar, const CZynCommandIdList& commands,
                         CZynRibbonQuickAccessCustomizeButton* customizeButton); // which it takes; null: it has one
    void RebuildCommands(const CZynCommandIdList& commands);
    BOOL ShowsCommands(const CZynCommandIdList& commands) const; // as the ribbon has them now
    void GetCommands(CZynCommandIdList& commands) const;
    void GetDefaultCommands(CZynCommandIdList& commands) const;
    void AddCommand(CZynBaseRibbonElement* element, int index = -1); // a copy
    void RemoveCommand(const CZynBaseRibbonElement* element);
    void RemovePanelButton(const CZynRibbonPanel* panel);
    int RemoveCategoryCommands(const CZynRibbonCategory* category); // how many there were
    BOOL HasCommand(UINT id) const;
    int GetCommandsWidth() const;
    CZynRibbonQuickAccessCustomizeButton* GetCustomizeButton() const; // null: it has no commands yet
    BOOL IsCustomizeButton(const CZynBaseRibbonElement* element) const;
    const CRect& GetCommandsRect() const { return m_rectCommands; } // without the customize button
    void UpdateKeys();

    CSize GetLargeSize(CDC* dc) override;
    void OnRectChanged(CDC* dc) override;
    void UpdateShortcutText() override;
    BOOL IsQuickAccessToolbar() const override { return TRUE; }

    HRESULT get_accParent(IDispatch** parent) override;
    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** childObject) override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accNavigate(LONG direction, VARIANT start, VARIANT* end) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;
    BOOL OnSetAccData(LONG child) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    CZynRibbonQATDefaultState m_defaultState;

private:
    int GetCommandCount() const { return std::max(GetCount() - 1, 0); } // with the separators
    BOOL IsInCaption() const;
    void UpdateHiddenCommands();
    int GetCustomizeButtonOffset() const;
    void PlaceCustomizeButton(CDC* dc);
    CZynBaseRibbonElement* GetVisibleItem(LONG child) const; // from 1

    CRect m_rectCommands = CRect(0, 0, 0, 0);
};
