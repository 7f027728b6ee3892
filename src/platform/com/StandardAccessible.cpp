// The accessible object of windows that have none of their own: what their class, text and style tell.
#include <map>
#include <string>
#include <vector>

#include "platform/base/Geometry.h"
#include "platform/base/String.h"
#include "platform/com/AccessibleItems.h"
#include "platform/com/AccessibleTraits.h"
#include "platform/controls/RangeControls.h"
#include "platform/user/Dialogs.h"
#include "platform/user/Messages.h"
#include "platform/user/Windows.h"

namespace platform
{

namespace
{

// Tells screen readers and other tools about a window that does not describe itself, by asking it
// with ordinary messages. CreateStdAccessibleObject checks the window and gives out one shared
// object for each window and part. In its methods, child number 0 means the window itself, and
// numbers from 1 mean the items inside it, which ItemsOf finds; where there are none, the visible
// child windows are the children. The role, from the window's own traits, its class or its
// behaviour, decides how name, value and default action are found. The object does not keep its
// window alive, so many methods check first that it still exists.
std::u16string ClassOf(HWND window)
{
    // Starts as zeros, so a window that is gone gives an empty name.
    WCHAR name[64] = {};
    GetClassNameW(window, name, int(std::size(name)));
    return name;
}

// Class names don't differ by case.
bool IsClass(HWND window, LPCWSTR name)
{
    return lstrcmpiW(ClassOf(window).c_str(), name) == 0;
}

std::u16string TextOf(HWND window)
{
    // The length leaves out the closing zero, so the buffer is one longer. Afterwards the text is
    // cut to what was really copied, as the first answer may be larger than the text.
    auto length = size_t(SendMessageW(window, WM_GETTEXTLENGTH, 0, 0));
    std::u16string text(length + 1, 0);
    text.resize(size_t(SendMessageW(window, WM_GETTEXT, text.size(), LPARAM(text.data()))));
    return text;
}

DWORD StyleOf(HWND window)
{
    return DWORD(GetWindowLongPtrW(window, GWL_STYLE));
}

// Looks at the window's own style only. IsWindowVisible would also say no for each child of a
// hidden parent.
bool IsShownChild(HWND window)
{
    return StyleOf(window) & WS_VISIBLE;
}

// A text with a letter marked by "&" says both the name and the key.
std::u16string WithoutMark(const std::u16string& text, char16_t* key = nullptr)
{
    std::u16string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        // "Save && &Exit" becomes "Save & Exit" with the key E: a doubled mark stands for the
        // character itself. A mark at the very end is kept as text.
        if (text[i] == u'&' && i + 1 < text.size()) {
            ++i;
            // The first mark wins. The caller must set the key to 0 beforehand, or no key is
            // taken.
            if (text[i] != u'&' && key && !*key)
                *key = text[i];
        }
        plain += text[i];
    }
    return plain;
}

// A text with links marks them up: 'See the <a href="manual">manual</a>'.
std::u16string WithoutLinks(std::u16string text)
{
    // Only the tags go and the words between them stay, so the example becomes "See the manual".
    // "<a" needs a space or a bracket after it, so that other words in brackets are left alone. A
    // tag that never closes ends the work, with the rest unchanged.
    for (std::u16string_view tag : {u"<a>", u"<a ", u"</a>"})
        for (size_t start = 0, end = 0; (start = text.find(tag)) != text.npos; text.erase(start, end - start + 1))
            if ((end = text.find(u'>', start)) == text.npos)
                return text;
    return text;
}

int ButtonRole(HWND window)
{
    // Buttons that draw themselves have lost their kind from the style, but dialogs must know it.
    if ((StyleOf(window) & BS_TYPEMASK) == BS_OWNERDRAW) {
        LRESULT code = SendMessageW(window, WM_GETDLGCODE, 0, 0);
        if (code & DLGC_RADIOBUTTON)
            return ROLE_SYSTEM_RADIOBUTTON;
        // A button that claims to be neither a push nor a radio button is taken for a check box. A
        // window that does not even call itself a button counts as a push button.
        bool isPush = code & (DLGC_DEFPUSHBUTTON | DLGC_UNDEFPUSHBUTTON) || !(code & DLGC_BUTTON);
        return isPush ? ROLE_SYSTEM_PUSHBUTTON : ROLE_SYSTEM_CHECKBUTTON;
    }
    switch (StyleOf(window) & BS_TYPEMASK) {
    case BS_CHECKBOX:
    case BS_AUTOCHECKBOX:
    case BS_3STATE:
    case BS_AUTO3STATE: return ROLE_SYSTEM_CHECKBUTTON;
    case BS_RADIOBUTTON:
    case BS_AUTORADIOBUTTON: return ROLE_SYSTEM_RADIOBUTTON;
    case BS_GROUPBOX: return ROLE_SYSTEM_GROUPING;
    default: return ROLE_SYSTEM_PUSHBUTTON;
    }
}

// A window that does not know the message leaves the traits as they were made, which callers take
// as having nothing to say.
AccessibleTraits TraitsOf(HWND window)
{
    AccessibleTraits traits;
    SendMessageW(window, WM_GETTRAITS, 0, LPARAM(&traits));
    return traits;
}

// What the window says of itself comes first, so a control can correct what its class suggests.
// Then come the button styles, the table of classes and a test for selected text. What is left is
// a plain client area or a window.
int RoleOf(HWND window)
{
    if (LONG role = TraitsOf(window).role)
        return role;
    static constexpr struct {
        LPCWSTR name;
        int role;
    } classes[] = {
        {u"Edit", ROLE_SYSTEM_TEXT},
        {u"RichEdit20W", ROLE_SYSTEM_TEXT},
        {u"Static", ROLE_SYSTEM_STATICTEXT},
        {u"ListBox", ROLE_SYSTEM_LIST},
        {u"ComboBox", ROLE_SYSTEM_COMBOBOX},
        {u"ComboLBox", ROLE_SYSTEM_LIST},
        {u"ScrollBar", ROLE_SYSTEM_SCROLLBAR},
        {u"#32770", ROLE_SYSTEM_DIALOG},
        {u"tooltips_class32", ROLE_SYSTEM_TOOLTIP},
        {u"msctls_statusbar32", ROLE_SYSTEM_STATUSBAR},
        {u"msctls_progress32", ROLE_SYSTEM_PROGRESSBAR},
        {u"msctls_trackbar32", ROLE_SYSTEM_SLIDER},
        {u"msctls_updown32", ROLE_SYSTEM_SPINBUTTON},
        {u"SysListView32", ROLE_SYSTEM_LIST},
        {u"SysTreeView32", ROLE_SYSTEM_OUTLINE},
        {u"SysTabControl32", ROLE_SYSTEM_PAGETABLIST},
        {u"SysHeader32", ROLE_SYSTEM_LIST},
        {u"SysDateTimePick32", ROLE_SYSTEM_DROPLIST},
        {u"SysIPAddress32", ROLE_SYSTEM_GROUPING},
        {u"#32768", ROLE_SYSTEM_MENUPOPUP},
        {u"ReBarWindow32", ROLE_SYSTEM_TOOLBAR},
    };
    std::u16string name = ClassOf(window);
    if (lstrcmpiW(name.c_str(), u"Button") == 0)
        return ButtonRole(window);
    for (const auto& known : classes)
        if (lstrcmpiW(name.c_str(), known.name) == 0)
            return known.role;
    // Whoever knows its selected characters is a text.
    constexpr DWORD none = DWORD(-1);
    // A window that ignores the message leaves both at -1. An edit control writes real positions,
    // even with nothing selected, so classes made from it are recognised under any name.
    DWORD start = none, end = none;
    if (StyleOf(window) & WS_CHILD)
        SendMessageW(window, EM_GETSEL, WPARAM(&start), LPARAM(&end));
    if (end != none)
        return ROLE_SYSTEM_TEXT;
    return StyleOf(window) & WS_CHILD ? ROLE_SYSTEM_CLIENT : ROLE_SYSTEM_WINDOW;
}

// The open list of a combo box gets its keys, though the focus stays where it was.
bool HasKeyboard(HWND window)
{
    // A list that is a child window counts only when it has the focus itself; one that has popped
    // up counts as long as it is visible.
    return GetFocus() == window ||
           (IsClass(window, u"ComboLBox") && !(StyleOf(window) & WS_CHILD) && IsWindowVisible(window));
}

// An empty text is given as null with S_FALSE, the usual way to say that there is none. Otherwise
// the caller owns the new string.
HRESULT GiveText(const std::u16string& text, BSTR* result)
{
    *result = text.empty() ? nullptr : SysAllocStringLen(text.data(), UINT(text.size()));
    return text.empty() ? S_FALSE : S_OK;
}

HRESULT AnswerNumber(LONG number, VARIANT* result)
{
    result->vt = VT_I4;
    result->lVal = number;
    return S_OK;
}

// Holds just the window and the part, and asks for everything else anew at each call, so nothing
// here can become stale.
class StandardAccessible final : public ComObject<IAccessible, IOleWindow>
{
public:
    // One for each window and part as long as somebody keeps it, so that readers recognise it.
    static ComPtr<StandardAccessible> Of(HWND window, LONG part)
    {
        // The table keeps plain pointers without a reference, so it does not hold objects alive.
        // The entry is created here as null if it is new.
        StandardAccessible*& known = Known()[{window, part}];
        if (known)
            return known;
        ComPtr<StandardAccessible> made;
        // A new object already has one reference, which Attach takes over. Counting another would
        // keep the object for ever.
        made.Attach(known = new StandardAccessible(window, part));
        return made;
    }
    // Without this the table would go on handing out an object that no longer exists.
    ~StandardAccessible() override { Known().erase({m_window, m_part}); }

    HRESULT GetTypeInfoCount(UINT* count) override
    {
        *count = 0;
        return S_OK;
    }
    HRESULT GetTypeInfo(UINT, LCID, ITypeInfo**) override { return E_NOTIMPL; }
    HRESULT GetIDsOfNames(REFIID, LPOLESTR*, UINT, LCID, DISPID*) override { return DISP_E_UNKNOWNNAME; }
    HRESULT Invoke(DISPID, REFIID, LCID, WORD, DISPPARAMS*, VARIANT*, EXCEPINFO*, UINT*) override
    {
        return DISP_E_MEMBERNOTFOUND;
    }

    HRESULT get_accParent(IDispatch** parent) override
    {
        if (!parent)
            return E_INVALIDARG;
        *parent = nullptr;
        // Only the client part has a parent here. Windows that lie directly on the desktop have
        // none to tell of.
        HWND outer = m_part == OBJID_CLIENT ? GetAncestor(m_window, GA_PARENT) : nullptr;
        if (!outer || outer == GetDesktopWindow())
            return S_FALSE;
        return AccessibleObjectFromWindow(outer, DWORD(OBJID_CLIENT), IID_IDispatch, reinterpret_cast<void**>(parent));
    }

    HRESULT get_accChildCount(LONG* count) override
    {
        if (!count)
            return E_INVALIDARG;
        // Items win over child windows, here and in the other methods, so that the numbers always
        // mean the same things.
        auto items = ItemsOf(m_window);
        *count = items ? items->Count() : LONG(Children().size());
        return IsWindow(m_window) ? S_OK : RPC_E_DISCONNECTED;
    }

    HRESULT get_accChild(VARIANT child, IDispatch** object) override
    {
        if (!object || child.vt != VT_I4)
            return E_INVALIDARG;
        *object = nullptr;
        // Items have no objects of their own. S_FALSE tells the caller to go on asking this object
        // with the item's number.
        if (ItemsOf(m_window))
            return S_FALSE;
        std::vector<HWND> children = Children();
        // Children are numbered from 1, in the order of Children.
        if (child.lVal < 1 || size_t(child.lVal) > children.size())
            return E_INVALIDARG;
        return AccessibleObjectFromWindow(children[size_t(child.lVal - 1)], DWORD(OBJID_CLIENT), IID_IDispatch,
                                          reinterpret_cast<void**>(object));
    }

    HRESULT get_accName(VARIANT child, BSTR* name) override
    {
        // Check has made sure that an item with this number exists, so the uses of ItemsOf below
        // need no test for null.
        if (HRESULT result = Check(child, name); result != S_OK)
            return result;
        if (child.lVal)
            return GiveText(WithoutMark(ItemsOf(m_window)->Text(child.lVal - 1)), name);
        const std::u16string text = WithoutMark(NameSource());
        // Only static texts have links marked up; elsewhere such brackets may be meant as they
        // are.
        return GiveText(RoleOf(m_window) == ROLE_SYSTEM_STATICTEXT ? WithoutLinks(text) : text, name);
    }

    HRESULT get_accKeyboardShortcut(VARIANT child, BSTR* shortcut) override
    {
        if (HRESULT result = Check(child, shortcut); result != S_OK)
            return result;
        char16_t key = 0;
        if (child.lVal)
            return GiveText(ItemsOf(m_window)->Shortcut(child.lVal - 1), shortcut);
        // Called for the key alone. As the text may come from a label, a field after "&Name:" gets
        // "Alt+N".
        WithoutMark(NameSource(), &key);
        return GiveText(key ? std::u16string(u"Alt+") + key : std::u16string(), shortcut);
    }

    HRESULT get_accValue(VARIANT child, BSTR* value) override
    {
        if (HRESULT result = Check(child, value); result != S_OK)
            return result;
        int role = RoleOf(m_window);
        // Comes before all other sources, so that neither the traits nor the text can give a
        // password away.
        if (child.lVal || IsPassword())
            return GiveText({}, value);
        // An empty value counts as well if the control says that it has one; then nothing else is
        // tried.
        if (AccessibleTraits traits = TraitsOf(m_window); traits.hasValue || !traits.value.empty())
            return GiveText(traits.value, value);
        if (UINT message = PositionMessage(role)) {
            std::u16string text;
            // The digits and the minus are plain ASCII, so each can be widened by itself.
            for (char digit : std::to_string(int(SendMessageW(m_window, message, 0, 0))))
                text += char16_t(digit);
            return GiveText(text, value);
        }
        bool isText = role == ROLE_SYSTEM_TEXT || role == ROLE_SYSTEM_COMBOBOX || role == ROLE_SYSTEM_DROPLIST;
        return GiveText(isText ? TextOf(m_window) : std::u16string(), value);
    }

    HRESULT get_accDescription(VARIANT child, BSTR* description) override { return Nothing(child, description); }
    HRESULT get_accHelp(VARIANT child, BSTR* help) override { return Nothing(child, help); }
    HRESULT get_accHelpTopic(BSTR*, VARIANT, LONG*) override { return DISP_E_MEMBERNOTFOUND; }

    HRESULT get_accRole(VARIANT child, VARIANT* role) override
    {
        if (HRESULT result = Check(child, role); result != S_OK)
            return result;
        // All items of a window share one role. The window part is always a window, whatever its
        // class.
        return AnswerNumber(child.lVal               ? ItemsOf(m_window)->Role()
                            : m_part == OBJID_WINDOW ? LONG(ROLE_SYSTEM_WINDOW)
                                                     : RoleOf(m_window),
                            role);
    }

    HRESULT get_accState(VARIANT child, VARIANT* state) override
    {
        if (HRESULT result = Check(child, state); result != S_OK)
            return result;
        LONG bits = 0;
        if (!IsWindowVisible(m_window))
            bits |= STATE_SYSTEM_INVISIBLE;
        // A disabled window is not focusable even if it has a tab stop.
        if (!IsWindowEnabled(m_window))
            bits |= STATE_SYSTEM_UNAVAILABLE;
        else if (StyleOf(m_window) & WS_TABSTOP)
            bits |= STATE_SYSTEM_FOCUSABLE;
        bool hasFocus = HasKeyboard(m_window);
        // For an item the focus is worked out again, since having the keyboard says only that one
        // of the items has it.
        if (child.lVal) {
            auto items = ItemsOf(m_window);
            bits |= items->State(child.lVal - 1);
            bool isMenu = items->Role() == ROLE_SYSTEM_MENUITEM; // these never take the focus
            // Items of a menu are focused by the menu's own account, while the focus stays in
            // another window.
            hasFocus = (hasFocus || isMenu) && items->Focused() == child.lVal - 1;
        } else if (IsClass(m_window, u"Button")) {
            LRESULT check = SendMessageW(m_window, BM_GETCHECK, 0, 0);
            // Neither checked nor unchecked means the third state, which is reported as mixed.
            bits |= check == BST_CHECKED ? STATE_SYSTEM_CHECKED : check ? STATE_SYSTEM_MIXED : STATE_SYSTEM_NORMAL;
            if (SendMessageW(m_window, BM_GETSTATE, 0, 0) & BST_PUSHED)
                bits |= STATE_SYSTEM_PRESSED;
            if ((StyleOf(m_window) & BS_TYPEMASK) == BS_DEFPUSHBUTTON)
                bits |= STATE_SYSTEM_DEFAULT;
        } else if (RoleOf(m_window) == ROLE_SYSTEM_TEXT) {
            if (StyleOf(m_window) & ES_READONLY)
                bits |= STATE_SYSTEM_READONLY;
            if (IsPassword())
                bits |= STATE_SYSTEM_PROTECTED;
        } else if (IsClass(m_window, u"ComboBox")) {
            bits |= STATE_SYSTEM_HASPOPUP;
            bits |= SendMessageW(m_window, CB_GETDROPPEDSTATE, 0, 0) ? STATE_SYSTEM_EXPANDED : STATE_SYSTEM_COLLAPSED;
        }
        if (hasFocus)
            bits |= STATE_SYSTEM_FOCUSED;
        return AnswerNumber(bits, state);
    }

    HRESULT get_accFocus(VARIANT* child) override
    {
        if (!child)
            return E_INVALIDARG;
        child->vt = VT_EMPTY;
        HWND focus = GetFocus();
        // Items are counted from 0 inside and from 1 outside. If none is focused, -1 becomes 0,
        // which is the window itself.
        if (HasKeyboard(m_window)) {
            auto items = ItemsOf(m_window);
            return AnswerNumber(items ? items->Focused() + 1 : LONG(CHILDID_SELF), child);
        }
        // The focus may be several levels down; the answer is then the object of that very window.
        if (!IsChild(m_window, focus))
            return S_FALSE;
        return AnswerWindow(focus, child);
    }

    HRESULT get_accSelection(VARIANT* children) override
    {
        if (!children)
            return E_INVALIDARG;
        children->vt = VT_EMPTY;
        auto items = ItemsOf(m_window);
        // Only items can be selected, so a window without them says that there is no selection.
        int item = items ? items->Selected() : -1;
        return item < 0 ? S_FALSE : AnswerNumber(item + 1, children);
    }

    HRESULT get_accDefaultAction(VARIANT child, BSTR* action) override
    {
        if (HRESULT result = Check(child, action); result != S_OK)
            return result;
        if (child.lVal)
            return GiveText(u"Select", action);
        int role = RoleOf(m_window);
        bool isCheck = role == ROLE_SYSTEM_CHECKBUTTON || role == ROLE_SYSTEM_RADIOBUTTON;
        if (!isCheck && role != ROLE_SYSTEM_PUSHBUTTON)
            return GiveText({}, action);
        // Names what a press would do next, so a checked box says "Uncheck", and so does one in
        // the third state.
        bool isChecked = SendMessageW(m_window, BM_GETCHECK, 0, 0) != BST_UNCHECKED;
        return GiveText(!isCheck ? u"Press" : isChecked ? u"Uncheck" : u"Check", action);
    }

    // Posted: what a click starts may run for as long as a dialog is open.
    HRESULT accDoDefaultAction(VARIANT child) override
    {
        if (child.vt != VT_I4)
            return E_INVALIDARG;
        // The action of an item is to be selected, as its name in get_accDefaultAction says.
        if (child.lVal)
            return accSelect(SELFLAG_TAKESELECTION, child);
        if (!IsClass(m_window, u"Button") || !IsWindowEnabled(m_window))
            return S_FALSE;
        return PostMessageW(m_window, BM_CLICK, 0, 0) ? S_OK : E_FAIL;
    }

    HRESULT accSelect(LONG flags, VARIANT child) override
    {
        if (child.vt != VT_I4)
            return E_INVALIDARG;
        if (!IsWindow(m_window))
            return RPC_E_DISCONNECTED;
        if (flags & SELFLAG_TAKEFOCUS) {
            // The window at the top is activated first, because activation may move the focus; the
            // wanted control gets it afterwards.
            SetActiveWindow(GetAncestor(m_window, GA_ROOT));
            SetFocus(m_window);
        }
        // Other ways of selecting, such as extending a selection, are passed over without an
        // error.
        if (child.lVal && (flags & SELFLAG_TAKESELECTION)) {
            auto items = ItemsOf(m_window);
            if (!items || child.lVal > items->Count())
                return E_INVALIDARG;
            items->Select(child.lVal - 1);
        }
        return S_OK;
    }

    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override
    {
        if (!left || !top || !width || !height || child.vt != VT_I4)
            return E_INVALIDARG;
        if (!IsWindow(m_window))
            return RPC_E_DISCONNECTED;
        RECT rect{};
        // The window part and child windows are measured with their borders. A top-level window's
        // client part is only the area inside its frame.
        if (m_part == OBJID_WINDOW || (StyleOf(m_window) & WS_CHILD && !child.lVal)) {
            GetWindowRect(m_window, &rect);
        } else {
            auto items = ItemsOf(m_window);
            if (child.lVal && (!items || child.lVal > items->Count()))
                return E_INVALIDARG;
            if (child.lVal)
                rect = items->Place(child.lVal - 1);
            else
                GetClientRect(m_window, &rect);
            // Places of menu items are in screen coordinates already; all others are relative to
            // the window and must be moved. The test for child number 0 comes first, since there
            // may be no items then.
            if (!child.lVal || items->Role() != ROLE_SYSTEM_MENUITEM)
                MapWindowPoints(m_window, nullptr, reinterpret_cast<POINT*>(&rect), 2);
        }
        *left = rect.left;
        *top = rect.top;
        *width = rect.right - rect.left;
        *height = rect.bottom - rect.top;
        return S_OK;
    }

    HRESULT accNavigate(LONG, VARIANT, VARIANT* end) override
    {
        // The result is emptied even though moving about is not offered, so a caller may clear it
        // without harm.
        if (end)
            end->vt = VT_EMPTY;
        return DISP_E_MEMBERNOTFOUND;
    }

    HRESULT accHitTest(LONG left, LONG top, VARIANT* child) override
    {
        if (!child)
            return E_INVALIDARG;
        child->vt = VT_EMPTY;
        RECT rect{};
        GetWindowRect(m_window, &rect);
        POINT point{left, top};
        // The point is in screen coordinates, like the rectangle. It is converted only after this
        // test.
        if (!PtInRect(&rect, point))
            return S_FALSE;
        ScreenToClient(m_window, &point);
        if (auto items = ItemsOf(m_window))
            return AnswerNumber(items->At(point) + 1, child);
        // Finds direct children only. Whoever wants to go deeper asks the object that is returned,
        // as NameOfPlace does. A point on no child belongs to the window itself.
        HWND hit = ChildWindowFromPointEx(m_window, point, CWP_SKIPINVISIBLE);
        return hit && hit != m_window ? AnswerWindow(hit, child) : AnswerNumber(CHILDID_SELF, child);
    }

    HRESULT put_accName(VARIANT, BSTR) override { return S_FALSE; }
    HRESULT put_accValue(VARIANT child, BSTR value) override
    {
        if (child.vt != VT_I4 || child.lVal)
            return E_INVALIDARG;
        // Only text fields that the user could change too may be written to. Others answer S_FALSE
        // and stay as they are.
        bool canWrite =
            RoleOf(m_window) == ROLE_SYSTEM_TEXT && !(StyleOf(m_window) & ES_READONLY) && IsWindowEnabled(m_window);
        if (!canWrite)
            return S_FALSE;
        SendMessageW(m_window, WM_SETTEXT, 0, LPARAM(value ? value : u""));
        return S_OK;
    }

    HRESULT GetWindow(HWND* window) override
    {
        if (!window)
            return E_INVALIDARG;
        *window = m_window;
        return S_OK;
    }
    HRESULT ContextSensitiveHelp(BOOL) override { return E_NOTIMPL; }

private:
    StandardAccessible(HWND window, LONG part) : m_window(window), m_part(part) {}
    static std::map<std::pair<HWND, LONG>, StandardAccessible*>& Known()
    {
        // Made with new and never deleted, so that objects released while the program ends still
        // find the table in their destructor.
        static auto* known = new std::map<std::pair<HWND, LONG>, StandardAccessible*>;
        return *known;
    }

    template <class Out>
    HRESULT Check(const VARIANT& child, Out* out) const
    {
        // Tests in this order: the arguments, then the window, and only then the items, which need
        // a living window. Child number 0 needs no items.
        if (!out || child.vt != VT_I4 || child.lVal < 0)
            return E_INVALIDARG;
        if (!IsWindow(m_window))
            return RPC_E_DISCONNECTED;
        auto items = child.lVal ? ItemsOf(m_window) : nullptr;
        return !child.lVal || (items && child.lVal <= items->Count()) ? S_OK : E_INVALIDARG;
    }
    // For properties that are never known. Wrong arguments are still reported as errors.
    HRESULT Nothing(const VARIANT& child, BSTR* text) const
    {
        HRESULT result = Check(child, text);
        return result == S_OK ? GiveText({}, text) : result;
    }
    static HRESULT AnswerWindow(HWND window, VARIANT* result)
    {
        IDispatch* object = nullptr;
        HRESULT made =
            AccessibleObjectFromWindow(window, DWORD(OBJID_CLIENT), IID_IDispatch, reinterpret_cast<void**>(&object));
        // The result is filled in only on success, so on failure it stays empty. The reference
        // passes to the caller with it.
        if (FAILED(made))
            return made;
        result->vt = VT_DISPATCH;
        result->pdispVal = object;
        return S_OK;
    }

    // Of controls that stand for a number.
    static UINT PositionMessage(int role)
    {
        // 0 means that the role has no position, and get_accValue goes on to the text.
        switch (role) {
        case ROLE_SYSTEM_SLIDER: return TBM_GETPOS;
        case ROLE_SYSTEM_PROGRESSBAR: return PBM_GETPOS;
        case ROLE_SYSTEM_SPINBUTTON: return UDM_GETPOS32;
        case ROLE_SYSTEM_SCROLLBAR: return SBM_GETPOS;
        default: return 0;
        }
    }
    bool IsPassword() const { return RoleOf(m_window) == ROLE_SYSTEM_TEXT && StyleOf(m_window) & ES_PASSWORD; }

    std::vector<HWND> Children() const
    {
        std::vector<HWND> children;
        // From the top down in the stacking order, which is also the order of the Tab key in
        // dialogs. Hidden windows are left out, so numbers shift when one is shown or hidden.
        for (HWND child = GetTopWindow(m_window); child; child = ::GetWindow(child, GW_HWNDNEXT))
            if (IsShownChild(child))
                children.push_back(child);
        return children;
    }

    // What is typed or chosen in is named by the text before it.
    std::u16string NameSource() const
    {
        const int role = RoleOf(m_window);
        const bool isUnnamedButton = role == ROLE_SYSTEM_PUSHBUTTON && TextOf(m_window).empty(); // it shows a colour
        bool isNamedByLabel =
            isUnnamedButton || role == ROLE_SYSTEM_TEXT || role == ROLE_SYSTEM_LIST || role == ROLE_SYSTEM_COMBOBOX ||
            role == ROLE_SYSTEM_SLIDER || role == ROLE_SYSTEM_SPINBUTTON || role == ROLE_SYSTEM_OUTLINE ||
            role == ROLE_SYSTEM_PROGRESSBAR || role == ROLE_SYSTEM_DROPLIST || IsClass(m_window, u"SysIPAddress32");
        // Everything else, such as a button with a caption, is named by its own text.
        if (!isNamedByLabel)
            return TextOf(m_window);
        // The field of a combo box is what the label is for.
        const HWND named = IsClass(GetParent(m_window), u"ComboBox") ? GetParent(m_window) : m_window;
        // Goes back from the field to the nearest visible static text. A control with a tab stop
        // ends the search, because a label before it belongs to that control. With a label, field
        // A and field B in this order, B does not take the label of A.
        for (HWND before = ::GetWindow(named, GW_HWNDPREV); before; before = ::GetWindow(before, GW_HWNDPREV)) {
            if (IsClass(before, u"Static") && IsShownChild(before))
                return TextOf(before);
            if (StyleOf(before) & WS_TABSTOP)
                break;
        }
        // Only reached if no label was found.
        return NameOfPlace();
    }
    // A field in a bar or a table stands for a part of it, which has a name.
    std::u16string NameOfPlace() const
    {
        static bool isAsking = false; // some parts answer with their field
        HWND parent = GetParent(m_window);
        // A parent that gives no object of its own is not asked, as the standard one would know no
        // parts. The flag ends the circle in which the parent asks this field for its name again.
        if (isAsking || !(StyleOf(m_window) & WS_CHILD) || SendMessageW(parent, WM_GETOBJECT, 0, OBJID_CLIENT) <= 0)
            return {};
        isAsking = true;
        RECT rect{};
        GetWindowRect(m_window, &rect);
        VARIANT part{};
        ComPtr<IAccessible> object;
        AccessibleObjectFromWindow(parent, DWORD(OBJID_CLIENT), IID_IAccessible, reinterpret_cast<void**>(&object));
        constexpr int MostLevels = 4;
        // Asks what lies at the middle of the field and goes on into each object that is returned.
        // A number in place of an object means that the part is found. If four levels still end in
        // an object, there is no name.
        for (int level = 0; object && level < MostLevels; ++level) {
            VariantClear(&part);
            object->accHitTest((rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2, &part);
            if (part.vt != VT_DISPATCH || !part.pdispVal)
                break;
            // Released before its address is passed on, as QueryInterface writes over the pointer
            // without releasing what was there.
            object.Release();
            part.pdispVal->QueryInterface(IID_IAccessible, reinterpret_cast<void**>(&object));
        }
        BSTR name = nullptr;
        if (object && part.vt == VT_I4)
            object->get_accName(part, &name);
        // Frees an object that the last answer may still hold.
        VariantClear(&part);
        std::u16string text(name ? name : u"");
        SysFreeString(name);
        isAsking = false;
        return text;
    }

    HWND m_window;
    LONG m_part;
};

}

}

HRESULT CreateStdAccessibleObject(HWND window, LONG part, REFIID iid, void** object)
{
    if (!object)
        return E_INVALIDARG;
    *object = nullptr;
    // Only the client area and the window as a whole are described, no other parts such as title
    // bars.
    if (!IsWindow(window) || (part != OBJID_CLIENT && part != OBJID_WINDOW))
        return E_INVALIDARG;
    // The temporary pointer keeps the object alive during the call; after that the caller's
    // reference holds it. If the interface is unknown, an object made just now goes away again.
    return platform::StandardAccessible::Of(window, part)->QueryInterface(iid, object);
}
