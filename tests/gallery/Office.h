#pragma once
// What the pages with an office program's ribbon share.

#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonButton.h"

// Commands beside recent files; with backstage, a view with pages in their place.
void AddOfficeFileMenu(CZynRibbonBar& ribbon, BOOL backstage);

namespace office
{

enum : UINT { SmallImages = 901, LargeImages = 902, FirstCommand = 1000 };
enum Image { Paste, Cut, Copy, Brush, Bold, Italic, Underline, Find, Table, Picture, Chart, Link, Save, Undo, Redo };

// Each image has a command.
inline UINT Command(Image image)
{
    return UINT(FirstCommand) + image;
}

inline CZynRibbonButton* New(Image image, LPCTSTR text, BOOL large = TRUE)
{
    return new CZynRibbonButton(Command(image), text, image, large ? int(image) : -1);
}

}
