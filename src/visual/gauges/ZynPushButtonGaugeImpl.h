/*
 * Declares a text gauge that overrides the brush choice, the text drawing and the keyboard and
 * accessibility entry points to act as a button. The icon and its location are its own state; the
 * brushes for the looks are kept in the inherited colours.
 */
#pragma once
// A button among gauges: a text, an icon, and a look for the mouse over it and for a press.

#include "visual/gauges/ZynTextGaugeImpl.h"

class CZynPushButtonGaugeImpl : public CZynTextGaugeImpl
{
    DECLARE_DYNCREATE(CZynPushButtonGaugeImpl)

public:
    // Every parameter has a default, which gives DECLARE_DYNCREATE its default constructor.
    explicit CZynPushButtonGaugeImpl(UINT id = 0, LPCTSTR text = nullptr, CZynVisualContainer* container = nullptr);

    void SetLookFillBrush(int look, const CZynBrush& brush);
    void SetLookOutlineBrush(int look, const CZynBrush& brush);
    enum IconLocation { IconLeft, IconRight, IconAbove, IconBelow };
    void SetIconLocation(int location, BOOL redraw = FALSE);
    int GetIconLocation() const { return m_nIconLocation; }
    void SetIcon(const CZynImage& icon, BOOL redraw = FALSE);
    const CZynImage& GetIcon() const { return m_icon; }

    // A button counts as not empty even without text and icon.
    BOOL IsEmpty() const override { return FALSE; }
    CZynBrush GetDefaultBrush(int part) const override;
    CZynBrush GetCurrentBrush(int part) const override;
    void OnDrawText(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& brush,
                    const CZynTextFormat& format) override;
    BOOL OnKeyboardDown(UINT key, UINT repeat, UINT flags) override;
    void CopyFrom(const CZynBaseVisualObject& other) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    HRESULT accDoDefaultAction(VARIANT child) override;

private:
    CZynImage m_icon;
    // Has no effect on the drawing until an icon is set.
    int m_nIconLocation = IconLeft;
};
