/*
 * Checks a calculator first by itself, then in the popup that an edit field opens. The first tests
 * feed it key by key and compare the text it shows, the numbers it parses and the formats it
 * accepts. The fixture then opens the popup with a click on the field's button, and its tests
 * follow how a result gets back into the field and when the popup closes.
 */
#include "controls/ZynCalculatorPopup.h"

#include "controls/ZynEdit.h"
#include "platform/system/Settings.h"
#include "support/Program.h"

using namespace test;

namespace
{

// Each character is a key; letters stand for those that have no sign of their own.
std::string Compute(CZynCalculator& calculator, std::string_view keys)
{
    for (char key : keys) {
        if (key >= '0' && key <= '9') {
            calculator.PressKey(CZynCalculator::Digit, key - '0');
            continue;
        }
        // The place of a character is its distance from ClearEntry, so this order must match that
        // of the key constants: "e" gives ClearEntry itself and "+" the fifth one after it. A
        // character that is not listed is passed over.
        constexpr std::string_view Signs = "eCmRM+-*/n.s%=r<";
        if (const size_t place = Signs.find(key); place != Signs.npos)
            calculator.PressKey(UINT(CZynCalculator::ClearEntry + place));
    }
    return platform::ToUtf8(calculator.GetShownText().GetString());
}

}

TEST(ZynCalculatorTest, WritesTheCommaOfTheLocaleThatTheProgramChose)
{
    platform::AnswersScope scope;
    platform::Answers().userLocale = u"de-DE";
    _wsetlocale(LC_ALL, u"");
    CZynCalculator calculator;
    EXPECT_EQ(Compute(calculator, "3/2="), "1,5");
    // The point stands for the decimal key in whatever locale; just the shown result has the
    // comma.
    EXPECT_EQ(Compute(calculator, "1.25*2="), "2,5");
    // In German the point groups thousands, so this is five thousand, while the comma in the next
    // line starts the fraction.
    EXPECT_EQ(CZynCalculator::ParseValue(u"5.000"), 5000);
    EXPECT_EQ(CZynCalculator::ParseValue(u"1,125"), 1.125);
    platform::Answers().userLocale = u"fr-FR";
    // The narrow no-break space is the French thousands separator and must be skipped.
    EXPECT_EQ(CZynCalculator::ParseValue(u"1\u202F234,50"), 1234.5);
    // The C locale belongs to the whole process, so it is put back for the tests that follow.
    _wsetlocale(LC_ALL, u"C");
}

TEST(ZynCalculatorTest, ComputesWhatIsTyped)
{
    // A repeated "=" applies the last operation again: 10-4 gives 6, then 2. "%" takes its share
    // of the first operand, so 10 becomes 20 of 200 and "=" adds it. In the memory case 5 is
    // stored and recalled, and 4+5 shows 9. "e" clears just the entry, leaving 3+4, while "C"
    // drops the sum as well. An error stays through further keys until "C".
    const std::pair<const char*, const char*> cases[] = {
        {"2+3=", "5"},
        {"2+3==", "8"},
        {"10-4==", "2"},
        {"8/2==", "2"},
        {"2+3*4=", "20"}, // from left to right
        {"2+*3=", "6"},
        {"200+10%", "20"},
        {"200+10%=", "220"},
        {"2+9s+1=", "6"},  // a function's result is an operand
        {"2+3=7+1=", "8"}, // a number after "=" starts anew
        {"2+3=M4+R=", "9"},
        {"3/2=", "1.5"},
        {"1/4r=", "4"},
        {"7<", "0"},
        {"12<<5", "5"},
        {".5+.25=", "0.75"},
        {"1..5", "1.5"},
        {"5n+3=", "-2"},
        {"0n", "0"},
        {"3+9e4=", "7"},
        {"3+9C4=", "4"},
        {"5/0=", "Error"},
        {"5/0=7+", "Error"},
        {"5/0=C7", "7"},
        {"0r", "Error"},
        {"1ns", "Error"},
        {"100000000000*1000000000000=", "1.000000e+23"},
        {"100+0=", "100"},
    };
    for (auto [keys, shown] : cases) {
        // A fresh calculator for each row, so that neither memory nor an error carries over.
        CZynCalculator calculator;
        EXPECT_EQ(Compute(calculator, keys), shown) << keys;
    }
}

TEST(ZynCalculatorTest, FormatsTakeOneNumber)
{
    // Zeros after the point are dropped at the end of the text, but not before a percent sign. A
    // format that wants a string, a pointer, a width argument or no number at all falls back to
    // the plain value, since it would not fit the one number passed.
    const std::pair<const char16_t*, const char*> cases[] = {
        {u"%.0lf", "1250"}, // zeros before the point stay
        {u"%.2f", "1250"},  {u"%.1e", "1.2e+03"}, {u"$ %.2lf", "$ 1250"}, {u"%.2lf%%", "1250.00%"},
        {u"%s", "1250"},    {u"%lf %n", "1250"},  {u"%*lf", "1250"},      {u"", "1250"},
    };
    for (auto [format, shown] : cases) {
        CZynCalculator calculator(1250);
        calculator.SetFormat(format);
        EXPECT_EQ(platform::ToUtf8(calculator.GetDisplay().GetString()), shown) << platform::ToUtf8(format);
    }
}

class ZynCalculatorTestEdit : public Program
{
protected:
    ZynCalculatorTestEdit()
    {
        edit.EnableCalculatorButton();
        edit.Create(WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(10, 10, 210, 34), CWnd::FromHandle(window), 7);
        edit.SetWindowText(u"1,5");
        Settle();
        // The field ends at x = 210, so this hits the button at its right end and opens the popup
        // with 1.5 as the first operand.
        Click(window, 200, 22);
        Settle();
    }
    ~ZynCalculatorTestEdit() override
    {
        edit.DestroyWindow();
        Settle();
    }
    std::string Text()
    {
        CString text;
        edit.GetWindowText(text);
        return platform::ToUtf8(text.GetString());
    }
    void ClickKey(LPCTSTR name)
    {
        // Looks for the key by its label, starting at index 1. FAIL leaves just this helper; the
        // calling test goes on but counts as failed.
        CZynCalculator& calculator = edit.GetCalculatorPopup()->GetCalculator();
        for (int i = 1; i < calculator.GetCount(); ++i)
            if (calculator.GetButton(i)->m_strText == name) {
                const CPoint center = calculator.GetButton(i)->GetRect().CenterPoint();
                Click(calculator, center.x, center.y);
                return;
            }
        FAIL() << "no such key";
    }

    TestWindow window;
    CZynEdit edit;
};

TEST_F(ZynCalculatorTestEdit, EnterWritesTheResultAndCloses)
{
    ASSERT_TRUE(edit.GetCalculatorPopup());
    Type(u"*4");
    // The field keeps its old text while the calculation is pending; Enter finishes 1.5*4 and
    // writes the 6.
    EXPECT_EQ(Text(), "1,5");
    Key(VK_RETURN);
    Settle();
    EXPECT_EQ(Text(), "6");
    EXPECT_FALSE(edit.GetCalculatorPopup());
    EXPECT_EQ(::GetFocus(), edit.m_hWnd);
}

TEST_F(ZynCalculatorTestEdit, TabTakesWhatWasTypedAlong)
{
    Type(u"*4");
    // Tab finishes the pending calculation as Enter does, and the popup is gone without a Settle.
    Key(VK_TAB);
    EXPECT_EQ(Text(), "6");
    EXPECT_FALSE(edit.GetCalculatorPopup());
}

TEST_F(ZynCalculatorTestEdit, TheEqualsSignKeepsItOpen)
{
    ASSERT_TRUE(edit.GetCalculatorPopup());
    Type(u"+1=");
    Settle();
    EXPECT_EQ(Text(), "2.5");
    ASSERT_TRUE(edit.GetCalculatorPopup());
    Type(u"/0=");
    EXPECT_EQ(Text(), "2.5"); // an error is no result
    Key(VK_ESCAPE);
    Settle();
    EXPECT_FALSE(edit.GetCalculatorPopup());
}

TEST_F(ZynCalculatorTestEdit, KeysCanBeClicked)
{
    ASSERT_TRUE(edit.GetCalculatorPopup());
    // The first digit replaces the 1.5 from the field, so the sum is 15. A clicked equals sign
    // closes the popup, unlike a typed one.
    for (LPCTSTR key : {u"7", u"+", u"8", u"="})
        ClickKey(key);
    Settle();
    EXPECT_EQ(Text(), "15");
    EXPECT_FALSE(edit.GetCalculatorPopup());
}

TEST_F(ZynCalculatorTestEdit, TheEditMayGoFirst)
{
    ASSERT_TRUE(edit.GetCalculatorPopup());
    // The handle is kept because the popup can no longer be reached through the field once that is
    // destroyed.
    const HWND popup = edit.GetCalculatorPopup()->m_hWnd;
    edit.DestroyWindow();
    Settle();
    EXPECT_FALSE(::IsWindow(popup));
}

TEST_F(ZynCalculatorTestEdit, EnterTakesTheResultThatIsShown)
{
    ASSERT_TRUE(edit.GetCalculatorPopup());
    Type(u"*4=");
    Settle();
    EXPECT_EQ(Text(), "6");
    // Enter after "=" must not repeat the multiplication, which would give 24.
    Key(VK_RETURN);
    Settle();
    EXPECT_EQ(Text(), "6");
    EXPECT_FALSE(edit.GetCalculatorPopup());
}
