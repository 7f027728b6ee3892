/*
 * Draws a row of round marks joined by lines, with a name below each, and colours those that lie
 * behind the current step. ReadSteps splits the window's text into names whenever the control is
 * attached, created or given a new text, and OnDraw works from that list and the current step. The
 * painting itself is started by the base class, which buffers it and calls OnDraw.
 */
#include "controls/ZynStepProgressBarCtrl.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynSelectors.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynStepProgressBarCtrl, CZynStatic)

BEGIN_MESSAGE_MAP(CZynStepProgressBarCtrl, CZynStatic)
ON_WM_CREATE()
ON_MESSAGE(WM_SETTEXT, &CZynStepProgressBarCtrl::OnSetText)
END_MESSAGE_MAP()

void CZynStepProgressBarCtrl::PreSubclassWindow()
{
    CZynStatic::PreSubclassWindow();
    // A window from a dialog template has its text by now, and its WM_CREATE is long past. For a
    // window made by Create, OnCreate reads the steps again once the text is there.
    ReadSteps();
}

int CZynStepProgressBarCtrl::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynStatic::OnCreate(createStruct) == -1)
        return -1;
    ReadSteps();
    return 0;
}

void CZynStepProgressBarCtrl::ReadSteps()
{
    CString text;
    GetWindowText(text);
    m_arSteps.RemoveAll();
    if (!text.IsEmpty())
        CZynCommonTools::SplitString(text, u"\n", m_arSteps, 0, TRUE);
}

void CZynStepProgressBarCtrl::SetCurrentStep(int step)
{
    // Only the lower end is limited here, because the steps may come later; GetCurrentStep limits
    // the upper one. With three steps, a value of 5 is stored as 5 and shown as 3, which means all
    // done.
    step = std::max(step, 0);
    if (std::exchange(m_nStep, step) != step && GetSafeHwnd())
        Repaint();
}

LRESULT CZynStepProgressBarCtrl::OnSetText(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = CZynStatic::OnSetText(wParam, lParam);
    // The base class may already have painted with the old names, so the list is read again and a
    // second repaint shows it.
    ReadSteps();
    Repaint();
    return result;
}

void CZynStepProgressBarCtrl::OnDraw(CDC* dc)
{
    const int count = GetStepCount(), current = GetCurrentStep();
    // Without steps there is nothing to draw, and the divisions by count below would fail.
    if (count == 0)
        return;
    const CZynSystemInfo& info = SystemInfo();
    CZynVisualManager* theme = m_bVisualManagerStyle ? CZynVisualManager::GetInstance() : nullptr;
    COLORREF done = IsWindowEnabled() ? info.m_clrHilite : info.m_clrGrayText;
    // In high contrast mode the system's colours stay, even if a theme is in use.
    if (theme && !info.IsHighContrastMode())
        done = IsWindowEnabled() ? theme->GetLinkColor() : theme->GetDisabledTextColor();
    CRect client;
    GetClientRect(client);
    const COLORREF left = ReadableColor(dc, client, info.m_clrBarShadow, 1.4); // pale, but to be seen in every theme
    auto scale = [this](int size) { return CZynCommonTools::ScaleByDpi(size, this); };
    const int size = scale(16), line = scale(2), top = client.top + scale(2), middle = top + size / 2;
    // Each step owns an equal column and its mark sits in the middle. In a width of 300 with three
    // steps the centres are at 50, 150 and 250.
    auto center = [&](int step) { return client.left + client.Width() * (2 * step + 1) / (2 * count); };

    CZynGdiPainter painter(*dc);
    CZynFontSelector font(*dc, GetFont(), GetTextColor());
    for (int i = 1; i < count; ++i) {
        // The line leaves a gap of its own thickness on both sides. With marks of 16 and a line of
        // 2, the one between centres 50 and 150 runs from 60 to 140.
        const CRect way(center(i - 1) + size / 2 + line, middle - line / 2, center(i) - size / 2 - line,
                        middle - line / 2 + line);
        dc->FillSolidRect(way, i <= current ? done : left);
    }
    for (int i = 0; i < count; ++i) {
        const CRect mark(CPoint(center(i) - size / 2, top), CSize(size, size));
        // Steps before the current one are filled and ticked, the current one is a ring with a
        // dot, and later ones are pale rings. When current equals count, all are ticked and no dot
        // appears.
        const BOOL isDone = i < current;
        painter.DrawEllipse(mark, isDone ? done : NoColor, i <= current ? done : left);
        CRect inside = mark;
        inside.DeflateRect(scale(4), scale(4));
        if (isDone)
            painter.DrawCheckMark(inside, CZynGdiPainter::ContrastingGray(done, info.m_clrTextHilite),
                                  std::max(1, line / 2));
        else if (i == current)
            painter.DrawEllipse(inside, done, NoColor);
        // Multiplying before dividing lets neighbouring columns meet exactly and the last one end
        // at the client's right edge, whatever the width.
        CRect text(client.left + client.Width() * i / count, mark.bottom + scale(4),
                   client.left + client.Width() * (i + 1) / count, client.bottom);
        if (theme)
            KeepTextReadable(dc, text, IsWindowEnabled());
        dc->DrawText(m_arSteps[i], text, DT_CENTER | DT_WORDBREAK | DT_NOPREFIX | DT_END_ELLIPSIS);
    }
}
