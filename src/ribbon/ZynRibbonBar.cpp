// Life of the bar, its categories, and what stands on it.
#include "ribbon/ZynRibbonBar.h"

#include "controls/ZynTooltipFactory.h"
#include "core/ZynAnimationController.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "frames/StoreField.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/HostedWindows.h"
#include "ribbon/RibbonBarParts.h"
#include "ribbon/ZynRibbonBackstageViewPanel.h"
#include "ribbon/ZynRibbonCommandsComboBox.h"
#include "ribbon/ZynRibbonCustomGroup.h"
#include "ribbon/ZynRibbonFloaty.h"
#include "ribbon/ZynRibbonFrameCaptionBar.h"
#include "theme/ZynVisualManager.h"

// Builds and tears down the ribbon window, keeps its categories and loose elements, and answers
// searches over them. A category made by MakeCategory either joins the list behind the tabs or
// takes one of the single main and backstage places. A change to that list refreshes the tabs at
// once, while the layout is posted so that several changes share one pass. A page switch goes
// through SetActiveCategory, which checks, lays out and notifies, and ends in ActivateCategory,
// which moves the active mark. Closing popups, sending messages and leaving fields can run program
// code that destroys the bar or a category, so guards and weak references are tested after such
// calls.
IMPLEMENT_DYNCREATE(CZynRibbonBar, CZynControlBar)

BEGIN_MESSAGE_MAP(CZynRibbonBar, CZynControlBar)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_SIZING()
ON_WM_PAINT()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_WM_MOUSEWHEEL()
ON_MESSAGE(WM_MOUSELEAVE, &CZynRibbonBar::OnMouseLeave)
ON_WM_CANCELMODE()
ON_WM_TIMER()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_SYSCOMMAND()
ON_WM_SETCURSOR()
ON_WM_SHOWWINDOW()
ON_WM_SETTINGCHANGE()
ON_WM_SYSCOLORCHANGE()
ON_MESSAGE(WM_SETFONT, &CZynRibbonBar::OnSetFont)
ON_MESSAGE(WM_GETFONT, &CZynRibbonBar::OnGetFont)
ON_MESSAGE(WM_PRINT, &CZynRibbonBar::OnPrint)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynRibbonBar::OnDpiChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynRibbonBar::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynRibbonBar::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_GET_TOOLTIP_IMAGE_SIZE, &CZynRibbonBar::OnGetToolTipImageSize)
ON_REGISTERED_MESSAGE(ZYLM_ON_DRAW_TOOLTIP_IMAGE, &CZynRibbonBar::OnDrawToolTipImage)
ON_REGISTERED_MESSAGE(ZYLM_POSTRECALCLAYOUT, &CZynRibbonBar::OnPostRecalcLayout)
ON_REGISTERED_MESSAGE(ZYLM_ON_UPDATE_QAT_ITEMS, &CZynRibbonBar::OnUpdateQATItems)
ON_REGISTERED_MESSAGE(ZYLM_OPEN_PINNED_FILE, &CZynRibbonBar::OnOpenPinnedFile)
ON_REGISTERED_MESSAGE(ZYLM_ONERASECHILDCONTROLBACKGROUND, &CZynRibbonBar::OnEraseChildControlBackground)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &CZynRibbonBar::OnAfterChangeUILanguage)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynRibbonBar::OnToolTipNeedText)
END_MESSAGE_MAP()

namespace
{

// Paints before RedrawWindow returns instead of waiting for the next WM_PAINT, so a step of the
// glide or a page switch shows at once.
constexpr UINT RedrawNow = RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW;
}

// The mark of the active tab glides from the old tab to the new one.
class CZynRibbonBar::TabAnimation : public CZynAnimationController
{
public:
    explicit TabAnimation(CZynRibbonBar& bar) : m_bar(bar) {}

    // The value isn't kept here: GetTabAnimationRect asks the controller for it. This repaints
    // just the strip that covers both tabs.
    void OnAnimationValueChanged(double, double) override { Redraw(m_bar.m_rectTabAnimation); }
    void OnAnimationFinished() override
    {
        // Emptied before the repaint. GetTabAnimationRect refuses an empty start, so the last
        // paint finds no glide even if the controller still counts as running.
        m_bar.m_rectTabAnimationFrom.SetRectEmpty();
        m_bar.m_rectTabAnimation.SetRectEmpty();
        // The whole tab row, because m_rectTabAnimation has just been emptied and Redraw would
        // skip it.
        Redraw(m_bar.m_rectTabsArea);
    }

private:
    // The window test matters because the animation object lives as long as the bar, which is
    // longer than the window.
    void Redraw(const CRect& rect)
    {
        if (m_bar.GetSafeHwnd() && !rect.IsRectEmpty())
            m_bar.RedrawWindow(rect, nullptr, RedrawNow);
    }

    // The bar owns this object and drops it early in its destructor, so the reference doesn't
    // outlive the bar.
    CZynRibbonBar& m_bar;
};

// The parts are made here, before there is a window, so that categories and elements can be added
// first and the window created later. They learn which ribbon they belong to in OnCreate.
CZynRibbonBar::CZynRibbonBar(BOOL replaceFrameCaption)
    : m_bReplaceFrameCaption(replaceFrameCaption), m_pQAT(new CZynRibbonQuickAccessToolbar),
      m_pTabs(new CZynRibbonTabsGroup), m_pTabElements(new CZynRibbonButtonsGroup),
      m_pCaptionElements(new CZynRibbonButtonsGroup), m_pAutoHideButton(new CZynRibbonAutoHideButton),
      m_pTabAnimation(new TabAnimation(*this)), m_pCustomization(new CZynRibbonUserChanges)
{
    for (auto& button : m_captionButtons)
        button.reset(new CZynRibbonCaptionButton);
    m_pBackstageCloseButton.reset(new CZynRibbonBackstageCloseButton(&m_imagesBack));
    for (auto* group : {m_pTabElements.get(), m_pCaptionElements.get()})
        group->m_bTabRowElement = TRUE;
    for (CZynImageStrip& picture : m_captionImages)
        picture.EnableAutoScale(); // with the caption
}

CZynRibbonBar::~CZynRibbonBar()
{
    // A base class destructor would do this too late: by then messages no longer reach this class,
    // and its OnDestroy, which uses the tooltip, the animation and the search box, wouldn't run.
    if (m_hWnd)
        DestroyWindow(); // while the frame can still be told
    m_pTabAnimation.reset();
    m_pTabs.reset(); // it looks at the tabs of the categories
    // Cleared before the categories go, so that nothing called while they are deleted finds a dead
    // active page.
    m_pActiveCategory = nullptr;
    for (INT_PTR i = 0; i < m_arCategories.GetSize(); ++i)
        ribbon::Discard(m_arCategories[i]);
    // These three stand outside m_arCategories, so the loop above doesn't reach them.
    for (CZynRibbonCategory* category : {m_pMainCategory, m_pBackstageCategory, m_pStartBackstageCategory})
        ribbon::Discard(category);
    RemoveCaptionElements();
    // The main button may belong to the program; it goes with the ribbon just when the ribbon has
    // taken ownership.
    if (m_bOwnsMainButton)
        ribbon::Discard(m_pMainButton);
}

BOOL CZynRibbonBar::PreCreateWindow(CREATESTRUCT& cs)
{
    // CreateEx has stored the caller's bar style by now. The border bits must go before the base
    // class works from it.
    m_dwBarStyle &= ~DWORD(CBRS_BORDER_ANY | CBRS_BORDER_3D);
    return CZynControlBar::PreCreateWindow(cs);
}

BOOL CZynRibbonBar::Create(CWnd* parent, DWORD style, UINT id)
{
    return CreateEx(parent, 0, style, id);
}

// Accepts three kinds of parent: a library frame, a ribbon dialog bar, and a dialog or property
// page. Another parent is refused before anything is changed. Once the window exists the ways
// part: a dialog bar just leaves simplified mode, a dialog has its ribbon sized here, and a frame
// goes on to docking, registration, its menu and its caption.
BOOL CZynRibbonBar::CreateEx(CWnd* parent, DWORD, DWORD style, UINT id)
{
    constexpr DWORD captionStyles = WS_MAXIMIZE | WS_SYSMENU | WS_MINIMIZEBOX | WS_MAXIMIZEBOX;
    CZynLibraryFrame* frame = CZynLibraryFrame::Of(parent);
    BOOL inDialogBar = IsOfClass(parent, "CZynRibbonDialogBar");
    BOOL inDialog = IsOfClass(parent, {"CZynDialog", "CZynPropertyPage"});
    if (!frame && !inDialogBar && !inDialog)
        return FALSE;

    // The mask applies to the stored bar style alone; the window itself is created with the full
    // style.
    SetBarStyle(style & 0x0040FFFF);
    BOOL composed = Theme().IsDwmCompositionUsed();
    if (m_bReplaceFrameCaption && composed && frame)
        style |= captionStyles;
    m_bInDialogBar = inDialogBar;
    m_bInDialog = inDialog;
    // Without a library frame there is no caption to take over, whatever the constructor was told.
    if (!frame)
        m_bReplaceFrameCaption = FALSE;
    if (frame && !IsFrameCaptionBar())
        CZynRibbonFrameCaptionBar::EnableFrameCaptionBar(frame->GetFrameWnd(), FALSE); // the ribbon takes its place
    CString windowClass = SystemInfo().RegisterWindowClass(u"ZynRibbonBar");
    // Created empty. The size comes afterwards, from the frame's layout or, in a dialog, from
    // SetWindowPos below.
    if (!CWnd::Create(windowClass, nullptr, style | WS_CLIPSIBLINGS, CRect(0, 0, 0, 0), parent, id))
        return FALSE;

    if (inDialogBar) {
        SetSimplifiedMode(FALSE);
        return TRUE;
    }
    if (inDialog) {
        CRect client;
        parent->GetClientRect(client);
        // A dialog has no frame layout to place the bar, so it gets the client width and the
        // height that CalcFixedLayout works out for it. The order of windows and the activation
        // stay as they are.
        SetWindowPos(nullptr, 0, 0, client.Width(), CalcFixedLayout(FALSE, TRUE).cy, SWP_NOZORDER | SWP_NOACTIVATE);
        return TRUE;
    }

    frame->AddControlBar(this, FALSE);
    if (CZynFrameSupport* support = frame->GetFrameSupport())
        support->SetRibbonBar(this);
    if (m_bRemoveFrameMenu) {
        // The order matters: the menu is taken off the window, then the frame forgets it as its
        // default, and then it is destroyed. Otherwise MFC could put a dead handle back when it
        // next restores the default menu.
        if (HMENU menu = ::GetMenu(parent->m_hWnd)) {
            parent->SetMenu(nullptr);
            if (frame->GetFrameWnd()->m_hMenuDefault == menu)
                frame->GetFrameWnd()->m_hMenuDefault = nullptr;
            ::DestroyMenu(menu);
        }
    }
    if (m_bReplaceFrameCaption) {
        ApplyCaptionStyle();
        AdjustLayout();
    }
    return TRUE;
}

int CZynRibbonBar::OnCreate(LPCREATESTRUCT cs)
{
    if (CZynControlBar::OnCreate(cs) == -1)
        return -1;
    // This flag sits in the shared system information, so one mirrored ribbon sets it for whoever
    // asks there, not just for itself.
    if (cs->dwExStyle & WS_EX_LAYOUTRTL)
        SystemInfo().m_bRTL = TRUE;

    // The order fixes the indexes that GetCaptionButton takes: 0 minimizes, 1 maximizes, 2 closes.
    constexpr UINT commands[] = {SC_MINIMIZE, SC_MAXIMIZE, SC_CLOSE};
    for (int i = 0; i < 3; ++i) {
        m_captionButtons[i]->SetID(commands[i]);
        m_captionButtons[i]->SetParentRibbonBar(this);
    }
    m_pAutoHideButton->SetParentRibbonBar(this);
    m_pBackstageCloseButton->SetParentRibbonBar(this);
    m_pBackstageCloseButton->SetText(LoadRibbonText(IDS_ZYN_BACKSTAGE_CLOSE));
    m_pQAT->SetParentRibbonBar(this);
    m_pTabs->SetParentRibbonBar(this);
    m_pTabElements->SetParentRibbonBar(this);
    m_pCaptionElements->SetParentRibbonBar(this);
    CString title;
    GetParent()->GetWindowText(title);
    SetWindowText(title);

    // Calls the message's own handler, so the first tooltip is made in the same way as after a
    // later ZYLM_UPDATETOOLTIPS.
    OnUpdateToolTips(CZynTooltipFactory::Ribbons, 0);
    m_nDpi = CZynCommonTools::GetDpiForWindow(this);
    LoadBackImage();
    // The mode can be on before there is a window, so it is applied again now that there is one.
    if (m_bAutoHideMode)
        SetAutoHideMode(TRUE);
    return 0;
}

// Undoes what creation registered while the handle and the parent can still be used. The base
// class comes last, because GetFrame returns null without a window and the frame could no longer
// be told.
void CZynRibbonBar::OnDestroy()
{
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    DestroyKeyTips();
    m_nKeyTipLevel = -1;
    m_pTabAnimation->Stop();
    RemoveElement(m_pSearchBox);
    RemoveElement(m_pCaptionMDITabs);
    if (CFrameWnd* frame = GetFrame()) {
        CZynFrameSupport* support = CZynFrameSupport::Of(frame);
        // Another ribbon may have registered with the frame since; its entry must stay.
        if (support && support->GetRibbonBar() == this)
            support->SetRibbonBar(nullptr);
        if (CZynLibraryFrame* host = CZynLibraryFrame::Of(frame); host && host->GetDockManager())
            host->RemoveControlBar(this, FALSE, FALSE);
    }
    CZynControlBar::OnDestroy();
}

CFrameWnd* CZynRibbonBar::GetFrame() const
{
    // In a dialog this is null even if the dialog itself stands inside a frame, so
    // NotifyCategoryChanged tells nobody there.
    return m_bInDialog || !GetSafeHwnd() ? nullptr : GetParentFrame();
}

CWnd* CZynRibbonBar::GetOwnerWindow() const
{
    return GetSafeHwnd() ? GetSafeOwner(const_cast<CZynRibbonBar*>(this)) : nullptr;
}

// --- Categories

CZynRibbonCategory* CZynRibbonBar::MakeCategory(LPCTSTR name, UINT smallImages, UINT largeImages, CSize smallSize,
                                                CSize largeSize, CRuntimeClass* runtimeClass, UINT mediumImages,
                                                CSize mediumSize)
{
    // Without a runtime class the plain category is built by its full constructor. With one,
    // CreateObject can call just the default constructor, so CommonInit supplies the rest. An
    // object of a wrong class is deleted and the caller gets null, which the Add functions pass
    // on.
    if (!runtimeClass)
        return new CZynRibbonCategory(this, name, smallImages, largeImages, smallSize, largeSize, mediumImages,
                                      mediumSize);
    CObject* object = runtimeClass->CreateObject();
    auto* category = DYNAMIC_DOWNCAST(CZynRibbonCategory, object);
    if (category)
        category->CommonInit(this, name, smallImages, largeImages, smallSize, largeSize, mediumImages, mediumSize);
    else
        delete object;
    return category;
}

CZynRibbonCategory* CZynRibbonBar::AddCategory(LPCTSTR name, UINT smallImages, UINT largeImages, CSize smallSize,
                                               CSize largeSize, CRuntimeClass* runtimeClass, UINT mediumImages,
                                               CSize mediumSize)
{
    // The -1 is out of range for InsertCategory, which then appends.
    return InsertCategory(name, smallImages, largeImages, smallSize, largeSize, -1, runtimeClass, mediumImages,
                          mediumSize);
}

CZynRibbonCategory* CZynRibbonBar::InsertCategory(LPCTSTR name, UINT smallImages, UINT largeImages, CSize smallSize,
                                                  CSize largeSize, int index, CRuntimeClass* runtimeClass,
                                                  UINT mediumImages, CSize mediumSize)
{
    CZynRibbonCategory* category =
        MakeCategory(name, smallImages, largeImages, smallSize, largeSize, runtimeClass, mediumImages, mediumSize);
    if (!category)
        return nullptr;
    // An index out of range means the end: with three categories both -1 and 7 become 3, the place
    // after the last.
    if (index < 0 || index > GetCategoryCount())
        index = GetCategoryCount();
    m_arCategories.InsertAt(index, category);
    category->m_nID = AllocCategoryKey();
    category->SetSimplifiedMode(m_bSimplifiedMode);
    category->SetPadding(m_sizeMargins);
    // The first category becomes the active one directly, without the notification and redraw of
    // SetActiveCategory, since no page is being left.
    if (!m_pActiveCategory) {
        m_bNoActiveCategory = FALSE;
        ActivateCategory(category);
    }
    // The layout waits for a posted message, but the tabs group must know the new list at once.
    PostRecalcLayout();
    UpdateTabsGroup();
    return category;
}

CZynRibbonCategory* CZynRibbonBar::AddContextCategory(LPCTSTR name, LPCTSTR contextName, UINT contextID,
                                                      int contextColor, UINT smallImages, UINT largeImages,
                                                      CSize smallSize, CSize largeSize, CRuntimeClass* runtimeClass,
                                                      UINT mediumImages, CSize mediumSize)
{
    // Noted before AddCategory, which activates the very first category. Without it the step below
    // couldn't tell that activation from an earlier one and undo it.
    CZynRibbonCategory* active = m_pActiveCategory;
    CZynRibbonCategory* category =
        AddCategory(name, smallImages, largeImages, smallSize, largeSize, runtimeClass, mediumImages, mediumSize);
    if (!category)
        return nullptr;
    if (!active) { // it shows itself only with its context
        category->SetActive(FALSE);
        m_pActiveCategory = nullptr;
    }
    category->SetVisible(FALSE);
    category->m_nContextID = contextID;
    // Categories with the same context ID share one caption. The name and colour given last
    // replace the earlier ones on it.
    CZynRibbonContextCaption* caption = FindContext(contextID);
    if (caption) {
        caption->SetText(contextName);
        caption->m_nContextColor = contextColor;
    } else {
        caption = new CZynRibbonContextCaption(contextName, contextID, contextColor);
        caption->SetParentRibbonBar(this);
        // The list owns the caption. The categories point to this one object, and
        // ShowContextCategories finds the members of a context by comparing that pointer.
        m_contextCaptions.emplace_back(caption);
    }
    category->m_pContextCaption = caption;
    category->GetTab().m_clrContext = Theme().GetRibbonContextColor(contextColor);
    UpdateTabsGroup();
    return category;
}

CZynRibbonCategory* CZynRibbonBar::AddMainCategory(LPCTSTR name, UINT smallImages, UINT largeImages, CSize smallSize,
                                                   CSize largeSize, CRuntimeClass* runtimeClass)
{
    // The member is cleared before the old category is deleted, so nobody finds it half gone. If
    // the new one can't be made, the member stays null and null is returned.
    ribbon::Discard(std::exchange(m_pMainCategory, nullptr));
    m_pMainCategory = MakeCategory(name, smallImages, largeImages, smallSize, largeSize, runtimeClass);
    // The caller gets a category that already has its first panel, of the class the main menu
    // needs.
    if (m_pMainCategory)
        m_pMainCategory->AddPanel(name, nullptr, RUNTIME_CLASS(CZynRibbonMainPanel));
    return m_pMainCategory;
}

CZynRibbonCategory* CZynRibbonBar::AddBackstageCategory(LPCTSTR name, UINT smallImages, CSize smallSize,
                                                        CRuntimeClass* runtimeClass)
{
    // Replaces an earlier backstage as AddMainCategory does its category: cleared first, then
    // deleted.
    ribbon::Discard(std::exchange(m_pBackstageCategory, nullptr));
    m_pBackstageCategory = MakeCategory(name, smallImages, 0, smallSize, CSize(32, 32), runtimeClass);
    if (m_pBackstageCategory)
        m_pBackstageCategory->AddPanel(name, nullptr, RUNTIME_CLASS(CZynRibbonBackstageViewPanel));
    return m_pBackstageCategory;
}

CZynRibbonCategory* CZynRibbonBar::AddStartBackstageCategory(LPCTSTR name, UINT smallImages, CSize smallSize)
{
    // Kept apart from the ordinary backstage category, so a ribbon can have both at the same time.
    ribbon::Discard(std::exchange(m_pStartBackstageCategory, nullptr));
    m_pStartBackstageCategory = MakeCategory(name, smallImages, 0, smallSize, CSize(32, 32), nullptr);
    if (m_pStartBackstageCategory)
        m_pStartBackstageCategory->AddPanel(name, nullptr, RUNTIME_CLASS(CZynRibbonBackstageViewPanel));
    return m_pStartBackstageCategory;
}

CZynRibbonCategory* CZynRibbonBar::GetCategory(int index) const
{
    // Null for an index out of range, which lets RemoveCategory pass -1 when it has just removed
    // the last category.
    return index >= 0 && index < GetCategoryCount() ? m_arCategories[index] : nullptr;
}

int CZynRibbonBar::GetCategoryIndex(const CZynRibbonCategory* category) const
{
    // Compares addresses without touching the category, so it may be asked about one already
    // deleted. The main and backstage categories aren't in the list and give -1, and so does null.
    for (int i = 0; i < GetCategoryCount(); ++i)
        if (m_arCategories[i] == category)
            return i;
    return -1;
}

BOOL CZynRibbonBar::IsCategoryShown(const CZynRibbonCategory* category) const
{
    // Being visible isn't enough: a category can also be pending, out of the application mode,
    // hidden for the print preview, or hidden by the user. Code that picks a page or a tab has to
    // ask this, not IsVisible alone.
    return category->IsVisible() && !category->m_bPending && !category->IsHiddenInAppMode() &&
           !IsHiddenForPreview(category) && !m_pCustomization->IsCategoryHidden(category);
}

int CZynRibbonBar::GetVisibleCategoryCount() const
{
    int count = 0;
    // The condition yields 0 or 1, so adding it counts the shown categories.
    for (int i = 0; i < GetCategoryCount(); ++i)
        count += IsCategoryShown(m_arCategories[i]);
    return count;
}

void CZynRibbonBar::GetCategoriesInOrder(Categories& list) const
{
    // The user's order applies outside the print preview and with customization on; otherwise it
    // is the program's. A place in this list is therefore not an index for GetCategory.
    if (m_bCustomization && !m_bPrintPreviewMode)
        m_pCustomization->GetSortedCategories(m_arCategories, list);
    else
        list.Copy(m_arCategories);
}

// Once, however many categories come and go.
void CZynRibbonBar::PostRecalcLayout()
{
    // Set even when a message is already on its way, so the waiting pass will measure the height
    // again. Without a window the exchange isn't reached, so m_bLayoutPosted can't stay set with
    // no message to follow.
    m_bRecalcCategoryHeight = TRUE;
    if (GetSafeHwnd() && !std::exchange(m_bLayoutPosted, TRUE))
        PostMessage(ZYLM_POSTRECALCLAYOUT, TRUE);
}

void CZynRibbonBar::UpdateTabsGroup()
{
    Categories list;
    GetCategoriesInOrder(list);
    m_pTabs->SetTabs(list);
}

CZynRibbonCategory* CZynRibbonBar::FindFirstUsableCategory() const
{
    Categories list;
    GetCategoriesInOrder(list);
    // Context categories are passed over even when shown, so the ribbon falls back to an ordinary
    // page. With none left the result is null, and ActivateCategory accepts that.
    for (INT_PTR i = 0; i < list.GetSize(); ++i)
        if (!list[i]->m_pContextCaption && IsCategoryShown(list[i]))
            return list[i];
    return nullptr;
}

// Moves the active mark and nothing else: no layout, no redraw, no notification, which are left to
// the callers. Null leaves the ribbon without an active page.
void CZynRibbonBar::ActivateCategory(CZynRibbonCategory* category)
{
    if (m_pActiveCategory && m_pActiveCategory != category) {
        // The mouse move can reach elements that run other code, and the bar may be gone
        // afterwards.
        const WeakRef<CZynRibbonBar> self(this);
        m_pActiveCategory->OnMouseMove(CPoint(-1, -1)); // nothing on it is under the mouse any more
        if (!self)
            return;
        // Tested again, because the call above may have cleared or changed the active category.
        if (m_pActiveCategory)
            m_pActiveCategory->SetActive(FALSE);
    }
    m_pActiveCategory = category;
    if (category)
        category->SetActive(TRUE);
}

// Returns FALSE just for a bad index. Whatever still refers to the category or its elements is let
// go first, a neighbour takes over if it was active, and then it is deleted.
BOOL CZynRibbonBar::RemoveCategory(int index)
{
    CZynRibbonCategory* category = GetCategory(index);
    if (!category)
        return FALSE;
    const HWND field = ::GetFocus(); // on the toolbar or in a popup it may be a copy
    // A popup has a different root window but the same root owner as the ribbon, so a field in one
    // of its popups still counts. A field that belongs to another top-level window doesn't.
    const BOOL isOwn = IsInRibbon(field) && ::GetAncestor(field, GA_ROOTOWNER) == ::GetAncestor(m_hWnd, GA_ROOTOWNER);
    // A focused field whose command stands in this category is left before the category is
    // deleted. An ID of 0 means there is no such field.
    if (const int command = isOwn ? ::GetDlgCtrlID(field) : 0; command && category->FindByID(UINT(command))) {
        const WeakRef<CZynRibbonBar> self(this);
        LeaveField(field); // while the program can still read it
        if (self)
            ribbon::GiveFocusBack(this);
        // Leaving the field can run a command that adds or removes categories, so the old index
        // may now mean another one. It is looked up again by address, which doesn't touch the
        // category.
        index = self ? GetCategoryIndex(category) : -1;
        if (index < 0)
            return TRUE; // the field's command has removed it
    }
    // Key tips, the tooltip and the remembered elements may refer to this category, so they are
    // let go before it is deleted, as SetQuickAccessCommands does before it refills the toolbar.
    HideKeyTipsAndToolTip();
    ReleaseElements();
    m_bElementsChanged = TRUE;
    m_pQAT->RemoveCategoryCommands(category);
    m_arCategories.RemoveAt(index);
    // Stays set once a removal has emptied the list; later removals don't take it back.
    m_bBuiltAgain = m_bBuiltAgain || m_arCategories.IsEmpty();
    // Neither pointer of the print preview may outlive the category.
    if (m_pCategoryBeforePreview == category)
        m_pCategoryBeforePreview = nullptr;
    if (m_pPrintPreviewCategory == category)
        m_pPrintPreviewCategory = nullptr;
    if (m_pActiveCategory == category) {
        category->SetActive(FALSE);
        m_pActiveCategory = nullptr;
        // After the removal the same index means the right neighbour, or the new last one if the
        // last was removed: of four, removing index 3 gives min(3, 2) = 2. If the only one went,
        // min(0, -1) = -1 yields null. A neighbour that isn't shown is replaced by the first
        // usable category.
        CZynRibbonCategory* next = GetCategory(std::min(index, GetCategoryCount() - 1));
        ActivateCategory(next && IsCategoryShown(next) ? next : FindFirstUsableCategory());
    }
    m_pTabs->SetTabs(Categories()); // it must not look at the tab that goes
    ribbon::Discard(category);
    PostRecalcLayout();
    UpdateTabsGroup();
    return TRUE;
}

// FALSE means that the layout has destroyed the window; otherwise the popup was asked to open.
BOOL CZynRibbonBar::ShowCategoryPopup(CZynRibbonCategory* category)
{
    if (category->GetTab().GetRect().IsRectEmpty()) { // the program has just shown it
        const CZynWindowGuard window(this);
        AdjustLayout();
        if (!window.IsAlive())
            return FALSE;
    }
    CRect client;
    GetClientRect(client);
    CRect area = Theme().GetRibbonModernAreaRect(this);
    CRect tab = category->GetTab().GetRect();
    // The popup spans the ribbon and hangs from the bottom of the tab. The top and bottom of area
    // are used as margins, not as positions: with a category height of 100 and margins of 4 and 6
    // it is 90 high.
    CRect popup(client.left, tab.bottom, client.right, tab.bottom + m_nCategoryHeight - area.top - area.bottom);
    ClientToScreen(popup);
    category->ShowAsPopup(popup.left, popup.top, popup.right, popup.bottom);
    return TRUE;
}

// The message is sent, not posted, so the frame's handler runs before this returns and may even
// destroy the ribbon. With no active category the index is -1.
void CZynRibbonBar::NotifyCategoryChanged()
{
    if (CFrameWnd* frame = GetFrame())
        frame->SendMessage(ZYLM_ON_CHANGE_RIBBON_CATEGORY, GetCategoryIndex(m_pActiveCategory), LPARAM(this));
}

BOOL CZynRibbonBar::AreAnimationsAllowed() const
{
    return !SystemInfo().m_bNoAnimations;
}

BOOL CZynRibbonBar::StartTabAnimation(CZynRibbonCategory* from, CZynRibbonCategory* to)
{
    // A glide still running must end before the rectangles are set below, because
    // OnAnimationFinished empties both of them.
    m_pTabAnimation->Stop(TRUE);
    m_rectTabAnimationFrom = Theme().GetRibbonActiveTabMarkRect(&from->GetTab());
    // An empty mark means there is nothing to glide, and the switch goes on without animation.
    if (m_rectTabAnimationFrom.IsRectEmpty())
        return FALSE;
    CRect both;
    // The union works in either direction. From a tab at 100 to 160 to one at 300 to 380 it spans
    // 100 to 380, and the margin of 10 makes that 90 to 390.
    both.UnionRect(from->GetTab().GetRect(), to->GetTab().GetRect());
    m_rectTabAnimation = CRect(both.left, m_rectTabsArea.top, both.right, m_rectTabsArea.bottom);
    m_rectTabAnimation.InflateRect(10, Scale(2));
    // The value runs from 0 to 1, which InterpolateRect takes as the share of the way covered.
    return m_pTabAnimation->Start(0, 1, 0.2, CZynAnimationController::AccelerateDecelerate);
}

BOOL CZynRibbonBar::GetTabAnimationRect(CRect& rect) const
{
    if (!m_pTabAnimation->IsRunning() || m_rectTabAnimationFrom.IsRectEmpty() || !m_pActiveCategory)
        return FALSE;
    // The target is asked for anew on each call, so the glide still ends in the right place if the
    // layout moves the tab meanwhile. The start stays as it was measured.
    CRect to = Theme().GetRibbonActiveTabMarkRect(&m_pActiveCategory->GetTab());
    if (to.IsRectEmpty())
        return FALSE;
    rect = CZynCommonTools::InterpolateRect(m_rectTabAnimationFrom, to, m_pTabAnimation->GetValue());
    return TRUE;
}

// TRUE means that the request was accepted, not that the page is on the screen: during the print
// preview it is just remembered, and without a window there is nothing to show. A minimized ribbon
// shows the page in a popup.
BOOL CZynRibbonBar::SetActiveCategory(CZynRibbonCategory* next, BOOL forcePopup)
{
    // Held weakly, because closing a popup or cancelling the mouse mode below may run code that
    // deletes the category.
    const WeakRef<CZynRibbonCategory> category(next);
    // Taken back first, so that a refused call doesn't leave the animation to some later switch.
    BOOL animate = std::exchange(m_bAnimateNextSwitch, FALSE);
    if (!category || !category->IsVisible() || category->IsHiddenInAppMode())
        return FALSE;
    // The backstage is a view of its own, not a page in the list, so it goes another way. Asking
    // for it again while it is open succeeds at once.
    if (category == m_pBackstageCategory)
        return m_bBackstageMode || ShowBackstageView();
    if (category == m_pMainCategory || GetCategoryIndex(category) < 0)
        return FALSE;

    // Not switched now but remembered as the page that belongs to the time after the preview.
    if (IsHiddenForPreview(category)) {
        m_pCategoryBeforePreview = category;
        return TRUE;
    }

    CZynWindowGuard window(this);
    BOOL minimized = m_nRibbonState == StateMinimized;
    // A minimized ribbon may have its old page open as a popup, which has to close before another
    // page takes over.
    if (minimized && category != m_pActiveCategory) {
        if (CZynBaseRibbonElement* open = GetDroppedDown())
            open->ClosePopupMenu();
        if ((GetSafeHwnd() && !window.IsAlive()) || !category)
            return FALSE;
    }
    const WeakRef<CZynRibbonCategory> old(m_pActiveCategory);
    // Nothing to switch. A minimized ribbon still opens the page if it isn't open yet, or again if
    // the caller insists.
    if (category == old) {
        if (minimized && GetSafeHwnd() && (forcePopup || !category->GetPopup()))
            ShowCategoryPopup(category);
        return TRUE;
    }

    if (old) { // what is under the mouse won't see it leave
        old->OnCancelMode();
        if ((GetSafeHwnd() && !window.IsAlive()) || !category)
            return FALSE;
    }
    m_bNoActiveCategory = FALSE;
    // The page goes into a popup and the ribbon keeps its size, so redrawing the tabs is enough
    // and the layout is left out.
    if (minimized && !forcePopup) {
        ActivateCategory(category);
        if (GetSafeHwnd()) {
            ShowCategoryPopup(category);
            if (!window.IsAlive())
                return TRUE;
            RedrawWindow(m_rectTabsArea, nullptr, RedrawNow);
        }
        NotifyCategoryChanged();
        return TRUE;
    }

    // Started while the old tab is still the active one, because its mark is measured as the place
    // the glide starts from.
    if (animate && old && GetSafeHwnd())
        StartTabAnimation(old, category);
    ActivateCategory(category);
    // Before the window exists the choice is stored without telling anyone.
    if (!GetSafeHwnd())
        return TRUE;
    if (minimized)
        ShowCategoryPopup(category);
    m_bFullRedraw = TRUE;
    AdjustLayout();
    NotifyCategoryChanged();
    // The frame's handler may have destroyed the ribbon. The switch has happened all the same, so
    // the answer stays TRUE.
    if (!window.IsAlive())
        return TRUE;
    RedrawWindow(nullptr, nullptr, RedrawNow | RDW_ALLCHILDREN);
    return TRUE;
}

// --- Contexts

CZynRibbonContextCaption* CZynRibbonBar::FindContext(UINT contextID) const
{
    // There is at most one caption for an ID, since AddContextCategory reuses the one it finds
    // here. Null for an unknown ID.
    for (const auto& caption : m_contextCaptions)
        if (caption->m_nContextID == contextID)
            return caption.get();
    return nullptr;
}

BOOL CZynRibbonBar::GetContextName(UINT contextID, CString& text) const
{
    CZynRibbonContextCaption* caption = FindContext(contextID);
    // An unknown context empties the caller's text as well as returning FALSE.
    text = caption ? caption->GetText() : CString();
    if (caption)
        caption->ReplaceShortcutText(text);
    return caption != nullptr;
}

int CZynRibbonBar::GetContextColor(UINT contextID) const
{
    const CZynRibbonContextCaption* caption = FindContext(contextID);
    return caption ? caption->m_nContextColor : -1;
}

int CZynRibbonBar::GetContextCategoryCount() const
{
    int count = 0;
    for (int i = 0; i < GetCategoryCount(); ++i)
        count += m_arCategories[i]->m_pContextCaption != nullptr;
    return count;
}

BOOL CZynRibbonBar::GetContextCaptionsMode(BOOL resolveAuto) const
{
    constexpr int automatic = 2;
    // The setting can be 0, 1 or 2. With resolveAuto a 2 becomes TRUE unless the search box stands
    // in the caption; without it the 2 itself comes back, so the result isn't a plain yes or no.
    return resolveAuto && m_nContextCaptionsVisible == automatic ? !IsSearchBoxInCaption() : m_nContextCaptionsVisible;
}

void CZynRibbonBar::ShowContextCategories(UINT contextID, BOOL show)
{
    CZynRibbonContextCaption* context = FindContext(contextID);
    if (!context)
        return;
    BOOL changed = FALSE;
    for (int i = 0; i < GetCategoryCount(); ++i) {
        CZynRibbonCategory* category = m_arCategories[i];
        // A category that the user has hidden stays hidden and doesn't count as a change.
        if (category->m_pContextCaption != context || m_pCustomization->IsCategoryHidden(category))
            continue;
        changed |= category->IsVisible() != show;
        category->SetVisible(show);
        // An empty rectangle marks a tab that isn't laid out. CollectVisible skips it, and
        // ShowCategoryPopup runs the layout first once the category is shown again.
        if (!show)
            category->GetTab().SetRect(CRect(0, 0, 0, 0));
    }
    // Repeated calls with the same state stop here, without layout or flicker.
    if (!changed)
        return;
    UpdateTabsGroup();
    if (m_pActiveCategory && !IsCategoryShown(m_pActiveCategory)) {
        CZynWindowGuard window(this);
        if (CZynBaseRibbonElement* open = GetDroppedDown()) // maybe the whole page, of a minimized ribbon
            open->ClosePopupMenu();
        if (!window.IsAlive())
            return;
        HideKeyTipsAndToolTip(); // they are those of the page that goes
    }
    BOOL hadNone = !m_pActiveCategory;
    if (hadNone || !IsCategoryShown(m_pActiveCategory)) {
        CZynRibbonCategory* next = nullptr;
        // Goes by the program's order and accepts context categories, unlike
        // FindFirstUsableCategory. A context that appears on a ribbon without an active page thus
        // becomes active.
        for (int i = 0; i < GetCategoryCount() && !next; ++i)
            if (IsCategoryShown(m_arCategories[i]))
                next = m_arCategories[i];
        ActivateCategory(next);
        m_bNoActiveCategory = !next;
        if (GetSafeHwnd()) {
            // Having a page or having none changes more than the tabs, so crossing that line
            // forces a full recalculation.
            if (hadNone || !next)
                ForceRecalcLayout();
            NotifyCategoryChanged();
        }
    }
    if (GetSafeHwnd()) {
        m_bFullRedraw = TRUE;
        AdjustLayout();
    }
}

// --- Elements

CZynBaseRibbonElement* CZynRibbonBar::FindByID(UINT id, BOOL visibleOnly, BOOL skipQAT, BOOL skipCustom,
                                               BOOL skipHiddenInMode) const
{
    // The search order decides which of several elements with the same ID is returned: the main
    // category, the pages, the backstage, the groups beside the tabs, the caption elements, and
    // last the quick access toolbar.
    auto find = [&](CZynBaseRibbonElement* element) {
        return skipCustom ? element->FindByIDNonCustom(id) : element->FindByID(id);
    };
    if (m_pMainCategory)
        if (auto* found = m_pMainCategory->FindByID(id, FALSE, skipCustom, skipHiddenInMode))
            return found;
    for (int i = 0; i < GetCategoryCount(); ++i) {
        // The visibility test applies to whole pages in the list; the main and backstage
        // categories are searched regardless.
        if (visibleOnly && !IsCategoryShown(m_arCategories[i]))
            continue;
        if (auto* found = m_arCategories[i]->FindByID(id, FALSE, skipCustom, skipHiddenInMode))
            return found;
    }
    if (m_pBackstageCategory)
        if (auto* found = m_pBackstageCategory->FindByID(id, FALSE, skipCustom, skipHiddenInMode))
            return found;
    for (auto* group : {m_pCaptionElements.get(), m_pTabElements.get()})
        if (auto* found = find(group))
            return found;
    for (INT_PTR i = 0; i < m_arExtraElements.GetSize(); ++i)
        if (auto* found = find(m_arExtraElements[i]))
            return found;
    return skipQAT ? nullptr : find(m_pQAT.get());
}

void CZynRibbonBar::CollectByID(UINT id, Elements& elements, BOOL withPopups) const
{
    // The caller's list is emptied here, while the steps below add to it.
    elements.RemoveAll();
    if (withPopups)
        CollectInPopups(id, elements);
    ForEachCategory([&](CZynRibbonCategory* category) { category->GetElementsByID(id, elements); });
    ForEachOwnElement([&](CZynBaseRibbonElement* element) { element->CollectByID(id, elements); });
}

void CZynRibbonBar::CollectInPopups(UINT id, Elements& elements) const
{
    auto collect = [&](CZynPopupMenu* popup) {
        auto* menu = DYNAMIC_DOWNCAST(CZynRibbonPanelMenu, popup);
        // Popups of other ribbons can be open too. A popup of this one shows either a whole
        // category or a single panel.
        if (!menu || menu->GetPanelMenuBar().GetRibbonBar() != this)
            return;
        if (CZynRibbonCategory* category = menu->GetPanelMenuBar().GetCategory())
            category->GetElementsByID(id, elements);
        else if (CZynRibbonPanel* panel = menu->GetPanelMenuBar().GetPanel())
            panel->CollectByID(id, elements);
    };
    // The floaty may or may not be part of the chain of open menus. It is forgotten once met
    // there, so its elements aren't collected twice.
    CZynPopupMenu* floaty = CZynRibbonFloaty::GetCurrent();
    for (CZynPopupMenu* popup = CZynPopupMenu::GetActiveMenu(); popup; popup = popup->GetParentPopupMenu()) {
        collect(popup);
        if (popup == floaty)
            floaty = nullptr;
    }
    collect(floaty);
}

void CZynRibbonBar::FindByText(const CString& text, Elements& elements) const
{
    // Adds to what the list already holds; unlike CollectByID it doesn't empty it.
    ForEachCategory([&](CZynRibbonCategory* category) { category->FindByText(text, elements); });
    ForEachOwnElement([&](CZynBaseRibbonElement* element) { element->FindByText(text, elements); });
}

// In the order in which the keyboard walks through them.
void CZynRibbonBar::CollectVisible(Elements& elements)
{
    elements.RemoveAll();
    // An empty rectangle means that the element has no place in the present layout, so the
    // keyboard must not reach it.
    auto add = [&elements](CZynBaseRibbonElement* element) {
        if (element && !element->GetRect().IsRectEmpty())
            element->CollectVisible(elements);
    };
    add(m_pMainButton);
    add(m_pQAT.get());
    m_pTabElements->CollectVisible(elements);
    if (m_bTabsShown && !m_bBackstageMode) {
        Categories list;
        GetCategoriesInOrder(list);
        for (INT_PTR i = 0; i < list.GetSize(); ++i)
            if (IsCategoryShown(list[i]) && !list[i]->GetTab().GetRect().IsRectEmpty())
                elements.Add(&list[i]->GetTab());
    }
    m_pCaptionElements->CollectVisible(elements);
    add(m_pSearchBox);
    for (INT_PTR i = 0; i < m_arExtraElements.GetSize(); ++i)
        add(m_arExtraElements[i]);
    // The page of a minimized ribbon counts just while its popup is open, and in the backstage it
    // doesn't count at all.
    if (m_pActiveCategory && !m_bBackstageMode && (!IsMinimized() || m_pActiveCategory->GetPopup())) {
        Elements own;
        m_pActiveCategory->GetVisibleElements(own);
        elements.Append(own);
    }
}

BOOL CZynRibbonBar::SetElementKeys(UINT id, LPCTSTR keys, LPCTSTR menuKeys)
{
    Elements elements;
    CollectByID(id, elements);
    // The same command can stand in several places, and the ones found get the same keys. FALSE
    // says that there was none.
    for (INT_PTR i = 0; i < elements.GetSize(); ++i)
        elements[i]->SetKeys(keys, menuKeys);
    return !elements.IsEmpty();
}

BOOL CZynRibbonBar::GetCommandText(UINT id, CString& text) const
{
    // The toolbar is left out of the search. If nothing is found, the caller's text stays as it
    // was.
    const CZynBaseRibbonElement* element = FindByID(id, FALSE, TRUE);
    if (!element)
        return FALSE;
    text = element->GetText();
    return TRUE;
}

BOOL CZynRibbonBar::SendElementCommand(CZynBaseRibbonElement* element)
{
    if (!element || !element->HasCommand())
        return FALSE;
    // The ID is read and the pressed look removed before the command is sent. The handler may run
    // for long, as with a dialog, or delete the element, which isn't touched after that.
    UINT id = element->GetID();
    element->m_bPressed = element->m_bHighlighted = FALSE;
    RedrawElement(element);
    CWnd* receiver = GetOwner();
    if (!receiver)
        receiver = GetParent();
    if (receiver)
        receiver->SendMessage(WM_COMMAND, id);
    return TRUE;
}

CZynBaseRibbonElement* CZynRibbonBar::GetDroppedDown() const
{
    CZynBaseRibbonElement* found = nullptr;
    // ForEachOwnElement can't be stopped early, so later elements are ignored once one has
    // answered. The tabs come next and the active page last; other pages aren't asked.
    auto ask = [&found](CZynBaseRibbonElement* element) {
        if (!found && element)
            found = element->GetDroppedDown();
    };
    ForEachOwnElement(ask);
    for (int i = 0; i < GetCategoryCount() && !found; ++i)
        ask(&m_arCategories[i]->GetTab());
    return found || !m_pActiveCategory ? found : m_pActiveCategory->GetDroppedDown();
}

CZynBaseRibbonElement* CZynRibbonBar::GetFocused() const
{
    CZynBaseRibbonElement* found = nullptr;
    auto ask = [&found](CZynBaseRibbonElement* element) {
        if (!found && element)
            found = element->GetFocused();
    };
    ForEachOwnElement(ask);
    for (int i = 0; i < GetCategoryCount() && !found; ++i)
        ask(&m_arCategories[i]->GetTab());
    return found || !m_pActiveCategory ? found : m_pActiveCategory->GetFocused();
}

void CZynRibbonBar::CloseAllPopupMenus()
{
    while (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu()) {
        menu->SendMessage(WM_CLOSE);
        // If the same menu is still the active one, it hasn't closed, and trying again would loop
        // forever.
        if (CZynPopupMenu::GetActiveMenu() == menu)
            break;
    }
}

void CZynRibbonBar::AddTabElement(CZynBaseRibbonElement* element, BOOL left)
{
    element->SetParentRibbonBar(this);
    element->m_bTabRowElement = TRUE;
    element->SetSimplifiedMode(m_bSimplifiedMode);
    // Left elements go into the group at the tabs, the others into the group that also holds the
    // buttons of a maximized document. Those stay at the end: with 5 buttons of which 3 are the
    // document's, the new one goes to place 2.
    if (left)
        m_pTabElements->AddButton(element);
    else
        m_pCaptionElements->AddButton(element, m_pCaptionElements->GetCount() - m_nMDIChildButtons);
}

// A maximized document keeps its buttons.
void CZynRibbonBar::RemoveTabElements()
{
    m_pTabElements->RemoveAll();
    // The document's buttons stand at the end, so taking the first one repeatedly leaves exactly
    // them.
    while (m_pCaptionElements->GetCount() > m_nMDIChildButtons)
        m_pCaptionElements->RemoveButton(0);
}

void CZynRibbonBar::AddCaptionElement(CZynBaseRibbonElement* element, BOOL left, BOOL append)
{
    element->SetParentRibbonBar(this);
    element->m_bCaptionElement = TRUE;
    // The list of extra elements owns the element, and a left one is also noted in a second list.
    // Without append it goes to the front of both.
    m_arExtraElements.InsertAt(append ? m_arExtraElements.GetSize() : 0, element);
    if (left)
        m_arLeftExtraElements.InsertAt(append ? m_arLeftExtraElements.GetSize() : 0, element);
}

void CZynRibbonBar::RemoveCaptionElements()
{
    // Told before the deletion, while the elements can still be looked at.
    OnElementsChanged();
    // The left list holds some of the same pointers, so it is merely emptied; deleting through it
    // too would delete them twice.
    for (INT_PTR i = 0; i < m_arExtraElements.GetSize(); ++i)
        ribbon::Discard(m_arExtraElements[i]);
    m_arExtraElements.RemoveAll();
    m_arLeftExtraElements.RemoveAll();
    m_nLeftExtraElements = 0;
}

void CZynRibbonBar::SetTabElementsImages(CZynImageStrip* images, CZynImageStrip* mediumImages)
{
    for (CZynRibbonButtonsGroup* group : {m_pTabElements.get(), m_pCaptionElements.get()}) {
        group->SetImages(images);
        group->SetSimplifiedImages(mediumImages);
    }
}

CZynRibbonCaptionButton& CZynRibbonBar::GetCaptionButton(int index) const
{
    // The caller must keep to 0, 1 and 2, in the order set by OnCreate.
    return *m_captionButtons[index];
}

// --- Quick access toolbar

void CZynRibbonBar::SetQuickAccessDefaultState(const CZynRibbonQATDefaultState& state)
{
    m_pQAT->m_defaultState.CopyFrom(state);
    Commands commands;
    // The default commands are worked out from the state just copied, so the copy has to come
    // first.
    m_pQAT->GetDefaultCommands(commands);
    SetQuickAccessCommands(commands);
    m_absentCommands.Note(*this, commands); // an add-in's, for instance
}

void CZynRibbonBar::SetQuickAccessCommands(const Commands& commands, BOOL relayout)
{
    // A ribbon in a dialog leaves its quick access toolbar as it is, silently.
    if (m_bInDialog)
        return;
    HideKeyTipsAndToolTip();
    ReleaseElements();
    m_bElementsChanged = TRUE;
    m_pQAT->SetCommands(this, commands, LoadRibbonText(IDS_ZYN_CUSTOMIZE_QAT));
    // Without relayout the caller has to see to the layout, which lets it combine several changes.
    if (relayout)
        RefreshAfterQATChange(TRUE);
}

void CZynRibbonBar::GetQuickAccessCommands(Commands& commands) const
{
    m_pQAT->GetCommands(commands);
}

// The commands aren't applied here but kept until ZYLM_ON_UPDATE_QAT_ITEMS arrives; without a
// window they just wait. A second call before that replaces the first list rather than adding to
// it.
void CZynRibbonBar::SetQuickAccessToolbarState(const Commands& commands, BOOL onTop)
{
    m_bQATOnTop = onTop;
    m_pendingQATCommands.clear();
    for (POSITION position = commands.GetHeadPosition(); position;)
        m_pendingQATCommands.push_back(commands.GetNext(position));
    if (GetSafeHwnd())
        PostMessage(ZYLM_ON_UPDATE_QAT_ITEMS);
}

// --- Search for commands

BOOL CZynRibbonBar::EnableCommandSearch(BOOL enable, LPCTSTR prompt, int width, LPCTSTR keys, LPCTSTR toolTip,
                                        LPCTSTR description, BOOL recalc, CRuntimeClass* runtimeClass)
{
    if (!enable) {
        RemoveElement(m_pSearchBox);
    } else if (!m_pSearchBox) {
        // A box that already exists is left as it is: a new prompt, width or keys take effect only
        // after the search has been disabled. The pointer here owns the object until its class is
        // known, so a wrong one is deleted and the call fails.
        std::unique_ptr<CObject> object(runtimeClass ? runtimeClass->CreateObject() : new CZynRibbonCommandsComboBox);
        auto* box = DYNAMIC_DOWNCAST(CZynRibbonCommandsComboBox, object.get());
        if (!box)
            return FALSE;
        object.release();
        m_pSearchBox = box;
        box->SetSearchPrompt(prompt);
        // A negative width stands for the default of 200; zero is taken as given.
        box->SetWidth(width < 0 ? 200 : width);
        m_pSearchBox->SetID(0);
        m_pSearchBox->SetParentRibbonBar(this);
        m_pSearchBox->SetPadding(m_bSimplifiedMode ? CSize(0, 0) : m_sizeMargins);
        if (!IsFrameCaptionBar())
            m_pSearchBox->SetKeys(keys);
        m_pSearchBox->SetToolTipText(toolTip);
        m_pSearchBox->SetDescription(description);
        // The options may have been set before there was a box. Passing the stored ones again
        // gives them to it, and as nothing differs from before, no layout or redraw follows.
        SetCommandSearchOptions(m_searchOptions);
    }
    if (recalc && GetSafeHwnd())
        ForceRecalcLayout();
    return TRUE;
}

CZynRibbonCommandsComboBox* CZynRibbonBar::GetSearchBox() const
{
    // The cast holds because EnableCommandSearch checks the class before it stores the box.
    return static_cast<CZynRibbonCommandsComboBox*>(m_pSearchBox);
}

void CZynRibbonBar::SetCommandSearchOptions(const CZynRibbonSearchOptions& options)
{
    CZynRibbonSearchOptions old = std::exchange(m_searchOptions, options);
    // In a frame caption bar placement 0 becomes 1. This comes before the comparison below, so 0
    // passed again after 1 isn't taken for a change.
    if (IsFrameCaptionBar() && m_searchOptions.m_nPlacement == 0)
        m_searchOptions.m_nPlacement = 1;
    if (m_pSearchBox)
        GetSearchBox()->SetDisplay(m_searchOptions.m_nPlacement, m_searchOptions.m_nIconStyle);
    if (!m_pSearchBox || !GetSafeHwnd())
        return;
    // Another placement moves things and needs a layout; another icon style merely needs painting.
    if (old.m_nPlacement != m_searchOptions.m_nPlacement)
        ForceRecalcLayout();
    else if (old.m_nIconStyle != m_searchOptions.m_nIconStyle)
        RedrawWindow(nullptr, nullptr, RedrawNow | RDW_ALLCHILDREN);
}

BOOL CZynRibbonBar::BuildSearchResults(const CStringArray& words, Elements& results, int maximum)
{
    // First what has all the words in its text, then those with some of them, at last the descriptions.
    constexpr struct {
        BOOL descriptions, allWords;
    } passes[] = {{FALSE, TRUE}, {FALSE, FALSE}, {TRUE, TRUE}, {TRUE, FALSE}};
    // The results of the passes gather in one list, so the better matches stand first. Once an
    // element or category reports that the maximum is reached, the rest is skipped, since the
    // loops over them can't be left early.
    for (const auto& pass : passes) {
        BOOL full = FALSE;
        ForEachCategory([&](CZynRibbonCategory* category) {
            // Pages hidden by the user are left out, as is the preview's page outside the preview.
            // Other pages that aren't shown, such as those of a context, take part if the options
            // ask for all categories.
            const BOOL usable = !m_pCustomization->IsCategoryHidden(category) &&
                                (m_bPrintPreviewMode || category != m_pPrintPreviewCategory);
            if (!full && usable && (IsCategoryShown(category) || m_searchOptions.m_bAllCategories))
                full = category->BuildSearchResults(words, results, maximum, pass.descriptions, pass.allWords);
        });
        ForEachOwnElement([&](CZynBaseRibbonElement* element) {
            if (!full && element != m_pSearchBox)
                full = element->BuildSearchResults(words, results, maximum, pass.descriptions, pass.allWords);
        });
        if (full)
            return TRUE;
    }
    return !results.IsEmpty();
}

// --- Fonts

CFont* CZynRibbonBar::GetFont() const
{
    // MFC makes this a temporary object for the handle, so the pointer must not be kept beyond the
    // current message.
    if (m_hUserFont)
        return CFont::FromHandle(m_hUserFont);
    return CZynCommonTools::GetRegularFont(GetSafeHwnd() ? this : nullptr, m_bInDialog);
}

CFont* CZynRibbonBar::GetBoldFont() const
{
    // The derived font can be missing if it couldn't be created; then the common one serves.
    return m_hUserFont && m_fontBold.GetSafeHandle() ? &m_fontBold
                                                     : CZynCommonTools::GetBoldFont(GetSafeHwnd() ? this : nullptr);
}

CFont* CZynRibbonBar::GetUnderlineFont() const
{
    return m_hUserFont && m_fontUnderline.GetSafeHandle()
               ? &m_fontUnderline
               : CZynCommonTools::GetUnderlineFont(GetSafeHwnd() ? this : nullptr);
}

LRESULT CZynRibbonBar::OnSetFont(WPARAM wParam, LPARAM)
{
    // The font stays the property of the sender, as is usual with WM_SETFONT; just the bold and
    // underlined versions made from it are owned here. The old ones are deleted first, because a
    // CFont can't take a second handle. A null font leads back to the common fonts.
    m_hUserFont = HFONT(wParam);
    m_fontBold.DeleteObject();
    m_fontUnderline.DeleteObject();
    LOGFONT font{};
    if (m_hUserFont && ::GetObjectW(m_hUserFont, sizeof(font), &font)) {
        // Copied before the weight is changed, so the underlined version isn't bold and the bold
        // one isn't underlined.
        LOGFONT underlined = font;
        underlined.lfUnderline = TRUE;
        m_fontUnderline.CreateFontIndirect(&underlined);
        font.lfWeight = FW_BOLD;
        m_fontBold.CreateFontIndirect(&font);
    }
    // The elements hear of the font before the layout measures them with it.
    OnFontChanged();
    ForceRecalcLayout();
    return 0;
}

LRESULT CZynRibbonBar::OnGetFont(WPARAM, LPARAM)
{
    return LRESULT(GetFont()->GetSafeHandle());
}

void CZynRibbonBar::OnFontChanged()
{
    ForEachCategory([](CZynRibbonCategory* category) { category->OnFontChanged(); });
    ForEachOwnElement([](CZynBaseRibbonElement* element) { element->OnFontChanged(); });
}

// --- Commands

BOOL CZynRibbonBar::OnCommand(WPARAM wParam, LPARAM lParam)
{
    // The windows of edits hear of themselves first; what they are numbered is no command.
    if (HWND(lParam) && ReflectLastMsg(HWND(lParam)))
        return TRUE;
    if (m_pActiveCategory && m_pActiveCategory->NotifyControlCommand(!lParam, HIWORD(wParam), wParam, lParam))
        return TRUE;
    if (lParam) {
        // A notification from a window that belongs to one of the bar's own elements ends here.
        // Passed on, its control ID could be taken for a command with the same number.
        Elements own;
        ForEachOwnElement([&own](CZynBaseRibbonElement* element) { element->CollectVisible(own); });
        if (ribbon::HoldsWindow(own, HWND(lParam)))
            return TRUE;
    }
    switch (LOWORD(wParam)) {
    // Escape and Enter in a field can arrive as these IDs. Cancel stops here, so it doesn't reach
    // the base class, and OK goes on only while a window of this thread has the focus.
    case IDCANCEL: return TRUE;
    case IDOK: return CWnd::GetFocus() ? CZynControlBar::OnCommand(wParam, lParam) : TRUE;
    default: return CZynControlBar::OnCommand(wParam, lParam);
    }
}

void CZynRibbonBar::OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHandler)
{
    CZynWindowGuard window(this);
    CZynRibbonCmdUI state;
    state.m_pOther = this;
    auto update = [&](CZynBaseRibbonElement* element) {
        if (element)
            element->OnUpdateCmdUI(&state, target, disableIfNoHandler);
        // An update handler may destroy the ribbon, so the result has to be tested before another
        // member is used.
        return window.IsAlive();
    };
    if (!update(m_pMainButton))
        return;
    if (m_pActiveCategory)
        m_pActiveCategory->OnUpdateCmdUI(&state, target, disableIfNoHandler);
    if (!window.IsAlive())
        return;
    // The backstage leaves these out. The chain stops at the first update after which the window
    // is gone.
    if (!m_bBackstageMode && !(update(m_pQAT.get()) && update(m_pTabElements.get()) &&
                               update(m_pCaptionElements.get()) && update(m_pSearchBox)))
        return;
    // The caption elements are updated in the backstage as well.
    for (INT_PTR i = 0; i < m_arExtraElements.GetSize(); ++i)
        if (!update(m_arExtraElements[i]))
            return;
    UpdateDialogControls(target, disableIfNoHandler);
}
