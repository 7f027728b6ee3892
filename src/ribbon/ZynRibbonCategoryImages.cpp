// The images of a category, its copies, and what the user's changes make of it.

#include "core/ZynCommonTools.h"
#include "drawing/ZynGdiPainter.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonContextCaption.h"
#include "ribbon/ZynRibbonUserChanges.h"
#include "theme/ZynVisualManager.h"

// A size of 0 by 0 keeps the one the strip has, and an id of 0 loads nothing but still scales and
// grays what is there. The size has to be set before loading, because the strip is cut into
// pictures by it.
void CZynRibbonCategory::LoadImages(ImageKind kind, UINT id, CSize size, CSize standard)
{
    Images& images = m_images[kind];
    if (size != CSize(0, 0))
        images.m_normal.m_sizeImage = size;
    if (id)
        images.m_normal.Load(id);
    // Scaling goes first, so that the gray copy is made from pictures of the final size.
    ScaleImages(images.m_normal, size, standard);
    MakeDisabledImages(kind);
}

// Only images of the usual size are drawn for 96 DPI; the others come as the application wants them.
void CZynRibbonCategory::ScaleImages(CZynImageStrip& strip, CSize size, CSize standard)
{
    // With a scale of 1.5, a strip of 32 by 32 whose standard is 32 by 32 is scaled; one of 48 by
    // 48 is left alone.
    const double scale = CZynCommonTools::GetDpiScale(m_pRibbonBar);
    if (scale != 1.0 && size == standard && strip.GetCount() > 0)
        strip.Scale(scale);
}

// May leave the disabled strip empty, when the bar wants no gray images or nothing is loaded yet.
// DrawImage tries again when it finds it empty.
void CZynRibbonCategory::MakeDisabledImages(ImageKind kind)
{
    Images& images = m_images[kind];
    if (!UsesGrayDisabledImages() || images.m_normal.GetCount() == 0)
        return;
    images.m_normal.CopyTo(images.m_disabled);
    images.m_disabled.ConvertToGrayScale();
}

BOOL CZynRibbonCategory::UsesGrayDisabledImages() const
{
    return m_pRibbonBar && m_pRibbonBar->UsesGrayDisabledImages();
}

// DrawImage fills a tinted strip only when it is empty and doesn't check which luminosity it was
// made for. Clearing the strips is what makes a new luminosity show.
void CZynRibbonCategory::ResetTintedImages()
{
    for (Images& images : m_images)
        images.m_tinted.Clear();
    for (int i = 0; i < GetPanelCount(); ++i)
        m_arPanels[i]->ReleaseCachedImages();
}

// Loaded images give their own size. Without any, the standard side is scaled for the window: a
// medium image at a scale of 1.5 gets 20 * 1.5 = 30 pixels.
CSize CZynRibbonCategory::GetImageSize(BOOL large, CWnd* window, BOOL& usedDefault) const
{
    usedDefault = FALSE;
    const BOOL simplified = m_bSimplified || (m_pRibbonBar && m_pRibbonBar->IsSimplifiedMode());
    const ImageKind kind = large ? LargeImages : simplified ? MediumImages : SmallImages;
    const CZynImageStrip& strip = m_images[kind].m_normal;
    if (strip.GetCount() > 0)
        return strip.GetImageSize(TRUE, window);
    // Indexed by ImageKind, so the order must match its values: small, large, medium.
    constexpr int standard[] = {16, 32, 20};
    // Tells DrawImage that small or large pictures stand in for medium ones and have to be drawn
    // in the medium size. For the other kinds an empty strip means there is nothing to draw.
    usedDefault = kind == MediumImages;
    const int side = CZynCommonTools::ScaleByDpi(standard[kind], window);
    return CSize(side, side);
}

CZynRibbonCategory::ImageKind CZynRibbonCategory::GetImageKind(BOOL large) const
{
    // Medium images win over large ones here, but only once they are loaded; until then the usual
    // kinds are used.
    if (m_bSimplified && m_images[MediumImages].m_normal.GetCount() > 0)
        return MediumImages;
    return large ? LargeImages : SmallImages;
}

// Returns FALSE when the strip has no picture of that index, -1 included, so that the caller knows
// nothing was drawn. The gray and tinted strips have the same indexes as the normal one, so this
// one check covers them.
BOOL CZynRibbonCategory::DrawImage(CDC* dc, CRect rect, CZynBaseRibbonElement* element, BOOL large, int image,
                                   BOOL center)
{
    // Menu items that ask for a small image get one even in simplified mode.
    const ImageKind kind = element && element->m_bInMenu && !large ? SmallImages : GetImageKind(large);
    Images& images = m_images[kind];
    if (image < 0 || image >= images.m_normal.GetCount())
        return FALSE;

    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    const BOOL disabled = element && element->IsDisabled() && UsesGrayDisabledImages();
    BOOL tinted = m_pRibbonBar && m_pRibbonBar->GetImagesLuminosity() != 1.0;
    int effect = theme->GetRibbonImageEffect(element);
    // The application menu keeps its own ground.
    const BOOL onLightMenu = element && !element->IsDrawingTooltipImage() && element->IsMainPanelElement() &&
                             CZynGdiPainter::IsDarkColor(theme->GetRibbonPanelTextColor());
    // Dark panel text means a light ground, where inverted or tinted pictures would be hard to
    // see. Graying isn't affected, as it is decided separately.
    if ((SystemInfo().IsHighContrastMode() && effect == CZynImageStrip::SvgInverted) || onLightMenu) {
        effect = CZynImageStrip::SvgAsIs;
        tinted = FALSE;
    }

    CZynImageStrip* strip = &images.m_normal;
    // Gray wins over tint. The strip can still be empty if the bar began to use gray images after
    // loading; the checks above guarantee that MakeDisabledImages now has pictures to copy.
    if (disabled) {
        strip = &images.m_disabled;
        if (strip->GetCount() == 0)
            MakeDisabledImages(kind);
    } else if (tinted) {
        strip = &images.m_tinted;
        // Made at the first drawing and kept until ResetTintedImages.
        if (strip->GetCount() == 0) {
            images.m_normal.CopyTo(*strip);
            m_pRibbonBar->ApplyLuminosity(*strip, m_pRibbonBar->GetImagesLuminosity());
        }
    }

    // The window decides for which DPI the size is worked out.
    CWnd* window = !element                  ? m_pRibbonBar
                   : element->m_nImageSource ? CZynCommonTools::GetDpiContextWnd() // a list shows it
                                             : element->GetParentWnd();
    BOOL usedDefault = FALSE;
    const CSize size = GetImageSize(large, window, usedDefault);
    CPoint point = rect.TopLeft();
    // A 16 pixel picture in a 40 pixel wide rectangle moves by 12. One larger than the rectangle
    // stays at its top left corner instead of starting outside it.
    if (center)
        point.Offset(std::max<int>(0, (rect.Width() - size.cx) / 2), std::max<int>(0, (rect.Height() - size.cy) / 2));
    CZynImageDrawState state;
    if (strip->PrepareDraw(state, usedDefault ? size : strip->GetImageSize(TRUE, window), FALSE, TRUE)) {
        strip->Draw(dc, point, image, {.disabled = element && element->IsDisabled(), .svgMode = effect});
        strip->EndDraw(state);
    }
    return TRUE;
}

// Medium images are loaded at the first switch to this mode and stay when it is left. The mode
// then goes to all parts, hidden elements included, before the layout is dropped.
void CZynRibbonCategory::SetSimplifiedMode(BOOL on)
{
    m_bSimplified = on;
    CZynImageStrip& medium = m_images[MediumImages].m_normal;
    // A picture that comes in several sizes has one for this mode, too.
    if (on && medium.GetCount() == 0 && m_images[SmallImages].m_normal.GetCount() > 0 &&
        (m_nSmallImagesID || !m_strImagesResource.IsEmpty())) {
        medium.m_sizeImage = CSize(20, 20);
        if (m_nSmallImagesID ? medium.Load(m_nSmallImagesID) : medium.Load(m_strImagesResource)) {
            // One index serves both strips, so the counts must agree. A bitmap 160 wide holds 10
            // pictures of 16 but is cut into 8 of 20. Once cleared, the strip is passed over by
            // the two calls below, and GetImageKind falls back to the small images.
            if (medium.GetCount() != m_images[SmallImages].m_normal.GetCount())
                medium.Clear(); // a bitmap in the small size, cut wrongly
            ScaleImages(medium, medium.m_sizeImage, CSize(20, 20));
            MakeDisabledImages(MediumImages);
        }
    }

    m_tab.SetSimplifiedMode(on);
    m_btnScrollLeft.SetSimplifiedMode(on);
    m_btnScrollRight.SetSimplifiedMode(on);
    for (int i = 0; i < GetPanelCount(); ++i)
        m_arPanels[i]->SetSimplifiedMode(on);
    for (int i = 0; i < m_arHidden.GetSize(); ++i)
        m_arHidden[i]->SetSimplifiedMode(on);
    ResetPanelsLayout();
}

// --- Copies

void CZynRibbonCategory::CopyButtonsFrom(const CZynRibbonCategory& other)
{
    m_tab.CopyFrom(other.m_tab);
    m_btnScrollLeft.CopyFrom(other.m_btnScrollLeft);
    m_btnScrollRight.CopyFrom(other.m_btnScrollRight);
    // The buttons are now part of this category and must not lead back to the other one.
    m_tab.SetParentCategory(this);
    m_btnScrollLeft.SetParentCategory(this);
    m_btnScrollRight.SetParentCategory(this);
}

// Panels are added after those already here, so the target should have none.
void CZynRibbonCategory::CopyFrom(const CZynRibbonCategory& other)
{
    m_strName = other.m_strName;
    CString testingName;
    if (const_cast<CZynRibbonCategory&>(other).GetAccTestingName(testingName))
        SetAccTestingName(testingName);
    m_bActive = other.m_bActive;
    m_bVisible = other.m_bVisible;
    m_dwData = other.m_dwData;
    m_nID = other.m_nID;
    m_nApplicationModes = other.m_nApplicationModes;
    m_bOwnPanelOrder = other.m_bOwnPanelOrder;
    m_bCustom = other.m_bCustom;
    m_strImagesResource = other.m_strImagesResource;
    m_nSmallImagesID = other.m_nSmallImagesID;
    m_pRibbonBar = other.m_pRibbonBar;
    m_rect = other.m_rect;
    m_nContextID = other.m_nContextID;
    m_pContextCaption = other.m_pContextCaption;
    m_bScrollButtons = other.m_bScrollButtons;
    m_pPopup = other.m_pPopup;
    // Copying pictures would hold up every popup. An empty strip stays its own: it may be loaded yet.
    const auto share = [](const CZynImageStrip& from, CZynImageStrip& to) {
        if (from.GetCount() > 0)
            from.ShareTo(to);
    };
    // Tinted strips are left out; the copy makes its own when it draws. Medium images must be here
    // before SetSimplifiedMode below, or it would load them again.
    for (int kind = 0; kind < ImageKinds; ++kind) {
        share(other.m_images[kind].m_normal, m_images[kind].m_normal);
        share(other.m_images[kind].m_disabled, m_images[kind].m_disabled);
    }
    m_arCollapseOrder.Copy(other.m_arCollapseOrder);
    CopyButtonsFrom(other);

    for (int i = 0; i < other.GetPanelCount(); ++i) {
        CZynRibbonPanel& source = *other.m_arPanels[i];
        // The runtime class keeps the type of a derived panel.
        auto* panel = static_cast<CZynRibbonPanel*>(source.GetRuntimeClass()->CreateObject());
        panel->CopyFrom(source);
        panel->GetDefaultButton().CopyFrom(source.GetDefaultButton());
        panel->GetDefaultButton().SetOriginal(&source.GetDefaultButton());
        panel->SetParentCategory(this);
        m_arPanels.Add(panel);
    }
    // Comes last, since it hands the mode to the panels just added and resets their layout.
    SetSimplifiedMode(other.m_bSimplified);
}

// The caller gets a new object. Unlike CopyFrom, it takes neither the images nor the ID, and it
// leaves out pending panels and those made by the user.
CZynRibbonCategory* CZynRibbonCategory::CreateCustomizationCopy(CZynRibbonBar* bar) const
{
    auto* copy = static_cast<CZynRibbonCategory*>(GetRuntimeClass()->CreateObject());
    copy->m_strName = m_strName;
    copy->m_pRibbonBar = bar;
    for (int i = 0; i < GetPanelCount(); ++i) {
        if (m_arPanels[i]->m_bPending || m_arPanels[i]->IsMadeByUser())
            continue;
        CZynRibbonPanel* panel = m_arPanels[i]->CreateCategoryCopy(copy);
        copy->m_arPanels.Add(panel);
    }
    copy->m_bCustom = TRUE;
    copy->m_nContextID = m_nContextID;
    copy->m_pContextCaption = m_pContextCaption;
    // A tab that belongs to a context starts hidden.
    copy->m_bVisible = !m_pContextCaption;
    copy->m_bScrollButtons = m_bScrollButtons;
    copy->CopyButtonsFrom(*this);
    copy->SetSimplifiedMode(m_bSimplified);
    return copy;
}

// With keep, pending panels become lasting ones and removal marks stay for ApplyCustomization.
// Without it, pending panels are deleted and panels marked as removed come back.
void CZynRibbonCategory::RemoveCustomPanels(BOOL keep)
{
    m_bRemoved = FALSE;
    // Backwards, because RemovePanel shifts the panels behind the index.
    for (int i = GetPanelCount() - 1; i >= 0; --i) {
        if (!keep && m_arPanels[i]->m_bPending) {
            RemovePanel(i);
            continue;
        }
        m_arPanels[i]->m_bPending = FALSE;
        if (!keep) // else it goes when the changes are applied, even if they have another copy of the same group
            m_arPanels[i]->m_bRemoved = FALSE;
    }
}

// It is seen with the other tabs of its context.
void CZynRibbonCategory::SetContext(UINT contextID)
{
    m_nContextID = contextID;
    m_pContextCaption = m_pRibbonBar && contextID ? m_pRibbonBar->FindContext(contextID) : nullptr;
    m_tab.m_clrContext =
        m_pContextCaption ? Theme().GetRibbonContextColor(m_pContextCaption->m_nContextColor) : NoColor;
    m_bVisible = contextID == 0;
    // Stops at the first visible tab of the same context. An ID the bar doesn't know gives no
    // caption, and the tab stays hidden.
    for (int i = 0; m_pContextCaption && !m_bVisible && i < m_pRibbonBar->GetCategoryCount(); ++i) {
        const CZynRibbonCategory* other = m_pRibbonBar->GetCategory(i);
        m_bVisible = other != this && other->m_pContextCaption == m_pContextCaption && other->IsVisible();
    }
}

// Its own panels become what the records say. The program's stay as they are.
void CZynRibbonCategory::ApplyCustomization(const CZynRibbonUserChanges& changes)
{
    if (const CZynRibbonCustomCategory* record = changes.FindCustomCategory(m_nID)) {
        SetName(record->m_strName);
        // SetContext works out the visibility anew, so it runs only when the context really
        // changes.
        if (m_nContextID != record->m_nContextID)
            SetContext(record->m_nContextID);
    }
    for (int i = GetPanelCount() - 1; i >= 0; --i) {
        CZynRibbonPanel* panel = m_arPanels[i];
        const CZynRibbonCustomPanel* record = changes.FindCustomPanel(panel);
        // A removal mark counts more than a record. A user's panel without a record goes, while
        // one of the program's without a record is left untouched.
        if (panel->m_bRemoved || (panel->IsMadeByUser() && !record))
            RemovePanel(i);
        else if (record)
            panel->ApplyCustomPanel(m_pRibbonBar, *record);
    }
}
