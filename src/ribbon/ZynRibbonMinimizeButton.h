/*
 * Declares the button that minimizes the ribbon or opens its display options, with its glyph,
 * tooltip and size all depending on the bar it was made for.
 */
#pragma once
#include "ribbon/ZynRibbonButton.h"

// Minimizes the ribbon to its tabs, or opens the menu of its display modes.
class CZynRibbonMinimizeButton : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonMinimizeButton)

public:
    explicit CZynRibbonMinimizeButton(CZynRibbonBar* bar = nullptr);

    virtual int GetGlyph(BOOL minimized) const;
    virtual void SetMinimized(BOOL minimized); // for its tooltip

    CSize GetSize(CDC* dc) override;
    CSize GetImageSize(BOOL small) override;
    BOOL HasImage(BOOL small) override { return TRUE; }
    void DrawImage(CDC* dc, BOOL small, CRect rect) override;
    BOOL CanBeAddedToQAT() const override { return FALSE; }
    // The answer is -1 and the list is left untouched, so the button is not offered there.
    int AddToCommandsList(CZynRibbonCommandsListBox*, BOOL) override { return -1; }
    void OnMouseMoveOver(CPoint point) override;
    void OnClick(CPoint point) override;
    BOOL SendCommand(BOOL post) override;
    HRESULT get_accParent(IDispatch** parent) override;

    BOOL IsPin() const { return !m_bTabRowElement; }
    BOOL OpensMenu() const;

private:
    // Null when created without arguments, so it is tested before use.
    CZynRibbonBar* m_pBar;
};
