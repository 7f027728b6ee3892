#include "theme/FrameParts.h"

#include "dialogs/ZynDialogSupport.h"
#include "frames/ZynFrameSupport.h"
#include "theme/DrawTools.h"

namespace theme
{

bool IsDialogWindow(const CWnd* window)
{
    return IsA(window, "CZynDialog") || IsA(window, "CZynPropertySheet");
}

const CZynCaptionButtonRow* GetCaptionButtons(CWnd* window)
{
    if (CZynFrameSupport* frame = CZynFrameSupport::Of(window))
        return &frame->GetCaptionButtons();
    CZynDialogSupport* dialog = CZynCommonTools::GetDialogSupport(window);
    return dialog ? &dialog->GetCaptionButtons() : nullptr;
}

CRect GetCaptionRect(CWnd* window)
{
    if (CZynFrameSupport* frame = CZynFrameSupport::Of(window))
        return frame->GetCaptionRect();
    CZynDialogSupport* dialog = CZynCommonTools::GetDialogSupport(window);
    return dialog ? dialog->GetCaptionRect() : CRect(0, 0, 0, 0);
}

}
