// Gauges in a container: their values move with the buttons, and pointers follow the mouse.

#include "controls/ZynButton.h"
#include "core/ZynSystemInfo.h"
#include "gallery/Board.h"
#include "visual/ZynVisualContainer.h"
#include "visual/ZynVisualContainerCtrl.h"
#include "visual/gauges/ZynCircularProgressIndicatorImpl.h"
#include "visual/gauges/ZynColorIndicatorImpl.h"
#include "visual/gauges/ZynLinearGaugeImpl.h"
#include "visual/gauges/ZynPushButtonGaugeImpl.h"

namespace
{

const CZynColor Green(RGB(76, 175, 80)), Amber(RGB(255, 179, 0)), Red(RGB(229, 57, 53));

// Builds everything in its constructor: the button, the control below it, and then the gauges in
// the control's container. Afterwards a press of the button is what drives it, through OnCommand.
class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent)
    {
        m_button.useTheme = TRUE;
        // The last argument is the number by which OnCommand knows the button.
        m_button.Create(u"Move values", WS_CHILD | WS_VISIBLE | WS_TABSTOP,
                        CRect(CPoint(S(12), S(10)), CSize(S(110), S(26))), this, 1);
        m_button.SetFont(CZynCommonTools::GetRegularFont(this));
        CRect client;
        GetClientRect(client);
        // The button ends at 10 + 26 = 36, so a top inset of 46 leaves 10 between it and the
        // gauges.
        client.DeflateRect(S(12), S(46), S(12), S(12));
        m_control.m_bToolTips = TRUE;
        m_control.CreateCtrl(client, this, 10);
        m_container.m_bZoomByWheel = TRUE;
        m_container.EnableScrollBars(TRUE);
        AddDials();
        AddRings();
        AddLinearOnes();
        AddStaticOnes();
        m_container.EnableVisualManagerColors(TRUE, TRUE, FALSE);
    }

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM) override
    {
        // Commands from elsewhere are reported as not handled.
        if (LOWORD(wParam) != 1)
            return FALSE;
        for (int i = 0; i < m_container.GetCount(); ++i) {
            // The container also holds texts, lamps and frames. What isn't a CZynGaugeImpl, or has
            // no first scale, is passed over and uses up no number.
            auto* gauge = dynamic_cast<CZynGaugeImpl*>(m_container.GetAt(i));
            const CZynGaugeScaleObject* scale = gauge ? gauge->GetScale(0) : nullptr;
            if (!scale)
                continue;
            // Gives a number from 0 to 100 that looks random but is the same on each run: from 50
            // it goes to 1861 % 101 = 43, then to 1602 % 101 = 87.
            m_seed = (m_seed * 37 + 11) % 101;
            // Maps the number onto the gauge's own scale: 43 on a scale from -20 to 50 gives 10.1.
            const double value = scale->m_dblStart + (scale->m_dblFinish - scale->m_dblStart) * m_seed / 100;
            gauge->SetValue(value, 0, 80);
            // The level bar gets the same value as the pointer, so that the two agree where a
            // gauge has both.
            gauge->SetLevelBarValue(value, 0, 80);
        }
        return TRUE;
    }

private:
    // Places a dial in a grid of 216, which is its size of 200 and a gap of 16: column 2, row 1
    // begins at 448, 228. Returns a reference so that the caller can go on setting it up.
    CZynCircularGaugeImpl& AddDial(int column, int row, int theme)
    {
        auto* dial = new CZynCircularGaugeImpl(&m_container);
        dial->SetRect(CZynRect(CRect(CPoint(S(16 + column * 216), S(12 + row * 216)), CSize(S(200), S(200)))));
        // Here 5 stands for the colors of the visual manager and isn't passed to SetTheme; other
        // numbers are.
        if (theme == 5)
            dial->EnableVisualManagerColors(TRUE);
        else
            dial->m_colors.SetTheme(theme, dial);
        dial->m_bInteractive = TRUE;
        dial->m_effect.m_nType = CZynVisualEffect::Shadow;
        return *dial;
    }

    // Each dial shows another side of the gauge: plain, colored ranges, an arrow with turned
    // labels, a half circle with a level bar, a dial within a dial, and the pointer styles.
    void AddDials()
    {
        CZynCircularGaugeImpl& plain = AddDial(0, 0, 5);
        plain.SetValue(62);

        CZynCircularGaugeImpl& ranges = AddDial(1, 0, 0);
        // The three ranges meet at 60 and 85, so the scale is covered from 0 to 100 without a gap.
        ranges.AddColoredRange(0, 60, Green, {}, 0, 6, 6);
        ranges.AddColoredRange(60, 85, Amber, {}, 0, 6, 6);
        ranges.AddColoredRange(85, 100, Red, {}, 0, 6, 6, 0, Red);
        ranges.SetScaleOffsetFromFrame(8);
        ranges.SetValue(35);

        CZynCircularGaugeImpl& dark = AddDial(2, 0, 3);
        // Changes the pointer that a dial has from the start, at index 0, instead of adding a
        // second one. That is also why the plain dial can take a value straight away.
        dark.ModifyPointer(0, CZynCircularGaugePointer(CZynCircularGaugePointer::Arrow, 0, 0, TRUE));
        dark.SetScaleRangeEx(0, 60, 90, TRUE, TRUE, 0);
        dark.SetTickMarkStyle(CZynGaugeImpl::TickTriangleInward, TRUE);
        dark.SetRotateLabels(TRUE);
        dark.SetValue(15);

        CZynCircularGaugeImpl& bar = AddDial(0, 1, 5);
        bar.SetScaleAngles(180, 0);
        bar.SetShapeArea(TRUE, TRUE);
        bar.AddLevelBar(CZynColor(0.5, 0.5, 0.5, 0.2), {}, CZynBrush(Green, Red, ZynGradientHorizontal), 0, 10);
        bar.SetScaleOffsetFromFrame(14);
        bar.SetScaleStep(10);
        // Bar and pointer are set apart from each other, both to 70, so that the bar ends where
        // the pointer shows.
        bar.SetLevelBarValue(70, 0);
        bar.SetValue(70);

        CZynCircularGaugeImpl& host = AddDial(1, 1, 4);
        host.SetCapSize(8);
        // Made without the container, as it belongs inside the other dial: AddSubGauge hands it
        // over, with its place and size counted within that dial.
        auto* inner = new CZynCircularGaugeImpl;
        inner->SetFrameSize(2);
        inner->SetCapSize(3);
        inner->SetTickMarkSize(4, TRUE);
        inner->SetTickMarkSize(2, FALSE);
        inner->SetLabelFormat(u"");
        inner->SetValue(40);
        // The factor 1.0 makes these doubles; braces don't accept a narrowing from an integer that
        // isn't a constant.
        host.AddSubGauge(inner, CZynCircularGaugeImpl::BelowCap, {S(44) * 1.0, S(44) * 1.0});
        host.ModifyPointer(0, CZynCircularGaugePointer(CZynCircularGaugePointer::Bar, 1, 4, TRUE));
        host.SetValue(80);

        CZynCircularGaugeImpl& styles = AddDial(2, 1, 2);
        styles.SetTickMarkStyle(CZynGaugeImpl::TickCircle, TRUE, 6);
        styles.SetTickMarkStyle(CZynGaugeImpl::TickBar, FALSE, 4);
        styles.SetMinorTickMarkPosition(1);
        // Adds one pointer for each style from the first to the last of this range. AddPointer
        // returns the index that SetValue needs, and the values lie 12 apart so that the pointers
        // don't cover each other: style 3 would stand at 26.
        for (int style = CZynCircularGaugePointer::BarbedArrow; style <= CZynCircularGaugePointer::DiamondMarker;
             ++style)
            styles.SetValue(style * 12 - 10, styles.AddPointer(CZynCircularGaugePointer(style)));
        // Without an index this moves the dial's first pointer, not one of those just added.
        styles.SetValue(95);
    }

    CZynRect Place(int x, int y, int width, int height)
    {
        return CRect(CPoint(S(x), S(y)), CSize(S(width), S(height)));
    }

    void AddRings()
    {
        using Ring = CZynCircularProgressIndicatorImpl;
        using Options = CZynCircularProgressIndicatorOptions;
        // The arc comes twice: the last ring shows it with a label and a gradient.
        const int shapes[] = {Options::Arc, Options::Segments, Options::Ticks, Options::Dots, Options::Arc};
        for (int i = 0; i < 5; ++i) {
            auto* ring = new Ring(&m_container);
            // A ring of 118 every 130 leaves gaps of 12. The last one ends at 654, before the
            // column that begins at 670; the dials above end at 428.
            ring->SetRect(Place(16 + i * 130, 446, 118, 118));
            ring->SetLabel(i == 4 ? u"Answered" : u"");
            ring->m_bInteractive = TRUE;
            Options options;
            options.shape = shapes[i];
            options.fadeColor = i == 1 || i == 2;
            // The two arcs get 10, the dots 8, the segments and ticks 0.
            options.width = i == 0 || i == 4 ? 10 : i == 3 ? 8 : 0;
            options.valueFormat = u"%1.0f";
            options.trailingSign = u"%";
            ring->SetOptions(options);
            // The colors are taken as a copy, changed and set again as a whole, so whatever isn't
            // touched here stays as it was.
            Ring::Colors colors = ring->GetColors();
            colors.fill.Empty();
            colors.frameOutline.Empty();
            colors.trackFill = CZynColor(0.5, 0.5, 0.5, 0.2);
            if (i == 4) {
                colors.progressFill = Green;
                colors.progressFillGradient = Amber;
            }
            ring->SetColors(colors);
            // The rings show 20, 36, 52, 68 and 84.
            ring->SetValue(20 + i * 16);
        }
        for (int i = 0; i < 6; ++i) { // what goes round
            auto* ring = new Ring(&m_container);
            ring->SetRect(Place(670 + i * 48, 510, 40, 40));
            Options options;
            options.marquee = TRUE;
            // The counter itself is the shape, so this loop depends on the shapes being numbered
            // from 0 to 5.
            options.shape = i;
            options.width = i == Options::Arc || i == Options::GradientRing ? 4 : 0;
            ring->SetOptions(options);
            Ring::Colors colors = ring->GetColors();
            colors.fill.Empty();
            colors.frameOutline.Empty();
            ring->SetColors(colors);
            ring->StartMarquee(TRUE);
        }
    }

    void AddLinearOnes()
    {
        // The return type has to be written out: without it the lambda would return a copy of the
        // gauge, and the settings below would go to that copy.
        auto add = [this](const CZynRect& rect, int theme) -> CZynLinearGaugeImpl& {
            auto* gauge = new CZynLinearGaugeImpl(&m_container);
            gauge->SetRect(rect);
            if (theme == 5)
                gauge->EnableVisualManagerColors(TRUE);
            else
                gauge->m_colors.SetTheme(theme);
            gauge->m_bInteractive = TRUE;
            gauge->m_effect.m_nType = CZynVisualEffect::Shadow;
            return *gauge;
        };
        CZynLinearGaugeImpl& plain = add(Place(670, 320, 280, 52), 5);
        // Unlike the dials, these gauges get their pointer here, and its index goes straight to
        // SetValue.
        plain.SetValue(30, plain.AddPointer(CZynLinearGaugePointer()));

        CZynLinearGaugeImpl& ranges = add(Place(670, 384, 280, 62), 0);
        ranges.SetCornerRadius(6);
        ranges.SetFrameSize(4);
        ranges.AddColoredRange(0, 50, Green, {}, 0, 4, 4);
        ranges.AddColoredRange(50, 100, Red, {}, 0, 4, 14);
        ranges.SetTickMarkSize(14, TRUE);
        ranges.SetValue(70, ranges.AddPointer(CZynLinearGaugePointer(CZynLinearGaugePointer::Diamond)));

        CZynLinearGaugeImpl& thermometer = add(Place(970, 12, 70, 300), 4);
        thermometer.SetVerticalOrientation(TRUE);
        // On this scale the value 22 below stands at 42 of 70, or 60 percent of the height.
        thermometer.SetScaleRange(-20, 50);
        thermometer.SetScaleOffsetFromFrame(18);
        thermometer.AddLevelBar(CZynColor(0.5, 0.5, 0.5, 0.2), CZynColor(0.5, 0.5, 0.5), Red, 0, 8, -12,
                                CZynLinearGaugeImpl::ThermometerBar);
        thermometer.SetLevelBarValue(22, 0);

        CZynLinearGaugeImpl& level = add(Place(970, 330, 70, 230), 3);
        level.SetVerticalOrientation(TRUE);
        level.SetScaleOffsetFromFrame(18);
        level.AddLevelBar(CZynColor(1, 1, 1, 0.15), {}, CZynBrush(Green, Amber, ZynGradientVertical), 0, 8, -12,
                          CZynLinearGaugeImpl::RoundedBar);
        level.SetLevelBarValue(60, 0);
        // The pointer stands at 60 like the level bar, and so marks its upper end.
        level.SetValue(60, level.AddPointer(CZynLinearGaugePointer(CZynLinearGaugePointer::TriangleToScale, 0.8)));
    }

    void AddStaticOnes()
    {
        auto* caption = new CZynTextGaugeImpl(u"Average response time", CZynColor(), &m_container);
        caption->SetRect(Place(670, 12, 250, 24));
        caption->EnableVisualManagerColors(TRUE);
        auto* figure = new CZynTextGaugeImpl(u"42", CZynColor(), &m_container);
        figure->SetRect(Place(670, 40, 250, 60));
        figure->EnableVisualManagerColors(TRUE);
        figure->SetTextFormat(CZynTextFormat(u"Segoe UI", float(S(40)), FW_LIGHT));
        figure->m_textFormat.SetTextAlignment(ZynTextCenter);
        figure->m_textFormat.SetParagraphAlignment(ZynParagraphCenter);
        figure->SetTrailingSign(u"min");

        const CZynColor colors[] = {Green, Amber, Red};
        // The lamps are 34 wide and stand 44 apart, at 730, 774 and 818.
        for (int i = 0; i < 3; ++i) {
            auto* lamp = new CZynColorIndicatorImpl(&m_container);
            lamp->SetRect(Place(730 + i * 44, 110, 34, 34));
            lamp->m_colors.fill.SetColors(colors[i], CZynColor(1, 1, 1), ZynGradientRadialTopLeft);
            lamp->m_colors.outline = colors[i];
            // The outline starts as the lamp's own color and is then darkened, so it has to be
            // assigned first.
            lamp->m_colors.outline.MakeDarker(0.2);
            lamp->UpdateFlashColors();
            // Only the red lamp glows and flashes; the others keep a shadow and stay still.
            lamp->m_effect.m_nType = i == 2 ? CZynVisualEffect::Glow : CZynVisualEffect::Shadow;
            if (i == 2)
                lamp->StartFlash(500);
        }

        auto* framed = new CZynTextGaugeImpl(u"Support team", CZynColor(1, 1, 1), &m_container);
        framed->SetRect(Place(690, 160, 210, 32));
        framed->SetCornerRadius(6);
        framed->SetFillBrush(
            CZynBrush(CZynColor(RGB(46, 117, 214)), CZynColor(RGB(90, 160, 245)), ZynGradientVertical));
        CZynVisualEffect shadow;
        shadow.m_nType = CZynVisualEffect::Shadow;
        framed->SetShapeEffect(shadow, CZynTextGaugeImpl::Regular);

        for (int i = 0; i < 2; ++i) {
            // The numbers 50 and 51 keep clear of 1, to which OnCommand answers by moving the
            // values.
            auto* button = new CZynPushButtonGaugeImpl(UINT(50 + i), i ? u"Stop" : u"Start", &m_container);
            button->SetRect(Place(690 + i * 110, 210, 100, 30));
            button->SetCornerRadius(4);
            button->SetFillBrush({});
            button->EnableVisualManagerColors(TRUE);
            button->SetLookOutlineBrush(CZynTextGaugeImpl::Highlighted, CZynColor(RGB(46, 117, 214)));
            button->SetLookFillBrush(CZynTextGaugeImpl::Pressed, CZynColor(RGB(160, 200, 250)));
        }

        auto* frame = new CZynStaticFrameImpl(&m_container);
        // Surrounds the running text below with 10 to spare on the left and right and 6 above and
        // below; the two places have to be changed together.
        frame->SetRect(Place(690, 256, 210, 40));
        frame->SetCornerRadius(8);
        frame->SetOutlineBrush(Amber);
        frame->SetStrokeStyle(CZynStrokeStyle(0, 0, 0, 0, 10, ZynDashDash));
        auto* runner = new CZynTextGaugeImpl(u"A line that is longer than its place runs from one end to the other",
                                             CZynColor(), &m_container);
        runner->SetRect(Place(700, 262, 190, 28));
        runner->EnableVisualManagerColors(TRUE);
        // The text is wider than its 190, so there is something to scroll; the flags make it turn
        // round at the ends and wait while the mouse is over it.
        runner->StartScroll(4, 1, TRUE,
                            CZynStaticGaugeImpl::ScrollBackAndForth | CZynStaticGaugeImpl::ScrollPausesUnderMouse);
    }

    CZynButton m_button;
    CZynVisualContainerCtrl m_control;
    // Refers into m_control, so it has to be declared after it: members are initialized in the
    // order of their declaration.
    CZynVisualContainer& m_container = *m_control.GetVisualContainer();
    // The start matters: 53 would be followed by 53 for ever, as 1972 % 101 is 53 again. From 50
    // that number is never reached.
    int m_seed = 50;
};

void Open(HWND window)
{
    // Once this object exists, AfxGetThread finds it: RunLoop then pumps through the application,
    // and Play opens the page only once. Static, as it has to outlive this call.
    static CWinApp app(u"Gauges");
    new Host(CWnd::FromHandle(window));
}

// After the insets the container has 1066 x 582. The gauges reach 1040 to the right and 564 down,
// so they fit without scrolling.
gallery::Page page(u"Gauges", Open, 1090, 640);

}
