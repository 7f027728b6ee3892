#pragma once
#include "ribbon/ZynRibbonButton.h"

// A button for a window: minimize, maximize or restore, close. Its id is the system command.
class CZynRibbonCaptionButton : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonCaptionButton)

public:
    explicit CZynRibbonCaptionButton(UINT id = 0, HWND hostWindow = nullptr);

    CSize GetLargeSize(CDC* dc) override;
    CSize GetSmallSize(CDC* dc) override { return GetLargeSize(dc); }
    CSize GetMediumSize(CDC* dc) override { return GetLargeSize(dc); }
    BOOL CanBeAddedToQAT() const override { return FALSE; }
    BOOL CanBeCustomized() const override { return FALSE; }
    int AddToCommandsList(CZynRibbonCommandsListBox*, BOOL) override { return -1; }
    BOOL BuildSearchResults(const CStringArray&, CZynRibbonElementArray&, int, BOOL, BOOL) override { return FALSE; }
    BOOL IsCaptionButton() const override { return TRUE; }
    void OnDraw(CDC* dc) override;
    BOOL OnMouseButtonUp(CPoint point) override;
    void CopyFrom(const CZynBaseRibbonElement& other) override;

    HWND m_hwndHost = nullptr;   // gets the command; null: the ribbon's frame
    BOOL m_bOnBackstage = FALSE; // drawn over the backstage's navigation
};

// One that the program adds: it sends its command, and says where it is shown.
class CZynRibbonCaptionCustomButton : public CZynRibbonCaptionButton
{
    DECLARE_DYNCREATE(CZynRibbonCaptionCustomButton)

public:
    enum Visibility { ShownNormally = 1, ShownInBackstage = 2, ShownWhenCollapsed = 4 };

    explicit CZynRibbonCaptionCustomButton(UINT id = 0, int visibility = 0);

    virtual void DrawContent(CDC* dc);
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    void OnDraw(CDC* dc) override;
    BOOL OnMouseButtonUp(CPoint point) override { return CZynRibbonButton::OnMouseButtonUp(point); }
    BOOL IsHiddenByCustomization() const override;

    int m_nVisibility = 0;
};

// Brings the ribbon back that hides behind a thin caption.
class CZynRibbonAutoHideButton : public CZynRibbonCaptionButton
{
public:
    void OnDraw(CDC* dc) override;
    BOOL OnMouseButtonDown(CPoint point) override;
    BOOL OnMouseButtonUp(CPoint) override { return FALSE; }
};
