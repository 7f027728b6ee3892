// What the bar keeps from one run to the next, and the user's changes in files.
#include <optional>

#include "app/ZynWorkspace.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynRegistry.h"
#include "core/ZynTagParser.h"
#include "core/ZynValueScope.h"
#include "ribbon/RibbonBarParts.h"
#include "ribbon/RibbonVersions.h"
#include "theme/ZynVisualManager.h"

namespace
{

// A list of commands as archives write it: the count, then each id, the lowest byte first. Counts from 0xFFFF on take
// four more bytes.
constexpr DWORD LongCount = 0xFFFF;

// Writes the lowest byte first: 0x1234 with size 2 gives 0x34, 0x12. Bytes of the value beyond the
// size are dropped, so the caller has to limit it.
void Append(std::vector<BYTE>& bytes, DWORD value, int size)
{
    for (int i = 0; i < size; ++i)
        bytes.push_back(BYTE(value >> (8 * i)));
}

// Three commands give 2 + 3 * 4 = 14 bytes. With 70000 commands the first two bytes are 0xFFFF and
// the real count follows in four. A count of exactly 0xFFFF takes the long form as well, since
// Unpack reads that value as the mark.
std::vector<BYTE> Pack(const std::vector<UINT>& commands)
{
    std::vector<BYTE> bytes;
    DWORD count = DWORD(commands.size());
    Append(bytes, std::min(count, LongCount), 2);
    if (count >= LongCount)
        Append(bytes, count, 4);
    for (UINT command : commands)
        Append(bytes, command, 4);
    return bytes;
}

// The reverse of Pack. Data that is too short for its count gives an empty list, never a part of
// one; bytes left over after the last id are ignored.
std::vector<UINT> Unpack(const BYTE* bytes, size_t size)
{
    size_t position = 0;
    // Makes no check of its own: each use below comes after a test that enough bytes are left.
    auto take = [&](size_t count) {
        DWORD value = 0;
        for (size_t i = 0; i < count; ++i)
            value |= DWORD(bytes[position + i]) << (8 * i);
        position += count;
        return value;
    };
    if (size < 2)
        return {};
    size_t count = take(2);
    if (count == LongCount) {
        if (size < 6)
            return {};
        count = take(4);
    }
    // Dividing what is left avoids an overflow that count * 4 could have with a damaged count. For
    // 14 bytes, (14 - 2) / 4 allows just three commands.
    if (count > (size - position) / 4)
        return {};
    std::vector<UINT> commands;
    for (size_t i = 0; i < count; ++i)
        commands.push_back(take(4));
    return commands;
}

// No value means that the entry could not be read, which LoadState tells apart from a list that is
// there but empty or damaged.
std::optional<std::vector<UINT>> ReadCommands(CZynRegistry& registry, LPCTSTR name)
{
    BYTE* data = nullptr;
    UINT size = 0;
    if (!registry.Read(name, &data, &size))
        return std::nullopt;
    // Takes over the array that Read handed out, so it is freed on return. Unpack has copied the
    // ids by then.
    const std::unique_ptr<BYTE[]> owner(data);
    return Unpack(data, size);
}

std::vector<UINT> ToVector(const CZynRibbonBar::Commands& list)
{
    std::vector<UINT> commands;
    // GetNext moves the position on and sets it to null after the last entry, which ends the loop.
    // An empty list starts with null.
    for (POSITION position = list.GetHeadPosition(); position;)
        commands.push_back(list.GetNext(position));
    return commands;
}

void ToList(const std::vector<UINT>& commands, CZynRibbonBar::Commands& list)
{
    list.RemoveAll();
    for (UINT command : commands)
        list.AddTail(command);
}

// Reads a file of text, as UTF-8 or in the system's own encoding.
BOOL ReadText(LPCTSTR path, BOOL utf8, CString& text)
{
    CFile file;
    // A file that cannot be opened gives FALSE. Errors while reading come as a CFileException,
    // which LoadCustomizationFromFile catches.
    if (!file.Open(path, CFile::modeRead | CFile::shareDenyWrite))
        return FALSE;
    constexpr ULONGLONG limit = 64 << 20; // no ribbon has so much to tell
    // Tested before the buffer is made. The limit also keeps the length within the UINT and int
    // that the calls below take.
    if (file.GetLength() > limit)
        return FALSE;
    std::string bytes(size_t(file.GetLength()), '\0');
    // Cut to what was really read, which can be less than the length asked for.
    bytes.resize(file.Read(bytes.data(), UINT(bytes.size())));
    constexpr std::string_view mark = "\xEF\xBB\xBF";
    // If the mark stayed, it would become the first character of the signature and the comparison
    // in LoadCustomizationFromFile would fail.
    if (utf8 && bytes.starts_with(mark))
        bytes.erase(0, mark.size());
    UINT encoding = utf8 ? CP_UTF8 : CP_ACP;
    // The first call counts the characters, the second writes them. As the length is given, no
    // closing zero is converted or counted; ReleaseBuffer sets the length.
    int length = ::MultiByteToWideChar(encoding, 0, bytes.data(), int(bytes.size()), nullptr, 0);
    ::MultiByteToWideChar(encoding, 0, bytes.data(), int(bytes.size()), text.GetBuffer(length), length);
    text.ReleaseBuffer(length);
    return TRUE;
}

// What stands at the path stays until the new file is whole.
void WriteText(const CString& path, BOOL utf8, const CString& text)
{
    UINT encoding = utf8 ? CP_UTF8 : CP_ACP;
    int length = ::WideCharToMultiByte(encoding, 0, text, text.GetLength(), nullptr, 0, nullptr, nullptr);
    std::string bytes(size_t(length), '\0');
    ::WideCharToMultiByte(encoding, 0, text, text.GetLength(), bytes.data(), length, nullptr, nullptr);
    // The mark goes in after the conversion, as bytes, and ReadText takes it off again.
    if (utf8)
        bytes.insert(0, "\xEF\xBB\xBF");
    platform::ReplaceFile(path, bytes);
}

// The next line, without its end.
CString TakeLine(const CString& text, int& position)
{
    // For "a\r\nb" the first call gives "a" and moves the position to 3, the second gives "b" and
    // moves it to 4, the length. The position grows with each call until the end, so callers can
    // loop while it is below the length.
    int end = text.Find(u'\n', position);
    CString line = end < 0 ? text.Mid(position) : text.Mid(position, end - position);
    position = end < 0 ? text.GetLength() : end + 1;
    line.TrimRight(u'\r');
    return line;
}

}

CString CZynRibbonBar::GetRegistrySection() const
{
    // Without an application object or with an empty registry key in it, a fixed name is used.
    const CWinApp* app = AfxGetApp();
    return app && app->m_pszRegistryKey && *app->m_pszRegistryKey ? CString(app->m_pszRegistryKey)
                                                                  : CString(u"RibbonData");
}

// Gives the place in the order that GetCategoriesInOrder returns, not the index in m_arCategories.
// It is -1 if the active category is null or not in that order.
int CZynRibbonBar::GetPlaceOfPage() const
{
    Categories order;
    GetCategoriesInOrder(order);
    int place = int(order.GetSize()) - 1;
    while (place >= 0 && order[place] != m_pActiveCategory)
        --place;
    return place;
}

BOOL CZynRibbonBar::SaveState(LPCTSTR profileName, int index, UINT id)
{
    const CString key = GetStateKey(u"ZynRibbons", u"ZylRibbonBar", profileName, index, id);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry();
    // Kept in the object even if nothing is written below. LoadCustomizationInPlace goes back to
    // this place when the ribbon has been built again since.
    m_nSavedPage = GetPlaceOfPage();
    m_bBuiltAgain = FALSE;
    // In this case the stored values stay untouched and count as saved; only the base class still
    // writes its part.
    const bool isKept = m_arrangement.IsOlder(key);
    BOOL saved = isKept || registry.CreateKey(key);
    if (saved && !isKept) {
        m_arrangement.OnStored(key);
        Commands list;
        m_pQAT->GetCommands(list);
        // Commands waiting for OnUpdateQATItems go before those that the toolbar shows, or a save
        // in between would store the old list.
        std::vector<UINT> shown = m_pendingQATCommands.empty() ? ToVector(list) : m_pendingQATCommands;
        saved = m_absentCommands.Write(registry, *m_pQAT, shown);
        std::vector<BYTE> commands = Pack(shown);
        // The defaults of the running program are stored beside the user's list, so that LoadState
        // can later tell whether the user changed anything.
        m_pQAT->GetDefaultCommands(list);
        std::vector<BYTE> defaults = Pack(ToVector(list));
        // The chain stops at the first failure, and the values after it are not written.
        saved = saved && registry.Write(u"QuickAccessToolbarOnTop", m_bQATOnTop) &&
                registry.Write(u"QuickAccessToolbarVisible", m_bQATVisible) &&
                registry.Write(u"QuickAccessToolbarLabels", m_bQATLabels) &&
                registry.Write(u"QuickAccessToolbarCommands", commands.data(), UINT(commands.size())) &&
                registry.Write(u"QuickAccessToolbarDefaults", defaults.data(), UINT(defaults.size())) &&
                registry.Write(u"IsMinimized", BOOL(IsMinimized())) && registry.Write(u"InAutoHide", m_bAutoHideMode) &&
                registry.Write(u"SimplifiedRibbon", m_bSimplifiedMode);
        if (m_bCustomization) {
            // The stamp has to be set before Save puts the changes into text, as LoadCustomization
            // drops changes whose stamp differs from the bar's.
            m_pCustomization->StampVersion(this);
            CString text;
            if (m_pCustomization->Save(text))
                saved = registry.Write(u"CustomizationData", LPCTSTR(text)) && saved;
            else
                registry.DeleteValue(u"CustomizationData"); // or the old changes would come back
        }
    }
    // The base class is called first and so saves its part whatever happened above; the result is
    // TRUE only if both succeeded.
    return CZynControlBar::SaveState(profileName, index, id) && saved;
}

// Back from the full screen, with another layout or in a ribbon that was built again, the user finds the page that was
// there, which may have been made anew. If not, he goes on in its fields and menus.
void CZynRibbonBar::LoadCustomizationInPlace(const CString& text)
{
    // A weak reference, as loading the customization may destroy the category that is active now.
    const WeakRef<CZynRibbonCategory> page = m_pActiveCategory;
    const BOOL isNew = std::exchange(m_bBuiltAgain, FALSE);
    // In a ribbon that was built again the active category says nothing about where the user was,
    // so the place noted by SaveState is used. It must be read before the loading changes the
    // order.
    const int place = isNew ? m_nSavedPage : GetPlaceOfPage();
    const BOOL staysThere = IsWindowVisible() || (GetWorkspace() && GetWorkspace()->m_bReloadingFullScreen);
    {
        // Keeps LoadCustomization from going to the first usable category. In a ribbon built again
        // that jump is allowed, and the saved place is restored below.
        const CZynValueScope<BOOL> stays(m_bStaysOnPage, staysThere && !isNew);
        LoadCustomization(text);
    }
    if (!staysThere)
        return;
    Categories order;
    GetCategoriesInOrder(order);
    // The same category object is preferred. If it is gone, the one now at its place is taken: a
    // page at place 2 that was made anew is found as order[2]. A place of -1 or past the end gives
    // null, and the active page is left alone.
    CZynRibbonCategory* shown = !isNew && GetCategoryIndex(page) >= 0   ? page.Get()
                                : place >= 0 && place < order.GetSize() ? order[place]
                                                                        : nullptr;
    if (shown && IsCategoryShown(shown))
        ActivateCategory(shown);
}

BOOL CZynRibbonBar::LoadState(LPCTSTR profileName, int index, UINT id)
{
    const CString key = GetStateKey(u"ZynRibbons", u"ZylRibbonBar", profileName, index, id);
    m_arrangement.OnLoaded(key);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    // Without a stored key the bar keeps its present settings, and the base class is not asked to
    // load either.
    if (!registry.Open(key))
        return FALSE;
    registry.Read(u"QuickAccessToolbarOnTop", m_bQATOnTop);
    registry.Read(u"QuickAccessToolbarVisible", m_bQATVisible);
    registry.Read(u"QuickAccessToolbarLabels", m_bQATLabels);
    m_absentCommands.ReadGroups(registry);

    std::vector<UINT> commands = ReadCommands(registry, u"QuickAccessToolbarCommands").value_or(std::vector<UINT>());
    // Who has changed nothing gets what this version of the program has there.
    Commands defaults;
    m_pQAT->GetDefaultCommands(defaults);
    // Example: the saved list and the saved defaults are both {1, 2}, and the program now offers
    // {1, 2, 3}: the user gets all three. A saved list {1} differs from the saved defaults and is
    // kept. If no defaults were stored, the comparison is false and the list is kept, too.
    if (!m_pQAT->m_defaultState.IsEmpty() && commands != ToVector(defaults) &&
        commands == ReadCommands(registry, u"QuickAccessToolbarDefaults")) {
        commands = ToVector(defaults);
        m_absentCommands.Forget(); // those in it have the numbers of now
    }

    int autoHide = FALSE, minimized = IsMinimized(), simplified = FALSE;
    registry.Read(u"InAutoHide", autoHide);
    // Auto-hide is taken up only if the bar has it enabled and draws its own caption. Otherwise
    // the minimized state is restored, which is not read at all when auto-hide is.
    if (autoHide && !m_bVMDrawsCaption && m_bAutoHideEnabled) {
        SetAutoHideMode(TRUE);
    } else {
        if (m_bAutoHideMode)
            SetAutoHideMode(FALSE);
        registry.Read(u"IsMinimized", minimized);
        // The number is reduced to true or false before the comparison. The state is set only if
        // it differs, so a bar that is right already is not folded or unfolded.
        if ((minimized != FALSE) != IsMinimized()) {
            SetMinimizedState(minimized);
            if (m_pActiveCategory)
                m_pActiveCategory->ExpandRibbon(!minimized, TRUE);
        }
    }
    CString customization;
    registry.Read(u"CustomizationData", customization);
    // Has to come before the toolbar's commands are resolved, since they may refer to what the
    // user's changes create.
    LoadCustomizationInPlace(customization);
    m_absentCommands.FollowGroups(*this, commands); // with the panels that the user made
    Commands list;
    ToList(commands, list);
    if (m_pQAT->GetCustomizeButton()) {
        if (!m_pQAT->ShowsCommands(list)) // else he may be typing in one of its fields
            m_pQAT->RebuildCommands(list);
    } else if (!list.IsEmpty()) { // the program gave it none, but the user did
        SetQuickAccessCommands(list, FALSE);
    }
    m_absentCommands.Note(*this, list);
    registry.Read(u"SimplifiedRibbon", simplified);
    SetSimplifiedMode(simplified != FALSE);
    UpdateMinimizeButton(FALSE);
    // Set before the layout is adjusted, after all the modes above have had their say.
    m_bFullRedraw = TRUE;
    AdjustLayout();
    return CZynControlBar::LoadState(profileName, index, id);
}

LRESULT CZynRibbonBar::OnUpdateQATItems(WPARAM, LPARAM)
{
    HideKeyTipsAndToolTip();
    ReleaseElements();
    Commands commands;
    // The exchange empties the waiting list, so SaveState reads the toolbar itself again from here
    // on.
    ToList(std::exchange(m_pendingQATCommands, {}), commands);
    if (m_pQAT->GetCustomizeButton())
        m_pQAT->RebuildCommands(commands);
    else
        SetQuickAccessCommands(commands, FALSE);
    RefreshAfterQATChange(FALSE);
    return 0;
}

// --- The user's changes

CString CZynRibbonBar::GetSignature() const
{
    // This text is the first line of a customization file. If it changes,
    // LoadCustomizationFromFile refuses the files written before.
    return m_strCustomizationSignature.IsEmpty() ? CString(AfxGetAppName()) : m_strCustomizationSignature;
}

BOOL CZynRibbonBar::LoadCustomization(const CString& text)
{
    if (!m_bCustomization || !m_pCustomization->Load(text, this))
        return FALSE;
    // Changes with another stamp are dropped, but the method goes on: Apply runs with the empty
    // set and the result is still TRUE.
    if (m_pCustomization->GetVersionStamp() != UINT(m_nVersionStamp)) // made for another ribbon
        m_pCustomization->RemoveAll();
    m_pCustomization->FollowNames(this);
    m_pCustomization->Apply(this);
    if (CZynRibbonCategory* first = FindFirstUsableCategory(); !m_bStaysOnPage && first != m_pActiveCategory) {
        ActivateCategory(first);
        ForceRecalcLayout(); // it stands as when it was the active one last
    }
    return TRUE;
}

BOOL CZynRibbonBar::SaveCustomizationToFile(LPCTSTR path)
{
    CString signature = GetSignature(), changes;
    if (!m_bCustomization || signature.IsEmpty())
        return FALSE;
    m_pCustomization->StampVersion(this);
    if (!m_pCustomization->Save(changes))
        return FALSE;
    CString text = signature + u"\r\n";
    // Taking the text apart line by line gives each line one "\r\n", whichever of the two line
    // ends it had, and ends the last line as well.
    for (int position = 0; position < changes.GetLength();)
        text += TakeLine(changes, position) + u"\r\n";
    try {
        WriteText(path, m_bUtf8CustomizationFiles, text);
        return TRUE;
    } catch (CFileException* failure) {
        const int cause = failure->m_cause;
        // For these causes the method returns FALSE without a message box; other failures are
        // shown to the user here.
        const bool isNoPlace = cause == CFileException::fileNotFound || cause == CFileException::badPath ||
                               cause == CFileException::accessDenied;
        if (!isNoPlace) // that is the caller's to tell
            failure->ReportError();
        // MFC throws its exceptions as pointers, so the handler has to delete them.
        failure->Delete();
        return FALSE;
    }
}

BOOL CZynRibbonBar::LoadCustomizationFromFile(LPCTSTR path)
{
    CString text;
    try {
        if (!ReadText(path, m_bUtf8CustomizationFiles, text))
            return FALSE;
    } catch (CFileException* failure) {
        failure->ReportError();
        failure->Delete();
        return FALSE;
    }
    int position = 0;
    CString signature = TakeLine(text, position);
    // An empty first line is refused even if the bar's own signature is empty, so a file without a
    // signature never matches.
    if (signature.IsEmpty() || signature != GetSignature())
        return FALSE;
    CString changes;
    // The lines are joined with "\n" alone: a file of "Sig\r\nA\r\nB\r\n" hands "A\nB\n" to
    // LoadCustomization.
    while (position < text.GetLength())
        changes += TakeLine(text, position) + u"\n";
    return LoadCustomization(changes);
}

BOOL CZynRibbonBar::IsCommandHidden(UINT id) const
{
    return CZynToolBar::IsHiddenCommand(id);
}
