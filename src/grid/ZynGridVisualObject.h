#pragma once
// A grid among the objects of a container.

#include "grid/ZynGridColors.h"
#include "visual/ZynWndHostVisualObject.h"

class CZynGridCtrl;

class CZynGridVisualObject : public CZynWndHostVisualObject
{
    DECLARE_DYNCREATE(CZynGridVisualObject)

public:
    explicit CZynGridVisualObject(CZynVisualContainer* container = nullptr, CRuntimeClass* gridClass = nullptr);

    CZynGridCtrl* GetGridCtrl(); // null while there is no window to hold it
    void SetColorTheme(const CZynGridColors& colors);
    const CZynGridColors& GetColorTheme() const { return m_colors; }
    const std::vector<CZynGridColors>& GetColorThemes() const { return m_colorStates.looks; } // one for each state
    void SetColorThemes(const std::vector<CZynGridColors>& themes) { m_colorStates.looks = themes; }
    // For the grid to come, and for the one that there is.
    void SetHeader(BOOL enable, BOOL selectAllMarker, BOOL dragItems, UINT flags);
    void GetHeader(BOOL& enable, BOOL& selectAllMarker, BOOL& dragItems, UINT& flags) const;

    CWnd* CreateHostedWnd(const CRect& rect, UINT id, CWnd* parent) override;
    void SetScaleRatio(const CZynSize& previous) override;
    void OnChangeVisualManager() override;
    void EnableVisualManagerColors(BOOL enable, BOOL recursive = TRUE) override;
    CZynBaseVisualObject* CreateCopy() const override;
    void CopyFrom(const CZynBaseVisualObject& other) override;

    BOOL SetCurrentState(int state, BOOL redraw = FALSE) override;
    int AddState(int from) override;
    BOOL RemoveState(int state) override;
    void SaveCurrentState() override;
    void SetStatesCount(int count) override;

protected:
    double GetFontScale() const override { return 1; } // the grid scales its font itself

private:
    CZynGridCtrl* GetExistingGrid() const;
    void ApplyHeader(CZynGridCtrl& grid) const;
    void ApplyColors(CZynGridCtrl& grid) const;
    double GetGridScale() const;

    CZynGridColors m_colors;
    CZynStateList<CZynGridColors> m_colorStates;
    BOOL m_bVisualManagerColors = FALSE; // in place of its own
    BOOL m_bHeader = TRUE;
    BOOL m_bSelectAllMarker = TRUE;
    UINT m_nHeaderFlags = UINT(-1);
};
