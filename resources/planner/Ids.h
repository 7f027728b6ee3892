#pragma once
// Pictures of the planner. Each is a row of images.

#define IDR_PLANNER_ARROWS 17059 // up, down: there is more
#define IDR_PLANNER_CLOCK_FACES 17060
#define IDR_PLANNER_CLOCK_HANDS 17061
#define IDR_PLANNER_ICONS 17062  // of appointments; CZynAppointment::AddImage names them by their place
