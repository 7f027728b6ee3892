/*
 * Keeps a toolbar's buttons in a list that owns them, fills it from resources or code, and loads
 * the pictures. LoadToolBar leads to LoadToolBarEx, which reads the commands, loads pictures and
 * notes the picture of each command; SetButtons then builds the buttons. Unlocked bars share one
 * set of pictures and find theirs by an offset, while locked ones use m_LockedImages. Buttons
 * enter the list through InsertButtonObject, and whatever takes them out must also mend the
 * indices and pointers to them. Bars with a window are listed from OnCreate to OnDestroy, which is
 * how calls reach all of them.
 */
#include "bars/toolbars/ZynToolBar.h"

#include <cstdio>
#include <cstring>
#include <optional>

#include "bars/toolbars/ButtonList.h"
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/NextVersion.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynResourceData.h"
#include "core/ZynResourceScope.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynXmlDocument.h"
#include "resources/bars/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynBaseToolBar, CZynControlBar)
IMPLEMENT_SERIAL(CZynToolBar, CZynBaseToolBar, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynToolBar, CZynBaseToolBar)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_SHOWWINDOW()
ON_WM_ERASEBKGND()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_NCHITTEST()
ON_WM_WINDOWPOSCHANGED()
ON_WM_WINDOWPOSCHANGING()
ON_WM_SETTINGCHANGE()
ON_WM_SYSCOLORCHANGE()
ON_WM_CTLCOLOR()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_RBUTTONDOWN()
ON_WM_MOUSEMOVE()
ON_MESSAGE(WM_MOUSELEAVE, &CZynToolBar::OnMouseLeave)
ON_WM_CANCELMODE()
ON_WM_SETCURSOR()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_CONTEXTMENU()
ON_COMMAND_RANGE(IDC_ZYN_BUTTON_RESET, IDC_ZYN_BUTTON_NEW_MENU, &CZynToolBar::OnCustomizeCommand)
ON_MESSAGE(WM_HELPHITTEST, &CZynToolBar::OnHelpHitTest)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynToolBar::OnNeedTipText)
ON_MESSAGE(WM_DPICHANGED_BEFOREPARENT, &CZynToolBar::OnDpiChangedBeforeParent)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynToolBar::OnDPIChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_POSTDPICHANGED, &CZynToolBar::OnPostDPIChanged)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynToolBar::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLAERO, &CZynToolBar::OnSetControlAero)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &CZynToolBar::OnAfterChangeUILanguage)
ON_REGISTERED_MESSAGE(ZYLTOOLBAR_RESETRPROMPT, &CZynToolBar::OnPromptReset)
ON_MESSAGE(TB_BUTTONCOUNT, &CZynToolBar::OnGetButtonCount)
ON_MESSAGE(TB_GETITEMRECT, &CZynToolBar::OnGetItemRect)
ON_MESSAGE(TB_GETBUTTON, &CZynToolBar::OnGetButton)
ON_MESSAGE(TB_GETBUTTONTEXTW, &CZynToolBar::OnGetButtonText)
END_MESSAGE_MAP()

void CZynBaseToolBar::OnAfterStretch(int)
{
    CRect client;
    GetClientRect(client);
    // Paints at once, but only if the client area and the bar's rectangle differ in width.
    if (client.Width() != GetBarRect().Width())
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

CZynToolBarImages::CZynToolBarImages()
{
    for (CZynImageStrip* images : All()) {
        images->EnableAutoScale();
        images->EnableRTLMirror(FALSE);
    }
}

std::array<CZynImageStrip*, 8> CZynToolBarImages::All()
{
    // The constructor, the theme mark in CreateEx and ReloadImages all go through this list. A new
    // strip that is not added here would miss them.
    return {&m_images, &m_cold, &m_disabled, &m_large, &m_largeCold, &m_largeDisabled, &m_menu, &m_menuDisabled};
}

CZynToolBar::CZynToolBar()
{
    m_nDockingMode = ZYN_DOCKING_IMMEDIATE; // rows make room while the bar comes
}

CZynToolBar::~CZynToolBar()
{
    // The window has to go while this is still a CZynToolBar, so that OnDestroy runs and takes the
    // bar off the list of all toolbars. In a base class's destructor it would be too late.
    if (m_hWnd)
        DestroyWindow();
    DeleteAll(m_OrigButtons);
    DeleteAll(m_OrigResetButtons);
    DeleteAll(m_ProgramButtons);
    CZynToolBar::RemoveAllButtons();
}

// --- The window

BOOL CZynToolBar::Create(CWnd* parent, DWORD style, UINT id)
{
    return CreateEx(parent, TBSTYLE_FLAT, style, CRect(1, 1, 1, 1), id);
}

BOOL CZynToolBar::CreateEx(CWnd* parent, DWORD controlStyle, DWORD style, CRect borders, UINT id)
{
    // At least a pixel, which the border is drawn on.
    SetBorders(CRect(std::max(borders.left, 1), std::max(borders.top, 1), borders.right, borders.bottom));
    m_dwBarStyle = (style & 0xFFFF) | CBRS_GRIPPER;
    SetBarAlignment(style & CBRS_ALIGN_ANY);
    if (id == AFX_IDW_TOOLBAR)
        m_dwBarStyle |= CBRS_HIDE_INPLACE;
    // Only the high word of the style belongs to the window, without the bit that stands for a
    // gripper in a bar.
    const DWORD windowStyle =
        (controlStyle | CCS_NODIVIDER | CCS_NORESIZE | CCS_NOPARENTALIGN | (style & 0xFFBF0000)) & ~CCS_NOMOVEY;
    // The low bits of a toolbar window's style mean other things than those of a bar's.
    const DWORD barStyle = m_dwBarStyle | CBRS_SIZE_DYNAMIC;
    const BOOL isCreated = CZynControlBar::CreateEx(0, SystemInfo().RegisterWindowClass(u"ZynToolBar"), windowStyle,
                                                    CRect(0, 0, 0, 0), parent, id, ZYN_BAR_ALL);
    // Set again after the creation, now with CBRS_SIZE_DYNAMIC, since the base class was given the
    // window's style and not this one.
    m_dwBarStyle = barStyle;
    if (isCreated && m_bTaskPane) {
        // LoadStrip looks at this mark, so it counts only for pictures that are loaded after the
        // window is created.
        for (CZynImageStrip* strip : m_LockedImages.All())
            strip->m_nThemeKind = 1;
    }
    return isCreated;
}

int CZynToolBar::OnCreate(LPCREATESTRUCT create)
{
    if (CZynBaseToolBar::OnCreate(create) == -1)
        return -1;
    CFrameWnd* frame = SystemInfo().m_pActiveFrame ? SystemInfo().m_pActiveFrame : GetTopLevelFrame();
    // The direction is set for the image strips as a whole and not for this bar's alone.
    if (frame && !frame->IsKindOf(RUNTIME_CLASS(CMiniFrameWnd))) // a dialog's menu doesn't speak for the program
        CZynImageStrip::SetRTL(CZynCommonTools::IsWindowRTL(frame));
    if (m_bDropTarget)
        m_DropTarget.Register(this, this);
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::ToolBars);
    // UpdateWindowRegion reads this flag, so the theme is asked first.
    m_bRoundedCorners = Theme().HasToolbarRoundedCorners(this);
    UpdateWindowRegion();
    m_nDpi = CZynCommonTools::GetDpiForWindow(this);
    // From here on ForEachToolBar reaches the bar.
    m_lstAllToolbars.AddTail(this);
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) // those that came first get their controls now
        static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos))->OnChangeParentWnd(this);
    return 0;
}

void CZynToolBar::OnDestroy()
{
    KillTimer(HoverTimer);
    m_DropTarget.Revoke();
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    if (m_pSelectedToolBar == this)
        m_pSelectedToolBar = nullptr;
    if (POSITION pos = m_lstAllToolbars.Find(this))
        m_lstAllToolbars.RemoveAt(pos);
    // This bar is off the list by now, so only the others are visited. None of them may keep it as
    // a partner once it is gone.
    ForEachToolBar([this](CZynToolBar& bar) {
        if (bar.m_pPartner == this)
            bar.m_pPartner = nullptr;
    });
    CZynBaseToolBar::OnDestroy();
}

void CZynToolBar::UpdateWindowRegion()
{
    if (!GetSafeHwnd())
        return;
    if (!m_bRoundedCorners || !GetParentDockBar()) {
        // Without a region the window is its whole rectangle again. That is for bars that are not
        // docked and for themes with square corners.
        SetWindowRgn(nullptr, FALSE);
        return;
    }
    CRect rect;
    GetWindowRect(rect);
    const CSize corner = GetRoundedCornerSize();
    // CreateRoundRectRgn leaves out the right and bottom edges, hence the 1: a bar of 100 x 30
    // needs 101 and 31. The system owns the region after this call, so it is not deleted here.
    SetWindowRgn(::CreateRoundRectRgn(0, 0, rect.Width() + 1, rect.Height() + 1, corner.cx, corner.cy), FALSE);
}

// --- Images

BOOL CZynToolBar::LoadBitmap(UINT id, UINT coldId, UINT menuId, BOOL locked, UINT disabledId, UINT menuDisabledId)
{
    CZynToolBarImageIds ids;
    ids.m_nImages = id;
    ids.m_nCold = coldId;
    ids.m_nMenu = menuId;
    ids.m_nDisabled = disabledId;
    ids.m_nMenuDisabled = menuDisabledId;
    return LoadBitmapEx(ids, locked);
}

namespace
{
// Pictures that were not supplied, made from others.
BOOL MakeGray(const CZynImageStrip& source, CZynImageStrip& gray)
{
    // Nothing to convert is no failure, so callers need not ask whether the source was loaded.
    if (source.GetCount() == 0)
        return TRUE;
    if (source.CopyTo(gray) && gray.ConvertToGrayScale(1.0, TRUE))
        return TRUE;
    // After a failed conversion the strip may hold coloured pictures, which would pass for
    // disabled ones.
    gray.Clear();
    return FALSE;
}

// A locked bar shows the last pictures that it was given. Those that turn light on dark themes are remembered for it.
BOOL LoadStrip(CZynImageStrip& strip, UINT id, HINSTANCE instance, BOOL locked)
{
    // Pictures for the shared strips are added to those already there. A locked strip starts anew;
    // one with a theme mark is cleared by hand and then loaded the way that shared ones are.
    if (!locked || strip.m_nThemeKind == 0)
        return strip.Load(id, instance, !locked);
    strip.Clear();
    return strip.Load(id, instance, TRUE);
}
}

BOOL CZynToolBar::LoadBitmapEx(const CZynToolBarImageIds& ids, BOOL locked)
{
    m_bLocked = locked;
    CZynToolBarImages& images = locked ? m_LockedImages : GetImages();
    // New pictures go behind those already in the shared strip, so its count before loading is
    // where they begin.
    const int first = images.m_images.GetCount();
    if (!LoadStrip(images.m_images, ids.m_nImages, ids.m_hInstance, locked))
        return FALSE;
    if (!locked) {
        // The same pictures may have been loaded for another bar.
        int offset = 0;
        // With 40 pictures there, a new resource gets offset 40. If loading it for a second bar
        // adds none, the count stays the same and the 40 is looked up.
        if (images.m_images.GetCount() > first)
            m_mapImageOffsets[ids.m_nImages] = first;
        m_nImageOffset = m_mapImageOffsets.Lookup(ids.m_nImages, offset) ? offset : 0;
    }
    if (ids.m_nCold) {
        if (!LoadStrip(images.m_cold, ids.m_nCold, ids.m_hInstance, locked))
            return FALSE;
    } else if (m_Options.m_nAutoColdPercentage > 0 && images.m_images.CopyTo(images.m_cold)) {
        // The option is in percent and the strip takes a fraction: 30 becomes 0.3.
        images.m_cold.MakeLighter(m_Options.m_nAutoColdPercentage / 100.0);
    }
    if (ids.m_nDisabled) {
        if (!LoadStrip(images.m_disabled, ids.m_nDisabled, ids.m_hInstance, locked))
            return FALSE;
    } else if (m_Options.m_bAutoDisabled) {
        // The result is not needed: a failure leaves the strip empty and loading goes on.
        MakeGray(images.m_images, images.m_disabled);
    }
    const std::pair<UINT, CZynImageStrip*> others[] = {{ids.m_nLarge, &images.m_large},
                                                       {ids.m_nLargeCold, &images.m_largeCold},
                                                       {ids.m_nLargeDisabled, &images.m_largeDisabled},
                                                       {ids.m_nMenu, &images.m_menu},
                                                       {ids.m_nMenuDisabled, &images.m_menuDisabled}};
    // These are optional, so an id of 0 is passed over, but one that is given and can't be loaded
    // fails the whole call.
    for (auto [id, strip] : others) {
        if (id && !LoadStrip(*strip, id, ids.m_hInstance, locked))
            return FALSE;
    }
    // Comes after the loop, which loads the menu and large pictures that the gray ones are made
    // from. Locked bars get no such copies.
    if (!locked && m_Options.m_bAutoDisabled) {
        if (!ids.m_nMenuDisabled)
            MakeGray(images.m_menu, images.m_menuDisabled);
        if (!ids.m_nLargeDisabled)
            MakeGray(images.m_large, images.m_largeDisabled);
    }
    return TRUE;
}

// Only the pointer is kept, so the strip has to outlive its use by the toolbars.
BOOL CZynToolBar::SetUserImages(CZynImageStrip* images, BOOL adjustSize)
{
    if (!images || images->GetCount() == 0)
        return FALSE;
    if (images->m_sizeImage != m_Options.m_sizeImage) {
        if (!adjustSize)
            return FALSE;
        // The number of pictures depends on the size of one, so it is counted again.
        images->m_sizeImage = m_Options.m_sizeImage;
        images->UpdateCount();
    }
    m_pUserImages = images;
    UpdateScaledUserImages();
    return TRUE;
}

void CZynToolBar::UpdateScaledUserImages()
{
    CZynImageStrip& scaled = GetScaledUserImages();
    // Cleared in any case, so that no copy of former pictures stays behind when no scaling is
    // needed or there are no user images.
    scaled.Clear();
    const double scale = CZynCommonTools::GetDpiScale(nullptr);
    if (m_pUserImages && scale != 1 && !CZynSystemInfo::IsPerMonitorDpiAwareV2() && m_pUserImages->CopyTo(scaled))
        scaled.Scale(scale, FALSE);
}

void CZynToolBar::SetAutoColdImages(BOOL on, int percentage)
{
    // LoadBitmapEx takes 0 as off. The change shows when pictures are next loaded, not in those
    // already there.
    m_Options.m_nAutoColdPercentage = on ? percentage : 0;
}

CZynToolBarImages& CZynToolBar::GetImages()
{
    // Made at first use and never deleted, so that bars which go late, at the end of the program,
    // still find it.
    static auto& images = *new CZynToolBarImages;
    return images;
}

CZynImageStrip& CZynToolBar::GetScaledUserImages()
{
    static auto& images = *new CZynImageStrip;
    return images;
}

void CZynToolBar::ReloadImages()
{
    // Both sets are covered, since this bar may show either.
    for (CZynToolBarImages* images : {&m_LockedImages, &GetImages()}) {
        for (CZynImageStrip* strip : images->All())
            strip->Reload();
    }
}

// --- Filling it from resources

BOOL CZynToolBar::LoadToolBar(UINT id, UINT coldId, UINT menuId, BOOL locked, UINT disabledId, UINT menuDisabledId,
                              UINT hotId)
{
    CZynToolBarImageIds ids;
    ids.m_nCold = coldId;
    ids.m_nImages = hotId;
    ids.m_nMenu = menuId;
    ids.m_nDisabled = disabledId;
    ids.m_nMenuDisabled = menuDisabledId;
    // Ids from the caller win. Only without any of the three may an XML resource with the
    // toolbar's number name them; if that gives no hot images, LoadToolBarEx uses the toolbar's
    // own number.
    if (!coldId && !hotId && !disabledId) {
        CZynResourceData data(id, XmlResourceType);
        CZynXmlDocument document;
        if (data.GetData() && document.Create() && document.LoadFromBuffer(data.GetData(), data.GetSize())) {
            const CZynXmlElement root = document.GetDocumentElement();
            if (root.GetTagName() == u"Toolbar") {
                ids.m_nCold = UINT(root.GetAttributeLong(u"coldResID"));
                ids.m_nImages = UINT(root.GetAttributeLong(u"hotResID"));
                ids.m_nDisabled = UINT(root.GetAttributeLong(u"disabledResID"));
            }
        }
    }
    return LoadToolBarEx(id, ids, locked);
}

BOOL CZynToolBar::LoadToolBarEx(UINT id, const CZynToolBarImageIds& ids, BOOL locked)
{
    // Version, size of an image, number of items, then a command for each, 0 for separators
    enum { Version, Width, Height, Items, FirstItem };
    // Returns FALSE in each case, so that a caller can report and leave in one statement.
    const auto stayEmpty = [&](const char* lack) {
        std::fprintf(stderr, "A toolbar stays empty: the resources %s the number %u.\n", lack, id);
        m_bLacksResource = TRUE;
        return FALSE;
    };
    const CZynResourceData data(MAKEINTRESOURCEW(id), RT_TOOLBAR, ids.m_hInstance);
    if (data.GetSize() < FirstItem * sizeof(WORD))
        return stayEmpty("have none with");
    std::vector<WORD> words(data.GetSize() / sizeof(WORD));
    std::memcpy(words.data(), data.GetData(), words.size() * sizeof(WORD));
    // The count in the resource is not taken beyond its data: 20 bytes are 10 words, so after the
    // 4 of the header at most 6 commands are read, even if it says 8.
    const int count = std::min<int>(words[Items], int(words.size()) - FirstItem);
    const std::vector<UINT> commands(words.begin() + FirstItem, words.begin() + FirstItem + count);

    const CSize imageSize(words[Width], words[Height]);
    // Leaves 3 pixels on each side: an image of 16 x 15 gets a button of 22 x 21.
    CSize buttonSize(imageSize.cx + 6, imageSize.cy + 6);
    const BOOL noScaling = locked ? m_bLockedNoDpiScaling : m_Options.m_bNoImageDpiScaling;
    if (!noScaling && !CZynSystemInfo::IsPerMonitorDpiAwareV2())
        buttonSize = CSize(CZynCommonTools::ScalePointByDpi(buttonSize.cx, buttonSize.cy, this));
    // A locked bar has sizes of its own. Those that unlocked bars share are set only while the
    // shared pictures are unscaled.
    if (locked)
        SetLockedSizes(buttonSize, imageSize, m_bLockedNoDpiScaling);
    else if (GetImages().m_images.m_dScale == 1)
        SetSizes(buttonSize, imageSize);

    // Pictures are loaded with the first resource only. Once the bar has a number, another call
    // changes the buttons and keeps the pictures.
    if (m_nResourceId == 0) {
        CZynToolBarImageIds images = ids;
        if (!images.m_nImages)
            images.m_nImages = id;
        if (!LoadBitmapEx(images, locked))
            return stayEmpty("lack images for");
    }
    if (!m_bLocked) {
        // Separators use up no picture: at offset 40 the commands 101, 0, 102 get 40 for 101 and
        // 41 for 102.
        int image = m_nImageOffset;
        for (UINT command : commands) {
            if (command)
                m_mapDefaultImages[command] = image++;
        }
    }
    // Set before SetButtons, which sends this number to the command target, and taken back if that
    // fails.
    m_nResourceId = id;
    if (!SetButtons(commands.data(), count)) {
        m_nResourceId = 0;
        return FALSE;
    }
    // Runs the handler for a changed DPI, this time with the pictures and sizes that were just
    // loaded.
    if (GetSafeHwnd() && m_bLocked)
        SendMessage(WM_DPICHANGED_AFTERPARENT);
    return TRUE;
}

BOOL CZynToolBar::SetButtons(const UINT* ids, int count, BOOL remapImages)
{
    // RemoveAllButtons deletes the customize button with the others, so a copy is kept and put
    // back once the rest are there.
    std::unique_ptr<CCustomizeButton> customize = CopyCustomizeButton();
    RemoveAllButtons();
    DeleteAll(m_OrigButtons);

    int image = m_nImageOffset;
    for (int i = 0; ids && i < count; i++) {
        const UINT id = ids[i];
        // Lists each id as given, including separators and commands that get no button below.
        m_OrigButtons.AddTail(new CZynToolbarButton(id, CZynToolbarButton::NoImage));
        if (id == 0) {
            InsertSeparator();
            continue;
        }
        int own = image;
        if (remapImages) {
            // A locked bar counts in its own pictures, so its numbers must stay out of the map for
            // the shared ones.
            if (!m_bLocked)
                m_mapDefaultImages[id] = image;
            image++;
        } else if (!m_mapDefaultImages.Lookup(id, own)) {
            // Without remapping, a command with no known picture gets no button.
            continue;
        }
        InsertButton(CZynToolbarButton(id, own, nullptr, FALSE, m_bLocked));
    }
    RestoreCustomizeButton(std::move(customize));
    // Without a window there is no command target to tell, so the steps that follow are left out.
    if (!ids || !GetSafeHwnd())
        return TRUE;

    LoadOriginalXml();
    OnReset();
    UpdateTooltips();
    // The target may destroy the bar while it handles the message. Only the handle in the local
    // tells, so it is tested before a member is touched.
    const HWND hwnd = m_hWnd;
    if (CWnd* target = GetCommandTarget())
        target->SendMessage(ZYLTOOLBAR_RESETTOOLBAR, m_nResourceId, LPARAM(this));
    if (!::IsWindow(hwnd))
        return TRUE;
    // Copied after the target has had its turn, so that the buttons it put in or replaced are in
    // this list too, unlike in m_OrigButtons.
    DeleteAll(m_OrigResetButtons);
    for (const auto* button : ObjectsOf<CZynToolbarButton>(m_Buttons))
        if (auto copy = Copy(*button))
            m_OrigResetButtons.AddTail(copy.release());
    return TRUE;
}

std::unique_ptr<CCustomizeButton> CZynToolBar::CopyCustomizeButton() const
{
    if (!m_pCustomizeButton)
        return nullptr;
    // Created by its runtime class, so that a derived customize button keeps its type.
    std::unique_ptr<CCustomizeButton> copy(
        static_cast<CCustomizeButton*>(m_pCustomizeButton->GetRuntimeClass()->CreateObject()));
    if (copy)
        copy->CopyFrom(*m_pCustomizeButton);
    return copy;
}

void CZynToolBar::RestoreCustomizeButton(std::unique_ptr<CCustomizeButton> button)
{
    // m_pCustomizeButton is still null during the insertion, so the button goes to the very end.
    // If it is refused, the pointer still owns it and deletes it.
    if (button && InsertButtonObject(button.get()) >= 0)
        m_pCustomizeButton = button.release();
}

// --- Buttons

int CZynToolBar::InsertButtonObject(CZynToolbarButton* button, int index)
{
    // On -1 the button stays the caller's; otherwise the list owns it. Refused are null, commands
    // that are not permitted, an index out of range and a button that is already here.
    if (!button || (!m_Options.m_bAllowNonPermittedCommands && m_lstNonPermittedCommands.Find(button->m_nID)))
        return -1;
    if (index < -1 || index > GetCount() || (button->m_pWndParent == this && m_Buttons.Find(button)))
        return -1;
    // With 5 buttons, the customize button last, both -1 and 5 become 4: the new button takes that
    // place and the customize button moves to 5.
    if (index == -1 || index == GetCount())
        index = GetCount() - (m_pCustomizeButton ? 1 : 0); // which stays the last
    if (POSITION pos = m_Buttons.FindIndex(index))
        m_Buttons.InsertBefore(pos, button);
    else
        m_Buttons.AddTail(button);
    button->OnChangeParentWnd(this);
    return index;
}

int CZynToolBar::InsertButton(const CZynToolbarButton& button, int index)
{
    // The bar gets a copy, so the caller's button may be a temporary.
    auto copy = Copy(button);
    if (!copy)
        return -1;
    // What code adds to a bar that has come back, it adds in each run: it goes where the last run's is, which leaves.
    CZynToolbarButton* last = FindReturned(*this, button);
    if (last) {
        // GetButton returns null for negative indices, so an index of -1 or 0 finds no separator
        // here.
        const CZynToolbarButton* separator = GetButton(index - 1);
        if (separator && separator->IsSeparator() && !separator->m_bReturned)
            RemoveButton(index - 1); // inserted for it just now; it has one
        copy->m_bVisible = last->m_bVisible;
        // Looked up only now, as removing the separator may have moved it.
        index = ButtonToIndex(last);
    }
    const int result = InsertButtonObject(copy.get(), index);
    if (result < 0)
        return result;
    copy.release();
    // The new button took the old one's place and pushed it on: if that was 3, the old one is at
    // 4. It goes only after the insertion has worked, so a refusal leaves it there.
    if (last)
        RemoveButton(result + 1); // with a separator at the end
    return result;
}

int CZynToolBar::InsertSeparator(int index)
{
    // At the start of a bar a separator would have nothing to divide.
    if (m_Buttons.IsEmpty() || index == 0)
        return -1;
    auto separator = std::make_unique<CZynToolbarButton>();
    separator->m_nStyle = CZynToolbarButton::Separator;
    const int result = InsertButtonObject(separator.get(), index);
    if (result >= 0)
        separator.release();
    return result;
}

BOOL CZynToolBar::RemoveButton(int index)
{
    CZynToolbarButton* button = GetButton(index);
    if (!button || button == m_pCustomizeButton)
        return FALSE;
    // The pointer may be stale after this call. Find only compares addresses, so it can be asked
    // before the button is used again.
    button->OnCancelMode();
    // Closing its menu may have changed the bar.
    const POSITION pos = m_Buttons.Find(button);
    if (!pos)
        return FALSE;
    m_Buttons.RemoveAt(pos);
    ForgetHiddenButton(button);
    delete button;

    // When 3 is removed, an index of 3 becomes -1, 5 becomes 4, and 2 stays.
    auto moveDown = [index](int& other) { other = other == index ? -1 : other > index ? other - 1 : other; };
    moveDown(m_nSelected);
    moveDown(m_nPressed);
    moveDown(m_nHot);
    // Worked out on a copy, because the member must still hold the old index when
    // SetHighlightedButton is called, and that is called only for a change.
    if (int highlighted = m_nHighlighted; moveDown(highlighted), highlighted != m_nHighlighted)
        SetHighlightedButton(highlighted);

    // Separators left at the end go as well. With 6 entries, the customize button at 5, the search
    // starts at 4.
    for (int last = GetCount() - (m_pCustomizeButton ? 2 : 1); last > 0 && GetButton(last)->IsSeparator(); last--) {
        const POSITION end = m_Buttons.FindIndex(last);
        auto* separator = static_cast<CZynToolbarButton*>(m_Buttons.GetAt(end));
        m_Buttons.RemoveAt(end);
        ForgetHiddenButton(separator);
        delete separator;
    }
    // The neighbours of the removed button now meet. Of two separators one goes, by a call that
    // again looks at what meets there; each call takes out a button, so this ends.
    const CZynToolbarButton *before = GetButton(index - 1), *after = GetButton(index);
    if (before && after && before->IsSeparator() && after->IsSeparator())
        RemoveButton(index);
    UpdateMnemonics();
    return TRUE;
}

// The customize button keeps pointers to what has no room.
void CZynToolBar::ForgetHiddenButton(const CZynToolbarButton* button)
{
    if (!m_pCustomizeButton)
        return;
    if (POSITION pos = m_pCustomizeButton->m_lstHidden.Find(const_cast<CZynToolbarButton*>(button)))
        m_pCustomizeButton->m_lstHidden.RemoveAt(pos);
}

void CZynToolBar::RemoveAllButtons()
{
    // Reset before the buttons are deleted, so that nothing called from their OnCancelMode finds
    // an index or pointer to one that is gone.
    m_nPressed = m_nHot = m_nHighlighted = m_nSelected = -1;
    m_mapMnemonics.RemoveAll();
    m_pCustomizeButton = nullptr;
    while (!m_Buttons.IsEmpty()) {
        // Off the list before its OnCancelMode runs, so the loop gets on even if that call changes
        // the bar.
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.RemoveHead());
        button->OnCancelMode();
        delete button;
    }
}

// Returns how many were replaced, or 0 as soon as an insertion is refused.
int CZynToolBar::ReplaceButton(UINT command, const CZynToolbarButton& button, BOOL all)
{
    int count = 0;
    for (int i = 0; i < GetCount(); i++) {
        CZynToolbarButton* old = GetButton(i);
        if (old->m_nID != command || old == m_pCustomizeButton)
            continue;
        old->OnCancelMode();
        const POSITION pos = m_Buttons.Find(old);
        // Cancelling may have taken the button off the bar already, and then there is nothing to
        // replace.
        if (!pos)
            continue;
        m_Buttons.RemoveAt(pos);
        ForgetHiddenButton(old);
        delete old;
        auto copy = Copy(button);
        // Goes to the place that was freed. If that was the last, i equals GetCount(), which
        // counts as the end. The loop moves on from there, so a new button with the same command
        // is not replaced again.
        if (InsertButtonObject(copy.get(), i) < 0) {
            count = 0;
            break;
        }
        copy.release();
        count++;
        if (!all)
            break;
    }
    UpdateMnemonics(); // they may point to what is gone
    return count;
}

// Takes an index out of range and returns null for it, which the methods here rely on when they
// pass index - 1 or the -1 of a failed search.
CZynToolbarButton* CZynToolBar::GetButton(int index) const
{
    const POSITION pos = index < 0 ? nullptr : m_Buttons.FindIndex(index);
    return pos ? static_cast<CZynToolbarButton*>(m_Buttons.GetAt(pos)) : nullptr;
}

CZynToolbarButton* CZynToolBar::FindButton(UINT command) const
{
    return GetButton(CommandToIndex(command));
}

// The index counts from the first button whatever the start, so a search goes on with the last
// result plus 1.
int CZynToolBar::CommandToIndex(UINT command, int start) const
{
    int index = 0;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos; index++) {
        const auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        if (index >= start && button->m_nID == command)
            return index;
    }
    return -1;
}

int CZynToolBar::ButtonToIndex(const CZynToolbarButton* button) const
{
    int index = 0;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos; index++) {
        if (m_Buttons.GetNext(pos) == button)
            return index;
    }
    return -1;
}

UINT CZynToolBar::GetItemID(int index) const
{
    const CZynToolbarButton* button = GetButton(index);
    // A 0 may mean a wrong index, but also a button whose command is 0.
    return button ? button->m_nID : 0;
}

UINT CZynToolBar::GetButtonStyle(int index) const
{
    const CZynToolbarButton* button = GetButton(index);
    return button ? button->m_nStyle : 0;
}

void CZynToolBar::SetButtonStyle(int index, UINT style)
{
    CZynToolbarButton* button = GetButton(index);
    if (!button || button->m_nStyle == style)
        return;
    // A disabled button can't be held down, so the two never reach it together.
    if (style & CZynToolbarButton::Disabled)
        style &= ~CZynToolbarButton::Pressed;
    // Asked before SetStyle, which changes the answer. A button that is pressed before and after
    // is not painted again.
    const BOOL staysPressed = button->IsPressed() && (style & CZynToolbarButton::Pressed);
    button->SetStyle(style);
    if (!staysPressed) {
        InvalidateButton(index);
        UpdateWindow();
    }
}

CString CZynToolBar::GetButtonText(int index) const
{
    const CZynToolbarButton* button = GetButton(index);
    return button ? button->m_strText : CString();
}

BOOL CZynToolBar::SetButtonText(int index, LPCTSTR text)
{
    CZynToolbarButton* button = GetButton(index);
    if (!button)
        return FALSE;
    // Only the text is stored; no repaint or new layout follows from here.
    button->m_strText = text;
    return TRUE;
}

BOOL CZynToolBar::SetButtonTextOrStyle(int index, LPCTSTR text, BOOL showText, BOOL showImage)
{
    CZynToolbarButton* button = GetButton(index);
    if (!button)
        return FALSE;
    // Without a text of its own the button gets that of its command. If the text isn't to be
    // shown, the one passed is ignored.
    if (showText && text)
        button->m_strText = text;
    else if (showText)
        SetDefaultButtonText(button);
    button->m_bText = showText;
    button->m_bImage = showImage;
    return TRUE;
}

BOOL CZynToolBar::SetDefaultButtonText(CZynToolbarButton* button)
{
    CString text;
    // Separators and commands without a text keep what they have.
    if (!button || !button->HasCommand() || !GetCommandTip(button->m_nID, text))
        return FALSE;
    button->m_strText = button->m_strCommandName = text;
    return TRUE;
}

BOOL CZynToolBar::GetCommandTip(UINT command, CString& text) const
{
    {
        // The scope is entered only if the bar asks for it, and it ends with the block, before the
        // translation.
        std::optional<CZynResourceScope> scope;
        if (m_nResourceScope)
            scope.emplace();
        text = CZynCommonTools::LoadTooltipText(command);
    }
    // Only the first line is a label: "Open\nmore" gives "Open".
    if (int end = text.Find(u'\n'); end >= 0)
        text = text.Left(end);
    // The translation may bring ampersands of its own, so they are removed after it.
    GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::CommandLabel);
    CZynCommonTools::RemoveAmpersands(text);
    return !text.IsEmpty();
}

// --- All toolbars

void CZynToolBar::ForEachToolBar(const std::function<void(CZynToolBar&)>& call)
{
    // The call may destroy bars or change the list, so handles are collected first. Each is looked
    // up again before its turn, and one whose window is gone is passed over; bars created
    // meanwhile are not visited.
    std::vector<HWND> windows;
    for (POSITION pos = m_lstAllToolbars.GetHeadPosition(); pos;)
        windows.push_back(static_cast<CZynToolBar*>(m_lstAllToolbars.GetNext(pos))->GetSafeHwnd());
    for (HWND window : windows) {
        if (auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, CWnd::FromHandlePermanent(window)))
            call(*bar);
    }
}

int CZynToolBar::GetCommandButtons(UINT command, CObList& buttons)
{
    buttons.RemoveAll();
    // Separators have command 0 and would all match.
    if (command == 0)
        return 0;
    ForEachToolBar([&](CZynToolBar& bar) {
        for (POSITION pos = bar.m_Buttons.GetHeadPosition(); pos;) {
            auto* button = static_cast<CZynToolbarButton*>(bar.m_Buttons.GetNext(pos));
            // The bars still own these buttons, so the list is good only until one of them
            // changes.
            if (button->m_nID == command)
                buttons.AddTail(button);
        }
    });
    return int(buttons.GetCount());
}

BOOL CZynToolBar::SetCustomizeMode(BOOL on)
{
    if (m_bCustomizeMode == on)
        return FALSE;
    // The bars are told while the flag still has its old value. The second round comes after the
    // change, so that their sizes are worked out for the new mode.
    ForEachToolBar([on](CZynToolBar& bar) {
        if (!bar.m_bPermanentCustomization)
            bar.OnCustomizeMode(on);
    });
    m_bCustomizeMode = on;
    ForEachToolBar([on](CZynToolBar& bar) {
        if (!on && bar.m_bRefitAfterCustomizing)
            bar.FitToFixedLayout();
        if (!bar.m_bLocked)
            bar.AdjustSizeImmediate();
    });
    // Only the first visible bar asks its frame for a new layout; the others are just painted
    // again.
    bool isFrameDone = false;
    ForEachToolBar([&](CZynToolBar& bar) {
        if (!bar.IsVisible())
            return;
        CFrameWnd* frame = isFrameDone ? nullptr : bar.GetDockSiteFrameWnd();
        isFrameDone = true;
        // The layout may end the bar, so the painting below uses the handle and not the object.
        const HWND hwnd = bar.m_hWnd;
        if (frame)
            frame->RecalcLayout();
        ::RedrawWindow(hwnd, nullptr, nullptr,
                       RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN);
    });
    if (!on)
        m_pSelectedToolBar = nullptr;
    return TRUE;
}

CWnd* CZynToolBar::GetCommandTarget() const
{
    // The owner comes before the parent. Without a window the result is null, which callers have
    // to test.
    return GetSafeHwnd() ? GetOwner() ? GetOwner() : GetParent() : nullptr;
}

COLORREF CZynToolBar::GetButtonTextColor()
{
    // NoColor means that the program has set none, and then the system's colour for button text
    // applies.
    return m_Options.m_clrText != NoColor ? m_Options.m_clrText : SystemInfo().m_clrBtnText;
}
