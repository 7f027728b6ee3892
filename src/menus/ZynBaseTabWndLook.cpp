// Labels, images, colours and fonts of tabs.

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynImageStrip.h"
#include "frames/ZynMDIFrameWnd.h"
#include "menus/ZynBaseTabWnd.h"
#include "theme/ZynVisualManager.h"

// --- Labels

CString CZynBaseTabWnd::GetTabLabel(int index) const
{
    CString label;
    GetTabLabel(index, label);
    return label;
}

// A bad index gives FALSE. A tab whose label is hidden gives TRUE with an empty text, so the
// result alone doesn't tell whether there is something to show.
BOOL CZynBaseTabWnd::GetTabLabel(int index, CString& label) const
{
    label.Empty();
    const CZynTabRecord* tab = GetTab(index);
    if (!tab)
        return FALSE;
    // The qualified call goes past an override in a derived window, so whatever that does to the
    // text of a tooltip stays out of the label.
    if (!tab->m_bLabelHidden)
        label = CZynBaseTabWnd::TranslateLabel(*tab);
    return TRUE;
}

CString CZynBaseTabWnd::TranslateLabel(const CZynTabRecord& tab) const
{
    CString label = tab.m_strLabel;
    CWnd* window = tab.GetWnd();
    // Only the copy is translated; m_strLabel keeps the text as it was set. This window is checked
    // before GetParent, which needs a window handle.
    if (!label.IsEmpty() && AfxGetSafeHwnd(window) && GetSafeHwnd() && IsOfClass(GetParent(), "CZynTabbedControlBar"))
        GetUILanguageManager()->TranslateString(label, CZynUILanguageManager::ControlBar, window);
    return label;
}

// The text of a field isn't its title, but what the user has written.
static BOOL HasTitle(CWnd* window)
{
    // Edit controls answer WM_GETDLGCODE with DLGC_HASSETSEL. The class is tested first, so a
    // CZynEditCtrl isn't sent the message.
    return !IsOfClass(window, "CZynEditCtrl") && !(window->SendMessage(WM_GETDLGCODE) & DLGC_HASSETSEL);
}

// A pane gives each new title to its tab, which brings it back here.
static void SetTitle(CWnd* window, const CString& title)
{
    // The comparison ends the round trip: when the pane calls back with the same title, nothing is
    // set any more. Without it, tab and pane could go on calling each other.
    CString oldTitle;
    window->GetWindowText(oldTitle);
    if (oldTitle != title)
        window->SetWindowText(title);
}

// Stores the label first and then passes it on as a title, so that a call coming back from a pane
// already finds the new text. An empty label is refused and changes nothing.
BOOL CZynBaseTabWnd::SetTabLabel(int index, const CString& label)
{
    CZynTabRecord* tab = GetTab(index);
    if (!tab || label.IsEmpty())
        return FALSE;
    tab->m_strLabel = label;
    CWnd* window = GetTabWnd(index);
    // In a group of documents the window given to the tab keeps its own title; only the label
    // changes.
    if (AfxGetSafeHwnd(window) && !IsMDITabGroup() && HasTitle(window))
        SetTitle(window, label);
    // The two getters differ when a pane was put around the window. Then both have a title to
    // bring up to date.
    if (CWnd* pane = GetTabWndRaw(index); pane != window && AfxGetSafeHwnd(pane))
        SetTitle(pane, label); // round a window that is none
    RecalcLayout();
    if (index == m_nActiveTab)
        OnActiveLabelChanged();
    return TRUE;
}

void CZynBaseTabWnd::SetTooltipCallbackMode(BOOL callback)
{
    // A BOOL may hold any number but 0 for true. The negations make 1 and 2 count as the same
    // setting.
    if (!m_bToolTipCallback == !callback)
        return;
    m_bToolTipCallback = callback;
    if (AfxGetSafeHwnd(m_pToolTip))
        RecalcLayout();
}

BOOL CZynBaseTabWnd::IsTabLabelHidden(int index) const
{
    const CZynTabRecord* tab = GetTab(index);
    return tab && tab->m_bLabelHidden;
}

BOOL CZynBaseTabWnd::SetTabLabelHidden(int index, BOOL hidden, void* data)
{
    CZynTabRecord* tab = GetTab(index);
    if (!tab)
        return FALSE;
    // The data pointer is stored as it is and replaced by each call, so leaving out the argument
    // clears it.
    tab->m_bLabelHidden = hidden;
    tab->m_pLabelData = data;
    RecalcLayout();
    return TRUE;
}

// --- Images

int CZynBaseTabWnd::GetTabIcon(int index) const
{
    const CZynTabRecord* tab = GetTab(index);
    return tab ? tab->m_nImage : -1;
}

// An image index and an icon exclude each other: setting the index drops the icon, as SetTabHicon
// resets the index to -1.
BOOL CZynBaseTabWnd::SetTabIcon(int index, int image)
{
    CZynTabRecord* tab = GetTab(index);
    if (!tab)
        return FALSE;
    if (!tab->m_hIcon && tab->m_nImage == image)
        return TRUE; // programs tell it again and again
    tab->SetIcon(nullptr);
    tab->m_nImage = image;
    RecalcLayout();
    return TRUE;
}

BOOL CZynBaseTabWnd::SetTabHicon(int index, HICON icon)
{
    CZynTabRecord* tab = GetTab(index);
    if (!tab)
        return FALSE;
    tab->SetIcon(icon);
    tab->m_nImage = -1;
    if (icon) {
        // The common image size only grows here. From 0 x 0, an icon of 32 x 32 with small icons
        // of 16 x 16 makes it 32 x 32, and a later icon of 16 x 16 leaves it so. Removing an icon
        // doesn't shrink it either; OnPostDpiChanged can measure anew.
        CSize size = CZynCommonTools::GetIconSize(icon), smallSize = CZynCommonTools::GetSmallIconSize(this);
        m_sizeImage.cx = std::max({m_sizeImage.cx, size.cx, smallSize.cx});
        m_sizeImage.cy = std::max({m_sizeImage.cy, size.cy, smallSize.cy});
        RecalcTabsHeight();
    }
    RecalcLayout();
    return TRUE;
}

HICON CZynBaseTabWnd::GetTabHicon(int index) const
{
    const CZynTabRecord* tab = GetTab(index);
    return tab ? tab->m_hIcon : nullptr;
}

// An index counts only while there is an image list. Whether the list has that many images isn't
// checked.
BOOL CZynBaseTabWnd::HasImage(int index) const
{
    const CZynTabRecord* tab = GetTab(index);
    return tab && (tab->m_hIcon || (tab->m_nImage != -1 && GetPlainImageList()));
}

BOOL CZynBaseTabWnd::SetImageList(UINT resourceId, int cx, COLORREF transparentColor)
{
    ImageResource resource{resourceId, AfxGetResourceHandle(), cx, transparentColor};
    if (!LoadImages(resource))
        return FALSE;
    // Remembered only when images are scaled. The empty record has the number 0, which makes
    // OnDpiChangedAfterParent skip loading.
    m_imageResource = m_bScaleImages ? resource : ImageResource();
    RecalcTabsHeight();
    RecalcLayout();
    return TRUE;
}

// Reads the resource into a temporary strip, scales it if wanted and exports it to m_images. The
// caller has to renew the height and the layout.
BOOL CZynBaseTabWnd::LoadImages(const ImageResource& resource)
{
    CZynImageStrip strip;
    strip.EnableRTLMirror(FALSE);
    strip.m_sizeImage = CSize(resource.cx, resource.cx);
    strip.m_clrTransparent = resource.clrTransparent;
    if (!strip.Load(resource.nId, resource.hInstance))
        return FALSE;
    if (m_bScaleImages)
        strip.Scale(CZynCommonTools::GetDpiScale(this), FALSE);
    // Only now do the old images go, so a resource that can't be loaded leaves them in use. The
    // themed copy goes with them, because it was made from them.
    ClearImageList();
    if (!strip.ExportToImageList(m_images))
        return FALSE;
    m_sizeImage = strip.GetImageSize();
    return TRUE;
}

// Only the handle is kept, so the list must live as long as it is used here. The size is taken
// from its first image; a null handle or an empty list therefore returns FALSE, after the previous
// images have been dropped and without a new layout.
BOOL CZynBaseTabWnd::SetImageList(HIMAGELIST imageList)
{
    ClearImageList();
    // Otherwise the next change of resolution would load the old resource again and displace this
    // list.
    m_imageResource = ImageResource();
    m_hOuterImages = imageList;
    CImageList* list = CImageList::FromHandle(imageList);
    IMAGEINFO info{};
    if (!list || !list->GetImageInfo(0, &info))
        return FALSE;
    m_sizeImage = CRect(info.rcImage).Size();
    RecalcTabsHeight();
    RecalcLayout();
    return TRUE;
}

void CZynBaseTabWnd::ClearImageList()
{
    m_images.DeleteImageList();
    m_imagesThemed.DeleteImageList();
    // An outer list is only forgotten, not destroyed, as it belongs to the caller.
    m_hOuterImages = nullptr;
}

void CZynBaseTabWnd::ResetIconImages()
{
    ClearImageList();
    // The numbers point into the list just cleared and would pick wrong images from a new one.
    m_iconIndexes.clear();
}

// The window's own images come before an outer list. For an outer list the result may be a
// temporary MFC object, so fetch it anew for each use instead of storing it.
CImageList* CZynBaseTabWnd::GetPlainImageList() const
{
    if (m_images.GetSafeHandle())
        return const_cast<CImageList*>(&m_images);
    return m_hOuterImages ? CImageList::FromHandle(m_hOuterImages) : nullptr;
}

// Chooses between the plain images and a copy with inverted lightness. Own images also follow the
// settings for toolbars; an outer list is converted only with m_bThemedImages.
CImageList* CZynBaseTabWnd::GetImageList() const
{
    CImageList* list = GetPlainImageList();
    const BOOL isAsOnToolbars =
        CZynToolBar::GetImages().m_images.m_nThemeKind || (SystemInfo().m_dwDarkLookKinds & ZYN_IMAGES_TABS);
    const BOOL isThemed = m_bThemedImages || (list == &m_images && isAsOnToolbars);
    if (!list || !isThemed || !CZynVisualManager::GetInstance()->IsSystemLookFor(ZYN_IMAGES_TABS))
        return list;
    // The copy is made once and not compared with its source later. Whoever changes the source
    // images must delete m_imagesThemed, as ClearImageList and the handlers for colours and themes
    // do. If the conversion fails, the plain images serve.
    if (!m_imagesThemed.GetSafeHandle()) {
        CZynImageStrip strip;
        strip.EnableRTLMirror(FALSE);
        if (!strip.CreateFromImageList(*list) || !strip.InvertLightness() || !strip.ExportToImageList(m_imagesThemed))
            return list;
    }
    return &m_imagesThemed;
}

CZynImageStrip* CZynBaseTabWnd::GetAnimationImages()
{
    // A group of documents outside such a frame falls through to a strip of its own, created empty
    // on first use.
    if (auto* frame = IsMDITabGroup() ? dynamic_cast<CZynMDIFrameWnd*>(GetTopLevelFrame()) : nullptr)
        return &frame->GetTabAnimationImages();
    if (!m_pAnimationImages)
        m_pAnimationImages = std::make_unique<CZynImageStrip>();
    return m_pAnimationImages.get();
}

int CZynBaseTabWnd::GetAnimationImageCount()
{
    CZynImageStrip* images = GetAnimationImages();
    return images ? images->GetCount() : 0;
}

BOOL CZynBaseTabWnd::DrawTabAnimationImage(CDC* dc, int index, int x, int y, int cx, int cy)
{
    CZynTabRecord* tab = GetTab(index);
    CZynImageStrip* images = GetAnimationImages();
    // A negative frame means that the tab has no moving image. FALSE tells the caller that nothing
    // was painted.
    if (!tab || tab->m_nFrame < 0 || !images)
        return FALSE;
    return images->DrawEx(dc, CRect(CPoint(x, y), CSize(cx, cy)), tab->m_nFrame, CZynImageStrip::AlignCenter,
                          CZynImageStrip::AlignCenter);
}

// --- Colours

COLORREF CZynBaseTabWnd::GetTabTextColor(int index) const
{
    const CZynTabRecord* tab = GetTab(index);
    return tab ? tab->m_clrText : NoColor;
}

BOOL CZynBaseTabWnd::SetTabTextColor(int index, COLORREF color)
{
    CZynTabRecord* tab = GetTab(index);
    if (!tab)
        return FALSE;
    tab->m_clrText = color;
    RepaintTabs();
    return TRUE;
}

// Although const, this may give the tab a colour: with automatic colours on, the first question
// picks one from the palette and stores it. The test for an empty palette also keeps the remainder
// below from dividing by 0.
COLORREF CZynBaseTabWnd::GetTabBkColor(int index) const
{
    CZynTabRecord* tab = GetTab(index);
    if (!tab)
        return NoColor;
    if (tab->m_clrBack != NoColor || !m_bAutoColor || m_autoColors.empty())
        return tab->m_clrBack;
    // From now on the tab keeps its colour, wherever it moves.
    size_t color = m_insertPosition == AtEnd ? size_t(index) : m_nNextColor++;
    // With 16 colours, the tab at index 17 gets number 17 % 16 = 1, the second one. If new tabs
    // don't go to the end, the counter is used instead, and the order in which tabs are first
    // asked decides.
    return tab->m_clrBack = m_autoColors[color % m_autoColors.size()];
}

BOOL CZynBaseTabWnd::SetTabBkColor(int index, COLORREF color)
{
    CZynTabRecord* tab = GetTab(index);
    if (!tab)
        return FALSE;
    tab->m_clrBack = color;
    RepaintTabs();
    return TRUE;
}

// Inverts the colour for painting only; the stored one stays, so switching back needs no reset.
// While automatic colours are on, this also affects colours set by SetTabBkColor.
COLORREF CZynBaseTabWnd::GetTabBkColorForDraw(int index) const
{
    COLORREF color = GetTabBkColor(index);
    if (color != NoColor && m_bAutoColor && (IsOneNoteStyle() || IsVS2005Style() || IsRoundedStyle()) &&
        m_bVisualManagerStyle && (m_bDarkColors || SystemInfo().m_bDarkTabColors) &&
        CZynGdiPainter::IsDarkColor(SystemInfo().m_clrWindow))
        return CZynGdiPainter::InvertLightness(color);
    return color;
}

// Clears colours set by the program as well as automatic ones. With automatic colours on, each tab
// gets a new one when it is next asked for its background.
void CZynBaseTabWnd::ResetTabColors(BOOL backgroundOnly)
{
    for (const auto& tab : m_tabs) {
        tab->m_clrBack = NoColor;
        if (!backgroundOnly)
            tab->m_clrText = NoColor;
    }
    RepaintTabs();
}

// Asking goes through GetTabBkColor and can thus assign colours. With automatic colours and a
// palette, the first tab already gives TRUE.
BOOL CZynBaseTabWnd::HasTabColors() const
{
    for (int i = 0; i < GetTabsNum(); i++)
        if (GetTabBkColor(i) != NoColor)
            return TRUE;
    return FALSE;
}

void CZynBaseTabWnd::InitAutoColors()
{
    // A palette given to SetAutoColors must survive changes of the system colours, so only the
    // standard one is filled in again.
    if (!m_bDefaultColors)
        return;
    if (SystemInfo().m_nBitsPerPixel > 8)
        m_autoColors = {RGB(174, 210, 245), RGB(253, 228, 142), RGB(143, 228, 151), RGB(255, 162, 169),
                        RGB(231, 162, 225), RGB(142, 228, 234), RGB(255, 195, 159), RGB(246, 169, 220),
                        RGB(179, 197, 240), RGB(214, 190, 242), RGB(228, 199, 177), RGB(185, 227, 117),
                        RGB(153, 224, 203), RGB(103, 224, 188), RGB(241, 169, 169), RGB(218, 220, 241)};
    else
        m_autoColors = {RGB(0, 255, 0), RGB(0, 255, 255), RGB(255, 0, 255), RGB(192, 192, 192), RGB(255, 255, 0)};
}

void CZynBaseTabWnd::EnableAutoColor(BOOL enable)
{
    // Switching off has to clear the tabs, since each has stored its colour. Switching on leaves
    // tabs that already have one as they are.
    m_bAutoColor = enable;
    if (!enable)
        ResetTabColors();
    m_nNextColor = 0;
    InitAutoColors();
    RefreshLayout();
}

void CZynBaseTabWnd::SetAutoColors(const std::vector<COLORREF>& colors)
{
    // Tabs hold on to colours from the old palette, so these are cleared before the new one is
    // used. An empty list brings the standard palette back, through m_bDefaultColors and
    // InitAutoColors.
    ResetTabColors();
    m_nNextColor = 0;
    m_bDefaultColors = colors.empty();
    m_autoColors = colors;
    InitAutoColors();
    RefreshLayout();
}

void CZynBaseTabWnd::SetActiveTabColor(COLORREF color)
{
    m_clrActiveTab = color;
    // The old brush must go before a new one can be created in the same object. Its colour comes
    // from the getter, so that NoColor yields the theme's colour instead of an invalid brush.
    m_brActiveTab.DeleteObject();
    m_brActiveTab.CreateSolidBrush(GetActiveTabColor());
    RepaintTabs();
}

void CZynBaseTabWnd::SetActiveTabTextColor(COLORREF color)
{
    m_clrActiveTabText = color;
    RepaintTabs();
}

// A tab's colour may go on beside it, along the whole strip.
void CZynBaseTabWnd::RepaintTabs()
{
    if (GetSafeHwnd())
        Invalidate(FALSE);
}

COLORREF CZynBaseTabWnd::GetActiveTabColor() const
{
    if (m_clrActiveTab != NoColor)
        return m_clrActiveTab;
    COLORREF color = SystemInfo().m_clrActiveTab;
    return color != NoColor ? color : SystemInfo().m_clrWindow;
}

COLORREF CZynBaseTabWnd::GetActiveTabTextColor() const
{
    if (m_clrActiveTabText != NoColor)
        return m_clrActiveTabText;
    COLORREF color = SystemInfo().m_clrActiveTabText;
    return color != NoColor ? color : SystemInfo().m_clrWindowText;
}

// For a bad index, colour and alignment are left untouched, so the caller should look at them only
// when the number is above 0.
int CZynBaseTabWnd::GetTabBadge(int index, COLORREF& color, int& alignment) const
{
    const CZynTabRecord* tab = GetTab(index);
    if (!tab)
        return 0;
    color = tab->m_clrBadge;
    alignment = tab->m_nBadgeAlignment;
    return tab->m_nBadge;
}

void CZynBaseTabWnd::SetTabBadge(int index, int number, COLORREF color, int alignment)
{
    CZynTabRecord* tab = GetTab(index);
    if (!tab)
        return;
    tab->m_nBadge = number;
    tab->m_clrBadge = color;
    tab->m_nBadgeAlignment = alignment;
    // Only the picture is renewed; a badge doesn't cause a new layout.
    InvalidateTab(index);
}

// --- Sizes and fonts

BOOL CZynBaseTabWnd::IsSlantedStyle() const
{
    return IsVS2005Style() || (IsOneNoteStyle() && Theme().IsTabStyleSupported());
}

BOOL CZynBaseTabWnd::IsInPropertySheet() const
{
    if (!m_bIsDlgControl || !GetSafeHwnd())
        return FALSE;
    return IsOfClass(GetParent(), "CZynPropertySheet");
}

int CZynBaseTabWnd::GetTabBorderSize() const
{
    // Without a strip there is no border: a size of 2 is reported as 0 while the height is 0, but
    // it is kept for later.
    return m_nTabsHeight > 0 ? m_nBorderSize : 0;
}

void CZynBaseTabWnd::SetTabBorderSize(int size, BOOL repaint)
{
    // -1 stands for the default width.
    if (size == -1)
        size = 2;
    if (size == m_nBorderSize)
        return;
    m_nBorderSize = size;
    RecalcLayout();
    if (repaint && GetSafeHwnd())
        RedrawWindow();
}

void CZynBaseTabWnd::RecalcTabsHeight()
{
    int offset = 0;
    // The offset is taken off again because the text height may include it. With an own font 13
    // high and an offset of 4, this is 17 + 7 - 4 = 20. Images 16 high need 16 + 7 = 23, so the
    // strip becomes 23 high.
    int text = GetTextHeight(offset) + 7 - offset;
    m_nTabsHeight = std::max(m_sizeImage.cy > 0 ? int(m_sizeImage.cy) + 7 : 0, text);
}

// Looks for the font in the same order as GetTabFont: the window's own, the medium, the regular
// one. Change both together, or the strip's height won't fit the text painted in it.
int CZynBaseTabWnd::GetTextHeight(int& offset) const
{
    HFONT font = m_hFont;
    if (CZynCommonTools::ValidateFont(font) && font) {
        CClientDC dc(const_cast<CZynBaseTabWnd*>(this));
        CFont* old = dc.SelectObject(CFont::FromHandle(font));
        TEXTMETRIC tm;
        dc.GetTextMetrics(&tm);
        // The font must be out of the device context before that is released.
        dc.SelectObject(old);
        offset = CZynCommonTools::ScaleByDpi(4, this);
        return tm.tmHeight + offset;
    }
    if (m_bMediumFont || IsSlidingBoxStyle()) {
        int height = CZynCommonTools::GetMediumTextHeight(this);
        offset = height / 4;
        return height;
    }
    offset = CZynCommonTools::GetTextMargin(this);
    return CZynCommonTools::GetTextHeight(this);
}

CFont* CZynBaseTabWnd::GetTabFont() const
{
    HFONT font = m_hFont;
    if (CZynCommonTools::ValidateFont(font) && font)
        return CFont::FromHandle(font);
    if (m_bMediumFont || IsSlidingBoxStyle())
        return CZynCommonTools::GetMediumFont(this);
    return CZynCommonTools::GetRegularFont(this);
}

CRect CZynBaseTabWnd::GetTabImageRect(CRect tabRect, CSize imageSize, BOOL rightAligned) const
{
    int margin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    int x = rightAligned ? tabRect.right - margin - imageSize.cx : tabRect.left + margin;
    // Centred vertically. In a tab from 100 to 200 and 24 high, with a margin of 4, an image of 16
    // x 16 starts at 104, or at 180 if right aligned, and 4 below the top.
    return CRect(CPoint(x, tabRect.top + (tabRect.Height() - imageSize.cy) / 2), imageSize);
}

CRect CZynBaseTabWnd::GetTabTextRect(CRect tabRect, CSize imageSize) const
{
    int margin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    // The same tab with that image leaves 124 to 196 for the text: a margin at both ends, then the
    // image and another margin on the left. Without an image the text starts at 104.
    tabRect.DeflateRect(margin, 0);
    if (imageSize.cx > 0)
        tabRect.left += imageSize.cx + margin;
    return tabRect;
}

// --- Settings

void CZynBaseTabWnd::RefreshLayout()
{
    if (!GetSafeHwnd())
        return;
    // The height comes first, so that the layout of a derived window finds the new value.
    RecalcTabsHeight();
    RecalcLayout();
    RedrawWindow();
}

void CZynBaseTabWnd::SetLocation(Location location)
{
    m_location = location;
    RecalcLayout();
    // The parent is redrawn with all its children, because moving the strip to the other side
    // shifts what lies around it.
    if (GetSafeHwnd() && GetParent())
        GetParent()->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
}

void CZynBaseTabWnd::SetSingleTabHidden(BOOL hide)
{
    if (!m_bHideSingleTab == !hide)
        return;
    m_bHideSingleTab = hide;
    if (GetSafeHwnd())
        RecalcLayout();
}

void CZynBaseTabWnd::SetMediumFont(BOOL medium)
{
    m_bMediumFont = medium;
    RefreshLayout();
}

void CZynBaseTabWnd::SetLabelsNoPrefix(BOOL noPrefix, BOOL redraw)
{
    m_bNoPrefix = noPrefix;
    // Without redraw the caller has to see to the layout, for instance after several settings at
    // once.
    if (redraw)
        RecalcLayout();
}

void CZynBaseTabWnd::SetLabelsUpperCase(BOOL upperCase)
{
    m_bCapitalLabels = upperCase;
    RecalcLayout();
}

void CZynBaseTabWnd::SetDarkColorVariant(BOOL dark)
{
    m_bDarkColors = dark;
    if (GetSafeHwnd())
        RedrawWindow();
}

// --- Messages

void CZynBaseTabWnd::OnSysColorChange()
{
    CZynWnd::OnSysColorChange();
    // The colour depth may have changed, and with it the choice of the standard palette. Tabs that
    // already have a colour keep it.
    InitAutoColors();
    m_imagesThemed.DeleteImageList();
}

LRESULT CZynBaseTabWnd::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = CZynWnd::OnSetFont(wParam, lParam);
    // The low word is the redraw flag of WM_SETFONT. Without it, neither the height nor the layout
    // is adapted to the new font here.
    if (LOWORD(lParam)) {
        RefreshLayout();
        OnTabFontChanged();
    }
    return result;
}

LRESULT CZynBaseTabWnd::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    Default();
    // Only scaled images have a remembered resource. They are loaded from it again, since scaling
    // the already scaled ones would blur them further.
    if (m_imageResource.nId)
        LoadImages(ImageResource(m_imageResource));
    // Height and layout wait for the posted message, which arrives after the current one has been
    // handled.
    if (!SystemInfo().m_bSuppressPostedDpi)
        PostMessage(ZYLM_POSTDPICHANGED);
    return 0;
}

// If no tab uses the image list, the size is measured from the icons alone and may shrink: icons
// of 16 x 16 and 20 x 24 give 20 x 24, none at all gives 0 x 0, and then the text alone decides
// the height. One tab with an index is enough to keep the size of the list.
LRESULT CZynBaseTabWnd::OnPostDpiChanged(WPARAM, LPARAM)
{
    BOOL fromList = FALSE;
    CSize size(0, 0);
    for (const auto& tab : m_tabs) {
        fromList |= tab->m_nImage != -1;
        if (tab->m_hIcon) {
            CSize iconSize = CZynCommonTools::GetIconSize(tab->m_hIcon);
            size.cx = std::max(size.cx, iconSize.cx);
            size.cy = std::max(size.cy, iconSize.cy);
        }
    }
    if (!fromList)
        m_sizeImage = size;
    RefreshLayout();
    return 0;
}

LRESULT CZynBaseTabWnd::OnChangeVisualManager(WPARAM, LPARAM)
{
    // The next GetImageList decides anew whether the theme needs converted images.
    m_imagesThemed.DeleteImageList();
    RecalcLayout(); // themes differ in the room that a tab has around its text
    if (m_bAutoColor)
        RedrawWindow();
    return 0;
}
