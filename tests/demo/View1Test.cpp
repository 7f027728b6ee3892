/*
 * Fills in the reservation form as a guest would, goes to another view and back, and checks that
 * the entries are still there. The steps build on each other: focus moves from field to field, and
 * the dates are compared with the first one read.
 */
#include "demo/View1.h"

#include "demo/DemoTest.h"

namespace
{

using View1Test = DemoTest;

std::u16string Text(CWnd* form, int id)
{
    CString text;
    form->GetDlgItemText(id, text);
    return std::u16string(text);
}

// The form is filled by keyboard and mouse, and keeps what is in it while other views are shown.
TEST_F(View1Test, KeepsWhatTheUserEnters)
{
    auto* form = Show<CView1>(ID_VIEW_FIRST + 1);
    ASSERT_TRUE(form);

    test::Click(form->GetDlgItem(IDC_GUEST_NAME)->m_hWnd, 30, 10);
    test::Type(u"Ada");
    test::Key(VK_TAB);
    test::Type(u"Lovelace");
    EXPECT_EQ(Text(form, IDC_GUEST_SURNAME), u"Lovelace");
    test::Key(VK_TAB);
    test::Type(u"5x550101234");
    // The phone field drops the x and keeps the digits around it.
    EXPECT_EQ(Text(form, IDC_GUEST_PHONE), u"5550101234");

    // The guest stays a day longer, by mouse, and comes a day earlier, by keyboard.
    auto* from = static_cast<CZynDateTimeCtrl*>(form->GetDlgItem(IDC_DATE_FROM));
    auto* to = static_cast<CZynDateTimeCtrl*>(form->GetDlgItem(IDC_DATE_TO));
    const double first = from->GetDateTime();
    // A date counts in days as a double, so the form starts with a stay of seven days.
    EXPECT_EQ(to->GetDateTime(), first + 7);
    CRect client;
    to->GetClientRect(client);
    test::Click(*to, client.right - 6, 8);
    // The click near the field's right edge opens the calendar, which takes the focus. That is how
    // the test gets hold of it.
    auto* calendar = DYNAMIC_DOWNCAST(CZynCalendar, CWnd::GetFocus());
    ASSERT_TRUE(calendar);
    const CPoint day = calendar->GetDateRect(COleDateTime(first + 8)).CenterPoint();
    test::Click(*calendar, day.x, day.y);
    EXPECT_EQ(to->GetDateTime(), first + 8);
    from->SetFocus();
    // Alt and Down open the calendar from the keyboard, Left goes back one day, and Return accepts
    // it.
    test::Key({VK_MENU, VK_DOWN});
    test::Key(VK_LEFT);
    test::Key(VK_RETURN);
    EXPECT_EQ(from->GetDateTime(), first - 1);

    test::Click(form->GetDlgItem(IDC_EARLY_CHECK_IN)->m_hWnd, 8, 8);
    test::Click(form->GetDlgItem(IDC_ADULTS)->m_hWnd, 10, 10);
    test::Key(VK_DOWN);
    test::Key(VK_RETURN);
    test::Click(form->GetDlgItem(IDC_RESERVE)->m_hWnd, 10, 10);

    frame->SendMessage(WM_COMMAND, ID_VIEW_FIRST);
    frame->SendMessage(WM_COMMAND, ID_VIEW_FIRST + 1);
    test::Settle();
    // The very same view object must return, which also keeps the pointers to its fields valid for
    // the checks below.
    ASSERT_EQ(frame->GetActiveView(), form);
    EXPECT_EQ(Text(form, IDC_GUEST_NAME), u"Ada");
    EXPECT_EQ(Text(form, IDC_ADULTS), u"3");
    EXPECT_EQ(to->GetDateTime(), first + 8);
    EXPECT_TRUE(form->IsDlgButtonChecked(IDC_EARLY_CHECK_IN));
}

}
