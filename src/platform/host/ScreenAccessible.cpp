/*
 * Shows the program's accessible objects to screen readers through Qt, and passes on the events of
 * these objects. The toolkit asks MakeRoot for the interface of a top-level window; what lies
 * inside is wrapped by InterfaceOf when somebody asks for it, and an Interface answers by asking
 * its object anew. Known and Roots lead from an object's key to its interface or window, so that
 * an object keeps its identity between questions. Events come in through TellAccessible, which
 * compares texts with what was told last. SetAccessibleWindows must have supplied the way from
 * windows to objects before a root can be made.
 */
#include "platform/host/ScreenAccessible.h"

#include <QAccessible>
#include <QAccessibleActionInterface>
#include <QGuiApplication>
#include <QPointer>
#include <QTimer>
#include <algorithm>
#include <map>

#include "platform/host/Accessible.h"
#include "platform/host/Application.h"
#include "platform/host/ScreenWindow.h"

namespace platform::host
{

namespace
{

using Object = std::shared_ptr<AccessibleObject>;

constexpr size_t FewInterfaces = 64; // those of closed windows among them keep their controls' objects in memory

// ROLE_SYSTEM_ numbers that the toolkit lacks, and EVENT_OBJECT_TEXTSELECTIONCHANGED.
constexpr int DropList = 47, SplitButton = 62;
constexpr int TextSelectionChanged = 0x8014;

// STATE_SYSTEM_ bits.
enum : DWORD {
    Unavailable = 0x1,
    Selected = 0x2,
    Focused = 0x4,
    Pressed = 0x8,
    Checked = 0x10,
    Mixed = 0x20,
    ReadOnly = 0x40,
    HotTracked = 0x80,
    Default = 0x100,
    Expanded = 0x200,
    Collapsed = 0x400,
    Busy = 0x800,
    Invisible = 0x8000,
    Offscreen = 0x10000,
    Focusable = 0x100000,
    Selectable = 0x200000,
    Linked = 0x400000,
    MultiSelectable = 0x1000000,
    Protected = 0x20000000,
    HasPopup = 0x40000000,
};

// Empty until SetAccessibleWindows is called, so it is tested before each use.
std::function<Object(WindowId)>& ObjectOfWindow()
{
    static std::function<Object(WindowId)> function;
    return function;
}

// Written by TellAccessible when the focus moves and read by Interface::state, which needs it to
// choose among menu items.
AccessibleKey& LastFocus()
{
    static AccessibleKey key;
    return key;
}

QString ToQt(const std::u16string& text)
{
    return QString::fromUtf16(text.data(), qsizetype(text.size()));
}

// Interface and this function need each other: parents and children are wrapped here.
QAccessibleInterface* InterfaceOf(const Object& object);

// One class serves windows and everything in them. With m_window it is the root of a top-level
// window, without it a part. It has all the toolkit's interfaces as bases, but interface_cast
// decides for each object which of them a reader gets to see.
class Interface : public QAccessibleInterface,
                  public QAccessibleActionInterface,
                  public QAccessibleTextInterface,
                  public QAccessibleEditableTextInterface,
                  public QAccessibleValueInterface
{
public:
    Interface(Object object, ScreenWindow* window) : m_object(std::move(object)), m_window(window) {}

    const Object& Accessible() const { return m_object; }

    // A root is valid through its window, a part as long as its object lives. ForgetTheDead throws
    // out parts by this answer.
    bool isValid() const override { return m_window || (m_object && m_object->IsAlive()); }
    QObject* object() const override { return m_window; }

    QAccessibleInterface* parent() const override
    {
        // Above a top-level window stands the application, whatever parent the object itself would
        // name.
        if (m_window)
            return QAccessible::queryAccessibleInterface(&Application());
        Object parent = m_object->Parent();
        return parent ? InterfaceOf(parent) : nullptr;
    }
    int childCount() const override { return m_object ? m_object->ChildCount() : 0; }
    QAccessibleInterface* child(int index) const override
    {
        return m_object ? InterfaceOf(m_object->Child(index)) : nullptr;
    }
    int indexOfChild(const QAccessibleInterface* child) const override
    {
        // Parts know their numbers. Tables tell of a cell by one beyond their rows, and readers drop who has none.
        const auto* known = dynamic_cast<const Interface*>(child);
        // Part numbers begin at 1, indexes at 0: part 3 is child 2. The owner must be the same, or
        // a part of another object would get a number here. Objects with part 0 are searched for
        // below.
        if (const AccessibleKey key = known && known->m_object ? known->m_object->Key() : AccessibleKey();
            m_object && key.part > 0 && key.object == m_object->Key().object)
            return int(key.part - 1);
        // Comparing pointers works because InterfaceOf gives the same interface for the same key
        // while it is registered.
        for (int index = childCount(); index-- > 0;) // a table's field stands behind its thousands of rows
            if (this->child(index) == child)
                return index;
        return -1;
    }
    QAccessibleInterface* childAt(int x, int y) const override
    {
        // Backwards, so that of overlapping children the later one is found. It looks at direct
        // children only.
        for (int index = childCount(); index-- > 0;)
            if (QAccessibleInterface* child = this->child(index); child && child->rect().contains(x, y))
                return child;
        return nullptr;
    }
    QAccessibleInterface* focusChild() const override
    {
        return m_object ? InterfaceOf(m_object->FocusedChild()) : nullptr;
    }

    QString text(QAccessible::Text kind) const override
    {
        if (!m_object)
            return m_window ? m_window->title() : QString();
        switch (kind) {
        case QAccessible::Name: return ToQt(m_object->Name());
        case QAccessible::Value: return ToQt(m_object->Value());
        case QAccessible::Description: return ToQt(m_object->Description());
        case QAccessible::Accelerator: return ToQt(m_object->Shortcut());
        default: return {};
        }
    }
    void setText(QAccessible::Text kind, const QString& text) override
    {
        // Names, descriptions and shortcuts can't be set from outside; such requests are ignored.
        if (m_object && kind == QAccessible::Value)
            m_object->SetValue(text.toStdU16String());
    }
    QRect rect() const override
    {
        if (!m_object)
            return m_window ? m_window->geometry() : QRect();
        // Right and bottom lie just outside: 10 to 30 is a width of 20.
        RECT place = m_object->Place();
        return {place.left, place.top, place.right - place.left, place.bottom - place.top};
    }
    QAccessible::Role role() const override
    {
        // Turns the object's number into the toolkit's role, with the window deciding in doubtful
        // cases. Special roles are settled in the switch; what is left passes the rules for
        // windows after it.
        int role = m_object ? m_object->Role() : int(QAccessible::Window);
        // The toolkit's numbers are the same, but for some.
        switch (role) {
        case DropList: return QAccessible::ComboBox;
        case SplitButton: return QAccessible::ButtonDropDown;
        case QAccessible::Dialog: return m_window || IsInDialog() ? QAccessible::Dialog : QAccessible::Pane;
        case QAccessible::AlertMessage: return m_window ? QAccessible::Notification : QAccessible::AlertMessage;
        // Returned here, so that the rules for windows below don't turn an open menu or tip into a
        // plain window or pane.
        case QAccessible::PopupMenu:
        case QAccessible::ToolTip: return QAccessible::Role(role);
        default: break;
        }
        // Readers pass over what happens in a window that isn't the active one, and open menus and lists never are.
        if (m_window && m_window->IsManaged())
            return QAccessible::Window;
        // A window that isn't managed becomes a pane if it calls itself a window, and keeps any
        // other role.
        return m_window && role == QAccessible::Window ? QAccessible::Pane : QAccessible::Role(role);
    }
    QAccessible::State state() const override
    {
        QAccessible::State state;
        // Without an object no bit is set, so the tests of bits below also guard the calls on
        // m_object.
        DWORD bits = m_object ? m_object->State() : 0;
        state.disabled = bits & Unavailable ? 1 : 0;
        state.selected = bits & Selected ? 1 : 0;
        // All items of some menus say so; the one that was told last is meant.
        bool isFocused = bits & Focused;
        // If three items of a menu claim the focus, the one whose key TellAccessible noted last
        // keeps it. Windows and other roles are believed.
        if (isFocused && !m_window && m_object->Role() == QAccessible::MenuItem)
            isFocused = m_object->Key() == LastFocus();
        state.focused = isFocused ? 1 : 0;
        state.pressed = bits & Pressed ? 1 : 0;
        state.checked = bits & Checked ? 1 : 0;
        state.checkStateMixed = bits & Mixed ? 1 : 0;
        state.readOnly = bits & ReadOnly ? 1 : 0;
        state.hotTracked = bits & HotTracked ? 1 : 0;
        state.defaultButton = bits & Default ? 1 : 0;
        state.expanded = bits & Expanded ? 1 : 0;
        state.collapsed = bits & Collapsed ? 1 : 0;
        // Either bit shows that there is something to open; an object with neither is not
        // expandable.
        state.expandable = bits & (Expanded | Collapsed) ? 1 : 0;
        state.busy = bits & Busy ? 1 : 0;
        state.invisible = bits & Invisible ? 1 : 0;
        state.offscreen = bits & Offscreen ? 1 : 0;
        state.focusable = bits & Focusable ? 1 : 0;
        state.selectable = bits & Selectable ? 1 : 0;
        state.linked = bits & Linked ? 1 : 0;
        state.multiSelectable = bits & MultiSelectable ? 1 : 0;
        state.passwordEdit = bits & Protected ? 1 : 0;
        state.hasPopup = bits & HasPopup ? 1 : 0;
        // A root gets 0 and is thus neither checkable nor editable, whatever its object's role.
        int role = m_window ? 0 : m_object->Role();
        state.checkable = role == QAccessible::CheckBox || role == QAccessible::RadioButton ? 1 : 0;
        // Relies on readOnly having been set above.
        state.editable = role == QAccessible::EditableText && !state.readOnly ? 1 : 0;
        // Follows the toolkit's focus window, not the object's bits; parts and unmanaged windows
        // are never active.
        state.active = m_window && m_window->IsManaged() && QGuiApplication::focusWindow() == m_window ? 1 : 0;
        state.multiLine = state.editable;
        return state;
    }
    void* interface_cast(QAccessible::InterfaceType type) override
    {
        // Filled by the calls and then dropped: here it matters only whether the object has a
        // selection or a number at all.
        int anchor, caret;
        AccessibleObject::Range range;
        switch (type) {
        case QAccessible::ActionInterface:
            // Windows offer no actions. The methods for actions use m_object without a test,
            // because they are reached after this one.
            return m_object && !m_window ? static_cast<QAccessibleActionInterface*>(this) : nullptr;
        case QAccessible::TextInterface:
            // What cells, gauges and fields hold is read as text, too: readers ask for no other value.
            return m_object && (m_object->Selection(anchor, caret) ||
                                (!m_object->Number(range) && !m_object->Value().empty()))
                       ? static_cast<QAccessibleTextInterface*>(this)
                       : nullptr;
        // Needs a place for the caret and no ReadOnly; a text that is merely a cell's value can be
        // read but not edited.
        case QAccessible::EditableTextInterface:
            return m_object && m_object->Selection(anchor, caret) && !(m_object->State() & ReadOnly)
                       ? static_cast<QAccessibleEditableTextInterface*>(this)
                       : nullptr;
        case QAccessible::ValueInterface:
            return m_object && m_object->Number(range) ? static_cast<QAccessibleValueInterface*>(this) : nullptr;
        default: return nullptr;
        }
    }

    // Readers ask for the values of numbers only. What the arrow keys make of a date or a choice they read as the line
    // to which a caret has moved; for this it comes from the end each time.
    void TellValue()
    {
        // While this is set, cursorPosition answers with the end, which agrees with the event when
        // a reader asks back during the update. It has to be cleared afterwards, or the true caret
        // would stay hidden.
        m_isTellingValue = true;
        QAccessibleTextCursorEvent change(this, characterCount());
        QAccessible::updateAccessibility(&change);
        m_isTellingValue = false;
    }

    // Numbers
    QVariant currentValue() const override { return Number().value; }
    // Numbers can be read but not changed this way.
    void setCurrentValue(const QVariant&) override {}
    QVariant maximumValue() const override { return Number().greatest; }
    QVariant minimumValue() const override { return Number().least; }
    QVariant minimumStepSize() const override { return 1; }

    // Actions
    QStringList actionNames() const override
    {
        // The main action is offered if the object has a name for it, the focus if it can take it.
        QStringList names;
        if (!m_object->ActionName().empty())
            names << MainAction();
        if (m_object->State() & Focusable)
            names << setFocusAction();
        return names;
    }
    QString localizedActionName(const QString& name) const override
    {
        // Readers call an action by the toolkit's name; people are shown the object's own.
        return name == MainAction() ? ToQt(m_object->ActionName()) : name;
    }
    void doAction(const QString& name) override
    {
        // Compares with the same names that actionNames gives out; others do nothing.
        if (name == MainAction())
            m_object->Act();
        else if (name == setFocusAction())
            m_object->TakeFocus();
    }
    QStringList keyBindingsForAction(const QString& name) const override
    {
        // The shortcut belongs to the main action alone; taking the focus has none.
        QString shortcut = ToQt(m_object->Shortcut());
        return name == MainAction() && !shortcut.isEmpty() ? QStringList(shortcut) : QStringList();
    }

    // Text
    void selection(int, int* start, int* end) const override
    {
        // The anchor may lie behind the caret, but readers want the smaller place first: anchor 7
        // and caret 3 become 3 to 7.
        int anchor = 0, caret = 0;
        m_object->Selection(anchor, caret);
        *start = std::min(anchor, caret);
        *end = std::max(anchor, caret);
    }
    int selectionCount() const override
    {
        int anchor = 0, caret = 0;
        // A caret without marked text is an empty selection and doesn't count.
        return m_object->Selection(anchor, caret) && anchor != caret ? 1 : 0;
    }
    int cursorPosition() const override
    {
        if (m_isTellingValue)
            return characterCount();
        int anchor = 0, caret = 0;
        m_object->Selection(anchor, caret);
        return caret;
    }
    // Counted in UTF-16 units, like the places that are passed to the object.
    int characterCount() const override { return int(m_object->Value().size()); }
    QString text(int start, int end) const override
    {
        QString all = ToQt(m_object->Value());
        // A negative end means the whole rest: of "abcdef", 2 to 5 is "cde" and 2 to -1 is "cdef".
        return all.mid(start, (end < 0 ? int(all.size()) : end) - start);
    }
    // There is one selection at most, so adding one is the same call as setting it.
    void addSelection(int start, int end) override { m_object->Select(start, end); }
    // Puts the anchor where the caret is, so the caret stays in place.
    void removeSelection(int) override { setCursorPosition(cursorPosition()); }
    void setSelection(int, int start, int end) override { m_object->Select(start, end); }
    void setCursorPosition(int position) override { m_object->Select(position, position); }
    QRect characterRect(int offset) const override
    {
        RECT place = m_object->CharacterPlace(offset);
        return {place.left, place.top, place.right - place.left, place.bottom - place.top};
    }
    int offsetAtPoint(const QPoint& point) const override { return m_object->CharacterAt({point.x(), point.y()}); }
    // There is no scrolling of its own here: the caret is set to the start of the part.
    void scrollToSubstring(int start, int) override { setCursorPosition(start); }
    QString attributes(int, int* start, int* end) const override
    {
        *start = 0;
        *end = characterCount();
        // No attributes are told; start and end say that this holds for the whole text as one run.
        return {};
    }
    // Deleting is replacing by nothing, inserting is replacing an empty range, so both end in
    // replaceText.
    void deleteText(int start, int end) override { replaceText(start, end, {}); }
    void insertText(int offset, const QString& text) override { replaceText(offset, offset, text); }
    void replaceText(int start, int end, const QString& text) override
    {
        // The object takes whole values only, so the text is fetched, changed and set again:
        // "abcdef" with 2 to 4 replaced by "X" is set as "abXef".
        QString all = ToQt(m_object->Value());
        m_object->SetValue(all.replace(start, end - start, text).toStdU16String());
    }

private:
    // Readers say whether a table's cell is checked where it can be toggled; they know that name in small letters only.
    const QString& MainAction() const
    {
        // Static because a reference to it is returned.
        static const QString toggle = QStringLiteral("toggle");
        return m_object->ActionName() == u"Toggle" ? toggle : pressAction();
    }
    // Pages of a dialog are dialogs, too. A form in a frame isn't: readers would tell of a dialog that waits.
    bool IsInDialog() const
    {
        // Climbs to the topmost ancestor. An object without a parent is its own top and isn't in a
        // dialog, even if it is one.
        Object top = m_object;
        while (Object parent = top->Parent())
            top = parent;
        return top != m_object && top->Role() == QAccessible::Dialog;
    }
    AccessibleObject::Range Number() const
    {
        // Keeps the default range if the object has no number.
        AccessibleObject::Range range;
        m_object->Number(range);
        return range;
    }

    Object m_object;
    ScreenWindow* m_window; // of the root of a top-level window
    bool m_isTellingValue = false;
};

// Holds the toolkit's ids instead of pointers, because the toolkit owns the interfaces: an id that
// it no longer knows gives null. Roots aren't listed here. The map is never freed, so it can still
// be used while the program ends.
std::map<AccessibleKey, QAccessible::Id>& Known()
{
    static auto* known = new std::map<AccessibleKey, QAccessible::Id>;
    return *known;
}

// The objects of top-level windows belong to the toolkit's window.
std::map<AccessibleKey, QPointer<ScreenWindow>>& Roots()
{
    // The pointer becomes null by itself when the window is destroyed; InterfaceOf then removes
    // the entry.
    static auto* roots = new std::map<AccessibleKey, QPointer<ScreenWindow>>;
    return *roots;
}

// The entry is taken out before the interface is deleted, so the key can't lead to a deleted one.
// Unknown keys and roots are passed over.
void Forget(const AccessibleKey& key)
{
    if (auto node = Known().extract(key))
        QAccessible::deleteAccessibleInterface(node.mapped());
}

// Goes through all entries: living ones stay, dead ones are deleted with their interface, and
// those that the toolkit has dropped already lose just the entry.
void ForgetTheDead()
{
    for (auto entry = Known().begin(); entry != Known().end();) {
        QAccessibleInterface* interface = QAccessible::accessibleInterface(entry->second);
        if (interface && interface->isValid()) {
            ++entry;
        } else {
            if (interface)
                QAccessible::deleteAccessibleInterface(entry->second);
            entry = Known().erase(entry);
        }
    }
}

// Looks in the order of ownership: windows first, then registered parts. For an object without a
// parent each window is queried, which may run MakeRoot; therefore Roots is looked at after the
// query. Only if all this finds nothing is a new interface made, so a root isn't registered a
// second time as a part.
QAccessibleInterface* InterfaceOf(const Object& object)
{
    if (!object)
        return nullptr;
    if (auto root = Roots().find(object->Key()); root != Roots().end()) {
        if (root->second)
            return QAccessible::queryAccessibleInterface(root->second);
        // The window is gone, but the object may still be asked about; it goes on like any other.
        Roots().erase(root);
    }
    if (auto known = Known().find(object->Key()); known != Known().end())
        if (QAccessibleInterface* interface = QAccessible::accessibleInterface(known->second))
            return interface;
    // A menu tells of its first item before anybody has asked for its window.
    if (!object->Parent())
        for (QWindow* window : QGuiApplication::topLevelWindows())
            if (QAccessibleInterface* root = QAccessible::queryAccessibleInterface(window);
                root && Roots().contains(object->Key()) && Roots()[object->Key()] == window)
                return root;
    // The limit grows with what survives, so that clearing up isn't repeated at each new object.
    // If 50 of 65 are alive, the next time is beyond 100; if 10 are, it is beyond 64 again.
    static size_t many = FewInterfaces;
    if (Known().size() > many) {
        ForgetTheDead();
        many = std::max(FewInterfaces, 2 * Known().size());
    }
    auto* interface = new Interface(object, nullptr);
    // From here on the toolkit owns the interface. Assigning also replaces an id that has become
    // stale under this key.
    Known()[object->Key()] = QAccessible::registerAccessibleInterface(interface);
    return interface;
}

// What a reader has heard of a text last: it is told the difference.
struct HeardText {
    AccessibleKey key;
    QString text;
    int anchor = 0, caret = 0;
};

// One text is followed at a time. Moving the focus to a text in TellAccessible starts it afresh,
// TellText and TellCaret keep it up to date.
HeardText& LastText()
{
    static auto* heard = new HeardText;
    return *heard;
}

// Of the text that has the focus; what the program writes elsewhere isn't told.
bool IsHeard(const AccessibleObject& object)
{
    // The answer is yes for the text that is being followed already.
    if (LastText().key == object.Key())
        return true;
    // Takes this text up, with anchor and caret at 0, but still answers no: there is nothing
    // earlier to compare with. Its next change is the first one told.
    if (object.State() & Focused) // since before the reader came
        LastText() = {object.Key(), ToQt(object.Value())};
    return false;
}

void TellCaret(QAccessibleInterface* interface, const AccessibleObject& object)
{
    int anchor = 0, caret = 0;
    HeardText& heard = LastText();
    // IsHeard comes first, since it may take up the text. A caret and anchor that were told
    // already aren't told again, which would make a reader repeat itself.
    if (!IsHeard(object) || !object.Selection(anchor, caret) || (heard.anchor == anchor && heard.caret == caret))
        return;
    heard.anchor = anchor;
    heard.caret = caret;
    // An empty selection is told as a caret only; a real one is told as both, first the selection.
    if (anchor != caret) {
        QAccessibleTextSelectionEvent change(interface, anchor, caret);
        QAccessible::updateAccessibility(&change);
    }
    QAccessibleTextCursorEvent change(interface, caret);
    QAccessible::updateAccessibility(&change);
}

// Finds the one stretch that differs, by cutting off what both texts have in common at the start
// and at the end.
void TellText(QAccessibleInterface* interface, const AccessibleObject& object)
{
    QString now = ToQt(object.Value()), before;
    if (!IsHeard(object))
        return;
    // The new text is stored before anything is told, so it is what the next change is compared
    // with.
    before = std::exchange(LastText().text, now);
    // "hello" to "help" shares "hel", so "lo" is removed and "p" added at 3.
    qsizetype same = 0, shorter = std::min(before.size(), now.size()), sameEnd = 0;
    while (same < shorter && before[same] == now[same])
        ++same;
    // Stops at what the start has left over, or letters would be counted twice: from "aa" to "aaa"
    // the start takes both, the end none, and one "a" is added at 2.
    while (sameEnd < shorter - same && before[before.size() - 1 - sameEnd] == now[now.size() - 1 - sameEnd])
        ++sameEnd;
    QString removed = before.mid(same, before.size() - same - sameEnd),
            added = now.mid(same, now.size() - same - sameEnd);
    if (removed.isEmpty() && added.isEmpty())
        return;
    QAccessibleTextUpdateEvent change(interface, int(same), removed, added);
    QAccessible::updateAccessibility(&change);
}

// Called by the toolkit for objects that have no interface yet. Null means that the object isn't
// one of ours, or that its window has no accessible object.
QAccessibleInterface* MakeRoot(const QString&, QObject* object)
{
    auto* window = dynamic_cast<ScreenWindow*>(object);
    if (!window)
        return nullptr;
    Object accessible = ObjectOfWindow() ? ObjectOfWindow()(window->Id()) : nullptr;
    if (!accessible)
        return nullptr;
    // Noted before the interface is returned, so InterfaceOf leads from the object to this window
    // instead of making a part for it.
    Roots()[accessible->Key()] = window;
    return new Interface(accessible, window);
}

// The desktop says only after the start whether a reader runs. It has missed by then where the user is, and would look
// through the whole window for it, a table's thousands of rows included, at each key.
class FocusTeller : public QAccessible::ActivationObserver
{
    void accessibilityActiveChanged(bool active) override
    {
        // Waits for the next turn of the event loop. Nothing needs to be told when a reader
        // leaves.
        if (active)
            QTimer::singleShot(0, &Application(), TellFocus); // once the reader knows the window
    }
    // Goes from the focused window to its object and on to the child with the focus, and is silent
    // if any of them is missing. The event takes the usual way, so LastFocus and LastText are set
    // as well.
    static void TellFocus()
    {
        auto* window = dynamic_cast<ScreenWindow*>(QGuiApplication::focusWindow());
        Object root = window && ObjectOfWindow() ? ObjectOfWindow()(window->Id()) : nullptr;
        if (Object focused = root ? root->FocusedChild() : nullptr)
            TellAccessible(QAccessible::Focus, focused);
    }
};

}

void InstallAccessibility()
{
    QAccessible::installFactory(MakeRoot);
    static auto* teller = new FocusTeller; // the toolkit may tell it of the end
    QAccessible::installActivationObserver(teller);
}

QAccessibleInterface* AccessibleRootOf(ScreenWindow& window)
{
    // Runs MakeRoot if the window has no interface yet; null if none can be made.
    return QAccessible::queryAccessibleInterface(&window);
}

void SetAccessibleWindows(std::function<std::shared_ptr<AccessibleObject>(WindowId)> objectOf)
{
    ObjectOfWindow() = std::move(objectOf);
}

bool IsReaderRunning()
{
    // Without a screen the toolkit isn't asked at all.
    return HasScreen() && QAccessible::isActive();
}

// The numbers of events are the toolkit's own, so those without special treatment are passed on by
// a cast. Nothing is wrapped or noted while no reader runs; what the reader then lacks,
// FocusTeller and IsHeard make up for.
void TellAccessible(int event, const std::shared_ptr<AccessibleObject>& object)
{
    if (!object || !IsReaderRunning())
        return;
    QAccessibleInterface* interface = InterfaceOf(object);
    switch (event) {
    case TextSelectionChanged: TellCaret(interface, *object); return;
    case QAccessible::ValueChanged: {
        // Texts with a caret are told by their difference, everything else by its whole new value.
        int anchor, caret;
        if (object->Selection(anchor, caret))
            return TellText(interface, *object);
        QAccessibleValueChangeEvent change(interface, ToQt(object->Value()));
        QAccessible::updateAccessibility(&change);
        // Numbers are left out, since readers ask for those themselves, and so is what changes
        // away from the focus.
        if (AccessibleObject::Range range; !object->Number(range) && object->State() & Focused)
            static_cast<Interface*>(interface)->TellValue();
        return;
    }
    case QAccessible::StateChanged: {
        QAccessible::State changed;
        // These bits say what may have changed, not what it is now; for that a reader asks
        // state().
        changed.checked = changed.disabled = 1;
        QAccessibleStateChangeEvent change(interface, changed);
        QAccessible::updateAccessibility(&change);
        return;
    }
    default: {
        if (event == QAccessible::Focus) {
            // Noted before the event goes out: a reader that asks back at once gets the right menu
            // item from state(), and later changes of a text are measured from its present
            // content.
            LastFocus() = object->Key();
            if (int anchor, caret; object->Selection(anchor, caret))
                LastText() = {object->Key(), ToQt(object->Value()), anchor, caret};
        }
        QAccessibleEvent change(interface, QAccessible::Event(event));
        QAccessible::updateAccessibility(&change);
        // Last of all, because the event still refers to the interface that is deleted here.
        if (event == QAccessible::ObjectDestroyed)
            Forget(object->Key());
    }
    }
}

}
