#include "core/ZynCommonTools.h"
#include "visual/ZynVisualContainer.h"

// For containers that were laid out for 96 DPI. They grow by the zoom, so their own resolution is that of the layout:
// else fonts and lengths would grow twice.
void CZynCommonTools::ScaleVisualContainerByDpi(CZynVisualContainer* container, int objectOption, const CWnd* window)
{
    const double scale = GetDpiScale(window);
    if (!container || scale == 1)
        return;
    container->DeclareDpi(96);
    const int before = container->GetContainerFlag();
    container->SetContainerFlag(objectOption);
    container->SetScaleRatio({scale, scale});
    container->SetContainerFlag(before);
    container->m_nRatioDpi = GetDpiForWindow(window);
}
