#include "menus/ZynTasksPane.h"

IMPLEMENT_DYNAMIC(CZynTasksPane, CWnd)
IMPLEMENT_DYNAMIC(CZynTaskGroup, CObject)
IMPLEMENT_DYNAMIC(CZynTask, CObject)
