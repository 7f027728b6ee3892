#pragma once
// What a maximized document window, which has no caption of its own, shows on the menu bar: its icon with the system
// menu at the bar's beginning, its caption buttons at the end. No stored state holds them.

#include "bars/toolbars/ZynToolbarMenuButton.h"

class CZynToolbarMenuButtonsButton : public CZynToolbarButton
{
    DECLARE_SERIAL(CZynToolbarMenuButtonsButton)

public:
    explicit CZynToolbarMenuButtonsButton(UINT systemCommand = 0) { m_nID = systemCommand; }

    void Serialize(CArchive&) override {}
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customize = FALSE,
                BOOL highlight = FALSE, BOOL border = TRUE, BOOL grayDisabled = TRUE) override;
    CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz) override;
    BOOL CanBeDragged() const override { return FALSE; }
    BOOL CanBeCustomized() const override { return FALSE; }
    BOOL CanBeShownOnCustomizeMenu() const override { return FALSE; }
    BOOL FillAccessibilityData(CWnd* window, CZynAccessibilityData& data) override;
};

class CZynToolbarSystemMenuButton : public CZynToolbarMenuButton
{
    DECLARE_SERIAL(CZynToolbarSystemMenuButton)

public:
    CZynToolbarSystemMenuButton() = default;
    CZynToolbarSystemMenuButton(HMENU systemMenu, HICON icon);

    static BOOL CanClose(HMENU systemMenu);

    void Serialize(CArchive&) override {}
    void CopyFrom(const CZynToolbarButton& other) override;
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customize = FALSE,
                BOOL highlight = FALSE, BOOL border = TRUE, BOOL grayDisabled = TRUE) override;
    CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz) override;
    void OnDblClk(CWnd* parent) override; // closes the document's window
    void OnCancelMode() override;
    BOOL CanBeDragged() const override { return FALSE; }
    BOOL CanBeCustomized() const override { return FALSE; }
    BOOL CanBeShownOnCustomizeMenu() const override { return FALSE; }
    BOOL HidesRareCommands() const override { return FALSE; }
    BOOL FillAccessibilityData(CWnd* window, CZynAccessibilityData& data) override;
    HMENU CreateMenu() const override;
    void CreateFromMenu(HMENU menu) override { m_hSystemMenu = menu; }
    void OnAfterCreatePopupMenu() override;

private:
    CFrameWnd* GetDocumentFrame() const;

    HICON m_hIcon = nullptr;
    HMENU m_hSystemMenu = nullptr; // of the document's window
};
