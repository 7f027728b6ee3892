#pragma once
#include "ribbon/ZynBaseRibbonElement.h"

// The line between elements: upright on panels and the quick access toolbar, lying in menus.
class CZynRibbonSeparator : public CZynBaseRibbonElement
{
    DECLARE_DYNCREATE(CZynRibbonSeparator)

public:
    explicit CZynRibbonSeparator(BOOL horizontal = FALSE, BOOL visible = TRUE);

    CSize GetLargeSize(CDC* dc) override;
    BOOL IsSeparator() const override { return TRUE; }
    BOOL IsTabStop() const override { return FALSE; }
    BOOL CanBeAddedToQAT() const override { return TRUE; }
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    int AddToCommandsList(CZynRibbonCommandsListBox* list, BOOL deep) override;
    void DrawInCustomizeList(CDC* dc, const CString& text, CRect rect, int imageWidth, BOOL selected = FALSE) override;
    void OnDraw(CDC* dc) override;
    void OnAddedToParentButton(CZynRibbonButton* button) override { m_bHorizontal = TRUE; }

    BOOL m_bHorizontal;
};
