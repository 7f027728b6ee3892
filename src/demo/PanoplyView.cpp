#include "demo/PanoplyView.h"

#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynCommonTools.h"
#include "drawing/ZynMemoryDC.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CPanoplyView, CView)

BEGIN_MESSAGE_MAP(CPanoplyView, CView)
ON_WM_ERASEBKGND()
END_MESSAGE_MAP()

void CPanoplyView::OnDraw(CDC* pDC)
{
    CZynMemoryDC buffer(*pDC, this);
    CDC& dc = buffer.GetDC();
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    auto scale = [this](int value) { return CZynCommonTools::ScaleByDpi(value, this); };

    CRect client;
    GetClientRect(client);
    dc.FillSolidRect(client, theme->GetWindowBackColor());
    dc.SetBkMode(TRANSPARENT);

    CRect text(scale(40), scale(32), client.right - scale(40), scale(72));
    CFont* old = dc.SelectObject(CZynCommonTools::GetLargeFont(this));
    dc.SetTextColor(theme->GetAccentColorForBackground(theme->GetWindowBackColor()));
    dc.DrawText(u"Panoply", text, DT_SINGLELINE | DT_VCENTER);

    dc.SelectObject(CZynCommonTools::GetRegularFont(this));
    dc.SetTextColor(theme->GetWindowTextColor());
    text.OffsetRect(0, scale(48));
    dc.DrawText(u"Choose another look in the Theme menu: every open window follows at once. The program remembers it, "
                u"and where its window stood.",
                text, DT_WORDBREAK);

    // A few parts of the present look.
    static const char16_t* states[] = {u"At rest", u"Pressed", u"Under the mouse"};
    CRect button(CPoint(scale(40), scale(180)), CSize(scale(130), scale(32)));
    for (int state = 0; state < 3; state++) {
        CZynToolbarButton item;
        theme->DrawMenuImageFrame(&dc, &item, button, state);
        theme->DrawButtonBorder(&dc, &item, button, state);
        dc.SetTextColor(theme->GetToolbarButtonTextColor(&item, state));
        dc.DrawText(states[state], button, DT_SINGLELINE | DT_CENTER | DT_VCENTER);
        button.OffsetRect(scale(146), 0);
    }
    dc.SelectObject(old);
}
