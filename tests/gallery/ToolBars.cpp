/*
 * Shows one set of buttons, covering the states a toolbar button can be given, on five bars in one
 * child frame. For each bar Add creates it and inserts the buttons, AddTexts puts words on two of
 * them, and Place measures the result and moves the window. Placing has to come last, because
 * texts and labels change the size.
 */
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "gallery/Board.h"
#include "resources/demo/Ids.h"

// Toolbars in every state that their buttons have, plain, with texts, too short, in several rows and upright.
namespace
{

class Host : public CFrameWnd
{
public:
    explicit Host(CWnd* parent)
    {
        CRect client;
        parent->GetClientRect(client);
        Create(AfxRegisterWndClass(0, nullptr, ::GetSysColorBrush(COLOR_BTNFACE)), nullptr, WS_CHILD | WS_VISIBLE,
               client, parent);
        // The distance between the tops of two bars, already scaled, so it must not go through S()
        // again.
        const int row = S(34);
        Place(Add(m_plain, CBRS_TOP), S(8), S(8), 0);

        AddTexts(Add(m_texts, CBRS_TOP), TRUE);
        Place(m_texts, S(8), S(8) + row, 0);

        Add(m_labels, CBRS_TOP);
        AddTexts(m_labels, FALSE);
        m_labels.EnableTextLabels();
        Place(m_labels, S(8), S(8) + 2 * row, 0);

        // This bar is placed 110 units wide, less than its buttons need, so that some don't fit
        // and the button at its end has something to offer.
        Add(m_short, CBRS_TOP).EnableCustomizeButton(TRUE, 100, u"&Customize...");
        Place(m_short, S(300), S(8), S(110));
        Place(Add(m_upright, CBRS_LEFT), S(580), S(8), 0);
    }

protected:
    void RecalcLayout(BOOL) override {}
    // The frame owns itself and must come from new.
    void PostNcDestroy() override { delete this; }

private:
    int S(int size) { return CZynCommonTools::ScaleByDpi(size, this); }

    CZynToolBar& Add(CZynToolBar& bar, DWORD alignment)
    {
        bar.Create(this, WS_CHILD | WS_VISIBLE | alignment, m_id++);
        CZynToolBarImageIds images;
        images.m_nImages = IDR_TOOLBAR_IMAGES;
        const BOOL isScaledLater = CZynSystemInfo::IsPerMonitorDpiAwareV2();
        bar.SetLockedSizes(isScaledLater ? CSize(23, 22) : CSize(S(23), S(22)), CSize(16, 16));
        bar.LoadBitmapEx(images, TRUE);
        // The positions in this list match those in AddTexts, separators included, so a change
        // here needs the same change there.
        const UINT styles[] = {0,
                               CZynToolbarButton::Checked,
                               CZynToolbarButton::Pressed,
                               CZynToolbarButton::Separator,
                               CZynToolbarButton::Disabled,
                               CZynToolbarButton::Checked | CZynToolbarButton::Disabled,
                               CZynToolbarButton::Separator,
                               CZynToolbarButton::Indeterminate,
                               0};
        int image = 0;
        for (UINT style : styles) {
            // Separators take no image, so the numbering of the pictures runs on past them.
            if (style == CZynToolbarButton::Separator) {
                bar.InsertSeparator();
                continue;
            }
            CZynToolbarButton button(UINT(200 + image), image, nullptr, FALSE, TRUE);
            button.m_nStyle = style;
            bar.InsertButton(button);
            // Takes every second picture and starts over at the end: with ten pictures that gives
            // 0, 2, 4, 6, 8, 0. The lower bound of 1 avoids a division by zero when no pictures
            // are loaded.
            image = (image + 2) % std::max(bar.m_LockedImages.m_images.GetCount(), 1);
        }
        // Makes the first button look hot without a mouse over it.
        bar.m_nHot = 0;
        return bar;
    }

    static void AddTexts(CZynToolBar& bar, BOOL beside)
    {
        // The empty texts at positions 3 and 6 belong to the separators.
        const LPCTSTR texts[] = {u"&Hot", u"Chec&ked", u"Pressed", u"", u"Disabled", u"Both", u"", u"Mixed", u"Plain"};
        for (int i = 0; i < bar.GetCount(); i++) {
            if (!bar.GetButton(i)->IsSeparator())
                bar.SetButtonTextOrStyle(i, texts[i], beside, TRUE);
            if (!beside)
                bar.SetButtonText(i, texts[i]);
        }
    }

    static void Place(CZynToolBar& bar, int x, int y, int width)
    {
        const CSize size = bar.CalcFixedLayout(FALSE, bar.IsHorizontal());
        // A width of 0 asks for the measured one; another value overrides it, while the height is
        // kept as measured.
        bar.CWnd::MoveWindow(x, y, width ? width : size.cx, size.cy);
    }

    CZynToolBar m_plain, m_texts, m_labels, m_short, m_upright;
    UINT m_id = 10;
};

gallery::ThemedPages pages(u"ToolBars", gallery::Show<Host>, 640, 240);

}
