/*
 * Checks that what the platform says about the system is consistent and can be changed for a
 * single test. The changes last as long as an object in an inner block, so the tests that make
 * them ask once inside it and again after its end, when the old answers must be back.
 */
#include <gtest/gtest.h>

#include "platform/platform.h"

TEST(SettingsTest, AnswersCanBeSwitched)
{
    OSVERSIONINFOW info{sizeof info};
    auto build = [&] { return RtlGetVersion(&info) == 0 ? info.dwBuildNumber : 0; };
    EXPECT_EQ(build(), 19045u);
    {
        platform::AnswersScope scope;
        platform::Answers().buildNumber = 22621;
        platform::Answers().dpi = 144;
        platform::Answers().colors[COLOR_WINDOW] = RGB(1, 2, 3);
        EXPECT_EQ(build(), 22621u);
        // 16 pixels at 96 dpi, times 144 / 96.
        EXPECT_EQ(GetSystemMetrics(SM_CXSMICON), 24);
        EXPECT_EQ(GetSysColor(COLOR_WINDOW), RGB(1, 2, 3));
    }
    EXPECT_EQ(build(), 19045u);
    EXPECT_EQ(GetSysColor(COLOR_WINDOW), RGB(255, 255, 255));
}

TEST(SettingsTest, FramesAgreeWithTheMetrics)
{
    for (UINT dpi : {96u, 144u, 192u}) {
        RECT rect{100, 100, 200, 200};
        AdjustWindowRectExForDpi(&rect, WS_OVERLAPPEDWINDOW, TRUE, WS_EX_CLIENTEDGE, dpi);
        int frame = GetSystemMetricsForDpi(SM_CXFRAME, dpi) + GetSystemMetricsForDpi(SM_CXPADDEDBORDER, dpi);
        int edge = GetSystemMetricsForDpi(SM_CXEDGE, dpi);
        EXPECT_EQ(100 - rect.left, frame + edge);
        EXPECT_EQ(rect.bottom - 200, frame + edge);
        // The menu counts because of the TRUE above; like the caption, it adds to the top alone.
        EXPECT_EQ(100 - rect.top,
                  frame + edge + GetSystemMetricsForDpi(SM_CYCAPTION, dpi) + GetSystemMetricsForDpi(SM_CYMENU, dpi));
    }
}

TEST(SettingsTest, LibrariesCanBeMissing)
{
    HMODULE user = LoadLibraryW(u"USER32");
    ASSERT_NE(user, nullptr);
    // Neither case nor a left out ".dll" makes a difference.
    EXPECT_EQ(user, GetModuleHandleW(u"user32.DLL"));
    auto forSystem = reinterpret_cast<UINT (*)()>(GetProcAddress(user, "GetDpiForSystem"));
    ASSERT_NE(forSystem, nullptr);
    EXPECT_EQ(forSystem(), GetDpiForSystem());
    {
        platform::MissingFunction function(u"user32", "GetDpiForSystem");
        // Without the name of a function, the whole library is missing.
        platform::MissingFunction library(u"ntdll.dll");
        EXPECT_EQ(GetProcAddress(user, "GetDpiForSystem"), nullptr);
        EXPECT_EQ(LoadLibraryA("NTDLL.DLL"), nullptr);
    }
    EXPECT_NE(GetProcAddress(user, "GetDpiForSystem"), nullptr);
    EXPECT_EQ(LoadLibraryW(u"dwmapi.dll"), nullptr);
}
