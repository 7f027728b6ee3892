#include "demo/PanoplyView.h"

#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynSliderCtrl.h"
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

    CRect client;
    GetClientRect(client);
    dc.FillSolidRect(client, theme->GetWindowBackColor());
    dc.SetBkMode(TRANSPARENT);

    int margin = Scale(40);
    CRect text(margin, Scale(28), client.right - margin, Scale(64));
    CFont* old = dc.SelectObject(CZynCommonTools::GetLargeFont(this));
    dc.SetTextColor(theme->GetAccentColorForBackground(theme->GetWindowBackColor()));
    dc.DrawText(u"Panoply", text, DT_SINGLELINE | DT_VCENTER);

    dc.SelectObject(CZynCommonTools::GetRegularFont(this));
    dc.SetTextColor(theme->GetWindowTextColor());
    text.OffsetRect(0, Scale(44));
    dc.DrawText(u"Choose another look in the Theme menu: every open window follows at once. The program remembers it, "
                u"and where its window stood.",
                text, DT_WORDBREAK);
    DrawSamples(dc, CPoint(margin, Scale(128)));
    dc.SelectObject(old);
}

// A toolbar and some controls as the present look draws them, each column in one state.
void CPanoplyView::DrawSamples(CDC& dc, CPoint corner)
{
    struct State {
        const char16_t* name;
        BOOL hot, pressed, enabled;
    };
    static const State states[] = {
        {u"At rest", FALSE, FALSE, TRUE},
        {u"Under the mouse", TRUE, FALSE, TRUE},
        {u"Pressed", TRUE, TRUE, TRUE},
        {u"Unavailable", FALSE, FALSE, FALSE},
    };
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    int width = Scale(132), gap = Scale(12), line = Scale(44);

    CZynToolBar bar;
    CRect strip(corner, CSize(Scale(20) + 4 * (width + gap), Scale(40)));
    theme->DrawBarBackground(&dc, &bar, strip, strip);
    theme->DrawBarGripper(&dc, CRect(strip.left, strip.top, strip.left + Scale(12), strip.bottom), TRUE, &bar);

    CPoint place = corner + CPoint(Scale(20), 0);
    for (const State& state : states) {
        CZynToolbarButton button;
        button.m_nStyle = !state.enabled  ? UINT(CZynToolbarButton::Disabled)
                          : state.pressed ? UINT(CZynToolbarButton::Pressed)
                                          : 0;
        int look = state.pressed ? 1 : state.hot ? 2 : 0;
        CRect rect(place + CPoint(0, Scale(6)), CSize(width, Scale(28)));
        theme->DrawMenuImageFrame(&dc, &button, rect, look);
        theme->DrawButtonBorder(&dc, &button, rect, look);
        dc.SetTextColor(theme->GetToolbarButtonTextColor(&button, look));
        dc.DrawText(state.name, rect, DT_SINGLELINE | DT_CENTER | DT_VCENTER);

        CPoint below = place + CPoint(0, Scale(64));
        CSize box = theme->GetCheckBoxSize(), toggle = theme->GetToggleSwitchSize();
        theme->DrawCheckBox(&dc, CRect(below, box), 1, state.hot, state.pressed, state.enabled);
        theme->DrawRadioButton(&dc, CRect(below + CPoint(Scale(30), 0), box), TRUE, state.hot, state.pressed,
                               state.enabled);
        theme->DrawToggleSwitchDefault(&dc, CRect(below + CPoint(Scale(60), 0), toggle), TRUE, state.hot, state.pressed,
                                       state.enabled);
        below.y += line;
        CZynSliderCtrl slider;
        CRect channel(below.x, below.y + Scale(8), below.x + width - gap, below.y + Scale(12));
        theme->DrawSliderChannel(&dc, &slider, FALSE, channel, FALSE);
        theme->DrawSliderCtrlThumb(&dc, &slider, CRect(below + CPoint(Scale(50), 0), CSize(Scale(11), Scale(20))),
                                   state.hot, state.pressed, !state.enabled, FALSE, TRUE, TRUE);
        place.x += width + gap;
    }
}

int CPanoplyView::Scale(int value)
{
    return CZynCommonTools::ScaleByDpi(value, this);
}
