/*
 * Declares two buttons that derive from the ordinary ribbon button and override its drawing,
 * sizes, clicks and accessibility data. Each knows its panel through a weak reference, which
 * GetParentPanel returns, so a button doesn't keep its panel alive and callers must expect null.
 * The second one also speaks for the whole panel: it always reports a menu, can't be customized
 * and gives no search results of its own.
 */
#pragma once
// The two buttons that every panel has: the one that opens its dialog, and the one that it becomes without room.

#include "ribbon/ZynRibbonButton.h"

class CZynImageStrip;

class CZynRibbonLaunchButton : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonLaunchButton)

public:
    void OnDraw(CDC* dc) override;
    CSize GetLargeSize(CDC* dc) override;
    void OnClick(CPoint point) override;
    CRect GetKeyTipRect(CDC* dc, BOOL menu) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    CZynBaseRibbonElement* CreateCustomCopy() override;
    CZynRibbonPanel* GetParentPanel() const override { return m_pPanel; }

    WeakRef<CZynRibbonPanel> m_pPanel; // null: a copy that stands elsewhere, as any button
};

class CZynRibbonDefaultPanelButton : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonDefaultPanelButton)

public:
    explicit CZynRibbonDefaultPanelButton(CZynRibbonPanel* panel = nullptr);

    void OnDraw(CDC* dc) override;
    CSize GetSmallSize(CDC* dc) override;
    CSize GetImageSize(BOOL small) override;
    void DrawImage(CDC* dc, BOOL small, CRect rect) override;
    HICON CreateImageIcon() override;
    void ReleaseCachedImages() override;
    BOOL HasMenu() const override { return TRUE; }
    BOOL ShowPopupMenu() override;
    void OnClick(CPoint point) override;
    BOOL OnMouseButtonDown(CPoint point) override;
    BOOL OnKeyTipPressed(BOOL menu) override;
    CString GetToolTipText() override;
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    int AddToCommandsList(CZynRibbonCommandsListBox* list, BOOL deep) override;
    void DrawInCustomizeList(CDC* dc, const CString& text, CRect rect, int imageWidth, BOOL selected = FALSE) override;
    BOOL CanBeAddedToQAT() const override;
    BOOL CanBeCustomized() const override { return FALSE; }
    BOOL BuildSearchResults(const CStringArray&, CZynRibbonElementArray&, int, BOOL, BOOL) override { return FALSE; }
    BOOL IsSecondaryCopy() const override { return FALSE; }
    // Any copy kind but Original counts here, and IsInCompactPanelRow uses the same test, so the
    // two answers change together with m_nCopyKind.
    BOOL IsQATCopy() const override { return m_nCopyKind != Original; }
    BOOL IsInIntermediatePanelRow() const override { return FALSE; }
    BOOL IsInCompactPanelRow() const override { return m_nCopyKind != Original; }
    BOOL IsDefaultPanelButton() const override { return TRUE; }
    BOOL ReplaceShortcutText(CString& text, BOOL description = FALSE, BOOL accessible = FALSE) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    CZynRibbonPanel* GetParentPanel() const override { return m_pPanel; }

    WeakRef<CZynRibbonPanel> m_pPanel;   // that it stands for
    CZynImageStrip* m_pImages = nullptr; // has the small image, unless there is an icon

private:
    // Owned by the button and freed with it. The class declares no destructor, so code that makes
    // the compiler generate one must see the full CZynImageStrip, which this header only declares.
    std::unique_ptr<CZynImageStrip> m_pTintedImages; // for dark themes
};
