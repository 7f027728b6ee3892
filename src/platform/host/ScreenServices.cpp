// What the desktop offers beside windows and input: screens, colours, layout of the keys, clipboard, sounds.
#include <QBuffer>
#include <QClipboard>
#include <QDBusArgument>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>
#include <QDBusVariant>
#include <QDesktopServices>
#include <QDrag>
#include <QElapsedTimer>
#include <QFileInfo>
#include <QGuiApplication>
#include <QImageReader>
#include <QMimeData>
#include <QPalette>
#include <QPixmap>
#include <QProcess>
#include <QScreen>
#include <QStandardPaths>
#include <QStyleHints>
#include <QUrl>
#include <algorithm>
#include <xcb/xcb.h>
#include <xkbcommon/xkbcommon-keysyms.h>
#include <xkbcommon/xkbcommon.h>

#include "platform/host/Application.h"
#include "platform/host/ScreenDesktop.h"
#include "platform/user/Messages.h"

namespace platform::host
{

namespace
{

// Belongs to the application object, which is its parent and deletes it. The callback has to stay
// callable until then.
class PaletteWatcher : public QObject
{
public:
    explicit PaletteWatcher(std::function<void()> changed) : QObject(&Application()), m_changed(std::move(changed)) {}

    bool eventFilter(QObject* watched, QEvent* event) override
    {
        // A filter on the application sees the events of other objects as well, so the comparison
        // with the parent keeps one change of colours from being reported once more for a window.
        if (event->type() == QEvent::ApplicationPaletteChange && watched == parent())
            m_changed();
        // False lets the event go on to its receiver, which still has to take over the new
        // palette.
        return false;
    }

private:
    std::function<void()> m_changed;
};

// Copies the bytes, so the items may go while the result lives on. Whoever takes the result owns
// it: the clipboard in SetClipboard, the drag in RunDrag.
QMimeData* ToQt(const std::vector<DataItem>& items)
{
    auto* data = new QMimeData;
    for (const DataItem& item : items)
        data->setData(QString::fromStdString(item.mimeType),
                      QByteArray(reinterpret_cast<const char*>(item.bytes.data()), qsizetype(item.bytes.size())));
    return data;
}

const QString PlainText = QStringLiteral("text/plain");
const QString Picture = QStringLiteral("image/png");
// TypesIn and BytesIn treat this as another name of plain text: programs may offer only this one,
// while ours ask for the plain type.
const QString EncodedText = QStringLiteral("text/plain;charset=utf-8");
const QString Appearance = QStringLiteral("org.freedesktop.appearance");

// The list names the one group of settings that is wanted, so the answer doesn't carry the rest of
// the desktop's settings. TakeAppearance reads the same group from it.
QDBusMessage PortalQuestion()
{
    QDBusMessage question = QDBusMessage::createMethodCall(
        QStringLiteral("org.freedesktop.portal.Desktop"), QStringLiteral("/org/freedesktop/portal/desktop"),
        QStringLiteral("org.freedesktop.portal.Settings"), QStringLiteral("ReadAll"));
    return question << QStringList(Appearance);
}

// Texts that are selected in our windows, made when somebody wants them.
class SelectionData : public QMimeData
{
public:
    // The function is kept as long as the clipboard holds this object, so whatever it refers to
    // has to live that long too.
    explicit SelectionData(std::function<std::u16string()> text) : m_text(std::move(text)) {}

    QStringList formats() const override { return {PlainText}; }
    bool hasFormat(const QString& type) const override { return type == QStringLiteral("text/plain"); }

protected:
    // Runs when the text is asked for, not when it was selected, so the receiver gets what the
    // function returns at that moment. Another type than plain text gives an empty string without
    // calling it.
    QVariant retrieveData(const QString& type, QMetaType) const override
    {
        std::u16string text = hasFormat(type) ? m_text() : std::u16string();
        return QString::fromUtf16(text.data(), qsizetype(text.size()));
    }

private:
    std::function<std::u16string()> m_text;
};
}

// Screens() hands out a stored list, and this keeps it from growing stale. The connections hang on
// m_context, so they end with it.
void ScreenDesktop::WatchScreens()
{
    // Remembered from the start, so that ResourcesChanged can tell a new resolution from a change
    // of some other resource.
    if (m_connection)
        m_resourceDpi = ReadResourceDpi();
    // The list has to be emptied before the event goes out, or a receiver that asks for the
    // screens at once would get the old ones.
    auto changed = [this] {
        m_screens.clear();
        Tell({.type = EventType::ScreensChanged});
    };
    auto watch = [this, changed](QScreen* screen) {
        QObject::connect(screen, &QScreen::geometryChanged, &m_context, changed);
        QObject::connect(screen, &QScreen::availableGeometryChanged, &m_context, changed);
        QObject::connect(screen, &QScreen::logicalDotsPerInchChanged, &m_context, [this, changed] {
            // Whichever screen reports the change, the primary one's value counts, as in
            // ScreenDpi.
            m_dpi = qRound(QGuiApplication::primaryScreen()->logicalDotsPerInch());
            changed();
        });
    };
    for (QScreen* screen : QGuiApplication::screens())
        watch(screen);
    // A screen that is plugged in later needs the same connections. The two lambdas are captured
    // by value because they are locals of this function and the connection outlives it.
    QObject::connect(&Application(), &QGuiApplication::screenAdded, &m_context, [=](QScreen* screen) {
        watch(screen);
        changed();
    });
    QObject::connect(&Application(), &QGuiApplication::screenRemoved, &m_context, changed);
    QObject::connect(&Application(), &QGuiApplication::primaryScreenChanged, &m_context, changed);
}

std::vector<Screen> ScreenDesktop::Screens()
{
    // Empty means not read yet or out of date. The caller gets a copy, so a change of screens
    // doesn't disturb one who is going through it.
    if (m_screens.empty())
        m_screens = ReadScreens();
    return m_screens;
}

// With several screens on an X server the work areas are worked out from what the windows on the
// root's list reserve. Otherwise the toolkit's answer is taken as it is.
std::vector<Screen> ScreenDesktop::ReadScreens()
{
    auto fromQt = [](const QRect& rect) {
        // QRect's own right() and bottom() name the last pixel, while a RECT ends one beyond it: a
        // screen 1920 wide at 0 has right() 1919 and becomes 0 to 1920.
        return RECT{rect.left(), rect.top(), rect.left() + rect.width(), rect.top() + rect.height()};
    };
    std::vector<Screen> screens;
    for (QScreen* screen : QGuiApplication::screens())
        screens.push_back({fromQt(screen->geometry()), fromQt(screen->availableGeometry()),
                           screen == QGuiApplication::primaryScreen(), screen->name().toStdU16String()});
    if (screens.size() < 2 || !m_connection)
        return screens;
    // The toolkit's answer is right for one screen only: take off what the panels reserve.
    RECT all = screens.front().rect;
    for (Screen& screen : screens) {
        // Starts from the whole screen again; the loop below only ever makes it smaller, so
        // several panels at one edge leave the smallest area of them all.
        screen.workArea = screen.rect;
        all = {std::min(all.left, screen.rect.left), std::min(all.top, screen.rect.top),
               std::max(all.right, screen.rect.right), std::max(all.bottom, screen.rect.bottom)};
    }
    for (std::uint32_t client : Property(m_root, "_NET_CLIENT_LIST")) {
        // Twelve numbers: the depth at the left, right, top and bottom, then a first and last
        // pixel along each of these edges. A window without the property gives fewer and is passed
        // over.
        auto strut = Property(client, "_NET_WM_STRUT_PARTIAL");
        if (strut.size() < 12)
            continue;
        // Signed like the rectangles, so that they can be compared and subtracted without wrapping
        // round.
        std::vector<LONG> edge(strut.begin(), strut.end());
        for (Screen& screen : screens) {
            RECT& work = screen.workArea;
            // The strut's end is the last pixel it covers, the screen's is one beyond, hence the
            // two different comparisons.
            auto overlaps = [](LONG from, LONG to, LONG low, LONG high) { return from < high && to >= low; };
            // Depths count from the edge of all screens together, not of the one with the panel.
            // With a second screen from 1920 to 3840, a panel 40 wide at its left side reserves
            // 1960: that lies within the second screen and moves its left side there, but is
            // beyond the first, which stays whole.
            if (edge[0] > screen.rect.left && edge[0] < screen.rect.right &&
                overlaps(edge[4], edge[5], screen.rect.top, screen.rect.bottom))
                work.left = std::max(work.left, edge[0]);
            if (LONG right = all.right - edge[1]; edge[1] && right < screen.rect.right && right > screen.rect.left &&
                                                  overlaps(edge[6], edge[7], screen.rect.top, screen.rect.bottom))
                work.right = std::min(work.right, right);
            if (edge[2] > screen.rect.top && edge[2] < screen.rect.bottom &&
                overlaps(edge[8], edge[9], screen.rect.left, screen.rect.right))
                work.top = std::max(work.top, edge[2]);
            // With two screens of 1920 by 1080 side by side, a panel 40 high below the second one
            // has the depth 40 and reaches from 1920 to 3839. The bottom becomes 1080 - 40 = 1040;
            // the first screen ends at 1920, doesn't overlap and keeps 1080.
            if (LONG bottom = all.bottom - edge[3]; edge[3] && bottom < screen.rect.bottom &&
                                                    bottom > screen.rect.top &&
                                                    overlaps(edge[10], edge[11], screen.rect.left, screen.rect.right))
                work.bottom = std::min(work.bottom, bottom);
        }
    }
    return screens;
}

int ScreenDesktop::ScreenDpi()
{
    // Zero until somebody asks or the desktop tells a value. From then on changes come by
    // WatchScreens or ResourcesChanged.
    if (m_dpi <= 0) {
        QScreen* screen = QGuiApplication::primaryScreen();
        m_dpi = screen ? qRound(screen->logicalDotsPerInch()) : 96;
    }
    // Read once, as it belongs to the environment the program was started in. Unset or not a
    // number it gives 0 and counts as 1. It is applied to the result alone, so m_dpi stays
    // unscaled: 96 with a factor of 1.5 gives 144, however often it's asked for.
    static const double factor = qEnvironmentVariable("QT_SCALE_FACTOR").toDouble();
    return qRound(m_dpi * (factor > 0 ? std::clamp(factor, 0.5, 8.0) : 1));
}

// The toolkit reads the server's resources at its start only.
int ScreenDesktop::ReadResourceDpi()
{
    const QByteArray resources = TextProperty(m_root, "RESOURCE_MANAGER");
    constexpr char Name[] = "Xft.dpi:";
    for (const QByteArray& line : resources.split('\n'))
        if (line.startsWith(Name))
            return qRound(line.mid(sizeof Name - 1).trimmed().toDouble());
    return 0;
}

void ScreenDesktop::ResourcesChanged()
{
    const int dpi = ReadResourceDpi();
    // The new value is stored even when it's 0. So an entry that vanishes changes nothing by
    // itself, but when it comes back with the same number it counts as a change.
    if (dpi == std::exchange(m_resourceDpi, dpi) || dpi <= 0)
        return;
    // Keeps an absurd entry from making the windows unusable: 2000 becomes 960. The stored list of
    // screens may stay, as it holds no resolution.
    m_dpi = std::clamp(dpi, 48, 960);
    Tell({.type = EventType::ScreensChanged});
}

// Tells the window manager to keep a strip free at one side of the window's screen. The edge has
// to be 0 to 3, for left, top, right and bottom, because it indexes a table unchecked. A depth of
// 0 gives the strip back.
void ScreenDesktop::ReserveEdge(WindowId id, int edge, int depth)
{
    auto* window = Find(id);
    if (!window || !m_connection)
        return;
    // Left, right, top and bottom, then from where to where each of them reaches.
    constexpr int Places[] = {0, 2, 1, 3};
    const int place = Places[edge];
    const QRect screen = window->screen()->geometry();
    const bool isUpright = place < 2;
    std::uint32_t strut[12]{};
    // The edge 3 with a depth of 40 on a screen of 1920 by 1080 at the origin has place 3:
    // strut[3] is 40, and strut[10] and strut[11] are 0 and 1919, the first and last pixel along
    // the bottom.
    strut[place] = std::uint32_t(depth);
    strut[4 + 2 * place] = std::uint32_t(isUpright ? screen.top() : screen.left());
    strut[5 + 2 * place] = std::uint32_t(isUpright ? screen.bottom() : screen.right());
    const auto native = xcb_window_t(window->winId());
    const auto set = [&](const char* name, std::uint32_t count) {
        xcb_change_property(m_connection, XCB_PROP_MODE_REPLACE, native, Atom(name), XCB_ATOM_CARDINAL, 32, count,
                            strut);
    };
    // GNOME moves all but panels out of the room that is kept free, even those that it's kept for.
    const std::uint32_t panel = Atom("_NET_WM_WINDOW_TYPE_DOCK");
    std::vector<std::uint32_t> types = Property(native, "_NET_WM_WINDOW_TYPE");
    // Taken out first, so that repeated calls don't pile it up and a depth of 0 leaves the window
    // with its other types. It goes to the front because window managers take the first type they
    // know.
    std::erase(types, panel);
    if (depth)
        types.insert(types.begin(), panel);
    xcb_change_property(m_connection, XCB_PROP_MODE_REPLACE, native, Atom("_NET_WM_WINDOW_TYPE"), XCB_ATOM_ATOM, 32,
                        std::uint32_t(types.size()), types.data());
    set("_NET_WM_STRUT", 4);
    set("_NET_WM_STRUT_PARTIAL", 12);
    // The requests wait in a buffer until then, and nothing here asks for a reply that would push
    // them out.
    xcb_flush(m_connection);
}

// --- colours ---

Palette ScreenDesktop::DesktopPalette()
{
    // The flag is set before the call, so the portal is asked and listened to from the first use
    // on and not again. That first call may wait for the answer a short while.
    if (!std::exchange(m_watchesPalette, true))
        WatchPalette();
    auto color = [](const QColor& color) { return RGB(color.red(), color.green(), color.blue()); };
    QPalette palette = QGuiApplication::palette();
    Palette result;
    // What the portal told goes before the toolkit's palette. Without it a window colour in the
    // darker half of 0 to 255 counts as dark, and the highlight serves as accent.
    result.dark = m_dark.value_or(palette.color(QPalette::Window).lightness() < 128);
    result.highlight = color(palette.color(QPalette::Active, QPalette::Highlight));
    result.highlightText = color(palette.color(QPalette::Active, QPalette::HighlightedText));
    result.accent = m_accent.value_or(result.highlight);
    result.highContrast = m_highContrast;
    return result;
}

Habits ScreenDesktop::UserHabits()
{
    // The toolkit's flash time covers a whole cycle, shown and hidden, so it's halved: 1000 gives
    // 500, and 0 stays 0 for a cursor that doesn't blink. The other two are at least 1.
    const QStyleHints& hints = *QGuiApplication::styleHints();
    return {std::uint32_t(std::max(hints.mouseDoubleClickInterval(), 1)),
            std::uint32_t(std::max(hints.cursorFlashTime(), 0)) / 2,
            std::uint32_t(std::max(hints.wheelScrollLines(), 1))};
}

void ScreenDesktop::WatchPalette()
{
    Application().installEventFilter(new PaletteWatcher([this] { Tell({.type = EventType::SettingsChanged}); }));
    QDBusConnection bus = QDBusConnection::sessionBus();
    // Without a session bus there's no portal, and the toolkit's palette decides alone.
    if (!bus.isConnected())
        return;
    // A change of theme may send several signals in a row. Each one restarts the timer, so those
    // that arrive together lead to one question.
    m_askPortal.setSingleShot(true);
    QObject::connect(&m_askPortal, &QTimer::timeout, &m_context, [this] { AskPortal(); });
    // The signal's arguments aren't needed, so the timer's own slot can take it.
    bus.connect({}, QStringLiteral("/org/freedesktop/portal/desktop"),
                QStringLiteral("org.freedesktop.portal.Settings"), QStringLiteral("SettingChanged"), &m_askPortal,
                SLOT(start()));
    // The first window already has the right colours if the answer comes soon.
    constexpr int Patience = 50;
    // Blocks without handling events, for 50 milliseconds at most. When that runs out the reply is
    // an error, and the question is put again without waiting; its answer then comes as a change
    // of settings.
    QDBusMessage answer = bus.call(PortalQuestion(), QDBus::Block, Patience);
    if (answer.type() == QDBusMessage::ReplyMessage)
        TakeAppearance(answer);
    else
        AskPortal();
}

void ScreenDesktop::AskPortal()
{
    auto* answer = new QDBusPendingCallWatcher(QDBusConnection::sessionBus().asyncCall(PortalQuestion()), &m_context);
    QObject::connect(answer, &QDBusPendingCallWatcher::finished, &m_context, [this](QDBusPendingCallWatcher* answer) {
        answer->deleteLater();
        if (answer->isError())
            return;
        // Compared as the windows would see it, so that a signal about something else, or a late
        // answer that agrees with the palette, doesn't make them all repaint. An error keeps what
        // was known before.
        Palette before = DesktopPalette();
        TakeAppearance(answer->reply());
        Palette now = DesktopPalette();
        if (before.dark != now.dark || before.accent != now.accent || before.highContrast != now.highContrast)
            Tell({.type = EventType::SettingsChanged});
    });
}

void ScreenDesktop::TakeAppearance(const QDBusMessage& answer)
{
    if (answer.arguments().isEmpty())
        return;
    // The answer maps each group to its settings, and it is taken as complete: what isn't in it is
    // reset, so that a choice the user has withdrawn doesn't stay in force.
    auto groups = qdbus_cast<QMap<QString, QVariantMap>>(answer.arguments().constFirst());
    QVariantMap values = groups.value(Appearance);
    // 1 asks for dark and other values above 0 for light. 0, which a missing setting gives as
    // well, means no preference and leaves it to the palette.
    if (uint scheme = values.value(QStringLiteral("color-scheme")).toUInt())
        m_dark = scheme == 1;
    else
        m_dark.reset();
    m_highContrast = values.value(QStringLiteral("contrast")).toUInt() == 1;
    m_accent.reset();
    QVariant accent = values.value(QStringLiteral("accent-color"));
    if (accent.canConvert<QDBusArgument>()) {
        double red = -1, green = -1, blue = -1;
        const auto argument = accent.value<QDBusArgument>(); // only a constant one is read from
        argument.beginStructure();
        argument >> red >> green >> blue;
        argument.endStructure();
        auto isPart = [](double part) { return part >= 0 && part <= 1; }; // others mean that none is set
        // The portal gives parts of 1, a COLORREF holds bytes: 0.2 becomes 51.
        if (isPart(red) && isPart(green) && isPart(blue))
            m_accent = RGB(qRound(red * 255), qRound(green * 255), qRound(blue * 255));
    }
}

// --- keys ---

void ScreenDesktop::ReadKeyboard()
{
    auto* setup = xcb_get_setup(m_connection);
    int first = setup->min_keycode;
    auto* reply = xcb_get_keyboard_mapping_reply(
        m_connection,
        xcb_get_keyboard_mapping(m_connection, std::uint8_t(first), std::uint8_t(setup->max_keycode - first + 1)),
        nullptr);
    auto* pointer = xcb_query_pointer_reply(m_connection, xcb_query_pointer(m_connection, m_root), nullptr);
    // If either reply is missing, the layout read before stays in use.
    if (reply && pointer) {
        const std::uint32_t* symbols = xcb_get_keyboard_mapping_keysyms(reply);
        int perKey = reply->keysyms_per_keycode;
        // Two bits of the pointer's state hold the keyboard group. The mapping lists two columns
        // for the first group, two for the second, then the AltGr columns in the same order. So
        // the second group reads columns 2, 3, 6 and 7, and any other reads 0, 1, 4 and 5.
        int group = pointer->mask >> 13 & 3;
        int base = group == 1 ? 2 : 0;
        constexpr int RightAlt = 108;
        bool hasAltGr = false;
        std::vector<std::pair<int, std::array<char16_t, 4>>> texts;
        for (int code = first; code <= setup->max_keycode; ++code) {
            auto text = [&](int index) {
                // A keyboard may have fewer columns than are asked for; reading on would run into
                // the next key's. Missing symbols, and characters that don't fit into one UTF-16
                // unit, become 0.
                std::uint32_t symbol = index < perKey ? symbols[(code - first) * perKey + index] : 0;
                std::uint32_t character = xkb_keysym_to_utf32(symbol);
                return char16_t(character < 0x10000 ? character : 0);
            };
            std::array<char16_t, 4> caps{text(base), text(base + 1), text(base + 4), text(base + 5)};
            std::uint32_t symbol = symbols[(code - first) * perKey];
            bool isDead = symbol >= XKB_KEY_dead_grave && symbol <= XKB_KEY_dead_greek;
            // Leaves out keys that write nothing visible, such as Shift or Return. Dead keys have
            // no character of their own but belong to the layout, so they are let in by their
            // symbol. X counts keys 8 higher than the kernel: 24 becomes 16.
            if (caps[0] > ' ' || isDead)
                texts.emplace_back(code - 8, caps);
            hasAltGr |= code == RightAlt && symbol == XKB_KEY_ISO_Level3_Shift;
        }
        m_keyboard = Keyboard();
        m_keyboard.SetAltGr(hasAltGr);
        m_keyboard.SetTexts(texts);
    }
    // Replies of xcb belong to the caller and come from malloc. A null one may be freed, too.
    std::free(reply);
    std::free(pointer);
}

// --- clipboard ---

// The type of a picture that isn't offered as PNG; empty: there is none
static QString OtherPictureIn(const QMimeData& data)
{
    const QStringList formats = data.formats();
    if (formats.contains(Picture))
        return {};
    // In the order in which the other program offers them, so the first one that the toolkit can
    // read wins.
    for (const QString& format : formats) {
        if (!format.startsWith(QStringLiteral("image/")))
            continue;
        static const QList<QByteArray> known = QImageReader::supportedMimeTypes();
        if (known.contains(format.toLatin1()))
            return format;
    }
    return {};
}

// May name types that the source doesn't offer itself. Each one added here needs its counterpart
// in BytesIn: a source with image/bmp alone is listed with image/png as well, and BytesIn converts
// it on demand.
std::vector<std::string> TypesIn(const QMimeData& data)
{
    QStringList formats = data.formats();
    if (formats.contains(EncodedText) && !formats.contains(PlainText))
        formats.append(PlainText);
    if (!OtherPictureIn(data).isEmpty())
        formats.append(Picture);
    std::vector<std::string> types;
    for (const QString& format : formats)
        types.push_back(format.toStdString());
    return types;
}

std::vector<std::uint8_t> BytesIn(const QMimeData& data, const std::string& type)
{
    const QString format = QString::fromStdString(type);
    if (const QString other = format == Picture ? OtherPictureIn(data) : QString(); !other.isEmpty()) {
        QBuffer png;
        png.open(QIODevice::WriteOnly);
        // A picture that can't be decoded isn't saved, and the result is empty.
        QImage::fromData(data.data(other)).save(&png, "PNG");
        return {png.data().begin(), png.data().end()};
    }
    const QByteArray bytes = data.data(format == PlainText && !data.hasFormat(PlainText) ? EncodedText : format);
    return {bytes.begin(), bytes.end()};
}

void ScreenDesktop::WatchClipboard()
{
    QObject::connect(QGuiApplication::clipboard(), &QClipboard::dataChanged, &m_context,
                     [this] { Tell({.type = EventType::ClipboardChanged}); });
}

bool ScreenDesktop::SetClipboard(const std::vector<DataItem>& items)
{
    QGuiApplication::clipboard()->setMimeData(ToQt(items)); // which owns it
    return true;
}

std::vector<std::string> ScreenDesktop::ClipboardTypes()
{
    const QMimeData* data = QGuiApplication::clipboard()->mimeData();
    return data ? TypesIn(*data) : std::vector<std::string>();
}

std::vector<std::uint8_t> ScreenDesktop::ClipboardData(const std::string& mimeType)
{
    const QMimeData* data = QGuiApplication::clipboard()->mimeData();
    return data ? BytesIn(*data, mimeType) : std::vector<std::uint8_t>();
}

void ScreenDesktop::OfferSelection(std::function<std::u16string()> text)
{
    QClipboard* clipboard = QGuiApplication::clipboard();
    // Where the platform has no such selection the function is dropped and never called.
    if (clipboard->supportsSelection())
        clipboard->setMimeData(new SelectionData(std::move(text)), QClipboard::Selection);
}

std::u16string ScreenDesktop::SelectedText()
{
    return QGuiApplication::clipboard()->text(QClipboard::Selection).toStdU16String();
}

// --- drags ---

// GNOME, which stands between us and a Wayland program, asks with another time than the toolkit expects, and would get
// nothing from that.
bool ScreenDesktop::GiveDragged(const xcb_selection_request_event_t& request)
{
    // Works while RunDrag has its items on offer. False means that the request wasn't answered
    // here.
    if (!m_dragged || !std::getenv("WAYLAND_DISPLAY") || request.selection != Atom("XdndSelection"))
        return false;
    std::vector<std::uint32_t> types{Atom("TARGETS")};
    const DataItem* wanted = nullptr;
    for (const DataItem& item : *m_dragged) {
        // Marks where this item's names begin, so that a request for any of them finds it: one for
        // UTF8_STRING gets the bytes of the item text/plain.
        const size_t first = types.size();
        types.push_back(Atom(item.mimeType.c_str()));
        if (item.mimeType == "text/plain")
            types.insert(types.end(), {Atom("text/plain;charset=utf-8"), Atom("UTF8_STRING")});
        if (std::find(types.begin() + std::ptrdiff_t(first), types.end(), request.target) != types.end())
            wanted = &item;
    }
    // The list of types goes out as atoms of 32 bits, the data as plain bytes under the very type
    // that was asked for.
    if (request.target == types[0])
        xcb_change_property(m_connection, XCB_PROP_MODE_REPLACE, request.requestor, request.property, XCB_ATOM_ATOM, 32,
                            std::uint32_t(types.size()), types.data());
    else if (wanted)
        xcb_change_property(m_connection, XCB_PROP_MODE_REPLACE, request.requestor, request.property, request.target, 8,
                            std::uint32_t(wanted->bytes.size()), wanted->bytes.data());
    else
        return false;
    // Sent after the property is written, since the receiver reads it as soon as it hears this.
    // The request's own time and names go back unchanged, by which the receiver recognizes the
    // answer.
    xcb_selection_notify_event_t answer{};
    answer.response_type = XCB_SELECTION_NOTIFY;
    answer.time = request.time;
    answer.requestor = request.requestor;
    answer.selection = request.selection;
    answer.target = request.target;
    answer.property = request.property;
    xcb_send_event(m_connection, 0, request.requestor, 0, reinterpret_cast<const char*>(&answer));
    xcb_flush(m_connection);
    return true;
}

// A user who wants more than a copy holds a key, unless the source knows that its data is safe with whoever can read
// it.
static Qt::DropAction TakeProposal(std::vector<DataItem>& items, int allowed)
{
    // Copying is proposed where it's allowed, otherwise moving. An item of the type
    // PreferredEffectType turns that into a move if its first byte says so and moving is allowed.
    // It is taken out of the items in any case, so the receiver isn't offered it.
    int proposed = allowed & DragCopy ? DragCopy : DragMove;
    std::erase_if(items, [&](const DataItem& item) {
        const bool isProposal = item.mimeType == PreferredEffectType;
        if (isProposal && !item.bytes.empty() && item.bytes[0] == DragMove && allowed & DragMove)
            proposed = DragMove;
        return isProposal;
    });
    return Qt::DropAction(proposed);
}

int ScreenDesktop::RunDrag(const std::vector<DataItem>& items, int allowed, const std::function<void()>& turn)
{
    // Also remembered for the release that is reported at the end.
    const int button = IsKeyDown(VK_LBUTTON) ? 1 : IsKeyDown(VK_RBUTTON) ? 2 : 0;
    if (!button)
        return DragNone; // the toolkit would hang on the pointer until the next click
    constexpr int TurnMilliseconds = 10;
    QTimer turns;
    QObject::connect(&turns, &QTimer::timeout, turn);
    // exec() below doesn't return until the drag is over, so this timer is what calls the
    // program's own turn meanwhile.
    turns.start(TurnMilliseconds);
    // The toolkit hands dragged data over in one piece. One that is too large for the desktop ends the program.
    std::vector<DataItem> offered = items;
    const Qt::DropAction proposed = TakeProposal(offered, allowed);
    if (m_connection) {
        constexpr size_t Head = 64, Word = 4;
        // The server counts in units of 4 bytes, and some room is left for the request's head:
        // 65535 units give 262140 - 64 = 262076 bytes. GiveDragged relies on this limit as well,
        // as it writes an item in a single request.
        const size_t most = xcb_get_maximum_request_length(m_connection) * Word - Head;
        std::erase_if(offered, [most](const DataItem& item) { return item.bytes.size() > most; });
    }
    // Points to a local list, so it has to be null again before this method returns. It stays set
    // through the wait below, since a receiver may ask for the data after the drop.
    m_dragged = &offered;
    auto* drag = new QDrag(&m_context); // deletes itself
    drag->setMimeData(ToQt(offered));
    // Without a picture the toolkit draws a speck beside the cursor. This one lies beneath its tip.
    QImage speck(2, 2, QImage::Format_ARGB32);
    speck.fill(Qt::transparent);
    speck.setPixelColor(1, 1, Qt::black);
    drag->setPixmap(QPixmap::fromImage(speck));
    drag->setHotSpot({1, 1});
    // An answer left from an earlier drag would otherwise end the wait at once and decide this
    // one.
    m_dropTaken.reset();
    int effect = int(drag->exec(Qt::DropActions(allowed), proposed));
    // The toolkit says "moved" before the receiver has read anything, and also when it fails then. What is copied stays
    // here anyhow.
    const qint64 patience = effect == DragMove ? 5000 : 500;
    QElapsedTimer waiting;
    // The wait for events would sleep past its limit if nothing happened. The timer above, still
    // running, wakes it every 10 milliseconds, so the time gets checked.
    for (waiting.start(); effect && !m_dropTaken && waiting.elapsed() < patience;)
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    m_dragged = nullptr;
    turns.stop();
    // After a drag that was given up nobody tells that the button is free again.
    Tell({.type = EventType::MouseUp,
          .window = m_focus,
          .time = TickOf(0),
          .position = CursorPosition(),
          .button = button});
    // Silence counts as refusal: a move that nobody confirmed within 5 seconds returns DragNone,
    // so that the source doesn't delete what may not have arrived.
    return m_dropTaken.value_or(false) ? effect : DragNone;
}

// --- sounds, documents ---

void ScreenDesktop::Beep()
{
    if (m_connection) {
        // 0 is the volume the user has set, neither louder nor softer.
        xcb_bell(m_connection, 0);
        xcb_flush(m_connection);
    }
}

bool ScreenDesktop::PlayEventSound(std::u16string_view name)
{
    // Looked for once; a player that is installed later is found after the next start.
    static const QString player = QStandardPaths::findExecutable(QStringLiteral("canberra-gtk-play"));
    if (player.isEmpty())
        return false;
    // True says that the player was started, not that it knows a sound of this name.
    return QProcess::startDetached(player,
                                   {QStringLiteral("--id"), QString::fromUtf16(name.data(), qsizetype(name.size()))});
}

bool ScreenDesktop::OpenWithDesktop(std::u16string_view documentOrLink)
{
    QString text = QString::fromUtf16(documentOrLink.data(), qsizetype(documentOrLink.size()));
    // A path mustn't be parsed as a link: in /tmp/a#1.txt the part from # on would be cut off as a
    // fragment.
    return QDesktopServices::openUrl(text.startsWith(u'/') ? QUrl::fromLocalFile(text) : QUrl(text));
}

}
