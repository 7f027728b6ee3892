#include "controls/ZynGroup.h"

#include "core/ZynCommonTools.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynGroup, CButton)

CRect CZynGroup::GetCaptionTextRect(CDC* dc) const
{
    CString text;
    GetWindowText(text);
    CSize size = dc->GetTextExtent(text);
    int left = CZynCommonTools::ScaleByDpi(9, this);
    return CRect(left, 0, left + size.cx, size.cy);
}

CRect CZynGroup::GetCaptionArea(CDC* dc) const
{
    CRect area = GetCaptionTextRect(dc);
    int margin = CZynCommonTools::ScaleByDpi(2, this);
    area.InflateRect(margin, 0);
    return area;
}

int CZynGroup::DrawCaption(CDC* dc, CRect, CRect text, int)
{
    CString caption;
    GetWindowText(caption);
    int mode = dc->SetBkMode(TRANSPARENT);
    int height = dc->DrawText(caption, text, DT_SINGLELINE | DT_VCENTER);
    dc->SetBkMode(mode);
    return height;
}

void CZynGroup::DrawFrame(CDC* dc, CRect rect)
{
    CString text;
    GetWindowText(text);
    CZynVisualManager::GetInstance()->DrawGroupBox(dc, this, rect, text);
}
