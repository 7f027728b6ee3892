#pragma once
#include "drawing/ZynImageStrip.h"
#include "ribbon/ZynRibbonButton.h"

// Leaves the backstage view: an arrow at the top of its navigation.
class CZynRibbonBackstageCloseButton : public CZynRibbonButton
{
public:
    explicit CZynRibbonBackstageCloseButton(CZynImageStrip* image); // the bar's

    BOOL IsBackstageCloseButton() const override { return TRUE; }
    BOOL CanBeAddedToQAT() const override { return FALSE; }
    int AddToCommandsList(CZynRibbonCommandsListBox*, BOOL) override { return -1; }
    void OnDraw(CDC* dc) override;
    void OnClick(CPoint point) override;

    CRect m_rectClip{0, 0, 0, 0}; // the navigation's part of the button; empty: all

private:
    CZynImageStrip* m_pImage;
};
