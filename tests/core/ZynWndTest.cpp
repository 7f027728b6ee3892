/*
 * Tries the window base class from the outside: accessible objects, direction and font, gestures,
 * and taking the place of a dialog's control. Small subclasses override the virtual methods and
 * answer or note what reaches them, while the tests speak to them through window messages and the
 * IAccessible interface, as another program would. For gestures, replacement functions stand in
 * for the system libraries. They hand out s_gesture and, like the window under test, write their
 * calls into s_calls, which has to be cleared before each step.
 */
#include "core/ZynWnd.h"

#include <cmath>

#include "bars/ZynCaptionButton.h"
#include "core/ZynBaseAccessibleObject.h"
#include "core/ZynCreatableControl.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "frames/ZynTitleBarAccessibleObject.h"
#include "support/Support.h"

namespace
{

class Bar : public CZynWnd
{
public:
    // Answers for any number with a name made from it, Part 3 for 3, and reports a hit every time.
    // The answer is left in m_accData, so that is cleared first to keep nothing from the question
    // before.
    BOOL OnSetAccData(long value) override
    {
        m_accData = {};
        m_accData.m_bHit = TRUE;
        m_accData.m_strName.Format(u"Part %d", int(value));
        return TRUE;
    }
    // Keeps the order of the notices as well as their number, so a superfluous one shows up in the
    // text.
    void OnChangeRTL(BOOL rtl) override { changes += rtl ? u"rtl " : u"ltr "; }

    CString changes;
};

// IAccessible takes a child as a VT_I4 variant, where 0 means the object itself and its children
// count from 1.
VARIANT Child(LONG number)
{
    VARIANT child{};
    child.vt = VT_I4;
    child.lVal = number;
    return child;
}

// If the call gives no name, text stays null, which makes an empty string and is harmless to free.
// Otherwise the caller owns the BSTR.
CString NameOf(IAccessible* object, LONG number)
{
    BSTR text = nullptr;
    object->get_accName(Child(number), &text);
    CString name(text);
    SysFreeString(text);
    return name;
}

// A part of a window that tells of one child.
class Part : public CZynBaseAccessibleObject
{
public:
    explicit Part(CWnd* host) : m_host(host) {}
    CWnd* GetParentWnd() const override { return m_host; }
    // Knows no name for any child, yet reports success.
    BOOL OnSetAccData(LONG) override
    {
        m_accData.m_strName.Empty();
        return TRUE;
    }
    // Fills in the data for the part itself, as opposed to its children.
    BOOL SetAccData(CWnd*, CZynAccessibilityData& data) override
    {
        data.m_nRole = ROLE_SYSTEM_TABLE;
        return TRUE;
    }

private:
    CWnd* m_host;
};

}

TEST(ZynWndTest, ReadersMayOutliveTheWindow)
{
    CZynValueScope support(SystemInfo().m_bAccessibilitySupport, TRUE);
    test::TestWindow parent;
    // Declared outside the block so that it outlives the window.
    CComPtr<IAccessible> object;
    {
        Bar bar;
        ASSERT_TRUE(
            bar.Create(nullptr, u"Tools", WS_CHILD | WS_VISIBLE, CRect(10, 10, 110, 40), CWnd::FromHandle(parent), 7));
        // A result of 0 means that the window does not serve this object itself; it answers for
        // its client area.
        EXPECT_EQ(bar.SendMessage(WM_GETOBJECT, 0, OBJID_WINDOW), 0);
        ASSERT_EQ(
            AccessibleObjectFromWindow(bar, DWORD(OBJID_CLIENT), IID_IAccessible, reinterpret_cast<void**>(&object)),
            S_OK);
        EXPECT_EQ(NameOf(object, CHILDID_SELF), u"Tools");
        EXPECT_EQ(NameOf(object, 3), u"Part 3");
        VARIANT hit{};
        EXPECT_EQ(object->accHitTest(20, 30, &hit), S_OK);
        // The bar calls any place a hit, so the child number that comes back is the point itself,
        // with 20 in the low word and 30 in the high one.
        EXPECT_EQ(hit.lVal, LONG(MAKELONG(20, 30)));
        EXPECT_EQ(object->get_accName(Child(1), nullptr), E_POINTER);
    }
    // The window is destroyed, but the reference still keeps the accessible object alive. Its
    // methods must now refuse without reaching for the window.
    BSTR text = nullptr;
    EXPECT_EQ(object->get_accName(Child(0), &text), RPC_E_DISCONNECTED);
    EXPECT_EQ(object->put_accName(Child(0), nullptr), RPC_E_DISCONNECTED);
}

TEST(ZynWndTest, HearsOfItsDirectionAndKeepsItsFont)
{
    test::TestWindow parent;
    Bar bar;
    bar.Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 50), CWnd::FromHandle(parent), 7);
    // A change of another extended style must not be taken for a change of direction, so the
    // expected text has just two entries for three calls.
    bar.ModifyStyleEx(0, WS_EX_CLIENTEDGE);
    bar.ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    bar.ModifyStyleEx(WS_EX_LAYOUTRTL, 0);
    EXPECT_EQ(bar.changes, u"rtl ltr ");
    bar.SetFont(&SystemInfo().m_fontBold);
    EXPECT_EQ(bar.GetFont()->m_hObject, SystemInfo().m_fontBold.m_hObject);
}

TEST(ZynWndTest, PartsWithoutAWindow)
{
    CZynValueScope support(SystemInfo().m_bAccessibilitySupport, TRUE);
    test::TestWindow host;
    auto* part = new Part(CWnd::FromHandle(host));
    // Serve gives the kind of value a window returns for WM_GETOBJECT, and ObjectFromLresult turns
    // it back into an interface pointer.
    LRESULT result = CZynBaseAccessibleObject::Serve(part, 0);
    CComPtr<IAccessible> object;
    ASSERT_EQ(ObjectFromLresult(result, IID_IAccessible, 0, reinterpret_cast<void**>(&object)), S_OK);
    VARIANT role{};
    EXPECT_EQ(object->get_accRole(Child(0), &role), S_OK);
    EXPECT_EQ(role.lVal, ROLE_SYSTEM_TABLE);
    BSTR text = nullptr;
    // A child without a name is no error: the answer is S_FALSE. The part itself has a name all
    // the same.
    EXPECT_EQ(object->get_accName(Child(1), &text), S_FALSE);
    EXPECT_EQ(object->get_accName(Child(0), &text), S_OK);
    EXPECT_TRUE(text);
    SysFreeString(text);
    // The part is not deleted directly, because object still refers to it at this moment.
    CZynBaseAccessibleObject::ReleaseAccessibleObject(part);
}

TEST(ZynWndTest, TitleBarsTellOfTheirButtons)
{
    CZynValueScope support(SystemInfo().m_bAccessibilitySupport, TRUE);
    test::TestWindow host;
    CRect window, caption(0, 0, 200, 30);
    GetWindowRect(host, &window);
    CZynFrameCaptionButton hidden, close;
    // Both buttons lie on the same spot, so a hit there has to pass over the hidden one, although
    // it comes first in the list.
    hidden.m_rect = close.m_rect = CRect(150, 5, 170, 25);
    hidden.m_bHidden = TRUE;
    close.m_bPushed = TRUE;
    CObList buttons;
    // The list is still empty here. The bar has to look into it at each question, since the
    // buttons added below are found without telling the bar.
    auto* bar = new CZynTitleBarAccessibleObject(CWnd::FromHandle(host), buttons, caption);
    CComPtr<IAccessible> object;
    ASSERT_EQ(ObjectFromLresult(CZynBaseAccessibleObject::Serve(bar, 0), IID_IAccessible, 0,
                                reinterpret_cast<void**>(&object)),
              S_OK);
    BSTR text = nullptr;
    EXPECT_EQ(object->get_accName(Child(1), &text), E_INVALIDARG);
    buttons.AddTail(&hidden);
    buttons.AddTail(&close);
    // 0 is the bar itself, so the button added second is child 2.
    EXPECT_EQ(NameOf(object, 0), u"Title bar");
    EXPECT_EQ(NameOf(object, 2), u"Caption button");

    VARIANT state{};
    EXPECT_EQ(object->get_accState(Child(1), &state), S_OK);
    EXPECT_TRUE(state.lVal & STATE_SYSTEM_INVISIBLE);
    EXPECT_EQ(object->get_accState(Child(2), &state), S_OK);
    EXPECT_EQ(state.lVal, STATE_SYSTEM_PRESSED);

    // The caption is 200 wide and 30 high. The point 160, 10 lies on the buttons, 20, 10 on the
    // bare caption, and 20, 40 below it.
    const struct {
        CPoint point;
        HRESULT result;
        LONG child;
    } hits[] = {{{160, 10}, S_OK, 2}, {{20, 10}, S_OK, 0}, {{20, 40}, S_FALSE, 0}};
    for (auto& hit : hits) {
        VARIANT child{};
        // accHitTest takes screen coordinates, so the corner of the window is added.
        EXPECT_EQ(object->accHitTest(window.left + hit.point.x, window.top + hit.point.y, &child), hit.result);
        EXPECT_EQ(child.lVal, hit.child);
    }
    CZynBaseAccessibleObject::ReleaseAccessibleObject(bar);
}

TEST(ZynWndTest, GesturesWanted)
{
    CZynGestureConfig config;
    // This refers into config, so the checks after EnablePan see the changed entry.
    const auto& pan = config.GetEntries()[1];
    // Wanted and blocked bits share out the same set: 26 + 4 and later 2 + 28 both make 30. A bit
    // that is no longer wanted has to be blocked.
    EXPECT_EQ(pan.dwWant, 26u);
    EXPECT_EQ(pan.dwBlock, 4u);
    EXPECT_TRUE(config.EnablePan(TRUE, 2));
    EXPECT_EQ(pan.dwWant, 2u);
    EXPECT_EQ(pan.dwBlock, 28u);
    EXPECT_FALSE(config.Modify(9, 1, 0));
}

namespace
{

// A system that reports gestures.
GESTUREINFO s_gesture;
// One log for the replaced functions and for the window's handlers, so that their order can be
// checked too.
std::string s_calls;

// The plus sign turns each lambda into a plain function pointer. SetGestureConfig succeeds only
// for five entries of twelve bytes, the three DWORDs of a GESTURECONFIG, so a table of another
// shape is noticed.
const platform::ModuleFunctions
    windows(u"user32.dll",
            {{"GetGestureInfo", +[](HGESTUREINFO, GESTUREINFO* info) -> BOOL { return *info = s_gesture, TRUE; }},
             {"CloseGestureInfoHandle", +[](HGESTUREINFO) -> BOOL { return s_calls += "close ", TRUE; }},
             {"SetGestureConfig",
              +[](HWND, DWORD, UINT count, const void*, UINT size) -> BOOL { return count == 5 && size == 12; }}});
const platform::ModuleFunctions
    feedback(u"uxtheme.dll", {{"BeginPanningFeedback", +[](HWND) -> BOOL { return s_calls += "begin ", TRUE; }},
                              {"UpdatePanningFeedback", +[](HWND, LONG x, LONG y, BOOL inertia) -> BOOL {
                                   s_calls += "over " + std::to_string(x + y) + (inertia ? " rolling " : " ");
                                   return TRUE;
                               }}});

class Map : public CZynWnd
{
public:
    // The factor is noted in whole hundredths, which makes 1.5 into 150 and keeps the comparison a
    // plain one of texts.
    BOOL OnGestureZoom(const CPoint&, double factor) override
    {
        s_calls += "zoom " + std::to_string(int(factor * 100)) + " ";
        return TRUE;
    }
    // Acts like a map whose edge lies at 50: whatever goes beyond is returned as overPan. At 60
    // that is 10, which then reaches UpdatePanningFeedback.
    BOOL OnGesturePan(const CPoint& from, const CPoint& to, CSize& overPan) override
    {
        s_calls += "pan " + std::to_string(to.x - from.x) + " ";
        overPan.cx = to.x > 50 ? to.x - 50 : 0;
        return TRUE;
    }
    BOOL OnGestureRotate(const CPoint&, double angle) override
    {
        s_calls += "rotate " + std::to_string(int(std::lround(angle * 100))) + " ";
        return TRUE;
    }
};

}

TEST(ZynWndTest, GesturesBecomeCalls)
{
    test::TestWindow parent;
    Map map;
    ASSERT_TRUE(map.Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 90, 90), CWnd::FromHandle(parent), 7));
    // Gestures carry screen coordinates, while the handlers get points relative to the window. The
    // corner is what lies between the two.
    CPoint corner(0, 0);
    map.ClientToScreen(&corner);
    // The steps build on each other, since a handler is told the change from the step before. Zoom
    // goes from 200 to 300, a factor of 1.5, and the pans from 10 to 30 to 60, which are moves of
    // 20 and 30. A rotation argument in the middle of its range means no turn. The handle is
    // closed just for the gestures that led to a call.
    const struct {
        DWORD id, flags;
        int x;
        ULONGLONG argument;
        const char* calls;
    } steps[] = {{GID_BEGIN, 0, 10, 0, ""},
                 {GID_ZOOM, GF_BEGIN, 10, 200, ""}, // nothing to compare with
                 {GID_ZOOM, 0, 10, 300, "zoom 150 close "},
                 {GID_PAN, GF_BEGIN, 30, 0, "begin pan 20 close "},
                 {GID_PAN, GF_INERTIA, 60, 0, "pan 30 over 10 rolling close "},
                 {GID_ROTATE, 0, 60, 65536 - 32768, "rotate 0 close "},
                 {GID_END, 0, 60, 0, ""}};
    for (const auto& step : steps) {
        s_calls.clear();
        s_gesture = {};
        s_gesture.dwID = step.id;
        s_gesture.dwFlags = step.flags;
        s_gesture.ptsLocation = {SHORT(corner.x + step.x), SHORT(corner.y)};
        s_gesture.ullArguments = step.argument;
        // The 1 stands for the gesture handle, which the replaced functions ignore.
        map.SendMessage(WM_GESTURE, 0, 1);
        EXPECT_EQ(s_calls, step.calls);
    }
    EXPECT_TRUE(CZynGestureApi::SetGestureConfig(map, CZynGestureConfig(), TRUE));
    s_gesture.dwID = GID_PAN;
    map.SendMessage(WM_GESTURE, 0, 1);
    EXPECT_EQ(s_calls, "");
}

TEST(ZynWndTest, TakesThePlaceOfADialogsControl)
{
    struct Control : CZynCreatableControl {
        CWnd* CreateControl(CWnd* parent, UINT id, DWORD style, const RECT& rect, DWORD_PTR) override
        {
            return window.Create(nullptr, u"", style, rect, parent, id) ? &window : nullptr;
        }
        CZynWnd window;
    } control;
    test::TestWindow dialog;
    // CreateWindowExW takes a width and a height, so the last two numbers of rect are a size and
    // not a corner.
    auto add = [&](int id, RECT rect) {
        return CreateWindowExW(0, AfxRegisterWndClass(0), u"", WS_CHILD, rect.left, rect.top, rect.right, rect.bottom,
                               dialog, HMENU(INT_PTR(id)), nullptr, nullptr);
    };
    // The control to be replaced stands between two others, so that its place in the order can be
    // checked as well as its position.
    HWND first = add(1, {0, 0, 9, 9}), old = add(2, {10, 20, 30, 40}), last = add(3, {0, 0, 9, 9});
    ASSERT_TRUE(first && old && last);
    CWnd* parent = CWnd::FromHandle(dialog);
    // There is no control 9, and the attempt must fail before a new window has been created.
    EXPECT_FALSE(control.ReplaceDialogControl(parent, 9, 0, WS_CHILD, TRUE));
    EXPECT_FALSE(control.window.m_hWnd);
    ASSERT_TRUE(control.ReplaceDialogControl(parent, 2, 0, WS_CHILD | WS_VISIBLE | WS_TABSTOP, TRUE));
    EXPECT_FALSE(IsWindow(old));
    EXPECT_EQ(GetDlgItem(dialog, 2), control.window.m_hWnd);
    // A dialog's tab order follows the order of its child windows, so the new control has to stand
    // exactly where the old one stood.
    EXPECT_EQ(GetWindow(control.window, GW_HWNDNEXT), last);
    CRect rect;
    control.window.GetWindowRect(rect);
    parent->ScreenToClient(rect);
    // 10, 20 with a size of 30 by 40 ends at 40, 60.
    EXPECT_EQ(rect, CRect(10, 20, 40, 60));
}
