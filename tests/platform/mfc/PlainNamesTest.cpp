/*
 * Checks that exception macros, text functions, min and max, and threads work under their usual
 * Windows names; Read() and PassOn() hold the macros so that the tests can see which handler ran.
 */
#include "platform/PlainNames.h"

#include <gtest/gtest.h>

namespace
{

int Read(LPCTSTR text)
{
    TRY
    {
        if (!_tcslen(text))
            throw new CUserException;
        return _ttoi(text);
    }
    // An empty text throws a CUserException, which is no CFileException, so this handler is passed
    // over and the result is -2.
    CATCH(CFileException, e)
    {
        return -1;
    }
    AND_CATCH_ALL(e)
    {
        return -2;
    }
    END_CATCH_ALL
}

void PassOn(){TRY{throw new CResourceException;
}
CATCH_ALL(e)
{
    // Throws the same object on instead of deleting it, so the one who catches it last has to call
    // Delete().
    THROW_LAST();
}
END_CATCH_ALL
}

TEST(PlainNamesTest, ExceptionsAreCaughtByKind)
{
    EXPECT_EQ(Read(_T("12")), 12);
    EXPECT_EQ(Read(_T("")), -2);
    try {
        PassOn();
    } catch (CException* e) {
        EXPECT_TRUE(e->IsKindOf(RUNTIME_CLASS(CResourceException)));
        e->Delete();
    }
    // The arguments mix int and double: min gives 7 of 7 and 9.5, and max keeps it against 2.
    EXPECT_EQ(max(min(7, 9.5), 2), 7);
}

TEST(PlainNamesTest, TextsStayWithinTheirPlaces)
{
    TCHAR text[8] = {};
    // Eight places hold seven characters and the end mark, so of the ten characters joined here
    // the last three are cut off.
    _tcscpy_s(text, _T("12345"));
    _tcscat_s(text, _T("67890"));
    EXPECT_EQ(CString(text), u"1234567");
    _stprintf(text, _T("%d %s"), 12, _T("apples"));
    EXPECT_EQ(CString(text), u"12 appl");
    _stprintf_s(text, _countof(text), _T("%d"), 7);
    EXPECT_EQ(CString(text), u"7");
}

TEST(PlainNamesTest, ThreadsWorkForWindows)
{
    struct Work {
        HWND window;
        static UINT Do(LPVOID work) { return ::PostMessage(static_cast<Work*>(work)->window, WM_USER + 5, 1, 2); }
    };
    Work work{::CreateWindowEx(0, _T("Static"), nullptr, WS_POPUP, 0, 0, 9, 9, nullptr, nullptr, nullptr, nullptr)};
    ASSERT_TRUE(AfxBeginThread(&Work::Do, &work));
    MSG message{};
    // Waits until the thread has posted. By then it has read work, which lies on this stack.
    EXPECT_TRUE(::GetMessage(&message, work.window, WM_USER + 5, WM_USER + 5));
    EXPECT_EQ(message.lParam, 2);
    ::DestroyWindow(work.window);
}
}
