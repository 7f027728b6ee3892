/*
 * Shows a popup list of completions or symbols under the editor's caret and inserts the chosen
 * one. The frame creates an owner-drawn list box, fills it from the caller's entries and places
 * itself by their size. The list holds the keyboard focus: it accepts, closes, moves its selection
 * or sends the key on to the editor. The word list then reads the editor's text again to follow
 * the word being typed. The editor may destroy the popup while handling such a call, so a window
 * guard is asked before members are touched again. Closing is posted to the frame, which returns
 * the focus and detaches itself from the editor.
 */
#include "editor/ZynIntelliSenseWnd.h"

#include <algorithm>

#include "core/HeldKeys.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ReadableColor.h"
#include "editor/ZynEditCtrl.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr int VisibleItems = 10;
constexpr int ImageLeft = 2, TextLeft = 2, ItemLeft = 3, ItemRight = 6; // at 96 DPI

// Ignores case. A text shorter than the start cannot match, and an empty start matches every text.
bool StartsWith(const CString& text, const CString& start)
{
    return text.Left(start.GetLength()).CompareNoCase(start) == 0;
}

}

// --- The list

IMPLEMENT_DYNCREATE(CZynBaseIntelliSenseLB, CListBox)

BEGIN_MESSAGE_MAP(CZynBaseIntelliSenseLB, CListBox)
ON_WM_DESTROY()
ON_WM_KEYDOWN()
ON_WM_SYSKEYDOWN()
ON_CONTROL_REFLECT(LBN_DBLCLK, &CZynBaseIntelliSenseLB::OnDoubleClicked)
ON_CONTROL_REFLECT(LBN_KILLFOCUS, &CZynBaseIntelliSenseLB::OnFocusLost)
END_MESSAGE_MAP()

LRESULT CZynBaseIntelliSenseLB::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // The scroll bars see each message first; what they handle never reaches the list box.
    BOOL handled = FALSE;
    const LRESULT result = m_scrollBars.ProcessMessage(message, wParam, lParam, &handled);
    return handled ? result : CListBox::WindowProc(message, wParam, lParam);
}

// Empties the caller's list and takes over its objects: those of another class, and entries the
// list box refuses, are deleted at once, the others in OnDestroy.
void CZynBaseIntelliSenseLB::AddEntries(CObList& entries)
{
    std::vector<CZynIntelliSenseEntry*> sorted;
    while (!entries.IsEmpty()) {
        CObject* object = entries.RemoveHead();
        if (auto* entry = dynamic_cast<CZynIntelliSenseEntry*>(object))
            sorted.push_back(entry);
        else
            delete object;
    }
    // The comparison heeds case, so "Shop" comes before "shop". Entries of equal name keep the
    // order they were given in.
    if (Sorts())
        std::stable_sort(sorted.begin(), sorted.end(),
                         [](const auto* first, const auto* second) { return first->m_strName < second->m_strName; });
    for (CZynIntelliSenseEntry* entry : sorted) {
        // Index -1 appends, which keeps the order made above.
        const int index = InsertString(-1, reinterpret_cast<LPCTSTR>(entry)); // the list keeps no texts
        if (index < 0)
            delete entry;
        else
            SetItemDataPtr(index, entry);
    }
    // A list box with items of fixed height has one height for all of them, set through index 0
    // once every entry can be measured.
    SetItemHeight(0, UINT(GetMaxItemSize().cy));
}

// Null for an index out of range. That covers the -1 of GetCurSel without a selection and the item
// ID of -1 with which an empty list is drawn.
CZynIntelliSenseEntry* CZynBaseIntelliSenseLB::GetEntry(int index) const
{
    return index >= 0 && index < GetCount() ? static_cast<CZynIntelliSenseEntry*>(GetItemDataPtr(index)) : nullptr;
}

// The first image stands for all. Without images the size is zero, so the layout needs no special
// case.
CSize CZynBaseIntelliSenseLB::GetImageSize() const
{
    IMAGEINFO info{};
    if (!m_pImages || m_pImages->GetImageCount() == 0 || !m_pImages->GetImageInfo(0, &info))
        return CSize(0, 0);
    return CRect(info.rcImage).Size();
}

CSize CZynBaseIntelliSenseLB::GetTextSize(const CZynIntelliSenseEntry* entry) const
{
    CClientDC dc(const_cast<CZynBaseIntelliSenseLB*>(this));
    CFont* oldFont = dc.SelectObject(m_pFont);
    const CSize size = dc.GetTextExtent(entry->m_strName);
    dc.SelectObject(oldFont);
    return size;
}

// The widest name and the greatest height, with the margins that DrawItem uses. At 96 DPI a name
// of 80 x 16 beside an image of 16 x 16 gives 80 + 16 + 15 = 111 wide and 16 + 4 = 20 high.
CSize CZynBaseIntelliSenseLB::GetMaxItemSize() const
{
    const CSize image = GetImageSize();
    CSize size(0, image.cy);
    for (int n = 0; n < GetCount(); ++n) {
        const CSize text = GetTextSize(GetEntry(n));
        size.cx = std::max(size.cx, text.cx);
        size.cy = std::max(size.cy, text.cy);
    }
    size.cx += image.cx + CZynCommonTools::ScaleByDpi(ImageLeft + TextLeft + ItemLeft + ItemRight + 2, this);
    size.cy += CZynCommonTools::ScaleByDpi(4, this);
    return size;
}

void CZynBaseIntelliSenseLB::MeasureItem(LPMEASUREITEMSTRUCT measureItemStruct)
{
    measureItemStruct->itemHeight = UINT(CZynCommonTools::ScaleByDpi(18, this)); // until there are entries
}

void CZynBaseIntelliSenseLB::DrawItem(LPDRAWITEMSTRUCT drawItemStruct)
{
    const CZynIntelliSenseEntry* entry = GetEntry(int(drawItemStruct->itemID));
    if (!entry)
        return;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    CDC* dc = CDC::FromHandle(drawItemStruct->hDC);
    CRect rect = drawItemStruct->rcItem;
    const BOOL selected = (drawItemStruct->itemState & ODS_SELECTED) != 0;
    // The whole row gets the plain background first, because the selection bar below covers only
    // the part right of the image.
    dc->FillSolidRect(&rect, theme->GetListItemBackColor(this, FALSE));

    rect.left += CZynCommonTools::ScaleByDpi(ImageLeft, this);
    const CSize image = GetImageSize();
    if (m_pImages && entry->m_nImage >= 0)
        m_pImages->Draw(dc, entry->m_nImage, CPoint(rect.left, rect.top + (rect.Height() - image.cy) / 2),
                        ILD_TRANSPARENT);
    rect.left += image.cx;
    rect.DeflateRect(2, 1);
    // A filled bar is a selection that Enter would take; a mere frame marks the closest entry when
    // the typed word fits none.
    if (selected)
        dc->FillSolidRect(&rect, theme->GetListItemBackColor(this, TRUE));
    else if (int(drawItemStruct->itemID) == GetCaretIndex())
        dc->Draw3dRect(&rect, theme->GetListItemBackColor(this, TRUE), theme->GetListItemBackColor(this, TRUE));
    rect.left += CZynCommonTools::ScaleByDpi(TextLeft, this);
    CFont* oldFont = dc->SelectObject(m_pFont);
    const COLORREF oldColor = dc->SetTextColor(
        ReadableColor(theme->GetListItemTextColor(this, selected), theme->GetListItemBackColor(this, selected)));
    const int oldMode = dc->SetBkMode(TRANSPARENT);
    // Without DT_NOPREFIX an "&" in a name would vanish and underline the next character.
    dc->DrawText(entry->m_strName, &rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
    dc->SetBkMode(oldMode);
    dc->SetTextColor(oldColor);
    dc->SelectObject(oldFont);
}

// The pointers are cleared as well, so that a lookup during the rest of the destruction finds null
// and not a deleted entry.
void CZynBaseIntelliSenseLB::OnDestroy()
{
    for (int n = 0; n < GetCount(); ++n) {
        delete GetEntry(n);
        SetItemDataPtr(n, nullptr);
    }
    CListBox::OnDestroy();
}

// Posted, because the callers are still inside the list's own handlers and must return before the
// window goes. A second post is harmless: it is dropped with the window.
void CZynBaseIntelliSenseLB::Close()
{
    GetParent()->PostMessage(WM_CLOSE);
}

void CZynBaseIntelliSenseLB::Accept()
{
    if (GetCurSel() < 0)
        SetCurSel(0);
    const CZynWindowGuard window(this);
    InsertSelection();
    if (window.IsAlive())
        Close();
}

// Returns FALSE when the list did not survive the message; the caller must then leave without
// touching any member.
BOOL CZynBaseIntelliSenseLB::PassToEditor(UINT message, UINT character)
{
    const CZynWindowGuard window(this);
    m_pEditCtrl->SendMessage(message, character, 1);
    return window.IsAlive();
}

BOOL CZynBaseIntelliSenseLB::PreTranslateMessage(MSG* msg)
{
    // Swallowed, since releasing Alt would otherwise activate the menu bar.
    if (msg->message == WM_SYSKEYUP && msg->wParam == VK_MENU)
        return TRUE;
    if (msg->message == WM_KEYDOWN) {
        const bool modifier = msg->wParam == VK_SHIFT || msg->wParam == VK_CONTROL || msg->wParam == VK_MENU;
        // Shift with a letter only makes it a capital.
        const bool letter = msg->wParam >= '0' && msg->wParam <= 'Z';
        // AltGr counts as Ctrl and Alt, and types brackets on many keyboards.
        const bool types = IsKeyHeld(VK_CONTROL) && IsKeyHeld(VK_RMENU);
        // With Shift, only keys that type nothing should close the list: Shift+Home (0x24) closes
        // it, while Shift+A (0x41) and the punctuation keys from VK_OEM_1 (0xBA) on are typed as
        // usual. A modifier alone does not close it here, so the list waits for the key that
        // follows.
        if (!modifier && !types &&
            ((m_bCloseOnCtrl && IsKeyHeld(VK_CONTROL)) ||
             (m_bCloseOnShift && IsKeyHeld(VK_SHIFT) && !letter && msg->wParam < VK_OEM_1) ||
             (m_bCloseOnAlt && IsKeyHeld(VK_MENU)))) {
            // Both messages are posted in this order, so the popup is closed and the focus
            // returned before the editor gets the key.
            Close();
            m_pEditCtrl->PostMessage(msg->message, msg->wParam, msg->lParam); // saves, takes back, selects...
            return TRUE;
        }
        // Keys that dialogs and frames would take for themselves.
        if (msg->wParam == VK_TAB || msg->wParam == VK_RETURN || msg->wParam == VK_ESCAPE) {
            // Sent directly and reported as handled, so the key is never translated and no WM_CHAR
            // follows it.
            SendMessage(WM_KEYDOWN, msg->wParam, msg->lParam);
            return TRUE;
        }
    }
    return CListBox::PreTranslateMessage(msg);
}

// Tab always accepts, Enter and Space only a selected entry; without one they go to the editor and
// the list closes. OnKey lets the derived list claim a key before the list box uses it to move.
void CZynBaseIntelliSenseLB::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    if (character == VK_ESCAPE) {
        Close();
    } else if (character == VK_TAB || ((character == VK_RETURN || character == VK_SPACE) && GetCurSel() >= 0)) {
        Accept();
    } else if (character == VK_RETURN || character == VK_SPACE) {
        if (PassToEditor(WM_KEYDOWN, character))
            Close();
    } else if (!OnKey(character)) {
        CListBox::OnKeyDown(character, repCnt, flags);
    }
}

void CZynBaseIntelliSenseLB::OnSysKeyDown(UINT character, UINT repCnt, UINT flags)
{
    if (character == VK_MENU)
        Close();
    CListBox::OnSysKeyDown(character, repCnt, flags);
}

void CZynBaseIntelliSenseLB::OnDoubleClicked()
{
    if (GetCurSel() >= 0)
        Accept();
}

void CZynBaseIntelliSenseLB::OnFocusLost()
{
    Close();
}

// --- Words

IMPLEMENT_DYNCREATE(CZynIntelliSenseLB, CZynBaseIntelliSenseLB)

BEGIN_MESSAGE_MAP(CZynIntelliSenseLB, CZynBaseIntelliSenseLB)
ON_WM_CREATE()
ON_WM_CHAR()
END_MESSAGE_MAP()

int CZynIntelliSenseLB::OnCreate(LPCREATESTRUCT createStruct)
{
    // The editor must be set before the list's window is created, as it is read here. The word
    // starts behind the nearest delimiter left of the caret: in "x = sho" with the caret at 7 that
    // is offset 4.
    if (CZynBaseIntelliSenseLB::OnCreate(createStruct) == -1)
        return -1;
    const int caret = m_pEditCtrl->GetCaretOffset();
    m_nStart = caret;
    while (m_nStart > 0 && !m_pEditCtrl->IsWordDelimiter(m_pEditCtrl->m_text[m_nStart - 1]))
        --m_nStart;
    m_nLine = m_pEditCtrl->OffsetToLine(caret);
    return 0;
}

// Also takes in the part of the word right of the caret, so an insertion replaces the whole word.
// The start is clamped because the text may have become shorter.
int CZynIntelliSenseLB::GetWordEnd() const
{
    int end = std::min(m_nStart, m_pEditCtrl->GetLength());
    while (end < m_pEditCtrl->GetLength() && !m_pEditCtrl->IsWordDelimiter(m_pEditCtrl->m_text[end]))
        ++end;
    return end;
}

// Both edges count as inside: for a word from 4 to 8 the carets 4 and 8 keep the list open, 3 and
// 9 close it.
BOOL CZynIntelliSenseLB::HasLeftWord() const
{
    const int caret = m_pEditCtrl->GetCaretOffset();
    return caret < m_nStart || caret > GetWordEnd() || m_pEditCtrl->OffsetToLine(caret) != m_nLine;
}

// The character that opens the list may be one that also stands in words, as in "$name" or "@name". It is completed and
// replaced with the word only where the names offered begin with it.
void CZynIntelliSenseLB::SkipOpeningCharacter()
{
    const CZynEditCtrl& edit = *m_pEditCtrl;
    // Looks for the last opening character between the word's start and the caret.
    int opening = std::min(edit.GetCaretOffset(), edit.GetLength()) - 1;
    while (opening >= m_nStart && edit.m_strIntelliSenseChars.Find(edit.m_text[opening]) < 0)
        --opening;
    if (opening < m_nStart)
        return;
    // Tries the word from its start, then from the opening character. With "$" typed and "$name"
    // offered the start stays at the "$"; with only "name" offered it moves behind it, and later
    // calls no longer find the character.
    for (int start : {m_nStart, opening}) {
        const CString before = edit.GetRange(start, opening + 1);
        for (int n = 0; n < GetCount(); ++n) {
            if (StartsWith(GetEntry(n)->m_strName, before)) {
                m_nStart = start;
                return;
            }
        }
    }
    m_nStart = opening + 1;
}

// With "Shop" and "size" offered, "sh" selects "Shop". "shx" fits nothing, so it is shortened to
// "sh" and only moves the caret item to "Shop"; with no selection, Enter still goes to the editor.
// An empty word goes to the first entry.
void CZynIntelliSenseLB::SyncSelection()
{
    SkipOpeningCharacter();
    const CString typed = m_pEditCtrl->GetRange(m_nStart, GetWordEnd());
    SetCurSel(-1);
    for (int n = 0; n < GetCount(); ++n) {
        if (GetEntry(n)->m_strName == typed) { // else "shop" would become the "Shop" above it
            SetCurSel(n);
            return;
        }
    }
    // The longest start that any item has; the whole word selects it, less of it only goes there.
    for (int length = typed.GetLength(); length > 0; --length) {
        const CString start = typed.Left(length);
        for (int n = 0; n < GetCount(); ++n) {
            if (!StartsWith(GetEntry(n)->m_strName, start))
                continue;
            if (length == typed.GetLength())
                SetCurSel(n);
            else
                SetCaretIndex(n);
            return;
        }
    }
    SetCaretIndex(0);
}

void CZynIntelliSenseLB::InsertSelection()
{
    const int index = GetCurSel();
    CZynIntelliSenseEntry* entry = GetEntry(index);
    if (!entry)
        return;
    // Counted from the end of the text, so the length of the insertion does not matter. With 2
    // characters behind the word, a caret left between the brackets of "f()" has 3 behind it,
    // which is more, so it stands inside.
    const int end = GetWordEnd(), behind = m_pEditCtrl->GetLength() - end;
    const CZynWindowGuard window(this);
    const BOOL inserted = m_pEditCtrl->InsertIntelliSenseText(index, entry, entry->m_strName, m_nStart, end,
                                                              m_pEditCtrl->GetCaretOffset());
    if (window.IsAlive())
        m_bCaretInside = inserted && m_pEditCtrl->GetLength() - m_pEditCtrl->GetCaretOffset() > behind;
}

BOOL CZynIntelliSenseLB::OnKey(UINT character)
{
    if (character == VK_DELETE && GetCurSel() < 0) {
        if (PassToEditor(WM_KEYDOWN, character))
            Close();
        return TRUE;
    }
    if (character != VK_BACK && character != VK_LEFT && character != VK_RIGHT)
        return FALSE;
    // TRUE although the window is gone: FALSE would make OnKeyDown call the list box's handler on
    // it.
    if (!PassToEditor(WM_KEYDOWN, character))
        return TRUE;
    if (HasLeftWord())
        Close();
    else
        SyncSelection();
    return TRUE;
}

// The WM_CHAR of a Space that accepted an entry still arrives before the posted close. Control
// characters are dropped, as Backspace has already been passed on by OnKey.
void CZynIntelliSenseLB::OnChar(UINT character, UINT, UINT)
{
    // A space that took a word stands behind it, but not where the host has put the caret between its brackets.
    if (character < u' ' || (character == u' ' && m_bCaretInside) || !PassToEditor(WM_CHAR, character))
        return;
    if (HasLeftWord())
        Close();
    else
        SyncSelection();
}

// --- Symbols

IMPLEMENT_DYNCREATE(CZynSymImagesLB, CZynBaseIntelliSenseLB)

BEGIN_MESSAGE_MAP(CZynSymImagesLB, CZynBaseIntelliSenseLB)
ON_WM_CHAR()
END_MESSAGE_MAP()

BOOL CZynSymImagesLB::OnKey(UINT)
{
    // This list follows no typed word, so arrows, Backspace and Delete stay with the list box.
    return FALSE;
}

// Each press goes to the next entry with that character, wrapping round. With 5 entries and 3
// selected the order is 4, 0, 1, 2, 3; without a selection it starts at 0. An empty list skips the
// loop and so the division by zero.
void CZynSymImagesLB::OnChar(UINT character, UINT, UINT)
{
    const int count = GetCount(), current = std::max(GetCurSel(), -1);
    for (int n = 1; n <= count; ++n) {
        const int index = (current + n) % count;
        if (GetEntry(index)->m_ch != char16_t(character))
            continue;
        SetCurSel(index);
        return;
    }
}

// Inserts at the caret and replaces nothing. An entry without a character gives its text instead.
void CZynSymImagesLB::InsertSelection()
{
    const int index = GetCurSel();
    CZynIntelliSenseEntry* entry = GetEntry(index);
    if (!entry)
        return;
    const int caret = m_pEditCtrl->GetCaretOffset();
    m_pEditCtrl->InsertIntelliSenseText(index, entry, entry->m_ch ? CString(entry->m_ch) : entry->m_strText, caret,
                                        caret, caret);
}

// --- The window

IMPLEMENT_DYNCREATE(CZynIntelliSenseWnd, CMiniFrameWnd)

BEGIN_MESSAGE_MAP(CZynIntelliSenseWnd, CMiniFrameWnd)
ON_WM_CLOSE()
ON_WM_SETFOCUS()
ON_WM_NCHITTEST()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
END_MESSAGE_MAP()

CZynIntelliSenseWnd::~CZynIntelliSenseWnd()
{
    delete m_pList;
}

// Takes screen coordinates and leaves the window hidden. On FALSE the entries still belong to the
// caller, as they are taken over only after the list's window exists.
BOOL CZynIntelliSenseWnd::Create(CObList& entries, DWORD style, int x, int y, CZynEditCtrl* editCtrl,
                                 CImageList* images, CFont* font, CRuntimeClass* listClass)
{
    m_pEditCtrl = editCtrl;
    if (!AfxGetSafeHwnd(editCtrl) ||
        !CMiniFrameWnd::Create(nullptr, nullptr, style & ~DWORD(WS_VISIBLE | MFS_4THICKFRAME),
                               CRect(x, y, x + 100, y + 100), editCtrl))
        return FALSE;
    SetOwner(editCtrl); // what the editor stands in stays active
    LOGFONT lf{};
    if (!font)
        font = CZynCommonTools::GetRegularFont(editCtrl);
    // A copy, so the given font need not outlive this call.
    if (font && font->GetLogFont(&lf))
        m_font.CreateFontIndirect(&lf);

    // A given class must derive from CZynBaseIntelliSenseLB, since the cast does not check it. The
    // three members are set before Create because the word list reads the editor in OnCreate.
    m_pList = static_cast<CZynBaseIntelliSenseLB*>(
        (listClass ? listClass : RUNTIME_CLASS(CZynIntelliSenseLB))->CreateObject());
    m_pList->m_pEditCtrl = editCtrl;
    m_pList->m_pImages = images;
    m_pList->m_pFont = &m_font;
    // LBS_NOTIFY is needed for double clicks to be reported; LBS_NOINTEGRALHEIGHT keeps the exact
    // height that Place sets.
    if (!m_pList->Create(WS_CHILD | WS_VISIBLE | WS_VSCROLL | LBS_OWNERDRAWFIXED | LBS_NOTIFY | LBS_NOINTEGRALHEIGHT,
                         CRect(0, 0, 0, 0), this, 1))
        return FALSE;
    m_pList->AddEntries(entries);
    Place(x, y);
    return TRUE;
}

void CZynIntelliSenseWnd::Place(int x, int y)
{
    // 25 entries of height 20 give 10 * 20 = 200, plus the scroll bar's width.
    CSize size = m_pList->GetMaxItemSize();
    size.cy *= std::min(m_pList->GetCount(), VisibleItems);
    if (m_pList->GetCount() > VisibleItems)
        size.cx += CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    m_pList->SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOZORDER | SWP_NOACTIVATE);

    // The names begin below the caret.
    CRect rect(CPoint(x, y + m_pEditCtrl->m_nLineHeight), CSize(size.cx + 2, size.cy + 2));
    // Shifts the window left so that the names line up with x. The 3 is the border of 1 and the 2
    // by which DrawItem deflates the row: with images 16 wide at 96 DPI, 4 + 16 + 3 = 23. Keep
    // this in step with DrawItem.
    rect.OffsetRect(-(CZynCommonTools::ScaleByDpi(ImageLeft + TextLeft, this) + m_pList->GetImageSize().cx + 3), 0);
    const CRect screenRect = CZynCommonTools::GetMonitorRectFromPoint(CPoint(x, y));
    // Goes above the caret's line, leaving it visible: with y = 1000, a line of 20 and a height of
    // 202, the bottom of 1222 passes a screen of 1080, so the window takes 798 to 1000.
    if (rect.bottom > screenRect.bottom)
        rect.OffsetRect(0, y - rect.bottom);
    if (rect.right > screenRect.right)
        rect.OffsetRect(x - rect.right, 0);
    SystemInfo().SetWindowCornerType(m_hWnd, SystemInfo().IsHighContrastMode() ? 1 : 3);
    SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_FRAMECHANGED);
}

// The editor gets the focus back while the list still has it. A window that goes hands it to its owner, a frame.
void CZynIntelliSenseWnd::OnClose()
{
    // If the focus has already gone elsewhere, it is not pulled back.
    const CZynWindowGuard window(this);
    if (::IsWindow(m_pEditCtrl->GetSafeHwnd()) && ::GetFocus() == m_pList->GetSafeHwnd())
        m_pEditCtrl->SetFocus();
    if (window.IsAlive())
        DestroyWindow();
}

void CZynIntelliSenseWnd::PostNcDestroy()
{
    // The editor may already have another popup, whose pointer must stay.
    if (m_pEditCtrl && m_pEditCtrl->m_pIntelliSenseWnd == this) {
        m_pEditCtrl->m_pIntelliSenseWnd = nullptr;
        // Until now the editor has looked as if it had the focus.
        if (m_pEditCtrl->m_hWnd && !m_pEditCtrl->HasEditFocus()) {
            m_pEditCtrl->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME);
            // HideCaret fails if another window owns the caret. DestroyCaret names no window and
            // would remove that one's.
            if (::HideCaret(m_pEditCtrl->m_hWnd)) // it is still the editor's
                ::DestroyCaret();
        }
    }
    // Must come last, since the frame class deletes the object here.
    CMiniFrameWnd::PostNcDestroy();
}

void CZynIntelliSenseWnd::OnSetFocus(CWnd*)
{
    if (m_pList->GetSafeHwnd())
        m_pList->SetFocus();
}

LRESULT CZynIntelliSenseWnd::OnNcHitTest(CPoint)
{
    // No part acts as a border or caption, so the mouse can neither move nor resize the popup.
    return HTCLIENT;
}

void CZynIntelliSenseWnd::OnNcCalcSize(BOOL, NCCALCSIZE_PARAMS* lpncsp)
{
    ::InflateRect(&lpncsp->rgrc[0], -1, -1);
}

void CZynIntelliSenseWnd::OnNcPaint()
{
    // Fills the pixel that OnNcCalcSize keeps free on each side, for which Place adds 2 to both
    // dimensions.
    Theme().DrawControlNcBorder(this);
}
