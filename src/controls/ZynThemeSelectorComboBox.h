#pragma once
// Lets the user choose the program's theme. All selectors show the one in use, whoever changed it.

#include "app/ZynThemeList.h"
#include "controls/ZynComboBox.h"

class CZynThemeSelectorComboBox : public CZynComboBox, public CZynThemeList
{
    DECLARE_DYNCREATE(CZynThemeSelectorComboBox)

public:
    int FindThemeItem(int theme) const; // -1: it isn't offered
    BOOL SelectTheme(int theme);
    int GetSelectedTheme() const; // -1: none

    BOOL AddThemeRange(int first, int last) override;
    void ClearThemes() override { ResetContent(); }

    static void SyncThemeSelectors(const CZynWinApp& app);

    BOOL m_bApplyOnSelection = TRUE;

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg BOOL OnSelEndOk();
    DECLARE_MESSAGE_MAP()

    void PreSubclassWindow() override;

private:
    void Register();
};
