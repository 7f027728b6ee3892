#pragma once
// Numbers of the test's own resources.

#include "platform/base/Types.h"

constexpr int IDR_TEST_MENU = 900;
constexpr WORD IDR_TEST_KEYS = 901;
constexpr int IDD_TEST = 902;
#define IDS_TEST_FIRST 911

enum { ID_TEST_OPEN = 0x8001, ID_TEST_CLOSE, ID_TEST_ZOOM = ID_TEST_CLOSE + 10 };
