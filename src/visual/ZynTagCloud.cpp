/*
 * Lays out words in rows, picks a font size for each from its value, and handles scrolling, mouse
 * and keyboard. Changes to words, sizes or margins only mark the layout as dirty; OnDraw then
 * measures and places the words, because measuring needs the graphics manager. Until then hit
 * tests work with the cells of the last layout. The cloud owns its elements, while the shown order
 * and the hot, pressed and focused words are plain pointers to them and must be cleared before the
 * elements go.
 */
#include "visual/ZynTagCloud.h"

#include <algorithm>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "drawing/ReadableColor.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"
#include "visual/PostedClicks.h"
#include "visual/ZynVisualContainer.h"

IMPLEMENT_DYNCREATE(CZynTagCloud, CZynBaseVisualObject)
IMPLEMENT_DYNCREATE(CZynTagCloudCtrl, CZynVisualCtrl)

BEGIN_MESSAGE_MAP(CZynTagCloudCtrl, CZynVisualCtrl)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynTagCloudCtrl::OnSetControlVMMode)
END_MESSAGE_MAP()

LRESULT CZynTagCloudCtrl::OnSetControlVMMode(WPARAM wParam, LPARAM)
{
    GetTagCloud()->ApplyColors(BOOL(wParam), FALSE);
    return 0;
}

// --- A word

CZynTagCloudElement::CZynTagCloudElement(LPCTSTR label, double value, const CZynColor& textColor, const CZynBrush& back,
                                         const CZynColor& border)
    : m_strLabel(label), m_dblValue(value), m_textColor(textColor), m_brBack(back), m_borderColor(border)
{
}

CZynTagCloudElement::~CZynTagCloudElement()
{
    // A posted click carries the element's address, so none may stay in the queue once the element
    // is gone.
    TakeBackClicks(ZYLM_ON_CLICK_TAG_CLOUD, this);
}

BOOL CZynTagCloudElement::IsFocused() const
{
    return m_pCloud && m_pCloud->m_pFocused == this;
}

double CZynTagCloudElement::GetNumber() const
{
    // A NaN would break the ordering that the sort and the search for least and greatest rely on,
    // and an infinite value would leave CalcWeights no usable step.
    return std::isfinite(m_dblValue) ? m_dblValue : 0;
}

void CZynTagCloudElement::OnDraw(CZynTagCloud* cloud, CZynGraphicsManager* manager, const CZynTextFormat& format,
                                 BOOL pressed, BOOL hot)
{
    // The cell is empty until the first layout has placed the word.
    const CZynRect cell = cloud->GetTagRect(*this);
    if (cell.IsRectEmpty() || m_strLabel.IsEmpty())
        return;
    const CZynSize margins = cloud->GetMargins();
    CZynRect shape = cell;
    // A cell is as high as its row, so a small word's background shrinks to the text and half a
    // margin on either side. With a cell of 40, text of 20 and a margin of 5, (40 - 20 - 5) / 2
    // takes 7.5 off the top and bottom and leaves 25.
    shape.DeflateRect(margins.cx / 2, std::max(0.0, (cell.Height() - m_textHeight - margins.cy) / 2));
    if (!m_brBack.IsFullyEmpty())
        manager->FillRectangle(shape, m_brBack);

    // In a CZynBaseVisualCtrl the focused word stands out only while that control has the focus;
    // with any other owner it does so regardless.
    const auto* host = dynamic_cast<CZynBaseVisualCtrl*>(cloud->m_pOwnerWnd);
    const BOOL isFocused = IsFocused() && (!host || host->m_bHasFocus);
    const BOOL isHighlighted = pressed || hot || isFocused;
    const CZynColor& own = isHighlighted ? m_textColorHighlighted : m_textColor;
    // The word's own colour for this state comes first, then the cloud's for the same state. A
    // word with only m_textColor set still takes the cloud's highlighted colour.
    const CZynColor& color = !own.IsEmpty() ? own : isHighlighted ? cloud->m_textColorHighlighted : cloud->m_textColor;
    CZynRect text = cell;
    text.DeflateRect(margins.cx, margins.cy);
    if (cloud->m_bUnderlineHighlighted && (hot || isFocused)) {
        CZynTextFormat underlined = format;
        // Toggled rather than switched on, so that a word in an underlined format changes too.
        underlined.SetUnderline(!format.IsUnderline());
        manager->DrawText(m_strLabel, text, underlined, CZynBrush(color));
    } else {
        manager->DrawText(m_strLabel, text, format, CZynBrush(color));
    }
    if (!m_borderColor.IsEmpty())
        manager->DrawRectangle(shape, CZynBrush(m_borderColor));
}

// --- The cloud

CZynTagCloud::CZynTagCloud(CZynVisualContainer* container)
{
    LOGFONT regular{};
    CZynCommonTools::GetRegularFont(nullptr)->GetLogFont(&regular);
    // This becomes the size of the middle weight; the others are spread around it.
    regular.lfHeight *= 2;
    m_textFormat.CreateFromLogFont(regular);
    m_textFormat.SetTextAlignment(ZynTextCenter);
    m_textFormat.SetParagraphAlignment(ZynParagraphCenter);
    m_brFill = CZynBrush(CZynColor(1, 1, 1));
    m_bInteractive = TRUE;
    m_scrollBar.SetOwnerObject(this);
    m_scrollBar.SetHorizontal(FALSE);
    // Fills m_formats, which layout and drawing index by weight without a check.
    UpdateTextFormats();
    if (container)
        container->AddObject(this);
}

void CZynTagCloud::Add(CZynTagCloudElement* tag)
{
    // A tag held by two unique_ptrs would be deleted twice, so adding the same one again does
    // nothing. The test of m_pCloud comes first and spares a new tag the search.
    if (!tag || (tag->m_pCloud == this &&
                 std::ranges::find(m_tags, tag, [](const auto& own) { return own.get(); }) != m_tags.end()))
        return;
    tag->m_pCloud = this;
    m_tags.emplace_back(tag);
    // The tag isn't in m_shown yet; Arrange rebuilds that list when it is next needed.
    m_bInOrder = FALSE;
    SetDirty(TRUE, FALSE);
    Invalidate();
}

void CZynTagCloud::RemoveAll()
{
    // These and m_shown point into m_tags, so they are emptied before the elements are deleted.
    m_pHot = m_pPressed = m_pFocused = nullptr;
    m_shown.clear();
    m_tags.clear();
    SetDirty(TRUE, FALSE);
    Invalidate();
}

void CZynTagCloud::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynBaseVisualObject::CopyFrom(other);
    const auto* cloud = dynamic_cast<const CZynTagCloud*>(&other);
    // RemoveAll would empty the source if a cloud were copied to itself.
    if (!cloud || cloud == this)
        return;
    RemoveAll();
    for (const auto& tag : cloud->m_tags) {
        // Each cloud owns its elements, so they are made anew. Cell and weight aren't copied, as
        // the next layout works them out.
        auto* copy = new CZynTagCloudElement(tag->m_strLabel, tag->m_dblValue, tag->m_textColor, tag->m_brBack,
                                             tag->m_borderColor);
        copy->m_textColorHighlighted = tag->m_textColorHighlighted;
        Add(copy);
    }
    m_brFill = cloud->m_brFill;
    m_effect = cloud->m_effect;
    m_bUnderlineHighlighted = cloud->m_bUnderlineHighlighted;
    // Set without the setters: Add has already cleared m_bInOrder, and the single
    // UpdateTextFormats at the end remakes the sizes for the new count.
    m_nSortOrder = cloud->m_nSortOrder;
    m_bSortDescending = cloud->m_bSortDescending;
    m_nMaxWeight = cloud->m_nMaxWeight;
    m_textFormat = cloud->m_textFormat;
    m_fontSizeStep = cloud->m_fontSizeStep;
    m_horzMargin = cloud->m_horzMargin;
    m_vertMargin = cloud->m_vertMargin;
    m_bVisualManagerColors = cloud->m_bVisualManagerColors;
    m_textColor = cloud->m_textColor;
    m_textColorHighlighted = cloud->m_textColorHighlighted;
    m_scrollBar.m_colors = cloud->m_scrollBar.m_colors;
    m_scrollBar.SetStyle(cloud->m_scrollBar.m_nStyle);
    UpdateTextFormats();
}

CZynTagCloudElement* CZynTagCloud::GetTagByIndex(int index)
{
    // Brings m_shown up to date, so indices follow the shown order even before anything is drawn.
    Arrange();
    return index >= 0 && index < int(m_shown.size()) ? m_shown[index] : nullptr;
}

int CZynTagCloud::GetTagIndex(const CZynTagCloudElement* tag)
{
    Arrange();
    const auto found = std::find(m_shown.begin(), m_shown.end(), tag);
    // Null also gives -1, as m_shown holds no null. The keyboard and accessibility code rely on
    // that.
    return found == m_shown.end() ? -1 : int(found - m_shown.begin());
}

void CZynTagCloud::SetSortOrder(int order)
{
    if (order == m_nSortOrder)
        return;
    m_nSortOrder = order;
    m_bInOrder = FALSE;
    SetDirty(TRUE, FALSE);
    Invalidate();
}

void CZynTagCloud::SetSortDescending(BOOL descending)
{
    if (descending == m_bSortDescending)
        return;
    m_bSortDescending = descending;
    m_bInOrder = FALSE;
    SetDirty(TRUE, FALSE);
    Invalidate();
}

void CZynTagCloud::SetMaxWeight(int count)
{
    // The count is a divisor in UpdateTextFormats and CalcWeights, and weight 1 has to exist.
    // Since the layout becomes dirty as well, weights from a larger count are replaced before they
    // index the shorter m_formats.
    m_nMaxWeight = std::clamp(count, 2, 100);
    UpdateTextFormats();
}

void CZynTagCloud::SetTextFormat(const CZynTextFormat& format)
{
    m_textFormat = format;
    UpdateTextFormats();
}

void CZynTagCloud::SetFontSizeStep(double step)
{
    m_fontSizeStep = step;
    UpdateTextFormats();
}

void CZynTagCloud::SetHorzMargin(double margin)
{
    m_horzMargin = margin;
    SetDirty(TRUE, FALSE);
}

void CZynTagCloud::SetVertMargin(double margin)
{
    m_vertMargin = margin;
    SetDirty(TRUE, FALSE);
}

void CZynTagCloud::SetTextColor(const CZynColor& color)
{
    m_textColor = color;
    Redraw();
}

CZynSize CZynTagCloud::GetMargins() const
{
    // Rounded last, after DPI and scale, so that cells start and end on whole pixels.
    return {std::round(ScaleDoubleByDpi(this, m_horzMargin) * m_szScaleRatio.cx),
            std::round(ScaleDoubleByDpi(this, m_vertMargin) * m_szScaleRatio.cy)};
}

// --- Colours

void CZynTagCloud::ApplyColors(BOOL visualManager, BOOL redraw)
{
    // Remembered so that OnChangeVisualManager fetches the colours again after a change of theme,
    // and leaves a cloud with its own colours alone.
    m_bVisualManagerColors = visualManager;
    if (visualManager) {
        CZynVisualManager* theme = CZynVisualManager::GetInstance();
        m_textColor = CZynColor(theme->GetWindowTextColor());
        const COLORREF ground = theme->GetViewBackColor(nullptr);
        m_textColorHighlighted = CZynColor(ReadableColor(theme->GetLinkColor(), ground));
        m_brFill = CZynBrush(CZynColor(ground));
    } else {
        // Turning the theme off brings these fixed colours, not the ones that were set before it
        // was turned on.
        m_textColor = CZynColor(0, 0, 0);
        m_textColorHighlighted = CZynColor(RGB(70, 130, 180));
        m_brFill = CZynBrush(CZynColor(1, 1, 1));
    }
    m_scrollBar.SetStyle(visualManager ? CZynVisualScrollBar::Themed : CZynVisualScrollBar::Squared);
    m_scrollBar.OnChangeVisualManager();
    SetDirty(TRUE, redraw);
}

void CZynTagCloud::OnChangeVisualManager()
{
    if (m_bVisualManagerColors)
        ApplyColors(TRUE, TRUE);
}

// --- Sizes and order

// The middle size is that of the format.
void CZynTagCloud::UpdateTextFormats()
{
    const double size = m_textFormat.GetFontSize();
    // Without a step of its own the cloud takes a part of the size: 20 with 5 weights gives a step
    // of 4 and the sizes 12, 16, 20, 24 and 28. A size of -20 gives -12 to -28, so a higher weight
    // is larger there too.
    double step = m_fontSizeStep != 0 ? m_fontSizeStep * GetScale() * m_nDpi / 96 : std::abs(size) / m_nMaxWeight;
    if (size < 0)
        step = -step; // sizes from a font's height are negative
    m_formats.resize(size_t(m_nMaxWeight));
    for (int i = 0; i < m_nMaxWeight; ++i) {
        m_formats[i] = m_textFormat;
        const double wanted = size + (i - m_nMaxWeight / 2) * step;
        // Keeps the size at least 1 away from zero and its sign unchanged: size 20 with a step of
        // 15 would give -10 for the lowest weight, which becomes 1.
        m_formats[i].SetFontSize(float(size < 0 ? std::min(wanted, -1.0) : std::max(wanted, 1.0)));
    }
    SetDirty(TRUE, FALSE);
    Invalidate();
}

void CZynTagCloud::SetScaleRatio(const CZynSize&)
{
    m_textFormat.ScaleFontSize(GetScale());
    UpdateTextFormats();
}

void CZynTagCloud::OnChangeDPI(UINT dpi)
{
    CZynBaseVisualObject::OnChangeDPI(dpi);
    // m_nDpi is still the old resolution here. From 96 to 144 an unscaled size of 20 becomes 30,
    // and the scale is applied again on top.
    if (m_nDpi && dpi) {
        m_textFormat.SetFontSize(m_textFormat.GetUnscaledFontSize() * float(dpi) / float(m_nDpi));
        m_textFormat.ScaleFontSize(GetScale());
    }
    const CZynValueScope resolution(m_nDpi, dpi); // the steps between the sizes are for the new one
    UpdateTextFormats();
}

void CZynTagCloud::CalcWeights()
{
    auto [least, most] = std::minmax_element(
        m_tags.begin(), m_tags.end(), [](const auto& a, const auto& b) { return a->GetNumber() < b->GetNumber(); });
    if (least == m_tags.end())
        return;
    const double from = (*least)->GetNumber();
    // Splits the range of values into equal parts. From 0 to 10 with 5 weights the step is 2: 3
    // gets weight 1, and 10 would get 5 but is held at 4. When all values are equal the step is 0
    // and each word gets weight 1.
    const double step = ((*most)->GetNumber() - from) / m_nMaxWeight;
    for (const auto& tag : m_tags)
        tag->m_nWeight = step > 0 ? std::min(int((tag->GetNumber() - from) / step), m_nMaxWeight - 1) : 1;
}

void CZynTagCloud::Arrange()
{
    if (m_bInOrder)
        return;
    m_bInOrder = TRUE;
    m_shown.clear();
    for (const auto& tag : m_tags)
        m_shown.push_back(tag.get());
    auto isBefore = [this](const CZynTagCloudElement* a, const CZynTagCloudElement* b) {
        return m_nSortOrder == SortByLabel ? a->m_strLabel.CompareNoCase(b->m_strLabel) < 0
                                           : a->GetNumber() < b->GetNumber();
    };
    if (m_nSortOrder != SortNone)
        std::stable_sort(m_shown.begin(), m_shown.end(), isBefore);
    // Reversing the sorted list also reverses equal words: two of the same value appear with the
    // later added first. Without a sort order the direction has no effect.
    if (m_nSortOrder != SortNone && m_bSortDescending)
        std::reverse(m_shown.begin(), m_shown.end());
}

// --- Layout

void CZynTagCloud::RecalcLayout(CZynGraphicsManager* manager)
{
    // Reset comes next, so the position is kept here and put back at the end, cut to the new
    // maximum.
    const double position = m_scrollBar.m_dblPosition;
    m_scrollBar.Reset();
    if (m_tags.empty())
        return;
    // The loop below needs both: the order fills m_shown, and the weight picks the format a word
    // is measured in.
    Arrange();
    CalcWeights();
    const CZynSize margins = GetMargins();
    for (CZynTagCloudElement* tag : m_shown) {
        const CZynSize size = manager->GetTextSize(tag->m_strLabel, m_formats[size_t(tag->m_nWeight)]);
        tag->m_textHeight = std::ceil(size.cy);
        // Left, right, top, bottom. Only the width matters so far; PlaceTags moves the cell to its
        // place.
        tag->m_rect = {0, std::ceil(size.cx) + 2 * margins.cx, 0, tag->m_textHeight + 2 * margins.cy};
    }
    // First try the full width. Only if the rows are too high is a strip kept for the bar and
    // everything placed again.
    if (PlaceTags(m_rect.Width()) <= m_rect.Height())
        return;
    const double barWidth = CZynCommonTools::GetSystemMetricsForWindow(m_pOwnerWnd, SM_CXVSCROLL);
    m_scrollBar.m_dblTotal = PlaceTags(m_rect.Width() - barWidth); // the bar covers no word
    m_scrollBar.m_dblPage = m_rect.Height();
    m_scrollBar.m_dblLineStep = m_lastRowHeight;
    m_scrollBar.SetRect({m_rect.right - barWidth, m_rect.right, m_rect.top, m_rect.bottom});
    m_scrollBar.SetPos(std::min(position, m_scrollBar.GetMaxPos()), TRUE, FALSE);
}

double CZynTagCloud::PlaceTags(double width)
{
    const CZynSize margins = GetMargins();
    double x = margins.cx, y = margins.cy, rowHeight = 0;
    size_t rowStart = 0;
    // Ends a row before word `end`: its cells all get the height of the tallest, and the next row
    // starts below at the left margin.
    auto closeRow = [&](size_t end) {
        for (; rowStart < end; ++rowStart)
            m_shown[rowStart]->m_rect.bottom = y + rowHeight;
        y += rowHeight;
        m_lastRowHeight = rowHeight;
        rowHeight = 0;
        x = margins.cx;
    };
    for (size_t i = 0; i < m_shown.size(); ++i) {
        CZynRect& rect = m_shown[i]->m_rect;
        // The height comes from the text, not from the cell, which an earlier pass may have
        // stretched to its row.
        const CZynSize size{rect.Width(), m_shown[i]->m_textHeight + 2 * margins.cy};
        // The first word of a row stays even if it is too wide, so no row is empty. At width 100
        // with margins of 5, cells of 40 start at 5 and 45; a third would end at 125, past 95, and
        // opens a new row.
        if (i > rowStart && x + size.cx > width - margins.cx)
            closeRow(i);
        rect = {{x, y}, size};
        rowHeight = std::max(rowHeight, size.cy);
        x += size.cx;
    }
    // No later word closes the last row.
    closeRow(m_shown.size());
    return y + margins.cy;
}

CZynRect CZynTagCloud::GetTagRect(const CZynTagCloudElement& tag) const
{
    CZynRect rect = tag.m_rect;
    // An empty cell is returned unmoved, so callers can still tell that the word has no place.
    if (!rect.IsRectEmpty())
        rect.OffsetRect(m_rect.left, m_rect.top - std::round(m_scrollBar.m_dblPosition));
    return rect;
}

void CZynTagCloud::EnsureVisible(const CZynTagCloudElement* tag)
{
    if (!tag || !m_scrollBar.IsShown() || tag->m_rect.IsRectEmpty())
        return;
    const double position = m_scrollBar.m_dblPosition;
    // Scrolls no further than needed. In a view of 100 at position 0, a cell from 130 to 160 gives
    // 60. The top is applied last, so a cell higher than the view shows its beginning.
    const double wanted = std::min(std::max(position, tag->m_rect.bottom - m_rect.Height()), tag->m_rect.top);
    m_scrollBar.SetPos(std::clamp(wanted, 0.0, m_scrollBar.GetMaxPos()), TRUE, TRUE);
}

// --- Drawing

void CZynTagCloud::OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes)
{
    if (!(passes & ZynDrawDynamic))
        return;
    if (m_bDirty)
        RecalcLayout(manager);
    // Paper is white, and what has the theme's colours is dark on it.
    const BOOL isPrinting = m_bPrinting || (m_pContainer && m_pContainer->m_bPrinting);
    const BOOL isTurned = isPrinting && m_bVisualManagerColors && m_brFill.GetColor().IsDark();
    // The members themselves are exchanged while drawing, because the elements read the cloud's
    // colours from them.
    const CZynValueScope ground(m_brFill, isTurned ? CZynBrush(CZynColor(1, 1, 1)) : m_brFill);
    const CZynValueScope text(m_textColor, isTurned ? CZynColor(0, 0, 0) : m_textColor),
        highlighted(m_textColorHighlighted, isTurned ? CZynColor(0, 0, 0) : m_textColorHighlighted);
    manager->FillRectangle(m_rect, m_brFill);
    // Rows at the edge may be partly scrolled out. ReleaseClip below must match this call.
    manager->SetClipRect(m_rect, RGN_AND);
    for (CZynTagCloudElement* tag : m_shown) {
        CZynRect seen = GetTagRect(*tag);
        if (seen.IntersectRect(clip))
            tag->OnDraw(this, manager, m_formats[size_t(tag->m_nWeight)], tag == m_pPressed, tag == m_pHot);
    }
    manager->ReleaseClip();
    if (!isPrinting)
        m_scrollBar.OnDraw(manager);
}

void CZynTagCloud::RedrawTag(const CZynTagCloudElement* tag)
{
    if (tag)
        InvalidateRect(GetTagRect(*tag));
}

// --- Mouse

CZynTagCloudElement* CZynTagCloud::GetTagAt(const CZynPoint& point)
{
    // Words scrolled out of the cloud keep their cells, so the point has to be inside the cloud
    // first.
    if (!m_rect.PtInRect(point) || (m_scrollBar.IsShown() && m_scrollBar.GetRect().PtInRect(point)))
        return nullptr;
    for (CZynTagCloudElement* tag : m_shown) {
        if (!tag->m_rect.IsRectEmpty() && GetTagRect(*tag).PtInRect(point))
            return tag;
    }
    return nullptr;
}

void CZynTagCloud::SetHot(CZynTagCloudElement* tag)
{
    if (tag == m_pHot)
        return;
    RedrawTag(std::exchange(m_pHot, tag));
    RedrawTag(m_pHot);
}

BOOL CZynTagCloud::OnMouseDown(int button, const CZynPoint& point)
{
    if (button != ZynMouseLeft || CZynPopupMenu::GetActiveMenu() || IsEditMode())
        return CZynBaseVisualObject::OnMouseDown(button, point);
    // The bar gets the press first; a press on it leaves the focused word as it is.
    if (m_scrollBar.OnMouseDown(point))
        return TRUE;
    m_pPressed = GetTagAt(point);
    RedrawTag(m_pPressed);
    // A press elsewhere in the cloud ends the keyboard focus, even where it hits no word.
    RedrawTag(std::exchange(m_pFocused, nullptr));
    return m_pPressed != nullptr;
}

void CZynTagCloud::OnMouseUp(int button, const CZynPoint& point)
{
    if (button != ZynMouseLeft)
        return;
    if (m_scrollBar.IsPressed()) {
        // The bar's OnMouseUp takes no point, so the place is stored before the call.
        m_scrollBar.m_ptRelease = point;
        return m_scrollBar.OnMouseUp();
    }
    // Only a release over the word that was pressed is a click. Nothing uses the word after
    // OnClickTag, which is virtual and may be overridden to remove it.
    CZynTagCloudElement* pressed = std::exchange(m_pPressed, nullptr);
    RedrawTag(pressed);
    if (pressed && GetTagAt(point) == pressed)
        OnClickTag(pressed);
}

void CZynTagCloud::OnMouseMove(const CZynPoint& point)
{
    if (CZynPopupMenu::GetActiveMenu() || m_scrollBar.DragThumbTo(point))
        return;
    m_scrollBar.OnMouseMove(point);
    CZynTagCloudElement* tag = GetTagAt(point);
    // While a word is pressed no other one becomes hot; moving back onto it makes it hot again.
    SetHot(m_pPressed && tag != m_pPressed ? nullptr : tag);
}

void CZynTagCloud::OnCancelMode()
{
    m_scrollBar.OnMouseLeave();
    SetHot(nullptr);
}

void CZynTagCloud::OnMouseLeave()
{
    if (m_scrollBar.IsPressed())
        m_scrollBar.OnMouseUp();
    // The press is forgotten, so letting go after a return to the word is no click.
    RedrawTag(std::exchange(m_pPressed, nullptr));
    SetHot(nullptr);
}

BOOL CZynTagCloud::OnSetCursor(const CZynPoint& point)
{
    const CZynTagCloudElement* tag = IsEditMode() || CZynPopupMenu::GetActiveMenu() ? nullptr : GetTagAt(point);
    if (!tag || (m_pPressed && m_pPressed != tag))
        return CZynBaseVisualObject::OnSetCursor(point);
    ::SetCursor(CZynCommonTools::GetDpiMetrics(m_pOwnerWnd)->GetHandCursor());
    return TRUE;
}

BOOL CZynTagCloud::OnMouseWheel(const CZynPoint&, short delta)
{
    if (!m_scrollBar.IsShown())
        return FALSE;
    // At least one step, for devices that send less than a full notch: 30 gives one, 240 gives
    // two.
    for (int notches = std::max(1, std::abs(int(delta)) / WHEEL_DELTA); notches > 0; --notches)
        m_scrollBar.Step(delta < 0);
    return TRUE;
}

void CZynTagCloud::IsScrollPoint(int timerId, const CZynPoint&)
{
    m_scrollBar.Step(timerId == CZynVisualScrollBar::NextButton);
}

BOOL CZynTagCloud::GetGestureConfig(CZynGestureConfig& config)
{
    config.EnablePan(TRUE, GC_PAN | GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_SINGLE_FINGER_HORIZONTALLY |
                               GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA);
    return TRUE;
}

BOOL CZynTagCloud::OnGesturePan(const CZynPoint& from, const CZynPoint& to, CZynSize& overshoot)
{
    return m_scrollBar.Pan(from, to, overshoot);
}

BOOL CZynTagCloud::GetToolTip(const CZynPoint& point, CString& text, CString&)
{
    const CZynTagCloudElement* tag = CZynPopupMenu::GetActiveMenu() ? nullptr : GetTagAt(point);
    // Shows the value as stored, not GetNumber, and with six decimals: 3 reads as 3.000000.
    if (tag)
        text.Format(u"%s: %f", LPCTSTR(tag->m_strLabel), tag->m_dblValue);
    return tag != nullptr;
}

void CZynTagCloud::OnClickTag(CZynTagCloudElement* tag)
{
    PostClick(*this, ZYLM_ON_CLICK_TAG_CLOUD, tag);
}

// --- Keyboard

BOOL CZynTagCloud::OnKeyboardDown(UINT key, UINT, UINT)
{
    // An empty cloud leaves here, before the remainder by count below.
    const int count = GetCount();
    if (!count)
        return FALSE;
    // With nothing focused this is -1, so right or down goes to the first word and left or up to
    // the last.
    int index = GetTagIndex(m_pFocused);
    switch (key) {
    case VK_RETURN:
    case VK_SPACE:
        if (m_pFocused)
            OnClickTag(m_pFocused);
        // Unfocused, the key is reported as not handled.
        return m_pFocused != nullptr;
    case VK_HOME: index = 0; break;
    case VK_END: index = count - 1; break;
    case VK_LEFT:
    case VK_UP: index = index <= 0 ? count - 1 : index - 1; break;
    case VK_RIGHT:
    case VK_DOWN: index = (index + 1) % count; break;
    default: return FALSE;
    }
    RedrawTag(std::exchange(m_pFocused, GetTagByIndex(index)));
    // Scroll before the redraw, since the rectangle to redraw depends on the scroll position.
    EnsureVisible(m_pFocused);
    RedrawTag(m_pFocused);
    return TRUE;
}
