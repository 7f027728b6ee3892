/*
 * Builds a task dialog from child windows and lays them out itself. Setters fill texts, items and
 * flags; OnInitDialog makes controls of them, and RecalcLayout places these from top to bottom,
 * fits the window and tells the scroll dialog how large the content is. Clicks, Enter and the
 * messages that programs send meet in ClickItem, where a handler decides whether the dialog stays
 * open. The state lives in members rather than in the controls, so it can be set before there is a
 * window and written out as text.
 */
#include "dialogs/ZynTaskDialog.h"

#include <algorithm>

#include "core/ZynClipboard.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynResourceScope.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "platform/controls/CommonControls.h"
#include "resources/dialogs/Ids.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT_PTR CountTimer = 1001;
constexpr UINT CountInterval = 200;   // in milliseconds
// The progress bar takes this one, the expand button and the check box the next two, and radio
// buttons those from 2011 on.
constexpr UINT FirstControlId = 2001; // of what has no id that the dialog manager must know

// The order here is the order in which the buttons appear, whatever the order of the flags.
const struct {
    int flag, id;
    LPCTSTR text;
} CommonButtons[] = {{TDCBF_OK_BUTTON, IDOK, u"OK"},           {TDCBF_YES_BUTTON, IDYES, u"&Yes"},
                     {TDCBF_NO_BUTTON, IDNO, u"&No"},          {TDCBF_CANCEL_BUTTON, IDCANCEL, u"Cancel"},
                     {TDCBF_RETRY_BUTTON, IDRETRY, u"&Retry"}, {TDCBF_CLOSE_BUTTON, IDCLOSE, u"&Close"}};

}

IMPLEMENT_DYNAMIC(CZynTaskDialog, CZynScrollDialog)

BEGIN_MESSAGE_MAP(CZynTaskDialog, CZynScrollDialog)
ON_WM_PAINT()
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynTaskDialog::OnChangeVisualManager)
END_MESSAGE_MAP()

CZynTaskDialog::CZynTaskDialog(LPCTSTR content, LPCTSTR mainInstruction, LPCTSTR title, int commonButtons, int flags,
                               LPCTSTR footer, CWnd* parentWnd)
    : CZynScrollDialog(IDD_MESSAGE_BOX, parentWnd), m_strTitle(title), m_nFlags(flags),
      m_bVerificationChecked((flags & TDF_VERIFICATION_FLAG_CHECKED) != 0),
      m_bExpanded((flags & TDF_EXPANDED_BY_DEFAULT) != 0)
{
    m_bPreferLibraryResources = TRUE;
    m_MainInstruction.str = ShortenTitle(mainInstruction);
    m_Content.str = content;
    m_Footer.str = footer;
    SetCommonButtons(commonButtons);
    m_Support.FollowTheme();
}

CZynTaskDialog::~CZynTaskDialog()
{
    // Both are copies made by CopyIcon, so they belong to the dialog.
    for (HICON icon : {m_hMainIcon, m_hFooterIcon})
        if (icon)
            ::DestroyIcon(icon);
}

CString CZynTaskDialog::ShortenTitle(const CString& str)
{
    // 255 characters pass unchanged; from 256 on, 252 and three dots remain, which makes 255
    // again.
    return str.GetLength() >= 256 ? str.Left(252) + u"..." : str;
}

CString CZynTaskDialog::PlainText(const CString& str)
{
    CZynHyperlinkText text;
    text.SetText(str);
    return text.GetPlainText();
}

// --- What it shows

void CZynTaskDialog::SetCommonButtons(int buttons, int disabled, int shield)
{
    // This removes buttons from AddPushButton too, so those have to be added after this call. The
    // constructor calls it as well.
    std::erase_if(m_arItems, [](const Item& item) { return item.kind == PushButton; });
    for (const auto& button : CommonButtons) {
        if (!(buttons & button.flag))
            continue;
        CString text = button.text;
        GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::CommandLabel);
        // disabled and shield are masks of the same flags as buttons. The window is made later, by
        // CreateButton.
        m_arItems.push_back(
            {PushButton, button.id, text, CString(), !(disabled & button.flag), (shield & button.flag) != 0, nullptr});
    }
}

// An item added while the dialog is open has no window, and the layout passes over it until
// CreateControls runs again. Adding may also move the items in memory, so pointers to them don't
// outlast it.
void CZynTaskDialog::AddPushButton(int id, LPCTSTR text, BOOL enabled)
{
    m_arItems.push_back({PushButton, id, text, CString(), enabled, FALSE, nullptr});
}

void CZynTaskDialog::AddCommandLink(int id, LPCTSTR text, LPCTSTR note, BOOL enabled, BOOL shield)
{
    m_arItems.push_back({CommandLink, id, text, note, enabled, shield, nullptr});
}

void CZynTaskDialog::AddRadioButton(int id, LPCTSTR text, BOOL enabled)
{
    m_arItems.push_back({RadioButton, id, text, CString(), enabled, FALSE, nullptr});
}

// Takes effect when LoadIcons runs, and only as long as no icon handle has been set.
void CZynTaskDialog::SetMainIcon(UINT_PTR standardIcon)
{
    m_nMainIcon = standardIcon;
}

void CZynTaskDialog::SetMainIcon(HICON icon)
{
    // Keeps LoadIcons from replacing this icon by a standard one.
    m_nFlags |= TDF_USE_HICON_MAIN;
    // The caller keeps its icon, since only a copy is stored. Null leaves the dialog without a
    // main icon.
    if (HICON old = std::exchange(m_hMainIcon, icon ? ::CopyIcon(icon) : nullptr))
        ::DestroyIcon(old);
}

void CZynTaskDialog::SetFooterIcon(UINT_PTR standardIcon)
{
    m_nFooterIcon = standardIcon;
}

// Must be called before the dialog is shown, since the expand button is only made if there is a
// text. Null labels get the standard wording.
void CZynTaskDialog::SetExpandedInformation(LPCTSTR text, LPCTSTR collapsed, LPCTSTR expanded)
{
    m_Expanded.str = text;
    m_strCollapsedLabel = collapsed ? collapsed : u"See details";
    m_strExpandedLabel = expanded ? expanded : u"Hide details";
}

void CZynTaskDialog::SetProgressRange(int min, int max)
{
    // Stored in any case, so that CreateControls can apply it to a bar that doesn't exist yet.
    // Position and state work the same way.
    m_nProgressMin = min;
    m_nProgressMax = max;
    if (m_wndProgress.m_hWnd)
        m_wndProgress.SetRange32(min, max);
}

void CZynTaskDialog::SetProgressPos(int pos)
{
    m_nProgressPos = pos;
    if (m_wndProgress.m_hWnd)
        m_wndProgress.SetPos(pos);
}

void CZynTaskDialog::SetProgressState(int state)
{
    m_nProgressState = state;
    if (m_wndProgress.m_hWnd)
        m_wndProgress.SetState(state);
}

// Replaces the standard icons, at the start and after a change of DPI, when another size may be
// needed. An id of 0 leaves none. Icons given as handles are not touched.
void CZynTaskDialog::LoadIcons()
{
    auto load = [this](UINT_PTR id, BOOL large, HICON& icon) {
        if (icon)
            ::DestroyIcon(icon);
        icon = id ? ::CopyIcon(SystemInfo().GetStandardIcon(id, large)) : nullptr;
    };
    if (!(m_nFlags & TDF_USE_HICON_MAIN))
        load(m_nMainIcon, TRUE, m_hMainIcon);
    if (!(m_nFlags & TDF_USE_HICON_FOOTER))
        load(m_nFooterIcon, FALSE, m_hFooterIcon);
}

// --- Creation

BOOL CZynTaskDialog::OnInitDialog()
{
    CZynDpiContextScope dpi(this);
    if (!(m_nFlags & TDF_CAN_BE_MINIMIZED))
        ModifyStyle(WS_MINIMIZEBOX | WS_MAXIMIZEBOX, 0);
    SetWindowText(m_strTitle);
    // It can be left when that was asked for, when there is a button for it, and when nothing is to be decided.
    auto isAnswer = [](const Item& item) { return item.kind != RadioButton; };
    // Without a push button or command link there would be no answer at all, so OK is added.
    if (std::ranges::none_of(m_arItems, isAnswer)) {
        SetCommonButtons(TDCBF_OK_BUTTON);
        m_bOnlyOk = TRUE; // also when it is shown again
    }
    // An OK that was added for want of others may be cancelled, as there is nothing to decide. If
    // a command link joins it before the next showing, the count is 2 and that no longer holds.
    m_bCanCancel = (m_nFlags & TDF_ALLOW_DIALOG_CANCELLATION) || FindItem(IDCANCEL, FALSE) ||
                   (m_bOnlyOk && std::ranges::count_if(m_arItems, isAnswer) == 1);
    m_pCustomControl.reset(); // it went with its window
    LoadIcons();
    CreateControls();
    // Measures the content from the template. RecalcLayout has to follow, as it replaces this size
    // by that of the real layout.
    CZynScrollDialog::OnInitDialog();
    RecalcLayout();
    CenterWindow();

    if (!m_bCanCancel) {
        if (CMenu* menu = GetSystemMenu(FALSE))
            menu->EnableMenuItem(SC_CLOSE, MF_BYCOMMAND | MF_GRAYED);
        m_Support.UpdateCaption(TRUE, TRUE);
    }
    if (m_nFlags & TDF_CALLBACK_TIMER)
        SetTimer(CountTimer, CountInterval, nullptr);
    // The focus goes to the chosen radio button, else to the default button, else to the first
    // enabled command link, else to the first enabled push button.
    Item* focus = m_nRadioId ? FindItem(m_nRadioId, TRUE) : nullptr;
    if (!focus)
        focus = m_nDefaultId ? FindItem(m_nDefaultId, FALSE) : nullptr;
    for (Kind kind : {CommandLink, PushButton})
        for (Item& item : m_arItems)
            if (!focus && item.kind == kind && item.bEnabled)
                focus = &item;
    // OnCreated may close the dialog, so the handle is checked before any member is used.
    const HWND hwnd = m_hWnd;
    OnCreated();
    // If the check box has the focus by now, it keeps it.
    if (::IsWindow(hwnd) && focus && focus->pButton && ::GetFocus() != m_btnVerification.m_hWnd)
        focus->pButton->SetFocus();
    // FALSE tells the dialog manager that the focus has been set here.
    return FALSE;
}

void CZynTaskDialog::CreateControls()
{
    if (HasProgress()) {
        const BOOL marquee = (m_nFlags & TDF_SHOW_MARQUEE_PROGRESS_BAR) != 0;
        // The controls start with an empty or provisional rectangle; RecalcLayout gives them their
        // place.
        m_wndProgress.Create(WS_CHILD | WS_VISIBLE | (marquee ? PBS_MARQUEE : 0), CRect(0, 0, 0, 0), this,
                             FirstControlId);
        m_wndProgress.SetRange32(m_nProgressMin, m_nProgressMax);
        m_wndProgress.SetPos(m_nProgressPos);
        m_wndProgress.SetState(m_nProgressState);
        if (marquee)
            m_wndProgress.SetMarquee(TRUE, 30);
    }
    // In the order in which Tab goes through them
    for (Kind kind : {RadioButton, CommandLink})
        for (Item& item : m_arItems)
            if (item.kind == kind)
                CreateButton(item);
    if (Item* chosen = FindItem(m_nRadioId, TRUE))
        chosen->pButton->SetCheck(BST_CHECKED); // beside the others, which Tab now passes
    CFont* font = CZynCommonTools::GetRegularFont(this);
    auto create = [&](CZynButton& button, const CString& text, DWORD style, UINT id) {
        // WS_GROUP makes each of these a group of its own, so arrow keys don't wander from one to
        // the other.
        button.Create(text, WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_GROUP | style, CRect(0, 0, 0, 0), this, id);
        button.SetFont(font);
        button.useTheme = m_Support.IsThemedLook();
    };
    // A control is only made if there is a text for it. Elsewhere its m_hWnd tells whether it
    // exists.
    if (!m_Expanded.str.IsEmpty()) {
        create(m_btnExpand, m_bExpanded ? m_strExpandedLabel : m_strCollapsedLabel, BS_AUTOCHECKBOX,
               FirstControlId + 1);
        m_btnExpand.expandoLook = TRUE;
        m_btnExpand.SetCheck(m_bExpanded);
    }
    if (!m_strVerification.IsEmpty()) {
        create(m_btnVerification, m_strVerification, BS_AUTOCHECKBOX, FirstControlId + 2);
        m_btnVerification.SetCheck(m_bVerificationChecked);
    }
    for (Item& item : m_arItems)
        if (item.kind == PushButton)
            CreateButton(item);
    if (m_nDefaultId)
        SendMessage(DM_SETDEFID, WPARAM(m_nDefaultId)); // for Enter, whatever has the focus
}

void CZynTaskDialog::CreateButton(Item& item)
{
    item.pButton = std::make_unique<CZynButton>();
    DWORD style = WS_CHILD | WS_VISIBLE | WS_TABSTOP;
    // std::ranges::find yields the first item of the kind, and only that one opens a group.
    if (&item == &*std::ranges::find(m_arItems, item.kind, &Item::kind))
        style |= WS_GROUP; // arrow keys stay among its kind
    UINT id = UINT(item.nId);
    switch (item.kind) {
    case RadioButton:
        style |= BS_RADIOBUTTON;
        // A radio button may have the same id as a push button, so its window gets one from its
        // place in the list: the item at index 2 gets 2013. Clicks are traced back by window, not
        // by this id.
        id = UINT(FirstControlId + 10 + (&item - m_arItems.data()));
        break;
    case CommandLink: style |= BS_COMMANDLINK; break;
    case PushButton:
        if (item.nId == m_nDefaultId)
            style |= BS_DEFPUSHBUTTON;
    }
    // A provisional size; the layout sets the real one.
    item.pButton->Create(item.strText, style, CRect(0, 0, 100, 20), this, id);
    item.pButton->SetFont(CZynCommonTools::GetRegularFont(this));
    item.pButton->useTheme = m_Support.IsThemedLook();
    item.pButton->EnableWindow(item.bEnabled);
    if (item.kind == CommandLink) {
        item.pButton->SetNote(item.strNote);
        if (item.bShield)
            item.pButton->SendMessage(BCM_SETSHIELD, 0, TRUE);
    }
}

// --- Layout: one below the other, as wide as the text is allowed to be

CZynTaskDialog::Metrics CZynTaskDialog::Measure()
{
    // In dialog units, which MapDialogRect turns into pixels by the dialog's font.
    CRect button(0, 0, 50, 14), margins(0, 0, 7, 7), space(0, 0, 10, 2);
    for (CRect* area : {&button, &margins, &space})
        ::MapDialogRect(m_hWnd, *area);
    Metrics m;
    m.margin = margins.right;
    m.space = space.Size();
    m.gap = 2 * space.bottom + CZynCommonTools::ScaleByDpi(4, this);
    m.button = button.Size();

    // The buttons' row may need more than the text.
    int buttons = 0;
    // Buttons without a window are left out, as they are when placed.
    for (const Item& item : m_arItems)
        if (item.kind == PushButton && item.pButton)
            buttons += GetButtonWidth(item, m) + m.gap;
    for (CZynButton* option : {&m_btnExpand, &m_btnVerification})
        if (option->m_hWnd)
            m.options = std::max<int>(m.options, option->SizeToContent(TRUE).cx + m.space.cx);
    // With a content width of 360 pixels, buttons of 300 and options of 120 need 420, so the row
    // decides; the margins on both sides are added to that.
    m.width = std::max(CZynCommonTools::ScaleByDpi(m_nContentWidth, this), buttons + m.options) + 2 * m.margin;
    return m;
}

int CZynTaskDialog::GetButtonWidth(const Item& item, const Metrics& m)
{
    // No button is narrower than the standard width; a longer label widens only its own.
    return std::max<int>(m.button.cx, item.pButton->SizeToContent(TRUE).cx + m.margin);
}

void CZynTaskDialog::PlaceText(Text& text, int id, LayoutColumn& column, CFont* textFont)
{
    // An empty text takes no room. Its control is only hidden, so that it can come back with a
    // later text.
    if (text.str.IsEmpty()) {
        if (text.ctrl.m_hWnd)
            text.ctrl.ShowWindow(SW_HIDE);
        return;
    }
    CClientDC dc(this);
    CZynFontSelector font(dc, textFont);
    CZynHyperlinkText measured;
    measured.SetText(text.str);
    // Measures the text broken to the column's width without showing it; 10000 is merely ample
    // height. Font and width must be those the control gets, or lines would be cut.
    const CRect rect = column.Add(measured.Draw(&dc, CRect(0, 0, column.GetWidth(), 10000), TRUE).cy + 2);
    // Made when there is first something to show, and only moved from then on.
    if (!text.ctrl.m_hWnd) {
        text.ctrl.Create(text.str, WS_CHILD | WS_VISIBLE | SS_NOTIFY, rect, this, UINT(id));
        text.ctrl.m_bVisualManagerStyle = m_Support.IsThemedLook();
    }
    // Only a text with links can be reached by Tab.
    text.ctrl.ModifyStyle(WS_TABSTOP, text.ctrl.GetLinkCount() > 0 ? WS_TABSTOP : 0);
    text.ctrl.SetFont(textFont);
    text.ctrl.SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                           SWP_NOZORDER | SWP_NOACTIVATE | SWP_SHOWWINDOW);
}

void CZynTaskDialog::PlaceExpanded(LayoutColumn& column)
{
    // A collapsed text keeps its control but takes no room in the column.
    if (m_bExpanded)
        PlaceText(m_Expanded, ExpandedText, column, CZynCommonTools::GetRegularFont(this));
    else if (m_Expanded.ctrl.m_hWnd)
        m_Expanded.ctrl.ShowWindow(SW_HIDE);
}

// Its height. A text that is wider takes several lines.
static int FitRadioButton(CZynButton& button, int width)
{
    const CSize line = button.SizeToContent(TRUE);
    // BS_MULTILINE is also taken off again, for when a later layout has room for a single line.
    const BOOL breaks = line.cx > width;
    button.ModifyStyle(breaks ? 0 : BS_MULTILINE, breaks ? BS_MULTILINE : 0);
    if (!breaks)
        return line.cy;
    CString text;
    button.GetWindowText(text);
    CClientDC dc(&button);
    CZynFontSelector font(dc, button.GetFont());
    CRect whole(0, 0, 0, 0);
    dc.DrawText(text, whole, DT_CALCRECT | DT_SINGLELINE);
    // What the button needs beyond its text is the circle and its distance. If the button is 420
    // wide and its text 400, that is 20, so a width of 300 leaves 280 for the text.
    CRect block(0, 0, width - (line.cx - whole.Width()), 0); // beside the circle
    dc.DrawText(text, block, DT_CALCRECT | DT_WORDBREAK);
    // Only the text's part of the height is exchanged: a button of 17 with a line of 15 that
    // breaks into 30 becomes 32 high.
    return line.cy + block.Height() - whole.Height();
}

void CZynTaskDialog::PlaceItems(Kind kind, LayoutColumn& column)
{
    // A copy, so that the items can stand closer together than the other parts of the column.
    LayoutColumn items = column;
    items.gap = CZynCommonTools::ScaleByDpi(4, this);
    for (Item& item : m_arItems) {
        if (item.kind != kind || !item.pButton)
            continue;
        // The width has to be right before the height is asked for, because the text breaks by it.
        // The height of 60 is provisional.
        item.pButton->MoveWindow(items.left, items.y, items.GetWidth(), CZynCommonTools::ScaleByDpi(60, this));
        const int height = kind == CommandLink ? item.pButton->GetContentHeight() + CZynCommonTools::ScaleByDpi(8, this)
                                               : FitRadioButton(*item.pButton, items.GetWidth());
        item.pButton->MoveWindow(items.Add(height));
    }
    // If there was no item of this kind, the column stays as it was and no gap is left.
    if (items.y != column.y)
        column.y = items.y + column.gap / 2;
}

LRESULT CZynTaskDialog::OnChangeVisualManager(WPARAM, LPARAM)
{
    // The default handling comes first; the heading's colour is then taken from the theme now in
    // force.
    const LRESULT result = Default();
    m_MainInstruction.ctrl.m_clrText = Theme().GetMainInstructionColor(this);
    return result;
}

void CZynTaskDialog::RecalcLayout()
{
    CZynDpiContextScope dpi(this);
    // The controls are placed in content coordinates, which equal client coordinates only at the
    // origin.
    ScrollTo(CPoint(0, 0));
    const Metrics m = Measure();
    // Each step returns where the next begins: the content ends at the band of the buttons, and
    // below them comes the footer. Buttons and footer together form the footer area.
    const int band = PlaceContent(m);
    const int bottom = PlaceFooter(m, PlaceButtons(m, band));
    SetFooterArea(CRect(0, band, m.width, bottom), FALSE);
    // Comes after placing, since the height is only known then.
    FitWindow(CSize(m.width, bottom));
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}

int CZynTaskDialog::PlaceContent(const Metrics& m)
{
    LayoutColumn column{m.margin, m.width - m.margin, m.margin, m.gap};
    m_rectMainIcon.SetRectEmpty();
    if (m_hMainIcon) {
        m_rectMainIcon = CRect(CPoint(column.left, column.y), CZynCommonTools::GetIconSize(m_hMainIcon));
        // All that follows stands to the right of the icon, not below it.
        column.left = m_rectMainIcon.right + m.space.cx;
    }
    PlaceText(m_MainInstruction, MainInstructionText, column, CZynCommonTools::GetLargeFont(this));
    m_MainInstruction.ctrl.m_clrText = Theme().GetMainInstructionColor(this);
    PlaceText(m_Content, ContentText, column, CZynCommonTools::GetRegularFont(this));
    if (!ExpandsInFooter())
        PlaceExpanded(column);
    if (m_wndProgress.m_hWnd)
        m_wndProgress.MoveWindow(column.Add(CZynCommonTools::ScaleByDpi(15, this)));
    PlaceItems(RadioButton, column);
    PlaceItems(CommandLink, column);
    CSize customSize(0, 0);
    if (GetCustomControlSize(customSize, column.GetWidth())) {
        // The column gives the place and moves on by the height, but the control keeps the width
        // it asked for.
        const CRect rect(column.Add(customSize.cy).TopLeft(), customSize);
        // Created with the first layout and only moved by later ones.
        if (!m_pCustomControl)
            m_pCustomControl.reset(CreateCustomControl(rect));
        else
            m_pCustomControl->MoveWindow(rect);
    }
    // An icon may reach further down than the text beside it.
    return std::max<int>(column.y, m_rectMainIcon.bottom + m.gap);
}

// Options on the left, buttons on the right
int CZynTaskDialog::PlaceButtons(const Metrics& m, int y)
{
    const int top = y + m.margin;
    LayoutColumn options{m.margin, m.margin + m.options, top, m.space.cy};
    for (CZynButton* option : {&m_btnExpand, &m_btnVerification})
        if (option->m_hWnd)
            option->MoveWindow(
                options.Add(std::max<int>(option->SizeToContent(TRUE).cy, CZynCommonTools::ScaleByDpi(18, this))));
    // Takes off the space after the last option. Without options this would lie above top, and top
    // is used.
    int bottom = std::max<int>(top, options.y - m.space.cy);
    int right = m.width - m.margin;
    // Placed from the right edge, beginning with the last, so that they read from left to right in
    // the order of the list.
    for (auto item = m_arItems.rbegin(); item != m_arItems.rend(); ++item) {
        if (item->kind != PushButton || !item->pButton)
            continue;
        const int width = GetButtonWidth(*item, m);
        item->pButton->MoveWindow(right - width, top, width, m.button.cy);
        right -= width + m.gap;
        bottom = std::max<int>(bottom, top + m.button.cy);
    }
    return bottom > top ? bottom + m.margin : y; // command links may be all there is
}

int CZynTaskDialog::PlaceFooter(const Metrics& m, int y)
{
    const int top = y + m.margin;
    LayoutColumn column{m.margin, m.width - m.margin, top, m.gap};
    m_rectFooterIcon.SetRectEmpty();
    // Without a footer text its icon isn't shown either.
    if (m_hFooterIcon && !m_Footer.str.IsEmpty()) {
        m_rectFooterIcon = CRect(CPoint(column.left, top), CZynCommonTools::GetIconSize(m_hFooterIcon));
        column.left = m_rectFooterIcon.right + m.gap;
    }
    PlaceText(m_Footer, FooterText, column, CZynCommonTools::GetRegularFont(this));
    if (!m_rectFooterIcon.IsRectEmpty())
        column.y = std::max<int>(column.y, m_rectFooterIcon.bottom + m.gap);
    if (ExpandsInFooter())
        PlaceExpanded(column);
    // If nothing was placed, y is returned as it came and no line is drawn. Otherwise the gap
    // after the last part gives way to the margin.
    const BOOL hasFooter = column.y > top;
    m_nFooterLine = hasFooter ? y : -1;
    return hasFooter ? column.y - m.gap + m.margin : y;
}

// What the screen has no room for is scrolled.
void CZynTaskDialog::FitWindow(CSize content)
{
    const CRect work = CZynCommonTools::GetMonitorRectFromWindow(this);
    // First the content alone, then enlarged by the frame for the window's DPI.
    CRect window(CPoint(0, 0), content), place;
    CZynSystemInfo::AdjustWindowRectForDpi(window, GetStyle() | WS_CAPTION, FALSE, GetExStyle(),
                                           CZynCommonTools::GetDpiForWindow(this));
    // A window of 1200 on a screen of 1000 becomes 1000 high and gets a scroll bar. It is widened
    // by that bar, so the controls keep their full width.
    const BOOL scroll = window.Height() > work.Height();
    const int scrollBar = scroll ? CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL) : 0;
    ModifyStyle(scroll ? 0 : WS_VSCROLL, scroll ? WS_VSCROLL : 0, SWP_FRAMECHANGED);
    GetWindowRect(place);
    const int height = std::min<int>(window.Height(), work.Height());
    // Moved up only as far as needed: with a height of 800 on a screen from 0 to 1000, a top of
    // 500 becomes 200. The outer maximum keeps the caption on the screen.
    const int top = std::max<int>(work.top, std::min<int>(place.top, work.bottom - height));
    SetWindowPos(nullptr, place.left, top, window.Width() + scrollBar, height, SWP_NOZORDER | SWP_NOACTIVATE);
    // Must come last, because the scroll range is computed from the client area that the window
    // has now.
    SetContentSize(content);
}

void CZynTaskDialog::OnPaint()
{
    CZynPaintDC dc(this);
    CPoint offset;
    GetScrollOffset(offset);
    auto draw = [&](HICON icon, CRect rect) {
        // The rectangles are kept in content coordinates and shifted by the scroll position only
        // for drawing.
        rect.OffsetRect(-offset.x, -offset.y);
        if (!icon || rect.IsRectEmpty())
            return;
        const int saved = dc.SaveDC(); // soft edges aren't to lie on those of the last time
        // Limits the erasing to the icon's own rectangle.
        dc.IntersectClipRect(rect);
        OnEraseBkgnd(&dc);
        dc.RestoreDC(saved);
        ::DrawIconEx(dc.GetSafeHdc(), rect.left, rect.top, icon, rect.Width(), rect.Height(), 0, nullptr,
                     CZynCommonTools::GetDrawIconFlags(this));
    };
    draw(m_hMainIcon, m_rectMainIcon);
    draw(m_hFooterIcon, m_rectFooterIcon);
    if (m_nFooterLine >= 0) {
        CRect client;
        GetClientRect(client);
        const int y = m_nFooterLine - offset.y;
        Theme().DrawControlSeparator(&dc, this, CRect(0, y, client.right, y + 1), TRUE);
    }
}

// --- What the user does

CZynTaskDialog::Item* CZynTaskDialog::FindItem(int id, BOOL radio)
{
    // Radio buttons and answers are numbered separately, so an id alone doesn't identify an item.
    for (Item& item : m_arItems)
        if (item.nId == id && (item.kind == RadioButton) == (radio != FALSE))
            return &item;
    return nullptr;
}

CZynTaskDialog::Item* CZynTaskDialog::FindItem(HWND hwnd)
{
    for (Item& item : m_arItems)
        if (item.pButton && item.pButton->m_hWnd == hwnd)
            return &item;
    return nullptr;
}

void CZynTaskDialog::ClickItem(Item& item)
{
    if (item.kind == RadioButton) {
        ChooseRadioButton(item.nId);
        return;
    }
    // The handler may close or destroy the dialog, and the item with it. The handle and the id are
    // therefore taken beforehand.
    const HWND hwnd = m_hWnd;
    const int id = item.nId;
    // A handler that returns TRUE keeps the dialog open; otherwise it ends with the id as its
    // result.
    const BOOL stays = item.kind == CommandLink ? OnCommandLinkClicked(id) : OnButtonClicked(id);
    if (!stays && ::IsWindow(hwnd))
        EndDialog(id);
}

void CZynTaskDialog::ChooseRadioButton(int id)
{
    m_nRadioId = id;
    // The buttons have BS_RADIOBUTTON, not the automatic style, so checking one and clearing the
    // others is done here. That also works when a program does the choosing.
    for (Item& item : m_arItems)
        if (item.kind == RadioButton && item.pButton)
            item.pButton->SetCheck(item.nId == id);
    OnRadioButtonClicked(id);
}

void CZynTaskDialog::Expand(BOOL expanded)
{
    m_bExpanded = expanded;
    m_btnExpand.SetWindowText(expanded ? m_strExpandedLabel : m_strCollapsedLabel);
    // The handler is called after this, so it finds the dialog in its new size.
    RecalcLayout();
    OnExpandButtonClicked(expanded);
}

BOOL CZynTaskDialog::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (LOWORD(wParam) == ID_EDIT_COPY) {
        CopyToClipboard();
        return TRUE;
    }
    if (HIWORD(wParam) == BN_CLICKED) {
        const auto hwnd = HWND(lParam);
        // The test for null matters: a button that was never made has a null handle too, and Enter
        // or Escape would seem to come from it.
        if (hwnd && hwnd == m_btnExpand.m_hWnd) {
            Expand(!m_bExpanded);
            return TRUE;
        }
        if (hwnd && hwnd == m_btnVerification.m_hWnd) {
            m_bVerificationChecked = m_btnVerification.GetCheck() == BST_CHECKED;
            OnVerificationClicked(m_bVerificationChecked);
            return TRUE;
        }
        // Enter and Escape come without a window.
        Item* item = hwnd ? FindItem(hwnd) : FindItem(LOWORD(wParam), FALSE);
        if (item) {
            // A disabled answer does nothing, but the command counts as handled, so the base class
            // doesn't close the dialog on it.
            if (item->bEnabled)
                ClickItem(*item);
            return TRUE;
        }
        if (LOWORD(wParam) == IDOK)
            return TRUE; // there is no such answer
    }
    return CZynScrollDialog::OnCommand(wParam, lParam);
}

// Comes into play when there is no Cancel button. With one, OnCommand finds its item, and
// OnButtonClicked may keep the dialog open.
void CZynTaskDialog::OnCancel()
{
    if (m_bCanCancel)
        EndDialog(IDCANCEL);
}

BOOL CZynTaskDialog::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    // Every notification begins with NMHDR, so id and code can be read this way. The link's own
    // data are only used once both have shown that it comes from one of the texts.
    const auto* link = reinterpret_cast<const NMLINK*>(lParam);
    const UINT code = link->hdr.code;
    if (link->hdr.idFrom < MainInstructionText || link->hdr.idFrom > ExpandedText ||
        (code != UINT(NM_CLICK) && code != UINT(NM_RETURN)))
        return CZynScrollDialog::OnNotify(wParam, lParam, result);
    // A link without an address is reported by its id.
    OnHyperlinkClicked(link->item.szUrl[0] ? link->item.szUrl : link->item.szID);
    *result = 0;
    return TRUE;
}

BOOL CZynTaskDialog::PreTranslateMessage(MSG* msg)
{
    if (msg->message == WM_KEYDOWN) {
        const bool ctrl = ::GetKeyState(VK_CONTROL) < 0, shift = ::GetKeyState(VK_SHIFT) < 0;
        switch (msg->wParam) {
        case VK_F1:
            if (!ctrl) {
                OnHelp();
                return TRUE;
            }
            break;
        case VK_ESCAPE:
            // Swallowed here, before the dialog manager can make an IDCANCEL of it.
            if (!m_bCanCancel)
                return TRUE;
            break;
        case 'C':
        case VK_INSERT:
            // Ctrl+C and Ctrl+Insert copy the whole dialog as text. With Shift the key goes its
            // usual way.
            if (ctrl && !shift) {
                CopyToClipboard();
                return TRUE;
            }
        }
    }
    // Alt+F4 must not get past a dialog that can't be cancelled.
    if (msg->message == WM_SYSKEYDOWN && msg->wParam == VK_F4 && !m_bCanCancel)
        return TRUE;
    return CZynScrollDialog::PreTranslateMessage(msg);
}

// --- Messages that programs send to task dialogs

void CZynTaskDialog::SetElementText(int element, LPCTSTR chars, BOOL layout)
{
    // In the order of the TDE_ values, which serve as the index: content 0, expanded information
    // 1, footer 2, main instruction 3.
    Text* const texts[] = {&m_Content, &m_Expanded, &m_Footer, &m_MainInstruction};
    if (element < 0 || element >= int(std::size(texts)))
        return;
    Text& text = *texts[element];
    CString str = element == TDE_MAIN_INSTRUCTION ? ShortenTitle(chars) : CString(chars);
    // PlaceText treats an empty text as absent and would hide the control.
    if (element == TDE_EXPANDED_INFORMATION && str.IsEmpty() && !text.str.IsEmpty())
        str = u" "; // it keeps its place
    text.str = str;
    if (text.ctrl.m_hWnd)
        text.ctrl.SetWindowText(str);
    // Without a layout the control keeps its size, even if the new text is longer.
    if (layout)
        RecalcLayout();
}

LRESULT CZynTaskDialog::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    auto enable = [](Item* item, BOOL enabled) {
        if (!item)
            return;
        // Also kept in the item, so that it holds for a button not yet made and for ClickItem's
        // callers, which check it.
        item->bEnabled = enabled;
        if (item->pButton)
            item->pButton->EnableWindow(enabled);
    };
    Item* item;
    switch (message) {
    case TDM_CLICK_BUTTON:
        // Treated like a click by the user, handler included. A disabled button can't be clicked
        // this way either.
        if (item = FindItem(int(wParam), FALSE); item && item->bEnabled)
            ClickItem(*item);
        return 0;
    case TDM_CLICK_RADIO_BUTTON:
        if (item = FindItem(int(wParam), TRUE); item && item->bEnabled)
            ClickItem(*item);
        return 0;
    case TDM_ENABLE_BUTTON: enable(FindItem(int(wParam), FALSE), lParam != 0); return 0;
    case TDM_ENABLE_RADIO_BUTTON: enable(FindItem(int(wParam), TRUE), lParam != 0); return 0;
    case TDM_CLICK_VERIFICATION:
        if (m_btnVerification.m_hWnd && m_btnVerification.IsWindowEnabled()) {
            // Only state and picture change; OnVerificationClicked is not called for this.
            m_bVerificationChecked = wParam != 0;
            m_btnVerification.SetCheck(m_bVerificationChecked);
            if (lParam)
                m_btnVerification.SetFocus();
        }
        return 0;
    case TDM_SET_ELEMENT_TEXT:
    case TDM_UPDATE_ELEMENT_TEXT:
        // Both set the text, but only TDM_SET_ELEMENT_TEXT lays the dialog out anew.
        SetElementText(int(wParam), LPCTSTR(lParam), message == TDM_SET_ELEMENT_TEXT);
        return 0;
    case TDM_SET_BUTTON_ELEVATION_REQUIRED_STATE:
        // Only command links take a new shield here; for other items the message has no effect.
        if (item = FindItem(int(wParam), FALSE); item && item->kind == CommandLink) {
            item->bShield = lParam != 0;
            if (item->pButton)
                item->pButton->SendMessage(BCM_SETSHIELD, 0, item->bShield);
        }
        return 0;
    case WM_TIMER:
        if (wParam == CountTimer) {
            // Counts ticks, not real time: five of them make 1000, even if they came late. OnTimer
            // returns TRUE to start again from zero.
            m_nMilliseconds += CountInterval;
            if (OnTimer(m_nMilliseconds))
                m_nMilliseconds = 0;
            return 0;
        }
        break;
    case WM_DPICHANGED: {
        const HWND hwnd = m_hWnd;
        // The base class goes first, as it rescales the window and the controls. Icons and layout
        // then follow for the new DPI, provided the dialog still exists.
        const LRESULT result = CZynScrollDialog::WindowProc(message, wParam, lParam);
        if (::IsWindow(hwnd)) {
            LoadIcons();
            RecalcLayout();
            OnLayoutChanged();
        }
        return result;
    }
    }
    return CZynScrollDialog::WindowProc(message, wParam, lParam);
}

// --- As text

void CZynTaskDialog::GetAsText(CString& text)
{
    const CString end = u"\r\n";
    // Empty parts leave out their heading too. Link markup is reduced to the text that is seen.
    auto section = [&](LPCTSTR name, const CString& str) {
        if (!str.IsEmpty())
            text += CString(name) + end + PlainText(str) + end + end;
    };
    auto list = [&](LPCTSTR name, Kind kind) {
        CString lines;
        for (const Item& item : m_arItems) {
            if (item.kind != kind)
                continue;
            CString label = item.strText;
            if (kind == RadioButton) {
                // The chosen button appears as (*), the others as ( ), with their labels as they
                // were given.
                lines += (item.nId == m_nRadioId ? u"(*) " : u"( ) ") + label + end;
                continue;
            }
            if (kind == PushButton)
                label.Remove(u'&');
            lines += u"[" + label + u"]" + end;
        }
        if (!lines.IsEmpty())
            text += CString(name) + end + lines + end;
    };
    auto check = [&](LPCTSTR name, BOOL checked, const CString& labelText) {
        text += CString(name) + end + (checked ? u"[v] " : u"[ ] ") + labelText + end + end;
    };
    text = u"[Window Title]" + end + m_strTitle + end + end;
    section(u"[Main Instruction]", m_MainInstruction.str);
    section(u"[Content]", m_Content.str);
    // A marquee bar has no position to report.
    if (HasProgress() && !(m_nFlags & TDF_SHOW_MARQUEE_PROGRESS_BAR)) {
        CString line;
        line.Format(u"Position: %d. Range: %d - %d. State: %s", m_nProgressPos, m_nProgressMin, m_nProgressMax,
                    m_nProgressState == 2   ? u"error"
                    : m_nProgressState == 3 ? u"paused"
                                            : u"normal");
        text += u"[Progress]" + end + line + end + end;
    }
    list(u"[Radio Buttons]", RadioButton);
    list(u"[Command Controls]", CommandLink);
    if (!m_Expanded.str.IsEmpty())
        check(u"[Expand Button]", m_bExpanded, m_bExpanded ? m_strExpandedLabel : m_strCollapsedLabel);
    if (!m_strVerification.IsEmpty())
        check(u"[Verify Button]", m_bVerificationChecked, m_strVerification);
    list(u"[Common Buttons]", PushButton);
    section(u"[Footer]", m_Footer.str);
    section(u"[Expanded Information]", m_Expanded.str);
}

// The text is put together from the members, so it also holds what is collapsed or scrolled out of
// view.
BOOL CZynTaskDialog::CopyToClipboard()
{
    CString text;
    GetAsText(text);
    return CZynClipboard(m_hWnd).PutText(text);
}
