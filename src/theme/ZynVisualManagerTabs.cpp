// Tab windows. A tab is drawn in three steps: its outline and fill, its content, and the strip that joins the active
// tab to the client area. Shapes are given for one side of the client area and mirrored for the other.

#include <optional>

#include "controls/ZynButton.h"
#include "drawing/NoColor.h"
#include "drawing/Rects.h"
#include "menus/ZynBaseTabWnd.h"
#include "theme/DrawTools.h"
#include "theme/SteppedOutline.h"
#include "theme/ZynVisualManager.h"

using namespace theme;

void CZynVisualManager::DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd*)
{
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
}

namespace
{

// LineTo leaves out the end point, so the last point has to lie one pixel beyond the last one
// wanted: from (5, 2) to (5, 10) paints y 2 to 9. The list needs at least one point, as the first
// is read unchecked.
void DrawLines(CDC* dc, COLORREF color, std::initializer_list<CPoint> points)
{
    CZynPenSelector pen(*dc, color);
    auto point = points.begin();
    dc->MoveTo(*point);
    while (++point != points.end())
        dc->LineTo(*point);
}

// Outline and fill of one tab, in the shape that its tab window has chosen.
class TabShape
{
public:
    // `ground` is bound to the theme's m_clrCurrentTab, so what the shape stores there reaches
    // DrawTabContent later.
    TabShape(CZynVisualManager& theme, CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs,
             COLORREF& ground)
        : theme(theme), dc(dc), tab(tab), index(index), active(active), tabs(tabs), ground(ground)
    {
    }

    // FALSE where nothing of the tab is to be seen. Else `content` becomes the room for image and text.
    BOOL Draw(CRect& content)
    {
        // The order of the tests matters: the first style that matches decides, and only slanted
        // and box tabs are checked for being scrolled away.
        if (tabs->IsSlidingBoxStyle() || tabs->IsUnderlineStyle())
            content = tab; // they have neither
        else if (tabs->IsFlatTab())
            content = DrawTrapezoid();
        else if (tabs->IsRoundedStyle())
            content = DrawSteps();
        else if (IsScrolledAway())
            return FALSE;
        else
            content = tabs->IsSlantedStyle() ? DrawSlanted() : DrawBox();
        return TRUE;
    }

private:
    struct EdgeColors {
        COLORREF light, shadow, dark;
    };

    // Style 5 is slanted with tighter measures: less room before and after the content, and a
    // different start of the joint.
    BOOL IsShrunk() const { return tabs->GetTabStyle() == 5; }
    BOOL IsScrolledAway() const;
    EdgeColors GetEdgeColors() const;
    void FillBackground(const CRect& rect, COLORREF fill);
    void DrawJoint(const CRect& joint, COLORREF fill);

    CRect DrawTrapezoid();
    CRect DrawSteps();
    CRect DrawBox();
    void DrawBoxEdges();
    CRect DrawSlanted();
    void ExcludeNeighbours();
    void DrawSlantedEdges(BOOL cut);

    CZynVisualManager& theme;
    CDC* dc;
    CRect tab;
    int index;
    BOOL active;
    CZynBaseTabWnd* tabs;
    COLORREF& ground; // what the content will lie on
    // These three are computed from `tabs` and `index`, so they have to stay declared after them:
    // members are initialized in order of declaration.
    const BOOL top = tabs->m_location == CZynBaseTabWnd::Top;
    const COLORREF own = tabs->GetTabBkColorForDraw(index);
    const CRect strip = tabs->GetTabsRect();
};

BOOL TabShape::IsScrolledAway() const
{
    // At least this much of a tab must lie within the strip. A slanted tab whose slope is under
    // its neighbour needs its height on top of that. With a strip from 0 to 200, a height of 20
    // and an edge of 10, a tab starting at 175 is drawn if uncovered (185) but not if covered
    // (205).
    const int edge = Scale(10, tabs);
    const BOOL covered = tabs->IsSlantedStyle() && !active && !tabs->IsFirstTab(index) && !IsShrunk();
    return tab.left + (covered ? tab.Height() : 0) + edge > strip.right || tab.right - edge <= strip.left;
}

TabShape::EdgeColors TabShape::GetEdgeColors() const
{
    const CZynSystemInfo& info = SystemInfo();
    // An inactive tab in its own colour gets edges derived from that colour, a lighter and a
    // slightly darker one, instead of the bar's.
    if (!active && own != NoColor && !IsLowColor())
        return {CZynGdiPainter::ScaleColorPercent(own, 120), own, CZynGdiPainter::ScaleColorPercent(own, 95)};
    // On a dark theme the roles are exchanged: the light edge takes the dark shadow colour and the
    // dark edge the highlight.
    if (theme.IsDarkTheme())
        return {info.m_clrBarDkShadow, info.m_clrBarLight, info.m_clrBarHilite};
    return {info.m_clrBarHilite, info.m_clrBarShadow, info.m_clrBarDkShadow};
}

// FillTabBackground records the colour it really used in m_clrCurrentTab, which is also `ground`,
// so this call can replace a value set just before. `fill` must not be NoColor, as a brush is made
// from it; the callers see to that.
void TabShape::FillBackground(const CRect& rect, COLORREF fill)
{
    CBrush brush(fill);
    theme.FillTabBackground(dc, rect, &brush, index, active, tabs);
}

// Where the active tab runs into the client area.
void TabShape::DrawJoint(const CRect& joint, COLORREF fill)
{
    // Without a colour the joint takes the bar face, and `ground` stays what the fill of the tab
    // made it.
    if (fill == NoColor) {
        dc->FillRect(joint, &SystemInfo().m_brBarFace);
        return;
    }
    Fill(dc, joint, fill);
    ground = fill;
}

CRect TabShape::DrawTrapezoid()
{
    // Each side leans by half the strip's height. At a height of 20, a bottom tab from 100 to 180
    // is 80 wide at the client area and narrows to 110 to 170 at its outer end.
    const int slope = tabs->GetTabsHeight() / 2;
    const POINT bottomPoints[] = {{tab.left, tab.top},
                                  {tab.left + slope, tab.bottom - 1},
                                  {tab.right - slope, tab.bottom - 1},
                                  {tab.right, tab.top}};
    const POINT topPoints[] = {{tab.left + slope, tab.top + 1},
                               {tab.left, tab.bottom},
                               {tab.right, tab.bottom},
                               {tab.right - slope, tab.top + 1}};
    // Can still be NoColor, if the dialog has no colour to offer either. Then no brush is selected
    // below.
    ground = own == NoColor && active ? theme.GetTabDialogBackColor(tabs) : own;
    std::optional<CZynBrushSelector> brush; // without: what the tab window has selected
    if (ground != NoColor)
        brush.emplace(*dc, ground);
    dc->Polygon(top ? topPoints : bottomPoints, 4);
    return top ? CRect(tab.left + 2, tab.top + 1, tab.right, tab.bottom)
               : CRect(tab.left, tab.top, tab.right, tab.bottom - 1);
}

CRect TabShape::DrawSteps()
{
    // The active tab grows two pixels into the client area to cover the line there. `tab` is the
    // shape's own copy, so the caller's rectangle stays as it is, but the content returned below
    // includes the growth.
    if (active && top)
        tab.bottom += 2;
    else if (active)
        tab.top -= 2;
    SteppedOutline outline(tab, top, top);
    if (top) {
        // Mirrors the outline top to bottom. With top 10 and bottom 30, y 12 becomes 28.
        for (CPoint& point : outline.points)
            point.y = tab.top + tab.bottom - point.y;
    }
    {
        // The clipping ends with this block. A polygon region leaves out its right and bottom
        // edge, so an outline drawn under it would lose those lines.
        CRgn region;
        region.CreatePolygonRgn(outline.points.data(), int(outline.points.size()), WINDING);
        const SavedDC saved(dc);
        dc->SelectClipRgn(&region, RGN_AND);
        FillBackground(tab, own == NoColor ? SystemInfo().m_clrBtnFace : own);
    }
    CZynPenSelector pen(*dc, SystemInfo().m_clrBarShadow);
    SteppedOutline::Draw(dc, outline.points, tab.CenterPoint());
    return CRect(outline.left, tab.top, outline.right, tab.bottom);
}

CRect TabShape::DrawBox()
{
    // A tab without a colour of its own stays unpainted unless the theme fills all tabs; `ground`
    // isn't touched then.
    const COLORREF fill = own == NoColor && theme.m_bFillsAllTabs ? SystemInfo().m_clrBtnFace : own;
    if (fill != NoColor) {
        CRect area = tab;
        // Leaves room for the outline at both sides and at the outer end. On the client side the
        // fill goes right to the edge, where no line is drawn.
        area.DeflateRect(1, top ? 1 : 0, 1, top ? 0 : 1);
        area.right = std::min(area.right, strip.right);
        ground = fill;
        FillBackground(area, fill);
    }
    DrawBoxEdges();
    // Two rows beyond the tab, on the client side, which open the border under the active tab.
    // They get `own`, not `fill`, so a tab without its own colour joins in the bar face.
    if (active)
        DrawJoint(CRect(tab.left, top ? tab.bottom : tab.top - 2, tab.right, top ? tab.bottom + 2 : tab.top), own);
    return tab;
}

void TabShape::DrawBoxEdges()
{
    const auto [light, shadow, dark] = GetEdgeColors();
    const BOOL edges3D = theme.m_bTabEdges3D;
    const SavedDC saved(dc);
    // The last tab may reach past the strip; its lines must not run into the buttons or the free
    // area beside it.
    if (tab.right > strip.right)
        dc->IntersectClipRect(CRect(tab.left, tab.top, strip.right, tab.bottom));
    if (top) {
        // The right edge of the active tab starts one pixel lower, so that it meets the joint.
        const int foot = tab.bottom - (active ? 0 : 1);
        // Without 3D edges the whole outline is in the shadow colour. With them, the right side is
        // dark, the rest is light, and a second line in shadow follows one pixel further in.
        DrawLines(dc, edges3D ? dark : shadow, {{tab.right, foot}, {tab.right, tab.top + 2}, {tab.right - 2, tab.top}});
        DrawLines(dc, edges3D ? light : shadow,
                  {{tab.right - 2, tab.top}, {tab.left + 2, tab.top}, {tab.left, tab.top + 2}, {tab.left, tab.bottom}});
        if (edges3D)
            DrawLines(dc, shadow, {{tab.right - 1, foot}, {tab.right - 1, tab.top + 1}});
        return;
    }
    DrawLines(dc, edges3D ? light : shadow, {{tab.left, tab.top}, {tab.left, tab.bottom - 2}});
    // The path ends at top - 1 because the end point isn't painted; this way the line still
    // includes tab.top.
    DrawLines(dc, edges3D ? dark : shadow,
              {{tab.left, tab.bottom - 2},
               {tab.left + 2, tab.bottom},
               {tab.right - 2, tab.bottom},
               {tab.right, tab.bottom - 2},
               {tab.right, tab.top - 1}});
    if (edges3D)
        DrawLines(dc, shadow,
                  {{tab.left + 3, tab.bottom - 1},
                   {tab.right - 2, tab.bottom - 1},
                   {tab.right - 1, tab.bottom - 2},
                   {tab.right - 1, tab.top - 1}});
}

// As high as it is, its left edge leans. It lies over its neighbour's right end, or under it.
CRect TabShape::DrawSlanted()
{
    const int height = tab.Height();
    // For a top tab from (100, 0) to (200, 20) the slope climbs from (102, 20) to (120, 2), bends
    // to (124, 0), runs along the top to (198, 0) and drops at x 200. Eight points are passed on
    // below as a fixed number, so it has to change with this array.
    CPoint outline[] = {{tab.left, tab.bottom},           {tab.left, tab.bottom},           {tab.left + 2, tab.bottom},
                        {tab.left + height, tab.top + 2}, {tab.left + height + 4, tab.top}, {tab.right - 2, tab.top},
                        {tab.right, tab.top + 2},         {tab.right, tab.bottom}};
    BOOL cut = FALSE;
    for (CPoint& point : outline) {
        // Points beyond the strip are pulled back to its end. `cut` remembers that the tab's real
        // right edge isn't visible.
        if (point.x > strip.right) {
            point.x = strip.right;
            cut = TRUE;
        }
        // Mirrored for bottom tabs, one pixel higher than the plain mirror image: between 0 and
        // 20, y 0 becomes 19 and y 20 becomes -1, which touches the client area.
        if (!top)
            point.y = tab.top + tab.bottom - 1 - point.y;
    }

    const CZynSystemInfo& info = SystemInfo();
    // A preliminary value: for an active tab without its own colour, FillTabBackground may choose
    // another one and store it here.
    ground = own != NoColor ? own : theme.IsDarkTheme() ? info.m_clrBarFace : info.m_clrBtnFace;
    {
        // The clipping to the slanted shape holds for the fill only; the lines after this block
        // need pixels outside the region.
        CRgn region;
        region.CreatePolygonRgn(outline, 8, WINDING);
        const SavedDC saved(dc);
        dc->SelectClipRgn(&region, RGN_AND);
        FillBackground(tab, ground);
    }

    // Comes after the fill, so it only keeps lines and joint off the neighbours. This clipping
    // lasts until DrawTab restores the device context.
    ExcludeNeighbours();
    // Drawn with the pen that is selected in the device context on entry.
    dc->Polyline(outline, 8);
    if (cut) {
        dc->MoveTo(strip.right, tab.top);
        dc->LineTo(strip.right, tab.bottom);
    }
    // Must follow the outline, whose right edge lies at tab.right and so within the excluded area.
    // The edge lines that follow stay inside the tab.
    dc->ExcludeClipRect(CRect(tab.right, strip.top, strip.right, strip.bottom));
    DrawSlantedEdges(cut);

    const BOOL narrow = active && IsShrunk();
    if (active) {
        CRect joint(tab.left, top ? tab.bottom : tab.top - 2, tab.right, top ? tab.bottom + 2 : tab.top);
        // Fits the joint between the edge lines. For a tab from 100 to 200, style 5 gets 103 to
        // 200; the others get 102 to 201, or 103 to 201 with an inset or high contrast.
        if (narrow) {
            joint.left += 3;
        } else {
            joint.OffsetRect(1, 0);
            joint.left += theme.m_nActiveTabInset || info.m_bHighContrast || info.m_bHighContrastLight ? 2 : 1;
        }
        // Tries the tab's own colour, then the dialog's, then the system's, so the joint is filled
        // even where nobody chose a colour.
        COLORREF fill = own == NoColor ? theme.GetTabDialogBackColor(tabs) : own;
        if (fill == NoColor)
            fill = theme.IsDarkTheme() ? info.m_clrBarFace : info.m_clrBarWindow;
        DrawJoint(joint, fill);
    }

    const int margin = Scale(CZynBaseTabWnd::m_nTabMargin, tabs);
    CRect content = tab;
    // The content starts where the slope ends. With a height of 20 and a margin of 4 it loses 20
    // on the left and 4 on the right, in the active tab of style 5 only 15 and 3.
    content.left += narrow ? height * 3 / 4 : height;
    content.right -= narrow ? margin * 3 / 4 : margin;
    // An icon needs more distance from the steeper start, so the whole content moves right by a
    // margin.
    if (narrow && (tabs->GetTabIcon(index) >= 0 || tabs->GetTabHicon(index)))
        content.OffsetRect(margin, 0);
    // A tab that is cut keeps its content within the strip. The width can drop below zero here;
    // DrawTabContent checks the room before it draws the label.
    content.right = std::min(content.right, strip.right - 2);
    return content;
}

// What lies beside the strip of tabs, and what the neighbour before this tab covers: the foot of the slope.
void TabShape::ExcludeNeighbours()
{
    CRect client;
    tabs->GetClientRect(client);
    dc->ExcludeClipRect(CRect(client.left, client.top, strip.left, client.bottom));
    // The active tab lies over its neighbour, and the first tab, or the first one shown, has none
    // before it to be covered by.
    if (active || tabs->IsFirstTab(index) || index == tabs->GetFirstShownTab())
        return;
    const int beyond = IsShrunk() ? 2 : 1;
    // How far the previous tab reaches into this one. With a height of 20 and a scaled margin of 4
    // it is 20 - 8 - 1 = 11, so lines left of tab.left + 10 are clipped.
    const int overlap = tab.Height() - 2 * Scale(CZynBaseTabWnd::m_nTabMargin, tabs) - 1;
    CRect covered(strip.left, strip.top, tab.left + overlap - 1, strip.bottom);
    // The excluded area extends past the strip on the client side, so that the foot of the slope
    // is hidden there too.
    if (top)
        covered.bottom += beyond;
    else
        covered.top -= beyond;
    dc->ExcludeClipRect(covered);
}

void TabShape::DrawSlantedEdges(BOOL cut)
{
    const auto [light, shadow, dark] = GetEdgeColors();
    if (!top) {
        // Bottom tabs only get the inner line at the right. For the active tab it goes one pixel
        // further, into the joint; a cut tab has no right edge to follow.
        if (!cut)
            DrawLines(dc, light, {{tab.right - 1, tab.bottom - 3}, {tab.right - 1, tab.top - (active ? 2 : 1)}});
        return;
    }
    const int shoulder = tab.left + tab.Height() + 1; // where the slope ends
    // The light line follows the outline on the inside. For the top tab from 100 to 200 with
    // height 20, the shoulder is 121: the slope runs from (104, 19) towards (122, 1) and the top
    // from x 123 up to 198.
    DrawLines(dc, light, {{tab.left + 4, tab.bottom - 1}, {shoulder + 1, tab.top + 1}});
    DrawLines(dc, light, {{shoulder, tab.top + 2}, {shoulder + 1, tab.top + 2}, {shoulder + 2, tab.top + 2}});
    DrawLines(dc, light, {{shoulder + 2, tab.top + 1}, {tab.right - 1, tab.top + 1}});
    // Only an inactive tab with a visible right end looks raised, with its right edge in shadow;
    // otherwise that edge is light too.
    const BOOL shaded = !active && !cut && theme.m_bTabEdges3D;
    if (shaded)
        dc->SetPixel(tab.right - 2, tab.top + 1, shadow);
    DrawLines(dc, shaded ? shadow : light, {{tab.right - 1, tab.top + 2}, {tab.right - 1, tab.bottom}});
}

}

void CZynVisualManager::DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs)
{
    CRect content;
    {
        const SavedDC saved(dc); // the painted area may be of several pieces
        // Besides `content`, this leaves the colour under the tab in m_clrCurrentTab, from which
        // DrawTabContent picks a readable text colour. If the tab isn't visible, the content is
        // skipped as well.
        if (!TabShape(*this, dc, tab, index, active, tabs, m_clrCurrentTab).Draw(content))
            return;
    }
    const CZynTextColorSelector textColor(*dc, tabs->GetTabTextColor(index));
    // NoColor leaves the choice of the text colour to DrawTabContent.
    DrawTabContent(dc, content, index, active, tabs, NoColor);
}

void CZynVisualManager::FillTabBackground(CDC* dc, CRect rect, CBrush* fill, int index, BOOL active,
                                          CZynBaseTabWnd* tabs)
{
    // These styles have no filled tab, so m_clrCurrentTab isn't changed either.
    if (tabs->IsSlidingBoxStyle() || tabs->IsUnderlineStyle())
        return;
    int style = tabs->GetTabStyle();
    const CZynSystemInfo& info = SystemInfo();
    // For these styles an active tab without its own colour ignores the given brush and blends
    // with the dialog or window below it. High contrast keeps to the brush.
    if (active && style >= 4 && style <= 7 && tabs->GetTabBkColorForDraw(index) == NoColor && !info.m_bHighContrast &&
        !info.m_bHighContrastLight) {
        COLORREF color = GetTabDialogBackColor(tabs);
        m_clrCurrentTab = color == NoColor ? info.m_clrBarWindow : color;
        Fill(dc, rect, m_clrCurrentTab);
        return;
    }
    dc->FillRect(rect, fill);
    // Remembered for the text and the close button, which both choose their colour to stand out
    // from it.
    m_clrCurrentTab = BrushColor(HBRUSH(fill->GetSafeHandle()));
}

namespace
{

// Of the whole label in its own colour, sliding boxes only show a strip, at the outer end.
void DrawColorStrip(CDC* dc, CRect& rect, COLORREF color, BOOL top)
{
    // A sixth of the height, but at least three pixels: 24 gives 4, 12 gives 3.
    const int height = std::max(3, rect.Height() / 6);
    CRect strip = top ? CutTop(rect, height) : CutBottom(rect, height);
    strip.DeflateRect(2, 0);
    Fill(dc, strip, color);
}

// An icon of the tab's own, or one of the tab window's list. What has too little room is made to fit.
void DrawTabImage(CDC* dc, CZynBaseTabWnd* tabs, int index, const CRect& place, BOOL fit)
{
    if (tabs->DrawTabAnimationImage(dc, index, place.left, place.top, place.Width(), place.Height()))
        return;
    const int image = tabs->GetTabIcon(index);
    CImageList* images = tabs->GetImageList();
    const HICON own = tabs->GetTabHicon(index);
    // An image list draws its pictures in their own size, so one that must shrink is turned into
    // an icon first, which DrawIconEx can scale. The tab's own icon goes before the list.
    const HICON listed = !own && images && fit ? images->ExtractIcon(image) : nullptr;
    if (own || listed) {
        const CSize size = tabs->m_bImageSizeIcons || fit ? place.Size() : CSize(0, 0);
        ::DrawIconEx(dc->GetSafeHdc(), place.left, place.top, own ? own : listed, size.cx, size.cy, 0, nullptr,
                     CZynCommonTools::GetDrawIconFlags(tabs));
    } else if (images) {
        images->Draw(dc, image, place.TopLeft(), ILD_TRANSPARENT);
    }
    // ExtractIcon creates a new icon that the caller has to destroy. The tab's own icon isn't ours
    // and is left alone.
    if (listed)
        ::DestroyIcon(listed);
}

}

void CZynVisualManager::DrawTabContent(CDC* dc, CRect rect, int index, BOOL active, CZynBaseTabWnd* tabs, COLORREF text)
{
    // Tells the methods called from here which tab is being drawn. It is reset at the end.
    m_nCurrentTab = index;
    SavedDC saved(dc);
    dc->SetBkMode(TRANSPARENT);
    // A colour other than the system's window text counts as chosen on purpose and goes before the
    // one passed in.
    if (active && tabs->GetActiveTabTextColor() != SystemInfo().m_clrWindowText)
        text = tabs->GetActiveTabTextColor();
    if (COLORREF own = tabs->GetTabBkColorForDraw(index); tabs->IsSlidingBoxStyle() && own != NoColor)
        DrawColorStrip(dc, rect, own, tabs->m_location == CZynBaseTabWnd::Top);

    CRect close;
    BOOL hot = FALSE, pressed = FALSE;
    if (tabs->GetTabCloseButton(index, close, hot, pressed) && !close.IsRectEmpty()) {
        // From here on `rect` ends at the close button, so label, focus frame and badge keep clear
        // of it.
        rect.right = close.left;
        DrawTabCloseButton(dc, close, tabs, hot, pressed);
    }

    CString label = tabs->GetTabLabel(index);
    if (tabs->m_bCapitalLabels)
        label.MakeUpper();
    UINT format = DT_SINGLELINE | DT_VCENTER | (tabs->m_bNoPrefix ? UINT(DT_NOPREFIX) : 0);
    const int margin = Scale(CZynBaseTabWnd::m_nTabMargin, tabs), room = rect.Width() - 2 * margin;
    const BOOL hasImage = tabs->HasImage(index); // as its width was measured
    CSize image = tabs->GetImageSize();
    if (!hasImage)
        image.cx = 0;
    // With an image 16 wide and room for 10, the image is squeezed to 10 if narrow tabs may show
    // images. If they may not, both image and label are left out.
    const BOOL isNarrow = image.cx > room;
    if (tabs->IsFlatTab()) {
        if (text == NoColor && m_clrCurrentTab != NoColor)
            text = CZynGdiPainter::ContrastingGray(m_clrCurrentTab);
        if (text != NoColor)
            dc->SetTextColor(text);
        // Flat tabs show only text, inset by a quarter of the height, or an eighth beside a close
        // button: 5 or 2 pixels at a height of 20.
        CRect area = rect;
        area.DeflateRect(rect.Height() / (close.IsRectEmpty() ? 4 : 8), 0); // between the slopes
        dc->DrawText(label, area, format | DT_CENTER | DT_END_ELLIPSIS);
    } else if (room > 0 && (!isNarrow || CZynBaseTabWnd::m_bImagesInNarrowTabs)) {
        image.cx = std::min(int(image.cx), room);
        if (image.cx > 0)
            DrawTabImage(dc, tabs, index, tabs->GetTabImageRect(rect, image), isNarrow);
        const BOOL isCentered = tabs->IsTabLabelCentered(index);
        CRect area = isCentered ? rect : tabs->GetTabTextRect(rect, image);
        // The colour passed in or set for the active tab goes first, then the dialog's, then a
        // gray that contrasts with the fill. If none applies, the one selected in the device
        // context stays.
        if (text == NoColor)
            text = GetTabDialogTextColor(tabs, index, active);
        if (text == NoColor && m_clrCurrentTab != NoColor)
            text = CZynGdiPainter::ContrastingGray(m_clrCurrentTab);
        if (text != NoColor)
            dc->SetTextColor(text);
        // A text colour that was set for this tab is respected, whatever the background.
        if (tabs->GetTabTextColor(index) == NoColor)
            KeepTextReadable(dc, area);
        // Left alignment holds only where the tab window asks for it, the style isn't slanted and
        // the label isn't centred by itself.
        if (isCentered || tabs->IsSlantedStyle() || !tabs->m_bLeftAlignedLabels)
            format |= DT_CENTER;
        dc->DrawText(label, area, format | DT_END_ELLIPSIS);
        if (tabs->ShowsTabFocus(index))
            dc->DrawFocusRect(Shrunk(rect, Scale(2, tabs), 1));
    }

    COLORREF badgeColor = NoColor;
    int alignment = 0;
    const int badge = tabs->GetTabBadge(index, badgeColor, alignment);
    // A count of zero or less, or a missing colour, gives an empty size, and no badge is drawn.
    const CSize badgeSize = badge > 0 && badgeColor != NoColor ? GetBadgeSize(rect.Size()) : CSize(0, 0);
    if (badgeSize.cx > 0 && badgeSize.cy > 0) {
        // Keeps the badge off the border, and in flat tabs off the slope as well.
        rect.DeflateRect(tabs->IsFlatTab() ? rect.Height() / 4 : 1, 1);
        DrawBadge(dc, CZynCommonTools::AlignRect(rect, badgeSize, alignment, CZynCommonTools::AlignCenter), badge,
                  badgeColor);
    }
    // Buttons drawn later outside a tab must not take their glyph colour from this one;
    // DrawGlyphButton reads NoColor as no tab.
    m_nCurrentTab = -1;
    m_clrCurrentTab = NoColor;
}

void CZynVisualManager::DrawGlyphButton(CDC* dc, CRect rect, CWnd*, int glyph, BOOL highlighted, BOOL pressed, BOOL)
{
    CZynSystemInfo& info = SystemInfo();
    // Unless highlighted, only the glyph is drawn, in a variant that suits the tab below it.
    // `pressed` has no effect then.
    if (!highlighted) {
        CZynGlyphImages::DrawCentered(dc, glyph, rect,
                                      m_clrCurrentTab == NoColor
                                          ? CZynGlyphImages::Base
                                          : CZynGlyphImages::VariantForBackground(m_clrCurrentTab));
        return;
    }
    dc->FillRect(rect, &info.m_brBarFace);
    CZynGlyphImages::DrawCentered(dc, glyph, rect, CZynGlyphImages::VariantForBackground(info.m_clrBarFace));
    if (pressed)
        Frame(dc, rect, info.m_clrBarDkShadow, info.m_clrBarHilite);
    else
        Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarDkShadow);
}

void CZynVisualManager::DrawTabCloseButton(CDC* dc, CRect rect, CZynBaseTabWnd* tabs, BOOL highlighted, BOOL pressed,
                                           BOOL spare)
{
    DrawGlyphButton(dc, rect, tabs, GetCloseButtonGlyph(), highlighted, pressed, spare);
}

void CZynVisualManager::DrawMaximizeGlyphButton(CDC* dc, CRect rect, CWnd* window, BOOL maximized, BOOL highlighted,
                                                BOOL pressed, BOOL spare)
{
    DrawGlyphButton(dc, rect, window, GetMaximizeButtonGlyph(maximized), highlighted, pressed, spare);
}

void CZynVisualManager::DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs)
{
    CZynSystemInfo& info = SystemInfo();
    // In a property sheet the button has to look like the sheet's others: themed if possible, else
    // in the button face.
    if (!tabs || !tabs->IsInPropertySheet())
        dc->FillRect(rect, &info.m_brBarFace);
    else if (!DrawThemedPushButton(dc, rect, button, FALSE))
        dc->FillRect(rect, &info.m_brBtnFace);
}

void CZynVisualManager::DrawTabButtonBorder(CDC* dc, CRect& rect, CZynButton* button, UINT state, CZynBaseTabWnd* tabs)
{
    const CZynSystemInfo& info = SystemInfo();
    bool dialogLook = tabs && tabs->IsInPropertySheet();
    // With a theme, a property sheet's button needs no frame here, because DrawTabButton has had
    // the theme draw the whole button.
    if (!dialogLook || !m_hThemeButton) {
        COLORREF light = dialogLook ? info.m_clrBtnHilite : info.m_clrBarHilite;
        COLORREF dark = dialogLook ? info.m_clrBtnDkShadow : info.m_clrBarDkShadow;
        if (button->IsPressed() || (state & 1)) {
            Frame(dc, rect, dark, light);
            // Together with the deflation below, this moves the content of a pressed button down
            // and right. For 0 to 20 the caller gets back 4 to 18 instead of 2 to 18.
            rect.left += 2;
            rect.top += 2;
        } else {
            Frame(dc, rect, light, dark);
        }
    }
    rect.DeflateRect(2, 2);
}

void CZynVisualManager::DrawTabStripBorder(CDC* dc, CZynBaseTabWnd*, BOOL vertical, CRect rect, CBrush* brush,
                                           CPen* pen)
{
    // The brush is optional; the pen isn't checked.
    if (brush)
        dc->FillRect(rect, brush);
    CPen* old = dc->SelectObject(pen);
    dc->MoveTo(rect.left, rect.top);
    dc->LineTo(vertical ? rect.left : rect.right, vertical ? rect.bottom : rect.top);
    dc->SelectObject(old);
}

void CZynVisualManager::DrawTabClientEdge(CDC* dc, CZynBaseTabWnd* tabs, CRect rect, int notchSize, CRect activeTab)
{
    CZynGdiPainter painter(*dc);
    COLORREF color = GetTabFrameColor(tabs);
    bool top = tabs->m_location == CZynBaseTabWnd::Top;
    int y = top ? rect.bottom - notchSize / 2 : rect.top + notchSize / 2;
    // Without an active tab the line runs straight through.
    if (activeTab.IsRectEmpty()) {
        painter.DrawLineAlpha(rect.left, y, rect.right, y, color);
        return;
    }
    int center = activeTab.CenterPoint().x;
    // The notch around the middle of the active tab. A size of 10 gives width 8 and half 4: it
    // starts at center - 4, has its tip 5 pixels off the line and ends at center + 3. For tabs at
    // the top the tip points up, otherwise down.
    int width = notchSize - notchSize / 5, half = width / 2;
    int apex = top ? y - half - 1 : y + half + 1;
    int right = center + width - half - 1;
    painter.DrawLineAlpha(rect.left, y, center - half, y, color);
    painter.DrawAntialiasedLine(center - half, y, center, apex, color);
    painter.DrawAntialiasedLine(center, apex, right, y, color);
    painter.DrawLineAlpha(right, y, rect.right, y, color);
}

COLORREF CZynVisualManager::GetTabFrameColor(CZynBaseTabWnd*)
{
    return SystemInfo().m_clrBarShadow;
}

void CZynVisualManager::DrawTabActiveMarker(CDC* dc, CZynBaseTabWnd* tabs, int shape, CRect rect, int index, BOOL hot,
                                            BOOL active)
{
    const CZynSystemInfo& info = SystemInfo();
    bool dialog = tabs->UsesDialogColors();
    COLORREF outline = hot || active ? (dialog ? ::GetSysColor(COLOR_HIGHLIGHT) : info.m_clrHilite)
                                     : (dialog ? info.m_clrBtnShadow : info.m_clrBarShadow);
    COLORREF fill = outline;
    COLORREF own = tabs->GetTabBkColorForDraw(index);
    // Small markers have no room for a second colour. In larger ones the tab's own colour fills
    // the inside, and an idle marker shrinks by two pixels on each side, so that it grows when hot
    // or active.
    if (rect.Width() > 7 && own != NoColor) {
        fill = own;
        if (!hot && !active)
            rect.DeflateRect(2, 2);
    }
    if (shape == 0)
        CZynGdiPainter(*dc).DrawEllipse(rect, fill, outline);
    else if (shape == 1)
        Box(dc, rect, fill, outline);
}

void CZynVisualManager::GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight,
                                     COLORREF& face, COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush,
                                     CBrush*& darkBrush)
{
    CZynSystemInfo& info = SystemInfo();
    bool dialog = tabs->UsesDialogColors();
    int style = tabs->GetTabStyle();
    bool outlined = style >= 5 && style <= 7;
    // Styles 5 to 7 take the face from the active tab's own colour, and below they use the shadow
    // as highlight, so that their border looks flat.
    COLORREF own = outlined ? tabs->GetTabBkColorForDraw(tabs->GetActiveTab()) : NoColor;

    shadow = dialog ? info.m_clrBtnShadow : info.m_clrBarShadow;
    text = dialog ? info.m_clrBtnText : info.m_clrBarText;
    highlight = outlined ? shadow : dialog ? info.m_clrBtnHilite : info.m_clrBarHilite;
    face = own != NoColor ? own : dialog ? info.m_clrBtnFace : info.m_clrBarFace;
    darkShadow = dialog ? info.m_clrBtnDkShadow : info.m_clrBarDkShadow;
    light = dialog ? info.m_clrBtnLight : info.m_clrBarLight;
    // The brushes handed out belong to SystemInfo(); the caller must not delete them.
    faceBrush = dialog ? &info.m_brBtnFace : &info.m_brBarFace;
    darkBrush = &info.m_brDkShadow;
}

void CZynVisualManager::DrawTabFrame(CDC* dc, CZynBaseTabWnd* tabs, CRect rect, COLORREF frame, CPen& pen)
{
    Frame(dc, rect, frame);
    // Style 4 has just the frame; the others get a line in the given pen over the edge next to the
    // tabs.
    if (tabs->GetTabStyle() == 4)
        return;
    dc->SelectObject(&pen); // the caller restores its own
    // The line stops short of the border at the right, unless it is to have the full width or no
    // tabs are shown.
    int border = tabs->m_bFullWidthLine || tabs->GetTabsHeight() == 0 ? 0 : tabs->GetTabBorderSize();
    int y = tabs->m_location == CZynBaseTabWnd::Top ? rect.top : rect.bottom - 1;
    dc->MoveTo(rect.left, y);
    dc->LineTo(rect.right - 1 - border, y);
}

BOOL CZynVisualManager::FillTabAreaWithTabColor(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    COLORREF color = tabs->GetTabBkColorForDraw(tabs->GetActiveTab());
    // FALSE means that nothing was painted and the area still needs its background.
    if (color == NoColor)
        return FALSE;
    dc->FillSolidRect(rect, color);
    return TRUE;
}

COLORREF CZynVisualManager::GetTabDialogTextColor(CZynBaseTabWnd* tabs, int index, BOOL active)
{
    // Only the active tab of a control in a dialog takes the dialog's text colour. NoColor leaves
    // the decision to the caller, as for tabs with their own colour and for property sheets.
    if (!tabs || !tabs->GetSafeHwnd() || !active || !tabs->m_bIsDlgControl ||
        tabs->GetTabBkColorForDraw(index) != NoColor || tabs->IsInPropertySheet())
        return NoColor;
    return GetDialogTextColor(tabs->GetParent());
}

int CZynVisualManager::GetTabsAreaHorzMargin(CZynBaseTabWnd* tabs)
{
    return Scale(2, tabs);
}

COLORREF CZynVisualManager::GetTabDialogBackColor(CZynBaseTabWnd* tabs)
{
    // NoColor makes the callers fall back to system colours. A missing tab window or one without a
    // handle gets it too.
    if (!tabs || !tabs->GetSafeHwnd() || !tabs->m_bIsDlgControl || tabs->IsInPropertySheet())
        return NoColor;
    return BrushColor(GetDialogBackBrush(tabs->GetParent()));
}

void CZynVisualManager::DrawActiveTabIndicator(CDC* dc, CZynBaseTabWnd* tabs, CRect rect)
{
    // With several document groups, only the one in use shows the highlight colour; the tabs of
    // the others are marked in shadow.
    bool otherGroup =
        tabs->GetSafeHwnd() && IsOfClass(tabs->GetParent(), "CZynMainClientAreaWnd") && !tabs->IsActiveDocumentGroup();
    Fill(dc, rect, otherGroup ? SystemInfo().m_clrBarShadow : ::GetSysColor(COLOR_HIGHLIGHT));
}

void CZynVisualManager::DrawTabScrollBoxFrame(CDC* dc, CZynBaseTabWnd*, CRect rect)
{
    CZynSystemInfo& info = SystemInfo();
    dc->FillRect(rect, &info.m_brBarFace);
    Frame(dc, rect, info.m_clrBarDkShadow);
    // `rect` is a copy, so the second, raised frame goes inside the first without changing the
    // caller's rectangle.
    rect.DeflateRect(1, 1);
    Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
}

BOOL CZynVisualManager::UseTabOwnColor(CZynBaseTabWnd* tabs, int index)
{
    // Only sliding boxes count here, although tabs of other styles can have a colour too.
    return tabs->IsSlidingBoxStyle() && tabs->GetTabBkColorForDraw(index) != NoColor;
}
