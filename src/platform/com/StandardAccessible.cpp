// The accessible object of windows that have none of their own: what their class, text and style tell.
#include <string>
#include <vector>

#include "platform/base/Geometry.h"
#include "platform/base/String.h"
#include "platform/com/Accessibility.h"
#include "platform/user/Messages.h"
#include "platform/user/Windows.h"

namespace platform
{

namespace
{

std::u16string ClassOf(HWND window)
{
    WCHAR name[64] = {};
    GetClassNameW(window, name, int(std::size(name)));
    return name;
}

bool IsClass(HWND window, LPCWSTR name)
{
    return lstrcmpiW(ClassOf(window).c_str(), name) == 0;
}

std::u16string TextOf(HWND window)
{
    auto length = size_t(SendMessageW(window, WM_GETTEXTLENGTH, 0, 0));
    std::u16string text(length + 1, 0);
    text.resize(size_t(SendMessageW(window, WM_GETTEXT, text.size(), LPARAM(text.data()))));
    return text;
}

DWORD StyleOf(HWND window)
{
    return DWORD(GetWindowLongPtrW(window, GWL_STYLE));
}

bool IsShownChild(HWND window)
{
    return StyleOf(window) & WS_VISIBLE;
}

// A text with a letter marked by "&" says both the name and the key.
std::u16string WithoutMark(const std::u16string& text, char16_t* key = nullptr)
{
    std::u16string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == u'&' && i + 1 < text.size()) {
            ++i;
            if (text[i] != u'&' && key && !*key)
                *key = text[i];
        }
        plain += text[i];
    }
    return plain;
}

int ButtonRole(HWND window)
{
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

int RoleOf(HWND window)
{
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
        {u"ReBarWindow32", ROLE_SYSTEM_TOOLBAR},
    };
    std::u16string name = ClassOf(window);
    if (lstrcmpiW(name.c_str(), u"Button") == 0)
        return ButtonRole(window);
    for (const auto& known : classes)
        if (lstrcmpiW(name.c_str(), known.name) == 0)
            return known.role;
    return StyleOf(window) & WS_CHILD ? ROLE_SYSTEM_CLIENT : ROLE_SYSTEM_WINDOW;
}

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

class StandardAccessible final : public ComObject<IAccessible, IOleWindow>
{
public:
    StandardAccessible(HWND window, LONG part) : m_window(window), m_part(part) {}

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
        HWND outer = m_part == OBJID_CLIENT ? GetAncestor(m_window, GA_PARENT) : nullptr;
        if (!outer || outer == GetDesktopWindow())
            return S_FALSE;
        return AccessibleObjectFromWindow(outer, DWORD(OBJID_CLIENT), IID_IDispatch, reinterpret_cast<void**>(parent));
    }

    HRESULT get_accChildCount(LONG* count) override
    {
        if (!count)
            return E_INVALIDARG;
        *count = LONG(HasItems() ? SendMessageW(m_window, LB_GETCOUNT, 0, 0) : LRESULT(Children().size()));
        return IsWindow(m_window) ? S_OK : RPC_E_DISCONNECTED;
    }

    HRESULT get_accChild(VARIANT child, IDispatch** object) override
    {
        if (!object || child.vt != VT_I4)
            return E_INVALIDARG;
        *object = nullptr;
        if (HasItems())
            return S_FALSE;
        std::vector<HWND> children = Children();
        if (child.lVal < 1 || size_t(child.lVal) > children.size())
            return E_INVALIDARG;
        return AccessibleObjectFromWindow(children[size_t(child.lVal - 1)], DWORD(OBJID_CLIENT), IID_IDispatch,
                                          reinterpret_cast<void**>(object));
    }

    HRESULT get_accName(VARIANT child, BSTR* name) override
    {
        if (HRESULT result = Check(child, name); result != S_OK)
            return result;
        if (child.lVal)
            return GiveText(ItemText(child.lVal), name);
        return GiveText(WithoutMark(NameSource()), name);
    }

    HRESULT get_accKeyboardShortcut(VARIANT child, BSTR* shortcut) override
    {
        if (HRESULT result = Check(child, shortcut); result != S_OK)
            return result;
        char16_t key = 0;
        if (!child.lVal)
            WithoutMark(NameSource(), &key);
        return GiveText(key ? std::u16string(u"Alt+") + key : std::u16string(), shortcut);
    }

    HRESULT get_accValue(VARIANT child, BSTR* value) override
    {
        if (HRESULT result = Check(child, value); result != S_OK)
            return result;
        int role = RoleOf(m_window);
        bool isText = role == ROLE_SYSTEM_TEXT || role == ROLE_SYSTEM_COMBOBOX;
        if (child.lVal || !isText || IsPassword())
            return GiveText({}, value);
        return GiveText(TextOf(m_window), value);
    }

    HRESULT get_accDescription(VARIANT child, BSTR* description) override { return Nothing(child, description); }
    HRESULT get_accHelp(VARIANT child, BSTR* help) override { return Nothing(child, help); }
    HRESULT get_accHelpTopic(BSTR*, VARIANT, LONG*) override { return DISP_E_MEMBERNOTFOUND; }

    HRESULT get_accRole(VARIANT child, VARIANT* role) override
    {
        if (HRESULT result = Check(child, role); result != S_OK)
            return result;
        return AnswerNumber(child.lVal               ? LONG(ROLE_SYSTEM_LISTITEM)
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
        if (!IsWindowEnabled(m_window))
            bits |= STATE_SYSTEM_UNAVAILABLE;
        else if (StyleOf(m_window) & WS_TABSTOP)
            bits |= STATE_SYSTEM_FOCUSABLE;
        bool hasFocus = GetFocus() == m_window;
        if (child.lVal) {
            bits |= STATE_SYSTEM_SELECTABLE;
            if (SendMessageW(m_window, LB_GETSEL, WPARAM(child.lVal - 1), 0) > 0)
                bits |= STATE_SYSTEM_SELECTED;
            hasFocus = hasFocus && SendMessageW(m_window, LB_GETCARETINDEX, 0, 0) == child.lVal - 1;
        } else if (IsClass(m_window, u"Button")) {
            LRESULT check = SendMessageW(m_window, BM_GETCHECK, 0, 0);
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
        if (focus == m_window) {
            LRESULT item = HasItems() ? SendMessageW(m_window, LB_GETCARETINDEX, 0, 0) : -1;
            return AnswerNumber(LONG(item + 1), child);
        }
        if (!IsChild(m_window, focus))
            return S_FALSE;
        return AnswerWindow(focus, child);
    }

    HRESULT get_accSelection(VARIANT* children) override
    {
        if (!children)
            return E_INVALIDARG;
        children->vt = VT_EMPTY;
        LRESULT item = HasItems() ? SendMessageW(m_window, LB_GETCURSEL, 0, 0) : -1;
        return item < 0 ? S_FALSE : AnswerNumber(LONG(item + 1), children);
    }

    HRESULT get_accDefaultAction(VARIANT child, BSTR* action) override
    {
        if (HRESULT result = Check(child, action); result != S_OK)
            return result;
        if (child.lVal)
            return GiveText(u"Select", action);
        if (!IsClass(m_window, u"Button") || ButtonRole(m_window) == ROLE_SYSTEM_GROUPING)
            return GiveText({}, action);
        bool isCheck = ButtonRole(m_window) != ROLE_SYSTEM_PUSHBUTTON;
        bool isChecked = SendMessageW(m_window, BM_GETCHECK, 0, 0) != BST_UNCHECKED;
        return GiveText(!isCheck ? u"Press" : isChecked ? u"Uncheck" : u"Check", action);
    }

    // Posted: what a click starts may run for as long as a dialog is open.
    HRESULT accDoDefaultAction(VARIANT child) override
    {
        if (child.vt != VT_I4)
            return E_INVALIDARG;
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
            SetActiveWindow(GetAncestor(m_window, GA_ROOT));
            SetFocus(m_window);
        }
        if (child.lVal && (flags & SELFLAG_TAKESELECTION)) {
            SendMessageW(m_window, LB_SETCURSEL, WPARAM(child.lVal - 1), 0);
            WPARAM code = MAKEWPARAM(DWORD_PTR(GetDlgCtrlID(m_window)), LBN_SELCHANGE);
            SendMessageW(GetParent(m_window), WM_COMMAND, code, LPARAM(m_window));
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
        if (m_part == OBJID_WINDOW || (StyleOf(m_window) & WS_CHILD && !child.lVal)) {
            GetWindowRect(m_window, &rect);
        } else {
            if (child.lVal)
                SendMessageW(m_window, LB_GETITEMRECT, WPARAM(child.lVal - 1), LPARAM(&rect));
            else
                GetClientRect(m_window, &rect);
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
        if (!PtInRect(&rect, point))
            return S_FALSE;
        ScreenToClient(m_window, &point);
        if (HasItems()) {
            LRESULT item = SendMessageW(m_window, LB_ITEMFROMPOINT, 0, MAKELPARAM(point.x, point.y));
            return AnswerNumber(HIWORD(item) ? 0 : LOWORD(item) + 1, child);
        }
        HWND hit = ChildWindowFromPointEx(m_window, point, CWP_SKIPINVISIBLE);
        return hit && hit != m_window ? AnswerWindow(hit, child) : AnswerNumber(CHILDID_SELF, child);
    }

    HRESULT put_accName(VARIANT, BSTR) override { return S_FALSE; }
    HRESULT put_accValue(VARIANT child, BSTR value) override
    {
        if (child.vt != VT_I4 || child.lVal)
            return E_INVALIDARG;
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
    template <class Out>
    HRESULT Check(const VARIANT& child, Out* out) const
    {
        if (!out || child.vt != VT_I4 || child.lVal < 0 || (child.lVal && !HasItems()))
            return E_INVALIDARG;
        return IsWindow(m_window) ? S_OK : RPC_E_DISCONNECTED;
    }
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
        if (FAILED(made))
            return made;
        result->vt = VT_DISPATCH;
        result->pdispVal = object;
        return S_OK;
    }

    bool HasItems() const { return IsClass(m_window, u"ListBox") || IsClass(m_window, u"ComboLBox"); }
    bool IsPassword() const { return RoleOf(m_window) == ROLE_SYSTEM_TEXT && StyleOf(m_window) & ES_PASSWORD; }

    std::vector<HWND> Children() const
    {
        std::vector<HWND> children;
        for (HWND child = GetTopWindow(m_window); child; child = ::GetWindow(child, GW_HWNDNEXT))
            if (IsShownChild(child))
                children.push_back(child);
        return children;
    }

    std::u16string ItemText(LONG item) const
    {
        LRESULT length = SendMessageW(m_window, LB_GETTEXTLEN, WPARAM(item - 1), 0);
        // Lists that hold pointers in place of texts are drawn by their owners, who answer for themselves.
        bool hasTexts =
            !(StyleOf(m_window) & (LBS_OWNERDRAWFIXED | LBS_OWNERDRAWVARIABLE)) || StyleOf(m_window) & LBS_HASSTRINGS;
        if (length <= 0 || !hasTexts)
            return {};
        std::u16string text(size_t(length) + 1, 0);
        text.resize(
            size_t(std::max<LRESULT>(SendMessageW(m_window, LB_GETTEXT, WPARAM(item - 1), LPARAM(text.data())), 0)));
        return text;
    }

    // What is typed or chosen in is named by the text before it.
    std::u16string NameSource() const
    {
        int role = RoleOf(m_window);
        bool isNamedByLabel = role == ROLE_SYSTEM_TEXT || role == ROLE_SYSTEM_LIST || role == ROLE_SYSTEM_COMBOBOX ||
                              role == ROLE_SYSTEM_SLIDER || role == ROLE_SYSTEM_SPINBUTTON ||
                              role == ROLE_SYSTEM_OUTLINE || role == ROLE_SYSTEM_PROGRESSBAR;
        if (!isNamedByLabel)
            return TextOf(m_window);
        for (HWND before = ::GetWindow(m_window, GW_HWNDPREV); before; before = ::GetWindow(before, GW_HWNDPREV)) {
            if (IsClass(before, u"Static") && IsShownChild(before))
                return TextOf(before);
            if (StyleOf(before) & WS_TABSTOP)
                break;
        }
        return {};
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
    if (!IsWindow(window) || (part != OBJID_CLIENT && part != OBJID_WINDOW))
        return E_INVALIDARG;
    auto made = new platform::StandardAccessible(window, part);
    HRESULT result = made->QueryInterface(iid, object);
    made->Release();
    return result;
}
