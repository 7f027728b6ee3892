#pragma once
#include "ribbon/ZynRibbonButton.h"

// Scrolls the panels of a category. In a simplified ribbon the right one shows the commands that found no room.
class CZynRibbonCategoryScroll : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonCategoryScroll)

public:
    explicit CZynRibbonCategoryScroll(BOOL left = FALSE) : m_bLeft(left) { m_bKeepAlive = TRUE; } // a member

    int GetGlyph() const; // the arrow, one of CZynGlyphImages

    BOOL IsRepeatButton(int* delay = nullptr) const override { return !m_bSimplified; }
    BOOL OnRepeatTick() override;
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    void OnDraw(CDC* dc) override;
    void OnMouseMoveOver(CPoint point) override;
    void OnClick(CPoint) override { OnRepeatTick(); }

    HRESULT get_accParent(IDispatch** parent) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    BOOL m_bLeft; // or the upper one
    BOOL m_bVertical = FALSE;
};
