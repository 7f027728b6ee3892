#include "controls/ZynToolTipCtrl.h"

#include <cstdlib>

#include "controls/ZynTooltipFactory.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "support/Support.h"
#include "theme/ZynVisualManager.h"

using namespace test;

namespace
{

constexpr COLORREF Ink = RGB(200, 30, 30), Paper = RGB(210, 240, 220), Edge = RGB(10, 90, 200);

class Colourful : public CZynVisualManager
{
    DECLARE_DYNCREATE(Colourful)
public:
    void FillToolTipBackground(CDC* dc, CZynToolTipCtrl*, CRect rect, COLORREF& text, COLORREF& border) override
    {
        dc->FillSolidRect(rect, Paper);
        text = Ink;
        border = Edge;
    }
    COLORREF GetControlAccentColor(CWnd*) override { return accent; } // of descriptions

    static inline COLORREF accent = UnsetColor;
};
IMPLEMENT_DYNCREATE(Colourful, CZynVisualManager)

// A window with one tool over all of it.
class Host : public CWnd
{
public:
    explicit Host(CRect rect, DWORD style = WS_POPUP | WS_VISIBLE)
    {
        CreateEx(0, AfxRegisterWndClass(0), u"", style, rect, nullptr, 0);
    }
    ~Host() override
    {
        CZynTooltipFactory::DeleteToolTip(tip);
        DestroyWindow();
    }

    void MakeTip()
    {
        ASSERT_TRUE(CZynTooltipFactory::CreateToolTip(tip, this, CZynTooltipFactory::ToolBars));
        TOOLINFO tool{};
        tool.cbSize = sizeof(tool);
        tool.uFlags = TTF_SUBCLASS;
        tool.hwnd = m_hWnd;
        tool.uId = 1;
        GetClientRect(&tool.rect);
        tool.lpszText = LPSTR_TEXTCALLBACKW;
        tip->SendMessage(TTM_ADDTOOLW, 0, LPARAM(&tool));
    }
    CRect ShowTip(int x, int y)
    {
        Move(m_hWnd, x, y);
        Pass(1000);
        CRect rect;
        tip->GetWindowRect(rect);
        return tip->IsWindowVisible() ? rect : CRect(0, 0, 0, 0);
    }

    CToolTipCtrl* tip = nullptr;
    CString label = u"Open", description;
    CSize image = CSize(0, 0);
    int updates = 0;

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == ZYLM_UPDATETOOLTIPS) {
            updates++;
            MakeTip();
        } else if (message == ZYLM_GET_TOOLTIP_IMAGE_SIZE) {
            *reinterpret_cast<CSize*>(lParam) = image;
            return image != CSize(0, 0);
        } else if (message == ZYLM_ON_DRAW_TOOLTIP_IMAGE) {
            CDC::FromHandle(HDC(wParam))->FillSolidRect(reinterpret_cast<CRect*>(lParam), RGB(255, 0, 255));
            return TRUE;
        }
        return CWnd::WindowProc(message, wParam, lParam);
    }
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* pResult) override
    {
        auto& ask = *reinterpret_cast<NMTTDISPINFO*>(lParam);
        if (ask.hdr.code != UINT(TTN_GETDISPINFOW))
            return CWnd::OnNotify(wParam, lParam, pResult);
        TOOLINFO tool{};
        CZynTooltipFactory::SetTooltipText(&tool, tip, CZynTooltipFactory::ToolBars, label, description);
        m_text = tool.lpszText;
        std::free(tool.lpszText);
        ask.lpszText = const_cast<LPWSTR>(LPCTSTR(m_text));
        return TRUE;
    }

private:
    CString m_text;
};

class ZynToolTipCtrlTest : public testing::Test
{
protected:
    ZynToolTipCtrlTest()
    {
        CZynVisualManager::SetManagerClass(RUNTIME_CLASS(Colourful));
        factory.SetTooltipParams(CZynTooltipFactory::AllKinds, RUNTIME_CLASS(CZynToolTipCtrl), &look);
    }
    ~ZynToolTipCtrlTest()
    {
        CZynVisualManager::SetManagerClass(nullptr);
        CZynVisualManager::DestroyInstance(FALSE);
    }

    static void Leave()
    {
        Move(nullptr, 1000, 700);
        Pass(500);
    }
    static int Count(const Picture& picture, COLORREF color)
    {
        int count = 0;
        for (int y = 0; y < picture.height; y++)
            for (int x = 0; x < picture.width; x++)
                count += picture.At(x, y) == color;
        return count;
    }

    CZynToolTipParams look;
    CZynTooltipFactory factory;
};

}

TEST_F(ZynToolTipCtrlTest, ShowsLabelDescriptionAndImageInTheThemesColours)
{
    Host host({100, 100, 300, 200});
    host.MakeTip();
    const CRect plain = host.ShowTip(50, 50);
    ASSERT_FALSE(plain.IsRectEmpty());
    const auto written = [](const Picture& picture) {
        return picture.width * picture.height - Count(picture, Paper) - Count(picture, Edge);
    };
    const int plainText = written(TakeArea(plain));
    EXPECT_GT(plainText, 20);
    Leave();

    host.description = u"Opens a document from this computer or from the network.";
    host.image = CSize(32, 32);
    const CRect rich = host.ShowTip(50, 50);
    const Picture picture = TakeArea(rich);
    EXPECT_GT(rich.Width(), 32 + 100);
    EXPECT_GT(rich.Height(), 2 * plain.Height());
    EXPECT_EQ(Count(picture, RGB(255, 0, 255)), 32 * 32);
    EXPECT_GT(written(picture) - 32 * 32, 4 * plainText);
    EXPECT_GT(Count(picture, Ink), 0);
    for (int x = 0; x < picture.width; x++)
        ASSERT_EQ(picture.At(x, picture.height - 1), Edge) << x;

    // The next tool has no description: that of the last must not stay.
    Leave();
    host.description.Empty();
    host.image = CSize(0, 0);
    EXPECT_EQ(host.ShowTip(50, 50).Size(), plain.Size());
}

TEST_F(ZynToolTipCtrlTest, BalloonsHaveTheDescription)
{
    look.m_bBalloonTooltip = TRUE;
    factory.SetTooltipParams(CZynTooltipFactory::AllKinds, RUNTIME_CLASS(CZynToolTipCtrl), &look);
    Host host(CRect(100, 100, 300, 150));
    const auto shown = [&host] {
        TCHAR title[40] = {};
        TTGETTITLE ask{.dwSize = sizeof(TTGETTITLE), .cch = 40, .pszTitle = title};
        host.tip->SendMessage(TTM_GETTITLE, 0, LPARAM(&ask));
        CString text;
        host.tip->GetWindowText(text);
        return CString(title) + u": " + text;
    };
    host.description = u"Opens a document";
    host.MakeTip();
    host.ShowTip(20, 20);
    EXPECT_EQ(shown(), u"Open: Opens a document");

    // Most windows describe what they show themselves.
    CZynTooltipFactory::DeleteToolTip(host.tip);
    ASSERT_TRUE(CZynTooltipFactory::CreateToolTip(host.tip, &host, CZynTooltipFactory::Controls));
    TOOLINFO tool{};
    tool.cbSize = sizeof(tool);
    tool.uFlags = TTF_SUBCLASS | TTF_IDISHWND;
    tool.hwnd = host;
    tool.uId = UINT_PTR(host.m_hWnd);
    tool.lpszText = const_cast<LPWSTR>(u"Save");
    host.tip->SendMessage(TTM_ADDTOOLW, 0, LPARAM(&tool));
    auto* tip = DYNAMIC_DOWNCAST(CZynToolTipCtrl, host.tip);
    tip->SetDescription(u"Keeps it");
    Leave();
    EXPECT_FALSE(host.ShowTip(30, 20).IsRectEmpty());
    EXPECT_EQ(shown(), u"Save: Keeps it");
    Leave();
    EXPECT_EQ(shown().Left(1), u":") << "the next place may have no tip";
    EXPECT_FALSE(host.ShowTip(20, 20).IsRectEmpty());
    EXPECT_EQ(shown(), u": Save") << "its description was for that time";
}

TEST_F(ZynToolTipCtrlTest, TheThemesColourOfDescriptionsIsReadOnAnyGround)
{
    look.m_bVisualManagerLook = TRUE;
    factory.SetTooltipParams(CZynTooltipFactory::AllKinds, RUNTIME_CLASS(CZynToolTipCtrl), &look);
    Host host({100, 100, 300, 200});
    host.MakeTip();
    host.description = u"Opens a document from this computer or from the network.";
    const CZynValueScope pale(Colourful::accent, Paper);
    const CRect tip = host.ShowTip(50, 50);
    const Picture picture = TakeArea(tip);
    int written = 0; // below the label
    for (int y = picture.height / 2; y < picture.height - 2; ++y)
        for (int x = 2; x < picture.width - 2; ++x)
            written += picture.At(x, y) != Paper;
    EXPECT_GT(written, 100);
}

TEST_F(ZynToolTipCtrlTest, BreaksALabelThatIsWiderThanTheScreen)
{
    Host host({100, 100, 300, 200});
    host.MakeTip();
    const CRect shortTip = host.ShowTip(50, 50);
    Leave();
    for (int i = 0; i < 80; i++)
        host.label += u" and whatever else there is";
    const CRect longTip = host.ShowTip(50, 50);
    EXPECT_LT(longTip.Width(), ::GetSystemMetrics(SM_CXSCREEN));
    EXPECT_GT(longTip.Height(), 3 * shortTip.Height());
}

TEST_F(ZynToolTipCtrlTest, StaysOnTheScreen)
{
    Host host({1700, 900, 1920, 1080});
    host.description = u"Opens a document from this computer or from the network.";
    host.MakeTip();
    const CRect rect = host.ShowTip(210, 170);
    ASSERT_FALSE(rect.IsRectEmpty());
    EXPECT_LE(rect.right, 1920);
    EXPECT_LT(rect.bottom, 900 + 170) << "above the mouse, not under it";
}

TEST_F(ZynToolTipCtrlTest, AToolOfAChildWindowIsDrawnByTheChild)
{
    Host frame({100, 100, 500, 400}), child({10, 10, 200, 100});
    child.ModifyStyle(WS_POPUP, WS_CHILD);
    child.SetParent(&frame);
    child.image = CSize(16, 16);
    child.MakeTip();
    EXPECT_EQ(Count(TakeArea(child.ShowTip(50, 50)), RGB(255, 0, 255)), 16 * 16);
}

TEST_F(ZynToolTipCtrlTest, AnotherLookReachesEachWindowOnce)
{
    Host host({100, 100, 300, 200});
    host.MakeTip();
    host.MakeTip();
    look.m_clrFill = RGB(1, 2, 3);
    factory.SetTooltipParams(CZynTooltipFactory::ToolBars, RUNTIME_CLASS(CZynToolTipCtrl), &look);
    EXPECT_EQ(host.updates, 1);
    EXPECT_GT(Count(TakeArea(host.ShowTip(50, 50)), RGB(1, 2, 3)), 100);
    auto* tip = DYNAMIC_DOWNCAST(CZynToolTipCtrl, host.tip);
    EXPECT_EQ(Theme().GetToolTipBackColor(tip), RGB(1, 2, 3));

    CToolTipCtrl* none = nullptr;
    EXPECT_FALSE(CZynTooltipFactory::CreateToolTip(none, &host, 3)) << "two kinds at once";
    factory.SetTooltipParams(CZynTooltipFactory::AllKinds, nullptr);
    EXPECT_FALSE(host.tip->IsKindOf(RUNTIME_CLASS(CZynToolTipCtrl)));
}
