/*
 * Gives a toolbar button its contents, its size and what others are told of it, and derives from
 * it a label that can't look pressed or disabled. A button first gets its command, text and image,
 * then OnChangeParentWnd ties it to a bar, and later questions about groups, scaling and shortcuts
 * go through that parent. Unlocked buttons share images by command through the command manager. A
 * button may host a window, which is reached through GetHwnd and may be absent. Focus changes and
 * dialogs can destroy the bar or the button, so code after them touches members only when that is
 * ruled out.
 */
#include "bars/toolbars/ZynToolbarButton.h"

#include <cmath>
#include <utility>

#include "app/ZynKeyboardManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButtonContentDlg.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/FocusedField.h"
#include "core/WindowNesting.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynImageStrip.h"
#include "frames/ZynLibraryFrame.h"
#include "ribbon/ZynRibbonButton.h"
#include "theme/ZynVisualManager.h"

// The class names go into archives and are what CRuntimeClass::FromName looks up, so renaming a
// class would break stored bars and XML that names it.
IMPLEMENT_SERIAL(CZynToolbarButton, CObject, VERSIONABLE_SCHEMA | 1)
IMPLEMENT_SERIAL(CZynToolbarLabel, CZynToolbarButton, VERSIONABLE_SCHEMA | 1)

CZynToolbarButton::CZynToolbarButton(UINT id, int image, LPCTSTR text, BOOL userImage, BOOL locked)
    : m_bUserButton(userImage), m_nID(id), m_bLocked(locked)
{
    CZynCommandManager& commands = *GetCommandManager();
    // ImageOfCommand asks for the image registered for the command. SetImage also turns on the
    // text when no image results.
    SetImage(image == ImageOfCommand ? commands.GetCmdImage(id) : image);
    m_strText = text;
    if (id == 0 || locked)
        return;
    // Without an image of its own the button takes the one registered for the command; otherwise
    // its image becomes the registered one. A locked button or one with id 0 has left already and
    // registers nothing here.
    int& own = userImage ? m_nUserImage : m_nImage;
    if (own == NoImage)
        own = commands.GetCmdImage(id, userImage);
    else
        commands.SetCmdImage(id, own, userImage);
}

CZynToolbarButton::~CZynToolbarButton()
{
    // A content dialog can outlive its button, for the button may be deleted while DoModal runs.
    if (m_pContentDlg)
        m_pContentDlg->OnButtonGone();
}

// --- Contents

void CZynToolbarButton::SetImage(int image)
{
    // For a separator this number is a width, so it must not reach the command manager or turn on
    // the text.
    if (IsSeparator()) {
        m_nImage = image;
        return;
    }
    (m_bUserButton ? m_nUserImage : m_nImage) = image;
    if (!m_bLocked && m_nID != 0) {
        CZynCommandManager& commands = *GetCommandManager();
        // NoImage means "whatever the command has", so both the standard and the user image are
        // fetched again.
        if (image == NoImage) {
            m_nImage = commands.GetCmdImage(m_nID);
            m_nUserImage = commands.GetCmdImage(m_nID, TRUE);
            if (m_nImage == NoImage)
                m_bUserButton = !m_bUserButton;
        } else if (m_bUserButton || m_bRecordCommandImages) {
            // A standard image set here stays with this button unless m_bRecordCommandImages is
            // on; a user image is registered for the command.
            commands.SetCmdImage(m_nID, image, m_bUserButton);
        }
    }
    // Without an image the button would be blank, so it shows its text.
    if (GetImage() < 0) {
        m_bImage = FALSE;
        m_bText = TRUE;
    }
}

// The id, the lock, the user flag and the style come first because SetImage reads them. The text
// and image flags come after it because SetImage may change them. The parent and the rectangle are
// not copied; the copy gets its parent through OnChangeParentWnd.
void CZynToolbarButton::CopyFrom(const CZynToolbarButton& other)
{
    m_nID = other.m_nID;
    m_bLocked = other.m_bLocked;
    m_bUserButton = other.m_bUserButton;
    m_nStyle = other.m_nStyle;
    SetImage(other.GetImage());
    m_strText = other.m_strText;
    m_strCommandName = other.m_strCommandName;
    m_bText = other.m_bText;
    m_bImage = other.m_bImage;
    m_bWrap = other.m_bWrap;
    m_bVisible = other.m_bVisible;
    m_dwItemData = other.m_dwItemData;
    m_bCustomizationLocked = other.m_bCustomizationLocked;
    m_bExtraWidth = other.m_bExtraWidth;
    m_strDescription = other.m_strDescription;
    m_bContentCanCancel = other.m_bContentCanCancel;
    m_bShareContent = other.m_bShareContent;
    m_bRibbonTexts = other.m_bRibbonTexts;
    m_bTabbedText = other.m_bTabbedText;
    m_bNewCommand = FALSE;
}

void CZynToolbarButton::ResetImageToDefault()
{
    // The id is tested as a signed number, so 0 and ids with the top bit set are left alone.
    if (m_bUserButton || int(m_nID) <= 0)
        return;
    int image = NoImage;
    if (CZynToolBar::m_mapDefaultImages.Lookup(m_nID, image)) {
        SetImage(image);
    } else if (m_bImage) {
        m_bImage = FALSE;
        m_bText = TRUE;
        if (m_strText.IsEmpty())
            m_strText = CZynCommonTools::LoadTooltipText(m_nID);
    }
}

int CZynToolbarButton::GetTextCategory() const
{
    return m_bRibbonTexts ? CZynUILanguageManager::ControlValue : CZynUILanguageManager::CommandLabel;
}

// The shortcut after the tab is cut off before translating and the ampersands go after it:
// "&Open", a tab and "Ctrl+O" give "Open". FALSE means that the text came out empty.
BOOL CZynToolbarButton::GetText(CString& text) const
{
    text = m_strText.IsEmpty() ? CZynCommonTools::LoadTooltipText(m_nID) : m_strText;
    if (int tab = text.Find(u'\t'); tab >= 0)
        text = text.Left(tab);
    GetUILanguageManager()->TranslateString(text, GetTextCategory(), const_cast<CZynToolbarButton*>(this));
    CZynCommonTools::RemoveAmpersands(text);
    return !text.IsEmpty();
}

CString CZynToolbarButton::GetDisplayText() const
{
    CString text = m_strText, shortcut;
    // The shortcut keeps its tab and is added back untranslated, so the language manager sees only
    // the label. Without m_bTabbedText the whole text is translated.
    if (int tab = m_bTabbedText ? text.Find(u'\t') : -1; tab >= 0) {
        shortcut = text.Mid(tab);
        text = text.Left(tab);
    }
    GetUILanguageManager()->TranslateString(text, GetTextCategory(), const_cast<CZynToolbarButton*>(this));
    text += shortcut;
    if (IsOfClass(m_pWndParent, "CZynMenuBar") && Theme().IsMenuBarTextUpperCase())
        text.MakeUpper();
    return text;
}

TCHAR CZynToolbarButton::GetTextMnemonic(const CString& text)
{
    if (text.IsEmpty())
        return 0;
    // The mnemonic is taken from the translated label, as another language may mark another
    // letter. Empty text gives 0.
    int tab = text.Find(u'\t');
    CString label = tab < 0 ? text : text.Left(tab);
    GetUILanguageManager()->TranslateString(label, CZynUILanguageManager::CommandLabel);
    return CZynCommonTools::GetMnemonicChar(label);
}

// --- Place and size

namespace
{
constexpr int TextMargin = 3, SeparatorWidth = 8;

CSize MeasureTextBelow(CDC* dc, const CString& text, int width)
{
    // DT_CALCRECT only measures. With word wrapping the text is broken at the given width and the
    // height grows; without it the width grows to the longest line.
    CRect rect(0, 0, width, 0x7FFF);
    dc->DrawText(text, rect, DT_CENTER | DT_CALCRECT | (CZynToolbarButton::m_bWrapTextLabels ? DT_WORDBREAK : 0u));
    return rect.Size();
}
}

CString CZynToolbarButton::GetMeasuredText() const
{
    CString text = GetDisplayText();
    // GetTextExtent would count an ampersand as a visible character.
    CZynCommonTools::RemoveAmpersands(text);
    return text;
}

CSize CZynToolbarButton::GetBaseSize(CSize defaultSize, BOOL horz) const
{
    // With an image the button starts at the full default size. Without one, its length along the
    // bar starts from the padding, usually to be filled by the text, while the size across stays:
    // 23 by 22 on a horizontal bar becomes 0 by 22 without padding.
    if (m_bImage && GetImage() >= 0)
        return defaultSize;
    CSize padding = m_bExtraPadding ? Theme().GetButtonExtraPadding() : CSize(0, 0);
    return horz ? CSize(padding.cx, defaultSize.cy) : CSize(defaultSize.cx, padding.cy);
}

// On a menu bar a command stands as far from its neighbours as those that open menus.
int CZynToolbarButton::GetMenuBarInset() const
{
    // The class is compared exactly, so derived buttons get no inset here.
    const bool isPlain = GetRuntimeClass() == RUNTIME_CLASS(CZynToolbarButton);
    return isPlain && m_bText && !m_bImage && IsOfClass(m_pWndParent, "CZynMenuBar") ? Theme().GetMenuImageMargin() : 0;
}

CSize CZynToolbarButton::OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz)
{
    if (!m_bVisible)
        return CSize(0, 0);
    auto scaled = [this](int length) { return CZynCommonTools::ScaleByDpi(length, m_pWndParent); };
    if (IsSeparator()) {
        // A separator's m_nImage is its width on a horizontal bar. Below 1 it falls back to 8,
        // scaled; a vertical bar ignores it.
        return horz ? CSize(m_nImage < 1 ? scaled(SeparatorWidth) : m_nImage, defaultSize.cy)
                    : CSize(defaultSize.cx, scaled(SeparatorWidth));
    }

    CSize size = GetBaseSize(defaultSize, horz);
    m_sizeText = CSize(0, 0);
    const int margin = scaled(TextMargin);
    if (m_strText.IsEmpty()) {
        // nothing to add
    } else if (m_bTextBelow && horz) {
        // Text below the image may be up to three default widths wide. With a 24 by 24 image, a
        // margin of 3 and text of 40 by 13, m_sizeText is 46 by 13 and the button 52 by 38.
        CSize text = MeasureTextBelow(dc, GetDisplayText(), 3 * defaultSize.cx);
        m_sizeText = CSize(text.cx + 2 * margin, text.cy);
        size.cy += text.cy + 1;
        size.cx = std::max(size.cx, text.cx) + 4 * margin;
    } else if (m_bText) {
        // The text adds to the length along the bar, so a vertical bar grows in height. With a
        // margin of 3 and text 30 wide, an image of 24 gives 24 + 30 + 6 = 60; without image and
        // padding it is 30 + 9 = 39.
        int text = dc->GetTextExtent(GetMeasuredText()).cx + (m_bImage ? 2 : 3) * margin;
        (horz ? size.cx : size.cy) += text + 2 * GetMenuBarInset();
    }
    if (horz && m_bExtraWidth)
        size.cx += scaled(16);
    return size;
}

void CZynToolbarButton::SetRect(const CRect& rect)
{
    // An unchanged rectangle returns early and spares the hosted window a needless move.
    if (m_rect == rect)
        return;
    m_rect = rect;
    if (GetHwnd())
        OnMove();
}

BOOL CZynToolbarButton::IsVisibleButton() const
{
    return m_bVisible && !m_rect.IsRectEmpty() && !IsSeparator();
}

BOOL CZynToolbarButton::IsFirstInGroup() const
{
    auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, m_pWndParent);
    if (!bar || IsOfClass(this, "CCustomizeButton"))
        return FALSE;
    // The flag holds whether the last shown button before this one ended a group: a separator, a
    // wrap or a hosted window does. Hidden buttons leave it as it was, so a button after a
    // separator and a hidden one is still first.
    BOOL first = TRUE;
    for (int i = 0; CZynToolbarButton* button = bar->GetButton(i); i++) {
        if (button == this)
            return first;
        if (button->m_bVisible && !button->m_bHiddenByLayout)
            first = button->IsSeparator() || button->m_bWrap || button->GetHwnd();
    }
    return FALSE;
}

BOOL CZynToolbarButton::IsLastInGroup() const
{
    auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, m_pWndParent);
    if (!bar || IsOfClass(this, "CCustomizeButton"))
        return FALSE;
    BOOL last = TRUE;
    // The customize button takes the last place and is skipped: with five buttons, one of them the
    // customize button, the search starts at index 3.
    for (int i = bar->GetCount() - (bar->m_pCustomizeButton ? 2 : 1); i >= 0; i--) {
        CZynToolbarButton* button = bar->GetButton(i);
        // A button that wraps is the last of its row, whatever follows it.
        if (button == this)
            return last || m_bWrap;
        if (button->m_bVisible && !button->m_bHiddenByLayout)
            last = button->IsSeparator() || button->GetHwnd();
    }
    return FALSE;
}

int CZynToolbarButton::NormalizeLength(int length) const
{
    if (!m_bNormalizeDpi || !m_pWndParent)
        return length;
    double scale = CZynCommonTools::GetDpiScale(m_pWndParent);
    // Rounding up keeps the length from coming out too small: at a scale of 1.25, 30 gives 24 and
    // 31 gives 25.
    return scale == 0 || scale == 1 ? length : int(std::ceil(length / scale));
}

// --- The bar and the hosted window

void CZynToolbarButton::OnChangeParentWnd(CWnd* parent)
{
    // The flags are cleared first, so a button moved to a parent that is no toolbar keeps nothing
    // from its old bar.
    m_bExtraPadding = m_bParentCustomizing = FALSE;
    m_pWndParent = parent;
    auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, parent);
    if (!bar)
        return;
    SetOnGlass(bar->m_bOnGlass);
    m_bExtraPadding = bar->WantsExtraButtonPadding();
    m_bParentCustomizing = bar->m_bPermanentCustomization;
    // ShowCommandContent answers only for commands in this list. The two lookups keep excluded
    // commands out and each other command from being added again.
    if (CZynToolBar::m_Options.m_bContentDialogs && int(m_nID) > 0 && HasContentDialog() &&
        !CZynToolBar::m_lstNoContentCommands.Find(m_nID) && !CZynToolBar::m_lstContentCommands.Find(m_nID))
        CZynToolBar::m_lstContentCommands.AddTail(m_nID);
}

void CZynToolbarButton::EnableWindow(BOOL enable)
{
    if (HWND window = GetHwnd())
        ::EnableWindow(window, enable);
}

BOOL CZynToolbarButton::IsWindowVisible() const
{
    HWND window = GetHwnd();
    // Only the window's own style is read, so the answer can be TRUE while the bar around it is
    // hidden.
    return window && (::GetWindowLongW(window, GWL_STYLE) & WS_VISIBLE);
}

BOOL CZynToolbarButton::IsOwnerOf(HWND window) const
{
    HWND own = GetHwnd();
    // This covers the window itself and its direct children, such as the edit field of a combo
    // box, but nothing deeper.
    return own && window && (own == window || ::GetParent(window) == own);
}

BOOL CZynToolbarButton::HasFocus() const
{
    return HasFocusWithin(GetHwnd());
}

void CZynToolbarButton::ReleaseFocus()
{
    HWND window = GetHwnd();
    // The focus is left alone unless it is on the hosted window itself; a child of it that has the
    // focus keeps it.
    if (!window || ::GetFocus() != window)
        return;
    CFrameWnd* frame = SystemInfo().m_pActiveFrame;
    if (!frame)
        frame = CWnd::FromHandle(window)->GetTopLevelFrame();
    if (frame)
        frame->SetFocus();
}

void CZynToolbarButton::RenewWindow(const std::function<void()>& destroy)
{
    // Both the focus change and the new window can lead to the bar's destruction, and this button
    // may go with it. After such a step the guard, a local, is asked before a member is used.
    const CZynWindowGuard bar(m_pWndParent);
    // What the focused field held is noted before the old window is destroyed, and the focus moves
    // to the parent first.
    FocusedField before(IsOwnerOf(::GetFocus()) ? ::GetFocus() : nullptr);
    if (before.window && !::TakeFocus(m_pWndParent)) // who hears that the window lost it may close the bar
        return;
    destroy();
    OnChangeParentWnd(m_pWndParent);
    if (!bar.IsAlive()) // the owner hears of the new window's text
        return;
    if (m_bOnGlass)
        SetOnGlass(TRUE);
    if (!before.window || !GetHwnd())
        return;
    // The field goes on only if the focus really arrived at the new window or a child of it. Its
    // handle is new, so the noted one is replaced.
    TakeFocus();
    if (bar.IsAlive() && IsOwnerOf(::GetFocus())) {
        before.window = ::GetFocus();
        before.GoOn();
    }
}

LRESULT CZynToolbarButton::SetOnGlass(BOOL on)
{
    // The value is kept even without a window, so RenewWindow can pass it to the next one.
    m_bOnGlass = on;
    HWND window = GetHwnd();
    return window ? ::SendMessageW(window, ZYLM_ONSETCONTROLAERO, on, 0) : 0;
}

CFrameWnd* CZynToolbarButton::QueryHostFrame(CWnd* window, double*) const
{
    // The active library frame comes first, then the one around the given window, then the main
    // window's. If none of them is a library frame the result is null.
    CZynLibraryFrame* frame = CZynLibraryFrame::GetActive();
    if (!frame && window)
        frame = CZynLibraryFrame::Of(window->GetTopLevelFrame());
    if (!frame)
        frame = CZynLibraryFrame::Of(AfxGetMainWnd());
    return frame ? frame->GetFrameWnd() : nullptr;
}

BOOL CZynToolbarButton::IsOnDockedToolbar() const
{
    auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, m_pWndParent);
    return bar && (bar->GetParentDockBar() || DYNAMIC_DOWNCAST(CFrameWnd, bar->GetParent()));
}

BOOL CZynToolbarButton::IsCustomizing() const
{
    return CZynToolBar::m_bCustomizeMode || m_bParentCustomizing;
}

BOOL CZynToolbarButton::IsHighlighted() const
{
    auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, m_pWndParent);
    return bar && bar->IsButtonHighlighted(bar->ButtonToIndex(this));
}

BOOL CZynToolbarButton::CanBeCustomized() const
{
    return !m_bCustomizationLocked && !IsReservedCommand(m_nID) &&
           !CZynToolBar::m_lstNonCustomizableCommands.Find(m_nID);
}

// --- What is told of it

BOOL CZynToolbarButton::GetKeyboardShortcut(CString& text) const
{
    // The accelerators of the host frame are tried first, then those of its active child.
    // GetActiveFrame returns the frame itself when there is no active child, and the comparison
    // avoids searching it twice.
    CFrameWnd* frame = QueryHostFrame(m_pWndParent);
    if (!frame || !HasCommand())
        return FALSE;
    if (CZynKeyboardManager::FindDefaultAccelerator(m_nID, text, frame))
        return TRUE;
    CFrameWnd* active = frame->GetActiveFrame();
    return active && active != frame && CZynKeyboardManager::FindDefaultAccelerator(m_nID, text, active);
}

BOOL CZynToolbarButton::GetCustomDescription(CString& text) const
{
    if (!(SystemInfo().m_dwCustomTexts & 1) || m_strDescription.IsEmpty())
        return FALSE;
    text = m_strDescription;
    return TRUE;
}

BOOL CZynToolbarButton::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
    data = CZynAccessibilityData();
    auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, m_pWndParent);

    CString name;
    // The name comes from the first source that has one: the custom description, the button's
    // text, the command's tooltip, then the tooltip from the frame.
    if (!GetCustomDescription(name))
        name = m_strText.IsEmpty() ? CZynCommonTools::LoadTooltipText(m_nID) : m_strText;
    if (name.IsEmpty() && bar)
        bar->GetButtonTooltipFromFrame(this, name);
    if (int tab = name.Find(u'\t'); tab >= 0)
        name = name.Left(tab);
    GetUILanguageManager()->TranslateString(name, GetTextCategory(), this);

    data.m_strDefaultAction = u"Press";
    if (m_nID != 0 && m_nID < 0xFFFFFF88 && bar && bar->GetMessageString(m_nID, data.m_strDescription))
        GetUILanguageManager()->TranslateString(data.m_strDescription, CZynUILanguageManager::MessageString);

    // The mnemonic has to be found while the ampersands are still in the name, which is why they
    // are removed only afterwards. "Save &As" gives "A"; an ampersand at the very end counts as
    // none.
    int mark = name.Find(u'&');
    if (SystemInfo().m_bShortcutFromMnemonic && mark >= 0 && mark < name.GetLength() - 1)
        data.m_strKeyboardShortcut = name[mark + 1];
    else if (!GetKeyboardShortcut(data.m_strKeyboardShortcut) && bar && !IsOfClass(bar, "CZynPopupMenuBar")) {
        if (UINT character = bar->GetMnemonic(this))
            data.m_strKeyboardShortcut.Format(u"Alt+%c", character);
    }
    CZynCommonTools::RemoveAmpersands(name);
    data.m_strName = name;

    data.m_nRole = ROLE_SYSTEM_PUSHBUTTON;
    data.m_bHit = TRUE;
    data.m_nState = STATE_SYSTEM_FOCUSABLE | (IsChecked() ? STATE_SYSTEM_CHECKED : 0) |
                    (IsDisabled() ? STATE_SYSTEM_UNAVAILABLE : 0) |
                    (IsPressed() ? STATE_SYSTEM_PRESSED : STATE_SYSTEM_HOTTRACKED);
    // Invisible replaces all other states instead of joining them; the label's version compares
    // against exactly this value.
    if (m_bHiddenByLayout || !m_bVisible || (bar && !bar->IsVisible() && !IsOfClass(bar, "CZynDropDownToolBar")))
        data.m_nState = STATE_SYSTEM_INVISIBLE;

    // The rectangle stays in the bar's client coordinates when no window is given.
    data.m_rect = m_rect;
    if (AfxGetSafeHwnd(window))
        window->ClientToScreen(data.m_rect);
    return TRUE;
}

// One matching word is enough, in any letter case. The result doesn't tell of a match: TRUE means
// that the results are full and the search can stop.
BOOL CZynToolbarButton::MatchesSearch(const CStringArray& words, SearchResults& results, const CString& prefix,
                                      int maximum)
{
    CString text;
    GetText(text);
    text.MakeLower();
    for (int i = 0; i < words.GetSize(); i++) {
        CString word = words[i];
        word.MakeLower();
        if (!word.IsEmpty() && text.Find(word) >= 0)
            return AddToSearchResults(prefix, results, maximum);
    }
    return FALSE;
}

BOOL CZynToolbarButton::AddToSearchResults(const CString& prefix, SearchResults& results, int maximum)
{
    // These commands would mean nothing in a list of results. They return FALSE, so the search
    // goes on.
    if (m_nID == 0 || m_nID == UINT(-1) || IsReservedCommand(m_nID) || m_nID == SystemInfo().m_nUserToolsEntryCmd)
        return FALSE;
    CString text;
    GetText(text);
    results.Add(new CZynRibbonButton(m_nID, prefix + text));
    // With a maximum of 5, the first four additions return FALSE and the fifth TRUE.
    return results.GetSize() >= maximum;
}

BOOL CZynToolbarButton::ExportToMenuButton(CZynToolbarMenuButton& button) const
{
    // The menu button gets the tooltip text only when this button has no text of its own and the
    // command has one to load.
    if (m_strText.IsEmpty() && m_nID != 0) {
        CString text = CZynCommonTools::LoadTooltipText(m_nID);
        if (!text.IsEmpty())
            button.m_strText = text;
    }
    return TRUE;
}

BOOL CZynToolbarButton::ShowCommandContent(BOOL& cancelled)
{
    if (!CZynToolBar::m_Options.m_bContentDialogs || !CZynToolBar::m_lstContentCommands.Find(m_nID))
        return FALSE;
    // This button tries its own dialog first only when its window is hidden or the option demands
    // it. Otherwise, or if that shows nothing, the other buttons of the command are asked in turn
    // until one shows a dialog. On FALSE, cancelled has not been set.
    const BOOL isOwnWanted =
        IsWindowHidden() || (CZynToolBar::m_Options.m_dwContentOptions & CZynToolBar::AlwaysOwnContent);
    if (isOwnWanted && ShowContentDialog(cancelled))
        return TRUE;
    CObList buttons;
    CZynToolBar::GetCommandButtons(m_nID, buttons);
    for (POSITION pos = buttons.GetHeadPosition(); pos;) {
        auto* other = static_cast<CZynToolbarButton*>(buttons.GetNext(pos));
        if (other == this)
            continue;
        // The flag tells the other button that it is asked on behalf of this one;
        // ShowContentDialog uses it up.
        other->m_bShowSharedContent = m_bShareContent;
        if (other->ShowContentDialog(cancelled))
            return TRUE;
    }
    return FALSE;
}

BOOL CZynToolbarButton::ShowContentDialog(BOOL& cancelled)
{
    // The flag is cleared even when no dialog opens, so it counts for a single call.
    const BOOL isShared = std::exchange(m_bShowSharedContent, FALSE);
    const BOOL isSharedOnly = (CZynToolBar::m_Options.m_dwContentOptions & CZynToolBar::SharedContentOnly) != 0;
    if (!HasContentDialog() || m_pContentDlg || (isSharedOnly && !isShared))
        return FALSE;
    CString texts, prompt, title = m_strText;
    // The string resource holds the prompt and the title, parted by a line break: "Opens a file"
    // and "Open". The button's own text goes before that title, and with neither the prompt serves
    // as title.
    texts.LoadString(m_nID);
    AfxExtractSubString(prompt, texts, 0);
    if (title.IsEmpty() && !AfxExtractSubString(title, texts, 1))
        title = prompt;
    GetUILanguageManager()->TranslateString(prompt, CZynUILanguageManager::MessageString);
    GetUILanguageManager()->TranslateString(title, CZynUILanguageManager::CommandLabel, this);
    CZynCommonTools::RemoveAmpersands(title);
    // A prompt that only repeats the title is left out.
    CZynToolbarButtonContentDlg dialog(*this, prompt == title ? CString() : prompt, title);
    // From here on no member may be used; the result is made from the dialog's answer alone.
    cancelled = dialog.DoModal() != IDOK; // the button may be gone by now
    return TRUE;
}

// --- The label

CZynToolbarLabel::CZynToolbarLabel(UINT id, LPCTSTR text)
{
    // The id is set here and not passed to the base constructor, which would look up or register
    // an image for the command.
    m_nID = id;
    m_strText = text;
    m_bText = TRUE;
}

void CZynToolbarLabel::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL horz, BOOL, BOOL, BOOL, BOOL)
{
    UINT style = m_nStyle;
    // The disabled bit is taken off only while drawing, so the label looks normal but still counts
    // as disabled afterwards.
    m_nStyle &= ~Disabled;
    CZynToolbarButton::OnDraw(dc, rect, nullptr, horz, FALSE, FALSE, FALSE, FALSE);
    m_nStyle = style;
}

CSize CZynToolbarLabel::OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz)
{
    // Without the image flag the base measures the text alone. A label with no text takes no room
    // at all.
    m_bImage = FALSE;
    return m_strText.IsEmpty() ? CSize(0, 0) : CZynToolbarButton::OnCalculateSize(dc, defaultSize, horz);
}

BOOL CZynToolbarLabel::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
    // The base fills in everything first, and the lines below replace the name, action, role and
    // state. Its description and shortcut stay.
    CZynToolbarButton::FillAccessibilityData(window, data);
    CString name = m_strText;
    GetUILanguageManager()->TranslateString(name, CZynUILanguageManager::CommandLabel, this);
    CZynCommonTools::RemoveAmpersands(name);
    data.m_strName = name;
    data.m_strDefaultAction.Empty();
    data.m_nRole = ROLE_SYSTEM_STATICTEXT;
    // A hidden label stays reported as invisible; otherwise it is read-only and can't take the
    // focus.
    if (data.m_nState != STATE_SYSTEM_INVISIBLE)
        data.m_nState = STATE_SYSTEM_READONLY;
    return TRUE;
}
