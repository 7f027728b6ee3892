#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>

#include "support/Internal.h"

// A filter for the tests that stand in a source, whatever their suites are called.
static std::string TestsIn(const char* source)
{
    std::string filter;
    const testing::UnitTest& program = *testing::UnitTest::GetInstance();
    for (int i = 0; i < program.total_test_suite_count(); ++i) {
        const testing::TestSuite& suite = *program.GetTestSuite(i);
        for (int k = 0; k < suite.total_test_count(); ++k) {
            const testing::TestInfo& test = *suite.GetTestInfo(k);
            if (std::filesystem::path(test.file()).stem() == source)
                filter += std::string(suite.name()) + '.' + test.name() + ':';
        }
    }
    return filter;
}

// Every test program starts here: without a screen, and failing when its filter selects nothing. A source's name runs
// the tests of that one: test_grid ZynGridCtrlTest
int main(int argc, char** argv)
{
    setenv("QT_QPA_PLATFORM", "offscreen", 0);
    setenv("TZ", "UTC", 1);
    testing::InitGoogleTest(&argc, argv);
    if (argc > 1)
        GTEST_FLAG_SET(filter, TestsIn(argv[1]));
    test::MakeWorld();
    int result = RUN_ALL_TESTS();
    if (testing::UnitTest::GetInstance()->test_to_run_count() == 0) {
        std::fprintf(stderr, "no test matches the filter\n");
        return 1;
    }
    return result;
}
