/*
 * Holds an ordered row of ribbon elements and acts as one element towards its owner. Calls that
 * set state or ask a question mostly run the base version, where needed, and then go to the items
 * in turn. Layout has two steps: GetLargeSize adds up the item widths, then OnRectChanged gives
 * the items their rectangles within m_rect. An empty item rectangle means "not shown", and
 * drawing, child windows, hit tests and the overflow menu read it that way. The group also owns
 * normal, hot and disabled image strips, in a full and a simplified set, from which DrawItemImage
 * paints an item's picture.
 */
#include "ribbon/ZynRibbonButtonsGroup.h"

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "ribbon/ElementLoop.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "theme/ZynVisualManager.h"

// The runtime class information is what lets CopyFrom and SetOriginal ask with DYNAMIC_DOWNCAST
// whether another element is a group, too. DYNCREATE also needs the constructor without arguments.
IMPLEMENT_DYNCREATE(CZynRibbonButtonsGroup, CZynBaseRibbonElement)

CZynRibbonButtonsGroup::CZynRibbonButtonsGroup()
{
    for (Images* images : {&m_images, &m_simplifiedImages})
        for (CZynImageStrip* strip : {&images->m_normal, &images->m_hot, &images->m_disabled}) {
            // All six strips get the same two settings before any picture arrives, so both sets
            // react alike to scaling and to right-to-left layout.
            strip->EnableAutoScale();
            strip->EnableRTLMirror(FALSE);
        }
}

CZynRibbonButtonsGroup::~CZynRibbonButtonsGroup()
{
    CZynRibbonButtonsGroup::RemoveAll();
}

// --- Elements

void CZynRibbonButtonsGroup::AddButton(CZynBaseRibbonElement* element, int index)
{
    // A null element is ignored. Any other one first takes over the group's state and is inserted
    // last, so it is already set up when it becomes reachable through m_arItems.
    if (!element)
        return;
    element->SetParentCategory(m_pParentCategory);
    element->m_pParentGroup = this;
    // A mask with all bits set counts as "not chosen yet" and is replaced by the group's mask. An
    // element that came with a mask of its own keeps it.
    if (element->m_nApplicationModes == UINT(-1))
        element->SetApplicationModes(m_nApplicationModes, TRUE);
    if (IsMainPanelElement())
        element->SetMainPanelElement();
    if (m_bSimplified)
        element->SetSimplifiedMode(TRUE);
    if (!m_bKeepOwnPadding && m_sizePadding != CSize(0, 0))
        element->SetPadding(m_sizePadding);
    // An index out of range means "at the end": with 3 items, -1 and 7 both become 3. An index
    // equal to the count is valid and appends as well.
    if (index < 0 || index > GetCount())
        index = GetCount();
    m_arItems.InsertAt(index, element);
}

// What a popup shows is its own affair: it may fill itself during the press that opens it.
void CZynRibbonButtonsGroup::AnnounceRemoval() const
{
    // The conditional operator binds more loosely than ||, so either of the two flags gives a null
    // bar and no message. A group without an owner bar is silent, too.
    if (CZynRibbonBar* bar = IsInPopup() || m_bShownInMenu ? nullptr : GetOwnerRibbonBar())
        bar->OnElementsChanged();
}

BOOL CZynRibbonButtonsGroup::RemoveButton(int index)
{
    CZynBaseRibbonElement* element = GetButton(index);
    if (!element)
        return FALSE;
    // The element leaves the array before the bar is told and is discarded only after that. While
    // OnElementsChanged runs, the group no longer lists the element, but it has not been discarded
    // yet.
    m_arItems.RemoveAt(index);
    AnnounceRemoval();
    ribbon::Discard(element);
    return TRUE;
}

void CZynRibbonButtonsGroup::RemoveAll()
{
    if (m_arItems.IsEmpty())
        return;
    AnnounceRemoval();
    // Discarding works on a copy of the list, with m_arItems already empty. Whatever asks the
    // group for its items during a discard finds none, instead of a pointer to one that is already
    // gone.
    CZynRibbonElementArray items;
    items.Copy(m_arItems);
    m_arItems.RemoveAll();
    for (CZynBaseRibbonElement* item : Each(items))
        ribbon::Discard(item);
}

void CZynRibbonButtonsGroup::GiveUp()
{
    CZynBaseRibbonElement::GiveUp();
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->GiveUp();
}

CZynBaseRibbonElement* CZynRibbonButtonsGroup::GetButton(int index) const
{
    // A bad index gives null, which RemoveButton turns into FALSE.
    return index >= 0 && index < GetCount() ? m_arItems[index] : nullptr;
}

int CZynRibbonButtonsGroup::IndexOf(const CZynBaseRibbonElement* element) const
{
    for (int i = 0; i < GetCount(); i++)
        if (m_arItems[i] == element)
            return i;
    return -1;
}

BOOL CZynRibbonButtonsGroup::ReplaceGroupItemByID(UINT id, CZynBaseRibbonElement* element)
{
    // The group's own items are compared first, and only if none has the id are they asked to
    // search within themselves. A direct match therefore wins over a nested one, even one that
    // stands earlier in the row.
    for (int i = 0; i < GetCount(); i++) {
        CZynBaseRibbonElement* old = m_arItems[i];
        if (old->m_nID != id)
            continue;
        // The new element takes over the old one's properties, so this has to come before the old
        // one is discarded. It then stands at the same index, and the order of the row does not
        // change.
        element->CopyFrom(*old);
        m_arItems[i] = element;
        ribbon::Discard(old);
        return TRUE;
    }
    for (int i = 0; i < GetCount(); i++)
        if (m_arItems[i]->ReplaceGroupItemByID(id, element))
            return TRUE;
    return FALSE;
}

// --- Images

void CZynRibbonButtonsGroup::SetImages(CZynImageStrip* normal, CZynImageStrip* hot, CZynImageStrip* disabled,
                                       BOOL noScaling)
{
    auto copy = [](CZynImageStrip* from, Images& images, CZynImageStrip& to) {
        // A null strip means "leave this kind as it is", so a caller can replace the hot images
        // alone, for example.
        if (!from)
            return;
        images.m_bDisabledDerived = FALSE;
        from->CopyTo(to);
    };
    for (Images* images : {&m_images, &m_simplifiedImages}) {
        // Pictures can be drawn at any size, and serve the simplified ribbon, too.
        if (images == &m_simplifiedImages && normal && normal->m_nSVGCount < normal->m_iCount)
            break;
        copy(normal, *images, images->m_normal);
        copy(hot, *images, images->m_hot);
        copy(disabled, *images, images->m_disabled);
    }
    // Gray images are made before the scaling below, so a derived disabled strip is scaled
    // together with the strip it came from.
    CheckDisabledImages();
    ReleaseCachedImages();
    const double scale = CZynCommonTools::GetDpiScale(GetParentWnd());
    const CSize size = m_images.m_normal.GetImageSize();
    // Only small pictures follow the screen resolution: at a scale of 1.5 a 16x16 set is scaled,
    // while a 32x32 set stays as it is. The normal strip's size decides for all three, which keeps
    // them alike. Empty strips are left out.
    if (!noScaling && scale != 1.0 && size.cx <= 16 && size.cy <= 16)
        for (CZynImageStrip* strip : {&m_images.m_normal, &m_images.m_hot, &m_images.m_disabled})
            if (strip->m_iCount > 0)
                strip->Scale(scale);
    for (CZynImageStrip* strip :
         {&m_simplifiedImages.m_normal, &m_simplifiedImages.m_hot, &m_simplifiedImages.m_disabled})
        if (strip->m_iCount > 0) {
            strip->Scale(1.25, FALSE); // larger at every resolution
            if (!noScaling)
                strip->Scale(scale);
        }
}

void CZynRibbonButtonsGroup::SetSimplifiedImages(CZynImageStrip* normal, CZynImageStrip* hot, CZynImageStrip* disabled,
                                                 BOOL noScaling)
{
    // Null strips keep what is there, as in SetImages. The derived mark is cleared only when the
    // caller brings disabled images of its own.
    if (normal)
        normal->CopyTo(m_simplifiedImages.m_normal);
    if (hot)
        hot->CopyTo(m_simplifiedImages.m_hot);
    if (disabled) {
        disabled->CopyTo(m_simplifiedImages.m_disabled);
        m_simplifiedImages.m_bDisabledDerived = FALSE;
    }
    CheckDisabledImages();
    ReleaseCachedImages();
    const double scale = CZynCommonTools::GetDpiScale(GetParentWnd());
    const CSize size = m_simplifiedImages.m_normal.GetImageSize();
    // The limit is 20 here and 16 in SetImages, which matches the factor 1.25 that SetImages
    // applies to this set: 16 * 1.25 = 20. Larger pictures keep their size.
    if (noScaling || scale == 1.0 || size.cx > 20 || size.cy > 20)
        return;
    for (CZynImageStrip* strip :
         {&m_simplifiedImages.m_normal, &m_simplifiedImages.m_hot, &m_simplifiedImages.m_disabled})
        if (strip->m_iCount > 0)
            strip->Scale(scale);
}

void CZynRibbonButtonsGroup::MakeDisabledImages(Images& images)
{
    // Disabled images that are already present are kept, so calling this repeatedly does no harm
    // to them. Without normal images there is nothing to derive from.
    if (images.m_disabled.m_iCount > 0 || images.m_normal.m_iCount == 0)
        return;
    images.m_normal.CopyTo(images.m_disabled);
    images.m_disabled.ConvertToGrayScale();
    // DrawItemImage reads this mark: a derived gray strip is still drawn with the disabled effect,
    // a supplied one is not.
    images.m_bDisabledDerived = TRUE;
}

void CZynRibbonButtonsGroup::MakeDisabledImages()
{
    MakeDisabledImages(m_images);
    MakeDisabledImages(m_simplifiedImages);
}

void CZynRibbonButtonsGroup::CheckDisabledImages()
{
    // Whether gray images are wanted is known only through the owner bar. Images may be set before
    // the group has one, which is why SetParentRibbonBar and SetParentCategory call this again.
    if (const CZynRibbonBar* bar = GetOwnerRibbonBar(); bar && bar->UsesGrayDisabledImages())
        MakeDisabledImages();
}

CSize CZynRibbonButtonsGroup::GetImageSize(BOOL simplified)
{
    // The simplified size is given only if the caller asks for it, the group is in simplified mode
    // and that set has pictures. In any other case the full set answers, and an empty strip gives
    // 0 x 0.
    CZynImageStrip& strip = simplified && m_bSimplified && m_simplifiedImages.m_normal.m_iCount > 0
                                ? m_simplifiedImages.m_normal
                                : m_images.m_normal;
    return strip.m_iCount > 0 ? strip.GetImageSize(TRUE, GetParentWnd()) : CSize(0, 0);
}

HICON CZynRibbonButtonsGroup::ExtractIcon(int index, BOOL simplified)
{
    // Unlike GetImageSize, this does not look at m_bSimplified: the caller's wish is enough,
    // provided the simplified set has pictures.
    CZynImageStrip& strip =
        simplified && m_simplifiedImages.m_normal.m_iCount > 0 ? m_simplifiedImages.m_normal : m_images.m_normal;
    return index >= 0 && index < strip.m_iCount ? strip.ExtractIcon(index) : nullptr;
}

void CZynRibbonButtonsGroup::DrawItemImage(CDC* dc, CRect rect, CZynBaseRibbonElement* element, int index)
{
    Images& images = m_bSimplified && m_simplifiedImages.m_normal.m_iCount > 0 ? m_simplifiedImages : m_images;
    CZynImageStrip* strips[] = {&images.m_normal, &images.m_hot, &images.m_disabled};
    // Disabled comes before highlighted, and a kind whose strip is empty falls back to the normal
    // images. The number indexes both strips and m_adjusted, so the two must keep the same order.
    const int kind = element->IsDisabled() && images.m_disabled.m_iCount > 0 ? 2
                     : element->IsHighlighted() && images.m_hot.m_iCount > 0 ? 1
                                                                             : 0;
    CZynImageStrip* strip = strips[kind];
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    int effect = SystemInfo().m_bButtonImageEffect ? Theme().GetRibbonImageEffect(element) : 0;
    const double factor = bar ? bar->GetImagesLuminosity() : 1.0;
    // Without a bar the factor is 1.0, so bar is not null inside this block. High contrast keeps
    // the original colours.
    if (factor != 1.0 && !SystemInfo().m_bHighContrast && strip->m_iCount > 0) {
        std::unique_ptr<CZynImageStrip>& adjusted = images.m_adjusted[kind];
        // The adjusted copy is made at the first draw that needs it and then reused. It does not
        // record its factor, so a change of images or factor shows only after ReleaseCachedImages.
        if (!adjusted) {
            adjusted = std::make_unique<CZynImageStrip>();
            adjusted->EnableAutoScale();
            strip->CopyTo(*adjusted);
            adjusted->EnableRTLMirror(FALSE);
            bar->ApplyLuminosity(*adjusted, factor);
        }
        strip = adjusted.get();
    }
    // The check uses the strip that was finally chosen, since a hot or disabled strip may hold
    // fewer pictures than the normal one.
    if (index < 0 || index >= strip->m_iCount)
        return;
    // A disabled element without a supplied disabled strip is faded while drawing. With an empty
    // disabled strip, for instance, kind is 0 and the normal picture is drawn faded.
    const BOOL fade = element->IsDisabled() && (images.m_disabled.m_iCount == 0 || images.m_bDisabledDerived);
    CZynImageDrawState state;
    // Nothing is drawn if the preparation fails. Once it succeeds, EndDraw has to follow with the
    // same state.
    if (!strip->PrepareDraw(state, strip->GetImageSize(TRUE, GetParentWnd()), FALSE, TRUE))
        return;
    strip->Draw(dc, rect.TopLeft() + CPoint(1, 0), index,
                {.disabled = fade, .svgMode = element->IsDisabled() ? CZynImageStrip::SvgAsIs : effect});
    strip->EndDraw(state);
}

void CZynRibbonButtonsGroup::ReleaseCachedImages()
{
    // Dropping the copies is enough, for DrawItemImage builds them anew when needed. Every method
    // that replaces strips has to call this, or the old pictures stay on screen.
    for (Images* images : {&m_images, &m_simplifiedImages})
        for (auto& strip : images->m_adjusted)
            strip.reset();
}

// --- Layout

CSize CZynRibbonButtonsGroup::GetItemPadding() const
{
    const CSize padding = Theme().GetButtonsGroupPadding();
    return ScaleSize(padding.cx, padding.cy);
}

CSize CZynRibbonButtonsGroup::GetSpacing() const
{
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    const CSize spacing = bar ? bar->GetSizeSpacing() : CSize(0, 0);
    return ScaleSize(spacing.cx, spacing.cy);
}

CSize CZynRibbonButtonsGroup::GetLargeSize(CDC* dc)
{
    // A group meant only for the simplified ribbon takes no room in the full one, and its items
    // are not measured at all.
    if (m_bHideInFullMode && !m_bSimplified)
        return CSize(0, 0);
    const CSize padding = GetItemPadding(), spacing = GetSpacing();
    CSize size(0, 0);
    for (int i = 0; i < GetCount(); i++) {
        CZynBaseRibbonElement* item = m_arItems[i];
        item->SetStartMode(TRUE);
        item->MeasureText(dc);
        CSize own = item->GetSize(dc);
        // On the toolbar the padding stands in for the spacing when that is zero. With widths 20,
        // 0 and 30 and a padding of 4, the sum is 24 + 0 + 34 = 58. OnRectChanged advances x by
        // the same rule, and the two must stay in step, or items that were counted in would not
        // fit.
        if (IsQuickAccessToolbar() && own.cx > 0) {
            own.cx += spacing.cx == 0 ? padding.cx : 0;
            own.cy += padding.cy;
        }
        size.cx += own.cx > 0 ? own.cx + spacing.cx : 0;
        size.cy = std::max(size.cy, own.cy);
    }
    if (m_bOnStatusBar)
        size.cx += Scale(2);
    else if (!IsQuickAccessToolbar() && !m_bShownInMenu)
        size.cx += 2 * Theme().GetRibbonGroupInset();
    return size;
}

void CZynRibbonButtonsGroup::OnRectChanged(CDC* dc)
{
    CZynBaseRibbonElement::OnRectChanged(dc);
    const BOOL toolbar = IsQuickAccessToolbar();
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    const CSize padding = GetItemPadding(), spacing = GetSpacing();
    const BOOL inCaption = toolbar && bar && bar->IsQuickAccessToolbarInCaption();
    const int top = toolbar && !inCaption ? 2 : m_bOnStatusBar ? 1 : 0;
    // The flag in brackets counts as one pixel. For a toolbar outside the caption, 30 high and
    // with a padding of 4, top is 2 and this gives 30 - 1 - 2 - 4 = 23.
    const int height = m_rect.Height() - (toolbar || m_bOnStatusBar) - top - (toolbar ? padding.cy : 0);
    CRect area = m_rect;
    if (!toolbar && !m_bOnStatusBar && !m_bShownInMenu)
        area.DeflateRect(Theme().GetRibbonGroupInset(), 0);
    int x = area.left + (toolbar ? 2 : 0);

    // The last button of the toolbar leads to those without room: it always has its place.
    const int last = GetCount() - 1;
    // The width of the last button is taken off before the others are placed, so they cannot use
    // up its room.
    if (toolbar && last >= 0)
        area.right -= m_arItems[last]->GetSize(dc).cx;

    BOOL overflow = FALSE, afterSeparator = FALSE, first = TRUE;
    for (int i = 0; i <= last; i++) {
        CZynBaseRibbonElement* item = m_arItems[i];
        const BOOL reserved = toolbar && i == last;
        // An empty group empties all its items. On the toolbar a second separator in a row is
        // dropped as well; the early continue leaves x and the flags as they were, so a third one
        // is dropped too.
        if (m_rect.IsRectEmpty() || (toolbar && item->IsSeparator() && afterSeparator)) {
            item->m_rect.SetRectEmpty();
            item->OnRectChanged(dc);
            continue;
        }
        // CopyFrom itself sets only the parent group on its copies; here the items receive the
        // group's current category before they are asked for their size.
        item->SetParentCategory(m_pParentCategory);
        const CSize size = item->GetSize(dc);
        const int room = reserved ? height - 1 : height;
        // An item that is too tall is cut to the room instead of reaching beyond the group. Others
        // keep their height and are centred: 16 in a room of 23 starts (23 - 16) / 2 = 3 below the
        // top.
        const BOOL whole = item->StretchesToGroupHeight() || size.cy > room;
        const int itemHeight = whole ? room : int(size.cy);
        const int itemTop = inCaption ? area.top + (area.Height() - itemHeight) / 2 // in line with the title
                                      : area.top + (reserved ? 0 : top) + (room - itemHeight) / 2;
        item->m_rect = CRect(CPoint(x, itemTop), CSize(size.cx, itemHeight));
        // An item that does not fit leaves x alone, so a narrower one after it may still be
        // placed. With x at 80 and the right edge at 100, a width of 30 is dropped and a following
        // 15 is shown. Separators are no longer placed once something is missing.
        if (reserved || (item->m_rect.right <= area.right && !(overflow && item->IsSeparator()))) {
            if (size.cx > 0)
                x += size.cx + (toolbar && spacing.cx == 0 ? padding.cx : spacing.cx);
            afterSeparator = item->IsSeparator();
        } else {
            item->m_rect.SetRectEmpty();
            overflow = TRUE;
        }
        item->OnRectChanged(dc);
        // Items dropped by the continue above do not count as first, so the next one laid out
        // becomes FirstInGroup, or OnlyInGroup if it is also the last.
        item->m_nLocationInGroup = first       ? i == last ? OnlyInGroup : FirstInGroup
                                   : i == last ? LastInGroup
                                               : InsideGroup;
        first = FALSE;
    }
}

void CZynRibbonButtonsGroup::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    // The theme returns the text colour for the items, or NoColor to leave the device context as
    // it is. Only a colour that was set is put back at the end.
    const COLORREF color = Theme().DrawRibbonButtonsGroup(dc, this, m_rect);
    const COLORREF before = color == NoColor ? color : dc->SetTextColor(color);
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    const BOOL disable = (IsQuickAccessToolbar() || m_bDisabledInBackstage) && bar && bar->IsBackstageMode();
    for (int i = 0; i < GetCount(); i++) {
        CZynBaseRibbonElement* item = m_arItems[i];
        if (item->m_rect.IsRectEmpty())
            continue;
        // The text is hidden only if there is a picture to show instead; an item without one would
        // otherwise appear blank.
        const BOOL imageAlone =
            ShowsImagesOnly() && !item->AlwaysShowsText() && item->GetImageSize(TRUE) != CSize(0, 0);
        // Both values are replaced just for this item's OnDraw, so the lasting state and text stay
        // untouched. If no change is wanted, the item's own value is set again.
        CZynValueScope disabled(item->m_bDisabled, disable ? TRUE : item->m_bDisabled);
        CZynValueScope text(item->m_strText, imageAlone ? CString() : item->m_strText);
        item->OnDraw(dc);
    }
    if (color != NoColor)
        dc->SetTextColor(before);
}

BOOL CZynRibbonButtonsGroup::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynBaseRibbonElement::SetAccData(parent, data);
    data.m_nRole = ROLE_SYSTEM_TOOLBAR;
    return TRUE;
}

// --- Passed on

void CZynRibbonButtonsGroup::SetPadding(CSize padding)
{
    CZynBaseRibbonElement::SetPadding(padding);
    // A group that keeps its own padding stores the new value through the base class but does not
    // pass it on. AddButton makes the same test for elements that come later.
    if (!m_bKeepOwnPadding)
        for (CZynBaseRibbonElement* item : Each(m_arItems))
            item->SetPadding(padding);
}

void CZynRibbonButtonsGroup::MeasureText(CDC* dc)
{
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->MeasureText(dc);
}

void CZynRibbonButtonsGroup::ResetCachedSizes()
{
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->ResetCachedSizes();
}

void CZynRibbonButtonsGroup::ShowChildWindows(BOOL show)
{
    // Items that found no room have empty rectangles, and their windows stay hidden even when the
    // group is shown. The layout therefore has to be up to date before this is called.
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->ShowChildWindows(show && !item->m_rect.IsRectEmpty());
}

void CZynRibbonButtonsGroup::DestroyChildWindows()
{
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->DestroyChildWindows();
}

void CZynRibbonButtonsGroup::UpdateChildWindowState()
{
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->UpdateChildWindowState();
}

void CZynRibbonButtonsGroup::ResetChildWindows()
{
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->ResetChildWindows();
}

void CZynRibbonButtonsGroup::SetParentRibbonBar(CZynRibbonBar* bar)
{
    CZynBaseRibbonElement::SetParentRibbonBar(bar);
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->SetParentRibbonBar(bar);
    // The new bar may want gray disabled images, which could not be known while the group had no
    // bar.
    CheckDisabledImages();
}

void CZynRibbonButtonsGroup::SetApplicationModes(UINT mask, BOOL deep)
{
    CZynBaseRibbonElement::SetApplicationModes(mask, deep);
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->SetApplicationModes(mask, deep);
}

void CZynRibbonButtonsGroup::SetSimplifiedMode(BOOL on)
{
    CZynBaseRibbonElement::SetSimplifiedMode(on);
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->SetSimplifiedMode(on);
}

void CZynRibbonButtonsGroup::SetParentCategory(CZynRibbonCategory* category)
{
    CZynBaseRibbonElement::SetParentCategory(category);
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->SetParentCategory(category);
    CheckDisabledImages();
}

void CZynRibbonButtonsGroup::SetParentMenu(CZynRibbonPanelMenuBar* menuBar)
{
    CZynBaseRibbonElement::SetParentMenu(menuBar);
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->SetParentMenu(menuBar);
}

void CZynRibbonButtonsGroup::SetShownInMenu(BOOL on)
{
    CZynBaseRibbonElement::SetShownInMenu(on);
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->SetShownInMenu(on);
}

void CZynRibbonButtonsGroup::SetMainPanelElement()
{
    CZynBaseRibbonElement::SetMainPanelElement();
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->SetMainPanelElement();
}

void CZynRibbonButtonsGroup::SetCustom()
{
    CZynBaseRibbonElement::SetCustom();
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->SetCustom();
}

void CZynRibbonButtonsGroup::OnFontChanged()
{
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->OnFontChanged();
}

void CZynRibbonButtonsGroup::OnChangeDPI(UINT oldDpi, UINT newDpi)
{
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->OnChangeDPI(oldDpi, newDpi);
}

void CZynRibbonButtonsGroup::OnChangeVisualManager()
{
    // The adjusted strips were made under the old look; the next draw makes them again.
    ReleaseCachedImages();
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->OnChangeVisualManager();
}

void CZynRibbonButtonsGroup::UpdateShortcutText()
{
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->UpdateShortcutText();
}

void CZynRibbonButtonsGroup::AddKeyTips(CZynRibbonKeyTipArray& list)
{
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->AddKeyTips(list);
}

void CZynRibbonButtonsGroup::OnUpdateCmdUI(CZynRibbonCmdUI* cmdUI, CCmdTarget* target, BOOL disableIfNoHandler)
{
    const WeakRef<CZynRibbonButtonsGroup> self(this); // handlers may rebuild the ribbon
    // The weak reference is tested before GetCount, so the loop ends without touching members if a
    // handler destroyed the group. The count is read anew in each round, because the array may
    // also have shrunk or grown.
    for (int i = 0; self && i < GetCount(); i++)
        if (m_arItems[i])
            m_arItems[i]->OnUpdateCmdUI(cmdUI, target, disableIfNoHandler);
}

void CZynRibbonButtonsGroup::CollectByID(UINT id, CZynRibbonElementArray& elements)
{
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->CollectByID(id, elements);
}

void CZynRibbonButtonsGroup::CollectVisible(CZynRibbonElementArray& elements)
{
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->CollectVisible(elements);
}

void CZynRibbonButtonsGroup::FindByText(const CString& text, CZynRibbonElementArray& elements)
{
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->FindByText(text, elements);
}

void CZynRibbonButtonsGroup::AddCommandToList(CZynCommandIdList& commands)
{
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        item->AddCommandToList(commands);
}

int CZynRibbonButtonsGroup::AddToCommandsList(CZynRibbonCommandsListBox* list, BOOL deep)
{
    // The result is what the last item that can be added returned, or -1 if there was none.
    int last = -1;
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        if (item->CanBeAddedToQAT())
            last = item->AddToCommandsList(list, deep);
    return last;
}

// Those that found no room are one by one in the menu of the rest.
int CZynRibbonButtonsGroup::CollectForCustomize(CZynRibbonElementArray& elements, int kind)
{
    if (kind != InOverflow)
        return CZynBaseRibbonElement::CollectForCustomize(elements, kind);
    // The list may already hold elements from elsewhere, so the growth is returned and not the
    // size: from 4 to 7 gives 3.
    const INT_PTR before = elements.GetSize();
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        if (item->m_rect.IsRectEmpty())
            item->CollectForCustomize(elements, kind);
    return int(elements.GetSize() - before);
}

BOOL CZynRibbonButtonsGroup::BuildSearchResults(const CStringArray& words, CZynRibbonElementArray& results, int maximum,
                                                BOOL inDescriptions, BOOL allWords)
{
    // TRUE from an item ends the search at once, and the items after it are not asked.
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        if (item->BuildSearchResults(words, results, maximum, inDescriptions, allWords))
            return TRUE;
    return FALSE;
}

// --- The first that answers

CZynBaseRibbonElement* CZynRibbonButtonsGroup::HitTest(CPoint point)
{
    // The first item under the point decides, even if its own answer is null. Empty rectangles
    // contain no point, so items without room cannot be hit.
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        if (item->m_rect.PtInRect(point))
            return item->HitTest(point);
    return nullptr;
}

CZynBaseRibbonElement* CZynRibbonButtonsGroup::Find(const CZynBaseRibbonElement* element)
{
    if (element == this)
        return this;
    // The group tests itself first and then asks its items in order; the first answer that is not
    // null is returned.
    return FirstAnswer(m_arItems, &CZynBaseRibbonElement::Find, element);
}

CZynBaseRibbonElement* CZynRibbonButtonsGroup::FindByID(UINT id)
{
    return FirstAnswer(m_arItems, &CZynBaseRibbonElement::FindByID, id);
}

CZynBaseRibbonElement* CZynRibbonButtonsGroup::FindByIDNonCustom(UINT id)
{
    return FirstAnswer(m_arItems, &CZynBaseRibbonElement::FindByIDNonCustom, id);
}

CZynBaseRibbonElement* CZynRibbonButtonsGroup::FindByData(DWORD_PTR data)
{
    return FirstAnswer(m_arItems, &CZynBaseRibbonElement::FindByData, data);
}

CZynBaseRibbonElement* CZynRibbonButtonsGroup::FindByOriginal(const CZynBaseRibbonElement* element)
{
    return FirstAnswer(m_arItems, &CZynBaseRibbonElement::FindByOriginal, element);
}

CZynBaseRibbonElement* CZynRibbonButtonsGroup::GetPressed()
{
    return FirstAnswer(m_arItems, &CZynBaseRibbonElement::GetPressed);
}

CZynBaseRibbonElement* CZynRibbonButtonsGroup::GetDroppedDown()
{
    return FirstAnswer(m_arItems, &CZynBaseRibbonElement::GetDroppedDown);
}

CZynBaseRibbonElement* CZynRibbonButtonsGroup::GetHighlighted()
{
    return FirstAnswer(m_arItems, &CZynBaseRibbonElement::GetHighlighted);
}

CZynBaseRibbonElement* CZynRibbonButtonsGroup::GetFocused()
{
    return FirstAnswer(m_arItems, &CZynBaseRibbonElement::GetFocused);
}

CZynBaseRibbonElement* CZynRibbonButtonsGroup::GetFirstTabStop()
{
    // An item whose tab stop is hidden by customization is passed over, and the search goes on
    // with the next item.
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        if (CZynBaseRibbonElement* found = item->GetFirstTabStop(); found && !found->IsHiddenByCustomization())
            return found;
    return nullptr;
}

CZynBaseRibbonElement* CZynRibbonButtonsGroup::GetLastTabStop()
{
    for (int i = GetCount() - 1; i >= 0; i--)
        if (CZynBaseRibbonElement* found = m_arItems[i]->GetLastTabStop(); found && !found->IsHiddenByCustomization())
            return found;
    return nullptr;
}

CZynBaseRibbonElement* CZynRibbonButtonsGroup::GetFirstVisible(BOOL deep)
{
    // Without deep the group answers for itself as a single element. With deep the items are
    // asked, but with FALSE, so a nested group is treated as one element and not opened further.
    if (!deep)
        return CZynBaseRibbonElement::GetFirstVisible();
    return FirstAnswer(m_arItems, &CZynBaseRibbonElement::GetFirstVisible, FALSE);
}

CZynBaseRibbonElement* CZynRibbonButtonsGroup::GetLastVisible(BOOL deep)
{
    if (!deep)
        return CZynBaseRibbonElement::GetLastVisible();
    for (int i = GetCount() - 1; i >= 0; i--)
        if (CZynBaseRibbonElement* found = m_arItems[i]->GetLastVisible())
            return found;
    return nullptr;
}

BOOL CZynRibbonButtonsGroup::CanUsePanelCompactLayout() const
{
    // One item that cannot do it rules out the whole group; an empty group can.
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        if (!item->CanUsePanelCompactLayout())
            return FALSE;
    return TRUE;
}

BOOL CZynRibbonButtonsGroup::NeedsSeparatorAfter() const
{
    // Only the last item matters, as it is the one that touches what follows. An empty group needs
    // no separator.
    return GetCount() > 0 && m_arItems[GetCount() - 1]->NeedsSeparatorAfter();
}

// --- Copies

void CZynRibbonButtonsGroup::CopyImages(const Images& from, Images& to)
{
    // The casts are there only so that CopyTo can be called on the strips of a constant source.
    // The adjusted copies are not taken along, which is why CopyFrom releases its own afterwards.
    const_cast<CZynImageStrip&>(from.m_normal).CopyTo(to.m_normal);
    const_cast<CZynImageStrip&>(from.m_hot).CopyTo(to.m_hot);
    const_cast<CZynImageStrip&>(from.m_disabled).CopyTo(to.m_disabled);
    to.m_bDisabledDerived = from.m_bDisabledDerived;
}

void CZynRibbonButtonsGroup::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynBaseRibbonElement::CopyFrom(other);
    const auto* group = DYNAMIC_DOWNCAST(CZynRibbonButtonsGroup, &other);
    // If the source is not a group, only the base properties are copied, and the present items and
    // images stay.
    if (!group)
        return;
    // The old items go before the source is read, so the source must be a different group from
    // this one.
    RemoveAll();
    // An item that returns no copy is left out, and the copy may then have fewer items than its
    // source. SetOriginal takes that into account.
    for (int i = 0; i < group->GetCount(); i++)
        if (CZynBaseRibbonElement* item = group->m_arItems[i]->CreateCopy()) {
            item->m_pParentGroup = this;
            m_arItems.Add(item);
        }
    CopyImages(group->m_images, m_images);
    CopyImages(group->m_simplifiedImages, m_simplifiedImages);
    ReleaseCachedImages();
}

void CZynRibbonButtonsGroup::SetOriginal(CZynBaseRibbonElement* element)
{
    CZynBaseRibbonElement::SetOriginal(element);
    const auto* original = DYNAMIC_DOWNCAST(CZynRibbonButtonsGroup, GetOriginal());
    // Items are paired by index, which makes sense only while both groups have the same count. If
    // an item was left out or removed on one side, no item is paired at all. A null original, or
    // one that is not a group, ends the loop before it starts.
    for (int i = 0; original && original->GetCount() == GetCount() && i < GetCount(); i++)
        m_arItems[i]->SetOriginal(original->m_arItems[i]);
}
