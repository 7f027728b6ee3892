#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

#include "support/Internal.h"

// Every test program starts here: without a screen, and failing when its filter selects nothing.
int main(int argc, char** argv)
{
    setenv("QT_QPA_PLATFORM", "offscreen", 0);
    setenv("TZ", "UTC", 1);
    testing::InitGoogleTest(&argc, argv);
    test::MakeWorld();
    int result = RUN_ALL_TESTS();
    if (testing::UnitTest::GetInstance()->test_to_run_count() == 0) {
        std::fprintf(stderr, "no test matches the filter\n");
        return 1;
    }
    return result;
}
