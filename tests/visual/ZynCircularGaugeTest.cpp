/*
 * Drives a dial of 200 by 200 pixels in a real window by mouse, keys and direct calls, and checks
 * values, messages, labels and how much is redrawn. The fixture hosts a Dial, whose overrides
 * record what is drawn; the parent window notes the tracking messages in said and can alter a
 * value through change. Drawing and animation need Settle or Pass to let messages and timers run,
 * so these come before a picture or a shown value is checked.
 */
#include <cmath>
#include <numbers>

#include "core/ZynMessages.h"
#include "drawing/ReadableColor.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"
#include "visual/TestObjects.h"
#include "visual/ZynVisualContainer.h"
#include "visual/ZynVisualContainerCtrl.h"
#include "visual/gauges/ZynCircularGaugeImpl.h"
#include "visual/gauges/ZynKnob.h"
#include "visual/gauges/ZynTextGaugeImpl.h"

using namespace test;

namespace
{

// Counts how often its static part is drawn.
class Dial : public CZynCircularGaugeImpl
{
public:
    int drawn = 0;
    std::vector<double> labels;

protected:
    void DrawStatic(CZynGraphicsManager* manager) override
    {
        ++drawn;
        // The base class draws the labels from within DrawStatic, so the list is emptied first and
        // holds those of the last drawing alone.
        labels.clear();
        CZynCircularGaugeImpl::DrawStatic(manager);
    }
    void DrawLabel(CZynGraphicsManager* manager, const CZynTextFormat& format, const CZynRect& rect,
                   const CString& text, double value, int scale, const CZynBrush& brush) override
    {
        labels.push_back(value);
        CZynCircularGaugeImpl::DrawLabel(manager, format, rect, text, value, scale, brush);
    }
};

// A place on the default scale of a dial that fills 200 by 200 pixels.
CPoint PlaceOf(double value, double radius = 60)
{
    // The scale starts at 225 degrees, at the lower left, and runs clockwise through 270, which is
    // 2.7 for one unit. 50 gives 90 degrees, straight up: (100, 40) at radius 60. y is subtracted
    // because it grows downwards.
    const double angle = (225 - value * 2.7) * std::numbers::pi / 180;
    return {int(std::lround(100 + radius * std::cos(angle))), int(std::lround(100 - radius * std::sin(angle)))};
}

class ZynCircularGaugeTest : public Program
{
protected:
    ZynCircularGaugeTest()
    {
        const std::pair<UINT, const char*> messages[] = {{ZYLM_ON_GAUGE_START_TRACK, "start"},
                                                         {ZYLM_ON_GAUGE_TRACK, "track"},
                                                         {ZYLM_ON_GAUGE_FINISH_TRACK, "finish"},
                                                         {ZYLM_ON_GAUGE_CANCEL_TRACK, "cancel"}};
        for (const auto& [message, name] : messages)
            window.on[message] = [this, name = name](HWND, WPARAM id, LPARAM record) -> LRESULT {
                EXPECT_EQ(id, 5u);
                // A drag may send many track messages in a row. Only a change of name is noted, so
                // the number of mouse moves doesn't matter.
                if (said.empty() || said.back() != name)
                    said.push_back(name);
                // The altered value goes back in the record itself, and a result other than 0 says
                // that it was altered.
                auto* data = reinterpret_cast<CZynGaugeTrackData*>(record);
                if (data && change)
                    data->value = change(data->value);
                return data && change;
            };
        control.CreateCtrl(CRect(0, 0, 200, 200), CWnd::FromHandle(window), 7);
        dial.m_nId = 5;
        dial.m_bInteractive = TRUE;
        Settle();
    }
    ~ZynCircularGaugeTest() override { control.DestroyWindow(); }

    double Value() { return dial.GetDataValue(0); }

    TestWindow window;
    Hosting<Dial> control;
    Dial& dial = *static_cast<Dial*>(control.GetHostedObject());
    std::vector<std::string> said;
    std::function<double(double)> change;
};

using Words = std::vector<std::string>;

TEST_F(ZynCircularGaugeTest, ThePointerFollowsTheMouse)
{
    Drag(control, PlaceOf(50), PlaceOf(80));
    EXPECT_NEAR(Value(), 80, 1);
    EXPECT_EQ(said, (Words{"start", "track", "finish"}));

    said.clear();
    Click(control, PlaceOf(Value(), 30).x, PlaceOf(Value(), 30).y); // on the pointer, without a move
    EXPECT_NEAR(Value(), 80, 1);
    EXPECT_EQ(said, (Words{"start", "cancel"}));

    Click(control, 3, 3); // a corner of the window is no part of it
    EXPECT_NEAR(Value(), 80, 1);
}

TEST_F(ZynCircularGaugeTest, WhoeverHearsOfAValueMayChangeIt)
{
    // 70 / 25 is 2.8, which rounds to 3, so the drag ends at 75.
    change = [](double value) { return std::round(value / 25) * 25; };
    Drag(control, PlaceOf(40), PlaceOf(70));
    EXPECT_EQ(Value(), 75);
}

TEST_F(ZynCircularGaugeTest, APointerAtOneEndDoesNotJumpToTheOther)
{
    // The short way from 0 to 95 leads through the gap in the scale, so the pointer stays where it
    // is.
    Drag(control, PlaceOf(0, 40), PlaceOf(95));
    EXPECT_EQ(Value(), 0);
    EXPECT_TRUE(dial.SetValue(60));
    EXPECT_FALSE(dial.SetValue(100.5));
    EXPECT_FALSE(dial.SetValue(std::nan("")));
    EXPECT_EQ(Value(), 60);
}

TEST_F(ZynCircularGaugeTest, PointsStandForValues)
{
    auto at = [this](double degrees) {
        const double angle = degrees * std::numbers::pi / 180;
        double value = -1;
        dial.ValueFromPoint({100 + 50 * std::cos(angle), 100 - 50 * std::sin(angle)}, value, 0, TRUE);
        return value;
    };
    EXPECT_NEAR(at(90), 50, 1e-6);
    // The gap runs from 225 to 315 degrees: 250 is nearer to the start of the scale, 290 to its
    // end.
    EXPECT_EQ(at(250), 0); // below, where no scale is: the nearer end
    EXPECT_EQ(at(290), 100);
    // A closed scale that runs clockwise from the top: 0 degrees is a quarter of the way, 15 of
    // 60. With the range reversed the same point is 45.
    dial.SetScaleRangeEx(0, 60, 90, TRUE, TRUE, 0);
    EXPECT_NEAR(at(0), 15, 1e-6);
    dial.SetScaleRange(60, 0);
    EXPECT_NEAR(at(0), 45, 1e-6);
}

TEST_F(ZynCircularGaugeTest, LabelsThatAreRoundedToZeroHaveNoSign)
{
    CString text;
    // Plain printf formatting would give -0 here; with one decimal place there is something left
    // to be negative.
    dial.FormatLabel(text, u"%.0f km", -0.4, 0);
    EXPECT_EQ(text, u"0 km");
    dial.FormatLabel(text, u"%.1f km", -0.4, 0);
    EXPECT_EQ(text, u"-0.4 km");
}

TEST_F(ZynCircularGaugeTest, LabelsThatWouldLieOnOthersAreLeftOut)
{
    TakeWindow(control);
    EXPECT_EQ(dial.labels.size(), 11u);
    // Steps of 5000 make 21 ticks, and the numbers are longer than before, so some have to go,
    // though more than the two ends must remain.
    dial.SetScaleRange(0, 100000);
    dial.SetScaleStep(5000);
    dial.Invalidate();
    Settle();
    TakeWindow(control);
    EXPECT_GT(dial.labels.size(), 2u);
    EXPECT_LT(dial.labels.size(), 11u);

    dial.SetScaleRange(0, 360); // a compass, where both ends meet
    dial.SetScaleStep(45);
    // A full turn from the top puts 0 and 360 in one place, and only 360 is labelled.
    dial.SetScaleAngles(90, -270);
    dial.Invalidate();
    Settle();
    TakeWindow(control);
    EXPECT_EQ(dial.labels, (std::vector<double>{90, 180, 270, 360}));
}

TEST_F(ZynCircularGaugeTest, OnlyThePointerIsDrawnForANewValue)
{
    const int before = dial.drawn;
    const Picture old = TakeWindow(control);
    dial.SetValue(70);
    Settle();
    EXPECT_GT(Differences(old, TakeWindow(control)), 100);
    // The pointer moves on its way to 20 for up to a second, and still the static part isn't drawn
    // again.
    dial.SetValue(20, 0, 30);
    Pass(1000);
    EXPECT_EQ(dial.drawn, before);
    dial.SetScaleStep(10);
    dial.Invalidate();
    Settle();
    EXPECT_EQ(dial.drawn, before + 1);
}

TEST_F(ZynCircularGaugeTest, OnAClosedScaleAPointerGoesOnThroughTheStart)
{
    dial.SetScaleRangeEx(0, 100, 90, TRUE, TRUE, 0);
    dial.SetValue(90);
    EXPECT_FALSE(dial.SetValue(-5, 0, 50));
    EXPECT_EQ(Value(), 90);
    // From 90 to 10 through the start is 20 units, back over the scale it would be 80. The
    // animation counts this as -10 rising to 10, so the shown value is below the scale for a
    // while.
    dial.SetValue(10, 0, 100);
    double lowest = 100;
    for (int i = 0; i < 12; ++i) {
        Pass(100);
        lowest = std::min(lowest, dial.m_arData[0]->GetShownValue());
    }
    EXPECT_LT(lowest, 0);
    EXPECT_EQ(Value(), 10);
}

TEST_F(ZynCircularGaugeTest, LabelsAreOnlyEverNumbers)
{
    // A format may hold one conversion for a floating-point number. If it has one that would read
    // another argument, such as %s or %*f, or write to memory, such as %n, the plain number is
    // shown instead.
    const std::pair<LPCTSTR, LPCTSTR> cases[] = {{u"%.1f h", u"2.5 h"}, {u"", u""},      {u"hours", u"hours"},
                                                 {u"%s", u"3"},         {u"%n%f", u"3"}, {u"%*f", u"3"},
                                                 {u"%.0f%%", u"3%"}};
    for (const auto& [format, expected] : cases) {
        CString text;
        dial.FormatLabel(text, format, u"%.1f h" == CString(format) ? 2.5 : 3, 0);
        EXPECT_EQ(text, expected);
    }
    // On a range of 100 this step would ask for 1e302 ticks, so their number has to be limited.
    dial.SetScaleStep(1e-300); // ends somewhere
    EXPECT_LT(dial.GetScale(0)->GetTicks().size(), 10000u);
    dial.SetScaleRange(0, 1);
    dial.SetScaleStep(0.05);
    EXPECT_EQ(dial.GetScale(0)->GetTicks().back().value, 1);
    // 60 * 0.016667 is 1.00002, a little past the end; the last tick still counts and lies at
    // exactly 1.
    dial.SetScaleStep(0.016667); // a sixtieth, as it is saved
    EXPECT_EQ(dial.GetScale(0)->GetTicks().size(), 61u);
    EXPECT_EQ(dial.GetScale(0)->GetTicks().back().value, 1);
}

TEST_F(ZynCircularGaugeTest, EveryPartChangesItsColoursWithTheState)
{
    const CZynBrush red{CZynColor(1, 0, 0)}, blue{CZynColor(0, 0, 1)};
    auto* text = new CZynTextGaugeImpl(u"km", CZynColor(1, 0, 0));
    dial.AddSubGauge(text, CZynCircularGaugeImpl::BelowCap);
    dial.SetScaleFillBrush(red);
    EXPECT_EQ(dial.AddState(7), 1);
    EXPECT_TRUE(dial.SetCurrentState(1));
    dial.SetScaleFillBrush(blue);
    text->SetTextBrush(blue);
    dial.SaveCurrentState();
    // The state in use can't be removed. When state 0 goes later on, state 1 moves down to its
    // index, which is why the current state is then 0 and still blue.
    EXPECT_FALSE(dial.RemoveState(1));
    EXPECT_TRUE(dial.SetCurrentState(0));
    EXPECT_TRUE(dial.GetScaleFillBrush().IsEqual(red));
    EXPECT_TRUE(text->m_colors.text.IsEqual(red));
    EXPECT_TRUE(dial.SetCurrentState(1));
    EXPECT_TRUE(dial.RemoveState(0));
    EXPECT_EQ(dial.m_nCurrentState, 0);
    EXPECT_TRUE(text->m_colors.text.IsEqual(blue));
}

TEST_F(ZynCircularGaugeTest, AmongOthersItHasTheKeysOnceItWasPressed)
{
    CZynVisualContainerCtrl board;
    board.CreateCtrl(CRect(0, 0, 400, 200), CWnd::FromHandle(window), 8);
    board.BringWindowToTop();
    CZynCircularGaugeImpl* dials[2];
    for (int i = 0; i < 2; ++i) {
        dials[i] = new CZynCircularGaugeImpl(board.GetVisualContainer());
        // The order is left, right, top, bottom: the second dial spans 200 to 400 across, which is
        // why the click below adds 200 to x.
        dials[i]->SetRect({i * 200.0, i * 200.0 + 200, 0, 200});
        dials[i]->m_nId = 5;
        dials[i]->m_bInteractive = TRUE;
    }
    Settle();
    Click(board, 200 + PlaceOf(50).x, PlaceOf(50).y);
    Key(VK_END);
    Key(VK_RIGHT); // it is at its end: the other one doesn't take it
    EXPECT_EQ(dials[0]->GetDataValue(0), 0);
    EXPECT_EQ(dials[1]->GetDataValue(0), 100);
    // With the pressed dial gone the keys reach the one that is left, and a step to the right
    // takes it from 0 to 5.
    board.GetVisualContainer()->RemoveObject(dials[1]);
    Key(VK_RIGHT);
    EXPECT_EQ(dials[0]->GetDataValue(0), 5);
    board.DestroyWindow();
}

// Themes have lines and hands that only show on one of them: the face, or the dialog around it.
TEST_F(ZynCircularGaugeTest, AKnobShowsWhereItStandsInEachTheme)
{
    for (int theme = 0; theme <= 55; ++theme) {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(theme));
        CZynKnob knob;
        knob.EnableVisualManagerColors(TRUE);
        LOGBRUSH dialog{};
        ::GetObjectW(Theme().GetDialogBackBrush(nullptr), sizeof dialog, &dialog);
        const auto color = [&](int part) { return knob.m_colors.brushes[part].GetColor().ToCOLORREF(); };
        EXPECT_GT(GetContrast(color(CZynGaugeColors::Pointer), color(CZynGaugeColors::Face)), 1.3) << theme;
        EXPECT_GT(GetContrast(color(CZynGaugeColors::TickMarkOutline), dialog.lbColor), 1.3) << theme;
    }
    // This fixture's destructor doesn't uninstall a theme, so the test has to do it.
    CZynVisualManager::SetManagerClass(nullptr);
}
}
