/*
 * Keeps a gallery of items and shows it as a plain button or as icons on a panel. The data are the
 * item count, pictures, group starts and texts; CreateIcons turns them into child elements when
 * these are first needed, and RemoveIcons drops them when the items are replaced. An item is known
 * by its index, not by its place among the children, because group labels and navigation icons
 * stand there too. A selection is marked on the icons, remembered under a key, and can be passed
 * on to galleries with the same command and to the original of a copy.
 */
#include "ribbon/ZynRibbonPaletteButton.h"

#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/Discard.h"
#include "ribbon/ElementLoop.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonGalleryCtrl.h"
#include "ribbon/ZynRibbonLabel.h"
#include "svg/ZynSVGImageList.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonPaletteButton, CZynRibbonButton)

CZynRibbonPaletteButton::Images::Images()
{
    for (CZynImageStrip* strip : {&normal, &tinted, &disabled}) {
        strip->EnableAutoScale();
        strip->EnableRTLMirror(FALSE); // items are looked at, not followed
    }
}

CZynRibbonPaletteButton::CZynRibbonPaletteButton(UINT id, LPCTSTR text, int smallImage, int largeImage, UINT images,
                                                 int imageWidth, UINT smallImages, int smallImageWidth,
                                                 int simplifiedType, BOOL hideInFullMode)
    : CZynRibbonButton(id, text, smallImage, largeImage, FALSE, simplifiedType, hideInFullMode)
{
    LoadImages(images, imageWidth);
    m_nItemCount = GetImages().GetCount();
    LoadImages(smallImages, smallImageWidth, TRUE);
    // Both sets are reached with the same item index, so a small set of another length is dropped
    // whole: 12 normal and 10 small pictures leave the 12 alone.
    if (GetSmallImages().GetCount() != m_nItemCount)
        GetSmallImages().Clear();
}

CZynRibbonPaletteButton::CZynRibbonPaletteButton(UINT id, LPCTSTR text, int smallImage, int largeImage, CSize item,
                                                 int count, BOOL defaultStyle, CSize smallItem, int simplifiedType,
                                                 BOOL hideInFullMode)
    : CZynRibbonButton(id, text, smallImage, largeImage, FALSE, simplifiedType, hideInFullMode)
{
    // Here the count and sizes come from the caller, since there are no pictures to count or
    // measure.
    m_bOwnerDraw = TRUE;
    m_bDefaultButtonStyle = defaultStyle;
    m_sizeItem = item;
    m_sizeSmallItem = smallItem;
    m_nItemCount = count;
}

CZynRibbonPaletteButton::~CZynRibbonPaletteButton()
{
    RemoveIcons();
}

// --- Items

BOOL CZynRibbonPaletteButton::LoadImages(UINT id, int imageWidth, BOOL small)
{
    // FALSE picks set 0, the normal pictures, and TRUE set 1, the small ones. The old pictures go
    // before the arguments are checked, so an ID of 0 serves to empty the set.
    Images& set = m_images[small];
    for (CZynImageStrip* strip : {&set.normal, &set.tinted, &set.disabled})
        strip->Clear();
    if (!id || imageWidth <= 0)
        return FALSE;
    CZynImageStrip& strip = set.normal;
    CZynSVGImageList pictures;
    // Vector pictures are tried first and bring their own size, taken from the first of them;
    // imageWidth then has no say.
    if (pictures.LoadById(id) && pictures.GetSize() > 0 && pictures[0] && pictures[0]->GetWidth() >= 1) {
        strip.m_sizeImage = CSize(int(pictures[0]->GetWidth()), int(pictures[0]->GetHeight()));
        strip.AddSVGList(pictures);
    } else {
        // The height of 16 only stands in until the bitmap is loaded. A bitmap 48 high turns a
        // cell of 32 by 16 into 32 by 48, and the count has to be taken again for the new cell.
        strip.m_sizeImage = CSize(imageWidth, 16);
        if (!strip.Load(id))
            return FALSE;
        BITMAP bitmap{};
        if (GetObjectW(HBITMAP(strip.m_hbmImageWell), sizeof bitmap, &bitmap)) {
            strip.m_sizeImage.cy = std::abs(bitmap.bmHeight);
            strip.UpdateCount();
        }
    }
    // Scaling comes last, because the cell size above is in the pixels of the resource.
    if (const double scale = CZynCommonTools::GetDpiScale(GetParentWnd()); scale != 1.0)
        strip.Scale(scale);
    return strip.GetCount() > 0;
}

void CZynRibbonPaletteButton::SetImages(const CZynImageStrip& images)
{
    // Only the normal set is replaced. The item count and the icons stay as they are, so a caller
    // changing the number of items must see to both, as SetItems does.
    for (CZynImageStrip* strip : {&m_images[0].normal, &m_images[0].tinted, &m_images[0].disabled})
        strip->Clear();
    if (images.GetCount() > 0)
        images.CopyTo(m_images[0].normal);
}

void CZynRibbonPaletteButton::SetItems(const CZynImageStrip& images, const CStringArray& groups,
                                       const CArray<int, int>& groupSizes, const CStringArray& toolTips,
                                       const CStringArray& keys)
{
    RemoveIcons();
    SetImages(images);
    m_nItemCount = images.GetCount();
    m_arGroupNames.Copy(groups);
    m_arGroupStarts.RemoveAll();
    int start = 0;
    for (INT_PTR i = 0; i < groups.GetSize(); i++) {
        // Starts are running sums: sizes 3, 2 and 4 give starts 0, 3 and 5. A missing or negative
        // size counts as 0, so the next group starts at the same item.
        m_arGroupStarts.Add(start);
        start += i < groupSizes.GetSize() ? std::max(groupSizes[i], 0) : 0;
    }
    m_arToolTips.Copy(toolTips);
    m_arItemKeys.Copy(keys);
}

int CZynRibbonPaletteButton::AddTextItem(LPCTSTR text, LPCTSTR description, int image)
{
    // CreateIcons does nothing once there is an icon, so the earlier items must be made before
    // this one is added. The count is raised only at the end, or this item would be made twice.
    CreateIcons(); // those before it
    auto* icon = new CZynRibbonPaletteIcon(this, m_nItemCount);
    icon->SetImage(image);
    icon->m_strText = text;
    icon->m_strDescription = description;
    icon->SetParentMenu(m_pParentMenu);
    // The item may have been selected by its index before it was added.
    icon->m_bChecked = m_nSelectedItem == m_nItemCount;
    // Navigation icons must stay at the end. With 8 elements of which the last 3 are scroll
    // buttons, the place goes from 8 back to 5.
    INT_PTR place = m_arIcons.GetSize();
    while (place > 0 && m_arIcons[place - 1]->IsGalleryScrollButton())
        place--;
    m_arIcons.InsertAt(place, icon);
    return m_nItemCount++;
}

void CZynRibbonPaletteButton::AddGroup(LPCTSTR name, int itemCount)
{
    // Without owner drawing the number of items follows from the pictures, so a group cannot bring
    // items of its own.
    if (!m_bOwnerDraw)
        return;
    m_arGroupNames.Add(name);
    // The group starts where the items end so far: with 6 items, a group of 4 starts at 6 and the
    // count becomes 10. The icons are dropped so that CreateIcons can put in the new label.
    m_arGroupStarts.Add(m_nItemCount);
    m_nItemCount += itemCount;
    RemoveIcons();
}

void CZynRibbonPaletteButton::AddSubItem(CZynBaseRibbonElement* element, int index, BOOL onTop)
{
    if (!element)
        return;
    CZynRibbonButton::AddSubItem(element, index);
    element->m_bOnTop = onTop;
}

void CZynRibbonPaletteButton::RemoveIcons()
{
    // The member array is emptied before the first icon is discarded, so whatever looks at the
    // gallery meanwhile finds no icon that is about to go.
    CZynRibbonElementArray icons;
    icons.Copy(m_arIcons);
    m_arIcons.RemoveAll();
    for (CZynBaseRibbonElement* icon : Each(icons))
        ribbon::Discard(icon);
}

void CZynRibbonPaletteButton::Clear()
{
    m_lastSelected.erase(GetMemoryKey());
    RemoveIcons();
    m_arGroupNames.RemoveAll();
    m_arGroupStarts.RemoveAll();
    m_arToolTips.RemoveAll();
    m_arItemKeys.RemoveAll();
    for (Images& set : m_images)
        for (CZynImageStrip* strip : {&set.normal, &set.tinted, &set.disabled})
            strip->Clear();
    // The scroll position goes back together with the count, as a first row left over from the old
    // items could lie past the new ones.
    m_nFirstRow = m_nScrollRange = m_nItemCount = 0;
}

void CZynRibbonPaletteButton::CreateIcons()
{
    // Existing icons are kept as they are, so a change to the item data shows only after
    // RemoveIcons.
    if (!m_arIcons.IsEmpty())
        return;
    auto add = [this](CZynBaseRibbonElement* element) {
        element->SetParentCategory(m_pParentCategory);
        element->SetParentMenu(m_pParentMenu);
        element->m_bDisabled = m_bDisabled;
        m_arIcons.Add(element);
    };
    INT_PTR group = 0;
    for (int i = 0; i < m_nItemCount; i++) {
        // Labels go in just before the item their group starts with. Five items with starts 0 and
        // 3 give label, 0, 1, 2, label, 3, 4. Groups sharing a start get their labels one after
        // another, and a group starting at the item count gets none.
        for (; group < m_arGroupStarts.GetSize() && m_arGroupStarts[group] == i; group++) {
            auto* label = new CZynRibbonLabel(m_arGroupNames[group]);
            label->m_bReplaceShortcutText = m_bReplaceShortcutText;
            label->m_bIsPaletteGroup = TRUE;
            add(label);
        }
        auto* icon = new CZynRibbonPaletteIcon(this, i);
        icon->m_bChecked = i == m_nSelectedItem;
        if (i < m_arItemKeys.GetSize())
            icon->SetKeys(m_arItemKeys[i]);
        add(icon);
    }
    if (!m_bTextItems)
        for (int index : {CZynRibbonPaletteIcon::RowUp, CZynRibbonPaletteIcon::RowDown, CZynRibbonPaletteIcon::More})
            add(new CZynRibbonPaletteIcon(this, index));
}

CZynRibbonPaletteIcon* CZynRibbonPaletteButton::GetIcon(int index) const
{
    // Compares indexes instead of using one as a position, because each group label shifts the
    // icons after it. Null means that there is no such item or that the icons are not made yet.
    for (CZynBaseRibbonElement* element : Each(m_arIcons))
        if (auto* icon = DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, element); icon && icon->GetIndex() == index)
            return icon;
    return nullptr;
}

CZynRibbonPaletteIcon* CZynRibbonPaletteButton::GetLastIcon() const
{
    auto* last =
        m_arIcons.IsEmpty() ? nullptr : DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, m_arIcons[m_arIcons.GetSize() - 1]);
    return last && last->IsMoreIcon() ? last : nullptr;
}

void CZynRibbonPaletteButton::SetTextItems(BOOL enable, BOOL highlightChecked)
{
    // Text items have no navigation icons, so they are accepted only where the gallery does
    // nothing but open a menu.
    if (enable && !OpensMenuOnly())
        return;
    m_bTextItems = enable;
    m_bHighlightCheckedText = highlightChecked;
    // Takes navigation icons off the end until something else is met. Turning text items off does
    // not bring them back; they return when the icons are next created.
    while (enable && !m_arIcons.IsEmpty()) {
        const INT_PTR last = m_arIcons.GetSize() - 1;
        auto* icon = DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, m_arIcons[last]);
        if (!icon || !icon->IsNavigationIcon())
            break;
        m_arIcons.RemoveAt(last);
        ribbon::Discard(icon);
    }
}

// --- Selection

int CZynRibbonPaletteButton::GetLastSelectedItem(UINT commandID)
{
    const auto found = m_lastSelected.find(commandID);
    // -1 says that nothing is remembered under this key.
    return found == m_lastSelected.end() ? -1 : found->second;
}

std::vector<CZynRibbonPaletteButton*> CZynRibbonPaletteButton::GetSiblings() const
{
    std::vector<CZynRibbonPaletteButton*> siblings;
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    // Without a bar or a command there is nothing to match by, and the selection stays with this
    // gallery.
    if (!bar || !HasCommand())
        return siblings;
    CZynRibbonElementArray elements;
    bar->CollectByID(m_nID, elements);
    for (INT_PTR i = 0; i < elements.GetSize(); i++)
        if (auto* other = DYNAMIC_DOWNCAST(CZynRibbonPaletteButton, elements[i]); other && other != this)
            siblings.push_back(other);
    return siblings;
}

void CZynRibbonPaletteButton::MarkSelected()
{
    // Works on existing icons only. With m_bUseSelectedTexts the button takes over the tooltip and
    // description of the checked item, and keeps its former texts when no item is checked.
    for (CZynBaseRibbonElement* element : Each(m_arIcons)) {
        auto* icon = DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, element);
        if (!icon || icon->IsNavigationIcon())
            continue;
        icon->m_bChecked = icon->GetIndex() == m_nSelectedItem;
        if (icon->m_bChecked && m_bUseSelectedTexts) {
            m_strToolTip = GetIconToolTip(icon);
            m_strDescription = GetIconDescription(icon);
        }
    }
}

void CZynRibbonPaletteButton::SelectItem(int index, BOOL ensureVisible, BOOL sync)
{
    if (m_bUseSelectedImage)
        DropCachedIcons();
    m_nSelectedItem = index;
    // MarkSelected reads the texts from the icon, so it has to exist by now. Without those texts
    // the icons can wait, since CreateIcons checks the selected one itself.
    if (m_bUseSelectedTexts)
        CreateIcons();
    MarkSelected();
    if (ensureVisible)
        EnsureVisible(index, FALSE);
    // A key of 0 means that the selection is not remembered.
    if (GetMemoryKey())
        m_lastSelected[GetMemoryKey()] = index;
    Redraw();
    if (AfxGetSafeHwnd(m_pHostWnd))
        m_pHostWnd->RedrawWindow();
    // The others are called with sync off; otherwise two galleries with the same command would go
    // on selecting in each other without end.
    if (sync)
        for (CZynRibbonPaletteButton* other : GetSiblings())
            other->SelectItem(index, ensureVisible, FALSE);
}

void CZynRibbonPaletteButton::OnClickPaletteIcon(CZynRibbonPaletteIcon* icon)
{
    if (icon->IsMoreIcon())
        return; // it opens the menu
    if (icon->IsNavigationIcon()) {
        // One row at a time, held within 0 and m_nScrollRange: with a range of 3, down from row 2
        // gives 3, and down again stays at 3.
        ScrollToRow(std::clamp(m_nFirstRow + (icon->IsRowUpIcon() ? -1 : 1), 0, m_nScrollRange));
        Redraw();
        return;
    }
    const int index = icon->GetIndex();
    if (m_bUseSelectedImage)
        DropCachedIcons();
    m_nSelectedItem = index;
    MarkSelected();
    EnsureVisible(index, FALSE);
    if (GetMemoryKey())
        m_lastSelected[GetMemoryKey()] = index;
    Redraw();
    // A click reaches the other galleries only if one of these flags is set, while the original of
    // a copy is told regardless. SelectItem runs with sync off in both cases, so it goes no
    // further from there.
    if (m_bSyncSelection || m_bUseSelectedImage)
        for (CZynRibbonPaletteButton* other : GetSiblings())
            other->SelectItem(index, TRUE, FALSE);
    if (auto* original = DYNAMIC_DOWNCAST(CZynRibbonPaletteButton, GetOriginal()))
        original->SelectItem(index, TRUE, FALSE);
    if (AfxGetSafeHwnd(m_pHostWnd))
        m_pHostWnd->RedrawWindow();
}

void CZynRibbonPaletteButton::EnsureVisible(int index, BOOL redraw)
{
    // The test for columns also guards the division below: before the first layout there are none,
    // and nothing is scrolled.
    const CZynRibbonPaletteIcon* icon = m_nShownColumns > 0 ? GetIcon(index) : nullptr;
    // An icon with a rectangle is already laid out in view, so only one with an empty rectangle
    // needs scrolling.
    if (!icon || !icon->GetRect().IsRectEmpty())
        return;
    // With 5 columns, item 17 is in row 3; if the scroll range is 2, row 2 is used, the last that
    // can stand on top.
    const int row = std::min(m_nScrollRange, index / m_nShownColumns);
    if (row == m_nFirstRow)
        return;
    ScrollToRow(row);
    if (!redraw)
        return;
    Redraw();
    if (AfxGetSafeHwnd(m_pHostWnd))
        m_pHostWnd->RedrawWindow();
}

void CZynRibbonPaletteButton::SetItemChecked(int index, BOOL checked)
{
    // The check state is set on the icon, so the icons must exist first. An index without an icon
    // changes nothing.
    CreateIcons();
    if (CZynRibbonPaletteIcon* icon = GetIcon(index))
        icon->SetOwnCheckState(checked);
    Redraw();
    if (AfxGetSafeHwnd(m_pHostWnd))
        m_pHostWnd->RedrawWindow();
}

void CZynRibbonPaletteButton::ShareCheckState(int index, BOOL checked)
{
    // Set while another gallery passes its state here. A call that comes back in the meantime ends
    // at once instead of going round among the siblings.
    if (m_bInSync)
        return;
    if (CZynRibbonPaletteIcon* icon = GetIcon(index))
        icon->SetOwnCheckState(checked);
    for (CZynRibbonPaletteButton* other : GetSiblings()) {
        CZynValueScope sync(other->m_bInSync, TRUE);
        other->SetItemChecked(index, checked);
    }
    if (auto* original = DYNAMIC_DOWNCAST(CZynRibbonPaletteButton, GetOriginal()))
        original->SetItemChecked(index, checked);
}

// From the click on an item until its command is sent.
void CZynRibbonPaletteButton::UseNotifyID()
{
    // A notify ID of 0 means none is set, and GetNotifyID goes on answering the command ID.
    m_bNotifyIDInUse = m_nNotifyID != 0;
    if (auto* original = DYNAMIC_DOWNCAST(CZynRibbonPaletteButton, GetOriginal()))
        original->m_bNotifyIDInUse = original->m_nNotifyID != 0;
}

UINT CZynRibbonPaletteButton::GetNotifyID()
{
    return m_bNotifyIDInUse ? m_nNotifyID : m_nID;
}

BOOL CZynRibbonPaletteButton::SendCommand(BOOL post)
{
    // Handling the command may destroy this gallery, so the flag is cleared only if the weak
    // reference still holds.
    const WeakRef<CZynRibbonPaletteButton> self(this);
    const BOOL sent = CZynRibbonButton::SendCommand(post);
    if (self)
        m_bNotifyIDInUse = FALSE;
    return sent;
}

// --- Texts. A tooltip may be followed by a description and a label.

CString CZynRibbonPaletteButton::GetToolTipPart(const CZynRibbonPaletteIcon* icon, int part) const
{
    // Parts are split at line breaks: for "Red\nFor warnings\nR", part 0 is "Red", part 1 "For
    // warnings" and part 2 "R".
    constexpr int elementText = 1, elementDescription = 6;
    CString text;
    const int index = icon->GetIndex();
    // Navigation icons and items past the end of the tooltips get an empty text, which the callers
    // take as a sign to look elsewhere.
    if (index >= 0 && index < m_arToolTips.GetSize())
        AfxExtractSubString(text, m_arToolTips[index], part, u'\n');
    if (m_bReplaceShortcutText && !text.IsEmpty())
        GetUILanguageManager()->TranslateString(text, part == 1 ? elementDescription : elementText,
                                                const_cast<CZynRibbonPaletteButton*>(this));
    return text;
}

CString CZynRibbonPaletteButton::GetIconToolTip(const CZynRibbonPaletteIcon* icon) const
{
    if (!icon->IsNavigationIcon())
        return GetToolTipPart(icon, 0);
    if (icon->IsMoreIcon())
        return LoadTranslatedText(IDS_ZYN_MORE_FILES);
    // All rows are those shown plus those that can be scrolled to. With 3 shown, a range of 4 and
    // first row 2, that makes 7 in all, and the text is given 3, 5 and 7.
    const int all = m_nShownRows + m_nScrollRange;
    if (m_nShownRows == 1)
        return FormatTranslatedText(IDS_ZYN_ROW_OF, m_nFirstRow + 1, all);
    const int last = std::min(m_nFirstRow + m_nShownRows, all);
    return FormatTranslatedText(IDS_ZYN_ROWS_OF, m_nFirstRow + 1, last, all);
}

CString CZynRibbonPaletteButton::GetIconDescription(const CZynRibbonPaletteIcon* icon) const
{
    if (icon->IsNavigationIcon())
        return m_strDescription;
    // A description set on the icon itself, as AddTextItem does, goes before the one in the
    // tooltip.
    return icon->m_strDescription.IsEmpty() ? GetToolTipPart(icon, 1) : icon->m_strDescription;
}

CString CZynRibbonPaletteButton::GetIconText(const CZynRibbonPaletteIcon* icon) const
{
    const CString label = GetToolTipPart(icon, 2);
    // The label is optional, and the tooltip proper stands in for it.
    return label.IsEmpty() ? GetToolTipPart(icon, 0) : label;
}

CString CZynRibbonPaletteButton::GetIconAccName(const CZynRibbonPaletteIcon* icon) const
{
    // The sources are tried in order: the text of a text item, then the name the gallery control
    // gives an owner-drawn item, then the tooltip.
    CString name = m_bTextItems ? icon->GetText() : CString();
    if (name.IsEmpty() && m_bOwnerDraw)
        if (const auto* control = DYNAMIC_DOWNCAST(CZynRibbonGalleryCtrl, m_pHostWnd))
            name = control->GetItemName(icon);
    if (name.IsEmpty())
        name = GetIconToolTip(icon);
    const_cast<CZynRibbonPaletteButton*>(this)->ReplaceShortcutText(name, FALSE, TRUE);
    return name;
}

// --- Containers and modes

CWnd* CZynRibbonPaletteButton::GetParentWnd() const
{
    // A gallery inside a control belongs to that control's window, so this one goes before the
    // window of the base class.
    return m_pHostWnd ? m_pHostWnd : CZynRibbonButton::GetParentWnd();
}

void CZynRibbonPaletteButton::SetHostWindow(CWnd* control)
{
    m_pHostWnd = control;
}

void CZynRibbonPaletteButton::SetParentCategory(CZynRibbonCategory* category)
{
    // Icons hold the category themselves, so those already made must be told; those made later get
    // it in CreateIcons.
    CZynRibbonButton::SetParentCategory(category);
    for (CZynBaseRibbonElement* icon : Each(m_arIcons))
        icon->SetParentCategory(category);
}

void CZynRibbonPaletteButton::SetParentMenu(CZynRibbonPanelMenuBar* menuBar)
{
    CZynRibbonButton::SetParentMenu(menuBar);
    for (CZynBaseRibbonElement* icon : Each(m_arIcons))
        icon->SetParentMenu(menuBar);
}

void CZynRibbonPaletteButton::SetParentRibbonBar(CZynRibbonBar* bar)
{
    CZynRibbonButton::SetParentRibbonBar(bar);
    for (CZynBaseRibbonElement* icon : Each(m_arIcons))
        icon->SetParentRibbonBar(bar);
}

void CZynRibbonPaletteButton::SetSimplifiedMode(BOOL on)
{
    CZynRibbonButton::SetSimplifiedMode(on);
    for (CZynBaseRibbonElement* icon : Each(m_arIcons))
        icon->SetSimplifiedMode(on);
    SetStartMode(FALSE);
    UpdateIconMode();
}

void CZynRibbonPaletteButton::GiveUp()
{
    CZynRibbonButton::GiveUp();
    for (CZynBaseRibbonElement* icon : Each(m_arIcons))
        icon->GiveUp();
}

void CZynRibbonPaletteButton::OnEnable(BOOL enable)
{
    for (CZynBaseRibbonElement* icon : Each(m_arIcons))
        icon->m_bDisabled = !enable;
    // Must follow the loop, which gives the row arrows the same state as the items.
    PlaceIcons(); // the rows have ends
}

// The keyboard stands on the icon that drops the gallery.
void CZynRibbonPaletteButton::OnSetFocus(BOOL on)
{
    if (CZynRibbonPaletteIcon* more = GetLastIcon()) {
        more->m_bFocused = on;
        more->Redraw();
    }
}

void CZynRibbonPaletteButton::ReleaseCachedImages()
{
    CZynRibbonButton::ReleaseCachedImages();
    // The normal pictures stay, since they are what was loaded or set. The other two strips are
    // cleared whenever the normal one changes.
    for (Images& set : m_images) {
        set.tinted.Clear();
        set.disabled.Clear();
    }
}

void CZynRibbonPaletteButton::OnChangeVisualManager()
{
    CZynRibbonButton::OnChangeVisualManager();
    // The normal pictures are renewed before the strips that go with them are dropped.
    for (Images& set : m_images)
        set.normal.Reload();
    ReleaseCachedImages();
}

void CZynRibbonPaletteButton::OnChangeDPI(UINT oldDpi, UINT newDpi)
{
    CZynRibbonButton::OnChangeDPI(oldDpi, newDpi);
    ReleaseCachedImages();
    auto* original = DYNAMIC_DOWNCAST(CZynRibbonPaletteButton, GetOriginal());
    for (int i = 0; i < 2; i++) {
        CZynImageStrip& strip = m_images[i].normal;
        // A copy that shares its pictures takes them from the original again instead of scaling
        // them itself. A strip of its own is scaled by the ratio, so going from 96 to 144 makes it
        // 1.5 times as large. An old value of 0 gives no ratio and is left out.
        if (strip.m_bShared && original)
            original->m_images[i].normal.ShareTo(strip);
        else if (!strip.m_bShared && oldDpi && oldDpi != newDpi && strip.GetCount() > 0)
            strip.Scale(double(newDpi) / oldDpi);
    }
    for (CZynBaseRibbonElement* icon : Each(m_arIcons))
        icon->OnChangeDPI(oldDpi, newDpi);
}

void CZynRibbonPaletteButton::OnFontChanged()
{
    CZynRibbonButton::OnFontChanged();
    ResetCachedSizes();
}

void CZynRibbonPaletteButton::ResetCachedSizes()
{
    CZynRibbonButton::ResetCachedSizes();
    for (CZynBaseRibbonElement* icon : Each(m_arIcons))
        icon->ResetCachedSizes();
}

// --- Search: on a panel, its icons are what is under the mouse and the keyboard.

CZynBaseRibbonElement* CZynRibbonPaletteButton::HitTest(CPoint point)
{
    // As a button, the gallery is hit as a whole. Otherwise only its icons count: a point between
    // them, or a disabled gallery, gives null.
    if (IsButtonMode())
        return CZynRibbonButton::HitTest(point);
    for (CZynBaseRibbonElement* icon : Each(m_arIcons))
        if (!m_bDisabled && icon->GetRect().PtInRect(point))
            return icon;
    return nullptr;
}

CZynBaseRibbonElement* CZynRibbonPaletteButton::Find(const CZynBaseRibbonElement* element)
{
    if (element == this)
        return this;
    return FirstAnswer(m_arIcons, &CZynBaseRibbonElement::Find, element);
}

CZynBaseRibbonElement* CZynRibbonPaletteButton::GetPressed()
{
    if (IsButtonMode())
        return CZynRibbonButton::GetPressed();
    return FirstAnswer(m_arIcons, &CZynBaseRibbonElement::GetPressed);
}

CZynBaseRibbonElement* CZynRibbonPaletteButton::GetHighlighted()
{
    if (IsButtonMode())
        return CZynRibbonButton::GetHighlighted();
    return FirstAnswer(m_arIcons, &CZynBaseRibbonElement::GetHighlighted);
}

CZynBaseRibbonElement* CZynRibbonPaletteButton::GetDroppedDown()
{
    // On a panel the menu hangs on the last icon, so that one is asked before the button itself.
    CZynRibbonPaletteIcon* more = GetLastIcon();
    return more && more->IsDroppedDown() ? more : CZynRibbonButton::GetDroppedDown();
}

CZynBaseRibbonElement* CZynRibbonPaletteButton::GetFocused()
{
    if (!IsButtonMode())
        if (CZynBaseRibbonElement* icon = FirstAnswer(m_arIcons, &CZynBaseRibbonElement::GetFocused))
            return icon;
    return CZynRibbonButton::GetFocused();
}

CZynBaseRibbonElement* CZynRibbonPaletteButton::GetFirstTabStop()
{
    CZynBaseRibbonElement* icon =
        IsButtonMode() ? nullptr : FirstAnswer(m_arIcons, &CZynBaseRibbonElement::GetFirstTabStop);
    return icon ? icon : CZynRibbonButton::GetFirstTabStop();
}

CZynBaseRibbonElement* CZynRibbonPaletteButton::GetLastTabStop()
{
    // In button mode the loop starts at -1 and is skipped. Otherwise the icons are asked from the
    // end, and the button answers only if none of them does.
    for (int i = IsButtonMode() ? -1 : int(m_arIcons.GetSize()) - 1; i >= 0; i--)
        if (CZynBaseRibbonElement* icon = m_arIcons[i]->GetLastTabStop())
            return icon;
    return CZynRibbonButton::GetLastTabStop();
}

void CZynRibbonPaletteButton::CollectVisible(CZynRibbonElementArray& elements)
{
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    // While key tips are collected the gallery counts as one button, so that its items do not each
    // ask for a tip.
    if (IsButtonMode() || (bar && bar->IsCollectingKeyTips())) {
        CZynRibbonButton::CollectVisible(elements);
        return;
    }
    if (m_rect.IsRectEmpty())
        return; // in a collapsed group; the icons keep their places
    for (CZynBaseRibbonElement* icon : Each(m_arIcons))
        icon->CollectVisible(elements);
}

// --- Copies

void CZynRibbonPaletteButton::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonButton::CopyFrom(other);
    const auto* source = DYNAMIC_DOWNCAST(CZynRibbonPaletteButton, &other);
    if (!source)
        return;
    // Settings are copied one by one, so a new one must be added here too, or copies of the
    // gallery, such as those with an original, will lack it.
    m_bButtonMode = source->m_bButtonMode;
    m_bUseSelectedImage = source->m_bUseSelectedImage;
    m_bUseSelectedTexts = source->m_bUseSelectedTexts;
    m_nInitialColumns = source->m_nInitialColumns;
    m_bMenuResize = source->m_bMenuResize;
    m_bMenuResizeVertical = source->m_bMenuResizeVertical;
    m_nIconsInMenuRow = source->m_nIconsInMenuRow;
    m_bDefaultButtonStyle = source->m_bDefaultButtonStyle;
    m_nScrollButtons = source->m_nScrollButtons;
    m_bItemImageEffect = source->m_bItemImageEffect;
    m_bNoSelectionBar = source->m_bNoSelectionBar;
    m_bDrawDisabledItems = source->m_bDrawDisabledItems;
    m_bCheckBoxes = source->m_bCheckBoxes;
    m_bCheckBoxOverlaps = source->m_bCheckBoxOverlaps;
    m_nCheckBoxLocation = source->m_nCheckBoxLocation;
    m_bLabels = source->m_bLabels;
    m_nLabelLocation = source->m_nLabelLocation;
    m_clrLabel = source->m_clrLabel;
    m_bFollowBarImageEffect = source->m_bFollowBarImageEffect;
    m_bCalcIconPositions = source->m_bCalcIconPositions;
    m_nSelectionBar = source->m_nSelectionBar;
    m_bSyncSelection = source->m_bSyncSelection;
    m_bFullWidthColumn = source->m_bFullWidthColumn;
    m_bOwnerDraw = source->m_bOwnerDraw;
    m_bSmallIcons = source->m_bSmallIcons;
    m_bTextItems = source->m_bTextItems;
    m_bHighlightCheckedText = source->m_bHighlightCheckedText;
    m_sizeItem = source->m_sizeItem;
    m_sizeSmallItem = source->m_sizeSmallItem;
    m_nNotifyID = source->m_nNotifyID;
    m_nColumns = source->m_nColumns;
    // Comes after the settings because CreateIcons reads m_bTextItems: set too late, it would
    // leave the copy with navigation icons the source does not have.
    CopyItems(*source);
}

void CZynRibbonPaletteButton::TakeItems(const CZynBaseRibbonElement& source)
{
    CZynRibbonButton::TakeItems(source);
    // Takes over the items and the selection but none of the gallery's settings.
    if (const auto* gallery = DYNAMIC_DOWNCAST(CZynRibbonPaletteButton, &source))
        CopyItems(*gallery);
}

void CZynRibbonPaletteButton::CopyItems(const CZynRibbonPaletteButton& source)
{
    RemoveIcons();
    for (int i = 0; i < 2; i++) {
        m_images[i].tinted.Clear();
        m_images[i].disabled.Clear();
        // The pictures are shared, not copied, which is why OnChangeDPI treats such strips apart.
        if (source.m_images[i].normal.GetCount() > 0)
            source.m_images[i].normal.ShareTo(m_images[i].normal);
        else
            m_images[i].normal.Clear();
    }
    m_nItemCount = source.m_nItemCount;
    m_nSelectedItem = source.m_nSelectedItem;
    m_arGroupNames.Copy(source.m_arGroupNames);
    m_arGroupStarts.Copy(source.m_arGroupStarts);
    m_arToolTips.Copy(source.m_arToolTips);
    m_arItemKeys.Copy(source.m_arItemKeys);
    // A source without icons has no state of their own to pass on, and the copy can make its icons
    // when it needs them.
    if (source.m_arIcons.IsEmpty())
        return;
    CreateIcons();
    // Elements are matched by position, which holds only if both arrays have the same length: 5
    // items, a label and 3 navigation icons make 9 on each side. Otherwise the new icons keep what
    // CreateIcons gave them. Labels fail the cast and are passed over.
    for (INT_PTR i = 0; m_arIcons.GetSize() == source.m_arIcons.GetSize() && i < m_arIcons.GetSize(); i++) {
        auto* icon = DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, m_arIcons[i]);
        const auto* from = DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, source.m_arIcons[i]);
        if (!icon || !from)
            continue;
        icon->SetOwnCheckState(from->GetCheckState());
        // Texts and image numbers given in AddTextItem are kept on the icon alone, so CreateIcons
        // cannot restore them.
        icon->SetImage(from->GetImage());
        icon->m_strText = from->m_strText;
        icon->m_strDescription = from->m_strDescription;
    }
}

void CZynRibbonPaletteButton::SetOriginal(CZynBaseRibbonElement* element)
{
    CZynRibbonButton::SetOriginal(element);
    m_bResetColumns = TRUE; // it may stand where there is less room
}

// --- Screen readers

BOOL CZynRibbonPaletteButton::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynRibbonButton::SetAccData(parent, data);
    if (!IsButtonMode()) {
        data.m_nRole = ROLE_SYSTEM_BUTTONDROPDOWNGRID;
        return TRUE;
    }
    data.m_nRole = ROLE_SYSTEM_BUTTONDROPDOWN;
    // In button mode the icons may not have been needed yet, and the value is read from the
    // selected one.
    CreateIcons();
    const CZynRibbonPaletteIcon* selected = GetIcon(m_nSelectedItem);
    // With nothing selected the value stays as the base class left it.
    if (!selected || selected->IsNavigationIcon())
        return TRUE;
    // The icon's own text is preferred, then the label or tooltip of the item.
    data.m_strValue = selected->GetText();
    if (data.m_strValue.IsEmpty())
        data.m_strValue = GetIconText(selected);
    if (data.m_strValue.IsEmpty())
        data.m_strValue = GetIconToolTip(selected);
    return TRUE;
}
