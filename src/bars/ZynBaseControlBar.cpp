#include "bars/ZynBaseControlBar.h"

IMPLEMENT_DYNAMIC(CZynBaseControlBar, CWnd)

void CZynBaseControlBar::OnDrawCaptionText(CDC* dc, const CString& text, CRect rect)
{
    dc->DrawText(text, rect, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);
}
