/*
 * Implements the MDI client window and the default procedures of its frames and documents. Each
 * client has a record, made at WM_NCCREATE and erased at WM_NCDESTROY, with its active document,
 * window menu and scrolling state. Activation runs through Activate, whether it starts from a
 * menu, a click, a key or the end of a document; afterwards the document list and the frame's
 * title are brought up to date. Messages sent on the way can run program code that activates or
 * destroys windows, so handles and records are checked again after such calls.
 */
#include "platform/user/Mdi.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <unordered_map>
#include <utility>

#include "platform/system/Settings.h"
#include "platform/user/Menus.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

// Documents have the commands firstId to firstId + 8, and "More Windows..." has firstId + 9.
constexpr UINT LISTED_DOCUMENTS = 9; // in the window menu; after them comes "More Windows..."
constexpr UINT IN_PLACE = SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE;

// A pointer to a record survives the arrival of other clients but not the end of its own, so it is
// looked up again after calls that may destroy the window.
struct Client {
    HMENU windowMenu = nullptr;
    // Numbers both the documents as child windows and their entries in the menu.
    UINT firstId = 0;
    // Read through ActiveOf, which drops a document that has gone or moved elsewhere.
    HWND active = nullptr;
    int created = 0; // how many got a place from here
    // Set while Activate raises and maximizes windows; activations that this causes return at
    // once.
    bool isSwitching = false;
    bool scrolls = false; // to documents outside of it
    // Set while documents or bars are moved from here. Their size and position messages would
    // otherwise start UpdateScrollBars again halfway.
    bool isScrolling = false;
    std::u16string frameTitle; // without the document's name
    HWND inMenuBar = nullptr;  // the maximized document whose buttons stand there
    // The resolution the documents' places were last meant for; FollowResolution scales from it.
    int dpi = int(GetDpiForSystem());
};

std::unordered_map<HWND, Client>& Clients()
{
    static std::unordered_map<HWND, Client> clients;
    return clients;
}

Client* ClientOf(HWND handle)
{
    auto found = Clients().find(handle);
    return found == Clients().end() ? nullptr : &found->second;
}

bool IsDocumentOf(HWND client, HWND handle)
{
    Window* window = WindowOf(handle);
    // A document being destroyed no longer counts, so it can be neither listed nor activated.
    return window && window->exStyle & WS_EX_MDICHILD && !window->isDying && GetParent(handle) == client;
}

// From the uppermost down. Other windows may lie among the documents.
std::vector<HWND> DocumentsOf(HWND client)
{
    std::vector<HWND> documents;
    if (Window* window = WindowOf(client))
        documents = ChildrenOf(*window);
    std::erase_if(documents, [client](HWND each) { return !IsDocumentOf(client, each); });
    return documents;
}

std::vector<HWND> SeenDocumentsOf(HWND client)
{
    std::vector<HWND> documents = DocumentsOf(client);
    // Looks at the document's own style: documents count as seen even while the frame is hidden.
    std::erase_if(documents, [](HWND each) { return !(WindowOf(each)->style & WS_VISIBLE); });
    return documents;
}

// A document can be moved to another client at any time, so the answer is checked.
HWND ActiveOf(HWND client)
{
    Client* state = ClientOf(client);
    if (state && state->active && !IsDocumentOf(client, state->active))
        state->active = nullptr;
    return state ? state->active : nullptr;
}

bool HasFocusInside(HWND handle)
{
    return GetFocus() == handle || IsChild(handle, GetFocus());
}

// A frame may be disabled while it loads its documents.
bool CanTakeFocus(HWND handle)
{
    // Climbs until a window is disabled or there is no parent left, so a null handle at the end
    // means that the document and everything above it are enabled.
    while (IsWindowEnabled(handle))
        handle = GetAncestor(handle, GA_PARENT);
    return !handle;
}

// --- The list of documents in the window menu

void RemoveList(const Client& state)
{
    HMENU menu = state.windowMenu;
    if (!IsMenu(menu))
        return;
    // Backwards, because deleting an entry moves those after it up.
    for (int item = GetMenuItemCount(menu) - 1; item >= 0; --item) {
        UINT id = GetMenuItemID(menu, item);
        if (id < state.firstId || id > state.firstId + LISTED_DOCUMENTS)
            continue;
        DeleteMenu(menu, UINT(item), MF_BYPOSITION);
        // The separator was added with the first document and goes with it. Any other separator of
        // the program's menu stays.
        if (id == state.firstId && item > 0 && GetMenuState(menu, UINT(item - 1), MF_BYPOSITION) & MF_SEPARATOR)
            DeleteMenu(menu, UINT(item - 1), MF_BYPOSITION);
    }
}

void RefreshList(HWND client)
{
    Client* state = ClientOf(client);
    if (!state || !IsMenu(state->windowMenu))
        return;
    RemoveList(*state);
    std::vector<HWND> documents = SeenDocumentsOf(client);
    // In the order of their creation, which their numbers keep.
    std::sort(documents.begin(), documents.end(), [](HWND a, HWND b) { return GetDlgCtrlID(a) < GetDlgCtrlID(b); });
    HWND active = ActiveOf(client);
    // With twelve documents, nine get their names and the tenth round adds "More Windows..." and
    // ends the list. With none, not even the separator is added.
    for (UINT index = 0; index < documents.size() && index <= LISTED_DOCUMENTS; ++index) {
        if (index == 0)
            AppendMenuW(state->windowMenu, MF_SEPARATOR, 0, nullptr);
        if (index == LISTED_DOCUMENTS) {
            AppendMenuW(state->windowMenu, MF_STRING, state->firstId + index, u"&More Windows...");
            break;
        }
        std::u16string text{u'&', char16_t(u'1' + index), u' '};
        text += WindowOf(documents[index])->text;
        AppendMenuW(state->windowMenu, documents[index] == active ? UINT(MF_CHECKED) : UINT(MF_STRING),
                    state->firstId + index, text.c_str());
    }
}

HWND DocumentOfCommand(HWND client, UINT id)
{
    Client* state = ClientOf(client);
    if (!state || id < state->firstId || id >= state->firstId + LISTED_DOCUMENTS)
        return nullptr;
    std::vector<HWND> documents = SeenDocumentsOf(client);
    // Must be the same order as in RefreshList, or an entry would open another document than it
    // names. With firstId 100, command 102 is the third document.
    std::sort(documents.begin(), documents.end(), [](HWND a, HWND b) { return GetDlgCtrlID(a) < GetDlgCtrlID(b); });
    UINT index = id - state->firstId;
    return index < documents.size() ? documents[index] : nullptr;
}

// A maximized document shows neither its caption nor its buttons. The frame does it for it.
void UpdateFrame(HWND client)
{
    Client* state = ClientOf(client);
    HWND frame = GetParent(client);
    Window* window = WindowOf(frame);
    if (!state || !window || window->isDying)
        return;
    HWND active = ActiveOf(client), maximized = IsZoomed(active) ? active : nullptr;
    // The new document is noted before comparing, so the menu bar is drawn again only when the
    // maximized document has changed.
    if (std::exchange(state->inMenuBar, maximized) != maximized && GetMenu(frame))
        DrawMenuBar(frame);
    if (!WindowOf(client) || WindowOf(client)->style & MDIS_ALLCHILDSTYLES)
        return; // the class library's frames name their documents themselves
    // Starts from the frame's own title each time: "Editor" with a maximized "Notes" becomes
    // "Editor - [Notes]", and "Editor" again once it is restored.
    std::u16string title = ClientOf(client)->frameTitle;
    if (Window* document = WindowOf(maximized); document && !document->text.empty())
        title += u" - [" + document->text + u"]";
    // Goes straight to DefWindowProcW. Sent to the frame, WM_SETTEXT would reach DefFrameProcW,
    // which would keep the composed title as the frame's own and add the name once more.
    if (WindowOf(frame) && WindowOf(frame)->text != title)
        DefWindowProcW(frame, WM_SETTEXT, 0, reinterpret_cast<LPARAM>(title.c_str()));
}

// --- Activation

void GiveFocus(HWND client, HWND document)
{
    // An icon can't have it, and the document before must not keep it.
    if (GetActiveWindow() == GetAncestor(client, GA_ROOT) && !HasFocusInside(document))
        SetFocus(IsIconic(document) ? client : document);
}

// The document that loses activation gets both handles: itself in wParam and its successor, or
// null, in lParam.
void TellDeactivated(HWND previous, HWND next)
{
    SendMessageW(previous, WM_NCACTIVATE, FALSE, 0);
    SendMessageW(previous, WM_MDIACTIVATE, reinterpret_cast<WPARAM>(previous), reinterpret_cast<LPARAM>(next));
}

// Where one document was maximized, the next one is as well; there is only one at a time.
void TakeOverMaximized(HWND previous, HWND next)
{
    // A document without a maximize box keeps its size, and then the previous one stays maximized.
    if (!IsZoomed(previous) || !(WindowOf(next)->style & WS_MAXIMIZEBOX))
        return;
    if (!IsZoomed(next))
        ShowWindow(next, SW_SHOWMAXIMIZED);
    // The next document is maximized and raised before the previous one shrinks. Each step can run
    // program code, hence the checks in between.
    if (IsWindow(next))
        SetWindowPos(next, HWND_TOP, 0, 0, 0, 0, IN_PLACE);
    if (IsWindow(previous) && !WindowOf(previous)->isDying)
        ShowWindow(previous, SW_SHOWNOACTIVATE);
}

void Activate(HWND client, HWND next)
{
    Client* state = ClientOf(client);
    HWND previous = ActiveOf(client);
    // Ends here for nested calls during a switch and for windows that aren't documents of this
    // client. Null is allowed and means that no document is active.
    if (!state || state->isSwitching || (next && !IsDocumentOf(client, next)))
        return;
    // Already active: it is only raised and given the focus, without telling anyone. Null after
    // null does nothing.
    if (next == previous) {
        if (next) {
            SetWindowPos(next, HWND_TOP, 0, 0, 0, 0, IN_PLACE);
            GiveFocus(client, next);
        }
        return;
    }
    // Asked after each step that can run program code. If another document was activated
    // meanwhile, that call has done the rest, and this one must not undo it.
    auto isStillNext = [&] { return ActiveOf(client) == next; };
    // Set before the first message, so that a program asking for the active document in its
    // handler gets the new one.
    state->active = next;
    if (previous)
        TellDeactivated(previous, next);
    if (!isStillNext())
        return;
    if (!next) {
        // The focus must not stay in a document that is no longer active, so the client takes it.
        if (HasFocusInside(client))
            SetFocus(client);
        RefreshList(client);
        UpdateFrame(client);
        return;
    }
    state->isSwitching = true;
    SetWindowPos(next, HWND_TOP, 0, 0, 0, 0, IN_PLACE);
    if (IsWindow(previous) && IsWindow(next))
        TakeOverMaximized(previous, next);
    // The client itself may have been destroyed in the meantime, so the old pointer isn't used.
    if (Client* same = ClientOf(client))
        same->isSwitching = false;
    if (!isStillNext())
        return;
    bool isFrameActive = GetActiveWindow() == GetAncestor(client, GA_ROOT);
    // The caption is drawn as active only while the frame is; otherwise WM_NCACTIVATE passed on by
    // the client does it later.
    SendMessageW(next, WM_NCACTIVATE, isFrameActive, 0);
    if (isStillNext())
        SendMessageW(next, WM_MDIACTIVATE, reinterpret_cast<WPARAM>(previous), reinterpret_cast<LPARAM>(next));
    if (isStillNext())
        GiveFocus(client, next);
    // A program that refuses what was typed leads back to it, and the user goes on in that document.
    if (isStillNext() && previous && HasFocusInside(previous) && CanTakeFocus(next))
        Activate(client, previous);
    RefreshList(client);
    UpdateFrame(client);
}

// The one that comes after a document when it goes; icons only when there is nothing else.
HWND FollowerOf(HWND client, HWND leaving)
{
    HWND icon = nullptr;
    // From the top down, so the document directly beneath the leaving one usually follows.
    // Disabled ones are passed over.
    for (HWND each : SeenDocumentsOf(client)) {
        if (each == leaving || WindowOf(each)->style & WS_DISABLED)
            continue;
        if (!IsIconic(each))
            return each;
        if (!icon)
            icon = each;
    }
    return icon;
}

void ActivateNeighbour(HWND client, HWND from, bool isBackwards)
{
    std::vector<HWND> documents = SeenDocumentsOf(client);
    std::erase_if(documents, [](HWND each) { return WindowOf(each)->style & WS_DISABLED; });
    if (documents.size() < 2)
        return;
    auto present = std::find(documents.begin(), documents.end(), from ? from : ActiveOf(client));
    size_t index = present == documents.end() ? 0 : size_t(present - documents.begin());
    // Going backwards adds size - 1 instead of subtracting 1, which keeps the unsigned index from
    // falling below zero. From A, B, C with A active, forwards gives B and backwards gives C.
    HWND next = documents[(index + (isBackwards ? documents.size() - 1 : 1)) % documents.size()];
    // The one that is left goes to the end, so that every document gets its turn.
    HWND left = documents[index];
    Activate(client, next);
    // After A, B, C the order becomes B, C, A, so the next step reaches C instead of going back to
    // A. Going backwards needs no such move, as it raises the last one. The handle is checked
    // because activation may have destroyed it.
    if (!isBackwards && left != documents.back() && IsDocumentOf(client, left))
        SetWindowPos(left, documents.back(), 0, 0, 0, 0, IN_PLACE);
}

void Destroy(HWND client, HWND document)
{
    if (!IsDocumentOf(client, document))
        return;
    // The follower is activated while the document still exists, so both can be told of the
    // change. Without a follower, null is activated.
    if (ActiveOf(client) == document)
        Activate(client, FollowerOf(client, document));
    DestroyWindow(document);
    RefreshList(client);
}

// --- Places

int CascadeStep(HWND client)
{
    // One caption and one frame edge, so the captions of the documents beneath stay readable.
    return GetSystemMetricsForDpi(SM_CYCAPTION, GetDpiForWindow(client)) +
           GetSystemMetricsForDpi(SM_CYFRAME, GetDpiForWindow(client));
}

RECT CascadePlace(HWND client, int index)
{
    RECT area;
    GetClientRect(client, &area);
    int step = CascadeStep(client);
    int width = std::max<int>(area.right * 3 / 4, GetSystemMetrics(SM_CXMINTRACK));
    int height = std::max<int>(area.bottom * 3 / 4, GetSystemMetrics(SM_CYMINTRACK));
    // Counts how many steps fit before a document would reach below the area. With a height of 600
    // and steps of 30, documents are 450 high and there are 150 / 30 + 1 = 6 places: the sixth
    // ends at 600, and the seventh starts at the corner again. An area that is too small still
    // gives one place.
    int places = std::max(1, int(area.bottom - height) / step + 1);
    int offset = index % places * step;
    return {offset, offset, offset + width, offset + height};
}

// Scroll bars take room themselves: once they have gone, the documents may well fit.
RECT AreaWithoutBars(HWND client)
{
    RECT area;
    GetClientRect(client, &area);
    const DWORD shown = WindowOf(client)->style;
    // The client rectangle leaves out the bars that are shown, so exactly those are added back.
    area.right += shown & WS_VSCROLL ? GetSystemMetrics(SM_CXVSCROLL) : 0;
    area.bottom += shown & WS_HSCROLL ? GetSystemMetrics(SM_CYHSCROLL) : 0;
    return area;
}

// What can be arranged, from the top; maximized documents go back first.
std::vector<HWND> TakeArrangeable(HWND client, bool skipsDisabled)
{
    std::vector<HWND> documents;
    for (HWND each : SeenDocumentsOf(client)) {
        if (IsZoomed(each))
            ShowWindow(each, SW_SHOWNOACTIVATE);
        // Restoring a document can run its program, so it is checked again before it is taken.
        if (IsDocumentOf(client, each) && !IsIconic(each) && !(skipsDisabled && !IsWindowEnabled(each)))
            documents.push_back(each);
    }
    return documents;
}

// Both lists must be in the same order, with a place for each document. The stacking order isn't
// touched.
void PlaceAll(const std::vector<HWND>& documents, const std::vector<RECT>& places)
{
    HDWP batch = BeginDeferWindowPos(int(documents.size()));
    for (size_t i = 0; i < documents.size(); ++i)
        batch = DeferWindowPos(batch, documents[i], nullptr, places[i].left, places[i].top, Width(places[i]),
                               Height(places[i]), SWP_NOZORDER | SWP_NOACTIVATE);
    EndDeferWindowPos(batch);
}

// Icons keep their order, whichever is active: the second click on one must find it where the first did.
void ArrangeIcons(HWND client)
{
    RECT area;
    GetClientRect(client, &area);
    int width = GetSystemMetrics(SM_CXMINIMIZED), height = GetSystemMetrics(SM_CYMINIMIZED);
    // At least one, since the column and row of an icon are computed with it.
    int perRow = std::max<int>(1, area.right / width);
    std::vector<HWND> icons = SeenDocumentsOf(client);
    std::erase_if(icons, [](HWND each) { return !IsIconic(each); });
    LONG lowest = 0;
    for (HWND each : icons)
        lowest = std::max(lowest, WindowOf(each)->rect.top);
    // Rows are counted from the lowest icon upwards and rounded to the nearest: with a height of
    // 30, an icon 10 above the lowest is still in row 0, and one 20 above it is in row 1. Within a
    // row the left edge decides.
    std::stable_sort(icons.begin(), icons.end(), [&](HWND first, HWND second) {
        const RECT &a = WindowOf(first)->rect, &b = WindowOf(second)->rect;
        return std::pair((lowest - a.top + height / 2) / height, a.left) <
               std::pair((lowest - b.top + height / 2) / height, b.left);
    });
    int index = 0;
    for (HWND each : icons) {
        // Filled from the bottom left: with four icons per row, index 5 stands in the second
        // column, two heights above the lower edge.
        SetWindowPos(each, nullptr, index % perRow * width, area.bottom - height * (index / perRow + 1), 0, 0,
                     SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
        ++index;
    }
}

void Cascade(HWND client, bool skipsDisabled)
{
    std::vector<HWND> documents = TakeArrangeable(client, skipsDisabled);
    std::vector<RECT> places;
    // The list begins with the uppermost document, which gets the last place; the lowest one gets
    // the corner. So each covers those before it without hiding their captions.
    for (size_t i = documents.size(); i-- > 0;)
        places.push_back(CascadePlace(client, int(i)));
    PlaceAll(documents, places);
    ArrangeIcons(client);
}

void Tile(HWND client, UINT how)
{
    std::vector<HWND> documents = TakeArrangeable(client, how & MDITILE_SKIPDISABLED);
    int count = int(documents.size());
    if (!count)
        return;
    // Bars shown now may vanish once the documents are tiled, so their room is counted in.
    RECT area = AreaWithoutBars(client);
    std::vector<HWND> all = SeenDocumentsOf(client);
    // Leaves one row at the bottom free if there are icons.
    if (std::any_of(all.begin(), all.end(), [](HWND each) { return IsIconic(each); }))
        area.bottom = std::max<LONG>(area.bottom - GetSystemMetrics(SM_CYMINIMIZED), 0);

    // Documents stand in lines: columns for wide windows, rows for high ones. The last lines take what is left over.
    bool isWide = how & MDITILE_HORIZONTAL;
    // Five documents make two lines, nine make three.
    int lines = int(std::sqrt(double(count)));
    int across = isWide ? area.right : area.bottom, along = isWide ? area.bottom : area.right;
    std::vector<RECT> places;
    for (int line = 0; line < lines; ++line) {
        // For five documents in two lines, each gets two and the last one takes the remaining one
        // as well: two and three.
        int inLine = count / lines + (line >= lines - count % lines ? 1 : 0);
        for (int i = 0; i < inLine; ++i) {
            // Multiplying before dividing lets neighbours share their edges and the last one reach
            // the end: 800 in three parts gives 0, 266, 533 and 800.
            RECT place{across * line / lines, along * i / inLine, across * (line + 1) / lines,
                       along * (i + 1) / inLine};
            places.push_back(isWide ? place : RECT{place.top, place.left, place.bottom, place.right});
        }
    }
    PlaceAll(documents, places);
    ArrangeIcons(client);
}

// --- Scrolling, where the client was made with scroll bars. They show while a document reaches out of the area.

void UpdateScrollBars(HWND client)
{
    Client* state = ClientOf(client);
    if (!state || !state->scrolls || state->isScrolling)
        return;
    state->isScrolling = true;
    const int width = GetSystemMetrics(SM_CXVSCROLL), height = GetSystemMetrics(SM_CYHSCROLL);
    RECT area = AreaWithoutBars(client), all{0, 0, 0, 0};
    for (HWND each : SeenDocumentsOf(client)) {
        // A maximized document fills the area, so nothing needs scrolling, wherever the others
        // lie.
        if (IsZoomed(each)) {
            all = {0, 0, 0, 0};
            break;
        }
        if (!IsIconic(each))
            UnionRect(&all, &all, &WindowOf(each)->rect);
    }
    // Each bar takes room from the other direction. With an area of 800 by 600, bars of 17 and a
    // document reaching to 900 and 590, the width needs a horizontal bar; only 583 of the height
    // is left, so the vertical one is needed too.
    const bool isHigh = all.top < 0 || all.bottom > area.bottom;
    const bool isWide = all.left < 0 || all.right > area.right - (isHigh ? width : 0);
    area.bottom -= isWide ? height : 0;
    area.right -= isHigh || all.bottom > area.bottom ? width : 0;
    // The range covers at least the visible area. If nothing reaches out of it, range and page are
    // equal and the bar goes.
    UnionRect(&all, &all, &area);
    // The position is 0 because documents are placed relative to the visible corner; what lies to
    // the left makes the minimum negative. The maximum is inclusive, hence the 1 less.
    SCROLLINFO info{sizeof(info), SIF_RANGE | SIF_PAGE | SIF_POS, all.left, all.right - 1, UINT(area.right), 0, 0};
    SetScrollInfo(client, SB_HORZ, &info, TRUE);
    info.nMin = all.top;
    info.nMax = all.bottom - 1;
    info.nPage = UINT(area.bottom);
    SetScrollInfo(client, SB_VERT, &info, TRUE);
    if (Client* same = ClientOf(client))
        same->isScrolling = false;
}

void Scroll(HWND client, int bar, int code)
{
    SCROLLINFO info{sizeof(info), SIF_ALL, 0, 0, 0, 0, 0};
    GetScrollInfo(client, bar, &info);
    constexpr int LINE = 20;
    // As the position is kept at 0, the target is also the distance by which the documents move.
    int to = info.nPos;
    switch (code) {
    case SB_LINEUP: to -= LINE; break;
    case SB_LINEDOWN: to += LINE; break;
    case SB_PAGEUP: to -= int(info.nPage); break;
    case SB_PAGEDOWN: to += int(info.nPage); break;
    case SB_THUMBPOSITION: to = info.nTrackPos; break;
    case SB_TOP: to = info.nMin; break;
    case SB_BOTTOM: to = info.nMax; break;
    // Other codes, among them those sent while the thumb is dragged, do nothing: the documents
    // move when it is released.
    default: return;
    }
    // The last page must stay full, so the largest position is nMax + 1 - nPage. The inner maximum
    // keeps the limits in order when the page is larger than the range.
    to = std::clamp(to, info.nMin, std::max(info.nMin, info.nMax + 1 - int(info.nPage)));
    if (to == info.nPos)
        return;
    if (Client* state = ClientOf(client))
        state->isScrolling = true;
    // Hidden documents move too, so they keep their place among the others. Icons stay at the
    // lower edge.
    for (HWND each : DocumentsOf(client)) {
        const RECT rect = WindowOf(each)->rect;
        if (!IsIconic(each))
            SetWindowPos(each, nullptr, rect.left - (bar == SB_HORZ ? to : 0), rect.top - (bar == SB_VERT ? to : 0), 0,
                         0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    if (Client* state = ClientOf(client))
        state->isScrolling = false;
    // Measures the moved documents and brings the position back to 0.
    UpdateScrollBars(client);
}

void FollowClientSize(HWND client)
{
    for (HWND each : DocumentsOf(client)) {
        // Documents of normal size keep their place; only maximized ones follow the client.
        if (!IsZoomed(each))
            continue;
        RECT rect = MaximizedRect(each);
        SetWindowPos(each, nullptr, rect.left, rect.top, Width(rect), Height(rect), SWP_NOZORDER | SWP_NOACTIVATE);
    }
    ArrangeIcons(client);
    UpdateScrollBars(client);
}

void FollowResolution(HWND client)
{
    Client* state = ClientOf(client);
    // The new resolution is noted at once, so a second message with the same one finds nothing to
    // scale.
    const int to = int(GetDpiForWindow(client)), from = state ? std::exchange(state->dpi, to) : to;
    for (HWND each : from == to ? std::vector<HWND>() : DocumentsOf(client)) {
        Window* document = WindowOf(each);
        if (!document)
            continue;
        const bool isNormal = !(document->style & (WS_MAXIMIZE | WS_MINIMIZE));
        // For a maximized document or an icon, the place it will be restored to is scaled instead
        // of its present one.
        const RECT rect = InLayoutOf(*document->parent, isNormal ? document->rect : document->Extras().normalRect);
        // From 96 to 144 dpi, edges at 10 and 210 become 15 and 315.
        const RECT place{MulDiv(rect.left, to, from), MulDiv(rect.top, to, from), MulDiv(rect.right, to, from),
                         MulDiv(rect.bottom, to, from)};
        if (isNormal)
            SetWindowPos(each, nullptr, place.left, place.top, Width(place), Height(place),
                         SWP_NOZORDER | SWP_NOACTIVATE);
        else
            document->extras->normalRect = InLayoutOf(*document->parent, place);
    }
}

// --- Creation

UINT FreeId(HWND client, UINT first)
{
    UINT id = first;
    for (HWND each : DocumentsOf(client))
        id = std::max(id, UINT(GetDlgCtrlID(each)) + 1);
    return id;
}

HWND Create(HWND client, const MDICREATESTRUCT& create)
{
    constexpr DWORD framed = WS_CAPTION | WS_SYSMENU | WS_THICKFRAME | WS_MINIMIZEBOX | WS_MAXIMIZEBOX;
    constexpr DWORD states = WS_VISIBLE | WS_MINIMIZE | WS_MAXIMIZE;
    DWORD style = create.style;
    // Unless the client allows all styles, each document gets a full frame and is visible,
    // whatever was asked for.
    if (!(WindowOf(client)->style & MDIS_ALLCHILDSTYLES))
        style = (style & ~DWORD(WS_POPUP)) | framed | WS_VISIBLE;
    Client* state = ClientOf(client);
    RECT place = CascadePlace(client, state->created);
    // Documents with a place and width of their own don't use up a step of the cascade.
    if (create.x == CW_USEDEFAULT || create.cx == CW_USEDEFAULT)
        ++state->created;
    // A default x makes y default too, and a default width does the same for the height below. A
    // size of 0 is replaced as well.
    int x = create.x == CW_USEDEFAULT ? place.left : create.x, y = create.x == CW_USEDEFAULT ? place.top : create.y;
    int width = create.cx == CW_USEDEFAULT || !create.cx ? Width(place) : create.cx;
    int height = create.cx == CW_USEDEFAULT || !create.cy ? Height(place) : create.cy;
    // Created hidden and in normal size. The wanted state is applied afterwards, when the document
    // has handled its creation messages.
    HWND document =
        CreateWindowExW(WS_EX_MDICHILD, create.szClass, create.szTitle, (style & ~states) | WS_CHILD | WS_CLIPSIBLINGS,
                        x, y, width, height, client, reinterpret_cast<HMENU>(UINT_PTR(FreeId(client, state->firstId))),
                        static_cast<HINSTANCE>(create.hOwner), const_cast<MDICREATESTRUCT*>(&create));
    if (!document || !(style & WS_VISIBLE))
        return document;
    ShowWindow(document, style & WS_MAXIMIZE ? SW_SHOWMAXIMIZED : style & WS_MINIMIZE ? SW_SHOWMINNOACTIVE : SW_SHOW);
    // A document that starts as an icon doesn't take activation away from the present one.
    if (!(style & WS_MINIMIZE))
        Activate(client, document);
    // The program may have closed the document while it was being shown or activated.
    return IsWindow(document) ? document : nullptr;
}

// --- Messages of the client

void OnParentNotify(HWND client, WPARAM wParam, LPARAM lParam)
{
    if (LOWORD(wParam) == WM_DESTROY) {
        auto gone = reinterpret_cast<HWND>(lParam);
        // For documents destroyed without WM_MDIDESTROY. After Destroy another one is active
        // already, and nothing happens.
        if (ActiveOf(client) == gone)
            Activate(client, FollowerOf(client, gone));
        return;
    }
    if (LOWORD(wParam) == WM_CREATE)
        return;
    // What remains are mouse presses, with the point in client coordinates. The uppermost document
    // there is meant, even if others lie beneath it.
    POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
    for (HWND each : SeenDocumentsOf(client)) {
        if (!Contains(WindowOf(each)->rect, point))
            continue;
        if (each != ActiveOf(client))
            Activate(client, each);
        break;
    }
}

HMENU SetMenus(HWND client, HMENU frameMenu, HMENU windowMenu)
{
    HWND frame = GetParent(client);
    HMENU old = GetMenu(frame);
    if (frameMenu)
        SetMenu(frame, frameMenu);
    Client* state = ClientOf(client);
    if (state && windowMenu && windowMenu != state->windowMenu) {
        // The list must leave the old menu while the record still points to it; RefreshList then
        // fills the new one.
        RemoveList(*state);
        state->windowMenu = windowMenu;
    }
    RefreshList(client);
    return old;
}

LRESULT CALLBACK MdiClientProcedure(HWND client, UINT message, WPARAM wParam, LPARAM lParam)
{
    auto document = reinterpret_cast<HWND>(wParam);
    switch (message) {
    case WM_NCCREATE: {
        auto* create = reinterpret_cast<const CREATESTRUCT*>(lParam);
        auto* wishes = static_cast<const CLIENTCREATESTRUCT*>(create->lpCreateParams);
        Client& state = Clients()[client];
        // Without these parameters the client has no window menu, and its numbers start at 0.
        if (wishes) {
            state.windowMenu = static_cast<HMENU>(wishes->hWindowMenu);
            state.firstId = wishes->idFirstChild;
        }
        if (Window* frame = WindowOf(create->hwndParent))
            state.frameTitle = frame->text;
        // The bars come when they are needed.
        Window* window = WindowOf(client);
        // The wish for bars is kept in the record and taken out of the style, so the client starts
        // without them.
        state.scrolls = window->style & (WS_HSCROLL | WS_VSCROLL);
        window->style &= ~DWORD(WS_HSCROLL | WS_VSCROLL);
        break;
    }
    case WM_NCDESTROY: Clients().erase(client); break;
    case WM_MDICREATE:
        return reinterpret_cast<LRESULT>(Create(client, *reinterpret_cast<const MDICREATESTRUCT*>(lParam)));
    case WM_MDIDESTROY: Destroy(client, document); return 0;
    // Sent to the client this is a request; documents receive the same message as news from
    // Activate.
    case WM_MDIACTIVATE: Activate(client, document); return 0;
    case WM_MDIGETACTIVE:
        if (lParam)
            *reinterpret_cast<BOOL*>(lParam) = IsZoomed(ActiveOf(client));
        return reinterpret_cast<LRESULT>(ActiveOf(client));
    case WM_MDINEXT: ActivateNeighbour(client, document, lParam); return 0;
    case WM_MDIMAXIMIZE:
    case WM_MDIRESTORE:
        if (IsDocumentOf(client, document))
            ShowWindow(document, message == WM_MDIMAXIMIZE ? SW_SHOWMAXIMIZED : SW_SHOWNORMAL);
        return 0;
    case WM_MDICASCADE: Cascade(client, wParam & MDITILE_SKIPDISABLED); return TRUE;
    case WM_MDITILE: Tile(client, UINT(wParam)); return TRUE;
    case WM_MDIICONARRANGE: ArrangeIcons(client); return 0;
    case WM_MDISETMENU:
        return reinterpret_cast<LRESULT>(
            SetMenus(client, reinterpret_cast<HMENU>(wParam), reinterpret_cast<HMENU>(lParam)));
    case WM_MDIREFRESHMENU: RefreshList(client); return reinterpret_cast<LRESULT>(GetMenu(GetParent(client)));

    case WM_SETFOCUS:
        // The focus is handed on to the active document. An icon can't use it, so the client keeps
        // it then.
        if (HWND active = ActiveOf(client); active && !IsIconic(active))
            SetFocus(active);
        return 0;
    case WM_NCACTIVATE:
        if (HWND active = ActiveOf(client))
            SendMessageW(active, WM_NCACTIVATE, wParam, lParam);
        return TRUE;
    case WM_SIZE: FollowClientSize(client); break;
    case WM_DPICHANGED_AFTERPARENT: FollowResolution(client); return 0;
    case WM_HSCROLL: Scroll(client, SB_HORZ, LOWORD(wParam)); return 0;
    case WM_VSCROLL: Scroll(client, SB_VERT, LOWORD(wParam)); return 0;
    case WM_PARENTNOTIFY: OnParentNotify(client, wParam, lParam); return 0;
    default: break;
    }
    return DefWindowProcW(client, message, wParam, lParam);
}

const SystemClass mdiClient(u"MDICLIENT", &MdiClientProcedure, 0, 0, COLOR_APPWORKSPACE);

}

HWND MaximizedDocumentOf(HWND frame)
{
    for (const auto& [client, state] : Clients()) {
        if (GetParent(client) == frame)
            return IsZoomed(ActiveOf(client)) ? ActiveOf(client) : nullptr;
    }
    return nullptr;
}
}

using namespace platform;

// --- What frame and documents leave to the system

LRESULT DefFrameProcW(HWND frame, HWND client, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (IsWindow(client)) {
        HWND active = ActiveOf(client);
        switch (message) {
        case WM_SETFOCUS: SetFocus(client); return 0;
        case WM_NCACTIVATE: SendMessageW(client, WM_NCACTIVATE, wParam, lParam); break;
        case WM_SIZE:
            // The client fills the inside of the frame. A minimized frame has no useful size, so
            // the client keeps its own.
            if (wParam != SIZE_MINIMIZED)
                MoveWindow(client, 0, 0, LOWORD(DWORD_PTR(lParam)), HIWORD(DWORD_PTR(lParam)), TRUE);
            return 0;
        case WM_SETTEXT:
            // The title is stored without a document's name; UpdateFrame adds that afterwards if
            // one is maximized.
            ClientOf(client)->frameTitle = lParam ? reinterpret_cast<LPCWSTR>(lParam) : u"";
            DefWindowProcW(frame, message, wParam, lParam);
            UpdateFrame(client);
            return TRUE;
        case WM_COMMAND:
            if (HWND document = DocumentOfCommand(client, LOWORD(wParam))) {
                if (IsIconic(document))
                    ShowWindow(document, SW_RESTORE);
                Activate(client, document);
                return 0;
            }
            // A maximized document has its buttons in the frame's menu bar, so system commands
            // that arrive there are meant for it.
            if (LOWORD(wParam) >= SC_SIZE && LOWORD(wParam) < 0xF200 && IsZoomed(active))
                return SendMessageW(active, WM_SYSCOMMAND, wParam, lParam);
            break;
        default: break;
        }
    }
    return DefWindowProcW(frame, message, wParam, lParam);
}

LRESULT DefMDIChildProcW(HWND child, UINT message, WPARAM wParam, LPARAM lParam)
{
    HWND client = GetParent(child);
    // A window whose parent isn't a client gets the ordinary treatment.
    if (!ClientOf(client))
        return DefWindowProcW(child, message, wParam, lParam);
    switch (message) {
    case WM_CHILDACTIVATE: Activate(client, child); return 0;
    case WM_SETFOCUS:
        if (ActiveOf(client) != child)
            Activate(client, child);
        return 0;
    case WM_NCLBUTTONDOWN:
    case WM_NCRBUTTONDOWN:
        // Before DefWindowProcW, which may start moving or sizing the window and returns only when
        // that is over. The document can be gone after activation.
        Activate(client, child);
        if (!IsWindow(child))
            return 0;
        break;
    case WM_WINDOWPOSCHANGED: {
        // The default handling comes first, so that bars and title are worked out after it.
        LRESULT result = DefWindowProcW(child, message, wParam, lParam);
        UpdateScrollBars(client);
        UpdateFrame(client);
        if (GetFocus() == client && ActiveOf(client) == child && !IsIconic(child))
            SetFocus(child); // it was an icon
        return result;
    }
    // Closing goes through the client, so another document is activated before this one is
    // destroyed.
    case WM_CLOSE: SendMessageW(client, WM_MDIDESTROY, reinterpret_cast<WPARAM>(child), 0); return 0;
    case WM_SETTEXT: {
        LRESULT result = DefWindowProcW(child, message, wParam, lParam);
        RefreshList(client);
        UpdateFrame(client);
        return result;
    }
    case WM_GETMINMAXINFO: {
        // Only the inside of a maximized document is seen.
        RECT rect;
        GetClientRect(client, &rect);
        Window* window = WindowOf(child);
        // Grows the client's rectangle by caption and frame, which then lie outside the visible
        // part: with edges of 8 the document starts at -8. Scroll bars are left out because they
        // belong inside.
        AdjustWindowRectExForDpi(&rect, window->style & ~(WS_HSCROLL | WS_VSCROLL), FALSE, window->exStyle,
                                 GetDpiForWindow(child));
        auto& limits = *reinterpret_cast<MINMAXINFO*>(lParam);
        limits.ptMaxPosition = {rect.left, rect.top};
        limits.ptMaxSize = {Width(rect), Height(rect)};
        // The size limit is raised where needed, or it would cut the maximized document short.
        limits.ptMaxTrackSize.x = std::max(limits.ptMaxTrackSize.x, limits.ptMaxSize.x);
        limits.ptMaxTrackSize.y = std::max(limits.ptMaxTrackSize.y, limits.ptMaxSize.y);
        return 0;
    }
    case WM_SYSCOMMAND: {
        // The low four bits of a system command are used by the system and must not take part in
        // the comparison.
        UINT command = UINT(wParam) & 0xFFF0;
        if (command != SC_NEXTWINDOW && command != SC_PREVWINDOW)
            break;
        SendMessageW(client, WM_MDINEXT, reinterpret_cast<WPARAM>(child), command == SC_PREVWINDOW);
        return 0;
    }
    default: break;
    }
    return DefWindowProcW(child, message, wParam, lParam);
}

BOOL TranslateMDISysAccel(HWND client, MSG* message)
{
    HWND active = ActiveOf(client);
    // A disabled document takes no shortcuts, for instance while a dialog has disabled it.
    if (!active || !IsWindowEnabled(active) || (message->message != WM_KEYDOWN && message->message != WM_SYSKEYDOWN))
        return FALSE;
    // Control and Alt exclude each other below, because AltGr counts as both and would otherwise
    // set off shortcuts while typing.
    bool isControl = GetKeyState(VK_CONTROL) < 0, isAlt = GetKeyState(VK_MENU) < 0, isShift = GetKeyState(VK_SHIFT) < 0;
    UINT command = 0;
    if (isControl && !isAlt && message->wParam == VK_F4)
        command = SC_CLOSE;
    else if (isControl && !isAlt && (message->wParam == VK_F6 || message->wParam == VK_TAB))
        command = isShift ? SC_PREVWINDOW : SC_NEXTWINDOW;
    else if (isAlt && !isControl && message->wParam == VK_OEM_MINUS)
        command = SC_KEYMENU;
    if (!command)
        return FALSE;
    // Goes to the document as a system command: closing ends in WM_MDIDESTROY and changing in
    // WM_MDINEXT. The space stands for the key that opens a window's system menu.
    SendMessageW(active, WM_SYSCOMMAND, command, command == SC_KEYMENU ? ' ' : LPARAM(message->wParam));
    return TRUE;
}
