/*
 * Turns a command's page into a window: the element holds only settings until it gets a rectangle
 * or is asked for its size, and then makes the window once through the virtual CreatePage. From
 * there OnRectChanged drives everything: it cuts a caption strip off the top, puts the window
 * below it, and calls OnPageShown when the window was not visible before. An empty rectangle hides
 * the window but keeps it and its contents. The property sheet replaces CreatePage and
 * OnPageShown, and hands its corner image to the pages it was given. Template, class, images and
 * icons must therefore be set before the first layout.
 */
#include "ribbon/ZynRibbonBackstageViewItem.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ZynDialog.h"
#include "dialogs/ZynPropertyPage.h"
#include "drawing/ReadableColor.h"
#include "ribbon/ZynRibbonBackstagePagePrint.h"
#include "ribbon/ZynRibbonBackstagePageRecent.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonBackstageViewItemForm, CZynBaseRibbonElement)
IMPLEMENT_DYNCREATE(CZynRibbonBackstageViewItemPropertySheet, CZynRibbonBackstageViewItemForm)
IMPLEMENT_DYNCREATE(CZynBackstagePropertySheetCtrl, CZynPropertySheetCtrl)

// --- Dialogs

CZynRibbonBackstageViewItemForm::CZynRibbonBackstageViewItemForm(UINT templateID, CRuntimeClass* dialogClass,
                                                                 CSize corner)
    : m_nTemplateID(templateID), m_pDialogClass(dialogClass ? dialogClass : RUNTIME_CLASS(CZynDialog)),
      m_sizeCorner(corner)
{
}

CZynRibbonBackstageViewItemForm::~CZynRibbonBackstageViewItemForm()
{
    // AfxGetSafeHwnd is null both for no page and for a page whose window is already gone. The
    // object is deleted in either case, as this element owns it.
    if (AfxGetSafeHwnd(m_pPage))
        m_pPage->DestroyWindow();
    delete m_pPage;
}

void CZynRibbonBackstageViewItemForm::SetImages(UINT id, CSize size)
{
    m_images.Clear();
    m_images.m_sizeImage = size;
    m_images.Load(id);
}

// The window and the failure flag are not copied, so a copy makes a window of its own when it is
// first needed. A source of another class gives only what the base class copies.
void CZynRibbonBackstageViewItemForm::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynBaseRibbonElement::CopyFrom(other);
    const auto* source = DYNAMIC_DOWNCAST(CZynRibbonBackstageViewItemForm, &other);
    if (!source)
        return;
    m_nTemplateID = source->m_nTemplateID;
    m_pDialogClass = source->m_pDialogClass;
    m_sizeCorner = source->m_sizeCorner;
    m_strTitle = source->m_strTitle;
    m_nRecentPageMode = source->m_nRecentPageMode;
    m_nPreviewZoom = source->m_nPreviewZoom;
    if (source->m_images.GetCount() > 0)
        source->m_images.ShareTo(m_images);
}

// Until it is returned, the dialog belongs to this method, so each failure deletes it before
// returning null.
CWnd* CZynRibbonBackstageViewItemForm::CreatePage()
{
    // Any class but CZynDialog itself must support dynamic creation, as CreateObject returns null
    // otherwise. The cast below then refuses null just as it refuses an object that is no
    // CZynDialog.
    CObject* object = m_pDialogClass == RUNTIME_CLASS(CZynDialog) ? new CZynDialog : m_pDialogClass->CreateObject();
    auto* dialog = DYNAMIC_DOWNCAST(CZynDialog, object);
    if (!dialog) {
        delete object;
        return nullptr;
    }
    // These values are set before Create, so that the dialog finds them while it initializes.
    if (auto* recent = DYNAMIC_DOWNCAST(CZynRibbonBackstagePageRecent, dialog))
        recent->m_nMode = m_nRecentPageMode;
    if (auto* print = DYNAMIC_DOWNCAST(CZynRibbonBackstagePagePrint, dialog))
        print->m_nPreviewZoom = m_nPreviewZoom;
    dialog->GetDialogSupport()->EnableBackstageMode();
    dialog->GetDialogSupport()->SetWhiteBackground(FALSE); // it goes on where the page ends
    dialog->SetThemedLook(TRUE);
    if (!dialog->Create(m_nTemplateID, GetParentWnd())) {
        delete dialog;
        return nullptr;
    }
    // The view shows the name of the page, and its scroll bars lie above the page.
    dialog->ModifyStyle(WS_CAPTION, WS_CLIPSIBLINGS, SWP_FRAMECHANGED);
    dialog->GetDialogSupport()->ConfigureGestures(TRUE);
    constexpr int lowerRight = 4;
    // The corner size is only a switch here: with 0 x 0 no image is set, and its extent is not
    // passed on.
    if (m_images.GetCount() > 0 && m_sizeCorner != CSize(0, 0))
        dialog->GetDialogSupport()->SetBackgroundImage(m_images, lowerRight);
    return dialog;
}

// A failure is remembered, since each layout comes through here and would otherwise try again. A
// parent without a window does not count as a failure; a later call tries then.
BOOL CZynRibbonBackstageViewItemForm::MakePage()
{
    if (m_pPage || m_bFailed || !AfxGetSafeHwnd(GetParentWnd()))
        return m_pPage != nullptr;
    m_pPage = CreatePage();
    m_bFailed = !m_pPage;
    if (m_bFailed)
        return FALSE;
    // The size must be taken now, while the window still has the one from its creation;
    // OnRectChanged stretches it later. The DPI is kept with it so that GetLargeSize can convert
    // it.
    CRect rect;
    m_pPage->GetWindowRect(rect);
    m_sizePage = rect.Size();
    m_nPageDpi = CZynCommonTools::GetDpiForWindow(m_pPage);
    return TRUE;
}

// A title is shown even if the text passed is empty. Call this before GetLargeSize and
// OnRectChanged, because both make room for the caption only if there is one.
void CZynRibbonBackstageViewItemForm::ShowCaption(const CString& commandText)
{
    m_strCaption = m_strTitle.IsEmpty() ? commandText : m_strTitle;
    CZynCommonTools::RemoveAmpersands(m_strCaption);
}

int CZynRibbonBackstageViewItemForm::GetCaptionHeight() const
{
    return CZynCommonTools::GetTextHeight(GetParentWnd()) + Scale(10);
}

// Makes the page if need be, as its size is unknown before. A page 400 wide that was measured at
// 96 DPI asks for 600 at 144 DPI. If it can't be made, only the caption's height is left.
CSize CZynRibbonBackstageViewItemForm::GetLargeSize(CDC*)
{
    MakePage();
    const UINT dpi = CZynCommonTools::GetDpiForWindow(GetParentWnd());
    const CSize page(CZynCommonTools::ScaleByDpiRatio(m_sizePage.cx, m_nPageDpi, dpi),
                     CZynCommonTools::ScaleByDpiRatio(m_sizePage.cy, m_nPageDpi, dpi));
    return CSize(page.cx, page.cy + (m_strCaption.IsEmpty() ? 0 : GetCaptionHeight()));
}

void CZynRibbonBackstageViewItemForm::OnRectChanged(CDC* dc)
{
    CZynBaseRibbonElement::OnRectChanged(dc);
    m_rectCaption.SetRectEmpty();
    if (m_rect.IsRectEmpty()) {
        if (AfxGetSafeHwnd(m_pPage))
            m_pPage->ShowWindow(SW_HIDE);
        return;
    }
    // When there is no page, the caption rectangle stays empty, and OnDraw draws nothing.
    if (!MakePage() || !AfxGetSafeHwnd(m_pPage))
        return;
    CRect rect = m_rect;
    // With a rectangle from 50 down and a caption height of 30, the strip is 50 to 80 and the
    // window begins at 80.
    if (!m_strCaption.IsEmpty()) {
        rect.top += GetCaptionHeight();
        m_rectCaption = CRect(m_rect.left, m_rect.top, m_rect.right, rect.top);
    }
    m_pPage->SetWindowPos(&CWnd::wndBottom, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE);
    // Scrolling and resizing end here, so they don't repeat OnPageShown. IsWindowVisible also asks
    // the parents: under a hidden parent the rest runs at each placing.
    if (m_pPage->IsWindowVisible())
        return;
    m_pPage->ShowWindow(SW_SHOWNOACTIVATE);
    OnPageShown();
}

// Draws the caption strip only; the page below is a window and paints itself.
void CZynRibbonBackstageViewItemForm::OnDraw(CDC* dc)
{
    if (m_rectCaption.IsRectEmpty())
        return;
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    look->FillPropertySheetBackground(dc, m_pPage, m_rectCaption);
    const int saved = dc->SaveDC();
    dc->SelectObject(&CZynCommonTools::GetDpiMetrics(GetParentWnd())->m_fontLarge);
    dc->SetTextColor(ReadableColor(dc, m_rectCaption, look->GetHeadingTextColor()));
    dc->SetBkMode(TRANSPARENT);
    CRect text = m_rectCaption;
    text.DeflateRect(Scale(10), 0);
    dc->DrawText(m_strCaption, text, DT_END_ELLIPSIS | DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
    dc->RestoreDC(saved);
}

BOOL CZynRibbonBackstageViewItemForm::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynBaseRibbonElement::SetAccData(parent, data);
    data.m_strName = m_strCaption.IsEmpty() ? CString(u"Ribbon Backstage View") : m_strCaption;
    data.m_nRole = ROLE_SYSTEM_PANE;
    data.m_nState = m_rect.IsRectEmpty() ? STATE_SYSTEM_INVISIBLE : STATE_SYSTEM_READONLY;
    return TRUE;
}

// --- Property sheets

void CZynRibbonBackstageViewItemPropertySheet::SetIcons(UINT id, int width)
{
    m_nIcons = id;
    m_nIconWidth = width;
}

// A negative effect leaves both values to the ribbon; the duration given here is then ignored.
void CZynRibbonBackstageViewItemPropertySheet::SetTransition(int effect, int duration)
{
    m_nEffect = effect;
    m_nDuration = duration;
}

void CZynRibbonBackstageViewItemPropertySheet::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonBackstageViewItemForm::CopyFrom(other);
    const auto* source = DYNAMIC_DOWNCAST(CZynRibbonBackstageViewItemPropertySheet, &other);
    if (!source)
        return;
    // Only the pointers are copied: the original and the copy name the same page objects, which
    // must outlive both.
    m_pages = source->m_pages;
    m_nIcons = source->m_nIcons;
    m_nIconWidth = source->m_nIconWidth;
    m_nNavigationWidth = source->m_nNavigationWidth;
    m_nEffect = source->m_nEffect;
    m_nDuration = source->m_nDuration;
    m_nActivePage = source->m_nActivePage;
}

CZynRibbonBackstageViewItemPropertySheet::~CZynRibbonBackstageViewItemPropertySheet()
{
    // The pages were given the address of m_images, which dies with this element, so they must let
    // go of it first. That is why they must still exist at this point.
    ShowImages(FALSE); // the pages stay
}

void CZynRibbonBackstageViewItemPropertySheet::OnRectChanged(CDC* dc)
{
    CZynRibbonBackstageViewItemForm::OnRectChanged(dc);
    // Comes after the base class has placed the sheet, because the corner is measured from the
    // sheet's client area.
    ShowImages(m_images.GetCount() > 0 && m_sizeCorner != CSize(0, 0) && !m_rect.IsRectEmpty());
}

// In the lower right corner, whichever page is open. All pages lie alike.
void CZynRibbonBackstageViewItemPropertySheet::ShowImages(BOOL show)
{
    // Hiding twice is skipped, but showing is repeated each time, since the corner moves with the
    // size of the sheet.
    if (!show && !m_bImagesShown)
        return;
    m_bImagesShown = show;
    CRect corner(0, 0, 0, 0);
    CWnd* sheet = GetPageWindow();
    // Groups have no page and are passed over, as are pages without a window yet. The first open
    // page serves to convert the corner for all of them.
    const auto open = std::ranges::find_if(m_pages, [](const Entry& entry) { return AfxGetSafeHwnd(entry.page); });
    if (show && AfxGetSafeHwnd(sheet) && open != m_pages.end()) {
        sheet->GetClientRect(corner);
        const CSize size = ScaleSize(m_sizeCorner.cx, m_sizeCorner.cy);
        // In a client area of 800 x 600, a corner of 100 x 80 starts at 700, 520. If the page lies
        // at 200, 40 in the sheet, it gets 500, 480.
        corner = CRect(CPoint(corner.right - size.cx, corner.bottom - size.cy), size);
        sheet->MapWindowPoints(open->page, corner);
    }
    for (const Entry& entry : m_pages)
        if (auto* page = DYNAMIC_DOWNCAST(CZynPropertyPage, entry.page))
            page->SetBackstageImage(show ? &m_images : nullptr, corner);
}

CWnd* CZynRibbonBackstageViewItemPropertySheet::CreatePage()
{
    auto* sheet = new CZynBackstagePropertySheetCtrl;
    sheet->SetThemedLook(TRUE);
    sheet->EnableControlsLayout();
    sheet->SetLook(CZynPropertySheet::LookList, m_nNavigationWidth);
    if (m_nIcons)
        sheet->SetIconsList(m_nIcons, m_nIconWidth);
    for (const Entry& entry : m_pages) {
        if (entry.page)
            sheet->AddPage(entry.page);
        else
            sheet->AddGroup(entry.caption);
    }
    // Starts hidden and without a size; OnRectChanged gives it its place and shows it.
    if (!sheet->CreateControl(GetParentWnd(), 0, WS_CHILD | WS_CLIPSIBLINGS | WS_CLIPCHILDREN, CRect(0, 0, 0, 0))) {
        delete sheet;
        return nullptr;
    }
    // A start value outside the range is ignored: with 2 pages, only 1 has an effect here.
    if (m_nActivePage > 0 && m_nActivePage < sheet->GetPageCount())
        sheet->SetActivePage(m_nActivePage);
    return sheet;
}

void CZynRibbonBackstageViewItemPropertySheet::OnPageShown()
{
    // The cast relies on CreatePage above, which makes no other class.
    auto* sheet = static_cast<CZynBackstagePropertySheetCtrl*>(GetPageWindow());
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (m_nEffect >= 0)
        sheet->SetPageTransitionEffect(m_nEffect, m_nDuration);
    else if (bar)
        sheet->SetPageTransitionEffect(bar->GetBackstageTransitionEffect(), bar->GetBackstageTransitionDuration());
    sheet->AdjustLayout();
}

CZynBackstagePropertySheetCtrl::CZynBackstagePropertySheetCtrl()
{
    // The element deletes the sheet in its destructor, so the sheet must not delete itself when
    // its window goes.
    m_bAutoDelete = FALSE;
    m_bListHeaderFromItem = TRUE;
    OnSetBackstageMode(TRUE, 0);
}

// Enter and Escape end a sheet; this one goes with the view.
BOOL CZynBackstagePropertySheetCtrl::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const UINT id = LOWORD(wParam);
    // Returning TRUE marks both as handled without the base class seeing them, also when they come
    // from a button with such an ID.
    return id == IDOK || id == IDCANCEL || CZynPropertySheetCtrl::OnCommand(wParam, lParam);
}

// Where its leftmost control begins, unless that is far inside
int CZynBackstagePropertySheetCtrl::GetIndent(CWnd& page)
{
    // Measured once for each window handle and then reused each time the header is drawn.
    const auto known = m_indents.find(page.m_hWnd);
    if (known != m_indents.end())
        return known->second;
    // This is the upper limit. At 96 DPI, controls at 12 and 35 give 12, and a single one at 35
    // gives 20.
    int indent = CZynCommonTools::ScaleByDpi(20, this);
    for (CWnd* child = page.GetWindow(GW_CHILD); child; child = child->GetNextWindow()) {
        // Asks for the control's own style, not IsWindowVisible, which would be false for every
        // control while the page is hidden.
        if (!(child->GetStyle() & WS_VISIBLE))
            continue;
        CRect rect;
        child->GetWindowRect(rect);
        page.ScreenToClient(rect);
        indent = std::min<int>(indent, rect.left);
    }
    return m_indents[page.m_hWnd] = indent;
}

void CZynBackstagePropertySheetCtrl::OnDrawPageHeader(CDC* dc, int index, CRect rect)
{
    CPropertyPage* page = GetPage(index);
    // A page without a window has neither text nor controls to align with, so it gets no header.
    if (!AfxGetSafeHwnd(page))
        return;
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    rect.left += GetIndent(*page);
    CString text;
    page->GetWindowText(text);
    const int saved = dc->SaveDC();
    dc->SelectObject(&CZynCommonTools::GetDpiMetrics(this)->m_fontLarge);
    dc->SetTextColor(ReadableColor(dc, rect, look->GetLinkColor()));
    dc->SetBkMode(TRANSPARENT);
    dc->DrawText(text, rect + CPoint(0, 1), DT_NOPREFIX | DT_NOCLIP | DT_SINGLELINE | DT_VCENTER);
    dc->RestoreDC(saved);
}
