#pragma once

#include "controls/ZynButton.h"
#include "core/ZynResourceScope.h"

// A picture of the library's on a button, as large as the desktop's scale wants it and recoloured for dark themes.
inline void ShowLibraryPicture(CZynButton& button, UINT id)
{
    const CZynResourceScope own;
    button.adaptImages = button.adaptImagesReload = TRUE;
    button.EnableImageAutoScale();
    button.SetImage(id);
}
