#include "controls/ZynThemeSelectorComboBox.h"

#include "app/ZynWinApp.h"
#include "support/Hand.h"
#include "support/Support.h"
#include "theme/ZynVisualManager.h"

namespace
{

// All selectors show the theme in use, and choosing one in a list applies it.
TEST(ZynThemeSelectorComboBoxTest, FollowsAndChoosesTheTheme)
{
    class App : public CZynWinApp
    {
    public:
        int applied = 0;

    protected:
        void OnThemeFrameRefreshed(CFrameWnd*) override { ++applied; }
    } app;
    app.m_bRememberTheme = FALSE;
    ASSERT_TRUE(app.InitApplication() && app.InitInstance());
    auto* frame = new CFrameWnd;
    frame->Create(nullptr, u"", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 500, 400));
    app.m_pMainWnd = frame;

    CZynThemeSelectorComboBox selectors[2];
    selectors[1].m_dwThemeGroups = CZynThemeList::SystemModeThemes;
    for (int i = 0; i < 2; ++i)
        selectors[i].Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST, CRect(10, 10 + 40 * i, 300, 200), frame,
                            UINT(10 + i));
    EXPECT_EQ(selectors[1].GetCount(), 1);
    EXPECT_EQ(selectors[0].GetSelectedTheme(), CZynWinApp::NativeTheme);

    selectors[1].SetCurSel(0);
    app.SetVisualTheme(CZynWinApp::XPTheme);
    EXPECT_EQ(selectors[0].GetSelectedTheme(), CZynWinApp::XPTheme);
    EXPECT_EQ(selectors[1].GetSelectedTheme(), -1); // it doesn't offer this one
    EXPECT_EQ(app.applied, 1);
    selectors[0].FillThemeList();
    EXPECT_EQ(selectors[0].GetSelectedTheme(), CZynWinApp::XPTheme);

    selectors[0].SetFocus();
    test::Click(selectors[0], 20, 10);
    test::Key(VK_UP);
    test::Key(VK_RETURN);
    EXPECT_EQ(app.m_nVisualTheme, CZynWinApp::BaseTheme);
    EXPECT_EQ(app.applied, 2);

    frame->DestroyWindow();
    test::Settle();
    app.ExitInstance();
    CZynVisualManager::SetManagerClass(nullptr);
}

}
