#pragma once
#include "ribbon/ZynRibbonBar.h"

// The parts of an office program's ribbon that stand in files of their own.

// Commands beside recent files; with backstage, a view with pages in their place.
void AddOfficeFileMenu(CZynRibbonBar& ribbon, BOOL backstage);

namespace office
{

enum : UINT { SmallImages = 901, LargeImages = 902, FirstCommand = 1000 };
enum Image { Paste, Cut, Copy, Brush, Bold, Italic, Underline, Find, Table, Picture, Chart, Link, Save, Undo, Redo };

}
