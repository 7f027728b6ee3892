// Accessible objects on their way: from windows to those who ask, and through the host to screen readers.
#include "platform/com/Accessibility.h"

#include <algorithm>
#include <deque>
#include <map>
#include <memory>
#include <vector>

#include "platform/com/AccessibleTraits.h"
#include "platform/controls/RangeControls.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Text.h"
#include "platform/host/Accessible.h"
#include "platform/system/Modules.h"
#include "platform/user/Caret.h"
#include "platform/user/SelectedText.h"
#include "platform/user/Window.h"

// --- The answer to WM_GETOBJECT

namespace
{

// Objects that wait to be taken out of an answer. Who sends the message and ignores the answer never does, so the
// oldest go when there are many.
std::deque<std::pair<LRESULT, CComPtr<IUnknown>>>& Waiting()
{
    // Never deleted, so that no object is released by the destruction of static variables at the
    // program's end.
    static auto* waiting = new std::deque<std::pair<LRESULT, CComPtr<IUnknown>>>;
    return *waiting;
}

}

// Puts the object aside under a new positive number, which the window returns as its answer;
// ObjectFromLresult exchanges the number for the object. No object gives 0, and a failed query
// gives its negative HRESULT.
LRESULT LresultFromObject(REFIID iid, WPARAM, IUnknown* object)
{
    constexpr size_t most = 64;
    static LRESULT last = 0;
    if (!object)
        return 0;
    CComPtr<IUnknown> found;
    if (HRESULT result = object->QueryInterface(iid, reinterpret_cast<void**>(&found)); FAILED(result))
        return result;
    // Runs from 1 to 0x7FFFFFFF and then starts again: 0x7FFFFFFF % 0x7FFFFFFF is 0, and adding 1
    // gives 1.
    last = last % 0x7FFFFFFF + 1; // failures are negative, and nothing is 0
    Waiting().emplace_back(last, found);
    if (Waiting().size() > most)
        Waiting().pop_front();
    return last;
}

// A number can be redeemed once. Its entry goes even if the object then lacks the wanted
// interface, and a second try gives E_INVALIDARG.
HRESULT ObjectFromLresult(LRESULT result, REFIID iid, WPARAM, void** object)
{
    if (!object)
        return E_INVALIDARG;
    *object = nullptr;
    for (auto waiting = Waiting().begin(); waiting != Waiting().end(); ++waiting) {
        if (waiting->first != result)
            continue;
        // Taken over before the entry is erased, since this reference must keep the object alive
        // during the query.
        CComPtr<IUnknown> found = std::move(waiting->second);
        Waiting().erase(waiting);
        return found->QueryInterface(iid, object);
    }
    return E_INVALIDARG;
}

HRESULT AccessibleObjectFromWindow(HWND window, DWORD part, REFIID iid, void** object)
{
    if (!object)
        return E_INVALIDARG;
    *object = nullptr;
    if (!IsWindow(window))
        return E_INVALIDARG;
    // The window is asked first. If it has no object of its own, or one without the wanted
    // interface, the standard object below stands in. LONG keeps the sign of the part, as the
    // numbers of the standard parts such as OBJID_CLIENT are negative.
    LRESULT own = SendMessageW(window, WM_GETOBJECT, 0, LONG(part));
    if (own > 0 && SUCCEEDED(ObjectFromLresult(own, iid, 0, object)))
        return S_OK;
    return CreateStdAccessibleObject(window, LONG(part), iid, object);
}

// --- The host's side: an object and the number of a child, as one thing

namespace platform
{

namespace
{

// One reference that somebody outside the program holds in effect. It can be taken away.
struct Link {
    ~Link() { Disconnect(); }
    // The pointer is cleared before the release, because the end of the object may lead back here.
    // The second call then finds null and does nothing.
    void Disconnect()
    {
        if (IAccessible* object = std::exchange(accessible, nullptr))
            object->Release();
    }

    // Holds a counted reference, or null once disconnected; Node::IsAlive looks at this.
    IAccessible* accessible = nullptr;
    IUnknown* identity = nullptr;
    std::int64_t serial = 0; // addresses come again, these don't
    HWND window = nullptr;   // the window that it was reached through
};

// The key is the address of the object's IUnknown, which COM keeps the same for one object.
// Neither key nor value keeps anything alive: a Link ends with the last node that shares it, and
// LinkTo clears away the entry later.
std::map<IUnknown*, std::weak_ptr<Link>>& Links()
{
    static auto* links = new std::map<IUnknown*, std::weak_ptr<Link>>;
    return *links;
}

// A reader presses a button, which closes its window: the button's object stays until it has answered.
int& ActsAtWork()
{
    static int count = 0;
    return count;
}

// Raises the count for as long as a scope lasts, also when it is left by an exception. It is a
// count because one action can begin while another still runs. Above 0, LinkTo doesn't disconnect
// the objects of closed windows.
struct ActAtWork {
    ActAtWork() { ++ActsAtWork(); }
    ~ActAtWork() { --ActsAtWork(); }
    ActAtWork(const ActAtWork&) = delete;
};

// Gives the one Link of an object, so that repeated questions about it lead to the same key. The
// result is null without an object or if it has no IAccessible. The window may be null; Make then
// asks the object for it.
std::shared_ptr<Link> LinkTo(IUnknown* object, HWND window)
{
    static std::int64_t serial = 0;
    CComPtr<IUnknown> identity;
    CComPtr<IAccessible> accessible;
    if (!object || FAILED(object->QueryInterface(&identity)) || FAILED(object->QueryInterface(&accessible)))
        return nullptr;
    // Adds an empty entry for a new object. The reference stays valid while the map grows, and the
    // new Link is stored through it below.
    std::weak_ptr<Link>& known = Links()[identity];
    // A disconnected Link isn't revived. The object gets a new one with a new serial number, and
    // nodes with the old one stay dead.
    if (auto link = known.lock(); link && link->accessible)
        return link;
    auto link = std::make_shared<Link>();
    // Detach hands the reference over without counting; Disconnect gives it back.
    link->accessible = accessible.Detach();
    link->identity = identity;
    link->serial = ++serial;
    link->window = window;
    known = link;
    // What a closed window showed isn't kept for a reader who has heard of it. The end of an object may come back here.
    std::vector<std::shared_ptr<Link>> ended;
    // Removes entries whose Link has ended or whose window is closed. The objects are only
    // collected here and let go after the sweep, because a release may reach CoDisconnectObject,
    // which erases from this same map.
    std::erase_if(Links(), [&](const auto& entry) {
        auto each = entry.second.lock();
        if (each && (each == link || !each->window || IsWindow(each->window) || ActsAtWork()))
            return false;
        ended.push_back(std::move(each));
        return true;
    });
    for (const auto& each : ended)
        if (each)
            each->Disconnect();
    return link;
}

// COM names a part of an object by a number in a variant: CHILDID_SELF, 0, is the object itself,
// and its parts count from 1.
VARIANT ToVariant(LONG number)
{
    VARIANT value{};
    value.vt = VT_I4;
    value.lVal = number;
    return value;
}

// Pairs a Link with a child number, the one form in which the host sees windows, objects and their
// simple parts. Nodes are made afresh for each answer, and Key tells which of them mean the same
// thing. A reader may hold a node longer than its object lasts, so calls to the object come after
// a look at IsAlive.
class Node final : public host::AccessibleObject
{
public:
    Node(std::shared_ptr<Link> link, LONG child) : m_link(std::move(link)), m_child(child) {}

    // The serial number merely travels in the pointer, which must not be followed.
    host::AccessibleKey Key() const override { return {reinterpret_cast<const void*>(m_link->serial), m_child}; }
    // An object for which no window is known lives until it is disconnected.
    bool IsAlive() const override { return m_link->accessible && (!m_link->window || IsWindow(m_link->window)); }

    int Role() const override { return Ask(&IAccessible::get_accRole, ROLE_SYSTEM_CLIENT); }
    DWORD State() const override { return DWORD(Ask(&IAccessible::get_accState, STATE_SYSTEM_UNAVAILABLE)); }
    std::u16string Name() const override { return Ask(&IAccessible::get_accName); }
    std::u16string Value() const override
    {
        // Values of bars and gauges are written with six decimals. A text of the user's stays as it is.
        std::u16string text = Ask(&IAccessible::get_accValue);
        // With six decimals the point is the seventh unit from the end: in "50.000000", of 9
        // units, it is at 2. Fewer than 8 units leave no room for a digit before it.
        const size_t point = text.size() < 8 ? text.npos : text.size() - 7;
        const bool isNumber = point != text.npos && text.find_first_not_of(u"-0123456789") == point &&
                              text.find_first_not_of(u"0123456789", point + 1) == text.npos && text[point] == u'.';
        // The object is asked for its role only if the text looks like such a number. Otherwise
        // the role counts as text, which leaves the value alone.
        const int role = isNumber ? Role() : ROLE_SYSTEM_TEXT;
        // Drops the zeros at the end, and the point too if nothing else follows it: "0.500000"
        // becomes "0.5" and "50.000000" becomes "50".
        if (const size_t last = text.find_last_not_of(u'0'); role != ROLE_SYSTEM_TEXT && role != ROLE_SYSTEM_CELL)
            text.resize(last == point ? last : last + 1);
        return text;
    }
    std::u16string Description() const override
    {
        // Menus answer with the name of their class, which means nothing to those who hear it.
        std::u16string text = Ask(&IAccessible::get_accDescription);
        bool isClassName = text.starts_with(u"Zyn") && text.find(u' ') == text.npos;
        return isClassName ? std::u16string() : text;
    }
    std::u16string Shortcut() const override { return Ask(&IAccessible::get_accKeyboardShortcut); }
    std::u16string ActionName() const override { return Ask(&IAccessible::get_accDefaultAction); }

    RECT Place() const override
    {
        LONG left = 0, top = 0, width = 0, height = 0;
        // Asks for S_OK itself, so S_FALSE, a success by SUCCEEDED, gives an empty rectangle too.
        if (!IsAlive() || m_link->accessible->accLocation(&left, &top, &width, &height, ToVariant(m_child)) != S_OK)
            return {};
        return {left, top, left + width, top + height};
    }

    std::shared_ptr<AccessibleObject> Parent() const override
    {
        if (!IsAlive())
            return nullptr;
        // The parent of a numbered part is the object that counts it, reached through the same
        // Link.
        if (m_child)
            return std::make_shared<Node>(m_link, CHILDID_SELF);
        CComPtr<IDispatch> object;
        m_link->accessible->get_accParent(&object);
        if (std::shared_ptr<AccessibleObject> parent = Make(object, CHILDID_SELF))
            return parent;
        // If the object names no parent, or one that Make turns down, the parent window's client
        // object takes its place. A window that isn't a child has no parent here.
        Window* window = WindowOf(m_link->window);
        return window && window->IsChild() ? OfWindow(window->parent->handle, OBJID_CLIENT, CHILDID_SELF) : nullptr;
    }
    // The object's own children come first, then the visible windows it doesn't list. Child must
    // keep this order: with 3 own children and 2 windows, the indexes 3 and 4 are the windows.
    int ChildCount() const override { return m_child ? 0 : OwnChildCount() + int(OtherWindows().size()); }
    std::shared_ptr<AccessibleObject> Child(int index) const override
    {
        if (!IsAlive() || m_child)
            return nullptr;
        if (int own = OwnChildCount(); index >= own) {
            std::vector<HWND> others = OtherWindows();
            return size_t(index - own) < others.size()
                       ? OfWindow(others[size_t(index - own)], OBJID_CLIENT, CHILDID_SELF)
                       : nullptr;
        }
        CComPtr<IDispatch> object;
        // The host counts from 0, COM from 1. A part without an object of its own leaves the
        // pointer null and is then named by this Link and its number.
        m_link->accessible->get_accChild(ToVariant(index + 1), &object);
        std::shared_ptr<AccessibleObject> child = Make(object, CHILDID_SELF);
        return child ? child : std::make_shared<Node>(m_link, index + 1);
    }
    std::shared_ptr<AccessibleObject> FocusedChild() const override
    {
        VARIANT child{};
        if (!IsAlive() || m_link->accessible->get_accFocus(&child) != S_OK)
            return nullptr;
        // A number needs no clearing, so this may return before VariantClear. CHILDID_SELF yields
        // the object itself.
        if (child.vt == VT_I4)
            return std::make_shared<Node>(m_link, child.lVal);
        std::shared_ptr<AccessibleObject> focused;
        if (child.vt == VT_DISPATCH)
            focused = Make(child.pdispVal, CHILDID_SELF);
        // Releases the object that the answer brought along. The node made from it has a reference
        // of its own in its Link.
        VariantClear(&child);
        return focused;
    }

    // Later: what it starts may run for as long as a dialog is open, and the reader waits for the answer.
    void Act() override
    {
        // The queue holds a copy of the node, and with it the Link, so the reader may drop its own
        // meanwhile. Each request starts one timer and each timer takes the oldest entry, which
        // keeps the order.
        Acts().push_back(*this);
        SetTimer(nullptr, 0, 0, [](HWND, UINT, UINT_PTR timer, DWORD) {
            // A timer repeats until it is killed. This comes first, as the action may run a
            // message loop in which it would fire again.
            KillTimer(nullptr, timer);
            if (Acts().empty())
                return;
            Node node = Acts().front();
            // Removed before the action starts, so that another timer firing during it takes the
            // next entry and not this one again.
            Acts().pop_front();
            const ActAtWork act;
            if (node.IsAlive())
                node.m_link->accessible->accDoDefaultAction(ToVariant(node.m_child));
        });
    }
    void TakeFocus() override
    {
        const ActAtWork act;
        if (IsAlive())
            m_link->accessible->accSelect(SELFLAG_TAKEFOCUS, ToVariant(m_child));
    }
    bool SetValue(std::u16string_view value) override
    {
        if (!IsAlive())
            return false;
        const ActAtWork act;
        // The length is passed because a view need not end in a zero. The string still belongs to
        // this side after the call and is freed here.
        BSTR text = SysAllocStringLen(value.data(), UINT(value.size()));
        HRESULT result = m_link->accessible->put_accValue(ToVariant(m_child), text);
        SysFreeString(text);
        return result == S_OK;
    }
    // Also serves Select, CharacterPlace and CharacterAt as the test for a text they can handle:
    // it fails for numbered parts, dead objects and roles other than text.
    bool Selection(int& anchor, int& caret) const override
    {
        if (!IsAlive() || m_child || Role() != ROLE_SYSTEM_TEXT)
            return false;
        DWORD start = 0, end = 0;
        SendMessageW(m_link->window, EM_GETSEL, WPARAM(&start), LPARAM(&end));
        anchor = int(start);
        caret = int(end);
        // Which end the user moves, only the caret's place tells.
        POINT place{};
        // EM_GETSEL gives the lower end first, whichever way the user selects. If the caret stands
        // where the character at start is drawn, the start is the moving end: a selection from 2
        // to 5 with the caret at 2 has its anchor at 5. The caret tells this only for the window
        // with the focus.
        if (start != end && GetFocus() == m_link->window && GetCaretPos(&place) &&
            SendMessageW(m_link->window, EM_POSFROMCHAR, start, 0) == MAKELPARAM(place.x, place.y))
            std::swap(anchor, caret);
        return true;
    }
    void Select(int anchor, int caret) override
    {
        if (int before, now; !Selection(before, now))
            return;
        SendMessageW(m_link->window, EM_SETSEL, WPARAM(anchor), caret);
        SendMessageW(m_link->window, EM_SCROLLCARET, 0, 0);
    }
    RECT CharacterPlace(int position) const override
    {
        if (int anchor, caret; !Selection(anchor, caret))
            return Place();
        auto placeOf = [&](int each) {
            auto place = DWORD(SendMessageW(m_link->window, EM_POSFROMCHAR, WPARAM(each), 0));
            // The halves are signed: for a character scrolled out at the top, 0xFFF0 means -16.
            POINT point{SHORT(LOWORD(place)), SHORT(HIWORD(place))};
            ClientToScreen(m_link->window, &point);
            return point;
        };
        POINT from = placeOf(position), to = placeOf(position + 1);
        HDC dc = GetDC(m_link->window);
        // The control's own font has to be in the device context, or the metrics would describe
        // another one. The former font goes back before the context is released.
        HGDIOBJ old = SelectObject(dc, reinterpret_cast<HFONT>(SendMessageW(m_link->window, WM_GETFONT, 0, 0)));
        TEXTMETRIC metrics{};
        GetTextMetricsW(dc, &metrics);
        if (old)
            SelectObject(dc, old);
        ReleaseDC(m_link->window, dc);
        // The width is the distance to the next character: 18 - 10 gives 8. If that one is on
        // another line or not to the right, the average width stands in.
        LONG width = to.y == from.y && to.x > from.x ? to.x - from.x : metrics.tmAveCharWidth; // the last of its line
        return {from.x, from.y, from.x + width, from.y + metrics.tmHeight};
    }
    int CharacterAt(POINT point) const override
    {
        if (int anchor, caret; !Selection(anchor, caret) || !ScreenToClient(m_link->window, &point))
            return -1;
        LRESULT answer = SendMessageW(m_link->window, EM_CHARFROMPOS, 0, MAKELPARAM(point.x, point.y));
        // The low word is the character's position; the high word is dropped.
        return answer < 0 ? -1 : LOWORD(DWORD(answer));
    }
    // Fills range with the value, the least and the greatest, in this order. A window that answers
    // WM_GETTRAITS with a role settles the matter, even if it has no number; others are asked by
    // the messages of the standard control that their role suggests.
    bool Number(Range& range) const override
    {
        if (!IsAlive() || m_child)
            return false;
        AccessibleTraits traits;
        SendMessageW(m_link->window, WM_GETTRAITS, 0, LPARAM(&traits));
        if (traits.role) {
            range = {traits.number, 0, traits.greatest};
            return traits.isNumber;
        }
        // The cast to int restores negative positions: 0xFFFFFFFB becomes -5 and not 4294967291.
        auto ask = [&](UINT message) { return double(int(SendMessageW(m_link->window, message, 0, 0))); };
        int least = 0, greatest = 0;
        switch (Role()) {
        case ROLE_SYSTEM_SLIDER: range = {ask(TBM_GETPOS), ask(TBM_GETRANGEMIN), ask(TBM_GETRANGEMAX)}; return true;
        case ROLE_SYSTEM_PROGRESSBAR: {
            PBRANGE ends{};
            SendMessageW(m_link->window, PBM_GETRANGE, 0, LPARAM(&ends));
            range = {ask(PBM_GETPOS), double(ends.iLow), double(ends.iHigh)};
            return true;
        }
        case ROLE_SYSTEM_SPINBUTTON:
            SendMessageW(m_link->window, UDM_GETRANGE32, WPARAM(&least), LPARAM(&greatest));
            // The ends of an up-down control may be reversed, so 100 to 0 is reported as 0 to 100.
            range = {ask(UDM_GETPOS32), double(std::min(least, greatest)), double(std::max(least, greatest))};
            return true;
        default: return false;
        }
    }

    // The way in from a window handle. The Link remembers the window, which lets IsAlive notice
    // when it has closed.
    static std::shared_ptr<AccessibleObject> OfWindow(HWND window, LONG part, LONG child)
    {
        CComPtr<IUnknown> object;
        if (FAILED(AccessibleObjectFromWindow(window, DWORD(part), IID_IAccessible, reinterpret_cast<void**>(&object))))
            return nullptr;
        std::shared_ptr<Link> link = LinkTo(object, window);
        return link ? std::make_shared<Node>(link, child) : nullptr;
    }

private:
    static std::deque<Node>& Acts()
    {
        static auto* acts = new std::deque<Node>;
        return *acts;
    }

    int OwnChildCount() const
    {
        LONG count = 0;
        return IsAlive() && SUCCEEDED(m_link->accessible->get_accChildCount(&count)) ? int(std::max<LONG>(count, 0))
                                                                                     : 0;
    }

    // Bars and panes list their own parts, but not the windows that lie in them.
    std::vector<HWND> OtherWindows() const
    {
        Window* window = IsAlive() ? WindowOf(m_link->window) : nullptr;
        std::vector<HWND> others;
        // Gathers the visible child windows; the loop after it strikes out those that the object's
        // own children already stand for, so that none is reported twice.
        for (Window* child = window ? window->firstChild : nullptr; child; child = child->next) {
            if (child->style & WS_VISIBLE)
                others.push_back(child->handle);
        }
        // Each listed child costs several calls, and both ChildCount and Child come through here.
        // The loop also ends as soon as no window is left to strike out.
        constexpr int MOST_ASKED = 1000;
        for (int index = 0, count = std::min(OwnChildCount(), MOST_ASKED); index < count && !others.empty(); ++index) {
            CComPtr<IDispatch> object;
            CComPtr<IOleWindow> place;
            HWND listed = nullptr;
            m_link->accessible->get_accChild(ToVariant(index + 1), &object);
            // A listed child with a window covers that window and also one that contains it, hence
            // IsChild. A child that names no window is compared by object with the client object
            // of each window left.
            if (object && SUCCEEDED(object->QueryInterface(&place)) && SUCCEEDED(place->GetWindow(&listed)))
                std::erase_if(others, [=](HWND other) { return other == listed || IsChild(other, listed); });
            else if (object)
                std::erase_if(others, [&](HWND other) { return object.IsEqualObject(ObjectOf(other)); });
        }
        return others;
    }

    static CComPtr<IDispatch> ObjectOf(HWND window)
    {
        CComPtr<IDispatch> object;
        AccessibleObjectFromWindow(window, DWORD(OBJID_CLIENT), IID_IDispatch, reinterpret_cast<void**>(&object));
        return object;
    }

    std::shared_ptr<AccessibleObject> Make(IDispatch* object, LONG child) const
    {
        // Serves objects that came from another object, so the window isn't known yet. A null
        // object ends here, as LinkTo returns null for it.
        std::shared_ptr<Link> link = LinkTo(object, nullptr);
        if (!link)
            return nullptr;
        CComPtr<IOleWindow> place;
        // Stored in the shared Link, so other nodes of the same object know the window too. If the
        // object has none to tell, it stays null.
        if (!link->window && SUCCEEDED(object->QueryInterface(&place)))
            place->GetWindow(&link->window);
        // Some windows answer for each part with themselves, which would be a family without end.
        if (link == m_link || (link->window && link->window == m_link->window))
            return nullptr;
        auto node = std::make_shared<Node>(link, child);
        // A window's frame says nothing of what is in it, and readers know top-level windows by their insides.
        const bool isFrame = WindowOf(link->window) && node->Role() == ROLE_SYSTEM_WINDOW;
        return isFrame ? OfWindow(link->window, OBJID_CLIENT, CHILDID_SELF) : node;
    }

    // Puts a text question, given as a pointer to the method, to the object. A failure and a
    // success without a string both give an empty text. The string's own length is used, as it may
    // contain zeros, and it is freed here because the answer belongs to the one who asked.
    std::u16string Ask(HRESULT (IAccessible::*question)(VARIANT, BSTR*)) const
    {
        BSTR answer = nullptr;
        if (!IsAlive() || FAILED((m_link->accessible->*question)(ToVariant(m_child), &answer)) || !answer)
            return {};
        std::u16string text(answer, SysStringLen(answer));
        SysFreeString(answer);
        return text;
    }
    // Takes only a whole number for an answer. A role given as text, which COM permits, leads to
    // otherwise, like a failure.
    LONG Ask(HRESULT (IAccessible::*question)(VARIANT, VARIANT*), LONG otherwise) const
    {
        VARIANT answer{};
        if (!IsAlive() || FAILED((m_link->accessible->*question)(ToVariant(m_child), &answer)) || answer.vt != VT_I4)
            return otherwise;
        return answer.lVal;
    }

    std::shared_ptr<Link> m_link;
    LONG m_child;
};

// Exists for the side effect of its initialisation, which gives the host the function that turns a
// window into a node.
[[maybe_unused]] const bool isRegistered = [] {
    host::SetAccessibleWindows([](host::WindowId id) -> std::shared_ptr<host::AccessibleObject> {
        Window* window = WindowOfHost(id);
        if (!window)
            return nullptr;
        // Shadows are pictures without text or parts: they have nothing to say.
        HWND handle = window->handle;
        bool isPicture = window->top->layerIsPicture && window->text.empty() && !window->firstChild;
        // A picture that answers with an object of its own is kept nevertheless.
        if (isPicture && SendMessageW(handle, WM_GETOBJECT, 0, OBJID_CLIENT) <= 0)
            return nullptr;
        return Node::OfWindow(handle, OBJID_CLIENT, CHILDID_SELF);
    });
    return true;
}();

const ModuleFunctions functions(u"user32.dll", {{"NotifyWinEvent", &NotifyWinEvent}});

}

}

// Notes changes of selection and current part in either case, then tells a running reader about
// the event.
void NotifyWinEvent(DWORD event, HWND window, LONG part, LONG child)
{
    if (event == EVENT_OBJECT_TEXTSELECTIONCHANGED && child == CHILDID_SELF)
        platform::SelectionChanged(window);
    constexpr WCHAR Current[] = u"AccessiblePart"; // that a control which draws itself has told of last
    // Stored before the test for a reader, so that one started later still finds the current part.
    // The number is put into the handle as a value, never as an address.
    if (event == EVENT_OBJECT_FOCUS && child != CHILDID_SELF)
        SetPropW(window, Current, reinterpret_cast<HANDLE>(LONG_PTR(child)));
    if (!platform::host::IsReaderRunning())
        return;
    auto object = platform::Node::OfWindow(window, part, child);
    // In a list that has the focus, the current item is what the user is at.
    if (object && event == EVENT_OBJECT_FOCUS && child == CHILDID_SELF) {
        auto item = object->FocusedChild();
        // The control's own answer comes first; the remembered part serves only if there is none.
        // GetPropW gives null for a missing property, hence 0 means that nothing was noted.
        if (const auto last = LONG(reinterpret_cast<LONG_PTR>(GetPropW(window, Current))); last && !item)
            item = platform::Node::OfWindow(window, part, last);
        // Only a numbered part with a name or a value takes the place of the whole control.
        // Without either, the reader would have nothing to say about it.
        if (item && item->Key().part && !(item->Name() + item->Value()).empty())
            object = item;
    }
    platform::host::TellAccessible(int(event), object);
}

// Takes an object away from the nodes that still refer to it; they remain but are no longer alive.
// An object nobody has asked about isn't an error.
HRESULT CoDisconnectObject(IUnknown* object, DWORD)
{
    // Looks for the very pointer, so it must be the one that QueryInterface gives for IUnknown, as
    // used by LinkTo.
    auto known = platform::Links().find(object);
    if (known == platform::Links().end())
        return S_OK;
    // The Link is secured and its entry erased before the release. If the object ends through that
    // and calls here again, it finds no entry and returns at once.
    auto link = known->second.lock();
    platform::Links().erase(known);
    if (link)
        link->Disconnect();
    return S_OK;
}
