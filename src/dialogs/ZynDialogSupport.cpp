/*
 * Gives a dialog, form or property sheet its themed look, background, fonts, translation and
 * resizable layout. The owner's window passes its events here: OnCreate measures and prepares the
 * layout, FinishInit completes it once the controls exist, and OnDestroy lets go of what was made.
 * SubclassControl replaces system controls by library objects, which m_arThemedControls keeps
 * until then. Many methods walk the children through ForEachChild, which does nothing without a
 * window, so settings may be made early and applied again later. Window handles tie the layout and
 * the info tips to controls, so both must follow when a control is recreated.
 */
#include "dialogs/ZynDialogSupport.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <utility>

#include "controls/ZynButton.h"
#include "controls/ZynComboBox.h"
#include "controls/ZynEdit.h"
#include "controls/ZynGroup.h"
#include "controls/ZynListBox.h"
#include "controls/ZynTooltipFactory.h"
#include "core/WindowLists.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynDialogHost.h"
#include "core/ZynGestures.h"
#include "core/ZynMessages.h"
#include "core/ZynResourceData.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "dialogs/ControlsToCome.h"
#include "dialogs/ZynDialog.h"
#include "dialogs/ZynPropertySheet.h"
#include "frames/LostFocus.h"
#include "frames/ZynTitleBarAccessibleObject.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Which class takes over a control, by the name of its window class. The bits are those of m_dwControlTheming.
struct ControlClass {
    LPCTSTR window;
    // Also the index into OwnClasses, where the program's replacement for this kind is kept.
    int kind;
    UINT bit;
    // Kept as text and looked up when a control of this kind is first needed, unless the program
    // has set a class of its own.
    LPCSTR library;
};
const ControlClass controlClasses[] = {
    {u"Static", CZynDialogSupport::KindStatic, 0x0001, "CZynStatic"},
    {u"Button", CZynDialogSupport::KindButton, 0x0002, "CZynButton"},
    {u"Edit", CZynDialogSupport::KindEdit, 0x0004, "CZynEdit"},
    {u"ComboBox", CZynDialogSupport::KindComboBox, 0x0008, "CZynComboBox"},
    {u"ScrollBar", CZynDialogSupport::KindScrollBar, 0x0010, "CZynScrollBar"},
    {u"SysIPAddress32", CZynDialogSupport::KindIPAddress, 0x0020, "CZynIPAddressCtrl"},
    {u"msctls_progress32", CZynDialogSupport::KindProgress, 0x0040, "CZynProgressCtrl"},
    {u"msctls_trackbar32", CZynDialogSupport::KindSlider, 0x0080, "CZynSliderCtrl"},
    {u"ListBox", CZynDialogSupport::KindListBox, 0x0100, "CZynListBox"},
    {u"SysTreeView32", CZynDialogSupport::KindTree, 0x0200, "CZynTreeCtrl"},
    {u"SysListView32", CZynDialogSupport::KindList, 0x0400, "CZynListCtrl"},
    {u"msctls_updown32", CZynDialogSupport::KindSpin, 0x0800, "CZynSpinButtonCtrl"},
    {nullptr, CZynDialogSupport::KindGroup, 0x1000, "CZynGroup"}, // a button that frames others
};

// The bits of list box, tree and list together: 0x0100, 0x0200 and 0x0400.
constexpr UINT Lists = 0x0700;

std::array<CRuntimeClass*, CZynDialogSupport::KindCount>& OwnClasses()
{
    // Shared by all dialogs and null until SetControlClass fills a place. Being local to the
    // function, it is ready even for a call made during static initialization.
    static std::array<CRuntimeClass*, CZynDialogSupport::KindCount> classes{};
    return classes;
}

CString ClassName(HWND window)
{
    // Stays an empty string if the call fails, and then matches no row of the table. The limit of
    // 255 includes the final zero.
    char16_t name[256] = {};
    ::GetClassNameW(window, name, 255);
    return name;
}

bool IsGroupBox(HWND window)
{
    // The type is a number and not a set of flags, so the whole field is compared. Other button
    // types share single bits with BS_GROUPBOX.
    return (::GetWindowLongPtrW(window, GWL_STYLE) & BS_TYPEMASK) == BS_GROUPBOX;
}

const ControlClass* FindControlClass(HWND window)
{
    const CString name = ClassName(window);
    // Group boxes have the window class Button too. They are kept from the Button row and led to
    // the row without a name.
    const bool isGroup = name == u"Button" && IsGroupBox(window);
    const auto* known = std::ranges::find_if(controlClasses, [&](const ControlClass& each) {
        return each.window ? !isGroup && name == each.window : isGroup;
    });
    return known == std::end(controlClasses) ? nullptr : known;
}

void Copy(const CList<int, int>* source, std::vector<int>& target)
{
    // The first list that holds something wins. A later call without a list, such as the one in
    // OnInitDialog, or with another one leaves the ids as they are.
    if (!source || !target.empty())
        return;
    for (POSITION position = source->GetHeadPosition(); position;)
        target.push_back(source->GetNext(position));
}

bool Contains(const std::vector<int>& ids, HWND window)
{
    return std::find(ids.begin(), ids.end(), ::GetDlgCtrlID(window)) != ids.end();
}

int AtDpi(int value, UINT from, UINT to)
{
    // Rounds to the nearest whole number, halves upwards: 50 from 96 to 120 dpi gives 62.5 and so
    // 63. The dpi to convert from must not be 0.
    return int(std::floor(double(value) * to / from + 0.5));
}
}

BOOL CZynDialogHost::RestorePlacement(const WINDOWPLACEMENT* placement)
{
    CZynDialogSupport* support = GetDialogSupport();
    return support && support->SetPlacement(placement);
}

CZynDialogSupport::CZynDialogSupport(CWnd* owner) : m_pOwner(owner), m_Buttons(owner)
{
    WatchForLostFocus();
}

CZynDialogSupport::~CZynDialogSupport()
{
    CZynTooltipFactory::DeleteToolTip(m_pInfoToolTip);
    // OnDestroy does this and clears the pointer; here it is for an object that is still held. A
    // reference is given up rather than the object deleted, since a screen reader may hold
    // another.
    if (m_pAccessible)
        m_pAccessible->ExternalRelease();
}

void CZynDialogSupport::SetControlClass(ControlKind kind, CRuntimeClass* runtimeClass)
{
    // Counts for controls taken over from now on; existing ones keep their class.
    OwnClasses()[kind] = runtimeClass;
}

CZynDialogHost* CZynDialogSupport::GetHost() const
{
    return CZynDialogHost::Of(m_pOwner);
}

BOOL CZynDialogSupport::IsSheet() const
{
    return IsOfClass(m_pOwner, "CPropertySheet");
}

// The children as they are now: what an action does may change them.
void CZynDialogSupport::ForEachChild(const std::function<void(HWND)>& action) const
{
    if (!m_pOwner->GetSafeHwnd())
        return;
    std::vector<HWND> children;
    // Direct children only, from the top of the Z order down. LoadDynamicLayout relies on this
    // order to match its records.
    for (HWND child = ::GetWindow(m_pOwner->m_hWnd, GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT))
        children.push_back(child);
    for (HWND child : children)
        if (::IsWindow(child))
            action(child);
}

// --- Controls of the library in place of the system's

// Lists and trees of the system are always light.
BOOL CZynDialogSupport::IsControlKindThemed(UINT kindBit)
{
    // A dark theme adds the three list kinds even where the setting leaves them out.
    const UINT kinds = SystemInfo().m_dwControlTheming | (Theme().IsDarkTheme() ? Lists : 0);
    return (kinds & kindBit) != 0;
}

CWnd* CZynDialogSupport::CreateThemedControl(int kind, UINT kindBit)
{
    if (!IsControlKindThemed(kindBit))
        return nullptr;
    // A class set by the program goes first; the table supplies the library's only if there is
    // none.
    CRuntimeClass* type = OwnClasses()[kind];
    for (const ControlClass& known : controlClasses)
        if (!type && known.kind == kind)
            type = CZynCommonTools::FindRuntimeClass(known.library);
    CObject* object = type ? type->CreateObject() : nullptr;
    // A class may turn out not to be a window. Its object is then deleted and the caller gets
    // null, which leaves the system's control in place. Otherwise the caller owns the result.
    auto* control = DYNAMIC_DOWNCAST(CWnd, object);
    if (!control)
        delete object;
    if (auto* group = DYNAMIC_DOWNCAST(CZynGroup, control))
        group->paintedByParent = m_bDrawGroupBoxes;
    return control;
}

BOOL CZynDialogSupport::IsExcluded(HWND wndControl) const
{
    const CString name = ClassName(wndControl);
    return std::find(m_arExcludedClasses.begin(), m_arExcludedClasses.end(), name) != m_arExcludedClasses.end();
}

// A control of the system becomes the library's, unless the program keeps it out; each then has the dialog's look.
void CZynDialogSupport::SubclassControl(HWND wndControl)
{
    // Controls with these ids are left out altogether, even from the message about the look
    // further down. While the dialog's controls are still being attached nothing happens either;
    // OnInitDialog calls again when that is over.
    if (Contains(m_arExcludedIds, wndControl) || ControlsToCome::IsSo(m_pOwner->m_hWnd))
        return;
    // A window can have one permanent object. Where the program has attached its own, that one
    // stays and is only told of the look.
    if (m_bThemedLook && !CWnd::FromHandlePermanent(wndControl)) {
        if (IsExcluded(wndControl))
            return;
        const ControlClass* known = FindControlClass(wndControl);
        if (CWnd* control = known ? CreateThemedControl(known->kind, known->bit) : nullptr) {
            // From here OnDestroy is responsible for the object.
            m_arThemedControls.push_back(control);
            // The dialog was measured in the font that the control has; its new self would take another one.
            const LRESULT font = ::SendMessageW(wndControl, WM_GETFONT, 0, 0);
            control->SubclassWindow(wndControl);
            if (font)
                control->SendMessage(WM_SETFONT, WPARAM(font));
        }
    }
    ::SendMessageW(wndControl, ZYLM_ONSETCONTROLVMMODE, WPARAM(m_bThemedLook), 0);
    CWnd* control = CWnd::FromHandlePermanent(wndControl);
    // In a dark theme a list box is drawn by the theme even if the general option is off; combo
    // boxes follow the option alone.
    const bool isLightList = Theme().IsDarkTheme() && IsOfClass(control, "CZynListBox");
    if (control && (isLightList || GetLookOption()))
        ApplyListStyles(control);
}

// Combo and list boxes whose items are plain texts are drawn by the theme.
void CZynDialogSupport::ApplyListStyles(CWnd* control)
{
    // What the items hold is kept elsewhere when the theme draws them, so they move to another window.
    constexpr UINT all =
        CZynListBox::KeepFocus | CZynListBox::CopyItems | CZynListBox::CopyItemData | CZynListBox::CopySelection;
    auto* const combo = DYNAMIC_DOWNCAST(CZynComboBox, control);
    auto* const list = DYNAMIC_DOWNCAST(CZynListBox, control);
    if (!combo && !list)
        return;
    // Either flag tells that the program draws the items itself, and such a box is left as it is.
    // The styles wanted below keep the strings in the control, so that texts can still be read
    // from it.
    const DWORD drawn = combo ? CBS_OWNERDRAWFIXED | CBS_OWNERDRAWVARIABLE : LBS_OWNERDRAWFIXED | LBS_OWNERDRAWVARIABLE;
    const DWORD wanted = combo ? CBS_OWNERDRAWFIXED | CBS_HASSTRINGS : LBS_OWNERDRAWFIXED | LBS_HASSTRINGS;
    const auto change = [&](DWORD remove, DWORD add) {
        // Recreating gives the control another window handle. The layout and the info tips find
        // their entries by handle, so both are moved to the new one, or the control would no
        // longer be placed and would lose its tip.
        const HWND before = control->m_hWnd;
        if (!(combo ? combo->RecreateWithStyle(remove, add, all) : list->RecreateWithStyle(remove, add, all)))
            return FALSE;
        if (auto* layout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_pLayout.get()))
            if (auto* item = layout->FindItem(before))
                item->hWnd = control->m_hWnd;
        // Taking the node out allows its key to change without copying the tip. The key and the
        // handle inside the entry have to stay equal.
        if (auto tip = m_mapInfoTips.extract(before)) {
            tip.key() = tip.mapped().hWndControl = control->m_hWnd;
            m_mapInfoTips.insert(std::move(tip));
        }
        return TRUE;
    };
    // A window property that marks the boxes changed here. When the look is switched off, only
    // marked ones are changed back, and a box that the program draws is never touched.
    static constexpr LPCTSTR mark = u"ZynDrawnByTheme";
    if (m_bThemedLook && !(control->GetStyle() & drawn)) {
        // Set after the change, as it belongs on the new window.
        if (change(0, wanted))
            ::SetPropW(control->m_hWnd, mark, HANDLE(1));
    } else if (!m_bThemedLook && ::GetPropW(control->m_hWnd, mark)) {
        change(wanted, 0);
    }
}

BOOL CZynDialogSupport::AreDialogsThemed()
{
    return SystemInfo().m_bThemedDialogs || Theme().IsDarkTheme();
}

void CZynDialogSupport::FollowTheme()
{
    // Stays set through the calls below, because SetThemedLook clears it only for a look that
    // differs from the one the theme asks for.
    m_bFollowsTheme = TRUE;
    if (auto* dialog = DYNAMIC_DOWNCAST(CZynDialog, m_pOwner))
        dialog->SetThemedLook(AreDialogsThemed(), TRUE);
    auto* sheet = DYNAMIC_DOWNCAST(CZynPropertySheet, m_pOwner);
    if (!sheet)
        return;
    sheet->SetThemedLook(AreDialogsThemed(), TRUE);
    if (AfxGetSafeHwnd(sheet)) // the pages heard of the theme before they had its look
        sheet->SendMessageToDescendants(ZYLM_CHANGEVISUALMANAGER, 0, 0, TRUE, FALSE);
}

void CZynDialogSupport::SetThemedLook(BOOL themed, BOOL themedCaption, const CList<int, int>* excludedIds)
{
    // Both conditions are needed: repeating the present look, or choosing what the theme wants
    // anyway, doesn't end the following. Switching the look off while dialogs are themed does.
    if (themed != m_bThemedLook && themed != AreDialogsThemed())
        m_bFollowsTheme = FALSE; // the program decides
    m_bThemedLook = themed;
    m_bThemedCaption = themedCaption;
    Copy(excludedIds, m_arExcludedIds);
    // Without a window the choice is only stored, and the dialog applies it when it opens.
    if (!m_pOwner->GetSafeHwnd())
        return;
    ForEachChild([this](HWND child) { SubclassControl(child); });
    OnChangeVisualManager();
    // Asked again, as the messages sent above may have ended the window.
    if (m_pOwner->GetSafeHwnd() && m_pOwner->IsWindowVisible())
        m_pOwner->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW);
}

void CZynDialogSupport::SetEditVerticalAlignment(int alignment)
{
    // Kept for FinishInit, which applies it to the controls of a window created later. -1 stands
    // for no choice.
    m_nEditAlignment = alignment;
    ForEachChild([alignment](HWND child) {
        if (auto* edit = DYNAMIC_DOWNCAST(CZynEdit, CWnd::FromHandlePermanent(child)))
            edit->SetVerticalAlignment(alignment);
    });
}

void CZynDialogSupport::ConfigureGestures(BOOL pan)
{
    if (!m_pOwner->GetSafeHwnd())
        return;
    CZynGestureConfig config;
    config.EnablePan(pan, GC_PAN | GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_SINGLE_FINGER_HORIZONTALLY |
                              GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA);
    // Without panning the other gestures are switched off as well, so that touch input reaches the
    // window as ordinary mouse input.
    if (!pan) {
        config.EnableZoom(FALSE);
        config.EnableRotate(FALSE);
        config.EnableTwoFingerTap(FALSE);
        config.EnablePressAndTap(FALSE);
    }
    CZynGestureApi::SetGestureConfig(m_pOwner->m_hWnd, config);
    ForEachChild([pan](HWND child) {
        CZynGestureConfig own;
        // A child may fill in or apply the settings itself and answer with a value other than 0;
        // else it gets these.
        own.EnablePan(pan);
        if (!::SendMessageW(child, ZYLM_ONGETGESTURECONFIG, 0, LPARAM(&own)))
            CZynGestureApi::SetGestureConfig(child, own);
    });
}

void CZynDialogSupport::BroadcastUnderlineChange(WPARAM wParam, LPARAM lParam)
{
    if (m_pOwner->GetSafeHwnd())
        m_pOwner->SendMessageToDescendants(ZYLM_ONCHANGEUNDERLINE, wParam, lParam, TRUE, FALSE);
}

// --- Background

BOOL CZynDialogSupport::SetBands(int left, int top, int right, int bottom)
{
    // Stored before the window is tested for, so that bands chosen early can be set again in
    // OnInitDialog.
    m_rectBands = CRect(left, top, right, bottom);
    if (!m_pOwner->GetSafeHwnd())
        return FALSE;
    // Bands need the themed look, so they switch it on if the program hasn't.
    if (HasBands() && !m_bThemedLook)
        SetThemedLook(TRUE);
    const BOOL result = SystemInfo().ExtendFrameIntoClientArea(m_pOwner->m_hWnd, m_rectBands);
    CRect client;
    m_pOwner->GetClientRect(client);
    const CRect inner(client.left + left, client.top + top, client.right - right, client.bottom - bottom);
    const BOOL composed = Theme().IsDwmCompositionUsed();
    ForEachChild([&](HWND child) {
        CRect rect;
        ::GetWindowRect(child, rect);
        m_pOwner->ScreenToClient(rect);
        CRect inside;
        // A child that isn't wholly inside the inner area touches a band. With a top band of 30,
        // one from 20 to 44 is cut to 30 to 44, differs from its own rectangle and is told to draw
        // for glass.
        inside.IntersectRect(rect, inner);
        ::SendMessageW(child, ZYLM_ONSETCONTROLAERO, composed && inside != rect, 0);
    });
    if (m_pOwner->IsWindowVisible())
        m_pOwner->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW);
    return result;
}

void CZynDialogSupport::DrawBands(CDC* dc)
{
    // Without composition the black would be seen as black, so nothing is drawn.
    if (!HasBands() || !Theme().IsDwmCompositionUsed())
        return;
    CRect client;
    m_pOwner->GetClientRect(client);
    const CRect strips[] = {CRect(client.left, client.top, client.left + m_rectBands.left, client.bottom),
                            CRect(client.left, client.top, client.right, client.top + m_rectBands.top),
                            CRect(client.right - m_rectBands.right, client.top, client.right, client.bottom),
                            CRect(client.left, client.bottom - m_rectBands.bottom, client.right, client.bottom)};
    for (const CRect& strip : strips)
        if (!strip.IsRectEmpty())
            dc->FillSolidRect(strip, RGB(0, 0, 0)); // glass shows through black
}

void CZynDialogSupport::OnCompositionChanged()
{
    OnChangeVisualManager();
    // Windows forgets the extended frame when composition is switched, so the same bands are set
    // once more.
    if (HasBands())
        SetBands(m_rectBands.left, m_rectBands.top, m_rectBands.right, m_rectBands.bottom);
    m_pOwner->RedrawWindow();
}

void CZynDialogSupport::EnableBackstageMode()
{
    m_bBackstageMode = TRUE;
    // Static texts get a brush from OnCtlColor from now on, instead of letting the owner's
    // background show through.
    m_bTransparentStatics = FALSE;
    m_bWhiteBackground = Theme().UseWhiteDialogBackground();
    ForEachChild([](HWND child) { ::SendMessageW(child, ZYLM_ONSETCONTROBACKSTAGEMMODE, 0, 0); });
}

BOOL CZynDialogSupport::IsWhiteBackground() const
{
    // The theme is asked each time, since it may change while the flag stays.
    return m_bWhiteBackground && Theme().IsDialogThemed(m_pOwner);
}

HBRUSH CZynDialogSupport::OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor)
{
    FollowHiddenControls();
    // Null leaves the control to the caller's default. Ids count only with the themed look, window
    // classes always.
    if ((m_bThemedLook && Contains(m_arExcludedIds, window->GetSafeHwnd())) || IsExcluded(window->GetSafeHwnd()))
        return nullptr;
    const CString name = ClassName(window->GetSafeHwnd());
    if (m_bThemedLook && (name == u"SysDateTimePick32" || name == u"SysMonthCal32") &&
        Theme().IsDarkTheme()) { // would be white among dark fields
        const HBRUSH brush = Theme().GetEditBackBrush(window);
        // The brush is asked for its colour, so that the ground behind the text matches the rest
        // of the field.
        LOGBRUSH ground{};
        ::GetObjectW(brush, sizeof ground, &ground);
        dc->SetBkColor(ground.lbColor); // the arrows of times are mixed of both colours
        dc->SetTextColor(Theme().GetEditTextColor(window));
        return brush;
    }
    // Check boxes, radio buttons and group boxes also ask with this code, which is why buttons are
    // dealt with below.
    if (ctlColor != CTLCOLOR_STATIC)
        return nullptr;
    const HBRUSH none = HBRUSH(::GetStockObject(NULL_BRUSH));
    const HBRUSH white = HBRUSH(::GetStockObject(WHITE_BRUSH));
    if (name == u"Static") {
        dc->SetBkMode(TRANSPARENT);
        if (m_bThemedLook)
            dc->SetTextColor(Theme().GetDialogTextColor(m_pOwner));
        // A null brush paints nothing, and what the owner has drawn shows behind the text. Icons
        // are given a real ground.
        if (m_bTransparentStatics && (window->GetStyle() & SS_TYPEMASK) != SS_ICON)
            return none;
        return IsWhiteBackground() ? white : Theme().GetDialogBackBrush(m_pOwner);
    }
    if (name == u"Button") {
        if (m_bThemedLook && IsGroupBox(window->m_hWnd)) {
            dc->SetTextColor(SystemInfo().m_clrBtnText);
            dc->SetBkMode(TRANSPARENT);
            return Theme().GetDialogBackBrush(m_pOwner);
        }
        if (!(window->GetStyle() & BS_CHECKBOX))
            dc->SetBkMode(TRANSPARENT);
        return IsWhiteBackground() ? white : none;
    }
    return nullptr;
}

void CZynDialogSupport::SetBackgroundImage(const CZynImageStrip& image, int location)
{
    // A copy is kept, so the caller's image needn't live on.
    image.CopyTo(m_BackgroundImage);
    m_nImageLocation = location;
}

void CZynDialogSupport::DrawBackgroundImage(CDC* dc, CRect rect)
{
    if (!HasBackgroundImage()) {
        // A plain brush takes the place of an image.
        if (m_hbrBackground)
            ::FillRect(dc->m_hDC, rect, m_hbrBackground);
        return;
    }
    // Inside a popup menu the dialog's own ground is laid down first, as parts of it may not be
    // covered by the image.
    if (CZynPopupMenu* menu = GetActiveMenu(); menu && m_pOwner->GetParent() == menu)
        ::FillRect(dc->m_hDC, rect, Theme().GetDialogBackBrush(m_pOwner));
    rect.OffsetRect(m_sizeImageOffset.cx, m_sizeImageOffset.cy);
    const CSize size = m_BackgroundImage.GetImageSize();
    auto draw = [&](int x, int y) { m_BackgroundImage.DrawEx(dc, CRect(CPoint(x, y), size), 0); };
    // 0 tiles the area; 2, 3 and 4 stand for top right, bottom left and bottom right, and other
    // values for top left. An image of 64 by 64 at 4 in an area of 300 by 200 is drawn at 236,
    // 136.
    switch (GetBackgroundImageLocation()) {
    case 0:
        // An image without width or height would never advance the loops. With a width of 64 in an
        // area 200 wide, columns start at 0, 64, 128 and 192, and the last one runs over the edge.
        if (size.cx > 0 && size.cy > 0)
            for (int y = rect.top; y < rect.bottom; y += size.cy)
                for (int x = rect.left; x < rect.right; x += size.cx)
                    draw(x, y);
        break;
    case 2: draw(rect.right - size.cx, rect.top); break;
    case 3: draw(rect.left, rect.bottom - size.cy); break;
    case 4: draw(rect.right - size.cx, rect.bottom - size.cy); break;
    default: draw(rect.left, rect.top);
    }
}

BOOL CZynDialogSupport::EraseChildBackground(CDC* dc, CWnd* child)
{
    // FALSE tells the child that nothing was painted and that it has to erase its background
    // itself.
    if (!m_bEraseChildBackgrounds || !m_bThemedLook || !dc || !child->GetSafeHwnd())
        return FALSE;
    CRect client;
    child->GetClientRect(client);
    ::FillRect(dc->m_hDC, client,
               IsWhiteBackground() ? HBRUSH(::GetStockObject(WHITE_BRUSH)) : Theme().GetDialogBackBrush(m_pOwner));
    return TRUE;
}

void CZynDialogSupport::DrawGroupBoxes(CDC* dc)
{
    if (!m_bDrawGroupBoxes)
        return;
    CRect clip;
    dc->GetClipBox(clip);
    ForEachChild([&](HWND child) {
        auto* group = DYNAMIC_DOWNCAST(CZynGroup, CWnd::FromHandlePermanent(child));
        // The style is read instead of IsWindowVisible, which would also depend on whether the
        // owner is shown.
        if (!group || !group->paintedByParent || !(group->GetStyle() & WS_VISIBLE))
            return;
        CRect rect, hit;
        group->GetWindowRect(rect);
        m_pOwner->ScreenToClient(rect);
        // Only boxes that touch the area being repainted are drawn.
        if (hit.IntersectRect(rect, clip))
            group->OnDraw(dc, rect);
    });
}

void CZynDialogSupport::DrawSizeGrip(CDC* dc)
{
    if (m_rectSizeGrip.IsRectEmpty())
        return;
    // SetBkMode doesn't give 0 for a valid earlier mode, so 0 serves as the sign that nothing has
    // to be restored.
    const int oldMode = SystemInfo().IsHighContrastMode() ? dc->SetBkMode(TRANSPARENT) : 0;
    Theme().DrawDialogSizeBox(dc, m_pOwner, m_rectSizeGrip);
    if (oldMode)
        dc->SetBkMode(oldMode);
}

void CZynDialogSupport::RedrawTransparentControls(BOOL onlyTranslated)
{
    if (!m_bRedrawNeeded || !m_pOwner->GetSafeHwnd())
        return;
    ForEachChild([&](HWND child) {
        if (onlyTranslated && Contains(m_arUntranslatedIds, child))
            return;
        CWnd* control = CWnd::FromHandlePermanent(child);
        auto* button = DYNAMIC_DOWNCAST(CZynButton, control);
        // These controls may show the owner's background through themselves, so they must be
        // painted again when it or their text changes.
        if ((button && button->transparent) || IsOfClass(control, "CZynStatic"))
            control->RedrawWindow();
    });
    if (RepositionInfoTips(TRUE))
        m_pOwner->UpdateWindow();
}

// --- Fonts

CFont* CZynDialogSupport::GetDerivedFont(int kind, const CString& face)
{
    if (kind < 0 || kind >= int(m_arFonts.size()) || !m_pOwner->GetSafeHwnd())
        return nullptr;
    // Each kind is made once and kept until DeleteFonts. Callers get a pointer into this array and
    // must not delete the font.
    CFont& font = m_arFonts[size_t(kind)];
    if (font.GetSafeHandle())
        return &font;
    CFont* own = m_pOwner->GetFont();
    LOGFONT logFont{};
    if (!own || !own->GetLogFont(&logFont))
        return nullptr;
    if (!face.IsEmpty())
        CZynCommonTools::CopyString(logFont.lfFaceName, LF_FACESIZE, face);
    // The sign says whether the height counts characters or whole cells, so it is set aside and
    // put back. From -12 the small font gets -8, the medium -17, the large -21 and the light -42,
    // with fractions cut off.
    const int height = std::abs(logFont.lfHeight), sign = logFont.lfHeight < 0 ? -1 : 1;
    switch (kind) {
    case CZynDpiMetrics::Bold:
    case CZynDpiMetrics::DefaultGuiBold: logFont.lfWeight = FW_BOLD; break;
    case CZynDpiMetrics::Underline:
    case CZynDpiMetrics::DefaultGuiUnderline: logFont.lfUnderline = TRUE; break;
    case CZynDpiMetrics::SmallFont: logFont.lfHeight = sign * ((height + 1) * 2 / 3); break;
    case CZynDpiMetrics::LargeFont: logFont.lfHeight = sign * int((height + 2) * 1.5); break;
    case CZynDpiMetrics::Light: logFont.lfHeight = sign * (height + 2) * 3; break;
    case CZynDpiMetrics::MediumFont: logFont.lfHeight = sign * int((height + 2) * 1.25); break;
    }
    return font.CreateFontIndirect(&logFont) ? &font : nullptr;
}

void CZynDialogSupport::DeleteFonts()
{
    // Called when the dpi changes; the next request derives the font anew from the owner's.
    for (CFont& font : m_arFonts)
        font.DeleteObject();
}

// --- Translation

void CZynDialogSupport::EnableTranslation(BOOL enable, const CList<int, int>* excludedIds)
{
    m_bTranslation = enable;
    // Ids from the first list remain excluded, also when OnInitDialog calls again without one.
    Copy(excludedIds, m_arUntranslatedIds);
    ForEachChild([this](HWND child) {
        if (Contains(m_arUntranslatedIds, child))
            return;
        ::SendMessageW(child, ZYLM_ENABLECONTROLTRANSLATION, WPARAM(m_bTranslation), 0);
        ::PostMessageW(child, ZYLM_ENABLECONTROLTRANSLATION, WPARAM(m_bTranslation), 0);
    });
}

void CZynDialogSupport::TranslateCaption()
{
    if (!m_bTranslation || !m_pOwner->GetSafeHwnd())
        return;
    CString text;
    m_pOwner->GetWindowText(text);
    if (GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::DialogCaption))
        m_pOwner->SetWindowText(text);
}

BOOL CZynDialogSupport::IsLibraryTemplate(LPCTSTR templateName)
{
    // Numbers from here on belong to the library's templates: 16005 is one, 15999 is not. A
    // template known by a text name is taken as the program's.
    constexpr UINT_PTR firstId = 16000;
    return templateName && IS_INTRESOURCE(templateName) && UINT_PTR(templateName) >= firstId;
}

static void TranslateWindow(CWnd* window, int category)
{
    CString text;
    window->GetWindowText(text);
    if (GetUILanguageManager()->TranslateString(text, category))
        window->SetWindowText(text);
}

void CZynDialogSupport::TranslateLibraryTexts(LPCTSTR templateName)
{
    if (m_bTranslation || !IsLibraryTemplate(templateName)) // controls may do so themselves
        return;
    TranslateWindow(m_pOwner, CZynUILanguageManager::DialogCaption);
    TranslateControls();
}

void CZynDialogSupport::TranslateControls()
{
    ForEachChild([&](HWND child) {
        CWnd* control = CWnd::FromHandle(child);
        // Only fixed texts are translated; what stands in edit fields and lists is data.
        if (CZynCommonTools::IsWindowClass(control, u"Static", u"Button"))
            TranslateWindow(control, CZynUILanguageManager::ControlValue);
    });
}

void CZynDialogSupport::OnUILanguageChanged()
{
    if (!m_bTranslation || !m_pOwner->GetSafeHwnd())
        return;
    RedrawTransparentControls(TRUE);
    m_pOwner->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}

// --- Life of the owner's window

int CZynDialogSupport::OnCreate()
{
    // A dialog may be shown again: what was measured and done then belonged to another window.
    m_sizeDesignWindow = CSize(0, 0);
    m_units = {};
    m_bShownOnce = FALSE;
    m_hWndFocused = nullptr;
    if (CZynImageStrip::IsRTL())
        m_pOwner->ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    // A child window can't be sized by its own corner and isn't listed among the dialogs.
    if (IsChild())
        m_bSizeGrip = FALSE;
    else
        WindowLists::Add(WindowLists::Dialog, m_pOwner->m_hWnd);
    CRect client;
    // A form view is measured by its whole window, moved to the origin to look like a client
    // rectangle.
    if (IsOfClass(m_pOwner, "CFormView")) {
        m_pOwner->GetWindowRect(client);
        client.OffsetRect(-client.TopLeft());
    } else {
        m_pOwner->GetClientRect(client);
    }
    m_sizeDesignClient = client.Size();
    if (!m_pLayout)
        return 0;
    // A layout that can't work with this owner is dropped, and -1 stops the creation of the
    // window.
    if (!m_pLayout->Create(m_pOwner)) {
        m_pLayout.reset();
        return -1;
    }
    // The size measured above is handed on, because the new frame would otherwise take its width
    // from the client area. Sheets leave here without any minimum size.
    if (!IsChild() && IsOfClass(m_pOwner, {"CZynDialog", "CZynPropertySheet"})) {
        MakeResizable(client.Size());
        if (IsSheet())
            return 0;
        SetMinWindowSize();
    }
    if (!IsSheet() && !IsOfClass(m_pOwner, "CPropertyPage"))
        m_pLayout->SetMinSize(client.Size());
    return 0;
}

void CZynDialogSupport::SetMinWindowSize()
{
    CRect window;
    m_pOwner->GetWindowRect(window);
    // Called after MakeResizable, so the wider frame is included.
    m_sizeDesignWindow = window.Size();
}

void CZynDialogSupport::MakeResizable(CSize clientSize)
{
    // A frame that can be dragged takes the place of the fixed one. The style has to change first,
    // since the outer size is computed from it.
    m_pOwner->ModifyStyle(DS_MODALFRAME, WS_POPUP | WS_THICKFRAME);
    CRect rect(CPoint(0, 0), clientSize);
    CZynSystemInfo::AdjustWindowRectForDpi(rect, m_pOwner->GetStyle(), HasMenu(), m_pOwner->GetExStyle(),
                                           CZynCommonTools::GetDpiForWindow(m_pOwner));
    // AdjustWindowRectForDpi doesn't count scroll bars, so their room is added here.
    if (m_pOwner->GetStyle() & WS_VSCROLL) // the client area lies beside the scroll bars
        rect.right += CZynCommonTools::GetSystemMetricsForWindow(m_pOwner, SM_CXVSCROLL);
    if (m_pOwner->GetStyle() & WS_HSCROLL)
        rect.bottom += CZynCommonTools::GetSystemMetricsForWindow(m_pOwner, SM_CYHSCROLL);
    // Windows applies the changed frame style only when it is told with SWP_FRAMECHANGED.
    m_pOwner->SetWindowPos(nullptr, 0, 0, rect.Width(), rect.Height(),
                           SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
}

void CZynDialogSupport::FinishInit()
{
    UpdateToolTips();
    RedrawTransparentControls();
    if (m_nEditAlignment != -1)
        SetEditVerticalAlignment(m_nEditAlignment);
    InitControlsLayout();
}

// A modal dialog appears as soon as its loop is idle; applications may want it at once.
void CZynDialogSupport::OnContinueModal()
{
    // Runs on each pass of the modal loop. m_bShownOnce keeps it from showing a dialog again that
    // the program has hidden since.
    if (!SystemInfo().m_bShowModalAtOnce || m_bShownOnce || !m_pOwner->GetSafeHwnd() || m_pOwner->IsWindowVisible() ||
        !(m_pOwner->m_nFlags & WF_MODALLOOP))
        return;
    m_bShownOnce = TRUE;
    m_pOwner->ShowWindow(SW_SHOWNORMAL);
    m_pOwner->UpdateWindow();
}

void CZynDialogSupport::OnDestroy()
{
    m_Buttons.DeleteToolTip();
    if (m_pAccessible) {
        m_pAccessible->ExternalRelease();
        m_pAccessible = nullptr;
    }
    RemoveAllInfoTips();
    // The member is emptied before the windows are destroyed, so code that runs on their messages
    // finds no object that is about to go.
    for (CWnd* control : std::exchange(m_arThemedControls, {})) {
        control->DestroyWindow();
        CWnd::DeleteLater(control); // its click may have closed the dialog
    }
    if (OwnsActiveMenu()) // else another dialog still needs it
        SetActiveMenu(nullptr);
    Theme().RemoveWindowCache(m_pOwner);
    SavePlacement();
    CZynTooltipFactory::DeleteToolTip(m_pInfoToolTip);
    m_pShadow.reset();
}

// Declared with the base window, which doesn't know dialogs.
void CZynWnd::InheritParentLook(CWnd* host)
{
    if (auto* dialog = CZynDialogHost::Of(host); dialog && host->GetSafeHwnd())
        m_bVisualManagerStyle = dialog->GetDialogSupport()->IsThemedLook();
}

void CZynDialogSupport::OnDpiChanged(UINT dpi)
{
    // The measures for the new dpi have to be there before anything is computed from them.
    SystemInfo().EnsureDpiMetrics(dpi);
    // Units that were never known stay so, and the design size is then scaled by dpi alone.
    if (m_units.IsKnown())
        m_units.FromWindow(m_pOwner);
    DeleteFonts();
    RedrawTransparentControls();
    // Emptied so that UpdateSizeGrip below sees a difference and has the new corner painted.
    m_rectSizeGrip.SetRectEmpty();
    if (m_pLayout) {
        // The layout takes in the new dpi first; UpdateSizeGrip then has it place the controls.
        m_pLayout->OnDpiChanged(dpi);
        UpdateSizeGrip();
    }
    m_InfoTipImages.Clear();
    if (m_pShadow)
        UpdateShadow();
    if (m_pOwner == AfxGetMainWnd())
        Theme().HandleDpiChange();
    m_pOwner->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

// --- Layout

void CZynDialogSupport::EnableControlsLayout(BOOL enable, CRuntimeClass* layoutClass, BOOL sizeGrip,
                                             BOOL resourceLayout)
{
    // An earlier layout goes with all its items, also when another one is asked for.
    m_pLayout.reset();
    m_bSizeGrip = enable && sizeGrip;
    m_bResourceLayout = enable && resourceLayout;
    if (!enable)
        return;
    CObject* object = (layoutClass ? layoutClass : RUNTIME_CLASS(CZynStaticLayout))->CreateObject();
    // A class that isn't a layout gives null here. Its object is deleted below, and the dialog
    // goes on without a layout.
    m_pLayout.reset(DYNAMIC_DOWNCAST(CZynControlsLayout, object));
    if (!m_pLayout)
        delete object;
    // For a window that exists already, this does what OnCreate and FinishInit would have done;
    // else they do it when the window opens.
    if (m_pLayout && m_pOwner->GetSafeHwnd() && m_pLayout->Create(m_pOwner)) {
        CRect client;
        m_pOwner->GetClientRect(client);
        m_pLayout->SetMinSize(client.Size());
        m_pLayout->OnInit();
        UpdateSizeGrip();
    }
}

void CZynDialogSupport::InitControlsLayout()
{
    if (m_pLayout)
        m_pLayout->OnInit();
    // Known units mean that the size has been converted already, and converting it twice would
    // spoil it.
    if (!CZynSystemInfo::IsPerMonitorDpiAwareV2() || m_units.IsKnown())
        return;
    const UINT dpi = CZynCommonTools::GetDpiForWindow(m_pOwner);
    // From here the design size is no longer in pixels but in dialog units, or in pixels at 96 dpi
    // if the font gives none. At 144 dpi, 450 pixels are then stored as 300. GetDesignClientSize
    // turns this back.
    if (m_units.FromWindow(m_pOwner))
        m_sizeDesignClient = m_units.PixelsToUnits(m_sizeDesignClient);
    else if (dpi != 0 && dpi != 96)
        m_sizeDesignClient = CSize(AtDpi(m_sizeDesignClient.cx, dpi, 96), AtDpi(m_sizeDesignClient.cy, dpi, 96));
}

CSize CZynDialogSupport::GetDesignClientSize() const
{
    if (!CZynSystemInfo::IsPerMonitorDpiAwareV2())
        return m_sizeDesignClient;
    // Reads the size in the measure that InitControlsLayout chose, by the same test. A stored 300
    // is 450 pixels at 144 dpi.
    if (m_units.IsKnown())
        return m_units.UnitsToPixels(m_sizeDesignClient);
    const UINT dpi = CZynCommonTools::GetDpiForWindow(m_pOwner);
    return CSize(AtDpi(m_sizeDesignClient.cx, 96, dpi), AtDpi(m_sizeDesignClient.cy, 96, dpi));
}

// Each record belongs to the child at its place: percentages for moving and for sizing.
BOOL CZynDialogSupport::LoadDynamicLayout(LPCTSTR docTemplate)
{
    auto* layout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_pLayout.get());
    if (!m_bResourceLayout || !layout || !m_pOwner->GetSafeHwnd() || !docTemplate)
        return FALSE;
    const CZynResourceData data(docTemplate, u"AFX_DIALOG_LAYOUT");
    const DWORD count = data.GetData() ? data.GetSize() / sizeof(WORD) : 0;
    // Puts a word together from two bytes, the low one first: 0x64 and 0x00 give 100.
    auto word = [&](DWORD i) { return WORD(data.GetData()[2 * i] | data.GetData()[2 * i + 1] << 8); };
    // The resource begins with a version word, and only 0 is read. The records follow from word 1.
    if (count == 0 || word(0) != 0)
        return FALSE;
    BOOL added = FALSE;
    DWORD at = 1;
    ForEachChild([&](HWND child) {
        // A record has four words. When fewer are left, the remaining children get none.
        if (at + 4 > count)
            return;
        int values[4];
        // The words are read even if all are 0, so that each child uses up one record and the next
        // ones stay in step. Values above 100 count as 100.
        for (int& value : values)
            value = std::min<int>(word(at++), 100);
        auto type = [](int horizontal, int vertical) {
            return (horizontal ? CZynStaticLayout::Horizontal : 0) | (vertical ? CZynStaticLayout::Vertical : 0);
        };
        // The order is move across, move down, widen, heighten. With 100, 0, 0, 50 a control moves
        // sideways with the whole growth of the window and gets half of its growth in height.
        const int move = type(values[0], values[1]), size = type(values[2], values[3]);
        const CPoint movePercent(values[0], values[1]), percentSize(values[2], values[3]);
        if ((move || size) && layout->AddControl(child, move, size, &movePercent, &percentSize))
            added = TRUE;
    });
    return added;
}

void CZynDialogSupport::UpdateSizeGrip()
{
    if (!m_pLayout || !m_pOwner->GetSafeHwnd())
        return;
    const CRect before = m_rectSizeGrip;
    m_rectSizeGrip.SetRectEmpty();
    // A maximized window can't be dragged larger, so it shows no grip.
    if (m_bSizeGrip && !IsChild() && !m_pOwner->IsZoomed()) {
        m_pOwner->GetClientRect(m_rectSizeGrip);
        m_rectSizeGrip.left = m_rectSizeGrip.right - CZynCommonTools::GetSystemMetricsForWindow(m_pOwner, SM_CXVSCROLL);
        m_rectSizeGrip.top = m_rectSizeGrip.bottom - CZynCommonTools::GetSystemMetricsForWindow(m_pOwner, SM_CYHSCROLL);
    }
    // Both places are repainted: the old one to wipe the grip away, the new one to draw it.
    if (m_rectSizeGrip != before) {
        m_pOwner->InvalidateRect(before);
        m_pOwner->InvalidateRect(m_rectSizeGrip);
    }
    // Needed even when the grip hasn't moved, as the window's size may have changed; OnSize relies
    // on this call to place the controls.
    m_pLayout->AdjustLayout();
    if (RepositionInfoTips(!m_bInLayout) || m_rectSizeGrip != before)
        m_pOwner->UpdateWindow();
}

// How far a scrolling owner must go to show the control that has the focus.
CSize CZynDialogSupport::GetFocusScrollOffset()
{
    CSize offset(0, 0);
    const HWND focus = ::GetFocus();
    // Only direct children count, and each change of focus only once. Otherwise the view would
    // jump back whenever the user scrolls away from the field.
    if (!focus || ::GetParent(focus) != m_pOwner->GetSafeHwnd() || focus == m_hWndFocused)
        return offset;
    m_hWndFocused = focus;
    CRect child, client;
    ::GetWindowRect(focus, child);
    m_pOwner->ScreenToClient(child);
    m_pOwner->GetClientRect(client);
    // In a view from 0 to 200, a field from -20 to 30 gives -20 and one from 180 to 230 gives 30.
    // One from 60 to 260 gives 0, because its beginning is in sight in the first half. One from
    // 250 to 500 is longer than the view, so its start is brought to the edge with 250.
    auto along = [](int childFrom, int childTo, int from, int to) {
        if (childFrom < from || (childFrom >= to && childTo - childFrom > to - from))
            return childFrom - from;
        // The beginning of a long field stays in sight, as its text is there.
        return childTo > to && childFrom > (from + to) / 2 ? std::min(childTo - to, childFrom - from) : 0;
    };
    offset.cx = along(child.left, child.right, client.left, client.right);
    offset.cy = along(child.top, child.bottom, client.top, client.bottom);
    return offset;
}
