// The tools of one page, in a list or as icons in a grid.

#include <algorithm>

#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ZynMemoryDC.h"
#include "menus/ZynToolBox.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynToolBoxButton, CZynToolbarButton, 1)

CString CZynToolBoxButton::GetLabel() const
{
    // Works on a copy, so m_strText keeps the untranslated text and can be translated again after
    // a change of language.
    CString label = m_strText;
    GetUILanguageManager()->TranslateString(label, CZynUILanguageManager::ToolBoxItem);
    return label;
}

void CZynToolBoxButton::ApplyFilter(const CString& text)
{
    // The search runs over the translated label in upper case, so the text must be upper case too.
    // "BUT" is found in "Push Button"; "but" would never be found. An empty text matches every
    // tool.
    m_bMatchesFilter = text.IsEmpty() || GetLabel().MakeUpper().Find(text) >= 0;
}

IMPLEMENT_DYNCREATE(CZynToolBoxPage, CZynControlBar)

BEGIN_MESSAGE_MAP(CZynToolBoxPage, CZynControlBar)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_MOUSEWHEEL()
ON_WM_CONTEXTMENU()
ON_WM_SETFOCUS()
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynToolBoxPage::OnDpiChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynToolBoxPage::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &CZynToolBoxPage::OnChangeLanguage)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynToolBoxPage::OnNeedTipText)
END_MESSAGE_MAP()

CZynToolBoxPage::~CZynToolBoxPage()
{
    // Done here, while the object is still a CZynToolBoxPage, so that its own OnDestroy runs and
    // gives back the tooltip. In a base destructor the message map of this class would no longer
    // apply.
    DestroyWindow();
}

int CZynToolBoxPage::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynControlBar::OnCreate(createStruct) == -1)
        return -1;
    // Tools may be added before the window exists, when no tooltip can be made. This call
    // registers them all at once.
    OnUpdateToolTips(CZynTooltipFactory::ToolBars, 0);
    return 0;
}

void CZynToolBoxPage::OnDestroy()
{
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    CZynControlBar::OnDestroy();
}

// --- Tools

CZynToolBoxButton* CZynToolBoxPage::AddTool(LPCTSTR text, int image, UINT command)
{
    m_tools.push_back(std::make_unique<CZynToolBoxButton>(text, image, command));
    // The size after push_back is the new index plus 1, which is the tooltip id: the first tool
    // gets 1. OnNeedTipText subtracts that 1 again. The rectangle is empty until RecalcLayout sets
    // the real one.
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, CRect(0, 0, 0, 0), m_tools.size());
    // In a tasks pane the container is told of the new tool and no layout is done here; otherwise
    // the page lays itself out at once.
    if (m_pToolBoxEx)
        m_pToolBoxEx->OnAddTool(*m_tools.back());
    else
        RecalcLayout();
    return m_tools.back().get();
}

void CZynToolBoxPage::RemoveAllTools()
{
    // The selected and hot indexes are reset along with the tools, or they could later point at
    // unrelated new ones.
    m_tools.clear();
    m_nSelected = m_nHot = -1;
    OnUpdateToolTips(CZynTooltipFactory::ToolBars, 0);
    AdjustSizeImmediate();
}

CZynToolBoxButton* CZynToolBoxPage::GetTool(int index) const
{
    return index >= 0 && index < GetToolCount() ? m_tools[index].get() : nullptr;
}

int CZynToolBoxPage::FindToolById(UINT command) const
{
    // When several tools share a command, the first one is found.
    const auto found = std::ranges::find(m_tools, command, [](const auto& tool) { return tool->m_nID; });
    return found == m_tools.end() ? -1 : int(found - m_tools.begin());
}

BOOL CZynToolBoxPage::IsToolDisplayed(const CZynToolBoxButton& tool) const
{
    return tool.m_bMatchesFilter && tool.m_bVisible && (!tool.IsDisabled() || m_bShowDisabled);
}

BOOL CZynToolBoxPage::IsToolFullyVisible(int index) const
{
    const CZynToolBoxButton* const tool = GetTool(index);
    CRect client, common;
    GetClientRect(client);
    // The common part equals the tool's rectangle only if that lies wholly in the client area. In
    // a client area 100 high, a tool from 90 to 110 is cut to 90 to 100, so the answer is FALSE.
    // Empty rectangles are ruled out beforehand.
    return tool && !tool->m_rect.IsRectEmpty() && common.IntersectRect(client, tool->m_rect) && common == tool->m_rect;
}

CZynToolBoxPage::EnabledState CZynToolBoxPage::GetEnabledState() const
{
    const auto enabled = std::ranges::count_if(m_tools, [](const auto& tool) { return !tool->IsDisabled(); });
    return enabled == GetToolCount() ? AllEnabled : enabled == 0 ? NoneEnabled : SomeEnabled;
}

BOOL CZynToolBoxPage::SetImages(UINT resourceId, CSize size)
{
    m_images.Clear();
    m_images.EnableRTLMirror(FALSE);
    m_images.m_sizeImage = size;
    m_images.m_nThemeKind = CZynToolBar::GetImages().m_images.m_nThemeKind; // on dark themes they look as on toolbars
    // Cleared before loading, so that a failed load leaves no room reserved for images. An id of 0
    // skips the load and just removes the old images.
    m_sizeImage = CSize(0, 0);
    m_nImagesId = resourceId;
    if (resourceId && !m_images.Load(resourceId, nullptr, TRUE)) // remembered, for another theme
        return FALSE;
    // Scaling has to come before measuring, as the layout works with the size in real pixels.
    m_images.Scale(CZynCommonTools::GetDpiScale(this), FALSE);
    m_sizeImage = m_images.GetImageSize();
    AdjustSizeImmediate();
    return TRUE;
}

// --- Picking

int CZynToolBoxPage::HitTest(CPoint point) const
{
    // Tools that aren't displayed have an empty rectangle, which contains no point. Right and
    // bottom edges don't belong to a rectangle, so a point on the border of two cells hits just
    // one tool.
    for (int i = 0; i < GetToolCount(); ++i)
        if (m_tools[i]->m_rect.PtInRect(point))
            return i;
    return -1;
}

int CZynToolBoxPage::GetPageIndex() const
{
    return m_pToolBox ? m_pToolBox->GetPageIndex(this) : m_pToolBoxEx ? m_pToolBoxEx->GetPageGroupIndex(this) : -1;
}

void CZynToolBoxPage::ClickTool(int index)
{
    const CZynToolBoxButton* const tool = GetTool(index);
    if (!tool)
        return;
    // A disabled tool can be selected as well, but its click isn't passed on as one: a tasks pane
    // only clears the selections of its other pages, and a toolbox isn't told.
    SelectTool(index);
    if (m_pToolBoxEx && tool->IsDisabled())
        m_pToolBoxEx->ClearOtherSelections(GetPageIndex());
    else if (m_pToolBoxEx)
        m_pToolBoxEx->OnClickTool(GetPageIndex(), index);
    else if (m_pToolBox && !tool->IsDisabled())
        m_pToolBox->OnClickTool(GetPageIndex(), index);
}

void CZynToolBoxPage::SelectTool(int index, BOOL redraw)
{
    // An index without a tool becomes -1, so m_nSelected is either valid or -1. The old index is
    // kept to redraw that tool.
    const int before = std::exchange(m_nSelected, GetTool(index) ? index : -1);
    // Going through all tools leaves the Checked flag on the selected one alone, and the other
    // style bits as they were.
    for (int i = 0; i < GetToolCount(); ++i) {
        const UINT style = m_tools[i]->m_nStyle & ~UINT(CZynToolbarButton::Checked);
        m_tools[i]->m_nStyle = i == m_nSelected ? style | CZynToolbarButton::Checked : style;
    }
    if (redraw) {
        RedrawTool(before);
        RedrawTool(m_nSelected);
    }
    // A selected tool and a focused group exclude each other, so the keyboard has one position in
    // the pane. Clearing a selection leaves the focused group alone.
    if (m_pToolBoxEx && m_nSelected >= 0 && m_pToolBoxEx->GetFocusedGroup())
        m_pToolBoxEx->SetFocusedGroup(nullptr);
}

BOOL CZynToolBoxPage::SelectFrom(int index, int step)
{
    // The starting index itself isn't tried. If tool 2 is hidden, a step of 1 from tool 1 skips it
    // and selects 3. There is no wrapping round: at the end the result is FALSE and the selection
    // stays.
    for (int i = index + step; i >= 0 && i < GetToolCount(); i += step) {
        if (IsToolDisplayed(*m_tools[i])) {
            SelectTool(i);
            return TRUE;
        }
    }
    return FALSE;
}

void CZynToolBoxPage::SetHotTool(int index)
{
    if (index == m_nHot)
        return;
    const int before = std::exchange(m_nHot, index);
    // Going from tool 2 to tool 5, the first pass takes the highlight from 2 and the second gives
    // it to 5. An index of -1 finds no tool and is passed over.
    for (const int each : {before, index}) {
        if (CZynToolBoxButton* tool = GetTool(each))
            tool->m_bHighlighted = each == index;
        RedrawTool(each);
    }
}

void CZynToolBoxPage::RedrawTool(int index)
{
    // Without erasing, as DoPaint draws the background itself. For a tool that isn't shown the
    // rectangle is empty and nothing is invalidated.
    if (const CZynToolBoxButton* tool = GetTool(index); tool && GetSafeHwnd())
        InvalidateRect(tool->m_rect, FALSE);
}

// --- Layout

CSize CZynToolBoxPage::GetCellSize(int width) const
{
    const int space = CZynCommonTools::ScaleByDpi(4, this);
    // With a space of 4, an icon of 16 by 16 gets a cell of 28 by 28.
    if (m_bIconsOnly)
        return m_sizeImage + CSize(3 * space, 3 * space);
    // A list row takes the full width and the taller of image and text: with 16, 15 and a space of
    // 4 it is 20 high.
    return CSize(width, std::max<int>(m_sizeImage.cy, CZynCommonTools::GetTextHeight(this)) + space);
}

int CZynToolBoxPage::GetColumns(int width) const
{
    const int space = CZynCommonTools::ScaleByDpi(4, this);
    // With a width of 200, a space of 4 and cells of 28 there are 196 / 28 = 7 columns. The inner
    // limit prevents a division by zero, and the outer one keeps a column when the page is
    // narrower than a cell.
    return m_bIconsOnly ? std::max((width - space) / std::max<int>(GetCellSize(width).cx, 1), 1) : 1;
}

int CZynToolBoxPage::CountDisplayed(int end) const
{
    return int(std::count_if(m_tools.begin(), m_tools.begin() + end,
                             [this](const auto& tool) { return IsToolDisplayed(*tool); }));
}

CRect CZynToolBoxPage::GetToolPlace(int index) const
{
    const CZynToolBoxButton* const tool = GetTool(index);
    if (!tool || !IsToolDisplayed(*tool))
        return CRect(0, 0, 0, 0);
    // The place counts displayed tools only, so hidden ones leave no gap: if tool 1 of 0, 1 and 2
    // is hidden, tool 2 has place 1.
    return GetCell(CountDisplayed(index));
}

CRect CZynToolBoxPage::GetCell(int place) const
{
    CRect client;
    GetClientRect(client);
    const int space = CZynCommonTools::ScaleByDpi(4, this), columns = GetColumns(client.Width());
    const CSize cell = GetCellSize(client.Width());
    // Places run along a row, then down. With 7 columns, cells of 28 and a space of 4, place 9 is
    // column 2 of row 1, at left 4 + 56 = 60 and top 4 + 28 = 32.
    return CRect(CPoint((m_bIconsOnly ? space : 0) + place % columns * cell.cx, space + place / columns * cell.cy),
                 cell);
}

int CZynToolBoxPage::CalcHeight(int width)
{
    const int space = CZynCommonTools::ScaleByDpi(4, this), count = CountDisplayed(GetToolCount()),
              columns = GetColumns(width);
    // Rows are rounded up. 15 tools in 7 columns make 21 / 7 = 3 rows, and with cells of 28 and a
    // space of 4 the height is 84 + 8 = 92.
    if (count > 0)
        return (count + columns - 1) / columns * GetCellSize(width).cy + 2 * space;
    // The text is for a page without tools, not for one whose tools are all hidden, so the latter
    // gets no height.
    if (!m_tools.empty() || m_strEmptyText.IsEmpty())
        return 0;
    CClientDC dc(this);
    CFont* const oldFont = dc.SelectObject(CZynCommonTools::GetRegularFont(this));
    CString text = m_strEmptyText;
    GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::MessageString);
    // DoPaint insets the text by 4 spaces on each side, hence 8 here; with another width the lines
    // would break differently from those drawn.
    CRect rect(0, 0, std::max(width - 8 * space, 1), 0);
    dc.DrawText(text, rect, DT_CALCRECT | DT_WORDBREAK);
    dc.SelectObject(oldFont);
    return rect.Height() + 2 * space;
}

void CZynToolBoxPage::RecalcLayout()
{
    // Tools may come before the window; OnSize lays them out later.
    if (!GetSafeHwnd())
        return;
    CRect client;
    GetClientRect(client);
    // The offset in pixels wins if there is one. Otherwise whole rows are skipped: 2 rows of 28
    // shift everything up by 56.
    const int scrolled = m_nScrollOffset ? m_nScrollOffset : int(GetCellSize(client.Width()).cy) * m_nFirstRow;
    m_nRowsBelow = 0;
    // The left edge of the first displayed tool marks the first column. Comparing with it counts
    // each row below once, however many icons it holds.
    int left = -1, place = 0;
    for (int i = 0; i < GetToolCount(); ++i) {
        CRect rect(0, 0, 0, 0);
        if (IsToolDisplayed(*m_tools[i])) {
            rect = GetCell(place++);
            rect.OffsetRect(0, -scrolled);
            if (left < 0)
                left = rect.left;
            if (rect.bottom > client.bottom && rect.left == left) // the first of a row
                ++m_nRowsBelow;
            // Where scrolling goes by rows, a tool is shown whole or not at all. In a tasks pane,
            // or with an offset in pixels, a partly visible tool keeps its rectangle, and just
            // those wholly above the top lose it.
            if (rect.bottom <= 0 ||
                (!m_nScrollOffset && !m_pToolBoxEx && (rect.top < 0 || rect.bottom > client.bottom)))
                rect.SetRectEmpty();
        }
        m_tools[i]->m_rect = rect;
        // The tooltip areas have to follow each layout, under the same ids that AddTool gave them.
        if (AfxGetSafeHwnd(m_pToolTip))
            m_pToolTip->SetToolRect(this, i + 1, rect);
    }
    Invalidate(FALSE);
}

void CZynToolBoxPage::AdjustSizeImmediate(BOOL)
{
    // Scrolling by rows starts again at the top, since the number of rows may have changed. An
    // offset in pixels is left alone.
    if (!m_nScrollOffset)
        m_nFirstRow = 0;
    RecalcLayout();
    // Comes after the layout, because CanScrollDown depends on the rows counted there.
    if (m_pToolBox)
        m_pToolBox->UpdateScrollButtons(GetPageIndex());
}

void CZynToolBoxPage::SetScrollOffset(int pixels)
{
    if (pixels == m_nScrollOffset)
        return;
    m_nScrollOffset = pixels;
    RecalcLayout();
}

void CZynToolBoxPage::ScrollRows(BOOL down)
{
    if (down ? !CanScrollDown() : !CanScrollUp())
        return;
    // Each step needs a new layout before the next, as the check above reads m_nRowsBelow from the
    // last one. Callers that scroll several rows in a loop depend on it.
    m_nFirstRow += down ? 1 : -1;
    RecalcLayout();
}

BOOL CZynToolBoxPage::OnGesturePan(const CPoint& from, const CPoint& to, CSize& overPanSize)
{
    if (m_pToolBoxEx)
        return m_pToolBoxEx->OnGesturePan(from, to, overPanSize);
    CRect client;
    GetClientRect(client);
    const int distance = from.y - to.y, row = std::max<int>(GetCellSize(client.Width()).cy, 1);
    // Less than half a row isn't taken as a pan: with rows of 28, 13 pixels give FALSE and 14
    // count as one row.
    if (!m_pToolBox || std::abs(distance) * 2 < row)
        return FALSE;
    const int before = m_nFirstRow;
    // Rounded to the nearest row: 45 pixels at 28 a row are (45 + 14) / 28 = 2 steps. Dragging
    // upwards makes the distance positive and scrolls down.
    for (int rows = (std::abs(distance) + row / 2) / row; rows > 0; --rows)
        m_pToolBox->ScrollActivePage(distance > 0);
    // If no row moved, the page was already at its end, and the distance is reported as over-pan,
    // with the sign of the finger's movement.
    if (m_nFirstRow == before)
        overPanSize.cy = -distance;
    return TRUE;
}

BOOL CZynToolBoxPage::ApplyFilter(const CString& text, BOOL select)
{
    int first = -1;
    // The loop goes on after the first match, because every tool must get its new
    // m_bMatchesFilter. The rectangles are not updated here, so a layout has to follow.
    for (int i = 0; i < GetToolCount(); ++i) {
        m_tools[i]->ApplyFilter(text);
        if (first < 0 && IsToolDisplayed(*m_tools[i]))
            first = i;
    }
    // Without the wish to select, or with an empty text, any old selection is cleared. The tool
    // selected may be one that no longer has a place until the next layout.
    SelectTool(select && !text.IsEmpty() ? first : -1);
    return first >= 0;
}

// --- Painting

void CZynToolBoxPage::DoPaint(CDC* dc)
{
    CRect client;
    GetClientRect(client);
    CZynMemoryDC memory(*dc, client);
    CDC& target = memory.GetDC();
    CZynVisualManager* const theme = CZynVisualManager::GetInstance();
    theme->DrawBarBackground(&target, this, client, client);
    target.SetBkMode(TRANSPARENT);
    CFont* const oldFont = target.SelectObject(CZynCommonTools::GetRegularFont(this));
    const int space = CZynCommonTools::ScaleByDpi(4, this);
    if (m_tools.empty()) {
        CString text = m_strEmptyText;
        GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::MessageString);
        client.DeflateRect(4 * space, space);
        target.SetTextColor(theme->GetToolBoxItemTextColor(nullptr));
        target.DrawText(text, client, DT_CENTER | DT_WORDBREAK);
    }
    // Reloaded images are scaled again, as in SetImages, so that they still fit m_sizeImage and
    // the cells computed from it.
    if (m_images.NeedsThemeReload()) {
        m_images.Reload();
        m_images.Scale(CZynCommonTools::GetDpiScale(this), FALSE);
    }
    CZynImageDrawState state;
    // One preparation serves all tools of this pass. EndDraw is called only if it succeeded.
    const BOOL hasImages = m_images.GetCount() > 0 && m_images.PrepareDraw(state);
    for (const auto& tool : m_tools)
        if (!tool->m_rect.IsRectEmpty())
            DrawTool(&target, *tool);
    if (hasImages)
        m_images.EndDraw(state);
    target.SelectObject(oldFont);
}

void CZynToolBoxPage::DrawTool(CDC* dc, CZynToolBoxButton& tool)
{
    CZynVisualManager* const theme = CZynVisualManager::GetInstance();
    const int space = CZynCommonTools::ScaleByDpi(4, this);
    CRect rect = tool.m_rect;
    if (!m_bIconsOnly)
        rect.DeflateRect(space / 2, 0);
    // For a page in a tasks pane the toolbox passed here is null, so a theme must not count on it.
    theme->DrawToolBoxItemHighlight(dc, rect, m_pToolBox, &tool);
    theme->DrawToolBoxItemBorder(dc, rect, &tool);
    CRect cell = rect;
    // The image cell is as wide as the row is high, or wider for wide images, so that images of
    // one list stand in one column.
    if (!m_bIconsOnly)
        cell.right = cell.left + std::max<int>(rect.Height(), m_sizeImage.cx + space);
    // Image numbers aren't checked when a tool is added. One outside the strip, such as -1, leaves
    // its place blank.
    if (tool.m_nImage >= 0 && tool.m_nImage < m_images.GetCount())
        m_images.Draw(dc, cell.left + (cell.Width() - m_sizeImage.cx) / 2,
                      cell.top + (cell.Height() - m_sizeImage.cy) / 2, tool.m_nImage, FALSE, tool.IsDisabled(), FALSE,
                      FALSE, FALSE, 255, FALSE, theme->GetToolBoxItemImageEffect(&tool));
    if (m_bIconsOnly)
        return;
    // Text starts after the image cell, or near the left edge if the page has no images at all.
    CRect text(m_sizeImage.cx ? cell.right + space : rect.left + 2 * space, rect.top, rect.right - space, rect.bottom);
    dc->SetTextColor(theme->GetToolBoxItemTextColor(&tool));
    dc->DrawText(tool.GetLabel(), text, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);
}

// --- Messages

void CZynToolBoxPage::OnSize(UINT type, int cx, int cy)
{
    CZynControlBar::OnSize(type, cx, cy);
    RecalcLayout();
    if (m_pToolBox)
        m_pToolBox->UpdateScrollButtons(GetPageIndex());
}

void CZynToolBoxPage::OnLButtonDown(UINT, CPoint point)
{
    SetHotTool(-1);
    // The container takes the focus because it handles the keyboard for its pages. The click is
    // passed on last, once highlight and focus are settled.
    if (CWnd* owner = m_pToolBoxEx ? static_cast<CWnd*>(m_pToolBoxEx) : m_pToolBox)
        owner->SetFocus();
    ClickTool(HitTest(point));
}

void CZynToolBoxPage::OnMouseMove(UINT, CPoint point)
{
    if (!m_bTrackingLeave)
        m_bTrackingLeave = CZynCommonTools::TrackMouseLeave(this);
    SetHotTool(HitTest(point));
}

void CZynToolBoxPage::OnMouseLeave()
{
    m_bTrackingLeave = FALSE;
    SetHotTool(-1);
    Default();
}

BOOL CZynToolBoxPage::OnMouseWheel(UINT flags, short zDelta, CPoint pt)
{
    if (!m_pToolBox)
        return CZynControlBar::OnMouseWheel(flags, zDelta, pt);
    // Rounded to whole notches: 60 gives one step, 59 none, 240 two. A negative delta, the wheel
    // turned towards the user, scrolls down.
    for (int steps = (std::abs(zDelta) + WHEEL_DELTA / 2) / WHEEL_DELTA; steps > 0; --steps)
        m_pToolBox->ScrollActivePage(zDelta < 0);
    return TRUE;
}

void CZynToolBoxPage::OnContextMenu(CWnd* window, CPoint point)
{
    // The message brings screen coordinates. They are kept for OnToolContextMenu, while hit
    // testing needs client ones.
    CPoint client = point;
    ScreenToClient(&client);
    const int tool = HitTest(client);
    // A right click selects the tool but doesn't report it as clicked; beside the tools the
    // selection of this page stays.
    if (tool >= 0)
        SelectTool(tool);
    if (m_pToolBoxEx)
        m_pToolBoxEx->ClearOtherSelections(GetPageIndex());
    const BOOL isShown = m_pToolBoxEx ? m_pToolBoxEx->OnToolContextMenu(point, this, tool)
                                      : m_pToolBox && m_pToolBox->OnToolContextMenu(point, this, tool);
    if (!isShown)
        CZynControlBar::OnContextMenu(window, point);
}

void CZynToolBoxPage::OnSetFocus(CWnd*)
{
    // The page never keeps the focus, whichever way it comes.
    if (CWnd* parent = GetParent())
        parent->SetFocus();
}

LRESULT CZynToolBoxPage::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    if (m_nImagesId) {
        // Copied before SetImages clears the strip. Starting from the unscaled size keeps scaling
        // from adding up: 16 at 150% becomes 24, and a later change starts from 16 again.
        const CSize size = m_images.m_sizeImageUnscaled;
        SetImages(m_nImagesId, size.cx > 0 ? size : CSize(16, 16));
    }
    // Also needed without images, as the space and the text height follow the DPI.
    AdjustSizeImmediate();
    if (m_pToolBoxEx)
        m_pToolBoxEx->AdjustSizeImmediate();
    return 0;
}

BOOL CZynToolBoxPage::PreTranslateMessage(MSG* message)
{
    // The tooltip control learns of the mouse only through relayed messages; without them it
    // wouldn't appear.
    if (AfxGetSafeHwnd(m_pToolTip) && message->message >= WM_MOUSEFIRST && message->message <= WM_MOUSELAST)
        m_pToolTip->RelayEvent(message);
    return CZynControlBar::PreTranslateMessage(message);
}

LRESULT CZynToolBoxPage::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    if (!GetSafeHwnd() || !(wParam & CZynTooltipFactory::ToolBars) ||
        !CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::ToolBars) || !m_pToolTip)
        return 0;
    // Uses the same ids as AddTool, index plus 1. Rectangles may be empty here, and the next
    // layout corrects them.
    for (int i = 0; i < GetToolCount(); ++i)
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, m_tools[i]->m_rect, i + 1);
    return 0;
}

LRESULT CZynToolBoxPage::OnChangeLanguage(WPARAM, LPARAM)
{
    // Labels are translated whenever they are drawn, so repainting is enough.
    Invalidate();
    return 0;
}

BOOL CZynToolBoxPage::OnNeedTipText(UINT, NMHDR* header, LRESULT*)
{
    // An id of 0 turns into -1 and finds no tool. As the handler is registered for a wide range of
    // ids, the sender is compared with the page's own tooltip as well.
    const CZynToolBoxButton* const tool = GetTool(int(header->idFrom) - 1);
    if (!tool || !AfxGetSafeHwnd(m_pToolTip) || header->hwndFrom != m_pToolTip->m_hWnd)
        return FALSE;
    static CString text; // the tooltip reads it after this call
    text = tool->GetLabel();
    reinterpret_cast<NMTTDISPINFO*>(header)->lpszText = const_cast<LPTSTR>(LPCTSTR(text));
    return TRUE;
}

// --- Screen readers

LONG CZynToolBoxPage::GetAccChildCount()
{
    // Hidden tools are counted too, so that a child id is always the index plus 1. OnSetAccData
    // marks those without a rectangle as invisible.
    return GetToolCount();
}

HRESULT CZynToolBoxPage::HitTestAccChild(CPoint point, VARIANT* child)
{
    child->vt = VT_I4;
    child->lVal = HitTest(point) + 1; // the page itself is 0
    return S_OK;
}

HRESULT CZynToolBoxPage::accDoDefaultAction(VARIANT child)
{
    if (child.vt != VT_I4 || !GetTool(child.lVal - 1))
        return S_FALSE;
    ClickTool(child.lVal - 1);
    return S_OK;
}

BOOL CZynToolBoxPage::OnSetAccData(long child)
{
    // Emptied first, so that nothing of a child described earlier remains in fields not set below.
    m_accData = {};
    const CZynToolBoxButton* const tool = GetTool(int(child) - 1);
    // Child 0, and any number without a tool, describes the page itself.
    if (!tool) {
        GetWindowText(m_accData.m_strName);
        if (m_accData.m_strName.IsEmpty())
            m_accData.m_strName = u"Toolbox Page";
        m_accData.m_strDescription = u"Toolbox Page";
        m_accData.m_nRole = ROLE_SYSTEM_LIST;
        m_accData.m_nState = IsWindowVisible() ? 0 : STATE_SYSTEM_INVISIBLE | STATE_SYSTEM_OFFSCREEN;
        GetWindowRect(m_accData.m_rect);
        return TRUE;
    }
    m_accData.m_strName = tool->GetLabel();
    m_accData.m_strDescription = u"Toolbox Item";
    m_accData.m_strDefaultAction = u"Double-click";
    m_accData.m_nRole = ROLE_SYSTEM_LISTITEM;
    m_accData.m_nState = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_SELECTABLE;
    // The selected tool is reported as focused too, because the window focus is with the container
    // and says nothing about a tool.
    if (tool->IsChecked())
        m_accData.m_nState |= STATE_SYSTEM_SELECTED | STATE_SYSTEM_FOCUSED;
    if (tool->IsDisabled())
        m_accData.m_nState |= STATE_SYSTEM_UNAVAILABLE;
    if (tool->m_rect.IsRectEmpty())
        m_accData.m_nState |= STATE_SYSTEM_INVISIBLE | STATE_SYSTEM_OFFSCREEN;
    m_accData.m_rect = tool->m_rect;
    // Tool rectangles are relative to the page, while accessibility works in screen coordinates.
    ClientToScreen(m_accData.m_rect);
    return TRUE;
}
