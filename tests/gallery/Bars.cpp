/*
 * Shows four caption bars above two status bars, placed by hand as there is no frame to lay them
 * out. The constructor makes the captions first and then the status bars, and both take their
 * window ids from one counter. In each group the first bar is plain, and later ones add links,
 * buttons, a progress bar or colours.
 */
#include "bars/ZynCaptionBar.h"
#include "bars/ZynStatusBar.h"
#include "core/ZynCommonTools.h"
#include "gallery/Board.h"
#include "resources/drawing/Ids.h"

// Status bars and caption bars with everything they can show.
namespace
{

class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent, COLOR_WINDOW, 0)
    {
        AddCaptionBars();
        AddStatusBars();
    }

private:
    // Returns the bar, so that its text can be set in the same statement once the window exists.
    // Each call uses up one id, from 10 on.
    CZynCaptionBar& AddCaption(CZynCaptionBar& bar, BOOL message)
    {
        bar.Create(WS_CHILD | WS_VISIBLE | CBRS_TOP, this, m_id++, -1, message);
        return bar;
    }

    void AddCaptionBars()
    {
        AddCaption(m_captions[0], FALSE).SetText(u"Plain caption");
        // The \x07 marks enclose the link and the \x08 marks the bold words. The literal is split
        // because a hex escape takes in every hex digit that follows: unsplit, \x08 and the b of
        // "bold" would become the one character \x8b.
        AddCaption(m_captions[1], FALSE)
            .SetText(u"With a \x07link\x07, \x08"
                     u"bold\x08 words and a button");
        m_captions[1].m_clrLink = 0xFF000000;
        m_captions[1].SetButton(u"Options", 100, CZynCaptionBar::ALIGN_RIGHT);
        m_captions[1].SetImage(IDR_SEARCH, 0, CSize(16, 16));
        AddCaption(m_captions[2], TRUE)
            .SetText(u"Security: some contents were \x07"
                     u"blocked\x07.");
        m_captions[2].m_clrLink = 0xFF000000;
        m_captions[2].SetButton(u"Options...", 100, CZynCaptionBar::ALIGN_LEFT, FALSE);
        AddCaption(m_captions[3], TRUE).SetText(u"A message with a menu", CZynCaptionBar::ALIGN_CENTER);
        m_captions[3].SetButton(u"Choose", 100, CZynCaptionBar::ALIGN_RIGHT, TRUE);
        // Heights are asked for only now that texts, images and buttons are set. Each bar starts
        // where the one before ended, plus a gap of 6 scaled pixels.
        int y = 0;
        for (CZynCaptionBar& bar : m_captions) {
            const int height = bar.CalcFixedLayout(FALSE, TRUE).cy;
            bar.MoveWindow(CRect(CPoint(0, y), CSize(S(480), height)), TRUE, nullptr);
            y += height + S(6);
        }
    }

    void AddStatusBars()
    {
        // The ids are all 0, so the panes are told apart by index alone.
        const UINT panes[] = {0, 0, 0, 0};
        int y = S(190);
        for (CZynStatusBar& bar : m_bars) {
            bar.Create(this, WS_CHILD | WS_VISIBLE | CBRS_BOTTOM | CBRS_BORDER_TOP | 0x0100, m_id++);
            bar.SetIndicators(panes, 4);
            bar.SetPaneWidth(0, S(100)); // a quarter of the screen would leave no room for the others
            for (int i = 1; i < 4; ++i)
                bar.SetPaneWidth(i, S(50));
            bar.SetPaneText(0, u"Ready");
            bar.SetPaneText(1, u"CAP");
            bar.SetPaneText(2, u"NUM");
            bar.SetPaneStyle(2, SBPS_DISABLED);
            bar.SetPaneText(3, u"SCRL");
            bar.MoveWindow(CRect(CPoint(0, y), CSize(S(480), bar.CalcFixedLayout(FALSE, TRUE).cy)), TRUE, nullptr);
            y += S(32);
        }
        // The loop has already given this bar the same panes as the first, so only the differences
        // follow. The new style of pane 2 is set over SBPS_DISABLED.
        CZynStatusBar& rich = m_bars[1];
        rich.SetPaneIcon(0, CZynCommonTools::GetStandardIcon(this, UINT_PTR(IDI_INFORMATION), FALSE));
        rich.EnablePaneProgressBar(1, 100, TRUE);
        rich.SetPaneProgress(1, 60);
        rich.SetPaneStyle(2, SBPS_POPOUT);
        rich.SetPaneTextColor(2, RGB(209, 52, 56));
        rich.SetPaneBackgroundColor(3, RGB(255, 236, 179));
    }

    // As members, the bars are destroyed when the board deletes itself in PostNcDestroy, after
    // their windows are gone.
    CZynCaptionBar m_captions[4];
    CZynStatusBar m_bars[2];
    UINT m_id = 10;
};

gallery::ThemedPages pages(u"Bars", gallery::Show<Host>, 480, 270);

}
