// Palettes as toolbars of a frame: docked in one row, at the side, and floating with the document's colours.

#include "bars/docking/ZynDockManager.h"
#include "controls/ZynColorBar.h"
#include "frames/ZynFrameWnd.h"
#include "gallery/FramePage.h"
#include "gallery/Gallery.h"

namespace
{

class ColorFrame : public CZynFrameWnd
{
public:
    explicit ColorFrame(const CRect& place)
    {
        Create(nullptr, u"Palettes", WS_OVERLAPPEDWINDOW | WS_VISIBLE, place);
        GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        // The bars differ by index: the first has colours only, the second and third also an
        // automatic button, an Other button and document colours. Only the third has a text on its
        // automatic button.
        for (int i = 0; i < 3; ++i) {
            CZynColorBar& bar = m_bars[i];
            bar.m_nRowsDockedHorz = 1;
            bar.m_nColumnsDockedVert = 2;
            bar.Create(this, WS_CHILD | WS_VISIBLE | CBRS_TOP | CBRS_GRIPPER, UINT(40000 + i));
            bar.SetWindowText(u"Colors");
            if (i > 0) {
                bar.EnableAutomaticButton(i == 2 ? u"Automatic" : u"", RGB(0, 128, 64));
                bar.EnableOtherButton(u"Other...");
                bar.SetDocumentColors(u"Document", {RGB(0, 120, 212), RGB(209, 52, 56)});
            }
            bar.EnableDocking(CBRS_ALIGN_ANY);
        }
        // The first bar docks at the default place and the second at the left. The third is left
        // alone here, as the timer will float it.
        GetDockManager()->DockControlBar(&m_bars[0]);
        GetDockManager()->DockControlBar(&m_bars[1], AFX_IDW_DOCKBAR_LEFT);
        RecalcLayout();
        SetTimer(FloatTimer, 150, nullptr); // once the frame is seen
    }

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // Everything but the one timer goes on to the base class, timers with other ids included.
        if (message != WM_TIMER || wParam != FloatTimer)
            return CZynFrameWnd::WindowProc(message, wParam, lParam);
        // A timer repeats until it is killed, and the bar should float only once.
        KillTimer(FloatTimer);
        CRect frame;
        GetWindowRect(frame);
        m_bars[2].ShowControlBar(TRUE, FALSE, FALSE);
        // GetWindowRect gives screen coordinates, so the offset counts from the outer corner of
        // the frame: with the frame at 100, 50 the bar appears at 280, 170. Its size is the one
        // that it calculates for itself.
        m_bars[2].FloatControlBar(CRect(frame.TopLeft() + CSize(180, 120), m_bars[2].CalcSize(FALSE)),
                                  ZYN_DOCK_UNKNOWN);
        return 0;
    }

private:
    enum : UINT_PTR { FloatTimer = 900 };

    CZynColorBar m_bars[3];
};

gallery::Page page(u"ColorBars", gallery::FramePage<ColorFrame>(u"Gallery"), 480, 360);

}
