// What the bar hears of the system, the theme and the application; its tooltips and images.
#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/RibbonBarParts.h"
#include "theme/ZynVisualManager.h"

namespace
{

// The tooltip control knows the bar as two tools, the body and the caption; UpdateToolTipRects
// gives them their places.
enum ToolTipTool : UINT_PTR { BarTool = 1, CaptionTool = 2 };

// The images that the user chose one from; null: it shows that of its command.
CZynImageStrip* FindCustomImage(CZynRibbonBar& bar, const CZynBaseRibbonElement* element, BOOL small)
{
    const int count = bar.m_customImages.GetCount();
    if (element->m_nCustomValue < 0 || element->m_nCustomValue >= count)
        return nullptr;
    // One index serves both strips, so the large one is used only if it has as many images as the
    // small one. With 12 small and 10 large images the small strip is returned for either size.
    return small || bar.m_customLargeImages.GetCount() != count ? &bar.m_customImages : &bar.m_customLargeImages;
}
}

// --- Settings and looks

void CZynRibbonBar::OnSettingChange(UINT flags, LPCTSTR section)
{
    CZynControlBar::OnSettingChange(flags, section);
    // Only a change of the caption metrics, the icon font or the work area can alter the layout;
    // the rest ends with the base class.
    if (flags != SPI_SETNONCLIENTMETRICS && flags != SPI_SETICONTITLELOGFONT && flags != SPI_SETWORKAREA)
        return;
    ForceRecalcLayout(TRUE, TRUE);
    CFrameWnd* frame = GetFrame();
    if (frame && m_bReplaceFrameCaption && frame->IsZoomed() && frame->IsWindowVisible()) { // for the new work area
        frame->ShowWindow(SW_RESTORE);
        frame->ShowWindow(SW_SHOWMAXIMIZED);
    }
}

void CZynRibbonBar::OnSysColorChange()
{
    if (SystemInfo().m_bIgnoreSysColorChange)
        return;
    CZynControlBar::OnSysColorChange();
    // From here on everything that was drawn with the old colours is dropped, and the repaint
    // comes last so that it uses none of it.
    m_imagesBack.Reload();
    ForEachOwnElement([](CZynBaseRibbonElement* element) { element->ReleaseCachedImages(); });
    ForEachCategory([](CZynRibbonCategory* category) { category->ResetTintedImages(); });
    m_pBackstageCloseButton->ReleaseCachedImages();
    if (GetSafeHwnd())
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}

LRESULT CZynRibbonBar::OnChangeVisualManager(WPARAM, LPARAM)
{
    OnVisualManagerChanged();
    return 0;
}

void CZynRibbonBar::OnVisualManagerChanged()
{
    if (!GetSafeHwnd())
        return;
    CZynDpiContextScope dpi(this);
    // The popup is closed first, while the elements still fit the look that it was opened with.
    ShowAutoHidePopup(FALSE);
    ForEachCategory([](CZynRibbonCategory* category) { category->OnChangeVisualManager(); });
    ForEachOwnElement([](CZynBaseRibbonElement* element) { element->OnChangeVisualManager(); });
    // A tab keeps a copy of its context colour, so each category that belongs to a context caption
    // has to be given the new theme's colour for it.
    for (const auto& caption : m_contextCaptions)
        for (int i = 0; i < GetCategoryCount(); ++i)
            if (m_arCategories[i]->m_pContextCaption == caption.get())
                m_arCategories[i]->GetTab().m_clrContext = Theme().GetRibbonContextColor(caption->m_nContextColor);
    Theme().UpdateRibbonImages(this);
    // The brightness depends on whether the new theme's ribbon is dark, so it is worked out again
    // at each change of theme.
    UpdateImagesLuminosity();
    if (IsWindowVisible())
        ApplyCaptionStyle();
    ForceRecalcLayout();
}

LRESULT CZynRibbonBar::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    const UINT now = CZynCommonTools::GetDpiForWindow(this);
    // m_nDpi holds the new value before any element is told. They get both values to scale by,
    // such as 96 and 144 for a factor of 1.5.
    const UINT before = std::exchange(m_nDpi, now);
    ForEachCategory([=](CZynRibbonCategory* category) { category->OnChangeDPI(before, now); });
    ForEachOwnElement([=](CZynBaseRibbonElement* element) { element->OnChangeDPI(before, now); });
    LoadBackImage();
    UpdateMargins();
    // The tooltip is made anew, because its greatest width is scaled only when it is created.
    OnUpdateToolTips(CZynTooltipFactory::Ribbons, 0);
    // Comes after all sizes, images and margins have been adapted, since the layout measures them.
    ForceRecalcLayout(TRUE, FALSE);
    return Default();
}

LRESULT CZynRibbonBar::OnAfterChangeUILanguage(WPARAM, LPARAM)
{
    ForEachCategory([](CZynRibbonCategory* category) { category->UpdateShortcutText(); });
    ForEachOwnElement([](CZynBaseRibbonElement* element) {
        element->UpdateTooltipInfo();
        element->UpdateShortcutText();
    });
    UpdateMinimizeButton(FALSE);
    ForceRecalcLayout();
    return 0;
}

void CZynRibbonBar::OnChangeRTL(BOOL rtl)
{
    CZynControlBar::OnChangeRTL(rtl);
    m_bFullRedraw = TRUE;
    AdjustLayout();
}

LRESULT CZynRibbonBar::OnPostRecalcLayout(WPARAM wParam, LPARAM)
{
    // A nonzero wParam has the bar itself laid out again, zero only the frame around it.
    if (wParam)
        ForceRecalcLayout();
    else
        RecalcFrameLayout();
    return 0;
}

// --- Tooltips

void CZynRibbonBar::SetToolTipOptions(BOOL enabled, BOOL descriptions)
{
    m_bToolTips = enabled;
    m_bToolTipDescriptions = descriptions;
}

void CZynRibbonBar::SetToolTipFooter(BOOL enabled, LPCTSTR text, const Commands* commands)
{
    m_bToolTipFooter = enabled;
    m_strToolTipFooter = text;
    m_toolTipFooterCommands.clear();
    // The IDs are copied, so the caller's list is not needed afterwards. A null list leaves the
    // vector empty, which SetToolTipFooterCommand reads as every button.
    for (POSITION position = commands ? commands->GetHeadPosition() : nullptr; position;)
        m_toolTipFooterCommands.push_back(commands->GetNext(position));
}

void CZynRibbonBar::SetToolTipFooterCommand(CZynBaseRibbonElement* element)
{
    auto* button = DYNAMIC_DOWNCAST(CZynRibbonButton, element);
    BOOL listed =
        button && (m_toolTipFooterCommands.empty() ||
                   std::ranges::find(m_toolTipFooterCommands, button->GetID()) != m_toolTipFooterCommands.end());
    // Zero means no footer. It takes all three: the footer is on, the button is listed and there
    // is a text. As listed implies a button, GetID is not called on null.
    m_nToolTipFooterCommand = m_bToolTipFooter && listed && !m_strToolTipFooter.IsEmpty() ? button->GetID() : 0;
}

void CZynRibbonBar::OnPrepareToolTip(CToolTipCtrl* toolTip, CZynBaseRibbonElement* element, CPoint position)
{
    constexpr int width = 210, widthWithImage = 230;
    auto* own = DYNAMIC_DOWNCAST(CZynToolTipCtrl, toolTip);
    // A plain tooltip control has no place for description, footer or image, and shows its text
    // alone.
    if (!own)
        return;
    own->SetFixedWidth(Scale(width), Scale(widthWithImage));
    CString description;
    if (m_bToolTipDescriptions) {
        description = element->GetDescription();
        element->ReplaceShortcutText(description, TRUE);
    }
    // Set even if empty, like the footer below: one control serves all elements and would
    // otherwise keep what the last one showed.
    own->SetDescription(description);
    own->SetFooter(m_nToolTipFooterCommand ? m_strToolTipFooter : CString());
    if (position != CPoint(-1, -1))
        own->SetLocation(position);
}

LRESULT CZynRibbonBar::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    // wParam is a set of flags for kinds of tooltips; a change that does not include ribbons is
    // ignored.
    if (!(wParam & CZynTooltipFactory::Ribbons) || !GetSafeHwnd())
        return 0;
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Ribbons);
    if (!m_pToolTip || !m_pToolTip->GetSafeHwnd())
        return 0;
    m_pToolTip->SetMaxTipWidth(Scale(640));
    const CRect nowhere(0, 0, 0, 0);
    // The callback makes the control ask for the text each time, which OnToolTipNeedText answers
    // for the element under the mouse. The empty rectangles are filled in below.
    m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, nowhere, BarTool);
    m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, nowhere, CaptionTool);
    UpdateToolTipRects();
    return 0;
}

void CZynRibbonBar::UpdateToolTipRects()
{
    if (!m_pToolTip || !m_pToolTip->GetSafeHwnd())
        return;
    CRect bar, caption(0, 0, 0, 0);
    GetClientRect(bar);
    // When the bar draws the caption, the client area is split: with a caption from 0 to 30 the
    // bar tool starts at 30, and the caption tool ends where the caption buttons begin. Otherwise
    // the caption tool stays empty and the bar tool covers everything.
    if (m_bVMDrawsCaption) {
        bar.top = m_rectCaption.bottom;
        caption = m_rectCaption;
        caption.right = m_rectCaptionButtons.left;
    }
    m_pToolTip->SetToolRect(this, BarTool, bar);
    m_pToolTip->SetToolRect(this, CaptionTool, caption);
}

// --- Requests

void CZynRibbonBar::OpenPinnedFile(LPCTSTR path)
{
    m_strPinnedFile = path;
    // Posted, so the file is opened only after the caller, perhaps an element of the bar, has
    // returned. The path waits in the member.
    PostMessage(ZYLM_OPEN_PINNED_FILE);
}

LRESULT CZynRibbonBar::OnOpenPinnedFile(WPARAM, LPARAM)
{
    // Taken out before opening. If two requests came before the first message, the later path
    // wins, and the second message finds an empty string and does nothing.
    CString path = std::exchange(m_strPinnedFile, CString());
    if (!path.IsEmpty() && AfxGetApp())
        AfxGetApp()->OpenDocumentFile(path);
    return 0;
}

// Paints what lies behind an edit or another window of an element.
LRESULT CZynRibbonBar::OnEraseChildControlBackground(WPARAM wParam, LPARAM lParam)
{
    HWND child = HWND(lParam);
    if (!m_pActiveCategory || !::IsWindow(child))
        return 0;
    CRect rect;
    ::GetWindowRect(child, rect);
    ScreenToClient(rect);
    // The child's centre decides which panel it belongs to, so an edge that juts out does not
    // matter.
    CZynRibbonPanel* panel = m_pActiveCategory->GetPanelFromPoint(rect.CenterPoint());
    if (!panel)
        return 0;
    CDC* dc = CDC::FromHandle(HDC(wParam));
    // Shifts the bar's coordinates into those of the child: for an edit at (120, 40), what the
    // theme paints at that point lands at (0, 0) of the child's context.
    CPoint old = dc->OffsetViewportOrg(-rect.left, -rect.top);
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    theme.DrawRibbonCategoryBackground(dc, m_pActiveCategory, m_pActiveCategory->GetRect());
    theme.DrawRibbonPanel(dc, panel, panel->GetRect(), panel->GetCaptionRect());
    dc->SetViewportOrg(old);
    return TRUE;
}

// --- Images

void CZynRibbonBar::LoadBackImage()
{
    m_imagesBack.Clear();
    // The size of one image has to be set before loading, and scaling for the bar's DPI follows
    // last. Starting from the resource each time avoids scaling an image that was scaled before.
    m_imagesBack.m_sizeImage = CSize(35, 35);
    m_imagesBack.Load(IDR_ZYN_BACKSTAGE_BACK);
    CZynCommonTools::GetScaledImageSize(m_imagesBack, this);
}

void CZynRibbonBar::SetImagesLuminosity(double factor, int galleryIconsLook)
{
    if (factor == m_dLuminosity && galleryIconsLook == m_nGalleryIconsLook)
        return;
    m_dLuminosity = factor;
    m_nGalleryIconsLook = galleryIconsLook;
    // Forced, because on a return to 1.0 and OwnLook the update would otherwise leave at once, and
    // the former tint would stay.
    UpdateImagesLuminosity(TRUE);
}

double CZynRibbonBar::GetGalleryLuminosity() const
{
    // The result is a factor as ApplyLuminosity reads it: -1 inverts, 0 makes monochrome and 1
    // changes nothing. It goes by the look in effect, not by the one that was asked for.
    switch (m_nGalleryLookApplied) {
    case LookOfImages: return GetImagesLuminosity();
    case Inverted: return -1;
    case Monochrome: return 0;
    }
    return 1;
}

void CZynRibbonBar::ApplyLuminosity(CZynImageStrip& images, double factor)
{
    // The sign picks the method: 1.3 lightens by 0.3, 0.7 scales the lightness by 0.7, and exactly
    // 1 leaves the images alone.
    if (factor < 0)
        images.InvertLightness();
    else if (factor == 0)
        images.ConvertToMonochrome();
    else if (factor > 1)
        images.MakeLighter(factor - 1);
    else if (factor < 1)
        images.AdjustLightness(factor);
}

void CZynRibbonBar::ApplyImagesLuminosity(double factor, int galleryIconsLook)
{
    // A repeated value must not drop the cached images, which would all have to be made again.
    if (m_dLuminosityApplied == factor && m_nGalleryLookApplied == galleryIconsLook)
        return;
    m_dLuminosityApplied = factor;
    m_nGalleryLookApplied = galleryIconsLook;
    ForEachCategory([](CZynRibbonCategory* category) { category->ResetTintedImages(); });
    ForEachOwnElement([](CZynBaseRibbonElement* element) { element->ReleaseCachedImages(); });
    if (GetSafeHwnd())
        Invalidate();
}

void CZynRibbonBar::UpdateImagesLuminosity(BOOL force)
{
    if (!GetSafeHwnd() || (m_dLuminosity == 1.0 && m_nGalleryIconsLook == OwnLook && !force))
        return;
    BOOL dark = Theme().IsRibbonBackgroundDark();
    // The settings count only on a dark ribbon: a luminosity of 1.4 is applied as 1.4 there and as
    // 1.0 on a light one. The wish stays in m_dLuminosity for the next theme.
    ApplyImagesLuminosity(dark ? m_dLuminosity : 1.0, dark ? m_nGalleryIconsLook : int(OwnLook));
}

// The scale is that of their lightness.
void CZynRibbonBar::SetImagesScale(double factor, BOOL flag)
{
    // Sets only the applied values. The next UpdateImagesLuminosity that gets past its first check
    // replaces them with those from the settings.
    ApplyImagesLuminosity(factor, flag);
}

// Elements that the user made show the image that he chose, or that of the command that they stand for.
BOOL CZynRibbonBar::DrawCommandImage(CDC* dc, CZynBaseRibbonElement* element, CRect rect, BOOL small)
{
    if (CZynImageStrip* images = FindCustomImage(*this, element, small)) {
        int image = element->m_nCustomValue;
        CZynImageStrip tinted;
        if (const double factor = GetImagesLuminosity(); factor != 1.0 && !SystemInfo().m_bHighContrast) {
            // Only a copy of the one image is tinted. The strip is shared by all customized
            // elements, and tinting it would add up with every drawing. The index changes to that
            // in the copy.
            image = tinted.AddImageFrom(*images, image);
            ApplyLuminosity(tinted, factor);
            images = &tinted;
        }
        const int effect = element->m_bDrawingInList ? Theme().GetRibbonImageEffect(element) : CZynImageStrip::SvgAsIs;
        return images->DrawEx(dc, rect, image, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter,
                              CRect(0, 0, 0, 0), element->IsDisabled() ? 110 : 255, FALSE, effect);
    }
    CZynBaseRibbonElement* source = element->HasCommand() ? FindOriginal(element->GetID()) : nullptr;
    // An element that is itself the original has nobody to borrow from; calling its DrawImage from
    // here could lead straight back to this method.
    if (!source || source == element)
        return FALSE;
    // The original draws by its own flags, so it takes on those of the element it stands in for. A
    // disabled copy then looks disabled even while the original is enabled.
    CZynValueScope disabled(source->m_bDisabled, element->m_bDisabled);
    CZynValueScope inList(source->m_bDrawingInList, element->m_bDrawingInList);
    source->DrawImage(dc, small, rect);
    return TRUE;
}

CSize CZynRibbonBar::GetCommandImageSize(CZynBaseRibbonElement* element, BOOL small)
{
    // Must choose in the same order as DrawCommandImage. If a large image is asked for and only
    // the small strip fits, the size is empty, which says that there is no large one.
    if (CZynImageStrip* images = FindCustomImage(*this, element, small))
        return small || images == &m_customLargeImages ? images->GetImageSize(TRUE, this) : CSize(0, 0);
    CZynBaseRibbonElement* source = element->HasCommand() ? FindOriginal(element->GetID()) : nullptr;
    return source && source != element ? source->GetImageSize(small) : CSize(0, 0);
}
