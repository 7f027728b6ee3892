/*
 * Asks windows for their IAccessible objects and compares the answers with what the windows show:
 * names, roles, states, places and default actions. The helpers fetch an object with
 * AccessibleObjectFromWindow and put one question to it through a member pointer, while ItemsIn
 * walks the numbered items of a tree, a tab control or a menu. Both kinds of object are covered:
 * the standard one for a window that offers none, and one that a window hands out itself when it
 * gets WM_GETOBJECT.
 */
#include "platform/com/AccessibleTraits.h"
#include "platform/mfc/State.h"
#include "support/Support.h"

namespace
{

// Child number 0 means the object itself, and the zeroed VARIANT already holds it. To ask about an
// item, callers overwrite lVal with its number, counted from 1.
VARIANT Self()
{
    VARIANT child{};
    child.vt = VT_I4;
    return child;
}

// The result of the call isn't looked at: an answer left null has the length 0 and comes out as an
// empty text.
std::u16string Text(IAccessible* object, HRESULT (IAccessible::*question)(VARIANT, BSTR*))
{
    BSTR answer = nullptr;
    (object->*question)(Self(), &answer);
    std::u16string text(answer, SysStringLen(answer));
    SysFreeString(answer);
    return text;
}

// -1 stands for an answer that holds no number, so that a failed question can't pass for a role or
// state of 0.
LONG Number(IAccessible* object, HRESULT (IAccessible::*question)(VARIANT, VARIANT*))
{
    VARIANT answer{};
    (object->*question)(Self(), &answer);
    return answer.vt == VT_I4 ? answer.lVal : -1;
}

CComPtr<IAccessible> ObjectOf(HWND window)
{
    CComPtr<IAccessible> object;
    AccessibleObjectFromWindow(window, DWORD(OBJID_CLIENT), IID_IAccessible, reinterpret_cast<void**>(&object));
    return object;
}

// A part without a window, as the library's own: an object of the class library with one interface.
class Part : public CCmdTarget
{
public:
    // Automation gives the object IDispatch as well, which the test asks for later.
    explicit Part(bool* gone) : m_gone(gone) { EnableAutomation(); }
    // The flag lets a test see when the last reference has gone. It has to outlive the object.
    ~Part() override { *m_gone = true; }

    // Declared with the methods of IUnknown alone, though the map below offers it as IAccessible.
    // It can be counted and queried, but no question of IAccessible may be put to it.
    BEGIN_INTERFACE_PART(Accessible, IUnknown)
    END_INTERFACE_PART(Accessible)
    DECLARE_INTERFACE_MAP()

private:
    bool* m_gone;
};
BEGIN_INTERFACE_MAP(Part, CCmdTarget)
INTERFACE_PART(Part, IID_IAccessible, Accessible)
END_INTERFACE_MAP()

ULONG Part::XAccessible::AddRef()
{
    // The macro finds the Part around this nested object, so that the interface shares the
    // reference count of the whole.
    METHOD_PROLOGUE(Part, Accessible)
    return pThis->ExternalAddRef();
}
ULONG Part::XAccessible::Release()
{
    METHOD_PROLOGUE(Part, Accessible)
    return pThis->ExternalRelease();
}
HRESULT Part::XAccessible::QueryInterface(REFIID iid, void** object)
{
    METHOD_PROLOGUE(Part, Accessible)
    return HRESULT(pThis->ExternalQueryInterface(&iid, object));
}

}

TEST(AccessibilityTest, WindowsWithoutAnObjectGetTheStandardOne)
{
    test::TestWindow frame;
    // The doubled ampersand stands for a real one, and the single one marks the key: hence the
    // name "Save & close" and the shortcut Alt+c.
    SetWindowTextW(frame, u"Save && &close");
    test::TestWindow child(WS_CHILD | WS_VISIBLE | WS_TABSTOP, {10, 20, 110, 50}, frame);
    test::TestWindow hidden(WS_CHILD, {0, 0, 5, 5}, frame);

    CComPtr<IAccessible> object = ObjectOf(frame);
    ASSERT_TRUE(object);
    EXPECT_EQ(Text(object, &IAccessible::get_accName), u"Save & close");
    EXPECT_EQ(Text(object, &IAccessible::get_accKeyboardShortcut), u"Alt+c");
    EXPECT_EQ(Number(object, &IAccessible::get_accRole), ROLE_SYSTEM_WINDOW);
    LONG count = 0;
    EXPECT_EQ(object->get_accChildCount(&count), S_OK);
    EXPECT_EQ(count, 1) << "what isn't shown isn't told";

    SetFocus(child);
    VARIANT focus{};
    ASSERT_EQ(object->get_accFocus(&focus), S_OK);
    ASSERT_EQ(focus.vt, VT_DISPATCH);
    // This takes a reference of its own, so the one in the VARIANT can be cleared right after.
    CComQIPtr<IAccessible> inner(focus.pdispVal);
    VariantClear(&focus);
    EXPECT_EQ(Number(inner, &IAccessible::get_accState), STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_FOCUSED);
    LONG left, top, width, height;
    EXPECT_EQ(inner->accLocation(&left, &top, &width, &height, Self()), S_OK);
    // The child was made from the edges 10, 20, 110 and 50 in the frame's client area, which is
    // 100 by 30. accLocation answers in screen coordinates, so the corner has to be converted
    // first.
    POINT corner{10, 20};
    ClientToScreen(frame, &corner);
    EXPECT_EQ(left, corner.x);
    EXPECT_EQ(top, corner.y);
    EXPECT_EQ(width, 100);
    EXPECT_EQ(height, 30);
    VARIANT hit{};
    // One pixel inside the corner lies within the child, so the answer is its object and not a
    // number.
    EXPECT_EQ(object->accHitTest(left + 1, top + 1, &hit), S_OK);
    EXPECT_EQ(hit.vt, VT_DISPATCH);
    VariantClear(&hit);

    // The object outlives its window and says so.
    DestroyWindow(child);
    VARIANT role{};
    EXPECT_EQ(inner->get_accRole(Self(), &role), RPC_E_DISCONNECTED);
}

TEST(AccessibilityTest, AWindowsOwnObjectIsHeldUntilSomebodyTakesIt)
{
    bool gone = false;
    auto* part = new Part(&gone);
    test::TestWindow window;
    // The window answers with its own object once. Then part is null and further questions get 0,
    // which leads to the standard object; the last check of the test relies on that.
    window.on[WM_GETOBJECT] = [&](HWND, WPARAM wParam, LPARAM lParam) -> LRESULT {
        if (lParam != OBJID_CLIENT || !part)
            return 0;
        // The answer takes a reference of its own, so the test can give up its reference before
        // anybody has fetched the object.
        LRESULT answer = LresultFromObject(IID_IAccessible, wParam, part->GetInterface(&IID_IAccessible));
        std::exchange(part, nullptr)->ExternalRelease(); // now only the answer holds it
        return answer;
    };
    CComPtr<IUnknown> object;
    ASSERT_EQ(
        AccessibleObjectFromWindow(window, DWORD(OBJID_CLIENT), IID_IAccessible, reinterpret_cast<void**>(&object)),
        S_OK);
    EXPECT_FALSE(gone);
    CComPtr<IDispatch> automation;
    EXPECT_EQ(object.QueryInterface(&automation), S_OK);
    // Equal means the same IUnknown: both interfaces belong to one object, though they are
    // different pointers.
    EXPECT_TRUE(object.IsEqualObject(automation));
    // Both references have to go before the destructor can set the flag.
    automation.Release();
    object.Release();
    EXPECT_TRUE(gone);

    // The object has no IStream, so an error comes back in place of an answer to send.
    EXPECT_EQ(LresultFromObject(IID_IStream, 0, CComPtr<IAccessible>(ObjectOf(window))), E_NOINTERFACE);
}

namespace
{

// Name, role and state of an item that is no window; the state without the bits that say nothing about it.
struct ToldItem {
    std::u16string name;
    LONG role, state;
    bool operator==(const ToldItem&) const = default;
};

// Goes through the children by number, from 1 to the count, and so suits controls whose items have
// no objects of their own.
std::vector<ToldItem> ItemsIn(HWND window)
{
    CComPtr<IAccessible> object = ObjectOf(window);
    LONG count = 0;
    object->get_accChildCount(&count);
    std::vector<ToldItem> items;
    for (LONG child = 1; child <= count; ++child) {
        VARIANT number = Self(), role{}, state{};
        number.lVal = child;
        BSTR name = nullptr;
        object->get_accName(number, &name);
        object->get_accRole(number, &role);
        object->get_accState(number, &state);
        items.push_back(
            {name ? name : u"", role.lVal, state.lVal & ~(STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_SELECTABLE)});
        SysFreeString(name);
    }
    return items;
}

}

TEST(AccessibilityTest, ListsTellTheirItems)
{
    test::TestWindow frame;
    auto create = [&](LPCWSTR name, DWORD style) {
        return CreateWindowExW(0, name, u"", WS_CHILD | WS_VISIBLE | style, 0, 0, 200, 200, frame, nullptr, nullptr,
                               nullptr);
    };
    HWND tree = create(u"SysTreeView32", TVS_HASBUTTONS);
    auto add = [&](HTREEITEM parent, LPCWSTR text) {
        TVINSERTSTRUCT item{};
        item.hParent = parent;
        item.item.mask = TVIF_TEXT;
        item.item.pszText = const_cast<LPWSTR>(text);
        return reinterpret_cast<HTREEITEM>(SendMessageW(tree, TVM_INSERTITEMW, 0, LPARAM(&item)));
    };
    HTREEITEM root = add(nullptr, u"Root");
    add(root, u"Leaf");
    // While the root is collapsed, its leaf isn't counted among the items.
    EXPECT_EQ(ItemsIn(tree), (std::vector<ToldItem>{{u"Root", ROLE_SYSTEM_OUTLINEITEM, STATE_SYSTEM_COLLAPSED}}));
    SendMessageW(tree, TVM_EXPAND, TVE_EXPAND, LPARAM(root));
    // The selected item is expected to be focused too, which needs the keyboard focus in the tree.
    SetFocus(tree);
    SendMessageW(tree, TVM_SELECTITEM, TVGN_CARET, LPARAM(root));
    EXPECT_EQ(ItemsIn(tree),
              (std::vector<ToldItem>{{u"Root", ROLE_SYSTEM_OUTLINEITEM,
                                      STATE_SYSTEM_EXPANDED | STATE_SYSTEM_SELECTED | STATE_SYSTEM_FOCUSED},
                                     {u"Leaf", ROLE_SYSTEM_OUTLINEITEM, 0}}));

    HWND tabs = create(u"SysTabControl32", 0);
    for (LPCWSTR text : {u"One", u"Two"}) {
        TCITEM item{};
        item.mask = TCIF_TEXT;
        item.pszText = const_cast<LPWSTR>(text);
        // The index 9 lies past the end, so each tab is added behind the last one.
        SendMessageW(tabs, TCM_INSERTITEMW, 9, LPARAM(&item));
    }
    VARIANT second = Self();
    // Items are counted from 1 here but from 0 by the tab control, so this is the tab that
    // TCM_GETCURSEL calls 1.
    second.lVal = 2;
    EXPECT_EQ(ObjectOf(tabs)->accDoDefaultAction(second), S_OK);
    test::Settle();
    EXPECT_EQ(SendMessageW(tabs, TCM_GETCURSEL, 0, 0), 1);
    EXPECT_EQ(ItemsIn(tabs)[1].state & STATE_SYSTEM_SELECTED, STATE_SYSTEM_SELECTED);
}

TEST(AccessibilityTest, OpenMenusTellTheirItems)
{
    test::TestWindow frame;
    HMENU menu = CreatePopupMenu();
    AppendMenuW(menu, MF_STRING, 1, u"&Copy\tCtrl+C");
    AppendMenuW(menu, MF_STRING | MF_GRAYED, 2, u"Paste");
    std::vector<ToldItem> items;
    // TrackPopupMenu doesn't return before the menu closes, so the questions are arranged
    // beforehand and asked while it is open.
    test::Later([&] {
        // The class name that Windows gives to popup menus.
        HWND popup = FindWindowW(u"#32768", nullptr);
        items = ItemsIn(popup);
        VARIANT first = Self();
        first.lVal = 1;
        // The default action chooses Copy. That closes the menu and makes TrackPopupMenu return
        // the command 1.
        ObjectOf(popup)->accDoDefaultAction(first);
    });
    EXPECT_EQ(TrackPopupMenu(menu, TPM_RETURNCMD, 100, 100, 0, frame, nullptr), 1);
    // The names come without the ampersand and without the shortcut behind the tab.
    EXPECT_EQ(items, (std::vector<ToldItem>{{u"Copy", ROLE_SYSTEM_MENUITEM, 0},
                                            {u"Paste", ROLE_SYSTEM_MENUITEM, STATE_SYSTEM_UNAVAILABLE}}));
    DestroyMenu(menu);
}

TEST(AccessibilityTest, AWindowHasOneObjectAsLongAsSomebodyKeepsIt)
{
    test::TestWindow window;
    CComPtr<IAccessible> object = ObjectOf(window);
    EXPECT_TRUE(object.IsEqualObject(ObjectOf(window))) << "Readers would take each event for another window's.";
    // With the last reference gone, the window must still get an object that answers.
    object.Release();
    EXPECT_EQ(Text(ObjectOf(window), &IAccessible::get_accName), u"Test");
}

TEST(AccessibilityTest, ControlsThatDrawThemselvesSayWhatTheyAre)
{
    test::TestWindow frame;
    // The label stands just before the date among the frame's children and so gives it its name,
    // without the ampersand.
    CreateWindowExW(0, u"Static", u"&From:", WS_CHILD | WS_VISIBLE, 0, 0, 50, 20, frame, nullptr, nullptr, nullptr);
    test::TestWindow date(WS_CHILD | WS_VISIBLE | WS_TABSTOP, {50, 0, 100, 20}, frame);
    SetWindowTextW(date, u"Jan/01/2027");
    // The window fills in just its role. Its text is then told as the value, and the name comes
    // from the label.
    date.on[int(WM_GETTRAITS)] = [](HWND, WPARAM, LPARAM lParam) -> LRESULT {
        reinterpret_cast<AccessibleTraits*>(lParam)->role = ROLE_SYSTEM_DROPLIST;
        return 0;
    };
    CComPtr<IAccessible> object = ObjectOf(date);
    EXPECT_EQ(Number(object, &IAccessible::get_accRole), ROLE_SYSTEM_DROPLIST);
    EXPECT_EQ(Text(object, &IAccessible::get_accName), u"From:");
    EXPECT_EQ(Text(object, &IAccessible::get_accValue), u"Jan/01/2027");
}

TEST(AccessibilityTest, ALabelSaysItsTextAndNamesTheFieldOfAComboBoxAndAButtonWithoutText)
{
    test::TestWindow frame;
    // The order of the calls matters: each label names the control made right after it.
    const auto add = [&](LPCWSTR kind, LPCWSTR text, DWORD style) {
        return CreateWindowExW(0, kind, text, WS_CHILD | WS_VISIBLE | style, 0, 0, 50, 20, frame, nullptr, nullptr,
                               nullptr);
    };
    add(u"Static", u"&Colour:", 0);
    const HWND colour = add(u"Button", u"", WS_TABSTOP);
    add(u"Static", u"&Town:", 0);
    const HWND town = add(u"ComboBox", u"", WS_TABSTOP | CBS_DROPDOWN);
    EXPECT_EQ(Text(ObjectOf(colour), &IAccessible::get_accName), u"Colour:");
    // A drop-down combo box has its edit field as a child window. The label stands before the box,
    // not beside the field, and must still name it.
    EXPECT_EQ(Text(ObjectOf(GetWindow(town, GW_CHILD)), &IAccessible::get_accName), u"Town:");

    // The tags of the link are left out of the name, while the single < opens no tag and stays.
    const HWND note = add(u"Static", u"Write to <a href=\"mail\">Ann</a>, a < b.", 0);
    EXPECT_EQ(Text(ObjectOf(note), &IAccessible::get_accName), u"Write to Ann, a < b.");
}
