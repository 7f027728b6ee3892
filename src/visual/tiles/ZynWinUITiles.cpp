/*
 * Keeps the tiles, group captions and caption buttons of one visual object, with the colours,
 * fonts and sizes they are drawn in. The elements belong to the object through unique_ptr lists,
 * while m_shown, m_elements and the hot, pressed, current and dragged pointers merely refer to
 * them. So an element that is removed goes through Forget before it is destroyed, and tiles have
 * to leave m_shown too. Changes of content or size place nothing themselves: they mark the layout
 * as dirty and leave the placing for later. With theme colours on, OnChangeVisualManager replaces
 * the brushes set by the constructor.
 */
#include "visual/tiles/ZynWinUITiles.h"

#include <algorithm>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "drawing/ZynGdiPainter.h"
#include "resources/bars/Ids.h"
#include "resources/visual/Ids.h"
#include "theme/ControlColors.h"
#include "theme/ZynVisualManager.h"
#include "visual/PostedClicks.h"
#include "visual/ZynVisualContainer.h"
#include "visual/tiles/ZynWinUITilesCtrl.h"

IMPLEMENT_DYNCREATE(CZynWinUITiles, CZynBaseVisualObject)

CZynWinUITiles::CZynWinUITiles(CZynVisualContainer* container)
    : m_brCaptionText(CZynColor(1, 1, 1)), m_brTile(CZynColor(RGB(0, 128, 0))),
      m_badgeGlyphs(IDR_TILE_BADGES, nullptr, TRUE)
{
    m_bInteractive = TRUE;
    // Both start as copies of the plain tile brush, so they have to be assigned before they are
    // darkened by their own amounts.
    m_brHotTile = m_brPressedTile = m_brTile;
    m_brHotTile.MakeDarker(0.1);
    m_brPressedTile.MakeDarker(0.18);
    m_strokeFocus.SetDashStyle(ZynDashDash);
    SetBackgroundBrush(CZynColor(RGB(70, 130, 180)));
    ResetTextFormats();
    m_scrollBar.SetOwnerObject(this);
    if (container)
        container->AddObject(this);
}

CZynWinUITiles::~CZynWinUITiles()
{
    m_pOwnerWnd = nullptr; // nothing is drawn any more
    DeleteView();
}

// The fonts, and the size of the tiles that hold texts in them.
void CZynWinUITiles::ResetTextFormats()
{
    LOGFONT regular{};
    CZynCommonTools::GetRegularFont(nullptr)->GetLogFont(&regular);
    const LONG height = regular.lfHeight, weight = regular.lfWeight;
    const LONG captionWeight = m_bLightCaptionFonts ? FW_LIGHT : weight;
    const struct {
        LONG height, weight;
        // The rows follow the order of the Format enum, from CaptionFormat to BodyFormat, because
        // the loop below uses one index for both. A new format needs its row at the same place.
        int alignment, paragraphAlignment;
    } looks[Formats] = {
        {3 * height, captionWeight, ZynTextLeading, ZynParagraphCenter},
        {2 * height, captionWeight, ZynTextLeading, ZynParagraphCenter},
        {5 * height / 4, captionWeight, ZynTextLeading, ZynParagraphCenter},
        {m_bLargeHeaderFont ? 2 * height : height, m_bLargeHeaderFont ? weight : FW_SEMIBOLD, ZynTextLeading,
         ZynParagraphNear},
        {height, weight, ZynTextLeading, ZynParagraphNear},
        {4 * height / 3, FW_BOLD, ZynTextCenter, ZynParagraphCenter},
        {height, weight, ZynTextLeading, ZynParagraphNear},
    };
    for (int i = 0; i < Formats; ++i) {
        LOGFONT font = regular;
        font.lfHeight = looks[i].height;
        font.lfWeight = looks[i].weight;
        m_formats[i].CreateFromLogFont(font);
        m_formats[i].SetTextAlignment(looks[i].alignment);
        m_formats[i].SetParagraphAlignment(looks[i].paragraphAlignment);
        // Body text alone may run over several lines. Names and bodies are clipped, and a badge is
        // the one text that is not trimmed.
        m_formats[i].SetWordWrap(i == BodyFormat);
        m_formats[i].SetClip(i == NameFormat || i == BodyFormat);
        m_formats[i].SetTrimming(i != BadgeFormat);
    }
    // lfHeight is usually negative, hence the absolute value. It is brought back to 96 DPI because
    // GetSquareSize scales the cell again: a height of -15 at 120 DPI gives 12, and so a cell of
    // 154 by 130, just as -12 does at 96 DPI.
    const double size = std::abs(height) * 96.0 / m_nDpi;
    m_szSquare = {size * 12 + 10, size * 10 + 10};
}

// --- Elements

void CZynWinUITiles::AddTile(CZynWinUITile* tile, int group)
{
    // Null and a tile that is already shown here are ignored. A second unique_ptr for the same
    // tile would delete it twice.
    if (!tile || (tile->m_pOwner == this && std::ranges::find(m_shown, tile) != m_shown.end()))
        return;
    tile->m_pOwner = this;
    // The group has to be set before InsertInDisplayOrder, which compares it.
    tile->m_nGroup = group;
    m_tiles.emplace_back(tile);
    InsertInDisplayOrder(tile);
    OnLayoutChanged();
}

// Puts the tile before the first one with a higher group, or with the same group and a higher
// importance. Equal ones keep the order in which they came: with (group, importance) of (0,1),
// (0,3), (1,0), a new (0,1) lands in second place. The tile must not be in m_shown yet.
void CZynWinUITiles::InsertInDisplayOrder(CZynWinUITile* tile)
{
    const auto next = std::find_if(m_shown.begin(), m_shown.end(), [tile](const CZynWinUITile* other) {
        return other->m_nGroup > tile->m_nGroup ||
               (other->m_nGroup == tile->m_nGroup && other->m_nImportance > tile->m_nImportance);
    });
    m_shown.insert(next, tile);
}

// Expects the new group to be in the tile already. The tile is taken out first, so that it is
// neither listed twice nor compared with itself; m_tiles, which owns it, stays as it is.
void CZynWinUITiles::OnChangeGroup(CZynWinUITile* tile, BOOL redraw)
{
    std::erase(m_shown, tile);
    InsertInDisplayOrder(tile);
    SetDirty(TRUE, redraw);
}

CZynWinUITile* CZynWinUITiles::GetTile(int index) const
{
    return index >= 0 && index < GetTileCount() ? m_shown[size_t(index)] : nullptr;
}

// Clears what still points to an element, by comparing addresses, and leaves the owning list and
// m_shown to the caller. Null is harmless: it matches pointers that are null anyway.
void CZynWinUITiles::Forget(const CZynWinUIBaseObject* element)
{
    for (CZynWinUIBaseObject** user : {&m_pHot, &m_pPressed, &m_pCurrent, &m_pViewElement}) {
        if (*user == element)
            *user = nullptr;
    }
    // Stands apart from the loop because it is a pointer to a tile, whose address does not fit a
    // list of CZynWinUIBaseObject**.
    if (m_pDragged == element)
        m_pDragged = nullptr;
    std::erase(m_elements, element);
    // These messages hand the element itself to the window's owner, so a click still waiting would
    // arrive with a pointer to something deleted.
    for (const UINT message :
         {ZYLM_ON_CLICK_WINUI_UI_TILE, ZYLM_ON_CLICK_WINUI_GROUP_CAPTION, ZYLM_ON_CLICK_WINUI_CAPTION_BUTTON})
        TakeBackClicks(message, element);
}

void CZynWinUITiles::RemoveAll()
{
    // The view goes first, while the element it was opened for still exists.
    DeleteView();
    const auto remove = [this](auto& elements) {
        // Forget runs over the whole list before clear destroys the elements. The caption text,
        // margins and colours of the object are kept.
        for (const auto& element : elements)
            Forget(element.get());
        elements.clear();
    };
    m_shown.clear();
    remove(m_tiles);
    remove(m_groupCaptions);
    remove(m_buttons);
    m_bBackButton = FALSE;
    m_position = 0;
    OnLayoutChanged();
}

CZynWinUITilesGroupCaption* CZynWinUITiles::FindGroupCaption(int group) const
{
    for (const auto& caption : m_groupCaptions) {
        if (caption->m_nGroup == group)
            return caption.get();
    }
    return nullptr;
}

// A derived class can return its own kind of caption here. It must come from new, since
// SetGroupCaption puts it into a unique_ptr.
CZynWinUITilesGroupCaption* CZynWinUITiles::CreateGroupCaption(int group)
{
    return new CZynWinUITilesGroupCaption(group);
}

CZynWinUITilesGroupCaption* CZynWinUITiles::SetGroupCaption(int group, LPCTSTR name, const CZynColor& textColor,
                                                            BOOL clickable, const CZynBrush& back,
                                                            const CZynBrush& border)
{
    CZynWinUITilesGroupCaption* caption = FindGroupCaption(group);
    // One call serves both ways out, because it just marks the layout and asks for painting;
    // nothing is placed before the change below is made.
    OnLayoutChanged();
    if (!name || !*name) {
        // If the group had no caption, the pointer is null here: Forget changes nothing and
        // erase_if finds no match.
        Forget(caption);
        std::erase_if(m_groupCaptions, [caption](const auto& each) { return each.get() == caption; });
        return nullptr;
    }
    if (!caption) {
        caption = CreateGroupCaption(group);
        m_groupCaptions.emplace_back(caption);
    }
    // An existing caption is reused, so pointers to it stay valid. Its looks are overwritten as a
    // whole: arguments left out put the defaults back.
    caption->m_pOwner = this;
    caption->m_strName = name;
    caption->m_textColor = textColor;
    caption->m_bClickable = clickable;
    caption->m_brBack = back;
    caption->m_brBorder = border;
    return caption;
}

// Takes over the button, which may be passed just once, as repeats are not filtered here. It goes
// to the end of the list, so Back keeps the first place.
void CZynWinUITiles::AddCaptionButton(CZynWinUITilesCaptionButton* button)
{
    if (!button)
        return;
    button->m_pOwner = this;
    m_buttons.emplace_back(button);
    UpdateDialogCode();
    OnLayoutChanged();
}

// The Tab key leads to the buttons, in dialogs too.
void CZynWinUITiles::UpdateDialogCode()
{
    if (auto* control = DYNAMIC_DOWNCAST(CZynWinUITilesCtrl, m_pOwnerWnd); control && !m_buttons.empty())
        control->m_nDialogCode = DLGC_WANTALLKEYS;
}

CWnd* CZynWinUITiles::SetOwnerWnd(CWnd* window, BOOL redraw)
{
    // The base call comes first because UpdateDialogCode reads m_pOwnerWnd. Buttons added before
    // there was a window get their effect on the Tab key here.
    CWnd* previous = CZynBaseVisualObject::SetOwnerWnd(window, redraw);
    UpdateDialogCode();
    return previous;
}

void CZynWinUITiles::EnableNavigationBackButton(BOOL enable, CRuntimeClass* buttonClass)
{
    // The wish is remembered apart from the button. Switching it off while a view is open leaves
    // the button, since it leads back from the view.
    m_bBackButton = enable;
    if (enable)
        InsertBackButton(buttonClass);
    else if (!m_pViewElement)
        RemoveBackButton();
}

CZynWinUITilesCaptionButton* CZynWinUITiles::GetBackButton() const
{
    // Back is known by its place and class together: a navigation button further down the list is
    // not taken for it.
    const BOOL isThere = !m_buttons.empty() && m_buttons[0]->IsKindOf(RUNTIME_CLASS(CZynWinUITilesNavigationButton));
    return isThere ? m_buttons[0].get() : nullptr;
}

void CZynWinUITiles::InsertBackButton(CRuntimeClass* buttonClass)
{
    // A button that is already there stays, even if another class is asked for.
    if (GetBackButton())
        return;
    // The class check is what makes the static_cast valid. CreateObject returns null for a class
    // without dynamic creation, and then the standard button is used.
    const BOOL isOwn = buttonClass && buttonClass->IsDerivedFrom(RUNTIME_CLASS(CZynWinUITilesNavigationButton));
    auto* button = isOwn ? static_cast<CZynWinUITilesNavigationButton*>(buttonClass->CreateObject()) : nullptr;
    if (!button)
        button = new CZynWinUITilesNavigationButton;
    button->m_pOwner = this;
    button->m_strToolTip.LoadString(IDS_ZYN_BACK);
    m_buttons.emplace(m_buttons.begin(), button);
    UpdateDialogCode();
    OnLayoutChanged();
}

void CZynWinUITiles::RemoveBackButton()
{
    CZynWinUITilesCaptionButton* button = GetBackButton();
    if (!button)
        return;
    Forget(button);
    m_buttons.erase(m_buttons.begin());
    OnLayoutChanged();
}

// --- Looks

void CZynWinUITiles::OnLayoutChanged()
{
    SetDirty(TRUE, FALSE);
    Invalidate();
}

void CZynWinUITiles::SetDirty(BOOL dirty, BOOL redraw)
{
    // The flag gathers requests: SetDirty(FALSE) does not clear it, so a pending layout is not
    // lost when the base object is told it is up to date.
    m_bLayoutDirty = m_bLayoutDirty || dirty;
    CZynBaseVisualObject::SetDirty(dirty, redraw);
}

void CZynWinUITiles::SetCaption(LPCTSTR caption, int extraHeight)
{
    m_strCaption = caption;
    m_nCaptionExtraHeight = extraHeight;
    OnLayoutChanged();
}

// A view shows what it was opened for.
CString CZynWinUITiles::GetShownCaption() const
{
    // An object without a caption of its own shows none for a view either. Otherwise the element's
    // view caption wins, then its name.
    if (m_strCaption.IsEmpty() || !m_pViewElement)
        return m_strCaption;
    return m_pViewElement->m_strViewCaption.IsEmpty() ? m_pViewElement->m_strName : m_pViewElement->m_strViewCaption;
}

void CZynWinUITiles::SetHorizontal(BOOL horizontal)
{
    if (horizontal == m_bHorizontal)
        return;
    m_bHorizontal = horizontal;
    // The position is measured along the scrolling direction, so the old value means nothing on
    // the other axis.
    m_position = 0;
    OnLayoutChanged();
}

void CZynWinUITiles::SetRoundedCorners(BOOL enable, double radius)
{
    m_bRounded = enable;
    if (enable)
        m_dblRadius = radius;
    Invalidate();
}

void CZynWinUITiles::SetHorzMargin(double margin)
{
    m_szMargins.cx = margin;
    OnLayoutChanged();
}

void CZynWinUITiles::SetVertMargin(double margin)
{
    m_szMargins.cy = margin;
    OnLayoutChanged();
}

void CZynWinUITiles::SetSquareSize(const CZynSize& size)
{
    m_szSquare = size;
    OnLayoutChanged();
}

void CZynWinUITiles::SetCustomBadgeGlyphs(const CZynImage& strip)
{
    m_customBadgeGlyphs = strip;
    Invalidate();
}

CZynSize CZynWinUITiles::GetMargins() const
{
    // Goes from 96 DPI to the window's resolution, then by the zoom ratio, and ends on whole
    // pixels: 10 at 120 DPI with a ratio of 1 is 12.5 and becomes 13.
    return {std::round(ScaleDoubleByDpi(this, m_szMargins.cx) * m_szScaleRatio.cx),
            std::round(ScaleDoubleByDpi(this, m_szMargins.cy) * m_szScaleRatio.cy)};
}

CZynSize CZynWinUITiles::GetSquareSize() const
{
    return {std::round(ScaleDoubleByDpi(this, m_szSquare.cx) * m_szScaleRatio.cx),
            std::round(ScaleDoubleByDpi(this, m_szSquare.cy) * m_szScaleRatio.cy)};
}

CZynSize CZynWinUITiles::GetImageSize(CZynGraphicsManager* manager, const CZynImage& image) const
{
    if (image.IsEmpty())
        return {};
    const CZynSize size = manager->GetImageSize(image);
    return m_bScaleImages ? Scale(size) : size;
}

void CZynWinUITiles::SetScaleRatio(const CZynSize&)
{
    // The argument is the previous ratio; the new one is already in m_szScaleRatio. Fonts follow
    // its vertical part.
    for (CZynTextFormat& format : m_formats)
        format.ScaleFontSize(m_szScaleRatio.cy);
    SetDirty(TRUE, FALSE);
}

void CZynWinUITiles::OnChangeDPI(UINT dpi)
{
    CZynBaseVisualObject::OnChangeDPI(dpi);
    for (CZynTextFormat& format : m_formats) {
        if (!m_nDpi || !dpi)
            break;
        // Starts from the size without zoom and applies the zoom afterwards, so that it is not
        // counted twice. A DPI of zero on either side leaves the fonts alone.
        format.SetFontSize(format.GetUnscaledFontSize() * float(dpi) / float(m_nDpi));
        format.ScaleFontSize(m_szScaleRatio.cy);
    }
    // The position is in pixels and grows along: from 96 to 144, 300 becomes 450.
    if (m_nDpi && dpi)
        m_position *= double(dpi) / m_nDpi;
    for (const auto& tile : m_tiles)
        tile->OnChangeDPI(dpi);
    for (const auto& caption : m_groupCaptions)
        caption->OnChangeDPI(dpi);
    for (const auto& button : m_buttons)
        button->OnChangeDPI(dpi);
    SetDirty(TRUE, FALSE);
}

// --- Colours

// The focus is drawn in the opposite colour.
void CZynWinUITiles::SetBackgroundBrush(const CZynBrush& brush, BOOL redraw)
{
    m_brFill = brush;
    double hue, saturation, value;
    CZynGdiPainter::RGBToHSV(brush.GetColor().ToCOLORREF(), &hue, &saturation, &value);
    // Turning the hue by 180 degrees with these values amounts to inverting the colour: RGB(70,
    // 130, 180) gives about RGB(185, 125, 75). Below a saturation of 0.2 the result gets 0.2
    // instead, so a grey background still has a tinted focus.
    const double divisor = value * (saturation - 1) + 1;
    const double opposite = saturation >= 0.2 && divisor > 0 ? saturation * value / divisor : 0.2;
    m_brFocus = CZynColor(CZynGdiPainter::HSVToRGB(hue >= 180 ? hue - 180 : hue + 180, std::clamp(opposite, 0.0, 1.0),
                                                   std::clamp((saturation - 1) * value + 1, 0.0, 1.0)));
    // With theme colours the scroll bar gets its own from the theme, and these would overwrite
    // them.
    if (!m_bVisualManagerColors)
        m_scrollBar.m_colors = CZynVisualScrollBarColors(brush.GetColor());
    if (redraw)
        Redraw();
}

void CZynWinUITiles::SetCaptionTextColor(const CZynColor& color, BOOL redraw)
{
    m_brCaptionText = CZynBrush(color);
    if (redraw)
        Redraw();
}

void CZynWinUITiles::EnableVisualManagerColors(BOOL enable, BOOL)
{
    m_bVisualManagerColors = enable;
    m_scrollBar.SetStyle(enable ? CZynVisualScrollBar::Themed : CZynVisualScrollBar::Squared);
    // After switching off this returns early, so the colours taken from the theme stay until
    // others are set.
    OnChangeVisualManager();
}

void CZynWinUITiles::OnChangeVisualManager()
{
    // An open view is told even if the tiles do not use theme colours themselves.
    if (CWnd* view = GetPopupWnd())
        view->SendMessage(ZYLM_CHANGEVISUALMANAGER);
    if (!m_bVisualManagerColors)
        return;
    CZynTilesColors colors;
    Theme().GetTilesColors(colors);
    // Also derives the focus brush from the new background, which a plain assignment to m_brFill
    // would leave behind.
    SetBackgroundBrush(colors.back);
    m_brFrame = colors.captionButtonFrame;
    m_brTile = colors.tile;
    m_brHotTile = colors.hotTile;
    // A theme may leave out the pressed looks; the hot ones then stand in, here and for the
    // border.
    m_brPressedTile = colors.pressedTile.IsFullyEmpty() ? colors.hotTile : colors.pressedTile;
    m_borderColor = colors.border;
    m_focusColor = colors.focus;
    m_hotBorderColor = colors.hotBorder;
    m_pressedBorderColor = colors.pressedBorder.IsEmpty() ? colors.hotBorder : colors.pressedBorder;
    m_brCaptionText = CZynBrush(colors.captionText);
    m_tileTextColor = colors.tileText;
    m_dblThemeRadius = colors.cornerRadius;
    m_scrollBar.OnChangeVisualManager();
    OnLayoutChanged();
}

const CZynBrush& CZynWinUITiles::GetTileBrush(DWORD look) const
{
    // Pressed wins over other flags, and whatever else is set gives the hot brush.
    return look & CZynWinUIBaseObject::Pressed ? m_brPressedTile : look ? m_brHotTile : m_brTile;
}

CZynColor CZynWinUITiles::GetTileBorderColor(DWORD look) const
{
    // Stricter than the brush: flags other than Pressed and Hot leave the plain border. An empty
    // colour falls back to it too.
    const CZynColor& color = look & CZynWinUIBaseObject::Pressed ? m_pressedBorderColor
                             : look & CZynWinUIBaseObject::Hot   ? m_hotBorderColor
                                                                 : m_borderColor;
    return color.IsEmpty() ? m_borderColor : color;
}
