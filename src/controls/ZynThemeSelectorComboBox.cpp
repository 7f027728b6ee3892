/*
 * Keeps combo boxes of themes in step with the application's current theme. Each box enters its
 * window handle in one shared list when its window is created or subclassed, and leaves it on
 * destruction. A user's choice sets the theme in the application and then notifies the top
 * windows. SyncThemeSelectors works the other way and puts the current theme into the listed boxes
 * without applying it again. The item data holds the theme number, so an item's position need not
 * match it.
 */
#include "controls/ZynThemeSelectorComboBox.h"

#include <algorithm>
#include <vector>

#include "app/ZynWinApp.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"

namespace
{

std::vector<HWND>& Selectors()
{
    static std::vector<HWND> selectors;
    return selectors;
}

CZynWinApp* Application()
{
    return DYNAMIC_DOWNCAST(CZynWinApp, AfxGetApp());
}

}

IMPLEMENT_DYNCREATE(CZynThemeSelectorComboBox, CZynComboBox)

BEGIN_MESSAGE_MAP(CZynThemeSelectorComboBox, CZynComboBox)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_CONTROL_REFLECT_EX(CBN_SELENDOK, &CZynThemeSelectorComboBox::OnSelEndOk)
END_MESSAGE_MAP()

void CZynThemeSelectorComboBox::Register()
{
    std::vector<HWND>& selectors = Selectors();
    // Both PreSubclassWindow and OnCreate can lead here; a second call must not fill the list
    // twice.
    if (std::find(selectors.begin(), selectors.end(), m_hWnd) != selectors.end())
        return;
    selectors.push_back(m_hWnd);
    FillThemeList();
}

void CZynThemeSelectorComboBox::PreSubclassWindow()
{
    CZynComboBox::PreSubclassWindow();
    // During creation the list window doesn't exist yet, so the box is left to OnCreate, after
    // which items can be added.
    COMBOBOXINFO info{sizeof info};
    if (SystemInfo().GetComboBoxInfo(m_hWnd, &info) && info.hwndList) // it stands already
        Register();
}

int CZynThemeSelectorComboBox::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynComboBox::OnCreate(createStruct) == -1)
        return -1;
    Register();
    return 0;
}

void CZynThemeSelectorComboBox::OnDestroy()
{
    std::erase(Selectors(), m_hWnd);
    Default();
}

// --- Themes

BOOL CZynThemeSelectorComboBox::AddThemeRange(int first, int last)
{
    CZynWinApp* app = Application();
    for (int theme = first; app && theme <= last; ++theme) {
        CString name = app->GetThemeMenuText(theme);
        CZynCommonTools::RemoveAmpersands(name);
        if (name.IsEmpty())
            continue;
        // The item is addressed by the index AddString returns, since skipped empty names make it
        // differ from the theme number.
        const int item = AddString(name);
        if (item < 0 || SetItemData(item, DWORD_PTR(theme)) == CB_ERR)
            return FALSE;
        if (theme == app->m_nVisualTheme) // also where a program fills it again
            SetCurSel(item);
    }
    return TRUE;
}

int CZynThemeSelectorComboBox::FindThemeItem(int theme) const
{
    for (int i = 0; i < GetCount(); ++i)
        if (int(CComboBox::GetItemData(i)) == theme)
            return i;
    return -1;
}

BOOL CZynThemeSelectorComboBox::SelectTheme(int theme)
{
    const int item = FindThemeItem(theme);
    if (item < 0)
        return FALSE;
    if (item != GetCurSel())
        SetCurSel(item);
    return TRUE;
}

int CZynThemeSelectorComboBox::GetSelectedTheme() const
{
    const int item = GetCurSel();
    return item < 0 ? -1 : int(CComboBox::GetItemData(item));
}

BOOL CZynThemeSelectorComboBox::OnSelEndOk()
{
    CZynWinApp* app = Application();
    const int theme = GetSelectedTheme();
    if (!m_bApplyOnSelection || !app || theme < 0 || theme == app->m_nVisualTheme)
        return FALSE;
    // The theme change may destroy this window and its object, so from here on only the local
    // handle is used.
    const HWND window = m_hWnd;
    app->SetVisualTheme(theme);
    if (!::IsWindow(window))
        return TRUE;
    // Stops at a popup, because GetParent would go on from there to its owner.
    HWND top = ::GetParent(window);
    while (top && !(::GetWindowLongPtrW(top, GWL_STYLE) & WS_POPUP) && ::GetParent(top))
        top = ::GetParent(top);
    if (top)
        ::SendMessageW(top, ZYLM_CHANGEVISUALMANAGER, 0, 0);
    const HWND main = AfxGetSafeHwnd(AfxGetMainWnd());
    if (::IsWindow(main) && main != top)
        ::SendMessageW(main, ZYLM_CHANGEVISUALMANAGER, 0, 0);
    return FALSE;
}

void CZynThemeSelectorComboBox::SyncThemeSelectors(const CZynWinApp& app)
{
    // A copy, so that a selector registered or destroyed during the loop doesn't upset the
    // iteration.
    const std::vector<HWND> selectors = Selectors();
    for (HWND window : selectors) {
        if (auto* selector = WindowOf<CZynThemeSelectorComboBox>(window)) {
            CZynValueScope silent(selector->m_bApplyOnSelection, FALSE);
            if (!selector->SelectTheme(app.m_nVisualTheme))
                selector->SetCurSel(-1); // it isn't offered here
        }
    }
}
